// Lays out a horizontal curve between its neighbours. The result depends on the definitions alone, never on
// what was computed before: an edit that is undone gives the very same axis.

#include "alignment/curves/ClothoidMath.h"
#include "alignment/curves/CurveProblems.h"
#include "alignment/curves/HorizontalCurve.h"
#include "alignment/curves/Turns.h"
#include "platform/geometry/CurveOperations.h"

using std::numbers::pi;

// How the circle meets what lies on one side of it.
struct c_RuMnKrivLokPreh::Joint {
    enum Kind {
        Loose,  // nothing does: the arc ends as it was given
        Straight,
        Partial,  // to a neighbour's circle
    };

    Kind kind;
    // From the centre: towards the straight, the place where the circles come nearest, or the loose end.
    double angle;
    // The angle from there to the end of the arc, which a transition takes.
    double taken = 0;
    // A larger circle to which this curve has to find the partial transition.
    const c_Arc2d* largerCircle = nullptr;
};

// How the curve meets what lies on one side, while it gets another shape.
struct c_RuMnKrivLokPreh::Meeting {
    Side side;
    Joint joint;
    double lack;       // of metres for the straight there
    bool isTooNear;    // to an arc that turns the other way, for a long enough straight between them
    bool mayLeaveOut;  // the transition, which it didn't have there, or without room
    Centres centres;   // for the new radius
};

namespace {

// What is left of an arc, in metres, counts as nothing below the first, and as missing below minus the
// second.
constexpr double ShortestArc = 1e-6;
constexpr double NoticeableOverlap = 1e-4;

// From a circle's centre square onto a straight that touches it, `touching` being the straight's nearer end.
double AngleToStraight(const c_Arc2d& circle, const c_Line2d& straight, const c_Point2d& touching) {
    // Between circles that nearly touch, the straight is too short to tell its direction well.
    const bool isShort = straight.kind == c_Line2d::Segment && straight.p1.GetDistanceTo(straight.p2) < 1;
    return isShort ? circle.centre.GetAngleTo(touching)
                   : NormalAngle(straight.GetAngle() - SignOfTurn(circle.direction) * pi / 2);
}

bool AreEndToEnd(const c_Arc2d& before, const c_Arc2d& after) {
    c_Point2d end, start;
    return before.GetEndPoint(end) && after.GetStartPoint(start) &&
           end.GetDistanceTo(start) < ShortestStraight;
}

// From the centre of either of two circles, one within the other, to the place where they come nearest.
double AngleToNearest(const c_Arc2d& one, const c_Arc2d& other) {
    const bool isWithin = one.radius < other.radius;
    return isWithin ? other.centre.GetAngleTo(one.centre) : one.centre.GetAngleTo(other.centre);
}

}  // namespace

bool c_RuMnKrivLokPreh::Calculate(c_RuMnKrivina* prev, c_RuMnKrivina* next) {
    if (!dynamic_cast<c_RuMnKrivLokPreh*>(prev)) FitArcCurvesFromHere();
    m_entry.Clear();
    m_exit.Clear();
    if (m_state.byApex)
        CalcFromTeme(prev, next);
    else
        CalcFromLok(prev, next);

    SetStacAfter(prev);
    m_entry.SetStac(GetStac());
    m_exit.SetStac(GetStacKoncaLoka());
    return true;
}

// Shortening the transitions of a given arc moves its straights, and so changes the room that its neighbours
// have. So all of them are settled together, before the first curve is laid out.
void c_RuMnKrivLokPreh::FitArcCurvesFromHere() {
    constexpr int mostRounds = 50;
    constexpr double settled = 1e-10;

    std::vector<c_RuMnKrivLokPreh*> curves;
    for (auto* curve = this; curve; curve = dynamic_cast<c_RuMnKrivLokPreh*>(curve->GetNext())) {
        curve->m_state.share = 1;
        if (curve->HasGivenCircle()) curves.push_back(curve);
    }
    bool changed = true;
    for (int round = 0; changed && round < mostRounds; ++round) {
        changed = false;
        for (c_RuMnKrivLokPreh* curve : curves) {
            const double before = curve->m_state.share;
            curve->FitShare([&] { return curve->RoomBetweenNeighbours(); });
            changed |= std::abs(curve->m_state.share - before) > settled;
        }
    }
}

