/*
 * Follows how the user's bodies stand to the road, the ground and each other, and reports what has
 * changed since a section was last looked at. The core is BodiesInTime::Follow: a Comparison
 * measures the section against its known state, does all its work in the constructor and yields
 * the problems found and the new state, which replaces the old. CalculateUnknown, NoteBefore and
 * TakeAnew see to the state that later comparisons start from. FindChanges compares the sections
 * that were calculated for a newer revision. Flags in the state keep a problem from being told
 * again while it lasts.
 */
#include "road/sections/BodiesInTime.h"

#include "host/geometry/PolyLine2d.h"
#include "platform/editor/Jobs.h"
#include "road/RoadObject.h"
#include "road/sections/DrawnBodies.h"
#include "road/sections/RoadDefinition.h"
#include "road/sections/SectionMeter.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/ElementsAtSlopes.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/ProfileTemplate.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/stations/StationList.h"

#include <algorithm>
#include <set>
#include <utility>

namespace {

// One of the user's, or a strip of the road that these may stand beside or lie in.
struct Placed {
    // Belongs to the section's profile, so a Placed lives no longer than one comparison. What is
    // kept between comparisons goes by type numbers.
    const c_RuMnPrElement* element;
    AcGePoint2dArray outline;
    bool isStrip = false;
    AcGeBoundBlock2d box{};

