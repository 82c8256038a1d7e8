/*
 * Lays the two lines under a carriageway's asphalt, the upper base course and the formation.
 * BuildTamponCourse first calculates the profile and reads the surface and the asphalt's underside
 * as numbers, from which it derives gradients and a crown for each line. BuildLine then fixes the
 * crown alone as a number; from there two HalfLine objects add points outwards that are defined by
 * references to borders, so they follow when the neighbours move. The surface and the asphalt must
 * therefore be in the profile beforehand, while the bordering elements may come later.
 */
#include "xsection/calc/carriageway/BaseCourse.h"

#include "xsection/calc/building/PointIds.h"
#include "xsection/calc/carriageway/BaseCourseShape.h"
#include "xsection/elements/LaidAnew.h"
#include "xsection/points/SectionPaths.h"

#include <span>

namespace {

// What the two lines take from different parameters.
struct Layer {
    bool isLowest;
    ParameterFolder folder;
    Parameter laneFall, firstWideningFall, secondWideningFall;
    // The first is used in the median unless the second is switched on; then the lane's gradient
    // goes on.
    Parameter medianFall, keepsFallInMedian;
};

constexpr Layer UpperLayer{false,
                           ParameterFolder::BaseCourse,
                           Parameter::BaseCourseFall,
                           Parameter::BaseCourseWideningFall1,
                           Parameter::BaseCourseWideningFall2,
                           Parameter::MedianBaseCourseFallBetween,
                           Parameter::MedianFollowsBaseCourseBetween};
constexpr Layer LowerLayer{true,
                           ParameterFolder::Planum,
                           Parameter::PlanumFall,
                           Parameter::PlanumWideningFall1,
                           Parameter::PlanumWideningFall2,
                           Parameter::MedianBaseCourseFall,
                           Parameter::MedianFollowsBaseCourse};

// Places among the Gradients.
constexpr BySide<int> LanePiece{2, 3};
constexpr BySide<int> FirstWideningPiece{1, 4};
// The six pieces are counted from left to right: 0 to 2 lie left of the crown, 3 to 5 right of it.
constexpr BySide<int> OutermostPiece{0, 5};

double GradientOf(const c_RuMnDataValFolder& folder, Parameter id) {
    SlopeRatio slope = folder.GetRatio(id);
    // A run of 0 can't be divided by, so the parameter's default ratio takes its place. A run of
    // 100 with a rise of -2.5 gives -0.025.
    if (slope.run == 0) slope = GetParameterDefault(id).GetRatio();
    return slope.rise / slope.run;
}

Gradients LeastGradients(const c_RuRdPrecniCalculation& input, Carriageway carriageway, const Layer& layer) {
    // Both carriageways of a motorway have the formation of the left one.
    const Side lanes = layer.isLowest ? Side::Left : SideOf(carriageway);
    Gradients least{};
    for (const Side side : BothSides) {
        const c_RuMnDataValFolder& edge = input.GetSideFolder(side, layer.folder);
        // Both lane pieces get the same value from the carriageway's folder, whereas the widenings
        // take theirs from the folder of their own edge of the road.
        least[LanePiece[side]] = GradientOf(input.GetCarriagewayFolder(lanes, layer.folder), layer.laneFall);
        least[FirstWideningPiece[side]] = GradientOf(edge, layer.firstWideningFall);
        least[OutermostPiece[side]] = GradientOf(edge, layer.secondWideningFall);
    }
    return least;
}

constexpr double SamePlace = 1e-6;

// One half of one line, which grows from the crown outwards.
class HalfLine {
public:
    HalfLine(const SectionSide& edge, Carriageway carriageway, const Layer& layer, const Gradients& gradients,
             bool endsAtDrain, Line line)
        : m_edge(edge),
          m_carriageway(carriageway),
          m_layer(layer),
          m_gradients(gradients),
          m_endsAtDrain(endsAtDrain),
          m_line(line) {}

    // Adds one piece, up to the offset of the given surface point or to a border if that comes
    // sooner. It adds exactly one point either way, which keeps the ids of the line the same
    // whatever the piece meets.
    void GoOnTo(const BySide<int>& surfaceId, const BySide<int>& piece) {
        const AcGeVector2d way = Way(m_gradients[piece[m_edge.side]]);
        const PointRef from = End();
        const PointRef above = m_edge.Point(TypesOf(m_carriageway).surface, surfaceId[m_edge.side]);
        Extend(NearerTo(from, UntilNearest(from, way, Borders()), ToOffsetOf(from, way, above)));
    }

