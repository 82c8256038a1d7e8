#pragma once

#include "model/design/DesignObjectKind.h"
#include "model/objects/BaseObject.h"
#include "model/objects/LinkedList.h"
#include "terrain/model/TerrainIds.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

class AcGeBoundBlock2d;
class c_FlagList;
class c_RuMnAlgnPosDefinition;
class c_RuMnAlgnPosition;
class c_RuMnAlignment;
class c_RuMnBlockObjectsList;
class c_RuMnDesignNastavitve;
class c_RuMnDesignProject;
class c_RuMnDodatnaOsElementPointList;
class c_RuMnKrivina;
class c_RuMnOsTrupElements;
class c_RuMnOsTrupSrafuraArray;
class c_RuMnPrElemTipIdArray;
class c_RuMnPrElemTipMap;
class c_RuMnPrProfil;
class c_RuMnPrProfilArray;
class c_RuMnPrProfilDef;
class c_RuMnPrProfilDefSeznam;
class c_RuMnPrTableVrsticaList;
class c_RuMnUnits;
class c_RuMnVpTableVrsticaList;
class c_RuMnVpZemin;
class c_RuTrPovrsina;
struct c_Extents2d;
struct c_Point2d;
struct c_Transform2d;

// What an alignment tells its owner.
enum class AlignmentChange {
    Inserted = 0,
    Removed = 1,
    Changed = 2,
    Whole = 100,  // a suspended update has ended; no curve is named
};

// The lists of cross-section points that the user has marked, each as (element type number, point id).
enum class MarkedPoints : std::uint32_t {
    InPlan = 0,     // their lines along the road are drawn in the plan
    InProfile = 1,  // and in the longitudinal profile
    ForRiverExport = 2,
    ForStakeOut = 3,
};

// What every road, railway, river regulation, sewer and drain has: an axis in the plan and a grade line over
// it, further such lines, the ground along the axis, the cross sections, and how all that is drawn. The
// object owns all that its accessors give, for as long as it lives. They hand out the member itself, also of
// a const object.
//
// Stations are those of the axis, without the station offset, which only the user sees.
class c_RuMnDesignObject : public c_RuMnBaseObject, public c_DbListElement<c_RuMnDesignObject> {
public:
    using Alignments = std::vector<std::unique_ptr<c_RuMnAlignment>>;

    // In place of the index of an additional axis or grade line: the main one.
    static constexpr int MainAlignment = -1;
    static constexpr std::string_view OsName = "OSXLINE1";
    static constexpr std::string_view NiveletaName = "NIVXLINE1";

    // The object isn't in the folder's list until the folder's AddObject takes it.
    explicit c_RuMnDesignObject(c_RuMnFolderOfObjects* parent, std::string_view name = {});
    ~c_RuMnDesignObject() override;
    c_RuMnDesignObject(const c_RuMnDesignObject&) = delete;
    c_RuMnDesignObject& operator=(const c_RuMnDesignObject&) = delete;

    virtual DesignObjectKind GetObjectKind() const = 0;

    const std::string& GetName() const { return m_name; }
    void SetName(std::string_view name);
    c_RuMnFolderOfObjects* GetParentFolder() const { return m_parent; }
    void SetParentFolder(c_RuMnFolderOfObjects* folder) { m_parent = folder; }
    // Null for an object that stands in none.
    c_RuMnDesignProject* GetProject() const;

    // A set flag passes on to the project and the workspace, and stops the host's undo. The setters here set
    // it, as do the alignments, the terrain line and the list of sections; who changes another member must.
    void SetModified(bool modified) override;

    // Load is for an object that was just made; one whose record has failed is only good for deleting.
    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;
    // Called when the whole file has been read, its terrain too, and ids are issued again. An object that
    // holds further design objects passes it on to them.
    virtual void FinishLoading();

    // False for a drain, which can't be copied, and when the record can't be written. The clipboard holds the
    // object as it is now; see DesignClipboard.h for pasting.
    bool CopyToClipboard() const;

    // --- Axes and grade lines. Names compare without regard to case.

    // A drain answers with the axis of the object that it follows.
    virtual c_RuMnAlignment& GetOs() const { return *m_os; }
    c_RuMnAlignment& GetNiveleta() const { return *m_niveleta; }
    double GetOsEndStac() const;
    int GetOsKrivinaCount() const;

    const Alignments& GetDodatneOsi() const { return m_dodatneOsi; }
    const Alignments& GetDodatneNivelete() const { return m_dodatneNivelete; }
    int GetDodatnaOsCount() const { return static_cast<int>(m_dodatneOsi.size()); }
    int GetDodatnaNiveletaCount() const { return static_cast<int>(m_dodatneNivelete.size()); }

    // These know the main alignment too, as MainAlignment. Null or false when there is no such one.
    c_RuMnAlignment* GetOsAt(int index) const;
    c_RuMnAlignment* GetNiveletaAt(int index) const;
    bool FindOsIndex(std::string_view name, int& index) const;
    bool FindNiveletaIndex(std::string_view name, int& index) const;

