/*
 * Reads terrain points from block references whose attributes hold the height as text.
 * AskPointBlocks settles everything first: the selection, the block, the tags and the height
 * window, with block name and height tag checked against what was selected. ReadPointBlocks then
 * goes through the selection, takes the place from each matching reference and the height from
 * TextsOf, and hands the point to the receiver. Names and tags are compared without regard to
 * case.
 */
#include "terrain/commands/PointBlocks.h"

#include "host/prompts/EditorInterface.h"
#include "platform/database/entities/Blocks.h"
#include "terrain/application/HeightsFound.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/application/TerrainPrompts.h"

#include <map>

namespace {

bool IsEveryBlock(std::string_view name) {
    return name.empty() || name == "*";
}

std::string BlockNameOf(const AcDbBlockReference& reference) {
    const Opened<AcDbBlockTableRecord> block(reference.blockTableRecord());
    return block ? block->name() : std::string();
}

bool IsReferenceTo(const AcDbBlockReference& reference, std::string_view block) {
    return IsEveryBlock(block) || EqualsNoCase(BlockNameOf(reference), block);
}

// The block definitions that a selection shows, by name in lower case.
class c_DataBlockRef_List {
public:
    explicit c_DataBlockRef_List(const AcDbObjectIdArray& selection) {
        for (const AcDbObjectId& id : selection) {
            const Opened<AcDbBlockReference> reference(id);
            if (!reference) continue;
            ++m_references;
            // The index makes the entry when it is missing, so the map has one for each
            // definition, however often that is placed, and its name is looked up the first time.
            std::string& name = m_names[reference->blockTableRecord()];
            if (name.empty()) name = LowerCase(BlockNameOf(*reference));
        }
    }

    std::size_t GetReferenceCount() const { return m_references; }
    std::size_t GetBlockCount() const { return m_names.size(); }
    bool FindName(std::string_view name) const {
        return std::any_of(m_names.begin(), m_names.end(),
                           [lower = LowerCase(name)](const auto& block) { return block.second == lower; });
    }

private:
    std::size_t m_references = 0;
    std::map<AcDbObjectId, std::string> m_names;
};

// Whether any reference to the block has an attribute of that tag.
bool SelectionHasBlockAttribute(const AcDbObjectIdArray& selection, std::string_view block,
                                std::string_view tag) {
    // One reference with the tag is enough. Others of the same block may lack it; ReadPointBlocks
    // leaves those out and tells of them.
    return std::any_of(selection.begin(), selection.end(), [&](const AcDbObjectId& id) {
        const Opened<AcDbBlockReference> reference(id);
        if (!reference || !IsReferenceTo(*reference, block)) return false;
        const auto& attributes = reference->attributes();
        return std::any_of(attributes.begin(), attributes.end(),
                           [&](const auto& attribute) { return EqualsNoCase(attribute->tag(), tag); });
    });
}

// What a reference says of its point.
struct PointTexts {
    std::string height;
    std::string name;
    std::string opis;
};

PointTexts TextsOf(const AcDbBlockReference& reference, const PointBlocks& blocks) {
    PointTexts texts;
    for (const auto& attribute : reference.attributes()) {
        const std::string& text = attribute->textString();
        const auto isOf = [&](std::string_view tag) { return EqualsNoCase(attribute->tag(), tag); };
        // When several attributes have the height tag, the first text is kept until a number
        // comes, and the last number wins: "abc", "312.5", "n/a" gives 312.5. If none is a number,
        // the first text that isn't empty stays, to be shown with what was left out.
        if (isOf(blocks.heightTag) && (texts.height.empty() || ParseReal(text))) texts.height = text;
        if (isOf(blocks.nameTag)) texts.name = text;
        if (isOf(blocks.opisTag)) texts.opis = text;
    }
    return texts;
}

// False when the user gives up. Enter leaves the answer as it is.
bool Ask(const std::string& prompt, std::string& answer) {
    std::string typed;
    GetEditorInterface().InitGet(0);
    const int result = GetEditorInterface().GetString(false, prompt, typed);
    if (result != RTNORM && result != RTNONE) return false;
    if (!typed.empty()) answer = typed;
    return true;
}

bool AskTag(ZeminText prompt, std::string& tag) {
    return Ask(ZeminPrompt(prompt, tag), tag);
}

bool AskBlockName(const c_DataBlockRef_List& selected, std::string& block) {
    while (Ask(ZeminPrompt(ZeminText::BlockNamePrompt, "*"), block)) {
        if (IsEveryBlock(block) || selected.FindName(block)) return true;
        // The refused name goes into the message and block is empty again, so that Enter still
        // means every block.
        PrintZeminText(ZeminText::BlockNotSelected, std::exchange(block, {}));
    }
    return false;
}

bool AskHeightTag(const PointBlocks& blocks, std::string& tag) {
    const std::string usual = tag;
    while (AskTag(ZeminText::HeightTagPrompt, tag)) {
        if (SelectionHasBlockAttribute(blocks.selection, blocks.block, tag)) return true;
        // Back to the usual tag, so that the next prompt offers that and not the mistyped one.
        // Enter is checked like other answers: a usual tag that no reference has is refused too.
        PrintZeminText(ZeminText::AttributeNotSelected, std::exchange(tag, usual));
    }
    return false;
}

}  // namespace

