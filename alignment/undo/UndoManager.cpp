/*
 * Keeps groups of curve edits and takes the newest one back on request. Records gather in m_open
 * from the outermost BeginGroup to its EndGroup, which moves the group to m_closed; Undo moves it
 * on to m_undoing. There the elements are put back in reverse order, the alignments are refreshed,
 * the consequences are called, and last the owners are told. Records hold plain pointers to
 * alignments and elements, so Forget has to be called before one of these is destroyed elsewhere.
 * An element that was taken out belongs to its record.
 */
#include "alignment/undo/UndoManager.h"

#include "alignment/Alignment.h"
#include "alignment/route/Route.h"
#include "model/application/DesignResources.h"
#include "platform/editor/input/Prompts.h"

#include <array>
#include <utility>

namespace {

enum class UndoText {
    Default = 50570,
    AddCurve = 50571,
    DeleteCurve = 50572,
    ChangeCurve = 50573,
    ChangeTangent = 50574,
    Join = 50575,
    AddBreak = 50590,
    DeleteBreak = 50591,
    ChangeBreak = 50592,
};

// These kinds take their texts from the list for breaks, all others from the list for curves.
bool IsGradeBreak(const c_RuMnKrivina& krivina) {
    const CurveKind kind = krivina.GetType();
    return kind == CurveKind::GradeBreak || kind == CurveKind::RailGradeBreak || kind == CurveKind::Cascade;
}

std::string NameOf(UndoKind kind, bool isGradeBreak) {
    using enum UndoText;
    // The value of UndoKind is the index, so both lists must keep the order of that enum.
    // InsertCurve is 1 and gives AddCurve (50571) for a curve, AddBreak (50590) for a break. A
    // kind added without an entry here makes at() throw.
    static constexpr std::array ofCurves{Default, AddCurve, DeleteCurve, ChangeCurve, ChangeTangent, Join};
    static constexpr std::array ofBreaks{Default, AddBreak, DeleteBreak, ChangeBreak, ChangeTangent, Join};
    return LoadRuviString((isGradeBreak ? ofBreaks : ofCurves).at(static_cast<std::size_t>(kind)));
}

// The editor of an axis also takes back steps on the grade line, and on other objects.
void PrintStep(UndoKind kind, const c_RuMnKrivina& changed, const Route* object) {
    const std::string name = NameOf(kind, IsGradeBreak(changed));
    if (object && !object->GetName().empty())
        acutPrintf("\nUndo: %s (%s)", name, object->GetName());
    else
        acutPrintf("\nUndo: %s", name);
}

// An element without a design object gives an empty value, which Announce then skips.
std::any ValuesOf(const c_RuMnKrivina& krivina) {
    const Route* owner = krivina.GetDesignObject();
    return owner ? owner->TakeCurveValues(krivina) : std::any();
}

}  // namespace

// Never destroyed: alignments still call it when a workspace goes at the end of the program.
c_RuUndoManager* c_RuUndoManager::GetInstance() {
    static c_RuUndoManager* const manager = std::make_unique<c_RuUndoManager>().release();
    return manager;
}

bool c_RuUndoManager::BeginGroup(UndoKind kind) {
    // The count is compared before it is raised, so only the outermost call starts a fresh group.
    // A ChangeCurve group opened inside an InsertCurve group leaves the kind at InsertCurve.
    if (m_nesting++ == 0) m_open = {kind, {}};
    return true;
}

void c_RuUndoManager::EndGroup() {
    // With a nesting of 2, the first call only lowers it to 1 and the second closes the group. A
    // call without an open group does nothing.
    if (m_nesting == 0 || --m_nesting > 0 || m_open.records.empty()) return;
    m_closed.push_back(std::exchange(m_open, {}));
}

bool c_RuUndoManager::AddSnapshot(c_RuMnKrivina* krivina) {
    // An element that its alignment doesn't list has no place there to be restored to, so it isn't
    // recorded.
    if (!IsRecording() || !krivina->GetAlignment() || !krivina->GetAlignment()->Lists(krivina)) return false;
    RecordState(krivina->GetPrev(), RecordType::Neighbour);
    RecordState(krivina->GetNext(), RecordType::Neighbour);
    RecordState(krivina, RecordType::Change);
    return true;
}

