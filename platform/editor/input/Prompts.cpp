/*
 * Puts the acedGet questions to the input queue and turns the answers into values and status
 * codes. They share AskFor, which takes the rules that acedInitGet has left in the command
 * context, sorts out cancel, Enter, keywords and commands, and asks again while nothing fits. What
 * remains goes to a function that each question brings along to make its value. So acedInitGet has
 * to be called before the question it is meant for.
 */
#include "platform/editor/input/Prompts.h"

#include "platform/editor/commands/CommandContext.h"
#include "platform/editor/input/InputQueue.h"
#include "platform/editor/input/Selection.h"
#include "platform/editor/input/TypedValues.h"
#include "platform/editor/view/Picking.h"
#include "platform/editor/view/View.h"
#include "platform/os/DecimalComma.h"
#include "platform/os/Language.h"
#include "platform/os/Text.h"

#include <cmath>

namespace {

using Kind = InputRequest::Kind;
using Rules = CommandContext::Rules;

// The point that "@" refers to when the question has no base.
AcGePoint3d lastPoint;

InputRequest Request(Kind kind, std::string_view prompt, const AcGePoint3d* base = nullptr) {
    InputRequest request;
    request.kind = kind;
    request.prompt = prompt;
    if (base) request.base = *base;
    return request;
}

bool IsForNumber(Kind kind) {
    return kind == Kind::Number || kind == Kind::Distance || kind == Kind::Angle;
}

// Asks until an answer settles the question: one that `understand` makes a value of, a keyword, Enter, Esc.
// `need` tells the user what an answer that doesn't fit should have been.
template <typename Value, typename Understand>
int AskFor(const InputRequest& request, std::string_view need, Value& value, Understand understand) {
    // Taken before the loop and kept for all its rounds, because a question asked meanwhile, such
    // as the second point of a distance, uses the same context.
    const Rules rules = GetCommandContext().takeRules();
    for (;;) {
        const InputAnswer answer = GetInputQueue().ask(request);
        CommandContext& context = GetCommandContext();
        // Stays in the context after the return, where acedGetInput finds it.
        context.input = answer.text;
        context.cancelled = answer.kind == InputAnswer::Kind::Cancelled;
        if (context.cancelled) return RTCAN;

        const bool isTyped = answer.kind == InputAnswer::Kind::Typed;
        if (isTyped && answer.text.empty()) {
            // With InitGetNoEmpty, Enter is treated as an answer that doesn't fit: the advice is
            // shown and the question comes again.
            if (!(rules.flags & InitGetNoEmpty)) return RTNONE;
        } else {
            // Keywords come first, so one that could also be read as a value or as a command is
            // still the keyword.
            if (const auto keyword = isTyped ? rules.keywords.match(answer.text) : std::nullopt) {
                context.input = *keyword;
                return RTKWORD;
            }
            // A text question takes whatever is typed, so no command is looked for there. After a
            // command has run, the same question is put again.
            if (isTyped && request.kind != Kind::Text && RunTransparentCommand(answer.text)) continue;
            if (const auto understood = understand(answer, rules)) {
                value = *understood;
                return RTNORM;
            }
            // What nobody understood is handed over as if it were a keyword, with the typed text
            // unchanged.
            if (isTyped && (rules.flags & InitGetAnyText)) return RTKWORD;
        }
        const std::string advice =
            IsForNumber(request.kind) ? DecimalCommaAdvice(answer.text) : std::string();
        // Under a script this also ends the input, so the loop doesn't go on forever: once what
        // was already typed is used up, the next answer is a cancel.
        ReportFailure(advice.empty() ? need : advice);
    }
}

// A picked point is taken as it is. A typed one may refer to the base or, without one, to the last
// point. Other kinds of answer give none.
std::optional<AcGePoint3d> PointOf(const InputAnswer& answer, const AcGePoint3d* base) {
    if (answer.kind == InputAnswer::Kind::Point) return answer.point;
    if (answer.kind == InputAnswer::Kind::Typed) return ReadPoint(answer.text, base ? *base : lastPoint);
    return std::nullopt;
}

int AskPoint(Kind kind, const AcGePoint3d* base, std::string_view prompt, AcGePoint3d& point,
             PointPreview preview = {}) {
    InputRequest request = Request(kind, prompt, base);
    request.preview = std::move(preview);
    const auto understand = [&](const InputAnswer& answer, const Rules&) {
        if (answer.kind != InputAnswer::Kind::Point) SetAim(0);
        return PointOf(answer, base);
    };
    const int status =
        AskFor(request, HostText("A point is needed: pick it or type x,y."), point, understand);
    // A cancel or a keyword leaves the last point alone. The first point of a measure doesn't come
    // through here, but the second does.
    if (status == RTNORM) lastPoint = point;
    return status;
}

// Zero and negative numbers are barred separately: with InitGetNoNegative alone, 0 still passes.
bool Allows(const Rules& rules, double number) {
    return !(number == 0 && (rules.flags & InitGetNoZero)) &&
           !(number < 0 && (rules.flags & InitGetNoNegative));
}

// Asks for a number that can also be shown by two points, the first of which may be given.
template <typename Read, typename Measure>
int AskMeasure(Kind kind, const AcGePoint3d* base, std::string_view prompt, std::string_view need,
               double& value, Read read, Measure measure) {
    const auto understand = [&](const InputAnswer& answer, const Rules& rules) -> std::optional<double> {
        std::optional<double> number;
        if (answer.kind == InputAnswer::Kind::Typed) {
            // As a point it would silently give a distance of its own.
            if (!DecimalCommaAdvice(answer.text).empty()) return std::nullopt;
            number = read(answer.text);
        }
        // What was no number may be a point. With a base that one point is enough; without one a
        // second is asked for, starting from the first. If the second isn't given, there is no
        // number and the whole answer doesn't fit.
        if (!number) {
            const std::optional<AcGePoint3d> first = PointOf(answer, base);
            if (!first) return std::nullopt;
            AcGePoint3d second;
            if (base)
                number = measure(*base, *first);
            else if (AskPoint(Kind::Point, &*first, HostText("\nSecond point: "), second) == RTNORM)
                number = measure(*first, second);
        }
        // Measured numbers obey the rules too: two equal points give the distance 0, which
        // InitGetNoZero refuses.
        return number && Allows(rules, *number) ? number : std::nullopt;
    };
    return AskFor(Request(kind, prompt, base), need, value, understand);
}

// As many characters as fit into a buffer of that length with its end mark.
std::string KeepCharacters(std::string_view text, int length) {
    // A length of 8 keeps 7 characters. Lengths of 1 and less keep none, and the count never
    // becomes negative.
    return FirstCharacters(text, std::max(length, 1) - 1);
}

constexpr int ErrnoMissedPick = 7;
constexpr int ErrnoEmptyAnswer = 52;

}  // namespace

