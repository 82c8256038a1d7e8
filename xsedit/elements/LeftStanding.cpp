/*
 * Rebuilds what was fixed to a line so that it keeps its place when the line goes. For each
 * section the drawn places are copied first, then the section is calculated without the line and
 * all that was fixed to it, and FixedElement finds new supports for the corners in what remains.
 * The results of all sections are gathered before any is written, as one section may borrow from
 * another. Definitions of mere parts of the line are set aside on the way, and from these the last
 * two functions tie the parts to a new line.
 */
#include "xsedit/elements/LeftStanding.h"

#include "road/sections/DrawnBodies.h"
#include "xsection/elements/AreaTypes.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/elements/SameDefinition.h"
#include "xsection/elements/WrittenTypes.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/profile/ElementsAtSlopes.h"
#include "xsection/profile/RoadLines.h"
#include "xsedit/elements/AreasOnLines.h"
#include "xsedit/elements/PointEditing.h"
#include "xsedit/sections/SectionChanges.h"

#include <algorithm>

namespace {

using PointPtr = std::unique_ptr<c_RuMnPrElemPoint>;
using ElementPtr = std::unique_ptr<c_RuMnPrElement>;

// Saves the corner into a record that is thrown away, and looks for the line among the type
// numbers gathered meanwhile. So no kind of point needs a case of its own, but `named` has to
// exist before Save runs.
bool IsFixedTo(const c_RuMnPrElemTipId& line, const c_RuMnPrElemPoint& corner) {
    WrittenTypes named;
    RecordWriter record;
    corner.Save(record);
    return std::ranges::count(named.numbers, line.number) > 0;
}

bool IsFixedTo(const c_RuMnPrElemTipId& line, const c_RuMnPrElement& element) {
    return element.GetElemTipId() != line && IsLine(element.GetKind()) &&
           std::ranges::any_of(element.GetActivePointArray(),
                               [&](const auto& corner) { return IsFixedTo(line, *corner); });
}

// As they are defined in the section. A line of the road that he has led up to it isn't among them: it would
// end in the air.
std::vector<const c_RuMnPrElement*> FindFixedTo(const c_RuMnPrElemTipId& line,
                                                const c_RuMnPrProfil& profile) {
    std::vector<const c_RuMnPrElement*> found;
    for (int i = 0; i < profile.GetTmplCount(); ++i)
        for (const c_RuMnPrElement& element : profile.GetTmpl(i)->GetElements().Items())
            if (IsFixedTo(line, element) && IsOfUser(profile, element.GetElemTipId()))
                found.push_back(&element);
    return found;
}

// Drawn areas that lie mostly on others and have corners on the line, as they are defined in the section.
std::vector<const c_RuMnPrElement*> FindAreasBeside(const c_RuMnPrElemTipId& line,
                                                    const c_RuMnPrProfil& profile) {
    std::vector<const c_RuMnPrElement*> found = FindAreasOn(profile, line);
    std::erase_if(found, [&](const c_RuMnPrElement* area) {
        return FindLineOf(PointsOf(*area)) == line || !profile.FindTmplElement(area->GetElemTipId());
    });
    return found;
}

// Another one of the user's that has a corner there.
c_RuMnPrPointReference FindOtherCornerAt(const c_RuMnPrProfil& profile,
                                         const c_RuMnPrPointReference& corner) {
    // Corners are matched by calculated place, so the profile must be calculated with the line
    // still in it. The first fitting line in the order of the elements wins; an empty reference
    // means that there is none, or that the corner itself has no place.
    const c_RuMnPrElemPoint* const there = profile.FindPoint(corner);
    c_RuMnPrPointReference other;
    for (const c_RuMnPrElement& element : profile.GetElements().Items())
        if (there && there->IsCalculated() && element.GetElemTipId() != corner.elementType &&
            IsLine(element.GetKind()) && IsOfUser(profile, element.GetElemTipId()) &&
            element.FindPointAt(there->GetPositionRef(), other))
            return other;
    return {};
}

// Null for an area that has a corner on the line alone.
ElementPtr AreaWithout(const c_RuMnPrProfil& profile, const c_RuMnPrElement& area,
                       const c_RuMnPrElemTipId& line) {
    auto kept = area.Clone();
    const c_RuMnPrPointReferenceArray corners = PointsOf(area);
    for (std::size_t i = 0; i < corners.size(); ++i) {
        if (corners[i].elementType != line) continue;
        const c_RuMnPrPointReference other = FindOtherCornerAt(profile, corners[i]);
        if (other.IsEmpty()) return nullptr;
        // The index comes from the untouched area but serves for the copy too, which works because
        // corners are replaced one for one.
        kept->ReplacePoint(kept->GetPointReferenceAt(static_cast<int>(i)),
                           std::make_unique<c_RuMnPrElemPointVector>(other));
    }
    return kept;
}

bool IsDrawn(const c_RuMnPrProfil& profile, const c_RuMnPrElement& definition) {
    const c_RuMnPrElement* const shown = profile.FindElement(definition.GetElemTipId());
    return shown && shown->IsCalculated();
}

// How a corner was calculated: of one that is only there on conditions, or has several places, what holds.
const c_RuMnPrElemPoint* AsChosen(const c_RuMnPrElemPoint* corner) {
    // Null if no alternative holds, and a null corner passes through as null: FindSupport counts
    // on that when an id isn't found.
    const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(corner);
    return conditional ? conditional->GetValidAlternativePoint() : corner;
}

// Whether the one stands where the other did.
bool AreInPlace(const c_RuMnPrElement& now, const c_RuMnPrElement& former) {
    // Number, ids and order of the corners have to agree as well as the places, so a part that got
    // another corner since is no longer the same.
    return std::ranges::equal(now.GetActivePointArray(), former.GetActivePointArray(),
                              [](const auto& one, const auto& other) {
                                  return one->GetId() == other->GetId() &&
                                         AreWithin(one->GetPositionRef(), other->GetPositionRef(), SamePlace);
                              });
}

// An element that was fixed to a line, in a section that is calculated without both.
class FixedElement {
public:
    // The line and the element as they stood there.
    FixedElement(const c_RuMnPrProfil& section, const c_RuMnPrElement& line, const c_RuMnPrElement& shown,
                 const c_RuMnPrElement& definition)
        : m_section(section), m_line(line), m_shown(shown), m_element(definition.Clone()) {
        // With the line gone, not one corner has a place: then the line carried the whole element.
        // Index 0 is as good as another here, since the walk passes all corners. A single corner
        // that still stands makes this false.
        m_wasCarried = FindStanding(*Place(*m_element), 0).empty();
    }

