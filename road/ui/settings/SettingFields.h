#pragma once

#include "model/settings/Setting.h"
#include "platform/window/controls/Fields.h"

class c_RuMnDesignNastavitve;

// Settings as the values of a form's controls. Where a setting is missing, the control shows `missing`.
BoundValue<double> RealSetting(c_RuMnDesignNastavitve& settings, Setting key, double missing = 0);
BoundValue<int> IntegerSetting(c_RuMnDesignNastavitve& settings, Setting key, int missing = 0);
BoundValue<bool> SwitchSetting(c_RuMnDesignNastavitve& settings, Setting key);
BoundValue<std::string> TextSetting(c_RuMnDesignNastavitve& settings, Setting key);

// Refuses a wrong number as soon as the user goes on to another control, unless that one closes the dialog.
void CheckWhenLeft(NumberField& field);
