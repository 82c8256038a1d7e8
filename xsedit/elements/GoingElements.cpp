/*
 * Gathers over several sections what a deletion takes away and what loses its place by it, and
 * puts both into words for the user. Each call of Add widens two lists without duplicates: the
 * given elements with the areas that go with them, and what a trial calculation places only while
 * those are there. The naming methods read these lists, so the sections have to be added first.
 */
#include "xsedit/elements/GoingElements.h"

#include "model/application/DesignResources.h"
#include "platform/os/Format.h"
#include "road/sections/SectionProblems.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsedit/elements/ElementStoring.h"
#include "xsedit/elements/ElementTexts.h"
#include "xsedit/polylines/PolylinePoints.h"

namespace {

void AddMissing(c_RuMnPrElemTipIdArray& types, const c_RuMnPrElemTipIdArray& added) {
    for (const c_RuMnPrElemTipId& type : added)
        if (!types.Contains(type)) types.push_back(type);
}

// What is drawn in the section, and wouldn't be without these.
c_RuMnPrElemTipIdArray FindBuiltOn(const c_RuMnPrProfil& profile, c_RuMnPrElemTipIdArray types) {
    c_RuMnPrElemTipIdArray builtOn;
    const c_RuMnPrProfilDef* const section = profile.GetProfilDef();
    std::erase_if(types, [&](const c_RuMnPrElemTipId& type) {
        return !profile.FindTmplElement(type) || FindGiverOf(profile, type);  // something keeps their place
    });
    if (!section || types.empty()) return builtOn;
    // One trial with nothing taken out, one without these types. An element counts only if it has
    // a place in the first and none in the second, so what wasn't drawn anyway isn't listed.
    const TrialEvaluation whole(profile, {}), rest(profile, types);
    for (const c_RuMnPrElemTipId& type : TypesOfUser(*section)) {
        const c_RuMnPrElement* const element = profile.FindElement(type);
        if (element && !element->GetElemTip()->IsUserDescription() && !types.Contains(type) &&
            whole.IsCalculated(type) && !rest.IsCalculated(type))
            builtOn.push_back(type);
    }
    return builtOn;
}

}  // namespace

void GoingElements::Add(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipIdArray& types) {
    c_RuMnPrElemTipIdArray deleted = types;
    for (const c_RuMnPrElemTipId& type : types) AddMissing(deleted, FindAreasGoingWith(profile, type));
    AddMissing(m_deleted, deleted);
    AddMissing(m_builtOn, FindBuiltOn(profile, deleted));
}

std::string GoingElements::NameAll() const {
    c_RuMnPrElemTipIdArray builtOn = m_builtOn;
    // What is built on in one section may be deleted in another, so it's sorted out here, over all
    // calls of Add.
    std::erase_if(builtOn, [&](const c_RuMnPrElemTipId& type) { return m_deleted.Contains(type); });
    if (builtOn.empty()) return NameDeleted();
    return FormatText(LoadRuviString(ElementText::WithBuiltOn), NameDeleted(),
                      ElementNames(m_named, builtOn));
}
