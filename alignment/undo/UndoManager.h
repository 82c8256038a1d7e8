#pragma once

#include "alignment/curves/Curve.h"

#include <functional>
#include <vector>

// What an editing step did; Undo prints its name.
enum class UndoKind { Default, InsertCurve, RemoveCurve, ChangeCurve, ChangeTangent, Slok };

// The undo of curve edits, for all alignments together. It has nothing to do with the host's undo of the
// drawing. Alignments and setters record into it, and with an element what its design object holds for it,
// such as a widening. An editor that wants several changes undone at once puts a group around them:
//
//     UndoGroup step(UndoKind::ChangeCurve);
//
// Undoing an insertion destroys the element: don't keep pointers to elements across Undo.
class c_RuUndoManager {
public:
    static c_RuUndoManager* GetInstance();

    // Groups nest; the outermost gives its kind and takes all records. One without records is dropped.
    bool BeginGroup(UndoKind kind);
    void EndGroup();

    // These record into the open group, before the alignment is computed again. False when none is open, and
    // while Undo runs.

    // The present state of an element of any kind that is about to be changed, or for which its design object
    // is about to hold something else.
    bool AddSnapshot(c_RuMnKrivina* krivina);
    // An element that has just been inserted.
    bool AddInsertKrivina(c_RuMnKrivina* krivina);
    // An element that has just been taken out before `next`, which is null at the end. The record takes it
    // over; on false it stays the caller's.
    bool AddRemoveKrivina(std::unique_ptr<c_RuMnKrivina>& krivina, c_RuMnKrivina* next);

    // For what follows an edit of the alignment and isn't told by its elements: undoing the newest step,
    // which must have changed that alignment, calls it once the elements are back and before the design
    // object hears of them. False where there is no such step, and while Undo runs.
    bool AddConsequence(const c_RuMnAlignment& alignment, std::function<void()> takeBack);

    bool CanUndo() const { return !m_closed.empty(); }
    // Takes back the newest closed group; false when there is none. The design object hears of each element
    // once the whole group has been taken back.
    bool Undo();
    bool Clear();

    // Drop the records of what is about to be destroyed.
    void Forget(const c_RuMnAlignment& alignment);
    void Forget(const c_RuMnKrivina& krivina, c_RuMnKrivina* next);

private:
    enum class RecordType { Change, Neighbour, Insertion, Removal };

    struct Record {
        RecordType type;
        c_RuMnAlignment* alignment;
        c_RuMnKrivina* krivina;
        c_RuMnKrivina* next = nullptr;                // before which it was taken out
        std::unique_ptr<c_RuMnKrivina> removed = {};  // the element, while it is out
        CurveSnapshot snapshot = {};
        std::any values = {};  // that the design object held for it
    };

    struct Consequence {
        const c_RuMnAlignment* alignment;
        std::function<void()> takeBack;
    };

    struct Group {
        UndoKind kind = UndoKind::Default;
        std::vector<Record> records;
        std::vector<Consequence> consequences = {};
    };

    bool IsRecording() const { return m_nesting > 0 && !m_isUndoing; }
    void RecordState(c_RuMnKrivina* krivina, RecordType type);
    void TakeBack(Record& record);
    static void Announce(const Record& record);
    void ReplaceNext(const c_RuMnKrivina* gone, c_RuMnKrivina* next);
    void DropRecords(const std::function<bool(const Record&)>& isDropped);
    void ForEachGroup(const std::function<void(Group&)>& visit);

    std::vector<Group> m_closed;  // the newest last
    Group m_open;
    Group m_undoing;
    int m_nesting = 0;
    bool m_isUndoing = false;
};

// An undo group for as long as it stands.
class UndoGroup {
public:
    explicit UndoGroup(UndoKind kind) { c_RuUndoManager::GetInstance()->BeginGroup(kind); }
    ~UndoGroup() { c_RuUndoManager::GetInstance()->EndGroup(); }
    UndoGroup(const UndoGroup&) = delete;
    UndoGroup& operator=(const UndoGroup&) = delete;
};
