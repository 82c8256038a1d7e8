#pragma once

#include "platform/database/dxf/RecordDifference.h"

#include <array>
#include <map>

class ObjectCopier;
struct AttachedGroups;
struct AcRxClass;

// Reads records of a drawing file, one after the other, into the objects of a drawing.
class DxfInFiler final : public AcDbDxfFiler {
public:
    // With a copier the text comes from another drawing, and references lead to what stands for it here.
    DxfInFiler(AcDbDatabase& database, std::string_view text, ObjectCopier* copier = nullptr)
        : m_database(database), m_copier(copier), m_scanner(text) {}

    // How the file holds letters outside ASCII.
    void setCodePage(CodePage codePage) { m_codePage = codePage; }

    // Goes to the next record, whatever is left of this one, and gives its name; empty at the end of the text
    // and where it is damaged.
    std::string_view nextRecord();
    // For a look at the groups of the record that has just begun, without reading them.
    DxfScanner ahead() const { return m_scanner; }

    // Reads an entity with the records that follow it, goes to the next one and gives its name.
    std::string_view readEntity(AcDbEntity& entity);
    // Keeps what the object, now that all is read, wouldn't write of its record. The scanner stands behind
    // the record's name. Entities that were read by readEntity have it done already.
    void keepDifference(AcDbObject& object, const DxfScanner& record);

    // Lines read so far.
    std::size_t line() const { return m_scanner.line(); }
    // What the first object that failed had to say, and where.
    const std::string& error() const { return m_error; }
    std::size_t errorLine() const { return m_errorLine; }

    AcDbDatabase& database() const override { return m_database; }
    bool readItem(DxfItem& item) override;
    void pushBackItem() override { m_isPushedBack = true; }
    bool atSubclassData(std::string_view name) override;
    AcDbObjectId readObjectId(const DxfItem& item) override;
    ErrorStatus readObject(AcDbObject& object) override;
    void keepItem(AcDbObject& object, const DxfItem& item) override;
    void setError(ErrorStatus status, std::string_view message) override;
    ErrorStatus filerStatus() const override { return m_status; }

    void writeItem(int, std::string_view) override {}
    void writeItem(int, std::int32_t) override {}
    void writeItem(int, double) override {}
    void writeItem(int, const AcDbObjectId&) override {}
    void writeOwnership(const AcDbObject&) override {}
    void beginFollower(std::string_view) override {}
    void writeFollower(const AcDbEntity&) override {}

private:
    // One table's entry that was asked for last: entities of one layer mostly stand together.
    struct KnownName {
        std::string name;
        AcDbObjectId id;
    };

    bool next();
    bool takeOwnership();
    void keepFollowerHandle(AcDbEntity& leader);
    AttachedGroups& attachedToFollower();
    void readApplicationGroup();
    void appendRaw(std::string& groups) const;
    void appendRaw(const DxfItem& item, std::string& groups) const;
    void decode(std::string_view& text);
    std::shared_ptr<const RecordDifference> differenceOf(const AcDbObject& object,
                                                         const DxfScanner& record) const;
    template <typename Take>
    void forEachOwnGroup(const AcDbObject& object, DxfScanner record, Take take) const;

    AcDbDatabase& m_database;
    ObjectCopier* m_copier;
    DxfScanner m_scanner;
    CodePage m_codePage = CodePage::Utf8;

    DxfItem m_item{-1, {}};  // as it stands in the text; 0 at the end of the record
    DxfItem m_given;         // as it was given out
    bool m_isNoNumber = false;
    bool m_isPushedBack = false;
    bool m_atStart = false;  // of the record, before its first subclass
    std::string_view m_recordName;
    std::string_view m_subclass;
    std::string m_decoded;
    std::string m_binaryRecord;
    AcDbObject* m_object = nullptr;
    bool m_isAtFollower = false;
    AcDbEntity* m_leader = nullptr;  // of the follower that is being read
    // Those of entities, by their class and what makes the difference.
    std::map<std::pair<const AcRxClass*, std::uint64_t>, std::shared_ptr<const RecordDifference>>
        m_differences;
    std::array<KnownName, 9> m_lastNames;

    ErrorStatus m_status = ErrorStatus::eOk;
    std::string m_error;
    std::size_t m_errorLine = 0;
};
