#include "xsedit/elements/ElementStoring.h"

#include "design/objects/DesignObject.h"
#include "platform/os/ShownNames.h"
#include "road/RoadObject.h"
#include "road/drawing/DrawnSections.h"
#include "road/sections/BodiesInTime.h"
#include "road/sections/ChangingBodies.h"
#include "road/sections/MisplacedElements.h"
#include "road/sections/RoadDefinition.h"
#include "road/sections/SectionProblems.h"
#include "road/ui/shared/Questions.h"
#include "xsection/calc/sides/SlopeBreaks.h"
#include "xsection/elements/AreaTypes.h"
#include "xsection/elements/EditedElement.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/SameDefinition.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/StepHeading.h"
#include "xsection/profile/ElementsAtSlopes.h"
#include "xsection/profile/FreeCorners.h"
#include "xsection/profile/LaneTilt.h"
#include "xsection/profile/StandingElements.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"
#include "xsedit/elements/AreasAlong.h"
#include "xsedit/elements/AreasOnLines.h"
#include "xsedit/elements/CornersInLanes.h"
#include "xsedit/elements/ElementTexts.h"
#include "xsedit/elements/PartsBelow.h"
#include "xsedit/elements/PartsOfStructure.h"
#include "xsedit/elements/PointEditing.h"
#include "xsedit/elements/StandingOnLine.h"
#include "xsedit/points/BoxCorners.h"
#include "xsedit/points/RoadLayers.h"
#include "xsedit/points/SidesIntoSlopes.h"
#include "xsedit/sections/SectionChanges.h"

#include <map>
#include <numeric>

namespace {

using Text = StoringText;

bool IsLaidAnew(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const c_RuMnPrElemTipMap* const types = profile.GetElemTipMap();
    const c_RuMnPrElemTip* const found = types ? types->FindById(type) : nullptr;
    return found && IsBaseCourse(found->name);
}

// A label's own name says nothing to the user, but the line on which it stands does.
std::string NameWithLine(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const std::string name = ElementName(profile, type);
    const c_RuMnPrElement* const element = profile.FindElement(type);
    if (!element || element->GetKind() != ElementKind::Description) return name;
    const c_RuMnPrElemTipId line = FindLineOf(PointsOf(*element));
    return line.number == 0 ? name : name + " (" + ElementName(profile, line) + ")";
}

// Gathers the sections in which the same is true of the user's elements, to say it once for each element.
class SectionsByElement {
public:
    void Add(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
        AddToList(m_sectionsByName[NameWithLine(profile, type)],
                  profile.GetProfilDef() ? profile.GetProfilDef()->GetName() : profile.GetName());
    }
    void AddUncalculated(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
        const c_RuMnPrElement* const element = profile.FindElement(type);
        if (element && !element->IsCalculated() && !IsLaidAnew(profile, type)) Add(profile, type);
    }

