/*
 * Turns the text of a DXF file into a database, record by record. The filer walks the text while
 * m_record names the record that has begun; each reading method leaves there the record that it
 * stopped at, and so the loops hand over to each other. The header settles the release and the
 * code page for what follows it. What can't be resolved in the order of the file, such as lost
 * layouts, repeated handles and missing owners, is left to passes after the last section. Data
 * that the host has no place for are kept as groups, for DrawingWriter to write back.
 */
#include "platform/database/dxf/DrawingReader.h"

#include "platform/database/dxf/OldRecords.h"
#include "platform/database/dxf/RecordClass.h"
#include "platform/database/entities/BlockLimits.h"
#include "platform/os/Format.h"
#include "platform/os/Language.h"

#include <algorithm>

namespace {

// "ANSI_1250", "dos852"; others are taken for the page of the machines that this system knows.
CodePage CodePageOf(std::string_view name) {
    // In "ANSI_1250" the digits begin at 5, which gives 1250, and the letters ANS let it through.
    // Without a digit the position is npos, which substr would answer with an exception; the min
    // turns it into an empty rest.
    const std::size_t digits = name.find_first_of("0123456789");
    const auto number = ParseInteger(name.substr(std::min(digits, name.size())));
    const std::string kind = UpperCase(name.substr(0, 3));
    return number && (kind == "ANS" || kind == "DOS") ? CodePage(static_cast<int>(*number))
                                                      : CodePage::System;
}

// Some programs say at the beginning of a text that it is UTF-8.
std::string_view WithoutMark(std::string_view text) {
    constexpr std::string_view Mark = "\uFEFF";
    return text.substr(text.starts_with(Mark) ? Mark.size() : 0);
}

// The oldest files name the two spaces in another way.
std::string_view NameOfBlock(std::string_view name) {
    if (EqualsNoCase(name, "$MODEL_SPACE")) return "*Model_Space";
    if (EqualsNoCase(name, "$PAPER_SPACE")) return "*Paper_Space";
    return name;
}

// 0 for a layout that names none.
AcDbHandle BlockOfLayout(DxfScanner groups) {
    // Code 330 also names the owner, earlier in the record, so it counts only under the mark of
    // AcDbLayout. The scanner is a copy, and the caller's place in the text doesn't move.
    bool isOfLayout = false;
    for (DxfItem item; groups.next(item) && item.code != 0;) {
        if (item.code == 100) isOfLayout = item.text == "AcDbLayout";
        if (item.code == 330 && isOfLayout) return item.handle();
    }
    return 0;
}

}  // namespace

// The fields are set in the order of their declaration: m_text has to come before the mark, the
// filer and the meter, which are all made from it. A text that became shorter had the mark.
DrawingReader::DrawingReader(std::string_view text)
    : m_drawing(new AcDbDatabase(AcDbDatabase::Empty())),
      m_text(WithoutMark(text)),
      m_hasMark(m_text.size() < text.size()),
      m_filer(*m_drawing, m_text),
      m_meter(HostText("Drawing"), m_text.size()) {
    m_drawing->m_isReading = true;
}

