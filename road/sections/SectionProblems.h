#pragma once

#include <string>
#include <vector>

class c_RuMnDesignObject;
class c_RuMnPrElemTipIdArray;
class c_RuMnPrProfilDef;
class c_RuRdRoadObject;

// Why the heights or areas of a section can't be relied on. The numbers are those of the texts that say so.
enum class SectionProblem {
    None = 0,
    NoGradeLine = 51100,  // it is calculated at height 0
    NoGround = 51101,
    SlopeMissesGround = 51102,
    PointMissesCourse = 51106,  // the additional axis or grade line that it is bound to
    // The rest of a section with these can be relied on.
    ElementHasNoPlace = 51108,   // one of the user's own
    ElementEndsBetween = 51109,  // both neighbours have it, but each in its own way
    ElementAsUsual = 51116,      // likewise, and here it is as the calculation makes it
    AreaCrossesItself = 51140,
    AreasOnEachOther = 51141,     // of one name, so that it counts twice
    OtherThickness = 51195,       // of one of the user's own, than in most sections
    OtherWidth = 51245,           // likewise, than where he copied it from
    LeavesNeighbour = 51196,      // likewise: it overlaps what it touches there, or leaves a gap
    OtherHeight = 51163,          // likewise, over the road's surface or a rail, or under it
    StandsInCarriageway = 51167,  // one of the user's own, which he put beside it
    HangsOverShoulder = 51168,    // likewise: its foot is in the air
    FootInFill = 51185,           // likewise of a wall that he founded in the ground
    StandsInGutter = 51174,       // or on the sidewalk: likewise
    SoilOverCarriageway = 51184,  // one of the user's own, which he drew under it
    LeavesSlope = 51169,          // riprap, or another lining
    LiesInRiver = 51246,          // one of the user's own, which he put on top of the bank
    HoldsNoCut = 51173,           // one of the user's own that he drew at a cut, and that may be a wall
    HoldsNoFill = 51172,          // likewise at a fill
    StandsOnOtherBerm = 51182,    // likewise, since the constants have another berm below
    SteepAsphalt = 51146,     // its edge follows an additional grade line that doesn't fit the road's heights
    SteepBesideLane = 51262,  // likewise, since only an exit lane tilts to the other edge's, which is longer
    SidewalkWithoutRoom = 51158,  // the line that it follows lies inside of its kerb
    LaneNarrowed = 51194,         // an additional one, beside an edge that follows a line farther out
    EdgeLeavesGradeLine = 51215,  // beside an additional lane, which follows that in its place
    EdgeOnOtherStrip = 51198,     // that of a berm, bound to a line, where there is a shoulder; or back
    FormationTooNarrow = 51115,
    RailsUnmeasured = 51161,  // the existing ones, from which the track's shift and lift are measured
    RailsMaybeOther = 51162,  // likewise, and behind the gap they may be those of the track beside it
    DrainReplaced = 51121,    // or a ditch, by another one on its side
    DitchWithoutPlace = 51145,
    DitchOverGround = 51179,     // with a grade line of its own: it's a step in the slope, without a bank
    DrainOverFormation = 51148,  // or a ditch: the road was lowered, and its water can't get there
    DitchRises = 51160,          // that of the constants, from one section to the next, while the road falls
    SlopeComesAndGoes = 51165,   // at a hollow in the ground, which hardly differs between the sections
    InNoSection = 51118,         // what was made for a stretch between two sections
    OffProfiles = 51178,         // sections on the terrain, between some that were surveyed for themselves
    SillsAsSlopes = 51166,       // steps in the grade line, spread over the way between two sections
    // One of the user's own that an edit has left otherwise than it was drawn.
    HasLeftNeighbour = 51240,      // it touched that
    ReachesIntoNeighbour = 51241,  // it lay beside that
    HasComeOut = 51249,            // of another one, in which it lay
    HangsOverGround = 51242,       // its foot was in the ground
    HoldsNoMedian = 51261,         // it held the step between two carriageways
    ReachedBySlope = 51243,        // it stood beside that on the ground
    FollowsNewGround = 51244,      // it lay on that or in it, and may show the former one
};

// The first that applies to the section as a whole. Of these, the last two show only in a whole section that
// is up to date.
SectionProblem FindSectionProblem(const c_RuMnPrProfilDef& section);

// Of what the user has drawn into the section, or taken over from a characteristic profile.
c_RuMnPrElemTipIdArray TypesOfUser(const c_RuMnPrProfilDef& section);

// The names of the elements that the user has put into the section, and that aren't drawn or measured since
// what they follow is missing. Labels don't count.
std::vector<std::string> FindUnplacedElements(const c_RuMnPrProfilDef& section);

// Neighbouring sections with the same problem, by the stations of the first and the last, or a stretch
// between two sections.
struct SectionProblemRange {
    SectionProblem problem;
    double from;
    double to;
    std::string element{};  // that is missing or differs, or the sills' stations, or the sections' names, or
                            // the lane's width
    std::string detail{};   // the thicknesses, the neighbour's name, or what the lane has left of its width

    bool operator==(const SectionProblemRange&) const = default;
};

// From one section to the next: it goes on from the last of the ranges where that ends at its start.
void AddStretch(std::vector<SectionProblemRange>& ranges, SectionProblemRange stretch);

// What was found in a section: it goes on from the ranges that end at the section before, or begins new ones.
void AddSection(std::vector<SectionProblemRange>& ranges, std::vector<SectionProblemRange> found,
                double before);

// But not where a range names the same element already, or its neighbour.
void AddUnlessNamed(std::vector<SectionProblemRange>& ranges, SectionProblemRange added);

// In order of station.
std::vector<SectionProblemRange> FindSectionProblems(const c_RuMnDesignObject& object);

// A sentence in the user's language, with the stations as the object shows them.
std::string DescribeSectionProblem(const c_RuMnDesignObject& object, const SectionProblemRange& range);
// On the command line.
void PrintSectionProblem(const c_RuMnDesignObject& object, const SectionProblemRange& range);
// All that the running command hasn't told yet.
void PrintSectionProblems(c_RuRdRoadObject& road);

// The names of the user's elements that have vanished from a drawn section, or stand where he hasn't put
// them, since this was last asked.
std::vector<std::string> TakeLostElements(c_RuRdRoadObject& road);
// Tells him of them, once an edit has drawn the sections again.
void PrintLostElements(c_RuRdRoadObject& road);
