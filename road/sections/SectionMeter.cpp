#include "road/sections/SectionMeter.h"

#include "model/application/DesignResources.h"
#include "platform/editor/input/Prompts.h"

namespace {

enum class MeterText { Sections = 51110, Stopped = 51111 };

constexpr std::size_t WorthShowing = 200;

}  // namespace

SectionMeter::SectionMeter(std::size_t count) : m_count(count) {
    if (count >= WorthShowing) m_meter.emplace(LoadRuviString(MeterText::Sections));
}

void SectionMeter::Next() {
    if (m_meter) m_meter->set(static_cast<int>(100 * m_begun++ / m_count));
}

bool SectionMeter::MayGoOn() {
    Next();
    if (!acedUsrBrk()) return true;
    acedPrompt("\n" + LoadRuviString(MeterText::Stopped));
    return false;
}
