// The cross sections as the plan shows them: their markers, their ground and their stake-out points.

#include "road/plan/PlacedSections.h"

#include "alignment/Alignment.h"
#include "design/objects/DrawingGroups.h"
#include "host/drawing/Colours.h"
#include "host/drawing/DrawingTable.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "model/values/FlagList.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "road/drawing/CurveLabels.h"
#include "road/drawing/DrawnSections.h"
#include "road/drawing/GroundHeights.h"
#include "road/plan/PlanLabel.h"
#include "road/sections/RoadDefinition.h"
#include "road/sections/SectionMeter.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/StationList.h"

namespace {

// Only the kinds of the attributes count. A block with nothing but names and stations gives false,
// and so does one without attributes, and then DrawMarkers spares itself the calculation of each
// section.
bool ShowsCalculatedValues(const c_BlockDesc& block) {
    return std::ranges::any_of(block.attributes, [](const c_BlockAttributeDesc& attribute) {
        return attribute.kind != DataType::Name && attribute.kind != DataType::Station;
    });
}

// The group is drawn anew as a whole: the old markers go first, then each placed section gets one,
// linked to it by its extended data.
void DrawMarkers(c_RuRdRoadObject& road, const PlanLabel& marker) {
    DrawingGroupScope picture(road, DrawingGroup::SectionMarkers);
    picture.Erase();
    // While an edit is being followed no section is calculated here, even if the block asks for
    // calculated values.
    const bool needsCalculation = !road.IsFollowingEdit() && ShowsCalculatedValues(marker.GetDescription());
    const std::vector<PlacedSection> sections = GetPlacedSections(road);
    for (const PlacedSection& placed : sections) {
        // Has to come before the texts are gathered, since they may show the quantities.
        if (needsCalculation) road.EnsurePrecni(placed.section, SectionDetail::Quantities);
        const AttributeTextSource textOf = SectionValueTexts(road, placed.section);
        marker.Insert(placed.point, marker.GetDescription().GetRotation(placed.direction),
                      marker.GetValues(textOf), BuildXDataPrProfilDefLink(placed.section));
    }
}

// Most often the carriageway alone is staked out, which is quickly calculated.
SectionDetail DetailForStakeOut(const c_RuRdRoadObject& road) {
    const c_RuMnPrElemTipIdArray surfaces = road.GetAsfaltTypes();
    // A single marked point of a type outside the asphalt ones is enough to need the whole
    // section. Types are compared by number alone. With no marked points the loop finds nothing
    // and the surface will do.
    for (const auto& [type, pointId] : road.GetFlagList(MarkedPoints::ForStakeOut))
        if (std::ranges::count(surfaces, std::int32_t(type), &c_RuMnPrElemTipId::number) == 0)
            return SectionDetail::Whole;
    return SectionDetail::Surface;
}

// The marked points that the section has, with their heights.
AcGePoint3dArray StakeOutPoints(const c_RuRdRoadObject& road, const PlacedSection& placed) {
    AcGePoint3dArray points;
    for (const auto& [type, pointId] : road.GetFlagList(MarkedPoints::ForStakeOut)) {
        const c_RuMnPrElemPoint* point = placed.section.GetProfil().FindPoint(
            {c_RuMnPrElemTipId(c_RuMnObjectRef(&road), std::int32_t(type)), std::int32_t(pointId)});
        // A section may lack the point or not have it calculated. It is then left out altogether,
        // so DrawPrecniOpisi spends no number on it.
        if (!point || !point->IsCalculated()) continue;
        // In the section x is the distance to the right of the axis and y the height. A point at x
        // = -3.5, y = 212.4 thus lies 3.5 m to the left of the axis and gets 212.4 as its Z.
        const AcGePoint2d inPlan = placed.point + placed.Across() * point->GetPositionRef().x;
        points.push_back({inPlan.x, inPlan.y, point->GetPositionRef().y});
    }
    return points;
}

// Fills the tables that the road already has, all with the same rows, and creates none. With an
// empty list nothing is drawn.
void DrawStakeOutTables(c_RuRdRoadObject& road, const TableRows& rows, std::string_view layer) {
    constexpr double UsualScale = 1000, BreakHeight = 250, BreakSpacing = 20;
    const double scale = road.GetNastavitve().GetDouble(Setting::PlanScale);
    // A scale of zero or less counts as the usual one. Otherwise sizes follow the scale: 500 gives
    // the style IXO_500, size 0.5, a break height of 125 and a spacing of 10.
    const bool isUsual = !(scale > 0) || scale == UsualScale;
    const std::string style = isUsual ? "IXO" : FormatText("IXO_%g", scale);
    const double size = isUsual ? 1 : scale / UsualScale;
    for (const auto& table : road.GetVisSitTables()) {
        CreateTableStyle(style, Colour::Cyan, Colour::White, size);
        table->Fill(style, rows);
        table->BreakTable(BreakHeight * size, BreakSpacing * size);
        table->AppendTable(layer, ColourByLayer, BuildXDataObjectLink(road.GetOs()));
    }
}

// Marks and table rows both take their heights from here, so they agree to the last digit: two
// decimals, 3.5 becoming 3.50.
std::string Metres(double value) {
    return FormatText("%.2lf", value);
}

}  // namespace

