/*
 * Times the search for entities by a point that meets none and by a window that covers them all,
 * each in a freshly filled plan.
 */
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Texts.h"
#include "platform/editor/view/Picking.h"

#include <benchmark/benchmark.h>

// How long a click or a selection window takes in a plan of 200,000 lines and texts.
namespace {

class Plan {
public:
    Plan() {
        SetCurrentDatabase(&m_drawing);
        const Opened<AcDbBlockTableRecord> space(m_drawing.modelSpace(), OpenMode::Write);
        for (int i = 0; i < 200'000; ++i) {
            // Lays a grid of 1000 columns and 200 rows, one unit apart: entity 1234 stands at
            // (234, 1).
            const AcGePoint3d place{double(i % 1000), double(i / 1000), 0};
            std::unique_ptr<AcDbEntity> entity =
                std::make_unique<AcDbLine>(place, place + AcGeVector3d{0.8, 0.8, 0});
            // Every fourth entity is a text, which makes 50,000 texts and 150,000 lines.
            if (i % 4 == 0) {
                auto text = std::make_unique<AcDbText>();
                text->setPosition(place);
                text->setTextString("324.87");
                entity = std::move(text);
            }
            space->appendEntity(entity);
        }
    }
    // Runs before m_drawing is destroyed, so the current database never points to a dead one.
    ~Plan() { SetCurrentDatabase(nullptr); }

private:
    AcDbDatabase m_drawing;
};

// The grid begins at (0, 0), well away from this point.
void Miss(benchmark::State& state) {
    const Plan plan;
    for (auto _ : state) benchmark::DoNotOptimize(FindEntityAt({-50, -50}, 1));
}

void WindowOverAll(benchmark::State& state) {
    const Plan plan;
    for (auto _ : state) benchmark::DoNotOptimize(FindEntitiesIn({{-10, -10}, {2000, 2000}}, true));
}

BENCHMARK(Miss)->Unit(benchmark::kMillisecond);
BENCHMARK(WindowOverAll)->Unit(benchmark::kMillisecond);

}  // namespace
