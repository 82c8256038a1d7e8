#pragma once

#include "model/objects/BaseObject.h"
#include "terrain/model/TerrainIds.h"

#include <any>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

class AcGeBoundBlock2d;
class c_RuMnAlgnPosDefinition;
class c_RuMnAlgnPosition;
class c_RuMnAlignment;
class c_RuMnBlockObjectsList;
class c_RuMnDesignNastavitve;
class c_RuMnKrivRelativePos;
class c_RuMnKrivina;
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

class Route;

// A part of a route in the hands of who changes it. When it is given back, the route is marked as changed:
//
//     road.ChangeNastavitve()->SetInt(Setting::FirstSectionNumber, 10);
template <typename Part>
class Changing {
public:
    // A part that no calculation takes anything from has the route marked by MarkToSave.
    Changing(Part& part, Route& owner, void (Route::*mark)()) : m_part(part), m_owner(owner), m_mark(mark) {}
    ~Changing();
    Changing(const Changing&) = delete;
    Changing& operator=(const Changing&) = delete;

    Part* operator->() const { return &m_part; }
    Part& operator*() const { return m_part; }
    // What lies within the part and is known from its const accessors, to be changed too.
    template <typename Inner>
    Inner& operator()(const Inner& inner) const {
        return const_cast<Inner&>(inner);
    }

private:
    Part& m_part;
    Route& m_owner;
    void (Route::*m_mark)();
};

// An axis in the plan and a grade line over it, further such lines, the ground along the axis, and the
// settings by which all that is numbered, written and drawn. It owns all that its accessors give, for as long
// as it lives. Alignments and the terrain line mark it as changed by themselves, and are handed out to be
// changed also by a const route. Other parts are changed by a setter, or in what a `Change...` call gives.
//
// Stations are those of the axis, without the station offset, which only the user sees.
class Route : public c_RuMnBaseObject {
public:
    using Alignments = std::vector<std::unique_ptr<c_RuMnAlignment>>;

    // In place of the index of an additional axis or grade line: the main one.
    static constexpr int MainAlignment = -1;
    static constexpr std::string_view OsName = "OSXLINE1";
    static constexpr std::string_view NiveletaName = "NIVXLINE1";

    ~Route() override;
    Route(const Route&) = delete;
    Route& operator=(const Route&) = delete;

    const std::string& GetName() const { return m_name; }
    void SetName(std::string_view name);

    // The user has made something here that is other than before: there is something to save, and what was
    // calculated from it is out of date.
    void MarkChanged();
    // One of the two alone.
    void MarkToSave();
    virtual void MarkOutOfDate() {}

    // While it stands, what changes only follows from what the user has made: it leaves nothing to save.
    class Following {
    public:
        explicit Following(Route& route) : m_route(route) { ++m_route.m_following; }
        ~Following() { --m_route.m_following; }
        Following(const Following&) = delete;
        Following& operator=(const Following&) = delete;

    private:
        Route& m_route;
    };

    // The profile's table has its place further back in a design object's record: its owner saves and loads
    // that. While it loads there must be a RouteBeingLoaded.
    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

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

    // Every alignment of the route calls this after each change. `extents` covers the curve and its
    // neighbours.
    virtual void OnAlignmentChanged(c_RuMnAlignment& alignment, AlignmentChange change, c_RuMnKrivina* curve,
                                    const c_Extents2d& extents);

    // The axis was laid anew and runs the other way: whatever has a direction or a side turns round, so that
    // it stays where it is in the plan. The owner hears of the edit itself afterwards.
    virtual void TurnRound();

    // Visits what stands relative to the curves of the axis.
    virtual void VisitRelativePositions(const std::function<void(const c_RuMnKrivRelativePos&)>& visit) const;
    // What a route holds for a curve besides its shape; for undo. Empty when it holds nothing.
    virtual std::any TakeCurveValues(const c_RuMnKrivina& /*curve*/) const { return {}; }
    virtual void RestoreCurveValues(const c_RuMnKrivina& /*curve*/, const std::any& /*values*/) {}

