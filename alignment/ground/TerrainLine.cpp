/*
 * Builds the ground line along an axis from the user's points, the places of cross sections,
 * samples of the surface and points near the axis, and stores and loads it. Changes only expire a
 * stamp; GetPoints checks it, along with the list of places, and runs Recalc when either is out of
 * date. Recalc is const and writes to mutable members, so reading the line can also add points to
 * the terrain and remove unlisted ones. PointsNearPieces carries the costly search for near points
 * over from one run to the next.
 */
#include "alignment/ground/TerrainLine.h"

#include "alignment/Alignment.h"
#include "alignment/ground/GroundSampling.h"
#include "alignment/polylines/CurvePieces.h"
#include "alignment/route/Route.h"
#include "model/objects/IdRemap.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/model/GroundMarks.h"

#include <ranges>

namespace {

constexpr int MostSamples = 1'000'000;

// The record's version. Before it there are no points for the places, and a step of the default length may
// be none that was chosen.
constexpr std::uint32_t WithPlaces = 2;
// From this version on, the levelled points follow at the end of the record.
constexpr std::uint32_t WithLevelled = 3;

// The index of a point; -1 where none stands.
int FindAt(const c_RuTrTockeOnCurve& points, double stac) {
    constexpr double SameStation = 0.001;  // metres
    const std::vector<double>& stacs = points.GetParams();
    // Gives the first point within a millimetre to either side, which needn't be the nearest.
    const auto next = std::ranges::lower_bound(stacs, stac - SameStation);
    return next != stacs.end() && *next <= stac + SameStation ? static_cast<int>(next - stacs.begin()) : -1;
}

// Where the ground is known, a point of another height is none of the line.
bool HoldsAt(const c_RuTrTockeOnCurve& places, double stac, double height) {
    constexpr double SameHeight = 0.0001;  // metres
    // With a place of height 102.50 at station 40, a sample of 102.30 there is turned away and one
    // of 102.50 passes. Where no place stands, any height holds.
    const int place = FindAt(places, stac);
    return place < 0 || std::abs(places.GetPoint2dAt(place).y - height) <= SameHeight;
}

// What `find` lists along each piece of the axis, and the piece's crossings with break lines, by station.
template <typename Find>
c_RuTrTockeOnCurve CollectAlong(const c_RuMnAcGeCurveDataArray& pieces, const c_RuTrPovrsinaId& surface,
                                CrossedStrings crossed, Find find) {
    c_RuTrPovrsina* const ground = GetZeminApp()->GetDatabase().FindPovrsina(surface);
    c_RuTrTockeOnCurve all;
    for (const c_RuMnAcGeCurveData& piece : pieces) {
        if (!piece.curve) continue;
        c_RuTrTockeOnCurve found;
        find(piece, found);
        if (ground) ground->IntersectCurveWithNizi(*piece.curve, found, crossed);
        // Up to here the params are lengths from the piece's start: 12 on a piece that begins at
        // station 100 becomes 112.
        found.ShiftParams(piece.stac);
        all.AddTocke(found, true);
    }
    return all;
}

double DistanceToNextMultiple(double stac, double step) {
    // For station 110 and a step of 25, 10 is past the multiple, so the next one is 15 ahead.
    const double past = std::fmod(stac, step);
    return past == 0 ? 0 : step - past;
}

// The chords of a transition are a little shorter than the curve: a multiple right before its end lies beyond
// the last of them.
bool LosesLastMultiple(const c_RuMnAcGeCurveData& piece, double step) {
    // If a piece ends at station 200.02 and its chords are 0.05 shorter than it, the multiple 200
    // lies 0.02 before the end and is lost. A multiple exactly at the end isn't, for the next
    // piece starts with it.
    const double pastMultiple = std::fmod(piece.stac + piece.length, step);
    return pastMultiple > 0 && pastMultiple < piece.length - piece.curve->length();
}

}  // namespace

void PointsNearPieces::Begin(const Reach& reach) {
    // The pieces met in the last walk become the ones to look up, and older ones go. They are of
    // use only for the same terrain and reach, so both are compared before the new ones are noted.
    m_before = std::exchange(m_now, {});
    if (!m_ground.IsCurrent() || reach != m_reach) m_before.clear();
    m_ground.Renew();
    m_reach = reach;
}

