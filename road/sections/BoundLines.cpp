#include "road/sections/BoundLines.h"

#include "alignment/Alignment.h"
#include "alignment/positions/AxisEnd.h"
#include "alignment/route/GradeLineOnAxis.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "road/RoadDefaults.h"
#include "road/RoadObject.h"
#include "road/lanes/AdditionalLane.h"
#include "road/sections/Corridor.h"
#include "road/widening/EdgeAxes.h"
#include "road/widening/Widening.h"
#include "xsection/calc/SectionInput.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/parameters/ParameterTree.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/ProfileDefinition.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>
#include <ranges>
#include <set>

namespace {

enum class BoundLineText {
    StillFollows = 51150,
    Jumps = 51151,
    KeepsHeight = 51155,
    TiltsAll = 51180,
    HeightEnds = 51181,
    TiltsLane = 51183,
    BeginsLater = 51186,
    EndsBefore = 51187,
};

// Metres by which an edge may jump where one line ends and the next begins, as surveyed ones do.
constexpr double UnnoticedJump = 0.02;

// The side of the road on which that is the edging of a sidewalk: its outer corner. None for other points.
std::optional<Side> FindSideOfEdging(const c_RuMnDesignObject& road, const c_RuMnPrPointReference& point) {
    const c_RuMnPrElemTip* const type = point.pointId == PointId::EdgingOuterTop
                                            ? road.GetPrElemTipMap().FindById(point.elementType)
                                            : nullptr;
    for (const Side side : BothSides)
        if (type && type->name == Type::Edging[side]) return side;
    return std::nullopt;
}

// A sidewalk ends at its edging, and either takes the other along: both have one edge, that of the sidewalk.
// Only a wide edging of an older file has one of its own.
c_RuMnPrPointReference EdgeLedBy(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& bound) {
    const std::optional<Side> side = FindSideOfEdging(road, bound.point);
    const c_RuMnPrElemTip* const sidewalk = side && bound.mode != ElementPointMode::User
                                                ? road.GetPrElemTipMap().FindByName(Type::Sidewalk[*side])
                                                : nullptr;
    return sidewalk ? c_RuMnPrPointReference(sidewalk->id, PointId::End) : bound.point;
}

bool AreBoundAlike(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& one,
                   const c_RuMnDodatnaOsElementPoint& other) {
    return (one.mode == other.mode || (one.IsOfUser() && other.IsOfUser())) && one.kind == other.kind &&
           EdgeLedBy(road, one) == EdgeLedBy(road, other);
}

const c_RuMnAlignment* FindLine(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& bound) {
    return bound.kind == AdditionalLine::Axis ? road.FindDodatnaOs(bound.name)
                                              : road.FindDodatnaNiveleta(bound.name);
}

// An edge of the road itself counts along its own stretch: elsewhere, as in a hairpin, the road may come back
// beside it.
bool IsOfThisStretch(const c_RuRdRoadObject& road, std::string_view axisName, double stac) {
    const std::optional<StationRun> run = road.FindEdgeRun(axisName);
    return !run || (run->from - StationTolerance <= stac && stac <= run->to + StationTolerance);
}

// Where the road comes back beside itself, a line beside one leg is no edge of the other. The road may have
// moved nearer to the place since the section was there.
bool IsBesideAnotherPart(const c_RuMnAlignment& road, const c_Point2d& place, double offset, double stac) {
    const double muchNearer = std::abs(offset) / 2;
    c_Point2d foot;
    double other = 0;
    return road.GetStacAtPoint(place, foot, other) && foot.GetDistanceTo(place) < muchNearer &&
           std::abs(other - stac) > muchNearer;
}

// That constant of what stands beside the carriageway there.
double WidthAt(const c_RuRdRoadObject& road, Side side, ParameterFolder folder, Parameter width,
               double stac) {
    c_RuMnDataValFolder values = EdgeFolderIn(road.GetParameters(), road.IsSetting15007On(), side)[folder];
    values.SelectAtStac(stac);
    return std::abs(values.GetDouble(width));
}

// How far from the road's axis the edge lies that an axis leads there, or the height of a grade line. None
// where that doesn't run.
std::optional<double> PlaceAt(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& bound,
                              double stac) {
    constexpr double Farthest = 100;  // metres
    const c_RuMnAlignment* const line = FindLine(road, bound);
    if (!line) return std::nullopt;
    if (double height = 0; bound.kind == AdditionalLine::GradeLine)
        return road.GetVisinaNiveleteAlgn(*line, stac, height) ? std::optional(height) : std::nullopt;
    c_RuMnAlgnPosition place;
    if (!road.GetOsPositionAtStac(stac, place)) return std::nullopt;
    const std::optional<double> offset = FindOffset(road, *line, stac, Corridor(place, Farthest, Farthest));
    const std::optional<Side> edging = FindSideOfEdging(road, bound.point);
    if (!offset || !edging) return offset;
    return *offset - OutwardSign(*edging) * WidthAt(road, *edging, ParameterFolder::Sidewalk,
                                                    Parameter::SidewalkEdgingWidth, stac);
}

// The stations between which the line runs.
std::optional<StationRun> FindRun(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& bound) {
    const c_RuMnAlignment* const line = FindLine(road, bound);
    c_Point2d start, end, foot;
    if (!line || line->IsEmpty() || !line->GetFirstKrivina()->GetZacetek(start) ||
        !line->GetLastKrivina()->GetKonec(end))
        return std::nullopt;
    double from = start.x, to = end.x;  // those of a grade line are stations
    if (bound.kind == AdditionalLine::Axis) {
        road.GetOs().GetStacAtPoint(start, foot, from);
        road.GetOs().GetStacAtPoint(end, foot, to);
    }
    return StationRun{std::min(from, to), std::max(from, to)};
}

// Whether the point still follows the former of two axes that both run there: only their tapers overlap, so
// the later one begins at the edge to which the former comes back, and they haven't crossed yet. Where the
// road widens or narrows in between, they are known by coming back and going out. One that begins at the
// former goes on from it, and one that runs along more than half of it may be that one laid anew.
bool IsBeforeCrossing(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& former,
                      const c_RuMnDodatnaOsElementPoint& later, double stac) {
    constexpr double DrawnFromIt = 0.3, Met = 0.02;  // metres between them
    if (former.kind != AdditionalLine::Axis) return false;
    const auto run = FindRun(road, former), next = FindRun(road, later);
    if (!run || !next) return false;
    const bool isFirst = run->from < next->from;
    const double start = isFirst ? next->from : next->to, end = isFirst ? run->to : run->from;
    if (isFirst != (run->to < next->to) || std::abs(end - start) > (run->to - run->from) / 2) return false;
    struct Places {
        double former;
        double later;
        double Gap() const { return later - former; }
    };
    const auto placesAt = [&](double place) -> std::optional<Places> {
        const auto one = PlaceAt(road, former, place), other = PlaceAt(road, later, place);
        return one && other ? std::optional(Places{*one, *other}) : std::nullopt;
    };
    const auto first = placesAt(start), last = placesAt(end), here = placesAt(stac);
    if (!first || !last || !here) return false;
    const bool haveOneEdge = std::abs(last->former - first->later) < DrawnFromIt;
    const bool areTapers = std::abs(last->former) < std::abs(first->former) - DrawnFromIt &&
                           std::abs(last->later) > std::abs(first->later) + DrawnFromIt;
    const double outwards = first->Gap() < 0 ? -1 : 1;
    return (haveOneEdge || areTapers) && std::abs(first->Gap()) > DrawnFromIt &&
           outwards * last->Gap() < Met && outwards * here->Gap() > 0;
}

// Of the lines to which the point is bound like this, the one that it follows. Null when none is met.
const c_RuMnDodatnaOsElementPoint* FindFollowed(const c_RuRdRoadObject& road,
                                                const c_RuMnDodatnaOsElementPoint& bound, double stac,
                                                const IsLineMet& isMet) {
    const c_RuMnDodatnaOsElementPoint* followed = nullptr;
    for (const c_RuMnDodatnaOsElementPoint& other : road.GetDodatnaOsElementPoints() | std::views::reverse)
        if (AreBoundAlike(road, other, bound) && isMet(other) &&
            (!followed || IsBeforeCrossing(road, other, *followed, stac)))
            followed = &other;
    return followed;
}

const c_RuMnDodatnaOsElementPoint* FindFollowed(const c_RuRdRoadObject& road,
                                                const c_RuMnDodatnaOsElementPoint& bound, double stac) {
    return FindFollowed(road, bound, stac,
                        [&](const auto& other) { return PlaceAt(road, other, stac).has_value(); });
}

// A road's outer edges, as they are built where they follow no line.
class BuiltEdges {
public:
    explicit BuiltEdges(const c_RuRdRoadObject& road)
        : m_road(road), m_median(road.GetParameters()[ParameterFolder::Motorway][ParameterFolder::Median]) {
        const c_RuMnDesignNastavitve& settings = road.GetNastavitve();
        m_extraWidth = {settings.GetDouble(Setting::ExtraWidthLeft),
                        settings.GetDouble(Setting::ExtraWidthRight)};
    }

