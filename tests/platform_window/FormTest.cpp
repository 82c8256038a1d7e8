/*
 * Checks dialogs, property sheets and wizards by playing scripts on them. A dialog binds the
 * controls of a numbered layout to fields of a struct; the script sets controls, presses buttons
 * and states what it expects to be shown or refused, and the struct then tells what was stored.
 * Lines that begin with "@" act on the dialog, while others answer prompts. Values are stored on
 * OK or on leaving a page, and only after the rules of the bindings have been met.
 */
#include "platform/editor/input/Prompts.h"
#include "platform/window/dialogs/PropertySheet.h"
#include "platform/window/dialogs/Wizard.h"
#include "tests/TestDialogs.h"
#include "tests/platform_window/TestLibrary.h"

#include <gtest/gtest-spi.h>

#include <QApplication>
#include <QLineEdit>
#include <QMouseEvent>

namespace {

// The values have a gap, so an entry's place in the list can't stand for its value.
enum class Rotation { Axis = 0, Edge = 3 };

struct Road {
    std::string name = "A1";
    // Shown with one decimal this reads 80.0, which makes it visible whether an untouched field is
    // read back from its text.
    double speed = 80.04;
    int lanes = 2;
    Rotation rotation = Rotation::Edge;
    bool isShifted = false;
    double offset = 0;
    int labels = 1;
};

// The bindings carry the rules for single fields, and check() has the one that needs two of them.
// The road is held by reference and must outlive the dialog.
class RoadDialog : public Dialog {
public:
    explicit RoadDialog(Road& road) : Dialog(300) {
        // The blanks go before the other rules are applied, so a text of blanks counts as empty.
        bindText("name", road.name).trimmed().notEmpty().atMost(4);
        bindNumber("speed", road.speed, "%.1lf").positive();
        // The message given here replaces the usual one of the layout for this field.
        bindInteger("lanes", road.lanes).within(1, 8).refuseWith("1 to 8 lanes");
        bindCombo("rotation", {{"Axis", Rotation::Axis}, {"Inner edge", Rotation::Edge}}, road.rotation);
        // The first button stands for false and the second for true.
        bindRadios({"plain", "shifted"}, road.isShifted);
        bindNumber("offset", road.offset, "%.3lf").emptyIsZero();
        bindCheck("labels", road.labels);
        enableWhile("shifted", {"offset"});
        onClick("pick", [this] {
            // Keeps the dialog out of the way for as long as it lives, which is until the handler
            // returns.
            const PickingInDrawing picking;
            AcGePoint3d point;
            if (acedGetPoint(nullptr, "\nPoint: ", point) == RTNORM) number("offset").setValue(point.x);
        });
    }

private:
    bool check() override {
        // The refusal is reached only when neither condition holds, for example a speed of 130
        // with one lane. It puts the focus on the lanes.
        return number("speed").value() < 100 || number("lanes").value() > 1 || refuse("lanes", "Too fast");
    }
};

struct Settings {
    double speed = 50;
    // With 13 characters the layer breaks the page's limit of 8 from the start.
    std::string layer = "MUCH TOO LONG";
    double scale = 1000;
};

struct BasicsPage : DialogPage {
    explicit BasicsPage(Settings& settings) : DialogPage(301) {
        bindNumber("speed", settings.speed, "%.0lf").positive();
        // An old value that breaks the limit is let through as long as the user leaves it alone.
        bindText("layer", settings.layer).onlyIfChanged().atMost(8);
    }
};

struct ScalePage : DialogPage {
    explicit ScalePage(Settings& settings) : DialogPage(302) {
        bindNumber("scale", settings.scale, "%.0lf").positive();
    }
};

class Forms : public testing::Test {
protected:
    // Members are built in this order and destroyed in reverse, so the host is there for the whole
    // life of the language.
    TestHost host;
    const Speaking english;
    Road road;
    Settings settings;
};

}  // namespace

