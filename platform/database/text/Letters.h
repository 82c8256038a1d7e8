#pragma once

#include "platform/database/entities/Painter.h"

#include <string_view>

// The one stroke face in which all texts are drawn and measured.

// Letters are in units of their own, from the left end of their place on the baseline.
inline constexpr double LetterUnit = 1.0 / 21;  // in heights of a capital letter

struct LetterPoint {
    float x;
    float y;
};
inline constexpr LetterPoint PenUp{-1000, 0};  // ends each stroke

struct Letter {
    char32_t character;
    int begin;  // in LetterPoints
    int end;
    float advance;
    float minX, minY, maxX, maxY;  // the box around the strokes
};

// Made from the face's file when the program is built; in order of the characters.
extern const LetterPoint LetterPoints[];
extern const Letter Letters[];
extern const int LetterCount;

// How far letters go below the baseline.
inline constexpr double LetterDepth = 1.0 / 3;

// One line of text on its place in the drawing. Lengths along it are in heights of a capital letter.
struct TextLine {
    AcGePoint2d origin;  // the left end of the baseline
    AcGeVector2d right;  // as long as a capital letter is high, times the width factor
    AcGeVector2d up;     // as long as a capital letter is high; slanted letters lean with it

    AcGePoint2d at(double x, double y) const { return origin + right * x + up * y; }
};

struct TextSize {
    double length = 0;                              // what alignment counts; digits are equally wide
    double minX = 0, minY = 0, maxX = 0, maxY = 0;  // the box around the strokes
    bool isBlank = true;                            // nothing to see; the box has no height
};

// "%%d", "%%c" and "%%p" stand for degree, diameter and plus-minus, "%%065" and "\U+0041" for a character
// by its number; "%%u" and the like only change the look of what follows and don't count.
TextSize MeasureLine(std::string_view text);

// Draws letters in full lines, unless the painter doesn't care for letters of a text that big.
bool BeginLetters(const TextSize& size, const TextLine& line, PlanPainter& painter);
void DrawLetters(std::string_view text, const TextLine& line, PlanPainter& painter);
