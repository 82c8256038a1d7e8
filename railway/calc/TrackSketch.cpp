// What a railway's calculation draws by itself, without its profile.

#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "railway/Cant.h"
#include "railway/RailwayObject.h"
#include "railway/calc/RailwayCalculation.h"
#include "railway/calc/RailwayTypes.h"

#include <cmath>

namespace {

constexpr double TextHeight = 0.2;
constexpr double Leading = 0.1;

// Returns the full name, prefix included, once the layer is there, so that callers can pass the
// result straight to a drawing call.
std::string EnsureRailwayLayer(c_ObjectArxGraphInt& graphics, std::string_view name, int colour) {
    const std::string layer = std::string(RailwayLayerPrefix).append(name);
    graphics.EnsureLayer(layer, colour);
    return layer;
}

void Write(c_ObjectArxGraphInt& graphics, std::string_view text, const AcGePoint2d& place,
           std::string_view layer) {
    const AcGePoint3d at{place.x, place.y, 0};
    graphics.AddText(text, at, layer, "STANDARD", TextHeight, 0, TextHorizontal::Centre,
                     TextVertical::Baseline, at, {});
}

// An arrow that points downhill, with the percentage over it.
void DrawFall(c_ObjectArxGraphInt& graphics, const AcGePoint2d& middle, double gradient) {
    constexpr double HalfLength = 0.5;
    constexpr double Barb = 0.15;
    // (1, gradient) runs to the right, which is uphill for a positive gradient, so that one is
    // turned round: 0.02 points left and down, -0.02 right and down. A gradient of 0 points right.
    const AcGeVector2d downhill = AcGeVector2d(1, gradient).normal() * (gradient > 0 ? -1 : 1);
    const AcGePoint2d tip = middle + downhill * HalfLength;
    // Tail, tip and a single barb, which ends 0.15 behind the tip and 0.05 above the line.
    const AcGePoint2dArray arrow{middle - downhill * HalfLength, tip,
                                 tip - downhill * Barb + AcGeVector2d(0, Barb / 3)};
    graphics.AddPolyline(c_PolyLine2d(arrow.begin(), arrow.end()), false,
                         EnsureRailwayLayer(graphics, "OPISI_STRELICA", Colour::White), ColourByLayer, 0, {});
    // The arrow already tells the direction, so the sign is dropped: -0.025 reads 2.5%.
    Write(graphics, FormatText("%.1lf%%", std::abs(100 * gradient)), middle + AcGeVector2d(0, Leading),
          EnsureRailwayLayer(graphics, "OPISI", Colour::White));
}

}  // namespace

bool c_RuRlPrecniCalculation2::DrawCrossFallAndFormation(c_ObjectArxGraphInt& graphics) {
    const double fall = GetPrecniSklon(Side::Left);
    // Only the sign of GetLomPlanuma() counts: below zero it reverses the fall, while zero leaves
    // it as it is.
    DrawFall(graphics, {GetOsX() - 1, GetVisinaNivelete() + 0.15}, GetLomPlanuma() < 0 ? -fall : fall);

    // Kept in a member because DrawHeading writes on this layer without ensuring it, so this
    // method has to run first.
    m_sketchLayer = EnsureRailwayLayer(graphics, "PLANUM", Colour::Red);
    const c_RuMnPrElement* const formation = GetProfil().FindElementByName(Type::Formation.surface.left);
    // A profile without a formation, or with one that has no points, gets the arrow alone, and the
    // method still succeeds.
    if (AcGePoint2dArray points; formation && formation->GetPoints2d(points) > 0)
        graphics.AddPolyline(c_PolyLine2d(points.begin(), points.end()), false, m_sketchLayer, ColourByLayer,
                             0, {});
    return true;
}

bool c_RuRlPrecniCalculation2::DrawHeading(c_ObjectArxGraphInt& graphics, double y) const {
    for (const std::string& line : {GetName(), m_railway.GetUnits().FormatStacValue(m_Stac),
                                    FormatText("h=%.0lf mm", std::abs(m_cant) * MillimetresPerMetre)}) {
        // An empty line still takes up its space, so the others keep their places: from y = 10 the
        // three stand at 10, 9.7 and 9.4.
        if (!line.empty()) Write(graphics, line, {m_neighbourOffset, y}, m_sketchLayer);
        y -= TextHeight + Leading;
    }
    return true;
}
