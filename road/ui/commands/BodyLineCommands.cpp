#include "road/ui/commands/BodyLineCommands.h"

#include "alignment/Alignment.h"
#include "host/prompts/EditorInterface.h"
#include "host/prompts/ResourceGuard.h"
#include "model/application/DesignResources.h"
#include "platform/editor/Jobs.h"
#include "platform/editor/input/Selection.h"
#include "platform/editor/view/Picking.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "road/sections/BoundLines.h"
#include "road/ui/commands/CommandObject.h"
#include "road/ui/commands/PickMonitor.h"
#include "road/ui/curves/CurveEdits.h"
#include "road/ui/shared/Questions.h"
#include "terrain/commands/GroundInDrawing.h"
#include "terrain/drawing/EntityLinks.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/route/LineNames.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

enum class BodyLineText {
    NoBodyLine = 181,
    PickBodyLine = 50506,
    PickAxis = 50507,
    PickGradeLine = 50508,
    NoCourse = 50509,
    Stored = 50510,
    CourseOfBodyLine = 51156,
    BorderGetsWider = 51199,
};

// The line that a point of the cross sections makes along the axis.
struct BodyLine {
    c_RuMnDesignObject* object = nullptr;
    c_RuMnPrPointReference point;
    bool isInProfile = false;
};

std::optional<BodyLine> FindBodyLine(const AcDbObjectId& entity) {
    SectionedRoute* owner = nullptr;
    c_RuMnPrPointReference point;
    bool isInProfile = false;
    if (!GetXDataTrupLineLink(entity, owner, point.elementType, point.pointId, isInProfile))
        return std::nullopt;
    return BodyLine{ToDesignObject(owner), point, isInProfile};
}

// Of a place on it in the drawing.
double StationOn(const BodyLine& line, const AcGePoint3d& place) {
    c_Point2d point(place.plan());
    if (line.isInProfile) {
        c_Transform2d profile{};
        line.object->GetVpTransform(profile);
        profile.InvertPoint(point);
        return point.x;
    }
    double stac = 0;
    line.object->GetOs().GetStacAtPoint(point, point, stac);
    return stac;
}

// Where variants share a stretch, what shows the one that was drawn last covers the others, and a section's
// mark crosses them all. Of what lies there, that counts which `isMeant` takes. False for anything but a
// pick.
bool Pick(BodyLineText prompt, const EntityFilter& isMeant, AcDbObjectId& entity, AcGePoint3d& at) {
    GetEditorInterface().InitGet(InitGetNoEmpty);
    if (ResGuardEntSel(LoadRuviString(prompt), entity, at) != RTNORM) return false;
    if (!isMeant(entity))
        if (const AcDbObjectId covered = FindEntityAt(at.plan(), PickReach(), isMeant)) entity = covered;
    return true;
}

// In the section that is nearest to the place. Null when none has the line.
const c_RuMnPrElement* FindNearestSectionOf(const BodyLine& line, const AcGePoint3d& place) {
    c_Point2d foot;
    double stac = 0, nearest = INFINITY;
    if (!line.object->GetOs().GetStacAtPoint(place.plan(), foot, stac)) return nullptr;
    const c_RuMnPrElement* found = nullptr;
    for (const c_RuMnPrProfilDef& section : line.object->GetPrProfilDefSeznam().Items()) {
        const c_RuMnPrElement* const there = section.GetProfil().FindElement(line.point.elementType);
        double at = 0;
        if (!there || !section.GetStac(at) || std::abs(at - stac) >= nearest) continue;
        nearest = std::abs(at - stac);
        found = there;
    }
    return found;
}

// Between walls a street has a berm or a shoulder of no width, which covers the edge on which it lies: that
// is meant.
void PassOverLineWithoutWidth(BodyLine& line, const AcGePoint3d& place) {
    const c_RuMnPrElement* const element = FindNearestSectionOf(line, place);
    const auto* const start =
        dynamic_cast<const c_RuMnPrElemPointVector*>(element ? element->GetFirstPoint() : nullptr);
    if (!start || start->distanceMode != c_RuMnPrElemPointVector::DistanceMode::None) return;
    const c_RuMnPrElemPoint* const left = element->GetLeftmostPoint();
    const c_RuMnPrElemPoint* const right = element->GetRightmostPoint();
    if (left && right && left->GetPositionRef().isEqualTo(right->GetPositionRef()))
        line.point = start->basePoint;
}

