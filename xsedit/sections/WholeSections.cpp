#include "xsedit/sections/WholeSections.h"

#include "host/prompts/EditorInterface.h"
#include "road/RoadObject.h"
#include "road/ui/editors/SectionPlacing.h"
#include "road/ui/lists/ListDialogs.h"
#include "terrain/commands/PointCommands.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/SectionsToRedraw.h"
#include "xsection/stations/StationList.h"
#include "xsedit/picking/ElementPicks.h"
#include "xsedit/sections/SectionChanges.h"
#include "xsedit/sections/SectionPicks.h"

namespace {

enum class WholeSectionText {
    NoSection = 136,
    EraseKeyword = 155,
    KindWithoutSections = 190,
    PickOnAxis = 200,
    PickToDelete = 50320,
    PickToErase = 50321,
    OrErase = 50322,
};
using Text = WholeSectionText;

// Null for whatever isn't a pick.
AcDbObjectId Pick(const std::string& prompt) {
    return GetEditorInterface().PickEntityOfClass("\n" + prompt);
}

// Null, and for an entity a message, unless it is a section's line on the axis.
c_RuMnPrProfilDef* SectionOnAxis(const AcDbObjectId& entity) {
    if (c_RuMnPrProfilDef* section = nullptr; GetXDataPrProfilDefLink(entity, section)) return section;
    if (!entity.isNull()) Tell(Text::NoSection);
    return nullptr;
}

c_RuMnDesignObject* DesignObjectOf(const AcDbObjectId& entity) {
    if (c_RuMnPrProfilDef* section = nullptr; GetXDataPrProfilDefLink(entity, section))
        return ToDesignObject(section->GetDesignObject());
    if (const c_RuMnPrProfil* profile = FindLinkedProfil(entity))
        return ToDesignObject(profile->GetDesignObject());
    c_RuMnBaseObject* object = nullptr;
    return GetXDataObjectLink(entity, object) ? ToDesignObject(object) : nullptr;
}

bool ChangeTerrainPoints(int (c_RuMnPrProfilDef::*change)(c_RuTrTockaIdArray)) {
    c_RuTrTockaIdArray points;
    SelectTockeInDwg(points);
    if (points.empty()) return false;
    c_RuMnPrProfilDef* const section = SectionOnAxis(Pick(LoadRuviString(Text::PickOnAxis) + ": "));
    if (!section) return false;
    (section->*change)(std::move(points));
    if (auto* const object = ToDesignObject(section->GetDesignObject())) object->DrawPrecniZemin(false);
    return true;
}

}  // namespace

void DrawSectionCommand() {
    const std::string prompt = "\n" + LoadRuviString(Text::PickOnAxis) + LoadRuviString(Text::OrErase);
    AcDbObjectId entity;
    for (int status = RTKWORD; status == RTKWORD;) {
        entity = GetEditorInterface().PickEntityOfClass(prompt, nullptr, LoadRuviString(Text::EraseKeyword),
                                                        &status);
        if (status != RTKWORD || !LastKeywordIs("Brisi")) continue;
        if (auto* road = ToRoadObject(DesignObjectOf(Pick(LoadRuviString(Text::PickToErase)))))
            EraseDrawnSections(*road);
    }
    c_RuMnPrProfilDef* const section = SectionOnAxis(entity);
    if (!section) return;
    if (!ToRoadObject(section->GetDesignObject())) return Tell(Text::KindWithoutSections);
    DrawPrecniForObject(*section);
}

void DeleteSectionCommand() {
    const AcDbObjectId entity = Pick(LoadRuviString(Text::PickToDelete));
    const c_RuMnPrProfil* const profile = FindLinkedProfil(entity);
    const c_RuMnPrProfilDef* const section = profile ? profile->GetProfilDef() : SectionOnAxis(entity);
    c_RuMnDesignObject* const object = section ? ToDesignObject(section->GetDesignObject()) : nullptr;
    if (!object || !MayDeleteSections({section})) return;

    if (c_RuRdRoadObject* const road = ToRoadObject(object))
        road->GetPrecniToRedrawList().RemoveById(section);
    object->GetPrProfilDefSeznam().Remove(section);
    object->RedrawQueuedPrecni();
    object->DrawOs(false);
}

bool AddTerrainPointsCommand() {
    return ChangeTerrainPoints(&c_RuMnPrProfilDef::AddTerrainPoints);
}

bool RemoveTerrainPointsCommand() {
    return ChangeTerrainPoints(&c_RuMnPrProfilDef::RemoveTerrainPoints);
}

void TotalsBetweenCommand() {
    c_RuMnPrProfilDef *from = nullptr, *to = nullptr;
    std::string name;
    if (!PickPrProfilDef(from, name) || !PickPrProfilDef(to, name, from->GetSeznam())) return;
    if (SectionsBetween(*from, *to).empty()) return;
    if (c_RuRdRoadObject* const road = ToRoadObject(from->GetDesignObject()))
        OpenDlgRdProfiliMaseOdDo(*road, from->GetProfil(), to->GetProfil());
}
