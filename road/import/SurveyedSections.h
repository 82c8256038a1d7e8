#pragma once

#include "road/import/SurveyFile.h"

#include <unordered_set>

class c_RuMnDesignObject;
class c_RuMnPrProfilDef;
struct c_Point2d;

// Gives the sections of one survey to a design object. There, each takes the place of an older one at its
// station; but of two in the same survey the first keeps it.
class SurveyedSections {
public:
    explicit SurveyedSections(c_RuMnDesignObject& object) : m_object(object) {}

    // Why it is left out; none when the object has it now. The place is null for one that the axis doesn't
    // cross.
    std::optional<ImportText> Add(const std::optional<std::string>& name, const c_Point2d* place,
                                  const c_RuTrTockaIdArray& points);

private:
    c_RuMnDesignObject& m_object;
    std::unordered_set<const c_RuMnPrProfilDef*> m_added;
};
