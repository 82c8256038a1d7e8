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

// The one nearer to the axis.
double InnerEndOf(const AcGePoint2dArray& path) {
    const auto [left, right] = std::ranges::minmax(path, {}, &AcGePoint2d::x);
    return std::clamp(0.0, left.x, right.x);
}

// Where one of the road's slopes ends on the ground. A river's banks are drawn by hand, as what is beside
// them.
struct Slope {
    AcGePoint2dArray path;  // outwards

    bool IsLeft() const { return path.back().x < path.front().x; }
    bool IsCut() const { return path.back().y > path.front().y; }
    // As at a wall or a kerb that stands at the edge of the shoulder. A path there lies beside it.
    bool BeginsAt(const AcGePoint2dArray& line) const {
        const auto [left, right] = std::ranges::minmax(line, {}, &AcGePoint2d::x);
        const auto [foot, top] = std::ranges::minmax(line, {}, &AcGePoint2d::y);
        return std::abs(path.front().x - InnerEndOf(line)) <= Touching && right.x - left.x <= top.y - foot.y;
    }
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
    // Whether it runs against that wall, which stands in the ground, so that the line behind stays as it is.
    // In a cut a lower wall holds only what is as low, and the slope goes on over it.
    bool IsHeldBy(const AcGePoint2dArray& wall, const AcGePoint2dArray& line,
                  const AcGePoint2dArray& ground) const {
        constexpr double LeastHeight = 0.5;  // metres, and what is lower is a kerb or paving
        const auto topOfGround = [&](double x) { return TopOfPath(ground, x).value_or(-INFINITY); };
        const double highest = std::ranges::max(line, {}, &AcGePoint2d::y).y;
        const auto standsOut = [&](const AcGePoint2d& corner) {
            const double way = IsLeft() ? path.front().x - corner.x : corner.x - path.front().x;
            const double held =
                std::max(*TopOfPath(path, corner.x), std::min(topOfGround(corner.x), highest));
            return way >= -Touching && corner.y >= held - Unnoticed;
        };
        const auto [foot, top] = std::ranges::minmax(wall, {}, &AcGePoint2d::y);
        const double face = InnerEndOf(wall);
        return top.y - foot.y >= LeastHeight && std::ranges::any_of(wall, standsOut) &&
               foot.y <= std::min(*TopOfPath(path, face), topOfGround(face)) + Unnoticed;
    }
};

struct Surroundings {
    AcGePoint2dArray ground;
    std::vector<Slope> slopes;
    std::vector<AcGePoint2dArray> walls;
    AcGeBoundBlock2d road;  // around what carries the traffic, and what borders it

    Surroundings(const c_RuMnPrProfil& section, const std::vector<const c_RuMnPrElement*>& lines) {
        for (const c_RuMnPrElement* const strip : FindStrips(section))
            for (const AcGePoint2d& corner : PlacesOf(*strip)) road.extend(corner);
        if (const c_RuMnPrElement* const line = FindGround(section)) ground = PlacesOf(*line);
        for (const c_RuMnPrElement* const slope : FindSlopes(section))
            if (slope->GetPointCount() > 1 && !IsBankSlope(*slope)) slopes.push_back({PlacesOf(*slope)});
        for (const c_RuMnPrElement* const line : lines)
            if (IsWall(section, *line)) walls.push_back(PlacesOf(*line));
    }

    // Whether a wall before the line holds the slope. In a cut it may begin there: it's still founded.
    bool IsHeldBefore(const AcGePoint2dArray& line, const Slope& slope) const {
        const double place = InnerEndOf(line), nearest = slope.IsCut() ? -Touching : Touching;
        return std::ranges::any_of(walls, [&](const AcGePoint2dArray& wall) {
            const double face = InnerEndOf(wall);
            return (slope.IsLeft() ? face - place : place - face) > nearest &&
                   slope.IsHeldBy(wall, line, ground);
        });
    }
};

// Notes where the line lies while it's beside the slopes. Whether one of them has reached it since.
bool IsReached(const AcGePoint2dArray& path, const Surroundings& around, std::optional<double>& beside) {
    const double inner = InnerEndOf(path);
    const auto slope = std::ranges::find(around.slopes, inner < 0, &Slope::IsLeft);
    if (slope == around.slopes.end()) return false;
    if (slope->WayTo(inner) >= -Touching) {
        if (!slope->BeginsAt(path)) beside = std::abs(inner);
        return false;
    }
    // A fence that was at the top of a cut may have gone to the shoulder of a fill.
    if (!beside || std::abs(inner) < *beside - Touching || !slope->Meets(path, around.ground) ||
        around.IsHeldBefore(path, *slope))
        return false;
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
    const std::vector<const c_RuMnPrElement*> lines = FindDrawnLines(section);
    if (lines.empty()) return found;
    const double stac = section.GetPosition().GetStac();
    Surroundings around(section.GetProfil(), lines);
    // The former points may be deleted before the new ones are read.
    if (around.ground.empty()) return found;
    c_Point2d place;
    const bool isThere = section.GetPlanPoint(place) && place.IsEqual(std::exchange(m_place, place)),
               isSurveyedAnew = std::exchange(m_groundRevision, GetGroundRevision()) != GetGroundRevision();
    for (const c_RuMnPrElement* const line : lines) {
        Line& before = m_lines[line->GetElemTipId().number];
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

std::vector<const c_RuMnPrElement*> FindDrawnLines(const c_RuMnPrProfilDef& section) {
    std::vector<const c_RuMnPrElement*> lines;
    for (const c_RuMnPrElemTipId& type : TypesOfUser(section))
        if (const c_RuMnPrElement* const line = section.GetProfil().FindElement(type);
            line && line->GetElemTip() && line->IsCalculated() && IsLine(line->GetKind()) &&
            line->GetKind() != ElementKind::ConstructionLine && line->GetPointCount() > 1)
            lines.push_back(line);
    return lines;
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
