/*
 * Draws roads into the plan and reads the result back by layer and entity type: axis, curve cards,
 * labels of sections and stake-out points, tables, body lines, hatching and the road in space. A
 * test lays the axis, then grade line and sections, recalculates the sections where it needs the
 * body, and draws. Many tests are about texts that compete for room, for which SeenTexts measures
 * the visible ones and ExpectNoTextOnAnother compares them in pairs. Where an axis runs east from
 * the origin, x is the station and y the distance to the left, which is a section's offset with
 * its sign turned. Others redraw, erase or reopen the drawing and look for doubles and gaps.
 */
#include "alignment/route/BlockObject.h"
#include "host/drawing/DrawingTable.h"
#include "model/application/DesignResources.h"
#include "model/values/FlagList.h"
#include "model/values/Units.h"
#include "road/RoadDefaults.h"
#include "road/crossfall/ResultantSlopes.h"
#include "road/drawing/SeenShapes.h"
#include "road/plan/PlacedSections.h"
#include "road/plan/RoomForTexts.h"
#include "road/sewer/SewerObject.h"
#include "tests/road/DrawnRoad.h"
#include "xsection/body/BodyLines.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/links/EntityLinks.h"

#include <numbers>
#include <set>

namespace {

using Texts = std::vector<std::string>;
constexpr double Pi = std::numbers::pi;

// The second drawing must replace the first entity for entity, or the count would grow.
TEST(Plan, DrawsEachPartOfTheAxisOnceHoweverOftenItIsDrawn) {
    DrawnRoad site;
    site.LayCurvedRoad();
    LayAxis(*site.Road().AddDodatnaOs("Rob"), {{0, 10}, {100, 10}});
    site.Road().DrawOs(false);
    const std::size_t count = site.All().size();
    site.Road().DrawOs(false);
    EXPECT_EQ(site.All().size(), count);

    EXPECT_EQ(site.On<AcDbLine>("RURDOS_TANGENTE").size(), 2u);
    EXPECT_EQ(site.On<AcDbLine>("RURDOS_OS").size(), 2u);
    // The two transitions are polylines, while the straights are lines and the circular part is a
    // true arc with the exact radius.
    EXPECT_EQ(site.On<AcDbPolyline>("RURDOS_OS").size(), 2u);
    const AcDbArc& arc = *site.On<AcDbArc>("RURDOS_OS").at(0);
    EXPECT_EQ(arc.radius(), 100);
    c_RuMnBaseObject* linked = nullptr;
    EXPECT_TRUE(GetXDataObjectLink(arc.objectId(), linked));
    EXPECT_EQ(linked, &site.Curve(1));
    // The additional axis has its own layer, and its entities must lead to that axis and not to
    // the main one.
    EXPECT_TRUE(GetXDataObjectLink(site.On<AcDbPolyline>("RUVI_OS2").at(1)->objectId(), linked));
    EXPECT_EQ(linked, site.Road().GetOsAt(0));
}

TEST(Plan, IsReplacedWithProfileAndBodyInADrawingThatWasSavedAndOpened) {
    DrawnRoad site;
    site.LayCurvedRoad();
    const auto draw = [&] {
        site.Road().DrawOs3D();
        site.Road().DrawOs(true);
        site.Road().DrawVp();
    };
    draw();
    const std::size_t count = site.All().size();
    // After reopening, the earlier entities can only be recognised by what the drawing itself has
    // stored, and the new ones have to take their place all the same.
    site.ReopenDrawing();
    draw();
    EXPECT_EQ(site.All().size(), count);
}

TEST(Plan, MarksHectometresOfTheStationsThatTheUserSees) {
    DrawnRoad site;
    site.Axis({{0, 0}, {1000, 0}});
    site.Road().DrawOs(false);
    // The hectometre at 1000 is missing from the list because the kilometre mark stands there.
    EXPECT_EQ(site.Values("RURDOS_HEKTOMETRI", "M"), Texts({"1", "2", "3", "4", "5", "6", "7", "8", "9"}));
    EXPECT_EQ(site.Values("RURDOS_KILOMETRI", "M"), Texts{"KM 1"});

    // The stations now run from 1234.5 to 2234.5. The first full hectometre is 1300, at 1300 -
    // 1234.5 = 65.5 along the axis, and kilometre 2 is at 765.5. The numbers go on with 1 and 2
    // for 2100 and 2200.
    site.Road().SetStacOffset(1234.5);
    site.Road().DrawOs(false);
    EXPECT_EQ(site.Values("RURDOS_HEKTOMETRI", "M"), Texts({"3", "4", "5", "6", "7", "8", "9", "1", "2"}));
    EXPECT_NEAR(site.On("RURDOS_HEKTOMETRI").at(0)->position().x, 65.5, 1e-9);
    EXPECT_EQ(site.Values("RURDOS_KILOMETRI", "M"), Texts{"KM 2"});
    EXPECT_NEAR(site.On("RURDOS_KILOMETRI").at(0)->position().x, 765.5, 1e-9);

    // A kilometre block that can't be found takes the hectometres away with it.
    site.Settings().SetBlockDesc(Setting::KilometreBlock, {.blockName = "None", .fileName = "none.dwg"});
    site.Road().DrawOs(false);
    EXPECT_TRUE(site.On("RURDOS_HEKTOMETRI").empty());
}

TEST(Plan, NamesTheMainPointsOfACurveOnItsInside) {
    // The axis turns by 90 degrees, to the left for a positive endY and to the right for a
    // negative one, and the layer's ending follows the turn. Two transitions of 200 at a radius of
    // 100 would turn by 1 radian each, more than the 1.57 there are, so no arc remains and only
    // the outer two points are named.
    const struct {
        double endY, transition;
        const char* layer;
        Texts names;
    } cases[] = {{300, 30, "RURDOS_OpStd_L", {"TS", "SC", "CS", "ST"}},
                 {-300, 0, "RURDOS_OpStd_D", {"TC", "CT"}},
                 {300, 200, "RURDOS_OpStd_L", {"TS", "ST"}}};
    for (const auto& one : cases) {
        DrawnRoad site;
        site.Axis({{0, 0}, {300, 0}, {300, one.endY}}, 100, one.transition);
        site.Road().DrawOs(false);
        EXPECT_EQ(site.Values(one.layer, "OPIS"), one.names);
        if (one.transition != 30) continue;
        const c_RuMnUnits& units = site.Road().GetUnits();
        const std::string length = "L=" + units.Format(30.0, UnitFor::Transitions);
        const std::string radius = "R=" + units.FormatRadij(100.0);
        // At each main point one text tells of the element that follows and the other of the one
        // before. The two lists are therefore the same values shifted by one, with a blank at the
        // end and at the start.
        EXPECT_EQ(site.Values(one.layer, "OPISZG"), Texts({length, radius, length, ""}));
        EXPECT_EQ(site.Values(one.layer, "OPISSP"), Texts({"", length, radius, length}));
    }
}

TEST(Plan, CarriesTheGradesOnAStaffToTheLeft) {
    DrawnRoad site;
    // The axis ends 0.3 mm before the last break of the grade line, and that break must still get
    // its marks.
    site.Axis({{0, 0}, {199.9997, 0}});  // shown as 200, which is what one types for the last height
    site.GradeLine({{0, 100}, {200, 110}});
    site.Settings().SetDouble(Setting::PlanScale, 500);
    site.Road().DrawOs(false);
    const auto blocks = site.On("RURDOS_VPPADCI");
    ASSERT_EQ(blocks.size(), 4u);
    // The axis runs east, so a positive y is its left side. The blocks are turned by the grade
    // itself, 10 m on 200 m, which is atan(0.05).
    for (const int i : {1, 3}) {
        EXPECT_NEAR(blocks[i]->position().y, 37.5, 1e-9);
        EXPECT_NEAR(blocks[i]->rotation(), std::atan(0.05), 1e-9);
        EXPECT_NEAR(blocks[i]->scaleX(), 0.2, 1e-12);
    }
    EXPECT_EQ(site.Values("RURDOS_VPPADCI", "NAKD"), Texts{site.Road().GetUnits().FormatNaklon(5.0)});

    // Either setting removes what an earlier drawing has left on its layer, besides drawing
    // nothing new.
    site.Settings().SetInt(Setting::DrawGradeMarksInPlan, 0);
    site.Settings().SetInt(Setting::DrawCurveLabels, 0);
    site.Road().DrawOs(false);
    EXPECT_TRUE(site.On("RURDOS_VPPADCI").empty());
    EXPECT_TRUE(site.On("RURDOS_TEMENA").empty());
}

// The first and the last apex don't turn the axis and get no card. The cards count apexes from
// one, so the one at index 1 is called 2.
TEST(Plan, HasACardOnlyWhereTheAxisTurnsWithTheValuesThatThereAre) {
    DrawnRoad site;
    site.Axis({{0, 0}, {100, 0}, {200, 100}, {300, 100}}, 50);
    site.Curve(2).BeginEdit();
    // Takes the rounding off the third apex. Its card keeps the angle but loses the radius
    // together with the caption for it.
    site.Curve(2).SetRadij(0, false);
    site.Curve(2).EndEdit();
    site.Road().DrawOs(false);
    const auto texts = [&](const char* tag) { return site.Values("RURDOS_TEMENA", tag); };
    EXPECT_EQ(texts("TEME"), Texts({"2", "3"}));
    EXPECT_EQ(texts("R"), Texts({site.Road().GetUnits().FormatRadij(50.0), ""}));
    EXPECT_EQ(texts("NAPIS_R"), Texts({"R =", ""}));
    EXPECT_EQ(texts("L1"), Texts({"", ""}));
    EXPECT_NE(texts("ALFA").at(1), "");
}

TEST(Plan, ShowsTheUsersLabelsThatAreSwitchedOn) {
    DrawnRoad site;
    site.Axis({{0, 0}, {0, 200}});
    c_RuMnBlockObjectsList labels;
    // The axis is 200 m long, so the label at 250 has no place on it. The one at 80 is switched
    // off, which leaves the one at 50.
    for (const double stac : {50, 80, 250}) labels.emplace_back(&site.Road().GetOs(), stac, "Prepust", "");
    for (c_RuMnBlockObject& label : labels) label.GetBlockOs().layer = "Opisi";
    labels[1].drawnInPlan = false;
    site.Road().SetBlockObjects(labels);
    site.Road().DrawOs(false);
    ASSERT_EQ(site.On("RURDOS_Opisi").size(), 1u);
    EXPECT_NEAR(site.On("RURDOS_Opisi")[0]->position().y, 50, 1e-9);
}

TEST(Plan, HasNoTextOnItsHeadAtAnyHeading) {
    for (int eighth = 0; eighth < 8; ++eighth) {
        DrawnRoad site;
        const auto at = [&](double x, double y) {
            // Turns the whole layout about the origin in steps of 45 degrees, so that texts along
            // and across the axis meet the upright headings too.
            return AcGePoint2d() + AcGeVector2d(x, y).rotatedBy(eighth * Pi / 4);
        };
        site.Axis({at(0, 0), at(150, 0), at(150, 150)}, 60, 20);
        site.GradeLine({{0, 102}, {200, 104}});
        site.Sections(100);
        site.Road().DrawOs(false);
        for (const AcDbBlockReference* block : site.All<AcDbBlockReference>())
            for (const auto& text : block->attributes())
                if (block->layer().starts_with("RURDOS_")) {
                    // The small angle decides the upright case: a text at +90 degrees, which reads
                    // upwards, passes with a cosine just above zero, while one at -90 degrees
                    // fails.
                    EXPECT_GT(std::cos(text->rotation() - 1e-6), 0) << block->layer() << ' ' << eighth;
                }
    }
}

TEST(Plan, KeepsTheTextsOfCloseSectionsApartAndTheirBlocksInPlace) {
    for (const double heading : {1, -1}) {
        DrawnRoad site;
        site.Axis({{0, 0}, {heading * 100, 0}});
        site.GradeLine({{0, 102}, {100, 104}});
        site.Sections(20);
        // Brings sections to within 1.4 m of the one at 20 and to within 3 and 4 m of the one at
        // 60, too close for texts that stay at their own lines.
        for (const double stac : {21.4, 56.0, 63.0})
            site.Road().GetPrProfilDefSeznam().AddNamedAtStac("P10", stac);
        site.Road().DrawOs(false);

        for (const char* layer : {"RURDOS_OsPrProfil", "RURDOS_ZAKOLICBA"}) {
            std::vector<AcGeBoundBlock2d> boxes;
            for (const AcDbBlockReference* block : site.On(layer)) {
                for (const auto& text : block->attributes()) {
                    if (text->isInvisible()) continue;
                    const AcGeBoundBlock2d box = text->geometricExtents().value().plan();
                    for (const AcGeBoundBlock2d& other : boxes)
                        EXPECT_TRUE(box.isDisjoint(other)) << text->textString() << ' ' << heading;
                    boxes.push_back(box);
                }
            }
            EXPECT_GE(boxes.size(), 17u);  // the station of 60 would stand at the line of 56 or 63
        }
        // Only the texts may give way. In order of stations the third block is the one at 21.4
        // (after 0 and 20), and it has to stand exactly there.
        EXPECT_NEAR(site.On("RURDOS_OsPrProfil").at(2)->position().x, heading * 21.4, 1e-9);
    }
}

// Where the texts stand that are seen: so many points of each, in rows from its lower left corner.
struct SeenText {
    std::string text;
    AcGePoint2d corner;
    AcGeVector2d right, up;  // along its sides

