/*
 * Builds widgets, menus and pictures from files that a resource library holds. LoadLayout and
 * LoadMenu share the LayoutLoader, which fills a widget made beforehand. Once a dialog is built,
 * its own properties are applied: sizes grow with the letters, number fields get one width,
 * pictures are loaded, and then the groups are aligned. A menu is cut out of a temporary window,
 * and PopUpMenu later hands it to a widget that keeps it until it closes.
 */
#include "platform/window/dialogs/Templates.h"

#include "platform/os/ResourceModule.h"
#include "platform/window/dialogs/Form.h"

#include <QAbstractButton>
#include <QApplication>
#include <QBuffer>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QMainWindow>
#include <QMenuBar>
#include <QPainter>
#include <QSvgRenderer>
#include <QUiLoader>

namespace {

QByteArray LoadLibraryFile(const ResourceModule* library, const QString& name) {
    return library ? QByteArray::fromStdString(library->LoadFile(name.toStdString())) : QByteArray();
}

// Builds the layout into a widget that exists already, so that the layout's own connections to accept and
// reject reach the class derived from Dialog.
class LayoutLoader : public QUiLoader {
public:
    explicit LayoutLoader(QWidget* target) : m_target(target) {}

    bool build(QByteArray layout) {
        QBuffer buffer(&layout);
        // load returns the root that createWidget gave it, or null when the layout can't be read,
        // so the comparison also tells whether building succeeded. An empty layout, as a missing
        // library gives, isn't parsed at all.
        return !layout.isEmpty() && load(&buffer) == m_target;
    }

private:
    QWidget* createWidget(const QString& type, QWidget* parent, const QString& name) override {
        // The loader asks for the root without a parent. Answering with the target puts the
        // layout's children straight into it.
        return parent ? QUiLoader::createWidget(type, parent, name) : m_target;
    }

    QWidget* m_target;
};

QPixmap BitmapOf(const ResourceModule* library, const QString& name) {
    QPixmap bitmap;
    if (bitmap.loadFromData(LoadLibraryFile(library, QString("bitmaps/%1.png").arg(name)))) return bitmap;

    QSvgRenderer drawing(LoadLibraryFile(library, QString("bitmaps/%1.svg").arg(name)));
    if (!drawing.isValid()) return {};
    // The drawing is rendered for the screen's real pixels: 16 by 16 at a ratio of 2 becomes a
    // bitmap of 32 by 32. With the ratio set on the bitmap at the end, it is still shown at 16 by
    // 16.
    const qreal ratio = qApp->devicePixelRatio();
    bitmap = QPixmap(drawing.defaultSize() * ratio);
    bitmap.fill(Qt::transparent);
    QPainter painter(&bitmap);
    drawing.render(&painter);
    painter.end();
    bitmap.setDevicePixelRatio(ratio);
    return bitmap;
}

// The sizes in a layout are pixels for letters of the usual size. Who has chosen larger ones gets more room.
void FitForLetters(QWidget& layout) {
    constexpr double UsualLineHeight = 14;
    // Letters 21 pixels high give 1.5, so a minimum width of 100 becomes 150. Letters smaller than
    // usual leave the sizes as they are.
    const double factor = std::max(layout.fontMetrics().height() / UsualLineHeight, 1.0);
    for (QWidget* control : layout.findChildren<QWidget*>())
        control->setMinimumSize(control->minimumSize() * factor);
}

void FitForNumber(QLineEdit& edit) {
    edit.setAlignment(Qt::AlignRight);
    edit.setFixedWidth(edit.fontMetrics().horizontalAdvance("5000000.000000") + 14);
}

// The fields of groups that stand one below the other begin at the same place.
void AlignGroups(const QGridLayout& outer) {
    std::vector<QGridLayout*> groups;
    int labelWidth = 0;
    for (int row = 0; row < outer.rowCount(); ++row) {
        const QLayoutItem* const item = outer.itemAtPosition(row, 0);
        auto* const group =
            item && item->widget() ? qobject_cast<QGridLayout*>(item->widget()->layout()) : nullptr;
        if (!group || group->columnCount() < 2) continue;
        groups.push_back(group);
        for (int line = 0; line < group->rowCount(); ++line) {
            const QLayoutItem* const label = group->itemAtPosition(line, 0);
            // An item that spans both columns is no label, and its width would push the fields too
            // far to the right.
            if (label && label != group->itemAtPosition(line, 1))
                labelWidth = std::max(labelWidth, label->sizeHint().width());
        }
    }
    for (QGridLayout* group : groups) group->setColumnMinimumWidth(0, labelWidth);
}

void ApplyOwnProperties(QWidget& layout, const ResourceModule* library) {
    // The letters come first: FitForNumber fixes a width measured in the current font, and scaling
    // that minimum afterwards would enlarge it a second time.
    FitForLetters(layout);
    for (QLineEdit* edit : layout.findChildren<QLineEdit*>())
        if (edit->property("number").toBool()) FitForNumber(*edit);
    for (QWidget* control : layout.findChildren<QWidget*>()) {
        const QString name = control->property("bitmap").toString();
        if (name.isEmpty()) continue;
        if (auto* button = qobject_cast<QAbstractButton*>(control)) button->setIcon(BitmapOf(library, name));
        if (auto* label = qobject_cast<QLabel*>(control)) label->setPixmap(BitmapOf(library, name));
    }
}

}  // namespace

