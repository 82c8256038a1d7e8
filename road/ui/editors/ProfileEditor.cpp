/*
 * Lets the user lay and change a grade line in the drawn profile, in a loop over adding, editing
 * and deleting. The base class asks the questions, converts between drawing coordinates and
 * (station, height), and follows the keywords; its two subclasses decide what an element is, how
 * it is found and how it moves. An edit finds the element, checks that it can be edited,
 * determines where it is held and only then asks for the new place. The entry points choose the
 * subclass, the first state and the road whose sections can be shown.
 */
#include "road/ui/editors/ProfileEditor.h"

#include "alignment/curves/Cascade.h"
#include "alignment/curves/GradeBreak.h"
#include "host/drawing/CurrentView.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Transform2d.h"
#include "model/settings/DesignSettings.h"
#include "road/RoadObject.h"
#include "road/ui/curves/CurveDialogs.h"
#include "road/ui/curves/CurveEdits.h"
#include "road/ui/editors/EditedAlignment.h"
#include "road/ui/editors/EditorTexts.h"
#include "road/ui/editors/SectionPlacing.h"
#include "road/ui/shared/Questions.h"

namespace {

// The questions, which are the same whatever a grade line is made of. Points are (station, height).
class ProfileEditor {
public:
    // The road is that whose sections can be shown; there may be none.
    ProfileEditor(c_RuMnDesignObject& object, c_RuMnAlignment& gradeLine, c_RuRdRoadObject* road)
        : m_object(object), m_gradeLine(gradeLine), m_road(road) {}
    virtual ~ProfileEditor() = default;

    void Run(ProfileEditing start);

protected:
    // False when nothing was inserted; Add then tells the user.
    virtual bool Insert(const c_Point2d& point) = 0;
    virtual Question WhichToEdit() const = 0;
    // Null when there is no element at the point.
    virtual c_RuMnKrivina* FindToEdit(const c_Point2d& point) const = 0;
    // Guards the static_cast in Move, so it must accept only the type that the same subclass casts
    // to.
    virtual bool CanEdit(const c_RuMnKrivina& element) const = 0;
    // Where the user holds an element that can be edited, once it is picked.
    virtual c_Point2d GetHeld(const c_RuMnKrivina& element, const c_Point2d& picked) const = 0;
    // By the place where it is held, within an edit.
    virtual void Move(c_RuMnKrivina& element, const c_Point2d& held, const c_Point2d& to) = 0;

    c_RuMnDesignObject& m_object;
    EditedAlignment m_gradeLine;
    c_RuRdRoadObject* m_road;

private:
    void Add();
    void Edit();
    void Delete();
    void Follow(const Answer<c_Point2d>& answer);
    Answer<c_Point2d> AskInProfile(const Question& question, std::optional<c_Point2d> base = {}) const;

