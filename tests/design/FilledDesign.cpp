/*
 * Builds the contents that tests need in a design object, from a plane of ground and single
 * element lines up to an object with something in all its parts. The full fill runs in a set
 * order: ground first, then alignments, labels and sections, because sections sample the ground
 * and hang on a curve of the axis. Element types are looked up by name and made on first use, so
 * the steps share them without passing them around. Ground points go into the application's
 * terrain, not into the object, which refers to them by id.
 */
#include "tests/design/FilledDesign.h"

#include "alignment/Alignment.h"
#include "alignment/curves/Cascade.h"
#include "alignment/curves/GradeBreak.h"
#include "alignment/curves/HorizontalCurve.h"
#include "alignment/curves/RelativePoint.h"
#include "alignment/ground/TerrainLine.h"
#include "alignment/route/BlockObject.h"
#include "model/settings/ProfileTableRows.h"
#include "model/values/Units.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/body/BodyHatch.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LabelElements.h"
#include "xsection/elements/LineElements.h"
#include "xsection/elements/Quantities.h"
#include "xsection/elements/RoundElements.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/points/GlobalPoints.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/TableRows.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

using std::make_unique;

namespace {

// Makes the curve with its line as the first argument and hands it over to that line.
template <typename Curve, typename... Arguments>
void Append(c_RuMnAlignment& line, const Arguments&... arguments) {
    line.InsertKrivina(nullptr, make_unique<Curve>(&line, arguments...), true, false);
}

// Positions on a grade line are stations of the owner's main axis, so the line must have an owner.
c_RuMnAlgnPosDefinition At(const c_RuMnAlignment& line, double stac) {
    return {&line.GetOwner()->GetOs(), stac, false};
}

// The same name gives the same type again, so an element can refer to a type whose own element is
// added later.
c_RuMnPrElemTipId Type(c_RuMnDesignObject& object, std::string_view name) {
    return object.GetPrElemTipMap().GetOrAddType(name, "PR_TEST", 3);
}

c_RuTrTockaId AddGroundPoint(const AcGePoint3d& point) {
    c_ZeminApp& terrain = *GetZeminApp();
    // Takes the first surface of the terrain, so there must be at least one.
    return terrain.AddManualTocka(terrain.GetDatabase().GetPovrsine().front()->GetId(), point, "T", "");
}

void FillAlignments(c_RuMnDesignObject& object) {
    // The second leg is 80 by 60, hence 100 m long. That makes 200 m along the corners, and the
    // last grade break, at 190, stays below it.
    LayAxis(object.GetOs(), {{0, 0}, {100, 0}, {180, 60}}, 120, 20);

    c_RuMnAlignment& grade = object.GetNiveleta();
    Append<c_RuMnKrivVertLom>(grade, At(grade, 0), 101.0, 0.0);
    Append<c_RuMnKrivVertLom>(grade, At(grade, 50), 103.0, 400.0);
    Append<c_RuMnKrivRailVertLom>(grade, At(grade, 100), 102.0, 500.0);
    Append<c_RuMnKrivVertKaskada>(grade, At(grade, 150), 103.0, 102.5);
    Append<c_RuMnKrivVertLom>(grade, At(grade, 190), 104.0, 0.0);

    LayAxis(*object.AddDodatnaOs("Rob"), {{0, 4}, {60, 5}});
    // Takes its position from no station, unlike the grade breaks above.
    Append<c_RuMnKrivRelativePoint>(*object.AddDodatnaNiveleta("Jarek"));
}

void FillLabels(c_RuMnDesignObject& object) {
    c_RuMnBlockObjectsList labels;
    // The three labels are placed in three ways: by the station given here, by a point in plan,
    // and by a station set afterwards. The last two replace the 0 they were made with.
    labels.emplace_back(&object.GetOs(), 30, "Prepust", "Čez potok").drawnInProfile = false;
    labels.emplace_back(&object.GetOs(), 0, "Cesta", "").SetDefPoint({150, 50});
    labels.emplace_back(&object.GetOs(), 0, "Most", "").SetDefStac(70);
    object.SetBlockObjects(labels);
}

// Later points refer to earlier ones through the ids that AddPoint returns, so the order of the
// points matters. Other elements are referred to by type, and "Navpicnica" is in fact added to the
// profile after this element.
std::unique_ptr<c_RuMnPrElement> ElementOfEveryPoint(c_RuMnDesignObject& object) {
    const c_RuMnPrElemTipId base = Type(object, "Osnova"), line = Type(object, "Navpicnica");
    auto element = make_unique<c_RuMnPrElement>(Type(object, "Vse tocke"));
    const auto first = element->AddPoint(make_unique<c_RuMnPrElemPointFix>(-2, 105));
    auto vector = make_unique<c_RuMnPrElemPointVector>(first);
    // From (-2, 105) the direction falls 0.025 for each metre to the right. Going 3 m across ends
    // at (1, 104.925).
    vector->SetDirectionXY(1, -0.025);
    vector->SetDeltaX(3);
    const auto second = element->AddPoint(std::move(vector));
    element->AddPoint(make_unique<c_RuMnPrElemPointIntersect>(second, 1, -1, base));
    element->AddPoint(make_unique<c_RuMnPrElemPointMiddle>(first, second));
    element->AddPoint(make_unique<c_RuMnPrElemPointIntersect_Vector>(first, 1, 1, second, -1, 1));
    element->AddPoint(make_unique<c_RuMnPrElemPointIntersectElements>(base, line));
    element->AddPoint(make_unique<c_RuMnPrElemPointGlobal>());
    element->AddPoint(make_unique<c_RuMnPrElemPointGlIntersect>());

    // Takes x from the upright line through x = 1 and y from the fixed point at height 104, whose
    // own x doesn't count. The result is (1, 104).
    auto separate = make_unique<c_RuMnPrElemPointSeparateXY>();
    separate->SetXFromXline(
        make_unique<c_RuMnPrElementXline>(line, AcGePoint3d(1, 0, 0), AcGeVector3d(0, 1, 0)));
    separate->SetYFromPoint(make_unique<c_RuMnPrElemPointFix>(0, 104));
    element->AddPoint(std::move(separate));

    // One condition of each kind used here: an element that exists, a distance between two points,
    // and a height relative to an element.
    c_RuMnPrElemPointIf_ConditionArray conditions;
    conditions.Add(c_RuMnPrElemPointIf_Condition_ElementExistance({base}, true));
    conditions.Add(c_RuMnPrElemPointIf_Condition_PointDistance({first, second}, true, 1));
    conditions.Add(c_RuMnPrElemPointIf_Condition_RelHeight(first, base, true, 0.5));
    c_RuMnPrElemPointIf_AlternativeArray alternatives;
    alternatives.emplace_back(make_unique<c_RuMnPrElemPointFix>(4, 103), conditions);
    element->AddPoint(make_unique<c_RuMnPrElemPointIf>(std::move(alternatives)));
    element->AddCommand({.boundaryTypes = {line}});
    return element;
}

void AddEveryElement(c_RuMnPrProfil& profile, c_RuMnDesignObject& object) {
    const auto addWithCorners = [&](std::unique_ptr<c_RuMnPrElement> element) {
        // The corners are (0, 100), (1, 101) and (2, 104). They don't lie on one line, so a circle
        // or arc through them is defined.
        for (const double x : {0, 1, 2}) element->AddPoint(make_unique<c_RuMnPrElemPointFix>(x, 100 + x * x));
        profile.AddElement(std::move(element));
    };
    const c_RuMnPrElemTipId base = Type(object, "Osnova");
    // Comes first because the next element has points that meet this one.
    AddLine(profile, base, 103);
    profile.AddElement(ElementOfEveryPoint(object));
    profile.AddElement(
        make_unique<c_RuMnPrElementFixPoly>(Type(object, "Zid"), AcGePoint2dArray{{0, 1}, {2, 3}}));
    profile.AddElement(
        make_unique<c_RuMnPrElementOffset>(Type(object, "Sloj"), base, 0.2, OffsetMode::Parallel));
    profile.AddElement(make_unique<c_RuMnPrElementXline>(Type(object, "Navpicnica"), AcGePoint3d(1, 0, 0),
                                                         AcGeVector3d(0, 1, 0)));
    addWithCorners(make_unique<c_RuMnPrElementCircle>(Type(object, "Cev"), 0.3));
    addWithCorners(make_unique<c_RuMnPrElementArc>(Type(object, "Mulda")));
    addWithCorners(
        make_unique<c_RuMnPrElementBlock>(Type(object, "Ograja"), c_BlockDesc{.blockName = "Ograja"}));
    addWithCorners(make_unique<c_RuMnPrKolicina>(Type(object, "Kolicina")));
    addWithCorners(
        make_unique<c_RuMnPrPovrsina>(object.GetPrElemTipMap().GetOrAddAreaType("Izkop", "PR_IZKOP", 1)));
    addWithCorners(make_unique<c_RuMnPrDolzina>(Type(object, "Dolzina")));
    // Runs over the enum values from Block to Text, so a kind placed outside these two would be
    // left out. Each description gets a type of its own.
    for (int kind = int(DescriptionKind::Block); kind <= int(DescriptionKind::Text); ++kind)
        profile.AddElement(make_unique<c_RuMnPrElementOpis>(object.GetPrElemTipMap().AddUserDescriptionType(),
                                                            c_RuMnPrOpis::Create(DescriptionKind(kind))));
    profile.GetFirstTmpl().conditions.push_back({{base, 1}, 7});
}

void FillSections(c_RuMnDesignObject& object) {
    // Goes into the object's own profile, apart from the typical one, which is added to its list
    // of profiles.
    AddLine(object.GetPrProfil(), Type(object, "Skupni"), 99);
    // The object owns the profile from here on. The reference is used further down, where a
    // section refers to it.
    c_RuMnPrProfil& typical = *object.AddPrProfil(make_unique<c_RuMnPrProfil>(&object));
    typical.SetName("Tipski");
    AddEveryElement(typical, object);

    c_RuMnPrProfilDefSeznam& sections = object.GetPrProfilDefSeznam();
    sections.SetSampling({.leftWidth = 10, .rightWidth = 10, .step = 10, .nearWidth = 2});
    sections.SetAtCurveMainPoints(false);
    sections.SetInterval(150);
    // Needs the second curve of the axis, so the alignments have to be filled before. These
    // sections hang on the curve, not on a fixed station.
    sections.AddAtCurveMainPointsRelative(object.GetOs().GetKrivinaAt(1));
    c_RuMnPrProfilDef& named = *sections.GetAt(sections.AddNamedAtStac("Prepust", "ob potoku", 30));
    // Needs the ground to be laid already.
    sections.SampleTerrain(&named);
    // Lies 3 m beside the axis at station 30 and 0.3 above the plane, which is 100.6 high there.
    named.AddTerrainPoint(AddGroundPoint({30, 3, 100.9}));
    named.GetProfil().AddReferencedProfil(typical);
    // Comes after the typical profile is referred to, which has a "Zid", so that the section
    // differs from it by one element removed and one added.
    named.GetProfil().RemoveElement(Type(object, "Zid"));
    AddLine(named.GetProfil(), Type(object, "Lastni"), 98);
    // Last, so that it takes in the changes above.
    named.GetProfil().Calculate(true);
}

}  // namespace

