// How the sections follow an edit of the axis.

#include "alignment/Alignment.h"
#include "alignment/route/Route.h"
#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Format.h"
#include "platform/os/System.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ListedStations.h"
#include "xsection/stations/StationList.h"
#include "xsection/stations/UndoOfPlaces.h"

#include <unordered_set>

namespace {

using Flag = PrProfilDefFlag;

enum class SectionText { OffAxis = 53300, GroundLeftBehind = 53301, FirstStation = 53302 };

// Metres along the axis. An end of the road that moves by less takes its section along: a second one would
// come to stand beside it.
constexpr double SlightMove = 0.5;

// On the axis as it is now.
double StationWhereItStood(const c_RuMnPrProfilDef& section, const c_RuMnAlignment& axis) {
    const KnownPlace then = section.GetSampledPlace();
    return axis.IsEmpty() ? then.stac : axis.GetStacOfPlace(then);
}

// Whether a curve has come into being at the apex where the section stood, or has shrunk to its apex, or the
// axis ends elsewhere now. A corner within the axis takes its section along.
bool HasLostItsApex(const c_RuMnPrProfilDef& section, const c_RuMnAlignment& axis) {
    const c_RuMnKrivina* curve = section.GetRelativeKrivina();
    if (!curve || !section.GetSampledPosition().HasPoint()) return false;
    if (curve->GetLength() > 0) return section.StoodAtApex();
    if (section.StoodAtApex() && curve->GetPrev() && curve->GetNext()) return false;
    return std::abs(axis.GetStacOfPlace(section.GetSampledPlace()) - StationOf(section)) > SlightMove;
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

// Which of two sections keeps a station that they have come to share. Only what the list can make again gives
// way.
enum class Claim { AtMainPoint, AtInterval, OfUser };

Claim ClaimOf(const c_RuMnPrProfilDef& section) {
    if (section.HoldsUserWork()) return Claim::OfUser;
    if (section.HasFlags(Flag::AtMainPoint)) return Claim::AtMainPoint;
    return section.HasFlags(Flag::AtInterval) ? Claim::AtInterval : Claim::OfUser;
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

double c_RuMnPrProfilDefSeznam::NearestRegular(double stac) const {
    return m_startStac + std::round((stac - m_startStac) / m_interval) * m_interval;
}

bool c_RuMnPrProfilDefSeznam::IsRegular(double stac) const {
    return m_interval > 0 && stac > m_startStac - SameStation &&
           std::abs(NearestRegular(stac) - stac) < SameStation;
}

// Those that had no section of their own before the axis was changed, for one at a main point stood there.
std::vector<double> c_RuMnPrProfilDefSeznam::RegularStationsAtMainPoints() const {
    std::vector<double> stations;
    for (const c_RuMnPrProfilDef& section : Items()) {
        if (!section.HasFlags(Flag::AtMainPoint)) continue;
        const c_RuMnAlgnPosition& then = section.GetSampledPosition();
        const double stac = then.HasStac() ? then.GetStac() : StationOf(section);
        if (IsRegular(stac)) stations.push_back(NearestRegular(stac));
    }
    return stations;
}

// Where they are free, and on the axis.
void c_RuMnPrProfilDefSeznam::FillRegularStations(const std::vector<double>& stations) {
    for (const double stac : stations)
        if (!IsBeyond(stac, m_alignment->GetEndStac())) AddUnnamed(IntervalFlags, {m_alignment, stac, false});
}

// When the axis begins elsewhere, all stations change. What the user made keeps its place in the plan: his
// own sections do, and the regular ones as soon as one of them holds anything of his. Gives by how much the
// stations of the regular ones have changed.
double c_RuMnPrProfilDefSeznam::FollowStart() {
    const double shift = FindShiftOfStart();
    if (shift == 0) return 0;
    const auto isRegular = [](const c_RuMnPrProfilDef& section) {
        return section.HasFlags(Flag::AtInterval);
    };
    const bool movesRegular = m_interval > 0 && std::ranges::any_of(Items(), [&](const auto& section) {
                                  return isRegular(section) && section.HoldsUserWork();
                              });
    const double firstBefore = m_startStac + shift;
    if (movesRegular) SetFirstRegular(firstBefore);
    for (c_RuMnPrProfilDef& section : Items()) {
        if (section.IsAutomatic()) continue;
        const bool isAtStation = section.GetPosition().GetKind() == PositionKind::Station;
        if (HasLostItsCurve(section.GetPosition()))
            section.LeaveCurveAt(StationWhereItStood(section, *m_alignment));
        else if (isAtStation && !isRegular(section))
            section.StayWhereItStood();
        else if (isAtStation && movesRegular)
            section.m_position.SetDefStac(NearestRegular(*section.GetPosition().GetDefStac() + shift), false);
    }
    if (!movesRegular) return 0;
    for (c_RuMnAlgnPosDefinition& place : m_keptFree)
        if (const double* const stac = place.GetDefStac())
            place.SetDefStac(NearestRegular(*stac + shift), false);
    Withdraw([&](const c_RuMnPrProfilDef& section) {
        return isRegular(section) && StationOf(section) < 0 && !section.HoldsUserWork();
    });
    SortByStac();
    AddSeries(m_startStac, firstBefore - m_interval / 2, m_interval, IntervalFlags);
    return shift;
}

// By the last section that still stands on the axis.
double c_RuMnPrProfilDefSeznam::FindShiftOfStart() {
    c_Point2d start, foot;
    if (!m_alignment->GetPointAtStac(0, start)) return 0;
    const std::optional<c_Point2d> before = std::exchange(m_axisStart, start);
    if (!before || before->IsEqual(start)) return 0;
    for (const c_RuMnPrProfilDef& section : Items() | std::views::reverse) {
        const c_RuMnAlgnPosition& then = section.GetSampledPosition();
        double stac = 0;
        if (!then.HasPoint() || !m_alignment->GetStacAtPoint(then.GetPoint(), foot, stac) ||
            foot.GetDistanceTo(then.GetPoint()) > SameStation)
            continue;
        const double shift = stac - then.GetStac();
        return std::abs(shift) > SlightMove ? shift : 0;
    }
    return 0;
}

// Or the first one after it that the road has room for before it.
void c_RuMnPrProfilDefSeznam::SetFirstRegular(double stac) {
    constexpr double Rounding = 1e-6;  // so that undo brings the old stations back
    const double steps = std::floor((stac + Rounding) / m_interval);
    const double first = std::round((stac - steps * m_interval) / Rounding) * Rounding;
    if (std::exchange(m_startStac, first) != first)
        acutPrintf(LoadRuviString(SectionText::FirstStation),
                   m_designObject->GetUnits().FormatStacValue(first));
}

// A section of the user's stays where it was, until undo brings its curve back.
void c_RuMnPrProfilDefSeznam::LeaveGoneCurves() {
    const auto isLeft = [](const c_RuMnPrProfilDef& section) {
        return section.HasFlags(Flag::AtMainPoint) && HasLostItsCurve(section.GetPosition());
    };
    for (c_RuMnPrProfilDef& section : Items())
        if (isLeft(section)) section.LeaveCurveAt(StationWhereItStood(section, *m_alignment));
    Withdraw(isLeft);
    for (c_RuMnPrProfilDef& section : Items())
        if (section.GetRelativeKrivina() && !HasLostItsCurve(section.GetPosition()))
            section.SetFlag(Flag::AtMainPoint, true);
}

// What the user made at an end of the road stays there when the road goes on or is cut off.
void c_RuMnPrProfilDefSeznam::LeaveLostApexes() {
    for (c_RuMnPrProfilDef& section : Items())
        if (section.HasFlags(Flag::AtMainPoint) && HasLostItsApex(section, *m_alignment) &&
            section.HoldsUserWork())
            section.StayWhereItStood();
}

// The ends of an arc meet when its radius goes, and a curve may begin where a regular section stands.
void c_RuMnPrProfilDefSeznam::ShareNoStation() {
    std::vector<const c_RuMnPrProfilDef*> spare;
    const c_RuMnPrProfilDef* kept = nullptr;
    for (const c_RuMnPrProfilDef& section : Items()) {
        if (section.IsAutomatic()) continue;
        if (kept && StationOf(section) - StationOf(*kept) < SameStation) {
            const bool keepsFirst = ClaimOf(*kept) >= ClaimOf(section);
            const c_RuMnPrProfilDef& other = keepsFirst ? section : *kept;
            if (ClaimOf(other) != Claim::OfUser) {
                spare.push_back(&other);
                if (keepsFirst) continue;
            }
        }
        kept = &section;
    }
    if (spare.empty()) return;
    Withdraw([&](const c_RuMnPrProfilDef& one) { return std::ranges::find(spare, &one) != spare.end(); });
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
    std::vector<double> regular = RegularStationsAtMainPoints();
    const double shift = FollowStart();
    for (double& stac : regular) stac = NearestRegular(stac + shift);
    LeaveGoneCurves();
    LeaveLostApexes();
    // Sections that move with a curve may have passed others, and new ones find their place by bisection.
    SortByStac();
    ShareNoStation();
    if (m_atCurveMainPoints)
        for (const c_RuMnKrivina* one : CurvesToComplete(*this, change, curve))
            AddAtCurveMainPointsRelative(one);
    ContinueIntervalDefs();
    FillRegularStations(regular);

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

void c_RuMnPrProfilDefSeznam::UpdateIntervalDefs() {
    ForgetFreeStations();
    ContinueIntervalDefs();
}

void c_RuMnPrProfilDefSeznam::ContinueIntervalDefs() {
    const double end = m_alignment ? m_alignment->GetEndStac() : -1;
    if (m_interval == 0 || !(end >= 0)) return;

    const auto stationOfRegular = [](const c_RuMnPrProfilDef& definition) {
        return definition.HasFlags(Flag::AtInterval) ? StationOf(definition) : NoStation;
    };
    double last = NoStation;
    for (int i = GetCount() - 1; i >= 0 && last == NoStation; --i) last = stationOfRegular(*GetAt(i));

    if (end > 0 && (last == NoStation || last < end)) {
        AddSeries(last == NoStation ? m_startStac : last + m_interval, end, m_interval, IntervalFlags);
        return;
    }
    Withdraw([&](const c_RuMnPrProfilDef& definition) {
        const double stac = stationOfRegular(definition);
        return stac != NoStation && IsBeyond(stac, end);
    });
}
