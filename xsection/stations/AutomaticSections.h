#pragma once

class c_RuMnPrProfilDefSeznam;

// Gives each automatic section what the user has done to both his sections around it: their own elements, as
// the nearer one has them, their characteristic profiles and their deletions. Without that a wall that runs
// through those would have a gap in the road's body.
void PassEditsToAutomaticSections(const c_RuMnPrProfilDefSeznam& sections);
