/*
 * Saves, loads and searches the list of hatched strips between body lines. The list writes its own
 * version and count and then lets each hatch write itself, so the Load functions must read in
 * exactly the order of the Save functions.
 */
#include "xsection/body/BodyHatch.h"

#include <algorithm>

bool c_RuMnOsTrupSrafura::Save(RecordWriter& out) const {
    // After the version and the base object, the second line is written before the first. Load
    // relies on this order.
    out.UInt32(1);
    return c_RuMnBaseObject::Save(out) && second.Save(out) && first.Save(out);
}

bool c_RuMnOsTrupSrafura::Load(RecordReader& in) {
    in.UInt32();  // the version
    return c_RuMnBaseObject::Load(in) && second.Load(in) && first.Load(in);
}

bool c_RuMnOsTrupSrafuraArray::FindSrafura(const c_RuMnPrElemTipId& firstType, int firstPointId,
                                           const c_RuMnPrElemTipId& secondType, int secondPointId) const {
    const c_RuMnPrPointReference first(firstType, firstPointId);
    const c_RuMnPrPointReference second(secondType, secondPointId);
    // The order of the lines counts: a hatch from A to B isn't found when asked for from B to A.
    return std::ranges::any_of(
        *this, [&](const auto& hatch) { return hatch->first == first && hatch->second == second; });
}

bool c_RuMnOsTrupSrafuraArray::RemoveSrafura(const c_RuMnOsTrupSrafura* hatch) {
    if (!hatch) return false;
    // Compared by id, not by address. Erasing destroys the listed hatch, so a pointer to it is
    // dead afterwards.
    const auto found = std::ranges::find(*this, hatch->GetId(), &c_RuMnOsTrupSrafura::GetId);
    if (found == end()) return false;
    erase(found);
    return true;
}

bool c_RuMnOsTrupSrafuraArray::Save(RecordWriter& out) const {
    out.UInt16(1);
    out.UInt32(static_cast<std::uint32_t>(size()));
    // Stops at the first hatch that fails; an empty list succeeds.
    return std::ranges::all_of(*this, [&](const auto& hatch) { return hatch->Save(out); });
}

bool c_RuMnOsTrupSrafuraArray::Load(RecordReader& in) {
    constexpr std::size_t SmallestHatch = 16;
    in.UInt16();  // the version
    return in.List(*this, SmallestHatch, [&] {
        auto hatch = std::make_unique<c_RuMnOsTrupSrafura>();
        // A hatch that can't be read marks the whole reader as failed, since this function can
        // only hand back a hatch.
        if (!hatch->Load(in)) in.Fail();
        return hatch;
    });
}
