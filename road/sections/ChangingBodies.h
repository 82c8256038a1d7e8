#pragma once

#include "platform/geometry/Points.h"
#include "road/sections/SectionProblems.h"
#include "xsection/elements/ElementTypeId.h"

#include <map>

class c_RuMnPrElement;

// What the user draws in one section and copies to others hangs there on the section's lines, by rules that
// guess what he meant. Where a guess is wrong, a layer gets thicker in a bend, or a footing stays behind when
// its wall moves, and counts so. This is the net under all those rules: it knows none of them, and compares
// the walls, layers and other bodies between the sections.
//
// Only what most sections have alike can differ in some. So a fill up to the ground is never named, nor the
// height of a wall, nor what the user has drawn in another way there. But a wall and a footing that he copies
// together have to stay so. What keeps its height over the grade line must also keep that over the road, but
// for what a gentle bend changes: a noise wall its top, and a duct its cover.
class BodiesAlongRoad {
public:
    BodiesAlongRoad() = default;
    // Only for what is copied from that section, and for what lies beside it.
    BodiesAlongRoad(const c_RuMnPrProfilDef* source, c_RuMnPrElemTipIdArray copied);

    // A calculated section. It stays as it is until the changes have been found.
    void Add(const c_RuMnPrProfilDef& section);

    // Where a body has another thickness than elsewhere, or lies apart from a neighbour or in it, or
    // otherwise to the road, but for those that are named there already.
    std::vector<SectionProblemRange> FindChanges(std::vector<SectionProblemRange> named = {}) const;

    // The user's layers lie under a formation, or the asphalt, his riprap on a slope, and a block may stand
    // at the end of a strip, as of a sidewalk.
    enum class Kind { ClosedLine, Area, Formation, Slope, Strip };
    // Of its top, over the road's surface or the rail beside it.
    struct Level {
        double height;
        double unnoticed;  // by how much it may differ
    };
    struct Place {
        AcGePoint2dArray outline;
        std::vector<bool> isOnGround;  // each corner
        const c_RuMnPrElement* definition;
        std::optional<Level> level{};  // only of what keeps its height over the grade line
        bool isInGround = false;       // right under the surface, as an exchange of soft ground
        bool hangsOnGround = false;    // with any corner; only known of copies
        AcGeBoundBlock2d box{};  // around all that touches it
    };
    struct Body {
        Kind kind;
        c_RuMnPrElemTipId type;
        std::string name;
        std::map<double, Place> places;  // by station
    };

private:
    void Add(Kind kind, const c_RuMnPrElement& element, double stac, Place place);

    std::vector<Body> m_bodies;
    std::optional<double> m_source;  // the station of the section from which these are copied
    c_RuMnPrElemTipIdArray m_copied;
};