// Each entry refers to the object's own section, not to a copy, so the result mustn't outlive the
// sections. One without a station, or whose station has no position on the axis, is left out.
std::vector<PlacedSection> GetPlacedSections(const c_RuMnDesignObject& object) {
    std::vector<PlacedSection> placed;
    for (c_RuMnPrProfilDef& section : object.GetPrProfilDefSeznam().Items()) {
        double stac = 0;
        c_RuMnAlgnStacPoint place;
        // The order of the tests matters: GetStac fills the station that GetPositionAtStac then
        // looks up.
        if (!section.IsAutomatic() && section.GetStac(stac) && object.GetOs().GetPositionAtStac(place, stac))
            placed.push_back({section, place.point, place.angle});
    }
    return placed;
}

void FindStakeOutTables(c_RuRdRoadObject& road) {
    const DrawingGroupScope picture(road, DrawingGroup::StakeOut);
    c_RuRdVisSitTableList& tables = road.GetVisSitTables();
    for (const AcDbObjectId& entity : GetGraphicalInterface().GetObjectGroupIds()) {
        const Opened<AcDbTable> drawn(entity);
        // A table is known by its entity or, failing that, by exactly the same insertion point in
        // plan. This reads the opened table, so the check below that there is one has to come
        // first.
        const auto isThis = [&](const auto& table) {
            return table->GetTableId() == entity ||
                   drawn->position().plan() == AcGePoint2d(table->x, table->y);
        };
        if (drawn && std::ranges::none_of(tables, isThis))
            tables.push_back(std::make_unique<c_Table>(*drawn));
    }
}

void c_RuRdRoadObject::DrawOsPrecni() {
    const c_RuMnDesignNastavitve& settings = GetNastavitve();
    const c_BlockDesc* block = settings.GetBlockDesc(Setting::SectionOnAxisBlock);
    if (!block) return;
    // Spans both the markers and the ground heights, whose own scope is nested in it, so texts
    // make room once, after both are drawn.
    const LabelPlacesScope places;
    PlanLabel marker(*this, block, settings.GetString(Setting::PlanLayerPrefix) + block->layer,
                     Colour::Yellow);
    marker.rank = LabelRank::Section;
    if (marker) {
        DrawMarkers(*this, marker);
    } else if (block->blockName.empty()) {
        // An empty block name means that no markers are wanted, so the old ones go. If a named
        // block can't be used, the branch below leaves markers and ground as they are.
        EraseDrawingGroup(*this, DrawingGroup::SectionMarkers);
    } else {
        return;
    }
    // Ground that is already drawn gets refreshed even when the setting is off. Only if it is
    // neither wanted nor drawn is the call one that just erases.
    const bool isWanted = settings.GetInt(Setting::DrawSectionTerrainLabels) == 1;
    DrawPrecniZemin(!isWanted && !IsDrawn(*this, DrawingGroup::SectionGroundInPlan));
}

