// The cross sections that a route adds between the user's, for a finer road body.

#include "alignment/Alignment.h"
#include "host/geometry/PolyLine2d.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/AutomaticSections.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

// At station 0 itself the user's first section usually stands.
constexpr double FirstStation = 0.001;

// Where a lane begins and ends: the first four curves of its line, and the last four from the end.
std::vector<const c_RuMnKrivina*> CurvesAtEnds(const c_RuMnAlignment& alignment) {
    // With fewer than eight curves the two halves overlap: of five, the curves 1 to 3 come twice.
    // A line without curves gives an empty list.
    const int count = std::min(alignment.GetCount(), 4);
    std::vector<const c_RuMnKrivina*> curves;
    for (int i = 0; i < count; ++i) curves.push_back(alignment.GetKrivinaAt(i));
    for (int i = 1; i <= count; ++i) curves.push_back(alignment.GetKrivinaAt(alignment.GetCount() - i));
    return curves;
}

// Beside the axis, or as the height over it.
c_PolyLine2d AlongAxis(const c_RuMnAlignment& line, AdditionalLine kind, const c_RuMnAlignment& axis) {
    // Each point has the station as x, and the offset from the axis or the height as y, so that
    // both kinds of line can be searched for corners in the same way. Only the ends of the curves
    // are taken, not what lies between them.
    c_PolyLine2d points;
    // Equal to no real point, so the first one is kept.
    c_Point2d last{INFINITY, INFINITY};
    for (const c_RuMnKrivina& curve : line.Items()) {
        for (const RelativeKind place : {RelativeKind::Start, RelativeKind::End}) {
            c_Point2d point, foot;
            double stac = 0, direction = 0;
            // A curve mostly begins where the one before ended, and that point is taken once. The
            // exchange remembers the current point while it compares with the previous one.
            if (!curve.GetRelativePoint(place, 0, point) || point.IsEqual(std::exchange(last, point)))
                continue;
            if (kind == AdditionalLine::GradeLine)
                points.push_back(point);
            else if (axis.GetStacAtPoint(point, foot, stac) && axis.GetPointAtStac(stac, foot, &direction))
                points.AddXY(stac, (point.y - foot.y) * std::cos(direction) -
                                       (point.x - foot.x) * std::sin(direction));
        }
    }
    return points;
}

// Appends the stations of those points without which the line would be seen to run elsewhere.
void FindCorners(std::span<const c_Point2d> line, std::vector<double>& stations) {
    constexpr double Seen = 0.02;
    // There is nothing between the ends, which are never appended themselves. The lines below also
    // need at least one inner point.
    if (line.size() < 3) return;
    const c_Point2d &from = line.front(), &to = line.back();
    const auto distance = [&](const c_Point2d& point) {
        // The deviation is measured at the same station, not at right angles to the chord. If both
        // ends have one station, the height of the first is compared; a point outside the ends is
        // compared with the nearer one.
        const double share = to.x != from.x ? (point.x - from.x) / (to.x - from.x) : 0;
        return std::abs(point.y - std::lerp(from.y, to.y, std::clamp(share, 0.0, 1.0)));
    };
    const auto farthest = std::ranges::max_element(line.subspan(1, line.size() - 2), {}, distance);
    if (distance(*farthest) < Seen) return;
    // The farthest point splits the line and belongs to both parts. For (0, 0), (10, 0), (20, 1)
    // the chord has 0.5 at 10, so station 10 is a corner, and each part then has two points and
    // ends. Each part is shorter than the whole, as the corner is never an end.
    const std::size_t index = &*farthest - line.data();
    FindCorners(line.first(index + 1), stations);
    stations.push_back(farthest->x);
    FindCorners(line.subspan(index), stations);
}