std::optional<BodyLine> SelectTrupLine(AcGePoint3d& at) {
    const c_RuMnPointMonitor monitor;
    const auto isOfChosen = [](const AcDbObjectId& entity) {
        const auto line = FindBodyLine(entity);
        return line && line->object == GetCommandDesignObject();
    };
    for (AcDbObjectId entity; Pick(BodyLineText::PickBodyLine, isOfChosen, entity, at);) {
        if (auto line = FindBodyLine(entity)) {
            PassOverLineWithoutWidth(*line, at);
            return line;
        }
        Tell(BodyLineText::NoBodyLine);
    }
    return std::nullopt;
}

// The additional axis or grade line of the object that the entity shows; null for any other entity.
c_RuMnAlignment* FindShownCourse(const c_RuMnDesignObject& object, bool horizontal,
                                 const AcDbObjectId& entity) {
    c_RuMnBaseObject* shown = nullptr;
    if (!GetXDataObjectLink(entity, shown)) return nullptr;
    for (const auto& course : horizontal ? object.GetDodatneOsi() : object.GetDodatneNivelete())
        if (course.get() == shown) return course.get();
    return nullptr;
}

std::string FreeCourseName(const c_RuMnDesignObject& object) {
    for (int number = 1;; ++number) {
        std::string name = "Extra_" + std::to_string(number);
        if (!object.FindDodatnaOs(name) && !object.FindDodatnaNiveleta(name) && !HasElement(object, name))
            return name;
    }
}

std::string LineName(const c_RuMnDesignObject& object, const c_RuMnPrElemTipId& line) {
    const c_RuMnPrElemTip* const type = object.GetPrElemTipMap().FindById(line);
    return type ? type->ShownName() : "?";
}

// Null when the entity is no polyline.
c_RuMnAlignment* AddCourseAlong(c_RuMnDesignObject& object, bool horizontal, const AcDbObjectId& entity) {
    const c_PolyArc3d vertices = CourseOf(entity);
    if (vertices.empty()) return nullptr;
    const std::string name = FreeCourseName(object);
    c_RuMnAlignment* const course = horizontal ? object.AddDodatnaOs(name) : object.AddDodatnaNiveleta(name);
    course->CreateFromPolylineWithUndo(vertices, horizontal, false);
    TellCurveProblems(*course);
    if (const auto line = FindBodyLine(entity))
        GetEditorInterface().Prompt("\n" + FormatText(LoadRuviString(BodyLineText::CourseOfBodyLine),
                                                      LineName(*line->object, line->point.elementType),
                                                      line->object->GetName()));
    if (!horizontal) object.DrawVp();
    return course;
}

// One of the object's, which may be new. Null when the user gives up. A property line or another one that
// isn't part of a road's picture counts before the road's own lines, which may cover it.
c_RuMnAlignment* SelectDodatniPotek(c_RuMnDesignObject& object, bool horizontal) {
    const c_RuMnPointMonitor monitor;
    const std::unordered_set<AcDbObjectId> pictures = FindProgramPictures();
    const auto isOfSurvey = [](const AcDbObjectId& entity) {
        c_RuTrNizId line;
        c_RuTrPovrsinaId surface;
        return ReadNizXData(entity, line, surface);
    };
    const auto isCourse = [&](const AcDbObjectId& entity) {
        return FindShownCourse(object, horizontal, entity) ||
               ((!pictures.contains(entity) || isOfSurvey(entity)) && !CourseOf(entity).empty());
    };
    AcGePoint3d at;
    for (AcDbObjectId entity;
         Pick(horizontal ? BodyLineText::PickAxis : BodyLineText::PickGradeLine, isCourse, entity, at);) {
        if (c_RuMnAlignment* course = FindShownCourse(object, horizontal, entity)) return course;
        if (c_RuMnAlignment* course = AddCourseAlong(object, horizontal, entity)) return course;
        Tell(BodyLineText::NoCourse);
    }
    return nullptr;
}

// By name, since another line may lie some centimetres beside it.
void TellStored(const c_RuMnDesignObject& object, const c_RuMnPrElemTipId& line) {
    GetEditorInterface().Prompt("\n" +
                                FormatText(LoadRuviString(BodyLineText::Stored), LineName(object, line)));
}

