/*
 * Runs the dialog for the station and the two heights of a cascade, whether it is already in the
 * grade line or still to be inserted. The user types the values or has them computed: the chosen
 * way decides which conditions are offered, and compute() solves for the wanted one and puts the
 * result in the fields. The grades on both sides follow the fields as they change. check() tests
 * the station, and write() then inserts a new cascade or changes the existing one.
 */
#include "road/ui/drainage/CascadeDialog.h"

#include "alignment/Alignment.h"
#include "alignment/curves/Cascade.h"
#include "alignment/route/StationFormat.h"
#include "design/objects/DesignObject.h"
#include "model/application/DesignResources.h"
#include "model/values/FieldFormats.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Format.h"
#include "platform/window/dialogs/Dialog.h"
#include "road/ui/curves/CascadeConditions.h"
#include "road/ui/curves/ConditionFields.h"
#include "road/ui/curves/CurveEdits.h"

namespace {

constexpr const char* CalculatedHeight = "%.8lf";

// The constructor ticks and applies the first entry, so the order matters.
constexpr struct {
    const char* button;
    CascadeConditions::Way way;
} Ways[] = {{"keepStation", ApexPath::KeepStation},          {"keepHeight", ApexPath::KeepHeight},
            {"alongPrevious", ApexPath::AlongPrevious},      {"alongNext", ApexPath::AlongNext},
            {"keepGrades", StepChange::KeepGrades},          {"firstFromGrade", StepChange::FirstFromGrade},
            {"secondFromGrade", StepChange::SecondFromGrade}};

// No point while either field is empty.
std::optional<c_Point2d> PointAt(std::optional<double> station, std::optional<double> height) {
    return station && height ? std::optional(c_Point2d(*station, *height)) : std::nullopt;
}

// Edits a cascade, or one that isn't yet in its grade line.
class c_DlgRdOdvTeme : public Dialog {
public:
    c_DlgRdOdvTeme(const c_RuMnDesignObject& object, c_RuMnKrivVertKaskada& cascade);

private:
    // A cascade that isn't in a grade line has a negative index. This decides which test check()
    // makes and whether write() inserts or changes.
    bool isNew() const { return m_cascade.GetIndex() < 0; }
    void chooseWay(const CascadeConditions::Way& way);
    CascadeValues typedValues();
    void compute();
    void showGrades();
    bool check() override;
    bool apply() override;
    bool write();
    void tellWhichHeightCounts();