TEST_F(Forms, StoreOnOkAndKeepTheDecimalsThatNobodyTouched) {
    // The quotes keep the blanks around the name, which trimming then removes. "Lanes" shows that
    // the script finds controls without regard to case.
    EXPECT_EQ(host.Play(RoadDialog(road), Shows("speed", "80.0"), Shows("rotation", "Inner edge"),
                        Shows("plain", "on"), HasFocus("name"), "@set name \" Č5 \"", "@set Lanes 4",
                        "@set rotation Axis", "@set labels off", "@ok"),
              QDialog::Accepted);
    EXPECT_EQ(road.name, "Č5");
    // The field showed 80.0, but nobody typed in it, so the exact value stays.
    EXPECT_EQ(road.speed, 80.04);
    EXPECT_EQ(road.lanes, 4);
    EXPECT_EQ(road.rotation, Rotation::Axis);
    EXPECT_EQ(road.labels, 0);

    host.Play(RoadDialog(road), "@set speed 80.0", "@ok");
    EXPECT_EQ(road.speed, 80) << "typed, though it looks the same";
    EXPECT_EQ(host.Play(RoadDialog(road), "@set speed 30", "@cancel"), QDialog::Rejected);
    EXPECT_EQ(road.speed, 80);
}

TEST_F(Forms, OpenInTheFirstFieldAndLeadThroughAllBeforeTheButtons) {
    RoadDialog dialog(road);
    const auto lookAround = [&] {
        EXPECT_EQ(dialog.control<QLineEdit>("name")->selectedText(), "A1") << "typing replaces it";
        QStringList order;
        // Follows the Tab key until it comes back to a control that was already visited.
        while (!order.contains(dialog.focusWidget()->objectName())) {
            order.append(dialog.focusWidget()->objectName());
            QKeyEvent tab(QEvent::KeyPress, Qt::Key_Tab, Qt::NoModifier);
            QApplication::sendEvent(dialog.focusWidget(), &tab);
        }
        // The two radio buttons are one stop, and "offset" is missing because it is disabled while
        // "plain" is on.
        EXPECT_EQ(order.join(' '), "name speed lanes rotation plain labels pick ok cancel");
    };
    host.Play(dialog, lookAround, "@cancel");
}

TEST_F(Forms, ADoubleClickTakesAWholeNumberButAWordOfAText) {
    road.name = "A1 x";
    RoadDialog dialog(road);
    // Sends the mouse events to one field and returns what is selected afterwards.
    const auto selectedBy = [&](const char* name, std::initializer_list<QEvent::Type> events) {
        auto* const line = dialog.control<QLineEdit>(name);
        // With the text at the left edge, a place 8 pixels in is on its first characters.
        line->setAlignment(Qt::AlignLeft);
        const QPointF at(8, line->height() / 2.0);
        for (const QEvent::Type type : events) {
            QMouseEvent event(type, at, line->mapToGlobal(at), Qt::LeftButton, Qt::LeftButton,
                              Qt::NoModifier);
            QApplication::sendEvent(line, &event);
        }
        return line->selectedText().toStdString();
    };
    // The move with the button still held must not shrink the selection to a part of the number.
    const auto doubleClick = {QEvent::MouseButtonPress, QEvent::MouseButtonRelease,
                              QEvent::MouseButtonDblClick, QEvent::MouseMove, QEvent::MouseButtonRelease};
    // Is played right after the double click on the same dialog, and the selection has to survive
    // it.
    const auto thirdClick = {QEvent::MouseButtonPress, QEvent::MouseButtonRelease};
    host.Play(
        dialog, [&] { EXPECT_EQ(selectedBy("speed", doubleClick), "80.0"); },
        [&] { EXPECT_EQ(selectedBy("speed", thirdClick), "80.0") << "or a typed 62 would become 6280"; },
        [&] { EXPECT_NE(selectedBy("name", doubleClick), "A1 x"); }, "@cancel");
}

