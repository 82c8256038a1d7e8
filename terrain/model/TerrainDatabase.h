#pragma once

#include "terrain/model/DatabaseSurface.h"
#include "terrain/model/TockaStore.h"

#include <map>
#include <memory>
#include <unordered_map>

// All terrain of one project: points, groups of points, strings (break lines), groups of strings, and
// surfaces, to which the groups belong. The database owns the records, gives them their ids and keeps what
// lists what in step; surfaces whose data change are marked out of date.
//
// Several groups and strings can list a point. When one of them goes, the point stays as long as another one
// or a design object uses it. If no group is left to it, it is only kept: what is measured at its place later
// gives it its height, name and description.
//
// Finding, adding and removing a point takes about the same time in a small and in a large terrain. Pointers
// to records are good until the record is removed, whatever is added meanwhile.
class c_RuTrDatabase {
public:
    // Empty, with a name that no other database has.
    c_RuTrDatabase();
    c_RuTrDatabase(const c_RuTrDatabase&) = delete;
    c_RuTrDatabase& operator=(const c_RuTrDatabase&) = delete;

    // By this name the drawing knows which terrain an entity shows.
    const std::string& GetName() const { return m_name; }

    // The surface chosen as current; while none is chosen, the first one. Null when there is none, and when
    // the chosen one is gone.
    c_RuTrPovrsina* GetDefaultPovrsina() const;
    void SetDefaultPovrsina(const c_RuTrPovrsinaId& id) { m_defaultPovrsina = id; }
    c_RuTrPovrsina* FindPovrsina(const c_RuTrPovrsinaId& id) const;
    const std::vector<std::unique_ptr<c_RuTrPovrsina>>& GetPovrsine() const { return m_povrsine; }

    // Null for an id that names nothing.
    const c_RuTrTocka* FindTocka(const c_RuTrTockaId& id) const;
    const c_RuTrSkupTock* FindSkupTock(const c_RuTrSkupTockId& id) const;
    const c_RuTrNiz* FindNiz(const c_RuTrNizId& id) const;
    const c_RuTrSkupNizov* FindSkupNizov(const c_RuTrSkupNizovId& id) const;
    // A point group that lists a point; null for one that only strings list.
    const c_RuTrSkupTock* FindSkupTockOf(const c_RuTrTockaId& id) const;
    bool IsInSeveralGroups(const c_RuTrTockaId& id) const { return m_moreSkupineOfTocka.contains(id); }
    // Points that are added from now on have greater ids.
    const c_RuTrTockaId& GetLastTockaId() const { return m_lastTocka; }

    // Each gives the new record its id and returns it; 0, with the record dropped, when what it should belong
    // to doesn't exist.
    c_RuTrPovrsinaId AddPovrsina(std::unique_ptr<c_RuTrPovrsina> povrsina);
    c_RuTrSkupTockId AddSkupTock(const c_RuTrPovrsinaId& povrsina, c_RuTrSkupTock group);
    c_RuTrSkupNizovId AddSkupNizov(const c_RuTrPovrsinaId& povrsina, c_RuTrSkupNizov group);
    c_RuTrNizId AddNiz(const c_RuTrSkupNizovId& group, c_RuTrNiz niz);

    // A surface has one point at a plan position, and measured ones count as the same within half a
    // millimetre, by which programs round them. Where one stands already at the same height, likewise, the
    // result is its id: a measured point makes it a member of the group too, and gives it a name and a
    // description if it lacks them. At another height the new point is refused, with 0.
    c_RuTrTockaId AddTocka(const c_RuTrSkupTockId& group, c_RuTrTocka tocka);
    // The same at the end of a string, which then shares the point that stands there. A string's vertex and a
    // measured point, whichever comes first, count as the same within a centimetre in plan and height.
    c_RuTrTockaId AddTockaToNiz(const c_RuTrNizId& niz, c_RuTrTocka tocka);
    // A design object's own point, beside all surfaces: none is shaped by it, and a height that is sampled at
    // its place is another point. It goes when no list holds it any more.
    c_RuTrTockaId AddOwnTocka(c_RuTrTocka tocka);
    bool IsOwn(const c_RuTrTockaId& id) const;
    // Whether the point was only calculated on a surface, and is again when that is sampled.
    bool IsSampled(const c_RuTrTockaId& id) const;
    // Puts a point at the end of a string, and takes it out of the group of those that design objects bring.
    bool MoveTockaToNiz(const c_RuTrTockaId& id, const c_RuTrNizId& niz);

    // All of these give false for an id that names nothing.
    //
    // The point alone, which leaves every group, string and list of a design object.
    bool RemoveTocka(const c_RuTrTockaId& id);
    // Sampling the ground leaves calculated points behind. This removes those that no list of a design
    // object holds any more, and own points likewise, and gives their number; the surfaces stay as they are.
    int RemoveUnlistedTocke();
    // Empties a group of points, or takes one out of it.
    bool RemoveSkupTockTocke(const c_RuTrSkupTockId& id);
    bool RemoveTockaFromSkupTock(const c_RuTrTockaId& id, const c_RuTrSkupTockId& group);
    // A string, or what it lists.
    bool RemoveNiz(const c_RuTrNizId& id);
    bool RemoveNizTocke(const c_RuTrNizId& id);
    // Removes strings, and lists at their places in the group those that have come in their stead, of which a
    // string can have several. Where break lines cross at different heights, the ground has the first one's:
    // so a line that is only renewed or cut mustn't come behind the others.
    using NiziInStead = std::multimap<c_RuTrNizId, c_RuTrNizId>;
    void ReplaceNizi(const NiziInStead& inStead);
    // A group of strings with its strings, or the strings alone.
    bool RemoveSkupNizov(const c_RuTrSkupNizovId& id);
    bool RemoveSkupNizovNizi(const c_RuTrSkupNizovId& id);
    // A surface with all that belongs to it, or what belongs to it.
    bool RemovePovrsina(const c_RuTrPovrsinaId& id);
    bool ClearPovrsina(const c_RuTrPovrsinaId& id);
    // Leaves the surfaces, empty.
    void ClearAll();

