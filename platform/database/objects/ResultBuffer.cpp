/*
 * Reads an item's value by the kind that its variant holds; asking for another kind gives 0 or an
 * empty text instead of throwing.
 */
#include "platform/database/objects/ResultBuffer.h"

std::int32_t ResultItem::integer() const {
    const auto* const held = std::get_if<std::int32_t>(&value);
    return held ? *held : 0;
}

double ResultItem::real() const {
    const auto* const held = std::get_if<double>(&value);
    return held ? *held : 0;
}

std::string_view ResultItem::text() const {
    const auto* const held = std::get_if<std::string>(&value);
    return held ? std::string_view(*held) : std::string_view();
}
