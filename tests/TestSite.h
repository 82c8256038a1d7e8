#pragma once

#include "alignment/Alignment.h"
#include "alignment/curves/GradeBreak.h"
#include "alignment/curves/HorizontalCurve.h"
#include "model/design/DesignObject.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/stations/StationList.h"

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

// Appends a break at each (station, height).
inline void LayGradeLine(c_RuMnAlignment& gradeLine, const std::vector<c_Point2d>& breaks,
                         double radius = 0) {
    gradeLine.BeginUpdate();
    for (const c_Point2d& point : breaks) {
        const c_RuMnAlgnPosDefinition position(&gradeLine.GetOwner()->GetOs(), point.x, false);
        auto curve = std::make_unique<c_RuMnKrivVertLom>(&gradeLine, position, point.y, radius);
        gradeLine.InsertKrivina(nullptr, std::move(curve), false, false);
    }
    gradeLine.EndUpdate();
}

// And lets the sections follow, as a road does.
inline void MoveApex(c_RuMnDesignObject& object, int index, const c_Point2d& to) {
    auto& curve = static_cast<c_RuMnKrivLokPreh&>(*object.GetOs().GetKrivinaAt(index));
    curve.BeginEdit();
    curve.SetTeme(to, false);
    curve.EndEdit();
    object.GetPrProfilDefSeznam().UpdateAfterAlignmentChange(&object.GetOs(), AlignmentChange::Changed,
                                                             &curve);
}
