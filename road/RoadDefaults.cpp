/*
 * Sets up what a design object shows by default: the bands under the profile, the rows of the
 * table under the sections, and the points of section elements that are marked in plan, in profile
 * and for stake-out. Two further functions adapt an object that already has such settings, one by
 * moving marks and bands to other asphalt edges, the other by extending what holds for the first
 * carriageway surface to the rest. Element types are looked up by name in the object's own map,
 * and those it lacks are passed over.
 */
#include "road/RoadDefaults.h"

#include "design/objects/DesignObject.h"
#include "model/settings/DesignSettings.h"
#include "model/values/FlagList.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/TableRows.h"

namespace {

// ShowOuterEdges recognises the bands by these layers, so both places must use the same ones.
constexpr char LeftEdgeLayer[] = "VpvLeviRobAsfalta4", RightEdgeLayer[] = "VpvDesniRobAsfalta5";

// The numbers come back in ascending order, so that the result can be compared with a list written
// in that order.
std::vector<int> MarkedPointsOf(const c_RuMnDesignObject& object, MarkedPoints list,
                                const c_RuMnPrElemTipId& surface) {
    std::vector<int> points;
    for (const auto& [type, point] : object.GetFlagList(list))
        if (static_cast<std::int32_t>(type) == surface.number) points.push_back(static_cast<int>(point));
    std::ranges::sort(points);
    return points;
}

// In the table under the sections. The first type is the surface of a single carriageway.
void ShowHeightsOfBoth(c_RuMnDesignObject& object, const c_RuMnPrElemTipIdArray& surfaces) {
    // True for a row that has the first surface and none of the others. A row that already shows
    // two of them, or only the second, is left as it is. With no surfaces the count is 0, and
    // front() isn't reached.
    const auto lacksBoth = [&](const c_RuMnPrTableVrstica& row) {
        const auto isShown = [&](const c_RuMnPrElemTipId& type) { return row.types.Contains(type); };
        return std::ranges::count_if(surfaces, isShown) == 1 && isShown(surfaces.front());
    };
    // The table is opened for change only when some row needs it.
    if (std::ranges::none_of(object.GetPrTabela(), lacksBoth)) return;
    for (c_RuMnPrTableVrstica& row : *object.ChangePrTabela())
        if (lacksBoth(row)) row.types.insert(row.types.end(), surfaces.begin() + 1, surfaces.end());
}

}  // namespace

void InitVpTabelaKljuci(c_RuMnVpTableVrsticaList& rows) {
    AddProfileBand(rows, ProfileBand::SectionName, ProfileRowText::SectionName, "VpvImeProfila", 2);
    AddProfileBand(rows, ProfileBand::SectionStation2, ProfileRowText::Station, "VpvStacProfila", 2);
    AddProfileBand(rows, ProfileBand::SectionTerrainHeight, ProfileRowText::Terrain, "VpvZemin", 2);
    AddProfileBand(rows, ProfileBand::SectionGradeLineHeight, ProfileRowText::GradeLine, "VpvNiveleta", 2);
    AddProfileBand(rows, ProfileBand::Directions, ProfileRowText::Directions, "VpvSmeri", 4);
    AddProfileBand(rows, ProfileBand::Grades, ProfileRowText::Grades, "VpvSkloni", 4);
    AddProfileBand(rows, ProfileBand::Twist, ProfileRowText::Twist, "VpvVijacenmje", 4);
    AddProfileBand(rows, ProfileBand::CrossFalls, ProfileRowText::CrossFalls, "VpvPrecniSkloni", 4);
    // These are the fields to which ShowOuterEdges changes bands on the same layers.
    AddProfileBand(rows, ProfileBand::LeftAsphaltEdge6, ProfileRowText::LeftAsphaltEdge, LeftEdgeLayer, 4);
    AddProfileBand(rows, ProfileBand::RightAsphaltEdge7, ProfileRowText::RightAsphaltEdge, RightEdgeLayer, 4);
}

// Appends four rows: height and offset for the given types, then the same two for the ground. If
// the object has no type named `groundType`, the ground rows are added all the same, with an empty
// list of types.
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
    // Of the carriageways only the single one is listed; MarkBothCarriageways adds the other
    // surfaces to such rows.
    AddSectionTableRows(
        object, FindElementTypes(
                    object, {Sidewalk.right, Sidewalk.left, Berm.left, Berm.right, Swale.left, Swale.right,
                             SwaleUnderside.right, SwaleUnderside.left, Shoulder.left, Shoulder.right,
                             SingleCarriageway.surface.left, Gutter.left, Gutter.right, Ditch.left,
                             Ditch.right, CutSlope.left, CutSlope.right, FillSlope.left, FillSlope.right}));
}

