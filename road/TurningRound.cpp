// What a road has on its sides, when its axis is laid again in the other direction.

#include "alignment/Alignment.h"
#include "design/workspace/Folder.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "platform/editor/input/Prompts.h"
#include "road/RoadObject.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/drainage/DrainageObject.h"
#include "road/lanes/AdditionalLane.h"
#include "road/widening/EdgeAxes.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/parameters/ParameterTree.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

enum class TurningText { TurnedRound = 51190, SectionsAreNot = 51191 };

// Of the carriageway, where the user lets them follow a line of their own.
void ChangeSidesOfEdges(c_RuRdRoadObject& road) {
    const auto asphalt = FindAsfaltType(road);
    const auto followers = road.ChangeDodatnaOsElementPoints();
    for (c_RuMnDodatnaOsElementPoint& bound : *followers) {
        if (!asphalt || !(bound.point.elementType == *asphalt)) continue;
        int& point = bound.point.pointId;
        for (const BySide<int>& edges :
             {PointId::LaneEdge, PointId::FirstWideningEdge, PointId::SecondWideningEdge}) {
            if (point != edges.left && point != edges.right) continue;
            point = point == edges.left ? edges.right : edges.left;
            break;
        }
    }
}

void ChangeExtraWidths(c_RuMnDesignNastavitve& settings) {
    const double left = settings.GetDouble(Setting::ExtraWidthLeft);
    settings.SetDouble(Setting::ExtraWidthLeft, settings.GetDouble(Setting::ExtraWidthRight));
    settings.SetDouble(Setting::ExtraWidthRight, left);
}

void Tell(const c_RuRdRoadObject& road) {
    acutPrintf(LoadRuviString(TurningText::TurnedRound));
    if (road.GetObjectKind() == DesignObjectKind::Regulation) return;  // whose sections are turned too
    const auto worked =
        std::ranges::count_if(road.GetPrProfilDefSeznam().Items(), &c_RuMnPrProfilDef::HoldsUserWork);
    if (worked > 0) acutPrintf(LoadRuviString(TurningText::SectionsAreNot), static_cast<int>(worked));
}

}  // namespace

void c_RuRdRoadObject::TurnRound() {
    c_RuMnDesignObject::TurnRound();
    for (c_RuMnDesignObject* drain : GetDrainsOf(*this)) drain->TurnRound();
    std::swap(m_drainage.left, m_drainage.right);
    ChangeParameters()->TurnRound();
    ChangeExtraWidths(*ChangeNastavitve());
    ChangeSidesOfEdges(*this);
    ChangePrSkloniOdseki()->Reverse();

    for (const Side side : BothSides) {
        for (c_RuRdDodatniPas& lane : m_lanes[side]->Items()) {
            RemoveDodatniPasOs(side, lane.GetId());
            lane.TurnRound();
        }
    }
    std::swap(m_lanes.left, m_lanes.right);
    Tell(*this);
}
