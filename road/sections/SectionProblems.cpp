/*
 * Looks through the cross sections of a road for what went wrong in them, and words the findings
 * for the user. FindSectionProblems walks the section list once, lets ProblemsAt gather what a
 * single section shows, and has AddSection join a finding that persists from one section to the
 * next into a range of stations. Checks that compare sections with one another follow that walk,
 * and the result is sorted by where each range begins. Checks that read calculated places first
 * ask IsWhole, so a section that is out of date yields few findings rather than wrong ones.
 * TakeLostElements keeps the missing names with each redrawn section, so that only what was newly
 * lost is told after a change.
 */
#include "road/sections/SectionProblems.h"

#include "alignment/Alignment.h"
#include "design/workspace/Folder.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "road/drainage/DrainageObject.h"
#include "road/drawing/DrawnSections.h"
#include "road/lanes/AdditionalLane.h"
#include "road/sections/BetweenProfiles.h"
#include "road/sections/BetweenSections.h"
#include "road/sections/BoundLines.h"
#include "road/sections/ChangingBodies.h"
#include "road/sections/MisplacedElements.h"
#include "road/sections/RoadDefinition.h"
#include "road/sections/SlopesThatComeAndGo.h"
#include "road/widening/Widening.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/elements/AreaTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/Quantities.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandIns.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/AutomaticSections.h"
#include "xsection/stations/SectionsToRedraw.h"
#include "xsection/stations/StationList.h"

#include <algorithm>
#include <set>
#include <utility>

