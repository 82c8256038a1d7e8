/*
 * Pairs a localized caption with a section count to make a progress meter.
 */
#include "road/sections/SectionMeter.h"

#include "model/application/DesignResources.h"

namespace {

enum class MeterText { Sections = 51110 };

}  // namespace

JobMeter MeterOfSections(std::size_t count) {
    return {LoadRuviString(MeterText::Sections), count};
}
