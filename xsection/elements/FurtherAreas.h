#pragma once

#include "xsection/elements/ElementTypeId.h"

#include <string>
#include <string_view>

struct c_RuMnPrElemTip;
class c_RuMnPrElemTipMap;

// A section holds one element of each type, so its further areas of one name have types of their own: reports
// count "Concrete 2" as "Concrete".

// For another area where there is one of this type: the same name with that number, from 2 on.
c_RuMnPrElemTipId GetOrAddFurtherAreaType(c_RuMnPrElemTipMap& types, const c_RuMnPrElemTipId& type,
                                          int number);

// The name under which an area of the type counts, as it is stored and as the user knows it. That of any
// other type is its own.
std::string_view CountedName(const c_RuMnPrElemTip& type);
std::string ShownCountedName(const c_RuMnPrElemTip& type);
