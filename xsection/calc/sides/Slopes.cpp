#include "xsection/calc/sides/Slopes.h"

#include "xsection/calc/building/PointIds.h"

#include <cmath>

namespace {

// The underside of a surface's topsoil. Its inner and outer point look for their neighbours from each other,
// along the line; one that meets none lies under the surface's end.
struct Cover {
    Cover(const SectionSide& side, const TypeName& type, const Line& surface, const AcGeVector2d& outwards,
          double thickness)
        : line(side.NewLine(type)),
          inner(line.Append(Line::Later())),
          outer(line.Append(Line::Later())),
          m_surface(surface),
          m_outwards(outwards),
          m_thickness(thickness) {}

    NewPoint UnderStart() const { return Under(m_surface.First()); }
    NewPoint UnderEnd() const { return Under(m_surface.Last()); }
    void EndInwardsAt(c_RuMnPrElemTipIdArray neighbours) {
        line.Define(inner, FirstOf(UntilNearest(outer, -m_outwards, std::move(neighbours)), UnderStart()));
    }
    void EndOutwardsAt(c_RuMnPrElemTipIdArray neighbours) {
        line.Define(outer, FirstOf(UntilNearest(inner, m_outwards, std::move(neighbours)), UnderEnd()));
    }

    Line line;
    const PointRef inner;
    const PointRef outer;

private:
    // Square to the surface.
    NewPoint Under(const PointRef& point) const {
        const AcGeVector2d square(m_outwards.y, -m_outwards.x);
        return Along(point, m_outwards.x < 0 ? -square : square, m_thickness);
    }

    Line m_surface;
    AcGeVector2d m_outwards;
    double m_thickness;
};

// Of a shoulder or a berm.
void EndFlatCover(const SectionSide& side, Cover& cover) {
    using namespace Type;
    cover.EndInwardsAt(side.Types({KerbBed, Kerb, EdgingBed, Edging, SidewalkBase, SidewalkUpperBase}));
    cover.EndOutwardsAt(
        side.Types({FillSlope, CutSlope, FillSlopeCover, CutSlopeCover, SubgradeSlopeCover, SubgradeSlope}));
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

// Through its breaks, each a stretch of slope and a berm, and then on to the ground.
Line BuildSlope(const SectionSide& side, bool isCut, const PointRef& start, const AcGeVector2d& way) {
    Line slope = side.NewLine(isCut ? Type::CutSlope : Type::FillSlope);
    slope.Append(At(start));
    for (const c_RuRdLomiBrezine& step :
         SlopeValues(side).GetSlopeBreaks(isCut ? Parameter::CutSlopeBreaks : Parameter::FillSlopeBreaks)) {
        if (step.height != 0)
            slope.Append(ByHeight(slope.Last(), side.Outwards(step.slopeDx, step.slopeDy),
                                  isCut ? step.height : -step.height));
        if (step.bermWidth != 0)
            slope.Append(Across(slope.Last(), {step.slopeDx, -step.slopeDy}, side.Sign() * step.bermWidth));
    }
    slope.Append(Until(slope.Last(), way, side.Types({Type::Ground})));
    return slope;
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
    cover.line.Prepend(
        FirstOf(At(side.Point(Type::SwaleUnderside, PointId::SwaleOuterEdge)), At(cover.inner)));
    return berm.Last();
}

PointRef BuildBrezinaVkop(const SectionSide& side, const PointRef& start) {
    const AcGeVector2d way = side.Rising(SlopeValues(side).GetRatio(Parameter::CutSlope));
    const Line slope = BuildSlope(side, true, start, way);

    // Until the berm's topsoil has found it, it reaches far enough down to be found.
    constexpr double FarDown = 50;
    const c_RuMnPrElemTipIdArray bermCover = side.Types({Type::BermCover});
    Cover cover(side, Type::CutSlopeCover, slope, way, SlopeTopsoil(side));
    cover.line.Define(
        cover.inner,
        FirstOf(UntilNearest(cover.outer, -way, bermCover),
                If(c_RuMnPrElemPointIf_Condition_ElementExistance(bermCover, true),
                   Along(cover.outer, -way, FarDown)),
                ToHeightOf(cover.outer, -way, side.Point(Type::Ditch, PointId::Start)), cover.UnderStart()));
    cover.EndOutwardsAt(side.Types({Type::Ground}));
    cover.line.Prepend(
        FirstOf(Until(cover.inner, side.Inwards(), side.Types({Type::CutSlope})), At(cover.inner)));
    cover.line.Append(FirstOf(Until(cover.outer, way, side.Types({Type::Ground})), At(cover.outer)));
    return slope.Last();
}

PointRef BuildBrezinaNasip(const SectionSide& side, const PointRef& start) {
    const AcGeVector2d way = side.Falling(SlopeValues(side).GetRatio(Parameter::FillSlope));
    const Line slope = BuildSlope(side, false, start, way);

    Cover cover(side, Type::FillSlopeCover, slope, way, SlopeTopsoil(side));
    cover.EndInwardsAt(AboveFill(side));
    cover.EndOutwardsAt(side.Types({Type::Ground}));
    return slope.Last();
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

void BuildFillBeyondDitch(const SectionSide& side, const PointRef& start) {
    BuildSlope(side, false, start, BaseCourseSlope(side));
}
