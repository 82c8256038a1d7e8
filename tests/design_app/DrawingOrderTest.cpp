/*
 * Draws one design object by several commands and compares the pictures left in the drawing when
 * they run alone, in pairs, in the reverse order and once more. Lay sets up the object through the
 * dialog and has to come first, because Object() looks it up as the last one in the root folder.
 * ExpectTheSameInEachOrder takes a list of requests and runs each combination through Draw, which
 * empties the drawing before. The other tests follow a road through a new drawing, an edited
 * profile and a palette dialog.
 */
#include "design/objects/DrawingGroups.h"
#include "tests/TestPicture.h"
#include "tests/TestSite.h"
#include "tests/design_app/DesignProgram.h"
#include "xsection/stations/SectionsToRedraw.h"
#include "xsection/stations/StationList.h"

namespace {

// Whatever was drawn or asked before, a drawing is the same, and takes nothing away from the others.
class DrawingOrder : public DesignProgram {
protected:
    struct Request {
        const char* name;
        std::function<void()> make;
        bool isReport = false;
    };

    // An object of the kind that this line of the dialog chooses, 120 m long, from fill into a cut.
    void Lay(const char* kind) {
        Survey({-60, -60}, {180, 60}, 20, [](double x, double y) { return 100 + x / 50 + y / 10; });
        AddProject();
        host.Type("@select workspace #1 #1", "@menu 32772", "@set name A1", kind, "@ok");
        LayAxis(Object().GetOs(), {{0, 0}, {120, 0}});
        // The ground along the axis is 100 + x / 50, so it rises from 100 to 102.4, while the
        // grade line falls from 103 to 100. The object thus begins 3 m above the ground, ends 2.4
        // m below it and crosses it near x = 66.7.
        LayGradeLine(Object().GetNiveleta(), {{0, 103}, {120, 100}});
        Object().GetPrProfilDefSeznam().SetInterval(40);
    }
    static c_RuRdRoadObject& Object() { return *ToRoadObject(RootFolder().GetObjects().GetTail()); }

    Request Command(const char* name) {
        // The lambda copies the pointer, not the text, so the name must outlive the request; the
        // callers pass literals.
        return {name, [=, this] { host.Type(name); }};
    }
    Request Dialog(const char* name, bool isReport) {
        return {name, [=, this] { host.Type(name, "@ok"); }, isReport};
    }
    std::vector<Request> ForAllKinds() {
        return {Command("ruvidrawos"),
                Command("ruvidrawvp"),
                Command("ruvios3d"),
                Command("ruvidtpps"),
                Dialog("RuViDrawProfiliList", false),
                Dialog("RuViProfiliPovrsine", true)};
    }

