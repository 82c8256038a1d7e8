/*
 * Measures the areas of a section as bands between contours, each contour being the lowest of a
 * group of the section's lines. Formation is the pivot: fill and foundation lie between it and the
 * stripped ground under it, cut between the stripped ground and a bottom derived from it. The
 * constructor finds the slopes and copies the trenches, which the later methods share. Ditches,
 * trenches and base course layers take their limits from the same lines as their neighbours, so
 * that earth isn't counted twice where they meet. Paths from PathOf last only until its next call,
 * so they are used up or copied at once.
 */
#include "xsection/calc/results/Earthworks.h"

#include "host/geometry/Arc2d.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"

#include <algorithm>

namespace {

// Wider than any section.
constexpr double FarOut = 1e4;

// What borders a carriageway, or lies between two, and has nothing of its own under it.
constexpr TypeName Surroundings[] = {Type::Shoulder,
                                     Type::ShoulderCover,
                                     Type::Berm,
                                     Type::BermCover,
                                     Type::SubgradeSlope,
                                     Type::SubgradeSlopeCover,
                                     Type::Ditch,
                                     Type::Gutter,
                                     Type::Kerb,
                                     Type::KerbBed,
                                     Type::SidewalkSlab,
                                     Type::SidewalkBase,
                                     Type::EdgingBed,
                                     Type::MedianShoulder,
                                     Type::MedianGrass,
                                     Type::MedianGutter,
                                     Type::MedianKerb,
                                     Type::MedianKerbBed,
                                     Type::MedianPavingUnderside};

// From the top of one wall to that of the other.
std::array<AcGePoint2d, 2> LidOf(SectionPath trench) {
    // The path must not be empty. A trench through (3, 1), (3.2, 0), (3.8, 0) and (4, 1) has a lid
    // from (3, 1) to (4, 1).
    return {trench.front(), trench.back()};
}

// The part of a contour over a trench.
Contour Over(SectionPath trench, const Contour& contour) {
    // A trench may be drawn in either direction, while Between wants the left offset first.
    const auto [left, right] = std::minmax(trench.front().x, trench.back().x);
    return contour.Between(left, right);
}

// The part of a contour from one offset outwards, to another. A section set aside from its axis may have both
// feet on one side of that.
Contour Outwards(const Contour& contour, Side side, double from, double to) {
    // On the left, outwards means towards smaller offsets, so the limits change places: from -5 to
    // -10000 becomes Between(-10000, -5).
    return side == Side::Left ? contour.Between(to, from) : contour.Between(from, to);
}

Contour Outwards(const Contour& contour, Side side, double from) {
    return Outwards(contour, side, from, OutwardSign(side) * FarOut);
}

void Append(std::vector<Band>& bands, std::vector<Band> more) {
    std::ranges::move(more, std::back_inserter(bands));
}

const AcGePoint2d& StartOf(const c_RuMnPrElement& line) {
    return line.GetFirstPoint()->GetPositionRef();
}

const AcGePoint2d& EndOf(const c_RuMnPrElement& line) {
    return line.GetLastPoint()->GetPositionRef();
}

// Null also for a line that is there but not calculated, or has fewer than two points. StartOf and
// EndOf rely on this, for they use the end points without a check.
const c_RuMnPrElement* FindLine(const c_RuMnPrProfil& profile, std::string_view type) {
    const c_RuMnPrElement* const element = profile.FindElementByName(type);
    return element && element->IsCalculated() && element->GetPointCount() >= 2 ? element : nullptr;
}

// So many that a swale's area is right to a few square centimetres.
AcGePoint2dArray ChordsOfArc(SectionPath points) {
    constexpr int Chords = 16;
    c_Arc2d arc;
    // Anything but three points that make an arc is given back as it is, so a missing swale stays
    // an empty path.
    if (points.size() != 3 || !arc.SetBy3Points(points[0], points[1], points[2]))
        return {points.begin(), points.end()};
    AcGePoint2dArray corners{points.front()};
    for (int i = 1; i < Chords; ++i)
        if (c_Point2d corner; arc.GetPointAtLength(arc.GetLength() * i / Chords, corner))
            corners.push_back(corner);
    // The ends are the given points, not computed ones, so that the chords meet the neighbouring
    // lines exactly. Between them lie up to 15 corners, at 1/16 to 15/16 of the arc's length.
    corners.push_back(points.back());
    return corners;
}

// A line that runs from left to right, with its first and last piece drawn on and on.
AcGePoint2dArray Prolonged(SectionPath line) {
    constexpr double SamePlace = 1e-4;
    // Points that don't lie further right than the last one kept are dropped. That takes out
    // upright faces, which would otherwise set the direction of the prolongation, and makes sure
    // that no piece has zero length when its direction is taken. With fewer than two points left
    // there is no direction, and nothing is prolonged.
    AcGePoint2dArray points;
    for (const AcGePoint2d& point : line)
        if (points.empty() || point.x > points.back().x + SamePlace) points.push_back(point);
    if (points.size() < 2) return points;
    const auto beyond = [](const AcGePoint2d& from, const AcGePoint2d& end) {
        return end + (end - from).normal() * FarOut;
    };
    points.push_back(beyond(points[points.size() - 2], points.back()));
    points.insert(points.begin(), beyond(points[1], points[0]));
    return points;
}

}  // namespace

