/*
 * Turns the drawing of an entity into data that tests can compare, and offers helpers to fill
 * blocks and check extents. A Picture has its entity draw at once, in the constructor; colour,
 * layer and dashes are remembered as they are set and copied into the strokes that follow.
 */
#pragma once

#include "platform/database/Database.h"

#include <gtest/gtest.h>

// Remembers what entities give to a painter.
class Picture : public PlanPainter {
public:
    struct Stroke {
        BulgePath path;
        int colour;
        AcDbObjectId layer;
        std::vector<double> dashes;
        bool isFilled;
    };

    explicit Picture(const AcDbEntity& entity) { entity.draw(*this); }

    const std::vector<Stroke>& strokes() const { return m_strokes; }

    // The flag isn't kept, so two paths that differ only in it give equal strokes.
    void path(const BulgePath& vertices, bool) override { add(vertices, false); }
    void fill(const std::vector<BulgePath>& rings) override {
        for (const BulgePath& ring : rings) add(ring, true);
    }
    void point(const AcGePoint2d& position) override { add({{position, 0}}, false); }
    void setColour(int colour) override { m_colour = colour; }
    void setLayer(const AcDbObjectId& layer) override { m_layer = layer; }
    void setDashes(const std::vector<double>& dashes) override { m_dashes = dashes; }

private:
    void add(const BulgePath& path, bool isFilled) {
        m_strokes.push_back({path, m_colour, m_layer, m_dashes, isFilled});
    }

    std::vector<Stroke> m_strokes;
    // Stays -1 in strokes that come before the entity has set a colour.
    int m_colour = -1;
    AcDbObjectId m_layer;
    std::vector<double> m_dashes;
};

inline AcDbObjectId AddBlock(AcDbDatabase& drawing, std::string_view name) {
    auto block = std::make_unique<AcDbBlockTableRecord>();
    block->setName(name);
    return drawing.blocks().add(std::move(block));
}

inline AcDbObjectId AddTo(const AcDbObjectId& block, std::unique_ptr<AcDbEntity> entity) {
    return Opened<AcDbBlockTableRecord>(block)->appendEntity(entity);
}

// The values are deduced, so a point needs its type written out, as in AcGePoint3d{0, 0, 0}; bare
// braces wouldn't compile.
template <typename T, typename... Values>
AcDbObjectId AddTo(const AcDbObjectId& block, const Values&... values) {
    return AddTo(block, std::unique_ptr<AcDbEntity>(std::make_unique<T>(values...)));
}

// The box around an entity in the plan, as far as it is worth comparing.
inline void ExpectBox(const AcDbEntity& entity, const AcGePoint2d& min, const AcGePoint2d& max,
                      double tolerance = 1e-9) {
    const auto extents = entity.geometricExtents();
    // Leaves only this function when there are no extents; the calling test goes on.
    ASSERT_TRUE(extents);
    EXPECT_NEAR(extents->min.x, min.x, tolerance);
    EXPECT_NEAR(extents->min.y, min.y, tolerance);
    EXPECT_NEAR(extents->max.x, max.x, tolerance);
    EXPECT_NEAR(extents->max.y, max.y, tolerance);
}
