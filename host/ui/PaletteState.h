#pragma once

#include <string_view>

// Where a palette set stood and how it looked, in the numbers that its file holds. The numbers that this host
// has no use for go on to hosts that do.
struct c_PaletteSetState {
    struct Place {
        int left = 0;
        int top = 0;
        int width = 0;
        int height = 0;
        int mruDockId = 0;
    };

    int dockBar = 59423;        // see PaletteSet::dockBar
    int allowDocking = 0xF000;  // all four sides
    Place floating;             // on the screen, in pixels
    Place docked;
    int activePalette = 0;  // the tab, from 0
    int titleBarLocation = 0;
    int autoRollup = 1;
    int style = 0;
    int barStyle = 46;
    int opacity = 100;  // per cent
    int rolloverOpacity = 100;
    int visible = 1;
};

// Several palette sets share one XML file, each under its own key.

// False, and the state as it was, when the file holds none under the key; so is a file that isn't
// well-formed. Numbers that are missing leave theirs as they were.
bool ReadPaletteSetState(std::string_view xmlPath, std::string_view key, c_PaletteSetState& state);
// Keeps everything else that the file holds; one that isn't well-formed is replaced. False when it can't be
// read or written.
bool WritePaletteSetState(std::string_view xmlPath, std::string_view key, const c_PaletteSetState& state);
