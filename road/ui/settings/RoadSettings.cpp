/*
 * Runs the settings sheet of a road or river regulation and brings the road into line with the
 * result. The first page holds the basic widths and numbering, the last the areas of the cross
 * sections, and the shared drawing pages stand between them. The pages write to the sheet's copy
 * of the settings, though a few values go straight to the road. After OK the sheet tells which
 * settings differ, and that decides what is rebuilt and reported.
 */
#include "host/text/NumberText.h"
#include "model/application/DesignResources.h"
#include "platform/os/Format.h"
#include "road/RoadDefaults.h"
#include "road/RoadObject.h"
#include "road/sections/LinesLeftBehind.h"
#include "road/sections/SectionProblems.h"
#include "road/ui/constants/ConstantsPaletteSet.h"
#include "road/ui/lanes/LanesDialog.h"
#include "road/ui/settings/SettingFields.h"
#include "road/ui/settings/SettingsDialogs.h"
#include "road/ui/settings/SettingsPages.h"
#include "road/ui/settings/SettingsSheet.h"
#include "road/ui/settings/SettingsTexts.h"
#include "road/widening/EdgeAxes.h"
#include "xsection/calc/SectionInput.h"

#include <algorithm>

namespace {

// The axes of widenings and lanes are laid out from these.
constexpr Setting WidthSettings[] = {Setting::LaneCount, Setting::LaneWidth, Setting::DualCarriageway,
                                     Setting::ExtraWidthLeft, Setting::ExtraWidthRight};

// Four decimals at most, without idle zeros: 3.25 is printed as "3.2500" and shown as "3.25".
std::string LaneWidthText(double width) {
    std::string text = FormatText("%.4lf", width);
    return TrimTrailingZeros(text);
}

// Centre is in both lists, so offerRotationModes can fall back on it.
std::vector<ComboEntry> RotationModes(bool dualCarriageway) {
    std::vector<ComboEntry> modes{{LoadRuviString(SettingsText::AboutCentre), SuperelevationMode::Centre}};
    if (dualCarriageway) {
        modes.emplace_back(LoadRuviString(SettingsText::AboutInnerEdge), SuperelevationMode::InnerEdge);
        modes.emplace_back(LoadRuviString(SettingsText::AboutAxis), SuperelevationMode::Axis);
        modes.emplace_back(LoadRuviString(SettingsText::AboutInnerEdgeFallingOutwards),
                           SuperelevationMode::InnerEdgeFallingOutwards);
    }
    return modes;
}

// The basic page. Its list of rotation modes depends on the check box "dual", and is filled again
// whenever that changes.
class c_DlgRdNastavitvePageOsnovne : public SettingsPage {
public:
    c_DlgRdNastavitvePageOsnovne(c_RuRdRoadObject& road, c_RuMnDesignNastavitve& settings)
        : SettingsPage(2026, settings) {
        storeAtOk();
        bindReal("speed", Setting::DesignSpeed, "%.1lf").positive();
        bindWhole("lanes", Setting::LaneCount).positive();
        bindReal("laneWidth", Setting::LaneWidth, NumberFormat(LaneWidthText)).positive();
        bindSwitch("dual", Setting::DualCarriageway);
        // Reads the check box, so "dual" has to be bound before this.
        bindCombo("rotation", RotationModes(isChecked("dual")),
                  IntegerSetting(settings, Setting::SuperelevationMode));
        bindReal("leftWidth", Setting::ExtraWidthLeft, "%.2lf");
        bindReal("rightWidth", Setting::ExtraWidthRight, "%.2lf");
        bindNumbering(road);
        onChange({"dual"}, [this] { offerRotationModes(); });
        // This dialog works on the road, not on the sheet's copy of the settings. The axes are
        // therefore updated at once, and Cancel in the sheet does not undo that.
        onClick("additionalLanes", [this, &road] {
            c_DlgRdDodatniPasovi lanes(road, this);
            lanes.run();
            if (lanes.hasChanged()) road.UpdateDodatniPasOsi();
        });
    }

private:
    // With the inner edge chosen, switching "dual" off leaves a list of Centre alone. The old mode
    // is then no longer chosen, and Centre takes its place. A combo that had no mode before stays
    // without one.
    void offerRotationModes() {
        const bool hadMode = chosen("rotation").has_value();
        fillCombo("rotation", RotationModes(isChecked("dual")));
        if (hadMode && !chosen("rotation")) choose("rotation", static_cast<int>(SuperelevationMode::Centre));
    }
};

// Mirroring and the drawing of areas belong to the road, not to its settings. The page keeps them
// in members, and apply() passes them on.
class c_DlgRdNastavitvePagePp : public SettingsPage {
public:
    c_DlgRdNastavitvePagePp(c_RuRdRoadObject& road, c_RuMnDesignNastavitve& settings)
        : SettingsPage(2101, settings), m_road(road), m_drawsAreas(road.GetRisiPovrsine()) {
        const bool isRiver = road.GetObjectKind() == DesignObjectKind::Regulation;
        m_isMirrored = isRiver && road.GetRegulacijaOption();
        bindReal("offsetX", Setting::SectionAreasOffsetX, "%.1lf").emptyIsZero();
        bindReal("offsetY", Setting::SectionAreasOffsetY, "%.1lf").emptyIsZero();
        bindCheck("mirrored", m_isMirrored);
        bindCheck("areas", m_drawsAreas);
        bindBlock("areasBlock", Setting::SectionAreasBlock, BlockData::OfCurve);
        enable({"mirrored"}, isRiver);
    }

private:
    // A look at the page leaves the road unmodified.
    bool apply() override {
        // Each setter is called only for a value that differs from the road's.
        if (m_isMirrored != m_road.GetRegulacijaOption()) m_road.SetRegulacijaOption(m_isMirrored);
        if (m_drawsAreas != m_road.GetRisiPovrsine()) m_road.SetRisiPovrsine(m_drawsAreas);
        return true;
    }

