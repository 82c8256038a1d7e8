/*
 * Pairs each listed id with the parameter at the same index, in the ascending order that
 * AddTocka's search relies on. The base list handles ids and registry, while the functions here
 * change m_params in step; removing a single point ends in RemoveLocal, whichever side asks for
 * it. Heights and names aren't stored but looked up in the open terrain at each question, so
 * results follow changes to the points.
 */
#include "terrain/model/PointsOnCurve.h"

#include "host/geometry/Angles.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/model/SectionPoints.h"

#include <algorithm>
#include <numbers>
#include <numeric>

int c_RuTrTockeOnCurve::AddTocka(const c_RuTrTockaId& id, double param, bool noDuplicates) {
    // Adding 20 to 10, 20, 20, 30 gives index 1, before its equals.
    const auto place = std::lower_bound(m_params.begin(), m_params.end(), param);
    const int index = static_cast<int>(place - m_params.begin());
    // A refused id must leave m_params untouched, or the two arrays would no longer match.
    if (!Insert(id, index, noDuplicates)) return -1;
    m_params.insert(place, param);
    return index;
}

int c_RuTrTockeOnCurve::AddTocke(const c_RuTrTockeOnCurve& other, bool noDuplicates) {
    int added = 0;
    for (int i = 0; i < other.GetCount(); ++i)
        if (AddTocka(other.m_ids[i], other.m_params[i], noDuplicates) >= 0) ++added;
    return added;
}

void c_RuTrTockeOnCurve::Copy(const c_RuTrTockeOnCurve& other) {
    // RemoveAll would empty the source too.
    if (this == &other) return;
    RemoveAll();
    AddTocke(other, true);
}

bool c_RuTrTockeOnCurve::RemoveAll() {
    c_RuTrRefListaTock::RemoveAll();
    m_params.clear();
    return true;
}

void c_RuTrTockeOnCurve::ShiftParams(double delta) {
    for (double& param : m_params) param += delta;
}

bool c_RuTrTockeOnCurve::SetParam(const c_RuTrTockaId& id, double param) {
    // Taken out and added again rather than changed in place, so that the order holds. Remove also
    // clears the registry entry of a point listed once, which lets the check for duplicates pass.
    return Remove(id) && AddTocka(id, param, true) >= 0;
}

void c_RuTrTockeOnCurve::CalcPrecniOffsets(const AcGePoint2d& origin, double direction, bool perpendicular) {
    for (int i = 0; i < GetCount(); ++i)
        if (AcGePoint2d place; GetZeminApp()->GetDatabase().GetTocka2d(m_ids[i], place))
            m_params[i] = CalcPrecniOffset(origin, direction, place, perpendicular);
    // The offsets needn't follow the order of the earlier parameters.
    Sort(true);
}

void c_RuTrTockeOnCurve::Sort(bool ascending) {
    // Sorting indices lets one order serve both arrays: 5, -2, 3 gives the order 1, 2, 0 and
    // becomes -2, 3, 5. The copies below are needed since writing in place would overwrite entries
    // still to be read.
    std::vector<std::size_t> order(m_params.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(), [&](std::size_t a, std::size_t b) {
        return ascending ? m_params[a] < m_params[b] : m_params[a] > m_params[b];
    });

    const c_RuTrTockaIdArray ids = m_ids;
    const std::vector<double> params = m_params;
    for (std::size_t i = 0; i < order.size(); ++i) {
        m_ids[i] = ids[order[i]];
        m_params[i] = params[order[i]];
    }
}

bool c_RuTrTockeOnCurve::GetAt(int index, c_RuTrTockaId& id, double& param) const {
    if (index < 0 || index >= GetCount()) return false;
    id = m_ids[index];
    param = m_params[index];
    return true;
}

const c_RuTrTocka* c_RuTrTockeOnCurve::GetTocka(int index) const {
    if (index < 0 || index >= GetCount()) return nullptr;
    return GetZeminApp()->GetDatabase().FindTocka(m_ids[index]);
}

bool c_RuTrTockeOnCurve::GetTockaPoint3d(int index, AcGePoint3d& point) const {
    const c_RuTrTocka* tocka = GetTocka(index);
    if (tocka) point = tocka->point;
    return tocka != nullptr;
}

AcGePoint2d c_RuTrTockeOnCurve::GetPoint2dAt(int index) const {
    const c_RuTrTocka* tocka = GetTocka(index);
    return {m_params.at(index), tocka ? tocka->point.z : 0};
}

// Points that are gone are left out, so a place in the result needn't match the index in this
// list.
void c_RuTrTockeOnCurve::GetPoints2d(AcGePoint2dArray& points) const {
    points.reserve(points.size() + GetCount());
    for (int i = 0; i < GetCount(); ++i)
        if (const c_RuTrTocka* tocka = GetTocka(i)) points.push_back({m_params[i], tocka->point.z});
}

void c_RuTrTockeOnCurve::GetTerrainPoints(ct_TerrainPointsArray& points) const {
    for (int i = 0; i < GetCount(); ++i)
        if (const c_RuTrTocka* tocka = GetTocka(i))
            points.AddPoint(m_params[i], tocka->point.z, 0, tocka->name, {});
}

bool c_RuTrTockeOnCurve::GetBoundBlock(AcGeBoundBlock2d& block) const {
    block = {};
    for (int i = 0; i < GetCount(); ++i)
        if (const c_RuTrTocka* tocka = GetTocka(i)) block.extend({m_params[i], tocka->point.z});
    return !block.isEmpty();
}

bool c_RuTrTockeOnCurve::Read(RecordReader& in) {
    RemoveAll();
    in.Int32();  // the version
    in.Int32();  // that of the ids
    c_RuTrTockaIdArray ids;
    std::vector<double> params;
    ids.Read(in);
    in.List(params, 8, [&] { return in.Real(); });
    // Nothing has been inserted yet, so a failed read leaves the list empty.
    if (!in.Ok()) return false;
    // Lists that once had a point twice were stored with a parameter too many.
    for (std::size_t i = 0; i < std::min(ids.size(), params.size()); ++i) {
        // A refused id drops its parameter too: ids 4, 4, 9 with 1, 1, 6 leave 4 at 1 and 9 at 6.
        if (Insert(ids[i], -1, true)) m_params.push_back(params[i]);
    }
    return true;
}

bool c_RuTrTockeOnCurve::Write(RecordWriter& out) const {
    out.Int32(1);
    c_RuTrRefListaTock::Write(out);
    out.List(m_params, [&](double param) { out.Real(param); });
    return true;
}

bool c_RuTrTockeOnCurve::RemoveLocal(const c_RuTrTockaId& id) {
    const int index = m_ids.RemoveId(id);
    if (index >= 0) m_params.erase(m_params.begin() + index);
    return index >= 0;
}

double CalcPrecniOffset(const AcGePoint2d& origin, double direction, const AcGePoint2d& p,
                        bool perpendicular) {
    const AcGeVector2d way = p - origin;
    // For p 4 m ahead and 3 m to the right this gives 3, and the full distance below gives 5.
    if (perpendicular) return way.dot(RightOf(direction));
    const bool isLeft = GetAngleDifference(direction, GetVectorAngle(way.y, way.x)) < std::numbers::pi;
    return isLeft ? 0 - way.length() : way.length();  // never "-0.00"
}