// The element must be linked already, since its neighbours are found through it. Its own record
// holds no snapshot, as undoing takes it out again.
bool c_RuUndoManager::AddInsertKrivina(c_RuMnKrivina* krivina) {
    if (!IsRecording()) return false;
    RecordState(krivina->GetPrev(), RecordType::Neighbour);
    RecordState(krivina->GetNext(), RecordType::Neighbour);
    m_open.records.push_back({RecordType::Insertion, krivina->GetAlignment(), krivina});
    return true;
}

bool c_RuUndoManager::AddRemoveKrivina(std::unique_ptr<c_RuMnKrivina>& krivina, c_RuMnKrivina* next) {
    if (!IsRecording()) return false;
    c_RuMnAlignment* alignment = krivina->GetAlignment();
    // The element is out of the list by now, so its former neighbours are found from `next`, or
    // from the end of the alignment when that is null.
    RecordState(next ? next->GetPrev() : alignment->GetLastKrivina(), RecordType::Neighbour);
    RecordState(next, RecordType::Neighbour);
    std::any values = ValuesOf(*krivina);
    // Braced values are evaluated from left to right, so the plain pointer is read before the
    // ownership moves into the record.
    m_open.records.push_back(
        {RecordType::Removal, alignment, krivina.get(), next, std::move(krivina), {}, std::move(values)});
    return true;
}

// An element tells of its change when its edit ends, which may be after the group.
bool c_RuUndoManager::AddConsequence(const c_RuMnAlignment& alignment, std::function<void()> takeBack) {
    if (m_isUndoing) return false;
    const auto hasChangedIt = [&](const Group& group) {
        return std::ranges::find(group.records, &alignment, &Record::alignment) != group.records.end();
    };
    // The open group comes first if it has touched the alignment, otherwise the newest closed one
    // is tried. Older groups aren't searched, because their turn to be undone comes later.
    Group* const step = hasChangedIt(m_open) ? &m_open : m_closed.empty() ? nullptr : &m_closed.back();
    if (!step || !hasChangedIt(*step)) return false;
    step->consequences.push_back({&alignment, std::move(takeBack)});
    return true;
}

// Neighbours are recorded because a change can overwrite what the user entered there: a curve that comes to
// lie within another's circle gets a transition of computed length. Of each element a group needs only its
// first state, however often a search moves it.
void c_RuUndoManager::RecordState(c_RuMnKrivina* krivina, RecordType type) {
    if (!krivina) return;
    // Records of insertions and removals have no snapshot and are passed over here, so an element
    // inserted and then changed in one group has two records.
    auto known = std::ranges::find_if(m_open.records, [&](const Record& record) {
        return record.krivina == krivina && record.snapshot.has_value();
    });
    if (known == m_open.records.end())
        known = m_open.records.insert(
            known,
            {RecordType::Neighbour, krivina->GetAlignment(), krivina, nullptr, {}, krivina->TakeSnapshot()});
    // A neighbour that is changed later becomes a Change and keeps its first snapshot. The reverse
    // never happens, and the values are taken once, at that moment.
    if (type == known->type || type == RecordType::Neighbour) return;
    known->type = type;
    known->values = ValuesOf(*krivina);
}

// Nothing is computed until the whole group is back, for the states on the way may never have been.
bool c_RuUndoManager::Undo() {
    if (m_closed.empty() || m_isUndoing) return false;
    // The group stays a member while it is taken back, so that Forget and ReplaceNext still reach
    // its records.
    m_undoing = std::move(m_closed.back());
    m_closed.pop_back();
    m_isUndoing = true;
    const auto step = std::ranges::find_if(
        m_undoing.records, [](const Record& record) { return record.type != RecordType::Neighbour; });
    if (step != m_undoing.records.end())
        PrintStep(m_undoing.kind, *step->krivina, step->alignment->GetOwner());

    std::vector<c_RuMnAlignment*> changed;
    // Going backwards means that each record finds the list as it was just after its own edit,
    // with the `next` that it noted in place.
    for (Record& record : m_undoing.records | std::views::reverse) {
        TakeBack(record);
        if (std::ranges::find(changed, record.alignment) == changed.end())
            changed.push_back(record.alignment);
    }
    for (c_RuMnAlignment* alignment : changed) alignment->Refresh();
    for (const Consequence& consequence : m_undoing.consequences | std::views::reverse)
        consequence.takeBack();

    // A design object that hears of it may delete alignments, and their records with them.
    while (!m_undoing.records.empty()) {
        // The record leaves the vector before the owner is told, as the call may erase others from
        // it. An inserted element lives on in this local until the end of the turn, then is
        // destroyed.
        const Record record = std::move(m_undoing.records.back());
        m_undoing.records.pop_back();
        Announce(record);
    }
    m_undoing = {};
    m_isUndoing = false;
    return true;
}

