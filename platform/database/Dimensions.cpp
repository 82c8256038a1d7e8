/*
 * Works out what a dimension measures, draws it as lines, arrows and text, and reads and writes it
 * as DXF. A derived class supplies the direction through measuredAngle(); measurement() and
 * parts() both project the two measured points along it, so the number shown and the line drawn
 * agree. parts() builds everything anew from the three points and the style. Changing the style or
 * moving the dimension therefore drops the stored picture first. Both kinds share
 * writeDimension(), and the rotated one adds its angle to it.
 */
#include "platform/database/Annotations.h"
#include "platform/database/Curves.h"
#include "platform/database/Database.h"
#include "platform/os/Format.h"
#include "platform/os/Text.h"

#include <algorithm>
#include <numbers>

namespace {

constexpr double Pi = std::numbers::pi;

AcGePoint3d At(const AcGePoint2d& point, double height) {
    return {point.x, point.y, height};
}

// Turned by half a circle where the text would stand on its head.
double ReadableAngle(double angle) {
    // The remainder lies between -Pi and Pi, so a single half turn is enough below: 3/4 Pi becomes
    // -Pi/4 and -Pi/2 becomes Pi/2, while Pi/2 stays.
    angle = std::remainder(angle, 2 * Pi);
    constexpr double JustUpright = 1e-6;  // a text up a vertical line is read from the right
    return angle > Pi / 2 + JustUpright ? angle - Pi : angle <= -Pi / 2 + JustUpright ? angle + Pi : angle;
}

}  // namespace

// Made on the first call and at the same address ever after, since classes are compared by
// pointer.
const AcRxClass* AcDbDimension::desc() {
    static const AcRxClass description =
        HostClass<AcDbDimension>("AcDbDimension", AcDbPicturedEntity::desc(), "");
    return &description;
}

void AcDbDimension::setDimensionStyle(const AcDbObjectId& style) {
    assertWriteEnabled();
    dropPicture();
    m_style = style;
}

// Length of the way between the points along the measured direction, in plan. From (0, 0) to (3,
// 4) an angle of 0 gives 3, and the angle of the line itself gives 5. The absolute value makes the
// order of the points irrelevant.
double AcDbDimension::measurement() const {
    const double angle = measuredAngle();
    const AcGeVector2d between = m_second.plan() - m_first.plan();
    return std::abs(between.dot({std::cos(angle), std::sin(angle)}));
}

std::string AcDbDimension::shownText(int decimals) const {
    // The clamp keeps the format valid whatever the style says; 2 decimals give "%.2lf".
    const std::string format = "%." + std::to_string(std::clamp(decimals, 0, 15)) + "lf";
    const std::string measure = FormatText(format, measurement());
    if (m_text.empty()) return measure;
    std::string text = m_text;
    // The first "<>" stands for the measure, so "<> m" may become "2.50 m". A text without it
    // replaces the measure altogether.
    if (const std::size_t place = text.find("<>"); place != std::string::npos)
        text.replace(place, 2, measure);
    return text;
}

