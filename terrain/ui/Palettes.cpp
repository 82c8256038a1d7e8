/*
 * Keeps the one terrain palette set, made when first shown, and a list of its palettes through
 * which all trees are rebuilt. After DestroyTrPaletteSet the next ShowTrPalette makes a new set.
 */
#include "terrain/ui/Palettes.h"

#include "host/ui/RememberedPaletteSet.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/application/TerrainResources.h"
#include "terrain/ui/TerrainPalette.h"

#include <algorithm>

namespace {

std::unique_ptr<c_vxoPaletteSet> paletteSet;
// Doesn't own them: a palette that went without unregistering would leave a dangling pointer for
// RefreshTrPalettes.
std::vector<c_trMainDlgPalette*> palettes;

std::unique_ptr<c_vxoPaletteSet> CreateTrPaletteSet() {
    const c_Zemin_ResourceOverride resources;
    auto set = std::make_unique<c_vxoPaletteSet>("Vexo.Terrain");
    set->setMinimumSize(150, 250);
    set->setMaximumSize(2048, 2048);
    set->addPalette("Zemin", new c_trMainDlgPalette);
    constexpr int Floating = 59423;
    set->ApplySavedState(GetZeminPaletteSetXmlPath(), "psTrMain", Floating, {340, 300, 260, 500});
    return set;
}

}  // namespace

void ShowTrPalette() {
    if (!GetMainWindow()) return;
    if (!paletteSet) paletteSet = CreateTrPaletteSet();
    RefreshTrPalettes();  // design objects may have brought points since
    paletteSet->show();
    paletteSet->raise();
}

void DestroyTrPaletteSet() {
    paletteSet.reset();
}

void RefreshTrPalettes() {
    for (c_trMainDlgPalette* const palette : palettes) palette->RebuildTree();
}

void RegisterTrPalette(c_trMainDlgPalette* palette) {
    // A second registration is ignored, so no tree is rebuilt twice.
    if (std::ranges::find(palettes, palette) == palettes.end()) palettes.push_back(palette);
}

void UnregisterTrPalette(c_trMainDlgPalette* palette) {
    std::erase(palettes, palette);
}
