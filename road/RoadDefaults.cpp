#include "road/RoadDefaults.h"

#include "design/objects/DesignObject.h"
#include "model/settings/DesignSettings.h"
#include "model/values/FlagList.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/TableRows.h"

void InitVpTabelaKljuci(c_RuMnVpTableVrsticaList& rows) {
    AddProfileBand(rows, ProfileBand::SectionName, ProfileRowText::SectionName, "VpvImeProfila", 2);
    AddProfileBand(rows, ProfileBand::SectionStation2, ProfileRowText::Station, "VpvStacProfila", 2);
    AddProfileBand(rows, ProfileBand::SectionTerrainHeight, ProfileRowText::Terrain, "VpvZemin", 2);
    AddProfileBand(rows, ProfileBand::SectionGradeLineHeight, ProfileRowText::GradeLine, "VpvNiveleta", 2);
    AddProfileBand(rows, ProfileBand::Directions, ProfileRowText::Directions, "VpvSmeri", 4);
    AddProfileBand(rows, ProfileBand::Grades, ProfileRowText::Grades, "VpvSkloni", 4);
    AddProfileBand(rows, ProfileBand::Twist, ProfileRowText::Twist, "VpvVijacenmje", 4);
    AddProfileBand(rows, ProfileBand::CrossFalls, ProfileRowText::CrossFalls, "VpvPrecniSkloni", 4);
    AddProfileBand(rows, ProfileBand::LeftAsphaltEdge4, ProfileRowText::LeftAsphaltEdge4,
                   "VpvLeviRobAsfalta4", 4);
    AddProfileBand(rows, ProfileBand::RightAsphaltEdge5, ProfileRowText::RightAsphaltEdge5,
                   "VpvDesniRobAsfalta5", 4);
}

void AddSectionTableRows(c_RuMnDesignObject& object, const c_RuMnPrElemTipIdArray& types,
                         std::string_view groundType) {
    using Kind = c_RuMnPrTableVrstica::Kind;
    const auto add = [&](const c_RuMnPrElemTipIdArray& shown, Kind kind, const char* title) {
        object.ChangePrTabela()->emplace_back(shown, kind, title, " RUVI_TABELA_PRECNI", 1.5, BandTitleHeight,
                                              BandValueHeight);
    };
    const c_RuMnPrElemTipIdArray ground = FindElementTypes(object, {groundType});
    add(types, Kind::Height, "Kota nivelete");
    add(types, Kind::Offset, "Niveleta odmik od osi");
    add(ground, Kind::Height, "Kota zemina");
    add(ground, Kind::Offset, "Zemin odmik od osi");
}

void InitPrecniSloji(c_RuMnDesignObject& object) {
    using namespace Type;
    AddSectionTableRows(
        object, FindElementTypes(
                    object, {Sidewalk.right, Sidewalk.left, Berm.left, Berm.right, Swale.left, Swale.right,
                             SwaleUnderside.right, SwaleUnderside.left, Shoulder.left, Shoulder.right,
                             SingleCarriageway.surface.left, Gutter.left, Gutter.right, Ditch.left,
                             Ditch.right, CutSlope.left, CutSlope.right, FillSlope.left, FillSlope.right}));
}

void InitPrikazImena(c_RuMnDesignObject& object) {
    const auto mark = [&](MarkedPoints list, const TypeName& name, std::initializer_list<int> points) {
        for (const c_RuMnPrElemTipId& type : FindElementTypes(object, {name.right, name.left}))
            for (const int point : points) object.ChangeFlagList(list)->SetFlag(type.number, point, true);
    };
    using enum MarkedPoints;
    mark(InPlan, Type::SingleCarriageway.surface, {4, 5});
    mark(InPlan, Type::Kerb, {3});
    for (const TypeName& name : {Type::Sidewalk, Type::Berm, Type::CutSlope, Type::FillSlope})
        mark(InPlan, name, {2});
    mark(InPlan, Type::Ditch, {2, 3});
    for (const TypeName& name : {Type::Shoulder, Type::Edging}) mark(InPlan, name, {2});
    mark(InPlan, Type::Swale, {3});

    for (const TypeName name : {TypeName("Asfalt"), TypeName("Robnik"), TypeName(Type::Ditch.left)})
        mark(InProfile, name, {1, 2});

    mark(ForStakeOut, Type::SingleCarriageway.surface, {1, 6, 7});
}

void MarkBothCarriageways(c_RuMnDesignObject& object) {
    if (!object.GetNastavitve().IsOn(Setting::DualCarriageway)) return;
    c_RuMnPrElemTipIdArray surfaces;
    for (const CarriagewayTypes& types : Type::Carriageways)
        if (const c_RuMnPrElemTip* type = object.GetPrElemTipMap().FindByName(types.surface.left))
            surfaces.push_back(type->id);
    constexpr MarkedPoints Lists[] = {MarkedPoints::InPlan, MarkedPoints::InProfile,
                                      MarkedPoints::ForStakeOut};
    const auto markedPoints = [&](MarkedPoints list, const c_RuMnPrElemTipId& surface) {
        std::vector<std::uint32_t> points;
        for (const auto& [type, point] : object.GetFlagList(list))
            if (static_cast<std::int32_t>(type) == surface.number) points.push_back(point);
        return points;
    };
    for (std::size_t i = 1; i < surfaces.size(); ++i)
        for (const MarkedPoints list : Lists)
            if (!markedPoints(list, surfaces[i]).empty()) return;
    for (std::size_t i = 1; i < surfaces.size(); ++i)
        for (const MarkedPoints list : Lists)
            for (const std::uint32_t point : markedPoints(list, surfaces.front()))
                object.ChangeFlagList(list)->SetFlag(surfaces[i].number, point, true);
}

c_RuMnPrElemTipIdArray FindElementTypes(const c_RuMnDesignObject& object,
                                        const std::vector<std::string_view>& names) {
    c_RuMnPrElemTipIdArray types;
    for (const std::string_view name : names)
        if (const c_RuMnPrElemTip* type = object.GetPrElemTipMap().FindByName(name))
            types.push_back(type->id);
    return types;
}
