#include "road/crossfall/CrossFallSections.h"

#include "alignment/Alignment.h"
#include "alignment/curves/HorizontalCurve.h"
#include "alignment/positions/AxisEnd.h"
#include "alignment/route/Route.h"
#include "alignment/route/StationFormat.h"
#include "host/geometry/PolyLine2d.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "model/records/RecordList.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "road/CurveJoints.h"
#include "road/RoadObject.h"

#include <algorithm>
#include <ranges>

namespace {

enum class CrossFallText { BeyondEnd = 51176, BeforeStart = 51177, LedOn = 51217 };

// In a record it stands in place of an element and a fraction, where the road no longer reaches the place:
// that follows as a whole. Its value tells whether it was on a curve.
constexpr RelativeKind PlaceInPlan{200};
// Before an element and a fraction: the place follows from which that has been cut off.
constexpr RelativeKind CutOffFrom{201};

// Stations are often typed in centimetres, whether they were rounded or cut off.
constexpr double TypedTolerance = 0.01;

constexpr double SameFall = 0.01;  // percent

constexpr RelativeKind MainPoints[] = {RelativeKind::Start, RelativeKind::End, RelativeKind::ArcStart,
                                       RelativeKind::ArcEnd};

// None of a bare apex, and none that the road has cut off.
std::optional<double> StacOfMainPoint(const c_RuMnAlignment& axis, const c_RuMnKrivina& curve,
                                      RelativeKind kind) {
    double onCurve = 0;
    if (curve.GetLength() == 0 || !curve.GetRelativeLocalStac(kind, 0, onCurve)) return {};
    const double stac = curve.GetStac() + onCurve;
    const bool isWithin = stac > StationTolerance && stac < axis.GetEndStac() - StationTolerance;
    return isWithin ? std::optional(stac) : std::nullopt;
}

std::optional<c_RuMnKrivRelativePos> FindMainPoint(const c_RuMnAlignment& axis, auto isLookedFor) {
    for (const c_RuMnKrivina& curve : axis.Items())
        for (const RelativeKind kind : MainPoints)
            if (const auto stac = StacOfMainPoint(axis, curve, kind); stac && isLookedFor(*stac))
                return c_RuMnKrivRelativePos(&curve, kind, 0);
    return {};
}

// The curve in which a station lies, without its ends.
const c_RuMnKrivina* CurveAround(const c_RuMnAlignment& axis, double stac) {
    const c_RuMnKrivina* const curve = axis.FindKrivinaBeforeStac(stac);
    const bool isWithin =
        curve && stac - curve->GetStac() > StationTolerance && curve->GetEndStac() - stac > StationTolerance;
    return isWithin ? curve : nullptr;
}

bool LiesOnCurve(const c_RuMnAlgnPosDefinition& position) {
    c_RuMnKrivRelativePos there;
    position.GetAlignment()->GetRelativePosAtStac(there, position.GetStac());
    return there.GetKind() == RelativeKind::OnElement && there.GetKrivina()->GetLength() > 0;
}

double NearestEnd(const c_RuMnKrivina& curve, double stac) {
    return stac - curve.GetStac() < curve.GetEndStac() - stac ? curve.GetStac() : curve.GetEndStac();
}

c_PolyLine2d LineOf(const c_RuRdPrSkloniOdsek& section) {
    const bool movesWithCurve = std::ranges::any_of(section, &c_RuRdPrSklonOnAlgn::IsOnCurve);
    const bool isBeyondRoad = std::ranges::all_of(section, &c_RuRdPrSklonOnAlgn::LiesBeyondRoad);
    c_PolyLine2d line;
    for (const c_RuRdPrSklonOnAlgn& point : section) {
        double stac = 0;
        if (!point.GetStac(stac) || !std::isfinite(stac)) continue;
        if (isBeyondRoad) stac = point.GetOwnStac();
        // Those on a straight stay before or behind those on the curve that has reached them.
        const c_RuMnAlignment* const axis = point.GetAxis();
        if (movesWithCurve && axis && !point.GetRelativePos() && !point.IsOnCurve())
            if (const c_RuMnKrivina* curve = CurveAround(*axis, stac)) stac = NearestEnd(*curve, stac);
        line.AddXY(stac, point.slope);
    }
    // An edit of the axis moves each point with its own curve.
    std::ranges::stable_sort(line, {}, &c_Point2d::x);
    return line;
}

// What was drawn on straights alone, as far as they reach now.
c_PolyLine2d PartOnStraights(const c_PolyLine2d& line, const c_RuMnAlignment& axis) {
    double from = std::max(line.front().x, 0.0), to = std::min(line.back().x, axis.GetEndStac());
    // A hair before the curve's end, so that its own last value gives way, as the first one does at `to`.
    if (const c_RuMnKrivina* curve = CurveAround(axis, from))
        from = std::max(from, curve->GetEndStac() - 2 * PointTolerance);
    if (const c_RuMnKrivina* curve = CurveAround(axis, to)) to = curve->GetStac();
    if (from == line.front().x && to == line.back().x) return line;
    if (to - from < LeastStraight) return {};

    c_PolyLine2d part{{from, 0}, {to, 0}};
    for (c_Point2d& end : part) line.GetYAtX(end.x, end.y);
    const auto isWithin = [&](const c_Point2d& point) { return from < point.x && point.x < to; };
    std::ranges::copy_if(line, std::inserter(part, part.end() - 1), isWithin);
    return part;
}

bool IsBeyond(const c_RuMnAlignment& axis, double stac) {
    return stac < -SlightMoveOfEnd || stac > axis.GetEndStac() + SlightMoveOfEnd;
}

// But for what the rounded coordinates of three points make of it.
bool IsSameCircle(const c_Arc2d& a, const c_Arc2d& b) {
    const double rounding = a.radius / 1000;
    return a.centre.GetDistanceTo(b.centre) < rounding && std::abs(a.radius - b.radius) < rounding;
}

// Between two points on it, by the shorter way.
double WayAlong(const c_Arc2d& circle, const c_Point2d& a, const c_Point2d& b) {
    return 2 * circle.radius * std::asin(std::min(a.GetDistanceTo(b) / (2 * circle.radius), 1.0));
}

// As it was written, and not yet looked for on the axis.
KnownPlace ReadPlace(RecordReader& in) {
    c_RuMnAlgnPosDefinition read;
    read.Load(in);
    return read.GetGiven().value_or(KnownPlace());
}

// A place on a straight becomes one in the plan.
c_RuMnAlgnPosDefinition PlaceFor(const c_RuMnKrivRelativePos& position) {
    const c_RuMnKrivina* const element = position.GetKrivina();
    const c_RuMnAlignment* const axis = element ? element->GetAlignment() : nullptr;
    const bool isOnStraight = position.GetKind() == RelativeKind::StraightAfter ||
                              position.GetKind() == RelativeKind::StraightBefore;
    double stac = 0;
    if (axis && isOnStraight && position.GetStac(stac)) return {axis, stac, true};
    return {axis, position};
}

}  // namespace