TEST_F(Forms, TheNumberPadGivesAPointWhereItsKeyHasAComma) {
    RoadDialog dialog(road);
    const auto type = [&](const QString& text, Qt::KeyboardModifier place) {
        // Both presses have the same key and text; the modifier alone tells the number pad from
        // the main keys.
        QKeyEvent key(QEvent::KeyPress, Qt::Key_Comma, place, text);
        QApplication::sendEvent(dialog.control<QLineEdit>("speed"), &key);
    };
    // The comma of the main keys stays a comma, which storing would refuse with a message of its
    // own.
    host.Play(
        dialog, "@set speed 62", [&] { type(",", Qt::KeypadModifier), type("5", Qt::KeypadModifier); },
        Shows("speed", "62.5"), [&] { type(",", Qt::NoModifier); }, Shows("speed", "62.5,"), "@cancel");
}

TEST_F(Forms, SetNothingThatTheUserLeftAlone) {
    // Binds pairs of functions in place of variables and counts how often a value is set.
    struct Watched : Dialog {
        explicit Watched(int& changes) : Dialog(300) {
            // The lanes show a default where there are none yet.
            bindNumber("speed", {[] { return 80.04; }, [&](double) { ++changes; }}, "%.1lf");
            bindInteger("lanes", {[] { return 2; }, [&](int) { ++changes; }});
            bindCheck("labels", {[] { return true; }, [&](bool) { ++changes; }});
        }
    };
    int changes = 0;
    Watched dialog(changes);
    host.Play(dialog, "@ok");
    // OK alone sets nothing, not even the defaults that are shown.
    EXPECT_EQ(changes, 0);
    EXPECT_FALSE(dialog.hasStored());
    // Typing 2 over the 2 that is shown counts as a change, as does the check mark; the speed is
    // left alone, which makes two.
    host.Play(dialog, "@set lanes 2", "@set labels off", "@ok");
    EXPECT_EQ(changes, 2);
    EXPECT_TRUE(dialog.hasStored());
}

TEST_F(Forms, RefuseWithAMessageAndStoreNothing) {
    const std::string usual = "Show a point";  // the text that the layout names
    // The texts fail in different ways: out of range, empty, with a unit behind the number,
    // infinite, blank or too long. 4294967298 is 2 to the 32nd plus 2, so cut to 32 bits it would
    // pass as 2 lanes.
    const struct {
        std::string field, text, message;
    } cases[] = {{"speed", "0", usual},
                 {"speed", "", usual},
                 {"speed", "50km", usual},
                 {"speed", "1,5", "Decimals follow a point: 250.6, not 250,6."},
                 {"speed", "inf", usual},
                 {"name", "\" \"", usual},
                 {"name", "ABCDE", usual},
                 {"lanes", "2.5", "1 to 8 lanes"},
                 {"lanes", "4294967298", "1 to 8 lanes"}};
    for (const auto& [field, text, message] : cases) {
        SCOPED_TRACE(field + " " + text);
        // The name is valid and comes first, so it would be stored if fields were stored one by
        // one while they are checked.
        host.Play(RoadDialog(road), "@set name B2", "@set " + field + " " + text, "@refused ok",
                  HasFocus(field), "@cancel");
        // One refusal gives exactly one message.
        EXPECT_EQ(host.Messages(), std::vector{message});
    }
    // Both values are allowed by themselves; it is check() that refuses them together.
    host.Play(RoadDialog(road), "@set name B2", "@set speed 130", "@set lanes 1", "@refused ok",
              HasFocus("lanes"), "@cancel");
    EXPECT_EQ(road.name, "A1");
}

