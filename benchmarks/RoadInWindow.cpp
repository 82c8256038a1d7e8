#include "benchmarks/LongRoad.h"
#include "benchmarks/Memory.h"
#include "platform/editor/Application.h"
#include "platform/editor/commands/Commands.h"
#include "platform/editor/input/InputSource.h"
#include "platform/window/HostWindow.h"
#include "platform/window/Palette.h"
#include "road/ui/editors/PlanEditor.h"
#include "tests/DesignLanguage.h"

#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QMainWindow>

#include <chrono>

// An engineer moves the first apex of a 10 km road 500 times, with twenty additional lanes, ten widened
// curves and drawn sheets, in a window that shows all of its plan, on a screen in memory. From the click to
// the repainted view may take 100 ms, and the last edits no more time and memory than the first. The counters
// are the middle values of ten edits each.
namespace {

using Clock = std::chrono::steady_clock;

constexpr int Edits = 505;

// Starts the editor, and then picks the apex and its new place by turns.
class Engineer : public InputSource {
public:
    InputAnswer ask(const InputRequest& request) override {
        // As the window does at each question that it asks itself.
        GetMainWindow()->centralWidget()->update();
        QCoreApplication::processEvents();
        if (std::exchange(m_isMoving, false)) Measure();
        InputAnswer answer;
        if (hasEnded()) return answer;
        if (request.kind == InputRequest::Kind::Command)
            return {
                .kind = InputAnswer::Kind::Typed, .text = "edit", .point = {}, .corner = {}, .entity = {}};

        const c_Point2d place = Place(ApexSpacing, 25 - 0.1 * (milliseconds.size() % 50));
        answer.kind = InputAnswer::Kind::Point;
        answer.point = {place.x, place.y, 0};
        m_isMoving = request.base.has_value();
        m_click = Clock::now();
        return answer;
    }
    bool hasEnded() const override { return milliseconds.size() == Edits; }
    void print(std::string_view) override {}

    std::vector<double> milliseconds;
    std::vector<double> megabytes;

private:
    void Measure() {
        milliseconds.push_back(std::chrono::duration<double, std::milli>(Clock::now() - m_click).count());
        megabytes.push_back(MegabytesInUse());
    }

    bool m_isMoving = false;
    Clock::time_point m_click;
};

double MiddleAround(const std::vector<double>& values, int edit) {
    std::vector<double> near(values.begin() + edit - 5, values.begin() + edit + 5);
    std::ranges::sort(near);
    return near[5];
}

void EditAxis() {
    c_RuRdRoadObject& road = *ToRoadObject(GetCurrentWorkspace()->GetAllObjects().front());
    EditOs(road, road.GetOs(), PlanEditing::EditCurves);
}

void MoveAnApexAgainAndAgain(benchmark::State& state) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    int count = 1;
    char name[] = "benchmark";
    char* arguments[] = {name, nullptr};
    StartWindowLayer(count, arguments, true);
    StartHost();
    {
        const DesignLanguage language;
        c_RuRdRoadObject& road = LayRoad(10'000);
        BuildOut(road, 20);
        road.DrawOs(true);
        GetMainWindow()->resize(1920, 1080);
        ShowWindow();
        road.ZoomOs(true);
        FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS")
            ->addCommand("BENCHMARK", "edit", "edit", CommandModal, EditAxis);
        SetInputSource(std::make_unique<Engineer>());
        for (auto _ : state) RunNextCommand();

        const auto& engineer = static_cast<const Engineer&>(GetInputSource());
        for (const int edit : {5, 500}) {
            state.counters[std::to_string(edit) + "th_ms"] = MiddleAround(engineer.milliseconds, edit);
            state.counters[std::to_string(edit) + "th_MB"] = MiddleAround(engineer.megabytes, edit);
        }
        state.counters["slowest_ms"] = std::ranges::max(engineer.milliseconds);
        DeleteCurrentWorkspace();
    }
    StopHost();
    StopWindowLayer();
}

BENCHMARK(MoveAnApexAgainAndAgain)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
