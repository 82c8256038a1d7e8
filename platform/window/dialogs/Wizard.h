#pragma once

#include "platform/window/dialogs/PagedDialog.h"

class QLabel;
class QPushButton;

// Pages one after the other, with Back, Next and Finish. Next and Finish leave the page, which can refuse;
// Back checks nothing. Finish then tells the current page, and asks the wizard's own `check` and `apply`.
class Wizard : public PagedDialog {
public:
    explicit Wizard(std::string_view caption, QWidget* parent = nullptr);

    void accept() override;

protected:
    static constexpr int NoPage = -1;

    // Where Next leads, asked when the page has stored its values. A page after which NoPage comes has
    // Finish.
    virtual int pageAfter(int index) const { return index + 1 < pageCount() ? index + 1 : NoPage; }
    virtual int pageBefore(int index) const { return index - 1; }

private:
    void pageShown() override;

    QLabel* m_heading;
    QPushButton* m_back;
    QPushButton* m_next;
    QPushButton* m_finish;
};