    std::int32_t Type() const { return element->GetElemTipId().number; }
    std::string Name() const { return element->GetElemTip()->ShownName(); }
    AcGePoint2d Middle() const { return box.minPoint() + (box.maxPoint() - box.minPoint()) * 0.5; }
    bool IsCarriageway() const { return isStrip && ::IsCarriageway(element->GetElemTip()->name); }
    bool IsSlope() const { return isStrip && (::IsSlope(*element) || IsBankSlope(*element)); }
};

Placed Place(const c_RuMnPrElement* element, AcGePoint2dArray outline, bool isStrip = false) {
    Placed placed{element, std::move(outline), isStrip};
    for (const AcGePoint2d& corner : placed.outline) placed.box.extend(corner);
    // Bodies that just touch must not pass for disjoint in Clearance. Whoever takes measures from
    // the box has to allow for this growth, as IsBeside and GapAtStep do.
    placed.box.grow(LeastChange);
    return placed;
}

// From the lowest up.
std::vector<Placed> FindBodies(const c_RuMnPrProfilDef& section) {
    std::vector<Placed> bodies;
    for (DrawnBody& body : FindDrawnBodies(section))
        if (!body.isArea) bodies.push_back(Place(body.element, std::move(body.outline)));
    // CompareWithGround compares a body with those before it in this order and lets it take over
    // how they stand, so what carries must come before what is carried.
    std::ranges::sort(bodies, {}, [](const Placed& body) { return body.box.minPoint().y; });
    return bodies;
}

bool IsBeside(const Placed& body, const Placed& strip) {
    const double overlap = std::min(body.box.maxPoint().x, strip.box.maxPoint().x) -
                           std::max(body.box.minPoint().x, strip.box.minPoint().x);
    return overlap <= 2 * LeastChange;  // by which both boxes have grown
}

AcGeBoundBlock2d BoxAround(const c_RuMnPrElement* line) {
    AcGeBoundBlock2d box;
    // A missing line leaves the box empty, which callers ask for with isEmpty.
    if (line)
        for (const AcGePoint2d& corner : PlacesOf(*line)) box.extend(corner);
    return box;
}

// Between the two carriageways of a motorway, where one lies higher and the ground in the median can't slope
// down to the other. Empty elsewhere.
AcGeBoundBlock2d FindStepInMedian(const c_RuMnPrProfil& section) {
    constexpr double Least = 0.3;  // metres
    AcGeBoundBlock2d step;
    for (const TypeName& type : {Type::MedianGrass, Type::MedianPaving}) {
        const AcGeBoundBlock2d between = BoxAround(section.FindElementByName(type.left));
        if (between.isEmpty()) continue;
        const AcGeVector2d size = between.maxPoint() - between.minPoint();
        // The step must be higher than 0.3 m and higher than it is wide: 1 m of height over 0.8 m
        // of width counts, over 2 m it doesn't.
        if (size.y > std::max(Least, size.x)) step = between;
    }
    return step;
}

// How much of the step the body leaves open under its foot or over its top, or how far it stands beside that.
double GapAtStep(const AcGeBoundBlock2d& step, const Placed& body) {
    const AcGePoint2d low = body.box.minPoint(), high = body.box.maxPoint();
    // The largest of the four decides, so the step is covered just when none is above zero. For a
    // step from 10 to 11 and a body right at it from 10.2 to 11.5, 0.2 stays open under the foot.
    return std::max({low.y - step.minPoint().y, step.maxPoint().y - high.y, low.x - step.maxPoint().x,
                     step.minPoint().x - high.x}) +
           LeastChange;  // by which the box has grown
}

// From the carriageway's surface down to the underside of the lowest layer.
bool ReachesIntoAsphalt(const c_RuMnPrProfil& section, const Placed& body, const c_RuMnPrElement& surface) {
    for (const CarriagewayTypes& types : Type::Carriageways) {
        const c_RuMnPrElement* const underside =
            IsOneOf(surface, {types.surface.left})
                ? section.FindElementByName(types.asphaltUndersides.back().left)
                : nullptr;
        if (!underside || !underside->IsCalculated()) continue;
        AcGePoint2dArray asphalt = PlacesOf(surface);
        const AcGePoint2dArray below = PlacesOf(*underside);
        // The underside is added backwards so that the two lines form a ring that doesn't cross
        // itself. This relies on both running in the same direction across the road.
        asphalt.insert(asphalt.end(), below.rbegin(), below.rend());
        return ClearanceBetween(body.outline, asphalt) < -LeastChange;
    }
    return false;
}

// As the outline of what has no thickness.
AcGePoint2dArray ThereAndBack(AcGePoint2dArray path) {
    // A path a, b, c becomes a, b, c, b, a. It must have at least one point, or the count would
    // wrap round.
    for (std::size_t i = path.size() - 1; i > 0; --i) path.push_back(path[i - 1]);
    return path;
}

std::vector<Placed> PlaceStrips(const c_RuMnPrProfil& section) {
    std::vector<Placed> placed;
    for (const c_RuMnPrElement* const strip : FindStrips(section))
        if (strip->GetPointCount() > 1) placed.push_back(Place(strip, ThereAndBack(PlacesOf(*strip)), true));
    return placed;
}

// How far a line, as of a geotextile, lies off the sides of a layer that it passes from end to end. None for
// one that only crosses it, or leads on as rock does.
std::optional<double> DistanceFromSides(const Placed& layer, const AcGePoint2dArray& line) {
    constexpr double LeastWidth = 1, Overlap = 1;  // metres
    const auto [left, right] = std::ranges::minmax(line, {}, &AcGePoint2d::x);
    const double from = layer.box.minPoint().x, width = layer.box.maxPoint().x - from;
    // A layer from 0 to 10 is followed by a line from -0.5 to 10.8, as each end is within 1 m of
    // the layer's. A line that goes on to 12 isn't compared with it.
    if (width < LeastWidth || std::abs(left.x - from) > Overlap || std::abs(right.x - from - width) > Overlap)
        return std::nullopt;
    double farthest = 0;
    // The farthest of five places counts, so a line that comes off the layer in one part is
    // noticed. The outermost tenths are left out, where the ends needn't match.
    for (const double share : {0.1, 0.3, 0.5, 0.7, 0.9}) {
        const double x = from + width * share;
        farthest = std::max(farthest, DistanceTo(layer.outline, {x, *TopOfPath(line, x)}));
    }
    return farthest;
}

double Clearance(const Placed& one, const Placed& other) {
    // Saves the exact measuring for bodies far from each other. Infinity then counts as parted in
    // Relation::Follow and as no contact elsewhere.
    return one.box.isDisjoint(other.box) ? INFINITY : ClearanceBetween(one.outline, other.outline);
}

bool IsSmaller(const Placed& one, const Placed& other) {
    const auto sizeOf = [](const Placed& body) {
        return body.box.minPoint().distanceTo(body.box.maxPoint());
    };
    return sizeOf(one) < sizeOf(other);
}

bool LiesIn(const Placed& body, const AcGePoint2dArray& corners) {
    c_PolyLine2d ring(body.outline.begin(), body.outline.end());
    ring.push_back(ring.front());
    return std::ranges::all_of(corners, [&](const AcGePoint2d& corner) {
        // A corner on the outline may fall on either side by rounding, so one that close counts as
        // inside.
        return ring.IsPointInside(corner) || DistanceTo(body.outline, corner) <= Touching;
    });
}

// Of a body over a carriageway, in the middle of where they overlap. A negative number for one under that,
// and none for one beside it or in it.
std::optional<double> HeightOverRoad(const Placed& surface, const Placed& body) {
    const double from = std::max(surface.box.minPoint().x, body.box.minPoint().x),
                 to = std::min(surface.box.maxPoint().x, body.box.maxPoint().x), middle = (from + to) / 2;
    if (from >= to) return std::nullopt;
    AcGePoint2dArray closed = body.outline;
    closed.push_back(closed.front());
    const double road = *TopOfPath(surface.outline, middle), bottom = BottomOfPath(closed, middle) - road,
                 top = *TopOfPath(closed, middle) - road;
    // With the road at 5.0, a body from 5.4 to 6.0 gives 0.4, one from 4.0 to 4.5 gives -0.5, and
    // one from 4.8 to 5.2 cuts through the surface and gives none.
    return bottom > 0 ? std::optional(bottom) : top < 0 ? std::optional(top) : std::nullopt;
}

// What is in the ground lies under all of these: the ground itself and, where a river was dug into that, its
// banks and its bed.
std::vector<AcGePoint2dArray> FindOpenGround(const c_RuMnPrProfil& section) {
    std::vector<AcGePoint2dArray> lines;
    const auto add = [&](const c_RuMnPrElement* line) {
        if (line && line->IsCalculated()) lines.push_back(PlacesOf(*line));
    };
    add(FindGround(section));
    for (const c_RuMnPrElement* const slope : FindSlopes(section)) {
        if (!IsBankSlope(*slope)) continue;
        add(slope);
        // The bed is reached by way of its bank: the point below the slope's first point names the
        // type of the element. Should the section have no such element, add ignores the null.
        add(section.FindElement(FindPointBelow(*slope->GetFirstPoint()).elementType));
    }
    return lines;
}

// Of the lowest part of the body, how much isn't in the ground.
double ShareOverGround(const std::vector<AcGePoint2dArray>& ground, AcGePoint2dArray outline) {
    constexpr double HeightOfFoot = 0.3, Unnoticed = 0.05;  // metres
    constexpr int Places = 10;
    const double lowest = std::ranges::min(outline, {}, &AcGePoint2d::y).y;
    // A body may be wide above and stand on a narrow foot, so just the corners within 0.3 m of the
    // lowest one say where it stands. If a single corner remains, all places fall together and the
    // share is 0 or 1.
    std::erase_if(outline, [&](const AcGePoint2d& corner) { return corner.y > lowest + HeightOfFoot; });
    const auto [left, right] = std::ranges::minmax(outline, {}, &AcGePoint2d::x);
    int over = 0;
    for (int i = 0; i <= Places; ++i) {
        const AcGePoint2d place{left.x + (right.x - left.x) * i / Places, lowest};
        // Being above one of the lines is enough, as over a river bed that was dug under the old
        // ground. Where a line doesn't reach, it has no say. There are 11 places: with 4 of them
        // over the ground the share is 4 / 11, about 0.36.
        over += std::ranges::any_of(ground, [&](const AcGePoint2dArray& line) {
            return HeightOverTop(line, place).value_or(0) > Unnoticed;
        });
    }
    return static_cast<double>(over) / (Places + 1);
}

// Whether the road's own lines run over the body's foot: it then stands in a fill.
bool IsFootInFill(const c_RuMnPrProfilDef& section, const Placed& body) {
    const c_RuMnPrProfil& profile = section.GetProfil();
    const c_RuMnPrElemTipIdArray ofUser = TypesOfUser(section);
    const AcGePoint2d foot = std::ranges::min(body.outline, {}, &AcGePoint2d::y);
    // What the user drew, the ground and construction lines say nothing about a fill and are left
    // out. The 1 stands for a line that doesn't pass over the foot, so that it can't count as
    // lying above it.
    return std::ranges::any_of(profile.GetElements().Items(), [&](const c_RuMnPrElement& line) {
        return IsLine(line.GetKind()) && line.GetKind() != ElementKind::ConstructionLine &&
               line.IsCalculated() && !ofUser.Contains(line.GetElemTipId()) &&
               !IsGround(profile, line.GetElemTipId()) &&
               HeightOverTop(PlacesOf(line), foot).value_or(1) <= Touching;
    });
}

// As a culvert does. What lies less deep under a carriageway may be a layer of that.
bool LiesDeepAcrossRoad(const c_RuMnPrProfil& section, const Placed& body) {
    return std::ranges::any_of(Type::Carriageways, [&](const CarriagewayTypes& types) {
        const AcGeBoundBlock2d surface = BoxAround(section.FindElementByName(types.surface.left)),
                               baseCourse = BoxAround(section.FindElementByName(types.baseCourse.left));
        return !surface.isEmpty() && !baseCourse.isEmpty() && body.box.minPoint().x <= surface.minPoint().x &&
               surface.maxPoint().x <= body.box.maxPoint().x &&
               body.box.maxPoint().y < baseCourse.minPoint().y - DeepestLayer;
    });
}

// A kerb and the road's layers belong in the fill, but not a wall or a culvert that was founded in the
// ground.
SectionProblem WhyFootHangs(const c_RuMnPrProfilDef& section, const Placed& body) {
    const c_RuMnPrProfil& profile = section.GetProfil();
    // Outside a fill, or deep below the whole carriageway, the ground is what should carry the
    // body. In a fill, None means that nothing is told, as the foot may well be there.
    if (!IsFootInFill(section, body) || LiesDeepAcrossRoad(profile, body))
        return SectionProblem::HangsOverGround;
    return HoldsFill(*body.element, profile) || IsWallInFill(*body.element, profile)
               ? SectionProblem::FootInFill
               : SectionProblem::None;
}

}  // namespace

