/*
 * Puts the module's menu into the host's menu bar and takes it out again. A fixed table pairs the
 * numbers of the layout's entries with command names, so choosing an entry sends a command and
 * calls no code here directly. The menu is owned here from the time it is added until it is
 * removed.
 */
#include "app/commands/HostMenu.h"

#include "model/application/DesignResources.h"
#include "platform/window/ModuleMenu.h"

namespace {

constexpr int Layout = 6000;

// The entries of the layout by their numbers, and the commands that they send.
constexpr MenuBarEntry Entries[] = {
    {1, "RuViWorkspace"},
    {2, "RuViZemin"},
    {3, "RuViNewWorkspace"},
    {4, "RuViOpenWorkspace"},
    {5, "RuViSave"},
    {6, "RuViSaveAs"},
    {7, "ruvios3d"},
    {8, "RuViAddHAlignmentToTrupLine"},
    {9, "RuViAddVAlignmentToTrupLine"},
    {10, "RuViVpNovaTt"},
    {11, "RuViVpBrisiTt"},
    {12, "RuViTraktrise"},
    {13, "RuViAbout"},

    {101, "RuViPrProfilAdd"},
    {102, "RuViPpDraw"},
    {103, "RuViPpDelete"},
    {104, "RuViPpNovaTt"},
    {105, "RuViPpBrisiTt"},
    {106, "RuViPpPovrsinaMasaOdDoTotal"},

    {107, "RuViPrPrAddElem"},
    {108, "RuViPpEditElemPoint"},
    {109, "RuViPpZamenjajTipTocke"},
    {110, "RuViPpTrimExtendElem"},
    {111, "RuViPrPrDeleteElem"},
    {112, "RuViPpEditPovrsina"},
    {113, "RuViPpObjectCopy"},
    {114, "RuViPpSnimiElemente"},
    {115, "RuViPpKarakteristicni"},

    {116, "RuViPpNovFromPoly"},
    {117, "RuViPpUpdateFromPoly"},
    {118, "RuViPpZamenjavaFromPoly"},
    {119, "RuViPpDopolniFromPoly"},

    {120, "RuViPpDimenzije"},
    {121, "RuViPpBlockKota"},
    {122, "RuViPpBlockNaklon"},
    {123, "RuViPpBlockPovrsine"},
    {124, "RuViPpBlock"},

    {125, "RuViPpMaskTrupLine"},
    {126, "RuViPpSrafure"},
    {127, "RuViPpMaskTrupLineVP"},
    {128, "RuViPpMaskVisinskaSituacija"},
    {129, "RuViPpEditHecrasExportPoints"},
};

// Owns the menu. It is null before the menu is added and after it is removed, so removing it twice
// does no harm.
std::unique_ptr<QMenu> menu;

}  // namespace

void AddHostMenu() {
    // The override must stand while the menu is built, because the layout is looked up in the
    // module's resources.
    const c_Ruvi_ResourceOverride resources;
    menu = AddModuleMenu(Layout, Entries);
}

void RemoveHostMenu() {
    menu.reset();
}
