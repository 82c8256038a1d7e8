#pragma once

#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "tests/TestRoad.h"

// A road, and what stands of it in the drawing.
class DrawnRoad : public TestRoad {
public:
    c_RuMnDesignNastavitve& Settings() const { return Road().GetNastavitve(); }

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

    void ReopenDrawing() {
        const std::string path = m_folder / "road.dxf";
        std::string error;
        ASSERT_TRUE(WriteDrawing(Database(), path, error)) << error;
        OpenNewDrawing();
        ASSERT_TRUE(GetDocumentManager().openDrawing(path, error)) << error;
    }

private:
    TemporaryFolder m_folder;
};
