// The cross-falls of a road's two sides as lines along its axis.

#include "alignment/Alignment.h"
#include "host/geometry/Arc2d.h"
#include "model/settings/DesignSettings.h"
#include "road/RoadObject.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/widening/Widening.h"
#include "xsection/calc/SectionInput.h"

namespace {

// Percent.
constexpr double SameFall = 0.00001;

using Falls = BySide<double>;

Falls Roof(double slope) {
    return {std::abs(slope), -std::abs(slope)};
}

Falls OneSided(double slope) {
    return {slope, slope};
}

bool IsOneSided(const Falls& falls) {
    return std::abs(falls.left - falls.right) < SameFall;
}

// A run of its own length, beside a transition curve that lies between these two stations.
StationRun PlaceRun(const c_RuRdVjcPodaljsaj& run, double straightEnd, double arcEnd, bool entry) {
    const double length = std::max(0.0, run.length);
    const StationRun transition = entry ? StationRun{straightEnd, arcEnd} : StationRun{arcEnd, straightEnd};
    double from = (transition.from + transition.to - length) / 2;
    if (run.placement == RunPlacement::AtArc) from = entry ? arcEnd - length : arcEnd;
    if (run.placement == RunPlacement::AtStraight) from = entry ? straightEnd : straightEnd - length;
    return {from, from + length};
}

StationRun RunOf(const c_RuMnKrivina& curve, const c_RuRdVjcPodaljsaj& own, const c_RuRdRazsiritev* widening,
                 bool entry) {
    const double straightEnd = entry ? curve.GetStac() : curve.GetEndStac();
    const double arcEnd = entry ? curve.GetStacZacetkaLoka() : curve.GetStacKoncaLoka();
    if (own.on) return PlaceRun(own, straightEnd, arcEnd, entry);
    if (widening && !(entry ? curve.HasPrehodnica1() : curve.HasPrehodnica2()))
        return widening->GetRun(curve, entry);
    return {std::min(straightEnd, arcEnd), std::max(straightEnd, arcEnd)};
}

// Lays the changes of the cross-fall one after the other. Each replaces what lay in its stretch.
class CrossFallLines {
public:
    CrossFallLines(c_PolyLine2d& left, c_PolyLine2d& right, const Falls& first)
        : m_lines{&left, &right}, m_falls(first) {}

    void AddCurve(const c_RuMnKrivina& curve, const c_RuRdPrecniSklonKrivina& record,
                  const c_RuRdRazsiritev* widening) {
        const double inwards = curve.GetSmer() == c_Arc2d::CounterClockwise ? record.slope : -record.slope;
        const StationRun entry = RunOf(curve, record.runEntry, widening, true);
        const StationRun exit = RunOf(curve, record.runExit, widening, false);
        const Falls inCurve = record.roof ? Roof(inwards) : OneSided(inwards);
        const Falls after = record.roofAfter ? Roof(record.slopeAfter) : OneSided(record.slopeAfter);
        if (IsOneSided(inCurve)) {
            Twist(entry, inCurve);
            Twist(exit, after);
        } else {
            // Into a curve that has a roof, and out of it, both sides turn evenly.
            Change(entry, inCurve, std::nullopt);
            Change(exit, after, std::nullopt);
        }
        if (const c_RuRdVjcLomPrema& change = record.breakStraight; change.on) {
            const double from = curve.GetEndStac() + change.distance;
            Change({from, from + std::max(0.0, change.length)}, OneSided(change.slope), std::nullopt);
        }
    }

private:
    // Between a roof and a one-sided fall, the side that has farther to go turns alone until the carriageway
    // is one plane; at the same rate both then turn together.
    void Twist(const StationRun& run, const Falls& to) {
        if (IsOneSided(m_falls) == IsOneSided(to) || !(run.to > run.from))
            return Change(run, to, std::nullopt);
        const bool leavesRoof = IsOneSided(to);
        const Falls& roof = leavesRoof ? m_falls : to;
        const double plane = leavesRoof ? to.left : m_falls.left;
        const double common =
            std::abs(roof.left - plane) > std::abs(roof.right - plane) ? roof.right : roof.left;
        const double alone = std::abs(roof.left - roof.right);
        const double length = (run.to - run.from) * alone / (alone + std::abs(common - plane));
        Change(run, to, c_Point2d(leavesRoof ? run.from + length : run.to - length, common));
    }

    void Change(const StationRun& run, const Falls& to, const std::optional<c_Point2d>& via) {
        for (const Side side : BothSides) {
            c_PolyLine2d part{{run.from, m_falls[side]}, {run.to, to[side]}};
            if (via) part.InsertPointAt(1, *via);
            m_lines[side]->MergeByX(part);
        }
        m_falls = to;
    }