    // --- Settings and units

    const c_RuMnDesignNastavitve& GetNastavitve() const { return *m_nastavitve; }
    Changing<c_RuMnDesignNastavitve> ChangeNastavitve() {
        return {*m_nastavitve, *this, &Route::MarkChanged};
    }
    void SetNastavitve(const c_RuMnDesignNastavitve& settings);
    void CopyNastavitve(const Route& other) { SetNastavitve(other.GetNastavitve()); }

    // A drain answers with the units of the object that it follows.
    virtual const c_RuMnUnits& GetUnits() const { return *m_units; }
    Changing<c_RuMnUnits> ChangeUnits() { return {*m_units, *this, &Route::MarkChanged}; }
    void SetUnits(const c_RuMnUnits& units);
    virtual void SetStacOffset(double offset);
    // From a station of the axis to what the user sees, and back. What an end of the axis is shown as is that
    // end, though rounded it may lie beyond it.
    double AddStacOffset(double stac) const;
    double SubtractStacOffset(double shownStac) const;
    // What the user has typed. None unless all of it is a station.
    std::optional<double> ReadStac(std::string_view typed) const;

    // The labels along the axis.
    const c_RuMnBlockObjectsList& GetBlockObjects() const { return *m_blockObjects; }
    void SetBlockObjects(const c_RuMnBlockObjectsList& blocks);

    // --- The longitudinal profile

    // The ground along the axis.
    c_RuMnVpZemin& GetVpZemin() const { return *m_vpZemin; }
    // The first surface of the terrain; none when it has none.
    c_RuTrPovrsinaId GetDefaultPovrsinaId() const;
    const c_RuTrPovrsina* FindDefaultPovrsina() const;

    const c_RuMnVpTableVrsticaList& GetVpTabela() const { return *m_vpTabela; }
    Changing<c_RuMnVpTableVrsticaList> ChangeVpTabela() { return {*m_vpTabela, *this, &Route::MarkChanged}; }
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

protected:
    explicit Route(std::string_view name = {});

private:
    std::unique_ptr<c_RuMnAlignment> MakeAlignment(std::string_view name);
    c_RuMnAlignment* AddAlignment(Alignments& alignments, std::string_view name);
    bool RemoveAlignment(Alignments& alignments, int index);

    bool LoadAlignments(RecordReader& in);
    bool LoadAdditional(RecordReader& in, Alignments& alignments);
    bool LoadVpZemin(RecordReader& in);

    std::string m_name;
    int m_following = 0;
    // The alignments come first: what follows holds positions on them, and goes before they do.
    std::unique_ptr<c_RuMnAlignment> m_os;
    std::unique_ptr<c_RuMnAlignment> m_niveleta;
    Alignments m_dodatneOsi;
    Alignments m_dodatneNivelete;
    std::unique_ptr<c_RuMnDesignNastavitve> m_nastavitve;
    std::unique_ptr<c_RuMnUnits> m_units;
    std::unique_ptr<c_RuMnVpZemin> m_vpZemin;
    std::unique_ptr<c_RuMnVpTableVrsticaList> m_vpTabela;
    std::unique_ptr<c_RuMnBlockObjectsList> m_blockObjects;
};

template <typename Part>
Changing<Part>::~Changing() {
    (m_owner.*m_mark)();
}

// Says for as long as it lives that this route's record is being read.
class RouteBeingLoaded {
public:
    explicit RouteBeingLoaded(Route* route);
    ~RouteBeingLoaded();
    RouteBeingLoaded(const RouteBeingLoaded&) = delete;
    RouteBeingLoaded& operator=(const RouteBeingLoaded&) = delete;

    // Null when none is being read. It owns what old records refer to without saying whose it is.
    static Route* Get();

private:
    Route* m_before;
};
