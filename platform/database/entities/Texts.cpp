/*
 * Places, draws, reads and writes single-line texts and paragraph texts. For a single-line text,
 * line() works out an origin with a right and an up direction, and drawing, placing and
 * transforming all rely on it. Such a text hangs either on its position or on its alignment point;
 * in the second case the position is derived, and placeAgain must follow a change of text, size,
 * direction or alignment. A paragraph text has only its location and attachment, and is laid out
 * anew whenever it is drawn.
 */
#include "platform/database/entities/Texts.h"

#include "platform/database/Database.h"
#include "platform/database/text/Paragraph.h"
#include "platform/os/Text.h"

#include <algorithm>

namespace {

AcGeVector2d WayOf(double angle) {
    return {std::cos(angle), std::sin(angle)};
}

}  // namespace

// MeasureLine works in units of the text height, so both directions are scaled here, and the width
// factor acts on x alone. With height 2 and factor 0.5, an extent of 3 by 1 becomes 3 by 2.
TextBox MeasureText(std::string_view text, double height, double widthFactor) {
    const TextSize size = MeasureLine(text);
    const double width = height * widthFactor;
    return {{size.minX * width, size.minY * height}, {size.maxX * width, size.maxY * height}};
}

const AcRxClass* AcDbText::desc() {
    static const AcRxClass description = HostClass<AcDbText>("AcDbText", AcDbEntity::desc(), "TEXT");
    return &description;
}

void AcDbText::setTextString(std::string_view text) {
    assertWriteEnabled();
    m_text = text;
    placeAgain();
}

void AcDbText::setPosition(const AcGePoint3d& position) {
    assertWriteEnabled();
    // The alignment point goes along by the same offset, so the text needs no new placing. This
    // must come before the old position is overwritten.
    if (!standsOnPosition()) m_alignment = m_alignment + (position - m_position);
    m_position = position;
}

void AcDbText::setAlignmentPoint(const AcGePoint3d& point) {
    assertWriteEnabled();
    // Where the text stands on its position, the point is only stored and placeAgain does nothing.
    m_alignment = point;
    placeAgain();
}

void AcDbText::setAlignment(TextHorizontal horizontal, TextVertical vertical) {
    assertWriteEnabled();
    m_horizontal = horizontal;
    m_vertical = vertical;
    // If the text now hangs on its alignment point, its position follows that point as it stands,
    // so the point should be set as well.
    placeAgain();
}

void AcDbText::setTextStyle(const AcDbObjectId& style) {
    assertWriteEnabled();
    // No new placing: neither line() nor MeasureLine looks at the style.
    m_style = style;
}

void AcDbText::setHeight(double height) {
    assertWriteEnabled();
    m_height = height;
    placeAgain();
}

void AcDbText::setRotation(double rotation) {
    assertWriteEnabled();
    m_rotation = rotation;
    placeAgain();
}

void AcDbText::setWidthFactor(double factor) {
    assertWriteEnabled();
    m_widthFactor = factor;
    placeAgain();
}

void AcDbText::setOblique(double angle) {
    assertWriteEnabled();
    m_oblique = angle;
    placeAgain();
}

// Tells which point rules. Aligned and fitted texts run from the position to the alignment point,
// and plain left texts use the position alone; for all others the position is derived.
bool AcDbText::standsOnPosition() const {
    return m_horizontal == TextHorizontal::Aligned || m_horizontal == TextHorizontal::Fit ||
           (m_horizontal == TextHorizontal::Left && m_vertical == TextVertical::Baseline);
}

