/*
 * Draws points of the ground with their height texts, in a profile or in the plan, and then
 * reworks the blocks that the surface has just drawn. NewEntities finds these by the number of
 * entities there were before, so it has to exist before the surface draws. In the profile the
 * blocks are scaled, their texts turned upright and spread from left to right, and each label is
 * tested against the boxes already taken. One that fits becomes an obstacle for those after it,
 * and one that doesn't loses its texts. In the plan the blocks are only scaled.
 */
#include "road/drawing/GroundHeights.h"

#include "design/objects/DesignObject.h"
#include "host/geometry/LabelRoom.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/entities/Blocks.h"
#include "road/drawing/NewEntities.h"
#include "road/drawing/SeenShapes.h"
#include "terrain/model/DatabaseSurface.h"

#include <numbers>
#include <ranges>

namespace {

// Of the lines only the level ones: those of dimensions, the axis and the table.
class TextsAndLevelLines final : public SeenShapes {
public:
    void path(const BulgePath& line, bool closed) override {
        // TakenBoxes spans a line's box by its two ends, so a sloping one from (0, 0) to (10, 5)
        // would block the whole 10 by 5 around it.
        if (line.size() == 2 && line[0].point.y == line[1].point.y) SeenShapes::path(line, closed);
    }
};

std::vector<AcGeBoundBlock2d> TakenBoxes(const AcDbObjectIdArray& entities) {
    TextsAndLevelLines seen;
    for (const AcDbObjectId& id : entities)
        if (const Opened<AcDbEntity> entity{id}) entity->draw(seen);
    std::vector<AcGeBoundBlock2d> boxes = seen.BoxesOfTexts();
    for (const PlanLine& line : seen.lines) boxes.emplace_back(line.from, line.to);
    return boxes;
}

constexpr double UsualScale = 200;  // of the plan in which points have their size on paper

// The texts of one point's block.
struct GroundLabel {
    AcDbObjectId block;
    AcGePoint2d point;
    AcGeBoundBlock2d texts;
};

// Texts and sign grow about the point, and the texts turn there.
void Resize(AcDbBlockReference& reference, double factor, double turn) {
    const AcGePoint2d point = reference.position().plan();
    // Read from right to left: the point goes to the origin, then all is scaled, turned and put
    // back. With the point at (10, 5), factor 2 and a quarter turn, a corner at (11, 5) comes to
    // (10, 7).
    const AcGeMatrix2d about = AcGeMatrix2d::placement(point, turn, factor, factor) *
                               AcGeMatrix2d::placement({-point.x, -point.y}, 0, 1, 1);
    reference.setScale(factor * reference.scaleX());
    for (const auto& text : reference.attributes()) text->transformBy(about);
}

void MoveTexts(const AcDbObjectId& block, const AcGeVector2d& way) {
    const Opened<AcDbBlockReference> reference{block, OpenMode::Write};
    for (const auto& text : reference->attributes()) text->move({way.x, way.y, 0});
}

void LeaveOutTexts(const AcDbObjectId& block) {
    const Opened<AcDbBlockReference> reference{block, OpenMode::Write};
    for (const auto& text : reference->attributes()) text->setTextString("");
}

// None for an entity that shows no texts.
std::optional<GroundLabel> StandUp(const AcDbObjectId& block, double factor) {
    const Opened<AcDbBlockReference> reference{block, OpenMode::Write};
    if (!reference) return {};
    const AcGePoint2d point = reference->position().plan();
    Resize(*reference, factor, std::numbers::pi / 2);
    SeenShapes found;
    for (const auto& text : reference->attributes())
        if (!text->isInvisible() && !text->textString().empty()) text->AcDbText::drawVisible(found);
    GroundLabel label{block, point, {}};
    for (const AcGeBoundBlock2d& box : found.BoxesOfTexts()) label.texts.extend(box);
    // By now the block is scaled even if it has no text to show; it just takes no part in the
    // spreading.
    if (label.texts.isEmpty()) return {};
    return label;
}

double WidthOf(const GroundLabel& label) {
    return label.texts.maxPoint().x - label.texts.minPoint().x;
}

// The middles of the texts, for labels from left to right.
std::vector<LabelRoom> SideBySide(const std::vector<GroundLabel>& labels, double widest, double aside) {
    constexpr double Air = 1.2, Farthest = 2;  // shares of the width
    std::vector<LabelRoom> rooms;
    // A label 5 wide asks for 6. The caller pairs rooms with labels by index, so both must keep
    // the same order.
    for (const GroundLabel& label : labels) rooms.push_back({label.point.x - aside, Air * WidthOf(label)});
    SpreadApart(rooms, Farthest * widest);
    return rooms;
}

}  // namespace

