/*
 * Takes corners out of the drawn section's asphalt layers when the inserted surface corner they
 * were laid under is gone or no longer in the same order. LoseCornersWithSurface pairs the layers
 * with their surface, and EditedLayer changes one layer in place while only reading the surface.
 * It first lists the lost corners, then moves points that stand on them to another base, and only
 * then removes them. Each removal joins the next corner to the one before, so the layer's chain of
 * reference points stays whole.
 */
#include "xsection/calc/carriageway/EditedAsphalt.h"

#include "xsection/calc/building/PointIds.h"
#include "xsection/calc/building/SectionSide.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/profile/FreeCorners.h"
#include "xsection/stations/ProfileDefinition.h"

#include <algorithm>
#include <ranges>

namespace {

// The drawn section's own surface comes first, then that of its characteristic profiles, searched
// from the last to the first, and the newly built one only when none of these has it. Null when
// the built section lacks it too.
const c_RuMnPrElement* FindSurface(const c_RuMnPrProfil& drawn, const c_RuMnPrProfil& built,
                                   const c_RuMnPrElemTipId& type) {
    if (const c_RuMnPrElement* const own = drawn.FindTmplElement(type)) return own;
    if (const c_RuMnPrProfilDef* const section = drawn.GetProfilDef())
        for (const c_RuMnPrProfil* const one : std::views::reverse(section->GetCharacteristicProfiles()))
            if (const c_RuMnPrElement* const given = one->FindTmplElement(type)) return given;
    return built.FindTmplElement(type);
}

// A layer with the surface over it.
class EditedLayer {
public:
    EditedLayer(c_RuMnPrElement& layer, const c_RuMnPrElement& surface)
        : m_layer(layer), m_surface(surface) {}

    // The order matters: a point standing on a lost corner is recognised by its reference to it,
    // and its new base is looked up while the layer is still complete.
    void LoseCorners() {
        const std::vector<int> lost = FindLost();
        LetUserCornersStay(lost);
        for (const int id : lost) Remove(id);
    }

private:
    using Laid = c_RuMnPrElemPointIf;

    // The built corners have the ids up to the right second widening edge, so a higher id marks an
    // inserted one.
    static bool IsInserted(int surfaceId) { return surfaceId > PointId::SecondWideningEdge.right; }

    // All but the crown are laid with a choice, whose last place is that under the surface.
    static const Laid* AsLaid(const c_RuMnPrElemPoint* point) {
        const auto* const laid = dynamic_cast<const Laid*>(point);
        return laid && !laid->GetAlternatives().empty() ? laid : nullptr;
    }
    // The surface's corner over one of the layer.
    int IdAbove(const c_RuMnPrElemPoint* point) const {
        // A built corner has the same id in the layer and in the surface. An inserted one has a
        // number of its own, so its partner is read from the base point of its last choice.
        if (point && !IsInserted(point->GetId())) return point->GetId();
        const Laid* const laid = AsLaid(point);
        const auto* const place =
            laid ? DirectedPoint::Cast(laid->GetAlternatives().back().point.get()) : nullptr;
        return place && place->basePoint.elementType == m_surface.GetElemTipId() ? place->basePoint.pointId
                                                                                 : PointRef::NoPoint;
    }
    // The index in the surface of the corner above. A negative one counts as not found in
    // FindLost.
    int PlaceAbove(int index) const {
        return m_surface.FindPointIndex(m_surface.FindPointById(IdAbove(m_layer.GetPointAt(index))));
    }

    // A corner that is inserted after one was deleted may get its number.
    std::vector<int> FindLost() const {
        // Indices in the layer and in the surface must rise together. If the layer's corners 2 and
        // 3 lie under the surface's places 4 and 3, then (3 - 4) * (3 - 2) is negative and one has
        // passed the other.
        std::vector<int> lost, places;
        for (int i = 0; i < m_layer.GetPointCount(); ++i) places.push_back(PlaceAbove(i));
        for (int i = 0; i < m_layer.GetPointCount(); ++i) {
            const auto isPassed = [&](int other) {
                // An inserted corner is judged against the built ones on both sides, but against
                // other inserted ones only when they come earlier. Of two that have changed
                // places, just the later one is lost.
                const bool counts = other < i || !IsInserted(IdAbove(m_layer.GetPointAt(other)));
                return counts && places[other] >= 0 && (places[other] - places[i]) * (other - i) < 0;
            };
            if (!IsInserted(IdAbove(m_layer.GetPointAt(i)))) continue;
            if (places[i] >= 0 &&
                std::ranges::none_of(std::views::iota(0, m_layer.GetPointCount()), isPassed))
                continue;
            lost.push_back(m_layer.GetPointAt(i)->GetId());
            // A lost corner no longer counts, or it would make later ones that are in order look
            // passed.
            places[i] = -1;
        }
        return lost;
    }

