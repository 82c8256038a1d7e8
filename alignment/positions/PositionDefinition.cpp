#include "alignment/positions/PositionDefinition.h"

#include "alignment/Alignment.h"
#include "alignment/StoredCourse.h"
#include "alignment/route/Route.h"
#include "platform/database/entities/Polylines.h"

#include <limits>
#include <utility>

namespace {

// The bits of the stored state. No reader looks at the third.
enum State : std::int32_t {
    Valid = 1,
    UpToDate = 2,
    Registered = 4,
    OnFormerEnd = 8,    // right on an end that has been cut off; the angle is that of the road there
    StandsAside = 16,   // at that station, though the point is the given place
    OnFormerRoad = 32,  // given before the road was last changed; the record ends with what it knows of that
};

// Beyond an end of the alignment it lies on the straight that would lead on from there.
std::optional<c_Point2d> PlaceOf(const c_RuMnAlignment& alignment, double stac) {
    const double beyond = stac - std::clamp(stac, 0.0, alignment.GetEndStac());
    c_Point2d point;
    double direction = 0;
    if (!alignment.GetPointAtStac(stac - beyond, point, &direction)) return {};
    if (beyond != 0 && alignment.GetEndStac() == 0) return {};  // a single apex leads nowhere
    return PolarPoint(point, direction, beyond);
}

// While its alignment is deleted, a place that is typed anew lies on the road on which it was.
std::optional<KnownPlace> PlaceOnFormerRoad(const StationHistory& history, const KnownPlace& given,
                                            double stac) {
    KnownPlace place = history.GetPlaceOnRoad(given);
    if (!history.Follow(place)) return {};
    place.point = history.GetRoadOf(place).GetPointAt(stac).point;
    place.stac = stac;
    return place;
}

// Of a station that was read, but may be out of date.
constexpr std::uint64_t NoRevision = std::numeric_limits<std::uint64_t>::max();

}  // namespace

c_RuMnAlgnPosDefinition::c_RuMnAlgnPosDefinition(const c_RuMnAlignment* alignment) : m_alignment(alignment) {}

c_RuMnAlgnPosDefinition::c_RuMnAlgnPosDefinition(const c_RuMnAlignment* alignment, double stac, bool follow)
    : m_alignment(alignment) {
    SetDefStac(stac, follow);
}

c_RuMnAlgnPosDefinition::c_RuMnAlgnPosDefinition(const c_RuMnAlignment* alignment, const c_Point2d& point)
    : m_alignment(alignment) {
    SetDefPoint(point);
}

c_RuMnAlgnPosDefinition::c_RuMnAlgnPosDefinition(const c_RuMnAlignment* alignment,
                                                 const c_RuMnKrivRelativePos& position)
    : m_alignment(alignment) {
    SetRelativePos(position);
}

c_RuMnAlignment* c_RuMnAlgnPosDefinition::GetAlignment() const {
    return m_alignment.GetObjectPtr<c_RuMnAlignment>();
}

bool c_RuMnAlgnPosDefinition::SetAlignment(const c_RuMnAlignment* alignment) {
    m_alignment.SetObject(alignment);
    m_upToDate = false;
    return true;
}

bool c_RuMnAlgnPosDefinition::SetDefStac(double stac, bool follow) {
    const c_RuMnAlignment* alignment = GetAlignment();
    const bool isDeleted = alignment && alignment->GetEndStac() == 0;
    const auto onFormerRoad = follow && m_given && isDeleted
                                  ? PlaceOnFormerRoad(alignment->m_history, *m_given, stac)
                                  : std::nullopt;
    Define(follow ? PositionKind::FollowingStation : PositionKind::Station, stac);
    if (onFormerRoad) Give(*onFormerRoad, alignment);
    // Asked now, it finds its place on the alignment as that is now.
    if (follow) GetPosition();
    return true;
}

// One that has followed keeps the station that it was given first, whichever way the road runs by now. Only
// the start is at 0 on any road, also on one that has a single apex yet.
bool c_RuMnAlgnPosDefinition::SetDefStac(const KnownPlace& place) {
    const bool isGiven = m_kind == PositionKind::FollowingStation && *GetDefStac() > 0;
    Define(PositionKind::FollowingStation, isGiven ? *GetDefStac() : place.stac);
    Give(place, GetAlignment());
    m_position.SetStac(place.stac);
    m_revision = place.revision;
    return true;
}

