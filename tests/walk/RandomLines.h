#pragma once

#include "tests/walk/Dice.h"

#include <string>
#include <vector>

// Mostly what an engineer might type, and now and then what nobody should.
std::string AnyNumber(Dice& dice);
std::string AnyText(Dice& dice);

// For each entry of each different menu that the rows of a tree have, and that for each design object, the
// two lines that choose it.
std::vector<std::vector<std::string>> EveryMenuEntry(const char* tree);

// Lines of a script that do one thing with a control of the topmost dialog or, where none waits, of a palette
// or modeless window. Empty when nothing can be used.
std::vector<std::string> AnyControlLines(Dice& dice);
