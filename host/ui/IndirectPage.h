#pragma once

#include "platform/window/dialogs/Panel.h"

// The base of the pages of the system's sheets. It is built from the given library, whichever one is current.
class c_DlgIndirectPage : public DialogPage {
public:
    using DialogPage::DialogPage;
};