TEST_F(Forms, PassOverWhatIsDisabledOrUnchosen) {
    road.offset = 7;
    // No entry of the list has this value, so nothing is chosen and the field must keep it.
    road.rotation = Rotation(9);
    // The offset gets an invalid text while it is enabled. Choosing "plain" disables it again, so
    // the text is neither refused nor stored.
    host.Play(RoadDialog(road), CanUse("offset", false), "@set shifted on", "@set offset x", "@set plain on",
              "@ok");
    EXPECT_EQ(road.offset, 7);
    EXPECT_EQ(road.rotation, Rotation(9));
    // Setting nothing empties the field, which emptyIsZero() turns into 0 in place of the former
    // 7.
    host.Play(RoadDialog(road), "@set shifted on", "@set offset", "@ok");
    EXPECT_TRUE(road.isShifted);
    EXPECT_EQ(road.offset, 0);
}

TEST_F(Forms, StepAsideForAPickInTheDrawing) {
    RoadDialog dialog(road);
    const auto isAside = [&] { EXPECT_TRUE(dialog.isHidden()); };
    // The step after the button runs while the prompt still waits for its point. Then the typed
    // point gives its x to the offset.
    EXPECT_EQ(host.Play(dialog, "@set shifted on", "@press pick", isAside, "12.34567,5",
                        Shows("offset", "12.346"), "@ok"),
              QDialog::Accepted);
    // The field shows three decimals, but a value set by the program is kept in full.
    EXPECT_EQ(road.offset, 12.34567);
}

TEST_F(Forms, AMissingControlIsSaidAndTheDialogDoesNotRun) {
    // The layout has no "width", and its "name" is no button. The rules chained to the missing
    // control must do no harm until run() is reached.
    struct Wrong : Dialog {
        explicit Wrong(Road& road) : Dialog(300) {
            bindNumber("width", road.speed, "%.1lf").positive();
            onClick("name", [] {});
        }
    };
    // The macro passes only if its statement causes exactly one failure whose text contains
    // "incomplete"; the inner comparison itself must hold.
    EXPECT_NONFATAL_FAILURE(host.Ask([&] { EXPECT_EQ(Wrong(road).run(), QDialog::Rejected); }), "incomplete");
    EXPECT_NE(host.Output().find("Dialog 300 of the language library lacks the control \"width\""),
              std::string::npos);
}

TEST_F(Forms, LinesThatCannotBeCarriedOutStopTheScript) {
    // Each line is paired with a part of the failure it must cause. The offset is disabled in an
    // unshifted road, and a radio button is turned off only by choosing another one. The last line
    // can be carried out, but leaves the dialog open with nothing more to answer it.
    const std::pair<const char*, const char*> cases[] = {{"@set sped 1", "There are: name, speed"},
                                                         {"@set offset 1", "disabled"},
                                                         {"@set rotation Outer", "No entry"},
                                                         {"@set plain off", "another one"},
                                                         {"@press speed", "no button"},
                                                         {"@jump", "no such line"},
                                                         {"@refused set speed 1", "not refused"},
                                                         {"zoom", "nobody answers"},
                                                         {"@set speed 1", "nobody answers"}};
    for (const auto& one : cases) EXPECT_NONFATAL_FAILURE(host.Play(RoadDialog(road), one.first), one.second);
    // A refusal that the script hasn't announced with "@refused" is a failure.
    EXPECT_NONFATAL_FAILURE(host.Play(RoadDialog(road), "@set speed 0", "@ok", "@cancel"), "has refused");
}

TEST_F(Forms, AModelessDialogKeepsItsLibraryAndHidesWhenClosed) {
    Dialog window(303);
    std::string title;
    // Builds another dialog inside the handler, which needs the language library to find its
    // title.
    window.onClick("add", [&] { title = Dialog(300).windowTitle().toStdString(); });
    window.addMenuBar(212, [&](int command) { title += std::to_string(command); });
    window.showModeless();
    // The window was built with the library, so its handlers must find it again although it is no
    // longer the current one.
    SetCurrentResources(nullptr);
    host.Type("@press add", "@menu 32773", "@cancel");
    // "Road" comes from the handler of the button, and the number from the menu command added to
    // it.
    EXPECT_EQ(title, "Road32773");
    EXPECT_TRUE(window.isHidden());
}