    // Chooses among three ends: in the median, at the formation's outer edge, or, for the upper
    // line, at a border. If the upper line meets none, its last point coincides with the one
    // before, so the number of points doesn't change.
    void Finish() {
        if (IsMedianEdge(m_carriageway, m_edge.side)) return EndInMedian();
        if (m_layer.isLowest) return EndAtFormationEdge();
        const PointRef end = End();
        Extend(BesideSlopeOrDitch(RunOut(true).Or(At(end)).First(), RunOut(false).Or(At(end)).First()));
    }

private:
    PointRef End() const { return m_line.End(m_edge.side); }
    PointRef Extend(NewPoint point) { return m_line.Extend(m_edge.side, std::move(point)); }
    // Gradients are measured from left to right, so the sign turns both components: 0.025 gives
    // (100, 2.5) on the right and (-100, -2.5) on the left, where the line thus falls outwards.
    AcGeVector2d Way(double gradient) const { return AcGeVector2d(100, 100 * gradient) * m_edge.Sign(); }
    double LaneGradient() const { return m_gradients[LanePiece[m_edge.side]]; }
    double OutermostGradient() const { return m_gradients[OutermostPiece[m_edge.side]]; }
    const CarriagewayTypes& TypesOf(Carriageway one) const {
        return m_edge.calculation.GetCarriagewayTypes(one);
    }

    c_RuMnPrElemTipIdArray Borders(bool hasFillSlope = true) const {
        using namespace Type;
        // That of the other carriageway in the median, else its own.
        const TypeName baseCourse = m_edge.Pavement().baseCourse;
        if (IsMedianEdge(m_carriageway, m_edge.side))
            return m_layer.isLowest ? m_edge.Types({MedianTrench, AxisLine})
                                    : m_edge.Types({baseCourse, MedianTrench, AxisLine});
        // The lowest line is itself the baseCourse element and can't end at itself; the upper one
        // may run into it. The order within the list is of no account, since the callers search
        // for the nearest.
        c_RuMnPrElemTipIdArray borders =
            m_layer.isLowest ? m_edge.Types({SubgradeSlope})
                             : m_edge.Types({baseCourse, KerbBed, SubgradeSlope, SidewalkBase});
        if (hasFillSlope) borders.push_back(m_edge.Type(FillSlope));
        // Under a thin pavement it may rise over the shoulder's edge, and so over the slope.
        borders.push_back(m_edge.Type(Shoulder));
        if (m_endsAtDrain) borders.push_back(m_edge.Type(Trench));
        return borders;
    }

    // On from the end until something borders the road. Under a roof or a valley the drain comes first.
    Choices RunOut(bool hasFillSlope) const {
        Choices choices;
        NewPoint border = UntilNearest(End(), Way(OutermostGradient()), Borders(hasFillSlope));
        if (!m_endsAtDrain) return choices.Or(std::move(border));
        // Gradients of opposite sign mean a roof or a valley, such as 0.025 on the left and -0.025
        // on the right. The trench is then tried alone first, so it wins even over a nearer
        // border. With 0.025 on both sides it is just one border among the others.
        if (m_gradients[LanePiece.left] * m_gradients[LanePiece.right] < 0)
            choices.Or(UntilNearest(End(), Way(OutermostGradient()), m_edge.Types({Type::Trench})));
        return choices.Or(NearerTo(End(), std::move(border), UnderDrain()));
    }

    // A fill slope that begins at a ditch in a cut borders the land beyond, and not the road.
    bool MayHaveSlopeBeyondDitch() const {
        const c_RuRdPrecniOdvodnja& drainage = m_edge.calculation.GetOdvodnja(m_edge.side);
        return drainage.found && drainage.kind == DrainageKind::Ditch;
    }
    c_RuMnPrElemPointIf_Condition_PointDistance SlopeIsBeyondDitch() const {
        return {{m_edge.Point(Type::Ditch, PointId::DitchOuterCorner),
                 m_edge.Point(Type::FillSlope, PointId::Start)},
                false,
                SamePlace};
    }
    NewPoint BesideSlopeOrDitch(NewPoint besideSlope, NewPoint besideDitch) const {
        // That there is a ditch is known while building, but where the slope begins is known only
        // when the profile is calculated. So both ends go into the point, and the one for the
        // ditch stands first with its condition.
        if (!MayHaveSlopeBeyondDitch()) return besideSlope;
        return FirstOf(If(SlopeIsBeyondDitch(), std::move(besideDitch)), std::move(besideSlope));
    }

