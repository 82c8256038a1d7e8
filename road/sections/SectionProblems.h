#pragma once

#include <string>
#include <vector>

class c_RuMnDesignObject;
class c_RuMnPrProfilDef;

// Why the heights or areas of a section can't be relied on. The numbers are those of the texts that say so.
enum class SectionProblem {
    None = 0,
    NoGradeLine = 51100,  // it is calculated at height 0
    NoGround = 51101,
    SlopeMissesGround = 51102,
    PointMissesCourse = 51106,  // the additional axis or grade line that it is bound to
};

// The first that applies. The last two show only in a whole section that is up to date.
SectionProblem FindSectionProblem(const c_RuMnPrProfilDef& section);

// Neighbouring sections with the same problem, by the stations of the first and the last.
struct SectionProblemRange {
    SectionProblem problem;
    double from;
    double to;

    bool operator==(const SectionProblemRange&) const = default;
};

// In order of station.
std::vector<SectionProblemRange> FindSectionProblems(const c_RuMnDesignObject& object);

// A sentence in the user's language, with the stations as the object shows them.
std::string DescribeSectionProblem(const c_RuMnDesignObject& object, const SectionProblemRange& range);
// On the command line.
void PrintSectionProblems(const c_RuMnDesignObject& object);
