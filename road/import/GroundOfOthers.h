#pragma once

#include "host/geometry/PolyLine2d.h"

#include <string>
#include <vector>

class c_RuMnDesignObject;

// What the workspace's other design objects stand on before an import. Its points may change the terrain, and
// so their long profiles, sections and quantities.
class GroundOfOthers {
public:
    explicit GroundOfOthers(const c_RuMnDesignObject& object);

    // The names of those that have other heights now. One that has only got ground where it had none isn't
    // among them.
    std::string FindChanged() const;

private:
    struct Ground {
        c_RuMnDesignObject* object;
        std::vector<c_PolyLine2d> lines;
    };
    std::vector<Ground> m_before;
};
