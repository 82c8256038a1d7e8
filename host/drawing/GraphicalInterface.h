#pragma once

#include "host/geometry/Point2d.h"
#include "platform/database/entities/Texts.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class AcDbBlockReference;
class AcDbPolyline;
class c_PolyArc2d;
class c_PolyArc3d;
class c_PolyLine25d;
class c_PolyLine2d;
struct c_Arc2d;

// Draws into the current drawing, reads entities back and erases them. Every module draws through the one
// instance that GetGraphicalInterface gives.
//
// What the operations share:
// - Places are in drawing units. The origin is added to the x and y of all that is drawn, unless an operation
//   says otherwise; what is read back holds it.
// - Angles are radians, counter-clockwise from the x axis.
// - An empty layer name, or a null layer id, is the drawing's current layer; a layer that is missing is made.
//   An empty linetype is that of the layer, as is one that the drawing lacks.
// - Colours are 1 to 255, ColourByBlock and ColourByLayer. An operation without a colour draws by layer.
// - An empty list of extended data stands for none.
// - What is drawn is recorded in the current object group.
// - False, or a null id, means that nothing was added. An entity that the caller made stays the caller's
//   then; otherwise the drawing takes it over.
class c_GraphicalInterface {
public:
    virtual ~c_GraphicalInterface() = default;

    // Drawing routines move the origin to draw a picture at another place. Whoever moves it puts it back.
    void GetOrigin(double& x, double& y) const;
    void SetOrigin(double x, double y);

    // Needed outside commands, which find the document locked. False when it is locked already: no lock was
    // taken then, and UnlockDocument releases none.
    virtual bool LockDocument() { return true; }
    virtual bool UnlockDocument() { return true; }
    // Shows what was drawn so far.
    virtual bool UpdateDisplay() = 0;

    // Adds the entity as it is. It isn't recorded in the group.
    virtual bool AppendToModelSpace(std::unique_ptr<AcDbEntity>& entity, AcDbObjectId& id) = 0;
    // Both add an entity at the place it has; the origin doesn't count.
    virtual bool AppendEntity(std::unique_ptr<AcDbEntity>& entity, std::string_view layer, int colour,
                              const ResultBuffer& xdata) = 0;
    virtual bool AddEntity(std::unique_ptr<AcDbEntity>& entity, std::string_view layer, int colour) = 0;

    virtual bool AddLine(const AcGePoint3d& p1, const AcGePoint3d& p2, std::string_view layer, int colour,
                         std::string_view linetype) = 0;
    // The polylines need at least one vertex. Their width becomes the thickness, which isn't seen in the
    // plan. AddPolyArc draws straights between the vertices.
    virtual bool AddPolylineEntity(std::unique_ptr<AcDbPolyline>& polyline, std::string_view layer,
                                   int colour) = 0;
    virtual bool AddPolyline(const c_PolyLine2d& points, bool closed, std::string_view layer, int colour,
                             double width, std::string_view linetype) = 0;
    virtual bool AddPolylineWithXData(const c_PolyLine2d& points, bool closed, const AcDbObjectId& layer,
                                      const ResultBuffer& xdata, int colour) = 0;
    virtual bool AddPolyArc(const c_PolyArc2d& vertices, bool closed, const AcDbObjectId& layer, int colour,
                            double width, std::string_view linetype) = 0;

    // A style that is empty or missing is "STANDARD". The text is as wide as its style says. An alignment
    // other than left on the baseline holds the text at the alignment point instead of its position.
    virtual bool AddText(std::string_view text, const AcGePoint3d& position, std::string_view layer,
                         std::string_view style, double height, double rotation, TextHorizontal horizontal,
                         TextVertical vertical, const AcGePoint3d& alignment, const ResultBuffer& xdata) = 0;
    // Hangs from its location by the top left corner. The numbers and the point after the rotation have no
    // effect.
    virtual bool AddMText(std::string_view contents, const AcGePoint3d& location, std::string_view layer,
                          std::string_view style, double height, double rotation, double, double,
                          const AcGePoint3d&, const ResultBuffer& xdata) = 0;
    // The attachment is the point of the text's box that stands on the location, 1 top left to 9 bottom
    // right. A background hides what lies behind the text. The point has no effect.
    virtual bool AddMTextWithBackground(std::string_view contents, const AcGePoint3d& location,
                                        std::string_view layer, std::string_view style, double height,
                                        double rotation, int attachment, const AcGePoint3d&, bool background,
                                        const ResultBuffer& xdata) = 0;
    // The box that AddText would fill: its corners relative to the left end of the baseline, before turning.
    // Both are (0, 0, 0) when the result is false.
    virtual bool GetTextBox(std::string_view text, const AcGePoint3d& position, std::string_view layer,
                            std::string_view style, double height, double rotation, TextHorizontal horizontal,
                            TextVertical vertical, const AcGePoint3d& alignment, AcGePoint3d& lowerLeft,
                            AcGePoint3d& upperRight) = 0;

