/*
 * Deals with slopes whose end looks for the ground along a ray, when the ground is met before the
 * last break. EndOnGround cuts such a slope short while it is built. ChangedSlopesOnGround gives a
 * section's changed slope the same short form for as long as the object lives, and PutBackBreaks
 * adds the dropped breaks to an edited slope.
 */
#include "xsection/calc/sides/SlopeBreaks.h"

#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/points/SectionPaths.h"

namespace {

// The ray by which a slope looks for the ground; null when it ends otherwise.
std::unique_ptr<c_RuMnPrElemPoint> RayOf(const c_RuMnPrElemPoint& end) {
    const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(&end);
    // Exactly one alternative counts as a ray. The caller gets a copy, so a change to it has to be
    // written back, as GoingOnFrom does.
    if (!conditional || conditional->GetAlternatives().size() != 1) return nullptr;
    auto ray = conditional->CopyAlternativePoint(0);
    return ray->GetKind() == PointKind::Intersection ? std::move(ray) : nullptr;
}

AcGeVector2d WayOf(const c_RuMnPrElemPoint& end) {
    // The zero vector stands for no ray, so two ends without one pass as equal in PutBackBreaks.
    const auto ray = RayOf(end);
    return ray ? static_cast<const DirectedPoint&>(*ray).direction.vector : AcGeVector2d();
}

}  // namespace

std::unique_ptr<c_RuMnPrElemPoint> GoingOnFrom(const PointRef& base, const c_RuMnPrElemPoint& point,
                                               const std::optional<AcGeVector2d>& way) {
    auto moved = point.Clone();
    auto ray = RayOf(point);
    // The base goes into the ray where there is one, otherwise into the copied point itself. A
    // point without a direction comes back as a plain copy.
    c_RuMnPrElemPoint& directed = ray ? *ray : *moved;
    if (DirectedPoint::Cast(&directed)) {
        static_cast<DirectedPoint&>(directed).basePoint = base;
        if (way) static_cast<DirectedPoint&>(directed).SetDirection(*way);
    }
    if (ray) static_cast<c_RuMnPrElemPointIf&>(*moved).ReplaceAlternativePoint(0, std::move(ray));
    return moved;
}

std::vector<AcGeVector2d> EndOnGround(const SectionSide& side, Line slope, const PointRef& from) {
    c_RuMnPrElement& element = slope.Element();
    const int end = element.GetPointCount() - 1;
    std::vector<AcGeVector2d> ways;
    if (end < 2 || !RayOf(*element.GetLastPoint())) return ways;
    side.profile.Calculate(true);
    const c_RuMnPrElement* const ground = side.Find(Type::Ground);
    bool mayEnd = false;
    for (int i = 1; i < end; ++i) {
        const PointRef start = element.GetPointReferenceAt(i - 1);
        const auto inner = side.Place(start), outer = side.Place(element.GetPointReferenceAt(i));
        if (!inner || !outer) break;
        ways.push_back(*outer - *inner);
        // Pieces before the given point don't end the slope even where they cross the ground, but
        // their directions are still returned.
        mayEnd = mayEnd || start == from;
        if (!mayEnd || !ground || !NearestCrossing(ground->GetPath(PathBuffer()), {*inner, *outer})) continue;
        while (element.GetPointCount() > i + 1) element.RemovePoint(element.GetPointReferenceAt(i));
        // With five points and a crossing at i = 2, points 2 and 3 are gone. The end now looks for
        // the ground from point 1 in that piece's direction, and two directions are returned.
        slope.Define(slope.Last(), GoingOnFrom(start, *element.GetLastPoint(), ways.back()));
        break;
    }
    return ways;
}

// The calculation has gone on without a changed slope that can't be calculated. That one stays as it is, and
// is named.
ChangedSlopesOnGround::ChangedSlopesOnGround(c_RuMnPrProfil& section,
                                             const c_RuRdPrecniCalculation2& calculation) {
    for (const TypeName& name : {Type::CutSlope, Type::FillSlope})
        for (const Side side : BothSides) {
            const c_RuMnPrElement* const built = calculation.GetProfil().FindElementByName(name[side]);
            c_RuMnPrElement* const slope = built ? section.FindTmplElement(built->GetElemTipId()) : nullptr;
            if (!slope || slope->GetPointCount() <= built->GetPointCount()) continue;
            const c_RuMnPrElement* const whole = calculation.FindWholeSlope(slope->GetElemTipId());
            if (!whole || whole->GetOwnerProfile() != &section) continue;
            // The destructor works on this pointer, so the section and its slope must outlive the
            // object.
            m_whole.push_back({slope, slope->GetActivePointArray()});
            // Inner points go and the end stays: five points against three lose those at 2 and 3.
            while (slope->GetPointCount() > built->GetPointCount())
                slope->RemovePoint(slope->GetPointReferenceAt(built->GetPointCount() - 1));
            slope->ReplacePoint(slope->GetLastPointReference(), built->GetLastPoint()->Clone());
        }
}

ChangedSlopesOnGround::~ChangedSlopesOnGround() {
    for (const auto& [slope, points] : m_whole) {
        while (slope->GetPointCount() > 0) slope->RemovePoint(slope->GetFirstPointReference());
        for (const auto& point : points) {
            // Points are referred to by id, so each copy has to get its old one back.
            slope->AddPoint(point->Clone());
            slope->GetLastPoint()->SetId(point->GetId());
        }
    }
}

void PutBackBreaks(c_RuMnPrElement& edited, const c_RuRdPrecniCalculation2& calculation) {
    const c_RuMnPrElement *const shown = calculation.GetProfil().FindTmplElement(edited.GetElemTipId()),
                                 *const whole = calculation.FindWholeSlope(edited.GetElemTipId());
    // When the last piece has been given another direction, the breaks stay away.
    if (!shown || !whole || whole->GetPointCount() <= shown->GetPointCount() || edited.GetPointCount() < 2 ||
        WayOf(*edited.GetLastPoint()) != WayOf(*shown->GetLastPoint()))
        return;

    const PointRef end = edited.GetLastPointReference();
    PointRef last = edited.GetPointReferenceAt(edited.GetPointCount() - 2);
    // With three points shown out of five, the whole slope's points 2 and 3 go in before the end,
    // each based on the one before.
    for (int i = shown->GetPointCount() - 1; i < whole->GetPointCount() - 1; ++i) {
        const c_RuMnPrElemPoint& lost = *whole->GetPointAt(i);
        last = edited.InsertPointBefore(end, GoingOnFrom(last, lost));
        if (edited.FindPointById(lost.GetId())) continue;
        edited.FindPointById(last.pointId)->SetId(lost.GetId());
        // The next point is based on this reference, so it has to follow the changed id.
        last.pointId = lost.GetId();
    }
    edited.ReplacePoint(end, GoingOnFrom(last, *whole->GetLastPoint()));
}