void LayGround() {
    // Four corners are enough for a plane: the height is 98 at x = -100 and 110 at x = 500,
    // whatever y is.
    for (const double x : {-100, 500})
        for (const double y : {-100, 500}) AddGroundPoint({x, y, 100 + 0.02 * x});
}

void AddLine(c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type, double height) {
    auto line = make_unique<c_RuMnPrElement>(type);
    // Runs level from x = -8 to x = 8, so the first point is the left one.
    for (const double x : {-8, 8}) line->AddPoint(make_unique<c_RuMnPrElemPointFix>(x, height));
    profile.AddElement(std::move(line));
}

// Lays the ground itself, so a caller doesn't have to. The order of the first four steps matters,
// as each builds on what came before.
void FillEveryMember(c_RuMnDesignObject& object) {
    LayGround();
    FillAlignments(object);
    FillLabels(object);
    FillSections(object);
    object.GetVpZemin().SetSampleStep(100);
    // Stands 0.3 above the plane, which is 100.2 high at x = 10, so it can be told from sampled
    // ground. The recalculation has to follow it.
    object.GetVpZemin().AddPoint(AddGroundPoint({10, 0, 100.5}));
    object.GetVpZemin().Recalc();

    object.SetStacOffset(1200);
    (*object.ChangeUnits())[UnitFor::Stations].SetPrefix("km ");
    object.ChangeNastavitve()->SetDouble(Setting::ProfileMarginBelow, 3);
    object.ChangeVpTabela()->emplace_back().title = "Višina";
    object.SetRisiPovrsine(true);

    // The same type that the typical profile has its first line under.
    const c_RuMnPrElemTipId base = Type(object, "Osnova");
    object.ChangePrTabela()->emplace_back().types = {base};
    object.ChangeOsTrupSrafure()->push_back(
        make_unique<c_RuMnOsTrupSrafura>(c_RuMnPrPointReference(base, 1), c_RuMnPrPointReference(base, 2)));
    for (std::uint32_t list = 0; list < 4; ++list)
        object.ChangeFlagList(MarkedPoints(list))->SetFlag(base.number, list, true);
    // Refers by name to the additional axis laid with the alignments.
    AddDodatnaOsElementPoint(*object.ChangeDodatnaOsElementPoints(), "Rob", AdditionalLine::Axis, {base, 2},
                             1);
}
