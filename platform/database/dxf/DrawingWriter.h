#pragma once

#include "platform/database/Database.h"
#include "platform/database/dxf/DxfOutFiler.h"
#include "platform/database/dxf/SavedView.h"
#include "platform/os/Files.h"
#include "platform/os/JobMeter.h"
#include "platform/os/Language.h"

#include <map>
#include <unordered_set>

// Writes a drawing as a drawing file of release 2018.
class DrawingWriter {
public:
    DrawingWriter(AcDbDatabase& drawing, FileSaver& file, const std::optional<SavedView>& view)
        : m_drawing(drawing),
          m_file(file),
          m_view(view),
          m_filer(drawing, m_text),
          m_meter(HostText("Drawing"), 2 * drawing.m_slots.size()) {}
    ~DrawingWriter();
    DrawingWriter(const DrawingWriter&) = delete;
    DrawingWriter& operator=(const DrawingWriter&) = delete;

    void write();

private:
    void leaveOutEmptyGroups();
    void lookAtObjects();
    void beginSection(std::string_view name);
    void endSection();
    void writeHeader();
    void writeClasses();
    void writeTables();
    void writeTable(std::string_view name, const AcDbObjectId& head, const AcDbObjectIdArray& entries);
    bool updateKeptView(const AcDbObjectIdArray& viewports);
    void writeView();
    void writeBlocks();
    void writeEntities(const AcDbBlockTableRecord& block);
    void writeObjects();
    void writeObject(const AcDbObject& object);
    bool isLost(const AcDbObject& object) const;

    AcDbDatabase& m_drawing;
    FileSaver& m_file;
    std::optional<SavedView> m_view;
    std::string m_text;  // that isn't in the file yet
    DxfOutFiler m_filer;
    JobMeter m_meter;                        // each object is looked at, and then written
    std::vector<AcDbObject*> m_emptyGroups;  // which count as erased while the file is written
    AcDbHandle m_firstFreeHandle = 0;
    std::unordered_set<AcDbHandle> m_inTables;
    std::map<std::string, int, std::less<>> m_counts;  // of the objects that need a class record
};
