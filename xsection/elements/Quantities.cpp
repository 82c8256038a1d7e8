/*
 * Measures areas and lengths in a section. A calculation first builds a polygon from the element's
 * own points and then adds the vertices of the ground or the topsoil that lie between its ends. An
 * area that is closed with the ground may keep just the parts on one side of it, and then these
 * replace the polygon as its outlines. Measuring, comparing and drawing all go through
 * GetOutlines, so they agree on which parts count. To tell that side again after the road has
 * changed, an area remembers the places of its corners as drawn.
 */
#include "xsection/elements/Quantities.h"

#include "host/geometry/PolyLine2d.h"
#include "platform/database/entities/Annotations.h"
#include "xsection/elements/ElementDrawing.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"

namespace {

constexpr std::int32_t LengthVersion = 1;
// Load compares these with >=, so a later layout needs a higher number.
enum AreaVersion : std::int32_t { AsQuantity = 2, KeepsToItsSide = 3, KnowsItsCourse = 4 };

// The ground that the user draws, and the ground and the topsoil that the calculation of a road makes.
constexpr std::string_view DrawnTerrain = "Zemin";
constexpr std::string_view CalculatedTerrain = "ZEMIN";
constexpr std::string_view Topsoil = "HUMUS";

// An end that is farther from a line doesn't lie on it.
constexpr double OnLineTolerance = 0.0001;

const c_RuMnPrElemTip* TypeNamed(const c_RuMnPrProfil* profile, std::string_view name) {
    const c_RuMnPrElemTipMap* types = profile ? profile->GetElemTipMap() : nullptr;
    return types ? types->FindByName(name) : nullptr;
}

const c_RuMnPrElement* ElementOf(const c_RuMnPrElemTip* type, const c_RuMnPrElementArray& elements) {
    return type ? elements.FindElement(type->id) : nullptr;
}

// The vertices of the line from one end of the polygon to the other; none when an end isn't on it.
std::optional<AcGePoint2dArray> VerticesAlong(const c_RuMnPrElement* line, const AcGePoint2dArray& polygon) {
    // A construction line is left out because its path consists of a base point and two ends at
    // set distances, not of vertices. The polygon must not be empty here; the callers see to it
    // that it has two points.
    if (!line || line->GetKind() == ElementKind::ConstructionLine) return std::nullopt;
    return VerticesBetween(line->GetPath(PathBuffer()), polygon.front(), polygon.back(), OnLineTolerance);
}

// The ground's vertices lie between the line's ends.
std::vector<GroundPart> PartsBesideGround(const AcGePoint2dArray& line, const AcGePoint2dArray& vertices,
                                          bool runsRightwards) {
    // The ground gets the line's own ends, so that both run between the same two places and
    // enclose parts.
    AcGePoint2dArray ground{line.front()};
    ground.insert(ground.end(), vertices.begin(), vertices.end());
    ground.push_back(line.back());
    return PartsBetween(line, ground, runsRightwards);
}

bool LacksPartsOn(GroundSide side, const std::vector<GroundPart>& parts) {
    return std::ranges::count(parts, side, &GroundPart::side) == 0;
}

// Whether the line leads out beyond both ends and back, as around the fill behind a wall.
bool TurnsBack(const AcGePoint2dArray& line) {
    constexpr double Overhang = 0.15;  // metres, as of a coping at the foot of a bank
    const auto [left, right] = std::ranges::minmax(line, {}, &AcGePoint2d::x);
    const auto [first, last] = std::minmax({line.front().x, line.back().x});
    // The larger overhang decides. With ends at x 0 and 4, a corner at x -0.2 is enough, while one
    // at -0.1 isn't.
    return std::max(first - left.x, right.x - last) > Overhang;
}

// Where the ground is, straight over or under the place; none beyond its ends.
std::optional<AcGePoint2d> GroundAt(const c_RuMnPrElement& ground, const AcGePoint2d& place) {
    const auto height = HeightOverPath(ground.GetPath(PathBuffer()), place);
    // The height counts from the ground up to the place: a place at y 105 with height 3 has the
    // ground at 102.
    return height ? std::optional(AcGePoint2d(place.x, place.y - *height)) : std::nullopt;
}

bool Sum(const std::vector<AcGePoint2dArray>& outlines, double (c_PolyLine2d::*measure)() const,
         double& sum) {
    // Without outlines the caller's sum is left untouched, and false tells this from a measure of
    // 0.
    if (outlines.empty()) return false;
    sum = 0;
    for (const AcGePoint2dArray& outline : outlines)
        sum += (c_PolyLine2d(outline.begin(), outline.end()).*measure)();
    return true;
}

// One side of an outline, from left to right.
struct OutlineSide {
    AcGePoint2d left;
    AcGePoint2d right;