    // As it stands there by itself.
    ElementPtr Hang() {
        // Its own conditions come first. One that has none and was carried as a whole takes those
        // of the line, as it was drawn only together with it.
        auto conditions = FindConditions(*m_element);
        if (conditions.empty() && m_wasCarried) conditions = FindConditions(m_line);
        for (int i = 0; i < m_element->GetPointCount(); ++i) {
            // Placed again for each corner, as one that was hung just before may give the next its
            // place. If the second corner is a step from the first and only the first names the
            // line, the first is replaced, the second is then calculated and keeps its definition.
            const auto placed = Place(*m_element);
            const c_RuMnPrElemPoint& corner = *m_element->GetPointAt(i);
            if (!placed->GetPointAt(i)->IsCalculated() && m_shown.FindPointById(corner.GetId()) &&
                IsFixedTo(m_line.GetElemTipId(), corner))
                m_element->ReplacePoint(m_element->GetPointReferenceAt(i), HungCorner(*placed, i));
        }
        // Conditions may have gone with the replaced corners. They are laid on again only if none
        // is left, so that they don't stand there twice.
        if (!conditions.empty() && FindConditions(*m_element).empty()) DrawOnlyWhere(conditions, *m_element);
        // Gives the element away, so Hang can be called only once.
        return std::move(m_element);
    }

