#pragma once

#include <string>

// Cuts a line into tokens: numbers, words, quoted texts and single characters.
class c_ParseString {
public:
    // What GetNextToken gives.
    enum TokenKind {
        LineEnd = 1,    // only blanks were left
        Number = 3,     // a sign or none, digits, and perhaps a point with or without digits after it
        Word = 4,       // ASCII letters, digits and "_", a digit not first
        Separator = 5,  // ";"
        Character = 6,  // any other single character
        Quoted = 7,     // between quotes of either kind, which the text lacks
        NoLine = 8,     // the file has ended or no line was read yet
        OpenQuote = 9,  // the rest of the line after a quote that nothing closes
    };

    explicit c_ParseString(std::string line = {}) : m_line(std::move(line)) {}
    virtual ~c_ParseString() = default;

    virtual int GetNextToken();
    const std::string& GetLine() const { return m_line; }
    // Takes what follows the last token up to the next blank or ";": the rest of its column. One that only a
    // tab or ";" ends may hold several words.
    std::string TakeRestOfColumn(bool hasWords = false);

    // The last token: what it holds, its kind (0 before the first) and whether it began with "+" or "-".
    std::string tokenText;
    int tokenKind = 0;
    bool hasSign = false;
    // Set by the caller: the next call gives the last token once more.
    bool isPushedBack = false;

protected:
    void SetLine(std::string line);

private:
    bool IsAtEnd() const { return m_cursor == m_line.size(); }
    void SkipCharacter();
    template <typename Accepts>
    void Take(Accepts accepts);
    int TakeNumber();
    int TakeQuoted();
    int TakeCharacter();

    std::string m_line;
    std::size_t m_cursor = 0;
};

// The tokens of a text file, line by line:
//
//     c_ParseTextFile file(path);
//     if (!file.Open()) ...
//     while (file.ReadLine())
//         while (file.GetNextToken() != c_ParseString::LineEnd) ...
class c_ParseTextFile : public c_ParseString {
public:
    explicit c_ParseTextFile(std::string path) : m_path(std::move(path)) {}

    // Begins before the first line; doing it again begins anew.
    bool Open();
    // False at the end of the file.
    bool ReadLine();
    bool IsNoLine() const { return !m_hasLine; }
    int GetNextToken() override;

protected:
    const std::string& GetContent() const { return m_content; }

private:
    std::string m_path;
    std::string m_content;
    std::size_t m_nextLine = 0;
    bool m_hasLine = false;
};
