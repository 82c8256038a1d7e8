#pragma once

#include "model/settings/DesignSettings.h"
#include "model/settings/ProfileTableRows.h"
#include "platform/window/dialogs/PropertySheet.h"

class c_RuMnDesignObject;

// What the settings sheets of roads and railways share. Each adds its own first page, a SettingsPage that
// stores at OK, and then the drawing pages.
class SettingsSheet : public PropertySheet {
public:
    // The object's name follows the title.
    SettingsSheet(std::string_view title, c_RuMnDesignObject& object);

    // From the plan to the table of the profile.
    void addDrawingPages(bool withCrossFallBand);

    // Runs the sheet, and gives true for OK: the object then has its rows and section numbers, and is left to
    // be redrawn. What pages have written stays after Cancel too.
    bool edit();
    // Since the sheet was made.
    bool hasChanged(Setting key) const;

private:
    c_RuMnDesignObject& m_object;
    const c_RuMnDesignNastavitve m_before;
    c_RuMnVpTableVrsticaList m_rows;
};
