#pragma once

#include "xsection/points/SectionPaths.h"

// A stretch of a section in which one contour lies over another. Both edges run from left to right.
struct Band {
    AcGePoint2dArray top;
    AcGePoint2dArray bottom;
};

// One height for each offset of a section: straight pieces, with steps and gaps between them. Areas are
// measured between two contours, so it doesn't matter in which order lines follow each other, or how often
// they cross.
class Contour {
public:
    // Goes down to the path wherever that lies lower or the contour has no height. The path may turn back.
    void LowerTo(SectionPath path);
    void LowerTo(const Contour& other) { LowerTo(other.m_pieces); }
    // Goes up to the path wherever that lies higher. The path runs from left to right, and adds no width.
    void RaiseTo(SectionPath path);
    Contour Between(double left, double right) const;

    // From left to right.
    std::vector<Band> BandsOver(const Contour& bottom) const;

private:
    struct Piece {
        double left, right;
        AcGePoint2d through;
        double gradient;

        AcGePoint2d At(double x) const { return {x, through.y + (x - through.x) * gradient}; }
    };
    using Pieces = std::vector<Piece>;

    // Of the part of a path that runs one way from its start, which is then taken off the path.
    static Pieces TakeRun(SectionPath& path);
    // Calls visit(left, right, a, b) for each stretch in which neither bends, ends or crosses the other. One
    // of the two pieces may be null.
    template <typename Visit>
    static void Sweep(const Pieces& first, const Pieces& second, Visit visit);
    void LowerTo(const Pieces& other);
    // Takes the piece that choose(a, b, aIsHigher) gives, or none.
    template <typename Choose>
    void Merge(const Pieces& other, Choose choose);

    Pieces m_pieces;  // from left to right
};
