// The edges of a widened carriageway: as offsets along the stations, and as axes in the plan.

#include "alignment/Alignment.h"
#include "alignment/polylines/OffsetProfile.h"
#include "alignment/polylines/StationPolyline.h"
#include "host/geometry/Arc2d.h"
#include "host/geometry/PolyLine2d.h"
#include "model/settings/DesignSettings.h"
#include "road/CurveJoints.h"
#include "road/RoadObject.h"
#include "road/crossfall/Superelevation.h"
#include "road/lanes/AdditionalLane.h"
#include "road/widening/EdgeAxes.h"
#include "road/widening/Widening.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/route/ElementPoints.h"

#include <map>

namespace {

std::string AxisName(Side side, c_RuMnBaseObjectId widening) {
    return (side == Side::Left ? "RazsiritevOsLeva_" : "RazsiritevOsDesna_") +
           std::to_string(widening.GetId() + 1);
}

bool IsWidening(const c_RuRdRazsiritev& widening, const c_RuMnKrivina& curve) {
    const BySide<double> widths = widening.GetSides(curve);
    return widths.left != 0 || widths.right != 0;
}

// What was drawn from an edge's line in the sections refers to the type of that line, and follows it on. A
// new name may still be another line's old one, so all old ones are given up first.
void RenameLinesInSections(c_RuMnPrElemTipMap& types, const std::map<std::string, std::string>& newNames) {
    std::vector<std::pair<c_RuMnPrElemTip*, std::string>> lines;
    for (const auto& [oldName, newName] : newNames)
        if (c_RuMnPrElemTip* const line = types.FindByName(oldName)) lines.emplace_back(line, newName);
    for (const auto& [line, newName] : lines) types.Rename(*line, newName + " of a copy");
    for (const auto& [line, newName] : lines)
        if (!types.FindByName(newName)) types.Rename(*line, newName);
}

// Between the border of a curve, up to which its edges reach, and its arc. Widenings are offsets: negative on
// the left.
struct WideningWay {
    double border = 0;  // stations
    double full = 0;
    double atBorder = 0;
    double inArc = 0;
    bool isSmooth = false;
};

// In order of station. The offset grows along the axis: smoothly with a transition, or else evenly.
void AddOffsets(const WideningWay& way, bool entry, double base, c_RuMnStacFlagPolyline& offsets) {
    const double from = std::min(way.border, way.full), length = std::abs(way.full - way.border);
    const double first = entry ? way.atBorder : way.inArc, last = entry ? way.inArc : way.atBorder;
    const bool rises = std::abs(last) >= std::abs(first);
    const double least = rises ? first : last;
    c_PolyLine2d run;
    if (way.isSmooth && length > 0)
        CalcPrehodPolyline(rises ? last - least : first - least, length, rises, run);
    else
        run = {{0, first - least}, {length, last - least}};
    for (const c_Point2d& point : run) offsets.AddVertex(from + point.x, base + least + point.y, 0, false);
}

// What the widenings of a curve and its neighbours make of its edges.
class WidenedCurve {
public:
    WidenedCurve(const c_RuRdRazsiritveList& widenings, const c_RuMnKrivina& curve)
        : m_widenings(widenings), m_curve(curve), m_entry(FindEnd(true)), m_exit(FindEnd(false)) {}

    // The stations along which the edges are this curve's. A joint belongs to the curve before it.
    StationRun GetRun() const {
        const double behindJoint = HasEdges(m_entry.neighbour) ? 2 * StationTolerance : 0;
        return {m_entry.border + behindJoint, m_exit.border};
    }

    // Whether it would look otherwise if it stood alone between two straights.
    bool DependsOnWhatIsAround() const {
        const auto isPlain = [](const CurveEnd& end) { return !end.neighbour && end.ownShare == 0; };
        return !isPlain(m_entry) || !isPlain(m_exit);
    }

    bool IsWidened(Side side) const {
        const auto [entry, exit] = WaysOf(side);
        return entry.atBorder != 0 || entry.inArc != 0 || exit.atBorder != 0;
    }

    void AddOffsetsOf(Side side, c_RuMnStacFlagPolyline& offsets) const {
        const auto [entry, exit] = WaysOf(side);
        AddOffsets(entry, true, 0, offsets);
        AddOffsets(exit, false, 0, offsets);
    }

    // Out along the entry, round the arc, and back along the exit. `base` is the offset of the plain edge.
    BulgePath BuildEdge(Side side, double base) const {
        const auto [entry, exit] = WaysOf(side);
        BulgePath edge = EdgeAlong(entry, true, base);
        const BulgePath back = EdgeAlong(exit, false, base);
        if (edge.empty() || back.empty()) return {};
        edge.back().bulge = ArcBulge(exit.full - entry.full);
        edge.insert(edge.end(), back.begin(), back.end());
        return edge;
    }

private:
    struct Ways {
        WideningWay entry, exit;
    };

    static bool HasTransition(const c_RuMnKrivina& curve, bool entry) {
        return entry ? curve.HasPrehodnica1() : curve.HasPrehodnica2();
    }

    BySide<double> WidthsOf(const c_RuMnKrivina* curve) const {
        const c_RuRdRazsiritev* widening = curve ? m_widenings.FindRazsiritev(curve) : nullptr;
        return widening ? widening->GetSides(*curve) : BySide<double>();
    }