    // Needs ends with different x, or it would divide by 0; EnclosedArea keeps upright sides out
    // for that.
    double HeightAt(double x) const { return std::lerp(left.y, right.y, (x - left.x) / (right.x - left.x)); }
};

// None when they don't cross between their ends.
std::optional<double> CrossingOf(const OutlineSide& one, const OutlineSide& other) {
    const double from = std::max(one.left.x, other.left.x), to = std::min(one.right.x, other.right.x);
    if (from >= to) return {};
    const double atFrom = one.HeightAt(from) - other.HeightAt(from);
    const double atTo = one.HeightAt(to) - other.HeightAt(to);
    // The difference in height changes linearly, so its zero lies in proportion: 1 at x 0 and -3
    // at x 4 cross at x 1. Sides that just touch at an end give no crossing, and need none, since
    // that corner is a bound already.
    return atFrom * atTo < 0 ? std::optional(std::lerp(from, to, atFrom / (atFrom - atTo))) : std::nullopt;
}

// All that the outlines enclose, also where they run the other way round, but for what lies in two of them.
// Between two neighbouring corners or crossings, their sides lie over each other in one order.
double EnclosedArea(std::span<const AcGePoint2dArray> outlines) {
    std::vector<OutlineSide> sides;
    std::vector<double> bounds;
    for (const AcGePoint2dArray& outline : outlines)
        for (std::size_t i = 0; i < outline.size(); ++i) {
            // The remainder leads the last corner back to the first, so an outline needn't repeat
            // it.
            const AcGePoint2d &from = outline[i], &to = outline[(i + 1) % outline.size()];
            bounds.push_back(from.x);
            // An upright side has no single height at its x. Its corners still bound the strips,
            // which is all that it contributes.
            if (from.x == to.x) continue;
            const OutlineSide side = from.x < to.x ? OutlineSide{from, to} : OutlineSide{to, from};
            for (const OutlineSide& other : sides)
                if (const std::optional<double> crossing = CrossingOf(side, other))
                    bounds.push_back(*crossing);
            sides.push_back(side);
        }
    std::ranges::sort(bounds);
    double area = 0;
    for (std::size_t i = 1; i < bounds.size(); ++i) {
        // Within a strip no side begins, ends or crosses another, so the height at its middle
        // times its width is exact.
        const double middle = (bounds[i - 1] + bounds[i]) / 2;
        std::vector<double> heights;
        for (const OutlineSide& side : sides)
            if (side.left.x < middle && middle < side.right.x) heights.push_back(side.HeightAt(middle));
        std::ranges::sort(heights);
        // Heights are taken in pairs, from entering an outline to leaving it. For squares of side
        // 2 from x 0 and from x 1, the strips give 2, 0 and 2: in the middle one the heights 0, 0,
        // 2, 2 pair up to nothing.
        for (std::size_t j = 1; j < heights.size(); j += 2)
            area += (heights[j] - heights[j - 1]) * (bounds[i] - bounds[i - 1]);
    }
    return area;
}

}  // namespace

// --- Quantity