    // From the axis.
    double GetDistance(Side side, double stac) {
        if (!m_road.IsSetting15007On()) return m_road.GetPolSirinaVozisca() + m_extraWidth[side];
        m_median.SelectAtStac(stac);
        return MedianWidthIn(m_median, side) + 2 * m_road.GetPolSirinaVozisca() + m_extraWidth.left +
               m_extraWidth.right;
    }

    // How far outside of them the line runs there. None where it doesn't.
    std::optional<double> GetWidthTo(const c_RuMnDodatnaOsElementPoint& line, double stac) {
        const auto place = PlaceAt(m_road, line, stac);
        if (!place) return std::nullopt;
        return std::abs(*place) - GetDistance(*place < 0 ? Side::Left : Side::Right, stac);
    }

private:
    const c_RuRdRoadObject& m_road;
    c_RuMnDataValFolder m_median;  // a copy: the section that is being calculated has selected its own values
    BySide<double> m_extraWidth;
};

constexpr int Places = 100;            // along a line, at which that is looked at
constexpr double NarrowestLane = 1.5;  // metres; a strip beside the built edge that isn't as wide is none
constexpr double Unnoticed = 10;       // metres along the road by which lines may begin or end apart

double StationOfPlace(const StationRun& run, int index) {
    return std::lerp(run.from, run.to, (index + 0.5) / Places);
}

// Whether the line is there that of an exit lane, an entry lane or a lay-by alone, whatever its tapers are
// like. One that goes on along the carriageway, as it was measured, is the edge of all that lies inside of
// it.
bool IsOfLane(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& line, const StationRun& run) {
    constexpr double UsualLane = 3.5;
    BuiltEdges built(road);
    std::vector<double> widths;
    for (int i = 0; i < Places; ++i)
        if (const auto width = built.GetWidthTo(line, StationOfPlace(run, i))) widths.push_back(*width);
    if (widths.empty()) return false;
    const double nearest = std::max(std::ranges::min(widths), -NarrowestLane),
                 farthest = std::min(std::ranges::max(widths), nearest + UsualLane);
    const auto lengthBelow = [&](double share) {
        const double width = std::lerp(nearest, farthest, share);
        return (run.to - run.from) / Places *
               std::ranges::count_if(widths, [&](double one) { return one < width; });
    };
    const double besideEdge = lengthBelow(0.25), onTheWayOut = lengthBelow(0.75) - besideEdge;
    return nearest >= NarrowestLane ||
           (farthest >= NarrowestLane && besideEdge <= 2 * onTheWayOut + Unnoticed);
}

StationRun CommonRun(const StationRun& one, const StationRun& other) {
    return {std::max(one.from, other.from), std::min(one.to, other.to)};
}

bool IsWithin(const StationRun& inner, const StationRun& outer) {
    return outer.from - Unnoticed < inner.from && inner.to < outer.to + Unnoticed;
}

// The line that the edge already followed beside the grade line when the user bound it to that. A later one
// counts where it is the first and has room for all of the grade line.
const c_RuMnDodatnaOsElementPoint* FindLineOf(const c_RuRdRoadObject& road,
                                              const c_RuMnDodatnaOsElementPoint& gradeLine) {
    const std::optional<StationRun> along = FindRun(road, gradeLine);
    if (!along) return nullptr;
    const c_RuMnDodatnaOsElementPoint* former = nullptr;
    bool isLater = false;
    for (const c_RuMnDodatnaOsElementPoint& bound : road.GetDodatnaOsElementPoints()) {
        if (bound == gradeLine) isLater = true;
        if (bound.kind != AdditionalLine::Axis || bound.point != gradeLine.point) continue;
        const std::optional<StationRun> run = FindRun(road, bound);
        if (!run) continue;
        if (isLater && !former && IsWithin(*along, *run)) return &bound;
        const StationRun common = CommonRun(*run, *along);
        const double shorter = std::min(run->to - run->from, along->to - along->from);
        if (!isLater && common.to - common.from > shorter / 2) former = &bound;
    }
    return former;
}

struct LineEnd {
    double stac;
    double within;  // a metre from there: what is left of a shorter piece can't be seen
    double beyond;
};

std::vector<LineEnd> EndsOf(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& bound) {
    const std::optional<StationRun> run = FindRun(road, bound);
    if (!run) return {};
    return {{run->from, run->from + 1, run->from - 1}, {run->to, run->to - 1, run->to + 1}};
}

// How far the line leads the road's edge out there; none for a line that leads another point.
std::optional<double> GetWidening(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& line,
                                  double stac) {
    const auto isOuterEdge = [&](Side side) { return IsOuterEdge(road, line.point, side); };
    if (line.kind != AdditionalLine::Axis || std::ranges::none_of(BothSides, isOuterEdge))
        return std::nullopt;
    return BuiltEdges(road).GetWidthTo(line, stac);
}

// Whether the line has come back there to the edge that it leads aside: no point jumps where it ends.
bool IsBackAtEdge(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& line, double stac) {
    const auto widening = GetWidening(road, line, stac);
    return widening && std::abs(*widening) < UnnoticedJump;
}

// A section right at its end has only the point from which a lay-by leads out, or a narrowing in.
bool IsMet(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& line, const StationRun& run,
           double section) {
    const auto place = PlaceAt(road, line, section);
    const bool isAtEnd =
        std::abs(section - run.from) < LostInShowing || std::abs(section - run.to) < LostInShowing;
    if (!place || !isAtEnd) return place.has_value();
    const double middle = std::midpoint(run.from, run.to);
    if (GetWidening(road, line, middle).value_or(0) < -LostInShowing)
        return !IsBackAtEdge(road, line, section);
    const auto farther = PlaceAt(road, line, middle);
    return !farther || std::abs(*farther) < std::abs(*place) + LostInShowing;
}

// Whether the sections beside it have the edge where it leads, as along a kerb that was surveyed in pieces.
bool IsCarriedOn(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& line, const StationRun& run,
                 std::span<const double> sections) {
    const auto next = std::ranges::lower_bound(sections, run.to);
    const auto last = std::ranges::upper_bound(sections, run.from);
    if (last == sections.begin() || next == sections.end()) return false;
    const auto placeIn = [&](double section) {
        const c_RuMnDodatnaOsElementPoint* const followed = FindFollowed(road, line, section);
        return followed ? PlaceAt(road, *followed, section) : std::nullopt;
    };
    const double middle = std::midpoint(run.from, run.to);
    const auto before = placeIn(*std::prev(last)), after = placeIn(*next),
               there = PlaceAt(road, line, middle);
    if (!before || !after || !there) return false;
    const double share = (middle - *std::prev(last)) / (*next - *std::prev(last));
    return std::abs(*there - std::lerp(*before, *after, share)) <= UnnoticedJump;
}

// The side of the road on which that is a kerb or a gutter beside the carriageway. None for other points.
std::optional<Side> FindSideOfBorder(const c_RuRdRoadObject& road, const c_RuMnPrPointReference& point) {
    const c_RuMnPrElemTip* const type = road.GetPrElemTipMap().FindById(point.elementType);
    for (const Side side : BothSides)
        for (const TypeName& name : {Type::Gutter, Type::Kerb, Type::Swale})
            if (type && type->name == name[side]) return side;
    return std::nullopt;
}

// Of the gutter between the carriageway and a kerb's outer edge. One that follows a line of its own gets as
// narrow as that leaves it.
double GutterWidthBeside(const c_RuRdRoadObject& road, const c_RuMnPrPointReference& border, Side side,
                         double stac) {
    const auto isOf = [&](const TypeName& name, const c_RuMnPrPointReference& point) {
        const c_RuMnPrElemTip* const type = road.GetPrElemTipMap().FindById(point.elementType);
        return type && type->name == name[side];
    };
    const bool isKerb = isOf(Type::Kerb, border) && border.pointId == PointId::KerbOuterTop;
    const auto isGutter = [&](const auto& bound) { return isOf(Type::Gutter, bound.point); };
    if (!isKerb || std::ranges::any_of(road.GetDodatnaOsElementPoints(), isGutter)) return 0;
    return WidthAt(road, side, ParameterFolder::Gutter, Parameter::GutterWidth, stac);
}

// Whether the point is that of a kerb or a gutter that goes with the carriageway's edge there, and stays as
// wide as it is. One line can't lead both of its sides: a border that is bound to the same one as the edge
// goes along, also to where the edge is led later. So does one whose own line leaves it no room.
bool IsLedByCarriageway(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& bound, double stac,
                        const IsLineMet& isMet) {
    const std::optional<Side> side = FindSideOfBorder(road, bound.point);
    if (!side || bound.kind != AdditionalLine::Axis) return false;
    const c_RuMnDodatnaOsElementPointList& all = road.GetDodatnaOsElementPoints();
    const auto isEdge = [&](const auto& other) {
        return other.kind == bound.kind && IsOuterEdge(road, other.point, *side);
    };
    const auto isOfSameLine = [&](const auto& other) { return isEdge(other) && other.name == bound.name; };
    const bool goesAlong = std::ranges::any_of(all, isOfSameLine);
    const auto hasRoomBeside = [&](const c_RuMnDodatnaOsElementPoint& edge) {
        const auto place = PlaceAt(road, bound, stac), inner = PlaceAt(road, edge, stac);
        return !place || !inner ||
               OutwardSign(*side) * (*place - *inner) - GutterWidthBeside(road, bound.point, *side, stac) >
                   UnnoticedJump;
    };
    const auto border = std::ranges::find(all, bound);
    return std::ranges::any_of(all, [&](const c_RuMnDodatnaOsElementPoint& other) {
        if (!isEdge(other) || FindFollowed(road, other, stac, isMet) != &other) return false;
        const bool isLater = &other > std::to_address(border);
        return isOfSameLine(other) || (other.IsOfUser() && ((goesAlong && isLater) || !hasRoomBeside(other)));
    });
}

c_RuMnDodatnaOsElementPoint AsLeadingSidewalk(c_RuMnDodatnaOsElementPoint edging) {
    edging.mode = ElementPointMode::Edging;
    return edging;
}

// Whether that is a wide edging of an older file, and it or its sidewalk has been bound anew there.
bool IsWideNoMore(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& bound,
                  const IsLineMet& isMet) {
    if (bound.mode != ElementPointMode::User || !FindSideOfEdging(road, bound.point)) return false;
    const c_RuMnDodatnaOsElementPointList& all = road.GetDodatnaOsElementPoints();
    return std::any_of(std::ranges::find(all, bound), all.end(), [&](const auto& later) {
        return AreBoundAlike(road, later, AsLeadingSidewalk(bound)) && isMet(later);
    });
}

// Whether the point is an outer edge of the road that an additional lane takes along, and none lies there.
bool IsEdgeWithoutLane(const c_RuRdRoadObject& road, const c_RuMnPrPointReference& point, double stac) {
    return std::ranges::any_of(BothSides, [&](Side side) {
        return IsOuterEdge(road, point, side) && point.pointId != PointId::LaneEdge[side] &&
               road.GetDodatniPasovi(side).FindIndexAtStac(stac) < 0;
    });
}

// Whether that is a grade line of the road's own edge, which an additional lane hides.
bool IsBesideLane(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& bound,
                  const IsLineMet& isMet) {
    return bound.mode == ElementPointMode::RoadEdge && FindSideWithLane(road, bound.point, isMet);
}

// From the axis to the line that the user has given the outer edge there. None where that follows none.
std::optional<double> FindLedEdge(const c_RuRdRoadObject& road, Side side, double stac) {
    std::optional<double> edge;
    for (const c_RuMnDodatnaOsElementPoint& bound : road.GetDodatnaOsElementPoints())
        if (bound.kind == AdditionalLine::Axis && bound.IsOfUser() && IsOuterEdge(road, bound.point, side) &&
            FindFollowed(road, bound, stac) == &bound)
            edge = std::max(edge.value_or(0), std::abs(*PlaceAt(road, bound, stac)));
    return edge;
}

// From the axis to the road's own edge, which an additional lane hides. A line that leads the edge beside
// such a lane may be that of the road or of the lane. So the road is as much wider than its lanes as before
// and behind it.
double FindRoadEdge(const c_RuRdRoadObject& road, Side side, double stac) {
    constexpr double Beside = 1;  // metres from the lane
    const double ownWidth = BuiltEdges(road).GetDistance(side, stac) - GetLanesBeside(road, side);
    const auto widthAt = [&](double place) {
        const std::optional<double> led = FindLedEdge(road, side, place);
        return led ? *led - FindLanesAt(road, side, place) : ownWidth;
    };
    const auto& lanes = road.GetDodatniPasovi(side);
    const c_RuRdDodatniPas* const lane = lanes.GetAt(lanes.FindIndexAtStac(stac));
    if (!lane) return FindLanesAt(road, side, stac) + widthAt(stac);
    const double start = lane->GetStart().GetStac(), end = lane->GetEndStac();
    const bool isRoadBefore = start > Beside, isRoadBehind = end + Beside < road.GetOsEndStac();
    const double behind = isRoadBehind ? widthAt(end + Beside) : ownWidth;
    const double from = isRoadBefore ? widthAt(start - Beside) : behind, to = isRoadBehind ? behind : from;
    return FindLanesAt(road, side, stac) + std::lerp(from, to, (stac - start) / (end - start));
}

void Tell(BoundLineText text, const auto&... values) {
    GetEditorInterface().Prompt("\n" + FormatText(LoadRuviString(text), values...));
}

// Whether the new line leads its point another way there than the one before did.
bool LeadsElsewhere(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& line, double stac) {
    constexpr double SamePlace = 0.1;
    const auto place = PlaceAt(road, line, stac);
    const c_RuMnDodatnaOsElementPoint* const former = FindFollowed(
        road, line, stac, [&](const auto& other) { return other != line && PlaceAt(road, other, stac); });
    return place && (!former || std::abs(*place - *PlaceAt(road, *former, stac)) > SamePlace);
}

// Tells where the grade line of a point ends, though the new line leads that on from there.
void TellOfHeightThatEnds(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& line,
                          const c_RuMnDodatnaOsElementPoint& gradeLine) {
    constexpr int LongestTaper = 20;  // metres that may look alike
    for (const auto& [end, within, beyond] : EndsOf(road, gradeLine)) {
        if (FindFollowed(road, gradeLine, beyond) || !PlaceAt(road, line, beyond)) continue;
        for (int way = 1; way <= LongestTaper; ++way)
            if (LeadsElsewhere(road, line, end + way * (beyond - end))) {
                Tell(BoundLineText::HeightEnds, gradeLine.name, road.GetUnits().FormatStacValue(end));
                break;
            }
    }
}

}  // namespace

