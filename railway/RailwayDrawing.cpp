// What a railway draws otherwise than a road: the formation in the plan, and the apexes in the profile.

#include "alignment/Alignment.h"
#include "alignment/polylines/OffsetProfile.h"
#include "alignment/route/GradeLineOnAxis.h"
#include "design/objects/DrawingGroups.h"
#include "host/drawing/Colours.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "railway/RailwayObject.h"
#include "railway/calc/TrackGeometry.h"
#include "road/plan/BodyInPlan.h"
#include "road/profile/ProfilePen.h"
#include "xsection/parameters/ParameterTree.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <set>

namespace {

// An offset that stays the same needs no vertex between its first and its last station.
void AddOffset(const AcGePoint2d& vertex, AcGePoint2dArray& offsets) {
    // Only a middle vertex goes, so the first and last of a level stretch remain. With 3.2 at
    // stations 0 and 20 already held, another 3.2 at 40 replaces the one at 20. The comparison is
    // exact, so offsets that differ by a rounding error keep their vertices.
    const std::size_t count = offsets.size();
    if (count >= 2 && offsets[count - 1].y == vertex.y && offsets[count - 2].y == vertex.y)
        offsets.pop_back();
    offsets.push_back(vertex);
}

// The heights of the grade line's apexes and the measures of its vertical curves, written upwards from a line
// just over the profile's datum.
class ApexBand {
public:
    ApexBand(const c_RuRlRailwayObject& railway, const ProfilePen& pen) : m_railway(railway), m_pen(pen) {
        double datum = 0, highest = 0;
        // Without a range of heights the band stands over height 0. The highest value is asked for
        // only because the call hands over both.
        if (!railway.GetVpVisinaRange(datum, highest)) datum = 0;
        m_level = datum + pen.Millimetres(2);
    }

    // Draws as much as the curve can tell: nothing without an apex, only the apex height where
    // there is no vertical curve, and otherwise the curve's extent, its measures and the stations
    // of both ends.
    void Draw(const c_RuMnKrivina& curve) const {
        c_Point2d apex, start, end;
        if (!curve.GetTeme(apex)) return;
        m_pen.Line(m_pen.At(apex), OnLine(apex.x));
        if (!curve.HasLok() || curve.GetRadij() == 0)
            return WriteBeside(apex.x, Side::Right, "H=" + Units().FormatKota(apex.y));
        if (!curve.GetZacetek(start) || !curve.GetKonec(end)) return;
        m_pen.Line(OnLine(start.x), OnLine(end.x));
        // A curve without length gets neither measures nor end marks, which would all fall on one
        // station.
        if (curve.GetLength() == 0) return;

        // The tangent is taken as half the distance between the end stations, so ends at 100 and
        // 160 give t=30.
        WriteBeside(apex.x, Side::Left,
                    FormatText("R=%s t=%s", TextOf(curve, DataType::Radius),
                               Units().Format((end.x - start.x) / 2, UnitFor::Tangents)));
        WriteBeside(apex.x, Side::Right,
                    FormatText("H=%s y=%s", TextOf(curve, DataType::ApexHeight),
                               TextOf(curve, DataType::ExternalDistance)));
        MarkEnd(start.x, Side::Left);
        MarkEnd(end.x, Side::Right);
    }

private:
    const c_RuMnUnits& Units() const { return m_railway.GetUnits(); }
    c_Point2d OnLine(double stac) const { return m_pen.At({stac, m_level}); }

    std::string TextOf(const c_RuMnKrivina& curve, DataType type) const {
        std::string text;
        curve.GetDataValText(type, text, Units());
        return text;
    }

    // Clear of the vertical at that station.
    void WriteBeside(double stac, Side side, std::string_view text) const {
        // The text's foot is 1 mm from the vertical and 10 mm above the band's line, on the side
        // that is asked for.
        const c_Point2d foot = OnLine(stac);
        m_pen.TurnedText(text,
                         {foot.x + OutwardSign(side) * m_pen.Millimetres(1), foot.y + m_pen.Millimetres(10)},
                         {m_pen.Millimetres(2), TextHorizontal::Left,
                          side == Side::Left ? TextVertical::Bottom : TextVertical::Top});
    }

