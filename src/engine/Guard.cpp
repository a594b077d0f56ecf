#include "engine/Guard.h"

#include <string>

#include "engine/Log.h"

void ReportFailure(std::string_view name, std::string_view what) {
  Log::Error(std::string(name) + ": " + std::string(what));
}
