/*
 * Times how long one point of a cross section takes to find its place among elements that are
 * calculated already. Locate builds the ground, the topsoil and the base, calculates them once,
 * and then repeats only the calculation of the point. The benchmarks differ in the kind of point
 * they hand over.
 */
#include "xsection/elements/ElementArray.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/DirectedPoints.h"

#include <benchmark/benchmark.h>

namespace {

const c_RuMnPrElemTipId Ground(nullptr, 1), Topsoil(nullptr, 2), Base(nullptr, 3);
const c_RuMnPrPointReference LeftEdge(Base, 1), RightEdge(Base, 3);

// Hilly ground of 100 vertices with its topsoil, and the base of a road that runs from fill into cut.
void Locate(benchmark::State& state, c_RuMnPrElemPoint&& point) {
    AcGePoint2dArray ground;
    // The ground rises from 300 at x = -30 to 309.9 at 29.4. At the left edge of the base it is
    // 304.02, below the 304.8 of the edge, and at the right one 306, above it.
    for (int i = 0; i < 100; ++i) ground.push_back({i * 0.6 - 30, 300 + i * 0.1 + 0.02 * (i % 3)});
    auto base = std::make_unique<c_RuMnPrElement>(Base);
    base->AddFixedPoints(AcGePoint2dArray{{-6, 304.8}, {0, 305}, {6, 304.8}});
    c_RuMnPrElementArray elements;
    elements.AddElement(std::make_unique<c_RuMnPrElementFixPoly>(Ground, ground));
    elements.AddElement(std::make_unique<c_RuMnPrElementOffset>(Topsoil, Ground, -0.2, OffsetMode::Vertical));
    elements.AddElement(std::move(base));
    elements.Calculate(nullptr, false);

    // The status is checked each time, or a point that gives up early would pass for a fast one.
    for (auto _ : state)
        if (point.Calculate(nullptr, nullptr, &elements) != PointStatus::Calculated)
            return state.SkipWithError("the point has no place");
}

BENCHMARK_CAPTURE(Locate, Step, c_RuMnPrElemPointVector(LeftEdge));
BENCHMARK_CAPTURE(Locate, SlopeToGround, c_RuMnPrElemPointIntersect(LeftEdge, -3, -2, Ground));
BENCHMARK_CAPTURE(Locate, SlopeToTopsoil, c_RuMnPrElemPointIntersect(LeftEdge, -3, -2, Topsoil));
// From (-6, 304.8) and (6, 304.8) the rays rise at 45 degrees towards each other and meet at (0,
// 310.8).
BENCHMARK_CAPTURE(Locate, TwoRays, c_RuMnPrElemPointIntersect_Vector(LeftEdge, 1, 1, RightEdge, -1, 1));
BENCHMARK_CAPTURE(Locate, TwoElements, c_RuMnPrElemPointIntersectElements(Base, Ground));

}  // namespace
