#pragma once

#include <string>

#include "engine/DateTime.h"

// Dates and decimals that the record keeps as texts.

// One that can't be read costs no record: it becomes now. One that lies further ahead than it can, by default a day,
// means that the clock is wrong now, or was when the date was written. A nearer one counts then, from start to start
// the same, or the next gift would take as long; the text stays for the day on which the clock is right again.
DateTime SavedDate(std::string& text);
DateTime SavedDate(std::string& text, DateTime now, int daysAhead);
// False, and the number stays, when the text can't be read.
bool ReadDecimal(std::string text, double& number);

inline DateTime Midnight(DateTime after) { return after.Date().AddDays(1); }