    // A tick of 1 mm stands on the line at the curve's end, and beside it the metres within the
    // hectometre.
    void MarkEnd(double stac, Side side) const {
        const c_Point2d top = m_pen.At({stac, m_level + m_pen.Millimetres(1)});
        m_pen.Line(top, OnLine(stac));
        // The shown metres are worked out with the same number of decimals as the length format is
        // set to.
        const int decimals = static_cast<int>(Units()[UnitFor::Lengths].decimals);
        WriteBeside(stac, side,
                    Units().Format(ShownMetresInHectometre(m_railway, stac, decimals), UnitFor::Lengths));
    }

    // Both are held by reference, so a band must not outlive the railway or the pen it was made
    // with.
    const c_RuRlRailwayObject& m_railway;
    const ProfilePen& m_pen;
    double m_level = 0;  // a height of the profile
};

void DrawVpTemena(const c_RuRlRailwayObject& railway, const ProfilePen& pen) {
    const ApexBand band(railway, pen);
    for (const c_RuMnKrivina* curve : GetBreaksOnAxis(railway.GetNiveleta())) band.Draw(*curve);
}

}  // namespace

// As wide as in the sections, and straight from one to the next.
BySide<c_RuMnStacFlagPolyline> c_RuRlRailwayObject::BuildFormationEdges() {
    // The set sorts the stations and drops equal ones. Both ends of the axis are always in it, and
    // a section counts only strictly between them, so the edges span the whole axis even without
    // sections.
    std::set<double> stations{0, GetOsEndStac()};
    for (const c_RuMnPrProfilDef& section : GetPrProfilDefSeznam().Items())
        if (double stac = 0; section.GetStac(stac) && stac > 0 && stac < GetOsEndStac())
            stations.insert(stac);
    BySide<AcGePoint2dArray> offsets;
    for (const double stac : stations) {
        // The widths below are read from the tree at its selected station, so the selection has to
        // come first. The tree is left at the last station of the axis.
        m_trackParameters->SelectAtStac(stac);
        const auto [cant, offset] = GetTrackInSection(stac);
        for (const Side side : BothSides) {
            const double width = PlanumWidth((*m_trackParameters)[ParameterFolder::Track], side, cant);
            // With the track 0.1 to the right and a width of 3 on both sides, the left edge lies
            // at -2.9 and the right one at 3.1.
            AddOffset({stac, offset + OutwardSign(side) * width}, offsets[side]);
        }
    }

    BySide<c_RuMnStacFlagPolyline> edges;
    for (const Side side : BothSides)
        for (const AcGePoint2d& vertex : offsets[side]) edges[side].AddVertex(vertex.x, vertex.y, 0, false);
    // Works on the edges in place, so whatever is merged later builds on the widths merged before.
    const auto widenBy = [&](const BySide<c_RuMnStacFlagPolyline>& widths) {
        for (const Side side : BothSides) edges[side].MergeWith(widths[side]);
    };
    BySide<c_RuMnStacFlagPolyline> widenings;
    // Every curve of the axis adds its lines to the same pair, which is then merged once.
    for (const c_RuMnKrivina& curve : GetOs().Items())
        GetRazsiritevLines(&curve, widenings.left, widenings.right);
    widenBy(widenings);
    if (BySide<c_RuMnStacFlagPolyline> extra; GetPrecniSkloniConst(extra.left, extra.right)) widenBy(extra);
    return edges;
}

// Lanes add nothing to the edges, so the widened ones lie on the plain ones.
void c_RuRlRailwayObject::DrawRobAsfalta() {
    const BySide<c_RuMnStacFlagPolyline> edges = BuildFormationEdges();
    DrawEdges(*this, edges.left, edges.right, "PLANUM", "PLANUMRAZ");
}

// The band is drawn after the road's profile, with the transform read at that point. It has a
// drawing group of its own, which is erased first, so drawing again replaces the old band and
// doesn't add a second one.
void c_RuRlRailwayObject::DrawVp() {
    c_RuRdRoadObject::DrawVp();
    c_Transform2d view{};
    GetVpTransform(view);
    DrawingGroupScope picture(*this, DrawingGroup::ProfileApexBand);
    picture.Erase();
    DrawVpTemena(*this, ProfilePen(*this, view, "0", Colour::White, "STANDARD"));
}