// Changes what a typed "@" refers to in later questions without a base.
void SetLastPoint(const AcGePoint3d& point) {
    lastPoint = point;
}

int acedInitGet(int flags, std::string_view keywords) {
    // Replaces flags and keywords together, so nothing of an earlier call is left over.
    GetCommandContext().rules = {flags, KeywordList(keywords)};
    return RTNORM;
}

int acedGetPoint(const AcGePoint3d* base, std::string_view prompt, AcGePoint3d& point) {
    return AskPoint(Kind::Point, base, prompt, point);
}

int GetPointWithPreview(std::string_view prompt, PointPreview preview, AcGePoint3d& point) {
    return AskPoint(Kind::Point, nullptr, prompt, point, std::move(preview));
}

int acedGetCorner(const AcGePoint3d& base, std::string_view prompt, AcGePoint3d& point) {
    return AskPoint(Kind::Corner, &base, prompt, point);
}

int acedGetDist(const AcGePoint3d* base, std::string_view prompt, double& distance) {
    // The distance is measured in space, heights included: from 0,0,0 to 3,4,0 it is 5, to 3,4,12
    // it is 13.
    return AskMeasure(
        Kind::Distance, base, prompt, HostText("A distance is needed: type it or pick points."), distance,
        [](std::string_view text) { return ParseReal(text); },
        [](const AcGePoint3d& a, const AcGePoint3d& b) {
            return std::hypot(b.x - a.x, b.y - a.y, b.z - a.z);
        });
}

int acedGetAngle(const AcGePoint3d* base, std::string_view prompt, double& angle) {
    // Unlike the distance, the angle is taken from the plan of both points, so a difference in
    // height doesn't matter.
    return AskMeasure(
        Kind::Angle, base, prompt, HostText("An angle is needed: type degrees or pick points."), angle,
        ReadAngle, [](const AcGePoint3d& a, const AcGePoint3d& b) { return (b.plan() - a.plan()).angle(); });
}

int acedGetReal(std::string_view prompt, double& value) {
    return AskFor(Request(Kind::Number, prompt), HostText("That is no number that fits here."), value,
                  [](const InputAnswer& answer, const Rules& rules) -> std::optional<double> {
                      const std::optional<double> number = ParseReal(answer.text);
                      return number && Allows(rules, *number) ? number : std::nullopt;
                  });
}

int acedGetInt(std::string_view prompt, int& value) {
    return AskFor(Request(Kind::Number, prompt), HostText("That is no whole number that fits here."), value,
                  [](const InputAnswer& answer, const Rules& rules) -> std::optional<int> {
                      const std::optional<std::int64_t> number = ParseInteger(answer.text);
                      // The cast alters a number that an int can't hold, so the comparison fails:
                      // with 32 bits 3000000000 would become -1294967296, and is refused.
                      if (!number || *number != static_cast<int>(*number)) return std::nullopt;
                      return Allows(rules, static_cast<double>(*number))
                                 ? std::optional(static_cast<int>(*number))
                                 : std::nullopt;
                  });
}

