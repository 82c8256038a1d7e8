/*
 * Gives the dialogs of a grade line's elements a small calculator: a list of conditions, a value
 * field read in the format of the chosen condition, and the text of a grade. OfferConditions fills
 * the list with each condition's number as its data. AddConditionValue and ReadCondition later
 * turn that number back into a DataType, so the three must agree on the field names "condition"
 * and "value".
 */
#include "road/ui/curves/ConditionFields.h"

#include "alignment/route/Route.h"
#include "alignment/route/StationFormat.h"
#include "model/application/DesignResources.h"
#include "model/values/FieldFormats.h"
#include "model/values/Units.h"
#include "platform/window/dialogs/Form.h"
#include "road/ui/curves/CascadeConditions.h"

namespace {

enum class ConditionText {
    FirstHeight = 50600,
    SecondHeight = 50601,
    GradeBefore = 51224,
    GradeAfter = 51225,
    Station = 51226,
    Height = 51227,
};

// Whatever isn't named here is called a height, so a new condition needs its own line.
ConditionText NameOf(DataType condition) {
    if (condition == DataType::GradeBefore) return ConditionText::GradeBefore;
    if (condition == DataType::GradeAfter) return ConditionText::GradeAfter;
    if (condition == DataType::Station) return ConditionText::Station;
    if (condition == CascadeConditions::FirstHeight) return ConditionText::FirstHeight;
    if (condition == CascadeConditions::SecondHeight) return ConditionText::SecondHeight;
    return ConditionText::Height;
}

// FirstHeight and SecondHeight of a cascade take the last branch and are read as heights.
NumberFormat FormatOf(DataType condition, const Route& route) {
    const c_RuMnUnits& units = route.GetUnits();
    if (condition == DataType::GradeBefore || condition == DataType::GradeAfter) return GradeFormat(units);
    return condition == DataType::Station ? StationFormat(route) : HeightFormat(units);
}

}  // namespace

void OfferConditions(Form& form, const c_DataDescArray& conditions) {
    std::vector<ComboEntry> entries;
    for (DataType condition : conditions) entries.emplace_back(LoadRuviString(NameOf(condition)), condition);
    form.fillCombo("condition", entries);
}

void AddConditionValue(Form& form, const Route& route) {
    // The condition is looked up at each parse, not when the field is added, so another choice in
    // the list changes how the same text is read.
    const auto parse = [&form, &route](std::string_view typed) {
        return FormatOf(DataType(form.chosen("condition").value_or(0)), route).parse(typed);
    };
    form.addNumber("value", {NumberFormat("%g").format, parse});
}

std::optional<ChosenCondition> ReadCondition(Form& form) {
    const std::optional<int> condition = form.chosen("condition");
    if (!condition) {
        form.refuse("condition");
        return {};
    }
    const std::optional<double> value = form.number("value").valueOrRefuse();
    if (!value) return {};
    return ChosenCondition{DataType(*condition), *value};
}

std::string GradeText(const c_RuMnUnits& units, const std::optional<c_Point2d>& from,
                      const std::optional<c_Point2d>& to) {
    if (!from || !to) return {};
    const c_RuMnUnit& unit = units[UnitFor::Slopes];
    // A sign is added only if the unit has no suffix of its own: " ‰" for per mille, otherwise "
    // %".
    const char* sign = !unit.GetSuffix().empty() ? "" : unit.unit == c_RuMnUnit::PerMille ? " ‰" : " %";
    return units.FormatNaklonValue(from->GetGradePercentTo(*to)) + sign;
}