void PointsNearPieces::Find(const AcGeCurve2d& piece, c_RuTrTockeOnCurve& found) {
    const AcGePoint2d start = *piece.startPoint(), end = *piece.endPoint(),
                      middle = piece.pointAt(piece.parameterAtLength(0, piece.length() / 2));
    // The key is compared exactly, so a piece that moved in the least is searched anew.
    const Shape shape{start.x, start.y, middle.x, middle.y, end.x, end.y};
    if (auto known = m_before.extract(shape)) {
        // Each goes before those of the same station.
        for (const auto& [id, stac] : known.mapped() | std::views::reverse) found.AddTocka(id, stac, true);
        m_now.insert(std::move(known));
        return;
    }
    GetZeminApp()->GetTockeNearCurve(m_reach.surface, piece, m_reach.distance, m_reach.extension, found);
    // A copy, because Remove changes the array of `found` during the loop.
    const c_RuTrTockaIdArray near = found.GetIdArray();
    for (const c_RuTrTockaId& id : near)
        if (IsGroundMark(*GetZeminApp()->GetDatabase().FindTocka(id))) found.Remove(id);
    // The lengths are kept as measured from the piece's start, before CollectAlong shifts them.
    // They still hold when an edit further back gives the same piece another station.
    Points& points = m_now[shape] = {};
    for (int i = 0; i < found.GetCount(); ++i)
        points.emplace_back(found.GetIdArray()[i], found.GetParams()[i]);
}

void c_RuMnVpZemin::MarkChanged() {
    Invalidate();
    if (Route* owner = m_axis->GetOwner()) owner->MarkChanged();
}

bool c_RuMnVpZemin::AddPoint(const c_RuTrTockaId& id) {
    if (!m_chosen.Include(id)) return false;
    MarkChanged();
    return true;
}

bool c_RuMnVpZemin::RemovePoint(const c_RuTrTockaId& id) {
    // Goes by the line as last made and doesn't bring it up to date. The point remains in m_points
    // until the next Recalc.
    if (!m_points.Contains(id) || !m_chosen.Exclude(id)) return false;
    MarkChanged();
    return true;
}

// The ids are taken by value, since a caller may pass GetIncludedIds(), the very array that
// AddPoint changes.
int c_RuMnVpZemin::AddPoints(c_RuTrTockaIdArray ids) {
    return static_cast<int>(
        std::ranges::count_if(ids, [&](const c_RuTrTockaId& id) { return AddPoint(id); }));
}

int c_RuMnVpZemin::RemovePoints(c_RuTrTockaIdArray ids) {
    return static_cast<int>(
        std::ranges::count_if(ids, [&](const c_RuTrTockaId& id) { return RemovePoint(id); }));
}

void c_RuMnVpZemin::SetPoints(c_RuTrTockaIdArray ids) {
    // This empties the profile too. Excluded points stay out unless they are among the new ids,
    // which AddPoints moves back.
    m_chosen.SetIncluded({});
    AddPoints(std::move(ids));
    // Needed when `ids` is empty, since AddPoints then marks nothing.
    MarkChanged();
}

void c_RuMnVpZemin::ClearPoints() {
    // Has to look before the lists are emptied. Levelled points don't count here, as they are no
    // part of the line.
    if (!m_chosen.Included().empty() || !m_chosen.Excluded().empty()) MarkChanged();
    m_chosen = {};
    m_levelled.RemoveAll();
}

// Not as a measured point, which would be taken for ground that is surveyed there later.
void c_RuMnVpZemin::KeepLevelled(const c_RuTrTocka& tocka) {
    // The first one kept at a place stays; a later one within a millimetre is ignored.
    if (FindLevelled(tocka.point.plan())) return;
    const c_RuTrTocka own(tocka.point, false, tocka.name.Get(), tocka.opis.Get());
    m_levelled.Insert(GetZeminApp()->GetDatabase().AddOwnTocka(own), -1, true);
}

const c_RuTrTocka* c_RuMnVpZemin::FindLevelled(const AcGePoint2d& place) const {
    constexpr double SamePlace = 0.001;  // metres
    for (const c_RuTrTockaId& id : m_levelled.GetIdArray())
        if (const c_RuTrTocka* const tocka = GetZeminApp()->GetDatabase().FindTocka(id);
            tocka && tocka->point.plan().distanceTo(place) <= SamePlace)
            return tocka;
    return nullptr;
}

