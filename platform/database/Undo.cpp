/*
 * Records what is done to a drawing in steps and replays them backwards or forwards. Objects
 * report being added, erased or about to change, and the open step notes ids or a copy of the
 * former state. A finished step goes to m_done, and undo and redo pass it between m_done and
 * m_undone. Objects that no step can reach any more are collected in m_unreachable and freed
 * later, at a moment when none is in use. A JobStep, while it stands, turns undo into taking back
 * the open step.
 */
#include "platform/database/Undo.h"

#include "platform/database/Database.h"
#include "platform/database/JobStep.h"
#include "platform/database/objects/ObjectCopier.h"
#include "platform/database/objects/ObjectExtras.h"

namespace {

constexpr std::size_t MostSteps = 100;
// Some 50 MB of lines. The last step is kept whatever its size.
constexpr std::size_t MostObjects = 500'000;

JobStep* job = nullptr;

// An entry of a table, or part of a block that isn't drawn on itself.
bool IsDefinition(const AcDbObject& object) {
    // Whatever lies in model space is drawn on itself, so it is settled before a block is opened.
    if (object.ownerId() == object.database()->modelSpace()) return false;
    if (object.isKindOf(AcDbSymbolTableRecord::desc())) return true;
    const Opened<AcDbBlockTableRecord> block(object.ownerId());
    return block && !block->isLayout();
}

// What a dictionary holds comes and goes with the objects themselves.
bool HasState(const AcDbObject& object) {
    // Layers are definitions too, but the exception whose changes are taken back.
    return object.isA() == AcDbLayerTableRecord::desc() ||
           (!IsDefinition(object) && !object.isKindOf(AcDbDictionary::desc()));
}

}  // namespace

// m_followsStop has to be read before beginStep() clears the flag, which the order of initialisers
// and body ensures.
JobStep::JobStep(AcDbDatabase& drawing, std::string_view name)
    : m_drawing(drawing), m_followsStop(drawing.undoJournal().m_hasStopped), m_stopsUndo(m_followsStop) {
    drawing.undoJournal().beginStep(name);
    job = this;
}

// The job must be gone before stopHere(), which would otherwise just set the flag again instead of
// stopping.
JobStep::~JobStep() {
    job = nullptr;
    if (m_stopsUndo) m_drawing.undoJournal().stopHere();
}

// With the job standing, undo() reverts the open step. A stop asked for by the reverted work is
// void, but one from before the job still holds.
void JobStep::takeBack() {
    m_drawing.undoJournal().undo();
    m_stopsUndo = m_followsStop;
}

void UndoJournal::beginStep(std::string_view name) {
    endStep();
    m_hasStopped = false;
    m_step.emplace().name = name;
    ++m_stepNumber;
}

void UndoJournal::endStep() {
    // Comes first, as it strikes freed objects from the step: one that merely drew an entity and
    // erased it again then counts as empty and isn't kept.
    freeUnreachable();
    if (m_step && !(m_step->added.empty() && m_step->erasedOrBack.empty() && m_step->states.empty())) {
        m_done.push_back(std::move(*m_step));
        // Done only for a step that changed something, so an empty one leaves redo intact.
        dropUndone();
        while (isTooLong()) {
            dropOldest();
            // Once old steps are dropped, the end of undo is no longer due to the step that
            // stopped it.
            m_stoppedAt.clear();
        }
    }
    m_step.reset();
    freeUnreachable();
}

void UndoJournal::forget() {
    if (m_step) letGo(m_step->erasedOrBack);
    m_step.reset();
    dropUndone();
    while (!m_done.empty()) dropOldest();
}

void UndoJournal::stopHere() {
    // During a job the stop is only noted, so that the job can still be taken back; its destructor
    // carries it out.
    if (job && &job->m_drawing == &m_database) {
        job->m_stopsUndo = true;
        return;
    }
    if (m_step)
        m_stoppedAt = m_step->name;
    else if (!m_done.empty())
        m_stoppedAt = "the last action";
    m_hasStopped = true;
    forget();
}

void UndoJournal::freeUnreachable() {
    if (m_unreachable.empty()) return;
    m_database.freeErased(std::exchange(m_unreachable, {}));
    // Ids of freed objects must not stay in the open step, which would count them as changes.
    if (m_step)
        std::erase_if(m_step->added, [this](const AcDbObjectId& id) { return !m_database.objectOf(id); });
}

void UndoJournal::letGo(const AcDbObjectIdArray& ids) {
    m_unreachable.insert(m_unreachable.end(), ids.begin(), ids.end());
}

void UndoJournal::dropUndone() {
    // What an undone step added is erased now, and without that step nothing can bring it back.
    for (const Step& step : std::exchange(m_undone, {})) letGo(step.added);
}

