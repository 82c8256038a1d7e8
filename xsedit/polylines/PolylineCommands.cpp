/*
 * Runs the commands that turn polylines of the drawing into elements of a cross section, or into
 * new shapes for elements already there. A pick gives a straight-sided copy of the polyline and,
 * where needed, the element that it shows; for an existing element a match then pairs that copy
 * with the element's points. The outcome is applied, stored and drawn from the model again. A
 * carriageway first gets back the lanes and corners that a measured surface lacks. Changing the
 * kind of a single point takes a path of its own, with a trial calculation before a new base is
 * stored.
 */
#include "xsedit/polylines/PolylineCommands.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/CurveUtilities.h"
#include "platform/database/entities/Polylines.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/elements/ElementDrawing.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/PolylineMatch.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Redefinition.h"
#include "xsection/route/ElementPoints.h"
#include "xsedit/elements/ElementCommands.h"
#include "xsedit/elements/ElementStoring.h"
#include "xsedit/elements/ElementTexts.h"
#include "xsedit/elements/PointEditing.h"
#include "xsedit/picking/PointPicks.h"
#include "xsedit/points/TiedPoints.h"
#include "xsedit/polylines/PolylineJoining.h"
#include "xsedit/polylines/PolylinePoints.h"
#include "xsedit/sections/SectionChanges.h"

namespace {

using Text = PolylineText;

// A polyline of the drawing, as it was when it was picked.
struct PickedPolyline {
    AcDbObjectId id;
    std::unique_ptr<AcDbPolyline> line;
};

// One that shows an element.
struct PickedElement : PickedPolyline {
    const c_RuMnPrProfil* profile = nullptr;
    c_RuMnPrElement* element = nullptr;
    c_Transform2d view = IdentityView;

