// Sign posts, painted marks and crossings in the plan.

#include "design/objects/DrawingGroups.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/settings/DesignSettings.h"
#include "model/values/BlockDescription.h"
#include "platform/database/entities/Blocks.h"
#include "platform/os/ShownNames.h"
#include "road/RoadObject.h"
#include "road/plan/LabelPlaces.h"
#include "road/plan/PlanLabel.h"
#include "road/traffic/TrafficEquipment.h"

#include <algorithm>
#include <numbers>

namespace {

// Passed as the colour of each block reference that Insert makes.
constexpr int NoColour = -1;

long NumberOf(const c_RuMnBaseObject& item) {
    return item.GetId().GetId();
}

// Turns an item at a place so that its top points along the axis: ahead or back, as the direction point lies.
// Beyond the ends of the axis it points at that point.
double GetRotation(const c_RuMnAlgnPosDefinition& position, const AcGePoint2d& place,
                   const AcGePoint2d& directionPoint) {
    // A block's top lies along its y axis, at a right angle to heading 0. With the axis heading
    // along x and the direction point 10 m ahead, the dot product is 10 and the turn is minus 90
    // degrees, which brings the top onto x. With the point behind, the product is negative and the
    // turn is plus 90 degrees.
    constexpr double RightAngle = std::numbers::pi / 2;
    const AcGeVector2d wanted = directionPoint - place;
    // Without a valid position the heading is that of the wanted way itself. The dot product is
    // then its length and never negative, so the turn is the one for a point ahead.
    const double heading = position.IsValid() ? position.GetAngle() : wanted.angle();
    const bool isAhead = wanted.dot(AcGeVector2d{1, 0}.rotatedBy(heading)) >= 0;
    return isAhead ? heading - RightAngle : heading + RightAngle;
}

// Leaves the block empty, whoever has drawn into it before. Null without a drawing.
AcDbObjectId MakeEmptyBlock(std::string_view name) {
    c_ObjectArxGraphInt& drawing = GetGraphicalInterface();
    AcDbObjectId id;
    drawing.CreateBlockDefinition(name, id, false, nullptr);
    // A block of this name may still hold what an earlier drawing put there. A null id opens
    // nothing, so the loop is skipped and the caller gets the null.
    if (const Opened<AcDbBlockTableRecord> block{id})
        for (const AcDbObjectId& entity : block->entities()) drawing.EraseEntity(entity);
    return id;
}

// Null when neither the drawing has the block nor its file can be read.
AcDbObjectId ImportBlockOf(const c_RuRdPrometnaOznaka& sign) {
    return c_BlockDesc{.blockName = GetOznakaBlockName(sign), .fileName = sign.GetPath()}.FindOrImportBlock();
}

AcDbObjectId Insert(const AcDbObjectId& block, const c_Point2d& position, double rotation, double scale,
                    std::string_view layer) {
    AcDbObjectId reference;
    GetGraphicalInterface().InsertBlockRefWithAttributes(block, reference, c_Point25d(position), rotation,
                                                         scale, layer, {}, {}, {}, NoColour);
    return reference;
}

// No size for a reference that is null or shows nothing.
AcGeVector2d GetSize(const AcDbObjectId& reference) {
    // Both points start at the origin, so their difference is zero if the call leaves them as they
    // are.
    AcGePoint2d high, low;
    GetGraphicalInterface().GetBlockRefExtents(reference, high.x, high.y, low.x, low.y);
    return high - low;
}

// The tag is only a view, so it must outlive the label; the callers here pass literals. The
// rotation is in radians, and a label without a height isn't drawn.
struct Label {
    std::string_view tag;
    std::string text;
    c_Point2d place;
    double height = 0;
    double rotation = 0;
};

// A mode that a file has brought may be none that texts have.
template <typename Mode>
Mode ToTextMode(std::int32_t number, Mode last) {
    // The last mode is included, so callers must pass the highest one. A number such as -3 gives
    // the mode with the value 0.
    return number >= 0 && number <= static_cast<int>(last) ? static_cast<Mode>(number) : Mode();
}

void AddLabel(const AcDbObjectId& reference, const Label& label, const TrafficStyle& style) {
    // Written as a negation so that a height that is not a number is turned away too.
    if (!(label.height > 0)) return;
    const c_Point25d place(label.place);
    GetGraphicalInterface().AddAttributeToBlockRefById(
        reference, label.text, label.tag, place, style.layer, style.textStyle, label.height, label.rotation,
        ToTextMode(style.textHorizontalMode, TextHorizontal::Fit),
        ToTextMode(style.textVerticalMode, TextVertical::Top), place);
}

// How much larger posts and signs are drawn than they are, and their texts than at the reference scale.
struct Enlargement {
    // With a block scale of 5 and a reference scale of 1000, a plan of 1 : 1000 gives 5 for signs
    // and 1 for texts, and a plan of 1 : 500 gives 2.5 and 0.5. Both stay 1 if the scale can't be
    // used.
    explicit Enlargement(const c_RuRdRoadObject& road) {
        const c_RuRdPrometneNastavitve& settings = road.GetPrometneOznake().GetNastavitve();
        // Nothing can be drawn at 0 or less.
        const double scale = settings.GetScale(road.GetNastavitve().GetDouble(Setting::PlanScale));
        if (!(scale > 0)) return;
        signs = scale;
        // The block scale can't be 0 here, because GetScale would then have given 0 and the
        // constructor would have returned.
        texts = scale / settings.blockScale;
    }

