#pragma once

#include "platform/database/entities/Entity.h"

struct TextLine;
struct TextSize;

// Where a text stands to its alignment point.
enum class TextHorizontal : std::int8_t { Left = 0, Centre = 1, Right = 2, Aligned = 3, Middle = 4, Fit = 5 };
enum class TextVertical : std::int8_t { Baseline = 0, Bottom = 1, Middle = 2, Top = 3 };

// One line of text.
class AcDbText : public AcDbEntity {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    const std::string& textString() const { return m_text; }
    void setTextString(std::string_view text);
    // Left end of the baseline. For any other alignment it follows from the alignment point.
    const AcGePoint3d& position() const { return m_position; }
    void setPosition(const AcGePoint3d& position);
    const AcGePoint3d& alignmentPoint() const { return m_alignment; }
    void setAlignmentPoint(const AcGePoint3d& point);
    TextHorizontal horizontalMode() const { return m_horizontal; }
    TextVertical verticalMode() const { return m_vertical; }
    void setAlignment(TextHorizontal horizontal, TextVertical vertical);

    // A null style is the drawing's "STANDARD".
    const AcDbObjectId& textStyle() const { return m_style; }
    void setTextStyle(const AcDbObjectId& style);
    double height() const { return m_height; }
    void setHeight(double height);
    double rotation() const { return m_rotation; }
    void setRotation(double rotation);
    double widthFactor() const { return m_widthFactor; }
    void setWidthFactor(double factor);
    double oblique() const { return m_oblique; }
    void setOblique(double angle);
    double thickness() const { return m_thickness; }

    AcGeInterval heights() const override;
    void drawVisible(PlanPainter& painter) const override;
    void move(const AcGeVector3d& by) override;
    void adoptNames(AcDbDatabase& drawing) override;
    // Turns, stretches and shifts the text as a whole.
    void transformBy(const AcGeMatrix2d& matrix);
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;
    void turnOver() override;

    void drawText(std::string_view text, PlanPainter& painter) const;
    // All but the text.
    void takeLookOf(const AcDbText& other);
    // The groups that texts, attributes and their definitions have in common.
    void writeText(AcDbDxfFiler& filer) const;
    // Here, where they fill the room that the class above leaves.
    TextVertical m_vertical = TextVertical::Baseline;

private:
    TextHorizontal m_horizontal = TextHorizontal::Left;
    std::int8_t m_mirrored = 0;  // as in files: 2 runs backwards, 4 stands on its head

    bool standsOnPosition() const;
    TextLine line(const TextSize& size) const;
    void placeAgain();

    std::string m_text;
    AcGePoint3d m_position;
    AcGePoint3d m_alignment;
    AcDbObjectId m_style;
    double m_height = 0.2;
    double m_rotation = 0;
    double m_widthFactor = 1;
    double m_oblique = 0;
    double m_thickness = 0;
};

// A text of several lines ("\P" between them). The location is the point of its box that the attachment
// names: 1 top left, 2 top centre, 3 top right, 4 to 6 the middle row, 7 to 9 the bottom row.
class AcDbMText : public AcDbEntity {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    const std::string& contents() const { return m_contents; }
    void setContents(std::string_view contents);
    const AcGePoint3d& location() const { return m_location; }
    void setLocation(const AcGePoint3d& location);
    const AcDbObjectId& textStyle() const { return m_style; }
    void setTextStyle(const AcDbObjectId& style);
    double textHeight() const { return m_height; }
    void setTextHeight(double height);
    double rotation() const { return m_rotation; }
    void setRotation(double rotation);
    int attachment() const { return m_attachment; }
    void setAttachment(int attachment);
    // Hides what lies behind the text: with a colour index, or in the colour of the drawing's background.
    bool hasBackgroundFill() const { return m_background; }
    void setBackgroundFill(bool fill, int colour = 1, bool useDrawingBackground = true);

    AcGeInterval heights() const override;
    void drawVisible(PlanPainter& painter) const override;
    void move(const AcGeVector3d& by) override;
    void adoptNames(AcDbDatabase& drawing) override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

private:
    double widthFactor() const;

    std::string m_contents;
    AcGePoint3d m_location;
    AcDbObjectId m_style;
    double m_height = 0.2;
    double m_rotation = 0;
    double m_width = 0;        // lines break at this width; 0 never
    double m_lineSpacing = 1;  // 1 is five thirds of the height from line to line
    std::int16_t m_attachment = 1;
    std::int16_t m_backgroundColour = 1;
    bool m_background = false;
    bool m_drawingBackground = true;
    bool m_isMirrored = false;  // its file has it seen from below
};

// The box of a text relative to its position, before turning: lower left and upper right corner. It fits
// what is drawn, since both come from the same letters.
struct TextBox {
    AcGePoint2d min;
    AcGePoint2d max;
};
TextBox MeasureText(std::string_view text, double height, double widthFactor = 1);