SectionProblem BodiesInTime::Relation::Follow(double now) {
    // Both are measured from the clearance of the last contact, or from the first one known. A
    // body that reached into its neighbour from the start is therefore not reported for that.
    const bool isParted = clearance <= Touching && now > LeastChange,
               isWithin = clearance >= -Touching && now < -LeastChange;
    // The reference moves on with contact alone. Taking over each new clearance would hide a body
    // that drifts away a little with every edit.
    if (std::abs(now) <= Touching) clearance = now;
    // Told once for as long as it lasts: touching, apart, still apart, touching, apart gives two
    // reports. A direct change from apart to overlapping gives no second one.
    if (std::exchange(isTold, isParted || isWithin)) return SectionProblem::None;
    return isParted   ? SectionProblem::HasLeftNeighbour
           : isWithin ? SectionProblem::ReachesIntoNeighbour
                      : SectionProblem::None;
}

// Of a section as it was just calculated with how it was known.
class BodiesInTime::Comparison {
public:
    Comparison(const c_RuMnPrProfilDef& section, const Section& known)
        : m_section(section), m_known(known), m_bodies(FindBodies(section)) {
        // Without bodies the new state stays empty, and Follow then forgets what it knew of bodies
        // here.
        if (m_bodies.empty()) return;
        // The strips and the step must be ready before CompareWithGround, since FollowFoot and
        // FollowStep read them.
        m_strips = PlaceStrips(section.GetProfil());
        m_stepInMedian = FindStepInMedian(section.GetProfil());
        CompareWithRoad();
        CompareWithGround();
        CompareWithLinings();
    }

