// The strokes by which a plan shows slopes.

#include "alignment/Alignment.h"
#include "alignment/Overlong.h"
#include "alignment/polylines/StationPolyline.h"
#include "design/objects/DesignObject.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/entities/Curves.h"
#include "platform/geometry/BoxTree.h"
#include "platform/geometry/PieceContacts.h"
#include "road/plan/BodyInPlan.h"
#include "xsection/body/BodyHatch.h"
#include "xsection/body/BodyLines.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

constexpr double LongShare = 2.0 / 3;  // of the slope's width
constexpr double ShortShare = 1.0 / 3;
constexpr double Reach = 1000;          // metres from the axis, within which an edge is looked for
constexpr double SmallestStep = 0.001;  // less is taken as none

using Stretches = std::vector<const c_RuMnAlgnPolyline*>;

double FirstStac(const c_RuMnAlgnPolyline* line) {
    return line->GetStacAt(0);
}

// Needs at least one vertex; StretchesOf keeps only lines with two or more.
double LastStac(const c_RuMnAlgnPolyline* line) {
    return line->GetStacAt(line->numVerts() - 1);
}

// In order of station.
Stretches StretchesOf(const c_RuMnDesignObject& object, const c_RuMnPrPointReference& point, bool plan) {
    // The flag selects the lines of the plan or those of the heights. The pointers collected here
    // aren't owned, so the object's elements must stay as they are while an Edge is in use.
    c_RuMnOsTrupElementArray elements;
    object.GetOsTrupElements().GetElementsOf(point.elementType, elements, plan);
    Stretches lines;
    for (const c_RuMnOsTrupElement* element : elements) {
        bool keepRadius = false;
        const c_RuMnAlgnPolyline* line = element->FindPolyline(point.pointId, keepRadius);
        if (line && line->numVerts() > 1) lines.push_back(line);
    }
    return lines;
}

// One edge of a slope along the whole road.
struct Edge {
    Edge(const c_RuMnDesignObject& object, const c_RuMnPrPointReference& point)
        : plan(StretchesOf(object, point, true)), heights(StretchesOf(object, point, false)) {}

    // Where the body has no heights, the last one stays.
    void FindHeight(double stac, double& height) const {
        // Finds the first stretch that ends at or after the station, which needs stretches in
        // order and without overlap. With stretches from 0 to 100 and from 150 to 300, station 100
        // belongs to the first, while 120 leads to the second.
        const auto line = std::ranges::lower_bound(heights, stac, {}, LastStac);
        if (c_Point2d point; line != heights.end() && (*line)->GetPointAtStac(stac, point)) height = point.y;
    }

    Stretches plan;
    Stretches heights;
};

// A line of the plan that is cut thousands of times, each time near another place.
class CutLine {
public:
    // The line is taken apart and its boxes are sorted once, so that each cut looks only at pieces
    // near the axis.
    explicit CutLine(const AcDbPolyline& line)
        : m_pieces(PiecesOf(*line.planCurve())),
          m_boxes(m_pieces.size(), [&](std::size_t i) { return m_pieces[i].piece.box(PointTolerance); }) {}

    // Of the crossings with the normal of the axis, that nearest to the axis.
    std::optional<c_Point2d> CutAt(const c_RuMnAlgnStacPoint& place) const {
        const AcGePoint2d foot = place.point;
        // At angle 0 the axis runs along x, so this vector points along y, to the left. The normal
        // reaches equally far to both sides.
        const AcGeVector2d toLeft = AcGeVector2d(0, Reach).rotatedBy(place.angle);
        const PathPiece normal = PathPiece::straight(foot + toLeft, foot - toLeft);
        std::optional<c_Point2d> nearest;
        double least = INFINITY;
        m_boxes.nearest(foot, [&](std::size_t i) {
            for (const PieceContact& contact : ContactsOf(m_pieces[i].piece, normal, PointTolerance)) {
                if (const double distance = foot.distanceTo(contact.point); distance < least) {
                    least = distance;
                    nearest = contact.point;
                }
            }
            // Tells the search how near a crossing has been found so far, so that pieces further
            // away needn't be cut. It stays infinite until there is one.
            return least;
        });
        return nearest;
    }

private:
    std::vector<CurvePiece> m_pieces;
    BoxTree m_boxes;
};

struct Hatching {
    const c_RuMnAlignment& axis;
    double step;
    Edge first;
    Edge second;
    std::string layer;
    ResultBuffer link;

