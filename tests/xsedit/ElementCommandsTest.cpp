/*
 * Tests of the commands that draw, edit, copy, delete, trim and measure elements and areas of
 * cross sections. A typical test draws something at station 40 by queued answers, copies it to
 * other sections, then changes the road, the ground or a constant and recalculates. What counts is
 * where each corner lies afterwards, since corners are tied to slopes, edges, layers or the axis
 * and must follow the right one. Sections are 20 m apart and called P1 at 0, P2 at 20 and so on.
 * Entities are replaced by each redraw, so they are picked anew for each command, whereas places
 * stay usable.
 */
#include "xsedit/elements/ElementCommands.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/CurveUtilities.h"
#include "model/values/FlagList.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/reports/QuantityReports.h"
#include "road/sections/BodiesInTime.h"
#include "road/sections/SectionProblems.h"
#include "road/widening/Widening.h"
#include "tests/SameLine.h"
#include "tests/xsedit/DrawnRiver.h"
#include "xsection/body/BodyLines.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/calc/building/PointPhrases.h"
#include "xsection/elements/AreaTypes.h"
#include "xsection/elements/LineElements.h"
#include "xsection/elements/Quantities.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/AutomaticSections.h"
#include "xsedit/elements/AreaCommands.h"
#include "xsedit/elements/ElementStoring.h"
#include "xsedit/elements/PointEditing.h"
#include "xsedit/picking/ShownElement.h"
#include "xsedit/points/TiedPoints.h"
#include "xsedit/polylines/PolylineCommands.h"
#include "xsedit/sections/SectionChanges.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::Not;

namespace {

// Seen from near enough for a click to tell points apart that lie a few decimetres from each other.
struct Site : DrawnSite {
    explicit Site(std::initializer_list<double> stations = {20, 40, 60}) : DrawnSite(stations) {
        GetGraphicalInterface().ZoomWindow({0, 0}, {5, 5});
    }
    // The order matters: the sections have to be calculated with the new grade line before they
    // are drawn, because the helpers that pick or click look up the entities and points which are
    // there at that time.
    void LayRoadAt(double height) {
        RaiseGradeLine(height);
        Road().RecalcPrecniAll();
        Redraw();
    }
};

// The answer is for a name that the road has already.
void DrawByClicks(Site& site, double stac, const std::string& name, const AcGePoint2dArray& corners,
                  const char* takeKnownName = "") {
    // Picking ZEMIN merely tells the section. The empty answer at the end finishes the element.
    // For a name that is new to the road, callers queue a colour before, as the command then asks
    // for one; for a known name they pass "Yes".
    std::deque<UserInput> inputs{"New", site.Pick(stac, "ZEMIN"), name, takeKnownName, "_Novatocka"};
    for (const AcGePoint2d& corner : corners) inputs.push_back(site.At(stac, corner.x, corner.y));
    inputs.push_back("");
    site.Ask(ElementMenuCommand, inputs);
}

// As one that was drawn there, each corner on what lies under it.
void AddTied(Site& site, double stac, const char* name, const AcGePoint2dArray& corners) {
    // The points are tied while the element isn't yet in the section, so that its corners can only
    // be tied to what was there before, and not to the element itself.
    auto element = std::make_unique<c_RuMnPrElement>(site.TypeId(name));
    AddTiedPoints(site.Profile(stac), *element, corners);
    site.Profile(stac).AddElement(std::move(element));
}

// An upright of 2 m and a top of 2 m to the right. Its three corners with the numbers 1 to 3 are
// the unchanged state with which several tests compare.
const AcGePoint2dArray Post{{20, 101}, {20, 103}, {22, 103}};

// From the outer edge of the right shoulder: a crown of 0.4 m, a face of 5:1 down to the ground, and back to
// the ground under the edge.
void DrawWall(Site& site, double stac) {
    // Everything that the dialogue needs is looked up before it starts. Slopes are typed as rise
    // to run: "-5:1" goes down 5 m for each metre outwards, "0:1" is level and "-1:0" leads
    // straight down. The second "_tockaeLement" goes back to the shoulder's edge, from which the
    // last point is dropped to the ground.
    const int edge = site.Element(stac, "BANKINA_DESNO")->GetLastPoint()->GetId();
    const UserInput shoulder = site.Pick(stac, "BANKINA_DESNO");
    const AcGePoint3d marker = site.Marker(stac, "BANKINA_DESNO", edge);
    site.AnswerColour(1);
    site.Ask(ElementMenuCommand, "New", shoulder, "ZID", "", shoulder, marker, "_odmikX", "0.4", "0:1",
             "_Zemin", "-5:1", "_tockaeLement", shoulder, marker, "_Zemin", "-1:0", "_Konec");
}

// The corners DrawWall should give on level ground at 100. The face moves out by a fifth of the
// height: for an edge at 102 that is 0.4 m, so with the crown of 0.4 m the toe is 0.8 m from the
// edge.
AcGePoint2dArray WallFrom(const AcGePoint2d& edge) {
    return {edge, {edge.x + 0.4, edge.y}, {edge.x + 0.4 + (edge.y - 100) / 5, 100}, {edge.x, 100}};
}

// An area's type is named after the area and the line at which it begins, with the character 1f
// between them. The escape can be written in one string here because Z is no hexadecimal digit;
// before a letter from A to F the string has to be divided, as further below.
constexpr const char* Concrete = "BETON\x1fZID";  // on the wall

double AreaOf(const DrawnSite& site, double stac, std::string_view type) {
    // The result is -1 when the section has no element of that name, or one that isn't an area. An
    // expected area is positive, so a missing one can't pass for it.
    double area = -1;
    if (const auto* element = dynamic_cast<const c_RuMnPrPovrsina*>(site.Element(stac, type)))
        element->CalcArea(area);
    return area;
}

void GiveArea(Site& site, double stac, const char* line, std::vector<int> points, const char* close) {
    std::deque<UserInput> inputs{"New", site.Pick(stac, line), "BETON"};
    // The first time the road doesn't know BETON and the command asks for more: an empty answer
    // goes in before the points, and a colour is queued. Asking for the same name later skips
    // both, so the answers must be built according to what the road has at that moment.
    if (!site.Road().GetPrElemTipMap().FindByName("BETON")) {
        inputs.emplace_back("");
        site.AnswerColour(8);
    }
    for (const int point : points) inputs.push_back(site.Marker(stac, line, point));
    inputs.insert(inputs.end(), {"_Koncaj", close});
    site.Ask(AreaMenuCommand, inputs);
}

// The stations of the sections that have such an element of their own.
std::vector<int> Holders(Site& site, std::string_view type) {
    // Looks for elements stored in the section itself, so one that merely can't be drawn is
    // counted too, and one that comes from the calculation or a characteristic profile isn't. With
    // 20 m between sections it visits 11 of them.
    std::vector<int> stations;
    for (int stac = 0; stac <= 200; stac += 20)
        if (site.Profile(stac).FindTmplElement(site.TypeId(type))) stations.push_back(stac);
    return stations;
}

}  // namespace

TEST(ElementCommands, AWallIsDrawnCarriedAlongMeasuredAndFollowsTheGradeLine) {
    Site site({20, 40, 60, 80});
    site.Road().SetRisiPovrsine(true);
    site.Redraw();
    // Setting up has changed the road. The mark is taken away here, so that the check after
    // DrawWall tells whether the drawing itself set it.
    site.Road().SetModified(false);
    const AcGePoint2d edge = site.Points(40, "BANKINA_DESNO").back();

    DrawWall(site, 40);
    EXPECT_TRUE(SameLine(site.Points(40, "ZID"), WallFrom(edge))) << site.Output();
    EXPECT_TRUE(site.Road().IsModified());
    GiveArea(site, 40, "ZID", {1, 2, 3, 4}, "No");
    // The range is given from 80 back to the name of the section at 20, so its ends come in the
    // wrong order. The copies must still reach 20, 60 and 80, and leave the source at 40 in place.
    site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), site.Pick(40, Concrete), "", "Range",
             site.Pick(80, "ZEMIN"), site.SectionAt(20).GetName());
    EXPECT_EQ(Holders(site, "ZID"), (std::vector{20, 40, 60, 80})) << site.Output();

    // Raised by 2 m at the start, so by 1.4 m at station 60.
    EditCurve<c_RuMnKrivVertLom>(site.Road().GetNiveleta(), 0,
                                 [](auto& start) { start.SetVisina(104, false); });
    // The grade line was raised by 2 m at 0 and by nothing at 200, which leaves 2 * (1 - 60 / 200)
    // = 1.4 m here. Only the edge moves with it; the foot stays on the ground, so the wall gets
    // higher and its face reaches further out.
    EXPECT_TRUE(SameLine(site.Points(60, "ZID"), WallFrom({edge.x, edge.y + 1.4})));
    const double height = edge.y + 1.4 - 100;
    // The crown is 0.4 m and the bottom a fifth of the height wider, so the mean width is 0.4 +
    // height / 10. A wall of 3 m would have (0.4 + 0.3) * 3 = 2.1 m2.
    EXPECT_NEAR(AreaOf(site, 60, Concrete), (0.4 + height / 10) * height, 1e-6);
    EXPECT_NO_THROW(site.EntityOf(60, Concrete));
    EXPECT_TRUE(site.Markers().empty());
}

// The sidewalk beside the kerb and the fill below both border on it. Their places and size are
// noted before the deletion, since they must be calculated as though the kerb were still there.
// Restore needs no pick of the kerb, which isn't drawn any more; any line of the section tells
// where to look.
TEST(ElementCommands, ADeletedKerbTakesNothingWithItAndCanBeBroughtBack) {
    Site site;
    const AcGePoint2dArray sidewalk = site.Points(40, "PLOCNIK_DESNO");
    const double fill = AreaOf(site, 40, "AUTO_KOLICINA_Nasip");
    site.Ask(ElementMenuCommand, "Delete", site.Pick(40, "ROBNIK_DESNO"));
    EXPECT_THAT(site.Output(), HasSubstr("The command RuViPrPrAddElem, Restore, brings it back."));
    EXPECT_FALSE(site.Element(40, "ROBNIK_DESNO"));
    EXPECT_TRUE(SameLine(site.Points(40, "PLOCNIK_DESNO"), sidewalk));
    EXPECT_NEAR(AreaOf(site, 40, "AUTO_KOLICINA_Nasip"), fill, 1e-6);

    site.Ask(ElementMenuCommand, "Restore", site.Pick(40, "ASFALT"));
    EXPECT_TRUE(site.Element(40, "ROBNIK_DESNO"));
}

// A deletion would be undone by the next calculation, so both ways of deleting must say so and do
// nothing. The last check depends on the mark having been cleared first: a refused deletion
// mustn't set it.
TEST(ElementCommands, TheBaseCourseThatEachCalculationLaysAnewIsntSaidToBeDeleted) {
    Site site;
    site.Road().SetModified(false);
    site.Ask(ElementMenuCommand, "Delete", site.Pick(40, "TAMPON"));
    EXPECT_THAT(site.Output(), HasSubstr("laid anew"));
    site.Ask([] { DeleteElementsCommand(); }, site.Pick(40, "TAMPON"), "");
    EXPECT_THAT(site.Output(), HasSubstr("laid anew"));
    EXPECT_FALSE(site.Road().IsModified());
}

// The rock rises by 1:1 where the baskets are drawn, and by 1:2 where they are copied to.
TEST(ElementCommands, AGabionsBasketsKeepTheirMeasureWhereACornerTouchesASlopeByChance) {
    Site site;
    site.AddLine(40, "SKALA", {{20, 101}, {26, 107}});
    site.AddLine(60, "SKALA", {{20, 101}, {26, 104}});
    // For each shape, the corners as drawn at 40 and as expected at 60; an empty second list means
    // that the shape doesn't change. The rock is at 101 + (x - 20) here and at 101 + (x - 20) / 2
    // there. At 23 that is 104 against 102.5, so the foundation as a whole goes 1.5 m down and
    // keeps its 0.6 by 0.8 m.
    const struct {
        AcGePoint2dArray drawn, copied;
    } cases[] = {
        {{{20, 101}, {20, 102}, {21, 102}, {21, 101}, {20, 101}}, {}},
        {{{20, 102}, {21, 102}, {21, 101}, {20, 101}, {20, 102}}, {}},
        {{{20, 101}, {20, 101.3}, {20.3, 101.3}, {20.3, 101.6}, {20.6, 101.6}},  // steps up it
         {{20, 101}, {20, 101.3}, {20.6, 101.3}, {20.6, 101.6}, {21.2, 101.6}}},
        {{{23.6, 104.8}, {23, 104.8}, {23, 104}, {23.6, 104}, {23.6, 104.8}},  // a foundation, from its top
         {{23.6, 103.3}, {23, 103.3}, {23, 102.5}, {23.6, 102.5}, {23.6, 103.3}}},
        {{{25.6, 106.6}, {25, 106.6}, {25, 106}, {25.6, 106}},  // begun on the rock, and touching it again
         {{25.6, 103.8}, {25, 103.8}, {25, 103.2}, {25.6, 103.2}}},
        {{{22.6, 103.6}, {22.6, 105}, {23.2, 105}, {23.2, 104.2}},  // a wall that stands on it
         {{22.6, 102.3}, {22.6, 103.7}, {23.2, 103.7}, {23.2, 102.6}}},
        {{{20, 101}, {20, 103.05}, {22.05, 103.05}, {22.05, 101}},  // one that reaches back to it
         {{20, 101}, {20, 103.05}, {24.1, 103.05}, {24.1, 101}}},
    };
    // Checks the source as well as the copy: finding out which corners lie on the rock mustn't
    // shift anything in the section where it was drawn.
    const auto expectCopied = [&](const std::string& name, const AcGePoint2dArray& drawn,
                                  const AcGePoint2dArray& copied) {
        site.Ask(CopyElementsCommand, site.Pick(40, name), "", site.Pick(60, "ZEMIN"));
        EXPECT_TRUE(SameLine(site.Points(40, name), drawn)) << name;
        EXPECT_TRUE(SameLine(site.Points(60, name), copied.empty() ? drawn : copied)) << name;
    };
    // Each shape is drawn twice, by clicks and from a polyline, because the two commands get their
    // corners in different ways but must tie them alike. The names carry the number of the case,
    // counted from 1, and so all shapes stay in the drawing side by side.
    for (int i = 0; const auto& [drawn, copied] : cases) {
        const std::string clicked = "GABION" + std::to_string(++i), polyline = "CRTA" + std::to_string(i);
        site.AnswerColour(1);
        DrawByClicks(site, 40, clicked, drawn);
        expectCopied(clicked, drawn, copied);

        site.AnswerColour(1);
        site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"), site.DrawPolyline(drawn), polyline,
                 "");
        expectCopied(polyline, drawn, copied);
    }
    // CRTA6 stood on the rock with two feet. Replaced by the closed basket of the first case, it
    // must behave like that one and keep its shape at 60, and not hold on to how its former
    // corners were tied.
    site.Ask(ReplaceByPolylineCommand, site.DrawPolyline(cases[0].drawn), site.Pick(40, "CRTA6"), "");
    expectCopied("CRTA6", cases[0].drawn, {});
}

// In the next section the layer falls to the other side, and lies 10 cm lower under the corner. The trough's
// level top ends on it, and the duct's outline only happens to have one of its many points there.
TEST(ElementCommands, AStructureKeepsItsSizeWhereALayerThatItTouchesFallsTheOtherWay) {
    // Each case has the corners, their bulge, the number of the outline point which the layer
    // touches, and by how much the copy lies lower. The trough goes down by 0.1 m with the layer.
    // The duct, two half circles with a radius of 0.08 m, doesn't move, since its one contact is
    // chance.
    const struct {
        AcGePoint2dArray corners;
        double bulge;
        int touching;
        double lower;
    } cases[] = {{{{24.5, 101.2}, {25, 101.2}, {25, 100.85}, {24.5, 100.85}, {24.5, 101.2}}, 0, 1, 0.1},
                 {{{24.5, 101}, {24.66, 101}, {24.5, 101}}, -1, 3, 0}};
    for (const auto& [corners, bulge, touching, lower] : cases) {
        Site site;
        AcDbPolyline planned, drawn;
        for (const AcGePoint2d& corner : corners) {
            planned.appendVertex(corner, bulge);
            drawn.appendVertex(site.At(40, corner.x, corner.y).plan(), bulge);
        }
        // The arcs are turned into the same short straight pieces that the command makes of them,
        // within the deviation allowed for elements. Without that the outline would have other
        // corners than the drawn element.
        AcGePoint2dArray outline = ShapeOf(planned, ElementDeviation);
        // Lays a layer of 10 m whose middle is at the touched corner. At 40 it runs from -0.2 to
        // 0.2 and so passes exactly through that corner; at 60, from 0.1 to -0.3, it falls to the
        // other side and is 0.1 m lower in the middle.
        const auto addLayer = [&](double stac, double left, double right) {
            const AcGePoint2d& there = outline.at(touching);
            site.AddLine(stac, "PLAST", {{there.x - 5, there.y + left}, {there.x + 5, there.y + right}});
        };
        addLayer(40, -0.2, 0.2);
        addLayer(60, 0.1, -0.3);
        site.AnswerColour(1);
        site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"), site.Add(drawn), "CEV", "");
        site.Ask(CopyElementsCommand, site.Pick(40, "CEV"), "", site.Pick(60, "ZEMIN"));
        EXPECT_TRUE(SameLine(site.Points(40, "CEV"), outline));
        for (AcGePoint2d& corner : outline) corner.y -= lower;
        EXPECT_TRUE(SameLine(site.Points(60, "CEV"), outline));
    }
}

// From whichever corner it is clicked, and whatever lies between that and the road's edge.
TEST(ElementCommands, AWallThatReachesTheRoadsEdgeGoesWithThatAsAWhole) {
    Site site;
    using enum ParameterFolder;
    site.SetConstant({ParameterFolder::Road, Right, DrainageMode}, Parameter::HasSidewalk, 0);
    site.Road().RecalcPrecniAll();
    site.Redraw();
    const AcGePoint2dArray shoulder = site.Points(40, "BANKINA_DESNO");
    const AcGePoint2d edge = shoulder.back();
    // A place on the shoulder's surface, 30 % of the way back from its edge. The parapet begins
    // there and returns to the edge, so two of its corners lie on the same line and both have to
    // go along.
    const AcGePoint2d within = edge + (shoulder.front() - edge) * 0.3;
    const AcGePoint2d manhole(12, 99);
    const double low = edge.y - 5;
    // The shapes reach the road's edge in different ways: beside it, on top of it, by a single
    // corner, or from far out. Where one contains the manhole, only its corners at the road move,
    // so the pipe and the paving get longer instead of shifting.
    std::vector<std::pair<std::string, AcGePoint2dArray>> drawn{
        {"ZID", {{edge.x + 0.4, 99}, {edge.x + 0.4, edge.y}, edge, {edge.x, 99}, {edge.x + 0.4, 99}}},
        {"PARAPET", {within, {within.x, 103}, {edge.x, 103}, edge, within}},
        {"CEV", {manhole, edge}},
        {"TLAK", {manhole, edge, {edge.x, edge.y - 0.3}, manhole}},
        {"STENA", {{edge.x + 3, low}, {edge.x - 0.4, low}, {edge.x - 0.4, edge.y}, edge, {edge.x + 3, low}}}};
    // The lining of the slope's upper half.
    const AcGePoint2dArray slope = site.Points(40, "BREZINA_NASIP_DESNO");
    const AcGePoint2d half = slope.front() + (slope.back() - slope.front()) * 0.5;
    // Eight linings of the same place, for both directions and each of the four starting corners.
    // Which corner is stored first decides what the others are built on, so a wrong tie can show
    // in one order and not in another.
    for (const bool isTurned : {false, true})
        for (int begin = 0; begin < 4; ++begin) {
            AcGePoint2dArray lining{edge, half, {half.x, half.y - 0.3}, {edge.x, edge.y - 0.3}};
            if (isTurned) std::ranges::reverse(lining);
            std::ranges::rotate(lining, lining.begin() + begin);
            lining.push_back(lining.front());
            drawn.emplace_back("OBLOGA" + std::to_string(begin) + (isTurned ? "R" : ""), lining);
        }
    for (const auto& [name, outline] : drawn) {
        site.AnswerColour(1);
        DrawByClicks(site, 40, name, outline);
    }
    const double width = site.Road().GetNastavitve().GetDouble(Setting::LaneWidth);
    // The lane gets 1 m wider and the shoulder gets another width, so the edge moves both outwards
    // and, with the crossfall, in height. The edge's whole way is measured afterwards rather than
    // calculated.
    site.Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, width + 1);
    site.SetConstant({ParameterFolder::Road, Right, Shoulder}, Parameter::ShoulderWidth, 1.5);
    site.Road().RecalcPrecniAll();
    const AcGeVector2d way = site.Points(40, "BANKINA_DESNO").back() - edge;
    // The lane accounts for 1 m, so more than 1.4 m shows that the shoulder's new width has come
    // into effect as well. Without it the comparisons below would try a smaller move than they
    // should.
    EXPECT_GT(way.x, 1.4);
    for (auto [name, outline] : drawn) {
        for (AcGePoint2d& corner : outline)
            if (corner != manhole) corner = corner + way;
        EXPECT_TRUE(SameLine(site.Points(40, name), outline)) << name;
    }
}

// Riprap from amid a slope to its foot is as thick under a steeper slope, and on ground that falls. Where the
// slope is shorter it would stand over the road. From whichever corner, and whichever way round, it is
// clicked or drawn as a polyline.
TEST(ElementCommands, RiprapAtTheFootOfASlopeFollowsThatAndIsLeftOutWhereItIsShorter) {
    // How far the riprap reaches up the slope, measured across. It has a place only where the
    // slope's own run is at least as long.
    constexpr double Run = 1.4;
    for (int number = 0; number < 16; ++number) {
        SCOPED_TRACE(number);
        // The 16 numbers go through all combinations: the last two bits choose the corner with
        // which it begins, 4 means clicked instead of drawn as a polyline, and 8 turned round.
        // Number 13 is clicked, turned, and begins at the second corner of the turned outline.
        const bool isClicked = number & 4, isTurned = number & 8;
        Site site;
        using enum ParameterFolder;
        site.SetConstant({ParameterFolder::Road, Right, DrainageMode}, Parameter::HasSidewalk, 0);
        // Lays the ground at 60 alone. The survey points are 20 m to either side, and the one with
        // y = 20 is on the road's left, so with a fall of 0.05 the ground is 1 m higher there and
        // 1 m lower on the right.
        const auto layGround = [&](double height, double fall) {
            site.SectionAt(60).SetTerrainPoints(
                {SurveyPoint({60, 20, height + 20 * fall}), SurveyPoint({60, -20, height - 20 * fall})});
            site.Road().RecalcPrecniAll();
            site.Redraw();
        };
        // On a slope of 1:`flatness`.
        const auto riprap = [&](double stac, double flatness) {
            // Reads the foot of the slope as it is at this moment, so the same call gives the
            // expected outline again after each change. From there the upper corner is 1.4 m in
            // and 1.4 / flatness up: 0.7 m at 1:2, and 0.933 m at 1:1.5. The thickness of 0.3 m is
            // measured straight down.
            const AcGePoint2d foot = site.Points(stac, "BREZINA_NASIP_DESNO").back(),
                              upper = foot + AcGeVector2d(-Run, Run / flatness);
            const AcGeVector2d down(0, -0.3);
            AcGePoint2dArray corners{upper, foot, foot + down, upper + down};
            if (isTurned) std::ranges::reverse(corners);
            std::ranges::rotate(corners, corners.begin() + number % 4);
            corners.push_back(corners.front());
            return corners;
        };
        // The ground at 60 is 0.3 m higher than at 40, so its slope ends elsewhere before anything
        // is copied. A copy that merely took over the places would be found out at once.
        layGround(100.3, 0);
        const AcGePoint2dArray drawn = riprap(40, 2);
        site.AnswerColour(1);
        if (isClicked) {
            DrawByClicks(site, 40, "NASUTJE", drawn);
        } else {
            site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"), site.DrawPolyline(drawn),
                     "NASUTJE", "");
        }
        site.Ask(CopyElementsCommand, site.Pick(40, "NASUTJE"), "", site.Pick(60, "ZEMIN"));
        EXPECT_TRUE(SameLine(site.Points(60, "NASUTJE"), riprap(60, 2)));
        layGround(100.3, 0.05);
        EXPECT_TRUE(SameLine(site.Points(60, "NASUTJE"), riprap(60, 2)));
        site.SetConstant({ParameterFolder::Road, Right, Slopes}, Parameter::FillSlope, SlopeRatio{2, 3});
        layGround(100.3, 0);
        EXPECT_TRUE(SameLine(site.Points(60, "NASUTJE"), riprap(60, 1.5)));
        // The ground now reaches to half a metre under the grade line, and the slope is too short
        // for a run of 1.4 m. The riprap has to disappear, as its upper corner would otherwise
        // come to lie over the road.
        layGround(101.5, 0);
        EXPECT_TRUE(site.Points(60, "NASUTJE").empty());
    }
}

// At a steeper slope of 1:1.5, a wall keeps its level top, a footing its bottom, and a berm its height and
// its outer slope of 1:2, also on ground that falls. All reach up to the slope. A berm that is higher than
// the embankment would stand over the road.
TEST(ElementCommands, WhatElseStandsAtTheFootOfASlopeKeepsItsShapeAndMeetsTheSlope) {
    const AcGePoint2dArray berm{{-2, 1}, {0, 0}, {4, 0}, {2, 1}};
    // The second list holds the corners after the change, from the foot that the slope has then. A
    // corner 1 m inside is at 0.5 on 1:2 and at 2/3 on 1:1.5. The berm keeps its height of 1 m
    // instead, which on 1:1.5 is 1.5 m inside.
    const struct {
        AcGePoint2dArray drawn;
        double ground, fall;
        AcGePoint2dArray expected;  // places as from the slope's foot
    } cases[] = {
        {{{-1, 0.5}, {0, 0}, {0, 1.5}, {-1, 1.5}}, 98, 0, {{-1, 2 / 3.0}, {0, 0}, {0, 1.5}, {-1, 1.5}}},
        {{{-1, 0.5}, {0, 0}, {0, -0.8}, {-1, -0.8}}, 98, 0, {{-1, 2 / 3.0}, {0, 0}, {0, -0.8}, {-1, -0.8}}},
        {berm, 98, 0.1, {{-1.5, 1}, {0, 0}, {5, -0.5}, {2, 1}}},
        {berm, 101.5, 0, {}},
    };
    // The third case is worked out for ground that falls by 0.1. The berm's outer slope of 1:2
    // starts at 2, 1 and has the height 1 - (x - 2) / 2; the ground has -0.1 x. They meet at x =
    // 5, half a metre under the foot.
    for (const auto& [drawn, ground, fall, expected] : cases) {
        SCOPED_TRACE(testing::Message() << drawn[2].y << " on " << ground);
        Site site;
        using enum ParameterFolder;
        site.SetConstant({ParameterFolder::Road, Right, DrainageMode}, Parameter::HasSidewalk, 0);
        const auto layGround = [&](double height, double fallToRight) {
            site.SectionAt(40).SetTerrainPoints({SurveyPoint({40, 20, height + 20 * fallToRight}),
                                                 SurveyPoint({40, -20, height - 20 * fallToRight})});
            site.Road().RecalcPrecniAll();
            site.Redraw();
        };
        // Turns places relative to the slope's foot into places in the section and closes the
        // outline. The foot is looked up with each call, so the expected corners count from the
        // new foot, not from the one at which the shape was drawn. An empty list stays empty and
        // stands for an element that isn't drawn.
        const auto atFoot = [&](AcGePoint2dArray places) {
            const AcGePoint2d foot = site.Points(40, "BREZINA_NASIP_DESNO").back();
            for (AcGePoint2d& place : places) place = foot + (place - AcGePoint2d());
            if (!places.empty()) places.push_back(places.front());
            return places;
        };
        layGround(98, 0);
        site.AnswerColour(1);
        site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"), site.DrawPolyline(atFoot(drawn)),
                 "NASUTJE", "");
        site.SetConstant({ParameterFolder::Road, Right, Slopes}, Parameter::FillSlope, SlopeRatio{2, 3});
        layGround(ground, fall);
        EXPECT_TRUE(SameLine(site.Points(40, "NASUTJE"), atFoot(expected)));
    }
}

