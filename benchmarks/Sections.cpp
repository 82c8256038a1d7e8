#include "alignment/ground/TerrainLine.h"
#include "tests/TestDesign.h"
#include "tests/TestSections.h"
#include "xsection/body/BodyLines.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"

#include <benchmark/benchmark.h>
#include <random>

// Cross sections every 20 m of a winding road that runs at a slant over a surveyed corridor. The argument is
// their number: 500 are 10 km. Ten times as many may cost 12 times as much.
namespace {

constexpr double ApexSpacing = 250;
constexpr double CorridorWidth = 200;
constexpr double LongestRoad = 100'000;  // the shorter ones lie on the same terrain

c_Point2d Place(double along, double across) {
    return {500000 + 0.8 * along - 0.6 * across, 100000 + 0.6 * along + 0.8 * across};
}

struct Road {
    Road(std::int64_t sections, std::int64_t terrainPoints, double surveyed) : length(20.0 * sections) {
        std::mt19937 random(1);
        std::uniform_real_distribution<double> share(-0.5, 0.5);
        for (std::int64_t i = 0; i < terrainPoints; ++i) {
            const c_Point2d p =
                Place(surveyed / 2 + (surveyed + 200) * share(random), CorridorWidth * share(random));
            SurveyPoint({p.x, p.y, 300 + 10 * std::sin(p.x / 300) + share(random)});
        }
        std::vector<c_Point2d> apexes;
        for (int i = 0; i * ApexSpacing <= length; ++i)
            apexes.push_back(Place(i * ApexSpacing, i % 2 ? 25 : -25));
        LayAxis(object.GetOs(), apexes, 300, 40);
        MakeSections();
        object.GetVpZemin().GetPoints();
    }

    void MakeSections() {
        list.RemoveAll();
        list.AddIntervalDefs();
        for (c_RuMnPrProfilDef& section : list.Items()) list.RefreshTerrain(&section, false);
        benchmark::DoNotOptimize(list.GetAt(0)->GetName().data());
    }

    const double length;
    const bool hasWorkspace = (DeleteCurrentWorkspace(), CreateNewWorkspace());
    TestDesignObject object{nullptr};
    c_RuMnPrProfilDefSeznam& list = object.GetPrProfilDefSeznam();
};

// An engineer makes the sections once. Made again and again, those of a short road would find their ground in
// the processor's cache, and those of a long one wouldn't.
void EmptyTheCache(benchmark::State& state) {
    state.PauseTiming();
    static std::vector<char> filler(512 << 20);
    for (char& byte : filler) ++byte;
    benchmark::DoNotOptimize(filler.data());
    state.ResumeTiming();
}

void MakeAndSample(benchmark::State& state) {
    Road road(state.range(0), 500'000, LongestRoad);
    for (auto _ : state) {
        EmptyTheCache(state);
        road.list.RemoveAll();
        GetZeminApp()->GetDatabase().RemoveUnlistedTocke();
        road.MakeSections();
    }
}

void TerrainLine(benchmark::State& state) {
    Road road(state.range(0), 500'000, LongestRoad);
    for (auto _ : state) road.object.GetVpZemin().Recalc();
}

// The first bend, so that all sections move, over a million points.
void MoveOneApex(benchmark::State& state) {
    Road road(state.range(0), 1'000'000, 20.0 * state.range(0));
    road.list.SetAtCurveMainPoints(true);
    int step = 0;
    for (auto _ : state) {
        MoveApex(road.object, 1, Place(ApexSpacing, 25 + 0.1 * (++step % 50)));
        road.object.GetVpZemin().GetPoints();
    }
}

// Ten elements of three points, each point a step from the one before.
void BodyLines(benchmark::State& state) {
    Road road(state.range(0), 1000, LongestRoad);
    LayGradeLine(road.object.GetNiveleta(), {{0, 300}, {road.length, 320}});
    c_RuMnPrProfil typical(&road.object);
    c_RuMnPrPointReference last;
    for (int i = 0; i < 10; ++i) {
        const c_RuMnPrElemTipId type =
            road.object.GetPrElemTipMap().GetOrAddType(std::to_string(i), "Sloj", 1);
        auto element = std::make_unique<c_RuMnPrElement>(type);
        if (i % 5 == 0) last = element->AddPoint(std::make_unique<c_RuMnPrElemPointFix>(0, 310));
        while (element->GetPointCount() < 3) {
            auto point = std::make_unique<c_RuMnPrElemPointVector>(last);
            point->SetDirectionXY(i < 5 ? -1 : 1, -0.02);
            point->SetDeltaX(1);
            last = element->AddPoint(std::move(point));
        }
        typical.AddElement(std::move(element));
    }
    for (c_RuMnPrProfilDef& section : road.list.Items()) {
        section.GetProfil().AddReferencedProfil(typical);
        section.GetProfil().Calculate(false);
    }
    for (auto _ : state)
        road.object.GetOsTrupElements().BuildOsTrupElements(true, c_RuMnOsTrupElements::Plan);
}

// A fixed count, or the survey would be triangulated again for each trial run.
BENCHMARK(MakeAndSample)->Arg(500)->Arg(5000)->Iterations(10)->Unit(benchmark::kMillisecond);
BENCHMARK(TerrainLine)->Arg(500)->Arg(5000)->Iterations(10)->Unit(benchmark::kMillisecond);
BENCHMARK(MoveOneApex)->Arg(500)->Iterations(10)->Unit(benchmark::kMillisecond);
BENCHMARK(BodyLines)->Arg(500)->Arg(5000)->Iterations(10)->Unit(benchmark::kMillisecond);

}  // namespace