std::unique_ptr<AcDbDatabase> DrawingReader::read() {
    // Some programs end the header too early, and then once more.
    for (next(); m_record == "SECTION" || m_record == "ENDSEC"; next()) {
        // A section that stops at anything but ENDSEC ends the loop, and the file is then refused
        // unless EOF stands there. So a last section that lacks only its ENDSEC still counts.
        if (m_record == "SECTION") readSection();
        if (m_record != "ENDSEC") break;
    }
    if (m_record != "EOF") {
        m_errorLine = m_filer.line();
        m_error = m_filer.ahead().isDamaged() ? "no drawing has this there."
                  : m_record.empty()          ? "the file ends before the drawing does."
                                              : "a section begins or ends where it can't.";
        return nullptr;
    }
    m_error = m_filer.error();
    m_errorLine = m_filer.errorLine();

    // The order matters. Objects without a handle get theirs before dropRepeatedHandles compares
    // the handles of followers with them, and applyHeader looks names up in tables that must be
    // filled by then.
    dropLostLayouts();
    m_drawing->giveMissingHandles();
    dropRepeatedHandles();
    giveMissingOwners();
    applyHeader();
    m_drawing->complete();
    for (const auto& [id, record] : m_records) {
        AcDbObject& object = *m_drawing->objectOf(id);
        // Damaged files have blocks without a name, which nobody owns or writes.
        if (m_drawing->objectOf(object.ownerId())) m_filer.keepDifference(object, record);
    }
    // Stands before updateExtents, so that the extents are taken from the objects that the drawing
    // ends up with.
    for (const AcDbObjectId& id : m_tilted) m_drawing->replaceObject(id, true);
    m_drawing->updateExtents();
    m_drawing->m_modified = false;
    // Gives the drawing away, so read can be called only once on a reader.
    return std::move(m_drawing);
}

// UTF-8 wins over the page that the header names if the release, the mark or the text itself
// speaks for it. This has to run before any text is converted, since groupsAhead and readEntry go
// by m_codePage.
void DrawingReader::setCodePage(CodePage named) {
    m_knowsLetters = true;
    const bool isUtf8 = named == CodePage::Utf8 || m_hasMark || IsInUtf8(m_text, named);
    m_codePage = isUtf8 ? CodePage::Utf8 : named;
    m_filer.setCodePage(m_codePage);
}

// Ends at the record after the section's last one: ENDSEC in a sound file.
void DrawingReader::readSection() {
    DxfItem name;
    // A section without a name is passed over; the record after it then decides in read whether
    // the file goes on.
    if (!m_filer.readItem(name) || name.code != 2) return next();
    if (name.text == "HEADER") return readHeader();
    if (!m_knowsLetters) setCodePage(CodePage::System);
    if (name.text == "CLASSES") return readClasses();
    if (name.text == "TABLES") return readTables();
    if (name.text == "BLOCKS") return readBlocks();
    if (name.text == "OBJECTS") return readObjects();
    if (name.text != "ENTITIES") return keepSection(name.text);
    next();
    readEntities({});
}

void DrawingReader::readHeader() {
    CodePage named = CodePage::System;
    std::vector<FileRemainder::Variable>& header = m_drawing->m_remainder.header;
    // A copy of the scanner collects the variables as they stand, since the release and the page
    // that tell how to read their letters may come anywhere among them. They are converted only at
    // the end. Groups before the first code 9 belong to no variable and are dropped.
    DxfScanner groups = m_filer.ahead();
    for (DxfItem item; groups.next(item) && item.code != 0;) {
        if (item.code == 9)
            header.push_back({std::string(item.text), {}});
        else if (!header.empty())
            AppendGroup(header.back().groups, item.code, item.text);
    }
    for (const FileRemainder::Variable& variable : header) {
        DxfItem value;
        if (!DxfScanner(variable.groups).next(value)) continue;
        if (variable.name == "$ACADVER" && value.text.starts_with("AC"))
            m_release = DxfItem{0, value.text.substr(2)}.integer();
        else if (variable.name == "$DWGCODEPAGE")
            named = CodePageOf(value.text);
        else if (variable.name == "$HANDSEED")
            m_drawing->idOf(value.handle());  // the first free one: new objects get those after it
    }
    // The writer copies kept variables into a file of a newer release, so those of the old ones
    // have to go here. At 1009 they are removed, at 1015 they stay.
    if (m_release < FirstWithUsualHeader)
        std::erase_if(header, [](const auto& variable) { return IsOldVariable(variable.name); });
    // From 1021 on the named page doesn't count: a file in UTF-8 may still name another, as those
    // of DrawingWriter do with ANSI_1252.
    setCodePage(m_release >= FirstInUtf8 ? CodePage::Utf8 : named);
    for (FileRemainder::Variable& variable : header)
        variable.groups = LettersToUtf8(variable.groups, m_codePage);
    next();
}

