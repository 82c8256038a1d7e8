#include "road/sections/LinesInTime.h"

#include "road/sections/DrawnBodies.h"
#include "terrain/model/GroundStamp.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/stations/ProfileDefinition.h"

#include <algorithm>
#include <utility>

namespace {

constexpr double Unnoticed = 0.05;  // metres

// Where one of the road's slopes ends on the ground.
struct Slope {
    AcGePoint2dArray path;  // outwards

    bool IsLeft() const { return path.back().x < path.front().x; }
    // How far outside of that x lies. A negative number where the slope runs over or under it.
    double WayTo(double x) const { return IsLeft() ? path.back().x - x : x - path.back().x; }
    // Whether that digs away or covers something of the line. A pipe deep in the ground stays as it is.
    bool Meets(const AcGePoint2dArray& line, const AcGePoint2dArray& ground) const {
        const auto isDeepUnder = [](const AcGePoint2dArray& surface, const AcGePoint2d& corner) {
            return HeightOverTop(surface, corner).value_or(0) <= -Unnoticed;
        };
        return std::ranges::any_of(line, [&](const AcGePoint2d& corner) {
            return WayTo(corner.x) < -Unnoticed &&
                   !(isDeepUnder(ground, corner) && isDeepUnder(path, corner));
        });
    }
};

struct Surroundings {
    AcGePoint2dArray ground;
    std::vector<Slope> slopes;
    AcGeBoundBlock2d road;  // around what carries the traffic, and what borders it

    explicit Surroundings(const c_RuMnPrProfil& section) {
        for (const c_RuMnPrElement* const strip : FindStrips(section))
            for (const AcGePoint2d& corner : PlacesOf(*strip)) road.extend(corner);
        if (const c_RuMnPrElement* const line = FindGround(section)) ground = PlacesOf(*line);
        for (const c_RuMnPrElement* const slope : FindSlopes(section))
            if (slope->GetPointCount() > 1) slopes.push_back({PlacesOf(*slope)});
    }
};

// Notes where the line lies while it's beside the slopes. Whether one of them has reached it since.
bool IsReached(const AcGePoint2dArray& path, const Surroundings& around, std::optional<double>& beside) {
    const auto [left, right] = std::ranges::minmax(path, {}, &AcGePoint2d::x);
    const double inner = std::clamp(0.0, left.x, right.x);  // its end nearer to the axis
    const auto slope = std::ranges::find(around.slopes, inner < 0, &Slope::IsLeft);
    if (slope == around.slopes.end()) return false;
    if (slope->WayTo(inner) >= -Touching) {
        beside = std::abs(inner);
        return false;
    }
    // A fence that was at the top of a cut may have gone to the shoulder of a fill.
    if (!beside || std::abs(inner) < *beside - Touching || !slope->Meets(path, around.ground)) return false;
    beside.reset();
    return true;
}

// As the former ground does, or rock: from one side of the road to the other, and nowhere over the ground.
bool IsTracedInGround(const AcGePoint2dArray& path, const Surroundings& around) {
    if (path.front().distanceTo(path.back()) <= Unnoticed || around.road.isEmpty()) return false;
    const auto [left, right] = std::ranges::minmax(path, {}, &AcGePoint2d::x);
    return left.x <= around.road.minPoint().x && around.road.maxPoint().x <= right.x &&
           std::ranges::all_of(path, [&](const AcGePoint2d& corner) {
               return HeightOverTop(around.ground, corner).value_or(INFINITY) <= Unnoticed;
           });
}

// Whether a corner has moved with the ground over it.
bool HasMovedWith(const AcGePoint2dArray& before, const AcGePoint2dArray& ground, const AcGePoint2dArray& now,
                  const AcGePoint2dArray& newGround) {
    if (before.size() != now.size()) return false;
    for (std::size_t i = 0; i < now.size(); ++i) {
        const auto depth = HeightOverTop(ground, before[i]), newDepth = HeightOverTop(newGround, now[i]);
        if (depth && newDepth && std::abs(now[i].y - before[i].y) > Unnoticed &&
            std::abs(now[i].x - before[i].x) <= Touching && std::abs(*newDepth - *depth) <= Touching)
            return true;
    }
    return false;
}

}  // namespace

std::vector<SectionProblemRange> LinesInTime::Follow(const c_RuMnPrProfilDef& section) {
    std::vector<SectionProblemRange> found;
    const c_RuMnPrElemTipIdArray types = TypesOfUser(section);
    if (types.empty()) return found;
    const double stac = section.GetPosition().GetStac();
    Surroundings around(section.GetProfil());
    c_Point2d place;
    const bool isThere = section.GetPlanPoint(place) && place.IsEqual(std::exchange(m_place, place)),
               isSurveyedAnew = std::exchange(m_groundRevision, GetGroundRevision()) != GetGroundRevision();
    for (const c_RuMnPrElemTipId& type : types) {
        const c_RuMnPrElement* const line = section.GetProfil().FindElement(type);
        if (!line || !line->GetElemTip() || !line->IsCalculated() || !IsLine(line->GetKind()) ||
            line->GetKind() == ElementKind::ConstructionLine || line->GetPointCount() < 2)
            continue;
        Line& before = m_lines[type.number];
        const auto add = [&](SectionProblem problem) {
            found.push_back({problem, stac, stac, line->GetElemTip()->ShownName()});
        };
        AcGePoint2dArray path = PlacesOf(*line);
        if (IsReached(path, around, before.beside)) add(SectionProblem::ReachedBySlope);
        if (isThere && isSurveyedAnew && HasMovedWith(before.path, m_ground, path, around.ground))
            add(SectionProblem::FollowsNewGround);
        before.path = IsTracedInGround(path, around) ? std::move(path) : AcGePoint2dArray();
    }
    m_ground = std::move(around.ground);
    return found;
}

bool HoldsLinesOfUser(const c_RuMnPrProfilDef& section) {
    std::vector<const c_RuMnPrProfil*> profiles = section.GetCharacteristicProfiles();
    profiles.push_back(&section.GetProfil());
    const auto isLine = [&](const c_RuMnPrElemTipId& type) {
        return std::ranges::any_of(profiles, [&](const c_RuMnPrProfil* profile) {
            const c_RuMnPrElement* const drawn = profile->FindTmplElement(type);
            return drawn && IsLine(drawn->GetKind());
        });
    };
    return std::ranges::any_of(TypesOfUser(section), isLine);
}
