/*
 * Draws the existing tracks and poles that the marked points of a section gave, and measures them
 * against designed tracks. BuildMarkedPointObjects makes a short-lived ExistingObject for each,
 * whose index keeps the element types of several tracks or poles apart. The drawn values come from
 * the designed track nearest to the object. MeasureExisting goes the other way: it starts from one
 * designed track, looks for the object nearest to it and returns a bare number without drawing.
 */
#include "railway/calc/ExistingObjects.h"

#include "design/objects/DesignObject.h"
#include "host/drawing/Colours.h"
#include "host/text/NumberText.h"
#include "model/settings/DesignSettings.h"
#include "platform/os/Format.h"
#include "railway/Cant.h"
#include "railway/calc/TrackSide.h"
#include "xsection/descriptions/DimensionDescription.h"
#include "xsection/descriptions/TextDescription.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineElements.h"

#include <algorithm>
#include <numbers>

namespace {

constexpr double Upright = std::numbers::pi / 2;

// Builds the elements of one existing track or pole. A profile holds one element of each type, so all but
// the first of a section have numbered types, which are drawn like the first one's.
class ExistingObject {
public:
    ExistingObject(const TrackSide& section, int index) : m_section(section), m_index(index) {}

    void BuildTrack(const ExistingTrack& existing, const c_BlockDesc& block) const {
        const AcGePoint2d centre = existing.Centre();
        // The block is tilted by the old track's own cant, taken as the angle of the line from the
        // left rail top to the right one.
        m_section.AddBlock(m_section.TakeNumber(), Own(Type::ExistingTrackBlock.left), centre,
                           TrueToSize(block, (existing.railTop.right - existing.railTop.left).angle()));
        for (const Side side : BothSides) {
            const AcGePoint2d& rail = existing.railTop[side];
            AddMetres(Type::ExistingRailLabel[side], rail.y, {rail.x, rail.y - m_section.OnPaper(2)},
                      Upright);
        }
        const std::string axis = "OS_" + existing.name;
        Register(axis, std::string(RailwayLayerPrefix) + "ZEMIN");
        // Two tracks of a section can have the same name. The first takes the plain axis type; the
        // second finds an element there and takes a numbered one, so a second track "GRT" gets
        // "OS_GRT" and then "OS_GRT_2".
        const bool isTaken = m_section.profile.FindTmplElement(m_section.Type({axis}));
        m_section.NewLine<c_RuMnPrElementXline>(isTaken ? Own(axis) : TypeName(axis),
                                                AcGePoint3d{centre.x, 0, 0}, AcGeVector3d{0, 1, 0});

        // The label shows the size of the shift without its direction, unlike DataType::TrackShift
        // in MeasureExisting, which keeps the sign.
        const TrackGeometry& designed = NearestDesigned(centre.x);
        AddMetres(Type::TrackShiftLabel.left, std::abs(centre.x - designed.centre.x),
                  {centre.x + m_section.OnPaper(1), existing.railTop.left.y + m_section.OnPaper(1)}, 0);
        // Both heights are taken on the same side, so cant doesn't get into the lift. A designed
        // rail at 300.250 over an old one at 300.200 gives 0.050; a negative value means that the
        // track is lowered.
        const Side lower = RailToCompare(designed.railTop, existing);
        const AcGePoint2d& rail = existing.railTop[lower];
        AddMetres(Type::TrackLiftLabel.left, designed.railTop[lower].y - rail.y,
                  {rail.x, rail.y + m_section.OnPaper(1)}, Upright);
    }

    // The outline runs from the foot through the hook to the top, outwards by the width and down
    // to the ground again. The hook thus lies on the face of the pole that looks towards the
    // section's axis. A hook at offset 0 counts as on the right.
    void BuildPole(const AcGePoint2d& hook) const {
        constexpr double Height = 5;
        constexpr double Width = 0.3;
        const TrackSide side = m_section.On(hook.x < 0 ? Side::Left : Side::Right);
        // On a slope the ground may lie higher than the hook.
        const auto foot = [&](const PointRef& point) {
            const c_RuMnPrElemTipIdArray ground = side.Types({Type::Ground});
            return FirstOf(Until(point, {0, -1}, ground), Until(point, {0, 1}, ground));
        };
        // Own copies layer and colour from the first type, so that type has to be registered
        // before Own is asked for a numbered one.
        Register(Type::Pole.left, "RUVI_PR_DROG");
        Line pole = side.NewLine(Own(Type::Pole.left));
        // The hook is the one fixed point, and the foot is found from it and then put in front of
        // it.
        pole.Prepend(foot(pole.Append(Fixed(hook))));
        // By now the first point is the foot, so the height counts from the ground and not from
        // the hook: a foot at 300.0 puts the top at 305.0.
        pole.Append(Above(pole.First(), Height));
        pole.Append(Across(pole.Last(), side.Outwards(), Width));
        pole.Append(foot(pole.Last()));
        // The foot was made after the hook but precedes it in the line, so calculating along the
        // line would use the hook too early.
        pole.CalculateInIdOrder();

        AddPoleDistance(hook.x);
        BuildHook(side, hook);
    }

private:
    void Register(std::string_view type, std::string_view layer) const {
        m_section.profile.GetElemTipMap()->GetOrAddType(type, layer, Colour::LightGrey);
    }

