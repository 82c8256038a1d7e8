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

// Puts "" into the empty cells between ";" and tabs of a line that lacks something, so that what stands
// behind them doesn't take their place. None for other lines: several tabs may only line up columns, and a
// ";" may end each line, but then the line has as many words as a full one.
std::optional<std::string> FillEmptyCells(std::string_view line,
                                          const std::function<std::size_t()>& wordsOfFullLine);
