/*
 * Checks the ground line along an axis: which stations it has, and the height it gives between
 * them. A test surveys some ground, lays an axis and sets the options; asking the line for its
 * points or a height then makes it calculate if it is out of date. Points come from sampling the
 * surface, from survey points near the axis, from lines that cross it and from the user. The later
 * tests cover saved records, old formats and points that follow an edited axis.
 */
#include "alignment/ground/TerrainLine.h"

#include "alignment/ground/PointsOnAlignment.h"
#include "model/records/RecordText.h"
#include "tests/TestRoute.h"
#include "tests/TestSite.h"

#include <gtest/gtest.h>

namespace {

// A plane, so a triangulated surface matches it between survey points too, however the triangles
// lie. That allows tolerances of 1e-9.
double Hillside(double x, double y) {
    return 300 + 0.02 * x + 0.1 * y;
}

class TerrainLine : public testing::Test {
protected:
    // None of its points lies near the axes here.
    void SurveyHillside() { Survey({-160, -160}, {500, 500}, 110, Hillside); }

    void ExpectStations(const std::vector<double>& expected) const {
        const std::vector<double>& stations = line.GetPoints()->GetParams();
        ASSERT_EQ(stations.size(), expected.size()) << testing::PrintToString(stations);
        for (std::size_t i = 0; i < stations.size(); ++i) EXPECT_NEAR(stations[i], expected[i], 1e-6);
    }
    // With ground near 200 or 300, -1 can't be mistaken for a height.
    double HeightAt(double stac) const {
        double height = 0;
        return line.GetVisinaAtStac(stac, height) ? height : -1;
    }

