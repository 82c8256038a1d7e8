#include "xsedit/points/BoxCorners.h"

#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandingElements.h"
#include "xsedit/points/BodySizes.h"
#include "xsedit/points/TiedPoints.h"
#include "xsedit/sections/SectionChanges.h"

#include <algorithm>
#include <limits>
#include <map>
#include <ranges>

namespace {

bool IsWholeDecimetres(double length) {
    constexpr double Decimetre = 0.1;
    return std::abs(std::remainder(length, Decimetre)) <= SamePlace;
}

// Null for a corner that doesn't meet one line, or stand on it, because it was put there.
const c_RuMnPrElemPointIntersect* AsPutOnLine(const c_RuMnPrElemPoint* corner) {
    const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(corner);
    return met && met->elementTypes.size() == 1 && met->search == HitSearch::FirstListed ? met : nullptr;
}

// None where a corner has no place in this section.
std::optional<AcGePoint2dArray> OutlineOf(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    AcGePoint2dArray outline;
    for (const auto& corner : element.GetActivePointArray()) {
        if (!corner->IsCalculated()) corner->Calculate(&profile, &element, &profile.GetElements());
        if (!corner->IsCalculated()) return std::nullopt;
        outline.push_back(corner->GetPositionRef());
    }
    return outline;
}

// On which the corner is built or, where it stands on a line by itself, the one before.
int FindBaseIndex(const c_RuMnPrElement& element, int index, const c_RuMnPrPointReference& base) {
    return base.elementType == element.GetElemTipId()
               ? element.FindPointIndex(element.FindPointById(base.pointId))
               : index - 1;
}

bool IsCornerOfBox(const AcGeVector2d& there, const AcGeVector2d& on) {
    const auto [shorter, longer] = std::minmax({there.length(), on.length()});
    return shorter > SamePlace && IsWholeDecimetres(shorter) && IsWholeDecimetres(longer) &&
           std::abs(there.dot(on)) <= SamePlace * longer;
}

// The corners of an outline, and which of them lie on a line.
class Touching {
public:
    Touching(std::span<const AcGePoint2d> outline, const c_RuMnPrElement& line) : m_corners(outline) {
        if (AreWithin(outline.front(), outline.back(), SamePlace))
            m_corners = outline.first(outline.size() - 1);
        AcGePoint2dArray buffer;
        const SectionPath path = line.GetPath(buffer);
        for (const AcGePoint2d& corner : m_corners) m_areOn.push_back(IsOnPath(path, corner));
    }

    bool IsByChance() const {
        const auto count = std::ranges::count(m_areOn, true);
        return count > 0 && (count == 1 || IsMereBox()) && AnyIndex([&](std::size_t i) {
                   return m_areOn[i] && !m_areOn[Before(i)] && !m_areOn[After(i)] && IsOfBox(i);
               });
    }

private:
    bool IsMereBox() const {
        return m_corners.size() == 4 && !AnyIndex([&](std::size_t i) { return !IsOfBox(i); });
    }
    bool IsOfBox(std::size_t i) const {
        return IsCornerOfBox(m_corners[i] - m_corners[Before(i)], m_corners[After(i)] - m_corners[i]);
    }
    bool AnyIndex(const auto& holds) const {
        return std::ranges::any_of(std::views::iota(std::size_t{0}, m_corners.size()), holds);
    }
    std::size_t Before(std::size_t i) const { return (i + m_corners.size() - 1) % m_corners.size(); }
    std::size_t After(std::size_t i) const { return (i + 1) % m_corners.size(); }

