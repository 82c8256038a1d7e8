/*
 * Puts the track's superstructure and the two side slopes of its ballast into a section.
 * BuildTrack takes the finished track geometry and fixes the grade height mark, the block and the
 * line of the ballast's top from it. BuildBallastSlopes then starts from the ends of that line,
 * which it finds by type and point number, so BuildTrack has to run first.
 */
#include "railway/calc/Ballast.h"

#include "railway/calc/TrackSide.h"

namespace {

// The points of the ballast's top are said from left to right.
constexpr BySide<int> BallastEdge{1, 5};

}  // namespace

void BuildTrack(const TrackSide& section) {
    const TrackGeometry& track = section.track.GetTrack();
    section.AddHeight(Type::GradeHeightLabel, Fixed(track.railTop[track.LowerRail()]),
                      TrackSide::Variant::RightAbove, "RUVI_KOTA_GRT");

    const c_BlockDesc block{.blockName = std::string(track.superstructure.blockName),
                            .fileName = std::string(track.superstructure.fileName),
                            .layer = "RURL_BLOCK_TIRI"};
    section.AddBlock(section.TakeNumber(), Type::TrackBlock, track.centre,
                     TrueToSize(block, track.cantAngle));

    Line ballast = section.NewLine(Type::Ballast);
    // BallastEdge relies on this order and count: the first place becomes point 1 and the fifth
    // becomes point 5.
    for (const AcGePoint2d& place : {track.ballastEdge.left, track.railSeat.left, track.sleeperTop,
                                     track.railSeat.right, track.ballastEdge.right})
        ballast.Append(Fixed(place));
}

void BuildBallastSlopes(const TrackSide& section) {
    const SlopeRatio ratio = section.track.GetTrackSettings().GetRatio(Parameter::BallastSlope);
    const c_RuMnPrElement* const formation = section.Find(Type::Formation.surface);
    for (const TrackSide& side : {section.On(Side::Right), section.On(Side::Left)}) {
        Line slope = side.NewLine(Type::BallastSlope);
        const PointRef edge = slope.Append(At(side.Point(Type::Ballast, BallastEdge[side.side])));
        // The foot depends on the edge but stands before it in the line, so the slope can't be
        // calculated in the order of its points.
        slope.Prepend(Until(edge, side.Falling(ratio), side.Types({Type::Formation.surface})));
        slope.CalculateInIdOrder();

        if (formation)
            side.AddHeight(Type::FormationEdgeLabel, At(side.OuterEnd(*formation)),
                           TrackSide::Variant::RightAbove);
    }
}
