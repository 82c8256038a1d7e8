#pragma once

#include "terrain/model/TerrainDatabase.h"

#include <unordered_set>

// The codes of former points that a survey brings again, in their names or descriptions. The surveyor may
// have corrected some: what shaped the ground becomes a pole or a rail, or the other way round.
//
// A survey may also come from a program that gives no codes, or a year in their place. So a code only gives
// way to another one, or to none where the survey still has at least half of them. A number is a code where
// former points have it, and others another one. What the user has typed stays.
class CodesOfSurvey {
public:
    struct Recoded {
        void Print() const;

        c_RuTrTockaIdArray points;
        std::int64_t nowGround = 0;  // that were none, such as the hooks on poles
        AcGePoint2d firstNowGround;
        std::int64_t numbered = 0;  // that stay none, though the survey has numbers for their codes
        AcGePoint2d firstNumbered;
    };

    // For each former point, before the survey changes any.
    void AddFormer(const c_RuTrTocka& former);
    // For each point that comes again, before the former one changes.
    void Compare(const c_RuTrTocka& former, const c_RuTrTocka& now);
    // When all have come. Gives the points that have another code now.
    Recoded TakeOver(c_RuTrDatabase& database);

private:
    struct Pair {
        c_RuTrTocka former, now;
    };

    bool IsNumberOfCode(const std::string& opis) const;
    bool TellsCode(const c_RuTrTocka& now) const;
    bool TakeOver(c_RuTrDatabase& database, const Pair& pair) const;

    std::unordered_set<std::string> m_numbers;  // that former points have for descriptions
    std::vector<Pair> m_others;                 // whose texts differ
    c_RuTrTockaIdArray m_alike;                 // those whose texts came again as they are
    std::int64_t m_marks = 0;                   // former points that are marked
    std::int64_t m_marksKept = 0;               // and come again with a mark
};
