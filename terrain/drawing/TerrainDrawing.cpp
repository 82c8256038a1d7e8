// How the points, strings and triangles of the terrain database look in a drawing.

#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/drawing/ObjectGroup.h"
#include "host/geometry/Transform2d.h"
#include "host/modules/ProgramDrawings.h"
#include "host/stored/DrawingProjects.h"
#include "platform/database/entities/Blocks.h"
#include "platform/editor/view/View.h"
#include "platform/os/Format.h"
#include "platform/os/JobMeter.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/application/TerrainPrompts.h"
#include "terrain/drawing/DrawnGroups.h"
#include "terrain/drawing/EntityLinks.h"
#include "terrain/model/PointsOnCurve.h"
#include "terrain/model/TerrainDatabase.h"

#include <unordered_set>

namespace {

// Object groups with the pictures of groups: their ids are those of the surface and the group.
constexpr int PointPicture = 26;
constexpr int StringPicture = 27;
constexpr int TrianglePicture = 28;  // of a whole surface

// The block is measured in millimetres on paper, for plans 1:200.
constexpr double BlockScale = 0.2;

// Strings that are break lines go on this layer of their own; DrawNiz and the group's Draw both
// take the name from here, so that the layer made is the layer used.
std::string ConstraintLayer(const c_RuTrTockaNastavitve& settings) {
    return settings.layer + "_Constraints";
}

// A project that has no index is skipped. The guard is a temporary, so the group is current just
// for this one statement.
void ErasePicture(const c_RuTrDatabase& database, int kind, const c_RuTrPovrsinaId& povrsina, long group) {
    if (FindProjectIndex(database.GetName()) > 0)
        c_ObjectGroupGuard(database.GetName(), kind, povrsina.value, group).EraseGroup();
}

// Inserts the blocks that show a surface's points.
class TockaBlocks {
public:
    // An empty layer is the surface's own. There, a missing block is told.
    TockaBlocks(const c_RuTrPovrsina& povrsina, const c_RuTrDatabase& database, std::string_view layer = {})
        : m_settings(povrsina.GetSettings()), m_povrsina(povrsina.GetId()), m_layer(layer) {
        // On failure m_block stays empty and the object converts to false; callers test that
        // before they draw.
        if (!m_settings.EnsureTockaBlock(m_block)) {
            if (layer.empty())
                PrintZeminText(ZeminText::BlockIsMissing, m_settings.blockName, m_settings.blockFile);
            return;
        }
        // Asked for after the block has been found, so that a failed attempt doesn't add the
        // project to the list.
        m_project = GetProjectIndexOrAdd(database.GetName());
        // A layer that the caller names is taken as it is; making it is up to the caller.
        if (!m_layer.empty()) return;
        m_layer = m_settings.layer;
        GetGraphicalInterface().EnsureLayer(m_layer, m_settings.colour);
    }

    // False when there is no block to insert.
    explicit operator bool() const { return bool(m_block); }

    // The place is given apart from the point, because views draw it somewhere else than in plan.
    // The block lies at height 0 and shows the real height as text: 312.456 becomes "312.46". Tags
    // and texts are matched by their order, so both lists must be changed together.
    bool Draw(const c_RuTrTocka& tocka, const AcGePoint2d& place) const {
        AcDbObjectId id;
        return GetGraphicalInterface().InsertBlockRefWithAttributes(
            m_block, id, {place.x, place.y, 0}, 0, BlockScale, m_layer,
            {m_settings.heightTag, m_settings.nameTag, m_settings.opisTag},
            {FormatText("%.2lf", tocka.point.z), tocka.name, tocka.opis},
            BuildTockaXData(m_project, tocka.id, m_povrsina), -1);
    }

