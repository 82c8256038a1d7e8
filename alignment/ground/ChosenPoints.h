#pragma once

#include "terrain/model/PointsOnCurve.h"

// What the user has said about the points of a ground line: those to take in any case, and those to leave
// out wherever they come from. Both stay in the terrain while they are listed here, so a calculated point
// that was left out is known again at the next sampling.
class ChosenPoints {
public:
    // Each takes the point out of the other list. False when it stands in its own already.
    bool Include(c_RuTrTockaId id);
    bool Exclude(c_RuTrTockaId id);
    // The included point is none of them any more, and nothing is said about its place. False when it isn't.
    bool Drop(c_RuTrTockaId id);

    // Leaves the excluded points as they are.
    void SetIncluded(const c_RuTrTockaIdArray& ids);
    // Others take the places of included points.
    void Replace(const NewTockaIds& successors);
    void ClearExcluded() { m_excluded.RemoveAll(); }

    const c_RuTrTockaIdArray& Included() const { return m_included.GetIdArray(); }
    const c_RuTrTockaIdArray& Excluded() const { return m_excluded.GetIdArray(); }
    // Those of the included points that were measured together, as one line of ground.
    void SetProfile(const c_RuTrTockaIdArray& ids);
    const c_RuTrTockaIdArray& Profile() const { return m_profile.GetIdArray(); }
    bool IsInProfile(const c_RuTrTockaId& id) const { return m_profile.Contains(id); }
    bool IsIncluded(const c_RuTrTockaId& id) const { return m_included.Contains(id); }
    bool IsExcluded(const c_RuTrTockaId& id) const { return m_excluded.Contains(id); }

    // The included ids, then the excluded ones, each with their count in front. The profile is its owner's to
    // store.
    void Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

private:
    c_RuTrRefListaTock m_included;
    c_RuTrRefListaTock m_excluded;
    c_RuTrRefListaTock m_profile;
};

// The places in the plan where the user has put a point or left one out. What is sampled there gives way,
// also when it is another point than at the choice, as after a change of the terrain.
class ChosenPlaces {
public:
    explicit ChosenPlaces(const ChosenPoints& chosen);
    // Whether the point stands at one.
    bool Has(const c_RuTrTockaId& id) const;

private:
    AcGePoint2dArray m_places;  // by x
};
