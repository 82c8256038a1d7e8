/*
 * Stores and restores how points are drawn, as a fixed sequence of fields.
 */
#include "terrain/model/PointSettings.h"

#include "terrain/files/StringCodec.h"

// Nothing in the record names a field, so order and types must match Write; a field added to one
// needs the same place in the other.
bool c_RuTrTockaNastavitve::Read(RecordReader& in) {
    blockName = ReadString(in, CodePage::Utf8);
    blockFile = ReadString(in, CodePage::Utf8);
    layer = ReadString(in, CodePage::Utf8);
    colour = in.Int32();
    heightTag = ReadString(in, CodePage::Utf8);
    nameTag = ReadString(in, CodePage::Utf8);
    opisTag = ReadString(in, CodePage::Utf8);
    return in.Ok();
}

bool c_RuTrTockaNastavitve::Write(RecordWriter& out) const {
    WriteUtf8String(out, blockName);
    WriteUtf8String(out, blockFile);
    WriteUtf8String(out, layer);
    out.Int32(colour);
    WriteUtf8String(out, heightTag);
    WriteUtf8String(out, nameTag);
    WriteUtf8String(out, opisTag);
    return true;
}
