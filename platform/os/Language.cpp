/*
 * Keeps the host's language and the translator of its texts. The two are set separately: a change
 * of language leaves the translator as it is.
 */
#include "platform/os/Language.h"

#include <cstdlib>

namespace {

std::string hostLanguage = "en";
std::function<std::string(const char*)> translator;

}  // namespace

const std::string& GetHostLanguage() {
    return hostLanguage;
}

bool SetHostLanguage(std::string_view language) {
    if (language != "sl" && language != "en") return false;
    hostLanguage = language;
    return true;
}

// An empty variable is passed over. The beginning decides: "sl_SI.UTF-8" gives "sl", and
// "de_DE.UTF-8" gives "en".
std::string SystemLanguage() {
    // The first that is set counts.
    for (const char* const name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* const locale = std::getenv(name); locale && *locale)
            return std::string_view(locale).starts_with("sl") ? "sl" : "en";
    return "en";
}

std::string HostText(const char* english) {
    return translator ? translator(english) : english;
}

void SetHostTranslator(std::function<std::string(const char*)> translate) {
    translator = std::move(translate);
}