bool LoadLayout(QWidget& target, int number, const ResourceModule* library) {
    if (!LayoutLoader(&target).build(LoadLibraryFile(library, QString("dialogs/%1.ui").arg(number))))
        return false;
    ApplyOwnProperties(target, library);
    for (const QGridLayout* grid : target.findChildren<QGridLayout*>()) AlignGroups(*grid);
    return true;
}

std::unique_ptr<QMenu> LoadMenu(int number, int subMenu) {
    QMainWindow window;
    if (!LayoutLoader(&window).build(
            LoadLibraryFile(GetCurrentResources(), QString("menus/%1.ui").arg(number))))
        return nullptr;
    const QList<QAction*> titles = window.menuBar()->actions();
    if (subMenu < 0 || subMenu >= titles.size() || !titles[subMenu]->menu()) return nullptr;

    // The window, which owns all actions of the layout, goes; the menu keeps its own.
    std::unique_ptr<QMenu> menu(titles[subMenu]->menu());
    // The flags are passed along because setParent would otherwise drop those that make the menu a
    // popup.
    menu->setParent(nullptr, menu->windowFlags());
    QList<QMenu*> menus = menu->findChildren<QMenu*>();
    menus.append(menu.get());
    for (const QMenu* one : menus) {
        for (QAction* action : one->actions()) {
            if (action->menu()) continue;
            // An entry named "command57_2" gets the number 57; what follows the underscore is left
            // out. Entries with other names get no data, so FindMenuEntry passes them over.
            action->setParent(menu.get());
            if (action->objectName().startsWith("command"))
                action->setData(action->objectName().mid(7).section('_', 0, 0).toInt());
        }
    }
    return menu;
}

QAction* FindMenuEntry(const QWidget& menu, int command) {
    for (QAction* action : menu.actions()) {
        if (QAction* inner = action->menu() ? FindMenuEntry(*action->menu(), command) : nullptr) return inner;
        // The data must be valid, because an entry without data reads as 0 and would match command
        // 0.
        if (action->data().isValid() && action->data().toInt() == command) return action;
    }
    return nullptr;
}

void PopUpMenu(std::unique_ptr<QMenu> menu, QWidget& owner, const QPoint& place,
               std::function<void(int)> run) {
    if (!menu) return;
    QMenu* const open = menu.release();
    open->setParent(&owner, open->windowFlags());
    open->setAttribute(Qt::WA_DeleteOnClose);
    QObject::connect(open, &QMenu::triggered, &owner, [&owner, run](const QAction* entry) {
        // The number is copied out of the entry because the menu may be deleted before the delayed
        // call runs.
        RunClickLater(owner, [run, command = entry->data().toInt()] { run(command); });
    });
    open->popup(place);
}

QPixmap LoadBitmap(const char* name) {
    return BitmapOf(GetCurrentResources(), name);
}
