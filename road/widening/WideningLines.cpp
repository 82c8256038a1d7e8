// The edges of a widened carriageway: as offsets along the stations, and as axes in the plan.

#include "alignment/Alignment.h"
#include "alignment/polylines/OffsetProfile.h"
#include "alignment/polylines/StationPolyline.h"
#include "host/geometry/Arc2d.h"
#include "host/geometry/PolyLine2d.h"
#include "model/settings/DesignSettings.h"
#include "road/RoadObject.h"
#include "road/crossfall/Superelevation.h"
#include "road/lanes/AdditionalLane.h"
#include "road/widening/EdgeAxes.h"
#include "road/widening/Widening.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/route/ElementPoints.h"

#include <map>

namespace {

std::string AxisName(Side side, c_RuMnBaseObjectId widening) {
    return (side == Side::Left ? "RazsiritevOsLeva_" : "RazsiritevOsDesna_") +
           std::to_string(widening.GetId() + 1);
}

// Appends the offsets along the curve's entry or exit transition: `base`, and as much of the widening as
// there is so far.
void AddTransitionOffsets(const c_RuMnKrivina& curve, bool entry, double base, double widening,
                          c_RuMnStacFlagPolyline& offsets) {
    c_PolyLine2d run;
    CalcPrehodPolyline(widening, entry ? curve.GetDolzinaPrehodnice1() : curve.GetDolzinaPrehodnice2(), entry,
                       run);
    const double start = entry ? curve.GetStac() : curve.GetStacKoncaLoka();
    for (const c_Point2d& point : run) offsets.AddVertex(start + point.x, base + point.y, 0, false);
}

void AddWideningOffsets(const c_RuMnKrivina& curve, double widening, c_RuMnStacFlagPolyline& offsets) {
    if (curve.HasPrehodnica1())
        AddTransitionOffsets(curve, true, 0, widening, offsets);
    else
        offsets.AddVertex(curve.GetStac(), 0, 0, false);
    if (curve.GetDolzinaLoka() != 0)
        for (const double stac : {curve.GetStacZacetkaLoka(), curve.GetStacKoncaLoka()})
            offsets.AddVertex(stac, widening, 0, false);
    if (curve.HasPrehodnica2())
        AddTransitionOffsets(curve, false, 0, widening, offsets);
    else
        offsets.AddVertex(curve.GetEndStac(), 0, 0, false);
}

// One edge through a curve: out along the entry, round the arc, and back along the exit.
class WidenedEdge {
public:
    // Both offsets are negative on the left.
    WidenedEdge(const c_RuMnAlignment& axis, const c_RuMnKrivina& curve, double base, double widening)
        : m_axis(axis), m_curve(curve), m_base(base), m_widening(widening) {}

    BulgePath Build(const StationRun& entry, const StationRun& exit) const {
        const StationRun full = FullWidth(entry, exit);
        BulgePath edge =
            m_curve.HasPrehodnica1() ? AlongTransition(true) : Taper(entry.from, full.from, true);
        BulgePath back = m_curve.HasPrehodnica2() ? AlongTransition(false) : Taper(exit.to, full.to, false);
        if (edge.empty() || back.empty()) return {};
        edge.back().bulge = ArcBulge(full.to - full.from);
        edge.insert(edge.end(), back.begin(), back.end());
        return edge;
    }

private:
    // Runs that would pass each other on a short arc meet there.
    StationRun FullWidth(const StationRun& entry, const StationRun& exit) const {
        const double arcStart = m_curve.GetStacZacetkaLoka(), arcEnd = m_curve.GetStacKoncaLoka();
        const double from = m_curve.HasPrehodnica1() ? arcStart : std::clamp(entry.to, arcStart, arcEnd);
        const double to = m_curve.HasPrehodnica2() ? arcEnd : std::clamp(exit.from, arcStart, arcEnd);
        return from <= to ? StationRun{from, to} : StationRun{(from + to) / 2, (from + to) / 2};
    }

    // By the angle, since the loop of a ramp turns by more than half a circle.
    double ArcBulge(double length) const {
        if (!(m_curve.GetRadij() > 0)) return 0;
        const double bulge = std::tan(length / m_curve.GetRadij() / 4);
        return m_curve.GetSmer() == c_Arc2d::Clockwise ? -bulge : bulge;
    }

    BulgePath AlongTransition(bool entry) const {
        c_RuMnStacFlagPolyline offsets;
        AddTransitionOffsets(m_curve, entry, m_base, m_widening, offsets);
        return BesideAxis(offsets);
    }

    BulgePath BesideAxis(const c_RuMnStacFlagPolyline& offsets) const {
        if (offsets.numVerts() == 0) return {};
        c_RuMnAlgnPolyline line;
        m_axis.BuildAlgnPolylineRange(line, offsets.vertices().front().point.x,
                                      offsets.vertices().back().point.x);
        return line.IntersectWithPolyline(offsets, false) ? line.vertices() : BulgePath();
    }

    // Between the plain and the widened edge, in order of station. The offset grows evenly along the axis.
    // What would lie beyond an end of the axis is cut off.
    BulgePath Taper(double plainStac, double widenedStac, bool entry) const {
        const double start = std::clamp(plainStac, 0.0, m_axis.GetEndStac());
        const double share = start == plainStac || widenedStac == plainStac
                                 ? 0
                                 : (start - plainStac) / (widenedStac - plainStac);
        const double plain = m_base + share * m_widening, widened = m_base + m_widening;
        if (start == widenedStac) return entry ? Step(start, plain, widened) : Step(start, widened, plain);
        c_RuMnStacFlagPolyline offsets;
        if (entry) offsets.AddVertex(start, plain, 0, false);
        offsets.AddVertex(widenedStac, widened, 0, false);
        if (!entry) offsets.AddVertex(start, plain, 0, false);
        return BesideAxis(offsets);
    }

