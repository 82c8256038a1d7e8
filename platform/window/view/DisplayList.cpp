/*
 * Turns the entities of model space into flat arrays of coloured shapes and vertices. Notices from
 * the database are merely noted down; update() takes them in later, appending fresh shapes for
 * what changed or, when that won't do, rebuilding the lot through flattenAll(). Recorder does the
 * conversion, for flatten() with texts as frames and for addLetters() with their letters. Items,
 * shapes and vertices are found by index, so none is removed between rebuilds: replaced shapes
 * stay behind and are counted as dead. Indexes handed out earlier don't survive a rebuild.
 */
#include "platform/window/view/DisplayList.h"

#include "platform/database/entities/BlockBudget.h"
#include "platform/database/entities/Blocks.h"
#include "platform/window/view/Colours.h"

#include <algorithm>
#include <unordered_set>

namespace {

// For all symbols of hundreds of lines: 8,000 trees of 400 lines are still drawn whole, in 200 megabytes.
constexpr std::int64_t MostOfSymbols = 10'000'000;

// Only damaged drawings have places so far away, or arcs so much larger than their chord. Painting them would
// overflow, and a view of all of the drawing would show nothing else.
bool IsPaintable(const BulgeVertex& vertex) {
    // A NaN fails these comparisons too, so a vertex that has one is refused.
    constexpr double Farthest = 1e15;
    constexpr double LargestBulge = 1e9;
    return std::abs(vertex.point.x) < Farthest && std::abs(vertex.point.y) < Farthest &&
           std::abs(vertex.bulge) < LargestBulge;
}

}  // namespace

// Adds what an entity draws to the list's shapes.
class DisplayList::Recorder : public PlanPainter {
public:
    Recorder(DisplayList& list, bool withLetters) : m_list(list), m_withLetters(withLetters) {}

    const AcGeBoundBlock2d& box() const { return m_box.box(); }
    bool isUnbounded() const { return m_isUnbounded; }
    double textHeight() const { return m_textHeight; }
    std::uint32_t work() const { return m_work; }

    void path(const BulgePath& vertices, bool closed) override {
        add(closed ? Shape::ClosedPath : Shape::Path, vertices);
    }
    void fill(const std::vector<BulgePath>& rings) override {
        // The first ring that is accepted starts the area. If the first of three is refused, the
        // second becomes the Area and the third its AreaRing, so no AreaRing is left without an
        // Area before it.
        Shape::Kind kind = Shape::Area;
        for (const BulgePath& ring : rings)
            if (add(kind, ring)) kind = Shape::AreaRing;
    }
    void unbounded(const AcGePoint2d& base, const AcGeVector2d& direction, bool bothWays) override {
        // The second vertex just gives the direction: base (2, 3) with direction (1, 0) is kept as
        // (2, 3) and (3, 3).
        add(bothWays ? Shape::Line : Shape::Ray, BulgePath{{base}, {base + direction}});
    }
    void point(const AcGePoint2d& position) override { add(Shape::Mark, BulgePath{{position}}); }
    bool beginText(const std::array<AcGePoint2d, 4>& corners) override {
        // An entity with several texts is judged by its highest one; addLetters() then records the
        // letters of all.
        m_textHeight = std::max(m_textHeight, corners[0].distanceTo(corners[3]));
        if (m_withLetters) return true;
        const BulgePath frame{{corners[0]}, {corners[1]}, {corners[2]}, {corners[3]}};
        add(Shape::Text, frame);
        return false;
    }

