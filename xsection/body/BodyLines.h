#pragma once

#include "xsection/body/BodyLines3d.h"

#include <functional>

class c_RuMnAlgnPolyline;
struct BodyView;
class SectionedRoute;

// The line along the axis through one point of an element in section after section: the edge of the
// pavement, the toe of a slope. In the plan, or in the long profile with x the station and y the height.
class c_RuMnOsTrupPolyline : public c_RuMnBaseObject {
public:
    c_RuMnOsTrupPolyline(int pointId, std::unique_ptr<c_RuMnAlgnPolyline> geometry, bool keepRadius);
    ~c_RuMnOsTrupPolyline() override;

    std::unique_ptr<c_RuMnAlgnPolyline> geometry;  // never null
    int pointId;
    bool keepRadius;  // its arcs kept their radii when it was offset
};

// The lines of one element type over a stretch in which they run without a break.
class c_RuMnOsTrupElement {
public:
    c_RuMnOsTrupElement(std::string_view name, int colour, const c_RuMnPrElemTipId& key)
        : key(key), name(name), colour(colour) {}

    // The last line of the point; null when there is none.
    c_RuMnAlgnPolyline* FindPolyline(int pointId, bool& keepRadius) const;
    void AddPolyline(int pointId, std::unique_ptr<c_RuMnAlgnPolyline> line, bool keepRadius);

    c_RuMnPrElemTipId key;
    std::string name;  // the layer of its lines
    int colour;
    std::vector<std::unique_ptr<c_RuMnOsTrupPolyline>> lines;
    int lastPair = 0;  // it ends between the sections of this index and the next
};

using c_RuMnOsTrupElementArray = std::vector<c_RuMnOsTrupElement*>;

// The body of a road, railway or river, built from the calculated cross sections of its design object: lines
// in the plan (`plan` true), in the long profile (false) and in space. None of it is saved; what it hands out
// is good until the next build.
class c_RuMnOsTrupElements {
public:
    enum View : std::uint32_t { Plan = 1, Profile = 2, PlanAndProfile = Plan | Profile };

    explicit c_RuMnOsTrupElements(SectionedRoute* owner = nullptr) : m_owner(owner) {}
    void SetDesignObject(SectionedRoute* owner) { m_owner = owner; }

    // Replaces the lines of the views given: for all points, or for those of the owner's flag lists 0 (plan)
    // and 1 (profile) and the points that they are built from. Ground and topsoil get none. With `counts`,
    // only between sections whose stations it accepts. With `lasting`, a line that others are built from, and
    // nobody has asked for, ends up without vertices unless it is of one of these types.
    void BuildOsTrupElements(bool allPoints, std::uint32_t views,
                             const std::function<bool(double stac)>& counts = {},
                             const c_RuMnPrElemTipIdArray* lasting = nullptr);
    // Of these element types alone, the profile's lines for all points. Other types have lines only for the
    // points that those are built from.
    void BuildProfileOf(const c_RuMnPrElemTipIdArray& types);
    // Of plan and profile.
    void RemoveAll();

    int GetCount(bool plan) const { return static_cast<int>(Side(plan).size()); }
    // An index that there isn't throws std::out_of_range.
    c_RuMnOsTrupElement* GetElementAt(int index, bool plan) const { return Side(plan).at(index).get(); }
    // Appends the stretches of an element type, in order of station.
    void GetElementsOf(const c_RuMnPrElemTipId& key, c_RuMnOsTrupElementArray& out, bool plan) const;
    // In the first stretch; null when there is none.
    c_RuMnOsTrupElement* FindElement(const c_RuMnPrElemTipId& key, bool plan) const;
    c_RuMnAlgnPolyline* FindPolyline(const c_RuMnPrElemTipId& key, int pointId, bool plan,
                                     bool& keepRadius) const;

    // To the first stretch of the type, which is made with this name and colour when there is none.
    void AddLine(std::string_view name, int colour, const c_RuMnPrElemTipId& key, int pointId,
                 std::unique_ptr<c_RuMnAlgnPolyline> line, bool plan, bool keepRadius);
    // Takes the lines between the sections `pair` and `pair` + 1. They continue the type's last stretch when
    // that ends there with lines of the same points, and else begin a new one.
    void MergeElement(const c_RuMnOsTrupElement& piece, int pair, bool plan, bool keepRadius);

    // Replaces the lines in space: one for each point that is chosen for the plan.
    void BuildOsTrup3D();
    const OsTrup3DLines& Get3DLines() const { return m_lines3d; }

private:
    using Elements = std::vector<std::unique_ptr<c_RuMnOsTrupElement>>;

    void BuildView(BodyView view, const std::function<bool(double stac)>& counts,
                   const c_RuMnPrElemTipIdArray* lasting = nullptr);
    Elements& Side(bool plan) { return plan ? m_plan : m_profile; }
    const Elements& Side(bool plan) const { return plan ? m_plan : m_profile; }

    Elements m_plan;
    Elements m_profile;
    SectionedRoute* m_owner;
    OsTrup3DLines m_lines3d;
};
