/*
 * Checks the posts with signs, the marks and the crossings that a road keeps beside its axis. The
 * fixture lays an axis with one right-angled corner, and the tests hang items on it through
 * Traffic(). From there they go one of three ways: they move the axis and read the printed report,
 * they compare the record of all the traffic items with bytes built by hand, or they ask single
 * items for stations, angles and sizes. Fill() supplies the shared data for the record tests, so
 * changing a value there also means changing the expected bytes.
 */
#include "model/records/RecordText.h"
#include "platform/database/entities/Polylines.h"
#include "road/traffic/TrafficEquipment.h"
#include "tests/TestRoad.h"
#include "tests/design/FilledDesign.h"

using std::numbers::pi;

namespace {

struct TrafficEquipment : TestRoad, testing::Test {
    // Two legs of 100 m meet at (100, 0). On the second leg the station is therefore 100 plus y:
    // an item beside (100, 60) is at 160.
    TrafficEquipment() { Axis({{0, 0}, {100, 0}, {100, 100}}); }

    // Asks the road again on each call, so a test that opens another workspace gets the items of
    // the road then open.
    c_RuRdPrometneOznake& Traffic() const { return *Road().ChangePrometneOznake(); }

    // The first point decides the station and the nearest-post search. The other two may stay at
    // the origin where a test doesn't look at them.
    c_RuRdPrometnaOznakaSteber& AddPost(c_Point2d onAxis, c_Point2d at = {}, c_Point2d towards = {}) const {
        Traffic().AddSteber(std::make_unique<c_RuRdPrometnaOznakaSteber>(Road(), onAxis, at, towards));
        return *Traffic().GetStebri().back();
    }

    c_RuRdPrehod& AddCrossing(AcGePoint2d first, AcGePoint2d second, AcGePoint2d towards) const {
        Traffic().AddPrehod(std::make_unique<c_RuRdPrehod>(Road(), first, second, towards,
                                                           std::make_unique<AcDbPolyline>(),
                                                           std::make_unique<AcDbPolyline>()));
        return *Traffic().GetPrehodi().back();
    }