SideSlopes::SideSlopes(const c_RuMnPrProfil& profile, Side side)
    : fill(FindLine(profile, Type::FillSlope[side])), cut(FindLine(profile, Type::CutSlope[side])) {}

Earthworks::Earthworks(const c_RuMnPrProfil& profile, std::span<const PavementLines> pavements)
    : m_profile(profile),
      m_types(profile.GetElemTipMap()),
      m_pavements(pavements),
      m_slopes{{profile, Side::Left}, {profile, Side::Right}} {
    // The paths are copied because the next PathOf call ends their use. PathOf needs m_profile and
    // m_types, which are set by the time this body runs.
    for (const std::string_view type : {Type::Trench.left, Type::Trench.right, Type::MedianTrench.left})
        if (const SectionPath path = PathOf(type); !path.empty())
            m_trenches.push_back({path.begin(), path.end()});
}

SectionPath Earthworks::PathOf(std::string_view type) const {
    // The name is turned into an id through the map, and the element is found by that id. Without
    // a map, each line counts as missing.
    const c_RuMnPrElemTip* const found = m_types ? m_types->FindByName(type) : nullptr;
    const c_RuMnPrElement* const element = found ? m_profile.FindElement(found->id) : nullptr;
    return element ? element->GetPath(PathBuffer()) : SectionPath();
}

Contour Earthworks::ContourOf(std::string_view type) const {
    Contour contour;
    contour.LowerTo(PathOf(type));
    return contour;
}

// Where several of the lines cover an offset the lowest counts, so the order of the types makes no
// difference.
Contour Earthworks::ContourOf(std::initializer_list<TypeName> types, Side side) const {
    Contour contour;
    for (const TypeName& type : types) contour.LowerTo(PathOf(type[side]));
    return contour;
}

Contour Earthworks::ContourOf(TypeName PavementLines::*line) const {
    Contour contour;
    // The lines of a carriageway are looked up under their left name alone, also for a carriageway
    // on the right.
    for (const PavementLines& pavement : m_pavements) contour.LowerTo(PathOf((pavement.*line).left));
    return contour;
}

// A layer belongs to the trench if either of its ends lies on the trench's walls or bottom.
// Without an upper layer the base course is simply tested twice.
bool Earthworks::EndsBaseCourse(const AcGePoint2dArray& trench) const {
    const auto endsThere = [&](const TypeName& type) {
        const SectionPath layer = PathOf(type.left);
        return !layer.empty() && (IsOnPath(trench, layer.front()) || IsOnPath(trench, layer.back()));
    };
    return std::ranges::any_of(m_pavements, [&](const PavementLines& pavement) {
        return endsThere(pavement.baseCourse) ||
               endsThere(pavement.upperBaseCourse.value_or(pavement.baseCourse));
    });
}

Contour Earthworks::UndersideOverBaseCourse() const {
    // Each line can only pull the underside down or widen it. With asphalt at -0.10 and a kerb bed
    // at -0.35 under the same offset, the result there is -0.35.
    Contour underside = ContourOf(&PavementLines::asphaltUnderside);
    for (const Side side : BothSides) {
        for (const TypeName& type : Surroundings) underside.LowerTo(PathOf(type[side]));
        underside.LowerTo(ChordsOfArc(PathOf(Type::SwaleUnderside[side])));
        // The cover of a slope that misses the ground may have found a place all the same.
        if (m_slopes[side].fill)
            for (const TypeName& type : {Type::FillSlope, Type::FillSlopeCover})
                underside.LowerTo(PathOf(type[side]));
        if (m_slopes[side].cut)
            for (const TypeName& type : {Type::CutSlope, Type::CutSlopeCover})
                underside.LowerTo(PathOf(type[side]));
    }
    return underside;
}

