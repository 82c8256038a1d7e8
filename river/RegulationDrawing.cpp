// A regulation's plan, longitudinal profile and cross sections.

#include "alignment/Alignment.h"
#include "alignment/Overlong.h"
#include "alignment/ground/GroundSampling.h"
#include "design/objects/DrawingGroups.h"
#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/entities/Polylines.h"
#include "platform/editor/input/Prompts.h"
#include "river/ChannelTypes.h"
#include "river/RegulationObject.h"
#include "river/WaterLevels.h"
#include "road/drawing/CurveLabels.h"
#include "road/drawing/DrawnSections.h"
#include "road/drawing/GroundHeights.h"
#include "road/drawing/NewEntities.h"
#include "road/drawing/SheetStack.h"
#include "road/plan/BodyInPlan.h"
#include "road/plan/LabelPlaces.h"
#include "road/profile/ProfileParts.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/SectionsToName.h"
#include "xsection/stations/StationList.h"

#include <unordered_set>

namespace {

enum class BankText { OfFormerSurvey = 52705 };  // the river's name, count

// How one bank is drawn: the group by which its picture is found and erased, the setting that
// names its layer, and the colour given to that layer. The lines themselves are coloured by layer.
struct BankPicture {
    DrawingGroup group;
    Setting layer;
    int colour;
};

constexpr BySide<BankPicture> BanksInPlan{
    {DrawingGroup::PlanLeftBank, Setting::PlanLeftBankLayer, Colour::Green},
    {DrawingGroup::PlanRightBank, Setting::PlanRightBankLayer, Colour::Yellow}};
// Each bank has a group of its own, so one can be erased without the other, and the right one can
// look up what was drawn for the left.
constexpr BySide<BankPicture> BanksInProfile{
    {DrawingGroup::ProfileLeftBank, Setting::ProfileLeftBankLayer, Colour::White},
    {DrawingGroup::ProfileRightBank, Setting::ProfileRightBankLayer, Colour::White}};

// Through (station, height).
void DrawInProfile(AcGePoint2dArray points, const c_Transform2d& view, std::string_view layer) {
    // The array is a copy, so the caller's stations and heights stay untransformed. A single point
    // makes no line and is left out.
    view.ApplyToPointArray(points);
    AcDbObjectId line;
    if (points.size() > 1) GetGraphicalInterface().AddLwPolyline(line, points, layer, ColourByLayer, 0, {});
}

// The heights of the lower bank stand under its line and those of the higher one over its own, clear of each
// other. Of two that are level, or where there is one alone, the left counts as the lower one.
double LevelOfOtherBank(const c_RuRgRegulacijaObject& river, Side side, const c_Transform2d& view, double x) {
    constexpr double Level = 0.001;  // metres
    const double towardsOther = side == Side::Left ? 1 : -1;
    // The labels ask by a place in the drawing, but the banks know stations, so the view is undone
    // first and applied again to the height found.
    c_Point2d place(x, 0);
    view.InvertPoint(place);
    const std::optional<double> other = GetHeightAt(river.GetBreg(Opposite(side)), place.x);
    // The millimetre settles a tie. With both banks at 100.000 the left is compared with 100.001
    // and counts as lower, the right with 99.999 and counts as higher. Where the other bank has no
    // height, infinity gives the same answer for each side.
    return other ? view.GetY(*other + towardsOther * Level) : towardsOther * INFINITY;
}

void DrawVpBreg(const c_RuRgRegulacijaObject& river, Side side, const c_Transform2d& view) {
    const BankPicture& style = BanksInProfile[side];
    // The right bank's heights are given the left bank's entities to keep clear of, while the left
    // gets none. The left bank must therefore be drawn first, or the right would look at its
    // previous picture.
    const AcDbObjectIdArray otherBank =
        side == Side::Right ? GetDrawnEntities(river, BanksInProfile.left.group) : AcDbObjectIdArray();
    DrawingGroupScope picture(river, style.group);
    picture.Erase();
    const std::string layer = river.GetNastavitve().GetProfileLayer(style.layer);
    GetGraphicalInterface().EnsureLayer(layer, style.colour);

    AcGePoint2dArray points;
    river.GetBreg(side).GetPoints2d(points);
    // The old picture is already erased here, so a bank that has lost its last point also
    // disappears from the profile.
    if (points.empty()) return;
    DrawInProfile(points, view, layer);
    const auto levelAt = [&](double x) { return LevelOfOtherBank(river, side, view, x); };
    // Without a default surface the bank's line is still drawn, just without the heights along it.
    if (const c_RuTrPovrsina* surface = river.FindDefaultPovrsina())
        DrawGroundHeights(
            *surface, river.GetBreg(side), layer,
            {view, river.GetNastavitve().GetDouble(Setting::ProfileScale), levelAt, false, otherBank, true});
}

// Points of the banks that were only calculated follow the surface. Those that a section still has do so with
// its ground.
void FollowGround(const c_RuRgRegulacijaObject& river) {
    if (river.IsFollowingEdit()) return;
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    // Gathered once beforehand, so that each bank point needs only a lookup instead of a search
    // through all sections.
    std::unordered_set<c_RuTrTockaId> inSections;
    for (const c_RuMnPrProfilDef& section : river.GetPrProfilDefSeznam().Items()) {
        const auto& ids = section.GetTerrainPoints().GetIdArray();
        inSections.insert(ids.begin(), ids.end());
    }
    for (const Side side : BothSides)
        for (const c_RuTrTockaId& id : river.GetBreg(side).GetIdArray()) {
            // Measured points keep their heights, and so do those that a section uses, since
            // moving them here would part them from that section's ground.
            if (!terrain.IsSampled(id) || inSections.contains(id)) continue;
            // Works on a copy of which only the height is replaced. Where the surface gives none,
            // nothing is written back and the point keeps its last height.
            AcGePoint3d point = terrain.FindTocka(id)->point;
            const c_RuTrSkupTock* const group = terrain.FindSkupTockOf(id);
            if (group && GetZeminApp()->GetZ(group->povrsina, point.x, point.y, point.z))
                terrain.SetTockaPoint(id, point);
        }
}

// Their heights were read off a surface that has changed since.
void WarnOfFormerBanks(const c_RuRgRegulacijaObject& river) {
    if (river.IsFollowingEdit()) return;
    std::ptrdiff_t former = 0;
    const auto isFormer = [](const c_RuTrTockaId& id) { return GetZeminApp()->GetDatabase().IsOwn(id); };
    // Both banks are added up, so 2 such points on the left and 3 on the right are reported as 5.
    // A point listed on both banks counts twice.
    for (const Side side : BothSides)
        former += std::ranges::count_if(river.GetBreg(side).GetIdArray(), isFormer);
    if (former > 0) acutPrintf("\n" + LoadRuviString(BankText::OfFormerSurvey), river.GetName(), former);
}

// In sections that have just been calculated.
void NameBedsOverGround(const c_RuRgRegulacijaObject& river) {
    constexpr double WorthNaming = 0.01;  // metres
    SectionsToName over(SectionText::BedOverGround);
    for (const c_RuMnPrProfilDef& section : river.GetPrProfilDefSeznam().Items()) {
        const c_RuMnPrProfil& profile = section.GetProfil();
        const c_RuMnPrElement* const ground = profile.FindElementByName(ChannelType::Ground);
        // Relies on the ground being there, which the condition at the end of the loop checks
        // before either side is asked. An end for which the ground gives no height counts as 0
        // above it and isn't named.
        const auto isOverGround = [&](const c_RuMnPrElemPoint* end) {
            return HeightOverPath(ground->GetPath(PathBuffer()), end->GetPositionRef()).value_or(0) >
                   WorthNaming;
        };
        // Through the air a slope may still reach the bank. It's missing where it comes out of that beyond
        // the ground.
        const auto isOver = [&](Side side) {
            const c_RuMnPrElement* const slope = profile.FindElementByName(ChannelType::Slope[side]);
            return slope && std::ranges::any_of(slope->GetActivePointArray(), [&](const auto& end) {
                       return end->IsCalculated() && isOverGround(end.get());
                   });
        };
        // A section is listed once, even if both of its slopes end in the air. One without a
        // station is passed over, as there would be nothing to name it by.
        double stac = 0;
        if (ground && section.GetStac(stac) && (isOver(Side::Left) || isOver(Side::Right)))
            over.Add(section, stac);
    }
    over.Tell();
}

// Where a section has no level nobody knows the water: there may be a sill beside it.
void DrawVpGladina(const c_RuRgRegulacijaObject& river, const c_Transform2d& view) {
    DrawingGroupScope picture(river, DrawingGroup::ProfileWater);
    picture.Erase();
    // Starts with one empty stretch, so that there is a last one to add to from the first section
    // on. Levels at 0 and 20, none at 40, and levels at 60 and 80 give two lines, 0 to 20 and 60
    // to 80, with nothing drawn across the gap.
    std::vector<AcGePoint2dArray> stretches(1);
    SectionsToName without(SectionText::WithoutWaterLevel);
    bool hasLevels = false;
    for (const c_RuMnPrProfilDef& section : river.GetPrProfilDefSeznam().Items()) {
        // Such sections are skipped altogether: they neither add a point nor break the line.
        if (section.IsAutomatic() || !section.GetPosition().IsValid()) continue;
        const double stac = section.GetPosition().GetStac();
        if (const std::optional<double> level = GetWaterLevel(section)) {
            stretches.back().push_back({stac, *level});
            hasLevels = true;
        } else {
            // Two gaps in a row leave an empty stretch, and a level between two gaps leaves one
            // with a single point. DrawInProfile draws neither.
            stretches.emplace_back();
            without.Add(section, stac);
        }
    }
    // A regulation without any water level is taken as having none to show, so its sections aren't
    // listed as lacking one. The old line is erased all the same.
    if (!hasLevels) return;

    constexpr std::string_view Layer = "VP_WATER_ELEVATION";
    GetGraphicalInterface().EnsureLayer(Layer, WaterColour);
    for (const AcGePoint2dArray& stretch : stretches) DrawInProfile(stretch, view, Layer);
    if (!river.IsFollowingEdit()) without.Tell();
}

void DrawSectionName(const c_RuRgRegulacijaObject& river, const c_RuMnPrProfilDef& section,
                     const AcGePoint3d& place) {
    const c_RuMnDesignNastavitve& settings = river.GetNastavitve();
    const c_BlockDesc* const block = settings.GetBlockDesc(Setting::SectionNameBlock);
    // Without a block chosen in the settings the sections simply stay unnamed.
    if (!block) return;
    // The link attached to the block ties it to its section.
    block->InsertForObject(SectionValueTexts(river, section), place, "RuViPp_",
                           settings.GetDouble(Setting::SectionScale), 0, BuildXDataPrProfilDefLink(section));
}

}  // namespace