// Tells of those that led as far as the road did, and don't now.
void ReachOfRoad::Follow(const c_RuRdRoadObject& road) {
    constexpr double Missing = 1;  // metres at the road's end that a line may always have lacked
    const GradeLineSpan span = GetSpanOnAxis(road.GetNiveleta());
    const StationRun now{std::max(span.from, 0.0), std::min(span.to, road.GetOsEndStac())};
    if (now.from >= now.to) return;
    const c_RuMnAlgnPosDefinition start(&road.GetOs(), now.from, true), end(&road.GetOs(), now.to, true);
    std::vector<Line> lines;
    std::set<std::pair<std::string, BoundLineText>> told;  // both edges of a square may follow one line
    for (const c_RuMnDodatnaOsElementPoint& bound : road.GetDodatnaOsElementPoints()) {
        const std::optional<StationRun> run = FindRun(road, bound);
        if (!bound.IsOfUser() || !run) continue;
        const auto known = std::ranges::find(m_lines, bound, &Line::bound);
        Line& line = lines.emplace_back(known != m_lines.end() ? *known : Line{bound, start, end});
        if (line.start.GetStac() > line.end.GetStac())
            std::swap(line.start, line.end);  // the axis was turned
        const double from = line.start.GetStac(), to = line.end.GetStac();
        const auto tell = [&](BoundLineText text, double within, double beyond, double stac) {
            if (FindFollowed(road, bound, within) == &bound && !FindFollowed(road, bound, beyond) &&
                !IsBackAtEdge(road, bound, stac) && told.emplace(bound.name, text).second)
                Tell(text, road.GetName(), bound.name, road.GetUnits().FormatStacValue(stac));
        };
        if (now.from < from) {
            line.start = start;
            tell(BoundLineText::BeginsLater, from + Missing, now.from, run->from);
        }
        if (now.to > to) {
            line.end = end;
            tell(BoundLineText::EndsBefore, to - Missing, now.to, run->to);
        }
    }
    m_lines = std::move(lines);
}

