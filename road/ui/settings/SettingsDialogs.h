#pragma once

class c_RuMnDesignObject;
class c_RuRdRoadObject;

// The settings of a road, river regulation or sewer. Each runs its dialog and carries out what follows from
// it.

void OpenRdNastavitveSheet(c_RuRdRoadObject& road);
void OpenSwNastavitveSheet(c_RuMnDesignObject& sewer);
// Of a railway too.
void OpenRdUnitsSheet(c_RuRdRoadObject& road);
void OpenDlgRdDodatniPasovi(c_RuRdRoadObject& road);
void OpenDlgRdRezultirajociNaklon(c_RuRdRoadObject& road);
