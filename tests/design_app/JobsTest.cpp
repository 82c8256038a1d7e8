/*
 * Stops commands and jobs with Esc at ever later moments and checks that the drawing, the
 * workspace, the terrain and the files are as they were. IsStopped puts a callback of the fixture
 * in place of the program's own check for a stop; it counts the looks down and presses Esc at
 * zero. StopAtManyMoments compares the text from All() before the first run with that after each
 * stop, until a run comes to its end. The callback is a plain function, so the counter and the
 * pointer to the fixture are static, and one fixture at a time can use them.
 */
#include "design/objects/DrawingGroups.h"
#include "platform/editor/Jobs.h"
#include "platform/os/Files.h"
#include "platform/os/Format.h"
#include "platform/os/Record.h"
#include "road/drawing/DrawnSections.h"
#include "road/lanes/AdditionalLane.h"
#include "road/reports/QuantityReports.h"
#include "terrain/application/TerrainApplication.h"
#include "tests/TestSite.h"
#include "tests/design_app/DesignProgram.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/SectionsToRedraw.h"
#include "xsection/stations/StationList.h"

#include <random>

namespace {

// Whatever the user stops with Esc, and whenever, all is as before.
class Jobs : public DesignProgram {
protected:
    Jobs() {
        Survey({-60, -60}, {260, 60}, 20, [](double x, double y) { return 100 + x / 50 + y / 10; });
        c_RuRdRoadObject& road = AddRoad("Cesta");
        LayAxis(road.GetOs(), {{0, 0}, {200, 0}});
        LayGradeLine(road.GetNiveleta(), {{0, 103}, {200, 100}});
        road.GetPrProfilDefSeznam().SetInterval(10);
        host.Type("@select workspace #1 #1 #1", "ruvidrawoswithtrup", "ruvidrawvp", "ruvios3d",
                  "RuViDrawProfiliList", "@ok");
        s_jobs = this;
    }
    ~Jobs() override { s_jobs = nullptr; }

    static c_RuRdRoadObject& Road() { return *ToRoadObject(RootFolder().GetObjects().GetTail()); }

    // Each entity that stands in the drawing, what the road and the terrain hold, and the marks for changes.
    std::string All() const {
        std::string all;
        for (const AcDbEntity* entity : host.All()) {
            const auto extents = entity->geometricExtents();
            // The handle is in the line, so an entity that was erased and drawn again alike still
            // counts as a difference.
            all += FormatText("%llu %s %.3lf\n", static_cast<unsigned long long>(entity->handle()),
                              entity->layer(), extents ? extents->min.x + extents->max.y : 0);
        }
        RecordWriter road(RecordWriter::Use::Compared);
        Road().Save(road);
        const c_RuTrPovrsina& ground = *GetZeminApp()->GetDefaultPovrsina();
        // The road's whole record shrinks to a hash, so that everything besides the entities fits
        // on the last line.
        all += FormatText("%zu %zu %d %d %d %d %d %s", std::hash<std::string>()(road.Data()),
                          Road().GetPrecniToRedrawList().size(), ground.GetTockaCount(),
                          host.Database().isModified(), GetCurrentWorkspace()->IsModified(),
                          GetCurrentWorkspace()->HasUnsavedChanges(), GetZeminApp()->IsModified(),
                          GetCurrentWorkspace()->GetPath());
        return all;
    }

    static std::string FirstDifference(const std::string& before, const std::string& now) {
        const auto place = std::ranges::mismatch(before, now);
        const auto lineAt = [](const std::string& all, auto at) {
            // On the first line rfind finds nothing, and npos + 1 wraps to 0; on the last, substr
            // cuts the length off at the end of the text.
            const std::size_t start = all.rfind('\n', at - all.begin()) + 1;
            return all.substr(start, all.find('\n', start) - start);
        };
        return before == now ? "" : lineAt(before, place.in1) + " -> " + lineAt(now, place.in2);
    }

