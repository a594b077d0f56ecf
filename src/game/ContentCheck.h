#pragma once

// Walks the content and reports in the log what can't work, before a player meets it. Gives the number of mistakes.
// Tables and drawings report theirs when they are read.
int CheckContent();
