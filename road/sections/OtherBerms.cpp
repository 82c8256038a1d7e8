/*
 * Warns the user when a change of slopes leaves his elements on a berm at another height than
 * before. TellOfOtherBerms goes through the cut and the fill slope and all sections, and has
 * LevelsAt work out the heights of the breaks from the former and the new parameters.
 * FindOnOtherBerms compares the two lists and picks the user's elements whose points refer to a
 * moved break. The hits are gathered by element name, so that one message covers a stretch of
 * stations and not a single section.
 */
#include "road/sections/OtherBerms.h"

#include "road/RoadObject.h"
#include "road/sections/SectionProblems.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/parameters/ParameterTree.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace {

// How far a slope's breaks lie over or under its start, in the order of their numbers. The fall of the berms
// isn't counted.
std::vector<double> LevelsAt(double stac, Parameter breaks, c_RuMnDataValByOdseki& slopes) {
    // Selecting moves the current station inside the parameters, which is why they come in as a
    // non-const reference.
    slopes.SelectAtStac(stac);
    const c_RuMnDataVal* const value = slopes.FindCurrent(breaks);
    std::vector<double> levels;
    if (!value || !value->GetLomiBrezine()) return levels;
    double level = 0;
    for (const c_RuRdLomiBrezine& step : *value->GetLomiBrezine()) {
        level += std::abs(step.height);
        // A step gives one level for its slope and one for its berm, and a zero size gives none.
        // Heights 3 and 4 with a berm of 2 after the first give 3, 3, 7.
        for (const double size : {step.height, step.bermWidth})
            if (size != 0) levels.push_back(level);
    }
    return levels;
}

// Whether the break has another level now, while one of another number has its own.
bool IsAnotherBerm(std::size_t index, const std::vector<double>& before, const std::vector<double>& now) {
    constexpr double SameLevel = 0.3;  // metres: room for the fall of the berms below
    const auto isThere = [&](double level) { return std::abs(level - before[index]) <= SameLevel; };
    // The size check has to come first, as isThere reads before[index]. With 3, 3, 6, 6 before and
    // 1.5, 1.5, 3, 3, 6, 6 now, index 2 had level 6 and has 3, while 6 is found at index 4: true.
    return index < before.size() && !(index < now.size() && isThere(now[index])) &&
           std::ranges::any_of(now, isThere);
}

// What the user has put on such a break of the slope.
std::vector<std::string> FindOnOtherBerms(const c_RuMnPrProfilDef& section, const c_RuMnPrElemTipId& slope,
                                          const std::vector<double>& before, const std::vector<double>& now) {
    std::vector<std::string> names;
    const c_RuMnPrElemTipIdArray ofUser = TypesOfUser(section);
    if (before == now || ofUser.Contains(slope)) return names;
    const auto standsOnOther = [&](const auto& corner) {
        c_RuMnPrPointReference base;
        // Break points are numbered from PointId::End + 1, which is index 0 in the lists of
        // levels.
        return c_RuMnPrElemPoint::GetSourcePointReference(*corner, base) && base.elementType == slope &&
               base.pointId > PointId::End && IsAnotherBerm(base.pointId - PointId::End - 1, before, now);
    };
    for (const c_RuMnPrElemTipId& type : ofUser) {
        const c_RuMnPrElement* const element = section.GetProfil().FindElement(type);
        if (element && std::ranges::any_of(element->GetActivePointArray(), standsOnOther))
            names.push_back(section.GetProfil().GetElemTipMap()->FindById(type)->ShownName());
    }
    return names;
}

}  // namespace

void TellOfOtherBerms(const c_RuRdRoadObject& road, Side side, const c_RuMnDataValByOdseki& former,
                      const c_RuMnDataValByOdseki& slopes) {
    const std::pair<Parameter, const TypeName&> kinds[] = {{Parameter::CutSlopeBreaks, Type::CutSlope},
                                                           {Parameter::FillSlopeBreaks, Type::FillSlope}};
    c_RuMnDataValByOdseki before = former, now = slopes;  // copies, in which stations are selected
    std::map<std::string, SectionProblemRange> found;
    for (const auto& [breaks, slope] : kinds) {
        const c_RuMnPrElemTip* const type = road.GetPrElemTipMap().FindByName(slope[side]);
        if (!type) continue;
        for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
            double stac = 0;
            if (!section.GetStac(stac)) continue;
            // try_emplace leaves an entry that is there as it is, so `from` stays at the first
            // station found, and `to` moves on with each further one.
            for (const std::string& name : FindOnOtherBerms(section, type->id, LevelsAt(stac, breaks, before),
                                                            LevelsAt(stac, breaks, now)))
                found.try_emplace(name, SectionProblem::StandsOnOtherBerm, stac, stac, name)
                    .first->second.to = stac;
        }
    }
    for (const auto& [name, range] : found) PrintSectionProblem(road, range);
}
