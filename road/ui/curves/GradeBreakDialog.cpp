/*
 * Edits the station, height and radius of a grade line's break, or asks for those of a new one.
 * For a break with an apex it also offers a calculator: the chosen ApexPath says how the apex may
 * move, ApexConditions solves for the wanted condition, and the result goes into the fields. The
 * break itself changes only in apply, after check has tested the station against the other
 * elements.
 */
#include "alignment/Alignment.h"
#include "alignment/curves/GradeBreak.h"
#include "alignment/route/StationFormat.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "model/values/FieldFormats.h"
#include "platform/window/dialogs/Dialog.h"
#include "road/RoadObject.h"
#include "road/ui/curves/ApexConditions.h"
#include "road/ui/curves/ConditionFields.h"
#include "road/ui/curves/CurveDialogs.h"
#include "road/ui/curves/CurveEdits.h"

namespace {

// Edits a break of a grade line, or makes a new one.
class c_DlgRdVpKrivinaTeme : public Dialog {
public:
    c_DlgRdVpKrivinaTeme(c_RuRdRoadObject& road, c_RuMnKrivVertLom* gradeBreak);

private:
    void offerConditions(ApexPath path);
    void compute();
    std::optional<c_Point2d> typedApex();
    void showGrades();
    bool check() override;
    bool apply() override;

    c_RuRdRoadObject& m_road;
    const c_RuMnUnits& m_units;
    // Null while a new break is being made.
    c_RuMnKrivVertLom* m_break;
    std::optional<ApexConditions> m_conditions;  // none without an apex
    ApexPath m_path = ApexPath::KeepStation;
    // Bound to the station and height fields. The calculator works on its own copy in
    // m_conditions, so computing doesn't alter this one.
    c_Point2d m_apex;
    double m_radius;
};

c_DlgRdVpKrivinaTeme::c_DlgRdVpKrivinaTeme(c_RuRdRoadObject& road, c_RuMnKrivVertLom* gradeBreak)
    : Dialog(2019),
      m_road(road),
      m_units(road.GetUnits()),
      m_break(gradeBreak),
      m_radius(gradeBreak ? gradeBreak->GetRadij()
                          : road.GetNastavitve().GetDouble(Setting::NewVerticalRadius)) {
    // The neighbours' apexes are taken once, at opening. A neighbour that is missing leaves its
    // side empty, and the grade on that side is then shown as empty text.
    if (m_break && m_break->GetTeme(m_apex))
        m_conditions = {ApexOf(m_break->GetPrev()), m_apex, ApexOf(m_break->GetNext())};
    bindNumber("station", m_apex.x, StationFormat(road));
    bindNumber("height", m_apex.y, {NumberFormat("%.8lf").format, HeightFormat(m_units).parse});
    bindNumber("radius", m_radius, "%.3lf").notNegative();
    enable({"calculation"}, m_conditions.has_value());
    // A new break starts with empty fields instead of the coordinates of an unset point. The
    // return matters as well: showGrades, offerConditions and compute all dereference
    // m_conditions, so their handlers may be attached only when it is there.
    if (!m_conditions) {
        number("station").setValue({});
        number("height").setValue({});
        return;
    }

    showGrades();
    onChange({"station", "height"}, [this] { showGrades(); });
    for (const auto& [button, path] :
         {std::pair("keepStation", ApexPath::KeepStation), std::pair("keepHeight", ApexPath::KeepHeight),
          std::pair("alongPrevious", ApexPath::AlongPrevious), std::pair("alongNext", ApexPath::AlongNext)})
        onChange({button}, [this, chosenPath = path] { offerConditions(chosenPath); });
    setChecked("keepStation", true);
    // Fills the list for the path that is checked at opening.
    offerConditions(m_path);
    AddConditionValue(*this, road);
    onClick("compute", [this] { compute(); });
}

// Each path allows other conditions, so the list is replaced whenever the path changes.
void c_DlgRdVpKrivinaTeme::offerConditions(ApexPath path) {
    m_path = path;
    OfferConditions(*this, m_conditions->On(path));
}

void c_DlgRdVpKrivinaTeme::compute() {
    const std::optional<ChosenCondition> wanted = ReadCondition(*this);
    // What is kept is what stands in the fields now.
    if (const auto typed = typedApex()) m_conditions->apex = *typed;
    // Without a readable condition and value, or without a solution, the fields stay as they are.
    const auto apex = wanted ? m_conditions->Solve(m_path, wanted->condition, wanted->value) : std::nullopt;
    if (!apex) return;
    // The coordinate that the path keeps isn't written back, so the user's own entry stays in its
    // field. Along a straight both are written.
    if (m_path != ApexPath::KeepStation) number("station").setValue(apex->x);
    if (m_path != ApexPath::KeepHeight) number("height").setValue(apex->y);
    showGrades();
}

// None unless both fields hold a number, so a half-typed apex neither replaces the calculator's
// nor gives a grade.
std::optional<c_Point2d> c_DlgRdVpKrivinaTeme::typedApex() {
    const std::optional<double> station = number("station").value(), height = number("height").value();
    return station && height ? std::optional(c_Point2d(*station, *height)) : std::nullopt;
}

// Those that the break would have with what the fields hold.
void c_DlgRdVpKrivinaTeme::showGrades() {
    const std::optional<c_Point2d> apex = typedApex();
    setText("gradeBefore", GradeText(m_units, m_conditions->previous, apex));
    setText("gradeAfter", GradeText(m_units, apex, m_conditions->next));
}

bool c_DlgRdVpKrivinaTeme::check() {
    // Relies on the station field holding a number by now.
    const double station = *number("station").value();
    // An existing break has to stay between its neighbours, while a new one only needs a station
    // that no element has.
    if (m_break)
        return StaysInOrder(*m_break, station) ||
               refuse("station", LoadRuviString(GradeLineText::PastNeighbour));
    return IsStationFree(m_road.GetNiveleta(), station) ||
           refuse("station", LoadRuviString(GradeLineText::BreakRefused));
}

bool c_DlgRdVpKrivinaTeme::apply() {
    // CreateVertLom can still fail after check has passed; the station field is then refused with
    // the same text.
    if (!m_break)
        return m_road.CreateVertLom(nullptr, m_apex.x, m_apex.y, m_radius) ||
               refuse("station", LoadRuviString(GradeLineText::BreakRefused));
    if (!hasStored()) return true;
    // The three setters become one undo step, and the alignment is computed once, after the last
    // of them.
    ChangeCurve(*m_break, [this] {
        m_break->SetStac(m_apex.x, true);
        m_break->SetVisina(m_apex.y, true);
        m_break->SetRadij(m_radius, true);
    });
    return true;
}

}  // namespace

bool OpenDlgRdVpKrivinaTeme(c_RuRdRoadObject& road, c_RuMnKrivVertLom* gradeBreak) {
    const c_Ruvi_ResourceOverride resources;
    return c_DlgRdVpKrivinaTeme(road, gradeBreak).run() == QDialog::Accepted;
}
