#pragma once

#include "platform/database/objects/ResultBuffer.h"

#include <memory>
#include <span>

// The extended data of one object, as a record in one piece that takes no more room than its values need. All
// that is drawn for a design carries some, and a ResultBuffer takes many times as much memory.
class StoredXData {
public:
    bool IsEmpty() const { return m_size == 0; }
    void Add(std::span<const ResultItem> items);
    void Add(const ResultItem& item) { Add({&item, 1}); }
    // Takes the item out that was added last, which may be done once. One without a code when there is none.
    ResultItem TakeLast();

    ResultBuffer Items() const;
    // Those of one application, from its name to the next one's.
    ResultBuffer ItemsOf(std::string_view application) const;
    void Remove(std::string_view application);
    // Names that hold until the data is changed.
    std::vector<std::string_view> Applications() const;

private:
    void Append(std::string_view bytes);
    std::string_view Record() const { return {m_record.get(), m_size}; }
    std::string_view PartOf(std::string_view application) const;

    std::unique_ptr<char[]> m_record;
    std::uint32_t m_size = 0;
    std::uint32_t m_last = 0;  // where the last item begins
};

bool IsApplicationName(const ResultItem& item);
