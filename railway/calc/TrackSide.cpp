/*
 * Turns heights and blocks on a track's section into numbered labels: a label is opened under its
 * number, gets its insertion point appended, and then its block.
 */
#include "railway/calc/TrackSide.h"

#include <numbers>

int TrackSide::TakeNumber() const {
    constexpr int NumbersPerTrack = 1000;
    // Track index 2 with description 15 gives 2015. Two tracks keep apart as long as the
    // description numbers stay below 1000.
    return track.GetTrackIndex() * NumbersPerTrack + profile.TakeDescriptionNumber();
}

void TrackSide::AddHeight(int number, const TypeName& type, NewPoint place, Variant variant,
                          std::string_view layer) const {
    NewLabel<c_RuMnPrOpisBlockKota> label(number, *this, type, variant);
    label.description.SetInsertPoint(label.points.Append(std::move(place)));
    label.description.SetBlockDesc({.layer = std::string(layer)});
}

void TrackSide::AddBlock(int number, const TypeName& type, const AcGePoint2d& place,
                         const c_BlockDesc& block) const {
    NewLabel<c_RuMnPrOpisBlock> label(number, *this, type);
    label.description.SetInsertPoint(label.points.Append(Fixed(place)));
    label.description.SetBlockDesc(block);
}

c_BlockDesc TrueToSize(c_BlockDesc block, double angle) {
    // The block takes degrees: pi / 2 becomes 90.
    block.angle = angle * 180 / std::numbers::pi;
    block.angleMode = BlockAngleMode::Fixed;
    block.scale = 1;
    block.referenceScale = 0;
    return block;
}
