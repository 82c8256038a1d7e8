// A grade line in the profile, and the labels that stand on it.

#include "alignment/Alignment.h"
#include "alignment/polylines/StationPolyline.h"
#include "alignment/route/BlockObject.h"
#include "alignment/route/GradeLineOnAxis.h"
#include "design/objects/DesignObject.h"
#include "design/objects/DrawingGroups.h"
#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Line2d.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "road/drawing/CurveLabels.h"
#include "road/drawing/LabelCaptions.h"
#include "road/drawing/SeenShapes.h"
#include "road/drawing/TransformedPolyline.h"
#include "road/plan/LabelPlaces.h"
#include "road/profile/ProfileParts.h"
#include "road/profile/ProfilePen.h"
#include "xsection/links/EntityLinks.h"

namespace {

// A description's block, looked up once for all its insertions.
class ProfileBlock {
public:
    // Keeps a reference to the description, which must outlive this object. The captions are made
    // from the block, so m_block has to stay declared before m_captions.
    ProfileBlock(const c_RuMnDesignObject& object, const c_BlockDesc& description)
        : m_description(description),
          m_block(description.FindOrImportBlock()),
          m_captions(m_block),
          m_scale(description.GetScale(object.GetNastavitve().GetDouble(Setting::ProfileScale))) {
        description.GetAttributeTags(m_tags);
    }

    // False when the block was neither found nor imported; callers test this before they insert.
    explicit operator bool() const { return !m_block.isNull(); }

    AcDbObjectId Insert(const c_Point2d& point, double direction, std::string_view layer,
                        const AttributeTextSource& source, const ResultBuffer& link) const {
        // Copies, because the captions are added for this insertion alone while m_tags serves the
        // next one too.
        std::vector<std::string> tags = m_tags, values = m_description.GetAttributeValues(source);
        m_captions.AddTo(tags, values);
        AcDbObjectId id;
        GetGraphicalInterface().InsertBlockRefWithAttributes(m_block, id, c_Point25d(point),
                                                             m_description.GetRotation(direction), m_scale,
                                                             layer, tags, values, link, ColourByLayer);
        return id;
    }

private:
    const c_BlockDesc& m_description;
    AcDbObjectId m_block;
    LabelCaptions m_captions;
    double m_scale;
    std::vector<std::string> m_tags;
};

// What a label mustn't lie on: the pieces of lines, and the boxes of texts.
struct Obstacles {
    // The boxes, with those around what the pieces have between two places of the drawing.
    std::vector<AcGeBoundBlock2d> Between(double left, double right) const {
        // Starts from a copy, so the boxes made for the pieces hold for this one question and
        // don't pile up in the member.
        std::vector<AcGeBoundBlock2d> found = boxes;
        for (auto [from, to] : pieces) {
            if (to.x < from.x) std::swap(from, to);
            // A piece that just touches the left or right edge still counts.
            if (to.x < left || from.x > right) continue;
            const auto at = [&](double x) {
                return to.x == from.x ? from : from + (to - from) * ((x - from.x) / (to.x - from.x));
            };
            // Only the stretch between the two places is boxed, since the box of a long slope
            // would block far more height than the line does there. A piece from (0, 0) to (10,
            // 20), asked for between 4 and 6, gives the box from (4, 8) to (6, 12).
            found.emplace_back(at(std::max(left, from.x)), at(std::min(right, to.x)));
        }
        return found;
    }

    std::vector<PlanLine> pieces;
    std::vector<AcGeBoundBlock2d> boxes;
};

// The ground, and a river's banks and water, with their heights.
Obstacles FindGroundInProfile(const c_RuMnDesignObject& object) {
    SeenShapes seen;
    for (const DrawingGroup group : {DrawingGroup::Profile, DrawingGroup::ProfileLeftBank,
                                     DrawingGroup::ProfileRightBank, DrawingGroup::ProfileWater}) {
        for (const AcDbObjectId& id : GetDrawnEntities(object, group)) {
            const Opened<AcDbEntity> entity(id);
            // Other kinds of entity in these groups, such as single lines and texts, are passed
            // over and hold no label up.
            if (Opened<AcDbPolyline>(id) || Opened<AcDbBlockReference>(id)) entity->draw(seen);
        }
    }
    return {seen.lines, seen.BoxesOfTexts()};
}

// What labels keep clear of: the ground, and the labels that stand already.
class TakenRoom {
public:
    TakenRoom(double gap, Obstacles obstacles) : m_gap(gap), m_obstacles(std::move(obstacles)) {}

