/*
 * Samples the height differences between new points and the existing ground, and reports their
 * range without the outer tenths if it lies wholly to one side.
 */
#include "terrain/files/AboveGround.h"

#include "terrain/application/TerrainPrompts.h"

#include <algorithm>

AboveGround CompareWithGround(c_RuTrPovrsina& surface, const AcGePoint3dArray& places) {
    constexpr std::size_t MostCompared = 10'000, Fewest = 10;
    constexpr double Least = 0.1;  // metres; other points of the same ground also lie a little beside it
    std::vector<double> above;
    // 25,000 places give a step of 3, so 8,334 are looked at.
    for (std::size_t i = 0; i < places.size(); i += 1 + places.size() / MostCompared) {
        const auto& [x, y, z] = places[i];
        c_RuTrTockaId there;
        double ground = 0;
        if (surface.FindTockaAtXY(x, y, there)) continue;
        if (surface.GetZ(x, y, ground)) above.push_back(z - ground);
        if (!surface.IsValid()) return {};  // without ground
    }
    if (above.size() < Fewest) return {};
    std::ranges::sort(above);
    // Of 50 sorted values these are numbers 5 and 44, counted from 0.
    const double least = above[above.size() / 10], most = above[above.size() - 1 - above.size() / 10];
    return least >= Least || most <= -Least ? AboveGround{least, most} : AboveGround();
}

void AboveGround::Print() const {
    // A reported range never has 0 as its least, so 0 means none.
    if (least != 0) PrintZeminText(ZeminText::PointsAboveGround, least, most);
}
