/*
 * Lets the user pick the third point of an arc while the arc through all three follows the cursor.
 * During the drag, sampler() takes in the cursor, update() rebuilds the arc from it, and entity()
 * hands it over for display.
 */
#include "road/ui/editors/ArcJig.h"

#include "host/geometry/Arc2d.h"
#include "model/application/DesignResources.h"
#include "platform/database/entities/Curves.h"
#include "platform/editor/input/Jig.h"
#include "road/ui/editors/EditorTexts.h"

#include <optional>
#include <utility>

namespace {

class RuviArcJig : public AcEdJig {
public:
    RuviArcJig(const c_Point2d& first, const c_Point2d& second)
        : m_first(first), m_second(second), m_third(second) {}

    const c_Point2d& third() const { return m_third; }

private:
    DragStatus sampler() override {
        AcGePoint3d cursor;
        const DragStatus status = acquirePoint(cursor);
        // Stores the new point and returns the old one, so a cursor that hasn't moved gives
        // kNoChange.
        const c_Point2d before = std::exchange(m_third, c_Point2d(cursor.x, cursor.y));
        return m_third.IsEqual(before) ? kNoChange : status;
    }

    bool update() override {
        c_Arc2d arc(m_first, m_second, m_third);
        // Emptied first, so three points that make no valid arc show nothing, not the previous
        // arc.
        m_shown.reset();
        // The host's arcs all run counter-clockwise.
        if (arc.direction == c_Arc2d::Clockwise) std::swap(arc.startAngle, arc.endAngle);
        if (arc.valid) m_shown.emplace(c_Point25d(arc.centre), arc.radius, arc.startAngle, arc.endAngle);
        return true;
    }

    const AcDbEntity* entity() const override { return m_shown ? &*m_shown : nullptr; }

    c_Point2d m_first;
    c_Point2d m_second;
    c_Point2d m_third;
    std::optional<AcDbArc> m_shown;
};

}  // namespace

bool GetArcThirdPoint(const c_Point2d& first, const c_Point2d& second, c_Point2d& third) {
    RuviArcJig jig(first, second);
    jig.setDispPrompt(LoadRuviString(EditorText::ThirdPoint));
    // Any other ending leaves the caller's point unchanged.
    if (jig.drag() != AcEdJig::kNormal) return false;
    third = jig.third();
    return true;
}
