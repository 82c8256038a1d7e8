#include "road/drainage/DrainageObject.h"

#include "alignment/Alignment.h"
#include "design/objects/DrawingGroups.h"
#include "design/workspace/Folder.h"
#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "road/RoadObject.h"
#include "road/drawing/CurveLabels.h"
#include "road/profile/ProfileParts.h"
#include "road/profile/ProfilePen.h"
#include "road/profile/TableRecord.h"
#include "xsection/calc/SectionInput.h"

namespace {

enum class DrainageKindText { Drain = 4033, Channel = 4034, Ditch = 4035, Sewer = 4036 };

constexpr const char* Layer = "Od1";
constexpr const char* SecondLayer = "Od2";

}  // namespace

c_RuRdOdvodnjaObject::c_RuRdOdvodnjaObject(c_RuMnFolderOfObjects* parent, const c_RuMnDesignObject* road,
                                           DrainageKind kind, std::string_view name)
    : c_RuMnDesignObject(parent, name), m_road(road), m_kind(kind) {
    GetNastavitve().AddRoadDefaults();
}

// Never a drain, whatever a file says: two of them could follow each other without end.
c_RuRdRoadObject* c_RuRdOdvodnjaObject::GetFollowed() const {
    return m_road.GetObjectPtr<c_RuRdRoadObject>();
}

c_RuRdRoadObject* c_RuRdOdvodnjaObject::GetRoadObject() const {
    c_RuRdRoadObject* const road = GetFollowed();
    return road && road->GetObjectKind() != DesignObjectKind::Regulation ? road : nullptr;
}

c_RuMnAlignment& c_RuRdOdvodnjaObject::GetOs() const {
    const c_RuRdRoadObject* const road = GetFollowed();
    return road ? road->GetOs() : c_RuMnDesignObject::GetOs();
}

c_RuMnUnits& c_RuRdOdvodnjaObject::GetUnits() const {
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
    m_kind = LoadingHas(FileVersion::DrainageKinds) ? DrainageKind(in.Int32()) : DrainageKind::Ditch;
    if (!LoadingHas(FileVersion::Current)) GetNastavitve().AddRoadDefaults();
    if (!LoadOldVpTabela(*this, in)) return false;
    return !LoadingHas(FileVersion::RoadsOfDrains) || m_road.Load(in);
}

void c_RuRdOdvodnjaObject::SetModified(bool modified) {
    c_RuMnDesignObject::SetModified(modified);
    if (c_RuRdRoadObject* const road = GetFollowed(); road && modified) road->SetModified(true);
}

void c_RuRdOdvodnjaObject::OnAlignmentChanged(c_RuMnAlignment& alignment, AlignmentChange change,
                                              c_RuMnKrivina* curve, const c_Extents2d& extents) {
    c_RuMnDesignObject::OnAlignmentChanged(alignment, change, curve, extents);
    if (alignment.IsUpdateSuspended()) return;
    if (&alignment == &c_RuMnDesignObject::GetOs()) GetNiveleta().Recalc();
    if (c_RuRdRoadObject* const road = GetRoadObject()) road->LetPrecniFollow();
    DrawVp();
}

void c_RuRdOdvodnjaObject::DrawVp() {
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
        const bool hasPoints = vertex.GetType() == CurveKind::Cascade
                                   ? vertex.GetZacetek(arrival) && vertex.GetKonec(departure)
                                   : vertex.GetTeme(arrival) && vertex.GetTeme(departure);
        if (!hasPoints) {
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
    c_BlockDesc label = DescribeApexLabel("RuRdOpisOdvTeme", "rurlodvteme.dwg", 1);
    label.layer = layer;
    for (const c_RuMnKrivina& vertex : GetNiveleta().Items()) {
        c_Point2d place;
        if (!vertex.GetTeme(place)) continue;
        view.ApplyToPoint(place);
        // Its size doesn't follow the profile's scale, or its line would miss the vertex.
        label.InsertForObject(CurveValueTexts(*this, vertex), {place.x, place.y + ApexLabelRise, 0}, {},
                              label.referenceScale, 0, {});
    }
}

void c_RuRdOdvodnjaObject::EraseVp() {
    EraseDrawingGroup(*this, DrawingGroup::Profile);
}

void c_RuRdOdvodnjaObject::EraseDrawing() {
    EraseFlatDrawingGroups(*this);
}

bool c_RuRdOdvodnjaObject::ZoomOs(bool) {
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
        default:
            return {};
    }
}

std::vector<c_RuMnDesignObject*> GetDrainsOf(const c_RuRdRoadObject& road) {
    std::vector<c_RuMnDesignObject*> drains = road.GetOdvodnjaFolder1().GetAllObjects();
    std::ranges::copy(road.GetOdvodnjaFolder2().GetAllObjects(), std::back_inserter(drains));
    return drains;
}
