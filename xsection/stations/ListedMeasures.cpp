#include "xsection/stations/ListedMeasures.h"

#include "alignment/Alignment.h"
#include "platform/os/Text.h"
#include "xsection/stations/ListedStations.h"
#include "xsection/stations/StationList.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <set>

namespace {

constexpr double Rounding = 0.001;  // metres, in a list

using Sections = std::vector<c_RuMnPrProfilDef*>;

// For that far behind the section. None for one of a kind that has no measures.
std::vector<double> PlannedFor(const c_RuMnPrProfilDef& section, double behind = 0) {
    const auto* const measured = dynamic_cast<const MeasuredSection*>(&section);
    return measured ? measured->GetPlannedMeasuresAt(StationOf(section) + behind) : std::vector<double>();
}

// What runs on between two sections that have measures.
class Running {
public:
    Running(const c_RuMnPrProfilDef& before, const Sections& between, const c_RuMnPrProfilDef& after)
        : m_from(StationOf(before)),
          m_to(StationOf(after)),
          m_first(MeasuresOf(before)),
          m_last(MeasuresOf(after)),
          m_plannedFirst(PlannedFor(before)),
          m_plannedLast(PlannedFor(after)),
          m_hasOwnRamp(FindOwnRamps(before, after)) {
        for (const c_RuMnPrProfilDef* const section : between) LeaveWhatRisesAndFalls(PlannedFor(*section));
    }

    // Where the two are the ends of a ramp that is a little longer than the planned one, the list has it so.
    // Otherwise it gives places of the planned course: where the listed values differ from that, so do those
    // between them, by a share of both.
    OwnMeasures At(const c_RuMnPrProfilDef& section) const {
        const double share = ShareBetween(StationOf(section), m_from, m_to);
        const std::vector<double> planned = PlannedFor(section);
        OwnMeasures measures(planned.size());
        for (std::size_t i = 0; i < planned.size(); ++i) {
            if (!m_first[i] || !m_last[i]) continue;
            const double first = *m_first[i] - m_plannedFirst[i], last = *m_last[i] - m_plannedLast[i];
            const auto [least, most] = std::minmax({*m_first[i], *m_last[i], planned[i]});
            measures[i] = m_hasOwnRamp[i]
                              ? std::lerp(*m_first[i], *m_last[i], share)
                              : std::clamp(planned[i] + std::lerp(first, last, share), least, most);
        }
        return measures;
    }

private:
    // Two that stand close together tell the whole course. Otherwise, for each measure, whether the planned
    // one is level at both ends, begins to rise or fall soon behind the first and until shortly before the
    // last, and is still on its way in the middle. At one of them it may do so at once, as at a main point,
    // but no other ramp may begin there. From one arc to the next, which turns the other way, the list only
    // names places.
    std::vector<bool> FindOwnRamps(const c_RuMnPrProfilDef& before, const c_RuMnPrProfilDef& after) const {
        constexpr double Close = 30, Beyond = 2, AtEnd = 5, Longer = 30, Level = 0.0005;  // metres
        if (m_to - m_from <= Close) return std::vector<bool>(m_plannedFirst.size(), true);
        const double middle = (m_to - m_from) / 2;
        const auto changes = [](const c_RuMnPrProfilDef& section, std::size_t i, double from, double to) {
            return std::abs(PlannedFor(section, from)[i] - PlannedFor(section, to)[i]) > Level;
        };
        std::vector<bool> found(m_plannedFirst.size());
        for (std::size_t i = 0; i < found.size(); ++i) {
            const int atOnce = changes(before, i, 0, AtEnd) + changes(after, i, -AtEnd, 0);
            const bool isSingle = !changes(before, i, -Beyond, 0) && !changes(after, i, 0, Beyond);
            found[i] = m_plannedFirst[i] * m_plannedLast[i] >= 0 &&
                       (atOnce == 0 || (atOnce == 1 && isSingle)) && changes(before, i, 0, Longer) &&
                       changes(after, i, -Longer, 0) && changes(before, i, middle - 1, middle + 1);
        }
        return found;
    }

    // As the cant of a curve between the two does: the list says nothing about that.
    void LeaveWhatRisesAndFalls(const std::vector<double>& planned) {
        for (std::size_t i = 0; i < planned.size(); ++i) {
            if (!m_first[i] || !m_last[i]) continue;
            const auto [least, most] = std::minmax(m_plannedFirst[i], m_plannedLast[i]);
            const auto [lower, higher] = std::minmax(*m_first[i], *m_last[i]);
            if (planned[i] < std::min(least, higher) - Rounding ||
                planned[i] > std::max(most, lower) + Rounding)
                m_first[i].reset();
        }
    }

