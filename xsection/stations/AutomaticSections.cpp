#include "xsection/stations/AutomaticSections.h"

#include "xsection/elements/SameDefinition.h"
#include "xsection/elements/WrittenTypes.h"
#include "xsection/profile/FreeCorners.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <algorithm>

namespace {

using Section = const c_RuMnPrProfilDef&;

// Calls visit(before, automatic, after) for each automatic section between two of the user's.
void ForEachBetweenFixed(const c_RuMnPrProfilDefSeznam& sections, const auto& visit) {
    int before = -1;
    for (int after = 0; after < sections.GetCount(); ++after) {
        if (sections.GetAt(after)->IsAutomatic()) continue;
        for (int between = before + 1; before >= 0 && between < after; ++between)
            visit(*sections.GetAt(before), *sections.GetAt(between), *sections.GetAt(after));
        before = after;
    }
}

void TakeLackingElements(c_RuMnPrProfil& target, c_RuMnPrProfil& before, c_RuMnPrProfil& after,
                         const c_RuMnPrElemTipIdArray* types) {
    for (const c_RuMnPrElement& element : before.GetFirstTmpl().GetElements().Items()) {
        const c_RuMnPrElemTipId& type = element.GetElemTipId();
        if (types && !types->Contains(type)) continue;
        if (after.GetFirstTmpl().FindElement(type) && !target.GetFirstTmpl().FindElement(type))
            target.AddElement(element.Clone());
    }
}

// Characteristic profiles and deletions.
void TakeChoicesOfBoth(c_RuMnPrProfil& target, const c_RuMnPrProfil& one, const c_RuMnPrProfil& other) {
    for (int i = 0; i < one.GetReferencedProfilCount(); ++i)
        if (const c_RuMnPrProfil* shared = one.GetReferencedProfil(i); shared && other.RefersTo(*shared))
            target.AddReferencedProfil(*shared);
    for (const c_RuMnPrElemTipId& type : one.GetDeletedTypes())
        if (other.GetDeletedTypes().Contains(type)) target.RemoveElement(type);
}

using Elements = std::vector<const c_RuMnPrElement*>;

// In the order of their types.
Elements ElementsOfUser(Section section) {
    Elements elements;
    const c_RuMnPrProfil& profile = section.GetProfil();
    for (int i = 0; i < profile.GetTmplCount(); ++i)
        for (const c_RuMnPrElement& element : profile.GetTmpl(i)->GetElements().Items())
            if (section.IsOfUser(element)) elements.push_back(&element);
    return elements;
}

const c_RuMnPrElement* FindOfType(const Elements& elements, std::int32_t number) {
    const auto found = std::ranges::find_if(
        elements, [&](const c_RuMnPrElement* one) { return one->GetElemTipId().number == number; });
    return found == elements.end() ? nullptr : *found;
}

std::vector<std::int32_t> TypesNamedBy(const c_RuMnPrElement& element) {
    WrittenTypes types;
    RecordWriter record;
    element.Save(record);
    return types.numbers;
}

// What both have in the same way, unless it is built on something that they don't.
Elements SharedElements(Section a, Section b) {
    const Elements all = ElementsOfUser(a), others = ElementsOfUser(b);
    Elements shared = all;
    std::erase_if(shared, [&](const c_RuMnPrElement* one) {
        const c_RuMnPrElement* const other = FindOfType(others, one->GetElemTipId().number);
        return !other || !HaveSameDefinition(*one, *other);
    });
    for (Elements before; before.size() != shared.size();) {
        before = shared;
        std::erase_if(shared, [&](const c_RuMnPrElement* one) {
            return std::ranges::any_of(TypesNamedBy(*one), [&](std::int32_t type) {
                return FindOfType(all, type) && !FindOfType(before, type);
            });
        });
    }
    return shared;
}

double Distance(Section a, Section b) {
    double one = 0, other = 0;
    a.GetStac(one);
    b.GetStac(other);
    return std::abs(one - other);
}

}  // namespace

void TakeFromNeighbours(c_RuMnPrProfilDef& added, Section before, Section after) {
    TakeChoicesOfBoth(added.GetProfil(), before.GetProfil(), after.GetProfil());
    for (const c_RuMnPrElement* const element : SharedElements(before, after))
        added.GetProfil().AddElement(element->Clone());
}

c_RuMnPrElemTipIdArray FindTypesThatDiffer(Section before, Section after) {
    const Elements others = ElementsOfUser(after), shared = SharedElements(before, after);
    c_RuMnPrElemTipIdArray types;
    for (const c_RuMnPrElement* const element : ElementsOfUser(before))
        if (const c_RuMnPrElemTipId& type = element->GetElemTipId();
            FindOfType(others, type.number) && !FindOfType(shared, type.number))
            types.push_back(type);
    return types;
}

bool HoldSameWork(Section a, Section b) {
    return std::ranges::equal(
               ElementsOfUser(a), ElementsOfUser(b),
               [](const auto* one, const auto* other) { return HaveSameDefinition(*one, *other); }) &&
           a.GetCharacteristicProfiles() == b.GetCharacteristicProfiles() &&
           std::ranges::is_permutation(a.GetProfil().GetDeletedTypes(), b.GetProfil().GetDeletedTypes());
}

void TieToGradeLine(c_RuMnPrProfilDef& section) {
    for (int i = 0; i < section.GetProfil().GetTmplCount(); ++i)
        for (c_RuMnPrElement& element : section.GetProfil().GetTmpl(i)->GetElements().Items())
            if (section.IsOfUser(element)) TieToGradeLine(element, section.GetProfil());
}

void FillAutomaticSections(const c_RuMnPrProfilDefSeznam& sections, const c_RuMnPrElemTipIdArray* types) {
    ForEachBetweenFixed(sections, [&](auto& before, auto& automatic, auto& after) {
        TakeLackingElements(automatic.GetProfil(), before.GetProfil(), after.GetProfil(), types);
    });
}

void PassEditsToAutomaticSections(const c_RuMnPrProfilDefSeznam& sections) {
    ForEachBetweenFixed(sections, [](auto& before, auto& automatic, auto& after) {
        c_RuMnPrProfil *nearer = &before.GetProfil(), *farther = &after.GetProfil();
        if (Distance(automatic, before) > Distance(automatic, after)) std::swap(nearer, farther);
        TakeChoicesOfBoth(automatic.GetProfil(), *nearer, *farther);
        for (const c_RuMnPrElement& element : nearer->GetFirstTmpl().GetElements().Items())
            if (farther->FindTmplElement(element.GetElemTipId()))
                automatic.GetProfil().AddElement(element.Clone());
    });
}
