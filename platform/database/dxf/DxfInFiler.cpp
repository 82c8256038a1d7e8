/*
 * Fills objects from the records of a drawing's text. nextRecord goes to a record and gives its
 * name; the caller then passes the object to readObject, or to readEntity if vertices and
 * attributes may follow. The object asks for its groups through readItem, which first takes out
 * handle, owner and application groups. What the object doesn't take is kept beside it, as raw
 * groups or as a difference from what it would write itself, so that DxfOutFiler can put it back.
 * Decoded text lies in the shared m_decoded and holds only until the next decoding.
 */
#include "platform/database/dxf/DxfInFiler.h"

#include "platform/database/Database.h"
#include "platform/database/dxf/DxfOutFiler.h"
#include "platform/database/dxf/OldRecords.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/objects/ObjectCopier.h"
#include "platform/database/objects/ObjectExtras.h"

#include <algorithm>

namespace {

bool IsText(int code) {
    return KindOfGroup(code) == GroupKind::Text;
}

bool IsHandle(int code) {
    return KindOfGroup(code) == GroupKind::Handle;
}

// Dictionaries, groups and what modules store write all that they hold, and their lists change without them.
bool HasDifference(const AcDbObject& object) {
    return object.isKindOf(AcDbEntity::desc()) || object.isKindOf(AcDbSymbolTableRecord::desc()) ||
           object.isA() == AcDbTableStyle::desc();
}

// What an entity writes of its record, as a number.
class PrintingFiler final : public DxfOutFiler {
public:
    // For::Comparison leaves out ownership and extended data, as forEachOwnGroup does with the
    // record that was read. What the base class appends without writeItem, such as the record's
    // name, lands in rest and doesn't count.
    PrintingFiler(AcDbDatabase& database, std::string& rest, bool hasSubclasses)
        : DxfOutFiler(database, rest, For::Comparison), m_hasSubclasses(hasSubclasses) {}

    const RecordPrint& print() const { return m_print; }

    using DxfOutFiler::writeItem;
    // The object's markers count only if the record that was read had some. Otherwise a file
    // without markers would seem to differ in its entities although the groups agree.
    void writeItem(int code, std::string_view text) override {
        if (code != 100)
            m_print.add(code, text);
        else if (m_hasSubclasses)
            m_print.beginSubclass(text);
    }
    // forEachOwnGroup skips these codes in the text of an entity; counted on one side only, they
    // would make equal records look different.
    void writeItem(int code, std::int32_t value) override {
        if (!IsOfPlace(code)) m_print.add(code, std::int64_t(value));
    }
    void writeItem(int code, double value) override { m_print.add(code, value); }

private:
    RecordPrint m_print;
    const bool m_hasSubclasses;
};

// For entities that are kept without their class: dimensions of other kinds, and what lies in a tilted plane.
bool NamesTableEntry(std::string_view record, int code) {
    if (record == "DIMENSION") return code == 2 || code == 3;
    if (record == "LEADER" || record == "TOLERANCE") return code == 3;
    if (record == "TEXT" || record == "ATTDEF") return code == 7;
    return record == "INSERT" && code == 2;
}

// Two digits make a byte: "0A1F" gives 0x0A and 0x1F. A single digit at the end is dropped, and a
// pair that doesn't begin with a hex digit gives 0.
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
    // With code 0 left in m_item, next() would refuse to go on into the new record.
    m_item = {-1, {}};
    m_isPushedBack = false;
    m_atStart = true;
    m_subclass = {};
    return m_recordName;
}

// False, and the name of the next record in m_item, at the end of this one.
bool DxfInFiler::next() {
    // Items that were given out point to this flag. Once it is set, the scanner is made to fail at
    // the next step.
    if (m_isNoNumber) m_scanner.fail();
    // A 0 stays in m_item until nextRecord clears it, so asking again at the end of a record reads
    // nothing of the next one. The end of the text looks like a record with an empty name.
    if (m_item.code != 0 && !m_scanner.next(m_item)) m_item = {0, {}};
    return m_item.code != 0;
}

