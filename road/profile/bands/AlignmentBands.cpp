// The bands that show the axis and the grade line themselves.

#include "alignment/Alignment.h"
#include "alignment/route/GradeLineOnAxis.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Arc2d.h"
#include "model/values/BlockDescription.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "platform/os/ShownNames.h"
#include "road/RoadObject.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/profile/bands/Band.h"

namespace {

// The curves that turn one way: right-hand ones above the middle of the row, left-hand ones below. The
// stations of their main points stand on the other side.
class CurvesOfOneHand {
public:
    // The level of the arcs is worked out once, from the row's height at this moment, so MakeRoom
    // has to come before.
    CurvesOfOneHand(const Band& band, const ProfilePen& pen, bool isRightHand)
        : m_band(band), m_pen(pen), m_isAbove(isRightHand), m_level(AwayFromMiddle(band.Height() / 4)) {}

    // Draws the lines at once but only collects the stations, and the label if it doesn't fit the
    // arc, for Finish. Curves have to come in the order of their stations, because AddStation
    // compares with the last one only.
    void Add(const c_RuMnKrivina& curve) {
        const double start = curve.GetStac(), end = curve.GetEndStac();
        const double arcStart = curve.GetStacZacetkaLoka(), arcEnd = curve.GetStacKoncaLoka();
        const bool hasArc = curve.GetDolzinaLoka() != 0;
        if (curve.HasPrehodnica1() || hasArc) DrawRamp(start, arcStart, TextHorizontal::Left);
        if (hasArc) m_pen.Line({m_pen.X(arcStart), m_level}, {m_pen.X(arcEnd), m_level});
        if (curve.HasPrehodnica2() || hasArc) DrawRamp(end, arcEnd, TextHorizontal::Right);

        if (curve.HasPrehodnica1()) AddStation(start);
        if (hasArc) AddStation(arcStart), AddStation(arcEnd);
        if (curve.HasPrehodnica2()) AddStation(end);
        AddLabel(curve);
    }

    // Writes what had to wait for its neighbours.
    void Finish() {
        // The rooms may be moved by Spread, but they keep their index, so each text still names
        // the true station of its curve and not the place where it ended up.
        const double height = m_band.ValueHeight();
        std::vector<LabelRoom> rooms;
        for (const double stac : m_stations) rooms.push_back(m_band.RoomAt(m_pen.X(stac)));
        m_band.Spread(rooms);
        // The text is aligned with the end that touches the middle line, and the underscore stands
        // at that end as a gap.
        for (std::size_t i = 0; i < rooms.size(); ++i)
            m_pen.TurnedText(
                FormatText(m_isAbove ? "%.3lf_" : "_%.3lf",
                           ShownMetresInHectometre(m_band.road, m_stations[i], 3)),
                {rooms[i].middle, m_band.Middle()},
                {height, m_isAbove ? TextHorizontal::Right : TextHorizontal::Left, TextVertical::Middle});

        // These labels are spread apart from each other, not from the stations. They stand beyond
        // the arc's line: in a row 20 high the line is 5 from the middle and the labels are 8.
        SpreadApart(m_outerRooms, m_band.Millimetres(50));
        for (std::size_t i = 0; i < m_outerRooms.size(); ++i)
            m_pen.Text(m_outerLabels[i], {m_outerRooms[i].middle, AwayFromMiddle(m_band.Height() * 0.4)},
                       {height, TextHorizontal::Centre, TextVertical::Middle});
    }

private:
    // A positive distance goes to the side where this object draws its arcs, so that the same
    // figures serve both hands.
    double AwayFromMiddle(double distance) const {
        return m_band.Middle() + (m_isAbove ? distance : -distance);
    }

