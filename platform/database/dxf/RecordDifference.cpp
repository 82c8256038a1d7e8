#include "platform/database/dxf/RecordDifference.h"

#include "platform/database/objects/ObjectCopier.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>

namespace {

constexpr int Flags = 70;
constexpr int Subclass = 100;
constexpr std::string_view EntitySubclass = "AcDbEntity";

bool IsNumber(int code) {
    return KindOfGroup(code) == GroupKind::Real || KindOfGroup(code) == GroupKind::Integer;
}

// Numbers are; angles may have changed their last digits on the way through radians.
bool IsSame(const DxfItem& a, const DxfItem& b) {
    constexpr double Rounding = 1e-11;
    if (a.text == b.text) return true;
    if (!IsNumber(a.code)) return EqualsNoCase(a.text, b.text);
    if (KindOfGroup(a.code) == GroupKind::Integer) return a.integer() == b.integer();
    const double size = std::max({std::abs(a.real()), std::abs(b.real()), 0.1});
    return std::abs(a.real() - b.real()) <= Rounding * size;
}

// The code with which the next of several like parts begins; 0 for records without such.
int BeginningOfPart(std::string_view record) {
    return record == "LWPOLYLINE" ? 10 : record == "TABLESTYLE" ? 7 : 0;
}

// A block that is repeated in rows and columns has another name for the same.
std::string_view UsualSubclass(std::string_view name) {
    return name == "AcDbMInsertBlock" ? "AcDbBlockReference" : name;
}

// A vertex may name a layer and a linetype of its own, though its polyline's are shown, and each kind of row
// in a table its text style.
bool IsNameInPart(std::string_view record, int number, int code) {
    return number > 0 ? code == 6 || code == 8 : record == "TABLESTYLE" && code == 7;
}

// What a style doesn't say is as usual in other programs, not as it is here.
bool IsStyle(std::string_view record) {
    return record == "DIMSTYLE" || record == "TABLESTYLE";
}

// Groups that say the same in other ways: the pieces of a long text, and the oldest names of arrows. With a
// number that is no colour other programs refuse the drawing.
bool IsLeftOut(std::string_view record, const DxfItem& item) {
    return (record == "MTEXT" && (item.code == 1 || item.code == 3)) ||
           (record == "DIMSTYLE" && item.code >= 5 && item.code <= 7) ||
           (item.code == 62 && (item.integer() < -255 || item.integer() > 256));
}

}  // namespace

class RecordDifference::PlaceCounter {
public:
    // For a record as its class writes it, or as it was read.
    explicit PlaceCounter(std::string_view written)
        : m_isOfEntity(written.find("\n100\nAcDbEntity\n") != std::string_view::npos) {}

    Place next(const DxfItem& item) {
        if (item.code == 0) {
            if (m_isInRecord) ++m_part.record;
            m_isInRecord = true;
            m_beginning = BeginningOfPart(item.text);
            m_isInEntity = m_isOfEntity;
            m_subclasses.clear();
            m_ofEveryEntity = {};
            beginPart(0, 0);
        } else if (item.code == Subclass || item.code == 101) {
            // A text has two subclasses of one name.
            const std::size_t name = std::hash<std::string_view>()(UsualSubclass(item.text));
            beginPart(name + m_subclasses[name]++, 0);
            m_isInEntity &= item.code == Subclass;
        } else if (item.code == m_beginning) {
            beginPart(m_part.subclass, m_part.number + 1);
        } else if (m_isInEntity && IsOfEveryEntity(item.code)) {
            const Part part{m_part.record, std::hash<std::string_view>()(EntitySubclass), 0};
            return {part, item.code, m_ofEveryEntity[item.code]++};
        }
        const auto known = std::find_if(m_counts.begin(), m_counts.end(),
                                        [&](const auto& count) { return count.first == item.code; });
        if (known != m_counts.end()) return {m_part, item.code, ++known->second};
        m_counts.emplace_back(item.code, 0);
        return {m_part, item.code, 0};
    }

private:
    void beginPart(std::size_t subclass, int number) {
        m_part.subclass = subclass;
        m_part.number = number;
        m_counts.clear();
    }

    Part m_part;
    int m_beginning = 0;
    bool m_isInRecord = false;
    const bool m_isOfEntity;
    bool m_isInEntity = false;                // and not in another object that is written into it
    std::map<std::size_t, int> m_subclasses;  // how often each name came in the record
    std::array<int, 63> m_ofEveryEntity{};    // likewise each of their codes
    std::vector<std::pair<int, int>> m_counts;
};

