/*
 * Runs the loop in which the user lays out an axis in plan: each pass asks the question of the
 * current state, and the answer is either a point to work with or a keyword that changes the
 * state. New curves, whether given by an arc or an apex, come together in one insertion step that
 * also rounds off the former end of the axis. Editing goes back and forth between moving the apex
 * and redefining the arc of the same curve. A river runs through the same code with a flag that
 * drops the default radius and transitions and chooses other questions and dialogs.
 */
#include "road/ui/editors/PlanEditor.h"

#include "alignment/curves/CurveProblems.h"
#include "alignment/curves/HorizontalCurve.h"
#include "model/settings/DesignSettings.h"
#include "road/RoadObject.h"
#include "road/ui/curves/CurveDialogs.h"
#include "road/ui/curves/CurveEdits.h"
#include "road/ui/editors/ArcJig.h"
#include "road/ui/editors/EditedAlignment.h"
#include "road/ui/editors/EditorTexts.h"
#include "road/ui/editors/JoiningCurves.h"
#include "road/ui/editors/PartialTransition.h"
#include "road/ui/editors/SectionPlacing.h"
#include "road/ui/editors/TangentEditor.h"
#include "road/ui/points/DistancePointsWindow.h"
#include "road/ui/shared/Questions.h"

#include <utility>

namespace {

using enum PlanEditing;
using Text = EditorText;

// What a new curve gets.
struct CurveDefaults {
    // A river gets these zeros unchanged, and a radius of 0 also keeps BendFormerEnd from touching
    // the neighbour.
    double radius = 0;
    double transitionLength = 0;
    TransitionType transitionType = TransitionType::Clothoid;
};

// Where a new curve goes, and its first point.
struct Insertion {
    c_RuMnKrivina* before;  // null at the end
    c_Point2d point;
};

// None both when the user gives no third point, which passes silently, and when the three points
// make no valid arc, which is told.
std::optional<c_Arc2d> AskRestOfArc(const c_Point2d& first, const c_Point2d& second) {
    c_Point2d third;
    if (!GetArcThirdPoint(first, second, third)) return {};
    const c_Arc2d arc(first, second, third);
    if (arc.valid) return arc;
    Tell(Text::NoArc);
    return {};
}

// Two apexes in one place would make a corner without a curve.
bool IsApexAt(const c_RuMnKrivina* curve, const c_Point2d& point) {
    // Callers pass neighbours without testing them, so this relies on ApexOf giving none for a
    // null curve.
    const auto apex = ApexOf(curve);
    return apex && apex->GetDistanceTo(point) < ShortestStraight;
}

class PlanEditor {
public:
    PlanEditor(c_RuRdRoadObject& object, c_RuMnAlignment& axis, bool isRiver)
        : m_object(object), m_axis(axis), m_isRiver(isRiver) {}

    void Run(PlanEditing start);

private:
    void AddArc();
    void AddApex();
    void EditCurve();
    void DeleteCurve();

    void Follow(const Answer<c_Point2d>& answer);
    // Remembers the state being left: Delete chosen while editing sets m_previous to EditCurves,
    // and DeleteCurve uses that to find its way back.
    void GoTo(PlanEditing state) { m_previous = std::exchange(m_state, state); }
    CurveDefaults Defaults() const;
    void Insert(c_RuMnKrivina* before, std::unique_ptr<c_RuMnKrivLokPreh> curve);
    void BendFormerEnd(const c_RuMnKrivina& added);
    std::optional<Insertion> AskInsertion(const Question& question, Text pickCurve, Text pickPoint);

    bool JoinParts(c_RuMnKrivLokPreh& curve, const c_Point2d& picked);
    // Each is true when the user wants the other way of defining the curve.
    bool MoveApex(c_RuMnKrivLokPreh& curve);
    bool ChangeArc(c_RuMnKrivLokPreh& curve);
    void OpenDialog(c_RuMnKrivLokPreh& curve);

