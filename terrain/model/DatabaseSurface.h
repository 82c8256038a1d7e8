#pragma once

#include "platform/geometry/Curves.h"
#include "terrain/gts/GtsTriangulation.h"
#include "terrain/model/GroundStamp.h"
#include "terrain/model/PlaceIndex.h"
#include "terrain/model/PointSettings.h"
#include "terrain/model/TerrainRecords.h"
#include "terrain/model/XYIndex.h"

#include <set>

class c_RuTrTockeOnCurve;
struct c_Transform2d;

// Surveyed cross sections are strings too. They give the ground where they stand, but don't shape the
// surface.
enum class CrossedStrings { All, AllButSurveyedSections };

// A surface of the terrain database, from which design objects take their heights. A database surface gathers
// point groups and string groups and is triangulated from them; a civil one only names a surface of the
// host's civil-engineering edition and asks that.
//
// The groups stand in the database that holds the surface. Before it is added to one, a surface has none.
class c_RuTrPovrsina {
public:
    explicit c_RuTrPovrsina(std::string_view name = {}) : m_name(name) {}
    c_RuTrPovrsina(const c_RuTrPovrsina&) = delete;
    c_RuTrPovrsina& operator=(const c_RuTrPovrsina&) = delete;

    const c_RuTrPovrsinaId& GetId() const { return m_id; }
    const std::string& GetName() const { return m_name; }
    void SetName(std::string_view name) { m_name = name; }
    // The name, and behind it that of the civil surface when there is one: "Osnova (C3D-EG)".
    std::string GetDisplayName() const;

    bool IsCivil() const { return m_kind == Kind::Civil; }
    void SetCivilSurface(std::string_view civilName);
    // The civil surface's name stays known.
    void SetDatabaseSurface();
    const std::string& GetCivilSurfaceName() const { return m_civilName; }

    c_RuTrTockaNastavitve& GetSettings() { return m_settings; }
    const c_RuTrTockaNastavitve& GetSettings() const { return m_settings; }
    // A layer of its own, and a colour in which neighbouring surfaces differ. For a new surface, once it has
    // its id.
    void InitNewSurfaceSettings();

    // Whether the triangulation matches the data. Every change of the data marks it out of date, and the next
    // question for a height builds it anew; or, where only heights have changed, puts those in.
    bool IsValid() const { return m_valid && m_changedHeights.empty(); }
    void MarkOutOfDate() {
        m_valid = false;
        ForgetPlaces();
        NoteGroundChanged();
    }
    void MarkHeightChanged(const AcGePoint2d& place) {
        m_changedHeights.emplace(place.x, place.y);
        NoteGroundChanged();
    }

    // In the order in which they were added. The database may lack some of them.
    const std::vector<c_RuTrSkupTockId>& GetSkupTockIds() const { return m_skupineTock; }
    const std::vector<c_RuTrSkupNizovId>& GetSkupNizovIds() const { return m_skupineNizov; }
    // The first group of a type; null when there is none.
    const c_RuTrSkupTock* FindSkupTockByType(SkupTockType type) const;
    const c_RuTrSkupNizov* FindSkupNizovByType(SkupNizovType type) const;
    // The same, but makes the group when it is missing. Null only before the surface is in a database.
    const c_RuTrSkupTock* EnsureSkupTock(SkupTockType type, bool included = true);
    const c_RuTrSkupNizov* EnsureSkupNizov(SkupNizovType type);

    // Append the strings of all groups, and the points of those that take part in the triangulation: each
    // once.
    void GetNizIds(std::vector<c_RuTrNizId>& ids) const;
    void GetTockaIdsOfIncludedGroups(c_RuTrTockaIdArray& ids) const;
    // No point and no string.
    bool IsEmpty() const;

    // Take a record of the database into a group of this surface. False, with nothing changed, for a group of
    // another surface and where a user point stands already.
    bool AddTockaToSkupTock(const c_RuTrTockaId& id, const c_RuTrSkupTockId& group);
    bool AddNizToSkupNizov(const c_RuTrNizId& id, const c_RuTrSkupNizovId& group);
    // False unless there are two different groups; true also when the string wasn't in the first.
    bool MoveNizToSkupNizov(const c_RuTrNizId& id, const c_RuTrSkupNizovId& from,
                            const c_RuTrSkupNizovId& to);

