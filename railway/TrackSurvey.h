#pragma once

#include "railway/calc/SurveyedTracks.h"
#include "road/sections/SectionProblems.h"
#include "terrain/model/GroundStamp.h"
#include "terrain/model/TerrainIds.h"

class c_RuMnPrProfilDef;
class c_RuRlRailwayObject;

// What is known of the existing tracks beside a railway, from the terrain and from sections that were
// surveyed one by one.
class TrackSurvey {
public:
    // The railway must outlive it.
    explicit TrackSurvey(const c_RuRlRailwayObject& railway) : m_railway(railway) {}

    // The section's terrain points. Rails that were measured near it give way to those of the tracks that
    // pass through it, as high as they are there.
    ct_TerrainPointsArray GetPointsOf(const c_RuMnPrProfilDef& section);
    // Of the existing track nearest to the offset, where it passes the section in a gap of the survey.
    SectionProblem FindProblemAt(const c_RuMnPrProfilDef& section, double offset);

private:
    const SurveyedTracks& OnTerrain();
    std::vector<PassingTrack> FindTracksNear(const c_RuMnPrProfilDef& section);
    std::vector<MeasuredRail> TakeRailsAround(const c_RuMnPrProfilDef& section, int count) const;
    std::vector<PassingTrack> FindTracksAround(const c_RuMnPrProfilDef& section) const;
    std::vector<PassingTrack> FindPassing(const c_RuMnPrProfilDef& section, const MarkedObjects& own);
    std::vector<MeasuredRail> TakeRails(const c_RuTrTockaIdArray& ids) const;

    const c_RuRlRailwayObject& m_railway;
    SurveyedTracks m_onTerrain;
    GroundStamp m_ground;
    std::uint64_t m_axisRevision = 0;
    c_RuTrPovrsinaId m_surface;
};
