#include "platform/database/dxf/DxfInFiler.h"

#include "platform/database/Database.h"
#include "platform/database/objects/ObjectCopier.h"
#include "platform/database/objects/ObjectExtras.h"

#include <algorithm>

namespace {

bool IsText(int code) {
    return code < 10 || code == 100 || code == 102 || (code >= 300 && code < 310) ||
           (code >= 410 && code < 420) || (code >= 430 && code < 440) || (code >= 470 && code < 480) ||
           (code >= 1000 && code < 1010);
}

bool IsHandle(int code) {
    return (code >= 320 && code < 370) || (code >= 390 && code < 400) || code == 480 || code == 481 ||
           code == 1005;
}

// For entities that are kept without their class: dimensions of other kinds, and what lies in a tilted plane.
bool NamesTableEntry(std::string_view record, int code) {
    if (record == "DIMENSION") return code == 2 || code == 3;
    if (record == "LEADER" || record == "TOLERANCE") return code == 3;
    if (record == "TEXT" || record == "ATTDEF") return code == 7;
    return record == "INSERT" && code == 2;
}

void AppendBytes(std::string_view digits, std::string& bytes) {
    for (std::size_t i = 0; i + 1 < digits.size(); i += 2) {
        unsigned char byte = 0;
        std::from_chars(digits.data() + i, digits.data() + i + 2, byte, 16);
        bytes += static_cast<char>(byte);
    }
}

}  // namespace

std::string_view DxfInFiler::nextRecord() {
    while (next()) {
    }
    m_recordName = Trim(m_item.text);
    m_item = {-1, {}};
    m_isPushedBack = false;
    m_atStart = true;
    m_subclass = {};
    return m_recordName;
}

// False, and the name of the next record in m_item, at the end of this one.
bool DxfInFiler::next() {
    if (m_isNoNumber) m_scanner.fail();
    if (m_item.code != 0 && !m_scanner.next(m_item)) m_item = {0, {}};
    return m_item.code != 0;
}

bool DxfInFiler::readItem(DxfItem& item) {
    if (std::exchange(m_isPushedBack, false)) {
        item = m_given;
        return true;
    }
    do {
        if (!next()) return false;
    } while (m_atStart && takeOwnership());

    m_given = m_item;
    m_given.isNoNumber = &m_isNoNumber;
    if (IsText(m_item.code)) decode(m_given.text);
    if (m_item.code == 100) m_subclass = m_item.text;
    if (m_copier && IsHandle(m_item.code)) {
        m_decoded.clear();
        m_copier->appendCopied(m_item, m_decoded);
        m_item.text = m_given.text = m_decoded;
    }
    item = m_given;
    return true;
}

void DxfInFiler::decode(std::string_view& text) {
    const bool isAscii = std::all_of(text.begin(), text.end(), [](char c) { return c >= 0; });
    if (isAscii && text.find_first_of("^\\") == std::string_view::npos) return;
    m_decoded = UnescapeText(isAscii ? std::string(text) : LettersToUtf8(text, m_codePage));
    text = m_decoded;
}

// What stands before the first subclass is the same for all objects and isn't given to them.
bool DxfInFiler::takeOwnership() {
    switch (m_item.code) {
        case 100:
            m_atStart = false;
            return false;
        case 5:
            if (m_recordName == "DIMSTYLE") return false;
            [[fallthrough]];
        case 105:
            if (m_object && !m_object->database()) m_object->m_handle = m_item.handle();
            m_database.m_nextHandle = std::max(m_database.m_nextHandle, m_item.handle() + 1);
            return true;
        case 102:
            readApplicationGroup();
            return true;
        case 330:
            if (m_object) m_object->m_owner = m_database.idOf(m_item.handle());
            return true;
    }
    return false;
}

