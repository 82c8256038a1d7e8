#pragma once

#include <string>

// The commands "vc" and "vp", which exchange plan coordinates with other drawings and programs through the
// clipboard. The text has a line "x y" for each point and an empty line between entities.
void RegisterClipboardCommands();
void RemoveClipboardCommands();

void CopyCoordinatesCommand();
void PasteCoordinatesCommand();

// Without a line feed.
void AppendCoordinatePair(std::string& text, double x, double y);
