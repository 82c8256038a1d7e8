// Changes that make or move elements of a certain kind.

#include "alignment/Alignment.h"
#include "alignment/curves/GradeBreak.h"
#include "alignment/curves/HorizontalCurve.h"
#include "alignment/curves/Turns.h"
#include "alignment/route/Route.h"
#include "alignment/undo/UndoManager.h"
#include "host/geometry/Line2d.h"
#include "host/geometry/PolyArc3d.h"
#include "host/geometry/Transform2d.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/entities/Polylines.h"

using std::numbers::pi;

namespace {

// Lengthens a copy of the tangent without bound, while the line keeps its own kind. The sine is
// near 0 for opposite directions as well as for equal ones, so both count as parallel.
bool CrossExtended(c_Line2d tangent, const c_Line2d& line, c_Point2d& out) {
    constexpr double Parallel = 1e-8;
    tangent.kind = c_Line2d::Unbounded;
    return std::abs(std::sin(tangent.GetAngle() - line.GetAngle())) > Parallel &&
           tangent.Intersect(line, out) != 0;
}

// A hairpin goes on turning to its side, also when it leads round more than half a circle and so has its apex
// behind it.
void PutBetween(const c_Line2d& in, const c_Line2d& out, const c_Point2d& apex, c_RuMnKrivLokPreh& curve) {
    constexpr double LeastHairpin = 0.9 * pi, LargestTurn = 1.75 * pi;
    const double turn = curve.GetTurnBetween(in.GetAngle(), out.GetAngle());
    curve.BeginEdit();
    // A curve that turns 200° now and would turn 190° between the new lines keeps its way round
    // through SetCorner. One that turns 90°, or a hairpin whose new turn would come to 350°, gets
    // its apex through SetTeme.
    if (curve.GetTurn() > LeastHairpin && turn < LargestTurn)
        curve.SetCorner({apex, in.GetAngle(), turn, curve.GetSmer()}, true);
    else
        curve.SetTeme(apex, true);
    curve.EndEdit();
}

}  // namespace

bool c_RuMnAlignment::InsertKrivinaLokPreh(const c_RuMnKrivina* before, const c_Arc2d& arc,
                                           TransitionType transitionType, double entryLength,
                                           double exitLength) {
    auto curve = std::make_unique<c_RuMnKrivLokPreh>(this, arc, entryLength, exitLength);
    curve->SetTipPrehodnic(transitionType, transitionType);
    return InsertKrivina(before, std::move(curve), true, true);
}

// Both apexes are worked out before anything changes, so that false leaves the alignment as it
// was. With the straight before along y = 0, the one after along x = 100 and the line y = x - 50,
// a gets its apex at (50, 0) and b at (100, 50).
bool c_RuMnAlignment::SetTangenta(c_RuMnKrivina* a, c_RuMnKrivina* b, const c_Line2d& line) {
    const c_RuMnKrivina* prev = GetPrevKrivina(a);
    const c_RuMnKrivina* next = GetNextKrivina(b);
    c_Line2d before, after;
    c_Point2d apexA, apexB;
    // A null element has no neighbour, which ends the test before the element is dereferenced.
    if (!prev || !a->GetTangentaPrej(prev, before) || !CrossExtended(before, line, apexA)) return false;
    if (!next || !b->GetTangentaPotem(next, after) || !CrossExtended(after, line, apexB)) return false;

    auto* first = dynamic_cast<c_RuMnKrivLokPreh*>(a);
    auto* second = dynamic_cast<c_RuMnKrivLokPreh*>(b);
    if (!first || !second) return true;
    // Suspended, so that the alignment isn't computed with one apex moved and the other not. The
    // undo step closes before EndUpdate computes.
    BeginUpdate();
    {
        const UndoGroup step(UndoKind::ChangeTangent);
        PutBetween(before, line, apexA, *first);
        PutBetween(line, after, apexB, *second);
    }
    return EndUpdate();
}

