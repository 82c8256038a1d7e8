#pragma once

#include "railway/RailwayDefinition.h"
#include "railway/RailwayObject.h"
#include "tests/TestRoad.h"

// A TestRoad whose road is an empty railway, "Proga".
class TestRailway : public TestRoad {
public:
    TestRailway() {
        RegisterRailwayKinds();
        ReplaceRoad<c_RuRlRailwayObject>("Proga");
    }

    c_RuRlRailwayObject& Railway() const { return *ToRailwayObject(&Road()); }
    c_RuRlPrProfilDef& SectionAt(double stac) const {
        return dynamic_cast<c_RuRlPrProfilDef&>(TestRoad::SectionAt(stac));
    }

    // East, a left-hand curve of radius 400 with clothoids of 80 m and a cant of 100 mm, and north; level at
    // 103 over level ground at 100, with a section every 20 m. The curve runs from 159.347 to 867.665.
    void LayCurvedTrack() {
        Ground(
            {-100, -100}, {700, 700}, [](double, double) { return 100; }, 100);
        Axis({{0, 0}, {600, 0}, {600, 600}}, 400, 80);
        Railway().SetNadvisanje(Curve(1), 0.1);
        GradeLine({{0, 103}, {Railway().GetOsEndStac(), 103}});
        Sections(20);
    }

    // A further railway, level at that height, which the first one lists and shows in its sections.
    c_RuRlRailwayObject& AddNeighbour(const std::vector<c_Point2d>& apexes, double height, double radius = 0,
                                      double transition = 0) {
        c_RuRlRailwayObject& track =
            *RootFolder().AddObject(std::make_unique<c_RuRlRailwayObject>(&RootFolder(), "Tir"));
        LayAxis(track.GetOs(), apexes, radius, transition);
        for (const double stac : {0.0, track.GetOsEndStac()}) track.CreateVertLom(nullptr, stac, height, 0);

        const auto settings = Railway().ChangeNastavitve();
        c_RuMnObjectsRefList listed = *settings->GetObjectsRefList(Setting::NeighbouringTracks);
        listed.emplace_back(&track);
        settings->SetObjectsRefList(Setting::NeighbouringTracks, listed);
        settings->SetInt(Setting::UseNeighbouringTracks, 1);
        return track;
    }
};