    void Draw(const c_RuTrDatabase& database, const c_RuTrTockaIdArray& ids) const {
        JobMeter progress(LoadZeminString(ZeminText::DrawingProgress), ids.size());
        for (const c_RuTrTockaId& id : ids) {
            progress.next();
            // Ids without a record in the database are passed over, but still move the progress
            // on.
            if (const c_RuTrTocka* tocka = database.FindTocka(id)) Draw(*tocka, tocka->point.plan());
        }
    }

private:
    // A reference into the surface, so this object must not outlive it; the callers here keep it
    // for one drawing call.
    const c_RuTrTockaNastavitve& m_settings;
    c_RuTrPovrsinaId m_povrsina;
    std::string m_layer;
    AcDbObjectId m_block;
    int m_project = 0;
};

// In the current picture: two heights over each other can't be read, and one of them is wrong.
void EraseFormerBlock(const c_RuTrTocka& tocka) {
    for (const AcDbObjectId& entity : GetGraphicalInterface().GetObjectGroupIds()) {
        const Opened<AcDbBlockReference> block(entity);
        // An exact comparison will do, since Draw put the block at these very coordinates. It
        // suits a point whose height, name or text has changed; a block at another place is left
        // standing.
        if (!block || block->position().plan() != tocka.point.plan()) continue;
        c_RuTrTockaId shown;
        c_RuTrPovrsinaId povrsina;
        if (ReadTockaXData(*block, shown, povrsina) && shown == tocka.id)
            GetGraphicalInterface().EraseEntity(entity);
    }
}

// The points of the group, but for those that another one's picture shows already.
c_RuTrTockaIdArray PointsToDraw(const c_RuTrSkupTock& group, const c_RuTrPovrsina& surface,
                                const c_RuTrDatabase& database) {
    c_RuTrTockaIdArray points = group.GetTockaIds();
    const auto isShared = [&](const c_RuTrTockaId& id) { return database.IsInSeveralGroups(id); };
    // Without shared points no other picture has to be searched, which spares opening all their
    // entities.
    if (std::ranges::none_of(points, isShared)) return points;
    std::unordered_set<c_RuTrTockaId> shown;
    for (const c_RuTrSkupTockId& other : surface.GetSkupTockIds()) {
        if (other == group.id) continue;
        // Makes the other group's picture current, for this turn of the loop. Only groups of the
        // same surface are looked at, so a point may still be drawn once for each surface.
        const c_ObjectGroupGuard picture(database.GetName(), PointPicture, surface.GetId().value,
                                         other.value);
        for (const AcDbObjectId& entity : GetGraphicalInterface().GetObjectGroupIds()) {
            c_RuTrTockaId tocka;
            c_RuTrPovrsinaId povrsina;
            // Entities that can't be opened, that show a string or that belong to another project
            // give false and don't hide a point.
            if (ReadTockaXData(entity, tocka, povrsina)) shown.insert(tocka);
        }
    }
    std::erase_if(points, [&](const c_RuTrTockaId& id) { return shown.contains(id); });
    return points;
}

// The colour is left to the layer, which is how break lines get their own. The link to the record
// is attached once the polyline exists; without it, nothing could lead from the picture back to
// the string.
void DrawNiz(const c_RuTrNiz& niz, const c_RuTrTockaNastavitve& settings, int project) {
    AcGePoint3dArray points;
    niz.GetPoints3d(points);
    const std::string layer = niz.constraint ? ConstraintLayer(settings) : settings.layer;
    AcDbObjectId id;
    if (GetGraphicalInterface().Add3dPolyline(id, points, layer, ColourByLayer, 0, {}))
        GetGraphicalInterface().SetEntityXData(id, BuildNizXData(project, niz.GetNizId(), niz.povrsina));
}

// The side is 1, or -1 for a view that runs from right to left.
int DrawInView(const TockaBlocks& blocks, const c_RuTrTockeOnCurve& points, const c_Transform2d& view,
               double side) {
    // The side is applied before the view's transformation: a point at 12.5 along the curve goes
    // to view.GetX(-12.5) in a mirrored view, while its height is the same in both. Points that
    // the database no longer has are not drawn, yet the number given is that of all places on the
    // curve.
    if (!blocks) return 0;
    for (int i = 0; i < points.GetCount(); ++i) {
        const c_RuTrTocka* tocka = points.GetTocka(i);
        if (!tocka) continue;
        const AcGePoint2d place = points.GetPoint2dAt(i);
        blocks.Draw(*tocka, {view.GetX(side * place.x), view.GetY(place.y)});
    }
    return points.GetCount();
}

}  // namespace

bool c_RuTrTockaNastavitve::EnsureTockaBlock(AcDbObjectId& block) const {
    c_ObjectArxGraphInt& drawing = GetGraphicalInterface();
    const std::string file = FindProgramDrawing(ZeminResources(), blockFile);
    return drawing.ImportBlockFromDwg(file, blockName, block, false, nullptr);
}

