#include "xsection/calc/sides/Slopes.h"

#include "xsection/calc/building/PointIds.h"
#include "xsection/points/SectionPaths.h"

#include <cmath>

namespace {

// Lines at a flatter angle would meet too far away.
constexpr double LeastSine = 0.1;

// The underside of a surface's topsoil. Its inner and outer point look for their neighbours from each other,
// along the line; one that meets none lies under the surface's end.
struct Cover {
    Cover(const SectionSide& side, const TypeName& type, const Line& surface, const AcGeVector2d& outwards,
          double thickness)
        : line(side.NewLine(type)),
          inner(line.Append(Line::Later())),
          outer(line.Append(Line::Later())),
          firstWay(outwards),
          m_afterInner(outer),
          m_beforeOuter(inner),
          m_lastWay(outwards),
          m_surface(surface),
          m_sign(side.Sign()),
          m_thickness(thickness) {}

    // Bends under each break of the surface, whose pieces go these ways, from one of them on.
    void Follow(const std::vector<AcGeVector2d>& ways, int firstPiece = 0) {
        firstWay = ways[firstPiece];
        m_lastWay = ways.back();
        for (int i = firstPiece + 1; i < std::ssize(ways); ++i) {
            const AcGeVector2d before = IntoEarth(ways[i - 1]),
                               between = (before + IntoEarth(ways[i])).normal();
            // A sharper break would send the corner far into the earth.
            constexpr double LeastCosine = 0.5;
            const double depth = m_thickness / std::max(between.dot(before), LeastCosine);
            m_beforeOuter = line.Element().InsertPointBefore(
                outer, Along(m_surface.Element().GetPointReferenceAt(i), between, depth));
            if (i == firstPiece + 1) m_afterInner = m_beforeOuter;
        }
    }

    NewPoint UnderStart() const { return Along(m_surface.First(), IntoEarth(firstWay), m_thickness); }
    NewPoint UnderEnd() const { return Along(m_surface.Last(), IntoEarth(m_lastWay), m_thickness); }
    void EndInwardsAt(c_RuMnPrElemTipIdArray neighbours) {
        line.Define(inner,
                    FirstOf(UntilNearest(m_afterInner, -firstWay, std::move(neighbours)), UnderStart()));
    }
    void EndOutwardsAt(c_RuMnPrElemTipIdArray neighbours) {
        line.Define(outer,
                    FirstOf(UntilNearest(m_beforeOuter, m_lastWay, std::move(neighbours)), UnderEnd()));
    }

    Line line;
    const PointRef inner;
    const PointRef outer;
    AcGeVector2d firstWay;

private:
    // Square to a piece of the surface.
    AcGeVector2d IntoEarth(const AcGeVector2d& way) const {
        return AcGeVector2d(way.y, -way.x).normal() * m_sign;
    }

