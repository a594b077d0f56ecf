#pragma once

#include <string>

#include "engine/DateTime.h"

// Dates and decimals that the record keeps as texts.

// One that can't be read costs no record: it becomes now. One that lies more than a day ahead was written by a wrong
// clock; it is brought nearer, or the next gift would take as long.
DateTime SavedDate(std::string& text);
// False, and the number stays, when the text can't be read.
bool ReadDecimal(std::string text, double& number);

inline DateTime Midnight(DateTime after) { return after.Date().AddDays(1); }
