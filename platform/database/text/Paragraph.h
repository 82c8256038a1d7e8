#pragma once

#include "platform/database/text/Letters.h"

#include <string>
#include <vector>

// Several lines of text around the point to which they are attached. Lengths are in heights of a capital
// letter.
class Paragraph {
public:
    // The contents may hold codes for the look of parts of them ("\P" ends a line); only the text counts. The
    // attachment is the place of the point in the text: 1 top left, 2 top centre ... 9 bottom right. Lines
    // break at blanks to keep within `width`, unless it is 0. `step` lies between two baselines.
    void lay(std::string_view contents, int attachment, double width, double step);

    // The box around everything that can be seen.
    const TextSize& size() const { return m_size; }
    // The origin of `place` is the attachment point.
    void draw(const TextLine& place, PlanPainter& painter) const;

private:
    struct Line {
        std::size_t begin, end;  // in the text
        double x, y;             // the left end of its baseline
    };

    void breakLines(double width);
    void placeLines(int attachment, double step);

    std::string m_text;
    std::vector<Line> m_lines;
    TextSize m_size;
};
