/*
 * Drives the dialogs for the rows of the section table with scripted answers, then checks the
 * road's own list and the drawn texts. The answers are used in order: those with @ work the
 * controls, picks and Esc answer the prompts in the drawing, and checks placed among them look at
 * a dialog while it is open. A row's dialog opens from the table's, so a change to a row is kept
 * only when both end with OK.
 */
#include "tests/xsedit/WalledSection.h"
#include "xsection/profile/TableRows.h"
#include "xsedit/table/SectionTableDialog.h"

namespace {

class SectionTable : public testing::Test, protected WalledSection {
protected:
    using Row = c_RuMnPrTableVrstica;

    // With two rows to begin with, a row that a test adds has index 2 and is #3 in the dialog.
    SectionTable() { Rows().resize(2); }

    c_RuMnPrTableVrsticaList& Rows() const { return *Road().ChangePrTabela(); }
    std::string Titles() const {
        std::string titles;
        for (const Row& row : Rows()) titles += row.title + "|";
        return titles;
    }
    template <typename... Inputs>
    void Edit(const Inputs&... inputs) {
        Ask([&] { EditPrTabelaForObject(Road()); }, inputs...);
    }
};

TEST_F(SectionTable, RowsAreCopiedMovedAndDeletedButKeptOnlyAfterOk) {
    Edit("@press delete", "@set own off", CanUse("add", false), "@cancel");
    EXPECT_EQ(Titles(), "Kota nivelete|Niveleta odmik od osi|");
    // Two rows and two copies, less two deletions, leave two. The untouched row keeps its stored
    // title, while the copy is named after the title as the dialog shows it.
    Edit("@press up", "@press copy", "@press down", "@press up", "@press copy", "@press delete",
         "@press delete", "@ok");
    EXPECT_EQ(Titles(), "Kota nivelete|Copy of Design level|");
}

TEST_F(SectionTable, NewRowShowsPointsThatArePickedInTheDrawing) {
    Edit("@press add", CanUse("pickPoints", false), "@set title Zid", "@set rowHeight tall",
         "@set byPoints on", CanUse("chooseTypes", false), "@press pickPoints", Wall(), Wall(3), Esc, "@ok",
         "@ok");
    ASSERT_EQ(Rows().size(), 3u);
    EXPECT_EQ(Rows()[2].rowHeight, 0);
    EXPECT_TRUE(Markers().empty());
    Redraw();
    // The wall's point 3 lies 2 m beyond the crown on a fall of 1 in 4, so its height is 103 - 0.5
    // = 102.5.
    EXPECT_EQ(std::ranges::count(All<AcDbText>(), "102.5", &AcDbText::textString), 1);

    // Cancel ends only the row's dialog, so these picks are dropped although the table itself ends
    // with OK.
    Edit("@select rows #3", "@open rows", "@press pickPoints", Wall(), Wall(3), Esc, "@cancel", "@ok");
    EXPECT_EQ(Rows()[2].points.size(), 1u);
}

// The values begin 10 cm on paper behind the table's left side, and the title 1 cm.
TEST_F(SectionTable, ALongTitleIsWrittenSmallerBeforeTheValues) {
    const auto titleOnPaper = [&](const std::string& title) {
        Rows()[0].title = title;
        Redraw();
        const auto texts = All<AcDbText>();
        const AcDbText& text = **std::ranges::find(texts, title, &AcDbText::textString);
        const auto box = text.geometricExtents();
        const double scale = Road().GetNastavitve().GetDouble(Setting::SectionScale);
        return std::pair(text.height() / scale, (box->max.x - box->min.x) / scale);
    };
    // titleHeight is in millimetres on paper and the measured height in metres, hence the 0.001.
    EXPECT_NEAR(titleOnPaper("Teren").first, 0.001 * Rows()[0].titleHeight, 1e-9);
    const auto [height, width] = titleOnPaper("Kota obstojecega terena v precnem profilu ceste");
    // Between 1 cm and 10 cm there are 9 cm for the title. It must end short of that, with letters
    // still over 1.5 mm high.
    EXPECT_LT(width, 0.085);
    EXPECT_GT(height, 0.0015);
}

TEST_F(SectionTable, TypesAreTickedAndNamedAsFarAsTheyFit) {
    Rows()[1].types = {TypeId("ZEMIN")};
    Edit(
        "@press edit",
        [] { EXPECT_TRUE(ShownBy("types").ends_with(";...") && ShownBy("types").size() <= 83); }, "@ok",
        "@select rows #2", "@press edit", "@press chooseTypes", "@select types ZID", "@check types on", "@ok",
        Shows("types", "ZID;Ground surface"), "@ok", "@ok");
    EXPECT_EQ(Rows()[1].types, (c_RuMnPrElemTipIdArray{TypeId("ZID"), TypeId("ZEMIN")}));
}

TEST_F(SectionTable, RowOfAnUnknownKindKeepsItsValues) {
    Rows()[0].kind = Row::Kind(7);
    // OK in both dialogs writes the row back, so whatever the dialog can't show has to come
    // through unchanged.
    Edit("@press edit", Shows("title", "Design level"), Shows("rowHeight", "1.5"), "@ok", "@ok");
    EXPECT_EQ(Rows()[0].kind, Row::Kind(7));
    EXPECT_EQ(Rows()[0].rowHeight, 1.5);
    EXPECT_FALSE(Rows()[0].types.empty());
}

}  // namespace
