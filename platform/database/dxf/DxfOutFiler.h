#pragma once

#include "platform/database/dxf/DxfText.h"
#include "platform/database/objects/ResultBuffer.h"

struct KeptGroups;

// Writes records of a drawing file.
class DxfOutFiler : public AcDbDxfFiler {
public:
    enum class For {
        File,
        Copy,        // without handles and owners, and with handles in place of names: see ObjectCopier
        Comparison,  // without handles, owners, extended data and attributes: see RecordDifference
    };

    DxfOutFiler(AcDbDatabase& database, std::string& out, For purpose = For::File)
        : m_database(database), m_out(out), m_purpose(purpose) {}

    // The whole record, with those that follow it.
    void writeObject(const AcDbObject& object);
    void writeFollowersOf(const AcDbEntity& entity);
    void writeXData(const ResultBuffer& data);

    AcDbDatabase& database() const override { return m_database; }
    void writeItem(int code, std::string_view text) override;
    void writeItem(int code, std::int32_t value) override { AppendGroup(m_out, code, std::int64_t(value)); }
    void writeItem(int code, double value) override { AppendGroup(m_out, code, value); }
    void writeItem(int code, const AcDbObjectId& id) override;
    void writeOwnership(const AcDbObject& object) override;
    void beginFollower(std::string_view dxfName) override;
    void writeFollower(const AcDbEntity& follower) override;
    void setError(ErrorStatus status, std::string_view) override { m_status = status; }
    ErrorStatus filerStatus() const override { return m_status; }

    bool readItem(DxfItem&) override { return false; }
    void pushBackItem() override {}
    bool atSubclassData(std::string_view) override { return false; }
    AcDbObjectId readObjectId(const DxfItem&) override { return {}; }
    ErrorStatus readObject(AcDbObject&) override { return ErrorStatus::eFailed; }
    void keepItem(AcDbObject&, const DxfItem&) override {}

private:
    void writeRecord(const AcDbObject& object);
    // The one with which the next record of the leader was read; 0 for a new one.
    AcDbHandle nextFollowerHandle();
    void writeFields(const AcDbObject& object);
    void writeAsRead(const AcDbObject& object);
    void writeBinaryRecord(const AcDbObject& object);
    void writeKeptGroups(std::string_view subclass);
    void writeKeptSubclasses();
    void writeGivenFollowers(std::string_view records);

    AcDbDatabase& m_database;
    std::string& m_out;
    For m_purpose;
    ErrorStatus m_status = ErrorStatus::eOk;

    // Of the record that is being written.
    const std::vector<KeptGroups>* m_kept = nullptr;  // null for most
    std::vector<std::string> m_subclasses;            // so far, where groups were kept

    const AcDbObject* m_leader = nullptr;  // the entity whose followers are being written
    bool m_hasFollowers = false;
    bool m_isAtEnd = false;  // of them
    std::size_t m_followers = 0;
    std::string m_followerXData;  // to stand at the end of its record
    std::string m_vertices;  // that its record as it was read has brought along
};
