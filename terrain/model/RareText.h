#pragma once

#include <memory>
#include <string>
#include <string_view>

// A text that most records of a kind lack: it takes room only where there is one. A laser scan has points by
// the million, and none has a name.
class RareText {
public:
    RareText() = default;
    RareText(std::string_view text)
        : m_text(text.empty() ? nullptr : std::make_unique<const std::string>(text)) {}
    RareText(const std::string& text) : RareText(std::string_view(text)) {}
    RareText(const char* text) : RareText(std::string_view(text)) {}
    RareText(const RareText& other) : RareText(other.Get()) {}
    RareText(RareText&&) = default;
    RareText& operator=(const RareText& other) { return *this = RareText(other); }
    RareText& operator=(RareText&&) = default;

    // Good until the next change.
    const std::string& Get() const {
        static const std::string none;
        return m_text ? *m_text : none;
    }
    operator const std::string&() const { return Get(); }
    operator std::string_view() const { return Get(); }
    bool empty() const { return !m_text; }
    bool operator==(const RareText& other) const { return Get() == other.Get(); }

private:
    std::unique_ptr<const std::string> m_text;
};
