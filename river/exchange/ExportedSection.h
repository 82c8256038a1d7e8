#pragma once

#include "platform/geometry/Points.h"
#include "xsection/calc/Side.h"

#include <optional>
#include <span>

class c_RuMnPrProfilDef;
class c_RuRgRegulacijaObject;

struct c_HecRasPoint {
    AcGePoint3d place;
    double offset = 0;  // from the axis, positive to the right
};

// By rising offset.
using c_ListHecRasPoints = std::vector<c_HecRasPoint>;

// A cross section as a hydraulic calculation gets it.
struct ExportedSection {
    const c_RuMnPrProfilDef* section = nullptr;
    double stac = 0;
    // The ground, also where the banks cross it, with the points that are marked for export in place of what
    // was built over.
    c_ListHecRasPoints surface;
    // As fractions of the surface's length in the plan, from its right end. None unless both banks cross the
    // section's ground.
    std::optional<BySide<double>> banks;
    // They stand on one side of the channel, as after the axis has moved.
    bool isBesideBanks = false;
    // One stands in the bed or on its slope, which were dug there later, or where the river has eaten the
    // bank.
    bool hasBankInChannel = false;
    // A marked point has no place here, and is left out: a slope that doesn't meet the ground, say.
    bool lacksMarkedPoints = false;
    // A corner of the channel, or one between marked points, isn't marked itself, and what is exported runs
    // past it.
    bool leavesOutCorners = false;
};

// Calculates the section anew. None for one that doesn't lie on the axis.
std::optional<ExportedSection> ExportSection(c_RuRgRegulacijaObject& river, c_RuMnPrProfilDef& section);

// Those that cross another one in the plan, as on the inner side of a tight curve.
std::vector<const c_RuMnPrProfilDef*> FindCrossing(std::span<const ExportedSection> sections);
