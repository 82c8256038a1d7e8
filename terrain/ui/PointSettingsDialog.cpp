/*
 * Lets the user edit how the points of a surface are drawn. The constructor fills the controls
 * from the settings, the two buttons change only the controls, and accept checks everything before
 * it writes back. The settings are held by pointer and have to outlive the dialog.
 */
#include "terrain/ui/PointSettingsDialog.h"

#include "host/modules/ProgramDrawings.h"
#include "platform/os/Format.h"
#include "platform/os/Language.h"
#include "platform/os/Text.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/application/TerrainResources.h"
#include "terrain/model/PointSettings.h"

#include <QLineEdit>
#include <QPushButton>

#include <filesystem>

namespace {

// AutoCAD's colour numbers: 0 and 256 stand for the block's and the layer's colour, and they are
// also the limits of what ColourOfText takes.
constexpr int ByBlock = 0;
constexpr int ByLayer = 256;

std::string TextOfColour(int colour) {
    if (colour == ByBlock) return "BYBLOCK";
    if (colour == ByLayer) return "BYLAYER";
    return std::to_string(colour);
}

// None when the text is no colour.
std::optional<int> ColourOfText(std::string_view text) {
    if (text == "BYBLOCK") return ByBlock;
    if (text == "BYLAYER") return ByLayer;
    const auto number = ParseInteger(text);
    // So "7" gives 7 and "256" the same as BYLAYER, while "300" and "-1" give none.
    if (!number || *number < ByBlock || *number > ByLayer) return std::nullopt;
    return static_cast<int>(*number);
}

}  // namespace

// The constructor and accept both walk through this table, so a further text needs only an entry
// here and a control of that name.
const c_DlgNastavitveZemin::Field c_DlgNastavitveZemin::Fields[] = {
    {&c_RuTrTockaNastavitve::blockName, "blockName"}, {&c_RuTrTockaNastavitve::blockFile, "blockFile"},
    {&c_RuTrTockaNastavitve::layer, "layer"},         {&c_RuTrTockaNastavitve::heightTag, "heightTag"},
    {&c_RuTrTockaNastavitve::nameTag, "nameTag"},     {&c_RuTrTockaNastavitve::opisTag, "opisTag"}};

c_DlgNastavitveZemin::c_DlgNastavitveZemin(c_RuTrTockaNastavitve* settings, QWidget* parent)
    : Dialog(213, parent), m_settings(settings) {
    for (const Field& one : Fields) field(one.control)->setText(QString::fromStdString(settings->*one.text));
    field("colour")->setText(QString::fromStdString(TextOfColour(settings->colour)));
    connect(control<QPushButton>("browse"), &QPushButton::clicked, this,
            &c_DlgNastavitveZemin::ChooseBlockFile);
    connect(control<QPushButton>("chooseColour"), &QPushButton::clicked, this,
            &c_DlgNastavitveZemin::ChooseColour);
}

QLineEdit* c_DlgNastavitveZemin::field(const char* name) const {
    return control<QLineEdit>(name);
}

void c_DlgNastavitveZemin::ChooseBlockFile() {
    FileQuestion question;
    question.filter = "Drawings (*.dwg)|*.dwg|All files (*.*)|*.*||";
    question.defaultExtension = "dwg";
    question.folder = ZeminResources().DrawingsFolder();
    const std::optional<std::string> file = GetUserDialogs().chooseFile(question);
    if (!file) return;
    field("blockFile")->setText(QString::fromStdString(StoredDrawingPath(ZeminResources(), *file)));
    // The block is named after the file without folder and extension: "Point.dwg" gives "Point".
    field("blockName")->setText(QString::fromStdString(std::filesystem::path(*file).stem().string()));
}

void c_DlgNastavitveZemin::ChooseColour() {
    ColourQuestion question;
    // A text that is no colour opens the choice at ByBlock instead of stopping it.
    question.colour = ColourOfText(UpperCase(Trim(field("colour")->text().toStdString()))).value_or(ByBlock);
    question.layerColour = 0;
    if (const std::optional<int> colour = GetUserDialogs().chooseColour(question))
        field("colour")->setText(QString::fromStdString(TextOfColour(*colour)));
}

void c_DlgNastavitveZemin::accept() {
    if (field("blockName")->text().isEmpty()) {
        ZeminMessageBox(ZeminText::BlockNameIsEmpty, MessageButtons::Ok);
        return field("blockName")->setFocus();
    }
    const std::string colourText(Trim(field("colour")->text().toStdString()));
    // An empty field keeps the colour that the settings have.
    const std::optional<int> colour = colourText.empty() ? m_settings->colour : ColourOfText(colourText);
    if (!colour) {
        ZeminMessageBoxText(HostText("That is no colour: type its number or choose it from the list."),
                            MessageButtons::Ok);
        return;
    }
    // Kept for comparison, so that OK without any change doesn't mark the project as modified.
    const c_RuTrTockaNastavitve before = *m_settings;
    m_settings->colour = *colour;
    for (const Field& one : Fields) m_settings->*one.text = field(one.control)->text().toStdString();
    if (*m_settings != before) GetZeminApp()->SetModified(true);
    Dialog::accept();
}
