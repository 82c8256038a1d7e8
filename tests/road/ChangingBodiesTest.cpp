/*
 * Lays a curved road, draws named bodies into its cross sections and checks which of them are told
 * as no longer fitting the road, the ground or each other, and from which section to which. Drawn
 * corners refer to points of the road's elements, so a body moves or changes its shape as the road
 * is recalculated. Sections are compared with each other (FindSectionProblems), with the one from
 * which bodies were copied (BodiesAlongRoad), or with earlier calculations (GetBodiesInTime). The
 * road therefore has to be recalculated between an edit and a comparison, and the last kind also
 * needs a calculation before the edit.
 */
#include "road/drawing/DrawnSections.h"
#include "road/lanes/AdditionalLane.h"
#include "road/sections/BodiesInTime.h"
#include "road/sections/BoundLines.h"
#include "road/sections/ChangingBodies.h"
#include "road/sections/RoadDefinition.h"
#include "tests/TestRoad.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/ElementPoints.h"

namespace {

// The carriageway falls to the left on the straights, and to the right in the bend.
struct ChangingBodies : TestRoad, testing::Test {
    // A cross fall of -4 % puts the right edge 3.5 * 0.04 = 0.14 m under the crown in the bend,
    // where it lies 0.0875 m over it on the straights. So whatever hangs on the edge sinks by
    // 0.2275 m against what hangs on the crown or the axis. The expected ranges and texts below
    // follow from these numbers.
    ChangingBodies() {
        LayCurvedRoad();
        Road().SetPrecniSklonKrivine(&Curve(1), TypedCrossFall(-4));
        Road().RecalcPrecniAll();
    }

    // Gets the type if the name is known and adds it otherwise, so the same call serves for the
    // road's own elements, such as ASFALT, and for drawn bodies. Drawing a name twice gives two
    // bodies of one type.
    c_RuMnPrElemTipId TypeOf(const char* name) const {
        return Road().GetPrElemTipMap().GetOrAddType(name, name, 1);
    }

    // A step from a point of the road or from the corner before, or straight down to a height.
    struct Corner {
        // With a height given, only the direction of this vector counts, and its length is
        // ignored. Otherwise it is the whole step.
        AcGeVector2d way;
        // Left empty, the step starts at the corner before. The first corner of a body has none
        // before it and has to give a base.
        std::optional<c_RuMnPrPointReference> base{};
        std::optional<double> height{};
    };
    // A closed body in all sections, or in one.
    void Draw(const char* name, const std::vector<Corner>& corners, std::optional<double> stac = {}) const {
        c_RuMnPrElement body(TypeOf(name));
        for (const Corner& corner : corners) {
            auto point =
                std::make_unique<c_RuMnPrElemPointVector>(corner.base.value_or(body.GetLastPointReference()));
            point->SetDirection(corner.way);
            corner.height ? point->SetAbsoluteY(*corner.height) : point->SetLength(corner.way.length());
            body.AddPoint(std::move(point));
        }
        // The outline is closed by a reference to the first corner, not by a repeated step, so it
        // closes in each section wherever that corner comes to lie.
        body.AddPoint(std::make_unique<c_RuMnPrElemPointVector>(body.GetFirstPointReference()));
        // Each section gets its own clone. A given station is compared exactly, so it has to be
        // that of an existing section, or nothing is drawn.
        for (c_RuMnPrProfilDef& section : Road().GetPrProfilDefSeznam().Items())
            if (!stac || section.GetPosition().GetStac() == *stac)
                section.GetProfil().AddElement(body.Clone());
    }

    // A line in all sections. Its corners lie so far to the right of the axis, and so high over the ground.
    void DrawOnGround(const char* name, const std::vector<AcGePoint2d>& corners) {
        c_RuMnPrElement line(TypeOf(name));
        for (const AcGePoint2d& corner : corners) {
            // The corner is sought upright from the axis' side distance on the ground line, so its
            // height doesn't depend on the grade line. That is what sets these lines apart from
            // those of Draw().
            auto point = std::make_unique<c_RuMnPrElemPointIntersect>(
                c_RuMnPrPointReference{TypeOf("OS1"), 1}, corner.x, 0, TypeOf("ZEMIN"),
                HitSearch::FirstListed, HitReach::Upright);
            point->over = corner.y;
            line.AddPoint(std::move(point));
        }
        for (c_RuMnPrProfilDef& section : Road().GetPrProfilDefSeznam().Items())
            section.GetProfil().AddElement(line.Clone());
        Road().MarkChanged();
    }

    // Compares the sections of one calculation with each other. It knows nothing of earlier
    // calculations, so an unchanged fault is found again with each call, and a fault that is alike
    // in all sections isn't found.
    std::vector<SectionProblemRange> Found() const {
        Road().RecalcPrecniAll();
        return FindSectionProblems(Road());
    }

    using Ranges = std::vector<SectionProblemRange>;
    // Compares with what earlier calls have seen, so the order of calls matters: the first one
    // after drawing sets what later ones are measured against, and a change that was told once
    // isn't told by the next call.
    Ranges ChangesInTime() const {
        Road().RecalcPrecniAll();
        return Road().GetBodiesInTime().FindChanges(Road());
    }