c_RuRdPrSklonOnAlgn::c_RuRdPrSklonOnAlgn(const c_RuMnKrivRelativePos& position, double slope)
    : slope(slope), m_position(PlaceFor(position)) {
    NotePlace();
}

void c_RuRdPrSklonOnAlgn::NotePlace() {
    m_stood.reset();
    const auto* const curve = dynamic_cast<const c_RuMnKrivLokPreh*>(m_position.GetRelativeKrivina());
    const c_RuMnAlgnPosition& place = m_position.GetPosition();
    if (!curve || !GetAxis() || !place.HasPoint()) return;
    // An edit of the curve before it may have left it in front of its own.
    if (place.GetStac() < curve->GetStac() - StationTolerance ||
        place.GetStac() > curve->GetEndStac() + StationTolerance)
        return;
    m_stood = {place.GetPoint(), place.GetStac(), GetAxis()->GetRevision()};
    m_circle = curve->GetLok();
}

// What was cut off with an end of its curve waits at that end. Where the road ends there, it no longer moves
// with the curve.
void c_RuRdPrSklonOnAlgn::Follow() {
    if (IsForMainPoint()) return FindMainPointAgain();
    const bool wasBeyondRoad = std::exchange(m_beyondRoad, {}).has_value();
    const auto* const curve = dynamic_cast<const c_RuMnKrivLokPreh*>(m_position.GetRelativeKrivina());
    if (!curve || curve->IsErased() || !GetAxis()) return;
    if (curve->GetLength() == 0) return FollowApex();
    if (!m_stood || !(wasBeyondRoad || IsSameCircle(curve->GetLok(), m_circle))) return NotePlace();
    const double stac = GetAxis()->GetStacOfPlace(*m_stood);
    const double onCurve = std::clamp(stac, curve->GetStac(), curve->GetEndStac());
    m_position.SetRelativePos(
        {curve, RelativeKind::OnElement, (onCurve - curve->GetStac()) / curve->GetLength()});
    if (onCurve == stac) return NotePlace();
    const double way = WayAlong(m_circle, m_position.GetPoint(), m_stood->point);
    const double own = onCurve + std::copysign(way, stac - onCurve);
    if (IsBeyond(*GetAxis(), own)) m_beyondRoad = own;
}