    c_RuRdRoadObject& m_road;
    bool m_drawsAreas;
    bool m_isMirrored = false;
};

}  // namespace

// After Cancel none of the steps below edit() is run. After OK their order matters: the axes are
// rebuilt first, so that the reports tell of the final state.
void OpenRdNastavitveSheet(c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    SettingsSheet sheet(LoadRuviString(SettingsText::RoadCaption), road);
    sheet.addPage<c_DlgRdNastavitvePageOsnovne>(road, sheet.settings());
    sheet.addDrawingPages(true);
    sheet.addPage<c_DlgRdNastavitvePagePp>(road, sheet.settings());
    // Made before the sheet runs, so that TellOfMoved can compare the edges with where they were
    // before the changes.
    const PlacesOfEdges edges(road);
    if (!sheet.edit()) return;

    if (std::ranges::any_of(WidthSettings, [&](Setting key) { return sheet.hasChanged(key); })) {
        RebuildWideningsAround(road, nullptr);
        road.UpdateDodatniPasOsi();
        // The number and width of lanes count for both sides, an extra width only for its own. If
        // only ExtraWidthLeft has changed, the pair is {true, false}.
        const bool haveBoth = sheet.hasChanged(Setting::LaneCount) || sheet.hasChanged(Setting::LaneWidth);
        TellOfWidthsLeftBehind(road, {haveBoth || sheet.hasChanged(Setting::ExtraWidthLeft),
                                      haveBoth || sheet.hasChanged(Setting::ExtraWidthRight)});
    }
    edges.TellOfMoved();
    // Going from one carriageway to two, or back, concerns the edges and the constants alike, so
    // both are reported before the carriageways are marked and the palette is shown.
    if (sheet.hasChanged(Setting::DualCarriageway)) {
        TellOfEdgesLetGo(road);
        TellOfConstantsLeftBehind(road);
        MarkBothCarriageways(road);
        ShowPrecniKonstantePalette(&road, false, true);
    }
    // Done after every OK, whichever settings have changed.
    road.RedrawQueuedPrecni();
    PrintLostElements(road);
}