    // For a job that may have to take back what it adds: until this is called with null, a copy of each point
    // goes there before a new one at its place changes it. PutBack makes it again as it was.
    void NoteChangedTocke(std::vector<c_RuTrTocka>* before) { m_changedTocke = before; }
    void PutBack(const c_RuTrTocka& before);

    // False for an id that names nothing.
    bool SetTockaName(const c_RuTrTockaId& id, std::string_view name);
    bool SetTockaOpis(const c_RuTrTockaId& id, std::string_view opis);
    bool SetTockaPoint(const c_RuTrTockaId& id, const AcGePoint3d& p);
    // What the user has typed for a point.
    bool CorrectTocka(const c_RuTrTockaId& id, const AcGePoint3d& p, std::string_view name,
                      std::string_view opis);
    bool SetNizConstraint(const c_RuTrNizId& id, bool constraint);

    // False, with `out` as it was, for an id that names nothing.
    bool GetTocka2d(const c_RuTrTockaId& id, AcGePoint2d& out) const;
    bool GetTocka3d(const c_RuTrTockaId& id, AcGePoint3d& out) const;
    // Append what exists of the points.
    void GetTockePoints2d(const c_RuTrTockaIdArray& ids, AcGePoint2dArray& out) const;
    void GetTockePoints3d(const c_RuTrTockaIdArray& ids, AcGePoint3dArray& out) const;
    // The line through a string's points, without points for a string that doesn't exist. Duplicates are
    // points at a place where the line was before. To separate means to move a coordinate by 1e-6 that is the
    // same as in the point before: no piece is then without length or parallel to an axis.
    AcGePolyline2d GetNizPolyline2d(const c_RuTrNizId& id, bool removeDuplicates, bool separate) const;
    AcGePolyline3d GetNizPolyline3d(const c_RuTrNizId& id, bool removeDuplicates, bool separate) const;

    // Version 3. Read takes all versions, on a new database.
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;

private:
    friend class c_RuTrPovrsina;

    c_RuTrTocka* Tocka(const c_RuTrTockaId& id);
    c_RuTrSkupTock* SkupTock(const c_RuTrSkupTockId& id);
    c_RuTrNiz* Niz(const c_RuTrNizId& id);
    c_RuTrSkupNizov* SkupNizov(const c_RuTrSkupNizovId& id);

    const c_RuTrTocka* TockaAt(const c_RuTrPovrsina& povrsina, const AcGePoint3d& p) const;
    std::vector<c_RuTrSkupTockId> SkupineOf(const c_RuTrTocka& tocka) const;
    c_RuTrTockaIdArray KeptTockeAt(const c_RuTrPovrsina& povrsina, const AcGePoint3d& p) const;
    std::optional<c_RuTrTockaId> TakeThere(c_RuTrPovrsina& povrsina, const c_RuTrTocka& tocka, bool isOfNiz);
    void Describe(c_RuTrTocka& there, const c_RuTrTocka& tocka, bool isOfNiz);
    c_RuTrTockaId StoreTocka(c_RuTrTocka tocka, const c_RuTrSkupTockId& owner, c_RuTrPovrsina& povrsina);
    bool ListInSkupTock(c_RuTrTocka& tocka, c_RuTrSkupTock& group);
    void ListInNiz(const c_RuTrTockaId& id, c_RuTrNiz& niz);
    void Unlist(c_RuTrTocka& tocka, const c_RuTrSkupTockId& group);
    void SetOwner(c_RuTrTocka& tocka, const c_RuTrSkupTockId& owner, bool isGroup);
    void Release(const c_RuTrTockaId& id, c_RuTrPovrsina* povrsina);
    void NoteMembers();
    std::vector<c_RuTrPovrsina*> PovrsineOf(const c_RuTrTocka& tocka) const;
    bool ShapesSurface(const c_RuTrTocka& tocka) const;

    std::string m_name;
    c_RuTrPovrsinaId m_defaultPovrsina;  // 0 while none is chosen

    // The last ids given out.
    c_RuTrTockaId m_lastTocka;
    c_RuTrSkupTockId m_lastSkupTock;
    c_RuTrNizId m_lastNiz;
    c_RuTrSkupNizovId m_lastSkupNizov;
    c_RuTrPovrsinaId m_lastPovrsina;

    TockaStore m_tocke;
    std::unordered_map<c_RuTrSkupTockId, c_RuTrSkupTock> m_skupineTock;
    std::unordered_map<c_RuTrNizId, c_RuTrNiz> m_nizi;
    std::unordered_map<c_RuTrSkupNizovId, c_RuTrSkupNizov> m_skupineNizov;
    std::vector<std::unique_ptr<c_RuTrPovrsina>> m_povrsine;

    // The points that name no group or string, by their places: those that are only kept, and design objects'
    // own.
    c_RuTrXYIndex m_ownTocke;
    std::vector<c_RuTrTocka>* m_changedTocke = nullptr;

    // The groups that list a point besides the one that it names.
    std::unordered_multimap<c_RuTrTockaId, c_RuTrSkupTockId> m_moreSkupineOfTocka;
    // The strings that list a point, once for each time that they do.
    std::unordered_multimap<c_RuTrTockaId, c_RuTrNizId> m_niziOfTocka;
};
