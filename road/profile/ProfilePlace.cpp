// Where a profile stands: each object of a workspace has a place of its own, one above the other. The drawing
// may already show the profiles of another workspace there, or one that is so high that it reaches the next
// place.

#include "design/objects/DrawingGroups.h"
#include "design/workspace/Workspace.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/drawing/PictureData.h"
#include "host/geometry/Transform2d.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/Database.h"
#include "road/RoadObject.h"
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

// With its labels and its table.
AcGeBoundBlock2d RoomOfProfile(const c_RuMnDesignObject& object) {
    constexpr double Around = 0.3;  // metres on paper
    AcGeBoundBlock2d room;
    object.GetVpBoundBlock(room);
    room.grow(Around * object.GetNastavitve().GetDouble(Setting::ProfileScale));
    return room;
}

// A mistyped height lets a profile reach over many places until it is mended.
bool HasMistypedHeight(const AcGeBoundBlock2d& room) {
    return !(room.maxPoint().y - room.minPoint().y <= ProfileSpacing);
}

// What the other profiles take up that the drawing shows. Those of drains lie in their road's.
std::vector<AcGeBoundBlock2d> RoomsOfOthers(const c_RuMnDesignObject& object) {
    std::vector<AcGeBoundBlock2d> rooms;
    for (const c_RuMnDesignObject* other : GetCurrentWorkspace()->GetAllObjects())
        if (other != &object && other->GetObjectKind() != DesignObjectKind::Drainage &&
            IsDrawn(*other, DrawingGroup::Profile))
            rooms.push_back(RoomOfProfile(*other));
    std::erase_if(rooms, HasMistypedHeight);
    return rooms;
}

// Whether the profile would meet no other at a place. While the user works in it, it stays where it is.
class FreePlaces {
public:
    explicit FreePlaces(const c_RuMnDesignObject& object)
        : m_now(object.GetNastavitve().GetInt(Setting::ProfilePlace)) {
        const auto* const road = dynamic_cast<const c_RuRdRoadObject*>(&object);
        if (road && road->IsFollowingEdit()) return;
        m_room = RoomOfProfile(object);
        if (!HasMistypedHeight(m_room)) m_others = RoomsOfOthers(object);
    }

    bool Has(int place) const {
        const AcGeVector2d up(0, (place - m_now) * ProfileSpacing);
        const AcGeBoundBlock2d room(m_room.minPoint() + up, m_room.maxPoint() + up);
        return std::ranges::all_of(m_others, [&](const auto& other) { return other.isDisjoint(room); });
    }

    int FindFrom(int place) const {
        while (!Has(place)) ++place;
        return place;
    }

private:
    int m_now;
    AcGeBoundBlock2d m_room;
    std::vector<AcGeBoundBlock2d> m_others;
};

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
    const FreePlaces free(object);
    if (const int now = settings.GetInt(Setting::ProfilePlace); taken.contains(now) || !free.Has(now)) {
        for (const c_RuMnDesignObject* other : GetCurrentWorkspace()->GetAllObjects())
            taken.insert(other->GetNastavitve().GetInt(Setting::ProfilePlace));
        object.ChangeNastavitve()->SetInt(Setting::ProfilePlace, free.FindFrom(*taken.rbegin() + 1));
    }
    const DrawingGroupScope picture(object, DrawingGroup::Profile);
    GetCurrentDatabase()->registerApplication(Application);
    const ResultBuffer place =
        ResultBuffer().add(ApplicationName, Application).add(Int32, settings.GetInt(Setting::ProfilePlace));
    if (GetGraphicalInterface().GetObjectGroupXData(Application) != place)
        GetGraphicalInterface().SetObjectGroupXData(place);
}