    void Print(Text what) const {
        for (const auto& [name, sections] : m_sectionsByName)
            acutPrintf(LoadRuviString(what), name, sections);
    }

private:
    std::map<std::string, std::string> m_sectionsByName;
};

bool IsResultOf(const c_RuMnDodatnaOsRedefinicija& redefinition, const c_RuMnPrElemPoint* point) {
    if (const auto* conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(point))
        return conditional->GetAlternatives().size() == 1 &&
               IsResultOf(redefinition, conditional->GetAlternatives().front().point.get());
    if (const auto* hit = dynamic_cast<const c_RuMnPrElemPointIntersect*>(point))
        return hit->elementTypes == c_RuMnPrElemTipIdArray{redefinition.axisType};
    const auto* separate = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(point);
    return separate && (separate->GetXConstructionLine() || separate->GetYConstructionLine() ||
                        IsResultOf(redefinition, separate->xSource.point.get()));
}

void UntieTiltedLanes(c_RuMnPrElement& element, const c_RuMnPrElement& definition) {
    for (int i = 0; i < element.GetPointCount(); ++i) {
        const c_RuMnPrElemPoint& point = *element.GetPointAt(i);
        const c_RuMnPrElemPoint* const defined = definition.FindPointById(point.GetId());
        if (defined && IsTilted(point))
            element.ReplacePoint(element.GetPointReferenceAt(i), defined->Clone());
    }
}

// What makes room for a point beside it that follows a line, as a sidewalk for its edging, goes to a place.
void UntieFromPlaces(c_RuMnPrElement& element, const c_RuMnPrElement& definition) {
    for (int i = 0; i < element.GetPointCount(); ++i) {
        const auto isAtPlace = [](const auto* step) {
            return step->distanceMode == c_RuMnPrElemPointVector::DistanceMode::AbsoluteX;
        };
        auto* const step = dynamic_cast<c_RuMnPrElemPointVector*>(element.GetPointAt(i));
        const auto* const defined =
            step ? dynamic_cast<const c_RuMnPrElemPointVector*>(definition.FindPointById(step->GetId()))
                 : nullptr;
        if (!defined || !isAtPlace(step) || isAtPlace(defined)) continue;
        step->distanceMode = defined->distanceMode;
        step->value = defined->value;
        if (step->direction.vector.dot(defined->direction.vector) < 0)
            step->SetDirection(-step->direction.vector);
    }
}

bool IsFallOfLane(const c_RuMnDodatnaOsRedefinicija& redefinition, const AcGeVector2d& way) {
    constexpr double Rounding = 1e-9;
    return redefinition.hasSlope &&
           std::abs(way.y - std::abs(way.x) * redefinition.slope / 100) <= Rounding * std::abs(way.x);
}

// As the edge of a lane is that was drawn without a corner in it.
bool IsBesideItsBase(const c_RuMnPrElement& element, const c_RuMnPrElemPoint* point) {
    const DirectedPoint* const corner = DirectedPoint::Cast(point);
    if (!corner || corner->basePoint.elementType != element.GetElemTipId()) return false;
    const int base = element.FindPointIndex(element.FindPointById(corner->basePoint.pointId));
    return base >= 0 && std::abs(base - element.FindPointIndex(point)) == 1;
}

// A point that follows a widening or a lane is defined by that line among the evaluated elements. Stored so,
// it would fail wherever the line isn't. The next calculation ties it again. A lane that was drawn along with
// the rest is still as wide as the road has it, but keeps its fall.
void UntieFromAdditionalLines(c_RuMnPrElement& element, const c_RuMnPrElement& definition,
                              const c_RuMnPrProfil& profile, bool isNewShape) {
    UntieFromPlaces(element, definition);
    for (const c_RuMnDodatnaOsRedefinicija& redefinition : profile.GetDodatnaOsRedefinicije()) {
        if (redefinition.point.elementType != element.GetElemTipId()) continue;
        if (!redefinition.horizontal) UntieTiltedLanes(element, definition);
        const c_RuMnPrElemPoint* const tied = element.FindPointById(redefinition.point.pointId);
        const c_RuMnPrElemPoint* const defined = definition.FindPointById(redefinition.point.pointId);
        const bool isDrawnLane = isNewShape && redefinition.horizontal &&
                                 redefinition.kind == ElementPointMode::Lane &&
                                 IsBesideItsBase(element, tied);
        if (!defined || !(isDrawnLane || IsResultOf(redefinition, tied))) continue;

        auto point = defined->Clone();
        auto* const step = dynamic_cast<c_RuMnPrElemPointVector*>(point.get());
        if (const DirectedPoint* ray = DirectedPoint::Cast(tied); step && ray) {
            step->basePoint = ray->basePoint;
            const AcGeVector2d direction = TurnedByLength(*step, ray->direction.vector);
            const bool isFallOfLane = IsFallOfLane(redefinition, ray->direction.vector);
            if (direction != step->direction.vector && !isFallOfLane) step->SetDirection(direction);
            if (auto* const edited = dynamic_cast<EditedElement*>(&element);
                edited && !isFallOfLane &&
                (redefinition.hasSlope || (isDrawnLane && edited->HasOwnFall(step->basePoint.pointId))))
                edited->GiveWay(step->GetId(), step->direction);
        }
        element.ReplacePoint(redefinition.point, std::move(point));
    }
}

// One that nobody has edited yet, and that is steps from corner to corner: what ends on the ground, or at
// another line, has other corners from section to section.
bool IsLineOfCalculation(const c_RuMnPrElement& element, const c_RuMnPrElement* definition) {
    const c_RuMnPrProfil* const shown = element.GetOwnerProfile();
    const c_RuMnPrProfil* const giver = definition ? definition->GetOwnerProfile() : nullptr;
    return shown && giver && giver != shown && giver->GetProfilDef() &&
           giver->GetProfilDef() == shown->GetProfilDef() && typeid(element) == typeid(c_RuMnPrElement) &&
           !shown->FindTmplElement(element.GetElemTipId()) &&
           std::ranges::all_of(definition->GetActivePointArray(),
                               [](const auto& point) { return point->GetKind() == PointKind::Vector; });
}

bool HaveSamePoints(const c_RuMnPrElement& a, const c_RuMnPrElement& b) {
    const auto idOf = [](const auto& point) { return point->GetId(); };
    return a.GetKind() == b.GetKind() &&
           std::ranges::equal(a.GetActivePointArray(), b.GetActivePointArray(), {}, idOf, idOf);
}

// Of two elements with the same points.
std::vector<int> FindCornersThatDiffer(const c_RuMnPrElement& a, const c_RuMnPrElement& b) {
    std::vector<int> corners;
    for (int i = 0; i < a.GetPointCount(); ++i)
        if (!HaveSameDefinition(*a.GetPointAt(i), *b.GetPointAt(i))) corners.push_back(i);
    return corners;
}

// Of two elements with the same points. One that was drawn from its other end has other corners under the
// same numbers.
bool LeadTheSameWay(const c_RuMnPrElement& a, const c_RuMnPrElement& b) {
    const auto sideOf = [](const c_RuMnPrElement& element, int end) {
        const c_RuMnPrElemPoint &from = *element.GetPointAt(end - 1), &to = *element.GetPointAt(end);
        return from.IsCalculated() && to.IsCalculated() ? to.GetPositionRef() - from.GetPositionRef()
                                                        : AcGeVector2d();
    };
    for (int i = 1; i < a.GetPointCount(); ++i)
        if (const AcGeVector2d one = sideOf(a, i), other = sideOf(b, i);
            one.length() > PointTolerance && other.length() > PointTolerance && one.dot(other) <= 0)
            return false;
    return true;
}

// How far to the right the corner from which the step counts lies in the other one of two lines, if it's on
// the other side of the road there, as a formation's break is with the cant; 0 else.
double MoveAcross(const c_RuMnPrElement& line, const c_RuMnPrElement& other,
                  const c_RuMnPrElemPointVector& step) {
    const auto findPlace = [&](const c_RuMnPrElement& element) {
        const c_RuMnPrElemPoint* const base = step.basePoint.elementType == element.GetElemTipId()
                                                  ? element.FindPointById(step.basePoint.pointId)
                                                  : nullptr;
        return base && base->IsCalculated() ? base->GetPositionRef().x : 0;
    };
    const double here = findPlace(line), there = findPlace(other);
    return here * there < 0 ? there - here : 0;
}

// The point as it is now, for another section's element. Where only its distance was changed, it goes the way
// that it has there, as the edge of a carriageway does in a bend; where only the way was, it's as far.
std::unique_ptr<c_RuMnPrElemPoint> EditedPoint(const c_RuMnPrElemPoint& before, const c_RuMnPrElement& line,
                                               const c_RuMnPrElemPoint& now, const c_RuMnPrElement& element) {
    const c_RuMnPrElemPoint& other = *element.FindPointById(now.GetId());
    auto point = now.Clone();
    auto* const step = dynamic_cast<c_RuMnPrElemPointVector*>(point.get());
    const auto* const former = dynamic_cast<const c_RuMnPrElemPointVector*>(&before);
    const auto* const own = dynamic_cast<const c_RuMnPrElemPointVector*>(&other);
    if (!step || !former || !own || step->basePoint != own->basePoint) return point;
    const auto isAsFar = [&](const c_RuMnPrElemPointVector& one) {
        return one.distanceMode == step->distanceMode && one.value == step->value &&
               one.target == step->target;
    };
    if (step->direction.vector == former->direction.vector) {
        step->direction = own->direction;
        EndWhereItDid(*step, MoveAcross(line, element, *step));
    } else if (isAsFar(*former)) {
        step->distanceMode = own->distanceMode;
        step->value = own->value;
        step->target = own->target;
    }
    return point;
}

// Whether what differs between the two corners is as the calculation laid it in the other section's line,
// which the user has edited elsewhere only.
bool IsAsLaid(const c_RuMnPrElement& other, const c_RuMnPrElemPoint& before, const c_RuMnPrElemPoint& now) {
    const auto* const edited = dynamic_cast<const EditedElement*>(&other);
    const auto* const from = dynamic_cast<const c_RuMnPrElemPointVector*>(&before);
    const auto* const to = dynamic_cast<const c_RuMnPrElemPointVector*>(&now);
    if (!edited || !from || !to) return false;
    const bool isOwnWay = from->direction.vector != to->direction.vector && edited->HasOwnFall(now.GetId());
    const bool isOwnDistance = from->value != to->value && edited->HasOwnDistance(now.GetId());
    return !isOwnWay && !isOwnDistance;
}

// One that can't be calculated has none. Nor has the lining of a river's bank where that has no slope at
// present: all of it lies at the end of the bed.
bool HasShape(const c_RuMnPrElement& element) {
    AcGePoint2dArray places;
    element.GetPoints2d(places);
    return std::ranges::any_of(
        places, [&](const AcGePoint2d& place) { return !AreWithin(place, places.front(), PointTolerance); });
}

// What the user has changed of an element in one section, to be changed in others too: points of it, or all
// at once.
class ElementEdit {
public:
    ElementEdit(std::unique_ptr<c_RuMnPrElement> before, std::unique_ptr<c_RuMnPrElement> now,
                bool isNewShape)
        : m_before(std::move(before)),
          m_now(std::move(now)),
          m_whole(m_now->Clone()),
          m_isWhole(isNewShape || HaveSameDefinition(*m_before, *m_now)) {
        if (!m_isWhole) LetOppositeSideTakeUp(*m_whole, *m_before);
    }

