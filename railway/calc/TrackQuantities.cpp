#include "railway/calc/TrackQuantities.h"

#include "railway/calc/TrackSide.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/calc/results/Earthworks.h"
#include "xsection/calc/results/Outline.h"
#include "xsection/calc/results/Quantities.h"

namespace {

// Where the side of the fill begins to fall. Behind a ditch the fill slope begins lower down.
PointRef TopOfFill(const TrackSide& side) {
    return side.Point(side.Find(Type::SubgradeSlope) ? Type::SubgradeSlope : Type::FillSlope, PointId::Start);
}

}  // namespace

void BuildQuantities(const TrackSide& section) {
    const BySide<SideSlopes> slopes{{section.profile, Side::Left}, {section.profile, Side::Right}};
    if (!slopes.left.Main() || !slopes.right.Main()) return;
    CreateAutoKolicine(section.track);

    const CarriagewayTypes& lines = Type::Formation;
    const bool hasTwoLayers = HasTwoLayers(section.calculation, Carriageway::Single);
    // A shoulder counts in fill, and the right one only together with the left.
    AreaOutline upper(section, Type::UpperBaseCourseArea);
    upper.Along(hasTwoLayers ? lines.upperBaseCourse : lines.baseCourse);
    if (slopes.left.fill && slopes.right.fill) upper.Through(TopOfFill(section.On(Side::Right)));
    upper.BackAlong(lines.asphaltUndersides[1]);
    if (slopes.left.fill) upper.Through(TopOfFill(section.On(Side::Left)));

    if (hasTwoLayers)
        AreaOutline(section, Type::LowerBaseCourseArea)
            .Along(lines.baseCourse)
            .BackAlong(lines.upperBaseCourse);
}