bool DxfInFiler::readItem(DxfItem& item) {
    // This item has been decoded and its handle translated already, so it must not go through the
    // steps below again.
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
        // The handle belongs to the other drawing. It is replaced in m_item as well, because
        // appendRaw reads that one if the object doesn't take the group.
        m_copier->appendCopied(m_item, m_decoded);
        m_item.text = m_given.text = m_decoded;
    }
    item = m_given;
    // Of a vertex, which is no object here.
    if (item.code >= 1000 && m_leader && !m_object && !m_leader->isUnknown())
        appendRaw(attachedToFollower().xdata);
    return true;
}

// Plain ASCII without '^' or '\' stays as it is and needs no copy. Other text is brought to UTF-8
// first and unescaped after that; text then points into m_decoded, which the next call may
// overwrite.
void DxfInFiler::decode(std::string_view& text) {
    const auto isPlain = [](char c) { return c >= 0 && c != '^' && c != '\\'; };
    if (std::all_of(text.begin(), text.end(), isPlain)) return;
    m_decoded = UnescapeText(LettersToUtf8(text, m_codePage));
    text = m_decoded;
}

// What stands before the first subclass is the same for all objects and isn't given to them.
bool DxfInFiler::takeOwnership() {
    switch (m_item.code) {
        case 100:
            m_atStart = false;
            return false;
        case 5:
            // A dimension style has its handle under 105, so here a 5 is left to the object.
            if (m_recordName == "DIMSTYLE") return false;
            [[fallthrough]];
        case 105:
            // An object that is in a database already keeps the handle it has there.
            if (m_object && !m_object->database()) m_object->m_handle = m_item.handle();
            // The next free handle stays above those that were read: after 2F it is at least 30.
            // DxfOutFiler takes new handles from it.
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
    // The end mark is added here and not copied, so the kept text is closed even if the record
    // ends too early.
    AppendGroup(groups, 102, "}");
    // writeBinaryRecord makes this group anew from the object; if it were kept too, the file would
    // hold it twice.
    if (isBinaryRecord) return;
    if (m_object)
        m_object->extras().toKeep().ownership += groups;
    else if (m_leader)
        attachedToFollower().ownership += groups;
}

// keepFollowerHandle has added the follower's handle before this is called, so the first follower
// has key 1. DxfOutFiler counts m_followers the same way to find the entry.
AttachedGroups& DxfInFiler::attachedToFollower() {
    KeptOfFile& kept = m_leader->extras().toKeep();
    return kept.attachedToFollowers[kept.followerHandles.size()];
}

void DxfInFiler::appendRaw(std::string& groups) const {
    appendRaw(m_item, groups);
}

// Letters are brought to UTF-8 but escapes stay, because kept text goes into the file without
// being escaped again.
void DxfInFiler::appendRaw(const DxfItem& item, std::string& groups) const {
    if (IsText(item.code))
        AppendGroup(groups, item.code, LettersToUtf8(item.text, m_codePage));
    else
        AppendGroup(groups, item.code, item.text);
}

// Uses up the marker only if it matches; a different item is pushed back, so asking for an
// optional subclass loses nothing.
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
    // In text for a copy, DxfOutFiler::writeItem puts handles where a file has the names of table
    // entries.
    if (m_copier) return m_copier->copyOf(item.handle());
    // The code is the index, so tableNamedBy may give a table only for codes from 0 to 8.
    KnownName& last = m_lastNames[item.code];
    if (last.name != item.text) last = {std::string(item.text), table->findOrMake(item.text)};
    return last.id;
}