// Also where the corner is held by the slope, or by another one across the body. A length is that of the side
// from the corner drawn before. Places as from the slope's foot.
TEST(ElementCommands, WhatLiesAtTheFootOfASlopeTakesTypedMeasures) {
    // The shapes differ in which corner is held by what: by the slope's foot, by the slope itself,
    // or by another corner across the body. The corners are numbered from 1 in the order given,
    // and each lies on or beside a slope of 1:2, on which 1 m inwards is half a metre up.
    const AcGePoint2dArray wall{{-1, 0.5}, {0, 0}, {0, 1.5}, {-1, 1.5}},
        berm{{-2, 1}, {0, 0}, {3, 0}, {1, 1}}, under{{-2, 1}, {0, 0}, {0, -0.3}, {-2, 0.7}},
        upon{{-2, 1}, {0, 0}, {0.6, 0}, {-2, 1.3}}, footing{{-1, 0.5}, {-1, -0.8}, {0, -0.8}, {0, 0}},
        block{{0, 0}, {-1, 0.5}, {-1, -0.5}, {1, -0.5}, {1, 0.5}, {0, 0.5}};
    // A thickness changes on both sides at once: typing 0.5 for the first or third corner of
    // `under` makes it 0.5 m thick everywhere. 4.472136 is the root of 20: from 3, 0 the berm's
    // top corner goes to -1, 2, twice as far as before, and the corner on the slope goes up to the
    // same height.
    const struct {
        AcGePoint2dArray drawn;
        int corner;
        const char* typed;  // length or slope
        AcGePoint2dArray expected;
    } cases[] = {
        {wall, 3, "2", {{-1, 0.5}, {0, 0}, {0, 2}, {-1, 2}}},
        {berm, 3, "-1:3", {{-2, 1}, {0, 0}, {4, 0}, {1, 1}}},
        {berm, 4, "4.472136", {{-4, 2}, {0, 0}, {3, 0}, {-1, 2}}},
        {under, 1, "0.5", {{-2, 1}, {0, 0}, {0, -0.5}, {-2, 0.5}}},
        {under, 3, "0.5", {{-2, 1}, {0, 0}, {0, -0.5}, {-2, 0.5}}},
        {under, 4, "4.472136", {{-4, 2}, {0, 0}, {0, -0.3}, {-4, 1.7}}},
        {upon, 1, "0.5", {{-2, 1}, {0, 0}, {1, 0}, {-2, 1.5}}},
        {upon, 4, "4.024922", {{-3, 1.5}, {0, 0}, {0.6, 0}, {-3, 1.8}}},
        {footing, 2, "1.5", {{-1, 0.5}, {-1, -1}, {0, -1}, {0, 0}}},
        {block, 3, "1.2", {{0, 0}, {-1, 0.5}, {-1, -0.7}, {1, -0.7}, {1, 0.5}, {0, 0.5}}},
    };
    for (const auto& [drawn, corner, typed, expected] : cases) {
        SCOPED_TRACE(testing::Message() << corner << " of " << drawn.back().x << ": " << typed);
        Site site;
        using enum ParameterFolder;
        site.SetConstant({ParameterFolder::Road, Right, DrainageMode}, Parameter::HasSidewalk, 0);
        site.SectionAt(40).SetTerrainPoints({SurveyPoint({40, 20, 98}), SurveyPoint({40, -20, 98})});
        site.Road().RecalcPrecniAll();
        site.Redraw();
        const AcGePoint2d foot = site.Points(40, "BREZINA_NASIP_DESNO").back();
        const auto atFoot = [&](AcGePoint2dArray places) {
            for (AcGePoint2d& place : places) place = foot + (place - AcGePoint2d());
            places.push_back(places.front());
            return places;
        };
        site.AnswerColour(1);
        site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"), site.DrawPolyline(atFoot(drawn)),
                 "NASUTJE", "");
        std::deque<UserInput> inputs{site.Pick(40, "NASUTJE"), site.Marker(40, "NASUTJE", corner), typed, ""};
        // After a length the command asks for the slope too, which an empty answer leaves as it
        // is. When the slope itself is typed, that question is already answered, and one answer
        // more would be left over. The colon tells the two apart.
        if (std::string_view(typed).find(':') == std::string_view::npos) inputs.push_back("");
        site.Ask(EditElementPointsCommand, inputs);
        EXPECT_TRUE(SameLine(site.Points(40, "NASUTJE"), atFoot(expected), 1e-5)) << site.Output();
    }
}

// It would meet the ground far behind that where the road lies otherwise.
TEST(ElementCommands, PavingEndsAtTheThresholdOfAYardFromWhicheverCornerItIsDrawn) {
    Site site;
    using enum ParameterFolder;
    site.SetConstant({ParameterFolder::Road, Right, DrainageMode}, Parameter::HasSidewalk, 0);
    site.Road().RecalcPrecniAll();
    site.Redraw();
    const AcGePoint2d edge = site.Points(40, "BANKINA_DESNO").back();
    // Each lies elsewhere, so that none is put on another one's corners.
    const auto paving = [&](const AcGePoint2d& shoulder, int number) {
        // Each paving has its own threshold and thickness, for instance number 5 at 13 m from the
        // edge and 0.15 m thick. The threshold counts from the edge as it was at first, whichever
        // shoulder is passed: only the corners at the road are expected to move.
        const AcGePoint2d threshold(edge.x + 12 + 0.2 * number, 100);
        const AcGeVector2d down(0, -0.1 - 0.01 * number);
        AcGePoint2dArray corners{shoulder, threshold, threshold + down, shoulder + down};
        if (number % 8 > 3) std::ranges::reverse(corners);
        std::ranges::rotate(corners, corners.begin() + number % 4);
        corners.push_back(corners.front());
        return corners;
    };
    // The first eight are drawn as polylines and the others by clicks, and in both groups all four
    // starting corners occur in both directions. All are drawn before the lane is made wider, so
    // that one recalculation tests the sixteen.
    for (int number = 0; number < 16; ++number) {
        const std::string name = "TLAK" + std::to_string(number);
        const AcGePoint2dArray outline = paving(edge, number);
        site.AnswerColour(1);
        if (number < 8) {
            site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"), site.DrawPolyline(outline), name,
                     "");
            continue;
        }
        DrawByClicks(site, 40, name, outline);
    }
    const double width = site.Road().GetNastavitve().GetDouble(Setting::LaneWidth);
    site.Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, width + 1);
    site.Road().RecalcPrecniAll();
    const AcGePoint2d moved = site.Points(40, "BANKINA_DESNO").back();
    EXPECT_GT(moved.x, edge.x + 0.9);
    // The paving gets 1 m shorter, or a little more or less with the shoulder, and its underside
    // keeps the same depth under both ends. If it were tied by a slope instead, its outer end
    // would leave the threshold at 100.
    for (int number = 0; number < 16; ++number)
        EXPECT_TRUE(SameLine(site.Points(40, "TLAK" + std::to_string(number)), paving(moved, number)))
            << number;
}

TEST(ElementCommands, AWedgeOnTheAsphaltIsAsWideWhereThatFallsOtherwise) {
    Site site;
    // A place over the right lane, from the asphalt as it is now. The lane's last point gives its
    // fall from the axis at 102, and the height at an offset follows in proportion. It holds for
    // offsets on the lane, as the line is simply taken to be straight.
    const auto surface = [&](double offset, double over) {
        const AcGePoint2dArray asphalt = site.Points(40, "ASFALT");
        const AcGeVector2d lane = asphalt.back() - AcGePoint2d(0, 102);
        return AcGePoint2d(offset, 102 + offset * lane.y / lane.x + over);
    };
    // Calculates the wedge anew with each call: 4 cm high at 3 m, running out at 1.2 m. So it is
    // both what gets drawn and, after the crossfall has changed, what is expected. The copy kept
    // in `before` shows that these two really differ.
    const auto outline = [&] { return AcGePoint2dArray{surface(3, 0), surface(3, 0.04), surface(1.2, 0)}; };
    site.AnswerColour(1);
    site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"), site.DrawPolyline(outline()), "KLIN", "");
    const AcGePoint2dArray before = outline();
    // A crossfall of 6 is laid from 20 to 60, so that 40 lies in the middle of the stretch and has
    // it in full.
    c_RuRdPrSkloniOdsek steeper;
    for (const double stac : {20, 60}) steeper.AddTocka({{nullptr, RelativeKind::Station, stac}, 6});
    site.Road().ChangePrSkloniOdseki()->AddOdsek(steeper);
    site.Road().RecalcPrecniAll();
    // If the new crossfall hadn't reached this section, the comparison after this would succeed
    // without anything having moved. The thin end is checked, as it is nearest to the axis and
    // moves least.
    EXPECT_GT(std::abs(outline().back().y - before.back().y), 0.03);
    EXPECT_TRUE(SameLine(site.Points(40, "KLIN"), outline(), 1e-4));
}

// A wedge of 10 cm, which runs out on its layer.
TEST(ElementCommands, AWedgeRunsOutOnItsLayerAlsoWhereThatIsSteeper) {
    Site site;
    // At 40 the layer rises by 4 %, so it reaches 101.1 after 2.5 m, exactly where the wedge ends.
    // At 60 it rises by 8 %, and a level top 0.1 m over the start meets it after 1.25 m already.
    site.AddLine(40, "PLAST", {{20, 101}, {30, 101.4}});
    site.AddLine(60, "PLAST", {{20, 101}, {30, 101.8}});
    site.AnswerColour(1);
    site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"),
             site.DrawPolyline({{20, 101}, {20, 101.1}, {22.5, 101.1}, {20, 101}}), "KLIN", "");
    site.Ask(CopyElementsCommand, site.Pick(40, "KLIN"), "", site.Pick(60, "ZEMIN"));
    // The number of corners is checked before one is taken by its position: four are the closed
    // wedge. The third is the thin end, which must lie on the steeper layer and not over or under
    // it.
    ASSERT_EQ(site.Points(60, "KLIN").size(), 4u) << site.Output();
    EXPECT_TRUE(site.Element(60, "PLAST")->IsPointOn(site.Points(60, "KLIN")[2]));
}

TEST(ElementCommands,
     ARailingBegunOnASlopesFirstPointGoesOnWhereTheFillBecomesACutAndWhatHoldsTheFillDoesnt) {
    Site site;
    // The points' own numbers are looked up, because a slope from the calculation needn't number
    // its corners 1 and 2. The clicks made from them are places, and stay good for all four
    // elements, which are drawn without changing the slope.
    const int start = site.Element(40, "BREZINA_NASIP_DESNO")->GetFirstPoint()->GetId(),
              end = site.Element(40, "BREZINA_NASIP_DESNO")->GetLastPoint()->GetId();
    UserInput slope = site.Pick(40, "BREZINA_NASIP_DESNO");
    const AcGePoint3d top = site.Marker(40, "BREZINA_NASIP_DESNO", start),
                      foot = site.Marker(40, "BREZINA_NASIP_DESNO", end);
    site.AnswerColour(1);
    site.Ask(ElementMenuCommand, "New", slope, "OGRAJA", "", slope, top, "_Dolzina", "1", "1:0", "");
    // Drawing an element draws the section anew and replaces the slope's entity. The pick from
    // before would lead to one that is gone, so it is made again for each element.
    slope = site.Pick(40, "BREZINA_NASIP_DESNO");
    site.AnswerColour(1);
    site.Ask(ElementMenuCommand, "New", slope, "ZID", "", slope, top, "_Dolzina", "1", "-1:0", "");
    slope = site.Pick(40, "BREZINA_NASIP_DESNO");
    site.AnswerColour(1);
    // STEBER goes 0.75 m up and then 1.95 m down from there, which ends 1.2 m under the edge. So
    // it stands both above and below the road, and isn't taken for something that holds the fill.
    site.Ask(ElementMenuCommand, "New", slope, "STEBER", "", slope, top, "_Dolzina", "0.75", "1:0",
             "_Dolzina", "1.95", "-1:0", "");
    slope = site.Pick(40, "BREZINA_NASIP_DESNO");
    site.AnswerColour(1);
    site.Ask(ElementMenuCommand, "New", slope, "OBLOGA", "", slope, top, "_tockaeLement", slope, foot,
             "_Konec", "");
    for (const char* const drawn : {"OGRAJA", "ZID", "OBLOGA"})
        EXPECT_EQ(site.Points(40, drawn).size(), 2u) << drawn << site.Output();

    // Under ground at 100, a grade line at 98 turns the fill into a cut, and the slope on which
    // all four were begun no longer exists. The railing goes over to the first point of the cut
    // slope, while the wall that led down and the lining of the fill are left out.
    site.RaiseGradeLine(98);
    site.Road().RecalcPrecniAll();
    const AcGePoint2d edge = site.Points(40, "BREZINA_VKOP_DESNO").front();
    EXPECT_TRUE(SameLine(site.Points(40, "OGRAJA"), {edge, {edge.x, edge.y + 1}}));
    EXPECT_TRUE(site.Points(40, "ZID").empty());
    EXPECT_TRUE(site.Points(40, "OBLOGA").empty());

    using enum ParameterFolder;
    site.SetConstant({ParameterFolder::Road, Right, DrainageMode}, Parameter::HasSidewalk, 0);
    site.SetConstant({ParameterFolder::Road, Right, DrainageMode}, Parameter::CutDrainageKind,
                     static_cast<int>(CutDrainage::Ditch));
    site.Road().RecalcPrecniAll();
    // With a ditch and no sidewalk, the cut slope begins behind the ditch. What stood at the
    // road's edge belongs at the outer end of the shoulder, so the expected STEBER is built from
    // there: 0.75 m over it and 1.2 m under it.
    const AcGePoint2d shoulder = site.Points(40, "BANKINA_DESNO").back();
    EXPECT_TRUE(SameLine(site.Points(40, "STEBER"),
                         {shoulder, {shoulder.x, shoulder.y + 0.75}, {shoulder.x, shoulder.y - 1.2}}));
    EXPECT_TRUE(site.Points(40, "ZID").empty()) << "not in the ditch either";
}

// Where it is begun lies also the berm's edge, but with a ditch there is no berm.
TEST(ElementCommands, AWallAtACutSlopesFootGoesBehindTheDitchThatTakesTheSidewalksPlace) {
    Site site;
    site.LayRoadAt(98);
    // Looks the foot up each time it is called, so that the difference between two calls is the
    // way it has gone. The wall is compared with its drawn corners plus that way, which holds for
    // its shape and its place at once.
    const auto footOfSlope = [&] { return site.Points(40, "BREZINA_VKOP_DESNO").front(); };
    const AcGePoint2d foot = footOfSlope();
    const AcGePoint2dArray wall{
        {foot.x + 0.4, foot.y + 2}, {foot.x, foot.y + 2}, foot};  // from its other end
    site.AnswerColour(1);
    site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"), site.DrawPolyline(wall), "ZID", "");
    EXPECT_TRUE(SameLine(site.Points(40, "ZID"), wall)) << site.Output();

    using enum ParameterFolder;
    site.SetConstant({ParameterFolder::Road, Right, DrainageMode}, Parameter::HasSidewalk, 0);
    site.SetConstant({ParameterFolder::Road, Right, DrainageMode}, Parameter::CutDrainageKind,
                     static_cast<int>(CutDrainage::Ditch));
    site.Road().RecalcPrecniAll();
    const AcGeVector2d moved = footOfSlope() - foot;
    // The ditch really has to put the foot somewhere else. With no more than a small shift, a wall
    // that had stayed tied to the berm's edge could look right by accident.
    EXPECT_GT(moved.x, 0.2);
    EXPECT_TRUE(SameLine(site.Points(40, "ZID"), {wall[0] + moved, wall[1] + moved, wall[2] + moved}));
}

TEST(ElementCommands, AWallAtACutSlopesFootGoesOnInFillsAlsoFromBehindADitchAndWithoutThatCorner) {
    // Three ways in which the wall's tie to the slope's foot is less direct: begun where a ditch
    // lies between, with its foot lowered by 0.3 m after drawing, and with the corner at the foot
    // deleted, so that the rest has to carry the tie on.
    enum class Wall { BehindDitch, WithMovedFoot, WithoutFoot };
    for (const Wall kind : {Wall::BehindDitch, Wall::WithMovedFoot, Wall::WithoutFoot}) {
        SCOPED_TRACE(static_cast<int>(kind));
        Site site;
        if (kind == Wall::BehindDitch) {
            using enum ParameterFolder;
            site.SetConstant({ParameterFolder::Road, Right, DrainageMode}, Parameter::HasSidewalk, 0);
            site.SetConstant({ParameterFolder::Road, Right, DrainageMode}, Parameter::CutDrainageKind,
                             static_cast<int>(CutDrainage::Ditch));
        }
        site.LayRoadAt(98);
        const AcGePoint2d foot = site.Points(40, "BREZINA_VKOP_DESNO").front();
        AcGePoint2dArray wall{foot, {foot.x, foot.y + 1}, {foot.x + 0.4, foot.y + 1}};
        site.AnswerColour(1);
        site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"), site.DrawPolyline(wall), "ZID", "");
        if (kind == Wall::WithMovedFoot) {
            wall[0].y -= 0.3;
            // The replacement lies 0.3 m under the slope's foot, so its first corner no longer
            // touches it. The wall must still know to which point of the road it belongs.
            site.Ask(ReplaceByPolylineCommand, site.DrawPolyline(wall), site.Pick(40, "ZID"), "");
        } else if (kind == Wall::WithoutFoot) {
            // The expected outline loses its first corner together with the element. What remains
            // begins 1 m over the foot, and is checked against the drawing before the road is
            // raised.
            wall.erase(wall.begin());
            site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), "Delete", site.Marker(40, "ZID", 1), "",
                     TestHost::Esc);
        }
        EXPECT_TRUE(SameLine(site.Points(40, "ZID"), wall)) << site.Output();

        site.LayRoadAt(103);
        // From the foot of the cut to the upper end of the fill slope: at each of them the slope
        // begins at the road. All the corners have to take this same way, with the lowered or
        // missing foot included in the expected outline.
        const AcGeVector2d moved = site.Points(40, "BREZINA_NASIP_DESNO").front() - foot;
        for (AcGePoint2d& corner : wall) corner = corner + moved;
        EXPECT_TRUE(SameLine(site.Points(40, "ZID"), wall));
    }
}

// Where the slope ends at which an element was drawn.
enum class Beyond { GoesOn, IsNamed, Ends };

// Sorts an element into one of three outcomes. One without points has ended, and that is looked at
// first, as there is nothing left to warn about. One that is drawn is either named in the list of
// problems as holding no cut or no fill, or simply goes on.
Beyond FindBeyond(Site& site, const char* type) {
    if (site.Points(40, type).empty()) return Beyond::Ends;
    const bool isNamed = std::ranges::any_of(FindSectionProblems(site.Road()), [&](const auto& range) {
        return range.element == type &&
               (range.problem == SectionProblem::HoldsNoCut || range.problem == SectionProblem::HoldsNoFill);
    });
    return isNamed ? Beyond::IsNamed : Beyond::GoesOn;
}

TEST(ElementCommands, WhatHoldsASlopeEndsWithItAndWhatMayHoldItIsNamedBeyond) {
    using enum Beyond;
    // Width, height over the slope's first point and depth under it, in metres, then what should
    // become of the element when a cut turns into a fill and when a fill turns into a cut.
    // Everything is decided by these measures; the names are labels for the output.
    struct Shape {
        const char* name;
        double width, up, down;
        Beyond cut, fill;
    };
    // Small differences separate the outcomes. LOW_WALL, 0.4 m wide with 1.4 m over the foot of a
    // cut, ends with it, while TOE_WALL with 0.5 m over it is drawn further and named. FOOTED_WALL
    // is the other way round: it ends with a fill but goes on beyond a cut.
    constexpr Shape Shapes[] = {
        {"POST", 0.1, 0.75, 1.8, GoesOn, GoesOn},     {"KERB", 0.15, 0.12, 0.3, GoesOn, GoesOn},
        {"BARRIER", 0.6, 1.15, 0, GoesOn, GoesOn},    {"NOISE_BARRIER", 0.16, 3, 1.5, GoesOn, GoesOn},
        {"GUTTER", 0.6, 0.1, 0.4, GoesOn, GoesOn},    {"FOUNDED_BARRIER", 0.6, 0.8, 0.5, IsNamed, GoesOn},
        {"TOE_WALL", 0.5, 0.5, 0.5, IsNamed, GoesOn}, {"MAST", 0.3, 7.5, 3, IsNamed, GoesOn},
        {"ON_PILES", 0.2, 3, 4, IsNamed, IsNamed},    {"SHEET_PILES", 0.15, 1.2, 3, IsNamed, Ends},
        {"FOOTED_WALL", 1.8, 0.2, 1.5, GoesOn, Ends}, {"LOW_WALL", 0.4, 1.4, 0.8, Ends, GoesOn},
        {"TALL_WALL", 0.5, 5.5, 0.8, Ends, GoesOn},   {"GABIONS", 1, 1, 0, Ends, GoesOn},
    };
    // Every shape gets a road of its own for each direction, so that no shape can be taken for a
    // part of another one, which would change the outcome.
    for (const bool isCut : {true, false})
        for (const Shape& shape : Shapes) {
            SCOPED_TRACE(shape.name + std::string(isCut ? " at a cut" : " at a fill"));
            Site site;
            site.LayRoadAt(isCut ? 98 : 103);
            const char* const name = isCut ? "BREZINA_VKOP_DESNO" : "BREZINA_NASIP_DESNO";
            const UserInput slope = site.Pick(40, name);
            const AcGePoint3d foot = site.Marker(40, name, site.Element(40, name)->GetFirstPoint()->GetId());
            site.AnswerColour(1);
            // Up, to the right, and down past the starting level: the last length is up and down
            // together. For POST that is 0.75 m up, 0.1 m across and 2.55 m down, which ends 1.8 m
            // under the point where it began and gives four corners.
            site.Ask(ElementMenuCommand, "New", slope, shape.name, "", slope, foot, "_Dolzina",
                     std::to_string(shape.up), "1:0", "_Dolzina", std::to_string(shape.width), "0:1",
                     "_Dolzina", std::to_string(shape.up + shape.down), "-1:0", "");
            EXPECT_EQ(site.Points(40, shape.name).size(), 4u) << site.Output();
            // As long as the slope is there, nothing may be named. Without this check, a shape
            // that is named from the start would pass as one that is named beyond the slope.
            EXPECT_EQ(FindBeyond(site, shape.name), GoesOn) << "not beyond it yet";
            site.LayRoadAt(isCut ? 103 : 98);
            EXPECT_EQ(FindBeyond(site, shape.name), isCut ? shape.cut : shape.fill);
        }
}

TEST(ElementCommands, WhatHoldsAFillFromOutOfTheShoulderEndsWithItAndAllElseGoesOn) {
    using enum Beyond;
    // Distances are from the shoulder's outer edge: a negative one lies on the road's side, and a
    // negative height puts the top under the edge. MANHOLE thus reaches from 0.57 m inside to 0.44
    // m outside, and SEWER begins 1.5 m deep.
    struct Shape {
        const char* name;
        double fromEdge, width, up, down;
        Beyond fill;
    };
    // TRENCH and TRENCH_OR_WALL take nearly the same strip and differ mostly in depth, 2 against
    // 2.6 m, and the deeper one is named. NOISE_BARRIER is deeper still, but stands 3 m over the
    // edge and goes on unnamed.
    constexpr Shape Shapes[] = {
        // none has a corner on another one
        {"WALL", 0, 0.4, 0, 3, Ends},
        {"WALL_WITH_PARAPET", -0.03, 0.33, 1, 3.2, Ends},
        {"TRENCH", -0.55, 0.41, 0, 2, GoesOn},
        {"TRENCH_OR_WALL", -0.56, 0.39, 0, 2.6, IsNamed},
        {"MANHOLE", -0.57, 1.01, 0, 1.9, IsNamed},
        {"PARAPET", -0.42, 0.3, 0.9, 1.2, GoesOn},
        {"NOISE_BARRIER", -0.52, 0.37, 3, 4, GoesOn},
        {"GUARD_RAIL", -0.47, 0.1, 0.75, 1.3, GoesOn},
        {"SEWER", -0.5, 0.4, -1.5, 2, GoesOn},
    };
    // All shapes stand together in one section, once made from polylines and once by clicks that
    // start from a point of the shoulder. Either way the outcome has to depend on the shape and
    // not on what its first corner was tied to.
    for (const bool isPolyline : {false, true}) {
        SCOPED_TRACE(isPolyline ? "polyline" : "from the shoulder's corner");
        Site site;
        site.LayRoadAt(103);
        const AcGePoint2d edge = site.Points(40, "BANKINA_DESNO").back();
        for (const Shape& shape : Shapes) {
            const double left = edge.x + shape.fromEdge, right = left + shape.width, top = edge.y + shape.up,
                         bottom = edge.y - shape.down;
            const AcGePoint2dArray outline{
                {left, top}, {left, bottom}, {right, bottom}, {right, top}, {left, top}};
            // "_tockaeLement" with the shoulder's first point gives the base from which the
            // following clicks are measured. The base itself doesn't become a corner: the outline
            // drawn this way is compared with the same five places as the polyline.
            std::deque<UserInput> inputs{"New", site.Pick(40, "ZEMIN"), shape.name,
                                         "",    "_Novatocka",           "_tockaeLement"};
            inputs.push_back(site.Pick(40, "BANKINA_DESNO"));
            inputs.push_back(site.Marker(40, "BANKINA_DESNO",
                                         site.Element(40, "BANKINA_DESNO")->GetFirstPoint()->GetId()));
            for (const AcGePoint2d& corner : outline) inputs.push_back(site.At(40, corner.x, corner.y));
            inputs.push_back("");
            site.AnswerColour(1);
            if (isPolyline)
                site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"), site.DrawPolyline(outline),
                         shape.name, "");
            else
                site.Ask(ElementMenuCommand, inputs);
            EXPECT_TRUE(SameLine(site.Points(40, shape.name), outline)) << shape.name << site.Output();
        }
        // The cut replaces the fill for all shapes at once. Each must get the outcome it would
        // have alone, although they stand within a metre or so of each other.
        site.LayRoadAt(98);
        for (const Shape& shape : Shapes) EXPECT_EQ(FindBeyond(site, shape.name), shape.fill) << shape.name;
    }
}