    std::span<const AcGePoint2d> m_corners;
    std::vector<bool> m_areOn;
};

// None for the ground, on which a body is meant to end.
const c_RuMnPrElement* FindTouched(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& line) {
    const c_RuMnPrElement* const touched = profile.FindElement(line);
    return touched == profile.FindElementByName("ZEMIN") ? nullptr : touched;
}

// Whether a side of the body that ends at the corner does.
bool RunsAlong(const AcGePoint2dArray& outline, int corner, const c_RuMnPrElement* line) {
    constexpr double Steepest = 0.15;
    if (!line || !EnclosesBody(outline)) return false;
    const auto runsAlong = [&](int other) {
        return other >= 0 && other < std::ssize(outline) &&
               RunsAlong(*line, outline[other] - outline[corner], outline[corner], Steepest);
    };
    return runsAlong(corner - 1) || runsAlong(corner + 1);
}

// Whether all corners are steps that go back to a free one, but for that which touches a line.
bool HangsOnNothingElse(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile, int touching) {
    for (int i = 0; i < element.GetPointCount(); ++i) {
        const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(element.GetPointAt(i));
        const bool isOwn = step && step->basePoint.elementType == element.GetElemTipId();
        if (i != touching && !isOwn && !(i == 0 && step && IsFreeCorner(profile, *step))) return false;
    }
    return true;
}

// With that corner, on which those before it are built from then on. False where the line has no top there.
bool StandOnLine(c_RuMnPrElement& element, const c_RuMnPrProfil& profile, const AcGePoint2dArray& outline,
                 int index) {
    auto foot = MakeCornerOnLine(profile, outline[index], &element);
    if (!foot) return false;
    element.ReplacePoint(element.GetPointReferenceAt(index), std::move(foot));
    for (int i = index - 1; i >= 0; --i) {
        const BasePoint next{element.GetPointReferenceAt(i + 1), outline[i + 1]};
        element.ReplacePoint(element.GetPointReferenceAt(i), next.StepTo(outline[i]));
    }
    return true;
}

// By what a corner is held: only by where it was drawn, by a point of the section, or by a line or a length.
enum class Hold { Place, Point, Other };

Hold FindHold(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile, int index,
              const std::vector<int>& thresholds) {
    const auto isOnPoint = [&](int corner) {
        return IsPutOnPointOfOther(element, corner) || std::ranges::count(thresholds, corner) > 0;
    };
    if (isOnPoint(index)) return Hold::Point;
    const int carrier = FindCarrier(element, index);
    const bool isFree = AsPutFreely(element.GetPointAt(index)) &&
                        (isOnPoint(carrier) || IsFreeCorner(profile, *element.GetPointAt(carrier)));
    return isFree ? Hold::Place : Hold::Other;
}

// What rises less than this lies level. A corner as high as another belongs to it even from farther away.
constexpr double LevelSlope = 0.2;

bool IsLevel(const AcGePoint2d& a, const AcGePoint2d& b) {
    return std::abs(a.y - b.y) <= LevelSlope * std::abs(a.x - b.x) + SamePlace;
}

double FindDistance(const AcGePoint2d& a, const AcGePoint2d& b) {
    return std::abs(a.y - b.y) + LevelSlope * std::abs(a.x - b.x);
}

int FindNearest(const AcGePoint2dArray& outline, const std::vector<int>& tied, int corner) {
    return std::ranges::min(tied, {}, [&](int i) { return FindDistance(outline[i], outline[corner]); });
}

// A body's free corners that follow each other and belong to one level, and all those on points at that
// level.
struct OppositeSides {
    std::vector<int> free, tied;
    // Whether the outermost free ones go with the nearest. Beside a corner on a line they may go with others.
    bool isFirstHeld = true;
    bool isLastHeld = true;

