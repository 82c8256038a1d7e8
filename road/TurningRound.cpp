// What a road has on its sides, when its axis is laid again in the other direction.

#include "alignment/Alignment.h"
#include "design/workspace/Folder.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "model/values/FlagList.h"
#include "platform/editor/input/Prompts.h"
#include "road/FormerCurves.h"
#include "road/RoadObject.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/drainage/DrainageObject.h"
#include "road/lanes/AdditionalLane.h"
#include "xsection/body/BodyHatch.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/parameters/ParameterTree.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

// The numbers under which LoadRuviString finds the texts.
enum class TurningText { TurnedRound = 51190, SectionsAreNot = 51191 };

// The same part of the road on its other side. Null for one that has no sides.
const c_RuMnPrElemTip* FindOpposite(const c_RuMnPrElemTipMap& types, const std::string& name) {
    // The side is a word anywhere in the name, and it is exchanged in a copy: "A_LEVO" is looked
    // up as "A_DESNO". The left word is tried first, and only its first occurrence counts.
    constexpr BySide<std::string_view> Names{"LEVO", "DESNO"};
    for (const Side side : BothSides)
        if (const std::size_t at = name.find(Names[side]); at != std::string::npos)
            return types.FindByName(std::string(name).replace(at, Names[side].size(), Names[Opposite(side)]));
    return nullptr;
}

int OppositeEdge(int point) {
    // A point in none of the three pairs comes back unchanged, so callers needn't ask first
    // whether it has a side.
    for (const BySide<int>& edges :
         {PointId::LaneEdge, PointId::FirstWideningEdge, PointId::SecondWideningEdge})
        for (const Side side : BothSides)
            if (point == edges[side]) return edges[Opposite(side)];
    return point;
}

// The same point on the other side of the road.
c_RuMnPrPointReference OppositePoint(const c_RuMnPrElemTipMap& types, c_RuMnPrPointReference point) {
    // A point whose type isn't known stays as it is. Otherwise the point and its type change
    // independently: a carriageway without a side in its name keeps its type and only exchanges
    // its edge, while another element with a side changes its type and keeps its point number.
    const c_RuMnPrElemTip* const type = types.FindById(point.elementType);
    if (!type) return point;
    if (IsCarriageway(type->name)) point.pointId = OppositeEdge(point.pointId);
    if (const c_RuMnPrElemTip* const opposite = FindOpposite(types, type->name))
        point.elementType = opposite->id;
    return point;
}

// Those that follow a line of their own, and those that are shown along the road.
void ChangeSidesOfPoints(c_RuRdRoadObject& road) {
    // The entries are changed in place, so running this twice would undo it. It must run once for
    // each turning.
    const c_RuMnPrElemTipMap& types = road.GetPrElemTipMap();
    for (c_RuMnDodatnaOsElementPoint& bound : *road.ChangeDodatnaOsElementPoints())
        bound.point = OppositePoint(types, bound.point);
    if (road.GetObjectKind() == DesignObjectKind::Regulation) return;  // whose sections are turned too
    for (const MarkedPoints which :
         {MarkedPoints::InPlan, MarkedPoints::InProfile, MarkedPoints::ForStakeOut})
        for (auto& [typeNumber, pointId] : *road.ChangeFlagList(which)) {
            // The lists hold bare numbers, so a full type id is put together for the lookup, and
            // only its number is written back.
            const c_RuMnPrElemTipId type(c_RuMnObjectRef(), static_cast<std::int32_t>(typeNumber));
            const auto opposite = OppositePoint(types, {type, static_cast<std::int32_t>(pointId)});
            typeNumber = opposite.elementType.number;
            pointId = opposite.pointId;
        }
    for (const auto& hatch : *road.ChangeOsTrupSrafure()) {
        hatch->first = OppositePoint(types, hatch->first);
        hatch->second = OppositePoint(types, hatch->second);
    }
}

void ChangeExtraWidths(c_RuMnDesignNastavitve& settings) {
    // The left width is kept aside, because the next line overwrites it.
    const double left = settings.GetDouble(Setting::ExtraWidthLeft);
    settings.SetDouble(Setting::ExtraWidthLeft, settings.GetDouble(Setting::ExtraWidthRight));
    settings.SetDouble(Setting::ExtraWidthRight, left);
}

void ChangeUsualFall(c_RuMnDesignNastavitve& settings) {
    // On the ground the straights go on falling the same way, but what was right of the axis is
    // now left of it. UsualFall takes its sign from this setting. The falls behind curves are
    // stored in relation to it, so they follow without being changed themselves.
    settings.SetInt(Setting::StraightsFallRight, !settings.IsOn(Setting::StraightsFallRight));
}

void ChangeWidthsOfGround(c_RuMnPrProfilDefSeznam& sections) {
    // The sampling is changed in a copy and handed back whole through SetSampling.
    c_RuMnPrProfilDefSeznam::Sampling sampling = sections.GetSampling();
    std::swap(sampling.leftWidth, sampling.rightWidth);
    sections.SetSampling(sampling);
}

void Tell(const c_RuRdRoadObject& road) {
    // The second text follows only if at least one section holds the user's work.
    acutPrintf(LoadRuviString(TurningText::TurnedRound));
    if (road.GetObjectKind() == DesignObjectKind::Regulation) return;  // whose sections are turned too
    // Most of them may still wait for the rest of the axis.
    if (std::ranges::any_of(road.GetPrProfilDefSeznam().Items(), &c_RuMnPrProfilDef::HoldsUserWork))
        acutPrintf(LoadRuviString(TurningText::SectionsAreNot));
}

}  // namespace

// The design object turns first, and the road's own parts follow. What is kept separately for left
// and right changes places, and what lies within each part is turned by that part itself. The
// message comes last, when the road is complete again.
void c_RuRdRoadObject::TurnRound() {
    c_RuMnDesignObject::TurnRound();
    GetPrProfilDefSeznam().EndAxisEdits();
    for (c_RuMnDesignObject* drain : GetDrainsOf(*this)) drain->TurnRound();
    // Each drain has already been turned by now; this only exchanges the folders of the two sides.
    std::swap(m_drainage.left, m_drainage.right);
    ChangeParameters()->TurnRound();
    ChangeExtraWidths(*ChangeNastavitve());
    ChangeUsualFall(*ChangeNastavitve());
    ChangeWidthsOfGround(GetPrProfilDefSeznam());
    ChangeSidesOfPoints(*this);
    ChangePrSkloniOdseki()->Reverse();
    m_formerCurves->TurnRound();

    for (const Side side : BothSides) {
        for (c_RuRdDodatniPas& lane : m_lanes[side]->Items()) {
            // The lane's axis is removed under the side where the lane still stands. After the
            // swap below, the same side would mean the lanes of the other one, so the swap has to
            // wait until the loop is done.
            RemoveDodatniPasOs(side, lane.GetId());
            lane.TurnRound();
        }
    }
    std::swap(m_lanes.left, m_lanes.right);
    Tell(*this);
}