    double signs = 1;
    double texts = 1;
};

// The block's origin is the top of the post.
void FillPostBlock(const c_RuRdPrometnaOznakaSteber& post, const AcDbObjectId& block,
                   const TrafficStyle& style) {
    // All is drawn in true metres, and the enlargement comes with the insertion of the block. The
    // foot lies at minus the post's height and the signs are stacked upwards from 0, so signs 0.6
    // high stand at 0, 0.6 and 1.2.
    c_ObjectArxGraphInt& drawing = GetGraphicalInterface();
    const double foot = -post.postHeight, half = style.baseWidth / 2;
    drawing.AddLineToBlock(block, {-half, foot, 0}, {half, foot, 0}, style.layer, style.baseColour, {});
    drawing.AddLineToBlock(block, {0, foot, 0}, {}, style.layer, style.postColour, {});

    // A missing sign leaves as much room as the one below it takes.
    AcDbObjectId lastSign;
    // The id of the last sign changes only when an insertion succeeds, so a missing sign is
    // measured by the one before it. If the first is missing, the id is still null and no room is
    // left.
    double top = 0;
    for (const auto& sign : post.GetOznake()) {
        post.InsertOznakaBlock(*sign, {0, top}, lastSign, block);
        top += GetSize(lastSign).y;
    }
}

bool IsCrossingPicture(const AcDbObjectId& entity) {
    // Anything but a block reference fails to open here. The null id that follows opens no block,
    // and the answer is false.
    const Opened<AcDbBlockReference> reference(entity);
    const Opened<AcDbBlockTableRecord> block(reference ? reference->blockTableRecord() : AcDbObjectId());
    return block && block->name().starts_with(c_RuRdPrehod::BlockPrefix);
}

}  // namespace

void c_RuRdPrometneOznake::Draw() {
    // Everything is erased before the first item is drawn, because the pictures of removed or
    // renumbered marks belong to no item in the lists and no single Redraw would reach them.
    const LabelPlacesScope places;
    EraseDrawing();
    for (const auto& post : m_posts) Redraw(*post);
    for (const auto& mark : m_marks) Redraw(*mark);
    for (const auto& crossing : m_crossings) Redraw(*crossing);
}

// The drawing is asked for the pictures, since marks have other ids each time that they are read.
void c_RuRdPrometneOznake::EraseDrawing() const {
    const DocumentLock lock;
    // The crossings in the list go first and by their own numbers, since ErasePicture would spare
    // them. What it spares in the second loop is then left from an earlier sitting.
    for (const auto& crossing : m_crossings)
        EraseDrawingGroup(m_road, DrawingGroup::TrafficItem, NumberOf(*crossing));
    for (const long item : FindDrawingGroupItems(m_road, DrawingGroup::TrafficItem)) ErasePicture(item);
}

