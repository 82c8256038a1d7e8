// The triangulation of a database surface, and what design objects ask of it.

#include "host/geometry/CurveUtilities.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/view/View.h"
#include "platform/geometry/CurveOperations.h"
#include "platform/os/JobMeter.h"
#include "platform/os/System.h"
#include "terrain/application/TerrainResources.h"
#include "terrain/model/GroundMarks.h"
#include "terrain/model/PointsOnCurve.h"
#include "terrain/model/TerrainDatabase.h"
#include "terrain/surfaces/CivilSurfaceBridge.h"

namespace {

// Metres. Curves and strings that come nearer than this touch.
constexpr AcGeTol Touching{0.001, 0.001};

// The place on a string at which a curve was found to cross it; none when it only comes near there. Right at
// its start the string counts as reaching the curve.
std::optional<AcGePoint3d> PointOnString(const AcGePolyline3d& string, const AcGePoint2d& p) {
    // The string must have a vertex. The lines that IntersectCurveWithNizi makes have two or more.
    const AcGePoint3d& start = string.points().front();
    if (p.isEqualTo(start.plan(), Touching)) return AcGePoint3d{p.x, p.y, start.z};
    const AcGePoint3d point = string.closestPointInPlan({p.x, p.y, 0});
    // The crossing was found with a tolerance of a millimetre, but the place must lie on the
    // string to 1e-7 in x and in y. Anything farther off was a near miss.
    if (std::abs(point.x - p.x) >= 1e-7 || std::abs(point.y - p.y) >= 1e-7) return {};
    return point;
}

// What lies within reach of a chord, and in a box.
struct Strip {
    AcGeLineSeg2d chord;
    // Infinite for a strip that stands for a whole curve; then the box alone decides.
    double reach;
    AcGeBoundBlock2d box;

    bool Reaches(const AcGePoint2d& p) const {
        const AcGeVector2d way = p - chord.closestPoint(p).point;
        // Negated, so that a distance that isn't a number counts as reached. With an infinite
        // reach each point passes, whatever the chord is.
        return !(way.dot(way) > reach * reach);
    }
};

// Short strips that hold all that lies within the distance of a curve. The one box around a long slanting
// curve would hold much of the terrain.
std::vector<Strip> StripsAlong(const AcGeCurve2d& curve, double distance, double stretch) {
    constexpr double MostStrips = 10000;
    // Metres. The strips of a longer curve, which only damage makes, would each hold all of the terrain.
    constexpr double Longest = 1e8;
    const double length = curve.length();
    // A strip is at least twice as long as the distance, since shorter ones would mostly overlap.
    // With distance 5 and stretch 3, a curve of 95 m wants ceil(95 / 10) = 10 strips.
    const double wanted = std::ceil(length / std::max(stretch, 2 * distance));
    // A length that isn't a number fails this test too and gets the single box, as do a short
    // curve and an endless one.
    if (!(wanted > 1 && length < Longest)) {
        Strip all{{{}, {}}, INFINITY, curve.boundBlock()};
        all.box.grow(distance);
        return {all};
    }
    // Past the limit the strips grow longer instead of more: 200 km at 10 m would want 20000, and
    // get 10000 of 20 m.
    const int count = static_cast<int>(std::min(wanted, MostStrips));
    const double each = length / count;
    // The joints are spaced by length and not by parameter, so that each piece is `each` long. The
    // reach below counts on that.
    const auto joint = [&](int i) { return curve.pointAt(curve.parameterAtLength(0, i * each)); };
    std::vector<Strip> strips;
    for (int i = 0; i < count; ++i) {
        const AcGeLineSeg2d chord(joint(i), joint(i + 1));
        // No way of this length strays farther from its chord than one with a single corner in the middle.
        const double span = chord.length();
        // Half the root of each² - span² is the height of a triangle on the chord whose other two
        // sides are each / 2. A piece of 10 m with a chord of 8 m strays by at most sqrt(2 * 18) /
        // 2 = 3 m. Rounding can make the chord a hair longer than the piece, and the maximum keeps
        // the root real.
        const double reach = distance + std::sqrt(std::max(each - span, 0.0) * (each + span)) / 2;
        strips.push_back({chord, reach, chord.boundBlock()});
        strips.back().box.grow(reach);
    }
    return strips;
}

// Of a line through (length, height), the points that the straight ways between its ends and those kept miss
// by more than that. The ends themselves aren't among them.
void KeepBreaks(std::span<const AcGePoint2d> line, std::vector<AcGePoint2d>& kept) {
    constexpr double Straight = 0.01;  // metres
    // Ends the recursion, and makes sure that there is an inner point to look for below.
    if (line.size() < 3) return;
    const AcGePoint2d &from = line.front(), &to = line.back();
    const auto offStraight = [&](const AcGePoint2d& point) {
        // Where both ends are at the same length, heights are measured against the first end
        // instead of dividing by zero.
        const double share = to.x > from.x ? (point.x - from.x) / (to.x - from.x) : 0;
        return std::abs(point.y - std::lerp(from.y, to.y, share));
    };
    const auto inner = line.subspan(1, line.size() - 2);
    const auto farthest = std::ranges::max_element(inner, {}, offStraight);
    if (offStraight(*farthest) <= Straight) return;
    // The place within `inner` is one less than that in the line. The point found ends the first
    // half and begins the second, and is added between the two calls, so `kept` grows in the order
    // of the line. Of (0, 0), (5, 1), (10, 0) the middle one is 1 m off and kept, and both halves
    // then have two points and end.
    const std::size_t index = farthest - inner.begin() + 1;
    KeepBreaks(line.first(index + 1), kept);
    kept.push_back(line[index]);
    KeepBreaks(line.subspan(index), kept);
}

}  // namespace

