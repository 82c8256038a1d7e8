/*
 * Keeps a sewer's plan and longitudinal profile drawn, and saves and loads its data. A changed
 * alignment arrives in OnAlignmentChanged, which recalculates what depends on the axis and then
 * draws both pictures anew. Each picture has a drawing group of its own and is erased before it is
 * rebuilt. The parts of the profile share one transform from the settings, so that they fit each
 * other.
 */
#include "road/sewer/SewerObject.h"

#include "alignment/Alignment.h"
#include "alignment/Overlong.h"
#include "alignment/ground/TerrainLine.h"
#include "alignment/route/DistancePoints.h"
#include "design/objects/DesignObjectPointer.h"
#include "design/objects/DrawingGroups.h"
#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/settings/DesignSettings.h"
#include "model/values/Units.h"
#include "platform/database/entities/Polylines.h"
#include "platform/os/ShownNames.h"
#include "road/drawing/CurveLabels.h"
#include "road/drawing/Tangents.h"
#include "road/plan/AxisLabels.h"
#include "road/plan/LabelPlaces.h"
#include "road/profile/ProfileParts.h"
#include "road/profile/ProfilePen.h"
#include "road/profile/TableRecord.h"

// The distance points are given the address of the axis. That works here since the base class is
// constructed before the members.
c_RuSwSewerObject::c_RuSwSewerObject(c_RuMnFolderOfObjects* parent, std::string_view name)
    : c_RuMnDesignObject(parent, name),
      m_distancePoints(std::make_unique<c_RuMnDistancePointsSeznam>(&GetOs())) {
    const Following theDefaults(*this);
    ChangeNastavitve()->AddRoadDefaults();
    (*ChangeUnits())[UnitFor::Angles].unit = c_RuMnUnit::Degrees;  // as the road beside it
    // No cross sections show the dykes and ditches that it crosses.
    GetVpZemin().SetSampleStep(1);
}

c_RuSwSewerObject::~c_RuSwSewerObject() {
    DesignObjectPointer::Release(*this);
}

bool c_RuSwSewerObject::Save(RecordWriter& out) const {
    // The base class comes first and the distance points last, and Load must keep to that order. A
    // failure stops the rest.
    return c_RuMnDesignObject::Save(out) && m_distancePoints->Save(out);
}

bool c_RuSwSewerObject::Load(RecordReader& in) {
    if (!c_RuMnDesignObject::Load(in)) return false;
    if (!LoadingHas(FileVersion::AllSettings)) ChangeNastavitve()->AddRoadDefaults();
    // Sewers of earlier versions have their bends in gon, as their printed plans do, without saying so.
    if (const c_RuMnUnit& angles = GetUnits()[UnitFor::Angles];
        angles.unit == c_RuMnUnit::Gon && angles.GetSuffix().empty())
        (*ChangeUnits())[UnitFor::Angles].SetSuffix(" gon");
    return LoadOldVpTabela(*this, in) && m_distancePoints->Load(in);
}

void c_RuSwSewerObject::OnAlignmentChanged(c_RuMnAlignment& alignment, AlignmentChange change,
                                           c_RuMnKrivina* curve, const c_Extents2d& extents) {
    c_RuMnDesignObject::OnAlignmentChanged(alignment, change, curve, extents);
    // The base class has been told by now, but while updates are suspended nothing is recalculated
    // or drawn here.
    if (alignment.IsUpdateSuspended()) return;
    // Compared by address: a change of another alignment, such as the grade line, only draws the
    // pictures again. The recalculation comes before DrawVp, which shows the grade line.
    if (&alignment == &GetOs()) {
        GetNiveleta().Recalc();
        m_distancePoints->Recalculate();
    }
    DrawOs(false);
    DrawVp();
}

// --- The plan

void c_RuSwSewerObject::DrawOs(bool) {
    WarnIfOverlong(GetOs(), OverlongText::Axis);
    const LabelPlacesScope places;
    DrawingGroupScope picture(*this, DrawingGroup::Plan);
    picture.Erase();
    const c_RuMnDesignNastavitve& settings = GetNastavitve();
    GetGraphicalInterface().EnsureLayer(settings.GetPlanLayer(Setting::AxisLayer), Colour::Red);
    DrawTangents(GetOs(), settings.GetPlanLayer(Setting::PlanTangentsLayer));
    DrawOsBloki(*this, settings.GetPlanLayer(Setting::PlanApexesLayer));
    DrawOsBlockObjects(*this, {});
}