bool IsOuterEdge(const c_RuRdRoadObject& road, const c_RuMnPrPointReference& point, Side side) {
    const CarriagewayTypes& ofSide = side == Side::Left ? Type::LeftCarriageway : Type::RightCarriageway;
    const std::array edges{PointId::LaneEdge[side], PointId::FirstWideningEdge[side],
                           PointId::SecondWideningEdge[side]};
    return std::ranges::find(edges, point.pointId) != edges.end() &&
           FindElementTypes(road, {Type::SingleCarriageway.surface.left, ofSide.surface.left})
               .Contains(point.elementType);
}

std::optional<double> FindOffset(const c_RuRdRoadObject& road, const c_RuMnAlignment& axis, double stac,
                                 const Corridor& section) {
    // An edit turns the road's last section a little, beside a line that ends in it.
    constexpr double Turned = 0.1;
    const bool isAtEnd = stac < StationTolerance || stac > road.GetOsEndStac() - StationTolerance;
    const auto crossing = section.CrossingOf(axis, isAtEnd ? Turned : 0);
    if (!crossing || !IsOfThisStretch(road, axis.GetName(), stac) ||
        IsBesideAnotherPart(road.GetOs(), section.At(crossing->offset), crossing->offset, stac))
        return std::nullopt;
    return crossing->offset;
}

