#include "road/sections/ChangingBodies.h"

#include "model/application/DesignResources.h"
#include "platform/geometry/Median.h"
#include "platform/os/Format.h"
#include "road/sections/DrawnBodies.h"
#include "road/sections/RoadDefinition.h"
#include "xsection/calc/SectionCalculation.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/Quantities.h"
#include "xsection/elements/SameDefinition.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/FreeCorners.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/stations/ProfileDefinition.h"

#include <algorithm>
#include <array>
#include <ranges>
#include <set>
#include <utility>

namespace {

using Body = BodiesAlongRoad::Body;
using Level = BodiesAlongRoad::Level;
using Place = BodiesAlongRoad::Place;
using Kind = BodiesAlongRoad::Kind;

bool IsOfRoad(Kind kind) {
    return kind == Kind::Formation || kind == Kind::Slope || kind == Kind::Strip;
}

enum class ChangeText { ThicknessAndUsual = 51197, HeightAndUsual = 51164 };

// In the middle of what is level there.
AcGePoint2d TopOf(AcGePoint2dArray outline) {
    const double height = std::ranges::max(outline, {}, &AcGePoint2d::y).y;
    std::erase_if(outline, [&](const AcGePoint2d& corner) { return corner.y < height - Touching; });
    const auto [left, right] = std::ranges::minmax(outline, {}, &AcGePoint2d::x);
    return {(left.x + right.x) / 2, height};
}

// Over what carries the traffic and what borders it, or under that. None beside it.
std::optional<Level> LevelOnRoad(const c_RuMnPrProfil& section, const AcGePoint2d& top) {
    constexpr double Unnoticed = 0.25;  // metres, as in gentle bends
    for (const c_RuMnPrElement* const strip : FindStrips(section))
        if (const auto height = HeightOverTop(PlacesOf(*strip), top)) return Level{*height, Unnoticed};
    return std::nullopt;
}

// Of what was placed for the trains, as a platform.
std::optional<Level> LevelAtRails(const AcGePoint2dArray& rails, const AcGePoint2dArray& outline,
                                  const AcGePoint2d& top) {
    constexpr double Unnoticed = 0.05;  // metres
    const double track = (rails.front().x + rails.back().x) / 2, height = top.y - *TopOfPath(rails, top.x);
    const auto [left, right] = std::ranges::minmax(outline, {}, &AcGePoint2d::x);
    const bool isForTrains = left.x < track + ClearOfTrack && track - ClearOfTrack < right.x && height > 0;
    return isForTrains ? std::optional(Level{height, Unnoticed}) : std::nullopt;
}

std::optional<Level> FindLevel(const c_RuMnPrProfilDef& section, const c_RuMnPrElement& body,
                               const AcGePoint2dArray& outline) {
    const c_RuMnPrProfil& profile = section.GetProfil();
    const AcGePoint2d top = TopOf(outline);
    const auto keepsItsHeight = [&](int corner) {
        return body.GetPointAt(corner)->GetPositionRef().y > top.y - Touching &&
               GoesWithGradeLine(profile, body, corner);
    };
    const c_RuRdPrProfilDef* const ofRoad = c_RuRdPrProfilDef::FromObject(&section);
    if (!ofRoad || !ofRoad->GetCalculation() ||
        std::ranges::none_of(std::views::iota(0, body.GetPointCount()), keepsItsHeight))
        return std::nullopt;
    const AcGePoint2dArray rails = ofRoad->GetCalculation()->GetRailTops();
    return rails.empty() ? LevelOnRoad(profile, top) : LevelAtRails(rails, outline, top);
}

struct Face {
    AcGePoint2d from, to;
    bool isOnGround;  // from end to end

