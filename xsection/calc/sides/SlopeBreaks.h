#pragma once

#include "xsection/calc/building/SectionSide.h"

// The breaks of a slope are given for a stretch of road, along which it is higher and lower. So it is defined
// with all of them, and each section shows those up to the ground.

// Lets a slope that is being built end with the first piece that meets the ground, and drops the breaks from
// there on. Gives the ways of the pieces, but for a last one that runs on from all breaks. Does nothing to a
// line without breaks, or one that the user has let end elsewhere. Before `from` it may pass through the
// ground.
std::vector<AcGeVector2d> EndOnGround(const SectionSide& side, Line slope, const PointRef& from);

// While it stands, the slopes that the user has changed in a section have only the breaks that the
// calculation has left them.
class ChangedSlopesOnGround {
public:
    ChangedSlopesOnGround(c_RuMnPrProfil& section, const c_RuRdPrecniCalculation2& calculation);
    ~ChangedSlopesOnGround();
    ChangedSlopesOnGround(const ChangedSlopesOnGround&) = delete;
    ChangedSlopesOnGround& operator=(const ChangedSlopesOnGround&) = delete;

private:
    struct Whole {
        c_RuMnPrElement* slope;
        c_RuMnPrPointArray points;
    };
    std::vector<Whole> m_whole;
};

// Gives a slope that the user has edited as it was shown the breaks that weren't. Where he has said how it
// goes on to the ground there are none. Does nothing to other elements.
void PutBackBreaks(c_RuMnPrElement& edited, const c_RuRdPrecniCalculation2& calculation);

// The same point, that goes on from another one: also the end of a slope that looks for the ground. Without a
// way it keeps its own.
std::unique_ptr<c_RuMnPrElemPoint> GoingOnFrom(const PointRef& base, const c_RuMnPrElemPoint& point,
                                               const std::optional<AcGeVector2d>& way = std::nullopt);
