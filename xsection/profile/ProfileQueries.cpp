/*
 * Answers questions about a calculated section: which element or point lies at a place, how far
 * the section reaches, where its horizon is, and what its types and data are called. Most answers
 * come from a walk over m_elements, with the type map used to get from a name to an element or
 * back. The methods are const, but the elements and points that they hand out can be changed by
 * the caller. GetBoundBlock gives the frame and GetHorizonUnder the height by which the table and
 * the horizon line are placed.
 */
#include "host/geometry/Extents2d.h"
#include "model/values/DataValue.h"
#include "model/values/Units.h"
#include "platform/database/entities/Polylines.h"
#include "platform/os/Format.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ProfileDefinition.h"

#include <algorithm>

namespace {

constexpr double HorizonClearance = 2.0;  // metres, at least, between the horizon and the section

enum class Side { Left, Right };

c_RuMnPrElemPoint* FindOutermostPoint(const c_RuMnPrElementArray& elements, Side side,
                                      const c_RuMnPrElemTipIdArray& excluded,
                                      c_RuMnPrPointReference* reference) {
    // Turns both sides into one comparison, where the greater number lies farther out. On the
    // left, -6 and -4 become 6 and 4, so the point at -6 wins.
    const auto outwards = [&](const c_RuMnPrElemPoint* point) {
        return side == Side::Left ? -point->GetPositionRef().x : point->GetPositionRef().x;
    };
    c_RuMnPrElemPoint* outermost = nullptr;
    for (const c_RuMnPrElement& element : elements.Items()) {
        if (excluded.Contains(element.GetElemTipId())) continue;
        c_RuMnPrElemPoint* point =
            side == Side::Left ? element.GetLeftmostPoint() : element.GetRightmostPoint();
        // At equal distance the element that comes first keeps its place.
        if (!point || (outermost && outwards(point) <= outwards(outermost))) continue;
        outermost = point;
        // Written together with `outermost`, so the two name the same point. If nothing is found,
        // the caller's reference is left as it was.
        if (reference) *reference = element.GetPointReference(point->GetId());
    }
    return outermost;
}

// Null also for a profile that has no type map.
const c_RuMnPrElemTip* FindType(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& id) {
    const c_RuMnPrElemTipMap* types = profile.GetElemTipMap();
    return types ? types->FindById(id) : nullptr;
}

}  // namespace

c_RuMnPrElement* c_RuMnPrProfil::FindElementByName(std::string_view typeName) const {
    const c_RuMnPrElemTipMap* types = GetElemTipMap();
    const c_RuMnPrElemTip* type = types ? types->FindByName(typeName) : nullptr;
    return type ? FindElement(type->id) : nullptr;
}

// What measures or describes lines is nothing to build on, so the places are sought on lines alone. Nor is an
// axis or grade line, which crosses the whole section: one corner of a wall may lie at its height by chance.
bool c_RuMnPrProfil::FindPointAt(const AcGePoint2d& position, c_RuMnPrPointReference& point) const {
    // The search stops at the first line with a point there, and that call has filled in `point`.
    const bool isThere = std::ranges::any_of(m_elements.Items(), [&](const c_RuMnPrElement& element) {
        return IsLine(element.GetKind()) && element.FindPointAt(position, point);
    });
    // On a sidewalk's corner begins a shoulder in one section, and a berm in another. The corner is in all.
    while (isThere && !FindTmplElement(point.elementType)) {
        const auto* const onAnother = dynamic_cast<const c_RuMnPrElemPointVector*>(FindPoint(point));
        // A point set off by a distance has its base elsewhere, so going back would leave the
        // place that was asked for.
        if (!onAnother || onAnother->distanceMode != c_RuMnPrElemPointVector::DistanceMode::None) break;
        const c_RuMnPrElement* const other = FindElement(onAnother->basePoint.elementType);
        // The base is tested before `point` is changed, so a break leaves the last point that was
        // good, and the answer is still true.
        if (!other || !IsLine(other->GetKind())) break;
        point = onAnother->basePoint;
    }
    return isThere;
}

bool c_RuMnPrProfil::FindElementAtPoint(const AcGePoint2d& position, c_RuMnPrElement*& element) const {
    // No element has a null address, so nothing is skipped.
    return FindOtherElementAtPoint(position, nullptr, element);
}

