// The arrows that show where, and how steeply, the carriageway falls.

#include "alignment/Alignment.h"
#include "design/objects/DrawingGroups.h"
#include "host/drawing/Colours.h"
#include "model/settings/DesignSettings.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "road/crossfall/ResultantSlopes.h"
#include "road/drawing/DrawnSections.h"
#include "road/plan/PlanLabel.h"
#include "xsection/links/EntityLinks.h"

#include <numbers>

namespace {

// Goes by the size of the slope, whatever its sign. A value equal to a limit counts as between:
// with limits 0.5 and 2, -3 is above and 0.5 is between.
int ColourOfSlope(const c_RuMnDesignNastavitve& settings, double percent) {
    using enum Setting;
    if (std::abs(percent) > settings.GetDouble(ResultantSlopeUpperLimit))
        return settings.GetInt(ResultantSlopeColourAbove);
    if (std::abs(percent) < settings.GetDouble(ResultantSlopeLowerLimit))
        return settings.GetInt(ResultantSlopeColourBelow);
    return settings.GetInt(ResultantSlopeColourBetween);
}

}  // namespace

void c_RuRdRoadObject::DrawRezultirajociNakloni() {
    using std::numbers::pi;
    const LabelPlacesScope places;
    const c_RuMnDesignNastavitve& settings = GetNastavitve();
    const std::string layer = settings.GetPlanLayer(Setting::ResultantSlopesLayer);
    PlanLabel toLeft(*this, Setting::ResultantSlopeLeftBlock, layer, Colour::Yellow);
    PlanLabel toRight(*this, Setting::ResultantSlopeRightBlock, layer, Colour::Yellow);
    // Both blocks are needed, and this is settled before anything is erased.
    if (!toLeft || !toRight) return;
    // The left block's description holds for both.
    const c_BlockDesc& description = toLeft.GetDescription();
    toLeft.tags = toRight.tags = {"NAKLON"};
    toLeft.rank = toRight.rank = LabelRank::Slope;
    toLeft.scale = toRight.scale = description.GetScale(
        settings.GetDouble(Setting::PlanScale) * settings.GetDouble(Setting::ResultantSlopeBlockFactor));

    m_drawnSections->NoteDrawn(DrawingGroup::ResultantSlopes);
    DrawingGroupScope picture(*this, DrawingGroup::ResultantSlopes);
    picture.Erase();
    const ResultBuffer link = BuildXDataObjectLink(GetOs());
    for (const auto& [x, y, percent, direction, axisDirection] : GetRezultirajociNakloni()) {
        // Degrees become radians here, and the remainder brings the sum into -pi to pi, on which
        // the choice of block below relies.
        const double angle = std::remainder(description.angle * pi / 180 + axisDirection + direction, 2 * pi);
        // One value that is infinite or not a number spoils the whole sum, so a single test covers
        // all four.
        if (!std::isfinite(x + y + percent + angle)) continue;
        const bool pointsRight = std::abs(angle) < pi / 2;
        PlanLabel& arrow = pointsRight ? toRight : toLeft;
        arrow.colour = ColourOfSlope(settings, percent);
        // The left block already points left, so it is turned by what remains after half a turn:
        // 3pi/4 becomes -pi/4, and -3pi/4 becomes pi/4. Thus neither block is turned by more than
        // a quarter.
        arrow.Insert({x, y}, pointsRight ? angle : angle - std::copysign(pi, angle),
                     {FormatText("%.2lf%%", percent)}, link);
    }
}