    // Whether it hung on the line alone. What was drawn over that takes its place, and is none of its parts.
    bool WasPart() const {
        // The limit is just below zero: a part that merely touches the line still counts, one that
        // reaches into it by more than LeastChange doesn't.
        return m_wasCarried && ClearanceBetween(PlacesOf(m_line), PlacesOf(m_shown)) > -LeastChange;
    }

private:
    using Bases = std::vector<BasePoint>;

    ElementPtr Place(const c_RuMnPrElement& element) const {
        const auto anew = element.Clone();  // without the places that its corners had before
        anew->ResetCalculated();
        return PlacedCopy(*anew, m_section);
    }

    // Its corners that have a place, from the one before that backwards.
    static Bases FindStanding(const c_RuMnPrElement& placed, int index) {
        Bases standing;
        const int count = placed.GetPointCount();
        for (int i = 1; i <= count; ++i) {
            // With four corners and index 1 the order is 0, 3, 2, 1: backwards, round the end, and
            // the corner itself last. The front of the list is therefore the nearest one before
            // it. Adding the count keeps the remainder from being negative.
            const int other = (index - i + count) % count;
            if (const c_RuMnPrElemPoint& corner = *placed.GetPointAt(other); corner.IsCalculated())
                standing.push_back({placed.GetPointReferenceAt(other), corner.GetPositionRef()});
        }
        return standing;
    }

    // On which the corner hung, whatever steps lay between. Two on the same one keep their distance.
    c_RuMnPrPointReference FindSupport(c_RuMnPrPointReference corner) const {
        // No chain of different corners is longer than both elements have together, so corners
        // that hang on each other can't keep the loop running.
        const int most = m_line.GetPointCount() + m_shown.GetPointCount();
        for (int steps = 0; steps < most; ++steps) {
            const bool isOfLine = corner.elementType == m_line.GetElemTipId();
            if (!isOfLine && corner.elementType != m_shown.GetElemTipId()) break;
            const c_RuMnPrElemPoint* const point =
                AsChosen((isOfLine ? m_line : m_shown).FindPointById(corner.pointId));
            // The cast below needs a directed point, and only corners that pass these tests get
            // there. At any other the walk ends, and that corner itself is the support.
            if (!point || !(AsPutFreely(point) || !FindPointBelow(*point).IsEmpty())) break;
            corner = static_cast<const DirectedPoint&>(*point).basePoint;
        }
        return corner;
    }

    // Decides by what the drawn corner was built on. One without a source on the line goes to
    // CornerUpToLine. One built on a corner of the line steps from a standing corner of its own
    // element with the same support, if there is one, and otherwise hangs on the line's support.
    // The shown element must have a corner with this id; Hang tests that.
    PointPtr HungCorner(const c_RuMnPrElement& placed, int index) const {
        const c_RuMnPrElemPoint& shown = *m_shown.FindPointById(placed.GetPointAt(index)->GetId());
        const c_RuMnPrElemPoint* const corner = AsChosen(&shown);
        const AcGePoint2d place = shown.GetPositionRef();
        const Bases standing = FindStanding(placed, index);
        c_RuMnPrPointReference base;
        if (!corner) return FreeCorner(place, standing);
        if (!c_RuMnPrElemPoint::GetSourcePointReference(*corner, base) ||
            base.elementType != m_line.GetElemTipId())
            return CornerUpToLine(placed, index, *corner, place, standing);
        const c_RuMnPrPointReference support = FindSupport(base);
        // FindSupport follows the corners as they were drawn before, so one that Hang has already
        // replaced is still traced to its former support.
        for (const BasePoint& other : standing)
            if (FindSupport(other.reference) == support) return BuiltOn(other, placed, index, *corner, place);
        return CornerOnSupport(base, place, standing);
    }

