/*
 * Builds the top of a palette, buttons in a wrapping layout, and puts the tree below. Each group
 * is a horizontal layout of its own inside the wrapping one, which keeps its buttons side by side.
 */
#include "host/ui/ButtonRow.h"

#include "host/ui/BitmapButton.h"
#include "host/ui/WrappingRow.h"

#include <QBoxLayout>

ButtonRow::ButtonRow(QWidget* parent) : QWidget(parent) {
    setLayout(new WrappingRow);
    layout()->setContentsMargins(0, 0, 0, 0);
    layout()->setSpacing(5);
}

QToolButton* ButtonRow::Add(const char* bitmap, std::function<void()> clicked) {
    // True for the first button and after EndGroup, so a group without buttons leaves no layout.
    if (!m_group) {
        layout()->addItem(m_group = new QHBoxLayout);
        m_group->setSpacing(0);
    }
    auto* const button = new c_vCAdUiBitmapButton(this);
    button->Create(bitmap, {});
    button->setObjectName(bitmap);
    m_group->addWidget(button);
    connect(button, &QToolButton::clicked, this, std::move(clicked));
    return button;
}

void LayOutPalette(QWidget& palette, ButtonRow* buttons, QWidget* tree) {
    palette.setAutoFillBackground(true);
    palette.setBackgroundRole(QPalette::Base);
    auto* const rows = new QVBoxLayout(&palette);
    rows->setContentsMargins(2, 2, 2, 2);
    rows->setSpacing(2);
    rows->addWidget(buttons);
    rows->addWidget(tree, 1);
}