    // Where it would pass under the drain's trench it ends, and comes up to that.
    NewPoint UnderDrain() const {
        // The second ray points straight down from the trench's corner, so they cross only where
        // the way passes below that.
        return Crossing(End(), Way(OutermostGradient()),
                        m_edge.Point(Type::Trench, PointId::TrenchInnerCorner), {0, -1});
    }

    // Where it meets nothing, the formation ends in a steep face up to a corner of what stands beside it. In
    // cut the face leans outwards, in fill towards the road.
    void EndAtFormationEdge() {
        // The order is the order of preference, and the fill slope has to stay first, because
        // besideDitch leaves out the first entry.
        const PointRef corners[] = {m_edge.Point(Type::FillSlope, PointId::End),
                                    m_edge.Point(Type::SwaleUnderside, PointId::SwaleOuterEdge),
                                    m_edge.Point(Type::KerbBed, PointId::KerbBedOuterBottom)};
        const PointRef from = End();
        const AcGeVector2d way = Way(OutermostGradient());
        const c_RuMnPrElemTipId ground = m_edge.Type(Type::Ground);
        // In a cut without ditch and drain the slope rises right behind the shoulder.
        const PointRef shoulder = m_edge.Point(Type::Shoulder, PointId::End);
        const c_RuMnPrElemPointIf_Condition_PointDistance slopeFollows(
            {shoulder, m_edge.Point(Type::CutSlope, PointId::Start)}, false, SamePlace);
        // A shallow ditch with a grade line of its own lies over it.
        const PointRef ditch = m_edge.Point(Type::Ditch, PointId::Start);
        // From the ditch the face goes down five and inwards one: if the ditch starts 0.5 above a
        // level way, the foot lies 0.1 nearer to the road.
        const auto faceUnderDitch = [&] { return Crossing(from, way, ditch, m_edge.Inwards(1, -SteepFace)); };

        using Corners = std::span<const PointRef>;
        const Corners besideDitch = Corners(corners).subspan(1);
        Choices foot;
        if (MayHaveSlopeBeyondDitch()) foot.Or(If(SlopeIsBeyondDitch(), RunOut(false).First()));
        // RunOut starts from End(), so the border has to be made before Extend below makes the new
        // point the end.
        NewPoint border = RunOut(true).First();
        const PointRef self = Extend(Line::Later());
        // A choice that judges the point's own place can't stand within another choice.
        const auto addFaces = [&](Corners corners, const auto& add) {
            for (const PointRef& corner : corners) {
                // Whether this is cut or fill is judged by the foot's own height against the
                // ground. With a corner 0.5 above a level way, the foot lies 0.1 inside the corner
                // in cut and 0.1 outside it in fill.
                add(While(self, LimitSide::Below, ground,
                          Crossing(from, way, corner, m_edge.Inwards(1, -SteepFace))));
                add(While(self, LimitSide::Above, ground,
                          Crossing(from, way, corner, m_edge.Outwards(1, -SteepFace))));
            }
        };
        if (MayHaveSlopeBeyondDitch()) {
            addFaces(besideDitch, [&](Choice choice) {
                // The condition is added to each choice by itself, as these can't be wrapped in
                // one conditional point.
                choice.preConditions.Add(SlopeIsBeyondDitch());
                foot.Or(std::move(choice));
            });
            foot.Or(If(SlopeIsBeyondDitch(), faceUnderDitch()));
            // Closes the choices for a slope beyond the ditch. If this were missing, the search
            // would go on to those below, which count the fill slope as a border of the road.
            foot.Or(If(SlopeIsBeyondDitch(), At(from)));
        }
        // The faces come after the border, so they are tried only when the way meets nothing.
        foot.Or(std::move(border));
        addFaces(corners, [&](Choice choice) { foot.Or(std::move(choice)); });
        if (MayHaveSlopeBeyondDitch()) foot.Or(faceUnderDitch());
        foot.Or(If(slopeFollows, Crossing(from, way, shoulder, m_edge.Inwards(1, -SteepFace))));
        // The last resort gives the foot the place of the point before it, so that it isn't left
        // without one when nothing stands beside the road.
        foot.Or(At(from));
        m_line.Define(self, foot.First());

        // The upper end of the face is sought in much the same order as the foot: the trench
        // straight above it, a border, the corners, the ditch and the shoulder. If none has a
        // place, it falls on the foot and the face has no height.
        const auto topAt = [&](Choices border, Corners corners) {
            Choices top;
            if (m_endsAtDrain) top.Or(Until(self, {0, 1}, m_edge.Types({Type::Trench})));
            top.Or(border.First());
            for (const PointRef& corner : corners) top.Or(At(corner));
            // Keeps the face from leading downwards when the ditch starts lower than the foot.
            if (MayHaveSlopeBeyondDitch()) top.Or(IfHigher(ditch, self));
            top.Or(If(slopeFollows, At(shoulder)));
            return top.Or(At(self)).First();
        };
        // The foot is the end by now, so these two calls of RunOut start from it and not from
        // `from`.
        Extend(BesideSlopeOrDitch(topAt(RunOut(true), corners), topAt(RunOut(false), besideDitch)));
    }

