// A grade line in the profile, and the labels that stand on it.

#include "alignment/Alignment.h"
#include "alignment/route/BlockObject.h"
#include "design/objects/DesignObject.h"
#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Line2d.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "road/drawing/CurveLabels.h"
#include "road/drawing/TransformedPolyline.h"
#include "road/profile/ProfileParts.h"
#include "road/profile/ProfilePen.h"
#include "xsection/links/EntityLinks.h"

namespace {

// A description's block, looked up once for all its insertions.
class ProfileBlock {
public:
    ProfileBlock(const c_RuMnDesignObject& object, const c_BlockDesc& description)
        : m_description(description),
          m_block(description.FindOrImportBlock()),
          m_scale(description.GetScale(object.GetNastavitve().GetDouble(Setting::ProfileScale))) {
        description.GetAttributeTags(m_tags);
    }

    explicit operator bool() const { return !m_block.isNull(); }

    AcDbObjectId Insert(const c_Point2d& point, double direction, std::string_view layer,
                        const AttributeTextSource& source, const ResultBuffer& link) const {
        const std::vector<std::string> values = m_description.GetAttributeValues(source);
        AcDbObjectId id;
        GetGraphicalInterface().InsertBlockRefWithAttributes(m_block, id, c_Point25d(point),
                                                             m_description.GetRotation(direction), m_scale,
                                                             layer, m_tags, values, link, ColourByLayer);
        return id;
    }

private:
    const c_BlockDesc& m_description;
    AcDbObjectId m_block;
    double m_scale;
    std::vector<std::string> m_tags;
};

// The boxes of the labels that stand already.
class TakenRoom {
public:
    explicit TakenRoom(double gap) : m_gap(gap) {}

    // Takes the lowest free room at or above a block reference, and gives how far above it that is.
    double TakeFor(const AcDbObjectId& reference) {
        AcGePoint2d low, high;
        if (!GetGraphicalInterface().GetBlockRefExtents(reference, high.x, high.y, low.x, low.y)) return 0;
        // Labels come from right to left, so those that lie wholly to the right are done with.
        std::erase_if(m_boxes, [&](const AcGeBoundBlock2d& box) { return box.minPoint().x > high.x; });
        std::ranges::sort(m_boxes, {}, [](const AcGeBoundBlock2d& box) { return box.minPoint().y; });
        AcGeVector2d lift(0, 0);
        for (const AcGeBoundBlock2d& box : m_boxes)
            if (!box.isDisjoint({low + lift, high + lift})) lift.y = box.maxPoint().y + m_gap - low.y;
        m_boxes.emplace_back(low + lift, high + lift);
        return lift.y;
    }

private:
    double m_gap;
    std::vector<AcGeBoundBlock2d> m_boxes;
};

}  // namespace

void DrawNiveleta(const c_RuMnAlignment& gradeLine, const ProfilePen& pen) {
    const ResultBuffer link = BuildXDataObjectLink(gradeLine);
    for (const c_RuMnKrivina& curve : gradeLine.Items()) {
        AcDbPolyline rounding;
        curve.AddToPolyline(rounding);
        AddTransformedPolyline(rounding, pen.GetView(), pen.GetLayer(), ColourByLayer, link);
        if (const std::optional<c_Line2d> straight = curve.GetStraightBefore()) {
            std::unique_ptr<AcDbEntity> line = std::make_unique<AcDbLine>(c_Point25d(pen.At(straight->p1)),
                                                                          c_Point25d(pen.At(straight->p2)));
            GetGraphicalInterface().AppendEntity(line, pen.GetLayer(), ColourByLayer, link);
        }
    }
}

void DrawVpTangente(const c_RuMnDesignObject& object, const ProfilePen& pen) {
    for (const c_RuMnKrivina& curve : object.GetNiveleta().Items())
        if (c_Line2d tangent; curve.GetPrev() && curve.GetTangentaPrej(curve.GetPrev(), tangent))
            pen.Line(pen.At(tangent.p1), pen.At(tangent.p2));
}

void DrawVpTemeBloki(const c_RuMnDesignObject& object, const c_BlockDesc& description,
                     const ProfilePen& pen) {
    const ProfileBlock block(object, description);
    if (!block) return;
    // The usual block flies to the right like a flag, so a staff passes the lower flags only on their left.
    TakenRoom room(pen.Millimetres(1));
    for (const c_RuMnKrivina* curve = object.GetNiveleta().GetLastKrivina(); curve;
         curve = curve->GetPrev()) {
        c_Point2d apex;
        if (!curve->GetTeme(apex)) continue;
        double bisector = 0;
        if (curve->GetPrev() && curve->GetNext()) curve->GetKotSimetrale(bisector);

        const c_Point2d foot = pen.At(apex);
        c_Point2d head(foot.x, foot.y + ApexLabelRise);
        const auto insert = [&] {
            return block.Insert(head, bisector, pen.GetLayer(), CurveValueTexts(object, *curve),
                                BuildXDataObjectLink(*curve));
        };
        const AcDbObjectId label = insert();
        if (const double lift = room.TakeFor(label); lift > 0) {
            GetGraphicalInterface().EraseEntity(label);
            head.y += lift;
            insert();
        }
        pen.Line(foot, head);
    }
}

void DrawVpBloki(const c_RuMnDesignObject& object, const c_Transform2d& view) {
    for (const c_RuMnBlockObject& label : object.GetBlockObjects()) {
        const c_BlockDesc& description = label.GetBlockVp();
        c_Point2d place;
        if (!label.drawnInProfile || description.blockName.empty() || !label.GetStac(place.x)) continue;
        const ProfileBlock block(object, description);
        if (!block) continue;

        if (!object.GetVisinaNivelete(place.x, place.y) && !object.GetVisinaZemina(place.x, place.y))
            place.y = 0;
        const auto source = [&](DataType type) {
            std::string text;
            label.GetValueText(type, text, object.GetUnits());
            return text;
        };
        const ProfilePen pen(object, view, description.layer, Colour::White);
        block.Insert(pen.At(place), 0, pen.GetLayer(), source, {});
    }
}
