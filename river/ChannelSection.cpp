// How a regulation calculates a cross section.

#include "host/drawing/Colours.h"
#include "river/ChannelTypes.h"
#include "river/RegulationObject.h"
#include "river/WaterLevels.h"
#include "road/sections/ConstructionLines.h"
#include "road/sections/RoadDefinition.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LaidAnew.h"
#include "xsection/elements/LineElements.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/stations/SectionGround.h"

namespace {

// Metres to each side, within which additional axes count.
constexpr double Reach = 100;

// The channel that a regulation has until the user edits it.
constexpr double HalfBedWidth = 1;
// Across and up of a slope's direction, 2 out for 3 up. Where level ground lies 3 m above the bed,
// a slope ends 2 m beyond the bed's edge and so 3 m from the middle.
constexpr double SlopeRun = 2;
constexpr double SlopeRise = 3;

// The ground goes into the object's own profile as a fixed line under the type that the slopes are
// told to meet. It must be there before that profile is referenced and calculated.
void PutGround(c_RuMnPrProfil& common, const c_RuMnPrElemTipId& type, const c_RuMnPrProfilDef& section) {
    AcGePoint2dArray ground;
    GetGroundOf(section).GetPoints2d(ground);
    common.AddElement(std::make_unique<LaidAnew<c_RuMnPrElementFixPoly>>(type, std::move(ground)));
}

std::unique_ptr<c_RuMnPrElement> NewBed(const c_RuMnPrElemTipId& type, const c_RuMnPrPointReference& middle) {
    auto bed = std::make_unique<c_RuMnPrElement>(type);
    // The order of the points matters: NewSlope starts the left slope at the bed's first point and
    // the right one at its last.
    for (const Side side : BothSides) {
        auto edge = std::make_unique<c_RuMnPrElemPointVector>(middle);
        // Each edge is set off level from the middle by half the width. With 1 m to each side the
        // new bed is 2 m wide and lies at the height of its middle point.
        edge->SetDirectionXY(OutwardSign(side), 0);
        edge->SetDeltaX(HalfBedWidth);
        bed->AddPoint(std::move(edge));
    }
    return bed;
}

// From the edge of the bed up to the ground.
std::unique_ptr<c_RuMnPrElement> NewSlope(const c_RuMnPrElemTipId& type, Side side,
                                          const c_RuMnPrElement& bed, const c_RuMnPrElemTipId& ground) {
    auto slope = std::make_unique<c_RuMnPrElement>(type);
    // The foot is a point of the slope's own, laid on the bed's edge without any offset, so it
    // follows when the bed is widened or moved. The upper point then starts from this foot.
    const c_RuMnPrPointReference foot = slope->AddPoint(std::make_unique<c_RuMnPrElemPointVector>(
        side == Side::Left ? bed.GetFirstPointReference() : bed.GetLastPointReference()));
    slope->AddPoint(
        std::make_unique<c_RuMnPrElemPointIntersect>(foot, OutwardSign(side) * SlopeRun, SlopeRise, ground));
    return slope;
}

// Adds only what the object's profile lacks, so a bed or slope that the user has edited stays as
// it is. The bed comes first, since new slopes hold references to its ends.
void AddMissingChannel(c_RuMnDesignObject& river, const c_RuMnPrElemTipId& ground) {
    c_RuMnPrProfil& common = river.GetPrProfil();
    const c_RuMnPrElemTipId bed = GetOrAddChannelType(river, ChannelType::Bed);
    if (!common.FindTmplElement(bed)) {
        const c_RuMnPrElemTipId axisPoint = river.GetPrElemTipMap().FindByName(Type::AxisPoint.left)->id;
        common.AddElement(NewBed(bed, common.FindTmplElement(axisPoint)->GetFirstPointReference()));
    }
    for (const Side side : BothSides) {
        const c_RuMnPrElemTipId slope = GetOrAddChannelType(river, ChannelType::Slope[side]);
        if (!common.FindTmplElement(slope))
            common.AddElement(NewSlope(slope, side, *common.FindTmplElement(bed), ground));
    }
}

// Over an old, deeper bed a slope has nothing to cut. It ends where it begins, so that all that is built on
// it keeps its place.
bool EndOverGround(const c_RuMnPrElement& slope, const c_RuMnPrElement& ground) {
    // Only an upper point that found no ground qualifies, and only when its foot is calculated and
    // stands above the ground. With the foot at 101 and the ground at 100 the height is 1 and the
    // slope ends; with the foot at 99, or no ground beneath it, the slope stays unfinished. The
    // new leeway shows in the section only after another calculation.
    auto* const top = dynamic_cast<c_RuMnPrElemPointIntersect*>(slope.GetLastPoint());
    const c_RuMnPrElemPoint* const foot =
        top && !top->IsCalculated() ? slope.GetOwnerProfile()->FindPoint(top->basePoint) : nullptr;
    if (!foot || !foot->IsCalculated()) return false;
    if (HeightOverPath(ground.GetPath(PathBuffer()), foot->GetPositionRef()).value_or(0) <= 0) return false;
    top->leeway = std::numeric_limits<double>::infinity();
    return true;
}

// What lines such a slope goes with it: all of it lies where the slope does, and so the excavation that was
// drawn along it keeps its place too. Its definition stays, for the user may edit it here.
void EndLiningOf(const c_RuMnPrElement& slope, const c_RuMnPrProfil& profile) {
    const c_RuMnPrElemPoint& foot = *slope.GetFirstPoint();
    // A lining is recognised by a conditional corner based on either end of the slope or on the
    // point below its foot.
    const auto isBuiltOnSlope = [&](const auto& corner) {
        return corner->GetKind() == PointKind::Conditional &&
               (corner->IsBasedOn(slope.GetFirstPointReference()) ||
                corner->IsBasedOn(slope.GetLastPointReference()) || corner->IsBasedOn(FindPointBelow(foot)));
    };
    // Lines that were calculated normally are left alone. In the others each point gets the
    // position of the foot and counts as calculated, so what is based on them can be worked out in
    // the next pass.
    for (const c_RuMnPrElement& lining : profile.GetElements().Items())
        if (!lining.IsCalculated() && std::ranges::any_of(lining.GetActivePointArray(), isBuiltOnSlope))
            for (int i = 0; i < lining.GetPointCount(); ++i)
                lining.GetPointAt(i)->SetState({foot.GetPositionRef(), {}, PointStatus::Calculated});
}

void EndSlopesOverGround(c_RuMnPrProfil& profile) {
    const c_RuMnPrElement* const ground = profile.FindElementByName(ChannelType::Ground);
    std::vector<const c_RuMnPrElement*> ended;
    for (const Side side : BothSides)
        if (const c_RuMnPrElement* const slope = profile.FindElementByName(ChannelType::Slope[side]);
            ground && slope && EndOverGround(*slope, *ground))
            ended.push_back(slope);
    // The first pass applies the new leeway, and only after it can EndLiningOf tell which lines
    // still fail. The second pass works out what rests on those lines. It must not be preceded by
    // another invalidation, which would discard the states just set.
    if (ended.empty()) return;
    profile.InvalidateElements();
    profile.GetElements().Calculate(nullptr, false);
    for (const c_RuMnPrElement* const slope : ended) EndLiningOf(*slope, profile);
    profile.GetElements().Calculate(nullptr, false);
}

void NoteDetail(c_RuMnPrProfilDef& def, SectionDetail detail) {
    // Sections that aren't a road's have nowhere to keep the detail and are passed over.
    if (c_RuRdPrProfilDef* const section = c_RuRdPrProfilDef::FromObject(&def)) section->SetDetail(detail);
}

}  // namespace

