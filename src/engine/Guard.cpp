/*
 * Joins name and failure, so that Log::Once gets them as one text.
 */
#include "engine/Guard.h"

#include <string>

#include "engine/Log.h"

void ReportFailure(std::string_view name, std::string_view what) {
  Log::Once(std::string(name) + ": " + std::string(what));
}
