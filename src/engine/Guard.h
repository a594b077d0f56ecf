#pragma once

#include <exception>
#include <string_view>

// One log line for a failure, however often it comes again, with the name of the object in which it happened.
void ReportFailure(std::string_view name, std::string_view what);

// Runs a hook, a listener or a callback: a failure in it is reported and ends only that call.
template <class Call>
bool Guarded(std::string_view name, Call&& call) {
  try {
    call();
    return true;
  } catch (const std::exception& error) {
    ReportFailure(name, error.what());
  } catch (...) {
    ReportFailure(name, "an unknown failure");
  }
  return false;
}
