/*
 * Runs the dialog for the step, limits, colours and drawing of resultant slopes.
 * OpenDlgRdRezultirajociNaklon copies the road's settings, binds the controls to that copy, and
 * hands the copy back once the dialog has closed. The road itself serves the dialog only for
 * checking the step. The six colours share one table and one binding routine.
 */
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "platform/window/dialogs/Dialog.h"
#include "platform/window/view/Colours.h"
#include "road/RoadObject.h"
#include "road/ui/settings/SettingFields.h"
#include "road/ui/settings/SettingsDialogs.h"
#include "road/ui/shared/SectionInterval.h"

#include <cmath>

namespace {

constexpr int LastColour = 255;

// `field` is the name of the number field and the stem of two more controls: "below" goes with
// "belowSwatch" and "belowChoose".
struct SlopeColour {
    const char* field;
    Setting key;
    // Shown while the setting is missing, and the chooser's starting colour while the field has no
    // value.
    int whenMissing;
};

// The click handlers keep references to these entries, so the table has to outlive every dialog.
constexpr SlopeColour SlopeColours[] = {{"below", Setting::ResultantSlopeColourBelow, 10},
                                        {"between", Setting::ResultantSlopeColourBetween, 90},
                                        {"above", Setting::ResultantSlopeColourAbove, 190},
                                        {"below2", Setting::ResultantSlopeSecondColourBelow, 10},
                                        {"between2", Setting::ResultantSlopeSecondColourBetween, 90},
                                        {"above2", Setting::ResultantSlopeSecondColourAbove, 190}};

class c_DlgRdRezultirajociNaklonNastavitve : public Dialog {
public:
    c_DlgRdRezultirajociNaklonNastavitve(const c_RuRdRoadObject& road, c_RuMnDesignNastavitve& settings)
        : Dialog(2102), m_road(road), m_settings(settings) {
        CheckWhenLeft(
            bindNumber("step", RealSetting(settings, Setting::ResultantSlopeStep, 10), "%.1lf").positive());
        CheckWhenLeft(
            bindNumber("factor", RealSetting(settings, Setting::ResultantSlopeBlockFactor, 1), "%.1lf")
                .positive());
        bindRadios({"atSections", "byStep"}, IntegerSetting(settings, Setting::ResultantSlopesByStep));
        bindCheck("draw", SwitchSetting(settings, Setting::DrawResultantSlopes));
        bindLimit("lower", RealSetting(settings, Setting::ResultantSlopeLowerLimit, 2.5));
        bindLimit("upper", RealSetting(settings, Setting::ResultantSlopeUpperLimit, 10));
        for (const SlopeColour& colour : SlopeColours) bindColour(colour);
    }

private:
    // A slope has no sign here.
    void bindLimit(const char* name, const BoundValue<double>& limit) {
        // The sign is dropped on storing: -2.5 typed is kept as 2.5.
        const auto store = [limit](double percent) { limit.set(std::abs(percent)); };
        CheckWhenLeft(bindNumber(name, {limit.get, store}, "%.1lf").emptyIsZero());
    }

    void bindColour(const SlopeColour& colour) {
        NumberField& field =
            bindInteger(colour.field, IntegerSetting(m_settings, colour.key, colour.whenMissing))
                .within(0, LastColour);
        CheckWhenLeft(field);
        QWidget* swatch = control<QWidget>((std::string(colour.field) + "Swatch").c_str());
        swatch->setAutoFillBackground(true);
        // A field without a value leaves the swatch in its last colour.
        const auto paint = [&field, swatch] {
            if (const auto index = field.value())
                swatch->setPalette(QPalette(QColor(ColourOfIndex(int(*index)))));
        };
        paint();
        onChange({colour.field}, paint);
        // `field` and `colour` are held by reference, `paint` by copy, as it is a local of
        // bindColour.
        onClick((std::string(colour.field) + "Choose").c_str(), [&field, &colour, paint] {
            const int current = int(field.value().value_or(colour.whenMissing));
            if (const auto picked = GetUserDialogs().chooseColour({current, current, false}))
                field.setValue(*picked);
            paint();
        });
    }

    // The step matters only while "byStep" is checked. The limits are compared without signs,
    // because the fields still hold what was typed: -3 and 2.5 are refused at "lower", since 3 >
    // 2.5, while equal limits pass. The values are read without a test, so the fields must hold
    // numbers by now.
    bool check() override {
        const auto refusal =
            isChecked("byStep") ? RefusalOfInterval(m_road, 0, *number("step").value()) : std::nullopt;
        if (refusal) return refuse("step", refusal);
        return std::abs(*number("lower").value()) <= std::abs(*number("upper").value()) || refuse("lower");
    }

    const c_RuRdRoadObject& m_road;
    c_RuMnDesignNastavitve& m_settings;
};

}  // namespace

// The result of run() is not looked at: whatever the controls have stored in the copy goes to the
// road.
void OpenDlgRdRezultirajociNaklon(c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    c_RuMnDesignNastavitve settings = road.GetNastavitve();
    c_DlgRdRezultirajociNaklonNastavitve(road, settings).run();
    road.SetNastavitve(settings);
}
