#pragma once

#include <string>

class c_RuMnPrElemPoint;
class c_RuMnPrElemPointIf_ConditionArray;
class c_RuMnPrProfil;

// How a point is defined, in up to four columns that tabs part: "Vektor\tBANKINA.2\tdy:dx = 1.0:2.0\tL = 2.5".
// The profile knows the names.
std::string DescribePoint(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& point);

// When an alternative is tried: "when [Kerb left exists][distance A.1->B.2 > 0.500000]".
std::string DescribeConditions(const c_RuMnPrProfil& profile, const c_RuMnPrElemPointIf_ConditionArray& conditions);
