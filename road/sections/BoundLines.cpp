#include "road/sections/BoundLines.h"

#include "alignment/Alignment.h"
#include "design/objects/DesignObject.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "road/sections/Corridor.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/ProfileDefinition.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <ranges>

namespace {

enum class BoundLineText { StillFollows = 51150, Jumps = 51151, KeepsHeight = 51155 };

bool AreBoundAlike(const c_RuMnDodatnaOsElementPoint& one, const c_RuMnDodatnaOsElementPoint& other) {
    return one.mode == other.mode && one.kind == other.kind && one.point == other.point;
}

const c_RuMnAlignment* FindLine(const c_RuMnDesignObject& object, const c_RuMnDodatnaOsElementPoint& bound) {
    return bound.kind == AdditionalLine::Axis ? object.FindDodatnaOs(bound.name)
                                              : object.FindDodatnaNiveleta(bound.name);
}

// An axis' distance from that of the road, or the height of a grade line. None where it doesn't run.
std::optional<double> PlaceAt(const c_RuMnDesignObject& object, const c_RuMnDodatnaOsElementPoint& bound,
                              double stac) {
    constexpr double Farthest = 100;  // metres
    const c_RuMnAlignment* const line = FindLine(object, bound);
    if (!line) return std::nullopt;
    if (double height = 0; bound.kind == AdditionalLine::GradeLine)
        return object.GetVisinaNiveleteAlgn(*line, stac, height) ? std::optional(height) : std::nullopt;
    c_RuMnAlgnPosition place;
    if (!object.GetOsPositionAtStac(stac, place)) return std::nullopt;
    const auto crossing = Corridor(place, Farthest, Farthest).CrossingOf(*line);
    return crossing ? std::optional(crossing->offset) : std::nullopt;
}

struct LineEnd {
    double stac;
    double beyond;  // a metre on: what is left of a shorter piece can't be seen
};

std::vector<LineEnd> EndsOf(const c_RuMnDesignObject& object, const c_RuMnDodatnaOsElementPoint& bound) {
    const c_RuMnAlignment* const line = FindLine(object, bound);
    c_Point2d start, end, foot;
    if (!line || line->IsEmpty() || !line->GetFirstKrivina()->GetZacetek(start) ||
        !line->GetLastKrivina()->GetKonec(end))
        return {};
    double from = start.x, to = end.x;  // those of a grade line are stations
    if (bound.kind == AdditionalLine::Axis) {
        object.GetOs().GetStacAtPoint(start, foot, from);
        object.GetOs().GetStacAtPoint(end, foot, to);
    }
    const double onwards = from < to ? 1 : -1;
    return {{from, from - onwards}, {to, to + onwards}};
}

void Tell(BoundLineText text, const auto&... values) {
    GetEditorInterface().Prompt("\n" + FormatText(LoadRuviString(text), values...));
}

}  // namespace

bool IsFollowed(const SectionedRoute& route, const c_RuMnDodatnaOsElementPoint& bound,
                const IsLineMet& isMet) {
    if (bound.mode != ElementPointMode::User) return true;
    const c_RuMnDodatnaOsElementPointList& all = route.GetDodatnaOsElementPoints();
    for (const c_RuMnDodatnaOsElementPoint& other : all | std::views::reverse) {
        if (other == bound) break;
        if (AreBoundAlike(other, bound) && isMet(other)) return false;
    }
    return true;
}

bool IsFollowedIn(const c_RuMnPrProfilDef& section, const c_RuMnDodatnaOsElementPoint& bound) {
    const auto isMet = [&](const c_RuMnDodatnaOsElementPoint& other) {
        return section.GetProfil().FindElementByName(other.name) != nullptr;
    };
    return isMet(bound) && IsFollowed(*section.GetDesignObject(), bound, isMet);
}

void TellOfFormerLines(const c_RuMnDesignObject& object) {
    constexpr double Unnoticed = 0.02;
    const c_RuMnDodatnaOsElementPointList& all = object.GetDodatnaOsElementPoints();
    if (all.empty()) return;
    const c_RuMnDodatnaOsElementPoint& last = all.back();
    std::string told = last.name;
    for (const auto& [end, beyond] : EndsOf(object, last)) {
        const auto former = std::ranges::find_if(all | std::views::reverse, [&](const auto& other) {
            return AreBoundAlike(other, last) && PlaceAt(object, other, beyond);
        });
        if (former == all.rend()) continue;
        if (std::exchange(told, former->name) != former->name)
            Tell(BoundLineText::StillFollows, last.name, former->name);
        const auto place = PlaceAt(object, last, end), other = PlaceAt(object, *former, end);
        if (place && other && std::abs(*place - *other) > Unnoticed)
            Tell(BoundLineText::Jumps, object.GetUnits().FormatStacValue(end), std::abs(*place - *other),
                 former->name);
    }
}

void TellOfHeightThatStays(const c_RuMnDesignObject& object) {
    const c_RuMnDodatnaOsElementPointList& all = object.GetDodatnaOsElementPoints();
    if (all.empty() || all.back().kind != AdditionalLine::Axis) return;
    const std::vector<LineEnd> ends = EndsOf(object, all.back());
    if (ends.empty()) return;
    const double middle = std::midpoint(ends.front().stac, ends.back().stac);
    for (const c_RuMnDodatnaOsElementPoint& other : all | std::views::reverse)
        if (other.kind == AdditionalLine::GradeLine && other.point == all.back().point &&
            PlaceAt(object, other, middle))
            return Tell(BoundLineText::KeepsHeight, other.name);
}
