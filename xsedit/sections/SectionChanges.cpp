#include "xsedit/sections/SectionChanges.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "model/links/DrawingGroups.h"
#include "model/links/EntityLinks.h"
#include "road/RoadObject.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/SectionsToRedraw.h"

#include <set>

void RecalculateSection(c_RuMnPrProfil& profile) {
    c_RuMnPrProfilDef* const section = profile.GetProfilDef();
    c_RuMnDesignObject* const object = section ? section->GetDesignObject() : nullptr;
    if (!object || !object->CalcPrecni(*section, true, true)) profile.Calculate(true);
}

void RecalculateWithout(c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    RecalculateSection(profile);
    if (!profile.GetElements().RemoveElement(type)) return;
    profile.InvalidateElements();
    profile.GetElements().Calculate(nullptr, true);
}

c_RuMnPrElement* FindForEditing(c_RuMnPrProfil& profile, c_RuMnPrElemTipId type) {
    RecalculateSection(profile);
    return profile.FindElement(type);
}

void AddToSection(c_RuMnPrProfil& profile, std::unique_ptr<c_RuMnPrElement> element) {
    profile.RestoreDeletedType(profile.AddElement(std::move(element)));
    MarkSectionModified(profile);
}

void MarkSectionModified(const c_RuMnPrProfil& profile) {
    if (c_RuMnDesignObject* object = profile.GetDesignObject()) object->SetModified(true);
}

void ListDrawnSections(c_RuRdRoadObject& road) {
    c_RuMnPrecniToRedrawList& list = road.GetPrecniToRedrawList();
    std::set<const c_RuMnPrProfilDef*> listed;
    for (const c_RuMnPrecniToRedraw& drawn : list) listed.insert(drawn.GetProfilDef());

    const DrawingGroupScope picture(road, DrawingGroup::Sections);
    std::set<std::tuple<const c_RuMnPrProfilDef*, double, double>> found;
    for (const AcDbObjectId& entity : GetGraphicalInterface().GetObjectGroupIds()) {
        c_RuMnPrProfil* profile = nullptr;
        c_RuMnPrElement* element = nullptr;
        c_Transform2d view{};
        GetXDataPrElementLink(entity, profile, element, view);
        const c_RuMnPrProfilDef* const section = profile ? profile->GetProfilDef() : nullptr;
        double height = 0;
        if (!section || view.scaleY == 0 || listed.contains(section) || !section->GetNiveletaHeight(height) ||
            !found.emplace(section, view.originX, view.originY).second)
            continue;
        // A section is placed by its point on the grade line.
        view.originY = view.GetY(height);
        list.emplace_back(section, view);
    }
}

void RedrawSection(c_RuMnPrProfil& profile) {
    const c_RuMnPrProfilDef* const section = profile.GetProfilDef();
    if (c_RuRdRoadObject* road = ToRoadObject(section ? section->GetDesignObject() : nullptr)) {
        ListDrawnSections(*road);
        road->RedrawQueuedPrecni();
    }
    // Last, since the sections of a river are all calculated in one template.
    RecalculateSection(profile);
}

c_RuMnPrProfilTmpl* TemplateOf(const c_RuMnPrElement& element) {
    return element.GetTemplate().GetObjectPtr<c_RuMnPrProfilTmpl>();
}

std::string ElementName(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    std::string name;
    return profile.GetElemTipName(type, name) ? name : "unknown!";
}
