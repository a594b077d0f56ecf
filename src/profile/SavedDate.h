#pragma once

#include <string>

#include "engine/DateTime.h"

// A date that the record keeps as text. One that can't be read costs no record: it becomes now.
DateTime SavedDate(std::string& text);
