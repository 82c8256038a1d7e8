#pragma once

#include "xsection/calc/building/SectionSide.h"
#include "xsection/descriptions/BlockDescriptions.h"
#include "xsection/elements/LabelElements.h"

// An element of that type which holds a new description, numbered by the profile. The line takes the points
// at which it stands.
template <typename Description>
struct NewLabel {
    template <typename... Arguments>
    NewLabel(const SectionSide& side, const TypeName& type, Arguments... arguments)
        : NewLabel(side.profile.TakeDescriptionNumber(), side, type, arguments...) {}
    // With a number of the caller's.
    template <typename... Arguments>
    NewLabel(int number, const SectionSide& side, const TypeName& type, Arguments... arguments)
        : points(
              side.NewLine<c_RuMnPrElementOpis>(type, std::make_unique<Description>(number, arguments...))),
          description(static_cast<Description&>(
              *static_cast<c_RuMnPrElementOpis&>(points.Element()).GetDescription())) {}

    Line points;
    Description& description;
};

// The blocks of a slope's arrow, and of the list of areas and lengths.
c_BlockDesc FallArrow(bool fallsToTheRight);
c_BlockDesc QuantitiesBlock();
// Where that list stands in a section with these bounds and nothing else to go by.
NewPoint OverRightEnd(const AcGeBoundBlock2d& bounds, double paperFactor);

// The two ends of a piece of a line.
struct LinePiece {
    PointRef from;
    PointRef to;
};

// Of a line that runs from left to right. None when the section lacks it or its axis, or the two don't meet.
std::optional<LinePiece> FindPieceAtAxis(const SectionSide& section, const TypeName& line);

// Makes a new label the arrow that points down that piece, at its middle.
void MarkSlope(NewLabel<c_RuMnPrOpisBlockNaklon> label, const LinePiece& piece,
               c_RuMnPrOpisBlockNaklon::Format format);

// These label a section that is built and calculated.

// Its name and station, over the axis.
void AddNameBlock(const SectionSide& section, int numberOffset);
// An arrow with the fall of the formation at the axis.
void AddBaseCourseFallLabel(const SectionSide& section);
// The list of its areas and lengths.
void AddKolicineBlock(const SectionSide& section);
