/*
 * Lets the user add a crossing between two edges of a road, or delete one. PickSite() gathers the
 * edges, a reference line, an offset and either two points or a side into a Site. AskSizes() then
 * stores the sizes in the road's settings, and MakeCrossing() reads them from there, so it has to
 * come later. The crossing is drawn before the road takes it over. Esc at one of the questions
 * ends the command without a crossing.
 */
#include "road/ui/traffic/CrossingInput.h"

#include "host/drawing/Colours.h"
#include "host/drawing/DrawingUtilities.h"
#include "host/prompts/Deletion.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "road/ui/shared/Questions.h"
#include "road/ui/traffic/ConstructionLines.h"
#include "road/ui/traffic/TrafficTexts.h"

#include <array>

namespace {

enum class CrossingText { Name = 50594 };

using Edges = std::array<AcDbObjectId, 2>;

// Where the user wants the crossing.
struct Site {
    Edges edges{};
    // The long side that faces the reference line. In point mode it runs from the first stripe's corner in
    // the way in which the stripes follow.
    AcGeLine2d guide{{}, {}};
    AcGeVector2d outwards{};  // from there into the crossing, 1 long
    bool symmetric = true;
};

AcGeLine2d Moved(const AcGeLine2d& line, const AcGeVector2d& way) {
    return {line.p1() + way, line.p2() + way};
}

// The shortest way from the line to the point. From a line along the x axis to the point (3, 2) it
// is (0, 2): its length is the distance, and its dot product with a normal tells the side.
AcGeVector2d WayFrom(const AcGeLine2d& line, const AcGePoint2d& point) {
    return point - line.closestPoint(point).point;
}

// A miss begins again with the first.
std::optional<Edges> PickEdges() {
    Edges edges;
    for (std::size_t i = 0; i < edges.size();) {
        const TrafficText prompt = i == 0 ? TrafficText::FirstEdge : TrafficText::SecondEdge;
        AcGePoint3d point;
        const int status = acedEntSel(LoadRuviString(prompt), edges[i], point);
        if (status == RTCAN) return std::nullopt;
        i = status == RTNORM ? i + 1 : 0;
    }
    return edges;
}

std::optional<AcGeLine2d> PickReferenceLine() {
    const std::string prompt = LoadRuviString(TrafficText::ReferenceLine);
    const SelectionPrompts prompts{prompt, prompt, IsLine};
    for (;;) {
        AcDbObjectIdArray selection;
        const int status = acedSSGet(":$:S", &prompts, selection);
        if (status == RTCAN) return std::nullopt;
        if (status != RTNORM) continue;
        if (selection.size() != 1) {
            Tell(TrafficText::OnlyOneObject);
            continue;
        }
        const Opened<AcDbLine> line(selection.front());
        // Only the plan counts. A line that stands upright has both ends at one place there and
        // would give no direction.
        if (line && !line->startPoint().plan().isEqualTo(line->endPoint().plan()))
            return AcGeLine2d(line->startPoint().plan(), line->endPoint().plan());
        Tell(TrafficText::NotALine);
    }
}

// Between two points of the parallel that is nearer to the first of them.
std::optional<Site> PickByPoints(const AcGeLine2d& reference, const AcGeVector2d& offset) {
    const auto first = AskPoint({TrafficText::FirstPoint});
    if (!first) return std::nullopt;
    // The offset is turned to the side on which the first point lies, which makes the parallel the
    // nearer of the two.
    const AcGeVector2d way = WayFrom(reference, first.value).dot(offset) > 0 ? offset : -offset;
    const AcGeLine2d parallel = Moved(reference, way);
    const c_Point2d start = parallel.closestPoint(first.value).point;
    for (;;) {
        const auto second = AskPoint({TrafficText::SecondPoint}, start);
        if (!second) return std::nullopt;
        const c_Point2d end = parallel.closestPoint(second.value).point;
        // A second point that falls on the start would leave the guide without a direction, so it
        // is asked for again. The order of the points sets the way in which the stripes follow.
        if (end.IsNotEqual(start))
            return Site{.guide = {start, end}, .outwards = way.normal(), .symmetric = false};
    }
}

// From edge to edge, on that side of the reference line on which a point lies. The user may have given it
// already.
std::optional<Site> PickBySide(const AcGeLine2d& reference, double offset, Answer<c_Point2d> side) {
    // Enter, a keyword or a point on the reference line tells no side, so the question is put
    // again.
    while (!side || WayFrom(reference, side.value).length() < PointTolerance) {
        if (side.IsCancelled()) return std::nullopt;
        side = AskPoint({TrafficText::Side});
    }
    const AcGeVector2d right = reference.direction().normal().right();
    // With an offset of 5 and a point on the left, the dot product is negative and the way goes 5
    // to the left.
    const AcGeVector2d way = right * (WayFrom(reference, side.value).dot(right) > 0 ? offset : -offset);
    return Site{.guide = Moved(reference, way), .outwards = way.normal()};
}

std::optional<Site> PickSite(const c_RuRdRoadObject& road) {
    const auto edges = PickEdges();
    const auto reference = edges ? PickReferenceLine() : std::nullopt;
    if (!reference) return std::nullopt;
    const auto offset = AskNumber({TrafficText::Offset, "", InitGetNoEmpty | InitGetNoZero});
    if (!offset) return std::nullopt;

    // Lives until the function returns, so the two dashed parallels stay visible during the
    // picking below.
    const ConstructionLines preview(road);
    const AcGeVector2d way = reference->direction().normal().right() * offset.value;
    for (const AcGeLine2d& parallel : {Moved(*reference, way), Moved(*reference, -way)})
        preview.AddLine(parallel.p1(), parallel.p2(), Colour::Red, "Dashed");

    // Rules of 0 let Enter through. A point picked here already tells the side, so the whole
    // answer is handed on to PickBySide().
    const auto mode = AskPoint({TrafficText::CrossingMode, TrafficText::CrossingModeKeywords, 0});
    auto site = mode.Is("Tocka") ? PickByPoints(*reference, way) : PickBySide(*reference, offset.value, mode);
    if (site) site->edges = *edges;
    return site;
}

// Enter keeps the size.
bool AskSize(c_RuRdRoadObject& road, TrafficText prompt, int rules, double c_RuRdPrometneNastavitve::*size) {
    const double before = road.GetPrometneOznake().GetNastavitve().*size;
    const auto answer =
        AskNumber({FormatText("%s%.2lf>:", LoadRuviString(prompt), before).c_str(), "", rules});
    // The settings are opened for change only when the number differs, so typing the old size
    // again changes nothing.
    if (answer && answer.value != before) road.ChangePrometneOznake()->GetNastavitve().*size = answer.value;
    return !answer.IsCancelled();
}

bool AskSizes(c_RuRdRoadObject& road) {
    constexpr int Positive = InitGetNoZero | InitGetNoNegative;
    // Stops at the first question that is cancelled; sizes answered before it stay stored. The gap
    // may be 0, the other two may not.
    return AskSize(road, TrafficText::StripeLength, Positive, &c_RuRdPrometneNastavitve::crossingWidth) &&
           AskSize(road, TrafficText::StripeWidth, Positive, &TrafficStyle::stripeWidth) &&
           AskSize(road, TrafficText::StripeGap, InitGetNoNegative, &TrafficStyle::gap);
}

// Null for anything but a lightweight polyline.
std::unique_ptr<AcDbPolyline> CopyEdge(const AcDbObjectId& id) {
    const Opened<AcDbPolyline> edge(id);
    if (!edge) return nullptr;
    // The crossing gets edges of its own, independent of the entity, which is open only during
    // this function.
    auto copy = std::make_unique<AcDbPolyline>();
    AppendPolylineVertices(*edge, *copy);
    return copy;
}

// Null where the edges leave no place for it.
std::unique_ptr<c_RuRdPrehod> MakeCrossing(const c_RuRdRoadObject& road, const Site& site) {
    auto firstEdge = CopyEdge(site.edges[0]), secondEdge = CopyEdge(site.edges[1]);
    if (!firstEdge || !secondEdge) return nullptr;

    const c_RuRdPrometneNastavitve& settings = road.GetPrometneOznake().GetNastavitve();
    // On the guide: the middle of the first stripe, or of the whole run, and a point further on.
    AcGeLine2d run = Moved(site.guide, site.guide.direction().normal() * (settings.stripeWidth / 2));
    if (site.symmetric) {
        const auto from = FindOnlyCrossing(*firstEdge, site.guide),
                   to = FindOnlyCrossing(*secondEdge, site.guide);
        if (!from || !to) return nullptr;
        // Starts midway between the edges and heads for the first: edges met at 0 and 8 along the
        // guide give a run from 4 to 0.
        run = {*from + (*to - *from) * 0.5, *from};
    }
    // The guide is a long side, so the middle line lies half the width further out: 2 for a width
    // of 4.
    const AcGeLine2d middle = Moved(run, site.outwards * (settings.crossingWidth / 2));
    auto crossing = std::make_unique<c_RuRdPrehod>(
        road, middle.p1(), middle.p2(), middle.pointAt(0.5) + site.outwards * settings.crossingWidth,
        std::move(firstEdge), std::move(secondEdge));
    crossing->SetParameters(settings.crossingWidth, settings.stripeWidth, settings.gap, site.symmetric,
                            site.guide);
    return crossing->IsValid() ? std::move(crossing) : nullptr;
}

}  // namespace

