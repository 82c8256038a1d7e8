/*
 * Binds the controls of settings pages to setting keys, and builds the pages that roads and
 * railways share. The helpers of SettingsPage settle what a kind of setting may hold and how it
 * looks when missing; the constructors then only list control names, keys and limits. Most values
 * pass through the page's settings object, but the station offset goes directly to the design
 * object. Block descriptions are edited in a dialog of their own, and are written back as soon as
 * it closes.
 */
#include "road/ui/settings/SettingsPages.h"

#include "alignment/route/StationFormat.h"
#include "model/settings/DesignSettings.h"
#include "model/values/BlockDescription.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "road/sections/RoadDefinition.h"
#include "road/ui/constants/ConstantsPaletteSet.h"
#include "road/ui/settings/SettingFields.h"
#include "road/ui/shared/BlockDialog.h"

namespace {

constexpr std::size_t LongestLayerName = 32;

}  // namespace

NumberField& SettingsPage::bindReal(const char* name, Setting key, NumberFormat format) {
    return bindNumber(name, RealSetting(m_settings, key), std::move(format));
}

// IntegerSetting gives 0 for a missing setting, which would look like a real number, so the field
// is emptied after binding.
NumberField& SettingsPage::bindWhole(const char* name, Setting key) {
    NumberField& field = bindInteger(name, IntegerSetting(m_settings, key));
    if (!m_settings.HasKey(key)) field.setValue({});
    return field;
}

void SettingsPage::bindSwitch(const char* name, Setting key) {
    bindCheck(name, SwitchSetting(m_settings, key));
}

// A prefix may be empty; bindLayer adds the rule that a layer name may not. Both are limited to
// LongestLayerName characters.
TextField& SettingsPage::bindLayerPrefix(const char* name, Setting key) {
    return bindText(name, TextSetting(m_settings, key)).onlyIfChanged().atMost(LongestLayerName);
}

void SettingsPage::bindLayer(const char* name, Setting key) {
    bindLayerPrefix(name, key).notEmpty();
}

// The description is looked up at the click, not at binding, so a second click starts from what
// the first one stored. Without a stored description the button does nothing.
void SettingsPage::bindBlock(const char* button, Setting key, BlockData data) {
    onClick(button, [=, this] {
        const c_BlockDesc* stored = m_settings.GetBlockDesc(key);
        if (!stored) return;
        // Starts with the kinds that suit `data`, then gains those the block already uses, each
        // once: with A and B on offer and attributes B, C, C, the list becomes A, B, C.
        c_DataDescArray kinds;
        if (data == BlockData::OfCurve)
            FillKrivinaOpisDataTypes(kinds);
        else
            FillStacOpisDataTypes(kinds);
        // What the block shows already stays on offer: a railway's shows the cant.
        for (const c_BlockAttributeDesc& attribute : stored->attributes)
            if (std::ranges::find(kinds, attribute.kind) == kinds.end()) kinds.push_back(attribute.kind);
        // The dialog edits a copy, as `stored` gives read access only.
        c_BlockDesc block = *stored;
        ShowDlgBlockDef(block, kinds);
        m_settings.SetBlockDesc(key, block);  // its attributes may have changed in spite of Cancel
    });
}

// Section and curve numbers are settings like others and may be left empty. The offset is the
// object's own: storing it changes the object, not the sheet's copy of the settings.
void SettingsPage::bindNumbering(c_RuMnDesignObject& object) {
    // An unchanged offset touches neither the object nor the palette. With 100 stored, typing 100
    // again does nothing; 150 sets the offset and refreshes the palette.
    const auto setOffset = [&object](double offset) {
        if (offset != object.GetUnits().stationOffset) {
            object.SetStacOffset(offset);
            RefreshPrecniKonstantePalette();
        }
    };
    // Shown in plain metres with three decimals, such as "12345.000", but read as a station in the
    // object's units, so the user may type it in that notation too.
    const NumberFormat format(
        [](double offset) { return FormatText("%.3lf", offset); },
        [&object](std::string_view typed) { return ReadStationInMetres(object.GetUnits(), typed); });
    bindNumber("offset", {[&object] { return object.GetUnits().stationOffset; }, setOffset}, format);
    bindWhole("firstSection", Setting::FirstSectionNumber);
    bindWhole("firstCurve", Setting::FirstCurveNumber);
}

// The scale has to be above zero. The radius and transition length for new curves may be zero, and
// an empty field counts as zero.
c_DlgRdNastavitvePageOs::c_DlgRdNastavitvePageOs(c_RuMnDesignNastavitve& settings)
    : SettingsPage(2048, settings) {
    bindReal("scale", Setting::PlanScale, "%.0lf").positive();
    bindReal("radius", Setting::NewRadius, "%.1lf").emptyIsZero().notNegative();
    bindReal("transition", Setting::NewTransitionLength, "%.1lf").emptyIsZero().notNegative();
    bindSwitch("curveLabels", Setting::DrawCurveLabels);
    bindSwitch("profileTerrainLabels", Setting::DrawProfileTerrainLabels);
    bindSwitch("sectionTerrainLabels", Setting::DrawSectionTerrainLabels);
    bindBlock("curveBlock", Setting::CurveLabelBlock, BlockData::OfCurve);
    bindBlock("sectionBlock", Setting::SectionOnAxisBlock, BlockData::OfStation);
    bindBlock("leftBlock", Setting::MainPointLeftBlock, BlockData::OfStation);
    bindBlock("rightBlock", Setting::MainPointRightBlock, BlockData::OfStation);
}

