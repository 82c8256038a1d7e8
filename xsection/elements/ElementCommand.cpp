/*
 * Stores commands and lists of them, field by field in the order in which they are read back. A
 * list carries a version of its own, apart from that of each command in it.
 */
#include "xsection/elements/ElementCommand.h"

#include "model/records/RecordList.h"
#include "platform/os/System.h"

namespace {

constexpr std::int32_t CommandVersion = 1;
constexpr std::int32_t ListVersion = 1;

}  // namespace

bool c_RuMnPrElementCommand::Save(RecordWriter& out) const {
    out.Int32(CommandVersion);
    out.Int32(static_cast<std::int32_t>(kind));
    out.Int32(static_cast<std::int32_t>(end));
    return boundaryTypes.Save(out);
}

bool c_RuMnPrElementCommand::Load(RecordReader& in) {
    in.Int32();  // version
    kind = Kind(in.Int32());
    end = End(in.Int32());
    return boundaryTypes.Load(in);
}

bool c_RuMnPrElementCommandArray::Save(RecordWriter& out) const {
    out.Int32(ListVersion);
    return SaveRecords(out, *this);
}

bool c_RuMnPrElementCommandArray::Load(RecordReader& in) {
    // A later version may be laid out otherwise, so the reader is marked as failed before a
    // command is read.
    if (in.Int32() > ListVersion) {
        WriteDebugText("c_RuMnPrElementCommandArray: unknown version or kind\n");
        in.Fail();
        return false;
    }
    return LoadRecords(in, *this);
}