    BulgePath Step(double stac, double from, double to) const {
        c_Point2d point;
        double heading = 0;
        if (!m_axis.GetPointAtStac(stac, point, &heading)) return {};
        const AcGeVector2d toRight = RightOf(heading);
        return {{AcGePoint2d(point) + toRight * from}, {AcGePoint2d(point) + toRight * to}};
    }

    const c_RuMnAlignment& m_axis;
    const c_RuMnKrivina& m_curve;
    double m_base;
    double m_widening;
};

}  // namespace

double c_RuRdRoadObject::GetPolSirinaVozisca() const {
    return GetNastavitve().GetDouble(Setting::LaneWidth) * GetNastavitve().GetInt(Setting::LaneCount) / 2;
}

bool c_RuRdRoadObject::GetPrecniSkloniConst(c_RuMnStacFlagPolyline& left,
                                            c_RuMnStacFlagPolyline& right) const {
    for (const double stac : {0.0, GetOsEndStac()}) {
        left.AddVertex(stac, -GetNastavitve().GetDouble(Setting::ExtraWidthLeft), 0, false);
        right.AddVertex(stac, GetNastavitve().GetDouble(Setting::ExtraWidthRight), 0, false);
    }
    return true;
}

bool c_RuRdRoadObject::GetRazsiritevLines(const c_RuMnKrivina* curve, c_RuMnStacFlagPolyline& left,
                                          c_RuMnStacFlagPolyline& right) const {
    const c_RuRdRazsiritev* widening = m_widenings->FindRazsiritev(curve);
    const BySide<double> widths = widening ? widening->GetSides(*curve) : BySide<double>();
    if (widths.left == 0 && widths.right == 0) return false;
    if (curve->GetLength() == 0) return true;
    if (widths.left != 0) AddWideningOffsets(*curve, -widths.left, left);
    if (widths.right != 0) AddWideningOffsets(*curve, widths.right, right);
    return true;
}

void c_RuRdRoadObject::BuildRazsiritevOsi(const c_RuRdRazsiritev& widening, const c_RuMnKrivina& curve) {
    if (IsSetting15007On()) return;
    RemoveRazsiritevOsi(widening.GetId());
    const BySide<double> widths = widening.GetSides(curve);
    if (widths.left == 0 && widths.right == 0) return;
    for (const Side side : BothSides) {
        const double sign = OutwardSign(side);
        const BulgePath edge = WidenedEdge(GetOs(), curve, sign * GetPolSirinaVozisca(), sign * widths[side])
                                   .Build(widening.GetRun(curve, true), widening.GetRun(curve, false));
        if (!edge.empty())
            SetEdgeAxis(*this, AxisName(side, widening.GetId()), edge, PointId::LaneEdge[side],
                        ElementPointMode::Widening);
    }
}

void c_RuRdRoadObject::EnsureRazsiritevOsi(const c_RuRdRazsiritev& widening, const c_RuMnKrivina& curve) {
    const auto hasAxis = [&](Side side) { return HasEdgeAxis(*this, AxisName(side, widening.GetId())); };
    if (!std::ranges::all_of(BothSides, hasAxis)) BuildRazsiritevOsi(widening, curve);
}

void c_RuRdRoadObject::EnsureRazsiritveOsi() {
    for (const c_RuMnKrivina& curve : GetOs().Items())
        if (const c_RuRdRazsiritev* widening = m_widenings->FindRazsiritev(&curve))
            if (curve.GetLength() != 0) EnsureRazsiritevOsi(*widening, curve);
}

void c_RuRdRoadObject::RemoveRazsiritevOsi(c_RuMnBaseObjectId widening) {
    for (const Side side : BothSides) RemoveEdgeAxis(*this, AxisName(side, widening));
}

std::optional<StationRun> c_RuRdRoadObject::FindEdgeRun(std::string_view axisName) const {
    if (const c_RuRdDodatniPas* lane = FindDodatniPasOfOs(axisName)) return lane->GetRun();
    for (const auto& [curveRef, widening] : m_widenings->GetEntries()) {
        const auto* curve = curveRef.GetObjectPtr<c_RuMnKrivina>();
        const auto isOf = [&](Side side) { return AxisName(side, widening->GetId()) == axisName; };
        if (curve && std::ranges::any_of(BothSides, isOf))
            return StationRun{std::min(curve->GetStac(), widening->GetRun(*curve, true).from),
                              std::max(curve->GetEndStac(), widening->GetRun(*curve, false).to)};
    }
    return {};
}

// The axes of a pasted road are named for the ids of the original's widenings. Under those names nothing
// would ever rebuild or remove them.
void c_RuRdRoadObject::FinishLoadingWidenings() {
    std::map<std::string, std::string> newNames;
    for (const auto& [curve, widening] : m_widenings->GetEntries()) {
        widening->RegisterInWorkspace();
        if (!widening->GetStoredId()) continue;
        for (const Side side : BothSides)
            newNames[AxisName(side, widening->GetStoredId())] = AxisName(side, widening->GetId());
    }
    for (const auto& axis : GetDodatneOsi())
        if (newNames.contains(axis->GetName())) axis->SetName(newNames[axis->GetName()]);
    for (c_RuMnDodatnaOsElementPoint& follower : *ChangeDodatnaOsElementPoints())
        if (follower.kind == AdditionalLine::Axis && newNames.contains(follower.name))
            follower.name = newNames[follower.name];
}