int acedGetString(bool spacesAllowed, std::string_view prompt, std::string& text, int length) {
    InputRequest request = Request(Kind::Text, prompt);
    request.spacesAllowed = spacesAllowed;
    // Keywords and commands are texts like any other here.
    GetCommandContext().rules = {(GetCommandContext().rules.flags & InitGetNoEmpty) | InitGetAnyText, {}};
    std::string typed;
    const int status =
        AskFor(request, HostText("A text is needed."), typed, [](const InputAnswer& answer, const Rules&) {
            return answer.kind == InputAnswer::Kind::Typed ? std::optional(answer.text) : std::nullopt;
        });
    // Enter gives RTNONE, which becomes an empty text and RTNORM here. Only a cancel leaves the
    // caller's text as it was.
    if (status == RTCAN) return status;
    text = KeepCharacters(typed, length);
    return RTNORM;
}

int acedGetKword(std::string_view prompt, std::string& keyword, int length) {
    std::string none;
    // The function never makes a value, so the answer has to be a keyword, Enter or a cancel, or
    // any text if the flags allow that.
    const int status = AskFor(Request(Kind::Keyword, prompt), HostText("That is none of the choices."), none,
                              [](const InputAnswer&, const Rules&) { return std::optional<std::string>(); });
    if (status != RTKWORD) return status;
    // For a matched keyword the input now holds the program's word, not what was typed.
    return acedGetInput(keyword, length);
}

int acedGetInput(std::string& text, int length) {
    text = KeepCharacters(GetCommandContext().input, length);
    return RTNORM;
}

int acedEntSel(std::string_view prompt, AcDbObjectId& entity, AcGePoint3d& point) {
    // Enter has to get through, since it is reported below as an outcome of its own. The keywords
    // stay.
    GetCommandContext().rules.flags &= ~InitGetNoEmpty;
    PickedEntity picked;
    const int status = AskFor(Request(Kind::Entity, prompt), HostText("Pick an entity."), picked,
                              [](const InputAnswer& answer, const Rules&) { return PickOf(answer); });
    // A miss is understood as an answer, but with a null entity.
    const bool missed = status == RTNORM && !picked.entity;
    // Enter and a miss both return RTERROR, and ERRNO tells them apart: 52 for Enter, 7 for a
    // miss. Other outcomes, a cancel among them, set it to 0.
    acedSetVar("ERRNO", {1071, status == RTNONE ? ErrnoEmptyAnswer : missed ? ErrnoMissedPick : 0});
    if (status == RTNONE || missed) return RTERROR;
    if (status != RTNORM) return status;
    entity = picked.entity;
    point = picked.point;
    return RTNORM;
}

int acedPickAmong(const EntityFilter& accepts, std::string_view need, std::string_view prompt,
                  AcDbObjectId& entity, AcGePoint3d& point) {
    const Rules rules = GetCommandContext().takeRules();
    for (;;) {
        // AskFor takes the rules in each round, so they are set again from the copy, without
        // InitGetNoEmpty because Enter ends this question.
        GetCommandContext().rules = {rules.flags & ~InitGetNoEmpty, rules.keywords};
        GetCommandContext().accepts = accepts;
        PickedEntity picked;
        const int status =
            AskFor(Request(Kind::Entity, prompt), need, picked,
                   [&](const InputAnswer& answer, const Rules&) { return PickOf(answer, accepts); });
        // Cleared before every way out and before the failure is reported, so that GetEntityFilter
        // restricts picks only while this question waits.
        GetCommandContext().accepts = nullptr;
        if (status != RTNORM) return status;
        // Where acedEntSel returns after a miss, this one tells the user what is needed and asks
        // again.
        if (picked.entity) {
            entity = picked.entity;
            point = picked.point;
            return RTNORM;
        }
        ReportFailure(need);
    }
}

const EntityFilter& GetEntityFilter() {
    return GetCommandContext().accepts;
}

void MarkEntity(const AcDbObjectId& entity) {
    // Marks add up over several calls until UnmarkEntities removes them all.
    GetCommandContext().marked.push_back(entity);
}

void UnmarkEntities() {
    GetCommandContext().marked.clear();
}

const AcDbObjectIdArray& GetMarkedEntities() {
    return GetCommandContext().marked;
}

void acedPrompt(std::string_view text) {
    GetInputSource().print(text);
}

void ReportFailure(std::string_view reason) {
    // The user reads the reason first; noting the failure then stops a script, which keeps the
    // first reason with its line number.
    acutPrintf("\n%s", reason);
    NoteFailure(reason);
}

bool acedUsrBrk() {
    return GetInputSource().breakPressed();
}

bool acdbAngToF(std::string_view text, double& angle) {
    const std::optional<double> read = ReadAngle(text);
    // Text that can't be read leaves the caller's angle unchanged.
    if (read) angle = *read;
    return read.has_value();
}
