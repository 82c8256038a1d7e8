#include "xsection/calc/sides/Slopes.h"

#include "xsection/calc/building/EditedLines.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/calc/sides/SlopeBreaks.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/stations/ProfileDefinition.h"

#include <cmath>

namespace {

// Lines at a flatter angle would meet too far away.
constexpr double LeastSine = 0.1;

struct Surface {
    Line line;
    std::vector<AcGeVector2d> ways;  // of its pieces
};

// As it lies; none when it has no place.
std::vector<AcGeVector2d> WaysOf(const SectionSide& side, Line line) {
    side.Calculate();
    AcGePoint2dArray places;
    side.profile.FindElement(line.Element().GetElemTipId())->GetPoints2d(places);
    std::vector<AcGeVector2d> ways;
    for (std::size_t i = 1; i < places.size(); ++i) ways.push_back(places[i] - places[i - 1]);
    return ways;
}

// The user may have changed the surface in this section. What is built on it follows the one that is drawn.
Surface AsDrawn(const SectionSide& side, const Surface& built) {
    const c_RuMnPrProfilDef* const section = side.profile.GetProfilDef();
    const c_RuMnPrElemTipId type = built.line.Element().GetElemTipId();
    const c_RuMnPrElement* const changed = section ? section->GetProfil().FindTmplElement(type) : nullptr;
    if (!changed) return built;

    auto original = built.line.Element().Clone();
    Surface drawn{side.Put(CopyAsLaid(*changed, *original)), {}};
    EndOnGround(side, drawn.line, drawn.line.First());
    drawn.ways = WaysOf(side, drawn.line);
    if (drawn.ways.empty()) return {side.Put(std::move(original)), built.ways};
    side.calculation.KeepWholeSlope(*changed);
    return drawn;
}

// The underside of a surface's topsoil. Its inner and outer point look for their neighbours from each other,
// along the line; one that meets none lies under the surface's end.
struct Cover {
    Cover(const SectionSide& side, const TypeName& type, const Surface& surface, double thickness)
        : line(side.NewLine(type)),
          inner(line.Append(Line::Later())),
          outer(line.Append(Line::Later())),
          firstWay(surface.ways.front()),
          m_afterInner(outer),
          m_beforeOuter(inner),
          m_surface(surface),
          m_sign(side.Sign()),
          m_thickness(thickness) {}

    // Bends under each break of the surface, from one of its pieces on.
    void Follow(int firstPiece = 0) {
        const std::vector<AcGeVector2d>& ways = m_surface.ways;
        firstWay = ways[firstPiece];
        for (int i = firstPiece + 1; i < std::ssize(ways); ++i) {
            const AcGeVector2d before = IntoEarth(ways[i - 1]),
                               between = (before + IntoEarth(ways[i])).normal();
            // A sharper break would send the corner far into the earth.
            constexpr double LeastCosine = 0.5;
            const double depth = m_thickness / std::max(between.dot(before), LeastCosine);
            m_beforeOuter = line.Element().InsertPointBefore(
                outer, Along(m_surface.line.Element().GetPointReferenceAt(i), between, depth));
            if (i == firstPiece + 1) m_afterInner = m_beforeOuter;
        }
    }

    NewPoint UnderStart() const { return Along(m_surface.line.First(), IntoEarth(firstWay), m_thickness); }
    NewPoint UnderEnd() const { return Along(m_surface.line.Last(), IntoEarth(LastWay()), m_thickness); }
    void EndInwardsAt(c_RuMnPrElemTipIdArray neighbours) {
        line.Define(inner,
                    FirstOf(UntilNearest(m_afterInner, -firstWay, std::move(neighbours)), UnderStart()));
    }
    void EndOutwardsAt(c_RuMnPrElemTipIdArray neighbours) {
        line.Define(outer,
                    FirstOf(UntilNearest(m_beforeOuter, LastWay(), std::move(neighbours)), UnderEnd()));
    }
    // On the ground beside the surface's own end. The cover may have passed under a hump before, and go on
    // under a dip into the next hillside.
    void EndBesideSurface(const c_RuMnPrElemTipId& ground) {
        line.Define(outer, FirstOf(MeetingNear(m_surface.line.Last(), m_thickness / LeastSine, m_beforeOuter,
                                               LastWay(), {ground}),
                                   UnderEnd()));
    }
    // From the outer point back to the surface; none where it lies beyond that.
    NewPoint BackToSurface() const {
        return Until(outer, -IntoEarth(LastWay()), {m_surface.line.Element().GetElemTipId()});
    }

