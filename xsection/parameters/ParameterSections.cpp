/*
 * Finds which stretches of an axis give a folder its values at a station, and adds, removes and
 * splits such stretches. SelectAtStac notes the places of the matching sections in m_inForce, and
 * FindCurrent reads through them down to the defaults, so a lookup answers for the station
 * selected last. Removing or splitting clears m_inForce, because its places would then point at
 * other sections. To change a value over part of the axis, InsertSectionBounds has to cut the
 * sections before SetInSections fills those within.
 */
#include "alignment/Alignment.h"
#include "alignment/positions/AxisEnd.h"
#include "model/records/RecordList.h"
#include "xsection/parameters/ParameterTree.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace {

// A cross section at the end of a section has what follows.
bool HoldsAt(const c_RuMnDataValOdsek& section, double station) {
    // Both ends are shifted back by the same tolerance, so neighbours hand over without a gap or a
    // double hit. Of 100-200 and 200-300, only the second holds at 200, and also at a station just
    // short of 200 by less than LostInShowing.
    return section.IsPlaced() && station - section.from.GetStac() > -LostInShowing &&
           section.to.GetStac() - station > LostInShowing;
}

// At an end of the axis no other section begins. One that begins beyond it has no length left.
bool LeadsToEndAt(const c_RuMnDataValOdsek& section, double station) {
    const c_RuMnAlignment* const axis = section.to.GetAlignment();
    if (!axis || !section.IsPlaced()) return false;
    const double from = section.from.GetStac(), to = section.to.GetStac();
    if (to - from < LostInShowing) return false;
    // The first case serves stations between the start of the axis and a section that begins
    // slightly after it. The second has no upper limit, so a station beyond the section's end
    // still counts when that end lies close to the end of the axis.
    return (from < SlightMoveOfEnd && -LostInShowing < station && station < from) ||
           (std::abs(axis->GetEndStac() - to) < SlightMoveOfEnd && station > to - LostInShowing);
}

bool Contains(const c_RuMnDataValOdsek& section, double from, double to) {
    return section.IsPlaced() && section.from.GetStac() <= from && to <= section.to.GetStac();
}

void AddBounds(const c_RuMnDataValOdsek& section, std::set<double>& bounds) {
    if (!section.IsPlaced()) return;
    // The set sorts the stations and keeps equal ones once, so neighbours in it always enclose a
    // length above zero.
    for (const double station : {section.from.GetStac(), section.to.GetStac()})
        if (std::isfinite(station)) bounds.insert(station);
}

c_RuMnDataValOdsek PieceOf(c_RuMnDataValOdsek section, double from, double to) {
    // Works on a copy, so the piece keeps the values while both ends lose whatever they were tied
    // to.
    section.from.SetDefStac(from, false);
    section.to.SetDefStac(to, false);
    return section;
}

// Files of a few builds have what reaches to an end of the axis tied to its outermost apex.
void FinishLoadingEnd(c_RuMnAlgnPosDefinition& end) {
    const c_RuMnAlignment* const axis = end.GetAlignment();
    if (!end.GetRelativePos() || !axis) return;
    // Read before the end is defined anew, since the station comes from the old definition.
    const double station = end.GetStac();
    if (station < LostInShowing)
        end.SetAtStart();
    else if (axis->GetEndStac() - station < LostInShowing)
        end.SetAtEnd();
    else
        end.SetDefStac(station, true);
}

}  // namespace

bool c_RuMnDataValOdsek::Save(RecordWriter& out) const {
    return from.Save(out) && to.Save(out) && values.Save(out);
}

bool c_RuMnDataValOdsek::Load(RecordReader& in) {
    return from.Load(in) && to.Load(in) && values.Load(in);
}

void c_RuMnDataValOdsek::FinishLoading() {
    FinishLoadingEnd(from);
    FinishLoadingEnd(to);
}

void c_RuMnDataValByOdseki::SelectAtStac(double station) {
    m_inForce.clear();
    // The second test runs over the sections only when the first has found none, so a section that
    // really holds is preferred to one that merely leads to the end.
    for (const auto holds : {HoldsAt, LeadsToEndAt}) {
        std::size_t place = 0;
        for (const c_RuMnDataValOdsek& section : m_sections) {
            if (holds(section, station)) m_inForce.push_back(place);
            ++place;
        }
        if (!m_inForce.empty()) break;
    }
    // One that has grown with the axis may reach over others.
    const auto length = [&](std::size_t place) {
        const c_RuMnDataValOdsek& section = *std::next(m_sections.begin(), place);
        return section.to.GetStac() - section.from.GetStac();
    };
    // Longest first, as FindCurrent asks from the back. At 150, a section 100-200 is asked before
    // one from 0 to 500. The sort is stable, so of two equally long ones the later in the list
    // wins.
    std::ranges::stable_sort(m_inForce, std::greater{}, length);
}