void AddPrehod(c_RuRdRoadObject& road) {
    const auto site = PickSite(road);
    if (!site || !AskSizes(road)) return;
    auto crossing = MakeCrossing(road, *site);
    // A crossing of an earlier sitting may have had the same id, and its block is all that is left of it.
    while (crossing && GetGraphicalInterface().BlockExists(crossing->GetBlockName()))
        crossing = MakeCrossing(road, *site);
    const Route::Following isNotSaved(road);
    const auto traffic = road.ChangePrometneOznake();
    // Null is tested first. The crossing is still owned here while it is drawn, so one that can't
    // be drawn is dropped and not added.
    if (!crossing || !traffic->Redraw(*crossing)) return Tell(TrafficText::NoCrossing);
    traffic->AddPrehod(std::move(crossing));
}

void DeletePrehod(c_RuRdRoadObject& road) {
    const auto point = AskPoint({TrafficText::CrossingToDelete});
    const c_RuRdPrehod* const crossing =
        point ? road.GetPrometneOznake().FindNearestPrehod(point.value) : nullptr;
    // The question is put only when a crossing was found; a cancelled point gives null and ends
    // here too.
    if (!crossing || !MayDelete(LoadRuviString(CrossingText::Name))) return;
    const Route::Following isNotSaved(road);
    road.ChangePrometneOznake()->RemovePrehod(*crossing);
}