void c_RuRdRoadObject::DrawPrecniZemin(bool eraseOnly) {
    // Erasing goes ahead without a block description, drawing doesn't.
    if (!eraseOnly && !GetNastavitve().GetBlockDesc(Setting::SectionOnAxisBlock)) return;
    const LabelPlacesScope places;
    DrawingGroupScope picture(*this, DrawingGroup::SectionGroundInPlan);
    picture.Erase();
    if (eraseOnly) return;

    const std::string layer = GetNastavitve().GetString(Setting::PlanLayerPrefix) + "OS_PR_ZEMIN";
    GetGraphicalInterface().EnsureLayer(layer, Colour::Yellow);
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    for (const PlacedSection& placed : GetPlacedSections(*this)) {
        // The same points serve for the height labels and for the 3D line, so the two match.
        const c_RuTrTockaIdArray& ids = placed.section.GetTerrainPoints().GetIdArray();
        DrawGroundHeightsInPlan(*this, ids, layer);
        AcGePoint3dArray points;
        terrain.GetTockePoints3d(ids, points);
        AcDbObjectId line;
        GetGraphicalInterface().Add3dPolyline(line, points, layer, ColourByLayer, 0, {});
    }
}

void c_RuRdRoadObject::DrawPrecniOpisi(std::string_view layer) {
    if (IsFollowingEdit()) return m_drawnSections->LetStakeOutWait();
    const KeptByJob waitedBefore(*m_drawnSections);
    m_drawnSections->NoteDrawn(DrawingGroup::StakeOut);
    // Must come before the group is erased: tables known only from the drawing would otherwise be
    // lost, and with them the choice of numbered marks below.
    FindStakeOutTables(*this);
    const LabelPlacesScope places;
    DrawingGroupScope picture(*this, DrawingGroup::StakeOut);
    picture.Erase();
    const c_RuMnDesignNastavitve& settings = GetNastavitve();
    // By now the old marks are erased, so switching the setting off removes them.
    if (!settings.IsOn(Setting::DrawStakeOutMarks)) return;

    // The tables decide what marks show. Without one, a number would refer to nothing, so they
    // show heights. With one they show numbers, and heights too if the setting asks for them.
    const bool showsNumber = !m_visSitTables.empty();
    const bool showsHeight = !showsNumber || settings.IsOn(Setting::StakeOutMarksShowHeight);
    const Setting block = !showsNumber  ? Setting::StakeOutHeightBlock
                          : showsHeight ? Setting::StakeOutHeightAndNumberBlock
                                        : Setting::StakeOutNumberBlock;
    PlanLabel mark(*this, block, std::string(layer), Colour::Yellow);
    if (!mark) return;
    mark.rank = LabelRank::StakeOut;
    // The order, height before number, has to match that of the texts given to Insert.
    mark.tags.clear();
    if (showsHeight) mark.tags.push_back("VISINA");
    if (showsNumber) mark.tags.push_back("OZNAKA");

    TableRows rows{{LoadRuviString(StakeOutText::Title)},
                   {LoadRuviString(StakeOutText::Number), "X", "Y", "Z"}};

    // Numbers run on through all sections and start afresh with each redraw. From 100, a section
    // with three points takes 100 to 102 and the next begins at 103, so a point added early shifts
    // all later ones.
    std::int64_t number =
        settings.HasKey(Setting::FirstStakeOutNumber) ? settings.GetInt(Setting::FirstStakeOutNumber) : 1;
    const SectionDetail detail = DetailForStakeOut(*this);
    const std::vector<PlacedSection> sections = GetPlacedSections(*this);
    JobMeter meter = MeterOfSections(sections.size());
    for (const PlacedSection& placed : sections) {
        meter.next();
        // A section that can't be calculated gets no marks and uses up no numbers, though the
        // meter has counted it.
        if (!EnsurePrecni(placed.section, detail)) continue;
        const ResultBuffer link = BuildXDataPrProfilDefLink(placed.section);
        for (const AcGePoint3d& point : StakeOutPoints(*this, placed)) {
            const std::string name = std::to_string(number++), height = Metres(point.z);
            // If only the number is shown, its tag is the first one, so the name takes the
            // height's place in the texts.
            mark.Insert(point.plan(), mark.GetDescription().GetRotation(placed.direction),
                        {showsHeight ? height : name, name}, link);
            if (showsNumber) rows.push_back({name, Metres(point.x), Metres(point.y), height});
        }
    }
    // Comes last because the tables need the complete rows.
    DrawStakeOutTables(*this, rows, layer);
}