// Finds the largest share for which `room`, the length left for the arc, isn't negative; 0 when there is
// none.
template <typename Room>
void c_RuMnKrivLokPreh::FitShare(Room room) {
    constexpr int halvings = 50;
    m_state.share = 1;
    if ((m_state.entryLength == 0 && m_state.exitLength == 0) || room() > -ShortestArc) return;
    double fits = 0, tooLong = 1;
    for (int i = 0; i < halvings; ++i) {
        m_state.share = (fits + tooLong) / 2;
        (room() >= 0 ? fits : tooLong) = m_state.share;
    }
    m_state.share = fits;
}

c_RuMnKrivLokPreh::Joint c_RuMnKrivLokPreh::StraightJoint(Side side, double toStraight,
                                                          double transition) const {
    return {Joint::Straight, toStraight, TransitionAt(side).GetTurnAngle(transition, GetRadij())};
}

// Whether the circle and that of the neighbour turn opposite ways, and leave no room for a straight with the
// transitions between them.
bool c_RuMnKrivLokPreh::IsTooNearAt(Side side) const {
    const auto* const curve = dynamic_cast<const c_RuMnKrivLokPreh*>(NeighbourAt(side));
    if (!curve || !HasGivenCircle() || !curve->HasGivenCircle() ||
        curve->m_state.circle.direction == m_state.circle.direction)
        return false;
    const c_RuMnKrivLokPreh &before = side == Side::Entry ? *curve : *this,
                            &after = side == Side::Entry ? *this : *curve;
    const auto shifted = [](const c_RuMnKrivLokPreh& one, Side facing) {
        c_Arc2d circle = one.m_state.circle;
        circle.radius +=
            one.TransitionAt(facing).GetPremik(one.m_state.share * one.EnteredLength(facing), circle.radius);
        return circle;
    };
    return !AreEndToEnd(before.m_state.circle, after.m_state.circle) &&
           !c_Line2d().SetCommonTangent(shifted(before, Side::Exit), shifted(after, Side::Entry));
}

// By how many metres the straight on that side is too short for what lies at its two ends, so that the axis
// runs back there.
double c_RuMnKrivLokPreh::GetLackAt(Side side) const {
    const auto* const curve = dynamic_cast<const c_RuMnKrivLokPreh*>(NeighbourAt(side));
    const bool isEntry = side == Side::Entry;
    c_Line2d straight;
    if (!curve || MeetsAsGiven(side, curve) ||
        !(isEntry ? GetTangentaPrej(curve, straight) : GetTangentaPotem(curve, straight)))
        return 0;
    const auto taken = [](const c_RuMnKrivLokPreh& one, Side facing) {
        c_Point2d end;
        if (one.HasGivenCircle())
            return one.TransitionAt(facing).GetWayOnStraight(one.FittedLength(facing), one.GetRadij());
        const bool hasEnd = facing == Side::Entry ? one.GetZacetek(end) : one.GetKonec(end);
        return hasEnd ? end.GetDistanceTo(one.m_state.apex) : 0;
    };
    // The tangent to an apex, as to the end of the axis, leads on beyond the circle.
    c_Point2d touching = isEntry ? straight.p2 : straight.p1;
    if (straight.kind != c_Line2d::Segment)
        straight.GetPerpendicularFoot(m_state.circle.centre, touching, false);
    return taken(*this, side) + taken(*curve, isEntry ? Side::Exit : Side::Entry) -
           touching.GetDistanceTo(isEntry ? straight.p1 : straight.p2);
}

// Whether the two arcs were given end to end, as those of a polyline are. On one circle, or nearly so, the
// way to a common tangent would lead all around it. Where they turn opposite ways, transitions may lie
// between.
bool c_RuMnKrivLokPreh::MeetsAsGiven(Side side, const c_RuMnKrivina* neighbour) const {
    const auto* curve = dynamic_cast<const c_RuMnKrivLokPreh*>(neighbour);
    if (!curve || !HasGivenCircle() || !curve->HasGivenCircle()) return false;
    const State& before = side == Side::Entry ? curve->m_state : m_state;
    const State& after = side == Side::Entry ? m_state : curve->m_state;
    const bool wantsTransitions = before.exitLength != 0 || after.entryLength != 0;
    if (before.circle.direction != after.circle.direction && wantsTransitions) return false;
    return AreEndToEnd(before.circle, after.circle);
}

