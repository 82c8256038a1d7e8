#pragma once

#include "host/geometry/Point2d.h"
#include "platform/os/Record.h"

// How the cross sections are laid out on sheets. Sizes are centimetres of paper, which at 1 : 100 are drawing
// units.
struct c_RuRdProfiliListDesc {
    enum class Mode : std::uint32_t { All = 0, FirstToLast = 1, OneSheet = 2 };

    c_Point2d origin{10000, 0};  // the first sheet's top left corner, unless other sheets are there
    Mode mode = Mode::All;
    std::int32_t first = -1;  // indexes in the station list
    std::int32_t last = -1;
    double sheetWidth = 18.5;
    double sheetHeight = 29.7;
    double topMargin = 0.5;
    double bottomMargin = 0.5;
    double leftMargin = 2.5;
    double rightMargin = 18.5;
    double widthFactor = 10;  // the frame is so many sheets wide
    // A cell holds a section with 30 m of ground on each side, and its table.
    std::uint32_t rows = 1;
    double columnWidth = 82;

    bool Write(RecordWriter& out) const;
    bool Read(RecordReader& in);
};