// What the host keeps in its own way.
void DrawingReader::applyHeader() {
    // A name that its table doesn't have leaves the current entry as it is instead of clearing it.
    const auto find = [](AcDbSymbolTable& table, std::string_view name, AcDbObjectId& current) {
        if (const AcDbObjectId found = table.find(name)) current = found;
    };
    for (const FileRemainder::Variable& variable : m_drawing->m_remainder.header) {
        DxfItem value;
        DxfScanner groups(variable.groups);
        if (!groups.next(value)) continue;
        // readHeader has already turned the letters into UTF-8, so only the escapes are left to
        // resolve.
        const std::string name = UnescapeText(value.text);
        if (variable.name == "$CLAYER")
            find(m_drawing->m_layers, name, m_drawing->m_currentLayer);
        else if (variable.name == "$TEXTSTYLE")
            find(m_drawing->m_textStyles, name, m_drawing->m_currentTextStyle);
        else if (variable.name == "$DIMSTYLE")
            find(m_drawing->m_dimStyles, name, m_drawing->m_currentDimStyle);
    }
}

void DrawingReader::readClasses() {
    for (next(); !isSectionEnd(); next()) {
        const std::string groups = groupsAhead();
        DxfItem name;
        // The first group of a class is its DXF name, by which writeClasses finds the count of its
        // objects. All groups, the name among them, are kept as text.
        if (DxfScanner(groups).next(name))
            m_drawing->m_remainder.classes.push_back({std::string(name.text), groups});
    }
}

void DrawingReader::readTables() {
    next();
    while (!isSectionEnd())
        if (m_record == "TABLE")
            readTable();
        else
            next();
}

void DrawingReader::readTable() {
    const AcDbHandle handle = handleAhead();
    DxfItem name;
    if (!m_filer.readItem(name) || name.code != 2) return next();
    // The entries are records named like their table, so the loops below stop at the first record
    // with another name, as a rule ENDTAB, which readTables then skips.
    const std::string entryName(name.text);
    AcDbObject& head = addObject(AcDbObject::desc(), {}, handle);
    m_filer.readObject(head);
    head.extras().toKeep().groups.clear();  // the number of entries

    const auto tables = m_drawing->tables();
    const auto table = std::find_if(tables.begin(), tables.end(), [&](const auto* known) {
        return known->m_entries->dxfName == entryName;
    });
    if (table != tables.end()) {
        // The first head counts. When a file has the same table twice, the later entries join
        // those of the first.
        if (!(*table)->m_id) (*table)->m_id = head.objectId();
        for (next(); m_record == entryName; next()) readEntry(**table);
    } else {
        FileRemainder::Table& kept = m_drawing->m_remainder.tables.emplace_back();
        kept.name = entryName;
        kept.head = head.objectId();
        for (next(); m_record == entryName; next()) {
            // Without a class the entry becomes an unknown object that keeps its groups, and the
            // remainder lists it under its table so that writeTables can find it.
            AcDbObject& entry = addObject(nullptr, kept.head, handleAhead());
            m_filer.readObject(entry);
            GiveSubclasses(entryName, SubclassOfOldRecord(entryName, 0), entry.extras().toKeep().groups);
            kept.entries.push_back(entry.objectId());
        }
        if (entryName == "VPORT") takeView();
    }
}