c_RuMnKrivLokPreh::Joint c_RuMnKrivLokPreh::FindJoint(Side side, const c_RuMnKrivina* neighbour) const {
    const c_Arc2d& circle = m_state.circle;
    const bool isEntry = side == Side::Entry;
    Joint joint{Joint::Loose, isEntry ? circle.startAngle : circle.endAngle};
    if (MeetsAsGiven(side, neighbour)) return joint;
    c_Line2d straight;
    if (isEntry ? GetTangentaPrej(neighbour, straight) : GetTangentaPotem(neighbour, straight))
        return StraightJoint(side, AngleToStraight(circle, straight, isEntry ? straight.p2 : straight.p1),
                             FittedLength(side));

    const auto* curve = dynamic_cast<const c_RuMnKrivLokPreh*>(neighbour);
    if (!curve || !curve->HasGivenCircle()) return joint;
    const c_Arc2d& other = curve->m_state.circle;
    if (other.direction != circle.direction || other.radius == circle.radius) return joint;

    const bool isSmaller = circle.radius < other.radius;
    const c_Arc2d &larger = isSmaller ? other : circle, &smaller = isSmaller ? circle : other;
    if (isSmaller) joint.largerCircle = &other;
    if (const auto length = c_RuMnKlotoidaMath::KlotoidaDolzina_Delna(larger, smaller)) {
        double ofLarger, ofSmaller;
        c_RuMnKlotoidaMath::KlotoidaKota_Delna(*length, larger.radius, smaller.radius, ofLarger, ofSmaller);
        joint.kind = Joint::Partial;
        joint.angle = AngleToNearest(larger, smaller);
        joint.taken = isSmaller ? ofSmaller : ofLarger;
    }
    return joint;
}

// In metres; negative when the arc would end before it begins.
double c_RuMnKrivLokPreh::RoomForArc(const Joint& entry, const Joint& exit) const {
    const c_Arc2d& circle = m_state.circle;
    if (entry.kind == Joint::Loose && exit.kind == Joint::Loose) return circle.GetLength();

    double sweep = NormalAngle(SignOfTurn(circle.direction) * (exit.angle - entry.angle));
    // Joints that have passed each other look like nearly a full circle, and between two arcs, which lead
    // round themselves, like more than half of one. A loop that is meant was drawn as one.
    const auto isBesideArc = [&](Side side) {
        const auto* const curve = dynamic_cast<const c_RuMnKrivLokPreh*>(NeighbourAt(side));
        return curve && curve->HasGivenCircle();
    };
    const double largestTurn = isBesideArc(Side::Entry) && isBesideArc(Side::Exit) ? pi : 1.75 * pi;
    if (sweep > largestTurn && sweep > std::abs(circle.GetSweep()) + pi) sweep -= 2 * pi;
    return (sweep - entry.taken - exit.taken) * circle.radius;
}

double c_RuMnKrivLokPreh::RoomBetweenNeighbours() const {
    return RoomForArc(FindJoint(Side::Entry, GetPrev()), FindJoint(Side::Exit, GetNext()));
}

bool c_RuMnKrivLokPreh::AreTransitionsShortened() const {
    const auto isLeftOut = [this](Side side) {
        const c_RuMnKrivina* neighbour = NeighbourAt(side);
        return neighbour && EnteredLength(side) != 0 &&
               (IsTooNearAt(side) || FindJoint(side, neighbour).kind == Joint::Loose);
    };
    return m_state.share < 1 ||
           (HasGivenCircle() && HasLok() && (isLeftOut(Side::Entry) || isLeftOut(Side::Exit)));
}

bool c_RuMnKrivLokPreh::EndsBeforeItBegins() const {
    return HasGivenCircle() && HasLok() && GetDolzinaLoka() == 0 &&
           RoomBetweenNeighbours() < -NoticeableOverlap;
}

// The neighbour's given circle, if the two touch from within.
const c_Arc2d* c_RuMnKrivLokPreh::CircleTouchedAt(Side side) const {
    const c_Arc2d& circle = m_state.circle;
    const auto* const curve = dynamic_cast<const c_RuMnKrivLokPreh*>(NeighbourAt(side));
    if (!curve || !curve->HasGivenCircle()) return nullptr;
    const c_Arc2d& other = curve->m_state.circle;
    const double between = std::abs(other.radius - circle.radius);
    const bool touches = other.direction == circle.direction && between > ShortestStraight &&
                         std::abs(between - other.centre.GetDistanceTo(circle.centre)) < ShortestStraight;
    return touches ? &other : nullptr;
}