    // Moves the list out, so it can be asked for once.
    std::vector<SectionProblemRange> TakeFound() { return std::move(m_found); }
    // How the bodies stand now, and what has been told of them.
    Section TakeNow() { return std::move(m_now); }

private:
    void Add(SectionProblem problem, const Placed& body, std::string neighbour = {}) {
        const double stac = m_section.GetPosition().GetStac();
        m_found.push_back({problem, stac, stac, body.Name(), std::move(neighbour)});
    }

    void CompareWithRoad() {
        for (const Placed& strip : m_strips)
            for (const Placed& body : m_bodies) Compare(body, strip, Clearance(body, strip));
        // For a slope the distance is worked out by its own function and handed over, so its
        // Placed needs neither outline nor box.
        for (const c_RuMnPrElement* const slope : FindSlopes(m_section.GetProfil()))
            for (const Placed& body : m_bodies)
                Compare(body, {slope, {}, true}, DistanceFromSlope(PlacesOf(*slope), body.outline));
    }

    // With each other too: what stands on another body hangs no more than that.
    void CompareWithGround() {
        const std::vector<AcGePoint2dArray> ground = FindOpenGround(m_section.GetProfil());
        std::vector<double> hanging;
        for (const Placed& body : m_bodies) {
            double share = ShareOverGround(ground, body.outline);
            for (std::size_t i = 0; i < hanging.size(); ++i) {
                const double clearance = Clearance(body, m_bodies[i]);
                Compare(body, m_bodies[i], clearance);
                // A wall with a share of 1.0 that touches a footing with 0.1 gets 0.1 too. As the
                // footing's own share was settled in the same way, support passes up through a
                // whole pile.
                if (clearance <= LeastChange) share = std::min(share, hanging[i]);
            }
            hanging.push_back(share);
            FollowFoot(body, share);
        }
    }

