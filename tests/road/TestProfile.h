#pragma once

#include "model/settings/ProfileTableRows.h"
#include "tests/road/DrawnRoad.h"

using Texts = std::vector<std::string>;

// Reads a road's drawn longitudinal profile. At the default scales a point is (station, 10000 + 10 height).
class TestProfile : public DrawnRoad {
public:
    static constexpr const char* BandLayer = "VP_Band";

    // The table's one row, 40 mm high. Over level ground at 100 it reaches from 10950 down to 10910.
    void DrawBand(ProfileBand band) {
        *Road().ChangeVpTabela() = {{band, "Title", "Band", 4, 4, 2}};
        Road().DrawVp();
    }

    Texts TextsOn(std::string_view layer = BandLayer) const {
        Texts texts;
        for (const AcDbText* text : On<AcDbText>(layer)) texts.push_back(text->textString());
        return texts;
    }

    // In either direction, to a millimetre.
    bool HasLine(const c_Point2d& a, const c_Point2d& b, std::string_view layer = BandLayer) const {
        const auto isAt = [](const AcGePoint3d& p, const c_Point2d& q) {
            return q.GetDistanceTo({p.x, p.y}) < 0.001;
        };
        return std::ranges::any_of(On<AcDbLine>(layer), [&](const AcDbLine* line) {
            return (isAt(line->startPoint(), a) && isAt(line->endPoint(), b)) ||
                   (isAt(line->startPoint(), b) && isAt(line->endPoint(), a));
        });
    }

    static std::string Attribute(const AcDbBlockReference& block, std::string_view tag) {
        for (const auto& attribute : block.attributes())
            if (attribute->tag() == tag) return attribute->textString();
        return "no " + std::string(tag);
    }
};