// Points of groups that aren't included don't count.
int c_RuTrPovrsina::GetTockaCount() const {
    c_RuTrTockaIdArray ids;
    GetTockaIdsOfIncludedGroups(ids);
    return static_cast<int>(ids.size());
}

bool c_RuTrPovrsina::DrawTocka(const c_RuTrTockaId& id) const {
    // Finding the group also vouches for the point, whose record is used below without a test.
    const c_RuTrSkupTock* group = m_database ? m_database->FindSkupTockOf(id) : nullptr;
    if (!group) return false;
    const TockaBlocks blocks(*this, *m_database);
    if (!blocks) return false;
    const c_RuTrTocka& tocka = *m_database->FindTocka(id);
    // Must come before the next two calls: the former block is looked for in the current picture,
    // and the new one is added to it.
    const c_ObjectGroupGuard picture(m_database->GetName(), PointPicture, m_id.value, group->id.value);
    EraseFormerBlock(tocka);
    return blocks.Draw(tocka, tocka.point.plan());
}

// Opens no object group of its own, so the blocks join whatever picture the caller has made
// current. The number given is that of the ids asked for, found or not.
int c_RuTrPovrsina::DrawTocke(const c_RuTrTockaIdArray& ids, std::string_view layer) const {
    if (!m_database) return 0;
    const TockaBlocks blocks(*this, *m_database, layer);
    if (!blocks) return 0;
    blocks.Draw(*m_database, ids);
    return static_cast<int>(ids.size());
}

int c_RuTrPovrsina::DrawTockeOnCurve(const c_RuTrTockeOnCurve& points, const c_Transform2d& view,
                                     std::string_view layer) const {
    return m_database ? DrawInView({*this, *m_database, layer}, points, view, 1) : 0;
}

int c_RuTrPovrsina::DrawTockeOnCurveMirrored(const c_RuTrTockeOnCurve& points, const c_Transform2d& view,
                                             std::string_view layer) const {
    return m_database ? DrawInView({*this, *m_database, layer}, points, view, -1) : 0;
}

void c_RuTrPovrsina::DrawGroups() const {
    // Made only to see whether there is a block, as each group's Draw makes its own. If the block
    // is missing, that is told once here and not again for every group. Strings need no block and
    // are drawn in any case.
    if (const TockaBlocks blocks(*this, *m_database); blocks) {
        for (const c_RuTrSkupTockId& id : m_skupineTock) {
            const c_RuTrSkupTock* group = m_database->FindSkupTock(id);
            if (group && group->included) group->Draw();
        }
    }
    for (const c_RuTrSkupNizovId& id : m_skupineNizov)
        if (const c_RuTrSkupNizov* group = m_database->FindSkupNizov(id)) group->Draw();
}

// Clears the pictures of all point and string groups of this surface, whether included or not; the
// triangles stay.
void c_RuTrPovrsina::EraseDrawnGroups() const {
    if (!m_database) return;
    for (const int picture : {PointPicture, StringPicture})
        EraseObjectGroups(m_database->GetName(), picture, m_id.value);
}

int c_RuTrSkupTock::Draw() const {
    const c_RuTrPovrsina* surface = m_database ? m_database->FindPovrsina(povrsina) : nullptr;
    if (!surface) return 0;
    const TockaBlocks blocks(*surface, *m_database);
    // Tested before anything is erased, so a missing block leaves the old picture in place.
    if (!blocks) return 0;
    // Has to run before the guard below, because it makes the pictures of other groups current in
    // turn.
    const c_RuTrTockaIdArray points = PointsToDraw(*this, *surface, *m_database);
    c_ObjectGroupGuard picture(m_database->GetName(), PointPicture, povrsina.value, id.value);
    picture.EraseGroup();
    blocks.Draw(*m_database, points);
    // Counts all points of the group, also those that another group's picture shows already.
    return GetTockaCount();
}

void c_RuTrSkupTock::EraseDrawing() const {
    if (m_database) ErasePicture(*m_database, PointPicture, povrsina, id.value);
}