    BySide<c_PolyLine2d*> m_lines;
    Falls m_falls;  // after the last change
};

// An axis mostly begins with a bare point. The section there lies on the first straight, not before the steps
// that lead to its cross-fall.
void DropFirstSteps(c_PolyLine2d& line, double stac) {
    while (line.size() > 1 && std::abs(line[0].x - stac) < StationTolerance &&
           std::abs(line[1].x - stac) < StationTolerance)
        line.RemoveAt(0);
}

// Nor does the last straight turn at the bare point that ends it.
void DropLastSteps(c_PolyLine2d& line, double stac) {
    while (line.size() > 1 && std::abs(line.back().x - stac) < StationTolerance &&
           std::abs(line[line.size() - 2].x - stac) < StationTolerance)
        line.pop_back();
}

}  // namespace

bool c_RuRdRoadObject::GetPrecniSklonKrivineRecord(const c_RuMnKrivina* curve,
                                                   c_RuRdPrecniSklonKrivina& record) const {
    if (!m_curveCrossFalls->Lookup(curve, record)) return false;
    if (record.computed)
        record.slope = CalcPrecniSklon(GetNastavitve().GetDouble(Setting::DesignSpeed), curve->GetRadij());
    return true;
}

bool c_RuRdRoadObject::SetPrecniSklonKrivine(const c_RuMnKrivina* curve,
                                             const c_RuRdPrecniSklonKrivina& record) {
    m_curveCrossFalls->SetAt(curve, record);
    MarkChanged();
    return true;
}

bool c_RuRdRoadObject::BuildPrecniSkloniKrivine(c_PolyLine2d& left, c_PolyLine2d& right) const {
    const c_RuMnKrivina* first = GetOs().GetFirstKrivina();
    if (!first) return true;
    Falls before = OneSided(LeastCrossFall);
    if (c_RuRdPrecniSklonKrivina record; GetPrecniSklonKrivineRecord(first, record))
        before = record.roof ? Roof(record.slope) : OneSided(0);

    CrossFallLines lines(left, right, before);
    for (const c_RuMnKrivina& curve : GetOs().Items()) {
        c_RuRdPrecniSklonKrivina record;
        if (!GetPrecniSklonKrivineRecord(&curve, record)) record.slope = LeastCrossFall;
        lines.AddCurve(curve, record, m_widenings->FindRazsiritev(&curve));
    }
    if (first->GetLength() == 0)
        for (c_PolyLine2d* line : {&left, &right}) DropFirstSteps(*line, first->GetStac());
    if (const c_RuMnKrivina* last = GetOs().GetLastKrivina(); last->GetLength() == 0)
        for (c_PolyLine2d* line : {&left, &right}) DropLastSteps(*line, last->GetStac());
    return true;
}

const BySide<c_PolyLine2d>& c_RuRdRoadObject::GetCrossFallLines() const {
    // Both only rise, and the axis changes before the road hears of it.
    const std::uint64_t revision = m_revision + GetOs().GetRevision();
    if (m_crossFalls && m_revisionOfCrossFalls == revision) return *m_crossFalls;

    BySide<c_PolyLine2d> lines;
    BuildPrecniSkloniKrivine(lines.left, lines.right);
    for (const c_RuRdPrSkloniOdsek& section : *m_crossFallSections) {
        c_PolyLine2d drawn;
        section.AddToPolyline(drawn);
        lines.left.MergeByX(drawn);
        lines.right.MergeByX(drawn);
    }
    m_crossFalls = std::make_unique<BySide<c_PolyLine2d>>(std::move(lines));
    m_revisionOfCrossFalls = revision;
    return *m_crossFalls;
}

bool c_RuRdRoadObject::GetPrecniSkloni(c_PolyLine2d& left, c_PolyLine2d& right) const {
    const BySide<c_PolyLine2d>& lines = GetCrossFallLines();
    left = lines.left;
    right = lines.right;
    return true;
}

bool c_RuRdRoadObject::GetPrecniSkloniAtStac(double stac, double* left, double* right) const {
    const BySide<c_PolyLine2d>& lines = GetCrossFallLines();
    lines.left.GetYAtX(stac, *left);
    return lines.right.GetYAtX(stac, *right) == 0;
}

bool c_RuRdRoadObject::GetRobAsfaltaVisine(c_PolyLine2d& left, c_PolyLine2d& right) const {
    GetPrecniSkloni(left, right);
    const SuperelevationMode mode = GetPrecniMode();
    if (mode != SuperelevationMode::Centre && mode != SuperelevationMode::InnerEdge) return true;

    const double fromPivot = GetPolSirinaVozisca() * (mode == SuperelevationMode::InnerEdge ? 2 : 1);
    for (c_Point2d& point : left) point.y *= -fromPivot / 100;
    for (c_Point2d& point : right) point.y *= fromPivot / 100;
    return true;
}
