/*
 * Finds the user's areas that run along copied lines of one section and gives them to others. The
 * constructor copies these areas and notes by which others each one is overlapped in the source,
 * measured as shares of its own size. AddTo then tries them one by one: Add puts an area in,
 * recalculates, measures again and takes it out if others have most of its place. An area added
 * earlier in that round counts among the others for those after it.
 */
#include "xsedit/elements/AreasAlong.h"

#include "host/geometry/Point2d.h"
#include "xsection/elements/AreaTypes.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/elements/Quantities.h"
#include "xsedit/sections/SectionChanges.h"

namespace {

// Compares places, not ids, so a corner that refers to another line's point still counts when that
// point lies on one of this line's.
bool IsOnLine(const c_RuMnPrPointReference& corner, const c_RuMnPrElement& line,
              const c_RuMnPrProfil& section) {
    const c_RuMnPrElemPoint* const there = section.FindPoint(corner);
    return there && std::ranges::any_of(line.GetActivePointArray(), [&](const auto& point) {
               return c_RuMnPrElemPoint::IsSamePosition(*there, *point, PointTolerance);
           });
}

// With a corner at two of the line's.
bool RunsAlong(const c_RuMnPrElement& area, const c_RuMnPrElement& line, const c_RuMnPrProfil& section) {
    return std::ranges::count_if(PointsOf(area), [&](const c_RuMnPrPointReference& corner) {
               return IsOnLine(corner, line, section);
           }) >= 2;
}

// Also with a single corner that was built on the line. But where two lines meet, as a river's bed and its
// bank do, that corner is rather of the one along which the area runs.
bool GoesWith(const c_RuMnPrElement& area, const c_RuMnPrElement& line, const c_RuMnPrProfil& section) {
    const auto isOfOtherLine = [&](const c_RuMnPrPointReference& corner) {
        return std::ranges::any_of(section.GetElements().Items(), [&](const c_RuMnPrElement& other) {
            return &other != &line && IsLine(other.GetKind()) && IsOnLine(corner, other, section) &&
                   RunsAlong(area, other, section);
        });
    };
    // Take an area with two corners on the bed and a single one on the bank, at the point where
    // both lines meet. It runs along the bed, so that corner isn't counted for the bank, even if
    // it refers to the bank's point.
    return RunsAlong(area, line, section) ||
           std::ranges::any_of(PointsOf(area), [&](const c_RuMnPrPointReference& corner) {
               return corner.elementType == line.GetElemTipId() && !isOfOtherLine(corner);
           });
}

struct Overlap {
    c_RuMnPrElemTipId type;
    // Of the size of the area that was asked about, not of the other's: 2 m2 in common are 0.2 of
    // an area of 10 and all of one of 2.
    double share;
};

// The drawn areas that cover a share of the one of that type.
std::vector<Overlap> FindOverlaps(const c_RuMnPrProfil& section, const c_RuMnPrElemTipId& type) {
    const auto* const area = dynamic_cast<const c_RuMnPrPovrsina*>(section.FindElement(type));
    // What an area has in common with itself is its size. Without such an area this is 0, and the
    // loop then skips everything, so nothing is divided by 0.
    const double whole = area ? area->CalcCommonArea(*area) : 0;
    std::vector<Overlap> overlaps;
    for (const c_RuMnPrElement& other : section.GetElements().Items()) {
        if (whole <= 0 || &other == area || !IsDrawnArea(other)) continue;
        const double common = area->CalcCommonArea(static_cast<const c_RuMnPrPovrsina&>(other));
        overlaps.push_back({other.GetElemTipId(), common / whole});
    }
    return overlaps;
}

// Neighbours may overlap by a little where the user drew them so.
c_RuMnPrElemTipIdArray FindOverlapping(const c_RuMnPrProfil& section, const c_RuMnPrElemTipId& type) {
    constexpr double Little = 0.05;
    c_RuMnPrElemTipIdArray types;
    for (const Overlap& overlap : FindOverlaps(section, type))
        if (overlap.share > Little) types.push_back(overlap.type);
    return types;
}

// Whether others have most of its place. Those of these types may.
bool IsCovered(const c_RuMnPrProfil& section, const c_RuMnPrElemTipId& type,
               const c_RuMnPrElemTipIdArray& allowed) {
    double covered = 0;
    // Shares add up: 0.3 and 0.25 make 0.55, which is covered, but if the second one is allowed,
    // 0.3 remain and the area may stay.
    for (const Overlap& overlap : FindOverlaps(section, type))
        if (!allowed.Contains(overlap.type)) covered += overlap.share;
    return covered > 0.5;
}

bool HasAllLinesOf(const c_RuMnPrProfil& section, const c_RuMnPrElement& area) {
    return std::ranges::all_of(PointsOf(area), [&](const c_RuMnPrPointReference& corner) {
        return corner.IsEmpty() || section.FindElement(corner.elementType);
    });
}

}  // namespace

AreasAlong::AreasAlong(const c_RuMnPrProfil& source, const Elements& copied) {
    c_RuMnPrElemTipIdArray types;
    for (const c_RuMnPrElement& area : source.GetElements().Items()) {
        const auto isCopied = [&](const auto& one) { return one->GetElemTipId() == area.GetElemTipId(); };
        const auto isBoundary = [&](const auto& one) {
            const c_RuMnPrElement* const line = source.FindElement(one->GetElemTipId());
            return line && !IsOfUser(source, line->GetElemTipId()) && GoesWith(area, *line, source);
        };
        if (IsDrawnArea(area) && std::ranges::none_of(copied, isCopied) &&
            std::ranges::any_of(copied, isBoundary))
            types.push_back(area.GetElemTipId());
    }
    for (auto& element : CopyForOthers(source, types)) {
        const c_RuMnPrElemTipId type = element->GetElemTipId();
        // Measured in the source, these are the overlaps that IsCovered later lets pass in other
        // sections.
        m_areas.push_back({std::move(element), FindOverlapping(source, type)});
    }
}

c_RuMnPrElemTipIdArray AreasAlong::GetTypes() const {
    c_RuMnPrElemTipIdArray types;
    for (const Area& area : m_areas) types.push_back(area.element->GetElemTipId());
    return types;
}

std::vector<AreasAlong::LeftOut> AreasAlong::AddTo(const c_RuMnPrProfil& section) const {
    std::vector<LeftOut> leftOut;
    for (const Area& area : m_areas) {
        const c_RuMnPrElemTipId& type = area.element->GetElemTipId();
        if (section.FindElement(type)) continue;
        if (const auto why = Add(area, section)) leftOut.push_back({type, *why});
    }
    return leftOut;
}

std::optional<StoringText> AreasAlong::Add(const Area& area, const c_RuMnPrProfil& section) {
    const c_RuMnPrElemTipId& type = area.element->GetElemTipId();
    if (section.GetDeletedTypes().Contains(type)) return StoringText::StaysDeleted;
    if (!HasAllLinesOf(section, *area.element)) return StoringText::LacksLine;
    // A clone, as this object's own copy has to serve further sections too. What the area shares
    // with others can only be measured once it is in the section and calculated, so it goes in on
    // trial and comes out again when it is covered.
    AddToSection(section, area.element->Clone());
    RecalculateSection(section);
    if (!IsCovered(section, type, area.overlapping)) return std::nullopt;
    ChangeSection(section)->RemoveElement(type);
    RecalculateSection(section);
    return StoringText::HasNoPlace;
}
