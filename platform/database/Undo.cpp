#include "platform/database/Undo.h"

#include "platform/database/Database.h"
#include "platform/database/objects/ObjectCopier.h"
#include "platform/database/objects/ObjectExtras.h"

namespace {

constexpr std::size_t MostSteps = 100;

// An entry of a table, or part of a block that isn't drawn on itself.
bool IsDefinition(const AcDbObject& object) {
    if (object.ownerId() == object.database()->modelSpace()) return false;
    if (object.isKindOf(AcDbSymbolTableRecord::desc())) return true;
    const Opened<AcDbBlockTableRecord> block(object.ownerId());
    return block && !block->isLayout();
}

// What a dictionary holds comes and goes with the objects themselves.
bool HasState(const AcDbObject& object) {
    return object.isA() == AcDbLayerTableRecord::desc() ||
           (!IsDefinition(object) && !object.isKindOf(AcDbDictionary::desc()));
}

}  // namespace

void UndoJournal::beginStep(std::string_view name) {
    endStep();
    m_step.emplace().name = name;
    ++m_stepNumber;
}

void UndoJournal::endStep() {
    if (m_step && !(m_step->erasedOrBack.empty() && m_step->states.empty())) {
        m_done.push_back(std::move(*m_step));
        if (m_done.size() > MostSteps) m_done.pop_front();
        m_undone.clear();
    }
    m_step.reset();
}

void UndoJournal::forget() {
    m_step.reset();
    m_done.clear();
    m_undone.clear();
}

void UndoJournal::wasAdded(AcDbObject& object) {
    if (!m_step) return;
    object.m_knownInStep = m_stepNumber;
    wasErasedOrBack(object);
}

void UndoJournal::wasErasedOrBack(const AcDbObject& object) {
    if (m_step && !IsDefinition(object)) m_step->erasedOrBack.push_back(object.objectId());
}

void UndoJournal::willChange(AcDbObject& object) {
    if (!m_step || object.m_knownInStep == m_stepNumber) return;
    object.m_knownInStep = m_stepNumber;
    if (HasState(object)) m_step->states.push_back(stateOf(object));
}

std::unique_ptr<AcDbObject> UndoJournal::stateOf(const AcDbObject& object) const {
    std::unique_ptr<AcDbObject> state = ObjectCopier(m_database, m_database).copy(object);
    // What a copy lacks, as it belongs to the one object.
    if (object.m_extras) state->extras().ownership = object.m_extras->ownership;
    if (object.needsBinaryRecord()) {
        RecordWriter record;
        AcDbDwgFiler out(AcDbDwgFiler::Type::File, m_database, record);
        object.dwgOutFields(out);
        RecordReader reader(record.Data());
        AcDbDwgFiler in(AcDbDwgFiler::Type::File, m_database, reader);
        state->dwgInFields(in);
    }
    state->m_id = object.m_id;
    state->m_handle = object.m_handle;
    state->m_owner = object.m_owner;
    return state;
}

std::optional<std::string> UndoJournal::replay(std::deque<Step>& from, std::deque<Step>& to) {
    endStep();
    if (from.empty()) return std::nullopt;
    Step& step = to.emplace_back(std::move(from.back()));
    from.pop_back();
    for (std::unique_ptr<AcDbObject>& state : step.states) m_database.swapState(state);
    for (const AcDbObjectId& id : step.erasedOrBack) {
        AcDbObject& object = *m_database.objectOf(id);
        object.erase(!object.isErased());
    }
    return step.name;
}
