#pragma once

#include "platform/database/objects/ResultBuffer.h"

// The extended data of one object, as a record in one piece. All that is drawn for a design carries some, and
// a ResultBuffer takes several times as much memory.
class StoredXData {
public:
    StoredXData() = default;
    explicit StoredXData(const ResultBuffer& items);

    bool IsEmpty() const { return m_record.empty(); }
    void Add(const ResultItem& item);
    // Takes the item out that was added last, which may be done once. One without a code when there is none.
    ResultItem TakeLast();

    ResultBuffer Items() const;
    // Those of one application, from its name to the next one's.
    ResultBuffer ItemsOf(std::string_view application) const;

private:
    std::string m_record;
    std::size_t m_last = 0;  // where the last item begins
};

bool IsApplicationName(const ResultItem& item);
