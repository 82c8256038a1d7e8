// The settings that a new road, railway or river regulation has.

#include "model/settings/DesignSettings.h"

#include <algorithm>

namespace {

using enum Setting;
using enum DataType;

// Given as `overwrite`, so that defaults fill gaps and leave alone what the set already holds.
constexpr bool IfMissing = false;
constexpr int NeighbouringTrackCount = 8;

// Most layer names are only the second half: GetPlanLayer(AxisLayer) joins "RURDOS_" and "OS" to
// RURDOS_OS. The two tangent layers can therefore share the text TANGENTE, for they come out as
// RURDOS_TANGENTE and VP_TANGENTE.
constexpr std::pair<Setting, const char*> RoadTexts[] = {
    {PlanLayerPrefix, "RURDOS_"},          {PlanTangentsLayer, "TANGENTE"},
    {PlanApexesLayer, "TEMENA"},           {AxisLayer, "OS"},
    {CurveLabelsLayer, "KROPISI"},         {HectometresLayer, "HEKTOMETRI"},
    {KilometresLayer, "KILOMETRI"},        {PlanGradesLayer, "VPPADCI"},
    {StakeOutLayer, "ZAKOLICBA"},          {ResultantSlopesLayer, "REZULTIRAJOCI"},
    {BodyHatchLayer, "TRUPSRAF"},          {BodyOutlineLayer, "TRUPZUN"},
    {BodyDitchLayer, "TRUP_JAREK"},        {BodyBermLayer, "TRUP_BERMA"},
    {BodySlopeLayer, "TRUP_BREZINA"},      {BodyRoadEdgeLayer, "TRUP_ROB_CESTE"},
    {BodyGutterLayer, "TRUP_RIGOL_MULDA"}, {BodySidewalkLayer, "TRUP_PLOCNIK"},
    {ProfileLayerPrefix, "VP_"},           {ProfileTerrainLayer, "ZEMIN"},
    {GradeLineLayer, "NIVELETA"},          {ProfileTangentsLayer, "TANGENTE"},
    {ProfileApexBlocksLayer, "TEMEBLOK"},  {ProfileApexVerticalsLayer, "TEMEVERTIKALA"},
    {ProfileScaleBarLayer, "SKALA"},       {SectionLayerPrefix, "PR_"},
};

// A railway has its own NewRadius, NewTransitionLength and NewVerticalRadius before this table is
// gone through, so these three rows don't reach it.
constexpr std::pair<Setting, double> RoadReals[] = {
    {PlanScale, 1000},
    {BodyHatchSpacing, 2},
    {ResultantSlopeStep, 10},
    {ResultantSlopeLowerLimit, 2.5},
    {ResultantSlopeUpperLimit, 10},
    {ResultantSlopeBlockFactor, 1},
    {ProfileScale, 1000},
    {ProfileHeightScale, 100},
    {ProfileOriginX, 0},
    {ProfileOriginY, 0},
    {ProfileMarginBelow, 5},
    {ProfileMarginAbove, 5},
    {CrossFallMarksMaxSpacing, 0},
    {CrossFallMarkTextGap, 0},
    {SectionScale, 100},
    {NewVerticalRadius, 250},
    {NewRadius, 150},
    {NewTransitionLength, 25},
    {DesignSpeed, 50},
    {LaneWidth, 3.5},
    {ExtraWidthLeft, 0},
    {ExtraWidthRight, 0},
    {SectionAreasOffsetX, 5},
    {SectionAreasOffsetY, 12},  // the list hangs from there, and must end over the dimensions
};

// Switches are integers too; IsOn takes anything but 0 as on. DrawCurveLabels and
// DrawGradeMarksInPlan are not in here, because AddRoadDefaults sets them even where they exist,
// which the loop over this table would not do.
constexpr std::pair<Setting, int> RoadIntegers[] = {
    {RebuildWideningAxes, 1},
    {DrawStakeOutMarks, 1},
    {StakeOutMarksShowHeight, 1},
    {DrawResultantSlopes, 1},
    {ResultantSlopesByStep, 0},
    {ResultantSlopeColourBelow, 150},
    {ResultantSlopeColourBetween, 90},
    {ResultantSlopeColourAbove, 10},
    {ResultantSlopeSecondColourBelow, 150},
    {ResultantSlopeSecondColourBetween, 90},
    {ResultantSlopeSecondColourAbove, 10},
    {DrawProfileTerrainLabels, 0},
    {DrawSectionTerrainLabels, 0},
    {FirstStakeOutNumber, 1},
    {CrossFallMarksAtChangesOnly, 0},
    {CrossFallMarksBetween, 0},
    {FirstSectionNumber, 1},
    {FirstCurveNumber, 1},
    {LaneCount, 2},
    {SuperelevationMode, 0},
    {DualCarriageway, 0},
    {StraightsFallRight, 0},
    {DrawSlopeHatching, 0},
};

// How a block is turned to the axis.
struct Turn {
    double degrees;
    BlockAngleMode mode;
};
constexpr Turn Upright{0, BlockAngleMode::Fixed};
constexpr Turn Along{0, BlockAngleMode::FromDirection};
// Differs from Along only in the 90 degrees that are added to the block's description; the mode is
// the same.
constexpr Turn Across{90, BlockAngleMode::FromDirection};

using Attributes = std::vector<std::pair<const char*, DataType>>;

c_BlockDesc Block(std::string name, std::string file, std::string layer, Turn turn, double scale,
                  const Attributes& attributes = {}) {
    // Designated initializers must follow the order in which c_BlockDesc declares its members.
    // What isn't named here keeps the default of that type.
    c_BlockDesc block{.blockName = std::move(name),
                      .fileName = std::move(file),
                      .angle = turn.degrees,
                      .angleMode = turn.mode,
                      .layer = std::move(layer),
                      .scale = scale};
    // Tag and kind change places here: the lists in this file put the tag first, while
    // c_BlockAttributeDesc is built from the kind and then the tag. The order of the list is kept.
    for (const auto& [tag, kind] : attributes) block.attributes.emplace_back(kind, tag);
    return block;
}

void AddRoadBlocks(c_RuMnDesignNastavitve& settings) {
    // Every block below goes through this, so one that is already there stays. AddRailwayDefaults
    // needs that to keep its own curve label.
    const auto add = [&](Setting key, const c_BlockDesc& block) {
        settings.SetBlockDesc(key, block, IfMissing);
    };
    // Shared by the left and right main point blocks. OPISZG and OPISSP both get the apex label.
    const Attributes mainPoint = {
        {"OPIS", ApexNumber}, {"STAC", StartStation}, {"OPISZG", ApexLabel}, {"OPISSP", ApexLabel}};
    // Shared by both grade break blocks, which also take the same drawing, nivteme.dwg, under two
    // block names and at scales 0.5 and 1.
    const Attributes gradeBreak = {{"TEME", ApexNumber}, {"STAC", ApexStation}, {"VISINA", ApexHeight},
                                   {"R", Radius},        {"T", EntryTangent},   {"Y", ExternalDistance},
                                   {"PN", GradeBefore},  {"SN", GradeAfter}};

    // Has no effect for a railway, whose label is in place by now. That one lacks A1 and A2, and
    // fills NADV from RailCant instead of Superelevation.
    add(CurveLabelBlock, Block("OpiskrRd", "OpiskrRd.dwg", "OsTemeOpis", Across, 1,
                               {{"TEME", ApexNumber},
                                {"ALFA", Deflection},
                                {"R", Radius},
                                {"L1", EntryTransitionLength},
                                {"A1", EntryClothoidParameter},
                                {"L2", ExitTransitionLength},
                                {"A2", ExitClothoidParameter},
                                {"T1", EntryTangent},
                                {"T2", ExitTangent},
                                {"LPREHL", CurveLength},
                                {"LLOKA", ArcLength},
                                {"BISEK", ExternalDistance},
                                {"NADV", Superelevation}}));
    add(GradeApexInPlanBlock,
        Block("OsVpTeme", "pk.dwg", "OsVpTeme", Across, 0.4, {{"GRT", ApexHeight}, {"KM", ApexStation}}));
    // The tag L stands in this block and in the next with different contents: here the distance
    // back to the previous apex, there the distance on to the next.
    add(GradeBeforeInPlanBlock, Block("OsVpTemeLevo", "padl.dwg", "OsVpTeme", Across, 0.4,
                                      {{"NAKL", GradeBefore}, {"L", DistanceFromPreviousApex}}));
    add(GradeAfterInPlanBlock, Block("OsVpTemeDesno", "padd.dwg", "OsVpTeme", Across, 0.4,
                                     {{"NAKD", GradeAfter}, {"L", DistanceToNextApex}}));
    add(MainPointLeftBlock, Block("OpStd_L", "OpStd_L.dwg", "OpStd_L", Across, 1, mainPoint));
    add(MainPointRightBlock, Block("OpStd_D", "OpStd_D.dwg", "OpStd_D", Across, 1, mainPoint));
    // HEKTOMETRI and KILOMETRI repeat the texts of HectometresLayer and KilometresLayer in
    // RoadTexts. The block descriptions hold copies of their own, so a change of default has to be
    // made in both places.
    add(HectometreBlock, Block("stomopis", "stomopis.dwg", "HEKTOMETRI", Along, 1, {{"M", Hectometre}}));
    add(KilometreBlock, Block("kmopis", "kmopis.dwg", "KILOMETRI", Along, 1, {{"M", Kilometre}}));
    add(GradeBreakBlock, Block("RuRdOpisLomKK", "nivteme.dwg", "VpLomOpis", Upright, 0.5, gradeBreak));
    add(SecondGradeBreakBlock, Block("RuRdOpisLomKS", "nivteme.dwg", "VpLomOpis", Upright, 1, gradeBreak));
    add(SectionOnAxisBlock, Block("OpisOs", "OpisOs.dwg", "OsPrProfil", Along, 1,
                                  {{"OPIS", Name}, {"STAC", Station}, {"STACIO", Station}}));
    // For a railway, AddCantToSectionName appends one more attribute to this block afterwards.
    add(SectionNameBlock,
        Block("RuviPpIme", "PpIme.dwg", "PpIme", Upright, 1, {{"Ime", Name}, {"Stacionaza", Station}}));
    add(SectionAreasBlock, Block("RuviPpPovrsine", "PpPovrsine.dwg", "PpPovrsine", Upright, 1));
    add(StakeOutHeightBlock, Block("VisTrupVisina", "ACAD-VIS_TRUP_VIS.dwg", "ZAKOLICBA", Along, 1));
    add(StakeOutNumberBlock, Block("VisTrupOznaka", "ACAD-VIS_TRUP_OZN.dwg", "ZAKOLICBA", Along, 1));
    add(StakeOutHeightAndNumberBlock,
        Block("VisTrupVisinaInOznaka", "ACAD-VIS_TRUP_OBOJE.dwg", "ZAKOLICBA", Along, 1));
    add(ResultantSlopeLeftBlock,
        Block("RezNaklonCenterLevo", "rez_center_levo.dwg", "REZULTIRAJOCI_NAKLON", Along, 5));
    add(ResultantSlopeRightBlock,
        Block("RezNaklonCenterDesno", "rez_center_desno.dwg", "REZULTIRAJOCI_NAKLON", Along, 5));
    add(ExistingTrackBlock, Block("ObstTir", "GR.dwg", "PrPrObstTir", Along, 1));
    add(SectionTitleBlock,
        Block("PrNaslov", "PrNaslov.dwg", "PrPrNaslov", Upright, 1, {{"OPIS", Name}, {"STAC", Station}}));

    // Counts on the keys of the tracks following one another in Setting, for the blocks and for
    // the stations alike. With track = 2 the key is Track1SectionNameBlock + 2, the block is named
    // RuviPpIme3 and its station comes from Track1Station + 2. All eight take the same drawing,
    // PpIme.dwg.
    for (int track = 0; track < NeighbouringTrackCount; ++track)
        add(Track1SectionNameBlock + track,
            Block("RuviPpIme" + std::to_string(track + 1), "PpIme.dwg", "PpIme", Upright, 1,
                  {{"Ime", Name}, {"Stacionaza", Track1Station + track}}));
}

// Extends the section name block that the set holds, whether it is the default or one that was
// there before, and leaves its other properties alone. A second call changes nothing.
void AddCantToSectionName(c_RuMnDesignNastavitve& settings) {
    const c_BlockAttributeDesc cant(SectionCant, "Nadvisanje");
    const c_BlockDesc* held = settings.GetBlockDesc(SectionNameBlock);
    // Without a block there is nothing to extend. The tag alone decides whether the cant is there:
    // an attribute tagged Nadvisanje counts even if it shows another kind of data.
    if (!held || std::ranges::count(held->attributes, cant.tag, &c_BlockAttributeDesc::tag) > 0) return;
    // A copy, since the pointer leads into the set and holds only until the key is set again.
    c_BlockDesc block = *held;
    block.attributes.push_back(cant);
    // Must overwrite, which is the default: the key exists at this point, so IfMissing would drop
    // the extended block.
    settings.SetBlockDesc(SectionNameBlock, block);
}

}  // namespace

