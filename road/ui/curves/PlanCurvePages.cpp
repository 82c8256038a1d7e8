/*
 * Edits a curve of an axis in a sheet of two pages, geometry and cross-fall, that work on one
 * shared PlanCurveValues. The geometry page keeps length and parameter of each transition in step
 * with the radius, and lets a widening run and ratio be entered only where there is no transition.
 * The cross-fall page opens smaller dialogs for what happens at the ends and on the straight
 * after. EditOsKrivinaTeme fills the values from the curve and stores them only if the sheet is
 * accepted.
 */
#include "road/ui/curves/PlanCurvePages.h"

#include "alignment/curves/Curve.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "platform/os/Format.h"
#include "platform/window/dialogs/PropertySheet.h"
#include "road/RoadObject.h"
#include "road/ui/constants/SlopeText.h"
#include "road/ui/curves/CurveDialogs.h"

namespace {

// The layouts are numbered on from 6100 in this order, so RunDialog is 6102. An entry put in
// between would shift those after it.
enum Layout { GeometryPage = 6100, CrossFallPage, RunDialog, StraightDialog };
enum class CurveSheetText { RunBefore = 51221, RunAfter = 51222, Caption = 51223 };

constexpr const char* Fine = "%.8lf";
constexpr const char* Plain = "%.3lf";

// "a:b", neither of them negative.
std::optional<std::pair<double, double>> ParseRatio(std::string_view text) {
    // "2:3" gives the pair (2, 3). Zeros pass, even "0:0"; only a negative part or text that can't
    // be read gives none.
    const std::optional<SlopeRatio> ratio = ParseSlopeRatio(text);
    if (!ratio || ratio->rise < 0 || ratio->run < 0) return {};
    return std::pair(ratio->rise, ratio->run);
}

// How the cross-fall changes at one end of the curve.
class c_DlgRdVijacenjePrehodnica : public Dialog {
public:
    c_DlgRdVijacenjePrehodnica(CurveSheetText caption, c_RuRdVjcPodaljsaj& run, c_RuRdVjcLomPreh& fold)
        : Dialog(RunDialog) {
        setCaption(LoadRuviString(caption));
        bindCheck("ownRun", run.on);
        bindNumber("length", run.length, Plain).notNegative();
        bindRadios({{"centred", RunPlacement::Centred},
                    {"atArc", RunPlacement::AtArc},
                    {"atStraight", RunPlacement::AtStraight}},
                   run.placement);
        // Length and placement count only with a run of its own, so they are disabled without it.
        enableWhile("ownRun", {"length", "centred", "atArc", "atStraight"});
        bindCheck("break", fold.on);
        bindNumber("first", fold.first, Plain).notNegative();
        // Unlike the first, this one may be negative.
        bindNumber("second", fold.second, Plain);
        enableWhile("break", {"first", "second"});
    }

private:
    bool check() override {
        // One of the three placements has to be chosen, but only if the curve's end has its own
        // run.
        const bool isPlaced = isChecked("centred") || isChecked("atArc") || isChecked("atStraight");
        return !isChecked("ownRun") || isPlaced || refuse("centred");
    }
};

// A change of the cross-fall on the straight after the curve.
class c_DlgRdVijacenjePrema : public Dialog {
public:
    explicit c_DlgRdVijacenjePrema(c_RuRdVjcLomPrema& change) : Dialog(StraightDialog) {
        bindCheck("change", change.on);
        // Distance and slope may be negative, the length may not.
        bindNumber("distance", change.distance, Plain);
        bindNumber("slope", change.slope, Plain);
        bindNumber("length", change.length, Plain).notNegative();
        enableWhile("change", {"distance", "slope", "length"});
    }
};

}  // namespace