    // Takes the lowest free room at or above a block reference, and gives how far above it that is.
    double TakeFor(const AcDbObjectId& reference) {
        // The reference must be in the drawing already, because its extents are read from there.
        // The boxes are tried from the lowest up, and each one hit lifts the label to the gap
        // above its top. With a gap of 1, a label from 5 to 8 and boxes from 4 to 6 and 8 to 9,
        // the lift becomes 2, which puts the label at 7 to 10, and then 5, which puts it at 10 to
        // 13.
        AcGePoint2d low, high;
        // Without extents nothing is lifted and no room is taken.
        if (!GetGraphicalInterface().GetBlockRefExtents(reference, high.x, high.y, low.x, low.y)) return 0;
        std::vector<AcGeBoundBlock2d> boxes = m_obstacles.Between(low.x, high.x);
        // The order makes one pass enough: a box already passed below stays below as the label
        // rises, and once a box lies wholly above the label, so do those after it.
        std::ranges::sort(boxes, {}, [](const AcGeBoundBlock2d& box) { return box.minPoint().y; });
        AcGeVector2d lift(0, 0);
        for (const AcGeBoundBlock2d& box : boxes)
            if (!box.isDisjoint({low + lift, high + lift})) lift.y = box.maxPoint().y + m_gap - low.y;
        // The room is noted at the lifted place, so the caller has to move the label by just the
        // returned height.
        m_obstacles.boxes.emplace_back(low + lift, high + lift);
        return lift.y;
    }

private:
    double m_gap;
    Obstacles m_obstacles;
};

// The part of a straight within the span.
std::optional<c_Line2d> CutTo(const GradeLineSpan& span, const std::optional<c_Line2d>& straight) {
    // A missing straight stays missing, and one wholly inside comes back unchanged.
    if (!straight || (span.from <= straight->p1.x && straight->p2.x <= span.to)) return straight;
    const auto& [from, to] = std::pair(straight->p1, straight->p2);
    // A straight that only meets the span at one end gives nothing, not a line without length.
    if (to.x <= span.from || from.x >= span.to) return {};
    const auto at = [&](double x) {
        return c_Point2d(x, std::lerp(from.y, to.y, (x - from.x) / (to.x - from.x)));
    };
    // A straight from (0, 100) to (50, 110), cut to the span from 20 to 40, runs from (20, 104) to
    // (40, 108).
    return c_Line2d{from.x < span.from ? at(span.from) : from, to.x > span.to ? at(span.to) : to};
}

// Whole, or the part within the span.
void AddRounding(const c_RuMnKrivina& curve, const GradeLineSpan& span, c_RuMnAlgnPolyline& rounding) {
    c_Point2d first, last;
    // A curve that can't tell its beginning or end can't be compared with the span, so it is added
    // whole.
    if (!curve.GetZacetek(first) || !curve.GetKonec(last) || (span.from <= first.x && last.x <= span.to))
        curve.AddToPolyline(rounding);
    else if (span.from < last.x && first.x < span.to)
        curve.AddToAlgnPolylineX(rounding, span.from, span.to);
}

}  // namespace

// Each curve brings its own rounding and the straight before it, so the pieces join into the whole
// line. Both are cut to the span on the axis.
void DrawNiveleta(const c_RuMnAlignment& gradeLine, const ProfilePen& pen) {
    const ResultBuffer link = BuildXDataObjectLink(gradeLine);
    const GradeLineSpan span = GetSpanOnAxis(gradeLine);
    for (const c_RuMnKrivina& curve : gradeLine.Items()) {
        c_RuMnAlgnPolyline rounding;
        AddRounding(curve, span, rounding);
        AddTransformedPolyline(rounding, pen.GetView(), pen.GetLayer(), ColourByLayer, link);
        if (const std::optional<c_Line2d> straight = CutTo(span, curve.GetStraightBefore())) {
            // The pen's Line takes no link, so the entity is made here and appended with it.
            std::unique_ptr<AcDbEntity> line = std::make_unique<AcDbLine>(c_Point25d(pen.At(straight->p1)),
                                                                          c_Point25d(pen.At(straight->p2)));
            GetGraphicalInterface().AppendEntity(line, pen.GetLayer(), ColourByLayer, link);
        }
    }
}