    c_RuRdRoadObject& m_object;
    EditedAlignment m_axis;
    bool m_isRiver;
    PlanEditing m_state = AddApexes;
    PlanEditing m_previous = AddApexes;
    bool m_hasEnded = false;
};

void PlanEditor::Run(PlanEditing start) {
    const c_Ruvi_ResourceOverride resources;
    m_state = start;
    m_axis.TellProblems();  // those of another day
    while (!m_hasEnded && m_axis.IsThere()) {
        // Done before each question, so the dialog shows the axis as the previous pass left it.
        if (!m_isRiver) UpdateDistancePointsDialog(m_object);
        // Each state needs a case here. One without it would ask nothing, and the loop would spin
        // without a chance to cancel.
        switch (m_state) {
            case AddArcs:
                AddArc();
                break;
            case EditCurves:
                EditCurve();
                break;
            case DeleteCurves:
                DeleteCurve();
                break;
            case AddApexes:
                AddApex();
                break;
        }
    }
}

// Any answer but a point, to the first question of a state.
void PlanEditor::Follow(const Answer<c_Point2d>& answer) {
    // A keyword that none of these lines knows changes nothing, and Run asks the same question
    // again.
    if (answer.IsCancelled()) m_hasEnded = true;
    if (answer.Is("Undo")) m_axis.Undo();
    if (answer.Is("Lok")) GoTo(AddArcs);
    if (answer.Is("Edit")) GoTo(EditCurves);
    if (answer.Is("Delete")) GoTo(DeleteCurves);
    if (answer.Is("Teme") || answer.Is("Add")) GoTo(AddApexes);
    if (answer.Is("Tangente")) EditTangents(m_axis);
    if (answer.Is("pRofil")) SelectPrecniOs(m_object);
    if (answer.Is("Slok") && !m_isRiver) EditOsSlok(*m_axis);
}

// Read anew at each call, so a setting changed during the session counts for the next curve.
CurveDefaults PlanEditor::Defaults() const {
    if (m_isRiver) return {};
    const c_RuMnDesignNastavitve& settings = m_object.GetNastavitve();
    return {settings.GetDouble(Setting::NewRadius), settings.GetDouble(Setting::NewTransitionLength),
            m_object.GetPrehodnicaTip()};
}

// The undo group is opened before the straight is freed, so that freeing, inserting and bending
// the former end are undone together. The reference to the curve is taken before the move, because
// the pointer is empty afterwards. BendFormerEnd looks at the curve's neighbours and therefore has
// to follow the insertion.
void PlanEditor::Insert(c_RuMnKrivina* before, std::unique_ptr<c_RuMnKrivLokPreh> curve) {
    const TransitionType type = Defaults().transitionType;
    curve->SetTipPrehodnic(type, type);
    const c_RuMnKrivLokPreh& added = *curve;
    const UndoGroup step(UndoKind::InsertCurve);
    FreeStraightBefore(*m_axis, before);
    m_axis->InsertKrivina(before, std::move(curve), true, true);
    BendFormerEnd(added);
    m_axis.TellProblems();
}

// What was an end of the axis until a curve was added there is a bend now. That of a polyline has no radius.
void PlanEditor::BendFormerEnd(const c_RuMnKrivina& added) {
    c_RuMnKrivina* const neighbour = added.GetNext() ? added.GetNext() : added.GetPrev();
    auto* const end = dynamic_cast<c_RuMnKrivLokPreh*>(neighbour);
    const CurveDefaults defaults = Defaults();
    // Only a curve without a next or a previous one has prolonged the axis. Say C is added after A
    // and B: C has no next, so the neighbour is B, which now lies between A and C and gets the
    // default radius if it had 0. If A was alone, it is still an end afterwards and stays as it
    // is.
    const bool isProlonged = !added.GetNext() || !added.GetPrev();
    if (!isProlonged || !end || !end->GetPrev() || !end->GetNext() || end->GetRadij() != 0 ||
        defaults.radius == 0)
        return;
    ChangeCurve(*end, [&] {
        end->SetRadij(defaults.radius, true);
        end->SetDolzinaPrehodnice1(defaults.transitionLength, true);
        end->SetDolzinaPrehodnice2(defaults.transitionLength, true);
        end->SetTipPrehodnic(defaults.transitionType, defaults.transitionType);
    });
}

// A point given at once means adding at the end. The keyword Insert asks two more questions, for
// the curve to insert before and for the point. In the other cases the result is none, and the
// caller just returns so that Run can ask again, perhaps in another state.
std::optional<Insertion> PlanEditor::AskInsertion(const Question& question, Text pickCurve, Text pickPoint) {
    const auto answer = AskPoint(question);
    if (answer) return Insertion{nullptr, answer.value};
    if (!answer.Is("Insert")) {
        Follow(answer);
    } else if (m_axis->IsEmpty()) {
        Tell(Text::NoCurve);
    } else if (const auto atCurve = AskPoint({pickCurve})) {
        if (const auto point = AskPoint({pickPoint}))
            return Insertion{m_axis.FindPicked(atCurve.value), point.value};
    }
    return {};
}

void PlanEditor::AddArc() {
    const auto start =
        AskInsertion({Text::AddArc, Text::AddArcKeywords}, Text::InsertArcBefore, Text::InsertedArc);
    if (!start) return;
    const auto second = AskPoint({Text::AddedArcSecondPoint}, start->point);
    if (!second) return Follow(second);
    const auto arc = AskRestOfArc(start->point, second.value);
    if (!arc) return;

    const double transition = Defaults().transitionLength;
    Insert(start->before, std::make_unique<c_RuMnKrivLokPreh>(&*m_axis, *arc, transition, transition));
}

void PlanEditor::AddApex() {
    const auto apex =
        AskInsertion({Text::AddApex, Text::AddApexKeywords}, Text::InsertApexBefore, Text::InsertedApex);
    if (!apex) return;
    // This is the curve that will precede the new apex, whereas the field of the same name is the
    // one that will follow it. When adding at the end, it is the last curve of the axis.
    const c_RuMnKrivina* before = apex->before ? apex->before->GetPrev() : m_axis->GetLastKrivina();
    if (IsApexAt(before, apex->point) || IsApexAt(apex->before, apex->point)) return Tell(Text::ApexTaken);

    const CurveDefaults defaults = Defaults();
    Insert(apex->before,
           std::make_unique<c_RuMnKrivLokPreh>(&*m_axis, apex->point, defaults.radius,
                                               defaults.transitionLength, defaults.transitionLength));
}

void PlanEditor::DeleteCurve() {
    const auto picked = AskPoint({Text::DeleteCurve, "", 0});
    // Not passed to Follow, so that cancelling here leads back to the former state instead of
    // ending the session.
    if (!picked) return GoTo(m_previous);
    // From the first pick on, even one that hits no curve, leaving this state leads to editing.
    m_previous = EditCurves;
    c_RuMnKrivina* curve = m_axis.FindPicked(picked.value);
    if (!curve) return Tell(Text::NoCurveToDelete);
    // Opened only once a curve is found, so a miss leaves no empty undo step.
    const UndoGroup step(UndoKind::RemoveCurve);
    RemoveCurve(*curve);
    m_axis.TellProblems();
}

void PlanEditor::EditCurve() {
    const auto picked = AskPoint({Text::EditCurve, Text::EditCurveKeywords});
    if (!picked) return Follow(picked);
    c_RuMnKrivina* nearest = m_axis.FindPicked(picked.value);
    if (!nearest) return Tell(Text::NoCurve);
    auto* curve = dynamic_cast<c_RuMnKrivLokPreh*>(nearest);
    // Other kinds of curve can't be edited here and are passed over silently.
    if (!curve || JoinParts(*curve, picked.value)) return;

    // Begins with the apex if there is one to move, otherwise with the arc. Each method returns
    // true to hand over to the other: the keyword Lok leads from MoveApex to ChangeArc, and Teme
    // leads back. The first false ends the work on this curve.
    bool byApex = MovableApex(*curve).has_value();
    while (byApex ? MoveApex(*curve) : ChangeArc(*curve)) byApex = !byApex;
}

// An arc in parts is drawn with the apexes of its parts, which may lie far from the one that can be moved.
bool PlanEditor::JoinParts(c_RuMnKrivLokPreh& curve, const c_Point2d& picked) {
    // Parts are joined only if the two apexes are distinct and the pick isn't nearer to the
    // movable one. With the drawn apex 2 from the pick and the movable one 40 away, the user meant
    // the drawn one, and the parts are joined; the other way round, editing goes on.
    const auto drawn = ApexOf(&curve), movable = MovableApex(curve);
    if (!drawn || !movable || drawn->GetDistanceTo(*movable) < ShortestStraight ||
        movable->GetDistanceTo(picked) < drawn->GetDistanceTo(picked))
        return false;
    // The edit itself is empty: the joining is left to what ChangeCurve does around it.
    ChangeCurve(curve, [] {});
    Tell(Text::PartsJoined);
    return true;
}

bool PlanEditor::MoveApex(c_RuMnKrivLokPreh& curve) {
    // There is no apex to move in this case, so true sends the user on to ChangeArc.
    if (IsArcAtEnd(curve)) {
        Tell(Text::ArcAtEnd);
        return true;
    }
    const std::optional<c_Point2d> movable = MovableApex(curve);
    // The line to the cursor starts at the apex that can be moved, or else at the drawn one.
    const auto apex = AskPoint({Text::MoveApex, Text::MoveApexKeywords}, movable ? movable : ApexOf(&curve));
    if (apex && (IsApexAt(curve.GetPrev(), apex.value) || IsApexAt(curve.GetNext(), apex.value))) {
        Tell(Text::ApexTaken);
    } else if (apex && !CanTurnAtApex(curve, apex.value)) {
        Tell(Text::NoApexAhead);
        return true;
    } else if (apex) {
        MoveCurve(curve, [&] { curve.SetTeme(apex.value, true); });
        m_axis.TellProblems();
    }
    if (apex.Is("Numericno")) OpenDialog(curve);
    return apex.Is("Lok");
}

bool PlanEditor::ChangeArc(c_RuMnKrivLokPreh& curve) {
    const Question question = m_isRiver ? Question{Text::RegulationArc, Text::RegulationArcKeywords}
                                        : Question{Text::ChangeArc, Text::ChangeArcKeywords};
    auto first = AskPoint(question);
    // Partial transitions can be changed one after another, since the question about the arc comes
    // back after each.
    for (; first.Is("Delna"); first = AskPoint(question)) EditPartialTransition(curve);
    if (first.Is("Numericno")) OpenDialog(curve);
    // Cancelling leaves only this curve; the editor itself goes on with the next question.
    if (!first) return first.Is("Teme");

    const auto second = AskPoint({Text::ChangedArcSecondPoint}, first.value);
    if (const auto arc = second ? AskRestOfArc(first.value, second.value) : std::nullopt) {
        MoveCurve(curve, [&] { curve.SetLok(*arc, true); });
        m_axis.TellProblems();
    }
    return false;
}

void PlanEditor::OpenDialog(c_RuMnKrivLokPreh& curve) {
    // The dialogs return whether there is something to report, so problems aren't told again after
    // one that returns false.
    if (m_isRiver ? EditOsKrivinaTeme(m_object, curve) : EditOsKrivina(m_object, curve))
        m_axis.TellProblems();
}

}  // namespace

void EditOs(c_RuRdRoadObject& object, c_RuMnAlignment& axis, PlanEditing start) {
    PlanEditor(object, axis, false).Run(start);
}

void EditOsRegulacija(c_RuRdRoadObject& object, c_RuMnAlignment& axis, PlanEditing start) {
    PlanEditor(object, axis, true).Run(start);
}
