#pragma once

#include "river/ChannelTypes.h"
#include "river/RegulationObject.h"
#include "tests/xsedit/DrawnSections.h"
#include "xsection/elements/Quantities.h"
#include "xsection/points/DirectedPoints.h"
#include "xsedit/elements/AreasOnLines.h"
#include "xsedit/sections/SectionChanges.h"

// A straight river in the road's place, with its bed 2 m under level ground, and its sections at 20, 40 and
// 60 drawn: the bed is 2 m wide, and the banks rise by 3:2.
class DrawnRiver : public DrawnSite {
public:
    DrawnRiver() : DrawnSite({}) {
        RegisterRiverKinds();
        ReplaceRoad<c_RuRgRegulacijaObject>("Reka");
        Axis({{0, 0}, {200, 0}});
        GradeLine({{0, 98}, {200, 98}});
        Sections(20);
        Road().SetRisiPovrsine(true);
        DrawSections({20, 40, 60});
    }

    // Down the left bank, through these two points, and up the right one. Without them, along the bed.
    void Excavate(double stac, const char* name, const char* line = nullptr, std::array<int, 2> points = {}) {
        const auto on = [&](std::string_view type) -> c_RuMnPrElement& { return *Element(stac, type); };
        const c_RuMnPrElement& bed = on(ChannelType::Bed);
        c_RuMnPrPointReferenceArray corners{on(ChannelType::Slope.left).GetLastPointReference(),
                                            bed.GetFirstPointReference(), bed.GetLastPointReference(),
                                            on(ChannelType::Slope.right).GetLastPointReference()};
        for (const int i : {0, 1})
            if (line) corners[i + 1] = {TypeId(line), points[i]};
        AddArea(stac, name, corners);
    }
    void AddArea(double stac, const char* name, const c_RuMnPrPointReferenceArray& corners) {
        const c_RuMnPrElemTipId named = Road().GetPrElemTipMap().GetOrAddAreaType(name, name, 8);
        auto area = std::make_unique<c_RuMnPrPovrsina>(FindTypeForArea(Profile(stac), named, corners));
        for (const c_RuMnPrPointReference& corner : corners)
            area->AddPoint(std::make_unique<c_RuMnPrElemPointVector>(corner));
        area->SetCloseWithTerrain(area->CanCloseWithTerrain(Profile(stac)));
        AddToSection(Profile(stac), std::move(area));
        Redraw();
    }
};
