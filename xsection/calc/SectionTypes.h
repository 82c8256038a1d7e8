#pragma once

#include "xsection/calc/Side.h"

#include <string_view>

class c_RuMnPrElemTipMap;

// The name of an element type: one for each side of the road, or one that both share.
struct TypeName : BySide<std::string_view> {
    constexpr TypeName(std::string_view shared) : BySide{shared, shared} {}
    constexpr TypeName(std::string_view left, std::string_view right) : BySide{left, right} {}
};

// The lines of one carriageway, from the top down.
struct CarriagewayTypes {
    TypeName planumPoint;  // where it hangs from the grade line
    TypeName surface;
    std::array<TypeName, 3> asphaltUndersides;
    TypeName upperBaseCourse;  // the underside of the upper layer
    TypeName baseCourse;       // and of the whole
};

// The types of what the calculation builds.
namespace Type {

inline constexpr CarriagewayTypes SingleCarriageway{
    {"OS_PLANUM"}, {"ASFALT"}, {{{"ASFALTD1"}, {"ASFALTD2"}, {"ASFALTD3"}}}, {"TAMPON_VMES"}, {"TAMPON"}};
inline constexpr CarriagewayTypes LeftCarriageway{
    {"OS_PLANUM_AC_LEVO"},
    {"AC_LEVO_ASFALT"},
    {{{"AC_LEVO_ASFALTD1"}, {"AC_LEVO_ASFALTD2"}, {"AC_LEVO_ASFALTD3"}}},
    {"ACLEVO_TAMPON_VMES"},
    {"ACLEVO_TAMPON"}};
inline constexpr CarriagewayTypes RightCarriageway{
    {"OS_PLANUM_AC_DESNO"},
    {"AC_DESNO_ASFALT"},
    {{{"AC_DESNO_ASFALTD1"}, {"AC_DESNO_ASFALTD2"}, {"AC_DESNO_ASFALTD3"}}},
    {"ACDESNO_TAMPON_VMES"},
    {"ACDESNO_TAMPON"}};
// A road has the first one, or the other two.
inline constexpr std::array Carriageways{SingleCarriageway, LeftCarriageway, RightCarriageway};

// The ground, the ground without its topsoil, and what the design object's own profile brings.
inline constexpr TypeName Ground{"ZEMIN"};
inline constexpr TypeName StrippedGround{"HUMUS"};
inline constexpr TypeName AxisPoint{"OS1"};
inline constexpr TypeName AxisLine{"OSXLINE1"};

// Beside the carriageway. A cover is the underside of the topsoil that is laid on a surface.
inline constexpr TypeName Shoulder{"BANKINA_LEVO", "BANKINA_DESNO"};
inline constexpr TypeName ShoulderCover{"BANKINA_HUMUS_LEVO", "BANKINA_HUMUS_DESNO"};
inline constexpr TypeName Berm{"BERMA_LEVO", "BERMA_DESNO"};
inline constexpr TypeName BermCover{"BERMA_HUMUS_LEVO", "BERMA_HUMUS_DESNO"};
inline constexpr TypeName CutSlope{"BREZINA_VKOP_LEVO", "BREZINA_VKOP_DESNO"};
inline constexpr TypeName CutSlopeCover{"BREZINA_VKOP_HUMUS_LEVO", "BREZINA_VKOP_HUMUS_DESNO"};
inline constexpr TypeName FillSlope{"BREZINA_NASIP_LEVO", "BREZINA_NASIP_DESNO"};
inline constexpr TypeName FillSlopeCover{"BREZINA_NASIP_HUMUS_LEVO", "BREZINA_NASIP_HUMUS_DESNO"};
inline constexpr TypeName SubgradeSlope{"BREZINA_NASIP_POSTELJICA_LEVO", "BREZINA_NASIP_POSTELJICA_DESNO"};
inline constexpr TypeName SubgradeSlopeCover{"BREZINA_NASIP_POSTELJICA_HUMUS_LEVO",
                                             "BREZINA_NASIP_POSTELJICA_HUMUS_DESNO"};

// What carries water away. A backfill lies at the right or the left of its pipe, on either side of the road.
inline constexpr TypeName Ditch{"JAREK_LEVO", "JAREK_DESNO"};
inline constexpr TypeName Swale{"MULDA_LEVO", "MULDA_DESNO"};
inline constexpr TypeName SwaleUnderside{"MULDA_DNO_LEVO", "MULDA_DNO_DESNO"};
inline constexpr TypeName SwaleInnerEdge{"MULDA_LEVIROB_LEVO", "MULDA_LEVIROB_DESNO"};
inline constexpr TypeName SwaleOuterEdge{"MULDA_DESNIROB_LEVO", "MULDA_DESNIROB_DESNO"};
inline constexpr TypeName Trench{"DRENAZA_LEVO", "DRENAZA_DESNO"};
inline constexpr TypeName Pipe{"DRENAZA_CEV_LEVO", "DRENAZA_CEV_DESNO"};
inline constexpr TypeName BackfillRightOfPipe{"ZASIP_DESNE_STRANI_DRENAZNE_CEVI_LEVO",
                                              "ZASIP_DESNE_STRANI_DRENAZNE_CEVI_DESNO"};
inline constexpr TypeName BackfillLeftOfPipe{"ZASIP_LEVE_STRANI_DRENAZNE_CEVI_LEVO",
                                             "ZASIP_LEVE_STRANI_DRENAZNE_CEVI_DESNO"};

// A sidewalk, from the carriageway outwards.
inline constexpr TypeName Gutter{"KORITNICA_LEVO", "KORITNICA_DESNO"};
inline constexpr TypeName Kerb{"ROBNIK_LEVO", "ROBNIK_DESNO"};
inline constexpr TypeName KerbBed{"ROBNIK_BETON_LEVO", "ROBNIK_BETON_DESNO"};
inline constexpr TypeName Sidewalk{"PLOCNIK_LEVO", "PLOCNIK_DESNO"};
inline constexpr TypeName SidewalkSlab{"PLOCNIK_DEB_LEVO", "PLOCNIK_DEB_DESNO"};
inline constexpr TypeName SidewalkSecondSlab{"PLOCNIK_DEB2_LEVO", "PLOCNIK_DEB2_DESNO"};
inline constexpr TypeName SidewalkBase{"PLOCNIK_TAMPON_LEVO", "PLOCNIK_TAMPON_DESNO"};
inline constexpr TypeName SidewalkUpperBase{"PLOCNIK_TAMPON2_VMES_LEVO", "PLOCNIK_TAMPON_VMES_DESNO"};
inline constexpr TypeName Edging{"PLOCNIK_KOCKA_LEVO", "PLOCNIK_KOCKA_DESNO"};
inline constexpr TypeName EdgingBed{"PLOCNIK_KOCKA_BETON_LEVO", "PLOCNIK_KOCKA_BETON_DESNO"};

// The median of a motorway.
inline constexpr TypeName MedianShoulder{"LOCILNI_BANKINA_LEVO", "LOCILNI_BANKINA_DESNO"};
inline constexpr TypeName MedianGrass{"LOCILNI_ZATRAVITEV"};
inline constexpr TypeName MedianGutter{"LOCILNI_KORITNICA_LEVO", "LOCILNI_KORITNICA_DESNO"};
inline constexpr TypeName MedianKerb{"LOCILNI_ROBNIK_LEVO", "LOCILNI_ROBNIK_DESNO"};
inline constexpr TypeName MedianKerbBed{"LOCILNI_ROBNIK_BETON_LEVO", "LOCILNI_ROBNIK_BETON_DESNO"};
inline constexpr TypeName MedianPaving{"LOCILNI_PLOCNIK"};
inline constexpr TypeName MedianPavingUnderside{"LOCILNI_PLOCNIK_DEB"};
inline constexpr TypeName MedianTrench{"LOCILNI_DRENAZA"};
inline constexpr TypeName MedianPipe{"LOCILNI_DRENAZA_CEV"};
inline constexpr TypeName MedianBackfill{"LOCILNI_ZASIP_STRANI_DRENAZNE_CEVI_LEVO",
                                         "LOCILNI_ZASIP_STRANI_DRENAZNE_CEVI_DESNO"};

// Areas.
inline constexpr TypeName FillArea{"AUTO_KOLICINA_Nasip"};
inline constexpr TypeName CutArea{"AUTO_KOLICINA_Vkop"};
inline constexpr TypeName StrippedTopsoilArea{"AUTO_KOLICINA_Humus"};
inline constexpr TypeName UpperBaseCourseArea{"AUTO_KOLICINA_Tampon1"};
inline constexpr TypeName LowerBaseCourseArea{"AUTO_KOLICINA_Tampon2"};
inline constexpr TypeName DitchArea{"AUTO_KOLICINA_Rocni izkop levo", "AUTO_KOLICINA_Rocni izkop desno"};
inline constexpr TypeName FillCoverArea{"AUTO_KOLICINA_Humuziranje_levo", "AUTO_KOLICINA_Humuziranje_desno"};
inline constexpr TypeName CutCoverArea{"AUTO_KOLICINA_Humuziranje_vkop_levo",
                                       "AUTO_KOLICINA_Humuziranje_vkop_desno"};
inline constexpr TypeName SidewalkBaseArea{"AUTO_KOLICINA_Tampon_plocnika_levo",
                                           "AUTO_KOLICINA_Tampon_plocnika_desno"};
inline constexpr TypeName TrenchArea{"AUTO_KOLICINA_Izkop_za_drenazo_levo",
                                     "AUTO_KOLICINA_Izkop_za_drenazo_desno"};

// Lengths.
inline constexpr TypeName SlopeLength{"AUTO_KOLICINA_Brezine levo", "AUTO_KOLICINA_Brezine desno"};
inline constexpr TypeName FoundationLength{"AUTO_KOLICINA_Temeljna tla"};

// Labels.
inline constexpr TypeName NameLabel{"__Opis_BlockOpis"};
inline constexpr TypeName QuantitiesLabel{"__Opis_BlockKolicine"};
inline constexpr TypeName BaseCourseFallLabel{"__Opis_KotaTamponNaklon"};
inline constexpr TypeName CutSlopeLabel{"__Opis_KotaVkopLevoNaklon", "__Opis_KotaVkopDesnoNaklon"};
inline constexpr TypeName FillSlopeLabel{"__Opis_KotaNasipLevoNaklon", "__Opis_KotaNasipDesnoNaklon"};
inline constexpr TypeName DitchBottomLabel{"__Opis_KotaDnoJarkaLevo", "__Opis_KotaDnoJarkaDesno"};

// Dimensions.
inline constexpr TypeName BodyDimension{"__Opis_DimenzijaZunanjiTrup"};
inline constexpr TypeName SidewalksDimension{"__Opis_DimenzijaHodniki"};
inline constexpr TypeName CarriagewayDimension{"__Opis_DimenzijaVozisce"};
inline constexpr TypeName PlanumDimension{"__Opis_DimenzijaPlanumLevo", "__Opis_DimenzijaPlanumDesno"};
inline constexpr TypeName DitchDimension{"__Opis_DimenzijaJarekLevo", "__Opis_DimenzijaJarekDesno"};
inline constexpr TypeName SlopeDimension{"__Opis_DimenzijaBrezinaLevo", "__Opis_DimenzijaBrezinaDesno"};
inline constexpr TypeName SidewalkOrSwaleDimension{"__Opis_DimenzijaPlocnikAliMuldaLevo",
                                                   "__Opis_DimenzijaPlocnikAliMuldaDesno"};
inline constexpr TypeName EdgingDimension{"__Opis_DimenzijaPlocnikKockaLevo",
                                          "__Opis_DimenzijaPlocnikKockaDesno"};
inline constexpr TypeName LaneDimension{"__Opis_DimenzijaLeviPas", "__Opis_DimenzijaDesniPas"};
inline constexpr TypeName FirstWideningDimension{"__Opis_DimenzijaLeviPasRaz1",
                                                 "__Opis_DimenzijaDesniPasRaz1"};
inline constexpr TypeName SecondWideningDimension{"__Opis_DimenzijaLeviPasRaz2",
                                                  "__Opis_DimenzijaDesniPasRaz2"};
inline constexpr TypeName GutterDimension{"__Opis_DimenzijaRigolLevo", "__Opis_DimenzijaRigolDesno"};
inline constexpr TypeName BermDimension{"__Opis_DimenzijaBermaLevo", "__Opis_DimenzijaBermaDesno"};
inline constexpr TypeName ShoulderDimension{"__Opis_DimenzijaBankinaLevo", "__Opis_DimenzijaBankinaDesno"};

}  // namespace Type

// Adds to a design object's map those that it lacks, with their layers and colours. The axis, the name label
// and the label of the base course's fall are the design object's own; a motorway's planum points are added
// when one is built.
void RegisterSectionTypes(c_RuMnPrElemTipMap& types);

// Whether it is the surface of one.
bool IsCarriageway(std::string_view typeName);
// Whether the type is one of those that a calculation lays into the section's own template, over whatever is
// there.
bool IsBaseCourse(std::string_view typeName);
// Whether it is the underside of a layer of asphalt or base course. Where nothing stands beside the layer,
// the line comes up to the surface at its ends: its end face.
bool IsUndersideOfLayer(std::string_view typeName);