RecordDifference::RecordDifference(const std::string& written, const std::string& read) {
    std::map<Place, std::string_view> own;
    PlaceCounter ownPlaces(written), readPlaces(written);
    DxfScanner scanner(written);
    std::string_view record;
    for (DxfItem item; scanner.next(item);) {
        if (record.empty()) record = item.text;
        own.emplace(ownPlaces.next(item), item.text);
    }
    scanner = DxfScanner(read);
    bool isOfOther = false;
    for (DxfItem item; scanner.next(item);) {
        const Place place = readPlaces.next(item);
        const auto known = own.find(place);
        if (item.code == 0 || item.code == Subclass) isOfOther = known == own.end();
        if (IsLeftOut(record, item) && !isOfOther) continue;
        isOfOther |= item.code == 101;  // an object of its own, up to the end
        if (isOfOther) {
            m_additions[{place.part.record, OtherSubclasses, 0}].push_back({place, std::string(item.text)});
        } else if (known == own.end()) {
            m_additions[place.part].push_back({place, std::string(item.text)});
        } else {
            // Other texts are as the class has understood them.
            const bool isCompared = IsNumber(item.code) || item.code == Subclass ||
                                    IsNameInPart(record, place.part.record, item.code);
            if (isCompared && !IsSame({item.code, known->second}, item))
                m_values[place] = {std::string(known->second), std::string(item.text)};
            own.erase(known);
        }
    }
    if (!IsStyle(record)) return;
    for (const auto& [place, text] : own)
        if (IsNumber(place.code)) m_values[place] = {std::string(text), std::nullopt};
}

std::string RecordDifference::appliedTo(const std::string& written) const {
    std::string result;
    std::vector<Place> now;  // in this part
    const auto add = [&](const Part& part) {
        const auto found = m_additions.find(part);
        if (found == m_additions.end()) return;
        for (const Addition& group : found->second)
            if (std::ranges::find(now, group.place) == now.end())
                AppendGroup(result, group.place.code, group.text);
    };
    PlaceCounter places(written);
    Part part;
    DxfScanner scanner(written);
    for (DxfItem item; scanner.next(item);) {
        const Place place = places.next(item);
        if (place.part != part) add(part), now.clear();
        if (place.part.record != part.record) add({part.record, OtherSubclasses, 0});
        part = place.part;
        now.push_back(place);
        const auto known = m_values.find(place);
        if (known == m_values.end())
            AppendGroup(result, item.code, item.text);
        else
            known->second.append(item, result);
    }
    add(part);
    add({part.record, OtherSubclasses, 0});
    return result;
}

void RecordDifference::Value::append(const DxfItem& now, std::string& out) const {
    if (IsSame({now.code, written}, now)) {
        if (read) AppendGroup(out, now.code, *read);
        return;
    }
    if (now.code != Flags || !read) return AppendGroup(out, now.code, now.text);
    // Each bit of the flags is a value of its own.
    const auto flagsOf = [](const std::string& text) { return DxfItem{Flags, text}.integer(); };
    AppendGroup(out, Flags, std::int64_t(now.integer() ^ flagsOf(written) ^ flagsOf(*read)));
}

RecordDifference RecordDifference::copiedBy(ObjectCopier& copier) const {
    RecordDifference copy = *this;
    std::erase_if(copy.m_values, [](const auto& value) {
        return value.first.code >= 6 && value.first.code <= 8;  // names, which the other drawing may lack
    });
    for (auto& [part, groups] : copy.m_additions) {
        for (Addition& group : groups) {
            std::string reference;
            const DxfItem item{group.place.code, group.text};
            if (KindOfGroup(item.code) == GroupKind::Handle) copier.appendCopied(item, reference);
            if (!reference.empty()) group.text = reference;
        }
    }
    return copy;
}

void RecordPrint::beginSubclass(std::string_view name) {
    m_subclass = std::hash<std::string_view>()(UsualSubclass(name));
}

void RecordPrint::add(int code, std::string_view text) {
    const DxfItem item{code, text};
    switch (KindOfGroup(code)) {
        case GroupKind::Real:
            return add(code, item.real());
        case GroupKind::Integer:
            return add(code, std::int64_t(item.integer()));
        default:
            return addHash(code, std::hash<std::string_view>()(text));
    }
}

// Without the last digits, which rounding may change.
void RecordPrint::add(int code, double value) {
    constexpr std::uint64_t Half = 1 << 15;
    constexpr double Nothing = 1e-12;
    const double shown = std::abs(value) < Nothing ? 0 : value;
    addHash(code, (std::bit_cast<std::uint64_t>(shown) + Half) >> 16);
}

void RecordPrint::addHash(int code, std::uint64_t hash) {
    if (code == 10) ++m_points;
    if (!IsOfEveryEntity(code)) hash ^= m_subclass;
    hash ^= (m_points << 12 | static_cast<std::uint64_t>(code)) * 0x9E3779B97F4A7C15;
    hash = (hash ^ hash >> 30) * 0xBF58476D1CE4E5B9;
    hash = (hash ^ hash >> 27) * 0x94D049BB133111EB;
    m_sum += hash ^ hash >> 31;
}
