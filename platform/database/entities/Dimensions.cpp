/*
 * Draws a linear dimension from its stored points and carries it to and from DXF groups. parts()
 * finds the style, projects the two measured points onto the dimension line and lets a
 * DimensionDrafter collect lines, arrows and text around these ends. What is measured and drawn
 * hangs on measuredAngle(), which the aligned kind takes from its two points, while the rotated
 * kind reads and writes an angle of its own. Changes to the points drop the stored picture first.
 * Both kinds write their common groups through writeDimension().
 */
#include "platform/database/Database.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/Curves.h"
#include "platform/os/Format.h"
#include "platform/os/Text.h"

#include <algorithm>
#include <numbers>

namespace {

constexpr double Pi = std::numbers::pi;

// Among the flags of the group that has the kind of a dimension.
constexpr int HasOwnPicture = 32, HasPlacedText = 128;

// Turned by half a circle where the text would stand on its head.
double ReadableAngle(double angle) {
    // The remainder lies between -Pi and Pi, so half a turn at most is left to correct.
    angle = std::remainder(angle, 2 * Pi);
    constexpr double JustUpright = 1e-6;  // a text up a vertical line is read from the right
    // 135 degrees become -45, and -90 become 90, while 90 stays. Both ways along a vertical line
    // thus give the same text, and the small margin keeps rounding from flipping it.
    return angle > Pi / 2 + JustUpright ? angle - Pi : angle <= -Pi / 2 + JustUpright ? angle + Pi : angle;
}

// Puts the picture of a dimension together, around the two ends of its dimension line.
class DimensionDrafter {
public:
    // The style's scale is applied once, here. Gaps, strokes and text offsets are all derived from
    // these two sizes and so grow with them.
    DimensionDrafter(const AcDbDimStyleTableRecord& style, const AcGePoint2d& first,
                     const AcGePoint2d& second, double z)
        : m_drawing(style.database()),
          m_textHeight(style.textHeight() * style.scale()),
          m_arrowSize(style.arrowSize() * style.scale()),
          m_ends{first, second},
          m_z(z) {}

    const AcGePoint2d& end(int i) const { return m_ends[i]; }
    // Ownership of the parts goes to the caller, so this comes after everything has been added.
    std::vector<std::unique_ptr<AcDbEntity>> takeParts() { return std::move(m_parts); }

    void addLine(const AcGePoint2d& from, const AcGePoint2d& to) {
        add(std::make_unique<AcDbLine>(inSpace(from), inSpace(to)));
    }

    // Leaves a gap at the measured point and goes a little beyond the dimension line.
    void addExtensionLine(const AcGePoint2d& measured, int i) {
        const AcGeVector2d whole = m_ends[i] - measured;
        const AcGeVector2d unit = whole.normal();
        const double gap = m_textHeight / 4;
        // With a text height of 2.5 and a point 10 away from the dimension line, the stroke runs
        // from 0.625 to 11.25. A point nearer than the gap gets no line, which also covers one
        // that lies on the dimension line and gives no direction.
        if (whole.length() > gap) addLine(measured + unit * gap, m_ends[i] + unit * (2 * gap));
    }

    // `way` is the direction of measuring, in which strokes lean the same way at both ends.
    void addArrow(const std::string& name, int i, const AcGeVector2d& way) {
        const AcGePoint2d& tip = m_ends[i];
        const AcGeVector2d inwards = (m_ends[1 - i] - tip).normal();
        if (EqualsNoCase(name, "_NONE")) return;
        if (EqualsNoCase(name, "_OBLIQUE")) {
            // For an arrow size of 2 measured along x, half is (1, 1): the whole stroke spans one
            // arrow size along the dimension line and one across it.
            const AcGeVector2d half = way.rotatedBy(Pi / 4) * (m_arrowSize * std::numbers::sqrt2 / 2);
            return addLine(tip - half, tip + half);
        }
        // Without a drawing, or with a name that it has no block for, the filled arrow below is
        // drawn instead.
        if (const AcDbObjectId block = m_drawing ? m_drawing->blocks().find(name) : AcDbObjectId()) {
            auto arrow = std::make_unique<AcDbBlockReference>(inSpace(tip), block);
            arrow->setScale(m_arrowSize);
            arrow->setRotation((-inwards).angle());
            return add(std::move(arrow));
        }

        // Filled arrows that don't fit between the extension lines point at them from outside.
        const bool isNarrow = m_ends[0].distanceTo(m_ends[1]) < 2.5 * m_arrowSize;
        // With an arrow size of 2.5, ends less than 6.25 apart turn the arrows outwards. The tip
        // stays at the end of the dimension line either way.
        const AcGeVector2d body = (isNarrow ? -inwards : inwards) * m_arrowSize;
        const AcGeVector2d half = body.right() * (1.0 / 6);
        const AcGePoint2d back = tip + body;
        // The third corner is given twice, which makes the four-cornered solid a triangle. Its
        // base is a third of its length.
        add(std::make_unique<AcDbSolid>(inSpace(tip), inSpace(back + half), inSpace(back - half),
                                        inSpace(back - half)));
        // An arrow outside gets a tail of its own length, leading away from the measured stretch.
        if (isNarrow) addLine(back, back + body);
    }

