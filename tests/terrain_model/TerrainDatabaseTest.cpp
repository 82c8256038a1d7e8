/*
 * Exercises the terrain database on small surfaces built anew in each test: points are measured
 * into groups, strings are laid through them, and both are then moved, taken over, removed or
 * rolled back. Groups, strings and reference lists share points by id, and a point stays as long
 * as one of them lists it. A point measured at a taken place is recognised as the one there,
 * refused, or takes over a record that is merely kept for others. Many checks compare ids rather
 * than coordinates, because sharing is what has to survive a change.
 */
#include "terrain/model/AddedByJob.h"
#include "terrain/model/PointsOnCurve.h"
#include "terrain/model/TerrainDatabase.h"

#include <gtest/gtest.h>
#include <algorithm>
#include <map>
#include <random>
#include <set>

namespace {

// A database with one surface that has a group for survey points and one for break lines.
struct Terrain {
    // The members are initialised in this order: the surface needs the database, and both groups
    // need the surface.
    c_RuTrDatabase database;
    c_RuTrPovrsina& surface = NewSurface("Osnova");
    c_RuTrSkupTockId survey = surface.EnsureSkupTock(SkupTockType::FromFiles)->id;
    c_RuTrSkupNizovId lines = surface.EnsureSkupNizov(SkupNizovType::Constraints)->id;

    c_RuTrPovrsina& NewSurface(std::string_view name) {
        return *database.FindPovrsina(database.AddPovrsina(std::make_unique<c_RuTrPovrsina>(name)));
    }
    c_RuTrTockaId Measure(double x, double y, double z) {
        return database.AddTocka(survey, c_RuTrTocka({x, y, z}, true));
    }
    // The results of the single additions are dropped, so a refused vertex shows only in the
    // string's vertex count. An empty array gives a string without vertices.
    c_RuTrNizId Line(const AcGePoint3dArray& vertices) {
        const c_RuTrNizId niz = database.AddNiz(lines, c_RuTrNiz());
        for (const AcGePoint3d& vertex : vertices) database.AddTockaToNiz(niz, c_RuTrTocka(vertex, true));
        return niz;
    }
    bool Has(const c_RuTrTockaId& id) const { return database.FindTocka(id) != nullptr; }
};

}  // namespace

// At one place, a height 0.4 mm off gives back the first point's id, while 2 mm off is a
// contradiction and yields an empty id. The refusal uses up no number, since the next point
// accepted gets 2.
TEST(TerrainDatabase, KeepsOnePointAtAPlace) {
    Terrain terrain;
    const c_RuTrTockaId first = terrain.Measure(5, 5, 100);
    EXPECT_EQ(first, c_RuTrTockaId(1));
    EXPECT_EQ(terrain.Measure(5, 5, 100.0004), first);
    EXPECT_FALSE(terrain.Measure(5, 5, 100.002));
    EXPECT_EQ(terrain.Measure(5, 6, 100.002), c_RuTrTockaId(2));
}

// A drawing has its coordinates to the last digit, the survey's text file to the millimetre.
TEST(TerrainDatabase, TakesAPlaceThatWasRoundedForTheSame) {
    for (const double rounding : {1e-9, -0.0003, 0.0005}) {
        Terrain terrain;
        c_RuTrDatabase& database = terrain.database;
        // Shifts x and y in opposite directions by the rounding, so both coordinates miss the
        // measured place by up to half a millimetre.
        const auto beside = [&](double x, double z) {
            return AcGePoint3d(x + rounding, 7.993 - rounding, z);
        };
        const c_RuTrTockaId first = terrain.Measure(462310.123, 7.993, 102);
        const c_RuTrTockaId second = terrain.Measure(462320.12, 7.993, 102);
        const c_RuTrNizId kerb = terrain.Line({beside(462310.123, 102.0004), beside(462320.12, 102)});
        EXPECT_EQ(database.FindNiz(kerb)->GetTockaIds(), (c_RuTrTockaIdArray{first, second})) << rounding;
        // The place counts as the same, but 103 contradicts the measured 102, so the group refuses
        // the point. The wall below shows that a string may still hold both heights there.
        EXPECT_FALSE(database.AddTocka(terrain.survey, c_RuTrTocka(beside(462310.123, 103), true)));
        const c_RuTrNizId wall = terrain.Line({{462310.123, 7.993, 102}, beside(462310.123, 103)});
        EXPECT_EQ(database.FindNiz(wall)->GetTockaIds().size(), 2u) << "its top stands beside its foot";
        database.RemoveNiz(wall);

        // The kerb still lists both points, so emptying the group doesn't delete them. They are no
        // longer measured, though, which is why the next height, 103, is accepted under the old id
        // where it was refused above.
        database.RemoveSkupTockTocke(terrain.survey);
        EXPECT_EQ(database.AddTocka(terrain.survey, c_RuTrTocka(beside(462310.123, 103), true)), first);
        EXPECT_EQ(database.FindTocka(first)->point.z, 103);
        EXPECT_NE(terrain.Measure(462310.125, 7.993, 103), first) << "2 mm are no rounding";
    }
}

