/*
 * Checks how a track that is already there is recognised from surveyed rail points and compared
 * with the planned one. The first tests draw whole sections, where the name of a ground point
 * tells a rail or a pole, and read shifts, lifts and heights from them. The SurveyedTracks tests
 * pass in bare rail points with name, running number, station, offset and height, and ask which
 * tracks pass at a station. The running number follows the order of measuring, which matters where
 * a later survey replaces an earlier one.
 */
#include "platform/os/Format.h"
#include "railway/calc/SurveyedTracks.h"
#include "road/sections/Corridor.h"
#include "terrain/application/TerrainApplication.h"
#include "tests/railway/TestTrackSection.h"

namespace {

// Tells two things apart: the type has to be known in any case, or the test fails, while a known
// one without a value gives nullopt. Callers that dereference the result count on a value.
std::optional<double> Measure(const TestTrackSection& section, DataType type) {
    c_RuMnDataVal value;
    EXPECT_TRUE(section.calculation->GetQuantity(type, value));
    return value.HasValue() ? std::optional(value.GetDouble()) : std::nullopt;
}

// Sorted as strings, so the order of drawing doesn't matter to the comparison.
std::vector<std::string> Texts(const TestHost& host) {
    std::vector<std::string> texts;
    for (const AcDbText* text : host.OnLayer<AcDbText>("PROPIS")) texts.push_back(text->textString());
    std::ranges::sort(texts);
    return texts;
}

// The rails at 4 and 5.5 give way to the two ends of the sleeper in the ground line. The expected
// line has no corner at the single rail "GRT7" or at the pole "D" either, but keeps the one at
// "Drog".
TEST(ExistingTrack, PutsItsSleeperIntoTheGroundInPlaceOfItsRails) {
    TestTrackSection section;
    section.ground = {{-60, 99},         {-20, 99.5, "GRT7"}, {-15, 99, "Drog"}, {-6, 100, "D"},
                      {4, 99.9, "GRT1"}, {5.5, 100, "GRT1"},  {60, 99}};
    section.Draw();
    EXPECT_TRUE(RunsThrough(section.Line("ZEMIN"),
                            {{-60, 99}, {-15, 99}, {3.42361, 99.6912}, {6.099, 99.86956}, {60, 99}}));
    const auto blocks = section.OnLayer<AcDbBlockReference>("PrPrObstTir");
    ASSERT_EQ(blocks.size(), 1u);
    EXPECT_TRUE(RunsThrough({blocks[0]->position().plan()}, {{4.75, 99.95}}));
    // The right rail lies 0.1 higher over a gauge of 1.5, and the block stands midway between
    // them, at 4.75 and 99.95.
    EXPECT_NEAR(blocks[0]->rotation(), std::atan(0.1 / 1.5), 1e-9);
    EXPECT_EQ(section.Profile().GetXlinePosition("OS_GRT1"), 4.75);
}

// The old tracks have their centres at -4.3 and 0.25, the new ones at -4 and 0. The shifts are
// thus 0.3 and -0.25, and the lifts 100.5 - 99.7 = 0.8 and 100 - 99.86 = 0.14.
TEST(ExistingTrack, IsMeasuredAgainstTheLowerRailOfTheNearestTrack) {
    TestTrackSection section;
    section.AddNeighbour({{0, 4}, {200, 4}}, 100.5);
    section.ground = {{-60, 99},
                      {-9, 100.6, "D"},
                      {-5.05, 99.7, "GRT2"},
                      {-3.55, 99.72, "GRT2"},
                      {-0.5, 99.81, "GRT1"},
                      {1, 99.86, "GRT1"},
                      {3.2, 100.4, "D"},
                      {60, 99}};
    // With a negative cant the right rail of the new track is the lower one, so the old right rail
    // at 99.86 is measured, though it is the higher one of its pair.
    section.cant = -0.05;
    section.Draw();

    // Shifts, lifts and rail heights of both.
    EXPECT_EQ(Texts(section), (std::vector<std::string>{"0.140", "0.250", "0.300", "0.800", "99.700",
                                                        "99.720", "99.810", "99.860"}));
    EXPECT_NEAR(*Measure(section, DataType::TrackShift), -0.25, 1e-9);
    EXPECT_NEAR(*Measure(section, DataType::ExistingRailHeight), 99.86, 1e-9);
    EXPECT_NEAR(*Measure(section, DataType::TrackLift), 0.14, 1e-9);
    // The pole at 3.2 is taken, as the one at -9 is farther from the axis. Its point at 100.4 lies
    // 0.4 above the track.
    EXPECT_NEAR(*Measure(section, DataType::PoleHeight), 0.4, 1e-9);
    EXPECT_NEAR(*Measure(section, DataType::PoleDistance), 3.2, 1e-9);

    // With the cant the other way, or none, the left rail counts.
    for (const auto& [cant, height] : {std::pair(0.05, 99.81), std::pair(0.0, 99.81)}) {
        section.cant = cant;
        section.Generate();
        EXPECT_NEAR(*Measure(section, DataType::ExistingRailHeight), height, 1e-9);
    }
}

TEST(ExistingTrack, HasNoMeasuresWithoutBothRails) {
    TestTrackSection section;
    // The two points lie a gauge apart, but their names differ, so they don't make a track.
    section.ground = {{-60, 99}, {4, 99.9, "GRT1"}, {5.5, 100, "GRT2"}, {60, 99}};
    section.Draw();
    EXPECT_TRUE(Texts(section).empty());
    // Counts on the five types following each other in the enumeration.
    for (int i = 0; i < 5; ++i) EXPECT_FALSE(Measure(section, DataType::TrackShift + i));
    EXPECT_FALSE(Measure(section, DataType::Track1Station));
}

// Its rails were measured every 20 m, for the terrain or in sections. The new track leaves it in an arc, or
// renews it in its place.
TEST(ExistingTrack, CurvesAsItWasMeasured) {
    // The four combinations share one new axis, which leaves the x axis in an arc. Where the track
    // isn't renewed, the old one goes straight on along the x axis.
    for (const auto& [isRenewed, isOnTerrain] :
         {std::pair(false, true), {false, false}, {true, true}, {true, false}}) {
        SCOPED_TRACE(FormatText("renewed: %d, on the terrain: %d", isRenewed, isOnTerrain));
        TestRailway site;
        site.Ground({-50, -50}, {250, 100}, [](double, double) { return 100; });
        site.Axis({{0, 0}, {120, 0}, {240, 30}}, 400);
        site.GradeLine({{0, 102}, {200, 102}});
        site.Sections(10);
        const auto axisAt = [&](double stac) {
            c_RuMnAlgnPosition position;
            EXPECT_TRUE(site.Railway().GetOsPositionAtStac(stac, position));
            return position;
        };
        for (int stac = 0; stac <= 200; stac += 20)
            for (const double aside : {-0.75, 0.75}) {
                const c_RuMnAlgnPosition axis = axisAt(stac);
                // A renewed track has its rails square to the new axis at the same station, an old
                // one at x = stac on the straight.
                const c_Point2d rail = isRenewed ? Corridor(axis, 1, 1).At(aside) : c_Point2d(stac, aside);
                const c_RuTrTockaId id = GetZeminApp()->AddImportedTocka(GetZeminApp()->EnsureFirstPovrsina(),
                                                                         {rail.x, rail.y, 101.5}, "GRT", {});
                // Points of a section are handed to it one by one. Those on the terrain are left
                // for the section to find by itself below.
                if (!isOnTerrain) site.SectionAt(stac).AddTerrainPoint(id);
            }
        // These stations lie midway between the measured ones, so the rails there have to be
        // worked out from the places before and behind.
        for (int stac = 50; stac <= 110; stac += 20) {
            if (isOnTerrain) site.SectionAt(stac).SetTerrainFromNearPoints(true);
            site.Railway().EnsurePrecni(site.SectionAt(stac), SectionDetail::Whole);
            c_RuMnDataVal shift;
            site.SectionAt(stac).GetDataVal(DataType::TrackShift, shift);
            // The distance to the x axis along the section, which stands square to the new axis
            // and not to the old one. The new track lies to the left of the old one, hence the
            // negative shift.
            const double aside = axisAt(stac).GetPoint().y / std::cos(axisAt(stac).GetAngle());
            EXPECT_NEAR(shift.GetDouble(), isRenewed ? 0 : -aside, 0.01) << stac;
        }
    }
}

TEST(SurveyedTracks, AreToldApartAlsoWhereTheirRailsHaveOneName) {
    // The centre of a pair of rails. The order in the lists below is the order of measuring.
    struct Track {
        double stac, offset, height;
    };
    struct Case {
        const char* name;
        std::vector<Track> measured;
        std::vector<AcGePoint2d> expected;  // of the tracks at 20
    };
    // The first case has to join 0 with 50 and 10 with 60, which gives 0.4 and 12 for one track at
    // 20, and 4.2 and 21 for the other. Where places were added between the old ones, the old
    // place at 20 still counts: in the curve of 5000 m the height stays 10.04, while a line from
    // 10 to 30 would give 10.05.
    for (const Case& one : std::vector<Case>{
             {"at other stations",
              {{0, 0, 10}, {10, 4, 20}, {50, 1, 15}, {60, 5, 25}},
              {{0.4, 12}, {4.2, 21}}},
             {"one ends", {{0, 0, 10}, {0, 4, 10}, {40, 0.2, 10}}, {{0.1, 10}}},
             {"measured again later", {{0, 0, 10}, {40, 0, 10}, {0, 0.08, 11}, {40, 0.08, 11}}, {{0.08, 11}}},
             {"measured closer afterwards, in a vertical curve of 5000 m",
              {{0, 0, 10}, {20, 0, 10.04}, {40, 0, 10.16}, {10, 0, 10.01}, {30, 0, 10.09}},
              {{0, 10.04}}},
             {"measured closer afterwards, in a vertical curve of 1500 m",
              {{0, 0, 10}, {20, 0, 10.133}, {40, 0, 10.533}, {10, 0, 10.033}, {30, 0, 10.3}},
              {{0, 10.133}}},
             {"measured closer afterwards, beside a dip",
              {{0, 0, 10}, {20, 0, 9.95}, {40, 0, 10}, {-10, 0, 10}, {10, 0, 10}, {30, 0, 10}, {50, 0, 10}},
              {{0, 9.95}}},
             {"leads aside", {{-25, -3, 10}, {0, 0, 10}, {25, 3, 10}, {50, 6, 10}}, {{2.4, 10}}},
             {"only before", {{0, 0, 10}, {10, 0, 10}}, {}},
         }) {
        // Both rails get the same name, so that position and order alone can tell the tracks
        // apart.
        std::vector<MeasuredRail> rails;
        for (const Track& track : one.measured)
            for (const double aside : {-0.75, 0.75})
                rails.push_back({"GRT", int(rails.size()), track.stac, {track.offset + aside, track.height}});
        std::vector<AcGePoint2d> centres;
        for (const ExistingTrack& track : SurveyedTracks(rails).FindAt(20, 1))
            centres.push_back(track.Centre());
        EXPECT_TRUE(RunsThrough(centres, one.expected)) << one.name;
    }
}

TEST(SurveyedTracks, FollowEachRailByItsOwnPoints) {
    // The aside is the distance from where the rail would lie on a straight track, 0.75 m to
    // either side.
    struct Point {
        double stac, height, aside = 0;
    };
    struct Case {
        const char* name;
        std::vector<Point> left, right;  // the left rail is measured first
        double stac;
        BySide<AcGePoint2d> expected;
    };
    // In the second case the left rail at 23 is 3 m past its dip, 9.95 + 0.05 * 3 / 20 = 9.9575,
    // and the right one 4 m before its own, 9.95 + 0.05 * 4 / 20 = 9.96. In the bend the rarely
    // measured rail runs straight from 0 to 1.6 and has 0.8 in the middle, where the other one was
    // measured at 0.4. The point of the branching rail must not pull the right rail to 0.375.
    for (const Case& one : std::vector<Case>{
             {"not opposite", {{0, 10}, {20, 10.2}}, {{2, 10.02}, {22, 10.22}}, 10, {{0, 10.1}, {0, 10.1}}},
             {"both sunk, not opposite",
              {{0, 10}, {20, 9.95}, {40, 10}, {60, 10}},
              {{7, 10}, {27, 9.95}, {47, 10}, {67, 10}},
              23,
              {{0, 9.9575}, {0, 9.96}}},
             {"sunk and pushed aside where only one was measured",
              {{0, 10}, {10, 9.96, 0.05}, {20, 10}, {30, 10}, {40, 10}},
              {{0, 10}, {20, 10.01}, {40, 10}},
              10,
              {{0.05, 9.96}, {0, 10.005}}},
             {"one measured rarely, in a bend of 500 m",
              {{0, 10}, {10, 10, 0.1}, {20, 10, 0.4}, {30, 10, 0.9}, {40, 10, 1.6}},
              {{0, 10}, {40, 10, 1.6}},
              20,
              {{0.4, 10}, {0.8, 10}}},
             {"with a point of the rail that branches off, R = 300 m",
              {{0, 10}, {20, 10}, {40, 10}, {60, 10}, {80, 10}},
              {{0, 10}, {20, 10}, {40, 10}, {50, 10, 0.375}, {60, 10}, {80, 10}},
              50,
              {{0, 10}, {0, 10}}},
             {"lifted, and measured again less closely",
              {{0, 9.9}, {10, 9.9}, {20, 9.9}, {30, 9.9}, {40, 9.9}, {0, 10}, {20, 10}, {40, 10}},
              {{0, 10}, {20, 10}, {40, 10}},
              10,
              {{0, 10}, {0, 10}}},
         }) {
        std::vector<MeasuredRail> rails;
        // The whole left rail comes before the right one, so the points of a pair don't follow
        // each other.
        for (const auto& [points, offset] : {std::pair(&one.left, -0.75), {&one.right, 0.75}})
            for (const auto& [stac, height, aside] : *points)
                rails.push_back({"GRT1", int(rails.size()), stac, {offset + aside, height}});
        const std::vector<PassingTrack> found = SurveyedTracks(rails).FindAt(one.stac, 0);
        ASSERT_EQ(found.size(), 1u) << one.name;
        for (const Side side : BothSides) {
            // The expected values leave out the half gauge, which is added here.
            const AcGeVector2d rail(side == Side::Left ? -0.75 : 0.75, 0);
            EXPECT_TRUE(RunsThrough({found[0].railTop[side]}, {one.expected[side] + rail})) << one.name;
        }
    }
}

// Of two tracks that rise by 2 % side by side, measured every 20 m.
TEST(SurveyedTracks, RunOnWhateverNumbersTheirPairsHave) {
    constexpr int Last = 20;
    // In the third case one number stands for places far apart: GRT3 is at 60 on the first track
    // and at 340 on the second, and at 200 both tracks have GRT10. In the last one both tracks
    // share a number over five places, so names can neither join nor part them.
    const std::pair<const char*, std::function<int(int track, int place)>> cases[] = {
        {"the track's", [](int track, int) { return track; }},
        {"the pair's", [](int track, int place) { return 2 * place + track; }},
        {"from 1 again on the way back", [](int track, int place) { return track ? Last - place : place; }},
        {"a day's", [](int, int place) { return place / 5; }}};
    for (const auto& [whose, numberOf] : cases) {
        std::vector<MeasuredRail> rails;
        for (int place = 0; place <= Last; ++place)
            for (const int track : {0, 1})
                for (const double rail : {-0.75, 0.75})
                    rails.push_back({"GRT" + std::to_string(numberOf(track, place)),
                                     int(rails.size()),
                                     20.0 * place,
                                     {3.5 * track + rail, 100 + 0.4 * place}});
        const SurveyedTracks tracks(rails);
        // Stays between the measured places, which lie at multiples of 20, so each position
        // depends on the right places being joined.
        for (double stac = 5; stac < 400; stac += 10) {
            std::vector<AcGePoint2d> centres;
            for (const ExistingTrack& track : tracks.FindAt(stac, 1)) centres.push_back(track.Centre());
            const double height = 100 + 0.02 * stac;
            EXPECT_TRUE(RunsThrough(centres, {{0, height}, {3.5, height}}))
                << whose << " number, at " << stac;
        }
    }
}

// The track was lifted by 5 cm, and measured again at the same places or between them.
TEST(SurveyedTracks, AreWhereTheyWereMeasuredLastAlsoUnderOtherNumbers) {
    // A shift of 0.1 m stands for the same places, one of 7 m for places in between.
    for (const double shift : {0.1, 7.0}) {
        std::vector<MeasuredRail> rails;
        // The second survey has the higher running numbers. Its names are moved by two places, so
        // GRT2 lies at 40 in the first survey and at the beginning in the second.
        for (const int survey : {0, 1})
            for (int place = 0; place <= 8; ++place)
                for (const double rail : {-0.75, 0.75})
                    rails.push_back({"GRT" + std::to_string(place + 2 * survey),
                                     int(rails.size()),
                                     20.0 * place + shift * survey,
                                     {rail, 100 + 0.05 * survey}});
        for (const double stac : {10, 30, 50, 150})
            EXPECT_NEAR(SurveyedTracks(rails).FindAt(stac, 0).at(0).Centre().y, 100.05, 1e-9)
                << stac << ", shift: " << shift;
    }
}

// Track 2 leaves track 1 at 150 by 1:9, or comes in there. Both were measured every 20 m, track 2 also at
// 150, and track 1 there or 7 m farther on.
TEST(SurveyedTracks, PartAndMeetWhereTheyLieOnTheSameRails) {
    // The way of -1 mirrors the site along the stations, so that the branch comes in instead of
    // leaving.
    for (const auto& [way, firstMeasured, shift] :
         {std::tuple(1, 1, 0), {1, 2, 0}, {-1, 1, 0}, {-1, 2, 0}, {1, 1, 7}, {-1, 1, 7}}) {
        std::vector<MeasuredRail> rails;
        // The other track's number is 3 less the first one's, so both orders in the file are
        // tried. Track 1 runs through from -140, or from -133 with the shift, and track 2 begins
        // at 0.
        for (const int track : {firstMeasured, 3 - firstMeasured})
            for (int along = track == 1 ? shift - 140 : 0; along <= 140; along += 20)
                for (const double rail : {-0.75, 0.75})
                    rails.push_back({"GRT" + std::to_string(track),
                                     int(rails.size()),
                                     150.0 + way * along,
                                     {(track == 1 ? 0 : along / 9.0 + 0.01) + rail, 100}});
        const SurveyedTracks tracks(rails);
        // Before the branching place there must be track 1 alone. At 9 the branch is 9 / 9 + 0.01
        // = 1 m away, less than a gauge, and already counts as a track of its own.
        for (const int along : {-30, -10, 9, 18, 27, 45}) {
            std::vector<std::string> found;
            for (const ExistingTrack& track : tracks.FindAt(150 + way * along, 5))
                found.push_back(track.name + FormatText(" %.1lf", track.Centre().x));
            std::vector<std::string> expected = {"GRT1 0.0"};
            if (along > 0) expected.push_back(FormatText("GRT2 %.1lf", along / 9.0 + 0.01));
            EXPECT_EQ(found, expected)
                << way * along << ", first measured: " << firstMeasured << ", shift: " << shift;
        }
    }
}

// Branches by 1:9 and an arc of 300 m from track 1, into which the rails of each place have another number.
TEST(SurveyedTracks, PartAlsoWhereEachPairOfRailsHasANumberOfItsOwn) {
    // An arc from the beginning, then its tangent. They meet at 300 / 9 = 33.3 with the same
    // offset, 33.3² / 600 = 33.3 / 2 / 9 = 1.85, and the same direction.
    const auto branchAt = [](double along) {
        constexpr double Radius = 300, End = Radius / 9;
        return along < End ? along * along / 2 / Radius : (along - End / 2) / 9;
    };
    for (const int way : {1, -1})
        for (const int shift : {0, 7}) {
            std::vector<MeasuredRail> rails;
            // The name is made before the two points are added, so both rails of a place share it
            // and the next place gets another.
            const auto measure = [&](int along, double offset) {
                const std::string name = "GRT" + std::to_string(rails.size() / 2);
                for (const double rail : {-0.75, 0.75})
                    rails.push_back({name, int(rails.size()), 150.0 + way * along, {offset + rail, 100}});
            };
            for (int along = shift - 140; along <= 140; along += 20) measure(along, 0);
            for (int along = 0; along <= 140; along += 20) measure(along, branchAt(along));
            const SurveyedTracks tracks(rails);
            for (const int along : {-30, -10, 25, 35, 50, 70, 110}) {
                const std::vector<PassingTrack> found = tracks.FindAt(150 + way * along, 5);
                ASSERT_EQ(found.size(), along > 0 ? 2u : 1u) << way * along << ", shift: " << shift;
                EXPECT_NEAR(found[0].Centre().x, 0, 1e-9);
                // Between places 20 m apart a straight line leaves the arc by up to 20² / (8 *
                // 300) = 0.17 m, which the tolerance allows for.
                EXPECT_NEAR(found.back().Centre().x, along > 0 ? branchAt(along) : 0, 0.2);
            }
        }
}

// A branch by 1:7.5 and an arc of 190 m falls by 0.5 % beside track 1, on which the axis lies. The file has
// one behind the other, or both in turns.
TEST(SurveyedTracks, AreMeasuredFromTheOneOnTheAxisUntilTheyHaveParted) {
    // The arc goes over into the straight at 190 / 7.5 = 25.3.
    const auto branchAt = [](double along) {
        constexpr double Radius = 190, End = Radius / 7.5;
        return along < End ? along * along / 2 / Radius : (along - End / 2) / 7.5;
    };
    // The order of the points in the file, which is the order of measuring.
    enum class Order { ThroughFirst, BranchFirst, InTurns };
    enum class Names { OfTracks, OfPairs, One };
    struct Place {
        int track, along;
    };
    for (const auto& [throughStep, branchStep, order, names, gauge] :
         {std::tuple(10, 5, Order::ThroughFirst, Names::OfTracks, 1.5),
          {10, 5, Order::BranchFirst, Names::OfTracks, 1.5},
          {10, 5, Order::InTurns, Names::OfTracks, 1.5},
          {10, 20, Order::ThroughFirst, Names::OfTracks, 1.5},
          {10, 5, Order::ThroughFirst, Names::OfPairs, 1.5},
          {10, 5, Order::BranchFirst, Names::OfPairs, 1.5},
          {10, 5, Order::ThroughFirst, Names::One, 1.5},
          {20, 5, Order::BranchFirst, Names::One, 1.5},
          {10, 10, Order::InTurns, Names::One, 1.5},
          {10, 5, Order::ThroughFirst, Names::One, 1.0}}) {
        std::vector<Place> places;
        // The through track is listed first. The branch begins one step behind the branching
        // place, so there is no place of its own at 150.
        for (int along = -100; along <= 100; along += throughStep) places.push_back({1, along});
        for (int along = branchStep; along <= 100; along += branchStep) places.push_back({2, along});
        // Stable sorting keeps the places of a track in their order along it. In turns, the
        // through track comes before the branch where both were measured at the same place.
        if (order == Order::BranchFirst) std::ranges::stable_sort(places, std::greater(), &Place::track);
        if (order == Order::InTurns) std::ranges::stable_sort(places, {}, &Place::along);
        for (const int way : {1, -1}) {
            const std::string description =
                FormatText("every %d and %d m, order %d, names %d, gauge %.1lf, way %d, at ", throughStep,
                           branchStep, int(order), int(names), gauge, way);
            std::vector<MeasuredRail> rails;
            for (const auto& [track, along] : places) {
                // With one name for all, or one for each pair, the names don't tell which track a
                // place belongs to.
                const int number = names == Names::One        ? 0
                                   : names == Names::OfTracks ? track
                                                              : rails.size() / 2;
                const AcGePoint2d centre =
                    track == 1 ? AcGePoint2d(0, 100) : AcGePoint2d(branchAt(along), 100 - 0.005 * along);
                for (const double rail : {-gauge / 2, gauge / 2})
                    rails.push_back({"GRT" + std::to_string(number),
                                     int(rails.size()),
                                     150.0 + way * along,
                                     {centre.x + rail, centre.y}});
            }
            const SurveyedTracks tracks(rails);
            for (double along = -20; along <= 80; along += 2.5) {
                const std::vector<PassingTrack> found = tracks.FindAt(150 + way * along, 5);
                ASSERT_FALSE(found.empty()) << description << along;
                // The first track found has to be the one on the axis, with its level height.
                // Taking the branch would show in the offset and in the fall of 5 mm a metre.
                EXPECT_TRUE(RunsThrough({found[0].Centre()}, {{0, 100}})) << description << along;
                // Up to 0.7 m apart, which is until along² / 380 reaches 0.7 at about 16, one or
                // two tracks are both accepted. From 17.5 on there must be two.
                const bool isParting = along > 0 && branchAt(along) < 0.7;
                EXPECT_TRUE(isParting || found.size() == (along > 0 ? 2 : 1)) << description << along;
            }
        }
    }
}

// Every 10 m, and then every 30 m, but not over a bridge.
TEST(SurveyedTracks, KnowWhereTheyWerentMeasured) {
    std::vector<MeasuredRail> rails;
    // The gap from 40 to 90 is the bridge. The steps of 30 m from 140 on are longer than the
    // former 10 m, but go on regularly.
    for (const int stac : {0, 10, 20, 30, 40, 90, 100, 110, 120, 130, 140, 170, 200, 230, 260, 290, 320})
        for (const double rail : {-0.75, 0.75})
            rails.push_back({"GRT", int(rails.size()), double(stac), {rail, 100}});
    const SurveyedTracks tracks(rails);
    // The track is found in the gap too, and just marked as not measured there. The places at its
    // two ends, 40 and 90, count as measured.
    for (const double stac : {25.0, 40.0, 45.0, 85.0, 90.0, 105.0, 155.0, 185.0, 300.0})
        EXPECT_EQ(tracks.FindAt(stac, 0).at(0).isMeasured, stac <= 40 || stac >= 90) << stac;
}

// Measured every 10 m in a vertical curve of 5000 m, and later only here and there.
TEST(SurveyedTracks, KeepTheirFormerPlacesBetweenLaterOnes) {
    // The later survey has its places from first to last at every step, and finds the track lower
    // by sunk.
    struct Case {
        const char* name;
        int first, step, last;
        double sunk;
    };
    for (const Case& one : std::vector<Case>{{"check points", 5, 60, 305, 0},
                                             {"two check points", 103, 100, 203, 0},
                                             {"sparser survey", 5, 25, 305, 0},
                                             {"check points where it has sunk", 5, 60, 305, 0.05}}) {
        std::vector<MeasuredRail> rails;
        const auto measure = [&](double stac, double sunk) {
            for (const double rail : {-0.75, 0.75})
                rails.push_back({"GRT", int(rails.size()), stac, {rail, stac * stac / 10000 - sunk}});
        };
        // The whole first survey comes before the later one, so the later places have the higher
        // running numbers.
        for (int stac = 0; stac <= 320; stac += 10) measure(stac, 0);
        for (int stac = one.first; stac <= one.last; stac += one.step) measure(stac, one.sunk);
        const SurveyedTracks tracks(rails);
        // A straight line between check points 60 m apart would miss the curve by 60² / (8 * 5000)
        // = 0.09 m, one between the former places by 0.0025 m. The tolerance of 0.004 thus
        // requires the former places, and where the track has sunk they have to go down by 5 cm
        // with the check points.
        for (double stac = one.first; stac <= one.last; stac += 2.5) {
            const std::vector<PassingTrack> found = tracks.FindAt(stac, 0);
            ASSERT_EQ(found.size(), 1) << one.name << ", " << stac;
            EXPECT_NEAR(found[0].Centre().y, stac * stac / 10000 - one.sunk, 0.004)
                << one.name << ", " << stac;
        }
    }
}

// A double track, 4 m apart, was measured on either side of a tunnel, one track after the other.
TEST(SurveyedTracks, GoOnAsTheyRanWhereTheyWerentMeasured) {
    for (const int gap : {60, 100, 120, 140, 180})
        for (const double bend : {0.0, 1.0 / 4000}) {
            // With the bend this is an arc of 4000 m, on which the tracks move far to the right
            // within the gap.
            const auto offset = [&](double stac) { return bend * stac * stac / 2; };
            std::vector<MeasuredRail> rails;
            // Measures both tracks before the tunnel and then both behind it, with a scatter of 4
            // mm to either side from place to place.
            for (const int begin : {0, 120 + gap})
                for (const int track : {0, 4})
                    for (int place = 0; place <= 6; ++place)
                        for (const double rail : {-0.75, 0.75}) {
                            const double stac = begin + 20 * place, scatter = place % 2 ? 0.004 : -0.004;
                            rails.push_back({"GRT",
                                             int(rails.size()),
                                             stac,
                                             {track + offset(stac) + rail + scatter, 100}});
                        }
            const std::vector<PassingTrack> found = SurveyedTracks(rails).FindAt(120 + gap / 2.0, 0);
            ASSERT_EQ(found.size(), 2) << gap << ", " << bend;
            // The tracks cross the gap in a straight line. With a gap of 180 and the bend they go
            // from 1.8 to 11.25, so the middle is at 6.525. The right track ends at 5.8, nearest
            // to where the left one begins again at 11.25, so the distance alone would join the
            // wrong ones.
            const double middle = (offset(120) + offset(120 + gap)) / 2;
            for (const int track : {0, 1}) {
                EXPECT_NEAR(found[track].Centre().x, 4 * track + middle, 0.01) << gap << ", " << bend;
                EXPECT_FALSE(found[track].isMeasured);
            }
        }
}

// A double track, 4.5 m apart, that a bridge interrupts. Places with only one rail lie so that both rails
// would make one of their own, were the track not measured between them.
TEST(SurveyedTracks, KeepTheirSideBehindAGapAlsoWhereRailPointsWereMissed) {
    // Stations and offsets of the missing rail points. The offsets can be compared exactly, as
    // quarters have an exact binary form. On the track at 0 this leaves the right rail alone at
    // 220 and the left one at 235.
    const std::set<std::pair<int, double>> missed = {{220, -0.75}, {235, 0.75}, {40, -3.75}, {50, -5.25}};
    // Station 235 is entered a hair too low, so the two single rails lie just under 15 m apart.
    // Nothing is measured between 120 and 190.
    std::vector<MeasuredRail> rails;
    for (const double track : {0.0, -4.5})
        for (int stac = 0; stac <= 400; stac += 5)
            for (const double rail : {0.75, -0.75})
                if ((stac <= 120 || stac >= 190) && !missed.contains({stac, track + rail}))
                    rails.push_back(
                        {"GRT", int(rails.size()), stac - 1e-9 * (stac == 235), {track + rail, 101}});
    const SurveyedTracks tracks(rails);
    // Goes through the gap as well, where both tracks have to be found at their usual offsets.
    for (int stac = 5; stac < 400; stac += 10) {
        std::vector<AcGePoint2d> centres;
        for (const PassingTrack& track : tracks.FindAt(stac, 0)) centres.push_back(track.Centre());
        EXPECT_TRUE(RunsThrough(centres, {{-4.5, 101}, {0, 101}})) << stac;
    }
}

// Two tracks, 4 m apart, lie farther to the right behind a gap.
TEST(SurveyedTracks, TellWhereAnotherOneMayGoOnBehindAGap) {
    // With 1.6 m aside the right track, which ended at 4, finds the left one at 1.6 and its own at
    // 5.6 behind the gap, 2.4 m and 1.6 m away. That is no longer clear enough, while 1 m still
    // is.
    for (const auto& [aside, mayBeOther] : {std::pair(0.0, false), {1.0, false}, {1.6, true}}) {
        std::vector<MeasuredRail> rails;
        for (const int stac : {0, 10, 20, 30, 130, 140, 150, 160})
            for (const double track : {0, 4})
                for (const double rail : {-0.75, 0.75})
                    rails.push_back({"GRT",
                                     int(rails.size()),
                                     double(stac),
                                     {track + rail + (stac > 100 ? aside : 0), 100}});
        const SurveyedTracks tracks(rails);
        // The stations 15 and 145 lie between close places, where there is no doubt even when the
        // tracks have moved.
        for (const double stac : {15, 80, 145})
            for (const PassingTrack& track : tracks.FindAt(stac, 0))
                EXPECT_EQ(track.mayBeOther, mayBeOther && stac == 80) << aside << ", " << stac;
    }
}

// The axis follows a branch that was measured every 25 m. Its first place, at 100, is also the through
// track's, which was measured closely and leaves to the right.
TEST(SurveyedTracks, AreMeasuredFromABranchOnTheAxisFromItsBeginning) {
    std::vector<MeasuredRail> rails;
    const auto measure = [&](double stac, double offset) {
        for (const double rail : {-0.75, 0.75})
            rails.push_back({"GRT", int(rails.size()), stac, {offset + rail, 100}});
    };
    // The branch is measured first and coarsely. Up to 100 the through track alone has places, so
    // the axis has to pass from one to the other there.
    for (int stac = 100; stac <= 200; stac += 25) measure(stac, 0);
    for (int stac = 0; stac <= 200; stac += 5) measure(stac, stac > 100 ? std::pow(stac - 100, 2) / 1000 : 0);
    const SurveyedTracks tracks(rails);
    // A mix-up shows soon after 100: at 107.5 the through track is 7.5² / 1000 = 0.056 m aside,
    // more than the tolerance.
    for (double stac = 50; stac <= 150; stac += 2.5)
        EXPECT_NEAR(tracks.FindAt(stac, 0).at(0).Centre().x, 0, 0.03) << stac;
}

// Of rails that all have one name, the nearest one is often another track's.
TEST(SurveyedTracks, HaveRailsThatLieAGaugeApart) {
    struct Case {
        const char* name;
        std::vector<AcGePoint2d> rails;  // station and offset, every 20 m
        std::vector<double> centres;
    };
    // In the turnout the rail at 0.75 has its nearest neighbour at 1.47, only 0.72 m away, but
    // belongs to the one at -0.75, a gauge of 1.5 away. In the first case the opposite points at 2
    // are the inner rails of two tracks, 2.3 m apart.
    for (const Case& one : std::vector<Case>{
             {"inner rails opposite each other", {{0, -0.75}, {2, 0.75}, {2, 3.05}, {0, 4.55}}, {0, 3.8}},
             {"turnout", {{0, -0.75}, {0, 0.75}, {0, 1.47}, {0, 2.97}}, {0, 2.22}},
             {"not opposite", {{0, -0.75}, {9, 0.75}}, {0}}}) {
        std::vector<MeasuredRail> rails;
        for (int stac = 0; stac <= 60; stac += 20)
            for (const AcGePoint2d& rail : one.rails)
                rails.push_back({"GRT", int(rails.size()), stac + rail.x, {rail.y, 100}});
        std::vector<double> centres;
        // Rounded to millimetres, so that the centres can be compared for equality.
        for (const ExistingTrack& track : SurveyedTracks(rails).FindAt(30, 0))
            centres.push_back(std::round(track.Centre().x * 1000) / 1000);
        EXPECT_EQ(centres, one.centres) << one.name;
    }
}

// The measured point is on the face towards the track, and the outline goes 0.3 m away from there,
// to -6.3 and 7.3. Both poles are 5 m high, from 98.4 to 103.4 and from 99.7 to 104.7.
TEST(Pole, StandsOnTheGroundOnEitherSideWithItsHookTowardsTheTrack) {
    TestTrackSection section;
    section.ground = {{-60, 93}, {-6, 100, "D"}, {7, 99.5, "D"}, {60, 105}};
    section.Draw();
    EXPECT_TRUE(RunsThrough(section.Line("RUVI_DROG"),
                            {{-6, 98.4}, {-6, 100}, {-6, 103.4}, {-6.3, 103.4}, {-6.3, 98.37}}));
    EXPECT_TRUE(RunsThrough(section.Line("RUVI_DROG_2"),
                            {{7, 99.7}, {7, 99.5}, {7, 104.7}, {7.3, 104.7}, {7.3, 99.73}}));

    const auto hooks = section.OnLayer<AcDbBlockReference>("RUVI_PR_KAVELJ");
    ASSERT_EQ(hooks.size(), 2u);
    // The hooks reach 0.147 m from the face of the pole towards the track, so the one on the right
    // is mirrored. The left pole is expected first, as nothing is sorted here.
    EXPECT_NEAR(hooks[0]->geometricExtents()->max.x, -5.853, 0.001);
    EXPECT_NEAR(hooks[1]->geometricExtents()->min.x, 6.853, 0.001);
    const auto distances = section.OnLayer<AcDbDimension>("PR___Opis_DrogOddaljenost");
    ASSERT_EQ(distances.size(), 2u);
    // Both distances run from the axis to the measured point and are positive on either side.
    EXPECT_NEAR(distances[0]->measurement(), 6, 1e-9);
    EXPECT_NEAR(distances[1]->measurement(), 7, 1e-9);
}

}  // namespace
