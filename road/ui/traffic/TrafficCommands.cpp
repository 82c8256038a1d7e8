/*
 * Leads a request about traffic equipment to the function that carries it out.
 * LaunchPrometneOznake leaves the mode and step in `launched` and sends a command, whose handler
 * reads them back and calls RunPrometneOznake. There SelectPrometniKorak first settles a general
 * step, by the mode or by asking the user. As `launched` is shared, it has to be set before the
 * command runs, and it keeps its value afterwards.
 */
#include "road/ui/traffic/TrafficCommands.h"

#include "host/modules/CommandTable.h"
#include "road/ui/commands/CommandObject.h"
#include "road/ui/commands/Launchers.h"
#include "road/ui/shared/Questions.h"
#include "road/ui/traffic/CrossingInput.h"
#include "road/ui/traffic/SignInput.h"
#include "road/ui/traffic/TrafficDialogs.h"
#include "road/ui/traffic/TrafficTexts.h"

namespace {

using enum TrafficStep;

constexpr const char* PlacingCommand = "RuViPrometneOznake";

// Carries the request over to the command, which is started by its name alone. With the step None,
// as at the start, the command does nothing.
struct Action {
    TrafficMode mode = TrafficMode::Signs;
    TrafficStep step = None;
} launched;

TrafficStep AskWhatToAdd() {
    const auto kind = AskKeyword({TrafficText::WhatToAdd, TrafficText::AddKeywords});
    // An answer that is neither of the two gives None, on which nothing is done.
    return kind.Is("Znak") ? AddSign : kind.Is("Steber") ? AddPost : None;
}

// The keywords passed in set what is offered, so one function serves signs alone as well as all
// kinds of equipment.
TrafficStep AskWhatToDelete(TrafficText prompt, TrafficText keywords) {
    const auto kind = AskKeyword({prompt, keywords});
    if (kind.Is("Znak")) return DeleteSign;
    if (kind.Is("Steber")) return DeletePost;
    if (kind.Is("Talna")) return DeleteMark;
    return kind.Is("Prehod") ? DeleteCrossing : None;
}

bool WantsAnother() {
    return AskKeyword({TrafficText::Another, TrafficText::AnotherKeywords}).Is("Da");
}

void RunLaunched(c_RuRdRoadObject& road) {
    RunPrometneOznake(road, launched.mode, launched.step);
}

void PlaceCrossing() {
    // This replaces the last launched request, so the placing command typed afterwards adds a
    // crossing too.
    launched = {TrafficMode::Crossings, Add};
    OnRoad<RunLaunched, Roads>();
}

constexpr CommandEntry Commands[] = {
    Named(PlacingCommand, OnRoad<RunLaunched, Roads>),
    Named("RuViTestPrehod", PlaceCrossing),
};

}  // namespace

TrafficStep SelectPrometniKorak(TrafficStep step, TrafficMode mode) {
    if (step != Add && step != Delete) return step;
    const bool adds = step == Add;
    switch (mode) {
        case TrafficMode::Signs:
            return adds ? AskWhatToAdd()
                        : AskWhatToDelete(TrafficText::WhichSignToDelete, TrafficText::DeleteSignKeywords);
        case TrafficMode::Marks:
            return adds ? AddMark : DeleteMark;
        case TrafficMode::Crossings:
            return adds ? AddCrossing : DeleteCrossing;
        case TrafficMode::Any:
            return adds ? step : AskWhatToDelete(TrafficText::WhatToDelete, TrafficText::DeleteKeywords);
    }
    // Each named mode has returned by now; this is for a number that names none, such as 2.
    return None;
}

void RunPrometneOznake(c_RuRdRoadObject& road, TrafficMode mode, TrafficStep firstStep) {
    switch (SelectPrometniKorak(firstStep, mode)) {
        case AddSign:
            AddOznakaNaSteber(road);
            break;
        case AddPost:
            // The question follows a post that was placed, so giving up inside AddSteber ends the
            // loop without it.
            while (AddSteber(road) && WantsAnother()) {
            }
            break;
        case DeleteSign:
            DeleteOznakaSteber(road);
            break;
        case DeletePost:
            DeleteSteber(road);
            break;
        case AddMark:
            while (AddTalnaObelezba(road) && WantsAnother()) {
            }
            break;
        case DeleteMark:
            DeleteTalnaObelezba(road);
            break;
        case Overview:
            OpenDlgPrometnaPregled(road);
            break;
        case Settings:
            OpenDlgPrometneNastavitve(road);
            break;
        case AddCrossing:
            AddPrehod(road);
            break;
        case DeleteCrossing:
            DeletePrehod(road);
            break;
        case None:
        case Add:
        case Delete:
            break;
    }
}

void LaunchPrometneOznake(c_RuMnDesignObject& object, TrafficMode mode, TrafficStep firstStep) {
    launched = {mode, firstStep};
    Launcher{PlacingCommand}(object);
}

void RegisterPrometneCommands() {
    // Registering anew forgets an earlier request.
    launched = {};
    AddCommands("RUVI", Commands);
}
