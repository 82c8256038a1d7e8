/*
 * Evaluates a cross section from the elements of referenced profiles, those of its own templates,
 * and redefinitions that bind points to axes and grade lines. Calculate walks the references depth
 * first, empties each evaluated set on the way down and fills it by Merge on the way up, so a
 * referenced set is ready when the profile above copies it. Within Merge, templates,
 * redefinitions, tilting, trimming and hiding work on m_elements in turn, each on what the step
 * before has left. Templates hold the definitions and outlast this, while m_elements is derived
 * from them.
 */
#include "xsection/profile/Profile.h"

#include "xsection/elements/AreaTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/LaneTilt.h"
#include "xsection/profile/StandIns.h"
#include "xsection/profile/TrimAndExtend.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ProfileDefinition.h"

#include <algorithm>
#include <unordered_set>

namespace {

// Of what comes from elsewhere, the user has drawn only that.
bool IsOfCharacteristic(const c_RuMnPrProfilDef* section, const c_RuMnPrElemTipId& type) {
    // Without a section the list stays empty and the answer is false. The types are collected
    // through the references of the characteristic profiles too, not just from their own
    // templates.
    c_RuMnPrElemTipIdArray types;
    if (section)
        for (const c_RuMnPrProfil* const characteristic : section->GetCharacteristicProfiles())
            characteristic->CollectElemTipIds(types);
    return types.Contains(type);
}

}  // namespace

c_RuMnPrProfil::c_RuMnPrProfil(const SectionedRoute* designObject, const c_RuMnPrProfilDef* definition)
    : c_RuMnBaseObject(ObjectType::Profile), m_designObject(designObject), m_definition(definition) {
    GetFirstTmpl();
}

c_RuMnPrProfil::c_RuMnPrProfil(const c_RuMnPrProfil& other) : c_RuMnBaseObject(other) {
    CopyFrom(other);
}

c_RuMnPrProfil::~c_RuMnPrProfil() = default;

void c_RuMnPrProfil::CopyFrom(const c_RuMnPrProfil& other) {
    // Copying onto itself would clear m_templates first and then find nothing to copy.
    if (&other == this) return;
    m_designObject = other.m_designObject;
    m_definition = other.m_definition;
    m_name = other.m_name;
    m_referenced = other.m_referenced;
    m_templates.clear();
    for (const auto& tmpl : other.m_templates)
        m_templates.push_back(std::make_unique<c_RuMnPrProfilTmpl>(*tmpl, this));
    m_deletedTypes = other.m_deletedTypes;
    CopyIntoEvaluated(other.m_elements);
    m_redefinitions = other.m_redefinitions;
    m_nextDescriptionNumber = other.m_nextDescriptionNumber;
}

void c_RuMnPrProfil::Reset() {
    m_referenced.clear();
    // Under another id, the first would make a saved workspace another one after each calculation.
    if (!m_templates.empty()) {
        // There is at least one template here, so resize never grows the array and makes no null
        // entry.
        m_templates.resize(1);
        m_templates.front()->Clear();
    }
    m_redefinitions.clear();
}

SectionedRoute* c_RuMnPrProfil::GetDesignObject() const {
    return m_designObject.GetObjectPtr<SectionedRoute>();
}

c_RuMnPrProfilDef* c_RuMnPrProfil::GetProfilDef() const {
    return m_definition.GetObjectPtr<c_RuMnPrProfilDef>();
}

c_RuMnPrElemTipMap* c_RuMnPrProfil::GetElemTipMap() const {
    SectionedRoute* const object = GetDesignObject();
    return object ? &object->GetPrElemTipMap() : nullptr;
}

void c_RuMnPrProfil::SetDesignObject(const SectionedRoute* designObject) {
    m_designObject.SetObject(designObject);
}

void c_RuMnPrProfil::SetProfilDef(const c_RuMnPrProfilDef* definition) {
    m_definition.SetObject(definition);
}

c_RuMnPrProfilTmpl& c_RuMnPrProfil::GetFirstTmpl() {
    if (m_templates.empty()) m_templates.push_back(std::make_unique<c_RuMnPrProfilTmpl>());
    return *m_templates.front();
}

c_RuMnPrProfilTmpl* c_RuMnPrProfil::GetTmpl(int index) const {
    return index >= 0 && index < GetTmplCount() ? m_templates[index].get() : nullptr;
}

