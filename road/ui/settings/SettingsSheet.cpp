/*
 * Holds the state that the pages of a settings sheet share, and carries it over to the design
 * object. The constructor takes two copies of the settings, one for the pages to change and one to
 * compare with later, and a copy of the table rows. edit() runs the sheet, stores the settings,
 * and after OK does the follow-up work that roads, railways and sewers have in common.
 */
#include "road/ui/settings/SettingsSheet.h"

#include "design/objects/DesignObject.h"
#include "design/objects/DrawingGroups.h"
#include "platform/os/Format.h"
#include "road/ui/settings/ProfileTablePage.h"
#include "road/ui/settings/SettingsPages.h"
#include "xsection/stations/StationList.h"

SettingsSheet::SettingsSheet(std::string_view title, c_RuMnDesignObject& object)
    : PropertySheet(FormatText("%s: '%s'", title, object.GetName())),
      m_object(object),
      m_before(object.GetNastavitve()),
      m_settings(object.GetNastavitve()),
      m_rows(object.GetVpTabela()) {}

void SettingsSheet::addDrawingPages(bool withCrossFallBand) {
    addPage<c_DlgRdNastavitvePageOs>(m_settings);
    addPage<c_DlgRdNastavitvePageOsLayers>(m_settings);
    addPage<c_DlgRdNastavitvePageOsTrup>(m_settings);
    addPage<c_DlgRdNastavitvePageVp>(m_settings, withCrossFallBand);
    addPage<c_DlgRdNastavitvePageVpLayers>(m_settings);
    addPage<c_DlgRdNastavitvePageVpTabela>(true, m_rows, nullptr);
}

// The settings are stored before the result is looked at, and before the first hasChanged, which
// compares the object's settings with the old copy.
bool SettingsSheet::edit() {
    const bool isAccepted = run() == Accepted;
    m_object.SetNastavitve(m_settings);
    if (!isAccepted) return false;

    // What is in the drawing stays there, so it goes when it is switched off.
    const auto isSwitchedOff = [&](Setting key) {
        // True for on to off, but not for a switch that was off all along.
        return hasChanged(key) && !m_object.GetNastavitve().IsOn(key);
    };
    if (isSwitchedOff(Setting::DrawSectionTerrainLabels)) m_object.DrawPrecniZemin(true);
    if (isSwitchedOff(Setting::DrawProfileTerrainLabels)) m_object.DrawVpZemin(true);
    if (isSwitchedOff(Setting::DrawResultantSlopes))
        EraseDrawingGroup(m_object, DrawingGroup::ResultantSlopes);
    if (hasChanged(Setting::FirstSectionNumber)) m_object.GetPrProfilDefSeznam().Renumber();
    // Unlike the settings, the rows reach the object only after OK.
    m_object.SetVpTabela(m_rows);
    return true;
}

// Compares values if the setting exists on both sides. Otherwise the pointers decide: both null
// means unchanged, one null means that the setting was added or removed.
bool SettingsSheet::hasChanged(Setting key) const {
    const c_RuMnDataVal* before = m_before.Lookup(key);
    const c_RuMnDataVal* now = m_object.GetNastavitve().Lookup(key);
    return before && now ? *before != *now : before != now;
}
