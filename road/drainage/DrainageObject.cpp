/*
 * Keeps a drain and draws it in the profile of the road that it follows. Axis, units and view are
 * taken from that road while there is one, and from the drain's own base otherwise. Drawing goes
 * through DrawVpAlone, which erases the old picture, then draws the line through the vertices and
 * then their labels. Labels give way to the texts of the road and of the drains before this one,
 * so the order of GetDrainsOf matters, and DrawVp also redraws the drains that come after.
 */
#include "road/drainage/DrainageObject.h"

#include "alignment/Alignment.h"
#include "design/objects/DrawingGroups.h"
#include "design/workspace/Folder.h"
#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/entities/Blocks.h"
#include "road/RoadObject.h"
#include "road/drawing/CurveLabels.h"
#include "road/drawing/DrawnSections.h"
#include "road/drawing/SeenShapes.h"
#include "road/plan/RoomForTexts.h"
#include "road/profile/ProfileParts.h"
#include "road/profile/ProfilePen.h"
#include "road/profile/TableRecord.h"
#include "xsection/calc/SectionInput.h"

namespace {

enum class DrainageKindText { Drain = 4033, Channel = 4034, Ditch = 4035, Sewer = 4036 };

constexpr const char* Layer = "Od1";
constexpr const char* SecondLayer = "Od2";
constexpr double VertexRadius = 0.6;  // millimetres on paper

// The entity is drawn into a collector instead of the screen, which yields the corners of its
// texts. One that cannot be opened has none.
std::vector<TextCorners> TextsOf(const AcDbObjectId& id) {
    SeenShapes shown;
    if (const Opened<AcDbEntity> entity{id}) entity->draw(shown);
    return shown.texts;
}

// What a drain's labels keep clear of: the texts of the road's profile, and those of its earlier drains.
std::vector<MovableTexts> TextsBefore(const c_RuRdOdvodnjaObject& drain, const c_RuRdRoadObject& road) {
    std::vector<const c_RuMnDesignObject*> drawn{&road};
    for (const c_RuMnDesignObject* other : GetDrainsOf(road)) {
        // Only earlier drains count. If later ones did too, two drains would each give way to the
        // other, and the result would depend on which was drawn last.
        if (other == &drain) break;
        drawn.push_back(other);
    }
    std::vector<MovableTexts> texts;
    for (const c_RuMnDesignObject* object : drawn)
        for (const AcDbObjectId& id : GetDrawnEntities(*object, DrawingGroup::Profile))
            if (std::vector<TextCorners> found = TextsOf(id); !found.empty())
                texts.push_back({std::move(found)});
    return texts;
}

// Under the vertex, or on a slanting line beside it.
std::vector<AcGeVector2d> WaysAside(double millimetre) {
    constexpr double Width = 19, Drop = 6;
    // The first way is none at all, which leaves the label under its vertex; then come 19 mm to
    // the right, 19 to the left, 38 to the right and so on, each 6 mm down.
    std::vector<AcGeVector2d> ways{{}};
    for (const double x : {1, -1, 2, -2, 3, -3}) ways.push_back(AcGeVector2d(x * Width, -Drop) * millimetre);
    return ways;
}

}  // namespace

c_RuRdOdvodnjaObject::c_RuRdOdvodnjaObject(c_RuMnFolderOfObjects* parent, const c_RuMnDesignObject* road,
                                           DrainageKind kind, std::string_view name)
    : c_RuMnDesignObject(parent, name), m_road(road), m_kind(kind) {
    const Following theDefaults(*this);
    ChangeNastavitve()->AddRoadDefaults();
}

// Never a drain, whatever a file says: two of them could follow each other without end.
c_RuRdRoadObject* c_RuRdOdvodnjaObject::GetFollowed() const {
    return m_road.GetObjectPtr<c_RuRdRoadObject>();
}

// One of kind Regulation counts as no road here, though GetFollowed still gives it for axis, units
// and view.
c_RuRdRoadObject* c_RuRdOdvodnjaObject::GetRoadObject() const {
    c_RuRdRoadObject* const road = GetFollowed();
    return road && road->GetObjectKind() != DesignObjectKind::Regulation ? road : nullptr;
}

c_RuMnAlignment& c_RuRdOdvodnjaObject::GetOs() const {
    const c_RuRdRoadObject* const road = GetFollowed();
    return road ? road->GetOs() : c_RuMnDesignObject::GetOs();
}

const c_RuMnUnits& c_RuRdOdvodnjaObject::GetUnits() const {
    const c_RuRdRoadObject* const road = GetFollowed();
    return road ? road->GetUnits() : c_RuMnDesignObject::GetUnits();
}

