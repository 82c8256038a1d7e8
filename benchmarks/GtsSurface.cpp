#include "benchmarks/Memory.h"
#include "host/commands/LibraryEntry.h"
#include "platform/database/Database.h"
#include "platform/editor/Application.h"
#include "platform/editor/input/InputSource.h"
#include "platform/geometry/CurveOperations.h"
#include "terrain/model/PointsOnCurve.h"
#include "terrain/model/TerrainDatabase.h"

#include <benchmark/benchmark.h>
#include <gts.h>

#include <random>

// A database surface must be triangulated in less than twice the time that GTS alone needs for the points,
// and again (BuildTriangulationAgain) in that of the general library in Triangulation.cpp. The first time, a
// virtual machine takes longer to hand out the 300 bytes that GTS's objects need for each point than we to
// fill them.
namespace {

enum Order { Anyhow, GridInRows };

AcGePoint3dArray Survey(std::int64_t count, std::int64_t order) {
    std::mt19937 random(1);
    std::uniform_real_distribution<double> within(0, 1000);
    const auto side = static_cast<std::int64_t>(std::sqrt(count));
    AcGePoint3dArray points;
    for (std::int64_t i = 0; i < count; ++i)
        points.push_back(order == GridInRows
                             ? AcGePoint3d{500000.0 + i % side, 100000.0 + i / side, 300}
                             : AcGePoint3d{500000 + within(random), 100000 + within(random), 300});
    return points;
}

// Keeps what a triangulation reports to the user out of the results.
class Silence : public InputSource {
public:
    InputAnswer ask(const InputRequest&) override { return {}; }
    bool hasEnded() const override { return true; }
    void print(std::string_view) override {}
};

struct Terrain {
    explicit Terrain(const AcGePoint3dArray& points) {
        SetInputSource(std::make_unique<Silence>());
        const c_RuTrSkupTockId group = surface.EnsureSkupTock(SkupTockType::FromFiles)->id;
        for (const AcGePoint3d& point : points) database.AddTocka(group, c_RuTrTocka(point, true));
    }