// The survey's text file has centimetres, the drawing the lines through its points in millimetres.
TEST(TerrainDatabase, TakesALinesVertexForTheMeasuredPointThatWasRounded) {
    // Both orders of import must end alike: a vertex that comes later takes the measured point,
    // and a point measured later takes the place of the vertex that is already in the line.
    for (const bool isLineFirst : {false, true}) {
        SCOPED_TRACE(isLineFirst);
        Terrain terrain;
        c_RuTrDatabase& database = terrain.database;
        // The first vertex is 4 mm and 3 mm off the measured (10, 50), thus 5 mm away, and 3 mm
        // off in height. The measured coordinates win, whichever of the two came first.
        const AcGePoint3dArray kerb{{10.004, 49.997, 102.003}, {20.002, 49.996, 102}};
        c_RuTrNizId line = isLineFirst ? terrain.Line(kerb) : c_RuTrNizId();
        const c_RuTrTockaIdArray measured{terrain.Measure(10, 50, 102), terrain.Measure(20, 50, 102)};
        if (!isLineFirst) line = terrain.Line(kerb);
        EXPECT_EQ(database.FindNiz(line)->GetTockaIds(), measured);
        EXPECT_EQ(database.FindTocka(measured[0])->point, AcGePoint3d(10, 50, 102));

        // Tolerance for rounding applies between a line and a measured point, not between two
        // measured ones: 3 mm apart, the new one must not get the id of its neighbour.
        EXPECT_EQ(std::ranges::count(measured, terrain.Measure(20.003, 50, 102)), 0)
            << "points beside each other stay";
        // The foot is 4 mm from the measured point at the same height and is taken for it. The top
        // is 2 m higher and the last vertex 2 cm aside, so both need points of their own.
        const c_RuTrNizId wall = terrain.Line({{10.004, 50, 102}, {10.004, 50, 104}, {10.02, 50, 102}});
        const c_RuTrTockaIdArray vertices = database.FindNiz(wall)->GetTockaIds();
        ASSERT_EQ(vertices.size(), 3u);
        EXPECT_EQ(vertices[0], measured[0]);
        EXPECT_EQ(std::ranges::count(measured, vertices[1]), 0) << "its top";
        EXPECT_EQ(std::ranges::count(measured, vertices[2]), 0) << "2 cm aside";
    }
}

TEST(TerrainDatabase, KeepsSurveyPointsWhenABreakLineThroughThemGoes) {
    Terrain terrain;
    const c_RuTrTockaId a = terrain.Measure(0, 0, 1), b = terrain.Measure(10, 0, 2);
    // The closed line lists its first point again at the end, which makes four vertices of three
    // points. Two of these are the survey's and the third comes with the line.
    const c_RuTrNizId first = terrain.Line({{0, 0, 1}, {5, 5, 3}, {10, 0, 2}, {0, 0, 1}});
    const c_RuTrNizId second = terrain.Line({{5, 5, 3}, {9, 9, 4}});
    const c_RuTrTockaIdArray vertices = terrain.database.FindNiz(first)->GetTockaIds();
    ASSERT_EQ(vertices.size(), 4u);
    EXPECT_EQ(vertices.front(), a);

    EXPECT_TRUE(terrain.database.RemoveNiz(first));
    // The vertex at (5, 5) outlives the first line because the second one lists it too; it goes
    // with the second. The measured points stay throughout, since their group lists them.
    EXPECT_TRUE(terrain.Has(a) && terrain.Has(b) && terrain.Has(vertices[1]));
    EXPECT_TRUE(terrain.database.RemoveNiz(second));
    EXPECT_TRUE(terrain.Has(a) && terrain.Has(b));
    EXPECT_FALSE(terrain.Has(vertices[1]));
    EXPECT_EQ(terrain.surface.FindSkupNizovByType(SkupNizovType::Constraints)->GetNizCount(), 0);
}