void c_RuRgRegulacijaObject::DrawOs(bool /*withTrup*/) {
    WarnIfOverlong(GetOs(), OverlongText::Axis);
    // Leaves before anything is erased, so if the body can't be built the last picture stays.
    // While an edit is being followed the body is neither built nor drawn, nor are beds named,
    // which keeps the redrawing short.
    if (!IsFollowingEdit() && !EnsureBody()) return;
    // Points that return to a bank must be there before the heights are brought up to the surface,
    // and both must be done before the banks are drawn further down.
    TakeBackBregTocke();
    FollowGround(*this);
    const c_RuMnDesignNastavitve& settings = GetNastavitve();
    const LabelPlacesScope places;
    DrawingGroupScope picture(*this, DrawingGroup::Plan);
    picture.Erase();
    DrawOs2D(GetOs());
    DrawOsPrecni();
    DrawPrecniOpisi(settings.GetPlanLayer(Setting::StakeOutLayer));
    DrawVpZemin(!ShowsGroundInPlan(*this));
    if (!IsFollowingEdit()) {
        DrawOsTrupPolylines(*this);
        DrawOsTrupSrafura(*this);
    }
    for (const Side side : BothSides) DrawOsBreg(side);
    WarnOfFormerBanks(*this);
    // Reads the sections' calculated profiles, so it has to come after EnsureBody and is left out
    // whenever that was skipped.
    if (!IsFollowingEdit()) NameBedsOverGround(*this);
    for (const auto& axis : GetDodatneOsi()) DrawOs2D(*axis);
    GetDrawnSections().NoteDrawn(DrawingGroup::Plan);
}