    // The name lasts as long as the type.
    TypeName Own(std::string_view name) const {
        c_RuMnPrElemTipMap& types = *m_section.profile.GetElemTipMap();
        const c_RuMnPrElemTip* const first = types.FindByName(name);
        // The first object keeps the plain name. So does one whose plain type isn't known, as
        // there is no layer or colour to copy. Otherwise index 2 gives a name that ends in "_3".
        if (!first || m_index == 0) return name;
        const std::string numbered = FormatText("%s_%d", name, m_index + 1);
        return {types.FindById(types.GetOrAddType(numbered, first->layer, first->colour))->name};
    }

    const TrackGeometry& NearestDesigned(double offset) const {
        const auto distance = [&](const c_RuRlPrecniCalculation2* one) {
            return std::abs(one->GetTrack().centre.x - offset);
        };
        // There must be at least one track, since std::ranges::min has no result for an empty
        // range. Of two that are equally near, the first in the list is taken.
        return std::ranges::min(m_section.track.GetTracksByOffset(), {}, distance)->GetTrack();
    }

    // Writes a value with three decimals, centred on the place. A value of -0.0004 is rounded to
    // minus zero, which would be printed as "-0.000" without the addition below.
    void AddMetres(std::string_view type, double value, const AcGePoint2d& place, double rotation) const {
        constexpr double TextHeight = 0.1;
        constexpr int Centred = 1;
        NewLabel<c_RuMnPrOpisText> label(m_section.TakeNumber(), m_section, Own(type));
        // Adding 0 takes the sign off a value that is rounded to nothing.
        const double rounded = RoundToFactor(value, MillimetresPerMetre) + 0.0;
        // The tilde marks the value as approximate where the existing track wasn't measured: 0.042
        // becomes "~0.042".
        const char* const form = m_section.track.IsExistingTrackMeasured() ? "%.3lf" : "~%.3lf";
        label.description.SetText(label.points.Append(Fixed(place)), FormatText(form, rounded), "STANDARD",
                                  rotation, m_section.OnPaper(TextHeight), Centred, Centred);
    }

    void AddPoleDistance(double offset) const {
        constexpr int Number = 10000;
        constexpr double OverFormation = 3.5;
        const double axis = NearestDesigned(offset).centre.x;
        // The height comes from the section's own track, even where the distance is to the axis of
        // a neighbouring one. Both ends share it, so the dimension lies level.
        const double height = m_section.track.GetTrack().formation.y + m_section.OnPaper(OverFormation);
        NewLabel<c_RuMnPrOpisDimension> label(Number, m_section, Own(Type::PoleDimension.left));
        const PointRef pole = label.points.Append(Fixed(offset, height));
        const PointRef track = label.points.Append(Fixed(axis, height));
        label.description.SetPointsDimension(pole, track, pole, {offset - axis / 2, 0, 0},
                                             c_RuMnPrOpisDimension::Direction::Horizontal);
    }

    void BuildHook(const TrackSide& side, const AcGePoint2d& place) const {
        constexpr int Number = 10001;
        const c_BlockDesc block{
            .blockName = "RUVI_KAVELJ", .fileName = "RUVI_KAVELJ.DWG", .layer = "RUVI_PR_KAVELJ"};
        Register(Type::Hook.left, block.layer);
        // The block is turned by a quarter, in a sense that depends on the side. The height label
        // below hangs on the hook's own point instead of a copy of the place.
        Line hook = side.NewLine<c_RuMnPrElementBlock>(Own(Type::Hook.left),
                                                       TrueToSize(block, side.Sign() * Upright));
        side.AddHeight(Number, Own(Type::HookLabel.left), At(hook.Append(Fixed(place))),
                       TrackSide::Variant::RightAbove);
    }

    const TrackSide& m_section;
    int m_index;
};

}  // namespace

void BuildMarkedPointObjects(const TrackSide& section, const MarkedObjects& marked) {
    const c_RuMnDesignNastavitve& settings = section.calculation.GetDesignObject().GetNastavitve();
    if (const c_BlockDesc* const block = settings.GetBlockDesc(Setting::ExistingTrackBlock))
        for (int i = 0; i < std::ssize(marked.tracks); ++i)
            ExistingObject(section, i).BuildTrack(marked.tracks[i], *block);
    // Tracks and poles are counted apart, each from 0, so the first pole has the plain types
    // however many tracks there are.
    for (int i = 0; i < std::ssize(marked.hooks); ++i) ExistingObject(section, i).BuildPole(marked.hooks[i]);
}

std::optional<double> MeasureExisting(DataType type, const MarkedObjects& marked,
                                      const TrackGeometry& track) {
    const double axis = track.centre.x;
    // The grade height is that of the lower rail top, the same one that BuildTrack labels.
    const double gradeHeight = track.railTop[track.LowerRail()].y;
    if (type == DataType::PoleHeight || type == DataType::PoleDistance) {
        const AcGePoint2d* const hook = marked.NearestHook(axis);
        if (!hook) return std::nullopt;
        // The pole's height keeps its sign and is negative for a hook below the grade height; the
        // distance is without direction.
        return type == DataType::PoleHeight ? hook->y - gradeHeight : std::abs(hook->x - axis);
    }
    const ExistingTrack* const existing = marked.NearestTrack(axis);
    if (!existing) return std::nullopt;
    // Positive when the designed axis lies to the right of the old one: an axis at 0 and an old
    // centre at -0.05 give 0.05.
    if (type == DataType::TrackShift) return axis - existing->Centre().x;
    const double height = existing->railTop[RailToCompare(track.railTop, *existing)].y;
    // Whatever type wasn't handled above ends here as the lift, so a new DataType needs its own
    // case before this line. A grade height of 300.25 over an old rail at 300.20 gives 0.05.
    return type == DataType::ExistingRailHeight ? height : gradeHeight - height;
}
