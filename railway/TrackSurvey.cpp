/*
 * Finds the existing tracks that pass a cross section and adds their rails to the section's ground
 * points. Rail tops are taken from surveyed points and measured along the railway's axis as
 * station, offset and height, from which tracks are formed. The tracks come from the terrain near
 * the section or, when that gives none and the section has none of its own, from the sections
 * around it. The tracks from the terrain are kept until the ground, the surface or the axis
 * changes. FindProblemAt goes the same way, but only judges how well the nearest track is known.
 */
#include "railway/TrackSurvey.h"

#include "alignment/Alignment.h"
#include "platform/os/Format.h"
#include "railway/RailwayObject.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

bool IsSurveyed(const c_RuMnPrProfilDef& section) {
    return section.HasFlags(PrProfilDefFlag::TerrainFromPoints);
}

// A surveyed section owns every point it has, another one only those the user has added. The
// reference points into the section and is good only as long as that is.
const c_RuTrTockaIdArray& OwnPointsOf(const c_RuMnPrProfilDef& section) {
    return IsSurveyed(section) ? section.GetTerrainPoints().GetIdArray() : section.GetAddedPoints();
}

// Without the rails that were only found near the section. Each mark is the name of its point.
ct_TerrainPointsArray OwnMarksAndGround(const c_RuMnPrProfilDef& section) {
    const c_RuTrTockeOnCurve& found = section.GetTerrainPoints();
    const c_RuTrTockaIdArray& own = OwnPointsOf(section);
    ct_TerrainPointsArray points;
    for (int i = 0; i < found.GetCount(); ++i) {
        const c_RuTrTocka* const tocka = found.GetTocka(i);
        // An id can lead to no point any more; such a place is left out.
        if (!tocka) continue;
        const std::string_view mark = GetGroundMark(*tocka);
        // Rail tops that aren't the section's own are dropped, because their tracks come back
        // through FindPassing. All other points stay, whoever they belong to.
        if (IsRailTop(mark) && !std::ranges::count(own, tocka->id)) continue;
        const AcGePoint2d place = found.GetPoint2dAt(i);
        // Points without a mark go by their plain name.
        points.AddPoint(place.x, place.y, 0, mark.empty() ? std::string_view(tocka->name) : mark,
                        tocka->opis);
    }
    return points;
}

// Under a name that none of the points has.
void AddRails(const ExistingTrack& track, ct_TerrainPointsArray& points) {
    // Both rails of a track share one name. If "T" is taken, the next ones tried are "T_2" and
    // "T_3", and rails added for earlier tracks count as taken too.
    std::string name = track.name;
    for (int number = 2; std::ranges::count(points, name, &c_RuTrTerrainPoint::name); ++number)
        name = FormatText("%s_%d", track.name, number);
    for (const Side side : BothSides)
        points.AddPoint(track.railTop[side].x, track.railTop[side].y, 0, name, {});
}

// Where the axis has ended, its station goes on along the tangent.
std::optional<MeasuredRail> MeasureFrom(const c_RuMnAlignment& axis, const c_RuTrTocka& tocka) {
    constexpr double Farthest = 100;  // metres from the axis
    const AcGePoint2d point = tocka.point.plan();
    c_Point2d foot;
    double stac = 0, direction = 0;
    // The first call gives the station, the last one the foot exactly at that station together
    // with the axis's direction there. Points farther than 100 m from the axis give nothing.
    if (!axis.GetStacAtPoint(point, foot, stac) || point.distanceTo(foot) > Farthest ||
        !axis.GetPointAtStac(stac, foot, &direction))
        return std::nullopt;
    const AcGeVector2d toPoint = point - foot, onwards(std::cos(direction), std::sin(direction));
    // Beyond an end the part of the distance along the tangent is added. On an axis of 500 m a
    // point 3 m past the end gets 503, and one 3 m before the beginning gets -3.
    if (stac <= 0 || stac >= axis.GetEndStac()) stac += toPoint.dot(onwards);
    return MeasuredRail{std::string(GetGroundMark(tocka)),
                        tocka.id.value,
                        stac,
                        {toPoint.dot(onwards.right()), tocka.point.z}};
}

