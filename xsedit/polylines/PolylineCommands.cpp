#include "xsedit/polylines/PolylineCommands.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/CurveUtilities.h"
#include "platform/database/entities/Polylines.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/PolylineMatch.h"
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
};

bool PickPolyline(Text prompt, PickedPolyline& picked, const Pickable& pickable = AnyPolyline()) {
    const auto pick = PickEntity({prompt, "", 0}, pickable);
    if (!pick) return false;
    picked.id = pick.value.id;
    picked.line = MakePolylineFromVertices(*Opened<AcDbPolyline>(picked.id));
    return true;
}

bool PickElement(Text prompt, PickedElement& picked) {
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
    if (picked.element->GetKind() == ElementKind::Area && last >= picked.element->GetPointCount() &&
        picked.line->pointAt(last).isEqualTo(picked.line->pointAt(0)))
        picked.line->removeVertexAt(last);
    return true;
}

// Gives the element the shape of the match, and draws it from the model again. True when that was stored.
bool Reshape(const PickedElement& picked, c_RuMnPrPolylineMatch match) {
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

// Whether an additional lane has any there.
bool HasWidth(const c_RuMnPrElement& surface, Side side) {
    const c_RuMnPrElemPoint* const inner = surface.FindPointById(PointId::LaneEdge[side]);
    const c_RuMnPrElemPoint* const outer = surface.FindPointById(PointId::FirstWideningEdge[side]);
    return inner && outer && !AreWithin(inner->GetPositionRef(), outer->GetPositionRef(), PointTolerance);
}

// How far aside of the axis the corners of a carriageway lie on which others are built: the crown, and the
// edge from which an additional lane has its width.
std::vector<double> OffsetsToKeep(const PickedElement& surface) {
    std::vector<double> offsets;
    const auto keep = [&](int id) {
        if (const c_RuMnPrElemPoint* const corner = surface.element->FindPointById(id))
            offsets.push_back(corner->GetPositionRef().x);
    };
    keep(PointId::Crown);
    for (const c_RuMnDodatnaOsRedefinicija& line : surface.profile->GetDodatnaOsRedefinicije()) {
        if (line.kind != ElementPointMode::Lane || !line.horizontal ||
            line.point.elementType != surface.element->GetElemTipId())
            continue;
        for (const Side side : BothSides)
            if (line.point.pointId == PointId::FirstWideningEdge[side] && HasWidth(*surface.element, side))
                keep(PointId::LaneEdge[side]);
    }
    return offsets;
}

// What is built on the corner stays beside the axis as it is, also where the new surface is straight there.
void PutCornerOn(AcDbPolyline& shape, double x) {
    const AcGePoint2dArray vertices = VerticesOf(shape);
    const auto isThere = [&](const AcGePoint2d& vertex) { return std::abs(vertex.x - x) < SamePlace; };
    if (std::ranges::any_of(vertices, isThere)) return;
    for (std::size_t i = 1; i < vertices.size(); ++i) {
        const AcGePoint2d &from = vertices[i - 1], &to = vertices[i];
        if ((from.x - x) * (to.x - x) < 0)
            return shape.addVertexAt(static_cast<int>(i),
                                     from + (to - from) * ((x - from.x) / (to.x - from.x)));
    }
}

template <typename MakeShape>
void ReshapeByPolyline(MakeShape makeShape) {
    PickedPolyline added;
    PickedElement picked;
    if (!PickPolyline(Text::PickPolyline, added) || !PickElement(Text::PickElement, picked)) return;
    const std::unique_ptr<AcDbPolyline> shape = makeShape(picked, *added.line);
    if (!shape) return Tell(Text::NotJoined);
    if (IsCarriageway(picked.GetTypeName()))
        for (const double offset : OffsetsToKeep(picked)) PutCornerOn(*shape, picked.view.GetX(offset));
    c_RuMnPrPolylineMatch match(*picked.element, *shape, picked.view);
    if (IsCarriageway(picked.GetTypeName()) || IsUndersideOfLayer(picked.GetTypeName()))
        match.LetPointsMeet();
    if (!Reshape(picked, std::move(match))) return;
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
    const AcGePoint2dArray places = GetEntityPlaces(pick.value.id, view);
    const c_RuMnPrElemTipId type = AskPrElemTip(*profile->GetElemTipMap());
    if (type.number == 0 || !CheckTypeIsFree(*profile, type)) return;

    RecalculateWithout(*profile, type);
    auto element = std::make_unique<c_RuMnPrElement>(type);
    AddTiedPoints(*profile, *element, places);
    AddNewElement(*profile, std::move(element));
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
    if (!FindEditable(profile, reference.elementType)) return;

    const auto kind = AskKeyword({Text::PointKind, Text::PointKindKeywords, 0});
    if (kind.IsEmpty()) return;
    const auto base = kind.Is("Vektor") ? PickBase(profile) : std::nullopt;
    if (kind.Is("Vektor") && !base) return;

    c_RuMnPrElement* const element = FindForEditing(profile, reference.elementType);
    if (!element) return;
    if (kind.IsKeyword())
        element->ReplacePoint(reference, RebuiltPoint(nullptr, picked->point.position, base));
    if (base && !TrialEvaluation(*element).PlaceOf(reference)) {
        RecalculateSection(profile);
        return Tell(Text::CircularBase);
    }
    if (!StoreAndRedraw(profile, *element) || !kind.Is("Fiksna")) return;
    const c_RuMnPrElement* const stored = profile.FindTmplElement(reference.elementType);
    const c_RuMnPrElemPoint* const point = stored ? stored->FindPointById(reference.pointId) : nullptr;
    if (point && point->GetKind() != PointKind::Fixed) Tell(Text::FollowsGradeLine);
}
