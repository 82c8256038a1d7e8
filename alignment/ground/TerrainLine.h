#pragma once

#include "alignment/ground/ChosenPoints.h"
#include "terrain/model/GroundStamp.h"
#include "terrain/model/SectionPoints.h"

#include <array>
#include <map>
#include <optional>

class AcGeCurve2d;
class c_RuMnAlignment;

// Finds the surface's own points near the pieces of an axis. It remembers them by the shape of the piece, for
// an edit leaves most pieces as they are.
class PointsNearPieces {
public:
    // Within so many metres of pieces that are made longer by the extension.
    struct Reach {
        c_RuTrPovrsinaId surface;
        double distance = 0;
        double extension = 0;

        bool operator==(const Reach&) const = default;
    };

    // Before a walk along the axis. What the walk before this one hasn't met is forgotten.
    void Begin(const Reach& reach);
    void Find(const AcGeCurve2d& piece, c_RuTrTockeOnCurve& found);

private:
    using Shape = std::array<double, 6>;  // where the piece starts, its middle and its end
    using Points = std::vector<std::pair<c_RuTrTockaId, double>>;

    Reach m_reach;
    GroundStamp m_ground;
    std::map<Shape, Points> m_before;
    std::map<Shape, Points> m_now;
};

// A place on the axis where the ground is known otherwise, as from the cross section there.
struct GroundPlace {
    double stac = 0;
    std::optional<double> height;  // none: that of the surface

    bool operator==(const GroundPlace&) const = default;
};

// The ground along a design object's axis, as its long profile shows it: terrain points, each with its
// station. They are those that the user put there, the ground where cross sections stand, heights sampled
// from the object's surface between them, and the surface's own points near the axis, less those that the
// user removed.
//
// Changes, those of the terrain too, only put the line out of date; it is made anew when it is next asked
// for. The user's own mark the design object modified.
class c_RuMnVpZemin {
public:
    // The axis must outlive the line. Its owner gives the surface.
    explicit c_RuMnVpZemin(c_RuMnAlignment* axis) : m_axis(axis) {}

    // False when the user has put the point there already.
    bool AddPoint(const c_RuTrTockaId& id);
    // The point stays out, whatever brought it in. False when it isn't on the line as last made.
    bool RemovePoint(const c_RuTrTockaId& id);
    // These give the number of points for which it succeeded.
    int AddPoints(c_RuTrTockaIdArray ids);
    int RemovePoints(c_RuTrTockaIdArray ids);
    // In place of those that the user has put there.
    void SetPoints(c_RuTrTockaIdArray ids);
    // Forgets what was added and removed.
    void ClearPoints();
    // A point that was levelled for the line alone, as it was before a section's survey changed it. The line
    // only keeps it, for when that ground is deleted.
    void KeepLevelled(const c_RuTrTocka& tocka);
    // The one at the place; null when there is none.
    const c_RuTrTocka* FindLevelled(const AcGePoint2d& place) const;
    void ForgetLevelled(const c_RuTrTockaId& id) { m_levelled.Remove(id); }
    // Removed points come back with the next change, not at once.
    void ClearExcluded() { m_chosen.ClearExcluded(); }
    const c_RuTrTockaIdArray& GetIncludedIds() const { return m_chosen.Included(); }
    const c_RuTrTockaIdArray& GetExcludedIds() const { return m_chosen.Excluded(); }

    // The surface's heights at every station that is a multiple of the step (metres), at the end, wherever
    // the ground breaks between them, on break lines, and where cross sections stand.
    void SetUseSampling(bool use) { Change(m_useSampling, use); }
    void SetSampleStep(double step) { Change(m_sampleStep, step); }
    bool GetUseSampling() const { return m_useSampling; }
    double GetSampleStep() const { return m_sampleStep; }

    // Heights on break lines, and the surface's points within the distance (metres) of the axis. These count
    // only where the surface isn't sampled, or has no height on the axis.
    void SetUseNearPoints(bool use) { Change(m_useNearPoints, use); }
    void SetNearDistance(double distance) { Change(m_nearDistance, distance); }
    bool GetUseNearPoints() const { return m_useNearPoints; }
    double GetNearDistance() const { return m_nearDistance; }

    // Who knows such places lists them here, in order of station. They are asked for again once the design
    // object has changed.
    void SetPlaces(std::function<std::vector<GroundPlace>()> list) { m_listPlaces = std::move(list); }
    void LetPlacesChange() { m_mayHaveOtherPlaces = true; }

    void Invalidate() { m_ground.Expire(); }
    bool IsUpToDate() const { return m_ground.IsCurrent() && !HasOtherPlaces(); }
    void Recalc() const;

    // By station; never null. Good until the next change.
    const c_RuTrTockeOnCurve* GetPoints() const;
    // Straight from point to point. False before the first and after the last.
    bool GetVisinaAtStac(double stac, double& height) const;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
    // False for a record from before the line had places, and for a line that wasn't read.
    bool WasSavedWithPlaces() const { return m_wasSavedWithPlaces; }
    // The record of workspace files before version 59, which holds coordinates. They wait for FinishLoading.
    bool LoadOld(RecordReader& in, int fileVersion);
    // Once the workspace's terrain is read: makes terrain points of what LoadOld has read.
    void FinishLoading();
    // Once the design object is read, with what it lists as places.
    void NoteLoadedPlaces();

private:
    static constexpr double DefaultSampleStep = 25;

    template <typename T>
    void Change(T& setting, T value) {
        if (setting != value) MarkChanged();
        setting = value;
    }
    void MarkChanged();
    std::vector<GroundPlace> ListPlaces() const;
    bool HasOtherPlaces() const;
    void AddIncludedPoints() const;
    c_RuTrTockeOnCurve MakePlaces() const;
    c_RuTrTockeOnCurve SampleSurface() const;

    c_RuMnAlignment* m_axis;
    ChosenPoints m_chosen;
    c_RuTrRefListaTock m_levelled;
    bool m_useSampling = true;
    double m_sampleStep = DefaultSampleStep;
    bool m_useNearPoints = true;
    double m_nearDistance = 1;
    double m_nearExtension = 2;  // metres by which straights are made longer in the search for near points

    std::function<std::vector<GroundPlace>()> m_listPlaces = [] { return std::vector<GroundPlace>(); };
    mutable std::vector<GroundPlace> m_places;  // of the points
    mutable bool m_mayHaveOtherPlaces = false;
    bool m_wasSavedWithPlaces = false;

    mutable c_RuTrTockeOnCurve m_points;
    mutable GroundStamp m_ground;
    mutable PointsNearPieces m_near;

    ct_TerrainPointsArray m_oldPlanPoints;
    ct_TerrainPointsArray m_oldProfilePoints;
};