    // Takes x and y as fractions of the text's width and height, so (0, 0) is the lower left
    // corner and (1, 1) the upper right one at any rotation.
    AcGePoint2d At(double x, double y) const { return corner + right * x + up * y; }
    // Projects the point on both sides. Dividing by the squared length gives fractions from 0 to
    // 1, and the strict comparison lets texts touch without covering each other. The sides must
    // have a length, which SeenTexts sees to by skipping empty texts.
    bool Covers(const AcGePoint2d& point) const {
        const double x = (point - corner).dot(right) / right.dot(right);
        const double y = (point - corner).dot(up) / up.dot(up);
        return 0 < x && x < 1 && 0 < y && y < 1;
    }
    // Tries 20 by 5 points of this text against the other. It looks one way only: a small text
    // could slip between the points of a large one, so callers should ask in both directions.
    bool LiesOn(const SeenText& other) const {
        for (double x = 0.025; x < 1; x += 0.05)
            for (double y = 0.1; y < 1; y += 0.2)
                if (other.Covers(At(x, y))) return true;
        return false;
    }
};

// Collects the texts as they are seen, each with its turned rectangle. A box parallel to the axes
// would be too large for a slanted text and would report overlaps that aren't there.
std::vector<SeenText> SeenTexts(const DrawnRoad& site) {
    std::vector<SeenText> seen;
    for (const AcDbBlockReference* block : site.All<AcDbBlockReference>()) {
        for (const auto& text : block->attributes()) {
            if (text->isInvisible() || text->textString().empty()) continue;
            // The measured box is that of the unturned text, relative to its insertion point. Its
            // corner and both its sides are therefore turned before they are placed in the plan.
            const TextBox box = MeasureText(text->textString(), text->height(), text->widthFactor());
            const AcGeVector2d size = box.max - box.min;
            const double turn = text->rotation();
            seen.push_back(
                {text->textString(), text->position().plan() + (box.min - AcGePoint2d()).rotatedBy(turn),
                 AcGeVector2d(size.x, 0).rotatedBy(turn), AcGeVector2d(0, size.y).rotatedBy(turn)});
        }
    }
    return seen;
}

// Goes through each pair in both orders, as LiesOn needs it, and skips only the text itself.
void ExpectNoTextOnAnother(const DrawnRoad& site) {
    const std::vector<SeenText> texts = SeenTexts(site);
    for (const SeenText& text : texts)
        for (const SeenText& other : texts)
            EXPECT_FALSE(&text != &other && text.LiesOn(other)) << text.text << " on " << other.text;
}

TEST(Plan, KeepsTheTextsOfTheUsersLabelsOffThoseOfSections) {
    DrawnRoad site;
    site.Axis({{0, 0}, {100, 0}});
    site.Sections(20);
    c_RuMnBlockObjectsList labels;
    for (const double stac : {55, 60}) labels.emplace_back(&site.Road().GetOs(), stac, "Prepust", "");
    site.Road().SetBlockObjects(labels);
    site.Road().DrawOs(false);
    // Without this count the test would pass if the labels had simply been hidden.
    EXPECT_EQ(std::ranges::count(SeenTexts(site), "Prepust", &SeenText::text), 2);
    ExpectNoTextOnAnother(site);
}

TEST(Plan, NamesTheUsersLabelsThatFindNoRoom) {
    DrawnRoad site;
    // Texts have a size on paper, so at 1:1000 they take more of the plan, and four labels within
    // 7 m, next to the section at 60, can't all be written.
    site.Settings().SetDouble(Setting::PlanScale, 1000);
    site.Axis({{0, 0}, {100, 0}});
    site.Sections(20);
    c_RuMnBlockObjectsList labels;
    for (const auto& [name, stac] :
         {std::pair("Side road", 52), {"Water pipe", 55}, {"Gas pipe", 57}, {"Telecom", 59}})
        labels.emplace_back(&site.Road().GetOs(), stac, name, "");
    site.Road().SetBlockObjects(labels);
    site.Road().DrawOs(false);
    EXPECT_TRUE(site.HasPrinted("Among them are your objects along the axis"));
    // The two sides must differ: a label is either seen in the plan or named in the message.
    // Neither both nor neither will do.
    for (const c_RuMnBlockObject& label : labels)
        EXPECT_NE(std::ranges::count(SeenTexts(site), label.GetName(), &SeenText::text) > 0,
                  site.HasPrinted(label.GetName()))
            << label.GetName();
}

// Close sections at the main points of both curves, with heights, slopes and grade marks.
void LayWindingRoad(DrawnRoad& site, double heading) {
    // Turns the whole road about the origin, so that the same crowding can be tried at other
    // headings.
    const auto at = [&](double x, double y) {
        return AcGePoint2d() + AcGeVector2d(x, y).rotatedBy(heading * Pi / 180);
    };
    site.Ground(
        {-700, -700}, {700, 700}, [](double, double) { return 100; }, 100);
    site.Axis({at(0, 0), at(200, 0), at(350, 150), at(600, 150)}, 120, 25);
    site.GradeLine({{0, 102}, {150, 104}, {450, 101}}, 1000);
    site.Sections(10);
    for (const int apex : {1, 2}) {
        c_Point2d place;
        site.Curve(apex).GetTeme(place);
        site.MoveApex(apex, {place.x + 1, place.y});
    }
    // The sections are calculated after the apexes have moved, and with the body drawn, its labels
    // compete for the same room.
    site.Road().RecalcPrecniAll(true);
    site.Road().DrawOs(true);
}

TEST(Plan, HasNoTextOnAnotherAtAnyHeading) {
    for (const double heading : {0, 70, 180}) {
        DrawnRoad site;
        LayWindingRoad(site, heading);
        // A plan with few texts would pass the comparison without testing much.
        EXPECT_GT(SeenTexts(site).size(), 300u);
        ExpectNoTextOnAnother(site);
    }
}

TEST(Plan, KeepsTheCardsAndTextsOfTwoRoadsSideBySideApart) {
    DrawnRoad site;
    c_RuRdRoadObject& other =
        *site.RootFolder().AddObject(std::make_unique<c_RuRdRoadObject>(&site.RootFolder(), "Ob njej"));
    site.Axis({{0, 0}, {300, 0}, {500, 150}}, 200);
    // The second road runs 5 m beside the first with the same bend, so both cards would choose
    // about the same spot.
    LayAxis(other.GetOs(), {{0, 5}, {300, 5}, {500, 155}}, 200);
    site.Sections(20);
    other.GetPrProfilDefSeznam().SetInterval(20);
    other.DrawOs(false);
    site.Road().DrawOs(false);

    EXPECT_EQ(site.On("RURDOS_TEMENA").size(), 2u);
    ExpectNoTextOnAnother(site);
}

// Where the texts of the road's only card stand.
AcGeBoundBlock2d BoxOfCard(const DrawnRoad& site) {
    AcGeBoundBlock2d card;
    for (const AcDbBlockReference* label : site.On("RURDOS_TEMENA"))
        for (const auto& text : label->attributes())
            if (const auto box = text->geometricExtents()) card.extend(box->plan());
    return card;
}

// The axis dips to y = 45 towards the neighbour at y = 0. The card must clear the neighbour's
// strip in both orders of drawing, so drawing one road may have to move a label of the other.
TEST(Plan, TurnsACardAwayFromANeighbouringRoadWhicheverIsDrawnLast) {
    for (const bool isNeighbourLast : {false, true}) {
        DrawnRoad site;
        c_RuRdRoadObject& other =
            *site.RootFolder().AddObject(std::make_unique<c_RuRdRoadObject>(&site.RootFolder(), "Ob njej"));
        LayAxis(other.GetOs(), {{0, 0}, {290, 0}}, 0);
        site.Axis({{0, 75}, {150, 45}, {300, 75}}, 200);
        // Starts without the neighbour in the plan, whatever laying its axis has drawn.
        other.EraseDrawing();
        if (!isNeighbourLast) other.DrawOs(false);
        site.Road().DrawOs(false);
        if (isNeighbourLast) {
            // Makes sure of the starting point: without a neighbour the card does reach into its
            // strip, so the later check can't pass by chance.
            EXPECT_LT(BoxOfCard(site).minPoint().y, 3.5);
            // After this the neighbour has to find the card of the first road in the drawing
            // itself.
            site.ReopenDrawing();
            other.DrawOs(false);
        }
        EXPECT_EQ(site.On("RURDOS_TEMENA").size(), 1u);
        EXPECT_GT(BoxOfCard(site).minPoint().y, 3.5);
        ExpectNoTextOnAnother(site);
    }
}

TEST(Plan, LaysACardOnASewerRatherThanOnItsOwnRoad) {
    DrawnRoad site;
    site.Settings().SetDouble(Setting::PlanScale, 200);
    site.Axis({{0, 0}, {100, 10}, {200, 0}}, 300);
    // Takes an object of either kind, lays a straight axis at height y of the plan and draws it
    // once the folder owns it.
    const auto lay = [&](auto object, double y) {
        LayAxis(object->GetOs(), {{0, y}, {200, y}}, 0);
        site.RootFolder().AddObject(std::move(object))->DrawOs(false);
    };
    lay(std::make_unique<c_RuRdRoadObject>(&site.RootFolder(), "Pot"), 20);
    lay(std::make_unique<c_RuSwSewerObject>(&site.RootFolder(), "Kanal"), 1);
    site.Road().DrawOs(false);
    const AcGeBoundBlock2d card = BoxOfCard(site);
    // The limit is 4.5, so the card lies below its own road, where the sewer runs at y = 1, and
    // not above it towards the path at y = 20.
    EXPECT_LT(card.maxPoint().y, 10 - 2 - 3.5);  // the arc runs 1.7 m below its apex
}

TEST(Plan, KeepsACardOffTheLinesOfMainPointsBesideAGrade) {
    DrawnRoad site;
    site.Axis({{352, 132}, {372, 200}, {470, 262}}, 45, 15);
    site.GradeLine({{0, 469}, {70, 490}, {180, 510}});
    site.Road().DrawOs(false);
    // Lets the label draw itself into a collector, which yields its lines and the corners of its
    // texts as they would be seen.
    const auto draw = [](const AcDbBlockReference& label) {
        SeenShapes shown;
        label.draw(shown);
        return shown;
    };
    const SeenShapes card = draw(*site.On("RURDOS_TEMENA").at(0));
    const auto marks = site.On("RURDOS_OpStd_D");
    EXPECT_EQ(marks.size(), 4u);
    // Each line of each of the four main points is tried against each text of the card. An
    // axis-parallel box wouldn't do, as the labels are slanted.
    for (const AcDbBlockReference* mark : marks)
        for (const PlanLine& line : draw(*mark).lines)
            for (const TextCorners& text : card.texts) EXPECT_FALSE(IsCrossed(text, line));
}

TEST(Plan, LeavesACardWhereTheUserHasPutIt) {
    DrawnRoad site;
    site.Axis({{0, 75}, {150, 45}, {300, 75}}, 200);
    site.Road().DrawOs(false);
    const AcDbObjectId card = site.On("RURDOS_TEMENA").at(0)->objectId();
    // Moves the card as a user would, directly in the drawing and without the road's knowledge.
    Opened<AcDbEntity>(card, OpenMode::Write)->move({0, -45, 0});
    const AcGeBoundBlock2d moved = BoxOfCard(site);
    auto& other =
        *site.RootFolder().AddObject(std::make_unique<c_RuRdRoadObject>(&site.RootFolder(), "Ob njej"));
    LayAxis(other.GetOs(), {{0, -40}, {290, -40}}, 0);
    other.DrawOs(false);
    // The new road runs at y = -40 and would make a card that was placed automatically look for
    // room again. This one has to stay exactly where it is.
    EXPECT_EQ(BoxOfCard(site).minPoint().y, moved.minPoint().y);
}

TEST(Plan, NamesAllCloseSectionsAndStakeOutPointsBesideThem) {
    for (const double interval : {10, 5}) {
        DrawnRoad site;
        site.LayStraightRoad();
        site.Sections(interval);
        site.Road().GetVisSitTables().push_back(std::make_unique<c_Table>());
        site.Road().DrawOs(false);
        // Three points for each section: 3 * 21 = 63 marks at an interval of 10 m and 3 * 41 = 123
        // at 5 m.
        EXPECT_EQ(site.On("RURDOS_ZAKOLICBA").size(), 3 * (200 / interval + 1));
        for (const char* layer : {"RURDOS_ZAKOLICBA", "RURDOS_OsPrProfil"})
            for (const AcDbBlockReference* label : site.On(layer))
                for (const auto& text : label->attributes()) {
                    if (text->tag() == "STACIO") continue;  // which the block never shows
                    EXPECT_FALSE(text->isInvisible()) << text->textString() << " every " << interval;
                    const auto box = text->geometricExtents();
                    // The character after the common prefix tells the two layers apart. A
                    // stake-out text must stay within 8 m of its mark, while a section's may go
                    // out as far as 50 m. A text without extents passes.
                    EXPECT_LT(box ? box->plan().distanceTo(label->position().plan()) : 0,
                              layer[7] == 'Z' ? 8 : 50);
                }
        ExpectNoTextOnAnother(site);
    }
}

TEST(Plan, WritesNoHeightOrNameNearerToTheMarkOfAnotherPointOrSection) {
    // The two intervals are tried with one carriageway and with two, where the points across a
    // section stand closer.
    for (const auto& [carriageways, interval] : {std::pair(1, 10), {1, 5}, {2, 10}, {2, 5}}) {
        DrawnRoad site;
        site.LayStraightRoad();
        site.GradeLine({{0, 102}, {200, 108}});
        site.Settings().SetInt(Setting::DualCarriageway, carriageways == 2);
        if (carriageways == 2) MarkBothCarriageways(site.Road());
        site.Sections(interval);
        site.Road().RecalcPrecniAll();
        site.Road().DrawOs(true);

        const auto marks = site.On("RURDOS_ZAKOLICBA");
        std::size_t seen = 0;
        for (const AcDbBlockReference* mark : marks) {
            const AcDbAttribute& height = *mark->attributes().at(0);
            if (height.isInvisible()) continue;
            ++seen;
            const AcGeBoundBlock2d box = height.geometricExtents()->plan();
            // The list includes the mark itself, which passes because of the tolerance of 0.05.
            for (const AcDbBlockReference* other : marks)
                EXPECT_LT(box.distanceTo(mark->position().plan()),
                          box.distanceTo(other->position().plan()) + 0.05)
                    << height.textString() << " every " << interval;
        }
        // Heights may be hidden in one case only, two carriageways at 5 m, and there at least one
        // has to be. In the other three all of them must be seen.
        EXPECT_EQ(seen == marks.size(), carriageways == 1 || interval == 10);
        for (const AcDbBlockReference* section : site.On("RURDOS_OsPrProfil")) {
            for (const auto& text : section->attributes()) {
                if (text->isInvisible()) continue;
                const AcGeBoundBlock2d box = text->geometricExtents()->plan();
                const double middle = (box.minPoint().x + box.maxPoint().x) / 2;
                // With the middle of a name less than half an interval from its own section, no
                // other section is nearer to it: 2.5 m where they are 5 m apart.
                EXPECT_LT(std::abs(middle - section->position().x), interval / 2.0) << text->textString();
            }
        }
    }
}

// A section's name that the block writes beside a surveyed bank goes further out.
TEST(RoomForTexts, ATextMakesRoomForALessImportantOneThatHasNoOtherPlace) {
    // The corners of a text 5 wide and 1 high, counterclockwise from the lower left.
    const auto text = [](double x, double y) {
        return TextCorners{AcGePoint2d{x, y}, {x + 5, y}, {x + 5, y + 1}, {x, y + 1}};
    };
    // Both places of the height lie on the name's first place, from 1 to 6 and from 1.5 to 6.5
    // against 0 to 5. So the name has to take its second place, 9 further up, although it comes
    // first in the list.
    const MovableTexts name{{text(0, 0)}, {{0, 0}, {0, 9}}}, height{{text(1, 0)}, {{0, 0}, {0.5, 0}}};
    const auto ways = FindRoom({name, height}, {});
    ASSERT_TRUE(ways[0] && ways[1]);
    EXPECT_EQ(ways[0]->y, 9);
    // Given no other place to go to, this text stays, and the less important height gets no way at
    // all.
    const MovableTexts fixed{{text(0, 0)}};
    EXPECT_FALSE(FindRoom({fixed, height}, {})[1]);
    // As a curve's card that has found no free place.
    const MovableTexts onAnother{{text(4, 0)}}, beside{{text(7, 0)}, {{0, 0}, {0, 9}}};
    // The second text reaches from 4 to 9 and lies on the first in any case. The third, from 7 to
    // 12, must respect it nevertheless and goes up.
    EXPECT_EQ(FindRoom({fixed, onAnother, beside}, {})[2]->y, 9) << "it isn't written over either";
}

TEST(Plan, GivesItsRoomBackWhenItIsErased) {
    DrawnRoad site;
    site.LayStraightRoad();
    auto& path = *site.RootFolder().AddObject(std::make_unique<c_RuRdRoadObject>(&site.RootFolder(), "Path"));
    LayAxis(path.GetOs(), {{0, 2}, {200, 2}});
    LayGradeLine(path.GetNiveleta(), {{0, 102}, {200, 102}});
    path.GetPrProfilDefSeznam().SetInterval(5);
    // Compares words and not places, and as a multiset, since many sections carry the same height.
    const auto texts = [&] {
        std::multiset<std::string> found;
        for (const SeenText& text : SeenTexts(site)) found.insert(text.text);
        return found;
    };
    site.Road().RecalcPrecniAll(true);
    site.Road().DrawOs(true);
    // Clears the path away, so that the first list holds the texts of the road alone.
    path.EraseDrawing();
    const auto alone = texts();
    path.DrawOs(false);
    EXPECT_TRUE(site.HasPrinted("Labels that have found no room in the plan"));
    // The path, 2 m beside the axis, has crowded out some texts. Erasing it has to bring back
    // exactly those, without the road being drawn again by the test.
    EXPECT_NE(texts(), alone);
    path.EraseDrawing();
    EXPECT_EQ(texts(), alone);
}

TEST(Plan, HasNoTextTooSmallToReadOnPaper) {
    for (const double scale : {250, 500, 1000}) {
        DrawnRoad site;
        site.LayStraightRoad();
        site.Settings().SetDouble(Setting::PlanScale, scale);
        GetZeminApp()->GetDefaultPovrsina()->GetSettings().blockFile = MakePathInModuleDir("STTOCKA.dwg");
        // Ground labels are switched on so that their texts are measured as well.
        for (const Setting ground : {Setting::DrawSectionTerrainLabels, Setting::DrawProfileTerrainLabels})
            site.Settings().SetInt(ground, 1);
        site.Road().RecalcPrecniAll(true);
        site.Road().DrawOs(true);
        // Proves that the labels of the ground are there, as the loop below can't miss what wasn't
        // drawn.
        for (const char* layer : {"RURDOS_OS_PR_ZEMIN", "RURDOS_OS_VP_ZEMIN"})
            EXPECT_FALSE(site.On(layer).empty());
        for (const SeenText& text : SeenTexts(site))
            EXPECT_GT(text.up.length(), 1.4 * scale / 1000) << text.text << " at 1:" << scale;
    }
}

TEST(Plan, StaysAsItIsWhenOnePartIsDrawnAgainAlsoInALaterSitting) {
    DrawnRoad site;
    LayWindingRoad(site, 0);
    // Rounds the corners to millimetres and sorts them, so that neither tiny differences nor the
    // order of drawing count.
    const auto places = [&] {
        std::vector<std::tuple<std::string, long, long>> found;
        for (const SeenText& text : SeenTexts(site))
            found.emplace_back(text.text, std::lround(text.corner.x * 1000),
                               std::lround(text.corner.y * 1000));
        std::ranges::sort(found);
        return found;
    };
    const auto whole = places();
    // Draws the sections' labels alone. They have to find the same room as in the whole plan,
    // although the other labels are already there this time.
    site.Road().DrawOsPrecni();
    EXPECT_EQ(places(), whole);
    // After reopening, the places of the labels that aren't drawn again can only come from the
    // drawing.
    site.ReopenDrawing();
    site.Road().DrawOsPrecni();
    site.Road().DrawPrecniOpisi("RURDOS_ZAKOLICBA");
    EXPECT_EQ(places(), whole);
}

TEST(Plan, ShowsAHiddenTextAgainWhenThereIsRoom) {
    DrawnRoad site;
    site.LayStraightRoad();
    // Four more sections within 40 cm, right beside the one at 40, leave no room for all their
    // heights.
    for (const double stac : {40.1, 40.2, 40.3, 40.4})
        site.Road().GetPrProfilDefSeznam().AddNamedAtStac("P", stac);
    site.Road().DrawOs(false);
    const std::size_t marks = site.On("RURDOS_ZAKOLICBA").size();
    // Counts the marks whose height is seen; the height is the first text of the block.
    const auto countHeights = [&] {
        return std::ranges::count_if(site.On("RURDOS_ZAKOLICBA"), [](const AcDbBlockReference* mark) {
            return !mark->attributes().at(0)->isInvisible();
        });
    };
    EXPECT_LT(countHeights(), marks);
    // Erases the marks of the four added sections, three to each, which makes 12.
    for (const AcDbBlockReference* mark : site.On("RURDOS_ZAKOLICBA"))
        if (const double x = mark->position().x; x > 40.05 && x < 40.45)
            Opened<AcDbEntity>(mark->objectId(), OpenMode::Write)->erase();
    site.Road().DrawOsPrecni();
    // Drawing the section labels alone doesn't bring the erased marks back, but it must show all
    // the heights that they had kept hidden.
    EXPECT_EQ(countHeights(), marks - 12);
}

TEST(Plan, KeepsATextInItsPlaceWhenItTurnsItOver) {
    // The axis of 50 m has its first section at the origin, so turning the road round is a half
    // turn about that point.
    const auto boxOfFirstName = [](double heading) {
        DrawnRoad site;
        site.Axis({{0, 0}, {heading * 50, 0}});
        site.Sections(100);
        site.Road().DrawOsPrecni();
        return site.On("RURDOS_OsPrProfil").at(0)->attributes().at(0)->geometricExtents()->plan();
    };
    const AcGeBoundBlock2d east = boxOfFirstName(1), west = boxOfFirstName(-1);
    // A half turn maps the left edge of one box to the right edge of the other with its sign
    // changed. The name is turned over to stay readable and may shift by no more than 0.8 in doing
    // so.
    EXPECT_NEAR(east.minPoint().x, -west.maxPoint().x, 0.8);
    EXPECT_NEAR(east.minPoint().y, -west.maxPoint().y, 0.8);
}

TEST(Plan, ShowsEitherTheAsphaltsEdgesOrTheBody) {
    DrawnRoad site;
    site.LayStraightRoad();
    site.Settings().SetInt(Setting::LaneCount, 3);
    site.Settings().SetDouble(Setting::ExtraWidthLeft, 0.5);
    site.Road().DrawOs(false);
    // Three lanes of 3.5 m put an edge at 10.5 / 2 = 5.25 m on either side. The extra 0.5 m
    // belongs to the left alone, which makes 5.75 there, with y positive to the left.
    EXPECT_NEAR(site.On<AcDbPolyline>("ASFALTROB_LEVO").at(0)->pointAt(0).y, 5.75, 1e-9);
    EXPECT_NEAR(site.On<AcDbPolyline>("ASFALTRAZ_DESNO").at(0)->pointAt(0).y, -5.25, 1e-9);

    site.Road().RecalcPrecniAll(true);
    site.Road().DrawOs(true);
    // Drawing with the body has to remove the edges that the previous drawing put there.
    EXPECT_TRUE(site.On<AcDbPolyline>("ASFALTROB_LEVO").empty());
    const c_RuMnPrElemTip& slope = *site.Road().GetPrElemTipMap().FindByName("BREZINA_NASIP_LEVO");
    const auto toe = site.On<AcDbPolyline>("TRUP3D_" + slope.layer);
    ASSERT_EQ(toe.size(), 1u);
    // Offsets in a section are positive to the right and y in the plan is positive to the left,
    // hence the minus.
    EXPECT_NEAR(toe[0]->pointAt(0).y, -site.Points(0, slope.name).at(1).x, 1e-9);
    EXPECT_TRUE(site.On<AcDbLine>("RURDOS_TRUPSRAF_" + slope.name).empty());
}

TEST(Plan, HasTheEdgesOfTwoCarriagewaysWhereTheirSectionsHaveThem) {
    using enum ParameterFolder;
    DrawnRoad site;
    site.LayStraightRoad();
    site.Settings().SetInt(Setting::DualCarriageway, 1);
    site.Settings().SetDouble(Setting::ExtraWidthRight, 0.5);
    site.SetConstant({Motorway, Median, MedianLeft}, Parameter::MedianWidthLeft, 2.0);
    site.SetConstant({Motorway, Median, MedianRight}, Parameter::MedianWidthRight, 3.0);

    // Gives the offsets as a section counts them, positive to the right, rounded to millimetres so
    // that the set can be compared exactly.
    const auto offsets = [&](const std::string& layer) {
        std::set<double> places;
        for (const AcDbPolyline* line : site.On<AcDbPolyline>(layer))
            places.insert(std::round(-1000 * line->pointAt(0).y) / 1000);
        return places;
    };
    site.Road().DrawOs(false);
    // Each carriageway is 7 m wide outside its part of the median. The extra width on the right
    // goes to the outer edge of both, to -(2 + 7 + 0.5) = -9.5 and to 3 + 7 + 0.5 = 10.5.
    EXPECT_EQ(offsets("ASFALTROB_LEVO"), std::set({-9.5, -2.0}));
    EXPECT_EQ(offsets("ASFALTROB_DESNO"), std::set({3.0, 10.5}));

    site.Settings().SetDouble(Setting::ExtraWidthRight, 0);  // it has no line in the body
    MarkBothCarriageways(site.Road());
    site.Road().RecalcPrecniAll();
    site.Road().DrawOs(true);
    EXPECT_EQ(offsets("TRUP3D_AC_LEVO_ASFALT"), std::set({-9.0, -2.0}));
    EXPECT_EQ(offsets("TRUP3D_AC_DESNO_ASFALT"), std::set({3.0, 10.0}));
}

TEST(SlopeHatching, RunsDownhillFromTheUpperEdgeInTurnLongAndShort) {
    // With the ground at 100, a road at 104 lies on a bank and one at 96 in a cut. The upper edge
    // is next to the road in the first case and away from it in the second.
    for (const auto& [height, type] : {std::pair(104, "BREZINA_NASIP_DESNO"), {96, "BREZINA_VKOP_DESNO"}}) {
        DrawnRoad site;
        site.Ground({-50, -50}, {250, 50}, [](double, double) { return 100; });
        site.Axis({{0, 0}, {200, 0}});
        site.GradeLine({{0, double(height)}, {200, double(height)}});
        site.Sections(20);
        site.Settings().SetInt(Setting::DrawSlopeHatching, 1);
        site.Road().RecalcPrecniAll();
        site.Road().DrawOs(true);

        const AcGePoint2dArray slope = site.Points(0, type);
        // Sorts the two ends of the slope by height, so that the same expectations serve bank and
        // cut.
        const auto [bottom, top] = std::ranges::minmax({slope.at(0), slope.at(1)}, {}, &AcGePoint2d::y);
        const std::string layer = std::string("RURDOS_TRUPSRAF_") + type;
        const auto strokes = site.On<AcDbLine>(layer);
        ASSERT_EQ(strokes.size(), 100u) << type;
        // Strokes stand every 2 m from 0 to 198. Even ones reach over two thirds of the slope's
        // width and odd ones over one third, both from the upper edge.
        for (int i = 0; i < 100; ++i) {
            EXPECT_NEAR(strokes[i]->startPoint().x, 2 * i, 1e-6);
            EXPECT_NEAR(strokes[i]->startPoint().y, -top.x, 1e-6);
            EXPECT_NEAR(strokes[i]->endPoint().y, -top.x - (bottom.x - top.x) * (i % 2 ? 1 : 2) / 3, 1e-6);
        }

        // No strokes can be laid out at a spacing of zero, a negative one or NAN. Drawing has to
        // end without any, and those from before have to go.
        for (const double step : {0.0, -2.0, double(NAN)}) {
            site.Settings().SetDouble(Setting::BodyHatchSpacing, step);
            site.Road().DrawOs(true);
            EXPECT_TRUE(site.On<AcDbLine>(layer).empty());
        }
    }
}

TEST(SlopeHatching, DoesNotReachAcrossToTheOtherLegOfAHairpin) {
    DrawnRoad site;
    // The step in the ground puts the road on a bank up to x = 120 and into a cut beyond.
    site.Ground(
        {-50, -50}, {300, 150}, [](double x, double) { return x > 120 ? 106 : 98; }, 10);
    // The two legs run 80 m apart and face each other with their left sides, on which the strokes
    // are counted.
    site.Axis({{0, 0}, {200, 0}, {200, 80}, {0, 80}}, 35);
    site.GradeLine({{0, 102}, {site.Road().GetOsEndStac(), 102}});
    site.Sections(20);
    site.Settings().SetInt(Setting::DrawSlopeHatching, 1);
    site.Road().RecalcPrecniAll();
    site.Road().DrawOs(true);
    const auto strokes = site.On<AcDbLine>("RURDOS_TRUPSRAF_BREZINA_NASIP_LEVO");
    EXPECT_GT(strokes.size(), 90u);
    // A stroke that ended on the opposite leg would be far longer than 10 m.
    for (const AcDbLine* stroke : strokes)
        EXPECT_LT(stroke->startPoint().plan().distanceTo(stroke->endPoint().plan()), 10);
}

TEST(StakeOut, ShowsTheHeightsOfTheRoadAsItIsNow) {
    DrawnRoad site;
    site.Axis({{0, 0}, {60, 0}});
    site.GradeLine({{0, 102}, {40, 102}});
    site.Sections(20);
    // Calculates the sections with the road at 102. The grade line is replaced afterwards, so the
    // heights expected below can't come from this result.
    site.Road().RecalcPrecniAll();
    site.Road().GetNiveleta().DeleteAll();
    site.GradeLine({{0, 105}, {40, 107}});
    EXPECT_TRUE(site.On("RURDOS_ZAKOLICBA").empty());
    site.Road().DrawOs(false);

    // The last section lies beyond the grade line.
    const auto marks = site.On("RURDOS_ZAKOLICBA");
    const Texts heights = site.Values("RURDOS_ZAKOLICBA", "VISINA");
    Texts onAxis;
    // Picks the marks on the axis itself, leaving out those to either side.
    for (std::size_t i = 0; i < marks.size(); ++i)
        if (std::abs(marks[i]->position().y) < 1e-9) onAxis.push_back(heights[i]);
    // At 20 m, halfway from 105 to 107, the height is 106. The section at 60 has no height to show
    // and gets no mark, but its label is drawn, which makes four.
    EXPECT_EQ(onAxis, Texts({"105.00", "106.00", "107.00"}));
    EXPECT_EQ(site.On("RURDOS_OsPrProfil").size(), 4u);
}

TEST(StakeOut, ComesBackWithAnAxisOfWhichNothingWasLeft) {
    DrawnRoad site;
    site.LayStraightRoad();
    site.Road().DrawOs(false);
    const std::size_t marks = site.On("RURDOS_ZAKOLICBA").size();
    ASSERT_GT(marks, 0u);
    site.Road().GetOs().BeginUpdate();
    site.Road().GetOs().DeleteAll();
    site.Road().GetOs().EndUpdate();
    // The edit only notes what has to be drawn. This call does it, and returns false when nothing
    // is waiting.
    site.Road().DrawWhatWaits();
    EXPECT_TRUE(site.On("RURDOS_ZAKOLICBA").empty());
    EXPECT_FALSE(site.Road().DrawWhatWaits());
    site.Axis({{0, 0}, {200, 0}});
    site.Road().DrawWhatWaits();
    // The marks come back with the new axis although they had all been gone from the drawing in
    // between.
    EXPECT_EQ(site.On("RURDOS_ZAKOLICBA").size(), marks);
}

TEST(StakeOut, ListsTheNumberedPointsInEveryTable) {
    DrawnRoad site;
    site.LayStraightRoad();
    c_FlagList& marked = *site.Road().ChangeFlagList(MarkedPoints::ForStakeOut);
    marked.clear();
    // Marks the same point on the slopes of cut and bank. Here a section has only the bank, so
    // each gives one point.
    for (const char* type : {"BREZINA_VKOP_LEVO", "BREZINA_NASIP_LEVO"})
        marked.SetFlag(site.Road().GetPrElemTipMap().FindByName(type)->id.number, 2, true);
    site.Settings().SetInt(Setting::FirstStakeOutNumber, 5);
    for (int i = 0; i < 2; ++i) site.Road().GetVisSitTables().push_back(std::make_unique<c_Table>());
    site.Road().DrawOs(false);
    // Drawn twice, so that doubled tables or points would show in the counts.
    site.Road().DrawOs(false);

    // Numbers start at 5, with one point in each section, so the second section has 6.
    EXPECT_EQ(site.Values("RURDOS_ZAKOLICBA", "OZNAKA").at(1), "6");
    const double toe = -site.Points(20, "BREZINA_NASIP_LEVO").at(1).x;
    const auto tables = site.On<AcDbTable>("RURDOS_ZAKOLICBA");
    ASSERT_EQ(tables.size(), 2u);
    for (const AcDbTable* table : tables) {
        // Two rows of headings and one for each of the 11 sections. Row 3 is therefore the second
        // section, at station 20.
        EXPECT_EQ(table->numRows(), 2 + 11);
        EXPECT_EQ(table->textString(3, 0), "6");
        EXPECT_EQ(table->textString(3, 1), "20.00");
        // The table writes two decimals, so the comparison allows for half a unit of the second.
        EXPECT_NEAR(std::stod(table->textString(3, 2)), toe, 0.005);
        EXPECT_EQ(table->textString(3, 3), site.Values("RURDOS_ZAKOLICBA", "VISINA").at(1));
    }

    // An edit moves the last sections up; the points follow when its command has ended.
    const std::string before = tables[0]->textString(5, 2);
    // Row 5 belongs to the section at 60. Raising the grade line moves the foot of its bank
    // outwards, which changes the value in column 2.
    site.Road().CreateVertLom(nullptr, 50, 105, 0);
    EXPECT_EQ(site.On<AcDbTable>("RURDOS_ZAKOLICBA").at(0)->textString(5, 2), before);
    EXPECT_TRUE(site.Road().DrawWhatWaits());
    EXPECT_NE(site.On<AcDbTable>("RURDOS_ZAKOLICBA").at(0)->textString(5, 2), before);
    EXPECT_FALSE(site.Road().DrawWhatWaits());

    // Their texts are 1.65 mm high on paper.
    EXPECT_NEAR(site.On<AcDbTable>("RURDOS_ZAKOLICBA").at(0)->textHeight(3, 1), 1.65, 1e-9);
    // Twice the scale number doubles the height in the drawing, 1.65 * 2 = 3.3, which keeps the
    // size on paper.
    site.Settings().SetDouble(Setting::PlanScale, 2000);
    site.Road().DrawOs(false);
    EXPECT_NEAR(site.On<AcDbTable>("RURDOS_ZAKOLICBA").at(0)->textHeight(3, 1), 3.3, 1e-9);

    site.Settings().SetInt(Setting::DrawStakeOutMarks, 0);
    site.Road().DrawOs(false);
    EXPECT_TRUE(site.On<AcDbEntity>("RURDOS_ZAKOLICBA").empty());
}

TEST(StakeOut, TableOfAnEarlierSittingIsFoundInTheDrawing) {
    DrawnRoad site;
    site.LayStraightRoad();
    site.Road().GetVisSitTables().emplace_back(std::make_unique<c_Table>())->x = 300;
    site.Road().DrawOs(false);
    const std::vector<std::string> numbers = site.Values("RURDOS_ZAKOLICBA", "OZNAKA");
    ASSERT_FALSE(numbers.empty());

    site.ReopenDrawing();
    // The road has forgotten its table, but the entity is still in the drawing. Drawing has to
    // take it from there, position included.
    site.Road().GetVisSitTables().clear();  // as in a road that was just read
    site.Road().DrawOs(false);
    EXPECT_EQ(site.Values("RURDOS_ZAKOLICBA", "OZNAKA"), numbers);
    EXPECT_EQ(site.Only<AcDbTable>().position(), AcGePoint3d(300, 0, 0));

    // Both have to go, the road's list and the entity, because a table left in the drawing would
    // be found again.
    site.Road().GetVisSitTables().clear();
    EXPECT_TRUE(site.Road().RemoveVisSitTabela(site.Only<AcDbTable>().objectId()));
    site.Road().DrawOs(false);
    EXPECT_TRUE(site.All<AcDbTable>().empty());
}

TEST(Plan, ShowsTheSectionsGroundWhereThatIsSwitchedOnOrWasDrawn) {
    DrawnRoad site;
    site.LayStraightRoad();
    site.Road().RecalcPrecniAll();
    // Draws the section labels anew and counts the ground lines, of which a road with 11 sections
    // has 11.
    const auto drawn = [&] {
        site.Road().DrawOsPrecni();
        return site.On<AcDb3dPolyline>("RURDOS_OS_PR_ZEMIN").size();
    };
    EXPECT_EQ(drawn(), 0u);
    site.Settings().SetInt(Setting::DrawSectionTerrainLabels, 1);
    EXPECT_EQ(drawn(), 11u);
    site.Settings().SetInt(Setting::DrawSectionTerrainLabels, 0);
    // Ground lines that are in the plan are kept up even with the setting off, so they have to be
    // erased explicitly before the count can be 0.
    site.Road().DrawPrecniZemin(true);
    EXPECT_EQ(drawn(), 0u);
    // Drawn once on request, they are then renewed with the sections although the setting is still
    // off.
    site.Road().DrawPrecniZemin(false);
    EXPECT_EQ(drawn(), 11u);
}

TEST(ResultantSlopeLabels, PointDownhillReadFromBelowAndHaveTheColourOfTheirClass) {
    // The limits themselves belong to the middle class: 2.5 and 10 have its colour, 2.49 and 10.01
    // don't. Directions beyond upright are turned by 180 degrees and use the block that points
    // left, so 100 becomes -80 and 90 becomes -90. Twenty full turns less 30 degrees count as -30.
    const struct {
        double percent, degrees;
        int colour;
        bool pointsRight;
        double shownDegrees;
    } cases[] = {{2.49, 80, 150, true, 80},
                 {2.5, 100, 90, false, -80},
                 {10, 90, 90, false, -90},
                 {10.01, 7200 - 30, 10, true, -30}};
    DrawnRoad site;
    site.LayStraightRoad();
    c_RuRdRezultirajociNaklonSeznam& slopes = site.Road().GetRezultirajociNakloni();
    for (const auto& one : cases) slopes.push_back({5, 2, one.percent, 0, one.degrees * Pi / 180});
    // An entry with an infinite value gets no arrow, which is why the number of arrows equals that
    // of the cases.
    slopes.push_back({5, 2, 3, INFINITY, 0});
    site.Road().DrawRezultirajociNakloni();

    const auto arrows = site.On("RURDOS_REZULTIRAJOCI");
    ASSERT_EQ(arrows.size(), std::size(cases));
    for (std::size_t i = 0; i < arrows.size(); ++i) {
        EXPECT_EQ(arrows[i]->colour(), cases[i].colour);
        EXPECT_EQ(Opened<AcDbBlockTableRecord>(arrows[i]->blockTableRecord())->name(),
                  cases[i].pointsRight ? "RezNaklonCenterDesno" : "RezNaklonCenterLevo");
        // Compares modulo a full turn, as the same direction may be stored as -80 or as 280
        // degrees.
        EXPECT_NEAR(std::remainder(arrows[i]->rotation() * 180 / Pi - cases[i].shownDegrees, 360), 0, 1e-9);
    }
    EXPECT_EQ(site.Values("RURDOS_REZULTIRAJOCI", "NAKLON").at(1), "2.50%");
}

TEST(RoadInSpace, FollowsTheGradeLineAsItIsNow) {
    DrawnRoad site;
    site.LayStraightRoad();
    site.Road().RecalcPrecniAll();
    // Replaced after the sections were calculated, so drawing has to bring them up to date by
    // itself.
    site.Road().GetNiveleta().DeleteAll();
    site.GradeLine({{0, 104}, {200, 106}});
    site.Road().DrawOs3D();

    const auto& axis = site.On<AcDb3dPolyline>("RUVI_OS3D").at(0)->vertices();
    // One vertex for every metre from 0 to 200. At 50 m the height is 104 + 2 * 50 / 200 = 104.5.
    ASSERT_EQ(axis.size(), 201u);
    EXPECT_NEAR(axis[50].position.z, 104.5, 1e-9);
    // The last vertex lies a hundredth of a millimetre before the end of the axis.
    EXPECT_NEAR(axis.back().position.x, 199.99999, 1e-9);

    const c_RuMnPrElemTip& slope = *site.Road().GetPrElemTipMap().FindByName("BREZINA_NASIP_DESNO");
    const auto sections = site.On<AcDb3dPolyline>(slope.layer);
    ASSERT_EQ(sections.size(), 11u);
    // The sixth section, at station 100. Its foot lies to the right of an axis that runs east, so
    // y is negative.
    const AcGePoint3d toe = sections[5]->vertices().at(1).position;
    EXPECT_NEAR(toe.x, 100, 1e-9);
    EXPECT_LT(toe.y, -10);
    // Drawn again before the line along the feet is counted, so that a doubled one would be found.
    site.Road().DrawOs3D();
    const auto toes = site.On<AcDb3dPolyline>("TRUP3D2_" + slope.layer);
    ASSERT_EQ(toes.size(), 1u);
    // The line along the road has to pass through the foot of that section, so sections and long
    // lines agree in the plan.
    EXPECT_TRUE(std::ranges::any_of(toes[0]->vertices(), [&](const PolylineVertex& vertex) {
        return vertex.position.plan().distanceTo(toe.plan()) < 1e-9;
    }));
}

}  // namespace
