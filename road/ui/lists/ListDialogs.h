#pragma once

#include <functional>
#include <vector>

class c_RuMnPrProfil;
class c_RuMnPrProfilDef;
class c_RuRdRoadObject;

// The lists and reports of a road, railway or river regulation. Each runs its dialog and carries out what
// follows from it.

// The cross sections along the axis.
void OpenDlgRdPrecniSeznam(c_RuRdRoadObject& road);
// Asks before some of these, which are in order, are deleted by `remove`: undo can't bring them back. Where
// the terrain has ground that was measured for them, the user also says whether that goes. False when he
// keeps the sections.
bool DeleteSections(const std::vector<const c_RuMnPrProfilDef*>& sections,
                    const std::function<void()>& remove);
// Reads the ground along the axis from a text file.
void OpenDlgRdImpVpZemin(c_RuRdRoadObject& road);
// The labels along the axis.
void OpenDlgMnOtherObjects(c_RuRdRoadObject& road);
// The longitudinal profile as a table.
void OpenDlgRdPisaniVzdolzni(c_RuRdRoadObject& road);
// Section by section: the volumes, or else the areas.
void OpenDlgRdProfiliPovrsine(bool quantities, c_RuRdRoadObject& road);
// The volumes of the whole road, and of the stretch between two of its sections.
void OpenDlgRdProfiliMaseTotal(c_RuRdRoadObject& road);
void OpenDlgRdProfiliMaseOdDo(c_RuRdRoadObject& road, const c_RuMnPrProfil& first,
                              const c_RuMnPrProfil& second);
// The stake-out of the axis.
void OpenDlgRdZakolidzba(c_RuRdRoadObject& road);
// Lays the cross sections out on sheets and draws them. They are then the pending view window.
void OpenDlgRdZlaganjeProfilov(c_RuRdRoadObject& road);
// Places a stake-out table in the drawing, or deletes one.
void AddVisSitTabela(c_RuRdRoadObject& road);
