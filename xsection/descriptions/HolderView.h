#pragma once

#include "platform/geometry/Points.h"
#include "xsection/descriptions/Description.h"

#include <optional>

class ResultBuffer;
class c_RuMnPrElemPoint;

// What a description that is being drawn needs of its holder among the profile's evaluated elements. Without
// such a holder there are no points.
class HolderView {
public:
    HolderView(const c_RuMnPrOpis& description, const c_RuMnPrProfil& profile, const c_Transform2d& view);

    // The holder's point of that id, calculated anew if that can be; null when there is none.
    const c_RuMnPrElemPoint* Evaluate(const c_RuMnPrPointReference& reference) const;
    // Its place in the section; none unless it is calculated.
    std::optional<AcGePoint2d> Locate(const c_RuMnPrPointReference& reference) const;
    AcGePoint3d InDrawing(const AcGePoint2d& position) const;

    // These two are for after a point has been found.
    const c_RuMnPrElement& Holder() const { return *m_holder; }
    ResultBuffer Link() const;

private:
    const c_RuMnPrProfil& m_profile;
    const c_Transform2d& m_view;
    const c_RuMnPrElement* m_holder;
};