Contour Earthworks::Formation() const {
    Contour formation = UndersideOverBaseCourse();
    formation.LowerTo(ContourOf(&PavementLines::baseCourse));
    // The upper layer may run on to a drain that the lower one doesn't reach.
    formation.LowerTo(UndersideOfUpperBaseCourse());
    // The lid carries the formation straight across a drain at which the base course stops.
    // Without it there would be a gap over the drain, or the formation would follow some higher
    // line there.
    for (const AcGePoint2dArray& trench : m_trenches)
        if (EndsBaseCourse(trench)) formation.LowerTo(LidOf(trench));
    return formation;
}

std::optional<std::array<AcGePoint2d, 2>> Earthworks::LevelOverDitch(Side side) const {
    const c_RuMnPrElement* const ditch = FindLine(m_profile, Type::Ditch[side]);
    if (!ditch || !m_slopes[side].cut) return std::nullopt;
    // The level is drawn outwards from the ditch's first point but listed from left to right, as
    // RaiseTo needs it. An inner edge at (-6, 1.2) on the left gives (-10000, 1.2) to (-6, 1.2).
    const AcGePoint2d& edge = StartOf(*ditch);
    const AcGePoint2d far(OutwardSign(side) * FarOut, edge.y);
    return side == Side::Left ? std::array{far, edge} : std::array{edge, far};
}

// Where a cut slope comes up through the topsoil it is over the stripped ground, and yet no fill.
double Earthworks::EndOfFoundation(Side side) const {
    // One of the two slopes must be there, as fill is used without a check when cut is null.
    // Callers test IsClosed first.
    const SideSlopes& slopes = m_slopes[side];
    return slopes.cut ? StartOf(*slopes.cut).x : EndOf(*slopes.fill).x;
}

// Beyond its cover and the base course a toe is all topsoil.
double Earthworks::EndOfFill(Side side) const {
    const c_RuMnPrElement* const cover = FindLine(m_profile, Type::FillSlopeCover[side]);
    if (!cover || m_slopes[side].cut) return EndOfFoundation(side);
    const auto outermost = [side](double a, double b) {
        return side == Side::Left ? std::min(a, b) : std::max(a, b);
    };
    // The base course may reach further out than the cover. On the right, a cover that ends at 7.2
    // and a base course that ends at 7.5 give 7.5. Base courses run from left to right, so the
    // left side takes the front point and the right side the back.
    double end = EndOf(*cover).x;
    for (const PavementLines& pavement : m_pavements)
        if (const SectionPath path = PathOf(pavement.baseCourse.left); !path.empty())
            end = outermost(end, side == Side::Left ? path.front().x : path.back().x);
    return end;
}

std::vector<Band> Earthworks::Fill() const {
    if (!IsClosed()) return {};
    const Contour formation = Formation();
    std::vector<Band> fill = formation.Between(EndOfFill(Side::Left), EndOfFill(Side::Right))
                                 .BandsOver(ContourOf(Type::StrippedGround.left));
    // Under its grass the median is filled with earth.
    Append(fill, ContourOf(Type::MedianGrass.left).BandsOver(formation));
    return fill;
}

std::vector<Band> Earthworks::Foundation() const {
    if (!IsClosed()) return {};
    return Formation()
        .Between(EndOfFoundation(Side::Left), EndOfFoundation(Side::Right))
        .BandsOver(ContourOf(Type::StrippedGround.left));
}

// Everything between the stripped ground and the formation, less what Ditch and Trench count for
// themselves.
std::vector<Band> Earthworks::Cut() const {
    if (!IsClosed()) return {};
    const Contour stripped = ContourOf(Type::StrippedGround.left);
    Contour formation = Formation();
    // This stops the cut at the level of the ditch's inner edge; what lies deeper is left to
    // Ditch. The level runs very far out, but RaiseTo adds no width, and a cut slope that has
    // risen above the level stays as it is.
    for (const Side side : BothSides)
        if (const auto level = LevelOverDitch(side)) formation.RaiseTo(*level);
    // No quantity of its own has the median's trench.
    formation.LowerTo(PathOf(Type::MedianTrench.left));
    // The formation may lie deeper than the lid of another, and go on under its leaning walls.
    Contour bottom = formation;
    std::vector<Band> underWalls;
    for (const Side side : BothSides) {
        const SectionPath path = PathOf(Type::Trench[side]);
        if (path.empty()) continue;
        // With a lid at 1, a wall at 0.9 and the formation at 0.7 under one offset, the cut ends
        // at 1, Trench counts from 1 to 0.9, and underWalls adds the rest from 0.9 to 0.7. The
        // walls are measured against formation, not bottom, since bottom has just been raised to
        // the lid.
        bottom.RaiseTo(LidOf(path));
        Contour walls = Over(path, stripped);
        walls.LowerTo(path);
        Append(underWalls, walls.BandsOver(formation));
    }
    std::vector<Band> cut = stripped.BandsOver(bottom);
    Append(cut, std::move(underWalls));
    return cut;
}

