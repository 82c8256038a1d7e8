/*
 * Reads and writes type ids, alone and in lists. Two pointers shared by the whole file change how
 * that goes: while a TypeNumberRemap stands, Read swaps ids by its table, and while a WrittenTypes
 * stands, Write notes the numbers in it. Each of these objects puts back the one before it when it
 * ends, so they may be nested but must end in reverse order.
 */
#include "xsection/elements/ElementTypeId.h"

#include "xsection/elements/WrittenTypes.h"
#include "xsection/route/SectionedRoute.h"

#include <algorithm>
#include <utility>

namespace {

constexpr std::int32_t ArrayVersion = 1;

const TypeNumberRemap::Table* activeRemap = nullptr;
WrittenTypes* written = nullptr;

}  // namespace

bool c_RuMnPrElemTipId::Write(RecordWriter& out) const {
    designObject.Save(out);
    out.Int32(number);
    // Each number is noted once, whatever its design object, and only in the innermost
    // WrittenTypes.
    if (written && std::ranges::count(written->numbers, number) == 0) written->numbers.push_back(number);
    return true;
}

bool c_RuMnPrElemTipId::Read(RecordReader& in) {
    designObject = {};
    if (LoadingHas(FileVersion::OwnersOfElementTypes)) designObject.Load(in);
    number = in.Int32();
    // The id of no type stays empty, or it would be saved otherwise than it was read.
    if (!designObject.GetId() && number != 0) designObject.SetObject(RouteBeingLoaded::Get());
    // Only the innermost table is asked, by the number as it was stored.
    if (activeRemap)
        if (const auto found = activeRemap->find(number); found != activeRemap->end()) *this = found->second;
    return in.Ok();
}

bool c_RuMnPrElemTipIdArray::Contains(const c_RuMnPrElemTipId& id) const {
    return std::ranges::find(*this, id) != end();
}

bool c_RuMnPrElemTipIdArray::Save(RecordWriter& out) const {
    out.Int32(ArrayVersion);
    out.List(*this, [&](const c_RuMnPrElemTipId& id) { id.Write(out); });
    return true;
}

bool c_RuMnPrElemTipIdArray::Load(RecordReader& in) {
    in.Int32();  // version
    // The smallest id is a bare number, as files without owners have it.
    return in.List(*this, sizeof(std::int32_t), [&] {
        c_RuMnPrElemTipId id;
        id.Read(in);
        return id;
    });
}

TypeNumberRemap::TypeNumberRemap(Table newIds)
    : m_newIds(std::move(newIds)), m_outer(std::exchange(activeRemap, &m_newIds)) {}

TypeNumberRemap::~TypeNumberRemap() {
    activeRemap = m_outer;
}

WrittenTypes::WrittenTypes() : m_outer(std::exchange(written, this)) {}

WrittenTypes::~WrittenTypes() {
    written = m_outer;
}
