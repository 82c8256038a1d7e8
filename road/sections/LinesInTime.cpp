#include "road/sections/LinesInTime.h"

#include "road/sections/DrawnBodies.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/stations/ProfileDefinition.h"

#include <algorithm>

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

    explicit Surroundings(const c_RuMnPrProfil& section) {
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

}  // namespace

std::vector<SectionProblemRange> LinesInTime::Follow(const c_RuMnPrProfilDef& section) {
    std::vector<SectionProblemRange> found;
    const c_RuMnPrElemTipIdArray types = TypesOfUser(section);
    if (types.empty()) return found;
    const double stac = section.GetPosition().GetStac();
    const Surroundings around(section.GetProfil());
    for (const c_RuMnPrElemTipId& type : types) {
        const c_RuMnPrElement* const line = section.GetProfil().FindElement(type);
        if (!line || !line->GetElemTip() || !line->IsCalculated() || !IsLine(line->GetKind()) ||
            line->GetKind() == ElementKind::ConstructionLine || line->GetPointCount() < 2)
            continue;
        if (IsReached(PlacesOf(*line), around, m_lines[type.number].beside))
            found.push_back({SectionProblem::ReachedBySlope, stac, stac, line->GetElemTip()->ShownName()});
    }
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
