/*
 * Counts the sections from a station to the road's end, and words a refusal when there are more
 * than MostSections.
 */
#include "road/ui/shared/SectionInterval.h"

#include "model/application/DesignResources.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "xsection/stations/SectionLimit.h"

namespace {

enum class IntervalText { TooManySections = 52315 };  // their number, the shortest interval in metres

}  // namespace

std::optional<std::string> RefusalOfInterval(const c_RuRdRoadObject& road, double from, double interval) {
    const double length = road.GetOsEndStac() - from;
    // The section at the start counts too: 100 m at 10 m make 11.
    const double count = std::floor(length / interval) + 1;
    if (!(count > MostSections)) return std::nullopt;
    // Goes up to the next centimetre even from a whole one: 900 m with a limit of, say, 300 gives
    // 3.01, since 3.00 would make 301 sections.
    const double least = (std::floor(100 * length / MostSections) + 1) / 100;
    return FormatText(LoadRuviString(IntervalText::TooManySections), count, least);
}
