#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Words of a line, parted by blanks, control characters and ";". A word in quotes may hold those: either
// quote opens it and either one closes it.
int CountWords(std::string_view text);

// The n-th word, counted from 1: a quoted one with its quotes, but without the blanks and ";" between them. A
// quote right after other letters goes on with their word here, though it counts as the next one. False, with
// an empty word, when the text has fewer.
bool GetNthWord(std::string_view text, int n, std::string& word);

// All words; quoted ones without their quotes, but with all that stood between them. Good as long as the
// text.
std::vector<std::string_view> GetWords(std::string_view text);

// How much a line of a file has that lacks nothing.
struct FullLine {
    std::size_t words = 0;  // that are read
    std::size_t cells = 0;  // between ";" and tabs, which may hold several words, or some that aren't read
    bool isIndented = false;
};

// The most that one of the lines with three numbers or more has. Of the words `mostWords` are read.
FullLine FindFullLine(std::string_view content, char lineEnd, std::size_t mostWords);

// Puts "" into the empty cells between ";" and tabs of a line that lacks something, so that what stands
// behind them doesn't take their place. None for other lines: several tabs may only line up columns, and a
// ";" may end each line, but then the line has as much as a full one. It mustn't be indented.
std::optional<std::string> FillEmptyCells(std::string_view line, const std::function<FullLine()>& fullLine);

// The line without its indent. A tab stays before a line that lacks something, when full lines have none: the
// first cell is empty.
std::string_view WithoutIndent(std::string_view line, const std::function<FullLine()>& fullLine);