void DrawVpTangente(const c_RuMnDesignObject& object, const ProfilePen& pen) {
    const GradeLineSpan span = GetSpanOnAxis(object.GetNiveleta());
    for (const c_RuMnKrivina& curve : object.GetNiveleta().Items()) {
        c_Line2d whole;
        // The first curve has no neighbour before it, so three apexes give at most two tangents.
        if (!curve.GetPrev() || !curve.GetTangentaPrej(curve.GetPrev(), whole)) continue;
        if (const std::optional<c_Line2d> tangent = CutTo(span, whole))
            pen.Line(pen.At(tangent->p1), pen.At(tangent->p2));
    }
}

std::vector<AcDbObjectId> DrawVpTemeBloki(const c_RuMnDesignObject& object, const c_BlockDesc& description,
                                          const ProfilePen& pen) {
    const ProfileBlock block(object, description);
    std::vector<AcDbObjectId> labels;
    if (!block) return labels;
    // The usual block flies to the right like a flag, so a staff passes the lower flags only on their left.
    TakenRoom room(pen.Millimetres(1), FindGroundInProfile(object));
    // Right neighbours are placed first, so a label that meets one rises above it and its staff
    // passes on that flag's left. From left to right, the staff of a lifted label would cut
    // through the flag standing below it.
    for (const c_RuMnKrivina* curve : GetBreaksOnAxis(object.GetNiveleta()) | std::views::reverse) {
        c_Point2d apex;
        if (!curve->GetTeme(apex)) continue;
        double bisector = 0;
        // The first and last breaks lack a neighbour to halve an angle with, so their blocks keep
        // direction 0.
        if (curve->GetPrev() && curve->GetNext()) curve->GetKotSimetrale(bisector);

        const c_Point2d foot = pen.At(apex);
        c_Point2d head(foot.x, foot.y + ApexLabelRise);
        // Takes head by reference, so a second call inserts at the raised height.
        const auto insert = [&] {
            return block.Insert(head, bisector, pen.GetLayer(), CurveValueTexts(object, *curve),
                                BuildXDataObjectLink(*curve));
        };
        AcDbObjectId label = insert();
        // The extents are known only once the block stands in the drawing, so it is inserted,
        // measured, and replaced by a new one if it has to rise.
        if (const double lift = room.TakeFor(label); lift > 0) {
            GetGraphicalInterface().EraseEntity(label);
            head.y += lift;
            label = insert();
        }
        // Drawn last, when the head has its final height.
        pen.Line(foot, head);
        labels.push_back(label);
    }
    return labels;
}

void DrawVpBloki(const c_RuMnDesignObject& object, const c_Transform2d& view,
                 const std::vector<AcDbObjectId>& others) {
    std::vector<AcDbObjectId> labels;
    for (const c_RuMnBlockObject& label : object.GetBlockObjects()) {
        const c_BlockDesc& description = label.GetBlockVp();
        c_Point2d place;
        // A label without a station on the axis has no place in the profile and is left out.
        if (!label.drawnInProfile || description.blockName.empty() || !label.GetStac(place.x)) continue;
        const ProfileBlock block(object, description);
        if (!block) continue;

        // The grade line's height comes first, then the ground's; with neither, the label stands
        // at height 0.
        if (!object.GetVisinaNivelete(place.x, place.y) && !object.GetVisinaZemina(place.x, place.y))
            place.y = 0;
        const auto source = [&](DataType type) {
            std::string text;
            label.GetValueText(type, text, object.GetUnits());
            return text;
        };
        const ProfilePen pen(object, view, description.layer, Colour::White);
        labels.push_back(block.Insert(pen.At(place), 0, pen.GetLayer(), source, {}));
    }
    // Labels are spread only after the loop, when all of them stand, and they get the others
    // passed in to keep clear of as well.
    SpreadLabels(labels, others);
}
