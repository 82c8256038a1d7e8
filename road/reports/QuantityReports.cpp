/*
 * Measures the areas and lengths in a road's cross sections and lists them by section or summed
 * along the road. Calculate comes first, as it computes the sections anew; FindQuantities then
 * groups the element types into quantities, and Measure reads one quantity at one section. What
 * can't be counted, or is counted twice, goes into the report's gaps as sentences. The helpers
 * share the list of measured sections and speak of a stretch by the index of the section at its
 * start.
 */
#include "road/reports/QuantityReports.h"

#include "host/text/NumberText.h"
#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "road/reports/Overlaps.h"
#include "road/sections/RoadDefinition.h"
#include "road/sections/SectionMeter.h"
#include "road/sections/SectionProblems.h"
#include "xsection/elements/AreaTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/Quantities.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <algorithm>
#include <utility>

namespace {

// The numbers are the ids by which LoadRuviString finds the texts, so they must agree with the
// resources.
enum class QuantityText {
    Name = 52300,
    Station = 52301,
    Total = 52302,
    NotCounted = 52303,
    OffAxis = 52304,
    CountedTwice = 52306,
    OnlyOwnCounted = 52307,
};

// A section as it stood after its calculation. It points into the road's list and doesn't own the
// section.
struct MeasuredSection {
    const c_RuMnPrProfilDef* section;
    double stac;
    SectionProblem problem;
    c_RuMnPrElemTipIdArray ofUser;  // types

    bool Counts() const { return problem == SectionProblem::None; }
    // A wall stands where no slope reaches the ground, and has its own size there.
    bool CountsForUser() const { return Counts() || problem == SectionProblem::SlopeMissesGround; }
};
using MeasuredSections = std::vector<MeasuredSection>;

// What is named then may surprise, but the quantities are right.
bool IsCountedAsDrawn(SectionProblem problem) {
    using enum SectionProblem;
    return problem == DitchRises || problem == RailsUnmeasured || problem == RailsMaybeOther ||
           problem == SlopeComesAndGoes || problem == OtherHeight;
}

// Those from the first index to the last that lie on the axis.
MeasuredSections Calculate(c_RuRdRoadObject& road, int first, int last, Report& report) {
    const c_RuMnPrProfilDefSeznam& list = road.GetPrProfilDefSeznam();
    MeasuredSections measured;
    // An empty range comes as 0 to -1 and would otherwise give the meter a negative count.
    JobMeter meter = MeterOfSections(std::max(last - first, 0));
    for (int i = first; i <= last; ++i) {
        meter.next();
        c_RuMnPrProfilDef& section = *list.GetAt(i);
        if (!section.GetPosition().IsValid()) {
            // The section is named but not measured. Its neighbours on the axis then follow each
            // other in the list, and the stretch between them is counted straight across.
            report.gaps.push_back(FormatText(LoadRuviString(QuantityText::OffAxis), section.GetName()));
            continue;
        }
        list.RefreshTerrain(&section, false);
        // Only a section that could be calculated is searched for problems; a failed calculation
        // is reported as a missing grade line.
        const SectionProblem problem =
            road.CalcPrecni(section, true, false) ? FindSectionProblem(section) : SectionProblem::NoGradeLine;
        measured.push_back({&section, section.GetPosition().GetStac(), problem, TypesOfUser(section)});
    }
    // The clipping below needs a first and a last section.
    if (measured.empty()) return measured;

    // The problems are those of the whole road, so each is cut to the measured stations. With
    // sections from 200 to 300, a problem from 100 to 400 is named from 200 to 300, and one from 0
    // to 150 becomes 200 to 150 and is dropped.
    for (SectionProblemRange range : FindSectionProblems(road)) {
        if (IsCountedAsDrawn(range.problem)) continue;
        range.from = std::max(range.from, measured.front().stac);
        range.to = std::min(range.to, measured.back().stac);
        if (range.from <= range.to) report.gaps.push_back(DescribeSectionProblem(road, range));
    }
    return measured;
}

// Names the stretches over which it holds between each section and the next.
void NameStretches(const c_RuMnUnits& units, const MeasuredSections& sections, QuantityText text, auto holds,
                   Report& report) {
    // The test gets the index of the section at the start of a stretch and is never asked about
    // the last one, so it may look at the section after. If it holds for 0 and 1 but not for 2,
    // one sentence names the stretch from section 0 to section 2.
    for (std::size_t from = 0; from < sections.size(); ++from) {
        std::size_t to = from;
        while (to + 1 < sections.size() && holds(to)) ++to;
        if (to > from)
            report.gaps.push_back(FormatText(LoadRuviString(text), units.FormatStacValue(sections[from].stac),
                                             units.FormatStacValue(sections[to].stac)));
        from = to;
    }
}

// Gives nothing for a section that doesn't count, has no calculation or lacks an edge point.
// FindOverlaps then leaves the strips on both sides of it empty.
std::optional<SectionEnds> EndsInPlan(const MeasuredSection& measured) {
    const c_RuRdPrProfilDef* const section = c_RuRdPrProfilDef::FromObject(measured.section);
    const c_RuRdPrecniCalculation2* const calculation = section ? section->GetCalculation() : nullptr;
    AcGePoint2d left, right;
    if (!measured.Counts() || !calculation || !calculation->GetSectionEdgePoint(Side::Left, left) ||
        !calculation->GetSectionEdgePoint(Side::Right, right))
        return std::nullopt;
    const c_RuMnAlgnPosition& place = section->GetPosition().GetPosition();
    const AcGePoint2d axis = place.GetPoint();
    // The x of an edge point is its distance from the axis, positive to the right: -8 lies eight
    // metres to the left.
    const AcGeVector2d toRight = RightOf(place.GetAngle());
    return SectionEnds{axis + toRight * left.x, axis + toRight * right.x};
}

void NameOverlaps(const c_RuMnUnits& units, const MeasuredSections& sections, Report& report) {
    // Holds an entry for each section, even an empty one, so that the indices of the overlaps
    // match those of the sections.
    std::vector<std::optional<SectionEnds>> ends;
    std::ranges::transform(sections, std::back_inserter(ends), EndsInPlan);
    const std::vector<bool> overlaps = FindOverlaps(ends);
    NameStretches(
        units, sections, QuantityText::CountedTwice, [&](std::size_t i) { return overlaps[i]; }, report);
}

// The stretches before the road's first section and beyond its last.
void NameUncoveredEnds(const c_RuRdRoadObject& road, Report& report) {
    constexpr double worthNaming = 0.005;
    // How far the road is covered so far; the lambda reads it by reference. On a road of 500 m
    // with sections from 20 to 480 the gaps are 0 to 20 and 480 to 500. With no section on the
    // axis it stays 0, and the whole road is named.
    double covered = 0;
    const auto name = [&](double to) {
        if (to - covered > worthNaming)
            report.gaps.push_back(FormatText(LoadRuviString(QuantityText::NotCounted),
                                             road.GetUnits().FormatStacValue(covered),
                                             road.GetUnits().FormatStacValue(to)));
    };
    bool isFirst = true;
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        if (!section.GetPosition().IsValid()) continue;
        const double stac = section.GetPosition().GetStac();
        // Only the first section on the axis names what lies before it; gaps between later ones
        // are not looked for here.
        if (std::exchange(isFirst, false)) name(stac);
        covered = stac;
    }
    name(road.GetOsEndStac());
}

