#pragma once

#include "host/geometry/Transform2d.h"
#include "model/values/FlagList.h"
#include "river/ChannelTypes.h"
#include "river/RegulationObject.h"
#include "river/ui/RiverCommands.h"
#include "road/ui/commands/CommandObject.h"
#include "tests/SameLine.h"
#include "tests/TestRoad.h"
#include "xsection/profile/Profile.h"

// A TestRoad whose road is a regulation, "Reka", with the regulation's commands.
//
// Its axis runs 100 m north from (1000, 2000), so right is east. Sections stand at 10, 30 and 70, each with
// surveyed ground at the offsets -20, -8, 0, 6 and 10. The ground is level across, at 103 + station / 10, and
// the bed lies at 100: a slope meets the ground (2 + station / 15) m beyond the bed's edge.
class TestRiver : public TestRoad {
public:
    static constexpr double Stations[] = {10, 30, 70};

    TestRiver() {
        RegisterRiverKinds();
        RegisterRgCommands();
        ReplaceRoad<c_RuRgRegulacijaObject>("Reka");
        Sections(0);
        Axis({{1000, 2000}, {1000, 2100}});
        GradeLine({{0, 100}, {100, 100}});
        for (const double stac : Stations) {
            c_RuTrTockaIdArray ground;
            for (const double offset : {-20, -8, 0, 6, 10})
                ground.push_back(m_points[{stac, offset}] =
                                     SurveyPoint({1000 + offset, 2000 + stac, 103 + stac / 10}));
            AddSection(stac).SetTerrainPoints(ground);
        }
    }
    ~TestRiver() { RemoveRgCommands(); }

    c_RuRgRegulacijaObject& River() const { return *ToRegulacijaObject(&Road()); }
    c_RuTrTockaId PointAt(double stac, double offset) const { return m_points.at({stac, offset}); }

    c_RuMnPrProfilDef& AddSection(double stac) {
        River().GetPrProfilDefSeznam().AddAtStac(stac);
        SectionAt(stac).SetFlags(PrProfilDefFlag::TerrainFromPoints);
        SectionAt(stac).SetSampledPoints({});
        return SectionAt(stac);
    }

    // At -8 and 6, in every section.
    void LayBanks() {
        for (const double stac : Stations) {
            River().AddBregTocke(Side::Left, {PointAt(stac, -8)});
            River().AddBregTocke(Side::Right, {PointAt(stac, 6)});
        }
    }

    // Both ends of both slopes.
    void MarkChannel() {
        River().CalcPrecni(SectionAt(10), false, false);
        for (const Side side : BothSides) {
            const c_RuMnPrElement& slope =
                *SectionAt(10).GetProfil().FindElementByName(ChannelType::Slope[side]);
            for (const auto& point : slope.GetActivePointArray())
                River()
                    .ChangeFlagList(MarkedPoints::ForRiverExport)
                    ->SetFlag(slope.GetElemTipId().number, point->GetId(), true);
        }
    }

    template <typename... Inputs>
    void Command(const Inputs&... inputs) {
        SetCommandDesignObject(&River());
        Type(inputs...);
    }

private:
    std::map<std::pair<double, double>, c_RuTrTockaId> m_points;
};
