#pragma once

#include "model/values/DataType.h"
#include "model/values/Parameter.h"

#include <string>

enum class Setting : std::uint32_t;

// Says what a value is. Data, parameters and settings share one numbering.
struct ValueId {
    constexpr ValueId(DataType type = DataType::None) : number(static_cast<std::uint32_t>(type)) {}
    constexpr ValueId(Parameter parameter) : number(static_cast<std::uint32_t>(parameter)) {}
    constexpr ValueId(Setting setting) : number(static_cast<std::uint32_t>(setting)) {}
    constexpr explicit ValueId(std::uint32_t stored) : number(stored) {}

    friend constexpr auto operator<=>(ValueId, ValueId) = default;

    std::uint32_t number;
};

struct c_DataDesc {
    using e_DataType = DataType;

    // What the user knows a datum or a parameter as. False, and "?", for a number without a name.
    static bool GetTypeName(ValueId id, std::string& name);
    static std::string GetTypeName(ValueId id);
};
