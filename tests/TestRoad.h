#pragma once

#include "design/workspace/Workspace.h"
#include "host/stored/DrawingProjects.h"
#include "host/stored/GroupEntities.h"
#include "model/settings/DesignSettings.h"
#include "road/RoadObject.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/sections/RoadDefinition.h"
#include "tests/DesignLanguage.h"
#include "tests/TestHost.h"
#include "tests/TestSite.h"
#include "xsection/stations/StationList.h"

#include <gtest/gtest.h>

// The cross-fall of a curve as the user types it, in per cent.
inline c_RuRdPrecniSklonKrivina TypedCrossFall(double slope) {
    c_RuRdPrecniSklonKrivina record;
    record.computed = false;
    record.slope = slope;
    return record;
}

// A host without a window, with the English texts and the block drawings, and in it a new workspace: an empty
// terrain, one project, and in that one empty road. One at a time.
//
//     TestRoad site;
//     site.Ground({-50, -50}, {350, 350}, [](double x, double) { return 100 + x / 100; });
//     site.Axis({{0, 0}, {300, 0}, {300, 300}}, 100, 30);
//     site.GradeLine({{0, 102}, {site.Road().GetOsEndStac(), 106}});
//     site.Sections(20);
//     site.Road().RecalcPrecniAll();
class TestRoad : public TestHost {
public:
    TestRoad() {
        Ruvi_AcListObjects::rxInit();  // without these two, no picture is replaced
        Ruvi_AcListProjects::rxInit();
        RegisterRoadKinds();
        DeleteCurrentWorkspace();
        CreateNewWorkspace();
        Workspace().AddProject(std::make_unique<c_RuMnDesignProject>("Projekt"))->NewGuid();
        RootFolder().AddObject(std::make_unique<c_RuRdRoadObject>(&RootFolder(), "Cesta"));
    }
    ~TestRoad() { DeleteCurrentWorkspace(); }

    // The first of each in the current workspace, so also in one that was opened since.
    c_RuMnDesignWorkspace& Workspace() const { return *GetCurrentWorkspace(); }
    c_RuMnDesignProject& Project() const { return *Workspace().GetProjects().GetHead(); }
    c_RuMnFolderOfObjects& RootFolder() const { return Project().GetRootFolder(); }
    c_RuRdRoadObject& Road() const { return *ToRoadObject(RootFolder().GetObjects().GetHead()); }

    // Puts an empty object of a derived kind in the road's place.
    template <typename Kind>
    Kind& ReplaceRoad(std::string_view name) {
        RootFolder().RemoveObject(&Road());
        return *RootFolder().AddObject(std::make_unique<Kind>(&RootFolder(), name));
    }

    // Surveys a box of the plan.
    template <typename Height>
    void Ground(AcGePoint2d low, AcGePoint2d high, Height heightAt, double step = 50) {
        Survey(low, high, step, [&](double x, double y) -> double { return heightAt(x, y); });
    }

    // Each inner apex gets that radius and length of transitions.
    void Axis(const std::vector<c_Point2d>& apexes, double radius = 0, double transition = 0) {
        c_RuMnAlignment& axis = Road().GetOs();
        axis.BeginUpdate();
        for (const c_Point2d& apex : apexes)
            axis.InsertKrivina(
                nullptr, std::make_unique<c_RuMnKrivLokPreh>(&axis, apex, radius, transition, transition),
                true, false);
        axis.EndUpdate();
    }

    // Through (station, height).
    void GradeLine(const std::vector<c_Point2d>& breaks, double radius = 0) {
        LayGradeLine(Road().GetNiveleta(), breaks, radius);
    }

    // Regular ones. A curve gets those at its main points when it is edited.
    void Sections(double interval) { Road().GetPrProfilDefSeznam().SetInterval(interval); }

    // 200 m eastwards from the origin, level at 102 over level ground at 100, with a section every 20 m.
    void LayStraightRoad() {
        Ground({-50, -50}, {250, 50}, [](double, double) { return 100; });
        Axis({{0, 0}, {200, 0}});
        GradeLine({{0, 102}, {200, 102}});
        Sections(20);
    }

    // East, a left-hand curve of radius 100 with transitions of 30 m, and north; from 102 up to 106 over
    // level ground at 100, with a section every 20 m.
    void LayCurvedRoad() {
        Ground({-50, -50}, {350, 350}, [](double, double) { return 100; });
        Axis({{0, 0}, {300, 0}, {300, 300}}, 100, 30);
        GradeLine({{0, 102}, {Road().GetOsEndStac(), 106}});
        Sections(20);
    }

    // For the whole road, but for stretches with values of their own.
    template <typename Value>
    void SetConstant(const std::vector<ParameterFolder>& folder, Parameter id, Value value) {
        *Road().ChangeParameters()->FindFolder(folder)->GetValues().GetDefaults().FindById(id) =
            c_RuMnDataVal(id, value);
    }

    c_RuMnKrivLokPreh& Curve(int index) const {
        return dynamic_cast<c_RuMnKrivLokPreh&>(*Road().GetOs().GetKrivinaAt(index));
    }

    void MoveApex(int index, const c_Point2d& to) {
        Curve(index).BeginEdit();
        Curve(index).SetTeme(to, false);
        Curve(index).EndEdit();
    }

    // Throws when none stands within a millimetre.
    c_RuRdPrProfilDef& SectionAt(double stac) const {
        const c_RuMnPrProfilDefSeznam& sections = Road().GetPrProfilDefSeznam();
        int next = 0;
        c_RuMnPrProfilDef* section = sections.GetAt(sections.FindByStac(stac, next, 0.001));
        if (!section) throw std::out_of_range("no section at " + std::to_string(stac));
        return *c_RuRdPrProfilDef::FromObject(section);
    }

    // Offsets and heights, as last calculated. Empty for an element that is missing or not calculated.
    AcGePoint2dArray Points(double stac, std::string_view type) const {
        AcGePoint2dArray points;
        if (const c_RuMnPrElement* element = SectionAt(stac).GetProfil().FindElementByName(type))
            element->GetPoints2d(points);
        return points;
    }

private:
    DesignLanguage m_language;
};
