#pragma once

#include "platform/editor/input/Prompts.h"
#include "terrain/application/TerrainResources.h"

// The library's texts on the command line, each on a line of its own.

template <typename... Values>
void PrintZeminText(ZeminText text, const Values&... values) {
    acedPrompt("\n" + FormatText(LoadZeminString(text), values...));
}

// "\nName:", and with the answer that Enter stands for "\nName <A1>:".
inline std::string ZeminPrompt(ZeminText text) {
    return "\n" + LoadZeminString(text) + ":";
}
inline std::string ZeminPrompt(ZeminText text, std::string_view defaultAnswer) {
    return FormatText("\n%s <%s>:", LoadZeminString(text), defaultAnswer);
}
inline std::string ZeminPrompt(ZeminText text, double defaultAnswer) {
    return ZeminPrompt(text, FormatText("%.3lf", defaultAnswer));
}