    // These are initialised before the constructor's body lays the road, so they may name points
    // but not look them up. A reference holds a type and a point's id, and is resolved in each
    // section anew.
    const c_RuMnPrPointReference m_crown{TypeOf("ASFALT"), PointId::Crown},
        m_edge{TypeOf("ASFALT"), PointId::LaneEdge.right};
    // A lane of 3.5 m that rises by 2.5 %: 3.5 * 0.025 = 0.0875.
    const double m_rise = 0.0875;  // from the crown to the edge on the straights
};

TEST_F(ChangingBodies, AreNamedWhereALayerIsAWedge) {
    // Both faces hang on the crown and on the edge with the same offsets, so the thickness stays
    // 0.3 m whatever the cross fall.
    Draw("EVEN", {{{0, -1}, m_crown}, {{0, -1}, m_edge}, {{0, -1.3}, m_edge}, {{0, -1.3}, m_crown}});
    Draw("THICKER ON PURPOSE",
         {{{0, -2}, m_crown}, {{0, -2}, m_edge}, {{0, -2.3}, m_edge}, {{0, -2.3}, m_crown}});
    // Only the section at 260 gets 0.5 m. Its faces are parallel there too, so this is a typed
    // depth and not a wedge.
    Draw("THICKER ON PURPOSE",
         {{{0, -2}, m_crown}, {{0, -2}, m_edge}, {{0, -2.5}, m_edge}, {{0, -2.5}, m_crown}}, 260);
    // The underside is held at the absolute height 99 while the top goes with the road. Its
    // thickness differs from section to section, as a fill's does, and mustn't be told.
    Draw("FILL", {{{0, -1}, m_crown}, {{0, -1}, m_edge}, {{0, -1}, {}, 99}, {{0, -1}, m_crown, 99}});
    EXPECT_EQ(Found(), std::vector<SectionProblemRange>());

    // The last corner hangs on the one before and not on the crown. On the straights the step of
    // -m_rise makes the underside parallel to the top. In the bend the edge is 0.14 m under the
    // crown, and the thickness at the crown becomes 0.3 + 0.14 + 0.0875 = 0.5275 m.
    Draw("WEDGE", {{{0, -2}, m_crown}, {{0, -2}, m_edge}, {{0, -0.3}}, {{-3.5, -m_rise}}});
    EXPECT_EQ(Found(), (std::vector<SectionProblemRange>{{SectionProblem::OtherThickness, 200, 360, "WEDGE",
                                                          "0.527 m in place of 0.300 m"}}));
}

TEST_F(ChangingBodies, AreNamedWhereAFootingStaysBehindItsWall) {
    // The wall's foot is 1 m under the edge and 5.5 to 5.9 m from the crown.
    Draw("WALL", {{{2, -1}, m_edge}, {{0.4, 0}}, {{0, 2}}, {{-0.4, 0}}});
    // Its top hangs on the crown, 5.2 to 6.2 m from it, and meets the wall's foot only where the
    // edge is m_rise higher than the crown. In the bend the wall sinks by 0.2275 m and the footing
    // doesn't.
    Draw("FOOTING", {{{5.2, m_rise - 1}, m_crown}, {{1, 0}}, {{0, -0.4}}, {{-1, 0}}});
    EXPECT_EQ(
        Found(),
        (std::vector<SectionProblemRange>{{SectionProblem::LeavesNeighbour, 200, 360, "WALL", "FOOTING"}}));
}

// Its two ends lie under the asphalt there too, but not what is between them.
TEST_F(ChangingBodies, AreNamedWhereALayerMissesTheBreakBesideABay) {
    constexpr double Asphalt = 0.15;
    const c_RuMnPrPointReference left{TypeOf("ASFALT"), PointId::SecondWideningEdge.left},
        right{TypeOf("ASFALT"), PointId::SecondWideningEdge.right};
    // The layer's top is one straight line between the two outer edges, 0.15 m under each. It fits
    // as long as the road has the same cross fall from edge to edge.
    Draw("LAYER", {{{0, -Asphalt}, left}, {{0, -Asphalt}, right}, {{0, -0.4}, right}, {{0, -0.4}, left}});
    EXPECT_EQ(Found(), std::vector<SectionProblemRange>());

    LaneParameters bay{3, 12, 30, 12};
    // With a cross fall of its own the bay makes a break in the asphalt's underside where it joins
    // the lane. The layer's outer corners follow the new edge, but its straight top passes by the
    // break.
    bay.hasCrossFall = true;
    bay.crossFall = -4;
    Road().AddDodatniPas(Side::Right).SetParameters({&Road().GetOs(), 65, true}, bay);
    EXPECT_EQ(Found(), (std::vector<SectionProblemRange>{
                           {SectionProblem::LeavesNeighbour, 80, 100, "LAYER", "Asphalt underside 3"}}));
}

// The footing fits the wall in the bend alone, where both were drawn.
TEST_F(ChangingBodies, AreNamedWhereTheyPartThoughTheyWereCopiedTogether) {
    Draw("WALL", {{{2, -1}, m_edge}, {{0.4, 0}}, {{0, 2}}, {{-0.4, 0}}});
    // In the bend the wall's foot is 0.14 + 1 = 1.14 m under the crown, just where this puts the
    // footing's top. On the straights it is only 0.9125 m under it.
    Draw("FOOTING", {{{5.2, -1.14}, m_crown}, {{1, 0}}, {{0, -0.4}}, {{-1, 0}}});
    // The sections don't contradict each other enough to be told without knowing where the bodies
    // were drawn. Only the comparison with the section at 260 shows it.
    EXPECT_EQ(Found(), std::vector<SectionProblemRange>());

    BodiesAlongRoad copied(&SectionAt(260), {TypeOf("WALL"), TypeOf("FOOTING")});
    for (const c_RuMnPrProfilDef& section : Road().GetPrProfilDefSeznam().Items()) copied.Add(section);
    // The sections at 200 and 360 belong to these ranges, and also to the one of the footing that
    // was fitted to the straights. They fit neither drawing.
    EXPECT_EQ(copied.FindChanges(), (std::vector<SectionProblemRange>{
                                        {SectionProblem::LeavesNeighbour, 0, 200, "WALL", "FOOTING"},
                                        {SectionProblem::LeavesNeighbour, 360, 540, "WALL", "FOOTING"}}));
}

// The trench goes with the ground, and the pipe that was laid into it with the grade line. That has risen by
// more than the trench's depth of 1.5 m from 0+202.5 on.
TEST_F(ChangingBodies, AreNamedWhereAPipeLeavesItsTrenchThatIsOpenAtTheTop) {
    const c_RuMnPrPointReference axis{TypeOf("OS1"), 1};
    c_RuMnPrElement trench(TypeOf("TRENCH"));
    const auto addOnGround = [&](double aside) {
        trench.AddPoint(std::make_unique<c_RuMnPrElemPointIntersect>(
            axis, aside, 0, TypeOf("ZEMIN"), HitSearch::FirstListed, HitReach::Upright));
    };
    // Each step refers to the last corner, so the calls below have to come in the order of the
    // outline.
    const auto addStep = [&](const AcGeVector2d& way) {
        auto step = std::make_unique<c_RuMnPrElemPointVector>(trench.GetLastPointReference());
        step->SetDirection(way);
        step->SetLength(way.length());
        trench.AddPoint(std::move(step));
    };
    addOnGround(20);
    addStep({0, -1.5});
    addStep({1, 0});
    // No closing point follows, unlike in Draw(). The outline runs from the ground down, across
    // and up to the ground again, and the trench has no line at its top.
    addOnGround(21);
    for (c_RuMnPrProfilDef& section : Road().GetPrProfilDefSeznam().Items())
        section.GetProfil().AddElement(trench.Clone());
    // The pipe's underside is 3.5 m under the axis and lies on the trench's bottom at station 0.
    // The road rises by 1.5 m in 202.5 m, so at 200 the underside is 1.48 m over the bottom, still
    // in the trench, and at 220 it is 1.63 m over it and out. Hence the range begins at 220.
    Draw("PIPE", {{{20.3, -3.5}, axis}, {{0.4, 0}}, {{0, 0.4}}, {{-0.4, 0}}});
    Road().RecalcPrecniAll();
    BodiesAlongRoad copied(&SectionAt(0), {TypeOf("TRENCH"), TypeOf("PIPE")});
    for (const c_RuMnPrProfilDef& section : Road().GetPrProfilDefSeznam().Items()) copied.Add(section);
    EXPECT_EQ(copied.FindChanges(), (Ranges{{SectionProblem::LeavesNeighbour, 220, 540, "TRENCH", "PIPE"}}));
}

// Soft ground is exchanged in two depths. The road rises, and only one of them stays in the ground. The
// footing and its drain both go with the road, and the drain's top is longer in the ground.
TEST_F(ChangingBodies, AreNamedWhereOneOfTwoBesideEachOtherLeavesTheGround) {
    const c_RuMnPrPointReference axis{TypeOf("OS1"), 1};
    Draw("SHALLOW", {{{8, -2.1}, axis}, {{3, 0}}, {{0, -0.5}}, {{-3, 0}}});
    // The absolute height replaces the step's length here: the top stays at 99.9, 0.1 m under the
    // ground at 100. SHALLOW has the same top at station 0, but it rises with the axis, by about
    // 0.15 m up to station 20, and then it is over the ground.
    Draw("DEEP", {{{11, -2.1}, axis, 99.9}, {{3, 0}}, {{0, -1}}, {{-3, 0}}});
    Draw("FOOTING", {{{-8, -2.1}, axis}, {{-1, 0}}, {{0, -0.8}}, {{1, 0}}});
    // Footing and drain hang on the same axis and touch in all sections. That the ground covers
    // another part of each is no reason to name them.
    Draw("DRAIN", {{{-9, -2.4}, axis}, {{-0.5, 0}}, {{0, -0.5}}, {{0.5, 0}}});
    Road().RecalcPrecniAll();
    BodiesAlongRoad copied(&SectionAt(0),
                           {TypeOf("SHALLOW"), TypeOf("DEEP"), TypeOf("FOOTING"), TypeOf("DRAIN")});
    // Only the first three sections are compared, so the expected range ends at 40.
    for (const double stac : {0, 20, 40}) copied.Add(SectionAt(stac));
    EXPECT_EQ(copied.FindChanges(), (Ranges{{SectionProblem::LeavesNeighbour, 20, 40, "SHALLOW", "DEEP"}}));
}

// The base course ends at the slope on the side to which the road rises, and at the shoulder on the other.
TEST_F(ChangingBodies, AreNamedWhereALayerReachesAWallBeforeWhichItEndsWhereItWasDrawn) {
    // The outermost points are chosen in the section at 100, and their ids are then used in all
    // sections. The layer thus ends where these two points are, even where another point of the
    // course is the outermost one.
    const c_RuMnPrElement& course = *SectionAt(100).GetProfil().FindElementByName("TAMPON");
    const c_RuMnPrPointReference left = course.GetPointReference(course.GetLeftmostPoint()->GetId()),
                                 right = course.GetPointReference(course.GetRightmostPoint()->GetId());
    Draw("LAYER", {{{0, 0}, left}, {{0, 0}, right}, {{0, -0.3}, right}, {{0, -0.3}, left}});
    // The wall stands 2 to 2.4 m beside the right edge and reaches 3 m down, across the way of a
    // layer that goes on to the slope.
    Draw("WALL", {{{2, 0}, m_edge}, {{0.4, 0}}, {{0, -3}}, {{-0.4, 0}}});
    Road().RecalcPrecniAll();
    const auto findCopiedFrom = [&](double stac) {
        BodiesAlongRoad copied(&SectionAt(stac), {TypeOf("WALL"), TypeOf("LAYER")});
        for (const c_RuMnPrProfilDef& section : Road().GetPrProfilDefSeznam().Items()) copied.Add(section);
        return copied.FindChanges();
    };
    // At 100 the layer goes through the wall already where it was drawn, so that is taken as
    // meant, and ending before the wall in the bend is no fault either.
    EXPECT_EQ(findCopiedFrom(100), Ranges()) << "it may well end before that";
    // At 280 it ends before the wall. Copied from there, it is told in the straights, where it
    // runs into it.
    EXPECT_EQ(findCopiedFrom(280),
              (Ranges{{SectionProblem::ReachesIntoNeighbour, 0, 180, "LAYER", "WALL"},
                      {SectionProblem::ReachesIntoNeighbour, 380, 540, "LAYER", "WALL"}}));
}

// The road comes out of a cut, and the shoulder on the fill is twice as wide as the berm.
TEST_F(ChangingBodies, AreNamedWhereTheyWereCopiedFromABermAndSpanTheShoulder) {
    Road().GetNiveleta().DeleteAll();
    GradeLine({{0, 97}, {Road().GetOsEndStac(), 107}});
    // The new grade line has to be calculated before the drawing, and once more after it, as the
    // drawn bodies get their places only then.
    Road().RecalcPrecniAll();
    const c_RuMnPrPointReference from{TypeOf("BERMA_DESNO"), PointId::Start},
        to{TypeOf("BERMA_DESNO"), PointId::End};
    // Both bodies span from the start to the end of the same element and widen alike, from 0.5 to
    // 1 m. They differ in depth only, and just the deeper one is to be told.
    for (const auto& [name, depth] : {std::pair("GUTTER", 0.3), std::pair("GRAVEL", 0.1)})
        Draw(name, {{{0, 0}, from}, {{0, 0}, to}, {{0, -depth}, to}, {{0, -depth}, from}});
    Road().RecalcPrecniAll();
    BodiesAlongRoad copied(&SectionAt(40), {TypeOf("GUTTER"), TypeOf("GRAVEL")});
    for (const c_RuMnPrProfilDef& section : Road().GetPrProfilDefSeznam().Items()) copied.Add(section);
    EXPECT_EQ(copied.FindChanges(),
              (Ranges{{SectionProblem::OtherWidth, 160, 540, "GUTTER", "1.000 m in place of 0.500 m"}}));
}

// The lane's edge lies 0.09 m over the axis on the straights, and 0.14 or 0.28 m under it in the bend.
TEST_F(ChangingBodies, AreNamedWhereTheRoadHasAnotherHeightOverOrUnderThem) {
    const c_RuMnPrPointReference axis{TypeOf("OS1"), 1};
    // The duct's middle is 3.5 m from the axis, right under the lane's edge. Its top is 1.2 +
    // 0.0875 = 1.29 m under the road on the straights, and 1.2 - 0.28 = 0.92 m in the bend with -8
    // %. With -4 % it is 1.06 m, which is still accepted.
    Draw("DUCT", {{{3.3, -1.2}, axis}, {{0.4, 0}}, {{0, -0.3}}, {{-0.4, 0}}});
    // The mast reaches from 10 m over the axis to 1 m under it. It passes through the surface, so
    // it has no height over or under the road that could change.
    Draw("MAST", {{{3.3, 10}, axis}, {{0.4, 0}}, {{0, -11}}, {{-0.4, 0}}});
    Draw("ON THE ROAD", {{{0, -1.2}, m_edge}, {{0.4, 0}}, {{0, -0.3}}, {{-0.4, 0}}});
    const auto copied = [&] {
        // Found() also recalculates the road, which the comparison below needs after the cross
        // fall was changed.
        EXPECT_EQ(Found(), std::vector<SectionProblemRange>()) << "it would be told after each calculation";
        BodiesAlongRoad bodies(&SectionAt(100), {TypeOf("DUCT"), TypeOf("MAST"), TypeOf("ON THE ROAD")});
        for (const c_RuMnPrProfilDef& section : Road().GetPrProfilDefSeznam().Items()) bodies.Add(section);
        return bodies.FindChanges();
    };
    EXPECT_EQ(copied(), std::vector<SectionProblemRange>()) << "as in all bends";
    Road().SetPrecniSklonKrivine(&Curve(1), TypedCrossFall(-8));
    EXPECT_EQ(copied(), (std::vector<SectionProblemRange>{{SectionProblem::OtherHeight, 220, 340, "DUCT",
                                                           "-0.92 m in places, -1.29 m elsewhere"}}));
}

// The lane's edge lies 0.09 m over the axis where they are drawn, and up to 0.14 m under it in the bend.
TEST_F(ChangingBodies, AreNamedWhereTheyWereCopiedFromTheRoadsEdgeAndDontMeetThat) {
    const c_RuMnPrPointReference axis{TypeOf("OS1"), 1};
    // The kerb reaches from 0.2 m over the axis to 0.05 m under it, and holds the edge at +0.0875
    // m. In the bend the edge is at -0.14 m, 0.09 m under the kerb's foot.
    Draw("KERB", {{{3.5, 0.2}, axis}, {{0.2, 0}}, {{0, -0.25}}, {{-0.2, 0}}});
    Draw("KERB ON THE EDGE", {{{0, 0.1}, m_edge}, {{0.2, 0}}, {{0, -0.25}}, {{-0.2, 0}}});
    // It reaches from 0.5 m over the axis to 0.5 m under it, and so holds the edge at both
    // heights.
    Draw("HIGHER THAN THAT", {{{3.5, 0.5}, axis}, {{0.2, 0}}, {{0, -1}}, {{-0.2, 0}}});
    Road().RecalcPrecniAll();
    BodiesAlongRoad copied(&SectionAt(100),
                           {TypeOf("KERB"), TypeOf("KERB ON THE EDGE"), TypeOf("HIGHER THAN THAT")});
    for (const c_RuMnPrProfilDef& section : Road().GetPrProfilDefSeznam().Items()) copied.Add(section);
    EXPECT_EQ(copied.FindChanges(),
              (Ranges{{SectionProblem::LeavesNeighbour, 220, 340, "KERB", "Asphalt surface"}}));
}

// A copy tells of its bodies, and the road is calculated after it.
TEST_F(ChangingBodies, AreNamedOnceByACommand) {
    Draw("WEDGE", {{{0, -2}, m_crown}, {{0, -2}, m_edge}, {{0, -0.3}}, {{-3.5, -m_rise}}});
    // Only the text that the calculation has added is searched. The messages of earlier
    // calculations are still in the output and would be found again.
    const auto isNamed = [&] {
        const std::string before = Output();
        Road().RecalcPrecniAll();
        return Output().substr(before.size()).find("WEDGE isn't as thick") != std::string::npos;
    };
    EXPECT_TRUE(isNamed());
    // Noting it as told silences the message without changing the road, and forgetting that brings
    // the message back.
    Road().GetDrawnSections().NoteTold(FindSectionProblems(Road()).front());
    EXPECT_FALSE(isNamed());
    Road().GetDrawnSections().ForgetTold();
    EXPECT_TRUE(isNamed());
}

// Though they are alike in all sections.
TEST_F(ChangingBodies, AreNamedOnceWhereAnEditPartsThemOrPutsOneIntoTheOther) {
    const c_RuMnPrPointReference axis{TypeOf("OS1"), 1};
    const auto drawWall = [&](double width) {
        Draw("WALL", {{{2, -1}, m_edge}, {{width, 0}}, {{0, 2}}, {{-width, 0}}});
    };
    const auto drawFooting = [&](double depth) {
        Draw("FOOTING", {{{1.8, -depth}, m_edge}, {{1, 0}}, {{0, -0.4}}, {{-1, 0}}});
    };
    // The post's head goes with the road, and its foot is at an absolute height. The ground is at
    // 100, so a foot at 99 stands in it, and one at 100.2 hangs 0.2 m over it.
    const auto drawPost = [&](double foot) {
        Draw("POST", {{{20, 0}, axis}, {{0, -1}, {}, foot}, {{0.4, 0}}, {{20.4, 0}, axis}});
    };
    drawWall(0.4);
    drawFooting(1);
    drawPost(99);
    // The pipe begins 2.45 m beside the edge. A wall of 0.4 m ends at 2.4 m, 0.05 m before it, and
    // one of 0.5 m reaches 0.05 m into it.
    Draw("PIPE", {{{2.45, 0}, m_edge}, {{0.2, 0}}, {{0, 0.2}}, {{-0.2, 0}}});
    const auto findChanges = [&] {
        Road().MarkChanged();
        return ChangesInTime();
    };
    EXPECT_EQ(findChanges(), Ranges()) << "they are new";

    // The footing's top goes down from 1 to 1.2 m under the edge, and leaves a gap of 0.2 m under
    // the wall. It does so in all sections, so a comparison between sections couldn't show it.
    drawFooting(1.2);
    EXPECT_EQ(findChanges(), (Ranges{{SectionProblem::HasLeftNeighbour, 0, 540, "WALL", "FOOTING"}}));
    drawPost(100.2);
    EXPECT_EQ(findChanges(), (Ranges{{SectionProblem::HangsOverGround, 0, 540, "POST"}}));
    drawFooting(1);
    EXPECT_EQ(findChanges(), Ranges()) << "it stands there again";
    drawWall(0.5);
    EXPECT_EQ(findChanges(), (Ranges{{SectionProblem::ReachesIntoNeighbour, 0, 540, "PIPE", "WALL"}}));

    drawFooting(1.2);
    // Taking a body anew drops what was known of it. The same gap as above is then how it was
    // drawn, and not a change.
    for (const c_RuMnPrProfilDef& section : Road().GetPrProfilDefSeznam().Items())
        Road().GetBodiesInTime().TakeAnew(section, TypeOf("FOOTING"));
    EXPECT_EQ(findChanges(), Ranges()) << "another one was drawn";
}

// The geotextile reaches beyond the layer, and the rock much farther.
TEST_F(ChangingBodies, AreNamedWhereALineThatLayAlongALayerStaysInItOrApart) {
    const auto drawLayer = [&](double thickness) {
        Draw("LAYER", {{{0, -1}, m_crown},
                       {{0, -1}, m_edge},
                       {{0, -1 - thickness}, m_edge},
                       {{0, -1 - thickness}, m_crown}});
        Road().MarkChanged();
    };
    const auto drawUnder = [&](const char* name, double overlap) {
        // The line is placed on 1.31 m under the crown and the edge, and so lies closely under a
        // layer of 0.3 m whose underside is at 1.3 m. It isn't closed.
        c_RuMnPrElement line(TypeOf(name));
        const double fall = m_rise / 3.5 * overlap;
        for (const auto& [base, way] : {std::pair(m_crown, AcGeVector2d(-overlap, fall - 1.31)),
                                        std::pair(m_edge, AcGeVector2d(overlap, -fall - 1.31))}) {
            auto corner = std::make_unique<c_RuMnPrElemPointVector>(base);
            corner->SetDirection(way);
            corner->SetLength(way.length());
            line.AddPoint(std::move(corner));
        }
        // The lines exist only in the section at 100, though the layer is in all of them. So the
        // expected ranges begin and end at 100.
        SectionAt(100).GetProfil().AddElement(line.Clone());
    };
    drawLayer(0.3);
    drawUnder("GEOTEXTILE", 0.2);
    drawUnder("ROCK", 3);
    EXPECT_EQ(ChangesInTime(), Ranges());
    // The underside goes down by 0.1 m and past the geotextile, which is now in the layer. With
    // 0.2 m it goes up by as much, and the geotextile lies apart. The rock is crossed or left in
    // the same way, but reaches 3 m beyond the layer on both sides and isn't told.
    drawLayer(0.4);
    EXPECT_EQ(ChangesInTime(),
              (Ranges{{SectionProblem::ReachesIntoNeighbour, 100, 100, "GEOTEXTILE", "LAYER"}}));
    drawLayer(0.3);
    EXPECT_EQ(ChangesInTime(), Ranges()) << "it lies there again";
    drawLayer(0.2);
    EXPECT_EQ(ChangesInTime(), (Ranges{{SectionProblem::HasLeftNeighbour, 100, 100, "GEOTEXTILE", "LAYER"}}));
}

// As a duct that stays where it is when its trench gets deeper with all the sand in it.
TEST_F(ChangingBodies, AreNamedWhereOneMostlyComesOutOfAnotherInWhichItLay) {
    const auto drawSand = [&](double depth) {
        Draw("SAND", {{{2, -depth}, m_edge}, {{0.3, 0}}, {{0, -0.3}}, {{-0.3, 0}}});
    };
    drawSand(0.5);
    // The duct lies between 0.6 and 0.7 m under the edge, and at first wholly in the sand, which
    // reaches from 0.5 to 0.8 m.
    Draw("DUCT", {{{2.1, -0.6}, m_edge}, {{0.1, 0}}, {{0, -0.1}}, {{-0.1, 0}}});
    EXPECT_EQ(ChangesInTime(), Ranges());
    // With the sand's top at 0.64 m, 4 of the duct's 10 cm are out of it, and at 0.67 m it is 7 of
    // 10. Only the greater part counts as having come out.
    for (const double depth : {0.64, 0.67}) {
        drawSand(depth);
        Road().MarkChanged();
        const SectionProblemRange out{SectionProblem::HasComeOut, 0, 540, "DUCT", "SAND"};
        EXPECT_EQ(ChangesInTime(), depth > 0.65 ? Ranges{out} : Ranges()) << depth;
    }
}

TEST_F(ChangingBodies, AreNamedForTheirFootAndForTheirNeighbourInTheSameSections) {
    Ranges ranges{{SectionProblem::FootInFill, 140, 200, "WALL"}};
    const SectionProblemRange gap{SectionProblem::HasLeftNeighbour, 40, 260, "WALL", "FOOTING"};
    // The same wall in overlapping sections doesn't hold this back, as a foot in the fill and a
    // lost neighbour are different things to tell.
    AddUnlessNamed(ranges, gap);
    EXPECT_EQ(ranges.back(), gap);
    // This is the same pair in the other order, within 40 to 260, so it adds nothing though its
    // kind of problem is another one.
    AddUnlessNamed(ranges, {SectionProblem::LeavesNeighbour, 100, 120, "FOOTING", "WALL"});
    EXPECT_EQ(ranges.back(), gap) << "that was told";
}

// The left carriageway lies higher, and its shoulder ends at the axis, as the right one's does.
TEST_F(ChangingBodies, AreNamedOnceWhereTheyNoLongerHoldTheStepBetweenTwoCarriageways) {
    constexpr auto Motorway = ParameterFolder::Motorway, Median = ParameterFolder::Median;
    Road().ChangeNastavitve()->SetInt(Setting::DualCarriageway, 1);
    for (const auto& [half, width] : {std::pair(ParameterFolder::MedianLeft, Parameter::MedianWidthLeft),
                                      {ParameterFolder::MedianRight, Parameter::MedianWidthRight}}) {
        SetConstant({Motorway, Median, half}, width, 2.0);
        SetConstant({Motorway, Median, half, ParameterFolder::Shoulder}, Parameter::MedianShoulderWidth, 2.0);
    }
    // Each outer edge of the left carriageway is bound to a grade line of its own, named after the
    // point's id. Both lines are laid alike below, so that carriageway is lifted as a whole.
    for (const int edge : {PointId::SecondWideningEdge.left, PointId::SecondWideningEdge.right}) {
        Road().AddDodatnaNiveleta(std::to_string(edge));
        BindToLine(Road(), std::to_string(edge), AdditionalLine::GradeLine, {TypeOf("AC_LEVO_ASFALT"), edge},
                   0);
    }
    const auto changesWithStepOf = [&](double step) {
        for (const auto& line : Road().GetDodatneNivelete()) {
            // The former points have to go first, as the step is laid anew with each call.
            line->DeleteAll();
            LayGradeLine(*line, {{0, 102 + step}, {Road().GetOsEndStac(), 106 + step}});
        }
        return ChangesInTime();
    };
    const c_RuMnPrPointReference axis{TypeOf("OS1"), 1};
    // The wall stands at the axis, where the step is, and its top is 2.7 - 0.7 = 2 m over it. It
    // holds steps of 1.2 and 1.8 m, but not one of 2.2 m. The barrier is just as high but stands 1
    // m aside, and never held the step.
    Draw("WALL", {{{0, -0.7}, axis}, {{0, 2.7}}, {{0.3, 0}}, {{0, -2.7}}});
    Draw("BARRIER", {{{1, -0.7}, axis}, {{0, 2.7}}, {{0.3, 0}}, {{0, -2.7}}});
    EXPECT_EQ(changesWithStepOf(1.2), Ranges());
    EXPECT_EQ(changesWithStepOf(1.8), Ranges());
    EXPECT_EQ(changesWithStepOf(2.2), (Ranges{{SectionProblem::HoldsNoMedian, 0, 540, "WALL"}}));
    // The step is still too high, but that was told with the calculation before.
    EXPECT_EQ(changesWithStepOf(2.3), Ranges());
}

// As after opening a workspace, of which no section has been calculated yet.
TEST_F(ChangingBodies, AreNamedAfterTheFirstEditToo) {
    Draw("KERB", {{{0, 0.1}, m_edge}, {{0.2, 0}}, {{0, -0.3}}, {{-0.2, 0}}});
    Draw("WALL", {{{3.7, -1}, c_RuMnPrPointReference{TypeOf("OS1"), 1}}, {{0.4, 0}}, {{0, 2}}, {{-0.4, 0}}});
    // Throws away the calculated results, so that the first comparison has nothing to go by until
    // CalculateUnknown() has filled it in.
    for (c_RuMnPrProfilDef& section : Road().GetPrProfilDefSeznam().Items())
        c_RuRdPrProfilDef::FromObject(&section)->ForgetResult();
    const auto findChanges = [&] {
        Road().MarkChanged();
        // This calculates the sections without a result, and leaves the others as they are. A
        // changed setting therefore doesn't show in the second call, but only after
        // ChangesInTime() has recalculated the road.
        Road().GetBodiesInTime().CalculateUnknown(Road());
        return Road().GetBodiesInTime().FindChanges(Road());
    };
    EXPECT_EQ(findChanges(), Ranges());
    Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, 3.6);
    EXPECT_EQ(findChanges(), Ranges()) << "they are known, and wait for their next calculation";
    // The kerb goes with the edge from 3.5 to 3.6 m and then ends at 3.8 m. The wall stays at 3.7
    // m from the axis.
    EXPECT_EQ(ChangesInTime(), (Ranges{{SectionProblem::ReachesIntoNeighbour, 0, 540, "KERB", "WALL"}}));
}

