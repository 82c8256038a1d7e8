#pragma once

#include <functional>
#include <string>
#include <string_view>

// The one language of the host and its modules: "sl" or "en". The program chooses it before the window is
// made and a module is loaded. Until then it is English, in which the host's own texts are written.
const std::string& GetHostLanguage();
// False for a language that the host doesn't speak, and nothing changes.
bool SetHostLanguage(std::string_view language);

// That of the user's system where the host speaks it, and else English.
std::string SystemLanguage();

// One of the host's own texts in its language. The translations lie in resources/host, in the context "Host";
// a text without one stays as it is.
std::string HostText(const char* english);
// Who can read the translations registers here.
void SetHostTranslator(std::function<std::string(const char*)> translate);