    AcGeVector2d Way() const { return to - from; }
    // As beside a lane that has ended, where two corners lie in one place.
    bool IsShort() const {
        constexpr double LeastLength = 0.05;  // metres
        return Way().length() < LeastLength;
    }
};

Face FaceOf(const Place& place, std::size_t index) {
    const std::size_t next = (index + 1) % place.outline.size();
    return {place.outline[index], place.outline[next], place.isOnGround[index] && place.isOnGround[next]};
}

using Widths = std::array<double, 2>;

// From the ends of the opposite face to this one, or to where it leads on.
Widths WidthsBetween(const Face& face, const Face& opposite) {
    const AcGeVector2d across = face.Way().normal().right();
    return {std::abs(across.dot(opposite.from - face.from)), std::abs(across.dot(opposite.to - face.from))};
}

bool Differ(double width, double usual) {
    constexpr double LeastShare = 0.05;
    return std::abs(width - usual) > std::max(LeastChange, LeastShare * usual);
}

// As the two sides of a wall or a layer do, but not its ends.
bool LieOpposite(const Face& face, const Face& opposite) {
    const auto [first, last] = WidthsBetween(face, opposite);
    const AcGeVector2d along = face.Way().normal();
    const double from = std::max(0.0, along.dot(opposite.to - face.from)),
                 to = std::min(face.Way().length(), along.dot(opposite.from - face.from));
    return !Differ(first, last) && to - from > std::max(first, last);
}

// None beside a formation. Beyond its end that leads on as it falls, and amid the face it may break, as
// between a carriageway and its bay.
std::optional<double> GapBetween(const Face& face, const Body& neighbour, const Place& there) {
    if (face.IsShort()) return std::nullopt;
    if (neighbour.kind == Kind::ClosedLine)
        return std::max(DistanceTo(there.outline, face.from), DistanceTo(there.outline, face.to));
    if (!HeightOverTop(there.outline, face.from + face.Way() * 0.5)) return std::nullopt;
    AcGePoint2dArray places{face.from, face.to};
    for (const AcGePoint2d& corner : there.outline)
        if (const double share = (corner.x - face.from.x) / face.Way().x; 0 < share && share < 1)
            places.push_back(face.from + face.Way() * share);
    double gap = 0;
    for (const AcGePoint2d& place : places)
        gap = std::max(gap, std::abs(place.y - HeightOfLayer(there.outline, place.x).value_or(INFINITY)));
    return gap;
}

// What was measured in one section.
struct Sample {
    double stac;
    double value;
    bool isUsual, isOther;
    std::array<const c_RuMnPrElement*, 2> definitions;  // of the body and its neighbour
};

bool AreBuiltAlike(const Sample& a, const Sample& b) {
    return std::ranges::equal(a.definitions, b.definitions, [](const auto* one, const auto* other) {
        return one == other || HaveSameDefinition(*one, *other);
    });
}

using Station = std::optional<double>;

// Where it is otherwise than in the source or in most sections, though it's built alike.
std::vector<Sample> FindOdd(std::vector<Sample> samples, Station source = std::nullopt) {
    const auto isInSource = [&](const Sample& one) { return one.isUsual && one.stac == source; };
    auto usual = std::ranges::find_if(samples, isInSource);
    if (usual == samples.end()) {
        const std::ptrdiff_t alike = std::ranges::count_if(samples, &Sample::isUsual);
        if (alike < 2 || 2 * alike <= std::ssize(samples)) return {};
        usual = std::ranges::find_if(samples, &Sample::isUsual);
    }
    const Sample pattern = *usual;
    std::erase_if(samples, [&](const Sample& one) { return !one.isOther || !AreBuiltAlike(one, pattern); });
    return samples;
}

struct OtherWidth {
    double width = 0, usual = 0;

