#pragma once

#include "platform/database/entities/Entity.h"

#include <array>
#include <unordered_map>

// An entry of a drawing's tables. Names compare without regard to case and can't be changed once the entry
// is in its table.
class AcDbSymbolTableRecord : public AcDbObject {
public:
    static const AcRxClass* desc();

    const std::string& name() const { return m_name; }
    void setName(std::string_view name);

    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

private:
    friend class AcDbDatabase;

    std::string m_name;
};

class AcDbLayerTableRecord : public AcDbSymbolTableRecord {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    int colour() const { return m_colour; }
    // 1 to 255; another number becomes 7, the colour of the pen.
    void setColour(int colour);
    const AcDbObjectId& linetype() const { return m_linetype; }
    void setLinetype(const AcDbObjectId& linetype);
    bool isOff() const { return m_off; }
    void setOff(bool off);
    bool isFrozen() const { return m_frozen; }
    void setFrozen(bool frozen);
    bool isFrozenInNewViewports() const { return m_frozenInNewViewports; }
    bool isLocked() const { return m_locked; }
    void setLocked(bool locked);
    bool isShown() const { return !isOff() && !isFrozen() && !isHidden(); }
    bool isHidden() const { return m_hidden; }
    void setHidden(bool hidden);
    bool isPlottable() const { return m_plottable; }
    void setPlottable(bool plottable);
    // Hundredths of a millimetre; -1 is left to the host.
    int lineweight() const { return m_lineweight; }
    void setLineweight(int lineweight);
    // 1 is opaque, 0 can't be seen.
    double alpha() const { return m_alpha; }
    void setAlpha(double alpha);
    const std::string& description() const { return m_description; }
    void setDescription(std::string_view description);

    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

private:
    friend class AcDbDatabase;

    AcDbObjectId m_linetype;
    AcDbObjectId m_plotStyle;  // others refuse a layer without one
    std::string m_description;
    double m_alpha = 1;
    int m_colour = 7;
    int m_lineweight = -1;
    bool m_off = false;
    bool m_frozen = false;
    bool m_frozenInNewViewports = false;
    bool m_locked = false;
    bool m_hidden = false;
    bool m_plottable = true;
};

class AcDbLinetypeTableRecord : public AcDbSymbolTableRecord {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    // Dashes positive, gaps negative, dots 0, in drawing units; none for a full line.
    const std::vector<double>& dashes() const { return m_dashes; }
    void setDashes(std::vector<double> dashes, std::string_view description);

    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

private:
    std::string m_description;
    std::vector<double> m_dashes;
    // The dashes as they were read, with the letters and shapes that other programs put between them.
    std::vector<std::pair<int, std::string>> m_elements;
};

class AcDbTextStyleTableRecord : public AcDbSymbolTableRecord {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    // The width factor that texts of this style begin with.
    double xScale() const { return m_xScale; }
    void setXScale(double scale);

    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

private:
    std::string m_font = "txt";
    int m_flags = 0;
    double m_xScale = 1;
    double m_fixedHeight = 0;
};

class AcDbDimStyleTableRecord : public AcDbSymbolTableRecord {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    // Names of the arrowhead blocks ("_OBLIQUE"); empty for the host's filled arrow.
    const std::string& firstArrow() const { return m_firstArrow; }
    const std::string& secondArrow() const { return m_secondArrow; }
    void setArrows(std::string_view first, std::string_view second);
    double textHeight() const { return m_textHeight; }
    void setTextHeight(double height);
    double arrowSize() const { return m_arrowSize; }
    void setArrowSize(double size);
    // Text and arrows are drawn so many times larger.
    double scale() const { return m_scale; }
    int decimals() const { return m_decimals; }
    void setDecimals(int decimals);

    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

private:
    friend class AcDbDatabase;
    // An arrow as a drawing file names it: by its block or, in the oldest ones, by a name.
    struct ReadArrow {
        AcDbObjectId block;
        std::string name;
    };
    // To be called when all blocks are read.
    void nameArrows();

    std::string m_firstArrow;
    std::string m_secondArrow;
    std::array<ReadArrow, 3> m_readArrows;  // for both, for the first, for the second
    bool m_hasTwoArrows = false;
    bool m_hasLayout = false;  // by another program, which says where lines and text stand
    double m_scale = 1;
    double m_textHeight = 2.5;
    double m_arrowSize = 2.5;
    int m_decimals = 2;
};

class AcDbRegAppTableRecord : public AcDbSymbolTableRecord {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;
};

// A block definition: entities in order, around an origin. Model space is one, named "*Model_Space".
class AcDbBlockTableRecord : public AcDbSymbolTableRecord {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    // Erased ones may be among them; they don't open.
    const AcDbObjectIdArray& entities() const { return m_entities; }
    // The drawing takes the entity over. On failure the id is null and the caller keeps the entity. The
    // entity stays open for the caller, who closes it (acdbCloseObject) when its last field is set.
    AcDbObjectId appendEntity(std::unique_ptr<AcDbEntity>& entity);

    const AcGePoint2d& origin() const { return m_origin; }
    void setOrigin(const AcGePoint2d& origin);
    // Made by the host for a table, a dimension and the like: "*T1", "*D1".
    bool isAnonymous() const;
    // Model space and the sheets.
    bool isLayout() const;
    bool hasAttributeDefinitions() const;

    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

private:
    friend class AcDbDatabase;
    friend class DrawingReader;
    friend class DrawingWriter;

    AcDbObjectIdArray m_entities;
    AcGePoint2d m_origin;
    AcDbObjectId m_layout;  // how the sheet is printed
    AcDbObjectId m_begin;   // the records of a drawing file that stand around the entities
    AcDbObjectId m_end;
};

// Whether a drawing file can hold an entry of that name.
bool IsNameOfRecord(std::string_view name);

// One of a drawing's tables: entries by name, in the order they were added.
class AcDbSymbolTable {
public:
    AcDbSymbolTable(AcDbDatabase& database, const AcRxClass* entries)
        : m_database(database), m_entries(entries) {}

    // Null when the table lacks the name.
    AcDbObjectId find(std::string_view name) const;
    bool has(std::string_view name) const { return !find(name).isNull(); }
    // Null when the name is taken, empty or one that no drawing file can hold.
    AcDbObjectId add(std::unique_ptr<AcDbSymbolTableRecord> record);
    // Erased entries are left out.
    AcDbObjectIdArray ids() const;

private:
    friend class AcDbDatabase;
    friend class DrawingReader;
    friend class DrawingWriter;
    friend class DxfInFiler;
    friend class ObjectCopier;

    // For names that files hold already, whatever they are.
    AcDbObjectId findOrMake(std::string_view name);
    AcDbObjectId insert(const AcDbObjectId& id);

    AcDbDatabase& m_database;
    const AcRxClass* m_entries;  // the class of the entries
    AcDbObjectId m_id;           // the owner of the entries
    AcDbObjectIdArray m_ids;
    std::unordered_map<std::string, AcDbObjectId, HashNoCase, EqualNoCase> m_byName;
};