const c_RuMnDataVal* c_RuMnDataValByOdseki::FindCurrent(ValueId id) const {
    for (auto place = m_inForce.rbegin(); place != m_inForce.rend(); ++place) {
        // GetOdseki lets callers shorten the list without clearing m_inForce, so a place may lie
        // beyond its end.
        if (*place >= m_sections.size()) continue;
        // A section that lacks the id doesn't end the search; the next longer one is asked, and
        // the defaults come last.
        if (const c_RuMnDataVal* value = std::next(m_sections.begin(), *place)->values.FindById(id))
            return value;
    }
    return m_defaults.FindById(id);
}

bool c_RuMnDataValByOdseki::CanAddOdsek(const c_RuMnAlgnPosDefinition& from,
                                        const c_RuMnAlgnPosDefinition& to,
                                        const c_RuMnDataValOdsek* ignored) const {
    if (!from.HasStac() || !to.HasStac()) return false;
    // Sections may touch, and even overlap by less than LostInShowing: 200-300 fits beside
    // 100-200. One without a place blocks nothing.
    return std::ranges::all_of(m_sections, [&](const c_RuMnDataValOdsek& section) {
        return &section == ignored || !section.IsPlaced() ||
               section.from.GetStac() > to.GetStac() - LostInShowing ||
               from.GetStac() > section.to.GetStac() - LostInShowing;
    });
}

c_RuMnDataValOdsek* c_RuMnDataValByOdseki::AddOdsek(const c_RuMnAlgnPosDefinition& from,
                                                    const c_RuMnAlgnPosDefinition& to) {
    if (!CanAddOdsek(from, to)) return nullptr;
    // Appending leaves the places in m_inForce right, but the new section is asked only after the
    // next SelectAtStac.
    m_sections.push_back({from, to, m_defaults});
    return &m_sections.back();
}

bool c_RuMnDataValByOdseki::RemoveOdsek(const c_RuMnDataValOdsek* section) {
    // Compares addresses, not contents, so a copy of a section removes nothing.
    if (m_sections.remove_if([&](const c_RuMnDataValOdsek& one) { return &one == section; }) == 0)
        return false;
    m_inForce.clear();
    return true;
}

void c_RuMnDataValByOdseki::InsertSectionBounds(const c_RuMnAlgnPosDefinition& from,
                                                const c_RuMnAlgnPosDefinition& to) {
    const c_RuMnDataValOdsek stretch{from, to, m_defaults};
    std::set<double> bounds;
    for (const c_RuMnDataValOdsek& section : m_sections) AddBounds(section, bounds);
    AddBounds(stretch, bounds);

    const std::vector<double> stations(bounds.begin(), bounds.end());
    c_RuMnDataValOdsekiArray pieces;
    // Each pair of neighbouring bounds makes at most one piece. Sections 0-200 and 300-400 with a
    // stretch 100-350 give the bounds 0, 100, 200, 300, 350 and 400. Only 200-300 lies in no
    // section and gets the defaults; a gap outside the stretch stays a gap.
    for (std::size_t i = 1; i < stations.size(); ++i) {
        const double start = stations[i - 1];
        const double end = stations[i];
        const auto whole = std::ranges::find_if(
            m_sections, [&](const c_RuMnDataValOdsek& section) { return Contains(section, start, end); });
        if (whole != m_sections.end())
            pieces.push_back(PieceOf(*whole, start, end));
        else if (Contains(stretch, start, end))
            pieces.push_back(PieceOf(stretch, start, end));
    }

    // A section that has lost its place may find it again when the axis changes.
    m_sections.remove_if([](const c_RuMnDataValOdsek& section) { return section.IsPlaced(); });
    // The pieces go in by station, ahead of the sections without a place. They are new objects, so
    // pointers to placed sections, such as those from AddOdsek, don't outlast this call.
    m_sections.splice(m_sections.begin(), pieces);
    m_inForce.clear();
}

int c_RuMnDataValByOdseki::SetInSections(const c_RuMnAlgnPosDefinition& from,
                                         const c_RuMnAlgnPosDefinition& to, const c_RuMnDataVal& value) {
    const c_RuMnDataValOdsek stretch{from, to, {}};
    int count = 0;
    for (c_RuMnDataValOdsek& section : m_sections) {
        c_RuMnDataVal* held = section.values.FindById(value.GetId());
        if (!held || !section.IsPlaced() || !Contains(stretch, section.from.GetStac(), section.to.GetStac()))
            continue;
        *held = value;
        ++count;
    }
    return count;
}

bool c_RuMnDataValByOdseki::Save(RecordWriter& out) const {
    return m_defaults.Save(out) && SaveRecords(out, m_sections);
}

bool c_RuMnDataValByOdseki::Load(RecordReader& in) {
    // Cleared before reading, so that places in the former list aren't used even if the load
    // fails.
    m_inForce.clear();
    return m_defaults.Load(in) && LoadRecords(in, m_sections);
}
