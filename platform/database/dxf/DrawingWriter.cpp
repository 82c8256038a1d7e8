/*
 * Writes a drawing as DXF text, section by section, and always in one release. write first readies
 * the database and makes a trial pass, since the header and the classes tell numbers that depend
 * on all objects. The text gathers in m_text, to which both the filer and the append functions
 * add, and goes to the file in portions. Tables have to come before objects, because writeTable
 * notes in m_inTables what writeObjects must leave out. Empty groups count as erased during the
 * save, until the destructor takes that back.
 */
#include "platform/database/dxf/DrawingWriter.h"

#include "platform/database/entities/Annotations.h"
#include "platform/database/objects/ObjectExtras.h"
#include "platform/database/tables/Group.h"

#include <algorithm>

namespace {

// Holds whatever release the drawing was read from, which is why DrawingReader drops old header
// variables and adds subclasses to old records.
constexpr std::string_view Release2018 = "AC1032";

// The entities of this sheet go into the ENTITIES section after those of model space. Those of
// other sheets stay within their blocks.
constexpr std::string_view ActiveSheet = "*Paper_Space";

// Objects that own each other come from damaged files.
constexpr int DeepestOwnership = 64;

// In a window of usual shape.
SavedView ViewOfAll(const AcGeBoundBlock2d& box) {
    constexpr double Margin = 1.05;
    const AcGePoint2d min = box.isEmpty() ? AcGePoint2d() : box.minPoint();
    const AcGePoint2d max = box.isEmpty() ? AcGePoint2d{420, 297} : box.maxPoint();
    SavedView view{min + (max - min) * 0.5};
    // The height has to hold the width as well, so that is divided by the shape of the window. An
    // empty drawing has 420 by 297: with a shape of 2 the width needs 210, 297 is more, and 5
    // percent on top gives 311.85. The 1e-3 keeps a drawing of a single point from getting a view
    // without height.
    view.height = std::max({max.y - min.y, (max.x - min.x) / view.shape, 1e-3}) * Margin;
    return view;
}

}  // namespace

// Undo may bring their entities back.
DrawingWriter::~DrawingWriter() {
    // The list has only groups that this writer marked itself, so those that were erased before
    // the save stay erased.
    for (AcDbObject* const group : m_emptyGroups) group->m_erased = false;
}

void DrawingWriter::write() {
    // Comes before the counting, so that empty groups are neither counted nor written.
    // lookAtObjects in turn follows the calls that may still change the drawing.
    leaveOutEmptyGroups();
    UpdatePictures(m_drawing);
    m_drawing.registerApplication(ViewApplication);
    m_drawing.complete();
    m_drawing.updateExtents();
    lookAtObjects();
    writeHeader();
    writeClasses();
    writeTables();
    writeBlocks();
    beginSection("ENTITIES");
    writeEntities(*Opened<AcDbBlockTableRecord>(m_drawing.m_modelSpace));
    writeEntities(*Opened<AcDbBlockTableRecord>(m_drawing.m_blocks.find(ActiveSheet)));
    endSection();
    writeObjects();
    m_text += m_drawing.m_remainder.sections;
    AppendGroup(m_text, 0, "EOF");
    // The rest that writeObject hasn't passed on, with the kept sections and EOF behind it.
    m_file.Write(m_text);
}

void DrawingWriter::leaveOutEmptyGroups() {
    for (const AcDbDatabase::Slot& slot : m_drawing.m_slots) {
        const Opened<AcDbGroup> group(slot.object ? slot.object->objectId() : AcDbObjectId());
        if (!group || !group->entities().empty()) continue;
        group->m_erased = true;
        m_emptyGroups.push_back(group.get());
    }
}

