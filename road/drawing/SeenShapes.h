#pragma once

#include "platform/database/entities/Painter.h"
#include "road/plan/RoomForTexts.h"

// Collects the texts and the lines of what is drawn with it, for finding where there is room.
class SeenShapes : public ShapePainter {
public:
    void path(const BulgePath& vertices, bool closed) override {
        for (std::size_t i = 1; i < vertices.size(); ++i)
            lines.push_back({vertices[i - 1].point, vertices[i].point});
        if (closed && vertices.size() > 2) lines.push_back({vertices.back().point, vertices.front().point});
    }
    bool beginText(const TextCorners& corners) override {
        texts.push_back(corners);
        return false;
    }
    void fill(const std::vector<BulgePath>&) override {}
    void unbounded(const AcGePoint2d&, const AcGeVector2d&, bool) override {}
    void point(const AcGePoint2d&) override {}

    std::vector<AcGeBoundBlock2d> BoxesOfTexts() const {
        std::vector<AcGeBoundBlock2d> boxes;
        for (const TextCorners& corners : texts) boxes.push_back(BoxAround(corners));
        return boxes;
    }

    std::vector<TextCorners> texts;
    std::vector<PlanLine> lines;  // the straight pieces of all, in which an arc is its chord
};
