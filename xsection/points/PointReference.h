#pragma once

#include "xsection/elements/ElementTypeId.h"

// Names one point of one element of a cross section. The element needn't exist yet: the reference is looked
// up each time the section is evaluated.
struct c_RuMnPrPointReference {
    static constexpr std::int32_t NoPoint = -1;

    c_RuMnPrElemTipId elementType;
    std::int32_t pointId = NoPoint;

    c_RuMnPrPointReference() = default;
    c_RuMnPrPointReference(const c_RuMnPrElemTipId& elementType, std::int32_t pointId)
        : elementType(elementType), pointId(pointId) {}

    void Set(const c_RuMnPrElemTipId& type, std::int32_t id) { *this = {type, id}; }
    bool IsEmpty() const { return elementType.number == 0 || pointId == NoPoint; }
    bool operator==(const c_RuMnPrPointReference&) const = default;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};

class c_RuMnPrPointReferenceArray : public std::vector<c_RuMnPrPointReference> {
public:
    using vector::vector;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};
