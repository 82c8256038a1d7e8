/*
 * Builds sign posts, their signs and painted marks, and writes them to and reads them from
 * records. A post owns its signs, and each sign points back to its post; inserting and loading
 * both set that pointer. Posts and marks hold a pointer to the road's axis through their position,
 * so the road must outlive them. Each Load has to take the fields in the order in which Save wrote
 * them.
 */
#include "road/traffic/Signs.h"

#include "host/text/PathParts.h"
#include "model/records/RecordText.h"
#include "road/RoadObject.h"
#include "road/traffic/OwnedRecords.h"

namespace {

constexpr std::uint32_t PostVersion = 1;

}  // namespace

std::optional<AcGeVector2d> TrafficPlace::GetWay() const {
    if (!IsValid()) return std::nullopt;
    // Leads from the nearest point of the axis to the item: (0, 4) for an item at (3, 4) whose
    // axis point is (3, 0). The check above comes first because there is no such point beyond the
    // ends.
    return AcGePoint2d(*GetDefPoint()) - GetPoint();
}

bool c_RuRdPrometnaOznaka::Save(RecordWriter& out) const {
    WriteRecordText(out, m_path);
    out.UInt32(m_category);
    return true;
}

bool c_RuRdPrometnaOznaka::Load(RecordReader& in) {
    // Path and category are replaced before the reader's state is checked, so a failed read may
    // leave them changed.
    m_path = ReadRecordText(in);
    m_category = in.UInt32();
    return in.Ok();
}

std::string GetOznakaBlockName(const c_RuRdPrometnaOznaka& sign) {
    std::string name;
    ReplacePathParts(sign.GetPath(), name, "", "", nullptr, "");
    return name;
}

c_RuRdPrometnaOznakaSteber::c_RuRdPrometnaOznakaSteber(const c_RuRdRoadObject& road,
                                                       const c_Point2d& axisPoint, const c_Point2d& postPoint,
                                                       const c_Point2d& directionPoint)
    : c_RuMnBaseObject(ObjectType::SignPost),
      m_road(road),
      m_position(&road.GetOs(), axisPoint),
      m_postPoint(postPoint),
      m_directionPoint(directionPoint) {}

bool c_RuRdPrometnaOznakaSteber::InsertOznaka(std::unique_ptr<c_RuRdPrometnaOznaka> sign,
                                              std::uint32_t index) {
    if (!sign) return false;
    sign->m_owner = this;
    // An index past the end is cut back to the number of signs: with three signs, 5 puts the new
    // one on top, and 0 puts it at the bottom.
    m_signs.insert(m_signs.begin() + std::min<std::ptrdiff_t>(index, std::ssize(m_signs)), std::move(sign));
    return true;
}

bool c_RuRdPrometnaOznakaSteber::Save(RecordWriter& out) const {
    out.UInt32(PostVersion);
    if (!c_RuMnBaseObject::Save(out)) return false;
    for (const c_Point2d& point : {GetAxisPoint(), m_postPoint, m_directionPoint}) point.Write(out);
    out.Real(postHeight);
    out.Real(extraHeight);
    return SaveOwnedRecords(out, m_signs);
}

bool c_RuRdPrometnaOznakaSteber::Load(RecordReader& in) {
    if (LoadingHas(FileVersion::SignPostIds)) {
        // The version is read only to step over it. Files from before this change have neither
        // version nor id, and their record starts with the axis point.
        in.UInt32();
        if (!c_RuMnBaseObject::Load(in)) return false;
    }
    c_Point2d axisPoint;
    for (c_Point2d* point : {&axisPoint, &m_postPoint, &m_directionPoint}) point->Read(in);
    m_position.SetDefPoint(axisPoint);
    postHeight = in.Real();
    extraHeight = in.Real();
    const bool isRead = LoadOwnedRecords(in, m_signs);
    // The list makes its signs without an owner, so the pointers are set here, even after a read
    // that failed partway.
    for (const auto& sign : m_signs) sign->m_owner = this;
    return isRead;
}

c_RuRdTalnaObelezba::c_RuRdTalnaObelezba(const c_RuRdRoadObject& road, std::string_view path,
                                         const c_Point2d& placementPoint, const c_Point2d& directionPoint)
    : c_RuRdPrometnaOznaka(Category, path),
      c_RuMnBaseObject(ObjectType::CrossingOrRoadMark),
      m_position(&road.GetOs(), placementPoint),
      m_directionPoint(directionPoint) {}

void c_RuRdTalnaObelezba::SetPosition(const c_Point2d& placementPoint, const c_Point2d& directionPoint) {
    // The way noted earlier stays as it was until NoteWayFromAxis is called.
    m_position.SetDefPoint(placementPoint);
    m_directionPoint = directionPoint;
}

bool c_RuRdTalnaObelezba::Save(RecordWriter& out) const {
    return c_RuRdPrometnaOznaka::Save(out) && GetPlacementPoint().Write(out) && m_directionPoint.Write(out);
}

bool c_RuRdTalnaObelezba::Load(RecordReader& in) {
    c_Point2d placementPoint, directionPoint;
    // The points go into locals first, so the mark keeps its place when a read fails, though its
    // path and category may already be new.
    if (!c_RuRdPrometnaOznaka::Load(in) || !placementPoint.Read(in) || !directionPoint.Read(in)) return false;
    SetPosition(placementPoint, directionPoint);
    return true;
}