    PointRef m_afterInner;
    PointRef m_beforeOuter;
    AcGeVector2d m_lastWay;
    Line m_surface;
    double m_sign;
    double m_thickness;
};

// Of a shoulder or a berm.
void EndFlatCover(const SectionSide& side, Cover& cover) {
    using namespace Type;
    cover.EndInwardsAt(side.Types({KerbBed, Kerb, EdgingBed, Edging, SidewalkBase, SidewalkUpperBase}));
    cover.EndOutwardsAt(side.Types(
        {FillSlope, CutSlope, FillSlopeCover, CutSlopeCover, SubgradeSlopeCover, SubgradeSlope, Ditch}));
}

c_RuMnPrElemTipIdArray AboveFill(const SectionSide& side) {
    return side.Types({Type::KerbBed, Type::Shoulder, Type::Berm, Type::BermCover, Type::ShoulderCover});
}

const c_RuMnDataValFolder& SlopeValues(const SectionSide& side) {
    return side.Folder(ParameterFolder::Slopes);
}

double SlopeTopsoil(const SectionSide& side) {
    return SlopeValues(side).GetDouble(Parameter::SlopeThickness);
}

AcGeVector2d BaseCourseSlope(const SectionSide& side) {
    return side.Falling(side.calculation.GetCarriagewayFolder(side.side, ParameterFolder::BaseCourse)
                            .GetRatio(Parameter::BaseCourseFillSlope));
}

struct Slope {
    Line line;
    std::vector<AcGeVector2d> ways;  // of its pieces
};

// Each is a stretch of slope and a berm.
void AppendBreaks(const SectionSide& side, bool isCut, Line slope) {
    for (const c_RuRdLomiBrezine& step :
         SlopeValues(side).GetSlopeBreaks(isCut ? Parameter::CutSlopeBreaks : Parameter::FillSlopeBreaks)) {
        if (step.height != 0)
            slope.Append(ByHeight(slope.Last(), side.Outwards(step.slopeDx, step.slopeDy),
                                  isCut ? step.height : -step.height));
        if (step.bermWidth != 0)
            slope.Append(Across(slope.Last(), {step.slopeDx, -step.slopeDy}, side.Sign() * step.bermWidth));
    }
}

// The breaks are given for a stretch of road, along which the slope is higher and lower: it ends with the
// first piece that meets the ground, and that piece loses its end. Gives the ways of the pieces, and `way`
// for one more when none meets it.
std::vector<AcGeVector2d> DropBreaksBeyondGround(const SectionSide& side, Line slope,
                                                 const AcGeVector2d& way) {
    c_RuMnPrElement& element = slope.Element();
    AcGePoint2dArray places;
    if (element.GetPointCount() > 1) {
        side.profile.Calculate(true);
        side.profile.FindElement(element.GetElemTipId())->GetPoints2d(places);
    }
    const c_RuMnPrElement* const ground = side.Find(Type::Ground);
    std::vector<AcGeVector2d> ways;
    for (int i = 1; i < std::ssize(places); ++i) {
        ways.push_back(places[i] - places[i - 1]);
        if (!ground || !NearestCrossing(ground->GetPath(PathBuffer()), {places[i - 1], places[i]})) continue;
        while (element.GetPointCount() > i) element.RemovePoint(slope.Last());
        return ways;
    }
    ways.push_back(way);
    return ways;
}

// Through its breaks and on to the ground. Of two slopes that share their start, each ends only when it
// starts on its own side of the ground: the other might come out of a hillside, or run into one.
Slope BuildSlope(const SectionSide& side, bool isCut, const PointRef& start, const AcGeVector2d& way,
                 bool sharesStart) {
    Line line = side.NewLine(isCut ? Type::CutSlope : Type::FillSlope);
    line.Append(At(start));
    AppendBreaks(side, isCut, line);
    const Slope slope{line, DropBreaksBeyondGround(side, line, way)};

    NewPoint end = Until(line.Last(), slope.ways.back(), side.Types({Type::Ground}));
    constexpr double OnTheGround = 1e-9;
    const c_RuMnPrElemPointIf_Condition_RelHeight startsRight(start, side.Type(Type::Ground), !isCut,
                                                              OnTheGround);
    line.Append(sharesStart ? FirstOf(If(startsRight, std::move(end))) : std::move(end));
    return slope;
}

Slope BuildCutSlope(const SectionSide& side, const PointRef& start, bool sharesStart) {
    return BuildSlope(side, true, start, side.Rising(SlopeValues(side).GetRatio(Parameter::CutSlope)),
                      sharesStart);
}

// It has a joint before its inner point, which is left to the caller, and one more point after its outer one.
struct CutCover : Cover {
    CutCover(const SectionSide& side, const Slope& slope, int firstPiece)
        : Cover(side, Type::CutSlopeCover, slope.line, slope.ways.back(), SlopeTopsoil(side)),
          joint(line.Prepend(Line::Later())) {
        line.Append(FirstOf(Until(outer, slope.ways.back(), side.Types({Type::Ground})), At(outer)));
        Follow(slope.ways, firstPiece);
        EndOutwardsAt(side.Types({Type::Ground}));
    }

    const PointRef joint;
};

// From the foot of a cut slope to where its cover meets the berm's; none when they are parallel.
std::optional<AcGeVector2d> CornerWithBermCover(const SectionSide& side, const AcGeVector2d& slopeWay) {
    const c_RuMnDataValFolder& berm = side.Folder(ParameterFolder::Berm);
    const SlopeRatio fall = berm.GetRatio(Parameter::BermFall);
    const AcGeVector2d flat = side.Outwards(fall.run, fall.rise).normal(), steep = slopeWay.normal();
    const double sine = side.Sign() * flat.cross(steep);
    if (std::abs(sine) < LeastSine) return std::nullopt;
    return (flat * SlopeTopsoil(side) - steep * berm.GetDouble(Parameter::BermThickness)) * (1 / sine);
}

// The first piece of a ditch's bank that isn't all under the ditch's inner edge.
int FirstPieceOverDitch(const SectionSide& side, const Slope& bank, const PointRef& edge) {
    const std::optional<AcGePoint2d> level = side.Place(edge);
    int piece = 0;
    for (; level && piece + 1 < std::ssize(bank.ways); ++piece) {
        const auto end = side.Place(bank.line.Element().GetPointReferenceAt(piece + 1));
        if (!end || end->y > level->y) break;
    }
    return piece;
}

}  // namespace

PointRef BuildBankina(const SectionSide& side, const PointRef& start) {
    const c_RuMnDataValFolder& values = side.Folder(ParameterFolder::Shoulder);
    const double crossFall = std::abs(side.calculation.GetPrecniSklon(side.side));
    SlopeRatio fall = values.GetRatio(Parameter::ShoulderMinFall);
    if (fall.rise == 0 || std::abs(fall.rise) < crossFall * std::abs(fall.run)) fall = {crossFall, 1};
    const AcGeVector2d way = side.Falling(fall);

    Line shoulder = side.NewLine(Type::Shoulder);
    shoulder.Append(At(start));
    shoulder.Append(Across(shoulder.Last(), way, std::abs(values.GetDouble(Parameter::ShoulderWidth))));

    Cover cover(side, Type::ShoulderCover, shoulder, way,
                std::abs(values.GetDouble(Parameter::ShoulderThickness)));
    EndFlatCover(side, cover);
    cover.line.Prepend(FirstOf(
        At(side.Point(Type::SwaleUnderside, PointId::SwaleOuterEdge)),
        At(side.Point(Type::EdgingBed, PointId::EdgingBedOuterBottom)),
        At(side.Point(side.Pavement().asphaltUndersides.back(), PointId::SecondWideningEdge[side.side])),
        At(cover.inner)));
    return shoulder.Last();
}

