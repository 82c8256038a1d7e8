#pragma once

#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Polylines.h"
#include "road/ui/commands/CommandObject.h"
#include "tests/TestDialogs.h"
#include "tests/TestRoad.h"
#include "xsection/elements/ElementDrawing.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/stations/SectionsToRedraw.h"

// The straight road of TestRoad, level at 102 over ground at 100, with its sections drawn one above the other
// far from the plan. It is the object of commands.
//
//     DrawnSite site;
//     site.AddLine(40, "ZID", {{10, 100}, {10, 103}});
//     site.Ask(SomeCommand, site.Pick(40, "ZID"), site.Marker(40, "ZID", 2), site.At(40, 12, 103), "Done");
//
// The answers are made before the command runs. Pick names an entity, which is gone once the command has
// drawn the sections again; a Click, At or Marker finds what is at its place by then.
class DrawnSite : public TestRoad {
public:
    // Draws the sections at these stations, multiples of 20 up to 200.
    explicit DrawnSite(std::initializer_list<double> stations = {20, 40, 60}) {
        LayStraightRoad();
        DrawSections(stations);
        Type("zoom", "990,1193", "1020,1208");  // so that a click reaches only centimetres
    }

    void Redraw() { Road().RedrawQueuedPrecni(); }
    // It is level at that height then.
    void RaiseGradeLine(double height) {
        for (const int index : {0, 1})
            EditCurve<c_RuMnKrivVertLom>(Road().GetNiveleta(), index,
                                         [&](auto& one) { one.SetVisina(height, false); });
    }
    c_RuMnPrProfil& Profile(double stac) const { return SectionAt(stac).GetProfil(); }
    // Null when the section has none.
    c_RuMnPrElement* Element(double stac, std::string_view type) const {
        return Profile(stac).FindElementByName(type);
    }
    // Made when the road lacks it.
    c_RuMnPrElemTipId TypeId(std::string_view name) const {
        return Road().GetPrElemTipMap().GetOrAddType(name, name, 1);
    }

    // Gives the section an element of its own through fixed points, numbered from 1, and draws it.
    void AddLine(double stac, std::string_view type, const AcGePoint2dArray& places) {
        auto element = std::make_unique<c_RuMnPrElement>(TypeId(type));
        element->AddFixedPoints(places);
        Profile(stac).AddElement(std::move(element));
        Redraw();
    }

    // Takes a section's offsets and heights into the drawing.
    c_Transform2d View(double stac) const {
        c_Transform2d view = Placement(stac);
        double height = 0;
        Road().GetVisinaNivelete(stac, height);
        view.originY -= height;
        return view;
    }
    // A click at that offset and height: the answer to a question for a point, or for an entity.
    AcGePoint3d At(double stac, double offset, double height) const {
        return {View(stac).GetX(offset), View(stac).GetY(height), 0};
    }
    // A polyline through these offsets and heights of the section at 40.
    AcDbObjectId DrawPolyline(AcGePoint2dArray places) {
        View(40).ApplyToPointArray(places);
        return Add(*NewPolylineThrough(places));
    }
    // A click where nothing is drawn.
    static AcGePoint3d Nowhere() { return {-5000, -5000, 0}; }

    // The first entity that shows the element. Throws when there is none.
    AcDbObjectId EntityOf(double stac, std::string_view type) const {
        for (const AcDbEntity* entity : All()) {
            c_RuMnPrProfil* profile = nullptr;
            c_RuMnPrElement* element = nullptr;
            c_Transform2d view{};
            if (GetXDataPrElementLink(entity->objectId(), profile, element, view) &&
                element == Element(stac, type))
                return entity->objectId();
        }
        throw std::out_of_range("not drawn: " + std::string(type));
    }
    // A pick of the element, whatever covers it: at its first point, or at the given offset and height.
    UserInput Pick(double stac, std::string_view type, std::optional<AcGePoint2d> at = {}) const {
        if (const AcGePoint2dArray points = Points(stac, type); !at && !points.empty()) at = points.front();
        return {EntityOf(stac, type), at ? At(stac, at->x, at->y) : AcGePoint3d()};
    }
    // A click on the element's first piece, which hits it unless something later covers it there.
    AcGePoint3d Click(double stac, std::string_view type) const {
        const AcGePoint2dArray points = Points(stac, type);
        const AcGePoint2d at = points.at(0) + (points.at(1) - points.at(0)) * 0.4;
        return At(stac, at.x, at.y);
    }
    // A click on the point of that number, where its marker will be.
    AcGePoint3d Marker(double stac, std::string_view type, int point) const {
        const c_RuMnPrElemPoint* const found = Profile(stac).FindPoint({TypeId(type), point});
        if (!found) throw std::out_of_range("no point " + std::to_string(point) + " in " + std::string(type));
        return At(stac, found->GetPositionRef().x, found->GetPositionRef().y);
    }

    // The section's line on the axis, once the plan is drawn.
    AcDbObjectId OnAxis(double stac) const {
        for (const AcDbEntity* entity : All())
            if (c_RuMnPrProfilDef* section = nullptr;
                GetXDataPrProfilDefLink(entity->objectId(), section) && section == &SectionAt(stac))
                return entity->objectId();
        throw std::out_of_range("not in the plan");
    }

    // The point markers that are in the drawing now.
    std::vector<const AcDbBlockReference*> Markers() const {
        std::vector<const AcDbBlockReference*> markers = All<AcDbBlockReference>();
        std::erase_if(markers,
                      [](const AcDbBlockReference* block) { return block->layer() != "RUVI_PPELEM_POINT"; });
        return markers;
    }

protected:
    void DrawSections(std::initializer_list<double> stations) {
        SetCommandDesignObject(&Road());
        for (const double stac : stations)
            Road().GetPrecniToRedrawList().emplace_back(&SectionAt(stac), Placement(stac));
        Redraw();
    }

private:
    static c_Transform2d Placement(double stac) { return {1000, 1000 + 5 * stac, 1, 1}; }

    c_Ruvi_ResourceOverride m_resources;
};