std::vector<double> StationsOfCorners(const c_PolyLine2d& line) {
    // Corners closer together than this make a step, and a section is added on either side of it:
    // 50 and 50.004 also give 49.99 and 50.014. The loop's count is taken beforehand, so that the
    // added stations aren't examined in turn.
    constexpr double BesideStep = 0.01;
    std::vector<double> stations;
    FindCorners(line, stations);
    // At a step, as between two house fronts, one section can't have both sides.
    for (std::size_t i = 1, count = stations.size(); i < count; ++i)
        if (std::abs(stations[i] - stations[i - 1]) < BesideStep)
            stations.insert(stations.end(), {stations[i - 1] - BesideStep, stations[i] + BesideStep});
    // Stations beside steps stand at the end, so the list needn't ascend.
    return stations;
}

c_RuMnDodatnaOsElementPointList FindFollowers(const c_RuMnDodatnaOsElementPointList& points,
                                              const c_RuMnAlignment& line, AdditionalLine kind) {
    c_RuMnDodatnaOsElementPointList found;
    FindDodatnaOsElementPoints(found, points, line.GetName(), kind);
    return found;
}

// The edges of the road's own lanes and widenings run evenly between their ends.
bool IsOfUser(const c_RuMnDodatnaOsElementPointList& followers) {
    return std::ranges::any_of(followers, &c_RuMnDodatnaOsElementPoint::IsOfUser);
}

void FinishSections(const c_RuMnPrProfilDefSeznam& sections, bool refreshTerrain,
                    const c_RuMnPrElemTipIdArray* types) {
    // Runs when all new sections are in the list, because an automatic one gets its elements from
    // the fixed sections around it.
    FillAutomaticSections(sections, types);
    if (!refreshTerrain) return;
    // Goes over the whole list, not just the sections that were added.
    for (c_RuMnPrProfilDef& section : sections.Items()) sections.RefreshTerrain(&section, false);
}

}  // namespace

int SectionedRoute::AddPrecniByInterval(double step, bool refreshTerrain,
                                        const c_RuMnPrElemTipIdArray* types) {
    const int added = m_prProfilDefs->AddByInterval(step);
    FinishSections(*m_prProfilDefs, refreshTerrain, types);
    return added;
}

int SectionedRoute::AddPrecniAtMainPoints(bool useRange, double from, double to, bool refreshTerrain,
                                          const c_RuMnPrElemTipIdArray* types) {
    // This station is added whatever the range is.
    int added = m_prProfilDefs->AddAtStac(FirstStation) ? 1 : 0;
    const auto addAt = [&](const c_RuMnKrivina* curve, AdditionalLine kind) {
        added +=
            m_prProfilDefs->AddAtCurveMainPoints(curve, kind == AdditionalLine::Axis, useRange, from, to);
    };
    const auto addAtEndsOf = [&](const Alignments& lines, AdditionalLine kind) {
        for (const auto& line : lines) {
            const auto followers = FindFollowers(*m_elementPoints, *line, kind);
            // No point of the cross sections follows this line, so it needs no sections.
            if (followers.empty()) continue;
            for (const c_RuMnKrivina* curve : CurvesAtEnds(*line)) addAt(curve, kind);
            // Corners are searched only if at least one follower is the user's; otherwise the
            // curves at the ends are enough.
            if (!IsOfUser(followers)) continue;
            // The range is checked here, because unlike the call for curves this one isn't given
            // it.
            for (const double stac : StationsOfCorners(AlongAxis(*line, kind, Route::GetOs())))
                if (!useRange || (from <= stac && stac <= to)) added += m_prProfilDefs->AddAtStac(stac);
        }
    };
    // The route's own axis gives the main points of all its curves, the additional lines only
    // those near their ends.
    for (const c_RuMnKrivina& curve : Route::GetOs().Items()) addAt(&curve, AdditionalLine::Axis);
    addAtEndsOf(GetDodatneNivelete(), AdditionalLine::GradeLine);
    addAtEndsOf(GetDodatneOsi(), AdditionalLine::Axis);
    // Called once after all three sources, so that elements and terrain are worked out for the
    // complete list.
    FinishSections(*m_prProfilDefs, refreshTerrain, types);
    return added;
}
