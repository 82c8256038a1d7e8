#pragma once

#include "platform/database/Database.h"
#include "platform/database/DxfOutFiler.h"

#include <map>
#include <unordered_set>

// Writes a drawing as the text of a drawing file of release 2018.
class DrawingWriter {
public:
    explicit DrawingWriter(AcDbDatabase& drawing) : m_drawing(drawing), m_filer(drawing, m_body) {}

    // The text in two parts, the second of which may be as large as the drawing.
    void write();
    const std::string& head() const { return m_head; }
    const std::string& body() const { return m_body; }

private:
    void writeHeader();
    void writeClasses();
    void writeTables();
    void writeTable(std::string_view name, const AcDbObjectId& head, const AcDbObjectIdArray& entries);
    void writeView();
    void writeBlocks();
    void writeEntities(const AcDbBlockTableRecord& block);
    void writeObjects();
    void writeObject(const AcDbObject& object);
    bool isLost(const AcDbObject& object) const;

    AcDbDatabase& m_drawing;
    std::string m_head;
    std::string m_body;
    DxfOutFiler m_filer;
    std::unordered_set<AcDbHandle> m_inTables;
    std::map<std::string, int, std::less<>> m_counts;  // of the objects that need a class record
};
