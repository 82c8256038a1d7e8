#include "road/sections/BoundLines.h"

#include "alignment/Alignment.h"
#include "design/objects/DesignObject.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "platform/os/Format.h"
#include "road/sections/Corridor.h"
#include "road/widening/Widening.h"
#include "xsection/route/ElementPoints.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <ranges>

namespace {

enum class BoundLineText { StillFollows = 51150 };

// An additional axis beside the road, or a grade line over it.
class Course {
public:
    Course(const c_RuMnDesignObject& object, const c_RuMnDodatnaOsElementPoint& bound)
        : m_object(object),
          m_isAxis(bound.kind == AdditionalLine::Axis),
          m_line(m_isAxis ? object.FindDodatnaOs(bound.name) : object.FindDodatnaNiveleta(bound.name)) {
        c_Point2d start, end;
        if (!m_line || m_line->IsEmpty() || !m_line->GetFirstKrivina()->GetZacetek(start) ||
            !m_line->GetLastKrivina()->GetKonec(end))
            return;
        const auto [from, to] = std::minmax({StacOf(start), StacOf(end)});
        m_run = {from, to};
    }

    bool IsAxis() const { return m_isAxis; }
    const StationRun& Run() const { return m_run; }
    double Length() const { return m_run.to - m_run.from; }
    bool RunsPast(double stac) const {
        return m_run.from - StationTolerance <= stac && stac <= m_run.to + StationTolerance;
    }

    // An axis' distance from that of the road.
    std::optional<double> OffsetAt(double stac) const {
        if (!m_line || !RunsPast(stac)) return std::nullopt;
        constexpr double Farthest = 100;  // metres
        c_RuMnAlgnPosition place;
        if (!m_object.GetOsPositionAtStac(stac, place)) return std::nullopt;
        const auto crossing = Corridor(place, Farthest, Farthest).CrossingOf(*m_line);
        return crossing ? std::optional(crossing->offset) : std::nullopt;
    }

private:
    double StacOf(const c_Point2d& end) const {
        c_Point2d foot;
        double stac = end.x;
        if (m_isAxis) m_object.GetOs().GetStacAtPoint(end, foot, stac);
        return stac;
    }

    const c_RuMnDesignObject& m_object;
    bool m_isAxis;
    const c_RuMnAlignment* m_line;
    StationRun m_run;
};

// What lies closer was drawn from one line to the other.
constexpr double Nearness = 0.3;

bool Meet(const Course& one, const Course& other, double stac) {
    const auto place = one.OffsetAt(stac), second = other.OffsetAt(stac);
    return place && second && std::abs(*place - *second) < Nearness;
}

// Where the one begins before the other has come back to the edge from which both were drawn.
bool IsWider(const Course& former, const Course& later, double stac) {
    const bool isFirst = former.Run().from < later.Run().from;
    const double formerEnd = isFirst ? former.Run().to : former.Run().from;
    const double laterEnd = isFirst ? later.Run().from : later.Run().to;
    if (Meet(former, later, laterEnd)) return false;
    const auto edgeThere = later.OffsetAt(laterEnd), edgeHere = former.OffsetAt(formerEnd);
    const auto place = former.OffsetAt(stac), other = later.OffsetAt(stac);
    if (!former.RunsPast(laterEnd) || !later.RunsPast(formerEnd) || !edgeThere || !edgeHere || !place ||
        !other || std::abs(*edgeThere - *edgeHere) > Nearness)
        return false;
    return std::abs(*place - *edgeHere) > std::abs(*other - *edgeHere);
}

// Whether the later axis is the former one laid anew: it runs along more than half of it, and begins and ends
// at the edge at which that does. One that begins beside it goes on from it, or comes from elsewhere.
bool IsLaidAnew(const Course& former, const Course& later) {
    const StationRun &run = former.Run(), &other = later.Run();
    if (std::min(run.to, other.to) - std::max(run.from, other.from) <= former.Length() / 2) return false;
    const auto start = former.OffsetAt(run.from), end = former.OffsetAt(run.to);
    return std::ranges::all_of(std::array{other.from, other.to}, [&](double stac) {
        const auto place = later.OffsetAt(stac);
        const double share = std::clamp((stac - run.from) / former.Length(), 0.0, 1.0);
        return place && start && end && std::abs(*place - std::lerp(*start, *end, share)) < Nearness;
    });
}

// Whether that one counts there, though the other was bound later.
bool HoldsStill(const Course& former, const Course& later, double stac) {
    if (!former.IsAxis()) return !later.RunsPast(stac);
    const StationRun& other = later.Run();
    const bool isLaidAnew = IsLaidAnew(former, later);
    if (later.OffsetAt(stac)) return !isLaidAnew && IsWider(former, later, stac);
    return !isLaidAnew || Meet(former, later, stac < other.from ? other.from : other.to);
}

auto IsBoundLike(const c_RuMnDodatnaOsElementPoint& bound) {
    return [&](const c_RuMnDodatnaOsElementPoint& other) {
        return other.mode == bound.mode && other.kind == bound.kind && other.point == bound.point &&
               other != bound;
    };
}

}  // namespace

bool IsFollowedAt(const c_RuMnDesignObject& object, const c_RuMnDodatnaOsElementPoint& bound, double stac) {
    const c_RuMnDodatnaOsElementPointList& all = object.GetDodatnaOsElementPoints();
    if (bound.mode != ElementPointMode::User || std::ranges::none_of(all, IsBoundLike(bound))) return true;
    const Course own(object, bound);
    const auto self = std::ranges::find(all, bound);
    const auto holdsBefore = [&](const auto& former) {
        return IsBoundLike(bound)(former) && HoldsStill(Course(object, former), own, stac);
    };
    const auto holdsAfter = [&](const auto& later) {
        return IsBoundLike(bound)(later) && !HoldsStill(own, Course(object, later), stac);
    };
    return std::none_of(all.begin(), self, holdsBefore) && std::none_of(self, all.end(), holdsAfter);
}

void TellOfFormerLines(const c_RuMnDesignObject& object) {
    constexpr double Beyond = 1;  // metre; what is left of a shorter piece can't be seen
    const c_RuMnDodatnaOsElementPointList& all = object.GetDodatnaOsElementPoints();
    if (all.empty()) return;
    const Course last(object, all.back());
    for (const c_RuMnDodatnaOsElementPoint& bound : all | std::views::filter(IsBoundLike(all.back()))) {
        const Course former(object, bound);
        const auto isLeftAt = [&](double stac) {
            return former.RunsPast(stac) && HoldsStill(former, last, stac);
        };
        if (isLeftAt(last.Run().from - Beyond) || isLeftAt(last.Run().to + Beyond))
            GetEditorInterface().Prompt(
                "\n" + FormatText(LoadRuviString(BoundLineText::StillFollows), all.back().name, bound.name));
    }
}
