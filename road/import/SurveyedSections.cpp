#include "road/import/SurveyedSections.h"

#include "alignment/Alignment.h"
#include "alignment/ground/TerrainLine.h"
#include "design/objects/DesignObject.h"
#include "xsection/stations/StationList.h"

std::optional<ImportText> SurveyedSections::Add(const std::optional<std::string>& name,
                                                const c_Point2d* place, const c_RuTrTockaIdArray& points) {
    c_RuMnPrProfilDefSeznam& sections = m_object.GetPrProfilDefSeznam();
    c_Point2d foot;
    double stac = 0;
    if (!place || !m_object.GetOs().GetStacAtPoint(*place, foot, stac)) return ImportText::SectionsOffAxis;
    int next = -1;
    if (m_added.contains(sections.GetAt(sections.FindByStac(stac, next, sections.SameSurveyedStation))))
        return ImportText::StationsTaken;
    const int index = sections.AddAtPosition(name, {}, *place, &points);
    if (index < 0) return ImportText::SectionsOffAxis;
    m_added.insert(sections.GetAt(index));
    m_object.GetVpZemin().Invalidate();
    m_object.MarkChanged();
    return std::nullopt;
}
