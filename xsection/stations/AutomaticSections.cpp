/*
 * Derives what a cross-section holds from its neighbours along the road, and judges whether a
 * section still holds just that. The user's elements of two sections are gathered together with
 * those of their characteristic profiles, freed of shared objects, paired by type number and
 * interpolated at a share of the way. Where that fails, a copy of the nearer one may stand in, and
 * what has lost its base is dropped. TakeFromNeighbours and HoldsWhatBothHave rely on the same
 * pairing, so a change to it shifts both. Automatic sections go a simpler way: they get plain
 * clones, and only their measures are interpolated.
 */
#include "xsection/stations/AutomaticSections.h"

#include "model/records/RecordText.h"
#include "xsection/elements/SameDefinition.h"
#include "xsection/elements/WrittenTypes.h"
#include "xsection/profile/FreeCorners.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ListedStations.h"
#include "xsection/stations/OwnMeasures.h"
#include "xsection/stations/StationList.h"

#include <algorithm>

namespace {

using Section = const c_RuMnPrProfilDef&;
using Flag = PrProfilDefFlag;

// The mask for comparing where two sections take their ground. TerrainFromPoints is no part of it
// and is asked for separately.
constexpr std::uint32_t GroundSources = Flag::TerrainFromSurface | Flag::TerrainFromNearPoints;

// Calls visit(before, automatic, after) for each automatic section between two of the user's.
void ForEachBetweenFixed(const c_RuMnPrProfilDefSeznam& sections, const auto& visit) {
    // Stays -1 until the first fixed section is met, so automatic ones ahead of it are passed
    // over. Those behind the last one are too, as no fixed section follows to close their stretch.
    // With fixed sections at 0 and 3, the visits are (0, 1, 3) and (0, 2, 3).
    int before = -1;
    for (int after = 0; after < sections.GetCount(); ++after) {
        if (sections.GetAt(after)->IsAutomatic()) continue;
        for (int between = before + 1; before >= 0 && between < after; ++between)
            visit(*sections.GetAt(before), *sections.GetAt(between), *sections.GetAt(after));
        // The section that closes one stretch opens the next, so this must come after the visits.
        before = after;
    }
}

void TakeLackingElements(c_RuMnPrProfil& target, c_RuMnPrProfil& before, c_RuMnPrProfil& after,
                         const c_RuMnPrElemTipIdArray* types) {
    // The copies are made from the one before, while the one after only has to have the type in
    // some form. Only first templates are looked at.
    for (const c_RuMnPrElement& element : before.GetFirstTmpl().GetElements().Items()) {
        const c_RuMnPrElemTipId& type = element.GetElemTipId();
        // Null types let all through; an empty list lets none through.
        if (types && !types->Contains(type)) continue;
        // What the target has already stays as it is, so filling it a second time adds nothing.
        if (after.GetFirstTmpl().FindElement(type) && !target.GetFirstTmpl().FindElement(type))
            target.AddElement(element.Clone());
    }
}

// Characteristic profiles and deletions.
void TakeChoicesOfBoth(c_RuMnPrProfil& target, const c_RuMnPrProfil& one, const c_RuMnPrProfil& other) {
    // Profiles are added in the order in which `one` refers to them, so the caller's choice of the
    // first source settles the order in the target.
    for (int i = 0; i < one.GetReferencedProfilCount(); ++i)
        if (const c_RuMnPrProfil* shared = one.GetReferencedProfil(i); shared && other.RefersTo(*shared))
            target.AddReferencedProfil(*shared);
    // A type that only one of the two has deleted stays in the target.
    for (const c_RuMnPrElemTipId& type : one.GetDeletedTypes())
        if (other.GetDeletedTypes().Contains(type)) target.RemoveElement(type);
}

using Elements = std::vector<const c_RuMnPrElement*>;

// In the order of their types.
Elements ElementsOfUser(Section section) {
    // The pointers are borrowed from the section's own profile: they hold only as long as its
    // elements do.
    Elements elements;
    const c_RuMnPrProfil& profile = section.GetProfil();
    for (int i = 0; i < profile.GetTmplCount(); ++i)
        for (const c_RuMnPrElement& element : profile.GetTmpl(i)->GetElements().Items())
            if (section.IsOfUser(element)) elements.push_back(&element);
    return elements;
}

const c_RuMnPrElement* FindOfType(const auto& elements, std::int32_t number) {
    const auto found =
        std::ranges::find_if(elements, [&](const auto& one) { return one->GetElemTipId().number == number; });
    // The double dereference gives a plain pointer for lists of raw pointers and of unique_ptr
    // alike.
    return found == elements.end() ? nullptr : &**found;
}

// With what characteristic profiles give it, the last one first.
Elements AllElementsOfUser(Section section) {
    // The section's own elements go in first, so a characteristic profile can't replace one of the
    // same type. If it has 5 and 9 of its own, the last profile 7 and 9, and the one before that 7
    // and 8, the result is 5, 7, 8 and 9, with 7 from the last profile.
    Elements elements = ElementsOfUser(section);
    const std::vector<const c_RuMnPrProfil*> characteristics = section.GetCharacteristicProfiles();
    for (const c_RuMnPrProfil* const profile : std::views::reverse(characteristics))
        for (int i = 0; i < profile->GetTmplCount(); ++i)
            for (const c_RuMnPrElement& element : profile->GetTmpl(i)->GetElements().Items())
                if (const c_RuMnPrElemTipId& type = element.GetElemTipId();
                    !FindOfType(elements, type.number) &&
                    !section.GetProfil().GetDeletedTypes().Contains(type) && section.IsOfUser(element))
                    elements.push_back(&element);
    // The profiles' elements were appended behind the others. The order by type has to be restored
    // here, since lists are later compared pair by pair.
    std::ranges::stable_sort(elements, {}, [](const auto* one) { return one->GetElemTipId().number; });
    return elements;
}

// Without what they share: a section between them refers to that too.
std::pair<Elements, Elements> ElementsToCompare(Section one, Section other) {
    const Elements all = AllElementsOfUser(one), others = AllElementsOfUser(other);
    const auto without = [](Elements elements, const Elements& shared) {
        // Shared means the same object, reached through a profile to which both refer. Two equal
        // elements that each section has for itself stay in both lists.
        std::erase_if(elements, [&](const auto* element) { return std::ranges::count(shared, element) > 0; });
        return elements;
    };
    return {without(all, others), without(others, all)};
}

// Finds what an element is built on by saving it: the collector must exist before Save runs, and
// the record itself is dropped. Should an element name its own type, that does no harm below,
// because it is found in the lists that have the element.
std::vector<std::int32_t> TypesNamedBy(const c_RuMnPrElement& element) {
    WrittenTypes types;
    RecordWriter record;
    element.Save(record);
    return types.numbers;
}

// Whose form an element has that the two sections make in different ways: nobody's, since it is left out, or
// that of one of them.
enum class StepForm { None, Before, After };

// Exactly halfway counts as the one before, as it does in PassEditsToAutomaticSections.
StepForm NearerForm(double share) {
    return share > 0.5 ? StepForm::After : StepForm::Before;
}

// Null where either is built on something that the other's section lacks.
std::unique_ptr<c_RuMnPrElement> CopyAtStep(const c_RuMnPrElement& one, const Elements& all,
                                            const c_RuMnPrElement& other, const Elements& others,
                                            StepForm form) {
    // A named type is an obstacle only where the element's own section has it and the opposite one
    // hasn't. One that is in neither list, such as one dropped as shared, doesn't count.
    const auto isBuiltOnShared = [](const c_RuMnPrElement& element, const Elements& own,
                                    const Elements& opposite) {
        return std::ranges::none_of(TypesNamedBy(element), [&](std::int32_t type) {
            return FindOfType(own, type) && !FindOfType(opposite, type);
        });
    };
    // Both elements must pass, though only one of them is copied: the result is then the same kind
    // of answer on either side of the middle.
    const bool isPossible = form != StepForm::None && CanStepTo(one, other) &&
                            isBuiltOnShared(one, all, others) && isBuiltOnShared(other, others, all);
    return isPossible ? (form == StepForm::Before ? one : other).Clone() : nullptr;
}

using NewElements = std::vector<std::unique_ptr<c_RuMnPrElement>>;

// Takes out what is built on one of all the elements that isn't among these. A layer that is trimmed at a
// wall needs none: the other section has it so, without the wall.
void EraseBaseless(auto& elements, const Elements& all, const Elements& others = {}) {
    // Say a layer of type 7 names a wall of type 4. If the other section's layer names 4 too but
    // that section has no 4, the layer may stay without it. Without `others` this is false for
    // all.
    const auto needsNone = [&](const auto& element, std::int32_t type) {
        const c_RuMnPrElement* const other = FindOfType(others, element->GetElemTipId().number);
        return other && !FindOfType(others, type) && std::ranges::count(TypesNamedBy(*other), type) > 0;
    };
    // A base counts as lost only if it was in `all` to begin with; types that were never there are
    // no reason to drop anything.
    const auto lacksItsBase = [&](const auto& element) {
        return std::ranges::any_of(TypesNamedBy(*element), [&](std::int32_t type) {
            return FindOfType(all, type) && !FindOfType(elements, type) && !needsNone(element, type);
        });
    };
    // Searches from the start after each removal, since that may take away the base of another: if
    // 3 is built on 2 and 2 on 1, a missing 1 takes out 2 and then 3. Each round shortens the
    // list, so it ends.
    for (auto one = elements.end(); (one = std::ranges::find_if(elements, lacksItsBase)) != elements.end();)
        elements.erase(one);
}

// What a section at that share of the way has of the elements that both have, unless it is built on something
// that it lacks.
NewElements ElementsBetween(Section before, Section after, double share, StepForm form) {
    // Follows the type order of the list before, so that the result can be compared one by one
    // with ElementsOfUser.
    const auto [all, others] = ElementsToCompare(before, after);
    NewElements elements;
    for (const c_RuMnPrElement* const one : all) {
        const c_RuMnPrElement* const other = FindOfType(others, one->GetElemTipId().number);
        auto between = other ? MakeBetween(*one, *other, share) : nullptr;
        // A copy is only the second choice, for a pair that can't be interpolated. With
        // StepForm::None such a pair is left out, which HasStep and FindTypesThatDiffer use to
        // find it.
        if (!between && other) between = CopyAtStep(*one, all, *other, others, form);
        if (between) elements.push_back(std::move(between));
    }
    EraseBaseless(elements, all, others);
    return elements;
}

bool HasStep(Section before, Section after, double share) {
    // The two lists differ only in the step forms, so a longer first one shows that at least one
    // element is there as a copy. With one wall interpolated and one at a step it is 2 against 1.
    return ElementsBetween(before, after, share, NearerForm(share)).size() >
           ElementsBetween(before, after, share, StepForm::None).size();
}

double ShareOfWay(Section section, Section before, Section after) {
    return ShareBetween(StationOf(section), StationOf(before), StationOf(after));
}

OwnMeasures MeasuresAtShare(Section before, Section after, double share) {
    OwnMeasures measures = MeasuresOf(before);
    const OwnMeasures others = MeasuresOf(after);
    // Share 0 gives the measure before and 1 the one after: 2 and 3 at 0.25 make 2.25. A measure
    // that either section lacks stays empty rather than being taken from one side.
    for (std::size_t i = 0; i < measures.size(); ++i)
        measures[i] = measures[i] && others[i] ? std::optional(std::lerp(*measures[i], *others[i], share))
                                               : std::nullopt;
    return measures;
}

bool AreSame(const auto& elements, const auto& others) {
    // Compares position by position, so both lists must be in the same order. Different lengths
    // are never the same.
    return std::ranges::equal(elements, others, [](const auto& one, const auto& other) {
        return HaveSameDefinition(*one, *other);
    });
}

bool AreSame(const OwnMeasures& measures, const OwnMeasures& others) {
    constexpr double Same = 1e-6;  // metres
    return std::ranges::equal(measures, others, [](const auto& one, const auto& other) {
        // Two empty measures are the same, but an empty one differs from any value, also from 0.
        return one && other ? std::abs(*one - *other) < Same : one == other;
    });
}

void TakeMeasures(c_RuMnPrProfilDef& section, Section before, Section after) {
    auto* const measured = dynamic_cast<MeasuredSection*>(&section);
    // A kind of section without measures keeps its flags as well.
    if (!measured) return;
    measured->TakeOwnMeasures(MeasuresBetween(before, after, StationOf(section)));
    section.SetFlags(section.GetFlags() | PrProfilDefFlag::HasRunningMeasures);
}

std::uint32_t GroundSourcesOf(Section section) {
    return section.GetFlags() & GroundSources;
}

bool IsMadeByList(Section section) {
    return section.GetFlags() & (Flag::AtInterval | Flag::AtMainPoint);
}

// The list makes its own sections on the surface. Those that the user has added have more from the start.
bool HasChosenGround(Section section) {
    // Near points are the sign of a choice here: the surface alone is what a section of the list
    // has anyway.
    return IsMadeByList(section) && section.HasFlags(Flag::TerrainFromNearPoints);
}

// In a stretch with a chosen source, one on the surface is a hole.
bool HasGroundBetween(Section section, Section before, Section after) {
    const bool isChosen = HasChosenGround(section) || (HasChosenGround(before) && HasChosenGround(after));
    // Only sections made by the list are held to the source of their stretch. One that the user
    // has put in passes with any source.
    return !isChosen || !IsMadeByList(section) ||
           GroundSourcesOf(section) == GroundSourcesBetween(before, after);
}

// But for where the ground comes from.
bool AreBuiltAlike(Section a, Section b) {
    // Only the section's own elements are compared one by one; those from characteristic profiles
    // are covered by comparing the profiles, which must be the same objects in the same order. The
    // order of deletions doesn't matter.
    return AreSame(ElementsOfUser(a), ElementsOfUser(b)) && AreSame(MeasuresOf(a), MeasuresOf(b)) &&
           a.GetCharacteristicProfiles() == b.GetCharacteristicProfiles() &&
           std::ranges::is_permutation(a.GetProfil().GetDeletedTypes(), b.GetProfil().GetDeletedTypes());
}

// Those of the first list that the second one has as well.
template <typename List>
List Common(List list, const List& other) {
    // Keeps the order of the first list, on which the comparison of profiles in HoldsWhatBothHave
    // depends.
    std::erase_if(list, [&](const auto& one) { return std::ranges::find(other, one) == other.end(); });
    return list;
}

// Without the lines that every section has, also where the user hasn't changed them, as a river's bed and
// slopes.
Elements WithoutCommon(Elements elements, Section section) {
    const c_RuMnPrProfil& common = section.GetDesignObject()->GetPrProfil();
    std::erase_if(elements, [&](const auto* one) { return common.FindTmplElement(one->GetElemTipId()); });
    return elements;
}

}  // namespace

