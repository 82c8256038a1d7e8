/*
 * Gives tests a route with cross-sections that answers with whatever object kind the test puts in
 * `kind`, a site to build it on, and a way to move an apex of its axis.
 */
#pragma once

#include "tests/TestRoute.h"
#include "tests/TestSite.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/StationList.h"

// In files it passes for a road.
class TestSectionedRoute : public LeastRoute<SectionedRoute> {
public:
    using LeastRoute::LeastRoute;

    DesignObjectKind GetObjectKind() const override { return kind; }

    DesignObjectKind kind = DesignObjectKind::Road;
};

using SectionSite = TestSiteOf<TestSectionedRoute>;

// Lets the sections follow, as a road does.
inline void MoveApex(SectionedRoute& object, int index, const c_Point2d& to) {
    c_RuMnAlignment& axis = object.GetOs();
    EditCurve(axis, index, [&](c_RuMnKrivLokPreh& curve) { curve.SetTeme(to, false); });
    // Comes after the edit has ended, so the list is handed the element with its new apex.
    object.GetPrProfilDefSeznam().UpdateAfterAlignmentChange(&axis, AlignmentChange::Changed,
                                                             axis.GetKrivinaAt(index));
}
