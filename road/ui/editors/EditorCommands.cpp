#include "road/ui/editors/EditorCommands.h"

#include "alignment/Alignment.h"
#include "alignment/curves/HorizontalCurve.h"
#include "alignment/curves/Turns.h"
#include "design/objects/DrawingGroups.h"
#include "design/workspace/Workspace.h"
#include "host/geometry/Transform2d.h"
#include "platform/database/entities/Polylines.h"
#include "road/RoadObject.h"
#include "road/ui/constants/ConstantsPaletteSet.h"
#include "road/ui/curves/CurveEdits.h"
#include "road/ui/editors/EditorTexts.h"
#include "road/ui/editors/PlanEditor.h"
#include "road/ui/editors/ProfileEditor.h"
#include "road/ui/shared/Questions.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/route/LineNames.h"

namespace {

using Text = EditorText;

// An alignment to work on, and whether the user begins by changing what it has or by adding to it.
struct Choice {
    c_RuMnAlignment* alignment = nullptr;
    bool asItIs = false;
};

bool IsRiver(const c_RuRdRoadObject& object) {
    return object.GetObjectKind() == DesignObjectKind::Regulation;
}

void RunPlanEditor(c_RuRdRoadObject& object, const Choice& axis) {
    if (!axis.alignment) return;
    const auto edit = IsRiver(object) ? EditOsRegulacija : EditOs;
    edit(object, *axis.alignment, axis.asItIs ? PlanEditing::EditCurves : PlanEditing::AddApexes);
}

void RunProfileEditor(c_RuRdRoadObject& object, const Choice& gradeLine) {
    if (!gradeLine.alignment) return;
    const auto edit = IsRiver(object) ? EditVpRegulacija : EditVp;
    edit(object, *gradeLine.alignment, gradeLine.asItIs ? ProfileEditing::Edit : ProfileEditing::Add);
}

// A straight that was drawn in several pieces is one. A corner within it would be a bend without a curve as
// soon as the axis turns there.
c_PolyArc3d WithWholeStraights(const c_PolyArc3d& vertices) {
    constexpr double Rounding = 0.001;  // of a drawing's coordinates
    c_PolyArc3d whole;
    std::size_t start = 0;
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        const bool isBetweenStraights =
            i > 0 && i + 1 < vertices.size() && vertices[start].bulge == 0 && vertices[i].bulge == 0;
        const auto isOnTheWay = [&](const c_PolyArcPoint3d& passed) {
            const AcGeLineSeg2d way(vertices[start], vertices[i + 1]);
            return way.closestPoint(passed).point.distanceTo(passed) < Rounding;
        };
        if (isBetweenStraights &&
            std::all_of(vertices.begin() + start + 1, vertices.begin() + i + 1, isOnTheWay))
            continue;
        whole.push_back(vertices[i]);
        start = i;
    }
    return whole;
}

c_Arc2d ArcBetween(const c_PolyArcPoint3d& start, const c_PolyArcPoint3d& end) {
    c_Arc2d arc;
    arc.SetByBulge(start, end, start.bulge);
    return arc;
}

// Each part of an arc would be a bend with an apex of its own. But the axis is staked out as it was drawn, so
// parts that were rounded stay until the bend is changed.
c_PolyArc3d WithWholeArcs(const c_PolyArc3d& vertices) {
    constexpr double Exact = 0.00005;
    c_PolyArc3d whole;
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        if (i > 0 && i + 1 < vertices.size() && whole.back().bulge != 0 && vertices[i].bulge != 0) {
            const auto joined =
                JoinedArc(ArcBetween(whole.back(), vertices[i]), ArcBetween(vertices[i], vertices[i + 1]));
            if (joined && std::abs(joined->centre.GetDistanceTo(vertices[i]) - joined->radius) < Exact) {
                whole.back().bulge = std::tan(joined->GetSweep() / 4);
                continue;
            }
        }
        whole.push_back(vertices[i]);
    }
    return whole;
}

struct PickedPolyline {
    c_PolyArc3d vertices;
    // The curves at some of them, if it is the drawn axis of a design object.
    std::vector<std::pair<c_Point2d, CurveShape>> curves;
};