// The fill slope ends about 9 m from the axis, and then 15 m.
TEST_F(ChangingBodies, AreNamedOnceWhereASlopeHasReachedThem) {
    const c_RuMnPrPointReference axis{TypeOf("OS1"), 1};
    const auto drawPost = [&](const char* name, double place) {
        Draw(name, {{{place, 0}, axis}, {{0, -1}, {}, 99}, {{0.3, 0}}, {{place + 0.3, 0}, axis}});
    };
    const auto changesAt = [&](double height) {
        Road().GetNiveleta().DeleteAll();
        GradeLine({{0, height}, {Road().GetOsEndStac(), height}});
        return ChangesInTime();
    };
    drawPost("POST", 12);
    drawPost("LEFT POST", -12);
    drawPost("FAR POST", 25);
    // Its top is 10.7 m under the axis, at 96.3 even with the road at 107. It stays under the
    // ground at 100, and the slope passes over it.
    Draw("PIPE", {{{12, -11}, axis}, {{0.3, 0}}, {{0, 0.3}}, {{-0.3, 0}}});
    EXPECT_EQ(changesAt(102), Ranges());
    EXPECT_EQ(changesAt(107), (Ranges{{SectionProblem::ReachedBySlope, 0, 540, "POST"},
                                      {SectionProblem::ReachedBySlope, 0, 540, "LEFT POST"}}));
    // The slope still reaches the posts, but it did so before.
    EXPECT_EQ(changesAt(107.1), Ranges());
}