    double m_from;
    double m_to;
    OwnMeasures m_first;
    OwnMeasures m_last;
    std::vector<double> m_plannedFirst;
    std::vector<double> m_plannedLast;
    std::vector<bool> m_hasOwnRamp;
};

bool HasAll(const c_RuMnPrProfilDef& section, const OwnMeasures& running) {
    const OwnMeasures own = MeasuresOf(section);
    const std::vector<double> planned = PlannedFor(section);
    for (std::size_t i = 0; i < own.size(); ++i)
        if (running[i] && std::abs(own[i].value_or(planned[i]) - *running[i]) > Rounding) return false;
    return true;
}

void TakeRunning(c_RuMnPrProfilDef& section, const Running& running) {
    auto* const measured = dynamic_cast<MeasuredSection*>(&section);
    if (!measured) return;
    measured->TakeOwnMeasures(running.At(section));
    section.SetFlags(section.GetFlags() | PrProfilDefFlag::HasRunningMeasures);
}

// Calls for each two ends that follow each other, with the sections between them.
void ForEachStretch(const c_RuMnPrProfilDefSeznam& sections, const ListedSections& ends, auto call) {
    const c_RuMnPrProfilDef* before = nullptr;
    Sections between;
    for (c_RuMnPrProfilDef& section : sections.Items()) {
        if (!ends.contains(&section)) {
            between.push_back(&section);
            continue;
        }
        if (before && !between.empty()) call(*before, between, section);
        before = &section;
        between.clear();
    }
}

bool HasMeasures(const c_RuMnPrProfilDef& section) {
    return std::ranges::any_of(MeasuresOf(section), [](const auto& own) { return own.has_value(); });
}

bool HasRunning(const c_RuMnPrProfilDef& section) {
    return section.HasFlags(PrProfilDefFlag::HasRunningMeasures) && HasMeasures(section);
}

void LoseMeasures(c_RuMnPrProfilDef& section) {
    dynamic_cast<MeasuredSection&>(section).TakeOwnMeasures(OwnMeasures(MeasuresOf(section).size()));
    section.SetFlags(section.GetFlags() &
                     ~(PrProfilDefFlag::HasRunningMeasures | PrProfilDefFlag::HasMeasuresOfAnother));
}

// Where a section with measures of its own has gone, or has lost them. What ran on from it to both sides runs
// on between the next ones, and through it; at an end of the list it goes too.
void RunAnewAround(const c_RuMnPrProfilDefSeznam& sections, double stac) {
    const c_RuMnPrProfilDef *before = nullptr, *after = nullptr;
    Sections ranOn;
    bool isEnd = false;
    for (c_RuMnPrProfilDef& section : sections.Items()) {
        const bool isBehind = StationOf(section) > stac;
        const bool hasLostThem = std::abs(StationOf(section) - stac) < SameStation;
        if (HasRunning(section) || hasLostThem) {
            ranOn.push_back(&section);
        } else if (HasMeasures(section) && isBehind) {
            after = &section;
            break;
        } else if (isBehind) {
            isEnd = true;
            break;
        } else {
            before = HasMeasures(section) ? &section : nullptr;
            ranOn.clear();
        }
    }
    if (isEnd || !before || !after) {
        for (c_RuMnPrProfilDef* const section : ranOn) LoseMeasures(*section);
        return;
    }
    const Running running(*before, ranOn, *after);
    for (c_RuMnPrProfilDef* const section : ranOn) TakeRunning(*section, running);
}

// Of a list, from its first section along the axis to its last.
using Stretch = std::vector<ListedPlace>;

// Many lists name the main points of each curve alike: there a name that comes again begins the next curve.
std::vector<Stretch> CutWhereNamesComeAgain(const Stretch& places) {
    std::vector<Stretch> stretches;
    std::set<std::string, LessNoCase> names;
    for (const ListedPlace& place : places) {
        if (stretches.empty() || names.contains(place.name)) {
            stretches.emplace_back();
            names.clear();
        }
        stretches.back().push_back(place);
        names.insert(place.name);
    }
    return stretches;
}

// Likewise of what former lists have left, where the ends of two curves may have come to lie among each
// other: each place goes on from the one whose name comes closest before its own in the list.
std::vector<Stretch> CutInOrderOf(const Stretch& now, const Stretch& places) {
    const auto orderOf = [&](const ListedPlace& place) {
        return std::ranges::find_if(now,
                                    [&](const auto& one) { return EqualsNoCase(one.name, place.name); }) -
               now.begin();
    };
    std::vector<Stretch> stretches;
    for (const ListedPlace& place : places) {
        Stretch* before = nullptr;
        for (Stretch& stretch : stretches)
            if (orderOf(stretch.back()) < orderOf(place) &&
                (!before || orderOf(stretch.back()) >= orderOf(before->back())))
                before = &stretch;
        (before ? *before : stretches.emplace_back()).push_back(place);
    }
    return stretches;
}

// As those of a list that was made from a wrong starting station: no other curve has the same lengths and
// cants.
bool AreAlikeButForTheirStart(const Stretch& a, const Stretch& b) {
    constexpr double SameDistance = 0.1;  // metres
    return std::ranges::equal(a, b, [&](const ListedPlace& one, const ListedPlace& other) {
        const double distance = one.stac - a.front().stac, otherDistance = other.stac - b.front().stac;
        return EqualsNoCase(one.name, other.name) && one.measures == other.measures &&
               std::abs(distance - otherDistance) < SameDistance;
    });
}

// The ramps of two curves may meet or overlap a little.
bool LieTogether(const Stretch& a, const Stretch& b) {
    constexpr double LeastShare = 0.25;  // of the shorter one
    constexpr double Touch = 1;          // metres
    const auto lengthOf = [](const Stretch& one) { return one.back().stac - one.front().stac; };
    const double common = std::min(a.back().stac, b.back().stac) - std::max(a.front().stac, b.front().stac);
    return common >= 0 && (common >= LeastShare * std::min(lengthOf(a), lengthOf(b)) ||
                           (common >= Touch && AreAlikeButForTheirStart(a, b)));
}

Stretch FindCanted(const Stretch& places) {
    Stretch canted;
    std::ranges::copy_if(places, std::back_inserter(canted), &ListedPlace::needsCurve);
    return canted;
}

// Whether the axis has a curve in the middle of what needs one. None where nothing does.
std::optional<bool> LiesInCurve(const Stretch& places) {
    const Stretch canted = FindCanted(places);
    if (canted.empty()) return std::nullopt;
    const double middle = (canted.front().stac + canted.back().stac) / 2;
    const c_RuMnAlignment& axis = *canted.front().section->GetSeznam()->GetAlignment();
    const c_RuMnKrivina* const curve = axis.FindKrivinaBeforeStac(middle);
    return curve && middle < curve->GetEndStac();
}

// Where the axis turns without a curve, its apex may get one yet.
bool LiesInStraight(const Stretch& places) {
    constexpr double Straight = 0.001;  // radians
    if (LiesInCurve(places) != false) return false;
    const Stretch canted = FindCanted(places);
    const c_RuMnAlignment& axis = *canted.front().section->GetSeznam()->GetAlignment();
    c_Point2d point;
    double first = 0, last = 0;
    return axis.GetPointAtStac(canted.front().stac, point, &first) &&
           axis.GetPointAtStac(canted.back().stac, point, &last) &&
           std::abs(std::remainder(last - first, 2 * std::numbers::pi)) < Straight;
}

bool ComesAgainInItsCurve(const Stretch& former, const Stretch& now) {
    return AreAlikeButForTheirStart(former, now) && LiesInStraight(former) && LiesInCurve(now) == true;
}

// What former lists have under the names of this stretch of a list.
std::vector<Stretch> FindNamesakes(const Stretch& places, const Stretch& now) {
    Stretch alike;
    std::ranges::copy_if(places, std::back_inserter(alike), [&](const ListedPlace& place) {
        return std::ranges::any_of(now, [&](const auto& one) { return EqualsNoCase(one.name, place.name); });
    });
    return CutInOrderOf(now, alike);
}

// Where the stretch of a list has stood before: all that it takes the place of, and what it has still. None
// when it has come for the first time.
Stretch FindFormer(const Stretch& places, const Stretch& now) {
    Stretch former;
    for (const Stretch& stretch : FindNamesakes(places, now))
        if (LieTogether(stretch, now) || ComesAgainInItsCurve(stretch, now))
            std::ranges::copy(stretch, std::back_inserter(former));
    if (former.empty()) return former;
    std::ranges::copy_if(places, std::back_inserter(former), [&](const ListedPlace& place) {
        return place.name.empty() && place.stac > now.front().stac && place.stac < now.back().stac;
    });
    return former;
}

using SectionSet = std::set<const c_RuMnPrProfilDef*>;

// Former lists that have left nothing to the sections that are known to be the new one's or to go.
std::vector<Stretch> FindDoubtful(const Stretch& places, const std::vector<Stretch>& now, SectionSet known) {
    std::vector<Stretch> doubtful;
    for (const Stretch& stretch : now)
        for (const Stretch& former : FindNamesakes(places, stretch)) {
            const bool isKnown = std::ranges::any_of(
                former, [&](const ListedPlace& place) { return known.contains(place.section); });
            if (isKnown || LiesInCurve(former).value_or(!AreAlikeButForTheirStart(former, stretch))) continue;
            doubtful.push_back(former);
            for (const ListedPlace& place : former) known.insert(place.section);
        }
    return doubtful;
}

ListedPlace PlaceOf(c_RuMnPrProfilDef& section, const std::string& name) {
    const auto* const measured = dynamic_cast<const MeasuredSection*>(&section);
    return {&section, name, StationOf(section), MeasuresOf(section),
            measured && measured->HasMeasureOfCurve()};
}

void Forget(c_RuMnPrProfilDefSeznam& sections, c_RuMnPrProfilDef& section) {
    constexpr std::uint32_t ProgramsOwn = PrProfilDefFlag::AtInterval | PrProfilDefFlag::AtMainPoint;
    const double stac = StationOf(section);
    const bool keepsName = section.HasFlags(PrProfilDefFlag::HasMeasuresOfAnother);
    LoseMeasures(section);
    if (!keepsName) section.SetFlags(section.GetFlags() & ~PrProfilDefFlag::NamedByUser);
    if (!keepsName && !section.HoldsUserWork() && !(section.GetFlags() & ProgramsOwn))
        sections.Remove(&section);
    RunAnewAround(sections, stac);
}

// In place of the one that a former list has given it.
void TakeNameOfList(c_RuMnPrProfilDef& section, const std::string& name) {
    section.SetName(name);
    section.SetFlags(section.GetFlags() & ~PrProfilDefFlag::HasMeasuresOfAnother);
}

}  // namespace