    std::string_view GetTypeName() const {
        const c_RuMnPrElemTip* const type = element->GetElemTip();
        return type ? type->name : std::string_view();
    }
    // Where it is drawn.
    std::optional<AcGePoint2d> FindCorner(int id) const {
        // The position is copied before the view is applied, so the point of the model stays where
        // it is. The result can be compared with the vertices of `line`, which are as drawn too.
        const c_RuMnPrElemPoint* const corner = element->FindPointById(id);
        if (!corner) return std::nullopt;
        AcGePoint2d place = corner->GetPositionRef();
        view.ApplyToAcGePoint2d(place);
        return place;
    }
};

// Keeps a copy with straight sides, so that the later steps don't need the entity itself open.
// When nothing is picked, `picked` stays untouched.
bool PickPolyline(Text prompt, PickedPolyline& picked, const Pickable& pickable = AnyPolyline()) {
    const auto pick = PickEntity({prompt, "", 0}, pickable);
    if (!pick) return false;
    picked.id = pick.value.id;
    picked.line = MakePolylineFromVertices(*Opened<AcDbPolyline>(picked.id));
    return true;
}

bool PickElement(Text prompt, PickedElement& picked) {
    // The entity has to be both an element's drawing and a polyline, because PickPolyline opens it
    // as an AcDbPolyline.
    const Pickable drawn{[isElement = AnyElement().accepts, isPolyline = AnyPolyline().accepts](
                             const AcDbObjectId& entity) { return isElement(entity) && isPolyline(entity); },
                         PickText::NoSectionElement};
    if (!PickPolyline(prompt, picked, drawn) ||
        !FindShownElement(picked.id, picked.profile, picked.element, picked.view))
        return false;
    picked.element = FindEditable(*picked.profile, picked.element->GetElemTipId());
    if (!picked.element) return false;
    // An area is drawn with its first point once more.
    const int last = picked.line->numVerts() - 1;
    // An area of four points is drawn with five vertices, so `last` is 4. Vertex 4 lies on vertex
    // 0 and is removed, which leaves four to match; otherwise the closing vertex would count as a
    // further corner.
    if (picked.element->GetKind() == ElementKind::Area && last >= picked.element->GetPointCount() &&
        picked.line->pointAt(last).isEqualTo(picked.line->pointAt(0)))
        picked.line->removeVertexAt(last);
    return true;
}

// Gives the element the shape of the match, and draws it from the model again. True when that was stored.
bool Reshape(const PickedElement& picked, c_RuMnPrPolylineMatch match) {
    // The match has no result before this call, so a caller sets options such as LetPointsMeet
    // beforehand.
    match.MatchPoints();
    if (match.GetResult().empty()) {
        Tell(Text::TooFewVertices);
        RedrawSection(*picked.profile);
        return false;
    }
    ApplyPolylineMatch(match, *picked.element);
    return StoreAndRedraw(*picked.profile, *picked.element, nullptr, true);
}

void Erase(const AcDbObjectId& entity) {
    GetGraphicalInterface().EraseEntity(entity);
}

// The sides on which a carriageway is wider by an additional lane.
std::vector<Side> SidesWithLane(const PickedElement& surface) {
    std::vector<Side> sides;
    for (const c_RuMnDodatnaOsRedefinicija& line : surface.profile->GetDodatnaOsRedefinicije()) {
        if (line.kind != ElementPointMode::Lane || !line.horizontal ||
            line.point.elementType != surface.element->GetElemTipId())
            continue;
        for (const Side side : BothSides) {
            const auto inner = surface.FindCorner(PointId::LaneEdge[side]);
            const auto outer = surface.FindCorner(PointId::FirstWideningEdge[side]);
            // The line must place the outer edge of this very side, and that edge must lie apart
            // from the inner one, since a lane without width adds nothing. KeepCarriageway relies
            // on both corners being there for the sides given back.
            if (line.point.pointId == PointId::FirstWideningEdge[side] && inner && outer &&
                !AreWithin(*inner, *outer, PointTolerance))
                sides.push_back(side);
        }
    }
    return sides;
}

// What is built on the corner stays beside the axis as it is, also where the new surface is straight there.
void PutCornerOn(AcGePoint2dArray& shape, const PickedElement& surface, int id) {
    const auto corner = surface.FindCorner(id);
    // Compared by x alone, because the height is taken from the new surface and not from the
    // corner.
    const auto isThere = [&](const AcGePoint2d& vertex) {
        return std::abs(vertex.x - corner->x) < SamePlace;
    };
    if (!corner || std::ranges::any_of(shape, isThere)) return;
    for (std::size_t i = 1; i < shape.size(); ++i) {
        const AcGePoint2d from = shape[i - 1], to = shape[i];
        // Goes on unless the corner lies strictly between both ends, which also passes over
        // upright sides and so keeps the division below from being by zero. On a side from (0, 0)
        // to (4, -0.1), a corner at x = 1 gives the vertex (1, -0.025). A corner beyond the ends
        // of the shape isn't put in.
        if ((from.x - corner->x) * (to.x - corner->x) >= 0) continue;
        shape.insert(shape.begin() + i, from + (to - from) * ((corner->x - from.x) / (to.x - from.x)));
        return;
    }
}

// An old road that was measured to its edge, or not as far, says nothing of the lane that is added to it. The
// surface goes on there with the falls that it had. Both lines run towards the lane.
void GoOnAcrossLane(AcGePoint2dArray& shape, const AcGePoint2dArray& old, double inner, double outer) {
    constexpr double BrokenEdge = 0.5;  // metres of an old edge that the lane replaces
    const double outwards = outer < inner ? -1 : 1;
    // How far the last vertex lies beyond `from`, positive towards the lane. It reads shape.back()
    // at each call, so the result changes as vertices are taken off or added.
    const auto reach = [&](double from) { return (shape.back().x - from) * outwards; };
    // A line that reaches well into the lane has measured it and is kept. For a lane from x = 3 to
    // 6.5 the limit is min(0.5, 1.75) = 0.5: a line that ends at 3.4 is cut back and continued,
    // one that ends at 3.6 isn't.
    if (shape.empty() || reach(inner) > std::min(BrokenEdge, std::abs(outer - inner) / 2)) return;
    while (shape.size() > 1 && reach(inner) > SamePlace) shape.pop_back();
    const auto height = TopOfPath(old, shape.back().x);
    if (!height) return;
    // If the new line is at 10.2 where the old one was at 10.0, the old vertices farther out are
    // raised by 0.2. An equal lift for them keeps the falls between them.
    const AcGeVector2d lift{0, shape.back().y - *height};
    for (const AcGePoint2d& vertex : old)
        if (reach(vertex.x) < -SamePlace) shape.push_back(vertex + lift);
}

// What a measured surface leaves of a carriageway: the lanes beside it, and the corners on which others are
// built, which are the crown and the edges from which lanes have their width.
std::unique_ptr<AcDbPolyline> KeepCarriageway(const AcDbPolyline& measured, const PickedElement& surface) {
    AcGePoint2dArray shape = VerticesOf(measured), old = VerticesOf(*surface.line);
    // Both lines are reversed for the left side, and a second call with the same side turns them
    // back, so the result keeps the direction of `measured`.
    const auto turnTo = [&](Side side) {
        if (side == Side::Right) return;
        std::ranges::reverse(shape);
        std::ranges::reverse(old);
    };
    for (const Side side : SidesWithLane(surface)) {
        // The edge goes in first, since GoOnAcrossLane takes off vertices back to it and continues
        // from there. Without it, a line that ends a little beyond the edge would be cut back to
        // the vertex before.
        PutCornerOn(shape, surface, PointId::LaneEdge[side]);
        turnTo(side);
        GoOnAcrossLane(shape, old, surface.FindCorner(PointId::LaneEdge[side])->x,
                       surface.FindCorner(PointId::FirstWideningEdge[side])->x);
        turnTo(side);
    }
    PutCornerOn(shape, surface, PointId::Crown);
    return NewPolylineThrough(shape);
}

// `makeShape` gets the picked element and the added polyline, and gives the whole new shape or
// null when they don't join.
template <typename MakeShape>
void ReshapeByPolyline(MakeShape makeShape) {
    PickedPolyline added;
    PickedElement picked;
    if (!PickPolyline(Text::PickPolyline, added) || !PickElement(Text::PickElement, picked)) return;
    std::unique_ptr<AcDbPolyline> shape = makeShape(picked, *added.line);
    if (!shape) return Tell(Text::NotJoined);
    // This has to precede the match, which is made from the completed shape.
    if (IsCarriageway(picked.GetTypeName())) shape = KeepCarriageway(*shape, picked);
    c_RuMnPrPolylineMatch match(*picked.element, *shape, picked.view);
    if (IsCarriageway(picked.GetTypeName()) || IsUndersideOfLayer(picked.GetTypeName()))
        match.LetPointsMeet();
    if (!Reshape(picked, std::move(match))) return;
    // Reached only after the shape was stored. If Reshape fails, the added polyline is still in
    // the drawing for another try.
    Erase(added.id);
    Erase(picked.id);
}

// A calculated point that the user has picked.
struct PickedPoint {
    const c_RuMnPrProfil* profile = nullptr;
    BasePoint point;
};

std::optional<PickedPoint> PickCalculatedPoint(PointPurpose purpose) {
    PickedPoint picked;
    c_RuMnPrElement* element = nullptr;
    c_RuMnPrElemPoint* point = nullptr;
    c_Transform2d view = IdentityView;
    PickPrElemPoint(picked.point.reference, picked.profile, element, point, view, purpose);
    // GetPosition also fills in the position that is handed on. A pick without a point ends
    // quietly, one without a calculated position with a message.
    if (point && point->GetPosition(picked.point.position) == PointStatus::Calculated) return picked;
    if (point) Tell(Text::NoPlace);
    return std::nullopt;
}

std::optional<BasePoint> PickBase(const c_RuMnPrProfil& profile) {
    Tell(Text::ChooseBase);
    const auto base = PickCalculatedPoint(PointPurpose::ToBuildOn);
    if (!base) return std::nullopt;
    if (IsSameSection(*base->profile, profile)) return base->point;
    Tell(PickText::OtherSection);
    return std::nullopt;
}

}  // namespace

