// How the station list takes the ground of a section from the terrain.

#include "xsection/stations/SectionGround.h"

#include "alignment/ground/GroundSampling.h"
#include "alignment/ground/TerrainLine.h"
#include "host/geometry/Line2d.h"
#include "host/geometry/PolyLine25d.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/model/GroundMarks.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

constexpr int Done = 1;
constexpr int NothingToDo = 0;
constexpr int NoPoint = -1;

// Metres beyond the ends of the section line within which near points are still taken.
constexpr double NearExtension = 1;

constexpr int MostSamples = 100'000;

// From the left to the right.
std::optional<AcGeLineSeg2d> CrossLine(const c_RuMnPrProfilDef& definition, double left, double right) {
    const c_RuMnAlgnPosition& place = definition.GetPosition().GetPosition();
    if (!place.HasPoint()) return std::nullopt;
    const AcGePoint2d origin = place.GetPoint();
    const AcGeVector2d toRight = RightOf(place.GetAngle());
    return AcGeLineSeg2d(origin + toRight * -left, origin + toRight * right);
}

void AddGround(const c_RuTrTockeOnCurve& near, c_RuTrTockeOnCurve& found) {
    for (int i = 0; i < near.GetCount(); ++i)
        if (!IsGroundMark(*near.GetTocka(i))) found.AddTocka(near.GetIdArray()[i], near.GetParams()[i], true);
}

// A rail is measured again and again along its track: it counts where that was nearest to the section.
void AddMarks(const c_RuTrTockeOnCurve& near, const AcGeLineSeg2d& line, c_RuTrTockeOnCurve& found) {
    struct Mark {
        const c_RuTrTocka* tocka;
        double length;
        double fromLine;
    };
    std::vector<Mark> marks;
    for (int i = 0; i < near.GetCount(); ++i) {
        const c_RuTrTocka* const tocka = near.GetTocka(i);
        const AcGePoint2d place = tocka->point.plan();
        if (IsGroundMark(*tocka))
            marks.push_back({tocka, near.GetParams()[i], place.distanceTo(line.closestPoint(place).point)});
    }
    std::ranges::stable_sort(marks, {}, &Mark::fromLine);
    for (auto mark = marks.begin(); mark != marks.end(); ++mark) {
        constexpr double Apart = 0.5;  // metres, less than any gauge
        const bool isKnown = std::any_of(marks.begin(), mark, [&](const Mark& nearer) {
            return GetGroundMark(*nearer.tocka) == GetGroundMark(*mark->tocka) &&
                   std::abs(nearer.length - mark->length) < Apart;
        });
        if (!isKnown) found.AddTocka(mark->tocka->id, mark->length, true);
    }
}

using Sampling = c_RuMnPrProfilDefSeznam::Sampling;

AcGePoint2d PlaceAt(const AcGeLineSeg2d& line, double length) {
    return line.pointAt(line.parameterAtLength(0, length));
}

// Heights at each step and on the axis, at break lines, and where the ground breaks between them.
void SampleLine(c_RuTrPovrsina& ground, const AcGeLineSeg2d& line, const Sampling& sampling,
                const AcGePoint2dArray& crossings, c_RuTrTockeOnCurve& found) {
    if (IsUsableStep(sampling.step, line.length(), MostSamples)) {
        ground.SampleCurveHeights(line, sampling.step, 0, true, found);
        const bool hasAxis = std::remainder(sampling.leftWidth, sampling.step) == 0;
        if (!hasAxis) ground.SampleCurveHeights(line, line.length(), sampling.leftWidth, false, found);
    }
    ground.IntersectCurveWithNizi(line, found, CrossedStrings::AllButSurveyedSections);
    ground.AddBreaks(
        crossings, [&](double length) { return PlaceAt(line, length); }, found);
}

// A unit vector.
AcGeVector2d AlongAxis(const AcGeLineSeg2d& line) {
    return (line.p2() - line.p1()).normal().right();
}

AcGeLineSeg2d Parallel(const AcGeLineSeg2d& line, double aside) {
    const AcGeVector2d way = AlongAxis(line) * aside;
    return {line.p1() + way, line.p2() + way};
}

bool HasGround(c_RuTrPovrsina& ground, const AcGeLineSeg2d& line, double length) {
    const AcGePoint2d place = PlaceAt(line, length);
    double height = 0;
    return ground.GetZ(place.x, place.y, height);
}