bool c_RuMnPrProfil::FindOtherElementAtPoint(const AcGePoint2d& position, const c_RuMnPrElement* skipped,
                                             c_RuMnPrElement*& element) const {
    // Where lines overlap, the first in the stored order is taken. Without a hit `element` keeps
    // its value.
    for (c_RuMnPrElement& one : m_elements.Items()) {
        if (&one == skipped || !IsLine(one.GetKind()) || one.GetKind() == ElementKind::ConstructionLine ||
            !one.IsPointOn(position))
            continue;
        element = &one;
        return true;
    }
    return false;
}

c_RuMnPrElemPoint* c_RuMnPrProfil::FindLeftmostPoint(const c_RuMnPrElemTipIdArray& excluded,
                                                     c_RuMnPrPointReference* reference) const {
    return FindOutermostPoint(m_elements, Side::Left, excluded, reference);
}

c_RuMnPrElemPoint* c_RuMnPrProfil::FindRightmostPoint(const c_RuMnPrElemTipIdArray& excluded,
                                                      c_RuMnPrPointReference* reference) const {
    return FindOutermostPoint(m_elements, Side::Right, excluded, reference);
}

bool c_RuMnPrProfil::GetBoundBlock(AcGeBoundBlock2d& bounds) const {
    AcGeBoundBlock2d all;
    for (const c_RuMnPrElement& element : m_elements.Items()) {
        AcGeBoundBlock2d one;
        // Construction lines wait for the second pass, as they have no ends that could bound a
        // section.
        if (element.GetKind() != ElementKind::ConstructionLine && element.GetBoundBlock(one)) all.extend(one);
    }
    // Construction lines alone make no bounds.
    if (all.isEmpty()) return false;

    for (const c_RuMnPrElement& element : m_elements.Items()) {
        if (element.GetKind() != ElementKind::ConstructionLine) continue;
        // The cast is not checked: whatever has the kind ConstructionLine must be a
        // c_RuMnPrElementXline.
        const auto& line = static_cast<const c_RuMnPrElementXline&>(element);
        // Starting from a corner of the block means that a direction the line doesn't decide adds
        // nothing. With a block from (2, 100) to (8, 103) and an upright axis at x = 0, the reach
        // is (0, 100), and the block grows to the left alone.
        AcGePoint2d reach = all.minPoint();
        if (line.GetDirection().y != 0) reach.x = line.GetBasePoint().x;
        if (line.GetDirection().x != 0) reach.y = line.GetBasePoint().y;
        all.extend(reach);
    }
    bounds = all;
    return true;
}

// Unlike GetBoundBlock, this takes construction lines by their own extents, and needs no other
// element beside them.
bool c_RuMnPrProfil::GetExtentsWithAxis(c_Extents2d& extents) const {
    c_Extents2d all;
    bool found = false;
    for (const c_RuMnPrElement& element : m_elements.Items()) {
        c_Extents2d one;
        if (!element.GetGeomExtents(one)) continue;
        all.Include({one.xmin, one.ymin});
        all.Include({one.xmax, one.ymax});
        found = true;
    }
    if (found) extents = all;
    return found;
}

bool c_RuMnPrProfil::GetXRange(double& minimum, double& maximum) const {
    c_RuMnPrElemTipIdArray types;
    CollectElemTipIds(types);
    AcGePoint2dArray points;
    // The points of the elements gather in one array, so GetPoints2d has to add to it and not
    // replace what is there.
    for (const c_RuMnPrElemTipId& type : types)
        if (const c_RuMnPrElement* element = FindElement(type)) element->GetPoints2d(points);
    // The range is left untouched though the answer is true, so a caller must set both ends
    // beforehand, as DrawTableRow does with 0.
    if (points.empty()) return true;

    const auto [left, right] = std::ranges::minmax(points, {}, &AcGePoint2d::x);
    minimum = left.x;
    maximum = right.x;
    return true;
}