// Gives the place of a text of that size: where its left end on the baseline is, and what one unit
// to the right and one unit up are in the drawing.
TextLine AcDbText::line(const TextSize& size) const {
    AcGeVector2d way = WayOf(m_rotation);
    double width = m_height * m_widthFactor;
    double height = m_height;
    const AcGeVector2d span = m_alignment.plan() - m_position.plan();
    if (m_horizontal == TextHorizontal::Aligned || m_horizontal == TextHorizontal::Fit) {
        // With both points in one place, or nothing to stretch, the stored rotation and height
        // serve, and nothing is divided by zero.
        if (span.length() > 0 && size.length > 0) {
            way = span.normal();
            // The text is stretched to fill the span. For a length of 4 over a span of 8, a unit
            // is 2 wide; with width factor 0.8 an aligned text becomes 2.5 high, while a fitted
            // one keeps its height.
            width = span.length() / size.length;
            if (m_horizontal == TextHorizontal::Aligned) height = width / m_widthFactor;
        }
    }

    // Bit 2 reverses the reading direction and bit 4 turns the text upside down.
    const AcGeVector2d right = way * (m_mirrored & 2 ? -1 : 1);
    const AcGeVector2d up = -way.right() * (m_mirrored & 4 ? -height : height);
    // The slant leans up along the reading direction, so a mirrored text leans the mirrored way.
    // At 45 degrees and height 2, the top is shifted by 2.
    TextLine line{m_position.plan(), right * width, up + right * (height * std::tan(m_oblique))};
    if (standsOnPosition()) return line;

    // The point of the text, in its own units from the left end of the baseline, that has to lie
    // on the alignment point.
    double x = 0;
    double y = 0;
    if (m_horizontal == TextHorizontal::Centre) x = size.length / 2;
    if (m_horizontal == TextHorizontal::Right) x = size.length;
    if (m_vertical == TextVertical::Bottom) y = -LetterDepth;
    if (m_vertical == TextVertical::Middle) y = 0.5;
    if (m_vertical == TextVertical::Top) y = 1;
    // Middle means the centre of the letters' real extent and overrules the vertical alignment.
    if (m_horizontal == TextHorizontal::Middle) {
        x = (size.minX + size.maxX) / 2;
        y = (size.minY + size.maxY) / 2;
    }
    // Steps back from the alignment point. A right-aligned text of length 4 with units 2 wide
    // begins 8 before it.
    line.origin = m_alignment.plan() - line.right * x - up * y;
    return line;
}

// The alignment point holds the text: its left end moves when the text or its size changes.
void AcDbText::placeAgain() {
    if (standsOnPosition()) return;
    // Measured with the text as it is now, so the fields must be set before this is called.
    const AcGePoint2d origin = line(MeasureLine(m_text)).origin;
    m_position = {origin.x, origin.y, m_alignment.z};
}

AcGeInterval AcDbText::heights() const {
    const double height = standsOnPosition() ? m_position.z : m_alignment.z;
    return {height, height};
}

void AcDbText::drawVisible(PlanPainter& painter) const {
    drawText(m_text, painter);
}

// Measures the text it is given, not the stored one, so another text drawn in this place still
// keeps to the alignment.
void AcDbText::drawText(std::string_view text, PlanPainter& painter) const {
    const TextSize size = MeasureLine(text);
    if (size.isBlank) return;
    startDrawing(painter);
    const TextLine place = line(size);
    if (BeginLetters(size, place, painter)) DrawLetters(text, place, painter);
}

// Takes over everything but the text itself. The fields are set directly, and one placing at the
// end suffices; it is needed because this text may be longer or shorter than the other.
void AcDbText::takeLookOf(const AcDbText& other) {
    assertWriteEnabled();
    setLayer(other.layerId());
    setLinetype(other.linetypeId());
    setLinetypeScale(other.linetypeScale());
    setColour(other.colour());
    m_position = other.m_position;
    m_alignment = other.m_alignment;
    m_style = other.m_style;
    m_height = other.m_height;
    m_rotation = other.m_rotation;
    m_widthFactor = other.m_widthFactor;
    m_oblique = other.m_oblique;
    m_thickness = other.m_thickness;
    m_horizontal = other.m_horizontal;
    m_vertical = other.m_vertical;
    m_mirrored = other.m_mirrored;
    placeAgain();
}

