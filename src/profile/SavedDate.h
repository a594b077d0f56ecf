#pragma once

#include <string>

#include "engine/DateTime.h"

// A date that the record keeps as text. One that can't be read costs no record: it becomes now. One that lies further
// ahead than it can was written by a wrong clock; it is brought nearer, or the next gift would take as long.
DateTime SavedDate(std::string& text, int mostDaysAhead = 1);
