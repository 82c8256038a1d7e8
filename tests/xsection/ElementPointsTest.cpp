/*
 * Calculates points of cross-section elements and compares their places, or their failure, with
 * values worked out by hand. Most tests fill a SketchedSection with elements and fixed points,
 * build a point that refers to them, and pass it to ExpectPlace, which locates it and checks the
 * result. Elements are referred to by type, so a case can be changed by naming other types. The
 * two SectionPaths tests work differently: they compare path functions with polylines on random
 * input from a fixed seed.
 */
#include "host/geometry/PolyLine2d.h"
#include "platform/database/entities/Polylines.h"
#include "tests/xsection/SketchedSection.h"
#include "xsection/elements/ElementDrawing.h"
#include "xsection/elements/LabelElements.h"
#include "xsection/elements/RoundElements.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/GlobalPoints.h"
#include "xsection/points/SectionPaths.h"

#include <random>

namespace {

using enum PointStatus;
using Exists = c_RuMnPrElemPointIf_Condition_ElementExistance;
using Distance = c_RuMnPrElemPointIf_Condition_PointDistance;
using Height = c_RuMnPrElemPointIf_Condition_RelHeight;

// Wraps one condition in the array that an alternative takes.
template <typename Condition>
c_RuMnPrElemPointIf_ConditionArray Only(Condition condition) {
    c_RuMnPrElemPointIf_ConditionArray conditions;
    conditions.Add(std::move(condition));
    return conditions;
}

// No place stands for a point that fails.
void ExpectPlace(SketchedSection& section, c_RuMnPrElemPoint& point,
                 const std::optional<AcGePoint2d>& expected) {
    // An empty expectation demands Failed; a point that is merely NotCalculated doesn't pass for
    // it.
    EXPECT_EQ(section.Locate(point), expected ? Calculated : Failed);
    if (expected) {
        EXPECT_TRUE(LiesAt(point, *expected));
    }
}

TEST(VectorPoint, GoesAsFarAsItsModeSays) {
    using enum c_RuMnPrElemPointVector::DistanceMode;
    struct Case {
        c_RuMnPrElemPointVector::DistanceMode mode;
        AcGeVector2d direction;
        double value;
        std::optional<AcGePoint2d> expected;
    };
    // All start from (1, 10), with the target at (-3, 4). Length scales the direction: (3, -4)
    // with 10 is a step of (6, -8), to (7, 2). DeltaX takes its sign from the direction, so (-100,
    // -2.5) with 4 goes 4 to the left and 0.1 down. A negative value turns x round but not y: (2,
    // 1) with -4 ends at (-3, 12).
    const Case cases[] = {
        {None, {3, 4}, 7, {{1, 10}}},      {Length, {3, -4}, 10, {{7, 2}}},
        {Length, {0, 0}, 10, {{1, 10}}},   {DeltaX, {-100, -2.5}, 4, {{-3, 9.9}}},
        {DeltaX, {0, 1}, 4, {{5, 10}}},    {DeltaX, {2, 1}, -4, {{-3, 12}}},
        {DeltaY, {3, -2}, 4, {{7, 6}}},    {DeltaY, {-1, 0}, 4, {{1, 14}}},
        {AbsoluteX, {2, 1}, 5, {{5, 12}}}, {AbsoluteY, {-3, -2}, 6, {{-5, 6}}},
        {TargetX, {-2, 1}, 0, {{-3, 12}}}, {TargetX, {2, 1}, 0, {{-3, 12}}},
        {TargetY, {1, -2}, 0, {{4, 4}}},   {TargetY, {1, 2}, 0, {}},
        {TargetY, {1, 0}, 0, {}},
    };
    SketchedSection section;
    // TargetX reaches x = -3 whether the direction points to it or away, and y rises by 2 both
    // times. TargetY is stricter: (1, -2) goes down 6 and right 3 to (4, 4), while a direction
    // that is level or points up never comes to y = 4 and fails.
    c_RuMnPrElemPointVector point(section.At(1, 10));
    point.target = section.At(-3, 4);
    for (const Case& c : cases) {
        // The cases are walked by reference, so the address gives the index.
        SCOPED_TRACE(&c - cases);
        // One point serves all cases, so mode, value and direction are each set again.
        point.distanceMode = c.mode;
        point.value = c.value;
        point.SetDirection(c.direction);
        ExpectPlace(section, point, c.expected);
    }
}

TEST(VectorPoint, TakesItsDirectionFromOtherPoints) {
    SketchedSection section;
    const auto origin = section.At(0, 0);
    const auto sloping = section.New("SLOPE").AddPoint(StepFrom(origin, 2, -1));
    c_RuMnPrElemPointVector point(section.At(10, 10));
    point.SetDeltaX(4);

    point.direction.SetFromPoint(sloping);
    // The slope is 1 down for 2 to the right, so 4 to the right means 2 down.
    ExpectPlace(section, point, {{14, 8}});
    // From the sloping point back to the origin the direction is (-2, 1), so the same 4 now leads
    // left and up.
    point.direction.SetFromTwoPoints(sloping, origin);
    ExpectPlace(section, point, {{6, 12}});
    point.direction.SetFromPoint(origin);  // a fixed point has none
    ExpectPlace(section, point, {});
}

TEST(ElementPoints, WaitForWhatIsNotCalculatedAndFailWithWhatFails) {
    SketchedSection section;
    const auto ready = section.At(0, 0);
    // No element has this type, so the reference leads nowhere and what rests on it fails.
    const c_RuMnPrPointReference missing(section.Type("NOWHERE"), 1);
    const auto failed = section.New("FAILED").AddPoint(StepFrom(missing, 1, 0));
    // A conditional point without alternatives stands for one that has no result yet. What depends
    // on it must report NotCalculated, since Failed would be final too early.
    const auto waiting = section.New("WAITING").AddPoint(std::make_unique<c_RuMnPrElemPointIf>());

    for (const auto& [input, expected] :
         {std::pair{missing, Failed}, {failed, Failed}, {waiting, NotCalculated}}) {
        // Each kind gets the input in another role: as base, as target, as one end of a middle, as
        // the start of a ray and as the source of y. The other parts are ready or unset, so the
        // status can come only from the input.
        c_RuMnPrElemPointVector based(input), aimed(ready);
        aimed.SetTargetX(input);
        c_RuMnPrElemPointMiddle middle(ready, input);
        c_RuMnPrElemPointIntersect_Vector rays(input, 1, 0, ready, 0, 1);
        c_RuMnPrElemPointSeparateXY separate;
        separate.SetYFromPoint(StepFrom(input, 1, 1));
        for (c_RuMnPrElemPoint* point :
             std::vector<c_RuMnPrElemPoint*>{&based, &aimed, &middle, &rays, &separate})
            EXPECT_EQ(section.Locate(*point), expected) << "kind " << int(point->GetKind());
    }
}

TEST(IntersectionPoint, ChoosesAmongTheListedElements) {
    SketchedSection section;
    section.Line("FAR", {{-9, -5}, {9, -5}});
    // Crossed twice by the ray from (0, 0), at y = -3 and at y = -4; the nearer crossing is on the
    // piece listed last.
    section.Line("NEAR", {{-9, -4}, {9, -4}, {9, -3}, {-9, -3}});
    section.Line("BEHIND", {{-9, 1}, {9, 1}});
    section.Line("THROUGH", {{-1, -1}, {1, 1}});
    section.New<c_RuMnPrElementXline>("LEVEL", AcGePoint3d{50, -2, 0}, AcGeVector3d{3, 0, 0});
    // The added point steps from an empty reference and fails. The line at y = -1 would be hit at
    // (0.5, -1), but an element with a failed point gives no hit.
    section.Line("BROKEN", {{-9, -1}, {9, -1}}).AddPoint(StepFrom({}, 1, 0));
    const auto base = section.At(0, 0);

    struct Case {
        std::vector<const char*> types;
        HitSearch search;
        HitReach reach;
        std::optional<AcGePoint2d> expected;
        double limit = 1000;
    };
    using enum HitSearch;
    using enum HitReach;
    // The direction (1.25, -2.5) meets y = -5 at x = 2.5 and y = -3 at x = 1.5. FirstListed passes
    // over what is missing or behind and takes FAR, although NEAR is closer. With a limit of 4,
    // FAR at about 5.6 is out of reach and NEAR at about 3.4 is taken. A segment ends at y = -2.5,
    // so it misses NEAR but meets LEVEL at y = -2. A hit on the base point itself counts.
    const Case cases[] = {
        {{"MISSING", "BEHIND", "FAR", "NEAR"}, FirstListed, Ray, {{2.5, -5}}},
        {{"FAR", "NEAR"}, Nearest, Ray, {{1.5, -3}}},
        {{"FAR", "NEAR"}, FirstListed, Ray, {{1.5, -3}}, 4},
        {{"NEAR"}, FirstListed, Segment, {}},
        {{"LEVEL"}, FirstListed, Segment, {{1, -2}}},
        {{"NEAR", "THROUGH"}, Nearest, Ray, {{0, 0}}},
        {{"BROKEN"}, Nearest, Ray, {}},
        {{}, Nearest, Ray, {}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(&c - cases);
        c_RuMnPrElemTipIdArray types;
        for (const char* name : c.types) types.push_back(section.Type(name));
        c_RuMnPrElemPointIntersect point(base, 1.25, -2.5, types, c.search, c.reach);
        point.searchLimit = c.limit;
        ExpectPlace(section, point, c.expected);
    }
}

// On a coarse grid, so that ends touch and pieces lie on each other, and then a hair off it.
TEST(SectionPaths, AnswerAsThePolylineThatLooksAtEveryPiece) {
    std::mt19937 random(5);
    const auto place = [&] {
        // Three of the five offsets are 0, so many coordinates stay exactly on the grid from 0 to
        // 4.
        const double off[] = {0, 0, 0, 4e-6, -7e-4};
        return AcGePoint2d{random() % 5 + off[random() % 5], random() % 5 + off[random() % 5]};
    };
    for (int round = 0; round < 5000; ++round) {
        // From one to five places, so a path of a single point without any piece is tried too.
        AcGePoint2dArray path(1 + random() % 5);
        std::ranges::generate(path, place);
        const c_PolyLine2d polyline(path.begin(), path.end());
        // The third value of the line alternates between 0 and 1 from round to round.
        const c_Line2d line{place(), place(), round % 2};

        // Needed for the call; only whether the point is on the path is compared.
        double length;
        ASSERT_EQ(IsOnPath(path, line.p1), polyline.GetLengthToPoint(line.p1, length)) << round;
        c_PolyLine2d crossings;
        c_Point2d nearest;
        polyline.GetLineIntersections(line, crossings);
        // A negative index means that there was no crossing, and then nearest holds nothing to
        // compare.
        const bool crosses = crossings.GetNearestVertex(line.p1, nearest) >= 0;
        ASSERT_EQ(NearestCrossing(path, line), crosses ? std::optional<AcGePoint2d>(nearest) : std::nullopt)
            << round;
    }
}

TEST(SectionPaths, CrossFirstWhereTheHostsPolylinesDo) {
    std::mt19937 random(6);
    const auto path = [&] {
        // Two to four places with whole coordinates, x from 0 to 5 and y from 300 to 305. On so
        // small a grid, shared ends and overlapping pieces come up often.
        AcGePoint2dArray places(2 + random() % 3);
        for (AcGePoint2d& place : places) place = {double(random() % 6), 300.0 + random() % 6};
        return places;
    };
    for (int round = 0; round < 1000; ++round) {
        const AcGePoint2dArray a = path(), b = path();
        const AcGePoint2dArray all =
            IntersectEntities(*NewPolylineThrough(a), *NewPolylineThrough(b), Extend::None);
        const auto first = FirstCrossing(a, b);
        ASSERT_EQ(first.has_value(), !all.empty()) << round;
        // The order is checked as well: the one crossing found must be the first in the list for a
        // and b.
        ASSERT_TRUE(!first || SameLine({*first}, {all.front()})) << round;
    }
}

TEST(CombinedPoints, LieWhereTheirTwoPartsSay) {
    SketchedSection section;
    const auto left = section.At(0, 0), right = section.At(6, 2);
    c_RuMnPrElemPointMiddle middle(left, right);
    ExpectPlace(section, middle, {{3, 1}});

    // The length of a direction doesn't matter: (0.1, 0.1) is followed 20 times over to reach y =
    // 2, where the ray from (6, 2) to the left crosses it.
    c_RuMnPrElemPointIntersect_Vector rays(left, 0.1, 0.1, right, -1, 0);
    ExpectPlace(section, rays, {{2, 2}});
    // Turned to the right, the second ray leaves the crossing at (2, 2) behind it, so there is
    // none.
    rays.secondDirection = {1, 0};
    ExpectPlace(section, rays, {});

    c_RuMnPrElemPointSeparateXY separate;
    separate.SetXFromPoint(StepFrom(right, 1, 1));
    separate.SetY(40);
    // Cloned before x gets another source. The copy must keep x = 7, from 6 and a step of 1, while
    // the original moves to the vertical line at x = -2.
    const auto copy = separate.Clone();
    separate.SetXFromXline(std::make_unique<c_RuMnPrElementXline>(section.Type("AXIS"), AcGePoint3d{-2, 9, 0},
                                                                  AcGeVector3d{0, 1, 0}));
    ExpectPlace(section, separate, {{-2, 40}});
    ExpectPlace(section, *copy, {{7, 40}});
}

TEST(CombinedPoints, ElementsCrossFirstAlongTheFirstOne) {
    SketchedSection section;
    // The V crosses y = 0 at x = 3 on its way down and at x = 1 on its way up. Which one comes
    // first depends on the element whose path is followed.
    section.Line("DITCH", {{4, 2}, {2, -2}, {0, 2}});
    section.Line("GROUND", {{-10, 0}, {10, 0}});
    section.Line("SKY", {{-10, 9}, {10, 9}});
    section.New<c_RuMnPrElementCircle>("PIPE", 5.0).AddPoint(FixedAt(0, 3));
    section.New<c_RuMnPrElementXline>("AXIS", AcGePoint3d{0.5, 0, 0}, AcGeVector3d{0, 1, 0});
    section.Line<c_RuMnPrElementArc>("GUTTER", {{-5, 6}, {0, 1}, {5, 6}});
    // The arc has its centre at (0, 6) and a radius of 5. Lowered by 3, it meets y = 0 at -4 and
    // 4, as does the circle.
    section.New<c_RuMnPrElementOffset>("BED", section.Type("GUTTER"), -3, OffsetMode::Vertical);
    section.New<c_RuMnPrElementOffset>("TOPSOIL", section.Type("GROUND"), -1, OffsetMode::Vertical);
    // A line between these two points would cross the ground at (0, 0), yet the case below expects
    // none: a block offers no line to cross.
    section.New<c_RuMnPrElementBlock>("POSTS").AddFixedPoints(AcGePoint2dArray{{0, -1}, {0, 1}});

    c_RuMnPrElemPointIntersectElements point(section.Type("DITCH"), section.Type("GROUND"));
    // Asked directly and not through Locate, while the elements have no result yet, so the point
    // has to wait and not fail.
    EXPECT_EQ(point.Calculate(nullptr, nullptr, &section.Elements()), NotCalculated);
    // GROUND runs from left to right, so of two crossings it meets the left one first: 1 with the
    // ditch and -4 with the pipe.
    const std::tuple<const char*, const char*, std::optional<AcGePoint2d>> cases[] = {
        {"DITCH", "GROUND", {{3, 0}}},     {"GROUND", "DITCH", {{1, 0}}}, {"GROUND", "PIPE", {{-4, 0}}},
        {"DITCH", "AXIS", {{0.5, 1}}},     {"DITCH", "SKY", {}},          {"DITCH", "MISSING", {}},
        {"DITCH", "TOPSOIL", {{2.5, -1}}}, {"GROUND", "BED", {{-4, 0}}},  {"GROUND", "POSTS", {}},
    };
    for (const auto& [a, b, expected] : cases) {
        SCOPED_TRACE(std::string(a) + " " + b);
        point.SetElementA(section.Type(a));
        point.SetElementB(section.Type(b));
        ExpectPlace(section, point, expected);
    }
}

TEST(GlobalPoints, KnowOnePointAndOneLine) {
    SketchedSection section;
    c_RuMnPrElemPointGlobal global;
    // Without a number set, the global point fails; number 1 is at (0, 0).
    ExpectPlace(section, global, {});
    global.globalPoint = 1;
    ExpectPlace(section, global, {{0, 0}});

    c_RuMnPrElemPointGlIntersect onLine;
    onLine.basePoint = section.At(0, 2);
    onLine.direction = {1, 1};
    ExpectPlace(section, onLine, {});
    onLine.globalLine = 1;
    // The crossing is 3 against the direction (1, 1) from (0, 2), so the line through the base
    // point is followed both ways, unlike the rays above.
    ExpectPlace(section, onLine, {{-3, -1}});
    onLine.direction = {2, 1};  // passes its end
    ExpectPlace(section, onLine, {});
}

TEST(ConditionalPoint, TakesTheFirstValidAlternativeButUnforcedOnlyTheLast) {
    SketchedSection section;
    const auto origin = section.At(0, 0), other = section.At(5, 5);
    c_RuMnPrElemPointIf_AlternativeArray alternatives;
    // The first two can't be used: one asks for an element that doesn't exist, the other steps
    // from an empty reference. The third gives (3, 0) and the fourth (9, 5).
    alternatives.emplace_back(FixedAt(1, 0), Only(Exists({section.Type("MISSING")}, true)));
    alternatives.emplace_back(StepFrom({}, 1, 0));
    alternatives.emplace_back(StepFrom(origin, 3, 0));
    alternatives.emplace_back(StepFrom(other, 4, 0));
    c_RuMnPrElement& element = section.New("CHOICE");
    element.AddPoint(std::make_unique<c_RuMnPrElemPointIf>(alternatives));
    const c_RuMnPrElemPoint& point = *element.GetFirstPoint();

    // Unforced, only the last alternative is tried, even though the third would be valid.
    section.Calculate(false);
    EXPECT_TRUE(LiesAt(point, {9, 5}));
    section.Calculate(true);
    EXPECT_TRUE(LiesAt(point, {3, 0}));

    // The point counts as based on what the chosen alternative rests on, so these answers hold
    // only after the forced calculation above.
    EXPECT_TRUE(point.IsBasedOn(origin));
    EXPECT_FALSE(point.IsBasedOn(other));
    c_RuMnPrPointReference source;
    EXPECT_TRUE(c_RuMnPrElemPoint::GetSourcePointReference(point, source));
    EXPECT_EQ(source, origin);
    EXPECT_TRUE(element.HasSelectivePoints());
    EXPECT_FALSE(section.Line("PLAIN", {{0, 0}}).HasSelectivePoints());
}

TEST(ConditionalPoint, TakesTheAlternativeNearestToItsReferencePoint) {
    SketchedSection section;
    c_RuMnPrElemPointIf_AlternativeArray alternatives;
    // From the reference at 10 the distances are 3, 1 and 1. Between the equal 9 and 11, the one
    // listed first wins.
    for (const double x : {13, 9, 11}) alternatives.emplace_back(FixedAt(x, 0));
    alternatives.emplace_back(StepFrom({}, 1, 0));
    c_RuMnPrElemPointIf point(alternatives);
    point.SetReferencePoint(section.At(10, 0));
    ExpectPlace(section, point, {{9, 0}});

    // A reference point that can't be found gives no distances, so the first valid alternative is
    // taken.
    point.SetReferencePoint({section.Type("MISSING"), 1});
    ExpectPlace(section, point, {{13, 0}});

    // New alternatives are all tried, whatever was asked for before.
    point.SetFullCalculation(false);
    // This changes only the local array, so it must be handed over again, which also discards the
    // earlier result.
    alternatives.front() = c_RuMnPrElemPointIf_Alternative(FixedAt(4, 2));
    point.SetAlternatives(alternatives);
    EXPECT_FALSE(point.IsCalculated());
    // If only the last alternative were still tried, the point would fail, as that one steps from
    // an empty reference.
    point.Calculate(nullptr, nullptr, &section.Elements());
    EXPECT_TRUE(LiesAt(point, {4, 2}));
}

TEST(ConditionalPoint, CopiesShareTheirAlternativesButNotWhatBecameOfThem) {
    for (const bool nested : {false, true}) {
        SketchedSection section;
        c_RuMnPrElemPointIf_AlternativeArray alternatives;
        const auto edge = section.Line("EDGE", {{0, 0}}).GetFirstPointReference();
        alternatives.emplace_back(StepFrom(edge, 3, 0));
        // Wrapped in a second conditional point, the alternatives lie one level deeper. A copy
        // must keep its results apart there too.
        if (nested) {
            auto inner = std::make_unique<c_RuMnPrElemPointIf>(std::move(alternatives));
            // A moved-from array may hold anything, so it is emptied before it is used again.
            alternatives.clear();
            alternatives.emplace_back(std::move(inner));
        }
        c_RuMnPrElemPointIf first(std::move(alternatives)), second(first);
        ExpectPlace(section, first, {{3, 0}});
        // A second element of the same type, which is now the one found: 10 and a step of 3 give
        // 13. The first point isn't calculated again and must keep its 3.
        section.Line("EDGE", {{10, 0}});
        ExpectPlace(section, second, {{13, 0}});
        EXPECT_TRUE(LiesAt(*first.CopyAlternativePoint(0), {3, 0}));
        EXPECT_TRUE(LiesAt(*second.CopyAlternativePoint(0), {13, 0}));

        // Replacing an alternative in one copy must not reach the other, although they began with
        // the same ones.
        first.ReplaceAlternativePoint(0, FixedAt(7, 7));
        EXPECT_EQ(first.FindValidAlternative(), 0);
        ExpectPlace(section, first, {{7, 7}});
        ExpectPlace(section, second, {{13, 0}});
    }
}

TEST(ConditionalPoint, PostConditionOnItselfSeesThePlaceOfTheEvaluationBefore) {
    SketchedSection section;
    section.New<c_RuMnPrElementFixPoly>("GROUND", AcGePoint2dArray{{-10, 100}, {10, 100}});
    c_RuMnPrElement& element = section.New("CHOICE");
    c_RuMnPrElemPointIf_AlternativeArray alternatives;
    // The reference goes by number, so it can name point 1 of the element before that point is
    // added.
    alternatives.emplace_back(FixedAt(1, 102), c_RuMnPrElemPointIf_ConditionArray(),
                              Only(Height(element.GetPointReference(1), section.Type("GROUND"), true, 0)));
    alternatives.emplace_back(FixedAt(2, 101));
    element.AddPoint(std::make_unique<c_RuMnPrElemPointIf>(alternatives));

    element.Calculate(&section.Elements(), true);  // from (0, 0), far under the ground
    EXPECT_TRUE(LiesAt(*element.GetFirstPoint(), {2, 101}));
    // The place from the last evaluation, (2, 101), is 1 above the ground, so the condition now
    // holds and the first alternative is taken. Judged by its own place at 102, it would have
    // passed the first time.
    element.Calculate(&section.Elements(), true);
    EXPECT_TRUE(LiesAt(*element.GetFirstPoint(), {1, 102}));
}

TEST(PointConditions, OfExistenceAndDistance) {
    SketchedSection section;
    const auto there = section.Line("THERE", {{0, 0}}).GetElemTipId(), missing = section.Type("MISSING");
    // The element is there, but its point fails; the conditions below treat it as not existing.
    const auto broken = section.New("BROKEN").AddPoint(StepFrom({}, 1, 0));
    const auto a = section.At(0, 0), b = section.At(3, 4), c = section.At(0, 0);
    section.Calculate();
    const auto holds = [&](const c_RuMnPrElemPointIf_Condition& one) {
        return one.Evaluate(&section.profile);
    };

    // With true, each listed element must exist; with false, none may.
    EXPECT_TRUE(holds(Exists({there}, true)));
    EXPECT_FALSE(holds(Exists({there, broken.elementType}, true)));
    EXPECT_TRUE(holds(Exists({missing, broken.elementType}, false)));
    EXPECT_FALSE(holds(Exists({missing, there}, false)));
    // The distance is summed from point to point: 5 from a to b and 5 back to c, so 10, although a
    // and c coincide.
    EXPECT_TRUE(holds(Distance({a, b, c}, true, 9.9)));
    EXPECT_TRUE(holds(Distance({a, b, c}, false, 10.1)));
    for (const bool side : {true, false}) {
        // An empty list meets either demand.
        EXPECT_TRUE(holds(Exists({}, side)));
        // The limit itself is outside on both sides.
        EXPECT_FALSE(holds(Distance({a, b, c}, side, 10)));
        // A single point has no distance, not even 0, which would satisfy both limits here. A
        // failed point likewise makes the condition false whatever the limit.
        EXPECT_FALSE(holds(Distance({a}, side, side ? -1 : 1)));
        EXPECT_FALSE(holds(Distance({a, broken}, side, side ? -1 : 99)));
    }
}

TEST(PointConditions, OfHeightOverAnElement) {
    // Heights are those of the point (2, 5) over the line, negative if the line is above. The
    // first line passes x = 2 at y = 1, which gives 4. Pieces running left don't count, so in the
    // fifth case only y = 1 and y = 3 do, and the nearer gives 2. On a vertical piece the nearer
    // end decides: (2, 4) gives 1 and (2, 7) gives -2. A vertical piece through the point gives
    // none.
    const std::pair<AcGePoint2dArray, std::optional<double>> cases[] = {
        {{{0, 0}, {4, 2}}, 4},
        {{{0, 9}, {2, 8}, {4, 0}}, -3},
        {{{4, 2}, {0, 0}}, {}},                  // runs to the left
        {{{3, 0}, {4, 0}}, {}},                  // beside the point
        {{{0, 1}, {4, 1}, {0, 3}, {4, 3}}, 2},   // the nearer of two below
        {{{0, 1}, {4, 1}, {0, 7}, {4, 7}}, {}},  // one below and one above
        {{{2, 0}, {2, 4}}, 1},
        {{{2, 9}, {2, 7}}, -2},
        {{{2, 4}, {2, 6}}, {}},
    };
    SketchedSection section;
    const auto point = section.At(2, 5);
    for (const auto& one : cases) {
        const auto& [line, height] = one;
        SCOPED_TRACE(&one - cases);
        const auto type = section.New<c_RuMnPrElementFixPoly>("LINE", line).GetElemTipId();
        const auto holds = [&](bool higher, double limit) {
            return Height(point, type, higher, limit).Evaluate(&section.profile);
        };
        // Just inside the limit the condition must hold. Without a height, the limits -99 and 99
        // would suit any of the heights here, so a false answer shows that there is none.
        EXPECT_EQ(holds(true, height ? *height - 0.01 : -99), height.has_value());
        EXPECT_EQ(holds(false, height ? *height + 0.01 : 99), height.has_value());
        // At exactly the height, neither side holds.
        EXPECT_FALSE(holds(true, height.value_or(0)) || holds(false, height.value_or(0)));
    }
}

}  // namespace
