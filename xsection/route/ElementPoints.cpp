/*
 * Keeps, stores and searches the entries that bind cross-section points to additional lines. An
 * entry is matched by the name of its line, whatever the letter case, together with the line's
 * kind, so an axis and a grade line of one name stay apart. Saving writes the newest of three
 * forms. Loading reads the form's number first and then takes each entry with the reader for that
 * form; the oldest needs the names of the additional axes.
 */
#include "xsection/route/ElementPoints.h"

#include "model/records/FileVersion.h"
#include "model/records/RecordText.h"

#include <algorithm>

namespace {

using Entry = c_RuMnDodatnaOsElementPoint;

enum ListVersion : std::uint32_t { RawEntries = 1, WithoutMode = 2, WithMode = 3 };

// The name is copied, because it may be that of an entry which is about to be removed.
auto IsOfLine(std::string_view name, AdditionalLine kind) {
    return [name = std::string(name), kind](const Entry& entry) {
        return entry.kind == kind && EqualsNoCase(entry.name, name);
    };
}

Entry ReadEntry(RecordReader& in, bool hasMode) {
    Entry entry;
    entry.kind = AdditionalLine(in.UInt8());
    if (!entry.point.Load(in)) in.Fail();
    entry.name = ReadRecordText(in);
    // The form before has no mode, so its entries keep the default, User.
    if (hasMode) entry.mode = in.Int32();
    return entry;
}

// 56 bytes as they lay in memory; what is skipped is padding and addresses.
Entry ReadRawEntry(RecordReader& in, std::span<const std::string> axisNames) {
    Entry entry;
    const std::uint32_t axis = in.UInt32();
    if (axis < axisNames.size())
        entry.name = axisNames[axis];
    else
        in.Fail();
    entry.kind = AdditionalLine(in.UInt8());
    in.Bytes(19);
    entry.point.elementType.designObject.Load(in);
    in.Bytes(12);
    entry.point.elementType.number = in.Int32();
    in.Bytes(4);
    entry.point.pointId = in.Int32();
    in.Bytes(4);
    return entry;
}

}  // namespace

bool c_RuMnDodatnaOsElementPointList::Save(RecordWriter& out) const {
    out.UInt32(WithMode);
    out.List(*this, [&](const Entry& entry) {
        out.UInt8(static_cast<std::uint8_t>(entry.kind));
        entry.point.Save(out);
        WriteRecordText(out, entry.name);
        out.Int32(entry.mode);
    });
    return true;
}

bool c_RuMnDodatnaOsElementPointList::Load(RecordReader& in, std::span<const std::string> axisNames) {
    // Kind, point and the start of the name; the raw form and the one with a mode take more.
    constexpr std::size_t SmallestEntry = 1 + 8 + 4;
    m_wereSavedInAnyOrder = !LoadingHas(FileVersion::BoundLinesInOrder);
    const std::uint32_t version = in.UInt32();
    if (version < RawEntries || version > WithMode) in.Fail();
    return in.List(*this, SmallestEntry, [&] {
        return version == RawEntries ? ReadRawEntry(in, axisNames) : ReadEntry(in, version == WithMode);
    });
}

bool AddDodatnaOsElementPoint(c_RuMnDodatnaOsElementPointList& list, std::string_view name,
                              AdditionalLine kind, const c_RuMnPrPointReference& point, int mode) {
    // Built before anything is removed, because the name and the point may belong to an entry of
    // this list.
    Entry added{std::string(name), kind, point, mode};
    const auto isOfLine = IsOfLine(name, kind);
    // The mode isn't compared: adding a binding as Lane replaces the same one of the mode User.
    // The new entry goes to the end, so it also loses its old place in the order.
    std::erase_if(list, [&](const Entry& entry) { return isOfLine(entry) && entry.point == added.point; });
    list.push_back(std::move(added));
    return true;
}

void RemoveDodatnaOsElementPointsByName(c_RuMnDodatnaOsElementPointList& list, std::string_view name,
                                        AdditionalLine kind) {
    std::erase_if(list, IsOfLine(name, kind));
}

void FindDodatnaOsElementPoints(c_RuMnDodatnaOsElementPointList& found,
                                const c_RuMnDodatnaOsElementPointList& list, std::string_view name,
                                AdditionalLine kind) {
    // The two lists must be different ones, as appending to a vector while it is being read may
    // move its entries.
    std::ranges::copy_if(list, std::back_inserter(found), IsOfLine(name, kind));
}
