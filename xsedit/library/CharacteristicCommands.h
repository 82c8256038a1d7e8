#pragma once

// A characteristic profile is a set of elements that a design object keeps, or a ".prp" file does, and that
// any cross section can be built on.

// "RuViPpKarakteristicni": chooses those of a picked section.
void EditCharacteristicsCommand();
// "RuViPpSnimiElemente": writes picked elements to such a file.
void SaveElementsCommand();