// On the right it holds the slope, which ended at its face. On the left that goes on over a low one.
TEST_F(ChangingBodies, AreNotNamedWhereTheSlopeReachesOverThemBehindAWall) {
    const c_RuMnPrPointReference axis{TypeOf("OS1"), 1};
    const auto changesAt = [&](double height) {
        Road().GetNiveleta().DeleteAll();
        GradeLine({{0, height}, {Road().GetOsEndStac(), height}});
        return ChangesInTime();
    };
    // The wall's top is 2 m over the axis, at 100.5 with the road at 98.5, and so over the ground
    // at 100. The slope ends at it and doesn't get to the gravel behind.
    Draw("WALL", {{{5.6, -1}, axis}, {{0, 3}}, {{0.4, 0}}, {{0, -3}}}, 100);
    // Its top is 0.4 m over the axis: at 100.1 with the road at 99.7, but at 98.9 with the road at
    // 98.5. The slope then goes on over it and reaches the drain.
    Draw("LOW WALL", {{{-5.5, -0.4}, axis}, {{0, 0.8}}, {{-0.45, 0}}, {{0, -0.8}}}, 100);
    Draw("GRAVEL", {{{6, -1}, axis}, {{0, 2}}, {{0.5, 0}}, {{0, -2}}}, 100);
    Draw("DRAIN", {{{-5.95, 0.2}, axis}, {{0, 0.4}}, {{-0.4, 0}}, {{0, -0.4}}}, 100);
    EXPECT_EQ(changesAt(99.7), Ranges());
    EXPECT_EQ(changesAt(98.5), (Ranges{{SectionProblem::ReachedBySlope, 100, 100, "DRAIN"}}));
}

