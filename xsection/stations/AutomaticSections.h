#pragma once

#include <cstdint>
#include <span>
#include <string>

class c_RuMnPrElemTipIdArray;
class c_RuMnPrProfilDef;
class c_RuMnPrProfilDefSeznam;

// What a section that comes between two others takes over from them, so that a wall that runs through both
// has no gap there.

// What both have: the user's elements and areas, characteristic profiles, deletions, and measures of its own.
// Of a wall that gets higher, or a bed that widens, it has the measures between theirs. Of one that has a
// step in between it has the nearer one's form; then this is true.
bool TakeFromNeighbours(c_RuMnPrProfilDef& added, const c_RuMnPrProfilDef& before,
                        const c_RuMnPrProfilDef& after);
// The same for one before the first or behind the last of these sections, which are all that the road had, in
// their order: it gets what stands in all of them, and in the two nearest ones alike.
void TakeWhatAllHave(c_RuMnPrProfilDef& added, std::span<const c_RuMnPrProfilDef* const> all);
// The types of the user's elements that both have, but made in different ways: where a section between them
// lacks one of these, that may be a hole which nobody wanted.
c_RuMnPrElemTipIdArray FindTypesThatDiffer(const c_RuMnPrProfilDef& before, const c_RuMnPrProfilDef& after);
// Of the flags of PrProfilDefFlag, those that say where a new section between them takes its ground.
std::uint32_t GroundSourcesBetween(const c_RuMnPrProfilDef& before, const c_RuMnPrProfilDef& after);
// Whether a section between them would get all that the user has put into either. Names and points of the
// ground don't count.
bool HoldSameWork(const c_RuMnPrProfilDef& a, const c_RuMnPrProfilDef& b);
// Whether the section holds what a new one at that share of the way between the two would take over, and
// nothing else. If it has taken over a step's form, that may be either one's.
bool HoldsWhatBothHave(const c_RuMnPrProfilDef& section, const c_RuMnPrProfilDef& before,
                       const c_RuMnPrProfilDef& after, double share);
// Whether a ground source that the user has chosen begins or ends in the section, between its neighbours in
// the list. Null stands for the road's end, up to which it reaches.
bool IsEndOfChosenGround(const c_RuMnPrProfilDef* before, const c_RuMnPrProfilDef& section,
                         const c_RuMnPrProfilDef* after);

// Whether the user has drawn, chosen or deleted anything in the section that others could have as well.
bool HoldsDrawnWork(const c_RuMnPrProfilDef& section);
// Whether the other section has an element of the user's that this one hasn't in any form.
bool LacksElementsOf(const c_RuMnPrProfilDef& section, const c_RuMnPrProfilDef& other);
// Tells whether the user's work in a section is still the same: an element that he changes is a new one.
// Empty where there is none.
std::string RecordOfWork(const c_RuMnPrProfilDef& section);

// Lets the corners that are fixed at a height, as in older files, follow the grade line from now on. To be
// called before the section is moved along the axis.
void TieToGradeLine(c_RuMnPrProfilDef& section);

// An automatic section takes more, as the road's body needs it whole. One that lies before the user's first
// or behind his last takes nothing.

// What every new one gets: the elements that both have of their own and it lacks, as the one before has them.
// All such, or those of `types`.
void FillAutomaticSections(const c_RuMnPrProfilDefSeznam& sections, const c_RuMnPrElemTipIdArray* types);

// What the road's body needs besides: the elements of both as the nearer one has them, their characteristic
// profiles and their deletions, and the measures between theirs.
void PassEditsToAutomaticSections(const c_RuMnPrProfilDefSeznam& sections);