c_RuMnPrKolicina::c_RuMnPrKolicina(ElementKind kind, const c_RuMnPrElement& other)
    : c_RuMnPrElement(kind, other) {
    // Another kind of element has no such settings, so the defaults stay.
    if (const auto* quantity = dynamic_cast<const c_RuMnPrKolicina*>(&other)) {
        m_closeWithTerrain = quantity->m_closeWithTerrain;
        m_closeWithHumus = quantity->m_closeWithHumus;
    }
}

std::unique_ptr<c_RuMnPrElement> c_RuMnPrKolicina::Clone() const {
    return std::make_unique<c_RuMnPrKolicina>(*this);
}

std::vector<AcGePoint2dArray> c_RuMnPrKolicina::GetOutlines() const {
    if (!IsCalculated() || m_polygon.empty()) return {};
    return {m_polygon};
}

bool c_RuMnPrKolicina::CalcArea(double& area) const {
    return Sum(GetOutlines(), &c_PolyLine2d::GetArea, area);
}

bool c_RuMnPrKolicina::CalcLength(double& length) const {
    return Sum(GetOutlines(), &c_PolyLine2d::GetLength, length);
}

bool c_RuMnPrKolicina::CrossesItself() const {
    constexpr double WorthNaming = 0.01;  // m2
    return std::ranges::any_of(GetOutlines(), [](const AcGePoint2dArray& outline) {
        // EnclosedArea adds up both loops of an outline shaped like an 8, although they run
        // opposite ways. An excess over the polyline's own area therefore shows a crossing.
        return EnclosedArea({&outline, 1}) - c_PolyLine2d(outline.begin(), outline.end()).GetArea() >
               WorthNaming;
    });
}

double c_RuMnPrKolicina::CalcCommonArea(const c_RuMnPrKolicina& other) const {
    const std::vector<AcGePoint2dArray> own = GetOutlines(), others = other.GetOutlines();
    std::vector<AcGePoint2dArray> both = own;
    both.insert(both.end(), others.begin(), others.end());
    // The area of both together lacks the common part twice, once for each side, hence the half.
    // Two squares of 4 that share a strip of 2 give (4 + 4 - 4) / 2 = 2.
    return (EnclosedArea(own) + EnclosedArea(others) - EnclosedArea(both)) / 2;
}

int c_RuMnPrKolicina::CalculatePolygon(const c_RuMnPrElementArray* context, bool force) {
    // Starts from the element's points alone, or the ground added by an earlier calculation would
    // stay in and be added again.
    m_polygon.clear();
    const int changed = c_RuMnPrElement::Calculate(context, force);
    // Drops whatever was appended when the element reports that it has no points.
    if (GetPoints2d(m_polygon) == 0) m_polygon.clear();
    return changed;
}

const c_RuMnPrElement* c_RuMnPrKolicina::GroundToClose(const c_RuMnPrElementArray* context) const {
    if (!m_closeWithTerrain || m_polygon.size() < 2 || !context) return nullptr;
    const c_RuMnPrProfil* profile = GetOwnerProfile();
    // The type of the drawn ground must exist even where the calculated one is used in the end.
    // The drawn element comes first, and the calculated one stands in when the context lacks it.
    const c_RuMnPrElemTip* drawn = TypeNamed(profile, DrawnTerrain);
    if (!drawn) return nullptr;
    const c_RuMnPrElement* terrain = ElementOf(drawn, *context);
    return terrain ? terrain : ElementOf(TypeNamed(profile, CalculatedTerrain), *context);
}

std::optional<AcGePoint2dArray> c_RuMnPrKolicina::GroundBetweenEnds(
    const c_RuMnPrElementArray* context) const {
    return VerticesAlong(GroundToClose(context), m_polygon);
}

AcGePoint2dArray c_RuMnPrKolicina::TopsoilBetweenEnds() const {
    const c_RuMnPrProfil* profile = m_closeWithHumus && m_polygon.size() >= 2 ? GetOwnerProfile() : nullptr;
    if (!profile) return {};
    // Empty both when an end is off the topsoil and when no vertex lies between the ends, which
    // GroundBetweenEnds would tell apart.
    return VerticesAlong(profile->FindElementByName(Topsoil), m_polygon).value_or(AcGePoint2dArray());
}