const c_RuMnPrElement* c_RuMnPrProfil::FindTmplElement(const c_RuMnPrElemTipId& type) const {
    const c_RuMnPrProfilTmpl* tmpl = m_templates.FindHolderOf(type);
    return tmpl ? tmpl->FindElement(type) : nullptr;
}

c_RuMnPrElement* c_RuMnPrProfil::FindTmplElement(const c_RuMnPrElemTipId& type) {
    return const_cast<c_RuMnPrElement*>(std::as_const(*this).FindTmplElement(type));
}

c_RuMnPrElemTipId c_RuMnPrProfil::AddElement(std::unique_ptr<c_RuMnPrElement> element) {
    // Read before the move below, which leaves element null.
    const c_RuMnPrElemTipId type = element->GetElemTipId();
    element->SetOwnerProfile(this);
    GetFirstTmpl().AddElement(std::move(element));
    return type;
}

bool c_RuMnPrProfil::PutElementInTmpl(std::unique_ptr<c_RuMnPrElement>& element) {
    element->SetOwnerProfile(this);
    c_RuMnPrProfilTmpl* tmpl = m_templates.FindHolderOf(element->GetElemTipId());
    // The element is moved only when a template with its type was found, which is why it comes by
    // reference. Its owner has been set by then in either case.
    return tmpl && tmpl->AddElement(std::move(element));
}

bool c_RuMnPrProfil::RemoveElement(const c_RuMnPrElemTipId& type) {
    // A type that is both in a template here and in a referenced profile takes two calls to
    // vanish: the first removes the template's element, so that the referenced one shows after the
    // next Calculate, and the second puts the type on the deleted list.
    if (c_RuMnPrProfilTmpl* tmpl = m_templates.FindHolderOf(type)) return tmpl->RemoveElement(type);
    if (!m_deletedTypes.Contains(type)) m_deletedTypes.push_back(type);
    return true;
}

void c_RuMnPrProfil::RemoveFirstTmplElement(const c_RuMnPrElemTipId& type) {
    // Unlike RemoveElement, this leaves later templates and the deleted types alone.
    GetFirstTmpl().RemoveElement(type);
}

void c_RuMnPrProfil::RemoveTmplXlines() {
    for (const auto& tmpl : m_templates) tmpl->RemoveXlines();
}

// Without recursion, since a file may hold a circle of references or a chain of any length.
template <typename Profile, typename Reach, typename Leave>
void c_RuMnPrProfil::Walk(Profile& start, Reach reach, Leave leave) {
    struct Step {
        Profile* profile;
        int next = 0;
    };
    // Lets each profile in once, even when several refer to it. If A refers to B and C, and B to
    // C, then reach gets A, B, C and leave gets C, B, A.
    std::unordered_set<Profile*> reached{&start};
    std::vector<Step> path{{&start}};
    reach(start);
    while (!path.empty()) {
        Profile& profile = *path.back().profile;
        // The references are used up, so all that this profile builds on has been left before it,
        // except one that closes a circle and is still on the path.
        if (path.back().next == profile.GetReferencedProfilCount()) {
            leave(profile);
            path.pop_back();
        } else if (Profile* next = profile.GetReferencedProfil(path.back().next++);
                   next && reached.insert(next).second) {
            reach(*next);
            path.push_back({next});
        }
    }
}

// The walk starts at the candidate, so it meets this profile if the candidate is this one or leads
// to it. Circles that exist already can't keep it from ending. A profile that is referred to
// directly gives true without a second entry.
bool c_RuMnPrProfil::AddReferencedProfil(const c_RuMnPrProfil& profile) {
    bool closesCircle = false;
    Walk(
        profile, [&](const c_RuMnPrProfil& one) { closesCircle |= &one == this; }, [](auto&) {});
    if (closesCircle) return false;
    if (!RefersTo(profile)) m_referenced.push_back(c_RuMnObjectRef(&profile));
    return true;
}

bool c_RuMnPrProfil::RefersTo(const c_RuMnPrProfil& profile) const {
    return std::ranges::find(m_referenced, c_RuMnObjectRef(&profile)) != m_referenced.end();
}

bool c_RuMnPrProfil::RemoveReferencedProfil(c_RuMnBaseObjectId id) {
    return std::erase(m_referenced, c_RuMnObjectRef(id)) > 0;
}

