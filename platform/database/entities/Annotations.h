#pragma once

#include "platform/database/entities/Blocks.h"

// An entity that other programs can't draw by themselves. Its picture stands beside it in the drawing: an
// anonymous block of plain entities, made when the drawing is saved. Until then, and after a change, the
// entity is drawn from the same parts.
class AcDbPicturedEntity : public AcDbEntity {
public:
    static const AcRxClass* desc();

    // Makes the picture unless it is there.
    void makePicture(AcDbDatabase& drawing) const;

    void drawVisible(PlanPainter& painter) const override;
    void adoptNames(AcDbDatabase& drawing) override;
    void erased(bool erasing) override;
    void wasCopied() override { m_picture = {}; }

protected:
    using Parts = std::vector<std::unique_ptr<AcDbEntity>>;

    // In the picture's own coordinates; what is coloured by block looks as the entity does.
    virtual Parts parts() const = 0;
    // Where the picture's origin lies in the drawing.
    virtual AcGePoint3d pictureOrigin() const { return {}; }
    // False also when a file names a picture that it lacks.
    bool hasPicture() const;
    // Called by each operation that changes what is seen.
    void dropPicture();

    mutable AcDbObjectId m_picture;  // made when it is needed, see makePicture
};

// Completes a drawing for other programs, before it is saved: pictures, and the blocks of arrows.
void UpdatePictures(AcDbDatabase& drawing);

// A measured distance: extension lines from two points, a dimension line between arrows, and a text in
// which "<>" stands for the measure.
class AcDbDimension : public AcDbPicturedEntity {
public:
    static const AcRxClass* desc();

    const AcGePoint3d& xLine1Point() const { return m_first; }
    const AcGePoint3d& xLine2Point() const { return m_second; }
    const AcGePoint3d& dimLinePoint() const { return m_linePoint; }
    const std::string& dimensionText() const { return m_text; }
    const AcDbObjectId& dimensionStyle() const { return m_style; }
    // The direction in which the distance is measured.
    virtual double measuredAngle() const = 0;
    // Puts the middle of the text where it has more room than over the middle of the dimension line.
    void setTextPoint(const AcGePoint3d& middle);
    double measurement() const;

    AcGeInterval heights() const override;
    void move(const AcGeVector3d& by) override;
    void adoptNames(AcDbDatabase& drawing) override;

protected:
    AcDbDimension() = default;
    AcDbDimension(const AcGePoint3d& first, const AcGePoint3d& second, const AcGePoint3d& linePoint,
                  std::string_view text, const AcDbObjectId& style)
        : m_first(first), m_second(second), m_linePoint(linePoint), m_text(text), m_style(style) {}

    Parts parts() const override;
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;
    // The groups that all dimensions have in common.
    void writeDimension(AcDbDxfFiler& filer, int kind) const;

private:
    // The text as it is read, the measure in its place.
    std::string shownText(int decimals) const;

    AcGePoint3d m_first;
    AcGePoint3d m_second;
    AcGePoint3d m_linePoint;
    std::optional<AcGePoint3d> m_textPoint;  // its middle, as another program or setTextPoint has it
    bool m_isTextPlaced = false;             // by a user or setTextPoint
    std::string m_text = "<>";
    AcDbObjectId m_style;  // null is the drawing's current one
};

// Measures along the line between its points.
class AcDbAlignedDimension : public AcDbDimension {
public:
    AcDbAlignedDimension() = default;
    AcDbAlignedDimension(const AcGePoint3d& first, const AcGePoint3d& second, const AcGePoint3d& linePoint,
                         std::string_view text, const AcDbObjectId& style)
        : AcDbDimension(first, second, linePoint, text, style) {}

    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }
    double measuredAngle() const override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;
};

// Measures in a given direction.
class AcDbRotatedDimension : public AcDbDimension {
public:
    AcDbRotatedDimension() = default;
    AcDbRotatedDimension(double rotation, const AcGePoint3d& first, const AcGePoint3d& second,
                         const AcGePoint3d& linePoint, std::string_view text, const AcDbObjectId& style)
        : AcDbDimension(first, second, linePoint, text, style), m_rotation(rotation) {}

    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }
    double measuredAngle() const override { return m_rotation; }
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