TEST(ElementCommands, APartOfAWallEndsWithItWhicheverWasDrawnFirstAndAllElseStaysInPlace) {
    // A closed rectangle that begins at its lower left corner and goes round by the lower right
    // one. It has five places, the last equal to the first.
    const auto box = [](double left, double low, double right, double high) {
        return AcGePoint2dArray{{left, low}, {right, low}, {right, high}, {left, high}, {left, low}};
    };
    struct Shape {
        const char* name;
        AcGePoint2dArray outline;  // from the shoulder's outer edge
        bool isPart;
    };
    // A stem 0.4 m thick around the edge, 3.5 m deep, with a heel of 0.3 m that reaches under the
    // road and is half a metre high. What touches it, lies on it or carries it should end with it.
    const AcGePoint2dArray withHeel{{0, 0},     {0.2, 0},   {0.2, -3.5}, {-0.5, -3.5},
                                    {-0.5, -3}, {-0.2, -3}, {-0.2, 0},   {0, 0}};
    // The flag tells whether the shape belongs to the wall. BACKFILL borders on the stem at -0.2,
    // and DRAIN is 1 cm from it, right over the heel. POST and TRENCH are as near but stay, as do
    // DUCT, which is 0.3 m under the wall, and LAMP, which begins 1 cm over its top.
    const std::vector<Shape> shapes{{"WALL", withHeel, true},
                                    {"FOOTING", box(-0.5, -3.5, 1, -3), true},
                                    {"BLINDING", box(-0.6, -3.6, 1.1, -3.5), true},
                                    {"PIT", {{-3, -2}, {-0.9, -3.6}, {1.4, -3.6}, {2.6, -2.4}}, true},
                                    {"BACKFILL", box(-1.7, -3, -0.2, -0.1), true},
                                    {"DRAIN", box(-0.31, -2.8, -0.21, -2.7), true},
                                    {"PARAPET", box(-0.1, 0, 0.1, 1.4), true},
                                    {"TRENCH", box(-0.61, -1.5, -0.21, 0), false},
                                    {"POST", box(-0.31, -1, -0.21, 0.75), false},
                                    {"DUCT", box(-0.1, -4, 0.1, -3.8), false},
                                    {"LAMP", box(-0.08, 0.01, 0.08, 6), false},
                                    {"SEWER", box(-0.61, -2.1, -0.21, -1.7), false},
                                    {"ROCK", {{-9, -1}, {-1, -3.5}, {1, -3.6}, {8, -5}}, false},
                                    {"AS_WIDE_AS_THE_WALL", box(-0.2, -3.4, 0.2, -3), true}};
    // The parts have to be recognised whether the wall is there when they are drawn or comes last.
    // In the second round the reversed list begins with a part and ends with the wall.
    for (const bool isWallLast : {false, true}) {
        Site site;
        site.LayRoadAt(104);
        const AcGePoint2d edge = site.Points(40, "BANKINA_DESNO").back();
        // The outlines are moved to the road's edge in this copy alone, which is also the one
        // walked through after the change. The list itself stays relative, so that the next round
        // can start from it with another road.
        auto drawn = shapes;
        if (isWallLast) std::ranges::reverse(drawn);
        for (Shape& shape : drawn) {
            for (AcGePoint2d& corner : shape.outline) corner = {edge.x + corner.x, edge.y + corner.y};
            site.AnswerColour(1);
            site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"), site.DrawPolyline(shape.outline),
                     shape.name, "");
            // Copying each shape at once means that at 60 the parts also arrive one by one, before
            // or after the wall. What belongs together has to be found there again from the
            // copies.
            site.Ask(CopyElementsCommand, site.Pick(40, shape.name), "", site.Pick(60, "ZEMIN"));
        }
        for (const Shape& shape : shapes) EXPECT_FALSE(site.Points(40, shape.name).empty()) << shape.name;
        site.LayRoadAt(98);
        for (const Shape& shape : drawn)
            for (const int station : {40, 60}) {
                SCOPED_TRACE(shape.name + std::to_string(station) + (isWallLast ? " before" : " after"));
                const AcGePoint2dArray outline = site.Points(station, shape.name);
                EXPECT_EQ(outline.empty(), shape.isPart);
                if (outline.empty()) continue;
                // What stays is compared across the road to the millimetre, and its height isn't
                // looked at: the test demands that it keeps its place beside the axis when the
                // road goes from 104 down to 98.
                EXPECT_NEAR(outline.front().x, shape.outline.front().x, 0.001);
            }
    }
}

// All these are outlines that start at an upper corner, so none is tied to the slope by its first
// point. Since it isn't certain that they hold the cut, the ones with the look of a wall stay
// drawn when the road is raised, and are reported.
TEST(ElementCommands, AWallInACutThatWasntBegunAtTheSlopesFootIsNamedInFills) {
    Site site;
    site.LayRoadAt(98);
    const AcGePoint2d foot = site.Points(40, "BREZINA_VKOP_DESNO").front();
    const double sidewalk = site.Points(40, "BERMA_DESNO").front().x - foot.x;
    // The strip between the inner end of BERMA_DESNO and the slope's foot must be wider than 0.4
    // m. GARDEN_WALL, 0.3 m thick, begins at that inner end, and on a narrower strip it would
    // touch the slope and be another case.
    ASSERT_LT(sidewalk, -0.4);
    // Left and right count from the slope's foot, positive into the hill, and high and low from
    // its height. Without the last argument the box goes 1 m deep.
    const auto draw = [&](const char* name, double left, double right, double high, double low = -1) {
        site.AnswerColour(1);
        site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"),
                 site.DrawPolyline({{foot.x + left, foot.y + high},
                                    {foot.x + right, foot.y + high},
                                    {foot.x + right, foot.y + low},
                                    {foot.x + left, foot.y + low},
                                    {foot.x + left, foot.y + high}}),
                 name, "");
    };
    draw("WALL", 0, 0.5, 2.5);
    draw("POST", 0.02, 0.12, 0.75);
    draw("TERRACE", 1.5, 2, 2.5);
    draw("TRENCH", 1.5, 2, 1);
    draw("GARDEN_WALL", sidewalk, sidewalk + 0.3, 1.1);
    draw("PARAPET", sidewalk - 0.3, sidewalk, 1.1);
    site.AnswerColour(1);
    // An upright of 0.12 m with a foot 0.7 m long at the bottom, 0.48 to 0.6 m deep. It rises no
    // more than 1.1 m, and must be named nevertheless.
    site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"),
             site.DrawPolyline({{foot.x, foot.y + 1.1},
                                {foot.x + 0.12, foot.y + 1.1},
                                {foot.x + 0.12, foot.y - 0.48},
                                {foot.x + 0.7, foot.y - 0.48},
                                {foot.x + 0.7, foot.y - 0.6},
                                {foot.x, foot.y - 0.6},
                                {foot.x, foot.y + 1.1}}),
             "ANGLE_WALL", "");
    // These lie across the foot or away from it, and as wide boxes, low ones or mere footings they
    // aren't to be taken for walls. They appear in the second expectation alone, which covers the
    // fill.
    draw("BENCH", -0.3, 0.2, 0.5, -0.3);
    draw("SHELTER", -0.3, 1.2, 2.5, 0);
    draw("FOOTING", 0.1, 1.1, 0.4, -1.5);
    draw("HOUSE", 1, 8, 9, 0);
    const auto expect = [&](Beyond wanted, std::initializer_list<const char*> names) {
        for (const char* const name : names) EXPECT_EQ(FindBeyond(site, name), wanted) << name;
    };
    expect(Beyond::GoesOn, {"WALL", "TERRACE", "GARDEN_WALL", "ANGLE_WALL", "POST", "TRENCH", "PARAPET"});
    site.LayRoadAt(103);
    expect(Beyond::IsNamed, {"WALL", "TERRACE", "GARDEN_WALL", "ANGLE_WALL"});
    expect(Beyond::GoesOn, {"POST", "TRENCH", "PARAPET", "BENCH", "SHELTER", "FOOTING", "HOUSE"});
}

// The wall begins at the foot of the cut and so ends with it. The pit is an open line whose right
// side climbs from -1 to 2 over the foot, which by its height alone would look like a wall; it
// borders the wall and must go with it and not be kept and named.
TEST(ElementCommands, ThePitOfAWallInACutEndsWithItThoughItRisesAsAWallDoes) {
    Site site;
    site.LayRoadAt(98);
    const AcGePoint2d foot = site.Points(40, "BREZINA_VKOP_DESNO").front();
    const auto draw = [&](const char* name, AcGePoint2dArray outline) {
        for (AcGePoint2d& corner : outline) corner = {foot.x + corner.x, foot.y + corner.y};
        site.AnswerColour(1);
        site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"), site.DrawPolyline(outline), name, "");
        EXPECT_FALSE(site.Points(40, name).empty()) << name;
    };
    draw("WALL", {{0, 0}, {0, 2.5}, {0.5, 2.5}, {0.5, -1}, {0, -1}, {0, 0}});
    draw("PIT", {{2.3, 2}, {0.8, -1}, {-0.3, -1}, {-0.9, 0}});
    site.LayRoadAt(103);
    for (const char* const name : {"WALL", "PIT"}) EXPECT_TRUE(site.Points(40, name).empty()) << name;
}

TEST(ElementCommands, SaysWhereACopyHasNoPlace) {
    Site site;
    DrawWall(site, 40);
    // From station 160 on the shoulder lies under the ground.
    EditCurve<c_RuMnKrivVertLom>(site.Road().GetNiveleta(), 1, [](auto& end) { end.SetVisina(99, false); });
    // The copy goes to the ends of the road, although the wall reaches down from the shoulder and
    // has no place where that is under the ground. The command must carry it out everywhere and
    // say where nothing can be drawn.
    site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), "", "All");
    // All 11 sections store the wall, also P9 to P11 at 160, 180 and 200 where it can't be
    // calculated. It would come back there by itself if the grade line were raised again.
    EXPECT_EQ(Holders(site, "ZID").size(), 11u);
    EXPECT_THAT(site.Output(), HasSubstr("ZID can't be calculated, and isn't drawn, in: P9, P10, P11\n"));
}

TEST(ElementCommands, WhatStandsFreeKeepsItsHeightOverTheGradeLineInEverySection) {
    Site site;
    // Gives the two ends of the grade line their heights, the start with index 0. From 102 to 104
    // over 200 m it rises by 1 %, and has 102.4 at 40, where both shapes are drawn.
    const auto layGradeLine = [&](double start, double end) {
        for (const int index : {0, 1})
            EditCurve<c_RuMnKrivVertLom>(site.Road().GetNiveleta(), index,
                                         [&](auto& one) { one.SetVisina(index == 0 ? start : end, false); });
    };
    layGradeLine(102, 104);
    // Two corners of the wall lie at the height of the grade line. The post is fixed, as in older files.
    const AcGePoint2dArray wall{{15, 101}, {15, 102.4}, {16, 102.4}, {16, 101}}, post{{20, 101}, {20, 103}};
    site.AnswerColour(1);
    site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"), site.DrawPolyline(wall), "ZID", "");
    site.AddLine(40, "STEBER", post);
    site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), site.Pick(40, "STEBER"), "", "All");

    const auto expectRaised = [&](double by) {
        for (const double stac : {20, 40, 60}) {
            // What is drawn at 40 should keep its height over the grade line, which rises by 1 cm
            // per metre. So at 60 it lies 0.2 m higher and at 20 it lies 0.2 m lower, plus the
            // amount by which the whole line has been raised.
            const AcGeVector2d up{0, by + (stac - 40) / 100};
            for (const auto& [type, line] : {std::pair("ZID", wall), {"STEBER", post}}) {
                AcGePoint2dArray raised = line;
                for (AcGePoint2d& point : raised) point = point + up;
                EXPECT_TRUE(SameLine(site.Points(stac, type), raised)) << type << " at " << stac;
            }
        }
    };
    expectRaised(0);
    layGradeLine(103, 105);
    expectRaised(1);
}

// The sewer leads away from the road, and down.
TEST(ElementCommands, APipeThatIsBegunWhereTheLinesOfASewerCrossFollowsThose) {
    Site site;
    // The additional axis is 6 m beside the road at 0 and 26 m at 200, so it is at offset 10 in
    // the section at 40 and at 12 in that at 60. The grade line that belongs to it is at 97.6 and
    // 97.4 there.
    LayAxis(*site.Road().AddDodatnaOs("Sewer"), {{0, -6}, {200, -26}});
    LayGradeLine(*site.Road().AddDodatnaNiveleta("Bed"), {{0, 98}, {200, 96}});
    site.Road().RecalcPrecniAll();
    site.Redraw();
    // The pipe's outline begins and ends in the middle of its bottom, the place where axis and
    // grade line cross. Everything else is 0.2 m to either side and 0.4 m up from that, so one
    // right tie brings the whole pipe to 12, 97.4.
    const auto pipe = [](const AcGePoint2d& bed) {
        return AcGePoint2dArray{bed,
                                bed + AcGeVector2d{0.2, 0},
                                bed + AcGeVector2d{0.2, 0.4},
                                bed + AcGeVector2d{-0.2, 0.4},
                                bed + AcGeVector2d{-0.2, 0},
                                bed};
    };
    site.AnswerColour(1);
    DrawByClicks(site, 40, "PIPE", pipe({10, 97.6}));
    site.Ask(CopyElementsCommand, site.Pick(40, "PIPE"), "", site.Pick(60, "ZEMIN"));
    EXPECT_TRUE(SameLine(site.Points(40, "PIPE"), pipe({10, 97.6}))) << site.Output();
    EXPECT_TRUE(SameLine(site.Points(60, "PIPE"), pipe({12, 97.4}))) << site.Output();
}

// An edge that follows the axis would go over to the element, once that is copied back to where the axis is.
TEST(ElementCommands, AnElementCantHaveTheNameOfAnAdditionalAxisThatEndsBeforeIt) {
    Site site;
    // This axis ends at 30, so the section at 40 doesn't show it. The name has to be refused all
    // the same, for the whole road, even though the dialogue has an answer ready for taking over a
    // known name.
    LayAxis(*site.Road().AddDodatnaOs("ZID"), {{0, -6}, {30, -6}});
    site.Road().RecalcPrecniAll();
    site.Redraw();
    site.Ask(ElementMenuCommand, "New", site.Pick(40, "ZEMIN"), "ZID", "Yes");
    EXPECT_THAT(site.Output(), HasSubstr("has that name already"));
}

TEST(ElementCommands, WhatIsBegunWithAClickOnTheGroundStaysThereWhenTheRoadRises) {
    Site site;
    site.AnswerColour(1);
    // The first answer after the name is a pick of the ground at 16, 100, which ties the first
    // corner to the ground line. The two corners after it are plain clicks below, so the three
    // must stay together when the road goes up.
    site.Ask(ElementMenuCommand, "New", site.Pick(40, "ZEMIN"), "SKALA", "",
             site.Pick(40, "ZEMIN", AcGePoint2d(16, 100)), site.At(40, 16, 99), site.At(40, 20, 98.5),
             "Done");
    const AcGePoint2dArray rock{{16, 100}, {16, 99}, {20, 98.5}};
    EXPECT_TRUE(SameLine(site.Points(40, "SKALA"), rock)) << site.Output();
    site.RaiseGradeLine(103);
    EXPECT_TRUE(SameLine(site.Points(40, "SKALA"), rock));
}

// As earlier versions stored it. The ground has other points in the next section, and lies lower.
TEST(ElementCommands, WhatWasBuiltOnAPointOfTheGroundKeepsItsPlaceBesideTheAxisWhenItIsCopied) {
    Site site;
    site.SectionAt(60).SetTerrainPoints(
        {SurveyPoint({60, 20, 99}), SurveyPoint({60, 5, 99}), SurveyPoint({60, -20, 99})});
    site.Road().RecalcPrecniAll();
    const c_RuMnPrElement& ground = *site.Element(40, "HUMUS");
    // Builds the first and second corner directly on the last point of HUMUS, and the third on the
    // first, as steps from their places. The last point lies at the far side, so its offset
    // differs from section to section, and a copy that followed it would be moved sideways.
    const BasePoint end{ground.GetLastPointReference(), ground.GetLastPoint()->GetPositionRef()};
    auto rock = std::make_unique<c_RuMnPrElement>(site.TypeId("SKALA"));
    const PointRef first = rock->AddPoint(end.StepTo({-8, 98.5}));
    rock->AddPoint(end.StepTo({0, 98}));
    rock->AddPoint(BasePoint{first, {-8, 98.5}}.StepTo({8, 97.5}));
    site.Profile(40).AddElement(std::move(rock));
    site.Redraw();
    EXPECT_TRUE(SameLine(site.Points(40, "SKALA"), {{-8, 98.5}, {0, 98}, {8, 97.5}}));
    // The source's ground is raised by 0.4 m before the copy. So the right depth can't be found
    // from the corners' absolute heights, nor from the 100 at which the ground was when they were
    // built.
    site.SectionAt(40).SetTerrainPoints({SurveyPoint({40, 20, 100.4}), SurveyPoint({40, -20, 100.4})});
    site.Road().RecalcPrecniAll();
    site.Redraw();
    AcGePoint2dArray lower = site.Points(40, "SKALA");
    // The ground is at 100.4 in the source and at 99 in the target, which makes the copy 1.4 m
    // lower. The offsets stay as they are, since they should count from the axis.
    for (AcGePoint2d& corner : lower) corner.y -= 100.4 - 99;
    site.Ask(CopyElementsCommand, site.Pick(40, "SKALA"), "", site.Pick(60, "ASFALT"));
    EXPECT_TRUE(SameLine(site.Points(60, "SKALA"), lower)) << site.Output();
}

// Soft ground that is exchanged, or a blanket over it, drawn where the ground is level or falls to the right,
// is copied to where it falls more. Under the embankment, the topsoil of 10 cm is gone.
TEST(ElementCommands, ALayerInTheGroundOrOnItIsAsThickInEachSectionAndATrenchKeepsItsBottom) {
    using Corners = AcGePoint2dArray;  // offset, and height over the ground
    // Each layer is drawn on ground with the given fall at 40 and copied to a fall of 0.2 at 60.
    // Its heights count from the ground under each corner, so a layer of even thickness has the
    // same numbers on any ground. Where the outline starts and whether it has corners between its
    // ends shouldn't matter.
    const struct {
        const char* name;
        double fall;
        Corners outline;
    } layers[] = {
        {"WITH SLOPES", 0.05, {{-7, 0}, {7, 0}, {6, -0.8}, {-6, -0.8}, {-7, 0}}},
        {"BLANKET", 0.05, {{-6, 0}, {-6, 0.3}, {6, 0.3}, {6, 0}, {-6, 0}}},
        {"BLANKET FROM ITS TOP", 0.05, {{5.5, 0.2}, {5.5, 0}, {-5.5, 0}, {-5.5, 0.2}, {5.5, 0.2}}},
        {"UNDER THE FILL", 0.05, {{4.5, -0.1}, {-4.5, -0.1}, {-4.5, -0.7}, {4.5, -0.7}, {4.5, -0.1}}},
        {"FROM THE BOTTOM", 0, {{3.5, -0.6}, {3.5, -0.1}, {-3.5, -0.1}, {-3.5, -0.6}, {3.5, -0.6}}},
        {"BLANKET IN THE FILL", 0, {{3, 0.25}, {3, -0.1}, {-3, -0.1}, {-3, 0.25}, {3, 0.25}}},
        {"IN STEPS", 0, {{-8, 0}, {8, 0}, {8, -0.5}, {0, -0.5}, {0, -1}, {-8, -1}, {-8, 0}}},
        {"DEEP", 0.1, {{-4, 0}, {4, 0}, {4, -3}, {-4, -3}, {-4, 0}}},
        {"FROM THE TOP", 0, {{-5, 0}, {1, 0}, {5, 0}, {5, -0.8}, {1, -0.8}, {-5, -0.8}, {-5, 0}}}};
    Site site;
    const auto layGround = [&](double stac, double fall) {
        site.SectionAt(stac).SetTerrainPoints(
            {SurveyPoint({stac, 20, 100 + 20 * fall}), SurveyPoint({stac, -20, 100 - 20 * fall})});
        site.Road().RecalcPrecniAll();
        site.Redraw();
    };
    // Draws at 40, copies to 60, and returns which of the two remarks came with the drawing. The
    // remark is taken before the copy, because the output of the next command takes its place.
    const auto draw = [&](const char* name, const Corners& outline) {
        site.AnswerColour(1);
        site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ASFALT"), site.DrawPolyline(outline), name,
                 "");
        const std::string note = site.HasPrinted("goes with the ground") ? "goes with the ground"
                                 : site.HasPrinted("isn't as deep")      ? "isn't as deep"
                                                                         : "";
        site.Ask(CopyElementsCommand, site.Pick(40, name), "", site.Pick(60, "ASFALT"));
        return note;
    };
    // Turns heights over the ground into heights in the section. The ground passes through 100 at
    // the axis and falls to the right: at offset 10 and a fall of 0.2 it is at 98, and at -10 at
    // 102.
    const auto on = [](double fall, Corners corners) {
        for (AcGePoint2d& corner : corners) corner.y += 100 - corner.x * fall;
        return corners;
    };
    layGround(60, 0.2);
    for (const auto& one : layers) {
        layGround(40, one.fall);
        // On level ground a flat underside fits both a layer and a structure, so the user is told
        // how it was understood. Where the ground falls and the outline follows it, there is no
        // doubt, and no remark is expected.
        EXPECT_EQ(draw(one.name, on(one.fall, one.outline)), one.fall == 0 ? "goes with the ground" : "")
            << one.name;
        EXPECT_TRUE(SameLine(site.Points(60, one.name), on(0.2, one.outline))) << one.name;
    }
    // What only happens to be at ground level stays at the road.
    const AcGePoint2dArray path{{6, 100.03}, {10, 100.03}, {10, 99.7}, {6, 99.7}, {6, 100.03}};
    draw("PATH", path);
    EXPECT_TRUE(SameLine(site.Points(60, "PATH"), path));
    // Compares the heights of the third and fourth corner, which are the ends of one level side in
    // each structure to which it is applied.
    const auto isLevel = [&](const char* name) {
        const AcGePoint2dArray outline = site.Points(60, name);
        return std::abs(outline.at(2).y - outline.at(3).y) < 1e-9;
    };
    // What is built keeps its level bottom.
    const struct {
        const char *name, *note;
        Corners outline;
    } structures[] = {{"TRENCH", "", {{10, 0}, {11, 0}, {11, -0.8}, {10, -0.8}, {10, 0}}},
                      {"CULVERT", "isn't as deep", {{12, 0}, {16, 0}, {16, -2}, {12, -2}, {12, 0}}},
                      {"SLAB WITH A BEAM",
                       "isn't as deep",
                       {{11.4, 0}, {17.4, 0}, {17.4, -0.6}, {11.8, -0.6}, {11.8, -1}, {11.4, -1}, {11.4, 0}}},
                      {"PLATFORM", "", {{-14, 0}, {-10, 0}, {-10, 0.8}, {-14, 0.8}, {-14, 0}}},
                      {"WALL WITH A FOOT",
                       "",
                       {{13, 0}, {13.4, 0}, {13.4, -0.5}, {18, -0.5}, {18, -1.1}, {13, -1.1}, {13, 0}}}};
    // A structure has to stay level at 60, where the ground falls by 0.2. The wide and deep ones
    // then differ in depth from end to end, and the remark says so when they are drawn; the narrow
    // or low ones come without it.
    for (const auto& one : structures) {
        EXPECT_EQ(draw(one.name, on(0, one.outline)), one.note) << one.name;
        EXPECT_TRUE(isLevel(one.name)) << one.name;
    }

    // It gets as much thicker from end to end. A corner that is moved or inserted later goes with the ground
    // like the others.
    const char* const layer = "FROM THE TOP";
    // Three changes in one run. The end face is made 0.9 m long, which lowers the whole underside
    // from 0.8 to 0.9 m. Then the corner at offset 1 is moved to 99, and one is inserted at -2,
    // 98.8. The clicks for the later steps are at the places that the first one has produced.
    site.Ask(EditElementPointsCommand, site.Pick(40, layer), site.Marker(40, layer, 4), "0.9", "",
             site.At(40, 1, 99.1), "", site.At(40, 1, 99), "", "Insert", site.At(40, -5, 99.1),
             site.At(40, -2, 98.8), "", "");
    site.Ask(CopyElementsCommand, site.Pick(40, layer), "", site.Pick(60, "ASFALT"));
    Corners deeper{{-5, 0}, {1, 0}, {5, 0}, {5, -0.9}, {1, -1}, {-2, -1.2}, {-5, -0.9}, {-5, 0}};
    EXPECT_TRUE(SameLine(site.Points(60, layer), on(0.2, deeper))) << site.Output();
    // With the depth that it has beside that corner, the step there goes, and the other end stays as it is.
    deeper[6].y = -1.2;
    // The corner under the left end goes from 0.9 to 1.2 m, the depth that the inserted one at -2
    // already has. Just this corner may move: the right end with its 0.9 m isn't a part of the
    // same underside any more.
    site.Ask(EditElementPointsCommand, site.Pick(40, layer), site.At(40, -5, 99.1), "1.2", "");
    EXPECT_TRUE(SameLine(site.Points(40, layer), on(0, deeper))) << site.Output();

    // A slab keeps its level bottom also when it's edited where the ground is level.
    layGround(40, 0.1);
    // The slab's top follows ground that falls by 0.1, from 101.8 at -18 to 101.2 at -12, and its
    // bottom is level at 101. On the level ground that is laid next it would look like a layer, so
    // what it is must have been remembered from the drawing.
    draw("SLAB", {{-18, 101.8}, {-12, 101.2}, {-12, 101}, {-18, 101}, {-18, 101.8}});
    layGround(40, 0);
    site.Ask(EditElementPointsCommand, site.Pick(40, "SLAB"), site.Marker(40, "SLAB", 3), "0.5", "", "");
    site.Ask(CopyElementsCommand, site.Pick(40, "SLAB"), "", site.Pick(60, "ASFALT"));
    EXPECT_TRUE(isLevel("SLAB")) << site.Output();

    layGround(40, 0.05);
    // The ground at 18.5 is at 100 - 18.5 * 0.05 = 99.075, so the gabions begin exactly on it. The
    // layer ends at their left face and shares that corner, and must still keep its 0.6 m under
    // the ground at 60 instead of holding on to the gabions.
    draw("GABIONS", {{18.5, 99.075}, {19.5, 99.075}, {19.5, 97}, {18.5, 97}, {18.5, 99.075}});
    const Corners upToGabions{{12, 0}, {18.5, 0}, {18.5, -0.6}, {12, -0.6}, {12, 0}};
    draw("UP TO GABIONS", on(0.05, upToGabions));
    EXPECT_TRUE(SameLine(site.Points(60, "UP TO GABIONS"), on(0.2, upToGabions)));
}