// Takes in the vertices of all strings and the ground marks too, also those that aren't
// triangulated. The box can so be larger than the triangulation needs, but not smaller. False,
// with an empty box, when no point was found.
bool c_RuTrPovrsina::ComputeExtents(AcGeBoundBlock2d& out) const {
    c_RuTrTockaIdArray tocke;
    GetTockaIdsOfIncludedGroups(tocke);
    std::vector<c_RuTrNizId> nizi;
    GetNizIds(nizi);
    for (const c_RuTrNizId& id : nizi)
        if (const c_RuTrNiz* niz = m_database->FindNiz(id))
            tocke.insert(tocke.end(), niz->GetTockaIds().begin(), niz->GetTockaIds().end());

    out = {};
    for (const c_RuTrTockaId& id : tocke)
        if (const c_RuTrTocka* tocka = m_database->FindTocka(id)) out.extend(tocka->point.plan());
    return !out.isEmpty();
}

// Appends to `out` in the order of the surface's list. Ids without a record are passed over.
void c_RuTrPovrsina::GetConstraintNizi(std::vector<const c_RuTrNiz*>& out) const {
    std::vector<c_RuTrNizId> nizi;
    GetNizIds(nizi);
    for (const c_RuTrNizId& id : nizi) {
        const c_RuTrNiz* niz = m_database->FindNiz(id);
        if (niz && niz->constraint) out.push_back(niz);
    }
}

std::vector<c_Point25d> c_RuTrPovrsina::GetTriangulatedPoints() const {
    std::vector<const c_RuTrNiz*> nizi;
    GetConstraintNizi(nizi);
    // Where a point stands on a vertex of a break line, the vertex comes first and keeps its height.
    c_RuTrTockaIdArray tocke;
    for (const c_RuTrNiz* niz : nizi)
        tocke.insert(tocke.end(), niz->GetTockaIds().begin(), niz->GetTockaIds().end());
    // What stands before this index came from a break line and is taken even if it is a ground
    // mark. Behind it are the points of the groups, from which ground marks are left out.
    const std::size_t vertices = tocke.size();
    GetTockaIdsOfIncludedGroups(tocke);

    std::vector<c_Point25d> points;
    points.reserve(tocke.size());
    for (std::size_t i = 0; i < tocke.size(); ++i)
        if (const c_RuTrTocka* tocka = m_database->FindTocka(tocke[i]);
            tocka && (i < vertices || !IsGroundMark(*tocka)))
            points.push_back({tocka->point.x, tocka->point.y, tocka->point.z});
    return points;
}

// Writes what the triangulation is made from. The vertices of the break lines come first among the
// points, so their numbers, written ahead, tell which points belong to lines.
void c_RuTrPovrsina::WriteShape(RecordWriter& out) const {
    std::vector<const c_RuTrNiz*> nizi;
    GetConstraintNizi(nizi);
    out.List(nizi, [&](const c_RuTrNiz* niz) { out.UInt64(niz->GetTockaIds().size()); });
    out.List(GetTriangulatedPoints(), [&](const c_Point25d& point) {
        for (const double value : {point.x, point.y, point.z}) out.Real(value);
    });
}

