/*
 * Plays a user who answers requests by chance. The way in is ask: it decides whether the walk goes
 * on and has Answer choose, which gives planned lines first, then starts commands, works windows
 * or answers the prompt by its kind. Lines that belong together wait in m_planned for the requests
 * that follow. Picks lean on m_lastPick, so a command tends to stay in one place. RandomDialogs
 * answers file, message and colour questions with dice too. Allow must come before the first ask,
 * as an empty m_mustStop would throw when called.
 */
#include "tests/walk/RandomUser.h"

#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Texts.h"
#include "platform/editor/Application.h"
#include "platform/editor/commands/Commands.h"
#include "platform/editor/view/Picking.h"
#include "platform/geometry/Curves.h"
#include "platform/os/Format.h"
#include "platform/os/Text.h"
#include "platform/window/scripts/Lookup.h"
#include "tests/walk/RandomLines.h"
#include "tests/walk/WorkLimit.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <set>

namespace {

using Kind = InputRequest::Kind;

InputAnswer Typed(std::string text) {
    InputAnswer answer;
    answer.kind = InputAnswer::Kind::Typed;
    answer.text = std::move(text);
    return answer;
}

std::string AnyCommand(Dice& dice) {
    // These leave little to work on.
    static const std::set<std::string, LessNoCase> rare{"new", "open", "RuViNewWorkspace", "RuViDeleteDwg"};
    const auto& commands = FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS")->commands();
    // Never gives quit, and accepts a rare one once in 5 draws. The list must hold something other
    // than quit, or this wouldn't end.
    for (;;) {
        const std::string& name = commands[dice.Below(commands.size())]->globalName;
        if (name != "quit" && (!rare.contains(name) || dice.OneIn(5))) return name;
    }
}

// Those in brackets, or in a prompt without any all its words.
std::vector<std::string> WordsOffered(const std::string& prompt) {
    const std::size_t start = prompt.find_first_of("[(<");
    std::vector<std::string> words(1);
    // "Delete [Yes/No] <No>: " gives Yes, No, No and an empty word, so the default is twice as
    // likely as Yes. The empty one is left by the last separator; starting with one also means
    // that the list is never without a value to draw.
    for (const char letter : prompt.substr(start == std::string::npos ? 0 : start)) {
        if (std::string_view(" \n[]()<>/,:?").find(letter) == std::string_view::npos)
            words.back() += letter;
        else if (!words.back().empty())
            words.emplace_back();
    }
    return words;
}

AcGePoint2d AnyPlaceOn(const AcDbEntity& entity, Dice& dice) {
    const std::unique_ptr<AcGeCurve2d> curve = entity.planCurve();
    if (curve && curve->startPoint() && curve->endPoint()) {
        const AcGePoint2d between =
            curve->pointAt(curve->parameterAtLength(0, dice.Between(0, curve->length())));
        return dice.Any({*curve->startPoint(), *curve->endPoint(), between});
    }
    if (const auto* block = dynamic_cast<const AcDbBlockReference*>(&entity)) return block->position().plan();
    if (const auto* text = dynamic_cast<const AcDbText*>(&entity)) return text->position().plan();
    const std::optional<AcDbExtents> box = entity.geometricExtents();
    return box ? box->min.plan() + (box->max.plan() - box->min.plan()) * 0.5 : AcGePoint2d();
}

}  // namespace

void RandomUser::DoOnly(const std::vector<std::string>& task) {
    // The whole task is kept beside the queue: ask tells by it that there was one, and stop looks
    // for its lines.
    m_task = task;
    m_planned.assign(task.begin(), task.end());
}

InputAnswer RandomUser::ask(const InputRequest& request) {
    const int secondsLeft = LimitWork(MostSeconds);
    if (secondsLeft > 0 && secondsLeft < MostSeconds - 2)
        print(FormatText("\n(busy for %d s)", MostSeconds - secondsLeft));
    // Comes before the checks for the end, so what the last command did is looked at even when the
    // walk then stops.
    if (request.kind == Kind::Command) m_look();
    // Only the next request for a command ends a task; prompts and dialogs that its last line has
    // opened are still answered by chance.
    const bool isTaskOver = !m_task.empty() && m_planned.empty() && request.kind == Kind::Command;
    if (isTaskOver || m_mustStop()) m_answersLeft = 0;
    // With 1 left this request is still answered, and hasEnded is true from then on; the next one
    // gets an empty answer.
    if (m_answersLeft-- <= 0) return {};
    print(request.prompt);
    const InputAnswer answer = Answer(request);
    if (request.preview && answer.kind == InputAnswer::Kind::Point) request.preview(answer.point);
    print(answer.kind == InputAnswer::Kind::Typed
              ? answer.text + "\n"
              : FormatText("(pick %.17g,%.17g)\n", answer.point.x, answer.point.y));
    return answer;
}

