#include "xsection/profile/BodiesOnFormation.h"

#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandingElements.h"

namespace {

// As it is in this section. Null for one that is built in another way.
const DirectedPoint* AsDirected(const c_RuMnPrElemPoint* corner) {
    const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(corner);
    return DirectedPoint::Cast(conditional ? conditional->GetValidAlternativePoint() : corner);
}

// The formation, or the layer of it, on which one of the corners was put. Null for none.
const c_RuMnPrElement* FindFormationUnder(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    for (const auto& corner : element.GetActivePointArray()) {
        const DirectedPoint* const built = AsDirected(corner.get());
        if (!built || IsSlopeToLine(*built)) continue;
        const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(built);
        const c_RuMnPrElement* const line =
            profile.FindElement(met ? met->elementTypes.front() : built->basePoint.elementType);
        if (line && IsFormation(profile, *line)) return line;
    }
    return nullptr;
}

// Whether it is built on a corner of one of the calculation's lines.
bool HangsOnCalculated(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                       const DirectedPoint& corner) {
    const c_RuMnPrPointReference& base = corner.basePoint;
    return base.elementType != element.GetElemTipId() && !IsAxisPoint(profile, base) &&
           !profile.FindTmplElement(base.elementType);
}

constexpr double Tolerance = 0.0001;  // metres

// An element on a formation, with its corners as they lie in this section.
class BodyOnFormation {
public:
    BodyOnFormation(c_RuMnPrElement& element, const c_RuMnPrElement& placed, const c_RuMnPrProfil& profile,
                    const c_RuMnPrElement& formation, const BasePoint& track)
        : m_element(element),
          m_placed(placed),
          m_profile(profile),
          m_formation(formation),
          m_track(track) {
        for (int i = 0; i < Count(); ++i) {
            const Reach reach = ReachOnFormation(i);
            m_isLayer |= reach.left > Tolerance && reach.right > Tolerance;
        }
        constexpr double LevelWithRails = 0.05;             // metres
        double left = ClearOfTrack, right = -ClearOfTrack;  // of what is as high as the rails
        for (int i = 0; i < Count(); ++i) {
            if (PlaceOf(i).y < track.position.y - LevelWithRails) continue;
            left = std::min(left, AsideOf(i));
            right = std::max(right, AsideOf(i));
        }
        m_isForTrains = left < ClearOfTrack && right > -ClearOfTrack;
    }

    // What hangs on the formation's break would jump over the track where that does.
    void StandBesideBreak() {
        std::optional<BasePoint> first;
        for (int i = 0; i < Count(); ++i) {
            const DirectedPoint* const corner = DirectedPoint::Cast(m_element.GetPointAt(i));
            if (!corner || !IsBreakOfFormation(m_profile, corner->basePoint) || IsSlopeToLine(*corner) ||
                IsBreakOfLayer(i))
                continue;
            Replace(i, first ? first->StepTo(PlaceOf(i)) : MakeCornerBesideBreak(*corner, i));
            if (!first) first = AsBase(i);
        }
    }

    // A wall that was put on the formation, and with another corner on the edge of that or farther out.
    void StandAtEdge() {
        const BasePoint edge = FindEdgeOfFormation(m_formation, PlaceOf(0), m_track);
        const double way = edge.position.x < m_track.position.x ? -1 : 1;
        bool isAtEdge = false;
        for (int i = 0; i < Count(); ++i) {
            const double aside = AsideOf(i) * way;
            if (aside < (IsOnFormation(i) ? ClearOfTrack : 0)) return;
            const DirectedPoint* const corner = AsDirected(m_placed.GetPointAt(i));
            isAtEdge |= corner && HangsOnCalculated(m_profile, m_element, *corner) &&
                        PlaceOf(i).x * way > edge.position.x * way - Tolerance;
        }
        for (int i = 0; isAtEdge && i < Count(); ++i)
            if (const auto* const foot = AsFoot(m_element.GetPointAt(i));
                foot && foot->IsBasedOn(m_track.reference))
                Replace(i, StandOnTop(foot->elementTypes, PlaceOf(i), edge));
    }

    // Each corner goes with what is nearest: the formation or the rails.
    void FollowFormationAndRails() {
        if (!m_isLayer && !m_isForTrains) return;
        for (int i = 0; i < Count(); ++i)
            if (IsOnFormation(i) && IsPutFromOwn(i))
                Replace(i, StandOnTop({m_formation.GetElemTipId()}, PlaceOf(i), m_track));
        for (int i = 0; i < Count(); ++i)
            if (const auto* const step = AsPutFreely(m_element.GetPointAt(i)); step && !IsOnFormation(i))
                if (const auto base = FindBetterBase(i, *step)) Replace(i, base->StepTo(PlaceOf(i)));
    }

private:
    // From the track, to both sides.
    struct Reach {
        double left, right;
    };

    int Count() const { return m_placed.GetPointCount(); }
    const AcGePoint2d& PlaceOf(int i) const { return m_placed.GetPointAt(i)->GetPositionRef(); }
    double AsideOf(int i) const { return PlaceOf(i).x - m_track.position.x; }
    BasePoint AsBase(int i) const { return {m_element.GetPointReferenceAt(i), PlaceOf(i)}; }
    void Replace(int i, std::unique_ptr<c_RuMnPrElemPoint> corner) {
        m_element.ReplacePoint(m_element.GetPointReferenceAt(i), std::move(corner));
    }

