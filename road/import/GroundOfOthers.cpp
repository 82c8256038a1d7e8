/*
 * Compares the ground lines of design objects before an import with those after it. The
 * constructor takes the state before, so it must run before the first point is added; FindChanged
 * and NoteLeftBehind read the present ground and hold it against that state. Objects are kept by
 * pointer and reference, so they must outlive this one.
 */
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

// Vertices of both lines are tested, as a new one may lie off between two old ones that still fit.
// Ground lost at an end is a change, ground gained isn't: from 0 to 10 m before and 0 to 15 m now
// at equal heights gives false, the reverse true.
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
    for (c_RuMnPrProfilDef& section : object.GetPrProfilDefSeznam().Items())
        if (section.HasProfile() && section.GetPosition().IsValid())
            profiles.push_back(
                {&section, section.GetPosition().GetPosition().GetPoint(), LineOf(GetGroundOf(section))});
    return profiles;
}

GroundOfOthers::GroundOfOthers(const c_RuMnDesignObject& object)
    : m_object(object), m_measured(ProfilesOf(object)) {
    for (c_RuMnDesignObject* const other : GetCurrentWorkspace()->GetAllObjects())
        if (other != &object) m_before.push_back({other, GroundLinesOf(*other)});
}

std::string GroundOfOthers::FindChanged() const {
    std::string names;
    // Lines are paired by their order, and a different number of them counts as changed too.
    for (const auto& [object, before] : m_before)
        if (!std::ranges::equal(before, GroundLinesOf(*object), std::not_fn(HasChanged)))
            AddToList(names, object->GetName());
    return names;
}

std::vector<std::string> GroundOfOthers::NoteLeftBehind() {
    const std::vector<Profile> now = ProfilesOf(m_object);
    const auto areAtOnePlace = [](const Profile& one, const Profile& other) {
        constexpr double Millimetre = 0.001;
        return one.place.GetDistanceTo(other.place) <= Millimetre;
    };
    const auto isAmong = [&](const std::vector<Profile>& profiles, const Profile& one) {
        return std::ranges::any_of(profiles, [&](const Profile& other) {
            return areAtOnePlace(one, other) && !HasChanged(one.ground, other.ground);
        });
    };
    // The object had a profile at this place that is gone now, and the section still has its
    // ground. The flag stands in for equal ground after a further import: a section left on the
    // first profile differs from the second, which is by then the former one.
    const auto isFormer = [&](const Profile& one) {
        return !isAmong(now, one) && std::ranges::any_of(m_measured, [&](const Profile& former) {
            return areAtOnePlace(one, former) && !isAmong(now, former) &&
                   (one.section->HasFlags(PrProfilDefFlag::OnFormerProfile) ||
                    !HasChanged(one.ground, former.ground));
        });
    };
    std::vector<std::string> names;
    for (const auto& [object, before] : m_before) {
        // A copy has the higher id, so older objects are passed over.
        if (object->GetId() <= m_object.GetId()) continue;
        std::vector<Profile> left = ProfilesOf(*object);
        std::erase_if(left, std::not_fn(isFormer));
        for (const Profile& one : left)
            one.section->SetFlags(one.section->GetFlags() | PrProfilDefFlag::OnFormerProfile);
        if (!left.empty()) names.push_back(object->GetName());
    }
    return names;
}