    c_RuMnAlignment* FindDodatnaOs(std::string_view name) const;
    c_RuMnAlignment* FindDodatnaNiveleta(std::string_view name) const;
    // The first of those that are equally near; null when there are none.
    c_RuMnAlignment* FindNearestDodatnaOs(const c_Point2d& planPoint) const;
    c_RuMnAlignment* FindNearestDodatnaNiveleta(const c_Point2d& profilePoint) const;

    // A new, empty one; null when the name is taken.
    c_RuMnAlignment* AddDodatnaOs(std::string_view name);
    c_RuMnAlignment* AddDodatnaNiveleta(std::string_view name);
    bool RemoveDodatnaOsAt(int index);
    bool RemoveDodatnaOs(std::string_view name);
    bool RemoveDodatnaNiveleta(std::string_view name);

    // The station of the additional axis (horizontal) or grade line of that index that belongs to a station
    // of the main one. The first takes it where the main axis's perpendicular crosses; a grade line keeps the
    // station. The second takes the foot of the main one's point. False when there is no such place.
    bool GetDodatnaStacAtStac(bool horizontal, double stac, int index, double& out) const;
    bool GetDodatnaStacByProjection(bool horizontal, double stac, int index, double& out) const;

    // Each is false where its line doesn't reach the station.
    bool GetVisinaNivelete(double stac, double& height) const;
    bool GetVisinaNiveleteAlgn(const c_RuMnAlignment& niveleta, double stac, double& height) const;
    bool GetVisinaZemina(double stac, double& height) const;
    bool GetOsPositionAtStac(double stac, c_RuMnAlgnPosition& out) const;
    // Defines the position as that station of the axis; with followPoint it stays at its place in the plan
    // when the axis changes.
    bool SetPositionOnOs(double stac, c_RuMnAlgnPosDefinition& position, bool followPoint) const;

    // Every alignment of the object calls this after each change. `extents` covers the curve and its
    // neighbours.
    virtual void OnAlignmentChanged(c_RuMnAlignment& alignment, AlignmentChange change, c_RuMnKrivina* curve,
                                    const c_Extents2d& extents);

    // Which point of a cross section follows which additional axis or grade line.
    c_RuMnDodatnaOsElementPointList& GetDodatnaOsElementPoints() const { return *m_elementPoints; }

    // --- Settings and units

    c_RuMnDesignNastavitve& GetNastavitve() const { return *m_nastavitve; }
    void CopyNastavitve(const c_RuMnDesignObject& other);

    // A drain answers with the units of the object that it follows.
    virtual c_RuMnUnits& GetUnits() const { return *m_units; }
    void SetUnits(const c_RuMnUnits& units);
    virtual void SetStacOffset(double offset);
    // From a station of the axis to what the user sees, and back.
    double AddStacOffset(double stac) const;
    double SubtractStacOffset(double shownStac) const;

    // The labels along the axis.
    c_RuMnBlockObjectsList& GetBlockObjects() const { return *m_blockObjects; }
    void SetBlockObjects(const c_RuMnBlockObjectsList& blocks);

    // --- The longitudinal profile

    // The ground along the axis.
    c_RuMnVpZemin& GetVpZemin() const { return *m_vpZemin; }
    // The first surface of the terrain; none when it has none.
    c_RuTrPovrsinaId GetDefaultPovrsinaId() const;
    const c_RuTrPovrsina* FindDefaultPovrsina() const;

    c_RuMnVpTableVrsticaList& GetVpTabela() const { return *m_vpTabela; }
    void SetVpTabela(const c_RuMnVpTableVrsticaList& rows);

    // From (station, height) into the drawing.
    virtual void GetVpTransform(c_Transform2d& out) const = 0;
    // `low` and `datum` are the whole metre below ground and grade line, less the datum depth of the
    // settings. False when there is neither: low is then minus that depth and high 0, and the datum stays as
    // it was.
    bool GetVpVisinaRange(double& low, double& high) const;
    bool GetVpExtents(double& datum, double& firstStac, double& lastStac) const;
    // Where the profile stands in the drawing, with a margin.
    bool GetVpBoundBlock(AcGeBoundBlock2d& out) const;

    // --- Cross sections

    // The sections along the axis.
    c_RuMnPrProfilDefSeznam& GetPrProfilDefSeznam() const { return *m_prProfilDefs; }
    // A section of the kind that this object has, for its list but not yet in it.
    virtual std::unique_ptr<c_RuMnPrProfilDef> CreatePrProfilDef(std::uint32_t flags, std::string_view name,
                                                                 const c_RuMnAlgnPosDefinition* position);

    // Add automatic sections and give their number. Each one between two fixed sections gets the elements
    // that both of these have: all such, or those of `types`.
    int AddPrecniByInterval(double step, bool refreshTerrain, const c_RuMnPrElemTipIdArray* types = nullptr);
    int AddPrecniAtMainPoints(bool useRange, double from, double to, bool refreshTerrain,
                              const c_RuMnPrElemTipIdArray* types = nullptr);