    std::optional<ProfileEditing> m_state;  // none once the user has cancelled
};

void ProfileEditor::Run(ProfileEditing start) {
    const c_Ruvi_ResourceOverride resources;
    // The step of the loop is empty because the states themselves set m_state, and Follow clears
    // it on cancel.
    for (m_state = start; m_state && m_gradeLine.IsThere();) {
        switch (*m_state) {
            case ProfileEditing::Add:
                Add();
                break;
            case ProfileEditing::Edit:
                Edit();
                break;
            case ProfileEditing::Delete:
                Delete();
                break;
        }
    }
}

Answer<c_Point2d> ProfileEditor::AskInProfile(const Question& question, std::optional<c_Point2d> base) const {
    // Callers work in (station, height) while the user picks in the drawing. The base point is
    // therefore transformed on the way in and the answer inverted on the way out.
    c_Transform2d profile{};
    m_object.GetVpTransform(profile);
    if (base) profile.ApplyToPoint(*base);
    Answer<c_Point2d> answer = AskPoint(question, base);
    // Also done when no point was given, which does no harm as callers read the value only after
    // testing the answer.
    profile.InvertPoint(answer.value);
    return answer;
}

// Any answer but a point, to the first question of a state.
void ProfileEditor::Follow(const Answer<c_Point2d>& answer) {
    if (answer.IsCancelled()) m_state.reset();
    if (answer.Is("Undo")) m_gradeLine.Undo();
    // The keyword pRofil also switches to adding, so that is where the user is after the sections
    // have been placed. Without a road, this switch is its only effect.
    if (answer.Is("Add") || answer.Is("pRofil")) m_state = ProfileEditing::Add;
    if (answer.Is("Edit")) m_state = ProfileEditing::Edit;
    if (answer.Is("Delete")) m_state = ProfileEditing::Delete;
    if (answer.Is("pRofil") && m_road) SelectPrecniVp(*m_road);
}

void ProfileEditor::Add() {
    const auto point = AskInProfile({EditorText::AddBreak, EditorText::AddBreakKeywords});
    if (!point) return Follow(point);
    if (!Insert(point.value)) return Tell(GradeLineText::BreakRefused);
    m_gradeLine.TellProblems();
}

void ProfileEditor::Edit() {
    const auto picked = AskInProfile(WhichToEdit());
    if (!picked) return Follow(picked);
    c_RuMnKrivina* element = FindToEdit(picked.value);
    if (!element) return Tell(EditorText::NoElement);
    if (!CanEdit(*element)) return;

    const c_Point2d held = GetHeld(*element, picked.value);
    // The held point is the base of the line to the cursor, and Move needs it again to work out
    // the shift.
    const auto to = AskInProfile({EditorText::MoveBreak, EditorText::MoveBreakKeywords}, held);
    if (to.Is("Numericno") && EditVpKrivina(m_object, *element)) m_gradeLine.TellProblems();
    if (!to) return;
    // Tested before the edit begins, so a refused move leaves the element untouched. The state
    // stays the same, and the user can pick again.
    if (!StaysInOrder(*element, to.value.x)) return Tell(GradeLineText::PastNeighbour);
    ChangeCurve(*element, [&] { Move(*element, held, to.value); });
    m_gradeLine.TellProblems();
}

void ProfileEditor::Delete() {
    if (const auto picked = AskInProfile({EditorText::DeleteBreak, "", 0})) {
        c_RuMnKrivina* element = m_gradeLine.FindPicked(picked.value);
        // Returns before the state changes, so after a miss the user is asked again which one to
        // delete.
        if (!element) return Tell(EditorText::NoElement);
        m_gradeLine->RemoveKrivina(element, true);
        m_gradeLine.TellProblems();
    }
    // Reached after a deletion and after cancelling alike: one element is deleted at a time, and
    // cancelling here doesn't end the session.
    m_state = ProfileEditing::Add;
}

class BreakEditor : public ProfileEditor {
public:
    // The road is passed on as the one with the sections too, so m_road is never null here and
    // Insert can use it untested.
    BreakEditor(c_RuRdRoadObject& road, c_RuMnAlignment& gradeLine) : ProfileEditor(road, gradeLine, &road) {}

private:
    bool Insert(const c_Point2d& point) override {
        const double radius = m_object.GetNastavitve().GetDouble(Setting::NewVerticalRadius);
        // The station is tested first, so nothing is created where it isn't free.
        return IsStationFree(*m_gradeLine, point.x) &&
               m_road->CreateVertLom(&*m_gradeLine, point.x, point.y, radius);
    }
    Question WhichToEdit() const override { return {EditorText::EditBreak, EditorText::EditBreakKeywords}; }
    c_RuMnKrivina* FindToEdit(const c_Point2d& point) const override {
        return m_gradeLine->FindKrivinaByTeme(point);
    }
    bool CanEdit(const c_RuMnKrivina& element) const override {
        return dynamic_cast<const c_RuMnKrivVertLom*>(&element) != nullptr;
    }
    c_Point2d GetHeld(const c_RuMnKrivina& element, const c_Point2d& picked) const override {
        // Holding the break by its apex lets the line to the cursor start there, however far off
        // the pick was.
        return ApexOf(&element).value_or(picked);
    }
    // The held point isn't needed, because the break takes over the station and height of the new
    // point as they are.
    void Move(c_RuMnKrivina& element, const c_Point2d& /*held*/, const c_Point2d& to) override {
        auto& gradeBreak = static_cast<c_RuMnKrivVertLom&>(element);
        gradeBreak.SetStac(to.x, true);
        gradeBreak.SetVisina(to.y, true);
    }
};

class CascadeEditor : public ProfileEditor {
public:
    using ProfileEditor::ProfileEditor;

private:
    bool Insert(const c_Point2d& point) override {
        // Both heights are that of the picked point, so a new cascade begins without a step.
        return InsertCascade(*m_gradeLine, point.x, point.y, point.y);
    }
    Question WhichToEdit() const override {
        return {EditorText::EditCascade, EditorText::EditCascadeKeywords};
    }
    c_RuMnKrivina* FindToEdit(const c_Point2d& point) const override { return m_gradeLine.FindPicked(point); }
    bool CanEdit(const c_RuMnKrivina& element) const override {
        return element.GetType() == CurveKind::Cascade;
    }
    // By its foot or its crown, whichever is nearer.
    c_Point2d GetHeld(const c_RuMnKrivina& element, const c_Point2d& picked) const override {
        // Required by the call, but only the nearest point is of interest.
        double localStac = 0;
        return element.GetNearestPoint(picked, localStac);
    }
    // The step stays as high as it is.
    void Move(c_RuMnKrivina& element, const c_Point2d& held, const c_Point2d& to) override {
        auto& cascade = static_cast<c_RuMnKrivVertKaskada&>(element);
        // Both heights get the same shift. With heights of 100.0 and 102.5, held at 100.0 and
        // moved to 101.2, the rise is 1.2 and they become 101.2 and 103.7. Held at 102.5 and moved
        // to the same place, the rise is -1.3 and they become 98.7 and 101.2.
        const double rise = to.y - held.y;
        cascade.SetStac(to.x, true);
        cascade.SetVisini(cascade.GetVisina1() + rise, cascade.GetVisina2() + rise, true);
    }
};

}  // namespace

