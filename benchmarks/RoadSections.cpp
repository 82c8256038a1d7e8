/*
 * Times how long a single cross section takes, from its parameters to the sum of its areas, at
 * several heights, ground gradients and kinds of drainage. A Site prepares the workspace, the
 * settings, the ground and the axis line once, before the timed loop. Section then calls Calculate
 * in each iteration, which makes its calculation and its result profile anew, so that the time
 * covers the generation as well as the reading.
 */
#include "tests/TestDesign.h"
#include "xsection/body/BodyLines.h"
#include "xsection/calc/SectionCalculation.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineElements.h"
#include "xsection/elements/Quantities.h"

#include <benchmark/benchmark.h>

// One section of the default road over a ground of 40 points, as a road calculates it: built, taken into the
// profile of its definition, and every quantity read. It must take less than a millisecond.
namespace {

struct Site {
    Site(double groundGradient, CutDrainage drainage, bool sidewalk) {
        // The defaults have to come first: the folders and values that the loop looks up are
        // dereferenced at once, and the loop only replaces them.
        parameters.AddRoadDefaults();
        for (const ParameterFolder side : {ParameterFolder::Left, ParameterFolder::Right}) {
            auto& values = parameters.FindFolder(ParameterFolder::Road)
                               ->FindFolder(side)
                               ->FindFolder(ParameterFolder::DrainageMode)
                               ->GetValues()
                               .GetDefaults();
            *values.FindById(Parameter::HasSidewalk) = c_RuMnDataVal(Parameter::HasSidewalk, int(sidewalk));
            *values.FindById(Parameter::CutDrainageKind) =
                c_RuMnDataVal(Parameter::CutDrainageKind, int(drainage));
        }
        // The points lie 2 m apart from x = -39 to 39, so the axis at 0 falls between two of them.
        // The last term makes ripples of 0, 0.1 and 0.2 m. With a gradient of 0.2 the ground
        // climbs from 92.2 to 107.8.
        for (int i = 0; i < 40; ++i)
            ground.AddPoint(2.0 * i - 39, 100 + groundGradient * (2 * i - 39) + 0.1 * (i % 3), 0, "", "");
        const auto axis = object.GetPrElemTipMap().GetOrAddType(Type::AxisLine.left, "PR_OSXLINE1", 9);
        object.GetPrProfil().AddElement(
            std::make_unique<c_RuMnPrElementXline>(axis, AcGePoint3d(), AcGeVector3d(0, 1, 0)));
    }

    double Calculate(double height, bool descriptions) {
        c_RuRdPrecniCalculation2 calculation(object, nullptr);
        calculation.GetProfil().AddReferencedProfil(object.GetPrProfil());
        calculation.SetVisinaNivelete(height);
        calculation.SetPrecniSklon(2.5, 2.5);
        calculation.SetStPasov(2);
        calculation.SetSirinaPasu(3.5);
        calculation.SetNastavitve(&parameters);
        calculation.SetTerrainPoints(ground);
        calculation.Generate(0, false, true, true, descriptions);

        c_RuMnPrProfil result(&object);
        result.AddReferencedProfil(calculation.GetProfil());
        calculation.BuildTamponInProfil(result);
        result.Calculate(true);
        // Elements that are no quantities drop out at the cast, and a quantity whose area can't be
        // calculated adds nothing.
        double sum = 0;
        for (const c_RuMnPrElement& element : result.GetElements().Items())
            if (const auto* quantity = dynamic_cast<const c_RuMnPrKolicina*>(&element))
                if (double area = 0; quantity->CalcArea(area)) sum += area;
        return sum;
    }

    // Members are initialised in the order of their declaration, so the workspace stands before
    // the object is made. The comma operator deletes the old one first and keeps only the result
    // of the creation.
    const bool hasWorkspace = (DeleteCurrentWorkspace(), CreateNewWorkspace());
    TestDesignObject object{nullptr};
    c_RuMnDataValFolder parameters;
    ct_TerrainPointsArray ground;
};

void Section(benchmark::State& state, double height, double groundGradient, bool descriptions = false,
             bool ditches = false) {
    Site site(groundGradient, ditches ? CutDrainage::Ditch : CutDrainage::Swale, !ditches);
    for (auto _ : state) state.counters["areas"] = site.Calculate(height, descriptions);
}

// The road lies about 2 m above the ground, which is at 100 to 100.2.
BENCHMARK_CAPTURE(Section, Fill, 102, 0)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Section, Cut, 97, 0)->Unit(benchmark::kMicrosecond);
// Without the ripples the ground is at 98 where x = -10 and at 102 where x = 10, so one side is in
// fill and the other in cut.
BENCHMARK_CAPTURE(Section, Hillside, 100, 0.2)->Unit(benchmark::kMicrosecond);
// The first attempt at each side fails.
BENCHMARK_CAPTURE(Section, OnTheGround, 100.3, -0.1)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Section, Described, 102, 0, true)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Section, Ditches, 97, 0, false, true)->Unit(benchmark::kMicrosecond);

}  // namespace