    void AddStroke(const c_Point2d& top, const c_Point2d& bottom, double share) const {
        // Points that coincide give the stroke neither a direction nor a length.
        if (top.IsEqual(bottom)) return;
        c_Point2d end = top;
        // On a slope 9 m wide, a long stroke runs 6 m down from the top and a short one 3 m.
        end.MoveTowards(share * top.GetDistanceTo(bottom), bottom);
        std::unique_ptr<AcDbEntity> stroke = std::make_unique<AcDbLine>(c_Point25d(top), c_Point25d(end));
        GetGraphicalInterface().AppendEntity(stroke, layer, ColourByLayer, link);
    }

    // Where a stretch of the first edge and one of the second run side by side.
    void DrawStrokes(const c_RuMnAlgnPolyline* a, const c_RuMnAlgnPolyline* b) const {
        // Strokes are counted from where the earlier of the two stretches starts, but drawn only
        // where both exist. With starts at 100 and 107 and a step of 2, n begins at 4 and the
        // first stroke stands at 108. The end itself gets none.
        const auto [start, from] = std::ranges::minmax({FirstStac(a), FirstStac(b)});
        const double to = std::min(LastStac(a), LastStac(b));
        // Written as a negation so that a step that is not a number is refused too. A step of zero
        // would divide by zero below.
        if (!(step >= SmallestStep) || from >= to || IsOverlong(axis)) return;

        const CutLine firstLine(*a), secondLine(*b);
        // Declared outside the loop because FindHeight leaves them untouched where it finds
        // nothing, so the value of the stroke before carries on.
        double firstHeight = 0, secondHeight = 0;
        bool isLong = true;
        for (double n = std::ceil((from - start) / step); start + n * step < to; ++n) {
            c_RuMnAlgnStacPoint place;
            if (!axis.GetPositionAtStac(place, start + n * step)) return;
            first.FindHeight(place.stac, firstHeight);
            second.FindHeight(place.stac, secondHeight);
            auto top = firstLine.CutAt(place), bottom = secondLine.CutAt(place);
            // Where an edge isn't met, the stroke is left out without changing the turn, so long
            // and short still alternate across the gap.
            if (!top || !bottom) continue;
            // Strokes hang from the higher edge, which may change along the road. At equal heights
            // the first edge counts as the top.
            if (secondHeight > firstHeight) std::swap(top, bottom);
            AddStroke(*top, *bottom, isLong ? LongShare : ShortShare);
            isLong = !isLong;
        }
    }
};

// It takes two sections to bound a slope.
bool HasSectionsToHatchBetween(const c_RuMnPrProfilDefSeznam& sections) {
    // The station itself isn't used; what matters is whether the first section has one.
    double stac = 0;
    return sections.GetCount() > 1 && sections.GetAt(0)->GetStac(stac);
}

}  // namespace

void DrawOsTrupSrafura(const c_RuMnDesignObject& object) {
    const c_RuMnDesignNastavitve& settings = object.GetNastavitve();
    const std::string outlineLayer = settings.GetPlanLayer(Setting::BodyOutlineLayer);
    GetGraphicalInterface().EnsureLayer(outlineLayer, ColourByBlock);
    if (!HasSectionsToHatchBetween(object.GetPrProfilDefSeznam())) return;

    for (const auto& hatch : object.GetOsTrupSrafure()) {
        const c_RuMnPrElemTip* type = object.GetPrElemTipMap().FindById(hatch->first.elementType);
        // The type's name becomes part of the layer's name, so a hatch whose type isn't found is
        // passed over.
        if (!type) continue;
        const Hatching hatching{object.GetOs(),
                                settings.GetDouble(Setting::BodyHatchSpacing),
                                {object, hatch->first},
                                {object, hatch->second},
                                settings.GetPlanLayer(Setting::BodyHatchLayer) + "_" + type->name,
                                BuildXDataSrafuraLink(object, *hatch)};
        GetGraphicalInterface().EnsureLayer(hatching.layer, ColourByBlock);
        // Each stretch of one edge is tried with each of the other; DrawStrokes returns at once
        // for pairs that share no stations.
        for (const c_RuMnAlgnPolyline* a : hatching.first.plan) {
            for (const c_RuMnAlgnPolyline* b : hatching.second.plan) {
                hatching.DrawStrokes(a, b);
                if (a != hatching.first.plan.front()) continue;
                DrawPlanLine(*a, outlineLayer, hatching.link);
                DrawPlanLine(*b, outlineLayer, hatching.link);
            }
        }
    }
}
