/*
 * Runs the dialogue for placing new points and hands each one to a callback, which alone decides
 * whether it counts. PlacePoints loops over one prompt: a picked place leads to AskHeight, a
 * keyword to two ends, from AskTwo or from pickTwo, and then to AskBetween, which lays the pick
 * onto the line between them. Giving up a question inside leads back to that prompt; giving up the
 * prompt itself ends the loop. TellHeight stands apart and asks just once.
 */
#include "terrain/commands/PlacePoints.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Line2d.h"
#include "host/prompts/EditorInterface.h"
#include "terrain/application/TerrainPrompts.h"

namespace {

// Shows the line on which a point will lie, half its length longer at both ends.
class GuideLine {
public:
    explicit GuideLine(const PointPair& ends) {
        const c_Point2d first = ends.first.plan(), second = ends.second.plan();
        const double reach = 1.5 * first.GetDistanceTo(second);
        // Each end starts from the far point and goes past the near one: with 10 between the two,
        // reach is 15, and the line sticks out by 5 on each side.
        c_Point2d start = second, end = first;
        start.MoveTowards(reach, first);
        end.MoveTowards(reach, second);
        GetGraphicalInterface().AddLineGetId(m_line, {start.x, start.y, 0}, {end.x, end.y, 0}, {},
                                             ColourByLayer, {});
    }
    ~GuideLine() { GetGraphicalInterface().EraseEntity(m_line); }
    // A copy would erase the same entity a second time.
    GuideLine(const GuideLine&) = delete;
    GuideLine& operator=(const GuideLine&) = delete;

private:
    AcDbObjectId m_line;
};

// Enter keeps the height at which the point was picked, unless that is 0: a point picked in the plan.
bool AskHeight(AcGePoint3d& point) {
    c_AcadEditorInt& editor = GetEditorInterface();
    const bool hasHeight = point.z != 0;
    editor.InitGet(hasHeight ? 0 : InitGetNoEmpty);
    const int answer = editor.GetReal(
        hasHeight ? ZeminPrompt(ZeminText::HeightPrompt, point.z) : ZeminPrompt(ZeminText::HeightPrompt),
        point.z);
    return answer == RTNORM || answer == RTNONE;
}

bool AskPoint(ZeminText prompt, AcGePoint3d& point) {
    GetEditorInterface().InitGet(InitGetNoEmpty);
    return GetEditorInterface().GetPoint(nullptr, ZeminPrompt(prompt), point) == RTNORM;
}

std::optional<PointPair> AskTwo() {
    PointPair ends;
    if (!AskPoint(ZeminText::FirstOfTwoPointsPrompt, ends.first) || !AskHeight(ends.first) ||
        !AskPoint(ZeminText::SecondOfTwoPointsPrompt, ends.second) || !AskHeight(ends.second))
        return {};
    return ends;
}

std::optional<AcGePoint3d> AskBetween(const PointPair& ends) {
    // Lives as long as the question, so the line disappears both after a pick and when the user
    // gives up.
    const GuideLine guide(ends);
    const c_Line2d line{ends.first.plan(), ends.second.plan()};
    AcGePoint3d picked;
    while (AskPoint(ZeminText::PointBetweenPrompt, picked)) {
        c_Point2d foot;
        // The height of the pick itself isn't used. With 200 and 210 at the ends, a foot a quarter
        // of the way along gets 202.5.
        if (line.GetPerpendicularFoot(picked.plan(), foot, true) == 1)
            return AcGePoint3d{foot.x, foot.y, InterpolateHeight(ends.first, ends.second, foot)};
        PrintZeminText(ZeminText::FootNotBetweenPoints);
    }
    return {};
}

}  // namespace

int PlacePoints(const std::function<bool(const AcGePoint3d&)>& add,
                const std::function<std::optional<PointPair>()>& pickTwo) {
    c_AcadEditorInt& editor = GetEditorInterface();
    int added = 0;
    for (;;) {
        AcGePoint3d point;
        editor.InitGet(InitGetNoEmpty, LoadZeminString(ZeminText::NewPointKeywords));
        const int answer = editor.GetPoint(nullptr, ZeminPrompt(ZeminText::NewPointPrompt), point);
        if (answer == RTNORM) {
            if (AskHeight(point)) added += add(point);
            continue;
        }
        std::string keyword;
        if (answer != RTKWORD || editor.GetInput(keyword) != RTNORM) return added;
        std::optional<PointPair> ends;
        // The keyword "Obstojece" counts only with a pickTwo; without one it ends the loop, as an
        // unknown keyword does.
        if (EqualsNoCase(keyword, "Nove"))
            ends = AskTwo();
        else if (pickTwo && EqualsNoCase(keyword, "Obstojece"))
            ends = pickTwo();
        else
            return added;
        const std::optional<AcGePoint3d> between = ends ? AskBetween(*ends) : std::nullopt;
        if (between) added += add(*between);
    }
}

bool TellHeight(const std::function<bool(double x, double y, double& z)>& getZ) {
    AcGePoint3d place;
    GetEditorInterface().InitGet(InitGetNoEmpty);
    if (GetEditorInterface().GetPoint(nullptr, ZeminPrompt(ZeminText::PointPrompt), place) != RTNORM)
        return false;
    double height = 0;
    if (getZ(place.x, place.y, height))
        PrintZeminText(ZeminText::HeightHere, height);
    else
        PrintZeminText(ZeminText::NoHeightHere);
    // True also where there is no height: the user did give a place.
    return true;
}
