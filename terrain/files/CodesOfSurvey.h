#pragma once

#include "terrain/model/TerrainDatabase.h"

// The codes of former points that a survey brings again, in their names or descriptions. The surveyor may
// have corrected some: what shaped the ground becomes a pole or a rail, or the other way round.
//
// A survey may also come from a program that gives no codes, or a year in their place. So a code only gives
// way to another one, or to none where the survey still has at least half of them. What the user has typed
// stays.
class CodesOfSurvey {
public:
    struct Recoded {
        void Print() const;

        c_RuTrTockaIdArray points;
        std::int64_t nowGround = 0;  // that were none, such as the hooks on poles
        AcGePoint2d firstNowGround;
    };

    // For each point that comes again, before the former one changes.
    void Compare(const c_RuTrTocka& former, const c_RuTrTocka& now);
    // When all have come. Gives the points that have another code now.
    Recoded TakeOver(c_RuTrDatabase& database);

private:
    struct Pair {
        c_RuTrTocka former, now;
    };

    bool TellsCode(const c_RuTrTocka& now) const;
    bool TakeOver(c_RuTrDatabase& database, const Pair& pair) const;

    std::vector<Pair> m_others;    // whose texts differ
    c_RuTrTockaIdArray m_alike;    // those whose texts came again as they are
    std::int64_t m_marks = 0;      // former points that are marked
    std::int64_t m_marksKept = 0;  // and come again with a mark
};
