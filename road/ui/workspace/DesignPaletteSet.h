#pragma once

#include "host/ui/RememberedPaletteSet.h"
#include "model/application/DesignApplication.h"

enum class PaletteSetText { Project = 50802, Constants = 50803 };

// A palette set of the design module. They share one file for their places.
class c_ixoWorkspacePaletteSet : public c_vxoPaletteSet {
public:
    // Dock bars, see PaletteSet::dockBar.
    static constexpr int AtLeft = 59420;
    static constexpr int Floating = 59423;

    explicit c_ixoWorkspacePaletteSet(PaletteSetText title)
        : c_vxoPaletteSet(QString::fromStdString(LoadRuviString(title))) {
        setMinimumSize(100, 200);
        setMaximumSize(2400, 8400);
    }

    // Shows it where the user left it, or else as is said here.
    void Restore(std::string_view key, int dockBar, const QRect& place) {
        ApplySavedState(GetPaletteSetsStatePath(), key, dockBar, place);
    }
};
