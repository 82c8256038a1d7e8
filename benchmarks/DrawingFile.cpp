/*
 * Times the writing and reading of a large drawing file and counts the memory they take. Both
 * benchmarks share one file in a temporary folder that lasts until the program ends, and reading
 * writes it first if it's missing, so each can run alone. Memory is the growth of the process
 * since a starting value taken right after ResetPeak, so what is made after that point counts.
 */
#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/entities/Curves.h"
#include "tests/TemporaryFolder.h"

#include <benchmark/benchmark.h>

#include <malloc.h>
#include <filesystem>
#include <fstream>

// A plan of a million lines. Wanted: reading and writing at 50 MB/s or better, under 500 bytes of memory a
// line.

namespace {

constexpr int Lines = 1'000'000;

const std::string& File() {
    static const TemporaryFolder folder;
    static const std::string path = folder / "lines.dxf";
    return path;
}

// Kilobytes that the process holds in memory: "VmRSS:" now, "VmHWM:" at most since ResetPeak.
double Resident(const std::string& kind) {
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word;)
        if (double kilobytes = 0; word == kind && status >> kilobytes) return kilobytes;
    return 0;
}

void ResetPeak() {
    // Hands freed heap memory back to the system first, so that leftovers of earlier work don't
    // raise the starting value. Writing 5 to clear_refs then sets the peak back to the present
    // size.
    malloc_trim(0);
    std::ofstream("/proc/self/clear_refs") << 5;
}

std::unique_ptr<AcDbDatabase> MakePlan() {
    auto drawing = std::make_unique<AcDbDatabase>();
    const Opened<AcDbBlockTableRecord> space(drawing->modelSpace(), OpenMode::Write);
    for (int i = 0; i < Lines; ++i) {
        const double x = 500000 + i % 1000 * 1.37, y = 100000 + i / 1000 * 1.73, z = 300 + i % 97 * 0.013;
        std::unique_ptr<AcDbEntity> line =
            std::make_unique<AcDbLine>(AcGePoint3d{x, y, z}, AcGePoint3d{x + 1.25, y + 0.5, z});
        space->appendEntity(line);
    }
    return drawing;
}

void Report(benchmark::State& state, double before) {
    const double bytes = static_cast<double>(std::filesystem::file_size(File()));
    state.counters["MB/s"] =
        benchmark::Counter(bytes / 1e6 * state.iterations(), benchmark::Counter::kIsRate);
    // The kernel counts in kilobytes: a growth of 400,000 makes 409.6 bytes a line.
    state.counters["peak_bytes_per_line"] = (Resident("VmHWM:") - before) * 1024 / Lines;
}

void WriteDrawingOfLines(benchmark::State& state) {
    ResetPeak();
    const double before = Resident("VmRSS:");
    // Made after the starting value was taken, so the peak includes the plan as well as the
    // writing.
    const auto drawing = MakePlan();
    std::string error;
    for (auto _ : state)
        if (!WriteDrawing(*drawing, File(), error)) state.SkipWithError(error.c_str());
    Report(state, before);
}
BENCHMARK(WriteDrawingOfLines)->Unit(benchmark::kMillisecond);

void ReadDrawingOfLines(benchmark::State& state) {
    std::string error;
    // The plan is a temporary here and is gone before the memory is measured.
    if (!std::filesystem::exists(File())) WriteDrawing(*MakePlan(), File(), error);
    ResetPeak();
    const double before = Resident("VmRSS:");
    for (auto _ : state) {
        const auto drawing = ReadDrawing(File(), error);
        if (!drawing) state.SkipWithError(error.c_str());
        // Measures while the drawing is still alive, with the clock stopped. The drawing is
        // destroyed after the clock resumes, so its destruction counts as part of the reading
        // time.
        state.PauseTiming();
        malloc_trim(0);
        state.counters["bytes_per_line"] = (Resident("VmRSS:") - before) * 1024 / Lines;
        state.ResumeTiming();
    }
    Report(state, before);
}
BENCHMARK(ReadDrawingOfLines)->Unit(benchmark::kMillisecond);

}  // namespace
