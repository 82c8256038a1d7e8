/*
 * Keeps the palette set in one file-wide pointer that also tells whether the set exists: showing
 * fills it on demand, refreshing skips an empty one, and destroying empties it.
 */
#include "app/palette/ProjectPaletteSet.h"

#include "app/palette/WorkspacePalette.h"
#include "road/ui/workspace/DesignPaletteSet.h"

namespace {

std::unique_ptr<c_ixoWorkspacePaletteSet> paletteSet;
c_WorkspacePalette* palette = nullptr;  // the set's

void CreateWorkspacePaletteSet() {
    const c_Ruvi_ResourceOverride resources;
    paletteSet = std::make_unique<c_ixoWorkspacePaletteSet>(PaletteSetText::Project);
    paletteSet->addPalette("Projekt", palette = new c_WorkspacePalette);
    paletteSet->Restore("psMain", c_ixoWorkspacePaletteSet::AtLeft, {20, 200, 400, 700});
}

}  // namespace

void ShowWorkspacePalette() {
    if (!GetMainWindow()) return;
    if (!paletteSet) CreateWorkspacePaletteSet();
    paletteSet->show();
    paletteSet->raise();
}

void RefreshWorkspacePalette() {
    // Asks the set and not palette, which isn't cleared when the set goes.
    if (paletteSet) palette->Refresh();
}

void DestroyWorkspacePalette() {
    paletteSet.reset();
}