bool c_RuTrPovrsina::UpdateTriangulation() {
    if (m_valid && !m_changedHeights.empty()) {
        // Heights that changed are set into the standing triangles, which spares a new
        // triangulation. Each place is erased as it is met, so the first point there wins. That is
        // the vertex of a break line if there is one, as when the triangulation was built.
        for (const c_Point25d& p : GetTriangulatedPoints())
            if (m_changedHeights.erase({p.x, p.y})) m_valid = m_valid && m_dmr.SetZ(p);
        m_changedHeights.clear();
    }
    // Also reached when a height couldn't be set: that has cleared m_valid, and all is built anew.
    return m_valid || BuildTriangulation();
}

bool c_RuTrPovrsina::BuildTriangulation() {
    const WaitCursor wait;
    m_dmr.Clear();
    m_changedHeights.clear();
    // Stays false through the early return below, so that the next update tries again.
    m_valid = false;
    AcGeBoundBlock2d box;
    if (!ComputeExtents(box)) return false;
    box.grow(1);  // points on one line have a box without area
    m_dmr.CreateFromBox(box);

    // Of the 100 parts, 90 are for the points and 10 for the break lines.
    JobMeter progress(LoadZeminString(ZeminText::TriangulationProgress), 100);
    progress.next(90);
    m_dmr.AddPoints(GetTriangulatedPoints());

    progress.next(10);
    std::vector<const c_RuTrNiz*> nizi;
    GetConstraintNizi(nizi);
    JobMeter lines({}, nizi.size());
    for (const c_RuTrNiz* niz : nizi) {
        lines.next();
        AcGePoint3dArray line;
        niz->GetPoints3d(line);
        // The vertices are in already, from GetTriangulatedPoints. A line of n points gives n - 1
        // segments, and one of a single point or none gives no segment.
        for (std::size_t i = 1; i < line.size(); ++i) m_dmr.AddConstraintSegment(line[i - 1], line[i]);
    }
    WriteDebugText(FormatText("Break lines: %u, segments: %u, crossing at another height: %u\n", nizi.size(),
                              m_dmr.GetAddedConstraintCount(), m_dmr.GetIntersConstraintCount()));
    TellNewCrossings();
    m_valid = m_dmr.IsBuilt();
    return m_valid;
}

// Crossings are compared by their finished text, so two that read the same are told once. One that
// was told after the last build is not told again while it lasts. Since the set is replaced at the
// end, a crossing that went away and comes back is told anew.
void c_RuTrPovrsina::TellNewCrossings() {
    std::set<std::string> told;
    for (const auto& [place, otherHeight] : m_dmr.GetCrossings()) {
        const auto [text, isFirst] = told.insert(
            FormatText(LoadZeminString(ZeminText::BreakLinesCross), place.x, place.y, place.z, otherHeight));
        if (isFirst && !m_toldCrossings.contains(*text)) acedPrompt("\n" + *text);
    }
    m_toldCrossings = std::move(told);
}

bool c_RuTrPovrsina::GetZ(double x, double y, double& z) {
    // A Civil surface is asked itself, so none of the triangulation here is needed for it.
    if (IsCivil()) return GetCivSurfaceInterface().GetZ_Surf(m_civilName, x, y, z);
    return IsReady() && m_dmr.GetZ({x, y}, z);
}

int c_RuTrPovrsina::SampleCurveHeights(const AcGeCurve2d& curve, double step, double start, bool includeEnd,
                                       c_RuTrTockeOnCurve& out) {
    const double length = curve.length();
    // The negated comparisons also turn away a step or length that isn't a number. A start right
    // at the length passes, and then samples the end alone.
    if (!(step > 0) || !(length > 0) || start > length || !IsReady()) return 0;

    const bool noDuplicates = IsCivil() || out.GetCount() > 0;
    int count = 0;
    const auto sample = [&](double station, const AcGePoint2d& p) {
        double z = 0;
        const c_RuTrTockaId id = GetZ(p.x, p.y, z) ? AddTriangulationTocka({p.x, p.y, z}) : c_RuTrTockaId();
        // Counts what the list took in; a point that it turns away, or a place without a height,
        // adds nothing.
        if (id && out.AddTocka(id, station, noDuplicates) >= 0) ++count;
    };
    // Rounded lengths may put the last step right before the end, which is then one place.
    const bool takeEnd = includeEnd || start == length;
    const double end = takeEnd ? length - 1e-6 : length;
    // Stations are multiplied out and not added up, so rounding doesn't pile up. With length 10,
    // start 1 and step 3 this gives 1, 4 and 7; the station at 10 is left to the line after the
    // loop, which takes it if the end is wanted.
    for (int i = 0; start + i * step < end; ++i) {
        const double station = start + i * step;
        sample(station, curve.pointAt(curve.parameterAtLength(0, station)));
    }
    if (takeEnd) sample(length, *curve.endPoint());
    return count;
}