    // No two numbers are the same.
    void Fill() const {
        c_RuRdPrometnaOznakaSteber& post = AddPost({30, 1}, {31, -5}, {40, -6});
        post.postHeight = 3;
        post.extraHeight = 1.5;
        // The path has letters outside ASCII on purpose, so that the record test also covers how
        // such text is written.
        post.InsertOznaka(std::make_unique<c_RuRdPrometnaOznaka>(7, "/znaki/Križišče.dwg"), 0);
        post.InsertOznaka(std::make_unique<c_RuRdPrometnaOznaka>(8, "Stop.dwg"), 1);
        Traffic().AddTalnaObelezba(std::make_unique<c_RuRdTalnaObelezba>(
            Road(), "Levo.dwg", c_Point2d(102, 60), c_Point2d(103, 70)));
        // The record leaves crossings out. This one is here so that the tests can notice if it
        // gets written or comes back.
        AddCrossing({50, -3}, {50, 3}, {55, 0});

        c_RuRdPrometneNastavitve& settings = Traffic().GetNastavitve();
        settings.textStyle = "Slog";
        settings.textHorizontalMode = 4;
        settings.dotColour = 6;
        settings.guideColour = 9;
        settings.textVerticalMode = 11;
        settings.blockScale = 2;
        settings.nameTextHeight = 0.35;
        settings.gap = 0.6;
        settings.flag = 12;
        settings.number = 13;
        settings.extraText = "x";
        settings.stripeWidth = 0.4;
        settings.crossingWidth = 4;
        settings.crossingLayer = "Zebre";
    }
};

TEST_F(TrafficEquipment, IsNamedWhenItsRoadHasMovedAway) {
    // The first point starts 1 m left of the axis and the mark 1.75 m right of it, and neither is
    // reported.
    AddPost({30, 1}, {30, -5});
    Traffic().AddTalnaObelezba(std::make_unique<c_RuRdTalnaObelezba>(Road(), "Levo.dwg", c_Point2d(60, -1.75),
                                                                     c_Point2d(70, -1.75)));
    const auto tell = [&] { TellOfMisplacedTraffic(Road()); };
    Ask(tell);
    EXPECT_FALSE(HasPrinted("lie beside the road")) << Output();
    EXPECT_FALSE(HasPrinted("stand in a lane")) << Output();
    // Both ends of the first leg move by the same amount, so it stays parallel and the stations 30
    // and 60 don't change. With the axis at y = 3 the post's first point is 2 m to the right and
    // the mark 4.75 m.
    MoveApex(0, {0, 3});
    MoveApex(1, {100, 3});
    Ask(tell);
    EXPECT_TRUE(HasPrinted("stand in a lane: 1, the first at 0+030.000")) << Output();
    EXPECT_TRUE(HasPrinted("lie beside the road: 1, the first at 0+060.000")) << Output();
    // Now the distances are 14 m and 16.75 m. Both items count as beside the road, and the lower
    // station is the one named.
    MoveApex(0, {0, 15});
    MoveApex(1, {100, 15});
    Ask(tell);
    EXPECT_TRUE(HasPrinted("lie beside the road: 2, the first at 0+030.000")) << Output();
}

// A post may have been put on an island there.
TEST_F(TrafficEquipment, IsNamedWhenTheMiddleOfItsRoadHasComeThere) {
    // This post starts on the axis itself, the next one 5 m to the right of it.
    AddPost({30, 0}, {30, -5});
    AddPost({40, -5}, {40, -9});
    Traffic().AddTalnaObelezba(std::make_unique<c_RuRdTalnaObelezba>(Road(), "Levo.dwg", c_Point2d(60, -1.75),
                                                                     c_Point2d(70, -1.75)));
    const auto tellAfterMove = [&](double y) {
        MoveApex(0, {0, y});
        MoveApex(1, {100, y});
        Ask([&] { TellOfMisplacedTraffic(Road()); });
    };
    // The post at 30 is now 0.6 m from the axis and still passes, and the mark is 1.15 m to the
    // right, on its old side.
    tellAfterMove(-0.6);
    EXPECT_FALSE(HasPrinted("stand in a lane")) << Output();
    EXPECT_FALSE(HasPrinted("on the other side of the axis")) << Output();
    // Now the post at 40 is 0.6 m from the axis and is reported, although the same distance passed
    // for the other post. The mark went from 1.75 m right to 2.65 m left, which is a change of
    // side.
    tellAfterMove(-4.4);
    EXPECT_TRUE(HasPrinted("stand in a lane: 1, the first at 0+040.000")) << Output();
    EXPECT_TRUE(HasPrinted("on the other side of the axis: 1, the first at 0+060.000")) << Output();
}

TEST_F(TrafficEquipment, IsWrittenFieldByFieldWithoutItsCrossings) {
    Fill();
    RecordWriter out;
    const auto numbers = [&](std::initializer_list<int> list) {
        for (const int number : list) out.Int32(number);
    };
    const auto reals = [&](std::initializer_list<double> list) {
        for (const double real : list) out.Real(real);
    };
    // The length counts bytes, not characters, and goes before them. The comma operator runs left
    // to right, here and in the lines below, so the writes keep the order of the record.
    const auto text = [&](std::string_view bytes) { out.Int32(int(bytes.size())), out.Bytes(bytes); };
    text("Start of Prometna Oprema");
    numbers({1, 1, 10100, int(Traffic().GetStebri()[0]->GetId().GetId())}), out.UInt8(0x10);
    reals({30, 1, 31, -5, 40, -6, 3, 1.5});
    numbers({2}), WriteRecordText(out, "/znaki/Križišče.dwg"), numbers({7}), text("Stop.dwg"), numbers({8});
    numbers({1}), text("Levo.dwg"), numbers({1}), reals({102, 60, 103, 70});
    // Values that Fill() doesn't set, such as 10 and "RuRdPrometna", are the defaults of new
    // settings. Changing a default breaks this test as surely as changing the order of the fields.
    reals({10}), text("Slog"), numbers({4}), text("RuRdPrometna"), numbers({6, 1, 9, 2, 3, 5});
    reals({0.002, 2, 1000, 0.5}), numbers({11}), reals({0.35, 1.5, 0.15, 0.6});
    out.UInt8(12), out.UInt16(13), text("x"), reals({0.4, 4}), text("Zebre");
    text("End of Prometna Oprema");
    EXPECT_EQ(RecordOf(Traffic()), out.Data());
}

TEST_F(TrafficEquipment, ComesBackFromItsFileBoundToTheAxis) {
    Fill();
    // Taken before saving, as a copy, because opening the file replaces the objects it was made
    // from.
    const std::string record = RecordOf(Traffic());
    const TemporaryFolder folder;
    ASSERT_TRUE(Workspace().SaveToFile(folder / "cesta.ruw"));
    ASSERT_TRUE(OpenWorkspace(folder / "cesta.ruw"));
    EXPECT_EQ(RecordOf(Traffic()), record);
    EXPECT_TRUE(Traffic().GetPrehodi().empty());

    const c_RuRdPrometnaOznakaSteber& post = *Traffic().GetStebri().at(0);
    EXPECT_NEAR(post.GetPosition().GetStac(), 30, 1e-9);
    EXPECT_NEAR(post.GetTotalHeight(), 4.5, 1e-12);
    EXPECT_EQ(post.GetOznake().at(1)->GetOwner(), &post);
    const c_RuRdTalnaObelezba& mark = *Traffic().GetTalneObelezbe().at(0);
    // The point (102, 60) is 2 m beside the second leg: 100 + 60 = 160. The angle is that of the
    // axis there, not the mark's own slightly slanted direction.
    EXPECT_NEAR(mark.GetPosition().GetStac(), 160, 1e-9);
    EXPECT_NEAR(mark.GetPosition().GetAngle(), pi / 2, 1e-9);
    EXPECT_EQ(FindObject<c_RuRdTalnaObelezba>(mark.GetId()), &mark);

    // The axis now begins 10 m earlier, so a post that is still bound to it goes from station 30
    // to 40 without being touched.
    MoveApex(0, {-10, 0});
    EXPECT_NEAR(post.GetPosition().GetStac(), 40, 1e-9);
}

TEST_F(TrafficEquipment, ThatIsDamagedIsRefused) {
    Fill();
    const std::string whole = RecordOf(Traffic());
    const auto isRead = [&](std::string_view bytes) {
        RecordReader in(bytes);
        // Loads into a temporary object, so a read that fails halfway leaves the road's own items
        // as they were.
        return c_RuRdPrometneOznake(Road()).Load(in);
    };
    EXPECT_TRUE(isRead(whole));
    // Cuts the record at each length from nothing to one byte short; a reader that stops checking
    // at any field would accept one of these.
    for (std::size_t size = 0; size < whole.size(); ++size)
        EXPECT_FALSE(isRead(whole.substr(0, size))) << size;
    // The first marker, the top byte of the count of posts, the post's type code, and the last marker.
    for (const std::size_t place : {std::size_t(4), std::size_t(31), std::size_t(36), whole.size() - 1})
        EXPECT_FALSE(isRead(std::string(whole).replace(place, 1, "\x7F"))) << place;
}

TEST_F(TrafficEquipment, StacksSignsInTheOrderAsked) {
    c_RuRdPrometnaOznakaSteber& post = AddPost({30, 0});
    // An index past the end appends. The stack grows as b, then ab, abd and abcd, so the last
    // insertion also proves that signs above it move up.
    for (const auto& [path, index] : {std::pair("b", 5u), {"a", 0u}, {"d", ~0u}, {"c", 2u}})
        EXPECT_TRUE(post.InsertOznaka(std::make_unique<c_RuRdPrometnaOznaka>(0, path), index));
    std::string stack;
    for (const auto& sign : post.GetOznake()) stack += sign->GetOwner() == &post ? sign->GetPath() : "?";
    EXPECT_EQ(stack, "abcd");
}

TEST_F(TrafficEquipment, FindsTheFirstOfTheNearestItems) {
    EXPECT_FALSE(Traffic().FindNearestSteber({}) || Traffic().FindNearestTalnaObelezba({}) ||
                 Traffic().FindNearestPrehod({}));
    // The two posts have their first and second points swapped, so measuring from the wrong point
    // would give the opposite answer at (21, 4). At (20, 4) both are equally far and the earlier
    // one wins.
    const auto &first = AddPost({10, 0}, {30, 0}), &second = AddPost({30, 0}, {10, 0});
    EXPECT_EQ(Traffic().FindNearestSteber({20, 4}), &first);
    EXPECT_EQ(Traffic().FindNearestSteber({21, 4}), &second);
    AddCrossing({50, -3}, {50, 3}, {55, 0});
    const c_RuRdPrehod& other = AddCrossing({52, 3}, {52, -3}, {55, 0});
    // The query lies exactly on the second point of the first crossing, yet the other one is
    // found: its first point is 2 m away, against 6 m.
    EXPECT_EQ(Traffic().FindNearestPrehod({50, 3}), &other);
}

TEST_F(TrafficEquipment, GivesACrossingItsSlantAndTheSizesOfTheSettings) {
    Fill();
    // The angle lies between the line from first to second and the line from its middle (50, 0) to
    // the third point, without a sign. Hence (52, 2) and (48, 2) both give 45 degrees, and (48,
    // -2) gives 135.
    for (const auto& [towards, angle] : {std::pair(AcGePoint2d(55, 0), pi / 2),
                                         {{52, 2}, pi / 4},
                                         {{48, 2}, pi / 4},
                                         {{48, -2}, 3 * pi / 4}})
        EXPECT_NEAR(AddCrossing({50, -3}, {50, 3}, towards).GetStripeAngle(), angle, 1e-12);
    const c_RuRdPrehod& slanted = *Traffic().GetPrehodi().back();
    EXPECT_EQ(std::tuple(slanted.GetWidth(), slanted.GetStripeWidth(), slanted.GetGap()),
              std::tuple(4, 0.4, 0.6));

    // Differs from the 4 in the record below, so the width read back can't have come from the
    // current settings.
    Traffic().GetNastavitve().crossingWidth = 2;
    c_RuRdPrehod& read = AddCrossing({0, 0}, {0, 1}, {1, 0});
    const std::string record = RecordOf(slanted);
    RecordReader in(record);
    EXPECT_FALSE(read.HasParameters());
    EXPECT_TRUE(read.Load(in) && read.HasParameters());
    EXPECT_EQ(read.GetWidth(), 4);
    EXPECT_EQ(read.GetStripeAngle(), slanted.GetStripeAngle());
}

TEST_F(TrafficEquipment, SettingsScaleBlocksAndAreAssignedWithoutThoseOfCrossings) {
    Fill();
    c_RuRdPrometneNastavitve copy(Road());
    copy = Traffic().GetNastavitve();
    // The source has 4 and "Zebre" here. The assignment must leave the target's own width and
    // layer alone, so it isn't a full copy.
    EXPECT_EQ(std::tuple(copy.stripeWidth, copy.crossingWidth, copy.crossingLayer),
              std::tuple(0.4, 3, "RuRdPrehodi"));
    // The block scale 2 is multiplied by the asked scale over the reference scale, which is 1000
    // by default: 2 * 500 / 1000 = 1. If either of the two is zero, the block scale is used as it
    // is.
    EXPECT_EQ(copy.GetScale(500), 1);
    EXPECT_EQ(copy.GetScale(0), 2);
    copy.referenceScale = 0;
    EXPECT_EQ(copy.GetScale(500), 2);
}

}  // namespace