    const c_RuMnPrElemTipId& GetType() const { return m_now->GetElemTipId(); }
    // One without measures of the user's would be laid there as the calculation does anyway.
    std::unique_ptr<c_RuMnPrElement> CopyWhole() const {
        const auto* const edited = dynamic_cast<const EditedElement*>(m_whole.get());
        return edited && !edited->HasOwnMeasures() ? edited->CopyAsGiven() : m_whole->Clone();
    }

    // The other section's element with the points that were edited. Where they aren't the same ones, or were
    // edited earlier, it's the element as it is now. One without a shape there, as riprap whose slope is
    // missing at present, doesn't tell how its other corners make room: they do as here.
    std::unique_ptr<c_RuMnPrElement> AppliedTo(const c_RuMnPrElement& other, bool hasShape = true) const {
        if (!Suits(other, hasShape)) return CopyWhole();
        auto edited = other.Clone();
        edited->SetPlacePut(m_now->GetPlacePut());
        edited->SetPutInGround(m_now->IsPutInGround());
        const c_RuMnPrElement& now = hasShape ? *m_now : *m_whole;
        for (const int i : FindCornersThatDiffer(*m_before, now))
            edited->ReplacePoint(edited->GetPointReferenceAt(i), Edited(*now.GetPointAt(i), i, other));
        if (hasShape) LetOppositeSideTakeUp(*edited, other, m_before.get());
        if (auto* const line = dynamic_cast<EditedElement*>(edited.get()))
            for (const int i : FindEdited()) HoldWhatIsNew(i, *line);
        return edited;
    }
    // Whether the other one had another shape and loses it.
    bool Overwrites(const c_RuMnPrElement& other, bool hasShape) const {
        return !Suits(other, hasShape) && !HaveSameDefinition(*m_before, other);
    }
    // The same of a measure that is changed.
    bool OverwritesMeasure(const c_RuMnPrElement& other, bool hasShape) const {
        return Suits(other, hasShape) && std::ranges::any_of(FindEdited(), [&](int i) {
                   const c_RuMnPrElemPoint &point = *other.GetPointAt(i), &before = *m_before->GetPointAt(i);
                   if (IsAsLaid(other, before, *m_now->GetPointAt(i))) return false;
                   const auto asBefore = EditedPoint(*m_now->GetPointAt(i), *m_now, before, other);
                   return !HaveSameDefinition(*asBefore, point) &&
                          !HaveSameDefinition(*Edited(*m_now->GetPointAt(i), i, other), point);
               });
    }

    // Whether the other one, as this edit leaves it, lacks what was changed before: `begun` is the element as
    // it was then.
    bool LeavesOut(const c_RuMnPrElement& begun, const c_RuMnPrElement& other) const {
        if (!HaveSamePoints(begun, *m_before) || !HaveSamePoints(begun, other)) return false;
        for (int i = 0; i < begun.GetPointCount(); ++i)
            if (const c_RuMnPrElemPoint& point = *begun.GetPointAt(i);
                !HaveSameDefinition(point, *m_before->GetPointAt(i)) &&
                HaveSameDefinition(point, *other.GetPointAt(i)))
                return true;
        return false;
    }

private:
    std::vector<int> FindEdited() const { return FindCornersThatDiffer(*m_before, *m_now); }
    std::unique_ptr<c_RuMnPrElemPoint> Edited(const c_RuMnPrElemPoint& now, int index,
                                              const c_RuMnPrElement& other) const {
        return EditedPoint(*m_before->GetPointAt(index), *m_before, now, other);
    }
    // Whether a measure is the user's is told by the section in which he typed it. The other one may have had
    // it already, as a lane in a bend has the fall that he gives all sections.
    void HoldWhatIsNew(int point, EditedElement& line) const {
        const auto* const typed = dynamic_cast<const EditedElement*>(m_now.get());
        const auto* const before = dynamic_cast<const c_RuMnPrElemPointVector*>(m_before->GetPointAt(point));
        const auto* const now = dynamic_cast<const c_RuMnPrElemPointVector*>(m_now->GetPointAt(point));
        if (!typed || !before || !now) return;
        const std::int32_t id = now->GetId();
        const bool isNewWay = before->direction.vector != now->direction.vector && typed->HasOwnFall(id);
        const bool isNewDistance = before->value != now->value && typed->HasOwnDistance(id);
        if (isNewWay && !line.HasOwnFall(id)) line.HoldWay(id);
        if (isNewDistance && !line.HasOwnDistance(id)) line.HoldDistance(id);
    }
    bool Suits(const c_RuMnPrElement& other, bool hasShape) const {
        return !m_isWhole && HaveSamePoints(*m_before, *m_now) && HaveSamePoints(*m_before, other) &&
               LeadTheSameWay(*m_before, other) && (hasShape || MakesRoomAlike(other));
    }
    // Whether the corners that make room for the edited ones are the same in the other section.
    bool MakesRoomAlike(const c_RuMnPrElement& other) const {
        return std::ranges::all_of(FindCornersThatDiffer(*m_now, *m_whole), [&](int i) {
            return HaveSameDefinition(*m_before->GetPointAt(i), *other.GetPointAt(i));
        });
    }