namespace {

// Texts for the place of a problem: the first takes one station, the second takes two.
enum class SectionRangeText { AtStation = 51103, BetweenStations = 51104 };

// What new sections couldn't take over, for those on either side have it each in its own way. Walls that
// stand farther apart are different ones.
std::vector<SectionProblemRange> FindUntakenElements(const c_RuMnPrProfilDef& section, double stac) {
    constexpr double Farthest = 100, Here = 0.001;
    const c_RuMnPrProfilDefSeznam& sections = *section.GetSeznam();
    // Gives null for a neighbour more than 100 away from the station. The walks below have no
    // bounds of their own, so they also rely on GetAt giving null before the first and behind the
    // last section.
    const auto nearAt = [&](int index) {
        const c_RuMnPrProfilDef* const other = sections.GetAt(index);
        return other && std::abs(other->GetPosition().GetStac() - stac) <= Farthest ? other : nullptr;
    };
    int next = -1;
    const int here = sections.FindByStac(stac, next, Here);
    std::vector<SectionProblemRange> untaken;
    // Starts with what the section defines itself, which needs no taking over. Each type met on
    // the way back is added, so that the nearest earlier section that has it decides, and none is
    // reported twice.
    c_RuMnPrElemTipIdArray known = TypesOfUser(section);
    for (int i = here - 1; const c_RuMnPrProfilDef* const before = nearAt(i); --i) {
        for (const c_RuMnPrElemTipId& id : TypesOfUser(*before)) {
            if (known.Contains(id)) continue;
            known.push_back(id);
            // Looks ahead for the nearest later section that defines the same element. If the walk
            // leaves the 100 first, there is nothing to compare with, and an element that merely
            // ends is not reported.
            int j = here + 1;
            while (nearAt(j) && !nearAt(j)->GetProfil().FindTmplElement(id)) ++j;
            const c_RuMnPrProfilDef* const after = nearAt(j);
            const c_RuMnPrElemTip* const type = section.GetDesignObject()->GetPrElemTipMap().FindById(id);
            // An element that is alike on both sides is left out. Where the two differ, the
            // problem depends on whether this section has an element of that type all the same,
            // then built in the usual way, or has none, so that the element stops between its
            // neighbours.
            if (after && type && !type->IsUserDescription() &&
                FindTypesThatDiffer(*before, *after).Contains(id))
                untaken.push_back({section.GetProfil().FindElement(id) ? SectionProblem::ElementAsUsual
                                                                       : SectionProblem::ElementEndsBetween,
                                   stac, stac, type->ShownName()});
        }
    }
    return untaken;
}

// True for a point that is in the profile but got no place. A profile without the point at all
// doesn't count, since nothing was to be built there.
bool MissesCourse(const c_RuMnPrProfilDef& section, const c_RuMnDodatnaOsElementPoint& bound) {
    const c_RuMnPrElemPoint* const point = section.GetProfil().FindPoint(bound.point);
    return point && !point->IsCalculated();
}

// A point that never meets its course takes with it all that is built on it, out to the slopes.
SectionProblem WhySlopesFail(const c_RuMnPrProfilDef& section) {
    // One bound point without a place is enough to blame the course. The ground is blamed only
    // when all the bound points that exist here were placed.
    return std::ranges::any_of(section.GetDesignObject()->GetDodatnaOsElementPoints(),
                               [&](const auto& bound) { return MissesCourse(section, bound); })
               ? SectionProblem::PointMissesCourse
               : SectionProblem::SlopeMissesGround;
}

// In a section that has its slopes, a point without a place is merely of a part that isn't needed there. A
// carriageway is.
bool LacksCarriageway(const c_RuMnPrProfilDef& section) {
    // An object that is no road has no asphalt types to ask for, and so never lacks a carriageway
    // here.
    const auto* const road = dynamic_cast<const c_RuRdRoadObject*>(section.GetDesignObject());
    return road && std::ranges::any_of(road->GetDodatnaOsElementPoints(), [&](const auto& bound) {
               return MissesCourse(section, bound) &&
                      road->GetAsfaltTypes().Contains(bound.point.elementType);
           });
}

// To the next corner on either side: those of widenings that aren't there lie on the edge itself.
bool IsSteepAt(const c_RuMnPrElement& surface, const c_RuMnPrElemPoint& edge) {
    // Steepest is a slope of 10 percent. Over a width of 3.5, a difference in height of 0.4
    // exceeds the allowed 0.35 and is steep, while 0.3 is not.
    constexpr double Steepest = 0.1, NarrowestLane = 0.5;
    for (const int step : {-1, 1}) {
        for (int i = surface.FindPointIndex(&edge) + step; i >= 0 && i < surface.GetPointCount(); i += step) {
            const AcGeVector2d way = surface.GetPointAt(i)->GetPositionRef() - edge.GetPositionRef();
            // Corners less than half a metre away across the road are passed over: a tiny offset
            // in height would look steep on so short a width. The first corner beyond that settles
            // this direction, and the others behind it aren't looked at.
            if (std::abs(way.x) < NarrowestLane) continue;
            if (std::abs(way.y) > Steepest * std::abs(way.x)) return true;
            break;
        }
    }
    return false;
}

// That of an exit lane there which the user may have meant for all of the carriageway.
const c_RuMnDodatnaOsElementPoint* FindLineLongerThanLane(const c_RuRdRoadObject& road,
                                                          const c_RuMnPrProfil& section,
                                                          const c_RuMnPrElemTipId& surface) {
    const auto& all = road.GetDodatnaOsElementPoints();
    // A line counts if it holds the same surface, an element of its name is in this section, and
    // it runs on past its lane.
    const auto found = std::ranges::find_if(all, [&](const auto& bound) {
        return bound.point.elementType == surface && section.FindElementByName(bound.name) &&
               IsLongerThanItsLane(road, bound);
    });
    // Points into the road's own list, so it must not be kept across a change of that list.
    return found == all.end() ? nullptr : &*found;
}

// By the additional grade lines at which the user has bound an edge of the asphalt, and that no lane can
// reach.
std::vector<SectionProblemRange> FindSteepAsphalt(const c_RuMnPrProfilDef& section, double stac) {
    std::vector<SectionProblemRange> problems;
    const auto* const road = dynamic_cast<const c_RuRdRoadObject*>(section.GetDesignObject());
    if (!road || road->GetDodatnaOsElementPoints().empty()) return problems;
    const c_RuMnPrElemTipIdArray asphalt = road->GetAsfaltTypes();
    for (const c_RuMnDodatnaOsElementPoint& bound : road->GetDodatnaOsElementPoints()) {
        // Lines in plan and bindings that the user didn't make are left out, for it is the user's
        // own choice of height that is questioned here.
        if (bound.kind != AdditionalLine::GradeLine || !bound.IsOfUser() ||
            !asphalt.Contains(bound.point.elementType))
            continue;
        const c_RuMnPrElement* const surface = section.GetProfil().FindElement(bound.point.elementType);
        const c_RuMnPrElemPoint* const edge = section.GetProfil().FindPoint(bound.point);
        // The order matters: the surface and the edge must exist before IsSteepAt measures between
        // their corners. A grade line that the section doesn't follow can't be the cause of a
        // steep surface, however steep it is.
        if (!surface || !surface->IsCalculated() || !edge || !IsSteepAt(*surface, *edge) ||
            !IsFollowedIn(section, bound))
            continue;
        const auto* const ofLane =
            FindLineLongerThanLane(*road, section.GetProfil(), bound.point.elementType);
        // If a lane's line that is too long holds the same surface, that is named in place of the
        // grade line, as it is the likelier thing to correct.
        const SectionProblemRange found{
            ofLane ? SectionProblem::SteepBesideLane : SectionProblem::SteepAsphalt, stac, stac,
            ofLane ? ofLane->name : bound.name};
        // Several grade lines on one surface may all lead to the same lane's line, which would
        // otherwise be told once for each of them.
        if (std::ranges::find(problems, found) == problems.end()) problems.push_back(found);
    }
    return problems;
}

// Measures how far the point lies outside the line that it should follow, on either side of the
// road. With an outward sign of -1, a point at -6.20 and its line at -6.00 give 0.20, which is
// over the 0.05 that is let pass. A point inside its line gives a negative value and is never
// reported.
bool IsBeyondItsLine(const c_RuMnPrProfilDef& section, const c_RuMnDodatnaOsElementPoint& bound, Side side) {
    constexpr double Unnoticed = 0.05;
    const c_RuMnPrProfil& profile = section.GetProfil();
    const c_RuMnPrElemPoint* const point = profile.FindPoint(bound.point);
    return bound.kind == AdditionalLine::Axis && point && point->IsCalculated() &&
           IsFollowedIn(section, bound) &&
           OutwardSign(side) * (point->GetPositionRef().x - profile.GetXlinePosition(bound.name)) > Unnoticed;
}

// A deep parking bay may reach to the house fronts that a sidewalk's outer edge follows, or beyond them.
std::vector<std::string> FindSidewalksWithoutRoom(const c_RuMnPrProfilDef& section) {
    std::vector<std::string> names;
    const c_RuMnPrElemTipMap& types = section.GetDesignObject()->GetPrElemTipMap();
    for (const Side side : BothSides) {
        // The edging counts like the sidewalk itself, since either may be the part that is bound
        // to the house fronts.
        const auto lacksRoom = [&](const c_RuMnDodatnaOsElementPoint& bound) {
            const c_RuMnPrElemTip* const type = types.FindById(bound.point.elementType);
            return type && (type->name == Type::Sidewalk[side] || type->name == Type::Edging[side]) &&
                   IsBeyondItsLine(section, bound, side);
        };
        // However many of its bindings lack room, a side gives one name, and that is the
        // sidewalk's even if it was the edging that lay beyond its line.
        if (std::ranges::any_of(section.GetDesignObject()->GetDodatnaOsElementPoints(), lacksRoom))
            names.push_back(types.FindByName(Type::Sidewalk[side])->ShownName());
    }
    return names;
}

// Edges that the user has bound to a line on a berm where the road has turned from cut to fill, so that a
// shoulder lies there, or the other way round: with their lines.
std::vector<std::string> FindEdgesOnOtherStrip(const c_RuMnPrProfilDef& section) {
    const auto& all = section.GetDesignObject()->GetDodatnaOsElementPoints();
    const c_RuMnPrElemTipMap& types = section.GetDesignObject()->GetPrElemTipMap();
    // An element without a calculated place counts as not built, just like one that is missing.
    const auto isBuilt = [&](std::string_view name) {
        const c_RuMnPrElement* const strip = section.GetProfil().FindElementByName(name);
        return strip && strip->IsCalculated();
    };
    std::vector<std::string> edges;
    for (const c_RuMnDodatnaOsElementPoint& bound : all) {
        const c_RuMnPrElemTip* const type = types.FindById(bound.point.elementType);
        // Empty for a type that has no counterpart on the other kind of slope, and for an unknown
        // type. Such a binding is passed over by the next check.
        const std::string_view other = type ? FindOtherStrip(type->name) : "";
        if (other.empty() || isBuilt(type->name) || !isBuilt(other)) continue;
        // Finds a binding of the same kind that is followed on the strip that was built instead.
        // With one of those the user has provided for both cases, and there is nothing to report.
        const auto holdsOther = [&](const c_RuMnDodatnaOsElementPoint& one) {
            const c_RuMnPrElemTip* const held = types.FindById(one.point.elementType);
            return held && held->name == other && one.kind == bound.kind && IsFollowedIn(section, one);
        };
        // The line's name goes into brackets behind the strip's, because one strip may be bound to
        // several lines and the user has to find the right one.
        if (bound.IsOfUser() && IsFollowedIn(section, bound) && std::ranges::none_of(all, holdsOther))
            edges.push_back(type->ShownName() + " (" + bound.name + ")");
    }
    return edges;
}

// The additional lanes that are measured from the road's own edge there, while the user has led the edge
// beside them farther out. A line that does so beside the lane alone is part of that, and not the edge of a
// wider road.
std::vector<SectionProblemRange> FindNarrowedLanes(const c_RuMnPrProfilDef& section,
                                                   const c_RuRdRoadObject& road, Side side, double stac) {
    constexpr double Unnoticed = 0.01;
    const c_RuMnPrProfil& profile = section.GetProfil();
    // A redefinition of the outer edge in plan, made by a lane, shows that this section was really
    // widened. Without one the lanes needn't be looked at, even if one is entered for this
    // station.
    const auto isLaneThere = [&](const c_RuMnDodatnaOsRedefinicija& one) {
        return one.horizontal && one.kind == ElementPointMode::Lane && IsOuterEdge(road, one.point, side);
    };
    std::vector<SectionProblemRange> narrowed;
    if (std::ranges::none_of(profile.GetDodatnaOsRedefinicije(), isLaneThere)) return narrowed;
    for (const c_RuRdDodatniPas& lane : road.GetDodatniPasovi(side).Items()) {
        const StationRun full = lane.GetRunAtFullWidth(), whole = lane.GetRun();
        // In the tapers at either end the lane hasn't its full width anyway, so that a narrower
        // lane there says nothing.
        if (stac < full.from || stac > full.to) continue;
        // How much of the lane's width one line uses up: its distance outside the road's own edge,
        // from which the lane is measured. Zero for a line that doesn't lead the outer edge
        // outwards at this station.
        const auto widthTakenBy = [&](const c_RuMnDodatnaOsElementPoint& bound) -> double {
            if (bound.kind != AdditionalLine::Axis || !bound.IsOfUser() ||
                !IsOuterEdge(road, bound.point, side) || !IsLedOutwards(road, bound, stac))
                return 0;
            const c_RuMnPrElemPoint* const own =
                profile.FindPoint({bound.point.elementType, PointId::LaneEdge[side]});
            // A line that leads outwards at the beginning or the end of the lane's whole run,
            // tapers included, belongs to the road and not to the lane. Both places are kept
            // within the road, for a lane may begin before station 0 or end behind the last one.
            const bool isOfRoad = IsLedOutwards(road, bound, std::max(whole.from, 0.0)) ||
                                  IsLedOutwards(road, bound, std::min(whole.to, road.GetOsEndStac()));
            const double line = profile.GetXlinePosition(bound.name);
            return own && isOfRoad ? OutwardSign(side) * (line - own->GetPositionRef().x) : 0;
        };
        // Lines aren't added up: each is measured from the same edge, so the one farthest out
        // covers the others.
        double taken = 0;
        for (const c_RuMnDodatnaOsElementPoint& bound : road.GetDodatnaOsElementPoints())
            taken = std::max(taken, widthTakenBy(bound));
        const double width = lane.GetParameters().width;
        if (taken > Unnoticed)
            narrowed.push_back({SectionProblem::LaneNarrowed, stac, stac, FormatText("%.2lf", width),
                                FormatText("%.2lf", std::max(0.0, width - taken))});
    }
    return narrowed;
}

// The additional grade lines of the road's edge that it follows before or behind an additional lane, while
// beside that only the lane does.
std::vector<std::string> FindGradeLinesOfLanes(const c_RuMnPrProfilDef& section, const c_RuRdRoadObject& road,
                                               Side side, double stac) {
    constexpr double Unnoticed = 0.02;
    std::vector<std::string> names;
    // Null where no lane runs past the station. The check is then over before the grade lines are
    // looked at.
    const c_RuRdDodatniPas* const lane =
        road.GetDodatniPasovi(side).GetAt(road.GetDodatniPasovi(side).FindIndexAtStac(stac));
    double grade = 0, level = 0;
    if (!lane || road.IsSetting15007On() || !section.GetNiveletaHeight(grade)) return names;
    for (const c_RuMnDodatnaOsElementPoint& bound : road.GetDodatnaOsElementPoints()) {
        // Takes the user's grade lines at the outer edge, except those bound to the lane edge
        // point itself: that is the road's own edge, whose height is tested against the line
        // below. The others hold the lane's outer corner beside a lane.
        const c_RuMnAlignment* const line = bound.kind == AdditionalLine::GradeLine && bound.IsOfUser() &&
                                                    IsOuterEdge(road, bound.point, side) &&
                                                    bound.point.pointId != PointId::LaneEdge[side]
                                                ? road.FindDodatnaNiveleta(bound.name)
                                                : nullptr;
        const c_RuMnPrElemPoint* const edge =
            section.GetProfil().FindPoint({bound.point.elementType, PointId::LaneEdge[side]});
        if (!line || !edge || !edge->IsCalculated() || !IsFollowedIn(section, bound) ||
            !road.GetVisinaNiveleteAlgn(*line, stac, level))
            continue;
        // Where the road's edge lies on the way from the axis to the grade line. With the edge at
        // 3.5 and the line at 7.0 the share is 0.5, so between a grade of 100.00 and a line at
        // 100.40 the edge should be at 100.20. The limit of 1 keeps an edge outside the line from
        // being carried on past the line's height.
        const double share =
            std::min(1.0, std::abs(edge->GetPositionRef().x) / FindEdgeDistance(road, bound, side, stac));
        const auto isHeldAt = [&](double beside) { return IsHeightFollowed(road, bound, beside); };
        // Deviating by more than 2 cm isn't enough. The line must also be followed 1 before the
        // lane or 1 behind it, or else it was never the road's height that the lane took away.
        if (std::abs(std::lerp(grade, level, share) - edge->GetPositionRef().y) > Unnoticed &&
            (isHeldAt(lane->GetStart().GetStac() - 1) || isHeldAt(lane->GetEndStac() + 1)))
            names.push_back(bound.name);
    }
    return names;
}

// All that run past the station on one side, but for sewers. Only the last is built.
std::vector<const c_RuRdOdvodnjaObject*> FindDrainsAt(const c_RuRdRoadObject& road, Side side, double stac) {
    const c_RuMnFolderOfObjects& folder =
        side == Side::Left ? road.GetOdvodnjaFolder1() : road.GetOdvodnjaFolder2();
    // Kept in the order of the folder, on which the choice of the last as the one that is built
    // depends.
    std::vector<const c_RuRdOdvodnjaObject*> drains;
    // An object runs past the station when its grade line has a height there. The height itself
    // isn't used.
    for (c_RuMnDesignObject& object : folder.GetObjects().Items())
        if (double height = 0; object.GetVisinaNivelete(stac, height))
            if (const c_RuRdOdvodnjaObject* const drain = ToOdvodnjaObject(&object);
                drain && drain->GetVrsta() != DrainageKind::Sewer)
                drains.push_back(drain);
    return drains;
}

// A ditch with a grade line of its own finds no place on an embankment that is lower, or whose slope the user
// has changed.
bool LacksDitch(const c_RuRdRoadObject& road, const c_RuMnPrProfil& profile, Side side) {
    // A type that the object doesn't know gives false, and so does a ditch that was deleted from
    // this section: then its absence is intended.
    const c_RuMnPrElemTip* const type = road.GetPrElemTipMap().FindByName(Type::Ditch[side]);
    const c_RuMnPrElement* const ditch = type ? profile.FindElement(type->id) : nullptr;
    return type && !(ditch && ditch->IsCalculated()) && !profile.GetDeletedTypes().Contains(type->id);
}

// In a cut the constants ask for a ditch where neither a swale nor a sidewalk borders the carriageway.
bool HasDrainForDitch(const c_RuMnPrProfil& profile, Side side) {
    // All four strips must be judged by whether they have a place, since a profile can hold
    // elements that were never placed.
    const auto isBuilt = [&](const TypeName& type) {
        const c_RuMnPrElement* const element = profile.FindElementByName(type[side]);
        return element && element->IsCalculated();
    };
    return isBuilt(Type::Shoulder) && isBuilt(Type::CutSlope) && !isBuilt(Type::Swale) &&
           !isBuilt(Type::Sidewalk);
}

// The low corner of the base course at its end in that direction: beyond it the underside may rise along a
// trench. None without one.
std::optional<double> FormationEdgeHeight(const c_RuMnPrProfil& profile, const auto& outwards) {
    // How far inwards from the end of the base course a corner still counts as its edge.
    constexpr double WidthOfEdge = 0.5;
    AcGePoint2dArray formation;
    for (const CarriagewayTypes& types : Type::Carriageways)
        if (const c_RuMnPrElement* const baseCourse = profile.FindElementByName(types.baseCourse.left))
            baseCourse->GetPoints2d(formation);
    if (formation.empty()) return std::nullopt;
    // The function passed in says which way is outwards and how far. If the farthest corner is at
    // 6.0, those from 5.5 on are kept. Of two there at heights 99.30 and 99.10 the result is
    // 99.10, and a lower corner near the axis has no say.
    const double end = outwards(std::ranges::max(formation, {}, outwards));
    std::erase_if(formation, [&](const AcGePoint2d& point) { return outwards(point) < end - WidthOfEdge; });
    // There is a corner left at this point, because the farthest one is never farther inwards than
    // itself.
    return std::ranges::min(formation, {}, &AcGePoint2d::y).y;
}

// Whether the median's drain lies higher than that, where a grade line of its own holds it.
bool IsMedianDrainOverFormation(const c_RuMnPrProfilDef& section, const c_RuRdRoadObject& road) {
    const c_RuMnPrElement* const drain = section.GetProfil().FindElementByName(Type::MedianTrench.left);
    // Reads the drain without a test, so it may be called only once the drain is known to exist.
    // The condition below tests that first.
    const auto holdsDrain = [&](const c_RuMnDodatnaOsElementPoint& bound) {
        return bound.kind == AdditionalLine::GradeLine && bound.point.elementType == drain->GetElemTipId() &&
               IsFollowedIn(section, bound);
    };
    AcGePoint2dArray outline;
    if (!drain || drain->GetPoints2d(outline) == 0 ||
        std::ranges::none_of(road.GetDodatnaOsElementPoints(), holdsDrain))
        return false;
    // Here outwards means towards the axis, as the negative distance is greatest next to it. With
    // corners at -1.5 and 1.6 the end is at -1.5, and those up to 2.0 from the axis are compared,
    // on both sides of the median.
    const auto edge =
        FormationEdgeHeight(section.GetProfil(), [](const AcGePoint2d& point) { return -std::abs(point.x); });
    return edge && std::ranges::min(outline, {}, &AcGePoint2d::y).y > *edge;
}

// False for a section that belongs to no road or railway, and for one whose calculation is out of
// date. Where it is true, FromObject gives a section for certain, and callers use it without a
// test for null.
bool IsWhole(const c_RuMnPrProfilDef& section) {
    const c_RuRdPrProfilDef* const ofRoad = c_RuRdPrProfilDef::FromObject(&section);
    return ofRoad && ofRoad->GetDetail() >= SectionDetail::Whole;
}

// Of the user's own areas.
std::vector<std::string> FindCrossedAreas(const c_RuMnPrProfilDef& section) {
    std::vector<std::string> names;
    for (const c_RuMnPrElemTipId& id : TypesOfUser(section)) {
        // The cast gives null for an element of another kind as well as for one that isn't in the
        // profile, and both are skipped.
        const auto* const area = dynamic_cast<const c_RuMnPrPovrsina*>(section.GetProfil().FindElement(id));
        if (area && area->CrossesItself())
            names.push_back(section.GetDesignObject()->GetPrElemTipMap().FindById(id)->ShownName());
    }
    return names;
}

// The names under which the user's own areas count what lies in two of them twice: of one that was drawn for
// one berm, and of its fellow for two, only one had a place in each section until the road's height changed.
std::set<std::string> FindAreasOnEachOther(const c_RuMnPrProfilDef& section) {
    std::vector<const c_RuMnPrPovrsina*> areas;
    for (const c_RuMnPrElemTipId& id : TypesOfUser(section)) {
        const c_RuMnPrElement* const element = section.GetProfil().FindElement(id);
        // The cast below is unchecked and rests on IsDrawnArea having accepted the element.
        if (element && element->IsCalculated() && IsDrawnArea(*element))
            areas.push_back(static_cast<const c_RuMnPrPovrsina*>(element));
    }
    const auto lieOnEachOther = [](const c_RuMnPrPovrsina& one, const c_RuMnPrPovrsina& other) {
        constexpr double AsDrawn = 0.1;  // neighbours may overlap by a little
        // The area that a figure has in common with itself is its whole area. Areas of 2.0 and 5.0
        // may share up to 0.2; with 0.3 they lie on each other. One without any extent is never
        // reported.
        const double smaller = std::min(one.CalcCommonArea(one), other.CalcCommonArea(other));
        return smaller > 0 && one.CalcCommonArea(other) > AsDrawn * smaller;
    };
    std::set<std::string> names;
    // The inner loop stops at the outer one, so each pair is compared once and no area with
    // itself. Areas counted under different names may overlap, for then neither sum holds the same
    // ground twice.
    for (auto one = areas.begin(); one != areas.end(); ++one)
        for (auto other = areas.begin(); other != one; ++other)
            if (CountedName(*(*one)->GetElemTip()) == CountedName(*(*other)->GetElemTip()) &&
                lieOnEachOther(**one, **other))
                names.insert(ShownCountedName(*(*one)->GetElemTip()));
    return names;
}

std::vector<SectionProblemRange> DrainProblemsAt(const c_RuMnPrProfilDef& section,
                                                 const c_RuRdRoadObject& road, Side side, double stac) {
    std::vector<SectionProblemRange> problems;
    std::vector<const c_RuRdOdvodnjaObject*> drains = FindDrainsAt(road, side, stac);
    if (drains.empty()) return problems;
    // The last drain is the one that is built. It is taken off the list, and all that remain are
    // told as replaced.
    const c_RuRdOdvodnjaObject& built = *drains.back();
    drains.pop_back();
    for (const c_RuRdOdvodnjaObject* const replaced : drains)
        problems.push_back({SectionProblem::DrainReplaced, stac, stac, replaced->GetName()});
    // Replaced drains follow from the road's data alone. Everything from here on reads places in
    // the section and needs it calculated to the ground.
    if (!IsWhole(section)) return problems;
    // A drain takes the side that the constants would give to a ditch. That is told only where a
    // ditch was due, which is in a cut without a swale or sidewalk.
    if (built.GetVrsta() == DrainageKind::Drain && LacksDitch(road, section.GetProfil(), side) &&
        HasDrainForDitch(section.GetProfil(), side))
        problems.push_back({SectionProblem::DrainReplaced, stac, stac,
                            road.GetPrElemTipMap().FindByName(Type::Ditch[side])->ShownName()});
    const std::optional<double> edge = FormationEdgeHeight(
        section.GetProfil(), [side](const AcGePoint2d& point) { return OutwardSign(side) * point.x; });
    // A missing ditch is blamed on its own place only if the section has no graver problem, which
    // could explain it as well. If the ditch isn't reported as missing, its grade line is compared
    // with the edge of the formation: water can't run from there into a drain that lies higher.
    if (built.GetVrsta() == DrainageKind::Ditch && FindSectionProblem(section) == SectionProblem::None &&
        LacksDitch(road, section.GetProfil(), side))
        problems.push_back({SectionProblem::DitchWithoutPlace, stac, stac, built.GetName()});
    else if (double height = 0; edge && built.GetVisinaNivelete(stac, height) && height > *edge)
        problems.push_back({SectionProblem::DrainOverFormation, stac, stac, built.GetName()});
    return problems;
}

// Gathers what one section shows by itself, each finding with the station as both its beginning
// and its end. AddSection relies on that when it lengthens ranges. An earlier finding doesn't keep
// the later checks from running, so a section may have several.
std::vector<SectionProblemRange> ProblemsAt(const c_RuMnPrProfilDef& section, double stac) {
    std::vector<SectionProblemRange> problems;
    if (const SectionProblem problem = FindSectionProblem(section); problem != SectionProblem::None)
        problems.push_back({problem, stac, stac});
    // Doesn't wait for a calculation, because the section itself knows whether the existing track
    // was measured.
    if (const auto* const ofRoad = c_RuRdPrProfilDef::FromObject(&section))
        if (const SectionProblem problem = ofRoad->FindExistingTrackProblem();
            problem != SectionProblem::None)
            problems.push_back({problem, stac, stac});
    if (IsWhole(section)) {
        const c_RuRdPrecniCalculation2* const calculation =
            c_RuRdPrProfilDef::FromObject(&section)->GetCalculation();
        // A section can be whole and yet have no calculation object any more, so the pointer is
        // tested here although the detail was.
        if (calculation && !calculation->HasRoomOnFormation())
            problems.push_back({SectionProblem::FormationTooNarrow, stac, stac});
        for (std::string& name : FindUnplacedElements(section))
            problems.push_back({SectionProblem::ElementHasNoPlace, stac, stac, std::move(name)});
        for (std::string& name : FindCrossedAreas(section))
            problems.push_back({SectionProblem::AreaCrossesItself, stac, stac, std::move(name)});
        for (const std::string& name : FindAreasOnEachOther(section))
            problems.push_back({SectionProblem::AreasOnEachOther, stac, stac, name});
        for (MisplacedElement& element : FindMisplacedElements(section))
            problems.push_back({element.problem, stac, stac, std::move(element.name)});
        std::ranges::move(FindSteepAsphalt(section, stac), std::back_inserter(problems));
        for (std::string& name : FindSidewalksWithoutRoom(section))
            problems.push_back({SectionProblem::SidewalkWithoutRoom, stac, stac, std::move(name)});
        for (std::string& name : FindEdgesOnOtherStrip(section))
            problems.push_back({SectionProblem::EdgeOnOtherStrip, stac, stac, std::move(name)});
    }
    // Outside the block above, since replaced drains are found in sections that aren't whole, too.
    // DrainProblemsAt tests the detail itself before it reads any height.
    if (const auto* const road = dynamic_cast<const c_RuRdRoadObject*>(section.GetDesignObject())) {
        if (IsWhole(section) && IsMedianDrainOverFormation(section, *road))
            problems.push_back({SectionProblem::DrainOverFormation, stac, stac,
                                road->GetPrElemTipMap().FindByName(Type::MedianTrench.left)->ShownName()});
        for (const Side side : BothSides) {
            std::ranges::move(DrainProblemsAt(section, *road, side, stac), std::back_inserter(problems));
            std::ranges::move(FindNarrowedLanes(section, *road, side, stac), std::back_inserter(problems));
            for (std::string& name : FindGradeLinesOfLanes(section, *road, side, stac))
                problems.push_back({SectionProblem::EdgeLeavesGradeLine, stac, stac, std::move(name)});
        }
    }
    std::ranges::move(FindUntakenElements(section, stac), std::back_inserter(problems));
    return problems;
}

// None where there is no ditch, as with a depth of 0, or one with a grade line of its own.
std::optional<double> BottomOfConstantsDitch(const c_RuMnPrProfilDef& section, const c_RuRdRoadObject& road,
                                             Side side, double stac) {
    const c_RuMnPrElement* const ditch =
        IsWhole(section) ? section.GetProfil().FindElementByName(Type::Ditch[side]) : nullptr;
    // With a drain or ditch object on this side the ditch no longer hangs on the constants. Sewers
    // aren't in that list and don't matter.
    if (!ditch || !ditch->IsCalculated() || !FindDrainsAt(road, side, stac).empty()) return std::nullopt;
    AcGePoint2dArray points;
    ditch->GetPoints2d(points);
    const auto [lowest, highest] = std::ranges::minmax(points, {}, &AcGePoint2d::y);
    // A ditch of no depth still has an element, but all its corners are at one height. Less than a
    // millimetre counts as that.
    return highest.y - lowest.y > 0.001 ? std::optional(lowest.y) : std::nullopt;
}

// Such a ditch hangs on the formation, which keeps its least fall and turns over at a blow with the
// carriageway's.
std::vector<SectionProblemRange> FindRisingDitches(const c_RuRdRoadObject& road, Side side) {
    constexpr double LeastRise = 0.05;
    struct Place {
        double stac = 0, grade = 0;
        std::optional<double> bottom;
    };
    std::vector<SectionProblemRange> ranges;
    // Has no bottom yet, so the first section is never compared with anything.
    Place before;
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        Place here;
        if (!section.GetStac(here.stac) || !section.GetPosition().IsValid()) continue;
        // Without a grade line the section keeps an empty bottom. It then breaks the comparison on
        // both its sides, as a section without a ditch does.
        if (section.GetNiveletaHeight(here.grade))
            here.bottom = BottomOfConstantsDitch(section, road, side, here.stac);
        const double rise = before.bottom && here.bottom ? *here.bottom - *before.bottom : 0;
        // The product is negative when ditch and grade line go opposite ways. If the road falls
        // from 100.00 to 99.80 while the bottom goes from 98.50 to 98.60, it is 0.10 times -0.20,
        // and the stretch is reported. On a level road the product is 0, and nothing is. Up to 5
        // cm are let pass.
        if (std::abs(rise) > LeastRise && rise * (here.grade - before.grade) < 0)
            AddStretch(ranges, {SectionProblem::DitchRises, before.stac, here.stac,
                                road.GetPrElemTipMap().FindByName(Type::Ditch[side])->ShownName()});
        // Done for a section without a ditch as well, so that two ditches on either side of a gap
        // aren't compared.
        before = here;
    }
    return ranges;
}