    // From the straight to the arc: a step, or a transition with its length on the inner side.
    void DrawRamp(double atStraight, double atArc, TextHorizontal towardsArc) const {
        m_pen.Line({m_pen.X(atStraight), m_band.Middle()}, {m_pen.X(atArc), m_level});
        const double length = std::abs(atArc - atStraight);
        // A step has no length worth writing.
        if (length < StationTolerance) return;
        // Halfway along, the ramp is an eighth of the row from the middle, and the text begins
        // half a millimetre nearer to the middle. In a row of 16 mm that is 1.5 mm against the
        // ramp's 2 mm. It runs from there towards the arc, where the ramp leaves more room.
        m_pen.Text(FormatText("%.1lf", length),
                   {m_pen.X((atStraight + atArc) / 2),
                    AwayFromMiddle(m_band.Height() / 8 - m_band.Millimetres(0.5))},
                   {m_band.ValueHeight(), towardsArc, m_isAbove ? TextVertical::Top : TextVertical::Bottom});
    }

    // Curves that touch share one.
    void AddStation(double stac) {
        // A curve that ends at 120 and another that begins there give a single 120. A station that
        // lies before the last one would be dropped as well.
        if (m_stations.empty() || stac - m_stations.back() > StationTolerance) m_stations.push_back(stac);
    }

    // On the middle line if the arc is long enough for it, else beyond the arc's line.
    void AddLabel(const c_RuMnKrivina& curve) {
        const c_RuMnUnits& units = m_band.road.GetUnits();
        double deflection = 0;
        curve.GetOdklonskiKot(deflection);
        const double arc = curve.GetDolzinaLoka();
        std::string label = FormatText("%s=%s R=%sm %s d=%s", ShownName("alfa"), units.FormatKot(deflection),
                                       units.FormatRadij(curve.GetRadij()),
                                       m_band.road.GetKrivinaNagibText(curve), units.FormatRadij(arc));
        // Three text heights of air are part of the room: a label 12 long with texts 2 high needs
        // 18, so an arc of 15 sends it outside.
        const LabelRoom room{m_pen.X(curve.GetStacZacetkaLoka() + arc / 2),
                             m_pen.LengthOf(label, m_band.ValueHeight()) + 3 * m_band.ValueHeight()};
        // Compares a width in the drawing with a length along the axis, which relies on the
        // profile's horizontal scale of 1.
        if (room.width <= arc)
            return m_pen.Text(label, {room.middle, m_band.Middle()}, {m_band.ValueHeight()});
        m_outerRooms.push_back(room);
        m_outerLabels.push_back(std::move(label));
    }

    // Both are held by reference and have to outlive this object.
    const Band& m_band;
    const ProfilePen& m_pen;
    bool m_isAbove;
    double m_level;
    // Rising, each more than the tolerance after the one before.
    std::vector<double> m_stations;
    // Goes with m_outerLabels by index; AddLabel extends both together.
    std::vector<LabelRoom> m_outerRooms;
    std::vector<std::string> m_outerLabels;
};

constexpr double GradeRoom = 20;  // millimetres between two apexes, for the block and a station

// The block's name is also the name of the file that it is imported from, with the extension
// added.
AcDbObjectId FindGradeBlock(const std::string& name) {
    return c_BlockDesc{.blockName = name, .fileName = name + ".dwg"}.FindOrImportBlock();
}

}  // namespace

std::string c_RuRdRoadObject::GetKrivinaNagibText(const c_RuMnKrivina& curve) const {
    return FormatText("q=%.1lf", FallInCurve(*this, curve));
}

