#pragma once

#include "host/ui/PaletteState.h"
#include "platform/window/Palette.h"

#include <string>

// A palette set that stands where the user left it. Who makes it adds its palettes, sets its smallest and
// largest size, and calls ApplySavedState; what the user changes then is saved when the set is destroyed.
class c_vxoPaletteSet : public PaletteSet {
public:
    explicit c_vxoPaletteSet(const QString& title);
    ~c_vxoPaletteSet() override;

    // Shows the set as the file has it under the key, else at the default dock bar or floating, in the
    // default rectangle, which counts from the corner of the host's window and is kept over the drawing.
    // False when the host has no window.
    bool ApplySavedState(std::string_view xmlPath, std::string_view key, int defaultDockBar,
                         const QRect& defaultRect = {});
    void SaveState(std::string_view xmlPath, std::string_view key) const;
    // What the set can't tell stays as it is in the state.
    void CaptureState(c_PaletteSetState& state) const;

private:
    QSize FitSize(const c_PaletteSetState::Place& place) const;

    std::string m_statePath;
    std::string m_stateKey;
};