    void EndInMedian() {
        // The side is the opposite one because the carriageway whose left edge lies in the median
        // is the right one.
        const c_RuMnDataValFolder& median =
            m_edge.calculation.GetMedianFolder(Opposite(m_edge.side), ParameterFolder::BaseCourse);
        const AcGeVector2d way = Way(
            median.IsOn(m_layer.keepsFallInMedian) ? LaneGradient() : GradientOf(median, m_layer.medianFall));
        // So that the lowest line has the same ids at both kinds of end.
        if (m_layer.isLowest) Extend(At(End()));
        // Beside a lower carriageway it may come out of the median's slope before.
        Extend(NearerTo(
            End(), UntilNearest(End(), way, m_edge.Types({Type::MedianGrass, Type::MedianPavingUnderside})),
            FirstOf(UntilNearest(End(), way, m_edge.Types({Type::MedianTrench})),
                    UntilNearest(End(), way, m_edge.Types({Type::AxisLine})), At(End()))));
    }

    SectionSide m_edge;
    Carriageway m_carriageway;
    const Layer& m_layer;
    const Gradients& m_gradients;
    bool m_endsAtDrain;
    // A copy, but Line merely refers to the element, so both halves extend the same one.
    Line m_line;
};

// One line in plain numbers.
struct Course {
    const Layer& layer;
    Gradients gradients;
    CarriagewayOutline outline;
};

void BuildLine(const SectionSide& section, Carriageway carriageway, const Course& course,
               const BySide<bool>& endsAtDrain) {
    const auto& [layer, gradients, outline] = course;
    // The outline runs from left to right with the crown in the middle: of seven places, 7 / 2 = 3
    // is the fourth.
    const AcGePoint2d& crown = outline[outline.size() / 2];
    const CarriagewayTypes& types = section.calculation.GetCarriagewayTypes(carriageway);
    using Laid = LaidAnew<c_RuMnPrElement>;
    Line line = section.NewLine<Laid>(layer.isLowest ? types.baseCourse : types.upperBaseCourse);
    line.Append(Fixed(crown.x, crown.y));
    HalfLine halves[] = {{section.On(Side::Left), carriageway, layer, gradients, endsAtDrain.left, line},
                         {section.On(Side::Right), carriageway, layer, gradients, endsAtDrain.right, line}};
    // The halves take turns, so the ids are the same for any shape: 1 is the crown, 2 and 3 the
    // lane edges, 4 and 5 the first widenings, 6 and 7 the second. Finish then adds 8 and 9 on the
    // left and 10 and 11 on the right of the lowest line, but one point a side, 8 and 9, to the
    // upper.
    for (HalfLine& half : halves) half.GoOnTo(PointId::LaneEdge, LanePiece);
    for (HalfLine& half : halves) half.GoOnTo(PointId::FirstWideningEdge, FirstWideningPiece);
    for (HalfLine& half : halves) half.GoOnTo(PointId::SecondWideningEdge, OutermostPiece);
    for (HalfLine& half : halves) half.Finish();
    line.CalculateInIdOrder();
}

std::optional<CarriagewayOutline> SurfaceOutline(const SectionSide& section, const TypeName& surface) {
    using namespace PointId;
    constexpr int Ids[] = {SecondWideningEdge.left, FirstWideningEdge.left,  LaneEdge.left,           Crown,
                           LaneEdge.right,          FirstWideningEdge.right, SecondWideningEdge.right};
    CarriagewayOutline outline;
    for (std::size_t i = 0; i < outline.size(); ++i) {
        const auto place = section.Place(section.Point(surface, Ids[i]));
        // One missing place makes the whole outline useless, since the shapes are derived from all
        // of them.
        if (!place) return std::nullopt;
        outline[i] = *place;
    }
    return outline;
}

}  // namespace