std::vector<GroundPlace> c_RuMnVpZemin::ListPlaces() const {
    // Places count only while the surface is sampled; without sampling the line has none.
    return m_useSampling ? m_listPlaces() : std::vector<GroundPlace>();
}

bool c_RuMnVpZemin::HasOtherPlaces() const {
    // Clearing the flag means that the places are listed just once after each LetPlacesChange.
    // Only a list that differs from the one the points were made with expires the line.
    if (!std::exchange(m_mayHaveOtherPlaces, false) || ListPlaces() == m_places) return false;
    m_ground.Expire();
    return true;
}

void c_RuMnVpZemin::NoteLoadedPlaces() {
    // Takes the loaded points as made with the present places. A line that is out of date needs no
    // such note, since Recalc lists them itself.
    if (m_ground.IsCurrent()) m_places = ListPlaces();
    m_mayHaveOtherPlaces = false;
}

void c_RuMnVpZemin::Recalc() const {
    // The order below sets the precedence: the user's points first, then samples, then places.
    // Samples and places give way where the user has put a point or left one out, and samples also
    // where a place knows another height.
    const ChosenPlaces chosen(m_chosen);
    m_places = ListPlaces();
    m_mayHaveOtherPlaces = false;
    const c_RuTrTockeOnCurve atPlaces = MakePlaces(), sampled = SampleSurface();
    m_points.RemoveAll();
    AddIncludedPoints();
    for (int i = 0; i < sampled.GetCount(); ++i) {
        const auto& [stac, height] = sampled.GetPoint2dAt(i);
        const c_RuTrTockaId& id = sampled.GetIdArray()[i];
        if (!chosen.Has(id) && HoldsAt(atPlaces, stac, height)) m_points.AddTocka(id, stac, true);
    }
    for (int i = 0; i < atPlaces.GetCount(); ++i) {
        const c_RuTrTockaId& id = atPlaces.GetIdArray()[i];
        const double stac = atPlaces.GetParams()[i];
        // A sample of the same height or a point of the user within a millimetre already stands
        // for the place, so no second one is added.
        if (!chosen.Has(id) && FindAt(m_points, stac) < 0) m_points.AddTocka(id, stac, true);
    }
    // Noted only now, after MakePlaces and SampleSurface have added their own points to the
    // terrain, so that these don't count as a later change.
    m_ground.Renew();
    GetZeminApp()->GetDatabase().RemoveUnlistedTocke();
}

void c_RuMnVpZemin::AddIncludedPoints() const {
    for (const c_RuTrTockaId& id : m_chosen.Included()) {
        AcGePoint3d point;
        c_Point2d foot;
        double stac = 0;
        // A point that is gone or can't be projected is left off the line but stays among the
        // chosen ones.
        if (GetZeminApp()->GetTockaPoint(id, point) && m_axis->ProjectPoint(point.plan(), foot, stac))
            m_points.AddTocka(id, stac, true);
    }
}

c_RuTrTockeOnCurve c_RuMnVpZemin::MakePlaces() const {
    c_ZeminApp& terrain = *GetZeminApp();
    // Without an owner there is no surface, but places that bring their own height still get a
    // point.
    const c_RuTrPovrsinaId surface =
        m_axis->GetOwner() ? m_axis->GetOwner()->GetDefaultPovrsinaId() : c_RuTrPovrsinaId();
    c_RuTrTockeOnCurve all;
    for (const GroundPlace& place : m_places) {
        c_Point2d point;
        double angle = 0;
        if (!m_axis->GetPointAtStac(place.stac, point, &angle)) continue;
        const std::optional<double> height =
            place.height ? place.height
                         : GetHeightInSection(surface, point, {std::cos(angle), std::sin(angle)});
        // Neither the place nor the surface near it has a height, so the line gets no point from
        // it.
        if (!height) continue;
        c_RuTrTocka own;
        own.point = {point.x, point.y, *height};
        if (const c_RuTrTockaId id = terrain.GetDatabase().AddOwnTocka(own))
            all.AddTocka(id, place.stac, true);
    }
    return all;
}

