/*
 * Maps the step counts of nested meters onto one percentage for the host, and leaves the job by
 * throwing from `look` when the host reports a stop. The living meters form a stack through
 * `innermost`, so they have to end in the reverse order of their making.
 */
#include "platform/os/JobMeter.h"

#include <algorithm>
#include <chrono>

namespace {

using Clock = std::chrono::steady_clock;

// What is over sooner needs no meter.
constexpr std::chrono::milliseconds Patience{300};
// Often enough for the eye, and too seldom to cost anything.
constexpr std::size_t MostLooks = 4096;

ProgressHost host;
JobMeter* innermost = nullptr;
Clock::time_point begin;  // of the outermost meter
int unstoppableSteps = 0;
int shownPercent = -1;  // -1 while none is shown

void Show(const std::string& label, int percent) {
    if (!host.show || percent == shownPercent || Clock::now() - begin < Patience) return;
    shownPercent = percent;
    host.show(label, percent);
}

}  // namespace

void SetProgressHost(const ProgressHost& newHost) {
    host = newHost;
}

JobMeter::JobMeter(std::string label, std::size_t count)
    : m_label(std::move(label)),
      m_count(std::max<std::size_t>(count, 1)),
      m_outer(std::exchange(innermost, this)) {
    if (!m_outer) {
        begin = Clock::now();
        return;
    }
    if (!m_outer->m_label.empty()) m_label = m_outer->m_label;
    // The present step of the outer meter becomes the range of this one: with 4 steps outside, 1
    // done and 1 under way, it runs from 0.25 to 0.5.
    m_from = m_outer->placeOf(m_outer->m_done);
    m_to = m_outer->placeOf(m_outer->m_done + m_outer->m_step);
}

JobMeter::~JobMeter() {
    innermost = m_outer;
    if (!m_outer && std::exchange(shownPercent, -1) >= 0 && host.hide) host.hide();
}

double JobMeter::placeOf(std::size_t done) const {
    return m_from + (m_to - m_from) * std::min(1.0, double(done) / double(m_count));
}

void JobMeter::look() {
    // Of 1,000,000 steps every 244th looks; below 4096 steps the quotient is 0 and each step does.
    m_nextLook = m_done + m_count / MostLooks;
    Show(m_label, static_cast<int>(100 * placeOf(m_done)));
    // What tidies up behind a stopped job may count too.
    const bool mayStop = host.isStopped && unstoppableSteps == 0 && std::uncaught_exceptions() == 0;
    if (mayStop && host.isStopped()) throw JobStopped();
}

JobMeter MeterOfFile(std::string_view path, std::size_t count) {
    return {std::string(path.substr(path.find_last_of("/\\") + 1)), count};
}

UnstoppableStep::UnstoppableStep() {
    ++unstoppableSteps;
}
UnstoppableStep::~UnstoppableStep() {
    --unstoppableSteps;
}
