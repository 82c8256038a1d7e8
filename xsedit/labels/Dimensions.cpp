/*
 * Asks for a first anchor, an end point, a place for the dimension line and a direction, and makes
 * a dimension from them. The first anchor may be an element without a point, and then the
 * dimension runs from that element. AddDimension does one round; its result tells the menu loop
 * whether to go on.
 */
#include "xsedit/labels/Dimensions.h"

#include "xsection/descriptions/DimensionDescription.h"
#include "xsedit/labels/UserLabel.h"

namespace {

using Direction = c_RuMnPrOpisDimension::Direction;

std::optional<Direction> AskDirection() {
    const auto answer = AskKeyword({LabelText::Direction, LabelText::DirectionKeywords});
    if (answer.Is("Horizontalno")) return Direction::Horizontal;
    if (answer.Is("Vertikalno")) return Direction::Vertical;
    if (answer.Is("Posevno")) return Direction::Aligned;
    return std::nullopt;
}

// False when the user gives up.
bool AddDimension(LabelledSection& section) {
    const PickedAnchor first = PickAnchor(section, true);
    if (!first.element) return false;
    // Binds to the profile itself and not to the section's pointer, so it still means the first
    // section after the second pick has moved section.profile.
    const c_RuMnPrProfil& profileOfFirst = *section.profile;
    const PickedAnchor second = PickAnchor(section, false);
    const c_RuMnPrElemPoint* const end = section.profile->FindPoint(second.point);
    if (!end) return false;
    // True leads back to the menu, so an end in another section costs only this dimension, while
    // false would end the command.
    if (!IsSameSection(profileOfFirst, *section.profile)) {
        Tell(PickText::OtherSection);
        return true;
    }
    auto line = AskPoint({LabelText::DimensionLine});
    const auto direction = line ? AskDirection() : std::nullopt;
    if (!direction) return false;
    section.view.InvertPoint(line.value);
    // With the end at (10, 4) and the line picked at (12, 7) the offset is (2, 3); in a mirrored
    // view it becomes (-2, 3).
    AcGeVector3d offset(line.value.x - end->GetPositionRef().x, line.value.y - end->GetPositionRef().y, 0);
    // Mirroring moves the points, and leaves the offset as it is.
    if (section.view.scaleX < 0) offset.x = -offset.x;

    UserLabel label(*section.profile);
    auto& dimension = label.Describe<c_RuMnPrOpisDimension>(label.NextNumber());
    // Both points stand at the end: one is measured to, the other is what the line's offset starts
    // from.
    const PointRef linePoint = label.Append(At(second.point));
    const PointRef to = label.Append(At(second.point));
    if (first.point.IsEmpty())
        dimension.SetElementDimension(*first.element, to, linePoint, offset, *direction);
    else
        dimension.SetPointsDimension(label.Append(At(first.point)), to, linePoint, offset, *direction);
    label.Place();
    return true;
}

}  // namespace

void AddDimensionsCommand() {
    LabelledSection section;
    if (!section.Pick()) return;
    while (WantsToAdd(LabelText::MeasureMenu, LabelText::DimensionMenuKeywords))
        if (!AddDimension(section)) return;
}