// Where the centre of a given circle may lie when it gets that radius, if it is to go on meeting what it
// meets now on that side. Arcs that were given end to end have a common tangent there, which counts as their
// straight; a larger arc would reach beyond it, and touches its neighbour elsewhere. One that crosses a
// neighbour's circle, and so has a kink there, comes to touch that.
c_RuMnKrivLokPreh::Centres c_RuMnKrivLokPreh::CentresHeldAt(Side side, double radius) const {
    const c_Arc2d& circle = m_state.circle;
    const c_RuMnKrivina* const neighbour = NeighbourAt(side);
    const Joint joint = FindJoint(side, neighbour);
    const auto around = [](const c_Point2d& point, double distance) {
        return std::make_unique<AcGeCircArc2d>(point, distance, 0, 2 * pi);
    };
    if (!neighbour) {
        const c_Point2d end = PolarPoint(circle.centre, joint.angle, circle.radius);
        return [=](double) { return around(end, radius); };
    }
    constexpr double touching = 1e-8;  // and not beyond, by rounding
    if (joint.kind == Joint::Loose && IsTooNearAt(side)) {
        const c_Arc2d other = static_cast<const c_RuMnKrivLokPreh*>(neighbour)->m_state.circle;
        return [=](double) { return around(other.centre, other.radius + radius + touching); };
    }
    const c_Arc2d* const touched = radius > circle.radius ? CircleTouchedAt(side) : nullptr;
    const bool slides = joint.kind == Joint::Loose && touched &&
                        (touched->radius < circle.radius || touched->radius > radius);
    if (joint.kind == Joint::Partial || slides) {
        const c_Arc2d other = static_cast<const c_RuMnKrivLokPreh*>(neighbour)->m_state.circle;
        const double gap =
            slides ? touching
                   : std::abs(other.radius - circle.radius) - other.centre.GetDistanceTo(circle.centre);
        return [=](double) { return around(other.centre, std::abs(other.radius - radius) - gap); };
    }
    const double offStraight = joint.kind == Joint::Loose ? circle.radius : ShiftedCircle(side).radius;
    const c_Point2d foot = PolarPoint(circle.centre, joint.angle, offStraight);
    return [=, this](double transition) {
        const double toStraight = radius + TransitionAt(side).GetPremik(transition, radius);
        const c_Point2d centre = PolarPoint(foot, joint.angle, -toStraight);
        return std::make_unique<AcGeLine2d>(centre, PolarPoint(centre, joint.angle + pi / 2, 1));
    };
}

c_RuMnKrivLokPreh::Meeting c_RuMnKrivLokPreh::MeetingAt(Side side, double newRadius) const {
    const auto* const curve = dynamic_cast<const c_RuMnKrivLokPreh*>(NeighbourAt(side));
    const bool isBesideOpposite =
        curve && curve->HasGivenCircle() && curve->m_state.circle.direction != m_state.circle.direction;
    const Joint joint = FindJoint(side, NeighbourAt(side));
    const double lack = GetLackAt(side);
    const bool hasTransition = joint.kind == Joint::Straight && lack <= 0 && FittedLength(side) != 0;
    return {side,
            joint,
            lack,
            IsTooNearAt(side) || (isBesideOpposite && lack > ShortestStraight),
            isBesideOpposite && !hasTransition,
            CentresHeldAt(side, newRadius)};
}

// Whether the curve still meets what it met there.
bool c_RuMnKrivLokPreh::Holds(const Meeting& before) const {
    constexpr double HardlyTurned = 1e-4;
    const c_RuMnKrivina* const neighbour = NeighbourAt(before.side);
    const Joint now = FindJoint(before.side, neighbour);
    const double turned = std::remainder(now.angle - before.joint.angle, 2 * pi);
    if (!neighbour || std::abs(turned) < HardlyTurned) return true;
    if (before.joint.kind == Joint::Straight || now.kind != Joint::Partial) return false;
    // The neighbour ends sooner or later where the two touch.
    const double longer = turned * SignOfTurn(m_state.circle.direction) * neighbour->GetRadij();
    return now.taken > 0 || neighbour->GetDolzinaLoka() + (before.side == Side::Entry ? longer : -longer) > 0;
}

