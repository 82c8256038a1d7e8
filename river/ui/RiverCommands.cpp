/*
 * Lets the user edit the banks of a river regulation and exchange it with HEC-RAS, by commands
 * registered as one group. Each table entry leads to a function that first needs a river
 * regulation and does nothing to other objects. Beside the commands, a listener for deleted
 * terrain points goes through the rivers of the workspace and sets those points aside in their
 * banks. Group and listener are registered together and removed together.
 */
#include "river/ui/RiverCommands.h"

#include "design/workspace/Workspace.h"
#include "host/modules/CommandTable.h"
#include "river/RegulationObject.h"
#include "river/ui/Exchange.h"
#include "river/ui/RiverTexts.h"
#include "road/ui/commands/CommandObject.h"
#include "road/ui/shared/Questions.h"
#include "terrain/commands/PointCommands.h"

namespace {

constexpr std::string_view Group = "RURG";
constexpr int EmptyEnds = 0;

c_RuTrTockaIdArray SelectPoints() {
    c_RuTrTockaIdArray ids;
    SelectTockeInDwg(ids);
    return ids;
}

// An answer that is neither keyword leaves the count at 0, so no points are asked for and nothing
// is drawn.
void EditBregTocke(c_RuRgRegulacijaObject& river, Side side) {
    const auto change = AskKeyword({RiverText::WhichChange, RiverText::ChangeKeywords, EmptyEnds});
    int changed = 0;
    if (change.Is("Dodaj")) changed = river.AddBregTocke(side, SelectPoints());
    if (change.Is("Brisi")) {
        changed = river.RemoveBregTocke(side, SelectPoints());
        acedPrompt("\n" + FormatText(LoadRuviString(RiverText::PointsRemoved), changed));
    }
    if (changed > 0) river.DrawOsBreg(side);
}

// Puts drawn terrain points into a bank, or takes them out.
void VnosBrega(c_RuMnDesignObject& object) {
    c_RuRgRegulacijaObject* const river = ToRegulacijaObject(&object);
    if (!river) {
        RuviMessageBox(RiverText::NotARegulation, MessageButtons::Ok, MessageIcon::Error);
        return;
    }
    const auto bank = AskKeyword({RiverText::WhichBank, RiverText::BankKeywords, EmptyEnds});
    if (bank.Is("Levi")) EditBregTocke(*river, Side::Left);
    if (bank.Is("Desni")) EditBregTocke(*river, Side::Right);
}

// The user deletes points of the terrain.
void SetBregTockeAside(const c_RuTrTockaIdArray& ids) {
    if (!GetCurrentWorkspace()) return;
    // The same points may stand in the banks of several rivers, so all are asked, and those that
    // lost some are reported.
    for (c_RuMnDesignObject* const object : GetCurrentWorkspace()->GetAllObjects())
        if (c_RuRgRegulacijaObject* const river = ToRegulacijaObject(object))
            if (const int lost = river->SetBregTockeAside(ids); lost > 0)
                acedPrompt("\n" +
                           FormatText(LoadRuviString(RiverText::PointsMissing), river->GetName(), lost));
}

// As a template argument the body makes each instance a function without parameters, which the
// table can hold.
template <auto Body>
void OnRiver() {
    const DesignCommandScope scope;
    if (c_RuRgRegulacijaObject* const river = ToRegulacijaObject(RequireCommandObject(Rivers))) Body(*river);
}

constexpr CommandEntry Commands[] = {
    {"_RuViRgVnosBrega", "RuViRgVnosBrega", OnObject<VnosBrega>},
    {"_RuViRgHecExp", "RuViRgHecExp", OnRiver<ExportHecRasGeo>},
    {"_RuViRgHecWaterEl", "RuViRgHecWaterEl", OnRiver<ImportHecRasWaterEl>},
};

}  // namespace

void RegisterRgCommands() {
    AddCommands(Group, Commands);
    SetTockeLeavingListener(SetBregTockeAside);
}

void RemoveRgCommands() {
    // Otherwise deleting points would still call SetBregTockeAside after the commands are gone.
    SetTockeLeavingListener({});
    RemoveCommandGroup(Group);
}
