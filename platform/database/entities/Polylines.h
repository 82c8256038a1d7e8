#pragma once

#include "platform/database/entities/Entity.h"

// Of a polyline's piece, as other programs set them. They are kept, not drawn.
struct PieceWidths {
    double start = 0;
    double end = 0;
};

// The lightweight polyline: vertices in one plane, with a bulge for the piece that begins at each. It also
// serves as a plain value for geometry, outside any drawing.
class AcDbPolyline : public AcDbEntity {
public:
    AcDbPolyline() = default;
    explicit AcDbPolyline(BulgePath vertices, bool closed = false)
        : m_closed(closed), m_vertices(std::move(vertices)) {}

    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    int numVerts() const { return static_cast<int>(m_vertices.size()); }
    const BulgePath& vertices() const { return m_vertices; }
    void setVertices(BulgePath vertices);
    AcGePoint2d pointAt(int index) const { return m_vertices[index].point; }
    double bulgeAt(int index) const { return m_vertices[index].bulge; }

    // Puts a vertex before the one of that index; the count of vertices appends.
    void addVertexAt(int index, const AcGePoint2d& point, double bulge = 0);
    void appendVertex(const AcGePoint2d& point, double bulge = 0) { addVertexAt(numVerts(), point, bulge); }
    void removeVertexAt(int index);
    void setPointAt(int index, const AcGePoint2d& point);
    void setBulgeAt(int index, double bulge);

    bool isClosed() const { return m_closed; }
    void setClosed(bool closed);
    double elevation() const { return m_elevation; }
    void setElevation(double elevation);
    // How high the line stands, not how wide it is drawn.
    double thickness() const { return m_thickness; }
    void setThickness(double thickness);

    // A curve whose piece i begins at vertex i; null for fewer than two vertices.
    std::unique_ptr<AcGeCurve2d> planCurve() const override;
    // None for a polyline without vertices.
    std::optional<AcGePoint2d> closestPoint(const AcGePoint2d& p) const;
    // Length along the line to a point of it; none for a point off the line by more than the tolerance.
    std::optional<double> distAtPoint(const AcGePoint2d& p, const AcGeTol& tol = {1e-6, 1e-6}) const;
    double length() const;
    // An open polyline counts as closed by a straight.
    double area() const;

    AcGeInterval heights() const override;
    void drawVisible(PlanPainter& painter) const override;
    void move(const AcGeVector3d& by) override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;
    void turnOver() override;

private:
    bool m_closed = false;
    BulgePath m_vertices;
    std::vector<PieceWidths> m_widths;  // of the pieces that begin at the first vertices
    double m_elevation = 0;
    double m_thickness = 0;
};

// What a vertex of the older polylines is: drawn by the user, or made by a curve fitted or a spline laid
// through them, or a spline's frame.
enum class VertexKind : std::int8_t { Simple, CurveFit, SplineFit, SplineControl };

struct PolylineVertex {
    AcGePoint3d position;
    double bulge = 0;
    VertexKind kind = VertexKind::Simple;
};

// The older polyline, whose vertices are records of their own. Read from drawings, never made here.
class AcDb2dPolyline : public AcDbEntity {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    const std::vector<PolylineVertex>& vertices() const { return m_vertices; }
    void setVertices(std::vector<PolylineVertex> vertices);
    bool isClosed() const { return m_closed; }
    double elevation() const { return m_elevation; }
    void setElevation(double elevation);

    AcGeInterval heights() const override;
    void drawVisible(PlanPainter& painter) const override;
    void move(const AcGeVector3d& by) override;
    std::unique_ptr<AcGeCurve2d> planCurve() const override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;
    bool readFollower(std::string_view dxfName, AcDbDxfFiler& filer) override;
    void writeFollowers(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;
    void turnOver() override;

    // What is drawn: all vertices but the frame of a spline.
    void drawnPath(BulgePath& path) const;

    bool m_closed = false;
    std::vector<PolylineVertex> m_vertices;
    std::vector<PieceWidths> m_widths;  // of the pieces that begin at the first vertices
    double m_elevation = 0;
};

// A polyline in space, without arcs.
class AcDb3dPolyline : public AcDb2dPolyline {
public:
    AcDb3dPolyline() = default;
    explicit AcDb3dPolyline(const AcGePoint3dArray& points, bool closed = false);

    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }
    AcGeInterval heights() const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;
};
