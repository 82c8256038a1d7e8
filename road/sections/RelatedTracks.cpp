/*
 * Finds neighbours in both directions: first the objects that the track's own settings refer to,
 * then, for a railway, the objects in the current workspace whose settings refer back to it. Two
 * tracks that list each other are not added a second time by the search.
 */
#include "road/sections/RelatedTracks.h"

#include "design/workspace/Workspace.h"
#include "model/settings/DesignSettings.h"
#include "road/RoadObject.h"

#include <algorithm>
#include <span>

namespace {

// The span only views the list in the settings, and is empty where the setting has none.
std::span<const c_RuMnObjectRef> ListedBy(const c_RuMnDesignObject& track) {
    const auto* const listed = track.GetNastavitve().GetObjectsRefList(Setting::NeighbouringTracks);
    return listed ? std::span(*listed) : std::span<const c_RuMnObjectRef>();
}

}  // namespace

std::vector<c_RuRdRoadObject*> FindRelatedTracks(const c_RuRdRoadObject& track) {
    std::vector<c_RuRdRoadObject*> related;
    // References that lead to no road object are passed over.
    for (const c_RuMnObjectRef& reference : ListedBy(track))
        if (auto* const listed = reference.GetObjectPtr<c_RuRdRoadObject>()) related.push_back(listed);

    const c_RuMnDesignWorkspace* const workspace = GetCurrentWorkspace();
    if (!workspace || track.GetObjectKind() != DesignObjectKind::Railway) return related;
    const auto isThis = [&](const c_RuMnObjectRef& reference) {
        return reference.GetObjectPtr<c_RuRdRoadObject>() == &track;
    };
    for (c_RuMnDesignObject* const object : workspace->GetAllObjects())
        if (std::ranges::any_of(ListedBy(*object), isThis) &&
            std::ranges::find(related, object) == related.end())
            related.push_back(ToRoadObject(object));
    return related;
}
