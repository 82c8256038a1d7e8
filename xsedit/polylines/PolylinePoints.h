#pragma once

#include "xsection/elements/ElementArray.h"

class c_RuMnPrPolylineMatch;

// Where the points of a section would lie if an element, as it is defined now, stood in its profile, or if
// some of the profile's elements were missing. Nothing is changed.
class TrialEvaluation {
public:
    explicit TrialEvaluation(const c_RuMnPrElement& element);
    TrialEvaluation(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipIdArray& missing);

    // None for a point that is missing or can't be calculated, as one that is built on itself.
    std::optional<AcGePoint2d> PlaceOf(const c_RuMnPrPointReference& point) const;
    bool IsCalculated(const c_RuMnPrElemTipId& type) const;

private:
    c_RuMnPrElementArray m_elements;
};

// Lays the element's points on the vertices of the match, once that has run. They keep their ids. A point
// that stays keeps its definition, as far as that still leads there; one that moves or is new is tied to the
// point or element that is there, or else is a step from its old base or from the point before. False when
// the element has no profile.
bool ApplyPolylineMatch(const c_RuMnPrPolylineMatch& match, c_RuMnPrElement& element);