    bool IsOnFormation(int i) const {
        const auto height = HeightOverTop(m_formation.GetPath(PathBuffer()), PlaceOf(i));
        return height && std::abs(*height) <= Tolerance;
    }
    // Nearer to the rails than to the formation, and of a layer over the rails.
    bool IsHigh(int i) const {
        const double rails = m_track.position.y;
        const double formation = *TopOfPath(m_formation.GetPath(PathBuffer()), PlaceOf(i).x);
        return PlaceOf(i).y > (m_isLayer ? rails : (formation + rails) / 2);
    }

    // As far as the outline lies on the formation around that corner.
    Reach ReachOnFormation(int corner) const {
        const bool isClosed = PlaceOf(0).isEqualTo(PlaceOf(Count() - 1));
        Reach reach{-AsideOf(corner), AsideOf(corner)};
        for (const int way : {-1, 1})
            for (int steps = 0, i = corner; steps < Count() && IsOnFormation(i); ++steps) {
                reach = {std::max(reach.left, -AsideOf(i)), std::max(reach.right, AsideOf(i))};
                i += way;
                if (!isClosed && (i < 0 || i == Count())) break;
                i = (i + Count()) % Count();
            }
        return reach;
    }

    // Whether a layer bends there, and in sections that lean to the other side at the break on that side.
    bool IsBreakOfLayer(int i) const {
        const Reach reach = ReachOnFormation(i);
        const double aside = std::abs(AsideOf(i));
        return !FindPointBelow(*m_element.GetPointAt(i)).IsEmpty() &&
               std::min(reach.left, reach.right) > aside - Tolerance &&
               (AsideOf(i) < 0 ? reach.left : reach.right) > aside + Tolerance;
    }

    // It keeps its distance from the track, and stands on the line on which it was put, or is as high over the
    // formation's edge as here.
    std::unique_ptr<c_RuMnPrElemPoint> MakeCornerBesideBreak(const DirectedPoint& corner, int i) const {
        const AcGePoint2d& place = PlaceOf(i);
        const c_RuMnPrElement& formation = *m_profile.FindElement(corner.basePoint.elementType);
        if (IsOnTop(formation, place)) return StandOnTop({formation.GetElemTipId()}, place, m_track);
        if (corner.GetKind() == PointKind::Intersection) {
            auto onLine = MakeCornerOnLine(m_profile, place, &m_element);
            return onLine ? std::move(onLine) : MakeFreeCorner(m_profile, place);
        }
        auto aside = std::make_unique<c_RuMnPrElemPointSeparateXY>();
        aside->SetXFromPoint(m_track.StepTo(place));
        aside->SetYFromPoint(FindEdgeOfFormation(formation, place, m_track).StepTo(place));
        return aside;
    }

    // Whether it was put at its place as seen from another corner of the element.
    bool IsPutFromOwn(int i) const {
        const c_RuMnPrElemPoint* const corner = m_element.GetPointAt(i);
        const DirectedPoint* const built = DirectedPoint::Cast(corner);
        return built && built->basePoint.elementType == m_element.GetElemTipId() && !IsSlopeToLine(*corner) &&
               (AsPutFreely(corner) || corner->GetKind() == PointKind::Intersection);
    }

    // Of what isn't on the formation. None where the corner hangs on the right one.
    std::optional<BasePoint> FindBetterBase(int i, const c_RuMnPrElemPointVector& step) const {
        const bool isOnOwn = step.basePoint.elementType == m_element.GetElemTipId();
        if (!isOnOwn && step.basePoint != m_track.reference) return std::nullopt;
        const int base =
            isOnOwn ? m_element.FindPointIndex(m_element.FindPointById(step.basePoint.pointId)) : -1;
        if (m_isForTrains && IsHigh(i))
            return isOnOwn && !IsHigh(base) ? std::optional(m_track) : std::nullopt;
        const bool isOnFoot = isOnOwn && !(m_isForTrains && IsHigh(base)) && AsideOf(i) * AsideOf(base) > 0;
        return m_isLayer || (isOnOwn && !isOnFoot) ? FindNearestFoot(i) : std::nullopt;
    }

    std::optional<BasePoint> FindNearestFoot(int corner) const {
        constexpr double StraightOver = 0.05;  // metres
        std::optional<BasePoint> nearest;
        const auto distanceTo = [&](const AcGePoint2d& foot) { return std::abs(foot.x - PlaceOf(corner).x); };
        for (int i = 0; i < Count(); ++i) {
            const c_RuMnPrPointReference below = FindPointBelow(*m_element.GetPointAt(i));
            const double distance = distanceTo(PlaceOf(i));
            if (IsOnFormation(i) && below.elementType != m_element.GetElemTipId() &&
                (distance < StraightOver || !IsBreakOfFormation(m_profile, below)) &&
                (!nearest || distance < distanceTo(nearest->position)))
                nearest = AsBase(i);
        }
        return nearest;
    }

    c_RuMnPrElement& m_element;
    const c_RuMnPrElement& m_placed;
    const c_RuMnPrProfil& m_profile;
    const c_RuMnPrElement& m_formation;
    const BasePoint m_track;
    bool m_isLayer = false;      // lies along the formation under the track
    bool m_isForTrains = false;  // rises to the rails close to the track, or over it
};

}  // namespace

void StandOnFormation(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto track = FindAxisPoint(profile);
    if (!track || !IsBesideTrack(profile) || IsFormation(profile, element)) return;
    const auto placed = PlacedCopy(element, profile);
    const c_RuMnPrElement* const formation =
        placed->IsCalculated() ? FindFormationUnder(*placed, profile) : nullptr;
    if (!formation) return;
    BodyOnFormation body(element, *placed, profile, *formation, *track);
    body.StandBesideBreak();
    body.StandAtEdge();
    body.FollowFormationAndRails();
}