    // Has to be declared before the two references, which are bound to parts of it in the order of
    // declaration.
    RouteSite design;
    c_RuMnAlignment& axis = design.Object().GetOs();
    c_RuMnVpZemin& line = design.Object().GetVpZemin();
};

TEST_F(TerrainLine, IsSampledAtMultiplesOfTheStepAndAtTheEnd) {
    SurveyHillside();
    // A straight of 10 m, a quarter circle of radius 50, and 5 m on, where no multiple falls.
    LayAxis(axis, {{0, 0}, {60, 0}, {60, 55}}, 50);
    const double end = 15 + 25 * std::numbers::pi;
    // At 10 it crosses a diagonal between survey points, and goes on uphill.
    ExpectStations({0, 10, 25, 50, 75, end});

    // Station 50 is 40 m into the arc, which begins at 10 around (10, 50).
    const double turned = 40.0 / 50;
    EXPECT_NEAR(HeightAt(50), Hillside(10 + 50 * std::sin(turned), 50 - 50 * std::cos(turned)), 1e-9);
    // Between its points the line is straight and doesn't ask the surface: 60 lies 10 / 25 of the
    // way from 50 to 75.
    EXPECT_NEAR(HeightAt(60), 0.6 * HeightAt(50) + 0.4 * HeightAt(75), 1e-9);
    // Rounding past the end is forgiven, but 2 mm beyond either end there is no height.
    EXPECT_NEAR(HeightAt(axis.GetEndStac() + 1e-9), Hillside(60, 55), 1e-9);
    EXPECT_EQ(HeightAt(-0.002), -1);
    EXPECT_EQ(HeightAt(end + 0.002), -1);
}

// The chords of a transition end a little before it does.
TEST_F(TerrainLine, IsSampledRightBeforeTheEndOfATransition) {
    SurveyHillside();
    LayAxis(axis, {{0, 0}, {200, 0}, {200, 200}}, 80, 50);
    const double arcStart = axis.GetKrivinaAt(1)->GetStacZacetkaLoka();
    // Puts the first multiple of the step 0.01 mm before the transition's end, where the chords
    // may already have run out.
    line.SetSampleStep(arcStart - 1e-5);
    c_Point2d point;
    ASSERT_TRUE(axis.GetPointAtStac(arcStart, point));
    EXPECT_NEAR(HeightAt(arcStart), Hillside(point.x, point.y), 0.001);
}

TEST_F(TerrainLine, TakesNearPointsAndBreakLinesOnce) {
    SurveyHillside();
    LayAxis(axis, {{0, 0}, {80, 60}});
    // Places a point by station and offset from the axis, whose direction is (0.8, 0.6); positive
    // offsets lie to the right.
    const auto survey = [](double stac, double offset, double height) {
        return SurveyPoint({0.8 * stac + 0.6 * offset, 0.6 * stac - 0.8 * offset, height});
    };
    for (const double stac : {-2.5, -1.5, 12.0, 77.0, 101.0}) survey(stac, 0.99, 310);
    survey(30, -1.01, 310);
    GetZeminApp()->AddNizToPovrsina(design.Object().GetDefaultPovrsinaId(), SkupNizovType::Constraints,
                                    {survey(40, -10, 290), survey(40, 30, 294)});
    line.SetUseSampling(false);
    // The point at 30 is 1.01 m aside and left out, those 0.99 m aside count, even a little beyond
    // the ends. The break line crosses at 40, a quarter of its way from 290 to 294, hence 291.
    ExpectStations({-1.5, 12, 40, 77, 101});
    EXPECT_NEAR(HeightAt(40), 291, 1e-6);

    // On the axis itself the surface lies lower than the points beside it, and it breaks between them.
    line.SetUseSampling(true);
    line.SetSampleStep(50);
    for (const double stac : {5.0, 12.0, 20.0, 77.0, 95.0}) {
        double height = 0;
        GetZeminApp()->GetZ(design.Object().GetDefaultPovrsinaId(), 0.8 * stac, 0.6 * stac, height);
        EXPECT_NEAR(HeightAt(stac), height, 0.011) << stac;
    }

    line.SetUseNearPoints(false);
    line.GetPoints();
    // Setting an option to the value it already has must not make the line out of date.
    line.SetUseNearPoints(false);
    EXPECT_TRUE(line.IsUpToDate());
    // Such a step would ask for 1e11 samples on 100 m; the line stays empty instead.
    line.SetSampleStep(1e-9);
    ExpectStations({});
}

// Without near points too, since nothing else says how high the ground is.
TEST_F(TerrainLine, HasTheProfilesOfAnotherAxisWhereTheSurfaceHasNoHeight) {
    LayAxis(axis, {{0, 0}, {100, 0}});
    for (const double x : {20.0, 60.0})
        GetZeminApp()->AddNizToPovrsina(design.Object().GetDefaultPovrsinaId(),
                                        SkupNizovType::FromCrossSections,
                                        {SurveyPoint({x, -10, 300}), SurveyPoint({x, 10, 302})});
    line.SetUseNearPoints(false);
    // Sampling is on, yet 0, 25 and the other multiples are missing, as they found no height. Both
    // profiles cross the axis halfway between 300 and 302.
    ExpectStations({20, 60});
    EXPECT_NEAR(HeightAt(40), 301, 1e-9);
}

TEST_F(TerrainLine, KeepsWhatTheUserAddedAndRemoved) {
    SurveyHillside();
    LayAxis(axis, {{0, 0}, {50, 0}});
    const c_RuTrTockaId house = SurveyPoint({10, 300, 320});
    EXPECT_FALSE(line.RemovePoint(house));
    // A point given twice is added once. It takes part however far it is from the axis, at the
    // station of its foot, 10.
    EXPECT_EQ(line.AddPoints({house, house}), 1);
    ExpectStations({0, 10, 25, 50});
    EXPECT_EQ(HeightAt(10), 320);

    // Removes one point the user added and one that was sampled, at 25. The sampled one has to be
    // remembered as excluded, or the next calculation would bring it back.
    EXPECT_EQ(line.RemovePoints({house, line.GetPoints()->GetIdArray()[2]}), 2);
    ExpectStations({0, 50});
    line.Recalc();
    ExpectStations({0, 50});

    RecordWriter out;
    line.Save(out);
    // Forgetting the exclusions doesn't recalculate by itself, so 25 returns after Invalidate. The
    // house doesn't, since it was no longer among the added points.
    line.ClearExcluded();
    ExpectStations({0, 50});
    line.Invalidate();
    ExpectStations({0, 25, 50});

    RecordReader in(out.Data());
    ASSERT_TRUE(line.Load(in));
    line.Recalc();
    // The record was written before ClearExcluded, so loading it excludes 25 again.
    ExpectStations({0, 50});
    line.SetPoints({house});
    ExpectStations({0, 10, 50});
}

TEST_F(TerrainLine, GivesNoHeightFromAPointThatIsGone) {
    SurveyHillside();
    LayAxis(axis, {{0, 0}, {50, 0}});
    ExpectStations({0, 25, 50});
    GetZeminApp()->GetDatabase().ClearAll();
    EXPECT_EQ(HeightAt(10), -1);
}

TEST_F(TerrainLine, OfAnOldFileGivesItsPointsToTheTerrainThatIsReadAfterIt) {
    LayAxis(axis, {{0, 0}, {50, 0}});
    for (const int version : {22, 23, 29, 48, 51, 53, 58}) {
        SCOPED_TRACE(version);
        RecordWriter out;
        // Writes a list as the given version had it: extra numbers from 53 on, a closing flag from
        // 48 on.
        const auto writeList = [&](const AcGePoint3dArray& points) {
            if (version >= 53) out.Int32(1);
            out.List(points, [&](const AcGePoint3d& point) {
                if (version >= 53) out.Int32(1);
                out.Real(point.x), out.Real(point.y), out.Real(point.z);
                WriteRecordText(out, "T1"), WriteRecordText(out, "");
            });
            if (version >= 48) out.Bool(true);
        };
        if (version >= 23) writeList({{10, 5, 201}});
        // Here x is the station and y the height, unlike the list before, which has places on the
        // ground. The point at 70 lies beyond the 50 m axis and is dropped.
        if (version >= 29) writeList({{30, 203, 0}, {70, 207, 0}});
        writeList({{40, 999, 0}});
        if (version >= 29) out.Bool(false), out.Real(10);
        if (version >= 51) out.UInt8(1);

        line.ClearPoints();
        RecordReader in(out.Data());
        ASSERT_TRUE(line.LoadOld(in, version));
        EXPECT_EQ(in.Remaining(), 0u);
        // Starts the project anew between loading and finishing, so points handed to the terrain
        // during LoadOld would be lost.
        GetZeminApp()->NewProject(false, false);
        line.FinishLoading();

        EXPECT_EQ(line.GetUseSampling(), version == 23);
        EXPECT_EQ(line.GetPoints()->GetCount(), (version >= 23) + (version >= 29));
        // Halfway between 201 at station 10 and 203 at 30. The 999 of the last list must not show
        // up in any version.
        EXPECT_EQ(HeightAt(20), version >= 29 ? 202 : -1);
    }
}

TEST_F(TerrainLine, BankPointsFollowTheirAlignment) {
    LayAxis(axis, {{0, 0}, {100, 0}});
    const c_RuTrTockaIdArray ids{SurveyPoint({10, 60, 0}), SurveyPoint({50, 40, 0}),
                                 SurveyPoint({70, 20, 0})};
    c_RuMnTrTockeOnAlgn written(&axis);
    for (const c_RuTrTockaId& id : ids) written.AddTocka(id, 0, true);
    written.CalcStacs();
    EXPECT_EQ(written.GetIdArray(), ids);

    RecordWriter out;
    written.Save(out);
    RecordReader in(out.Data());
    // Made without an alignment: it has to find the axis again from the record, or CalcStacs
    // couldn't follow the edit below.
    c_RuMnTrTockeOnAlgn bank(nullptr);
    ASSERT_TRUE(bank.Load(in));
    EditCurve(axis, 1, [](auto& end) { end.SetTeme({0, 100}, false); });
    bank.CalcStacs();
    // The axis now runs north, so the stations are the y values 20, 40 and 60, and the order turns
    // round.
    EXPECT_EQ(bank.GetIdArray(), (c_RuTrTockaIdArray{ids[2], ids[1], ids[0]}));
    EXPECT_NEAR(bank.GetParams()[0], 20, 1e-9);
}

}  // namespace
