/*
 * Builds a section from the ground up: terrain and stripped ground first, then the carriageway,
 * then on both sides the slopes that lead from its edge to the ground, and last what is read from
 * the calculated profile. Elements refer to one another, so they are added first and calculated
 * together. The terrain points must be set before Generate, as the stripped ground comes from them
 * and decides whether a side tries fill or cut first. BuildTamponInProfil is a separate step that
 * carries the finished pavement over into another profile.
 */
#include "xsection/calc/SectionCalculation.h"

#include "xsection/calc/carriageway/BaseCourse.h"
#include "xsection/calc/carriageway/EditedAsphalt.h"
#include "xsection/calc/carriageway/Median.h"
#include "xsection/calc/carriageway/Pavement.h"
#include "xsection/calc/results/Dimensions.h"
#include "xsection/calc/results/Labels.h"
#include "xsection/calc/results/PlanHatches.h"
#include "xsection/calc/results/Quantities.h"
#include "xsection/calc/sides/RoadSide.h"
#include "xsection/elements/LineElements.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ProfileDefinition.h"

#include <algorithm>

c_RuRdPrecniCalculation2::c_RuRdPrecniCalculation2(SectionedRoute& owner, const c_RuMnPrProfilDef* definition)
    : c_RuRdPrecniCalculation(owner), m_Profil(&owner, definition) {
    RegisterSectionTypes(owner.GetPrElemTipMap());
}

bool c_RuRdPrecniCalculation2::SetTerrainPoints(const ct_TerrainPointsArray& points) {
    m_TerrainPoints = points;
    // The stripped line belongs to the old points. BuildZeminHumus fills it again; until then
    // there is no stripped ground to ask about.
    m_HumusLine.clear();
    AcGePoint2dArray vertices;
    for (const c_RuTrTerrainPoint& point : points) vertices.push_back({point.x, point.y});
    SectionSide(*this, m_Profil, Side::Left)
        .NewLine<c_RuMnPrElementFixPoly>(Type::Ground, std::move(vertices));
    return true;
}

double c_RuRdPrecniCalculation2::GetStrippedGroundHeight(double offset) const {
    // Stays 0 when the line gives no height.
    double height = 0;
    m_HumusLine.GetYAtX(offset, height);
    return height;
}

bool c_RuRdPrecniCalculation2::Generate(double stac, bool descIdsPlus10000, bool nameBlock, bool quantities,
                                        bool descriptions) {
    m_Stac = stac;
    // Fill or cut, ditch or drain: all is chosen for the edges where widenings and lanes put them.
    if (const c_RuMnPrProfilDef* const definition = m_Profil.GetProfilDef())
        m_Profil.CopyDodatnaOsRedefinicije(definition->GetProfil());
    const SectionSide section(*this, m_Profil, Side::Left);
    // Comes before the sides, because BuildSide compares the road's edge with the stripped ground.
    BuildZeminHumus();
    BuildVozisce(section);
    if (IsAvtocesta()) BuildLocilniPasDetails(section);
    // Needs the surface from BuildVozisce: a side without one is left out.
    for (const Side side : BothSides) BuildSide(side);
    // Everything after this works on a calculated profile, so elements that shape the road must be
    // added above.
    m_Profil.Calculate(quantities || descriptions);

    if (descriptions && nameBlock) AddNameBlock(section, descIdsPlus10000 ? 10000 : 0);
    // Depends on none of the flags, since these hatches are for the plan and not for the section's
    // own drawing.
    CreateOsTrupSrafure(section);
    if (quantities) CreateAutoKolicine(*this);
    if (descriptions) {
        AddNaklonTamponOpis();
        AddKolicineBlock(section);
        AddDimenzijaZunanjiTrup(*this);
        AddDimenzije(*this);
    }
    return true;
}