// In old workspaces the user's own areas may have the type of a line.
bool IsMeasuredAs(const c_RuMnPrElemTip& type, const MeasuredSections& sections) {
    // A type that isn't an area type gets in once any section holds a measurable element of it.
    return type.IsAreaType() || std::ranges::any_of(sections, [&](const MeasuredSection& measured) {
               return dynamic_cast<const c_RuMnPrKolicina*>(
                   measured.section->GetProfil().FindElement(type.id));
           });
}

// One column or row of a report. It must hold at least one type, since the name is read from the
// first.
struct Quantity {
    std::vector<const c_RuMnPrElemTip*> types;  // whose areas or lengths add up
    bool isOfUser = false;                      // in all sections that have it

    std::string GetName() const { return ShownCountedName(*types.front()); }
    bool Counts(const MeasuredSection& section) const {
        return isOfUser ? section.CountsForUser() : section.Counts();
    }
};

// True if some section has the quantity as the user's own and no section has it otherwise. One
// element that isn't the user's is enough for false, as the quantity would then also count where a
// slope misses the ground.
bool IsOfUser(const Quantity& quantity, const MeasuredSections& sections) {
    bool isOfUser = false;
    for (const MeasuredSection& measured : sections)
        for (const c_RuMnPrElemTip* const type : quantity.types) {
            if (measured.ofUser.Contains(type->id))
                isOfUser = true;
            else if (measured.section->GetProfil().FindElement(type->id))
                return false;
        }
    return isOfUser;
}