c_DlgRdOsKrivinaTeme::c_DlgRdOsKrivinaTeme(PlanCurveValues& values)
    : c_DlgIndirectPage(GeometryPage),
      m_ends{End{"entryByLength", "entryByParameter", "entry", "entryParameter", "entryRun", "entryRatio",
                 values.entryLength, values.isEntryPartial || values.isBareEnd, values.widening.entry},
             End{"exitByLength", "exitByParameter", "exit", "exitParameter", "exitRun", "exitRatio",
                 values.exitLength, values.isExitPartial || values.isBareEnd, values.widening.exit}} {
    // Without an apex the two fields are left unbound, and so empty.
    if (values.apex) {
        bindNumber("x", values.apex->x, Fine);
        bindNumber("y", values.apex->y, Fine);
    }
    enable({"x", "y"}, values.isApexGiven);
    bindNumber("radius", values.radius, Plain).notNegative();
    enable({"radius"}, !values.isBareEnd);
    bindNumber("inner", values.widening.inner, Plain).notNegative();
    bindNumber("outer", values.widening.outer, Plain).notNegative();
    for (End& end : m_ends) bindEnd(end);
}

// Sets up the fields of one end. The length is bound to the values, while the parameter is only
// added: it is always worked out from the length or turned into one, and never stored itself.
void c_DlgRdOsKrivinaTeme::bindEnd(End& end) {
    bindNumber(end.length, end.transitionLength, Plain).notNegative();
    addNumber(end.parameter, Plain).notNegative();
    setChecked(end.byLength, true);
    enableWhile(end.byLength, {end.length});
    enableWhile(end.byParameter, {end.parameter});
    // Comes after the enableWhile calls, which deal with the same controls. Run and ratio aren't
    // in this list, as followTransition decides on them.
    if (end.isFixed) enable({end.byLength, end.byParameter, end.length, end.parameter}, false);

    bindNumber(end.run, end.widening.length, Plain).notNegative();
    // Kept to tell later whether the user has changed the text. It is rounded to three decimals,
    // so reading it back unchanged would turn 0.12345 into 0.123.
    end.shownRatio = FormatText("%.3lf:%.3lf", end.widening.a, end.widening.b);
    setText(end.ratio, end.shownRatio);

    // The handler holds a reference to the end, so the elements of m_ends must stay where they are
    // as long as the page lives.
    onChange({"radius", end.byLength, end.byParameter, end.length, end.parameter},
             [this, &end] { followTransition(end); });
    followTransition(end);
}

// Length L, parameter A and radius R of a transition are tied by A² = L · R. With R = 200, A = 100
// gives L = 50, and L = 50 gives A = 100 again.
void c_DlgRdOsKrivinaTeme::followTransition(const End& end) {
    NumberField &length = number(end.length), &parameter = number(end.parameter);
    const std::optional<double> radius = number("radius").value();
    // Choosing the parameter alone doesn't yet recompute the length. Until the parameter is
    // changed, or while the length is empty, the length leads, so a mere switch can't alter it by
    // rounding.
    if (isChecked(end.byParameter) && (parameter.isChanged() || !length.value())) {
        const std::optional<double> a = parameter.value();
        // A parameter of zero means no transition, whatever the radius. Any other needs a positive
        // radius to divide by; an empty radius compares as not greater than zero, so the length
        // becomes empty.
        if (a == 0.0)
            length.setValue(0);
        else
            length.setValue(a && radius > 0.0 ? std::optional(*a * *a / *radius) : std::nullopt);
    } else {
        const std::optional<double> l = length.value();
        parameter.setValue(l && radius ? std::optional(std::sqrt(*l * *radius)) : std::nullopt);
    }
    // An empty length counts as zero here, so run and ratio can be entered then too.
    enable({end.run, end.ratio}, length.value().value_or(0) == 0);
}

// A disabled ratio is never new, even if its text was changed before a transition was entered.
bool c_DlgRdOsKrivinaTeme::hasNewRatio(const End& end) const {
    return control<QWidget>(end.ratio)->isEnabled() && text(end.ratio) != end.shownRatio;
}

