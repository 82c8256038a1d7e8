#pragma once

#include "platform/database/Database.h"
#include "platform/database/dxf/DxfInFiler.h"
#include "platform/database/dxf/SavedView.h"
#include "platform/os/JobMeter.h"

#include <unordered_map>

// Builds a drawing from the text of a drawing file. Files come from every program and every release since
// the twelfth, and may be cut or damaged anywhere.
class DrawingReader {
public:
    // The text must outlive the reader.
    explicit DrawingReader(std::string_view text);

    // Null for a text that is no drawing file or ends before its end.
    std::unique_ptr<AcDbDatabase> read();

    // What is wrong and in which line: of the file when there is no drawing, else of the first object whose
    // own data were damaged.
    const std::string& error() const { return m_error; }
    std::size_t errorLine() const { return m_errorLine; }
    const std::optional<SavedView>& view() const { return m_view; }

private:
    // Release 13, from which on records have subclasses.
    static constexpr int FirstWithSubclasses = 1012;
    // Release 2000, whose header variables later ones still have.
    static constexpr int FirstWithUsualHeader = 1015;
    // Release 2007, from which on texts are in UTF-8.
    static constexpr int FirstInUtf8 = 1021;

    void next() { m_record = m_filer.nextRecord(); }
    bool isSectionEnd() const {
        return m_record == "ENDSEC" || m_record == "SECTION" || m_record == "EOF" || m_record.empty();
    }

    // The page that the file names, which counts unless all of its text is in UTF-8.
    void setCodePage(CodePage named);
    void readSection();
    void readHeader();
    void applyHeader();
    void readClasses();
    void readTables();
    void readTable();
    void takeView();
    void readRecord(AcDbObject& object);
    void readEntry(AcDbSymbolTable& table);
    void readBlocks();
    void readEntities(const AcDbObjectId& block);
    void giveSubclasses(AcDbEntity& entity, const DxfScanner& groups);
    void placeEntity(AcDbEntity& entity, const AcDbObjectId& block, const DxfScanner& groups);
    void readObjects();
    void dropLostLayouts();
    void dropRepeatedHandles();
    void giveMissingOwners();
    void keepSection(std::string_view name);

    // Looks at the record that has begun.
    AcDbHandle handleAhead() const;
    std::string groupsAhead() const;

    const AcRxClass* classOf(std::string_view dxfName);
    AcDbObject& addObject(const AcRxClass* description, const AcDbObjectId& owner, AcDbHandle handle,
                          bool isEntity = false);

    std::unique_ptr<AcDbDatabase> m_drawing;
    std::string_view m_text;
    const bool m_hasMark;  // of UTF-8, before the text
    DxfInFiler m_filer;
    JobMeter m_meter;
    std::string_view m_record;  // the name of the one that has begun
    int m_release = 1009;       // from "AC1009", the twelfth
    CodePage m_codePage = CodePage::System;
    bool m_knowsLetters = false;  // once that page is settled: files without a header name none
    std::unordered_map<std::string_view, const AcRxClass*> m_classes;
    std::vector<std::pair<AcDbObjectId, DxfScanner>> m_records;  // all but those of entities
    AcDbObjectIdArray m_tilted;
    std::vector<std::pair<AcDbObjectId, AcDbHandle>> m_layouts;  // each with the block record that it names
    std::optional<SavedView> m_view;
    std::string m_error;
    std::size_t m_errorLine = 0;
};