ErrorStatus DxfInFiler::readObject(AcDbObject& object) {
    // Copied before any group is read, as keepDifference has to go through the same record again.
    const DxfScanner record = ahead();
    m_object = &object;
    m_status = ErrorStatus::eOk;
    m_binaryRecord.clear();
    const bool isUnknown = object.isUnknown();
    object.dxfInFields(*this);
    bool isEmbedded = false;  // what follows is an object of its own, written into this one
    bool isAfterMarker = false, isOfEveryEntity = false;
    for (DxfItem item; readItem(item);) {
        isEmbedded |= item.code == 101;
        // For a known class m_subclass is enough to tell keepItem where a group belongs. For an
        // unknown kind the marker itself must reach keepItem, or a subclass without groups would
        // be lost.
        if (item.code == 100 && !isUnknown) continue;
        // Elsewhere in a kind that has no class here, these codes may mean something else.
        isOfEveryEntity = isAfterMarker ? item.code == 8
                                        : isOfEveryEntity && (IsOfEveryEntity(item.code) || item.code == 370);
        isAfterMarker = item.code == 100;
        // In the run 100, 8, 370, 100, 10 of an unknown kind, 8 and 370 are offered to takeItem.
        // The 10 follows a marker and isn't 8, so it is kept raw. Codes from 1000 on are offered
        // in either case.
        const bool isForeign = ((isUnknown && !isOfEveryEntity) || isEmbedded) && item.code < 1000;
        if (isForeign || !object.takeItem(item, *this)) keepItem(object, item);
    }
    if (!m_binaryRecord.empty()) {
        RecordReader record(m_binaryRecord);
        AcDbDwgFiler filer(AcDbDwgFiler::Type::File, m_database, record);
        const ErrorStatus status = object.dwgInFields(filer);
        if (status != ErrorStatus::eOk) setError(status, "The binary record of an object can't be read.");
    }
    m_object = nullptr;
    // An attribute is read inside its leader's readFollower and so misses the last steps of
    // readEntity; they are done here. What is read there through readObject must be an entity for
    // the cast to hold.
    if (m_isAtFollower) {
        static_cast<AcDbEntity&>(object).finishReading();
        keepDifference(object, record);
    }
    return m_status;
}

void DxfInFiler::keepItem(AcDbObject& object, const DxfItem& item) {
    // keepDifference records what these objects don't write, so keeping the groups here would
    // write them twice.
    if (!object.isUnknown() && HasDifference(object)) return;
    std::vector<KeptGroups>& kept = object.extras().toKeep().groups;
    if (m_item.code == 100 || kept.empty() || kept.back().subclass != m_subclass)
        kept.push_back({std::string(m_subclass), {}});
    // The copy of the table entry may have another name in this drawing. The name is escaped
    // because kept groups are written as they stand.
    if (m_copier && object.isUnknown() && NamesTableEntry(m_recordName, m_item.code))
        AppendGroup(kept.back().groups, m_item.code, EscapeText(m_copier->nameOfCopy(item)));
    else if (m_item.code != 100)
        appendRaw(kept.back().groups);
}

// Without what stands before the first subclass and belongs to the object itself, and without extended data.
template <typename Take>
void DxfInFiler::forEachOwnGroup(const AcDbObject& object, DxfScanner record, Take take) const {
    const bool isEntity = object.isKindOf(AcDbEntity::desc());
    bool isAtStart = true;
    bool isInApplicationGroup = false;
    for (DxfItem item; record.next(item);) {
        if (item.code == 0) {
            // A polyline writes its vertices itself, so they belong to its comparison. An
            // attribute has a difference of its own, and ATTRIB ends the walk like other records.
            if (Trim(item.text) != "VERTEX") return;
            isAtStart = true;
        }
        if (item.code == 100) isAtStart = false;
        // The opening 102 and the closing one each flip this, so the groups between them are left
        // out with them.
        if (isAtStart && item.code == 102) isInApplicationGroup = !isInApplicationGroup;
        const bool isOfObject = isInApplicationGroup || item.code == 5 || item.code == 102 ||
                                item.code == 105 || item.code == 330;
        const bool isOfPlace = isEntity && IsOfPlace(item.code);
        if (item.code < 1000 && !isOfPlace && !(isAtStart && isOfObject)) take(item);
    }
}

