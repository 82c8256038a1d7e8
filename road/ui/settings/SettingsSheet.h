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

    // The object's settings, for the pages to change. They take effect when the sheet is closed.
    c_RuMnDesignNastavitve& settings() { return m_settings; }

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
    c_RuMnDesignNastavitve m_settings;
    c_RuMnVpTableVrsticaList m_rows;
};