void c_RuMnDesignNastavitve::AddRoadDefaults() {
    for (const auto& [key, text] : RoadTexts) SetString(key, text, IfMissing);
    for (const auto& [key, real] : RoadReals) SetDouble(key, real, IfMissing);
    for (const auto& [key, integer] : RoadIntegers) SetInt(key, integer, IfMissing);
    // These two overwrite: calling this on a set that has them at 0 turns them on again, while the
    // values above and the blocks below stay as they are.
    SetInt(DrawCurveLabels, 1);
    SetInt(DrawGradeMarksInPlan, 1);
    AddRoadBlocks(*this);
}

// The railway's own values go in first, because the road's only fill gaps. In a new set NewRadius
// becomes 500, and the road's 150 then finds the key taken; the other way round 150 would stay.
void c_RuMnDesignNastavitve::AddRailwayDefaults() {
    SetDouble(NewRadius, 500, IfMissing);
    SetDouble(NewTransitionLength, 80, IfMissing);
    SetDouble(NewVerticalRadius, 10000, IfMissing);
    SetDouble(VerticalCurveThreshold, 2, IfMissing);
    // Has to precede AddRoadDefaults as well, or the road's OpiskrRd would hold this key.
    SetBlockDesc(CurveLabelBlock,
                 Block("OpiskrRl", "OpisKrRl.dwg", "OsTemeOpis", Across, 5,
                       {{"TEME", ApexNumber},
                        {"ALFA", Deflection},
                        {"R", Radius},
                        {"L1", EntryTransitionLength},
                        {"L2", ExitTransitionLength},
                        {"T1", EntryTangent},
                        {"T2", ExitTangent},
                        {"LPREHL", CurveLength},
                        {"LLOKA", ArcLength},
                        {"BISEK", ExternalDistance},
                        {"NADV", RailCant}}),
                 IfMissing);
    // Switched off at every call, even in a set that had it on; the list of tracks below is kept
    // if there is one.
    SetInt(UseNeighbouringTracks, 0);
    SetObjectsRefList(NeighbouringTracks, {}, IfMissing);
    AddRoadDefaults();
    // Has to follow AddRoadDefaults, which provides the section name block. In a new set an
    // earlier call would find no block and do nothing.
    AddCantToSectionName(*this);
}

// The order matters less here than for a railway: none of the four bank layers occurs in the
// road's tables, so neither part can keep the other's values out.
void c_RuMnDesignNastavitve::AddRegulacijaDefaults() {
    AddRoadDefaults();
    // Plan and profile share the text and differ by prefix: with the road's defaults GetPlanLayer
    // gives RURDOS_BREGLEVO and GetProfileLayer gives VP_BREGLEVO.
    for (const Setting key : {PlanLeftBankLayer, ProfileLeftBankLayer}) SetString(key, "BREGLEVO", IfMissing);
    for (const Setting key : {PlanRightBankLayer, ProfileRightBankLayer})
        SetString(key, "BREGDESNO", IfMissing);
}
