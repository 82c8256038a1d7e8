#pragma once

// The user shapes an element as a plain polyline in a drawn cross section. A polyline that has become part of
// an element is erased.

// "RuViPpNovFromPoly": a new element, from a polyline or a line.
void NewElementFromPolylineCommand();
// "RuViPpUpdateFromPoly": takes over what the user has done to the element's own polyline.
void UpdateFromPolylineCommand();
// "RuViPpZamenjavaFromPoly": another polyline takes the element's place.
void ReplaceByPolylineCommand();
// "RuViPpDopolniFromPoly": a polyline that begins at one of its points continues the element, or replaces a
// part of it.
void CompleteByPolylineCommand();

// "RuViPpZamenjajTipTocke": a point stays where it is, but is fixed from now on, or follows another.
void ChangePointKindCommand();
