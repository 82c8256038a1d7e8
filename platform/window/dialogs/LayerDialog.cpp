/*
 * Shows a drawing's layers as a list with check boxes and applies each change to the drawing at
 * once. The layers are read into m_layers before the list is filled, and a row's number is also
 * its index there. A check mark goes through itemChanged to Layer::show(), which works out the new
 * state from the remembered one. The same memory lets putBack() restore the layers when the dialog
 * ends without OK.
 */
#include "platform/window/dialogs/LayerDialog.h"

#include "platform/database/Database.h"
#include "platform/editor/view/View.h"
#include "platform/os/Language.h"
#include "platform/window/controls/ReportList.h"
#include "platform/window/dialogs/Dialog.h"
#include "platform/window/view/Colours.h"

#include <QBoxLayout>
#include <QDialogButtonBox>
#include <QLineEdit>
#include <QPainter>
#include <QPushButton>

#include <algorithm>

namespace {

QString Text(const char* english) {
    return QString::fromStdString(HostText(english));
}

// With a rim, in which white is seen too.
QPixmap SwatchOf(int colour) {
    QPixmap swatch(12, 12);
    swatch.fill(Qt::gray);
    // The painter is a temporary, so it has let go of the pixmap before that is returned.
    QPainter(&swatch).fillRect(swatch.rect().adjusted(1, 1, -1, -1), QColor(ColourOfIndex(colour)));
    return swatch;
}

// A layer as it was before the list was shown.
struct Layer {
    AcDbObjectId id;
    std::string name;
    int colour;
    bool wasOff;
    bool wasFrozen;

    bool wasShown() const { return !wasOff && !wasFrozen; }
    // A frozen layer counts as off, and thaws when it is switched on.
    void show(bool shown) const {
        // A layer that was on but frozen stays so with show(false) and thaws with show(true); one
        // that was plainly on is switched off but not frozen. With shown equal to wasShown() both
        // results are the old values, which is how putBack() restores a layer exactly.
        const bool isOff = shown == wasShown() ? wasOff : !shown;
        const bool isFrozen = wasFrozen && !shown;
        const Opened<AcDbLayerTableRecord> layer(id, OpenMode::Write);
        if (layer->isOff() != isOff) layer->setOff(isOff);
        if (layer->isFrozen() != isFrozen) layer->setFrozen(isFrozen);
    }
};

std::vector<Layer> LayersByName(AcDbDatabase& drawing) {
    std::vector<Layer> layers;
    for (const AcDbObjectId& id : drawing.layers().ids())
        if (const Opened<AcDbLayerTableRecord> layer{id}; !layer->isHidden())
            layers.push_back({id, layer->name(), layer->colour(), layer->isOff(), layer->isFrozen()});
    std::ranges::sort(layers, LessNoCase(), &Layer::name);
    return layers;
}

class LayerDialog : public Dialog {
public:
    explicit LayerDialog(AcDbDatabase& drawing)
        : Dialog(static_cast<QWidget*>(nullptr)), m_layers(LayersByName(drawing)) {
        setWindowTitle(Text("Layers"));
        auto* filter = new QLineEdit(this);
        filter->setObjectName("filter");
        filter->setPlaceholderText(Text("Part of a name"));
        connect(filter, &QLineEdit::textChanged, this, &LayerDialog::listOnly);
        auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel, this);
        addSwitch(*buttons, "allOn", Text("All on"), true);
        addSwitch(*buttons, "allOff", Text("All off"), false);

        auto* layout = new QVBoxLayout(this);
        layout->addWidget(filter);
        layout->addWidget(m_list);
        layout->addWidget(buttons);
        connectButtons();
        fillList();
        resize(420, 520);
    }

    void putBack() const {
        for (const Layer& layer : m_layers) layer.show(layer.wasShown());
    }

private:
    void fillList() {
        m_list->setObjectName("layers");
        for (const Layer& layer : m_layers) {
            const int row = m_list->addRow({layer.name});
            m_list->setIcon(row, SwatchOf(layer.colour));
            m_list->setChecked(row, layer.wasShown());
        }
        // Connected only after the rows are filled, since setting an icon or a check mark sends
        // itemChanged too and would run show() for each layer.
        connect(m_list, &QTreeWidget::itemChanged, this, [this](QTreeWidgetItem* item) {
            const int row = m_list->indexOfTopLevelItem(item);
            m_layers[row].show(m_list->isChecked(row));
            if (!m_isSwitchingAll) GetDisplay().update();
        });
    }

    void listOnly(const QString& part) {
        for (int row = 0; row < m_list->rowCount(); ++row) {
            QTreeWidgetItem& item = *m_list->topLevelItem(row);
            // Rows are hidden, not removed, so that their numbers keep matching m_layers.
            item.setHidden(!item.text(0).contains(part, Qt::CaseInsensitive));
        }
    }

    // For all layers that the filter lets through.
    void addSwitch(QDialogButtonBox& buttons, const char* name, const QString& text, bool on) {
        // The reset role neither accepts nor rejects, so the dialog stays open.
        QPushButton* const button = buttons.addButton(text, QDialogButtonBox::ResetRole);
        button->setObjectName(name);
        connect(button, &QPushButton::clicked, this, [this, on] {
            // setCheckState() sends itemChanged before it returns, so the flag spares a redraw for
            // each layer; one follows at the end. Hidden rows keep their state.
            m_isSwitchingAll = true;
            for (int row = 0; row < m_list->rowCount(); ++row) {
                QTreeWidgetItem& item = *m_list->topLevelItem(row);
                if (!item.isHidden()) item.setCheckState(0, on ? Qt::Checked : Qt::Unchecked);
            }
            m_isSwitchingAll = false;
            GetDisplay().update();
        });
    }

    std::vector<Layer> m_layers;  // by their rows
    ReportList* m_list = new ReportList;
    bool m_isSwitchingAll = false;
};

}  // namespace

void ShowLayerList() {
    LayerDialog dialog(*GetCurrentDatabase());
    // Closing the window without OK counts as Cancel.
    if (dialog.run() != QDialog::Accepted) dialog.putBack();
}
