#include "model/settings/ProfileTableRows.h"

#include "model/records/RecordList.h"
#include "model/records/RecordText.h"

std::string_view GetVpTableFieldName(ProfileBand field) {
    using enum ProfileBand;
    switch (field) {
        case None:
            return "NULL";
        case SectionName:
            return "Ime profila";
        case SectionStation:
            return "Stacionaza Profila";
        case SectionTerrainHeight:
            return "Visina Zemina Profila";
        case SectionGradeLineHeight:
            return "Visina Nivelete Profila";
        case SectionHeightDifference:
            return "Razlika Zemin-Profil";
        case PlanumHeight:
            return "Visina Planuma";
        case Directions:
            return "Smeri";
        case Grades:
            return "Skloni";
        case Twist:
            return "Vijacenje";
        case CrossFalls:
            return "Precni skloni";
        case SectionSpacing:
            return "Oddaljenost profila";
        case SectionStation2:
            return "Stacionaza Profila 2";
        case SectionKilometres:
            return "Stacionaza Profila Kilometri";
        case LeftAsphaltEdge2:
            return "Levi rob asfalta (tocka 2)";
        case LeftAsphaltEdge4:
            return "Levi rob asfalta (tocka 4)";
        case LeftAsphaltEdge6:
            return "Levi rob asfalta (tocka 6)";
        case RightAsphaltEdge3:
            return "Desni rob asfalta (tocka 3)";
        case RightAsphaltEdge5:
            return "Desni rob asfalta (tocka 5)";
        case RightAsphaltEdge7:
            return "Desni rob asfalta (tocka 7)";
        case Station:
            return "Stacionaza";
        case TerrainHeight:
            return "Visina Zemina";
        case GradeLineHeight:
            return "Visina Nivelete";
        case WaterLevel:
            return "Kota Gladine";
    }
    return "???";
}

std::span<const ProfileBand> GetVpTableFieldIds() {
    using enum ProfileBand;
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
    return in.Ok();
}

bool c_RuMnVpTableVrsticaList::Save(RecordWriter& out) const {
    return SaveRecords(out, *this);
}

bool c_RuMnVpTableVrsticaList::Load(RecordReader& in) {
    return AppendRecords(in, *this);
}
