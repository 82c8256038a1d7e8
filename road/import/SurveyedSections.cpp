#include "road/import/SurveyedSections.h"

#include "alignment/Alignment.h"
#include "alignment/ground/TerrainLine.h"
#include "design/workspace/Workspace.h"
#include "platform/os/Text.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/model/GroundMarks.h"
#include "xsection/stations/AutomaticSections.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <set>

namespace {

// A profile that is measured again lies some decimetres beside the former one; metres.
constexpr double SameProfile = 1;

using Ids = std::set<c_RuTrTockaId>;

void TakeOut(Ids& ids, const c_RuTrTockaIdArray& used) {
    for (const c_RuTrTockaId& id : used) ids.erase(id);
}

void TakeOutUsed(Ids& ids) {
    for (c_RuMnDesignObject* const object : GetCurrentWorkspace()->GetAllObjects()) {
        TakeOut(ids, object->GetVpZemin().GetIncludedIds());
        for (const c_RuMnPrProfilDef& section : object->GetPrProfilDefSeznam().Items())
            TakeOut(ids, section.GetAddedPoints());
    }
}

void RemoveLinesThrough(const Ids& ids, const c_RuTrPovrsina& surface) {
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    const c_RuTrSkupNizov* const lines = surface.FindSkupNizovByType(SkupNizovType::FromCrossSections);
    if (!lines) return;
    const std::vector<c_RuTrNizId> all = lines->GetNizIds();
    for (const c_RuTrNizId& line : all) {
        const c_RuTrNiz* const niz = terrain.FindNiz(line);
        const auto isFormer = [&](const c_RuTrTockaId& id) { return ids.contains(id); };
        if (niz && std::ranges::any_of(niz->GetTockaIds(), isFormer)) terrain.RemoveNiz(line);
    }
}

}  // namespace

void AddSectionPoint(const c_RuMnDesignObject& object, c_RuTrTockaIdArray& ids, const AcGePoint3d& place,
                     SurveyRecord point) {
    if (!point.name && object.GetObjectKind() == DesignObjectKind::Railway && IsGroundMark(point.description))
        point.name = point.description;
    AddSurveyedPoint(ids, place, point);
}

void RemoveFormerSurvey(const c_RuTrTockaIdArray& ids, SkupTockType broughtAs) {
    Ids former(ids.begin(), ids.end());
    if (!former.empty()) TakeOutUsed(former);
    if (former.empty()) return;
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    for (const auto& surface : terrain.GetPovrsine()) {
        RemoveLinesThrough(former, *surface);
        const c_RuTrSkupTock* const group = surface->FindSkupTockByType(broughtAs);
        for (const c_RuTrTockaId& id : former)
            if (group && group->HasTocka(id)) terrain.RemoveTockaFromSkupTock(id, group->id);
    }
}

SurveyedSections::~SurveyedSections() {
    RemoveFormerSurvey(m_former);
    RemoveFormerSurvey(m_formerOfFiles, SkupTockType::FromFiles);
}

// The section that was surveyed under that name beside the station; null when it stands there still.
c_RuMnPrProfilDef* SurveyedSections::FindMoved(std::string_view name, double stac) const {
    c_RuMnPrProfilDef* nearest = nullptr;
    double distance = SameProfile;
    for (c_RuMnPrProfilDef& section : m_object.GetPrProfilDefSeznam().Items()) {
        double there = 0;
        if (!section.GetStac(there) || std::abs(there - stac) >= distance || m_added.contains(&section) ||
            section.GetAddedPoints().empty() || !section.HasFlags(PrProfilDefFlag::TerrainFromPoints) ||
            !EqualsNoCase(section.GetName(), name))
            continue;
        distance = std::abs(there - stac);
        nearest = &section;
    }
    return distance < c_RuMnPrProfilDefSeznam::SameSurveyedStation ? nullptr : nearest;
}

void SurveyedSections::GiveUpGround(const c_RuMnPrProfilDef& section) {
    for (const c_RuTrTockaId& id : section.GetAddedPoints()) {
        m_former.push_back(id);
        const c_RuTrTocka* const tocka = GetZeminApp()->GetDatabase().FindTocka(id);
        if (tocka && EqualsNoCase(tocka->name.Get(), section.GetName())) m_formerOfFiles.push_back(id);
    }
}

// The section whose name and ground another one has now. It goes too, unless the user has put more into it.
void SurveyedSections::GiveWay(c_RuMnPrProfilDef& former, const c_RuMnPrProfilDef& successor) {
    GiveUpGround(former);
    c_RuMnPrProfilDefSeznam& sections = m_object.GetPrProfilDefSeznam();
    if (former.GetDescription().empty() && HoldSameWork(former, successor)) {
        sections.Remove(&former);
        return;
    }
    using Flag = PrProfilDefFlag;
    former.SetTerrainPoints({});
    former.SetFlags((former.GetFlags() & ~(Flag::NamedByUser | Flag::TerrainFromPoints)) |
                    Flag::TerrainFromSurface | Flag::TerrainFromNearPoints);
    sections.Renumber();
}

// A regular section there gives way. False when it holds the user's work.
bool SurveyedSections::GiveNewPlace(c_RuMnPrProfilDef& section, double stac,
                                    const c_RuTrTockaIdArray& points) {
    c_RuMnPrProfilDefSeznam& sections = m_object.GetPrProfilDefSeznam();
    int next = -1;
    const c_RuMnPrProfilDef* const there =
        sections.GetAt(sections.FindByStac(stac, next, sections.SameSurveyedStation));
    if (there && !there->HoldsUserWork()) sections.Remove(there);
    if (!sections.MoveTo(section, stac)) return false;
    GiveUpGround(section);
    section.SetTerrainPoints(points);
    section.SetSampledPoints({});
    m_added.insert(&section);
    ++m_moved;
    return true;
}

std::optional<ImportText> SurveyedSections::Add(const std::optional<std::string>& name,
                                                const c_Point2d* place, const c_RuTrTockaIdArray& points) {
    c_RuMnPrProfilDefSeznam& sections = m_object.GetPrProfilDefSeznam();
    c_Point2d foot;
    double stac = 0;
    if (!place || !m_object.GetOs().GetStacAtPoint(*place, foot, stac)) return ImportText::SectionsOffAxis;
    // A regular section that holds the user's work keeps its place, and takes the new ground itself.
    c_RuMnPrProfilDef* const moved = name ? FindMoved(*name, stac) : nullptr;
    if (!moved || !GiveNewPlace(*moved, stac, points)) {
        int next = -1;
        const c_RuMnPrProfilDef* const there =
            sections.GetAt(sections.FindByStac(stac, next, sections.SameSurveyedStation));
        if (m_added.contains(there)) return ImportText::StationsTaken;
        if (there) GiveUpGround(*there);
        const int index = sections.AddAtPosition(name, {}, *place, &points);
        if (index < 0) return ImportText::SectionsOffAxis;
        m_added.insert(sections.GetAt(index));
        if (moved) {
            GiveWay(*moved, *sections.GetAt(index));
            ++m_moved;
        }
    }
    m_object.GetVpZemin().Invalidate();
    m_object.MarkChanged();
    return std::nullopt;
}