// The record that the host itself wrote isn't kept: the next save makes another.
void DrawingReader::takeView() {
    // This is the VPORT table that readTable has just added, so takeView must run before another
    // one is.
    const FileRemainder::Table& views = m_drawing->m_remainder.tables.back();
    for (const AcDbObjectId& id : views.entries) {
        const Opened<AcDbObject> viewport(id);
        if (!IsActive(viewport->extras().kept().groups)) continue;
        m_view = GetViewOf(viewport->extras().kept().groups);
        break;
    }
    // The table goes only if its single record carries the host's mark in its extended data. With
    // more viewports, or without the mark, it stays whole for updateKeptView. The view found above
    // is reported either way.
    if (views.entries.size() != 1) return;
    const Opened<AcDbObject> view(views.entries.front());
    if (view->xData(ViewApplication).empty()) return;
    view->erase();
    Opened<AcDbObject>(views.head)->erase();
    // Has to be last, since `views` refers to the element that this removes.
    m_drawing->m_remainder.tables.pop_back();
}

// For objects that write what others tell them, once all are there.
void DrawingReader::readRecord(AcDbObject& object) {
    // The scanner is stored before readObject moves on, because read hands the same record to
    // keepDifference once the drawing is complete.
    m_records.emplace_back(object.objectId(), m_filer.ahead());
    m_filer.readObject(object);
}

void DrawingReader::readEntry(AcDbSymbolTable& table) {
    const AcDbHandle handle = handleAhead();
    // A name that was asked for before its entry came has made one, which only lacks what stands here.
    const AcDbObjectId made =
        table.find(UnescapeText(LettersToUtf8(ValueInRecord(2, m_filer.ahead()), m_codePage)));
    // An entry made by its name alone shows by having no handle. One that has a handle already, or
    // can't be given this one, stays as it is, and the record becomes an object of its own.
    if (made && !made.handle() && m_drawing->giveHandle(made, handle))
        return readRecord(*Opened<AcDbObject>(made));
    AcDbObject& entry = addObject(table.m_entries, table.m_id, handle);
    readRecord(entry);
    // Only a new name enters the table. A second record with the same name is read, but the table
    // goes on leading to the first. By now readRecord has filled the entry.
    if (!made) table.insert(entry.objectId());
}

void DrawingReader::readBlocks() {
    next();
    while (!isSectionEnd()) {
        if (m_record != "BLOCK") {
            next();
            continue;
        }
        auto& begin = static_cast<BlockBegin&>(addObject(BlockBegin::desc(), {}, handleAhead(), true));
        readRecord(begin);
        // The owner can be set only now, as the name that leads to it stands in the record just
        // read. A block without an entry in the table gets one here.
        const AcDbObjectId id = m_drawing->m_blocks.findOrMake(NameOfBlock(begin.name()));
        begin.m_owner = id;
        next();
        readEntities(id);

        const Opened<AcDbBlockTableRecord> block(id);
        if (block) {
            block->m_begin = begin.objectId();
            block->m_origin = begin.origin().plan();
        }
        // readEntities stops only at ENDBLK or at the end of the section, so a block without
        // ENDBLK is also the last one. Its m_end is left as it was.
        if (m_record != "ENDBLK") continue;
        AcDbObject& end = addObject(BlockEnd::desc(), id, handleAhead(), true);
        readRecord(end);
        if (block) block->m_end = end.objectId();
        next();
    }
}

// Without a block each entity says itself whether it lies in model space or on a sheet.
void DrawingReader::readEntities(const AcDbObjectId& block) {
    // Makes what the tables didn't bring, so that a file with nothing but entities can be read
    // too. The current layer is only preliminary: applyHeader runs later and puts that of $CLAYER
    // in its place.
    m_drawing->m_currentLayer = m_drawing->m_layers.findOrMake("0");
    m_drawing->m_byLayerLinetype = m_drawing->m_linetypes.findOrMake("ByLayer");
    m_drawing->m_modelSpace = m_drawing->m_blocks.findOrMake("*Model_Space");
    while (!isSectionEnd() && m_record != "ENDBLK") {
        const std::string_view dxfName = m_record;
        // Copied before readEntity moves the filer, since giveSubclasses and placeEntity look into
        // the same groups again.
        const DxfScanner groups = m_filer.ahead();
        auto& entity = static_cast<AcDbEntity&>(addObject(classOf(dxfName), block, handleAhead(), true));
        // readEntity itself returns the name of the next record, so no next() follows here as it
        // does in the other loops.
        m_record = m_filer.readEntity(entity);
        // Groups of unknown entities are written back as they are, into a release that expects
        // marks of subclasses. Files before 1012 have none, so they are added here.
        if (entity.isUnknown() && m_release < FirstWithSubclasses) giveSubclasses(entity, groups);
        placeEntity(entity, block, groups);
        // The host draws in the plan. What lies in a tilted plane is kept as if nobody knew its class.
        if (entity.isTilted()) m_tilted.push_back(entity.objectId());
    }
}