// A new type is red and gets its name behind a prefix, so the bed's gives PR_DNO_REGULACIJE.
c_RuMnPrElemTipId GetOrAddChannelType(c_RuMnDesignObject& river, std::string_view name) {
    return river.GetPrElemTipMap().GetOrAddType(name, std::string("PR_").append(name), Colour::Red);
}

bool c_RuRgRegulacijaObject::CalcPrecni(c_RuMnPrProfilDef& def, bool /*quantities*/, bool descriptions) {
    c_RuMnPrProfil& profile = def.GetProfil();
    // Old results go before the checks below, so a section that can't be calculated is left
    // without stale lines and with no detail noted.
    profile.RemoveAllDodatnaOsRedefinicije();
    profile.InvalidateElements();
    NoteDetail(def, SectionDetail::None);
    const c_RuMnPrElemTip* const ground = GetPrElemTipMap().FindByName(ChannelType::Ground);
    double height = 0;
    if (!ground || !def.GetPosition().IsValid() || !def.GetNiveletaHeight(height)) return false;

    // From here to the reference the object's profile is prepared for this one station: old
    // construction lines out, then the ground, the lines of the axes nearby and the channel. The
    // section's profile draws on all of it, so the reference and the calculation come after. The
    // water comes last, as it needs slopes that have already been ended.
    GetPrProfil().RemoveTmplXlines();
    PutGround(GetPrProfil(), ground->id, def);
    PutConstructionLines(*this, def, Reach, Reach);
    AddMissingChannel(*this, ground->id);
    profile.AddReferencedProfil(GetPrProfil());
    profile.Calculate(false);
    EndSlopesOverGround(profile);
    LeadWaterToShores(profile);

    if (descriptions && GetRegulacijaOption()) {
        profile.MirrorElements();
    } else {
        NoteDetail(def, SectionDetail::Quantities);
    }
    return true;
}
