#pragma once

#include "xsection/elements/ElementTypeId.h"

// Asks that an element be cut back or lengthened until it meets another. The profile carries it out after it
// has evaluated its templates.
struct c_RuMnPrElementCommand {
    enum class Kind : std::int32_t { Trim = 0, Extend = 1 };
    enum class End : std::int32_t { First = 0, Last = 1, Both = 2 };  // Both is for extending only

    c_RuMnPrElemTipIdArray boundaryTypes;  // tried in this order until one serves
    Kind kind = Kind::Trim;
    End end = End::First;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};

class c_RuMnPrElementCommandArray : public std::vector<c_RuMnPrElementCommand> {
public:
    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};