// The first string and the first point group have the same number; only one of them lists the point.
TEST(TerrainDatabase, FindsOutWhatAPointBelongsTo) {
    Terrain terrain;
    c_RuTrPovrsina& other = terrain.NewSurface("Druga");
    const c_RuTrNizId line =
        terrain.database.AddNiz(other.EnsureSkupNizov(SkupNizovType::Constraints)->id, c_RuTrNiz());
    const c_RuTrTockaId vertex = terrain.database.AddTockaToNiz(line, c_RuTrTocka({1, 1, 1}, true));
    // The test depends on this equality: a search by number alone, without regard to whether it is
    // a string's or a group's, would name the survey group as the owner of the vertex.
    ASSERT_EQ(line.value, terrain.survey.value);
    EXPECT_EQ(terrain.database.FindSkupTockOf(vertex), nullptr);

    terrain.Measure(5, 5, 1);
    terrain.surface.BuildTriangulation();
    other.BuildTriangulation();
    // Moving the vertex makes only that surface's triangulation outdated whose string lists it.
    // Rebuilding the other surface on every change would be wasted work, so the first one must
    // stay valid.
    EXPECT_TRUE(terrain.database.SetTockaPoint(vertex, {2, 2, 1}));
    EXPECT_TRUE(terrain.surface.IsValid());
    EXPECT_FALSE(other.IsValid());

    other.BuildTriangulation();
    // Removing a point also takes it out of the string that lists it and out of the search by
    // place, so neither is left with an id that leads nowhere.
    EXPECT_TRUE(terrain.database.RemoveTocka(vertex));
    EXPECT_TRUE(terrain.surface.IsValid());
    EXPECT_FALSE(other.IsValid());
    EXPECT_EQ(terrain.database.FindNiz(line)->GetTockaCount(), 0);
    c_RuTrTockaId there;
    EXPECT_FALSE(other.FindTockaAtXY(2, 2, there));
}

TEST(TerrainDatabase, LetsASurfaceTakeOverRecordsWhereItHasMeasuredNothing) {
    Terrain terrain;
    const c_RuTrTockaId free = terrain.Measure(0, 0, 1), taken = terrain.Measure(10, 0, 2);
    const c_RuTrNizId apart = terrain.Line({{0, 10, 3}, {10, 10, 4}});
    terrain.database.SetNizConstraint(apart, true);
    const c_RuTrNizId touching = terrain.Line({{5, 20, 3}, {10, 0, 2}});
    c_RuTrPovrsina& other = terrain.NewSurface("Druga");
    // This height of 7 at (10, 0) is what later bars the point and the string that have 2 at the
    // same place.
    other.AddManualTocka({10, 0, 7}, "", "");
    const c_RuTrSkupTockId points = other.EnsureSkupTock(SkupTockType::FromFiles)->id;
    const c_RuTrSkupNizovId lines = other.EnsureSkupNizov(SkupNizovType::Constraints)->id;

    // Four refusals: the target group belongs to the first surface, the place is already measured
    // with another height, then the same two reasons for strings. A string is refused as a whole
    // if a single vertex collides.
    EXPECT_FALSE(other.AddTockaToSkupTock(free, terrain.survey));
    EXPECT_FALSE(other.AddTockaToSkupTock(taken, points));
    EXPECT_FALSE(other.AddNizToSkupNizov(apart, terrain.lines));
    EXPECT_FALSE(other.AddNizToSkupNizov(touching, lines));
    double z = 0;
    // One point alone gives no height at (5, 0). With the free point taken over there are two, and
    // halfway between 1 at x = 0 and 7 at x = 10 the height is 4.
    EXPECT_FALSE(other.GetZ(5, 0, z));
    EXPECT_TRUE(other.AddTockaToSkupTock(free, points));
    EXPECT_TRUE(other.GetZ(5, 0, z));
    EXPECT_NEAR(z, 4, 1e-9);
    EXPECT_TRUE(other.AddNizToSkupNizov(apart, lines));
    // (0, 5) lies halfway between the point taken over at (0, 0) with height 1 and the string's
    // vertex at (0, 10) with height 3, hence 2.
    EXPECT_TRUE(other.GetZ(0, 5, z));
    EXPECT_NEAR(z, 2, 1e-9);
}