    // A filled area. The third and fourth corners lie opposite to the first and second: 1, 2, 4, 3 is its
    // outline.
    virtual bool AddSolid(const AcGePoint3d& p1, const AcGePoint3d& p2, const AcGePoint3d& p3,
                          const AcGePoint3d& p4, std::string_view layer) = 0;
    // The major axis goes from the centre to the far end, the ratio is that of the short axis to it: above 0,
    // and 1 for a circle. The angles are those of the ellipse's parameter; 0 to 2 pi is the whole.
    virtual bool AddEllipse(const c_Point2d& centre, const c_Point2d& majorAxis, double radiusRatio,
                            double startAngle, double endAngle, std::string_view layer) = 0;
    // Gives the id as its result too.
    virtual AcDbObjectId AddCircle(AcDbObjectId& id, const c_Point2d& centre, double radius,
                                   std::string_view layer, int colour, const ResultBuffer& xdata) = 0;
    virtual bool AddArc(const c_Arc2d& arc, std::string_view layer, int colour) = 0;

    // Makes a layer of that colour; one that exists stays as it is, frozen or not. False without a drawing.
    virtual bool EnsureLayer(std::string_view name, int colour) = 0;
    // Null for a name that no layer can have.
    virtual AcDbObjectId EnsureLayerId(AcDbObjectId& id, std::string_view name, int colour) = 0;

    // A line on the screen alone, until it is painted anew.
    virtual bool DrawTempVector(const AcGePoint3d& from, const AcGePoint3d& to, int colour,
                                bool highlight) = 0;
    // Shows that part of the drawing; the origin doesn't count. False for a window without a size.
    virtual bool ZoomWindow(const c_Point2d& corner1, const c_Point2d& corner2) = 0;

    // Measures from p1 to p2; the dimension line goes through the third point. It has the drawing's current
    // dimension style; the colour has no effect.
    virtual bool AddAlignedDimension(const AcGePoint3d& p1, const AcGePoint3d& p2,
                                     const AcGePoint3d& dimLinePoint, std::string_view layer, int colour,
                                     const ResultBuffer& xdata) = 0;
    // The mark of a height: an arrow whose tip is the point, under a bar with the label.
    virtual bool DrawMarker(const AcGePoint3d& point, std::string_view label, std::string_view layer,
                            std::string_view style) = 0;

    virtual bool EraseEntity(const AcDbObjectId& id) = 0;

    // Append the vertices of an entity to `out`, which should be empty, and give their number; -1 for an
    // entity that is gone or of another kind than the operation reads. fromThreeD tells whether each vertex
    // has its own height, as those of 3D polylines and lines do. A closed polyline ends with its first vertex
    // once more, which doesn't count in the number. Of a 2D polyline that was bent to a curve the vertices
    // that the user set are taken, not those that the host put between them.
    //
    // Polylines of all kinds. Bulges are those of lightweight polylines; others have none. A 3D polyline that
    // was bent to a curve gives the curve.
    virtual int GetEntityPolyArc3d(const AcDbObjectId& id, c_PolyArc3d& out, bool& fromThreeD) = 0;
    // Polylines of all kinds and lines; arcs of a polyline become their chords.
    virtual int GetEntityPoints25d(const AcDbObjectId& id, c_PolyLine25d& out, bool& fromThreeD) = 0;
    // False when the entity is no line.
    virtual bool GetLinePoints(const AcDbObjectId& id, double& startX, double& startY, double& endX,
                               double& endY) = 0;

