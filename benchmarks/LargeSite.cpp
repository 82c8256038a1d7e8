#include "benchmarks/LongRoad.h"
#include "benchmarks/Memory.h"
#include "road/sections/SheetLayout.h"
#include "tests/DesignLanguage.h"
#include "tests/TemporaryFolder.h"

#include <benchmark/benchmark.h>

#include <chrono>

// An engineer's day on 50 km of road over a survey of two million points, all of it drawn. The counters are
// the seconds that each step takes, and the most memory that the program has had by its end.
namespace {

class Day {
public:
    explicit Day(benchmark::State& state) : m_state(state) {}

    template <typename Step>
    void Do(const std::string& name, Step step) {
        const auto start = std::chrono::steady_clock::now();
        {
            const DocumentLock lock;
            step();
        }
        const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
        m_state.counters[name + "_s"] = seconds.count();
        m_state.counters["peak_MB"] = PeakMegabytes();
    }

private:
    benchmark::State& m_state;
};

// The first bend, so that all sections move.
void MoveAnApex(c_RuRdRoadObject& road) {
    EditCurve(road.GetOs(), 1, [](auto& curve) { curve.SetTeme(Place(ApexSpacing, 24), true); });
}

void WorkOnLargeSite(benchmark::State& state) {
    const DesignLanguage language;
    const TemporaryFolder folder;
    const std::string workspace = folder / "site.ruw", drawing = folder / "site.dxf";
    std::string error;
    RegisterRoadKinds();
    for (auto _ : state) {
        Day day(state);
        c_RuRdRoadObject& road = LayRoad(50'000, 2'000'000);
        day.Do("recalculate", [&] { road.RecalcPrecniAll(); });
        day.Do("plan", [&] { road.DrawOs(true); });
        day.Do("profile", [&] { road.DrawVp(); });
        AcGePoint2d low, high;
        day.Do("sheets", [&] { road.DrawPrecniOkvir({}, low, high); });
        day.Do("body", [&] { road.DrawOs3D(); });
        day.Do("edit", [&] { MoveAnApex(road); });
        day.Do("sheets_follow", [&] { road.DrawWhatWaits(); });
        day.Do("recalculate_again", [&] { road.RecalcPrecniAll(); });
        day.Do("save", [&] {
            GetCurrentWorkspace()->SaveToFile(workspace);
            GetDocumentManager().saveDrawing(drawing, error);
        });
        DeleteCurrentWorkspace();
        GetDocumentManager().newDrawing();
        day.Do("open_workspace", [&] { OpenWorkspace(workspace); });
    }
    DeleteCurrentWorkspace();
}

BENCHMARK(WorkOnLargeSite)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