double c_RuMnPrProfil::GetXlinePosition(std::string_view typeName) const {
    const auto* line = dynamic_cast<const c_RuMnPrElementXline*>(FindElementByName(typeName));
    if (!line) return 0;
    // An upright line is placed by its x, and others by the y of their base point. The 0 for a
    // missing line can't be told from a line that lies at 0.
    return line->GetDirection().x == 0 ? line->GetBasePoint().x : line->GetBasePoint().y;
}

double c_RuMnPrProfil::GetHorizonHeight() const {
    AcGeBoundBlock2d bounds;
    return GetBoundBlock(bounds) ? GetHorizonUnder(bounds) : 0;
}

double c_RuMnPrProfil::GetHorizonUnder(const AcGeBoundBlock2d& bounds) const {
    if (!FindElementByName(SectionedRoute::NiveletaName)) return 0;
    // Rounded down to a whole metre, so the clearance is at least 2 and less than 3: a lowest
    // point at 101.7 gives 99, and one at 102 gives 100.
    return std::floor(bounds.minPoint().y - HorizonClearance);
}

bool c_RuMnPrProfil::FindPointAlignment(const c_RuMnPrElemPoint* point, bool horizontal, int& index) const {
    // Set before the first return, so the caller has a usable index even when the answer is false.
    index = SectionedRoute::MainAlignment;
    const SectionedRoute* object = GetDesignObject();
    // A conditional point stands for the alternative now valid. If there is none, `point` becomes
    // null and the next test ends the search.
    if (const auto* conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(point))
        point = conditional->GetValidAlternativePoint();
    if (!point || !object) return false;

    const auto findIndex = [&](const c_RuMnPrElemTipId& type) {
        const c_RuMnPrElemTip* const found = FindType(*this, type);
        return found && (horizontal ? object->FindOsIndex(found->name, index)
                                    : object->FindNiveletaIndex(found->name, index));
    };
    // An intersection is judged by the first of its elements alone.
    if (const auto* hit = dynamic_cast<const c_RuMnPrElemPointIntersect*>(point))
        return !hit->elementTypes.empty() && findIndex(hit->elementTypes.front());
    if (const auto* separate = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(point)) {
        const c_RuMnPrElementXline* line =
            horizontal ? separate->GetXConstructionLine() : separate->GetYConstructionLine();
        // The result of the lookup is not used: a construction line is enough for a true answer,
        // and the index stays at the main alignment if its type is unknown.
        if (line) findIndex(line->GetElemTipId());
        return line != nullptr;
    }
    // What is left belongs to the main alignment, except points of the kinds Vector and
    // Conditional, for which the answer is false.
    return point->GetKind() != PointKind::Vector && point->GetKind() != PointKind::Conditional;
}

bool c_RuMnPrProfil::GetGlobalLine(int number, AcDbPolyline& line) const {
    // There is one such line, level and 10 long, at 1 below the origin. It does not depend on the
    // profile.
    if (number != 1) return false;
    line.appendVertex({-5, -1});
    line.appendVertex({5, -1});
    return true;
}

bool c_RuMnPrProfil::GetElemTipName(const c_RuMnPrElemTipId& type, std::string& name) const {
    const c_RuMnPrElemTip* found = FindType(*this, type);
    if (found) name = found->ShownName();
    return found != nullptr;
}

bool c_RuMnPrProfil::GetPointRefName(const c_RuMnPrPointReference& point, std::string& name) const {
    const c_RuMnPrElemTip* found = FindType(*this, point.elementType);
    // Point 2 of a type shown as Kerb is named "Kerb.2".
    if (found) name = FormatText("%s.%ld", found->ShownName(), point.pointId);
    return found != nullptr;
}

bool c_RuMnPrProfil::GetDataVal(DataType type, c_RuMnDataVal& value) const {
    // Cleared first, so that nothing from an earlier call remains when there is no definition.
    value.Clear();
    const c_RuMnPrProfilDef* definition = GetProfilDef();
    if (definition) definition->GetDataVal(type, value);
    // Tells whether there is a definition to ask, not whether it had a value of this type.
    return definition != nullptr;
}

std::string c_RuMnPrProfil::GetDataValText(DataType type, const SectionedRoute* unitsOwner) const {
    c_RuMnDataVal value;
    if (!unitsOwner || !GetDataVal(type, value)) return {};
    return unitsOwner->GetUnits().FormatByDataType(type, value);
}