    void setLayer(const AcDbObjectId& layer) override {
        m_layer = &m_list.lookOf(layer);
        // The alpha, and a colour taken from the layer, depend on the layer, so both colours are
        // worked out again for the index in force.
        setColour(m_index);
    }
    void setColour(int index) override {
        m_index = index;
        const int shown = index == ColourByLayer ? m_layer->colour : index;
        const auto withAlpha = [&](QRgb colour) { return (colour & 0xffffff) | QRgb(m_layer->alpha) << 24; };
        m_areaColour = withAlpha(ColourOfIndex(shown));
        m_lineColour = withAlpha(LineColourOfIndex(shown));
    }
    void setDashes(const std::vector<double>& dashes) override { m_dashes = m_list.patternOf(dashes); }

private:
    // False for what isn't shown.
    bool add(Shape::Kind kind, const BulgePath& vertices) {
        if (!m_layer->isVisible || vertices.empty() || !std::ranges::all_of(vertices, IsPaintable))
            return false;
        // Two points would give a box far too small for what has no end; flatten() makes it
        // infinite instead.
        if (kind == Shape::Ray || kind == Shape::Line)
            m_isUnbounded = true;
        else
            m_box.path(vertices, kind != Shape::Path);
        const bool isArea = kind == Shape::Area || kind == Shape::AreaRing;
        constexpr std::uint32_t WorkOfArea = 50, WorkOfDashes = 5;
        // A plain path of 16 vertices costs 1 + 16 / 8 = 3, a dashed one 1 + 16 * 5 = 81, a plain
        // area of 16 costs 1 + 2 + 50 = 53.
        const std::size_t outline = m_dashes ? vertices.size() * WorkOfDashes : vertices.size() / 8;
        m_work += 1 + outline + (isArea ? WorkOfArea : 0);
        // Comes before the vertices are added, since their present number is where this shape's
        // own will start.
        m_list.m_shapes.push_back({isArea ? m_areaColour : m_lineColour,
                                   static_cast<std::uint32_t>(m_list.m_vertices.size()),
                                   static_cast<std::uint32_t>(vertices.size()), m_dashes, kind});
        m_list.m_vertices.insert(m_list.m_vertices.end(), vertices.begin(), vertices.end());
        return true;
    }

    DisplayList& m_list;
    bool m_withLetters;
    MeasuringPainter m_box;
    bool m_isUnbounded = false;
    double m_textHeight = 0;
    std::uint32_t m_work = 0;
    // Points into m_layers, whose entries must stay in place while other layers are looked up.
    const LayerLook* m_layer = &m_list.lookOf({});
    int m_index = 7;
    QRgb m_areaColour = ColourOfIndex(7);
    QRgb m_lineColour = ColourOfIndex(7);
    std::uint16_t m_dashes = 0;
};

DisplayList::DisplayList(AcDbDatabase& database) : m_database(&database) {
    database.addReactor(this);
}

DisplayList::~DisplayList() {
    // After databaseClosing() the pointer is null and the reactor has already been removed.
    if (m_database) m_database->removeReactor(this);
}

void DisplayList::objectAppended(const AcDbObjectId& id) {
    note({id, true});
}

void DisplayList::objectModified(const AcDbObjectId& id) {
    note({id, false});
}

// Erasing and bringing back are noted alike; takeIn() finds out which it was by trying to open the
// object.
void DisplayList::objectErased(const AcDbObjectId& id, bool) {
    note({id, false});
}

// While nobody looks, as during a script, it is cheaper to start anew than to remember all.
void DisplayList::note(const Change& change) {
    // With 1,000 items, more than 14,000 waiting changes make the list outdated, and further ones
    // are dropped.
    constexpr std::size_t Few = 10'000;
    if (m_changes.size() > 4 * m_items.size() + Few) m_isOutdated = true;
    if (!m_isOutdated) m_changes.push_back(change);
}

// The outdated mark matters here: it makes update() skip takeIn(), which needs a database, and
// lets flattenAll() empty the list.
void DisplayList::databaseClosing(AcDbDatabase&) {
    m_database->removeReactor(this);
    m_database = nullptr;
    m_isOutdated = true;
}

void DisplayList::lookFrom(const std::optional<Viewpoint>& viewpoint) {
    if (viewpoint != std::exchange(m_viewpoint, viewpoint)) m_isOutdated = true;
}

DisplayList::Changes DisplayList::update() {
    BlockBudget budget(m_database);
    budget.limitSymbols(MostOfSymbols);
    Changes changes;
    // What select() has marked or unmarked since the last update has to be repainted too.
    changes.area = std::exchange(m_selectionArea, {});
    changes.firstNew = m_items.size();
    // An object is looked at as it is now, however often it was changed. The first change tells whether it is
    // new.
    std::unordered_set<AcDbObjectId> seen;
    seen.reserve(m_changes.size());
    for (const Change& change : std::exchange(m_changes, {}))
        if (!m_isOutdated && seen.insert(change.id).second) takeIn(change, changes);
    // A command may select what it has just drawn, before the list knows of it.
    if (m_items.size() > changes.firstNew) {
        for (const AcDbObjectId& id : m_selected)
            if (const auto known = m_itemOf.find(id); known != m_itemOf.end())
                m_items[known->second].isSelected = true;
    }
    // With 100 shapes, the 51st dead one leads to a rebuild. Afterwards firstNew equals the number
    // of items, so no item counts as new on top of the full change.
    if (m_isOutdated || m_deadShapes > m_shapes.size() / 2) {
        flattenAll();
        changes = {true, {}, m_items.size()};
    }
    return changes;
}

