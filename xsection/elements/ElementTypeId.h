#pragma once

#include "model/objects/ObjectRef.h"

#include <unordered_map>
#include <vector>

// Names an element type: the design object whose type map holds it, and its number there; 0 is none. Element
// arrays and type maps go by the number alone, while == compares both.
class c_RuMnPrElemTipId {
public:
    c_RuMnObjectRef designObject;
    std::int32_t number = 0;

    c_RuMnPrElemTipId() = default;
    c_RuMnPrElemTipId(const c_RuMnObjectRef& designObject, std::int32_t number)
        : designObject(designObject), number(number) {}
    c_RuMnPrElemTipId(const c_RuMnBaseObject* designObject, std::int32_t number)
        : designObject(designObject), number(number) {}

    bool operator==(const c_RuMnPrElemTipId&) const = default;

    // A type that is stored without its design object, as in old files, gets the one that is being loaded.
    bool Write(RecordWriter& out) const;
    bool Read(RecordReader& in);
};

class c_RuMnPrElemTipIdArray : public std::vector<c_RuMnPrElemTipId> {
public:
    using vector::vector;

    bool Contains(const c_RuMnPrElemTipId& id) const;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};

// Stands while a profile of another design object is read. A type id whose stored number is in the table
// becomes the id given there, design object and all; others are read as they are.
class TypeNumberRemap {
public:
    using Table = std::unordered_map<std::int32_t, c_RuMnPrElemTipId>;

    explicit TypeNumberRemap(Table newIds);
    ~TypeNumberRemap();
    TypeNumberRemap(const TypeNumberRemap&) = delete;
    TypeNumberRemap& operator=(const TypeNumberRemap&) = delete;

private:
    Table m_newIds;
    const Table* m_outer;
};
