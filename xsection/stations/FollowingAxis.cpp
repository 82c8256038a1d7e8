// How the sections follow an edit of the axis: one rule for all. What is the user's keeps its place in the
// plan, and with it the sections beside which his work begins, ends or changes, so that a wall stays as long
// as it was. The others go to the regular station that is nearest to where they stood, or with their curve.
// What isn't wanted any more waits for undo, and for an edit that wants it again.

#include "alignment/Alignment.h"
#include "alignment/Overlong.h"
#include "alignment/route/Route.h"
#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Format.h"
#include "platform/os/System.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ListedStations.h"
#include "xsection/stations/RegularStations.h"
#include "xsection/stations/StationList.h"
#include "xsection/stations/UndoOfPlaces.h"

namespace {

using Flag = PrProfilDefFlag;

enum class SectionText { OffAxis = 53300, GroundLeftBehind = 53301 };

// On the axis as it is now.
double StationWhereItStood(const c_RuMnPrProfilDef& section, const c_RuMnAlignment& axis) {
    const KnownPlace then = section.GetSampledPlace();
    return axis.IsEmpty() ? then.stac : axis.GetStacOfPlace(then);
}

// An end of the road that hardly moves takes its section along: a second one would come to stand beside it.
bool GoesWithEnd(const c_RuMnPrProfilDef& section, const c_RuMnAlignment& axis) {
    constexpr double SlightMove = 0.5;  // metres along the axis
    if (!section.GetPosition().GetRelativePos() || HasLostItsCurve(section.GetPosition())) return false;
    const double stac = StationOf(section);
    const bool isAtEnd = stac < SameStation || std::abs(stac - axis.GetEndStac()) < SameStation;
    return isAtEnd && std::abs(StationWhereItStood(section, axis) - stac) < SlightMove;
}

// Those whose main points an edit may have made or drawn apart: the changed curve and its neighbours, and
// after an insertion all that are new. After an edit of the whole axis, those that had sections.
std::vector<const c_RuMnKrivina*> CurvesToComplete(const c_RuMnPrProfilDefSeznam& sections,
                                                   AlignmentChange change, const c_RuMnKrivina* changed) {
    std::unordered_set<const c_RuMnKrivina*> known;
    for (const c_RuMnPrProfilDef& section : sections.Items()) known.insert(section.GetRelativeKrivina());
    std::vector<const c_RuMnKrivina*> curves;
    for (const c_RuMnKrivina& curve : sections.GetAlignment()->Items()) {
        const bool isNear = changed && std::abs(curve.GetIndex() - changed->GetIndex()) <= 1;
        const bool isWanted =
            changed ? change == AlignmentChange::Inserted && !known.contains(&curve) : known.contains(&curve);
        if (isNear || isWanted) curves.push_back(&curve);
    }
    return curves;
}

// Those about which the user is told once all have their places.
class SectionsToName {
public:
    explicit SectionsToName(SectionText text) : m_text(text) {}
    void Add(const c_RuMnPrProfilDef& section, double stac) {
        if (m_count++ == 0) m_first = section.GetDesignObject()->GetUnits().FormatStacValue(stac);
    }
    void Tell() const {
        if (m_count > 0) acutPrintf(LoadRuviString(m_text), m_count, m_first);
    }

private:
    SectionText m_text;
    int m_count = 0;
    std::string m_first;
};

}  // namespace

void c_RuMnPrProfilDefSeznam::FollowAxis(AlignmentChange change, const c_RuMnKrivina* curve) {
    const SectionSet replaceable = FindReplaceable();
    SectionSet unwanted;
    RegularStations regular(m_startStac, m_interval, m_alignment->GetEndStac());
    for (const c_RuMnAlgnPosDefinition& place : m_keptFree) regular.Take(place);
    for (c_RuMnPrProfilDef& section : Items()) {
        if (section.IsAutomatic() || replaceable.contains(&section)) continue;
        if (!GoesWithEnd(section, *m_alignment)) section.KeepPlace();
        regular.Take(section.GetPosition());
        if (!section.GetPosition().HasPoint() && section.IsOfList() && !section.HoldsUserWork())
            unwanted.insert(&section);
    }
    for (c_RuMnPrProfilDef& section : Items())
        if (replaceable.contains(&section) && !GoWhereWanted(section, regular)) unwanted.insert(&section);
    TakeOut(unwanted);
    SortByStac();
    TakeOut(FindMisplaced(replaceable));
    if (m_atCurveMainPoints)
        for (const c_RuMnKrivina* one : CurvesToComplete(*this, change, curve))
            AddAtCurveMainPointsRelative(one);
    AddIntervalDefs();
}

