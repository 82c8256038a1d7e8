#pragma once

#include "tests/walk/Dice.h"

#include <string>

// Each spoils a few places by chance, or cuts the end off, and says what it did.

// In the bytes of a record from `start` on, `size` of them. Most often a real or a count gets a value that a
// reader might believe.
std::string DamageRecord(std::string& record, std::size_t start, std::size_t size, Dice& dice);

// Numbers become others, lines go or come twice, characters change.
std::string DamageText(std::string& text, Dice& dice);
