#include "alignment/undo/UndoManager.h"
#include "tests/alignment/TestAlignments.h"

namespace {

using Position = RightAngleAxis;

c_RuMnAlgnPosDefinition Crossing(const c_RuMnAlignment& axis, const c_PolyLine2d& polyline) {
    c_RuMnAlgnPosDefinition position(&axis);
    position.SetDefPolyline(polyline);
    return position;
}

// One of each kind, all at station 900; only the first stays there when the axis gets longer before it.
std::vector<c_RuMnAlgnPosDefinition> EveryKind(const c_RuMnAlignment& axis) {
    const auto radial = [](double radius) {
        return c_Point2d(800 + radius * std::sin(0.5), 200 - radius * std::cos(0.5));
    };
    return {
        {&axis, 900, false},
        {&axis, 900, true},
        {&axis, radial(230)},
        {&axis, c_RuMnKrivRelativePos(axis.GetKrivinaAt(1), RelativeKind::OnElement, 1 / std::numbers::pi)},
        Crossing(axis, {radial(400), radial(450)})};
}

TEST_F(Position, FollowsTheAxisAsItsKindSays) {
    const auto positions = EveryKind(axis);
    for (const auto& position : positions) {
        EXPECT_NEAR(position.GetStac(), 900, 1e-6);
        EXPECT_TRUE(IsAt(position.GetPoint(), OnArc(0.5)));
        EXPECT_NEAR(position.GetAngle(), 0.5, 1e-9);
        EXPECT_TRUE(position.IsValid());
    }
    const auto copies = positions;
    MoveStartBack(10);
    for (const auto& position : copies)
        EXPECT_NEAR(position.GetStac(), position.GetKind() == PositionKind::Station ? 900 : 910, 1e-6);
    EXPECT_TRUE(IsAt(copies[0].GetPoint(), OnArc(0.45)));
}

TEST_F(Position, BeyondTheEndKeepsItsStationUntilTheAxisReachesIt) {
    const c_RuMnAlgnPosDefinition position(&axis, End + 5, true);
    EXPECT_FALSE(position.IsValid());
    EXPECT_TRUE(position.HasStac());
    EXPECT_FALSE(position.HasPoint() || position.HasAngle());
    EXPECT_EQ(position.GetStac(), End + 5);
    MoveStartBack(10);
    EXPECT_TRUE(position.IsValid());
    EXPECT_TRUE(IsAt(position.GetPoint(), {1000, 995}));

    EXPECT_FALSE(c_RuMnAlgnPosDefinition(&gradeLine, c_Point2d(1, 1)).HasStac());
    EXPECT_FALSE(axis.CalcPosition(c_RuMnAlgnPosDefinition(&axis)));
}

TEST_F(Position, OutlivesItsAlignment) {
    c_RuMnAlgnPosDefinition position;
    {
        c_RuMnAlignment copy;
        copy.CopyFrom(axis);
        position = {&copy, 100, false};
        position.GetPosition();
    }
    EXPECT_EQ(position.GetAlignment(), nullptr);
    EXPECT_TRUE(IsAt(position.GetPoint(), {100, 0}));
}

TEST_F(Position, OnARemovedElementIsItsValueUntilUndo) {
    const c_RuMnAlgnPosDefinition position(&axis, {axis.GetKrivinaAt(1), RelativeKind::Start, 3});
    axis.RemoveKrivinaAt(1);
    EXPECT_EQ(position.GetStac(), 3);
    c_RuUndoManager::GetInstance()->Undo();
    EXPECT_NEAR(position.GetStac(), 800, 1e-9);

    c_Point2d point;
    EXPECT_FALSE(c_RuMnKrivRelativePos(nullptr, RelativeKind::Station, 3).GetPoint(point));
    EXPECT_TRUE(IsAt(point, {3, 0}));
}

TEST_F(Position, ElementsThatStandOnTheirOwnAlignmentDoNotRecurse) {
    for (const double x : {0, 50, 100})
        gradeLine.InsertKrivina(nullptr,
                                std::make_unique<c_RuMnKrivVertLom>(
                                    &gradeLine, c_RuMnAlgnPosDefinition(&gradeLine, x, true), 1.0, 0.0),
                                false, false);
    c_Point2d point;
    gradeLine.GetVisinaAtStac(20, point);
    EXPECT_EQ(gradeLine.GetCount(), 3);
}

TEST_F(Position, ReadFromAFileHearsOfChangesBeforeItsFirstUse) {
    const std::string axisRecord = RecordOf(axis);
    for (const auto& saved : EveryKind(axis)) {
        RecordReader axisIn(axisRecord);
        ASSERT_TRUE(axis.Load(axisIn));
        const std::string record = RecordOf(saved);
        RecordReader in(record);
        c_RuMnAlgnPosDefinition read;
        ASSERT_TRUE(read.Load(in));
        EXPECT_EQ(in.Remaining(), 0u);
        EXPECT_TRUE(read.IsUpToDate());
        EXPECT_EQ(RecordOf(read), record);

        MoveStartBack(10);
        EXPECT_NEAR(read.GetStac(), read.GetKind() == PositionKind::Station ? 900 : 910, 1e-6);
    }
}

// Its whole record is one position.
struct ObjectWithPosition : TestRoute {
    ObjectWithPosition() { LayAxis(GetOs(), {{0, 0}, {0, 500}}); }
    bool Load(RecordReader& in) override {
        const RouteBeingLoaded loading(this);
        return position.Load(in);
    }

    c_RuMnAlgnPosDefinition position;
};

TEST_F(Position, OfAnOldFileLiesOnTheAxisOfTheObjectBeingRead) {
    for (const std::uint32_t version : {13, 41}) {
        RecordWriter out;
        if (version == 41)
            for (const double stale : {5, 6, 7, 8}) out.Real(stale);
        out.UInt32(1);
        out.Real(300);

        const LoadingScope oldFile(version);
        RecordReader in(out.Data());
        ObjectWithPosition object;
        ASSERT_TRUE(object.Load(in));
        EXPECT_EQ(in.Remaining(), 0u);
        EXPECT_TRUE(IsAt(object.position.GetPoint(), {0, 300}));
    }
}

}  // namespace
