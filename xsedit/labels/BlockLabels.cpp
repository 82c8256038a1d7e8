/*
 * Adds labels to a section by the user's picks: blocks of his choice, height marks, slopes and a
 * list of areas. The answers are gathered first. Only then is a UserLabel made, which gets its
 * description by Describe and its points by Append, and Place concludes it. So giving up on the
 * way leaves no label behind. AddHeightMark and AddSlopeLabel end their command's loop by false;
 * true leads to the next question, also where no label came about.
 */
#include "xsedit/labels/BlockLabels.h"

#include "model/values/ValueId.h"
#include "road/ui/shared/BlockDialog.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/calc/results/Labels.h"
#include "xsection/descriptions/BlockDescriptions.h"
#include "xsection/route/PaperFactor.h"
#include "xsedit/elements/PointEditing.h"
#include "xsedit/labels/UserLabel.h"

namespace {

using Variant = c_RuMnPrOpisBlockKota::Variant;
using SlopeFormat = c_RuMnPrOpisBlockNaklon::Format;

void AddBlock(LabelledSection& section) {
    constexpr int NumberOfFreeBlocks = 10000;
    const PointRef point = PickAnchor(section, false).point;
    c_BlockDesc block;
    if (point.IsEmpty() || !ShowDlgBlockDef(block, {})) return;
    if (block.blockName.empty() && block.fileName.empty()) return;

    UserLabel label(*section.profile);
    // Free blocks share this one number, while the other labels here count on by NextNumber.
    auto& description = label.Describe<c_RuMnPrOpisBlock>(NumberOfFreeBlocks);
    description.SetInsertPoint(label.Append(At(point)));
    description.SetBlockDesc(block);
    label.Place();
}

// At the first pick's point, or else where its element meets a second one. Null when the picks give neither.
NewPoint PickPlaceOfHeight(const LabelledSection& section, const PickedAnchor& first) {
    // The second pick overwrites profile and view, so it works on a copy, and the caller's section
    // stays the one in which the label is made.
    LabelledSection other = section;
    c_RuMnPrElement* second = nullptr;
    PickPrElement(other.profile, second, other.view);
    if (!first.point.IsEmpty()) return At(first.point);
    if (!second) return nullptr;
    if (IsSameSection(*other.profile, *section.profile))
        return Crossing(second->GetElemTipId(), *first.element);
    Tell(PickText::OtherSection);
    return nullptr;
}

// With Enter it stays. False when the user gives up.
bool AskVariant(Variant& variant) {
    const auto answer = AskKeyword({LabelText::HeightPlace, LabelText::HeightPlaceKeywords, 0});
    if (answer.Is("Levozgoraj")) variant = Variant::LeftAbove;
    if (answer.Is("levOspodaj")) variant = Variant::LeftBelow;
    if (answer.Is("Desnozgoraj")) variant = Variant::RightAbove;
    if (answer.Is("deSnospodaj")) variant = Variant::RightBelow;
    return !answer.IsCancelled();
}

// False when the user gives up.
bool AddHeightMark(LabelledSection& section, Variant& variant) {
    const PickedAnchor first = PickAnchor(section, true);
    if (!first.element) return false;
    NewPoint place = PickPlaceOfHeight(section, first);
    if (!place) return true;
    if (!AskVariant(variant)) return false;
    const auto scale = AskNumber({LabelText::BlockScale, "", InitGetNoZero | InitGetNoNegative});
    // Enter gives an empty answer and leaves the block at its own scale; an answer that is neither
    // a number nor empty is a cancel.
    if (!scale && !scale.IsEmpty()) return false;

    c_BlockDesc block{.layer = "RUVI_KOTA_VISINSKA"};
    if (scale) block.scale = scale.value;
    UserLabel label(*section.profile);
    auto& mark = label.Describe<c_RuMnPrOpisBlockKota>(label.NextNumber(), variant);
    mark.SetInsertPoint(label.Append(std::move(place)));
    mark.SetBlockDesc(block);
    label.Place();
    return true;
}

std::optional<SlopeFormat> AskSlopeFormat() {
    const auto answer = AskKeyword({LabelText::SlopeFormat, LabelText::SlopeFormatKeywords});
    if (answer.Is("Procent")) return SlopeFormat::Percent;
    if (answer.Is("Razmerje")) return SlopeFormat::Ratio;
    return std::nullopt;
}

// The label turns its arrow downhill by itself, whenever it is calculated.
c_BlockDesc SlopeBlock(SlopeFormat format) {
    c_BlockDesc block = FallArrow(false);
    // Name and file are replaced; the rest stays as FallArrow gives it.
    if (format == SlopeFormat::Ratio) {
        block.blockName = "NaklonR";
        block.fileName = "NaklonR.dwg";
    }
    return block;
}

// False when the user gives up picking.
bool AddSlopeLabel() {
    LabelledSection section;
    c_RuMnPrElement* element = nullptr;
    c_RuMnPrElemPoint* listed = nullptr;
    PickPrElementWithPoint(section.profile, element, listed, section.view, AnyLine());
    if (!element) return false;
    c_RuMnPrPointReferenceArray ends;
    PickNPoints(section.profile, element, ends, section.view, 2);
    if (ends.size() < 2) return false;
    const c_RuMnPrProfil& profile = *section.profile;
    // The user isn't asked for a format when the section has no design object or one of the ends
    // isn't found in it; he can pick others.
    if (!profile.GetDesignObject() || !profile.FindPoint(ends[0]) || !profile.FindPoint(ends[1])) return true;
    const auto format = AskSlopeFormat();
    if (!format) return true;

    UserLabel label(profile);
    auto& slope = label.Describe<c_RuMnPrOpisBlockNaklon>(label.NextNumber());
    // The description refers to the label's points by what Append returns. They are added middle
    // first, but SetPoints takes them as first, second, middle.
    const PointRef middle = label.Append(Midway(ends[0], ends[1]));
    const PointRef second = label.Append(At(ends[1]));
    const PointRef first = label.Append(At(ends[0]));
    slope.SetPoints(first, second, middle, *format);
    slope.SetBlockDesc(SlopeBlock(*format));
    label.Place();
    return true;
}

// Up and to the right of the axis; in a section without one, over its right end. Null when it has nothing to
// stand by.
NewPoint PlaceOfAreaList(const c_RuMnPrProfil& profile) {
    constexpr double OverTheAxis = 6;
    AcGeBoundBlock2d bounds;
    if (!profile.GetBoundBlock(bounds)) return nullptr;
    const c_RuMnPrElement* const axis = profile.FindElementByName(Type::AxisPoint.left);
    const double paperFactor = GetPaperFactor(profile.GetDesignObject());
    if (!axis) return OverRightEnd(bounds, paperFactor);
    // An axis that isn't calculated yet gives no place at all, rather than one over the right end.
    if (!axis->IsCalculated() || axis->GetPointCount() == 0) return nullptr;
    // The distance grows with the paper factor: 6 at factor 1, 12 at factor 2.
    return ByHeight(axis->GetFirstPointReference(), {1, 1}, OverTheAxis * paperFactor);
}

}  // namespace