// What stands on a bare end of the road goes on with that, but not back. It still knows from where.
void c_RuRdPrSklonOnAlgn::FollowApex() {
    const bool waitsForCurve = GetRelativePos()->GetValue() != 0;
    if (waitsForCurve) return;
    const double stac = m_stood ? GetAxis()->GetStacOfPlace(*m_stood) : 0;
    if (IsBeyond(*GetAxis(), stac))
        m_beyondRoad = stac;
    else if (!GetFormerEnd())
        NotePlace();
}

std::optional<double> c_RuRdPrSklonOnAlgn::GetFormerEnd() const {
    const c_RuMnKrivina* const apex = m_position.GetRelativeKrivina();
    if (!m_stood || !GetAxis() || !apex || apex->IsErased() || apex->GetLength() > 0 || HasLostCurve())
        return {};
    const bool isAtStart = !apex->GetPrev(), isAtEnd = !apex->GetNext();
    const double stac = GetAxis()->GetStacOfPlace(*m_stood);
    const bool hasGoneOn = (isAtStart && stac > StationTolerance) ||
                           (isAtEnd && stac < GetAxis()->GetEndStac() - StationTolerance);
    return hasGoneOn && isAtStart != isAtEnd ? std::optional(stac) : std::nullopt;
}

c_RuRdPrSklonOnAlgn c_RuRdPrSklonOnAlgn::AtFormerEnd() const {
    c_RuRdPrSklonOnAlgn there = *this;
    there.m_position.SetDefStac(*m_stood);
    there.NotePlace();
    return there;
}

// It counts in a bend, too, as it did on the end.
void c_RuRdPrSklonOnAlgn::StayAtFormerEnd() {
    *this = AtFormerEnd();
    m_wasOnCurve = true;
}

bool c_RuRdPrSklonOnAlgn::IsCutOff() const {
    const c_RuMnKrivina* const curve = m_position.GetRelativeKrivina();
    if (!m_stood || !curve || curve->IsErased() || curve->GetLength() == 0) return false;
    return GetRelativePos()->GetKind() == RelativeKind::OnElement && m_position.HasPoint() &&
           !m_position.GetPoint().IsEqual(m_stood->point);
}

// A curve that was laid in place of its own has one there too.
void c_RuRdPrSklonOnAlgn::FindMainPointAgain() {
    double stac = 0;
    if (GetMainPoint() || !GetAxis() || !GetStac(stac)) return;
    const auto isThere = [&](double other) { return std::abs(other - stac) < LostInShowing; };
    if (const auto again = FindMainPoint(*GetAxis(), isThere)) m_position.SetRelativePos(*again);
}

