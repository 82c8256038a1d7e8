/*
 * Fills a design object's map with the element types of a road section, each with a layer and a
 * colour, and tells callers which group a type name belongs to. RegisterSectionTypes sends its
 * lists through a short-lived Registration, which splits each TypeName into its two side names and
 * asks the map for them one at a time. The sequence of these calls is therefore part of the
 * result, down to which side comes first. The questions at the end need no map: they compare a
 * name with the constant tables in Type.
 */
#include "xsection/calc/SectionTypes.h"

#include "alignment/route/Route.h"
#include "host/drawing/Colours.h"
#include "xsection/elements/ElementTypes.h"

namespace {

using namespace Colour;
using namespace Type;

constexpr int NoColour = 0;

// The loops below take the left name first, so swapping the two registers the right one first:
// PLOCNIK_DESNO before PLOCNIK_LEVO. Use the result for registration only, as indexing it by side
// gives the opposite name.
constexpr TypeName RightFirst(const TypeName& type) {
    return {type.right, type.left};
}

// Keeps a reference to the map, which must outlive it.
class Registration {
public:
    explicit Registration(c_RuMnPrElemTipMap& map) : m_map(map) {}

    // Without a layer, each type has one of its own name.
    void Lines(int colour, std::initializer_list<TypeName> types, std::string_view layer = {}) {
        // A shared name such as ZEMIN is asked for twice; the second request has to find the type
        // that the first one added.
        for (const TypeName& type : types)
            for (const Side side : BothSides)
                m_map.GetOrAddType(type[side], layer.empty() ? type[side] : layer, colour);
    }
    // Only the layer gets the prefix: the type OS1 lies on the layer PR_OS1 and is still found as
    // OS1.
    void Prefixed(int colour, std::initializer_list<TypeName> types) {
        for (const TypeName& type : types)
            for (const Side side : BothSides)
                m_map.GetOrAddType(type[side], "PR_" + std::string(type[side]), colour);
    }
    void Dimensions(std::initializer_list<TypeName> types) { Lines(NoColour, types, "RUVI_KOTA_HOR"); }
    void Quantities(int colour, std::initializer_list<TypeName> types) {
        for (const TypeName& type : types)
            for (const Side side : BothSides) m_map.GetOrAddAreaType(type[side], type[side], colour);
    }

private:
    c_RuMnPrElemTipMap& m_map;
};

}  // namespace

// The order gives the types of a new design object their numbers, and elements are evaluated by rising
// number.
void RegisterSectionTypes(c_RuMnPrElemTipMap& types) {
    Registration add(types);
    add.Lines(Magenta, {Ground});
    add.Lines(Cyan, {StrippedGround});
    add.Lines(Blue, {Ditch});
    add.Lines(Red, {Trench});
    add.Lines(Blue, {CutSlope, FillSlope, SubgradeSlope, Berm});
    add.Lines(Grey, {Swale, SwaleUnderside});
    add.Lines(Blue, {Shoulder});
    const auto carriageways = {&SingleCarriageway, &LeftCarriageway, &RightCarriageway};
    for (const CarriagewayTypes* carriageway : carriageways) {
        add.Lines(White, {carriageway->surface});
        for (const TypeName& layer : carriageway->asphaltUndersides) add.Lines(Red, {layer});
    }
    // A loop of its own, so that the base courses are numbered after the surfaces and asphalt of
    // all three carriageways. Merging it with the loop above would change the numbers in a new
    // design object.
    for (const CarriagewayTypes* carriageway : carriageways)
        add.Lines(Yellow, {carriageway->baseCourse, carriageway->upperBaseCourse});
    add.Lines(White, {Gutter, Kerb, KerbBed});
    add.Lines(Red,
              {RightFirst(Sidewalk), RightFirst(SidewalkSlab), RightFirst(SidewalkBase), RightFirst(Edging)});

    add.Quantities(100, {FillArea});
    add.Quantities(120, {CutArea});
    add.Quantities(140, {StrippedTopsoilArea});
    add.Quantities(220, {UpperBaseCourseArea});
    add.Quantities(180, {LowerBaseCourseArea});
    add.Quantities(205, {DitchArea});
    // Lengths are registered through the same call as areas.
    add.Quantities(Red, {RightFirst(SlopeLength), FoundationLength});

    add.Lines(Blue, {MedianShoulder, MedianGutter, MedianKerb, MedianKerbBed, MedianPaving,
                     MedianPavingUnderside, MedianTrench, MedianPipe, MedianBackfill, MedianGrass});
    add.Lines(NoColour, {QuantitiesLabel});
    add.Prefixed(Green, {SingleCarriageway.planumPoint});
    add.Prefixed(NoColour, {CutSlopeLabel, FillSlopeLabel, DitchBottomLabel});
    add.Dimensions({PlanumDimension, DitchDimension, SlopeDimension});

    add.Lines(Red, {Pipe});
    add.Lines(Grey, {SwaleInnerEdge, SwaleOuterEdge});
    // All four backfill types share the layer of the left pipe, DRENAZA_CEV_LEVO, those on the
    // right side of the road too.
    add.Lines(Red, {BackfillRightOfPipe, BackfillLeftOfPipe}, Pipe.left);
    add.Lines(Red, {RightFirst(EdgingBed), RightFirst(SidewalkSecondSlab)});

    add.Dimensions({BodyDimension, SidewalksDimension, CarriagewayDimension,
                    RightFirst(SidewalkOrSwaleDimension), RightFirst(EdgingDimension)});
    // Here the side is the outer loop: the three dimensions of the right lane come first, then
    // those of the left. RightFirst would alternate the sides instead.
    for (const Side side : {Side::Right, Side::Left})
        add.Dimensions({LaneDimension[side], FirstWideningDimension[side], SecondWideningDimension[side]});
    add.Dimensions({RightFirst(GutterDimension), RightFirst(BermDimension), RightFirst(ShoulderDimension)});

    add.Lines(Red, {RightFirst(SidewalkUpperBase)});
    add.Lines(Blue, {BermCover, CutSlopeCover, FillSlopeCover, SubgradeSlopeCover, ShoulderCover});
    add.Quantities(150, {FillCoverArea});
    add.Quantities(160, {SidewalkBaseArea, TrenchArea});
    // Kept apart from the fill cover of the same colour, because joining them would move the
    // numbers of the two areas between.
    add.Quantities(150, {CutCoverArea});

    // The road's own profile, on which every section is built.
    add.Prefixed(LightGrey, {AxisLine, Route::NiveletaName});
    add.Prefixed(Green, {AxisPoint});
}

// Comparing the left name is enough, as a surface has one name for both sides. The match is exact:
// ASFALT passes, ASFALTD1 doesn't.
bool IsCarriageway(std::string_view typeName) {
    return std::ranges::any_of(Type::Carriageways,
                               [&](const CarriagewayTypes& types) { return typeName == types.surface.left; });
}

bool IsBaseCourse(std::string_view typeName) {
    return std::ranges::any_of(Type::Carriageways, [&](const CarriagewayTypes& types) {
        return typeName == types.baseCourse.left || typeName == types.upperBaseCourse.left;
    });
}

// Fifteen names pass: three asphalt undersides and two base course lines for each of three
// carriageways. The surface itself doesn't.
bool IsUndersideOfLayer(std::string_view typeName) {
    return IsBaseCourse(typeName) ||
           std::ranges::any_of(Type::Carriageways, [&](const CarriagewayTypes& types) {
               return std::ranges::any_of(types.asphaltUndersides,
                                          [&](const TypeName& one) { return one.left == typeName; });
           });
}
