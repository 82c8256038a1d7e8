/*
 * Holds the sign posts, painted marks and crossings of one road, stores the posts and marks in
 * records and reports those that no longer lie where they should. The lists own their items:
 * adding takes an item over, and removing erases its picture and hands it back. For posts and
 * marks, the way from the axis is noted when they are added and again after loading, and the check
 * compares their present way with it. FinishLoading must therefore follow Load. Crossings take no
 * part in saving, loading or the check.
 */
#include "road/traffic/TrafficEquipment.h"

#include "alignment/Alignment.h"
#include "design/objects/DrawingGroups.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "model/records/RecordText.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "road/traffic/OwnedRecords.h"
#include "road/widening/EdgeAxes.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ListedStations.h"
#include "xsection/stations/StationList.h"

#include <algorithm>
#include <map>

namespace {

// The values are the ids of the messages, whose texts take a count and a station in this order.
// They also set the order in which the problems are told.
enum class TrafficProblem { BesideRoad = 51131, InLane = 51142, AcrossAxis = 51189 };

constexpr std::string_view StartMarker = "Start of Prometna Oprema";
constexpr std::string_view EndMarker = "End of Prometna Oprema";

bool ReadMarker(RecordReader& in, std::string_view marker) {
    // A wrong marker fails the reader itself, so the caller sees a record that is out of step as a
    // failed read.
    if (ReadRecordText(in) != marker) in.Fail();
    return in.Ok();
}

template <typename Item>
bool Append(std::vector<std::unique_ptr<Item>>& items, std::unique_ptr<Item> item) {
    if (!item) return false;
    items.push_back(std::move(item));
    return true;
}

template <typename Item>
std::unique_ptr<Item> Take(std::vector<std::unique_ptr<Item>>& items, const Item& item) {
    // Compares addresses, not contents, so only the very item from the list is found.
    const auto place = std::ranges::find(items, &item, &std::unique_ptr<Item>::get);
    if (place == items.end()) return nullptr;
    // Ownership must leave the list before the erasing, which would destroy the item otherwise.
    std::unique_ptr<Item> taken = std::move(*place);
    items.erase(place);
    return taken;
}

// The list keeps the item that is returned, so the pointer holds only until the item is removed
// and destroyed.
template <typename Item, typename GetPlace>
Item* FindNearest(const std::vector<std::unique_ptr<Item>>& items, const c_Point2d& point, GetPlace place) {
    const auto nearest = std::ranges::min_element(
        items, {}, [&](const auto& item) { return point.GetDistanceTo(std::invoke(place, *item)); });
    return nearest == items.end() ? nullptr : nearest->get();
}

// Of the axis, on which such a way leads from it.
Side SideOf(const c_RuMnAlgnPosDefinition& place, const AcGeVector2d& way) {
    const AcGeVector2d along(std::cos(place.GetAngle()), std::sin(place.GetAngle()));
    // For an axis along x, a way of (0, 3) has the cross product 3 and lies to the left. A way
    // without length counts as right.
    return along.cross(way) > 0 ? Side::Left : Side::Right;
}

// How far from the axis the asphalt reaches on the place's side, with widenings, and lanes for parking. Only
// the lanes that go through count where no sections are calculated.
double GetAsphaltBeside(const c_RuRdRoadObject& road, const c_RuMnAlgnPosDefinition& place) {
    const auto asphalt = FindAsfaltType(road);
    const Side side = SideOf(place, AcGePoint2d(*place.GetDefPoint()) - place.GetPoint());
    const auto reachIn = [&](const c_RuMnPrProfilDef* section) {
        const c_RuMnPrElement* const surface =
            section && asphalt ? section->GetProfil().FindElement(*asphalt) : nullptr;
        AcGeBoundBlock2d box;
        if (!surface || !surface->GetBoundBlock(box)) return GetLanesBeside(road, side);
        // Offsets in a section are negative to the left of the axis, hence the sign: a left edge
        // at -4.5 reaches 4.5.
        return side == Side::Left ? -box.minPoint().x : box.maxPoint().x;
    };
    const c_RuMnPrProfilDefSeznam& sections = road.GetPrProfilDefSeznam();
    int next = -1;
    const int there = sections.FindByStac(place.GetStac(), next, SameStation);
    if (there >= 0) return reachIn(sections.GetAt(there));
    // No next section means that the place lies after the last one, so the search ends at the
    // count. Outside the list a neighbour is null and the other one is used alone; with no
    // sections at all, both are null and the lanes decide.
    const int end = next < 0 ? sections.GetCount() : next;
    const c_RuMnPrProfilDef *const before = sections.GetAt(end - 1), *const after = sections.GetAt(end);
    if (!before || !after) return reachIn(before ? before : after);
    // Halfway between sections that reach 4 and 6, the asphalt reaches 5.
    return std::lerp(reachIn(before), reachIn(after),
                     ShareBetween(place.GetStac(), StationOf(*before), StationOf(*after)));
}

constexpr double InMiddle = 1;  // metres: an island may be there, and older posts have their place there

// There may be widenings and other lanes beside those that go through.
bool IsFarFromLanes(const c_RuRdRoadObject& road, double distance) {
    constexpr double Farthest = 8;
    // With 3.5 from the road object, anything farther than 11.5 from the axis is too far.
    return distance > road.GetPolSirinaVozisca() + Farthest;
}

std::optional<TrafficProblem> FindProblem(const c_RuRdRoadObject& road,
                                          const c_RuRdPrometnaOznakaSteber& post) {
    const TrafficPlace& place = post.GetPosition();
    const auto way = place.GetWay(), wayWhenPut = place.GetWayWhenPut();
    if (!way) return TrafficProblem::BesideRoad;
    // A post within 1 m of the axis is excused only if it wasn't put farther away. One that was
    // put at 5 m and now lies at 0.5 m, as after an edit of the axis, goes on to the lane check.
    const bool mayBeOnIsland = way->length() <= InMiddle && !(wayWhenPut && wayWhenPut->length() > InMiddle);
    if (!road.IsSetting15007On() && !mayBeOnIsland && way->length() < GetAsphaltBeside(road, place))
        return TrafficProblem::InLane;
    return IsFarFromLanes(road, way->length()) ? std::optional(TrafficProblem::BesideRoad) : std::nullopt;
}

// A mark may have been put beside the lanes, as on a cycle path.
std::optional<TrafficProblem> FindProblem(const c_RuRdRoadObject& road, const c_RuRdTalnaObelezba& mark) {
    const TrafficPlace& place = mark.GetPosition();
    const auto way = place.GetWay(), wayWhenPut = place.GetWayWhenPut();
    if (!way || IsFarFromLanes(road, way->length())) return TrafficProblem::BesideRoad;
    if (!wayWhenPut) return std::nullopt;
    // Only marks that were put in a lane are held to the asphalt's edge. The others are tested
    // just for the farthest distance and for a change of side.
    if (mark.wasPutInLane && !road.IsSetting15007On() && way->length() > GetAsphaltBeside(road, place))
        return TrafficProblem::BesideRoad;
    // Ways to opposite sides have a negative product: put at (0, 2) and now at (0, -1.5) gives -3.
    // Marks put within 1 m of the axis are left out, since a slight shift would take them across.
    const bool isAcross = wayWhenPut->length() > InMiddle && way->dot(*wayWhenPut) < 0;
    return isAcross ? std::optional(TrafficProblem::AcrossAxis) : std::nullopt;
}

// Of one whose way from the axis has just been noted.
bool IsInLane(const c_RuRdRoadObject& road, const c_RuRdTalnaObelezba& mark) {
    const TrafficPlace& place = mark.GetPosition();
    const auto& way = place.GetWayWhenPut();
    return way && !road.IsSetting15007On() && way->length() < GetLanesBeside(road, SideOf(place, *way));
}

}  // namespace

