/*
 * Stores break lines as records and reads them back, in the present form as well as in the older
 * nameless one.
 */
#include "terrain/model/BreakLine.h"

#include "terrain/files/StringCodec.h"

bool c_RuTrNamed3dBreakLine::Read(RecordReader& in) {
    const int version = in.Int32();
    name = ReadString(in, version >= 2 ? CodePage::Utf8 : CodePage::System);
    vertices.Read(in);
    extents.Read(in);
    UpdateExtents();  // older ones cut bows off
    return in.Ok();
}

bool c_RuTrNamed3dBreakLine::Write(RecordWriter& out) const {
    out.Int32(2);
    WriteUtf8String(out, name);
    vertices.Write(out);
    return extents.Write(out);
}

// The extents come first in this record, so they are read to reach the vertices and then dropped.
c_PolyArc3d ReadOldBreakLine(RecordReader& in) {
    c_Extents2d ignored;
    ignored.Read(in);
    c_PolyArc3d vertices;
    vertices.Read(in);
    return vertices;
}