// So near, in metres, the survey's edge may count as ground already, though no triangle is crossed there.
constexpr double AtEdge = 0.002;

// The nearest parallel that has all the ground which the survey has on one side of the section: 1 or -1.
AcGeLineSeg2d FindOnSurvey(c_RuTrPovrsina& ground, const AcGeLineSeg2d& line, int side) {
    constexpr double Inside = 0.1;  // metres from where the line leaves the survey
    const AcGeLineSeg2d farthest = Parallel(line, side * (MostAlongAxis + AtEdge));
    const AcGePoint2dArray crossings = ground.CrossTriangles(farthest);
    double first = 0, last = line.length();
    if (!crossings.empty() && !HasGround(ground, farthest, first)) first = crossings.front().x + Inside;
    if (!crossings.empty() && !HasGround(ground, farthest, last)) last = crossings.back().x - Inside;
    for (const double aside : {0.01, 0.02, 0.03, 0.04}) {
        const AcGeLineSeg2d nearer = Parallel(line, side * aside);
        if (HasGround(ground, nearer, first) && HasGround(ground, nearer, last))
            return Parallel(line, side * (aside + AtEdge));
    }
    return farthest;
}

// Where the survey ends at the section, the section's line may run just outside it, wholly or in part. Then
// this is a parallel on the survey. An edge that leads away from the section is the end of its ground.
std::optional<AcGeLineSeg2d> FindEndOfSurvey(c_RuTrPovrsina& ground, const AcGeLineSeg2d& line, double axis,
                                             const AcGePoint2dArray& crossings) {
    constexpr double Farther = 1;  // metres along the line, from where it leaves the survey
    std::vector<double> places{axis};
    if (!crossings.empty())
        places.insert(places.end(), {crossings.front().x - Farther, crossings.back().x + Farther});
    for (const int side : {1, -1}) {
        const AcGeLineSeg2d inside = Parallel(line, side * MostAlongAxis),
                            outside = Parallel(line, -side * AtEdge);
        const auto isEnd = [&](double length) {
            return HasGround(ground, inside, length) && !HasGround(ground, outside, length);
        };
        if (std::ranges::any_of(places, isEnd)) return FindOnSurvey(ground, line, side);
    }
    return std::nullopt;
}

// At the survey's end, what the line misses is taken from the parallel on the survey, as high as at the edge.
void SampleSurface(c_RuTrPovrsina& ground, const AcGeLineSeg2d& line, const Sampling& sampling,
                   c_RuTrTockeOnCurve& found) {
    const AcGePoint2dArray crossings = ground.CrossTriangles(line);
    SampleLine(ground, line, sampling, crossings, found);
    const auto onSurvey = FindEndOfSurvey(ground, line, sampling.leftWidth, crossings);
    if (!onSurvey) return;
    c_RuTrTockeOnCurve beside;
    SampleLine(ground, *onSurvey, sampling, ground.CrossTriangles(*onSurvey), beside);
    const std::vector<double> known = found.GetParams();
    for (const double length : beside.GetParams()) {
        constexpr double SamePlace = 0.1;  // metres
        const auto next = std::ranges::lower_bound(known, length - SamePlace);
        if (next != known.end() && *next < length + SamePlace) continue;
        const AcGePoint2d place = PlaceAt(line, length);
        if (const auto height = GetHeightInSection(ground.GetId(), place, AlongAxis(line)))
            found.AddTocka(ground.AddTriangulationTocka({place.x, place.y, *height}), length, true);
    }
}

}  // namespace

c_RuTrTockeOnCurve GetGroundOf(const c_RuMnPrProfilDef& section) {
    const c_RuTrTockeOnCurve& points = section.GetTerrainPoints();
    c_RuTrTockeOnCurve ground = points;
    if (section.GetKind() == PrProfilDefKind::Railway || !section.HasProfile() ||
        !section.HasFlags(PrProfilDefFlag::Surveyed))
        return ground;
    for (int i = 0; i < points.GetCount(); ++i)
        if (const c_RuTrTocka* const tocka = points.GetTocka(i); tocka && IsGroundMark(*tocka))
            ground.Remove(tocka->id);
    return ground;
}

std::unique_ptr<AcGeLineSeg2d> c_RuMnPrProfilDefSeznam::MakeCrossLine(
    const c_RuMnPrProfilDef* definition) const {
    const auto line = CrossLine(*definition, m_sampling.leftWidth, m_sampling.rightWidth);
    return line ? std::make_unique<AcGeLineSeg2d>(*line) : nullptr;
}

