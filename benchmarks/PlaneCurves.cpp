#include "platform/geometry/CurveOperations.h"

#include <benchmark/benchmark.h>

namespace {

// A line that winds along a road of some kilometres, at national coordinates; every third piece is an arc.
BulgePath WindingPath(int vertices, double phase) {
    BulgePath path;
    for (int i = 0; i < vertices; ++i) {
        const double along = i * 0.7;
        const AcGePoint2d point{500000 + along,
                                100000 + 40 * std::sin(along / 300) + 3 * std::sin(along / 9 + phase)};
        path.push_back({point, i % 3 ? 0 : 0.05});
    }
    return path;
}

void IntersectLongPolylines(benchmark::State& state) {
    const auto first = CurveOfPath(WindingPath(state.range(0), 0), false);
    const auto second = CurveOfPath(WindingPath(state.range(0), 2), false);
    std::size_t crossings = 0;
    for (auto _ : state) crossings = Intersect(*first, *second).size();
    state.counters["crossings"] = crossings;
}
BENCHMARK(IntersectLongPolylines)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);

// From less than the length of a piece to many times that, where most pieces are swallowed.
void OffsetLongPolyline(benchmark::State& state) {
    const BulgePath path = WindingPath(10000, 0);
    std::size_t vertices = 0;
    for (auto _ : state) vertices = OffsetPath(path, false, state.range(0) / 10.0).front().size();
    state.counters["vertices"] = vertices;
}
BENCHMARK(OffsetLongPolyline)->Arg(2)->Arg(50)->Arg(500)->Unit(benchmark::kMillisecond);

void ClosestPointOfLongPolyline(benchmark::State& state) {
    const auto curve = CurveOfPath(WindingPath(10000, 0), false);
    for (auto _ : state) benchmark::DoNotOptimize(curve->closestPoint({503000, 100050}));
}
BENCHMARK(ClosestPointOfLongPolyline)->Unit(benchmark::kMicrosecond);

}  // namespace