// Whether the ditch's bottom lies over the ground, and no bank behind it holds the water.
bool HasDitchOverGround(const c_RuMnPrProfil& profile, Side side) {
    const c_RuMnPrElement *const ditch = profile.FindElementByName(Type::Ditch[side]),
                                 *const bank = profile.FindElementByName(Type::CutSlope[side]),
                                 *const ground = FindGround(profile);
    const c_RuMnPrElemPoint* const corner = ditch ? ditch->FindPointById(PointId::DitchOuterCorner) : nullptr;
    // Where no height over the ground can be found, 0 is taken, and the ditch doesn't count as
    // lying over it.
    return ground && corner && corner->IsCalculated() && !(bank && bank->IsCalculated()) &&
           HeightOverPath(ground->GetPath(PathBuffer()), corner->GetPositionRef()).value_or(0) > 0;
}

// Whether a ditch's water comes out there, as into a brook: on a few metres at its end or beside its lowest
// place.
bool IsOutlet(const c_RuRdOdvodnjaObject& ditch, double from, double to) {
    constexpr double WidestBrook = 20;  // metres
    double first = 0, last = 0, before = 0, after = 0;
    ditch.GetVisinaNivelete(from, first);
    ditch.GetVisinaNivelete(to, last);
    // The ditch goes on only if its grade line has a height 20 m before the stretch as well as 20
    // m behind it. If either is missing, the stretch is at an end of the ditch.
    const bool goesOn = ditch.GetVisinaNivelete(from - WidestBrook, before) &&
                        ditch.GetVisinaNivelete(to + WidestBrook, after);
    // For a stretch from 100 to 110 with heights of 50.0 and 50.1, and 50.3 and 50.4 at 80 and
    // 130, the water gathers there, and it is an outlet. With 49.6 at 130 the water would have to
    // run on across the open ground, so the stretch stays a problem.
    return to - from <= WidestBrook && (!goesOn || std::min(before, after) >= std::min(first, last));
}