    // A slope still leads to the line at which it ends.
    PointPtr BuiltOn(const BasePoint& base, const c_RuMnPrElement& placed, int index,
                     const c_RuMnPrElemPoint& corner, const AcGePoint2d& place) const {
        // A ray that ended on the deleted line has lost its end and becomes a step. Another one is
        // rebuilt from the new base, but kept only if a trial brings it to the drawn place, since
        // it may meet its line elsewhere.
        if (const auto* const ray = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
            ray && !ray->elementTypes.Contains(m_line.GetElemTipId()))
            if (auto slope = RebuiltPoint(ray, place, base); IsAtPlaceWith(placed, index, *slope, place))
                return slope;
        return base.StepTo(place);
    }

    // For one that was built on the line's corner: it hangs on that on which the line did.
    PointPtr CornerOnSupport(c_RuMnPrPointReference base, const AcGePoint2d& place,
                             const Bases& standing) const {
        const c_RuMnPrElemPoint* carrier = nullptr;
        // Goes down the line's corners to the first source outside the line; `carrier` is then the
        // corner that hangs there. HungCorner calls this only with a base on the line, so the loop
        // runs at least once and sets `carrier`. The count of steps ends a circle.
        for (int steps = 0; base.elementType == m_line.GetElemTipId(); ++steps) {
            carrier = m_line.FindPointById(base.pointId);
            if (!carrier || steps > m_line.GetPointCount() ||
                !c_RuMnPrElemPoint::GetSourcePointReference(*carrier, base))
                return FreeCorner(place, standing);
        }
        const c_RuMnPrElemPoint* const there = m_section.FindPoint(base);
        if (!there || !there->IsCalculated()) return FreeCorner(place, standing);
        // Where the corner stood on the carrier itself, the carrier's own definition serves
        // unchanged.
        if (AreWithin(carrier->GetPositionRef(), place, SamePlace)) return carrier->Clone();
        const BasePoint held{base, there->GetPositionRef(), FindChoiceOfBases(*carrier)};
        const c_RuMnPrElement* const ground = FindGround(m_section);
        auto byGround =
            ground && GoesWithLine(*carrier, *ground) ? MakeCornerByGround(*ground, place, held) : nullptr;
        return byGround ? std::move(byGround) : RebuiltPoint(nullptr, place, held);
    }

    // For one that met the line, or had only its height or its place aside from there. What it has from
    // elsewhere it keeps, as the height of a grade line.
    PointPtr CornerUpToLine(const c_RuMnPrElement& placed, int index, const c_RuMnPrElemPoint& corner,
                            const AcGePoint2d& place, const Bases& standing) const {
        // A base found by BaseOf is taken first. Otherwise the standing corners are tried from the
        // nearest on, and the first with which the corner comes back to its place wins.
        if (const auto base = BaseOf(corner, placed)) return RebuiltPoint(nullptr, place, base);
        for (const BasePoint& base : standing)
            if (auto kept = WithoutLine(corner, base, place);
                kept && IsAtPlaceWith(placed, index, *kept, place))
                return kept;
        return FreeCorner(place, standing);
    }

    // Null for a corner that has all from the line.
    PointPtr WithoutLine(const c_RuMnPrElemPoint& corner, const BasePoint& base,
                         const AcGePoint2d& place) const {
        const c_RuMnPrElemTipId& line = m_line.GetElemTipId();
        if (const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersectElements*>(&corner)) {
            // Of the two lines that met here the other remains, and the corner becomes a ray to it
            // through the drawn place. From a base at (2, 1) to a place at (5, 3) its direction is
            // (3, 2).
            const AcGeVector2d way = place - base.position;
            return std::make_unique<c_RuMnPrElemPointIntersect>(
                base.reference, way.x, way.y, met->elementA == line ? met->elementB : met->elementA);
        }
        const auto* const separate = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(&corner);
        if (!separate) return nullptr;
        auto kept = std::make_unique<c_RuMnPrElemPointSeparateXY>(*separate);
        // Each coordinate is judged by itself: if only the height came from the line, x keeps its
        // source, and y is taken from a step that leads from the base to the drawn place.
        const auto isLost = [&](const CoordinateSource& source) {
            return source.point && IsFixedTo(line, *source.point);
        };
        if (isLost(separate->xSource)) kept->SetXFromPoint(base.StepTo(place));
        if (isLost(separate->ySource)) kept->SetYFromPoint(base.StepTo(place));
        return kept;
    }

