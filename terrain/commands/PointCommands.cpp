#include "terrain/commands/PointCommands.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/prompts/Deletion.h"
#include "host/prompts/EditorInterface.h"
#include "host/prompts/ResourceGuard.h"
#include "platform/os/Format.h"
#include "platform/os/Language.h"
#include "platform/os/ShownNames.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/application/TerrainPrompts.h"
#include "terrain/commands/GroundInDrawing.h"
#include "terrain/commands/PlacePoints.h"
#include "terrain/drawing/DrawnGroups.h"
#include "terrain/drawing/EntityLinks.h"

#include <ranges>
#include <set>

namespace {

std::function<void(const c_RuTrTockaIdArray&)> tockeLeavingListener;
std::function<AfterGroundChange()> groundListener;

c_RuTrDatabase& Database() {
    return GetZeminApp()->GetDatabase();
}

// The terrain point that an entity shows; null for anything else.
const c_RuTrTocka* TockaOf(const AcDbObjectId& entity) {
    c_RuTrTockaId id;
    c_RuTrPovrsinaId povrsina;
    return ReadTockaXData(entity, id, povrsina) ? Database().FindTocka(id) : nullptr;
}

const c_RuTrNiz* NizOf(const AcDbObjectId& entity) {
    c_RuTrNizId id;
    c_RuTrPovrsinaId povrsina;
    return ReadNizXData(entity, id, povrsina) ? Database().FindNiz(id) : nullptr;
}

// Whether the entity shows a point or a string of another surface.
bool IsOfOther(const AcDbObjectId& entity, const c_RuTrPovrsina& povrsina) {
    c_RuTrTockaId tocka;
    c_RuTrNizId niz;
    c_RuTrPovrsinaId shown;
    return (ReadTockaXData(entity, tocka, shown) || ReadNizXData(entity, niz, shown)) &&
           shown != povrsina.GetId();
}

// Where several surfaces know a place, another one's point may lie over that of this one.
const c_RuTrTocka* TockaUnder(const AcDbObjectId& entity, const c_RuTrPovrsina* povrsina) {
    const c_RuTrTocka* const tocka = TockaOf(entity);
    if (!tocka || !povrsina || !IsOfOther(entity, *povrsina)) return tocka;
    c_RuTrTockaId under;
    return povrsina->FindTockaAtXY(tocka->point.x, tocka->point.y, under) ? Database().FindTocka(under)
                                                                          : nullptr;
}

// None when the user picks no terrain point.
std::optional<AcGePoint3d> PickTocka(ZeminText prompt, ZeminText otherPicked) {
    int answer = RTCAN;
    const AcDbObjectId picked =
        GetEditorInterface().PickEntityOfClass(ZeminPrompt(prompt), nullptr, {}, &answer);
    if (answer != RTNORM) return {};
    if (const c_RuTrTocka* tocka = TockaOf(picked)) return tocka->point;
    PrintZeminText(otherPicked);
    return {};
}

std::optional<PointPair> PickTwoTocki(const c_RuTrPovrsina& povrsina) {
    if (povrsina.GetTockaCount() == 0) {
        PrintZeminText(ZeminText::SurfaceHasNoPoints);
        return {};
    }
    const auto first = PickTocka(ZeminText::FirstOfTwoPointsPrompt, ZeminText::FirstIsNoTerrainPoint);
    if (!first) return {};
    const auto second = PickTocka(ZeminText::SecondOfTwoPointsPrompt, ZeminText::SecondIsNoTerrainPoint);
    if (!second) return {};
    return PointPair(*first, *second);
}

// Asks for a new text; Enter keeps the old one. False when the user gives up.
bool AskText(ZeminText prompt, RareText& text) {
    constexpr int Longest = 120;
    std::string answer;
    GetEditorInterface().InitGet(0);
    const int result =
        GetEditorInterface().GetStringLen(true, ZeminPrompt(prompt, text.Get()), answer, Longest);
    if (!answer.empty()) text = answer;
    return result == RTNORM || result == RTNONE;
}

// Asks for what shall be different about a point. False when the user gives up.
bool AskChanges(c_RuTrTocka& tocka) {
    GetEditorInterface().InitGet(0);
    const int answer =
        GetEditorInterface().GetReal(ZeminPrompt(ZeminText::HeightPrompt, tocka.point.z), tocka.point.z);
    return (answer == RTNORM || answer == RTNONE) && AskText(ZeminText::NamePrompt, tocka.name) &&
           AskText(ZeminText::DescriptionPrompt, tocka.opis);
}

// Brings a point's record up to date, and replaces the picture of it that the user selected.
void ChangeTocka(const c_RuTrTocka& changed, const AcDbObjectId& picture) {
    c_RuTrDatabase& database = Database();
    database.CorrectTocka(changed.id, changed.point, changed.name, changed.opis);
    GetZeminApp()->SetModified(true);

    const c_RuTrSkupTock* group = database.FindSkupTockOf(changed.id);
    const c_RuTrPovrsina* povrsina = group ? database.FindPovrsina(group->povrsina) : nullptr;
    if (povrsina && povrsina->DrawTocka(changed.id)) GetGraphicalInterface().EraseEntity(picture);
    PrintZeminText(ZeminText::PointChanged);
}

// What entities show, as the user knows it: points by their names, or else their heights.
std::string NamesOf(const AcDbObjectIdArray& entities) {
    constexpr std::size_t MostNames = 5;
    std::string names;
    for (const AcDbObjectId& entity : entities | std::views::take(MostNames)) {
        const c_RuTrTocka* const tocka = TockaOf(entity);
        AddToList(names, !tocka                ? LoadZeminString(ZeminText::Line)
                         : tocka->name.empty() ? FormatText("%.2lf", tocka->point.z)
                                               : tocka->name.Get());
    }
    return entities.size() > MostNames ? FormatText("%s ... (%d)", names, entities.size()) : names;
}

// What is left of a line before and behind each gap. Where one point alone is missing there is none.
std::vector<c_RuTrTockaIdArray> PartsWithout(const std::set<c_RuTrTockaId>& leaving,
                                             const c_RuTrTockaIdArray& vertices) {
    std::vector<c_RuTrTockaIdArray> parts(1);
    int missing = 0;
    for (const c_RuTrTockaId& id : vertices) {
        if (leaving.contains(id)) {
            ++missing;
            continue;
        }
        if (missing > 1 && !parts.back().empty()) parts.emplace_back();
        missing = 0;
        parts.back().push_back(id);
    }
    return parts;
}

// Nothing says how high the ground is where several points that follow each other go: the line ends before
// them, and another one begins behind. Gives these parts; none when there is no such gap.
c_RuTrDatabase::NiziInStead CutNiz(const c_RuTrNizId& id, const std::set<c_RuTrTockaId>& leaving) {
    const c_RuTrNiz* const whole = Database().FindNiz(id);
    if (!whole) return {};
    const std::vector<c_RuTrTockaIdArray> parts = PartsWithout(leaving, whole->GetTockaIds());
    if (parts.size() < 2) return {};
    c_RuTrDatabase::NiziInStead inStead;
    for (const c_RuTrTockaIdArray& vertices : parts) {
        c_RuTrNiz part(whole->name);
        part.constraint = whole->constraint;
        const c_RuTrNizId added = Database().AddNiz(whole->skupNizov, std::move(part));
        if (!added) return {};
        for (const c_RuTrTockaId& vertex : vertices) Database().MoveTockaToNiz(vertex, added);
        inStead.emplace(id, added);
    }
    return inStead;
}

// Gives the number of lines that were cut. Where they are drawn, they are drawn again.
int CutNizi(const std::set<c_RuTrTockaId>& leaving) {
    int cut = 0;
    for (const auto& povrsina : Database().GetPovrsine()) {
        for (const c_RuTrSkupNizovId& id : povrsina->GetSkupNizovIds()) {
            const c_RuTrSkupNizov* const group = Database().FindSkupNizov(id);
            const std::vector<c_RuTrNizId> nizi = group ? group->GetNizIds() : std::vector<c_RuTrNizId>();
            c_RuTrDatabase::NiziInStead inStead;
            int cutHere = 0;
            for (const c_RuTrNizId& niz : nizi) {
                c_RuTrDatabase::NiziInStead parts = CutNiz(niz, leaving);
                cutHere += !parts.empty();
                inStead.merge(parts);
            }
            Database().ReplaceNizi(inStead);
            if (cutHere > 0 && IsDrawn(*group)) group->Draw();
            cut += cutHere;
        }
    }
    return cut;
}

// Removes what entities show, with them, and tells what has gone. Gives the number of points and strings.
//
// Heights that were only read off the ground go with their pictures alone: a design object that runs through
// them, as a river's bank does, follows the ground there whatever becomes of it.
int RemoveShown(const AcDbObjectIdArray& entities) {
    std::set<c_RuTrTockaId> tocke;
    std::set<c_RuTrNizId> nizi;
    for (const AcDbObjectId& entity : entities) {
        if (const c_RuTrTocka* tocka = TockaOf(entity)) tocke.insert(tocka->id);
        if (const c_RuTrNiz* niz = NizOf(entity)) nizi.insert(niz->GetNizId());
    }
    const int removed = static_cast<int>(tocke.size() + nizi.size());
    std::erase_if(tocke, [](const c_RuTrTockaId& id) { return Database().IsSampled(id); });
    for (const c_RuTrNizId& id : nizi) Database().RemoveNiz(id);
    const int cut = CutNizi(tocke);
    if (tockeLeavingListener) tockeLeavingListener({tocke.begin(), tocke.end()});
    for (const c_RuTrTockaId& id : tocke) Database().RemoveTocka(id);
    for (const AcDbObjectId& entity : entities) GetGraphicalInterface().EraseEntity(entity);

    PrintZeminText(ZeminText::RecordsDeleted, removed);
    if (cut > 0)
        acutPrintf("\n" + HostText("Lines that now end at the gap that several points have left: %d"), cut);
    return removed;
}

// False when the string is so already.
bool SetConstraint(const c_RuTrNiz& niz, bool constraint) {
    c_RuTrPovrsina* povrsina = Database().FindPovrsina(niz.povrsina);
    if (!povrsina || niz.constraint == constraint) return false;
    Database().SetNizConstraint(niz.GetNizId(), constraint);
    if (constraint)
        povrsina->MoveNizToSkupNizov(niz.GetNizId(), niz.skupNizov,
                                     povrsina->EnsureSkupNizov(SkupNizovType::Constraints)->id);
    return true;
}

}  // namespace