void c_RuMnPrProfil::RemoveReferencedProfilesIf(const std::function<bool(const c_RuMnPrProfil*)>& unwanted) {
    std::erase_if(m_referenced, [&](const c_RuMnObjectRef& reference) {
        return unwanted(reference.GetObjectPtr<c_RuMnPrProfil>());
    });
}

c_RuMnPrProfil* c_RuMnPrProfil::GetReferencedProfil(int index) const {
    if (index < 0 || index >= GetReferencedProfilCount()) return nullptr;
    return m_referenced[index].GetObjectPtr<c_RuMnPrProfil>();
}

int c_RuMnPrProfil::CollectElemTipIds(c_RuMnPrElemTipIdArray& types) const {
    // Reads the templates and not the evaluated sets, so the result doesn't depend on whether
    // Calculate has run.
    const auto collect = [&](const c_RuMnPrProfil& profile) {
        for (const auto& tmpl : profile.m_templates) tmpl->CollectElemTipIds(types);
    };
    Walk(*this, collect, [](auto&) {});
    return static_cast<int>(types.size());
}

int c_RuMnPrProfil::CollectReferencedProfiles(c_RuMnObjectsRefList& profiles) const {
    const auto collect = [&](const c_RuMnPrProfil& profile) {
        const c_RuMnObjectRef reference(profile.GetId());
        if (&profile != this && std::ranges::find(profiles, reference) == profiles.end())
            profiles.push_back(reference);
    };
    Walk(*this, collect, [](auto&) {});
    return static_cast<int>(profiles.size());
}

void c_RuMnPrProfil::AddDodatnaOsRedefinicija(std::uint32_t kind, const c_RuMnPrElemTipId& axisType,
                                              const c_RuMnPrPointReference& point, bool horizontal,
                                              double value, bool hasSlope, double slope) {
    // The fields take slope before hasSlope, the parameters the other way round. The order of
    // calls matters too: IsReplaced lets a later redefinition displace an earlier one.
    m_redefinitions.push_back({kind, axisType, point, horizontal, value, slope, hasSlope});
}

void c_RuMnPrProfil::BeginEvaluation() {
    m_elements.CopyPointsForEvaluation();
    m_redefinitions.clear();
}

// Rebuilds the evaluated sets of all profiles that this one refers to as well, so pointers into
// those sets go bad too.
bool c_RuMnPrProfil::Calculate(bool force) {
    // Emptied when they are reached, the profiles of a circle give nothing to the one that closes it.
    Walk(
        *this, [](c_RuMnPrProfil& profile) { profile.m_elements.DeleteAll(); },
        [](c_RuMnPrProfil& profile) { profile.Merge(); });
    // Merge moves points after others have been calculated from them, so everything is calculated
    // once more from the final definitions.
    m_elements.ResetAll();
    m_elements.Calculate(nullptr, force);
    return true;
}

bool c_RuMnPrProfil::HasCommands() const {
    return std::ranges::any_of(m_elements.Items(),
                               [](const c_RuMnPrElement& element) { return !element.GetCommands().empty(); });
}

bool c_RuMnPrProfil::HasNothingBut(const c_RuMnPrProfil& other) const {
    const auto isEmpty = [](const auto& tmpl) { return tmpl->GetElements().GetCount() == 0; };
    // A count of one together with RefersTo proves that `other` is the sole reference.
    return m_deletedTypes.empty() && GetReferencedProfilCount() == 1 && RefersTo(other) &&
           std::ranges::all_of(m_templates, isEmpty);
}

bool c_RuMnPrProfil::TakeOverFrom(c_RuMnPrProfil& other, bool force) {
    if (!HasNothingBut(other)) return false;
    // The set is moved out, not copied, so `other` has an empty one until it is calculated again.
    m_elements = std::exchange(other.m_elements, {});
    for (const auto& tmpl : other.m_templates)
        for (const c_RuMnPrElement& element : tmpl->GetElements().Items())
            if (!m_elements.FindElement(element.GetElemTipId()))
                m_elements.AddElement(c_RuMnPrElement::CreateCopy(element, this));
    // The elements that were moved over still name `other` as their owner.
    for (c_RuMnPrElement& element : m_elements.Items()) element.SetOwnerProfile(this);
    if (force) m_elements.ResetAll();
    m_elements.Calculate(nullptr, force);
    if (!HasCommands()) return true;
    // Trimmed once, elements at which others were trimmed may lie elsewhere.
    TrimElements();
    m_elements.ResetAll();
    m_elements.Calculate(nullptr, true);
    return true;
}