PointRef BuildBerma(const SectionSide& side, bool atToe, const PointRef& start) {
    const c_RuMnDataValFolder& values = side.Folder(ParameterFolder::Berm);
    const SlopeRatio fall = values.GetRatio(Parameter::BermFall);
    const double rise = atToe ? -fall.rise : fall.rise;

    Line berm = side.NewLine(Type::Berm);
    berm.Append(At(start));
    berm.Append(Across(berm.Last(), {fall.run, rise}, side.Sign() * values.GetDouble(Parameter::BermWidth)));

    Cover cover(side, Type::BermCover, berm, side.Outwards(fall.run, rise),
                values.GetDouble(Parameter::BermThickness));
    EndFlatCover(side, cover);
    // At a toe it has nothing to do with what borders the carriageway.
    if (atToe) cover.line.Define(cover.inner, cover.UnderStart());
    Choices joint;
    if (!atToe) joint.Or(At(side.Point(Type::SwaleUnderside, PointId::SwaleOuterEdge)));
    cover.line.Prepend(joint.Or(At(cover.inner)).First());
    return berm.Last();
}

PointRef BuildBrezinaVkop(const SectionSide& side, const PointRef& start) {
    const Slope slope = BuildCutSlope(side, start, false);
    CutCover cover(side, slope, 0);
    cover.line.Define(cover.joint, FirstOf(Until(cover.inner, side.Inwards(), side.Types({Type::CutSlope})),
                                           At(cover.inner)));
    const bool hasBerm = side.profile.FindTmplElement(side.Type(Type::BermCover));
    const auto corner = hasBerm ? CornerWithBermCover(side, cover.firstWay) : std::nullopt;
    cover.line.Define(cover.inner,
                      corner ? Along(slope.line.First(), *corner, corner->length()) : cover.UnderStart());
    return slope.line.Last();
}

PointRef BuildBrezinaNasip(const SectionSide& side, const PointRef& start) {
    const Slope slope =
        BuildSlope(side, false, start, side.Falling(SlopeValues(side).GetRatio(Parameter::FillSlope)), false);
    Cover cover(side, Type::FillSlopeCover, slope.line, slope.ways.back(), SlopeTopsoil(side));
    cover.Follow(slope.ways);
    cover.EndInwardsAt(AboveFill(side));
    cover.EndOutwardsAt(side.Types({Type::Ground}));
    return slope.line.Last();
}

PointRef BuildBrezinaNasipPosteljica(const SectionSide& side, const PointRef& start) {
    constexpr double LengthWithoutFormation = 10;
    const AcGeVector2d way = BaseCourseSlope(side);
    Line slope = side.NewLine(Type::SubgradeSlope);
    const PointRef top = slope.Append(At(start));
    slope.Append(FirstOf(Until(top, way, side.Types({side.Pavement().baseCourse})),
                         Along(top, way, LengthWithoutFormation)));

    const PointRef ditch = side.Point(Type::Ditch, PointId::Start);
    Cover cover(side, Type::SubgradeSlopeCover, slope, way, SlopeTopsoil(side));
    cover.EndInwardsAt(AboveFill(side));
    cover.line.Define(cover.outer,
                      FirstOf(ToHeightOf(cover.inner, way, ditch),
                              Until(cover.inner, way, side.Types({Type::Ground})), cover.UnderEnd()));
    cover.line.Append(FirstOf(At(ditch), At(cover.outer)));
    return slope.Last();
}

// The ditch moves while the section is calculated, until it has found the formation. So its bank's topsoil is
// measured from the bank: two ends that look for each other would stay where they first met.
PointRef BuildCutBeyondDitch(const SectionSide& side, const PointRef& start) {
    const Slope bank = BuildCutSlope(side, start, true);
    const PointRef edge = side.Point(Type::Ditch, PointId::Start);
    CutCover cover(side, bank, FirstPieceOverDitch(side, bank, edge));
    cover.line.Define(cover.joint, FirstOf(Until(edge, side.Outwards(), side.Types({Type::CutSlope})),
                                           At(bank.line.Last())));

    constexpr double LeastDepth = 1e-6;
    const double width = SlopeTopsoil(side) / std::max(cover.firstWay.normal().y, LeastSine);
    const c_RuMnPrElemPointIf_Condition_RelHeight isInGround(cover.joint, side.Type(Type::Ground), false,
                                                             -LeastDepth);
    cover.line.Define(cover.inner,
                      FirstOf(If(isInGround, Across(cover.joint, side.Outwards(), width)), At(cover.joint)));
    return bank.line.Last();
}

void BuildFillBeyondDitch(const SectionSide& side, const PointRef& start) {
    side.Remove({Type::FillSlopeCover});
    BuildSlope(side, false, start, BaseCourseSlope(side), true);
}