// There was hardly a slope, and the wall at its beginning carries the shoulder. The path then hangs over it.
TEST_F(ChangingBodies, AreNotNamedAsReachedByASlopeThatBeginsAtThem) {
    const auto changesAt = [&](double height) {
        Road().GetNiveleta().DeleteAll();
        GradeLine({{0, height}, {Road().GetOsEndStac(), height}});
        return ChangesInTime();
    };
    // This calculation only serves to find out how high the slope begins against the axis, so its
    // result isn't used.
    changesAt(102);
    const c_RuMnPrElement& slope = *SectionAt(100).GetProfil().FindElementByName("BREZINA_NASIP_DESNO");
    const double edge = slope.GetPointAt(0)->GetPositionRef().y - 102;
    const c_RuMnPrPointReference begin = slope.GetPointReferenceAt(0);
    Draw("WALL", {{{0, 0}, begin}, {{0.4, 0}}, {{0, -3}}, {{-0.4, 0}}}, 100);
    Draw("PATH", {{{0, 0}, begin}, {{2, 0}}, {{0, -0.2}}, {{-2, 0}}}, 100);
    // Taking off the edge's own height puts the beginning of the slope at 100.004, 4 mm over the
    // ground, and below at 101. The slope grows from almost nothing to a height of 1 m.
    EXPECT_EQ(changesAt(100.004 - edge), Ranges());
    EXPECT_EQ(changesAt(101 - edge), (Ranges{{SectionProblem::ReachedBySlope, 100, 100, "PATH"}}));
}

