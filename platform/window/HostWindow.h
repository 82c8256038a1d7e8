#pragma once

#include <string>

// Makes the application's Qt side: language libraries, clipboard, dialogs and the display of drawings.
// Without `visible` nothing needs a screen. Numbers keep their decimal point whatever the user's language.
// Takes the options that are Qt's own out of the arguments. False when there is no screen to show a window
// on.
bool StartWindowLayer(int& argc, char** argv, bool visible);
// For the end of the program, when no module is loaded any more. The clipboard's content stays with the
// desktop.
void StopWindowLayer();

// Shows the main window with all of the drawing. Palettes that float find their place above it from then on.
void ShowWindow();
// Runs commands in the window until the user leaves. Gives the exit status. The window stays, so that modules
// can ask over it what to save before they go.
int RunWindow();

// The current view of the drawing as a PNG file. False, with the reason in `error`, when it can't be written.
bool SavePicture(const std::string& path, std::string& error);