    void ExpectTheSameInEachOrder(const std::vector<Request>& requests) {
        std::vector<Picture> alone;
        for (const Request& request : requests) {
            Draw({&request});
            alone.push_back(TakePicture(host.All(), LabelTexts::Apart));
            // Only a report may leave the drawing empty; otherwise a command that drew nothing
            // would pass the comparisons below.
            EXPECT_EQ(alone.back().empty(), request.isReport) << request.name;
        }
        for (std::size_t i = 0; i < requests.size(); ++i) {
            // Starting at i pairs each request with itself too, which shows whether drawing twice
            // leaves anything double. Six requests make 21 pairs.
            for (std::size_t k = i; k < requests.size(); ++k) {
                Picture both = alone[i];
                // The larger count, not the sum, because what both commands draw may stand there
                // only once: 2 of an entity in one picture and 3 in the other make 3.
                for (const auto& [entity, count] : alone[k]) both[entity] = std::max(both[entity], count);
                const testing::Message names = testing::Message()
                                               << requests[i].name << " and " << requests[k].name;
                Draw({&requests[i], &requests[k]});
                EXPECT_EQ(Differences(TakePicture(host.All(), LabelTexts::Apart), both), "") << names;
                const Picture inThisOrder = TakePicture(host.All(), LabelTexts::Included);
                Draw({&requests[k], &requests[i]});
                EXPECT_EQ(Differences(TakePicture(host.All(), LabelTexts::Included), inThisOrder), "")
                    << names;
                Draw({&requests[i], &requests[k], &requests[i]});
                EXPECT_EQ(Differences(TakePicture(host.All(), LabelTexts::Apart), both), "")
                    << names << " and again";
            }
        }
    }

private:
    // On an empty drawing, after an edit.
    void Draw(std::initializer_list<const Request*> requests) {
        EraseAllDrawingGroups(Object());
        Object().GetPrecniToRedrawList().clear();
        Object().MarkChanged();
        for (const Request* request : requests) request->make();
    }
};

TEST_F(DrawingOrder, IsTheSameForARoad) {
    Lay("@set road on");
    std::vector<Request> requests = ForAllKinds();
    requests.push_back({"resultant slopes", [this] {
                            host.Type("@select workspace #1 #1 A1 Resultant", "@menu 33205");
                            // Selects the road again, since a request that follows works on what
                            // is selected.
                            host.Type("@select workspace #1 #1 A1");
                        }});
    ExpectTheSameInEachOrder(requests);
}

TEST_F(DrawingOrder, HasEachSectionOnceInEveryNewDrawing) {
    Lay("@set road on");
    const auto draw = [this] {
        host.Type("ruvidrawvp", "RuViDrawProfiliList", "@ok");
        Object().MarkChanged();
        host.Type("ruvidrawos");
        return TakePicture(host.All(), LabelTexts::Included);
    };
    const Picture first = draw();
    // The road stays in the workspace while the drawing is replaced, so a section lost or doubled
    // here shows as a difference.
    host.OpenNewDrawing();
    EXPECT_EQ(Differences(draw(), first), "");
}

TEST_F(DrawingOrder, KeepsTheBaseCourseInTheBody) {
    Lay("@set road on");
    host.Type("ruvios3d");
    EXPECT_FALSE(host.OnLayer("TAMPON").empty());
}

// Some rows of its table have heights of the sections.
TEST_F(DrawingOrder, OfAProfileAndAnEditBeforeRecalculatingDoesNotMatter) {
    Lay("@set road on");
    const auto editAndRecalculate = [this] {
        host.Type("ruvp", "0,10300", "0,10310", TestHost::Esc, "@menu 32802");
    };
    host.Type("ruvidrawvp");
    editAndRecalculate();
    // The profile was drawn before the edit, so this is what updating made of it; the command
    // below draws it afresh for comparison.
    const Picture followed = TakePicture(host.All(), LabelTexts::Apart);
    host.Type("ruvidrawvp");
    EXPECT_EQ(Differences(TakePicture(host.All(), LabelTexts::Apart), followed), "");
}

// Many sections wait for the end of an edit, which here is no command.
TEST_F(DrawingOrder, SectionsOnSheetsFollowADialogOfThePalette) {
    Lay("@set road on");
    Object().GetPrProfilDefSeznam().SetInterval(10);
    host.Type("RuViDrawProfiliList", "@ok");
    const Picture before = TakePicture(host.OnLayer("ASFALT"), LabelTexts::Apart);
    host.Type("@select workspace #1 #1 A1 #1", "@menu 32801", "@press addRight", "@set station 30",
              "@set width 3", "@set entry 10", "@set full 40", "@set exit 10", "@ok", "@cancel");
    const Picture followed = TakePicture(host.OnLayer("ASFALT"), LabelTexts::Apart);
    EXPECT_NE(Differences(followed, before), "");
    // Redrawing whatever is still queued must change nothing, which shows that the sheets were
    // already up to date when the dialog closed.
    host.Ask([&] { Object().RedrawQueuedPrecni(); });
    EXPECT_EQ(Differences(TakePicture(host.OnLayer("ASFALT"), LabelTexts::Apart), followed), "");
}

TEST_F(DrawingOrder, IsTheSameForARailway) {
    Lay("@set railway on");
    ExpectTheSameInEachOrder(ForAllKinds());
}

TEST_F(DrawingOrder, IsTheSameForARiver) {
    Lay("@set regulation on");
    ExpectTheSameInEachOrder(ForAllKinds());
}

}  // namespace