// Runs only while the list isn't outdated, so the plain assignments to m_isOutdated can't wipe out
// an earlier true. Model space is exempt from the last check because its own record is a symbol
// table record as well, and a notice about it would force a rebuild.
void DisplayList::takeIn(const Change& change, Changes& changes) {
    const auto known = m_itemOf.find(change.id);
    if (known != m_itemOf.end()) {
        Item& item = m_items[known->second];
        // The entity may have moved or shrunk, so its old place is repainted as well as its new
        // one. If it no longer opens, its item stays without shapes, and the other items keep
        // their indexes.
        if (known->second < changes.firstNew) changes.area.extend(item.box);
        flatten(item);
        if (known->second < changes.firstNew) changes.area.extend(item.box);
        return;
    }

    const Opened<AcDbObject> object(change.id);
    // Something drawn and erased again before this update leaves no trace.
    if (!object) return;
    if (object->isKindOf(AcDbEntity::desc())) {
        // Whatever lies in a block shows at each of its references, and what comes back does so in its old
        // place.
        m_isOutdated = object->ownerId() != m_database->modelSpace() || !change.isNew;
        if (m_isOutdated) return;
        // The number is taken before the item is added, when the size is still the index it will
        // get.
        m_itemOf.emplace(change.id, m_items.size());
        flatten(m_items.emplace_back(Item{change.id}));
    } else if (!change.isNew && change.id != m_database->modelSpace()) {
        // A layer, style or linetype may change the look of anything.
        m_isOutdated = object->isKindOf(AcDbSymbolTableRecord::desc());
    }
}

void DisplayList::flattenAll() {
    m_items.clear();
    m_shapes.clear();
    m_vertices.clear();
    m_letters.clear();
    m_itemOf.clear();
    m_layers.clear();
    m_patterns.clear();
    m_dashes.clear();
    // With m_dashes just emptied, this gives the empty pattern number 0, which Recorder uses for
    // undashed shapes. It must come before any other pattern.
    patternOf({});
    m_deadShapes = 0;
    m_isOutdated = false;
    if (!m_database) return;

    const Opened<AcDbBlockTableRecord> modelSpace(m_database->modelSpace());
    const std::size_t count = modelSpace->entities().size();
    m_items.reserve(count);
    m_itemOf.reserve(count);
    m_shapes.reserve(2 * count);
    m_vertices.reserve(8 * count);
    for (const AcDbObjectId& id : modelSpace->entities()) {
        // An erased entity gets no item. If it comes back, takeIn() doesn't know it and asks for a
        // rebuild, which puts it in its place among the others.
        if (!Opened<AcDbObject>(id)) continue;
        m_itemOf.emplace(id, m_items.size());
        flatten(m_items.emplace_back(Item{id}));
    }
    // Emptying m_selected first keeps select() from returning early for an equal selection, so the
    // fresh items get their marks. The area gathered by this is dropped, as a rebuild reports
    // everything as changed.
    select(std::exchange(m_selected, {}));
    m_selectionArea = {};
}

// The item must be an element of m_items, since its index is worked out from its address. Letters
// recorded earlier are out of date as well and are given up with the old shapes.
void DisplayList::flatten(Item& item) {
    m_deadShapes += item.shapeCount;
    if (const auto letters = m_letters.extract(&item - m_items.data()))
        m_deadShapes += letters.mapped().second;

    Recorder recorder(*this, false);
    item.firstShape = m_shapes.size();
    record(item.id, recorder);
    item.shapeCount = m_shapes.size() - item.firstShape;
    item.work = recorder.work();
    item.textHeight = recorder.textHeight();
    item.box = recorder.box();
    if (recorder.isUnbounded()) item.box = {{-INFINITY, -INFINITY}, {INFINITY, INFINITY}};
    // A symbol that is one too many is only a frame. From close by it is shown whole, as if it were a text.
    constexpr double LinesInFrame = 5;  // so that no view shows more of them than the limit has room for
    if (!item.box.isEmpty() && BlockBudget().areSymbolsSpent() && Opened<AcDbBlockReference>(item.id))
        item.textHeight =
            std::max<float>(item.textHeight, (item.box.maxPoint().y - item.box.minPoint().y) / LinesInFrame);
}