private:
    double m_rotation = 0;
};

// An area filled with colour. Where loops lie in one another, every second is a hole. Of one with a pattern,
// as other programs make them, the outline is drawn.
class AcDbHatch : public AcDbEntity {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    const std::vector<BulgePath>& loops() const { return m_loops; }
    // The loop is closed by itself; a last vertex equal to the first is dropped.
    void appendLoop(BulgePath loop);

    AcGeInterval heights() const override;
    void drawVisible(PlanPainter& painter) const override;
    void move(const AcGeVector3d& by) override;
    ErrorStatus dxfInFields(AcDbDxfFiler& filer) override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    void turnOver() override;

private:
    bool isSolid() const { return m_pattern == "SOLID"; }
    void writeRead(AcDbDxfFiler& filer) const;

    std::vector<BulgePath> m_loops;
    // The groups from the loops on as they were read: with ellipses and splines, the entities that the loops
    // follow, the pattern's lines, and the points that were picked to fill it.
    std::string m_read;
    AcDbObjectIdArray m_sources;  // the entities that those groups name
    std::string m_pattern = "SOLID";
    double m_elevation = 0;
};

// How tables of one kind look. Lies in the drawing's dictionary of table styles.
class AcDbTableStyle : public AcDbObject {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    int textColour = 256;
    int gridColour = 256;
    double textHeight = 0.18;
    double horizontalMargin = 0.06;
    double verticalMargin = 0.06;
    AcDbObjectId textStyle;  // null is "STANDARD"

    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;
};

// The application whose extended data tell a table from a reference to a block.
inline constexpr const char* TableApplication = "CADHOST_TABLE";

// Rows and columns of texts, from its position to the right and down. A table that grows beyond its break
// height goes on beside itself.
class AcDbTable : public AcDbPicturedEntity {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    const AcGePoint3d& position() const { return m_position; }
    void setPosition(const AcGePoint3d& position);
    const AcDbObjectId& tableStyle() const { return m_style; }
    void setTableStyle(const AcDbObjectId& style);

    int numRows() const { return m_rows; }
    int numColumns() const { return static_cast<int>(m_columnWidths.size()); }
    // Texts that stay within the new size are kept.
    void setSize(int rows, int columns);
    std::string textString(int row, int column) const;
    void setTextString(int row, int column, std::string_view text);
    double columnWidth(int column) const { return m_columnWidths[column]; }
    void setColumnWidth(int column, double width);
    double rowHeight(int row) const;
    // That of the style, for every cell.
    double textHeight(int row, int column) const;

    struct Breaks {
        bool enabled = false;
        double height = 0;       // of a part, 0 for no break
        double spacing = 0;      // between two parts
        bool repeatTop = false;  // title and heading row stand over every part
        bool repeatBottom = false;
    };
    const Breaks& breaks() const { return m_breaks; }
    void setBreaks(const Breaks& breaks);

    AcGeInterval heights() const override;
    void move(const AcGeVector3d& by) override;
    void adoptNames(AcDbDatabase& drawing) override;
    void erased(bool erasing) override;
    void wasCopied() override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    Parts parts() const override;
    AcGePoint3d pictureOrigin() const override { return m_position; }
    // In a drawing file a table is a reference to its picture, with its sizes as extended data; the texts of
    // the picture know their cells.
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

private:
    void assertLayoutEnabled();
    void storeSizes();
    void fetchTexts() const;
    // The rows of each part, from top to bottom.
    std::vector<std::vector<int>> partsOfRows() const;
    void addGridLine(const AcGePoint3d& from, const AcGePoint3d& to, Parts& parts) const;
    void addRow(int row, double left, double top, Parts& parts) const;
    void addText(int row, int column, const AcGePoint3d& middle, Parts& parts) const;

    AcGePoint3d m_position;
    AcDbObjectId m_style;
    Breaks m_breaks;
    int m_rows = 0;
    std::vector<double> m_columnWidths;
    mutable std::vector<std::string> m_texts;  // row after row; none until somebody asks for those of a file
    bool m_readsOwnData = false;
};
