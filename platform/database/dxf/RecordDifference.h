#pragma once

#include "platform/database/dxf/DxfText.h"

#include <map>
#include <memory>
#include <optional>

class ObjectCopier;

// What a record of a drawing file held and its class doesn't write: groups that it doesn't know, and values
// that it takes in another way or for the usual ones. With it an object is written back as it was read, but
// for what has changed since.
//
// The texts that are compared hold no handles, owners and extended data.
class RecordDifference {
public:
    // From what the class writes for the record to the record itself.
    RecordDifference(const std::string& written, const std::string& read);

    bool isEmpty() const { return m_values.empty() && m_additions.empty(); }
    // What the class writes now, with what it left out. A value that has changed since counts as it is now.
    std::string appliedTo(const std::string& written) const;
    // For a copy in another drawing, where references lead to what stands for it there.
    RecordDifference copiedBy(ObjectCopier& copier) const;

private:
    // A part of a record that has each of its groups in one order: a subclass, a vertex, a row's style.
    struct Part {
        int record = 0;            // 0, and from 1 on those of the vertices
        std::size_t subclass = 0;  // from its name
        int number = 0;

        auto operator<=>(const Part&) const = default;
    };
    struct Place {
        Part part;
        int code = 0;
        int number = 0;  // of those with this code in the part

        auto operator<=>(const Place&) const = default;
    };
    struct Value {
        std::string written;
        std::optional<std::string> read;  // none where the record says nothing

        void append(const DxfItem& now, std::string& out) const;
    };
    // That the record has and the class didn't write.
    struct Addition {
        Place place;
        std::string text;
    };
    class PlaceCounter;

    // Groups of subclasses that the class doesn't write stand at the end of their record.
    static constexpr std::size_t OtherSubclasses = ~std::size_t(0);

    std::map<Place, Value> m_values;
    std::map<Part, std::vector<Addition>> m_additions;  // at the end of the part
};

// A number for all that a record says, whatever its order in a subclass. Where two records differ by the same
// groups, the numbers differ by the same too.
class RecordPrint {
public:
    void beginSubclass(std::string_view name);
    void add(int code, std::string_view text);
    void add(int code, double value);
    void add(int code, std::int64_t value) { addHash(code, static_cast<std::uint64_t>(value)); }

    std::uint64_t operator-(const RecordPrint& other) const { return m_sum - other.m_sum; }

private:
    void addHash(int code, std::uint64_t hash);

    std::uint64_t m_sum = 0;
    std::uint64_t m_subclass = 0;
    std::uint64_t m_points = 0;  // so far: it matters which vertex has the group
};