PickedPolyline Reversed(const PickedPolyline& way) {
    PickedPolyline reversed{{}, way.curves};
    for (std::size_t i = way.vertices.size(); i-- > 0;) {
        reversed.vertices.push_back(way.vertices[i]);
        reversed.vertices.back().bulge = i > 0 ? -way.vertices[i - 1].bulge : 0;
    }
    std::ranges::reverse(reversed.curves);
    for (CurveShape& shape : reversed.curves | std::views::values) {
        std::swap(shape.entryLength, shape.exitLength);
        std::swap(shape.entryType, shape.exitType);
    }
    return reversed;
}

// Whether most of the way leads where the axis runs already.
bool LiesAlong(const c_RuMnAlignment& axis, const c_PolyArc3d& way) {
    constexpr double Beside = 10;
    double length = 0, lengthBeside = 0;
    for (std::size_t i = 0; i + 1 < way.size(); ++i) {
        c_Point2d middle{(way[i].x + way[i + 1].x) / 2, (way[i].y + way[i + 1].y) / 2}, foot;
        if (way[i].bulge != 0) ArcBetween(way[i], way[i + 1]).GetMidPoint(middle);
        double stac = 0;
        const double piece = way[i].GetSegmentLength(way[i + 1]);
        length += piece;
        if (axis.GetStacBeside(middle) && axis.GetStacAtPoint(middle, foot, stac) &&
            foot.GetDistanceTo(middle) < Beside)
            lengthBeside += piece;
    }
    return lengthBeside > length / 2;
}

// Whether a straight from the axis' end would run back along it to get there.
bool LeadsBack(const c_RuMnAlignment& axis, const c_Point2d& end, const c_Point2d& there) {
    c_Point2d foot;
    double stac = 0;
    return axis.GetStacAtPoint(there, foot, stac) &&
           axis.GetEndStac() - stac > end.GetDistanceTo(there) / 2 &&
           LiesAlong(axis, {{end.x, end.y, 0, 0}, {there.x, there.y, 0, 0}});
}

void Append(c_RuMnAlignment& axis, const PickedPolyline& way) {
    axis.CreateFromPolylineWithUndo(way.vertices, true, true);
    auto* curve = dynamic_cast<c_RuMnKrivLokPreh*>(axis.GetLastKrivina());
    for (const auto& [apex, shape] : way.curves | std::views::reverse) {
        const auto isThere = [&] {
            c_Point2d own;
            return curve->GetTeme(own) && own.IsEqual(apex);
        };
        while (curve && !isThere()) curve = dynamic_cast<c_RuMnKrivLokPreh*>(curve->GetPrev());
        if (curve) ChangeCurve(*curve, [&] { curve->SetShape(shape, true); });
    }
    TellCurveProblems(axis);
}

// An axis goes on with the end of the polyline that lies nearer to its own.
void GoOn(c_RuMnAlignment& axis, PickedPolyline way) {
    constexpr double SamePlace = 0.01, Gap = 1;
    c_PolyArc3d& vertices = way.vertices;
    c_Point2d end;
    if (!vertices.empty() && !axis.IsEmpty() && axis.GetLastKrivina()->GetKonec(end)) {
        if (LiesAlong(axis, vertices)) return Tell(Text::PolylineAlongAxis);
        if (end.GetDistanceTo(vertices.back()) < end.GetDistanceTo(vertices.front())) way = Reversed(way);
        const double gap = end.GetDistanceTo(vertices.front());
        if (gap >= SamePlace && LeadsBack(axis, end, vertices.front())) return Tell(Text::PolylineLeadsBack);
        if (gap > Gap) acutPrintf(LoadRuviString(Text::StraightToPolyline), gap);
        // The last apex of the axis is the first of the way.
        if (gap < SamePlace && vertices.front().bulge == 0) vertices.erase(vertices.begin());
    }
    Append(axis, way);
}

constexpr double Drawn = 0.001;  // how exactly an axis is

bool LiesOver(const c_RuMnAlignment& axis, const c_PolyArc3d& vertices) {
    c_Point2d foot;
    double stac = 0;
    return std::ranges::all_of(vertices, [&](const c_Point2d& vertex) {
        return axis.GetStacAtPoint(vertex, foot, stac) && foot.GetDistanceTo(vertex) < Drawn;
    });
}

bool IsWholeAxis(const c_RuMnAlignment& axis, const c_PolyArc3d& vertices) {
    c_Point2d start, end;
    return !axis.IsEmpty() && axis.GetFirstKrivina()->GetZacetek(start) &&
           axis.GetLastKrivina()->GetKonec(end) && start.GetDistanceTo(vertices.front()) < Drawn &&
           end.GetDistanceTo(vertices.back()) < Drawn && LiesOver(axis, vertices);
}