void AcDbText::move(const AcGeVector3d& by) {
    assertWriteEnabled();
    // Both points move alike, so the derived position stays right.
    m_position = m_position + by;
    m_alignment = m_alignment + by;
}

void AcDbText::adoptNames(AcDbDatabase& drawing) {
    AcDbEntity::adoptNames(drawing);
    m_style = drawing.sameEntry(m_style);
}

void AcDbText::transformBy(const AcGeMatrix2d& matrix) {
    assertWriteEnabled();
    // An empty size has no length, so line() takes the stored rotation and height even for aligned
    // and fitted texts.
    const TextLine old = line({});  // its directions are those of any text
    const AcGeVector2d right = matrix * old.right;
    const AcGeVector2d up = matrix * old.up;
    const AcGeVector2d way = right.normal();
    // Only the part of up that is square to the reading direction is height. It is negative when
    // the matrix mirrors.
    const double height = way.cross(up);
    // A mirror is always expressed by bit 2 with a fitting rotation, also where bit 4 was set.
    // Mirroring x for a level text of height 2 gives right (-1, 0), up (0, 2) and height -2, hence
    // bit 2 and rotation 0.
    m_mirrored = height < 0 ? 2 : 0;
    m_rotation = (height < 0 ? -way : way).angle();
    m_height = std::abs(height);
    // A matrix that flattens the text leaves height 0; width factor and slant then keep their
    // values, as they can't be derived.
    if (m_height > 0) {
        m_widthFactor = right.length() / m_height;
        m_oblique = std::atan(way.dot(up) / m_height);
    }
    for (AcGePoint3d* point : {&m_position, &m_alignment}) {
        const AcGePoint2d moved = matrix * point->plan();
        *point = {moved.x, moved.y, point->z};
    }
    placeAgain();
}

bool AcDbText::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    // The fields are set without placing the text again, so the position read from the drawing
    // stands.
    switch (item.code) {
        case 1:
            m_text = item.text;
            return true;
        case 7:
            m_style = filer.readObjectId(item);
            return true;
        case 39:
            m_thickness = item.real();
            return true;
        case 40:
            m_height = item.real();
            return true;
        case 41:
            m_widthFactor = item.real();
            return true;
        case 50:
            m_rotation = item.angle();
            return true;
        case 51:
            m_oblique = item.angle();
            return true;
        case 71:
            // Only the two mirror bits are kept.
            m_mirrored = static_cast<std::int8_t>(item.integer() & 6);
            return true;
        case 72:
            // Brought into range before the cast, so that a stray number can't make a value
            // outside the enumeration.
            m_horizontal = static_cast<TextHorizontal>(std::clamp(item.integer(), 0, 5));
            return true;
        case 73:
            m_vertical = static_cast<TextVertical>(std::clamp(item.integer(), 0, 3));
            return true;
    }
    return item.isOfPoint(10, m_position) || item.isOfPoint(11, m_alignment) || takePlaneItem(item) ||
           AcDbEntity::takeItem(item, filer);
}

void AcDbText::turnOver() {
    m_position = TurnedOver(m_position);
    m_alignment = TurnedOver(m_alignment);
    // Together with the mirror bit this reverses x in both directions of the text: at rotation 0,
    // right turns from (1, 0) to (-1, 0) and up stays. A second turn restores both.
    m_rotation = -m_rotation;
    m_mirrored ^= 2;
}