    c_RuTrDatabase database;
    c_RuTrPovrsina& surface =
        *database.FindPovrsina(database.AddPovrsina(std::make_unique<c_RuTrPovrsina>("Osnova")));
};

void GtsAlone(benchmark::State& state) {
    const AcGePoint3dArray points = Survey(state.range(0), state.range(1));
    for (auto _ : state) {
        GSList* box = nullptr;
        for (const AcGePoint2d corner : {AcGePoint2d{500000, 100000}, {501000, 101000}})
            box = g_slist_prepend(box, gts_point_new(gts_point_class(), corner.x, corner.y, 0));
        GtsTriangle* around = gts_triangle_enclosing(gts_triangle_class(), box, 100);
        GtsSurface* surface =
            gts_surface_new(gts_surface_class(), gts_face_class(), gts_edge_class(), gts_vertex_class());
        gts_surface_add_face(surface, gts_face_new(gts_face_class(), around->e1, around->e2, around->e3));
        for (const AcGePoint3d& p : points)
            gts_delaunay_add_vertex(surface, gts_vertex_new(gts_vertex_class(), p.x, p.y, p.z), nullptr);
    }
}

void BuildTriangulation(benchmark::State& state) {
    Terrain terrain(Survey(state.range(0), state.range(1)));
    for (auto _ : state) terrain.surface.BuildTriangulation();
}

// After a point was added or moved, the old one must be destroyed first.
void BuildTriangulationAgain(benchmark::State& state) {
    Terrain terrain(Survey(state.range(0), Anyhow));
    terrain.surface.BuildTriangulation();
    for (auto _ : state) terrain.surface.BuildTriangulation();
}

// Each of two points, as a drawing's lines give them. The time for one must not grow with their number.
void AddManyBreakLines(benchmark::State& state) {
    for (auto _ : state) {
        Terrain terrain({});
        const c_RuTrSkupNizovId lines = terrain.surface.EnsureSkupNizov(SkupNizovType::Constraints)->id;
        for (const AcGePoint3d& start : Survey(state.range(0), GridInRows)) {
            c_RuTrNiz niz;
            niz.constraint = true;
            const c_RuTrNizId line = terrain.database.AddNiz(lines, niz);
            for (const AcGePoint3d& end : {start, {start.x + 0.7, start.y + 0.2, start.z}})
                terrain.database.AddTockaToNiz(line, c_RuTrTocka(end, true));
        }
        terrain.surface.BuildTriangulation();
    }
}

// As many as the sample has, each time by a command. The second hundred may add no memory, and the whole
// must stay under 500 MB.
void RedrawTriangles(benchmark::State& state) {
    const double before = MegabytesInUse();
    AcDbDatabase drawing;
    PylonEntryPoint(AcRx::kInitAppMsg, nullptr);
    SetCurrentDatabase(&drawing);
    Terrain terrain(Survey(20'000, Anyhow));
    int drawn = 0;
    for (auto _ : state) {
        drawing.undoJournal().beginStep("draw");
        terrain.surface.DrawTriangles();
        drawing.undoJournal().endStep();
        if (++drawn % 100 == 0) state.counters[std::to_string(drawn) + "th_MB"] = MegabytesInUse() - before;
    }
    SetCurrentDatabase(nullptr);
}

void ChangeAHeight(benchmark::State& state) {
    Terrain terrain(Survey(state.range(0), Anyhow));
    AcGePoint3d point{500500, 100500, 300};
    const c_RuTrTockaId id = terrain.surface.AddManualTocka(point, "", "");
    terrain.surface.BuildTriangulation();
    for (auto _ : state) {
        ++point.z;
        terrain.database.SetTockaPoint(id, point);
        terrain.surface.GetZ(point.x, point.y, point.z);
    }
}

// What is asked for each cross section of a road.
void AskAlongASection(benchmark::State& state) {
    Terrain terrain(Survey(state.range(0), Anyhow));
    const c_RuTrSkupNizovId lines = terrain.surface.EnsureSkupNizov(SkupNizovType::Constraints)->id;
    const std::int64_t contours = state.range(0) / 5000;
    for (std::int64_t i = 0; i < contours; ++i) {
        const c_RuTrNizId line = terrain.database.AddNiz(lines, c_RuTrNiz());
        for (int x = 0; x < 1000; ++x) {
            const double y = 1000.0 * i / contours + 50 * std::sin(x / 30.0);
            terrain.database.AddTockaToNiz(line, c_RuTrTocka({500000.0 + x, 100000 + y, 300}, true));
        }
    }
    int listed = 0;
    const auto ask = [&](int section) {
        const double y = 100000 + section * 7 % 1000;
        const AcGeLineSeg2d line({500400, y}, {500450, y});
        c_RuTrTockeOnCurve points;
        listed += terrain.surface.SampleCurveHeights(line, 5, 0, true, points);
        listed += terrain.surface.IntersectCurveWithNizi(line, points);
        terrain.surface.GetTockeNearCurve(line, 0.5, 0, points);
    };
    ask(0);  // triangulates
    int section = 0;
    for (auto _ : state) ask(++section);
    state.counters["listed"] = benchmark::Counter(listed, benchmark::Counter::kAvgIterations);
}

BENCHMARK(AskAlongASection)->Arg(100'000)->Arg(1'000'000)->Unit(benchmark::kMillisecond);
BENCHMARK(GtsAlone)->Args({100'000, Anyhow})->Args({100'000, GridInRows})->Unit(benchmark::kMillisecond);
BENCHMARK(BuildTriangulation)
    ->Args({100'000, Anyhow})
    ->Args({100'000, GridInRows})
    ->Args({1'000'000, Anyhow})
    ->Unit(benchmark::kMillisecond);
BENCHMARK(BuildTriangulationAgain)->Arg(1'000'000)->Unit(benchmark::kMillisecond);
BENCHMARK(AddManyBreakLines)->Arg(22'350)->Arg(223'500)->Unit(benchmark::kMillisecond);
BENCHMARK(RedrawTriangles)->Iterations(200)->Unit(benchmark::kMillisecond);
BENCHMARK(ChangeAHeight)->Arg(1'000'000)->Unit(benchmark::kMillisecond);

}  // namespace