int c_RuTrSkupNizov::Draw() const {
    const c_RuTrPovrsina* surface = m_database ? m_database->FindPovrsina(povrsina) : nullptr;
    if (!surface) return 0;
    c_ObjectGroupGuard picture(m_database->GetName(), StringPicture, povrsina.value, id.value);
    picture.EraseGroup();

    const c_RuTrTockaNastavitve& settings = surface->GetSettings();
    // Both layers are made before the first string is drawn, as DrawNiz puts each one on either of
    // them without asking whether it exists.
    GetGraphicalInterface().EnsureLayer(settings.layer, settings.colour);
    GetGraphicalInterface().EnsureLayer(ConstraintLayer(settings), Colour::Red);
    const int project = GetProjectIndexOrAdd(m_database->GetName());
    for (const c_RuTrNizId& niz : GetNizIds())
        if (const c_RuTrNiz* record = m_database->FindNiz(niz)) DrawNiz(*record, settings, project);
    return GetNizCount();
}

void c_RuTrSkupNizov::EraseDrawing() const {
    if (m_database) ErasePicture(*m_database, StringPicture, povrsina, id.value);
}

void c_RuTrPovrsina::EraseTriangles() const {
    // Triangles belong to the surface as a whole, so 0 stands where other pictures have the
    // group's number; DrawTriangles uses the same.
    if (m_database) c_ObjectGroupGuard(m_database->GetName(), TrianglePicture, m_id.value, 0).EraseGroup();
}

void c_RuTrPovrsina::DrawTriangles() {
    const WaitCursor wait;
    if (!m_database) return;
    c_ObjectGroupGuard picture(m_database->GetName(), TrianglePicture, m_id.value, 0);
    // Erased before the triangulation is brought up to date: if that fails, the drawing shows no
    // triangles rather than outdated ones.
    picture.EraseGroup();
    if (!UpdateTriangulation()) return;
    const std::string layer = m_settings.layer + "_Triangles";
    GetGraphicalInterface().EnsureLayer(layer, m_settings.colour);
    m_dmr.DrawTriangles(layer);
}

namespace {

// The numbers of the groups whose pictures the user hasn't erased.
std::vector<long> FindShown(const c_RuTrPovrsinaId& surface, int picture) {
    const std::string project = GetZeminDatabaseName();
    std::vector<long> shown = FindObjectGroups(project, picture, surface.value);
    // A group counts as shown while at least one of its entities can still be opened: of three
    // blocks the user may have erased two. If none opens, or the group is empty, it is dropped.
    std::erase_if(shown, [&](long group) {
        const c_ObjectGroupGuard guard(project, picture, surface.value, group);
        return std::ranges::none_of(GetGraphicalInterface().GetObjectGroupIds(),
                                    [](const AcDbObjectId& id) { return bool(Opened<AcDbEntity>(id)); });
    });
    return shown;
}

}  // namespace

// Looks in the open project by surface and group number, so a group of another database could be
// taken for one with the same numbers.
bool IsDrawn(const c_RuTrSkupNizov& group) {
    return std::ranges::count(FindShown(group.povrsina, StringPicture), group.id.value) > 0;
}

// All former pictures go first, since a point of several groups is only drawn where no other one shows it.
void DrawAnew(c_RuTrPovrsina& surface) {
    const c_RuTrDatabase& database = GetZeminApp()->GetDatabase();
    // What is shown must be noted before the erasing, after which FindShown would find none of
    // these groups.
    const std::vector<long> points = FindShown(surface.GetId(), PointPicture),
                            strings = FindShown(surface.GetId(), StringPicture);
    const bool hasTriangles = !FindShown(surface.GetId(), TrianglePicture).empty();
    surface.EraseDrawnGroups();
    // A group that has gone from the database since it was drawn isn't found here, and its erased
    // picture doesn't come back.
    for (const long id : points)
        if (const c_RuTrSkupTock* const group = database.FindSkupTock(c_RuTrSkupTockId(id))) group->Draw();
    for (const long id : strings)
        if (const c_RuTrSkupNizov* const group = database.FindSkupNizov(c_RuTrSkupNizovId(id))) group->Draw();
    // EraseDrawnGroups leaves the triangles alone; DrawTriangles clears its own former picture.
    if (hasTriangles) surface.DrawTriangles();
}