    std::unique_ptr<c_RuMnPrElement> m_before;
    std::unique_ptr<c_RuMnPrElement> m_now;
    std::unique_ptr<c_RuMnPrElement> m_whole;  // the same once its other corners have made room
    const bool m_isWhole;
};

// Of the edited element, as it is stored. One that hangs on another corner now may have lost where it ends.
void RememberWhereEdited(c_RuMnPrElement& copy, const c_RuMnPrElement& edited, bool isNewShape) {
    const c_RuMnPrProfil* const profile = edited.GetOwnerProfile();
    if (!profile || !IsOfUser(*profile, copy.GetElemTipId())) return;
    const c_RuMnPrElement* const before = isNewShape ? nullptr : DefinitionOf(edited);
    RememberWherePut(copy, *profile, before);
    const c_RuMnPrElemPoint* const held = before ? before->GetPointAt(FindHeldCorner(*before)) : nullptr;
    const c_RuMnPrElemPoint* const now = copy.GetPointAt(FindHeldCorner(copy));
    if (!held || !now || !HaveSameDefinition(*held, *now)) {
        EndWithSlope(copy, *profile);
        EndWithOtherParts(copy, *profile);
    }
}

// One that follows the grade line, as all do that are carried to other sections.
std::unique_ptr<c_RuMnPrElement> CopyToCarry(const c_RuMnPrElement& element, const c_RuMnPrProfil& section,
                                             bool isNewShape = false) {
    auto copy = DetachedCopy(element, isNewShape);
    TieToGradeLine(*copy, section);
    return copy;
}

// As another section gets it.
std::unique_ptr<c_RuMnPrElement> CopyOfDefinition(const c_RuMnPrElement& element,
                                                  const c_RuMnPrProfil& section) {
    const c_RuMnPrElement* const definition = DefinitionOf(element);
    auto copy = (definition ? definition : &element)->Clone();
    TieToGradeLine(*copy, section);
    return copy;
}

// Whether the section has a line of that type that was drawn otherwise.
bool HasOtherShape(const c_RuMnPrProfil& section, const c_RuMnPrElement& line) {
    const c_RuMnPrElemTipId& type = line.GetElemTipId();
    const c_RuMnPrProfil* const giver = FindGiverOf(section, type);
    if (!section.FindTmplElement(type) && !(giver && IsCharacteristic(*giver))) return false;
    const c_RuMnPrElement* const shown = FindForEditing(section, type);
    return shown && !HaveSameDefinition(*CopyOfDefinition(*shown, section), line);
}

// The last one holds. False when the section can't have it.
bool PutOnTop(c_RuMnPrProfil& section, const c_RuMnPrProfil& characteristic) {
    section.RemoveReferencedProfil(characteristic.GetId());
    return section.AddReferencedProfil(characteristic);
}

// So that the section has these types from it.
bool AddOnTop(const c_RuMnPrProfil& section, const c_RuMnPrProfil& characteristic,
              const c_RuMnPrElemTipIdArray& types) {
    const bool isWhole = std::ranges::all_of(types, [&](const c_RuMnPrElemTipId& type) {
        const c_RuMnPrProfil* const giver = FindGiverOf(section, type);
        return (giver == &characteristic || (giver && !IsCharacteristic(*giver))) &&
               !section.GetDeletedTypes().Contains(type);
    });
    if (isWhole && section.RefersTo(characteristic)) return false;
    const auto changed = ChangeSection(section);
    if (!PutOnTop(*changed, characteristic)) return false;
    for (const c_RuMnPrElemTipId& type : types) changed->RestoreDeletedType(type);
    return true;
}

// What another characteristic profile replaces in the source, it replaces in the other section too. What was
// deleted in the source doesn't come along, and what other profiles give of that stays. Gives the types that
// the section had from another one.
c_RuMnPrElemTipIdArray CopyCharacteristic(const c_RuMnPrProfil& characteristic, const c_RuMnPrProfil& source,
                                          const c_RuMnPrProfil& section) {
    c_RuMnPrElemTipIdArray all, types, lacked;
    characteristic.CollectElemTipIds(all);
    for (const c_RuMnPrElemTipId& type : all)
        if (FindGiverOf(source, type) == &characteristic)
            (source.FindElement(type) ? types : lacked).push_back(type);

    const auto gives = [&](const c_RuMnPrProfil* giver, const c_RuMnPrElemTipIdArray& some) {
        return std::ranges::any_of(some,
                                   [&](const auto& type) { return FindGiverOf(section, type) == giver; });
    };
    std::vector<const c_RuMnPrProfil*> others = section.GetProfilDef()->GetCharacteristicProfiles();
    std::erase(others, &characteristic);
    c_RuMnPrElemTipIdArray replaced, missing;
    for (const c_RuMnPrElemTipId& type : all) {
        const c_RuMnPrProfil* const giver = FindGiverOf(section, type);
        const bool isLacked = lacked.Contains(type);
        if (isLacked && !giver && !section.FindTmplElement(type)) missing.push_back(type);
        if ((isLacked || types.Contains(type)) && std::ranges::count(others, giver) > 0 &&
            gives(giver, types))
            replaced.push_back(type);
    }
    std::erase_if(others, [&](const auto* one) { return gives(one, types) || !gives(one, lacked); });
    if (!AddOnTop(section, characteristic, types)) return {};
    bool isAbove = false;
    for (const c_RuMnPrProfil* const one : source.GetProfilDef()->GetCharacteristicProfiles()) {
        if (isAbove && section.RefersTo(*one)) PutOnTop(*ChangeSection(section), *one);
        isAbove |= one == &characteristic;
    }
    for (const c_RuMnPrProfil* const one : others) PutOnTop(*ChangeSection(section), *one);
    for (const c_RuMnPrElemTipId& type : missing) ChangeSection(section)->RemoveElement(type);
    return replaced;
}

// With the areas that are built on a line of the user's among them. Those on lines of the calculation are
// left to AreasAlong.
Elements CopyWithOwnAreas(const c_RuMnPrProfil& section, const c_RuMnPrElemTipIdArray& types) {
    const auto isOnLineOfUser = [&](const c_RuMnPrPointReference& corner) {
        return types.Contains(corner.elementType) && IsOfUser(section, corner.elementType);
    };
    Elements copies = CopyForOthers(section, types);
    std::erase_if(copies, [&](const auto& copy) {
        return !types.Contains(copy->GetElemTipId()) && std::ranges::none_of(PointsOf(*copy), isOnLineOfUser);
    });
    return copies;
}

// Where the line itself is new, its areas are too.
bool IsDeletedFromItsLine(const c_RuMnPrProfil& section, const c_RuMnPrElement& area) {
    return section.GetDeletedTypes().Contains(area.GetElemTipId()) &&
           section.FindElement(FindLineOf(PointsOf(area)));
}

bool IsInAnySection(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const c_RuMnPrProfilDef* const section = profile.GetProfilDef();
    return section && std::ranges::any_of(section->GetSeznam()->Items(), [&](const c_RuMnPrProfilDef& other) {
               return other.GetProfil().FindTmplElement(type) != nullptr;
           });
}

// But not where another profile gives the type: it would come back there by itself.
void ForgetDeletion(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    if (!profile.GetProfilDef()) return;
    for (const c_RuMnPrProfilDef& section : profile.GetProfilDef()->GetSeznam()->Items())
        if (const c_RuMnPrProfil& other = section.GetProfil();
            other.GetDeletedTypes().Contains(type) && !FindGiverOf(other, type))
            ChangeSection(other)->RestoreDeletedType(type);
}

// Ids that the element has in no section. What was built on its former corners doesn't come back on others.
void TakeNewIds(HungElement& hung, const c_RuMnPrProfil& profile) {
    std::int32_t highest = 0;
    const auto stayAbove = [&](const c_RuMnPrProfil& section) {
        if (const auto* const former = section.FindTmplElement(hung.element->GetElemTipId()))
            for (const auto& corner : former->GetActivePointArray())
                highest = std::max(highest, corner->GetId());
    };
    stayAbove(profile);
    if (const c_RuMnPrProfilDef* const own = profile.GetProfilDef())
        for (const c_RuMnPrProfilDef& section : own->GetSeznam()->Items()) stayAbove(section.GetProfil());
    std::vector<std::int32_t> ids(hung.element->GetPointCount());
    std::iota(ids.begin(), ids.end(), highest + 1);
    TakeOverIds(hung, ids);
}

// What all sections of an axis share is also what a new one begins with.
void ChangeInCommon(const ElementEdit& edit, const SectionDefinitions& sections) {
    const c_RuMnPrProfilDef& section = *sections.front();
    if (int(sections.size()) < section.GetSeznam()->GetCount()) return;
    const c_RuMnPrProfil& common = section.GetDesignObject()->GetPrProfil();
    if (const c_RuMnPrElement* const element = common.FindTmplElement(edit.GetType()))
        ChangeSection(common)->AddElement(edit.AppliedTo(*element));
}

// The profile that holds the template of an evaluated element, if a change of that template lasts. It doesn't
// in a section's calculation, which is made anew each time; the user is told so.
const c_RuMnPrProfil* LastingHolderOf(const c_RuMnPrElement& element) {
    const c_RuMnPrElement* const definition = DefinitionOf(element);
    const c_RuMnPrProfil* const holder = definition ? definition->GetOwnerProfile() : nullptr;
    const c_RuMnPrProfilDef* const section = holder ? holder->GetProfilDef() : nullptr;
    if (!section || &section->GetProfil() == holder) return holder;
    Tell(Text::NotShared);
    return nullptr;
}

// Once it's whole, it takes its lasting place beside a slope or in a median, and with what it touches.
LayerNote TakePlace(const HungElement& hung, const c_RuMnPrProfil& profile) {
    c_RuMnPrElement& element = *hung.element;
    LetBoxesKeepTheirShape(element, profile);
    LieOnGround(element, profile);
    LetLayerFollowRoad(element, profile);
    HangOnOppositeCorners(element, profile);
    const LayerNote note = LetLayerKeepItsDepth(element, profile);
    GoAsideWithToes(element, profile);
    GoWithSlope(element, profile);
    StandOnRoad(element, profile);
    PutInDrawnOrder(hung);
    LetLevelSidesEndAtSlope(element, profile);
    StandWithOtherParts(element, profile);
    return note;
}

void StoreInPlace(const c_RuMnPrProfil& profile, std::unique_ptr<c_RuMnPrElement> element) {
    RememberWherePut(*element, profile, nullptr);
    EndWithSlope(*element, profile);
    EndWithOtherParts(*element, profile);
    StandingOnLine(profile, element->GetElemTipId()).StayOnCornersOf(*element);
    AddToSection(profile, std::move(element));
}

// Hangs the new element as if the parts on which it rests weren't there yet, and these as if they were drawn
// after it. None where there are no such parts, or one of them wouldn't go with it: it has to stand on them.
std::optional<LayerNote> StoreWithPartsBelow(const c_RuMnPrProfil& profile, const HungElement& added) {
    const HungElement drawn{added.element->Clone(), added.drawn, added.places, added.free};
    PutInDrawnOrder(drawn);
    std::vector<DrawnPart> parts = FindPartsBelow(profile, *drawn.element);
    if (parts.size() < 2) return std::nullopt;
    c_RuMnPrElemTipIdArray missing;
    for (const DrawnPart& part : parts) missing.push_back(part.element->GetElemTipId());
    std::optional<LayerNote> noteOfNew;
    for (std::size_t i = 0; i < parts.size(); ++i) {
        RecalculateWithout(profile, missing);
        HungElement hung = HungAnew(profile, parts[i]);
        const LayerNote note = TakePlace(hung, profile);
        const bool goAlong =
            i == 0 ? MayCarryParts(*hung.element, profile) : HangOnRoad(*hung.element, profile);
        if (!goAlong || !parts[i].IsInPlace(*hung.element, profile)) {
            for (std::size_t j = 1; j < i; ++j) AddToSection(profile, std::move(parts[j].element));
            RecalculateWithout(profile, {drawn.element->GetElemTipId()});
            return std::nullopt;
        }
        if (i == 0) noteOfNew = note;
        StoreInPlace(profile, std::move(hung.element));
        missing.erase(missing.begin());
    }
    return noteOfNew;
}

// However it stood there before.
void TakeAsDrawn(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const c_RuMnPrProfilDef* const section = profile.GetProfilDef();
    if (c_RuRdRoadObject* const road = ToRoadObject(section ? section->GetDesignObject() : nullptr))
        road->GetBodiesInTime().TakeAnew(*section, type);
}

}  // namespace