bool c_DlgRdOsKrivinaTeme::check() {
    for (const End& end : m_ends) {
        // The length stays empty when parameter and radius don't yield one, so the parameter is
        // the field to refuse.
        if (!number(end.length).value()) return refuse(end.parameter);
        if (hasNewRatio(end) && !ParseRatio(text(end.ratio))) return refuse(end.ratio);
    }
    return true;
}

// Needs check to have passed: the length and a new ratio are dereferenced without another test.
bool c_DlgRdOsKrivinaTeme::apply() {
    for (End& end : m_ends) {
        end.transitionLength = *number(end.length).value();
        if (hasNewRatio(end)) {
            // The new text becomes the one to compare with, so applying again doesn't take it for
            // another change.
            end.shownRatio = text(end.ratio);
            std::tie(end.widening.a, end.widening.b) = *ParseRatio(end.shownRatio);
        }
        // Without a ratio the edge would step aside, whatever length was typed for it: the arc has its full
        // width, as after a transition.
        const bool hasNewRun = number(end.run).isChanged() && number(end.run).value().value_or(0) > 0;
        // A run of 10 typed beside a ratio of 0:0 is thus stored with 0:1. A ratio with either
        // part set is left alone.
        if (hasNewRun && end.widening.a == 0 && end.widening.b == 0) end.widening.b = 1;
    }
    return true;
}

// The handlers keep references into the values, which therefore have to outlive the page.
c_DlgRdOsKrivinaPrSklon::c_DlgRdOsKrivinaPrSklon(PlanCurveValues& values, double designSpeed)
    : c_DlgIndirectPage(CrossFallPage), m_values(values), m_designSpeed(designSpeed) {
    c_RuRdPrecniSklonKrivina& record = values.crossFall;
    bindRadios({{"computed", true}, {"manual", false}}, record.computed);
    bindNumber("slope", record.slope, Plain);
    enableWhile("manual", {"slope"});
    onChange({"computed"}, [this] { showComputedSlope(); });
    bindCheck("roof", record.roof);
    bindNumber("slopeAfter", record.slopeAfter, Plain);
    bindCheck("roofAfter", record.roofAfter);

    // The smaller dialog works on the shared record, not on the road, so cancelling the sheet
    // afterwards also drops what was accepted there.
    onClick("runBefore", [&record] {
        c_DlgRdVijacenjePrehodnica(CurveSheetText::RunBefore, record.runEntry, record.breakEntry).run();
    });
    onClick("runAfter", [&record] {
        c_DlgRdVijacenjePrehodnica(CurveSheetText::RunAfter, record.runExit, record.breakExit).run();
    });
    onClick("straight", [&record] { c_DlgRdVijacenjePrema(record.breakStraight).run(); });
}

void c_DlgRdOsKrivinaPrSklon::showComputedSlope() {
    // Leaves a slope entered by hand alone when the choice moves away from "computed".
    if (!isChecked("computed")) return;
    // The radius comes from the shared values, not from the field on the geometry page.
    m_values.crossFall.slope = CalcPrecniSklon(m_designSpeed, m_values.radius);
    number("slope").setValue(m_values.crossFall.slope);
}

bool EditOsKrivinaTeme(c_RuRdRoadObject& road, c_RuMnKrivina& curve) {
    const c_Ruvi_ResourceOverride resources;
    // The values are read before the pages are made, because both pages bind their fields to them.
    PlanCurveValues values(road, curve);
    PropertySheet sheet(FormatText(LoadRuviString(CurveSheetText::Caption), curve.GetIndex()));
    sheet.addPage<c_DlgRdOsKrivinaTeme>(values);
    sheet.addPage<c_DlgRdOsKrivinaPrSklon>(values, road.GetNastavitve().GetDouble(Setting::DesignSpeed));
    if (sheet.run() != QDialog::Accepted) return false;
    values.Store(road, curve);
    return true;
}
