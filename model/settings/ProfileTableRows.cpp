/*
 * Names the bands of the table under the profile, lists those on offer, and saves and loads the
 * table's rows. A band travels as its number: saving writes it as it stands, while loading passes
 * it through ProfileBandFromStored, which replaces two old numbers. Rows write and read their own
 * fields, and the list puts a count before them. The order of fields in Save and Load is the file
 * format, so the two must change together.
 */
#include "model/settings/ProfileTableRows.h"

#include "model/application/DesignResources.h"
#include "model/records/RecordList.h"
#include "model/records/RecordText.h"

namespace {

// Each band with the number of its name in the language library.
constexpr std::pair<ProfileBand, unsigned> BandNames[] = {
    {ProfileBand::SectionName, 50530},
    {ProfileBand::SectionStation, 50531},
    {ProfileBand::SectionTerrainHeight, 50532},
    {ProfileBand::SectionGradeLineHeight, 50533},
    {ProfileBand::SectionHeightDifference, 50534},
    {ProfileBand::PlanumHeight, 50535},
    {ProfileBand::Directions, 50536},
    {ProfileBand::Grades, 50537},
    {ProfileBand::Twist, 50538},
    {ProfileBand::CrossFalls, 50539},
    {ProfileBand::SectionSpacing, 50540},
    {ProfileBand::SectionStation2, 50541},
    {ProfileBand::SectionKilometres, 50542},
    {ProfileBand::LeftAsphaltEdge2, 50543},
    {ProfileBand::LeftAsphaltEdge4, 50544},
    {ProfileBand::LeftAsphaltEdge6, 50545},
    {ProfileBand::RightAsphaltEdge3, 50546},
    {ProfileBand::RightAsphaltEdge5, 50547},
    {ProfileBand::RightAsphaltEdge7, 50548},
    {ProfileBand::Station, 50549},
    {ProfileBand::TerrainHeight, 50550},
    {ProfileBand::GradeLineHeight, 50551},
    {ProfileBand::WaterLevel, 50552},
};

}  // namespace

std::string GetVpTableFieldName(ProfileBand field) {
    for (const auto& [band, text] : BandNames)
        if (band == field) return LoadRuviString(text);
    // Reached by None, which has no entry above, and by numbers from a file that match no band.
    return field == ProfileBand::None ? "NULL" : "???";
}

std::span<const ProfileBand> GetVpTableFieldIds() {
    using enum ProfileBand;
    // Static, so that the span stays valid after the return. The order is that of the offer and
    // not of the numbers: SectionSpacing, 1012, comes second. Station, TerrainHeight and
    // GradeLineHeight have names above but are left out here.
    static constexpr ProfileBand Offered[] = {SectionName,
                                              SectionSpacing,
                                              SectionStation,
                                              SectionStation2,
                                              SectionKilometres,
                                              SectionTerrainHeight,
                                              SectionGradeLineHeight,
                                              SectionHeightDifference,
                                              PlanumHeight,
                                              Directions,
                                              Grades,
                                              Twist,
                                              CrossFalls,
                                              WaterLevel,
                                              LeftAsphaltEdge2,
                                              LeftAsphaltEdge4,
                                              LeftAsphaltEdge6,
                                              RightAsphaltEdge3,
                                              RightAsphaltEdge5,
                                              RightAsphaltEdge7};
    return Offered;
}

ProfileBand ProfileBandFromStored(std::uint32_t stored) {
    constexpr std::uint32_t OldLeftAsphaltEdge = 1006;
    constexpr std::uint32_t OldRightAsphaltEdge = 1007;
    // A row stored with 1006 becomes LeftAsphaltEdge6 and is written as 1017 at the next save.
    if (stored == OldLeftAsphaltEdge) return ProfileBand::LeftAsphaltEdge6;
    if (stored == OldRightAsphaltEdge) return ProfileBand::RightAsphaltEdge7;
    return static_cast<ProfileBand>(stored);
}

c_RuMnVpTableVrstica::c_RuMnVpTableVrstica(ProfileBand field, std::string title, std::string layerPart,
                                           double rowHeight, double titleHeight, double valueHeight) {
    Set(field, std::move(title), std::move(layerPart), rowHeight, titleHeight, valueHeight);
}

void c_RuMnVpTableVrstica::Set(ProfileBand field, std::string title, std::string layerPart, double rowHeight,
                               double titleHeight, double valueHeight) {
    // The parameters hide the members of the same name, so without `this->` each would be assigned
    // to itself.
    this->field = field;
    this->title = std::move(title);
    this->layerPart = std::move(layerPart);
    this->rowHeight = rowHeight;
    this->titleHeight = titleHeight;
    this->valueHeight = valueHeight;
}

bool c_RuMnVpTableVrstica::Save(RecordWriter& out) const {
    out.UInt32(static_cast<std::uint32_t>(field));
    WriteRecordUtf8(out, title);
    // The sizes go out in the reverse order of Set's parameters: values, title, row. All three are
    // doubles, so a mix-up with Load would pass unnoticed.
    out.Real(valueHeight);
    out.Real(titleHeight);
    out.Real(rowHeight);
    WriteRecordUtf8(out, layerPart);
    WriteRecordUtf8(out, textStyle);
    return true;
}

bool c_RuMnVpTableVrstica::Load(RecordReader& in) {
    field = ProfileBandFromStored(in.UInt32());
    title = ReadRecordUtf8(in);
    valueHeight = in.Real();
    titleHeight = in.Real();
    rowHeight = in.Real();
    layerPart = ReadRecordUtf8(in);
    textStyle = ReadRecordUtf8(in);
    // Failures are looked at only here, so after false the fields may be partly filled.
    // AppendRecords then discards the row.
    return in.Ok();
}

bool c_RuMnVpTableVrsticaList::Save(RecordWriter& out) const {
    return SaveRecords(out, *this);
}

bool c_RuMnVpTableVrsticaList::Load(RecordReader& in) {
    // Doesn't clear the list first, unlike LoadRecords: loading 3 rows into a list of 2 gives 5. A
    // caller that wants just the stored rows has to start with an empty list.
    return AppendRecords(in, *this);
}