void NewElementFromPolylineCommand() {
    const c_RuMnPrProfil* profile = nullptr;
    c_Transform2d view = IdentityView;
    if (!PickPrProfil(profile, view) || !profile->GetElemTipMap()) return;
    const auto pick = PickEntity({Text::PickPolyline, "", 0}, LineOrPolyline());
    if (!pick) return;
    const auto [places, withinArcs] = GetEntityPlaces(pick.value.id, view);
    const c_RuMnPrElemTipId type = AskPrElemTip(*profile->GetElemTipMap());
    // Up to here nothing has changed, so a type number of 0 or a type that isn't free can simply
    // end the command.
    if (type.number == 0 || !CheckTypeIsFree(*profile, type)) return;

    // The places are hung on a section calculated without this type, so the new element isn't tied
    // to one of its own type.
    RecalculateWithout(*profile, {type});
    AddNewElement(*profile, HangPlaces(*profile, type, places, withinArcs));
    Erase(pick.value.id);
}

void UpdateFromPolylineCommand() {
    PickedElement picked;
    if (!PickElement(Text::PickPolyline, picked)) return;
    Reshape(picked, {*picked.element, *picked.line, picked.view});
    Erase(picked.id);
}

void ReplaceByPolylineCommand() {
    ReshapeByPolyline([](const PickedElement& picked, const AcDbPolyline& added) {
        return MakePolylineAlong(*picked.line, added);
    });
}