// A blanket lies on the ground, at 100, and a culvert in it. The duct may well come to lie in the fill.
TEST_F(ChangingBodies, AreNamedOnceWhereTheRoadLiesUnderThemOrLiftsThemOffTheGround) {
    const c_RuMnPrPointReference axis{TypeOf("OS1"), 1};
    // The first corner is repeated to close the outline, as DrawOnGround() doesn't do that.
    DrawOnGround("BLANKET", {{-3, 0}, {3, 0}, {3, 0.3}, {-3, 0.3}, {-3, 0}});
    // The culvert lies 3 to 4 m under the axis. With the road at 102 it is at 98 to 99, in the
    // ground, and with the road at 105 at 101 to 102, over it.
    Draw("CULVERT", {{{-8, -4}, axis}, {{16, 0}}, {{0, 1}}, {{-16, 0}}});
    // With the road at 105 the duct too is over the ground, at 102.5, but it isn't to be named.
    Draw("DUCT", {{{1, -2.5}, axis}, {{0.3, 0}}, {{0, 0.3}}, {{-0.3, 0}}});
    const auto changesAt = [&](double height) {
        Road().GetNiveleta().DeleteAll();
        GradeLine({{0, height}, {Road().GetOsEndStac(), height}});
        return ChangesInTime();
    };
    EXPECT_EQ(changesAt(102), Ranges());
    EXPECT_EQ(changesAt(105), (Ranges{{SectionProblem::HangsOverGround, 0, 540, "CULVERT"}}));
    // The blanket stays on the ground at 100 while the road goes down to 97, so it is now 3 m over
    // the carriageway.
    EXPECT_EQ(changesAt(97), (Ranges{{SectionProblem::SoilOverCarriageway, 0, 540, "BLANKET"}}));
    EXPECT_EQ(changesAt(96.9), Ranges());
}