TEST(ElementCommands, CopyingAsksAgainForTheSourceItselfAndRefusesAnotherRoad) {
    Site site;
    site.AddLine(40, "ZID", Post);
    // The first section given is the source itself, and the asphalt can't be copied because the
    // calculation makes it in every section. Both are turned down with a message and the dialogue
    // goes on, so that in the end the wall reaches 20.
    site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), "", site.Pick(40, "ZEMIN"), site.Pick(40, "ZID"),
             site.Pick(40, "ASFALT"), "", "Several", site.Pick(20, "ZEMIN"), site.Pick(20, "ASFALT"), "");
    EXPECT_THAT(site.Output(), HasSubstr("that you are copying from"));
    EXPECT_THAT(site.Output(), HasSubstr("Asphalt surface comes from the calculation"));
    EXPECT_EQ(Holders(site, "ZID"), (std::vector{20, 40}));
    // A blank ends the answer to a question for a section.
    site.SectionAt(80).SetName("Abutment A");
    // The name is typed in small letters and arrives as two answers. The command has to join them
    // until they match a section. The range then runs from 80 back to 60.
    site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), "", "Range", "abutment", "a", site.Pick(60, "ZEMIN"));
    EXPECT_EQ(Holders(site, "ZID"), (std::vector{20, 40, 60, 80})) << site.Output();

    auto& other =
        *site.RootFolder().AddObject(std::make_unique<c_RuRdRoadObject>(&site.RootFolder(), "Druga"));
    LayAxis(other.GetOs(), {{0, 30}, {200, 30}});
    other.GetPrProfilDefSeznam().SetInterval(10);
    AcDbPoint marker({0, 30, 0});
    const AcDbObjectId foreign = site.Add(marker);
    // A point in the drawing gets the data by which a section's line in the plan is recognised,
    // but for a section of the other road. That way a pick can lead to a foreign section without
    // drawing that road.
    Opened<AcDbEntity>(foreign, OpenMode::Write)
        ->setXData(BuildXDataPrProfilDefLink(*other.GetPrProfilDefSeznam().GetAt(18)));
    // Refused both as the end of a range and as a single section. The last check makes sure that
    // no part of the range was filled before the foreign end was noticed.
    site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), "", "Range", site.Pick(20, "ZEMIN"), foreign);
    EXPECT_THAT(site.Output(), HasSubstr("on the same axis"));
    site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), "", foreign);
    EXPECT_THAT(site.Output(), HasSubstr("on the same axis"));
    EXPECT_EQ(Holders(site, "ZID"), (std::vector{20, 40, 60, 80}));
}

TEST(ElementCommands, AChangeGoesToTheSectionsThatHaveTheElement) {
    Site site;
    for (const double stac : {20, 40, 100}) site.AddLine(stac, "ZID", Post);
    // The empty answer after the move keeps it to this section. So the walls at 20 and 100 now
    // differ from that at 40 in their third corner, which the next step needs.
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), site.Marker(40, "ZID", 3), site.At(40, 23, 104),
             "");
    EXPECT_TRUE(SameLine(site.Points(40, "ZID"), {{20, 101}, {20, 103}, {23, 104}}));
    EXPECT_TRUE(SameLine(site.Points(20, "ZID"), Post));

    // Moves the first corner for all. It must reach the sections that have a ZID without giving
    // one to the others, and it carries this corner alone: the third one at 20 and 100 stays at
    // 22, 103.
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), site.Marker(40, "ZID", 1), site.At(40, 19, 101),
             "Other", "All", site.Pick(20, "ZEMIN"));
    EXPECT_EQ(Holders(site, "ZID"), (std::vector{20, 40, 100}));
    EXPECT_TRUE(SameLine(site.Points(40, "ZID"), {{19, 101}, {20, 103}, {23, 104}}));
    for (const double stac : {20, 100})
        EXPECT_TRUE(SameLine(site.Points(stac, "ZID"), {{19, 101}, {20, 103}, {22, 103}})) << stac;
    EXPECT_THAT(site.Output(), Not(HasSubstr("another shape")));

    // With one corner less it's another wall, which takes the place of those.
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), "Delete", site.Marker(40, "ZID", 2), "Other",
             "All", site.Pick(20, "ZEMIN"));
    // Once a corner is missing, a change can't be carried over corner by corner, so 20 and 100 get
    // the whole wall from 40, with the third corner that until now was different there. They are
    // named in the output as P2 and P6.
    for (const double stac : {20, 40, 100})
        EXPECT_TRUE(SameLine(site.Points(stac, "ZID"), {{19, 101}, {23, 104}})) << stac;
    EXPECT_THAT(site.Output(), HasSubstr("another shape, and now have it as in this one: P2, P6\n"));
}

// Around 100 m the shoulder is as wide, and the right lane falls as much, as is then typed at 40 for all.
TEST(ElementCommands, WhatIsTypedForAllSectionsHoldsAlsoWhereTheRoadHadItAlready) {
    Site site({20, 40, 100});
    c_RuMnAlignment& axis = site.Road().GetOs();
    using enum ParameterFolder;
    c_RuMnDataValByOdseki& shoulders =
        site.Road().ChangeParameters()->FindFolder({Road, Right, Shoulder})->GetValues();
    // A stretch from 90 to 110 gets its own values, so at 100 the shoulder's width comes from here
    // and not from the constants of the whole road. The reference is kept, as the value is changed
    // twice.
    c_RuMnDataVal& widthThere = *shoulders.AddOdsek({&axis, 90, false}, {&axis, 110, false})
                                     ->values.FindById(Parameter::ShoulderWidth);
    widthThere.SetDouble(2.5);
    c_RuRdPrSkloniOdsek turned;
    for (const double stac : {95, 105}) turned.AddTocka({{nullptr, RelativeKind::Station, stac}, -2.5});
    site.Road().ChangePrSkloniOdseki()->AddOdsek(turned);
    // Checks the right lane and the shoulder beside it: the lane's edge must be as far from 102 as
    // its offset times the fall, and the shoulder as wide as said. Both are read from the
    // calculated lines, whichever value led to them.
    const auto expect = [&](double stac, double rise, double width) {
        SCOPED_TRACE(stac);
        const AcGePoint2d edge = site.Points(stac, "ASFALT").back();
        EXPECT_NEAR(edge.y - 102, rise * edge.x, 1e-9);
        const AcGePoint2dArray shoulder = site.Points(stac, "BANKINA_DESNO");
        EXPECT_NEAR(shoulder.back().x - shoulder.front().x, width, 1e-9);
    };
    site.LayRoadAt(102);
    expect(100, -0.025, 2.5);

    // Types a length and a slope for one point at 40 and gives it to all sections. An empty text
    // leaves that measure as it is, so the lane gets a fall alone and the shoulder a width alone.
    const auto typeForAll = [&](const char* line, int point, const char* run, const char* fall) {
        site.Ask(EditElementPointsCommand, site.Pick(40, line), site.Marker(40, line, point), run, fall,
                 "Other", "All", site.Pick(20, "ZEMIN"));
    };
    typeForAll("ASFALT", PointId::LaneEdge[Side::Right], "", "-0.025:1");
    typeForAll("BANKINA_DESNO", site.Element(40, "BANKINA_DESNO")->GetLastPoint()->GetId(), "2.5", "");
    // Takes away what made the section at 100 look right before: the width there becomes 0.5 m and
    // the crossfall of the stretch is removed. If the typed values had been left out at 100
    // because they changed nothing, the old ones would show now.
    widthThere.SetDouble(0.5);
    site.Road().ChangePrSkloniOdseki()->RemoveOdsek(0);
    site.LayRoadAt(102);
    for (const double stac : {20, 40, 100}) expect(stac, -0.025, 2.5);
}

// The bend is widened by 1 m on its inside, and the other edge follows a line there too.
TEST(ElementCommands, AWidthTypedForAllSectionsHoldsAlsoInABendThatIsWidenedOnItsOtherSide) {
    Site site({20, 40, 100});
    c_RuMnAlignment& axis = site.Road().GetOs();
    // A curve with a radius of 100 m is put in at 100, 0, and the axis then leads to 200, 60. At
    // 20 the road is still straight, while 100 lies in the bend, so the two sections show the lane
    // with and without the widening.
    axis.InsertKrivina(axis.GetLastKrivina(),
                       std::make_unique<c_RuMnKrivLokPreh>(&axis, c_Point2d(100, 0), 100, 0, 0), true, false);
    EditCurve<c_RuMnKrivLokPreh>(axis, 2, [](auto& end) { end.SetTeme({200, 60}, false); });
    site.Road().SetRazsiritev(site.Curve(1), {1, 0});
    site.Road().EnsureRazsiritveOsi();
    site.LayRoadAt(102);
    site.Ask(EditElementPointsCommand, site.Pick(40, "ASFALT"),
             site.Marker(40, "ASFALT", PointId::LaneEdge[Side::Right]), "4", "", "Other", "All",
             site.Pick(20, "ZEMIN"));
    site.LayRoadAt(102);
    // The left edge is on the inside of the bend: 3.5 m from the axis at 20, and 4.5 m at 100 with
    // the 1 m of widening. The typed 4 m belong to the right edge and must hold in both, without
    // touching the left one.
    for (const auto& [stac, left] : {std::pair(20, -3.5), {100, -4.5}}) {
        EXPECT_NEAR(site.Points(stac, "ASFALT").front().x, left, 1e-3) << stac;
        EXPECT_NEAR(site.Points(stac, "ASFALT").back().x, 4, 1e-3) << stac;
    }
}

TEST(ElementCommands, AChangedLengthGoesWholeToAWallThatHasACornerLess) {
    Site site;
    // A stem 2 m high with a lower step behind it, as a closed outline of six corners. The
    // parameter is the width of the top, and all that lies behind it shifts along with the top.
    const auto wall = [](double top) {
        return AcGePoint2dArray{{20, 101},       {20, 103},       {20 + top, 103}, {20 + top, 102},
                                {21 + top, 102}, {21 + top, 101}, {20, 101}};
    };
    site.AnswerColour(1);
    site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ASFALT"), site.DrawPolyline(wall(1)), "ZID", "");
    site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), "", site.Pick(60, "ASFALT"));
    // Takes the corner at 21, 102 out of the wall at 60, so the numbers of its corners no longer
    // fit those at 40. The change of the top then can't be carried over alone, and the whole wall
    // with all its corners is expected.
    site.Ask(EditElementPointsCommand, site.Pick(60, "ZID"), "Delete", site.Marker(60, "ZID", 4), "", "");
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), site.Marker(40, "ZID", 3), "1.5", "", "Other",
             "All", site.Pick(20, "ZEMIN"));
    for (const double stac : {40, 60})
        EXPECT_TRUE(SameLine(site.Points(stac, "ZID"), wall(1.5))) << stac << site.Output();
}

TEST(ElementCommands, AChangeReplacesAWallThatWasDrawnFromItsOtherEnd) {
    Site site;
    for (const double stac : {20, 40, 60}) {
        AcGePoint2dArray places = Post;
        // At 60 the same places come in the opposite order, so its third corner is the foot.
        // Giving the new length to corner 3 there would move the wrong end; the wall is replaced
        // instead, and P4 is named for that.
        if (stac == 60) std::ranges::reverse(places);
        AddTied(site, stac, "ZID", places);
    }
    site.Redraw();
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), site.Marker(40, "ZID", 3), "3", "", "Other",
             "All", site.Pick(20, "ZEMIN"));
    for (const double stac : {20, 40, 60})
        EXPECT_TRUE(SameLine(site.Points(stac, "ZID"), {{20, 101}, {20, 103}, {23, 103}})) << stac;
    EXPECT_THAT(site.Output(), HasSubstr("another shape, and now have it as in this one: P4\n"));
}

// From the stem's top, down to the toe and round the footing, whose heel is longer in the other section.
TEST(ElementCommands, AWallsOtherCornersStayWhenASideOfItGetsLonger) {
    // By default the corners go from 12, 106 at the stem's top across the crown, down to 103.5,
    // out to 12.9 at the toe and down to 103, then back under the stem to the heel at 10.4. Each
    // measure is one side, so changing it says which corners may move.
    struct Wall {
        double crown = 0.4, stem = 2.5, toe = 0.5, thickness = 0.5, heel = 1.6;
        AcGePoint2dArray Corners() const {
            constexpr double Left = 12, Top = 106;
            const double right = Left + crown, foot = Top - stem, bottom = foot - thickness;
            return {{Left, Top},         {right, Top},          {right, foot},
                    {right + toe, foot}, {right + toe, bottom}, {Left - heel, bottom},
                    {Left - heel, foot}, {Left, foot},          {Left, Top}};
        }
    };
    // The corner's number, the new length of the side that ends there, and the wall in both
    // sections afterwards. The section at 60 must take the new measure but keep its heel of 2 m,
    // which isn't an edit but a difference it had from the start.
    const struct {
        int corner;  // at the end of that side
        const char* length;
        Wall here, there;
    } cases[] = {{2, "0.5", {.crown = 0.5}, {.crown = 0.5, .heel = 2}},
                 {3, "2.8", {.stem = 2.8}, {.stem = 2.8, .heel = 2}},
                 {4, "0.8", {.toe = 0.8}, {.toe = 0.8, .heel = 2}},
                 {4, "0.2", {.toe = 0.2}, {.toe = 0.2, .heel = 2}},
                 {5, "0.7", {.thickness = 0.7}, {.thickness = 0.7, .heel = 2}}};
    for (const auto& [corner, length, here, there] : cases) {
        SCOPED_TRACE(FormatText("corner %d: %s", corner, length));
        Site site;
        for (const auto& [stac, wall] : {std::pair(40, Wall()), {60, Wall{.heel = 2}}})
            AddTied(site, stac, "ZID", wall.Corners());
        site.Redraw();
        site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), site.Marker(40, "ZID", corner), length, "",
                 "Other", "All", site.Pick(60, "ZEMIN"));
        EXPECT_TRUE(SameLine(site.Points(40, "ZID"), here.Corners())) << site.Output();
        EXPECT_TRUE(SameLine(site.Points(60, "ZID"), there.Corners()));
    }
}

TEST(ElementCommands, AWallGetsThickerAlikeFromWhicheverCornerItWasDrawn) {
    for (int begin = 0; begin < 8; ++begin) {
        SCOPED_TRACE(begin);
        Site site;
        const bool isTurned = begin > 3;
        // The outline as it should be for a thickness, from the shoulder's edge as it is in that
        // section. The inner face stays at the road, so a thicker wall grows outwards. The order
        // follows `begin`, which makes the expected corners comparable with the drawn ones.
        const auto wall = [&](double stac, double thickness) {
            const AcGePoint2d inner = site.Points(stac, "BANKINA_DESNO").back();
            const AcGePoint2d outer{inner.x + thickness, inner.y};
            constexpr AcGeVector2d Down{0, -3};
            AcGePoint2dArray corners{inner, outer, outer + Down, inner + Down};
            if (isTurned) std::ranges::reverse(corners);
            std::ranges::rotate(corners, corners.begin() + begin % 4);
            corners.push_back(corners.front());
            return corners;
        };
        const AcGePoint2dArray drawn = wall(40, 0.4);
        site.AnswerColour(1);
        DrawByClicks(site, 40, "ZID", drawn);
        site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), "", site.Pick(60, "ZEMIN"));

        const auto expectTyped = [&](int corner, double thickness) {
            site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), site.Marker(40, "ZID", corner + 1),
                     std::to_string(thickness), "", "Other", "All", site.Pick(60, "ZEMIN"));
            for (const double stac : {40, 60})
                EXPECT_TRUE(SameLine(site.Points(stac, "ZID"), wall(stac, thickness)));
        };
        // Finds the corner that lies outward from the one before it, by more than 0.1 m. The
        // corner before the first is the fourth, hence the 3 and the remainder. When drawing
        // begins at the inner top, the second corner is the one.
        int outer = 0;  // where the side ends that was drawn outwards
        while (drawn[outer].x <= drawn[(outer + 3) % 4].x + 0.1) ++outer;
        expectTyped(outer, 0.5);
        // The opposite side is drawn inwards. Where its end is the lower inner corner, typing a
        // length there makes the wall 0.3 m thick, but the inner face has to stay at the road. In
        // the turned outlines that end is the road's edge itself, which isn't to be moved.
        if (!isTurned) expectTyped((outer + 2) % 4, 0.3);  // else that one is the road's edge
    }
}

// Its inner face meets the shoulder, and the corner there stays on that by itself.
TEST(ElementCommands, AWallTakesWhatIsTypedForASideThatBeginsOnALine) {
    // The wall starts within the shoulder, 30 % in from its edge, goes up by `face`, across by its
    // own thickness, down to the edge and then `depth` below it. Edge and inner corner are read
    // from the shoulder, so the same outline can be expected in each section.
    const auto wall = [](Site& site, double stac, const AcGeVector2d& face, double depth) {
        const AcGePoint2dArray shoulder = site.Points(stac, "BANKINA_DESNO");
        const AcGePoint2d outer = shoulder.back(), inner = outer + (shoulder.front() - outer) * 0.3;
        const AcGePoint2d top = inner + face;
        const double width = outer.x - inner.x, bottom = outer.y - depth;
        return AcGePoint2dArray{
            inner, top, {top.x + width, top.y}, outer, {outer.x, bottom}, {inner.x, bottom}, inner};
    };
    Site site;
    site.AnswerColour(1);
    DrawByClicks(site, 40, "ZID", wall(site, 40, {0, 1}, 1));
    site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), "", site.Pick(60, "ZEMIN"));
    // The corner counts from 0 as in the outline, and the command's markers from 1, hence the + 1.
    // An empty length or slope keeps that measure, so both single changes and the wall they add up
    // to can be tried step by step.
    const auto expectTyped = [&](int corner, const char* length, const char* slope, const AcGeVector2d& face,
                                 double depth) {
        site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), site.Marker(40, "ZID", corner + 1), length,
                 slope, "Other", "All", site.Pick(60, "ZEMIN"));
        for (const double stac : {40, 60})
            EXPECT_TRUE(SameLine(site.Points(stac, "ZID"), wall(site, stac, face, depth))) << site.Output();
    };
    expectTyped(4, "1.1", "", {0, 1}, 1.1);
    expectTyped(1, "1.3", "", {0, 1.3}, 1.1);
    // Only a slope is typed, so the face keeps its length of 1.3 m. With 12 up for 5 across that
    // gives 1.2 and 0.5 m, since 5, 12 and 13 form a right triangle. Typing "1:0" after that must
    // bring back the upright face of 1.3 m.
    expectTyped(1, "", "12:5", {0.5, 1.2}, 1.1);  // it leans, and its foot stays
    expectTyped(1, "", "1:0", {0, 1.3}, 1.1);

    const double drawn = site.Points(40, "ZID")[2].x - site.Points(40, "ZID")[1].x;
    // First 0.2 m more, then the former thickness again. The outer face is at the road's edge and
    // has to stay there, so the inner face takes the whole change, at all three heights.
    for (const double thickness : {drawn + 0.2, drawn}) {
        site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), site.Marker(40, "ZID", 3),
                 std::to_string(thickness), "", "Other", "All", site.Pick(60, "ZEMIN"));
        for (const double stac : {40, 60}) {
            const AcGePoint2dArray now = site.Points(stac, "ZID");
            const double outer = site.Points(stac, "BANKINA_DESNO").back().x;
            // Pairs of corners at the same height, inside and outside: the top, the shoulder's
            // surface and the bottom. Only offsets are compared, because the inner corner slides
            // along the sloping shoulder and so changes its height too.
            for (const auto& [inside, outside] : {std::pair(1, 2), {0, 3}, {5, 4}}) {
                EXPECT_NEAR(now[outside].x, outer, 1e-5);
                EXPECT_NEAR(now[inside].x, outer - thickness, 1e-5);
            }
        }
    }

    // Without its inner top corner, the wall goes straight from the shoulder to the outer top. The
    // corner that remains on the shoulder must still lie there in both sections, though the side
    // that began at it is gone.
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), "Delete", site.Marker(40, "ZID", 2), "Other",
             "All", site.Pick(60, "ZEMIN"));
    for (const double stac : {40, 60}) {
        AcGePoint2dArray left = wall(site, stac, {0, 1.3}, 1.1);
        left.erase(left.begin() + 1);
        EXPECT_TRUE(SameLine(site.Points(stac, "ZID"), left)) << site.Output();
    }
}

// The embankment is 2 to 12 m high, with a berm of 2 m under every 4 m.
TEST(ElementCommands, ABermMadeWiderForAllSectionsIsSoWhereverTheyHaveIt) {
    const char* const slope = "BREZINA_NASIP_DESNO";
    Site site({0, 100, 200});
    const c_RuRdLomiBrezineList berms(3, c_RuRdLomiBrezine{4, 1, 1, 2, 100, 4});
    c_RuMnDataVal value(Parameter::FillSlopeBreaks);
    value.SetLomiBrezine(&berms);
    using enum ParameterFolder;
    c_RuMnAlignment& axis = site.Road().GetOs();
    *site.Road()
         .ChangeParameters()
         ->FindFolder({ParameterFolder::Road, Right, Slopes})
         ->GetValues()
         .AddOdsek({&axis, 0, false}, {&axis, 200, false})
         ->values.FindById(Parameter::FillSlopeBreaks) = value;
    EditCurve<c_RuMnKrivVertLom>(site.Road().GetNiveleta(), 1, [](auto& end) { end.SetVisina(112, false); });
    site.Road().RecalcPrecniAll();
    site.Redraw();

    // This is the point's own number, and not its position: among the slope's corners the first
    // berm's outer edge is the third. Marker looks points up by their number.
    constexpr int OuterEdge = 4;  // of the first berm
    site.Ask(EditElementPointsCommand, site.Pick(100, slope), site.Marker(100, slope, OuterEdge), "5", "",
             "Other", "All", site.Pick(100, "ZEMIN"));
    // A slope with n berms has 2 * n + 2 corners, and berm i lies between the corners 2 * i + 1
    // and 2 * i + 2, counted from 0. The count is checked first, so that a missing berm is
    // reported and no corner is read past the end.
    const auto expectShape = [&](double stac, std::vector<double> widths) {
        const AcGePoint2dArray corners = site.Points(stac, slope);
        ASSERT_EQ(corners.size(), 2 * widths.size() + 2) << stac << site.Output();
        for (std::size_t i = 0; i < widths.size(); ++i)
            EXPECT_NEAR(corners[2 * i + 2].x - corners[2 * i + 1].x, widths[i], 1e-6) << stac;
        EXPECT_NEAR(corners.back().y, 100, 1e-6);
    };
    expectShape(0, {});
    expectShape(100, {5});
    // Here the fill is 12 m high and has two berms. The typed 5 m belong to the first one; the
    // second keeps the 2 m of the constants, even though the section from which the width came has
    // just one berm.
    expectShape(200, {5, 2});

    // Also when the road is lowered and raised after that.
    const auto lift = [&](double height) {
        EditCurve<c_RuMnKrivVertLom>(site.Road().GetNiveleta(), 1,
                                     [&](auto& end) { end.SetVisina(height, false); });
        site.Road().RecalcPrecniAll();
    };
    // At 2 m of height no berm is left anywhere, so the typed width has no corner to hold on to.
    // It must survive that and be there again when the end of the road goes back up to 112.
    lift(102);
    for (const double stac : {0, 100, 200}) expectShape(stac, {});
    lift(112);
    expectShape(200, {5, 2});
}

// The right shoulder was given a fall of 10 % at 40, and nothing else. Then the sidewalk beside it goes, and
// all shoulders get wider.
TEST(ElementCommands, WhatWasntEditedOfALineFollowsTheConstants) {
    const char* const shoulder = "BANKINA_DESNO";
    Site site;
    // The length stays empty, so the fall is the one thing said about this point. Its width and
    // where the shoulder begins must go on following the road.
    site.Ask(EditElementPointsCommand, site.Pick(40, shoulder), site.Marker(40, shoulder, 2), "", "-10:100",
             "");

    // From a file it comes back the same.
    RecordWriter out;
    // Writes the section's own elements and reads them back into a separate array, of which the
    // shoulder then replaces the one in the section. From here on the test works with what a file
    // would give, so a lost distinction between typed and calculated measures would show.
    site.Profile(40).GetFirstTmpl().GetElements().Save(out);
    const std::string record = out.Take();
    RecordReader in(record);
    c_RuMnPrElementArray read;
    ASSERT_TRUE(read.Load(in));
    site.Profile(40).AddElement(read.FindElement(site.TypeId(shoulder))->Clone());

    using enum ParameterFolder;
    site.SetConstant({ParameterFolder::Road, Right, DrainageMode}, Parameter::HasSidewalk, 0);
    site.SetConstant({ParameterFolder::Road, Right, Shoulder}, Parameter::ShoulderWidth, 2.5);
    site.Road().RecalcPrecniAll();
    // The start is taken from 60, where nothing was edited, so it shows what the constants alone
    // give. With the typed fall of 10 % over the new width of 2.5 m, the edge lies 0.25 m lower.
    const AcGePoint2d start = site.Points(60, shoulder).front();
    EXPECT_TRUE(SameLine(site.Points(40, shoulder), {start, {start.x + 2.5, start.y - 0.25}}))
        << site.Output();
}

TEST(ElementCommands, EditsStepsAndRaysAndDropsWhatWasGivenUp) {
    Site site;
    DrawWall(site, 40);
    const AcGePoint2d edge = site.Points(40, "ZID").front();
    const AcGePoint3d crown = site.Marker(40, "ZID", 2), toe = site.Marker(40, "ZID", 3);
    // The 9 is given up with Esc before it is complete and mustn't leave a trace. The toe was
    // found by a ray of -5:1 to the ground; "-1:0" drops it straight down. When the crown is then
    // made 1 m wide, the toe goes out with it.
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), crown, "9", TestHost::Esc, toe, "-1:0", "",
             crown, "1", "", "");
    EXPECT_TRUE(
        SameLine(site.Points(40, "ZID"), {edge, {edge.x + 1, edge.y}, {edge.x + 1, 100}, {edge.x, 100}}))
        << site.Output();
}

TEST(ElementCommands, AnEndStaysWhenAMinusWouldSendItToTheOppositeOneOrBeyond) {
    Site site;
    // Lays a bed by two distances from the axis, one to each side. A negative width puts an end on
    // the other side of the axis: with 5 and -3 the bed reaches from -5 to -3 and lies wholly on
    // the left.
    const auto layBed = [&](double left, double right) {
        auto bed = std::make_unique<c_RuMnPrElement>(site.TypeId("DNO"));
        for (const auto& [direction, width] : {std::pair(-1, left), {1, right}}) {
            auto end =
                std::make_unique<c_RuMnPrElemPointVector>(c_RuMnPrPointReference(site.TypeId("OS1"), 1));
            end->SetDirectionXY(direction, 0);
            end->SetDeltaX(width);
            bed->AddPoint(std::move(end));
        }
        site.Profile(40).AddElement(std::move(bed));
        site.Redraw();
    };
    // The typed text is a distance from the axis, and a minus usually leads to the other side. At
    // the right end of a bed from -1 to 1, "-1" would fall together with the left end and "-3"
    // would pass it, so both are refused. From -5 to 1, "-3" is possible.
    const struct {
        double left, right;
        int end;
        const char* typed;
        double newLeft, newRight;
    } cases[] = {{1, 1, 1, "-3", -3, 1},  {1, 1, 2, "3", -1, 3},   {1, 1, 2, "-1", -1, 1},
                 {5, 1, 2, "-3", -5, -3}, {5, -3, 1, "2", -5, -3}, {1, 1, 2, "-3", -1, 1}};
    for (const auto& [left, right, end, typed, newLeft, newRight] : cases) {
        layBed(left, right);
        site.Ask(EditElementPointsCommand, site.Pick(40, "DNO"), site.Marker(40, "DNO", end), typed, "", "",
                 "");
        EXPECT_TRUE(SameLine(site.Points(40, "DNO"), {{newLeft, 102}, {newRight, 102}}))
            << typed << " for end " << end << " of " << -left << " to " << right;
    }
    // The last case typed -3 for the right end of a bed that begins at -1. It changes nothing, and
    // the user has to be told why.
    EXPECT_THAT(site.Output(), HasSubstr("beyond the opposite end"));
}

