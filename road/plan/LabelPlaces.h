#pragma once

#include "design/objects/DrawingGroups.h"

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

// While it stands, labels are drawn into an object's plan. When the outermost one ends, all texts of that
// plan make room for each other, whichever of them are new: a less important one moves a little, or is hidden
// until there is room. The blocks stay where they are, and so do the labels of other objects.
class LabelPlacesScope {
public:
    explicit LabelPlacesScope(const c_RuMnDesignObject& object);
    ~LabelPlacesScope();
    LabelPlacesScope(const LabelPlacesScope&) = delete;
    LabelPlacesScope& operator=(const LabelPlacesScope&) = delete;

private:
    DocumentLock m_lock;
    const c_RuMnDesignObject* m_object;  // null for an inner one
};
