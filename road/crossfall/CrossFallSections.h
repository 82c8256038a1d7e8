#pragma once

#include "alignment/positions/PositionDefinition.h"
#include "host/geometry/Arc2d.h"

class c_PolyLine2d;
class c_RuRdRoadObject;
enum class AlignmentChange;

// A place on the axis, and the cross-fall of both sides there, in percent from left to right. One on a curve
// moves with that. One on a straight keeps its place in the plan, and so does one on a curve that stays where
// it is and only begins or ends elsewhere. One that was typed for a curve's main point stays at that point.
class c_RuRdPrSklonOnAlgn {
public:
    c_RuRdPrSklonOnAlgn() = default;
    c_RuRdPrSklonOnAlgn(const c_RuMnKrivRelativePos& position, double slope);

    bool GetStac(double& stac) const;
    // The same, but beyond an end of the road that has passed it: there it waits for the road.
    double GetOwnStac() const;
    // By more than an end is touched up.
    bool LiesBeyondRoad() const;
    // Null for one that keeps its place.
    const c_RuMnKrivRelativePos* GetRelativePos() const { return m_position.GetRelativePos(); }
    // Also while that curve is gone.
    bool IsOnCurve() const;
    // That for which it was typed, while it stands there. None has it in files of former versions.
    const c_RuMnKrivRelativePos* GetMainPoint() const;
    const c_RuMnAlignment* GetAxis() const { return m_position.GetAlignment(); }
    // After each change of the axis.
    void Follow();
    // Of one that has gone on with a bare end of the road since it noted its place: where that was.
    std::optional<double> GetFormerEnd() const;
    c_RuRdPrSklonOnAlgn AtFormerEnd() const;
    void StayAtFormerEnd();
    void NotePlace();

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
    void FinishLoading(const c_RuMnAlignment& axis);

    double slope = 0;

private:
    bool HasLostCurve() const;
    // Waits at an end of its curve, which has been taken back beyond its place.
    bool IsCutOff() const;
    bool IsForMainPoint() const;
    void FindMainPointAgain();
    void FollowApex();
    c_RuMnAlgnPosDefinition WaitingPlace() const;

    c_RuMnAlgnPosDefinition m_position;
    std::optional<KnownPlace> m_stood;   // of one on a curve, when the axis was last changed
    c_Arc2d m_circle;                    // which that curve had then
    std::optional<double> m_beyondRoad;  // of one whose element has been taken back with an end of the road
    bool m_wasOnCurve = false;           // that was gone when the road was saved
};

// A stretch whose cross-fall the user has drawn point by point. It counts in place of the curves' own.
class c_RuRdPrSkloniOdsek : public std::vector<c_RuRdPrSklonOnAlgn> {
public:
    // In order of station, behind those at the same one. False for a point without a station.
    bool AddTocka(const c_RuRdPrSklonOnAlgn& point);
    // The same for the place of an end that has gone on, unless it has that cross-fall there anyway.
    void HoldAtFormerEnd(const c_RuRdPrSklonOnAlgn& point);

    // 0 while no point has a station.
    double GetZacetnaStac() const;
    double GetKoncnaStac() const;
    // Appends (station, cross-fall) as far as there is room: what was drawn on a straight has none where that
    // has become a curve, and nothing has any beyond the road. Gives the number of points.
    int AddToPolyline(c_PolyLine2d& line) const;
    bool HasRoom() const;
    // What it has on the road beside that.
    c_PolyLine2d GetPartWithoutRoom() const;
    // With what a former one from the same station has farther on.
    void GoOnWith(const c_RuRdPrSkloniOdsek& former);
    // After each change of the axis. True when an end of the road has passed it or a part of it.
    bool Follow(AlignmentChange change);

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
    void FinishLoading(const c_RuMnAlignment& axis);

private:
    std::ptrdiff_t CountBeyondRoad() const;

    std::ptrdiff_t m_knownBeyondRoad = 0;  // after the last change
};

// In order of their first stations. Where two overlap, the later one in the list counts.
class c_RuRdPrSkloniOdsekArray : public std::vector<c_RuRdPrSkloniOdsek> {
public:
    // False for one without points, and one that reaches the next that has an effect. One that begins where
    // another does takes its place, as far as it goes.
    bool AddOdsek(c_RuRdPrSkloniOdsek section);
    bool RemoveOdsek(int index);
    // The one that holds the station, or else the first of the nearest; -1 when there is none at all.
    int FindOdsek(double stac) const;
    // When the axis runs the other way, and left has become right.
    void Reverse();

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
    // Finds the places that the stretches keep, when the axis is there.
    void FinishLoading(const c_RuMnAlignment& axis);
    // What a change of the axis has done to them.
    struct Followed {
        std::vector<const c_RuRdPrSkloniOdsek*> cutOff;  // with an end of the road
        std::vector<c_RuRdPrSklonOnAlgn> ledOn;          // with a bare end, by more than that is touched up
    };
    // After each.
    Followed Follow(AlignmentChange change);

private:
    void Insert(c_RuRdPrSkloniOdsek section);
    std::vector<c_RuRdPrSklonOnAlgn> GoOnWithEnds();
};

// Where a cross-fall belongs that the user types for a station. What a curve's main point is shown as is that
// point, though it may lie a little beside the rounded station.
c_RuMnKrivRelativePos PlaceOfTyped(const c_RuRdRoadObject& road, double stac);

// On the command line, when the user has drawn stretches that have no room on the axis as it is now, or so
// little that an edge lies elsewhere.
void TellOfCrossFallsWithoutRoom(const c_RuRdRoadObject& road);
// Likewise, at the edit that has cut off such stretches with an end of the road.
void TellOfCrossFallsCutOff(const c_RuRdRoadObject& road,
                            const std::vector<const c_RuRdPrSkloniOdsek*>& stretches);
// Likewise, of those that have gone on with an end, where the road itself has another cross-fall.
void TellOfCrossFallsLedOn(const c_RuRdRoadObject& road, const std::vector<c_RuRdPrSklonOnAlgn>& ends);
// Likewise, when an edge jumps, since a curve has no transition or is so flat that the cross-fall turns over
// and back within a few metres, or since a drawn stretch leaves too little room to lead back to the road's
// own.
void TellOfFallsThatJump(const c_RuRdRoadObject& road);
// Likewise, when there are curves that fall outwards because of a stretch that the user has drawn.
void TellOfCurvesThatFallOutwards(const c_RuRdRoadObject& road);
// In percent, towards the inside of the curve in its middle: as it is built, with the drawn stretches.
double FallInCurve(const c_RuRdRoadObject& road, const c_RuMnKrivina& curve);
