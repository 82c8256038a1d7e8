#pragma once

#include "platform/database/entities/Painter.h"
#include "road/plan/RoomForTexts.h"

// Collects the texts and the lines of what is drawn with it, for finding where there is room.
class SeenShapes final : public ShapePainter {
public:
    void path(const BulgePath& vertices, bool closed) override {
        paths.push_back(vertices);
        if (closed && vertices.size() > 2) paths.back().push_back(vertices.front());
    }
    bool beginText(const TextCorners& corners) override {
        texts.push_back(corners);
        return false;
    }
    void fill(const std::vector<BulgePath>&) override {}
    void unbounded(const AcGePoint2d&, const AcGeVector2d&, bool) override {}
    void point(const AcGePoint2d&) override {}

    // The straight pieces of all lines, in which an arc is its chord.
    std::vector<PlanLine> Pieces() const {
        std::vector<PlanLine> pieces;
        for (const BulgePath& path : paths)
            for (std::size_t i = 1; i < path.size(); ++i)
                pieces.push_back({path[i - 1].point, path[i].point});
        return pieces;
    }
    std::vector<AcGeBoundBlock2d> BoxesOfTexts() const {
        std::vector<AcGeBoundBlock2d> boxes;
        for (const TextCorners& corners : texts) boxes.push_back(BoxAround(corners));
        return boxes;
    }

    std::vector<TextCorners> texts;
    std::vector<BulgePath> paths;  // a closed one ends where it begins
};
