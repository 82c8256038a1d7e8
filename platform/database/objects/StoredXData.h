#pragma once

#include "platform/database/objects/ResultBuffer.h"

#include <memory>

// The extended data of one object, as a record in one piece that takes no more room than its values need. All
// that is drawn for a design carries some, and a ResultBuffer takes many times as much memory.
class StoredXData {
public:
    StoredXData() = default;
    explicit StoredXData(const ResultBuffer& items);

    bool IsEmpty() const { return m_size == 0; }
    void Add(const ResultItem& item);
    // Takes the item out that was added last, which may be done once. One without a code when there is none.
    ResultItem TakeLast();

    ResultBuffer Items() const;
    // Those of one application, from its name to the next one's.
    ResultBuffer ItemsOf(std::string_view application) const;
    std::vector<std::string> Applications() const;

private:
    void Append(std::string_view bytes);
    std::string_view Record() const { return {m_record.get(), m_size}; }

    std::unique_ptr<char[]> m_record;
    std::uint32_t m_size = 0;
    std::uint32_t m_last = 0;  // where the last item begins
};

bool IsApplicationName(const ResultItem& item);
