/*
 * Runs a prompt loop that adds and removes stretches of a road's cross-fall. A new stretch is
 * gathered point by point apart from the road, and reaches it only once a copy of the road's array
 * has accepted it. A removal starts from a pick in the diagram, so the diagram's transform is
 * refreshed before the loop. If the road's revision has changed by the end, moved edges are
 * reported and the drawn sections follow.
 */
#include "road/ui/editors/CrossFallEditor.h"

#include "alignment/Alignment.h"
#include "host/geometry/Transform2d.h"
#include "host/prompts/Deletion.h"
#include "road/RoadObject.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/drawing/DrawnSections.h"
#include "road/sections/LinesLeftBehind.h"
#include "road/ui/editors/EditorTexts.h"
#include "road/ui/shared/Questions.h"

namespace {

using Text = EditorText;

// None when the user cancels.
std::optional<c_RuRdPrSkloniOdsek> AskStretch(const c_RuRdRoadObject& road) {
    c_RuRdPrSkloniOdsek stretch;
    for (;;) {
        // A refused station or point only repeats the question, and the points taken so far are
        // kept. End can return a stretch without points, which AddStretch turns down.
        const auto station = AskStation({Text::StretchStation, Text::StretchStationKeywords}, road);
        if (station.Is("End")) return stretch;
        if (!station) return {};
        if (c_Point2d point; !road.GetOs().GetPointAtStac(station.value, point)) {
            Tell(Text::PointRefused);
            continue;
        }
        const auto slope = AskNumber({Text::StretchCrossFall});
        if (!slope) return {};

        if (!stretch.AddTocka({PlaceOfTyped(road, station.value), slope.value})) Tell(Text::PointRefused);
    }
}

void AddStretch(c_RuRdRoadObject& road) {
    const auto stretch = AskStretch(road);
    if (!stretch) return Tell(Text::StretchCancelled);
    if (stretch->empty()) return Tell(Text::EmptyStretch);
    // The stretch is tried on a copy, so that a refusal leaves the road's own array as it was.
    c_RuRdPrSkloniOdsekArray stretches = road.GetPrSkloniOdseki();
    if (!stretches.AddOdsek(*stretch)) return Tell(Text::StretchRefused);
    *road.ChangePrSkloniOdseki() = stretches;
}

void DeleteStretch(c_RuRdRoadObject& road) {
    const c_RuRdPrSkloniOdsekArray& stretches = road.GetPrSkloniOdseki();
    if (stretches.empty()) return Tell(Text::NoStretches);
    auto picked = AskPoint({Text::PickStretch});
    if (!picked) return;
    // The pick is in drawing coordinates. Inverted, its x is the station by which FindOdsek
    // searches.
    road.GetPrecniSklonTransform().InvertPoint(picked.value);
    const int index = stretches.FindOdsek(picked.value.x);
    if (index < 0) return;

    if (!MayDelete(FormatText(LoadRuviString(Text::StretchRange),
                              road.AddStacOffset(stretches[index].GetZacetnaStac()),
                              road.AddStacOffset(stretches[index].GetKoncnaStac()))))
        return;
    road.ChangePrSkloniOdseki()->RemoveOdsek(index);
    Tell(Text::StretchDeleted);
}

}  // namespace

void EditPrecniSklon(c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    // The diagram is a band under the profile.
    road.GetVpTransform(road.GetPrecniSklonTransform());
    const std::uint64_t revision = road.GetRevision();
    // Taken before the first change, since TellOfMoved needs the places as they were.
    const PlacesOfEdges edges(road);
    for (;;) {
        const auto action = AskKeyword({Text::StretchAction, Text::StretchActionKeywords});
        if (!action.IsKeyword()) break;
        if (action.Is("Add")) AddStretch(road);
        if (action.Is("Delete")) DeleteStretch(road);
    }
    if (road.GetRevision() == revision) return;
    edges.TellOfMoved();
    road.GetDrawnSections().Follow();
}
