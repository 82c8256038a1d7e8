/*
 * Puts questions at the command line and returns status, value and keyword together in an Answer.
 * Points, numbers, texts and keywords go through Ask(), which sets the rules, runs the given
 * prompt and fetches the keyword if there was one. AskStation() builds on AskNumber() and repeats
 * until the input can be read. Entities are selected by a separate call, after which their course
 * or type can be looked up.
 */
#include "road/ui/shared/Questions.h"

#include "alignment/route/Route.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/prompts/EditorInterface.h"
#include "model/values/Units.h"
#include "platform/database/entities/Curves.h"
#include "road/ui/editors/EditorTexts.h"

namespace {

template <typename Value, typename Get>
Answer<Value> Ask(const Question& question, Get get) {
    c_EditorInterface& editor = GetEditorInterface();
    // The rules hold for the next input alone, so they are set again for each question.
    editor.InitGet(question.rules, question.keywords);
    Answer<Value> answer;
    answer.status = get(editor, answer.value);
    if (answer.IsKeyword()) editor.GetInput(answer.keyword);
    return answer;
}

bool IsAmong(const std::string& keywords, const std::string& word) {
    // The blanks around both make it match whole words: "Un" is not found in "Undo Close", but
    // "Close" is. Case counts.
    return !word.empty() && (" " + keywords + " ").find(" " + word + " ") != std::string::npos;
}

}  // namespace

Answer<c_Point2d> AskPoint(const Question& question, const std::optional<c_Point2d>& base) {
    return Ask<c_Point2d>(question, [&](c_EditorInterface& editor, c_Point2d& point) {
        const AcGePoint3d from = c_Point25d(base.value_or(c_Point2d()));
        AcGePoint3d picked;
        const int status = editor.GetPoint(base ? &from : nullptr, question.prompt, picked);
        point = {picked.x, picked.y};
        return status;
    });
}

Answer<double> AskNumber(const Question& question) {
    return Ask<double>(question, [&](c_EditorInterface& editor, double& number) {
        return editor.GetReal(question.prompt, number);
    });
}

Answer<double> AskStation(const Question& question, const Route& route) {
    const bool inKilometres = route.GetUnits()[UnitFor::Stations].unit == c_RuMnUnit::Kilometres;
    for (;;) {
        // Free text is let through and arrives as a keyword, which is how "0+550" gets here
        // although a number was asked for.
        Answer<double> answer =
            AskNumber({question.prompt, question.keywords, question.rules | InitGetAnyText});
        // With stations in kilometres, a typed 0.55 becomes 550 before the offset is taken off.
        if (answer) answer.value = route.SubtractStacOffset(answer.value * (inKilometres ? 1000 : 1));
        if (!answer.IsKeyword() || IsAmong(question.keywords, answer.keyword)) return answer;
        // Text that is none of the offered keywords is tried as a station; if it can't be read,
        // the question is put again.
        if (const auto stac = route.ReadStac(answer.keyword)) return {RTNORM, *stac, {}};
        Tell(EditorText::NoStation);
    }
}

Answer<double> AskDistance(const Question& question) {
    return Ask<double>(question, [&](c_EditorInterface& editor, double& distance) {
        return editor.GetDist(nullptr, question.prompt, distance);
    });
}

Answer<double> AskAngle(const Question& question) {
    return Ask<double>(question, [&](c_EditorInterface& editor, double& angle) {
        return editor.GetAngle(nullptr, question.prompt, angle);
    });
}

Answer<std::string> AskText(const Question& question) {
    return Ask<std::string>(question, [&](c_EditorInterface& editor, std::string& text) {
        return editor.GetString(true, question.prompt, text);
    });
}

Answer<std::string> AskKeyword(const Question& question) {
    return Ask<std::string>(question, [&](c_EditorInterface& editor, std::string& word) {
        const int status = editor.GetKword(question.prompt, word);
        // GetKword reports a keyword as RTNORM. As RTKWORD it makes Ask() fetch the word, and Is()
        // can then compare it.
        return status == RTNORM ? RTKWORD : status;
    });
}

AcDbObjectId AskEntity(std::string_view mode, const std::string& prompt, const EntityFilter& wanted) {
    const SelectionPrompts prompts{prompt, prompt, wanted};
    AcDbObjectIdArray selection;
    GetEditorInterface().InitGet(0);
    if (acedSSGet(mode, &prompts, selection) != RTNORM || selection.empty()) return {};
    return selection.front();
}

c_PolyArc3d CourseOf(const AcDbObjectId& entity) {
    c_PolyArc3d vertices;
    bool fromThreeD = false;
    GetGraphicalInterface().GetEntityPolyArc3d(entity, vertices, fromThreeD);
    return vertices;
}

bool IsLine(const AcDbObjectId& entity) {
    return bool(Opened<AcDbLine>(entity));
}
