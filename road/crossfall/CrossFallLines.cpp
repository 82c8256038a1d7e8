// The cross-falls of a road's two sides as lines along its axis.

#include "alignment/Alignment.h"
#include "alignment/positions/AxisEnd.h"
#include "host/geometry/Arc2d.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "road/CurveJoints.h"
#include "road/RoadObject.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/crossfall/CurveCrossFall.h"
#include "xsection/calc/SectionInput.h"

#include <numbers>

namespace {

enum class CrossFallText {
    NoRoom = 51130,
    TurnsOver = 51138,
    FallsOutwards = 51139,
    Steps = 51144,
    RunsBeyond = 51216,
    TurnsBack = 51218,
    LittleRoom = 51219
};

// Percent.
constexpr double SameFall = 0.00001;

// Metres: no longer the same station, where a cross-fall steps.
constexpr double JustBeside = 1.5 * PointTolerance;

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
    if (!own.on) return RunAt(curve, entry, widening);
    return entry ? PlaceRun(own, curve.GetStac(), curve.GetStacZacetkaLoka(), true)
                 : PlaceRun(own, curve.GetEndStac(), curve.GetStacKoncaLoka(), false);
}

StationRun RunOf(const c_RuRdRoadObject& road, const c_RuMnKrivina& curve, bool entry) {
    c_RuRdPrecniSklonKrivina record;
    road.GetPrecniSklonKrivineRecord(&curve, record);
    return RunOf(curve, entry ? record.runEntry : record.runExit, road.GetRazsiritve().FindRazsiritev(&curve),
                 entry);
}

// Whether each carriageway falls to its own side, whatever the signs of what was typed. Its fall must then
// lead over without passing zero.
bool FallsOutwards(const c_RuRdRoadObject& road) {
    return road.GetPrecniMode() == SuperelevationMode::InnerEdgeFallingOutwards;
}

// What an element of the axis wants, first as if it stood alone.
struct BankedCurve {
    BankedCurve(const c_RuMnKrivina& element, const c_RuRdPrecniSklonKrivina& record,
                const c_RuRdRazsiritev* widening, double usualFall)
        : curve(&element),
          entry(RunOf(element, record.runEntry, widening, true)),
          exit(RunOf(element, record.runExit, widening, false)),
          after(record.roofAfter ? Roof(record.slopeAfter) : OneSided(record.slopeAfter)),
          changeOnStraight(record.breakStraight),
          onStraight(OneSided(record.breakStraight.slope)),
          isAfterTyped(record.IsStraightTyped(usualFall)) {
        const double inwards = element.GetSmer() == c_Arc2d::CounterClockwise ? record.slope : -record.slope;
        inCurve = record.roof ? Roof(inwards) : OneSided(inwards);
    }

    void FallOutwards() {
        for (Falls* const falls : {&inCurve, &after, &onStraight}) *falls = Roof(falls->left);
    }

    const c_RuMnKrivina* curve;
    StationRun entry, exit;
    Falls inCurve, after;
    c_RuRdVjcLomPrema changeOnStraight;
    Falls onStraight;  // behind that change
    bool isAfterTyped;
};

BankedCurve BankedCurveOf(const c_RuRdRoadObject& road, const c_RuMnKrivina& element,
                          const c_RuRdPrecniSklonKrivina& record) {
    BankedCurve banked(element, record, road.GetRazsiritve().FindRazsiritev(&element), UsualFall(road));
    if (FallsOutwards(road)) banked.FallOutwards();
    return banked;
}

// A polyline ends its arcs with corners. Such a one leaves what lies beside it to the arc.
bool IsEndOfArc(const c_RuMnKrivina& element) {
    if (element.GetLength() != 0) return false;
    const c_RuMnKrivina* const before = FindNeighbour(element, true);
    const c_RuMnKrivina* const after = FindNeighbour(element, false);
    return (before && element.GetStac() - before->GetEndStac() < LeastStraight) ||
           (after && after->GetStac() - element.GetStac() < LeastStraight);
}

