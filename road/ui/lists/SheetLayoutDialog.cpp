/*
 * Lets the user choose which cross sections go on sheets and how they are arranged, then draws the
 * frame for them. The dialogs are bound to the road's own layout, so the drawing step reads the
 * values from there. Only the scale lives elsewhere, in the road's settings.
 */
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "platform/editor/Jobs.h"
#include "platform/geometry/Points.h"
#include "platform/window/dialogs/Dialog.h"
#include "road/RoadObject.h"
#include "road/drawing/KeptSheetLayout.h"
#include "road/sections/SheetLayout.h"
#include "road/ui/commands/Launchers.h"
#include "road/ui/lists/ListDialogs.h"

namespace {

class c_DlgRdDimenzijeLista : public Dialog {
public:
    // Keeps a reference to the caller's layout for its fields, so the layout must outlive the
    // dialog.
    explicit c_DlgRdDimenzijeLista(c_RuRdProfiliListDesc& layout) : Dialog(2087) {
        bindNumber("width", layout.sheetWidth, "%.1lf").positive();
        bindNumber("height", layout.sheetHeight, "%.1lf").positive();
        bindNumber("left", layout.leftMargin, "%.1lf").notNegative();
        bindNumber("right", layout.rightMargin, "%.1lf").notNegative();
        bindNumber("top", layout.topMargin, "%.1lf").notNegative();
        bindNumber("bottom", layout.bottomMargin, "%.1lf").notNegative();
    }
};

class c_DlgRdZlaganjeProfilov : public Dialog {
public:
    explicit c_DlgRdZlaganjeProfilov(c_RuRdRoadObject& road) : Dialog(2086) {
        c_RuRdProfiliListDesc& layout = road.GetProfiliListDesc();
        using enum c_RuRdProfiliListDesc::Mode;
        // The user counts the sections from 1, as their list does.
        const BoundValue<int> first([&layout] { return std::max(layout.first, 0) + 1; },
                                    [&layout](const int& number) { layout.first = number - 1; });
        bindRadios({{"all", All}, {"range", FirstToLast}, {"oneSheet", OneSheet}}, layout.mode);
        // The stored number counts from 0: a stored 4 is shown as 5, and a typed 5 is stored as 4.
        // A negative one is shown as 1.
        bindInteger("first", first).positive();
        bindInteger("last", layout.last).emptyIsZero();
        // A last number of 0 is shown as an empty field, and emptyIsZero turns an empty field back
        // into 0.
        if (layout.last <= 0) number("last").setValue(std::nullopt);
        // Shares its value with "first". The radio buttons enable one of the two at most.
        bindInteger("sheetFirst", first).positive();
        enableWhile("range", {"first", "last"});
        enableWhile("oneSheet", {"sheetFirst"});

        const BoundValue<double> scale(
            [&road] { return road.GetNastavitve().GetDouble(Setting::SectionScale); },
            [&road](double value) {
                // An unchanged scale must not reach ChangeNastavitve, so that the settings are
                // left alone.
                if (value != road.GetNastavitve().GetDouble(Setting::SectionScale))
                    road.ChangeNastavitve()->SetDouble(Setting::SectionScale, value);
            });
        bindNumber("scale", scale, "%.0lf").positive();
        bindInteger("rows", layout.rows).positive();
        bindNumber("columnWidth", layout.columnWidth, "%.2lf").positive();
        bindNumber("widths", layout.widthFactor, "%.0lf").positive();
        onClick("size", [&layout] { c_DlgRdDimenzijeLista(layout).run(); });
    }
};

}  // namespace

void OpenDlgRdZlaganjeProfilov(c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    // Must come before the dialog is built, which reads the layout in its constructor.
    TakeKeptSheetLayout(road);
    if (c_DlgRdZlaganjeProfilov(road).run() != QDialog::Accepted) return;
    RunJob([&] {
        // The view is set only when the drawing succeeds, since the two corners come from it.
        if (AcGePoint2d minimum, maximum; road.DrawPrecniOkvir(road.GetProfiliListDesc(), minimum, maximum))
            SetPendingViewWindow(minimum, maximum);
    });
}
