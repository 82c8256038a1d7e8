#pragma once

#include "platform/window/dialogs/Dialog.h"
#include "platform/window/dialogs/Panel.h"

class QStackedWidget;

// A dialog that shows one of its pages at a time. Pages are counted from 0.
class PagedDialog : public Dialog {
public:
    // Makes a page, which is the dialog's, and puts it last.
    template <typename Page, typename... Arguments>
    Page& addPage(Arguments&&... arguments) {
        auto* page = new Page(std::forward<Arguments>(arguments)...);
        append(*page);
        return *page;
    }

    int pageCount() const { return int(m_pages.size()); }
    int currentPage() const { return m_current; }
    // The page that the dialog opens with.
    void setFirstPage(int index) { m_current = index; }

    void setVisible(bool visible) override;

protected:
    explicit PagedDialog(QWidget* parent);
    PagedDialog(int number, QWidget* parent);

    DialogPage& page(int index) const { return *m_pages[index]; }
    QStackedWidget* pageStack() const { return m_stack; }
    // False when the page refuses.
    bool leavePage();
    void showPage(int index);
    // Tells a page that was shown that the dialog is accepted. False when it refuses; it is then shown.
    bool finishPage(int index);

    virtual void pageAdded(DialogPage&) {}
    virtual void pageShown() = 0;

private:
    void append(DialogPage& page);

    QStackedWidget* m_stack;
    std::vector<DialogPage*> m_pages;
    int m_current = 0;
    bool m_hasBegun = false;
};