    bool IsAtPlaceWith(const c_RuMnPrElement& placed, int index, const c_RuMnPrElemPoint& corner,
                       const AcGePoint2d& place) const {
        const auto trial = placed.Clone();
        trial->ReplacePoint(trial->GetPointReferenceAt(index), corner.Clone());
        const c_RuMnPrElemPoint& there = *Place(*trial)->GetPointAt(index);
        return there.IsCalculated() && AreWithin(there.GetPositionRef(), place, SamePlace);
    }

    PointPtr FreeCorner(const AcGePoint2d& place, const Bases& standing) const {
        return standing.empty() ? MakeFreeCorner(m_section, place) : standing.front().StepTo(place);
    }

    // Only referred to, so the caller keeps them alive. The section has to stay calculated without
    // the line and the elements fixed to it, or corners seem to stand that don't.
    const c_RuMnPrProfil& m_section;
    const c_RuMnPrElement& m_line;
    const c_RuMnPrElement& m_shown;
    ElementPtr m_element;
    bool m_wasCarried;
};

struct Standing {
    const c_RuMnPrProfil* section;
    ElementPtr before, now;  // null where it has no place
    bool wasPart = false;    // of the line
};

void AddStanding(const c_RuMnPrElemTipId& line, const c_RuMnPrProfil& profile, std::vector<Standing>& all) {
    // What the calculation or another profile gives stays there, or stands in its place again.
    if (!profile.FindTmplElement(line) || FindGiverOf(profile, line)) return;
    const auto fixed = FindFixedTo(line, profile), areas = FindAreasBeside(line, profile);
    if (fixed.empty() && areas.empty()) return;
    // The areas are judged and the shown elements copied while the line still has its place.
    // RecalculateWithout below takes these places away, so the order can't be changed.
    RecalculateSection(profile);
    // An area that is drawn here but has a corner on the line alone is passed over. One that isn't
    // drawn here is listed even without a result, to be filled from another section.
    for (const c_RuMnPrElement* const area : areas)
        if (auto kept = AreaWithout(profile, *area, line); kept || !IsDrawn(profile, *area))
            all.push_back({&profile, area->Clone(), std::move(kept)});
    const auto copyShown = [&](const c_RuMnPrElemTipId& type) {
        const c_RuMnPrElement* const shown = profile.FindElement(type);
        return shown && shown->IsCalculated() ? shown->Clone() : nullptr;
    };
    const ElementPtr former = copyShown(line);
    std::vector<ElementPtr> shown;
    c_RuMnPrElemTipIdArray missing{line};
    for (const c_RuMnPrElement* const element : fixed) {
        missing.push_back(element->GetElemTipId());
        shown.push_back(copyShown(missing.back()));
    }
    RecalculateWithout(profile, missing);
    for (std::size_t i = 0; i < fixed.size(); ++i) {
        all.push_back({&profile, fixed[i]->Clone(), nullptr});
        if (!former || !shown[i]) continue;
        FixedElement element(profile, *former, *shown[i], *fixed[i]);
        all.back().wasPart = element.WasPart();
        all.back().now = element.Hang();
    }
}

// How it stands in the nearest section in which it was drawn alike.
void TakeFromNearest(const std::vector<Standing>& all, Standing& standing) {
    // Distance is counted in entries of the list, so `standing` has to be one of its items, not a
    // copy. Seen from entry 4, entry 3 comes before entry 6; of entries 2 and 6, equally far, the
    // earlier is taken.
    const Standing* nearest = nullptr;
    const auto distanceOf = [&](const Standing& other) { return std::abs(&other - &standing); };
    for (const Standing& other : all)
        if (other.now && (!nearest || distanceOf(other) < distanceOf(*nearest)) &&
            HaveSameDefinition(*other.before, *standing.before))
            nearest = &other;
    if (!nearest) return;
    standing.now = nearest->now->Clone();
    standing.wasPart = nearest->wasPart;
}

}  // namespace

