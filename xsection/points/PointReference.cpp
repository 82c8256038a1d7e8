/*
 * Reads and writes point references, and gives points new numbers on reading while a
 * PointRenumbering stands. That one is found through a pointer shared by the whole program, so
 * renumberings must be nested and stay on one thread.
 */
#include "xsection/points/PointReference.h"

#include "model/records/RecordList.h"
#include "xsection/points/PointRenumbering.h"

#include <utility>

namespace {

constexpr std::int32_t ReferenceVersion = 1;

const PointRenumbering::NewNumber* activeRenumbering = nullptr;

}  // namespace

bool c_RuMnPrPointReference::Save(RecordWriter& out) const {
    out.Int32(ReferenceVersion);
    elementType.Write(out);
    out.Int32(pointId);
    return true;
}

bool c_RuMnPrPointReference::Load(RecordReader& in) {
    in.Int32();  // version
    elementType.Read(in);
    pointId = in.Int32();
    // Comes after both fields are read, as the function needs the element's type and the old
    // number.
    if (activeRenumbering) pointId = (*activeRenumbering)(*this);
    return in.Ok();
}

bool c_RuMnPrPointReferenceArray::Save(RecordWriter& out) const {
    return SaveRecords(out, *this);
}

bool c_RuMnPrPointReferenceArray::Load(RecordReader& in) {
    return LoadRecords(in, *this);
}

PointRenumbering::PointRenumbering(NewNumber newNumber)
    : m_newNumber(std::move(newNumber)), m_outer(std::exchange(activeRenumbering, &m_newNumber)) {}

PointRenumbering::~PointRenumbering() {
    activeRenumbering = m_outer;
}