TEST(TerrainDatabase, LetsMeasuredPointsWinOverCalculatedOnes) {
    Terrain terrain;
    c_RuTrPovrsina& surface = terrain.surface;
    const c_RuTrTockaId other = terrain.Measure(5, 5, 1);
    surface.BuildTriangulation();
    const c_RuTrTockaId sampled = surface.AddTriangulationTocka({1, 1, 10});
    // Calculated points at one place share one record across their groups, and the later height
    // replaces the earlier one.
    EXPECT_EQ(surface.AddIntersectionTocka({1, 1, 11}), sampled);
    EXPECT_EQ(terrain.database.FindTocka(sampled)->point.z, 11);
    EXPECT_TRUE(surface.IsValid()) << "calculated heights don't shape the surface";

    // A measured point removes the calculated one at its place instead of reusing its id. Unlike a
    // calculated height it shapes the surface, so the triangulation becomes invalid.
    const c_RuTrTockaId measured = surface.AddImportedTocka({1, 1, 12}, "T1", "rob");
    EXPECT_FALSE(terrain.Has(sampled));
    EXPECT_FALSE(surface.IsValid());
    // A calculated height gets the id of the measured point, whereas a manual point at that place
    // changes its height and name under the same id.
    EXPECT_EQ(surface.AddTriangulationTocka({1, 1, 13}), measured);
    EXPECT_EQ(surface.AddManualTocka({1, 1, 14}, "T2", ""), measured);
    EXPECT_EQ(terrain.database.FindTocka(measured)->point.z, 14);
    EXPECT_EQ(terrain.database.FindTocka(measured)->name, "T2");

    c_RuTrTockaIdArray included;
    surface.AddTriangulationTocka({2, 2, 2});
    // The calculated point at (2, 2) must be missing from this list, which holds only points that
    // shape the surface.
    surface.GetTockaIdsOfIncludedGroups(included);
    EXPECT_EQ(included, (c_RuTrTockaIdArray{other, measured}));
}

TEST(TerrainDatabase, MakesRoomForWhateverIsMeasured) {
    Terrain terrain;
    c_RuTrPovrsina& surface = terrain.surface;
    // The first round measures the very height that was calculated, 10, and the second one differs
    // from it. In both cases the calculated point has to give way, for a group's point as well as
    // for a string's vertex.
    for (const double height : {10, 12}) {
        const c_RuTrTockaId atPoint = surface.AddTriangulationTocka({height, 1, 10});
        const c_RuTrTockaId atVertex = surface.AddIntersectionTocka({height, 2, 10});
        const c_RuTrTockaId point = terrain.Measure(height, 1, height);
        const c_RuTrNizId line = terrain.Line({{height, 2, height}, {height, 3, 5}});
        EXPECT_FALSE(terrain.Has(atPoint) || terrain.Has(atVertex));
        EXPECT_TRUE(terrain.database.FindSkupTock(terrain.survey)->HasTocka(point));
        ASSERT_EQ(terrain.database.FindNiz(line)->GetTockaCount(), 2);
        // Sampling again leaves what was measured alone.
        EXPECT_EQ(surface.AddTriangulationTocka({height, 1, 99}), point);
        EXPECT_EQ(terrain.database.FindTocka(point)->point.z, height);
    }
}

TEST(TerrainDatabase, SeparatesCoordinatesThatRepeatAlongAString) {
    Terrain terrain;
    const c_RuTrNizId line = terrain.Line({{0, 0, 5}, {0, 10, 5}, {0, 0, 5}});
    // With separation on, a coordinate that equals the one before it is raised by 0.000001. The
    // second vertex repeats x = 0 and z = 5 and gets both raised; its y differs and stays. The
    // third is compared with the raised values, so it needs no change.
    const AcGePoint3dArray apart{{0, 0, 5}, {0.000001, 10, 5.000001}, {0, 0, 5}};
    EXPECT_EQ(terrain.database.GetNizPolyline3d(line, false, true).points(), apart);
    EXPECT_EQ(terrain.database.GetNizPolyline2d(line, false, true).points(),
              (AcGePoint2dArray{{0, 0}, {0.000001, 10}, {0, 0}}));
    // The other flag leaves out the closing vertex that repeats the first one, so three vertices
    // become two.
    EXPECT_EQ(terrain.database.GetNizPolyline3d(line, true, false).points(),
              (AcGePoint3dArray{{0, 0, 5}, {0, 10, 5}}));
    EXPECT_EQ(terrain.database.GetNizPolyline2d(line, true, false).points(),
              (AcGePoint2dArray{{0, 0}, {0, 10}}));
    EXPECT_TRUE(terrain.database.GetNizPolyline2d(c_RuTrNizId(9), false, true).points().empty());
}

