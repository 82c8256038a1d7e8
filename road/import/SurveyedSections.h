#pragma once

#include "road/import/SurveyFile.h"

#include <unordered_set>

class c_RuMnDesignObject;
class c_RuMnPrProfilDef;
struct c_Point2d;

// Takes points that a design object has given up for a new survey out of the terrain's surfaces, with the
// lines that ran through them. What an object still uses stays, and so does what other surveys have brought.
void RemoveFormerSurvey(const c_RuTrTockaIdArray& ids);

// Gives the sections of one survey to a design object. There, each takes the place of an older one at its
// station; but of two in the same survey the first keeps it. The ground of the older one leaves the terrain
// at the end.
class SurveyedSections {
public:
    explicit SurveyedSections(c_RuMnDesignObject& object) : m_object(object) {}
    ~SurveyedSections() { RemoveFormerSurvey(m_former); }

    // Why it is left out; none when the object has it now. The place is null for one that the axis doesn't
    // cross.
    std::optional<ImportText> Add(const std::optional<std::string>& name, const c_Point2d* place,
                                  const c_RuTrTockaIdArray& points);

private:
    c_RuMnDesignObject& m_object;
    std::unordered_set<const c_RuMnPrProfilDef*> m_added;
    c_RuTrTockaIdArray m_former;
};
