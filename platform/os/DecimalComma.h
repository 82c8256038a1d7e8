#pragma once

#include <string>
#include <string_view>

// Decimals follow a point everywhere, since a comma parts coordinates. What to tell a user who has typed
// "250,6" where a number is needed; empty for any other text.
std::string DecimalCommaAdvice(std::string_view typed);

// A cell for a spreadsheet that expects this separator. Only a number changes, also one of percent: a station
// such as "0+120.50" and a name are texts there.
std::string WithDecimalSeparator(std::string_view cell, std::string_view separator);
