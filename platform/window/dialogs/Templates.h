#pragma once

#include <QMenu>
#include <QPixmap>

#include <functional>
#include <memory>

class ResourceModule;

// Builds the library's "dialogs/214.ui" into a widget. Buttons and labels with the property "bitmap" get the
// library's picture of that name, and all lines with the property "number" look alike. False where the
// library lacks the number.
bool LoadLayout(QWidget& target, int number, const ResourceModule* library);

// A menu of the current language library, "menus/212.ui", sub-menu by sub-menu (from 0); the actions' data
// are the command numbers. Null where the library lacks it.
std::unique_ptr<QMenu> LoadMenu(int number, int subMenu);

// The entry with that command number in a menu, a menu bar or their sub-menus; null where there is none.
QAction* FindMenuEntry(const QWidget& menu, int command);

// Opens a menu at a place on the screen and returns at once. `run` gets the number of the chosen entry when
// the menu has closed. A null menu shows nothing.
void PopUpMenu(std::unique_ptr<QMenu> menu, QWidget& owner, const QPoint& place,
               std::function<void(int)> run);

// A picture of the current language library by its name; null pixmap where it is missing.
QPixmap LoadBitmap(const char* name);
