/*
 * Runs the settings sheet of a sewer with two pages, plan and profile. Both derive from the shared
 * pages and hide the controls that a sewer has no use for. After OK the drawings that already
 * exist are drawn again.
 */
#include "design/objects/DrawingGroups.h"
#include "model/application/DesignResources.h"
#include "road/sewer/SewerObject.h"
#include "road/ui/settings/SettingsDialogs.h"
#include "road/ui/settings/SettingsPages.h"
#include "road/ui/settings/SettingsSheet.h"
#include "road/ui/settings/SettingsTexts.h"

namespace {

// A sewer has neither cross sections nor curves.

class PlanPage : public c_DlgRdNastavitvePageOs {
public:
    // The base class has bound all controls by now; hiding them leaves those bindings in place.
    explicit PlanPage(c_RuMnDesignNastavitve& settings) : c_DlgRdNastavitvePageOs(settings) {
        setShown({"sectionTerrainLabels", "newCurve", "sectionBlock", "leftBlock", "rightBlock"}, false);
    }
};

class ProfilePage : public c_DlgRdNastavitvePageVp {
public:
    // `false` makes the base class leave out the cross-fall band.
    explicit ProfilePage(c_RuMnDesignNastavitve& settings) : c_DlgRdNastavitvePageVp(settings, false) {
        setShown({"radiusLabel", "radius", "radiusUnit", "apexBlock"}, false);
    }
};

}  // namespace

void OpenSwNastavitveSheet(c_RuMnDesignObject& sewer) {
    const c_Ruvi_ResourceOverride resources;
    SettingsSheet sheet(LoadRuviString(SettingsText::RoadCaption), sewer);
    sheet.addPage<PlanPage>(sheet.settings());
    sheet.addPage<ProfilePage>(sheet.settings());
    if (!sheet.edit()) return;
    // A plan or profile that is not in the drawing is not created here.
    if (IsDrawn(sewer, DrawingGroup::Plan)) sewer.DrawOs(false);
    if (IsDrawn(sewer, DrawingGroup::Profile)) sewer.DrawVp();
}