void RandomUser::print(std::string_view text) {
    if (m_isTraced) std::fwrite(text.data(), 1, text.size(), stderr);
}

void RandomUser::stop(std::string_view reason) {
    print(FormatText("\n(%s)\n", reason));
    // With "@menu 7" in the task, a reason "@menu 7: ..." fails the test but "@menu 71: ..."
    // doesn't, thanks to the colon.
    for (const std::string& line : m_task) EXPECT_FALSE(reason.starts_with(line + ": ")) << reason;
}

InputAnswer RandomUser::Answer(const InputRequest& request) {
    if (!m_planned.empty()) {
        const std::string line = m_planned.front();
        m_planned.pop_front();
        return Typed(line);
    }
    if (request.kind == Kind::Command) return StartSomething();
    if (request.kind == Kind::Dialog) return WorkAWindow(true);

    // Each test sees only what those before it have let pass, so their order sets the chances:
    // moving one changes how often all the later ones are reached.
    if (m_whileAsked == Palettes::Used && m_dice.OneIn(40)) return WorkAWindow(false);
    if (m_dice.OneIn(8)) return Typed(m_dice.Any({"@esc", "@esc", ""}));
    if (m_dice.OneIn(30)) return Typed(m_dice.Any({AnyText(m_dice), AnyNumber(m_dice)}));
    if (request.kind == Kind::Keyword || m_dice.OneIn(4))
        return Typed(m_dice.Any(WordsOffered(request.prompt)));
    switch (request.kind) {
        case Kind::Point:
        case Kind::Corner:
            if (m_dice.OneIn(30))
                return Typed(FormatText("%s,%s", m_dice.Any({"0", "1e9", "-1e300"}), AnyNumber(m_dice)));
            return Pick(InputAnswer::Kind::Point);
        case Kind::Entity:
            return Pick(InputAnswer::Kind::Entity);
        case Kind::Selection:
            if (m_dice.OneIn(3)) return Typed("");
            return Pick(m_dice.Any({InputAnswer::Kind::Entity, InputAnswer::Kind::Window}));
        case Kind::Text:
            return Typed(AnyText(m_dice));
        default:
            return Typed(AnyNumber(m_dice));
    }
}

InputAnswer RandomUser::StartSomething() {
    m_hasPicked = false;
    if (m_dice.OneIn(30)) return Typed(m_dice.Any({"ruvi", "ruvi", "zemin"}));
    if (m_dice.OneIn(50)) return Pick(InputAnswer::Kind::Entity);
    // Three in four of what gets this far work a window, so about 24 requests in 100 end in a
    // typed command.
    if (!m_dice.OneIn(4)) return WorkAWindow(false);
    // A command that came to nothing is tried again, as a user would.
    if (m_lastCommand.empty() || m_dice.OneIn(2)) m_lastCommand = AnyCommand(m_dice);
    return Typed(m_lastCommand);
}

InputAnswer RandomUser::WorkAWindow(bool isDialog) {
    if (isDialog && m_dice.OneIn(6)) return Typed(m_dice.Any({"@ok", "@ok", "@next", "@cancel"}));
    const std::vector<std::string> lines = AnyControlLines(m_dice);
    if (lines.empty()) return Typed(isDialog ? "@cancel" : "");
    // The queue is empty here, as Answer uses it up before it chooses anything, so no planned line
    // is lost.
    m_planned.assign(lines.begin() + 1, lines.end());
    return Typed(lines.front());
}