// A surveyor's file gives the kerb its points, a drawing the line through them, and a river lists one for its
// bank. The file is deleted and read again, corrected.
TEST(TerrainDatabase, KeepsWhatIsStillUsedUntilItIsMeasuredAgain) {
    Terrain terrain;
    c_RuTrDatabase& database = terrain.database;
    const c_RuTrTockaId kerb = terrain.Measure(10, 50, 102), bank = terrain.Measure(90, 50, 102);
    const c_RuTrTockaId unused = terrain.Measure(50, 90, 100);
    const c_RuTrNizId line = terrain.Line({{10, 50, 102}, {50, 50, 102}});
    const c_RuTrTockaId ofLine = database.FindNiz(line)->GetTockaIds()[1];
    c_RuTrRefListaTock river;
    river.Insert(bank, -1, true);

    // Emptying the group deletes just the point that nothing else lists. The kerb is held by the
    // line and the bank by the river's list, so both keep their ids for the new measurement.
    EXPECT_TRUE(database.RemoveSkupTockTocke(terrain.survey));
    EXPECT_FALSE(terrain.Has(unused));
    EXPECT_EQ(database.FindNiz(line)->GetTockaIds(), (c_RuTrTockaIdArray{kerb, ofLine}));
    EXPECT_TRUE(river.Contains(bank));
    double z = 0;
    EXPECT_FALSE(terrain.surface.GetZ(90, 50, z)) << "what only a river uses shapes no ground";

    const auto measure = [&](double x, double height) {
        return database.AddTocka(terrain.survey, c_RuTrTocka({x, 50, height}, true, "K1", "kerb"));
    };
    EXPECT_EQ(measure(10, 103), kerb);
    EXPECT_EQ(measure(90, 103), bank);
    // This point came with the line and was not merely left over from the deleted file, so its
    // height of 102 still counts and 103 is refused.
    EXPECT_FALSE(measure(50, 103)) << "the line's own point says otherwise";
    for (const c_RuTrTockaId& id : {kerb, bank}) {
        EXPECT_EQ(database.FindTocka(id)->point.z, 103);
        EXPECT_EQ(database.FindTocka(id)->opis, "kerb");
        EXPECT_TRUE(database.FindSkupTock(terrain.survey)->HasTocka(id));
    }
    EXPECT_FALSE(measure(10, 104)) << "now it is measured";

    // The line and the group go with the surface, and the kerb with them. The bank now hangs on
    // the river's list alone; once that is emptied, the final sweep finds exactly this one point
    // to delete.
    EXPECT_TRUE(database.RemovePovrsina(terrain.surface.GetId()));
    EXPECT_FALSE(terrain.Has(kerb));
    EXPECT_TRUE(river.Contains(bank) && database.IsOwn(bank));
    river.RemoveAll();
    EXPECT_EQ(database.RemoveUnlistedTocke(), 1);
}

