/*
 * Checks how cross sections along a road get their ground, from the sampled surface, from nearby
 * points and lines, or from points of their own, and how the road's longitudinal profile agrees
 * with them. The fixture surveys a sloping plane, lays a straight axis on it and lets the list
 * place its sections; most tests then edit the axis, the terrain or a section and compare the
 * offsets and heights that result. Others take the road through a file, the clipboard or a new
 * terrain project. The last part writes records of old versions by hand and reads them back.
 */
#include "alignment/ground/GroundSampling.h"
#include "alignment/ground/TerrainLine.h"
#include "alignment/undo/UndoManager.h"
#include "design/objects/DesignClipboard.h"
#include "model/records/RecordText.h"
#include "model/settings/DesignSettings.h"
#include "model/values/DataValue.h"
#include "model/values/Units.h"
#include "terrain/model/GroundMarks.h"
#include "tests/DesignLanguage.h"
#include "tests/TemporaryFolder.h"
#include "tests/TestDesign.h"
#include "tests/TestSections.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"

#include <gtest/gtest.h>

namespace {

// A plane, so interpolating between surveyed points gives the same heights as the formula. At x =
// 20 it is 300.4 + 0.1 * y.
double Hillside(double x, double y) {
    return 300 + 0.02 * x + 0.1 * y;
}

// A road of 100 m eastwards with sections every 20 m, on a slope that rises to its left.
class SectionGround : public testing::Test {
protected:
    SectionGround() {
        Survey({-53, -77}, {200, 100}, 25, Hillside);
        LayAxis(Road().GetOs(), {{0, 0}, {100, 0}});
        // Without sections at the curve main points, just the regular ones remain, which is what
        // puts the section at station 20 at index 1. These settings have to be made before the
        // update that places and samples the sections.
        List().SetAtCurveMainPoints(false);
        List().SetSampling({.leftWidth = 10, .rightWidth = 7});
        List().UpdateAfterAlignmentChange(&Road().GetOs(), AlignmentChange::Whole, nullptr);
    }

    c_RuMnDesignObject& Road() const { return design.Object(); }
    c_RuMnPrProfilDefSeznam& List() const { return Road().GetPrProfilDefSeznam(); }
    // Looked up anew on every call, so it still finds the right section after a workspace was
    // reopened and its objects replaced. It counts on no section being inserted before station 20.
    c_RuMnPrProfilDef& At20() const { return *List().GetAt(1); }

    // Compares offset and height of each point together, as the distance between two points. A
    // wrong count ends only this helper, not the calling test, and keeps the loop from reading
    // past the end of expected.
    static void ExpectGround(const c_RuMnPrProfilDef& section, const AcGePoint2dArray& expected) {
        AcGePoint2dArray ground;
        section.GetTerrainPoints().GetPoints2d(ground);
        ASSERT_EQ(ground.size(), expected.size());
        for (std::size_t i = 0; i < ground.size(); ++i)
            EXPECT_LT(ground[i].distanceTo(expected[i]), 1e-9) << i;
    }
    // Saves into memory, so that two states of the workspace can be compared byte by byte or by
    // size.
    std::string SavedWorkspace() const {
        RecordWriter out;
        EXPECT_TRUE(design.Workspace().Save(out));
        return out.Take();
    }

