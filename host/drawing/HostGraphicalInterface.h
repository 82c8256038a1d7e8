#pragma once

#include "host/drawing/GraphicalInterface.h"
#include "platform/editor/Documents.h"

// The drawing interface over the host's drawing. What its operations share stands at c_GraphicalInterface;
// those that aren't part of that interface have their comments here.
class c_ObjectArxGraphInt final : public c_GraphicalInterface {
public:
    bool LockDocument() override;
    bool UnlockDocument() override;
    bool UpdateDisplay() override;

    bool AppendToModelSpace(std::unique_ptr<AcDbEntity>& entity, AcDbObjectId& id) override;
    bool AppendEntity(std::unique_ptr<AcDbEntity>& entity, std::string_view layer, int colour,
                      const ResultBuffer& xdata) override;
    bool AddEntity(std::unique_ptr<AcDbEntity>& entity, std::string_view layer, int colour) override;

    bool AddLine(const AcGePoint3d& p1, const AcGePoint3d& p2, std::string_view layer, int colour,
                 std::string_view linetype) override;
    bool AddLineGetId(AcDbObjectId& id, const AcGePoint3d& p1, const AcGePoint3d& p2, std::string_view layer,
                      int colour, std::string_view linetype);
    // Adds the line to a block definition.
    bool AddLineToBlock(const AcDbObjectId& block, const AcGePoint3d& p1, const AcGePoint3d& p2,
                        std::string_view layer, int colour, std::string_view linetype);

    bool AddPolylineEntity(std::unique_ptr<AcDbPolyline>& polyline, std::string_view layer,
                           int colour) override;
    bool AddPolyline(const c_PolyLine2d& points, bool closed, std::string_view layer, int colour,
                     double width, std::string_view linetype) override;
    bool AddPolylineWithXData(const c_PolyLine2d& points, bool closed, const AcDbObjectId& layer,
                              const ResultBuffer& xdata, int colour) override;
    bool AddPolyArc(const c_PolyArc2d& vertices, bool closed, const AcDbObjectId& layer, int colour,
                    double width, std::string_view linetype) override;
    // These three draw at the points as they are, without the origin; the width has no effect. They need at
    // least one point.
    bool AddLwPolyline(AcDbObjectId& id, const AcGePoint2dArray& points, std::string_view layer, int colour,
                       double width, std::string_view linetype);
    bool Add3dPolyline(AcDbObjectId& id, const AcGePoint3dArray& points, std::string_view layer, int colour,
                       double width, std::string_view linetype);
    bool Add3dPolylineFromPoints(const std::vector<c_Point25d>& points, const AcDbObjectId& layer,
                                 const ResultBuffer& xdata, int colour);

    bool AddText(std::string_view text, const AcGePoint3d& position, std::string_view layer,
                 std::string_view style, double height, double rotation, TextHorizontal horizontal,
                 TextVertical vertical, const AcGePoint3d& alignment, const ResultBuffer& xdata) override;
    bool AddMText(std::string_view contents, const AcGePoint3d& location, std::string_view layer,
                  std::string_view style, double height, double rotation, double, double, const AcGePoint3d&,
                  const ResultBuffer& xdata) override;
    bool AddMTextWithBackground(std::string_view contents, const AcGePoint3d& location,
                                std::string_view layer, std::string_view style, double height,
                                double rotation, int attachment, const AcGePoint3d&, bool background,
                                const ResultBuffer& xdata) override;
    bool GetTextBox(std::string_view text, const AcGePoint3d& position, std::string_view layer,
                    std::string_view style, double height, double rotation, TextHorizontal horizontal,
                    TextVertical vertical, const AcGePoint3d& alignment, AcGePoint3d& lowerLeft,
                    AcGePoint3d& upperRight) override;

    bool AddSolid(const AcGePoint3d& p1, const AcGePoint3d& p2, const AcGePoint3d& p3, const AcGePoint3d& p4,
                  std::string_view layer) override;
    bool AddEllipse(const c_Point2d& centre, const c_Point2d& majorAxis, double radiusRatio,
                    double startAngle, double endAngle, std::string_view layer) override;
    AcDbObjectId AddCircle(AcDbObjectId& id, const c_Point2d& centre, double radius, std::string_view layer,
                           int colour, const ResultBuffer& xdata) override;
    bool AddArc(const c_Arc2d& arc, std::string_view layer, int colour) override;

    bool EnsureLayer(std::string_view name, int colour) override;
    AcDbObjectId EnsureLayerId(AcDbObjectId& id, std::string_view name, int colour) override;

    bool DrawTempVector(const AcGePoint3d& from, const AcGePoint3d& to, int colour, bool highlight) override;
    bool ZoomWindow(const c_Point2d& corner1, const c_Point2d& corner2) override;

    bool AddAlignedDimension(const AcGePoint3d& p1, const AcGePoint3d& p2, const AcGePoint3d& dimLinePoint,
                             std::string_view layer, int colour, const ResultBuffer& xdata) override;
    // Measures in the direction of the rotation. A null style is the drawing's current one.
    bool AddRotatedDimension(double rotation, const AcGePoint3d& p1, const AcGePoint3d& p2,
                             const AcGePoint3d& dimLinePoint, std::string_view layer, int colour,
                             const ResultBuffer& xdata, const AcDbObjectId& style);
    bool DrawMarker(const AcGePoint3d& point, std::string_view label, std::string_view layer,
                    std::string_view style) override;
    // Turns the point about the base.
    static bool RotatePointAbout(const c_Point2d& base, c_Point2d& point, double angle);