    // Above the middle of the dimension line.
    AcGePoint2d usualTextPoint(double angle) const {
        const AcGePoint2d middle = m_ends[0] + (m_ends[1] - m_ends[0]) * 0.5;
        // This is the middle of the text, not its lower edge. For a text height of 4 it lies 3
        // above the line, and addText() goes down by 2, which leaves a gap of 1. The angle must be
        // the one that addText() gets, or the text lands on the wrong side.
        return middle + AcGeVector2d{0, 3 * m_textHeight / 4}.rotatedBy(angle);
    }

    void addText(const std::string& contents, double angle, const AcGePoint2d& middle) {
        constexpr int BottomCentre = 8;
        auto text = std::make_unique<AcDbMText>();
        text->setContents(contents);
        text->setTextHeight(m_textHeight);
        text->setRotation(angle);
        text->setAttachment(BottomCentre);
        // The text hangs on the middle of its lower edge, so the point is moved down by half a
        // line, in the text's own direction.
        text->setLocation(inSpace(middle - AcGeVector2d{0, m_textHeight / 2}.rotatedBy(angle)));
        add(std::move(text));
    }

private:
    AcGePoint3d inSpace(const AcGePoint2d& point) const { return {point.x, point.y, m_z}; }

    void add(std::unique_ptr<AcDbEntity> part) {
        // Colour by block lets a part take the colour of whatever contains it.
        part->setColour(ColourByBlock);
        m_parts.push_back(std::move(part));
    }

    AcDbDatabase* m_drawing;
    double m_textHeight;
    double m_arrowSize;
    AcGePoint2d m_ends[2];
    double m_z;
    std::vector<std::unique_ptr<AcDbEntity>> m_parts;
};

}  // namespace

const AcRxClass* AcDbDimension::desc() {
    // Made on the first call, which asks for the parent's description first, so the order in which
    // files set up their statics doesn't matter.
    static const AcRxClass description =
        HostClass<AcDbDimension>("AcDbDimension", AcDbPicturedEntity::desc(), "");
    return &description;
}

double AcDbDimension::measurement() const {
    const double angle = measuredAngle();
    const AcGeVector2d between = m_second.plan() - m_first.plan();
    // The distance is projected on the direction of measuring: from (0, 0) to (3, 4) it is 3 at
    // angle 0 and 5 along the line between the points. Heights don't count, nor does the order of
    // the points.
    return std::abs(between.dot({std::cos(angle), std::sin(angle)}));
}

std::string AcDbDimension::shownText(int decimals) const {
    const std::string format = "%." + std::to_string(std::clamp(decimals, 0, 15)) + "lf";
    const std::string measure = FormatText(format, measurement());
    if (m_text.empty()) return measure;
    std::string text = m_text;
    // The first <> gives way to the measure: "<> mm" with 12.50 becomes "12.50 mm". A text without
    // the sign hides the measure altogether.
    if (const std::size_t place = text.find("<>"); place != std::string::npos)
        text.replace(place, 2, measure);
    return text;
}

AcDbPicturedEntity::Parts AcDbDimension::parts() const {
    const AcDbDatabase* const drawing = database() ? database() : GetCurrentDatabase();
    // The dimension's own style wins, then the drawing's current one. If neither can be opened,
    // the default record below serves, so that there is a picture in any case.
    const AcDbObjectId styleId = m_style || !drawing ? m_style : drawing->currentDimStyle();
    static const AcDbDimStyleTableRecord standard;
    const Opened<AcDbDimStyleTableRecord> opened(styleId);
    // The reference may point into the opened record, so `opened` has to live until the parts are
    // made.
    const AcDbDimStyleTableRecord& style = opened ? *opened : standard;

    const double angle = measuredAngle();
    const AcGeVector2d way{std::cos(angle), std::sin(angle)};
    const AcGePoint2d on = m_linePoint.plan();
    const auto endBeside = [&](const AcGePoint3d& measured) {
        // The foot of the measured point on the dimension line: for a line through (0, 10) at
        // angle 0, the point (3, 2) gives (3, 10).
        return on + way * way.dot(measured.plan() - on);
    };
    DimensionDrafter drafter(style, endBeside(m_first), endBeside(m_second), m_linePoint.z);
    drafter.addExtensionLine(m_first.plan(), 0);
    drafter.addExtensionLine(m_second.plan(), 1);
    drafter.addLine(drafter.end(0), drafter.end(1));
    drafter.addArrow(style.firstArrow(), 0, way);
    drafter.addArrow(style.secondArrow(), 1, way);
    const double textAngle = ReadableAngle(angle);
    drafter.addText(shownText(style.decimals()), textAngle,
                    m_isTextPlaced && m_textPoint ? m_textPoint->plan() : drafter.usualTextPoint(textAngle));
    return drafter.takeParts();
}

