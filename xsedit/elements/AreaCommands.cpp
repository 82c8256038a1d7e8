/*
 * Lets the user make, edit, delete and list the areas of a drawn cross section. A command begins
 * with a pick, which gives the section, an element, perhaps a point, and the view that turns
 * places in the drawing into places in the section. Picked points become corners that refer to
 * them, and both CreatePrArea and the point editor get them through PickSectionPoints. A new area
 * is built apart from the section and added only after the last question has been answered.
 */
#include "xsedit/elements/AreaCommands.h"

#include "design/objects/DesignObject.h"
#include "host/geometry/PolyLine2d.h"
#include "host/prompts/Deletion.h"
#include "xsection/elements/Quantities.h"
#include "xsection/profile/FreeCorners.h"
#include "xsedit/elements/AreasOnLines.h"
#include "xsedit/elements/ElementCommands.h"
#include "xsedit/elements/ElementStoring.h"
#include "xsedit/elements/ElementTexts.h"
#include "xsedit/elements/PointEditor.h"
#include "xsedit/picking/PointPicks.h"
#include "xsedit/points/TiedPoints.h"
#include "xsedit/sections/SectionChanges.h"
#include "xsedit/trees/ElementDialogs.h"

namespace {

// Beginning with the markers of that element. None when the user gives up.
std::optional<c_RuMnPrPointReferenceArray> PickSectionPoints(const c_RuMnPrProfil& profile,
                                                             c_RuMnPrElement* element,
                                                             const c_Transform2d& view) {
    // PickPoints may turn this pointer to another section, so the caller's own is left alone and
    // compared with it afterwards.
    const c_RuMnPrProfil* picked = &profile;
    c_RuMnPrPointReferenceArray points;
    if (PickPoints(picked, element, points, view) == 0) return std::nullopt;
    if (IsSameSection(*picked, profile)) return points;
    Tell(PickText::OtherSection);
    return std::nullopt;
}

// Each picked point goes in behind the one before it, which keeps the order of picking: three
// points at index 2 become corners 2, 3 and 4, and the corner that was at 2 is then at 5.
bool InsertPickedPoints(const c_RuMnPrProfil& profile, c_RuMnPrElement& area, int index,
                        const c_Transform2d& view) {
    const auto points = PickSectionPoints(profile, &area, view);
    if (!points) return false;
    for (const c_RuMnPrPointReference& point : *points)
        area.InsertPointAt(index++, MakeCornerOn(profile, point));
    return !points->empty();
}

// False when the user gives up, or asks for what can't be.
bool AskHowToClose(c_RuMnPrPovrsina& area, const c_RuMnPrProfil& profile) {
    const auto answer = AskKeyword({AreaText::CloseAlongGround, ElementText::YesNoKeywords});
    // Closing along the ground is refused before anything is set. Giving up sets the area to not
    // closed, but the result is then false as well, and CreatePrArea drops the area.
    if (answer.Is("Da") && !area.CanCloseWithTerrain(profile)) {
        Tell(AreaText::EndsOffGround);
        return false;
    }
    area.SetCloseWithTerrain(answer.Is("Da"));
    return answer.IsKeyword();
}

// As when its points were picked in another order than they have along it.
bool CrossesItself(const c_RuMnPrElement* shown) {
    const auto* const area = dynamic_cast<const c_RuMnPrPovrsina*>(shown);
    return area && area->CrossesItself();
}

// Where areas cover each other, the one that is drawn on top. Null beside them all.
c_RuMnPrElement* FindTopArea(const c_RuMnPrProfil& profile, const AcGePoint2d& place) {
    // The search doesn't stop at the first hit: the elements are gone through in the list's order,
    // and a later area that has the place overrides an earlier one.
    c_RuMnPrElement* top = nullptr;
    for (c_RuMnPrElement& element : profile.GetElements().Items()) {
        const auto* const area = dynamic_cast<const c_RuMnPrPovrsina*>(&element);
        if (!area) continue;
        for (const AcGePoint2dArray& outline : area->GetOutlines()) {
            c_PolyLine2d ring;
            for (const AcGePoint2d& corner : outline) ring.AddXY(corner.x, corner.y);
            if (!ring.empty()) ring.AddPoint(c_Point2d(ring.front()));
            if (ring.IsPointInside({place.x, place.y})) top = &element;
        }
    }
    return top;
}

// An area never takes the place of a line, on which it may well be built.
bool CheckTypeServes(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    // An area of that type that is already there is no obstacle, for FindTypeForArea then finds
    // another type for the new one, unless both have the same corners.
    const c_RuMnPrElement* const present = profile.FindElement(type);
    if (!present || present->GetKind() == ElementKind::Area) return true;
    Tell(ElementText::TypeIsTaken);
    return false;
}

class AreaPointEditor final : public PointEditor {
public:
    AreaPointEditor(const c_RuMnPrProfil& profile, const c_Transform2d& view) : PointEditor(profile, view) {}

private:
    Question WhichToDelete() const override { return {AreaText::Deleting, AreaText::DeletingKeywords}; }
    Question WhereToInsert() const override { return {AreaText::Inserting, AreaText::InsertingKeywords}; }
    bool MayChangeElement() const override {
        Tell(AreaText::ForeignPoint);
        return false;
    }
    bool Insert(c_RuMnPrElement& area, c_RuMnPrPointReference before) override {
        return InsertAreaPoints(m_profile, before, area, m_view);
    }
    bool Append(c_RuMnPrElement& area) override { return AppendAreaPoints(m_profile, area, m_view); }
};

// What the commands below begin with.
struct PickedArea {
    // Set by PickLine or Pick, and to be used only when that has returned true. Even then `point`
    // may be null, as after a pick of an area in the drawing.
    const c_RuMnPrProfil* profile = nullptr;
    c_RuMnPrElement* element = nullptr;
    c_RuMnPrElemPoint* point = nullptr;
    c_Transform2d view = IdentityView;

