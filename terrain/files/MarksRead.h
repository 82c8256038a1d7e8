#pragma once

#include "terrain/model/TerrainDatabase.h"

// Points of a survey that are no ground, since their codes say that they mark something that stands on it.
// A crest may have the code of a pole by chance, and rails may have been measured there before.
struct MarksRead {
    std::int64_t raised = 0;  // over the ground beside them
    AcGePoint2d firstRaised;
    std::int64_t again = 0;  // among former ones of the same code, or right beside any
    std::string code;        // of the first of these
    std::int64_t small = 0;  // that count as ground, since their codes aren't in capitals
    AcGePoint2d firstSmall;
    std::string inCapitals;  // the code of the first of these

    void Print() const;
};

// Of those that were added behind the given one, and of former ones that have got another code.
MarksRead FindMarks(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                    const c_RuTrTockaId& lastBefore, const c_RuTrTockaIdArray& recoded);
