#pragma once

#include "alignment/positions/PositionDefinition.h"

#include <map>

class c_RuMnPrProfilDefSeznam;

// Where the sections of a list stand.
struct SectionPlaces {
    struct Place {
        std::uint32_t origin = 0;  // whether the list has made it: those bits of PrProfilDefFlag
        c_RuMnAlgnPosDefinition definition;

        bool operator==(const Place& other) const;
    };

    double interval = 0;
    std::map<std::int64_t, Place> sections;  // by their ids
};

// While it stands, the sections follow an edit of their axis. Undoing the edit then brings back what it has
// moved, added or withdrawn. The curves alone can't tell: a place beside one that was dragged across another
// isn't found again from where it has come to lie.
class UndoOfPlaces {
public:
    explicit UndoOfPlaces(c_RuMnPrProfilDefSeznam& sections);
    ~UndoOfPlaces();
    UndoOfPlaces(const UndoOfPlaces&) = delete;
    UndoOfPlaces& operator=(const UndoOfPlaces&) = delete;

private:
    c_RuMnPrProfilDefSeznam& m_sections;
    SectionPlaces m_before;
};
