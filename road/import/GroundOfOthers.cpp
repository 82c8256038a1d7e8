#include "road/import/GroundOfOthers.h"

#include "alignment/ground/TerrainLine.h"
#include "design/workspace/Workspace.h"
#include "platform/os/ShownNames.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/SectionGround.h"
#include "xsection/stations/StationList.h"

#include <algorithm>
#include <functional>

namespace {

c_PolyLine2d LineOf(const c_RuTrTockeOnCurve& ground) {
    AcGePoint2dArray points;
    ground.GetPoints2d(points);
    return {points.begin(), points.end()};
}

// That of the long profile, and of each section.
std::vector<c_PolyLine2d> GroundLinesOf(c_RuMnDesignObject& object) {
    std::vector<c_PolyLine2d> lines{LineOf(*object.GetVpZemin().GetPoints())};
    for (const c_RuMnPrProfilDef& section : object.GetPrProfilDefSeznam().Items())
        lines.push_back(LineOf(GetGroundOf(section)));
    return lines;
}

bool HasChanged(const c_PolyLine2d& before, const c_PolyLine2d& now) {
    constexpr double SameHeight = 0.01;  // metres
    const auto isOff = [](const c_PolyLine2d& line, const c_Point2d& point, bool isOffBeyond) {
        double height = 0;
        return line.GetYAtX(point.x, height) == 0 ? std::abs(height - point.y) > SameHeight : isOffBeyond;
    };
    return std::ranges::any_of(before, [&](const c_Point2d& point) { return isOff(now, point, true); }) ||
           std::ranges::any_of(now, [&](const c_Point2d& point) { return isOff(before, point, false); });
}

}  // namespace

std::vector<GroundOfOthers::Profile> GroundOfOthers::ProfilesOf(const c_RuMnDesignObject& object) {
    std::vector<Profile> profiles;
    for (const c_RuMnPrProfilDef& section : object.GetPrProfilDefSeznam().Items())
        if (section.HasProfile() && section.GetPosition().IsValid())
            profiles.push_back(
                {section.GetPosition().GetPosition().GetPoint(), LineOf(GetGroundOf(section))});
    return profiles;
}

GroundOfOthers::GroundOfOthers(const c_RuMnDesignObject& object)
    : m_object(object), m_measured(ProfilesOf(object)) {
    for (c_RuMnDesignObject* const other : GetCurrentWorkspace()->GetAllObjects())
        if (other != &object) m_before.push_back({other, GroundLinesOf(*other)});
}

std::string GroundOfOthers::FindChanged() const {
    std::string names;
    for (const auto& [object, before] : m_before)
        if (!std::ranges::equal(before, GroundLinesOf(*object), std::not_fn(HasChanged)))
            AddToList(names, object->GetName());
    return names;
}

std::vector<std::string> GroundOfOthers::FindLeftBehind() const {
    const std::vector<Profile> now = ProfilesOf(m_object);
    const auto isAmong = [](const std::vector<Profile>& profiles, const Profile& one) {
        constexpr double Millimetre = 0.001;
        return std::ranges::any_of(profiles, [&](const Profile& other) {
            return one.place.GetDistanceTo(other.place) <= Millimetre &&
                   !HasChanged(one.ground, other.ground);
        });
    };
    const auto isFormer = [&](const Profile& one) { return isAmong(m_measured, one) && !isAmong(now, one); };
    std::vector<std::string> names;
    for (const auto& [object, before] : m_before)
        if (object->GetId() > m_object.GetId() && std::ranges::any_of(ProfilesOf(*object), isFormer))
            names.push_back(object->GetName());
    return names;
}
