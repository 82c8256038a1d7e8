#pragma once

#include "platform/database/entities/Texts.h"
#include "platform/database/tables/SymbolTables.h"

// In a block: the place, look and name (tag) of a text that each reference fills for itself.
class AcDbAttributeDefinition : public AcDbText {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    const std::string& tag() const { return m_tag; }
    void setTag(std::string_view tag);
    const std::string& prompt() const { return m_prompt; }
    // The text of a constant one is the same in every reference, which has no attribute for it.
    bool isConstant() const { return m_flags & 2; }
    void setConstant(bool constant);
    bool isInvisible() const { return m_flags & Invisible; }
    void setInvisible(bool invisible);
    int fieldLength() const { return m_fieldLength; }
    void setFieldLength(int length);

    // Shows the tag, as long as no reference stands there instead.
    void drawVisible(PlanPainter& painter) const override;
    ErrorStatus dxfInFields(AcDbDxfFiler& filer) override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

    // The groups that attributes and their definitions have in common.
    void writeAttribute(AcDbDxfFiler& filer) const;

    static constexpr int Invisible = 1;
    std::string m_tag;
    std::string m_prompt;
    int m_flags = 0;
    int m_fieldLength = 0;
    bool m_repeatsPoint = false;  // the alignment point stands twice in its file
};

// A reference's own text under a tag.
class AcDbAttribute : public AcDbAttributeDefinition {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    // Tag, look and place of the definition, turned, scaled and moved with the reference; the text stays.
    void setPropertiesFrom(const AcDbAttributeDefinition& definition, const AcGeMatrix2d& blockTransform);

    void drawVisible(PlanPainter& painter) const override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;
};

// A block shown at a place of the drawing, with attributes of its own.
class AcDbBlockReference : public AcDbEntity {
public:
    AcDbBlockReference() = default;
    AcDbBlockReference(const AcGePoint3d& position, const AcDbObjectId& block)
        : m_position(position), m_block(block) {}

    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    const AcDbObjectId& blockTableRecord() const { return m_block; }
    // The attributes stay as they are.
    void setBlockTableRecord(const AcDbObjectId& block);
    const AcGePoint3d& position() const { return m_position; }
    void setPosition(const AcGePoint3d& position);
    double rotation() const { return m_rotation; }
    void setRotation(double rotation);
    double scaleX() const { return m_scaleX; }
    double scaleY() const { return m_scaleY; }
    void setScale(double uniform);
    // From the block's coordinates to those of the drawing.
    AcGeMatrix2d blockTransform() const;

    // The reference owns its attributes. They are read and changed in place, with the reference open.
    const std::vector<std::unique_ptr<AcDbAttribute>>& attributes() const { return m_attributes; }
    void appendAttribute(std::unique_ptr<AcDbAttribute> attribute);

    AcGeInterval heights() const override;
    void drawVisible(PlanPainter& painter) const override;
    void move(const AcGeVector3d& by) override;
    void adoptNames(AcDbDatabase& drawing) override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;
    bool readFollower(std::string_view dxfName, AcDbDxfFiler& filer) override;
    void writeFollowers(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;
    void turnOver() override;

    AcGePoint3d m_position;
    AcDbObjectId m_block;
    double m_rotation = 0;
    double m_scaleX = 1;
    double m_scaleY = 1;
    double m_scaleZ = 1;
    std::vector<std::unique_ptr<AcDbAttribute>> m_attributes;
};
