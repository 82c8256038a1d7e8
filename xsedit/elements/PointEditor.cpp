/*
 * Lets the user pick points of an element in turn and change them, until he stops picking. Run
 * keeps the element's type and a copy from when it was picked, and finds the element by its type
 * at each turn. A turn edits the chosen point, appends, or asks for a point and hands it to
 * Change, which deletes, inserts or edits by the mode in force. What gives true is stored at once.
 */
#include "xsedit/elements/PointEditor.h"

#include "xsection/points/CombinedPoints.h"
#include "xsedit/elements/ElementCommands.h"
#include "xsedit/elements/ElementStoring.h"
#include "xsedit/elements/ElementTexts.h"
#include "xsedit/picking/PointPicks.h"
#include "xsedit/picking/TemporaryDrawing.h"
#include "xsedit/points/BoxCorners.h"
#include "xsedit/points/PointInput.h"
#include "xsedit/points/RoadLayers.h"

namespace {

using Mode = PointEditor::Mode;

Mode ModeOfLastKeyword() {
    if (LastKeywordIs("Brisi")) return Mode::Delete;
    if (LastKeywordIs("Vrini")) return Mode::Insert;
    return LastKeywordIs("Dodaj") ? Mode::Append : Mode::Edit;
}

class LinePointEditor final : public PointEditor {
public:
    LinePointEditor(const c_RuMnPrProfil& profile, const c_Transform2d& view) : PointEditor(profile, view) {}

private:
    Question WhichToDelete() const override {
        return {PointEditText::Deleting, PointEditText::DeletingKeywords};
    }
    Question WhereToInsert() const override {
        return {PointEditText::Inserting, PointEditText::InsertingKeywords};
    }
    bool MayChangeElement() const override { return true; }

    bool Insert(c_RuMnPrElement& element, c_RuMnPrPointReference before) override {
        // LetSlopeGoOn needs the corner in front of which the new one came, so it is kept apart
        // from the reference that goes into the input.
        const c_RuMnPrPointReference end = before;
        if (!InsertPrElementPoint(m_profile, before, element, m_view)) return false;
        LetSlopeGoOn(element, end);
        LetEditedLayerKeepItsDepth(element, m_profile);
        LetEditedLayerFollowRoad(element, m_profile);
        return true;
    }

    // Points given before the user stops are kept: after two answers and an Esc at the third
    // question the result is true, and both are stored. It is false only when the first question
    // got no answer.
    bool Append(c_RuMnPrElement& element) override {
        const TemporaryDrawingScope shape;
        c_RuMnPrPointReference current = element.GetLastPointReference();
        bool answered = false;
        for (bool goOn = true; goOn;) {
            if (!InputPrElementPoint(m_profile, current, element, goOn, m_view, element.GetPointCount() == 0))
                break;
            answered = true;
            element.Calculate(&m_profile.GetElements(), true);
            DrawTemporarily(element, m_view);
        }
        return answered;
    }
};

}  // namespace

void PointEditor::Run(Mode mode, const c_RuMnPrElement& picked, const c_RuMnPrElemPoint* chosen) {
    // A point from the list overrides the mode: even when Delete was asked for, it is edited.
    m_mode = chosen ? Mode::Edit : mode;
    Begin(picked);
    std::int32_t chosenId = chosen ? chosen->GetId() : c_RuMnPrPointReference::NoPoint;

    // Looked up at each turn: storing replaces it, and a change that was given up must be dropped.
    while (c_RuMnPrElement* element = FindEditable(m_profile, m_type)) {
        // The id counts for one turn only. After that NoPoint is looked for, and the loop goes on
        // to appending or picking.
        if (auto* point = element->FindPointById(std::exchange(chosenId, c_RuMnPrPointReference::NoPoint))) {
            if (Change(*element, *point)) Store(*element);
        } else if (m_mode == Mode::Append) {
            if (Append(*element)) Store(*element);
            m_mode = Mode::Edit;
        } else if (!PickAndChange(element)) {
            return;
        }
    }
}

void PointEditor::Begin(const c_RuMnPrElement& element) {
    m_type = element.GetElemTipId();
    m_begun = DetachedCopy(element);
}

// The copy is from before the first change, so a third change in a row is stored along with that
// and not with the state after the second.
void PointEditor::Store(const c_RuMnPrElement& element) {
    StoreAndRedraw(m_profile, element, m_begun.get());
}

bool PointEditor::PickAndChange(c_RuMnPrElement* element) {
    const Question question = WhichPoint();
    c_RuMnPrElemPoint* point = nullptr;
    c_RuMnPrPointReference reference;
    const int status =
        PickPointOfElement(question.keywords, question.prompt, m_profile, element, m_view, point, reference);
    if (!element || (status != RTNORM && status != RTKWORD)) return false;
    // The mode lasts until another keyword is given, so several points can be deleted one after
    // another. Append is only noted here; Run does it at its next turn.
    if (status == RTKWORD) m_mode = ModeOfLastKeyword();

    if (element->GetElemTipId() != m_type) {
        if (!MayChangeElement()) return true;
        if (!CheckEditable(*element)) return true;
        // Must come before Change: Store and the next turn's lookup go by the type and the copy
        // that are set here.
        Begin(*element);
    }
    if (point && Change(*element, *point)) Store(*element);
    return true;
}

bool PointEditor::Change(c_RuMnPrElement& element, c_RuMnPrElemPoint& point) {
    const c_RuMnPrPointReference reference = element.GetPointReference(point.GetId());
    if (m_mode == Mode::Delete) return RemoveElementPoint(element, reference);
    if (m_mode == Mode::Insert) return Insert(element, reference);
    // No value means that the corner is of another kind, and the next way is tried. A false inside
    // means that it was of this kind but stays unchanged, and the editing ends there.
    if (const auto isEdited = EditRiprap(m_profile, element, point, m_view)) return *isEdited;
    if (const auto isMoved = MoveWithEndAtSlope(m_profile, element, point, m_view)) return *isMoved;
    if (StandsOnLine(point)) return MoveFromLine(m_profile, element, point, m_view);
    if (const auto* const separate = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(&point))
        return EditSeparate(m_profile, element, *separate, m_view);
    const std::unique_ptr<c_RuMnPrElemPoint> before = point.Clone();
    if (!EditCorner(m_profile, element, point, m_view)) return false;
    if (LiesBeyondOpposite(m_profile, element, *before, point)) {
        Tell(PointEditText::BeyondOtherEnd);
        return false;
    }
    LetGoOfOtherSide(m_profile, element, *before, point);
    // Goes by the reference, since LetGoOfOtherSide may have built the point anew.
    LetSlopeBeginBefore(element, reference);
    return true;
}

Question PointEditor::WhichPoint() const {
    if (m_mode == Mode::Delete) return WhichToDelete();
    if (m_mode == Mode::Insert) return WhereToInsert();
    return {PointEditText::Editing, PointEditText::EditingKeywords};
}

void EditElementPointsCommand() {
    const c_RuMnPrProfil* profile = nullptr;
    c_RuMnPrElement* element = nullptr;
    c_RuMnPrElemPoint* point = nullptr;
    c_Transform2d view = IdentityView;
    if (PickPrElementWithPoint(profile, element, point, view) != ElementPick::Nothing)
        LinePointEditor(*profile, view).Run(Mode::Edit, *element, point);
}