// Gives pairs of the station along the curve and the height there, one for each edge met, in the
// order of the chords.
AcGePoint2dArray c_RuTrPovrsina::CrossTriangles(const AcGeCurve2d& curve) {
    // Metres. Other curves are walked in chords.
    constexpr double Chord = 2;
    constexpr double MostChords = 1e6;
    const double length = curve.length();
    // A straight segment needs one chord. A curve of 9 m gets ceil(9 / 2) = 5 chords, for pieces
    // of 1.8 m each.
    const double chords = dynamic_cast<const AcGeLineSeg2d*>(&curve) ? 1 : std::ceil(length / Chord);
    AcGePoint2dArray crossings;
    if (IsCivil() || !IsReady() || !(length > 0 && chords <= MostChords)) return crossings;
    AcGePoint2d from = *curve.startPoint();
    for (double i = 0; i < chords; ++i) {
        const double start = length * i / chords, end = length * (i + 1) / chords;
        const AcGePoint2d to = curve.pointAt(curve.parameterAtLength(0, end));
        // Crossings are measured along the chord but stations along the curve, which is longer.
        // For a piece of 2 m with a chord of 1.9 m, an edge met at 0.95 m is put 1 m behind the
        // start of the piece.
        const double stretch = (end - start) / from.distanceTo(to);
        for (const auto& [at, height] : m_dmr.CrossEdges(from, to))
            crossings.push_back({start + at * stretch, height});
        from = to;
    }
    return crossings;
}

// Adds the crossings where the ground bends between the points that `out` has already. Both lists
// must rise by station. With points at 0 and 10, both 100 high, and edges met at 4 with 100.2 and
// at 6 with 100.3, the one at 6 is 0.3 off and kept. The one at 4 then lies on the way from 0 to 6
// and is dropped.
int c_RuTrPovrsina::AddBreaks(const AcGePoint2dArray& crossings,
                              const std::function<AcGePoint2d(double)>& placeAt, c_RuTrTockeOnCurve& out) {
    constexpr double SamePlace = 0.001;  // metres
    AcGePoint2dArray known, line, breaks;
    out.GetPoints2d(known);
    auto next = crossings.begin();
    const auto goOnTo = [&](double station) {
        // Moves the crossings before the station into the line. Those within a millimetre of it
        // are then skipped, since a point stands there.
        for (; next != crossings.end() && next->x < station - SamePlace; ++next) line.push_back(*next);
        while (next != crossings.end() && next->x <= station + SamePlace) ++next;
    };
    for (const AcGePoint2d& point : known) {
        goOnTo(point.x);
        line.push_back(point);
        KeepBreaks(line, breaks);
        // The known point ends one line and begins the next, so nothing is straightened across it.
        line = {point};
    }
    // Takes what lies behind the last known point, or all crossings when there was none.
    goOnTo(INFINITY);
    KeepBreaks(line, breaks);

    int added = 0;
    for (const auto& [station, height] : breaks) {
        const AcGePoint2d place = placeAt(station);
        const c_RuTrTockaId id = AddTriangulationTocka({place.x, place.y, height});
        if (id && out.AddTocka(id, station, true) >= 0) ++added;
    }
    return added;
}

// Made at the first request and then kept. It holds pointers to the database's points and not
// copies, so it is good only until those change.
const PlaceIndex<c_RuTrPovrsina::PlacedTocka>& c_RuTrPovrsina::GetTockePlaces() const {
    if (m_tockePlaces) return *m_tockePlaces;
    c_RuTrTockaIdArray tocke;
    GetTockaIdsOfIncludedGroups(tocke);
    std::vector<PlacedTocka> placed;
    placed.reserve(tocke.size());
    for (const c_RuTrTockaId& id : tocke)
        if (const c_RuTrTocka* tocka = m_database->FindTocka(id)) placed.push_back({tocka});
    return m_tockePlaces.emplace(placed);
}