bool HasListedMeasures(const c_RuMnPrProfilDef& section) {
    return section.HasFlags(PrProfilDefFlag::NamedByUser) && !HasRunning(section) && HasMeasures(section);
}

std::vector<ListedPlace> FindListedPlaces(const c_RuMnPrProfilDefSeznam& sections) {
    std::vector<ListedPlace> places;
    for (c_RuMnPrProfilDef& section : sections.Items()) {
        if (!HasListedMeasures(section)) continue;
        const bool isNamedSo = !section.HasFlags(PrProfilDefFlag::HasMeasuresOfAnother);
        places.push_back(PlaceOf(section, isNamedSo ? section.GetName() : ""));
    }
    return places;
}

std::vector<std::vector<ListedPlace>> ForgetFormerMeasures(c_RuMnPrProfilDefSeznam& sections,
                                                           const std::vector<ListedPlace>& places,
                                                           const ListedSections& listed) {
    Stretch now;
    for (c_RuMnPrProfilDef& section : sections.Items())
        if (const auto line = listed.find(&section); line != listed.end())
            now.push_back(PlaceOf(section, line->second));
    SectionSet replaced;
    const std::vector<Stretch> stretches = CutWhereNamesComeAgain(now);
    for (const Stretch& stretch : stretches)
        for (const ListedPlace& place : FindFormer(places, stretch))
            if (const auto line = listed.find(place.section); line == listed.end())
                replaced.insert(place.section);
            else if (!place.name.empty())
                TakeNameOfList(*place.section, line->second);
    SectionSet known = replaced;
    for (const auto& [section, name] : listed) known.insert(section);
    const std::vector<Stretch> doubtful = FindDoubtful(places, stretches, std::move(known));
    for (const ListedPlace& place : places)
        if (replaced.contains(place.section)) Forget(sections, *place.section);
    if (!replaced.empty()) sections.Renumber();
    return doubtful;
}