// The way back.
PlaceInPlan PlaceBeside(const c_RuMnAlignment& axis) {
    // The function keeps a reference to the axis, which therefore has to outlive it.
    return [&axis](double stac, double offset) {
        c_Point2d foot;
        double direction = 0;
        // Only the part within the axis is looked up, and the rest is laid off along the tangent:
        // station 503 on an axis of 500 m is the end point plus 3 m onwards.
        const double onAxis = std::clamp(stac, 0.0, axis.GetEndStac());
        axis.GetPointAtStac(onAxis, foot, &direction);
        const AcGeVector2d onwards(std::cos(direction), std::sin(direction));
        return AcGePoint2d(foot) + onwards * (stac - onAxis) + onwards.right() * offset;
    };
}

}  // namespace

// Unknown points, points that aren't rail tops and those that can't be measured from the axis are
// passed over silently, so the result may be shorter than the list of ids.
std::vector<MeasuredRail> TrackSurvey::TakeRails(const c_RuTrTockaIdArray& ids) const {
    std::vector<MeasuredRail> rails;
    for (const c_RuTrTockaId& id : ids) {
        const c_RuTrTocka* const tocka = GetZeminApp()->GetDatabase().FindTocka(id);
        if (!tocka || !IsRailTop(GetGroundMark(*tocka))) continue;
        if (auto rail = MeasureFrom(m_railway.GetOs(), *tocka)) rails.push_back(std::move(*rail));
    }
    return rails;
}

const SurveyedTracks& TrackSurvey::OnTerrain() {
    const c_RuTrPovrsinaId surface = m_railway.GetDefaultPovrsinaId();
    const std::uint64_t revision = m_railway.GetOs().GetRevision();
    // All three have to match, because the stations and offsets of the rails depend on the axis as
    // much as on the points. The returned reference is to a member that the next rebuild
    // overwrites.
    if (m_ground.IsCurrent() && m_surface == surface && m_axisRevision == revision) return m_onTerrain;
    c_RuTrTockaIdArray ids;
    // A surface that doesn't exist leaves no ids, and the empty result is kept like any other.
    if (const c_RuTrPovrsina* const ground = GetZeminApp()->GetDatabase().FindPovrsina(surface))
        ground->GetTockaIdsOfIncludedGroups(ids);
    m_onTerrain = SurveyedTracks(TakeRails(ids), PlaceBeside(m_railway.GetOs()));
    m_ground.Renew();
    m_surface = surface;
    m_axisRevision = revision;
    return m_onTerrain;
}

// From so many sections on either side that know of any, up to one that was surveyed without.
std::vector<MeasuredRail> TrackSurvey::TakeRailsAround(const c_RuMnPrProfilDef& section, int count) const {
    constexpr double Farthest = 100;  // metres
    const c_RuMnPrProfilDefSeznam& sections = *section.GetSeznam();
    double stac = 0, there = 0;
    section.GetStac(stac);
    int next = -1;
    const int here = sections.FindByStac(stac, next, 0.001);
    // With no section after this station, the upward walk starts past the end and finds nothing.
    const int after = next < 0 ? sections.GetCount() : next;
    std::vector<MeasuredRail> rails;
    // The first walk goes down and the second up, and neither takes the section itself. For a new
    // station between sections 3 and 4 they start at 3 and at 4.
    for (const auto& [from, step] : {std::pair((here < 0 ? after : here) - 1, -1), {after, 1}})
        for (int i = from, found = 0; const c_RuMnPrProfilDef *const other = sections.GetAt(i); i += step) {
            if (!other->GetStac(there) || std::abs(there - stac) > Farthest) break;
            const std::vector<MeasuredRail> own = TakeRails(OwnPointsOf(*other));
            rails.insert(rails.end(), own.begin(), own.end());
            // One rail alone doesn't make a track, though it is still handed over.
            const bool hasTrack = own.size() > 1;
            // A section surveyed without a track shows that the track doesn't reach past it. One
            // that wasn't surveyed says nothing, so the walk goes on beyond it.
            if ((IsSurveyed(*other) && !hasTrack) || (hasTrack && ++found == count)) break;
        }
    return rails;
}

