#pragma once

#include "platform/geometry/Points.h"
#include "terrain/model/MemberList.h"
#include "terrain/model/RareText.h"
#include "terrain/model/TerrainIds.h"

#include <string>

class c_RuTrDatabase;

// The records of the terrain database. It owns them, gives them their ids and keeps what lists what in step;
// so it hands them out unchangeable, and every change goes through its operations.

struct c_RuTrTocka {
    c_RuTrTocka() = default;
    // A user point is one that the user brought in: measured, read from a file or the drawing, typed. The
    // others were calculated, and never take the place of a user point.
    c_RuTrTocka(const AcGePoint3d& point, bool userPoint, std::string_view name = {},
                std::string_view opis = {})
        : point(point), name(name), opis(opis), flags(userPoint ? UserPoint : 0) {}

    bool IsUserPoint() const { return flags & UserPoint; }
    // Whether its height was typed after it had come. A survey that comes again leaves such a height.
    bool IsCorrected() const { return flags & Corrected; }
    // The same of its texts.
    bool HasTypedName() const { return flags & TypedName; }
    bool HasTypedOpis() const { return flags & TypedOpis; }

    // Version 3. Read takes all versions.
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;

    // The others are kept as they were read.
    enum : std::uint16_t { UserPoint = 1, TypedOpis = 0x2000, TypedName = 0x4000, Corrected = 0x8000 };

    c_RuTrTockaId id;
    // A group that lists the point, or else the string that brought it, whose ids can be the same. 0 for one
    // that stays only because a design object or a string uses it. Ask c_RuTrDatabase::FindSkupTockOf.
    c_RuTrSkupTockId skupTock;
    AcGePoint3d point;  // metres
    RareText name;
    RareText opis;  // the description
    std::uint16_t flags = 0;
    bool isInGroup = false;  // whether `skupTock` is a group's; files don't hold it
};

// What a point group holds, as files and the terrain tree know it. Files may have other numbers.
enum class SkupTockType : std::uint32_t {
    Unknown = 0,
    Intersections = 1,  // calculated where lines cross break lines
    Triangulation = 2,  // calculated heights on the surface
    Imported = 3,       // brought in by design objects
    Manual = 4,
    FromEntities = 5,
    FromBlocks = 6,
    FromFiles = 7,
    FromOldProjects = 8,
    OfNiz = 9,  // the vertices of a string
};

class c_RuTrSkupTock {
public:
    // Without type and name, to be read.
    c_RuTrSkupTock() = default;
    // With the type's own name.
    c_RuTrSkupTock(SkupTockType type, bool included)
        : type(type), included(included), name(GetTypeName(type)) {}

    static std::string GetTypeName(SkupTockType type);

    // In the order in which they were added. Good until the next change of the database.
    const c_RuTrTockaIdArray& GetTockaIds() const { return m_tocke.All(); }
    int GetTockaCount() const { return static_cast<int>(m_tocke.Size()); }
    bool HasTocka(const c_RuTrTockaId& id) const { return m_tocke.Contains(id); }

    // True when the database holds none of the listed points.
    bool IsEmpty() const;
    // Append what the database holds of the listed points.
    void GetPoints2d(AcGePoint2dArray& points) const;
    void GetPoints3d(AcGePoint3dArray& points) const;

    // Draws the points in place of the group's former picture, see c_RuTrPovrsina::DrawTocka. Gives the
    // number of those listed; 0 when nothing could be drawn.
    int Draw() const;
    void EraseDrawing() const;

    // Version 4. Read takes all versions, on a new group.
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;

    SkupTockType type = SkupTockType::Unknown;
    c_RuTrSkupTockId id;
    bool included = true;  // in the surface's triangulation, and where points near a line are looked for
    c_RuTrPovrsinaId povrsina;
    std::string name;

private:
    friend class c_RuTrDatabase;
    friend class c_RuTrPovrsina;

    MemberList<c_RuTrTockaIdArray> m_tocke;
    const c_RuTrDatabase* m_database = nullptr;  // the one that holds the group
};

// A string of points in order. With `constraint` it is a break line: the edges of the triangulation follow
// it.
class c_RuTrNiz : public c_RuTrSkupTock {
public:
    explicit c_RuTrNiz(std::string_view name = {}) : c_RuTrSkupTock(SkupTockType::OfNiz, true) {
        this->name = name;
    }

    c_RuTrNizId GetNizId() const { return c_RuTrNizId(id.value); }

    // Version 2, and the record of the group in it. Read takes all versions, on a new string.
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;

    c_RuTrSkupNizovId skupNizov;
    bool constraint = false;
};

enum class SkupNizovType : std::uint32_t {
    Unknown = 0,
    Constraints = 1,
    NoConstraints = 2,
    FromOldProjects = 3,
    FromCrossSections = 4,
};

class c_RuTrSkupNizov {
public:
    // Without type and with the name of none, to be read.
    explicit c_RuTrSkupNizov(SkupNizovType type = SkupNizovType::Unknown)
        : type(type), name(GetTypeName(type)) {}

    static std::string GetTypeName(SkupNizovType type);

    const std::vector<c_RuTrNizId>& GetNizIds() const { return m_nizi.All(); }
    int GetNizCount() const { return static_cast<int>(m_nizi.Size()); }

    // Draws the strings in place of the group's former picture: those that are break lines on the settings'
    // layer with "_Constraints" behind its name. Gives their number.
    int Draw() const;
    void EraseDrawing() const;

    // Version 3. Read takes all versions, on a new group.
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;

    SkupNizovType type;
    c_RuTrSkupNizovId id;
    c_RuTrPovrsinaId povrsina;
    std::string name;

private:
    friend class c_RuTrDatabase;
    friend class c_RuTrPovrsina;

    MemberList<std::vector<c_RuTrNizId>> m_nizi;
    const c_RuTrDatabase* m_database = nullptr;  // the one that holds the group
};