bool c_RuRdPrometneOznake::AddSteber(std::unique_ptr<c_RuRdPrometnaOznakaSteber> post) {
    // Must come before the move, which empties the pointer. The picture isn't drawn here; that is
    // left to the caller.
    if (post) post->NoteWayFromAxis();
    return Append(m_posts, std::move(post));
}

bool c_RuRdPrometneOznake::AddTalnaObelezba(std::unique_ptr<c_RuRdTalnaObelezba> mark) {
    if (mark) {
        mark->NoteWayFromAxis();
        // Needs the way that was noted just before.
        mark->wasPutInLane = IsInLane(m_road, *mark);
    }
    return Append(m_marks, std::move(mark));
}

bool c_RuRdPrometneOznake::AddPrehod(std::unique_ptr<c_RuRdPrehod> crossing) {
    return Append(m_crossings, std::move(crossing));
}

std::unique_ptr<c_RuRdPrometnaOznakaSteber> c_RuRdPrometneOznake::RemoveSteber(
    const c_RuRdPrometnaOznakaSteber& post) {
    auto removed = Take(m_posts, post);
    // The post is still alive, because the removed pointer holds it. A post that isn't in the list
    // has no picture erased.
    if (removed) ErasePicture(post.GetId().GetId());
    return removed;
}

