#include "xsection/parameters/ParameterTree.h"

#include "alignment/Alignment.h"
#include "model/objects/ObjectMap.h"
#include "tests/RecordOf.h"
#include "tests/alignment/TestAlignments.h"

#include <gtest/gtest.h>

namespace {

using enum ParameterFolder;

struct ParameterTree : testing::Test {
    ParameterTree() { root.AddRoadDefaults(); }
    ~ParameterTree() override {
        axis.reset();
        SetCurrentObjectMap(before);
    }

    c_RuMnAlgnPosDefinition At(double station) { return {axis.get(), station, false}; }
    c_RuMnDataValByOdseki& LeftShoulder() { return root.FindFolder({Road, Left, Shoulder})->GetValues(); }
    c_RuMnDataValOdsek* AddWidth(double from, double to, double width) {
        c_RuMnDataValOdsek* section = LeftShoulder().AddOdsek(At(from), At(to));
        if (section) section->values.FindById(Parameter::ShoulderWidth)->SetDouble(width);
        return section;
    }
    double LeftShoulderAt(double station, Parameter id = Parameter::ShoulderWidth) {
        root.SelectAtStac(station);
        return root[Road][Left][Shoulder].GetDouble(id);
    }

    std::shared_ptr<ObjectMap> before = SetCurrentObjectMap(std::make_shared<ObjectMap>());
    std::unique_ptr<c_RuMnAlignment> axis = std::make_unique<c_RuMnAlignment>(nullptr);
    c_RuMnDataValFolder root;
};

std::vector<int> ChildrenOf(const c_RuMnDataValFolder& folder) {
    std::vector<int> ids;
    for (const c_RuMnDataValFolder& child : folder.GetFolders())
        ids.push_back(static_cast<int>(child.GetId()));
    return ids;
}

TEST_F(ParameterTree, DefaultsAddOnlyWhatIsMissing) {
    EXPECT_EQ(ChildrenOf(root), (std::vector{2, 1}));
    EXPECT_EQ(ChildrenOf(root[Motorway]), (std::vector{3, 4, 17}));
    EXPECT_EQ(ChildrenOf(root[Road][Right]),
              (std::vector{200, 201, 202, 203, 204, 205, 206, 207, 208, 209, 210, 14, 15, 211}));

    LeftShoulder().GetDefaults().front().SetDouble(2.5);
    const std::string whole = RecordOf(root);
    LeftShoulder().GetDefaults().resize(1);
    root.AddRoadDefaults();
    EXPECT_EQ(RecordOf(root), whole);
}

TEST_F(ParameterTree, ARailwayHasDitchesNoAsphaltAndATrack) {
    c_RuMnDataValFolder railway;
    railway.AddRailwayDefaults();
    EXPECT_EQ(railway[Road][Left][DrainageMode].GetChoice<CutDrainage>(Parameter::CutDrainageKind),
              CutDrainage::Ditch);
    EXPECT_FALSE(railway[Road][Left][DrainageMode].IsOn(Parameter::HasSidewalk));
    EXPECT_EQ(railway[Road][General][Asphalt].GetDouble(Parameter::AsphaltThickness2), 0);
    EXPECT_EQ(ChildrenOf(railway), (std::vector{2, 1, 1001}));
}

TEST_F(ParameterTree, WhatIsMissingAnswersItsDefault) {
    const c_RuMnDataValFolder empty;
    EXPECT_EQ(empty[Road][Left][Ditch].GetRatio(Parameter::DitchSlope), (SlopeRatio{2, 3}));
    EXPECT_EQ(empty[Track].GetDouble(Parameter::BallastWidth), 3.4);
    EXPECT_TRUE(empty.GetSlopeBreaks(Parameter::CutSlopeBreaks).empty());
}

TEST_F(ParameterTree, ASectionHoldsFromItsStartUpToItsEnd) {
    const c_RuMnDataValOdsek* first = AddWidth(0, 100, 2);
    EXPECT_EQ(AddWidth(99.9, 150, 3), nullptr);
    ASSERT_NE(AddWidth(100, 101, 4), nullptr);
    ASSERT_NE(AddWidth(101, 150, 3), nullptr);
    EXPECT_TRUE(LeftShoulder().CanAddOdsek(At(10), At(20), first));
    EXPECT_FALSE(LeftShoulder().CanAddOdsek(c_RuMnAlgnPosDefinition(), At(-20)));

    const std::pair<double, double> widths[] = {{-1, 1},    {-0.0005, 2}, {99.998, 2}, {99.9995, 4},
                                                {100.5, 4}, {101, 3},     {150, 1}};
    for (const auto& [station, width] : widths) EXPECT_EQ(LeftShoulderAt(station), width) << station;

    root.SelectAtStac(50);
    EXPECT_TRUE(LeftShoulder().RemoveOdsek(first));
    EXPECT_FALSE(LeftShoulder().RemoveOdsek(first));
    EXPECT_EQ(root[Road][Left][Shoulder].GetDouble(Parameter::ShoulderWidth), 1);
}

TEST_F(ParameterTree, ASectionThatLeadsToAnEndOfTheAxisHoldsThere) {
    LayAxis(*axis, {{0, 0}, {200, 0}});
    AddWidth(0.1, 100, 2);
    AddWidth(150, 199.9, 3);
    const std::pair<double, double> widths[] = {{0, 2}, {100, 1}, {149, 1}, {199.95, 3}, {200, 3}};
    for (const auto& [station, width] : widths) EXPECT_EQ(LeftShoulderAt(station), width) << station;
}

TEST_F(ParameterTree, AStoredTreeComesBackOverTheDefaults) {
    AddWidth(20, 60, 2);
    LeftShoulder().GetDefaults().FindById(Parameter::ShoulderThickness)->SetDouble(0.35);
    const std::string record = RecordOf(root);

    c_RuMnDataValFolder read;
    read.AddRoadDefaults();
    const std::string untouched = RecordOf(read);
    RecordReader cut(std::string_view(record).substr(0, record.size() - 1));
    EXPECT_FALSE(read.LoadAndMerge(cut));
    EXPECT_EQ(RecordOf(read), untouched);

    RecordReader in(record);
    EXPECT_TRUE(read.LoadAndMerge(in));
    EXPECT_EQ(RecordOf(read), record);
}

TEST_F(ParameterTree, ValuesAndFoldersOfOldFilesMoveToTheirPresentPlaces) {
    AddWidth(0, 60, 2);
    c_RuMnDataValFolder stored;
    c_RuMnDataValFolder& road = stored.FindOrAddFolder(Road);
    c_RuMnDataValByOdseki& topsoil = road.FindOrAddFolder(Topsoil).GetValues();
    topsoil.GetDefaults() = {{Parameter::TopsoilThickness, 0.15},
                             {Parameter::OldMedianShoulderFallRight, SlopeRatio{6, 100}},
                             {ValueId(20132), 9.0}};
    topsoil.GetOdseki().push_back({At(50), At(80), {{Parameter::OldShoulderThickness, 0.3}}});
    road.FindOrAddFolder(Superstructure);
    root.MergeFrom(stored);

    EXPECT_EQ(root[Road][General][Topsoil].GetValues().GetDefaults(),
              (c_RuMnDataValArray{{Parameter::TopsoilThickness, 0.15}}));
    EXPECT_EQ(ChildrenOf(root[Road]), (std::vector{10, 11, 12}));
    EXPECT_EQ(root[Motorway][Median][MedianRight][Shoulder].GetRatio(Parameter::MedianShoulderFall).rise, 6);
    EXPECT_EQ(root[Motorway][Median][MedianLeft][Shoulder].GetRatio(Parameter::MedianShoulderFall).rise, 4);

    const struct {
        double station, width, thickness;
    } cases[] = {{49, 2, 0.2}, {50, 2, 0.3}, {60, 1, 0.3}, {80, 1, 0.2}};
    for (const auto& [station, width, thickness] : cases) {
        EXPECT_EQ(LeftShoulderAt(station), width) << station;
        EXPECT_EQ(LeftShoulderAt(station, Parameter::ShoulderThickness), thickness) << station;
        EXPECT_EQ(
            root[Motorway][MotorwayRight][OuterEdgeRight][Shoulder].GetDouble(Parameter::ShoulderThickness),
            thickness);
    }
}

TEST_F(ParameterTree, FoldersNestedWithoutEndFailTheRecord) {
    RecordWriter out;
    for (int depth = 0; depth < 100000; ++depth)
        for (const int field : {1, 0, 0, 1}) out.Int32(field);  // id, values, sections, sub-folders
    RecordReader in(out.Data());
    EXPECT_FALSE(root.Load(in));
}

}  // namespace
