// The labels whose attributes show data of the user's choice: of curves, of grade breaks and of the user's
// own labels.

#include "alignment/Alignment.h"
#include "alignment/curves/GradeBreak.h"
#include "alignment/positions/AxisEnd.h"
#include "alignment/route/BlockObject.h"
#include "host/drawing/Colours.h"
#include "host/geometry/Angles.h"
#include "model/settings/DesignSettings.h"
#include "road/RoadObject.h"
#include "road/drawing/CurveLabels.h"
#include "road/plan/AxisLabels.h"
#include "road/plan/CardPlaces.h"
#include "road/plan/PlanLabel.h"
#include "xsection/links/EntityLinks.h"

namespace {

// At the ends of the axis a card would have nothing to show but its number.
bool SaysMoreThanItsNumber(const c_BlockDesc& card, const PlanLabel::Texts& values) {
    // Values and attributes share one index, so there must be an attribute for each value. One
    // filled value of another kind is enough; without values the answer is false.
    for (std::size_t i = 0; i < values.size(); ++i) {
        const DataType kind = card.attributes[i].kind;
        if (!values[i].empty() && kind != DataType::ApexNumber && kind != DataType::ApexLabel) return true;
    }
    return false;
}

}  // namespace

// Puts a card at the apex of each curve that has one and has more to show than its number. The
// block is set up once for the whole axis, while texts and rotation are worked out curve by curve.
void DrawOsBloki(const c_RuMnDesignObject& object, const std::string& layer) {
    if (!object.GetNastavitve().IsOn(Setting::DrawCurveLabels)) return;
    const PlanLabel label(object, Setting::CurveLabelBlock, layer, Colour::Yellow);
    if (!label) return;

    for (const c_RuMnKrivina& curve : object.GetOs().Items()) {
        c_Point2d apex;
        const PlanLabel::Texts values = label.GetValues(CurveValueTexts(object, curve));
        if (!curve.GetTeme(apex) || !SaysMoreThanItsNumber(label.GetDescription(), values)) continue;
        double bisector = 0;
        // Without a bisector the card is turned as for angle 0, whatever the failed call left
        // behind.
        if (!curve.GetKotSimetrale(bisector)) bisector = 0;
        const double rotation = label.GetDescription().GetRotation(bisector);
        ResultBuffer link = BuildXDataObjectLink(curve);
        // Apex and rotation are the same values that Insert gets, so a later turn starts from
        // where the card stands. They must be added before the link is moved away.
        if (label.GetDescription().angleMode == BlockAngleMode::FromDirection)
            AddCardPlace(link, apex, rotation);
        label.Insert(apex, rotation, values, std::move(link));
    }
}

// Draws a staff at each grade break, and at the staff's top the grades before and after it.
void DrawOsBlokiPolozaji(const c_RuRdRoadObject& road, const std::string& layer) {
    if (!road.GetNastavitve().IsOn(Setting::DrawGradeMarksInPlan)) return;
    PlanLabel staff(road, Setting::GradeApexInPlanBlock, layer, Colour::Yellow);
    if (!staff) return;
    PlanLabel before(road, Setting::GradeBeforeInPlanBlock, layer, Colour::Yellow);
    PlanLabel after(road, Setting::GradeAfterInPlanBlock, layer, Colour::Yellow);
    // A grade block that has failed stops the drawing before anything is inserted. One that is
    // merely not set is passed over further down, and the staff is still drawn.
    if (before.HasFailed() || after.HasFailed()) return;
    // The grades hang on the staff's top, which is worked out with the staff's scale, so the three
    // must share it.
    before.scale = after.scale = staff.scale;
    staff.rank = LabelRank::GradeStaff;
    before.rank = after.rank = LabelRank::Grade;

    // In the block's own units. The staff stands to the left of the axis and carries the grades.
    constexpr double StaffLength = 187.5;
    for (const c_RuMnKrivina& element : road.GetNiveleta().Items()) {
        const auto* gradeBreak = dynamic_cast<const c_RuMnKrivVertLom*>(&element);
        // The apex itself is not used: it only tells whether the break has one. The place comes
        // from the station.
        if (c_Point2d apex; !gradeBreak || !gradeBreak->GetTeme(apex)) continue;
        // The station typed for the last one is what the road's end is shown as, and may lie a hair beyond it.
        const double stac = gradeBreak->GetPosDefinition().GetStac(), end = road.GetOsEndStac();
        c_RuMnAlgnStacPoint place;
        if (!road.GetOs().GetPositionAtStac(place, stac - end < LostInShowing ? std::min(stac, end) : stac))
            continue;

        // With a scale of 0.1 and an axis angle of 0 the top lies 18.75 above the axis point. The
        // offset turns with the axis.
        const AcGePoint2d top =
            AcGePoint2d(place.point) + AcGeVector2d(0, StaffLength * staff.scale).rotatedBy(place.angle);
        const auto insertGrade = [&](const PlanLabel& label, auto getGrade) {
            double percent = 0;
            // An unknown grade is drawn level, that is, parallel to the axis.
            if (!(element.*getGrade)(percent)) percent = 0;
            label.Insert(top, place.angle + PercentToAngle(percent),
                         label.GetValues(CurveValueTexts(road, element)));
        };
        staff.Insert(place.point, place.angle, staff.GetValues(CurveValueTexts(road, element)));
        // The last element has no grade after it. The grade before is left out unless the previous
        // element is a grade break too, so the first break has none.
        if (after && element.GetNext()) insertGrade(after, &c_RuMnKrivina::GetNaklonPotem);
        if (before && dynamic_cast<const c_RuMnKrivVertLom*>(element.GetPrev()))
            insertGrade(before, &c_RuMnKrivina::GetNaklonPrej);
    }
}

void DrawOsBlockObjects(const c_RuMnDesignObject& object, const std::string& prefix) {
    for (const c_RuMnBlockObject& block : object.GetBlockObjects()) {
        double stac = 0;
        c_RuMnAlgnStacPoint place;
        // The order matters: the station must have been filled in before the axis is asked for its
        // position.
        if (!block.drawnInPlan || !block.GetStac(stac) || !object.GetOs().GetPositionAtStac(place, stac))
            continue;
        const c_BlockDesc& description = block.GetBlockOs();
        PlanLabel label(object, &description, prefix + description.layer, Colour::White);
        if (!label) continue;
        // With this rank the label may be moved or hidden to make room, and the user is told its
        // name if it is hidden.
        label.rank = LabelRank::MainPoint;
        label.Insert(place.point, description.GetRotation(place.angle), label.GetValues([&](DataType kind) {
            std::string text;
            block.GetValueText(kind, text, object.GetUnits());
            return text;
        }));
    }
}