    // Open lines, which may lie along a layer.
    void CompareWithLinings() {
        for (const c_RuMnPrElement* const line : FindDrawnLines(m_section)) {
            const AcGePoint2dArray path = PlacesOf(*line);
            // Closed lines have an inside and aren't linings. Bodies were already compared with
            // each other.
            if (path.front().distanceTo(path.back()) <= LeastChange || IsBody(*line)) continue;
            for (const Placed& body : m_bodies)
                if (const auto distance = DistanceFromSides(body, path))
                    CompareWithLining(body, Place(line, ThereAndBack(path)), *distance);
        }
    }

    bool IsBody(const c_RuMnPrElement& line) const {
        return std::ranges::find(m_bodies, &line, &Placed::element) != m_bodies.end();
    }

    void CompareWithLining(const Placed& body, const Placed& line, double distance) {
        // Here the line comes first, whatever the numbers are, so that a pair says which of the
        // two is the lining.
        const Pair types(line.Type(), body.Type());
        const auto before = m_known.linings.find(types);
        // A pair is followed from the time when the line lies along the layer. One that starts
        // farther off is left alone.
        if (before == m_known.linings.end()) {
            if (distance <= LeastChange + Touching) m_now.linings.emplace(types, distance);
        } else if (std::abs(distance - before->second) <= LeastChange) {
            // The old distance is kept, not the new one, so that small shifts add up until they
            // are noticed.
            m_now.linings.insert(*before);
        } else {
            // The pair isn't taken into the new state, so this is told once. It is followed again
            // when the line is back along the layer.
            Add(Clearance(body, line) < -LeastChange ? SectionProblem::ReachesIntoNeighbour
                                                     : SectionProblem::HasLeftNeighbour,
                line, body.Name());
        }
    }

    Relation FindRelation(const Placed& body, const Placed& neighbour, const Pair& types,
                          double clearance) const {
        const auto before = m_known.pairs.find(types);
        if (before != m_known.pairs.end()) return before->second;
        // Each body that was looked at has an entry in `feet`, so a missing one means a body that
        // is new here, and its present clearance becomes the reference. If both were known and the
        // pair still isn't, they had been apart, which infinity stands for.
        const bool isNew = !m_known.feet.contains(body.Type()) ||
                           (!neighbour.isStrip && !m_known.feet.contains(neighbour.Type()));
        return {isNew ? clearance : INFINITY};
    }