    bool HasEdges(const c_RuMnKrivina* curve) const {
        const c_RuRdRazsiritev* widening = m_widenings.FindRazsiritev(curve);
        return widening && widening->IsSet();
    }

    CurveEnd FindEnd(bool entry) const {
        CurveEnd end = EndOf(m_curve, entry, [&](const c_RuMnKrivina& curve, bool entryOfCurve) {
            return RunAt(curve, entryOfCurve, m_widenings.FindRazsiritev(&curve));
        });
        // To a neighbour that isn't widened, this curve's edges lead all the way.
        if (end.neighbour && !HasEdges(end.neighbour)) {
            end.border = entry ? end.run.from : end.run.to;
            end.ownShare = 0;
        }
        return end;
    }

    WideningWay WayOf(const CurveEnd& end, bool entry, Side side) const {
        const double own = OutwardSign(side) * WidthsOf(&m_curve)[side];
        const double others = OutwardSign(side) * WidthsOf(end.neighbour)[side];
        return {.border = end.border,
                .full = std::clamp(entry ? end.run.to : end.run.from, m_curve.GetStacZacetkaLoka(),
                                   m_curve.GetStacKoncaLoka()),
                .atBorder = end.AtBorder(own, others),
                .inArc = own,
                .isSmooth = HasTransition(m_curve, entry) ||
                            (end.neighbour && others == 0 && HasTransition(*end.neighbour, !entry))};
    }

    // Runs that would pass each other on a short arc meet there.
    Ways WaysOf(Side side) const {
        Ways ways{WayOf(m_entry, true, side), WayOf(m_exit, false, side)};
        if (ways.entry.full > ways.exit.full)
            ways.entry.full = ways.exit.full = (ways.entry.full + ways.exit.full) / 2;
        return ways;
    }

    // By the angle, since the loop of a ramp turns by more than half a circle.
    double ArcBulge(double length) const {
        if (!(m_curve.GetRadij() > 0)) return 0;
        const double bulge = std::tan(length / m_curve.GetRadij() / 4);
        return m_curve.GetSmer() == c_Arc2d::Clockwise ? -bulge : bulge;
    }

    BulgePath EdgeAlong(const WideningWay& way, bool entry, double base) const {
        if (std::abs(way.border - way.full) < StationTolerance) return StepAt(way, entry, base);
        c_RuMnStacFlagPolyline offsets;
        AddOffsets(way, entry, base, offsets);
        c_RuMnAlgnPolyline line;
        m_curve.GetAlignment()->BuildAlgnPolylineRange(line, offsets.vertices().front().point.x,
                                                       offsets.vertices().back().point.x);
        return line.IntersectWithPolyline(offsets, false) ? line.vertices() : BulgePath();
    }

    BulgePath StepAt(const WideningWay& way, bool entry, double base) const {
        c_Point2d point;
        double heading = 0;
        if (!m_curve.GetAlignment()->GetPointAtStac(way.border, point, &heading)) return {};
        const AcGeVector2d toRight = RightOf(heading);
        const BulgeVertex border{AcGePoint2d(point) + toRight * (base + way.atBorder)};
        const BulgeVertex full{AcGePoint2d(point) + toRight * (base + way.inArc)};
        return entry ? BulgePath{border, full} : BulgePath{full, border};
    }

    const c_RuRdRazsiritveList& m_widenings;
    const c_RuMnKrivina& m_curve;
    CurveEnd m_entry, m_exit;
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
    if (!widening || !IsWidening(*widening, *curve)) return false;
    if (curve->GetLength() == 0) return true;
    const WidenedCurve widened(*m_widenings, *curve);
    if (widened.IsWidened(Side::Left)) widened.AddOffsetsOf(Side::Left, left);
    if (widened.IsWidened(Side::Right)) widened.AddOffsetsOf(Side::Right, right);
    return true;
}

void c_RuRdRoadObject::BuildRazsiritevOsi(const c_RuRdRazsiritev& widening, const c_RuMnKrivina& curve) {
    if (IsSetting15007On()) return;
    RemoveRazsiritevOsi(widening.GetId());
    if (!IsWidening(widening, curve)) return;
    const WidenedCurve widened(*m_widenings, curve);
    for (const Side side : BothSides) {
        const BulgePath edge = widened.BuildEdge(side, OutwardSign(side) * GetPolSirinaVozisca());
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
        if (curve && std::ranges::any_of(BothSides, isOf)) return WidenedCurve(*m_widenings, *curve).GetRun();
    }
    return {};
}

void c_RuRdRoadObject::FinishLoadingWidenings() {
    // The axes of a pasted road are named for the ids of the original's widenings. Under those names nothing
    // would ever rebuild or remove them.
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
    RenameLinesInSections(GetPrElemTipMap(), newNames);

    // In older files the edges of each curve were built as if it stood alone.
    if (!GetNastavitve().IsOn(Setting::RebuildWideningAxes)) return;
    for (const c_RuMnKrivina& curve : GetOs().Items())
        if (const c_RuRdRazsiritev* widening = m_widenings->FindRazsiritev(&curve))
            if (WidenedCurve(*m_widenings, curve).DependsOnWhatIsAround())
                BuildRazsiritevOsi(*widening, curve);
}
