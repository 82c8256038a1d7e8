#pragma once

class c_RuMnPrElemTipIdArray;
class c_RuMnPrProfilDefSeznam;

// What an automatic section takes over from the user's two sections around it. One that lies before his first
// or behind his last takes nothing.

// What every new one gets: the elements that both have of their own and it lacks, as the one before has them.
// All such, or those of `types`.
void FillAutomaticSections(const c_RuMnPrProfilDefSeznam& sections, const c_RuMnPrElemTipIdArray* types);

// What the road's body needs besides: the elements of both as the nearer one has them, their characteristic
// profiles and their deletions. Without that a wall that runs through those two would have a gap.
void PassEditsToAutomaticSections(const c_RuMnPrProfilDefSeznam& sections);