    // With which of the tied corners each free one goes. They change where the body runs along the section,
    // so that its other sides stay as they are.
    std::vector<int> Match(const AcGePoint2dArray& outline) const {
        constexpr double ForEachChange = 2;  // a side half as far along stays with one corner
        struct Way {
            double torn = std::numeric_limits<double>::max();
            std::size_t from = 0;
        };
        const int first = FindNearest(outline, tied, free.front()),
                  last = FindNearest(outline, tied, free.back());
        std::vector ways(free.size(), std::vector<Way>(tied.size()));
        for (std::size_t i = 0; i < tied.size(); ++i)
            if (!isFirstHeld || tied[i] == first)
                ways[0][i].torn = FindDistance(outline[tied[i]], outline[free.front()]);
        for (std::size_t i = 1; i < free.size(); ++i)
            for (std::size_t to = 0; to < tied.size(); ++to)
                for (std::size_t from = 0; from < tied.size(); ++from) {
                    const AcGeVector2d side = outline[free[i]] - outline[free[i - 1]],
                                       along = outline[tied[to]] - outline[tied[from]];
                    const double torn =
                        ways[i - 1][from].torn + (side - along).length() * (from == to ? 1 : ForEachChange);
                    if (torn < ways[i][to].torn - SamePlace) ways[i][to] = {torn, from};
                }
        std::size_t carrier =
            isLastHeld ? std::ranges::find(tied, last) - tied.begin()
                       : std::ranges::min_element(ways.back(), {}, &Way::torn) - ways.back().begin();
        std::vector<int> matched(free.size());
        for (std::size_t i = free.size(); i-- > 0; carrier = ways[i][carrier].from)
            matched[i] = tied[carrier];
        return matched;
    }
};

// Where a body that hangs on the road comes down on the ground nearly as flat as that lies, as paving does at
// the threshold of a yard. Its side there would meet the ground far away where the road lies otherwise.
std::vector<int> FindThresholds(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile,
                                const AcGePoint2dArray& outline) {
    const c_RuMnPrElement* const ground = FindGround(profile);
    const int count =
        static_cast<int>(outline.size()) - AreWithin(outline.front(), outline.back(), SamePlace);
    const auto isOnGround = [&](int i) { return ground->IsPointOn(outline[i]); };
    const auto hangsOnRoad = [&](int i) { return IsPutOnPointOfOther(element, i) && !isOnGround(i); };
    const auto isThreshold = [&](int i) {
        const c_RuMnPrElemPoint* const corner = element.GetPointAt(i);
        const int sides[] = {(i + 1) % count, (i + count - 1) % count};
        return AsPutOnLine(corner) && GoesWithLine(*corner, *ground) && isOnGround(i) &&
               std::ranges::none_of(sides, isOnGround) && std::ranges::any_of(sides, [&](int other) {
                   return RunsAlong(*ground, outline[other] - outline[i], outline[i], LevelSlope);
               });
    };
    const auto corners = std::views::iota(0, count);
    std::vector<int> found;
    if (ground && std::ranges::any_of(corners, hangsOnRoad))
        std::ranges::copy_if(corners, std::back_inserter(found), isThreshold);
    return found;
}

// A threshold stays where it is, but that of a gutter goes with the road.
void StayAtThresholds(c_RuMnPrElement& element, const c_RuMnPrProfil& profile,
                      const AcGePoint2dArray& outline, const std::vector<int>& thresholds) {
    for (const int threshold : thresholds) {
        std::optional<BasePoint> base;
        for (int i = 0; i < element.GetPointCount() && !base; ++i)
            if (IsPutOnPointOfOther(element, i) &&
                std::abs(outline[i].x - outline[threshold].x) <= WidestGutter)
                base = BasePoint{element.GetPointReferenceAt(i), outline[i]};
        element.ReplacePoint(element.GetPointReferenceAt(threshold),
                             MakeFreeCorner(profile, outline[threshold], base));
    }
}

std::vector<OppositeSides> FindOppositeSides(const std::vector<Hold>& holds,
                                             const AcGePoint2dArray& outline) {
    std::vector<int> tied;  // the last first: beside it the body's other side begins
    const int count = static_cast<int>(holds.size());
    for (int i = count - 1; i >= 0; --i)
        if (holds[i] == Hold::Point) tied.push_back(i);
    if (tied.size() < 2) return {};

    std::vector<OppositeSides> found;
    Hold before = Hold::Point;
    AcGePoint2d level;  // of the free corner before
    for (int step = 1; step <= count; ++step) {
        const int i = (tied.front() + step) % count;
        if (holds[i] == Hold::Place) {
            const AcGePoint2d& nearest = outline[FindNearest(outline, tied, i)];
            if (before != Hold::Place || !IsLevel(level, nearest)) {
                level = nearest;
                found.push_back({.free = {}, .tied = {}, .isFirstHeld = before != Hold::Other});
                std::ranges::copy_if(tied, std::back_inserter(found.back().tied),
                                     [&](int corner) { return IsLevel(level, outline[corner]); });
            }
            found.back().free.push_back(i);
        } else if (before == Hold::Place) {
            found.back().isLastHeld = holds[i] == Hold::Point;
        }
        before = holds[i];
    }
    return found;
}

constexpr double BesideGround = 0.02;  // metres by which a corner on the ground may lie over or under it

double DepthIn(const c_RuMnPrElement& ground, const AcGePoint2d& place) {
    return -HeightOverPath(ground.GetPath(PathBuffer()), place).value_or(0);
}

bool IsBegunOnGround(const c_RuMnPrElement& element) {
    const auto* const first = dynamic_cast<const c_RuMnPrElemPointIntersect*>(element.GetFirstPoint());
    return first && first->reach == HitReach::Upright;
}

// A corner of what else the user has drawn, on which the corner was put, or over or under which on an upright
// side, as at the back of gabions. None for any other.
std::optional<BasePoint> FindBodyBeside(const c_RuMnPrElemPoint& corner, const c_RuMnPrProfil& profile) {
    const auto* const met = AsPutOnLine(&corner);
    const c_RuMnPrElement* const body =
        profile.FindElement(met ? met->elementTypes.front() : FindPointBelow(corner).elementType);
    if (!body || !IsOfUser(profile, body->GetElemTipId())) return std::nullopt;
    for (const auto& beside : body->GetActivePointArray())
        if (beside->IsCalculated() &&
            std::abs(beside->GetPositionRef().x - corner.GetPositionRef().x) <= SamePlace)
            return BasePoint{{body->GetElemTipId(), beside->GetId()}, beside->GetPositionRef()};
    return std::nullopt;
}

// The corners over the ground, or in it, of a body that was begun there, or has a side along it, and lies all
// on that side. None where one of its corners hangs on anything else, as on the road.
AcGePoint2dArray FindSideOffGround(const c_RuMnPrElement& element, const AcGePoint2dArray& outline,
                                   const c_RuMnPrElement& ground, const c_RuMnPrProfil& profile) {
    if (!EnclosesBody(outline)) return {};
    const bool isBegunThere = IsBegunOnGround(element),
               isClosed = AreWithin(outline.front(), outline.back(), SamePlace);
    int onGround = 0;
    AcGePoint2dArray side;
    for (int i = 0; i < element.GetPointCount() - isClosed; ++i) {
        const int carrier = FindCarrier(element, i);
        const bool isFree = !isBegunThere && carrier == 0 && IsFreeCorner(profile, *element.GetFirstPoint());
        if (!isFree && !GoesWithLine(*element.GetPointAt(carrier), ground)) return {};
        const double depth = DepthIn(ground, outline[i]);
        if (std::abs(depth) <= BesideGround) {
            onGround += GoesWithLine(*element.GetPointAt(i), ground);
            continue;
        }
        if (!side.empty() && depth * DepthIn(ground, side.front()) < 0) return {};
        side.push_back(outline[i]);
    }
    return isBegunThere || onGround > 1 ? side : AcGePoint2dArray();
}

// Over the ground, what is thicker is built, as a dyke or a platform, and no layer.
bool IsThickOnGround(const AcGePoint2dArray& top, const c_RuMnPrElement& ground) {
    constexpr double Thickest = 0.5;  // metres
    return std::ranges::any_of(
        top, [&](const AcGePoint2d& corner) { return DepthIn(ground, corner) < -Thickest - SamePlace; });
}

// What is steeper is a step from one depth to another.
bool IsStep(const AcGeVector2d& side) {
    return std::abs(side.y) > std::abs(side.x);
}

// Whether the bottom, or the top of what lies on the ground, runs along with that, but for steps.
bool IsAsDeepEverywhere(const AcGePoint2dArray& bottom, const c_RuMnPrElement& ground) {
    constexpr double Unevenness = 0.05;  // metres
    for (std::size_t i = 1; i < bottom.size(); ++i) {
        const AcGeVector2d side = bottom[i] - bottom[i - 1];
        const double deeper = DepthIn(ground, bottom[i]) - DepthIn(ground, bottom[i - 1]);
        if (!IsStep(side) && std::abs(deeper) > std::abs(side.y) / 2 + Unevenness) return false;
    }
    return true;
}

// But for steps.
bool IsLevel(const AcGePoint2dArray& bottom) {
    constexpr double Unevenness = 0.1;  // metres
    double height = 0, low = 0, high = 0;
    for (std::size_t i = 1; i < bottom.size(); ++i) {
        const AcGeVector2d side = bottom[i] - bottom[i - 1];
        if (!IsStep(side)) height += side.y;
        low = std::min(low, height);
        high = std::max(high, height);
    }
    return high - low <= Unevenness;
}

// How far it leads at each depth between its steps: to the right or, negative, to the left.
std::vector<double> FindStretches(const AcGePoint2dArray& bottom) {
    std::vector<double> stretches{0};
    for (std::size_t i = 1; i < bottom.size(); ++i) {
        const AcGeVector2d side = bottom[i] - bottom[i - 1];
        if (IsStep(side))
            stretches.push_back(0);
        else
            stretches.back() += side.x;
    }
    return stretches;
}

// As over a wall's foot or in a channel, which are no layers: the ground isn't their top all along.
bool TurnsBack(const AcGePoint2dArray& bottom) {
    const auto [left, right] = std::ranges::minmax(FindStretches(bottom));
    return left < -SamePlace && right > SamePlace;
}

double WidthOf(const AcGePoint2dArray& bottom) {
    const auto [left, right] = std::ranges::minmax(bottom, {}, &AcGePoint2d::x);
    return right.x - left.x;
}

// Unlike a deep trench or a foundation, and a slab with beams or a basin with a sump.
bool IsFlat(const AcGePoint2dArray& bottom, const c_RuMnPrElement& ground) {
    const auto isNarrow = [](double stretch) {
        return std::abs(stretch) > SamePlace && std::abs(stretch) < LeastInGround - SamePlace;
    };
    if (std::ranges::any_of(FindStretches(bottom), isNarrow)) return false;
    const auto depths = bottom | std::views::transform([&](const AcGePoint2d& corner) {
                            return std::abs(DepthIn(ground, corner));
                        });
    return WidthOf(bottom) > std::max(LeastInGround, WidthForThickness * std::ranges::max(depths));
}

// Whether one of its corners goes with the ground over or under it.
bool KeepsDepth(const c_RuMnPrElement& element) {
    return std::ranges::any_of(element.GetActivePointArray(), [](const auto& corner) {
        const auto* const byGround = dynamic_cast<const c_RuMnPrElemPointIntersect*>(corner.get());
        return byGround && std::abs(byGround->over) > BesideGround;
    });
}

// Where it is now, but by the ground.
void PutByGround(c_RuMnPrElement& element, int index, const AcGePoint2d& place,
                 const c_RuMnPrElement& ground) {
    const c_RuMnPrElemPointVector* const step = AsPutFreely(element.GetPointAt(index));
    if (!step) return;
    const BasePoint base{step->basePoint, place - step->direction.vector};
    if (auto corner = MakeCornerByGround(ground, place, base))
        element.ReplacePoint(element.GetPointReferenceAt(index), std::move(corner));
}

void PutAllByGround(c_RuMnPrElement& element, const AcGePoint2dArray& outline,
                    const c_RuMnPrElement& ground) {
    for (int i = 0; i < element.GetPointCount(); ++i) PutByGround(element, i, outline[i], ground);
}

// What the user has drawn with a wide side along the ground, as that is or stripped.
class SideOnGround {
public:
    SideOnGround(c_RuMnPrElement& element, const AcGePoint2dArray& outline, const c_RuMnPrElement& ground,
                 const c_RuMnPrProfil& profile, const BasePoint& axis)
        : m_element(element),
          m_outline(outline),
          m_ground(ground),
          m_profile(profile),
          m_axis(axis),
          m_isStripped(IsStrippedGround(profile, ground.GetElemTipId())),
          m_count(static_cast<int>(outline.size()) - AreWithin(outline.front(), outline.back(), SamePlace)) {
        AcGePoint2dArray ends;
        for (int i = 0; i < m_count; ++i) {
            const bool isFoot = IsOnGround(i) && (IsOnGround(Before(i)) || IsOnGround(After(i)));
            (isFoot ? m_feet : m_others).push_back(i);
            if (isFoot) ends.push_back(outline[i]);
        }
        m_toes = FindToes();
        m_isWide = !ends.empty() && WidthOf(ends) >= LeastAlongGround - SamePlace;
        m_isHeldByRoad = std::ranges::any_of(m_feet, [&](int i) {
            return !IsPutOnToe(i) &&
                   (GoesAsideWithRoad(i) || (IsPutOnPointOfOther(m_element, i) && !FindBeside(i)));
        });
    }

