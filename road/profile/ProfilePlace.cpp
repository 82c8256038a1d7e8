// Where a profile stands: each object of a workspace has a place of its own, one above the other. The drawing
// may already show the profiles of another workspace there.

#include "design/objects/DrawingGroups.h"
#include "design/workspace/Workspace.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/drawing/PictureData.h"
#include "host/geometry/Transform2d.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/Database.h"
#include "road/profile/ProfileParts.h"

#include <set>

namespace {

// The drawing keeps the place with the picture.
constexpr std::string_view Application = "RuviProfilePlace";
enum GroupCode { ApplicationName = 1001, Int32 = 1071 };

std::set<int> PlacesOfOtherWorkspaces() {
    std::set<int> places;
    const auto isOpen = [](const std::string& project) {
        return std::ranges::any_of(GetCurrentWorkspace()->GetProjects().Items(),
                                   [&](const auto& own) { return own.GetGuid() == project; });
    };
    for (const ResultBuffer& data : GetPictureData(int(DrawingGroup::Profile), Application, isOpen))
        if (data.size() == 2) places.insert(data[1].integer());
    return places;
}

}  // namespace

c_Transform2d GetVpTransformOfSettings(const c_RuMnDesignNastavitve& settings) {
    const double heightScale = settings.GetDouble(Setting::ProfileHeightScale);
    constexpr double UsualHeightScale = 100;
    return {.originX = settings.GetDouble(Setting::ProfileOriginX),
            .originY = settings.GetDouble(Setting::ProfileOriginY) +
                       settings.GetInt(Setting::ProfilePlace) * ProfileSpacing,
            .scaleX = 1,
            .scaleY = settings.GetDouble(Setting::ProfileScale) /
                      (heightScale > 0 ? heightScale : UsualHeightScale)};
}

void TakeProfilePlace(c_RuMnDesignObject& object) {
    const c_RuMnDesignNastavitve& settings = object.GetNastavitve();
    if (!GetCurrentWorkspace() || !GetCurrentDatabase() || !settings.HasKey(Setting::ProfilePlace)) return;
    std::set<int> taken = PlacesOfOtherWorkspaces();
    if (taken.contains(settings.GetInt(Setting::ProfilePlace))) {
        for (const c_RuMnDesignObject* other : GetCurrentWorkspace()->GetAllObjects())
            taken.insert(other->GetNastavitve().GetInt(Setting::ProfilePlace));
        object.ChangeNastavitve()->SetInt(Setting::ProfilePlace, *taken.rbegin() + 1);
    }
    const DrawingGroupScope picture(object, DrawingGroup::Profile);
    GetCurrentDatabase()->registerApplication(Application);
    const ResultBuffer place =
        ResultBuffer().add(ApplicationName, Application).add(Int32, settings.GetInt(Setting::ProfilePlace));
    if (GetGraphicalInterface().GetObjectGroupXData(Application) != place)
        GetGraphicalInterface().SetObjectGroupXData(place);
}