OwnMeasures MeasuresOf(Section section) {
    const auto* const measured = dynamic_cast<const MeasuredSection*>(&section);
    return measured ? measured->GetOwnMeasures() : OwnMeasures();
}

OwnMeasures MeasuresBetween(Section before, Section after, double stac) {
    return MeasuresAtShare(before, after, ShareBetween(stac, StationOf(before), StationOf(after)));
}

OwnMeasures MeasuresAt(const c_RuMnPrProfilDefSeznam& sections, double stac) {
    int next = -1;
    // A section within the tolerance answers for itself, even if it has no measures. Only where
    // there is none are the neighbours asked, and beyond the outermost section the result is
    // empty.
    if (const int there = sections.FindByStac(stac, next, SameStation); there >= 0)
        return MeasuresOf(*sections.GetAt(there));
    const auto [before, after] = sections.FindNeighbours(stac);
    return before && after ? MeasuresBetween(*before, *after, stac) : OwnMeasures();
}

// Adds to the section and takes out only types deleted in both: other elements that it has already
// stay.
bool TakeFromNeighbours(c_RuMnPrProfilDef& added, Section before, Section after) {
    TakeMeasures(added, before, after);
    TakeChoicesOfBoth(added.GetProfil(), before.GetProfil(), after.GetProfil());
    const double share = ShareOfWay(added, before, after);
    for (auto& element : ElementsBetween(before, after, share, NearerForm(share))) {
        // One that is there again keeps what it has of it: undo of an earlier edit knows it by that.
        const c_RuMnPrElement* const there = added.GetProfil().FindTmplElement(element->GetElemTipId());
        if (!there || !HaveSameDefinition(*there, *element)) added.GetProfil().AddElement(std::move(element));
    }
    // Depends on the two neighbours and the share alone, not on what the added section had before.
    return HasStep(before, after, share);
}

