#pragma once

#include "xsection/calc/SectionTypes.h"
#include "xsection/calc/results/Contour.h"

class c_RuMnPrElemTipMap;
class c_RuMnPrElement;
class c_RuMnPrProfil;

// The lines of one carriageway that bound quantities.
struct PavementLines {
    TypeName asphaltUnderside;
    std::optional<TypeName> upperBaseCourse;  // none where the base course has one layer
    TypeName baseCourse;
};

// The slopes of one side that reach the ground. A fill with a ditch at its toe has both: the cut slope is the
// ditch's outer bank.
struct SideSlopes {
    SideSlopes() = default;
    SideSlopes(const c_RuMnPrProfil& profile, Side side);

    // Null for a side that is open.
    const c_RuMnPrElement* Main() const { return fill ? fill : cut; }
    const c_RuMnPrElement* Outermost() const { return cut ? cut : fill; }

    const c_RuMnPrElement* fill = nullptr;
    const c_RuMnPrElement* cut = nullptr;
};

// Measures a calculated section between its own lines. The earth is shaped to the formation: the underside of
// all that is laid on it, be it base course, concrete or topsoil. Where the formation lies over the stripped
// ground there is fill, where it lies under it there is cut; ditches and trenches are dug from the cut's
// bottom, and are no part of it. A section that has an open side has no earthworks.
class Earthworks {
public:
    // It is good until the profile is calculated again.
    Earthworks(const c_RuMnPrProfil& profile, std::span<const PavementLines> pavements);

    std::vector<Band> Fill() const;
    std::vector<Band> Cut() const;
    // Under the level of the ditch's inner edge.
    std::vector<Band> Ditch(Side side) const;
    // Of a drain.
    std::vector<Band> Trench(Side side) const;
    std::vector<Band> StrippedTopsoil() const;
    // Along the surface: where a ditch lies between a fill and the hillside, of the slopes on either side of
    // it.
    std::vector<Band> Slopes(Side side) const;
    // The topsoil that is laid on the shoulder and on what falls from it, down to the toe.
    std::vector<Band> FillCover(Side side) const;
    // That on the berm and the cut slope.
    std::vector<Band> CutCover(Side side) const;
    // As the fill, but out to the toes of its slopes. It stands on the bottoms of these.
    std::vector<Band> Foundation() const;
    std::vector<Band> UpperBaseCourse() const;
    std::vector<Band> LowerBaseCourse() const;

private:
    bool IsClosed() const { return m_slopes.left.Main() && m_slopes.right.Main(); }
    // Empty for an element that is missing or not calculated; good until the next call.
    SectionPath PathOf(std::string_view type) const;
    Contour ContourOf(std::string_view type) const;
    Contour ContourOf(TypeName PavementLines::*line) const;
    Contour ContourOf(std::initializer_list<TypeName> types, Side side) const;
    // Whether the formation runs out to that trench, and on over it.
    bool EndsBaseCourse(const AcGePoint2dArray& trench) const;
    // Of all but the carriageways' base courses and the trenches.
    Contour UndersideOverBaseCourse() const;
    Contour TopOfBaseCourse() const;
    Contour TopUnderTrenches(Contour top) const;
    Contour UndersideOfUpperBaseCourse() const;
    Contour Formation() const;
    // From the ditch's inner edge outwards; none without a ditch that is dug.
    std::optional<std::array<AcGePoint2d, 2>> LevelOverDitch(Side side) const;
    double EndOfFoundation(Side side) const;
    double EndOfFill(Side side) const;

    const c_RuMnPrProfil& m_profile;
    const c_RuMnPrElemTipMap* m_types;  // looked up once for all lines; null for a profile that stands alone
    std::span<const PavementLines> m_pavements;
    BySide<SideSlopes> m_slopes;
    std::vector<AcGePoint2dArray> m_trenches;  // each from the top of one wall to that of the other
};