void BindToLine(c_RuMnDesignObject& object, std::string_view line, AdditionalLine kind,
                const c_RuMnPrPointReference& point, double stac) {
    const auto* const road = dynamic_cast<const c_RuRdRoadObject*>(&object);
    const bool isOfRoadEdge = road && !road->IsSetting15007On() && kind == AdditionalLine::GradeLine &&
                              IsEdgeWithoutLane(*road, point, stac);
    AddDodatnaOsElementPoint(*object.ChangeDodatnaOsElementPoints(), line, kind, point,
                             isOfRoadEdge                      ? ElementPointMode::RoadEdge
                             : FindSideOfEdging(object, point) ? ElementPointMode::Edging
                                                               : ElementPointMode::User);
}

std::optional<Side> FindSideWithLane(const c_RuRdRoadObject& road, const c_RuMnPrPointReference& edge,
                                     const IsLineMet& isMet) {
    for (const Side side : BothSides)
        if (IsOuterEdge(road, edge, side) &&
            std::ranges::any_of(road.GetDodatnaOsElementPoints(), [&](const auto& bound) {
                return bound.mode == ElementPointMode::Lane && IsOuterEdge(road, bound.point, side) &&
                       bound.point.elementType == edge.elementType && isMet(bound);
            }))
            return side;
    return std::nullopt;
}