bool c_RuRdPrSklonOnAlgn::IsForMainPoint() const {
    return GetRelativePos() &&
           std::ranges::find(MainPoints, GetRelativePos()->GetKind()) != std::end(MainPoints);
}

const c_RuMnKrivRelativePos* c_RuRdPrSklonOnAlgn::GetMainPoint() const {
    const c_RuMnKrivina* const curve = IsForMainPoint() ? GetRelativePos()->GetKrivina() : nullptr;
    if (!curve || curve->IsErased() || !GetAxis()) return nullptr;
    double stac = 0;
    const auto ofCurve = StacOfMainPoint(*GetAxis(), *curve, GetRelativePos()->GetKind());
    const bool isThere = ofCurve && GetStac(stac) && std::abs(stac - *ofCurve) < StationTolerance;
    return isThere ? GetRelativePos() : nullptr;
}

bool c_RuRdPrSklonOnAlgn::GetStac(double& stac) const {
    if (GetRelativePos()) return GetRelativePos()->GetStac(stac);
    stac = m_position.GetStac();
    return m_position.HasStac();
}

double c_RuRdPrSklonOnAlgn::GetOwnStac() const {
    double stac = 0;
    GetStac(stac);
    return m_beyondRoad.value_or(stac);
}

bool c_RuRdPrSklonOnAlgn::LiesBeyondRoad() const {
    return GetAxis() && IsBeyond(*GetAxis(), GetOwnStac());
}

bool c_RuRdPrSklonOnAlgn::IsOnCurve() const {
    const c_RuMnKrivina* const element = m_position.GetRelativeKrivina();
    return element && !element->IsErased() ? element->GetLength() > 0 : m_wasOnCurve || HasLostCurve();
}

// On a bare apex it can only have stood at the fraction 0.
bool c_RuRdPrSklonOnAlgn::HasLostCurve() const {
    const c_RuMnKrivRelativePos* const relative = GetRelativePos();
    return IsForMainPoint() ||
           (relative && relative->GetKind() == RelativeKind::OnElement && relative->GetValue() > 0);
}

// The record holds a station in place of an element and a fraction, for one that keeps its place. One whose
// curve has gone is on the curve that is there now; without one it waits for the next.
bool c_RuRdPrSklonOnAlgn::Save(RecordWriter& out) const {
    const c_RuMnAlignment* const axis = GetAxis();
    c_RuMnKrivRelativePos position(nullptr, RelativeKind::Station, m_position.GetStac());
    if (GetRelativePos())
        position = *GetRelativePos();
    else if (axis && m_wasOnCurve)
        axis->GetRelativePosAtStac(position, m_position.GetStac());
    const c_RuMnKrivina* const own = m_position.GetRelativeKrivina();
    const bool hasLostCurve = IsOnCurve() && (!own || own->IsErased());
    const bool waits = axis && (!m_position.IsValid() || (hasLostCurve && !LiesOnCurve(m_position)));
    if (waits) position = {nullptr, PlaceInPlan, IsOnCurve() ? 1.0 : 0.0};
    if (!waits && IsCutOff()) {
        c_RuMnKrivRelativePos(nullptr, CutOffFrom, 0).Save(out);
        c_RuMnAlgnPosDefinition place(axis);
        place.SetDefStac(*m_stood);
        place.Save(out);
    }
    position.Save(out);
    if (waits) WaitingPlace().Save(out);
    out.Real(slope);
    return true;
}

c_RuMnAlgnPosDefinition c_RuRdPrSklonOnAlgn::WaitingPlace() const {
    c_RuMnAlgnPosDefinition place = m_position;
    c_Point2d point;
    if (!GetRelativePos() || !GetRelativePos()->GetPoint(point)) return place;
    // Where it stood last, it may have been on an end of the road.
    const bool hasStoodThere = m_stood && m_stood->point.IsEqual(point);
    place.SetDefStac(hasStoodThere ? *m_stood
                                   : KnownPlace{point, m_position.GetStac(), GetAxis()->GetRevision()});
    return place;
}

