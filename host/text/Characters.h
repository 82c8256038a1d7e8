#pragma once

// What the readers of text files agree on, whatever the locale.

inline bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}

inline bool IsQuote(char c) {
    return c == '"' || c == '\'';
}
