/*
 * Lets the sampler and then the update run for each previewed cursor position, and once more for
 * the final point: a typed one was never under the cursor.
 */
#include "platform/editor/input/Jig.h"

#include "platform/editor/input/Prompts.h"

AcEdJig::DragStatus AcEdJig::drag() {
    const auto preview = [this](const AcGePoint3d& cursor) {
        follow(cursor);
        return entity();
    };
    AcGePoint3d point;
    if (GetPointWithPreview(m_prompt, preview, point) != RTNORM) return kCancel;
    follow(point);
    return kNormal;
}

AcEdJig::DragStatus AcEdJig::acquirePoint(AcGePoint3d& point) const {
    point = m_cursor;
    return kNormal;
}

void AcEdJig::follow(const AcGePoint3d& cursor) {
    m_cursor = cursor;
    if (sampler() == kNormal) update();
}