bool c_RuRdPrSklonOnAlgn::Load(RecordReader& in) {
    c_RuMnKrivRelativePos position;
    position.Load(in);
    m_stood.reset();
    if (position.GetKind() == CutOffFrom) {
        m_stood = ReadPlace(in);
        position.Load(in);
    }
    m_wasOnCurve = position.GetKind() == PlaceInPlan && position.GetValue() != 0;
    if (position.GetKind() == PlaceInPlan)
        m_position.Load(in);
    else
        m_position = c_RuMnAlgnPosDefinition(nullptr, position);
    slope = in.Real();
    return in.Ok();
}

void c_RuRdPrSklonOnAlgn::FinishLoading(const c_RuMnAlignment& axis) {
    const c_RuMnKrivRelativePos* const read = GetRelativePos();
    if (read && read->GetKind() == RelativeKind::Station)
        m_position = {&axis, read->GetValue(), true};
    else if (read)
        m_position = PlaceFor(*read);
    const auto* const curve = dynamic_cast<const c_RuMnKrivLokPreh*>(m_position.GetRelativeKrivina());
    if (!m_stood || !curve) return NotePlace();
    m_circle = curve->GetLok();
    Follow();
}

bool c_RuRdPrSkloniOdsek::AddTocka(const c_RuRdPrSklonOnAlgn& point) {
    double stac = 0;
    if (!point.GetStac(stac)) return false;
    const auto liesBeyond = [&](const c_RuRdPrSklonOnAlgn& other) {
        double otherStac = 0;
        return other.GetStac(otherStac) && otherStac > stac;
    };
    insert(std::ranges::find_if(*this, liesBeyond), point);
    return true;
}

void c_RuRdPrSkloniOdsek::HoldAtFormerEnd(const c_RuRdPrSklonOnAlgn& point) {
    const c_PolyLine2d line = LineOf(*this);
    double fall = 0;
    const bool isWithin = line.GetYAtX(point.GetOwnStac(), fall) == 0;
    // One that was typed for a single station counts at the road's start, but not at its end.
    const bool isForStart = line.front().x == 0 && line.back().x == 0;
    if (isForStart || (isWithin && std::abs(fall - point.slope) >= SameFall)) AddTocka(point);
}

double c_RuRdPrSkloniOdsek::GetZacetnaStac() const {
    const c_PolyLine2d line = LineOf(*this);
    return line.empty() ? 0 : line.front().x;
}

double c_RuRdPrSkloniOdsek::GetKoncnaStac() const {
    const c_PolyLine2d line = LineOf(*this);
    return line.empty() ? 0 : line.back().x;
}

int c_RuRdPrSkloniOdsek::AddToPolyline(c_PolyLine2d& line) const {
    if (CountBeyondRoad() == std::ssize(*this)) return 0;
    c_PolyLine2d own = LineOf(*this);
    const bool isBetweenMainPoints = size() > 1 && front().GetMainPoint() && back().GetMainPoint();
    if (isBetweenMainPoints && own.back().x - own.front().x < LeastStraight) return 0;
    const c_RuMnAlignment* const axis = empty() ? nullptr : front().GetAxis();
    if (axis && !own.empty() && std::ranges::none_of(*this, &c_RuRdPrSklonOnAlgn::IsOnCurve))
        own = PartOnStraights(own, *axis);
    line.Append(own);
    return static_cast<int>(own.size());
}

bool c_RuRdPrSkloniOdsek::HasRoom() const {
    c_PolyLine2d there;
    return AddToPolyline(there) > 0;
}

