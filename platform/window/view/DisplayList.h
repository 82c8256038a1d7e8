#pragma once

#include "platform/database/Database.h"
#include "platform/database/entities/Painter.h"
#include "platform/editor/view/ObliqueView.h"

#include <QColor>

#include <map>
#include <span>
#include <unordered_map>

// What the entities of a drawing's model space look like from above or from a viewpoint, flattened so that a
// view can paint them many times a second. It follows the drawing by itself: whoever shows it asks for the
// changes before each painting.
class DisplayList : private AcDbDatabaseReactor {
public:
    // Something drawn in one go. Its vertices lie in one row in the list.
    struct Shape {
        enum Kind : std::uint8_t {
            Path,
            ClosedPath,
            Area,      // its first ring
            AreaRing,  // a further ring of the area before
            Ray,       // a base and a second point through which it runs without end
            Line,      // the same, without end on both sides
            Mark,
            Text,  // the four corners of a text that is shown without its letters
        };
        QRgb colour;
        std::uint32_t firstVertex;
        std::uint32_t vertexCount;
        std::uint16_t dashes;  // which pattern, 0 for a full line
        Kind kind;
    };

    // One entity.
    struct Item {
        AcDbObjectId id;
        AcGeBoundBlock2d box = {};  // empty for an erased or invisible entity
        std::uint32_t firstShape = 0;
        std::uint32_t shapeCount = 0;
        std::uint32_t work = 0;  // to paint it, as that of so many lines
        float textHeight = 0;    // of its largest text
        bool isSelected = false;
    };

    struct Changes {
        bool everything = false;
        AcGeBoundBlock2d area;     // where something changed or disappeared
        std::size_t firstNew = 0;  // items from here on were added
    };

    explicit DisplayList(AcDbDatabase& database);
    ~DisplayList() override;
    DisplayList(const DisplayList&) = delete;
    DisplayList& operator=(const DisplayList&) = delete;

    // Null when the drawing has been closed; the list is empty then.
    AcDbDatabase* database() const { return m_database; }

    // None is from above.
    void lookFrom(const std::optional<Viewpoint>& viewpoint);
    // Takes in what happened since the last call.
    Changes update();

    const std::vector<Item>& items() const { return m_items; }
    std::span<const Shape> shapes(const Item& item) const {
        return {m_shapes.data() + item.firstShape, item.shapeCount};
    }
    // The same with all letters of its texts. Whoever wants them has had them added before.
    std::span<const Shape> shapesWithLetters(const Item& item) const;
    // To those of the given items that have texts of at least that height.
    void addLetters(std::span<const std::uint32_t> items, double height);
    std::span<const BulgeVertex> vertices(const Shape& shape) const {
        return {m_vertices.data() + shape.firstVertex, shape.vertexCount};
    }
    // Dashes and gaps (negative) in drawing units; none for a full line.
    const std::vector<double>& dashes(const Shape& shape) const { return *m_dashes[shape.dashes]; }

    // The box around everything that has an end and can be seen.
    AcGeBoundBlock2d extents() const;
    // The numbers of the items whose box touches an area, in drawing order, from one number to before
    // another.
    std::vector<std::uint32_t> find(const AcGeBoundBlock2d& area, std::size_t from, std::size_t to) const;
    // Shows these entities as selected, and no others.
    void select(const AcDbObjectIdArray& entities);

private:
    class Recorder;
    struct LayerLook {
        int colour = 7;
        int alpha = 255;
        bool isVisible = true;
    };
    struct Change {
        AcDbObjectId id;
        bool isNew;
    };

    void objectAppended(const AcDbObjectId& id) override;
    void objectModified(const AcDbObjectId& id) override;
    void objectErased(const AcDbObjectId& id, bool erased) override;
    void databaseClosing(AcDbDatabase& database) override;

    void note(const Change& change);
    void flattenAll();
    void flatten(Item& item);
    void record(const AcDbObjectId& id, Recorder& recorder) const;
    void takeIn(const Change& change, Changes& changes);
    const LayerLook& lookOf(const AcDbObjectId& layer);
    std::uint16_t patternOf(const std::vector<double>& dashes);

    AcDbDatabase* m_database;
    std::optional<Viewpoint> m_viewpoint;
    std::vector<Item> m_items;
    std::vector<Shape> m_shapes;
    std::vector<BulgeVertex> m_vertices;
    std::map<std::vector<double>, std::uint16_t> m_patterns;
    std::vector<const std::vector<double>*> m_dashes;  // by their number
    std::unordered_map<AcDbObjectId, std::uint32_t> m_itemOf;
    // Where the shapes with letters lie, by the item's number.
    std::unordered_map<std::size_t, std::pair<std::uint32_t, std::uint32_t>> m_letters;
    std::unordered_map<AcDbObjectId, LayerLook> m_layers;

    std::vector<Change> m_changes;
    AcDbObjectIdArray m_selected;
    AcGeBoundBlock2d m_selectionArea;  // where entities were selected or released since the last update
    std::size_t m_deadShapes = 0;
    bool m_isOutdated = true;  // all of the list
};
