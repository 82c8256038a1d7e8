/*
 * Appends objects to m_out as groups of text, for a file, a copy or a comparison with a record
 * that was read. writeObject writes the object's own record and then its followers, closed by
 * SEQEND outside comparisons. Groups that the class didn't take on reading return to the end of
 * their subclass. An object with a difference is first written for comparison, and the difference
 * is applied to that text. writeFollowersOf sets m_leader and the state of the count, on which
 * writeOwnership relies to choose a follower's handle.
 */
#include "platform/database/dxf/DxfOutFiler.h"

#include "platform/database/Database.h"
#include "platform/database/dxf/RecordDifference.h"
#include "platform/database/objects/ObjectExtras.h"

#include <algorithm>

namespace {

// Each byte takes two digits, so a line has at most 254.
constexpr std::size_t BytesInLine = 127;

// What stands for an entry that the drawing lost.
std::string_view NameWithoutEntry(int code) {
    switch (code) {
        case 6:
            return "ByLayer";
        case 8:
            return "0";
    }
    return "Standard";
}

std::string HexDigits(std::string_view bytes) {
    constexpr std::string_view Digits = "0123456789ABCDEF";
    std::string text;
    for (const char c : bytes) {
        const auto byte = static_cast<unsigned char>(c);
        text += Digits[byte >> 4];
        text += Digits[byte & 15];
    }
    return text;
}

// Code and text stand on lines of their own, so a line break within a text would end its group too
// early.
bool NeedsEscape(std::string_view text) {
    return std::any_of(text.begin(), text.end(), [](char c) { return (c >= 0 && c < ' ') || c == '^'; });
}

}  // namespace

void DxfOutFiler::writeObject(const AcDbObject& object) {
    writeRecord(object);
    if (object.isKindOf(AcDbEntity::desc())) writeFollowersOf(static_cast<const AcDbEntity&>(object));
}

void DxfOutFiler::writeFollowersOf(const AcDbEntity& entity) {
    m_leader = &entity;
    m_hasFollowers = m_isAtEnd = false;
    m_followers = 0;
    if (entity.isUnknown()) {
        writeGivenFollowers(entity.m_extras->kept().followers);
    } else if (!m_vertices.empty()) {
        // writeAsRead has set these vertices aside with the difference applied. The exchange
        // empties the member, or the next entity would get them too.
        writeGivenFollowers(std::exchange(m_vertices, {}));
    } else {
        const InOwnPlane plane(entity);
        entity.writeFollowers(*this);
    }
    if (m_hasFollowers && m_purpose != For::Comparison) {
        // Set before the fields are written, so that nextFollowerHandle gives SEQEND the last
        // known handle.
        m_isAtEnd = true;
        beginFollower("SEQEND");
        entity.AcDbEntity::dxfOutFields(*this);
    }
    m_leader = nullptr;
}

void DxfOutFiler::writeRecord(const AcDbObject& object) {
    // Limited to files because writeAsRead itself writes the object for comparison and would
    // otherwise call itself without end.
    if (object.m_extras && object.m_extras->difference && m_purpose == For::File)
        writeAsRead(object);
    else
        writeFields(object);
}

void DxfOutFiler::writeFields(const AcDbObject& object) {
    AppendGroup(m_out, 0, object.dxfName());
    const AcDbObject::Extras* const extras = object.m_extras.get();
    m_kept = extras && !extras->kept().groups.empty() ? &extras->kept().groups : nullptr;
    m_subclasses.clear();
    {
        const InOwnPlane plane(object);
        object.dxfOutFields(*this);
    }
    if (m_kept) {
        // writeItem adds the kept groups of a subclass when the next one begins; the last subclass
        // has no next one, so its groups are added here.
        if (!m_subclasses.empty()) writeKeptGroups(m_subclasses.back());
        writeKeptGroups("");  // from files without subclasses
        writeKeptSubclasses();
        // Markers of followers go through writeItem too and must not bring out these groups again.
        m_kept = nullptr;
    }
    if (extras && m_purpose != For::Comparison) writeXData(extras->xdata.Items());
}

void DxfOutFiler::writeAsRead(const AcDbObject& object) {
    std::string written;
    DxfOutFiler(m_database, written, For::Comparison).writeObject(object);
    std::string record = object.m_extras->difference->appliedTo(written);
    if (const std::size_t vertices = record.find("\n0\nVERTEX\n"); vertices != std::string::npos) {
        // The match begins with the line break that ends the polyline's last group. That stays
        // with the record, and the vertices start one character later.
        m_vertices = record.substr(vertices + 1);
        record.resize(vertices + 1);
    }
    const std::string_view name = object.dxfName();
    AppendGroup(m_out, 0, name);
    writeOwnership(object);
    // Skips the 0, the name and their two line breaks, which were written above: 7 characters for
    // LINE. In this way the ownership comes between the name and the fields.
    m_out.append(record, name.size() + 3);
    writeXData(object.m_extras->xdata.Items());
}

void DxfOutFiler::writeItem(int code, std::string_view text) {
    if (code == 100 && m_kept) {
        if (!m_subclasses.empty()) writeKeptGroups(m_subclasses.back());
        m_subclasses.emplace_back(text);
    }
    if (NeedsEscape(text))
        AppendGroup(m_out, code, EscapeText(text));
    else
        AppendGroup(m_out, code, text);
}