TEST(TerrainDatabase, IsAsBeforeWhenAnImportIsStopped) {
    Terrain terrain;
    c_RuTrDatabase& database = terrain.database;
    const c_RuTrTockaId kept = terrain.Measure(10, 50, 102), own = terrain.Measure(90, 50, 102);
    const c_RuTrNizId line = terrain.Line({{10, 50, 102}, {50, 50, 102}});
    database.SetNizConstraint(line, true);
    c_RuTrRefListaTock river;
    river.Insert(own, -1, true);
    database.RemoveSkupTockTocke(terrain.survey);
    const c_RuTrTockaId nameless = terrain.surface.AddManualTocka({30, 30, 100}, "", "");
    try {
        // This object covers the try block, so the exception destroys it before the checks below
        // run. They expect its scope to leave no trace in the survey group, the strings or the
        // points that were there before.
        const AddedByJob added(database, terrain.survey, terrain.lines);
        // The three points cover different things to undo: a kept point measured anew with another
        // height, a manual point that may receive a name, and a point at a free place.
        for (const AcGePoint3d& p : {AcGePoint3d{90, 50, 103}, {30, 30, 100}, {0, 0, 100}})
            ASSERT_TRUE(database.AddTocka(terrain.survey, c_RuTrTocka(p, true, "K1")));
        terrain.Line({{10, 50, 103}, {90, 50, 103}});
        database.SetNizConstraint(line, false);
        throw JobStopped();
    } catch (const JobStopped&) {
    }
    EXPECT_EQ(database.FindSkupTock(terrain.survey)->GetTockaCount(), 0);
    EXPECT_EQ(terrain.surface.GetTockaCount(), 1);
    EXPECT_EQ(database.FindTocka(nameless)->name, "");
    EXPECT_EQ(database.FindNiz(line)->GetTockaIds()[0], kept);
    EXPECT_TRUE(database.FindNiz(line)->constraint);
    EXPECT_TRUE(database.IsOwn(own));
    for (const c_RuTrTockaId& id : {kept, own}) {
        EXPECT_EQ(database.FindTocka(id)->point.z, 102);
        const AcGePoint3d corrected(database.FindTocka(id)->point.x, 50, 104);
        // Accepting 104 over 102 under the old id proves that the kept state was restored too. If
        // the points still counted as measured, the new height would be refused.
        EXPECT_EQ(database.AddTocka(terrain.survey, c_RuTrTocka(corrected, true)), id) << "still only kept";
    }
}

// Adds, moves and removes points at random, with groups, strings and a design object that share them, beside
// a plain account of what each must list. A point is there as long as one of them lists it.
TEST(TerrainDatabase, StaysInStepThroughAnyChanges) {
    Terrain terrain;
    c_RuTrDatabase& database = terrain.database;
    std::map<int, c_RuTrTockaIdArray> strings, groups;
    c_RuTrRefListaTock road;
    // Indexing the map is enough to enter an empty list under the new string's number.
    for (int i = 0; i < 5; ++i) strings[terrain.Line({}).value];
    for (const auto type : {SkupTockType::FromFiles, SkupTockType::FromEntities, SkupTockType::Imported})
        groups[terrain.surface.EnsureSkupTock(type)->id.value];
    // The map is sorted by number, so its last key is the group made last, the one for imported
    // points.
    const int imported = groups.rbegin()->first;

    // The fixed seed repeats the same sequence in every run, so the step printed by a failed check
    // can be reached again.
    std::mt19937 random(7);
    const auto below = [&](int count) { return static_cast<int>(random() % count); };
    const auto forget = [&](c_RuTrTockaId id) {
        for (auto* lists : {&strings, &groups})
            for (auto& [list, ids] : *lists) std::erase(ids, id);
    };
    for (int step = 0; step < 8000; ++step) {
        // Only 144 places at one height are in use, so points keep meeting and being shared.
        const AcGePoint3d place{double(below(12)), double(below(12)), 1};
        const int string = 1 + below(5), group = 1 + below(3);
        // The range of ids grows with the steps, up to 1999, and often names a point that is gone
        // or not yet there. The database has to cope with such calls.
        const c_RuTrTockaId any(1 + below(std::max(1, step / 4)));
        switch (below(8)) {
            case 0:
            case 1: {
                const auto id = database.AddTocka(c_RuTrSkupTockId(group), c_RuTrTocka(place, true));
                // Adding at a taken place can return a point that the group already lists, and a
                // group lists a point once. Strings may repeat one, so there each accepted vertex
                // is appended.
                if (std::ranges::count(groups[group], id) == 0) groups[group].push_back(id);
                break;
            }
            case 2:
                if (const auto id = database.AddTockaToNiz(c_RuTrNizId(string), c_RuTrTocka(place, true)))
                    strings[string].push_back(id);
                break;
            case 3:
                // The account takes a moved point out of the imported group only; other groups and
                // strings keep theirs. Points listed by the road are left out of this step.
                if (road.Contains(any) || !database.MoveTockaToNiz(any, c_RuTrNizId(string))) break;
                groups[imported].RemoveId(any);
                strings[string].push_back(any);
                break;
            case 4:
                if (database.RemoveTocka(any)) forget(any);
                break;
            case 5:
                // Emptying a list happens in one of ten such draws, so that lists can grow long in
                // between.
                if (below(10) > 0) break;
                database.RemoveNizTocke(c_RuTrNizId(string));
                strings[string].clear();
                break;
            case 6:
                if (below(10) > 0) break;
                database.RemoveSkupTockTocke(c_RuTrSkupTockId(group));
                groups[group].clear();
                break;
            case 7:
                // Switches the road's use of the point: a listed one is released, another is
                // listed if it exists. The sweep then deletes a released point that no group or
                // string lists.
                if (!road.Remove(any) && terrain.Has(any)) road.Insert(any, -1, true);
                database.RemoveUnlistedTocke();
                break;
        }

        std::set<c_RuTrTockaId> inSurface;
        for (const auto& [id, tocke] : groups) {
            ASSERT_EQ(database.FindSkupTock(c_RuTrSkupTockId(id))->GetTockaIds(), tocke) << step;
            inSurface.insert(tocke.begin(), tocke.end());
        }
        for (const auto& [id, tocke] : strings) {
            ASSERT_EQ(database.FindNiz(c_RuTrNizId(id))->GetTockaIds(), tocke) << step;
            inSurface.insert(tocke.begin(), tocke.end());
        }
        // Goes through every number given out so far, including those of deleted points, so both
        // lost points and leftovers show up.
        for (c_RuTrTockaId id(1); id <= database.GetLastTockaId(); ++id.value) {
            const bool isThere = inSurface.contains(id);
            ASSERT_EQ(terrain.Has(id), isThere || road.Contains(id)) << step;
            if (!terrain.Has(id)) continue;
            const AcGePoint3d& point = database.FindTocka(id)->point;
            c_RuTrTockaId there;
            terrain.surface.FindTockaAtXY(point.x, point.y, there);
            // The search by place must find the point exactly when a group or string of the
            // surface lists it. One that only the road uses exists but must not be found there.
            ASSERT_EQ(there == id, isThere) << step;
        }
    }
}

