#pragma once

#include "terrain/application/TextNumbers.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

// Takes the point of a line. Gives the reason for leaving it out, one whose text has a count, a line's number
// and its text; none when it's taken.
using TakePointLine = std::function<std::optional<ZeminText>(std::string_view line, long number)>;

// Reads a text file that has a point in each line. Tells the user what was left out, and gives the number of
// points taken: 0 for a file that can't be read.
std::int64_t ReadPointLines(std::string_view path, const TakePointLine& take);

// The text of one of its lines, which count from 1, as the user is shown it.
std::string QuotePointLine(std::string_view path, long number);
