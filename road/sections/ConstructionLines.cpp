#include "road/sections/ConstructionLines.h"

#include "alignment/Alignment.h"
#include "host/drawing/Colours.h"
#include "road/RoadObject.h"
#include "road/lanes/AdditionalLane.h"
#include "road/sections/BoundLines.h"
#include "road/sections/Corridor.h"
#include "road/sections/RoadDefinition.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/elements/EditedElement.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LaidAnew.h"
#include "xsection/elements/LineElements.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/ProfileDefinition.h"

namespace {

constexpr int LineColour = Colour::LightGrey;
constexpr int AxisPointColour = Colour::Green;

class ConstructionLines {
public:
    ConstructionLines(c_RuRdRoadObject& road, c_RuMnPrProfilDef& section) : m_road(road), m_section(section) {
        section.GetNiveletaHeight(m_height);
    }

    c_RuMnPrElemTipId PutVertical(std::string_view name, std::string_view layerPrefix, double offset) {
        return PutLine(name, layerPrefix, {offset, 0, 0}, {0, 1, 0});
    }

    c_RuMnPrElemTipId PutLevel(std::string_view name, std::string_view layerPrefix, double height) {
        return PutLine(name, layerPrefix, {0, height, 0}, {1, 0, 0});
    }

    void PutAxisPoint(double height) {
        auto element =
            std::make_unique<LaidAnew<c_RuMnPrElement>>(TypeOf(Type::AxisPoint.left, "PR_", AxisPointColour));
        element->AddPoint(std::make_unique<c_RuMnPrElemPointFix>(0, height));
        m_road.GetPrProfil().AddElement(std::move(element));
    }

    void PutAdditional(std::string_view name, AdditionalLine kind, double place) {
        m_met.push_back({name, kind, place,
                         kind == AdditionalLine::Axis ? PutVertical(name, "PROS_", place)
                                                      : PutLevel(name, "PRNIV_", place)});
    }

    // Lets the points that are tied to the additional lines follow their construction lines.
    void Follow(double stac) const {
        for (const MetLine& met : m_met) Follow(met, stac);
    }

private:
    static constexpr double LeastWidth = 0.01;  // of a widening, in metres

    struct MetLine {
        std::string_view name;
        AdditionalLine kind;
        double place;
        c_RuMnPrElemTipId type;
    };

    void Follow(const MetLine& met, double stac) const {
        const auto& [name, kind, place, line] = met;
        c_RuMnDodatnaOsElementPointList followers;
        FindDodatnaOsElementPoints(followers, m_road.GetDodatnaOsElementPoints(), name, kind);
        for (const c_RuMnDodatnaOsElementPoint& follower : followers) {
            if (!IsFollowedAt(stac, follower)) continue;
            const bool isAxis = kind == AdditionalLine::Axis;
            if (isAxis && follower.mode == ElementPointMode::Widening &&
                ((!IsWidening(place) && HasEditedWidth(follower.point)) ||
                 IsLedInside(follower.point, place, stac)))
                continue;
            const bool isLane = isAxis && follower.mode == ElementPointMode::Lane;
            const c_RuRdDodatniPas* lane = isLane ? m_road.FindDodatniPasOfOs(name) : nullptr;
            const bool hasOwnFall =
                lane && lane->GetParameters().hasCrossFall && !HasEditedFall(follower.point);
            // Whoever has tied an edge of the carriageway to a grade line, it is the lane that tilts.
            const bool tilts = !isAxis && m_road.GetAsfaltTypes().Contains(follower.point.elementType);
            const bool isOfExitLane = tilts && m_road.IsOfExitLane(follower);
            if (isOfExitLane && !IsWidened(follower.point, stac)) continue;
            if (tilts && FollowBesideLane(follower, stac)) continue;
            const int mode = isOfExitLane          ? ElementPointMode::Widening
                             : tilts               ? ElementPointMode::Lane
                             : follower.IsOfUser() ? ElementPointMode::User
                                                   : follower.mode;
            m_section.GetProfil().AddDodatnaOsRedefinicija(mode, line, follower.point, isAxis, place,
                                                           hasOwnFall,
                                                           hasOwnFall ? lane->GetParameters().crossFall : 0);
        }
    }

