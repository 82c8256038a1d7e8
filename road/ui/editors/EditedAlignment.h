#pragma once

#include "alignment/Alignment.h"

// The alignment that an editor works on. It is held by its id, since undoing an older step can take an
// additional axis away.
class EditedAlignment {
public:
    explicit EditedAlignment(const c_RuMnAlignment& alignment) : m_id(alignment.GetId()) {}

    bool IsThere() const { return Find() != nullptr; }
    c_RuMnAlignment& operator*() const { return *Find(); }
    c_RuMnAlignment* operator->() const { return Find(); }

    // The element that the user means by a click: the nearest one, an apex being as much a part of it as its
    // arc. In a hairpin the apex can lie nearer to the next arc than to its own. Null without any.
    c_RuMnKrivina* FindPicked(const c_Point2d& point) const;

    // Takes back the newest step, whichever alignment it was on. Pointers to curves are no good afterwards.
    void Undo() const;
    // After a change.
    void TellProblems() const;

private:
    c_RuMnAlignment* Find() const { return FindObject<c_RuMnAlignment>(m_id); }

    c_RuMnBaseObjectId m_id;
};
