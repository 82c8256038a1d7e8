/*
 * Compares two ways of remembering a drawn picture, by object group and by tag group. Each
 * benchmark function receives one of Drawing's two draw methods as a member pointer, so both ways
 * go through the same measurement. Draw times a first picture in a fresh database, DrawAgain a
 * repeat over an existing one, and SaveAndOpen a round trip through a file. All report their speed
 * in lines.
 */
#include "host/commands/LibraryEntry.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/drawing/ObjectGroup.h"
#include "host/drawing/TagScope.h"
#include "platform/database/dxf/DrawingFile.h"
#include "platform/editor/Application.h"
#include "tests/TemporaryFolder.h"

#include <benchmark/benchmark.h>

// What it costs to draw, to draw again, to save and to open a picture of many lines: the triangles of a large
// terrain.
namespace {

constexpr int Lines = 200'000;

class Drawing {
public:
    // Makes this database the current one, because DrawInObjectGroup names none when it draws;
    // DrawInTagGroup hands it to its writer instead.
    Drawing() {
        PylonEntryPoint(AcRx::kInitAppMsg, nullptr);
        SetCurrentDatabase(&m_database);
    }
    AcDbDatabase& Database() { return m_database; }

    // Remembered in an object group, as the picture of a design object.
    void DrawInObjectGroup() {
        c_ObjectGroupGuard group("Terrain", 28, 1, 0);
        // Clears the previous picture, so that a repeated draw replaces it rather than adding
        // another 200,000 lines.
        group.EraseGroup();
        for (int i = 0; i < Lines; ++i)
            GetGraphicalInterface().AddLine({double(i), 0, 300.25}, {double(i), 5, 301.5}, "TRIANGLES", 3,
                                            "");
    }
    // Remembered in a tag group, as the picture of a surface.
    void DrawInTagGroup() {
        c_ModelSpaceWriter writer(&m_database);
        c_TagScope scope(writer);
        scope.Enter("vexo_trapp", "surface", 1, 0, true);
        // Looked up once before the loop, which then passes the id; the object group way passes
        // the layer's name with every line.
        const AcDbObjectId layer = writer.EnsureLayer("TRIANGLES", 3);
        for (int i = 0; i < Lines; ++i)
            writer.AddLine({double(i), 0, 300.25}, {double(i), 5, 301.5}, layer, 3);
    }

private:
    AcDbDatabase m_database;
};

using DrawPicture = void (Drawing::*)();

void Draw(benchmark::State& state, DrawPicture draw) {
    for (auto _ : state) {
        // Built anew in each iteration, so that no draw meets an earlier picture. Its set-up and
        // destruction are therefore part of the time.
        Drawing drawing;
        (drawing.*draw)();
    }
    state.SetItemsProcessed(state.iterations() * Lines);
}

// The first picture is drawn before the loop and not timed, so each timed draw finds one already
// there.
void DrawAgain(benchmark::State& state, DrawPicture draw) {
    Drawing drawing;
    (drawing.*draw)();
    for (auto _ : state) {
        drawing.Database().undoJournal().beginStep("draw");  // as a command does
        (drawing.*draw)();
        drawing.Database().undoJournal().endStep();
    }
    state.SetItemsProcessed(state.iterations() * Lines);
}

void SaveAndOpen(benchmark::State& state, DrawPicture draw) {
    Drawing drawing;
    (drawing.*draw)();
    const TemporaryFolder folder;
    const std::string file = folder / "object-groups.dxf";
    std::string error;
    for (auto _ : state) {
        // Reading is tried only after writing succeeded, and each reports its failure through the
        // same error text.
        if (!WriteDrawing(drawing.Database(), file, error) || !ReadDrawing(file, error))
            state.SkipWithError(error.c_str());
    }
    // Counts a line once per round trip, though it is both written and read.
    state.SetItemsProcessed(state.iterations() * Lines);
}

BENCHMARK_CAPTURE(Draw, ObjectGroup, &Drawing::DrawInObjectGroup)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Draw, TagGroup, &Drawing::DrawInTagGroup)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawAgain, ObjectGroup, &Drawing::DrawInObjectGroup)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawAgain, TagGroup, &Drawing::DrawInTagGroup)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SaveAndOpen, ObjectGroup, &Drawing::DrawInObjectGroup)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SaveAndOpen, TagGroup, &Drawing::DrawInTagGroup)->Unit(benchmark::kMillisecond);

}  // namespace
