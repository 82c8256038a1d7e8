#pragma once

#include "alignment/StationHistory.h"
#include "alignment/positions/Position.h"
#include "alignment/positions/RelativePosition.h"
#include "host/geometry/PolyLine2d.h"

#include <variant>

class c_RuMnAlignment;

// Files store these numbers.
enum class PositionKind : std::uint32_t {
    Undefined = 0,
    Station = 1,
    Crossing = 2,  // with a polyline
    Relative = 3,  // to a curve element
    NearestToPoint = 4,
    FollowingStation = 5,  // found by its station once; from then on it keeps that place in the plan
    StartOfAlignment = 6,  // wherever that is led
    EndOfAlignment = 7,
};

struct NotedStation {
    double stac = 0;
    std::uint64_t revision = RevisionOfFile;  // of the alignment
};

// A place along an alignment that follows the alignment's changes: it is evaluated when it is asked for, and
// again after the alignment has changed. A plain value. It refers to the alignment by id, so it needs a
// current workspace; when the alignment is gone, it keeps answering its last evaluation.
class c_RuMnAlgnPosDefinition {
public:
    explicit c_RuMnAlgnPosDefinition(const c_RuMnAlignment* alignment = nullptr);
    c_RuMnAlgnPosDefinition(const c_RuMnAlignment* alignment, double stac, bool follow);
    c_RuMnAlgnPosDefinition(const c_RuMnAlignment* alignment, const c_Point2d& point);
    c_RuMnAlgnPosDefinition(const c_RuMnAlignment* alignment, const c_RuMnKrivRelativePos& position);

    c_RuMnAlignment* GetAlignment() const;
    bool SetAlignment(const c_RuMnAlignment* alignment);

    bool SetDefStac(double stac, bool follow);
    // A following station that was found at the place then, whether or not it is there now.
    bool SetDefStac(const KnownPlace& place);
    bool SetDefPoint(const c_Point2d& point);
    bool SetDefPolyline(const c_PolyLine2d& polyline);
    bool SetRelativePos(const c_RuMnKrivRelativePos& position);
    bool SetAtStart() { return Define(PositionKind::StartOfAlignment, {}); }
    bool SetAtEnd() { return Define(PositionKind::EndOfAlignment, {}); }
    // For an alignment that runs the other way now: its start has become its end.
    void TurnRound();

    // The definition. Each is null for the other kinds.
    PositionKind GetKind() const { return m_kind; }
    const double* GetDefStac() const { return std::get_if<double>(&m_data); }
    const c_Point2d* GetDefPoint() const { return std::get_if<c_Point2d>(&m_data); }
    const c_PolyLine2d* GetDefPolyline() const { return std::get_if<c_PolyLine2d>(&m_data); }
    const c_RuMnKrivRelativePos* GetRelativePos() const {
        return std::get_if<c_RuMnKrivRelativePos>(&m_data);
    }
    c_RuMnKrivina* GetRelativeKrivina() const;

    // The evaluation. A place beyond the alignment's ends isn't valid and has no point, but its station is
    // still known.
    const c_RuMnAlgnPosition& GetPosition() const;
    bool IsValid() const;
    bool HasStac() const { return GetPosition().HasStac(); }
    bool HasPoint() const { return GetPosition().HasPoint(); }
    bool HasAngle() const { return GetPosition().HasAngle(); }
    double GetStac() const { return GetPosition().GetStac(); }
    const c_Point2d& GetPoint() const { return GetPosition().GetPoint(); }
    double GetAngle() const { return GetPosition().GetAngle(); }

    // Where a following station was given; none for the other kinds.
    const std::optional<KnownPlace>& GetGiven() const { return m_given; }

    // How a following station gets along with others on its alignment. The other kinds know nothing of this.
    //
    // Its distance in the plan from the place at which it was given.
    double GetWayFromGiven() const;
    // Whether it has got its station among them on the alignment as it is now: there it stays.
    bool IsStanding() const;
    void StandAt(double stac) const;
    // The station that it had in that state of the alignment in which they were last noted together.
    const std::optional<NotedStation>& GetNoted() const { return m_noted; }
    void Note() const { m_noted = m_standing; }

    // Not up to date, it is evaluated at the next question.
    bool IsUpToDate() const;
    void SetUpToDate(bool upToDate);
    void SetValid(bool valid) { m_valid = valid; }

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

private:
    friend class c_RuMnAlignment;

    using Data = std::variant<std::monostate, double, c_PolyLine2d, c_RuMnKrivRelativePos, c_Point2d>;

    bool Define(PositionKind kind, Data data);
    static bool IsStateOf(const c_RuMnAlignment& alignment, std::uint64_t revision);
    bool IsUpToDateWith(const c_RuMnAlignment& alignment) const;
    bool EvaluateOn(const c_RuMnAlignment& alignment) const;
    void Place(const c_RuMnAlignment& alignment) const;
    void PlaceAtStac(const c_RuMnAlignment& alignment, double stac) const;
    void Give(const KnownPlace& place, const c_RuMnAlignment* alignment) const;
    void PlaceFollowing(const c_RuMnAlignment& alignment, double givenStac) const;
    void PlaceNearest(const c_RuMnAlignment& alignment, const c_Point2d& point) const;
    void PlaceAtCrossing(const c_RuMnAlignment& alignment, const c_PolyLine2d& polyline) const;
    bool Take(const c_RuMnAlgnStacPoint& found) const;
    void LoadData(RecordReader& in);
    void LoadFormerRoad(RecordReader& in);

    c_RuMnObjectRef m_alignment;
    PositionKind m_kind = PositionKind::Undefined;
    Data m_data;

    mutable c_RuMnAlgnPosition m_position;
    // Where a following station was found first. Each evaluation begins here, and so it makes no difference
    // how the alignment came to be what it is, nor who has asked in between.
    mutable std::optional<KnownPlace> m_given;
    mutable std::shared_ptr<const AxisCourse> m_roadOfGiven;  // held for it
    mutable std::optional<NotedStation> m_standing, m_noted;
    mutable bool m_valid = false;
    mutable bool m_upToDate = false;
    mutable std::uint64_t m_revision = RevisionOfFile;  // of the alignment, when it was evaluated
};
