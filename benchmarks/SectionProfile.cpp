/*
 * Times the evaluation of a profile whose lines hang on one another. Build lays the ground and the
 * crown, then lets AddLine attach line after line to a base point that moves along. BuildSection
 * times all of that, with the calculations and copies in between, while CalculateSection builds
 * once and times only the calculation of the finished profile.
 */
#include "xsection/elements/LineElements.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/profile/Profile.h"

#include <benchmark/benchmark.h>

// The evaluator alone, without a road's builders: 60 lines of 5 points over a ground of 40, calculated again
// after every third line, and copied twice.
namespace {

constexpr int LineCount = 60;

c_RuMnPrElemTipId Type(int number) {
    return {c_RuMnObjectRef(), number};
}

// Each line begins on an earlier one, in no order of their types. Every fourth ends on the ground.
void AddLine(c_RuMnPrProfil& profile, int index, c_RuMnPrPointReference& base) {
    const double outwards = index % 2 ? 1 : -1;
    auto line = std::make_unique<c_RuMnPrElement>(Type(10 + index * 7 % LineCount));
    c_RuMnPrPointReference last = base;
    for (int i = 0; i < 5; ++i) {
        if (i == 4 && index % 4 == 0) {
            line->AddPoint(std::make_unique<c_RuMnPrElemPointIntersect>(last, outwards, -1, Type(1)));
            // Skips the update of last, so a later line never begins on a point that was cut with
            // the ground.
            continue;
        }
        auto step = std::make_unique<c_RuMnPrElemPointVector>(last);
        step->SetDirectionXY(outwards, -0.025);
        step->SetDeltaX(0.2);
        last = line->AddPoint(std::move(step));
    }
    if (index % 5 == 0) base = last;
    profile.AddElement(std::move(line));
}

void Build(c_RuMnPrProfil& profile) {
    AcGePoint2dArray ground;
    for (int i = 0; i < 40; ++i) ground.push_back({2.0 * i - 40, 300 + 0.3 * (i % 3)});
    profile.AddElement(std::make_unique<c_RuMnPrElementFixPoly>(Type(1), ground));
    auto crown = std::make_unique<c_RuMnPrElement>(Type(2));
    c_RuMnPrPointReference base = crown->AddPoint(std::make_unique<c_RuMnPrElemPointFix>(0, 304));
    profile.AddElement(std::move(crown));

    for (int i = 0; i < LineCount; ++i) {
        AddLine(profile, i, base);
        if (i % 3 == 2) profile.Calculate(false);
        if (i == 20 || i == 40) benchmark::DoNotOptimize(c_RuMnPrProfil(profile));
    }
    profile.Calculate(true);
}

void BuildSection(benchmark::State& state) {
    SetCurrentObjectMap(std::make_shared<ObjectMap>());
    for (auto _ : state) {
        c_RuMnPrProfil profile;
        Build(profile);
        if (!profile.GetElements().AreAllCalculated()) state.SkipWithError("a line has failed");
    }
}

void CalculateSection(benchmark::State& state) {
    SetCurrentObjectMap(std::make_shared<ObjectMap>());
    c_RuMnPrProfil profile;
    Build(profile);
    for (auto _ : state) profile.Calculate(false);
}

BENCHMARK(BuildSection)->Unit(benchmark::kMicrosecond);
BENCHMARK(CalculateSection)->Unit(benchmark::kMicrosecond);

}  // namespace