// The head of the file tells the first free handle and how many objects there are of the later classes.
// Vertices and the like get their handles only as they are written.
void DrawingWriter::lookAtObjects() {
    constexpr AcDbHandle Heads = 10;  // of tables that the drawing doesn't have
    // The trial draws handles for followers from the same counter as the real pass, which is set
    // back at the end so that both start alike. If it stands at 200 and the followers take 30, the
    // file names 230 + 10 = 240 as free, and writing begins at 200 again.
    const AcDbHandle next = m_drawing.m_nextHandle;
    std::string text;
    DxfOutFiler trial(m_drawing, text);
    for (const AcDbDatabase::Slot& slot : m_drawing.m_slots) {
        m_meter.next();
        const AcDbObject* const object = slot.object.get();
        if (!object || object->isErased()) continue;
        if (object->isUnknown() || !object->isA()->application.empty())
            ++m_counts[std::string(object->dxfName())];
        if (object->isKindOf(AcDbEntity::desc()))
            trial.writeFollowersOf(static_cast<const AcDbEntity&>(*object));
        // Only the handles drawn are of interest, so the trial text is thrown away object by
        // object and never grows large.
        text.clear();
    }
    m_firstFreeHandle = m_drawing.m_nextHandle + Heads;
    m_drawing.m_nextHandle = next;
}

void DrawingWriter::beginSection(std::string_view name) {
    AppendGroup(m_text, 0, "SECTION");
    AppendGroup(m_text, 2, name);
}

void DrawingWriter::endSection() {
    AppendGroup(m_text, 0, "ENDSEC");
}

// The host's own variables first, then what the file had beside them.
void DrawingWriter::writeHeader() {
    beginSection("HEADER");
    std::vector<std::string_view> own;
    // Every name written is noted in `own`, and the loop at the end then skips the variable of the
    // same name kept from the file. Otherwise it would stand there twice.
    const auto write = [&](std::string_view name, int code, const auto& value) {
        own.push_back(name);
        AppendGroup(m_text, 9, name);
        if constexpr (std::is_same_v<std::decay_t<decltype(value)>, AcGePoint3d>)
            m_filer.writePoint(code, value);
        else
            m_filer.writeItem(code, value);
    };
    const AcGePoint2d origin = Opened<AcDbBlockTableRecord>(m_drawing.m_modelSpace)->origin();
    const AcDbExtents& extents = m_drawing.m_extents;
    constexpr double None = 1e20;
    write("$ACADVER", 1, Release2018);
    write("$DWGCODEPAGE", 3, "ANSI_1252");  // what the text would be in if it weren't UTF-8
    write("$INSBASE", 10, AcGePoint3d{origin.x, origin.y, 0});
    // An empty drawing gets a box turned inside out, with the least corner at 1e20 and the
    // greatest at -1e20, so that it can't be taken for a real one.
    write("$EXTMIN", 10, extents.isEmpty() ? AcGePoint3d{None, None, None} : extents.min);
    write("$EXTMAX", 10, extents.isEmpty() ? AcGePoint3d{-None, -None, -None} : extents.max);
    write("$TEXTSTYLE", 7, m_drawing.m_currentTextStyle);
    write("$CLAYER", 8, m_drawing.m_currentLayer);
    write("$DIMSTYLE", 2, m_drawing.m_currentDimStyle);
    // Written by hand, because its value is a handle and doesn't go through writeItem; it still
    // has to be noted as the host's own.
    own.push_back("$HANDSEED");
    AppendGroup(m_text, 9, "$HANDSEED");
    AppendHandle(m_text, 5, m_firstFreeHandle);
    for (const FileRemainder::Variable& variable : m_drawing.m_remainder.header) {
        if (std::find(own.begin(), own.end(), variable.name) != own.end()) continue;
        AppendGroup(m_text, 9, variable.name);
        m_text += variable.groups;
    }
    endSection();
}