bool c_RuRdPrecniCalculation2::SetStac(double stac) {
    // Neither the ground nor the sides are built here, so the profile holds no slopes afterwards.
    m_Stac = stac;
    CalcPlanumAtStac(SectionSide(*this, m_Profil, Side::Left));
    return true;
}

bool c_RuRdPrecniCalculation2::BuildTamponInProfil(c_RuMnPrProfil& target) {
    const SectionSide section(*this, target, Side::Left);
    // The road may have had another kind of carriageways when the profile was last calculated.
    for (const CarriagewayTypes& types : Type::Carriageways)
        section.Remove({types.upperBaseCourse, types.baseCourse});
    // Ends with success, although the old base course is already gone from the target. A target
    // without a definition goes on and gets a new one.
    if (const c_RuMnPrProfilDef* const definition = target.GetProfilDef();
        definition && !definition->HoldsUserWork())
        return true;
    // The asphalt comes first, because the base course is then built under the surface as the
    // target has it.
    LayAsphaltUnderInsertedCorners(SectionSide(*this, m_Profil, Side::Left), target);
    LoseCornersWithSurface(section, m_Profil);
    // Stops at the first carriageway that fails: on a motorway the right one isn't tried when the
    // left one fails.
    return std::ranges::all_of(GetCarriageways(),
                               [&](Carriageway one) { return BuildTamponCourse(section, one); });
}

void c_RuRdPrecniCalculation2::AddNaklonTamponOpis() {
    AddBaseCourseFallLabel(SectionSide(*this, m_Profil, Side::Left));
}

// Keeps the stripped ground twice: as an element that refers to the ground, and as a plain line
// that can be asked for heights before the profile is calculated. With 0.2 of topsoil, a ground
// point at (-4, 100.5) enters both as (-4, 100.3). The result tells whether the ground element
// exists; Generate goes on without it.
bool c_RuRdPrecniCalculation2::BuildZeminHumus() {
    const double thickness = GetTopsoilThickness();
    const SectionSide section(*this, m_Profil, Side::Left);
    const c_RuMnPrElemTipId ground = section.Type(Type::Ground);
    Line stripped = section.NewLine<c_RuMnPrElementOffset>(Type::StrippedGround, ground, -thickness,
                                                           OffsetMode::Vertical);
    m_HumusLine.clear();
    for (const c_RuTrTerrainPoint& point : m_TerrainPoints) {
        m_HumusLine.AddXY(point.x, point.y - thickness);
        stripped.Append(Fixed(point.x, point.y - thickness));
    }
    return m_Profil.FindTmplElement(ground) != nullptr;
}

// The edge of the carriageway tells whether fill or cut is likely. Only building it shows whether it is.
void c_RuRdPrecniCalculation2::BuildSide(Side side) {
    const SectionSide section(*this, m_Profil, side);
    const c_RuMnPrElement* const surface = section.Find(section.Pavement().surface);
    if (!surface) return;
    const PointRef start = section.OuterEnd(*surface);
    const AcGePoint2d edge = section.Place(start).value_or(AcGePoint2d());
    // An edge at 101.2 over stripped ground at 100.9 tries fill first, and one at 100.5 tries cut.
    // Equal heights count as fill.
    const bool fillFirst = edge.y >= GetStrippedGroundHeight(edge.x);

    c_RuMnPrElemTipIdArray before, after;
    // Taken before the attempt, so that a failed one can be undone by removing the types that are
    // new since then.
    m_Profil.GetFirstTmpl().CollectElemTipIds(before);
    if ((fillFirst ? BuildSideFill : BuildSideCut)(section, start, Attempt::First)) return;
    // An attempt only adds elements, of types that are its side's own.
    m_Profil.GetFirstTmpl().CollectElemTipIds(after);
    for (const c_RuMnPrElemTipId& type : after)
        if (!before.Contains(type)) m_Profil.RemoveFirstTmplElement(type);
    (fillFirst ? BuildSideCut : BuildSideFill)(section, start, Attempt::Last);
}