void TakeWhatAllHave(c_RuMnPrProfilDef& added, std::span<const c_RuMnPrProfilDef* const> all) {
    // Comparing the two nearest sections needs two; this also keeps front() and back() valid
    // below.
    if (all.size() < 2) return;
    const bool isBefore = StationOf(added) < StationOf(*all.front());
    // Only a place strictly outside goes on. With sections from 100 to 300, stations 50 and 350
    // do, while 100, 200 and 300 get nothing.
    if (!isBefore && StationOf(added) <= StationOf(*all.back())) return;
    Section outermost = isBefore ? *all.front() : *all.back();
    const c_RuMnPrProfilDef* const next = isBefore ? all[1] : all[all.size() - 2];
    const Elements ofOutermost = AllElementsOfUser(outermost);
    Elements elements = ofOutermost;
    std::vector<const c_RuMnPrProfil*> profiles = outermost.GetCharacteristicProfiles();
    c_RuMnPrElemTipIdArray deleted = outermost.GetProfil().GetDeletedTypes();
    for (const c_RuMnPrProfilDef* const section : all) {
        if (elements.empty() && profiles.empty() && deleted.empty()) return;
        // Starting from the outermost section's elements, each section strikes out the types that
        // it lacks. Only the next one must also have the same definition, so a wall that changes
        // its height farther on is still taken over.
        std::erase_if(elements, [&, others = AllElementsOfUser(*section)](const c_RuMnPrElement* one) {
            const c_RuMnPrElement* const other = FindOfType(others, one->GetElemTipId().number);
            return !other || (section == next && !HaveSameDefinition(*one, *other));
        });
        profiles = Common(std::move(profiles), section->GetCharacteristicProfiles());
        deleted = Common(std::move(deleted), section->GetProfil().GetDeletedTypes());
    }
    // Lines of the common profile are left out of the possible bases: an element built on one of
    // them doesn't fall away because the user's version of that line did.
    EraseBaseless(elements, WithoutCommon(ofOutermost, outermost));
    for (const c_RuMnPrProfil* const profile : profiles) added.GetProfil().AddReferencedProfil(*profile);
    for (const c_RuMnPrElemTipId& type : deleted) added.GetProfil().RemoveElement(type);
    // An element that comes with one of the profiles just added isn't cloned. If its profile
    // wasn't common to all, it is cloned and becomes the section's own.
    for (const c_RuMnPrElement* const element : elements)
        if (std::ranges::none_of(profiles, [&](const c_RuMnPrProfil* profile) {
                return profile->FindTmplElement(element->GetElemTipId()) == element;
            }))
            added.GetProfil().AddElement(element->Clone());
}