// From "{NAME" to "}": data that programs attach to objects of others.
void DxfInFiler::readApplicationGroup() {
    const bool isBinaryRecord = m_object && m_item.text == BinaryRecordMark && m_object->needsBinaryRecord();
    std::string groups;
    appendRaw(groups);
    while (next() && m_item.code != 102) {
        appendRaw(groups);
        if (isBinaryRecord && m_item.code == 310) AppendBytes(m_item.text, m_binaryRecord);
    }
    AppendGroup(groups, 102, "}");
    if (m_object && !isBinaryRecord) m_object->extras().ownership += groups;
}

void DxfInFiler::appendRaw(std::string& groups) const {
    const bool isUtf8 = m_codePage == CodePage::Utf8 || !IsText(m_item.code);
    AppendGroup(groups, m_item.code, isUtf8 ? m_item.text : LettersToUtf8(m_item.text, m_codePage));
}

bool DxfInFiler::atSubclassData(std::string_view name) {
    DxfItem item;
    if (!readItem(item)) return false;
    if (item.code == 100 && item.text == name) return true;
    pushBackItem();
    return false;
}

AcDbObjectId DxfInFiler::readObjectId(const DxfItem& item) {
    AcDbSymbolTable* const table = m_database.tableNamedBy(item.code);
    if (!table) return m_database.idOf(item.handle());
    if (m_copier) return m_copier->copyOf(item.handle());
    KnownName& last = m_lastNames[item.code];
    if (last.name != item.text) last = {std::string(item.text), table->findOrMake(item.text)};
    return last.id;
}

ErrorStatus DxfInFiler::readObject(AcDbObject& object) {
    m_object = &object;
    m_status = ErrorStatus::eOk;
    m_binaryRecord.clear();
    const bool isUnknown = object.isUnknown();
    object.dxfInFields(*this);
    bool isEmbedded = false;  // what follows is an object of its own, written into this one
    for (DxfItem item; readItem(item);) {
        isEmbedded |= item.code == 101;
        if (item.code == 100 && !isUnknown) continue;
        const bool isForeign = (isUnknown || isEmbedded) && item.code < 1000;
        if (isForeign || !object.takeItem(item, *this)) keepItem(object, item);
    }
    if (!m_binaryRecord.empty()) {
        RecordReader record(m_binaryRecord);
        AcDbDwgFiler filer(AcDbDwgFiler::Type::File, m_database, record);
        const ErrorStatus status = object.dwgInFields(filer);
        if (status != ErrorStatus::eOk) setError(status, "The binary record of an object can't be read.");
    }
    m_object = nullptr;
    return m_status;
}

void DxfInFiler::keepItem(AcDbObject& object, const DxfItem& item) {
    std::vector<KeptGroups>& kept = object.extras().groups;
    if (m_item.code == 100 || kept.empty() || kept.back().subclass != m_subclass)
        kept.push_back({std::string(m_subclass), {}});
    if (m_copier && object.isUnknown() && NamesTableEntry(m_recordName, m_item.code))
        AppendGroup(kept.back().groups, m_item.code, EscapeText(m_copier->nameOfCopy(item)));
    else if (m_item.code != 100)
        appendRaw(kept.back().groups);
}

std::string_view DxfInFiler::readEntity(AcDbEntity& entity) {
    readObject(entity);
    std::string_view name = nextRecord();
    while (name == "VERTEX" || name == "ATTRIB") {
        if (entity.isUnknown()) {
            std::string& followers = entity.extras().followers;
            AppendGroup(followers, 0, name);
            for (DxfItem item; readItem(item);) appendRaw(followers);
        } else {
            entity.readFollower(name, *this);
        }
        name = nextRecord();
    }
    entity.finishReading();
    return name == "SEQEND" ? nextRecord() : name;
}

void DxfInFiler::setError(ErrorStatus status, std::string_view message) {
    if (m_status == ErrorStatus::eOk) m_status = status;
    if (!m_error.empty()) return;
    m_error = Trim(message);
    m_errorLine = m_scanner.line();
}