    // Adds a text of its own to a reference that is open for writing. The alignment point has the height of
    // the position.
    virtual bool AddAttributeToBlockRef(AcDbBlockReference& reference, std::string_view text,
                                        std::string_view tag, const AcGePoint3d& position,
                                        std::string_view layer, std::string_view style, double height,
                                        double rotation, TextHorizontal horizontal, TextVertical vertical,
                                        const AcGePoint3d& alignment) = 0;

    // False, and the id untouched, when the drawing lacks the block.
    virtual bool GetBlockId(std::string_view name, AcDbObjectId& id) = 0;
    virtual bool BlockExists(std::string_view name) = 0;
    // Makes a block from a drawing file. One that has the name already is used as it is, or, with `rename`,
    // the new one gets the first free name "RUVIBL1" to "RUVIBL999" and hands it to newName unless that is
    // null. False when the file can't be read or no name is free.
    virtual bool ImportBlockFromDwg(std::string_view /*path*/, std::string_view /*name*/,
                                    AcDbObjectId& /*id*/, bool /*rename*/, std::string* /*newName*/) {
        return false;
    }
    // Append the names of all blocks but the host's own, and the tags that a reference to a block can fill.
    virtual bool GetBlockNames(std::vector<std::string>& names) = 0;
    virtual bool GetBlockAttributeTags(std::string_view block, std::vector<std::string>& tags) = 0;

    // Show a block at height 0. A reference gets an attribute for each of the block's definitions whose tag
    // stands in `tags`, in any letter case, with the value at the same place of `values` or an empty text.
    virtual bool InsertBlockRef(const AcDbObjectId& block, const AcGePoint3d& position, double rotation,
                                double scale, std::string_view layer, const std::vector<std::string>& tags,
                                const std::vector<std::string>& values, const ResultBuffer& xdata) = 0;
    virtual bool InsertBlockRefByName(std::string_view block, AcDbObjectId& id, const AcGePoint3d& position,
                                      double rotation, double scale, std::string_view layer,
                                      const std::vector<std::string>& tags,
                                      const std::vector<std::string>& values, const ResultBuffer& xdata) = 0;
    // The box around a reference as it is drawn. False, with the box untouched, when it is gone.
    virtual bool GetBlockRefExtents(const AcDbObjectId& id, double& maxX, double& maxY, double& minX,
                                    double& minY) = 0;

    // An object group holds the entities of one picture, so that a routine can replace the picture when it
    // draws it again, also after the drawing was saved and opened. Its key is the project's name, a kind and
    // the numbers that the caller chose. c_ObjectGroupGuard begins and ends one.
    //
    // Begins the group, a new one when the drawing lacks it, and suspends the one that was current. False
    // when that can't be: the group that was current stays it then, and there is nothing to end.
    [[nodiscard]] virtual bool BeginObjectGroup5(std::string_view project, int kind, long a, long b, long c,
                                                 long d) = 0;
    [[nodiscard]] virtual bool BeginObjectGroup(std::string_view project, int kind, long id1, long id2) = 0;
    // The group that was suspended last is current again.
    virtual bool EndObjectGroup() = 0;
    // The operations below are about the current group; without one they do nothing.
    //
    // Erases its entities. The group stays, empty.
    virtual bool EraseObjectGroup() = 0;
    virtual bool AddToObjectGroup(const AcDbObjectId& id) = 0;
    // Erased ones are among them; they don't open.
    virtual AcDbObjectIdArray GetObjectGroupIds() = 0;
    virtual bool SetObjectGroupXData(const ResultBuffer& xdata) = 0;
    virtual ResultBuffer GetObjectGroupXData(std::string_view application) = 0;

protected:
    AcGePoint3d WithOrigin(const AcGePoint3d& point) const {
        return {point.x + m_originX, point.y + m_originY, point.z};
    }
    AcGePoint3d WithOrigin(const c_Point2d& point) const {
        return WithOrigin(AcGePoint3d{point.x, point.y, 0});
    }

    double m_originX = 0;
    double m_originY = 0;
    // Ids, since the drawing may be closed while a group is current.
    AcDbObjectId m_currentGroup;
    AcDbObjectIdArray m_groupStack;
};