void CompleteByPolylineCommand() {
    ReshapeByPolyline([](const PickedElement& picked, const AcDbPolyline& added) {
        return JoinPolylines(*picked.line, added);
    });
}

void ChangePointKindCommand() {
    const auto picked = PickCalculatedPoint(PointPurpose::ToChange);
    if (!picked) return;
    const c_RuMnPrProfil& profile = *picked->profile;
    const c_RuMnPrPointReference& reference = picked->point.reference;
    // Checked before the questions, so that the user isn't asked about an element that can't be
    // edited.
    if (!FindEditable(profile, reference.elementType)) return;

    const auto kind = AskKeyword({Text::PointKind, Text::PointKindKeywords, 0});
    if (kind.IsEmpty()) return;
    const auto base = kind.Is("Vektor") ? PickBase(profile) : std::nullopt;
    if (kind.Is("Vektor") && !base) return;

    // Fetched after the last pick, because FindForEditing recalculates the section and gives the
    // element as it is then.
    c_RuMnPrElement* const element = FindForEditing(profile, reference.elementType);
    if (!element) return;
    if (kind.IsKeyword())
        element->ReplacePoint(reference, RebuiltPoint(nullptr, picked->point.position, base));
    // A base that is built on this very point closes a circle, and the trial then has no place for
    // the point. The check comes before StoreAndRedraw, so such a definition isn't stored.
    if (base && !TrialEvaluation(*element).PlaceOf(reference)) {
        RecalculateSection(profile);
        return Tell(Text::CircularBase);
    }
    if (!StoreAndRedraw(profile, *element) || !kind.Is("Fiksna")) return;
    // Looks at the point as stored, not at the one made above, since its kind may differ after
    // storing. The user is then told.
    const c_RuMnPrElement* const stored = profile.FindTmplElement(reference.elementType);
    const c_RuMnPrElemPoint* const point = stored ? stored->FindPointById(reference.pointId) : nullptr;
    if (point && point->GetKind() != PointKind::Fixed) Tell(Text::FollowsGradeLine);
}