    // Whether it hangs on nothing else, and lies in the ground, or on it as a blanket. A layer up to the toe
    // of the embankment over it is held alike in both, and a blanket also from toe to toe.
    bool IsInGround() const {
        if (!IsFree()) return false;
        if (!HangsOnToes()) return CountInAir() == 0;
        return IsLayer() && IsFlat(PlacesOfOthers(), m_ground) &&
               (!ReachesFromToeToToe() || (AreOthersInAir() && !IsThickOnGround(PlacesOfOthers(), m_ground)));
    }
    bool IsBlanket() const {
        return IsFree() && !HangsOnToes() && AreOthersInAir() && IsLayer() &&
               !IsThickOnGround(PlacesOfOthers(), m_ground);
    }
    // Whether it comes down from the road, on which all its other corners are put.
    bool IsFill() const {
        return m_isWide && !m_isHeldByRoad && !HangsOnToes() && AreOthersInAir() &&
               std::ranges::none_of(m_others, [&](int i) {
                   const c_RuMnPrElemPoint& corner = *m_element.GetPointAt(i);
                   return AsPutFreely(&corner) || std::ranges::any_of(m_feet, [&](int foot) {
                              return corner.IsBasedOn(m_element.GetPointReferenceAt(foot));
                          });
               });
    }

