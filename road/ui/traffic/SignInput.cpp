/*
 * Asks the user about signs, their posts and painted marks on a road and carries out the answer.
 * An adding function gets a block file first, then the points or the place, and a deleting one
 * picks the nearest item and asks for consent. The road is opened for change, through
 * ChangePrometneOznake, after the last answer is in, so giving up at a question leaves its
 * equipment as it was. Picked items are const pointers into the road's own lists; calling the
 * changer with such an item gives the same item for altering.
 */
#include "road/ui/traffic/SignInput.h"

#include "design/workspace/Workspace.h"
#include "host/modules/ProgramDrawings.h"
#include "host/prompts/Deletion.h"
#include "model/application/DesignResources.h"
#include "model/application/WorkspaceTexts.h"
#include "model/values/BlockDescription.h"
#include "platform/database/dxf/DrawingFile.h"
#include "platform/editor/input/InputSource.h"
#include "platform/editor/input/UserDialogs.h"
#include "platform/os/Files.h"
#include "platform/os/ShownNames.h"
#include "road/ui/shared/Questions.h"
#include "road/ui/traffic/ConstructionLines.h"
#include "road/ui/traffic/TrafficTexts.h"

namespace {

// Given both to the trial sign in ChooseBlockFile and to the one that is mounted, so that the two
// are made alike.
constexpr std::uint32_t SignCategory = 0;

// A drawing shows all signs and marks of one name alike. Null unless the name is taken by another file that
// is still there.
const c_RuRdPrometnaOznaka* FindNamesake(const c_RuRdPrometnaOznaka& chosen) {
    // Paths are compared as resolved files, not in the form in which a sign stores them.
    const auto fileOf = [](const c_RuRdPrometnaOznaka& sign) {
        return NativePath(DrawingPath(FindProgramDrawing(RuviResources(), sign.GetPath())));
    };
    const auto isNamesake = [&](const c_RuRdPrometnaOznaka& other) {
        // The names are compared first, in any letter case, so files are looked up just for marks
        // whose block name matches.
        return EqualsNoCase(GetOznakaBlockName(other), GetOznakaBlockName(chosen)) &&
               fileOf(other) != fileOf(chosen) && FileExists(fileOf(other));
    };
    // The search covers every road of the workspace, not just the one being worked on; objects
    // that aren't roads are passed over.
    for (c_RuMnDesignObject* object : GetCurrentWorkspace()->GetAllObjects()) {
        const c_RuRdRoadObject* const road = ToRoadObject(object);
        if (!road) continue;
        for (const auto& mark : road->GetPrometneOznake().GetTalneObelezbe())
            if (isNamesake(*mark)) return mark.get();
        for (const auto& post : road->GetPrometneOznake().GetStebri())
            for (const auto& sign : post->GetOznake())
                if (isNamesake(*sign)) return sign.get();
    }
    return nullptr;
}

// None, and the user is told, for a file that can't be read or whose name is taken.
std::optional<std::string> ChooseBlockFile(const c_RuRdRoadObject& road, TrafficText folder) {
    const std::string mask = DrawingPath("*.dwg");
    FileQuestion question;
    question.filter = FormatText("Drawings (%s)|%s|All files (*.*)|*.*||", mask, mask);
    question.defaultExtension = mask;
    // The two parts are joined as they are, so the separator between them has to come from one of
    // the texts.
    question.folder = road.GetPrometneOznake().GetNastavitve().blockFolder + LoadRuviString(folder);
    const std::optional<std::string> path = GetUserDialogs().chooseFile(question);
    if (!path) return std::nullopt;
    const std::string stored = StoredDrawingPath(RuviResources(), *path);
    // A trial sign that isn't added to the road. It serves to learn the block name that the file
    // leads to, and to compare it with the marks in use.
    const c_RuRdPrometnaOznaka chosen(SignCategory, stored);
    const std::string block = GetOznakaBlockName(chosen);
    // The clash is looked for before the block is imported, so a refused file brings nothing into
    // the drawing.
    if (const c_RuRdPrometnaOznaka* const other = FindNamesake(chosen)) {
        ReportFailure(FormatText(LoadRuviString(TrafficText::NameIsTaken), block, other->GetPath()));
        return std::nullopt;
    }
    if (c_BlockDesc{.blockName = block, .fileName = stored}.FindOrImportBlock()) return stored;
    NoteFailure(LoadRuviString(WorkspaceText::CannotOpenFile));
    return std::nullopt;
}

// Null when the user cancels, or is told that there is none.
template <typename Item>
const Item* PickNearest(const c_RuRdRoadObject& road, TrafficText prompt,
                        Item* (c_RuRdPrometneOznake::*findNearest)(const c_Point2d&) const) {
    const auto point = AskPoint({prompt});
    if (!point) return nullptr;
    // The caller chooses the search by a pointer to a member function, so posts and painted marks
    // share the question and the message.
    const Item* const nearest = (road.GetPrometneOznake().*findNearest)(point.value);
    if (!nearest) Tell(TrafficText::NothingThere);
    return nearest;
}

const c_RuRdPrometnaOznakaSteber* PickPost(const c_RuRdRoadObject& road, TrafficText prompt) {
    return PickNearest(road, prompt, &c_RuRdPrometneOznake::FindNearestSteber);
}

// Lists everything that goes with the post, for the question that DeleteSteber asks.
std::string NamesOfSigns(const c_RuRdPrometnaOznakaSteber& post) {
    std::string names;
    for (const auto& sign : post.GetOznake()) AddToList(names, ShownName(GetOznakaBlockName(*sign)));
    return names;
}

// On a post, counted from the bottom.
std::optional<std::uint32_t> AskPlace(TrafficText prompt, std::size_t highest) {
    // With 3 as the highest place the prompt ends in "(0..3)[0]:".
    const std::string text = FormatText("\n%s(0..%d)[0]:", LoadRuviString(prompt), static_cast<int>(highest));
    for (;;) {
        const auto place = AskNumber({text.c_str(), "", 0});
        // An empty answer takes the 0 shown in brackets and doesn't count as giving up.
        if (place.IsEmpty()) return 0;
        if (!place) return std::nullopt;
        // The number is cut to a whole one, hence the bound of highest + 1. With 2 as the highest
        // place, 2.9 gives 2, while 3 or a negative number brings the question again.
        if (place.value >= 0 && place.value < static_cast<double>(highest + 1))
            return static_cast<std::uint32_t>(place.value);
    }
}

// Shows the line across the axis that parts ahead from back.
void AddCrossBar(const ConstructionLines& lines, const c_RuRdRoadObject& road, const c_Point2d& onAxis,
                 const AcGePoint2d& through) {
    const c_RuMnAlgnPosDefinition position(&road.GetOs(), onAxis);
    // Without a valid position there is no angle to turn the bar by. Nothing is drawn then, and
    // the questions go on.
    if (!position.IsValid()) return;
    const TrafficStyle& style = road.GetPrometneOznake().GetNastavitve();
    // A vector along y, turned by the angle of the axis, stands square to it. At angle 0 and a
    // half length of 2 the bar runs from 2 above the point to 2 below.
    const AcGeVector2d half = AcGeVector2d{0, style.guideHalfLength}.rotatedBy(position.GetAngle());
    lines.AddLine(through + half, through - half, style.guideColour);
}

// Null as soon as one of the three points isn't given. The new post isn't part of the road yet;
// AddSteber hands it over.
std::unique_ptr<c_RuRdPrometnaOznakaSteber> PickNewPost(const c_RuRdRoadObject& road) {
    const ConstructionLines lines(road);
    const auto anchor = AskPoint({TrafficText::AxisPoint});
    if (!anchor) return nullptr;
    lines.AddDot(anchor.value);

    const auto foot = AskPoint({TrafficText::PostPoint}, anchor.value);
    if (!foot) return nullptr;
    lines.AddLine(anchor.value, foot.value, road.GetPrometneOznake().GetNastavitve().leaderColour);
    // The bar takes its angle from the axis at the anchor, but goes through the foot of the post,
    // from where the direction is asked next.
    AddCrossBar(lines, road, anchor.value, foot.value);

    const auto direction = AskPoint({TrafficText::PostDirection}, foot.value);
    if (!direction) return nullptr;
    return std::make_unique<c_RuRdPrometnaOznakaSteber>(road, anchor.value, foot.value, direction.value);
}

std::unique_ptr<c_RuRdTalnaObelezba> PickNewMark(const c_RuRdRoadObject& road, std::string_view path) {
    const ConstructionLines lines(road);
    const auto place = AskPoint({TrafficText::MarkPoint});
    if (!place) return nullptr;
    // A mark has no separate foot, so one point gives both the angle and the middle of the bar.
    AddCrossBar(lines, road, place.value, place.value);

    const auto direction = AskPoint({TrafficText::MarkDirection}, place.value);
    if (!direction) return nullptr;
    return std::make_unique<c_RuRdTalnaObelezba>(road, path, place.value, direction.value);
}

// The post must be one that the changer gave, and the place at most the number of its signs, which
// AskPlace sees to. Drawing comes after the insertion, or the new sign wouldn't show.
void MountSign(c_RuRdPrometneOznake& traffic, c_RuRdPrometnaOznakaSteber& post, std::string_view path,
               std::uint32_t place) {
    post.InsertOznaka(std::make_unique<c_RuRdPrometnaOznaka>(SignCategory, path), place);
    traffic.Redraw(post);
}

}  // namespace