// Moves the circle, which has its new radius, from its former place to where the axis runs on at both ends,
// unless it ran back there before. False when there is no such place.
bool c_RuMnKrivLokPreh::MoveBetween(const Meeting& entry, const Meeting& exit, const c_Arc2d& former,
                                    const Adaptation& how) {
    c_Arc2d& circle = m_state.circle;
    const double radius = circle.radius;
    circle = former;
    circle.radius = radius;
    const auto lengthAt = [&](const Meeting& meeting) {
        const bool leavesOut =
            meeting.mayLeaveOut && (meeting.side == Side::Entry ? how.leavesOutEntry : how.leavesOutExit);
        return leavesOut ? 0 : m_state.share * EnteredLength(meeting.side);
    };
    const auto reshaped = [&](const Meeting& meeting) {
        const Joint& joint = meeting.joint;
        return joint.kind == Joint::Straight ? StraightJoint(meeting.side, joint.angle, lengthAt(meeting))
                                             : joint;
    };
    FitShare([&] { return RoomForArc(reshaped(entry), reshaped(exit)); });

    const auto runsOn = [&](const Meeting& meeting) {
        return ((how.turnsStraights && meeting.isTooNear) || Holds(meeting)) &&
               (meeting.lack > ShortestStraight || GetLackAt(meeting.side) < ShortestStraight);
    };
    const auto fitsAt = [&](const c_Point2d& centre) {
        c_Point2d start, end;
        former.GetStartPoint(start);
        former.GetEndPoint(end);
        circle.centre = centre;
        circle.startAngle = centre.GetAngleTo(start);
        circle.endAngle = centre.GetAngleTo(end);
        const bool fits = runsOn(entry) && runsOn(exit) && RoomBetweenNeighbours() > -NoticeableOverlap;
        if (const auto* touched = CircleTouchedAt(Side::Entry))
            circle.startAngle = AngleToNearest(circle, *touched);
        if (const auto* touched = CircleTouchedAt(Side::Exit))
            circle.endAngle = AngleToNearest(circle, *touched);
        return fits;
    };

    const auto centresAtEntry = entry.centres(lengthAt(entry)), centresAtExit = exit.centres(lengthAt(exit));
    const auto crossings = Intersect(*centresAtEntry, *centresAtExit);
    const auto toCrossing = [&](const CurveCrossing2d& one) {
        return former.centre.GetDistanceTo(one.point);
    };
    const auto nearest = std::ranges::min_element(crossings, {}, toCrossing);
    // Between nearly parallel straights, a little more or less of radius would move the circle by kilometres.
    constexpr double FarthestInRadii = 10;
    const double farthest = FarthestInRadii * std::max(radius, former.radius);
    if (nearest != crossings.end() && toCrossing(*nearest) < farthest) return fitsAt(nearest->point);

    constexpr double HardlyBeside = 0.001;
    const auto passes = [&](const AcGeCurve2d& centres) {
        return former.centre.GetDistanceTo(centres.closestPoint(former.centre).point) < HardlyBeside;
    };
    return passes(*centresAtEntry) && passes(*centresAtExit) && fitsAt(former.centre);
}

// False when the circle has no room: a straight would have to turn, as it does when it begins beyond the
// place where it is to touch the circle, or would be too short for the transitions. One that had none before
// may become anything.
bool c_RuMnKrivLokPreh::Reshape(const CurveShape& shape) {
    const bool isHeld = HasGivenCircle() && HasLok();
    const bool hadNoRoom = EndsBeforeItBegins();
    const Meeting entry = MeetingAt(Side::Entry, shape.radius), exit = MeetingAt(Side::Exit, shape.radius);
    const c_Arc2d former = m_state.circle;
    const bool givesUpTransitions = HasLongerTransitionsThan(shape);
    const bool getsTransitions =
        shape.entryLength > m_state.entryLength || shape.exitLength > m_state.exitLength;

    m_state.circle.radius = shape.radius;
    m_state.entryLength = shape.entryLength;
    m_state.exitLength = shape.exitLength;
    SetTipPrehodnic(shape.entryType, shape.exitType);
    // New transitions alone turn the straights beside an arc that was placed by hand. A hairpin keeps its
    // straights, as a smaller bend does by its apex; but where it got the transitions as it was placed, it
    // gives them up there.
    constexpr double LeastHairpin = 0.94 * pi;
    const double turn = NormalAngle(SignOfTurn(former.direction) * (exit.joint.angle - entry.joint.angle));
    const bool isHairpin =
        entry.joint.kind == Joint::Straight && exit.joint.kind == Joint::Straight && turn > LeastHairpin;
    const bool keepsStraights = isHairpin && (!givesUpTransitions || m_state.hasMovedForTransitions);
    if (!isHeld || (shape.radius == former.radius && !keepsStraights)) return true;
    m_state.hasMovedForTransitions |= isHairpin && getsTransitions;
    if (shape.radius == 0) return false;

    // Beside an arc that was too near for transitions, the straight may turn where nothing else fits.
    for (const bool turnsStraights : {false, true})
        for (const bool leavesOutEntry : {false, true})
            for (const bool leavesOutExit : {false, true})
                if (MoveBetween(entry, exit, former, {turnsStraights, leavesOutEntry, leavesOutExit}))
                    return true;
    if (hadNoRoom) MoveBetween(entry, exit, former, {});
    return hadNoRoom;
}

