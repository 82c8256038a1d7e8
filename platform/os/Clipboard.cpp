#include "platform/os/Clipboard.h"

#include "platform/os/Text.h"

namespace {

class MemoryClipboard : public Clipboard {
public:
    bool SetText(std::string_view text) override { return SetData({}, text); }
    bool SetData(std::string_view format, std::string_view bytes) override {
        m_format = format;
        m_bytes = bytes;
        return true;
    }
    std::optional<std::string> Text() const override { return Data({}); }
    std::optional<std::string> Data(std::string_view format) const override {
        if (!m_bytes || !EqualsNoCase(format, m_format)) return std::nullopt;
        return m_bytes;
    }

private:
    std::string m_format;  // empty for text
    std::optional<std::string> m_bytes;
};

std::unique_ptr<Clipboard>& Current() {
    static std::unique_ptr<Clipboard> clipboard = std::make_unique<MemoryClipboard>();
    return clipboard;
}

}  // namespace

Clipboard& GetClipboard() {
    return *Current();
}

void SetClipboard(std::unique_ptr<Clipboard> clipboard) {
    Current() = clipboard ? std::move(clipboard) : std::make_unique<MemoryClipboard>();
}