    // A base is gone when it is a corner of this layer about to be removed, or an inserted corner
    // that the surface no longer has. Built corners of the surface are not looked for.
    bool IsGone(const PointRef& corner, const std::vector<int>& lost) const {
        if (corner.elementType == m_layer.GetElemTipId()) return std::ranges::count(lost, corner.pointId) > 0;
        return corner.elementType == m_surface.GetElemTipId() && IsInserted(corner.pointId) &&
               !m_surface.FindPointById(corner.pointId);
    }

    void LetUserCornersStay(const std::vector<int>& lost) {
        for (int i = 0; i < m_layer.GetPointCount(); ++i) {
            const c_RuMnPrElemPoint& point = *m_layer.GetPointAt(i);
            PointRef base;
            // Corners laid with a choice are left to Remove. A point that is not calculated has no
            // position to keep, so it is passed over as well.
            if (AsLaid(&point) || !point.IsCalculated() ||
                !c_RuMnPrElemPoint::GetSourcePointReference(point, base) || !IsGone(base, lost))
                continue;
            // The new point is made from the old position and the new base's position, so it stays
            // in place now and moves with the layer later. Without a base it is left as it was.
            if (const auto laid = FindBase())
                m_layer.ReplacePoint(m_layer.GetPointReferenceAt(i),
                                     RebuiltPoint(&point, point.GetPositionRef(), laid));
        }
    }
    // The crown is where it was last calculated. The others may have tried but one of their choices.
    std::optional<BasePoint> FindBase() const {
        // The search starts at the crown and goes up through the built ids, taking the first
        // corner that is calculated.
        for (int id = PointId::Crown; !IsInserted(id); ++id)
            if (const c_RuMnPrElemPoint* const point = m_layer.FindPointById(id);
                point && point->IsCalculated() && (id == PointId::Crown || AsLaid(point)))
                return BasePoint{m_layer.GetPointReference(id), point->GetPositionRef()};
        return std::nullopt;
    }

    // The next one goes on from that before it.
    void Remove(int id) {
        const PointRef gone = m_layer.GetPointReference(id);
        // A lost corner has an inserted one above it, which IdAbove can only have read from its
        // choices, so the cast gives a corner here.
        const PointRef before = AsLaid(m_layer.FindPointById(id))->GetReferencePoint();
        const PointRef above(m_surface.GetElemTipId(), IdAbove(m_layer.FindPointById(id))),
            aboveBefore(m_surface.GetElemTipId(), IdAbove(m_layer.FindPointById(before.pointId)));
        // Corners are removed one at a time, so a row of lost ones closes up step by step. With 1,
        // 2, 3, 4 in a chain and 2 and 3 lost, 3 first refers to 1, and then 4 does.
        for (int i = 0; i < m_layer.GetPointCount(); ++i) {
            const Laid* const laid = AsLaid(m_layer.GetPointAt(i));
            if (!laid || laid->GetReferencePoint() != gone) continue;
            c_RuMnPrElemPointIf_AlternativeArray choices = laid->GetAlternatives();
            for (c_RuMnPrElemPointIf_Alternative& choice : choices)
                if (DirectedPoint::Cast(choice.point.get())) {
                    auto& place = static_cast<DirectedPoint&>(*choice.point);
                    if (place.basePoint == gone) place.basePoint = before;
                    // The way to the next corner started at the surface corner over the lost one.
                    // It now starts over the corner before, so that it still runs along the
                    // surface.
                    if (place.direction.first == above) place.direction.first = aboveBefore;
                }
            auto next = std::make_unique<Laid>(std::move(choices));
            next->SetReferencePoint(before);
            // The new point takes over the old one's state, which is not part of the choices.
            next->SetState(laid->GetState());
            m_layer.ReplacePoint(m_layer.GetPointReferenceAt(i), std::move(next));
        }
        m_layer.RemovePoint(gone);
    }

    c_RuMnPrElement& m_layer;
    const c_RuMnPrElement& m_surface;
};

}  // namespace

// Carriageways without a surface anywhere, and layers that the drawn section does not have itself,
// are left alone.
void LoseCornersWithSurface(const SectionSide& drawn, const c_RuMnPrProfil& built) {
    for (const Carriageway carriageway : drawn.calculation.GetCarriageways()) {
        const CarriagewayTypes& types = drawn.calculation.GetCarriagewayTypes(carriageway);
        const c_RuMnPrElement* const surface = FindSurface(drawn.profile, built, drawn.Type(types.surface));
        if (!surface) continue;
        for (const TypeName& name : types.asphaltUndersides)
            if (c_RuMnPrElement* const layer = drawn.profile.FindTmplElement(drawn.Type(name)))
                EditedLayer(*layer, *surface).LoseCorners();
    }
}
