/*
 * Loads a menu, connects its entries to command strings and hangs it into the menu bar of the main
 * window. A chosen entry calls no code of its command: SendMenuCommand passes the text to the
 * current document, which executes it.
 */
#include "platform/window/ModuleMenu.h"

#include "platform/editor/Documents.h"
#include "platform/window/Palette.h"
#include "platform/window/dialogs/Templates.h"

#include <QMainWindow>
#include <QMenuBar>

std::unique_ptr<QMenu> AddModuleMenu(int number, std::span<const MenuBarEntry> entries) {
    std::unique_ptr<QMenu> menu = GetMainWindow() ? LoadMenu(number, 0) : nullptr;
    if (!menu) return nullptr;
    // An entry that the menu lacks is skipped. The connection keeps the pointer, not the text, so
    // the command strings must live as long as the menu.
    for (const MenuBarEntry& entry : entries)
        if (QAction* const action = FindMenuEntry(*menu, entry.number))
            QObject::connect(action, &QAction::triggered,
                             [command = entry.command] { SendMenuCommand(command); });
    // A menu bar doesn't own a menu added this way. The caller must keep the result, or the menu
    // disappears again at once.
    GetMainWindow()->menuBar()->addMenu(menu.get());
    return menu;
}

void SendMenuCommand(const char* command) {
    AcApDocumentManager& documents = GetDocumentManager();
    documents.sendStringToExecute(documents.curDocument(), std::string("\3\3") + command + "\n");
}
