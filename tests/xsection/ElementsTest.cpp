/*
 * Checks how section elements are built, evaluated, edited, measured, drawn and matched with
 * picked polylines. Most tests sketch lines in a section, let it calculate, and compare the
 * resulting places with numbers worked out by hand. Points may be defined by points of other
 * elements, so several tests look at the order of evaluation, at repeated passes and at
 * definitions that run in a circle. The quantity tests first ask whether an area can close along
 * the ground, then turn that on, and afterwards move the ground or the corners. The drawing tests
 * share one graphical interface, whose origin has to be put back after a change.
 */
#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/CurveUtilities.h"
#include "host/geometry/Extents2d.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "tests/RecordOf.h"
#include "tests/xsection/SketchedSection.h"
#include "xsection/descriptions/BlockDescriptions.h"
#include "xsection/elements/EditedElement.h"
#include "xsection/elements/LabelElements.h"
#include "xsection/elements/PolylineMatch.h"
#include "xsection/elements/Quantities.h"
#include "xsection/elements/RoundElements.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"

#include <numbers>
#include <numeric>
#include <random>

namespace {

using std::numbers::pi;

// A place (x, y) of the section is drawn at (100 + 2x, 200 + 2y), so (2, 3) comes to (104, 206).
constexpr c_Transform2d View{100, 200, 2, 2};

// The ids come in the order of the list, which differs from the order of creation once points are
// inserted.
std::vector<int> IdsOf(const c_RuMnPrElement& element) {
    std::vector<int> ids;
    for (const auto& point : element.GetActivePointArray()) ids.push_back(point->GetId());
    return ids;
}

// The -1 remains when CalcArea gives no value, which keeps "no area" apart from an area of 0.
double AreaOf(const c_RuMnPrKolicina& quantity) {
    double area = -1;
    quantity.CalcArea(area);
    return area;
}

// Each corner lies a step from the one before it: so far to the right, and rising at that ratio.
struct Step {
    // Negative to the left. A step of no width has no sign to show its side, which is why towards
    // can be given separately.
    double run;
    double rise = 0;
    double towards = run;  // the side, for one that has no length yet
};

// The crown is fixed at (0, 0) and each corner is a vector from the one before it. The sign goes
// into the direction and the width stays positive. A step of {3.5, -0.04} points along (1, -0.04)
// and ends at (3.5, -0.14). Because both parts of the direction change sign together, a positive
// rise means the same slope of the line on either side.
c_RuMnPrElement LineOf(const c_RuMnPrElemTipId& type, const std::vector<Step>& steps) {
    c_RuMnPrElement line(type);
    c_RuMnPrPointReference last = line.AddPoint(FixedAt(0, 0));
    for (const auto& [run, rise, towards] : steps) {
        auto corner = std::make_unique<c_RuMnPrElemPointVector>(last);
        const double side = towards < 0 ? -1 : 1;
        corner->SetDirectionXY(side, side * rise);
        corner->SetDeltaX(std::abs(run));
        last = line.AddPoint(std::move(corner));
    }
    return line;
}

TEST(SectionElement, WhatTheUserGaveALineHoldsWhenItIsLaidAnew) {
    // The edited line differs from the laid one by what the user gave, and that is carried over to
    // the line laid anew. In the second case the fall of -0.04 holds while the new width of 3
    // applies, which gives 3 * -0.04 = -0.12. In the last one the edge was put at 2.5 - 6.3 = -3.8
    // and stays there, although its break moves to -2.5.
    const struct {
        const char* story;
        std::vector<Step> laid, edited, laidAnew;
        AcGePoint2dArray places;
    } cases[] = {
        {"an edge was placed, and the road gets an extra width beyond it",
         {{3.5}, {0, 0, 1}},
         {{4}, {0, 0, 1}},
         {{3.8}, {1}},
         {{0, 0}, {4, 0}, {4, 0}}},
        {"an edge was given a fall, and the road gets an extra width beyond it",
         {{3.5}, {0, 0, 1}},
         {{3.5, -0.04}, {0, 0, 1}},
         {{3}, {1}},
         {{0, 0}, {3, -0.12}, {4, -0.16}}},
        {"a widening without width was given one of its own, and lies another way than the lane",
         {{3.5}, {0, 0, 1}},
         {{3.5, -0.04}, {1, 0.02, 1}},
         {{3}, {0, 0, 1}},
         {{0, 0}, {3, -0.12}, {4, -0.1}}},
        {"the break from which the edge counts goes to the other side",
         {{2.5}, {-5.8}},
         {{2.5}, {-6.3}},
         {{-2.5}, {-0.8}},
         {{0, 0}, {-2.5, 0}, {-3.8, 0}}},
    };
    for (const auto& [story, laid, edited, laidAnew, places] : cases) {
        SCOPED_TRACE(story);
        SketchedSection section;
        const c_RuMnPrElemTipId type = section.Type("LANE");
        EditedElement line(LineOf(type, edited), LineOf(type, laid));
        line.Follow(LineOf(type, laidAnew));
        // The array takes ownership, so it gets a clone. The section then evaluates the vectors
        // into places.
        section.Elements().AddElement(line.Clone());
        section.Calculate();
        EXPECT_TRUE(SameLine(PlacesOf(*section.Elements().FindElement(type)), places));
    }
}

// The edge of a widening without width lies on that of the lane.
TEST(SectionElement, AFallThatFollowsThatOfAnotherCornerIsNotGivenByTheUser) {
    SketchedSection section;
    const c_RuMnPrElemTipId type = section.Type("LANE");
    const c_RuMnPrElement laid = LineOf(type, {{3.5}, {0, 0, 1}});
    EditedElement line(LineOf(type, {{3.5, -0.04}, {0, 0, 1}}), laid);
    // Both lines are built in the same way, so their points have the same ids and those of the
    // laid line serve for the edited one.
    const int laneEdge = laid.GetPointAt(1)->GetId(), wideningEdge = laid.GetLastPoint()->GetId();
    // Looks the point up anew at each call, since Follow may have replaced the points of the line.
    const auto edge = [&](int id) -> auto& {
        return dynamic_cast<c_RuMnPrElemPointVector&>(*line.FindPointById(id));
    };
    const auto areGiven = [&] {
        line.Follow(laid);
        return std::pair(line.HasOwnFall(laneEdge), line.HasOwnFall(wideningEdge));
    };
    EXPECT_EQ(areGiven(), std::pair(true, false));
    // A new length leaves the fall alone, so the answers must not change.
    edge(laneEdge).SetValue(4);
    EXPECT_EQ(areGiven(), std::pair(true, false));
    // Now the corner gets a direction of its own. It must count as given at once, and still after
    // the line has followed the laid one again.
    edge(wideningEdge).SetDirectionXY(1, 0.02);
    EXPECT_TRUE(line.HasOwnFall(wideningEdge));
    EXPECT_EQ(areGiven(), std::pair(true, true));
}

// With a corner inserted at that place beside the crown, 10 cm under a level lane.
c_RuMnPrElement WithGroove(const c_RuMnPrElement& lane, double width, double place) {
    // The new corner is defined from the edge, although it stands before it in the list. With a
    // width of 3.5 and a place of 0.3 the vector is (-3.2, -0.1), which ends at (0.3, -0.1).
    // Evaluation thus meets a point whose base comes later.
    c_RuMnPrElement edited = lane;
    auto groove = std::make_unique<c_RuMnPrElemPointVector>(edited.GetLastPointReference());
    groove->SetDirectionXY(place - width, -0.1);
    groove->SetLength(std::hypot(place - width, 0.1));
    edited.InsertPointAt(1, std::move(groove));
    return edited;
}

// The lane gets narrower and steeper.
TEST(SectionElement, AnInsertedCornerStaysBesideTheNearerCornerOfItsLine) {
    SketchedSection section;
    const c_RuMnPrElemTipId type = section.Type("LANE");
    const c_RuMnPrElement laid = LineOf(type, {{3.5}});
    EditedElement line(WithGroove(laid, 3.5, 0.3), laid);
    line.Follow(LineOf(type, {{3, -0.02}}));
    section.Elements().AddElement(line.Clone());
    section.Calculate();
    // The groove keeps its 0.3 from the crown, which is nearer than the edge. The lane there now
    // lies at 0.3 * -0.02 = -0.006, and 0.1 below that is -0.106.
    EXPECT_TRUE(
        SameLine(PlacesOf(*section.Elements().FindElement(type)), {{0, 0}, {0.3, -0.106}, {3, -0.06}}));
}

// The workspace is saved and opened while they are tried out.
TEST(SectionElement, ConstantsThatWereTriedOutLeaveNoTraceInAnEditedLine) {
    SketchedSection section;
    const c_RuMnPrElemTipId type = section.Type("LANE");
    const c_RuMnPrElement lane = LineOf(type, {{3.5}}), withExtraWidth = LineOf(type, {{3.5}, {0.5}});
    // Each line must come back to the places it had when it was edited. The groove at 1.9 is the
    // harder case: it lies nearer to the edge at 3.5 than to the crown, and the lane tried out is
    // just 1.5 wide, so for a while the corner has no room on it.
    const struct {
        const char* story;
        c_RuMnPrElement edited, laid, tried;
        AcGePoint2dArray places;
    } cases[] = {
        {"an edge was placed beside an extra width, which is taken away and given back",
         LineOf(type, {{4}, {0.5}}),
         withExtraWidth,
         LineOf(type, {{3.5}, {0, 0, 1}}),
         {{0, 0}, {4, 0}, {4.5, 0}}},
        {"a corner was inserted near the middle of a lane, which gets much narrower for a while",
         WithGroove(lane, 3.5, 1.9),
         lane,
         LineOf(type, {{1.5}}),
         {{0, 0}, {1.9, -0.1}, {3.5, 0}}},
    };
    for (const auto& [story, edited, laid, tried, places] : cases) {
        SCOPED_TRACE(story);
        EditedElement line(edited, laid);
        line.Follow(laid);
        line.Follow(tried);
        // Saved while the trial constants are in force. What is needed to undo them therefore has
        // to be in the record and not just in memory.
        c_RuMnPrElementArray before, opened;
        before.AddElement(line.Clone());
        const std::string record = RecordOf(before);
        RecordReader in(record);
        ASSERT_TRUE(opened.Load(in));
        // The cast to a reference throws if the element comes back as a plain one, without what
        // the user gave.
        auto& again = dynamic_cast<EditedElement&>(*opened.FindElement(type));
        again.Follow(laid);
        section.Elements().AddElement(again.Clone());
        section.Calculate();
        EXPECT_TRUE(SameLine(PlacesOf(*section.Elements().FindElement(type)), places));
    }
}

TEST(SectionElement, PointsKeepTheirIdsWhileTheListChanges) {
    SketchedSection section;
    c_RuMnPrElement& element = section.Line("LINE", {{0, 0}, {1, 0}, {2, 0}});
    const auto third = element.GetLastPointReference();
    // The id 2 isn't used again. The added point becomes 4, the one at the start 5 and the one
    // before the third 6, so the list reads 5, 1, 6, 3, 4.
    EXPECT_TRUE(element.RemovePoint(element.GetPointReferenceAt(1)));
    element.AddPoint(FixedAt(2, 1));
    element.InsertPointAtStart(FixedAt(0, 1));
    element.InsertPointBefore(third, FixedAt(1, 1));
    section.Calculate();
    // The new definition takes over the id 3, so references to that point stay valid. The result
    // calculated before is dropped with the change.
    EXPECT_EQ(element.ReplacePoint(third, FixedAt(2, 7)), third);

    EXPECT_FALSE(element.HasCalcState());
    EXPECT_EQ(IdsOf(element), (std::vector{5, 1, 6, 3, 4}));
    EXPECT_TRUE(LiesAt(*section.Elements().FindPoint(third), {2, 7}));
    // Points 5 and 1 both lie at x = 0, and 3 and 4 both at x = 2. Among equals the leftmost is
    // the first in the list and the rightmost the last.
    EXPECT_EQ(element.GetLeftmostPoint()->GetId(), 5);
    EXPECT_EQ(element.GetRightmostPoint()->GetId(), 4);
    EXPECT_EQ(element.FindNearestPoint({2, 5})->GetId(), 3);

    // A reference to a removed point is refused by each of these calls with an empty reference or
    // false, and so is an index past the end.
    const auto gone = element.GetPointReference(2);
    EXPECT_TRUE(element.InsertPointBefore(gone, FixedAt(0, 0)).IsEmpty());
    EXPECT_TRUE(element.ReplacePoint(gone, FixedAt(0, 0)).IsEmpty());
    EXPECT_FALSE(element.RemovePoint(gone));
    EXPECT_TRUE(element.GetPointReferenceAt(5).IsEmpty());
}

TEST(SectionElement, FindsTheOutermostOfPointsAtOnePlace) {
    SketchedSection section;
    const c_RuMnPrElement& surface = section.Line("LINE", {{-2, 0}, {-2, 0}, {0, 0}, {2, 0}, {2, 0}});
    section.Calculate();
    c_RuMnPrPointReference found;
    // Two points share each end. On the left the first of them is wanted, id 1, and on the right
    // the last, id 5, so that a line starting there covers the whole surface.
    for (const auto& [offset, id] : {std::pair(-2, 1), {0, 3}, {2, 5}}) {
        EXPECT_TRUE(surface.FindPointAt({double(offset), 0}, found));
        EXPECT_EQ(found.pointId, id);
    }
    // The line runs through (1, 0), but no point lies there.
    EXPECT_FALSE(surface.FindPointAt({1, 0}, found));
}

TEST(SectionElement, ForcedItCountsThePointsThatMoved) {
    SketchedSection section;
    const auto anchor = section.At(0, 0);
    c_RuMnPrElement& element = section.Line("LINE", {{5, 5}});
    element.AddPoint(StepFrom(anchor, 1, 0));
    // Just the step from the anchor is counted, since the fixed point has its place from the
    // start.
    EXPECT_EQ(element.Calculate(&section.Elements(), false), 1);

    // A move of less than 0.00001 counts as none. Without such a tolerance, rounding could keep
    // repeated passes going.
    section.Elements().FindPoint(anchor)->SetPosition(0, 9e-6);
    EXPECT_EQ(element.Calculate(&section.Elements(), true), 0);
    section.Elements().FindPoint(anchor)->SetPosition(0, 3);
    // Without force an element that is already calculated is left as it is, even though its anchor
    // has moved. The forced call after it notices the 3 and moves the step to (1, 3).
    EXPECT_EQ(element.Calculate(&section.Elements(), false), 0);
    EXPECT_EQ(element.Calculate(&section.Elements(), true), 1);
    EXPECT_TRUE(SameLine(PlacesOf(element), {{5, 5}, {1, 3}}));
}

TEST(SectionElement, InIdOrderOnePassServesALineThatGrewToTheLeft) {
    SketchedSection section;
    c_RuMnPrElement element(section.Type("LINE"));  // in no array: it finds its own points
    auto previous = element.AddPoint(FixedAt(0, 0));
    // Each new point stands before the one it is defined from. The list runs from id 4 down to 1,
    // against the order in which places become known.
    for (int i = 0; i < 3; ++i) previous = element.InsertPointAtStart(StepFrom(previous, -1, 0));
    // Cloned before the order is switched, so this copy still goes by the list. One pass then
    // settles just the point next to the fixed one, while going by id settles all three.
    const auto inListOrder = element.Clone();
    element.SetCalculateInIdOrder(true);

    EXPECT_EQ(inListOrder->Calculate(nullptr, false), 1);
    EXPECT_TRUE(inListOrder->IsPartlyCalculated());
    EXPECT_FALSE(inListOrder->GetPolyline());
    EXPECT_EQ(element.Calculate(nullptr, false), 3);
    EXPECT_TRUE(SameLine(PlacesOf(element), {{-3, 0}, {-2, 0}, {-1, 0}, {0, 0}}));
}

TEST(ElementArray, SettlesElementsThatNameLaterOnesAndThoseOfItsParent) {
    SketchedSection section;
    const auto inParent = section.At(0, 4);
    const auto first = section.Type("FIRST"), second = section.Type("SECOND"), third = section.Type("THIRD");
    c_RuMnPrElementArray array;
    // The elements are added in an order that doesn't follow their definitions: FIRST needs a
    // point of SECOND, which in turn needs THIRD and a point of the parent.
    for (const auto& type : {third, first, second}) array.AddElement(std::make_unique<c_RuMnPrElement>(type));
    array.FindElement(first)->AddPoint(StepFrom({second, 1}, 1, 0));
    array.FindElement(second)->AddPoint(std::make_unique<c_RuMnPrElemPointIntersect>(inParent, 1, -1, third));
    array.FindElement(third)->AddFixedPoints(AcGePoint2dArray{{-9, 0}, {9, 0}});

    // From (0, 4) along (1, -1) the ray meets the level line at (4, 0), and the step of 1 ends at
    // (5, 0).
    array.Calculate(&section.Elements(), false);
    EXPECT_TRUE(array.AreAllCalculated());
    EXPECT_TRUE(SameLine(PlacesOf(*array.FindElement(first)), {{5, 0}}));
    // The parent's points serve for evaluation but aren't found through the array itself.
    EXPECT_FALSE(array.FindPoint(inParent));
}

TEST(ElementArray, EndsWhenPointsNameEachOtherInACircle) {
    SketchedSection section;
    c_RuMnPrElement &a = section.New("A"), &b = section.New("B");
    a.AddPoint(StepFrom(b.GetPointReference(1), 1, 0));
    b.AddPoint(StepFrom(a.GetPointReference(1), 1, 0));
    // Neither point can be the first to get a place, so nothing is calculated and the passes must
    // still end.
    EXPECT_EQ(section.Calculate(), 0);
    EXPECT_TRUE(a.IsPartlyCalculated() && b.IsPartlyCalculated());

    // Once they have places, each pushes the other on in every pass.
    a.ReplacePoint(a.GetPointReference(1), FixedAt(0, 0));
    section.Calculate();
    a.ReplacePoint(a.GetPointReference(1), StepFrom(b.GetPointReference(1), 1, 0));
    // Each step adds 1 to the other point, so both move on by 2 in a pass and would never settle.
    // If A comes first it lies at 2, 4, 6 and so on, and at 2002 after 1001 passes. The 2 that is
    // returned says that both points were still moving when the bound was reached.
    EXPECT_EQ(section.Calculate(true), 2);
    EXPECT_TRUE(LiesAt(*a.GetFirstPoint(), {2002, 0}));
}

TEST(ElementArray, ForcedItPassesOnADirectionThatChangesWhileItsPointStays) {
    SketchedSection section;
    const auto origin = section.At(0, 0);
    c_RuMnPrElement &lender = section.New("LENDER"), &line = section.New("LINE"), &way = section.New("WAY");
    // Has no length and so stays on the origin, whatever its direction. A check that looks at
    // places alone would see no change here.
    auto still = std::make_unique<c_RuMnPrElemPointVector>(origin);
    still->direction.SetFromPoint(way.GetPointReference(1));
    auto step = StepFrom(origin, 5, 0);
    step->direction.SetFromPoint(lender.AddPoint(std::move(still)));
    line.AddPoint(std::move(step));
    auto towards = StepFrom(origin, 1, 0);
    // The direction from (0, 0) to (6, 8) is (0.6, 0.8). It goes from WAY to LENDER and from there
    // to LINE, whose step of 5 must end at (3, 4). LINE is therefore needed again after the
    // direction in LENDER has changed.
    towards->direction.SetFromTwoPoints(origin, section.At(6, 8));
    way.AddPoint(std::move(towards));

    section.Elements().ResetAll();
    section.Calculate(true);
    EXPECT_TRUE(LiesAt(*line.GetFirstPoint(), {3, 4}));
}

// Lines whose points are defined by those made before them, while their type numbers come in any order.
void SketchAtRandom(SketchedSection& section, unsigned seed) {
    // The same seed must give the same section twice, so all choices come from this one generator
    // and the section is emptied before it is filled again.
    std::mt19937 random(seed);
    std::vector<int> names(8);
    std::iota(names.begin(), names.end(), 0);
    std::ranges::shuffle(names, random);
    section.Elements().DeleteAll();
    std::vector known{section.Line("GROUND", {{-50, 1}, {50, -1}}).GetFirstPointReference()};
    const auto any = [&] { return known[random() % known.size()]; };
    const auto number = [&] { return std::uniform_real_distribution(-5.0, 5.0)(random); };
    const auto newPoint = [&]() -> std::unique_ptr<c_RuMnPrElemPoint> {
        // Drawn before the switch for each kind of point. The order of the draws is fixed, since
        // declarators and the parts of a braced list are evaluated from left to right.
        const c_RuMnPrPointReference a = any(), b = any();
        const AcGeVector2d way{number(), number()};
        switch (random() % 6) {
            case 0:
                return FixedAt(way.x, way.y);
            case 1:
                return std::make_unique<c_RuMnPrElemPointMiddle>(a, b);
            case 2:
                return std::make_unique<c_RuMnPrElemPointIntersect>(a, way.x, way.y, b.elementType);
        }
        // The numbers 3, 4 and 5 end up here, so about half of the points are steps. Some of them
        // borrow a direction, and some have no length and merely pass their direction on.
        auto step = StepFrom(a, way.x, way.y);
        if (random() % 4 == 0) step->direction.SetFromPoint(b);
        if (random() % 4 == 0) step->direction.SetFromTwoPoints(a, b);
        if (random() % 4 == 0) step->SetLength(0);
        return step;
    };
    for (const int name : names) {
        c_RuMnPrElement& element = section.New(std::to_string(name));
        c_RuMnPrElemPointIf_ConditionArray ifLow;
        ifLow.Add(c_RuMnPrElemPointIf_Condition_RelHeight(any(), section.Type("GROUND"), false, 0));
        c_RuMnPrElemPointIf_AlternativeArray alternatives;
        alternatives.emplace_back(newPoint(), ifLow);
        alternatives.emplace_back(newPoint());
        // A fixed point comes last, so a place is left to fall back on when the alternatives
        // before it can't be used.
        alternatives.emplace_back(FixedAt(name, 1));
        element.AddPoint(std::make_unique<c_RuMnPrElemPointIf>(alternatives));
        element.AddPoint(newPoint());
        // Added after both points are made. A definition can thus name earlier elements but not
        // its own, which rules out circles and lets the passes settle.
        known.insert(known.end(), {element.GetPointReference(1), element.GetPointReference(2)});
    }
    section.Elements().ResetAll();
}

TEST(ElementArray, ForcedItEndsAsIfEveryPassEvaluatedEveryElement) {
    SketchedSection section;
    const auto outcome = [&] {
        std::vector<std::tuple<double, double, PointStatus>> points;
        for (const c_RuMnPrElement& element : section.Elements().Items())
            for (const auto& point : element.GetActivePointArray())
                points.emplace_back(point->GetPositionRef().x, point->GetPositionRef().y, point->GetStatus());
        return points;
    };
    for (unsigned seed = 0; seed < 200; ++seed) {
        SketchAtRandom(section, seed);
        // The plain way to the result: each element is evaluated in each pass until a whole pass
        // moves nothing. The array's own forced calculation may skip work, but has to end at the
        // same places and states.
        for (int changed = 1; changed > 0;) {
            changed = 0;
            for (c_RuMnPrElement& element : section.Elements().Items())
                changed += element.Calculate(&section.Elements(), true);
        }
        const auto expected = outcome();
        SketchAtRandom(section, seed);
        section.Calculate(true);
        // Compared without tolerance, so even a different rounding would show. The seed is printed
        // so that a failing section can be sketched again.
        EXPECT_TRUE(outcome() == expected) << seed;
    }
}

TEST(OffsetElement, FollowsItsBaseInEachMode) {
    struct Case {
        OffsetMode mode;
        double distance;
        AcGePoint2dArray expected;
    };
    // The base runs through (0, 0), (5, 0) and (5, 4). A parallel at -1 lies to the left of that
    // direction, so its corner moves to (4, 1) and its ends to (0, 1) and (4, 4). The parallel at
    // 0.00005 has to match the base itself.
    const Case cases[] = {
        {OffsetMode::Vertical, -0.3, {{0, -0.3}, {5, -0.3}, {5, 3.7}}},
        {OffsetMode::Horizontal, 2, {{2, 0}, {7, 0}, {7, 4}}},
        {OffsetMode::Parallel, -1, {{0, 1}, {4, 1}, {4, 4}}},
        {OffsetMode::Parallel, 0.00005, {{0, 0}, {5, 0}, {5, 4}}},
    };
    for (const Case& c : cases) {
        SketchedSection section;
        // Made before its base exists, so the first calculation can't finish it. Once the base is
        // there but not yet calculated, the offset must end up without any result instead of an
        // outdated one.
        auto& offset = section.New<c_RuMnPrElementOffset>("OFFSET", section.Type("BASE"), c.distance, c.mode);
        section.Calculate();
        EXPECT_TRUE(offset.IsPartlyCalculated());
        section.Line("BASE", {{0, 0}, {5, 0}, {5, 4}});
        offset.Calculate(&section.Elements(), false);
        EXPECT_FALSE(offset.HasCalcState());

        section.Calculate();
        // Starts over with the offset standing before its base, so the forced calculation must
        // come back to it once the base is known.
        section.Elements().ResetAll();
        section.Calculate(true);
        EXPECT_TRUE(SameLine(PlacesOf(offset), c.expected)) << &c - cases;
    }
}

TEST(OffsetElement, HasNoParallelOfWhatHasNoCurve) {
    SketchedSection section;
    // A construction line and a row of blocks have no curve to run parallel to. The offset then
    // stays partly calculated and gets no points.
    section.New<c_RuMnPrElementXline>("AXIS", AcGePoint3d{1, 2, 0}, AcGeVector3d{0, 1, 0});
    section.New<c_RuMnPrElementBlock>("POSTS").AddFixedPoints(AcGePoint2dArray{{0, 0}, {3, 1}});
    for (const char* base : {"AXIS", "POSTS"}) {
        auto& offset =
            section.New<c_RuMnPrElementOffset>("OFFSET", section.Type(base), 1, OffsetMode::Parallel);
        section.Calculate();
        EXPECT_TRUE(offset.IsPartlyCalculated()) << base;
        EXPECT_EQ(offset.GetPointCount(), 0) << base;
    }
}

TEST(RoundElements, ArcsRunThroughTheirPointsWhicheverWayTheyTurn) {
    SketchedSection section;
    // Both arcs are halves of a circle of radius 1 around (1, 0), one turning over the top and the
    // other under it.
    const auto& over = section.Line<c_RuMnPrElementArc>("OVER", {{0, 0}, {1, 1}, {2, 0}});
    const auto& under = section.Line<c_RuMnPrElementArc>("UNDER", {{0, 0}, {1, -1}, {2, 0}});
    const auto& flat = section.Line<c_RuMnPrElementArc>("FLAT", {{0, 0}, {1, 1}, {2, 2}});
    const auto& unfinished = section.Line<c_RuMnPrElementArc>("UNFINISHED", {{0, 0}, {1, 1}});
    const auto& lower =
        section.New<c_RuMnPrElementOffset>("LOWER", under.GetElemTipId(), -1, OffsetMode::Vertical);
    const auto& wider =
        section.New<c_RuMnPrElementOffset>("WIDER", under.GetElemTipId(), 1, OffsetMode::Parallel);
    section.Calculate();

    // LOWER is UNDER moved down by 1. WIDER has the radius 2 around the same centre, so its box
    // reaches from -1 to 3 and down to -2.
    const std::pair<const c_RuMnPrElement*, AcGePoint2dArray> cases[] = {{&over, {{0, 0}, {2, 1}}},
                                                                         {&under, {{0, -1}, {2, 0}}},
                                                                         {&lower, {{0, -2}, {2, -1}}},
                                                                         {&wider, {{-1, -2}, {3, 0}}}};
    for (const auto& [element, corners] : cases) {
        c_Extents2d box;
        EXPECT_TRUE(dynamic_cast<AcDbArc*>(element->GetPolyline().get()));
        EXPECT_TRUE(element->GetGeomExtents(box));
        EXPECT_TRUE(SameLine({{box.xmin, box.ymin}, {box.xmax, box.ymax}}, corners));
    }
    // The whole circle counts here: (1, -1) lies 1 from the centre (1, 0), but on the half that
    // the arc leaves out.
    EXPECT_TRUE(over.IsPointOn({1, -1}));
    // Three points in a straight line have no circle through them, and two points don't settle
    // one.
    EXPECT_FALSE(flat.GetPolyline() || unfinished.GetPolyline() || flat.GetCurve2d());
}

TEST(Quantities, AreaClosesAlongTheGroundOrTheTopsoilInEitherDirection) {
    // A level line 3 over the ends of a hollow that is 2 deep and has 12 in it.
    const AcGePoint2dArray hollow{{-9, 0}, {0, 0}, {2, -2}, {6, -2}, {8, 0}, {19, 0}};
    const AcGePoint2dArray outline{{-1, 0}, {-1, 3}, {8, 3}, {8, 0}};
    // The ground is found under its name in either spelling. The topsoil doesn't count as ground
    // and has a switch of its own.
    for (const char* line : {"Zemin", "ZEMIN", "HUMUS"})
        for (const bool leftwards : {false, true}) {
            SCOPED_TRACE(std::string(line) + (leftwards ? " leftwards" : ""));
            SketchedSection section;
            section.New<c_RuMnPrElementFixPoly>(line, hollow);
            auto& area = section.Line<c_RuMnPrPovrsina>(
                "FILL", leftwards ? AcGePoint2dArray(outline.rbegin(), outline.rend()) : outline);
            const bool isTopsoil = line[0] == 'H';
            // There is no area yet. The call on the next line evaluates the area even where its
            // answer is no, which is why 27 can be read right after it.
            EXPECT_EQ(AreaOf(area), -1);
            EXPECT_EQ(area.CanCloseWithTerrain(section.profile), !isTopsoil);
            EXPECT_DOUBLE_EQ(AreaOf(area), 27);

            area.SetCloseWithTerrain(!isTopsoil);
            area.SetCloseWithHumus(isTopsoil);
            section.Calculate(true);
            // The outline alone is 9 * 3 = 27. Following the hollow adds its (8 + 4) / 2 * 2 = 12.
            // The polygon has the four corners of the outline and the three of the hollow at (0,
            // 0), (2, -2) and (6, -2).
            EXPECT_DOUBLE_EQ(AreaOf(area), 39);
            EXPECT_EQ(area.GetPolygon().size(), 7u);
        }
}

// A slope of 1:1 from a bed that is 2 deep, trimmed where something stands in its way.
TEST(Quantities, AnAreaWhoseEndHasLeftTheGroundGoesStraightToIt) {
    struct Case {
        AcGePoint2d end;
        double area;
    };
    // The full slope gives 2 * 2 + 2 * 2 / 2 = 6. With its end at (3, -1) the way goes straight up
    // to the ground at (3, 0), so the slope adds (2 + 1) / 2 = 1.5 and the sum is 5.5.
    const Case cases[] = {{{4, 0}, 6},
                          {{3, -1}, 5.5},  // at the foot of a wall
                          {{5, 1}, 6}};    // on its top: what lies over the ground doesn't count
    for (const Case& c : cases) {
        SketchedSection section;
        section.New<c_RuMnPrElementFixPoly>("Zemin", AcGePoint2dArray{{-9, 0}, {9, 0}});
        auto& area = section.Line<c_RuMnPrPovrsina>("EXCAVATION", {{0, 0}, {0, -2}, {2, -2}, {4, 0}});
        // Asked while the ends still lie on the ground. The corner is moved afterwards, as happens
        // when a line that was accepted is evaluated under other conditions.
        ASSERT_TRUE(area.CanCloseWithTerrain(section.profile));
        area.SetCloseWithTerrain(true);
        area.GetLastPoint()->SetPosition(c.end);
        section.Calculate(true);
        EXPECT_DOUBLE_EQ(AreaOf(area), c.area) << c.end.x;
        EXPECT_FALSE(area.CrossesItself());
    }
}

// Between level ground and a new bed that is 1 deep. The old bed is then scoured 4 deep, first in the middle
// and then all over.
TEST(Quantities, AnExcavationLeavesOutTheHoleThatIsToBeFilled) {
    SketchedSection section;
    section.New<c_RuMnPrElementFixPoly>("Zemin", AcGePoint2dArray{{-9, 0}, {9, 0}});
    auto& area = section.Line<c_RuMnPrPovrsina>("EXCAVATION", {{-4, 0}, {-3, -1}, {3, -1}, {4, 0}});
    ASSERT_TRUE(area.CanCloseWithTerrain(section.profile));
    area.SetCloseWithTerrain(true);
    section.Calculate(true);
    // The trapezoid is 8 wide at the ground, 6 at the bed and 1 deep: (8 + 6) / 2 = 7.
    EXPECT_DOUBLE_EQ(AreaOf(area), 7);

    // In the first scour the old bed falls by 4 for each 1 and passes the new bed at x = -1.75.
    // Each side keeps 0.5 + 1 + 0.125 = 1.625, together 3.25. In the second the old bed lies under
    // the new one all the way, so nothing is excavated and -1 remains.
    const std::pair<AcGePoint2dArray, double> scoured[] = {
        {{{-9, 0}, {-2, 0}, {-1, -4}, {1, -4}, {2, 0}, {9, 0}}, 3.25},
        {{{-9, 0}, {-4, 0}, {-3.5, -4}, {3.5, -4}, {4, 0}, {9, 0}}, -1}};
    for (const auto& [ground, excavated] : scoured) {
        section.Elements().RemoveElement(section.Type("Zemin"));
        section.New<c_RuMnPrElementFixPoly>("Zemin", ground);
        section.Calculate(true);
        EXPECT_DOUBLE_EQ(AreaOf(area), excavated);
        EXPECT_FALSE(area.CrossesItself());
    }
}

// The terrace on a wall 5 m high ends behind the pit, and that on a lower wall before it.
TEST(Quantities, TheFillBehindAWallCountsWhicheverEndLiesFartherOut) {
    SketchedSection section;
    section.New<c_RuMnPrElementFixPoly>("Zemin", AcGePoint2dArray{{-9, 0}, {0, 0}, {20, 10}});
    auto& area = section.Line<c_RuMnPrPovrsina>("FILL", {{8, 4}, {4, 0}, {4, 5}, {4.4, 5}, {10, 5}});
    ASSERT_TRUE(area.CanCloseWithTerrain(section.profile));
    area.SetCloseWithTerrain(true);
    section.Calculate(true);
    // The ground rises by 1 in 2. From x = 4 to 8 the fill stands on the pit's slope and has an
    // area of 12, and from 8 to 10 it stands on the ground and has 1.
    EXPECT_DOUBLE_EQ(AreaOf(area), 13);
    // Lowers the wall to 3 and takes away the corner at 4.4, so the terrace ends at (6, 3), before
    // the pit's edge at (8, 4). The fill is 4 under the terrace and 1 between there and the edge,
    // up to the ground.
    area.GetPointAt(2)->SetPosition(4, 3);
    area.RemovePoint(area.GetPointReferenceAt(3));
    area.GetLastPoint()->SetPosition(6, 3);
    section.Calculate(true);
    EXPECT_DOUBLE_EQ(AreaOf(area), 5);
}

// Its ends have changed places there, which doesn't show while the pit is hardly wider than the wall.
TEST(Quantities, FillOfAnOlderFileThatIsntSeenYetCountsOnceTheRoadLiesOtherwise) {
    SketchedSection section;
    section.New<c_RuMnPrElementFixPoly>("Zemin", AcGePoint2dArray{{-9, 0}, {0, 0}, {20, 10}});
    auto& drawn = section.Line<c_RuMnPrPovrsina>("FILL", {{8, 4}, {4, 0}, {4, 5}, {10, 5}});
    ASSERT_TRUE(drawn.CanCloseWithTerrain(section.profile));
    drawn.SetCloseWithTerrain(true);
    std::string record = RecordOf(drawn);
    constexpr std::size_t SideAt = 4, CornerSize = 12;
    record[0] = 3;  // the version that didn't know where the corners lay
    // Takes out what follows the first five bytes: a count of 4 bytes and four corners of 12 bytes
    // each, 52 in all. If the layout of the current version changes, these numbers have to follow.
    record.erase(SideAt + 1, 4 + 4 * CornerSize);
    auto read = std::make_unique<c_RuMnPrPovrsina>();
    RecordReader in(record);
    ASSERT_TRUE(read->Load(in) && in.Remaining() == 0);

    // Refers to the element itself, which goes on living in the array after the pointer is moved
    // there.
    c_RuMnPrPovrsina& area = *read;
    section.Elements().RemoveElement(section.Type("FILL"));
    section.Elements().AddElement(std::move(read));
    // At a height of 2.05 the terrace ends at 4.1, just 0.1 from the wall at 4, and nothing is
    // counted yet. At 3 it ends at 6 and the shape is that of the lower wall above, with an area
    // of 5.
    for (const auto& [height, counted] : {std::pair(2.05, -1.0), {3, 5}}) {
        area.GetPointAt(2)->SetPosition(4, height);
        area.GetLastPoint()->SetPosition(2 * height, height);
        section.Calculate(true);
        EXPECT_DOUBLE_EQ(AreaOf(area), counted) << height;
    }
}

// A ditch whose line is drawn outwards on both sides of the road.
TEST(Quantities, AnExcavationCountsOnTheOtherSideOfTheRoadToo) {
    SketchedSection section;
    section.New<c_RuMnPrElementFixPoly>("Zemin", AcGePoint2dArray{{-9, 0}, {9, 0}});
    auto& area = section.Line<c_RuMnPrPovrsina>("EXCAVATION", {{4, 0}, {5, -1}, {7, -1}, {8, 0}});
    ASSERT_TRUE(area.CanCloseWithTerrain(section.profile));
    area.SetCloseWithTerrain(true);
    // Turns the sign of x and leaves the order of the corners, so the line now runs to the left.
    // The area has to remain (4 + 2) / 2 * 1 = 3.
    for (const auto& corner : area.GetActivePointArray())
        corner->SetPosition(-corner->GetPositionRef().x, corner->GetPositionRef().y);
    section.Calculate(true);
    EXPECT_DOUBLE_EQ(AreaOf(area), 3);
}

// A terrace of fill on a wall with a coping is copied to where the ground lies higher than it.
TEST(Quantities, FillThatIsCopiedIntoACutCountsNothing) {
    SketchedSection section;
    section.New<c_RuMnPrElementFixPoly>("Zemin", AcGePoint2dArray{{-9, 0}, {20, 0}});
    auto& area =
        section.Line<c_RuMnPrPovrsina>("FILL", {{4, 0}, {4, 3}, {3.8, 3}, {3.8, 3.2}, {9, 3.2}, {9, 0}});
    ASSERT_TRUE(area.CanCloseWithTerrain(section.profile));
    area.SetCloseWithTerrain(true);
    section.Calculate(true);
    // The body is 5 * 3 = 15 and the strip on top, which reaches 0.2 farther out over the wall, is
    // 5.2 * 0.2 = 1.04.
    EXPECT_NEAR(AreaOf(area), 16.04, 1e-9);
    section.Elements().RemoveElement(section.Type("Zemin"));
    section.New<c_RuMnPrElementFixPoly>("Zemin", AcGePoint2dArray{{-9, 5}, {20, 5}});
    // Just the two ends go up to the new ground at 5. The other corners stay at 3 and 3.2, below
    // it, so no part of the outline lies above the ground.
    area.GetFirstPoint()->SetPosition(4, 5);
    area.GetLastPoint()->SetPosition(9, 5);
    section.Calculate(true);
    EXPECT_DOUBLE_EQ(AreaOf(area), -1);
}

// Whether the cut or the fill is meant can't be told.
TEST(Quantities, AnAreaThatIsMadeHalfInACutAndHalfInAFillCrossesItself) {
    SketchedSection section;
    section.New<c_RuMnPrElementFixPoly>("Zemin", AcGePoint2dArray{{-9, 3}, {9, -3}});
    // The ground is at 1 over the corner (-3, 0) and at -2 under the corner (6, 0). The bed passes
    // through it at (0, 0), with a cut on the left and a fill on the right.
    auto& area = section.Line<c_RuMnPrPovrsina>("EXCAVATION", {{-6, 2}, {-3, 0}, {6, 0}, {9, -3}});
    ASSERT_TRUE(area.CanCloseWithTerrain(section.profile));
    area.SetCloseWithTerrain(true);
    section.Calculate(true);
    EXPECT_TRUE(area.CrossesItself());
}

TEST(Quantities, AreMirroredWithTheirSection) {
    SketchedSection section;
    auto& area = section.Line<c_RuMnPrPovrsina>("WALL", {{3, 0}, {4, 0}, {4, 2}, {3, 2}});
    section.Calculate();
    section.profile.MirrorElements();
    // Compared without another calculation, so the mirroring itself must bring the outline up to
    // date. The corners keep their order.
    EXPECT_TRUE(SameLine(area.GetOutlines()[0], {{-3, 0}, {-4, 0}, {-4, 2}, {-3, 2}}));
}

TEST(Quantities, LengthFollowsTheTopsoilAndItsPoints) {
    SketchedSection section;
    section.New<c_RuMnPrElementFixPoly>("HUMUS", AcGePoint2dArray{{-5, 0}, {0, 0}, {3, 4}, {9, 4}});
    auto& length = section.Line<c_RuMnPrDolzina>("STRIPPED", {{-1, 0}, {5, 4}});
    length.SetCloseWithHumus(true);
    section.Calculate();
    // Moves the end along the topsoil from 5 to 9. The length from (-1, 0) is then 1 on the level,
    // 5 on the slope from (0, 0) to (3, 4), and 6 on top, together 12.
    length.GetLastPoint()->SetPosition(9, 4);
    section.Calculate(true);

    double metres = 0;
    EXPECT_TRUE(length.CalcLength(metres));
    EXPECT_DOUBLE_EQ(metres, 12);
}

TEST(DescriptionHolder, TurnsTheSlopeArrowDownhillAndLendsItsTypeToCopies) {
    // The left point is at height 1. With the right one at 0 the arrow runs from left to right,
    // and with it at 2 the other way.
    for (const auto& [rightY, block] : {std::pair{0.0, "NaklonP_LR"}, {2.0, "NaklonP_RL"}}) {
        SketchedSection section;
        auto slope = std::make_unique<c_RuMnPrOpisBlockNaklon>();
        // These references name the points 1 and 2 before they exist. They match because the
        // holder numbers its points from 1 in the order in which they are added.
        const c_RuMnPrPointReference right(section.Type("SLOPE"), 1), left(section.Type("SLOPE"), 2);
        slope->SetPoints(right, left, left, c_RuMnPrOpisBlockNaklon::Format::Percent);
        auto& holder = section.New<c_RuMnPrElementOpis>("SLOPE", std::move(slope));
        holder.AddFixedPoints(AcGePoint2dArray{{4, rightY}, {0, 1}});
        section.Calculate();

        // A copied description must answer with the type of the holder, not with an empty one.
        const c_RuMnPrElementOpis copy = holder;
        EXPECT_EQ(static_cast<c_RuMnPrOpisBlock*>(copy.GetDescription())->GetBlockDesc().blockName, block);
        EXPECT_EQ(copy.GetDescription()->GetElemTipId(), section.Type("SLOPE"));
    }
}

TEST(ElementDrawing, LineIsDrawnThroughTheViewAndLeadsBackToItsElement) {
    SketchedSection section;
    const c_RuMnPrElement& line = section.Line("KERB", {{-1, 0}, {2, 3}});
    // Nothing can be drawn before the line has been calculated.
    EXPECT_FALSE(line.CreateDbEntity(GetGraphicalInterface(), View));
    section.Calculate();
    EXPECT_TRUE(line.CreateDbEntity(GetGraphicalInterface(), View));

    const auto& drawn = section.Only<AcDbPolyline>();
    EXPECT_TRUE(SameLine(VerticesOf(drawn), {{98, 200}, {104, 206}}));
    EXPECT_EQ(drawn.layer(), "KERB");
    c_RuMnPrProfil* profile = nullptr;
    c_RuMnPrElement* element = nullptr;
    c_Transform2d view{};
    // The link is read back from the drawn entity and has to lead to this same element, not to a
    // copy with equal contents.
    EXPECT_TRUE(GetXDataPrElementLink(drawn.objectId(), profile, element, view));
    EXPECT_EQ(element, &line);

    // Drawn upright in space: x runs from (10, 20) along the direction given, whose length doesn't
    // matter, and y becomes the height. The ends at x = -1 and x = 2 thus come to 21 and 18.
    EXPECT_TRUE(line.Draw(GetGraphicalInterface(), {10, 20}, {0, -5}));
    const auto box = *section.Only<AcDb3dPolyline>().geometricExtents();
    EXPECT_EQ(box.min, (AcGePoint3d{10, 18, 0}));
    EXPECT_EQ(box.max, (AcGePoint3d{10, 21, 3}));
}

TEST(ElementDrawing, AllKindsFollowTheOriginAndRadiiAreNotScaled) {
    SketchedSection section;
    section.Line<c_RuMnPrElementArc>("GUTTER", {{0, 0}, {1, -1}, {2, 0}});
    section.New<c_RuMnPrElementCircle>("PIPE", 0.5).AddPoint(FixedAt(3, 1));
    section.Line<c_RuMnPrPovrsina>("FILL", {{0, 0}, {4, 0}, {4, -1}});
    section.Line<c_RuMnPrDolzina>("STRIPPED", {{0, 0}, {4, 0}});
    section.Calculate();
    // Shifts whatever is drawn by 1000 on top of the view, so the arc's centre (1, 0) comes to
    // 1000 + 100 + 2 = 1102.
    GetGraphicalInterface().SetOrigin(1000, 0);
    for (const c_RuMnPrElement& element : section.Elements().Items())
        EXPECT_TRUE(element.CreateDbEntity(GetGraphicalInterface(), View));
    // Put back before the checks, since later tests draw through the same interface.
    GetGraphicalInterface().SetOrigin(0, 0);

    const auto& arc = section.Only<AcDbArc>();
    // The centre follows the scale of 2 but the radius stays 1. The start angle is pi because the
    // arc runs through the lower half.
    EXPECT_TRUE(SameLine({arc.center().plan(), {arc.radius(), arc.startAngle()}}, {{1102, 200}, {1, pi}}));
    EXPECT_EQ(section.Only<AcDbCircle>().center(), (AcGePoint3d{1106, 202, 0}));
    EXPECT_EQ(section.Only<AcDbCircle>().radius(), 0.5);
    EXPECT_EQ(section.Only<AcDbHatch>().loops().at(0).at(2).point, (AcGePoint2d{1108, 198}));
    EXPECT_TRUE(SameLine(VerticesOf(section.Only<AcDbPolyline>()),
                         {{1100, 200}, {1108, 200}, {1108, 198}, {1100, 200}}));
}

TEST(ElementDrawing, ConstructionLineReachesATenthBeyondTheProfile) {
    SketchedSection section;
    const auto& axis = section.New<c_RuMnPrElementXline>("AXIS", AcGePoint3d{1, 2, 0}, AcGeVector3d{0, 2, 0});
    EXPECT_TRUE(axis.CreateDbEntity(GetGraphicalInterface(), {0, 0, 1, 1}));
    // Alone in its section the line has no extent to go by. The call succeeds all the same and
    // draws nothing.
    EXPECT_TRUE(section.All().empty());

    section.New<c_RuMnPrElementFixPoly>("GROUND", AcDbPolyline({{{-5, 0}, 1}, {{5, 10}, 0}}));  // its chord
    axis.CreateDbEntity(GetGraphicalInterface(), {0, 0, 1, 1});
    // The chord reaches from 0 to 10 in height, and a tenth of that beyond each end gives -1 and
    // 11. The half circle over the chord would reach farther and doesn't count.
    EXPECT_TRUE(SameLine(VerticesOf(section.Only<AcDbPolyline>()), {{1, 11}, {1, 2}, {1, -1}}));
}

TEST(ElementDrawing, BlockStandsAtEveryPointOnceAllAreCalculated) {
    SketchedSection section;
    AcDbObjectId id;
    GetGraphicalInterface().CreateBlockDefinition("POST", id, false, nullptr);
    auto& posts = section.New<c_RuMnPrElementBlock>("POSTS", c_BlockDesc{.blockName = "POST"});
    posts.AddFixedPoints(AcGePoint2dArray{{0, 0}, {3, 1}});
    // A step from an empty reference never gets a place. That one point keeps the whole row from
    // being drawn, and once it is removed both blocks appear.
    const auto broken = posts.AddPoint(StepFrom({}, 1, 0));
    section.Calculate();
    EXPECT_FALSE(posts.CreateDbEntity(GetGraphicalInterface(), View));

    posts.RemovePoint(broken);
    section.Calculate();
    EXPECT_TRUE(posts.CreateDbEntity(GetGraphicalInterface(), View));
    const auto drawn = section.All<AcDbBlockReference>();
    ASSERT_EQ(drawn.size(), 2u);
    EXPECT_EQ(drawn[1]->position(), (AcGePoint3d{106, 202, 0}));
}

TEST(PolylineMatch, TellsWhichVertexIsWhichPoint) {
    // Each entry as its vertex and what it becomes: "=" a point as it is, ">" a point moved, "+" a new one.
    struct Case {
        AcGePoint2dArray points;
        AcGePoint2dArray vertices;
        std::string expected;
    };
    const AcGePoint2dArray three{{0, 0}, {4, 0}, {8, 0}}, four{{0, 0}, {4, 0}, {8, 0}, {12, 0}};
    // The first and last vertices stay with the first and last points. In the fifth case the
    // vertex (8, 0) is therefore new, although it lies on point 3, which moves to (9, 1). With
    // equal numbers the points are taken in order, even for a line drawn the other way. Fewer
    // vertices than points give no match.
    const Case cases[] = {
        {three, three, "0=1 1=2 2=3 "},
        {three, {{0, 0}, {8, 0}}, ""},
        {{}, {{0, 0}, {8, 0}}, "0+ 1+ "},
        {{{0, 0}}, {{1, 0}, {8, 0}}, "0>1 1+ "},
        {three, {{0, 0}, {4, 0}, {8, 0}, {9, 1}}, "0=1 1=2 2+ 3>3 "},
        {three, {{-2, 1}, {0, 0}, {4, 0}, {8, 0}}, "0>1 1+ 2=2 3=3 "},
        {three, {{0, 0}, {1, 1}, {2, 1}, {4, 0}, {8, 0}}, "0=1 1+ 2+ 3=2 4=3 "},
        {three, {{0, 1}, {4, 0}, {6, 1}, {8, 0}}, "0>1 1=2 2+ 3=3 "},
        {four, {{0, 0.5}, {4, 0.5}, {8, 0.5}, {12, 0.5}}, "0>1 1>2 2>3 3>4 "},
        {four, {{0, 0}, {3, 1}, {5, 1}, {12, 0}}, "0=1 1>2 2>3 3=4 "},  // both are nearest to the same point
        {four, {{0, 0}, {4, 1}, {8, 500}, {12, 0}}, "0=1 1>2 2>3 3=4 "},
        {{{0, 0}, {4, 0}, {4, 0}, {8, 0}}, {{0, 0}, {4, 0}, {4, 0}, {8, 0}}, "0=1 1=2 2=3 3=4 "},
        {{{0, 0}, {4, 0}, {4, 0}, {8, 0}}, {{0, 0}, {2, 1}, {4, 0}, {4, 0}, {8, 0}}, "0=1 1+ 2=2 3=3 4=4 "},
        {four, {{12, 0}, {8, 0}, {4, 0}, {0, 0}}, "0>1 1>2 2>3 3>4 "},  // drawn the other way
    };
    SketchedSection section;
    for (const Case& c : cases) {
        // The vertices go through the view as a picked polyline would have them, and the match has
        // to bring them back. The factor 2 and the whole offsets lose no digits here, so the
        // positions can be compared exactly.
        AcDbPolyline picked;
        for (const AcGePoint2d& vertex : c.vertices)
            picked.appendVertex({View.GetX(vertex.x), View.GetY(vertex.y)});
        // A new line is made for each case, so its ids start at 1 again and agree with the
        // expected text.
        c_RuMnPrPolylineMatch match(section.Line("LINE", c.points), picked, View);
        match.MatchPoints();
        std::string found;
        for (const POINT_ENTRY_TYP& entry : match.GetResult()) {
            EXPECT_EQ(entry.position, c.vertices[entry.index]);
            found += std::to_string(entry.index);
            found += entry.isNew ? "+ " : (entry.coincides ? "=" : ">") + std::to_string(entry.pointId) + " ";
        }
        EXPECT_EQ(found, c.expected);
    }
}

}  // namespace