bool CheckEditable(const c_RuMnPrElement& element) {
    const c_RuMnPrProfil* const profile = element.GetOwnerProfile();
    if (!profile) return true;
    const std::string name = ElementName(*profile, element.GetElemTipId());
    const auto refuse = [&](Text why) {
        acutPrintf(LoadRuviString(why), name);
        return false;
    };
    const ElementKind kind = element.GetKind();
    if (kind == ElementKind::FixedPolyline || kind == ElementKind::ConstructionLine)
        return refuse(Text::HasNoPoints);
    if (!CheckDeletable(*profile, element.GetElemTipId())) return false;
    return element.IsStorable() || refuse(Text::IsMeasured);
}

bool CheckDeletable(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    if (!IsLaidAnew(profile, type)) return true;
    acutPrintf(LoadRuviString(Text::IsLaidAnew), ElementName(profile, type));
    return false;
}

c_RuMnPrElement* FindEditable(const c_RuMnPrProfil& profile, c_RuMnPrElemTipId type) {
    c_RuMnPrElement* const element = FindForEditing(profile, type);
    return element && CheckEditable(*element) ? element : nullptr;
}

std::unique_ptr<c_RuMnPrElement> DetachedCopy(const c_RuMnPrElement& element, bool isNewShape) {
    const c_RuMnPrElement* const definition = DefinitionOf(element);
    auto copy = IsLineOfCalculation(element, definition)
                    ? std::make_unique<EditedElement>(element, *definition)
                    : element.Clone();
    if (definition && element.GetOwnerProfile())
        UntieFromAdditionalLines(*copy, *definition, *element.GetOwnerProfile(), isNewShape);
    const c_RuMnPrProfil* const profile = element.GetOwnerProfile();
    const auto* const section = profile ? c_RuRdPrProfilDef::FromObject(profile->GetProfilDef()) : nullptr;
    if (section && section->GetCalculation()) PutBackBreaks(*copy, *section->GetCalculation());
    return copy;
}

