#pragma once

#include "alignment/positions/PositionDefinition.h"
#include "model/objects/ObjectRef.h"

#include <map>

class c_RuMnPrProfilDefSeznam;
enum class AlignmentChange;

struct SectionPlace {
    c_RuMnAlgnPosDefinition position;
    std::string work;  // see RecordOfWork
    // Where it stood when the list last followed the axis, and on which state of that.
    c_RuMnAlgnPosition stood = {};
    std::uint64_t revision = RevisionOfFile;
    bool wasOnAxis = false;  // and not beyond an end
};

// Where the sections of a list stand, by their ids.
struct SectionPlaces : std::map<std::int64_t, SectionPlace> {
    bool endedWork = false;  // see c_RuMnPrProfilDefSeznam::m_endedWork
};

// Edits of the axis between which nothing else has changed the sections: they count as one, and what a
// mistyped radius did to the user's work is gone when it is put right.
struct AxisEdits {
    struct Edit {
        AlignmentChange change;
        c_RuMnObjectRef curve;
    };
    std::shared_ptr<const SectionPlaces> before, after;
    std::vector<Edit> edits;
};

// What undoing an edit of the axis needs. The curves alone can't tell: a place beside one that was dragged
// across another isn't found again from where it has come to lie.
struct EditOfPlaces {
    std::shared_ptr<const SectionPlaces> before, after;
    std::shared_ptr<const AxisEdits> former;  // that count as one with it; null when it was the first
};