    const c_RuMnUnits& m_units;
    c_RuMnKrivVertKaskada& m_cascade;
    // Built from m_cascade, as are the two heights below, so all of them must stay declared after
    // it.
    const CascadeConditions m_conditions{m_cascade};
    CascadeConditions::Way m_way;
    double m_station = 0;
    double m_firstHeight = m_cascade.GetVisina1();
    double m_secondHeight = m_cascade.GetVisina2();
};

c_DlgRdOdvTeme::c_DlgRdOdvTeme(const c_RuMnDesignObject& object, c_RuMnKrivVertKaskada& cascade)
    : Dialog(2067), m_units(object.GetUnits()), m_cascade(cascade) {
    const std::optional<c_Point2d> apex = ApexOf(&cascade);
    if (apex) m_station = apex->x;
    bindNumber("station", m_station, StationFormat(object));
    // Without an apex m_station is still 0, which must not look like a station of the user's.
    if (!apex) number("station").setValue({});
    // Shows a height in the format of the units, but parses it by CalculatedHeight, the format in
    // which compute() writes its results.
    const NumberFormat height(HeightFormat(m_units).format, NumberFormat(CalculatedHeight).parse);
    bindNumber("firstHeight", m_firstHeight, height);
    bindNumber("secondHeight", m_secondHeight, height);
    if (isNew())
        for (const char* field : {"firstHeight", "secondHeight"}) number(field).setValue({});
    showGrades();
    onChange({"station", "firstHeight", "secondHeight"}, [this] { showGrades(); });

    // Holding the entry by reference is fine, because Ways lasts as long as the program.
    for (const auto& choice : Ways) onChange({choice.button}, [this, &choice] { chooseWay(choice.way); });
    setChecked(Ways[0].button, true);
    // Gives m_way its first value, as it has no initial one, and offers the matching conditions
    // before the user has picked a way.
    chooseWay(Ways[0].way);
    AddConditionValue(*this, object);
    onClick("compute", [this] { compute(); });
}

void c_DlgRdOdvTeme::chooseWay(const CascadeConditions::Way& way) {
    m_way = way;
    OfferConditions(*this, m_conditions.On(way));
}

CascadeValues c_DlgRdOdvTeme::typedValues() {
    return {number("station").value(), number("firstHeight").value(), number("secondHeight").value()};
}

void c_DlgRdOdvTeme::compute() {
    const std::optional<ChosenCondition> wanted = ReadCondition(*this);
    if (!wanted) return;
    const CascadeValues typed = typedValues();
    // Starts as a copy, so a value that Solve leaves alone compares equal below and its field
    // keeps the user's text. With 120, 5 and 4.5 typed and only the second height solved as 4.25,
    // just that field is rewritten, as 4.25000000.
    CascadeValues found = typed;
    m_conditions.Solve(m_way, wanted->condition, wanted->value, found);

    const auto showHeight = [this](const char* field, std::optional<double> height) {
        setText(field, height ? FormatText(CalculatedHeight, *height) : "");
    };
    if (found.station != typed.station) number("station").setValue(found.station);
    if (found.firstHeight != typed.firstHeight) showHeight("firstHeight", found.firstHeight);
    if (found.secondHeight != typed.secondHeight) showHeight("secondHeight", found.secondHeight);
    showGrades();
}

// Those that the cascade would have with what the fields hold.
void c_DlgRdOdvTeme::showGrades() {
    // The line arrives at the first height and leaves from the second, so each grade uses its own
    // height at the same station.
    const CascadeValues typed = typedValues();
    setText("gradeBefore",
            GradeText(m_units, m_conditions.GetStartBefore(), PointAt(typed.station, typed.firstHeight)));
    setText("gradeAfter",
            GradeText(m_units, PointAt(typed.station, typed.secondHeight), m_conditions.GetEndAfter()));
}

bool c_DlgRdOdvTeme::check() {
    // Relies on the station field holding a number by the time this is called.
    const double station = *number("station").value();
    // A new cascade needs a free station; an existing one may move, but not past its neighbours.
    if (isNew())
        return IsStationFree(*m_cascade.GetAlignment(), station) ||
               refuse("station", LoadRuviString(GradeLineText::BreakRefused));
    return StaysInOrder(m_cascade, station) ||
           refuse("station", LoadRuviString(GradeLineText::PastNeighbour));
}

bool c_DlgRdOdvTeme::apply() {
    if (!write()) return false;
    tellWhichHeightCounts();
    return true;
}

bool c_DlgRdOdvTeme::write() {
    // Only the values are passed on; m_cascade itself doesn't enter the grade line.
    if (isNew())
        return InsertCascade(*m_cascade.GetAlignment(), m_station, m_firstHeight, m_secondHeight) ||
               refuse("station", LoadRuviString(GradeLineText::BreakRefused));
    // Nothing to write counts as success, and the cascade isn't touched.
    if (!hasStored()) return true;
    bool isTaken = false;
    ChangeCurve(m_cascade, [&] {
        // The heights are set only once the station has been taken.
        isTaken =
            m_cascade.SetStac(m_station, true) && m_cascade.SetVisini(m_firstHeight, m_secondHeight, true);
    });
    return isTaken || refuse("station");
}

// Where the grade line begins or ends there is no step, yet.
void c_DlgRdOdvTeme::tellWhichHeightCounts() {
    const c_RuMnAlignment& gradeLine = *m_cascade.GetAlignment();
    // Looked up by station, because after an insertion m_cascade is not the element in the grade
    // line.
    const c_RuMnKrivina* const apex = gradeLine.FindKrivinaBeforeX(m_station);
    if (!apex || m_firstHeight == m_secondHeight || gradeLine.GetCount() < 2) return;
    // With heights 5 and 4.5 on the first element, the line begins at 4.5; on the last element it
    // ends at 5. As there are at least two elements here, only one of the messages can apply.
    if (!apex->GetPrev()) acedPrompt("\n" + LoadRuviString(GradeLineText::BeginsAtSecondHeight));
    if (!apex->GetNext()) acedPrompt("\n" + LoadRuviString(GradeLineText::EndsAtFirstHeight));
}

}  // namespace

bool OpenDlgRdOdvTeme(c_RuMnDesignObject& object, c_RuMnKrivina& element) {
    const c_Ruvi_ResourceOverride resources;
    auto* const cascade = dynamic_cast<c_RuMnKrivVertKaskada*>(&element);
    // An element of another type ends here, before a dialog is built.
    return cascade && c_DlgRdOdvTeme(object, *cascade).run() == QDialog::Accepted;
}

bool OpenDlgNewCascade(c_RuMnDesignObject& object) {
    const c_Ruvi_ResourceOverride resources;
    // Needed only while the dialog runs, since write() inserts from its values.
    c_RuMnKrivVertKaskada cascade(&object.GetNiveleta());
    return c_DlgRdOdvTeme(object, cascade).run() == QDialog::Accepted;
}
