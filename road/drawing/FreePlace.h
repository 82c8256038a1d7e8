#pragma once

#include "host/geometry/PolyLine2d.h"
#include "road/drawing/SeenShapes.h"

// Collects what is filled, too.
class SeenPicture final : public SeenShapes {
public:
    void fill(const std::vector<BulgePath>& rings) override {
        filled.insert(filled.end(), rings.begin(), rings.end());
    }

    AcGeBoundBlock2d GetBox() const;

    std::vector<BulgePath> filled;
};

// What a picture holds already, among which something else is to find its place.
class TakenPlaces {
public:
    void Add(const SeenPicture& shown);

    // Whether a line or a text runs into the box. What is filled may lie behind it.
    bool Cross(const AcGeBoundBlock2d& box) const;
    // The shortest way, in steps, on which the box comes to lie clear of all, and not below that height. As
    // long as it finds room within the picture, that gets no larger. Nothing when there is no room nearby.
    AcGeVector2d FindWayToRoom(const AcGeBoundBlock2d& box, double step, double lowest) const;

private:
    std::vector<TextCorners> m_texts;
    std::vector<PlanLine> m_lines;
    std::vector<c_PolyLine2d> m_filled;  // rings
};