TEST(TerrainDatabase, EmptiesSurfacesWithAllThatBelongsToThem) {
    Terrain terrain;
    const c_RuTrTockaId shared = terrain.Measure(0, 0, 1);
    const c_RuTrNizId line = terrain.Line({{0, 0, 1}, {5, 5, 3}});
    c_RuTrPovrsina& other = terrain.NewSurface("Druga");
    // Two surfaces may each have their own point at the same place and height, so removing the
    // first must not touch this one.
    const c_RuTrTockaId kept = other.AddManualTocka({0, 0, 1}, "", "");
    terrain.database.SetDefaultPovrsina(terrain.surface.GetId());

    EXPECT_TRUE(terrain.database.RemovePovrsina(terrain.surface.GetId()));
    EXPECT_FALSE(terrain.Has(shared));
    EXPECT_EQ(terrain.database.FindNiz(line), nullptr);
    EXPECT_TRUE(terrain.Has(kept));
    EXPECT_EQ(terrain.database.GetDefaultPovrsina(), nullptr) << "the chosen surface is gone";
    // An empty id withdraws the choice, and the remaining surface then serves as the default.
    // While the id of the removed surface is still set, there is none.
    terrain.database.SetDefaultPovrsina({});
    EXPECT_EQ(terrain.database.GetDefaultPovrsina(), &other);
}

TEST(Povrsina, NamesAndColoursSurfaces) {
    c_RuTrDatabase database;
    // Six surfaces come first, and the seventh receives colour 6.
    for (int i = 0; i < 6; ++i) database.AddPovrsina(std::make_unique<c_RuTrPovrsina>());
    c_RuTrPovrsina& surface =
        *database.FindPovrsina(database.AddPovrsina(std::make_unique<c_RuTrPovrsina>("Osnova")));
    surface.InitNewSurfaceSettings();
    EXPECT_EQ(surface.GetSettings().layer, "RUTR_Osnova");
    EXPECT_EQ(surface.GetSettings().colour, 6);
    surface.SetCivilSurface("EG");
    EXPECT_EQ(surface.GetDisplayName(), "Osnova (C3D-EG)");
    surface.SetDatabaseSurface();
    EXPECT_EQ(surface.GetDisplayName(), "Osnova");
}