    double Change() const { return std::abs(width - usual); }
};

std::optional<double> UsualWidth(const Body& body, std::size_t one, std::size_t other) {
    std::vector<double> widths;
    for (const auto& [stac, place] : body.places)
        if (const Face face = FaceOf(place, one), opposite = FaceOf(place, other);
            LieOpposite(face, opposite))
            widths.push_back(WidthsBetween(face, opposite).front());
    return 2 * widths.size() > body.places.size() ? std::optional(MedianOf(widths)) : std::nullopt;
}

// Of each section the end that differs more. One face on the ground and one that isn't have another width in
// each.
std::vector<Sample> SampleWidths(const Body& body, std::size_t one, std::size_t other, double usual) {
    std::vector<Sample> samples;
    for (const auto& [stac, place] : body.places) {
        const Face face = FaceOf(place, one), opposite = FaceOf(place, other);
        const double width = std::ranges::max(WidthsBetween(face, opposite), {},
                                              [&](double end) { return std::abs(end - usual); });
        const bool isOther = Differ(width, usual);
        samples.push_back({stac,
                           width,
                           !isOther,
                           isOther && !face.IsShort() && face.isOnGround == opposite.isOnGround,
                           {place.definition, place.definition}});
    }
    return samples;
}

void FindOtherWidths(const Body& body, std::size_t one, std::size_t other, Station source,
                     std::map<double, OtherWidth>& found) {
    auto usual = UsualWidth(body, one, other);
    if (!usual) return;
    std::vector<Sample> odd = FindOdd(SampleWidths(body, one, other, *usual));
    // The source is as the user wants it, also where all others differ.
    if (const auto drawn = std::ranges::find(odd, source, &Sample::stac); drawn != odd.end()) {
        usual = drawn->value;
        odd = FindOdd(SampleWidths(body, one, other, *usual), source);
    }
    for (const Sample& there : odd)
        if (const OtherWidth width{there.value, *usual}; width.Change() > found[there.stac].Change())
            found[there.stac] = width;
}

// The stations at which the body doesn't touch the neighbour.
void FindParted(const Body& body, const Body& neighbour, Station source, auto gapBetween,
                std::set<double>& found) {
    std::vector<Sample> samples;
    for (const auto& [stac, place] : body.places) {
        const auto there = neighbour.places.find(stac);
        if (there == neighbour.places.end()) continue;
        if (const std::optional<double> gap = gapBetween(place, there->second))
            samples.push_back({stac,
                               *gap,
                               *gap <= Touching,
                               *gap > LeastChange,
                               {place.definition, there->second.definition}});
    }
    for (const Sample& odd : FindOdd(std::move(samples), source)) found.insert(odd.stac);
}

// Calls add(from, to) for each row of the body's stations that are among the odd ones.
void ForEachStretch(const Body& body, const auto& odd, auto add) {
    std::optional<double> from;
    double to = 0;
    for (const auto& [stac, place] : body.places) {
        if (odd.contains(stac)) {
            if (!from) from = stac;
            to = stac;
        } else if (from) {
            add(*std::exchange(from, std::nullopt), to);
        }
    }
    if (from) add(*from, to);
}

// Names where the body stands otherwise to its neighbour.
void AddStretches(const Body& body, const Body& neighbour, SectionProblem problem,
                  const std::set<double>& odd, std::vector<SectionProblemRange>& ranges) {
    ForEachStretch(body, odd, [&](double from, double to) {
        AddUnlessNamed(ranges, {problem, from, to, body.name, neighbour.name});
    });
}

void AddWidths(const Body& body, SectionProblem problem, const std::map<double, OtherWidth>& widths,
               std::vector<SectionProblemRange>& ranges) {
    ForEachStretch(body, widths, [&](double from, double to) {
        OtherWidth worst;
        for (auto at = widths.find(from); at != widths.upper_bound(to); ++at)
            if (at->second.Change() > worst.Change()) worst = at->second;
        AddUnlessNamed(ranges,
                       {problem, from, to, body.name,
                        FormatText(LoadRuviString(ChangeText::ThicknessAndUsual), worst.width, worst.usual)});
    });
}

void AddOtherThickness(const Body& body, Station source, std::vector<SectionProblemRange>& ranges) {
    std::map<double, OtherWidth> widths;
    const std::size_t corners = body.places.begin()->second.outline.size();
    for (std::size_t one = 0; one < corners; ++one)
        for (std::size_t other = one + 2; other < corners; ++other)
            FindOtherWidths(body, one, other, source, widths);
    AddWidths(body, SectionProblem::OtherThickness, widths, ranges);
}

// A copy tells of it once. What is told after each calculation is only what no ordinary cross-fall does.
void AddOtherHeight(const Body& body, Station source, std::vector<SectionProblemRange>& ranges) {
    constexpr double LeastShare = 0.05;
    std::vector<double> heights;
    for (const auto& [stac, place] : body.places)
        if (place.level) heights.push_back(place.level->height);
    if (heights.empty()) return;
    const auto drawn = source ? body.places.find(*source) : body.places.end();
    const double usual =
        drawn != body.places.end() && drawn->second.level ? drawn->second.level->height : MedianOf(heights);
    std::vector<Sample> samples;
    for (const auto& [stac, place] : body.places) {
        if (!place.level) continue;
        const auto [height, unnoticed] = *place.level;
        const double least = std::max(unnoticed, LeastShare * std::abs(usual)) * (source ? 1 : 4);
        const bool isOther = std::abs(height - usual) > least;
        samples.push_back({stac, height, !isOther, isOther, {place.definition, place.definition}});
    }
    const std::vector<Sample> odd = FindOdd(std::move(samples), source);
    if (odd.empty()) return;
    const double worst =
        std::ranges::max(odd, {}, [&](const Sample& one) { return std::abs(one.value - usual); }).value;
    AddUnlessNamed(ranges, {SectionProblem::OtherHeight, odd.front().stac, odd.back().stac, body.name,
                            FormatText(LoadRuviString(ChangeText::HeightAndUsual), worst, usual)});
}

// Most pairs are soon told to have nothing to do with each other.
bool AreNeighbours(const Body& body, const Body& neighbour) {
    std::size_t common = 0, near = 0;
    for (const auto& [stac, place] : body.places)
        if (const auto there = neighbour.places.find(stac); there != neighbour.places.end()) {
            ++common;
            near += !place.box.isDisjoint(there->second.box);
        }
    return 2 * near > common;
}

// From where to where the outline reaches at x. None beside it.
std::optional<std::pair<double, double>> FindHeightsAt(const Place& place, double x) {
    std::optional<std::pair<double, double>> heights;
    for (std::size_t i = 0; i < place.outline.size(); ++i) {
        const Face face = FaceOf(place, i);
        if ((face.from.x < x) == (face.to.x < x)) continue;
        const double height = face.from.y + face.Way().y * (x - face.from.x) / face.Way().x;
        const auto [low, high] = heights.value_or(std::pair(height, height));
        heights = {std::min(low, height), std::max(high, height)};
    }
    return heights;
}

// Whether the layer runs into the wall's side, and ends there or behind it. A pipe lies wholly in its trench.
bool RunsInto(const Place& wall, const Place& layer, double x) {
    const auto one = FindHeightsAt(wall, x), other = FindHeightsAt(layer, x);
    const bool isWithin =
        wall.box.minPoint().x <= layer.box.minPoint().x && layer.box.maxPoint().x <= wall.box.maxPoint().x;
    return one && other && !isWithin && one->first < other->first && other->second < one->second;
}

// Where the one lies over the other, in the middle of that.
std::optional<double> FindPlaceOver(const Place& one, const Place& other) {
    constexpr double LeastWidth = 0.1;  // metres
    const AcGeBoundBlock2d &a = one.box, &b = other.box;
    const double from = std::max(a.minPoint().x, b.minPoint().x),
                 to = std::min(a.maxPoint().x, b.maxPoint().x);
    return to - from > LeastWidth ? std::optional((from + to) / 2) : std::nullopt;
}

enum class Joint { None, OnEachOther, IntoWall };

// A wall stands on its footing. What only stands beside it may well go another way, and a layer of the road
// that ends in a wall in some sections may end before it in others.
Joint FindJoint(const Body& body, const Body& neighbour, double stac) {
    const auto one = body.places.find(stac), other = neighbour.places.find(stac);
    if (one == body.places.end() || other == neighbour.places.end() || neighbour.kind != Kind::ClosedLine ||
        one->second.box.isDisjoint(other->second.box))
        return Joint::None;
    const auto over = FindPlaceOver(one->second, other->second);
    if (!over) return Joint::None;
    const bool runsInto =
        RunsInto(one->second, other->second, *over) || RunsInto(other->second, one->second, *over);
    return runsInto ? Joint::IntoWall : Joint::OnEachOther;
}

void AddParted(const Body& body, const Body& neighbour, Station source,
               std::vector<SectionProblemRange>& ranges) {
    const Joint joint = source ? FindJoint(body, neighbour, *source) : Joint::None;
    const Station joined = joint == Joint::OnEachOther ? source : std::nullopt;
    std::set<double> parted;
    if (joined || AreNeighbours(body, neighbour))
        for (std::size_t i = 0; i < body.places.begin()->second.outline.size(); ++i)
            FindParted(
                body, neighbour, joined,
                [&](const Place& place, const Place& there) {
                    return GapBetween(FaceOf(place, i), neighbour, there);
                },
                parted);
    if (joint != Joint::None)
        FindParted(
            body, neighbour, source,
            [&](const Place& place, const Place& there) {
                // What ends in a wall has left it where it lies over its top, or under its foot.
                const bool isBeside = joint == Joint::IntoWall && !FindPlaceOver(place, there);
                return isBeside ? 0 : std::max(ClearanceBetween(place.outline, there.outline), 0.0);
            },
            parted);
    AddStretches(body, neighbour, SectionProblem::LeavesNeighbour, parted, ranges);
}

// Where of two that lie beside each other in the ground, as exchanges of different depths do, one has parted
// from the other, as it hangs in the embankment over the ground, or lies deeper.
void AddLeavingGround(const Body& body, const Body& neighbour, double source,
                      std::vector<SectionProblemRange>& ranges) {
    const auto one = body.places.find(source), other = neighbour.places.find(source);
    if (one == body.places.end() || other == neighbour.places.end() || !one->second.isInGround ||
        !other->second.isInGround ||
        std::abs(ClearanceBetween(one->second.outline, other->second.outline)) > Touching)
        return;
    std::set<double> parted;
    FindParted(
        body, neighbour, source,
        [](const Place& place, const Place& there) {
            return std::optional(place.isInGround == there.isInGround
                                     ? 0
                                     : std::abs(ClearanceBetween(place.outline, there.outline)));
        },
        parted);
    AddStretches(body, neighbour, SectionProblem::LeavesNeighbour, parted, ranges);
}

bool HangsOnGround(const c_RuMnPrProfil& section, const c_RuMnPrElement& element) {
    const c_RuMnPrElement* const ground = FindGroundOf(element, section);
    return ground && std::ranges::any_of(element.GetActivePointArray(),
                                         [&](const auto& corner) { return GoesWithLine(*corner, *ground); });
}

// As soft ground that is exchanged: the road may well come down to it with all that lies in that.
bool IsSoil(const Place& place) {
    const AcGeVector2d size = place.box.maxPoint() - place.box.minPoint();
    return place.hangsOnGround && size.x > size.y;
}

double OverlapOf(const Place& one, const Place& other) {
    constexpr double Unnoticed = 0.05;  // metres, as in gentle bends
    if (one.box.isDisjoint(other.box)) return 0;
    const double depth = -ClearanceBetween(one.outline, other.outline);
    return depth > Unnoticed ? depth : 0;
}

// Where a copied body overlaps another one, though in the source they lie apart or only touch: a layer may
// reach farther out there, and run through a wall. As after an edit, the neighbour is the one with the lower
// foot. What reaches into the lowest is named first: what lies in that too needs no sentence of its own.
void AddReachingInto(const std::vector<Body>& bodies, const c_RuMnPrElemTipIdArray& copied, double source,
                     std::vector<SectionProblemRange>& ranges) {
    std::vector<std::pair<const Body*, const Place*>> drawn;
    for (const Body& body : bodies)
        if (const auto place = body.places.find(source);
            body.kind == Kind::ClosedLine && place != body.places.end())
            drawn.emplace_back(&body, &place->second);
    std::ranges::sort(drawn, {}, [](const auto& one) { return one.second->box.minPoint().y; });
    for (auto lower = drawn.begin(); lower != drawn.end(); ++lower)
        for (auto upper = lower + 1; upper != drawn.end(); ++upper) {
            const auto& [neighbour, there] = *lower;
            const auto& [body, place] = *upper;
            if (!(copied.Contains(body->type) || copied.Contains(neighbour->type)) ||
                IsSoil(*place) != IsSoil(*there) ||
                ClearanceBetween(place->outline, there->outline) < -Touching)
                continue;
            std::set<double> within;
            FindParted(
                *body, *neighbour, source,
                [](const Place& one, const Place& other) { return std::optional(OverlapOf(one, other)); },
                within);
            AddStretches(*body, *neighbour, SectionProblem::ReachesIntoNeighbour, within, ranges);
        }
}

void AddLeavingSlope(const Body& body, const Body& slope, Station source,
                     std::vector<SectionProblemRange>& ranges) {
    std::set<double> off;
    FindParted(
        body, slope, source,
        [](const Place& place, const Place& there) {
            return std::optional(DistanceFromSlope(there.outline, place.outline));
        },
        off);
    AddStretches(body, slope, SectionProblem::LeavesSlope, off, ranges);
}

// Where a strip of the road, as a sidewalk, doesn't end at the body, as it does in the source: it's wider or
// higher there, and the body keeps its place over the axis.
void AddLeavingStrip(const Body& body, const Body& strip, Station source,
                     std::vector<SectionProblemRange>& ranges) {
    const auto drawn = source ? body.places.find(*source) : body.places.end();
    const auto beside = source ? strip.places.find(*source) : strip.places.end();
    if (drawn == body.places.end() || beside == strip.places.end()) return;
    for (const bool isLast : {false, true}) {
        const auto gapBetween = [isLast](const Place& place, const Place& there) {
            return std::optional(
                DistanceTo(place.outline, isLast ? there.outline.back() : there.outline.front()));
        };
        std::set<double> parted;
        if (*gapBetween(drawn->second, beside->second) <= Touching)
            FindParted(body, strip, source, gapBetween, parted);
        AddStretches(body, strip, SectionProblem::LeavesNeighbour, parted, ranges);
    }
}

// Where what was drawn from end to end of a berm, as a gutter, spans the shoulder that lies there in its
// place, or the other way round. What is flat, as gravel, is meant to cover either.
void AddOtherSpan(const Body& body, const Body& strip, double source,
                  std::vector<SectionProblemRange>& ranges) {
    constexpr double Flat = 1.0 / 3;
    const auto drawn = body.places.find(source), below = strip.places.find(source);
    if (drawn == body.places.end() || below == strip.places.end()) return;
    const auto sizeOf = [](const Place& place) {  // the box has grown
        return place.box.maxPoint() - place.box.minPoint() - AcGeVector2d(2 * Touching, 2 * Touching);
    };
    const AcGeVector2d usual = sizeOf(drawn->second);
    const AcGePoint2dArray &outline = drawn->second.outline, &ends = below->second.outline;
    if (usual.y < Flat * usual.x || DistanceTo(outline, ends.front()) > Touching ||
        DistanceTo(outline, ends.back()) > Touching)
        return;
    std::map<double, OtherWidth> widths;
    for (const auto& [stac, place] : body.places)
        if (const double width = sizeOf(place).x;
            !strip.places.contains(stac) && Differ(width, usual.x) &&
            HaveSameDefinition(*place.definition, *drawn->second.definition))
            widths[stac] = {width, usual.x};
    AddWidths(body, SectionProblem::OtherWidth, widths, ranges);
}

}  // namespace

