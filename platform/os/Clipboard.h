#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

// What other programs and this one hand over by copy and paste. Text is one format; the others are named
// and hold bytes that only this system reads.
class Clipboard {
public:
    virtual ~Clipboard() = default;

    // Replaces all that the clipboard holds.
    virtual bool SetText(std::string_view text) = 0;
    virtual bool SetData(std::string_view format, std::string_view bytes) = 0;

    // Empty when the clipboard holds nothing of that format.
    virtual std::optional<std::string> Text() const = 0;
    virtual std::optional<std::string> Data(std::string_view format) const = 0;
};

// Kept in memory until the window puts the desktop's clipboard in its place.
Clipboard& GetClipboard();
void SetClipboard(std::unique_ptr<Clipboard> clipboard);