bool IsInNone(const MeasuredSections& sections, const Quantity& quantity) {
    return std::ranges::none_of(sections, [&](const MeasuredSection& measured) {
        return std::ranges::any_of(quantity.types, [&](const c_RuMnPrElemTip* type) {
            return measured.section->GetProfil().FindElement(type->id);
        });
    });
}

// A calculation adds the types that it uses, so they are asked for after it.
std::vector<Quantity> FindQuantities(const c_RuRdRoadObject& road, const MeasuredSections& sections) {
    c_RuMnPrElemTipIdArray ids;
    road.GetPrElemTipMap().GetAllIds(ids);
    std::vector<Quantity> quantities;
    for (const c_RuMnPrElemTipId& id : ids) {
        const c_RuMnPrElemTip* const type = road.GetPrElemTipMap().FindById(id);
        if (!IsMeasuredAs(*type, sections)) continue;
        // Types with the same counted name add up in one quantity, so three types with two names
        // give two columns. The quantities keep the order in which their names first appear.
        const auto same = std::ranges::find_if(quantities, [&](const Quantity& quantity) {
            return CountedName(*quantity.types.front()) == CountedName(*type);
        });
        (same == quantities.end() ? quantities.emplace_back() : *same).types.push_back(type);
    }
    // A river has the types of a road too, but none of its earthworks.
    if (road.GetObjectKind() == DesignObjectKind::Regulation)
        std::erase_if(quantities, [&](const Quantity& quantity) { return IsInNone(sections, quantity); });
    // Asked once the groups are complete, because every type of a quantity has a say.
    for (Quantity& quantity : quantities) quantity.isOfUser = IsOfUser(quantity, sections);
    return quantities;
}

// None where the section has no such element, and 0 for one that can't be measured.
std::optional<double> Measure(const MeasuredSection& measured, const c_RuMnPrElemTip& type) {
    // A missing element is null, which fails both casts and so ends as none.
    const c_RuMnPrElement* const element = measured.section->GetProfil().FindElement(type.id);
    double value = 0;
    if (const auto* area = dynamic_cast<const c_RuMnPrPovrsina*>(element))
        return area->CalcArea(value) ? value : 0;
    if (const auto* length = dynamic_cast<const c_RuMnPrDolzina*>(element))
        return length->CalcLength(value) ? value : 0;
    return std::nullopt;
}

// Types that the section lacks are passed over: 2.5 and none give 2.5. The sum is none if all are
// lacking or the section doesn't count for this quantity.
std::optional<double> Measure(const MeasuredSection& measured, const Quantity& quantity) {
    std::optional<double> sum;
    if (!quantity.Counts(measured)) return sum;
    for (const c_RuMnPrElemTip* const type : quantity.types)
        if (const auto value = Measure(measured, *type)) sum = sum.value_or(0) + *value;
    return sum;
}

// Whether a stretch between two sections has the quantities of the first, or the mean of both.
enum class Extent { FromStart, BothEnds };

// Sorts the stretches that aren't fully counted into two kinds: those where the user's own
// quantities still count, and those where nothing does. A section whose slope misses the ground
// belongs to the first kind, but only if the road has such quantities.
void NameUncounted(const c_RuMnUnits& units, const MeasuredSections& sections,
                   const std::vector<Quantity>& quantities, Extent extent, Report& report) {
    const bool hasOwn = std::ranges::any_of(quantities, &Quantity::isOfUser);
    // The member to ask is passed in, so both conditions treat the end of a stretch alike. Reading
    // the next section is allowed because NameStretches never asks about the last.
    const auto hold = [&](std::size_t i, auto counts) {
        return (sections[i].*counts)() && (extent == Extent::FromStart || (sections[i + 1].*counts)());
    };
    const auto countsAll = [&](std::size_t i) { return hold(i, &MeasuredSection::Counts); };
    const auto countsOwn = [&](std::size_t i) { return hasOwn && hold(i, &MeasuredSection::CountsForUser); };
    NameStretches(
        units, sections, QuantityText::OnlyOwnCounted,
        [&](std::size_t i) { return !countsAll(i) && countsOwn(i); }, report);
    NameStretches(
        units, sections, QuantityText::NotCounted,
        [&](std::size_t i) { return !countsAll(i) && !countsOwn(i); }, report);
}

// None gives an empty cell, unlike a measured 0, which shows as 0.000.
std::string Cell(std::optional<double> value, double factor = 1) {
    return value ? FormatText("%.3lf", *value * factor) : std::string();
}