c_RuMnPrElemTipIdArray FindTypesThatDiffer(Section before, Section after) {
    const auto [all, others] = ElementsToCompare(before, after);
    // Holds only what can be interpolated halfway and keeps its base. A type that both lists have
    // and this one lacks is therefore one that differs.
    const auto shared = ElementsBetween(before, after, 0.5, StepForm::None);
    c_RuMnPrElemTipIdArray types;
    for (const c_RuMnPrElement* const element : all)
        if (const c_RuMnPrElemTipId& type = element->GetElemTipId();
            FindOfType(others, type.number) && !FindOfType(shared, type.number))
            types.push_back(type);
    return types;
}

std::uint32_t GroundSourcesBetween(Section before, Section after) {
    const std::uint32_t shared = GroundSourcesOf(before) & GroundSourcesOf(after);
    const bool isSurveyed = (before.GetFlags() | after.GetFlags()) & Flag::TerrainFromPoints;
    // Surface and near points on one side and near points on the other give near points. Without a
    // common source, or if either section has TerrainFromPoints, it is the surface.
    return shared && !isSurveyed ? shared : Flag::TerrainFromSurface;
}

bool HoldSameWork(Section a, Section b) {
    // Different sources matter only if at least one of the two is a chosen one.
    const bool haveSameGround =
        GroundSourcesOf(a) == GroundSourcesOf(b) || (!HasChosenGround(a) && !HasChosenGround(b));
    return haveSameGround && AreBuiltAlike(a, b);
}

