/*
 * Builds small profiles, calculates them and compares the resulting lines with points worked out
 * by hand. Tests fill templates; Calculate makes elements from them, taking in referenced
 * profiles, additional axes and grade lines, alternatives, and trim and extend commands. The
 * templates keep the points they were given, while searches by name, place or extent go to the
 * calculated elements. A test therefore changes the profile, calculates again and then looks.
 */
#include "host/geometry/Extents2d.h"
#include "tests/xsection/TestProfile.h"
#include "xsection/elements/Quantities.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/route/ElementPoints.h"

namespace {

using Command = c_RuMnPrElementCommand;

class Profile : public testing::Test {
protected:
    SectionSite design;
    TestProfile profile{design.Object()};
};

std::unique_ptr<c_RuMnPrElemPointIf> OneOf(std::unique_ptr<c_RuMnPrElemPoint> first,
                                           std::unique_ptr<c_RuMnPrElemPoint> last) {
    c_RuMnPrElemPointIf_AlternativeArray alternatives;
    alternatives.emplace_back(std::move(first));
    alternatives.emplace_back(std::move(last));
    return std::make_unique<c_RuMnPrElemPointIf>(alternatives);
}

// An own element goes before one of the same type in a referenced profile. With edge at 4, 10 the
// inherited bank moves to 6, 9 here and stays at 5, 9 in typical, which was calculated along the
// way.
TEST_F(Profile, ReplacesUncoversAndDeletesAnElementOfAReferencedProfile) {
    TestProfile typical(design.Object());
    typical.Add("edge", {{3, 10}});
    typical.Add("bank").AddPoint(StepFrom(typical.Point("edge", 1), 2, -1));
    profile.AddReferencedProfil(typical);
    profile.Add("edge", {{4, 10}});

    profile.Calculate(false);
    EXPECT_TRUE(RunsThrough(profile, "bank", {{6, 9}}));
    EXPECT_TRUE(RunsThrough(typical, "bank", {{5, 9}}));
    EXPECT_EQ(profile.FindElementByName("bank")->GetOwnerProfile(), &profile);

    // This removes the profile's own edge, so that the referenced one shows through again at 3,
    // 10.
    EXPECT_TRUE(profile.RemoveElement(profile.Type("edge")));
    profile.Calculate(false);
    EXPECT_TRUE(RunsThrough(profile, "edge", {{3, 10}}));

    // No own edge is left now, so this removal hides the type itself. The edge of typical
    // disappears from this profile, and bank is the one element that remains.
    EXPECT_TRUE(profile.RemoveElement(profile.Type("edge")));
    profile.Calculate(false);
    EXPECT_FALSE(profile.FindElementByName("edge"));
    EXPECT_EQ(profile.GetElements().GetCount(), 1);
    // What is built on it stays, also where this profile is referred to.
    EXPECT_TRUE(RunsThrough(profile, "bank", {{5, 9}}));
    TestProfile further(design.Object());
    further.AddReferencedProfil(profile);
    further.Calculate(true);
    EXPECT_FALSE(further.FindElementByName("edge"));
    EXPECT_TRUE(RunsThrough(further, "bank", {{5, 9}}));

    profile.RestoreDeletedType(profile.Type("edge"));
    profile.Calculate(false);
    EXPECT_TRUE(RunsThrough(profile, "edge", {{3, 10}}));
}

TEST_F(Profile, RefusesACircleOfReferencesAndPassesOverWhatIsGone) {
    TestProfile second(design.Object());
    auto third = std::make_unique<TestProfile>(design.Object());
    third->Add("far", {{1, 1}});
    EXPECT_TRUE(profile.AddReferencedProfil(second));
    // Repeating a reference succeeds without adding a second entry, hence the count of 1 below.
    EXPECT_TRUE(profile.AddReferencedProfil(second));
    EXPECT_TRUE(second.AddReferencedProfil(*third));
    // profile already reaches third by way of second, so this reference would close a circle.
    EXPECT_FALSE(third->AddReferencedProfil(profile));
    EXPECT_FALSE(profile.AddReferencedProfil(profile));
    EXPECT_EQ(profile.GetReferencedProfilCount(), 1);
    profile.Calculate(false);
    EXPECT_TRUE(RunsThrough(profile, "far", {{1, 1}}));

    // second still refers to third, which is gone. The calculation passes over the reference, and
    // far disappears with it.
    third.reset();
    profile.Calculate(false);
    EXPECT_EQ(profile.GetElements().GetCount(), 0);
    EXPECT_TRUE(profile.RemoveReferencedProfil(second.GetId()));
    EXPECT_FALSE(profile.RemoveReferencedProfil(second.GetId()));
}

TEST_F(Profile, SurvivesACircleThatAFileHolds) {
    TestProfile other(design.Object());
    other.Add("other", {{2, 2}});
    other.AddReferencedProfil(profile);
    // AddReferencedProfil would refuse the circle, so a record brings it in. other is saved while
    // it refers to profile, then the reference is removed and the opposite one made, and loading
    // restores the first.
    RecordWriter record;
    other.Save(record);
    other.RemoveReferencedProfil(profile.GetId());
    profile.AddReferencedProfil(other);
    profile.Add("own", {{1, 1}});
    RecordReader in(record.Data());
    ASSERT_TRUE(other.Load(in));

    profile.Calculate(true);
    EXPECT_TRUE(RunsThrough(profile, "other", {{2, 2}}));
    c_RuMnObjectsRefList referenced;
    // The walk round the circle ends at its start: profile is not counted among its own
    // references, and the types other and own are found once each.
    EXPECT_EQ(profile.CollectReferencedProfiles(referenced), 1);
    c_RuMnPrElemTipIdArray types;
    EXPECT_EQ(profile.CollectElemTipIds(types), 2);
}

// Unforced, the point comes from the last alternative, at 2, 0. Forced, the alternatives are tried
// from the first, which already gives a point at 1, 0.
TEST_F(Profile, TriesAllAlternativesOnlyWhenForced) {
    profile.Add("choice").AddPoint(
        OneOf(std::make_unique<c_RuMnPrElemPointFix>(1, 0), std::make_unique<c_RuMnPrElemPointFix>(2, 0)));
    profile.Calculate(false);
    EXPECT_TRUE(RunsThrough(profile, "choice", {{2, 0}}));
    profile.Calculate(true);
    EXPECT_TRUE(RunsThrough(profile, "choice", {{1, 0}}));
}

TEST_F(Profile, CalculatingUsesUpNoIds) {
    profile.AddVertical("axis", 3);
    profile.Add("line", {{0, 0}, {1, 0}});
    profile.AddDodatnaOsRedefinicija(0, profile.Type("axis"), profile.Point("line", 2), true, 0, false, 0);
    // The counter is read once the templates are complete, so just the calculation could move it.
    // A new element made afterwards still gets a later id.
    const c_RuMnBaseObjectId last = CurrentObjectMap()->GetLastId();
    profile.Calculate(true);
    EXPECT_EQ(CurrentObjectMap()->GetLastId(), last);
    EXPECT_GT(c_RuMnPrElement().GetId(), last);
}

TEST_F(Profile, ComesBackFromACopyAsItWas) {
    profile.Add("edge", {{3, 10}});
    profile.GetFirstTmpl().conditions.push_back({profile.Point("edge", 1), 7});
    EXPECT_EQ(profile.TakeDescriptionNumber(), 30000);
    const c_RuMnBaseObjectId id = profile.GetId();
    {
        // The copy lives for this block alone. It is gone when the checks below run, so profile
        // must not depend on anything that belongs to it.
        const c_RuMnPrProfil before(profile);
        profile.Add("edge", {{9, 9}});
        profile.Add("attempt", {{0, 0}});
        // Uses up 30001. Copying back has to restore the counter as well, so that the same number
        // comes again below.
        profile.TakeDescriptionNumber();
        profile.Calculate(false);
        profile.CopyFrom(before);
    }
    profile.CopyFrom(profile);
    profile.Calculate(false);

    EXPECT_EQ(profile.GetId(), id);
    EXPECT_TRUE(RunsThrough(profile, "edge", {{3, 10}}));
    EXPECT_FALSE(profile.FindElementByName("attempt"));
    EXPECT_EQ(profile.TakeDescriptionNumber(), 30001);
    EXPECT_EQ(profile.GetFirstTmpl().conditions.at(0).value, 7);
    const c_RuMnPrElement* edge = profile.FindTmplElement(profile.Type("edge"));
    EXPECT_EQ(edge->GetOwnerProfile(), &profile);
    EXPECT_EQ(profile.FindTmpl(edge->GetTemplate().GetId()), profile.GetTmpl(0));
}

TEST_F(Profile, PutsAnElementOnlyWhereItsTypeIs) {
    auto element = std::make_unique<c_RuMnPrElement>(profile.Type("edge"));
    const c_RuMnPrElement* added = element.get();
    // No template holds this type yet, so the element is refused and stays with the caller.
    EXPECT_FALSE(profile.PutElementInTmpl(element));
    ASSERT_TRUE(element);
    profile.Add("edge");
    // With the type in place the element itself is taken over, not a copy, as the unchanged
    // address below shows.
    EXPECT_TRUE(profile.PutElementInTmpl(element));
    EXPECT_EQ(profile.FindTmplElement(profile.Type("edge")), added);
}

// Each case binds the last point of lane to a line. An axis sets the x of the point and a grade
// line its height; the kind of point decides what happens to the other coordinate.
TEST_F(Profile, MakesPointsFollowAdditionalAxesAndGradeLines) {
    const auto crown = profile.Point("lane", 1);
    const auto separate = [] {
        auto point = std::make_unique<c_RuMnPrElemPointSeparateXY>();
        point->SetX(4), point->SetY(9);
        return point;
    };
    // From the crown at 0, 10 this meets kerb at 2, 8. Bound to the axis at 6, the point keeps the
    // height 8 of that hit.
    const auto onKerb = [&] {
        return std::make_unique<c_RuMnPrElemPointIntersect>(crown, 1, -1, profile.Type("kerb"));
    };
    profile.AddVertical("kerb", 2);
    // A fall of 0.1 over 4 gives 10 - 6 * 0.025 = 9.85 at x = 6. Kind 2 takes the 5 percent handed
    // over instead, outwards on both sides, so 10 + 6 * 0.05 = 10.3. An upright step cannot reach
    // an axis and a level one cannot reach a grade line, so they go at 1:1, to -3, 13 and 2, 8. An
    // axis just behind the base leaves the point on its base.
    const struct {
        const char* what;
        CloningPtr<c_RuMnPrElemPoint> point;
        bool horizontal;
        double line;
        AcGePoint2d expected;
        std::uint32_t kind = 0;
    } cases[] = {
        {"a step keeps its fall", StepFrom(crown, 4, -0.1), true, 6, {6, 9.85}},
        {"a lane has its own", StepFrom(crown, 4, -0.1), true, 6, {6, 10.3}, 2},
        {"also on the left", StepFrom(crown, -4, -0.1), true, -6, {-6, 10.3}, 2},
        {"a step upwards turns", StepFrom(crown, 0, 1), true, -3, {-3, 13}},
        {"a level step turns", StepFrom(crown, 1, 0), false, 8, {2, 8}},
        {"fixed, to an axis", std::make_unique<c_RuMnPrElemPointFix>(4, 9), true, 6, {6, 9}},
        {"fixed, to a grade line", std::make_unique<c_RuMnPrElemPointFix>(4, 9), false, 7, {4, 7}},
        {"separate, to an axis", separate(), true, 6, {6, 9}},
        {"separate, to a grade line", separate(), false, 7, {4, 7}},
        {"a hit on something else", onKerb(), true, 6, {6, 8}},
        {"not beyond its base, by a hair", StepFrom(crown, 4, 0), true, -0.001, {0, 10}},
        {"the last alternative", OneOf(separate(), StepFrom(crown, 2, -1)), true, 6, {6, 7}},
    };
    for (const auto& one : cases) {
        c_RuMnPrElement& lane = profile.Add("lane", {{0, 10}});
        const auto edge = lane.AddPoint(one.point->Clone());
        // Stands 1 below the bound point and shows that whatever is built on it moves along.
        profile.Add("beyond").AddPoint(StepFrom(edge, 0, -1));
        one.horizontal ? profile.AddVertical("line", one.line) : profile.AddHorizontal("line", one.line);
        profile.BeginEvaluation();
        profile.AddDodatnaOsRedefinicija(one.kind, profile.Type("line"), edge, one.horizontal, 0, true, 5);
        // Neither an unknown line nor a point that lane lacks may have an effect.
        profile.AddDodatnaOsRedefinicija(0, profile.Type("missing"), edge, true, 0, false, 0);
        profile.AddDodatnaOsRedefinicija(0, profile.Type("line"), profile.Point("lane", 9), true, 0, false,
                                         0);
        profile.Calculate(true);
        EXPECT_TRUE(RunsThrough(profile, "lane", {{0, 10}, one.expected})) << one.what;
        EXPECT_TRUE(RunsThrough(profile, "beyond", {{one.expected.x, one.expected.y - 1}})) << one.what;
        // The template's point keeps the kind it was entered with, although its place is now
        // governed by a line.
        EXPECT_EQ(lane.GetLastPoint()->GetKind(), one.point->GetKind()) << one.what;
    }
}

// As when the line of a lane was laid anew, and the edge is bound to that.
TEST_F(Profile, APointBoundToTwoAxesIsOnTheLaterOneAtItsOwnFall) {
    // The fall is counted from the crown and not from the stop at 6, so the edge lies at 10 - 8 *
    // 0.025 = 9.8.
    profile.AddVertical("former", 6);
    profile.AddVertical("later", 8);
    profile.Add("lane", {{0, 10}}).AddPoint(StepFrom(profile.Point("lane", 1), 4, -0.1));
    for (const char* line : {"former", "later"})
        profile.AddDodatnaOsRedefinicija(ElementPointMode::User, profile.Type(line), profile.Point("lane", 2),
                                         true, 0, false, 0);
    profile.Calculate(true);
    EXPECT_TRUE(RunsThrough(profile, "lane", {{0, 10}, {8, 9.8}}));
}

TEST_F(Profile, TellsWhichAlignmentAPointFollows) {
    // Indices follow the order of adding, so second has 1. For point 1 at x = 0 the answer is -1
    // with true, while -1 with false means that no alignment is known.
    design.Object().AddDodatnaOs("first");
    design.Object().AddDodatnaOs("second");
    profile.AddVertical("second", 6);
    c_RuMnPrElement& lane = profile.Add("lane", {{0, 10}, {1, 10}});
    lane.AddPoint(StepFrom(profile.Point("lane", 1), 4, 0));
    lane.AddPoint(StepFrom(profile.Point("lane", 1), 5, 0));
    for (const int id : {2, 3})
        profile.AddDodatnaOsRedefinicija(0, profile.Type("second"), profile.Point("lane", id), true, 0, false,
                                         0);
    profile.Calculate(false);

    const auto follows = [&](int id, bool horizontal) {
        int index = 99;
        const bool known =
            profile.FindPointAlignment(profile.FindPoint(profile.Point("lane", id)), horizontal, index);
        return std::pair(known, index);
    };
    EXPECT_EQ(follows(1, true), std::pair(true, -1));
    EXPECT_EQ(follows(2, true), std::pair(true, 1));
    // Binding to an axis settles x alone, so for the height no alignment is known.
    EXPECT_EQ(follows(2, false), std::pair(false, -1));
    EXPECT_EQ(follows(3, true), std::pair(true, 1));
    EXPECT_EQ(follows(4, true), std::pair(false, -1));
    EXPECT_EQ(follows(5, true), std::pair(false, -1));
}

TEST_F(Profile, TrimsAndExtendsAChainOfSteps) {
    using enum Command::Kind;
    using enum Command::End;
    // The steps below add up to this shape from 0, 2. It falls, runs level and climbs, so a level
    // line at 1 crosses it twice, at 1, 1 and at 5, 1.
    const AcGePoint2dArray whole{{0, 2}, {2, 0}, {4, 0}, {6, 2}};
    // A trim cuts at the crossing nearest to the end it works on. An extension carries the outer
    // segment on, so beyond 6, 2 it climbs to 7, 3. A line at -1 lies behind both ends, and then
    // the ditch stays whole.
    const struct {
        Command::Kind kind;
        Command::End end;
        AcGePoint2dArray boundary;
        AcGePoint2dArray expected;
    } cases[] = {
        {Trim, Last, {{-9, 1}, {9, 1}}, {{0, 2}, {2, 0}, {4, 0}, {5, 1}}},
        {Trim, Last, {{3, -9}, {3, 9}}, {{0, 2}, {2, 0}, {3, 0}}},
        {Trim, First, {{-9, 1}, {9, 1}}, {{1, 1}, {2, 0}, {4, 0}, {6, 2}}},
        {Trim, First, {{3, -9}, {3, 9}}, {{3, 0}, {4, 0}, {6, 2}}},
        {Trim, Last, {{-9, 3}, {9, 3}}, whole},
        {Trim, Last, {{-9, 2}, {1, 2}}, whole},  // it only stands there, with the end that it keeps
        {Trim, First, {{5, 2}, {9, 2}}, whole},
        {Extend, Last, {{-9, 3}, {9, 3}}, {{0, 2}, {2, 0}, {4, 0}, {6, 2}, {7, 3}}},
        {Extend, First, {{-9, 3}, {9, 3}}, {{-1, 3}, {0, 2}, {2, 0}, {4, 0}, {6, 2}}},
        {Extend, Both, {{-9, 3}, {9, 3}}, {{-1, 3}, {0, 2}, {2, 0}, {4, 0}, {6, 2}, {7, 3}}},
        {Extend, Both, {{-9, -1}, {9, -1}}, whole},
    };
    // Lies out of reach of the ditch. In the command it stands before the real boundary, as does a
    // missing type, and neither may end the search.
    profile.Add("elsewhere", {{50, -50}, {60, -50}});
    for (const auto& one : cases) {
        profile.Add("boundary", one.boundary);
        c_RuMnPrElement& ditch = profile.Add("ditch", {{0, 2}});
        for (const double dy : {-2, 0, 2}) ditch.AddPoint(StepFrom(ditch.GetLastPointReference(), 2, dy));
        ditch.AddCommand({{profile.Type("missing"), profile.Type("elsewhere"), profile.Type("boundary")},
                          one.kind,
                          one.end});
        profile.Calculate(true);
        EXPECT_TRUE(RunsThrough(profile, "ditch", one.expected)) << "case " << &one - cases;
        // The template still has its four points; the cut exists in the calculated element.
        EXPECT_EQ(ditch.GetPointCount(), 4);
    }
}

TEST_F(Profile, TrimsAStraightAtBothEndsToOneGround) {
    // The ground passes the height 3 at x = -3 and x = 3. Once the first end is cut at -3, the
    // bench begins on the ground, and the trim of the last end must not take that touch for its
    // crossing.
    profile.Add("ground", {{-9, 5}, {-5, 5}, {0, 0}, {5, 5}, {9, 5}});
    c_RuMnPrElement& bench = profile.Add("bench", {{-8, 3}, {8, 3}});
    for (const auto end : {Command::End::First, Command::End::Last})
        bench.AddCommand({{profile.Type("ground")}, Command::Kind::Trim, end});
    profile.Calculate(true);
    EXPECT_TRUE(RunsThrough(profile, "bench", {{-3, 3}, {3, 3}}));
}

TEST_F(Profile, TrimsAnAreaWithTheWallThatItIsBuiltOn) {
    profile.Add("ground", {{-9, 1}, {9, 1}});
    // On the wall as it was drawn, and on one that had been trimmed.
    for (const auto& corners : {std::array{1, 2, 3, 4}, {5, 2, 3, 6}}) {
        // The trims cut both feet off at height 1. The template has the points 1 to 4, so 5 and 6
        // name the feet that come from trimming. An area built on either set must get the same
        // four corners.
        c_RuMnPrElement& wall = profile.Add("wall", {{0, 0}, {0, 5}, {2, 5}, {2, 0}});
        for (const auto end : {Command::End::First, Command::End::Last})
            wall.AddCommand({{profile.Type("ground")}, Command::Kind::Trim, end});
        c_RuMnPrElement& area = profile.Add("area");
        for (const int id : corners)
            area.AddPoint(std::make_unique<c_RuMnPrElemPointVector>(profile.Point("wall", id)));
        profile.Calculate(true);
        for (const char* one : {"wall", "area"})
            EXPECT_TRUE(RunsThrough(profile, one, {{0, 1}, {0, 5}, {2, 5}, {2, 1}})) << one << corners[0];
    }
}

// Also in a profile that refers to this one, where the wall comes trimmed.
TEST_F(Profile, TrimsWhatStandsOnAWidenedEdgeWhereTheEdgeIs) {
    // The axis moves the edge of lane from 4 to 6. The ground is at 5 under the old place and at 2
    // under the new one, so a trim that ran before the widening would stop the wall too high.
    profile.AddVertical("axis", 6);
    profile.Add("ground", {{0, 5}, {5, 5}, {5, 2}, {9, 2}});
    // Entered before the lane that it stands on, so the calculation cannot simply follow the order
    // of entry.
    c_RuMnPrElement& wall = profile.Add("wall");
    wall.AddPoint(std::make_unique<c_RuMnPrElemPointVector>(profile.Point("lane", 2)));
    wall.AddPoint(StepFrom(wall.GetFirstPointReference(), 0, -9));
    wall.AddCommand({{profile.Type("ground")}, Command::Kind::Trim, Command::End::Last});
    profile.Add("lane", {{0, 10}}).AddPoint(StepFrom(profile.Point("lane", 1), 4, 0));
    profile.AddDodatnaOsRedefinicija(0, profile.Type("axis"), profile.Point("lane", 2), true, 0, false, 0);
    TestProfile further(design.Object());
    further.AddReferencedProfil(profile);
    for (TestProfile* one : {&profile, &further}) {
        one->Calculate(true);
        EXPECT_TRUE(RunsThrough(*one, "wall", {{6, 10}, {6, 2}}));
    }
}

TEST_F(Profile, TrimsAtTheFirstBoundaryThatServes) {
    // Both axes cross the layer. The command names far first, so the cut is at 8, and near is not
    // used.
    profile.AddVertical("far", 8);
    profile.AddVertical("near", 2);
    profile.Add("layer", {{0, 0}, {10, 0}})
        .AddCommand({{profile.Type("far"), profile.Type("near")}, Command::Kind::Trim, Command::End::Last});
    profile.Calculate(false);
    EXPECT_TRUE(RunsThrough(profile, "layer", {{0, 0}, {8, 0}}));
}

TEST_F(Profile, MeasuresItself) {
    AcGeBoundBlock2d bounds;
    c_Extents2d extents;
    profile.AddVertical("axis", -1);
    profile.AddHorizontal("level", 5);
    profile.Calculate(false);
    // An axis and a grade line alone do not count as an extent.
    EXPECT_FALSE(profile.GetBoundBlock(bounds));
    EXPECT_FALSE(profile.GetExtentsWithAxis(extents));

    profile.Add("ground", {{2, 1}, {8, 3}});
    profile.Add("road", {{3, 2}, {6, 2}});
    profile.Calculate(false);
    ASSERT_TRUE(profile.GetBoundBlock(bounds));
    // Now that there are elements, the block also takes in the axis at -1 and the grade line at 5.
    EXPECT_EQ(bounds.minPoint(), (AcGePoint2d{-1, 1}));
    EXPECT_EQ(bounds.maxPoint(), (AcGePoint2d{8, 5}));
    ASSERT_TRUE(profile.GetExtentsWithAxis(extents));
    // These extents reach to the origin but leave out the axis at -1 and the level at 5. The x
    // range below covers the elements alone.
    EXPECT_EQ(std::tuple(extents.xmin, extents.ymin, extents.xmax, extents.ymax), std::tuple(0, 0, 8, 3));
    double left = 0, right = 0;
    profile.GetXRange(left, right);
    EXPECT_EQ(std::pair(left, right), std::pair(2.0, 8.0));
    EXPECT_EQ(profile.GetXlinePosition("axis"), -1);
    EXPECT_EQ(profile.GetXlinePosition("level"), 5);
    EXPECT_EQ(profile.GetXlinePosition("road"), 0);

    c_RuMnPrPointReference reference;
    EXPECT_EQ(profile.FindLeftmostPoint({})->GetPositionRef().x, 2);
    // The types in the list are left out of the search. Without ground, which ends at 8, the
    // rightmost point is the road's at 6.
    EXPECT_EQ(profile.FindRightmostPoint({profile.Type("ground")}, &reference)->GetPositionRef().x, 6);
    std::string name;
    EXPECT_TRUE(profile.GetPointRefName(reference, name));
    EXPECT_EQ(name, "road.2");
}

TEST_F(Profile, FindsTheCornerOnWhichALineOfTheCalculationBegins) {
    TestProfile calculated(design.Object());
    // The first point of shoulder stands on point 2 of edging, so two points share 3, 10. The
    // search must name the one that the other is built on, although shoulder was entered first.
    c_RuMnPrElement& shoulder = calculated.Add("shoulder");
    shoulder.AddPoint(std::make_unique<c_RuMnPrElemPointVector>(calculated.Point("edging", 2)));
    shoulder.AddPoint(StepFrom(shoulder.GetFirstPointReference(), 1, 0));
    calculated.Add("edging", {{3, 9}, {3, 10}});
    profile.AddReferencedProfil(calculated);
    profile.Calculate(false);
    c_RuMnPrPointReference point;
    ASSERT_TRUE(profile.FindPointAt({3, 10}, point));
    EXPECT_EQ(point, profile.Point("edging", 2));
    ASSERT_TRUE(profile.FindPointAt({4, 10}, point));
    EXPECT_EQ(point, profile.Point("shoulder", 2));
}

TEST_F(Profile, FindsWhatLiesAtAPlace) {
    profile.Add("ground", {{2, 1}, {8, 3}});
    profile.Add("road", {{3, 2}, {6, 2}});
    profile.Calculate(false);

    c_RuMnPrPointReference point;
    // At x = 5 the ground is at 1 + 2 * 3 / 6 = 2 and crosses the road, but neither line has a
    // point there.
    EXPECT_FALSE(profile.FindPointAt({5, 2}, point));
    EXPECT_TRUE(profile.FindPointAt({6, 2}, point));
    EXPECT_EQ(point, profile.Point("road", 2));
    c_RuMnPrElement *first = nullptr, *second = nullptr;
    EXPECT_TRUE(profile.FindElementAtPoint({5, 2}, first));
    EXPECT_TRUE(profile.FindOtherElementAtPoint({5, 2}, first, second));
    EXPECT_NE(first, second);
    // At x = 4 the ground is at about 1.67, so the road is alone in this place.
    EXPECT_FALSE(profile.FindOtherElementAtPoint({4, 2}, profile.FindElementByName("road"), second));

    // What measures or describes lines is nothing to build on.
    auto area = std::make_unique<c_RuMnPrPovrsina>(profile.Type("area"));
    area->AddFixedPoints(AcGePoint2dArray{{4, 9}, {6, 9}, {6, 2}});
    profile.AddElement(std::move(area));
    profile.Calculate(false);
    // Both places lie on the outline of the area and away from the two lines, so a hit could come
    // from nothing but the area.
    EXPECT_FALSE(profile.FindPointAt({4, 9}, point) || profile.FindElementAtPoint({5, 9}, first));
}

}  // namespace