TEST_F(ChangingBodies, AreNamedWhereTheyMayShowTheFormerGround) {
    DrawOnGround("OLD GROUND", {{-15, 0}, {0, 0}, {15, 0}});
    DrawOnGround("ROCK", {{-15, 0}, {-15, -2}, {15, -2}});
    DrawOnGround("PATH", {{15, 0}, {18, 0}});
    EXPECT_EQ(ChangesInTime(), Ranges());
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    terrain.RemoveSkupTockTocke(terrain.FindSkupTockOf(SurveyPoint({-49, -49, 100}))->id);
    // What was known of the former ground has to outlast this calculation without any, or the new
    // ground at 100.5 couldn't be told from the old one below.
    EXPECT_EQ(ChangesInTime(), Ranges()) << "there is no ground";
    // The new ground is 0.5 m higher. The long lines that were taken from it move along and no
    // longer show the former one. The short path moves too, but isn't named.
    Ground({-50, -50}, {350, 350}, [](double, double) { return 100.5; });
    EXPECT_EQ(ChangesInTime(), (Ranges{{SectionProblem::FollowsNewGround, 0, 540, "OLD GROUND"},
                                       {SectionProblem::FollowsNewGround, 0, 540, "ROCK"}}));
}

// The kerb is built on the edge, and the block only stands there. The others are buried in the left sidewalk.
TEST_F(ChangingBodies, AreNamedWhereTheRoadGetsWiderWithoutThem) {
    const c_RuMnPrPointReference axis{TypeOf("OS1"), 1};
    Draw("KERB", {{{0, 0.1}, m_edge}, {{0.2, 0}}, {{0, -0.3}}, {{-0.2, 0}}});
    // The block hangs on the axis with its face at the left edge, 3.5 m from it, so it stays
    // behind when the lane gets wider. The kerb hangs on the right edge and goes with it.
    Draw("BLOCK", {{{-3.5, 0.3}, axis}, {{-0.2, 0}}, {{0, -0.9}}, {{0.2, 0}}});
    // The footing is 3.8 to 4.2 m from the axis, so asphalt that reaches to 4 m gets into it. The
    // duct has the same place but is 1.2 m deep, and the asphalt passes over it.
    Draw("FOOTING", {{{-3.8, -0.05}, axis}, {{-0.4, 0}}, {{0, -0.9}}, {{0.4, 0}}}, 100);
    Draw("DUCT", {{{-3.8, -1.2}, axis}, {{-0.4, 0}}, {{0, -0.3}}, {{0.4, 0}}}, 100);
    EXPECT_EQ(ChangesInTime(), Ranges());
    Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, 4);
    EXPECT_EQ(ChangesInTime(),
              (Ranges{{SectionProblem::ReachesIntoNeighbour, 0, 540, "BLOCK", "Asphalt surface"},
                      {SectionProblem::HasLeftNeighbour, 0, 540, "BLOCK", "Sidewalk left"},
                      {SectionProblem::ReachesIntoNeighbour, 100, 100, "FOOTING", "Asphalt surface"}}));
    Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, 4.5);
    EXPECT_EQ(ChangesInTime(), Ranges()) << "once";
}