    // With what was put on the body beside, over or under its corners there. What ends at a toe has both
    // ends.
    void StayOnGround() {
        for (const int i : m_others) {
            if (IsAmid(i))
                Put(i, MakeCornerByGround(m_ground, m_outline[i], m_axis));
            else if (HangsOnToes() || FindBeside(i))
                Put(i, StepFrom(FindNearestFoot(i), i));
        }
        PutUpright();
    }
    // And the others keep their place beside the lowest of them, where an exchange with a level bottom is
    // thinnest, and have the sides that were drawn.
    void GoWithGround() {
        StayOnGround();
        const int lowest = std::ranges::min(m_feet, {}, [&](int i) { return m_outline[i].y; });
        for (const int i : m_others) Put(i, StepFrom(IsFoot(Before(i)) ? lowest : Before(i), i));
    }
    // What ends right under the foot of an embankment goes aside with that, as do its corners beside that
    // end, each as high as before. In a cut an exchange lies where it did; a blanket isn't there, since it
    // would lie over the road. One with more corners, as with a key under each toe, stays as wide: its keys
    // would get another width.
    void GoAsideWithToes() {
        constexpr int OfPlainLayer = 2;
        if (std::ssize(m_others) > OfPlainLayer) return;
        const auto goesWithGround = [&](int i) {
            return GoesWithLine(*m_element.GetPointAt(FindCarrier(m_element, i)), m_ground);
        };
        std::vector<int> ends;
        std::ranges::copy_if(m_toes, std::back_inserter(ends),
                             [&](int i) { return goesWithGround(i) && !StandsBesideWall(i); });
        if (ends.empty() || !std::ranges::all_of(m_others, goesWithGround)) return;
        for (const int i : ends) {
            const c_RuMnPrElement& slope = *FindSlopeAt(i);
            c_RuMnPrElemPointIf_AlternativeArray places;
            const BasePoint toe{slope.GetLastPointReference(), slope.GetLastPoint()->GetPositionRef()};
            places.emplace_back(MakeCornerByGround(m_ground, m_outline[i], toe));
            if (m_others.empty() || !AreOthersInAir())
                places.emplace_back(MakeCornerByGround(m_ground, m_outline[i], m_axis));
            Put(i, std::make_unique<c_RuMnPrElemPointIf>(std::move(places)));
        }
        for (const int i : m_others) GoAsideWith(i, IsFoot(Before(i)) ? Before(i) : After(i));
    }
    // The sides of a fill lead on until they meet the ground.
    void ReachDown() {
        PutUpright();
        for (const int i : m_feet)
            if (const int from = IsFoot(Before(i)) ? After(i) : Before(i);
                !IsFoot(from) && FirstMeetsAt(m_ground, m_outline[from], m_outline[i])) {
                const AcGeVector2d way = m_outline[i] - m_outline[from];
                Put(i, std::make_unique<c_RuMnPrElemPointIntersect>(m_element.GetPointReferenceAt(from),
                                                                    way.x, way.y, m_ground.GetElemTipId()));
            }
    }

private:
    int Before(int corner) const { return (corner + m_count - 1) % m_count; }
    int After(int corner) const { return (corner + 1) % m_count; }
    // As what was begun from the shoulder.
    bool GoesAsideWithRoad(int corner) const {
        const c_RuMnPrElemPoint* const point = m_element.GetPointAt(corner);
        const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(point);
        const c_RuMnPrElemPointVector* const step = AsPutFreely(point);
        if (!met && !step) return false;
        const c_RuMnPrPointReference& base = met ? met->basePoint : step->basePoint;
        return !IsAxisPoint(m_profile, base) && base.elementType != m_element.GetElemTipId() &&
               !FindBeside(corner);
    }
    // That of an embankment on which the corner was put or, on the stripped ground, right under whose foot it
    // lies, to the centimetre. Null for any other corner.
    const c_RuMnPrElement* FindSlopeAt(int corner) const {
        constexpr double UnderToe = 0.01;  // metres
        const c_RuMnPrElemTipId below = FindPointBelow(*m_element.GetPointAt(corner)).elementType;
        const auto isThere = [&](const c_RuMnPrElement& slope) {
            const double toe = slope.GetLastPoint()->GetPositionRef().x;
            return m_isStripped ? std::abs(toe - m_outline[corner].x) <= UnderToe
                                : slope.GetElemTipId() == below;
        };
        for (const c_RuMnPrElement& line : m_profile.GetElements().Items())
            if (IsSlope(line) && !IsCutSlope(line) && line.IsCalculated() && isThere(line)) return &line;
        return nullptr;
    }
    // The ends at the foot of an embankment's slope, and under that, not beside it.
    std::vector<int> FindToes() const {
        std::vector<int> toes;
        for (const int i : m_feet) {
            const c_RuMnPrElement* const slope = FindSlopeAt(i);
            if (!slope) continue;
            const double inwards =
                slope->GetFirstPoint()->GetPositionRef().x - slope->GetLastPoint()->GetPositionRef().x;
            if (std::ranges::all_of(
                    m_feet, [&](int foot) { return (m_outline[foot].x - m_outline[i].x) * inwards >= 0; }))
                toes.push_back(i);
        }
        return toes;
    }
    bool HangsOnToes() const { return !m_isStripped && !m_toes.empty(); }
    bool IsPutOnToe(int corner) const { return HangsOnToes() && std::ranges::count(m_toes, corner) > 0; }
    bool ReachesFromToeToToe() const { return HangsOnToes() && m_toes.size() == 2; }
    // Whether the corner lies between both toes, and over no other foot.
    bool IsAmid(int corner) const {
        return ReachesFromToeToToe() && !IsPutOnToe(Before(corner)) && !IsPutOnToe(After(corner)) &&
               std::abs(m_outline[FindNearestFoot(corner)].x - m_outline[corner].x) > SamePlace;
    }
    std::optional<BasePoint> FindBeside(int corner) const {
        return FindBodyBeside(*m_element.GetPointAt(corner), m_profile);
    }
    // To the centimetre, beside one that is so exactly.
    bool IsOnGround(int corner) const {
        const auto isOn = [&](int i) { return m_ground.IsPointOn(m_outline[i]); };
        return isOn(corner) || ((isOn(Before(corner)) || isOn(After(corner))) &&
                                std::abs(DepthIn(m_ground, m_outline[corner])) <= BesideGround);
    }
    bool IsFoot(int corner) const { return std::ranges::count(m_feet, corner) > 0; }
    int FindNearestFoot(int corner) const {
        return std::ranges::min(m_feet, {},
                                [&](int foot) { return std::abs(m_outline[foot].x - m_outline[corner].x); });
    }

