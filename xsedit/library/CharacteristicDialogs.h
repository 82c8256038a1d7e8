#pragma once

#include "platform/window/controls/ReportList.h"
#include "platform/window/dialogs/Dialog.h"

class c_RuMnPrProfil;

// Asks for a name, and then for a ".prp" file to write the profile to under that name. Gives the name, also
// when there is no file; none when the user gives none.
std::optional<std::string> SaveAsCharacteristic(const c_RuMnPrProfil& profile, QWidget* parent = nullptr);

// Which characteristic profiles of its design object a cross section is built on. Every button acts at once,
// so OK and Cancel only close it. The caller calculates the section afterwards.
class c_DlgMnPrKarakteristicni : public Dialog {
public:
    explicit c_DlgMnPrKarakteristicni(const c_RuMnPrProfil& profile, QWidget* parent = nullptr);

private:
    void addSelected();
    void removeSelected();
    void load();

    const c_RuMnPrProfil& m_profile;
    ReportList& m_referenced = place<ReportList>("referenced");
    ReportList& m_available = place<ReportList>("available");
};