double FindLanesAt(const c_RuRdRoadObject& road, Side side, double stac) {
    double lanes = GetLanesBeside(road, side);
    for (const c_RuMnDodatnaOsElementPoint& bound : road.GetDodatnaOsElementPoints())
        if (bound.mode == ElementPointMode::Widening && IsOuterEdge(road, bound.point, side))
            lanes = std::max(lanes, std::abs(PlaceAt(road, bound, stac).value_or(0)));
    return lanes;
}

bool IsFollowed(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& bound, double stac,
                const IsLineMet& isMet) {
    if (!bound.IsOfUser()) return true;
    // Beside a lane with a grade line of its own the carriageway keeps the one that it has.
    const c_RuMnDodatnaOsElementPoint* const followed =
        FindFollowed(road, bound, stac, [&](const auto& other) {
            return isMet(other) && road.IsOfExitLane(other) == road.IsOfExitLane(bound) &&
                   IsBesideLane(road, other, isMet) == IsBesideLane(road, bound, isMet);
        });
    return (!followed || *followed == bound) && !IsLedByCarriageway(road, bound, stac, isMet) &&
           !IsWideNoMore(road, bound, isMet);
}

bool IsFollowedIn(const c_RuMnPrProfilDef& section, const c_RuMnDodatnaOsElementPoint& bound) {
    const c_RuMnPrElement* const line = section.GetProfil().FindElementByName(bound.name);
    const auto& all = section.GetProfil().GetDodatnaOsRedefinicije();
    const auto last = std::ranges::find_if(all | std::views::reverse, [&](const auto& one) {
        return one.point == bound.point && one.horizontal == (bound.kind == AdditionalLine::Axis);
    });
    return line && last != all.rend() && last->axisType == line->GetElemTipId();
}

bool IsHeightFollowed(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& gradeLine,
                      double stac) {
    const auto isMet = [&](const auto& line) { return PlaceAt(road, line, stac).has_value(); };
    if (!isMet(gradeLine) || !IsFollowed(road, gradeLine, stac, isMet)) return false;
    if (!road.IsOfExitLane(gradeLine)) return true;
    const c_RuMnDodatnaOsElementPoint edge{.name = {}, .point = gradeLine.point};
    const c_RuMnDodatnaOsElementPoint* const line = FindFollowed(road, edge, stac);
    return line && BuiltEdges(road).GetWidthTo(*line, stac) > 0;
}

bool IsLedOutwards(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& bound, double stac) {
    constexpr double Least = 0.01;
    const auto place = FindFollowed(road, bound, stac) == &bound ? PlaceAt(road, bound, stac) : std::nullopt;
    return place && std::abs(*place) > GetLanesBeside(road, *place < 0 ? Side::Left : Side::Right) + Least;
}