c_PolyLine2d c_RuRdPrSkloniOdsek::GetPartWithoutRoom() const {
    c_PolyLine2d part = LineOf(*this), counting;
    AddToPolyline(counting);
    const c_RuMnAlignment* const axis = empty() ? nullptr : front().GetAxis();
    std::erase_if(part, [&](const c_Point2d& point) {
        const bool counts =
            !counting.empty() && counting.front().x <= point.x && point.x <= counting.back().x;
        return counts || (axis && IsBeyond(*axis, point.x));
    });
    return part;
}

void c_RuRdPrSkloniOdsek::GoOnWith(const c_RuRdPrSkloniOdsek& former) {
    const double last = GetKoncnaStac();
    const c_RuMnAlignment* const axis = back().GetAxis();
    const bool isOnBareEnd = axis && back().GetRelativePos() && !back().IsOnCurve() &&
                             last > axis->GetEndStac() - StationTolerance;
    if (isOnBareEnd) return;  // and goes on with the road
    const auto liesBehind = [&](const c_RuRdPrSklonOnAlgn& point) {
        return point.GetOwnStac() > last + TypedTolerance;
    };
    std::ranges::copy_if(former, std::back_inserter(*this), liesBehind);
    m_knownBeyondRoad = CountBeyondRoad();
}

std::ptrdiff_t c_RuRdPrSkloniOdsek::CountBeyondRoad() const {
    return std::ranges::count_if(*this, &c_RuRdPrSklonOnAlgn::LiesBeyondRoad);
}

// While an axis is being laid, it doesn't reach everything yet. And where the new end cuts a stretch short
// that is the same all along, it still has what was typed for it.
bool c_RuRdPrSkloniOdsek::Follow(AlignmentChange change) {
    for (c_RuRdPrSklonOnAlgn& point : *this) point.Follow();
    const c_RuMnAlignment* const axis = empty() ? nullptr : front().GetAxis();
    if (!axis || axis->GetEndStac() == 0) return false;
    const std::ptrdiff_t beyond = CountBeyondRoad(), known = std::exchange(m_knownBeyondRoad, beyond);
    if (change == AlignmentChange::Inserted) m_knownBeyondRoad = std::min(known, beyond);
    if (m_knownBeyondRoad <= known) return false;

    c_PolyLine2d typed;
    for (const c_RuRdPrSklonOnAlgn& point : *this) typed.AddXY(point.GetOwnStac(), point.slope);
    const bool isAtStart = typed.front().x < 0;
    double atEnd = 0;
    typed.GetYAtX(isAtStart ? 0 : axis->GetEndStac(), atEnd);
    return beyond == std::ssize(*this) || atEnd != (isAtStart ? typed.front() : typed.back()).y;
}

bool c_RuRdPrSkloniOdsek::Save(RecordWriter& out) const {
    return SaveRecords(out, *this);
}

bool c_RuRdPrSkloniOdsek::Load(RecordReader& in) {
    return LoadRecords(in, *this);
}

void c_RuRdPrSkloniOdsek::FinishLoading(const c_RuMnAlignment& axis) {
    for (c_RuRdPrSklonOnAlgn& point : *this) point.FinishLoading(axis);
    m_knownBeyondRoad = CountBeyondRoad();
}

void c_RuRdPrSkloniOdsekArray::FinishLoading(const c_RuMnAlignment& axis) {
    for (c_RuRdPrSkloniOdsek& section : *this) section.FinishLoading(axis);
}

