/*
 * Shows two settings sheets of a railway: one for its speed, numbering, vertical curves and
 * drawing, the other for the neighbouring tracks in its sections. Most controls are bound straight
 * to settings, while the area switch and the list of tracks are held by their page until apply()
 * stores them. Once a sheet is accepted the queued sections are redrawn, after a recalculation of
 * the grade lines if their threshold has changed.
 */
#include "alignment/Alignment.h"
#include "model/application/DesignResources.h"
#include "platform/window/controls/ReportList.h"
#include "railway/RailwayObject.h"
#include "railway/ui/RailwayDialogs.h"
#include "road/ui/settings/SettingsPages.h"
#include "road/ui/settings/SettingsSheet.h"
#include "road/ui/workspace/ObjectSelectionDialog.h"

namespace {

enum class RailwayText { Caption = 2300, NotARailway = 2303 };

class c_DlgRlNastavitvePageOsnovne : public SettingsPage {
public:
    c_DlgRlNastavitvePageOsnovne(c_RuRlRailwayObject& railway, c_RuMnDesignNastavitve& settings)
        : SettingsPage(2068, settings) {
        storeAtOk();
        bindReal("speed", Setting::DesignSpeed, "%.1lf").positive();
        bindNumbering(railway);
        bindReal("threshold", Setting::VerticalCurveThreshold, "%.0lf").notNegative();
        // A threshold that has no key in the settings shows as an empty field, so that no number
        // passes for one that was entered.
        if (!settings.HasKey(Setting::VerticalCurveThreshold)) number("threshold").setValue({});
    }
};

class c_DlgRlNastPrecni : public SettingsPage {
public:
    c_DlgRlNastPrecni(c_RuRlRailwayObject& railway, c_RuMnDesignNastavitve& settings)
        : SettingsPage(2071, settings),
          m_railway(railway),
          m_settings(settings),
          m_drawsAreas(railway.GetRisiPovrsine()) {
        storeAtOk();
        bindCheck("areas", m_drawsAreas);
        bindSwitch("show", Setting::UseNeighbouringTracks);
        // The page works on its own copy, so adding and removing leave the settings alone until
        // apply(). With nothing stored the list starts empty.
        if (const auto* stored = settings.GetObjectsRefList(Setting::NeighbouringTracks)) m_tracks = *stored;
        onChange({"show"}, [this] { enableControls(); });
        onClick("add", [this] { add(); });
        onClick("remove", [this] { remove(); });
        m_list.onSelectionChange([this] { enableControls(); });
        // Comes last because it also sets the first state of the buttons, which depends on the
        // bound "show" switch and on the list's selection.
        showTracks();
    }

private:
    // A reference to what is gone has no row, so each row knows its place among the references.
    void showTracks() {
        // With three references of which the middle one is gone, rows 0 and 1 carry the places 0
        // and 2. Whoever acts on a row must use the place it carries, as remove() does, and not
        // the row's own index.
        m_list.refill([this] {
            for (std::size_t place = 0; place < m_tracks.size(); ++place)
                if (const auto* track = m_tracks[place].GetObjectPtr<c_RuRlRailwayObject>())
                    m_list.addRow({track->GetName()}, place);
        });
        enableControls();
    }

    void enableControls() {
        enable({"tracks", "add"}, isChecked("show"));
        // A negative row means that nothing is selected. remove() counts on this condition, since
        // it takes the selected row's place without asking again.
        enable({"remove"}, isChecked("show") && m_list.selectedRow() >= 0);
    }

    // Asks until the user names another railway; null after Cancel.
    const c_RuRlRailwayObject* chooseTrack() {
        // The object is declared in the loop's head so that each round passes on the previous
        // choice. Something other than a railway brings a message, whereas the railway itself is
        // refused silently and the selection just opens again.
        for (c_RuMnDesignObject* object = nullptr; ShowDlgSelectObjekt(this, object) == QDialog::Accepted;) {
            const c_RuRlRailwayObject* track = ToRailwayObject(object);
            if (!track) RuviMessageBox(RailwayText::NotARailway);
            if (track && track != &m_railway) return track;
        }
        return nullptr;
    }

    void add() {
        // After Cancel the pointer is null and the references stay as they were.
        if (const c_RuRlRailwayObject* track = chooseTrack()) m_tracks.emplace_back(track);
        showTracks();
    }

    void remove() {
        m_tracks.erase(m_tracks.begin() + m_list.rowData<std::size_t>(m_list.selectedRow()));
        showTracks();
    }

    bool apply() override {
        if (m_settings.HasKey(Setting::NeighbouringTracks))
            m_settings.SetObjectsRefList(Setting::NeighbouringTracks, m_tracks);
        // This switch belongs to the railway and not to the settings, so it is stored separately,
        // and only when it differs.
        if (m_drawsAreas != m_railway.GetRisiPovrsine()) m_railway.SetRisiPovrsine(m_drawsAreas);
        return true;
    }

    c_RuRlRailwayObject& m_railway;
    c_RuMnDesignNastavitve& m_settings;
    bool m_drawsAreas;
    c_RuMnObjectsRefList m_tracks;
    ReportList& m_list = place<ReportList>("tracks");
};

}  // namespace

void OpenRlNastavitveSheet(c_RuRlRailwayObject& railway) {
    const c_Ruvi_ResourceOverride resources;
    SettingsSheet sheet(LoadRuviString(RailwayText::Caption), railway);
    sheet.addPage<c_DlgRlNastavitvePageOsnovne>(railway, sheet.settings());
    sheet.addDrawingPages(false);
    // After Cancel nothing is recalculated or redrawn.
    if (!sheet.edit()) return;

    // Else the heights would change only with some later edit.
    if (sheet.hasChanged(Setting::VerticalCurveThreshold)) {
        railway.GetNiveleta().Recalc();
        for (const auto& additional : railway.GetDodatneNivelete()) additional->Recalc();
    }
    // Comes after the recalculation, so that the sections are drawn with the new heights.
    railway.RedrawQueuedPrecni();
}

void OpenRlNastavitvePrecniSheet(c_RuRlRailwayObject& railway) {
    const c_Ruvi_ResourceOverride resources;
    SettingsSheet sheet(LoadRuviString(RailwayText::Caption), railway);
    sheet.addPage<c_DlgRlNastPrecni>(railway, sheet.settings());
    if (sheet.edit()) railway.RedrawQueuedPrecni();
}