    AcGePoint2dArray PlacesOfOthers() const {
        AcGePoint2dArray places;
        for (const int i : m_others) places.push_back(m_outline[i]);
        return places;
    }
    std::ptrdiff_t CountInAir() const {
        return std::ranges::count_if(m_others, [&](int i) { return DepthIn(m_ground, m_outline[i]) < 0; });
    }
    bool AreOthersInAir() const { return CountInAir() == std::ssize(m_others); }
    // From toe to toe it's one with a ridge too.
    bool IsLayer() const {
        const AcGePoint2dArray side = PlacesOfOthers();
        if (TurnsBack(side)) return false;
        if (!ReachesFromToeToToe() || side.empty()) return IsAsDeepEverywhere(side, m_ground);
        const auto [left, right] = std::ranges::minmax(side, {}, &AcGePoint2d::x);
        return IsAsDeepEverywhere({left, right}, m_ground);
    }
    // Whether nothing holds its other corners than where they were drawn, or for a layer a side of the body
    // or a slope up to which it lies.
    bool IsFree() const {
        const auto endsAtSlope = [&](const c_RuMnPrElemPoint& corner) {
            return std::ranges::any_of(m_toes,
                                       [&](int toe) { return GoesWithLine(corner, *FindSlopeAt(toe)); });
        };
        const auto isFree = [&](int i) {
            const c_RuMnPrElemPoint& corner = *m_element.GetPointAt(i);
            return IsFoot(i) || IsFreeCorner(m_profile, corner) ||
                   (AsPutOnLine(&corner) && (FindBeside(i) || endsAtSlope(corner)) && IsLayer());
        };
        const bool mayLieThere = m_isWide || (m_isStripped && m_toes.size() == 2);
        return mayLieThere && !m_isHeldByRoad &&
               std::ranges::all_of(m_others, [&](int i) { return isFree(FindCarrier(m_element, i)); });
    }