// The part up to the plane. Values that are zero, a width factor of 1 and a null style are left
// out.
void AcDbText::writeText(AcDbDxfFiler& filer) const {
    AcDbEntity::dxfOutFields(filer);
    filer.writeItem(100, "AcDbText");
    if (m_thickness != 0) filer.writeItem(39, m_thickness);
    filer.writePoint(10, m_position);
    filer.writeItem(40, m_height);
    filer.writeItem(1, m_text);
    if (m_rotation != 0) filer.writeAngle(50, m_rotation);
    if (m_widthFactor != 1) filer.writeItem(41, m_widthFactor);
    if (m_oblique != 0) filer.writeAngle(51, m_oblique);
    if (m_style) filer.writeItem(7, m_style);
    if (m_mirrored) filer.writeItem(71, m_mirrored);
    // A plain left text on its baseline doesn't use the alignment point, so it is not written.
    if (m_horizontal != TextHorizontal::Left || m_vertical != TextVertical::Baseline) {
        filer.writeItem(72, static_cast<int>(m_horizontal));
        filer.writePoint(11, m_alignment);
    }
    writePlane(filer);
}

ErrorStatus AcDbText::dxfOutFields(AcDbDxfFiler& filer) const {
    writeText(filer);
    // The class marker comes twice in a TEXT, and the vertical alignment belongs after the second.
    filer.writeItem(100, "AcDbText");
    if (m_vertical != TextVertical::Baseline) filer.writeItem(73, static_cast<int>(m_vertical));
    return filer.filerStatus();
}

const AcRxClass* AcDbMText::desc() {
    static const AcRxClass description = HostClass<AcDbMText>("AcDbMText", AcDbEntity::desc(), "MTEXT");
    return &description;
}

void AcDbMText::setContents(std::string_view contents) {
    assertWriteEnabled();
    m_contents = contents;
}

void AcDbMText::setLocation(const AcGePoint3d& location) {
    assertWriteEnabled();
    m_location = location;
}

void AcDbMText::setTextStyle(const AcDbObjectId& style) {
    assertWriteEnabled();
    m_style = style;
}

void AcDbMText::setTextHeight(double height) {
    assertWriteEnabled();
    m_height = height;
}

void AcDbMText::setRotation(double rotation) {
    assertWriteEnabled();
    m_rotation = rotation;
}

void AcDbMText::setAttachment(int attachment) {
    assertWriteEnabled();
    // Attachments count from 1 at top left, row by row, to 9 at bottom right.
    m_attachment = static_cast<std::int16_t>(std::clamp(attachment, 1, 9));
}

void AcDbMText::setBackgroundFill(bool fill, int colour, bool useDrawingBackground) {
    assertWriteEnabled();
    m_background = fill;
    m_backgroundColour = static_cast<std::int16_t>(colour);
    m_drawingBackground = useDrawingBackground;
}

AcGeInterval AcDbMText::heights() const {
    return {m_location.z, m_location.z};
}

double AcDbMText::widthFactor() const {
    const Opened<AcDbTextStyleTableRecord> style(m_style);
    // Without a style that can be opened, letters have their natural width.
    return style ? style->xScale() : 1;
}

void AcDbMText::drawVisible(PlanPainter& painter) const {
    // One paragraph serves all draws, so two of them must not overlap.
    static Paragraph paragraph;
    const double width = m_height * widthFactor();
    // The line width is passed in letter units: a width of 30 with height 2.5 and factor 0.8 gives
    // 15. Without a usable letter width it is 0. Lines stand 5/3 of the height apart, times the
    // spacing.
    paragraph.lay(m_contents, m_attachment, width > 0 ? m_width / width : 0, 5.0 / 3 * m_lineSpacing);
    const TextSize& size = paragraph.size();
    if (size.isBlank) return;

    const AcGeVector2d way = WayOf(m_rotation);
    // The up direction is square to the lines; a mirrored text has it reversed.
    const TextLine place{m_location.plan(), way * width, way.right() * (m_isMirrored ? m_height : -m_height)};
    if (m_background) {
        constexpr double Border = 0.5;
        // The frame is worked out in letter units, so the border grows with the text, and place
        // turns it with the lines.
        const double left = size.minX - Border, bottom = size.minY - Border;
        const double right = size.maxX + Border, top = size.maxY + Border;
        const BulgePath frame{{place.at(left, bottom)},
                              {place.at(right, bottom)},
                              {place.at(right, top)},
                              {place.at(left, top)}};
        startDrawing(painter);
        painter.setColour(m_drawingBackground ? ColourOfBackground : m_backgroundColour);
        painter.fill({frame});
    }
    // Needed again after the fill, which has changed the painter's colour. The letters come last
    // so that they lie on the background.
    startDrawing(painter);
    paragraph.draw(place, painter);
}