void ShowProfile(c_RuRdRoadObject& road) {
    road.DrawVp();
    AcGeBoundBlock2d view, profile;
    GetCurrentViewExtents(view);
    // The order matters: ZoomVp is tried only when the profile has bounds and lies wholly outside
    // the view, and the frame is zoomed to only if that fails.
    if (!road.GetVpBoundBlock(profile) || !view.isDisjoint(profile) || road.ZoomVp()) return;
    // One without ground and grade line has only its frame yet.
    GetGraphicalInterface().ZoomWindow(profile.minPoint(), profile.maxPoint());
}

void EditVp(c_RuRdRoadObject& object, c_RuMnAlignment& gradeLine, ProfileEditing start) {
    BreakEditor(object, gradeLine).Run(start);
}

void EditVpRegulacija(c_RuRdRoadObject& river, c_RuMnAlignment& gradeLine, ProfileEditing start) {
    CascadeEditor(river, gradeLine, &river).Run(start);
}

void EditVpOdvodnja(c_RuMnDesignObject& drain, c_RuMnAlignment& gradeLine) {
    c_RuRdRoadObject* road = ToRoadObject(drain.GetOs().GetOwner());
    if (road) ShowProfile(*road);
    // The river's profile has been shown by now; without a road, the editor offers no placing of
    // its sections.
    if (road && road->GetObjectKind() == DesignObjectKind::Regulation) road = nullptr;
    // An empty grade line has nothing to edit yet.
    CascadeEditor(drain, gradeLine, road)
        .Run(gradeLine.IsEmpty() ? ProfileEditing::Add : ProfileEditing::Edit);
}
