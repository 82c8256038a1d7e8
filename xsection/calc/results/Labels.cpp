/*
 * Puts block labels on a section: its name, the fall of the base course at the axis, and its
 * quantities. Each of the three Add functions first finds out whether there is a place for its
 * label, and makes it only then, so a section that lacks the place gets none. A label's points go
 * into its own line, and the description refers to the references that Append returns. Distances
 * meant for paper pass through OnPaper.
 */
#include "xsection/calc/results/Labels.h"

#include "model/settings/DesignSettings.h"
#include "xsection/route/SectionedRoute.h"

namespace {

const c_RuMnDesignNastavitve& SettingsOf(const SectionSide& section) {
    return section.calculation.GetDesignObject().GetNastavitve();
}

// None when the section has nothing to stand by.
NewPoint PlaceOfQuantities(const SectionSide& section) {
    AcGeBoundBlock2d bounds;
    if (!section.profile.GetBoundBlock(bounds)) return nullptr;
    const c_RuMnPrElement* const planum = section.Find(Type::SingleCarriageway.planumPoint);
    // The fallback beside the section is for one without this point. If the point is there but not
    // calculated, there is no label at all.
    if (!planum) return OverRightEnd(bounds, section.OnPaper(1));
    if (!planum->IsCalculated() || planum->GetPointCount() == 0) return nullptr;
    const AcGeVector2d offset(section.OnPaper(SettingsOf(section).GetDouble(Setting::SectionAreasOffsetX)),
                              section.OnPaper(SettingsOf(section).GetDouble(Setting::SectionAreasOffsetY)));
    return Along(planum->GetFirstPointReference(), offset, offset.length());
}

}  // namespace

c_BlockDesc FallArrow(bool fallsToTheRight) {
    const std::string name = fallsToTheRight ? "NaklonP_LR" : "NaklonP_RL";
    return {.blockName = name,
            .fileName = name + ".dwg",
            .layer = "RUVI_KOTA_NAKLON",
            .attributes = {c_BlockAttributeDesc(DataType::MarkedSlope, "NAKLON")}};
}

c_BlockDesc QuantitiesBlock() {
    return {.blockName = "RuviPpPovrsine", .fileName = "RUVI_Povrsine.dwg", .layer = "RUVI_BLOK_POVRSINE"};
}

NewPoint OverRightEnd(const AcGeBoundBlock2d& bounds, double paperFactor) {
    constexpr double OverTheMiddle = 8;
    const AcGePoint2d &low = bounds.minPoint(), &high = bounds.maxPoint();
    // For a box from y = 0 to y = 4 and a factor of 1 this is y = 10 at the right end: the middle
    // at 2, and 8 more.
    return Fixed(high.x, (low.y + high.y) / 2 + OverTheMiddle * paperFactor);
}

// Takes the first piece from the left whose ends enclose the axis. If a vertex lies right on the
// axis, that is the piece left of it. Of five points the pieces 0-1, 1-2 and 2-3 are tried, so a
// line of two points never gives one.
std::optional<LinePiece> FindPieceAtAxis(const SectionSide& section, const TypeName& line) {
    const c_RuMnPrElement* const element = section.Find(line);
    if (!element || !section.Find(Type::AxisLine)) return std::nullopt;
    const double axis = section.profile.GetXlinePosition(Type::AxisLine.left);
    // The last piece is the face in which the line ends.
    for (int i = 0; i + 2 < element->GetPointCount(); ++i)
        if (element->GetPointAt(i)->GetPositionRef().x <= axis &&
            axis <= element->GetPointAt(i + 1)->GetPositionRef().x)
            return LinePiece{element->GetPointReferenceAt(i), element->GetPointReferenceAt(i + 1)};
    return std::nullopt;
}

void MarkSlope(NewLabel<c_RuMnPrOpisBlockNaklon> label, const LinePiece& piece,
               c_RuMnPrOpisBlockNaklon::Format format) {
    // The middle is appended first and the start last, but SetPoints takes them as first, second,
    // middle.
    const PointRef middle = label.points.Append(Midway(piece.from, piece.to));
    const PointRef second = label.points.Append(At(piece.to));
    const PointRef first = label.points.Append(At(piece.from));
    label.description.SetPoints(first, second, middle, format);
    // The label turns its arrow downhill whenever its points are calculated.
    label.description.SetBlockDesc(FallArrow(true));
}

void AddNameBlock(const SectionSide& section, int numberOffset) {
    const c_BlockDesc* const block = SettingsOf(section).GetBlockDesc(Setting::SectionNameBlock);
    // The box serves only to tell whether the section has any extent. Both tests come before a
    // description number is taken, so a section without this label takes none.
    if (AcGeBoundBlock2d bounds; !block || !section.profile.GetBoundBlock(bounds)) return;
    auto owned = std::make_unique<c_RuMnPrOpisBlock>(section.profile.TakeDescriptionNumber() + numberOffset);
    // The reference is taken before the pointer is moved into the line. The description itself
    // doesn't move, so it can still be set up below.
    c_RuMnPrOpisBlock& description = *owned;
    Line points = section.NewLine<c_RuMnPrElementOpis>(Type::NameLabel, std::move(owned));
    constexpr double OverTheAxis = 4;
    // Without an axis point the label is made all the same, but gets no insert point here.
    if (section.Find(Type::AxisPoint))
        description.SetInsertPoint(
            points.Append(Above(section.Point(Type::AxisPoint, 1), section.OnPaper(OverTheAxis))));
    description.SetBlockDesc(*block);
}

void AddBaseCourseFallLabel(const SectionSide& section) {
    if (const auto piece = FindPieceAtAxis(section, Type::SingleCarriageway.baseCourse))
        MarkSlope({section, Type::BaseCourseFallLabel}, *piece, c_RuMnPrOpisBlockNaklon::Format::Percent);
}

void AddKolicineBlock(const SectionSide& section) {
    NewPoint place = PlaceOfQuantities(section);
    // Tested before the label is made, as its line would otherwise be left without a point.
    if (!place) return;
    NewLabel<c_RuMnPrOpisBlockPovrsine> label(section, Type::QuantitiesLabel);
    label.description.SetInsertPoint(label.points.Append(std::move(place)));
    label.description.SetBlockDesc(QuantitiesBlock());
}