// From the nearest sections. Those beyond only tell how the track curves, or whether there is a gap between
// them.
std::vector<PassingTrack> TrackSurvey::FindTracksAround(const c_RuMnPrProfilDef& section) const {
    constexpr int Beyond = 5;
    double stac = 0;
    section.GetStac(stac);
    // Which tracks there are is decided by the nearest section with a track on each side alone.
    std::vector<PassingTrack> tracks = SurveyedTracks(TakeRailsAround(section, 1)).FindAt(stac, 0);
    if (tracks.empty()) return tracks;
    const auto farther =
        SurveyedTracks(TakeRailsAround(section, Beyond), PlaceBeside(m_railway.GetOs())).FindAt(stac, 0);
    // Both answers are drawn from all the tracks found with the farther sections and then given to
    // every track, so a single unmeasured one makes them all unmeasured.
    const bool isMeasured = std::ranges::all_of(farther, &PassingTrack::isMeasured);
    const bool mayBeOther = std::ranges::any_of(farther, &PassingTrack::mayBeOther);
    for (PassingTrack& track : tracks) {
        const auto same = std::ranges::find_if(farther, [&](const ExistingTrack& other) {
            return std::abs(other.Centre().x - track.Centre().x) < SameTrack;
        });
        // The same track seen over more sections gives the better rails, since these follow its
        // curve. Without a match the rails from the nearest sections stay.
        if (same != farther.end()) track.railTop = same->railTop;
        track.isMeasured = isMeasured;
        track.mayBeOther = mayBeOther;
    }
    return tracks;
}

std::vector<PassingTrack> TrackSurvey::FindTracksNear(const c_RuMnPrProfilDef& section) {
    using Flag = PrProfilDefFlag;
    double stac = 0;
    // Either flag is enough. A section that takes its ground from neither the surface nor near
    // points gets no tracks from the terrain.
    const bool isOnTerrain = section.GetFlags() & (Flag::TerrainFromSurface | Flag::TerrainFromNearPoints);
    if (!isOnTerrain || !section.GetStac(stac)) return {};
    const c_RuMnPrProfilDefSeznam::Sampling& sampling = section.GetSeznam()->GetSampling();
    std::vector<PassingTrack> tracks = OnTerrain().FindAt(stac, sampling.nearWidth);
    // The centre decides, not the single rails: with 20 m to the left, a track centred at -20.5 is
    // left out even if its right rail is inside.
    std::erase_if(tracks, [&](const ExistingTrack& track) {
        return track.Centre().x < -sampling.leftWidth || track.Centre().x > sampling.rightWidth;
    });
    return tracks;
}

// Without those whose rails the section has itself.
std::vector<PassingTrack> TrackSurvey::FindPassing(const c_RuMnPrProfilDef& section,
                                                   const MarkedObjects& own) {
    // What was surveyed or drawn as a profile is taken as complete, so no passing track is added
    // to it.
    if (IsSurveyed(section) || section.HasProfile()) return {};
    std::vector<PassingTrack> passing = FindTracksNear(section);
    // Other sections are asked only as a last resort, when neither the terrain nor the section
    // itself has a track.
    if (passing.empty() && own.tracks.empty()) passing = FindTracksAround(section);
    std::erase_if(passing, [&](const ExistingTrack& track) {
        const double offset = track.Centre().x;
        const ExistingTrack* const known = own.NearestTrack(offset);
        return known && std::abs(known->Centre().x - offset) <= SameTrack;
    });
    return passing;
}

ct_TerrainPointsArray TrackSurvey::GetPointsOf(const c_RuMnPrProfilDef& section) {
    ct_TerrainPointsArray points = OwnMarksAndGround(section);
    // The passing tracks are found once, before the first rails are added, so added rails are
    // never mistaken for the section's own.
    for (const ExistingTrack& track : FindPassing(section, MarkedObjects(points))) AddRails(track, points);
    return points;
}

SectionProblem TrackSurvey::FindProblemAt(const c_RuMnPrProfilDef& section, double offset) {
    const MarkedObjects own(OwnMarksAndGround(section));
    const auto distance = [&](const ExistingTrack& track) { return std::abs(track.Centre().x - offset); };
    const std::vector<PassingTrack> passing = FindPassing(section, own);
    const auto nearest = std::ranges::min_element(passing, {}, distance);
    // Without a passing track there is nothing to doubt, and a measured one needs no warning.
    if (nearest == passing.end() || nearest->isMeasured) return SectionProblem::None;
    const ExistingTrack* const known = own.NearestTrack(offset);
    // If the section's own track lies nearer to the offset, that is the one that matters there,
    // and the uncertain one is ignored.
    if (known && distance(*known) < distance(*nearest)) return SectionProblem::None;
    return nearest->mayBeOther ? SectionProblem::RailsMaybeOther : SectionProblem::RailsUnmeasured;
}
