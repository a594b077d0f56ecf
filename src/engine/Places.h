#pragma once

#include <string>
#include <string_view>
#include <vector>

// Where a value of the content stands, for the end of a log line: " (assets/data/Enemy.json:57)". The way to it is made
// of keys, and of numbers in lists; where it can't be followed to its end, the place is as near as it leads. This reads
// the file again, so it is for mistakes only.
using JsonWay = std::vector<std::string>;
std::string PlaceIn(const std::string& path, const JsonWay& way);
// The same from the node of a template, as it is with its bases; "" when no file has it.
std::string PlaceInTemplate(std::string_view name, const JsonWay& way);
