/*
 * Times how pictures of a drawing follow a moving view. A DisplayList is made from a database, a
 * Picture shows it for a ViewState, and the benchmarks change the view from one picture to the
 * next. Zoom, Pan and Open share one plan, built at its first use; the others build databases of
 * their own. Zoom and Pan show a first picture before the clock starts, so they measure only those
 * that follow it.
 */
#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/window/view/Picture.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <cmath>
#include <random>

// How fast a plan of 200,000 entities moves on a large screen: lines, contour lines with bows, heights as
// texts, and points as blocks with three attributes. 20 pictures a second, 50 ms each, are the least that
// feels like one movement.
namespace {

constexpr int EntityCount = 200'000;
// Gives 400 rows, and so a plan of about 2500 m by 2000 m.
constexpr int Columns = 500;
constexpr double Spacing = 5;  // metres between neighbours

AcDbObjectId AddPointBlock(AcDbDatabase& drawing) {
    auto record = std::make_unique<AcDbBlockTableRecord>();
    record->setName("POINT");
    const AcDbObjectId block = drawing.blocks().add(std::move(record));
    std::unique_ptr<AcDbEntity> circle = std::make_unique<AcDbCircle>(AcGePoint3d(), 0.3);
    Opened<AcDbBlockTableRecord>(block)->appendEntity(circle);
    return block;
}

// The kinds take turns, 50,000 of each. As the number of columns is divisible by four, each column
// of the plan holds a single kind.
std::unique_ptr<AcDbEntity> MakeEntity(int number, const AcGePoint3d& place, const AcDbObjectId& block) {
    switch (number % 4) {
        case 0:
            return std::make_unique<AcDbLine>(place, place + AcGeVector3d{Spacing, 0.7 * Spacing, 0});
        case 1: {
            BulgePath path;
            // Runs 11 m to the right and so passes the places of the next two neighbours. Bulges
            // on every third vertex turn some segments into arcs.
            for (int i = 0; i < 12; ++i)
                path.push_back({{place.x + i, place.y + std::sin(i)}, i % 3 ? 0 : 0.3});
            return std::make_unique<AcDbPolyline>(path);
        }
        case 2: {
            auto text = std::make_unique<AcDbText>();
            text->setPosition(place);
            text->setHeight(1.2);
            text->setTextString("324.87");
            return text;
        }
        default: {
            auto reference = std::make_unique<AcDbBlockReference>(place, block);
            for (int i = 0; i < 3; ++i) {
                auto attribute = std::make_unique<AcDbAttribute>();
                // Placed in the drawing's coordinates, not the block's: 1 m below the point, level
                // with it and 1 m above.
                attribute->setPosition(place + AcGeVector3d{0.5, i - 1.0, 0});
                attribute->setHeight(0.8);
                attribute->setTextString("T1234");
                reference->appendAttribute(std::move(attribute));
            }
            return reference;
        }
    }
}

AcDbDatabase& Plan() {
    static AcDbDatabase drawing;
    const Opened<AcDbBlockTableRecord> space(drawing.modelSpace());
    // A model space with entities means that an earlier call has built the plan, so the later
    // benchmarks get it ready-made.
    if (!space->entities().empty()) return drawing;
    const AcDbObjectId block = AddPointBlock(drawing);
    for (int i = 0; i < EntityCount; ++i) {
        // Entity 1234 is a text in column 234 of row 2, at x = 501,170 and y = 100,010, and gets
        // colour 3.
        auto entity =
            MakeEntity(i, {500'000 + i % Columns * Spacing, 100'000 + i / Columns * Spacing, 0}, block);
        entity->setColour(i % 7 + 1);
        acdbCloseObject(acdbOpenObject(space->appendEntity(entity), OpenMode::Read));
    }
    return drawing;
}

// All of the plan in hundredths, at the middle of the plan.
ViewState ViewOf(const DisplayList& drawing, double part) {
    // The extents are the display list's, so callers update it first. Only the height is set from
    // them: for 20 it is a fifth of the plan's, about 400 m, and the width follows from the shape
    // of the screen.
    const AcGeBoundBlock2d extents = drawing.extents();
    const AcGeVector2d size = extents.maxPoint() - extents.minPoint();
    return {extents.minPoint() + size * 0.5, size.y * part / 100, 1920, 1080};
}

void Zoom(benchmark::State& state) {
    DisplayList drawing(Plan());
    drawing.update();
    Picture picture(drawing);
    ViewState view = ViewOf(drawing, state.range(0));
    picture.show(view);
    for (auto _ : state) {
        // Makes each view differ from the last, so that no picture can simply be shown again, yet
        // stays close to the chosen part: after 1000 pictures the height is still about 90 % of
        // what it was.
        view.height *= 0.9999;
        benchmark::DoNotOptimize(picture.show(view));
    }
}
BENCHMARK(Zoom)->Arg(100)->Arg(50)->Arg(20)->Arg(10)->Arg(5)->Arg(1)->Unit(benchmark::kMillisecond);

void Pan(benchmark::State& state) {
    DisplayList drawing(Plan());
    drawing.update();
    Picture picture(drawing);
    ViewState view = ViewOf(drawing, state.range(0));
    picture.show(view);
    // There and back, as a hand does.
    for (int step = 0; auto _ : state) {
        // Steps 0 to 19 go one way and 20 to 39 back, so the view is where it began after 40 steps
        // and doesn't wander off the plan however long the benchmark runs.
        const double pixels = step++ / 20 % 2 ? -30 : 30;
        // Turns pixels into metres. In a view 400 m high, 30 of 1080 pixels are about 11 m.
        view.center = view.center + AcGeVector2d{pixels, pixels / 2} * (view.height / view.pixelHeight);
        benchmark::DoNotOptimize(picture.show(view));
    }
}
BENCHMARK(Pan)->Arg(100)->Arg(20)->Arg(5)->Unit(benchmark::kMillisecond);

void Open(benchmark::State& state) {
    for (auto _ : state) {
        DisplayList drawing(Plan());
        drawing.update();
    }
}
BENCHMARK(Open)->Unit(benchmark::kMillisecond);

// What a small file can ask for: areas over one another, arcs far larger than the view, and areas with
// thousands of holes. One picture must stay under a second.
using Crowd = std::vector<std::unique_ptr<AcDbEntity>>;

double Anywhere() {
    // The fixed seed gives the same sequence in every run of the program. All crowds draw from
    // this one generator, so what a crowd looks like also depends on those made before it.
    static std::mt19937 random(1);
    return std::uniform_real_distribution(0.0, 1000.0)(random);
}

AcGePoint2d AnyPlace() {
    const double x = Anywhere();
    return {x, Anywhere()};
}

std::unique_ptr<AcDbPolyline> MakeHugeArcs() {
    BulgePath path;
    // A bulge is the tangent of a quarter of the arc's angle. With -3 the arc turns clockwise by
    // about 286°, while 1e8 makes almost a full circle whose radius is 25 million times the
    // distance between its ends.
    for (int i = 0; i < 30'000; ++i) path.push_back({AnyPlace(), i % 2 ? 1e8 : -3.0});
    return std::make_unique<AcDbPolyline>(path);
}

Crowd AreasAndArcs() {
    Crowd crowd;
    for (int i = 0; i < 5000; ++i) {
        const double x = Anywhere(), y = Anywhere(), size = Anywhere();
        // A solid takes its last two corners crosswise, so these four make a plain trapezoid with
        // one side twice as high as the other, and not a bow tie.
        crowd.push_back(std::make_unique<AcDbSolid>(AcGePoint3d{x, y, 0}, AcGePoint3d{x + size, y, 0},
                                                    AcGePoint3d{x, y + size, 0},
                                                    AcGePoint3d{x + size, y + 2 * size, 0}));
    }
    crowd.push_back(MakeHugeArcs());
    return crowd;
}

Crowd ManyArcs() {
    Crowd crowd;
    for (int i = 0; i < 300'000; ++i) {
        // Radii run from 500 to 5500 around centres in a square of 1000, so many arcs reach far
        // outside the view. The angles come from the same range up to 1000 and go well beyond one
        // turn.
        const double x = Anywhere(), y = Anywhere(), radius = 500 + 5 * Anywhere();
        crowd.push_back(std::make_unique<AcDbArc>(AcGePoint3d{x, y, 0}, radius, Anywhere(), Anywhere()));
    }
    return crowd;
}

Crowd AreaOfRings() {
    auto area = std::make_unique<AcDbHatch>();
    // Each ring has four corners strewn over the whole square, so rings cross one another and
    // often themselves.
    for (int i = 0; i < 2000; ++i) area->appendLoop({{AnyPlace()}, {AnyPlace()}, {AnyPlace()}, {AnyPlace()}});
    Crowd crowd;
    crowd.push_back(std::move(area));
    return crowd;
}

Crowd DashedArcs() {
    Crowd crowd;
    crowd.push_back(MakeHugeArcs());
    // Only scales the dashes; the linetype itself is set by ZoomIntoCrowd.
    crowd.back()->setLinetypeScale(10);
    return crowd;
}

// Takes a function rather than a finished crowd, so that the entities are made only when the
// benchmark runs.
void ZoomIntoCrowd(benchmark::State& state, Crowd (*make)(), const char* linetype) {
    AcDbDatabase database;
    const Opened<AcDbBlockTableRecord> space(database.modelSpace(), OpenMode::Write);
    // The linetype is set on the entity in the database, before the display list is made from it.
    for (std::unique_ptr<AcDbEntity>& entity : make())
        Opened<AcDbEntity>(space->appendEntity(entity), OpenMode::Write)->setLinetype(linetype);

    DisplayList drawing(database);
    drawing.update();
    Picture picture(drawing);
    // Looks at the middle of the square that Anywhere fills: 10 gives a view 100 units high.
    ViewState view{{500, 500}, 1000.0 * state.range(0) / 100, 1920, 1080};
    for (auto _ : state) {
        view.height *= 0.9999;
        benchmark::DoNotOptimize(picture.show(view));
    }
}

void ThreeViews(benchmark::internal::Benchmark* crowd) {
    // The wall clock decides how long to run, while the CPU time covers all threads of the
    // process, so waiting time and total work can both be read.
    crowd->Arg(100)->Arg(10)->Arg(1)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
}
BENCHMARK_CAPTURE(ZoomIntoCrowd, areas and arcs, AreasAndArcs, "Continuous")->Apply(ThreeViews);
BENCHMARK_CAPTURE(ZoomIntoCrowd, many arcs, ManyArcs, "Continuous")->Apply(ThreeViews);
BENCHMARK_CAPTURE(ZoomIntoCrowd, area of rings, AreaOfRings, "Continuous")->Apply(ThreeViews);
BENCHMARK_CAPTURE(ZoomIntoCrowd, dashed arcs, DashedArcs, "DASHED")->Apply(ThreeViews);

// 20,000 symbols of a thousand lines each. It must open within seconds, and the pictures after it stay under
// one.
void OpenLargeSymbols(benchmark::State& state) {
    AcDbDatabase database;
    auto record = std::make_unique<AcDbBlockTableRecord>();
    record->setName("TREE");
    const AcDbObjectId tree = database.blocks().add(std::move(record));
    const auto add = [](const AcDbObjectId& block, std::unique_ptr<AcDbEntity> entity) {
        Opened<AcDbBlockTableRecord>(block)->appendEntity(entity);
    };
    for (int i = 0; i < 1000; ++i) {
        const AcGePoint2d from = AnyPlace(), to = AnyPlace();
        // The symbol is finished before anything refers to it.
        add(tree, std::make_unique<AcDbLine>(AcGePoint3d{from.x, from.y, 0}, AcGePoint3d{to.x, to.y, 0}));
    }
    for (int i = 0; i < 20'000; ++i) {
        // Symbols are up to 1000 wide and stand 1200 apart, so they don't overlap. They form 100
        // rows of 200.
        const AcGePoint3d place{i % 200 * 1200.0, i / 200 * 1200.0, 0};
        add(database.modelSpace(), std::make_unique<AcDbBlockReference>(place, tree));
    }
    // Covers all rows and all but a few columns at either side, so nearly all of the 20 million
    // lines are in view. A pixel is about 120 units, which leaves a symbol some 8 pixels wide.
    ViewState view{{120'000, 60'000}, 130'000, 1920, 1080};
    for (auto _ : state) {
        DisplayList drawing(database);
        Picture picture(drawing);
        benchmark::DoNotOptimize(picture.show(view));
        // Times the second picture on its own, as the benchmark's result holds the opening and
        // both pictures. The counter keeps the value of the last pass.
        const auto start = std::chrono::steady_clock::now();
        view.height *= 0.9999;
        benchmark::DoNotOptimize(picture.show(view));
        state.counters["next_picture_s"] =
            std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }
}
BENCHMARK(OpenLargeSymbols)->Unit(benchmark::kMillisecond);

}  // namespace
