#include "road/ui/editors/CrossFallEditor.h"

#include "alignment/Alignment.h"
#include "host/geometry/Transform2d.h"
#include "road/RoadObject.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/ui/editors/EditorTexts.h"
#include "road/ui/shared/Questions.h"

namespace {

using Text = EditorText;

// None when the user cancels.
std::optional<c_RuRdPrSkloniOdsek> AskStretch(const c_RuRdRoadObject& road) {
    c_RuRdPrSkloniOdsek stretch;
    for (;;) {
        const auto station = AskStation({Text::StretchStation, Text::StretchStationKeywords}, road);
        if (station.Is("End")) return stretch;
        if (!station) return {};
        const auto slope = AskNumber({Text::StretchCrossFall});
        if (!slope) return {};

        c_RuMnKrivRelativePos position;
        road.GetOs().GetRelativePosAtStac(position, station.value);
        if (!stretch.AddTocka({position, slope.value})) Tell(Text::PointRefused);
    }
}

void AddStretch(c_RuRdRoadObject& road) {
    const auto stretch = AskStretch(road);
    if (!stretch) return Tell(Text::StretchCancelled);
    if (stretch->empty()) return Tell(Text::EmptyStretch);
    if (!road.GetPrSkloniOdseki().AddOdsek(*stretch)) return Tell(Text::StretchRefused);
    road.SetModified(true);
}

void DeleteStretch(c_RuRdRoadObject& road) {
    c_RuRdPrSkloniOdsekArray& stretches = road.GetPrSkloniOdseki();
    if (stretches.empty()) return Tell(Text::NoStretches);
    auto picked = AskPoint({Text::PickStretch});
    if (!picked) return;
    road.GetPrecniSklonTransform().InvertPoint(picked.value);
    const int index = stretches.FindOdsek(picked.value.x);
    if (index < 0) return;

    acutPrintf("%s: %.4lf - %.4lf ", LoadRuviString(Text::StretchRange),
               road.AddStacOffset(stretches[index].GetZacetnaStac()),
               road.AddStacOffset(stretches[index].GetKoncnaStac()));
    stretches.RemoveOdsek(index);
    road.SetModified(true);
    Tell(Text::StretchDeleted);
}

}  // namespace

void EditPrecniSklon(c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    // The diagram is a band under the profile.
    road.GetVpTransform(road.GetPrecniSklonTransform());
    for (;;) {
        const auto action = AskKeyword({Text::StretchAction, Text::StretchActionKeywords});
        if (!action.IsKeyword()) return;
        if (action.Is("Add")) AddStretch(road);
        if (action.Is("Delete")) DeleteStretch(road);
    }
}
