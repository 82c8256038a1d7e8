#pragma once

// Commands on a cross section as a whole, which the user picks by its line on the axis.

// "RuViPpDraw": draws it where he wants it, or erases all that its design object has drawn.
void DrawSectionCommand();
// "RuViPpDelete": takes it out of the design object. It can also be picked by one of its drawn elements.
void DeleteSectionCommand();

// "RuViPpNovaTt" and "RuViPpBrisiTt": selected terrain points join its ground, or leave it. False when there
// were no points, or no section.
bool AddTerrainPointsCommand();
bool RemoveTerrainPointsCommand();

// "RuViPpPovrsinaMasaOdDoTotal": shows the volumes between two sections.
void TotalsBetweenCommand();
