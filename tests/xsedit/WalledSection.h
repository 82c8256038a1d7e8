#pragma once

#include "tests/xsedit/DrawnSections.h"
#include "xsection/calc/building/PointPhrases.h"

// Drawn sections, of which that at 40 has a wall "ZID" that follows the axis: from (14, 99) up to its crown
// 1 m over the grade line at (14, 103), and on, falling, to (16, 102.5).
class WalledSection : public DrawnSite {
public:
    WalledSection() { AddWall(40); }

    void AddWall(double stac) {
        auto wall = std::make_unique<c_RuMnPrElement>(TypeId("ZID"));
        wall->AddPoint(Fixed(14, 99));
        const PointRef crown = wall->AddPoint(Across({TypeId("OS1"), 1}, {14, 1}, 14));
        wall->AddPoint(Across(crown, {4, -1}, 2));
        Profile(stac).AddElement(std::move(wall));
        Redraw();
    }
    AcGePoint3d Wall() const { return At(40, 14, 101); }
    AcGePoint3d Wall(int point) const { return Marker(40, "ZID", point); }

    // The blocks that stand at a place of the section at 40, each as its name and its attributes' texts.
    std::string BlocksAt(double offset, double height) const {
        std::string text;
        for (const AcDbBlockReference* block : All<AcDbBlockReference>()) {
            if (block->position().plan().distanceTo(At(40, offset, height).plan()) > 1e-6) continue;
            text += Opened<AcDbBlockTableRecord>(block->blockTableRecord())->name();
            for (const auto& attribute : block->attributes()) text += " " + attribute->textString();
        }
        return text;
    }

    // Gives up the command at each of its questions in turn, in each way. The section, the types and the
    // drawing must stay as they were.
    void ExpectNoTraceOfGivingUp(void (*command)(), const std::deque<UserInput>& answers) {
        const auto state = [this] {
            return std::tuple(Profile(40).GetFirstTmpl().GetElements().GetCount(), All().size(),
                              Road().GetPrElemTipMap().GetLastNumber(), Road().GetRevision());
        };
        const auto before = state();
        for (auto end = answers.begin(); end != answers.end(); ++end) {
            for (const UserInput& last : {UserInput(Esc), UserInput(Nowhere())}) {
                std::deque<UserInput> given(answers.begin(), end);
                if (last.kind == InputAnswer::Kind::Point && end->kind == InputAnswer::Kind::Typed) continue;
                given.push_back(last);
                Ask(command, given);
                EXPECT_EQ(state(), before) << "at question " << end - answers.begin();
            }
        }
    }
};
