/*
 * Gives each terrain point of a line its station by projecting it onto an alignment, and keeps the
 * points in order even where several share a station. The stations are stored, so CalcStacs has to
 * run again after a move.
 */
#include "alignment/ground/PointsOnAlignment.h"

#include "alignment/Alignment.h"
#include "terrain/application/TerrainApplication.h"

#include <algorithm>
#include <cmath>

c_RuMnTrTockeOnAlgn::c_RuMnTrTockeOnAlgn(const c_RuMnAlignment* alignment) : m_alignment(alignment) {}

void c_RuMnTrTockeOnAlgn::CalcStacs() {
    const c_RuMnAlignment* alignment = m_alignment.GetObjectPtr<c_RuMnAlignment>();
    if (!alignment) return;

    // Those beyond an end of the alignment share its station, but lie one behind the other.
    struct Place {
        double stac = 0, ahead = 0;
        c_RuTrTockaId id;
    };
    // Gathered before any station is set, since SetParam can reorder the ids that the loop walks.
    std::vector<Place> places;
    for (const c_RuTrTockaId& id : GetIdArray()) {
        AcGePoint3d point;
        if (!GetZeminApp()->GetTockaPoint(id, point)) continue;
        Place place{.id = id};
        c_Point2d foot;
        double angle = 0;
        if (alignment->GetStacAtPoint(point.plan(), foot, place.stac) &&
            alignment->GetPointAtStac(place.stac, foot, &angle))
            place.ahead = (point.plan() - foot).dot({std::cos(angle), std::sin(angle)});
        places.push_back(place);
    }
    // Each comes to stand before those of its station.
    std::ranges::sort(places, std::greater(),
                      [](const Place& place) { return std::pair(place.stac, place.ahead); });
    // With two points at station 100, one 2 m and one 5 m ahead, the farther is set first and the
    // nearer then goes before it, which leaves them in the order 2, 5.
    for (const Place& place : places) SetParam(place.id, place.stac);
}

bool c_RuMnTrTockeOnAlgn::Save(RecordWriter& out) const {
    out.UInt32(1);
    return Write(out) && m_alignment.Save(out);
}

bool c_RuMnTrTockeOnAlgn::Load(RecordReader& in) {
    in.UInt32();  // the version
    return Read(in) && m_alignment.Load(in);
}
