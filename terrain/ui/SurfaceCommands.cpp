/*
 * Holds terrain commands that work on the drawing through prompts: they draw or remove points,
 * draw triangles, and count where a picked line crosses a surface. Drawing and removing use the
 * active surface of the list, which the palette sets before it sends a command; the two crossing
 * commands take the first one. The removals go through selection, question, removal and
 * TellRemoved in that order.
 */
#include "terrain/ui/SurfaceCommands.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/PolyArc2d.h"
#include "host/geometry/PolyLine2d.h"
#include "host/prompts/AreaSelection.h"
#include "host/prompts/Deletion.h"
#include "host/prompts/ResourceGuard.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/editor/Jobs.h"
#include "platform/editor/view/View.h"
#include "platform/os/Format.h"
#include "platform/os/Language.h"
#include "terrain/application/TerrainPrompts.h"
#include "terrain/surfaces/SurfaceList.h"
#include "terrain/ui/Palettes.h"

namespace {

c_trPovrsina* ActiveSurface() {
    return c_trPovrsinaList::Get()->GetActive();
}

c_PolyLine2d OutlineOf(const AcDbObjectId& entity) {
    c_PolyLine2d outline;
    bool fromThreeD = false;
    GetGraphicalInterface().GetEntityPoints2d(entity, outline, fromThreeD);
    return outline;
}

bool IsClosed(const c_PolyLine2d& outline) {
    // The count is tested first, which also keeps front and back from being asked of an empty
    // outline.
    return outline.size() >= 3 && outline.front().IsEqual(outline.back());
}

// The places that a terrain point can have in an entity.
c_PolyLine2d PlacesIn(const AcDbObjectId& entity) {
    // Starts with the vertices of the outline. A point or block adds its position, and an entity
    // of another kind fails to open as either and adds nothing.
    c_PolyLine2d places = OutlineOf(entity);
    if (const Opened<AcDbPoint> point{entity}) places.AddPoint(point->position().plan());
    if (const Opened<AcDbBlockReference> block{entity}) places.AddPoint(block->position().plan());
    return places;
}

// False when the user gives up or selects nothing.
bool Select(ZeminText prompt, ZeminText nothingSelected, AcDbObjectIdArray& selection) {
    const SelectionPrompts prompts{ZeminPrompt(prompt), ZeminPrompt(prompt)};
    const int answer = ResGuardSSGet(":$", &prompts, selection);
    // Giving up is passed over silently; only an empty selection that wasn't cancelled is
    // mentioned.
    if (answer != RTCAN && selection.empty()) PrintZeminText(nothingSelected);
    return !selection.empty();
}

void TellRemoved(std::int64_t removed) {
    PrintZeminText(ZeminText::PointsRemoved, removed);
    // The number is printed even when it is 0, but then the project stays unmodified and the
    // palettes aren't rebuilt.
    if (removed == 0) return;
    GetZeminApp()->SetModified(true);
    RefreshTrPalettes();
}

bool MayRemovePointsOf(const c_trPovrsina& surface) {
    return MayDelete(FormatText(LoadZeminString(ZeminText::PointsOfSurface), surface.GetName()));
}

AcDbObjectId PickPolyline() {
    AcDbObjectId picked;
    AcGePoint3d place;
    ResGuardInitGet(InitGetAnyText, "e _ e");
    // Anything but a proper pick gives a null id. The callers don't test it; they test that the
    // path has at least two points.
    return ResGuardEntSel(HostText("\nPick a polyline: "), picked, place) == RTNORM ? picked : AcDbObjectId();
}

}  // namespace