bool HoldsWhatBothHave(Section section, Section before, Section after, double share) {
    if (!HasGroundBetween(section, before, after)) return false;
    // Between two that are alike there is nothing to interpolate, so the share plays no part and
    // the section must simply match them.
    if (AreBuiltAlike(before, after)) return AreBuiltAlike(section, before);
    // In an older file it has the nearer one's slope too.
    const auto hasFormOf = [&](Section nearer, StepForm form) {
        // Has each type that ElementsBetween can return, since that works on a part of this list.
        // The lookup below is dereferenced unchecked because of that.
        const Elements all = AllElementsOfUser(nearer);
        const auto isFrom = [&](const auto& own, const auto& between) {
            return HaveSameDefinition(*own, *between) ||
                   HaveSameDefinition(*own, *FindOfType(all, between->GetElemTipId().number));
        };
        return std::ranges::equal(ElementsOfUser(section), ElementsBetween(before, after, share, form),
                                  isFrom);
    };
    // One that lacks a wall there stands in a gap between two of them.
    const bool holdsElements =
        section.HasFlags(Flag::AtStep)
            ? hasFormOf(before, StepForm::Before) || hasFormOf(after, StepForm::After)
            : !HasStep(before, after, share) &&
                  AreSame(ElementsOfUser(section), ElementsBetween(before, after, share, StepForm::None));
    // The profiles must come in the order of the section before, as TakeFromNeighbours adds them;
    // the deletions may come in any order.
    return holdsElements && AreSame(MeasuresOf(section), MeasuresAtShare(before, after, share)) &&
           section.GetCharacteristicProfiles() ==
               Common(before.GetCharacteristicProfiles(), after.GetCharacteristicProfiles()) &&
           std::ranges::is_permutation(
               section.GetProfil().GetDeletedTypes(),
               Common(before.GetProfil().GetDeletedTypes(), after.GetProfil().GetDeletedTypes()));
}

