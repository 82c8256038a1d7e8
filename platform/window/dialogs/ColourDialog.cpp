/*
 * Asks for a colour index and keeps the choice as text in one line. The tables and the special
 * buttons merely write a name there; the change of text then leads to takeText, which reads the
 * name back, sets the result and the sample, and decides whether OK can be pressed. Typing takes
 * the same path, so nothing else has to be kept in step.
 */
#include "platform/window/dialogs/ColourDialog.h"

#include "platform/database/entities/Entity.h"
#include "platform/window/view/Colours.h"

#include <QHBoxLayout>
#include <QMouseEvent>
#include <QPainter>
#include <QPushButton>
#include <QVBoxLayout>

#include <functional>

namespace {

constexpr int CellSize = 20;

// Rows of colours to click at.
class ColourTable : public QWidget {
public:
    ColourTable(std::vector<std::vector<int>> rows, std::function<void(int)> choose)
        : m_rows(std::move(rows)), m_choose(std::move(choose)) {
        // There must be a first row, and no other may be shorter, since its length sets the width
        // in which clicks are looked up. 24 colours in 10 rows make 480 by 200 pixels.
        setFixedSize(CellSize * int(m_rows.front().size()), CellSize * int(m_rows.size()));
    }

private:
    void paintEvent(QPaintEvent*) override {
        QPainter painter(this);
        // Cells are filled one pixel short of their size, which leaves a gap between neighbours.
        for (std::size_t row = 0; row < m_rows.size(); ++row)
            for (std::size_t column = 0; column < m_rows[row].size(); ++column)
                painter.fillRect(int(column) * CellSize, int(row) * CellSize, CellSize - 1, CellSize - 1,
                                 QColor(ColourOfIndex(m_rows[row][column])));
    }
    void mousePressEvent(QMouseEvent* event) override {
        const QPoint at = event->position().toPoint();
        // The test keeps the indexes in range, as a second button can be pressed outside while the
        // first is held. A press at (45, 21) gives row 1, column 2.
        if (rect().contains(at)) m_choose(m_rows[at.y() / CellSize][at.x() / CellSize]);
    }

    std::vector<std::vector<int>> m_rows;
    std::function<void(int)> m_choose;
};

QString NameOf(int colour) {
    if (colour == ColourByLayer) return "BYLAYER";
    return colour == ColourByBlock ? QString("BYBLOCK") : QString::number(colour);
}

// Takes back what NameOf writes, in capitals or not. Numbers count from 1 to 255, so "0" and "256"
// give none.
std::optional<int> ColourOfName(const QString& name) {
    for (const int colour : {ColourByLayer, ColourByBlock})
        if (name.compare(NameOf(colour), Qt::CaseInsensitive) == 0) return colour;
    bool isNumber = false;
    const int colour = name.toInt(&isNumber);
    return isNumber && colour >= 1 && colour <= 255 ? std::optional(colour) : std::nullopt;
}

}  // namespace

ColourDialog::ColourDialog(const ColourQuestion& question, QWidget* parent)
    : QDialog(parent),
      m_question(question),
      m_sample(new QLabel),
      m_text(new QLineEdit),
      m_buttons(new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel)) {
    setWindowTitle(tr("Select Colour"));
    const auto choose = [this](int colour) { m_text->setText(NameOf(colour)); };

    // The hues side by side, their shades from dark to full above their pale ones.
    std::vector<std::vector<int>> hues;
    // Each shade makes one row across 24 hues: the top row runs 18, 28 to 248, the fifth 10, 20 to
    // 240.
    for (const int shade : {8, 6, 4, 2, 0, 1, 3, 5, 7, 9}) {
        std::vector<int>& row = hues.emplace_back();
        for (int hue = 10; hue < 250; hue += 10) row.push_back(hue + shade);
    }
    auto* plain = new QHBoxLayout;
    plain->addWidget(new ColourTable({{1, 2, 3, 4, 5, 6, 7, 8, 9}}, choose));
    plain->addStretch();
    plain->addWidget(new ColourTable({{250, 251, 252, 253, 254, 255}}, choose));

    auto* entry = new QHBoxLayout;
    auto* label = new QLabel(tr("&Colour:"));
    label->setBuddy(m_text);
    m_text->setMaximumWidth(110);
    m_sample->setFixedWidth(3 * CellSize);
    m_sample->setAutoFillBackground(true);
    entry->addWidget(label);
    entry->addWidget(m_text);
    entry->addWidget(m_sample);
    entry->addStretch();
    if (question.allowByLayerAndBlock) {
        for (const auto& [text, colour] :
             {std::pair(tr("By &layer"), ColourByLayer), std::pair(tr("By &block"), ColourByBlock)}) {
            auto* button = new QPushButton(text);
            // Push buttons in a dialog can become the default one, which Enter presses; that is
            // left to OK.
            button->setAutoDefault(false);
            connect(button, &QPushButton::clicked, this, [choose, chosen = colour] { choose(chosen); });
            entry->addWidget(button);
        }
    }

    auto* layout = new QVBoxLayout(this);
    layout->setSizeConstraint(QLayout::SetFixedSize);
    layout->setSpacing(10);
    layout->addWidget(new ColourTable(hues, choose));
    layout->addLayout(plain);
    layout->addLayout(entry);
    layout->addWidget(m_buttons);

    connect(m_buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(m_buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    connect(m_text, &QLineEdit::textChanged, this, &ColourDialog::takeText);
    // Needs the connection above, since this first text sets the sample and the state of OK. If
    // the colour isn't allowed here, OK starts disabled and the result stays at 7.
    choose(question.colour);
    m_text->selectAll();
}

void ColourDialog::takeText(const QString& text) {
    const std::optional<int> colour = ColourOfName(text.trimmed());
    // An empty result equals neither of them.
    const bool isSpecial = colour == ColourByLayer || colour == ColourByBlock;
    const bool isGood = colour && (!isSpecial || m_question.allowByLayerAndBlock);
    m_buttons->button(QDialogButtonBox::Ok)->setEnabled(isGood);
    // With a text that can't be used, the last good colour and its sample stay.
    if (!isGood) return;
    m_colour = *colour;
    // A layer's colour depends on the layer, so the sample shows the one that the question brought
    // along.
    const int shown = m_colour == ColourByLayer ? m_question.layerColour : m_colour;
    m_sample->setPalette(QPalette(QColor(ColourOfIndex(shown))));
}
