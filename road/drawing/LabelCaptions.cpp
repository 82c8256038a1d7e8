/*
 * Collects the captions of a label's block once and appends them to the tags and values of each
 * label, blanking a caption whose value is empty.
 */
#include "road/drawing/LabelCaptions.h"

#include "platform/database/entities/Blocks.h"
#include "platform/os/ShownNames.h"

#include <algorithm>

namespace {

constexpr std::string_view Prefix = "NAPIS_";

}  // namespace

LabelCaptions::LabelCaptions(const AcDbObjectId& block) {
    const Opened<AcDbBlockTableRecord> record(block);
    if (!record) return;
    for (const AcDbObjectId& id : record->entities()) {
        const Opened<AcDbAttributeDefinition> definition(id);
        if (!definition || definition->isConstant() || !definition->tag().starts_with(Prefix)) continue;
        m_tags.push_back(definition->tag());
        m_texts.push_back(ShownName(definition->textString()));
    }
}

void LabelCaptions::AddTo(Texts& tags, Texts& values) const {
    const std::size_t valueCount = tags.size();
    // Missing values become empty ones, so that the captions appended below stay level with their
    // tags.
    values.resize(valueCount);
    for (std::size_t i = 0; i < m_tags.size(); ++i) {
        // Taken anew each time, because push_back may move the tags. The search ends before the
        // captions already added.
        const auto end = tags.begin() + valueCount;
        const auto value = std::find(tags.begin(), end, m_tags[i].substr(Prefix.size()));
        const bool isLeftOut = value != end && values[value - tags.begin()].empty();
        tags.push_back(m_tags[i]);
        values.push_back(isLeftOut ? "" : m_texts[i]);
    }
}
