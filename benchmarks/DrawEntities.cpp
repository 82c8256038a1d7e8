/*
 * Times two passes over a drawing in memory: drawing each entity into a painter, and updating the
 * drawing's extents. Fill builds the drawing from a list of makers taken in turn, so a benchmark
 * chooses its mix by that list alone. This happens before the timed loop. Draw opens the model
 * space and its entities anew in each pass, so the cost of opening them is part of its result.
 */
#include "platform/database/Database.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"

#include <benchmark/benchmark.h>

// What the entities themselves cost when a large drawing is drawn: a plan of 200,000 entities, given to a
// painter that only looks at them.
namespace {

constexpr int EntityCount = 200'000;

// Each call reads a little of its argument into m_sum, so what the entities hand over is touched
// at next to no cost of the painter's own.
class Onlooker : public PlanPainter {
public:
    // Needs a path with at least one vertex, as back() has no meaning on an empty one.
    void path(const BulgePath& vertices, bool) override { m_sum += vertices.back().point.x; }
    void fill(const std::vector<BulgePath>& rings) override { m_sum += rings.size(); }
    void point(const AcGePoint2d& position) override { m_sum += position.x; }
    bool beginText(const std::array<AcGePoint2d, 4>& corners) override {
        m_sum += corners[0].x;
        return readsTexts;
    }
    void setColour(int colour) override { m_sum += colour; }
    void setLayer(const AcDbObjectId& layer) override { m_sum += layer.isNull(); }
    void setDashes(const std::vector<double>& dashes) override { m_sum += dashes.size(); }

    // The answer of beginText. With false the painter declines the text after seeing its corners.
    bool readsTexts = true;

private:
    double m_sum = 0;
};

using EntityMaker = std::unique_ptr<AcDbEntity> (*)(const AcGePoint3d& place, const AcDbObjectId& block);

std::unique_ptr<AcDbEntity> MakeLine(const AcGePoint3d& place, const AcDbObjectId&) {
    return std::make_unique<AcDbLine>(place, place + AcGeVector3d{1, 1, 0});
}

std::unique_ptr<AcDbEntity> MakePolyline(const AcGePoint3d& place, const AcDbObjectId&) {
    BulgePath path;
    // Bulges sit on every third vertex, so arcs begin at vertices 0, 3 and 6 and the other
    // segments are straight.
    for (int i = 0; i < 10; ++i) path.push_back({{place.x + i, place.y}, i % 3 ? 0 : 0.5});
    return std::make_unique<AcDbPolyline>(path);
}

std::unique_ptr<AcDbEntity> MakeText(const AcGePoint3d& place, const AcDbObjectId&) {
    auto text = std::make_unique<AcDbText>();
    text->setPosition(place);
    text->setTextString("324.87");
    return text;
}

std::unique_ptr<AcDbEntity> MakeReference(const AcGePoint3d& place, const AcDbObjectId& block) {
    return std::make_unique<AcDbBlockReference>(place, block);
}

void Fill(AcDbDatabase& drawing, const std::vector<EntityMaker>& makers) {
    auto record = std::make_unique<AcDbBlockTableRecord>();
    record->setName("POINT");
    // The block must be in the drawing before the entities are made, because references are given
    // its id.
    const AcDbObjectId block = drawing.blocks().add(std::move(record));
    std::unique_ptr<AcDbEntity> circle = std::make_unique<AcDbCircle>(AcGePoint3d(), 0.2);
    Opened<AcDbBlockTableRecord>(block)->appendEntity(circle);

    const Opened<AcDbBlockTableRecord> space(drawing.modelSpace());
    for (int i = 0; i < EntityCount; ++i) {
        // Fills rows of 1000 at a distance of one unit: entity 1234 lands at (234, 1). The makers
        // take turns by number, so with five of them it comes from the fifth, at index 4.
        auto entity = makers[i % makers.size()]({double(i % 1000), double(i / 1000), 0}, block);
        space->appendEntity(entity);
    }
}

void Draw(benchmark::State& state, const std::vector<EntityMaker>& makers, bool readsTexts) {
    AcDbDatabase drawing;
    Fill(drawing, makers);
    Onlooker painter;
    painter.readsTexts = readsTexts;
    for (auto _ : state) {
        const Opened<AcDbBlockTableRecord> space(drawing.modelSpace());
        for (const AcDbObjectId& id : space->entities())
            if (const Opened<AcDbEntity> entity{id}) entity->draw(painter);
    }
}

void Measure(benchmark::State& state, const std::vector<EntityMaker>& makers) {
    AcDbDatabase drawing;
    Fill(drawing, makers);
    for (auto _ : state) drawing.updateExtents();
}

// MakeLine stands twice to give lines a double share: 80,000 of them against 40,000 of each other
// kind.
const std::vector<EntityMaker> Mixed{MakeLine, MakeLine, MakePolyline, MakeText, MakeReference};

BENCHMARK_CAPTURE(Draw, Lines, {MakeLine}, true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Draw, Polylines, {MakePolyline}, true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Draw, Texts, {MakeText}, true)->Unit(benchmark::kMillisecond);
// Has the same drawing as Texts and differs only in the painter's answer, so the gap between the
// two is what a text costs once it is read.
BENCHMARK_CAPTURE(Draw, UnreadableTexts, {MakeText}, false)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Draw, References, {MakeReference}, true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Draw, Mixed, Mixed, true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Measure, Mixed, Mixed)->Unit(benchmark::kMillisecond);

}  // namespace
