// A look-up on 1,000 curves may cost three times what it does on 10.

#include "alignment/Alignment.h"
#include "alignment/curves/GradeBreak.h"
#include "alignment/curves/HorizontalCurve.h"
#include "platform/database/entities/Polylines.h"

#include <benchmark/benchmark.h>

#include <random>

namespace {

// A road that winds to the north-east and over hills, with a bend and a break every 600 m or so.
struct Road {
    explicit Road(int curves) {
        axis.BeginUpdate();
        // Two more apexes than curves, as the first and the last are the ends of the axis: 10
        // curves take 12 of them.
        for (int i = 0; i < curves + 2; ++i) {
            // Every second apex lies 250 m to the side, which puts neighbours √(550² + 250²),
            // about 604 m, apart before and after the rotation.
            const AcGeVector2d place = AcGeVector2d{i * 550.0, i % 2 * 250.0}.rotatedBy(0.7);
            const c_Point2d apex(500000 + place.x, 100000 + place.y);
            axis.InsertKrivina(nullptr, std::make_unique<c_RuMnKrivLokPreh>(&axis, apex, 300, 80, 80), false,
                               false);
        }
        axis.EndUpdate();
        gradeLine.BeginUpdate();
        for (int i = 0; i < curves + 2; ++i) {
            // Needs the finished axis, because the breaks are spread evenly over its length. With
            // 10 curves, break i lies at i/11 of it, from the start to the very end.
            const c_RuMnAlgnPosDefinition position(&axis, axis.GetEndStac() * i / (curves + 1), true);
            gradeLine.InsertKrivina(
                nullptr, std::make_unique<c_RuMnKrivVertLom>(&gradeLine, position, 300 + i % 2 * 15, 5000),
                false, false);
        }
        gradeLine.EndUpdate();

        // The generator keeps its default seed, so each run looks up the same stations.
        std::mt19937 random;
        for (double& stac : stations) stac = std::uniform_real_distribution(0.0, axis.GetEndStac())(random);
    }
    ~Road() { SetCurrentObjectMap(mapBefore); }

    // Stands before the alignments because members are initialised in this order: the fresh map is
    // then current when they are made. The old one is kept for the destructor to put back.
    std::shared_ptr<ObjectMap> mapBefore = SetCurrentObjectMap(std::make_shared<ObjectMap>());
    c_RuMnAlignment axis, gradeLine;
    std::array<double, 4096> stations;  // in no order
};

// Goes round the 4096 random stations, so that consecutive look-ups jump about the axis instead of
// moving along it.
void PointAtStation(benchmark::State& state) {
    const Road road(state.range(0));
    c_Point2d point;
    double angle = 0;
    std::size_t i = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(
            road.axis.GetPointAtStac(road.stations[i++ % road.stations.size()], point, &angle));
}
BENCHMARK(PointAtStation)->Arg(10)->Arg(1000);

void HeightAtStation(benchmark::State& state) {
    const Road road(state.range(0));
    c_Point2d point;
    std::size_t i = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(
            road.gradeLine.GetVisinaAtStac(road.stations[i++ % road.stations.size()], point));
}
BENCHMARK(HeightAtStation)->Arg(10)->Arg(1000);

void StationOfPoint(benchmark::State& state) {
    const Road road(state.range(0));
    std::vector<c_Point2d> points;
    c_Point2d point;
    // Shifts each point by (15, -20), which is 25 m, so that the look-up gets points beside the
    // axis. Stations without a point are dropped, hence the points' own size in the modulo below.
    for (const double stac : road.stations)
        if (road.axis.GetPointAtStac(stac, point)) points.emplace_back(point.x + 15, point.y - 20);
    double stac = 0;
    std::size_t i = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(road.axis.GetStacAtPoint(points[i++ % points.size()], point, stac));
}
BENCHMARK(StationOfPoint)->Arg(10)->Arg(1000);

// The offset axes of lanes and widenings are made so after every edit.
void AxisFromPolyline(benchmark::State& state) {
    AcDbPolyline polyline;
    // A vertex every 2 m in x on a wave of about 314 vertices: 500 of them make roughly 1 km with
    // one and a half waves.
    for (int i = 0; i < state.range(0); ++i) polyline.appendVertex({i * 2.0, 40 * std::sin(i / 50.0)});
    for (auto _ : state) c_RuMnAlignment().CreateFromPolyline(polyline, true, false);
}
BENCHMARK(AxisFromPolyline)->Arg(500)->Arg(5000)->Unit(benchmark::kMillisecond);

}  // namespace