bool IsEndOfChosenGround(const c_RuMnPrProfilDef* before, Section section, const c_RuMnPrProfilDef* after) {
    const auto hasOther = [&](const c_RuMnPrProfilDef* neighbour) {
        // A missing neighbour is no other source, so a chosen stretch that runs to the road's end
        // doesn't end there.
        return neighbour && GroundSourcesOf(*neighbour) != GroundSourcesOf(section);
    };
    return HasChosenGround(section) && (hasOther(before) || hasOther(after));
}

bool HoldsDrawnWork(Section section) {
    // Measures alone don't count as drawn work, but elements that come from characteristic
    // profiles do.
    return !AllElementsOfUser(section).empty() || !section.GetCharacteristicProfiles().empty() ||
           !section.GetProfil().GetDeletedTypes().empty();
}

bool LacksElementsOf(Section section, Section other) {
    // Matches by type number, and a wall from a characteristic profile counts as much as one of
    // the section's own.
    return std::ranges::any_of(AllElementsOfUser(other), [own = AllElementsOfUser(section)](const auto* one) {
        return !FindOfType(own, one->GetElemTipId().number);
    });
}

std::string RecordOfWork(Section section) {
    if (!section.HoldsUserWork() && !HasChosenGround(section)) return {};
    RecordWriter work;
    work.UInt32(section.GetFlags() & (GroundSources | Flag::TerrainFromPoints | Flag::NamedByUser));
    // A name that isn't the user's is written as empty, so that a change to it doesn't look like a
    // change of his work.
    WriteRecordText(work, section.HasFlags(Flag::NamedByUser) ? section.GetName() : "");
    WriteRecordText(work, section.GetDescription());
    section.GetAddedPoints().Write(work);
    section.GetRemovedPoints().Write(work);
    // Writes identities, not contents: the record changes when an element is replaced by another
    // object, even by an equal one.
    work.List(ElementsOfUser(section), [&](const auto* element) { element->GetId().Save(work); });
    work.List(section.GetCharacteristicProfiles(), [&](const auto* one) { one->GetId().Save(work); });
    work.List(section.GetProfil().GetDeletedTypes(), [&](const auto& type) { work.Int32(type.number); });
    // NAN marks a measure that is missing, so that it can't be taken for one of 0.
    for (const std::optional<double>& measure : MeasuresOf(section)) work.Real(measure.value_or(NAN));
    return work.Take();
}