    // The object's own profile, with the elements that are common to all its sections.
    c_RuMnPrProfil& GetPrProfil() const { return *m_prProfil; }
    // The characteristic profiles.
    c_RuMnPrProfilArray& GetPrProfilArray() const { return *m_prProfili; }
    c_RuMnPrProfil* AddPrProfil(std::unique_ptr<c_RuMnPrProfil> profil);
    c_RuMnPrElemTipMap& GetPrElemTipMap() const { return *m_prElemTipi; }

    c_RuMnPrTableVrsticaList& GetPrTabela() const { return *m_prTabela; }
    void SetPrTabela(const c_RuMnPrTableVrsticaList& rows);
    // Whether areas are drawn with the sections.
    bool GetRisiPovrsine() const { return m_risiPovrsine; }
    void SetRisiPovrsine(bool draw);

    c_FlagList& GetFlagList(MarkedPoints which) const { return *m_flagLists.at(std::size_t(which)); }

    // The lines that the sections' points make along the axis, and the hatches between them.
    c_RuMnOsTrupElements& GetOsTrupElements() const { return *m_osTrup; }
    c_RuMnOsTrupSrafuraArray& GetOsTrupSrafure() const { return *m_osTrupSrafure; }

    // --- What each kind calculates and draws in its own way

    // Calculates one section, if asked with its areas and its labels; false for kinds that have none.
    virtual bool CalcPrecni(c_RuMnPrProfilDef& def, bool quantities, bool descriptions) = 0;
    // Brings the lines along the axis up to date.
    virtual void UpdateOsTrup(bool /*withXlines*/) {}

    virtual void DrawOs(bool withTrup) = 0;
    virtual void DrawOs3D() = 0;
    virtual void DrawVp() = 0;
    virtual void DrawOsPrecni() = 0;
    virtual void DrawVpZemin(bool eraseOnly) = 0;
    virtual void DrawPrecniZemin(bool /*eraseOnly*/) {}
    virtual void RedrawQueuedPrecni() {}
    virtual void EraseDrawing() {}
    // Without `always`, a view that shows a part of the axis stays.
    virtual bool ZoomOs(bool always) = 0;
    virtual bool ZoomVp() = 0;

private:
    std::unique_ptr<c_RuMnAlignment> MakeAlignment(std::string_view name);
    c_RuMnAlignment* AddAlignment(Alignments& alignments, std::string_view name);
    bool RemoveAlignment(Alignments& alignments, int index);

    void PassIdToMembers();
    bool LoadAlignments(RecordReader& in);
    bool LoadAdditional(RecordReader& in, Alignments& alignments);
    bool LoadVpZemin(RecordReader& in);
    bool LoadPrProfilDefs(RecordReader& in);
    bool LoadProfiles(RecordReader& in);
    bool LoadTables(RecordReader& in);
    bool LoadElementPoints(RecordReader& in);
    bool LoadFlagLists(RecordReader& in);
    bool LoadOldFlagLists(RecordReader& in, bool secondForm);

    c_RuMnFolderOfObjects* m_parent;
    std::string m_name;
    // The alignments come first: what follows holds positions on them, and goes before they do.
    std::unique_ptr<c_RuMnAlignment> m_os;
    std::unique_ptr<c_RuMnAlignment> m_niveleta;
    Alignments m_dodatneOsi;
    Alignments m_dodatneNivelete;
    std::unique_ptr<c_RuMnDesignNastavitve> m_nastavitve;
    std::unique_ptr<c_RuMnUnits> m_units;
    std::unique_ptr<c_RuMnVpZemin> m_vpZemin;
    std::unique_ptr<c_RuMnVpTableVrsticaList> m_vpTabela;
    std::unique_ptr<c_RuMnPrTableVrsticaList> m_prTabela;
    std::unique_ptr<c_RuMnBlockObjectsList> m_blockObjects;
    std::unique_ptr<c_RuMnPrElemTipMap> m_prElemTipi;
    std::unique_ptr<c_RuMnPrProfil> m_prProfil;
    std::unique_ptr<c_RuMnPrProfilArray> m_prProfili;
    std::unique_ptr<c_RuMnPrProfilDefSeznam> m_prProfilDefs;
    std::unique_ptr<c_RuMnOsTrupElements> m_osTrup;
    std::unique_ptr<c_RuMnOsTrupSrafuraArray> m_osTrupSrafure;
    std::array<std::unique_ptr<c_FlagList>, 4> m_flagLists;
    std::unique_ptr<c_RuMnDodatnaOsElementPointList> m_elementPoints;
    bool m_risiPovrsine = false;
};

// Null when the object is null or no design object.
inline c_RuMnDesignObject* ToDesignObject(c_RuMnBaseObject* object) {
    return dynamic_cast<c_RuMnDesignObject*>(object);
}

// Makes an object of the kind from its record; it isn't yet in its parent's list. Null, with the reader
// failed, when the record can't be read or nobody has registered the kind.
std::unique_ptr<c_RuMnDesignObject> ReadDesignObject(DesignObjectKind kind, c_RuMnFolderOfObjects* parent,
                                                     RecordReader& in);

// The design object whose record is being read; null at other times. It owns what old records refer to
// without saying whose it is.
c_RuMnDesignObject* GetDesignObjectBeingLoaded();
