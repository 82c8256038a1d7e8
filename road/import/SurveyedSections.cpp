#include "road/import/SurveyedSections.h"

#include "alignment/Alignment.h"
#include "alignment/ground/TerrainLine.h"
#include "design/workspace/Workspace.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <set>

namespace {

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

void RemoveFormerSurvey(const c_RuTrTockaIdArray& ids) {
    Ids former(ids.begin(), ids.end());
    if (!former.empty()) TakeOutUsed(former);
    if (former.empty()) return;
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    for (const auto& surface : terrain.GetPovrsine()) {
        RemoveLinesThrough(former, *surface);
        const c_RuTrSkupTock* const imported = surface->FindSkupTockByType(SkupTockType::Imported);
        for (const c_RuTrTockaId& id : former)
            if (imported && imported->HasTocka(id)) terrain.RemoveTockaFromSkupTock(id, imported->id);
    }
}

std::optional<ImportText> SurveyedSections::Add(const std::optional<std::string>& name,
                                                const c_Point2d* place, const c_RuTrTockaIdArray& points) {
    c_RuMnPrProfilDefSeznam& sections = m_object.GetPrProfilDefSeznam();
    c_Point2d foot;
    double stac = 0;
    if (!place || !m_object.GetOs().GetStacAtPoint(*place, foot, stac)) return ImportText::SectionsOffAxis;
    int next = -1;
    const c_RuMnPrProfilDef* const there =
        sections.GetAt(sections.FindByStac(stac, next, sections.SameSurveyedStation));
    if (m_added.contains(there)) return ImportText::StationsTaken;
    if (there)
        m_former.insert(m_former.end(), there->GetAddedPoints().begin(), there->GetAddedPoints().end());
    const int index = sections.AddAtPosition(name, {}, *place, &points);
    if (index < 0) return ImportText::SectionsOffAxis;
    m_added.insert(sections.GetAt(index));
    m_object.GetVpZemin().Invalidate();
    m_object.MarkChanged();
    return std::nullopt;
}