Elements CopyForOthers(const c_RuMnPrProfil& section, const c_RuMnPrElemTipIdArray& types) {
    c_RuMnPrElemTipIdArray all = types;
    for (const c_RuMnPrElemTipId& type : types)
        for (const c_RuMnPrElement* const area : FindAreasOn(section, type))
            if (!all.Contains(area->GetElemTipId())) all.push_back(area->GetElemTipId());

    Elements copies;
    for (const c_RuMnPrElemTipId& type : all)
        if (const c_RuMnPrElement* const element = section.FindElement(type))
            copies.push_back(CopyOfDefinition(*element, section));
    return copies;
}

void CopyToSections(const c_RuMnPrProfil& source, const c_RuMnPrElemTipIdArray& types,
                    const SectionDefinitions& sections,
                    std::span<const c_RuMnPrProfil* const> characteristics) {
    const Elements elements = CopyWithOwnAreas(source, types);
    const AreasAlong along(source, elements);
    const auto parts = FindPartsEndingWith(types, source);
    std::vector<CornersInLanes> inLanes;
    for (const auto& element : elements) inLanes.emplace_back(*element, source);
    c_RuMnPrElemTipIdArray all = along.GetTypes();
    for (const auto& element : elements) all.push_back(element->GetElemTipId());
    for (const c_RuMnPrProfil* const characteristic : characteristics) characteristic->CollectElemTipIds(all);

    SectionsByElement uncalculated, replaced, lost;
    std::map<Text, SectionsByElement> leftOut;
    BodiesAlongRoad bodies(source.GetProfilDef(), all);
    for (const c_RuMnPrProfilDef* section : sections) {
        const c_RuMnPrProfil& profile = section->GetProfil();
        for (const c_RuMnPrProfil* const characteristic : characteristics)
            for (const c_RuMnPrElemTipId& type : CopyCharacteristic(*characteristic, source, profile))
                replaced.Add(profile, type);
        Elements copies;
        for (std::size_t i = 0; i < elements.size(); ++i) {
            const auto& element = elements[i];
            const c_RuMnPrElemTipId& type = element->GetElemTipId();
            auto copy = element->Clone();
            if (const c_RuMnPrElement* const shown = profile.FindElement(type))
                inLanes[i].FitTo(profile, *shown, *copy);
            if (ReplacesAreaBeside(profile, *copy)) replaced.Add(profile, type);
            if (!IsDrawnArea(*element) && HasOtherShape(profile, *copy)) {
                replaced.Add(profile, type);
                StandingOnLine(profile, type).StayOnCornersOf(*copy);
            }
            if (!types.Contains(type) && IsDeletedFromItsLine(profile, *element))
                leftOut[Text::StaysDeleted].Add(profile, type);
            else
                copies.push_back(std::move(copy));
        }
        for (const c_RuMnPrElemTipId& area : RemoveReplacedAreas(profile, copies)) lost.Add(profile, area);
        for (auto& copy : copies) AddToSection(profile, std::move(copy));
        for (const c_RuMnPrElement* const part : parts) EndAlike(*part, profile);
        RecalculateSection(profile);
        for (const c_RuMnPrElemTipId& area : RemoveFormerAreas(profile, source, elements))
            replaced.Add(profile, area);
        for (const auto& [type, why] : along.AddTo(profile)) leftOut[why].Add(profile, type);
        for (const c_RuMnPrElemTipId& type : all) {
            uncalculated.AddUncalculated(profile, type);
            TakeAsDrawn(profile, type);
        }
        bodies.Add(*section);
    }
    for (const c_RuMnPrProfil* const characteristic : characteristics)
        NameWhatStays(sections, *characteristic);
    replaced.Print(Text::Replaced);
    lost.Print(Text::LostWithLine);
    for (const auto& [why, areas] : leftOut) areas.Print(why);
    uncalculated.Print(Text::NotCalculated);
    c_RuMnDesignObject& object = *ToDesignObject(sections.front()->GetDesignObject());
    for (const SectionProblemRange& change : bodies.FindChanges()) {
        PrintSectionProblem(object, change);
        if (c_RuRdRoadObject* const road = ToRoadObject(&object)) road->GetDrawnSections().NoteTold(change);
    }
}

