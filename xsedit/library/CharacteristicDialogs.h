#pragma once

#include "platform/window/controls/ReportList.h"
#include "platform/window/dialogs/Dialog.h"

class c_RuMnPrProfil;

// Asks for a name, which the profile keeps whatever follows, and then for a ".prp" file to write it to.
void SaveAsCharacteristic(c_RuMnPrProfil& profile, QWidget* parent = nullptr);

// Which characteristic profiles of its design object a cross section is built on. Every button acts at once,
// so OK and Cancel only close it. The caller calculates the section afterwards.
class c_DlgMnPrKarakteristicni : public Dialog {
public:
    explicit c_DlgMnPrKarakteristicni(c_RuMnPrProfil& profile, QWidget* parent = nullptr);

private:
    void addSelected();
    void removeSelected();
    void load();

    c_RuMnPrProfil& m_profile;
    ReportList& m_referenced = place<ReportList>("referenced");
    ReportList& m_available = place<ReportList>("available");
};