BodiesAlongRoad::BodiesAlongRoad(const c_RuMnPrProfilDef* source, c_RuMnPrElemTipIdArray copied)
    : m_copied(std::move(copied)) {
    if (!source) return;
    Add(*source);
    if (double stac = 0; source->GetStac(stac)) m_source = stac;
}

void BodiesAlongRoad::Add(Kind kind, const c_RuMnPrElement& element, double stac, Place place) {
    const auto isSame = [&](const Body& body) {
        return body.type == element.GetElemTipId() &&
               (IsOfRoad(kind) || body.places.begin()->second.outline.size() == place.outline.size());
    };
    auto body = std::ranges::find_if(m_bodies, isSame);
    if (body == m_bodies.end())
        body = m_bodies.insert(body, {kind, element.GetElemTipId(), element.GetElemTip()->ShownName(), {}});
    for (const AcGePoint2d& corner : place.outline) place.box.extend(corner);
    place.box.grow(Touching);
    body->places.insert_or_assign(stac, std::move(place));
}

void BodiesAlongRoad::Add(const c_RuMnPrProfilDef& section) {
    double stac = 0;
    if (!section.GetStac(stac)) return;
    const c_RuMnPrProfil& profile = section.GetProfil();
    std::vector<DrawnBody> bodies = FindDrawnBodies(section);
    if (bodies.empty()) return;
    AcGePoint2dArray ground;
    if (const c_RuMnPrElement* const line = profile.FindElementByName(Type::Ground.left))
        ground = PlacesOf(*line);
    for (DrawnBody& body : bodies) {
        Place place{std::move(body.outline), {}, body.definition};
        place.level = FindLevel(section, *body.element, place.outline);
        constexpr double Topsoil = 0.5;  // metres at most
        std::vector<double> heights;
        for (const AcGePoint2d& corner : place.outline) {
            heights.push_back(HeightOverTop(ground, corner).value_or(INFINITY));
            place.isOnGround.push_back(std::abs(heights.back()) <= Touching);
        }
        place.isInGround =
            std::ranges::max(heights) <= Touching &&
            std::ranges::count_if(heights, [](double height) { return height > -Topsoil; }) > 1;
        place.hangsOnGround = !m_copied.empty() && HangsOnGround(profile, *body.element);
        Add(body.isArea ? Kind::Area : Kind::ClosedLine, *body.element, stac, std::move(place));
    }
    for (const CarriagewayTypes& types : Type::Carriageways)
        for (const TypeName& type : {types.asphaltUndersides.back(), types.baseCourse})
            if (const c_RuMnPrElement* const line = profile.FindElementByName(type.left))
                Add(Kind::Formation, *line, stac, {PlacesOf(*line), {}, nullptr});
    for (const c_RuMnPrElement* const slope : FindSlopes(profile))
        Add(Kind::Slope, *slope, stac, {PlacesOf(*slope), {}, nullptr});
    if (!m_copied.empty())
        for (const c_RuMnPrElement* const strip : FindStrips(profile))
            Add(Kind::Strip, *strip, stac, {PlacesOf(*strip), {}, nullptr});
}

