/*
 * Defines the points of an element anew so that they lie on the vertices of a polyline match.
 * PointWriter first surveys what lies at each vertex, then inserts new points and redefines those
 * that moved. After that it calculates a copy of the section again and again, and gives one point
 * that misses its vertex the next way in Tie, until none is astray. TrialEvaluation does these
 * calculations on copies, so the profile itself isn't touched by them. Adjustments to feet, layers
 * and road follow once the points are written.
 */
#include "xsedit/polylines/PolylinePoints.h"

#include "xsection/elements/PolylineMatch.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/StandingElements.h"
#include "xsedit/elements/PointEditing.h"
#include "xsedit/points/BoxCorners.h"
#include "xsedit/points/RoadLayers.h"
#include "xsedit/points/TiedPoints.h"

#include <algorithm>

namespace {

using Point = std::unique_ptr<c_RuMnPrElemPoint>;

// The ways to define a point, the most wanted first. One may fail to lead to the vertex: its base has moved,
// its ray meets the element earlier, or what it is tied to is itself built on it. Then the next is taken.
enum class Tie { AsItWas, ToItsBase, ToPoint, ToElement, OnElement, StepFromBase, StepFromPrevious, Free };

// One vertex of the match and the point that belongs on it. `place` is the target, which may
// differ from where the point is calculated at the moment.
struct Vertex {
    AcGePoint2d place;
    bool stays = false;
    c_RuMnPrPointReference point{};
    std::optional<BasePoint> base{};      // on which the point was built
    c_RuMnPrPointReference pointThere{};  // these two as the section was before
    c_RuMnPrElemTipId elementThere{};
    Tie tie = Tie::AsItWas;
    bool isPutOnLine = false;  // at the next calculation, on the additional axis or grade line it follows
};

class PointWriter {
public:
    // Whether there are fixed points is settled here, before new ones are inserted, so these don't
    // influence the answer.
    PointWriter(const c_RuMnPrProfil& profile, c_RuMnPrElement& element)
        : m_profile(profile),
          m_element(element),
          m_hasFixed(std::ranges::any_of(element.GetActivePointArray(), [](const auto& point) {
              return point->GetKind() == PointKind::Fixed;
          })) {}

    void Write(const std::vector<POINT_ENTRY_TYP>& entries) {
        // The survey of all vertices is finished before the element is changed, because it looks
        // up positions and bases as the section has them now.
        for (const POINT_ENTRY_TYP& entry : entries) m_vertices.push_back(Survey(entry));
        // Goes upwards, so that index i in the element and in m_vertices mean the same corner once
        // the earlier ones are in. The free corner is a start that the next loop may replace.
        for (int i = 0; i < Count(); ++i)
            if (entries[i].isNew) m_vertices[i].point = m_element.InsertPointAt(i, FreeCornerAt(i));
        // Points that moved begin at ToPoint, since their old definition led elsewhere. Points
        // that stay keep AsItWas and change only if the trial finds them astray.
        for (int i = 0; i < Count(); ++i)
            if (!m_vertices[i].stays && !LiesOnItsBase(m_vertices[i])) Redefine(i, Tie::ToPoint);
        // Ends because each pass moves one vertex at least one step on in Tie, and a Free one
        // doesn't count as astray. From AsItWas to Free there are seven steps, so three vertices
        // need at most 21 passes.
        while (const auto stray = FindStray())
            Redefine(*stray, Tie(static_cast<int>(m_vertices[*stray].tie) + 1));
    }

private:
    int Count() const { return static_cast<int>(m_vertices.size()); }

    Vertex Survey(const POINT_ENTRY_TYP& entry) const {
        const AcGePoint2d place = entry.coincides
                                      ? entry.position
                                      : PlaceMeant(m_profile, entry.position, m_element.GetElemTipId());
        Vertex vertex{place, entry.coincides, m_element.GetPointReference(entry.pointId)};
        if (const c_RuMnPrElemPoint* const point = PointOf(vertex))
            vertex.base = BaseToKeep(*point, m_element, place);
        // A vertex that coincides with its point isn't given another point to be tied to, so
        // `pointThere` stays empty and ToPoint is passed over for it. A layer under this element
        // doesn't count as support, here or for `elementThere`.
        if (c_RuMnPrPointReference there; !entry.coincides && FindPointToBuildOn(m_profile, place, there) &&
                                          !IsLayerUnder(m_element, there.elementType))
            vertex.pointThere = there;
        const c_RuMnPrElement* const itself = m_profile.FindElement(m_element.GetElemTipId());
        if (c_RuMnPrElement* other = nullptr; m_profile.FindOtherElementAtPoint(place, itself, other) &&
                                              !IsLayerUnder(m_element, other->GetElemTipId()))
            vertex.elementThere = other->GetElemTipId();
        return vertex;
    }