// Those with a grade line of their own.
std::vector<SectionProblemRange> FindDitchesOverGround(const c_RuRdRoadObject& road, Side side) {
    std::vector<SectionProblemRange> ranges;
    // No range can end there, so the first section can't continue one.
    double before = -INFINITY;
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        double stac = 0;
        if (!section.GetStac(stac) || !section.GetPosition().IsValid()) continue;
        std::vector<SectionProblemRange> found;
        const auto drains = FindDrainsAt(road, side, stac);
        if (!drains.empty() && drains.back()->GetVrsta() == DrainageKind::Ditch && IsWhole(section) &&
            HasDitchOverGround(section.GetProfil(), side))
            found.push_back({SectionProblem::DitchOverGround, stac, stac, drains.back()->GetName()});
        // Called even when nothing was found, because the exchange has to move on to this station.
        // Otherwise a later finding would be joined to an earlier one across a section that has
        // none.
        AddSection(ranges, std::move(found), std::exchange(before, stac));
    }
    // Has to wait until the ranges are complete, as an outlet is judged by its length. There is a
    // drain at the start of each range, or the range wouldn't have been begun.
    std::erase_if(ranges, [&](const SectionProblemRange& range) {
        return IsOutlet(*FindDrainsAt(road, side, range.from).back(), range.from, range.to);
    });
    return ranges;
}

