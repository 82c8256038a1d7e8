// What stands along a road when its axis is laid again in the other direction.

#include "alignment/undo/UndoManager.h"
#include "model/values/FlagList.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/drainage/DrainageObject.h"
#include "road/lanes/AdditionalLane.h"
#include "tests/road/PlacedRoad.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/parameters/ParameterTree.h"
#include "xsection/route/ElementPoints.h"

namespace {

using enum ParameterFolder;

BySide<double> FallsAt(const c_RuRdRoadObject& road, double stac) {
    BySide<double> falls;
    EXPECT_TRUE(road.GetPrecniSkloniAtStac(stac, &falls.left, &falls.right)) << stac;
    return falls;
}

// Puts things on the road whose place, side or sign depends on the direction of its axis. Their
// places and sizes are unequal to both sides, so that a mirroring left out or made twice changes a
// number that ExpectAsLaid compares.
class ReversedAxis : public testing::Test {
protected:
    ReversedAxis() {
        site.LayStraightRoad();
        site.Road().GetNiveleta().DeleteAll();
        // Level to 50, then 3 m up over 150 m, which is 2 %: hence 103 at 100.
        LayGradeLine(site.Road().GetNiveleta(), {{0, 102}, {50, 102}, {200, 105}}, 0, true);
        lane = &site.Road().AddDodatniPas(Side::Right);
        // Ends at 140, as 10 + 40 + 20 follow on 70. The two tapers differ and only the first
        // fillet has a radius, so an exchange of the lane's ends can be seen.
        lane->SetParameters({&Axis(), 70, true}, {3, 10, 40, 20, {{true, 30, 0}}});
        site.Road()
            .ChangeParameters()
            ->FindFolder({Road, Right, ParameterFolder::Slopes})
            ->GetValues()
            .AddOdsek({&Axis(), 50, true}, {&Axis(), 110, true});
        site.Road().GetPrProfilDefSeznam().SetSampling({.leftWidth = 20, .rightWidth = 35});
        // The right half of the median is left as it is, so the test can tell a width that moved
        // from one that was copied.
        c_RuMnDataValFolder& median = *site.Road().ChangeParameters()->FindFolder({Motorway, Median});
        median.FindFolder(MedianLeft)
            ->GetValues()
            .GetDefaults()
            .FindById(Parameter::MedianWidthLeft)
            ->SetDouble(1.5);
        // PLOCNIK_LEVO has a counterpart type, PLOCNIK_DESNO, and keeps its point 2 on reversal.
        // ASFALT is one type for both sides, so there the point changes instead, from 6 to 7.
        for (const auto& [type, point] : {std::pair("PLOCNIK_LEVO", 2), {"ASFALT", 6}})
            AddDodatnaOsElementPoint(*site.Road().ChangeDodatnaOsElementPoints(), "Meja",
                                     AdditionalLine::Axis, {TypeOf(type), point}, ElementPointMode::User);
        site.Road().ChangeFlagList(MarkedPoints::InPlan)->SetFlag(TypeOf("PLOCNIK_LEVO").number, 2, true);
        // A later stretch replaces what earlier ones say at its stations. The last one therefore
        // leaves -4 at 60, and between that and the 4 at 120 the fall runs evenly through 0 at 90.
        TypeCrossFall(0, 200, 2.5);
        TypeCrossFall(120, 140, 4);
        TypeCrossFall(140, 160, 3);
        TypeCrossFall(20, 60, 4);
        TypeCrossFall(40, 60, -4);
    }

    void TypeCrossFall(double from, double to, double slope) {
        c_RuRdPrSkloniOdsek stretch;
        for (const double stac : {from, to}) {
            c_RuMnKrivRelativePos place;
            Axis().GetRelativePosAtStac(place, stac);
            stretch.AddTocka({place, slope});
        }
        EXPECT_TRUE(site.Road().ChangePrSkloniOdseki()->AddOdsek(stretch));
    }

    c_RuMnAlignment& Axis() { return site.Road().GetOs(); }
    c_RuMnPrElemTipId TypeOf(std::string_view name) {
        return site.Road().GetPrElemTipMap().GetOrAddType(name, name, 1);
    }
    const c_RuMnDataValByOdseki& Slopes(ParameterFolder side) {
        return site.Road().GetParameters()[Road][side][ParameterFolder::Slopes].GetValues();
    }