// A road's body has lines over its axis, made of short straights. Null for any other line.
const c_RuMnAlignment* FindAxisUnder(const AcDbObjectId& line, const c_PolyArc3d& vertices) {
    for (const c_RuMnDesignObject* const object : GetCurrentWorkspace()->GetAllObjects())
        for (const DrawingGroup picture : {DrawingGroup::Plan, DrawingGroup::Body3d})
            if (std::ranges::count(GetDrawnEntities(*object, picture), line) > 0)
                return LiesOver(object->GetOs(), vertices) ? &object->GetOs() : nullptr;
    return nullptr;
}

// An axis is drawn in chords, which know nothing of its transitions. One that arcs were laid into stays as it
// is drawn: they needn't lie between straights.
void TakeApexes(const c_RuMnAlignment& axis, PickedPolyline& picked) {
    PickedPolyline ofAxis;
    for (const c_RuMnKrivina& one : axis.Items()) {
        const auto* const curve = dynamic_cast<const c_RuMnKrivLokPreh*>(&one);
        c_Point2d apex;
        if (!curve || !curve->IsDefinedByApex() || !curve->GetTeme(apex)) return;
        ofAxis.vertices.AddVertex(apex.x, apex.y, 0, 0);
        if (curve->HasLok()) ofAxis.curves.emplace_back(apex, curve->GetShape());
    }
    picked = std::move(ofAxis);
}

c_PolyArc3d CourseOf(const c_RuMnAlignment& axis) {
    AcDbPolyline drawn;
    axis.AddToPolyline(drawn);
    c_PolyArc3d vertices;
    for (const auto& [point, bulge] : drawn.vertices()) vertices.AddVertex(point.x, point.y, 0, bulge);
    return vertices;
}

std::optional<PickedPolyline> PickPolyline() {
    const auto isPolyline = [](const AcDbObjectId& entity) { return !CourseOf(entity).empty(); };
    const AcDbObjectId picked = AskEntity(":$", LoadRuviString(Text::PickPolyline), isPolyline);
    PickedPolyline polyline{CourseOf(picked), {}};
    if (polyline.vertices.empty()) {
        if (!picked.isNull()) Tell(Text::NoPolyline);
        return {};
    }
    c_RuMnBaseObject* object = nullptr;
    const auto* axis =
        GetXDataObjectLink(picked, object) ? dynamic_cast<const c_RuMnAlignment*>(object) : nullptr;
    if (!axis) {
        axis = FindAxisUnder(picked, polyline.vertices);
        if (axis) polyline.vertices = CourseOf(*axis);
    }
    if (axis && IsWholeAxis(*axis, polyline.vertices)) TakeApexes(*axis, polyline);
    return polyline;
}

// Additional axes and grade lines are chosen by the same questions.
struct AdditionalLines {
    Text askName;
    Text askToEdit;
    Text askPoint;
    Text picked;
    Text missing;
    c_RuMnAlignment* (c_RuMnDesignObject::*add)(std::string_view name);
    c_RuMnAlignment* (c_RuMnDesignObject::*find)(std::string_view name) const;
    c_RuMnAlignment* (c_RuMnDesignObject::*findNearest)(const c_Point2d& point) const;
};

constexpr AdditionalLines Axes{Text::AxisName,
                               Text::AxisExists,
                               Text::PickAxis,
                               Text::PickedAxis,
                               Text::NoSuchAxis,
                               &c_RuMnDesignObject::AddDodatnaOs,
                               &c_RuMnDesignObject::FindDodatnaOs,
                               &c_RuMnDesignObject::FindNearestDodatnaOs};

constexpr AdditionalLines GradeLines{Text::GradeLineName,
                                     Text::GradeLineExists,
                                     Text::PickGradeLine,
                                     Text::PickedGradeLine,
                                     Text::NoSuchGradeLine,
                                     &c_RuMnDesignObject::AddDodatnaNiveleta,
                                     &c_RuMnDesignObject::FindDodatnaNiveleta,
                                     &c_RuMnDesignObject::FindNearestDodatnaNiveleta};

// None when the user cancels.
std::optional<std::string> AskName(const AdditionalLines& lines) {
    for (;;) {
        const auto name = AskText({lines.askName});
        if (name.IsCancelled()) return {};
        if (!Trim(name.value).empty()) return name.value;
    }
}

