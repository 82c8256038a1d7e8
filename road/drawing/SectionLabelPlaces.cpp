/*
 * Moves the labels of a drawn cross section so that they get room among each other and the lines,
 * and erases heights and slopes that find none. MakeRoomInSection gives each entity a kind, which
 * decides the ways its text may go, passes texts, ways and fixed lines to FindRoom in order of
 * kind, and carries out what comes back. The list of areas is shifted before that, once all else
 * has been entered in the taken places, and from then on stands still like any fixed label.
 */
#include "road/drawing/SectionLabelPlaces.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Transform2d.h"
#include "platform/database/entities/Annotations.h"
#include "road/drawing/FreePlace.h"
#include "road/plan/RoomForTexts.h"
#include "xsection/calc/results/Labels.h"
#include "xsection/descriptions/BlockDescriptions.h"
#include "xsection/elements/Element.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/links/EntityLinks.h"

#include <functional>

namespace {

using Variant = c_RuMnPrOpisBlockKota::Variant;
using Ways = std::vector<AcGeVector2d>;

// The more important ones first.
enum class Kind { Fixed, Dimension, Height, Slope };

struct Label {
    AcDbObjectId id;
    Kind kind = Kind::Fixed;
    Variant variant{};  // of a height
    MovableTexts texts{};
};

// A reference with nothing but that text.
bool ShowsOnly(std::string_view tag, const AcDbBlockReference& reference) {
    return reference.attributes().size() == 1 && reference.attributes()[0]->tag() == tag;
}

std::optional<Variant> FindVariant(const AcDbBlockReference& reference) {
    if (!ShowsOnly("KOTA", reference)) return {};
    const Opened<AcDbBlockTableRecord> block(reference.blockTableRecord());
    // The variant is known only by the name of its block. A height with a block of another name
    // stays fixed.
    for (int i = 0; i < HeightMarkVariants; ++i)
        if (block && block->name() == HeightMark(Variant(i)).blockName) return Variant(i);
    return {};
}

bool IsUsersOwn(const AcDbObjectId& id) {
    c_RuMnPrProfil* profile = nullptr;
    c_RuMnPrElement* element = nullptr;
    c_Transform2d view{};
    if (!GetXDataPrElementLink(id, profile, element, view) || !element) return false;
    const c_RuMnPrElemTip* const type = element->GetElemTip();
    return type && type->IsUserDescription();
}

// But for one that the user has added.
bool IsListOfAreas(const AcDbObjectId& id) {
    const Opened<AcDbBlockReference> reference(id);
    const Opened<AcDbBlockTableRecord> block(reference ? reference->blockTableRecord() : AcDbObjectId());
    return block && block->name() == QuantitiesBlock().blockName && !IsUsersOwn(id);
}

Label LabelOf(const AcDbObjectId& id) {
    if (Opened<AcDbDimension>(id)) return {id, Kind::Dimension};
    if (const Opened<AcDbBlockReference> reference{id}) {
        if (ShowsOnly("NAKLON", *reference)) return {id, Kind::Slope};
        if (const auto variant = FindVariant(*reference)) return {id, Kind::Height, *variant};
    }
    return {id};
}

AcGePoint2d MiddleOf(const TextCorners& text) {
    return text[0] + (text[2] - text[0]) * 0.5;
}

// Along the dimension line, as far as it reaches, or under it.
Ways WaysOfNumber(const AcDbDimension& dimension, const TextCorners& text) {
    const AcGeVector2d length = text[1] - text[0], up = text[3] - text[0];
    // Half the text's length and one text height more. A text 4 long and 1 high goes 3 aside, and
    // needs a dimension of at least 2 * 3 + 4 = 10 to stay within it.
    const AcGeVector2d aside = length * 0.5 + length.normal() * up.length();
    // The first way is to stay, here as in the other lists of ways.
    Ways ways{{}};
    if (2 * aside.length() + length.length() <= dimension.measurement())
        ways.insert(ways.end(), {aside, -aside});
    ways.push_back(up * -1.5);
    return ways;
}

// The text of another variant is mirrored at the point.
Ways WaysAroundPoint(const AcGePoint2d& point, const TextCorners& text) {
    // With the point at (0, 0) and the text's middle at (3, 1) this is (-6, -2), which brings the
    // middle to (-3, -1). Its parts alone mirror the text only up and down or left and right.
    const AcGeVector2d across = (point - MiddleOf(text)) * 2;
    return {{}, {0, across.y}, {across.x, 0}, across};
}

Ways WaysAlongLine(const TextCorners& text) {
    const AcGeVector2d length = text[1] - text[0];
    Ways ways{{}};
    // For a text 4 long: 2, -2, 4, -4, 6 and -6 along its own direction.
    for (const double share : {0.5, 1.0, 1.5}) ways.insert(ways.end(), {length * share, length * -share});
    return ways;
}

Ways WaysOf(const Label& label) {
    // Needs at least one text; entities without any are passed over before this is called.
    const TextCorners& text = label.texts.texts.front();
    switch (label.kind) {
        case Kind::Dimension:
            return WaysOfNumber(*Opened<AcDbDimension>(label.id), text);
        case Kind::Height:
            return WaysAroundPoint(Opened<AcDbBlockReference>(label.id)->position().plan(), text);
        case Kind::Slope:
            return WaysAlongLine(text);
        default:
            return {{}};
    }
}

void MoveHeight(const Label& label, const AcGeVector2d& way) {
    constexpr int Below = 1, OnTheRight = 2;  // among the variants
    // Each direction flips its own bit. Variant 2 moved only sideways becomes 2 ^ 2 = 0, and moved
    // both ways 2 ^ 1 ^ 2 = 1.
    const int flipped = int(label.variant) ^ (way.y != 0 ? Below : 0) ^ (way.x != 0 ? OnTheRight : 0);
    const AcDbObjectId block = HeightMark(Variant(flipped)).FindOrImportBlock();
    // Without the block the height stays as it was, since a text moved alone would no longer suit
    // its sign.
    if (block.isNull()) return;
    const Opened<AcDbBlockReference> reference(label.id, OpenMode::Write);
    reference->setBlockTableRecord(block);
    // The reference keeps its position at the point measured, and only the text moves. There is
    // exactly one, as FindVariant has made sure.
    reference->attributes().front()->move({way.x, way.y, 0});
}

void Move(const Label& label, const AcGeVector2d& way) {
    // Fixed labels end here, their only way being to stay.
    if (way.length() == 0) return;
    if (label.kind == Kind::Height) return MoveHeight(label, way);
    if (label.kind == Kind::Slope)
        return Opened<AcDbEntity>(label.id, OpenMode::Write)->move({way.x, way.y, 0});
    // A dimension takes the new middle of its text as a place, not as a shift, and its lines stay
    // put.
    const AcGePoint2d middle = MiddleOf(label.texts.texts.front()) + way;
    Opened<AcDbDimension>(label.id, OpenMode::Write)->setTextPoint({middle.x, middle.y, 0});
}

// Where a line or a text runs through the list of areas. Its own lines are half a metre apart at 1 : 100.
void MoveToRoom(const AcDbObjectId& list, const TakenPlaces& taken, double lowest, double paperFactor) {
    constexpr double Step = 0.25;
    const Opened<AcDbEntity> entity(list, OpenMode::Write);
    SeenPicture shown;
    entity->draw(shown);
    const AcGeBoundBlock2d box = shown.GetBox();
    if (!taken.Cross(box)) return;
    // At a paper factor of 2 the list is tried in steps of 0.5.
    const AcGeVector2d way = taken.FindWayToRoom(box, Step * paperFactor, lowest);
    entity->move({way.x, way.y, 0});
}

}  // namespace