void TieToGradeLine(c_RuMnPrProfilDef& section) {
    // Goes through the section's own profile only; elements of characteristic profiles are left as
    // they are.
    for (int i = 0; i < section.GetProfil().GetTmplCount(); ++i)
        for (c_RuMnPrElement& element : section.GetProfil().GetTmpl(i)->GetElements().Items())
            if (section.IsOfUser(element)) TieToGradeLine(element, section.GetProfil());
}

void FillAutomaticSections(const c_RuMnPrProfilDefSeznam& sections, const c_RuMnPrElemTipIdArray* types) {
    // Only fills gaps: an edited element that an automatic section has already reaches it through
    // PassEditsToAutomaticSections instead.
    ForEachBetweenFixed(sections, [&](auto& before, auto& automatic, auto& after) {
        TakeLackingElements(automatic.GetProfil(), before.GetProfil(), after.GetProfil(), types);
    });
}

void PassEditsToAutomaticSections(const c_RuMnPrProfilDefSeznam& sections) {
    ForEachBetweenFixed(sections, [](auto& before, auto& automatic, auto& after) {
        c_RuMnPrProfil *nearer = &before.GetProfil(), *farther = &after.GetProfil();
        // From here on the pointers tell near from far. The measures below still need the order
        // along the road, as they are interpolated from before to after.
        if (ShareOfWay(automatic, before, after) > 0.5) std::swap(nearer, farther);
        TakeMeasures(automatic, before, after);
        TakeChoicesOfBoth(automatic.GetProfil(), *nearer, *farther);
        // Unlike FillAutomaticSections, doesn't ask whether the automatic section has the type
        // already, so that edits get through. At share 0.3 the copies come from the section
        // before, at 0.7 from the one after.
        for (const c_RuMnPrElement& element : nearer->GetFirstTmpl().GetElements().Items())
            if (farther->FindTmplElement(element.GetElemTipId()))
                automatic.GetProfil().AddElement(element.Clone());
    });
}