void DxfOutFiler::writeItem(int code, const AcDbObjectId& id) {
    // A reader with a copier looks up table entries by handle, so a copy gets no names.
    if (m_purpose == For::Copy || !m_database.tableNamedBy(code))
        return writeItem(code, HandleText(id.handle()));
    const Opened<AcDbSymbolTableRecord> entry(id);
    writeItem(code, entry ? entry->name() : NameWithoutEntry(code));
}

void DxfOutFiler::writeOwnership(const AcDbObject& object) {
    if (m_purpose != For::File) return;
    // A vertex is written by its polyline, an attribute is an object with or without a handle.
    const AcDbHandle known = &object == m_leader ? nextFollowerHandle() : object.handle();
    const bool isDimStyle = object.isA() == AcDbDimStyleTableRecord::desc();
    // A known handle of 0 means that there is none, and the drawing's next free one is used up.
    AppendHandle(m_out, isDimStyle ? 105 : 5, known ? known : m_database.m_nextHandle++);
    if (&object != m_leader) {
        if (object.needsBinaryRecord()) writeBinaryRecord(object);
        if (object.m_extras) m_out += object.m_extras->kept().ownership;
    } else if (object.m_extras && !m_isAtEnd) {
        const auto& followers = object.m_extras->kept().attachedToFollowers;
        // nextFollowerHandle has just raised m_followers, so the first follower finds what the
        // reader stored under key 1.
        if (const auto attached = followers.find(m_followers); attached != followers.end()) {
            m_out += attached->second.ownership;
            // Held back because extended data ends a record; beginFollower writes it before the
            // next record's name.
            m_followerXData = attached->second.xdata;
        }
    }
    AppendHandle(m_out, 330, m_leader ? m_leader->handle() : object.ownerId().handle());
}

AcDbHandle DxfOutFiler::nextFollowerHandle() {
    if (!m_leader->m_extras || m_leader->m_extras->kept().followerHandles.empty()) return 0;
    const std::vector<AcDbHandle>& known = m_leader->m_extras->kept().followerHandles;
    if (m_isAtEnd) return known.back();
    // The last known handle is left for SEQEND. With 4 known, the first three vertices get
    // known[0] to known[2]; a fourth gets 0 and so a new handle.
    return ++m_followers < known.size() ? known[m_followers - 1] : 0;
}

void DxfOutFiler::writeBinaryRecord(const AcDbObject& object) {
    RecordWriter record;
    AcDbDwgFiler filer(AcDbDwgFiler::Type::File, m_database, record);
    object.dwgOutFields(filer);
    if (record.Size() == 0) return;
    AppendGroup(m_out, 102, BinaryRecordMark);
    // A record of 300 bytes gives lines of 127, 127 and 46.
    for (std::string_view rest = record.Data(); !rest.empty();) {
        const std::string_view line = rest.substr(0, BytesInLine);
        AppendGroup(m_out, 310, HexDigits(line));
        rest.remove_prefix(line.size());
    }
    AppendGroup(m_out, 102, "}");
}

void DxfOutFiler::writeKeptGroups(std::string_view subclass) {
    for (const KeptGroups& kept : *m_kept)
        if (kept.subclass == subclass) m_out += kept.groups;
}

// Those of subclasses that the object's class didn't write.
void DxfOutFiler::writeKeptSubclasses() {
    for (const KeptGroups& kept : *m_kept) {
        const auto last = m_subclasses.end();
        // Groups without a subclass and those of written subclasses are already in the text.
        if (kept.subclass.empty() || std::find(m_subclasses.begin(), last, kept.subclass) != last) continue;
        AppendGroup(m_out, 100, kept.subclass);
        m_out += kept.groups;
    }
}

void DxfOutFiler::writeXData(const ResultBuffer& data) {
    for (const ResultItem& item : data) {
        if (const auto* const integer = std::get_if<std::int32_t>(&item.value))
            writeItem(item.code, *integer);
        else if (const auto* const real = std::get_if<double>(&item.value))
            writeItem(item.code, *real);
        else if (const auto* const point = std::get_if<AcGePoint3d>(&item.value))
            writePoint(item.code, *point);
        else
            writeItem(item.code, item.text());
    }
}

void DxfOutFiler::beginFollower(std::string_view dxfName) {
    m_hasFollowers = true;
    m_out += std::exchange(m_followerXData, {});
    AppendGroup(m_out, 0, dxfName);
}

void DxfOutFiler::writeFollower(const AcDbEntity& follower) {
    // An attribute is compared as an object of its own, and the reader's walk over the leader's
    // groups stops at ATTRIB too.
    if (m_purpose == For::Comparison) return;
    m_hasFollowers = true;
    writeRecord(follower);
}

void DxfOutFiler::writeGivenFollowers(std::string_view records) {
    DxfScanner scanner(records);
    for (DxfItem item; scanner.next(item);) {
        if (item.code == 0) {
            beginFollower(item.text);
            // The given text has no handles or owners, so they are added here. Passing the leader
            // itself tells writeOwnership that a follower is meant.
            writeOwnership(*m_leader);
        } else {
            // This text is escaped already, and writeItem would escape it a second time.
            AppendGroup(m_out, item.code, item.text);
        }
    }
}
