#pragma once

#include "platform/database/objects/ObjectId.h"

#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

// What was done to a drawing, step by step, to be taken back and done again. Objects keep their ids.
//
// An erased entity stays in memory for as long as a step can bring it back; of one that was changed the state
// before is kept. The oldest steps go when there are many, or large ones. Entries of tables and what blocks
// are made of stay, since whatever is drawn later may use them; of those only changes of layers are taken
// back.
class UndoJournal {
public:
    explicit UndoJournal(AcDbDatabase& database) : m_database(database) {}

    // What happens between the two is one step; what happens outside of steps stays. One in which nothing
    // changed isn't kept.
    void beginStep(std::string_view name);
    void endStep();

    // The name of the step that was taken back or done again; none when there is no more. A new step leaves
    // nothing to be done again.
    std::optional<std::string> undo() { return replay(m_done, m_undone); }
    std::optional<std::string> redo() { return replay(m_undone, m_done); }

    // Also ends the step that has begun.
    void forget();
    // The same, and until the next step nothing is kept: this one did something that can't be taken back.
    void stopHere();
    // The name of that step, when undo has nothing later left; empty when there was none.
    const std::string& stoppedAt() const { return m_stoppedAt; }

    // Frees the erased entities that no step can bring back. Nobody may have one open. The end of a step does
    // it too.
    void freeUnreachable();

private:
    friend class AcDbDatabase;
    friend class AcDbObject;
    friend class JobStep;

    struct Step {
        std::string name;
        AcDbObjectIdArray added;
        AcDbObjectIdArray erasedOrBack;  // of those that were there before, as often as it happened to each
        std::vector<std::unique_ptr<AcDbObject>> states;
    };

    void wasAdded(AcDbObject& object);
    void wasErasedOrBack(const AcDbObject& object);
    void willChange(AcDbObject& object);
    void letGo(const AcDbObjectIdArray& ids);
    void dropUndone();
    void dropOldest();
    bool isTooLong() const;
    std::unique_ptr<AcDbObject> stateOf(const AcDbObject& object) const;
    std::optional<std::string> replay(std::deque<Step>& from, std::deque<Step>& to);

    AcDbDatabase& m_database;
    std::optional<Step> m_step;      // the one that has begun
    std::uint32_t m_stepNumber = 0;  // an object knows the last step that knows its state
    std::deque<Step> m_done;
    std::deque<Step> m_undone;
    bool m_isReplaying = false;
    AcDbObjectIdArray m_unreachable;
    std::string m_stoppedAt;
    bool m_hasStopped = false;  // and no step has begun since
};
