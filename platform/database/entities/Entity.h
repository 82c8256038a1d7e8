#pragma once

#include "platform/database/entities/Painter.h"
#include "platform/database/objects/Object.h"

#include <optional>

// Colour numbers beside the index 1 to 255.
inline constexpr int ColourByBlock = 0;
inline constexpr int ColourByLayer = 256;

// The place that a point of a plane seen from below has in the drawing.
inline AcGePoint3d TurnedOver(const AcGePoint3d& p) {
    return {-p.x, p.y, -p.z};
}

// Anything that is drawn. Its layer and linetype are those of the drawing it belongs to; for one outside
// any drawing, of the current drawing. Adding it to another drawing finds or makes the same names there.
class AcDbEntity : public AcDbObject {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    // A null layer or linetype, as a new entity has, becomes the drawing's current one when it is added.
    const AcDbObjectId& layerId() const { return m_layer; }
    std::string layer() const;
    void setLayer(const AcDbObjectId& layer);
    // A name that the drawing lacks makes the layer. False for a name that no layer can have.
    bool setLayer(std::string_view name);

    const AcDbObjectId& linetypeId() const { return m_linetype; }
    void setLinetype(const AcDbObjectId& linetype);
    // False, and nothing changed, when the drawing lacks it.
    bool setLinetype(std::string_view name);
    double linetypeScale() const { return m_linetypeScale; }
    void setLinetypeScale(double scale);

    int colour() const { return m_colour; }
    // A number that is no colour changes nothing: other programs refuse a drawing with one.
    void setColour(int colour);

    // Other programs hide single entities.
    bool isHidden() const { return m_isHidden; }
    // The user can't change what lies on a locked layer.
    bool isLocked() const;

    // Layer, linetype, linetype scale and colour that the drawing gives to new entities.
    void setDatabaseDefaults(AcDbDatabase* database = nullptr);

    // The exact box around the entity as it is drawn; none for one without a place (an unbounded line, a
    // reference to an empty block).
    virtual std::optional<AcDbExtents> geometricExtents() const;
    // The lowest and the highest place of the entity.
    virtual AcGeInterval heights() const { return {0, 0}; }

    // Gives the painter the entity's layer, colour and dashes, then what it looks like. Nothing of a
    // hidden one.
    void draw(PlanPainter& painter) const {
        if (!m_isHidden) drawVisible(painter);
    }
    virtual void move(const AcGeVector3d& by) = 0;

    // The entity seen from above as a plane curve, for questions of distance and crossing; null for one
    // that is no curve.
    virtual std::unique_ptr<AcGeCurve2d> planCurve() const { return nullptr; }

    // Told when the entity goes to a drawing: layer, linetype and whatever else it names are found or made
    // there, and what it leaves open is taken from there.
    virtual void adoptNames(AcDbDatabase& drawing);

    // A copy outside any drawing, extended data included.
    std::unique_ptr<AcDbEntity> clone() const;
    // Told to a copy in the same drawing, which must let go of what belongs to the original alone.
    virtual void wasCopied() {}

    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

    // In a drawing file some entities go on in records of their own: the vertices of the older polylines, the
    // attributes of a block reference. readFollower reads one of them whole, and gives false, with nothing
    // read, when the entity has none of that name:
    //
    //     if (dxfName != "VERTEX") return false;
    //     PolylineVertex vertex;
    //     for (DxfItem item; filer.readItem(item);) ...
    //
    //     if (dxfName != "ATTRIB") return false;
    //     filer.readObject(*m_attributes.emplace_back(std::make_unique<AcDbAttribute>()));
    virtual bool readFollower(std::string_view /*dxfName*/, AcDbDxfFiler& /*filer*/) { return false; }
    // Writes them all. The record that ends them (SEQEND) is the drawing writer's.
    //
    //     filer.beginFollower("VERTEX");
    //     AcDbEntity::dxfOutFields(filer);  // a vertex lies on its polyline's layer
    //     filer.writeItem(100, "AcDbVertex"); ...
    //
    //     for (const auto& attribute : m_attributes) filer.writeFollower(*attribute);
    virtual void writeFollowers(AcDbDxfFiler& /*filer*/) const {}
    // To be called once an entity is read with all that follows: in a file it may lie in a plane that is seen
    // from below, in the drawing all lie in the plan.
    void finishReading();
    // True for an entity whose file has it in a plane that is tilted, where the host can't show it.
    bool isTilted() const { return m_isTilted; }

protected:
    virtual void drawVisible(PlanPainter& painter) const = 0;

    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

    // Classes whose places lie in a plane of their own in a drawing file hand the groups of its direction
    // over here, write them there, and say how x and z are turned round and back.
    bool takePlaneItem(const DxfItem& item);
    void writePlane(AcDbDxfFiler& filer) const;
    virtual void turnOver() {}
    bool isSeenFromBelow() const { return m_isSeenFromBelow; }

    // What each draw begins with: layer, colour and dashes.
    void startDrawing(PlanPainter& painter) const;
    // The same as they are within a block; null for an entity of the drawing itself.
    BlockLook lookIn(const BlockLook* block) const;

private:
    friend class DrawingReader;
    friend class InOwnPlane;

    // In an order that leaves no room between them: a large drawing has millions of entities.
    bool m_isHidden = false;
    AcDbObjectId m_layer;
    AcDbObjectId m_linetype;
    double m_linetypeScale = 1;
    std::int16_t m_colour = ColourByLayer;
    bool m_isSeenFromBelow = false;  // in its file
    bool m_isTilted = false;
};

// For as long as it stands, an entity lies as its file has it: perhaps in a plane that is seen from below.
class InOwnPlane {
public:
    explicit InOwnPlane(const AcDbObject& object);
    ~InOwnPlane();
    InOwnPlane(const InOwnPlane&) = delete;
    InOwnPlane& operator=(const InOwnPlane&) = delete;

private:
    AcDbEntity* m_entity = nullptr;
};

// Which of two entities may go on beyond its ends to meet the other. A polyline goes on as its first and
// last pieces do.
enum class Extend { None, First, Second, Both };

// Where two curves of a drawing cross seen from above, in order along the first, each place once.
AcGePoint2dArray IntersectEntities(const AcDbEntity& first, const AcDbEntity& second, Extend extend);
