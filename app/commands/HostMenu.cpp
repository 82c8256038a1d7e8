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
};

std::unique_ptr<QMenu> menu;

}  // namespace

void AddHostMenu() {
    const c_Ruvi_ResourceOverride resources;
    menu = AddModuleMenu(Layout, Entries);
}

void RemoveHostMenu() {
    menu.reset();
}