bool c_RuMnAlgnPosDefinition::SetDefPoint(const c_Point2d& point) {
    return Define(PositionKind::NearestToPoint, point);
}

bool c_RuMnAlgnPosDefinition::SetDefPolyline(const c_PolyLine2d& polyline) {
    return Define(PositionKind::Crossing, polyline);
}

bool c_RuMnAlgnPosDefinition::SetRelativePos(const c_RuMnKrivRelativePos& position) {
    return Define(PositionKind::Relative, position);
}

void c_RuMnAlgnPosDefinition::TurnRound() {
    if (m_kind == PositionKind::StartOfAlignment)
        SetAtEnd();
    else if (m_kind == PositionKind::EndOfAlignment)
        SetAtStart();
}

bool c_RuMnAlgnPosDefinition::Define(PositionKind kind, Data data) {
    m_kind = kind;
    m_data = std::move(data);
    m_position.Reset();
    m_given.reset();
    m_roadOfGiven.reset();
    m_standing.reset();
    m_noted.reset();
    m_valid = m_upToDate = false;
    return true;
}

c_RuMnKrivina* c_RuMnAlgnPosDefinition::GetRelativeKrivina() const {
    return GetRelativePos() ? GetRelativePos()->GetKrivina() : nullptr;
}

// An element may stand at a position on its own alignment. While that alignment places one position, the
// others answer as they last did, or each would wait for the next without end.
const c_RuMnAlgnPosition& c_RuMnAlgnPosDefinition::GetPosition() const {
    const c_RuMnAlignment* alignment = GetAlignment();
    if (alignment && !alignment->m_isPlacingPosition && !IsUpToDateWith(*alignment)) EvaluateOn(*alignment);
    return m_position;
}

bool c_RuMnAlgnPosDefinition::IsValid() const {
    GetPosition();
    return m_valid;
}

// On an end that has gone along with the road, the way that this has gone doesn't count.
double c_RuMnAlgnPosDefinition::GetWayFromGiven() const {
    const c_RuMnAlignment* alignment = GetAlignment();
    if (!alignment || !HasStac() || !m_given) return 0;
    const double stac = m_position.GetStac(), end = alignment->GetEndStac();
    const std::optional<c_Point2d> there = PlaceOf(*alignment, stac);
    if (!there || there->IsEqual(m_given->point)) return 0;
    const double way = there->GetDistanceTo(alignment->m_history.GetPlaceOnceLedOn(*m_given).point);
    if (std::abs(stac) > StationTolerance && std::abs(stac - end) > StationTolerance) return way;

    return alignment->m_history.GetWayBesideRoad(*m_given).value_or(way);
}

bool c_RuMnAlgnPosDefinition::IsStanding() const {
    const c_RuMnAlignment* alignment = GetAlignment();
    return alignment && m_standing && IsStateOf(*alignment, m_standing->revision);
}

void c_RuMnAlgnPosDefinition::StandAt(double stac) const {
    const c_RuMnAlignment* alignment = GetAlignment();
    if (!alignment || !HasStac()) return;
    if (stac != GetStac()) PlaceAtStac(*alignment, stac);
    m_standing = {stac, alignment->m_revision};
}

bool c_RuMnAlgnPosDefinition::IsUpToDate() const {
    const c_RuMnAlignment* alignment = GetAlignment();
    return alignment ? IsUpToDateWith(*alignment) : m_upToDate;
}

void c_RuMnAlgnPosDefinition::SetUpToDate(bool upToDate) {
    m_upToDate = upToDate;
    if (const c_RuMnAlignment* alignment = GetAlignment()) m_revision = alignment->m_revision;
}

bool c_RuMnAlgnPosDefinition::IsUpToDateWith(const c_RuMnAlignment& alignment) const {
    return m_upToDate && IsStateOf(alignment, m_revision);
}

bool c_RuMnAlgnPosDefinition::IsStateOf(const c_RuMnAlignment& alignment, std::uint64_t revision) {
    return alignment.m_revision == (revision == RevisionOfFile ? alignment.m_loadedRevision : revision);
}