void AcDbMText::move(const AcGeVector3d& by) {
    assertWriteEnabled();
    m_location = m_location + by;
}

void AcDbMText::adoptNames(AcDbDatabase& drawing) {
    AcDbEntity::adoptNames(drawing);
    m_style = drawing.sameEntry(m_style);
}

bool AcDbMText::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    switch (item.code) {
        case 1:
        case 3:  // the beginning of a long text
            // Appended, since a long text arrives in pieces, in order.
            m_contents += item.text;
            return true;
        case 7:
            m_style = filer.readObjectId(item);
            return true;
        case 11: {  // the direction of the lines, in place of their angle
            const double x = item.real();
            // The y of the direction should be the next item. If something else comes, it is put
            // back for the usual reading and the rotation stays.
            if (DxfItem next; filer.readItem(next)) {
                if (next.code == 21)
                    m_rotation = std::atan2(next.real(), x);
                else
                    filer.pushBackItem();
            }
            return true;
        }
        case 31:
        case 42:
        case 43:  // the size of the text, which follows from it
            return true;
        case 40:
            m_height = item.real();
            return true;
        case 41:
            m_width = item.real();
            return true;
        case 44:
            m_lineSpacing = item.real();
            return true;
        case 50:
            m_rotation = item.angle();
            return true;
        case 63:
            m_backgroundColour = static_cast<std::int16_t>(item.integer());
            return true;
        case 71:
            m_attachment = static_cast<std::int16_t>(std::clamp(item.integer(), 1, 9));
            return true;
        case 90:
            // Either bit asks for a fill; the second one takes the colour of the drawing's
            // background.
            m_background = item.integer() & 3;
            m_drawingBackground = item.integer() & 2;
            return true;
        case 230:  // kept as it stands, with the rest of its plane
            m_isMirrored = item.real() < 0;
            return false;
    }
    return item.isOfPoint(10, m_location) || AcDbEntity::takeItem(item, filer);
}

ErrorStatus AcDbMText::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbEntity::dxfOutFields(filer);
    filer.writeItem(100, "AcDbMText");
    filer.writePoint(10, m_location);
    filer.writeItem(40, m_height);
    if (m_width > 0) filer.writeItem(41, m_width);
    filer.writeItem(71, m_attachment);

    constexpr std::size_t LongestText = 250;
    std::string_view rest = m_contents;
    // Pieces of at most 250 go out under code 3 and the rest under code 1, which is written even
    // when empty. A text of 600 cut at full length gives 250, 250 and 100; one of exactly 250 goes
    // out whole. Each step moves on by the size of the part received, which is not assumed to be
    // the full 250.
    while (rest.size() > LongestText) {
        const std::string_view part = CutText(rest, LongestText);
        filer.writeItem(3, part);
        rest.remove_prefix(part.size());
    }
    filer.writeItem(1, rest);

    if (m_style) filer.writeItem(7, m_style);
    // The angle goes out as a direction, which takeItem turns back with atan2.
    if (m_rotation != 0) filer.writePoint(11, AcGePoint3d{std::cos(m_rotation), std::sin(m_rotation), 0});
    if (m_lineSpacing != 1) filer.writeItem(44, m_lineSpacing);
    if (m_background) {
        filer.writeItem(90, m_drawingBackground ? 2 : 1);
        filer.writeItem(63, m_backgroundColour);
        filer.writeItem(45, 1.5);
    }
    return filer.filerStatus();
}