int NewTerrainPoint(c_RuTrPovrsina& povrsina) {
    const auto add = [&](const AcGePoint3d& point) {
        const c_RuTrTockaId id = povrsina.AddManualTocka(point, {}, {});
        if (!id) return false;
        GetZeminApp()->SetModified(true);
        povrsina.DrawTocka(id);
        return true;
    };
    return PlacePoints(add, [&] { return PickTwoTocki(povrsina); });
}

void UpdateTerrainPoint(const c_RuTrPovrsina* only) {
    const SelectionPrompts prompts{ZeminPrompt(ZeminText::SelectOnePoint),
                                   ZeminPrompt(ZeminText::SelectOnePoint)};
    AcDbObjectIdArray selection;
    while (ResGuardSSGet(":$:S", &prompts, selection) == RTNORM && !selection.empty()) {
        const c_RuTrTocka* tocka = TockaUnder(selection[0], only);
        if (!tocka) {
            PrintZeminText(ZeminText::EntityIsNoTerrainPoint);
            continue;
        }
        c_RuTrTocka changed = *tocka;
        if (AskChanges(changed))
            ChangeTocka(changed, TockaOf(selection[0]) == tocka ? selection[0] : AcDbObjectId());
        return;
    }
}

int DeleteTerrainPoints(const c_RuTrPovrsina* only) {
    AcDbObjectIdArray selection;
    if (!SelectInDrawing(ZeminText::SelectDrawnPointsAndLines, selection)) return 0;
    std::erase_if(selection, [&](const AcDbObjectId& entity) {
        return (!TockaOf(entity) && !NizOf(entity)) || (only && IsOfOther(entity, *only));
    });
    if (!selection.empty() && !MayDelete(NamesOf(selection))) return 0;
    const bool isBlunder = selection.size() == 1;
    const AfterGroundChange tellAfterwards = isBlunder ? [] {} : TellGroundWillChange();
    const int deleted = RemoveShown(selection);
    if (deleted > 0) GetZeminApp()->SetModified(true);
    tellAfterwards();
    return deleted;
}