    // As the edge of a widening without width does on that of the lane. It goes along.
    bool LiesOnItsBase(const Vertex& vertex) const {
        const int own = vertex.base ? IndexOf(vertex.base->reference) : -1;
        // Two comparisons are needed: the point lay on its base before, and the new places of both
        // fall together as well. The base has to be a vertex of this element, otherwise `own` is
        // -1.
        return own >= 0 &&
               AreWithin(vertex.base->position, PointOf(vertex)->GetPositionRef(), PointTolerance) &&
               AreWithin(m_vertices[own].place, vertex.place, PointTolerance);
    }

    // In the first way from `tie` on that the vertex has.
    void Redefine(int index, Tie tie) {
        // Made before the old point is replaced, because Make still reads that point for its
        // direction or its separate parts. A way that gives null leads on to the next, down to
        // Free.
        Point point = Make(index, tie);
        if (!point) return Redefine(index, Tie(static_cast<int>(tie) + 1));
        m_vertices[index].tie = tie;
        // Also read from the old point, so it must come before ReplacePoint. A later redefinition
        // in another way clears it again.
        m_vertices[index].isPutOnLine =
            tie == Tie::StepFromBase && IsSeparate(*PointOf(m_vertices[index])) && !IsSeparate(*point);
        m_element.ReplacePoint(m_vertices[index].point, std::move(point));
    }

    static bool IsSeparate(const c_RuMnPrElemPoint& point) {
        return point.GetKind() == PointKind::SeparateXY;
    }

    Point Make(int index, Tie tie) const {
        const Vertex& vertex = m_vertices[index];
        if (tie == Tie::ToItsBase) return OnItsBase(vertex);
        if (tie == Tie::ToPoint)
            return vertex.pointThere.IsEmpty() ? nullptr : MakeCornerOn(m_profile, vertex.pointThere);
        if (tie == Tie::ToElement) return RayToElement(index);
        if (tie == Tie::OnElement) return OnElement(index);
        if (tie == Tie::StepFromBase) return StepFromBase(vertex);
        if (tie == Tie::StepFromPrevious) return StepFromPrevious(index);
        return FreeCornerAt(index);
    }

    // A base in the line itself may have moved too.
    Point OnItsBase(const Vertex& vertex) const {
        if (!vertex.base) return nullptr;
        const int own = IndexOf(vertex.base->reference);
        // A base within this element is taken at its new place, one outside at the position found
        // in the survey.
        return RebuiltPoint(DirectedPoint::Cast(PointOf(vertex)), vertex.place,
                            own < 0 ? vertex.base : AsBase(own));
    }

    Point StepFromBase(const Vertex& vertex) const {
        // A point with separate sources for x and y gets a base for each through the callback,
        // which applies the same rule about new places.
        if (const auto* separate = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(PointOf(vertex)))
            return MovedSeparate(m_profile, m_element, *separate, vertex.place, [&](const auto& source) {
                const auto base = BaseToKeep(source, m_element, vertex.place);
                const int own = base ? IndexOf(base->reference) : -1;
                return own < 0 ? base : AsBase(own);
            });
        if (!vertex.base) return nullptr;
        const int own = IndexOf(vertex.base->reference);
        return MakeFreeCorner(m_profile, vertex.place, own < 0 ? vertex.base : FreeBase(own, vertex.place));
    }

    Point RayToElement(int index) const {
        const Vertex& vertex = m_vertices[index];
        if (vertex.elementThere.number == 0 || Count() < 2 || TouchesByChance(vertex.elementThere))
            return nullptr;
        // The ray comes from the neighbouring vertex, which for the first one is the second, hence
        // the need for two. From (2, 0) to (5, -2) its direction is (3, -2).
        const BasePoint base = AsBase(index == 0 ? 1 : index - 1);
        const AcGeVector2d way = vertex.place - base.position;
        return std::make_unique<c_RuMnPrElemPointIntersect>(base.reference, way.x, way.y,
                                                            vertex.elementThere);
    }

    // What hangs on nothing else would leave the line.
    bool TouchesByChance(const c_RuMnPrElemTipId& line) const {
        // The element hangs on something if its first vertex is on another element or some vertex
        // is at a foreign point. If it doesn't, the touch is accepted, as it is the one hold the
        // element has.
        const bool hangs = m_vertices.front().elementThere.number != 0 ||
                           std::ranges::any_of(
                               m_vertices, [](const Vertex& vertex) { return !vertex.pointThere.IsEmpty(); });
        if (!hangs) return false;
        AcGePoint2dArray outline;
        for (const Vertex& vertex : m_vertices) outline.push_back(vertex.place);
        return TouchesWithBox(outline, m_profile, line);
    }

    Point OnElement(int index) const {
        return index == 0 ? MakeCornerOnLine(m_profile, m_vertices[index].place, &m_element) : nullptr;
    }

    Point StepFromPrevious(int index) const {
        if (index == 0) return nullptr;
        const BasePoint base = FreeBase(index - 1, m_vertices[index].place);
        // If the base already depends on this point, a step from it would close a circle, so this
        // way is passed over.
        if (m_element.FindPointById(base.reference.pointId)->IsBasedOn(m_vertices[index].point))
            return nullptr;
        return MakeFreeCorner(m_profile, m_vertices[index].place, base);
    }