    BasePoint CornerAsBase(int corner) const {
        return {m_element.GetPointReferenceAt(corner), m_outline[corner]};
    }
    std::unique_ptr<c_RuMnPrElemPoint> StepFrom(int foot, int corner) const {
        return CornerAsBase(foot).StepTo(m_outline[corner]);
    }
    // As an exchange up to the back of gabions.
    bool StandsBesideWall(int corner) const {
        const DirectedPoint* const built = DirectedPoint::Cast(m_element.GetPointAt(corner));
        const c_RuMnPrElement* const beside =
            built ? m_profile.FindElement(built->basePoint.elementType) : nullptr;
        return beside && IsWall(m_profile, *beside);
    }
    void GoAsideWith(int corner, int foot) {
        const BasePoint base = CornerAsBase(foot);
        const c_RuMnPrElemPoint& point = *m_element.GetPointAt(corner);
        if (point.IsBasedOn(base.reference)) return;
        if (GoesWithLine(point, m_ground))
            return Put(corner, MakeCornerByGround(m_ground, m_outline[corner], base));
        auto aside = std::make_unique<c_RuMnPrElemPointSeparateXY>();
        aside->SetXFromPoint(base.StepTo(m_outline[corner]));
        aside->SetYFromPoint(point.Clone());
        Put(corner, std::move(aside));
    }
    // The corners on the ground keep their distance from the axis, or from the body beside: a way along the
    // ground may miss it where that falls otherwise.
    void PutUpright() {
        for (const int i : m_feet)
            if (!IsPutOnToe(i))
                Put(i, MakeCornerByGround(m_ground, m_outline[i], FindBeside(i).value_or(m_axis)));
    }
    void Put(int corner, std::unique_ptr<c_RuMnPrElemPoint> point) {
        m_element.ReplacePoint(m_element.GetPointReferenceAt(corner), std::move(point));
        m_element.GetPointAt(corner)->Calculate(&m_profile, &m_element, &m_profile.GetElements());
    }

    c_RuMnPrElement& m_element;
    const AcGePoint2dArray& m_outline;
    const c_RuMnPrElement& m_ground;
    const c_RuMnPrProfil& m_profile;
    const BasePoint& m_axis;
    const bool m_isStripped;            // the ground
    const int m_count;                  // of the corners, each once
    std::vector<int> m_feet, m_others;  // the ends of its sides on the ground, and all else
    std::vector<int> m_toes;            // of the feet
    bool m_isWide = false;              // along the ground
    bool m_isHeldByRoad = false;        // with an end on that
};

}  // namespace

bool TouchesWithBox(std::span<const AcGePoint2d> outline, const c_RuMnPrProfil& profile,
                    const c_RuMnPrElemTipId& line) {
    const c_RuMnPrElement* const touched = FindTouched(profile, line);
    return touched && !outline.empty() && Touching(outline, *touched).IsByChance();
}

