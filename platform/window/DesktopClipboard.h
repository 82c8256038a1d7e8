#pragma once

#include "platform/os/Clipboard.h"

// The clipboard that all programs of the desktop share.
class DesktopClipboard : public Clipboard {
public:
    bool SetText(std::string_view text) override;
    bool SetData(std::string_view format, std::string_view bytes) override;
    std::optional<std::string> Text() const override;
    std::optional<std::string> Data(std::string_view format) const override;
};
