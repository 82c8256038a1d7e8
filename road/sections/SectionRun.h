#pragma once

#include <cstdint>

class c_RuRdRoadObject;

// Rises with each change of the road and of the terrain, and so tells what was calculated if it is out of
// date.
std::uint64_t GetRevisionOnGround(const c_RuRdRoadObject& road);

// Stands while many sections of a road are calculated, so that what they all need is worked out once. The
// road's axis and cross-falls must stay as they are meanwhile. Runs nest.
class SectionRun {
public:
    explicit SectionRun(c_RuRdRoadObject& road);
    ~SectionRun();
    SectionRun(const SectionRun&) = delete;
    SectionRun& operator=(const SectionRun&) = delete;

private:
    c_RuRdRoadObject& m_road;
    bool m_isOutermost;
};

// The automatic sections that are added to the road while it stands go with it, as do those that were there
// before.
class AutomaticSectionsScope {
public:
    explicit AutomaticSectionsScope(c_RuRdRoadObject& road);
    ~AutomaticSectionsScope();
    AutomaticSectionsScope(const AutomaticSectionsScope&) = delete;
    AutomaticSectionsScope& operator=(const AutomaticSectionsScope&) = delete;

private:
    c_RuRdRoadObject& m_road;
};
