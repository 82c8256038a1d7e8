#pragma once

#include "terrain/cdt/StacPoints.h"
#include "terrain/model/PointSettings.h"

#include <cstdint>
#include <memory>

class AcGeBoundBlock2d;
class c_ObjectGroupGuard;
class c_PolyArc2d;
class c_PolyLine2d;

// A place that moves over a surface, which finds its height quicker than at places far apart. Its surface
// makes it, and it is good until that changes.
class c_trPovrsinaPos : public c_Point25d {
public:
    explicit c_trPovrsinaPos(const c_Point2d& p) : c_Point25d(p) {}
    virtual ~c_trPovrsinaPos() = default;
    // Whether it lies on the surface.
    virtual bool IsValid() const = 0;
};

// A terrain surface that holds its own heights, beside those of the terrain database: a TIN or a grid. All of
// them stand in c_trPovrsinaList.
//
// Polygons are closed: they repeat their first point at the end.
class c_trPovrsina {
public:
    enum Type { Tin = 1, Grid = 2 };

    c_trPovrsina(std::uint32_t id, std::string_view name);
    virtual ~c_trPovrsina() = default;
    c_trPovrsina(const c_trPovrsina&) = delete;
    c_trPovrsina& operator=(const c_trPovrsina&) = delete;

    std::uint32_t GetId() const { return m_id; }
    const std::string& GetName() const { return m_name; }
    void SetName(std::string_view name) { m_name = name; }
    // Names the surface's pictures in the drawing, and stays the same for good: 32 hexadecimal digits.
    const std::string& GetKey() const { return m_key; }

    virtual Type GetType() const = 0;
    virtual bool IsEmpty() const = 0;
    // Of points, or of the heights of a grid.
    virtual std::int64_t GetCount() const = 0;

    // A grid doesn't change: it answers false or 0 to these four.
    //
    // False when there is a point already.
    virtual bool AddPoint(double x, double y, double z) = 0;
    virtual bool RemovePoint(double x, double y) = 0;
    // Removes the points that lie in one of the polygons, or with removeInside false those that lie in none,
    // and gives their number.
    virtual std::int64_t RemovePointsInPolygons(const std::vector<c_PolyLine2d*>& polygons,
                                                bool removeInside) = 0;
    // Adds the points of a text file with x, y and z in each line, parted by blanks or ";", and gives their
    // number. Other lines don't count, nor does what follows the height.
    virtual std::int64_t ImportText(std::string_view path) = 0;

    // Writes the points in the same form and gives their number, -1 when the file can't be written; the old
    // one then stays. A grid writes nothing.
    virtual std::int64_t ExportText(std::string_view path) const = 0;

    // False, with z untouched, where the surface has no height.
    virtual bool GetZ(double x, double y, double& z) = 0;
    // Never null, also for a place beside the surface.
    virtual std::unique_ptr<c_trPovrsinaPos> CreatePos(double x, double y) = 0;
    // False when there is no height at the new place.
    virtual bool MovePos(c_trPovrsinaPos& pos, double dx, double dy) = 0;

    // Replaces `out` by the ground across a direction (radians) and gives the count of points: first the
    // centre, then those on the left with negative stations, then those on the right. They are a step apart,
    // nearer than the lengths, and end where the ground ends. A step of 0 or less gives none.
    int GetSection(const c_Point2d& centre, double direction, double step, double leftLength,
                   double rightLength, ct_trStacPoints& out);
    // Appends the places where the path crosses the triangles' edges, with stations from startStac on, and
    // gives the size of `out`. A grid has none and empties it.
    virtual int IntersectPolyArc(const c_PolyArc2d& path, ct_trStacPoints& out, double startStac) = 0;
    // No kind of surface finds anything here: empties `out`.
    int IntersectPolyLine(const c_PolyLine2d& path, ct_trStacPoints& out, double startStac);

    // These draw into the current drawing; without one they do nothing. Overview and crossings replace those
    // drawn before, points and triangles are added to them.
    //
    // The overview: where the surface lies, with Draw also its outline.
    virtual void DrawOutline() = 0;
    virtual void Draw() = 0;
    // The points that lie in the area or in one of the polygons, either of which may be null. Gives their
    // number.
    virtual std::int64_t DrawPoints(const AcGeBoundBlock2d* area,
                                    const std::vector<c_PolyLine2d*>* polygons) = 0;
    // The triangles and break lines in the area, or all without one. A grid has none.
    virtual void DrawTriangles(const AcGeBoundBlock2d* area) = 0;
    virtual void DrawIntersections(const c_PolyArc2d& path) = 0;
    // Erases all that was drawn but the crossings.
    virtual void EraseDrawing() = 0;

    virtual bool Write(RecordWriter& out) const = 0;
    // On a new surface. False when the record can't be read: the surface is then to be discarded.
    virtual bool Read(RecordReader& in) = 0;

    // How the surface's points are drawn as blocks.
    c_RuTrTockaNastavitve settings;

protected:
    // What both kinds have in front of their own data.
    void WriteBase(RecordWriter& out) const;
    bool ReadBase(RecordReader& in);

    // Begins the object group with the surface's picture. Those of TINs are in tag groups, see GetKey, but
    // older drawings have them here too.
    c_ObjectGroupGuard OpenObjectGroup() const;

private:
    std::uint32_t m_id;
    std::string m_name;
    std::string m_key;
};

// The name with the count of points behind it: "Teren (950)", "Teren (12K)", "Teren (2.3M)".
std::string GetNameWithCount(const c_trPovrsina& surface);
