/*
 * Looks for what applies to a part of the road but shows in none of its cross sections. StationsOf
 * gives the stations of the sections, and the searches compare these with the stretches of the
 * parameter folders, the additional lanes, the bound lines and the sills of the grade line.
 * FindUnseenStretches gathers the first three and drops what begins at or beyond the end of the
 * axis. PrintIfUnseen runs that whole search again and prints the part that matters for an edit.
 */
#include "road/sections/BetweenSections.h"

#include "alignment/Alignment.h"
#include "alignment/curves/Cascade.h"
#include "alignment/positions/AxisEnd.h"
#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "platform/os/ShownNames.h"
#include "road/RoadObject.h"
#include "road/lanes/AdditionalLane.h"
#include "road/sections/BoundLines.h"
#include "xsection/parameters/ParameterTree.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <algorithm>
#include <set>

namespace {

enum class UnseenText { Lane = 51119, BoundToLine = 51193 };

using Stations = std::vector<double>;  // of the cross sections, rising

// Takes the order of the section list as it is. The binary searches below need it to rise.
// Automatic sections count here as well.
Stations StationsOf(const c_RuRdRoadObject& road) {
    Stations stations;
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items())
        if (section.GetPosition().IsValid()) stations.push_back(section.GetPosition().GetStac());
    return stations;
}

// Selecting a station changes the folder, so callers work on a copy of their own. The values are
// looked up in the order of the defaults, which makes the arrays of two stations comparable with
// ==.
c_RuMnDataValArray ValuesAt(c_RuMnDataValByOdseki& folder, double station) {
    folder.SelectAtStac(station);
    c_RuMnDataValArray values;
    for (const c_RuMnDataVal& usual : folder.GetDefaults())
        values.push_back(*folder.FindCurrent(usual.GetId()));
    return values;
}

// Where the folder has values that neither a section there has, nor the next one on either side.
void FindUnseenValues(c_RuMnDataValByOdseki folder, const std::string& name, const Stations& stations,
                      std::vector<SectionProblemRange>& unseen) {
    constexpr double LeftBetweenStretches = 0.1;  // they mustn't touch
    // Between two neighbouring bounds the values stay the same, so one look in the middle is
    // enough for each interval. Equal bounds fall together in the set.
    std::set<double> bounds;
    for (const c_RuMnDataValOdsek& stretch : folder.GetOdseki())
        if (stretch.IsPlaced()) bounds.insert({stretch.from.GetStac(), stretch.to.GetStac()});

    for (auto to = bounds.begin(); to != bounds.end(); ++to) {
        // The first bound has none before it and gives an interval of no length, which the next
        // line skips.
        const double from = to == bounds.begin() ? *to : *std::prev(to);
        if (*to - from <= LeftBetweenStretches) continue;
        // With sections at 0, 20 and 40 and an interval from 25 to 30, both searches end at 40.
        // Moving one step out on either side then gives the sections at 20 and 40, whose values
        // are compared with those at 27.5.
        auto first = std::ranges::upper_bound(stations, from), last = std::ranges::lower_bound(stations, *to);
        if (first != stations.begin()) --first;
        if (last != stations.end()) ++last;
        const c_RuMnDataValArray values = ValuesAt(folder, (from + *to) / 2);
        if (std::none_of(first, last, [&](double stac) { return ValuesAt(folder, stac) == values; }))
            unseen.push_back({SectionProblem::InNoSection, from, *to, name});
    }
}

// Named as in the tree: "Road > Left > Sidewalk".
void FindUnseenConstants(const c_RuRdRoadObject& road, const c_RuMnDataValFolder& folder,
                         const std::string& above, const Stations& stations,
                         std::vector<SectionProblemRange>& unseen) {
    const bool isRailway = road.GetObjectKind() == DesignObjectKind::Railway;
    // One of the two folders doesn't apply to this road. It is passed over with everything below
    // it, or values without any effect would be reported.
    const ParameterFolder unused =
        road.IsSetting15007On() ? ParameterFolder::Road : ParameterFolder::Motorway;
    for (const c_RuMnDataValFolder& below : folder.GetFolders()) {
        if (below.GetId() == unused) continue;
        const std::string name = above + ShownName(GetDataValFolderName(below.GetId(), isRailway));
        FindUnseenValues(below.GetValues(), name, stations, unseen);
        FindUnseenConstants(road, below, name + " > ", stations, unseen);
    }
}