    // By a carriageway that was beside the body.
    bool IsReached(const Placed& body, const Placed& strip, const Pair& types) {
        if (!strip.IsCarriageway()) return false;
        const bool isBeside = IsBeside(body, strip);
        // A body is noted here while it stands beside the carriageway. Once the road has moved
        // over it the note is gone, so the asphalt reaching it is told once.
        if (isBeside) m_now.beside.insert(types);
        return !isBeside && m_known.beside.contains(types) &&
               ReachesIntoAsphalt(m_section.GetProfil(), body, *strip.element);
    }

    void Compare(const Placed& body, const Placed& neighbour, double clearance) {
        // Sorted, so that two bodies find the same entry whichever of them lies lower this time.
        const Pair types(std::min(body.Type(), neighbour.Type()), std::max(body.Type(), neighbour.Type()));
        Relation relation = FindRelation(body, neighbour, types, clearance);
        // A strip that the body didn't touch when first seen isn't followed as a neighbour. Such a
        // pair isn't stored either, so it comes back here the next time.
        if (neighbour.isStrip && relation.clearance > Touching) {  // the road may well come closer
            if (IsReached(body, neighbour, types))
                Add(SectionProblem::ReachesIntoNeighbour, body, neighbour.Name());
            return;
        }
        // Between the carriageway, on which it still lies, and the shoulder there may be a sidewalk now.
        if (neighbour.isStrip && !neighbour.IsCarriageway() && clearance > 0 &&
            m_onCarriageway.contains(body.Type())) {
            // The relation is kept as it was, without a report. If the body later leaves the
            // carriageway too, it is still compared with its old contact.
            m_now.pairs.emplace(types, relation);
            return;
        }
        if (const SectionProblem problem = relation.Follow(clearance); problem != SectionProblem::None)
            Add(neighbour.IsSlope() ? SectionProblem::LeavesSlope : problem, body, neighbour.Name());
        // Where the outlines don't overlap, Relation::Follow has already dealt with the pair.
        if (!neighbour.isStrip && clearance < 0) FollowWithin(relation, body, neighbour);
        // The set fills while the strips pass by, so it has an effect on the strips and slopes
        // that are compared after this carriageway.
        if (neighbour.IsCarriageway() && !relation.isTold) m_onCarriageway.insert(body.Type());
        // A pair that is merely apart needs no entry, for FindRelation reads a missing pair of
        // known bodies in just that way.
        if (relation.clearance < INFINITY || relation.isTold) m_now.pairs.emplace(types, relation);
    }

    void FollowWithin(Relation& relation, const Placed& body, const Placed& neighbour) {
        const auto& [inner, outer] = std::minmax(body, neighbour, IsSmaller);
        // All corners must be inside to count as within, but for coming out the middle must have
        // left. An inner body 2 m wide that was flush with the edge may move out by 0.8 m without
        // a report, while 1.5 m gives one. In between the flag stays as it is.
        if (LiesIn(outer, inner.outline))
            relation.isWithin = true;
        else if (!LiesIn(outer, {inner.Middle()}) && std::exchange(relation.isWithin, false))
            Add(SectionProblem::HasComeOut, inner, outer.Name());
    }

