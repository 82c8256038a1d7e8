/*
 * Lets the user change how a road's stations, lengths, angles, slopes and heights are written. Two
 * pages, one for the alignment and one for heights, list formats with a sample and a button each;
 * the button opens a dialog that edits one format with a live preview. A change moves outwards in
 * steps: from the dialog's copy to the sheet's copy of all units, and from there to the road. Each
 * step needs its own OK.
 */
#include "host/ui/IndirectPage.h"
#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/window/dialogs/PropertySheet.h"
#include "road/RoadObject.h"
#include "road/ui/settings/SettingFields.h"
#include "road/ui/settings/SettingsDialogs.h"
#include "road/ui/settings/SettingsTexts.h"

#include <numbers>

namespace {

constexpr int MostDecimals = 16;
// In radians, so the sample reads as 100 in gon and as 90 in degrees.
constexpr double RightAngle = std::numbers::pi / 2;

// A format that the user can change, and the values by which it is shown.
struct OfferedFormat {
    // Also the stem of the sample's control: "station" goes with "stationSample".
    const char* button;
    UnitFor use;
    // The entry at index 0 names unit 1. With no entries the dialog offers no choice of unit.
    std::vector<SettingsText> units;  // from unit 1 on
    // On the page from the start; `sampleAfterEditing` replaces it once the format's dialog has
    // closed, and `preview` is used inside that dialog.
    double firstSample;
    double sampleAfterEditing;
    double preview;
};

std::vector<OfferedFormat> AlignmentFormats() {
    using enum SettingsText;
    return {{"station", UnitFor::Stations, {Metres, Kilometres, KilometresPlusMetres}, 12345, 12345, 12345},
            {"radius", UnitFor::Radii, {Metres, Kilometres}, 12345, 1234, 12345},
            {"angle", UnitFor::Angles, {Gon, Degrees}, RightAngle, RightAngle, RightAngle},
            {"slope", UnitFor::Slopes, {PerMille, Percent}, 12, 12, 12},
            {"transition", UnitFor::Transitions, {Metres, Kilometres}, 122, 123, 123}};
}

std::vector<OfferedFormat> HeightFormats() {
    return {{"elevation", UnitFor::Elevations, {}, 120, 120, 123},
            {"profile", UnitFor::ProfileValues, {}, 100, 100, 123},
            {"coordinate", UnitFor::Coordinates, {}, 110, 120, 123}};
}

// Edits a copy of one format, and shows at each change what it makes of a value.
class c_DlgUUnitStacionaza : public Dialog {
public:
    // The controls are bound to the dialog's own copy, m_unit, which the caller fetches through
    // unit() after OK.
    c_DlgUUnitStacionaza(const OfferedFormat& offered, const c_RuMnUnit& unit, QWidget* parent)
        : Dialog(2045, parent), m_unit(unit), m_preview(offered.preview) {
        nameUnits(offered.units);
        bindRadios({{"unit1", 1}, {"unit2", 2}, {"unit3", 3}}, m_unit.unit);
        CheckWhenLeft(bindInteger("decimals", m_unit.decimals).within(0, MostDecimals));
        bindCheck("trimZeros", m_unit.trimZeros);
        bindCheck("trimPoint", m_unit.trimPoint);
        bindText("prefix", {[this] { return m_unit.GetPrefix(); },
                            [this](const std::string& text) { m_unit.SetPrefix(text); }})
            .onlyIfChanged();
        bindText("suffix", {[this] { return m_unit.GetSuffix(); },
                            [this](const std::string& text) { m_unit.SetSuffix(text); }})
            .onlyIfChanged();
        enableWhile("trimZeros", {"trimPoint"});
        // The preview is made from m_unit, so the controls have to be stored first. m_unit thus
        // changes even if the dialog is cancelled later, and the caller must look at the result of
        // run().
        onChange({"unit1", "unit2", "unit3", "decimals", "trimZeros", "trimPoint", "prefix", "suffix"},
                 [this] {
                     storeAll();
                     showPreview();
                 });
        showPreview();
    }

    const c_RuMnUnit& unit() const { return m_unit; }

private:
    // Texts go to the buttons in order, and buttons without one are hidden. Radii have two units,
    // so "unit3" goes; heights have none, so all three go, and "units" with them.
    void nameUnits(const std::vector<SettingsText>& units) {
        const char* const buttons[] = {"unit1", "unit2", "unit3"};
        for (std::size_t i = 0; i < std::size(buttons); ++i) {
            if (i < units.size())
                setText(buttons[i], LoadRuviString(units[i]));
            else
                setShown({buttons[i]}, false);
        }
        if (units.empty()) setShown({"units"}, false);
    }

    // Passes the edited format itself, so the default-made c_RuMnUnits does not have to contain
    // it.
    void showPreview() { setText("preview", c_RuMnUnits().Format(m_preview, m_unit)); }

    c_RuMnUnit m_unit;
    double m_preview;
};

// For each of its formats a sample, and a button to change it.
class c_DlgRdUnitsPage : public c_DlgIndirectPage {
public:
    c_DlgRdUnitsPage(int number, c_RuMnUnits& units, const std::vector<OfferedFormat>& formats)
        : c_DlgIndirectPage(number), m_units(units) {
        for (const OfferedFormat& offered : formats) {
            showSample(offered, offered.firstSample);
            // `offered` is captured by copy, because the list of formats is a temporary that is
            // gone before the first click.
            onClick(offered.button, [this, offered] { change(offered); });
        }
    }

private:
    // The sample is written again after Cancel too, then in the unchanged format.
    void change(const OfferedFormat& offered) {
        c_DlgUUnitStacionaza dialog(offered, m_units[offered.use], this);
        if (dialog.run() == QDialog::Accepted) m_units[offered.use] = dialog.unit();
        showSample(offered, offered.sampleAfterEditing);
    }

    void showSample(const OfferedFormat& offered, double value) {
        setText((std::string(offered.button) + "Sample").c_str(), m_units.Format(value, offered.use));
    }

    // Refers to the copy in OpenRdUnitsSheet, which both pages share and which has to outlive the
    // sheet.
    c_RuMnUnits& m_units;
};

}  // namespace

// The pages change only `units`. Cancel in the sheet therefore drops even the formats that were
// confirmed with OK in their own dialogs.
void OpenRdUnitsSheet(c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    c_RuMnUnits units = road.GetUnits();
    PropertySheet sheet(LoadRuviString(SettingsText::UnitsCaption));
    sheet.addPage<c_DlgRdUnitsPage>(2044, units, AlignmentFormats());
    sheet.addPage<c_DlgRdUnitsPage>(2090, units, HeightFormats());
    if (sheet.run() == QDialog::Accepted) road.SetUnits(units);
}
