/*
 * Gathers sections for a single message: Add counts each call but keeps the object's name and
 * station from the first alone, and Tell prints nothing if none was added.
 */
#include "xsection/stations/SectionsToName.h"

#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/editor/input/Prompts.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ProfileDefinition.h"

void SectionsToName::Add(const c_RuMnPrProfilDef& section, double stac) {
    if (m_count++ > 0) return;
    m_object = section.GetDesignObject()->GetName();
    m_first = section.GetDesignObject()->GetUnits().FormatStacValue(stac);
}

void SectionsToName::Tell() const {
    if (m_count > 0) acutPrintf("\n%s: " + LoadRuviString(m_text), m_object, m_count, m_first);
}
