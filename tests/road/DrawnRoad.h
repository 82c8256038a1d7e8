/*
 * Gives tests a road together with ways to read back what its drawing holds. The queries filter
 * the drawing's entities by layer, by attribute tag or by position, and hand out pointers or
 * copies of the texts. ReopenDrawing takes the drawing through a DXF file and back while the road
 * object stays in use, so entities have to be fetched again after it.
 */
#pragma once

#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "tests/TestRoad.h"

// A road, and what stands of it in the drawing.
class DrawnRoad : public TestRoad {
public:
    c_RuMnDesignNastavitve& Settings() const { return *Road().ChangeNastavitve(); }

    template <typename T = AcDbBlockReference>
    std::vector<const T*> On(std::string_view layer) const {
        return OnLayer<T>(layer);
    }

    // Of the blocks on the layer that have the attribute.
    std::vector<std::string> Values(std::string_view layer, std::string_view tag) const {
        std::vector<std::string> values;
        for (const AcDbBlockReference* block : On(layer))
            for (const auto& attribute : block->attributes())
                if (attribute->tag() == tag) values.push_back(attribute->textString());
        return values;
    }

    // Everything that is written in the drawing from that x on.
    std::vector<const AcDbText*> WrittenFrom(double x) const {
        std::vector<const AcDbText*> texts = All<AcDbText>();
        // A block's filled attributes count as texts too. Their bare pointers are good only as
        // long as the block stands.
        for (const AcDbBlockReference* block : All<AcDbBlockReference>())
            for (const auto& attribute : block->attributes())
                if (!attribute->textString().empty()) texts.push_back(attribute.get());
        std::erase_if(texts, [&](const AcDbText* text) { return text->position().x < x; });
        return texts;
    }

    static void ExpectNoneOnAnother(const std::vector<const AcDbText*>& texts) {
        std::vector<AcGeBoundBlock2d> boxes;
        for (const AcDbText* text : texts) {
            const AcGeBoundBlock2d box = text->geometricExtents().value().plan();
            // Each pass adds one box, so boxes[i] belongs to texts[i]. A text meets only those
            // before it, which checks each pair once.
            for (std::size_t i = 0; i < boxes.size(); ++i)
                EXPECT_TRUE(box.isDisjoint(boxes[i]))
                    << text->textString() << " covers " << texts[i]->textString() << " on " << text->layer();
            boxes.push_back(box);
        }
    }

    void ReopenDrawing() {
        const std::string path = m_folder / "road.dxf";
        std::string error;
        // A failed ASSERT leaves only this function, and the calling test goes on.
        ASSERT_TRUE(WriteDrawing(Database(), path, error)) << error;
        OpenNewDrawing();
        ASSERT_TRUE(GetDocumentManager().openDrawing(path, error)) << error;
    }

private:
    TemporaryFolder m_folder;
};