bool c_RuMnPrKolicina::MirrorX() {
    // The polygon holds copies of positions, so mirroring the points alone would leave it behind
    // until the next calculation.
    for (AcGePoint2d& point : m_polygon) point.x = -point.x;
    return c_RuMnPrElement::MirrorX();
}

bool c_RuMnPrKolicina::Save(RecordWriter& out) const {
    if (!SaveWithKindVersion(out)) return false;
    out.Bool(m_closeWithTerrain);
    out.Bool(m_closeWithHumus);
    return true;
}

bool c_RuMnPrKolicina::Load(RecordReader& in) {
    LoadWithKindVersion(in);
    m_closeWithTerrain = in.Bool();
    m_closeWithHumus = in.Bool();
    return in.Ok();
}

// --- Area

std::unique_ptr<c_RuMnPrElement> c_RuMnPrPovrsina::Clone() const {
    return std::make_unique<c_RuMnPrPovrsina>(*this);
}

int c_RuMnPrPovrsina::Calculate(const c_RuMnPrElementArray* context, bool force) {
    if (IsCalculated() && !force) return 0;
    const int changed = CalculatePolygon(context, force);
    // Must come before the line is copied and the ground is sought, as it may add the ends at
    // which both meet.
    const bool wasLed = LeadEndsToGround(context);
    // Kept without the ground, because the parts are found between the bare line and the ground.
    const AcGePoint2dArray line = m_polygon;
    const auto ground = GroundBetweenEnds(context);
    // The polygon has arrived at the line's end, so the ground is added backwards. A line from (0,
    // 0) to (10, 0) with ground at (3, 1) and (7, 1) goes on through (7, 1) to (3, 1).
    if (ground) m_polygon.insert(m_polygon.end(), ground->rbegin(), ground->rend());
    const AcGePoint2dArray topsoil = TopsoilBetweenEnds();
    m_polygon.insert(m_polygon.end(), topsoil.rbegin(), topsoil.rend());

    // Parts of an earlier calculation would otherwise hide the new polygon in GetOutlines.
    m_onSide.reset();
    if (ground && topsoil.empty()) {
        // Such a file stored the side but not the corners. The present places then pass for the
        // drawn ones; if they are cleared again below, the next calculation starts over with the
        // places of that time.
        const bool isOfOlderFile = m_side != GroundSide::Unknown && m_drawn.empty();
        if (isOfOlderFile) NoteCourse();
        const std::vector<GroundPart> parts = PartsBesideGround(line, *ground, RunsRightwards());
        if (isOfOlderFile && !wasLed && TurnsBack(line)) TakeSideWithParts(parts);
        // Its ends may only show that they have changed places once the road lies otherwise.
        if (isOfOlderFile && LacksPartsOn(m_side, parts)) m_drawn.clear();
        KeepToOneSide(parts);
    }
    return changed;
}

// Joins the line to the ground by upright pieces when its ends don't lie on it: (0, 5) to (8, 6)
// over ground at y 2 becomes (0, 2), (0, 5), (8, 6), (8, 2). Unless the ground reaches both ends,
// nothing changes and the result is false.
bool c_RuMnPrPovrsina::LeadEndsToGround(const c_RuMnPrElementArray* context) {
    const c_RuMnPrElement* const ground = GroundToClose(context);
    if (!ground || GroundBetweenEnds(context)) return false;
    const auto start = GroundAt(*ground, m_polygon.front()), end = GroundAt(*ground, m_polygon.back());
    if (!start || !end) return false;
    const auto isOff = [](const AcGePoint2d& place, const AcGePoint2d& there) {
        return place.distanceTo(there) > OnLineTolerance;
    };
    // An end that already lies on the ground isn't added a second time.
    if (isOff(m_polygon.front(), *start)) m_polygon.insert(m_polygon.begin(), *start);
    if (isOff(m_polygon.back(), *end)) m_polygon.push_back(*end);
    return true;
}