AcDbPicturedEntity::Parts AcDbDimension::parts() const {
    // A dimension that is in no drawing yet borrows the current one to find a style. If no style
    // can be opened, a default record serves, so parts() has sizes to work with in any case.
    const AcDbDatabase* const drawing = database() ? database() : GetCurrentDatabase();
    const AcDbObjectId styleId = m_style || !drawing ? m_style : drawing->currentDimStyle();
    static const AcDbDimStyleTableRecord standard;
    // Must live as long as the reference to the style below, which points into it.
    const Opened<AcDbDimStyleTableRecord> opened(styleId);
    const AcDbDimStyleTableRecord& style = opened ? *opened : standard;
    const double textHeight = style.textHeight() * style.scale();
    const double size = style.arrowSize() * style.scale();

    Parts parts;
    const double z = m_linePoint.z;
    const auto addLine = [&](const AcGePoint2d& from, const AcGePoint2d& to) {
        parts.push_back(std::make_unique<AcDbLine>(At(from, z), At(to, z)));
    };

    const double angle = measuredAngle();
    const AcGeVector2d way{std::cos(angle), std::sin(angle)};
    const AcGePoint2d on = m_linePoint.plan();
    // The measured points dropped at right angles onto the dimension line. With the line through
    // (0, 5) at angle 0, the point (2, 1) ends at (2, 5).
    const AcGePoint2d ends[] = {on + way * way.dot(m_first.plan() - on),
                                on + way * way.dot(m_second.plan() - on)};
    const AcGePoint2d measured[] = {m_first.plan(), m_second.plan()};
    // Runs from the first end to the second, which in a rotated dimension may be opposite to the
    // measured direction. The arrows need this one to know where inwards is.
    const AcGeVector2d across = (ends[1] - ends[0]).normal();

    // Extension lines leave a gap at the measured point and go a little beyond the dimension line.
    for (int i : {0, 1}) {
        const AcGeVector2d extension = ends[i] - measured[i];
        const AcGeVector2d unit = extension.normal();
        // A point nearer than the gap gets no extension line, as it would start beyond the
        // dimension line. This also leaves out an extension without length, which has no
        // direction.
        if (extension.length() > textHeight / 4)
            addLine(measured[i] + unit * (textHeight / 4), ends[i] + unit * (textHeight / 2));
    }
    addLine(ends[0], ends[1]);

    // Filled arrows that don't fit between the extension lines point at them from outside.
    const std::string* const arrows[] = {&style.firstArrow(), &style.secondArrow()};
    // Two arrows and half an arrow's length between them must fit: at size 2, ends less than 5
    // apart are narrow.
    const bool isNarrow = ends[0].distanceTo(ends[1]) < 2.5 * size;
    for (int i : {0, 1}) {
        const AcGeVector2d inwards = i == 0 ? across : -across;
        if (EqualsNoCase(*arrows[i], "_NONE")) continue;
        if (EqualsNoCase(*arrows[i], "_OBLIQUE")) {
            // Half of the stroke, which spans one arrow size both along and across the line: at
            // size 2 and angle 0 it runs from (-1, -1) to (1, 1) about the end. Taken from the
            // measured direction, it slants the same way at both ends.
            const AcGeVector2d stroke = way.rotatedBy(Pi / 4) * (size * std::numbers::sqrt2 / 2);
            addLine(ends[i] - stroke, ends[i] + stroke);
            continue;
        }
        // From the tip, which touches the extension line, to the back. Any arrow name not handled
        // above ends up here as a filled arrow, a third as wide as it is long.
        const AcGeVector2d body = (isNarrow ? -inwards : inwards) * size;
        const AcGeVector2d half = body.right() * (1.0 / 6);
        const AcGePoint2d back = ends[i] + body;
        // The last corner is given twice, which makes the four-cornered solid a triangle.
        parts.push_back(std::make_unique<AcDbSolid>(At(ends[i], z), At(back + half, z), At(back - half, z),
                                                    At(back - half, z)));
        if (isNarrow) addLine(back, back + body);
    }

    const double reading = ReadableAngle(angle);
    const AcGeVector2d up = AcGeVector2d{0, 1}.rotatedBy(reading);
    auto text = std::make_unique<AcDbMText>();
    text->setContents(shownText(style.decimals()));
    text->setTextHeight(textHeight);
    text->setRotation(reading);
    text->setAttachment(8);
    // A quarter of the text height off the middle of the line, on the side that is up for the
    // reader: at height 2 above a level line, 0.5 higher.
    text->setLocation(At({(ends[0].x + ends[1].x) / 2 + up.x * textHeight / 4,
                          (ends[0].y + ends[1].y) / 2 + up.y * textHeight / 4},
                         z));
    parts.push_back(std::move(text));

    // Leaves the colour to the dimension that shows the parts.
    for (const std::unique_ptr<AcDbEntity>& part : parts) part->setColour(ColourByBlock);
    return parts;
}

// Flat, because parts() puts everything at the height of the line point, whatever heights the
// measured points have.
AcGeInterval AcDbDimension::heights() const {
    return {m_linePoint.z, m_linePoint.z};
}

void AcDbDimension::move(const AcGeVector3d& by) {
    assertWriteEnabled();
    dropPicture();
    m_first = m_first + by;
    m_second = m_second + by;
    m_linePoint = m_linePoint + by;
}

// A dimension without a style is given the current one here, so a later change of the current
// style no longer alters it.
void AcDbDimension::adoptNames(AcDbDatabase& drawing) {
    AcDbPicturedEntity::adoptNames(drawing);
    m_style = m_style ? drawing.sameEntry(m_style) : drawing.currentDimStyle();
}

// Returns whether the item was used. The measure and the kind are accepted but not stored, since
// the first is computed from the points whenever it is needed.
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
        case 70:  // the kind, which the class says
            return true;
    }
    return item.isOfPoint(10, m_linePoint) || item.isOfPoint(13, m_first) || item.isOfPoint(14, m_second) ||
           AcDbEntity::takeItem(item, filer);
}

// The part common to both kinds. The rotated one also writes the section of the aligned one, which
// holds the measured points, and puts its own after it.
void AcDbDimension::writeDimension(AcDbDxfFiler& filer, int kind) const {
    constexpr int HasOwnPicture = 32;
    AcDbEntity::dxfOutFields(filer);
    filer.writeItem(100, "AcDbDimension");
    if (m_picture) filer.writeItem(2, m_picture);
    filer.writePoint(10, m_linePoint);
    filer.writeItem(70, kind | HasOwnPicture);
    // "<>" alone shows the same as no text at all, so it can be left out.
    if (m_text != "<>") filer.writeItem(1, m_text);
    filer.writeItem(42, measurement());
    if (m_style) filer.writeItem(3, m_style);
    filer.writeItem(100, "AcDbAlignedDimension");
    filer.writePoint(13, m_first);
    filer.writePoint(14, m_second);
}

const AcRxClass* AcDbAlignedDimension::desc() {
    static const AcRxClass description =
        HostClass<AcDbAlignedDimension>("AcDbAlignedDimension", AcDbDimension::desc(), "DIMENSION");
    return &description;
}

// Follows the measured points, so the measure is their full distance in plan.
double AcDbAlignedDimension::measuredAngle() const {
    return (xLine2Point().plan() - xLine1Point().plan()).angle();
}

ErrorStatus AcDbAlignedDimension::dxfOutFields(AcDbDxfFiler& filer) const {
    writeDimension(filer, 1);
    return filer.filerStatus();
}

const AcRxClass* AcDbRotatedDimension::desc() {
    static const AcRxClass description =
        HostClass<AcDbRotatedDimension>("AcDbRotatedDimension", AcDbDimension::desc(), "DIMENSION");
    return &description;
}

// The angle has to be caught before the base class sees the item; all else is left to it.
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