std::optional<PointBlocks> AskPointBlocks(const c_RuTrTockaNastavitve& settings, bool withNames) {
    PointBlocks blocks;
    while (SelectGroundInDrawing(ZeminText::SelectBlocks, blocks.selection)) {
        const c_DataBlockRef_List selected(blocks.selection);
        if (selected.GetReferenceCount() == 0) {
            PrintZeminText(ZeminText::NoBlockSelected);
            // Only a selection without blocks is asked for again; giving up a later question ends
            // the whole.
            continue;
        }
        PrintZeminText(ZeminText::BlocksSelected, selected.GetReferenceCount(), selected.GetBlockCount());

        blocks.heightTag = settings.heightTag;
        // The order matters: the height tag is looked for only on references to the block just
        // chosen. The tag passed here is a part of blocks itself, of which AskHeightTag reads only
        // selection and block.
        if (!AskBlockName(selected, blocks.block) || !AskHeightTag(blocks, blocks.heightTag)) return {};
        if (withNames) {
            blocks.nameTag = settings.nameTag;
            blocks.opisTag = settings.opisTag;
            if (!AskTag(ZeminText::NameTagPrompt, blocks.nameTag) ||
                !AskTag(ZeminText::DescriptionTagPrompt, blocks.opisTag))
                return {};
        }
        const std::optional<HeightWindow> heights = AskHeightWindow();
        if (!heights) return {};
        blocks.heights = *heights;
        return blocks;
    }
    return {};
}

int ReadPointBlocks(const PointBlocks& blocks, GroundReceiver& receiver) {
    int used = 0, outside = 0, added = 0;
    HeightsFound found;
    VisitSelection(blocks.selection, [&](const AcDbObjectId& id) {
        const Opened<AcDbBlockReference> reference(id);
        if (!reference || !IsReferenceTo(*reference, blocks.block)) return;
        ++used;
        const AcGePoint3d& place = reference->position();
        const PointTexts texts = TextsOf(*reference, blocks);
        // The height comes from the text alone; the z of the reference isn't used. A missing
        // attribute and a text that is no number are treated alike.
        const std::optional<double> height = ParseReal(texts.height);
        if (!height) {
            receiver.leftOut.Add(ZeminText::BlocksWithoutHeight, {place.plan(), texts.height});
        } else if (!blocks.heights.Contains(*height)) {
            // Both bounds belong to the window here, while ReadGround leaves out a block at the
            // upper one.
            ++outside;
        } else if (receiver.AddPoint(
                       c_RuTrTocka({place.x, place.y, *height}, true, texts.name, texts.opis))) {
            ++added;
            found.Add(*height);
        }
    });
    // Only points were handed over, so the refused lines don't matter. This has to come before the
    // total is told.
    added -= receiver.Finish().points;

    PrintZeminText(ZeminText::BlocksUsed, used, blocks.selection.size());
    if (outside > 0)
        PrintZeminText(ZeminText::BlocksOutOfRange, outside, blocks.heights.lowest, blocks.heights.highest);
    PrintLeftOut(receiver.leftOut);
    PrintZeminText(ZeminText::PointsAdded, added);
    found.Print();
    if (added > 0) GetZeminApp()->SetModified(true);
    return added;
}