void InitPrikazImena(c_RuMnDesignObject& object) {
    // Marks the points on both the right and the left type of a name. Flags are only set here, so
    // marks that the object already has remain.
    const auto mark = [&](MarkedPoints list, const TypeName& name, std::initializer_list<int> points) {
        for (const c_RuMnPrElemTipId& type : FindElementTypes(object, {name.right, name.left}))
            for (const int point : points) object.ChangeFlagList(list)->SetFlag(type.number, point, true);
    };
    using enum MarkedPoints;
    // Point numbers count within their element type, so the same number on another type is a mark
    // of its own.
    mark(InPlan, Type::SingleCarriageway.surface, {6, 7});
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

// Moves the marks in plan from the first widening edges to the second ones, and the asphalt edge
// bands to their other fields. Settings that differ from the expected ones stay untouched.
void ShowOuterEdges(c_RuMnDesignObject& object) {
    using namespace PointId;
    // Must be in ascending order, as MarkedPointsOf sorts what it is compared with.
    const std::vector<int> edgesOfLanes{FirstWideningEdge.left, FirstWideningEdge.right};
    for (const CarriagewayTypes& types : Type::Carriageways) {
        const c_RuMnPrElemTip* type = object.GetPrElemTipMap().FindByName(types.surface.left);
        // The marks must be exactly these two points. One more or one fewer, and the surface keeps
        // what it has.
        if (!type || MarkedPointsOf(object, MarkedPoints::InPlan, type->id) != edgesOfLanes) continue;
        const auto marks = object.ChangeFlagList(MarkedPoints::InPlan);
        for (const Side side : BothSides) {
            marks->SetFlag(type->id.number, FirstWideningEdge[side], false);
            marks->SetFlag(type->id.number, SecondWideningEdge[side], true);
        }
    }
    for (c_RuMnVpTableVrstica& row : *object.ChangeVpTabela()) {
        // Field and layer must both fit, so a band that was put on another layer keeps its field.
        // A changed band no longer fits, and calling this again does nothing to it.
        if (row.field == ProfileBand::LeftAsphaltEdge4 && row.layerPart == LeftEdgeLayer)
            row.field = ProfileBand::LeftAsphaltEdge6;
        if (row.field == ProfileBand::RightAsphaltEdge5 && row.layerPart == RightEdgeLayer)
            row.field = ProfileBand::RightAsphaltEdge7;
    }
}

// Gives the other carriageway surfaces the marks of the first, unless one of them has marks
// already.
void MarkBothCarriageways(c_RuMnDesignObject& object) {
    if (!object.GetNastavitve().IsOn(Setting::DualCarriageway)) return;
    c_RuMnPrElemTipIdArray surfaces;
    // The order of Carriageways is kept, because the first surface found serves as the pattern for
    // the others.
    for (const CarriagewayTypes& types : Type::Carriageways)
        if (const c_RuMnPrElemTip* type = object.GetPrElemTipMap().FindByName(types.surface.left))
            surfaces.push_back(type->id);
    // Stands before the check of the marks, whose early return would otherwise skip the table too.
    ShowHeightsOfBoth(object, surfaces);
    constexpr MarkedPoints Lists[] = {MarkedPoints::InPlan, MarkedPoints::InProfile,
                                      MarkedPoints::ForStakeOut};
    // A single mark on any further surface, in any of the three lists, stops the copying for all
    // of them. If the second surface has one point marked in profile, its marks in plan aren't
    // filled in either.
    for (std::size_t i = 1; i < surfaces.size(); ++i)
        for (const MarkedPoints list : Lists)
            if (!MarkedPointsOf(object, list, surfaces[i]).empty()) return;
    // If the first surface has points 1, 6 and 7 for stake-out, each further one gets 1, 6 and 7
    // there. MarkedPointsOf returns a list of its own, so setting flags doesn't disturb the loop.
    for (std::size_t i = 1; i < surfaces.size(); ++i)
        for (const MarkedPoints list : Lists)
            for (const int point : MarkedPointsOf(object, list, surfaces.front()))
                object.ChangeFlagList(list)->SetFlag(surfaces[i].number, point, true);
}

// The ids follow the order of the names. Unknown names are left out, so the result may be shorter
// than `names` and its positions needn't match.
c_RuMnPrElemTipIdArray FindElementTypes(const c_RuMnDesignObject& object,
                                        const std::vector<std::string_view>& names) {
    c_RuMnPrElemTipIdArray types;
    for (const std::string_view name : names)
        if (const c_RuMnPrElemTip* type = object.GetPrElemTipMap().FindByName(name))
            types.push_back(type->id);
    return types;
}