// Spares a crossing that had the number in an earlier sitting.
void c_RuRdPrometneOznake::ErasePicture(long item) const {
    DrawingGroupScope picture(m_road, DrawingGroup::TrafficItem, item);
    const AcDbObjectIdArray entities = GetGraphicalInterface().GetObjectGroupIds();
    // An empty group also counts as having no crossing and is erased as a whole. In a mixed group
    // the entities go one by one, so that the crossing's reference stays.
    if (std::ranges::none_of(entities, IsCrossingPicture)) return picture.Erase();
    for (const AcDbObjectId& entity : entities)
        if (!IsCrossingPicture(entity)) GetGraphicalInterface().EraseEntity(entity);
}

void c_RuRdPrometneOznake::Redraw(c_RuRdPrometnaOznakaSteber& post) const {
    const LabelPlacesScope places;
    ErasePicture(NumberOf(post));
    // The variable isn't used again, but its lifetime matters: DrawSteber draws into whichever
    // group is current. ErasePicture has closed its own scope by now.
    const DrawingGroupScope picture(m_road, DrawingGroup::TrafficItem, NumberOf(post));
    DrawSteber(post);
}

void c_RuRdPrometneOznake::Redraw(const c_RuRdTalnaObelezba& mark) const {
    ErasePicture(NumberOf(mark));
    const DrawingGroupScope picture(m_road, DrawingGroup::TrafficItem, NumberOf(mark));
    DrawTalnaObelezba(mark);
}

bool c_RuRdPrometneOznake::Redraw(c_RuRdPrehod& crossing) const {
    DrawingGroupScope picture(m_road, DrawingGroup::TrafficItem, NumberOf(crossing));
    // The whole group goes, without the check in ErasePicture, which would keep the crossing's
    // former picture. If no stripe fits afterwards, the crossing is left without a picture.
    picture.Erase();
    return DrawPrehod(crossing);
}

void c_RuRdPrometneOznake::DrawSteber(c_RuRdPrometnaOznakaSteber& post) const {
    constexpr AcGeVector2d StationFromFoot{0.1, 0.1};
    c_ObjectArxGraphInt& drawing = GetGraphicalInterface();
    const Enlargement enlarged(m_road);
    const double factor = enlarged.signs;
    const AcGePoint2d foot = post.GetPostPoint();
    drawing.EnsureLayer(m_settings.layer, m_settings.layerColour);
    AcDbObjectId dot;
    drawing.AddCircle(dot, post.GetAxisPoint(), factor * m_settings.dotRadius, m_settings.layer,
                      m_settings.dotColour, {});
    drawing.AddLine(c_Point25d(post.GetAxisPoint()), c_Point25d(post.GetPostPoint()), m_settings.layer,
                    m_settings.leaderColour, {});

    // The number in the name gives each post a block definition of its own, since its height and
    // signs are its own. If there is no block, the dot and the line to the foot remain.
    const AcDbObjectId block = MakeEmptyBlock("PrBl" + std::to_string(NumberOf(post)));
    if (!block) return;
    FillPostBlock(post, block, m_settings);

    const double rotation = GetRotation(post.GetPosition(), foot, post.GetDirectionPoint());
    // Takes a way in the upright post's own metres, turns it and enlarges it. For a post 2 m high,
    // a factor of 5 and no turn, the block goes 10 m above the foot, and its base line, 2 m below
    // the origin, lands on the foot.
    const auto fromFoot = [&](const AcGeVector2d& way) { return foot + way.rotatedBy(rotation) * factor; };
    const AcDbObjectId reference =
        Insert(block, fromFoot({0, post.postHeight}), rotation, factor, m_settings.layer);
    AddLabel(reference,
             {"ZnakStacionaza", FormatTrafficStation(m_road, post.GetPosition(), "%.2lf"),
              fromFoot(StationFromFoot), m_settings.stationTextHeight * enlarged.texts, rotation},
             m_settings);
    // Comes last, since it works on the texts of the finished reference, the station among them.
    if (const Opened<AcDbBlockReference> drawn{reference, OpenMode::Write}) ReadableTexts().TurnIn(*drawn);
}

