#pragma once

#include "model/links/EntityLinks.h"

#include <optional>

// What an entity of a drawn cross section shows.
struct ShownElement {
    c_RuMnPrProfil* profile = nullptr;
    c_RuMnPrElement* element = nullptr;
    c_Transform2d view{0, 0, 1, 1};
    int pointId = 0;  // of a marker

    void CopyTo(c_RuMnPrProfil*& toProfile, c_RuMnPrElement*& toElement, c_Transform2d& toView) const {
        toProfile = profile;
        toElement = element;
        toView = view;
    }
};

// None for any other entity, a null id too, and when the element is gone.
inline std::optional<ShownElement> FindShownElement(const AcDbObjectId& entity) {
    ShownElement shown;
    if (!GetXDataPrElementLink(entity, shown.profile, shown.element, shown.view, &shown.pointId)) return std::nullopt;
    return shown;
}
