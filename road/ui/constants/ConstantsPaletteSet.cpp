/*
 * Keeps one palette set for the whole program and makes it on the first call that asks to show it
 * while there is a main window. Until then, objects handed over are dropped and a refresh does
 * nothing.
 */
#include "road/ui/constants/ConstantsPaletteSet.h"

#include "model/application/DesignResources.h"
#include "road/ui/constants/ConstantsPalette.h"
#include "road/ui/workspace/DesignPaletteSet.h"

namespace {

std::unique_ptr<c_ixoWorkspacePaletteSet> paletteSet;
// Valid only while paletteSet holds a set, so test paletteSet before using it.
c_PrecniKonstantePalette* palette = nullptr;  // the set's

void CreatePrecniKonstantePaletteSet() {
    paletteSet = std::make_unique<c_ixoWorkspacePaletteSet>(PaletteSetText::Constants);
    paletteSet->addPalette("Konstante", palette = new c_PrecniKonstantePalette);
    QObject::connect(palette, &QWidget::windowTitleChanged, paletteSet.get(), &QWidget::setWindowTitle);
    paletteSet->Restore("psPrecniKonst", c_ixoWorkspacePaletteSet::Floating, {300, 300, 350, 600});
}

}  // namespace

void ShowPrecniKonstantePalette(c_RuMnDesignObject* object, bool show, bool force) {
    // Stands before the creation, since the palette loads its texts while it is built.
    const c_Ruvi_ResourceOverride resources;
    if (!paletteSet && show && GetMainWindow()) CreatePrecniKonstantePaletteSet();
    if (!paletteSet) return;
    // A hidden set is handed the object as well, so it is up to date when shown again.
    palette->SetDesignObject(object, force);
    if (!show) return;
    paletteSet->show();
    paletteSet->raise();
}

void RefreshPrecniKonstantePalette() {
    const c_Ruvi_ResourceOverride resources;
    if (paletteSet) palette->Refresh();
}

void DestroyPrecniKonstantePalette() {
    paletteSet.reset();
}
