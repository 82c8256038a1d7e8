/*
 * Carries out the commands that draw, delete or measure whole sections or change their ground.
 * Each lets the user pick first and leaves without a change when the pick gives no section, and
 * then hands the work to the road, list or terrain functions. Markers are resolved through
 * `SectionMeantBy`, so where variants overlap, the design object that commands work on decides.
 * Those that change a section also have its design object draw again what depends on it.
 */
#include "xsedit/sections/WholeSections.h"

#include "road/RoadObject.h"
#include "road/ui/commands/CommandObject.h"
#include "road/ui/editors/SectionPlacing.h"
#include "road/ui/lists/ListDialogs.h"
#include "road/ui/lists/SectionGroundDialog.h"
#include "terrain/commands/PointCommands.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/stations/ListedMeasures.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/SectionsToRedraw.h"
#include "xsection/stations/StationList.h"
#include "xsedit/picking/ElementPicks.h"
#include "xsedit/sections/SectionChanges.h"
#include "xsedit/sections/SectionPicks.h"

namespace {

// The values are the numbers under which the texts are loaded, so they have to agree with the
// resources.
enum class WholeSectionText {
    EraseKeyword = 155,
    KindWithoutSections = 190,
    PickOnAxis = 200,
    PickToDelete = 50320,
    PickToErase = 50321,
    OrErase = 50322,
};
using Text = WholeSectionText;

// Also serves as the filter for `PickEntity`, so it has to cope with any entity: first as a
// marker, then as a drawn element, then as something linked to the object directly.
c_RuMnDesignObject* DesignObjectOf(const AcDbObjectId& entity) {
    if (c_RuMnPrProfilDef* section = nullptr; GetXDataPrProfilDefLink(entity, section))
        return ToDesignObject(section->GetDesignObject());
    if (const c_RuMnPrProfil* profile = FindLinkedProfil(entity))
        return ToDesignObject(profile->GetDesignObject());
    c_RuMnBaseObject* object = nullptr;
    return GetXDataObjectLink(entity, object) ? ToDesignObject(object) : nullptr;
}

// The points are selected before the section, and an empty selection ends the command without the
// second question. `change` is a plain function pointer, so a lambda passed here can't capture
// anything.
bool ChangeTerrainPoints(void (*change)(c_RuMnPrProfilDef& section, c_RuTrTockaIdArray points)) {
    c_RuTrTockaIdArray points;
    SelectTockeInDwg(points);
    if (points.empty()) return false;
    const std::string prompt = LoadRuviString(Text::PickOnAxis) + ": ";
    c_RuMnPrProfilDef* const section =
        SectionMeantBy(PickEntity({prompt.c_str(), "", 0}, SectionOnAxis()).value.id);
    if (!section) return false;
    change(*section, std::move(points));
    if (auto* const object = ToDesignObject(section->GetDesignObject())) object->DrawPrecniZemin(false);
    return true;
}

void EraseSectionsOfPicked() {
    const auto picked = PickEntity({Text::PickToErase, "", 0}, {DesignObjectOf, PickText::NoSection});
    if (auto* road = ToRoadObject(DesignObjectOf(picked.value.id))) EraseDrawnSections(*road);
}

}  // namespace

void DrawSectionCommand() {
    const std::string prompt = LoadRuviString(Text::PickOnAxis) + LoadRuviString(Text::OrErase);
    const auto ask = [&] { return PickEntity({prompt.c_str(), Text::EraseKeyword, 0}, SectionOnAxis()); };
    auto picked = ask();
    // Erasing doesn't end the command: the question comes again until the answer is something
    // other than the keyword.
    for (; picked.IsKeyword(); picked = ask()) EraseSectionsOfPicked();
    c_RuMnPrProfilDef* const section = SectionMeantBy(picked.value.id);
    if (!section) return;
    // Asked before anything is drawn, since sections are placed for road objects only; for others
    // the user gets a message.
    if (!ToRoadObject(section->GetDesignObject())) return Tell(Text::KindWithoutSections);
    DrawPrecniForObject(*section);
}

void DeleteSectionCommand() {
    const AcDbObjectId entity = PickEntity({Text::PickToDelete, "", 0}, AnySection()).value.id;
    const c_RuMnPrProfil* const profile = FindLinkedProfil(entity);
    const c_RuMnPrProfilDef* const section = profile ? profile->GetProfilDef() : SectionMeantBy(entity);
    c_RuMnDesignObject* const object = section ? ToDesignObject(section->GetDesignObject()) : nullptr;
    // The section leaves the redraw list before it leaves the design object. In the other order
    // the queue that is drawn below could still hold a section that is gone.
    const auto remove = [&] {
        if (c_RuRdRoadObject* const road = ToRoadObject(object))
            road->GetPrecniToRedrawList().RemoveById(section);
        RemoveMeasured(object->GetPrProfilDefSeznam(), *section);
    };
    // `object` is tested first because `remove` uses it unchecked.
    if (!object || !DeleteSections({section}, remove)) return;
    object->RedrawQueuedPrecni();
    object->DrawOs(false);
}

bool AddTerrainPointsCommand() {
    return ChangeTerrainPoints([](c_RuMnPrProfilDef& section, c_RuTrTockaIdArray points) {
        section.AddTerrainPoints(std::move(points));
    });
}

bool RemoveTerrainPointsCommand() {
    return ChangeTerrainPoints(RemoveGroundPoints);
}

void TotalsBetweenCommand() {
    c_RuMnPrProfilDef *from = nullptr, *to = nullptr;
    std::string name;
    // The second section is looked for beside the first, so a name that two surveys share leads to
    // the one that belongs to `from`.
    if (!PickPrProfilDef(from, name) || !PickPrProfilDef(to, name, from)) return;
    // Serves only as the test for one axis; the user has had the message from there when it is
    // empty.
    if (SectionsBetween(*from, *to).empty()) return;
    if (c_RuRdRoadObject* const road = ToRoadObject(from->GetDesignObject()))
        OpenDlgRdProfiliMaseOdDo(*road, from->GetProfil(), to->GetProfil());
}