    const MetLine* FindMet(const c_RuMnDodatnaOsElementPoint& bound) const {
        const auto found = std::ranges::find_if(m_met, [&](const MetLine& met) {
            return met.kind == bound.kind && EqualsNoCase(met.name, bound.name);
        });
        return found == m_met.end() ? nullptr : &*found;
    }

    bool IsFollowedAt(double stac, const c_RuMnDodatnaOsElementPoint& bound) const {
        return IsFollowed(m_road, bound, stac, m_isMet);
    }

    // Beside an additional lane the grade line of the road's edge gives the lanes their cross-fall, with
    // which all that lies outside of them goes on, and a grade line of the lane's edge holds that where the
    // lane has any width. False where the edge follows as it does elsewhere.
    bool FollowBesideLane(const c_RuMnDodatnaOsElementPoint& bound, double stac) const {
        const auto side = FindSideWithLane(m_road, bound.point, m_isMet);
        const auto fall = side ? FindFallToEdge(*side, stac) : std::nullopt;
        if (!fall) return false;
        const bool isOfRoad = bound.mode == ElementPointMode::RoadEdge, hasLane = IsLaneWide(*side, stac);
        const auto* const section = c_RuRdPrProfilDef::FromObject(&m_section);
        if (isOfRoad && hasLane && section && section->GetCalculation())
            section->GetCalculation()->SetFallOfLanes(*side, *fall);
        return isOfRoad == hasLane;
    }

    // From the axis to the road's edge, as a fraction from left to right, where the user has given that a
    // height and an additional lane lies beside it. The lanes lie as they would without that.
    std::optional<double> FindFallToEdge(Side side, double stac) const {
        for (const c_RuMnDodatnaOsElementPoint& bound : m_road.GetDodatnaOsElementPoints()) {
            const MetLine* const met =
                bound.mode == ElementPointMode::RoadEdge && IsOuterEdge(m_road, bound.point, side)
                    ? FindMet(bound)
                    : nullptr;
            if (met && IsFollowedAt(stac, bound))
                return (met->place - m_height) /
                       (OutwardSign(side) * FindEdgeDistance(m_road, bound, side, stac));
        }
        return std::nullopt;
    }

    // Whether the additional lane is as wide there as that it can tilt.
    bool IsLaneWide(Side side, double stac) const {
        double withLane = 0;
        for (const c_RuMnDodatnaOsElementPoint& bound : m_road.GetDodatnaOsElementPoints())
            if (bound.mode == ElementPointMode::Lane && IsOuterEdge(m_road, bound.point, side))
                if (const MetLine* const met = FindMet(bound)) withLane = std::abs(met->place);
        return withLane >= FindLanesAt(m_road, side, stac) + LeastWidth;
    }

    // Beside a bend that is widened on its other side only, the edge follows a line where it is anyway.
    bool IsWidening(double place) const {
        return std::abs(place) >= m_road.GetPolSirinaVozisca() + LeastWidth;
    }

    // Whether the road's edge follows a line of the user's own, as that of an old pavement, inside of a
    // bend's widening. That then isn't there: the edge couldn't come back from it.
    bool IsLedInside(const c_RuMnPrPointReference& widened, double place, double stac) const {
        const Side side = place < 0 ? Side::Left : Side::Right;
        return std::ranges::any_of(m_road.GetDodatnaOsElementPoints(), [&](const auto& bound) {
            if (bound.kind != AdditionalLine::Axis || !bound.IsOfUser() ||
                !IsOuterEdge(m_road, bound.point, side))
                return false;
            const MetLine* const met = FindMet(bound);
            return met && (bound.point == widened || OutwardSign(side) * (place - met->place) > 0) &&
                   IsFollowedAt(stac, bound);
        });
    }