    bool PickLine() {
        return PickPrElementWithPoint(profile, element, point, view, AnyLine()) != ElementPick::Nothing;
    }
    bool Pick() { return PickPrArea(profile, element, point, view) != ElementPick::Nothing; }
};

}  // namespace

void AreaMenuCommand() {
    const auto choice = AskKeyword({AreaText::Menu, AreaText::MenuKeywords, 0});
    if (choice.Is("Nova")) CreatePrArea();
    if (choice.Is("Popravi")) EditAreaPoints();
    if (choice.Is("Brisi")) DeletePickedArea();
    if (choice.Is("Seznam")) ShowAreaList();
}

ElementPick PickPrArea(const c_RuMnPrProfil*& profile, c_RuMnPrElement*& area, c_RuMnPrElemPoint*& point,
                       c_Transform2d& view) {
    // Cleared first, for a pick in the drawing finds an area without a point; only the choice in
    // the list can set one.
    point = nullptr;
    const auto picked = PickShownElement({AreaText::Pick, AreaText::PickKeywords}, AnyArea());
    if (picked.Is("Seznam") && PickPrProfil(profile, view))
        return ChooseInList(c_DlgPpEditPovrsine(*profile), *profile, area, point);
    if (!picked) return ElementPick::Nothing;
    picked.value.CopyTo(profile, area, view);
    // Where areas overlap, the picked one may lie beneath another at that place, so the top one is
    // taken. When no area has the place inside it, the picked one stays.
    if (c_RuMnPrElement* const top = FindTopArea(*profile, PlaceInSection(view, picked.value.at))) area = top;
    return ElementPick::Element;
}

void CreatePrArea() {
    PickedArea start;
    if (!start.PickLine() || !start.profile->GetElemTipMap()) return;
    const c_RuMnPrProfil& profile = *start.profile;
    const c_RuMnPrElemTipId type = AskPrAreaTip(*profile.GetElemTipMap());
    if (type.number == 0 || !CheckTypeServes(profile, type)) return;

    const auto points =
        PickSectionPoints(profile, FindForEditing(profile, start.element->GetElemTipId()), start.view);
    if (!points) return;
    if (points->size() < 2) return Tell(AreaText::TooFewPoints);
    auto area = std::make_unique<c_RuMnPrPovrsina>(FindTypeForArea(profile, type, *points));
    for (const c_RuMnPrPointReference& point : *points) area->AddPoint(MakeCornerOn(profile, point));
    Tell(AreaText::PointsAdded);
    if (!AskHowToClose(*area, profile)) return;
    // Two corners enclose something only together with the ground between them.
    if (points->size() == 2 && !area->IsClosedWithTerrain()) return Tell(AreaText::OnlyALine);
    // Has to follow the question about closing: whether the side from the last corner back to the
    // first is searched for bends depends on the answer.
    AddHiddenBends(profile, *area);

    // Kept now, because `area` can't be asked any more once it has been moved into the section.
    const c_RuMnPrElemTipId made = area->GetElemTipId();
    AddNewArea(profile, std::move(area));
    Tell(CrossesItself(profile.FindElement(made)) ? AreaText::CrossesItself : AreaText::Made);
    if (const int count = CountAreasOfName(profile, type); count > 1)
        acutPrintf(LoadRuviString(AreaText::AddUp), ElementName(profile, type), count);
    if (!profile.GetDesignObject()->GetRisiPovrsine()) Tell(AreaText::NotDrawn);
}

void EditAreaPoints() {
    if (PickedArea area; area.Pick())
        AreaPointEditor(*area.profile, area.view).Run(PointEditor::Mode::Insert, *area.element, area.point);
}

bool AppendAreaPoints(const c_RuMnPrProfil& profile, c_RuMnPrElement& area, const c_Transform2d& view) {
    return InsertPickedPoints(profile, area, area.GetPointCount(), view);
}

bool InsertAreaPoints(const c_RuMnPrProfil& profile, const c_RuMnPrPointReference& before,
                      c_RuMnPrElement& area, const c_Transform2d& view) {
    // The id is looked up among the area's own points; for one that isn't there, the user isn't
    // asked to pick and nothing is inserted.
    const int index = area.FindPointIndex(area.FindPointById(before.pointId));
    return index >= 0 && InsertPickedPoints(profile, area, index, view);
}

void DeletePickedArea() {
    PickedArea area;
    if (!area.Pick()) return;
    // A copy, for the element from which it is read is gone after the removal, while the messages
    // still need its type.
    const c_RuMnPrElemTipId type = area.element->GetElemTipId();
    if (IsDrawnInSection(*area.profile, type) && !MayDelete(ElementName(*area.profile, type))) return;
    if (!RemovePrElementOfType(*area.profile, type, false)) return;
    ShowChangedSection(*area.profile);
    acutPrintf(LoadRuviString(AreaText::Deleted), ElementName(*area.profile, type));
    TellHowToRestore(*area.profile, type);
}

void ShowAreaList() {
    const c_RuMnPrProfil* profile = nullptr;
    if (c_Transform2d view = IdentityView; PickPrProfil(profile, view)) c_DlgPpEditPovrsine(*profile).run();
}