// Near the last pick, as a task keeps to one section or curve, unless it is time to look elsewhere. Each
// layer has the same chance, or the many texts would hide the few lines.
AcDbObjectId RandomUser::AnyEntity(bool elsewhere) {
    constexpr int Tries = 200, LastDrawn = 5;
    const AcDbObjectIdArray entities = EntitiesInDrawingOrder();
    if (entities.empty()) return {};
    const double reach = elsewhere ? INFINITY : m_dice.Any({15.0, 150.0});
    // With 1000 entities this means 5 tries among the last 5, 200 among the last 200 or, half the
    // time, 200 among all.
    const std::size_t choice = m_dice.Any<std::size_t>({LastDrawn, Tries, entities.size(), entities.size()});
    std::map<std::string, AcDbObjectIdArray> layers;
    for (int i = 0; i < std::min<int>(Tries, choice); ++i) {
        const AcDbObjectId id = entities.rbegin()[m_dice.Below(std::min(choice, entities.size()))];
        const Opened<AcDbEntity> entity{id};
        // The place is drawn anew for each try, so a long line may be near in one and far in
        // another.
        if (entity && AnyPlaceOn(*entity, m_dice).distanceTo(m_lastPick.plan()) < reach)
            layers[entity->layer()].push_back(id);
    }
    return layers.empty() ? AcDbObjectId() : m_dice.Any(m_dice.Any(layers).second);
}

InputAnswer RandomUser::Pick(InputAnswer::Kind kind) {
    InputAnswer answer;
    answer.kind = kind;
    // The exchange must stand first: it has to run for each pick, and lets the first one after
    // StartSomething go anywhere.
    const bool elsewhere =
        !std::exchange(m_hasPicked, true) || (kind != InputAnswer::Kind::Point && m_dice.OneIn(5));
    answer.entity = m_dice.OneIn(15) ? AcDbObjectId() : AnyEntity(elsewhere);
    AcGePoint2d place = m_lastPick.plan();
    if (const Opened<AcDbEntity> entity{answer.entity}) place = AnyPlaceOn(*entity, m_dice);
    // Without an entity the place is up to 5 units from the last pick in each direction; a third
    // of the point picks miss their entity in the same way.
    if (!answer.entity || (kind == InputAnswer::Kind::Point && m_dice.OneIn(3)))
        place = place + AcGeVector2d{m_dice.Between(-5, 5), m_dice.Between(-5, 5)};
    answer.point = m_lastPick = {place.x, place.y, 0};
    answer.corner = {place.x + m_dice.Between(-20, 20), place.y + m_dice.Between(-20, 20), 0};
    answer.crossing = m_dice.OneIn(2);
    return answer;
}

std::optional<std::string> RandomDialogs::chooseFile(const FileQuestion& question) {
    if (m_dice.OneIn(8)) return std::nullopt;
    // Both ".dxf" and "dxf" give "dxf": without a dot rfind returns npos, and adding 1 makes that
    // 0.
    const std::string extension = question.defaultExtension.substr(question.defaultExtension.rfind('.') + 1);
    std::string name = FormatText("%s/%d.%s", m_dice.OneIn(10) ? "nowhere" : ".", m_dice.Below(2), extension);
    // Sorted, because a directory is listed in no fixed order and the same dice must choose the
    // same file.
    std::set<std::string> files;
    const bool mustFit = !m_dice.OneIn(4);
    // With an error code, a folder that can't be opened counts as empty instead of throwing.
    std::error_code missing;
    for (const std::string& folder : {std::string("."), question.folder})
        for (const auto& file : std::filesystem::directory_iterator(folder, missing))
            if (!mustFit || question.filter.find(file.path().extension().string()) != std::string::npos)
                files.insert(file.path().string());
    if (!question.save && !files.empty()) name = m_dice.Any(files);
    m_hasOpened |= !question.save && (extension == "ruw" || extension == "dxf");
    GetInputSource().print(FormatText("\n(file %s)", name));
    return std::filesystem::absolute(name).string();
}

MessageAnswer RandomDialogs::showMessage(std::string_view text, std::string_view, MessageButtons buttons,
                                         MessageIcon) {
    using enum MessageAnswer;
    MessageAnswer answer = Ok;
    if (buttons == MessageButtons::OkCancel) answer = m_dice.Any({Ok, Cancel});
    if (buttons == MessageButtons::YesNo) answer = m_dice.Any({Yes, No});
    if (buttons == MessageButtons::YesNoCancel) answer = m_dice.Any({Yes, No, Cancel});
    GetInputSource().print(FormatText("\n(%s: %d)", text, static_cast<int>(answer)));
    return answer;
}

std::optional<int> RandomDialogs::chooseColour(const ColourQuestion&) {
    // From 1 to 255, or in one case of four no colour.
    return m_dice.OneIn(4) ? std::nullopt : std::optional(1 + m_dice.Below(255));
}