    bool EraseEntity(const AcDbObjectId& id) override;
    // Replaces the data of each application that the list names.
    bool SetEntityXData(const AcDbObjectId& id, const ResultBuffer& xdata);

    // Polylines of all kinds and lines.
    int GetEntityPoints2d(const AcDbObjectId& id, c_PolyLine2d& out, bool& fromThreeD);
    // Arcs too, with their bulge at both vertices. A closed 3D polyline doesn't repeat its first vertex.
    int GetEntityPolyArc2d(const AcDbObjectId& id, c_PolyArc2d& out, bool& fromThreeD);
    int GetEntityPolyArc3d(const AcDbObjectId& id, c_PolyArc3d& out, bool& fromThreeD) override;
    int GetEntityPoints25d(const AcDbObjectId& id, c_PolyLine25d& out, bool& fromThreeD) override;
    bool GetLinePoints(const AcDbObjectId& id, double& startX, double& startY, double& endX,
                       double& endY) override;

    bool AddAttributeToBlockRef(AcDbBlockReference& reference, std::string_view text, std::string_view tag,
                                const AcGePoint3d& position, std::string_view layer, std::string_view style,
                                double height, double rotation, TextHorizontal horizontal,
                                TextVertical vertical, const AcGePoint3d& alignment) override;
    bool AddAttributeToBlockRefById(const AcDbObjectId& reference, std::string_view text,
                                    std::string_view tag, const AcGePoint3d& position, std::string_view layer,
                                    std::string_view style, double height, double rotation,
                                    TextHorizontal horizontal, TextVertical vertical,
                                    const AcGePoint3d& alignment);

    bool GetBlockId(std::string_view name, AcDbObjectId& id) override;
    bool BlockExists(std::string_view name) override;
    bool ImportBlockFromDwg(std::string_view path, std::string_view name, AcDbObjectId& id, bool rename,
                            std::string* newName) override;
    // As ImportBlockFromDwg, but the new block is empty.
    bool CreateBlockDefinition(std::string_view name, AcDbObjectId& id, bool rename, std::string* newName);
    bool EraseBlockDefinition(const AcDbObjectId& block);
    // Adds the entity as it is, and records it in no group.
    static AcDbObjectId AppendToBlock(const AcDbObjectId& block, std::unique_ptr<AcDbEntity>& entity);
    bool GetBlockNames(std::vector<std::string>& names) override;
    bool GetBlockAttributeTags(std::string_view block, std::vector<std::string>& tags) override;

    bool InsertBlockRef(const AcDbObjectId& block, const AcGePoint3d& position, double rotation, double scale,
                        std::string_view layer, const std::vector<std::string>& tags,
                        const std::vector<std::string>& values, const ResultBuffer& xdata) override;
    bool InsertBlockRefByName(std::string_view block, AcDbObjectId& id, const AcGePoint3d& position,
                              double rotation, double scale, std::string_view layer,
                              const std::vector<std::string>& tags, const std::vector<std::string>& values,
                              const ResultBuffer& xdata) override;
    // Colour -1 leaves the reference by layer.
    bool InsertBlockRefWithAttributes(const AcDbObjectId& block, AcDbObjectId& id,
                                      const AcGePoint3d& position, double rotation, double scale,
                                      std::string_view layer, const std::vector<std::string>& tags,
                                      const std::vector<std::string>& values, const ResultBuffer& xdata,
                                      int colour);
    // Adds the reference to another block definition, and records it in no group. A null owner is model
    // space; a block can't show itself.
    bool InsertBlockRefIntoBlock(const AcDbObjectId& owner, const AcDbObjectId& block, AcDbObjectId& id,
                                 const AcGePoint3d& position, double rotation, double scale,
                                 std::string_view layer, const std::vector<std::string>& tags,
                                 const std::vector<std::string>& values, const ResultBuffer& xdata);
    bool GetBlockRefExtents(const AcDbObjectId& id, double& maxX, double& maxY, double& minX,
                            double& minY) override;
    // Bring the reference and each of its attributes to that place, without the origin, or to that rotation.
    bool SetBlockRefPosition(const AcDbObjectId& id, const c_Point2d& position);
    bool SetBlockRefRotation(const AcDbObjectId& id, double angle);

    [[nodiscard]] bool BeginObjectGroup5(std::string_view project, int kind, long a, long b, long c,
                                         long d) override;
    [[nodiscard]] bool BeginObjectGroup(std::string_view project, int kind, long id1, long id2) override;
    bool EndObjectGroup() override;
    bool EraseObjectGroup() override;
    bool AddToObjectGroup(const AcDbObjectId& id) override;
    AcDbObjectIdArray GetObjectGroupIds() override;
    bool SetObjectGroupXData(const ResultBuffer& xdata) override;
    ResultBuffer GetObjectGroupXData(std::string_view application) override;

private:
    // Adds an entity as it stands and records it. It is taken over only when the result isn't null.
    AcDbObjectId Draw(std::unique_ptr<AcDbEntity>&& entity, std::string_view layer,
                      int colour = ColourByLayer, const ResultBuffer& xdata = {});
    static void SetLook(AcDbEntity& entity, std::string_view layer, int colour, const ResultBuffer& xdata);

    bool BeginGroupOfKey(std::string_view project, const std::string& key);

    std::unique_ptr<DocumentLock> m_lock;
};

// The one drawing interface, the same for as long as the library is loaded.
c_ObjectArxGraphInt& GetGraphicalInterface();