// False when the list has no more use for it.
bool c_RuMnPrProfilDefSeznam::GoWhereWanted(c_RuMnPrProfilDef& section, RegularStations& regular) const {
    if (section.HoldsUserWork()) section.TieWhereItStood();
    if (section.GetPosition().GetRelativePos()) return !HasLostItsCurve(section.GetPosition());
    if (!section.HasFlags(Flag::AtInterval)) return false;
    if (IsOverlong(*m_alignment)) return true;  // a mistyped coordinate, which costs no sections
    const double* const stac = regular.TakeNearest(StationWhereItStood(section, *m_alignment));
    if (stac) section.m_position.SetDefStac(*stac, false);
    return stac;
}

// Of the sections that the list can make again, those that have come to stand where the user's work is
// another, as when a curve takes its own along, and those that share their station with a better one.
auto c_RuMnPrProfilDefSeznam::FindMisplaced(const SectionSet& replaceable) const -> SectionSet {
    SectionSet misplaced, between;
    const c_RuMnPrProfilDef* before = nullptr;
    const auto check = [&](const c_RuMnPrProfilDef* after) {
        const bool isWithin = HoldSameWork(before, after);
        for (const c_RuMnPrProfilDef* section : std::exchange(between, {}))
            if (isWithin ? !HoldSameWork(before, section) : section->HoldsUserWork())
                misplaced.insert(section);
        before = after;
    };
    for (const c_RuMnPrProfilDef& section : Items())
        if (replaceable.contains(&section))
            between.insert(&section);
        else if (!section.IsAutomatic())
            check(&section);
    check(nullptr);

    const auto rankOf = [&](const c_RuMnPrProfilDef& section) {
        return !replaceable.contains(&section) ? 2 : section.HasFlags(Flag::AtMainPoint) ? 1 : 0;
    };
    const c_RuMnPrProfilDef* last = nullptr;
    for (const c_RuMnPrProfilDef& section : Items()) {
        if (section.IsAutomatic() || misplaced.contains(&section)) continue;
        const bool isShared = last && StationOf(section) - StationOf(*last) < SameStation;
        if (isShared && rankOf(section) < 2 && rankOf(section) <= rankOf(*last)) {
            misplaced.insert(&section);
            continue;
        }
        if (isShared && rankOf(*last) < 2) misplaced.insert(last);
        last = &section;
    }
    return misplaced;
}

// It is taken when it is next asked for. Only of what the user has put there he must know at once whether it
// stays behind.
void c_RuMnPrProfilDefSeznam::LetGroundFollow(c_RuMnPrProfilDef& section) const {
    if (!section.GetAddedPoints().empty())
        RefreshTerrain(&section, false);
    else if (!section.IsGroundCurrent())
        section.m_ground.Expire();
}

void c_RuMnPrProfilDefSeznam::UpdateAfterAlignmentChange(const c_RuMnAlignment* alignment,
                                                         AlignmentChange change, const c_RuMnKrivina* curve) {
    if (alignment != m_alignment) return;
    const UndoOfPlaces undo(*this);
    FollowAxis(change, curve);

    SectionsToName offAxis(SectionText::OffAxis), groundLeft(SectionText::GroundLeftBehind);
    int number = 0;
    for (c_RuMnPrProfilDef& definition : Items()) {
        ++number;
        const c_Point2d before = definition.GetPosition().GetPoint();
        definition.AttachToAlignment(m_alignment);
        if (before.IsNotEqual(definition.GetPosition().GetPoint()))
            WriteDebugText(FormatText("Section %d has changed\n", number));
        const double stood = definition.GetSampledPosition().GetStac();
        const bool hadItsPoints = definition.HasAllAddedPoints();
        LetGroundFollow(definition);
        if (hadItsPoints && !definition.HasAllAddedPoints()) groundLeft.Add(definition, stood);
        if (!definition.NotePlace() && definition.HoldsUserWork()) offAxis.Add(definition, stood);
    }
    offAxis.Tell();
    groundLeft.Tell();
    GetZeminApp()->GetDatabase().RemoveUnlistedTocke();
    SortByStac();
    Renumber();
}
