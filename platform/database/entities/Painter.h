#pragma once

#include "platform/database/objects/ObjectId.h"
#include "platform/geometry/CurveOperations.h"

#include <array>

// The colour number by which a painter is asked to hide what lies behind: that of the empty drawing.
inline constexpr int ColourOfBackground = 257;

// What the entities of a block take from the reference that shows it.
struct BlockLook {
    AcDbObjectId layer;  // for what lies on layer "0"
    int colour = 0;
    const std::vector<double>* dashes = nullptr;
};

// Takes what an entity looks like from above. The drawing view, the picture of a script and the search for
// the entity under the cursor are painters.
class PlanPainter {
public:
    virtual ~PlanPainter() = default;

    // A line through vertices with bulges. Arcs stay exact, so that a painter can draw them at its own scale.
    virtual void path(const BulgePath& vertices, bool closed) = 0;
    // The inside of rings, each closed by itself; where rings lie in one another, every second is a hole.
    virtual void fill(const std::vector<BulgePath>& rings) = 0;
    // A line without an end: it goes on from its base in the direction, or both ways. A painter that doesn't
    // care gets a path longer than any drawing.
    virtual void unbounded(const AcGePoint2d& base, const AcGeVector2d& direction, bool bothWays);
    // A mark of one size whatever the scale.
    virtual void point(const AcGePoint2d& position) = 0;
    // The letters of a text come next, as paths within the box with these corners, lower left one first and
    // counter-clockwise. A painter that answers false gets no letters: it marks the place in its own way,
    // since at its scale nobody could read them.
    virtual bool beginText(const std::array<AcGePoint2d, 4>& /*corners*/) { return true; }

    // The reference in which entities are being drawn; null for those of the drawing itself.
    virtual const BlockLook* block() const { return nullptr; }

    // Whether it is told of colours, layers and linetypes.
    virtual bool seesLook() const { return true; }
    // Colour index for what follows: 1 to 255, 0 that of the block it stands in, 256 that of its layer,
    // 257 that of the background.
    virtual void setColour(int colour) = 0;
    // The layer for what follows, and its linetype's dashes and gaps (gaps negative, 0 a dot) in drawing
    // units; none for a full line.
    virtual void setLayer(const AcDbObjectId& layer) = 0;
    virtual void setDashes(const std::vector<double>& dashes) = 0;
};

// One for which only shapes count.
class ShapePainter : public PlanPainter {
public:
    bool seesLook() const final { return false; }
    void setColour(int) final {}
    void setLayer(const AcDbObjectId&) final {}
    void setDashes(const std::vector<double>&) final {}
};

// Finds the exact box around what it is given. Lines without an end don't count.
class MeasuringPainter final : public ShapePainter {
public:
    const AcGeBoundBlock2d& box() const { return m_box; }

    void path(const BulgePath& vertices, bool closed) override;
    void fill(const std::vector<BulgePath>& rings) override;
    void unbounded(const AcGePoint2d&, const AcGeVector2d&, bool) override {}
    void point(const AcGePoint2d& position) override { m_box.extend(position); }
    bool beginText(const std::array<AcGePoint2d, 4>& corners) override;

private:
    AcGeBoundBlock2d m_box;
};