    Line line;
    const PointRef inner;
    const PointRef outer;
    AcGeVector2d firstWay;

private:
    const AcGeVector2d& LastWay() const { return m_surface.ways.back(); }
    // Square to a piece of the surface.
    AcGeVector2d IntoEarth(const AcGeVector2d& way) const {
        return AcGeVector2d(way.y, -way.x).normal() * m_sign;
    }

    PointRef m_afterInner;
    PointRef m_beforeOuter;
    Surface m_surface;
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

// In old workspaces a berm on its own has its fall in the place of a slope.
SlopeRatio BermFallOf(const c_RuRdLomiBrezine& step) {
    return step.height != 0 ? SlopeRatio{step.bermDy, step.bermDx}
                            : SlopeRatio{step.slopeDy, std::abs(step.slopeDx)};
}

AcGeVector2d BaseCourseSlope(const SectionSide& side) {
    return side.Falling(side.calculation.GetCarriagewayFolder(side.side, ParameterFolder::BaseCourse)
                            .GetRatio(Parameter::BaseCourseFillSlope));
}

// Each is a stretch of slope and a berm. Their sizes may have been typed with a minus, as what leads down.
// From the last point on, before the line's end. Gives the last break, or that point.
PointRef InsertBreaks(const SectionSide& side, bool isCut, Line slope, PointRef last,
                      const c_RuRdLomiBrezineList& breaks) {
    const auto insert = [&](NewPoint point) {
        last = slope.Insert(slope.Element().GetPointCount() - 1, std::move(point));
    };
    for (const c_RuRdLomiBrezine& step : breaks) {
        const double height = std::abs(step.height), width = std::abs(step.bermWidth);
        const SlopeRatio ratio{step.slopeDy, std::abs(step.slopeDx)};
        if (height != 0) insert(ByHeight(last, side.Rising(ratio), isCut ? height : -height));
        const SlopeRatio fall = BermFallOf(step);
        if (width != 0) insert(Across(last, {fall.run, -fall.rise}, side.Sign() * width));
    }
    return last;
}

double DropOver(double width, const SlopeRatio& fall) {
    return width != 0 ? width * fall.rise / fall.run : 0;
}

// Those of a fill slope down to a depth under its start, the last of them as far as that.
c_RuRdLomiBrezineList BreaksDownTo(const SectionSide& side, double depth) {
    c_RuRdLomiBrezineList breaks;
    for (c_RuRdLomiBrezine step : SlopeValues(side).GetSlopeBreaks(Parameter::FillSlopeBreaks)) {
        const double height = std::abs(step.height),
                     whole = height + DropOver(std::abs(step.bermWidth), BermFallOf(step));
        if (whole >= depth) {
            step.height = std::min(height, depth);
            step.bermWidth = 0;
        }
        breaks.push_back(step);
        if (whole >= depth) return breaks;
        depth -= whole;
    }
    const SlopeRatio slope = SlopeValues(side).GetRatio(Parameter::FillSlope);
    breaks.push_back({.height = depth, .slopeDx = slope.run, .slopeDy = slope.rise});
    return breaks;
}

// The slope is higher and lower along the road, and has more and fewer breaks. What stands at its end must
// find it there in each section, so that has a number before theirs.
Line NewSlope(const SectionSide& side, const TypeName& type, const PointRef& start) {
    Line line = side.NewLine(type);
    line.Append(At(start));
    line.Append(Line::Later());
    return line;
}

// On from its last break. Before `from` it may pass through the ground.
Surface LeadToGround(const SectionSide& side, Line line, Choice end, const AcGeVector2d& way,
                     const PointRef& from) {
    line.Define(line.Last(), FirstOf(std::move(end)));
    if (line.Element().GetPointCount() > 2) side.calculation.KeepWholeSlope(line.Element());
    std::vector<AcGeVector2d> ways = EndOnGround(side, line, from);
    if (std::ssize(ways) < line.Element().GetPointCount() - 1) ways.push_back(way);
    return AsDrawn(side, {line, std::move(ways)});
}

// Through its breaks and on to the ground. It ends only when it starts on its own side of that: else it would
// come out of a hillside, or run into one, far away. Of two slopes that share their start, only the cut one
// may start right on the ground.
Surface BuildSlope(const SectionSide& side, bool isCut, const PointRef& start, const AcGeVector2d& way,
                   bool sharesStart) {
    Line line = NewSlope(side, isCut ? Type::CutSlope : Type::FillSlope, start);
    const PointRef last = InsertBreaks(
        side, isCut, line, line.First(),
        SlopeValues(side).GetSlopeBreaks(isCut ? Parameter::CutSlopeBreaks : Parameter::FillSlopeBreaks));
    constexpr double OnTheGround = 1e-9;
    const c_RuMnPrElemPointIf_Condition_RelHeight startsRight(
        start, side.Type(Type::Ground), !isCut, isCut || sharesStart ? OnTheGround : -OnTheGround);
    return LeadToGround(side, line, If(startsRight, Until(last, way, side.Types({Type::Ground}))), way,
                        line.First());
}

Surface BuildCutSlope(const SectionSide& side, const PointRef& start, bool sharesStart) {
    return BuildSlope(side, true, start, side.Rising(SlopeValues(side).GetRatio(Parameter::CutSlope)),
                      sharesStart);
}

Surface BuildFillSlope(const SectionSide& side, const PointRef& start, bool sharesStart) {
    return BuildSlope(side, false, start, side.Falling(SlopeValues(side).GetRatio(Parameter::FillSlope)),
                      sharesStart);
}

// From end to end of one at a toe.
double BermDrop(const SectionSide& side) {
    const c_RuMnDataValFolder& values = side.Folder(ParameterFolder::Berm);
    return DropOver(values.GetDouble(Parameter::BermWidth), values.GetRatio(Parameter::BermFall));
}

void CoverFillSlope(const SectionSide& side, const Surface& slope) {
    Cover cover(side, Type::FillSlopeCover, slope, SlopeTopsoil(side));
    cover.Follow();
    cover.EndInwardsAt(AboveFill(side));
    cover.EndBesideSurface(side.Type(Type::Ground));
}

// Where the formation, which runs on until it finds that slope, will meet it. Under a thin pavement it may
// rise over the shoulder, and then there is no such place.
NewPoint MeetingFormation(const SectionSide& side, const PointRef& top, const AcGeVector2d& fall) {
    using namespace PointId;
    const TypeName& formation = side.Pavement().baseCourse;
    const PointRef edge = side.Point(formation, SecondWideningEdge[side.side]);
    side.Calculate();
    const std::optional<AcGePoint2d> end = side.Place(edge);
    for (const int id : {FirstWideningEdge[side.side], LaneEdge[side.side], Crown})
        if (const auto inner = side.Place(side.Point(formation, id)); end && inner && *inner != *end)
            return Crossing(top, fall, edge, *end - *inner);
    constexpr double LengthWithoutFormation = 10;
    return Along(top, fall, LengthWithoutFormation);
}

// It has a joint before its inner point, which is left to the caller, and one more point after its outer one.
struct CutCover : Cover {
    CutCover(const SectionSide& side, const Surface& slope, int firstPiece)
        : Cover(side, Type::CutSlopeCover, slope, SlopeTopsoil(side)), joint(line.Prepend(Line::Later())) {
        line.Append(FirstOf(BackToSurface(), At(outer)));
        Follow(firstPiece);
        EndBesideSurface(side.Type(Type::Ground));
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
int FirstPieceOverDitch(const SectionSide& side, const Surface& bank, const PointRef& edge) {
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

    Line line = side.NewLine(Type::Shoulder);
    line.Append(At(start));
    line.Append(Across(line.Last(), way, std::abs(values.GetDouble(Parameter::ShoulderWidth))));
    const Surface shoulder = AsDrawn(side, {line, {way}});

    Cover cover(side, Type::ShoulderCover, shoulder,
                std::abs(values.GetDouble(Parameter::ShoulderThickness)));
    cover.Follow();
    EndFlatCover(side, cover);
    cover.line.Prepend(FirstOf(
        At(side.Point(Type::SwaleUnderside, PointId::SwaleOuterEdge)),
        At(side.Point(Type::EdgingBed, PointId::EdgingBedOuterBottom)),
        At(side.Point(side.Pavement().asphaltUndersides.back(), PointId::SecondWideningEdge[side.side])),
        At(cover.inner)));
    return shoulder.line.Last();
}

PointRef BuildBerma(const SectionSide& side, bool atToe, const PointRef& start) {
    const c_RuMnDataValFolder& values = side.Folder(ParameterFolder::Berm);
    const SlopeRatio fall = values.GetRatio(Parameter::BermFall);
    const double rise = atToe ? -fall.rise : fall.rise;

    Line line = side.NewLine(Type::Berm);
    line.Append(At(start));
    line.Append(Across(line.Last(), {fall.run, rise}, side.Sign() * values.GetDouble(Parameter::BermWidth)));
    const Surface berm = AsDrawn(side, {line, {side.Outwards(fall.run, rise)}});

    Cover cover(side, Type::BermCover, berm, values.GetDouble(Parameter::BermThickness));
    cover.Follow();
    EndFlatCover(side, cover);
    // At a toe it has nothing to do with what borders the carriageway.
    if (atToe) cover.line.Define(cover.inner, cover.UnderStart());
    Choices joint;
    if (!atToe) joint.Or(At(side.Point(Type::SwaleUnderside, PointId::SwaleOuterEdge)));
    cover.line.Prepend(joint.Or(At(cover.inner)).First());
    return berm.line.Last();
}

PointRef BuildBrezinaVkop(const SectionSide& side, const PointRef& start) {
    const Surface slope = BuildCutSlope(side, start, false);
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
    const Surface slope = BuildFillSlope(side, start, false);
    CoverFillSlope(side, slope);
    return slope.line.Last();
}

std::optional<PointRef> BuildBrezinaNasipToDitch(const SectionSide& side, const PointRef& start,
                                                 double depth) {
    const double depthOfBerm = depth - BermDrop(side);
    if (depthOfBerm <= 0) return std::nullopt;
    Line line = NewSlope(side, Type::FillSlope, start);
    const PointRef last = InsertBreaks(side, false, line, line.First(), BreaksDownTo(side, depthOfBerm));
    line.Define(line.Last(), line.Element().FindPointById(last.pointId)->Clone());
    line.Element().RemovePoint(last);
    const Surface slope = AsDrawn(side, {line, WaysOf(side, line)});
    CoverFillSlope(side, slope);
    return slope.line.Last();
}

PointRef BuildBrezinaNasipOverDitch(const SectionSide& side, const PointRef& start, double depth) {
    const c_RuMnDataValFolder& berm = side.Folder(ParameterFolder::Berm);
    const SlopeRatio fall = berm.GetRatio(Parameter::BermFall);
    const c_RuRdLomiBrezineList step{
        {.slopeDx = fall.run, .slopeDy = fall.rise, .bermWidth = berm.GetDouble(Parameter::BermWidth)},
        {.bermWidth = side.Folder(ParameterFolder::Ditch).GetDouble(Parameter::DitchBottomWidth)}};

    Line line = NewSlope(side, Type::FillSlope, start);
    const PointRef foot =
        InsertBreaks(side, false, line, line.First(), BreaksDownTo(side, depth - BermDrop(side)));
    const PointRef outer = InsertBreaks(side, false, line, foot, step);
    const PointRef last =
        InsertBreaks(side, false, line, outer, SlopeValues(side).GetSlopeBreaks(Parameter::FillSlopeBreaks));
    const AcGeVector2d way = side.Falling(SlopeValues(side).GetRatio(Parameter::FillSlope));
    CoverFillSlope(side, LeadToGround(side, line, Until(last, way, side.Types({Type::Ground})), way, outer));
    return foot;
}

PointRef BuildBrezinaNasipPosteljica(const SectionSide& side, const PointRef& start,
                                     std::optional<double> height) {
    const AcGeVector2d fall = BaseCourseSlope(side);
    Line line = side.NewLine(Type::SubgradeSlope);
    const PointRef top = line.Append(At(start));
    line.Append(height ? ToHeight(top, fall, *height)
                       : FirstOf(Until(top, fall, side.Types({side.Pavement().baseCourse})),
                                 MeetingFormation(side, top, fall), At(top)));
    const Surface slope = AsDrawn(side, {line, {fall}});

    const PointRef ditch = side.Point(Type::Ditch, PointId::Start);
    Cover cover(side, Type::SubgradeSlopeCover, slope, SlopeTopsoil(side));
    cover.Follow();
    const AcGeVector2d& way = slope.ways.back();
    cover.EndInwardsAt(AboveFill(side));
    cover.line.Define(cover.outer,
                      FirstOf(ToHeightOf(cover.inner, way, ditch),
                              Until(cover.inner, way, side.Types({Type::Ground})), cover.UnderEnd()));
    cover.line.Append(FirstOf(At(ditch), At(cover.outer)));
    return slope.line.Last();
}

// The ditch moves while the section is calculated, until it has found the formation. So its bank's topsoil is
// measured from the bank: two ends that look for each other would stay where they first met.
PointRef BuildCutBeyondDitch(const SectionSide& side, const PointRef& start) {
    const Surface bank = BuildCutSlope(side, start, true);
    const PointRef edge = side.Point(Type::Ditch, PointId::Start);
    CutCover cover(side, bank, FirstPieceOverDitch(side, bank, edge));
    // It begins level with the ditch's inner edge, which may lie under the whole bank or over it.
    cover.line.Define(cover.joint, FirstOf(Until(edge, side.Outwards(), side.Types({Type::CutSlope})),
                                           IfHigher(start, edge), At(bank.line.Last())));

    constexpr double LeastDepth = 1e-6;
    const double width = SlopeTopsoil(side) / std::max(cover.firstWay.normal().y, LeastSine);
    const c_RuMnPrElemPointIf_Condition_RelHeight isInGround(cover.joint, side.Type(Type::Ground), false,
                                                             -LeastDepth);
    cover.line.Define(cover.inner,
                      FirstOf(If(isInGround, Across(cover.joint, side.Outwards(), width)), At(cover.joint)));
    return bank.line.Last();
}

void BuildFillBeyondDitch(const SectionSide& side, const PointRef& start) {
    const Surface slope = BuildFillSlope(side, start, true);
    Cover cover(side, Type::FillSlopeCover, slope, SlopeTopsoil(side));
    cover.Follow();
    cover.line.Define(cover.inner, cover.UnderStart());
    cover.EndBesideSurface(side.Type(Type::Ground));
}
