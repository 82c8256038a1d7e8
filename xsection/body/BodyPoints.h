#pragma once

#include "model/values/FlagList.h"
#include "xsection/route/SectionedRoute.h"

#include <optional>

// What the lines in plan, profile and space are built from.

// The marked points, as (type number, point id), and while slopes are hatched also both ends of every ditch
// and slope, and of the user's hatches.
c_FlagList ChooseBodyPoints(const SectionedRoute& owner, MarkedPoints marked);

// A cross section that can be part of the body: it lies on the axis, and the grade line reaches it.
struct BodySection {
    static std::optional<BodySection> Of(const c_RuMnPrProfilDef& definition);

    const c_RuMnPrProfil* profile = nullptr;
    double stac = 0;
    double direction = 0;  // of the axis
    double height = 0;     // of the grade line
};
