#pragma once

#include "design/objects/DrawingGroups.h"
#include "road/plan/RoomForTexts.h"

class ResultBuffer;

// Labels whose texts make room, the most important ones first. Drawings store these numbers.
enum class LabelRank {
    None = 0,
    GradeStaff = 1,
    Grade = 2,
    MainPoint = 3,
    Section = 4,
    StakeOut = 5,
    Slope = 6,
    Ground = 7,
};

// What a label's extended data says of it, so that its texts can be moved, also in a later sitting.
void AddLabelRank(ResultBuffer& link, LabelRank rank);

// While it stands, labels are drawn into a plan. When the outermost one ends, the texts of all plans in the
// drawing make room for each other, whichever of them are new: the cards of curves turn about their apexes,
// and of the other texts a less important one moves a little, or is hidden until there is room. None stands
// where it would be taken for that of another point, section or arrow. The blocks stay where they are.
class LabelPlacesScope {
public:
    LabelPlacesScope();
    ~LabelPlacesScope();
    LabelPlacesScope(const LabelPlacesScope&) = delete;
    LabelPlacesScope& operator=(const LabelPlacesScope&) = delete;

private:
    DocumentLock m_lock;
    bool m_isOutermost;
};

// Moves the texts of new labels in a profile away from each other and from those of the fixed ones, as far as
// there is room.
void SpreadLabels(const std::vector<AcDbObjectId>& labels, const std::vector<AcDbObjectId>& fixed);