std::vector<SectionProblemRange> BodiesAlongRoad::FindChanges(std::vector<SectionProblemRange> named) const {
    const auto found = std::ssize(named);
    const auto isCopied = [&](const Body& body) { return m_copied.Contains(body.type); };
    for (const Body& body : m_bodies) {
        if (IsOfRoad(body.kind) || !(m_copied.empty() || isCopied(body))) continue;
        AddOtherThickness(body, m_source, named);
        for (const Body& strip : m_bodies)
            if (m_source && strip.kind == Kind::Strip) AddOtherSpan(body, strip, *m_source, named);
    }
    for (const Body& body : m_bodies)
        for (const Body& neighbour : m_bodies) {
            if (body.kind != Kind::ClosedLine || body.type == neighbour.type ||
                !(m_copied.empty() || isCopied(body) || isCopied(neighbour)))
                continue;
            if (neighbour.kind == Kind::Slope)
                AddLeavingSlope(body, neighbour, m_source, named);
            else if (neighbour.kind == Kind::Strip)
                AddLeavingStrip(body, neighbour, m_source, named);
            else if (neighbour.kind != Kind::Area)
                AddParted(body, neighbour, isCopied(body) && isCopied(neighbour) ? m_source : std::nullopt,
                          named);
            if (m_source && neighbour.kind == Kind::ClosedLine)
                AddLeavingGround(body, neighbour, *m_source, named);
        }
    if (m_source) AddReachingInto(m_bodies, m_copied, *m_source, named);
    for (const Body& body : m_bodies)
        if (body.kind == Kind::ClosedLine && (m_copied.empty() || isCopied(body)))
            AddOtherHeight(body, m_source, named);
    named.erase(named.begin(), named.begin() + found);
    return named;
}
