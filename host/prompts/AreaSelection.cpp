/*
 * Asks the user which part of a drawing a command shall work on, until there is an answer or Esc.
 * PromptAreaSelection runs the loop: AskOnce puts one question in the way of request.mode, and
 * TakeKeyword turns a typed word into an area, a result or another mode for the next round. The
 * last window is kept here for the whole program, whichever command asked for it.
 */
#include "host/prompts/AreaSelection.h"

#include "host/drawing/CurrentView.h"
#include "host/prompts/ResourceGuard.h"
#include "platform/os/Language.h"

#include <optional>
#include <vector>

namespace {

// Empty until a window is chosen or handed to RememberPreviousArea; until then "Previous" isn't
// offered, even with its flag set.
std::optional<AcGeBoundBlock2d> previousArea;

constexpr int InputLength = 128;

std::string Join(const std::vector<std::string>& words, std::string_view separator) {
    std::string joined;
    for (const std::string& word : words) {
        if (!joined.empty()) joined += separator;
        joined += word;
    }
    return joined;
}

bool OffersPrevious(const c_AreaSelection& request) {
    return (request.flags & AreaPrevious) && previousArea;
}

// The keywords that the user can type instead of what the mode asks for. Only the one for an object differs
// with the language.
std::vector<std::string> GetOffer(const c_AreaSelection& request, const std::string& object) {
    std::vector<std::string> words;
    if (request.flags & AreaAll) words.push_back("All");
    if ((request.flags & AreaWindow) && request.mode != AreaWindow) words.push_back("Win");
    if ((request.flags & AreaObject) && request.mode != AreaObject) words.push_back(object);
    if (request.flags & AreaView) words.push_back("View");
    if (OffersPrevious(request)) words.push_back("Previous");
    return words;
}

// Asks once, in the way of the mode. RTNORM when the request has its area or entity, or `keyword` a word.
int AskOnce(c_AreaSelection& request, std::string& keyword) {
    const std::vector<std::string> offer = GetOffer(request, HostText("Object"));
    // The host accepts the words before the underscore and answers with those after it, matched by
    // position. In window mode with AreaAll and AreaObject it gets "All Object _ All Objekt" in
    // English, so TakeKeyword can compare with "Objekt" in any language.
    const std::string known = Join(GetOffer(request, "Objekt"), " ");
    // Enter is refused unless there is a previous area for it to mean.
    ResGuardInitGet(OffersPrevious(request) ? 0 : InitGetNoEmpty,
                    offer.empty() ? "" : Join(offer, " ") + " _ " + known);

    const std::string begin = "\n" + GetAreaPromptText(request, request.mode);
    std::string end = offer.empty() ? "" : " [" + Join(offer, "/") + "] ";
    if (OffersPrevious(request)) end += "<Previous>";
    end += ":";

    AcGePoint3d first, second;
    switch (request.mode) {
        case AreaWindow: {
            int answer = ResGuardGetPoint(nullptr, begin + HostText(", first corner") + end, first);
            // The second question comes only after a first point, and its answer replaces the
            // first one, so the area is written only when both corners are there.
            if (answer == RTNORM)
                answer = ResGuardGetCorner(first, begin + HostText(", second corner:"), second);
            if (answer == RTNORM) request.area = {first.plan(), second.plan()};
            return answer;
        }
        case AreaObject:
            return ResGuardEntSel(begin + end, request.entity, first);
        default:
            return ResGuardGetKword(begin + end, keyword, InputLength);
    }
}

// Takes the user's word. True when it is a choice; "Win" and "Objekt" only change the next question.
bool TakeKeyword(c_AreaSelection& request, const std::string& keyword) {
    if (keyword == "Previous" && previousArea && (request.flags & AreaWindow)) {
        request.area = *previousArea;
        request.result = AreaWindow;
        return true;
    }
    if (keyword == "All") {
        request.result = AreaAll;
        return true;
    }
    if (keyword == "View") {
        GetCurrentViewExtents(request.area);
        request.result = AreaView;
        return true;
    }
    if (keyword == "Win") request.mode = AreaWindow;
    if (keyword == "Objekt") request.mode = AreaObject;
    return false;
}

}  // namespace

std::string GetAreaPromptText(const c_AreaSelection& request, int mode) {
    switch (mode) {
        case AreaWindow:
            return request.areaPrompt.empty() ? HostText("Choose an area") : request.areaPrompt;
        case AreaObject:
            return request.objectPrompt.empty() ? HostText("Pick an object") : request.objectPrompt;
        default:
            return HostText("Choose");
    }
}

void RememberPreviousArea(const AcGeBoundBlock2d& area) {
    previousArea = area;
}

int PromptAreaSelection(c_AreaSelection& request) {
    for (;;) {
        // Empty in each round, so that after an error TakeKeyword finds no choice and the question
        // comes again.
        std::string keyword;
        const int answer = AskOnce(request, keyword);
        if (answer == RTCAN) return request.result = AreaCancelled;
        if (answer == RTNORM && request.mode == AreaObject) return AreaObject;
        if (answer == RTNORM && request.mode == AreaWindow) {
            RememberPreviousArea(request.area);
            return request.result = AreaWindow;
        }
        // Enter means the default in angle brackets. A word typed at a question for a point or an
        // entity has to be fetched from the host; in keyword mode RTNORM has already put it into
        // `keyword`.
        if (answer == RTNONE && OffersPrevious(request))
            keyword = "Previous";
        else if (answer == RTKWORD || answer == RTNONE)
            ResGuardGetInput(keyword, InputLength);
        if (TakeKeyword(request, keyword)) return request.result;
    }
}