void c_RuRgRegulacijaObject::DrawOs2D(const c_RuMnAlignment& axis) {
    const std::string layer = GetNastavitve().GetPlanLayer(Setting::AxisLayer);
    AcDbPolyline line;
    axis.AddToPolyline(line);
    GetGraphicalInterface().EnsureLayer(layer, Colour::Red);
    // The link attached to the line leads back to its axis, which may be the main one or an
    // additional one.
    DrawPlanLine(line, layer, BuildXDataObjectLink(axis));
}

void c_RuRgRegulacijaObject::DrawOsBreg(Side side) const {
    const LabelPlacesScope places;
    const BankPicture& style = BanksInPlan[side];
    DrawingGroupScope picture(*this, style.group);
    // Erased before the check for points, so that an emptied bank leaves no old line behind.
    picture.Erase();
    c_ObjectArxGraphInt& drawing = GetGraphicalInterface();
    const std::string layer = GetNastavitve().GetPlanLayer(style.layer);
    drawing.EnsureLayer(layer, style.colour);

    const c_RuTrTockaIdArray& ids = m_banks[side].GetIdArray();
    if (ids.empty()) return;
    AcGePoint3dArray points;
    GetZeminApp()->GetDatabase().GetTockePoints3d(ids, points);
    // A bank of one point has no line, but its height is still written below.
    if (AcDbObjectId line; points.size() > 1)
        drawing.Add3dPolyline(line, points, layer, ColourByLayer, 0, {});

    // The points get a layer beside the line's, named after it, so they can be switched off
    // separately.
    const std::string pointsLayer = layer + "_Points";
    drawing.EnsureLayer(pointsLayer, Colour::Yellow);
    DrawGroundHeightsInPlan(*this, ids, pointsLayer);
}

