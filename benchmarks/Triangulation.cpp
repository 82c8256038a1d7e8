/*
 * Times the loading of surveys into the ground surface, its growth point by point, and the reading
 * of heights along a line; where HAS_CGAL is defined, CGAL does the same loads and walks the same
 * line. The Make functions produce the surveys, Load and LoadCgal turn them into triangulations,
 * and ReportTime converts the measured time to that of one point. Random surveys have a fixed
 * seed, so both sides work on identical points.
 */
#include "benchmarks/Memory.h"
#include "terrain/cdt/Builder.h"
#include "terrain/cdt/Surface.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <cmath>
#include <random>

#ifdef HAS_CGAL
#include <CGAL/Constrained_Delaunay_triangulation_2.h>
#include <CGAL/Exact_predicates_inexact_constructions_kernel.h>
#endif

// The ground surface against a general library on the same data: loading a survey of one point a square
// metre, and heights along a line. "point" is the time for one point, "bytes" the memory that the surface
// takes for it.
namespace {

// Added to the points of each survey, so that the triangulations have to tell points apart by
// small differences between large numbers.
constexpr double East = 500000, North = 100000;

// The points and break lines contain the offsets East and North, while size is the bare length of
// a side in metres.
struct Survey {
    std::vector<c_Point25d> points;
    std::vector<std::pair<c_Point25d, c_Point25d>> breakLines;
    double size;
};

Survey MakeScattered(std::int64_t count) {
    Survey survey;
    // The side is the root of the count, which gives one point a square metre: a million points
    // fill 1000 m by 1000 m.
    survey.size = std::sqrt(static_cast<double>(count));
    std::mt19937_64 random(1);
    std::uniform_real_distribution<double> place(0, survey.size);
    for (std::int64_t i = 0; i < count; ++i) {
        const double x = place(random), y = place(random);
        survey.points.push_back({East + x, North + y, 0.1 * x});
    }
    return survey;
}

// A regular grid is the degenerate case for a Delaunay triangulation: the four corners of each
// cell lie on one circle, so either diagonal is right, and whole rows are collinear.
Survey MakeGrid(std::int64_t count) {
    Survey survey;
    const auto columns = static_cast<std::int64_t>(std::sqrt(static_cast<double>(count)));
    survey.size = static_cast<double>(columns);
    for (std::int64_t i = 0; i < count; ++i) {
        const auto x = static_cast<double>(i % columns), y = static_cast<double>(i / columns);
        survey.points.push_back({East + x, North + y, 0.1 * x});
    }
    return survey;
}

// 500 lines of 100 segments that wind through the survey beside each other.
Survey MakeWithBreakLines(std::int64_t count) {
    Survey survey = MakeScattered(count);
    constexpr int Lines = 500, Segments = 100;
    for (int line = 0; line < Lines; ++line) {
        // With a million points a segment spans 10 m in x, the lines lie 2 m apart, and each
        // swings 0.4 m to either side. They swing in step, so neighbours don't cross.
        const auto vertex = [&](int i) {
            const double x = survey.size * i / Segments,
                         y = survey.size * (line + 0.5 + 0.2 * std::sin(i)) / Lines;
            return c_Point25d(East + x, North + y, 0.1 * x);
        };
        // The end of a segment is computed from the same number as the start of the next, so both
        // have identical coordinates and the line has no gaps.
        for (int i = 0; i < Segments; ++i) survey.breakLines.push_back({vertex(i), vertex(i + 1)});
    }
    return survey;
}

// The builder works on the surface by reference. As the surface lies on the heap, returning the
// pointer doesn't move it.
std::unique_ptr<cdt::c_cdtSurface> Load(const Survey& survey) {
    auto surface = std::make_unique<cdt::c_cdtSurface>();
    cdt::c_cdtBuilder builder(*surface);
    for (const c_Point25d& p : survey.points) builder.AddPoint(p.x, p.y, p.z);
    for (const auto& [a, b] : survey.breakLines) builder.AddSegment(a.x, a.y, a.z, b.x, b.y, b.z);
    builder.Build();
    return surface;
}

void ReportTime(benchmark::State& state, std::size_t count) {
    using benchmark::Counter;
    // The count is multiplied by the iterations and divided by the time, then inverted to seconds
    // a point. A million points in 10 iterations of 0.5 s each make 2 million a second, and so 500
    // ns for one.
    state.counters["point"] =
        Counter(static_cast<double>(count), Counter::kIsIterationInvariantRate | Counter::kInvert);
}

// A session loads a survey once, into memory that the system must hand out first. A repeated load would find
// what the one before gave back, but only when that was small.
void AlwaysTakeNewMemory() {
    // From this size on, an allocation gets its own mapping, which goes back to the system when it
    // is freed. Setting the value also stops glibc from raising the threshold by itself after such
    // a block is freed.
    mallopt(M_MMAP_THRESHOLD, 128 * 1024);
    mallopt(M_TRIM_THRESHOLD, 128 * 1024);
}

void BM_Load(benchmark::State& state, Survey (*make)(std::int64_t)) {
    AlwaysTakeNewMemory();
    const Survey survey = make(state.range(0));
    Load(survey);  // a virtual machine takes longer for memory that it never used before
    std::size_t bytes = 0;
    for (auto _ : state) {
        const std::size_t before = BytesInUse();
        // The surface lives to the end of the pass, after the timing has resumed, so its release
        // counts too. The same holds in BM_CgalLoad, where the triangulation ends with the lambda.
        const auto surface = Load(survey);
        // Counting the memory must not add to the time. The value of the last pass is the one
        // reported.
        state.PauseTiming();
        bytes = BytesInUse() - before;
        state.ResumeTiming();
    }
    ReportTime(state, survey.points.size());
    state.counters["bytes"] = static_cast<double>(bytes) / static_cast<double>(survey.points.size());
}

// Points typed or sent one by one along a road that leads away: each lies outside what there is.
void BM_InsertOutwards(benchmark::State& state) {
    for (auto _ : state) {
        // Inserted points stay in the surface, so each pass needs a new one.
        const auto surface = cdt::CreateSampleSurface(0, 10, 0, 10);
        for (std::int64_t i = 0; i < state.range(0); ++i)
            surface->InsertPoint(3.0 * static_cast<double>(i), 5, 0);
    }
    ReportTime(state, static_cast<std::size_t>(state.range(0)));
}

// A line through the survey, in steps of ten centimetres.
std::vector<c_Point2d> MakeWalk(const Survey& survey) {
    std::vector<c_Point2d> walk;
    // For a side of 1000 m the line runs from (100, 250) to (900, 650), well inside the survey,
    // and has about 8000 places.
    for (double x = 0.1 * survey.size; x < 0.9 * survey.size; x += 0.1) {
        walk.push_back({East + x, North + 0.2 * survey.size + x / 2});
    }
    return walk;
}

void BM_WalkHeights(benchmark::State& state) {
    const Survey survey = MakeScattered(state.range(0));
    const auto surface = Load(survey);
    const auto walk = MakeWalk(survey);
    for (auto _ : state) {
        // Handed to GetZ at each step of the walk, and emptied before the next walk, so that all
        // walks begin alike.
        cdt::c_cdtEdge* hint = nullptr;
        double sum = 0;
        for (const c_Point2d& p : walk) {
            double z = 0;
            surface->GetZ(p.x, p.y, z, hint);
            sum += z;
        }
        // Without a use of the sum the compiler could drop the work that leads to it.
        benchmark::DoNotOptimize(sum);
    }
    ReportTime(state, walk.size());
}

BENCHMARK_CAPTURE(BM_Load, Scattered, MakeScattered)
    ->Arg(100'000)
    ->Arg(1'000'000)
    ->Arg(4'000'000)
    ->Unit(benchmark::kMillisecond)
    ->MinTime(2);
BENCHMARK_CAPTURE(BM_Load, Grid, MakeGrid)->Arg(1'000'000)->Unit(benchmark::kMillisecond)->MinTime(2);
BENCHMARK_CAPTURE(BM_Load, BreakLines, MakeWithBreakLines)
    ->Arg(1'000'000)
    ->Unit(benchmark::kMillisecond)
    ->MinTime(2);
BENCHMARK(BM_InsertOutwards)->Arg(20'000)->Unit(benchmark::kMillisecond);
BENCHMARK(BM_WalkHeights)->Arg(1'000'000)->Unit(benchmark::kMillisecond)->MinTime(2);

#ifdef HAS_CGAL
using Kernel = CGAL::Exact_predicates_inexact_constructions_kernel;
using Triangulation = CGAL::Constrained_Delaunay_triangulation_2<Kernel>;

// Takes only x and y, so the CGAL triangulation holds no heights.
Kernel::Point_2 ToCgal(const c_Point2d& p) {
    return {p.x, p.y};
}

void LoadCgal(const Survey& survey, Triangulation& triangulation) {
    std::vector<Kernel::Point_2> points;
    for (const c_Point25d& p : survey.points) points.push_back(ToCgal(p));
    // Handing over the whole range lets CGAL sort the points by place before it inserts them,
    // which is much faster than taking them in random order.
    triangulation.insert(points.begin(), points.end());
    for (const auto& [a, b] : survey.breakLines) triangulation.insert_constraint(ToCgal(a), ToCgal(b));
}

void BM_CgalLoad(benchmark::State& state, Survey (*make)(std::int64_t)) {
    AlwaysTakeNewMemory();
    const Survey survey = make(state.range(0));
    const auto load = [&] {
        Triangulation triangulation;
        LoadCgal(survey, triangulation);
    };
    // One load before the timing, for the same reason as in BM_Load.
    load();
    for (auto _ : state) load();
    ReportTime(state, survey.points.size());
}

void BM_CgalWalkLocate(benchmark::State& state) {
    const Survey survey = MakeScattered(state.range(0));
    Triangulation triangulation;
    LoadCgal(survey, triangulation);
    const auto walk = MakeWalk(survey);
    for (auto _ : state) {
        Triangulation::Face_handle face;
        // The face found last is where the next search starts. Only the face is located and no
        // height is calculated, so this does less than BM_WalkHeights.
        for (const c_Point2d& p : walk) face = triangulation.locate(ToCgal(p), face);
        benchmark::DoNotOptimize(face);
    }
    ReportTime(state, walk.size());
}

BENCHMARK_CAPTURE(BM_CgalLoad, Scattered, MakeScattered)
    ->Arg(100'000)
    ->Arg(1'000'000)
    ->Arg(4'000'000)
    ->Unit(benchmark::kMillisecond)
    ->MinTime(2);
BENCHMARK_CAPTURE(BM_CgalLoad, Grid, MakeGrid)->Arg(1'000'000)->Unit(benchmark::kMillisecond)->MinTime(2);
BENCHMARK_CAPTURE(BM_CgalLoad, BreakLines, MakeWithBreakLines)
    ->Arg(1'000'000)
    ->Unit(benchmark::kMillisecond)
    ->MinTime(2);
BENCHMARK(BM_CgalWalkLocate)->Arg(1'000'000)->Unit(benchmark::kMillisecond)->MinTime(2);
#endif

}  // namespace