bool AddCharacteristic(const c_RuMnPrProfil& section, const c_RuMnPrProfil& characteristic) {
    c_RuMnPrElemTipIdArray types;
    characteristic.CollectElemTipIds(types);
    return AddOnTop(section, characteristic, types);
}

void NameWhatStays(const SectionDefinitions& sections, const c_RuMnPrProfil& characteristic) {
    c_RuMnPrElemTipIdArray types;
    characteristic.CollectElemTipIds(types);
    SectionsByElement own;
    for (const c_RuMnPrProfilDef* const section : sections)
        for (const c_RuMnPrElemTipId& type : types)
            if (section->GetProfil().FindTmplElement(type)) own.Add(section->GetProfil(), type);
    own.Print(Text::StaysAsDrawn);
}

bool StoreEditedElement(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                        const c_RuMnPrElement* begun, bool isNewShape) {
    if (!TemplateOf(element)) return false;
    // Choosing the other sections, and calculating them, may be the end of `element`.
    auto copy = DetachedCopy(element, isNewShape);
    RememberWhereEdited(*copy, element, isNewShape);
    if (const c_RuMnPrElement* const before = isNewShape ? nullptr : DefinitionOf(element))
        LetOppositeSideTakeUp(*copy, *before);
    const auto where = AskKeyword({Text::Where, Text::WhereKeywords, 0});
    if (where.IsCancelled()) return false;
    if (where.Is("Drugih")) {
        TieToGradeLine(*copy, profile);  // as the others are
        ApplyElementToProfiles(element, begun, isNewShape);
    }
    if (isNewShape) StandingOnLine(profile, copy->GetElemTipId()).StayOnCornersOf(*copy);
    AddToSection(profile, std::move(copy));
    return true;
}

void ApplyElementToProfiles(const c_RuMnPrElement& element, const c_RuMnPrElement* begun, bool isNewShape) {
    const c_RuMnPrProfil* const source = element.GetOwnerProfile();
    const c_RuMnPrProfilTmpl* const tmpl = TemplateOf(element);
    if (!source || !tmpl) return;
    const c_RuMnBaseObjectId tmplId = tmpl->GetId();
    auto now = CopyToCarry(element, *source, isNewShape);
    RememberWhereEdited(*now, element, isNewShape);
    const CornersInLanes inLanes(*now, *source);
    const SectionDefinitions sections = PickTargetSections(*source, true);
    if (sections.empty()) return Tell(Text::NoTarget);
    const c_RuMnPrElement* const stored = FindForEditing(*source, now->GetElemTipId());
    auto before = stored ? CopyToCarry(*stored, *source) : now->Clone();
    const ElementEdit edit(std::move(before), std::move(now), isNewShape);
    const auto asBegun = begun ? CopyToCarry(*begun, *source) : nullptr;

    int leftAlone = 0;
    bool leavesOut = false;
    std::string overwritten;
    SectionsByElement uncalculated;
    for (const c_RuMnPrProfilDef* const section : sections) {
        const c_RuMnPrProfil& profile = section->GetProfil();
        const c_RuMnPrElement* const shown = FindForEditing(profile, edit.GetType());
        if (!shown && !profile.FindTmpl(tmplId)) {
            ++leftAlone;
            continue;
        }
        const auto other = shown ? CopyToCarry(*shown, profile) : edit.CopyWhole();
        const bool hasShape = !shown || HasShape(*shown);
        const bool hasOwn = profile.FindTmplElement(edit.GetType()) != nullptr;
        if (edit.Overwrites(*other, hasShape) || (hasOwn && edit.OverwritesMeasure(*other, hasShape)))
            AddToList(overwritten, section->GetName());
        auto changed = edit.AppliedTo(*other, hasShape);
        if (shown) inLanes.FitTo(profile, *shown, *changed);
        leavesOut |= asBegun && section != source->GetProfilDef() && edit.LeavesOut(*asBegun, *changed);
        if (isNewShape) StandingOnLine(profile, edit.GetType()).StayOnCornersOf(*changed);
        AddToSection(profile, std::move(changed));
        RecalculateSection(profile);
        uncalculated.AddUncalculated(profile, edit.GetType());
    }
    ChangeInCommon(edit, sections);  // only now, since the sections may have had theirs from there
    uncalculated.Print(Text::NotCalculated);
    Tell(Text::Changed);
    if (leavesOut) Tell(Text::LeftOut);
    if (!overwritten.empty()) acutPrintf(LoadRuviString(Text::Overwritten), overwritten);
    if (leftAlone > 0) acutPrintf(LoadRuviString(Text::LeftAlone), leftAlone);
}