void UndoJournal::dropOldest() {
    // The reverse for a done step: what it erased can't return once the step is gone.
    letGo(m_done.front().erasedOrBack);
    m_done.pop_front();
}

bool UndoJournal::isTooLong() const {
    std::size_t objects = 0;
    for (const Step& step : m_done)
        objects += step.added.size() + step.erasedOrBack.size() + step.states.size();
    // One huge step is kept, but two that together pass the limit lose the older.
    return m_done.size() > MostSteps || (m_done.size() > 1 && objects > MostObjects);
}

void UndoJournal::wasAdded(AcDbObject& object) {
    if (!m_step) return;
    object.m_knownInStep = m_stepNumber;
    object.m_wasAddedInThatStep = true;
    if (!IsDefinition(object)) m_step->added.push_back(object.objectId());
}

void UndoJournal::wasErasedOrBack(const AcDbObject& object) {
    // The erasing that replay() does itself is no new change.
    if (m_isReplaying) return;
    const bool isOfThisStep = object.m_knownInStep == m_stepNumber && object.m_wasAddedInThatStep;
    // An entity both added and erased within this step has no state to return to, so it can be
    // freed. The same goes for definitions and for what happens outside of steps.
    if (!m_step || IsDefinition(object) || (isOfThisStep && object.isKindOf(AcDbEntity::desc())))
        m_unreachable.push_back(object.objectId());
    else
        m_step->erasedOrBack.push_back(object.objectId());
}

void UndoJournal::willChange(AcDbObject& object) {
    // Only the first change in a step is noted, as the state before it is the one to return to. An
    // object added in this step needs none.
    if (!m_step || object.m_knownInStep == m_stepNumber) return;
    object.m_knownInStep = m_stepNumber;
    object.m_wasAddedInThatStep = false;
    if (HasState(object)) m_step->states.push_back(stateOf(object));
}

std::unique_ptr<AcDbObject> UndoJournal::stateOf(const AcDbObject& object) const {
    // Objects with extras take the full copier, as do those that offer no quick copy.
    std::unique_ptr<AcDbObject> state = object.m_extras ? nullptr : object.copyForUndo();
    const bool isCopied = state != nullptr;
    if (!isCopied) state = ObjectCopier(m_database, m_database).copy(object);
    // What a copy lacks, as it belongs to the one object.
    if (object.m_extras && object.m_extras->hasKept()) {
        const KeptOfFile& kept = object.m_extras->kept();
        KeptOfFile& copied = state->extras().toKeep();
        copied.ownership = kept.ownership;
        copied.followerHandles = kept.followerHandles;
        copied.attachedToFollowers = kept.attachedToFollowers;
    }
    // Passes through a binary record what the copier didn't carry over.
    if (!isCopied && object.needsBinaryRecord()) {
        RecordWriter record;
        AcDbDwgFiler out(AcDbDwgFiler::Type::File, m_database, record);
        object.dwgOutFields(out);
        RecordReader reader(record.Data());
        AcDbDwgFiler in(AcDbDwgFiler::Type::File, m_database, reader);
        state->dwgInFields(in);
    }
    // The copy bears the identity of its object, by which replay() finds it again.
    state->m_id = object.m_id;
    state->m_handle = object.m_handle;
    state->m_owner = object.m_owner;
    return state;
}

std::optional<std::string> UndoJournal::replay(std::deque<Step>& from, std::deque<Step>& to) {
    // Works in both directions: swapping leaves the other state in the step, and erase() flips. An
    // object erased and brought back within the step is listed twice and flipped twice, so it ends
    // as it was.
    const auto turn = [this](Step& step) {
        m_isReplaying = true;
        for (std::unique_ptr<AcDbObject>& state : step.states)
            if (m_database.objectOf(state->objectId())) m_database.swapState(state);
        for (const AcDbObjectIdArray* ids : {&step.added, &step.erasedOrBack})
            for (const AcDbObjectId& id : *ids)
                if (AcDbObject* const object = m_database.objectOf(id)) object->erase(!object->isErased());
        m_isReplaying = false;
    };
    // While a job runs nobody undoes but itself: what it has done, which then never happened.
    if (job && &job->m_drawing == &m_database && m_step) {
        freeUnreachable();
        turn(*m_step);
        // The job's additions are erased and can't be redone, so they may be freed, and the job
        // goes on with an empty step of the same name.
        letGo(m_step->added);
        m_step = Step{m_step->name, {}, {}, {}};
        return std::nullopt;
    }
    // An open step is closed first and so is the one undo takes. If it changed something, nothing
    // is left to redo.
    endStep();
    if (from.empty()) return std::nullopt;
    Step& step = to.emplace_back(std::move(from.back()));
    from.pop_back();
    turn(step);
    return step.name;
}