void RemoveMeasured(c_RuMnPrProfilDefSeznam& sections, const c_RuMnPrProfilDef& section) {
    const bool hadMeasures = HasMeasures(section) && !HasRunning(section);
    const double stac = StationOf(section);
    sections.Remove(&section);
    if (hadMeasures) RunAnewAround(sections, stac);
}

std::vector<const c_RuMnPrProfilDef*> RunListedMeasuresThrough(const c_RuMnPrProfilDefSeznam& sections,
                                                               const ListedSections& listed) {
    ListedSections fixed = listed, ranOn;
    for (const c_RuMnPrProfilDef& section : sections.Items())
        if (HasMeasures(section)) (HasListedMeasures(section) ? fixed : ranOn).try_emplace(&section);

    std::vector<const c_RuMnPrProfilDef*> different;
    ForEachStretch(sections, listed, [&](const auto& before, const Sections& between, const auto& after) {
        const Running running(before, between, after);
        for (c_RuMnPrProfilDef* const section : between)
            if (!fixed.contains(section) && !ranOn.contains(section))
                TakeRunning(*section, running);
            else if (fixed.contains(section) && !HasAll(*section, running.At(*section)))
                different.push_back(section);
    });
    // What ran on to a section that the list has now, also from beyond its ends, follows that.
    ForEachStretch(sections, fixed, [&](const auto& before, const Sections& between, const auto& after) {
        if (!listed.contains(&before) && !listed.contains(&after)) return;
        const Running running(before, between, after);
        for (c_RuMnPrProfilDef* const section : between)
            if (ranOn.contains(section)) TakeRunning(*section, running);
    });
    return different;
}