std::vector<Band> Earthworks::Trench(Side side) const {
    Contour top, bottom = ContourOf(Type::Trench[side]);
    // There is no test for open sides here: a drain is measured between its lid and its own path
    // even if the section has no earthworks. StrippedTopsoil is then empty and lowers nothing.
    if (const SectionPath path = PathOf(Type::Trench[side]); !path.empty()) top.LowerTo(LidOf(path));
    // One without a pipe, that has its own grade line, is dug before an embankment is built over it.
    if (PathOf(Type::Pipe[side]).empty())
        for (const Band& topsoil : StrippedTopsoil()) top.LowerTo(topsoil.bottom);
    // Topsoil also gives the top heights beside the trench, but the bottom has none there, so no
    // bands arise outside the walls.
    return top.BandsOver(bottom);
}

std::vector<Band> Earthworks::Ditch(Side side) const {
    const auto level = LevelOverDitch(side);
    if (!IsClosed() || !level) return {};
    // The ditch is measured from the level or from the stripped ground, whichever is lower, so
    // that ground which falls away on the outer side isn't counted as dug. The ditch's own line is
    // part of the formation and forms the bottom.
    Contour top = ContourOf(Type::StrippedGround.left).Between(level->front().x, level->back().x);
    top.LowerTo(*level);
    return top.BandsOver(Formation());
}

std::vector<Band> Earthworks::Slopes(Side side) const {
    std::vector<Band> slopes;
    const auto add = [&](SectionPath path) {
        // These bands are lines, not areas: the top stays empty and the slope is in the bottom. A
        // single point is no slope and is left out.
        if (path.size() >= 2) slopes.push_back({{}, {path.begin(), path.end()}});
    };
    // The cut slope is copied into its band before the fill slope is fetched, as both come through
    // PathOf.
    add(PathOf(Type::CutSlope[side]));

    const SectionPath fill = PathOf(Type::FillSlope[side]);
    const auto vertexAt = [&](const AcGePoint2d& place) {
        constexpr double SamePlace = 1e-6;
        return std::ranges::find_if(
            fill, [&](const AcGePoint2d& vertex) { return AreWithin(vertex, place, SamePlace); });
    };
    // A ditch that hangs in the slope parts it, with the berm before it.
    const c_RuMnPrElement* const berm = FindLine(m_profile, Type::Berm[side]);
    const c_RuMnPrElement* const ditch = FindLine(m_profile, Type::Ditch[side]);
    const auto foot = berm ? vertexAt(StartOf(*berm)) : fill.end(),
               goesOn = ditch ? vertexAt(EndOf(*ditch)) : fill.end();
    // Both places must be vertices of the fill slope, the berm's start before the ditch's end. If
    // these are vertices 2 and 4 of 0 to 5, the pieces are 0 to 2 and 4 to 5, and what lies
    // between is left out. A missing berm or ditch gives fill.end(), and the slope stays whole.
    if (foot < goesOn && goesOn != fill.end()) {
        add({fill.begin(), foot + 1});
        add({goesOn, fill.end()});
    } else {
        add(fill);
    }
    return slopes;
}

std::vector<Band> Earthworks::StrippedTopsoil() const {
    if (!IsClosed()) return {};
    const Contour stripped = ContourOf(Type::StrippedGround.left);
    // Out to a toe, or to where a cut slope leaves the stripped ground.
    const auto end = [&](Side side) {
        const std::vector<Band> overSlope =
            m_slopes[side].cut ? stripped.BandsOver(ContourOf(Type::CutSlope[side])) : std::vector<Band>();
        // If the stripped ground nowhere lies over the cut slope, stripping ends where the
        // foundation does. Otherwise the outermost band is the first on the left and the last on
        // the right, because bands come from left to right.
        if (overSlope.empty()) return EndOfFoundation(side);
        return side == Side::Left ? overSlope.front().top.front().x : overSlope.back().top.back().x;
    };
    return ContourOf(Type::Ground.left).Between(end(Side::Left), end(Side::Right)).BandsOver(stripped);
}

