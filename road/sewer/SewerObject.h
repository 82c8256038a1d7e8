#pragma once

#include "design/objects/DesignObject.h"

class c_RuMnDistancePointsSeznam;

// A sewer with an axis of its own. It runs straight from apex to apex, in the plan and in the profile, and
// has neither cross sections nor a body. It draws itself again after every edit of its alignments.
class c_RuSwSewerObject : public c_RuMnDesignObject {
public:
    explicit c_RuSwSewerObject(c_RuMnFolderOfObjects* parent, std::string_view name = {});
    ~c_RuSwSewerObject() override;

    DesignObjectKind GetObjectKind() const override { return DesignObjectKind::Sewer; }
    c_RuMnDistancePointsSeznam& GetDistancePointsSeznam() const { return *m_distancePoints; }

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

    void OnAlignmentChanged(c_RuMnAlignment& alignment, AlignmentChange change, c_RuMnKrivina* curve,
                            const c_Extents2d& extents) override;

    void DrawOs(bool withTrup) override;
    // The alignment with its curves, as one polyline. False when it can't be added.
    bool DrawOsPolyline(const c_RuMnAlignment& alignment) const;
    void DrawVpZemin(bool eraseOnly) override;
    // The profile stands where the settings say, whatever other objects there are.
    void GetVpTransform(c_Transform2d& out) const override;
    void DrawVp() override;
    void EraseDrawing() override;
    bool ZoomOs(bool always) override;
    bool ZoomVp() override;

    bool CalcPrecni(c_RuMnPrProfilDef&, bool, bool) override { return false; }
    void DrawOs3D() override {}
    void DrawOsPrecni() override {}

private:
    void DrawVpTemena(const std::string& layer, const c_Transform2d& view) const;
    void DrawVpTabela(const c_Transform2d& view) const;

    std::unique_ptr<c_RuMnDistancePointsSeznam> m_distancePoints;
};
