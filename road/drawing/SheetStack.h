#pragma once

#include "platform/database/objects/ObjectId.h"
#include "platform/geometry/Points.h"

#include <functional>
#include <vector>

// A sheet in the drawing, and the lines of its two frames.
struct SheetFrame {
    AcGeBoundBlock2d box;
    AcDbObjectIdArray lines;
};
// Those of the current picture, from the top.
std::vector<SheetFrame> FindSheetFrames();

// That sections keep on each side, at 1 : 100.
inline constexpr double AirAroundSection = 0.2;

// Around all that is drawn of them.
AcGeBoundBlock2d BoxAround(const AcDbObjectIdArray& entities);

// The sheets of cross sections that a road has at one place of the drawing, one below the other with a gap
// between them. They are known by their frames, which are the current picture, and so are those of an earlier
// sitting.
class SheetStack {
public:
    static constexpr std::string_view FrameLayer = "RUVI_PROKVIR";

    // The first sheet's top left corner is the origin, or lies to the right of it where others are in the
    // way. One that is drawn anew as it was stays in its place.
    SheetStack(const AcGePoint2d& origin, double gap);

    // These are of the sheets that were there before.
    bool HasNone() const { return m_before.empty(); }
    bool HasSheetAt(const AcGePoint2d& point) const;
    void Erase(const std::function<bool(const AcGeBoundBlock2d& sheet)>& isGone);

    // The top left corner for a new one: where one was that is gone, if it has room there, or else below the
    // last.
    AcGePoint2d FindPlace(double width, double height) const;
    void NoteDrawn(const AcGeBoundBlock2d& sheet);

private:
    AcGePoint2d FindFirstPlace(double width) const;
    AcGePoint2d BesideOthers(AcGePoint2d corner, double width) const;

    AcGePoint2d m_origin;
    double m_gap;
    std::vector<SheetFrame> m_before;
    std::vector<AcGeBoundBlock2d> m_gone;
    AcGeBoundBlock2d m_formerFirst;  // once all are gone
    AcGeBoundBlock2d m_lowestDrawn;
    std::vector<AcGeBoundBlock2d> m_others;  // the lines of all other sheets, in order from the left
};
