#pragma once

#include "platform/os/NumberFormat.h"

class c_RuMnUnits;

// For the number fields of dialogs: values as a design object's units show and read them. The units must
// outlive the field.

// The value is in percent.
NumberFormat GradeFormat(const c_RuMnUnits& units);
NumberFormat HeightFormat(const c_RuMnUnits& units);