void c_RuMnAlignment::CreateFromPolyline(const AcDbPolyline& polyline, bool plan, bool notify) {
    c_PolyArc3d vertices;
    for (const auto& [point, bulge] : polyline.vertices()) vertices.AddVertex(point.x, point.y, 0, bulge);
    if (plan)
        AppendPlanCurves(vertices, notify, false);
    else
        AppendGradeBreaks(vertices, true, false);
}

void c_RuMnAlignment::CreateFromPolylineWithUndo(const c_PolyArc3d& polyArc, bool plan,
                                                 bool defaultVertCurve) {
    if (plan)
        AppendPlanCurves(polyArc, true, true);
    else
        AppendGradeBreaks(polyArc, defaultVertCurve, true);
}

// Computes once at the end: an offset axis has thousands of vertices.
void c_RuMnAlignment::AppendPlanCurves(const c_PolyArc3d& vertices, bool notify, bool undo) {
    if (vertices.empty()) return;
    const c_RuMnKrivina* const before = GetLastKrivina();
    const auto appendCorner = [&](const c_Point2d& apex) {
        return Link(nullptr, std::make_unique<c_RuMnKrivLokPreh>(this, apex, 0.0, 0.0, 0.0), undo);
    };
    c_RuMnKrivina* lastArc = nullptr;  // while it is the last segment so far
    // A corner is put where a straight begins and where an arc follows a straight, but not between
    // two arcs. Segments straight, arc, straight over vertices 0 to 3 give corner 0, corner 1, the
    // arc, corner 2 and, after the loop, corner 3. A single vertex skips the loop and gives one
    // corner.
    for (std::size_t i = 0; i + 1 < vertices.size(); ++i) {
        c_Arc2d arc;
        const bool isArc = arc.SetByBulge(vertices[i], vertices[i + 1], vertices[i].bulge);
        const bool followsStraight = i > 0 && !lastArc;
        if (!isArc || followsStraight) appendCorner(vertices[i]);
        lastArc =
            isArc ? Link(nullptr, std::make_unique<c_RuMnKrivLokPreh>(this, arc, 0.0, 0.0), undo) : nullptr;
    }
    appendCorner(vertices.back());

    Refresh();
    if (!notify) return;
    // Each gets what a curve of the design object has. What follows from them all is made once, with the
    // last.
    ++m_updateDepth;
    // The first new element is the one after the old last, or the head if there was none. The
    // depth is raised by hand, as EndUpdate would compute again and report the whole alignment.
    for (c_RuMnKrivina* krivina = before ? before->GetNext() : GetFirstKrivina(); krivina->GetNext();
         krivina = krivina->GetNext())
        NotifyOwner(AlignmentChange::Inserted, krivina, krivina->GetNext());
    --m_updateDepth;
    NotifyOwner(AlignmentChange::Inserted, GetLastKrivina(), nullptr);
}

void c_RuMnAlignment::AppendGradeBreaks(const c_PolyArc3d& vertices, bool defaultVertCurve, bool undo) {
    // The transformation, the radius and the axis come from the owner, so without one nothing is
    // made.
    if (vertices.empty() || !m_owner) return;
    c_Transform2d toDrawing{};
    m_owner->GetVpTransform(toDrawing);
    const double radius =
        defaultVertCurve ? m_owner->GetNastavitve().GetDouble(Setting::NewVerticalRadius) : 0;
    std::vector<c_Point2d> apexes(vertices.begin(), vertices.end());
    for (c_Point2d& apex : apexes) toDrawing.InvertPoint(apex);
    // It may have been drawn from either end.
    std::ranges::stable_sort(apexes, {}, &c_Point2d::x);
    // Each break goes to the end of the list, so the sorting decides the order. Vertices with the
    // same x keep the order in which they were drawn.
    for (const c_Point2d& apex : apexes) {
        const c_RuMnAlgnPosDefinition position(&m_owner->GetOs(), apex.x, true);
        Link(nullptr, std::make_unique<c_RuMnKrivVertLom>(this, position, apex.y, radius), undo);
    }
    Refresh();
}
