#pragma once

#include "design/objects/DesignObject.h"
#include "model/objects/ObjectRef.h"

class c_RuRdRoadObject;
enum class DrainageKind : std::int32_t;

// A drain, ditch or sewer beside a road or railway, in one of whose two drainage folders it lies. All that it
// has of its own is a grade line, which gives the height of its bottom to the sections that it passes. Axis,
// units and the place of the profile are the road's; without a road they are its own.
class c_RuRdOdvodnjaObject : public c_RuMnDesignObject {
public:
    c_RuRdOdvodnjaObject(c_RuMnFolderOfObjects* parent, const c_RuMnDesignObject* road, DrainageKind kind,
                         std::string_view name);

    DesignObjectKind GetObjectKind() const override { return DesignObjectKind::Drainage; }
    DrainageKind GetVrsta() const { return m_kind; }
    // Null when what it follows is gone, or neither a road nor a railway.
    c_RuRdRoadObject* GetRoadObject() const;

    c_RuMnAlignment& GetOs() const override;
    const c_RuMnUnits& GetUnits() const override;
    void GetVpTransform(c_Transform2d& out) const override;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

    // The road's sections.
    void MarkOutOfDate() override;
    void OnAlignmentChanged(c_RuMnAlignment& alignment, AlignmentChange change, c_RuMnKrivina* curve,
                            const c_Extents2d& extents) override;

    // Its grade line in the road's profile, with a label at each vertex. The labels make room for those of
    // the road's earlier drains, so the later ones follow.
    void DrawVp() override;
    void EraseVp();
    void EraseDrawing() override;
    bool ZoomOs(bool always) override;
    bool ZoomVp() override;

    // In plan, sections and space it shows only as a part of the road.
    bool CalcPrecni(c_RuMnPrProfilDef&, bool, bool) override { return false; }
    void DrawOs(bool) override {}
    void DrawOs3D() override {}
    void DrawOsPrecni() override {}
    void DrawVpZemin(bool) override {}

private:
    friend void DrawDrainsInProfile(const c_RuRdRoadObject& road);

    c_RuRdRoadObject* GetFollowed() const;
    void DrawVpAlone();
    void DrawVpLinije(const c_Transform2d& view) const;
    void DrawVpOpisi(std::string_view layer, const c_Transform2d& view) const;

    c_RuMnObjectRef m_road;
    DrainageKind m_kind;
};

// Null when the object is null or no drain.
inline c_RuRdOdvodnjaObject* ToOdvodnjaObject(c_RuMnBaseObject* object) {
    return dynamic_cast<c_RuRdOdvodnjaObject*>(object);
}

// In the user's language; empty for a number that is no kind.
std::string GetOdvodnjaVrstaName(DrainageKind kind);

// The drains of both sides, the left ones first.
std::vector<c_RuMnDesignObject*> GetDrainsOf(const c_RuRdRoadObject& road);
void DrawDrainsInProfile(const c_RuRdRoadObject& road);
