/*
 * Reads and writes the state of palette sets in an XML file, one element per key below a common
 * root. Both ways parse the whole file and run the same FileState over it, with an ElementReader,
 * which passes over what is missing, or an ElementWriter, which makes it. Writing then prints the
 * whole document again, so other keys and foreign elements survive.
 */
#include "host/ui/PaletteState.h"

#include "platform/os/Files.h"

#include <rapidxml/rapidxml.hpp>
#include <rapidxml/rapidxml_print.hpp>

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <limits>
#include <string>

namespace {

using Document = rapidxml::xml_document<>;
using Node = rapidxml::xml_node<>;
using Attribute = rapidxml::xml_attribute<>;

// Elements within elements take stack; a palette set takes about ten tags.
constexpr int MostTags = 2000;

// The text must stay as long as the document.
void Parse(std::string& text, Document& document) {
    // parse_full keeps the declaration, comments and the like as nodes, so that printing gives
    // them back.
    constexpr int Flags = rapidxml::parse_full | rapidxml::parse_trim_whitespace;
    if (std::ranges::count(text, '<') > MostTags) return;
    try {
        // The parser works in place: it changes the text, and names and values point into it.
        document.parse<Flags>(text.data());
    } catch (const rapidxml::parse_error&) {
        // What was parsed before the error goes, so a damaged file counts as an empty one.
        document.clear();
    }
}

// Other characters than digits are passed over; what doesn't fit is cut to the nearest number that does.
int ReadNumber(std::string_view text) {
    using Limits = std::numeric_limits<int>;
    // front() needs a text that isn't empty; ElementReader::Number sees to that.
    const bool isNegative = text.front() == '-';
    std::int64_t number = 0;
    // Capped at 2147483648 after every digit, the number can't overflow its 64 bits however long
    // the text is. 9999999999 gives 2147483647, with a minus -2147483648, and 1.5 gives 15.
    for (const char c : text)
        if (c >= '0' && c <= '9')
            number = std::min<std::int64_t>(number * 10 + (c - '0'), -std::int64_t(Limits::min()));
    return static_cast<int>(isNegative ? -number : std::min<std::int64_t>(number, Limits::max()));
}

class ElementReader {
public:
    explicit ElementReader(const Node* node) : m_node(node) {}

    bool Exists() const { return m_node != nullptr; }
    // A missing element gives a reader that finds nothing, so a chain of calls needs no check in
    // between.
    ElementReader Child(std::string_view name) const {
        return ElementReader(m_node ? m_node->first_node(name.data(), name.size()) : nullptr);
    }
    void Number(std::string_view name, int& value) const {
        const Attribute* const found = m_node ? m_node->first_attribute(name.data(), name.size()) : nullptr;
        if (found && found->value_size() > 0) value = ReadNumber({found->value(), found->value_size()});
    }

private:
    const Node* m_node;
};

// Makes the elements and attributes that are missing.
class ElementWriter {
public:
    explicit ElementWriter(Node& node) : m_node(node), m_document(*node.document()) {}

    ElementWriter Child(std::string_view name) const {
        Node* child = m_node.first_node(name.data(), name.size());
        if (!child) {
            child = m_document.allocate_node(rapidxml::node_element, Keep(name), nullptr, name.size());
            // Must come before the ElementWriter is made, whose constructor finds the document by
            // way of the node's parents.
            m_node.append_node(child);
        }
        return ElementWriter(*child);
    }
    void Number(std::string_view name, int value) const {
        Attribute* attribute = m_node.first_attribute(name.data(), name.size());
        if (!attribute) {
            attribute = m_document.allocate_attribute(Keep(name), nullptr, name.size());
            m_node.append_attribute(attribute);
        }
        const std::string text = std::to_string(value);
        attribute->value(Keep(text), text.size());
    }

private:
    // Rapidxml stores only pointers, so names and numbers are copied into the document's own
    // memory, which lasts until it is printed.
    const char* Keep(std::string_view text) const {
        return m_document.allocate_string(text.data(), text.size());
    }

    Node& m_node;
    Document& m_document;
};

// What a palette set's element holds, for reading and for writing.
template <typename Element, typename Place>
void FilePlace(const Element& element, Place& place) {
    element.Number("Left", place.left);
    element.Number("Top", place.top);
    element.Number("Width", place.width);
    element.Number("Height", place.height);
    element.Number("MRUDockID", place.mruDockId);
}

// Element sets the direction: a reader fills the numbers of State, a writer takes them from a
// const one.
template <typename Element, typename State>
void FileState(const Element& element, State& state) {
    const Element set = element.Child("CAdUiPaletteSet");
    set.Number("ActivePaletteIndex", state.activePalette);
    set.Number("TitleBarLocation", state.titleBarLocation);
    set.Number("AutoRollup", state.autoRollup);
    set.Number("BarStyle", state.barStyle);
    set.Number("Style", state.style);
    set.Number("Opacity", state.opacity);
    set.Number("RolloverOpacity", state.rolloverOpacity);
    set.Number("Visible", state.visible);

    const Element bar = element.Child("CAdUiDockControlBar");
    bar.Number("Orientation", state.dockBar);
    bar.Number("AllowDocking", state.allowDocking);
    FilePlace(bar.Child("FloatInfo"), state.floating);
    FilePlace(bar.Child("DockInfo"), state.docked);
}

constexpr std::string_view Root = "PalettePos";

}  // namespace

bool ReadPaletteSetState(std::string_view xmlPath, std::string_view key, c_PaletteSetState& state) {
    std::string text;
    if (ReadFile(xmlPath, text) != FileCause::None) return false;
    Document document;
    Parse(text, document);
    const ElementReader element = ElementReader(&document).Child(Root).Child(key);
    if (element.Exists()) FileState(element, state);
    return element.Exists();
}

bool WritePaletteSetState(std::string_view xmlPath, std::string_view key, const c_PaletteSetState& state) {
    std::string text;
    const FileCause cause = ReadFile(xmlPath, text);
    // A file that isn't there is started anew. After another failure it may still hold the states
    // of other sets, which writing now would destroy.
    if (cause != FileCause::None && cause != FileCause::NotFound) return false;
    Document document;
    Parse(text, document);
    FileState(ElementWriter(document).Child(Root).Child(key), state);
    std::string printed;
    rapidxml::print(std::back_inserter(printed), document);
    return SaveFile(xmlPath, printed) == FileCause::None;
}