bool AddSteber(c_RuRdRoadObject& road) {
    const auto path = ChooseBlockFile(road, TrafficText::SignsFolder);
    auto post = path ? PickNewPost(road) : nullptr;
    if (!post) return false;
    const auto traffic = road.ChangePrometneOznake();
    traffic->AddSteber(std::move(post));
    // The post was moved into the list, so it is reached there again; this relies on a new post
    // standing last.
    MountSign(*traffic, *traffic->GetStebri().back(), *path, 0);
    return true;
}

bool AddOznakaNaSteber(c_RuRdRoadObject& road) {
    const auto path = ChooseBlockFile(road, TrafficText::SignsFolder);
    const c_RuRdPrometnaOznakaSteber* const post = path ? PickPost(road, TrafficText::PostToAddTo) : nullptr;
    if (!post) return false;
    // Two signs leave three places, 0 to 2: below both, between them and above both.
    const auto place = AskPlace(TrafficText::PlaceOfNewSign, post->GetOznake().size());
    if (!place) return false;
    const auto traffic = road.ChangePrometneOznake();
    MountSign(*traffic, traffic(*post), *path, *place);
    return true;
}

bool DeleteOznakaSteber(c_RuRdRoadObject& road) {
    const c_RuRdPrometnaOznakaSteber* const post = PickPost(road, TrafficText::PostToTakeFrom);
    // A post without signs must stop here, as size() - 1 would wrap round to a huge number in the
    // next question.
    if (!post || post->GetOznake().empty()) return false;
    const auto place = AskPlace(TrafficText::PlaceOfSignToDelete, post->GetOznake().size() - 1);
    if (!place || !MayDelete(ShownName(GetOznakaBlockName(*post->GetOznake()[*place])))) return false;

    const auto traffic = road.ChangePrometneOznake();
    // This refers into the post, so it mustn't be used once the post is removed below.
    c_RuRdListPrometnihOznak& signs = traffic(*post).GetOznake();
    signs.erase(signs.begin() + *place);
    if (signs.empty())
        traffic->RemoveSteber(*post);
    else
        traffic->Redraw(traffic(*post));
    return true;
}

