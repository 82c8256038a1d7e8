/*
 * Lays out a wizard as heading, page stack and button row, and steers it through the pages. Next
 * and Finish ask leavePage before they go on, while Back moves without asking. pageShown brings
 * heading, buttons and focus in line with the current page, and accept ends the wizard once the
 * page agrees.
 */
#include "platform/window/dialogs/Wizard.h"

#include "platform/window/controls/Focus.h"

#include <QBoxLayout>
#include <QCoreApplication>
#include <QDialogButtonBox>
#include <QLabel>
#include <QPushButton>
#include <QStackedWidget>

namespace {

// The name is what FindControl looks for when a script line says "next". The button gets its
// parent later, when the row joins the wizard's layout.
QPushButton* AddButton(QBoxLayout& row, const char* name, const QString& text) {
    auto* const button = new QPushButton(text);
    button->setObjectName(name);
    row.addWidget(button);
    return button;
}

QFrame* NewRule() {
    auto* const rule = new QFrame;
    rule->setFrameStyle(QFrame::HLine | QFrame::Plain);
    rule->setForegroundRole(QPalette::Mid);
    return rule;
}

}  // namespace

Wizard::Wizard(std::string_view caption, QWidget* parent) : PagedDialog(parent), m_heading(new QLabel) {
    setCaption(caption);
    QFont bold = font();
    bold.setBold(true);
    m_heading->setFont(bold);
    m_heading->setObjectName("heading");

    auto* const buttons = new QHBoxLayout;
    buttons->addStretch(1);
    m_back = AddButton(*buttons, "back", QCoreApplication::translate("Wizard", "< &Back"));
    m_next = AddButton(*buttons, "next", QCoreApplication::translate("Wizard", "&Next >"));
    m_finish = AddButton(*buttons, "finish", QCoreApplication::translate("Wizard", "&Finish"));
    buttons->addWidget(new QDialogButtonBox(QDialogButtonBox::Cancel));

    auto* const rows = new QVBoxLayout(this);
    rows->setSpacing(10);
    rows->addWidget(m_heading);
    rows->addWidget(NewRule());
    rows->addWidget(pageStack(), 1);
    rows->addWidget(NewRule());
    rows->addLayout(buttons);
    connectButtons();

    connect(m_back, &QPushButton::clicked, this, [this] { showPage(pageBefore(currentPage())); });
    connect(m_next, &QPushButton::clicked, this, [this] {
        if (!leavePage()) return;
        // pageAfter is asked after leavePage, because the values just stored can change the way.
        // If nothing follows any more, the current page is shown again.
        const int next = pageAfter(currentPage());
        showPage(next == NoPage ? currentPage() : next);
    });
    connect(m_finish, &QPushButton::clicked, this, &Wizard::accept);
}

void Wizard::pageShown() {
    const bool isLast = pageAfter(currentPage()) == NoPage;
    DialogPage& shown = page(currentPage());
    m_heading->setText(shown.windowTitle());
    m_back->setEnabled(pageBefore(currentPage()) != NoPage);
    m_next->setVisible(!isLast);
    m_finish->setVisible(isLast);
    QPushButton* const onwards = isLast ? m_finish : m_next;
    onwards->setFocus();
    onwards->setDefault(true);
    // Runs after the button has taken the focus, so the button keeps it where this call moves it
    // nowhere.
    FocusFirstField(shown);
}

void Wizard::accept() {
    // The order matters: without pages there is no current one to ask, and finishPage runs only
    // for a page that leavePage let go.
    if (pageCount() > 0 && leavePage() && finishPage(currentPage())) Dialog::accept();
}