bool StoreAndRedraw(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                    const c_RuMnPrElement* begun, bool isNewShape) {
    const bool stored = StoreEditedElement(profile, element, begun, isNewShape);
    ShowChangedSection(profile);
    return stored;
}

void AddNewElement(const c_RuMnPrProfil& profile, HungElement hung) {
    const c_RuMnPrElemTipId type = hung.element->GetElemTipId();
    TakeAsDrawn(profile, type);
    if (const AcGePoint2dArray places = WithHiddenCrown(*hung.element, hung.places, profile);
        places != hung.places)
        hung = HangPlaces(profile, type, places, hung.free);
    SectionsByElement lost, moved;
    if (profile.FindTmplElement(type)) {  // which isn't drawn, so that nobody knows its places
        TakeNewIds(hung, profile);
        for (const c_RuMnPrElemTipId& area : RemoveReplacedAreas(profile, {&hung.element, 1}))
            lost.Add(profile, area);
    } else if (const c_RuMnPrElement* const former = FindFormer(profile, type)) {
        TakePlaceOf(*former, hung);
    }
    const StandingOnLine standing(profile, type);
    std::optional<LayerNote> note = StoreWithPartsBelow(profile, hung);
    if (!note) {
        note = TakePlace(hung, profile);
        StoreInPlace(profile, std::move(hung.element));
    }
    if (note != LayerNote::None)
        acutPrintf(
            LoadRuviString(note == LayerNote::GoesWithGround ? Text::GoesWithGround : Text::KeepsShape),
            ElementName(profile, type));
    ShowChangedSection(profile);
    lost.Print(Text::LostWithLine);
    for (const c_RuMnPrElemTipId& one : standing.FindMoved()) moved.Add(profile, one);
    moved.Print(Text::MovedWithLine);
}

void ShowChangedSection(const c_RuMnPrProfil& profile) {
    RedrawSection(profile);
    const c_RuMnPrProfilDef* const section = profile.GetProfilDef();
    if (!section) return;
    SectionsByElement uncalculated;
    for (const c_RuMnPrElemTipId& type : TypesOfUser(*section)) uncalculated.AddUncalculated(profile, type);
    uncalculated.Print(Text::NotCalculated);
}

void AddNewArea(const c_RuMnPrProfil& profile, std::unique_ptr<c_RuMnPrElement> area) {
    const c_RuMnPrElemTipId type = area->GetElemTipId();
    if (!IsInAnySection(profile, type)) ForgetDeletion(profile, type);
    AddToSection(profile, std::move(area));
    ShowChangedSection(profile);
}

c_RuMnPrElemTipIdArray FindAreasGoingWith(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& line) {
    const c_RuMnPrProfil* const giver = FindGiverOf(profile, line);
    if (giver && profile.FindTmplElement(line)) return {};  // that one's stands in its place again
    return FindAreasGoingWith(profile.GetElements(), line, !giver || IsCharacteristic(*giver));
}

bool RemovePrElementOfType(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type, bool fromTemplate) {
    const c_RuMnPrElement* const element = profile.FindElement(type);
    if (!element || !TemplateOf(*element)) return false;
    const auto changed = ChangeSection(profile);
    const bool isShared = fromTemplate && LastingHolderOf(*element);
    if (!isShared && !profile.FindTmplElement(type)) return changed->RemoveElement(type);

    const c_RuMnPrProfil* const giver = isShared ? nullptr : FindGiverOf(profile, type);
    if (const c_RuMnPrElement* const again = giver ? giver->FindTmplElement(type) : nullptr)
        LetAreasFollow(profile, *DefinitionOf(*element), *again);
    c_RuMnPrProfilTmpl& holder = changed(*TemplateOf(*element));
    for (const c_RuMnPrElemTipId& area : FindAreasGoingWith(profile, type)) holder.RemoveElement(area);
    const bool isArea = IsDrawnArea(*element);
    if (!holder.SetAside(type)) return false;
    // Else a copy of the line would bring the area back.
    if (isArea && !FindGiverOf(profile, type) && IsInAnySection(profile, type)) changed->RemoveElement(type);
    return true;
}

bool IsDrawnInSection(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const c_RuMnPrElement* const element = profile.FindElement(type);
    return element && profile.FindTmpl(element->GetTemplate().GetId());
}

c_RuMnPrElemTipIdArray FindRestorable(const c_RuMnPrProfil& profile) {
    c_RuMnPrElemTipIdArray types = profile.GetDeletedTypes();
    std::erase_if(types, [&](const c_RuMnPrElemTipId& type) {
        const c_RuMnPrElemTip* const known = profile.GetElemTipMap()->FindById(type);
        return known && CountedName(*known) != known->name && !FindGiverOf(profile, type);
    });
    return types;
}

void TellHowToRestore(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    if (FindRestorable(profile).Contains(type)) Tell(ElementText::HowToRestore);
}

bool CopyPrElementToTmpl(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type, bool intoTemplate) {
    const c_Ruvi_ResourceOverride resources;
    const c_RuMnPrElement* const element = profile.FindElement(type);
    const c_RuMnPrProfilTmpl* const tmpl = element ? TemplateOf(*element) : nullptr;
    if (!tmpl || !CheckEditable(*element)) return false;

    auto copy = DetachedCopy(*element);
    const bool isOwn = profile.FindTmpl(tmpl->GetId());
    const c_RuMnPrProfil* const holder = isOwn || intoTemplate ? LastingHolderOf(*element) : nullptr;
    if (!holder) {
        AddToSection(profile, std::move(copy));
        return true;
    }
    copy->SetOwnerProfile(holder);
    return ChangeSection(profile)(*tmpl).AddElement(std::move(copy));
}
