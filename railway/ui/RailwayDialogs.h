#pragma once

class c_RuMnKrivina;
class c_RuRlRailwayObject;

// The dialogs that a railway has in place of a road's. Each runs its dialog and carries out what follows from
// it.

// Apex, radius, transitions and cant of a curve; true when the user has accepted them. The curve has a cant
// afterwards, if only of 0.
bool EditRlOsKrivinaTeme(c_RuRlRailwayObject& railway, c_RuMnKrivina& curve);
// Lets the plan editor and the list of curves open that one for railways.
void RegisterRailwayDialogs();

void OpenRlNastavitveSheet(c_RuRlRailwayObject& railway);
// Which other tracks show in the sections.
void OpenRlNastavitvePrecniSheet(c_RuRlRailwayObject& railway);

// The sections as a table: how the track lies against the existing one, and against the poles.
void OpenDlgRlPisaniVzdolzni(c_RuRlRailwayObject& railway);