    // Whether the edge of a motorway follows a line outside of where it is built.
    bool IsWidened(const c_RuMnPrPointReference& edge, double stac) const {
        const auto* const section = c_RuRdPrProfilDef::FromObject(&m_section);
        return section && section->GetCalculation() &&
               std::ranges::any_of(m_road.GetDodatnaOsElementPoints(), [&](const auto& bound) {
                   const MetLine* const met =
                       bound.kind == AdditionalLine::Axis && bound.point == edge ? FindMet(bound) : nullptr;
                   if (!met || !IsFollowedAt(stac, bound)) return false;
                   const Side side = met->place < 0 ? Side::Left : Side::Right;
                   return std::abs(met->place) >=
                          section->GetCalculation()->GetEdgeDistance(side) + LeastWidth;
               });
    }

    const EditedElement* FindEdited(const c_RuMnPrPointReference& point) const {
        return dynamic_cast<const EditedElement*>(m_section.GetProfil().FindTmplElement(point.elementType));
    }

    // Whether the user has given the way to that point in this section, and how far it goes.
    bool HasEditedFall(const c_RuMnPrPointReference& point) const {
        const EditedElement* const edited = FindEdited(point);
        return edited && edited->HasOwnFall(point.pointId);
    }
    bool HasEditedWidth(const c_RuMnPrPointReference& point) const {
        const EditedElement* const edited = FindEdited(point);
        return edited && edited->HasOwnDistance(point.pointId);
    }

    c_RuMnPrElemTipId TypeOf(std::string_view name, std::string_view layerPrefix, int colour) {
        return m_road.GetPrElemTipMap().GetOrAddType(name, std::string(layerPrefix).append(name), colour);
    }

    c_RuMnPrElemTipId PutLine(std::string_view name, std::string_view layerPrefix, const AcGePoint3d& base,
                              const AcGeVector3d& direction) {
        return m_road.GetPrProfil().AddElement(std::make_unique<LaidAnew<c_RuMnPrElementXline>>(
            TypeOf(name, layerPrefix, LineColour), base, direction));
    }

    c_RuRdRoadObject& m_road;
    c_RuMnPrProfilDef& m_section;
    double m_height = 0;  // of the road's grade line
    std::vector<MetLine> m_met;
    const IsLineMet m_isMet = [this](const auto& bound) { return FindMet(bound) != nullptr; };
};

}  // namespace

void PutConstructionLines(c_RuRdRoadObject& road, c_RuMnPrProfilDef& def, double leftWidth,
                          double rightWidth) {
    double stac = 0;
    double height = 0;
    def.GetStac(stac);
    def.GetNiveletaHeight(height);
    ConstructionLines lines(road, def);

    lines.PutVertical(c_RuMnDesignObject::OsName, "PR_", 0);
    const Corridor corridor(def.GetPosition().GetPosition(), leftWidth, rightWidth);
    for (const auto& axis : road.GetDodatneOsi())
        if (const auto offset = FindOffset(road, *axis, stac, corridor))
            lines.PutAdditional(axis->GetName(), AdditionalLine::Axis, *offset);

    lines.PutLevel(c_RuMnDesignObject::NiveletaName, "PR_", height);
    for (const auto& gradeLine : road.GetDodatneNivelete()) {
        const std::string& name = gradeLine->GetName();
        if (double level = 0; road.GetVisinaNiveleteAlgn(*gradeLine, stac, level))
            lines.PutAdditional(name, AdditionalLine::GradeLine, level);
    }
    lines.Follow(stac);

    lines.PutAxisPoint(height);
}

bool c_RuRdRoadObject::BuildPrecniXlines(c_RuMnPrProfilDef& def, double leftWidth, double rightWidth) {
    GetPrProfil().Reset();  // of the section that was built before
    if (double height = 0; !def.GetNiveletaHeight(height)) return false;
    PutConstructionLines(*this, def, leftWidth, rightWidth);

    ConstructionLines lines(*this, def);
    int number = 0;
    for (const c_Point2d& crossing : def.GetGroundPolyline())
        lines.PutVertical("PROBJEKTI_" + std::to_string(++number), "", crossing.x);
    return true;
}