bool IsOfFoot(SectionProblem problem) {
    return problem == SectionProblem::FootInFill || problem == SectionProblem::HangsOverGround;
}

bool IsOfNeighbour(SectionProblem problem) {
    return problem == SectionProblem::LeavesNeighbour || problem == SectionProblem::HasLeftNeighbour ||
           problem == SectionProblem::ReachesIntoNeighbour || problem == SectionProblem::HasComeOut;
}

// A wall may have left the ground and its footing, and the one says nothing of the other.
bool AreApart(SectionProblem one, SectionProblem other) {
    // Holds in either order of the two, so callers needn't care which was found first.
    return (IsOfFoot(one) && IsOfNeighbour(other)) || (IsOfNeighbour(one) && IsOfFoot(other));
}

}  // namespace

// Gives one problem, the most basic that applies: what is missing as input comes before what
// failed in the calculation, since the latter may just follow from it. None also comes back for a
// section that isn't calculated to the ground, so it is no proof of a good result.
SectionProblem FindSectionProblem(const c_RuMnPrProfilDef& section) {
    if (double height = 0; !section.GetNiveletaHeight(height)) return SectionProblem::NoGradeLine;
    // Fewer than two points make no line that a slope could meet.
    if (section.GetTerrainPoints().GetCount() < 2) return SectionProblem::NoGround;
    if (!IsWhole(section)) return SectionProblem::None;
    const c_RuRdPrecniCalculation2* const calculation =
        c_RuRdPrProfilDef::FromObject(&section)->GetCalculation();
    // Comes before the carriageway, because slopes that fail are explained by WhySlopesFail, which
    // looks at every bound point and not just those of the asphalt.
    if (calculation && !calculation->DoSlopesMeetGround()) return WhySlopesFail(section);
    return LacksCarriageway(section) ? SectionProblem::PointMissesCourse : SectionProblem::None;
}