    // Apex by apex, as one does it by hand.
    void LayAgain(const std::vector<c_Point2d>& apexes) {
        while (!Axis().IsEmpty()) Axis().RemoveKrivinaAt(0);
        // Passing nullptr puts the apex behind those already there, so the order of the list is
        // the direction of the axis.
        for (const c_Point2d& apex : apexes)
            Axis().InsertKrivina(nullptr, std::make_unique<c_RuMnKrivLokPreh>(&Axis(), apex, 0.0, 0.0, 0.0),
                                 true, true);
    }

    // Where things stand on the road as it was laid first, or 200 - x on one that begins at its end.
    void ExpectAsLaid(bool isReversed, double tolerance = 1e-6) {
        SCOPED_TRACE(isReversed ? "reversed" : "as laid first");
        const Side right = isReversed ? Side::Left : Side::Right;
        const auto at = [&](double stac) { return isReversed ? 200 - stac : stac; };
        double height = 0;
        for (const auto& [stac, expected] : {std::pair(25, 102), {50, 102}, {100, 103}, {200, 105}}) {
            ASSERT_TRUE(site.Road().GetVisinaNivelete(at(stac), height)) << stac;
            EXPECT_NEAR(height, expected, tolerance) << stac;
        }
        // Compares the address: the lane must change to the other side's list as the same object,
        // and come back to the first list on undo.
        ASSERT_EQ(site.Road().GetDodatniPasovi(right).GetAt(0), lane);
        // Start and end change places besides being mirrored: 140 becomes the start at 60, and 70
        // the end at 130.
        EXPECT_NEAR(lane->GetStart().GetStac(), at(isReversed ? 140 : 70), tolerance);
        EXPECT_NEAR(lane->GetEndStac(), at(isReversed ? 70 : 140), tolerance);
        EXPECT_EQ(lane->GetParameters().entryTaper, isReversed ? 20 : 10);
        EXPECT_EQ(lane->GetParameters().fillets[isReversed ? 3 : 0].radius, 30);
        EXPECT_TRUE(site.Road()
                        .GetFlagList(MarkedPoints::InPlan)
                        .HasFlag(TypeOf(isReversed ? "PLOCNIK_DESNO" : "PLOCNIK_LEVO").number, 2));
        // The new left is the former right, where a plane that falls one way has the opposite
        // sign: 4 at 130 is looked for as -4 at 70.
        for (const auto& [stac, fall] : {std::pair(130, 4), {150, 3}, {90, 0}})
            EXPECT_NEAR(FallsAt(site.Road(), at(stac)).left, isReversed ? -fall : fall, 1e-4) << stac;
        c_RuMnDodatnaOsElementPointList bound;
        FindDodatnaOsElementPoints(bound, *site.Road().ChangeDodatnaOsElementPoints(), "Meja",
                                   AdditionalLine::Axis);
        ASSERT_EQ(bound.size(), 2u);
        EXPECT_EQ(bound[0].point,
                  (c_RuMnPrPointReference{TypeOf(isReversed ? "PLOCNIK_DESNO" : "PLOCNIK_LEVO"), 2}));
        EXPECT_EQ(bound[1].point, (c_RuMnPrPointReference{TypeOf("ASFALT"), isReversed ? 7 : 6}));
        const c_RuMnDataValFolder& median = site.Road().GetParameters()[Motorway][Median];
        EXPECT_EQ(median[MedianLeft].GetDouble(Parameter::MedianWidthLeft), isReversed ? 0 : 1.5);
        EXPECT_EQ(median[MedianRight].GetDouble(Parameter::MedianWidthRight), isReversed ? 1.5 : 0);
        EXPECT_EQ(site.Road().GetPrProfilDefSeznam().GetSampling().leftWidth, isReversed ? 35 : 20);
        const auto& stretches = Slopes(isReversed ? Left : Right).GetOdseki();
        ASSERT_EQ(stretches.size(), 1u);
        EXPECT_NEAR(stretches.front().from.GetStac(), at(isReversed ? 110 : 50), tolerance);
        EXPECT_NEAR(stretches.front().to.GetStac(), at(isReversed ? 50 : 110), tolerance);
    }

    TestRoad site;
    c_RuRdDodatniPas* lane = nullptr;
};

}  // namespace