void c_RuUndoManager::TakeBack(Record& record) {
    c_RuMnKrivina* krivina = record.krivina;
    if (record.type == RecordType::Removal) {
        record.alignment->Link(record.next, std::move(record.removed), false);
    } else if (record.type == RecordType::Insertion && record.alignment->Lists(krivina)) {
        // The follower is noted before unlinking, for Announce to pass on. Records that would link
        // before this element are turned to its follower, and those of the open group that point
        // to it are erased, since it is soon destroyed.
        record.next = krivina->GetNext();
        record.removed = record.alignment->Unlink(krivina);
        ReplaceNext(krivina, record.next);
        std::erase_if(m_open.records, [&](const Record& later) { return later.krivina == krivina; });
    } else if (record.snapshot.has_value()) {
        krivina->RestoreSnapshot(record.snapshot);
        record.alignment->ForgetLookup();
    }
}

void c_RuUndoManager::Announce(const Record& record) {
    c_RuMnAlignment& alignment = *record.alignment;
    // After TakeBack only an undone insertion still owns its element; a removal has given it back
    // to the alignment.
    if (record.removed) return alignment.NotifyOwner(AlignmentChange::Removed, record.krivina, record.next);
    if (!alignment.Lists(record.krivina) || record.type == RecordType::Neighbour) return;
    // The design object gets its values back before it is told, so it can already use them when it
    // reacts.
    if (record.values.has_value()) alignment.GetOwner()->RestoreCurveValues(*record.krivina, record.values);
    const bool isBack = record.type == RecordType::Removal;
    alignment.NotifyOwner(isBack ? AlignmentChange::Inserted : AlignmentChange::Changed, record.krivina,
                          record.krivina->GetNext());
}

// The nesting returns to 0 as well, so an UndoGroup still standing ends without effect. Elements
// held by removal records are destroyed.
bool c_RuUndoManager::Clear() {
    *this = {};
    return true;
}

void c_RuUndoManager::Forget(const c_RuMnAlignment& alignment) {
    // Consequences name the alignment on their own and must go too, or Undo would call back for
    // one that is gone.
    ForEachGroup([&](Group& group) {
        std::erase_if(group.consequences,
                      [&](const Consequence& one) { return one.alignment == &alignment; });
    });
    DropRecords([&](const Record& record) { return record.alignment == &alignment; });
}

void c_RuUndoManager::Forget(const c_RuMnKrivina& krivina, c_RuMnKrivina* next) {
    // A removal noted as before this element will link before the one that follows it.
    ReplaceNext(&krivina, next);
    DropRecords([&](const Record& record) { return record.krivina == &krivina; });
}

void c_RuUndoManager::ReplaceNext(const c_RuMnKrivina* gone, c_RuMnKrivina* next) {
    ForEachGroup([&](Group& group) {
        for (Record& record : group.records)
            if (record.next == gone) record.next = next;
    });
}

// A group that has only neighbours left is no step any more.
void c_RuUndoManager::DropRecords(const std::function<bool(const Record&)>& isDropped) {
    ForEachGroup([&](Group& group) { std::erase_if(group.records, isDropped); });
    // Only closed groups are thrown out. The open one may still get records, and Undo is still
    // working on the other.
    std::erase_if(m_closed, [](const Group& group) {
        return std::ranges::all_of(group.records,
                                   [](const Record& record) { return record.type == RecordType::Neighbour; });
    });
}

// Whatever holds record pointers has to be visited here, including the group that Undo is taking
// back.
void c_RuUndoManager::ForEachGroup(const std::function<void(Group&)>& visit) {
    for (Group& group : m_closed) visit(group);
    visit(m_open);
    visit(m_undoing);
}