void AddBlocksCommand() {
    LabelledSection section;
    // Picked once for all blocks; AddSlopeLabel instead takes the section from the element that is
    // picked for each label.
    if (!section.Pick()) return;
    while (WantsToAdd(LabelText::BlockMenu, LabelText::BlockMenuKeywords)) AddBlock(section);
}

void AddHeightMarksCommand() {
    LabelledSection section;
    if (!section.Pick()) return;
    // Lives as long as the command, so Enter repeats the place that was chosen for the mark
    // before; for the first one it is LeftAbove.
    Variant variant = Variant::LeftAbove;
    while (WantsToAdd(LabelText::MeasureMenu))
        if (!AddHeightMark(section, variant)) return;
}

void AddSlopeLabelsCommand() {
    while (WantsToAdd(LabelText::SlopeMenu))
        if (!AddSlopeLabel()) return;
}

void AddAreaListCommand() {
    constexpr int NumberOffset = 30000;
    LabelledSection section;
    if (!WantsToAdd(LabelText::AreasMenu) || !section.Pick()) return;
    NewPoint place = PlaceOfAreaList(*section.profile);
    if (!place) return;

    UserLabel label(*section.profile);
    // With 7 as the next number the list gets 30007.
    auto& list = label.Describe<c_RuMnPrOpisBlockPovrsine>(label.NextNumber() + NumberOffset);
    list.SetInsertPoint(label.Append(std::move(place)));
    list.SetBlockDesc(QuantitiesBlock());
    label.Place();
}
