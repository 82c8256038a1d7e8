#include "road/crossfall/CrossFallSections.h"

#include "host/geometry/PolyLine2d.h"
#include "model/records/RecordList.h"

#include <algorithm>

namespace {

c_PolyLine2d LineOf(const c_RuRdPrSkloniOdsek& section) {
    c_PolyLine2d line;
    for (const c_RuRdPrSklonOnAlgn& point : section)
        if (double stac = 0; point.GetStac(stac) && std::isfinite(stac)) line.AddXY(stac, point.slope);
    // An edit of the axis moves each point with its own curve.
    std::ranges::stable_sort(line, {}, &c_Point2d::x);
    return line;
}

}  // namespace

bool c_RuRdPrSklonOnAlgn::Save(RecordWriter& out) const {
    if (!c_RuMnKrivRelativePos::Save(out)) return false;
    out.Real(slope);
    return true;
}

bool c_RuRdPrSklonOnAlgn::Load(RecordReader& in) {
    if (!c_RuMnKrivRelativePos::Load(in)) return false;
    slope = in.Real();
    return in.Ok();
}

bool c_RuRdPrSkloniOdsek::AddTocka(const c_RuRdPrSklonOnAlgn& point) {
    double stac = 0;
    if (!point.GetStac(stac)) return false;
    const auto liesBeyond = [&](const c_RuRdPrSklonOnAlgn& other) {
        double otherStac = 0;
        return other.GetStac(otherStac) && otherStac > stac;
    };
    insert(std::ranges::find_if(*this, liesBeyond), point);
    return true;
}

double c_RuRdPrSkloniOdsek::GetZacetnaStac() const {
    const c_PolyLine2d line = LineOf(*this);
    return line.empty() ? 0 : line.front().x;
}

double c_RuRdPrSkloniOdsek::GetKoncnaStac() const {
    const c_PolyLine2d line = LineOf(*this);
    return line.empty() ? 0 : line.back().x;
}

int c_RuRdPrSkloniOdsek::AddToPolyline(c_PolyLine2d& line) const {
    const c_PolyLine2d own = LineOf(*this);
    line.Append(own);
    return static_cast<int>(own.size());
}

bool c_RuRdPrSkloniOdsek::Save(RecordWriter& out) const {
    return SaveRecords(out, *this);
}

bool c_RuRdPrSkloniOdsek::Load(RecordReader& in) {
    return LoadRecords(in, *this);
}

bool c_RuRdPrSkloniOdsekArray::AddOdsek(c_RuRdPrSkloniOdsek section) {
    if (section.empty()) return false;
    const double first = section.GetZacetnaStac();
    const auto next = std::ranges::find_if(
        *this, [&](const c_RuRdPrSkloniOdsek& other) { return other.GetZacetnaStac() > first; });
    if (next != end() && next->GetZacetnaStac() <= section.GetKoncnaStac()) return false;
    insert(next, std::move(section));
    return true;
}

bool c_RuRdPrSkloniOdsekArray::RemoveOdsek(int index) {
    if (index < 0 || index >= std::ssize(*this)) return false;
    erase(begin() + index);
    return true;
}

int c_RuRdPrSkloniOdsekArray::FindOdsek(double stac) const {
    int nearest = -1;
    double leastDistance = INFINITY;
    for (int i = 0; i < std::ssize(*this); ++i) {
        const double first = at(i).GetZacetnaStac(), last = at(i).GetKoncnaStac();
        if (first <= stac && stac < last) return i;
        if (const double distance = std::max(first - stac, stac - last); distance < leastDistance) {
            leastDistance = distance;
            nearest = i;
        }
    }
    return nearest;
}

bool c_RuRdPrSkloniOdsekArray::Save(RecordWriter& out) const {
    return SaveRecords(out, *this);
}

bool c_RuRdPrSkloniOdsekArray::Load(RecordReader& in) {
    return LoadRecords(in, *this);
}