// Collects the types from the section's own definitions and from its characteristic profiles. An
// element is listed whether or not it got a place, which is what lets FindUnplacedElements tell
// what is missing.
c_RuMnPrElemTipIdArray TypesOfUser(const c_RuMnPrProfilDef& section) {
    c_RuMnPrElemTipIdArray types;
    const c_RuMnPrProfil& profile = section.GetProfil();
    for (int i = 0; i < profile.GetTmplCount(); ++i) profile.GetTmpl(i)->CollectElemTipIds(types);
    for (const c_RuMnPrProfil* const other : section.GetCharacteristicProfiles())
        other->CollectElemTipIds(types);
    return types;
}

std::vector<std::string> FindUnplacedElements(const c_RuMnPrProfilDef& section) {
    std::vector<std::string> names;
    for (const c_RuMnPrElemTipId& id : TypesOfUser(section)) {
        const c_RuMnPrElemTip* const type = section.GetDesignObject()->GetPrElemTipMap().FindById(id);
        const c_RuMnPrElement* const element = section.GetProfil().FindElement(id);
        // An element that isn't in the evaluated profile at all is not counted, only one that is
        // there without a place. Descriptions and base courses may be without one and aren't told.
        if (type && element && !element->IsCalculated() && !type->IsUserDescription() &&
            !IsBaseCourse(type->name))
            names.push_back(type->ShownName());
    }
    return names;
}

