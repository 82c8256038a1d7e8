/*
 * Adds a drain to one side of a test road, putting it in that side's folder and building its grade
 * line from a list of vertices.
 */
#pragma once

#include "design/workspace/Folder.h"
#include "road/RoadObject.h"
#include "road/drainage/DrainageObject.h"
#include "tests/TestSite.h"
#include "xsection/calc/SectionInput.h"

struct DrainVertex {
    double stac, from, to;
};

inline c_RuRdOdvodnjaObject& AddDrain(c_RuRdRoadObject& road, Side side, DrainageKind kind,
                                      const std::vector<DrainVertex>& vertices) {
    c_RuMnFolderOfObjects& folder =
        side == Side::Left ? road.GetOdvodnjaFolder1() : road.GetOdvodnjaFolder2();
    auto& drain = *folder.AddObject(std::make_unique<c_RuRdOdvodnjaObject>(&folder, &road, kind, "Odvod"));
    c_RuMnAlignment& gradeLine = drain.GetNiveleta();
    /* The current count serves as the index, so vertices are appended in the order of the list. */
    for (const auto& [stac, from, to] : vertices) AddCascade(gradeLine, gradeLine.GetCount(), stac, from, to);
    return drain;
}