void DrawingWriter::writeClasses() {
    beginSection("CLASSES");
    for (const FileRemainder::Class& known : m_drawing.m_remainder.classes) {
        AppendGroup(m_text, 0, "CLASS");
        const auto counted = m_counts.find(known.dxfName);
        DxfScanner scanner(known.groups);
        for (DxfItem item; scanner.next(item);) {
            // The count kept from the file may be out of date, so the one from lookAtObjects takes
            // its place.
            if (item.code == 91 && counted != m_counts.end())
                AppendGroup(m_text, 91, std::int64_t(counted->second));
            else
                AppendGroup(m_text, item.code, item.text);
        }
        // What is left afterwards are classes that the file had no record for, and the next loop
        // writes just those.
        if (counted != m_counts.end()) m_counts.erase(counted);
    }
    for (const auto& [dxfName, count] : m_counts) {
        const AcRxClass* const description = GetClassDictionary().atDxfName(dxfName);
        if (!description) continue;
        AppendGroup(m_text, 0, "CLASS");
        AppendGroup(m_text, 1, description->dxfName);
        AppendGroup(m_text, 2, description->name);
        AppendGroup(m_text, 3, description->application);
        AppendGroup(m_text, 90, std::int64_t(description->proxyFlags));
        AppendGroup(m_text, 91, std::int64_t(count));
        AppendGroup(m_text, 280, "0");
        AppendGroup(m_text, 281, description->isDerivedFrom(AcDbEntity::desc()) ? "1" : "0");
    }
    endSection();
}

void DrawingWriter::writeTables() {
    beginSection("TABLES");
    const auto& others = m_drawing.m_remainder.tables;
    for (const FileRemainder::Table& table : others) writeTable(table.name, table.head, table.entries);
    const auto isThere = [&](std::string_view name) {
        return std::any_of(others.begin(), others.end(),
                           [&](const auto& table) { return table.name == name; });
    };
    // These tables are written even without entries. For VPORT the empty list also makes
    // writeTable add a view.
    for (const std::string_view name : {"VPORT", "VIEW", "UCS"})
        if (!isThere(name)) writeTable(name, {}, {});
    for (const AcDbSymbolTable* const table : m_drawing.tables())
        writeTable(table->m_entries->dxfName, table->m_id, table->ids());
    endSection();
}

void DrawingWriter::writeTable(std::string_view name, const AcDbObjectId& headId,
                               const AcDbObjectIdArray& entries) {
    AppendGroup(m_text, 0, "TABLE");
    AppendGroup(m_text, 2, name);
    const AcDbObject none;
    const Opened<AcDbObject> opened(headId);
    // A table without a head of its own is written from a blank object, so that the calls below
    // need no second way.
    const AcDbObject& head = opened ? *opened : none;
    // Has to be known before the entries are counted: with no viewport kept, the table tells 0 + 1
    // = 1. The call also puts the view into a kept active viewport, which must happen before the
    // entries are written.
    const bool needsView = name == "VPORT" && !updateKeptView(entries);
    m_filer.writeOwnership(head);
    AppendGroup(m_text, 100, "AcDbSymbolTable");
    AppendGroup(m_text, 70, std::int64_t(entries.size() + needsView));
    if (name == "DIMSTYLE") AppendGroup(m_text, 100, "AcDbDimStyleTable");
    m_filer.writeXData(head.xData());
    if (needsView) writeView();
    for (const AcDbObjectId& id : entries) {
        // Entries of tables that the host doesn't know are plain unknown objects in the slots, and
        // writeObjects would write them a second time without this note.
        m_inTables.insert(id.handle());
        if (const Opened<AcDbObject> entry{id}) m_filer.writeObject(*entry);
    }
    AppendGroup(m_text, 0, "ENDTAB");
}

// False when no other program has left a record for the view.
bool DrawingWriter::updateKeptView(const AcDbObjectIdArray& viewports) {
    for (const AcDbObjectId& id : viewports) {
        const Opened<AcDbObject> viewport(id);
        if (!viewport || !IsActive(viewport->extras().kept().groups)) continue;
        // Without a view from the caller the record keeps what the other program left, and it
        // still counts as found.
        if (m_view) SetViewOf(viewport->extras().toKeep().groups, *m_view);
        return true;
    }
    return false;
}