// What was typed up to a bare end goes on with that, but not over one that has waited there. Where it leads
// to another cross-fall it still does so from the former end on, and the new part has that of the end.
std::vector<c_RuRdPrSklonOnAlgn> c_RuRdPrSkloniOdsekArray::GoOnWithEnds() {
    std::vector<c_RuRdPrSklonOnAlgn> ledOn;
    for (c_RuRdPrSkloniOdsek& section : *this) {
        std::optional<c_RuRdPrSklonOnAlgn> atFormerEnd;
        for (c_RuRdPrSklonOnAlgn& point : section) {
            const auto formerEnd = point.GetFormerEnd();
            if (!formerEnd) continue;
            const bool isAtStart = point.GetOwnStac() < *formerEnd;
            const auto liesAhead = [&](const c_RuRdPrSkloniOdsek& other) {
                return &other != &section && std::ranges::all_of(other, [&](const auto& its) {
                    return (its.GetOwnStac() < *formerEnd) == isAtStart;
                });
            };
            auto ahead = *this | std::views::filter(liesAhead);
            if (ahead.empty()) {
                if (std::abs(point.GetOwnStac() - *formerEnd) > SlightMoveOfEnd) {
                    // Of a step right at the end, what the road goes on with.
                    if (isAtStart || !atFormerEnd) atFormerEnd = point.AtFormerEnd();
                    ledOn.push_back(point);
                }
                point.NotePlace();
            } else if (std::ranges::any_of(ahead, &c_RuRdPrSkloniOdsek::HasRoom)) {
                point.StayAtFormerEnd();
            }
        }
        if (atFormerEnd) section.HoldAtFormerEnd(*atFormerEnd);
    }
    return ledOn;
}

auto c_RuRdPrSkloniOdsekArray::Follow(AlignmentChange change) -> Followed {
    std::vector<const c_RuRdPrSkloniOdsek*> cutOff;
    for (c_RuRdPrSkloniOdsek& section : *this)
        if (section.Follow(change)) cutOff.push_back(&section);
    return {std::move(cutOff), GoOnWithEnds()};
}

// Behind those that it overlaps, and else in order of station. Where one ends, the next may begin.
void c_RuRdPrSkloniOdsekArray::Insert(c_RuRdPrSkloniOdsek section) {
    constexpr double Touching = 0.001;  // metres
    const double first = section.GetZacetnaStac(), last = section.GetKoncnaStac();
    auto place = std::ranges::find_if(
        *this, [&](const c_RuRdPrSkloniOdsek& other) { return other.GetZacetnaStac() > first; });
    for (auto other = place; other != end(); ++other)
        if (other->GetZacetnaStac() + Touching < last && first + Touching < other->GetKoncnaStac())
            place = std::next(other);
    insert(place, std::move(section));
}

bool c_RuRdPrSkloniOdsekArray::AddOdsek(c_RuRdPrSkloniOdsek section) {
    if (section.empty()) return false;
    const double first = section.GetZacetnaStac(), last = section.GetKoncnaStac();
    const auto isReached = [&](const c_RuRdPrSkloniOdsek& other) {
        const double start = other.GetZacetnaStac();
        return first + TypedTolerance < start && start <= last && other.HasRoom();
    };
    if (std::ranges::any_of(*this, isReached)) return false;

    // Beneath the new one, a former one would keep its first fall there, and the road would lead to that.
    const auto beginsThere = [&](const c_RuRdPrSkloniOdsek& other) {
        return std::abs(other.GetZacetnaStac() - first) < TypedTolerance && other.HasRoom() &&
               !other.front().LiesBeyondRoad();
    };
    const auto former = std::ranges::find_if(*this, beginsThere);
    if (former == end()) {
        Insert(std::move(section));
        return true;
    }
    for (const c_RuRdPrSkloniOdsek& other : *this | std::views::reverse)
        if (beginsThere(other)) section.GoOnWith(other);
    erase(std::remove_if(std::next(former), end(), beginsThere), end());
    *former = std::move(section);
    return true;
}

bool c_RuRdPrSkloniOdsekArray::RemoveOdsek(int index) {
    if (index < 0 || index >= std::ssize(*this)) return false;
    erase(begin() + index);
    return true;
}

int c_RuRdPrSkloniOdsekArray::FindOdsek(double stac) const {
    int nearest = -1;
    double leastDistance = INFINITY;
    for (int i = 0; i < std::ssize(*this); ++i) {
        const double first = at(i).GetZacetnaStac(), last = at(i).GetKoncnaStac();
        if (first <= stac && stac < last) return i;
        if (const double distance = std::max(first - stac, stac - last); distance < leastDistance) {
            leastDistance = distance;
            nearest = i;
        }
    }
    return nearest;
}