void c_RuMnPrPovrsina::NoteCourse() {
    m_drawn.clear();
    // The id goes with the place, so corners can be found again after others were removed.
    for (const auto& corner : GetActivePointArray())
        m_drawn.push_back({corner->GetId(), corner->GetPositionRef().x});
}

// The corners that are left lie as they were drawn, or mirrored.
bool c_RuMnPrPovrsina::RunsRightwards() const {
    AcGePoint2dArray places;  // as drawn, and now
    for (const auto& corner : GetActivePointArray())
        if (const auto drawn = std::ranges::find(m_drawn, corner->GetId(), &DrawnCorner::id);
            drawn != m_drawn.end())
            places.emplace_back(drawn->x, corner->GetPositionRef().x);
    double likeness = 0;
    for (std::size_t i = 1; i < places.size(); ++i) {
        const AcGeVector2d way = places[i] - places[i - 1];
        // Positive for a step that runs the way it was drawn, negative for a mirrored one, and
        // long steps weigh more. Drawn at 0, 4, 10 and now at 0, 5, 9 gives 4 * 5 + 6 * 4 = 44,
        // while 0, -4, -10 gives -52.
        likeness += way.x * way.y;
    }
    // With fewer than two known corners, or no lean either way, the present ends decide. The
    // element must have points.
    if (likeness == 0) return GetFirstPoint()->GetPositionRef().x < GetLastPoint()->GetPositionRef().x;
    // The drawn direction holds when the corners lie alike, and is reversed when they are
    // mirrored.
    return (places.front().x < places.back().x) == (likeness > 0);
}

// The line's ends have changed places since it was drawn where it has nothing on its side.
void c_RuMnPrPovrsina::TakeSideWithParts(const std::vector<GroundPart>& parts) {
    const GroundSide atEnds = SideAtEnds(parts);
    // A side that still has parts is kept, and so is one for which the ends show no other.
    if (LacksPartsOn(m_side, parts) && atEnds != GroundSide::Unknown) m_side = atEnds;
}

void c_RuMnPrPovrsina::KeepToOneSide(const std::vector<GroundPart>& parts) {
    const GroundSide side = m_side != GroundSide::Unknown ? m_side : SideAtEnds(parts);
    const auto isOnSide = [&](const GroundPart& part) { return part.side == side; };
    // Without m_onSide the whole polygon counts. That is right when no side is known or when all
    // parts lie on it already.
    if (side == GroundSide::Unknown || std::ranges::all_of(parts, isOnSide)) return;
    // Set even if no part follows; the area then has no outlines, which differs from having no
    // restriction.
    m_onSide.emplace();
    for (const GroundPart& part : parts)
        if (isOnSide(part)) m_onSide->push_back(part.outline);
}

std::vector<AcGePoint2dArray> c_RuMnPrPovrsina::GetOutlines() const {
    return IsCalculated() && m_onSide ? *m_onSide : c_RuMnPrKolicina::GetOutlines();
}

// The drawn places stay unmirrored, since RunsRightwards recognises a mirrored line by comparing
// with them.
bool c_RuMnPrPovrsina::MirrorX() {
    if (m_onSide)
        for (AcGePoint2dArray& outline : *m_onSide)
            for (AcGePoint2d& point : outline) point.x = -point.x;
    return c_RuMnPrKolicina::MirrorX();
}

bool c_RuMnPrPovrsina::CanCloseWithTerrain(const c_RuMnPrProfil& profile) {
    // Leaves the polygon with the bare points, so an area calculated before has to be calculated
    // again to be closed.
    CalculatePolygon(&profile.GetElements(), false);
    if (m_polygon.size() < 2 || !TypeNamed(&profile, DrawnTerrain)) return false;
    const c_RuMnPrElement* terrain = profile.FindElementByName(CalculatedTerrain);
    const auto ground = VerticesAlong(terrain ? terrain : profile.FindElementByName(DrawnTerrain), m_polygon);
    if (!ground) return false;
    // More than a question: success also stores the course and the side. The course comes first,
    // because RunsRightwards compares the corners with it. On failure both stay as they were.
    NoteCourse();
    m_side = SideAtEnds(PartsBesideGround(m_polygon, *ground, RunsRightwards()));
    return true;
}