// A river may have its sections drawn with left and right exchanged.
TEST(ElementCommands, AMinusForAnEndThatIsDrawnOnTheLeftSaysNothingNew) {
    Site site;
    c_RuMnPrElemPointVector right(c_RuMnPrPointReference(site.TypeId("OS1"), 1));
    right.SetDirectionXY(1, 0);
    right.SetDeltaX(1);
    // The third number of the view is -1, which exchanges left and right in the drawing. The point
    // leads to the right and is shown on the left, where a minus would point anyway, so "-3" means
    // 3 m in its own direction and not a turn to the other side.
    site.Ask([&] { EXPECT_TRUE(EditPointDefinition(site.Profile(40), right, {0, 0, -1, 1})); }, "-3", "");
    EXPECT_EQ(right.value, 3);
}

TEST(ElementCommands, EditsMeetingsAndSeparateCoordinatesAndGoesOnInAnotherElement) {
    Site site;
    site.AddLine(40, "STEBER", {{14, 99}, {14, 104}});
    site.AddLine(40, "OPORA", {{15, 99}, {18, 102}});
    // The second corner takes its offset from the second point of OPORA, at 18, and its height
    // from a number, 105. The first one is where STEBER and the ground meet, at 14, 100. Both
    // kinds have to be editable without being turned into plain places.
    auto separate = std::make_unique<c_RuMnPrElemPointSeparateXY>();
    separate->SetXFromPoint(
        std::make_unique<c_RuMnPrElemPointVector>(c_RuMnPrPointReference(site.TypeId("OPORA"), 2)));
    separate->SetY(105);
    auto wall = std::make_unique<c_RuMnPrElement>(site.TypeId("ZID"));
    wall->AddPoint(
        std::make_unique<c_RuMnPrElemPointIntersectElements>(site.TypeId("STEBER"), site.TypeId("ZEMIN")));
    wall->AddPoint(std::move(separate));
    site.Profile(40).AddElement(std::move(wall));

    // Another road gives its types the same numbers.
    auto& other =
        *site.RootFolder().AddObject(std::make_unique<c_RuRdRoadObject>(&site.RootFolder(), "Druga"));
    LayAxis(other.GetOs(), {{0, 30}, {200, 30}});
    LayGradeLine(other.GetNiveleta(), {{0, 102}, {200, 102}});
    other.GetPrProfilDefSeznam().SetInterval(100);
    // The other road has its section drawn far to the right, at 2000. The type numbers are the
    // same in both roads, so only the road to which an entity belongs can tell that it mustn't be
    // used.
    other.GetPrecniToRedrawList().emplace_back(other.GetPrProfilDefSeznam().GetAt(1),
                                               c_Transform2d{2000, 1002, 1, 1});
    other.RedrawQueuedPrecni();
    AcDbObjectId foreign;
    for (const AcDbEntity* entity : site.All())
        if (const auto shown = FindShownElement(entity->objectId()))
            if (shown->profile->GetDesignObject() == &other) foreign = entity->objectId();
    ASSERT_TRUE(foreign);
    site.Redraw();
    const AcGePoint3d ground = site.At(40, 12, 100), prop = site.At(40, 17, 101);
    // The first corner is picked, then a first line, and as the second one an element of the other
    // road. That is refused, and the corner stays where STEBER meets the ground.
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), site.At(40, 14, 100), prop, foreign);
    EXPECT_THAT(site.Output(), HasSubstr("belongs to another cross section"));
    EXPECT_TRUE(SameLine(site.Points(40, "ZID"), {{14, 100}, {18, 105}})) << site.Output();

    // OPORA takes the place of STEBER in the meeting, which at first gives 16, 100. Then the
    // second corner is moved by 1 m both ways. A click on OPORA itself goes on with editing that
    // element, whose end is moved from 18 to 21.
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), site.At(40, 14, 100), prop, ground, "",
             site.At(40, 18, 105), site.At(40, 19, 106), "", prop, site.At(40, 18, 102), site.At(40, 21, 102),
             "");
    // The prop now runs from 15, 99 to 21, 102 and reaches the height of 100 at 17, where the
    // wall's first corner has gone without being touched again.
    EXPECT_TRUE(SameLine(site.Points(40, "OPORA"), {{15, 99}, {21, 102}})) << site.Output();
    // It was moved to 1 m beside the prop's end, which has gone on by 3 m.
    EXPECT_TRUE(SameLine(site.Points(40, "ZID"), {{17, 100}, {22, 106}}));
}

// As that of a low-flow channel, which was typed from the end of the bed and stays beside the axis.
TEST(ElementCommands, AnEdgeStillGoesDownWithTheBedsEndOnceItWasCorrected) {
    for (const bool isTyped : {true, false}) {
        SCOPED_TRACE(isTyped ? "typed anew" : "moved in the drawing");
        Site site;
        const PointRef axis{site.TypeId("OS1"), 1};
        auto bed = std::make_unique<c_RuMnPrElement>(site.TypeId("DNO"));
        bed->AddPoint(Across(axis, {-5.5, 1}, 5.5));
        const PointRef end = bed->AddPoint(Across(axis, {5.5, 1}, 5.5));
        // The offset of this edge counts from the axis, 1.5 m to the right, while its height is
        // that of the bed's end. The two halves of the point are built on different references,
        // and an edit mustn't merge them into one.
        auto edge = std::make_unique<c_RuMnPrElemPointSeparateXY>();
        edge->SetXFromPoint(Across(axis, {1, 0}, 1.5));
        edge->SetYFromPoint(Across(end, {-1, 0}, 4));
        const int edgeId = bed->InsertPointBefore(end, std::move(edge)).pointId;
        site.Profile(40).AddElement(std::move(bed));
        site.Redraw();

        const AcDbObjectId drawn = site.EntityOf(40, "DNO");
        if (isTyped) {
            // The command shows the distance from the bed's end, 5.5 - 1.5 = 4 m, although the
            // offset is stored from the axis. Typing 3.5 therefore puts the edge at 5.5 - 3.5 = 2.
            site.Ask(EditElementPointsCommand, drawn, site.Marker(40, "DNO", edgeId), "3.5", "", "", "");
            EXPECT_THAT(site.Output(), HasSubstr("<4.000>"));
        } else {
            Opened<AcDbPolyline>(drawn, OpenMode::Write)->setPointAt(1, site.At(40, 2, 103).plan());
            site.Ask(UpdateFromPolylineCommand, drawn, "");
        }
        c_RuMnPrElement& stored = *site.Profile(40).FindTmplElement(end.elementType);
        // The bed's end goes to offset 7 and down to 102.7. The edge must take over the new height
        // but stay at 2: had the correction tied its offset to the end as well, it would be at
        // 3.5.
        stored.ReplacePoint(end, Across(axis, {7, 0.7}, 7));
        site.Redraw();
        EXPECT_TRUE(SameLine(site.Points(40, "DNO"), {{-5.5, 103}, {2, 102.7}, {7, 102.7}}));
    }
}

TEST(ElementCommands, AnEdgeThatWasMovedOnAGradeLineStillFollowsTheRoad) {
    for (const bool isTyped : {true, false}) {
        SCOPED_TRACE(isTyped ? "typed anew" : "moved in the drawing");
        Site site;
        const char* const shoulder = "BANKINA_DESNO";
        LayGradeLine(*site.Road().AddDodatnaNiveleta("Dvorisce"), {{0, 102.5}, {200, 102.5}});
        // Ties the height of the shoulder's outer end to the additional grade line at 102.5. From
        // now on that point has two masters: the road for its offset, and this line for its
        // height.
        AddDodatnaOsElementPoint(*site.Road().ChangeDodatnaOsElementPoints(), "Dvorisce",
                                 AdditionalLine::GradeLine,
                                 site.Element(40, shoulder)->GetLastPointReference(), ElementPointMode::User);
        site.Road().RecalcPrecniAll();
        site.Redraw();
        const double edge = site.Points(40, shoulder).back().x;
        const AcGePoint3d moved = site.At(40, edge + 0.5, 102.5);
        if (isTyped) {
            site.Ask(EditElementPointsCommand, site.Pick(40, shoulder),
                     site.Marker(40, shoulder, site.Element(40, shoulder)->GetLastPoint()->GetId()), moved,
                     "", "");
        } else {
            const AcDbObjectId drawn = site.EntityOf(40, shoulder);
            Opened<AcDbPolyline>(drawn, OpenMode::Write)->setPointAt(1, moved.plan());
            site.Ask(UpdateFromPolylineCommand, drawn, "");
        }
        EXPECT_TRUE(SameLine({site.Points(40, shoulder).back()}, {{edge + 0.5, 102.5}}));

        const double width = site.Road().GetNastavitve().GetDouble(Setting::LaneWidth);
        site.Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, width + 1);
        site.Road().RecalcPrecniAll();
        // The edit moved the point by 0.5 m outwards, and the lane became 1 m wider after it, so
        // 1.5 m are expected. If the edit had fixed its place, the 1 m would be missing; the
        // height stays on the grade line in either case.
        EXPECT_TRUE(SameLine({site.Points(40, shoulder).back()}, {{edge + 1.5, 102.5}}));
    }
}

TEST(ElementCommands, ADuctHangsOnTheRoadsEdgeUntilItIsMovedAcrossTheAxis) {
    constexpr double Deep = 101, Wider = 1;
    // In the first and last case the duct stays on its side of the axis and goes on following the
    // edge, even when that is the edge of the other side, as with -2.6. Carried across the axis,
    // it is no longer meant to hang on that edge and keeps its offset.
    const struct {
        double from, to;  // left corners of the duct
        bool follows;
    } cases[] = {{2, 2.4, true}, {2, -2.6, false}, {-2.6, -2.2, true}};
    for (const auto& [from, to, follows] : cases) {
        for (const bool isTyped : {true, false}) {
            SCOPED_TRACE(FormatText("from %.1lf to %.1lf, ", from, to) + (isTyped ? "typed" : "drawn"));
            Site site;
            const c_RuMnPrElement& shoulder = *site.Element(40, "BANKINA_DESNO");
            const BasePoint edge{shoulder.GetFirstPointReference(),
                                 shoulder.GetFirstPoint()->GetPositionRef()};
            auto duct = std::make_unique<c_RuMnPrElement>(site.TypeId("CEV"));
            const PointRef corner = duct->AddPoint(edge.StepTo({from, Deep}));
            duct->AddPoint(Across(corner, {1, 0}, 0.5));
            site.Profile(40).AddElement(std::move(duct));
            site.Redraw();

            const AcDbObjectId drawn = site.EntityOf(40, "CEV");
            // The step from the shoulder's first point to the new place, which is how the corner
            // was built. It is typed as a length and a slope of rise to run, with nine decimals so
            // that rounding stays far below the tolerances of the checks.
            const AcGeVector2d way = AcGePoint2d(to, Deep) - edge.position;
            if (isTyped)
                site.Ask(EditElementPointsCommand, drawn, site.Marker(40, "CEV", corner.pointId),
                         FormatText("%.9lf", way.length()), FormatText("%.9lf:%.9lf", way.y, way.x), "", "");
            else
                site.Ask(ReplaceByPolylineCommand, site.DrawPolyline({{to, Deep}, {to + 0.5, Deep}}), drawn,
                         "");
            EXPECT_TRUE(SameLine(site.Points(40, "CEV"), {{to, Deep}, {to + 0.5, Deep}})) << site.Output();

            const double width = site.Road().GetNastavitve().GetDouble(Setting::LaneWidth);
            site.Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, width + Wider);
            site.Road().RecalcPrecniAll();
            // After the lane has become 1 m wider, the duct is 1 m further out if it still hangs
            // on the edge, and where it was put if it doesn't. Up to this point both look alike in
            // the drawing.
            EXPECT_NEAR(site.Points(40, "CEV").front().x, to + (follows ? Wider : 0), 1e-6);
        }
    }
}

TEST(ElementCommands, InsertsAppendsAndDeletesPoints) {
    Site site;
    site.AddLine(40, "ZID", Post);
    // An inserted corner comes before the one that was clicked: 18, 102 goes in between the foot
    // and 20, 103. Then the command changes over to appending, which goes on from the last corner
    // until "_Konec".
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), "Insert", site.At(40, 20, 103),
             site.At(40, 18, 102), "", "Append", site.At(40, 24, 104), site.At(40, 26, 104), "_Konec", "");
    EXPECT_TRUE(
        SameLine(site.Points(40, "ZID"), {{20, 101}, {18, 102}, {20, 103}, {22, 103}, {24, 104}, {26, 104}}));

    // The last point is built on this one.
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), "Delete", site.At(40, 24, 104), "", "Edit",
             site.At(40, 22, 103), site.At(40, 22, 105), "");
    // Deleting 24, 104 leaves the corner after it in its place at 26, 104, now built on 22, 103.
    // So it rises by the same 2 m when that corner is moved up to 105.
    EXPECT_TRUE(SameLine(site.Points(40, "ZID"), {{20, 101}, {18, 102}, {20, 103}, {22, 105}, {26, 106}}));
}

TEST(ElementCommands, SaysWhyAnElementCantBeEdited) {
    Site site;
    site.Road().SetRisiPovrsine(true);
    site.Redraw();
    site.Road().SetModified(false);
    // An area measured by the calculation, the ground and the base course can't be edited, each
    // for its own reason, and the message has to give the right one. The other commands that could
    // change such an area are tried afterwards.
    const std::pair<const char*, const char*> cases[] = {{"AUTO_KOLICINA_Nasip", "is measured between"},
                                                         {"ZEMIN", "follows the ground"},
                                                         {"TAMPON", "laid anew"}};
    for (const auto& [type, why] : cases) {
        site.Ask(EditElementPointsCommand, site.Pick(40, type));
        EXPECT_THAT(site.Output(), HasSubstr(why));
    }
    site.Ask(AreaMenuCommand, "Edit", site.Pick(40, "AUTO_KOLICINA_Nasip"));
    EXPECT_THAT(site.Output(), HasSubstr("is measured between"));
    site.Ask(CopyElementsCommand, site.Pick(40, "AUTO_KOLICINA_Nasip"), "");
    EXPECT_THAT(site.Output(), HasSubstr("is measured between"));
    EXPECT_FALSE(site.Road().IsModified());
}

TEST(ElementCommands, AnElementStoredWhereItFollowsAnAdditionalAxisHoldsWithoutIt) {
    for (const auto& [name, offset] : {std::pair("ASFALT", 6.), {"BREZINA_NASIP_LEVO", -14.}}) {
        Site site;
        c_RuMnPrProfil& profile = site.Profile(40);
        RecalculateSection(profile);  // with its definitions, as for every edit
        const AcGePoint2dArray calculated = site.Points(40, name);
        const c_RuMnPrElemTipId type = site.TypeId(name), axis = site.TypeId("ROB");
        profile.AddElement(
            std::make_unique<c_RuMnPrElementXline>(axis, AcGePoint3d(offset, 0, 0), AcGeVector3d(0, 1, 0)));
        // Puts the line's last point on the additional axis at the offset 6 or -14. The check
        // after the calculation makes sure that the point really lies there, and that what is
        // stored next comes from a line under the axis's influence.
        profile.AddDodatnaOsRedefinicija(0, axis, profile.FindElement(type)->GetLastPointReference(), true,
                                         offset, false, 0);
        profile.Calculate(true);
        ASSERT_NEAR(site.Points(40, name).back().x, offset, 1e-9);

        // Stores the calculated line as one of the section's own. What is stored has to be its
        // definition without the axis: once that is removed, the line must return to where it was
        // calculated at first, and not stay at 6 or -14.
        ASSERT_TRUE(CopyPrElementToTmpl(profile, type, false));
        profile.RemoveElement(axis);
        RecalculateSection(profile);
        EXPECT_TRUE(SameLine(site.Points(40, name), calculated));
    }
}

TEST(ElementCommands, ADeletedElementOfTheCalculationStaysAwayUntilOneOfItsTypeIsMade) {
    Site site;
    const char* const slope = "BREZINA_NASIP_DESNO";
    const AcGePoint2dArray calculated = site.Points(40, slope);
    // The command for deleting several elements doesn't take one of the calculation's away; it
    // names the command that can. The next step uses that, and the recalculation after it would
    // bring the slope back if the deletion weren't stored.
    site.Ask([] { DeleteElementsCommand(); }, site.Pick(40, slope), "");
    EXPECT_THAT(site.Output(), HasSubstr("RuViPrPrAddElem, Delete"));

    site.Ask(ElementMenuCommand, "Delete", site.Pick(40, slope));
    site.Road().RecalcPrecniAll();
    EXPECT_EQ(site.Element(40, slope), nullptr);

    // "Yes" accepts the name although the road knows it. The new element takes the place of the
    // deleted one, so it is drawn instead of the calculated slope, and a second one of that type
    // is refused in the same section.
    site.Ask(ElementMenuCommand, "New", site.Pick(40, "ZEMIN"), slope, "Yes", "_Novatocka",
             site.At(40, 20, 101), site.At(40, 20, 103), "");
    EXPECT_TRUE(SameLine(site.Points(40, slope), {{20, 101}, {20, 103}}));
    site.Ask(ElementMenuCommand, "New", site.Pick(40, "ZEMIN"), slope, "Yes");
    EXPECT_THAT(site.Output(), HasSubstr("of that type already"));

    // The element to be deleted is now one that was drawn. With Cancel it stays and differs from
    // the calculated slope; with Ok it goes, and the slope of the calculation appears again, since
    // drawing the new one had ended the former deletion.
    for (const MessageAnswer answer : {MessageAnswer::Cancel, MessageAnswer::Ok}) {
        site.Answer(answer);
        site.Ask([] { DeleteElementsCommand(); }, site.Pick(40, slope), "");
        EXPECT_EQ(SameLine(site.Points(40, slope), calculated), answer == MessageAnswer::Ok);
    }
}

// A pipe at its outer foot, and mostly a footing under both.
TEST(ElementCommands, WhatStandsOnAWallKeepsItsPlaceWhenThatIsDrawnAnewThere) {
    const AcGePoint2dArray wall{{20, 102}, {20, 104}, {21, 104}, {21, 102}}, pipe{{21, 102}, {22, 102}},
        footing{{20, 102}, {19, 101}, {22, 101}, {21, 102}};
    // The new corners, by how far what stands on the wall should move, and whether there is a
    // footing. A wall drawn in another order keeps the same places and nothing may move. Drawn 1 m
    // beside the old one, its left face lies where the right one was, and a corner at 21 could
    // mean either.
    const struct {
        const char* how;
        AcGePoint2dArray anew;
        double moved;
        bool hasFooting = true;
    } cases[] = {{"from its other end", {{21, 102}, {21, 104}, {20, 104}, {20, 102}}, 0},
                 {"from its top", {{21, 104}, {21, 102}, {20, 102}, {20, 104}}, 0},
                 {"beside the old one", {{21, 102}, {21, 104}, {22, 104}, {22, 102}}, 1},
                 {"without a footing", {{21, 102}, {21, 104}, {22, 104}, {22, 102}}, 1, false}};
    for (const auto& [how, anew, moved, hasFooting] : cases) {
        SCOPED_TRACE(how);
        std::vector<std::pair<const char*, AcGePoint2dArray>> standingOnWall{{"CEV", pipe}};
        if (hasFooting) standingOnWall.emplace_back("TEMELJ", footing);
        Site site;
        for (const double stac : {40, 60}) {
            site.AddLine(stac, "ZID", wall);
            // Tied after the wall is in the section, so the pipe and the footing hold its corners
            // by number. That is what makes it difficult to draw the wall anew with its corners in
            // another order.
            for (const auto& [name, corners] : standingOnWall) AddTied(site, stac, name, corners);
        }
        site.Redraw();
        site.Answer(MessageAnswer::Ok);
        site.Ask(ElementMenuCommand, "Delete", site.Pick(40, "ZID"));
        DrawByClicks(site, 40, "ZID", anew, "Yes");
        // The remark is expected just where something has moved: when the new wall has the same
        // corners, nobody needs to be told that the pipe has found its place again.
        EXPECT_EQ(site.Output().find("CEV hangs on the new element") != std::string::npos, moved != 0);
        site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), "", site.Pick(60, "ZEMIN"));
        for (const double stac : {40, 60})
            for (const auto& [name, corners] : standingOnWall) {
                AcGePoint2dArray wanted = corners;
                for (AcGePoint2d& corner : wanted) corner.x += moved;
                EXPECT_TRUE(SameLine(site.Points(stac, name), wanted, 1e-6)) << name << " at " << stac;
            }
    }
}

TEST(ElementCommands, TheQuestionNamesWhatIsBuiltOnADeletedWallAndThatCanBeDrawnAnew) {
    const AcGePoint2dArray wall{{20, 102}, {20, 104}, {21, 104}, {21, 102}},
        higher{{20, 102}, {20, 105}, {21, 105}, {21, 102}};
    Site site;
    for (const double stac : {40, 60}) site.AddLine(stac, "ZID", wall);
    AddTied(site, 60, "VISJI ZID", higher);
    site.Redraw();

    // The wall is picked at 40, where nothing stands on it. The question must name what would go
    // in the other sections too, as VISJI ZID is at 60 alone.
    const auto deleteAll = [&] { site.Ask(ElementMenuCommand, "Several", site.Pick(40, "ZID"), "All"); };
    const std::function<void()> ways[] = {
        [&] { site.Ask(ElementMenuCommand, "Delete", site.Pick(60, "ZID")); },
        [&] { site.Ask([] { DeleteElementsCommand(); }, site.Pick(60, "ZID"), ""); }, deleteAll};
    for (const auto& way : ways) {
        // Each way of deleting is tried with Cancel first, so that all three meet the same
        // unchanged section. The message must come before anything is removed, and VISJI ZID must
        // still be at its place.
        site.Answer(MessageAnswer::Cancel);
        way();
        EXPECT_THAT(site.Messages().back(), HasSubstr("Delete ZID and what is built on it (VISJI ZID)"));
        EXPECT_TRUE(SameLine(site.Points(60, "VISJI ZID"), higher));
    }
    site.Answer(MessageAnswer::Ok);
    deleteAll();
    EXPECT_TRUE(site.Points(60, "VISJI ZID").empty());

    // VISJI ZID went because it was built on the wall, and not by being picked itself. Its name
    // must be free for a new one at the same place, which has nothing of the old wall left to hold
    // on to.
    DrawByClicks(site, 60, "VISJI ZID", higher, "Yes");
    EXPECT_TRUE(SameLine(site.Points(60, "VISJI ZID"), higher, 1e-6)) << site.Output();
}

// Its area and its railing would have other places, since they know its corners by number.
TEST(ElementCommands, WhatAnUndrawnWallCarriedDoesntComeBackOnTheOneDrawnAnew) {
    const AcGePoint2dArray old{{20, 102}, {20, 104}, {21, 104}, {21, 102}},
        wall{{20, 104}, {20, 105}, {21, 105}, {21, 104}, {20, 104}}, railing{{20, 105}, {20, 106}},
        anew{{21, 105}, {21, 104}, {20, 104}, {20, 106}, {21, 105}};
    Site site;
    for (const double stac : {40, 60}) {
        site.AddLine(stac, "STARI ZID", old);
        for (const auto& [name, corners] : {std::pair("ZID", wall), {"OGRAJA", railing}}) {
            AddTied(site, stac, name, corners);
            // The section has to be drawn after each element, as the next one is tied to it: ZID
            // stands on STARI ZID, and OGRAJA on ZID. The area comes last, when ZID has its four
            // corners.
            site.Redraw();
        }
        GiveArea(site, stac, "ZID", {1, 2, 3, 4}, "No");
        ASSERT_NEAR(AreaOf(site, stac, Concrete), 1, 1e-6);
    }
    site.Answer(MessageAnswer::Ok);
    // Takes away what carries ZID, which then can't be drawn either, and with it its area and
    // railing. They are still stored and wait for a wall with these corner numbers.
    site.Ask(ElementMenuCommand, "Delete", site.Pick(40, "STARI ZID"));

    DrawByClicks(site, 40, "ZID", anew, "Yes");
    // The new wall has corners with the same numbers at other places. The old area would span
    // something else between them, so it is given up, and the railing is reported and isn't drawn
    // at a wrong corner.
    EXPECT_THAT(site.Output(), HasSubstr("BETON (ZID) was an area of what is replaced"));
    EXPECT_THAT(site.Output(), HasSubstr("OGRAJA can't be calculated"));
    site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), "", site.Pick(60, "ZEMIN"));
    EXPECT_THAT(site.Output(), HasSubstr("BETON (ZID) was an area of what is replaced"));
    for (const double stac : {40, 60}) {
        EXPECT_TRUE(SameLine(site.Points(stac, "ZID"), anew, 1e-6));
        EXPECT_FALSE(site.Element(stac, Concrete));
        EXPECT_TRUE(site.Points(stac, "OGRAJA").empty());
    }
}

TEST(ElementCommands, AWallStaysWhenTheSidewalkOnWhichItWasBegunIsTrimmedThere) {
    Site site;
    const AcGePoint2dArray sidewalk = site.Points(40, "PLOCNIK_DESNO");
    // A place on the sidewalk 0.4 m in from its outer end. The wall begins there and so hangs on
    // the sidewalk, which is then trimmed at the wall: each would depend on the other, if the
    // wall's foot weren't kept apart from the trimming.
    const AcGePoint2d end = sidewalk.back(), foot = end + (sidewalk.front() - end).normal() * 0.4;
    const AcGePoint2dArray wall{foot, {foot.x, foot.y + 1}, {foot.x + 0.2, foot.y + 1}};
    site.AnswerColour(1);
    site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"), site.DrawPolyline(wall), "ZID", "");
    site.Ask(TrimExtendCommand, "Trim", site.Pick(40, "ZEMIN"), site.Pick(40, "ZID"), "",
             site.Pick(40, "PLOCNIK_DESNO", end));
    // The first round looks at the drawing straight after the trimming and the second one after a
    // full recalculation. A dependence running in a circle could give the right places once and
    // other ones the next time.
    for (int calculated = 0; calculated < 2; ++calculated) {
        EXPECT_TRUE(SameLine(site.Points(40, "ZID"), wall)) << site.Output();
        EXPECT_TRUE(SameLine({site.Points(40, "PLOCNIK_DESNO").back()}, {foot}));
        site.Road().RecalcPrecniAll();
    }
}