void DrawGroundHeights(const c_RuTrPovrsina& surface, const c_RuTrTockeOnCurve& points,
                       std::string_view layer, const GroundView& where) {
    const NewEntities drawn;
    where.isMirrored ? surface.DrawTockeOnCurveMirrored(points, where.view, layer)
                     : surface.DrawTockeOnCurve(points, where.view, layer);
    std::vector<GroundLabel> labels;
    for (const AcDbObjectId& id : drawn.Get())
        if (const auto label = StandUp(id, where.paperScale / UsualScale)) labels.push_back(*label);
    // The largest of an empty range is undefined, so this has to come before widest is taken.
    if (labels.empty()) return;
    std::ranges::stable_sort(labels, {}, [](const GroundLabel& label) { return label.point.x; });
    const double widest = std::ranges::max(labels | std::views::transform(WidthOf));

    std::vector<AcGeBoundBlock2d> taken = TakenBoxes(where.entities);
    for (AcGeBoundBlock2d& box : taken) box.grow(0.3 * widest);

    // With ordinates and a widest text of 4, each text wants its middle 3 to the left of its
    // point, so that even the widest ends 1 short of the ordinate.
    const std::vector<LabelRoom> rooms = SideBySide(labels, widest, where.hasOrdinates ? 0.75 * widest : 0);
    for (std::size_t i = 0; i < labels.size(); ++i) {
        const auto& [block, point, texts] = labels[i];
        const AcGePoint2d &low = texts.minPoint(), &high = texts.maxPoint();
        // As far under the point as it stands over it now.
        const bool isBelow = !where.levelAt || point.y < where.levelAt(point.x);
        // A point at 10 with texts from 11 to 15 gives 20 - 26 = -6, and so texts from 5 to 9.
        const double down = isBelow ? 2 * point.y - low.y - high.y : 0;
        const AcGeVector2d way(rooms[i].middle - (low.x + high.x) / 2, down);
        const AcGeBoundBlock2d box(low + way, high + way);
        if (std::ranges::all_of(taken, [&](const auto& other) { return other.isDisjoint(box); })) {
            MoveTexts(block, way);
            taken.push_back(box);
        } else {
            LeaveOutTexts(block);
        }
    }
}

void DrawGroundHeightsInPlan(const c_RuMnDesignObject& object, const c_RuTrTockaIdArray& points,
                             std::string_view layer) {
    const c_RuTrPovrsina* const surface = object.FindDefaultPovrsina();
    if (!surface) return;
    const NewEntities drawn;
    surface->DrawTocke(points, layer);
    constexpr double Share = 0.75;  // of their size in the profile: what is designed stands out
    const double scale = object.GetNastavitve().GetDouble(Setting::PlanScale);
    // Put this way round, the test refuses a NaN too. The points then keep the size they were
    // drawn in.
    if (!(scale > 0)) return;
    // At 1 : 500 the factor is 0.75 * 500 / 200 = 1.875.
    for (const AcDbObjectId& id : drawn.Get())
        if (const Opened<AcDbBlockReference> reference{id, OpenMode::Write})
            Resize(*reference, Share * scale / UsualScale, 0);
}
