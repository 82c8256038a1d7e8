#pragma once

#include <string>

class c_RuMnPrElemPoint;
class c_RuMnPrProfil;
struct AcGeVector2d;

// How steep a line is, whichever way it falls: "2.5%". A vertical one is "200.0%".
std::string PercentText(const AcGeVector2d& line);

// Rise to run between two calculated points of a label: "1:1.50". When they lie on two points of the profile
// of which one was laid out from the other, the ratio is shown as it was given for that: "2:3".
std::string RatioText(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& first,
                      const c_RuMnPrElemPoint& second);
