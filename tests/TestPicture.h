#pragma once

#include "platform/database/entities/Blocks.h"
#include "platform/os/Format.h"

#include <algorithm>
#include <map>

// How often each entity stands in the drawing, by its class, layer and extents.
using Picture = std::map<std::string, int>;

// The texts of a plan's labels make room for what is drawn beside them.
enum class LabelTexts { Apart, Included };

inline std::string TextOf(const AcGePoint3d& corner) {
    constexpr double Farthest = 1e9;  // beyond it there are no millimetres
    std::string text;
    for (const double value : {corner.x, corner.y, corner.z}) {
        // Many coordinates are multiples of half a millimetre, which a file may move by their last digit.
        const double rounded = std::round(value * 1000 + 0.2) / 1000;
        text += std::abs(value) > Farthest ? "far " : FormatText("%.3f ", rounded == 0 ? 0 : rounded);
    }
    return text;
}

inline Picture TakePicture(const std::vector<const AcDbEntity*>& entities, LabelTexts texts) {
    Picture picture;
    for (const AcDbEntity* entity : entities) {
        AcDbExtents box = entity->geometricExtents().value_or(AcDbExtents());
        const auto* const label = dynamic_cast<const AcDbBlockReference*>(entity);
        if (label && texts == LabelTexts::Apart) box = {label->position(), label->position()};
        ++picture[FormatText("%s on %s from %sto %s", entity->isA()->name, entity->layer(), TextOf(box.min),
                             TextOf(box.max))];
    }
    return picture;
}

// The first few of each kind.
inline std::string Differences(const Picture& found, const Picture& expected) {
    std::string differences;
    const auto compare = [&](const Picture& one, const Picture& other, const char* what) {
        int count = 0;
        for (const auto& [entity, number] : one) {
            const auto there = other.find(entity);
            if (number > (there == other.end() ? 0 : there->second) && ++count < 4)
                differences += what + entity + "\n";
        }
    };
    compare(found, expected, "too much: ");
    compare(expected, found, "missing: ");
    return differences;
}