TEST_F(Forms, PagesOfASheetStoreWhenTheyAreLeftOrAtOk) {
    // Builds a new sheet for each script, so what remains between them is in the settings alone.
    const auto play = [&](const auto&... lines) {
        PropertySheet sheet("Settings");
        // This page waits for OK, whereas the next one stores as soon as it is left.
        sheet.addPage<BasicsPage>(settings).storeAtOk();
        sheet.addPage<ScalePage>(settings);
        return host.Play(sheet, lines...);
    };
    // An invalid page can't be left. Afterwards 70 is accepted but still waits for OK, while the
    // scale of 500 is stored on the way back to the first page, so that cancelling undoes just the
    // speed.
    play("@set speed -1", "@refused page Scale", HasFocus("speed"), "@set speed 70", "@page Scale",
         CanUse("speed", false), "@set scale 500", "@page #1", "@cancel");
    EXPECT_EQ(settings.speed, 50);
    EXPECT_EQ(settings.scale, 500);

    // The invalid scale refuses OK, and the sheet stays open for another value.
    EXPECT_EQ(play("@set speed 70", "@page Scale", "@set scale 0", "@refused ok", "@set scale 250", "@ok"),
              QDialog::Accepted);
    EXPECT_EQ(settings.speed, 70);
    EXPECT_EQ(settings.scale, 250);
    EXPECT_EQ(settings.layer, "MUCH TOO LONG");

    // A scale of 0 breaks the rule of its page, but the script doesn't open that page.
    settings.scale = 0;
    EXPECT_EQ(play("@ok"), QDialog::Accepted) << "a page that was never shown has no say";
}

TEST_F(Forms, APageIsBuiltFromTheLibraryThatItIsGiven) {
    const ResourceModule* const library = GetCurrentResources();
    // Makes the Slovenian library the current one, while the pointer above still leads to the
    // English one.
    const Speaking slovenian("TestResSlo.dll");
    PropertySheet sheet("Settings");
    EXPECT_EQ(sheet.addPage<DialogPage>(302, library).windowTitle(), "Scale");
    EXPECT_EQ(sheet.addPage<DialogPage>(302).windowTitle(), "Merilo");
    // One page without a layout makes the whole sheet incomplete.
    EXPECT_FALSE(sheet.addPage<DialogPage>(399).isComplete());
    EXPECT_FALSE(sheet.isComplete());
}

TEST_F(Forms, AWizardGoesWhereItsAnswersLead) {
    // Has pages for speed, scale and list, and takes the second out of the way when the speed is
    // above 100.
    struct Import : Wizard {
        explicit Import(Settings& edited) : Wizard("Import"), settings(edited) {
            addPage<BasicsPage>(settings);
            addPage<ScalePage>(settings);
            addPage<DialogPage>(303);
        }
        int pageAfter(int index) const override {
            // Reads the stored setting, so the page that is left must have stored its speed before
            // this is asked.
            return index == 0 && settings.speed > 100 ? 2 : Wizard::pageAfter(index);
        }
        // Fails at the first try and succeeds at the second, which the script meets as a refused
        // and then a done "finish".
        bool apply() override { return ++tries > 1; }

        Settings& settings;
        int tries = 0;
    };
    // A speed of 60 leads to the scale. Going back neither checks nor stores the invalid "x"
    // there, and 120 then leads from the first page straight to the list, the last one.
    EXPECT_EQ(host.Play(Import(settings), CanUse("back", false), CanUse("finish", false), "@set speed 0",
                        "@refused next", "@set speed 60", "@next", Shows("heading", "Scale"), "@set scale x",
                        "@back", "@set speed 120", "@next", Shows("heading", "List"), CanUse("next", false),
                        "@refused finish", "@finish"),
              QDialog::Accepted);
    EXPECT_EQ(settings.scale, 1000);
}
