#pragma once

#include "xsection/calc/SectionTypes.h"

class c_RuMnDesignObject;
class c_RuMnPrElemTipId;

// The element types of a regulation's section.
namespace ChannelType {

inline constexpr std::string_view Ground = "Zemin";  // not the road's, which is written in capitals
inline constexpr std::string_view Bed = "DNO_REGULACIJE";
inline constexpr BySide<std::string_view> Slope{"BREZINA_LEVO", "BREZINA_DESNO"};

}  // namespace ChannelType

// The type of the bed or of a slope, which is made when the object lacks it.
c_RuMnPrElemTipId GetOrAddChannelType(c_RuMnDesignObject& river, std::string_view name);