void DisplayList::record(const AcDbObjectId& id, Recorder& recorder) const {
    if (const Opened<AcDbEntity> entity{id})
        m_viewpoint ? DrawFrom(*m_viewpoint, *entity, recorder) : entity->draw(recorder);
}

// The span points into m_shapes, so it is good until more shapes are recorded.
std::span<const DisplayList::Shape> DisplayList::shapesWithLetters(const Item& item) const {
    const auto letters = m_letters.find(&item - m_items.data());
    if (letters == m_letters.end()) return shapes(item);
    return {m_shapes.data() + letters->second.first, letters->second.second};
}

void DisplayList::addLetters(std::span<const std::uint32_t> items, double height) {
    BlockBudget budget(m_database);
    budget.limitSymbols(MostOfSymbols);
    for (const std::uint32_t number : items) {
        const Item& item = m_items[number];
        // Zero means that there is no text, which has to be skipped even when the height asked for
        // is zero.
        if (item.textHeight < height || item.textHeight == 0) continue;
        // Letters are recorded once and kept until flatten() drops them. They stand for the whole
        // entity, not as an addition, while the shapes with frames remain for views that don't
        // need letters.
        const auto [letters, isNew] = m_letters.try_emplace(number);
        if (!isNew) continue;
        const std::size_t first = m_shapes.size();
        Recorder recorder(*this, true);
        record(item.id, recorder);
        letters->second = {first, m_shapes.size() - first};
    }
}

const DisplayList::LayerLook& DisplayList::lookOf(const AcDbObjectId& id) {
    // An id that opens no layer keeps the default look. A changed layer makes the list outdated,
    // and the rebuild clears what is remembered here.
    const auto [place, isNew] = m_layers.try_emplace(id);
    LayerLook& look = place->second;
    if (!isNew) return look;
    if (const Opened<AcDbLayerTableRecord> layer{id}) {
        look.colour = layer->colour();
        // An alpha of 0.5 gives 127.5 and is rounded to 128.
        look.alpha = int(std::lround(255 * layer->alpha()));
        look.isVisible = layer->isShown();
    }
    return look;
}

std::uint16_t DisplayList::patternOf(const std::vector<double>& dashes) {
    if (dashes.empty() && !m_dashes.empty()) return 0;
    const auto [place, isNew] = m_patterns.try_emplace(dashes, m_dashes.size());
    // m_dashes points at the key inside the map instead of holding a copy, so the two must be
    // cleared together.
    if (isNew) m_dashes.push_back(&place->first);
    return place->second;
}

AcGeBoundBlock2d DisplayList::extents() const {
    AcGeBoundBlock2d extents;
    for (const Item& item : m_items)
        if (!item.box.isEmpty() && std::isfinite(item.box.minPoint().x)) extents.extend(item.box);
    return extents;
}

std::vector<std::uint32_t> DisplayList::find(const AcGeBoundBlock2d& area, std::size_t from,
                                             std::size_t to) const {
    std::vector<std::uint32_t> found;
    // Goes through the items from `from` up to but not including `to`, which may not exceed their
    // number; the indexes come out in rising order.
    for (std::size_t i = from; i < to; ++i)
        if (!m_items[i].box.isDisjoint(area)) found.push_back(i);
    return found;
}

void DisplayList::select(const AcDbObjectIdArray& entities) {
    if (entities == m_selected) return;
    const auto mark = [this](bool selected) {
        // Entities that have no item yet are passed over; update() marks them once they have one.
        for (const AcDbObjectId& id : m_selected) {
            const auto known = m_itemOf.find(id);
            if (known == m_itemOf.end()) continue;
            m_items[known->second].isSelected = selected;
            m_selectionArea.extend(m_items[known->second].box);
        }
    };
    // Has to run while m_selected still holds the old selection. An entity in both selections is
    // unmarked here and marked again below.
    mark(false);
    m_selected = entities;
    mark(true);
}
