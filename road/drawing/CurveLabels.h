#pragma once

#include "model/values/BlockDescription.h"

class c_RuMnDesignObject;
class c_RuMnKrivina;
class c_RuMnPrProfilDef;

// Drawing units from an apex in the profile up to its label.
inline constexpr double ApexLabelRise = 10;

// False for a value of a curve or transition that the element doesn't have.
bool HasValue(const c_RuMnKrivina& curve, DataType type);

// What the attributes of a label show of an element of the object's axis or grade line, in the object's
// units; nothing for a value that it doesn't have. Both outlive the result.
AttributeTextSource CurveValueTexts(const c_RuMnDesignObject& object, const c_RuMnKrivina& curve);
// The same of one of its sections.
AttributeTextSource SectionValueTexts(const c_RuMnDesignObject& object, const c_RuMnPrProfilDef& section);

// An upright label of a grade line's apex with its station, height, vertical curve and grades, for objects
// whose settings don't choose one.
c_BlockDesc DescribeApexLabel(std::string blockName, std::string fileName, double scale);