std::vector<Band> Earthworks::FillCover(Side side) const {
    using namespace Type;
    if (!IsClosed()) return {};
    Contour surface = ContourOf({Shoulder, SubgradeSlope, FillSlope}, side);
    Contour underside = ContourOf({ShoulderCover, SubgradeSlopeCover, FillSlopeCover}, side);
    // With a cut slope the berm's topsoil is left to CutCover. Without one the cover has to be
    // closed at the toe: the surface goes on along the ground, and the underside along the
    // stripped ground from the end of the fill to the toe.
    if (!m_slopes[side].cut) {
        surface.LowerTo(PathOf(Berm[side]));
        underside.LowerTo(PathOf(BermCover[side]));
        const double toe = EndOf(*m_slopes[side].fill).x;
        surface.LowerTo(Outwards(ContourOf(Ground.left), side, toe));
        underside.LowerTo(Outwards(ContourOf(StrippedGround.left), side, EndOfFill(side), toe));
    }
    return surface.BandsOver(underside);
}

std::vector<Band> Earthworks::CutCover(Side side) const {
    using namespace Type;
    if (!IsClosed() || !m_slopes[side].cut) return {};
    Contour surface = ContourOf({Berm, CutSlope}, side);
    // Beyond the top of the slope the ground is the surface, so that a cover which runs on past
    // that point still has something over it.
    surface.LowerTo(Outwards(ContourOf(Ground.left), side, EndOf(*m_slopes[side].cut).x));
    return surface.BandsOver(ContourOf({BermCover, CutSlopeCover}, side));
}

// The line between two layers may end at a drain that the lower one passes under. It goes on as it fell.
Contour Earthworks::UndersideOfUpperBaseCourse() const {
    Contour undersides;
    for (const PavementLines& pavement : m_pavements) {
        Contour underside = ContourOf(pavement.baseCourse.left);
        if (pavement.upperBaseCourse) {
            const SectionPath between = PathOf(pavement.upperBaseCourse->left);
            // The prolonged line can't leave the lower layer, because RaiseTo adds no width, nor
            // sink under its bottom, because it only lifts.
            underside.RaiseTo(Prolonged(between));
            // This brings back the line's own course where Prolonged left points out, and its
            // width where the upper layer reaches further than the lower one.
            underside.LowerTo(between);
        }
        undersides.LowerTo(underside);
    }
    return undersides;
}

Contour Earthworks::TopOfBaseCourse() const {
    Contour top = UndersideOverBaseCourse();
    if (const SectionPath grass = PathOf(Type::MedianGrass.left); !grass.empty()) {
        // The offsets are copied first, because Formation calls PathOf again and the grass path is
        // then no longer good. Lowering the top to the formation leaves no base course under the
        // grass, where Fill counts earth.
        const double left = grass.front().x, right = grass.back().x;
        top.LowerTo(Formation().Between(left, right));
    }
    return top;
}

Contour Earthworks::TopUnderTrenches(Contour top) const {
    for (const AcGePoint2dArray& trench : m_trenches)
        if (EndsBaseCourse(trench)) top.LowerTo(trench);
    return top;
}

std::vector<Band> Earthworks::UpperBaseCourse() const {
    const Contour top = TopOfBaseCourse();
    // TopUnderTrenches works on a copy, so top keeps its height over the drains for the loop
    // below, which adds the part between it and the lids.
    std::vector<Band> layer = TopUnderTrenches(top).BandsOver(UndersideOfUpperBaseCourse());
    // It goes on over the drains, up to what borders the road.
    for (const AcGePoint2dArray& trench : m_trenches) {
        Contour lid;
        lid.LowerTo(LidOf(trench));
        if (EndsBaseCourse(trench)) Append(layer, Over(trench, top).BandsOver(lid));
    }
    return layer;
}

std::vector<Band> Earthworks::LowerBaseCourse() const {
    Contour top = TopUnderTrenches(TopOfBaseCourse());
    // Where the base course has one layer this line is the base course itself, so no band is left
    // and the whole thickness counts as upper layer.
    top.LowerTo(UndersideOfUpperBaseCourse());
    return top.BandsOver(ContourOf(&PavementLines::baseCourse));
}