// Only the prefix may be left empty here; every layer needs a name.
c_DlgRdNastavitvePageOsLayers::c_DlgRdNastavitvePageOsLayers(c_RuMnDesignNastavitve& settings)
    : SettingsPage(2043, settings) {
    bindLayerPrefix("prefix", Setting::PlanLayerPrefix);
    bindLayer("tangents", Setting::PlanTangentsLayer);
    bindLayer("axis", Setting::AxisLayer);
    bindLayer("apexes", Setting::PlanApexesLayer);
    bindLayer("curveLabels", Setting::CurveLabelsLayer);
    bindLayer("hectometres", Setting::HectometresLayer);
    bindLayer("kilometres", Setting::KilometresLayer);
    bindLayer("stakeOut", Setting::StakeOutLayer);
    bindLayer("resultantSlopes", Setting::ResultantSlopesLayer);
}

// The number of the first mark is empty while its setting is missing. The hatch spacing may be
// zero but not negative.
c_DlgRdNastavitvePageOsTrup::c_DlgRdNastavitvePageOsTrup(c_RuMnDesignNastavitve& settings)
    : SettingsPage(2075, settings) {
    bindSwitch("rebuildWidenings", Setting::RebuildWideningAxes);
    bindSwitch("hatching", Setting::DrawSlopeHatching);
    bindReal("hatchSpacing", Setting::BodyHatchSpacing, "%.1lf").notNegative();
    bindSwitch("marks", Setting::DrawStakeOutMarks);
    bindSwitch("markHeights", Setting::StakeOutMarksShowHeight);
    bindWhole("firstMark", Setting::FirstStakeOutNumber);
    bindSwitch("resultantSlopes", Setting::DrawResultantSlopes);
    bindLayer("hatchLayer", Setting::BodyHatchLayer);
    bindLayer("outlineLayer", Setting::BodyOutlineLayer);
    bindLayer("ditchLayer", Setting::BodyDitchLayer);
    bindLayer("bermLayer", Setting::BodyBermLayer);
    bindLayer("slopeLayer", Setting::BodySlopeLayer);
    bindLayer("edgeLayer", Setting::BodyRoadEdgeLayer);
    bindLayer("gutterLayer", Setting::BodyGutterLayer);
    bindLayer("sidewalkLayer", Setting::BodySidewalkLayer);
}

// Both scales have to be positive. The margins may be negative, and count as zero when empty.
c_DlgRdNastavitvePageVp::c_DlgRdNastavitvePageVp(c_RuMnDesignNastavitve& settings, bool withCrossFallBand)
    : SettingsPage(2052, settings) {
    bindReal("lengthScale", Setting::ProfileScale, "%.0lf").positive();
    bindReal("heightScale", Setting::ProfileHeightScale, "%.0lf").positive();
    bindReal("radius", Setting::NewVerticalRadius, "%.1lf").emptyIsZero().notNegative();
    bindReal("marginBelow", Setting::ProfileMarginBelow, "%.1lf").emptyIsZero();
    bindReal("marginAbove", Setting::ProfileMarginAbove, "%.1lf").emptyIsZero();
    bindBlock("apexBlock", Setting::GradeBreakBlock, BlockData::OfCurve);
    // Without the band its controls are hidden and left unbound, so this page never writes the
    // cross-fall settings. Bindings for controls outside the band therefore belong above this
    // line.
    if (!withCrossFallBand) {
        setShown({"band"}, false);
        return;
    }
    bindRadios({"atAllPoints", "atChanges"}, IntegerSetting(settings, Setting::CrossFallMarksAtChangesOnly));
    bindSwitch("between", Setting::CrossFallMarksBetween);
    bindReal("spacing", Setting::CrossFallMarksMaxSpacing, "%.1lf").emptyIsZero().notNegative();
    bindReal("gap", Setting::CrossFallMarkTextGap, "%.1lf").emptyIsZero();
    // A largest spacing can be entered only while "between" is checked.
    enableWhile("between", {"spacing"});
}

// As for the plan, the prefix may be empty and the layer names may not.
c_DlgRdNastavitvePageVpLayers::c_DlgRdNastavitvePageVpLayers(c_RuMnDesignNastavitve& settings)
    : SettingsPage(2094, settings) {
    bindLayerPrefix("prefix", Setting::ProfileLayerPrefix);
    bindLayer("tangents", Setting::ProfileTangentsLayer);
    bindLayer("gradeLine", Setting::GradeLineLayer);
    bindLayer("apexes", Setting::ProfileApexBlocksLayer);
    bindLayer("terrain", Setting::ProfileTerrainLayer);
}