void DxfInFiler::keepDifference(AcDbObject& object, const DxfScanner& record) {
    if (m_copier || object.isUnknown() || !HasDifference(object)) return;
    const auto keep = [&](std::shared_ptr<const RecordDifference> difference) {
        if (difference) object.extras().difference = std::move(difference);
    };
    if (!object.isKindOf(AcDbEntity::desc())) return keep(differenceOf(object, record));

    RecordPrint print;
    bool hasSubclasses = false;
    forEachOwnGroup(object, record, [&](const DxfItem& item) {
        std::string_view text = item.text;
        if (item.code == 100) hasSubclasses = true, print.beginSubclass(text);
        if (item.code == 0 || item.code == 100) return;
        if (IsText(item.code)) decode(text);
        print.add(item.code, text);
    });
    std::string rest;
    PrintingFiler own(m_database, rest, hasSubclasses);
    own.writeObject(object);
    // With a key of 0 the object already writes what was read, and the texts needn't be compared.
    const std::uint64_t key = print - own.print();
    if (key == 0) return;
    // Most entities of one program differ by the same groups.
    const auto [known, isNew] = m_differences.try_emplace({object.isA(), key});
    // Only the first entity with this class and key is compared in full. Later ones share the
    // result, which may be null.
    if (isNew) known->second = differenceOf(object, record);
    keep(known->second);
}

std::shared_ptr<const RecordDifference> DxfInFiler::differenceOf(const AcDbObject& object,
                                                                 const DxfScanner& record) const {
    std::string written;
    DxfOutFiler(m_database, written, DxfOutFiler::For::Comparison).writeObject(object);
    std::string read;
    // The scanner stands behind the record's name, while the written text begins with it.
    AppendGroup(read, 0, object.dxfName());
    bool hasSubclasses = false;
    forEachOwnGroup(object, record, [&](const DxfItem& item) {
        hasSubclasses |= item.code == 100;
        appendRaw(item, read);
    });
    // A record without markers borrows them from the written text, or each marker would count as a
    // difference.
    if (!hasSubclasses) read = WithSubclassesOf(written, read);
    const auto difference = std::make_shared<RecordDifference>(written, read);
    return difference->isEmpty() ? nullptr : difference;
}

std::string_view DxfInFiler::readEntity(AcDbEntity& entity) {
    const DxfScanner record = ahead();
    readObject(entity);
    std::string_view name = nextRecord();
    while (name == "VERTEX" || name == "ATTRIB") {
        m_leader = m_copier ? nullptr : &entity;
        // This has to come before the follower is read, since attachedToFollower uses the number
        // of handles as its key. An attribute of a known entity has its handle in its own object.
        if (name == "VERTEX" || entity.isUnknown()) keepFollowerHandle(entity);
        if (entity.isUnknown()) {
            std::string& followers = entity.extras().toKeep().followers;
            AppendGroup(followers, 0, name);
            for (DxfItem item; readItem(item);) appendRaw(followers);
        } else {
            m_isAtFollower = true;
            entity.readFollower(name, *this);
            m_isAtFollower = false;
        }
        m_leader = nullptr;
        name = nextRecord();
    }
    entity.finishReading();
    // Compared only after the followers are read and finishReading is done, because the finished
    // entity is what will be written.
    keepDifference(entity, record);
    if (name != "SEQEND") return name;
    // The handle of SEQEND goes last, where nextFollowerHandle looks for it.
    keepFollowerHandle(entity);
    return nextRecord();
}

// Of the record that has just begun.
void DxfInFiler::keepFollowerHandle(AcDbEntity& leader) {
    if (m_copier) return;
    DxfScanner record = ahead();
    DxfItem item;
    while (record.next(item) && item.code != 0 && item.code != 5 && item.code != 100) {
    }
    // A follower without a handle still adds a 0, so that places in the list match the order of
    // the followers. The writer gives it a new handle.
    const AcDbHandle handle = item.code == 5 ? item.handle() : 0;
    leader.extras().toKeep().followerHandles.push_back(handle);
    m_database.m_nextHandle = std::max(m_database.m_nextHandle, handle + 1);
}

void DxfInFiler::setError(ErrorStatus status, std::string_view message) {
    // m_status starts anew with each object, while m_error stays: if two objects fail, m_status
    // tells of the second and m_error of the first.
    if (m_status == ErrorStatus::eOk) m_status = status;
    if (!m_error.empty()) return;
    m_error = Trim(message);
    m_errorLine = m_scanner.line();
}