double FindEdgeDistance(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& gradeLine, Side side,
                        double stac) {
    if (gradeLine.mode == ElementPointMode::RoadEdge) return FindRoadEdge(road, side, stac);
    // Beside an exit lane that tilts alone, the carriageway ends where it is built.
    const bool isBesideLane = !road.IsOfExitLane(gradeLine) &&
                              std::ranges::any_of(road.GetDodatnaOsElementPoints(), [&](const auto& other) {
                                  return other.point == gradeLine.point && road.IsOfExitLane(other) &&
                                         IsHeightFollowed(road, other, stac);
                              });
    const c_RuMnDodatnaOsElementPoint edge{.name = {}, .point = gradeLine.point};
    const c_RuMnDodatnaOsElementPoint* const line = isBesideLane ? nullptr : FindFollowed(road, edge, stac);
    return line ? std::abs(*PlaceAt(road, *line, stac)) : BuiltEdges(road).GetDistance(side, stac);
}

std::vector<UnmetLine> FindUnmetLines(const c_RuRdRoadObject& road, std::span<const double> sections) {
    std::vector<UnmetLine> unmet;
    for (const c_RuMnDodatnaOsElementPoint& bound : road.GetDodatnaOsElementPoints()) {
        const std::optional<StationRun> run = FindRun(road, bound);
        if (!run || !bound.IsOfUser() || bound.kind != AdditionalLine::Axis) continue;
        const double middle = std::midpoint(run->from, run->to);
        if (FindFollowed(road, bound, middle) != &bound) continue;
        // It may come back, and so go on beyond its ends.
        const double reach = FindLine(road, bound)->GetEndStac();
        const auto isMet = [&](double section) {
            return std::abs(section - middle) <= reach && IsMet(road, bound, *run, section);
        };
        const bool isKnown = std::ranges::find(unmet, bound.name, &UnmetLine::name) != unmet.end();
        if (!isKnown && std::ranges::none_of(sections, isMet) && !IsCarriedOn(road, bound, *run, sections))
            unmet.push_back({bound.name, run->from, run->to});
    }
    return unmet;
}

void TellOfFormerLines(const c_RuRdRoadObject& road) {
    if (road.GetDodatnaOsElementPoints().empty()) return;
    const c_RuMnDodatnaOsElementPoint& last = road.GetDodatnaOsElementPoints().back();
    std::string told = last.name;
    for (const LineEnd& end : EndsOf(road, last)) {
        const c_RuMnDodatnaOsElementPoint* const former = FindFollowed(road, last, end.beyond);
        if (former && std::exchange(told, former->name) != former->name)
            Tell(BoundLineText::StillFollows, last.name, former->name);
    }
}

void TellOfJumps(const c_RuRdRoadObject& road) {
    std::set<std::pair<std::string, double>> told;  // both edges of a square may follow one line
    for (const c_RuMnDodatnaOsElementPoint& bound : road.GetDodatnaOsElementPoints()) {
        if (!bound.IsOfUser()) continue;
        for (const auto& [end, within, beyond] : EndsOf(road, bound)) {
            const c_RuMnDodatnaOsElementPoint* const former = FindFollowed(road, bound, beyond);
            if (!former || FindFollowed(road, bound, within) != &bound) continue;
            const auto place = PlaceAt(road, bound, end), other = PlaceAt(road, *former, end);
            if (place && other && std::abs(*place - *other) > UnnoticedJump &&
                told.emplace(bound.name, end).second)
                Tell(BoundLineText::Jumps, road.GetName(), road.GetUnits().FormatStacValue(end), bound.name,
                     std::abs(*place - *other), former->name, former->name, bound.name);
        }
    }
}

void TellOfHeightThatStays(const c_RuRdRoadObject& road) {
    const c_RuMnDodatnaOsElementPointList& all = road.GetDodatnaOsElementPoints();
    if (all.empty() || all.back().kind != AdditionalLine::Axis) return;
    const std::optional<StationRun> run = FindRun(road, all.back());
    if (!run) return;
    const double middle = std::midpoint(run->from, run->to);
    for (const c_RuMnDodatnaOsElementPoint& other : all | std::views::reverse)
        if (other.kind == AdditionalLine::GradeLine && other.point == all.back().point &&
            PlaceAt(road, other, middle)) {
            Tell(BoundLineText::KeepsHeight, other.name);
            return TellOfHeightThatEnds(road, all.back(), other);
        }
}

const c_RuMnDodatnaOsElementPointList& c_RuRdRoadObject::GetGradeLinesOfExitLanes() const {
    const std::uint64_t revision = m_revision + GetOs().GetRevision();
    if (m_gradeLinesOfExitLanes && m_revisionOfExitLanes == revision) return *m_gradeLinesOfExitLanes;
    auto found = std::make_unique<c_RuMnDodatnaOsElementPointList>();
    const c_RuMnPrElemTipIdArray asphalt = GetAsfaltTypes();
    for (const c_RuMnDodatnaOsElementPoint& bound : GetDodatnaOsElementPoints()) {
        if (bound.kind != AdditionalLine::GradeLine || !asphalt.Contains(bound.point.elementType)) continue;
        const c_RuMnDodatnaOsElementPoint* const line = FindLineOf(*this, bound);
        if (line && IsOfLane(*this, *line, CommonRun(*FindRun(*this, *line), *FindRun(*this, bound))))
            found->push_back(bound);
    }
    m_gradeLinesOfExitLanes = std::move(found);
    m_revisionOfExitLanes = revision;
    return *m_gradeLinesOfExitLanes;
}