void c_RuRdOdvodnjaObject::GetVpTransform(c_Transform2d& out) const {
    out = {0, 0, 1, 1};
    if (const c_RuRdRoadObject* const road = GetFollowed()) road->GetVpTransform(out);
}

bool c_RuRdOdvodnjaObject::Save(RecordWriter& out) const {
    if (!c_RuMnDesignObject::Save(out)) return false;
    out.Int32(static_cast<std::int32_t>(m_kind));
    return m_road.Save(out);
}

bool c_RuRdOdvodnjaObject::Load(RecordReader& in) {
    if (!c_RuMnDesignObject::Load(in)) return false;
    // The kind must be read before all that follows, as Save wrote it; older files have no number
    // for it, and their drains become ditches.
    m_kind = LoadingHas(FileVersion::DrainageKinds) ? DrainageKind(in.Int32()) : DrainageKind::Ditch;
    if (!LoadingHas(FileVersion::AllSettings)) ChangeNastavitve()->AddRoadDefaults();
    if (!LoadOldVpTabela(*this, in)) return false;
    // Files from before this version hold no road here, so reading on would take in foreign data.
    return !LoadingHas(FileVersion::RoadsOfDrains) || m_road.Load(in);
}

void c_RuRdOdvodnjaObject::MarkOutOfDate() {
    if (c_RuRdRoadObject* const road = GetFollowed()) road->MarkOutOfDate();
}

void c_RuRdOdvodnjaObject::OnAlignmentChanged(c_RuMnAlignment& alignment, AlignmentChange change,
                                              c_RuMnKrivina* curve, const c_Extents2d& extents) {
    c_RuMnDesignObject::OnAlignmentChanged(alignment, change, curve, extents);
    if (alignment.IsUpdateSuspended()) return;
    // The base is named because GetOs gives the road's axis here; only a change of the drain's own
    // one recalculates its levels.
    if (&alignment == &c_RuMnDesignObject::GetOs()) GetNiveleta().Recalc();
    if (c_RuRdRoadObject* const road = GetRoadObject()) road->GetDrawnSections().Follow();
    DrawVp();
}

void c_RuRdOdvodnjaObject::DrawVp() {
    DrawVpAlone();
    const c_RuRdRoadObject* const road = GetFollowed();
    if (!road) return;
    const std::vector<c_RuMnDesignObject*> drains = GetDrainsOf(*road);
    // The labels of later drains were placed around the former picture of this one, so those that
    // are drawn are placed anew, in order. The increment steps over this drain itself, and one
    // that is not in the list ends the loop at once. Calling DrawVp here instead would make each
    // of them redraw all its followers again.
    auto next = std::ranges::find(drains, this);
    while (next != drains.end() && ++next != drains.end())
        if (c_RuRdOdvodnjaObject* const drain = ToOdvodnjaObject(*next);
            drain && IsDrawn(*drain, DrawingGroup::Profile))
            drain->DrawVpAlone();
}

void c_RuRdOdvodnjaObject::DrawVpAlone() {
    DrawingGroupScope picture(*this, DrawingGroup::Profile);
    picture.Erase();
    c_Transform2d view{};
    GetVpTransform(view);
    DrawVpLinije(view);
    DrawVpOpisi(Layer, view);
    GetGraphicalInterface().EnsureLayer(SecondLayer, Colour::Yellow);
}

void c_RuRdOdvodnjaObject::DrawVpLinije(const c_Transform2d& view) const {
    constexpr double LeastStep = 1e-5;  // drawing units
    const ProfilePen pen(*this, view, Layer, Colour::Red);
    std::optional<c_Point2d> last;
    for (const c_RuMnKrivina& vertex : GetNiveleta().Items()) {
        c_Point2d arrival, departure;
        // A cascade has two points, its beginning and its end. Other kinds give their vertex
        // twice, so the piece between has no length and is left out below.
        const bool hasPoints = vertex.GetType() == CurveKind::Cascade
                                   ? vertex.GetZacetek(arrival) && vertex.GetKonec(departure)
                                   : vertex.GetTeme(arrival) && vertex.GetTeme(departure);
        if (!hasPoints) {
            // The line is broken here; the next vertex with points starts a new one instead of
            // being joined across the gap.
            last.reset();
            continue;
        }
        const c_Point2d first = pen.At(arrival), second = pen.At(departure);
        if (last) pen.Line(*last, first);
        if (first.GetDistanceTo(second) >= LeastStep) pen.Line(first, second);
        last = second;
    }
}

