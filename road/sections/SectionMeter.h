#pragma once

#include "platform/editor/view/View.h"

#include <optional>

// Shows how far a long walk over many sections has come. A short one shows nothing.
class SectionMeter {
public:
    explicit SectionMeter(std::size_t count);

    // Before each section.
    void Next();
    // The same, and whether to go on: false, with a message, once the user has pressed Esc.
    bool MayGoOn();

private:
    std::size_t m_count;
    std::size_t m_begun = 0;
    std::optional<ProgressMeter> m_meter;
};
