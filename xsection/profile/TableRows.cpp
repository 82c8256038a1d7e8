/*
 * Fills, copies, names and stores the rows of a section table. The constructor and CopyFrom both
 * hand their values to Set, which replaces all fields but the text style. Save and Load walk the
 * fields in one fixed order, so a change to one needs the same change in the other. The list puts
 * a version number of its own before the rows.
 */
#include "xsection/profile/TableRows.h"

#include "model/application/DesignResources.h"
#include "model/records/RecordList.h"
#include "model/records/RecordText.h"
#include "platform/os/Format.h"
#include "platform/os/Language.h"
#include "platform/os/ShownNames.h"
#include "xsection/profile/ProfileTexts.h"

namespace {

constexpr std::int32_t ListVersion = 1;
// From this version on a row also holds its points and its selection.
constexpr std::int32_t RowVersionWithPoints = 2;

}  // namespace

c_RuMnPrTableVrstica::c_RuMnPrTableVrstica(c_RuMnPrElemTipIdArray types, Kind kind, std::string title,
                                           std::string layerPart, double rowHeight, double titleHeight,
                                           double valueHeight) {
    // No single points are given, so the row selects by element type.
    Set(std::move(types), {}, kind, Selection::ElementTypes, std::move(title), std::move(layerPart),
        rowHeight, titleHeight, valueHeight);
}

void c_RuMnPrTableVrstica::Set(c_RuMnPrElemTipIdArray newTypes, c_FlagList newPoints, Kind newKind,
                               Selection newSelection, std::string newTitle, std::string newLayerPart,
                               double newRowHeight, double newTitleHeight, double newValueHeight) {
    types = std::move(newTypes);
    points = std::move(newPoints);
    kind = newKind;
    selection = newSelection;
    title = std::move(newTitle);
    layerPart = std::move(newLayerPart);
    rowHeight = newRowHeight;
    titleHeight = newTitleHeight;
    valueHeight = newValueHeight;
}

void c_RuMnPrTableVrstica::CopyFrom(const c_RuMnPrTableVrstica& other) {
    Set(other.types, other.points, other.kind, other.selection,
        FormatText(HostText("Copy of %s"), ShownName(other.title)), other.layerPart, other.rowHeight,
        other.titleHeight, other.valueHeight);
}

std::string c_RuMnPrTableVrstica::GetKindName(Kind kind) {
    switch (kind) {
        case Kind::Height:
            return LoadRuviString(SectionProfileText::HeightRow);
        case Kind::Offset:
            return LoadRuviString(SectionProfileText::OffsetRow);
        case Kind::DistanceFromLeft:
            return LoadRuviString(SectionProfileText::Station);
    }
    // Load casts the stored number unchecked, so a kind outside the enumeration can get here.
    return "???";
}

bool c_RuMnPrTableVrstica::Save(RecordWriter& out) const {
    out.Int32(RowVersionWithPoints);
    types.Save(out);
    points.Save(out);
    // The enumerators' numbers are part of the stored format, so they must keep their values.
    out.Int32(static_cast<std::int32_t>(kind));
    out.Int32(static_cast<std::int32_t>(selection));
    WriteRecordText(out, title);
    // The heights go out in the reverse of the order in which Set takes them.
    out.Real(valueHeight);
    out.Real(titleHeight);
    out.Real(rowHeight);
    WriteRecordText(out, layerPart);
    WriteRecordText(out, textStyle);
    return true;
}

bool c_RuMnPrTableVrstica::Load(RecordReader& in) {
    *this = {};
    // A row of version 1 skips both reads below and keeps the defaults from the reset: no points,
    // and a selection by element types.
    const bool hasPoints = in.Int32() >= RowVersionWithPoints;
    types.Load(in);
    if (hasPoints) points.Load(in);
    kind = Kind(in.Int32());
    if (hasPoints) selection = Selection(in.Int32());
    title = ReadRecordText(in);
    valueHeight = in.Real();
    titleHeight = in.Real();
    rowHeight = in.Real();
    layerPart = ReadRecordText(in);
    textStyle = ReadRecordText(in);
    // Asked only after the last read, so on failure the old values are already gone.
    return in.Ok();
}

bool c_RuMnPrTableVrsticaList::Save(RecordWriter& out) const {
    out.Int32(ListVersion);
    return SaveRecords(out, *this);
}

bool c_RuMnPrTableVrsticaList::Load(RecordReader& in) {
    // Read only to get past it to the rows.
    in.Int32();
    return LoadRecords(in, *this);
}