    // As the element's other corners, which may be fixed.
    Point FreeCornerAt(int index) const {
        const AcGePoint2d& place = m_vertices[index].place;
        return m_hasFixed ? RebuiltPoint(nullptr, place, std::nullopt) : MakeFreeCorner(m_profile, place);
    }

    // With the points that follow a line where that will have them.
    std::unique_ptr<c_RuMnPrElement> AsCalculated() const {
        // Works on a clone, in which points that will be put on a line are fixed at their vertex.
        // FindStray would otherwise take them for astray and redefine them.
        const WithoutIds withoutIds;
        auto element = m_element.Clone();
        for (const Vertex& vertex : m_vertices)
            if (vertex.isPutOnLine)
                element->ReplacePoint(vertex.point, RebuiltPoint(nullptr, vertex.place, std::nullopt));
        return element;
    }

    // A point that isn't on its vertex. One whose base is astray too waits for that, unless all do: then they
    // form a circle, which is broken at a point that was redefined anyway.
    std::optional<int> FindStray() const {
        const TrialEvaluation trial(*AsCalculated());
        std::vector<int> strays;
        for (int i = 0; i < Count(); ++i) {
            // A point that can't be calculated has no place and counts as astray too.
            const auto place = trial.PlaceOf(m_vertices[i].point);
            const bool isThere = place && AreWithin(*place, m_vertices[i].place, PointTolerance);
            if (!isThere && m_vertices[i].tie != Tie::Free) strays.push_back(i);
        }
        if (strays.empty()) return std::nullopt;
        const auto waits = [&](int index) {
            const c_RuMnPrElemPoint& point = *PointOf(m_vertices[index]);
            return std::ranges::any_of(strays,
                                       [&](int other) { return point.IsBasedOn(m_vertices[other].point); });
        };
        // False sorts before true, so a stray that waits for no other comes first, and among
        // equals one that was redefined before. If 3 is built on 2 and both are astray, 2 is
        // taken; the next trial may then find 3 in place.
        return std::ranges::min(strays, {}, [&](int index) {
            return std::pair(waits(index), m_vertices[index].tie == Tie::AsItWas);
        });
    }

    const c_RuMnPrElemPoint* PointOf(const Vertex& vertex) const {
        return m_element.FindPointById(vertex.point.pointId);
    }
    BasePoint FreeBase(int last, const AcGePoint2d& place) const {
        return AsBase(FindBaseCorner(m_profile, m_element, last, place));
    }
    // Pairs the reference with the new place, since the element's own positions are still those of
    // the last calculation.
    BasePoint AsBase(int index) const { return {m_vertices[index].point, m_vertices[index].place}; }
    // Gives -1 for a base outside this element, which callers take as a sign to use it unchanged.
    int IndexOf(const c_RuMnPrPointReference& point) const {
        const auto found = std::ranges::find(m_vertices, point, &Vertex::point);
        return found == m_vertices.end() ? -1 : static_cast<int>(found - m_vertices.begin());
    }

    const c_RuMnPrProfil& m_profile;
    c_RuMnPrElement& m_element;
    const bool m_hasFixed;
    std::vector<Vertex> m_vertices;
};

}  // namespace

TrialEvaluation::TrialEvaluation(const c_RuMnPrElement& element) {
    const WithoutIds withoutIds;
    // Without a profile the element is calculated alone.
    if (const c_RuMnPrProfil* profile = element.GetOwnerProfile())
        m_elements.CopyElements(profile->GetElements(), profile);
    m_elements.AddElement(element.Clone());
    m_elements.ResetAll();
    m_elements.Calculate(nullptr, true);
}

TrialEvaluation::TrialEvaluation(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipIdArray& missing) {
    const WithoutIds withoutIds;
    m_elements.CopyElements(profile.GetElements(), &profile);
    // Removed before the reset and the calculation, so that what is built on these types is
    // calculated without them.
    for (const c_RuMnPrElemTipId& type : missing) m_elements.RemoveElement(type);
    m_elements.ResetAll();
    m_elements.Calculate(nullptr, true);
}

bool TrialEvaluation::IsCalculated(const c_RuMnPrElemTipId& type) const {
    const c_RuMnPrElement* const element = m_elements.FindElement(type);
    return element && element->IsCalculated();
}

std::optional<AcGePoint2d> TrialEvaluation::PlaceOf(const c_RuMnPrPointReference& reference) const {
    const c_RuMnPrElemPoint* const point = m_elements.FindPoint(reference);
    return point && point->IsCalculated() ? std::optional(point->GetPositionRef()) : std::nullopt;
}

bool ApplyPolylineMatch(const c_RuMnPrPolylineMatch& match, c_RuMnPrElement& element) {
    const c_RuMnPrProfil* const profile = element.GetOwnerProfile();
    if (!profile) return false;
    // The points must be in place before the adjustments below, which take the element as written
    // here.
    PointWriter(*profile, element).Write(match.GetResult());
    LetFeetStandTogether(element, *profile);
    LetEditedLayerKeepItsDepth(element, *profile);
    LetEditedLayerFollowRoad(element, *profile);
    StandOnRoad(element, *profile);
    return true;
}