// The sections show both kinds as lines of their names, and find only one of each name. None also when it has
// been taken; but that of a line of the same kind is given, for it may be meant.
std::optional<std::string> AskNewName(const c_RuMnDesignObject& object, const AdditionalLines& lines) {
    const auto name = AskName(lines);
    if (!name || (object.*lines.find)(*name)) return name;
    if (!HasAdditionalLine(object, *name) && !HasElement(object, *name)) return name;
    Tell(Text::NameIsInSections);
    return {};
}

Choice ChooseNew(c_RuMnDesignObject& object, const AdditionalLines& lines) {
    const auto name = AskNewName(object, lines);
    if (!name) return {};
    c_RuMnAlignment* existing = (object.*lines.find)(*name);
    if (!existing) return {(object.*lines.add)(*name), false};
    const auto edit = AskKeyword({lines.askToEdit, Text::YesNoKeywords, 0});
    return edit.Is("Ne") ? Choice{} : Choice{existing, !edit.IsCancelled()};
}

// `drawn` leads from the lines' own plane into the drawing.
Choice ChooseExisting(c_RuMnDesignObject& object, const AdditionalLines& lines, const c_Transform2d& drawn) {
    auto point = AskPoint({lines.askPoint, Text::NameKeywords, 0});
    if (point) {
        drawn.InvertPoint(point.value);
        c_RuMnAlignment* nearest = (object.*lines.findNearest)(point.value);
        if (nearest) acutPrintf(LoadRuviString(lines.picked), nearest->GetName());
        return {nearest, true};
    }
    const auto name = point.IsKeyword() ? AskName(lines) : std::nullopt;
    if (!name) return {};
    c_RuMnAlignment* named = (object.*lines.find)(*name);
    if (!named) acutPrintf(LoadRuviString(lines.missing), *name);
    return {named, false};
}

}  // namespace

void EditPlanCommand(c_RuRdRoadObject& object) {
    c_RuMnAlignment& axis = object.GetOs();
    if (!axis.IsEmpty()) object.ZoomOs(false);
    RunPlanEditor(object, {&axis, !axis.IsEmpty()});
    RefreshPrecniKonstantePalette();  // its stretches have followed
}

void EditProfileCommand(c_RuRdRoadObject& object) {
    ShowProfile(object);
    RunProfileEditor(object, {&object.GetNiveleta(), !object.GetNiveleta().IsEmpty()});
}

void EditAdditionalAxisCommand(c_RuRdRoadObject& object) {
    const auto which = AskKeyword({Text::WhichAxis, Text::WhichAxisKeywords});
    if (which.Is("Nova")) RunPlanEditor(object, ChooseNew(object, Axes));
    if (which.Is("Obstojeca")) RunPlanEditor(object, ChooseExisting(object, Axes, {0, 0, 1, 1}));
    if (which.Is("izPolilinije")) {
        const auto name = AskNewName(object, Axes);
        if (!name) return;
        c_RuMnAlignment* const axis = object.AddDodatnaOs(*name);
        if (!axis) return Tell(Text::AxisNameTaken);
        if (const auto way = PickPolyline()) Append(*axis, *way);
    }
}

void EditAdditionalGradeLineCommand(c_RuRdRoadObject& object) {
    ShowProfile(object);
    c_Transform2d profile{};
    object.GetVpTransform(profile);
    const auto which = AskKeyword({Text::WhichGradeLine, Text::WhichGradeLineKeywords});
    if (which.Is("Nova")) RunProfileEditor(object, ChooseNew(object, GradeLines));
    if (which.Is("Obstojeca")) RunProfileEditor(object, ChooseExisting(object, GradeLines, profile));
}

void AxisFromPolylineCommand(c_RuMnDesignObject& object) {
    auto way = object.IsErased() ? std::nullopt : PickPolyline();
    if (!way) return;
    c_RuMnAlignment& axis = object.GetOs();
    switch (object.GetObjectKind()) {
        case DesignObjectKind::Road:
        case DesignObjectKind::Railway:
            way->vertices = WithWholeArcs(WithWholeStraights(way->vertices));
            break;
        case DesignObjectKind::Sewer:
            // It has no editor: it is corrected by another polyline.
            while (!axis.IsEmpty()) axis.RemoveKrivinaAt(axis.GetCount() - 1);
            break;
        default:
            break;
    }
    GoOn(axis, std::move(*way));
    RefreshPrecniKonstantePalette();  // its stretches have followed
}
