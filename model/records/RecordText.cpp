/*
 * Stores each text as a byte count and bytes, in a code page where that loses nothing and
 * otherwise as marked UTF-8, and undoes this on reading.
 */
#include "model/records/RecordText.h"

namespace {

constexpr std::size_t MostBytes = 500;
constexpr std::string_view Utf8Mark = "\uFEFF";

void Write(RecordWriter& out, std::string_view text, CodePage codePage) {
    std::string stored = FromUtf8(text, codePage);
    // A conversion can lose characters without saying so; only the way back shows it.
    const bool isWhole = stored == text || ToUtf8(stored, codePage) == text;
    // A text that begins with the mark itself gets a second one, or Read would strip its own.
    if (!isWhole || stored.size() > MostBytes || stored.starts_with(Utf8Mark))
        stored = std::string(Utf8Mark).append(text);
    out.UInt32(static_cast<std::uint32_t>(stored.size()));
    out.Bytes(stored);
}

std::string Read(RecordReader& in, CodePage codePage) {
    const std::uint32_t count = in.UInt32();
    const std::string_view stored = in.Bytes(count);
    if (stored.starts_with(Utf8Mark)) {
        // In an older file the mark may be three letters that someone has pasted.
        const std::string_view marked = stored.substr(Utf8Mark.size());
        if (std::string text = ToUtf8(marked, CodePage::Utf8); text == marked) return text;
    }
    // Only unmarked texts have the limit: 501 bytes without a mark fail the record, and the caller
    // gets an empty text.
    if (stored.size() > MostBytes) in.Fail();
    return in.Ok() ? ToUtf8(stored, codePage) : std::string();
}

}  // namespace

void WriteRecordText(RecordWriter& out, std::string_view text) {
    Write(out, text, CodePage::System);
}

std::string ReadRecordText(RecordReader& in) {
    return Read(in, CodePage::System);
}

void WriteRecordUtf8(RecordWriter& out, std::string_view text) {
    Write(out, text, CodePage::Utf8);
}

std::string ReadRecordUtf8(RecordReader& in) {
    return Read(in, CodePage::Utf8);
}