// Of two lines to which the user has bound a point, the later one holds alone: from the place on the former
// one it would go on at that one's height.
bool c_RuMnPrProfil::IsReplaced(const c_RuMnDodatnaOsRedefinicija& former,
                                std::span<const c_RuMnDodatnaOsRedefinicija> later) const {
    return former.kind == ElementPointMode::User && std::ranges::any_of(later, [&](const auto& one) {
               return one.kind == former.kind && one.point == former.point &&
                      one.horizontal == former.horizontal && m_elements.FindElement(one.axisType);
           });
}

// Neither built by the calculation nor an edited part of what it builds.
bool c_RuMnPrProfil::IsOfUser(const c_RuMnPrElemTipId& type) const {
    const c_RuMnPrProfilDef* const section = GetProfilDef();
    // Only the profile that the section itself holds can give true; one that is merely linked to
    // the section gives false.
    if (!section || &section->GetProfil() != this) return false;
    const c_RuMnPrElement* const own = FindTmplElement(type);
    if (own && !own->IsStorable()) return false;
    // Where a referenced profile of the same section has the type too, the element here is an
    // edited part of what was built. A type that comes from a profile of another definition still
    // counts as the user's.
    for (int i = 0; i < GetReferencedProfilCount(); ++i)
        if (const c_RuMnPrProfil* const other = GetReferencedProfil(i);
            other && other->GetProfilDef() == section && other->FindTmplElement(type))
            return false;
    return true;
}

void c_RuMnPrProfil::SetStandIns() {
    const c_RuMnPrProfilDef* const section = GetProfilDef();
    const c_RuMnPrElemTipMap* const types = GetElemTipMap();
    if (!section || !types || &section->GetProfil() != this) return;
    // The seekers are the user's own elements and the types of the characteristic profiles. Each
    // entry in lines pairs two types, and is made only where the design object knows both names.
    c_RuMnPrElementArray::StandIns standIns;
    for (const auto& tmpl : m_templates)
        for (const c_RuMnPrElement& element : tmpl->GetElements().Items())
            if (section->IsOfUser(element)) standIns.seekers.push_back(element.GetElemTipId());
    for (const c_RuMnPrProfil* const characteristic : section->GetCharacteristicProfiles())
        characteristic->CollectElemTipIds(standIns.seekers);
    // Without seekers the pairs would serve no element, so the set is left without any.
    if (standIns.seekers.empty()) return;
    for (const auto& [berm, shoulder] : BermsAndShoulders)
        if (const auto* one = types->FindByName(berm), *other = types->FindByName(shoulder); one && other)
            standIns.lines.emplace_back(one->id, other->id);
    if (const auto* axis = types->FindByName(AxisPointName), *track = types->FindByName(TrackPointName);
        axis && track)
        standIns.lines.emplace_back(axis->id, track->id);
    m_elements.SetStandIns(std::move(standIns));
}

