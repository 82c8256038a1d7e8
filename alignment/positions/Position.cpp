/*
 * Stores station, point and direction of a place, each with a flag that its setter raises, and
 * writes and reads them as a record. Load must read in the order in which Save writes.
 */
#include "alignment/positions/Position.h"

#include "model/records/FileVersion.h"
#include "platform/os/Record.h"

void c_RuMnAlgnPosition::SetStac(double stac) {
    m_stac = stac;
    m_flags |= StacKnown;
}

void c_RuMnAlgnPosition::SetPoint(const c_Point2d& point) {
    m_point = point;
    m_flags |= PointKnown;
}

void c_RuMnAlgnPosition::SetAngle(double angle) {
    m_angle = ReduceDirection(angle);
    m_flags |= AngleKnown;
}

void c_RuMnAlgnPosition::SetFromStacPoint(const c_RuMnAlgnStacPoint& found) {
    SetStac(found.stac);
    SetPoint(found.point);
    SetAngle(found.angle);
}

bool c_RuMnAlgnPosition::Save(RecordWriter& out) const {
    out.Real(m_stac);
    m_point.Write(out);
    out.Real(m_angle);
    out.UInt16(m_flags);
    return true;
}

bool c_RuMnAlgnPosition::Load(RecordReader& in) {
    m_stac = in.Real();
    m_point.Read(in);
    m_angle = in.Real();
    // Older records have no flags: station -1 there means nothing is known, any other that all
    // three are.
    if (LoadingHas(FileVersion::BoundPositions))
        m_flags = in.UInt16();
    else
        m_flags = m_stac == NoStac ? 0 : std::uint16_t{AllKnown};
    return in.Ok();
}
