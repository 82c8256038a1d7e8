#pragma once

#include "host/geometry/PolyLine2d.h"

#include <string>
#include <vector>

class c_RuMnDesignObject;
class c_RuMnPrProfilDef;

// What the workspace's other design objects stand on before an import. Its points may change the terrain, and
// so their long profiles, sections and quantities.
class GroundOfOthers {
public:
    explicit GroundOfOthers(const c_RuMnDesignObject& object);

    // The names of those that have other heights now. One that has only got ground where it had none isn't
    // among them.
    std::string FindChanged() const;
    // The copies of the object, as a variant, that still have a surveyed section as it was there, though that
    // was measured again. Their sections know it from then on.
    std::vector<std::string> NoteLeftBehind();

private:
    struct Profile {
        c_RuMnPrProfilDef* section;
        c_Point2d place;  // on the axis
        c_PolyLine2d ground;
    };
    static std::vector<Profile> ProfilesOf(const c_RuMnDesignObject& object);

    struct Ground {
        c_RuMnDesignObject* object;
        std::vector<c_PolyLine2d> lines;
    };
    std::vector<Ground> m_before;
    const c_RuMnDesignObject& m_object;
    std::vector<Profile> m_measured;  // its own, before the import
};