bool c_RuMnAlgnPosDefinition::EvaluateOn(const c_RuMnAlignment& alignment) const {
    const bool wasPlacing = std::exchange(alignment.m_isPlacingPosition, true);
    Place(alignment);
    alignment.m_isPlacingPosition = wasPlacing;

    // Evaluated on another alignment than its own, it stays so until its own changes.
    const c_RuMnAlignment* own = GetAlignment();
    m_revision = (own ? *own : alignment).m_revision;
    m_upToDate = true;
    return m_kind != PositionKind::Undefined;
}

void c_RuMnAlgnPosDefinition::Place(const c_RuMnAlignment& alignment) const {
    if (m_kind == PositionKind::FollowingStation) {
        PlaceFollowing(alignment, *GetDefStac());
    } else if (m_kind == PositionKind::StartOfAlignment) {
        PlaceAtStac(alignment, 0);
    } else if (m_kind == PositionKind::EndOfAlignment) {
        PlaceAtStac(alignment, alignment.GetEndStac());
    } else if (const double* stac = GetDefStac()) {
        PlaceAtStac(alignment, *stac);
    } else if (const c_Point2d* point = GetDefPoint()) {
        PlaceNearest(alignment, *point);
    } else if (const c_PolyLine2d* polyline = GetDefPolyline()) {
        m_position.Reset();
        PlaceAtCrossing(alignment, *polyline);
    } else if (double relativeStac = 0; GetRelativePos() && GetRelativePos()->GetStac(relativeStac)) {
        PlaceAtStac(alignment, relativeStac);
    }
}

void c_RuMnAlgnPosDefinition::PlaceAtStac(const c_RuMnAlignment& alignment, double stac) const {
    c_RuMnAlgnStacPoint found;
    alignment.GetPositionAtStac(found, stac);
    if (Take(found)) return;
    m_position.Reset();
    m_position.SetStac(stac);
}

void c_RuMnAlgnPosDefinition::Give(const KnownPlace& place, const c_RuMnAlignment* alignment) const {
    m_given = place;
    m_roadOfGiven = alignment ? alignment->m_history.HoldRoad(place.revision) : nullptr;
}

// The given station is the exact one as long as it leads to the given place. Nobody sees a millimetre there,
// but 0+199.999 in place of a round station.
void c_RuMnAlgnPosDefinition::PlaceFollowing(const c_RuMnAlignment& alignment, double givenStac) const {
    if (m_standing && IsStateOf(alignment, m_standing->revision))
        return PlaceAtStac(alignment, m_standing->stac);
    if (m_given && alignment.IsEmpty())
        return PlaceAtStac(alignment, alignment.m_history.GetPlaceOnRoad(*m_given).stac);
    const std::optional<c_Point2d> there = PlaceOf(alignment, givenStac);
    const bool isAsGiven = !m_given || (there && there->IsEqual(m_given->point));
    const double stac = isAsGiven ? givenStac : alignment.GetStacOfPlace(*m_given);
    constexpr double Unseen = 0.002;  // metres
    PlaceAtStac(alignment, std::abs(stac - givenStac) < Unseen ? givenStac : stac);
    if (!m_given && there) Give({*there, givenStac, alignment.m_revision}, &alignment);
    if (!m_standing || IsStateOf(alignment, RevisionOfFile))
        m_standing = {m_position.GetStac(), alignment.m_revision};
}

// Where the road has been cut off, the point beside it waits for it to come back.
void c_RuMnAlgnPosDefinition::PlaceNearest(const c_RuMnAlignment& alignment, const c_Point2d& point) const {
    const auto known =
        m_position.HasStac()
            ? alignment.m_history.Follow({m_position.GetPoint(), m_position.GetStac(), m_revision})
            : std::nullopt;
    m_position.Reset();
    c_Point2d foot;
    double stac = 0;
    if (known && known->isExact && !alignment.IsEmpty() &&
        (known->kept < -StationTolerance || known->kept - alignment.GetEndStac() > StationTolerance))
        stac = known->kept;
    else if (!alignment.GetStacAtPoint(point, foot, stac))
        return;
    PlaceAtStac(alignment, stac);
}

void c_RuMnAlgnPosDefinition::PlaceAtCrossing(const c_RuMnAlignment& alignment,
                                              const c_PolyLine2d& polyline) const {
    AcDbPolyline hostPolyline;
    polyline.ToAcDbPolyline(hostPolyline);
    c_RuMnAlgnStacPoint found;
    alignment.IntersectWithPolyline(hostPolyline, {&found, 1}, Extend::First);
    Take(found);
}