// How much farther from the road the outer edge of a kerb or a dished gutter lies than it was built, by the
// corners that haven't moved. Zero for other elements.
double WidthGained(const c_RuMnPrElement& element, std::string_view type) {
    const AcGePoint2dArray corners = PlacesOf(element);
    if (corners.size() < 3) return 0;
    const double inner = corners.front().x, next = corners[1].x, last = corners.back().x;
    if (type == Type::Kerb.left || type == Type::Kerb.right) return std::abs(last) - std::abs(inner);
    if (type != Type::Swale.left && type != Type::Swale.right) return 0;
    return std::abs(last - inner) - 2 * std::abs(next - inner);  // its bottom was built in the middle
}

// The kerbs and gutters that are wider than they were built because they follow a line of their own.
class WidthsOfBorders {
public:
    explicit WidthsOfBorders(const c_RuMnDesignObject& object)
        : m_object(object), m_bound(object.GetDodatnaOsElementPoints()), m_gained(measure()) {}

    // The line of a border lies beside that of the asphalt, which an engineer may have meant. Or only the
    // asphalt was led back.
    void TellOfWider() const {
        constexpr double Unnoticed = 0.05;
        const std::vector<double> now = measure();
        for (std::size_t i = 0; i < now.size(); ++i)
            if (now[i] > m_gained[i] + Unnoticed)
                GetEditorInterface().Prompt(
                    "\n" + FormatText(LoadRuviString(BodyLineText::BorderGetsWider), m_object.GetName(),
                                      LineName(m_object, m_bound[i].point.elementType), m_bound[i].name));
    }

private:
    // The most that each has gained in any section.
    std::vector<double> measure() const {
        std::vector<double> gained;
        for (const c_RuMnDodatnaOsElementPoint& bound : m_bound) gained.push_back(measure(bound));
        return gained;
    }

    double measure(const c_RuMnDodatnaOsElementPoint& bound) const {
        const c_RuMnPrElemTip* const type = m_object.GetPrElemTipMap().FindById(bound.point.elementType);
        double most = 0;
        if (!type || bound.kind != AdditionalLine::Axis) return most;
        for (const c_RuMnPrProfilDef& section : m_object.GetPrProfilDefSeznam().Items())
            if (const c_RuMnPrElement* const border = section.GetProfil().FindElement(type->id);
                border && IsFollowedIn(section, bound))
                most = std::max(most, WidthGained(*border, type->name));
        return most;
    }

    const c_RuMnDesignObject& m_object;
    c_RuMnDodatnaOsElementPointList m_bound;
    std::vector<double> m_gained;
};

void Redraw(c_RuMnDesignObject& object) {
    const WidthsOfBorders borders(object);
    object.MarkChanged();
    RunJob([&] {
        object.RedrawQueuedPrecni();
        if (c_RuRdRoadObject* const road = ToRoadObject(&object)) road->RecalcPrecniAll();
        object.DrawOs(true);
        object.DrawVp();
    });
    borders.TellOfWider();
}

}  // namespace

void AddAlignmentToTrupLine(bool horizontal) {
    if (!RequireCommandObject()) return;
    AcGePoint3d picked;
    const std::optional<BodyLine> line = SelectTrupLine(picked);
    if (!line) return;
    // A binding names its course, so that must belong to the object whose line it is.
    c_RuMnDesignObject& object = *line->object;
    const c_RuMnAlignment* const course = SelectDodatniPotek(object, horizontal);
    if (!course) return;
    if (line->point.elementType.number != 0) {
        const bool isNewLine =
            horizontal && std::ranges::none_of(object.GetDodatnaOsElementPoints(), [&](const auto& bound) {
                return bound.name == course->GetName() && bound.point == line->point;
            });
        BindToLine(object, course->GetName(), horizontal ? AdditionalLine::Axis : AdditionalLine::GradeLine,
                   line->point, StationOn(*line, picked));
        TellStored(object, line->point.elementType);
        if (c_RuRdRoadObject* const road = ToRoadObject(&object)) {
            TellOfFormerLines(*road);
            TellOfHeightThatStays(*road);
            TellOfTiltBesideLane(*road);
            if (isNewLine) KeepGradeLinesOfLane(*road);
        }
    }
    Redraw(object);
}

void RedrawAfterTrupLineChange() {
    if (c_RuMnDesignObject* object = GetCommandDesignObject()) Redraw(*object);
}