    // Offsets grow to the right, which is -y on this eastward road: offset -10 is y = 10, so its
    // height is 300.4 + 1 = 301.4. The samples are 5 m apart, and the right end at 7 is added
    // although it is no multiple of 5.
    const AcGePoint2dArray groundAt20{{-10, 301.4}, {-5, 300.9}, {0, 300.4}, {5, 299.9}, {7, 299.7}};
    TestDesign design;
};

TEST_F(SectionGround, IsSampledFromLeftToRightWithTheRightEnd) {
    ExpectGround(At20(), groundAt20);
    // Without force, a section whose ground is up to date isn't sampled and the result is 0;
    // forced, it is sampled and counts as 1.
    EXPECT_EQ(List().RefreshTerrain(&At20(), false), 0);
    EXPECT_EQ(List().RefreshTerrain(&At20(), true), 1);
    ExpectGround(At20(), groundAt20);

    // Moving the section makes its ground outdated, so the unforced refresh samples it. Index 2 is
    // the point on the axis: 300 + 0.02 * 30 = 300.6.
    At20().SetStac(30);
    EXPECT_EQ(List().RefreshTerrain(&At20(), false), 1);
    EXPECT_NEAR(At20().GetTerrainPoints().GetPoint2dAt(2).y, 300.6, 1e-9);
    // Station 101 lies past the end of the 100 m axis, where sampling reports -1.
    At20().SetStac(101);
    EXPECT_EQ(List().SampleTerrain(&At20()), -1);
}

// The hook on a pole stands high over it.
TEST_F(SectionGround, GoesOnUnderAPoleThatStandsExactlyOnTheSection) {
    RegisterGroundMarks(
        [](std::string_view text) { return text == "HOOK" ? GroundMark::WhereRaised : GroundMark::None; });
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    // Both marks stand about 8 m above the slope. The first is at offset -5 of the section at 20,
    // the second on the axis at 40, so section and profile are each tested right at a mark.
    for (const AcGePoint3d& place : {AcGePoint3d(20, 5, 308), AcGePoint3d(40, 0, 308)})
        terrain.SetTockaOpis(SurveyPoint(place), "HOOK");
    // The second round samples a surface that has already been dealt with once, and has to give
    // the same ground.
    for (int times = 0; times < 2; ++times) {
        List().RefreshTerrain(&At20(), true);
        ExpectGround(At20(), groundAt20);
    }
    double onAxis = 0;
    EXPECT_TRUE(Road().GetVpZemin().GetVisinaAtStac(40, onAxis));
    EXPECT_NEAR(onAxis, Hillside(40, 0), 1e-9);
}

// The last profiles are measured a little inside the road, exactly or by eye. Its ground is an old embankment
// that rises along the road; by hand, the heights of their points hold in the sections.
TEST(GroundAtTheSurveysEnd, IsThatOfItsLastProfile) {
    // The columns are the distance of the end profiles from the ends of the road, how far their
    // points stray along the road to either side, and whether the end sections get ground. With
    // 0.01 and 0.02 the points lie at stations -0.01 and 0.03, on both sides of the section at 0;
    // with 0.03 and 0.015 they are at 0.015 and 0.045, all on one side.
    const struct {
        const char* what;
        double inside, scatter;
        bool isReached;
    } cases[] = {{"rounded to less than a millimetre", 0.0006, 0, true},
                 {"just inside", 0.02, 0, true},
                 {"across the section", 0.01, 0.02, true},
                 {"beside it", 0.03, 0.015, true},
                 {"too far", 0.06, 0, false}};
    const AcGePoint2dArray profile{{-12, 101}, {-9, 100}, {-7, 100}, {-3, 103},
                                   {4, 103},   {8, 100},  {12, 100}};
    for (const auto& [what, inside, scatter, isReached] : cases) {
        SCOPED_TRACE(what);
        const TestDesign design;
        // Turned by 0.4 radians and laid far from the origin, so the coordinates aren't round
        // numbers and rounding takes part in the test.
        const AcGeVector2d along = AcGeVector2d{1, 0}.rotatedBy(0.4);
        const auto at = [&](double stac, double offset) {
            return AcGePoint2d{5000, 3000} + along * stac + along.right() * offset;
        };
        const double last = 100 - inside;
        for (const double stac : {inside, 20.0, 40.0, 60.0, 80.0, last})
            for (std::size_t i = 0; i < profile.size(); ++i) {
                // Neighbouring points stray in opposite directions, so a profile zigzags about its
                // station instead of being shifted as a whole.
                const AcGePoint2d p = at(stac + (i % 2 ? scatter : -scatter), profile[i].x);
                SurveyPoint({p.x, p.y, profile[i].y + 0.1 * stac});
            }
        c_RuMnDesignObject& road = design.Object();
        LayAxis(road.GetOs(), {at(0, 0), at(100, 0)});
        c_RuMnPrProfilDefSeznam& list = road.GetPrProfilDefSeznam();
        list.UpdateAfterAlignmentChange(&road.GetOs(), AlignmentChange::Whole, nullptr);

        // The end sections stand at the ends of the axis, but their heights are expected from the
        // profile's own station. The two differ by the distance inside times the rise of 0.1,
        // which the tolerance of 0.015 covers.
        for (const auto& [section, stac] :
             {std::pair(list.GetAt(0), inside), {list.GetAt(list.GetCount() - 1), last}}) {
            const c_RuTrTockeOnCurve& ground = section->GetTerrainPoints();
            double onAxis = 0;
            EXPECT_EQ(section->GetTerrainHeight(onAxis), isReached);
            if (!isReached) {
                EXPECT_EQ(ground.GetCount(), 0);
                continue;
            }
            EXPECT_NEAR(onAxis, *GetHeightAt(ground, 0), 1e-6);
            // The outermost points of the profile are left out, because the ground has to be
            // matched only between them.
            for (const AcGePoint2d& point : std::span(profile).subspan(1, profile.size() - 2))
                EXPECT_NEAR(GetHeightAt(ground, point.x).value_or(0), point.y + 0.1 * stac, 0.015) << point.x;
        }
        // Where a section stands that was placed before the axis lost a micrometre.
        double atEnd = 0;
        // Two micrometres past the end of the axis still count as its end, provided that the
        // ground reaches there.
        EXPECT_EQ(road.GetVpZemin().GetVisinaAtStac(100.000002, atEnd), isReached);
    }
}

TEST_F(SectionGround, TakesNearPointsAndBreakLines) {
    SurveyPoint({20.6, -0.8, 310});
    SurveyPoint({21.2, 3, 311});  // too far
    // Along the ditch the height rises from 290 to 292 between x = 10 and x = 30, so it crosses
    // the section at 20 at offset 4 with height 291.
    const c_RuTrTockaIdArray ditch{SurveyPoint({10, -4, 290}), SurveyPoint({30, -4, 292})};
    GetZeminApp()->AddNizToPovrsina(Road().GetDefaultPovrsinaId(), SkupNizovType::Constraints, ditch);
    c_RuTrNamed3dBreakLine& wall = GetZeminApp()->GetBreakLines().emplace_back();
    // The wall runs at y = 6, which is offset -6, and halfway between 305 and 307 its height is
    // 306. It shows up in the ground polyline and not among the terrain points.
    wall.vertices.AddVertex(0, 6, 305, 0);
    wall.vertices.AddVertex(40, 6, 307, 0);
    // The vertices are added directly to the line, so its extents are brought up to date
    // afterwards.
    wall.UpdateExtents();

    // These flags replace the former ones, so the surface is no longer sampled and none of the
    // usual five points is expected.
    At20().SetFlags(PrProfilDefFlag::TerrainFromNearPoints);
    List().SampleTerrain(&At20());
    ExpectGround(At20(), {{0.8, 310}, {4, 291}});
    ASSERT_EQ(At20().GetGroundPolyline().size(), 1u);
    EXPECT_TRUE(At20().GetGroundPolyline()[0].IsEqual({-6, 306}));

    // Offsets are now distances from the section's point on the axis. The near point is 0.6 along
    // and 0.8 across, so its offset becomes sqrt(0.36 + 0.64) = 1, while the ditch, crossed on the
    // section itself, stays at 4.
    List().SetSampling({.perpendicularOffsets = false});
    At20().RecalcTerrainPoints();
    ExpectGround(At20(), {{1, 310}, {4, 291}});
}

TEST_F(SectionGround, OfTheSurfaceHasNothingOfASurveyedSectionThatItCrosses) {
    // The line crosses the section at 20 exactly on the axis, at height 310. That point must not
    // appear in ground sampled from the surface, but it does when near points and lines are asked
    // for.
    const c_RuTrTockaIdArray askew{SurveyPoint({10, -6, 310}), SurveyPoint({30, 6, 310})};
    GetZeminApp()->AddNizToPovrsina(Road().GetDefaultPovrsinaId(), SkupNizovType::FromCrossSections, askew);
    List().SampleTerrain(&At20());
    ExpectGround(At20(), groundAt20);

    At20().SetFlags(PrProfilDefFlag::TerrainFromNearPoints);
    List().SampleTerrain(&At20());
    ExpectGround(At20(), {{0, 310}});
}

TEST_F(SectionGround, ARemovedPointStaysOutUntilItIsAdded) {
    const c_RuTrTockaId onAxis = At20().GetTerrainPoints().GetIdArray()[2];
    // A point of another section can't be removed here, and neither can one that is already out;
    // both calls return false and change nothing.
    EXPECT_FALSE(At20().RemoveTerrainPoint(List().GetAt(0)->GetTerrainPoints().GetIdArray()[0]));
    EXPECT_TRUE(At20().RemoveTerrainPoint(onAxis));
    EXPECT_FALSE(At20().RemoveTerrainPoint(onAxis));

    // Bending the axis and straightening it again makes the section sample anew. The count stays
    // at 4, so the removal outlives the points that it was made on.
    MoveApex(Road(), 1, {100, 30});
    MoveApex(Road(), 1, {100, 0});
    EXPECT_EQ(At20().GetTerrainPoints().GetCount(), 4);

    EXPECT_TRUE(At20().AddTerrainPoint(onAxis));
    EXPECT_FALSE(At20().AddTerrainPoint(onAxis));
    EXPECT_TRUE(At20().GetRemovedPoints().empty());
    ExpectGround(At20(), groundAt20);
}

TEST_F(SectionGround, ACopyOfASectionKeepsItsGroundWhenTheOriginalIsGone) {
    At20().SetName("Prepust");
    At20().SetFlags(At20().GetFlags() | PrProfilDefFlag::NamedByUser);
    At20().RemoveTerrainPoint(At20().GetTerrainPoints().GetIdArray()[2]);
    // The copy belongs to no list, yet it has to find its road and its ground points after
    // RemoveAll has destroyed the section it was taken from. The removed point is copied as well,
    // which is why offset 0 is missing below.
    c_RuMnPrProfilDef copy(nullptr);
    copy.CopyFrom(At20());
    List().RemoveAll();

    EXPECT_EQ(copy.GetName(), "Prepust");
    EXPECT_EQ(copy.GetDesignObject(), &Road());
    EXPECT_EQ(copy.GetPosition().GetStac(), 20);
    EXPECT_EQ(copy.GetRemovedPoints().size(), 1u);
    ExpectGround(copy, {{-10, 301.4}, {-5, 300.9}, {5, 299.9}, {7, 299.7}});
}

TEST_F(SectionGround, AHundredEditsLeaveTheWorkspaceItsSize) {
    // Has the profile calculated first, so that the size and the count taken next already include
    // its points.
    Road().GetVpZemin().GetPoints();
    const std::size_t size = SavedWorkspace().size();
    const int calculated = CountCalculatedPoints();
    // The end of the axis goes from y = 9.9 down to 0, so after the last edit the road is where it
    // started and the sizes can be compared.
    for (int i = 99; i >= 0; --i) {
        MoveApex(Road(), 1, {100, i * 0.1});
        Road().GetVpZemin().GetPoints();
        // Checked after each edit: points calculated for earlier positions have to be given up as
        // new ones come, or the count would grow with every round.
        ASSERT_LT(CountCalculatedPoints(), calculated + 10);
        ASSERT_TRUE(GetZeminApp()->GetDefaultPovrsina()->IsValid()) << "it would be triangulated again";
    }
    EXPECT_EQ(SavedWorkspace().size(), size);
}

TEST_F(SectionGround, ComesBackFromTheFileAndCanBeEditedThen) {
    // Lies on the slope, 300 + 0.4 - 2 = 298.4, so it leaves the surface's heights as they are. It
    // is outside the sampled width and joins the section only when it is added by hand.
    const c_RuTrTockaId stone = SurveyPoint({20, -20, 298.4});
    List().AddNamedAtStac("Most", "čez potok", 50);
    List().GetAt(0)->RemoveTerrainPoint(List().GetAt(0)->GetTerrainPoints().GetIdArray()[0]);
    const TemporaryFolder folder;
    ASSERT_TRUE(design.Workspace().SaveToFile(folder / "cesta.ruw"));
    const std::string saved = SavedWorkspace();
    ASSERT_TRUE(OpenWorkspace(folder / "cesta.ruw"));
    EXPECT_EQ(SavedWorkspace(), saved);
    EXPECT_EQ(List().FindByName("Most")->GetDescription(), "čez potok");
    EXPECT_EQ(At20().GetProfil().GetProfilDef(), &At20());
    // A result of 0 means that the ground came out of the file complete and needn't be sampled
    // again.
    EXPECT_EQ(List().RefreshTerrain(&At20(), false), 0);

    // The id taken before saving still names the same point after reopening.
    At20().AddTerrainPoint(stone);
    AcGePoint2dArray ground = groundAt20;
    ground.push_back({20, 298.4});
    ExpectGround(At20(), ground);
}

TEST_F(SectionGround, APastedRoadSamplesAgainWhatHasGoneSinceItWasCopied) {
    Road().GetVpZemin().GetPoints();
    ASSERT_TRUE(Road().CopyToClipboard());
    // Editing the original after the copy replaces the calculated points that the clipboard refers
    // to. The pasted road has the straight axis, so its section has to sample them again and
    // arrive at the original ground.
    MoveApex(Road(), 1, {100, 30});
    Road().GetVpZemin().GetPoints();

    c_RuMnDesignObject* copy = PasteDesignObject(design.RootFolder());
    ASSERT_TRUE(copy);
    c_RuMnPrProfilDef& section = *copy->GetPrProfilDefSeznam().GetAt(1);
    copy->GetPrProfilDefSeznam().RefreshTerrain(&section, false);
    ExpectGround(section, groundAt20);
    double height = 0;
    EXPECT_TRUE(section.GetTerrainHeight(height));
    EXPECT_NEAR(height, 300.4, 1e-9);
}

TEST_F(SectionGround, FollowsAChangeOfTheTerrainInSectionsAndProfile) {
    double height = 0;
    // Has the profile calculated before the terrain changes; otherwise the height read below would
    // merely be a first calculation.
    ASSERT_TRUE(Road().GetVisinaZemina(20, height));
    SurveyPoint({20, 0, 310});
    EXPECT_NEAR(GetHeightAt(At20().GetTerrainPoints(), 0).value_or(0), 310, 1e-4);
    EXPECT_TRUE(Road().GetVisinaZemina(20, height));
    EXPECT_NEAR(height, 310, 1e-4);
    // The sections have already followed the new point by themselves, so nothing is left to
    // refresh.
    EXPECT_EQ(List().RefreshTerrain(&At20(), false), 0);
}

// Two metres lower, and with other points under the old numbers.
void SurveyAnew() {
    Survey({-50, -50}, {200, 100}, 50, [](double x, double y) { return Hillside(x, y) - 2; });
}

TEST_F(SectionGround, IsThereWithTheAxisWhateverWasCalculatedWhileThatWasDeleted) {
    At20().SetDescription("over the brook");
    c_RuMnAlignment& axis = Road().GetOs();
    // The axis is taken apart from its start, and the list is updated after each step, so it also
    // meets the axis when it is empty.
    while (axis.GetCount() > 0) {
        axis.RemoveKrivina(axis.GetFirstKrivina(), false);
        List().UpdateAfterAlignmentChange(&axis, AlignmentChange::Whole, nullptr);
    }
    // Whatever this forced refresh finds without an axis must not be kept as valid once the axis
    // is back.
    List().RefreshTerrain(List().GetAt(0), true);
    LayAxis(axis, {{0, 0}, {100, 0}});
    List().UpdateAfterAlignmentChange(&axis, AlignmentChange::Whole, nullptr);
    ExpectGround(At20(), groundAt20);
}

TEST_F(SectionGround, IsSampledAnewOnAnotherTerrainAndKeepsWhatTheUserMeasured) {
    // The point is added before the other is removed. It lies at offset 20, behind the samples, so
    // index 0 is still the left end at -10.
    At20().AddTerrainPoint(SurveyPoint({20, -20, 298.4}));
    At20().RemoveTerrainPoint(At20().GetTerrainPoints().GetIdArray()[0]);
    Road().GetVpZemin().AddPoint(SurveyPoint({60, 5, 333}));
    c_RuMnPrProfilDef& own = *List().GetAt(2);
    own.SetTerrainFromPoints(true);
    const AcGePoint2dArray groundAt40{{-10, 301.8}, {-5, 301.3}, {0, 300.8}, {5, 300.3}, {7, 300.1}};

    // The surface is gone, so the section is left with the point that was added by hand. The
    // removal is remembered all the same: -10 is missing on the new terrain too, although its
    // points have other ids.
    GetZeminApp()->NewProject(false, false);
    ExpectGround(At20(), {{20, 298.4}});
    SurveyAnew();
    // Samples are 2 m lower than before, such as 300.9 - 2 = 298.9 at -5, while the added point
    // keeps its 298.4.
    ExpectGround(At20(), {{-5, 298.9}, {0, 298.4}, {5, 297.9}, {7, 297.7}, {20, 298.4}});
    ExpectGround(own, groundAt40);
    double height = 0;
    EXPECT_TRUE(Road().GetVisinaZemina(60, height));
    EXPECT_EQ(height, 333);
    EXPECT_TRUE(Road().GetVisinaZemina(75, height));
    // Between the user's points the profile follows the new terrain: 300 + 0.02 * 75 - 2 = 299.5.
    EXPECT_NEAR(height, 299.5, 1e-9);
    // The new survey has 6 points in x and 4 in y, 24 in all. The points that the user's sections
    // and profile keep must not be among those that form the surface.
    EXPECT_NEAR(GetZeminApp()->GetDefaultPovrsina()->GetTockaCount(), 24, 0) << "none shapes the new surface";
}

TEST_F(SectionGround, GoesWithACopiedRoadIntoAnotherWorkspace) {
    const DesignLanguage language;
    TestDesignObject& neighbour = design.AddObject("Sosednja");
    c_RuMnObjectsRefList neighbours;
    neighbours.emplace_back(&neighbour);
    // Refers to an object that isn't copied along, so the pasted list can't resolve it.
    Road().ChangeNastavitve()->SetObjectsRefList(Setting::NeighbouringTracks, neighbours);
    At20().AddTerrainPoint(SurveyPoint({20, -20, 298.4}));
    // Of the sections changed here, just the one at 60 both stands on its own points and has a
    // surveyed point added, and one section is reported below. The section at 40 has nothing but
    // its samples.
    List().GetAt(2)->SetTerrainFromPoints(true);
    List().GetAt(3)->SetTerrainFromPoints(true);
    List().GetAt(3)->AddTerrainPoint(SurveyPoint({60, -20, 298}));
    ASSERT_TRUE(Road().CopyToClipboard());

    DeleteCurrentWorkspace();
    CreateNewWorkspace();
    design.Workspace().AddProject(std::make_unique<c_RuMnDesignProject>("Drugi"));
    // These roads are in the new workspace before the paste, and the reference to the neighbour
    // must not end up at one of them.
    for (int i = 0; i < 5; ++i) design.AddObject("Druga");
    SurveyAnew();
    c_RuMnDesignObject* copy = PasteDesignObject(design.RootFolder());
    ASSERT_TRUE(copy);
    EXPECT_TRUE(design.HasPrinted("Surveyed cross sections that came along: 1."));
    EXPECT_TRUE(design.HasPrinted("Neighbouring tracks that didn't come along: 1."));
    const c_RuMnPrProfilDefSeznam& sections = copy->GetPrProfilDefSeznam();
    ExpectGround(*sections.GetAt(1),
                 {{-10, 299.4}, {-5, 298.9}, {0, 298.4}, {5, 297.9}, {7, 297.7}, {20, 298.4}});
    // The section on its own points brings its old heights along, such as 301.8 at -10, though the
    // terrain here is 2 m lower.
    ExpectGround(*sections.GetAt(2), {{-10, 301.8}, {-5, 301.3}, {0, 300.8}, {5, 300.3}, {7, 300.1}});
    const c_RuMnObjectsRefList* tracks = copy->GetNastavitve().GetObjectsRefList(Setting::NeighbouringTracks);
    // The entry stays in the list and leads to no object; the size has to be certain before
    // front() is used.
    ASSERT_EQ(tracks->size(), 1u);
    EXPECT_FALSE(tracks->front().GetObjectPtr());
}

TEST_F(SectionGround, OfACopiedRoadFollowsTheSurveyThatWasReadThereToo) {
    const AcGePoint3d stone{20, -20, 298.4}, other{20, -25, 297};
    At20().SetTerrainPoints({SurveyPoint(stone), SurveyPoint(other)});
    ASSERT_TRUE(Road().CopyToClipboard());

    DeleteCurrentWorkspace();
    CreateNewWorkspace();
    design.Workspace().AddProject(std::make_unique<c_RuMnDesignProject>("Drugi"));
    const c_RuTrTockaId surveyed = SurveyPoint(stone);
    // Same place but 1 m higher, so it isn't taken for the copied point, which keeps its own
    // height of 297.
    SurveyPoint(other + AcGeVector3d(0, 0, 1));
    c_RuMnDesignObject* copy = PasteDesignObject(design.RootFolder());
    ASSERT_TRUE(copy);
    // The copied section uses the point that was surveyed here at the same place and height, so
    // raising that by 0.3 m raises its ground from 298.4 to 298.7.
    GetZeminApp()->GetDatabase().SetTockaPoint(surveyed, stone + AcGeVector3d(0, 0, 0.3));
    ExpectGround(*copy->GetPrProfilDefSeznam().GetAt(1), {{20, 298.7}, {25, 297}});
}

TEST_F(SectionGround, OfItsOwnPointsStaysWhateverBecomesOfTheTerrain) {
    Road().GetVpZemin().SetSampleStep(20);
    At20().SetTerrainFromPoints(true);
    SurveyPoint({20, 3, 350});
    double height = 0;
    EXPECT_TRUE(Road().GetVisinaZemina(20, height));
    EXPECT_NEAR(height, 300.4, 1e-9) << "the profile has the section's ground";
    ExpectGround(At20(), groundAt20);

    const TemporaryFolder folder;
    ASSERT_TRUE(design.Workspace().SaveToFile(folder / "cesta.ruw"));
    ASSERT_TRUE(OpenWorkspace(folder / "cesta.ruw"));
    ExpectGround(At20(), groundAt20);
    // Even a forced refresh leaves the section's own points alone.
    List().RefreshTerrain(&At20(), true);
    ExpectGround(At20(), groundAt20);
    // Back on the terrain, the section shows the point of height 350 that was surveyed 3 m beside
    // the axis in the meantime.
    At20().SetTerrainFromPoints(false);
    EXPECT_GT(At20().GetTerrainPoints().GetPoint2dAt(2).y, 310);
}

TEST_F(SectionGround, IsTheTerrainsAgainWhenAllOfItsOwnPointsWereDeleted) {
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    const c_RuTrTockaIdArray surveyed{SurveyPoint({20, -3, 290}), SurveyPoint({20, 3, 290})};
    At20().SetTerrainFromPoints(true);
    // Clears the samples that the section took over when it was set on its own points, so that
    // only the two surveyed points remain.
    At20().SetSampledPoints({});
    At20().SetTerrainPoints(surveyed);
    ExpectGround(At20(), {{-3, 290}, {3, 290}});
    // Index 0 was surveyed at y = -3, which is offset 3, so the point at -3 is the one left.
    terrain.RemoveTocka(surveyed[0]);
    ExpectGround(At20(), {{-3, 290}});
    // With the last of its own points gone, the section falls back to the terrain, though nobody
    // has reset its setting.
    terrain.RemoveTocka(surveyed[1]);
    ExpectGround(At20(), groundAt20);
}

// Measured higher than the terrain, and too narrow for the slopes.
TEST_F(SectionGround, OfAProfileStaysOneLineWhereTheTerrainGoesOnBesideIt) {
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    // Makes a point of the kind that belongs to a section and doesn't shape the surface, as the
    // unchanged samples beside the profile show. The offset changes its sign to become y.
    const auto measure = [&](double offset, double height) {
        return terrain.AddOwnTocka(c_RuTrTocka({20, -offset, height}, false));
    };
    const c_RuTrTockaIdArray profile{measure(-6, 302), measure(-1, 302), measure(4, 302)};
    List().AddAtPosition("M1", {}, {20, 0}, &profile);
    At20().SetFlags(PrProfilDefFlag::NamedByUser | PrProfilDefFlag::TerrainFromSurface);
    // From -6 to 4 the measured line replaces the terrain, so the samples at -5 and 0 are missing.
    // Outside it the samples at -10, 5 and 7 remain.
    ExpectGround(At20(), {{-10, 301.4}, {-6, 302}, {-1, 302}, {4, 302}, {5, 299.9}, {7, 299.7}});

    // A single point beyond the profile doesn't lengthen its line: the sample at 5, between 4 and
    // 6, stays.
    At20().AddTerrainPoint(measure(6, 303));
    At20().ReplaceTerrainPoints({{profile[2], measure(4, 305)}});
    const AcGePoint2dArray changed{{-10, 301.4}, {-6, 302}, {-1, 302}, {4, 305},
                                   {5, 299.9},   {6, 303},  {7, 299.7}};
    const TemporaryFolder folder;
    ASSERT_TRUE(design.Workspace().SaveToFile(folder / "cesta.ruw"));
    ASSERT_TRUE(OpenWorkspace(folder / "cesta.ruw"));
    // Going to own points and back, with a forced refresh each time, must neither lose points nor
    // bring back samples under the line.
    for (const bool isAlone : {false, true, false}) {
        At20().SetTerrainFromPoints(isAlone);
        List().RefreshTerrain(&At20(), true);
        ExpectGround(At20(), changed);
    }

    c_RuTrTockaIdArray shorter = At20().GetAddedPoints();
    // Drops the point at -6. The line now starts at -1, so the sample at -5 comes back with 300.9,
    // while the one at 0 is still covered.
    shorter.erase(shorter.begin());
    At20().SetTerrainPoints(shorter);
    List().RefreshTerrain(&At20(), true);
    ExpectGround(At20(), {{-10, 301.4}, {-5, 300.9}, {-1, 302}, {4, 305}, {5, 299.9}, {6, 303}, {7, 299.7}});
}

// Two of its points are the survey's own.
TEST_F(SectionGround, IsAllTheTerrainsWhereAProfileWasDeleted) {
    for (const bool isMixed : {false, true}) {
        // These two lie at the heights of the slope and at places where samples are taken. Once
        // they are removed from the section, samples have to appear there again.
        c_RuTrTockaIdArray profile{SurveyPoint({20, 10, 301.4}), SurveyPoint({20, 0, 300.4})};
        for (const double offset : {-5, 5, 7})
            profile.push_back(GetZeminApp()->GetDatabase().AddOwnTocka({{20, -offset, 302}, false}));
        List().AddAtPosition("M1", {}, {20, 0}, &profile);
        // In the second round the section takes ground from the surface already while the profile
        // is there, in the first only after its deletion.
        if (isMixed) At20().SetFlags(PrProfilDefFlag::NamedByUser | PrProfilDefFlag::TerrainFromSurface);
        ExpectGround(At20(), {{-10, 301.4}, {-5, 302}, {0, 300.4}, {5, 302}, {7, 302}});

        EXPECT_EQ(At20().RemoveTerrainPoints(profile), 5);
        At20().SetFlags(PrProfilDefFlag::NamedByUser | PrProfilDefFlag::TerrainFromSurface);
        ExpectGround(At20(), groundAt20);
    }
}

// At its ends the terrain has heights too.
TEST_F(SectionGround, OfAProfileMeasuredRightBesideTheSectionHasNoNotchAtItsEnds) {
    c_RuTrTockaIdArray profile;
    for (const double offset : {-5, 0, 5})
        profile.push_back(
            GetZeminApp()->GetDatabase().AddOwnTocka(c_RuTrTocka({20.02, -offset, 302}, false)));
    List().AddAtPosition("M1", {}, {20, 0}, &profile);
    At20().SetFlags(PrProfilDefFlag::NamedByUser | PrProfilDefFlag::TerrainFromSurface);
    ExpectGround(At20(), {{-10, 301.4}, {-5, 302}, {0, 302}, {5, 302}, {7, 299.7}});
}

TEST_F(SectionGround, IsThatOfTheTerrainBetweenSinglePoints) {
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    for (const double offset : {-7, 6})
        At20().AddTerrainPoint(terrain.AddOwnTocka(c_RuTrTocka({20, -offset, 302}, false)));
    // Points added one by one form no line, so the samples from -5 to 5 stay between them, in
    // contrast to a profile that was handed over as a whole. Switching to own points and back
    // doesn't change that.
    for (const bool isAlone : {false, true, false}) {
        At20().SetTerrainFromPoints(isAlone);
        ExpectGround(At20(),
                     {{-10, 301.4}, {-7, 302}, {-5, 300.9}, {0, 300.4}, {5, 299.9}, {6, 302}, {7, 299.7}});
    }
}

// A ridge crosses the axis at 20, between two samples of the profile.
TEST_F(SectionGround, StandsInTheProfileTooWhereverASectionIs) {
    SurveyPoint({20, -3, 310}), SurveyPoint({20, 3, 310});
    const auto inProfile = [&](double stac) {
        double height = 0;
        EXPECT_TRUE(Road().GetVisinaZemina(stac, height));
        return height;
    };
    EXPECT_NEAR(inProfile(20), 310, 1e-9);

    const c_RuTrTocka typed({20, 0, 311}, false);
    // The typed height counts in the section and, because the section stands at 20, in the profile
    // there as well; the surface keeps its 310.
    At20().AddTerrainPoint(GetZeminApp()->GetDatabase().AddOwnTocka(typed));
    EXPECT_EQ(inProfile(20), 311);

    RecordWriter out;
    Road().GetVpZemin().Save(out);
    std::string older = out.Data();
    // The first byte gives the version of the record. Saved while the section held 311, it is made
    // to read as version 1 here.
    older[0] = 1;
    // Without the section nothing holds 311 at station 20 any more, so the profile goes back to
    // the surface.
    List().Remove(&At20());
    EXPECT_NEAR(inProfile(20), 310, 1e-9) << "as the surface is";
    RecordReader in(older);
    ASSERT_TRUE(Road().GetVpZemin().Load(in));
    EXPECT_NEAR(inProfile(20), 310, 1e-9)
        << "older files have no points where sections stand, and are sampled again";
}

TEST_F(SectionGround, TellsWhenASectionMovesAwayFromWhatTheUserHasChangedThere) {
    const DesignLanguage language;
    double height = 0;
    // Replaces the leftmost point by one of the section's own with a new height, and remembers
    // that height for the checks that follow.
    const auto changeLeftEnd = [&](double to) {
        c_RuTrTocka typed = *At20().GetTerrainPoints().GetTocka(0);
        At20().RemoveTerrainPoint(typed.id);
        typed.point.z = height = to;
        At20().AddTerrainPoint(GetZeminApp()->GetDatabase().AddOwnTocka(typed));
    };
    const auto expectChange = [&](bool isThere, const char* after, const auto& edit) {
        // Output is searched from here on only, so a message from an earlier step can't pass for a
        // new one.
        const std::size_t before = design.Output().size();
        edit();
        EXPECT_EQ(At20().GetTerrainPoints().GetPoint2dAt(0).y == height, isThere) << after;
        const bool isTold =
            design.Output().find("moved away from where you changed", before) != std::string::npos;
        // The message has to come exactly when the change is no longer seen, neither silently lost
        // nor reported without cause.
        EXPECT_EQ(isTold, !isThere) << after;
    };

    changeLeftEnd(290);
    expectChange(true, "a metre", [&] { List().MoveTo(At20(), 21); });
    expectChange(false, "five metres", [&] { List().MoveTo(At20(), 26); });
    // The change made at 20 was set aside and not deleted: it applies again when the section
    // returns.
    expectChange(true, "and back", [&] { List().MoveTo(At20(), 20); });
    // The axis turns by about 6 degrees, which shifts the left end of the section by about 2.2 m,
    // and the change still holds.
    expectChange(true, "a slight turn", [&] { MoveApex(Road(), 1, {100, 10}); });
    expectChange(false, "a turn by 20 degrees", [&] {
        // From its place on the straight axis the left end is now about 8.5 m away, which is too
        // far.
        EditCurve(Road().GetOs(), 1, [](c_RuMnKrivLokPreh& end) { end.SetTeme({100, 40}, true); });
        List().UpdateAfterAlignmentChange(&Road().GetOs(), AlignmentChange::Changed, nullptr);
    });
    // Made on the turned axis. Undoing the turn carries the left end about 6 m away from this
    // change, so it too has to be reported.
    changeLeftEnd(280);
    expectChange(false, "taking back that turn", [&] {
        EXPECT_TRUE(c_RuUndoManager::GetInstance()->Undo());
        At20().GetTerrainPoints();  // whoever asks for them first
        List().UpdateAfterAlignmentChange(&Road().GetOs(), AlignmentChange::Changed, nullptr);
    });
}

TEST_F(SectionGround, GivesItsValuesOrLeavesThemEmpty) {
    c_RuMnDataVal value;
    // Without a grade line the value is known to the section but empty, hence true and no value. A
    // type that the section doesn't offer gives false.
    EXPECT_TRUE(At20().GetDataVal(DataType::GradeLineAboveTerrain, value));
    EXPECT_FALSE(value.HasValue());
    EXPECT_FALSE(At20().GetDataVal(DataType::Angle1, value));

    // Rises from 302 to 307 over 100 m, so it is at 303 at station 20, which is 303 - 300.4 = 2.6
    // above the ground.
    LayGradeLine(Road().GetNiveleta(), {{0, 302}, {100, 307}});
    const std::pair<DataType, double> cases[] = {{DataType::X, 20},
                                                 {DataType::Y, 0},
                                                 {DataType::Station, 20},
                                                 {DataType::TerrainHeight, 300.4},
                                                 {DataType::GradeLineHeight, 303},
                                                 {DataType::GradeLineAboveTerrain, 2.6}};
    for (const auto& [type, expected] : cases) {
        EXPECT_TRUE(At20().GetDataVal(type, value) && value.HasValue());
        EXPECT_NEAR(value.GetDouble(), expected, 1e-9) << int(type);
    }
    std::string name;
    EXPECT_TRUE(At20().GetDataValText(DataType::Name, name, Road().GetUnits()));
    EXPECT_EQ(name, "P2");
}

TEST_F(SectionGround, ReadsTheFirstClassVersions) {
    RecordWriter out;
    out.Int32(2);  // of the list
    out.Real(10), out.Bool(false), out.Real(5), out.Int32(40), out.Real(11), out.Real(12), out.Real(2);
    out.Int32(1), out.Int32(1), out.Int32(0);
    out.Int32(1);  // of the definition
    // The base class part is written by a qualified call, because the section's own Save would
    // write today's layout.
    At20().c_RuMnBaseObject::Save(out);
    out.UInt32(1);
    WriteRecordText(out, "Star");
    At20().GetPosition().Save(out);
    for (int i = 0; i < 4; ++i) ct_TerrainPointsArray().Write(out);
    WriteRecordText(out, "opis");
    At20().GetProfil().Save(out);

    RecordReader in(out.Data());
    ASSERT_TRUE(List().Load(in));
    // Nothing may be left over: a field that is read in the wrong width would show here or in the
    // values below.
    EXPECT_EQ(in.Remaining(), 0u);
    // The first section number stands in the list's record and ends up in the settings of the
    // road.
    EXPECT_EQ(Road().GetNastavitve().GetInt(Setting::FirstSectionNumber), 40);
    EXPECT_EQ(List().GetSampling(), (c_RuMnPrProfilDefSeznam::Sampling{11, 12, 2, 1, false}));
    ASSERT_EQ(List().GetCount(), 1);
    EXPECT_EQ(List().GetAt(0)->GetName() + List().GetAt(0)->GetDescription(), "Staropis");
}

TEST_F(SectionGround, ADamagedListFailsOrCanBeUsed) {
    // With sections at just 0 and 100 the record stays short, which matters because it is loaded
    // once for each of its lengths.
    List().SetInterval(100);
    List().UpdateAfterAlignmentChange(&Road().GetOs(), AlignmentChange::Whole, nullptr);
    RecordWriter out;
    ASSERT_TRUE(List().Save(out));
    // Every proper beginning of the record has to be refused, including the empty one.
    for (std::size_t size = 0; size < out.Size(); ++size) {
        RecordReader cut(std::string_view(out.Data()).substr(0, size));
        EXPECT_FALSE(List().Load(cut)) << size;
    }
    constexpr std::size_t Head = 200;  // the settings, and the first section up to its ground
    // Seven bits of one byte are inverted at a time. Loading may fail or succeed; if it succeeds,
    // the update has to get through with whatever was read. Head must not exceed the length of the
    // record.
    for (std::size_t i = 0; i < Head; ++i) {
        std::string bytes = out.Data();
        bytes[i] ^= 0x7F;
        RecordReader in(bytes);
        if (List().Load(in))
            List().UpdateAfterAlignmentChange(&Road().GetOs(), AlignmentChange::Whole, nullptr);
    }
}

// Files before version 58, whose sections hold offsets and heights.
class OldSections : public SectionGround, public testing::WithParamInterface<int> {
protected:
    void WriteGround(RecordWriter& out, const c_Point2d& point) const {
        // From version 53 on the points are written as an array object; before that as a count,
        // three numbers and two texts for each point, with a flag after them from version 48.
        if (version >= 53) {
            ct_TerrainPointsArray points;
            points.AddPoint(point.x, point.y, 0, "T7", "rob");
            points.Write(out);
            return;
        }
        out.Int32(1), out.Real(point.x), out.Real(point.y), out.Real(0);
        WriteRecordText(out, "T7"), WriteRecordText(out, "rob");
        if (version >= 48) out.Bool(true);
    }