c_RuTrTockeOnCurve c_RuMnVpZemin::SampleSurface() const {
    c_RuTrTockeOnCurve all;
    if (!m_axis->GetOwner()) return all;
    c_ZeminApp& terrain = *GetZeminApp();
    const c_RuTrPovrsinaId surface = m_axis->GetOwner()->GetDefaultPovrsinaId();
    c_RuMnAcGeCurveDataArray pieces;
    m_axis->GetAcGeCurves(pieces);

    const auto sample = [&](const c_RuMnAcGeCurveData& piece, c_RuTrTockeOnCurve& found) {
        // A step that can't be walked leaves the piece without samples rather than looping without
        // end or filling the memory.
        if (!IsUsableStep(m_sampleStep, piece.curve->length(), MostSamples)) return;
        // Only the last piece samples its end as a rule, as a multiple at a joint is the start of
        // the next piece. The last one is known by its address, so CollectAlong must pass on the
        // elements of `pieces` themselves.
        const bool takesEnd = &piece == &pieces.back() || LosesLastMultiple(piece, m_sampleStep);
        // On a piece from station 110 with a step of 25 the first sample is 15 along. If it is the
        // last piece and only 8 long, the first is brought back to 8, its end.
        double first = DistanceToNextMultiple(piece.stac, m_sampleStep);
        // Also where no multiple falls on the piece.
        if (takesEnd) first = std::min(first, piece.curve->length());
        terrain.SampleCurveHeights(surface, *piece.curve, m_sampleStep, first, takesEnd, found);
    };
    const auto placeAt = [&](double stac) {
        c_Point2d place;
        m_axis->GetPointAtStac(stac, place);
        return AcGePoint2d(place);
    };
    // Tests the axis as a whole, since many pieces that each pass could together exceed the limit.
    if (m_useSampling && IsUsableStep(m_sampleStep, m_axis->GetEndStac(), MostSamples)) {
        all = CollectAlong(pieces, surface, CrossedStrings::AllButSurveyedSections, sample);
        if (c_RuTrPovrsina* const ground = terrain.GetDatabase().FindPovrsina(surface)) {
            AcGePoint2dArray crossings;
            // CrossTriangles gives pairs of length and height for a single piece. A crossing 7.5
            // along a piece from station 100 is noted at 107.5, to match the stations in `all`.
            for (const c_RuMnAcGeCurveData& piece : pieces)
                for (const auto& [length, height] :
                     piece.curve ? ground->CrossTriangles(*piece.curve) : AcGePoint2dArray())
                    crossings.push_back({piece.stac + length, height});
            ground->AddBreaks(crossings, placeAt, all);
        }
    }

    // With near points off this finds nothing, but CollectAlong still adds the crossings with
    // break lines.
    const auto findNear = [&](const c_RuMnAcGeCurveData& piece, c_RuTrTockeOnCurve& found) {
        if (m_useNearPoints) m_near.Find(*piece.curve, found);
    };
    // Has to come before the walk that calls Find. It also runs when near points are off, and such
    // a run leaves nothing remembered for the next.
    m_near.Begin({surface, m_nearDistance, m_nearExtension});
    if (!m_useSampling && !m_useNearPoints) return all;
    // Where the surface is sampled, it says how high the ground is on the axis itself. Beyond it, profiles
    // that were measured for another axis are all there is.
    const c_RuTrTockeOnCurve near = CollectAlong(pieces, surface, CrossedStrings::All, findNear);
    for (int i = 0; i < near.GetCount(); ++i) {
        const double stac = near.GetParams()[i];
        const AcGePoint2d foot = placeAt(stac);
        double height = 0;
        // When sampling is on, a near point counts only if the surface has no height at its foot
        // on the axis. When it is off, all of them count.
        if (!m_useSampling || !terrain.GetZ(surface, foot.x, foot.y, height))
            all.AddTocka(near.GetIdArray()[i], stac, true);
    }
    return all;
}

const c_RuTrTockeOnCurve* c_RuMnVpZemin::GetPoints() const {
    if (!IsUpToDate()) Recalc();
    return &m_points;
}