    // The point that stands at a plan position. False, with `id` as it was, when there is none.
    bool FindTockaAtXY(double x, double y, c_RuTrTockaId& id) const;
    // What stands where the new point would: for a measured one, the nearest that was measured within a
    // rounding of its coordinates comes first. Null when there is room for it.
    const c_RuTrTocka* FindInPlaceOf(const c_RuTrTocka& added) const;

    // Add a user point. One that stands there already is moved and renamed instead; a calculated one is
    // replaced. Give the point's id, 0 when it can't be added.
    c_RuTrTockaId AddImportedTocka(const AcGePoint3d& p, std::string_view name, std::string_view opis);
    c_RuTrTockaId AddManualTocka(const AcGePoint3d& p, std::string_view name, std::string_view opis);
    // Add a calculated point, outside the triangulation. One that stands there already gets the new height; a
    // user point stays as it is. Give the id of the point that now stands there, or, over or under one that
    // isn't in the triangulation, of one beside the surface.
    c_RuTrTockaId AddIntersectionTocka(const AcGePoint3d& p);
    c_RuTrTockaId AddTriangulationTocka(const AcGePoint3d& p);

    // Triangulates the points of the groups that take part, with the strings that are constraints as break
    // lines. What asks for heights does that itself when the data have changed. False, and the surface stays
    // out of date, when there is no point or the triangulation fails.
    bool BuildTriangulation();
    // The box around these points and all strings; false when there is none.
    bool ComputeExtents(AcGeBoundBlock2d& out) const;
    // Each triangle as a 3D polyline, in place of those drawn before.
    void DrawTriangles();
    void EraseTriangles() const;

    // All that the heights follow from, to be compared with what it was.
    void WriteShape(RecordWriter& out) const;

    // False, with z untouched, outside the terrain.
    bool GetZ(double x, double y, double& z);
    // List points along a plan curve with their length from its start, and give how many they listed. The
    // points are calculated ones of this surface. `out` lists each id once; where points stand already in the
    // way, it lists those.
    //
    // Heights at `start`, then every `step` metres, and at the curve's end if that is included. Places
    // outside the terrain are left out; a step of 0 or less gives none.
    int SampleCurveHeights(const AcGeCurve2d& curve, double step, double start, bool includeEnd,
                           c_RuTrTockeOnCurve& out);
    // Where the ground breaks between the points that `out` has: the crossings with triangles' edges, but for
    // those that lie on the straight between their neighbours, to a centimetre. `placeAt` gives the
    // place in the plan at a length.
    int AddBreaks(const AcGePoint2dArray& crossings, const std::function<AcGePoint2d(double)>& placeAt,
                  c_RuTrTockeOnCurve& out);
    // With triangles' edges: the length from the curve's start, and the height there.
    AcGePoint2dArray CrossTriangles(const AcGeCurve2d& curve);
    // Where the curve crosses strings, constraints or not, with the heights of those.
    int IntersectCurveWithNizi(const AcGeCurve2d& curve, c_RuTrTockeOnCurve& out,
                               CrossedStrings which = CrossedStrings::All);
    // Lists the points, of the groups that take part in the triangulation, that lie beside the curve and not
    // farther from it than maxDistance. The curve is made longer by `extension` at both ends if it can be;
    // lengths before its start are negative.
    void GetTockeNearCurve(const AcGeCurve2d& curve, double maxDistance, double extension,
                           c_RuTrTockeOnCurve& out) const;

    // Of the groups that take part in the triangulation.
    int GetTockaCount() const;

