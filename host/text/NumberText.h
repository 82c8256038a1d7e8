#pragma once

#include <string>

// Numbers as labels and tables show them. The decimal separator is always a point.

// Fixed-point text with so many decimals; halves are rounded away from zero, and what rounds to zero has no
// sign. trimZeros drops zeros at the end but for the first decimal (2.50 is 2.5, 2.00 is 2.0), trimPoint as
// well drops the decimals whole when all are zeros (2). Gives `out`.
std::string& FormatDouble(double value, int decimals, bool trimZeros, bool trimPoint, std::string& out);

// Drops the zeros that end the decimals, but for the first one, and whatever follows those zeros. Gives
// `text`.
std::string& TrimTrailingZeros(std::string& text);

// The nearest multiple of 1 / factor, halves away from zero: factor 100 rounds to hundredths.
double RoundToFactor(double value, double factor);
