#pragma once

#include "xsection/links/EntityLinks.h"
#include "xsedit/sections/SectionChanges.h"

#include <cmath>
#include <optional>

// What an entity of a drawn cross section shows.
struct ShownElement {
    c_RuMnPrProfil* profile = nullptr;
    c_RuMnPrElement* element = nullptr;
    c_Transform2d view{0, 0, 1, 1};  // from true offsets, so it mirrors where the picture does
    int pointId = 0;                 // of a marker
    AcGePoint2d at{};                // where the user has picked it, in the drawing

    void CopyTo(const c_RuMnPrProfil*& toProfile, c_RuMnPrElement*& toElement, c_Transform2d& toView) const {
        toProfile = profile;
        toElement = element;
        toView = view;
    }
};

// None for any other entity, a null id too, and when the element is gone.
inline std::optional<ShownElement> FindShownElement(const AcDbObjectId& entity) {
    ShownElement shown;
    if (!GetXDataPrElementLink(entity, shown.profile, shown.element, shown.view, &shown.pointId))
        return std::nullopt;
    if (IsDrawnMirrored(*shown.profile)) shown.view.scaleX = -std::abs(shown.view.scaleX);
    return shown;
}

// The same into the caller's variables, which stay as they are when the entity shows nothing.
inline bool FindShownElement(const AcDbObjectId& entity, const c_RuMnPrProfil*& profile,
                             c_RuMnPrElement*& element, c_Transform2d& view) {
    const auto shown = FindShownElement(entity);
    if (shown) shown->CopyTo(profile, element, view);
    return shown.has_value();
}
