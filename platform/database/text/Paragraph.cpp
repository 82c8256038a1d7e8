/*
 * Lays out several lines of text around one point and draws them. Paragraph::lay takes the codes
 * out, breaks the plain text into lines and places these, in this order, since each step reads
 * what the one before has left. The lines are offsets into m_text, so the text must stay as it is
 * until it is laid again. Drawing only moves the finished layout to its place.
 */
#include "platform/database/text/Paragraph.h"

#include <algorithm>

namespace {

// Takes the codes out of a text.
class PlainText {
public:
    // Does the whole work on construction. The contents must not lie in `out`, which is emptied
    // first. A backslash or "^" at the very end stays as text.
    PlainText(std::string_view contents, std::string& out) : m_rest(contents), m_out(out) {
        m_out.clear();
        while (!m_rest.empty()) {
            const char c = take();
            if (c == '\\' && !m_rest.empty())
                takeCode(take());
            else if (c == '^' && !m_rest.empty())
                takeControl(take());
            else if (c != '{' && c != '}')
                m_out += c;
        }
    }

private:
    static bool isOneOf(std::string_view codes, char code) { return codes.find(code) != codes.npos; }

    char take() {
        const char c = m_rest.front();
        m_rest.remove_prefix(1);
        return c;
    }

    std::string_view takeArgument() {
        // Without a semicolon the whole rest is the argument.
        const std::size_t length = std::min(m_rest.find(';'), m_rest.size());
        const std::string_view argument = m_rest.substr(0, length);
        m_rest.remove_prefix(std::min(length + 1, m_rest.size()));
        return argument;
    }

    void takeCode(char code) {
        if (isOneOf("PNX", code)) {
            m_out += '\n';
        } else if (code == '~') {
            m_out += "\u00a0";
        } else if (code == 'S') {  // one part over the other
            for (const char c : takeArgument()) m_out += isOneOf("^#", c) ? '/' : c;
        } else if (isOneOf("ACcFfHQTWp", code)) {
            takeArgument();
        } else if (isOneOf("\\{}", code)) {
            m_out += code;
        } else if (!isOneOf("LlOoKk", code)) {
            // An unknown code stays with its backslash. So "\U+00B0" gets through to
            // TextCharacters, which reads the number.
            m_out += '\\';
            m_out += code;
        }
    }

    // Control characters as drawing files write them.
    void takeControl(char code) {
        if (code == 'J')
            m_out += '\n';
        else if (code == 'I')
            m_out += ' ';
        else if (code == ' ')
            m_out += '^';
        else if (code != 'M')
            (m_out += '^') += code;
    }

    std::string_view m_rest;
    std::string& m_out;
};

}  // namespace

void Paragraph::lay(std::string_view contents, int attachment, double width, double step) {
    PlainText(contents, m_text);
    breakLines(width);
    placeLines(attachment, step);
}

void Paragraph::breakLines(double width) {
    m_lines.clear();
    std::size_t begin = 0;
    std::size_t lastBlank = 0;  // of this line
    // The end of the text counts as a line end, so that even an empty text has one line;
    // placeLines relies on it.
    for (std::size_t i = 0; i <= m_text.size(); ++i) {
        const bool isEnd = i == m_text.size() || m_text[i] == '\n';
        if (!isEnd && m_text[i] != ' ') continue;
        const std::string_view line = std::string_view(m_text).substr(begin, i - begin);
        // A line that has grown too long ends at the blank before, which is dropped. After a break
        // or a line end lastBlank isn't beyond begin until this line has a blank of its own, so
        // one long word stays whole.
        if (width > 0 && lastBlank > begin && MeasureLine(line).length > width) {
            m_lines.push_back({begin, lastBlank, 0, 0});
            begin = lastBlank + 1;
        }
        lastBlank = i;
        if (!isEnd) continue;
        m_lines.push_back({begin, i, 0, 0});
        begin = i + 1;
    }
}

void Paragraph::placeLines(int attachment, double step) {
    const int column = (attachment - 1) % 3;  // left, centre, right
    const int row = (attachment - 1) / 3;     // top, middle, bottom
    // The text reaches from the top of the first capitals to the last baseline. Three lines with a
    // step of 1.5 are 4 high; in the middle row the first baseline is at 4 / 2 - 1 = 1, the others
    // at -0.5 and -2.
    double y = row * (1 + step * (m_lines.size() - 1)) / 2 - 1;
    m_size = {};
    for (Line& line : m_lines) {
        const TextSize own = MeasureLine(std::string_view(m_text).substr(line.begin, line.end - line.begin));
        line.x = -own.length * column / 2;
        line.y = y;
        y -= step;
        // A blank line takes up its step but doesn't widen the box.
        if (own.isBlank) continue;
        if (m_size.isBlank) m_size = {0, INFINITY, INFINITY, -INFINITY, -INFINITY, false};
        m_size.minX = std::min(m_size.minX, line.x + own.minX);
        m_size.minY = std::min(m_size.minY, line.y + own.minY);
        m_size.maxX = std::max(m_size.maxX, line.x + own.maxX);
        m_size.maxY = std::max(m_size.maxY, line.y + own.maxY);
    }
}

void Paragraph::draw(const TextLine& place, PlanPainter& painter) const {
    // The painter is asked once, with the box of the whole paragraph.
    if (!BeginLetters(m_size, place, painter)) return;
    for (const Line& line : m_lines)
        DrawLetters(std::string_view(m_text).substr(line.begin, line.end - line.begin),
                    {place.at(line.x, line.y), place.right, place.up}, painter);
}
