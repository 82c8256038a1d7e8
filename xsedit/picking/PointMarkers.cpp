#include "xsedit/picking/PointMarkers.h"

#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/values/BlockDescription.h"
#include "model/values/FlagList.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/profile/Profile.h"

#include <algorithm>

namespace {

constexpr const char* Layer = "RUVI_PPELEM_POINT";
constexpr double MarkerScale = 0.2;
constexpr double SamePlaceTolerance = 0.0001;

AcDbObjectId FindMarkerBlock(const char* name, const char* file) {
    return c_BlockDesc{.blockName = name, .fileName = file}.FindOrImportBlock();
}

// Whether it is built on a point of another element, and lies on it.
bool RepeatsOtherPoint(const c_RuMnPrElement& element, const c_RuMnPrElemPoint& point) {
    const c_RuMnPrProfil* const profile = element.GetOwnerProfile();
    if (!profile) return false;
    for (const c_RuMnPrElement& other : profile->GetElements().Items()) {
        if (other.GetElemTipId() == element.GetElemTipId()) continue;
        for (const auto& source : other.GetActivePointArray())
            if (c_RuMnPrElemPoint::IsSamePosition(point, *source, SamePlaceTolerance) &&
                point.IsBasedOn(other.GetPointReference(source->GetId())))
                return true;
    }
    return false;
}

// For the end of an outline that comes back to its first corner, and is built on that, the first corner.
const c_RuMnPrElemPoint& CornerMeantBy(const c_RuMnPrElement& element, const c_RuMnPrElemPoint& point) {
    const c_RuMnPrElemPoint& first = *element.GetFirstPoint();
    const bool isBack = element.GetPointCount() > 2 && &point == element.GetLastPoint() &&
                        c_RuMnPrElemPoint::IsSamePosition(point, first, SamePlaceTolerance) &&
                        point.IsBasedOn(element.GetFirstPointReference());
    return isBack ? first : point;
}

// A click takes the marker that was drawn last. On a road's edge lie also the borders of a lane that hasn't
// begun: what is built there belongs to the outermost point, nearest to an end of the line. Where the line comes
// back to its start, it's the first point, on which the others are built.
std::vector<const c_RuMnPrElemPoint*> InOrderOfDrawing(const c_RuMnPrElement& element, unsigned options) {
    std::vector<const c_RuMnPrElemPoint*> points;
    const int count = element.GetPointCount(), pairs = (count + 1) / 2;
    for (int drawn = 0; drawn < pairs; ++drawn) {
        const int i = options & MarkerOption::ToChange ? drawn : pairs - 1 - drawn;
        const int opposite = count - 1 - i;
        if (opposite != i) points.push_back(element.GetPointAt(opposite));
        points.push_back(element.GetPointAt(i));
    }
    return points;
}

}  // namespace

bool DrawPrElemPointMarkers(const c_RuMnPrElement* element, const c_Transform2d& view,
                            const c_FlagList* flags, unsigned options) {
    if (!element) return false;
    const bool linksElement = options & MarkerOption::LinkElement;
    const AcDbObjectId normal = FindMarkerBlock("RUVI_PPELEM_POINT", "PpElemPoint.dwg");
    const AcDbObjectId highlighted =
        linksElement ? FindMarkerBlock("RUVI_PPELEM_POINT_FULL", "PpElemPointFull.dwg") : normal;
    if (!normal || !highlighted) return false;
    c_GraphicalInterface& drawing = GetGraphicalInterface();
    drawing.EnsureLayer(Layer, Colour::Yellow);

    const c_RuMnPrProfil* const profile = element->GetOwnerProfile();
    const c_RuMnPrElemTip* const type = element->GetElemTip();
    std::vector<std::string> tags;
    if (options & MarkerOption::Labelled) tags = {"NAME", "DESC"};

    for (const c_RuMnPrElemPoint* const point : InOrderOfDrawing(*element, options)) {
        if (!point->IsCalculated()) continue;
        if (!(options & MarkerOption::EveryPoint) &&
            RepeatsOtherPoint(*element, CornerMeantBy(*element, *point)))
            continue;
        const bool isFlagged =
            linksElement && flags && flags->HasFlag(element->GetElemTipId().number, point->GetId());
        const ResultBuffer link = linksElement && profile
                                      ? BuildXDataPrElementLink(*profile, *element, view, point)
                                      : BuildXDataPrPointLink(*point);
        const AcGePoint2d& place = point->GetPositionRef();
        drawing.InsertBlockRef(isFlagged ? highlighted : normal, {view.GetX(place.x), view.GetY(place.y), 0},
                               0, MarkerScale, Layer, tags,
                               {std::to_string(point->GetId()), type ? type->ShownName() : ""}, link);
    }
    return true;
}
