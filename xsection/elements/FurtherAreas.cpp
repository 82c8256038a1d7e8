/*
 * Gives further areas of a type their own types, named by the first one's name, a separator and a
 * number, and takes such names apart again.
 */
#include "xsection/elements/FurtherAreas.h"

#include "xsection/elements/ElementTypes.h"

namespace {

constexpr char BeforeNumber = '\x1f';  // which nobody types

}  // namespace

c_RuMnPrElemTipId GetOrAddFurtherAreaType(c_RuMnPrElemTipMap& types, const c_RuMnPrElemTipId& type,
                                          int number) {
    const c_RuMnPrElemTip& first = *types.FindById(type);
    // A number already in the name is dropped first, so 3 replaces a 2.
    const std::string name = std::string(CountedName(first)) + BeforeNumber + std::to_string(number);
    return types.GetOrAddAreaType(name, first.layer, first.colour);
}

std::string_view CountedName(const c_RuMnPrElemTip& type) {
    // Without a separator, find gives npos and the whole name is returned.
    return std::string_view(type.name).substr(0, type.name.find(BeforeNumber));
}

std::string ShownCountedName(const c_RuMnPrElemTip& type) {
    c_RuMnPrElemTip counted;
    counted.name = CountedName(type);
    return counted.ShownName();
}
