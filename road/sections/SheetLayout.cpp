/*
 * Writes and reads the layout as a plain sequence of values, so both methods must keep the same
 * order and types.
 */
#include "road/sections/SheetLayout.h"

bool c_RuRdProfiliListDesc::Write(RecordWriter& out) const {
    out.Real(origin.x);
    out.Real(origin.y);
    out.UInt32(static_cast<std::uint32_t>(mode));
    out.Int32(first);
    out.Int32(last);
    for (const double size : {bottomMargin, topMargin, leftMargin, rightMargin, columnWidth}) out.Real(size);
    out.UInt32(rows);
    for (const double size : {widthFactor, sheetHeight, sheetWidth}) out.Real(size);
    return true;
}

bool c_RuRdProfiliListDesc::Read(RecordReader& in) {
    // Braces evaluate from left to right, so x is read before y, as Write puts them.
    origin = {in.Real(), in.Real()};
    mode = static_cast<Mode>(in.UInt32());
    first = in.Int32();
    last = in.Int32();
    for (double* size : {&bottomMargin, &topMargin, &leftMargin, &rightMargin, &columnWidth})
        *size = in.Real();
    rows = in.UInt32();
    for (double* size : {&widthFactor, &sheetHeight, &sheetWidth}) *size = in.Real();
    // Asked only here, when the fields have already been overwritten.
    return in.Ok();
}
