#pragma once

class c_RuRdRoadObject;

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
