/*
 * Edits a block description in a property sheet of two pages: one binds the block's name, file,
 * layer, angle and scales, the other keeps the list of attributes. An attribute is edited in a
 * small dialog of its own, which suggests the tags found in the named block. The first page is set
 * to store at OK, while the second changes the attribute vector as soon as a row is added, edited
 * or deleted, and then fills its list again.
 */
#include "road/ui/shared/BlockDialog.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/modules/ProgramDrawings.h"
#include "host/text/PathParts.h"
#include "model/application/DesignResources.h"
#include "model/values/BlockDescription.h"
#include "model/values/ValueId.h"
#include "platform/os/Format.h"
#include "platform/window/controls/ReportList.h"
#include "platform/window/dialogs/PropertySheet.h"

namespace {

enum class BlockDialogText { Tag = 3994, Kind = 3995, SelectDataType = 52001 };

// The value of an entry is its index: size() is read before the entry is added, so three names get
// 0, 1 and 2.
std::vector<ComboEntry> EntriesOf(const std::vector<std::string>& names) {
    std::vector<ComboEntry> entries;
    for (const std::string& name : names) entries.emplace_back(name, entries.size());
    return entries;
}

// A scale of 0 is shown as an empty field, which emptyIsZero() at the binding turns back into 0;
// 0.5 is shown as 0.500.
std::string ReferenceScaleText(double scale) {
    return scale == 0 ? std::string() : FormatText("%.3lf", scale);
}

class c_DlgAttrDesc : public Dialog {
public:
    c_DlgAttrDesc(c_BlockAttributeDesc& attribute, const c_DataDescArray& kinds, std::string_view blockName,
                  QWidget* parent)
        : Dialog(2042, parent) {
        std::vector<ComboEntry> offered;
        for (const DataType kind : kinds) offered.emplace_back(c_DataDesc::GetTypeName(kind), kind);
        bindCombo("kind", offered, attribute.kind);

        std::vector<std::string> tags;
        // Without a block name there is no block to ask, so no tags are suggested.
        if (!blockName.empty()) GetGraphicalInterface().GetBlockAttributeTags(blockName, tags);
        fillCombo("tag", EntriesOf(tags));
        bindText("tag", attribute.tag);
    }

private:
    bool check() override {
        // Kind and tag are both required. The kind comes first, so when both are lacking the user
        // is told about the kind.
        if (!chosen("kind")) return refuse("kind", LoadRuviString(BlockDialogText::SelectDataType));
        return !text("tag").empty() || refuse("tag");
    }
};

class c_DlgBlockDefPageMain : public DialogPage {
public:
    explicit c_DlgBlockDefPageMain(c_BlockDesc& block) : DialogPage(2046) {
        storeAtOk();
        std::vector<std::string> names;
        GetGraphicalInterface().GetBlockNames(names);
        fillCombo("name", EntriesOf(names));
        bindText("name", block.blockName).notEmpty();
        bindText("file", block.fileName);
        bindText("layer", block.layer).notEmpty();
        bindNumber("angle", block.angle, "%.3lf");
        bindRadios({{"fixed", BlockAngleMode::Fixed}, {"fromDirection", BlockAngleMode::FromDirection}},
                   block.angleMode);
        bindNumber("scale", block.scale, "%.3lf").positive();
        bindNumber("referenceScale", block.referenceScale, NumberFormat(ReferenceScaleText))
            .emptyIsZero()
            .notNegative();
        onClick("browse", [this] { chooseFile(); });
    }

private:
    void chooseFile() {
        FileQuestion question;
        question.filter = "Drawings (*.dwg)|*.dwg|All files (*.*)|*.*||";
        question.defaultExtension = "*.dwg";
        question.folder = RuviResources().Folder();
        const std::optional<std::string> path = GetUserDialogs().chooseFile(question);
        std::string name;
        // Both fields are set only after this, so a cancelled choice or a path that can't be split
        // leaves them as they were.
        if (!path || !ReplacePathParts(*path, name, "", "", nullptr, "")) return;
        setText("file", StoredDrawingPath(RuviResources(), *path));
        setText("name", name);
    }
};

class c_DlgBlockDefPageAttributes : public DialogPage {
public:
    c_DlgBlockDefPageAttributes(c_BlockDesc& block, const c_DataDescArray& kinds)
        : DialogPage(2047), m_block(block), m_kinds(kinds) {
        m_list.setColumns(
            {{LoadRuviString(BlockDialogText::Tag), 100}, {LoadRuviString(BlockDialogText::Kind), 100}});
        onClick("add", [this] { addAttribute(); });
        onClick("edit", [this] { editFocused(); });
        onClick("delete", [this] { deleteFocused(); });
        m_list.onDoubleClick([this] { editFocused(); });
        fillList();
    }

private:
    void fillList() {
        m_list.refill([this] {
            for (const c_BlockAttributeDesc& attribute : m_block.attributes)
                m_list.addRow({attribute.tag, c_DataDesc::GetTypeName(attribute.kind)});
        });
    }

    bool edit(c_BlockAttributeDesc& attribute) {
        return c_DlgAttrDesc(attribute, m_kinds, m_block.blockName, this).run() == QDialog::Accepted;
    }

    void addAttribute() {
        // Edited as a local value, so Cancel adds nothing to the block.
        c_BlockAttributeDesc attribute;
        if (!edit(attribute)) return;
        m_block.attributes.push_back(attribute);
        fillList();
    }

    void editFocused() {
        // The row serves as the attribute's index, which holds because fillList() adds the rows in
        // the vector's order. A negative row means that none is focused.
        if (const int row = m_list.focusedRow(); row >= 0 && edit(m_block.attributes[row])) fillList();
    }

    void deleteFocused() {
        const int row = m_list.focusedRow();
        if (row < 0) return;
        m_block.attributes.erase(m_block.attributes.begin() + row);
        fillList();
    }

    c_BlockDesc& m_block;
    const c_DataDescArray& m_kinds;
    ReportList& m_list = place<ReportList>("attributes");
};

}  // namespace

bool ShowDlgBlockDef(c_BlockDesc& block, const c_DataDescArray& offered) {
    // Declared before the sheet, so it is still in force while the pages load their texts and
    // until the sheet is gone.
    const c_Ruvi_ResourceOverride resources;
    PropertySheet sheet(2088);
    sheet.addPage<c_DlgBlockDefPageMain>(block);
    sheet.addPage<c_DlgBlockDefPageAttributes>(block, offered);
    return sheet.run() == QDialog::Accepted;
}
