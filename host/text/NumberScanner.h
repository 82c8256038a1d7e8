#pragma once

#include <string>
#include <vector>

// Finds the numbers in a text that comes character by character, with a decimal point and possibly a minus
// sign. Anything else parts them. Digits that follow a letter belong to its word: "P12" is the name of a
// point.
class c_NumberScanner {
public:
    // A number is complete when the character after it comes.
    void Feed(char c);

    // Those found so far; the caller takes them out as it uses them.
    std::vector<double> numbers;

private:
    void EndNumber();

    std::string m_number;  // as far as it has come
    bool m_inWord = false;
};