bool c_RuSwSewerObject::DrawOsPolyline(const c_RuMnAlignment& alignment) const {
    // Filled while the pointer still has the polyline's own type, then moved into one of the base
    // type, as AddEntity takes it.
    auto line = std::make_unique<AcDbPolyline>();
    alignment.AddToPolyline(*line);
    std::unique_ptr<AcDbEntity> entity = std::move(line);
    return GetGraphicalInterface().AddEntity(entity, "RUVI_OS2", ColourByLayer);
}

void c_RuSwSewerObject::DrawVpZemin(bool eraseOnly) {
    DrawVpZeminInPlan(*this, eraseOnly);
}

bool c_RuSwSewerObject::ZoomOs(bool) {
    return ZoomToAxis(GetOs(), true);
}

void c_RuSwSewerObject::EraseDrawing() {
    const LabelPlacesScope places;
    EraseDrawingGroups(*this);
}

// --- The longitudinal profile

void c_RuSwSewerObject::GetVpTransform(c_Transform2d& out) const {
    out = GetVpTransformOfSettings(GetNastavitve());
}

void c_RuSwSewerObject::DrawVp() {
    TakeProfilePlace(*this);
    DrawingGroupScope picture(*this, DrawingGroup::Profile);
    picture.Erase();
    c_Transform2d view{};
    GetVpTransform(view);
    GetGraphicalInterface().EnsureLayer("RUVI_VP2", Colour::Yellow);
    DrawVpZeminLine(*this,
                    {*this, view, GetNastavitve().GetString(Setting::ProfileTerrainLayer), Colour::White});
    DrawTangents(GetNiveleta(), "RUVI_VPTAN", view);
    DrawVpTemena("RUVI_VP", view);
    DrawVpBloki(*this, view);
    DrawVpTabela(view);
}

void c_RuSwSewerObject::DrawVpTemena(const std::string& layer, const c_Transform2d& view) const {
    constexpr double Scale = 0.5;  // at which the block has its size on paper
    DrawVpTemeBloki(*this, DescribeApexLabel("RuRdOpisVpTeme", "nivteme.dwg", Scale),
                    {*this, view, layer, Colour::Red});
}

// The rows have their titles and nothing else.
void c_RuSwSewerObject::DrawVpTabela(const c_Transform2d& view) const {
    constexpr double TitleColumn = 100, TitleIndent = 10;  // millimetres on paper
    double datum = 0, first = 0, last = 0;
    // Without extents the table is still drawn, from 100 mm left of station 0 up to that station,
    // and hangs from height 0.
    if (!GetVpExtents(datum, first, last)) datum = first = last = 0;

    const ProfilePen frame(*this, view, "0", Colour::White);
    const double left = frame.X(first) - frame.Millimetres(TitleColumn), right = frame.X(last);
    // The table grows downwards from the datum line, and this is the upper edge of the row to
    // come.
    double top = view.GetY(datum);
    frame.Line({left, top}, {right, top});
    for (const c_RuMnVpTableVrstica& row : GetVpTabela()) {
        // Row heights are centimetres of paper: 1.5 gives 15 mm, and the title's middle lies 7.5
        // mm under the row's upper line. The sign doesn't count, so -1.5 gives the same.
        const double height = frame.Millimetres(std::abs(row.rowHeight) * 10);
        // Each row has a text style of its own, which is set when a pen is made, so the frame's
        // pen can't write the titles.
        ProfilePen(*this, view, frame.GetLayer(), Colour::White, row.textStyle)
            .Text(ShownName(row.title), {left + frame.Millimetres(TitleIndent), top - height / 2},
                  {frame.Millimetres(row.titleHeight), TextHorizontal::Left, TextVertical::Middle});
        // The lower line of this row is the upper one of the next, so three rows have four lines.
        top -= height;
        frame.Line({left, top}, {right, top});
    }
}

bool c_RuSwSewerObject::ZoomVp() {
    return ZoomToVp(*this);
}