TEST_F(ReversedAxis, LeavesAllInItsPlaceAndChangesLeftAndRight) {
    ExpectAsLaid(false);
    LayAgain({{200, 0}, {0, 0}});
    ExpectAsLaid(true);
    // Two removals and two insertions are four steps of undo. What moved to the other side must
    // come back with them.
    for (int step = 0; step < 4; ++step) ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo());
    ExpectAsLaid(false);
    LayAgain({{0, 0}, {200, 0}});
    ExpectAsLaid(false);
    // Some apexes on the way, and a little beside the old one.
    LayAgain({{200, 0.2}, {120, 0.1}, {60, 0}, {0, 0}});
    // The first stretches are a little aslant and so slightly longer, 80.00006 m instead of 80 for
    // the very first; the wider tolerance takes that in.
    ExpectAsLaid(true, 0.02);
}

// Reads the fall at fixed steps along a course, lays the course backwards, undoes that, and lays
// it to and fro again. At each stage the same spots of land must have the same fall.
TEST(ReversedCrossFall, IsTheSameInTheLand) {
    struct Bend {
        c_Point2d apex;
        double radius = 0, transition = 0;
    };
    // In the last course a deflection of 45 degrees at radius 241 takes 99.8 m of tangent. Two of
    // them nearly fill the 200 m between the apexes, leaving about 0.35 m.
    const std::pair<const char*, std::vector<Bend>> courses[] = {
        {"straight", {{{0, 0}}, {{400, 0}}}},
        {"bends to both sides", {{{0, 0}}, {{300, 0}, 100, 40}, {{500, 200}, 100, 40}, {{900, 200}}}},
        {"arcs that meet", {{{0, 0}}, {{200, 0}, 241}, {{341.42, 141.42}, 241}, {{341.42, 441.42}}}},
    };
    const auto expectTheSame = [](const std::vector<Bend>& course, double ofFirstStraight) {
        TestRoad site;
        c_RuMnAlignment& axis = site.Road().GetOs();
        const auto add = [&](const Bend& bend) {
            axis.InsertKrivina(nullptr,
                               std::make_unique<c_RuMnKrivLokPreh>(&axis, bend.apex, bend.radius,
                                                                   bend.transition, bend.transition),
                               true, true);
        };
        const auto layAgain = [&](const auto& bends) {
            while (!axis.IsEmpty()) axis.RemoveKrivinaAt(0);
            std::ranges::for_each(bends, add);
        };
        // Follows the land in the first direction either way: reversed, it reads at the end less
        // stac and takes the right side with its sign changed, which is the former left.
        const auto fallsAlong = [&](bool isReversed) {
            std::vector<double> falls;
            for (double stac = 5.5; stac < axis.GetEndStac(); stac += 10) {
                const auto [left, right] = FallsAt(site.Road(), isReversed ? axis.GetEndStac() - stac : stac);
                falls.push_back(isReversed ? -right : left);
            }
            return falls;
        };
        layAgain(course);
        c_RuRdPrecniSklonKrivina first;
        first.slopeAfter = ofFirstStraight;
        site.Road().SetPrecniSklonKrivine(&site.Curve(0), first);
        const std::vector<double> before = fallsAlong(false);
        const auto expectAsBefore = [&](bool isReversed) {
            const std::vector<double> now = fallsAlong(isReversed);
            ASSERT_EQ(now.size(), before.size());
            for (std::size_t i = 0; i < now.size(); ++i) EXPECT_NEAR(now[i], before[i], 1e-6) << 10 * i + 5.5;
        };
        // Makes sure that the set fall is in force; otherwise the comparisons below could pass on
        // a road with default falls.
        EXPECT_EQ(before.front(), ofFirstStraight);

        layAgain(course | std::views::reverse);
        expectAsBefore(true);
        // One removal and one insertion for each apex; the setting of the fall came earlier and
        // stays.
        for (std::size_t step = 0; step < 2 * course.size(); ++step)
            ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo());
        expectAsBefore(false);
        layAgain(course | std::views::reverse);
        const double end = axis.GetEndStac();
        // Lengthens the reversed road beyond its old start. The new 300 m must take -2.5 for both
        // values under test, and not the fall typed for the old first straight.
        add({{-300, 0}});
        EXPECT_EQ(FallsAt(site.Road(), end + 200).left, -2.5) << "as on the rest of the road";
        axis.RemoveKrivinaAt(axis.GetCount() - 1);
        layAgain(course);
        expectAsBefore(false);
    };
    for (const auto& [what, course] : courses)
        for (const double ofFirstStraight : {2.5, -2.5}) {
            SCOPED_TRACE(testing::Message() << what << ", " << ofFirstStraight << " %");
            expectTheSame(course, ofFirstStraight);
        }
}
