#pragma once

#include "host/geometry/Point2d.h"
#include "model/values/DataType.h"

#include <optional>
#include <string>

class Form;
class Route;
class c_RuMnUnits;

// What the dialogs of a grade line's elements share: a calculator with the list "condition" and the field
// "value", and the grades that they show.

void OfferConditions(Form& form, const c_DataDescArray& conditions);
// Lets the field be read as a grade, a station or a height, whichever is chosen. The route outlives the
// form.
void AddConditionValue(Form& form, const Route& route);

struct ChosenCondition {
    DataType condition;
    double value;
};
// None when either is missing; the user has then been told.
std::optional<ChosenCondition> ReadCondition(Form& form);

// With its sign. Empty when an end is missing.
std::string GradeText(const c_RuMnUnits& units, const std::optional<c_Point2d>& from,
                      const std::optional<c_Point2d>& to);