void DrawPointsCommand() {
    c_trPovrsina* const surface = ActiveSurface();
    if (!surface) return;
    c_AreaSelection area;
    area.flags = AreaWindow | AreaView | AreaObject | AreaPrevious;
    const int choice = PromptAreaSelection(area);
    if (choice == AreaCancelled) return;

    c_trPovrsinaList& surfaces = *c_trPovrsinaList::Get();
    // Lives outside the job, because the drawing gets a pointer to it.
    c_PolyLine2d outline = choice == AreaObject ? OutlineOf(area.entity) : c_PolyLine2d();
    if (choice == AreaObject && !IsClosed(outline)) return PrintZeminText(ZeminText::NeedsClosedPolyline);
    std::int64_t drawn = 0;
    const auto draw = [&] {
        drawn = choice == AreaObject ? surfaces.DrawPointsInPolygons(surface, {&outline})
                                     : surfaces.DrawPointsInArea(surface, area.area);
    };
    if (RunJob(draw)) PrintZeminText(ZeminText::PointsDrawn, drawn);
}

void DrawTrianglesCommand() {
    c_trPovrsina* const surface = ActiveSurface();
    if (!surface) return;
    c_AreaSelection area;
    area.flags = AreaWindow | AreaView | AreaPrevious;
    if (PromptAreaSelection(area) == AreaCancelled) return;
    RunJob([&] { c_trPovrsinaList::Get()->DrawTriangles(surface, area.area); });
}

void RemovePointsCommand() {
    c_trPovrsina* const surface = ActiveSurface();
    if (!surface) return PrintZeminText(ZeminText::NoSurface);
    AcDbObjectIdArray selection;
    // The order matters: the user is asked to confirm only after something was selected.
    if (!Select(ZeminText::SelectPointsToRemove, ZeminText::NoEntitySelected, selection) ||
        !MayRemovePointsOf(*surface))
        return;

    const WaitCursor wait;
    std::size_t places = 0;
    std::int64_t removed = 0;
    for (const AcDbObjectId& entity : selection) {
        for (const c_Point2d& place : PlacesIn(entity)) {
            ++places;
            removed += surface->RemovePoint(place.x, place.y);
        }
    }
    // Entities without any place end this silently, while places that hit no terrain point are
    // still reported as 0 removed.
    if (places > 0) TellRemoved(removed);
}

void RemoveAreaCommand() {
    c_trPovrsina* const surface = ActiveSurface();
    if (!surface) return PrintZeminText(ZeminText::NoSurface);
    AcDbObjectIdArray selection;
    if (!Select(ZeminText::SelectAreas, ZeminText::NoLineSelected, selection) || !MayRemovePointsOf(*surface))
        return;

    std::vector<c_PolyLine2d> areas;
    for (const AcDbObjectId& entity : selection) areas.push_back(OutlineOf(entity));
    // Open outlines are dropped with one message for all of them, and the work goes on with the
    // rest: of three outlines with one open, two are used.
    if (std::erase_if(areas, [](const c_PolyLine2d& area) { return !IsClosed(area); }) > 0)
        PrintZeminText(ZeminText::NeedsClosedPolyline);
    if (areas.empty()) return;
    // Points into areas, which therefore must not grow or shrink from here on.
    std::vector<c_PolyLine2d*> polygons;
    for (c_PolyLine2d& area : areas) polygons.push_back(&area);
    std::int64_t removed = 0;
    if (RunJob([&] { removed = surface->RemovePointsInPolygons(polygons, true); })) TellRemoved(removed);
}

void IntersectPolyArcCommand() {
    c_PolyArc2d path;
    bool fromThreeD = false;
    const int count = GetGraphicalInterface().GetEntityPolyArc2d(PickPolyline(), path, fromThreeD);
    c_trPovrsina* const surface = c_trPovrsinaList::Get()->GetFirst();
    // A path needs two points to cross anything, so a missed pick or an empty list ends here
    // without a message.
    if (count < 2 || !surface) return;
    ct_trStacPoints crossings;
    surface->IntersectPolyArc(path, crossings, 0);
    PrintZeminText(ZeminText::LineCrossings, crossings.size());
    surface->DrawIntersections(path);
}

void IntersectPolyLineCommand() {
    const c_PolyLine2d path = OutlineOf(PickPolyline());
    c_trPovrsina* const surface = c_trPovrsinaList::Get()->GetFirst();
    if (path.size() < 2 || !surface) return;
    ct_trStacPoints crossings;
    surface->IntersectPolyLine(path, crossings, 0);
    PrintZeminText(ZeminText::LineCrossings, crossings.size());
}
