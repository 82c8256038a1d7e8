#pragma once

#include "xsection/elements/ElementTypeId.h"

// While it stands, it notes each type whose id is written to a record: so also those that points only name.
class WrittenTypes {
public:
    WrittenTypes();
    ~WrittenTypes();
    WrittenTypes(const WrittenTypes&) = delete;
    WrittenTypes& operator=(const WrittenTypes&) = delete;

    std::vector<std::int32_t> numbers;  // each once, in the order of writing

private:
    WrittenTypes* m_outer;
};