void DrawVpTabelaKrivine(Band& band) {
    const ProfilePen pen = band.Pen();
    // Stations start at the middle line and run to one side only, so each half of the row has to
    // hold a whole one. This has to precede the two objects below, which take their levels from
    // the height.
    band.MakeRoom(2 * band.LengthOfLongest(pen, {"_00.000"}));
    CurvesOfOneHand right(band, pen, true), left(band, pen, false);
    for (const c_RuMnKrivina& curve : band.road.GetOs().Items()) {
        if (curve.GetType() == CurveKind::HorizontalCurve && curve.GetLength() != 0)
            (curve.GetSmer() == c_Arc2d::Clockwise ? right : left).Add(curve);
        // The straight between two curves, on the middle line. It is drawn for every element with
        // one before it, also where the element itself draws no curve.
        if (const c_RuMnKrivina* before = curve.GetPrev())
            pen.Line({pen.X(before->GetEndStac()), band.Middle()}, {pen.X(curve.GetStac()), band.Middle()});
    }
    // Only now are all the neighbours known that a label may have to give way to.
    right.Finish();
    left.Finish();
}

void DrawVpTabelaSkloni(Band& band) {
    const ProfilePen pen = band.Pen();
    const c_RuMnUnits& units = band.road.GetUnits();
    // The height comes from a sample number, not from the stations that are written later.
    band.MakeRoom(band.LengthOfLongest(pen, {units.Format(99.999, UnitFor::Lengths)}));
    const AcDbObjectId rising = FindGradeBlock("SklonUp"), falling = FindGradeBlock("SklonDown");
    const GradeLineSpan span = GetSpanOnAxis(band.road.GetNiveleta());
    for (const c_RuMnKrivina& curve : band.road.GetNiveleta().Items()) {
        // Each break stands for the grade that leads up to it from the element before. Other
        // elements draw nothing.
        const bool isBreak = curve.GetType() == CurveKind::GradeBreak ||
                             curve.GetType() == CurveKind::RailGradeBreak ||
                             curve.GetType() == CurveKind::Cascade;
        double grade = 0;
        c_Point2d apex, before;
        // The order of the tests matters: the element before is read only after GetNaklonPrej has
        // found a grade. A grade that merely touches an end of the span is left out.
        if (!isBreak || !curve.GetNaklonPrej(grade) || !curve.GetTeme(apex) ||
            !curve.GetPrev()->GetTeme(before) || before.x >= span.to || apex.x <= span.from)
            continue;

        // Cuts the grade to the axis. One from 80 to 240 on a span from 100 to 200 is shown as 100
        // long, with its line and station at 200; the text of the grade itself doesn't change.
        before.x = std::max(before.x, span.from);
        apex.x = std::min(apex.x, span.to);
        const double x = pen.X(apex.x);
        pen.Line({x, band.bottom}, {x, band.top});
        const int decimals = static_cast<int>(units[UnitFor::Lengths].decimals);
        pen.TurnedText(units.Format(ShownMetresInHectometre(band.road, apex.x, decimals), UnitFor::Lengths),
                       {x + band.Millimetres(1), band.Middle()},
                       {band.ValueHeight(), TextHorizontal::Centre, TextVertical::Top});

        std::string gradeText;
        curve.GetDataValText(DataType::GradeBefore, gradeText, units);
        const double from = pen.X(before.x), room = x - from;
        // Too narrow for the block. With values 2 mm high the station takes 4 mm and the upright
        // grade 3.6 mm, so it is written only in gaps of more than 7.6 mm; in one of 10 mm it
        // stands 7 mm after the earlier apex.
        if (room < band.Millimetres(GradeRoom)) {
            // Upright beside the station of the apex before.
            const double station = band.ValueHeight() + band.Millimetres(2);
            if (room > station + band.RoomAt(0).width)
                pen.TurnedText(gradeText, {(from + station + x) / 2, band.Middle()},
                               {band.ValueHeight(), TextHorizontal::Centre, TextVertical::Middle});
            continue;
        }
        // A level grade takes the falling block. The length is the horizontal one, after the cut
        // to the span.
        GetGraphicalInterface().InsertBlockRef(
            grade > 0 ? rising : falling, {(pen.X(before.x) + x) / 2, band.Middle(), 0}, 0, band.millimetre,
            pen.GetLayer(), {"DOLZINA", "PADEC"},
            {units.Format(apex.x - before.x, UnitFor::Lengths), gradeText}, {});
    }
}
