/*
 * Answers questions about the open terrain project and carries out small edits on it, all on the
 * one object that GetZeminApp gives. Surfaces and points come in as ids and are looked up in the
 * project's database anew on every call, so an id whose surface is gone ends in false, -1 or an
 * empty id. Adding points or strings and changing a text run through SetModified, which raises the
 * change count and tells the module.
 */
#include "terrain/application/TerrainApplication.h"

#include "host/geometry/Line2d.h"
#include "host/geometry/PolyLine25d.h"
#include "host/geometry/PolyLine2d.h"
#include "platform/database/Database.h"

c_ZeminApp* GetZeminApp() {
    static c_ZeminApp app;
    return &app;
}

bool c_ZeminApp::GetTockaPoint(const c_RuTrTockaId& id, AcGePoint3d& out) const {
    return m_project.database->GetTocka3d(id, out);
}

bool c_ZeminApp::PovrsinaExists(const c_RuTrPovrsinaId& id) const {
    return m_project.database->FindPovrsina(id) != nullptr;
}

// Clearing the mark leaves the count alone, so a count that someone remembered can still be
// compared. Marking twice in a row counts twice.
void c_ZeminApp::SetModified(bool modified) {
    m_modified = modified;
    if (!modified) return;
    ++m_changeCount;
    NoteModuleDataChanged();
}

int c_ZeminApp::SampleCurveHeights(const c_RuTrPovrsinaId& povrsina, const AcGeCurve2d& curve, double step,
                                   double firstOffset, bool includeEnd, c_RuTrTockeOnCurve& out) {
    c_RuTrPovrsina* surface = m_project.database->FindPovrsina(povrsina);
    return surface ? surface->SampleCurveHeights(curve, step, firstOffset, includeEnd, out) : -1;
}

int c_ZeminApp::IntersectCurveWithNizi(const c_RuTrPovrsinaId& povrsina, const AcGeCurve2d& curve,
                                       c_RuTrTockeOnCurve& out) {
    c_RuTrPovrsina* surface = m_project.database->FindPovrsina(povrsina);
    return surface ? surface->IntersectCurveWithNizi(curve, out) : -1;
}

int c_ZeminApp::GetTockeNearCurve(const c_RuTrPovrsinaId& povrsina, const AcGeCurve2d& curve, double width,
                                  double extension, c_RuTrTockeOnCurve& out) const {
    const c_RuTrPovrsina* surface = m_project.database->FindPovrsina(povrsina);
    if (!surface) return -1;
    surface->GetTockeNearCurve(curve, width, extension, out);
    return 0;
}

bool c_ZeminApp::GetZ(const c_RuTrPovrsinaId& povrsina, double x, double y, double& z) {
    c_RuTrPovrsina* surface = m_project.database->FindPovrsina(povrsina);
    // Without the surface, z keeps the value that the caller gave it.
    return surface && surface->GetZ(x, y, z);
}

int c_ZeminApp::GetBreakLineCrossings(const c_Line2d& segment, c_PolyLine25d& points,
                                      c_PolyLine2d& profile) const {
    const AcGeBoundBlock2d box(segment.p1, segment.p2);
    for (const c_RuTrNamed3dBreakLine& line : m_project.breakLines) {
        const c_Extents2d& extents = line.extents;
        // Spares the exact intersection for lines whose extents lie clear of the segment's box.
        if (box.isDisjoint({{extents.xmin, extents.ymin}, {extents.xmax, extents.ymax}})) continue;
        c_PolyLine25d crossings;
        line.GetLineIntersections(segment, crossings);
        for (const c_Point25d& crossing : crossings) {
            const double distance = segment.p1.GetDistanceTo(crossing);
            const auto isNearer = [](const c_Point2d& p, double distance) { return p.x < distance; };
            // Both lists are kept sorted by distance from p1 and parallel, so one index serves
            // both. With crossings at 2 and 7, one at 5 gets index 1 and goes between them; one at
            // an equal distance goes before the older one.
            const auto place = std::lower_bound(profile.begin(), profile.end(), distance, isNearer);
            // This has to come before the insertion into the profile, which makes the iterator
            // "place" invalid.
            points.insert(points.begin() + (place - profile.begin()), crossing);
            profile.insert(place, {distance, crossing.z});
        }
    }
    return static_cast<int>(points.size());
}

c_RuTrTockaId c_ZeminApp::AddImportedTocka(const c_RuTrPovrsinaId& povrsina, const AcGePoint3d& p,
                                           std::string_view name, std::string_view opis) {
    c_RuTrPovrsina* surface = m_project.database->FindPovrsina(povrsina);
    if (!surface) return {};
    // Set as soon as the surface is found, so moving or renaming a point that stands there already
    // counts as a change too.
    SetModified(true);
    return surface->AddImportedTocka(p, name, opis);
}

c_RuTrTockaId c_ZeminApp::AddManualTocka(const c_RuTrPovrsinaId& povrsina, const AcGePoint3d& p,
                                         std::string_view name, std::string_view opis) {
    c_RuTrPovrsina* surface = m_project.database->FindPovrsina(povrsina);
    if (!surface) return {};
    SetModified(true);
    return surface->AddManualTocka(p, name, opis);
}

c_RuTrNizId c_ZeminApp::AddNizToPovrsina(const c_RuTrPovrsinaId& povrsina, SkupNizovType type,
                                         const c_RuTrTockaIdArray& ids) {
    c_RuTrDatabase& database = *m_project.database;
    c_RuTrPovrsina* surface = database.FindPovrsina(povrsina);
    const c_RuTrSkupNizov* group = surface ? surface->EnsureSkupNizov(type) : nullptr;
    const c_RuTrNizId niz = group ? database.AddNiz(group->id, c_RuTrNiz()) : c_RuTrNizId();
    // No point has been moved yet, so they all keep their groups when the string can't be made.
    if (!niz) return {};
    for (const c_RuTrTockaId& id : ids) database.MoveTockaToNiz(id, niz);
    SetModified(true);
    return niz;
}

bool c_ZeminApp::SetTockaName(const c_RuTrTockaId& id, std::string_view name) {
    const bool exists = m_project.database->SetTockaName(id, name);
    // The old text isn't compared here: writing the same one again marks the project as well.
    if (exists) SetModified(true);
    return exists;
}

bool c_ZeminApp::SetTockaOpis(const c_RuTrTockaId& id, std::string_view opis) {
    const bool exists = m_project.database->SetTockaOpis(id, opis);
    if (exists) SetModified(true);
    return exists;
}

// Leaves the mark and the change count as they are until the caller calls SetModified(true).
bool c_ZeminApp::SetTockaPoint(const c_RuTrTockaId& id, const AcGePoint3d& p) {
    return m_project.database->SetTockaPoint(id, p);
}