void LetBoxesKeepTheirShape(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto outline = OutlineOf(element, profile);
    for (int i = 0; outline && i < element.GetPointCount(); ++i) {
        const auto* const corner = AsPutOnLine(element.GetPointAt(i));
        const int base = corner ? FindBaseIndex(element, i, corner->basePoint) : -1;
        if (base < 0) continue;
        const c_RuMnPrElemTipId line = corner->elementTypes.front();
        const bool hangsOnNothingElse = HangsOnNothingElse(element, profile, i);
        if (!TouchesWithBox(*outline, profile, line) &&
            !(hangsOnNothingElse && RunsAlong(*outline, i, FindTouched(profile, line))))
            continue;
        if (hangsOnNothingElse && StandOnLine(element, profile, *outline, i)) continue;
        const BasePoint from{element.GetPointReferenceAt(base), (*outline)[base]};
        element.ReplacePoint(element.GetPointReferenceAt(i), from.StepTo((*outline)[i]));
    }
}

void HangOnOppositeCorners(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto outline = OutlineOf(element, profile);
    if (!outline || !EnclosesBody(*outline)) return;
    const int last = element.GetPointCount() - 1;
    const bool isClosed = AreWithin(outline->front(), outline->back(), SamePlace);
    const std::vector<int> thresholds = FindThresholds(element, profile, *outline);
    StayAtThresholds(element, profile, *outline, thresholds);
    std::vector<Hold> holds;
    for (int i = 0; i <= last - isClosed; ++i) holds.push_back(FindHold(element, profile, i, thresholds));

    std::map<int, int> carriers;
    for (const OppositeSides& sides : FindOppositeSides(holds, *outline)) {
        const auto matched = sides.Match(*outline);
        for (std::size_t i = 0; i < matched.size(); ++i) carriers[sides.free[i]] = matched[i];
    }
    if (isClosed && carriers.contains(0) && AsPutFreely(element.GetPointAt(last)))
        carriers[last] = carriers[0];
    for (const auto& [corner, carrier] : carriers) {
        const BasePoint base{element.GetPointReferenceAt(carrier), (*outline)[carrier]};
        element.ReplacePoint(element.GetPointReferenceAt(corner), base.StepTo((*outline)[corner]));
    }
}

void LieOnGround(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const c_RuMnPrElement *const ground = FindGround(profile), *const stripped = FindStrippedGround(profile);
    const auto axis = FindAxisPoint(profile);
    const auto outline = ground && axis ? OutlineOf(element, profile) : std::nullopt;
    if (!outline || outline->empty() || !IsOfUser(profile, element.GetElemTipId())) return;
    const bool isBody = EnclosesBody(*outline);
    if (std::ranges::any_of(*outline, [&](const auto& corner) { return ground->IsPointOn(corner); })) {
        SideOnGround side(element, *outline, *ground, profile, *axis);
        if (isBody && side.IsInGround())
            side.StayOnGround();
        else if (isBody && side.IsBlanket() && !IsBegunOnGround(element))
            side.GoWithGround();
    } else if (stripped) {
        SideOnGround side(element, *outline, *stripped, profile, *axis);
        if (side.IsInGround() || (isBody && side.IsBlanket()))
            side.GoWithGround();
        else if (isBody && side.IsFill())
            side.ReachDown();
    }
}

void GoAsideWithToes(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const c_RuMnPrElement* const stripped = FindStrippedGround(profile);
    const auto axis = FindAxisPoint(profile);
    if (!stripped || !axis || !IsOfUser(profile, element.GetElemTipId())) return;
    const AcGePoint2dArray outline = PlacesOf(*PlacedCopy(element, profile));
    if (!outline.empty()) SideOnGround(element, outline, *stripped, profile, *axis).GoAsideWithToes();
}

LayerNote LetLayerKeepItsDepth(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto outline = OutlineOf(element, profile);
    const c_RuMnPrElement* const ground = FindGroundOf(element, profile);
    if (!outline || outline->empty() || !ground || !IsOfUser(profile, element.GetElemTipId()))
        return LayerNote::None;
    const AcGePoint2dArray side = FindSideOffGround(element, *outline, *ground, profile);
    if (side.size() < 2 || TurnsBack(side) || IsThickOnGround(side, *ground)) return LayerNote::None;
    const bool isLevel = IsLevel(side), isInGround = DepthIn(*ground, side.front()) > 0;
    const bool mayBeLevel = (isInGround || ground != FindGround(profile)) && IsFlat(side, *ground);
    if (!IsAsDeepEverywhere(side, *ground) || (isLevel && !mayBeLevel))
        return WidthOf(side) >= LeastInGround - SamePlace ? LayerNote::ShapeStays : LayerNote::None;
    PutAllByGround(element, *outline, *ground);
    return isLevel ? LayerNote::GoesWithGround : LayerNote::None;
}

void LetEditedLayerKeepItsDepth(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto outline = KeepsDepth(element) ? OutlineOf(element, profile) : std::nullopt;
    const c_RuMnPrElement* const ground = FindGroundOf(element, profile);
    if (outline && ground && FindSideOffGround(element, *outline, *ground, profile).size() > 1)
        PutAllByGround(element, *outline, *ground);
}
