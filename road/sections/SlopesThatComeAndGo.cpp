#include "road/sections/SlopesThatComeAndGo.h"

#include "road/RoadObject.h"
#include "road/sections/RoadDefinition.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/stations/StationList.h"

#include <algorithm>

namespace {

constexpr double SameHeight = 0.15;  // of road and ground in neighbouring sections

// One side of a section. Offsets count outwards from the axis, and heights from the grade line. The slope
// begins behind a strip: a shoulder or, beside a sidewalk or a swale, a berm.
struct SideOfSection {
    double stac = 0;
    bool isEndOfStretch = false;  // of the constants: the road may be built in another way from there on
    AcGePoint2dArray strip, slope, ground;  // without a slope of the constants the three are empty
    bool isCut = false, hasBerm = false;
    double edge = 0;  // of the carriageway
};

double HeightAt(const AcGePoint2dArray& line, double x) {
    return -HeightOverPath(line, {x, 0}).value_or(0);
}

SideOfSection SideOf(const c_RuRdPrProfilDef& section, Side side) {
    SideOfSection found;
    double grade = 0;
    if (!section.GetStac(found.stac) || !section.GetNiveletaHeight(grade)) return found;
    found.isEndOfStretch = section.IsEndOfStretch(found.stac);
    const c_RuRdPrecniCalculation2* const calculation = section.GetCalculation();
    if (section.GetDetail() < SectionDetail::Whole || !calculation || calculation->GetOdvodnja(side).found)
        return found;

    const c_RuMnPrElemTipIdArray ofUser = TypesOfUser(section);
    const auto pointsOf = [&](const TypeName& type) {
        AcGePoint2dArray points;
        const c_RuMnPrElement* const line = section.GetProfil().FindElementByName(type[side]);
        if (!line || !line->IsCalculated() || ofUser.Contains(line->GetElemTipId())) return points;
        line->GetPoints2d(points);
        for (AcGePoint2d& point : points) point = {OutwardSign(side) * point.x, point.y - grade};
        return points;
    };
    const AcGePoint2dArray cut = pointsOf(Type::CutSlope), fill = pointsOf(Type::FillSlope);
    const AcGePoint2dArray shoulder = pointsOf(Type::Shoulder), berm = pointsOf(Type::Berm);
    if (shoulder.empty() == berm.empty() || cut.empty() == fill.empty()) return found;
    found.isCut = fill.empty();
    found.slope = found.isCut ? cut : fill;
    found.hasBerm = shoulder.empty();
    found.strip = found.hasBerm ? berm : shoulder;
    found.edge = found.strip.front().x;
    for (const TypeName& beside : {Type::Gutter, Type::Kerb, Type::Swale})
        for (const AcGePoint2d& point : pointsOf(beside)) found.edge = std::min(found.edge, point.x);
    found.ground = pointsOf(Type::Ground);
    if (side == Side::Left) std::ranges::reverse(found.ground);
    return found;
}

// Where a hillside rises evenly, a road that comes out of it loses its cut slope at a blow too, and everybody
// expects that.
bool HasHollow(const AcGePoint2dArray& ground, double from, double to) {
    constexpr double LeastDepth = 0.2;
    double top = HeightAt(ground, from);
    return std::ranges::any_of(ground, [&](const AcGePoint2d& corner) {
        if (corner.x <= from || corner.x >= to) return false;
        top = std::max(top, corner.y);
        return top - corner.y > LeastDepth;
    });
}

// A berm and a shoulder begin at the same place, but have widths of their own.
bool IsSameRoad(const SideOfSection& a, const SideOfSection& b) {
    constexpr double Farthest = 25;
    return !a.isEndOfStretch && !b.isEndOfStretch && b.stac - a.stac <= Farthest &&
           AreWithin(a.strip.front(), b.strip.front(), SameHeight) &&
           (a.hasBerm != b.hasBerm || AreWithin(a.strip.back(), b.strip.back(), SameHeight));
}

// That of the cut slope or, where the ditch before it comes and goes too, of the line that leads down into
// that.
double CutHeightAt(const SideOfSection& cut, double x) {
    const AcGePoint2d &edge = cut.strip.back(), &foot = cut.slope.front();
    return x > foot.x ? HeightAt(cut.slope, x) : std::lerp(edge.y, foot.y, (x - edge.x) / (foot.x - edge.x));
}

bool DifferAtABlow(const SideOfSection& a, const SideOfSection& b) {
    constexpr double Step = 0.1, LeastArea = 3;
    if (a.slope.empty() || b.slope.empty() || !IsSameRoad(a, b)) return false;
    const bool isFirstLonger = a.slope.back().x > b.slope.back().x;
    const SideOfSection &longer = isFirstLonger ? a : b, &shorter = isFirstLonger ? b : a;
    const double end = longer.slope.back().x;
    if (!longer.isCut || !HasHollow(longer.ground, longer.edge, end)) return false;

    double area = 0;
    for (double x = longer.edge; x < end; x += Step) {
        const double land = HeightAt(longer.ground, x);
        if (std::abs(land - HeightAt(shorter.ground, x)) > SameHeight) return false;
        const bool isBuiltAlike = longer.hasBerm == shorter.hasBerm;
        if (x > shorter.slope.back().x) {
            if (x > (isBuiltAlike ? longer.slope.front() : longer.strip.back()).x)
                area += (land - CutHeightAt(longer, x) - SameHeight) * Step;
        } else if (isBuiltAlike && shorter.isCut &&
                   x > std::max(longer.slope.front().x, shorter.slope.front().x) &&
                   std::abs(HeightAt(longer.slope, x) - HeightAt(shorter.slope, x)) > SameHeight) {
            return false;
        }
    }
    return area > LeastArea;
}

}  // namespace

std::vector<SectionProblemRange> FindSlopesThatComeAndGo(const c_RuRdRoadObject& road, Side side) {
    std::vector<SectionProblemRange> ranges;
    SideOfSection before;
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        const c_RuRdPrProfilDef* const ofRoad = c_RuRdPrProfilDef::FromObject(&section);
        if (!ofRoad || !section.GetPosition().IsValid()) continue;
        SideOfSection here = SideOf(*ofRoad, side);
        if (DifferAtABlow(before, here))
            AddStretch(ranges, {SectionProblem::SlopeComesAndGoes, before.stac, here.stac,
                                road.GetPrElemTipMap().FindByName(Type::CutSlope[side])->ShownName()});
        before = std::move(here);
    }
    return ranges;
}