bool DeleteSteber(c_RuRdRoadObject& road) {
    const c_RuRdPrometnaOznakaSteber* const post = PickPost(road, TrafficText::PostToDelete);
    if (!post || !MayDelete(NamesOfSigns(*post))) return false;
    road.ChangePrometneOznake()->RemoveSteber(*post);
    return true;
}

bool AddTalnaObelezba(c_RuRdRoadObject& road) {
    const auto path = ChooseBlockFile(road, TrafficText::MarksFolder);
    auto mark = path ? PickNewMark(road, *path) : nullptr;
    if (!mark) return false;
    const auto traffic = road.ChangePrometneOznake();
    traffic->AddTalnaObelezba(std::move(mark));
    // The mark is drawn from the list, where the new one stands last, since the local pointer was
    // emptied by the move.
    traffic->Redraw(*traffic->GetTalneObelezbe().back());
    return true;
}

bool DeleteTalnaObelezba(c_RuRdRoadObject& road) {
    const c_RuRdTalnaObelezba* const mark =
        PickNearest(road, TrafficText::MarkToDelete, &c_RuRdPrometneOznake::FindNearestTalnaObelezba);
    // The test for null comes first, as the question reads the name of the mark.
    if (!mark || !MayDelete(ShownName(GetOznakaBlockName(*mark)))) return false;
    road.ChangePrometneOznake()->RemoveTalnaObelezba(*mark);
    return true;
}