Report ListSections(c_RuRdRoadObject& road, bool asVolumes) {
    Report report;
    const MeasuredSections sections = Calculate(road, 0, road.GetPrProfilDefSeznam().GetCount() - 1, report);
    const std::vector<Quantity> quantities = FindQuantities(road, sections);
    report.titles = {LoadRuviString(QuantityText::Name), LoadRuviString(QuantityText::Station)};
    for (const Quantity& one : quantities) report.titles.push_back(one.GetName());

    for (std::size_t i = 0; i < sections.size(); ++i) {
        const MeasuredSection& here = sections[i];
        // An automatic section gets no row but stays in the list, so the row before it reaches
        // only as far as this section.
        if (here.section->IsAutomatic()) continue;
        // The last section is its own next one and gets length 0. Stations 0, 20 and 50 give the
        // lengths 20, 30 and 0.
        const double length = sections[std::min(i + 1, sections.size() - 1)].stac - here.stac;
        Report::Row& row = report.rows.emplace_back();
        row = {here.section->GetName(), road.GetUnits().FormatStacValue(here.stac)};
        // The cells follow the same order as the titles above, which keeps the columns matched.
        for (const Quantity& one : quantities)
            row.push_back(Cell(Measure(here, one), asVolumes ? length : 1));
    }
    // Areas belong to single stations, so stretches without quantities matter only to volumes.
    if (asVolumes) {
        NameUncounted(road.GetUnits(), sections, quantities, Extent::FromStart, report);
        NameOverlaps(road.GetUnits(), sections, report);
        NameUncoveredEnds(road, report);
    }
    return report;
}

// None when no section has the quantity. Every partial sum is rounded as the total is shown.
std::optional<double> Total(const MeasuredSections& sections, const Quantity& quantity) {
    constexpr double Thousandths = 1000;
    std::optional<double> total;
    double before = 0;
    for (std::size_t i = 0; i < sections.size(); ++i) {
        const std::optional<double> here = Measure(sections[i], quantity);
        // Set before the sum below, so the stretch that leads up to the first section with the
        // quantity is counted too, rising from 0.
        if (here && !total) total = 0;
        // Both ends must count. A section that counts but lacks the quantity adds 0, so an area of
        // 4 that ends within 10 m gives (4 + 0) / 2 * 10 = 20.
        if (total && i > 0 && quantity.Counts(sections[i - 1]) && quantity.Counts(sections[i])) {
            const double length = sections[i].stac - sections[i - 1].stac;
            total = RoundToFactor(*total + (before + here.value_or(0)) / 2 * length, Thousandths);
        }
        // Also 0 after a section that doesn't count, but the stretch from there is skipped by the
        // test above.
        before = here.value_or(0);
    }
    return total;
}

// A last index before the first measures nothing. Area types may still get rows then, with empty
// totals.
Report ListTotals(c_RuRdRoadObject& road, int first, int last) {
    Report report;
    const MeasuredSections sections = Calculate(road, first, last, report);
    report.titles = {LoadRuviString(QuantityText::Name), LoadRuviString(QuantityText::Total)};
    const std::vector<Quantity> quantities = FindQuantities(road, sections);
    for (const Quantity& one : quantities) report.rows.push_back({one.GetName(), Cell(Total(sections, one))});
    // A total takes the mean of both ends, so a stretch is lost if either fails. In ListSections a
    // row's volume rests on its own section alone.
    NameUncounted(road.GetUnits(), sections, quantities, Extent::BothEnds, report);
    NameOverlaps(road.GetUnits(), sections, report);
    return report;
}

}  // namespace

Report ListSectionAreas(c_RuRdRoadObject& road) {
    return ListSections(road, false);
}

Report ListSectionVolumes(c_RuRdRoadObject& road) {
    return ListSections(road, true);
}

Report ListTotalVolumes(c_RuRdRoadObject& road) {
    Report report = ListTotals(road, 0, road.GetPrProfilDefSeznam().GetCount() - 1);
    // Only for the whole road: between two chosen sections the rest is left out on purpose.
    NameUncoveredEnds(road, report);
    return report;
}

Report ListTotalVolumes(c_RuRdRoadObject& road, const c_RuMnPrProfilDef& from, const c_RuMnPrProfilDef& to) {
    const int one = road.GetPrProfilDefSeznam().IndexOf(&from);
    const int other = road.GetPrProfilDefSeznam().IndexOf(&to);
    // A section that isn't in this road's list has no index, so nothing is measured.
    if (one < 0 || other < 0) return ListTotals(road, 0, -1);
    return ListTotals(road, std::min(one, other), std::max(one, other));
}
