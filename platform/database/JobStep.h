#pragma once

#include <string_view>

class AcDbDatabase;

// Stands while something changes the drawing that the user may stop. It begins a step of the undo journal,
// which can be taken back as long as it stands, whatever modules have changed meanwhile: the drawing, and
// what can be undone or done again, are then as before. One at a time.
//
// It may show what the same action has changed before: when that has stopped undo, this does too.
class JobStep {
public:
    JobStep(AcDbDatabase& drawing, std::string_view name);
    ~JobStep();
    JobStep(const JobStep&) = delete;
    JobStep& operator=(const JobStep&) = delete;

    void takeBack();

private:
    friend class UndoJournal;

    AcDbDatabase& m_drawing;
    const bool m_followsStop;
    bool m_stopsUndo;  // once it has come to its end
};
