#include "host/text/Words.h"

#include "host/text/Characters.h"

#include <algorithm>
#include <ranges>

namespace {

bool IsSeparator(char c) {
    return static_cast<unsigned char>(c) <= ' ' || c == ';';
}

std::vector<std::size_t> WordStarts(std::string_view text) {
    std::vector<std::size_t> starts;
    bool isInWord = false, isQuoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (isQuoted) {
            isQuoted = !IsQuote(c);
            isInWord = isQuoted;
        } else if (IsSeparator(c)) {
            isInWord = false;
        } else {
            isQuoted = IsQuote(c);
            if (isQuoted || !isInWord) starts.push_back(i);
            isInWord = true;
        }
    }
    return starts;
}

// The ends of the cells that hold nothing. The last one ends with the line.
std::vector<std::size_t> EmptyCells(std::string_view line) {
    std::vector<std::size_t> ends;
    bool isEmpty = true, isQuoted = false;
    for (std::size_t i = 0; i < line.size(); ++i) {
        const bool endsCell = !isQuoted && (line[i] == ';' || line[i] == '\t');
        if (endsCell && isEmpty) ends.push_back(i);
        isEmpty = endsCell || (isEmpty && line[i] == ' ');
        isQuoted ^= IsQuote(line[i]);
    }
    if (isEmpty) ends.push_back(line.size());
    return ends;
}

}  // namespace

int CountWords(std::string_view text) {
    return static_cast<int>(WordStarts(text).size());
}

bool GetNthWord(std::string_view text, int n, std::string& word) {
    std::string found;
    const std::vector<std::size_t> starts = WordStarts(text);
    const bool exists = n >= 1 && static_cast<std::size_t>(n) <= starts.size();
    bool isQuoted = false;
    for (std::size_t i = exists ? starts[n - 1] : text.size(); i < text.size(); ++i) {
        const char c = text[i];
        if (IsSeparator(c) && isQuoted) continue;
        if (IsSeparator(c)) break;
        found += c;
        if (IsQuote(c) && isQuoted) break;
        isQuoted = isQuoted || IsQuote(c);
    }
    word = found;
    return exists;
}

std::vector<std::string_view> GetWords(std::string_view text) {
    const auto endsWord = [](char c) { return IsSeparator(c) || IsQuote(c); };
    std::vector<std::string_view> words;
    for (const std::size_t start : WordStarts(text)) {
        const bool isQuoted = IsQuote(text[start]);
        const std::string_view rest = text.substr(start + isQuoted);
        const auto end =
            isQuoted ? std::ranges::find_if(rest, IsQuote) : std::ranges::find_if(rest, endsWord);
        words.push_back(rest.substr(0, end - rest.begin()));
    }
    return words;
}

std::optional<std::string> FillEmptyCells(std::string_view line,
                                          const std::function<std::size_t()>& wordsOfFullLine) {
    const std::vector<std::size_t> cells = EmptyCells(line);
    if (cells.empty()) return std::nullopt;
    // Behind a name and a number, nobody leaves a column between ";" out for good.
    const bool lacksNumber = std::ranges::any_of(cells, [&](std::size_t end) {
        return end < line.size() && line[end] == ';' && CountWords(line.substr(0, end)) >= 2;
    });
    if (!lacksNumber && GetWords(line).size() >= wordsOfFullLine()) return std::nullopt;
    std::string filled(line);
    for (const std::size_t end : cells | std::views::reverse) filled.insert(end, "\"\"");
    return filled;
}