bool c_RuRdRoadObject::IsOfExitLane(const c_RuMnDodatnaOsElementPoint& gradeLine) const {
    return IsSetting15007On() &&
           std::ranges::find(GetGradeLinesOfExitLanes(), gradeLine) != GetGradeLinesOfExitLanes().end();
}

bool IsLongerThanItsLane(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& gradeLine) {
    return road.IsOfExitLane(gradeLine) &&
           !IsWithin(*FindRun(road, gradeLine), *FindRun(road, *FindLineOf(road, gradeLine)));
}

void TellOfTiltBesideLane(const c_RuRdRoadObject& road) {
    const c_RuMnDodatnaOsElementPointList& all = road.GetDodatnaOsElementPoints();
    if (!road.IsSetting15007On() || all.empty()) return;
    const auto found = std::ranges::find_if(all | std::views::reverse, [&](const auto& bound) {
        return bound.kind == AdditionalLine::GradeLine && bound.point == all.back().point;
    });
    const std::optional<StationRun> along = found == all.rend() ? std::nullopt : FindRun(road, *found);
    if (!along) return;
    if (IsLongerThanItsLane(road, *found)) Tell(BoundLineText::TiltsLane, found->name);
    if (road.IsOfExitLane(*found)) return;
    const c_RuMnDodatnaOsElementPoint edge{.name = {}, .point = found->point};
    BuiltEdges built(road);
    for (int i = 0; i < Places; ++i) {
        const double stac = StationOfPlace(*along, i);
        const c_RuMnDodatnaOsElementPoint* const line = FindFollowed(road, edge, stac);
        if (line && built.GetWidthTo(*line, stac) > NarrowestLane)
            return Tell(BoundLineText::TiltsAll, found->name);
    }
}

void KeepGradeLinesOfLane(c_RuRdRoadObject& road) {
    const c_RuMnDodatnaOsElementPointList all = road.GetDodatnaOsElementPoints();
    const std::optional<StationRun> run = FindRun(road, all.back());
    if (!run || !IsOfLane(road, all.back(), *run)) return;
    c_RuMnDodatnaOsElementPointList ofLane;
    std::ranges::copy_if(all, std::back_inserter(ofLane), [&](const auto& bound) {
        return bound.point == all.back().point && road.IsOfExitLane(bound);
    });
    for (const auto& [name, kind, point, mode] : ofLane)
        AddDodatnaOsElementPoint(*road.ChangeDodatnaOsElementPoints(), name, kind, point, mode);
}

void BindLanesBeforeTheirGradeLines(c_RuRdRoadObject& road) {
    if (!road.IsSetting15007On()) return;
    const c_RuMnDodatnaOsElementPointList& all = road.GetDodatnaOsElementPoints();
    for (std::size_t i = 0; i < all.size(); ++i) {
        const std::optional<StationRun> run = FindRun(road, all[i]);
        if (all[i].kind != AdditionalLine::Axis || !run) continue;
        const c_RuMnDodatnaOsElementPoint height{{}, AdditionalLine::GradeLine, all[i].point};
        const auto* const gradeLine = FindFollowed(road, height, std::midpoint(run->from, run->to));
        if (!gradeLine || gradeLine > &all[i] || road.IsOfExitLane(*gradeLine)) continue;
        const StationRun along = *FindRun(road, *gradeLine), common = CommonRun(*run, along);
        if (common.to - common.from < (along.to - along.from) / 2 || !IsOfLane(road, all[i], common))
            continue;
        const auto changed = road.ChangeDodatnaOsElementPoints();
        const auto first = changed->begin() + (gradeLine - all.data());
        std::rotate(first, first + 1, changed->begin() + i + 1);
    }
}

void KeepOnlyWideEdgings(c_RuRdRoadObject& road) {
    c_RuMnDodatnaOsElementPointList all = road.GetDodatnaOsElementPoints();
    for (auto edging = all.begin(); edging != all.end(); ++edging) {
        const std::optional<Side> side = FindSideOfEdging(road, edging->point);
        if (!side || edging->mode != ElementPointMode::User) continue;
        const c_RuMnDodatnaOsElementPoint leading = AsLeadingSidewalk(*edging);
        const auto isFartherIn = [&](const c_RuMnDodatnaOsElementPoint& sidewalk) {
            const auto run = FindRun(road, leading), along = FindRun(road, sidewalk);
            if (!run || !along || sidewalk.point == leading.point || !AreBoundAlike(road, sidewalk, leading))
                return false;
            return std::ranges::any_of(std::views::iota(0, Places), [&](int i) {
                const double stac = StationOfPlace(CommonRun(*run, *along), i);
                const auto end = PlaceAt(road, sidewalk, stac), place = PlaceAt(road, leading, stac);
                return end && place && OutwardSign(*side) * (*place - *end) > UnnoticedJump;
            });
        };
        if (leading.kind != AdditionalLine::Axis || std::none_of(all.begin(), edging, isFartherIn))
            *edging = leading;
    }
    if (all != road.GetDodatnaOsElementPoints()) *road.ChangeDodatnaOsElementPoints() = std::move(all);
}