AcGeInterval AcDbDimension::heights() const {
    // The drafter puts all parts at the height of the dimension line's point, whatever the heights
    // of the measured points.
    return {m_linePoint.z, m_linePoint.z};
}

void AcDbDimension::setTextPoint(const AcGePoint3d& middle) {
    assertWriteEnabled();
    dropPicture();
    m_textPoint = middle;
    m_isTextPlaced = true;
}

void AcDbDimension::move(const AcGeVector3d& by) {
    assertWriteEnabled();
    dropPicture();
    m_first = m_first + by;
    m_second = m_second + by;
    m_linePoint = m_linePoint + by;
    // The text point moves along even when the text isn't placed by it, so that it keeps its
    // distance from the rest.
    if (m_textPoint) *m_textPoint = *m_textPoint + by;
}

void AcDbDimension::adoptNames(AcDbDatabase& drawing) {
    AcDbPicturedEntity::adoptNames(drawing);
    // A dimension without a style is bound to the current one here. Until then parts() looks the
    // current style up each time.
    m_style = m_style ? drawing.sameEntry(m_style) : drawing.currentDimStyle();
}

bool AcDbDimension::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    switch (item.code) {
        case 1:
            m_text = item.text;
            return true;
        case 2:
            m_picture = filer.readObjectId(item);
            return true;
        case 3:
            m_style = filer.readObjectId(item);
            return true;
        case 42:  // the measure
            // Nothing is kept, since measurement() works it out from the points.
            return true;
        case 70:  // the class says the kind
            m_isTextPlaced = item.integer() & HasPlacedText;
            return true;
    }
    // The point must exist before its coordinates arrive: x makes it here, and the groups for y
    // and z then find it.
    if (item.code == 11) m_textPoint.emplace();
    if (m_textPoint && item.isOfPoint(11, *m_textPoint)) return true;
    return item.isOfPoint(10, m_linePoint) || item.isOfPoint(13, m_first) || item.isOfPoint(14, m_second) ||
           AcDbEntity::takeItem(item, filer);
}

void AcDbDimension::writeDimension(AcDbDxfFiler& filer, int kind) const {
    AcDbEntity::dxfOutFields(filer);
    filer.writeItem(100, "AcDbDimension");
    if (m_picture) filer.writeItem(2, m_picture);
    filer.writePoint(10, m_linePoint);
    if (m_textPoint) filer.writePoint(11, *m_textPoint);
    // An aligned dimension with placed text gives 1 + 32 + 128 = 161.
    filer.writeItem(70, kind | HasOwnPicture | (m_isTextPlaced ? HasPlacedText : 0));
    if (m_text != "<>") filer.writeItem(1, m_text);
    filer.writeItem(42, measurement());
    if (m_style) filer.writeItem(3, m_style);
    // Rotated dimensions carry this marker too, and add their own after it.
    filer.writeItem(100, "AcDbAlignedDimension");
    filer.writePoint(13, m_first);
    filer.writePoint(14, m_second);
}

const AcRxClass* AcDbAlignedDimension::desc() {
    static const AcRxClass description =
        HostClass<AcDbAlignedDimension>("AcDbAlignedDimension", AcDbDimension::desc(), "DIMENSION");
    return &description;
}

double AcDbAlignedDimension::measuredAngle() const {
    return (xLine2Point().plan() - xLine1Point().plan()).angle();
}

ErrorStatus AcDbAlignedDimension::dxfOutFields(AcDbDxfFiler& filer) const {
    writeDimension(filer, 1);
    return filer.filerStatus();
}

// The aligned class has the same DXF name, so in a file the kind in group 70 tells them apart: 0
// here, 1 there.
const AcRxClass* AcDbRotatedDimension::desc() {
    static const AcRxClass description =
        HostClass<AcDbRotatedDimension>("AcDbRotatedDimension", AcDbDimension::desc(), "DIMENSION");
    return &description;
}

bool AcDbRotatedDimension::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    if (item.code != 50) return AcDbDimension::takeItem(item, filer);
    m_rotation = item.angle();
    return true;
}

ErrorStatus AcDbRotatedDimension::dxfOutFields(AcDbDxfFiler& filer) const {
    writeDimension(filer, 0);
    filer.writeAngle(50, m_rotation);
    filer.writeItem(100, "AcDbRotatedDimension");
    return filer.filerStatus();
}
