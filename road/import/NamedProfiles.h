#pragma once

#include "road/import/SurveyedSections.h"

#include <map>

class c_RuMnAlignment;

// The cross profiles in a file whose points have only names. Those of one name are a profile, also where
// others stand between them in the file. But each day's survey may begin with 1 again: where no line runs
// through all points of a name, it is parted where it begins anew and crosses the axis at another place.
class NamedProfiles {
public:
    struct Profile {
        std::string name;
        std::vector<SectionPoint> points = {};  // as they were measured
        bool isRepeated = false;                // the name has come before, elsewhere along the axis
        bool isScattered = false;               // still no line runs through all its points
    };

    // In the order of the file.
    void Add(const std::string& name, SectionPoint point);
    // By their names.
    std::vector<Profile> Part(const c_RuMnAlignment& axis) const;

private:
    using Run = std::vector<SectionPoint>;  // one after another in the file

    std::map<std::string, std::vector<Run>> m_runs;
    std::string m_last;
};
