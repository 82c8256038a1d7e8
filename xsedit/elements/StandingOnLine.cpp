/*
 * Keeps what is built on a user's line in its place while that line is drawn anew. The constructor
 * notes where such points lie and, for steps that can be followed back, at which corner they
 * start. StayOnCornersOf evaluates the new line on trial and, where it has corners in all those
 * places, gives the steps their numbers. FindMoved is asked last and compares the noted places
 * with the calculated section.
 */
#include "xsedit/elements/StandingOnLine.h"

#include "xsection/elements/AreaTypes.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/DirectedPoints.h"
#include "xsedit/points/TiedPoints.h"
#include "xsedit/polylines/PolylinePoints.h"
#include "xsedit/sections/SectionChanges.h"

namespace {

using Step = c_RuMnPrElemPointVector;

// Also only on conditions, as a drain that ends with its wall.
bool IsBuiltOn(const c_RuMnPrElemTipId& line, const c_RuMnPrElemPoint& point) {
    if (const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(&point))
        return std::ranges::any_of(conditional->GetAlternatives(), [&](const auto& alternative) {
            return IsBuiltOn(line, *alternative.point);
        });
    const auto* const step = dynamic_cast<const Step*>(&point);
    return step && step->basePoint.elementType == line;
}

// Where the corner was from which the step leads to its point; none where the step doesn't tell.
std::optional<AcGePoint2d> StartOf(const Step& step) {
    const AcGePoint2d& place = step.GetPositionRef();
    if (step.distanceMode == Step::DistanceMode::None) return place;
    if (step.distanceMode != Step::DistanceMode::Length) return std::nullopt;
    // Goes back along the step: a point at (7, 3) with direction (2, 0) and value 5 started at (7
    // - 5, 3) = (2, 3).
    return place - step.direction.vector.normal() * step.value;
}

// Whether the line has only been moved, with all that it has. One that has gone aside may stand deeper there.
bool IsMoved(const c_RuMnPrElement* before, const c_RuMnPrElement& now, const TrialEvaluation& trial) {
    if (!before || before->GetPointCount() != now.GetPointCount()) return false;
    std::optional<AcGeVector2d> way;
    for (const auto& corner : before->GetActivePointArray()) {
        const auto place = trial.PlaceOf(now.GetPointReference(corner->GetId()));
        if (!place) return false;
        const AcGeVector2d there = *place - corner->GetPositionRef();
        // Compares how far this corner went with the one before it. Shifts of (0, 1) and (0, 2)
        // differ, so the line has another shape; shifts of (3, -1) and (3, -2) agree, since height
        // is left out once a corner went sideways.
        AcGeVector2d apart = there - way.value_or(there);
        if (std::abs(there.x) > SamePlace) apart.y = 0;
        if (apart.length() > SamePlace) return false;
        way = there;
    }
    return true;
}

}  // namespace

const c_RuMnPrElement* FindFormer(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& line) {
    const c_RuMnPrElement* former = profile.FindTmplElement(line);
    for (int i = 0; !former && i < profile.GetTmplCount(); ++i)
        former = profile.GetTmpl(i)->FindSetAside(line);
    return former;
}

StandingOnLine::StandingOnLine(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& line)
    : m_profile(profile) {
    if (!IsOfUser(profile, line)) return;  // the corners of the road's lines have a meaning, as its edge
    for (int i = 0; i < profile.GetTmplCount(); ++i)
        for (const c_RuMnPrElement& element : profile.GetTmpl(i)->GetElements().Items()) {
            // The line's own corners may be built on one another, and mustn't count as standing on
            // it.
            if (element.GetElemTipId() == line || IsDrawnArea(element)) continue;
            for (const auto& point : element.GetActivePointArray()) {
                const AcGePoint2d& place = point->GetPositionRef();
                const bool wasCalculated = place != AcGePoint2d();  // since the file was opened
                if (!wasCalculated || !IsBuiltOn(line, *point)) continue;
                const c_RuMnPrPointReference reference = element.GetPointReference(point->GetId());
                m_standing.push_back({reference, place});
                const auto* const step = dynamic_cast<const Step*>(point.get());
                // Points that aren't steps, or whose start can't be told, get no foot: FindMoved
                // can still report them, but StayOnCornersOf leaves them as they are.
                if (const auto start = step ? StartOf(*step) : std::nullopt)
                    m_feet.push_back({reference, step->basePoint, *start});
            }
        }
}

void StandingOnLine::StayOnCornersOf(const c_RuMnPrElement& line) const {
    if (m_feet.empty()) return;
    const auto there = c_RuMnPrElement::CreateCopy(line, &m_profile);
    const TrialEvaluation trial(*there);
    // A line that was only moved, or not at all, keeps its numbers, and what stands on it goes
    // along.
    if (IsMoved(FindFormer(m_profile, line.GetElemTipId()), *there, trial)) return;

    const auto isAt = [&](const c_RuMnPrPointReference& corner, const AcGePoint2d& place) {
        const auto now = trial.PlaceOf(corner);
        return now && AreWithin(*now, place, SamePlace);
    };
    std::vector<std::int32_t> corners;
    for (const Foot& foot : m_feet) {
        // The corner of the same number comes first. Else another one in that place is taken: when
        // a line from x = 0 to x = 5 is drawn from its other end, what stood on corner 1 at 0 now
        // finds corner 2 there.
        std::int32_t found =
            isAt(foot.corner, foot.placeOfCorner) ? foot.corner.pointId : c_RuMnPrPointReference::NoPoint;
        for (int i = 0; found == c_RuMnPrPointReference::NoPoint && i < there->GetPointCount(); ++i)
            if (isAt(there->GetPointReferenceAt(i), foot.placeOfCorner))
                found = there->GetPointAt(i)->GetId();
        // One place without a corner leaves all steps as they were, so the section is changed only
        // after this loop.
        if (found == c_RuMnPrPointReference::NoPoint) return;
        corners.push_back(found);
    }
    const auto changed = ChangeSection(m_profile);
    for (std::size_t i = 0; i < m_feet.size(); ++i) {
        const c_RuMnPrPointReference& point = m_feet[i].point;
        c_RuMnPrElemPoint* const step =
            changed->FindTmplElement(point.elementType)->FindPointById(point.pointId);
        // The cast holds because m_feet takes in steps only. The numbers in corners have the same
        // order as m_feet.
        static_cast<Step&>(*step).basePoint.pointId = corners[i];
    }
}

c_RuMnPrElemTipIdArray StandingOnLine::FindMoved() const {
    c_RuMnPrElemTipIdArray moved;
    for (const auto& [point, place] : m_standing) {
        const c_RuMnPrElemTipId& type = point.elementType;
        const c_RuMnPrElemPoint* const now = m_profile.FindPoint(point);
        // A point that is gone or not calculated doesn't count as moved, and a line with several
        // moved points is listed once.
        if (now && now->IsCalculated() && !AreWithin(now->GetPositionRef(), place, SamePlace) &&
            IsLine(m_profile.FindElement(type)->GetKind()) && !moved.Contains(type))
            moved.push_back(type);
    }
    return moved;
}