void DrawingWriter::writeView() {
    const SavedView view = m_view.value_or(ViewOfAll(m_drawing.m_extents.plan()));
    AppendGroup(m_text, 0, "VPORT");
    m_filer.writeOwnership(AcDbObject());
    m_filer.writeItem(100, "AcDbSymbolTableRecord");
    m_filer.writeItem(100, "AcDbViewportTableRecord");
    m_filer.writeItem(2, "*Active");
    m_filer.writeItem(70, 0);
    // The corners 0,0 and 1,1 make the viewport fill the window, and the direction 0,0,1 below
    // looks straight down on the plan.
    m_filer.writePoint(10, AcGePoint2d{0, 0});
    m_filer.writePoint(11, AcGePoint2d{1, 1});
    m_filer.writePoint(12, view.center);
    m_filer.writePoint(16, AcGePoint3d{0, 0, 1});
    m_filer.writePoint(17, AcGePoint3d{0, 0, 0});
    m_filer.writeItem(40, view.height);
    m_filer.writeItem(41, view.shape);
    m_filer.writeItem(42, 50.0);
    // By this extended data takeView recognises the host's own record when the file is read again,
    // and drops it. The number after the name gives the mark some content.
    m_filer.writeItem(1001, ViewApplication);
    m_filer.writeItem(1070, 1);
}

void DrawingWriter::writeBlocks() {
    beginSection("BLOCKS");
    for (const AcDbObjectId& id : m_drawing.m_blocks.ids()) {
        const Opened<AcDbBlockTableRecord> block(id);
        // Both spaces get their beginning and end here too, with nothing in between.
        m_filer.writeObject(*Opened<AcDbObject>(block->m_begin));
        // These two have a section of their own.
        if (id != m_drawing.m_modelSpace && id != m_drawing.m_blocks.find(ActiveSheet)) writeEntities(*block);
        m_filer.writeObject(*Opened<AcDbObject>(block->m_end));
    }
    endSection();
}

void DrawingWriter::writeEntities(const AcDbBlockTableRecord& block) {
    for (const AcDbObjectId& id : block.entities()) {
        const Opened<AcDbEntity> entity(id);
        if (!entity) continue;
        // A reference to an erased block shows nothing, and other programs take it for damage.
        if (entity->isA() == AcDbBlockReference::desc() &&
            !Opened<AcDbObject>(static_cast<const AcDbBlockReference&>(*entity).blockTableRecord()))
            continue;
        writeObject(*entity);
    }
}

void DrawingWriter::writeObjects() {
    beginSection("OBJECTS");
    // Readers take the first dictionary for the one that holds all others, as readObjects does, so
    // it goes ahead of the loop and is skipped there.
    writeObject(*Opened<AcDbObject>(m_drawing.m_namedObjects));
    for (const AcDbDatabase::Slot& slot : m_drawing.m_slots) {
        const AcDbObject* const object = slot.object.get();
        // Leaves out what earlier sections have written: entities, which include the beginnings
        // and ends of blocks, and the entries of tables.
        if (!object || object->isKindOf(AcDbEntity::desc()) ||
            object->isKindOf(AcDbSymbolTableRecord::desc()) ||
            object->objectId() == m_drawing.m_namedObjects || m_inTables.contains(slot.handle) ||
            object->dxfName().empty() ||  // the head of a table
            isLost(*object))
            continue;
        writeObject(*object);
    }
    endSection();
}

void DrawingWriter::writeObject(const AcDbObject& object) {
    // From 262144 bytes on the text is handed to the file and begun anew, so that a large drawing
    // needn't stand in memory as a whole. This is checked only after a complete object.
    constexpr std::size_t Enough = 1 << 18;
    m_meter.next();
    m_filer.writeObject(object);
    if (m_text.size() < Enough) return;
    m_file.Write(m_text);
    m_text.clear();
}

// Erased, or owned by something that is.
bool DrawingWriter::isLost(const AcDbObject& object) const {
    const AcDbObject* next = &object;
    // An object is lost if any owner up the chain is erased. Owners that form a ring would never
    // end, so after 64 steps the object counts as not lost and is written.
    for (int i = 0; next && i < DeepestOwnership; ++i) {
        if (next->isErased()) return true;
        next = m_drawing.objectOf(next->ownerId());
    }
    return false;
}