// Without a taper a lane is there up to its last station, but not yet at its first, unless the road begins
// there too.
bool IsSeen(const c_RuRdDodatniPas& lane, const Stations& stations) {
    // A lane from 100 to 150 without tapers is seen by a section at 150 but not by one at 100.
    // With an exit taper it has no width left at 150, so the section must stand a little before
    // that.
    const double from = lane.GetStart().GetStac(), to = lane.GetEndStac();
    const LaneParameters& shape = lane.GetParameters();
    const double first =
        shape.entryTaper == 0 && from < LostInShowing ? from - LostInShowing : from + LostInShowing;
    const double last = shape.exitTaper == 0 ? to + LostInShowing : to - LostInShowing;
    return std::ranges::any_of(stations, [&](double stac) { return first < stac && stac < last; });
}

}  // namespace

std::vector<SectionProblemRange> FindUnseenStretches(const c_RuRdRoadObject& road) {
    std::vector<SectionProblemRange> unseen;
    const Stations stations = StationsOf(road);
    // Without sections everything would count as unseen, so nothing is reported.
    if (stations.empty()) return unseen;
    FindUnseenConstants(road, road.GetParameters(), "", stations, unseen);
    for (const Side side : BothSides)
        for (const c_RuRdDodatniPas& lane : road.GetDodatniPasovi(side).Items())
            if (!IsSeen(lane, stations))
                unseen.push_back({SectionProblem::InNoSection, lane.GetStart().GetStac(), lane.GetEndStac(),
                                  LoadRuviString(UnseenText::Lane)});
    for (const UnmetLine& line : FindUnmetLines(road, stations))
        unseen.push_back({SectionProblem::InNoSection, line.from, line.to,
                          FormatText(LoadRuviString(UnseenText::BoundToLine), line.name)});
    // What waits beyond a shortened axis is back with that.
    std::erase_if(unseen, [&](const auto& stretch) { return stretch.from >= road.GetOsEndStac(); });
    return unseen;
}

std::optional<SectionProblemRange> FindSillsAsSlopes(const c_RuRdRoadObject& road) {
    constexpr double LeastStep = 0.01, CloseTogether = 2;
    std::optional<SectionProblemRange> found;
    const Stations stations = StationsOf(road);
    for (const c_RuMnKrivina& apex : road.GetNiveleta().Items()) {
        const auto* const sill = dynamic_cast<const c_RuMnKrivVertKaskada*>(&apex);
        c_Point2d place;
        // A sill needs a neighbour on both sides, a place and a step of at least 1 cm to matter
        // here.
        if (!sill || !sill->GetPrev() || !sill->GetNext() || !sill->GetTeme(place) ||
            std::abs(sill->GetVisina2() - sill->GetVisina1()) < LeastStep)
            continue;
        // One right at the sill has the height before it.
        const auto above = std::ranges::upper_bound(stations, place.x + LostInShowing);
        // Before the first section or behind the last there is no pair between which a slope could
        // arise.
        if (above == stations.begin() || above == stations.end()) continue;
        const double below = *std::prev(above);
        // For a sill at 50, sections at 40 and 60 are too far apart, and the stretch from 40 to 60
        // is reported. Sections at 50 and 51.5 show the step well enough.
        if (*above - below <= CloseTogether + LostInShowing) continue;
        if (!found) found = {SectionProblem::SillsAsSlopes, below, *above};
        found->to = *above;
        AddToList(found->element, road.GetUnits().FormatStacValue(place.x));
    }
    return found;
}

void PrintIfUnseen(const c_RuRdRoadObject& road, double from, double to) {
    // A stretch that reaches beyond the given stations on either side isn't printed, even if it
    // overlaps them.
    for (const SectionProblemRange& stretch : FindUnseenStretches(road))
        if (stretch.from >= from && stretch.to <= to) PrintSectionProblem(road, stretch);
}