// A mark that was read may have been drawn under an id that nobody knows any more, so all is drawn anew.
std::unique_ptr<c_RuRdTalnaObelezba> c_RuRdPrometneOznake::RemoveTalnaObelezba(
    const c_RuRdTalnaObelezba& mark) {
    auto removed = Take(m_marks, mark);
    // The mark has left the list by now, so Draw doesn't bring it back.
    if (removed) Draw();
    return removed;
}

std::unique_ptr<c_RuRdPrehod> c_RuRdPrometneOznake::RemovePrehod(const c_RuRdPrehod& crossing) {
    auto removed = Take(m_crossings, crossing);
    // ErasePicture would spare a crossing's picture, so the group is erased directly.
    if (removed) EraseDrawingGroup(m_road, DrawingGroup::TrafficItem, crossing.GetId().GetId());
    return removed;
}

c_RuRdPrometnaOznakaSteber* c_RuRdPrometneOznake::FindNearestSteber(const c_Point2d& point) const {
    return FindNearest(m_posts, point, &c_RuRdPrometnaOznakaSteber::GetAxisPoint);
}

c_RuRdTalnaObelezba* c_RuRdPrometneOznake::FindNearestTalnaObelezba(const c_Point2d& point) const {
    return FindNearest(m_marks, point, &c_RuRdTalnaObelezba::GetPlacementPoint);
}

c_RuRdPrehod* c_RuRdPrometneOznake::FindNearestPrehod(const c_Point2d& point) const {
    return FindNearest(m_crossings, point, &c_RuRdPrehod::GetFirstPoint);
}

bool c_RuRdPrometneOznake::Save(RecordWriter& out) const {
    WriteRecordText(out, StartMarker);
    // Posts, marks and settings must keep this order, which Load follows. After a failure the
    // record is left without its end marker.
    if (!SaveOwnedRecords(out, m_posts) || !SaveOwnedRecords(out, m_marks) || !m_settings.Save(out))
        return false;
    WriteRecordText(out, EndMarker);
    return true;
}

bool c_RuRdPrometneOznake::Load(RecordReader& in) {
    return ReadMarker(in, StartMarker) && LoadOwnedRecords(in, m_posts, m_road) &&
           LoadOwnedRecords(in, m_marks, m_road) && m_settings.Load(in) && ReadMarker(in, EndMarker);
}

void c_RuRdPrometneOznake::FinishLoading() {
    // Runs over all items first, since the lane test below needs the noted ways. The state after
    // loading thus becomes the one that later checks compare with.
    const auto finish = [](const auto& item) {
        item->RegisterInWorkspace();
        item->NoteWayFromAxis();
    };
    std::ranges::for_each(m_posts, finish);
    std::ranges::for_each(m_marks, finish);
    for (const auto& mark : m_marks) mark->wasPutInLane = IsInLane(m_road, *mark);
}

void TellOfMisplacedTraffic(const c_RuRdRoadObject& road) {
    if (road.GetOs().IsEmpty()) return;
    // Gives one message for each kind of problem, with the number of items and the lowest station.
    // Two posts in a lane at 120 and 80 are told as 2 and 80. A list is made only when a station
    // is added to it, so the minimum always exists.
    std::map<TrafficProblem, std::vector<double>> stationsByProblem;
    const auto check = [&](const auto& item) {
        if (const auto problem = FindProblem(road, *item))
            stationsByProblem[*problem].push_back(item->GetPosition().GetStac());
    };
    std::ranges::for_each(road.GetPrometneOznake().GetStebri(), check);
    std::ranges::for_each(road.GetPrometneOznake().GetTalneObelezbe(), check);
    for (const auto& [problem, stations] : stationsByProblem) {
        const std::string first = road.GetUnits().FormatStacValue(std::ranges::min(stations));
        GetEditorInterface().Prompt("\n" + road.GetName() + ": " +
                                    FormatText(LoadRuviString(problem), int(stations.size()), first));
    }
}

std::string FormatTrafficStation(const c_RuRdRoadObject& road, const c_RuMnAlgnPosDefinition& position,
                                 std::string_view format) {
    return position.IsValid() ? FormatText(format, road.AddStacOffset(position.GetStac())) : std::string();
}

std::unique_ptr<c_RuRdPrometneOznake> CreatePrometneOznake(const c_RuRdRoadObject& road) {
    // The collection keeps a reference to the road, which must outlive it.
    return std::make_unique<c_RuRdPrometneOznake>(road);
}
