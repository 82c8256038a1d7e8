#pragma once

#include "model/objects/ObjectId.h"
#include "road/sections/LinesInTime.h"
#include "xsection/elements/ElementTypeId.h"

#include <map>
#include <set>
#include <utility>

// What BodiesAlongRoad is between the sections, this is between an edit and the one before: a net under the
// rules by which the user's bodies hang on other things. In each section it knows how they stood to each
// other and in the ground where he drew them, and finds those that no longer do. None of this is saved.
//
// Nothing is found of a body that is new, or again as it was, and each change once.
class BodiesInTime {
public:
    // What an edit changes shows only against what was there before. So once a command has ended, the
    // sections in which the user has drawn are calculated that are new to this, as those of a workspace that
    // was just opened, or that he has drawn in.
    void CalculateUnknown(c_RuRdRoadObject& road);
    // Compares the sections that have been calculated since this was last asked.
    std::vector<SectionProblemRange> FindChanges(const c_RuRdRoadObject& road);
    // Of a calculated section that is about to be edited, and wasn't compared since the workspace was opened.
    void NoteBefore(const c_RuMnPrProfilDef& section);
    // What has just been drawn or copied there stands as the user wants it.
    void TakeAnew(const c_RuMnPrProfilDef& section, const c_RuMnPrElemTipId& type);

private:
    // Of a body to another one, or to a strip of the road.
    struct Relation {
        double clearance = 0;  // as drawn
        bool isTold = false;   // that it's otherwise now
        bool isWithin = false;  // whether one of two bodies lay wholly in the other

        // None unless that is new.
        SectionProblem Follow(double now);
    };
    struct Foot {
        bool wasInGround = false, isTold = false, wasUnderRoad = false, heldMedian = false;
    };
    using Pair = std::pair<std::int32_t, std::int32_t>;
    // By the types' numbers. Pairs that were drawn apart, and still are, have no relation.
    struct Section {
        std::uint64_t revision = 0;  // of the road when it was last compared
        bool isAwaited = false;  // since something was drawn there
        std::map<std::int32_t, Foot> feet;
        std::map<Pair, Relation> pairs;
        std::set<Pair> beside;  // a body and a strip that ends before that
        std::map<Pair, double> linings;  // a line along a side of a body, and how far off that it was drawn
        LinesInTime lines;
    };

    class Comparison;

    static std::vector<SectionProblemRange> Follow(const c_RuMnPrProfilDef& section, Section& known);
    std::vector<c_RuMnPrProfilDef*> TakeUnknown(const c_RuRdRoadObject& road);
    void Calculate(c_RuRdRoadObject& road, c_RuMnPrProfilDef& section, std::uint64_t revision);

    std::map<c_RuMnBaseObjectId, Section> m_sections;
};

// Tells what the command that has ended has changed so, unless it's named already.
void PrintChangedBodies(c_RuRdRoadObject& road);