// Where no straight lies between two curves, its cross-fall has no place there, unless the user has typed it.
void LeadToNext(std::vector<BankedCurve>& curves) {
    for (auto curve = curves.begin(); curve != curves.end(); ++curve) {
        const auto next =
            std::ranges::find(curve, curves.end(), FindNeighbour(*curve->curve, false), &BankedCurve::curve);
        if (next == curves.end() || curve->isAfterTyped || curve->curve->GetLength() == 0) continue;
        const Passage passage = PassageBetween(*curve->curve, curve->exit, *next->curve, next->entry);
        if (passage == Passage::Straight) continue;
        if (passage == Passage::Inflection && IsOneSided(curve->inCurve) && IsOneSided(next->inCurve)) {
            curve->after = OneSided(0);
        } else {
            next->entry = Joined(curve->exit, next->entry);
            curve->exit = {next->entry.from, next->entry.from};
            curve->after = curve->inCurve;
        }
        curves.erase(std::next(curve), next);
    }
}

// Nor has that of a straight any place where none lies between an arc and the road's end. Gives what the road
// begins with.
Falls LeadToEnds(std::vector<BankedCurve>& curves, double axisEnd, const Falls& usual) {
    const auto isArc = [](const BankedCurve& curve, const StationRun& run) {
        return curve.curve->GetLength() > 0 && run.to - run.from < StationTolerance;
    };
    if (curves.empty()) return usual;
    const BankedCurve& first = curves.front();
    BankedCurve& last = curves.back();
    if (isArc(last, last.exit) && axisEnd - last.exit.to < LeftBesideEnd && !last.isAfterTyped)
        last.after = last.inCurve;
    return isArc(first, first.entry) && first.entry.from < LeftBesideEnd ? first.inCurve : usual;
}

// Lays the changes of the cross-fall one after the other. Each replaces what lay in its stretch.
class CrossFallLines {
public:
    CrossFallLines(c_PolyLine2d& left, c_PolyLine2d& right, const Falls& before)
        : m_lines{&left, &right}, m_falls(before) {}