void SetTockeLeavingListener(std::function<void(const c_RuTrTockaIdArray&)> leaving) {
    tockeLeavingListener = std::move(leaving);
}

void InfoTerrainHeight() {
    if (c_RuTrPovrsina* const povrsina = GetZeminApp()->GetDefaultPovrsina())
        TellHeight([&](double x, double y, double& z) { return povrsina->GetZ(x, y, z); });
}

void MarkNiziConstraint() {
    AcDbObjectIdArray selection;
    if (!SelectInDrawing(ZeminText::SelectStrings, selection)) return;
    c_AcadEditorInt& editor = GetEditorInterface();
    std::string answer;
    editor.InitGet(InitGetNoEmpty, LoadZeminString(ZeminText::YesNoKeywords));
    if (editor.GetKword(ZeminPrompt(ZeminText::AreStringsConstraintsPrompt), answer) != RTNORM) return;

    const bool constraint = EqualsNoCase(answer, "Da");
    int changed = 0;
    for (const AcDbObjectId& entity : selection)
        if (const c_RuTrNiz* niz = NizOf(entity)) changed += SetConstraint(*niz, constraint);
    if (changed > 0) GetZeminApp()->SetModified(true);
    PrintZeminText(constraint ? ZeminText::StringsMadeConstraints : ZeminText::StringsMadeOrdinary, changed);
}

void EmptyTerrainDatabase() {
    if (!MayDelete(LoadZeminString(ZeminText::TreeRoot))) return;
    const AfterGroundChange tellAfterwards = TellGroundWillChange();
    Database().ClearAll();
    GetZeminApp()->SetModified(true);
    tellAfterwards();
}

AfterGroundChange TellGroundWillChange() {
    return groundListener ? groundListener() : [] {};
}

void SetGroundListener(std::function<AfterGroundChange()> willChange) {
    groundListener = std::move(willChange);
}

void SelectTockeInDwg(c_RuTrTockaIdArray& ids) {
    AcDbObjectIdArray selection;
    SelectInDrawing(ZeminText::SelectDrawnPoints, selection);
    for (const AcDbObjectId& entity : selection)
        if (const c_RuTrTocka* tocka = TockaOf(entity)) ids.push_back(tocka->id);
}
