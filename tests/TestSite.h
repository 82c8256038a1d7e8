#pragma once

#include "alignment/Alignment.h"
#include "alignment/curves/Cascade.h"
#include "alignment/curves/GradeBreak.h"
#include "alignment/curves/HorizontalCurve.h"
#include "alignment/route/Route.h"
#include "terrain/application/TerrainApplication.h"

// Short ways to lay out ground, axis and grade line.

// Points every `step` metres over a box, in the first surface.
template <typename Height>
void Survey(AcGePoint2d low, AcGePoint2d high, double step, Height heightAt) {
    c_ZeminApp& terrain = *GetZeminApp();
    const c_RuTrPovrsinaId surface = terrain.EnsureFirstPovrsina();
    for (double x = low.x; x <= high.x; x += step)
        for (double y = low.y; y <= high.y; y += step)
            terrain.AddImportedTocka(surface, {x, y, heightAt(x, y)}, {}, {});
}

inline c_RuTrTockaId SurveyPoint(const AcGePoint3d& point) {
    return GetZeminApp()->AddImportedTocka(GetZeminApp()->EnsureFirstPovrsina(), point, {}, {});
}

inline int CountCalculatedPoints() {
    int count = 0;
    for (const SkupTockType type : {SkupTockType::Triangulation, SkupTockType::Intersections})
        if (const c_RuTrSkupTock* group = GetZeminApp()->GetDefaultPovrsina()->FindSkupTockByType(type))
            count += group->GetTockaCount();
    return count;
}

// Appends a curve at each apex.
inline void LayAxis(c_RuMnAlignment& axis, const std::vector<c_Point2d>& apexes, double radius = 0,
                    double transition = 0) {
    axis.BeginUpdate();
    for (const c_Point2d& apex : apexes) {
        auto curve = std::make_unique<c_RuMnKrivLokPreh>(&axis, apex, radius, transition, transition);
        axis.InsertKrivina(nullptr, std::move(curve), false, false);
    }
    axis.EndUpdate();
}

// Appends a break at each (station, height). With `follow` the breaks keep their places in the plan, not
// their stations, when the axis changes.
inline void LayGradeLine(c_RuMnAlignment& gradeLine, const std::vector<c_Point2d>& breaks, double radius = 0,
                         bool follow = false) {
    gradeLine.BeginUpdate();
    for (const c_Point2d& point : breaks) {
        const c_RuMnAlgnPosDefinition position(&gradeLine.GetOwner()->GetOs(), point.x, follow);
        auto curve = std::make_unique<c_RuMnKrivVertLom>(&gradeLine, position, point.y, radius);
        gradeLine.InsertKrivina(nullptr, std::move(curve), false, false);
    }
    gradeLine.EndUpdate();
}

// Before the element of that index, or at the end.
inline void AddCascade(c_RuMnAlignment& gradeLine, int index, double stac, double from, double to) {
    const c_RuMnAlgnPosDefinition position(&gradeLine.GetOwner()->GetOs(), stac, true);
    gradeLine.InsertKrivina(gradeLine.GetKrivinaAt(index),
                            std::make_unique<c_RuMnKrivVertKaskada>(&gradeLine, position, from, to), true,
                            false);
}

// Calls `change` with the element of that index, within an edit.
template <typename Kind = c_RuMnKrivLokPreh, typename Change>
void EditCurve(c_RuMnAlignment& alignment, int index, Change change) {
    Kind& curve = dynamic_cast<Kind&>(*alignment.GetKrivinaAt(index));
    curve.BeginEdit();
    change(curve);
    curve.EndEdit();
}
