#pragma once

#include "xsection/elements/Element.h"

// Whether such an element is a line of the section itself. The others measure or describe lines, and nothing
// may be built on them.
constexpr bool IsLine(ElementKind kind) {
    switch (kind) {
        case ElementKind::Area:
        case ElementKind::Block:
        case ElementKind::Description:
        case ElementKind::Quantity:
        case ElementKind::Length:
            return false;
        default:
            return true;
    }
}