bool c_RuMnVpZemin::GetVisinaAtStac(double stac, double& height) const {
    const c_RuTrTockeOnCurve& points = *GetPoints();
    // GetHeightAt has no answer even a fraction of a millimetre past the last point, so FindAt
    // then looks for a point within one millimetre. Its -1 for none relies on GetTockaPoint3d
    // refusing that index.
    std::optional<double> found = GetHeightAt(points, stac);
    // A section at an end of the axis may stand a hair beyond the last point.
    if (AcGePoint3d last; !found && points.GetTockaPoint3d(FindAt(points, stac), last)) found = last.z;
    if (found) height = *found;
    return found.has_value();
}

bool c_RuMnVpZemin::Save(RecordWriter& out) const {
    // Older programs read a line that keeps none.
    const bool hasLevelled = !m_levelled.GetIdArray().empty();
    out.UInt32(hasLevelled ? WithLevelled : WithPlaces);
    m_chosen.Save(out);
    // The points follow from the rest, so a comparison leaves them out and doesn't set off a
    // Recalc. Otherwise GetPoints brings them up to date first, which makes the flag written below
    // true.
    if (!out.IsComparing()) GetPoints()->Write(out);
    out.Bool(m_useSampling);
    out.Real(m_sampleStep);
    out.Bool(m_useNearPoints);
    out.Real(m_nearDistance);
    out.Real(m_nearExtension);
    out.Bool(true);  // the points are up to date
    if (hasLevelled) m_levelled.Write(out);
    return true;
}

bool c_RuMnVpZemin::Load(RecordReader& in) {
    const std::uint32_t version = in.UInt32();
    m_wasSavedWithPlaces = version >= WithPlaces;
    m_chosen.Load(in);
    m_points.Read(in);
    m_useSampling = in.Bool();
    // In an older record a step of 25 may not have been chosen, so the present setting stays.
    if (const double step = in.Real(); m_wasSavedWithPlaces || step != DefaultSampleStep) m_sampleStep = step;
    m_useNearPoints = in.Bool();
    m_nearDistance = in.Real();
    m_nearExtension = in.Real();
    // The flag is read first in the condition, because it must be taken from the record whatever
    // the other tests say. With ids being remapped or a record without places, the line is made
    // anew.
    if (in.Bool() && m_wasSavedWithPlaces && !IsObjectIdRemapActive())
        m_ground.ComesWithTerrain();
    else
        Invalidate();
    if (version >= WithLevelled) m_levelled.Read(in);
    // The sum isn't finite if either of the two is infinite or not a number, so one test covers
    // both.
    if (!std::isfinite(m_nearDistance + m_nearExtension)) in.Fail();
    return in.Ok();
}

bool c_RuMnVpZemin::LoadOld(RecordReader& in, int fileVersion) {
    // Makes LoadingHas and ReadOldGround go by this record's version.
    const LoadingScope loading(fileVersion, GetLoadIdOffset());
    if (LoadingHas(FileVersion::TerrainLinePlanPoints)) m_oldPlanPoints = ReadOldGround(in);
    if (LoadingHas(FileVersion::TerrainLineSampling)) m_oldProfilePoints = ReadOldGround(in);
    // Read only to get past it; Recalc makes the line anew.
    ReadOldGround(in);  // the line as it was made of these

    if (LoadingHas(FileVersion::TerrainLineSampling)) {
        m_useSampling = in.Bool();
        m_sampleStep = in.Real();
    } else {
        // Such a record doesn't say whether to sample, so it is taken as sampled when it has plan
        // points.
        m_useSampling = m_oldPlanPoints.GetCount() > 0;
        m_sampleStep = DefaultSampleStep;
    }
    if (LoadingHas(FileVersion::TerrainLineSpareByte)) in.UInt8();
    Invalidate();
    return in.Ok();
}

void c_RuMnVpZemin::FinishLoading() {
    // Both lists are emptied as they are taken, so a second call adds nothing.
    ct_TerrainPointsArray points = std::exchange(m_oldPlanPoints, {});
    // These hold the station in x and the height in y: (120, 45.3) becomes a point of height 45.3
    // at the plan position of station 120. One whose station the axis doesn't have is dropped.
    for (const c_RuTrTerrainPoint& old : std::exchange(m_oldProfilePoints, {})) {
        c_Point2d place;
        if (m_axis->GetPointAtStac(old.x, place))
            points.AddPoint(place.x, place.y, old.y, old.name, old.description);
    }
    AddPoints(ImportOldGround(points));
}
