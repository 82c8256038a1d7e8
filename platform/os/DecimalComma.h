#pragma once

#include <string>
#include <string_view>

// Decimals follow a point everywhere, since a comma parts coordinates. What to tell a user who has typed
// "250,6" where a number is needed; empty for any other text.
std::string DecimalCommaAdvice(std::string_view typed);
