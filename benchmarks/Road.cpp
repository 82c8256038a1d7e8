#include "benchmarks/LongRoad.h"
#include "road/drawing/DrawnSections.h"
#include "road/lanes/AdditionalLane.h"
#include "road/sections/SheetLayout.h"
#include "road/widening/Widening.h"
#include "tests/DesignLanguage.h"

#include <benchmark/benchmark.h>

// The first argument is the road's length in kilometres. Over 10 km the first may take a second and the
// second 100 ms, also with many lanes (its second argument), widened curves and drawn sheets; 100 km may take
// 12 times as long.
namespace {

void RecalculateAndDrawPlan(benchmark::State& state) {
    const DesignLanguage language;
    c_RuRdRoadObject& road = LayRoad(1000.0 * state.range(0));
    for (auto _ : state) {
        road.RecalcPrecniAll();
        road.DrawOs(true);
    }
    state.counters["sections"] = road.GetPrProfilDefSeznam().GetCount();
    DeleteCurrentWorkspace();
}

void AddLanes(c_RuRdRoadObject& road, int count) {
    for (int i = 0; i < count; ++i) {
        const c_RuMnAlgnPosDefinition start(&road.GetOs(), road.GetOsEndStac() * (i + 0.3) / count, true);
        road.AddDodatniPas(i % 2 ? Side::Left : Side::Right)
            .SetParameters(start, {.width = 3, .entryTaper = 30, .fullWidthLength = 100, .exitTaper = 30});
    }
    road.UpdateDodatniPasOsi();
}

// In every other curve of the first twenty.
void WidenTenCurves(c_RuRdRoadObject& road) {
    for (int curve = 1; curve < 20; curve += 2)
        road.SetRazsiritev(*road.GetOs().GetKrivinaAt(curve), {.inner = 0.8, .outer = 0.2});
    road.EnsureRazsiritveOsi();
}

// The first bend, so that all sections move. As in the editor, where sheets wait for its end.
void MoveOneApex(benchmark::State& state) {
    const DesignLanguage language;
    c_RuRdRoadObject& road = LayRoad(1000.0 * state.range(0));
    if (const auto lanes = static_cast<int>(state.range(1))) {
        AddLanes(road, lanes);
        WidenTenCurves(road);
        AcGePoint2d low, high;
        road.DrawPrecniOkvir({}, low, high);
    }
    const SheetsFollowAtEnd editor(&road);
    auto& curve = static_cast<c_RuMnKrivLokPreh&>(*road.GetOs().GetKrivinaAt(1));
    int step = 0;
    for (auto _ : state) {
        curve.BeginEdit();
        curve.SetTeme(Place(ApexSpacing, 25 - 0.1 * (++step % 50)), true);
        curve.EndEdit();
    }
    DeleteCurrentWorkspace();
}

BENCHMARK(RecalculateAndDrawPlan)->Arg(10)->Arg(100)->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK(MoveOneApex)
    ->Args({10, 0})
    ->Args({10, 20})
    ->Args({100, 0})
    ->Iterations(5)
    ->Unit(benchmark::kMillisecond);

}  // namespace
