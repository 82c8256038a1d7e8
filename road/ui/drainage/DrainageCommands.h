#pragma once

class c_RuRdOdvodnjaObject;

// The command group "RURD". Each of its commands works once, on the drain that was launched last, and does
// nothing when it is typed.
void RegisterRdCommands();
void RemoveRdCommands();

// Draws the drain in its road's profile and shows it.
void LaunchDrawOdvodnjaVp(c_RuRdOdvodnjaObject& drain);
// Lets the user lay its grade line there.
void LaunchEditOdvodnjaVp(c_RuRdOdvodnjaObject& drain);