TEST(ElementCommands, TrimsAndExtendsTheEndThatWasPickedAndTakesItBack) {
    Site site;
    const AcGePoint2dArray line{{20, 101}, {20, 103}, {22, 103}, {22, 98}};
    site.AddLine(40, "ZID", line);
    // The line is picked at its first point, 20, 101, so it is that end which is extended down to
    // the ground at 100. The next step picks at 22, 98 and cuts the other end off where it crosses
    // the ground.
    site.Ask(TrimExtendCommand, "Extend", site.Pick(40, "ZEMIN"), site.Pick(40, "ZEMIN"), "",
             site.Pick(40, "ZID"));
    site.Ask(TrimExtendCommand, "Trim", site.Pick(40, "ZEMIN"), site.Pick(40, "ZEMIN"),
             site.Pick(40, "HUMUS"), "", site.Pick(40, "ZID", AcGePoint2d(22, 98)));
    // BANKINA_LEVO is on the other side of the road and the line doesn't meet it. The trimming is
    // stored as the third one and waits; it is then taken out by its number.
    site.Ask(TrimExtendCommand, "Trim", site.Pick(40, "ZEMIN"), site.Pick(40, "BANKINA_LEVO"), "",
             site.Pick(40, "ZID"));
    EXPECT_THAT(site.Output(), HasSubstr("ZID stays as it is until it meets"));
    site.Ask(TrimExtendCommand, "Delete", site.Pick(40, "ZID"), "3");
    const AcGePoint2dArray standing{{20, 100}, {20, 101}, {20, 103}, {22, 103}, {22, 100}};
    EXPECT_TRUE(SameLine(site.Points(40, "ZID"), standing));
    site.Ask(TrimExtendCommand, "List", site.Pick(40, "ZID"));
    EXPECT_THAT(site.Output(), HasSubstr("\n2. Trimmed at Ground surface, Stripped ground"));

    // Two changes are left, so neither 0 nor 3 is the number of one. Both must be turned down
    // without taking back the nearest. Number 2, the trimming, then gives the end at 98 back.
    for (const char* none : {"0", "3"}) site.Ask(TrimExtendCommand, "Delete", site.Pick(40, "ZID"), none);
    EXPECT_TRUE(SameLine(site.Points(40, "ZID"), standing));
    site.Ask(TrimExtendCommand, "Delete", site.Pick(40, "ZID"), "2");
    EXPECT_TRUE(SameLine(site.Points(40, "ZID"), {{20, 100}, {20, 101}, {20, 103}, {22, 103}, {22, 98}}));

    // An edit stores it as it is extended, which mustn't extend it once more.
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), site.At(40, 22, 98), site.At(40, 22, 97), "");
    EXPECT_TRUE(SameLine(site.Points(40, "ZID"), {{20, 100}, {20, 101}, {20, 103}, {22, 103}, {22, 97}}));
}

TEST(ElementCommands, ACornerThatWasChangedHereOnlyStaysSoWhenAnotherIsChangedForAll) {
    Site site;
    // The wall at 60 ends at 22, 104, so its top rises by 1 m over 2 m while the others are level.
    // A change that is carried there must respect this slope, as it isn't part of the edit.
    for (const double stac : {20, 40, 60})
        AddTied(site, stac, "ZID", AcGePoint2dArray{{20, 101}, {20, 103}, {22, stac == 60 ? 104.0 : 103.0}});
    site.Redraw();
    const AcGePoint2dArray here{{20, 101}, {20, 104}, {23, 104}};
    // Only lengths are typed: the other wall's top goes on rising by 1:2.
    const AcGePoint2d rising(20 + 6 / std::sqrt(5), 103 + 3 / std::sqrt(5));
    // Two changes in one run: the upright gets 3 m high for this section alone, which lifts the
    // top to 104, and then the top gets 3 m long for all. At 60, a length of 3 m at 1:2 gives a
    // run of 6 / 5^0.5 and a rise of half that.
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), site.Marker(40, "ZID", 2), "3", "", "",
             site.At(40, 22, 104), "3", "", "Other", "All", site.Marker(20, "ZID", 1));
    EXPECT_TRUE(SameLine(site.Points(20, "ZID"), {{20, 101}, {20, 103}, {23, 103}}));
    EXPECT_TRUE(SameLine(site.Points(40, "ZID"), here));
    EXPECT_TRUE(SameLine(site.Points(60, "ZID"), {{20, 101}, {20, 103}, rising}));
    EXPECT_THAT(site.Output(), HasSubstr("Only this change is carried"));
    EXPECT_THAT(site.Output(), HasSubstr("another shape, and now have it as in this one: P4\n"));

    // The upright has 3 m here already, and the same length is typed again, now for all. It must
    // reach the others although it changes nothing at 40, and this time the whole wall is the same
    // everywhere.
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), site.Marker(40, "ZID", 2), "3", "", "Other",
             "All", site.Marker(20, "ZID", 1));
    for (const double stac : {20, 40, 60}) EXPECT_TRUE(SameLine(site.Points(stac, "ZID"), here)) << stac;
    EXPECT_THAT(site.Output(), HasSubstr("another shape"));
}

// Who presses Enter at the question for a colour has chosen none.
TEST(ElementCommands, TypesOnOneLayerHaveTheColoursThatWereChosen) {
    Site site;
    for (const auto& [type, colour, drawn] :
         {std::tuple("GLINA", 30, ColourByLayer), {"PESEK", 150, 150}, {"SKALA", 7, ColourByLayer}}) {
        // All three types share the layer ZEMLJINE. The first one gives it the colour 30 and is
        // drawn by layer; 150 differs from that and has to be set on the entity. The 7 stands for
        // no choice, so SKALA takes the layer's colour too.
        site.Road().GetPrElemTipMap().GetOrAddType(type, "ZEMLJINE", colour);
        site.AddLine(40, type, Post);
        EXPECT_EQ(Opened<AcDbEntity>(site.EntityOf(40, type))->colour(), drawn) << type;
    }
}

TEST(ElementCommands, AnEditKeepsTheSectionsOfAnEarlierSessionInTheDrawing) {
    Site site;
    site.AddLine(40, "ZID", Post);
    const UserInput wall = site.Pick(40, "ZID");
    // Forgets which sections are drawn, while their entities stay in the drawing. The command has
    // to find all three from these, or redrawing the one that was edited would lose the others.
    site.Road().GetPrecniToRedrawList().clear();
    site.Road().UpdateOsTrup(true);
    site.Ask(EditElementPointsCommand, wall, site.At(40, 22, 103), site.At(40, 23, 104), "");

    EXPECT_EQ(site.Road().GetPrecniToRedrawList().size(), 3u);
    const Opened<AcDbPolyline> drawn(site.EntityOf(40, "ZID"));
    EXPECT_TRUE(SameLine({drawn->pointAt(2)}, {site.At(40, 23, 104).plan()}));
    EXPECT_NO_THROW(site.EntityOf(60, "BANKINA_LEVO"));
}

TEST(AreaCommands, ClosesAlongTheGroundOnlyBetweenPointsOnIt) {
    Site site;
    site.AddLine(40, "ZID", {{20, 100}, {20, 103}, {22, 103}, {24, 100}});
    // The corner numbers, how the outline is closed, and the expected reason for refusing. With
    // "Yes" the ends of the outline must lie on the ground, but the third corner is at 22, 103.
    // Without the ground two corners enclose nothing, and a single one isn't enough even with it.
    const std::tuple<std::vector<int>, const char*, const char*> refused[] = {
        {{1, 2, 3}, "Yes", "must lie on it"}, {{1, 2}, "No", "at least three"}, {{1}, "", "at least two"}};
    for (const auto& [points, close, why] : refused) {
        std::deque<UserInput> inputs{"New", site.Pick(40, "ZID"), "AUTO_KOLICINA_Nasip"};
        for (const int point : points) inputs.push_back(site.Marker(40, "ZID", point));
        inputs.push_back("_Koncaj");
        // One point is turned down before the question how to close it. An answer for that
        // question would then be taken for the next one.
        if (points.size() > 1) inputs.push_back(close);
        site.Ask(AreaMenuCommand, inputs);
        EXPECT_THAT(site.Output(), HasSubstr(why));
    }
    site.Ask(AreaMenuCommand, "New", site.Pick(40, "ZID"), "ZID");
    EXPECT_THAT(site.Output(), HasSubstr("A line has that name."));
    site.Ask(ElementMenuCommand, "New", site.Pick(40, "ZID"), "AUTO_KOLICINA_Nasip");
    EXPECT_THAT(site.Output(), HasSubstr("An area or a length has that name."));
    EXPECT_TRUE(Holders(site, "AUTO_KOLICINA_Nasip").empty());

    // From corner 1 to corner 4, both on the ground: 2 m wide on top, 4 m at the bottom and 3 m
    // high, which gives 9 m2. The output also has to say that areas aren't drawn, since drawing
    // them hasn't been switched on in this road.
    GiveArea(site, 40, "ZID", {1, 2, 3, 4}, "Yes");
    EXPECT_NEAR(AreaOf(site, 40, Concrete), 9, 1e-9);
    EXPECT_THAT(site.Output(), HasSubstr("Areas aren't drawn"));
}

TEST(AreaCommands, ThoseOfOneNameAddUpAndACopyTakesThePlaceOfItsEarlierOne) {
    Site site;
    const auto giveArea = [&](double stac, const char* line) {
        site.Ask(AreaMenuCommand, "New", site.Pick(stac, line), "BETON", site.Marker(stac, line, 1),
                 site.Marker(stac, line, 2), site.Marker(stac, line, 3), site.Marker(stac, line, 4),
                 "_Koncaj", "No");
    };
    site.Road().GetPrElemTipMap().GetOrAddAreaType("BETON", "BETON", 8);
    site.AddLine(40, "ZID", {{20, 101}, {20, 103}, {21, 103}, {21, 101}});
    for (const double stac : {40, 60}) {
        site.AddLine(stac, "OPORA", {{-20, 101}, {-20, 102}, {-21, 102}, {-21, 101}});
        giveArea(stac, "OPORA");
    }
    giveArea(40, "ZID");
    // An area with the same name and corners as an existing one must not be counted twice. The
    // same goes for the copy, which is made twice: it has to replace the one that came before.
    giveArea(40, "ZID");  // once more the same
    for (int i = 0; i < 2; ++i)
        site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), "", site.Pick(60, "ZEMIN"));

    const Report areas = ListSectionAreas(site.Road());
    const auto column = std::ranges::find(areas.titles, "BETON") - areas.titles.begin();
    EXPECT_EQ(std::ranges::count(areas.titles, "BETON"), 1);
    // ZID encloses 1 * 2 = 2 m2 and OPORA 1 m2, so 3 m2 in all for the sections at 40 and 60. The
    // copy at 60 must come beside the area that stands on OPORA there and not in its place, though
    // both are called BETON.
    for (const int row : {2, 3}) EXPECT_EQ(areas.rows.at(row).at(column), "3.000") << site.Output();
}

// As when a change of the road brings them together. Neighbours may overlap by a little.
TEST(AreaCommands, ThoseOfOneNameAreNamedWhereTheyLieOnEachOther) {
    // The first wall takes up 20 to 21. One that begins at 20.5 covers half a metre of it and is
    // named; an overlap of 5 cm is accepted, and so is a common side. The flag is compared with
    // the count, so true also means that the pair is named just once.
    for (const auto& [beginsAt, isNamed] : {std::pair(20.5, true), {20.95, false}, {21.0, false}}) {
        Site site;
        site.AddLine(40, "ZID", {{20, 101}, {20, 103}, {21, 103}, {21, 101}});
        site.AddLine(40, "OPORA", {{beginsAt, 101}, {beginsAt, 103}, {22, 103}, {22, 101}});
        for (const char* const line : {"ZID", "OPORA"}) GiveArea(site, 40, line, {1, 2, 3, 4}, "No");
        const auto problems = FindSectionProblems(site.Road());
        EXPECT_EQ(
            std::ranges::count(problems, SectionProblem::AreasOnEachOther, &SectionProblemRange::problem),
            isNamed)
            << beginsAt << site.Output();
    }
}

// But not of another one beside it, which only that section has.
TEST(AreaCommands, ACopyTakesThePlaceOfTheOneThatWasBegunAtAnotherLine) {
    // The channel is 2 m deep, 2 m wide at the bed and, with banks of 3:2, 2 + 2 * 4 / 3 m at the
    // ground. The mean width of 10/3 m times 2 m gives 20/3 m2.
    constexpr double Whole = 20.0 / 3;
    for (const bool isOtherShape : {false, true}) {
        DrawnRiver site;
        const auto cornersOn = [&](std::string_view slope) {
            const c_RuMnPrElement& line = *site.Element(60, slope);
            return std::pair(line.GetLastPointReference(), line.GetFirstPointReference());
        };
        const auto [leftTop, leftFoot] = cornersOn(ChannelType::Slope.left);
        const auto [rightTop, rightFoot] = cornersOn(ChannelType::Slope.right);
        site.AddLine(40, "ZID", {{2, 98}, {2, 97}, {3, 97}, {3, 98}});
        const c_RuMnPrElemTipId wall = site.TypeId("ZID");
        // A second excavation at 40 with 1 m2, which begins at the wall's corners. It has the same
        // name as the big one, and must neither be replaced by the copies nor go along to the
        // other sections.
        site.AddArea(40, "IZKOP", {{wall, 1}, {wall, 2}, {wall, 3}, {wall, 4}});
        const auto drawAndCopy = [&](double stac, const c_RuMnPrPointReferenceArray& corners) {
            site.AddArea(stac, "IZKOP", corners);
            // The type of an area also tells the line where it begins, so the one drawn from the
            // other side has another type than the first one. The copy has to see that both mean
            // the same place, or the sections would count the excavation twice.
            const std::string& begunAt = site.Road().GetPrElemTipMap().FindById(corners[0].elementType)->name;
            site.Ask(CopyElementsCommand, site.Pick(stac, "IZKOP\x1f" + begunAt), "", "All");
        };
        drawAndCopy(40, {leftTop, leftFoot, rightFoot, rightTop});
        site.Answer(MessageAnswer::Ok);
        // Clears the place at 60, so that the next area can be drawn there from the other side. 20
        // and 40 still have the first one, which the following copy should replace.
        site.Ask(AreaMenuCommand, "Delete", site.At(60, 0, 99));
        c_RuMnPrPointReferenceArray again{rightTop, rightFoot, leftFoot, leftTop};
        // Leaves out the left end of the bed. The outline then goes straight from the right foot
        // to the top on the left and loses a triangle 2 m wide and 2 m high, which is 2 m2.
        if (isOtherShape) again.erase(again.begin() + 2);
        drawAndCopy(60, again);

        for (const double stac : {20, 40, 60}) {
            // Starting from -1 at 40 takes off the 1 m2 beside the channel, so the same sum is
            // expected in all three sections. A copy that came in addition would give about twice
            // as much.
            double sum = stac == 40 ? -1 : 0;
            for (const c_RuMnPrElement& element : site.Profile(stac).GetElements().Items())
                if (double area = 0;
                    IsDrawnArea(element) && static_cast<const c_RuMnPrPovrsina&>(element).CalcArea(area))
                    sum += area;
            EXPECT_NEAR(sum, isOtherShape ? Whole - 2 : Whole, 1e-6) << stac << site.Output();
        }
        EXPECT_EQ(site.HasPrinted("had another shape"), isOtherShape);
    }
}

TEST(AreaCommands, ACopyNamesTheSectionWhoseAreaInAnotherPlaceItReplaces) {
    Site site;
    site.Road().SetRisiPovrsine(true);
    for (const double stac : {40, 60})
        site.AddLine(stac, "ZID",
                     {{20, 101}, {20, 103}, {21, 103}, {21, 101}, {30, 101}, {30, 102}, {31, 102}, {31, 101}});
    GiveArea(site, 40, "ZID", {1, 2, 3, 4}, "No");
    GiveArea(site, 60, "ZID", {5, 6, 7, 8}, "No");
    // The click at 30.5, 101.5 is inside the area at 60, which lies round the second part of the
    // wall. At 40 the area of that name lies round the first part, 10 m away. Replacing it
    // silently would lose it, so the section has to be named.
    site.Ask(CopyElementsCommand, site.At(60, 30.5, 101.5), "", site.Pick(40, "ZEMIN"));
    EXPECT_TRUE(site.HasPrinted("had another shape")) << site.Output();
}

TEST(AreaCommands, SayWhenPointsWerePickedInTheWrongOrder) {
    Site site;
    site.Road().GetPrElemTipMap().GetOrAddAreaType("BETON", "BETON", 8);
    site.AddLine(40, "ZID", {{20, 101}, {20, 103}, {21, 103}, {21, 101}});
    // In the order 3, 4 the outline goes round the wall. With 4 before 3 it runs from 20, 103 to
    // 21, 101 and then up, and so crosses its own closing side, which calls for the message.
    for (const auto& [third, fourth] : {std::pair(3, 4), {4, 3}}) {
        site.Ask(AreaMenuCommand, "New", site.Pick(40, "ZID"), "BETON", site.Marker(40, "ZID", 1),
                 site.Marker(40, "ZID", 2), site.Marker(40, "ZID", third), site.Marker(40, "ZID", fourth),
                 "_Koncaj", "No");
        EXPECT_EQ(site.HasPrinted("The outline crosses itself"), third == 4);
    }
}

TEST(AreaCommands, AnAreaFollowsItsWallWhenThatGetsOrLosesCorners) {
    Site site;
    for (const double stac : {40, 60}) {
        site.AddLine(stac, "ZID", {{20, 101}, {20, 103}, {21, 103}, {21, 101}});
        if (stac == 40) GiveArea(site, stac, "ZID", {1, 2, 3, 4}, "No");
    }
    site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), "", site.Pick(60, "ZEMIN"));
    const auto expectArea = [&](double area) {
        for (const double stac : {40, 60}) EXPECT_NEAR(AreaOf(site, stac, Concrete), area, 1e-9) << stac;
    };
    expectArea(2);
    // The new corner at 22, 102 lies 1 m outside the face between 21, 103 and 21, 101. The area
    // was drawn on the old corners and has to take in the new one as well: a triangle of 2 * 1 / 2
    // = 1 m2 more.
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), "Insert", site.At(40, 21, 101),
             site.At(40, 22, 102), "Other", site.Pick(60, "ZEMIN"));
    expectArea(3);
    // Continues the wall from its last corner to 20.5, 100.5, half a metre under the level between
    // its ends. This adds 1 * 0.5 / 2 = 0.25 m2; the next step takes off the 1 m2 of the inserted
    // corner again.
    site.Ask(CompleteByPolylineCommand, site.DrawPolyline({{21, 101}, {20.5, 100.5}}), site.Pick(40, "ZID"),
             "Other", site.Pick(60, "ZEMIN"));
    expectArea(3.25);
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), "Delete", site.At(40, 22, 102), "Other",
             site.Pick(60, "ZEMIN"));
    expectArea(2.25);
    // Lowers the wall's first end from 101 to the ground at 100. The outline must use the extended
    // end and not the stored corner, which adds another 0.25 m2. This is done at 40 alone, so only
    // that section is checked.
    site.Ask(TrimExtendCommand, "Extend", site.Pick(40, "ZEMIN"), site.Pick(40, "ZEMIN"), "",
             site.Pick(40, "ZID"));
    EXPECT_NEAR(AreaOf(site, 40, Concrete), 2.5, 1e-9);  // its first end is on the ground now
}

// Its slope of 1:1 gets a berm that is 2 m wide, 1 m over its bottom.
TEST(AreaCommands, AnExcavationGoesOnWithItsSlopeToTheGround) {
    Site site;
    auto pit = std::make_unique<c_RuMnPrElement>(site.TypeId("JAMA"));
    pit->AddFixedPoints(AcGePoint2dArray{{20, 100}, {20, 98}});
    // The last corner is where a slope of 1:1 from the bottom meets the ground, which is at 22,
    // 100. The area, 2 * 2 / 2 = 2 m2, uses it as its end on the ground and closes from there.
    pit->AddPoint(std::make_unique<c_RuMnPrElemPointIntersect>(pit->GetLastPointReference(), 1, 1,
                                                               site.TypeId("ZEMIN")));
    site.Profile(40).AddElement(std::move(pit));
    site.Redraw();
    GiveArea(site, 40, "JAMA", {1, 2, 3}, "Yes");
    const auto expectArea = [&](double area, const AcGePoint2d& end) {
        EXPECT_NEAR(AreaOf(site, 40, "BETON\x1fJAMA"), area, 1e-9) << site.Output();
        EXPECT_TRUE(SameLine({site.Points(40, "JAMA").back()}, {end}));
    };
    expectArea(2, {22, 100});

    // Both new corners go in before the slope's end: first 21, 99 and then 23, 99, which makes the
    // berm. The slope starts from there now and ends at 24, 100. Under the ground there are 1.5 m2
    // up to the berm, 2 m2 over it and 0.5 m2 behind.
    site.Ask(EditElementPointsCommand, site.Pick(40, "JAMA"), "Insert", site.At(40, 22, 100),
             site.At(40, 21, 99), "", site.At(40, 22, 100), site.At(40, 23, 99), "", "");
    expectArea(4, {24, 100});
    // Without the slope's end the excavation stops at the berm's outer edge, and the last 0.5 m2
    // are missing. The area has to remember that it belongs to the end of the line, so that the
    // slope appended next is included again.
    site.Ask(EditElementPointsCommand, site.Pick(40, "JAMA"), "Delete", site.At(40, 24, 100), "", "");
    expectArea(3.5, {23, 99});
    site.Ask(EditElementPointsCommand, site.Pick(40, "JAMA"), "Append", "_Zemin", "1:1", "_Konec", "", "");
    expectArea(4, {24, 100});
}

// 2 m deep under a bed of 2 m, with banks of 3:2, of which the right one becomes 1:1.
TEST(AreaCommands, AnExcavationGoesOnWithASlopeThatIsDeletedUpToItsStartAndAppendedAnew) {
    DrawnRiver site;
    site.Excavate(40, "IZKOP");
    // Deleting the second corner leaves the bank with nothing but its start at the bed. The
    // excavation had its end on that corner, and must take the new one of the 1:1 slope, at 3,
    // 100, in its place.
    site.Ask(EditElementPointsCommand, site.Pick(40, ChannelType::Slope.right), "Delete",
             site.Marker(40, ChannelType::Slope.right, 2), "", "Append", "_Zemin", "1:1", "_Konec", "", "");
    EXPECT_TRUE(SameLine(site.Points(40, ChannelType::Slope.right), {{1, 98}, {3, 100}})) << site.Output();
    // Over the bed there are 2 * 2 = 4 m2. The left bank, 4/3 m wide at the ground, adds half of 2
    // * 4/3, and the right one, now 2 m wide, adds 2 m2. The name is written in two pieces because
    // D would be read as a part of the escape.
    EXPECT_NEAR(AreaOf(site, 40,
                       "IZKOP\x1f"
                       "DNO_REGULACIJE"),
                4 + 4 / 3.0 + 2, 1e-6);
}

// It is 1 m high and stands at the foot of a bank of 3:2.
TEST(ElementCommands, ASlopeAboveAnInsertedFootWallIsAsTyped) {
    for (const auto& [typed, run] : {std::pair("1:1", 1.0), {"3:2", 2 / 3.0}}) {
        DrawnRiver site;
        // The wall's corner goes in before the top of the bank, and then the slope from there to
        // the ground is typed. It should count from the new corner at 99: with 1 m left to the
        // ground, 1:1 runs 1 m further and 3:2 runs 2/3 m.
        site.Ask(EditElementPointsCommand, site.Pick(40, ChannelType::Slope.right), "Insert",
                 site.Marker(40, ChannelType::Slope.right, 2), site.At(40, 1.2, 99), "", "Edit",
                 site.Marker(40, ChannelType::Slope.right, 2), typed, "", "");
        EXPECT_TRUE(
            SameLine(site.Points(40, ChannelType::Slope.right), {{1, 98}, {1.2, 99}, {1.2 + run, 100}}))
            << site.Output();
    }
}

TEST(ElementCommands, ABankGoesOnWithItsFallBehindABermAndHasThatWithoutTheBermAgain) {
    DrawnRiver site;
    const std::string_view bank = ChannelType::Slope.right;
    const AcGePoint3d top = site.Marker(40, bank, 2);
    // Runs one edit that ends without further changes. The top's marker was made at the start and
    // is used again for both insertions. What comes after the corner is passed on as given, so
    // deletions, which need nothing more, can use it too.
    const auto edit = [&](const char* how, const AcGePoint3d& corner, auto... further) {
        site.Ask(EditElementPointsCommand, site.Pick(40, bank), how, corner, further..., "", "");
    };
    const auto expectBank = [&](const AcGePoint2dArray& wanted) {
        EXPECT_TRUE(SameLine(site.Points(40, bank), wanted)) << site.Output();
    };
    edit("Insert", top, site.At(40, 1.2, 99));  // a foot wall
    edit("Insert", top, site.At(40, 4, 99));
    // Behind the berm's end at 4, 99 the bank has to go on with its own 3:2 and reach the ground
    // after 2/3 m. It mustn't take the direction that led from the last corner to the old top.
    expectBank({{1, 98}, {1.2, 99}, {4, 99}, {4 + 2 / 3.0, 100}});
    // After both corners are gone, the bank has to run straight from the bed at 3:2 again and end
    // at 2.333. Had an insertion stored the slope between two places, the end would be somewhere
    // else.
    edit("Delete", site.At(40, 1.2, 99));
    edit("Delete", site.At(40, 4, 99));
    expectBank({{1, 98}, {1 + 4 / 3.0, 100}});
}

// The bank has a berm, 1 m over the bed.
TEST(ElementCommands, WhatIsBegunOnABankOrItsBermGoesWithThatWhenTheBedGetsWider) {
    // The outlines are given for the right side and mirrored for the left one. PATH and FENCE
    // stand on the berm and OUTLET comes out of the slope, so they go along. ROAD lies on the
    // ground away from the bank, and STONE IN THE BED on the bed, and both stay.
    const struct {
        const char* name;
        AcGePoint2dArray outline;  // on the right
        bool goesAlong;
    } cases[] = {{"PATH", {{2, 99}, {3, 99}, {3, 98.8}, {2, 98.8}, {2, 99}}, true},
                 {"OUTLET", {{1.2, 98.3}, {1.2, 98.6}, {2.5, 98.6}, {2.5, 98.3}, {1.2, 98.3}}, true},
                 {"FENCE", {{3.5, 99}, {3.5, 100.2}}, true},
                 {"ROAD", {{8, 100}, {12, 100}, {12, 99.5}, {8, 99.5}, {8, 100}}, false},
                 {"STONE IN THE BED", {{0.4, 98}, {0.4, 98.5}, {0.8, 98.5}, {0.8, 98}, {0.4, 98}}, false}};
    for (const Side side : BothSides) {
        DrawnRiver site;
        const double way = OutwardSign(side);
        const std::string_view bank = ChannelType::Slope[side];
        // Makes the berm at 99: its outer end at 4 goes in before the top, and then its inner one
        // before that. The inner end is at 5/3, where the bank of 3:2 that starts at 1 reaches
        // this height.
        site.Ask(EditElementPointsCommand, site.Pick(40, bank), "Insert", site.Marker(40, bank, 2),
                 site.At(40, way * 4, 99), "", site.At(40, way * 4, 99), site.At(40, way * 5 / 3, 99), "",
                 "");
        const auto moved = [&](AcGePoint2dArray outline, double aside) {
            for (AcGePoint2d& corner : outline) corner.x = way * (corner.x + aside);
            return outline;
        };
        for (const auto& one : cases) {
            site.AnswerColour(1);
            site.Ask(NewElementFromPolylineCommand, site.Pick(40, ChannelType::Bed),
                     site.DrawPolyline(moved(one.outline, 0)), one.name, "");
        }
        const c_RuMnPrElement& bed = *site.Element(40, ChannelType::Bed);
        const int end = (side == Side::Left ? bed.GetFirstPoint() : bed.GetLastPoint())->GetId();
        // The typed width is from the axis to the bed's end and was 1 m at first, so both steps
        // count from the original state: 4 m, then 0.5 m. Things that go along must return past
        // their first place in the second step, without having kept anything from the first.
        for (const double wider : {3.0, -0.5}) {
            const std::string width = std::to_string(1 + wider);
            site.Ask(EditElementPointsCommand, site.Pick(40, ChannelType::Bed),
                     site.Marker(40, ChannelType::Bed, end), width.c_str(), "", "");
            for (const auto& one : cases)
                EXPECT_TRUE(
                    SameLine(site.Points(40, one.name), moved(one.outline, one.goesAlong ? wider : 0)))
                    << one.name << " on the " << (side == Side::Left ? "left" : "right") << site.Output();
        }
    }
}