    void FollowFoot(const Placed& body, double shareOverGround) {
        constexpr double Most = 2.0 / 3;
        const auto before = m_known.feet.find(body.Type());
        Foot& foot = m_now.feet[body.Type()];
        // Decided at first sight and then carried along: with less than a third of the foot over
        // the ground the body counts as standing in it. With 11 places that is up to 3, and
        // hanging takes at least 8. The wide gap keeps small changes from being reported.
        foot = before == m_known.feet.end() ? Foot{shareOverGround < 1 - Most} : before->second;
        for (const Placed& strip : m_strips) {
            const auto height = strip.IsCarriageway() ? HeightOverRoad(strip, body) : std::nullopt;
            // While the body cuts through the surface there is no height and the flag stays, so a
            // body that rises through the road in several edits is still reported when it comes
            // out on top.
            if (height && std::exchange(foot.wasUnderRoad, *height < 0) && *height > LeastChange)
                Add(SectionProblem::SoilOverCarriageway, body);
        }
        // Stands before the early return below, or the median would not be followed for a body
        // whose foot is in order.
        FollowStep(body, foot);
        const bool hangs = foot.wasInGround && shareOverGround > Most;
        // The flag is renewed even when nothing is told. A body that stands again can be reported
        // anew later.
        if (std::exchange(foot.isTold, hangs) || !hangs) return;
        if (const SectionProblem problem = WhyFootHangs(m_section, body); problem != SectionProblem::None)
            Add(problem, body);
    }

    void FollowStep(const Placed& body, Foot& foot) {
        constexpr double Unnoticed = 0.05;  // metres
        if (m_stepInMedian.isEmpty()) return;
        const double gap = GapAtStep(m_stepInMedian, body);
        // Closing the step sets the flag, and an opening of more than 5 cm clears it with one
        // report. Anything between changes nothing, so rounding can't make it flicker.
        if (gap <= Touching)
            foot.heldMedian = true;
        else if (gap > Unnoticed && std::exchange(foot.heldMedian, false))
            Add(SectionProblem::HoldsNoMedian, body);
    }

    const c_RuMnPrProfilDef& m_section;
    // Refers to the caller's state, which must stay untouched until the comparison is done.
    const Section& m_known;
    const std::vector<Placed> m_bodies;
    std::vector<Placed> m_strips;
    AcGeBoundBlock2d m_stepInMedian;
    std::set<std::int32_t> m_onCarriageway;  // as it was drawn
    Section m_now;
    std::vector<SectionProblemRange> m_found;
};

std::vector<SectionProblemRange> BodiesInTime::Follow(const c_RuMnPrProfilDef& section, Section& known) {
    Comparison comparison(section, known);
    std::vector<SectionProblemRange> found = comparison.TakeFound();
    // The lines keep a state of their own, which they update here. The comparison knows nothing of
    // it, nor of the revision, so both are carried over into the new state before that replaces
    // the old.
    std::ranges::move(known.lines.Follow(section), std::back_inserter(found));
    Section now = comparison.TakeNow();
    now.revision = known.revision;
    now.lines = std::move(known.lines);
    known = std::move(now);
    return found;
}

std::vector<c_RuMnPrProfilDef*> BodiesInTime::TakeUnknown(const c_RuRdRoadObject& road) {
    std::vector<c_RuMnPrProfilDef*> unknown;
    for (c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        const auto known = m_sections.find(section.GetId());
        const bool isKnown = known != m_sections.end() && !known->second.isAwaited;
        if (isKnown || !HoldsLinesOfUser(section)) continue;
        // Creates the entry or clears the wait, so that a section is handed out once. One without
        // lines of the user gets no entry and is looked at again the next time.
        m_sections[section.GetId()].isAwaited = false;
        unknown.push_back(&section);
    }
    return unknown;
}

void BodiesInTime::Calculate(c_RuRdRoadObject& road, c_RuMnPrProfilDef& section, std::uint64_t revision) {
    Section& known = m_sections[section.GetId()];
    c_RuRdPrProfilDef* const ofRoad = c_RuRdPrProfilDef::FromObject(&section);
    // Has to be asked before EnsurePrecni, after which the section may have a calculation whether
    // it had one or not.
    const bool isOpened = known.revision == 0 && ofRoad && !ofRoad->GetCalculation();
    if (!road.EnsurePrecni(section, SectionDetail::Whole)) return;
    // A section that was in use before isn't compared here and its revision stays as it was, which
    // leaves it to FindChanges.
    if (!isOpened) return ForgetDefinitions(section);
    // The first edit has them all calculated anew. Until then they would only take memory, and as much time
    // again.
    known.revision = revision;
    Follow(section, known);
    ofRoad->ForgetResult();
}

