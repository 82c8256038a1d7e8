#include "platform/os/Language.h"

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

std::string HostText(const char* english) {
    return translator ? translator(english) : english;
}

void SetHostTranslator(std::function<std::string(const char*)> translate) {
    translator = std::move(translate);
}