// The berm begins at 1.667, 99, and is only at 40. Elsewhere the fence stands on the slope.
TEST(ElementCommands, WhatStandsOnATypedBermOfABankKeepsItsDistanceFromTheBed) {
    DrawnRiver site;
    const std::string_view bank = ChannelType::Slope.right;
    // The bank is rebuilt step by step: 1 m up at 3:2 gives 5/3, 99, then 2 m level, and then 3:2
    // up to the ground. This berm is typed and not inserted, so its corners are built one on the
    // other from the bed.
    site.Ask(EditElementPointsCommand, site.Pick(40, bank), "Delete", site.Marker(40, bank, 2), "", "Append",
             "_odmikY", "1", "3:2", "_odmikX", "2", "0:1", "_Zemin", "3:2", "_Konec", "", "");
    site.AnswerColour(1);
    site.Ask(NewElementFromPolylineCommand, site.Pick(40, ChannelType::Bed),
             site.DrawPolyline({{2, 99}, {2, 100.2}}), "FENCE", "");
    site.Ask(CopyElementsCommand, site.Pick(40, "FENCE"), "", "All");
    // There is no berm at 60, and the fence comes to stand on the slope itself. At offset 2, 1 m
    // from the bed's end, 3:2 gives 1.5 m of height, so its foot is at 99.5, and its 1.2 m stay.
    EXPECT_TRUE(SameLine(site.Points(60, "FENCE"), {{2, 99.5}, {2, 100.7}})) << site.Output();

    // The berm gets 3 m wide, so its outer end and the slope behind go 1 m further out. The fence
    // stands a third of a metre from the berm's inner end, which doesn't move, and so must stay
    // too.
    site.Ask(EditElementPointsCommand, site.Pick(40, bank), site.At(40, 5.0 / 3 + 2, 99), "3", "", "", "");
    EXPECT_TRUE(SameLine(site.Points(40, bank), {{1, 98}, {5.0 / 3, 99}, {14.0 / 3, 99}, {16.0 / 3, 100}}))
        << site.Output();
    EXPECT_TRUE(SameLine(site.Points(40, "FENCE"), {{2, 99}, {2, 100.2}}));
}

// It comes out of the right bank, which rises 3:2 from 1, 98, and 1:1 in the end. Only its invert is longer
// than 2 m.
TEST(ElementCommands, AnOutletKeepsItsLevelsWhenItsBankGetsAnotherSlopeAndIsMovedAndLengthenedAsAWhole) {
    // The outlet's bottom and top both begin on the bank. At 98.6 and 98.9 the bank of 3:2 from 1,
    // 98 has the offsets 1.4 and 1.6. So all the corners follow from the level, the slope and the
    // outer end.
    const auto outlet = [](double low, double mouth, double end, double top) {
        return AcGePoint2dArray{{mouth, low}, {end, low}, {end, low + 0.3}, {top, low + 0.3}, {mouth, low}};
    };
    for (const int first : {0, 1, 2, 3}) {
        DrawnRiver site;
        // Lets the closed outline begin at another corner: the repeated last one is dropped, the
        // rest is turned, and the new first one is added at the end. Without dropping it, the same
        // place would occur twice within the outline.
        const auto fromFirst = [&](AcGePoint2dArray outline) {
            outline.pop_back();
            std::ranges::rotate(outline, outline.begin() + first);
            outline.push_back(outline.front());
            return outline;
        };
        const auto expectOutlet = [&](const AcGePoint2dArray& wanted) {
            EXPECT_TRUE(SameLine(site.Points(40, "OUTLET"), fromFirst(wanted))) << first << site.Output();
        };
        const auto draw = [&](const char* name, const AcGePoint2dArray& line) {
            site.AnswerColour(1);
            site.Ask(NewElementFromPolylineCommand, site.Pick(40, ChannelType::Bed), site.DrawPolyline(line),
                     name, "");
        };
        draw("OUTLET", fromFirst(outlet(98.6, 1.4, 3.5, 1.6)));
        draw("DRAIN", {{1.8, 99.2}, {5, 99.2}});
        site.Ask(EditElementPointsCommand, site.Pick(40, ChannelType::Slope.right),
                 site.Marker(40, ChannelType::Slope.right, 2), "1:1", "", "");
        // At 1:1 the bank has the heights 98.6 and 98.9 at 1.6 and 1.9. Just the corners on it
        // slide sideways; the levels and the far end at 3.5 don't change.
        expectOutlet(outlet(98.6, 1.6, 3.5, 1.9));
        EXPECT_TRUE(SameLine(site.Points(40, "DRAIN"), {{2.2, 99.2}, {5, 99.2}}));

        // Moves the mouth by 0.1 m along the new bank. The outlet goes with it as a whole, and its
        // upper corner at 99 meets the bank at 2. The length typed next counts from the mouth: 1.7
        // + 3 = 4.7, for both corners at the far end.
        site.Ask(EditElementPointsCommand, site.Pick(40, "OUTLET"), site.At(40, 1.6, 98.6),
                 site.At(40, 1.7, 98.7), "", "");
        expectOutlet(outlet(98.7, 1.7, 3.6, 2));
        site.Ask(EditElementPointsCommand, site.Pick(40, "OUTLET"), site.At(40, 3.6, 98.7), "3", "", "", "");
        expectOutlet(outlet(98.7, 1.7, 4.7, 2));
    }
}

TEST(ElementCommands, AnOutletKeepsItsLevelsUnderARoadWhoseFillHasAnotherSlopeOrIsTooLow) {
    for (const Side side : BothSides) {
        Site site;
        site.LayRoadAt(103);
        const double way = OutwardSign(side);
        const std::string_view slope = Type::FillSlope[side];
        // A place by its distance outwards from the upper end of the slope and its depth under
        // that. It reads the slope anew each time, so once the road has been lowered, the same
        // arguments give the place that belongs to the new height.
        const auto at = [&](double aside, double depth) {
            const AcGePoint2d edge = site.Points(40, slope).front();
            return AcGePoint2d(edge.x + way * aside, edge.y - depth);
        };
        const AcGePoint2d edge = at(0, 0), toe = site.Points(40, slope).back();
        // How far the fill slope runs for 1 m of height. The mouth at a depth of 1.5 m is 1.5
        // times as far out, and the top at 1.2 m deep 1.2 times. Measuring it from the drawn slope
        // frees the test from the constant behind it.
        const double run = std::abs(toe.x - edge.x) / (edge.y - toe.y);
        const AcGePoint2d mouth = at(run * 1.5, 1.5);
        site.AnswerColour(1);
        site.Ask(NewElementFromPolylineCommand, site.Pick(40, slope),
                 site.DrawPolyline({mouth, at(-2, 1.5), at(-2, 1.2), at(run * 1.2, 1.2), mouth}), "OUTLET",
                 "");
        site.Ask(EditElementPointsCommand, site.Pick(40, slope), site.Marker(40, slope, 2),
                 side == Side::Left ? "-1:-1" : "-1:1", "", "");
        EXPECT_TRUE(SameLine(site.Points(40, "OUTLET"),
                             {at(1.5, 1.5), at(-2, 1.5), at(-2, 1.2), at(1.2, 1.2), at(1.5, 1.5)}))
            << site.Output();
        // The fill is now too low for a mouth 1.5 m under the road's edge, so there is no slope at
        // that depth. The outlet is still drawn with all its corners, and the two under the road
        // keep their distance and depth from the edge.
        site.LayRoadAt(101);
        const AcGePoint2dArray low = site.Points(40, "OUTLET");
        ASSERT_EQ(low.size(), 5u);
        EXPECT_TRUE(SameLine({low[1], low[2]}, {at(-2, 1.5), at(-2, 1.2)}));
    }
}

// They stand in the right bank, which rises from 1, 98 to 2.333, 100.
TEST(ElementCommands, WhatIsFoundedInABankIsNamedOnceAWiderBedHasTakenTheGroundUnderIt) {
    DrawnRiver site;
    const auto post = [](double x, double foot) {
        return AcGePoint2dArray{{x, 101}, {x + 0.1, 101}, {x + 0.1, foot}, {x, foot}, {x, 101}};
    };
    // Both posts stand in the bank. At 1.7 it is at 99.05, so POST reaches 0.55 m into the ground,
    // while PILE goes down to 96 and thus 2 m under the level of the bed.
    for (const auto& [name, outline] : {std::pair("POST", post(1.7, 98.5)), {"PILE", post(2, 96)}}) {
        site.AnswerColour(1);
        site.Ask(NewElementFromPolylineCommand, site.Pick(40, ChannelType::Bed), site.DrawPolyline(outline),
                 name, "");
    }
    const auto findChanges = [&] { return site.Road().GetBodiesInTime().FindChanges(site.Road()); };
    EXPECT_EQ(findChanges(), std::vector<SectionProblemRange>());
    const int end = site.Element(40, ChannelType::Bed)->GetLastPoint()->GetId();
    site.Ask(EditElementPointsCommand, site.Pick(40, ChannelType::Bed),
             site.Marker(40, ChannelType::Bed, end), "5", "", "");
    // The bed now reaches to 5 m at 98, and both posts stand over it. POST ends at 98.5 and hangs
    // half a metre in the air; PILE is still in the ground and mustn't be named.
    EXPECT_EQ(findChanges(),
              (std::vector<SectionProblemRange>{{SectionProblem::HangsOverGround, 40, 40, "POST"}}));
}

// On both sides, in a cut of 3 m at the one station and of 2 m at the others.
TEST(ElementCommands, AWallAtTheFootOfARoadsSlopeStandsThereInAllSectionsAndTheSlopeAboveIsAsTyped) {
    for (const Side side : BothSides) {
        Site site;
        site.LayRoadAt(97);
        const std::string_view slope = Type::CutSlope[side];
        const AcGePoint2d foot = site.Points(40, slope).front();
        const AcGePoint2d wall(foot.x, foot.y + 1);
        // Slopes are typed as they appear, with the run to the left being negative, so one and the
        // same bank needs "1:-1" on the left and "1:1" on the right.
        const auto typed = side == Side::Left ? "1:-1" : "1:1";
        site.Ask(EditElementPointsCommand, site.Pick(40, slope), "Insert", site.Marker(40, slope, 2),
                 site.At(40, wall.x, wall.y), "", "Edit", site.Marker(40, slope, 2), typed, "", "");
        const double run = OutwardSign(side) * (100 - wall.y);
        EXPECT_TRUE(SameLine(site.Points(40, slope), {foot, wall, {wall.x + run, 100}})) << site.Output();
        // The road goes down by 1 m, and with it the slope's foot and the wall, which keeps its
        // height of 1 m. Above it there is 1 m more to the ground, so at 1:1 the slope ends 1 m
        // further out.
        site.LayRoadAt(96);
        EXPECT_TRUE(
            SameLine(site.Points(40, slope),
                     {{foot.x, foot.y - 1}, {wall.x, wall.y - 1}, {wall.x + run + OutwardSign(side), 100}}));
    }
}

TEST(ElementCommands, AWallsFootOnTheGroundStaysWhenItsFaceGetsACorner) {
    Site site;
    auto wall = std::make_unique<c_RuMnPrElement>(site.TypeId("ZID"));
    wall->AddFixedPoints(AcGePoint2dArray{{20, 100}, {20, 102}, {21, 102}});
    // The foot isn't a place but the meeting of a line straight down from 21, 102 with the ground.
    wall->AddPoint(std::make_unique<c_RuMnPrElemPointIntersect>(wall->GetLastPointReference(), 0, -1,
                                                                site.TypeId("ZEMIN")));
    site.Profile(40).AddElement(std::move(wall));
    site.Redraw();
    // With 22, 101 put in before the foot, a line straight down from there would meet the ground
    // at 22. The foot has to stay at 21, 100, where the user sees it, although the corner on which
    // it was built isn't its neighbour any more.
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), "Insert", site.At(40, 21, 100),
             site.At(40, 22, 101), "", "");
    EXPECT_TRUE(SameLine(site.Points(40, "ZID"), {{20, 100}, {20, 102}, {21, 102}, {22, 101}, {21, 100}}));
}

TEST(AreaCommands, AnAreaKeepsItsPlaceWhereItsWallIsContinuedByALineThatLeadsAway) {
    const AcGePoint2dArray wall{{20, 101}, {20, 103}, {21, 103}, {21, 101}};
    struct Case {
        AcGePoint2dArray drawn;
        double area;
    };
    // What is drawn on to the wall, and the area expected then. Lines that merely lead away add
    // nothing, even with a kerb at the end. The footing behind adds 2 * 1 m2, and the one on both
    // sides 3 * 1 m2, since they come back under the wall and enclose something with it.
    const Case cases[] = {
        {{{21, 101}, {25, 102}}, 2},                                   // a path behind it, that rises
        {{{21, 101}, {25, 100.5}}, 2},                                 // that falls
        {{{21, 101}, {25, 101}, {25, 101.2}}, 2},                      // with a kerb
        {{{20, 101}, {16, 102}}, 2},                                   // in front of it
        {{{21, 101}, {21, 100}}, 2.5},                                 // a longer foot
        {{{21, 101}, {22, 101}, {22, 100}, {20, 100}}, 4},             // a footing behind it
        {{{21, 101}, {22, 101}, {22, 100}, {19, 100}, {19, 101}}, 5},  // on both sides
    };
    for (const Case& c : cases) {
        Site site;
        for (const double stac : {40, 60}) site.AddLine(stac, "ZID", wall);
        GiveArea(site, 40, "ZID", {1, 2, 3, 4}, "No");
        site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), "", site.Pick(60, "ZEMIN"));
        site.Ask(CompleteByPolylineCommand, site.DrawPolyline(c.drawn), site.Pick(40, "ZID"), "Other",
                 site.Pick(60, "ZEMIN"));
        for (const double stac : {40, 60})
            EXPECT_NEAR(AreaOf(site, stac, Concrete), c.area, 1e-9) << stac << ", " << c.drawn[1].y;
    }

    // The wall is replaced as a whole here, so the corners at which the area was drawn get other
    // numbers. In the first case the wall lies in the middle of a longer line. In the second it is
    // moved by 1 m and one foot goes 1 m deeper, which adds a triangle of 0.5 m2.
    const Case replacements[] = {
        {{{16, 102}, {20, 101}, {20, 103}, {21, 103}, {21, 101}, {25, 102}}, 2},  // continued at both ends
        {{{19, 101}, {19, 103}, {20, 103}, {20, 101}, {20, 100}}, 2.5},           // moved aside
    };
    for (const Case& c : replacements) {
        Site site;
        site.AddLine(40, "ZID", wall);
        // The corners are given backwards, so the area runs against the wall's direction. Finding
        // its corners on the new line mustn't rely on both having the same one.
        GiveArea(site, 40, "ZID", {4, 3, 2, 1}, "No");
        site.Ask(ReplaceByPolylineCommand, site.DrawPolyline(c.drawn), site.Pick(40, "ZID"), "");
        EXPECT_NEAR(AreaOf(site, 40, Concrete), c.area, 1e-9);
    }
}

TEST(AreaCommands, AnAreaFollowsAWallThatComesFromASectionWhereItGotAnotherCorner) {
    Site site;
    site.AddLine(40, "ZID", {{20, 101}, {20, 103}, {21, 103}, {21, 101}});
    GiveArea(site, 40, "ZID", {1, 2, 3, 4}, "No");
    site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), "", site.Pick(60, "ZEMIN"));
    // This insertion stays at 40, where it adds a top of 0.5 m2. The wall at 60 then gets a
    // different corner, worth 1 m2, and is brought over to 40.
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), "Insert", site.At(40, 21, 103),
             site.At(40, 20.5, 104), "");
    EXPECT_NEAR(AreaOf(site, 40, Concrete), 2.5, 1e-9);
    site.Ask(EditElementPointsCommand, site.Pick(60, "ZID"), "Insert", site.At(60, 21, 101),
             site.At(60, 22, 102), "Other", site.Pick(40, "ZEMIN"));
    // The wall at 40 is now the one from 60, without the pointed top. The area must give up the
    // corner that has gone and take in the one that came, so both have 3 m2; 3.5 would mean that
    // it still counts the old one.
    for (const double stac : {40, 60}) EXPECT_NEAR(AreaOf(site, stac, Concrete), 3, 1e-9) << stac;
}

TEST(AreaCommands, WhatWasCopiedToAllSectionsIsTakenOutOfAStretchAtOnceWithItsArea) {
    Site site;
    site.AddLine(40, "ZID", Post);
    GiveArea(site, 40, "ZID", {1, 2, 3}, "No");
    site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), "", "All");
    site.Answer(MessageAnswer::Ok);
    // The range goes from a typed station to a picked section. There is no section at 60.3, so the
    // one at 60 is meant, and 20, 40 and 60 lose the wall together with its area. Both lists of
    // holders have to show the same gap.
    site.Ask(ElementMenuCommand, "Several", site.Pick(40, "ZID"), "Range", "0+060.3", site.Pick(20, "ZEMIN"));
    for (const std::string_view type : {"ZID", Concrete})
        EXPECT_EQ(Holders(site, type), (std::vector<int>{0, 80, 100, 120, 140, 160, 180, 200})) << type;
    EXPECT_EQ(site.Element(40, "ZID"), nullptr);
    EXPECT_TRUE(site.HasPrinted("is deleted.")) << site.Output();
}

TEST(AreaCommands, AnAreaGoesWithItsLineWhenThatIsDeletedOrReplacedByACopy) {
    Site site;
    site.Road().GetPrElemTipMap().GetOrAddAreaType("OBLOGA", "OBLOGA", 8);
    const auto giveArea = [&](double stac, const char* name, std::vector<int> points) {
        std::deque<UserInput> inputs{"New", site.Pick(stac, "ZID"), name};
        for (const int point : points) inputs.push_back(site.Marker(stac, "ZID", point));
        inputs.insert(inputs.end(), {"_Koncaj", "No"});
        site.Ask(AreaMenuCommand, inputs);
    };
    const auto copyTo60 = [&] {
        site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), "", site.Pick(60, "ZEMIN"));
    };
    // Adds up all areas counted as BETON in a section, whatever line or number their types carry
    // besides. So it doesn't matter whether the concrete is one area or several.
    const auto concrete = [&](double stac) {
        double sum = 0;
        for (const c_RuMnPrElement& element : site.Profile(stac).GetElements().Items())
            if (double area = 0; CountedName(*element.GetElemTip()) == "BETON" &&
                                 static_cast<const c_RuMnPrPovrsina&>(element).CalcArea(area))
                sum += area;
        return sum;
    };
    const AcGePoint2dArray wall{{20, 101}, {20, 102}, {20, 103}, {21, 103}, {21, 102}, {21, 101}};
    site.AddLine(40, "ZID", wall);
    // The wall is 1 m wide and 2 m high, with corners at mid height, and two areas of 1 m2 share
    // it. The second one gets a type of its own with ", 2" behind the line's name, which is used
    // below.
    GiveArea(site, 40, "ZID", {1, 2, 5, 6}, "No");
    giveArea(40, "BETON", {2, 3, 4, 5});
    copyTo60();
    EXPECT_NEAR(concrete(60), 2, 1e-9);

    // Deleted for a gate, and a lower one drawn in its place.
    site.Answer(MessageAnswer::Ok);
    site.Ask(ElementMenuCommand, "Delete", site.Pick(60, "ZID"));
    EXPECT_TRUE(site.HasPrinted("Element BETON (ZID) is deleted."));
    EXPECT_FALSE(site.HasPrinted("can't be calculated"));
    EXPECT_FALSE(site.Profile(60).FindTmplElement(site.TypeId(Concrete)));
    // A wall of half the height takes the place of the deleted one, with an area of concrete and
    // one of OBLOGA. The copy that follows has to replace both: concrete gets its 2 m2 from the
    // source, and OBLOGA, which the source lacks, is reported as gone.
    site.AddLine(60, "ZID", {{20, 101}, {20, 102}, {21, 102}, {21, 101}});
    giveArea(60, "BETON", {1, 2, 3, 4});
    giveArea(60, "OBLOGA", {1, 2, 3});
    EXPECT_NEAR(concrete(60), 1, 1e-9);

    copyTo60();
    EXPECT_NEAR(concrete(60), 2, 1e-9);
    EXPECT_TRUE(site.HasPrinted("ZID had another shape, and is as the copy now, in: P4"));
    EXPECT_TRUE(site.HasPrinted("OBLOGA (ZID) was an area of what is replaced, and is gone, in: P4"));

    // One area for the two.
    site.Profile(40).RemoveElement(site.TypeId("BETON\x1fZID, 2"));
    site.Profile(40).RemoveElement(site.TypeId(Concrete));
    site.Redraw();
    giveArea(40, "BETON", {1, 2, 3, 4, 5, 6});
    // The source now has a single area over all six corners. At 60 it has to replace the two
    // halves together: keeping one of them would give 3 m2. The wall itself is the same as before,
    // so no other shape is reported.
    copyTo60();
    EXPECT_NEAR(concrete(60), 2, 1e-9);
    EXPECT_FALSE(site.HasPrinted("another shape"));

    // Another one, copied without the wall, comes beside it.
    site.Road().SetRisiPovrsine(true);
    giveArea(40, "BETON", {1, 2, 5, 6});
    site.Redraw();
    // This area is copied alone. It covers the lower half, 1 m2, on top of the whole one, and is
    // expected as an additional one: it has another type, so it doesn't replace anything at 60.
    site.Ask(CopyElementsCommand, site.Pick(40, "BETON\x1fZID, 2"), "", site.Pick(60, "ZEMIN"));
    EXPECT_NEAR(concrete(60), 3, 1e-9);

    // Both follow a wall that comes without any.
    site.Answer(MessageAnswer::Ok);
    site.Ask(ElementMenuCommand, "Delete", site.Pick(40, "ZID"));
    // The deletion took the areas at 40 along, so the new wall comes without any, and is 3 m high.
    // At 60 both areas stay and follow it: the whole one has 3 m2 now and the lower one still 1
    // m2.
    site.AddLine(40, "ZID", {{20, 101}, {20, 102}, {20, 104}, {21, 104}, {21, 102}, {21, 101}});
    copyTo60();
    EXPECT_NEAR(concrete(60), 4, 1e-9);
}

TEST(AreaCommands, AnExcavationGoesAlongWithABedOrABankWhereItsPlaceIsFree) {
    constexpr const char* Excavation =
        "IZKOP\x1f"
        "DNO_REGULACIJE";
    constexpr double Whole = 20.0 / 3;  // 2 m deep, 2 m wide at the bed, and 2 * 4/3 m wider at the ground
    struct Case {
        std::function<void(DrawnRiver&)> prepare;
        double excavation, others;  // at 60, in m2
        const char* told;
    };
    const auto drawEverywhere = [](const char* name) {
        return [name](DrawnRiver& site) {
            for (const double stac : {20, 40, 60}) site.Excavate(stac, name);
        };
    };
    // Each case prepares the section at 60, then says how much of the excavation and of other
    // areas should be there after the copy, and what has to be printed. With JAMA the area reaches
    // down to 97: 2 m wide there and 4.667 m at the ground, 3 m deep, which makes 10 m2.
    const Case cases[] = {
        {[](DrawnRiver&) {}, Whole, 0, "are copied"},
        {drawEverywhere("KORITO"), Whole, Whole, "are copied"},  // what flows there has the same place in all
        {[](DrawnRiver& site) { site.Excavate(60, "SKALA"); }, 0, Whole,
         "where another area has its place: P4"},
        {[](DrawnRiver& site) {
             site.AddLine(60, "JAMA", {{-1, 98}, {-1, 97}, {1, 97}, {1, 98}});
             site.Excavate(60, "IZKOP", "JAMA", {2, 3});
         },
         0, 10, "where another area has its place: P4"},
        {[&](DrawnRiver& site) {
             drawEverywhere("IZKOP")(site);
             site.Answer(MessageAnswer::Ok);
             site.Ask(AreaMenuCommand, "Delete", site.Pick(60, Excavation));
             site.Ask(ElementMenuCommand, "Restore", site.Pick(60, ChannelType::Bed));
             EXPECT_TRUE(site.HasPrinted("No element of the calculation"));
         },
         0, 0, "doesn't come back with its line: P4"},
    };
    for (const Case& one : cases)
        for (const std::string_view copied : {ChannelType::Bed, ChannelType::Slope.right}) {
            SCOPED_TRACE(testing::Message() << "case " << &one - cases << " with " << copied);
            DrawnRiver site;
            one.prepare(site);
            // The last case has drawn the excavation at 40 itself, and a second one would disturb
            // the sums.
            if (!site.Element(40, Excavation)) site.Excavate(40, "IZKOP");
            // Bed and bank come from the calculation and couldn't be picked for copying. Storing
            // the line in the section as its own makes that possible without changing its shape,
            // so that only the area that goes along makes a difference.
            CopyPrElementToTmpl(site.Profile(40), site.TypeId(copied), false);
            site.Redraw();
            site.Ask(CopyElementsCommand, site.Pick(40, copied), "", "All");

            double excavation = 0, others = 0;
            for (const c_RuMnPrElement& element : site.Profile(60).GetElements().Items())
                if (double area = 0;
                    IsDrawnArea(element) && static_cast<const c_RuMnPrPovrsina&>(element).CalcArea(area))
                    (element.GetElemTip()->name == Excavation ? excavation : others) += area;
            EXPECT_NEAR(excavation, one.excavation, 1e-6) << site.Output();
            EXPECT_NEAR(others, one.others, 1e-6);
            EXPECT_TRUE(site.HasPrinted(one.told));
            // The sections are spoken of only when the excavation has stayed out of one. In the
            // cases where it arrives, there is nothing to report beyond the copy itself.
            EXPECT_EQ(site.HasPrinted("these sections"), one.excavation == 0);
        }
}

TEST(AreaCommands, AnAreaWithOneCornerOnABankGoesAlongWithThatButNotWithTheBedBesideIt) {
    DrawnRiver site;
    for (const double stac : {40, 60}) site.AddLine(stac, "JAMA", {{-1, 98}, {-1, 97}, {1, 97}, {1, 98}});
    site.Excavate(40, "IZKOP", "JAMA", {2, 3});
    // This area has a corner on each of three lines: the left bank, the bed and JAMA. The
    // excavation before it has two on the banks and two on JAMA, and none on the bed.
    site.AddArea(40, "OBLOGA",
                 {site.Element(40, ChannelType::Slope.left)->GetLastPointReference(),
                  site.Element(40, ChannelType::Bed)->GetFirstPointReference(),
                  {site.TypeId("JAMA"), 2}});
    const auto areasAt60With = [&](std::string_view copied) {
        CopyPrElementToTmpl(site.Profile(40), site.TypeId(copied), false);
        site.Redraw();
        site.Ask(CopyElementsCommand, site.Pick(40, copied), "", "All");
        std::set<std::string> names;
        for (const c_RuMnPrElement& element : site.Profile(60).GetElements().Items())
            if (IsDrawnArea(element)) names.emplace(CountedName(*element.GetElemTip()));
        return names;
    };
    using Names = std::set<std::string>;
    // The three copies follow one another in the same road, so what arrived stays. The bed brings
    // nothing, though OBLOGA has a corner on it. The right bank brings the excavation, and the
    // left one then OBLOGA as well.
    EXPECT_EQ(areasAt60With(ChannelType::Bed), Names{}) << site.Output();
    EXPECT_EQ(areasAt60With(ChannelType::Slope.right), Names{"IZKOP"}) << site.Output();
    EXPECT_EQ(areasAt60With(ChannelType::Slope.left), (Names{"IZKOP", "OBLOGA"})) << site.Output();
}