    void Add(const BankedCurve& curve) {
        if (IsOneSided(curve.inCurve)) {
            Twist(curve.entry, curve.inCurve);
            Twist(curve.exit, curve.after);
        } else {
            // Into a curve that has a roof, and out of it, both sides turn evenly.
            Change(curve.entry, curve.inCurve, std::nullopt);
            Change(curve.exit, curve.after, std::nullopt);
        }
        if (const c_RuRdVjcLomPrema& change = curve.changeOnStraight; change.on) {
            const double from = curve.curve->GetEndStac() + change.distance;
            Change({from, from + std::max(0.0, change.length)}, curve.onStraight, std::nullopt);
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

// The fall of a straight is kept in relation to the usual one. So it is right too for curves that undo brings
// back, after the axis has been laid from its other end.
void ChangeReference(const c_RuRdRoadObject& road, c_RuRdPrecniSklonKrivina& record) {
    if (!record.roofAfter && UsualFall(road) < 0) record.slopeAfter = 0 - record.slopeAfter;
}

struct OddFall {
    double stac = 0;
    double measure = 0;
};

// Counts the curves for which `find` gives something, and names the first with that.
template <typename Find>
void TellOfCurves(const c_RuRdRoadObject& road, CrossFallText text, Find find) {
    const c_RuMnKrivina* first = nullptr;
    OddFall ofFirst;
    int count = 0;
    for (const c_RuMnKrivina& curve : road.GetOs().Items())
        if (const std::optional<OddFall> found = find(curve); found && count++ == 0) {
            first = &curve;
            ofFirst = *found;
        }
    if (!first) return;
    GetEditorInterface().Prompt("\n" + road.GetName() + ": " +
                                FormatText(LoadRuviString(text), count,
                                           first->GetNumber().value_or(first->GetIndex()),
                                           road.GetUnits().FormatStacValue(ofFirst.stac), ofFirst.measure));
}

constexpr double LeastJump = 0.02;  // of an edge, in metres: less can't be seen

Falls FallsAt(const c_RuRdRoadObject& road, double stac) {
    Falls falls;
    road.GetPrecniSkloniAtStac(stac, &falls.left, &falls.right);
    return falls;
}

// How far an edge rises or sinks in a short and nearly straight curve, and comes back behind it.
std::optional<OddFall> JumpAndBack(const c_RuRdRoadObject& road, const c_RuMnKrivina& curve) {
    constexpr double NearlyStraight = 5 * std::numbers::pi / 180, Short = 20;
    double turn = 0;
    if (curve.GetLength() <= 0 || curve.GetLength() > Short || !curve.GetOdklonskiKot(turn) ||
        std::abs(turn) > NearlyStraight)
        return std::nullopt;
    const double from = curve.GetStac(), to = curve.GetEndStac();
    const Falls before = FallsAt(road, from - JustBeside), within = FallsAt(road, (from + to) / 2),
                after = FallsAt(road, to + JustBeside);
    double most = 0;
    for (const Side side : BothSides) {
        const double there = within[side] - before[side], back = within[side] - after[side];
        if (there * back > 0) most = std::max(most, std::min(std::abs(there), std::abs(back)));
    }
    const double jump = most / 100 * road.GetPolSirinaVozisca();
    return jump >= LeastJump ? std::optional(OddFall{from, jump}) : std::nullopt;
}

// How much higher or lower an edge lies with one cross-fall than with the other.
double StepOfEdge(const c_RuRdRoadObject& road, const Falls& a, const Falls& b) {
    return std::max(std::abs(a.left - b.left), std::abs(a.right - b.right)) / 100 *
           road.GetPolSirinaVozisca();
}

// How far an edge rises or sinks on the way between two stations.
OddFall StepBetween(const c_RuRdRoadObject& road, const StationRun& run) {
    return {run.from,
            StepOfEdge(road, FallsAt(road, run.from - JustBeside), FallsAt(road, run.to + JustBeside))};
}

// How far one does so at once, where the curve begins or ends without a transition. What joined curves may
// leave between them is no way to lead over on.
std::optional<OddFall> StepAtAnEnd(const c_RuRdRoadObject& road, const c_RuMnKrivina& curve) {
    if (curve.GetLength() <= 0) return std::nullopt;
    const auto runAt = [&](const c_RuMnKrivina& one, bool entry) { return RunOf(road, one, entry); };
    std::vector<OddFall> steps;
    for (const bool entry : {true, false}) {
        const double stac = entry ? curve.GetStac() : curve.GetEndStac();
        steps.push_back(StepBetween(road, {stac, stac}));
        const CurveEnd end = EndOf(curve, entry, runAt);
        if (end.neighbour && end.run.to - end.run.from < LeastStraight)
            steps.push_back(StepBetween(road, end.run));
    }
    const OddFall most = *std::ranges::max_element(steps, {}, &OddFall::measure);
    return most.measure >= LeastJump ? std::optional(most) : std::nullopt;
}

// Whether the user has typed a cross-fall from station to station there.
bool IsTypedAt(const c_RuRdRoadObject& road, double stac) {
    return std::ranges::any_of(road.GetPrSkloniOdseki(), [&](const c_RuRdPrSkloniOdsek& stretch) {
        return stretch.GetZacetnaStac() <= stac && stac <= stretch.GetKoncnaStac();
    });
}

// How far an edge lies from its height in the curve at an end of the road with which that begins or ends,
// since a part of the run lies beyond. Who has typed a cross-fall there wants that.
std::optional<OddFall> StepBeyondRoad(const c_RuRdRoadObject& road, const c_RuMnKrivina& curve) {
    c_RuRdPrecniSklonKrivina record;
    if (curve.GetLength() <= 0 || !road.GetPrecniSklonKrivineRecord(&curve, record)) return std::nullopt;
    const BankedCurve own = BankedCurveOf(road, curve, record);
    for (const bool entry : {true, false}) {
        const double end = entry ? 0 : road.GetOsEndStac();
        const StationRun& run = entry ? own.entry : own.exit;
        const bool isAtEnd = std::abs((entry ? curve.GetStac() : curve.GetEndStac()) - end) < LeastStraight;
        if (!isAtEnd || run.from >= end || end >= run.to ||
            IsTypedAt(road, entry ? end + JustBeside : end - JustBeside))
            continue;
        const double step = StepOfEdge(road, FallsAt(road, end), own.inCurve);
        if (step >= LeastJump) return OddFall{end, step};
    }
    return std::nullopt;
}

// Where the road reaches its own cross-fall again behind a typed one that ends at `from`, or before one that
// begins there. None where that lies beyond the road, or the user has typed what comes next.
std::optional<double> BackToOwnFall(const c_RuRdRoadObject& road, const c_PolyLine2d& falls, double from,
                                    bool isBehind) {
    std::optional<double> next;
    for (const c_Point2d& change : falls) {
        const double way = isBehind ? change.x - from : from - change.x;
        if (way > 2 * JustBeside && (!next || way < std::abs(*next - from))) next = change.x;
    }
    if (!next || *next < 0 || *next > road.GetOsEndStac()) return std::nullopt;
    // What is typed for the last station alone doesn't count there.
    return IsTypedAt(road, std::min(*next, road.GetOsEndStac() - JustBeside)) ? std::nullopt : next;
}

// Names where the road leads so fast from a typed cross-fall to its own that an edge has a kink, as before an
// end of the road that the typed one nearly reaches.
void TellOfTypedFallsThatTurnBack(const c_RuRdRoadObject& road) {
    constexpr double Steepest = 0.02;  // against the axis, as the edge of a slow road may rise at most
    if (road.GetPrSkloniOdseki().empty()) return;
    c_PolyLine2d left, right;  // both change at the same stations
    road.GetPrecniSkloni(left, right);
    for (const c_RuRdPrSkloniOdsek& stretch : road.GetPrSkloniOdseki()) {
        c_PolyLine2d typed;
        if (stretch.AddToPolyline(typed) == 0) continue;
        for (const bool isBehind : {false, true}) {
            const c_Point2d from = isBehind ? typed.back() : typed.front();
            const std::optional<double> to = BackToOwnFall(road, left, from.x, isBehind);
            if (!to) continue;
            const double beside = std::copysign(JustBeside, *to - from.x);
            const double step = StepOfEdge(road, FallsAt(road, from.x + beside), FallsAt(road, *to - beside));
            if (step < LeastJump || step < Steepest * std::abs(*to - from.x)) continue;
            const auto shown = [&](double stac) { return road.GetUnits().FormatStacValue(stac); };
            GetEditorInterface().Prompt("\n" + road.GetName() + ": " +
                                        FormatText(LoadRuviString(CrossFallText::TurnsBack), shown(from.x),
                                                   from.y, shown(*to), step, shown(*to)));
        }
    }
}

// On how many metres the road leads from its own cross-fall to one that is drawn from a main point on: as
// many as in the curve itself.
double RunBeside(const c_RuRdRoadObject& road, const c_RuMnKrivRelativePos& mainPoint) {
    constexpr double WithoutRun = 40;
    const c_RuMnKrivina& curve = *mainPoint.GetKrivina();
    const bool entry =
        mainPoint.GetKind() == RelativeKind::Start || mainPoint.GetKind() == RelativeKind::ArcStart;
    const StationRun run = RunOf(road, curve, entry);
    return run.to - run.from >= LeastStraight ? run.to - run.from : WithoutRun;
}

// Readies the road's own cross-fall for one that is drawn up to a main point, or from there on. The run
// counts from the point away from the drawn stretch. Where the own one steps at the point, it goes on up to
// there and steps to the drawn one; elsewhere it leads over on the run, or from a change of its own that is
// near.
void MakeWay(c_PolyLine2d& line, const c_PolyLine2d& own, double mainPoint, double run) {
    constexpr double LeastStep = 0.1;  // percent
    const double beside = std::copysign(JustBeside, run);
    const auto ownAt = [&](double way) {
        c_Point2d point(mainPoint + way, 0);
        own.GetYAtX(point.x, point.y);
        return point;
    };
    const auto [from, to] = std::minmax({mainPoint + beside, mainPoint + 2 * run});
    const auto isNear = [&](const c_Point2d& point) { return from < point.x && point.x < to; };

    std::erase_if(line, [&](const c_Point2d& p) { return std::abs(p.x - mainPoint) < JustBeside; });
    if (std::abs(ownAt(beside).y - ownAt(-beside).y) > LeastStep)
        line.MergeByX({ownAt(beside)});
    else if (std::ranges::none_of(own, isNear))
        line.MergeByX({ownAt(run)});
}

void MakeWay(BySide<c_PolyLine2d>& lines, const c_RuRdRoadObject& road) {
    const BySide<c_PolyLine2d> own = lines;
    for (const c_RuRdPrSkloniOdsek& stretch : road.GetPrSkloniOdseki()) {
        c_PolyLine2d drawn;
        if (stretch.AddToPolyline(drawn) == 0) continue;
        for (const c_RuRdPrSklonOnAlgn& point : stretch) {
            double stac = 0;
            if (!point.GetMainPoint() || !point.GetStac(stac)) continue;
            const double run = RunBeside(road, *point.GetMainPoint());
            for (const Side side : BothSides) {
                if (stac == drawn.front().x) MakeWay(lines[side], own[side], stac, -run);
                if (stac == drawn.back().x) MakeWay(lines[side], own[side], stac, run);
            }
        }
    }
}

// The first section has what the road goes on with, and not what would lead to that from before the axis; the
// last one likewise. Who types the end where a curve begins has it there to the millimetre.
void DropStepsAtEnds(c_PolyLine2d& line, double axisEnd) {
    const auto areAt = [](double stac, const c_Point2d& a, const c_Point2d& b) {
        return std::abs(a.x - stac) < LostInShowing && std::abs(b.x - stac) < LostInShowing;
    };
    while (line.size() > 1 && areAt(0, line[0], line[1])) {
        line.RemoveAt(0);
        line.front().x = 0;
    }
    while (line.size() > 1 && areAt(axisEnd, line.back(), line[line.size() - 2])) {
        line.pop_back();
        line.back().x = axisEnd;
    }
}

// They reach up to the road's ends also where a curve stops some millimetres short of these.
void ReachEnds(c_PolyLine2d& line, double axisEnd) {
    const auto isLeft = [](double way) { return way > StationTolerance && way < LeftBesideEnd; };
    if (line.empty()) return;
    if (isLeft(line.front().x)) line.InsertPointAt(0, {0, line.front().y});
    if (isLeft(axisEnd - line.back().x)) line.AddXY(axisEnd, line.back().y);
}

}  // namespace

double UsualFall(const c_RuRdRoadObject& road) {
    return road.GetNastavitve().IsOn(Setting::StraightsFallRight) ? -LeastCrossFall : LeastCrossFall;
}

// Without a record it is what a new curve gets.
bool c_RuRdRoadObject::GetPrecniSklonKrivineRecord(const c_RuMnKrivina* curve,
                                                   c_RuRdPrecniSklonKrivina& record) const {
    record = {};
    const bool isThere = m_curveCrossFalls->Lookup(curve, record);
    if (isThere && record.computed)
        record.slope = CalcPrecniSklon(GetNastavitve().GetDouble(Setting::DesignSpeed), curve->GetRadij());
    ChangeReference(*this, record);
    return isThere;
}

bool c_RuRdRoadObject::SetPrecniSklonKrivine(const c_RuMnKrivina* curve,
                                             const c_RuRdPrecniSklonKrivina& record) {
    c_RuRdPrecniSklonKrivina kept = record;
    ChangeReference(*this, kept);
    m_curveCrossFalls->SetAt(curve, kept);
    MarkChanged();
    return true;
}

bool c_RuRdRoadObject::BuildPrecniSkloniKrivine(c_PolyLine2d& left, c_PolyLine2d& right) const {
    const double usual = UsualFall(*this);
    std::vector<BankedCurve> curves;
    for (const c_RuMnKrivina& curve : GetOs().Items()) {
        c_RuRdPrecniSklonKrivina record;
        if (!GetPrecniSklonKrivineRecord(&curve, record)) record.slope = LeastCrossFall;
        if (!record.IsTyped(usual) && IsEndOfArc(curve)) continue;
        curves.push_back(BankedCurveOf(*this, curve, record));
    }
    LeadToNext(curves);
    const Falls before =
        LeadToEnds(curves, GetOsEndStac(), FallsOutwards(*this) ? Roof(usual) : OneSided(usual));
    CrossFallLines lines(left, right, before);
    for (const BankedCurve& curve : curves) lines.Add(curve);
    return true;
}

const BySide<c_PolyLine2d>& c_RuRdRoadObject::GetCrossFallLines() const {
    // Both only rise, and the axis changes before the road hears of it.
    const std::uint64_t revision = m_revision + GetOs().GetRevision();
    if (m_crossFalls && m_revisionOfCrossFalls == revision) return *m_crossFalls;

    BySide<c_PolyLine2d> lines;
    BuildPrecniSkloniKrivine(lines.left, lines.right);
    MakeWay(lines, *this);
    for (const c_RuRdPrSkloniOdsek& section : *m_crossFallSections) {
        c_PolyLine2d drawn;
        section.AddToPolyline(drawn);
        for (const Side side : BothSides) {
            if (FallsOutwards(*this))
                for (c_Point2d& point : drawn) point.y = Roof(point.y)[side];
            lines[side].MergeByX(drawn);
        }
    }
    for (const Side side : BothSides) {
        DropStepsAtEnds(lines[side], GetOsEndStac());
        ReachEnds(lines[side], GetOsEndStac());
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

bool c_RuRdRoadObject::HasCrown() const {
    const auto isCrown = [&](const c_Point2d& point) {
        Falls falls;
        GetPrecniSkloniAtStac(point.x, &falls.left, &falls.right);
        return !IsOneSided(falls);
    };
    const BySide<c_PolyLine2d>& lines = GetCrossFallLines();
    return std::ranges::any_of(lines.left, isCrown) || std::ranges::any_of(lines.right, isCrown);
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

double FallInCurve(const c_RuRdRoadObject& road, const c_RuMnKrivina& curve) {
    c_RuRdPrecniSklonKrivina own;
    if (!road.GetPrecniSklonKrivineRecord(&curve, own)) return 0;
    const double middle = (curve.GetStac() + curve.GetEndStac()) / 2;
    Falls built;
    if (!IsTypedAt(road, middle) || !road.GetPrecniSkloniAtStac(middle, &built.left, &built.right))
        return own.slope;
    return curve.GetSmer() == c_Arc2d::CounterClockwise ? built.left : -built.right;
}

// Where the axis doesn't lead at all, nobody expects one: it may just be laid again.
void TellOfCrossFallsWithoutRoom(const c_RuRdRoadObject& road) {
    if (road.GetOs().IsEmpty()) return;
    const auto shown = [&](double stac) { return road.GetUnits().FormatStacValue(stac); };
    const auto isElsewhere = [&](const c_Point2d& drawn) {
        const Falls falls = FallsOutwards(road) ? Roof(drawn.y) : OneSided(drawn.y);
        return StepOfEdge(road, FallsAt(road, drawn.x), falls) >= LeastJump;
    };
    for (const c_RuRdPrSkloniOdsek& stretch : road.GetPrSkloniOdseki()) {
        const double first = stretch.GetZacetnaStac(), last = stretch.GetKoncnaStac();
        if (last <= 0 || first >= road.GetOsEndStac()) continue;
        std::string text;
        if (c_PolyLine2d counting; stretch.AddToPolyline(counting) == 0)
            text = FormatText(LoadRuviString(CrossFallText::NoRoom), shown(first), shown(last));
        else if (std::ranges::any_of(stretch.GetPartWithoutRoom(), isElsewhere))
            text = FormatText(LoadRuviString(CrossFallText::LittleRoom), shown(first), shown(last),
                              shown(counting.front().x), shown(counting.back().x));
        if (!text.empty()) GetEditorInterface().Prompt("\n" + road.GetName() + ": " + text);
    }
}

void TellOfCurvesThatFallOutwards(const c_RuRdRoadObject& road) {
    if (road.GetObjectKind() != DesignObjectKind::Road) return;
    TellOfCurves(road, CrossFallText::FallsOutwards, [&](const c_RuMnKrivina& curve) {
        c_RuRdPrecniSklonKrivina own;
        const bool wantsInwards =
            curve.GetLength() > 0 && road.GetPrecniSklonKrivineRecord(&curve, own) && own.slope > 0;
        const double outwards = wantsInwards ? -FallInCurve(road, curve) : 0;
        return outwards >= SameFall ? std::optional(OddFall{curve.GetStac(), outwards}) : std::nullopt;
    });
}

void TellOfFallsThatJump(const c_RuRdRoadObject& road) {
    if (road.GetObjectKind() != DesignObjectKind::Road) return;
    TellOfCurves(road, CrossFallText::TurnsOver,
                 [&](const c_RuMnKrivina& curve) { return JumpAndBack(road, curve); });
    TellOfCurves(road, CrossFallText::Steps, [&](const c_RuMnKrivina& curve) {
        return JumpAndBack(road, curve) ? std::nullopt : StepAtAnEnd(road, curve);
    });
    TellOfCurves(road, CrossFallText::RunsBeyond,
                 [&](const c_RuMnKrivina& curve) { return StepBeyondRoad(road, curve); });
    TellOfTypedFallsThatTurnBack(road);
}