void c_RuRdOdvodnjaObject::DrawVpOpisi(std::string_view layer, const c_Transform2d& view) const {
    const c_RuRdRoadObject* const road = GetFollowed();
    // The same pen as the road's own profile, where there is a road; a drain without one uses
    // itself.
    const ProfilePen pen(road ? *road : static_cast<const c_RuMnDesignObject&>(*this), view,
                         std::string(layer), Colour::Red);
    const double size = pen.Millimetres(1);
    c_BlockDesc description = DescribeApexLabel("RuRdOpisOdvTeme", "rurlodvteme.dwg", size);
    description.layer = layer;

    std::vector<MovableTexts> texts = road ? TextsBefore(*this, *road) : std::vector<MovableTexts>();
    // The fixed texts stand first, so the way of label i is found at taken + i: with 5 fixed
    // texts, the first label has ways[5]. This holds only while labels and texts grow together in
    // the loop below.
    const std::size_t taken = texts.size();
    std::vector<std::pair<AcDbObjectId, c_Point2d>> labels;  // each with its vertex
    for (const c_RuMnKrivina& vertex : GetNiveleta().Items()) {
        c_Point2d place;
        if (!vertex.GetTeme(place)) continue;
        place = pen.At(place);
        AcDbObjectId circle;
        GetGraphicalInterface().AddCircle(circle, place, VertexRadius * size, layer, ColourByLayer, {});
        const AcDbObjectId label = description.InsertForObject(CurveValueTexts(*this, vertex),
                                                               {place.x, place.y + ApexLabelRise * size, 0},
                                                               {}, description.referenceScale, 0, {});
        labels.emplace_back(label, place);
        // Measured from the label just inserted, since its size depends on the values it shows.
        texts.push_back({TextsOf(label), WaysAside(size)});
    }

    const std::vector<std::optional<AcGeVector2d>> ways = FindRoom(texts, {});
    for (std::size_t i = 0; i < labels.size(); ++i) {
        const auto& [label, vertex] = labels[i];
        // Where no room was found the label stays under its vertex, just as when the first way is
        // free, and needs no slanting line.
        const AcGeVector2d way = ways[taken + i].value_or(AcGeVector2d());
        if (way.length() == 0) continue;
        Opened<AcDbBlockReference>(label, OpenMode::Write)->move({way.x, way.y, 0});
        // Ends where the lower rim of the circle would be had it moved along with the label.
        pen.Line(vertex, {vertex.x + way.x, vertex.y + way.y - VertexRadius * size});
    }
}

void c_RuRdOdvodnjaObject::EraseVp() {
    EraseDrawingGroup(*this, DrawingGroup::Profile);
}

void c_RuRdOdvodnjaObject::EraseDrawing() {
    EraseDrawingGroups(*this);
}

bool c_RuRdOdvodnjaObject::ZoomOs(bool) {
    // The drain's own axis, not that of the road, which GetOs would give.
    return ZoomToAxis(c_RuMnDesignObject::GetOs(), true);
}

bool c_RuRdOdvodnjaObject::ZoomVp() {
    return ZoomToVp(*this);
}

std::string GetOdvodnjaVrstaName(DrainageKind kind) {
    switch (kind) {
        case DrainageKind::Drain:
            return LoadRuviString(DrainageKindText::Drain);
        case DrainageKind::Ditch:
            return LoadRuviString(DrainageKindText::Ditch);
        case DrainageKind::Channel:
            return LoadRuviString(DrainageKindText::Channel);
        case DrainageKind::Sewer:
            return LoadRuviString(DrainageKindText::Sewer);
        // Load takes the number from the file as it is, so a kind without a name can get here.
        default:
            return {};
    }
}

std::vector<c_RuMnDesignObject*> GetDrainsOf(const c_RuRdRoadObject& road) {
    // Those of the first folder come before those of the second. This order settles which drain's
    // labels give way to which.
    std::vector<c_RuMnDesignObject*> drains = road.GetOdvodnjaFolder1().GetAllObjects();
    std::ranges::copy(road.GetOdvodnjaFolder2().GetAllObjects(), std::back_inserter(drains));
    return drains;
}

void DrawDrainsInProfile(const c_RuRdRoadObject& road) {
    // Going through the list in order is enough: each drain finds the earlier ones already drawn,
    // so none needs the redrawing that DrawVp does. Drains that had no picture yet get one too.
    for (c_RuMnDesignObject* object : GetDrainsOf(road))
        if (c_RuRdOdvodnjaObject* const drain = ToOdvodnjaObject(object)) drain->DrawVpAlone();
}