    // Points are drawn as blocks, as the settings say, and strings as 3D polylines. What is drawn names its
    // record, see EntityLinks.h. Without the block no point is drawn or erased; the result is false or 0.
    //
    // One point, in the picture of its group and in place of what showed it there.
    bool DrawTocka(const c_RuTrTockaId& id) const;
    // Points in pictures of others, on the layer given or on the settings' own. What exists of them is drawn;
    // the result counts all. In a view the place is (parameter, height) or, where it runs from right to left,
    // (-parameter, height).
    int DrawTocke(const c_RuTrTockaIdArray& ids, std::string_view layer = {}) const;
    int DrawTockeOnCurve(const c_RuTrTockeOnCurve& points, const c_Transform2d& view,
                         std::string_view layer = {}) const;
    int DrawTockeOnCurveMirrored(const c_RuTrTockeOnCurve& points, const c_Transform2d& view,
                                 std::string_view layer = {}) const;
    // Each group in place of its former picture: all groups of strings, and the groups of points that take
    // part in the triangulation.
    void DrawGroups() const;
    void EraseDrawnGroups() const;

    // Version 7. Read takes all versions, on a new surface of a database whose points, groups and strings are
    // read already.
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;

private:
    friend class c_RuTrDatabase;

    enum class Kind : std::int32_t { Database = 0, Civil = 1 };

    // From one vertex of a string to the next.
    struct NizPiece {
        c_RuTrNizId niz;
        c_RuTrTockaId from;
        c_RuTrTockaId to;
        AcGeBoundBlock2d box;
        const AcGeBoundBlock2d& Box() const { return box; }
    };
    struct PlacedTocka {
        const c_RuTrTocka* tocka;
        AcGeBoundBlock2d Box() const { return {tocka->point.plan(), tocka->point.plan()}; }
    };

    // Leaves no group, no point in the index and no triangulation.
    void Clear();
    c_RuTrTockaId AddUserTocka(SkupTockType type, const AcGePoint3d& p, std::string_view name,
                               std::string_view opis);
    c_RuTrTockaId AddCalculatedTocka(SkupTockType type, const AcGePoint3d& p);
    // The nearest surveyed point that a line's new vertex is, or the vertex that a new point is: a drawing
    // has its lines in millimetres, where a survey's file is rounded to centimetres. Null when there is none.
    const c_RuTrTocka* FindMeeting(const c_RuTrTocka& added, bool isOfNiz) const;
    // The database keeps the index up. The first point at a place keeps it.
    void AddToXYIndex(const c_RuTrTocka& tocka);
    void RemoveFromXYIndex(const c_RuTrTocka& tocka);
    void IndexPoints();
    // The strings that are constraints.
    void GetConstraintNizi(std::vector<const c_RuTrNiz*>& out) const;
    // Of several at one place, the first gives the height.
    std::vector<c_Point25d> GetTriangulatedPoints() const;
    bool UpdateTriangulation();
    // Those of break lines that weren't there when it was last triangulated.
    void TellNewCrossings();
    // For changes that don't touch the triangulation, but where points or strings are found.
    void ForgetPlaces() { m_tockePlaces.reset(), m_nizPieces.reset(); }
    const PlaceIndex<PlacedTocka>& GetTockePlaces() const;
    const PlaceIndex<NizPiece>& GetNizPieces() const;
    // Whether heights can be asked for.
    bool IsReady() { return IsCivil() || UpdateTriangulation(); }

    c_RuTrDatabase* m_database = nullptr;  // the one that holds the surface
    c_RuTrPovrsinaId m_id;
    std::string m_name;
    Kind m_kind = Kind::Database;
    std::vector<c_RuTrSkupTockId> m_skupineTock;
    std::vector<c_RuTrSkupNizovId> m_skupineNizov;
    c_RuTrXYIndex m_index;
    // The points of the groups that take part in the triangulation, and the pieces of all strings; made when
    // first needed.
    mutable std::optional<PlaceIndex<PlacedTocka>> m_tockePlaces;
    mutable std::optional<PlaceIndex<NizPiece>> m_nizPieces;
    c_RuTrDmr m_dmr;
    bool m_valid = false;
    std::set<std::string> m_toldCrossings;                 // as the user has read of them
    std::set<std::pair<double, double>> m_changedHeights;  // their places
    std::string m_civilName;
    c_RuTrTockaNastavitve m_settings;
};