void BodiesInTime::CalculateUnknown(c_RuRdRoadObject& road) {
    const std::vector<c_RuMnPrProfilDef*> unknown = TakeUnknown(road);
    if (unknown.empty()) return;
    // They are saved, and a workspace that was merely opened is as it was.
    c_RuMnPrProfilTmpl lines;
    road.GetPrProfil().GetFirstTmpl().SwapContents(lines);
    RunJob([&] {
        road.EnsureRazsiritveOsi();
        const std::uint64_t revision = GetRevisionOnGround(road);
        JobMeter meter = MeterOfSections(unknown.size());
        for (c_RuMnPrProfilDef* const section : unknown) {
            meter.next();
            Calculate(road, *section, revision);
        }
    });
    // The road gets its own template back, and whatever the calculations put in its place goes
    // with `lines`.
    road.GetPrProfil().GetFirstTmpl().SwapContents(lines);
}

std::vector<SectionProblemRange> BodiesInTime::FindChanges(const c_RuRdRoadObject& road) {
    const std::uint64_t revision = GetRevisionOnGround(road);
    std::vector<SectionProblemRange> ranges;
    double before = -INFINITY;
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        const auto* const ofRoad = c_RuRdPrProfilDef::FromObject(&section);
        if (!ofRoad || !section.GetPosition().IsValid()) continue;
        // Nothing can be new for a section already compared at this revision. One that isn't
        // calculated as a whole is put off: its revision stays old, so a later call takes it up.
        const auto last = m_sections.find(section.GetId());
        if ((last != m_sections.end() && last->second.revision == revision) ||
            ofRoad->GetDetail() < SectionDetail::Whole)
            continue;
        Section& known = m_sections[section.GetId()];
        // Set before Follow, which carries it over into the new state.
        known.revision = revision;
        // AddSection also gets the station of the section compared before this one, or minus
        // infinity for the first. Sections that were skipped don't move it on.
        AddSection(ranges, Follow(section, known), std::exchange(before, section.GetPosition().GetStac()));
    }
    return ranges;
}

void BodiesInTime::NoteBefore(const c_RuMnPrProfilDef& section) {
    // What Follow returns is dropped, as this just takes down the state to compare with. A section
    // that already has an entry keeps it, or changes not yet told would be lost.
    if (const auto [known, isNew] = m_sections.try_emplace(section.GetId()); isNew)
        Follow(section, known->second);
}

void BodiesInTime::TakeAnew(const c_RuMnPrProfilDef& section, const c_RuMnPrElemTipId& type) {
    const auto known = m_sections.find(section.GetId());
    if (known == m_sections.end()) return;
    // Makes TakeUnknown hand the section out again although it has an entry.
    known->second.isAwaited = true;
    // Without its foot the type counts as new in FindRelation. The pairs below must go as well,
    // since an old clearance would otherwise still be found and compared. Bodies of other types
    // keep their state.
    known->second.feet.erase(type.number);
    known->second.lines.Forget(type);
    const auto isOfType = [&](const Pair& pair) {
        return pair.first == type.number || pair.second == type.number;
    };
    std::erase_if(known->second.pairs, [&](const auto& pair) { return isOfType(pair.first); });
    std::erase_if(known->second.beside, isOfType);
    std::erase_if(known->second.linings, [&](const auto& lining) { return isOfType(lining.first); });
}

void PrintChangedBodies(c_RuRdRoadObject& road) {
    // This also marks the sections as compared, so a second call without an edit between prints
    // nothing.
    std::vector<SectionProblemRange> changes = road.GetBodiesInTime().FindChanges(road);
    if (changes.empty()) return;
    std::vector<SectionProblemRange> named = FindSectionProblems(road);
    // Counted before the changes are added. What stands ahead of this place are the lasting
    // problems of the road, which serve to keep a change from being named twice and aren't printed
    // here.
    const auto others = std::ssize(named);
    for (SectionProblemRange& change : changes) AddUnlessNamed(named, std::move(change));
    for (const SectionProblemRange& change : std::span(named).subspan(others))
        PrintSectionProblem(road, change);
}