void DrawingReader::giveSubclasses(AcDbEntity& entity, const DxfScanner& groups) {
    // The value of group 70 goes along with the name, since a name like POLYLINE stands for
    // several subclasses. The vertices kept as followers get theirs to match.
    const std::string subclass =
        SubclassOfOldRecord(entity.dxfName(), DxfItem{70, ValueInRecord(70, groups)}.integer());
    KeptOfFile& kept = entity.extras().toKeep();
    GiveSubclasses(entity.dxfName(), subclass, kept.groups);
    kept.followers = VerticesWithSubclasses(kept.followers, subclass);
}

void DrawingReader::placeEntity(AcDbEntity& entity, const AcDbObjectId& block, const DxfScanner& groups) {
    // In the ENTITIES section an owner that the record names counts if it is a block that can be
    // opened. Otherwise group 67 decides: 1 means a sheet, anything else model space. Inside a
    // block, that block wins over whatever the record says.
    if (!block && !Opened<AcDbBlockTableRecord>(entity.m_owner)) {
        const bool isOnSheet = DxfItem{67, ValueInRecord(67, groups)}.integer() == 1;
        entity.m_owner = m_drawing->m_blocks.findOrMake(isOnSheet ? "*Paper_Space" : "*Model_Space");
    } else if (block) {
        entity.m_owner = block;
    }
    entity.adoptNames(*m_drawing);
    if (const Opened<AcDbBlockTableRecord> owner{entity.m_owner})
        owner->m_entities.push_back(entity.objectId());
}

void DrawingReader::readObjects() {
    for (next(); !isSectionEnd(); next()) {
        AcDbObject& object = addObject(classOf(m_record), {}, handleAhead());
        // The block's handle is only noted here. Whether it leads to a block record is judged in
        // dropLostLayouts, after all sections.
        if (m_record == "LAYOUT") m_layouts.emplace_back(object.objectId(), BlockOfLayout(m_filer.ahead()));
        readRecord(object);
        // The first dictionary holds all others.
        if (!m_drawing->m_namedObjects && object.isKindOf(AcDbDictionary::desc()))
            m_drawing->m_namedObjects = object.objectId();
    }
}

// A layout whose block record went with a damaged table would make other programs refuse the drawing. Its
// space gets a new one.
void DrawingReader::dropLostLayouts() {
    for (const auto& [id, block] : m_layouts)
        if (const Opened<AcDbObject> layout{id};
            layout && block && !Opened<AcDbBlockTableRecord>(m_drawing->getObjectId(block)))
            layout->erase();
}

// Of vertices in damaged files. They get new ones as they are written.
void DrawingReader::dropRepeatedHandles() {
    // The first follower with a handle keeps it, unless an object has it: 2A, 2B, 2A becomes 2A,
    // 2B, 0. The index serves only to tell which handles were seen; counting on from the number of
    // slots gives each a value of its own.
    HandleIndex known;
    auto count = static_cast<std::uint32_t>(m_drawing->m_slots.size());
    for (const AcDbDatabase::Slot& slot : m_drawing->m_slots) {
        if (!slot.object || !slot.object->m_extras || !slot.object->m_extras->hasKept()) continue;
        for (AcDbHandle& handle : slot.object->m_extras->toKeep().followerHandles)
            if (m_drawing->getObjectId(handle) || known.at(handle) != HandleIndex::None)
                handle = 0;
            else
                known.put(handle, count++);
    }
}