void c_RuRdPrSkloniOdsekArray::Reverse() {
    for (c_RuRdPrSkloniOdsek& section : std::exchange(*this, {})) {
        std::ranges::reverse(section);
        for (c_RuRdPrSklonOnAlgn& point : section) point.slope = -point.slope;
        if (!AddOdsek(section)) Insert(std::move(section));
    }
}

bool c_RuRdPrSkloniOdsekArray::Save(RecordWriter& out) const {
    return SaveRecords(out, *this);
}

bool c_RuRdPrSkloniOdsekArray::Load(RecordReader& in) {
    return LoadRecords(in, *this);
}

// Where less than centimetres is shown, a typed station is a round one rather than a main point nearby. The
// road's end is meant by its decimetres, too, whether they were rounded or cut off: what was typed up to
// there counts in the last section.
c_RuMnKrivRelativePos PlaceOfTyped(const c_RuRdRoadObject& road, double stac) {
    constexpr double LostInDecimetres = 0.1;
    for (const double end : {0.0, road.GetOsEndStac()})
        if (std::abs(stac - end) < LostInDecimetres) stac = end;
    const c_RuMnKrivina* const last = road.GetOs().GetLastKrivina();
    if (last && last->GetLength() > 0 && stac == road.GetOsEndStac())
        return {last, RelativeKind::OnElement, 1};
    constexpr double LostInCentimetres = 0.0051;
    const auto isShownSo = [&](double mainPoint) {
        return std::abs(mainPoint - stac) < LostInCentimetres && IsShownAs(road.GetUnits(), mainPoint, stac);
    };
    if (const auto mainPoint = FindMainPoint(road.GetOs(), isShownSo)) return *mainPoint;
    c_RuMnKrivRelativePos position;
    road.GetOs().GetRelativePosAtStac(position, stac);
    return position;
}

void TellOfCrossFallsCutOff(const c_RuRdRoadObject& road,
                            const std::vector<const c_RuRdPrSkloniOdsek*>& stretches) {
    const auto shown = [&](double stac) { return road.GetUnits().FormatStacValue(stac); };
    for (const c_RuRdPrSkloniOdsek* const stretch : stretches) {
        const c_RuRdPrSklonOnAlgn &first = stretch->front(), &last = stretch->back();
        const bool isAtStart = first.GetOwnStac() < 0;
        const std::string text =
            LoadRuviString(isAtStart ? CrossFallText::BeforeStart : CrossFallText::BeyondEnd);
        GetEditorInterface().Prompt("\n" + road.GetName() + ": " +
                                    FormatText(text, shown(first.GetOwnStac()), first.slope,
                                               shown(last.GetOwnStac()), last.slope,
                                               shown(isAtStart ? 0 : road.GetOsEndStac())));
    }
}

void TellOfCrossFallsLedOn(const c_RuRdRoadObject& road, const std::vector<c_RuRdPrSklonOnAlgn>& ends) {
    if (ends.empty()) return;
    BySide<c_PolyLine2d> own;
    road.BuildPrecniSkloniKrivine(own.left, own.right);
    for (const c_RuRdPrSklonOnAlgn& end : ends) {
        const auto isOwn = [&](const c_PolyLine2d& line) {
            double fall = 0;
            line.GetYAtX(end.GetOwnStac(), fall);
            return std::abs(fall - end.slope) < SameFall;
        };
        if (isOwn(own.left) && isOwn(own.right)) continue;
        GetEditorInterface().Prompt("\n" + road.GetName() + ": " +
                                    FormatText(LoadRuviString(CrossFallText::LedOn), end.slope,
                                               road.GetUnits().FormatStacValue(end.GetOwnStac())));
    }
}
