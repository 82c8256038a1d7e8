#pragma once

#include "alignment/route/Route.h"
#include "model/objects/DesignObjectKind.h"

#include <array>

class c_FlagList;
class c_RuMnDodatnaOsElementPointList;
class c_RuMnOsTrupElements;
class c_RuMnOsTrupSrafuraArray;
class c_RuMnPrElemTipIdArray;
class c_RuMnPrElemTipMap;
class c_RuMnPrProfil;
class c_RuMnPrProfilArray;
class c_RuMnPrProfilDef;
class c_RuMnPrProfilDefSeznam;
struct c_RuMnPrPointReference;
class c_RuMnPrTableVrsticaList;

// The lists of cross-section points that the user has marked, each as (element type number, point id).
enum class MarkedPoints : std::uint32_t {
    InPlan = 0,     // their lines along the road are drawn in the plan
    InProfile = 1,  // and in the longitudinal profile
    ForRiverExport = 2,
    ForStakeOut = 3,
};

// A route with its cross sections, and the body that they make along it. It owns these as a route owns its
// members. The list of sections marks it as changed by itself.
class SectionedRoute : public Route {
public:
    ~SectionedRoute() override;

    virtual DesignObjectKind GetObjectKind() const = 0;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;
    // Called when the whole file has been read, its terrain too, and ids are issued again. An object that
    // holds further ones passes it on to them.
    virtual void FinishLoading();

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

    // The object's own profile, with the elements that are common to all its sections. Each calculation lays
    // it anew.
    const c_RuMnPrProfil& GetPrProfil() const { return *m_prProfil; }
    c_RuMnPrProfil& GetPrProfil() { return *m_prProfil; }
    // The characteristic profiles.
    const c_RuMnPrProfilArray& GetPrProfilArray() const { return *m_prProfili; }
    c_RuMnPrProfil* AddPrProfil(std::unique_ptr<c_RuMnPrProfil> profil);
    // Who needs a type adds it; what a new one is used for marks the object as changed.
    const c_RuMnPrElemTipMap& GetPrElemTipMap() const { return *m_prElemTipi; }
    c_RuMnPrElemTipMap& GetPrElemTipMap() { return *m_prElemTipi; }
    // Which point of a cross section follows which additional axis or grade line.
    const c_RuMnDodatnaOsElementPointList& GetDodatnaOsElementPoints() const { return *m_elementPoints; }
    Changing<c_RuMnDodatnaOsElementPointList> ChangeDodatnaOsElementPoints() {
        return {*m_elementPoints, *this, &Route::MarkChanged};
    }

    const c_RuMnPrTableVrsticaList& GetPrTabela() const { return *m_prTabela; }
    Changing<c_RuMnPrTableVrsticaList> ChangePrTabela() { return {*m_prTabela, *this, &Route::MarkChanged}; }
    void SetPrTabela(const c_RuMnPrTableVrsticaList& rows);
    // Whether areas are drawn with the sections.
    bool GetRisiPovrsine() const { return m_risiPovrsine; }
    void SetRisiPovrsine(bool draw);

    const c_FlagList& GetFlagList(MarkedPoints which) const { return *m_flagLists.at(std::size_t(which)); }
    Changing<c_FlagList> ChangeFlagList(MarkedPoints which) {
        return {*m_flagLists.at(std::size_t(which)), *this, &Route::MarkChanged};
    }

    // The lines that the sections' points make along the axis, and the hatches between them. The lines are
    // calculated.
    const c_RuMnOsTrupElements& GetOsTrupElements() const { return *m_osTrup; }
    c_RuMnOsTrupElements& GetOsTrupElements() { return *m_osTrup; }
    const c_RuMnOsTrupSrafuraArray& GetOsTrupSrafure() const { return *m_osTrupSrafure; }
    // Of a section that is being calculated; what is there stays.
    void AddOsTrupSrafura(const c_RuMnPrPointReference& first, const c_RuMnPrPointReference& second);
    Changing<c_RuMnOsTrupSrafuraArray> ChangeOsTrupSrafure() {
        return {*m_osTrupSrafure, *this, &Route::MarkChanged};
    }

protected:
    explicit SectionedRoute(std::string_view name = {});

private:
    void PassIdToMembers();
    bool LoadPrProfilDefs(RecordReader& in);
    bool LoadProfiles(RecordReader& in);
    bool LoadTables(RecordReader& in);
    bool LoadElementPoints(RecordReader& in);
    bool LoadFlagLists(RecordReader& in);
    bool LoadOldFlagLists(RecordReader& in, bool secondForm);

    std::unique_ptr<c_RuMnPrTableVrsticaList> m_prTabela;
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
