/*
 * Keeps lists of point ids, reads and writes them, and makes random hex names. One function, held
 * in a variable shared by the whole program, may exchange each id as a list is read or written.
 * TockaIdFilter objects install it and put the former one back, so nested filters must end in
 * reverse order of their making.
 */
#include "terrain/model/TerrainIds.h"

#include "platform/os/System.h"
#include "terrain/model/TockaIdFilter.h"

#include <algorithm>
#include <utility>

namespace {

TockaIdFilter::Pass filter;

c_RuTrTockaId Filtered(const c_RuTrTockaId& id) {
    return filter ? filter(id) : id;
}

}  // namespace

std::string NewHexName() {
    std::string name = NewGuidText();
    std::erase_if(name, [](char c) { return c == '{' || c == '-' || c == '}'; });
    return name;
}

int c_RuTrTockaIdArray::RemoveId(const c_RuTrTockaId& id) {
    const auto found = std::find(begin(), end(), id);
    if (found == end()) return -1;
    const auto index = found - begin();
    erase(found);
    return static_cast<int>(index);
}

bool c_RuTrTockaIdArray::Read(RecordReader& in) {
    if (!in.List(*this, 4, [&] { return Filtered(c_RuTrTockaId(in.Int32())); })) clear();
    return in.Ok();
}

bool c_RuTrTockaIdArray::Write(RecordWriter& out) const {
    out.List(*this, [&](const c_RuTrTockaId& id) { Filtered(id).Write(out); });
    return true;
}

// The exchange installs the new function and keeps the former in one step, so an inner filter
// hides the outer one, not adds to it.
TockaIdFilter::TockaIdFilter(Pass pass) : m_before(std::exchange(filter, std::move(pass))) {}

TockaIdFilter::~TockaIdFilter() {
    filter = std::move(m_before);
}