// Joins stretches that meet end to end: 100 to 120 and 120 to 140 become 100 to 140. It looks at
// the last range alone and not at its problem, so the list may hold a single kind, added in order.
// Comparing for equality works because both ends are the same section's station.
void AddStretch(std::vector<SectionProblemRange>& ranges, SectionProblemRange stretch) {
    if (!ranges.empty() && ranges.back().to == stretch.from)
        ranges.back().to = stretch.to;
    else
        ranges.push_back(std::move(stretch));
}

// Lengthens the ranges that ended at the section before, and begins new ones for the rest. With
// sections at 0, 20, 40 and 60 and a problem at 0, 20 and 60, the result is 0 to 20 and 60 to 60,
// for at 60 the section before is 40. Callers must pass the station of the very last section they
// visited, whether it had problems or not.
void AddSection(std::vector<SectionProblemRange>& ranges, std::vector<SectionProblemRange> found,
                double before) {
    for (SectionProblemRange& here : found) {
        const auto goesOn = std::ranges::find_if(ranges, [&](const SectionProblemRange& range) {
            // What a lane has left of its width changes from section to section.
            const bool isSame = range.detail == here.detail || here.problem == SectionProblem::LaneNarrowed;
            return range.to == before && range.problem == here.problem && range.element == here.element &&
                   isSame;
        });
        // Only the end of a continued range changes. Its detail stays that of the first section,
        // so for a narrowed lane the width left there is what will be told.
        if (goesOn == ranges.end())
            ranges.push_back(std::move(here));
        else
            goesOn->to = here.to;
    }
}