bool c_RuMnPrPovrsina::CreateDbEntity(c_GraphicalInterface& drawing, const c_Transform2d& view) const {
    std::vector<AcGePoint2dArray> rings = GetOutlines();
    if (rings.empty()) return false;
    const ElementDrawing target(*this, drawing, view);
    if (!target) return false;
    for (AcGePoint2dArray& ring : rings) {
        // The ring is closed by its first corner, without which the drawn line would lack its last
        // side.
        if (!ring.front().isEqualTo(ring.back())) ring.push_back(ring.front());

        BulgePath loop;
        for (const AcGePoint2d& point : ring) loop.push_back({target.Shown(point).plan()});
        auto hatch = std::make_unique<AcDbHatch>();
        hatch->appendLoop(std::move(loop));
        target.Add(std::move(hatch));
        // Moves the ring away, so the hatch must have taken its corners before.
        target.AddLine(std::move(ring));
    }
    return true;
}

bool c_RuMnPrPovrsina::Save(RecordWriter& out) const {
    // The area's own version, side and corners go ahead of the quantity's record, and Load reads
    // them in that order.
    out.Int32(AreaVersion::KnowsItsCourse);
    out.UInt8(static_cast<std::uint8_t>(m_side));
    out.List(m_drawn, [&](const DrawnCorner& corner) {
        out.Int32(corner.id);
        out.Real(corner.x);
    });
    return c_RuMnPrKolicina::Save(out);
}

bool c_RuMnPrPovrsina::Load(RecordReader& in) {
    if (!LoadingHas(FileVersion::RecordsOfElementKinds)) return c_RuMnPrElement::Load(in);
    const std::int32_t version = in.Int32();
    if (version >= AreaVersion::KeepsToItsSide) m_side = static_cast<GroundSide>(in.UInt8());
    // A number beyond the known sides fails the reader.
    if (m_side > GroundSide::Over) in.Fail();
    if (version >= AreaVersion::KnowsItsCourse)
        in.List(m_drawn, sizeof(std::int32_t) + sizeof(double), [&] {
            return DrawnCorner{in.Int32(), in.Real()};
        });
    if (version >= AreaVersion::AsQuantity) return c_RuMnPrKolicina::Load(in);
    // Before areas were quantities, their record was the base part and the terrain setting,
    // without one for the topsoil.
    c_RuMnPrElement::Load(in);
    SetCloseWithTerrain(in.Bool());
    return in.Ok();
}

// --- Length

std::unique_ptr<c_RuMnPrElement> c_RuMnPrDolzina::Clone() const {
    return std::make_unique<c_RuMnPrDolzina>(*this);
}

int c_RuMnPrDolzina::Calculate(const c_RuMnPrElementArray* context, bool force) {
    if (IsCalculated() && !force) return 0;
    const int changed = CalculatePolygon(context, force);
    // Goes on from the line's end, back along the ground towards its start.
    if (const auto ground = GroundBetweenEnds(context))
        m_polygon.insert(m_polygon.end(), ground->rbegin(), ground->rend());
    // Goes in before the last vertex. For a line from a to b without ground this gives a, the
    // topsoil's vertices and b, so the length follows the topsoil.
    if (const AcGePoint2dArray topsoil = TopsoilBetweenEnds(); !topsoil.empty())
        m_polygon.insert(m_polygon.end() - 1, topsoil.begin(), topsoil.end());
    return changed;
}

bool c_RuMnPrDolzina::Save(RecordWriter& out) const {
    out.Int32(LengthVersion);
    return c_RuMnPrKolicina::Save(out);
}

bool c_RuMnPrDolzina::Load(RecordReader& in) {
    // Read to get past it, as the rest is read alike for any version.
    in.Int32();  // version
    return c_RuMnPrKolicina::Load(in);
}
