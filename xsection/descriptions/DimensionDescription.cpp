/*
 * Draws a dimension of a cross section and stores it. Draw has HolderView turn the point
 * references into places in the section, moves these into the drawing, and picks the rotation and
 * the starts of the extension lines by direction. The text and arrow sizes come from a dimension
 * style that is looked up by scale and made on first use. Save and Read must keep the same field
 * order.
 */
#include "xsection/descriptions/DimensionDescription.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "platform/database/Database.h"
#include "platform/os/Format.h"
#include "xsection/descriptions/HolderView.h"
#include "xsection/elements/Element.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/PaperFactor.h"

#include <numbers>

namespace {

struct DimensionVersion {
    // Each number is the first version that has the field, so Read compares with >=. A record of
    // version 1 has neither field.
    enum : std::int32_t { LinePoint = 2, MeasuredType = 3, Current = MeasuredType };
};

constexpr double ExtensionLineLength = 0.15;  // at 1 : 100
constexpr double LeastSize = 1e-6;

// Each scale has a style of its own. Null without a drawing.
AcDbObjectId EnsureDimStyle(double paperFactor) {
    AcDbDatabase* drawing = GetCurrentDatabase();
    if (!drawing) return {};
    std::string name = "IXO_DIM_STYLE";
    // The scale is part of the name: a factor of 1 adds nothing, 2 gives "IXO_DIM_STYLE_200" and
    // 0.5 gives "IXO_DIM_STYLE_50". A style found under that name is used with the settings it
    // has.
    if (paperFactor != 1) name += FormatText("_%g", 100 * paperFactor);
    if (const AcDbObjectId found = drawing->dimStyles().find(name); !found.isNull()) return found;

    auto style = std::make_unique<AcDbDimStyleTableRecord>();
    style->setName(name);
    style->setArrows("_OBLIQUE", "_OBLIQUE");
    style->setTextHeight(0.2 * paperFactor);
    style->setArrowSize(0.1 * paperFactor);
    style->setDecimals(2);
    return drawing->dimStyles().add(std::move(style));
}

}  // namespace

std::unique_ptr<c_RuMnPrOpis> c_RuMnPrOpisDimension::Clone() const {
    return std::make_unique<c_RuMnPrOpisDimension>(*this);
}

void c_RuMnPrOpisDimension::SetPointsDimension(const c_RuMnPrPointReference& first,
                                               const c_RuMnPrPointReference& second,
                                               const c_RuMnPrPointReference& linePoint,
                                               const AcGeVector3d& offset, Direction direction) {
    m_first = first;
    m_second = second;
    m_linePoint = linePoint;
    m_offset = offset;
    m_direction = direction;
}

void c_RuMnPrOpisDimension::SetElementDimension(const c_RuMnPrElemTipId& type,
                                                const c_RuMnPrPointReference& second,
                                                const c_RuMnPrPointReference& linePoint,
                                                const AcGeVector3d& offset, Direction direction) {
    m_measuredType = type;
    SetPointsDimension(m_first, second, linePoint, offset, direction);
}

bool c_RuMnPrOpisDimension::Draw(c_RuMnPrProfil& profile, const c_Transform2d& view) {
    const HolderView holder(*this, profile, view);
    const auto first = holder.Locate(m_first);
    const auto second = holder.Locate(m_second);
    // The holder may be asked only once a point was found, as it can be null before that.
    const c_RuMnPrElemTip* type = second ? holder.Holder().GetElemTip() : nullptr;
    if (!type) return false;
    // Without a first point the dimension starts on the axis at the height of the second: for a
    // second point at (3.5, 2) it starts at (0, 2).
    AcGePoint3d from = holder.InDrawing(first.value_or(AcGePoint2d{0, second->y}));
    AcGePoint3d to = holder.InDrawing(*second);
    // A difference in height counts only for a dimension that isn't horizontal. With equal X and
    // no such difference there is nothing to measure, and Draw stops before it touches the
    // drawing.
    const bool isUpright = m_direction != Direction::Horizontal && std::abs(from.y - to.y) >= LeastSize;
    if (std::abs(from.x - to.x) < LeastSize && !isUpright) return false;

    const c_RuMnPrElemPoint* linePoint = holder.Evaluate(m_linePoint);
    const AcGePoint2d lineBase = linePoint ? linePoint->GetPositionRef() : *second;
    AcGePoint3d line = holder.InDrawing(lineBase + AcGeVector2d{m_offset.x, m_offset.y});
    line.z = m_offset.z;

    c_ObjectArxGraphInt& graphics = GetGraphicalInterface();
    graphics.EnsureLayer(type->layer, type->colour);
    const double paperFactor = GetPaperFactor(profile.GetDesignObject());
    double rotation = 0;
    if (m_direction == Direction::Horizontal) {
        // Both starts move to just below the dimension line, so the extension lines are short and
        // equally long wherever the points lie. With the line at Y 10 and a factor of 2 they start
        // at 9.7. The X values, which give the measured length, stay.
        from.y = to.y = line.y - ExtensionLineLength * paperFactor;
    } else if (m_direction == Direction::Vertical) {
        from.x = to.x = line.x - ExtensionLineLength * paperFactor;
        rotation = std::numbers::pi / 2;
    } else {
        rotation = (to.plan() - from.plan()).angle();
    }
    graphics.AddRotatedDimension(rotation, from, to, line, type->layer, ColourByLayer, holder.Link(),
                                 EnsureDimStyle(paperFactor));
    return true;
}

bool c_RuMnPrOpisDimension::Save(RecordWriter& out) const {
    out.Int32(DimensionVersion::Current);
    c_RuMnPrOpis::Save(out);
    out.Int32(static_cast<std::int32_t>(m_direction));
    m_first.Save(out);
    m_second.Save(out);
    out.Real(m_offset.x);
    out.Real(m_offset.y);
    out.Real(m_offset.z);
    m_linePoint.Save(out);
    return m_measuredType.Write(out);
}

bool c_RuMnPrOpisDimension::Read(RecordReader& in, c_RuMnPrElement* oldHolder) {
    const std::int32_t version = in.Int32();
    c_RuMnPrOpis::Read(in, oldHolder);
    m_direction = Direction(in.Int32());
    ReadPoint(in, oldHolder, m_first);
    ReadPoint(in, oldHolder, m_second);
    // Braces guarantee that the three reads run from left to right; as arguments of an ordinary
    // call they could run in any order.
    m_offset = {in.Real(), in.Real(), in.Real()};
    if (version >= DimensionVersion::LinePoint) ReadPoint(in, oldHolder, m_linePoint);
    // Old records lack the measured type whatever their version, so reading it there would take
    // the data that follows.
    if (version >= DimensionVersion::MeasuredType && !oldHolder) m_measuredType.Read(in);
    return in.Ok();
}
