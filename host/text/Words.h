#pragma once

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
