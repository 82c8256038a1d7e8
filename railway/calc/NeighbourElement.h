#pragma once

#include "xsection/elements/Element.h"

// Shows the whole profile of a neighbouring track in a section, but for the ground. The two have elements of
// the same types, so they can't be one profile. It has no points, takes no part in quantities or the body,
// and isn't stored; what is picked of its picture is this element.
class NeighbourElement final : public c_RuMnPrElement {
public:
    // The profile must be calculated. Nothing is shown once it is gone.
    NeighbourElement(const c_RuMnPrElemTipId& type, const c_RuMnPrProfil& shown);
    std::unique_ptr<c_RuMnPrElement> Clone() const override;

    bool GetBoundBlock(AcGeBoundBlock2d& bounds) const override;
    bool CreateDbEntity(c_GraphicalInterface& drawing, const c_Transform2d& view) const override;
    bool IsStorable() const override { return false; }

private:
    c_RuMnObjectRef m_shown;
};