void LetStandWithout(const c_RuMnPrElemTipId& line, std::span<const c_RuMnPrProfil* const> sections) {
    std::vector<Standing> all;
    for (const c_RuMnPrProfil* const profile : sections) AddStanding(line, *profile, all);
    // Only now, as the nearest may belong to a later section, and before the next loop, which
    // moves the results out.
    for (Standing& standing : all)
        if (!standing.now) TakeFromNearest(all, standing);
    for (Standing& standing : all) {
        if (!standing.now) continue;
        // Set aside before the new definition is added, while the section still has the former one
        // for this type.
        if (standing.wasPart)
            ChangeSection(*standing.section)->GetFirstTmpl().SetAside(standing.now->GetElemTipId());
        AddToSection(*standing.section, std::move(standing.now));
    }
    for (const c_RuMnPrProfil* const profile : sections)
        if (std::ranges::count(all, profile, &Standing::section) > 0) RecalculateSection(*profile);
}

// Foretells what LetStandWithout does with the areas, by the same test as in AddStanding, and
// changes nothing. It doesn't calculate the profile itself, so that has to be done before.
c_RuMnPrElemTipIdArray FindAreasStayingWithout(const c_RuMnPrElemTipId& line, const c_RuMnPrProfil& profile) {
    c_RuMnPrElemTipIdArray types;
    for (const c_RuMnPrElement* const area : FindAreasBeside(line, profile))
        if (!IsDrawn(profile, *area) || AreaWithout(profile, *area, line))
            types.push_back(area->GetElemTipId());
    return types;
}

void LetStandUnder(const c_RuMnPrElement& copy, const c_RuMnPrProfil& profile) {
    const c_RuMnPrElemTipId& line = copy.GetElemTipId();
    // If the copy has a corner on a wall and this wall has one on the line here, each needs the
    // other's place first. One such element is enough to free all that is fixed to the line.
    if (std::ranges::any_of(FindFixedTo(line, profile),
                            [&](const auto* other) { return IsFixedTo(other->GetElemTipId(), copy); }))
        LetStandWithout(line, std::array{&profile});
}

c_RuMnPrElemTipIdArray FindFormerParts(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& line) {
    c_RuMnPrElemTipIdArray types;
    const c_RuMnPrProfilTmpl* const own = profile.GetTmpl(0);
    if (!own) return types;
    // A part counts if its former definition names the line, the present one doesn't, and its
    // corners are still where they were. One that was moved since goes its own way.
    for (const c_RuMnPrElement& element : own->GetElements().Items())
        if (const c_RuMnPrElement* const former = own->FindSetAside(element.GetElemTipId());
            former && IsFixedTo(line, *former) && !IsFixedTo(line, element) && AreInPlace(element, *former))
            types.push_back(element.GetElemTipId());
    return types;
}

void HangFormerPartsOn(const c_RuMnPrElement& line, const c_RuMnPrProfil& profile) {
    // The types are gathered before the first change, so adding elements doesn't disturb the walk
    // through the template. Each has a definition set aside, which is why the result below isn't
    // tested.
    for (const c_RuMnPrElemTipId& type : FindFormerParts(profile, line.GetElemTipId()))
        if (!IsFixedTo(type, line))
            ChangeSection(profile)->AddElement(profile.GetTmpl(0)->FindSetAside(type)->Clone());
}
