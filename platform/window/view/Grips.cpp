/*
 * Picks the grip points of an entity by its class: one point for points, texts, block references
 * and circles, several for arcs and solids. Whatever matches none of these classes is left to
 * `MovableVertices`.
 */
#include "platform/window/view/Grips.h"

#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/editor/commands/DrawCommands.h"

namespace {

template <typename Entity>
const Entity* As(const AcDbEntity& entity) {
    // The cast is valid only because the class was checked before. Entities of derived classes
    // match too, so a special case for one would have to stand before its base class.
    return entity.isKindOf(Entity::desc()) ? static_cast<const Entity*>(&entity) : nullptr;
}

AcGePoint3d OnArc(const AcDbArc& arc, double angle) {
    const AcGePoint3d& centre = arc.center();
    // The angle is in radians, and the point takes the height of the centre.
    return {centre.x + arc.radius() * std::cos(angle), centre.y + arc.radius() * std::sin(angle), centre.z};
}

}  // namespace

AcGePoint3dArray GripPoints(const AcDbEntity& entity) {
    if (const auto* point = As<AcDbPoint>(entity)) return {point->position()};
    if (const auto* text = As<AcDbText>(entity)) return {text->position()};
    if (const auto* text = As<AcDbMText>(entity)) return {text->location()};
    if (const auto* reference = As<AcDbBlockReference>(entity)) return {reference->position()};
    if (const auto* circle = As<AcDbCircle>(entity)) return {circle->center()};
    if (const auto* arc = As<AcDbArc>(entity))
        return {OnArc(*arc, arc->startAngle()), OnArc(*arc, arc->endAngle()), arc->center()};
    if (const auto* solid = As<AcDbSolid>(entity))
        return {solid->corner(0), solid->corner(1), solid->corner(2), solid->corner(3)};
    return MovableVertices(entity);
}