void c_RuMnKrivLokPreh::CalcFromTeme(const c_RuMnKrivina* prev, const c_RuMnKrivina* next) {
    const double radius = GetRadij();
    m_state.share = 1;
    m_state.circle = m_state.arc = ArcNotThere(m_state.apex, radius);
    c_Line2d in, out;
    if (!GetTangentaPrej(prev, in) || !GetTangentaPotem(next, out)) return;
    const auto corner = Corner::Between(in.p1, m_state.apex, out.p2);
    if (!corner) return;

    m_state.circle = m_state.arc = corner->Round(radius);
    if (radius == 0) return;
    const auto entry = [&] {
        return StraightJoint(Side::Entry, m_state.circle.startAngle, FittedLength(Side::Entry));
    };
    const auto exit = [&] {
        return StraightJoint(Side::Exit, m_state.circle.endAngle, FittedLength(Side::Exit));
    };
    FitShare([&] { return RoomForArc(entry(), exit()); });
    m_state.circle = corner->Round(radius, Shift(Side::Entry), Shift(Side::Exit));
    LayOut(entry(), exit());
}

void c_RuMnKrivLokPreh::CalcFromLok(const c_RuMnKrivina* prev, const c_RuMnKrivina* next) {
    m_state.arc = m_state.circle;
    if (HasGivenCircle() && HasLok()) LayOut(FindJoint(Side::Entry, prev), FindJoint(Side::Exit, next));
    DeriveApex();
}

// Sets the transitions, and cuts the arc to what they leave.
void c_RuMnKrivLokPreh::LayOut(const Joint& entry, const Joint& exit) {
    const c_Arc2d& circle = m_state.circle;
    const auto join = [&](Side side, const Joint& joint, c_RuMnKrivPrehodnica& transition) {
        double length = FittedLength(side);
        if (joint.kind == Joint::Straight)
            transition.SetFromLok(joint.angle, length, circle, side == Side::Entry);
        if (joint.largerCircle) transition.SetDelna(circle, *joint.largerCircle, side == Side::Entry, length);
    };
    join(Side::Entry, entry, m_entry);
    join(Side::Exit, exit, m_exit);

    c_Arc2d& arc = m_state.arc = circle;
    const double sign = SignOfTurn(circle.direction);
    if (entry.kind != Joint::Loose) arc.startAngle = NormalAngle(entry.angle + sign * entry.taken);
    if (exit.kind != Joint::Loose) arc.endAngle = NormalAngle(exit.angle - sign * exit.taken);

    const double room = RoomForArc(entry, exit);
    if (room > ShortestArc) return;
    // The arc shrinks to a point. A loose end gives way; two that are held meet halfway.
    const double backFromStart = entry.kind == Joint::Loose ? room : exit.kind == Joint::Loose ? 0 : room / 2;
    arc.startAngle = arc.endAngle = NormalAngle(arc.startAngle + sign * backFromStart / circle.radius);
}

void c_RuMnKrivLokPreh::DeriveApex() {
    if (!HasPrehodnica1() && !HasPrehodnica2()) {
        m_state.arc.GetTangentVertex(m_state.apex);
        return;
    }
    c_Point2d start, end;
    double in = 0, out = 0;
    if (!GetZacetekPrehodnice1(start, in)) GetZacetekLoka(start, in);
    if (!GetKonecPrehodnice2(end, out)) GetKonecLoka(end, out);

    const AcGeVector2d leaving = AcGeVector2d{1, 0}.rotatedBy(out);
    const double sine = std::sin(out - in);
    constexpr double parallel = 1e-12;
    if (std::abs(sine) < parallel)
        m_state.circle.GetMidPoint(m_state.apex);
    else
        m_state.apex = PolarPoint(start, in, (AcGePoint2d(end) - AcGePoint2d(start)).cross(leaving) / sine);
}