// Some programs leave out who owns what a dictionary names, and others then take it for lost.
void DrawingReader::giveMissingOwners() {
    for (const AcDbDatabase::Slot& slot : m_drawing->m_slots) {
        if (!slot.object || !slot.object->isKindOf(AcDbDictionary::desc())) continue;
        for (const auto& [key, id] : static_cast<const AcDbDictionary&>(*slot.object).entries()) {
            AcDbObject& entry = *m_drawing->objectOf(id);
            // An owner that leads to an object is left alone. If several dictionaries name the
            // same ownerless entry, the first in the order of the slots gets it.
            if (!m_drawing->objectOf(entry.m_owner)) entry.m_owner = slot.object->objectId();
        }
    }
}

// Builds the section again as complete text, with ENDSEC even where the file lacks it, so that the
// writer can append it as it is. groupsAhead has brought its letters to UTF-8.
void DrawingReader::keepSection(std::string_view name) {
    std::string section;
    AppendGroup(section, 0, "SECTION");
    AppendGroup(section, 2, name);
    section += groupsAhead();
    for (next(); !isSectionEnd(); next()) {
        AppendGroup(section, 0, m_record);
        section += groupsAhead();
    }
    AppendGroup(section, 0, "ENDSEC");
    m_drawing->m_remainder.sections += section;
}

std::string DrawingReader::groupsAhead() const {
    std::string groups;
    // Works on a copy, so the filer stays at the beginning of the record and the groups can be
    // read again.
    DxfScanner scanner = m_filer.ahead();
    for (DxfItem item; scanner.next(item) && item.code != 0;)
        AppendGroup(groups, item.code, LettersToUtf8(item.text, m_codePage));
    return groups;
}

AcDbHandle DrawingReader::handleAhead() const {
    // In the oldest dimension styles the usual code is something else.
    const int code = m_record == "DIMSTYLE" ? 105 : 5;
    DxfScanner scanner = m_filer.ahead();
    // Stops at the first mark of a subclass, because behind it the same code may mean something
    // other than the handle.
    for (DxfItem item; scanner.next(item) && item.code != 0 && item.code != 100;)
        if (item.code == code) return item.handle();
    return 0;
}

const AcRxClass* DrawingReader::classOf(std::string_view dxfName) {
    // Where several classes share a name, the groups of each record decide, so the answer can't be
    // remembered. For other names one look is enough, and finding no class is remembered too.
    if (SharesRecordName(dxfName)) return ClassOfRecord(dxfName, m_filer.ahead());
    const auto [known, isNew] = m_classes.try_emplace(dxfName);
    if (isNew) known->second = ClassOfRecord(dxfName, m_filer.ahead());
    return known->second;
}

// A class that doesn't belong where the record stands is taken for unknown.
AcDbObject& DrawingReader::addObject(const AcRxClass* description, const AcDbObjectId& owner,
                                     AcDbHandle handle, bool isEntity) {
    // Progress is the text already passed: of 1000 bytes with 400 left, 600 are done.
    m_meter.reach(m_text.size() - m_filer.ahead().left());
    std::unique_ptr<AcDbObject> object;
    // Callers with isEntity cast the result to an entity class, so a description of the other kind
    // must not be used here.
    if (description && description->isDerivedFrom(AcDbEntity::desc()) == isEntity)
        object = description->create();
    else
        object = AcDbObject::makeUnknown(m_record, isEntity);
    // The drawing takes the object over in the next call and `object` is empty then, hence the
    // reference.
    AcDbObject& added = *object;
    m_drawing->addObject(std::move(object), owner, handle);
    return added;
}