int c_RuMnPrProfilDefSeznam::SampleTerrain(c_RuMnPrProfilDef* definition) const {
    const auto line = CrossLine(*definition, m_sampling.leftWidth, m_sampling.rightWidth);
    if (!line) return NoPoint;

    c_ZeminApp& terrain = *GetZeminApp();
    const c_RuTrPovrsinaId surface = m_designObject->GetDefaultPovrsinaId();
    const bool fromSurface = definition->HasFlags(PrProfilDefFlag::TerrainFromSurface);
    const bool fromNearPoints = definition->HasFlags(PrProfilDefFlag::TerrainFromNearPoints);
    c_RuTrTockeOnCurve found;
    if (c_RuTrPovrsina* const ground = terrain.GetDatabase().FindPovrsina(surface)) {
        if (fromSurface)
            SampleSurface(*ground, *line, m_sampling, found);
        else if (fromNearPoints)
            ground->IntersectCurveWithNizi(*line, found);
    }
    const bool isOfRailway = definition->GetKind() == PrProfilDefKind::Railway;
    if (fromNearPoints || (fromSurface && isOfRailway)) {
        c_RuTrTockeOnCurve near;
        terrain.GetTockeNearCurve(surface, *line, m_sampling.nearWidth, NearExtension, near);
        // On the line itself the surface says how high the ground is.
        if (!fromSurface) AddGround(near, found);
        if (isOfRailway) AddMarks(near, *line, found);
    }
    definition->SetSampledPoints(found.GetIdArray());
    return SetBreakLineProfile(definition, m_sampling.leftWidth, m_sampling.rightWidth);
}

std::vector<GroundPlace> c_RuMnPrProfilDefSeznam::ListGroundOnAxis() const {
    const auto isOfSurface = [](const c_RuMnPrProfilDef& section) {
        return section.HasFlags(PrProfilDefFlag::TerrainFromSurface) &&
               !section.HasFlags(PrProfilDefFlag::TerrainFromPoints) && section.GetAddedPoints().empty() &&
               section.GetRemovedPoints().empty();
    };
    std::vector<GroundPlace> places;
    for (const c_RuMnPrProfilDef& section : Items()) {
        double stac = 0;
        if (section.IsAutomatic() || !section.GetPosition().HasPoint() || !section.GetStac(stac)) continue;
        if (isOfSurface(section))
            places.push_back({stac, std::nullopt});
        else if (const std::optional<double> height = GetHeightAt(GetGroundOf(section), 0))
            places.push_back({stac, height});
    }
    return places;
}

int c_RuMnPrProfilDefSeznam::SetBreakLineProfile(c_RuMnPrProfilDef* definition, double leftWidth,
                                                 double rightWidth) const {
    const auto line = CrossLine(*definition, leftWidth, rightWidth);
    if (!line) return NoPoint;
    c_PolyLine25d crossings;
    c_PolyLine2d ground;
    GetZeminApp()->GetBreakLineCrossings(c_Line2d(line->p1(), line->p2()), crossings, ground);
    for (c_Point2d& point : ground) point.x -= leftWidth;
    definition->SetGroundPolyline(&ground);
    return Done;
}

int c_RuMnPrProfilDefSeznam::RefreshTerrain(c_RuMnPrProfilDef* definition, bool force) const {
    if (!force && definition->IsGroundCurrent()) return NothingToDo;
    // Where all of its own points were deleted, the ground has mostly been surveyed anew.
    const bool hasLostItsSurvey =
        definition->HasFlags(PrProfilDefFlag::TerrainFromPoints) && definition->GetAddedPoints().empty() &&
        definition->GetRemovedPoints().empty() && definition->SampledPoints().empty();
    if (hasLostItsSurvey) {
        using Flag = PrProfilDefFlag;
        definition->SetFlags((definition->GetFlags() & ~Flag::TerrainFromPoints) | Flag::TerrainFromSurface |
                             Flag::TerrainFromNearPoints | Flag::Surveyed);
    }
    if (!definition->HasFlags(PrProfilDefFlag::TerrainFromPoints)) return SampleTerrain(definition);
    if (!force && !definition->GetPosition().HasPoint()) return NothingToDo;
    definition->SetSampledPoints(definition->SampledPoints());
    return SetBreakLineProfile(definition, m_sampling.leftWidth, m_sampling.rightWidth);
}