// Leaves out a finding if a range that overlaps or touches it already names the same element, be
// it as the added one's element or as its detail. Ranges without an element name nothing and never
// stand in the way. Foot and neighbour problems of one wall are both kept.
void AddUnlessNamed(std::vector<SectionProblemRange>& ranges, SectionProblemRange added) {
    const auto names = [&](const SectionProblemRange& range) {
        return range.from <= added.to && added.from <= range.to && !range.element.empty() &&
               (range.element == added.element || range.element == added.detail) &&
               !AreApart(range.problem, added.problem);
    };
    if (std::ranges::none_of(ranges, names)) ranges.push_back(std::move(added));
}

std::vector<SectionProblemRange> FindSectionProblems(const c_RuMnDesignObject& object) {
    std::vector<SectionProblemRange> ranges;
    double before = -INFINITY;
    // Collects the whole sections during the walk, for changes that show only between them.
    BodiesAlongRoad bodies;
    for (const c_RuMnPrProfilDef& section : object.GetPrProfilDefSeznam().Items()) {
        double stac = 0;
        // A section without a station or a valid position is skipped before the exchange below, so
        // it doesn't break a range that runs past it.
        if (!section.GetStac(stac) || !section.GetPosition().IsValid()) continue;
        AddSection(ranges, ProblemsAt(section, stac), std::exchange(before, stac));
        if (IsWhole(section)) bodies.Add(section);
    }
    // Must follow the walk: it is given the ranges found so far, and needs every section's bodies.
    std::ranges::move(bodies.FindChanges(ranges), std::back_inserter(ranges));
    if (const auto* const road = dynamic_cast<const c_RuRdRoadObject*>(&object)) {
        std::ranges::move(FindUnseenStretches(*road), std::back_inserter(ranges));
        if (auto sills = FindSillsAsSlopes(*road)) ranges.push_back(std::move(*sills));
        if (auto sections = FindSectionsOffProfiles(*road)) ranges.push_back(std::move(*sections));
        for (const Side side : BothSides) {
            std::ranges::move(FindRisingDitches(*road, side), std::back_inserter(ranges));
            std::ranges::move(FindDitchesOverGround(*road, side), std::back_inserter(ranges));
            std::ranges::move(FindSlopesThatComeAndGo(*road, side), std::back_inserter(ranges));
        }
    }
    // Findings with the same start keep the order in which they were found, so that those of one
    // section stay in the order of ProblemsAt, ahead of the ones found by comparing sections.
    std::ranges::stable_sort(ranges, {}, &SectionProblemRange::from);
    return ranges;
}

std::string DescribeSectionProblem(const c_RuMnDesignObject& object, const SectionProblemRange& range) {
    const std::string from = object.GetUnits().FormatStacValue(range.from);
    const std::string to = object.GetUnits().FormatStacValue(range.to);
    // A range that was never lengthened has equal ends and is worded with one station.
    const std::string where = range.from == range.to
                                  ? FormatText(LoadRuviString(SectionRangeText::AtStation), from)
                                  : FormatText(LoadRuviString(SectionRangeText::BetweenStations), from, to);
    // The problem's own value selects its text, so a new kind of problem needs a text under that
    // number.
    const std::string sentence = LoadRuviString(range.problem);
    // Texts of problems without an element take the place alone. The others take element, place
    // and detail in this order, and a text must keep to the set that its problem fills in.
    return range.element.empty() ? FormatText(sentence, where)
                                 : FormatText(sentence, range.element, where, range.detail);
}

void PrintSectionProblem(const c_RuMnDesignObject& object, const SectionProblemRange& range) {
    GetEditorInterface().Prompt("\n" + object.GetName() + ": " + DescribeSectionProblem(object, range));
}

void PrintSectionProblems(c_RuRdRoadObject& road) {
    for (const SectionProblemRange& range : FindSectionProblems(road))
        if (!road.GetDrawnSections().IsTold(range)) PrintSectionProblem(road, range);
}

// Returns the names that are missing now and weren't at the last call, and remembers the present
// ones. If a section had A missing and now has A and B, the result is B, and a second call gives
// nothing. An element that came back and is lost again is told again. A name may occur more than
// once if several sections lost it.
std::vector<std::string> TakeLostElements(c_RuRdRoadObject& road) {
    std::vector<std::string> lost;
    for (c_RuMnPrecniToRedraw& drawn : road.GetPrecniToRedrawList()) {
        const c_RuMnPrProfilDef* const section = drawn.GetProfilDef();
        // A section that isn't calculated to the ground keeps its remembered names, so they are
        // compared once it is whole again.
        if (!section || !IsWhole(*section)) continue;
        std::vector<std::string> missing = FindUnplacedElements(*section);
        for (MisplacedElement& element : FindMisplacedElements(*section))
            missing.push_back(std::move(element.name));
        std::ranges::copy_if(missing, std::back_inserter(lost), [&](const std::string& name) {
            return std::ranges::find(drawn.missing, name) == drawn.missing.end();
        });
        // Only after the comparison, which needs the old names, and the new ones still in place.
        drawn.missing = std::move(missing);
    }
    return lost;
}

void PrintLostElements(c_RuRdRoadObject& road) {
    // Counts as told from here on, even if nothing below is printed.
    const std::vector<std::string> lost = TakeLostElements(road);
    if (lost.empty()) return;
    // The full search is made only if something was lost. It prints each range that names a lost
    // element, also where that lies away from the redrawn section, unless the user was told of it
    // already.
    for (const SectionProblemRange& range : FindSectionProblems(road))
        if (std::ranges::count(lost, range.element) > 0 && !road.GetDrawnSections().IsTold(range))
            PrintSectionProblem(road, range);
}