// At 60 an old bed, 10 cm deeper, leaves the right bank without a slope, until it is filled.
TEST(ElementCommands, TheLiningOfABankIsOnlyWhereThatHasASlope) {
    DrawnRiver site;
    // What lies along the slope needs it and is left without height where there is none. The dykes
    // touch the slope at an end but have their own shape, and the sheet piles begin beside it, so
    // they stay as drawn.
    const struct {
        const char* name;
        AcGePoint2dArray outline;  // the slope runs from 1, 98 up to 2.333, 100
        bool needsSlope;
    } cases[] = {{"RIPRAP", {{1, 98}, {2, 99.5}, {2.5, 99.17}, {1.5, 97.67}, {1, 98}}, true},
                 {"FROM THE TOP", {{7.0 / 3, 100}, {1.5, 98.75}, {2, 98.42}, {17.0 / 6, 99.67}}, true},
                 {"DYKE", {{1, 98}, {3, 101}, {4, 101}, {5, 100}}, false},
                 {"DYKE ON TOP", {{7.0 / 3, 100}, {3, 101}, {4, 101}, {5, 100}}, false},
                 {"SHEET PILES", {{1, 99}, {1, 95}}, false}};
    for (const auto& one : cases) {
        site.AnswerColour(1);
        site.Ask(NewElementFromPolylineCommand, site.Pick(40, ChannelType::Bed),
                 site.DrawPolyline(one.outline), one.name, "");
        site.Ask(CopyElementsCommand, site.Pick(40, one.name), "", "All");
    }
    // An area at 60 that uses one corner of the riprap twice. It has to come through the time when
    // the riprap has shrunk, without being reported as something that has no place.
    site.Excavate(60, "EXCAVATION", "RIPRAP", {1, 1});
    const auto heightsAt60 = [&](const char* name) {
        const AcGePoint2dArray points = site.Points(60, name);
        const auto [lowest, highest] = std::ranges::minmax(points, {}, &AcGePoint2d::y);
        return highest.y - lowest.y;
    };
    // The ground is at 100 to the left, up to 0.9 m from the axis, and at the given height from
    // 0.5 m on and to the right. With 97.9 it lies 10 cm under the bed, so the right bank has
    // nothing to cut into.
    const auto layGround = [&](double oldBed) {
        site.SectionAt(60).SetTerrainPoints({SurveyPoint({60, 10, 100}), SurveyPoint({60, 0.9, 100}),
                                             SurveyPoint({60, 0.5, oldBed}), SurveyPoint({60, -10, oldBed})});
        site.Road().RecalcPrecniAll();
    };
    layGround(97.9);
    // An element without its slope is still there, with all its corners at one height. That is
    // what the threshold of 1 mm stands for, and it is expected exactly for those two that need
    // the slope.
    for (const auto& one : cases) EXPECT_EQ(heightsAt60(one.name) < 0.001, one.needsSlope) << one.name;
    EXPECT_EQ(FindUnplacedElements(site.SectionAt(60)), std::vector<std::string>());
    layGround(100);
    for (const auto& one : cases) EXPECT_GT(heightsAt60(one.name), 0.9) << one.name;
}

// Riprap on the lower part of both banks, which rise 3:2. At 60 a flood has taken the ground there for a
// while.
TEST(ElementCommands, ALiningWhoseSlopeIsMissingTakesAnotherThicknessOrLengthAsTheOthersDo) {
    const AcGePoint2d foot(1, 98), amid(2, 99.5), lower(2.3, 99.3), lowerFoot(1.3, 97.8);
    // The corner to be moved and the length typed for it: half a metre of thickness at the upper
    // end, a longer lining along the slope, and a thickness typed at the foot. Each reaches the
    // whole lining and not just this corner.
    const struct {
        AcGePoint2d corner;
        const char* typed;
    } cases[] = {{lower, "0.5"}, {amid, "1"}, {lowerFoot, "1"}};
    for (const Side side : BothSides)
        for (const auto& [corner, typed] : cases) {
            DrawnRiver site;
            const double way = OutwardSign(side);
            AcGePoint2dArray riprap{foot, amid, lower, lowerFoot, foot};
            for (AcGePoint2d& place : riprap) place.x *= way;
            site.AnswerColour(1);
            site.Ask(NewElementFromPolylineCommand, site.Pick(40, ChannelType::Bed),
                     site.DrawPolyline(riprap), "RIPRAP", "");
            site.Ask(CopyElementsCommand, site.Pick(40, "RIPRAP"), "", "All");
            const auto layGroundAt60 = [&](double height) {
                site.SectionAt(60).SetTerrainPoints(
                    {SurveyPoint({60, 10, height}), SurveyPoint({60, -10, height})});
                site.Road().RecalcPrecniAll();
            };
            // Ground at 97 is under the bed at 98, so there is no bank at 60 while the change is
            // made. The lining has no extent there from which the new measure could be worked out,
            // yet the change has to be stored.
            layGroundAt60(97);
            site.Ask(EditElementPointsCommand, site.Pick(40, "RIPRAP"), site.At(40, way * corner.x, corner.y),
                     typed, "", "Other", site.Pick(60, ChannelType::Bed), "");
            layGroundAt60(100);
            // Makes sure that the typed length has done something. If it had been ignored in both
            // sections, they would still be equal and the next check would prove nothing.
            EXPECT_FALSE(SameLine(site.Points(40, "RIPRAP"), riprap)) << site.Output();
            EXPECT_TRUE(SameLine(site.Points(60, "RIPRAP"), site.Points(40, "RIPRAP"))) << site.Output();
        }
}

// At 60 the bank is half as high, and its slope ends at 1.667, 99.
TEST(ElementCommands, ALiningOfAWholeSlopeIsAsThickWhereThatIsLowerAndAWallFoundedAsDeep) {
    DrawnRiver site;
    site.SectionAt(60).SetTerrainPoints({SurveyPoint({60, 10, 99}), SurveyPoint({60, -10, 99})});
    site.Road().RecalcPrecniAll();
    // The slope runs from `foot` to `top`. The two other corners lie behind it by the same step of
    // 0.5 to the right and 0.33 down, so the lining has the same thickness along its whole length.
    const AcGePoint2d foot{1, 98}, top{7.0 / 3, 100}, behindTop{17.0 / 6, 99.67}, behindFoot{1.5, 97.67};
    const struct {
        const char* name;
        AcGePoint2dArray outline;
    } cases[] = {{"FROM THE FOOT", {foot, top, behindTop, behindFoot, foot}},
                 {"FROM BEHIND", {behindTop, behindFoot, foot, top, behindTop}},
                 {"LEFT OPEN", {top, foot, behindFoot, behindTop}},
                 {"OPEN ALONG THE SLOPE", {foot, behindFoot, behindTop, top}},
                 {"OPEN FROM THE TOP", {top, behindTop, behindFoot, foot}},
                 {"FOUNDED", {foot, top, {2.5, 97.2}, {0.8, 97.2}, {0.8, 98}, foot}},
                 {"FROM ITS FREE CORNER", {{7.0 / 3, 98}, foot, top, {7.0 / 3, 98}}}};
    for (const auto& one : cases) {
        site.AnswerColour(1);
        site.Ask(NewElementFromPolylineCommand, site.Pick(40, ChannelType::Bed),
                 site.DrawPolyline(one.outline), one.name, "");
        site.Ask(CopyElementsCommand, site.Pick(40, one.name), "", "All");
        // At 60 the slope ends 1 m lower and so 2/3 m nearer to the bed. Corners over 99 belong to
        // its upper end and take this step; the others belong to the foot. This moves the two
        // upper corners of a lining, but just one of FOUNDED, whose bottom at 97.2 stays.
        AcGePoint2dArray lower = one.outline;
        for (AcGePoint2d& corner : lower)
            if (corner.y > 99) corner = corner + AcGeVector2d(-2.0 / 3, -1);
        EXPECT_TRUE(SameLine(site.Points(60, one.name), lower)) << one.name;
    }
}

TEST(AreaCommands, ADeletedAreaComesBackByItselfOrWithANewWallOrDrawnAnew) {
    Site site;
    site.Road().SetRisiPovrsine(true);
    site.AddLine(40, "ZID", {{20, 101}, {20, 103}, {21, 103}, {21, 101}});
    GiveArea(site, 40, "ZID", {1, 2, 3, 4}, "No");
    const auto copyTo60 = [&](const char* type) {
        site.Ask(CopyElementsCommand, site.Pick(40, type), "", site.Pick(60, "ZEMIN"));
        return site.Element(60, Concrete) != nullptr;
    };
    const auto deleteAt = [&](double stac, void (*command)(), const char* type) {
        site.Answer(MessageAnswer::Ok);
        site.Ask(command, "Delete", site.Pick(stac, type));
    };
    EXPECT_TRUE(copyTo60("ZID"));
    deleteAt(60, AreaMenuCommand, Concrete);
    // A deletion of the area alone is a decision of its own, and copying the wall must respect it
    // and say so. Copying the area itself takes it back.
    EXPECT_FALSE(copyTo60("ZID"));
    EXPECT_TRUE(site.HasPrinted("BETON (ZID) was deleted in these sections"));
    EXPECT_TRUE(copyTo60(Concrete));
    deleteAt(60, AreaMenuCommand, Concrete);
    // After the area, the wall is deleted too. The wall then comes as a new one, and what was
    // decided for the former wall's area doesn't hold for it any more.
    deleteAt(60, ElementMenuCommand, "ZID");
    EXPECT_TRUE(copyTo60("ZID"));

    // The area is deleted in both sections and drawn anew at 40. Drawing it there must end the
    // deletion, also for the section at 60, to which it goes along with the wall.
    for (const double stac : {60, 40}) deleteAt(stac, AreaMenuCommand, Concrete);
    GiveArea(site, 40, "ZID", {1, 2, 3, 4}, "No");
    EXPECT_TRUE(copyTo60("ZID"));
}

TEST(AreaCommands, LayersDrawnFromTheBottomUpStayUnderTheBaseCourseWithTheirAreas) {
    Site site;
    site.Road().SetRisiPovrsine(true);
    // Depths under the base course. The layers are drawn from the lowest up, so when GEOTEKSTIL
    // and ZID are made, the layer right above them doesn't exist yet. They can be tied only to
    // what is there, the base course, and mustn't be tied anew later.
    const struct {
        const char* name;
        double top, bottom;
    } layers[] = {{"GEOTEKSTIL", 1, 1.02}, {"ZID", 0.4, 1}, {"TAMPON 2", 0, 0.4}};
    const auto outline = [&](const auto& layer) {
        const AcGePoint2dArray base = site.Points(40, "TAMPON");
        const double edge = site.Points(40, "ASFALT").back().x;
        AcGePoint2dArray corners{{-edge, -layer.top},
                                 {edge, -layer.top},
                                 {edge, -layer.bottom},
                                 {-edge, -layer.bottom},
                                 {-edge, -layer.top}};
        // The corners start as depths, and the path's height over the corner's offset is added:
        // the height of 0 over the base course is the negative of that. So the outline follows
        // whatever shape the base course has at the moment of the call, and serves before and
        // after the change.
        for (AcGePoint2d& corner : corners) corner.y -= *HeightOverPath(base, {corner.x, 0});
        return corners;
    };
    for (const auto& layer : layers) {
        site.AnswerColour(1);
        site.Ask(NewElementFromPolylineCommand, site.Pick(40, "ZEMIN"), site.DrawPolyline(outline(layer)),
                 layer.name, "");
        if (layer.top == 0.4) GiveArea(site, 40, layer.name, {1, 2, 3, 4}, "No");
    }
    // Changes two things at once: to which side the straight falls, and the lane's width. The base
    // course turns and gets longer, so layers that merely kept their places would be wrong at both
    // ends.
    site.Road().ChangeNastavitve()->SetInt(Setting::StraightsFallRight, 1);
    const double width = site.Road().GetNastavitve().GetDouble(Setting::LaneWidth);
    site.Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, width + 0.5);
    site.Road().RecalcPrecniAll();
    for (const auto& layer : layers)
        EXPECT_TRUE(SameLine(site.Points(40, layer.name), outline(layer), 0.001)) << layer.name;
    // The layer from 0.4 to 1 m is 0.6 m thick and reaches over both lanes, each 0.5 m wider now.
    // The tolerance of 0.01 m2 leaves room for corners that aren't exactly under the edge.
    EXPECT_NEAR(AreaOf(site, 40, Concrete), 0.6 * 2 * (width + 0.5), 0.01);
}

TEST(AreaCommands, ALayersCornerIsTheFootOfItsEndFaceAlsoWhereThatHasNoHeight) {
    Site site;
    site.Road().SetRisiPovrsine(true);
    // At 40 the first two points coincide, and so do the last two: the end faces have no height.
    // Picking 1, 3 and 5 therefore looks the same as picking 2, 3 and 4. At 60 the faces are 1 m
    // high and the difference matters.
    site.AddLine(40, "ASFALTD1", {{-3, 100}, {-3, 100}, {0, 99}, {3, 100}, {3, 100}});
    site.AddLine(60, "ASFALTD1", {{-3, 101}, {-3, 100}, {0, 99}, {3, 100}, {3, 101}});
    GiveArea(site, 40, "ASFALTD1", {1, 3, 5}, "No");
    const char* const area =
        "BETON\x1f"
        "ASFALTD1";
    site.Ask(CopyElementsCommand, site.Pick(40, area), "", site.Pick(60, "ZEMIN"));
    // 6 m wide and 1 m deep gives 3 m2. At 60 this is right only if the area holds on to the lower
    // ends of the faces; with the upper ones at 101 it would be 2 m deep and have 6 m2.
    for (const double stac : {40, 60}) EXPECT_NEAR(AreaOf(site, stac, area), 3, 1e-9) << stac;
}

TEST(AreaCommands, OneThatWasDrawnAlongAStraightLayerFollowsItsCrownElsewhere) {
    for (const std::string line : {"ASFALTD1", "FROST LAYER OF THE USER"}) {
        Site site;
        site.Road().SetRisiPovrsine(true);
        for (const auto& [stac, crown] : {std::pair(40, 100), {60, 101}})
            site.AddLine(stac, line, {{-3, 100}, {0.0, double(crown)}, {3, 100}, {3, 98}, {-3, 98}});
        const std::string area = "BETON\x1f" + line;
        // The second corner, the crown, is left out, as it is natural where the top is straight.
        // The same outline is also begun at another corner, which makes the side over the crown
        // the closing one.
        for (const std::vector<int>& corners : {std::vector{1, 3, 4, 5}, {3, 4, 5, 1}}) {
            GiveArea(site, 40, line.c_str(), corners, "No");
            site.Ask(CopyElementsCommand, site.Pick(40, area), "", site.Pick(60, "ZEMIN"));
            EXPECT_NEAR(AreaOf(site, 40, area), 12, 1e-9) << line;
            // The rectangle has 6 * 2 = 12 m2. At 60 the crown is 1 m higher and adds 6 * 1 / 2 =
            // 3 m2, so the area has to take in the layer's point that wasn't picked.
            EXPECT_NEAR(AreaOf(site, 60, area), 15, 1e-9) << line;
        }
    }
}

TEST(AreaCommands, ThoseOfOlderFilesAreToldApartByTheirLines) {
    Site site;
    // The type has the plain name without a line, and both walls use it. So the areas at 40 and 60
    // look like one and the same element, and a copy would replace the one that stands on OPORA.
    const c_RuMnPrElemTipId type = site.Road().GetPrElemTipMap().GetOrAddAreaType("BETON", "BETON", 8);
    const auto addWall = [&](double stac, const char* line, double height) {
        site.AddLine(stac, line, {{20, 101}, {20, 101 + height}, {21, 101 + height}, {21, 101}});
        auto area = std::make_unique<c_RuMnPrPovrsina>(type);
        for (const int point : {1, 2, 3, 4})
            area->AddPoint(
                std::make_unique<c_RuMnPrElemPointVector>(c_RuMnPrPointReference(site.TypeId(line), point)));
        site.Profile(stac).AddElement(std::move(area));
    };
    addWall(40, "ZID", 2);
    addWall(60, "OPORA", 1);
    // Gives each area a type that names its line, as the commands do. After that the copy of ZID
    // brings its area of 2 m2 beside the 1 m2 on OPORA.
    TellAreasApart(site.Road());
    site.Redraw();
    site.Ask(CopyElementsCommand, site.Pick(40, "ZID"), "", site.Pick(60, "ZEMIN"));
    EXPECT_NEAR(AreaOf(site, 60, Concrete), 2, 1e-9);
    EXPECT_NEAR(AreaOf(site, 60, "BETON\x1fOPORA"), 1, 1e-9);
}

TEST(AreaCommands, EditsAndDeletesAnArea) {
    Site site;
    site.Road().SetRisiPovrsine(true);
    site.AddLine(40, "ZID", {{20, 101}, {20, 103}, {22, 103}, {22, 101}, {21, 100.5}});
    GiveArea(site, 40, "ZID", {1, 2, 4}, "No");
    const AcGePoint3d wall = site.At(40, 21, 103);

    // The area starts as the triangle of the corners 1, 2 and 4. The edit puts the missing corner
    // at 22, 103 in before the one at 22, 101, which makes 4 m2. Appending 21, 100.5 then adds a
    // triangle of 2 * 0.5 / 2.
    site.Ask(AreaMenuCommand, "Edit", site.Pick(40, Concrete), site.At(40, 22, 101), wall,
             site.At(40, 22, 103), "_Koncaj", "", "Append", wall, site.At(40, 21, 100.5), "_Koncaj", "");
    EXPECT_NEAR(AreaOf(site, 40, Concrete), 4.5, 1e-9) << site.Output();
    site.Ask(AreaMenuCommand, "Edit", site.Pick(40, Concrete), "Delete", site.At(40, 21, 100.5), "");
    EXPECT_NEAR(AreaOf(site, 40, Concrete), 4, 1e-9);

    // Here a line is picked, then one of its corners, which the outline does use. As the wall
    // isn't what is being edited, the answer is refused, and the wall must keep all five corners.
    site.Ask(AreaMenuCommand, "Edit", site.Pick(40, Concrete), "Delete", site.Pick(40, "ZID"),
             site.At(40, 20, 101));
    EXPECT_THAT(site.Output(), HasSubstr("doesn't belong to the area"));
    EXPECT_EQ(site.Points(40, "ZID").size(), 5u);

    site.Ask(AreaMenuCommand, "List", site.Pick(40, "ZID"), "@select elements BETON #4", "@ok");
    for (const MessageAnswer answer : {MessageAnswer::Cancel, MessageAnswer::Ok}) {
        site.Answer(answer);
        site.Ask(AreaMenuCommand, "Delete", site.Pick(40, Concrete));
        EXPECT_EQ(site.Element(40, Concrete) == nullptr, answer == MessageAnswer::Ok);
    }
}

TEST(ElementCommands, GivingUpAtAnyPromptChangesNothing) {
    Site site({20, 40});
    site.Road().SetRisiPovrsine(true);
    site.AddLine(40, "ZID", Post);
    GiveArea(site, 40, "ZID", {1, 2, 3}, "No");
    site.TypeId("NOV");
    site.Road().GetPrElemTipMap().GetOrAddAreaType("NOVA", "NOVA", 3);
    const AcGePoint3d first = site.At(40, 20, 101), last = site.At(40, 22, 103), free = site.At(40, 25, 105);
    const AcGePoint3d user = site.At(40, 24, 103), foreign = site.At(40, 40, 110);
    // Two polylines and a point are added as material for the dialogues: one begins at the wall's
    // first corner, the other at its last. They are drawn before the entities are counted.
    site.Add(AcDbPolyline({{first.plan()}, {site.At(40, 19, 102).plan()}, {site.At(40, 23, 104).plan()}}));
    site.Add(AcDbPolyline({{last.plan()}, {site.At(40, 26, 103).plan()}}));
    site.Add(AcDbPoint(foreign));
    const AcGePoint3d shape = site.At(40, 19.5, 101.5);
    const UserInput wall = site.Pick(40, "ZID"), area = site.Pick(40, Concrete),
                    ground = site.Pick(20, "ZEMIN");

    // Each lacks only the answer that would carry it out.
    const std::pair<std::function<void()>, std::deque<UserInput>> dialogues[] = {
        {ElementMenuCommand, {"New", wall, "NOV", "Yes", wall, first, free}},
        {ElementMenuCommand, {"New", wall, "NOVEJSI"}},
        {ElementMenuCommand, {"Delete"}},
        {ElementMenuCommand, {"List"}},
        {DeleteElementsCommand, {wall}},
        {EditElementPointsCommand, {wall, first, free}},
        {EditElementPointsCommand, {wall, "Delete", first}},
        {EditElementPointsCommand, {wall, "Insert", last, free}},
        {EditElementPointsCommand, {wall, "Append", free, "_Konec"}},
        {TrimExtendCommand, {"Trim", wall, area, ""}},
        {CopyElementsCommand, {wall, "", "Range", ground}},
        {AreaMenuCommand, {"New", wall, "NOVA", first, last, "_Koncaj"}},
        {AreaMenuCommand, {"Edit", area, last, first, "_Koncaj"}},
        {AreaMenuCommand, {"Delete"}},
        {NewElementFromPolylineCommand, {wall, shape, "NOV"}},
        {UpdateFromPolylineCommand, {}},
        {ReplaceByPolylineCommand, {shape, wall}},
        {CompleteByPolylineCommand, {user, wall}},
        {ChangePointKindCommand, {wall, last, "Vector", wall, first}},
    };
    // Counted after everything has been set up. Together with the cleared mark and the wall's
    // corners this shows whether a dialogue that was given up has left a marker, a preview or a
    // change behind.
    const std::size_t entityCount = site.All().size();
    site.Road().SetModified(false);
    for (const auto& [command, answers] : dialogues) {
        // Every dialogue is broken off at every step, from no answer at all up to all those
        // listed. The full list is included too, because the answer that would carry the command
        // out is left off. The checks are fatal, as one remaining trace would falsify all the
        // following rounds.
        for (std::size_t count = 0; count <= answers.size(); ++count) {
            std::deque<UserInput> given(answers.begin(), answers.begin() + count);
            // The sections may have been drawn again.
            for (UserInput& input : given)
                for (const auto& [old, stac, type] :
                     {std::tuple(&wall, 40, "ZID"), {&area, 40, Concrete}, {&ground, 20, "ZEMIN"}})
                    if (input.entity == old->entity) input = site.Pick(stac, type);
            site.Ask(command, given);
            ASSERT_FALSE(site.Road().IsModified()) << site.Output();
            ASSERT_EQ(site.All().size(), entityCount) << site.Output();
            ASSERT_TRUE(SameLine(site.Points(40, "ZID"), Post)) << site.Output();
        }
    }
}

TEST(ElementCommands, AWallRunsUnbrokenThroughTheSectionsThatARecalculationAdds) {
    Site site;
    // An arc from about station 49 to 70, at whose ends the user has no sections.
    site.Road().GetPrProfilDefSeznam().SetAtCurveMainPoints(false);
    site.MoveApex(1, {60, 0});
    site.Axis({{190, 28}});
    // The arc begins and ends between two of the regular sections. Sections at such places are
    // switched off above, so the user couldn't copy the wall there, and the recalculation has to
    // fill it in.
    EditCurve(site.Road().GetOs(), 1, [](auto& curve) { curve.SetRadij(100, false); });
    DrawWall(site, 20);
    site.Ask(CopyElementsCommand, site.Pick(20, "ZID"), "", "Range", "P2", "P5");
    const c_RuMnPrPointReference crown(site.TypeId("ZID"), 2);
    // Marks the wall's crown to be shown in the plan, which makes the body keep a line of its own
    // for this point. That line is what is examined below.
    site.Road().ChangeFlagList(MarkedPoints::InPlan)->SetFlag(crown.elementType.number, crown.pointId, true);
    site.Road().RecalcPrecniAll();

    const c_RuMnOsTrupElements& body = site.Road().GetOsTrupElements();
    c_RuMnOsTrupElementArray stretches;
    // One stretch and one piece mean that no section between 20 and 80 lacks the wall. An added
    // section without it would divide the line in two.
    body.GetElementsOf(crown.elementType, stretches, true);
    EXPECT_EQ(stretches.size(), 1u);
    const auto line = std::ranges::find(body.Get3DLines(), crown, &c_RuMnOsTrupLinePoint::point);
    ASSERT_EQ(line->pieces.size(), 1u);
    EXPECT_NEAR(line->pieces[0].startStac, 20, 1e-9);
    EXPECT_NEAR(line->pieces[0].endStac, 80, 1e-9);
    // The copies alone would give four points, at 20, 40, 60 and 80. More of them show that
    // sections were really added within the stretch and that the wall is in those as well.
    EXPECT_GT(line->pieces[0].points.size(), 4u);
}

TEST(NeighbouringSections, PassOnWhatBothHave) {
    Site site;
    site.AddLine(20, "ZID", {{20, 101}, {20, 103}, {21, 103}, {21, 101}});
    GiveArea(site, 20, "ZID", {1, 2, 3, 4}, "No");
    site.Ask(CopyElementsCommand, site.Pick(20, "ZID"), "", "Range", "P2", "P5");
    site.Profile(60).RemoveElement(site.TypeId("ROBNIK_DESNO"));
    site.Profile(80).RemoveElement(site.TypeId("ROBNIK_DESNO"));
    // Changes the wall at 40 alone. So 20 and 40 both have a wall with its area but not the same
    // one, and this is the pair for the first case.
    site.Ask(EditElementPointsCommand, site.Pick(40, "ZID"), site.Marker(40, "ZID", 1), site.At(40, 19, 101),
             "");

    struct Case {
        double before, after;
        bool isSame, hasWall, lacksKerb;
    };
    // The sections before and after, whether their work is the same, and what a new one between
    // them gets. A difference in shape doesn't keep the wall out, but at 80 and 100 only one side
    // has it, and neither it nor the deleted kerb is passed on.
    for (const auto& [before, after, isSame, hasWall, lacksKerb] : {Case{20, 40, false, true, false},
                                                                    {60, 80, true, true, true},
                                                                    {80, 100, false, false, false},
                                                                    {100, 120, true, false, false}}) {
        SCOPED_TRACE(before);
        c_RuRdPrProfilDef &one = site.SectionAt(before), &other = site.SectionAt(after);
        EXPECT_EQ(HoldSameWork(one, other), isSame);
        c_RuRdPrProfilDef added(&site.Road().GetPrProfilDefSeznam());
        TakeFromNeighbours(added, one, other);
        EXPECT_EQ(added.GetProfil().FindTmplElement(site.TypeId("ZID")) != nullptr, hasWall);
        EXPECT_EQ(added.GetProfil().FindTmplElement(site.TypeId(Concrete)) != nullptr, hasWall);
        // The flag is compared with a number: true stands for exactly one deleted type, the kerb,
        // and false for none. Between 60 and 80 the deletion must be passed on as an element would
        // be.
        EXPECT_EQ(added.GetProfil().GetDeletedTypes().size(), lacksKerb);
    }
    // Both sections hold the same types, even though one wall has another corner. So this looks at
    // which elements there are, while the comparison above also looks at their shape.
    EXPECT_TRUE(FindTypesThatDiffer(site.SectionAt(20), site.SectionAt(40)).empty());
}
