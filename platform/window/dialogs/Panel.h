#pragma once

#include "platform/window/dialogs/Form.h"

// A layout of a language library inside another window: the content of a palette, or a page.
class Panel : public QWidget, public Form {
public:
    explicit Panel(int number, const ResourceModule* library = GetCurrentResources())
        : Form(static_cast<QWidget&>(*this), library) {
        loadLayout(number);
    }
};

// A page of a property sheet or a wizard, under the title of its layout. Leaving it checks and stores its
// controls, see Form; a refusal keeps the user on it. What it has stored stays when the dialog is cancelled.
// A page that was never shown does nothing.
class DialogPage : public Panel {
public:
    using Panel::Panel;

    // From now on leaving the page only checks it, and it stores when the dialog is accepted.
    void storeAtOk() { m_storesAtOk = true; }

protected:
    // The page is about to be shown.
    virtual void enter(bool /*firstTime*/) {}
    // The dialog is accepted. False keeps it open.
    virtual bool finish() { return true; }

private:
    friend class PagedDialog;

    bool m_storesAtOk = false;
    bool m_wasShown = false;
};