bool EndsAtDrain(const SectionSide& side, const AcGePoint2d& edgeOfFormation) {
    const c_RuRdPrecniOdvodnja& drainage = side.calculation.GetOdvodnja(side.side);
    if (!drainage.found || drainage.kind != DrainageKind::Drain) return true;
    constexpr double Deep = 2, LowEmbankment = 1;  // metres
    // Positive when the edge of the formation lies above the drain. From 0 to less than 2 metres
    // that settles it; otherwise the height over the ground decides.
    const double depth = edgeOfFormation.y - drainage.height;
    if (depth >= 0 && depth < Deep) return true;
    const c_RuMnPrElement* const ground = side.Find(Type::Ground);
    // With the drain at 97.5 and the edge at 100, the depth is 2.5: an edge 0.8 over the ground
    // still ends at the drain, one 1.4 over it doesn't. If the drain lies above the edge, the edge
    // mustn't be over the ground at all. Where no ground is found, the answer is yes.
    return !ground || HeightOverPath(ground->GetPath(PathBuffer()), edgeOfFormation).value_or(0) <=
                          (depth < 0 ? 0 : LowEmbankment);
}

bool BuildTamponCourse(const SectionSide& section, Carriageway carriageway) {
    const c_RuRdPrecniCalculation& input = section.calculation;
    const CarriagewayTypes& types = input.GetCarriagewayTypes(carriageway);
    // Places and paths are read as numbers below, so the profile has to be up to date.
    section.Calculate();
    const std::optional<CarriagewayOutline> surface = SurfaceOutline(section, types.surface);
    const c_RuMnPrElement* const asphalt = section.Find(types.asphaltUndersides.back());
    AcGePoint2dArray points;
    // Also guards the range below, which cuts off the first and the last point and so needs at
    // least two. False means that nothing was laid.
    if (!surface || !asphalt || asphalt->GetPoints2d(points) < 2) return false;
    // Its two ends lie on the surface.
    const AcGePoint2dArray underside(points.begin() + 1, points.end() - 1);
    // With nothing between the two ends there is no underside to fit to; this counts as success,
    // though no line is laid.
    if (underside.empty()) return true;

    const c_RuMnDataValFolder& values =
        input.GetCarriagewayFolder(SideOf(carriageway), ParameterFolder::BaseCourse);
    const auto shape = [&](const Layer& layer, double thickness) {
        Course course{layer, FollowSurface(*surface, LeastGradients(input, carriageway, layer)), {}};
        // The outline is filled in afterwards because it needs the gradients of the same course;
        // only then is it fitted to the underside.
        course.outline = BuildTamponShape(values.GetChoice<BaseCourseBreak>(Parameter::BaseCourseBreakPlace),
                                          values.GetDouble(Parameter::BaseCourseBreakDistance), *surface,
                                          course.gradients);
        FitTamponShape(underside, course.outline, thickness);
        return course;
    };
    const double upperThickness = values.GetDouble(Parameter::BaseCourseMinThickness1);
    // Both thicknesses count from the underside of the asphalt, so the lower one is the sum: 0.2
    // and 0.3 put the upper line at 0.2 and the lower at 0.5.
    const Course upper = shape(UpperLayer, upperThickness),
                 lower =
                     shape(LowerLayer, upperThickness + values.GetDouble(Parameter::BaseCourseMinThickness2));
    // The ends of the lower outline decide for both lines, so these treat the drain alike.
    const BySide<bool> endsAtDrain{EndsAtDrain(section.On(Side::Left), lower.outline.front()),
                                   EndsAtDrain(section.On(Side::Right), lower.outline.back())};
    // The upper line can name the lower one as a border before that is laid, because the points
    // are definitions and get their places at the next calculation.
    for (const Course* const course : {&upper, &lower}) BuildLine(section, carriageway, *course, endsAtDrain);
    return true;
}
