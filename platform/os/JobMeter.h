#pragma once

#include <cstddef>
#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <utility>

// Leaves a job that the user has stopped with Esc. Only what RunJob (platform/editor/Jobs.h) runs is ever
// left so, and it catches this: who stands in between only has to tidy up in destructors.
class JobStopped : public std::exception {
public:
    const char* what() const noexcept override { return "Stopped."; }
};

// Who shows how far a job is, and knows whether it is to be stopped. The editor registers here.
struct ProgressHost {
    void (*show)(const std::string& label, int percent) = nullptr;
    void (*hide)() = nullptr;
    bool (*isStopped)() = nullptr;
};
void SetProgressHost(const ProgressHost& host);

// Counts the steps of something that may take long: shows how far it is, and lets Esc stop it.
//
//     JobMeter meter(label, sections.size());
//     for (Section& section : sections) meter.next(), Calculate(section);
//
// Meters nest. The outermost label is shown, and an inner meter moves the outer one on within its present
// step. What is over at once shows nothing. It may stand in a loop of millions of steps, but not be made
// there.
class JobMeter {
public:
    // Without a label it shows that of the meters within it, one after the other.
    JobMeter(std::string label, std::size_t count);
    ~JobMeter();
    JobMeter(const JobMeter&) = delete;
    JobMeter& operator=(const JobMeter&) = delete;

    // Before each step. One that takes longer than others counts for more of them.
    void next(std::size_t steps = 1) {
        m_done += std::exchange(m_step, steps);
        if (m_done >= m_nextLook) look();
    }
    // So many steps are done: for who doesn't go by ones, as in a text.
    void reach(std::size_t done) {
        m_done = done;
        if (m_done >= m_nextLook) look();
    }

private:
    void look();
    double placeOf(std::size_t done) const;

    std::string m_label;
    std::size_t m_count;
    std::size_t m_done = 0;
    std::size_t m_step = 0;
    std::size_t m_nextLook = 0;
    JobMeter* m_outer;
    double m_from = 0, m_to = 1;  // its part of the outermost meter
};

// Shows the name of a file that is read or written.
JobMeter MeterOfFile(std::string_view path, std::size_t count);

// Stands while something is done that has to be finished once it has begun. Esc then waits.
class UnstoppableStep {
public:
    UnstoppableStep();
    ~UnstoppableStep();
    UnstoppableStep(const UnstoppableStep&) = delete;
    UnstoppableStep& operator=(const UnstoppableStep&) = delete;
};

// Stands while something is changed that a stopped job must leave as it was, and calls what puts that back
// when the job is left by an exception.
class PutBackByJob {
public:
    explicit PutBackByJob(std::function<void()> putBack) : m_putBack(std::move(putBack)) {}
    ~PutBackByJob() {
        if (std::uncaught_exceptions() > m_exceptions) m_putBack();
    }
    PutBackByJob(const PutBackByJob&) = delete;
    PutBackByJob& operator=(const PutBackByJob&) = delete;

private:
    std::function<void()> m_putBack;
    int m_exceptions = std::uncaught_exceptions();
};

// The same for a single value, of which it takes a copy.
template <typename T>
class KeptByJob : public PutBackByJob {
public:
    explicit KeptByJob(T& value)
        : PutBackByJob([&value, before = value]() mutable { value = std::move(before); }) {}
};
