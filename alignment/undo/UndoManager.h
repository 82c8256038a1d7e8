#pragma once

#include "alignment/curves/Curve.h"

#include <vector>

// What an editing step did; Undo prints its name.
enum class UndoKind { Default, InsertCurve, RemoveCurve, ChangeCurve, ChangeTangent, Slok };

// The undo of curve edits, for all alignments together. It has nothing to do with the host's undo of the
// drawing. Alignments and setters record into it; an editor that wants several changes undone at once puts a
// group around them:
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

    // These record into the open group, before the alignment is computed again; false when none is open.

    // The present state of an element of any kind, which is about to be changed.
    bool AddSnapshot(c_RuMnKrivina* krivina);
    // An element that has just been inserted.
    bool AddInsertKrivina(c_RuMnKrivina* krivina);
    // An element that has just been taken out before `next`, which is null at the end.
    bool AddRemoveKrivina(std::unique_ptr<c_RuMnKrivina> krivina, c_RuMnKrivina* next);

    // Takes back the newest closed group; false when there is none.
    bool Undo();
    bool Clear();

    // Drop the records of what is about to be destroyed.
    void Forget(const c_RuMnAlignment& alignment);
    void Forget(const c_RuMnKrivina& krivina, c_RuMnKrivina* next);

private:
    struct Record {
        enum class Type { Snapshot, Insertion, Removal };

        Type type;
        c_RuMnAlignment* alignment;
        c_RuMnKrivina* krivina;
        CurveSnapshot snapshot = {};
        std::unique_ptr<c_RuMnKrivina> removed = {};
        c_RuMnKrivina* next = nullptr;
    };

    struct Group {
        UndoKind kind = UndoKind::Default;
        std::vector<Record> records;
    };

    void RecordState(c_RuMnKrivina* krivina);
    void TakeBack(Record record);
    void DropEmptyGroups();

    std::vector<Group> m_closed;  // the newest last
    Group m_open;
    int m_nesting = 0;
};

// An undo group for as long as it stands.
class UndoGroup {
public:
    explicit UndoGroup(UndoKind kind) { c_RuUndoManager::GetInstance()->BeginGroup(kind); }
    ~UndoGroup() { c_RuUndoManager::GetInstance()->EndGroup(); }
    UndoGroup(const UndoGroup&) = delete;
    UndoGroup& operator=(const UndoGroup&) = delete;
};