// A kerb then lies between it and the shoulder, which it touched before.
TEST_F(ChangingBodies, AreNotNamedWhereTheyStayOnTheCarriagewayThatGetsSidewalks) {
    const auto set = [&](Parameter id, int value) {
        for (const ParameterFolder side : {ParameterFolder::Left, ParameterFolder::Right})
            SetConstant({ParameterFolder::Road, side, ParameterFolder::DrainageMode}, id, value);
        Road().MarkChanged();
    };
    set(Parameter::CutDrainageKind, static_cast<int>(CutDrainage::Ditch));
    set(Parameter::HasSidewalk, 0);
    // The overlay reaches from edge to edge, 5 mm over the surface and 40 mm thick. Both its ends
    // hang on the edges, so it stays on the carriageway whatever is built beside it.
    const c_RuMnPrPointReference left{m_edge.elementType, PointId::LaneEdge.left};
    Draw("OVERLAY", {{{0, 0.005}, left}, {{0, 0.005}, m_edge}, {{0, 0.045}, m_edge}, {{0, 0.045}, left}});
    EXPECT_EQ(ChangesInTime(), Ranges());
    set(Parameter::HasSidewalk, 1);
    EXPECT_EQ(ChangesInTime(), Ranges());
}

// It lies on the lower half of the embankment's slope, and keeps the inclination with which it was drawn. The
// layer only ends there, and the wall stands in it.
TEST_F(ChangingBodies, AreNamedWhereRiprapHasLeftItsSlope) {
    const c_RuMnPrElement& slope = *SectionAt(100).GetProfil().FindElementByName("BREZINA_NASIP_DESNO");
    const c_RuMnPrPointReference foot = slope.GetLastPointReference(), top = slope.GetPointReferenceAt(0);
    // Half the way from the slope's foot to its top, taken once at 100. As a fixed step it keeps
    // this inclination when the slope gets another one, though the riprap's foot moves along.
    const AcGeVector2d up =
        (slope.GetPointAt(0)->GetPositionRef() - slope.GetLastPoint()->GetPositionRef()) * 0.5;
    Draw("RIPRAP", {{{0, 0}, foot}, {up}, {{0, -0.4}}, {-up}});
    Draw("LAYER", {{{0, 0}, top}, {{0.8, -0.4}}, {{-3, 0}}, {{0, 0.4}}});
    Draw("WALL", {{{0, 0}, top}, {{0.4, 0}}, {{0, -3}}, {{-0.4, 0}}});
    EXPECT_EQ(ChangesInTime(), Ranges());
    EXPECT_EQ(Found(), Ranges());

    const std::vector folder{ParameterFolder::Road, ParameterFolder::Right, ParameterFolder::Slopes};
    // Of the sections, only those at 100 and 120 lie between 90 and 130 and get the steeper slope.
    const auto typed = Road().ChangeParameters()->FindFolder(folder)->GetValues().AddOdsek(
        {&Road().GetOs(), 90, false}, {&Road().GetOs(), 130, false});
    *typed->values.FindById(Parameter::FillSlope) = c_RuMnDataVal(Parameter::FillSlope, SlopeRatio{2, 3});
    const SectionProblemRange steeper{SectionProblem::LeavesSlope, 100, 120, "RIPRAP", "Fill slope right"};
    EXPECT_EQ(Found(), Ranges{steeper});
    EXPECT_EQ(ChangesInTime(), Ranges{steeper});

    SetConstant(folder, Parameter::FillSlope, SlopeRatio{1, 3});
    // Now the riprap is off its slope along the whole road, which a comparison between sections
    // can't see. The comparison with earlier calculations does, and leaves out 100 to 120, where
    // it was told before.
    EXPECT_EQ(Found(), Ranges()) << "they are alike";
    EXPECT_EQ(ChangesInTime(),
              (Ranges{{SectionProblem::LeavesSlope, 0, 80, "RIPRAP", "Fill slope right"},
                      {SectionProblem::LeavesSlope, 140, 540, "RIPRAP", "Fill slope right"}}));
}

TEST_F(ChangingBodies, AreNotNamedWhereABermsSideOnItsSlopeGetsShort) {
    const c_RuMnPrElement& slope = *SectionAt(100).GetProfil().FindElementByName("BREZINA_NASIP_DESNO");
    const c_RuMnPrPointReference foot = slope.GetLastPointReference(), top = slope.GetPointReferenceAt(0);
    const AcGeVector2d up = slope.GetPointAt(0)->GetPositionRef() - slope.GetLastPoint()->GetPositionRef();
    const double height = up.y;
    // The berm's side hangs on the slope's foot and top, and so lies on its whole length and goes
    // with it when it changes.
    Draw("BERM", {{{0, 0}, foot}, {{0, 0}, top}, {{4 * height, 0}}, {{4 * height, 0}, foot}});
    EXPECT_EQ(ChangesInTime(), Ranges());
    // The side now covers only the lowest fifth of the slope. The berm touches less of it, but
    // hasn't left it.
    Draw("BERM", {{{0, 0}, foot}, {up * 0.2, foot}, {{4 * height, 0}}, {{4 * height, 0}, foot}});
    EXPECT_EQ(ChangesInTime(), Ranges());
    Draw("BERM", {{{0, 0}, foot}, {{0, 0}, top}, {{4 * height, 0}}, {{4 * height, 0}, foot}});
    // The steeper slope is shorter, and the berm's side with it. As it follows both ends, it still
    // lies on the slope.
    SetConstant({ParameterFolder::Road, ParameterFolder::Right, ParameterFolder::Slopes},
                Parameter::FillSlope, SlopeRatio{2, 3});
    EXPECT_EQ(ChangesInTime(), Ranges());
}

}  // namespace