double c_RuRdPrometnaOznakaSteber::GetTotalHeight() const {
    // Importing a sign's block may change the drawing, so the lock is held even though only a
    // height is asked for.
    const DocumentLock lock;
    double height = postHeight + extraHeight, room = 0;
    for (const auto& sign : m_signs) {
        const AcDbBlockReference reference(AcGePoint3d(), ImportBlockOf(*sign));
        // A sign without extents takes the room of the one before it, as in FillPostBlock. A post
        // of 2 m with signs of 0.6, a missing one and 0.6 gives 3.8, if there is no extra height.
        // The reference is only a local object for measuring and is never added to the drawing.
        if (const auto extents = reference.geometricExtents()) room = extents->max.y - extents->min.y;
        height += room;
    }
    return height;
}

void c_RuRdPrometnaOznakaSteber::InsertOznakaBlock(const c_RuRdPrometnaOznaka& sign,
                                                   const c_Point2d& position, AcDbObjectId& reference,
                                                   const AcDbObjectId& postBlock) const {
    c_ObjectArxGraphInt& drawing = GetGraphicalInterface();
    const c_RuRdPrometneNastavitve& settings = m_road.GetPrometneOznake().GetNastavitve();
    AcDbObjectId inserted;
    // The caller's reference is left untouched on failure. FillPostBlock relies on this to measure
    // the sign below.
    if (!drawing.InsertBlockRefIntoBlock(postBlock, ImportBlockOf(sign), inserted, c_Point25d(position), 0, 1,
                                         settings.layer, {}, {}, {}))
        return;
    reference = inserted;
    drawing.AddToObjectGroup(reference);

    // To the right of the sign, a tenth of its width away.
    const AcGeVector2d size = GetSize(reference);
    const Enlargement enlarged(m_road);
    // The label lies inside the post's block, which is enlarged later, so that factor is divided
    // out. With a text height of 1.5 and factors of 1 and 5 it is 0.3 here and 1.5 in the plan.
    const double height = settings.nameTextHeight * enlarged.texts / enlarged.signs;
    // The sign stands centred on its position. One 0.6 wide and high at the origin, with a label
    // 0.3 high, gets its label at x = 0.3 + 0.06 = 0.36 and y = 0.15.
    const c_Point2d place(position.x + size.x / 2 + size.x / 10, position.y + (size.y - height) / 2);
    AddLabel(reference, {"ZnakIme", ShownName(GetOznakaBlockName(sign)), place, height}, settings);
}

void c_RuRdPrometneOznake::DrawTalnaObelezba(const c_RuRdTalnaObelezba& mark) const {
    GetGraphicalInterface().EnsureLayer(m_settings.layer, m_settings.layerColour);
    const c_Point2d& place = mark.GetPlacementPoint();
    // Marks lie on the road's surface, so they aren't enlarged as posts and signs are.
    constexpr double TrueSize = 1;
    Insert(ImportBlockOf(mark), place, GetRotation(mark.GetPosition(), place, mark.GetDirectionPoint()),
           TrueSize, m_settings.layer);
}

bool c_RuRdPrometneOznake::DrawPrehod(c_RuRdPrehod& crossing) const {
    if (!crossing.HasParameters()) return false;
    c_ObjectArxGraphInt& drawing = GetGraphicalInterface();
    const AcDbObjectId block = MakeEmptyBlock(crossing.GetBlockName());
    // Without a block of its own, the stripes are meant for model space directly.
    const std::string blockName = block ? crossing.GetBlockName() : "*Model_Space";
    bool hasStripes = false;
    for (const AcGePoint2dArray& stripe : crossing.CalcStripes())
        hasStripes = crossing.AddStripe(stripe, blockName) || hasStripes;
    if (!hasStripes) {
        crossing.m_isValid = false;
        // Otherwise an empty definition would stay in the drawing.
        drawing.EraseBlockDefinition(block);
        return false;
    }
    drawing.EnsureLayer(m_settings.crossingLayer, ColourByBlock);
    // The stripes already have their plan coordinates, so the block goes to the origin, unturned
    // and at scale 1.
    Insert(block, {}, 0, 1, m_settings.crossingLayer);
    return true;
}