    // Whether the user stopped the job, who pressed Esc when it had looked for that so often.
    bool IsStopped(const std::function<void()>& job, int looks,
                   const std::string& outcome = "All is as it was.") {
        // Counts from zero: 0 presses Esc at the first look, 3 at the fourth. A job that ends
        // before that isn't stopped, and the result is false.
        s_looksLeft = looks;
        SetProgressHost({nullptr, nullptr, IsStoppedNow});
        job();
        SetProgressHost({nullptr, nullptr, IsJobStopped});
        return HasPrinted("Stopped. " + outcome);
    }

    // Runs the job again and again, and stops it ever later, until it comes to its end.
    void StopAtManyMoments(const char* name, const std::function<void()>& job) {
        // A fixed seed gives the same moments on each run.
        std::mt19937 random(1);
        const std::string before = All();
        int stopped = 0;
        // The step is between 1 and looks + 2, so the first moments lie close together and later
        // ones spread: after 0 comes 1 or 2, after 10 something from 11 to 22. A long job thus
        // needs few runs.
        for (int looks = 0; IsStopped(job, looks); looks += 1 + static_cast<int>(random() % (looks + 2))) {
            ++stopped;
            // A failed ASSERT leaves only this function; the test goes on with its next command.
            ASSERT_EQ(FirstDifference(before, All()), "") << name << " after " << looks << " looks";
        }
        // A command that never looks for Esc would end in its first run, and pass without this.
        EXPECT_GT(stopped, 1) << name;
    }

private:
    static bool IsStoppedNow() {
        // The counter goes on below zero, so Esc is pressed once for each job.
        if (s_looksLeft-- == 0) s_jobs->host.PressEscWhileBusy();
        return IsJobStopped();
    }

    static inline Jobs* s_jobs = nullptr;
    static inline int s_looksLeft = 0;
};

}  // namespace

TEST_F(Jobs, LeaveTheDrawingAsItWasWhenTheyAreStopped) {
    for (const char* command : {"ruvidrawos", "ruvidrawoswithtrup", "ruvidrawvp", "ruvios3d"}) {
        // After an edit, which undo can't take back, each calculates the sections first.
        Road().MarkChanged();
        using enum DrawingGroup;  // as if the drawing had followed
        for (const DrawingGroup picture : {Plan, Profile, StakeOut, ResultantSlopes})
            Road().GetDrawnSections().NoteDrawn(picture);
        Road().GetDrawnSections().NoteCurrent();
        StopAtManyMoments(command, [&] { host.Type(command); });
    }
    StopAtManyMoments("sheets", [&] { host.Type("RuViDrawProfiliList", "@ok"); });
    StopAtManyMoments("report", [&] { host.Ask([] { RunJob([] { ListTotalVolumes(Road()); }); }); });

    // What could be undone before still can.
    host.Type("ruvidrawoswithtrup", "line", "0,0", "10,0", "");
    // A stopped command must leave no step of its own, or the undo below would take that back
    // instead of the line.
    EXPECT_TRUE(IsStopped([&] { host.Type("ruvidrawoswithtrup"); }, 3));
    host.Type("undo");
    EXPECT_TRUE(HasPrinted("Undone: line.")) << host.Output();
}

// The sections are calculated without its lanes first, and need the ground for that.
TEST_F(Jobs, LeaveALaneItsEdgeWhenTheTriangulationIsStopped) {
    c_RuMnAlignment& axis = Road().GetOs();
    Road().AddDodatniPas(Side::Left).SetParameters({&axis, 60.0, true}, {3, 20, 30, 20});
    Road().UpdateDodatniPasOsi();
    const c_RuMnDodatnaOsElementPointList edges = Road().GetDodatnaOsElementPoints();
    ASSERT_EQ(edges.size(), 1u);
    // A new point makes the triangulation out of date, so the recalculation has to begin with it
    // and is stopped there.
    SurveyPoint({1, 1, 100});
    host.Ask([&] {
        EXPECT_FALSE(RunJob([&] {
            host.PressEscWhileBusy();
            Road().RecalcPrecniAll();
        }));
    });
    EXPECT_EQ(Road().GetDodatnaOsElementPoints(), edges);
    EXPECT_EQ(Road().GetDodatnaOsCount(), 1);
}

