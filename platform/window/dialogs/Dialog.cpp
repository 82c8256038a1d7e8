#include "platform/window/dialogs/Dialog.h"

#include "platform/editor/Prompts.h"
#include "platform/os/ResourceModule.h"
#include "platform/window/Palette.h"

#include <QApplication>
#include <QBuffer>
#include <QMainWindow>
#include <QMenuBar>
#include <QPainter>
#include <QSvgRenderer>
#include <QUiLoader>

namespace {

QByteArray LoadLibraryFile(const QString& name) {
    const ResourceModule* library = GetCurrentResources();
    return library ? QByteArray::fromStdString(library->LoadFile(name.toStdString())) : QByteArray();
}

// Builds the layout into a widget that exists already, so that the layout's own connections to accept and
// reject reach the class derived from Dialog.
class LayoutLoader : public QUiLoader {
public:
    explicit LayoutLoader(QWidget* target) : m_target(target) {}

    bool build(QByteArray layout) {
        QBuffer buffer(&layout);
        return !layout.isEmpty() && load(&buffer) == m_target;
    }

private:
    QWidget* createWidget(const QString& type, QWidget* parent, const QString& name) override {
        return parent ? QUiLoader::createWidget(type, parent, name) : m_target;
    }

    QWidget* m_target;
};

DialogDriver& Driver() {
    static DialogDriver driver;
    return driver;
}

}  // namespace

Dialog::Dialog(int number, QWidget* parent) : QDialog(parent ? parent : GetActiveWindow()), m_number(number) {
    m_complete = LayoutLoader(this).build(LoadLibraryFile(QString("dialogs/%1.ui").arg(number)));
}

int Dialog::run() {
    if (!m_complete) {
        acutPrintf("\nDialog %d is missing in the language library.", m_number);
        return Rejected;
    }
    if (const DialogDriver driver = Driver()) {
        setResult(Rejected);
        show();
        driver(*this);
        if (isVisible()) reject();
        return result();
    }
    const QMainWindow* window = GetMainWindow();
    return window && window->isVisible() ? exec() : int(Rejected);
}

void SetDialogDriver(DialogDriver driver) {
    Driver() = std::move(driver);
}

std::unique_ptr<QMenu> LoadMenu(int number, int subMenu) {
    QMainWindow window;
    if (!LayoutLoader(&window).build(LoadLibraryFile(QString("menus/%1.ui").arg(number)))) return nullptr;
    const QList<QAction*> titles = window.menuBar()->actions();
    if (subMenu < 0 || subMenu >= titles.size() || !titles[subMenu]->menu()) return nullptr;

    // The window, which owns all actions of the layout, goes; the menu keeps its own.
    std::unique_ptr<QMenu> menu(titles[subMenu]->menu());
    menu->setParent(nullptr, menu->windowFlags());
    QList<QMenu*> menus = menu->findChildren<QMenu*>();
    menus.append(menu.get());
    for (const QMenu* one : menus) {
        for (QAction* action : one->actions()) {
            if (action->menu()) continue;
            action->setParent(menu.get());
            if (action->objectName().startsWith("command"))
                action->setData(action->objectName().mid(7).section('_', 0, 0).toInt());
        }
    }
    return menu;
}

QPixmap LoadBitmap(const char* name) {
    QPixmap bitmap;
    if (bitmap.loadFromData(LoadLibraryFile(QString("bitmaps/%1.png").arg(name)))) return bitmap;

    QSvgRenderer drawing(LoadLibraryFile(QString("bitmaps/%1.svg").arg(name)));
    if (!drawing.isValid()) return {};
    const qreal ratio = qApp->devicePixelRatio();
    bitmap = QPixmap(drawing.defaultSize() * ratio);
    bitmap.fill(Qt::transparent);
    QPainter painter(&bitmap);
    drawing.render(&painter);
    painter.end();
    bitmap.setDevicePixelRatio(ratio);
    return bitmap;
}