void c_RuRgRegulacijaObject::DrawVp() {
    if (GetOs().IsEmpty()) return;
    TakeProfilePlace(*this);
    c_Transform2d view{};
    GetVpTransform(view);
    // The same order as in the plan: first the points that have come back, then the heights, and
    // only then the drawing, so that both pictures show the same banks.
    TakeBackBregTocke();
    FollowGround(*this);
    // First, since the labels of the grade line keep clear of them.
    for (const Side side : BothSides) DrawVpBreg(*this, side, view);
    WarnOfFormerBanks(*this);
    DrawVpGladina(*this, view);
    c_RuRdRoadObject::DrawVp();
}

bool c_RuRgRegulacijaObject::DrawPrecniAt(c_RuMnPrProfilDef& def, const c_Transform2d& placement, bool zoom) {
    double height = 0;
    // Calculating with descriptions leaves the profile mirrored when the regulation option is set,
    // and the drawing below counts on that. It is turned back before this method ends.
    if (!def.GetNiveletaHeight(height) || !CalcPrecni(def, true, true)) return false;
    c_Transform2d view = placement;
    // Moves the view down by the height of the grade line, so that the grade line comes to lie at
    // the origin of the placement. With a height of 250, a scale of 10 and an origin at 40, the
    // new origin is -2460, and 250 is drawn at 40 again.
    view.originY -= height * view.scaleY;

    const DrawingGroupScope picture(*this, DrawingGroup::Sections);
    // Must exist before the section is drawn, since it gathers what is added from then on, and the
    // box around that gives the top of the labels.
    const NewEntities drawn;
    DrawSection(*this, def, view, GetRegulacijaOption() ? GroundLabels::Mirrored : GroundLabels::Plain);
    const double top = BoxAround(drawn.Get()).maxPoint().y;  // the heights of the ground stand over it

    AcGeBoundBlock2d bounds;
    // Taken while the profile is still mirrored, so that the name and the zoom fit what was drawn.
    const bool hasBounds = def.GetProfil().GetBoundBlock(bounds);
    // Only the picture is mirrored: what is edited in it must lie on its true side.
    if (GetRegulacijaOption()) def.GetProfil().MirrorElements();
    // A section without extent counts as drawn, but there is no place for a name and nothing to
    // zoom to.
    if (!hasBounds) return true;
    const c_Point2d low(view.GetX(bounds.minPoint().x), view.GetY(bounds.minPoint().y));
    const c_Point2d high(view.GetX(bounds.maxPoint().x), view.GetY(bounds.maxPoint().y));
    // Centred over the profile and above whichever is higher, the profile or the labels: with the
    // profile up to 60 and the labels up to 72 the name stands at 72.
    DrawSectionName(*this, def, {(low.x + high.x) / 2, std::max(high.y, top), 0});
    if (zoom) GetGraphicalInterface().ZoomWindow(low, high);
    return true;
}