const PlaceIndex<c_RuTrPovrsina::NizPiece>& c_RuTrPovrsina::GetNizPieces() const {
    if (m_nizPieces) return *m_nizPieces;
    std::vector<c_RuTrNizId> nizi;
    GetNizIds(nizi);
    std::vector<NizPiece> pieces;
    for (const c_RuTrNizId& id : nizi) {
        const c_RuTrNiz* niz = m_database->FindNiz(id);
        // A string that isn't a break line and runs along ground marks gives no pieces; a break
        // line gives them in either case.
        if (!niz || (!niz->constraint && RunsAlongGroundMarks(*m_database, *niz))) continue;
        const c_RuTrTocka* before = nullptr;
        for (const c_RuTrTockaId& vertex : niz->GetTockaIds()) {
            const c_RuTrTocka* tocka = m_database->FindTocka(vertex);
            // `before` stays as it is, so the piece goes past a vertex without a record: A, a
            // missing one and C give the piece from A to C.
            if (!tocka) continue;
            if (before)
                pieces.push_back({id, before->id, vertex, {before->point.plan(), tocka->point.plan()}});
            before = tocka;
        }
    }
    return m_nizPieces.emplace(pieces);
}

int c_RuTrPovrsina::IntersectCurveWithNizi(const AcGeCurve2d& curve, c_RuTrTockeOnCurve& out,
                                           CrossedStrings which) {
    constexpr double Stretch = 100;  // metres; a cross section is one box
    const c_RuTrSkupNizov* const passedOver = which == CrossedStrings::AllButSurveyedSections
                                                  ? FindSkupNizovByType(SkupNizovType::FromCrossSections)
                                                  : nullptr;
    const auto counts = [&](const Strip&, const NizPiece& piece) {
        // When no group is to be passed over, or the surface has none of that type, each piece
        // counts.
        return !passedOver || m_database->FindNiz(piece.niz)->skupNizov != passedOver->id;
    };
    const std::vector<NizPiece> near =
        GetNizPieces().FindNear(StripsAlong(curve, Touching.equalPoint, Stretch), counts);
    int count = 0;
    for (auto piece = near.begin(); piece != near.end();) {
        // Those that follow one another make a line.
        AcGePoint3dArray vertices{m_database->FindTocka(piece->from)->point};
        AcGePoint2dArray plan{vertices[0].plan()};
        const auto first = piece;
        // Goes on while the next piece belongs to the same string and begins where the last one
        // ended. Pieces A-B, B-C and D-E give the lines A-B-C and D-E, so a crossing at B is
        // looked for on one line. The first step is taken before the test, which makes `piece - 1`
        // valid there.
        do {
            vertices.push_back(m_database->FindTocka(piece->to)->point);
            plan.push_back(vertices.back().plan());
            ++piece;
        } while (piece != near.end() && piece->niz == first->niz && piece->from == (piece - 1)->to);

        const AcGePolyline3d line(std::move(vertices));
        for (const CurveCrossing2d& crossing : Intersect(curve, AcGePolyline2d(std::move(plan)), Touching)) {
            const std::optional<AcGePoint3d> point = PointOnString(line, crossing.point);
            const c_RuTrTockaId tocka = point ? AddIntersectionTocka(*point) : c_RuTrTockaId();
            if (tocka && out.AddTocka(tocka, curve.length(0, crossing.first), true) >= 0) ++count;
        }
    }
    return count;
}

void c_RuTrPovrsina::GetTockeNearCurve(const AcGeCurve2d& curve, double maxDistance, double extension,
                                       c_RuTrTockeOnCurve& out) const {
    std::unique_ptr<AcGeCurve2d> extended;
    // Both ends are made longer by the same amount. If no extended curve comes of it, the curve
    // itself is measured.
    if (extension != 0) ExtendCurve2d(curve, extension, extension, extended);
    const AcGeCurve2d& measured = extended ? *extended : curve;
    constexpr double Stretch = 3;  // metres
    // The strips reach a little farther than asked, since they only sift; the exact distance is
    // checked below.
    const std::vector<Strip> strips = StripsAlong(measured, maxDistance + Touching.equalPoint, Stretch);
    const auto reaches = [](const Strip& strip, const PlacedTocka& placed) {
        return strip.Reaches(placed.tocka->point.plan());
    };

    for (const auto& [tocka] : GetTockePlaces().FindNear(strips, reaches)) {
        const AcGePoint2d point = tocka->point.plan();
        AcGePointOnCurve2d foot;
        if (!IsClosestPointInside(measured, point, foot)) continue;
        if (point.distanceTo(foot.point) > maxDistance + 1e-8) continue;
        // Stations count from the start of the curve that was given. With an extension of 5, a
        // foot 12 m along the extended curve has station 7, and one at 3 m has -2.
        out.AddTocka(tocka->id, measured.length(0, foot.parameter) - (extended ? extension : 0), true);
    }
}