bool c_RuMnAlgnPosDefinition::Take(const c_RuMnAlgnStacPoint& found) const {
    if (found.valid) m_position.SetFromStacPoint(found);
    m_valid = found.valid;
    return m_valid;
}

// Evaluates first, so that the record doesn't depend on whether anybody has asked yet. Of a following station
// it holds the given place; where the alignment passes that by, if only by a hair, its point is evaluated
// after reading. The road on which it was given goes with it, so that the next edit finds it as it would have
// today.
bool c_RuMnAlgnPosDefinition::Save(RecordWriter& out) const {
    c_RuMnAlgnPosition position = GetPosition();
    const c_RuMnAlignment* alignment = GetAlignment();
    const auto given =
        m_given && alignment ? alignment->m_history.GetPlaceToStore(*m_given, *alignment) : m_given;
    const bool isElsewhere =
        given && !(position.HasPoint() && position.GetPoint().GetDistanceTo(given->point) == 0);
    if (isElsewhere) position.SetPoint(given->point);
    const auto end = isElsewhere && !m_valid ? given->directionOfEnd : std::nullopt;
    if (end) position.SetAngle(*end);
    position.Save(out);
    m_alignment.Save(out);
    const State current = isElsewhere ? StandsAside : UpToDate;
    const bool isOnFormerRoad = given && given->road;
    out.Int32(Registered | (m_valid ? Valid : 0) | (IsUpToDate() ? current : 0) | (end ? OnFormerEnd : 0) |
              (isOnFormerRoad ? OnFormerRoad : 0));
    out.UInt32(static_cast<std::uint32_t>(m_kind));
    if (const double* stac = GetDefStac()) out.Real(*stac);
    if (const c_PolyLine2d* polyline = GetDefPolyline()) polyline->Write(out);
    if (const c_RuMnKrivRelativePos* relative = GetRelativePos()) relative->Save(out);
    if (const c_Point2d* point = GetDefPoint()) point->Write(out);
    if (!isOnFormerRoad) return true;
    out.Real(given->stac);
    given->road->Write(out);
    out.Real(m_noted ? m_noted->stac : position.GetStac());
    return true;
}

bool c_RuMnAlgnPosDefinition::Load(RecordReader& in) {
    Define(PositionKind::Undefined, {});
    std::int32_t state = 0;
    if (LoadingHas(FileVersion::EvaluatedPositions)) m_position.Load(in);
    if (LoadingHas(FileVersion::BoundPositions)) {
        m_alignment.Load(in);
        state = in.Int32();
        m_valid = state & Valid;
        m_upToDate = state & UpToDate;
        m_revision = RevisionOfFile;
    } else if (const Route* object = RouteBeingLoaded::Get()) {
        SetAlignment(&object->GetOs());
    }
    m_kind = PositionKind(in.UInt32());
    LoadData(in);
    if (m_kind == PositionKind::FollowingStation && m_position.HasPoint()) {
        m_given = {m_position.GetPoint(), m_position.GetStac(), RevisionOfFile};
        m_standing = {m_position.GetStac(), state & (UpToDate | StandsAside) ? RevisionOfFile : NoRevision};
        m_noted = m_standing;
    }
    if (m_given && state & OnFormerEnd) m_given->directionOfEnd = m_position.GetAngle();
    if (state & OnFormerRoad) LoadFormerRoad(in);
    return in.Ok();
}

void c_RuMnAlgnPosDefinition::LoadFormerRoad(RecordReader& in) {
    const double stac = in.Real();
    const auto road = std::make_shared<StoredCourse>();
    road->Read(in);
    const double noted = in.Real();
    if (!m_given) return in.Fail();
    m_given->stac = stac;
    m_given->road = road;
    m_noted->stac = noted;
}

void c_RuMnAlgnPosDefinition::LoadData(RecordReader& in) {
    switch (m_kind) {
        case PositionKind::Station:
        case PositionKind::FollowingStation:
            m_data = in.Real();
            break;
        case PositionKind::Crossing:
            m_data.emplace<c_PolyLine2d>().Read(in);
            break;
        case PositionKind::Relative:
            m_data.emplace<c_RuMnKrivRelativePos>().Load(in);
            break;
        case PositionKind::NearestToPoint:
            m_data.emplace<c_Point2d>().Read(in);
            break;
        default:
            break;
    }
}
