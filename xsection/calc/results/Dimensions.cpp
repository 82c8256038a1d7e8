/*
 * Puts horizontal dimensions over the crown of a section: for the whole body, the carriageway, its
 * lanes and widenings, and the strips beside it. A width is given as two point references, which
 * AddWidth looks up in the profile before it makes a label, so a part that the section lacks gets
 * no width. The label has points of its own at both places and at the crown, and its description
 * refers to those. Where several parts may form an edge, Outermost picks the one that counts.
 */
#include "xsection/calc/results/Dimensions.h"

#include "xsection/calc/building/PointIds.h"
#include "xsection/calc/results/Earthworks.h"
#include "xsection/calc/results/Labels.h"
#include "xsection/descriptions/DimensionDescription.h"

namespace {

using namespace PointId;

// How high over the crown the dimensions stand, at 1 : 100.
constexpr double LaneRow = 2;
// The rows lie half a unit apart, so that widths which span the same offsets stand over one
// another: lanes at 2, parts at 2.5, and so on.
constexpr double PartsRow = 2.5;
constexpr double SidewalksRow = 3;
constexpr double BodyRow = 3.5;

constexpr TypeName Asphalt = Type::SingleCarriageway.surface;
constexpr auto Horizontal = c_RuMnPrOpisDimension::Direction::Horizontal;

struct Candidate {
    TypeName type;
    int id;
};

// The point of the last of them that the section has: they are listed from the axis outwards.
PointRef Outermost(const SectionSide& side, std::initializer_list<Candidate> candidates) {
    PointRef point;
    // There is no break on purpose: a later candidate replaces an earlier one. With both a berm
    // and a shoulder, OuterEdge gives the end of the shoulder. If none is there the reference
    // stays empty, and AddWidth then adds nothing.
    for (const Candidate& candidate : candidates)
        if (side.Find(candidate.type)) point = side.Point(candidate.type, candidate.id);
    return point;
}

struct NewDimension : NewLabel<c_RuMnPrOpisDimension> {
    NewDimension(const SectionSide& side, const TypeName& type)
        : NewLabel(side, type), crown(points.Append(At(side.Point(Asphalt, Crown)))) {}

    const PointRef crown;
};

// Nothing when one of the two is missing.
void AddWidth(const SectionSide& side, const TypeName& type, double row, const PointRef& a,
              const PointRef& b) {
    // This comes before the label is made, because the constructor of NewDimension already appends
    // the crown point.
    if (!side.profile.FindPoint(a) || !side.profile.FindPoint(b)) return;
    NewDimension dimension(side, type);
    const PointRef second = dimension.points.Append(At(b));
    const PointRef first = dimension.points.Append(At(a));
    dimension.description.SetPointsDimension(first, second, dimension.crown, {0, side.OnPaper(row), 0},
                                             Horizontal);
}

void AddWidthOf(const SectionSide& side, const TypeName& part, const TypeName& type) {
    AddWidth(side, type, PartsRow, side.Point(part, End), side.Point(part, Start));
}

PointRef OuterEdge(const SectionSide& side) {
    return Outermost(side, {{Asphalt, SecondWideningEdge[side.side]},
                            {Type::Edging, EdgingOuterTop},
                            {Type::Swale, SwaleOuterEdge},
                            {Type::Berm, End},
                            {Type::Shoulder, End}});
}

// The outer and the inner edge are chosen apart from each other. A kerb with a sidewalk is
// measured from the kerb's foot to the sidewalk's end; an edging alone has no inner edge here, so
// it gets no width.
void AddSidewalkOrSwale(const SectionSide& side) {
    AddWidth(side, Type::SidewalkOrSwaleDimension, PartsRow,
             Outermost(side, {{Type::Swale, SwaleOuterEdge},
                              {Type::Kerb, KerbOuterTop},
                              {Type::Sidewalk, End},
                              {Type::Edging, EdgingOuterTop}}),
             Outermost(side, {{Type::Swale, Start}, {Type::Kerb, KerbFoot}}));
}

void AddLanes(const SectionSide& side) {
    const auto edge = [&](const BySide<int>& id) { return side.Point(Asphalt, id[side.side]); };
    NewDimension lanes(side, Type::LaneDimension);
    // The lane is measured from the axis line itself, not from a point, and nothing is looked up
    // first. AddDimenzije must have made sure of the axis line and the asphalt.
    lanes.description.SetElementDimension(side.Type(Type::AxisLine), lanes.points.Append(At(edge(LaneEdge))),
                                          lanes.crown, {0, side.OnPaper(LaneRow), 0}, Horizontal);
    AddWidth(side, Type::FirstWideningDimension, LaneRow, edge(FirstWideningEdge), edge(LaneEdge));
    AddWidth(side, Type::SecondWideningDimension, LaneRow, edge(SecondWideningEdge), edge(FirstWideningEdge));
}

}  // namespace

void AddDimenzijaZunanjiTrup(c_RuRdPrecniCalculation2& calculation) {
    const SectionSide section(calculation, calculation.GetProfil(), Side::Left);
    if (!section.Find(Asphalt)) return;
    const auto onGround = [&](Side side) {
        // An open side has no slope and gives an empty reference, so the body gets no width unless
        // both sides reach the ground.
        const c_RuMnPrElement* const slope = SideSlopes(section.profile, side).Outermost();
        return slope ? slope->GetLastPointReference() : PointRef();
    };
    AddWidth(section, Type::BodyDimension, BodyRow, onGround(Side::Right), onGround(Side::Left));
}

void AddDimenzije(c_RuRdPrecniCalculation2& calculation) {
    const SectionSide left(calculation, calculation.GetProfil(), Side::Left), right = left.On(Side::Right);
    if (left.Type(Type::AxisLine).number == 0 || !left.Find(Asphalt)) return;

    AddWidth(left, Type::SidewalksDimension, SidewalksRow, OuterEdge(right), OuterEdge(left));
    AddWidth(left, Type::CarriagewayDimension, PartsRow, right.Point(Asphalt, SecondWideningEdge.right),
             left.Point(Asphalt, SecondWideningEdge.left));
    for (const SectionSide& side : {right, left}) AddWidthOf(side, Type::Gutter, Type::GutterDimension);
    for (const SectionSide& side : {right, left}) AddSidewalkOrSwale(side);
    for (const SectionSide& side : {right, left}) AddWidthOf(side, Type::Berm, Type::BermDimension);
    for (const SectionSide& side : {right, left}) AddWidthOf(side, Type::Shoulder, Type::ShoulderDimension);
    for (const SectionSide& side : {right, left}) AddLanes(side);
}
