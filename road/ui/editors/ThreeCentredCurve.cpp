#include "alignment/curves/Turns.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Arc2d.h"
#include "host/geometry/Line2d.h"
#include "road/ui/editors/EditorCommands.h"
#include "road/ui/editors/EditorTexts.h"
#include "road/ui/shared/Questions.h"

using std::numbers::pi;

namespace {

// The first and the last arc: how far each turns, and its radius in those of the middle one.
constexpr double FirstTurn = 17.5 * pi / 180;
constexpr double LastTurn = 22.5 * pi / 180;
constexpr double FirstRadii = 2;
constexpr double LastRadii = 3;

// The curve comes in along the first leg and leaves along the second.
struct LineCorner {
    c_Point2d point;
    double firstLeg;  // directions away from the point
    double secondLeg;

    double Deflection() const { return pi - std::abs(std::remainder(secondLeg - firstLeg, 2 * pi)); }
    int Turn() const {
        return std::sin(secondLeg - firstLeg) > 0 ? c_Arc2d::Clockwise : c_Arc2d::CounterClockwise;
    }
};

struct ThreeArcs {
    c_Arc2d first;
    c_Arc2d last;  // it too begins on its leg
    c_Arc2d middle;
};

// The direction of that half of the line which lies on the side of the other where `towards` points.
double LegTowards(const c_Line2d& line, const c_Line2d& other, double towards) {
    const double own = std::fmod(line.GetAngle(), pi), border = std::fmod(other.GetAngle(), pi);
    const auto isLeft = [&](double direction) { return border <= direction && direction <= border + pi; };
    return isLeft(towards) == isLeft(own) ? own : own + pi;
}

// It touches the leg at that distance from the corner, and runs towards the corner from there.
c_Arc2d ArcOffLeg(const c_Point2d& corner, double leg, double distance, double radius, double sweep,
                  int turn) {
    const double sign = turn == c_Arc2d::CounterClockwise ? 1 : -1;
    const double toLeg = leg + sign * pi / 2;
    c_Arc2d arc;
    arc.Set(PolarPoint(PolarPoint(corner, leg, distance), toLeg, -radius), radius, NormalAngle(toLeg),
            NormalAngle(toLeg + sign * sweep), turn);
    return arc;
}

// None when the outer arcs leave nothing of the deflection to the middle one.
std::optional<ThreeArcs> RoundCorner(const LineCorner& corner, double radius) {
    constexpr double LeastMiddleTurn = 1e-9;
    const double deflection = corner.Deflection();
    if (deflection - FirstTurn - LastTurn < LeastMiddleTurn) return {};

    // The three arcs together lead so far along the first leg, and so far off it.
    const double first = FirstRadii * radius, last = LastRadii * radius, middleEnd = deflection - LastTurn;
    const double along = (first - radius) * std::sin(FirstTurn) + (radius - last) * std::sin(middleEnd) +
                         last * std::sin(deflection);
    const double across = first - (first - radius) * std::cos(FirstTurn) -
                          (radius - last) * std::cos(middleEnd) - last * std::cos(deflection);
    const double secondTangent = across / std::sin(deflection);
    const double firstTangent = along - secondTangent * std::cos(deflection);

    const int turn = corner.Turn();
    ThreeArcs arcs{
        ArcOffLeg(corner.point, corner.firstLeg, firstTangent, first, FirstTurn, turn),
        ArcOffLeg(corner.point, corner.secondLeg, secondTangent, last, LastTurn, OppositeTurn(turn)),
        {}};
    c_Point2d from, to;
    if (!arcs.first.GetEndPoint(from) || !arcs.last.GetEndPoint(to) ||
        !arcs.middle.SetBy2PointsRadius(from, to, radius, turn))
        return {};
    return arcs;
}

void Draw(const ThreeArcs& arcs) {
    constexpr double MarkRadius = 1;
    constexpr std::string_view Layer = "0";
    c_GraphicalInterface& drawing = GetGraphicalInterface();
    for (const c_Arc2d& arc : {arcs.first, arcs.last}) {
        c_Point2d onLeg;
        AcDbObjectId mark;
        if (arc.GetStartPoint(onLeg)) drawing.AddCircle(mark, onLeg, MarkRadius, Layer, ColourByLayer, {});
    }
    for (const c_Arc2d& arc : {arcs.first, arcs.last, arcs.middle}) drawing.AddArc(arc, Layer, ColourByLayer);
}

std::optional<c_Line2d> AskLine(const std::string& prompt) {
    c_Line2d line{{}, {}, c_Line2d::Unbounded};
    const AcDbObjectId picked = AskEntity(":S:$", prompt, IsLine);
    if (!GetGraphicalInterface().GetLinePoints(picked, line.p1.x, line.p1.y, line.p2.x, line.p2.y)) return {};
    return line;
}

}  // namespace

void ThreeCentredCurveCommand() {
    const auto first = AskLine(LoadRuviString(EditorText::FirstLine));
    const auto second = first ? AskLine(LoadRuviString(EditorText::SecondLine)) : std::nullopt;
    if (!second) return;
    c_Point2d crossing;
    if (first->Intersect(*second, crossing) == 0) return Tell(EditorText::LinesDontCross);
    const auto quadrant = AskPoint({EditorText::PickCorner, "", 0}, crossing);
    if (!quadrant) return;
    const auto radius = AskNumber({EditorText::MiddleRadius, "", InitGetNoZero | InitGetNoNegative});
    if (!radius) return;

    const double towards = crossing.GetAngleTo(quadrant.value);
    const LineCorner corner{crossing, LegTowards(*first, *second, towards),
                            LegTowards(*second, *first, towards)};
    acutPrintf("\nBeta = %.3lf", corner.Deflection());
    const auto arcs = RoundCorner(corner, radius.value);
    if (!arcs) return Tell(EditorText::CornerTooFlat);
    Draw(*arcs);
}