void MakeRoomInSection(AcDbObjectIdArray entities, double tableTop, double paperFactor) {
    std::vector<Label> labels;
    std::vector<PlanLine> lines;
    TakenPlaces taken;
    // The list comes last, when all places are known that it can't have.
    const auto list = std::ranges::stable_partition(entities, std::not_fn(IsListOfAreas)).begin();
    for (auto place = entities.begin(); place != entities.end(); ++place) {
        const AcDbObjectId& id = *place;
        const Opened<AcDbEntity> entity(id);
        // Plain texts placed below the table's top are passed over: they neither move nor take up
        // room.
        if (const Opened<AcDbText> text(id); !entity || (text && text->position().y < tableTop)) continue;
        // Shifted before it is drawn into shown, so that its new place is the one entered as
        // taken.
        if (place >= list) MoveToRoom(id, taken, tableTop, paperFactor);
        SeenPicture shown;
        entity->draw(shown);
        taken.Add(shown);
        Label label = LabelOf(id);
        // What the user has added keeps its place, and the others have to give way to it.
        if (label.kind != Kind::Fixed && IsUsersOwn(id)) label.kind = Kind::Fixed;
        // The lines of movable labels don't count as obstacles: those of a slope, for one, go
        // along with its text.
        if (label.kind == Kind::Fixed) std::ranges::copy(shown.lines, std::back_inserter(lines));
        if (shown.texts.empty()) continue;
        label.texts.texts = std::move(shown.texts);
        label.texts.ways = WaysOf(label);
        labels.push_back(std::move(label));
    }
    // FindRoom knows the labels only by their index, so the order must be final before the texts
    // are copied out.
    std::ranges::stable_sort(labels, {}, &Label::kind);

    std::vector<MovableTexts> texts;
    for (const Label& label : labels) texts.push_back(label.texts);
    const std::vector<std::optional<AcGeVector2d>> ways = FindRoom(texts, lines);
    for (std::size_t i = 0; i < labels.size(); ++i) {
        if (ways[i])
            Move(labels[i], *ways[i]);
        else if (labels[i].kind >= Kind::Height)
            GetGraphicalInterface().EraseEntity(labels[i].id);
    }
}