// Fills the evaluated set, once those of the referenced profiles are filled.
void c_RuMnPrProfil::Merge() {
    for (int i = 0; i < GetReferencedProfilCount(); ++i) {
        const c_RuMnPrProfil* referenced = GetReferencedProfil(i);
        if (referenced && referenced != this) CopyIntoEvaluated(referenced->m_elements);
    }
    SetStandIns();
    EvaluateTemplates();
    // Filled in two steps. The horizontal lane redefinitions are needed while the others are
    // applied; the points of widening grade lines join them only for the final tilt, so ApplyTo
    // doesn't see those.
    std::vector<c_RuMnPrPointReference> laneEdges;
    for (const c_RuMnDodatnaOsRedefinicija& redefinition : m_redefinitions)
        if (redefinition.horizontal && redefinition.kind == ElementPointMode::Lane)
            laneEdges.push_back(redefinition.point);
    // Of the grade lines that tilt asphalt, one of a widening is that of a motorway's exit lane. To another
    // at that edge the carriageway tilts first, as it would without the lane.
    const auto tilts = [](const c_RuMnDodatnaOsRedefinicija& one, int kind) {
        return !one.horizontal && one.kind == static_cast<std::uint32_t>(kind);
    };
    const auto isBesideExitLane = [&](const c_RuMnDodatnaOsRedefinicija& one) {
        return tilts(one, ElementPointMode::Lane) &&
               std::ranges::any_of(m_redefinitions, [&](const auto& other) {
                   return tilts(other, ElementPointMode::Widening) && other.point == one.point;
               });
    };
    // This pass applies and tilts at once, with no lane edges, so the whole carriageway follows
    // its own grade line. The widening's grade line at the same point is applied afterwards and
    // then moves that edge again.
    for (const c_RuMnDodatnaOsRedefinicija& redefinition : m_redefinitions) {
        if (!isBesideExitLane(redefinition)) continue;
        redefinition.ApplyTo(m_elements);
        TiltLanes(m_elements, redefinition.point.elementType, {});
    }
    for (auto one = m_redefinitions.begin(); one != m_redefinitions.end(); ++one)
        if (!isBesideExitLane(*one) && !IsReplaced(*one, {one + 1, m_redefinitions.end()}))
            one->ApplyTo(m_elements, IsOfUser(one->point.elementType), laneEdges);
    for (const c_RuMnDodatnaOsRedefinicija& redefinition : m_redefinitions)
        if (tilts(redefinition, ElementPointMode::Widening)) laneEdges.push_back(redefinition.point);
    // Tilting waits until all redefinitions are applied, so with both edges on grade lines the
    // first tilt already finds both. Several redefinitions may name the same surface, which is
    // then tilted once for each of them.
    for (const c_RuMnDodatnaOsRedefinicija& redefinition : m_redefinitions)
        if (tilts(redefinition, ElementPointMode::Widening) ||
            (tilts(redefinition, ElementPointMode::Lane) && !isBesideExitLane(redefinition)))
            TiltLanes(m_elements, redefinition.point.elementType, laneEdges);
    if (HasCommands()) {
        // What is trimmed, and at what, must lie where it will be in the end.
        m_elements.ResetAll();
        m_elements.Calculate(nullptr, true);
        TrimElements();
    }
    // Hiding comes last and removes nothing from the set, so the steps above can still use a
    // deleted element as a base. Areas that go with it are hidden too.
    for (const c_RuMnPrElemTipId& type : m_deletedTypes) {
        const bool isOfUser = IsOfCharacteristic(GetProfilDef(), type);
        m_elements.HideElement(type);
        for (const c_RuMnPrElemTipId& area : FindAreasGoingWith(m_elements, type, isOfUser))
            m_elements.HideElement(area);
    }
}

// A template may wait for a later one, so they take turns for as long as that gets any further.
void c_RuMnPrProfil::EvaluateTemplates() {
    // Makes all templates start afresh, so results of an earlier evaluation don't pass for
    // calculated ones.
    for (const auto& tmpl : m_templates) tmpl->ResetElements();
    bool isFirst = true;
    for (bool again = true; again; isFirst = false) {
        again = false;
        bool complete = true;
        for (const auto& tmpl : m_templates) {
            const bool isChanged = tmpl->Calculate(&m_elements, false) > 0;
            // The first round copies each template even if nothing in it could be calculated, so
            // its elements are at least present in the set. Later rounds copy only what has
            // changed.
            if (isFirst || isChanged) CopyIntoEvaluated(tmpl->GetElements());
            complete = complete && tmpl->IsCalculated();
            again = again || isChanged;
        }
        // Say the first template needs an element of the second. Round one calculates the second,
        // round two the first, and the loop ends as both are complete. If the first still can't be
        // calculated, round two changes nothing and ends the loop too, so a missing base doesn't
        // make it endless.
        again = again && !complete;
    }
}

// Evaluated elements are found by their profile and type, and need no ids.
void c_RuMnPrProfil::CopyIntoEvaluated(const c_RuMnPrElementArray& elements) {
    // The copies name this profile as their owner, so it is registered before the guard below
    // takes effect.
    RegisterInWorkspace();
    const WithoutIds withoutIds;
    m_elements.CopyElements(elements, this);
}

void c_RuMnPrProfil::TrimElements() {
    // Each command is carried out once, in the order of the elements, so a later one meets
    // elements that earlier ones have already trimmed. The points must have been calculated
    // beforehand; both callers here see to that and calculate again afterwards.
    for (c_RuMnPrElement& element : m_elements.Items())
        for (const c_RuMnPrElementCommand& command : element.GetCommands()) CarryOut(command, element, *this);
}

void c_RuMnPrProfil::MirrorElements() {
    // Works on the evaluated elements alone. The templates stay as they are, so the next Calculate
    // brings back the unmirrored section.
    for (c_RuMnPrElement& element : m_elements.Items()) element.MirrorX();
}