TEST_F(Jobs, KeepAnEditWhoseSectionsTheUserDoesNotWaitForAndMarkThem) {
    const auto oldSections = [&] {
        return std::ranges::count(host.All(), std::string("PR_ZASTARELO"), &AcDbEntity::layer);
    };
    const auto drawn = std::ssize(Road().GetPrecniToRedrawList());
    ASSERT_GT(drawn, 10);
    const auto moveEnd = [&](const char* to) { host.Type("ruviedplan", "200,0", to, "@esc"); };

    // Here the stop comes after the edit itself: the axis keeps its new end, and each drawn
    // section gets an entity on the layer for old ones.
    EXPECT_TRUE(IsStopped([&] { moveEnd("195,0"); }, 5, "The edit holds")) << host.Output();
    EXPECT_NEAR(Road().GetOsEndStac(), 195, 1e-6);
    EXPECT_EQ(oldSections(), drawn);
    // Nobody is kept waiting again until the next edit.
    host.Type("zoom", "e");
    EXPECT_EQ(oldSections(), drawn);
    moveEnd("190,0");
    EXPECT_EQ(oldSections(), 1) << "only the sheet, which lacks a section at the road's new end";
}

TEST_F(Jobs, LeaveFilesAndWhatIsOpenAsTheyWereWhenTheyAreStopped) {
    const std::string workspace = folder / "road.ruw", terrain = folder / "ground.terrain",
                      drawing = folder / "road.dxf";
    host.AnswerFile(workspace);
    host.Type("RuViSaveAs");
    host.AnswerFile(drawing);
    host.Type("saveas");
    SurveyPoint({1, 1, 500});
    Road().MarkChanged();
    host.Type("zoom", "e");  // the pictures follow the ground
    std::string saved;
    ASSERT_EQ(ReadFile(workspace, saved), FileCause::None);
    StopAtManyMoments("save", [&] {
        // This looks at the file before each attempt, so it sees what the stopped one before has
        // left; only the run that ends may replace it.
        std::string now;
        EXPECT_EQ(ReadFile(workspace, now), FileCause::None);
        EXPECT_TRUE(now == saved);
        host.Type("RuViSave");
    });
    StopAtManyMoments("save the drawing", [&] { host.Type("save"); });
    StopAtManyMoments("open", [&] {
        host.AnswerFile(workspace);
        host.Type("RuViOpenWorkspace");
    });
    StopAtManyMoments("open the drawing", [&] {
        host.AnswerFile(drawing);
        host.Type("open");
    });
}

TEST_F(Jobs, LeaveTheTerrainAsItWasWhenTheyAreStopped) {
    std::string points;
    // At y from 200 to 206, beyond the survey's 60, so no point falls on one that is there: i = 10
    // gives 10 203 100.
    for (int i = 0; i < 300; ++i) points += FormatText("%d %d 100\n", i, 200 + i % 7);
    ASSERT_EQ(SaveFile(folder / "points.txt", points), FileCause::None);
    const c_RuTrPovrsinaId ground = GetZeminApp()->GetDefaultPovrsina()->GetId();
    StopAtManyMoments("import", [&] {
        host.Ask([&] { RunJob([&] { GetZeminApp()->ImportPointsFile(ground, folder / "points.txt"); }); });
    });
    SurveyPoint({2, 2, 100});
    // The pictures follow the new point now, or the first run would be compared with a state that
    // was still about to change.
    host.Type("zoom", "e");
    StopAtManyMoments("triangles", [&] {
        host.Ask([&] { RunJob([&] { GetZeminApp()->GetDefaultPovrsina()->DrawTriangles(); }); });
    });
}