    void WriteSection(RecordWriter& out, double stac) const {
        constexpr int RoadTypeCode = 10001;
        if (version >= 49) out.Int32(version >= 55 ? 1 : RoadTypeCode);
        if (version >= 41) out.UInt32(RoadTypeCode), out.UInt32(9000 + int(stac)), out.UInt8(0x10);
        out.UInt32(0);
        WriteRecordText(out, "old");
        out.Real(stac), out.Real(stac), out.Real(0), out.Real(0);
        // Only from version 42 on does the position name its axis by id, which is why the test
        // attaches older sections itself.
        if (version >= 42) out.UInt16(7), Road().GetOs().GetId().Save(out), out.Int32(3);
        out.UInt32(1), out.Real(stac);
        // Versions after 20 hold four lists of ground points, older ones a single list. The one
        // that counts is at index 2 from version 50 and at index 0 before; the others get (1,
        // 999), so reading the wrong one is noticed.
        for (int i = 0; i < (version > 20 ? 4 : 1); ++i)
            WriteGround(out, i == (version >= 50 ? 2 : 0) ? c_Point2d(4, 123) : c_Point2d(1, 999));
        WriteRecordText(out, "");
    }

    const int version = GetParam();
};

TEST_P(OldSections, GiveTheirGroundToTheTerrainThatIsReadAfterThem) {
    RecordWriter out;
    out.Real(25), out.Bool(true);
    if (version >= 43) out.Real(0), out.Real(15), out.Real(15), out.Real(5);
    out.Int32(2);
    // Written out of order, with 60 before 30, so that the order after loading can be checked.
    WriteSection(out, 60);
    WriteSection(out, 30);

    // Puts a plain section in place of the registered maker while the record is loaded. The former
    // maker is kept and registered again afterwards, because the registration outlasts this test.
    const PrProfilDefMaker before = RegisterPrProfilDefKind(
        PrProfilDefKind::Road,
        [](c_RuMnPrProfilDefSeznam* list) { return std::make_unique<c_RuMnPrProfilDef>(list); });
    RecordReader in(out.Data());
    CurrentObjectMap()->SetLoading(true);
    EXPECT_TRUE(List().LoadRecord(in, version));
    CurrentObjectMap()->SetLoading(false);
    // The oldest positions find their axis only within their design object's record.
    if (version < 42)
        for (c_RuMnPrProfilDef& section : List().Items()) section.AttachToAlignment(&Road().GetOs());
    RegisterPrProfilDefKind(PrProfilDefKind::Road, before);
    EXPECT_EQ(in.Remaining(), 0u);
    // Starts a new terrain after the sections were read. Their points must therefore wait until
    // FinishLoading to enter it, or they would be lost here.
    GetZeminApp()->NewProject(false, false);
    List().FinishLoading();

    ASSERT_EQ(List().GetCount(), 2);
    const c_RuMnPrProfilDef& first = *List().GetAt(0);
    // Up to version 19 the sections are sorted and numbered, so the first is P1 at station 30.
    // Later versions keep the file's order and names, so the first is the one at 60.
    EXPECT_EQ(first.GetName(), version <= 19 ? "P1" : "old");
    EXPECT_EQ(first.HasFlags(PrProfilDefFlag::FromOldFile), version < 49);
    EXPECT_EQ(first.GetProfil().GetProfilDef(), &first);
    ExpectGround(first, {{4, 123}});
    const c_RuTrTocka* point = first.GetTerrainPoints().GetTocka(0);
    ASSERT_TRUE(point);
    // Offset 4 to the right of the eastward road is y = -4, at the section's station.
    EXPECT_TRUE(point->point.plan().isEqualTo({version <= 19 ? 30.0 : 60.0, -4}));
    EXPECT_EQ(point->name.Get() + point->opis.Get(), "T7rob");
}

// Each version condition in the writers above has a value on both sides, such as 20 and 21 for the
// number of lists or 41 and 43 for the axis id. A new condition needs its own pair.
INSTANTIATE_TEST_SUITE_P(Versions, OldSections, testing::Values(19, 20, 21, 41, 43, 48, 49, 50, 53, 55));

}  // namespace
