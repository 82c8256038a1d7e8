#pragma once

#include "xsection/elements/Element.h"

// An element that each calculation of a section lays anew in a profile of the user's. It isn't stored, or a
// file would depend on what was looked at before it was saved.
template <typename Element>
class LaidAnew final : public Element {
public:
    using Element::Element;

    std::unique_ptr<c_RuMnPrElement> Clone() const override { return std::make_unique<LaidAnew>(*this); }
    bool IsStorable() const override { return false; }
};
