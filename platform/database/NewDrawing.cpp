/*
 * Gives a drawing the tables, entries and dictionary that other code relies on. A new drawing is
 * completed first and then gets a set of common linetypes. Entries are looked up by name before
 * they are made, so complete() can also run on a drawing that has some of them, and leaves those
 * as they are.
 */
#include "platform/database/Database.h"

namespace {

// Lengths above zero are dashes, those below are gaps, and zero is a dot. DASHDOT thus repeats
// after 0.5 + 0.25 + 0 + 0.25 = 1 unit.
struct LinetypePattern {
    const char* name;
    const char* description;
    std::vector<double> dashes;
};

// In drawing units, fit for plans in metres.
const LinetypePattern Patterns[] = {
    {"DASHED", "Dashed __ __ __ __ __ __ __ __ __ __", {0.5, -0.25}},
    {"HIDDEN", "Hidden _ _ _ _ _ _ _ _ _ _ _ _ _ _ _", {0.25, -0.125}},
    {"CENTER", "Center ____ _ ____ _ ____ _ ____ _ ____", {1.25, -0.25, 0.25, -0.25}},
    {"DASHDOT", "Dash dot __ . __ . __ . __ . __ . __ .", {0.5, -0.25, 0, -0.25}},
    {"DOT", "Dot . . . . . . . . . . . . . . . . . .", {0, -0.25}},
    {"DIVIDE", "Divide ____ . . ____ . . ____ . . ____", {0.5, -0.25, 0, -0.25, 0, -0.25}},
    {"PHANTOM", "Phantom ____ _ _ ____ _ _ ____ _ _ ____", {1.25, -0.25, 0.25, -0.25, 0.25, -0.25}},
};

// The entry of that name, made when the table lacks it.
template <typename Record>
AcDbObjectId FindOrAdd(AcDbSymbolTable& table, std::string_view name) {
    if (const AcDbObjectId found = table.find(name)) return found;
    auto record = std::make_unique<Record>();
    record->setName(name);
    return table.add(std::move(record));
}

AcDbObjectId FindOrAddLinetype(AcDbSymbolTable& table, const LinetypePattern& pattern) {
    // A linetype that is already there keeps its own dashes, even if they differ from the pattern.
    if (const AcDbObjectId found = table.find(pattern.name)) return found;
    auto linetype = std::make_unique<AcDbLinetypeTableRecord>();
    linetype->setName(pattern.name);
    linetype->setDashes(pattern.dashes, pattern.description);
    return table.add(std::move(linetype));
}

}  // namespace

AcDbDatabase::AcDbDatabase() : AcDbDatabase(Empty()) {
    complete();
    for (const LinetypePattern& pattern : Patterns) FindOrAddLinetype(m_linetypes, pattern);
    // Filling a new drawing is no change that would need saving.
    m_modified = false;
}

void AcDbDatabase::complete() {
    // The tables need their ids before entries are added to them; a table that has one keeps it.
    for (AcDbSymbolTable* const table :
         {&m_linetypes, &m_layers, &m_textStyles, &m_regApps, &m_dimStyles, &m_blocks})
        if (!table->m_id) table->m_id = newId();

    FindOrAdd<AcDbRegAppTableRecord>(m_regApps, "ACAD");
    FindOrAddLinetype(m_linetypes, {"ByBlock", "", {}});
    m_byLayerLinetype = FindOrAddLinetype(m_linetypes, {"ByLayer", "", {}});
    const AcDbObjectId continuous = FindOrAddLinetype(m_linetypes, {"Continuous", "Solid line", {}});
    const AcDbObjectId firstLayer = FindOrAdd<AcDbLayerTableRecord>(m_layers, "0");
    // Comes after layer "0" is ensured, so that it gets a linetype too when it was just made.
    for (const AcDbObjectId& id : m_layers.ids())
        if (const Opened<AcDbLayerTableRecord> layer{id}; !layer->linetype()) layer->setLinetype(continuous);
    const AcDbObjectId textStyle = FindOrAdd<AcDbTextStyleTableRecord>(m_textStyles, "Standard");
    const AcDbObjectId dimStyle = FindOrAdd<AcDbDimStyleTableRecord>(m_dimStyles, "Standard");
    // What is already current stays so; the standard entries only fill what is unset.
    if (!m_currentLayer) m_currentLayer = firstLayer;
    if (!m_currentTextStyle) m_currentTextStyle = textStyle;
    if (!m_currentDimStyle) m_currentDimStyle = dimStyle;

    m_modelSpace = FindOrAdd<AcDbBlockTableRecord>(m_blocks, "*Model_Space");
    FindOrAdd<AcDbBlockTableRecord>(m_blocks, "*Paper_Space");

    if (!m_namedObjects) m_namedObjects = addObject(std::make_unique<AcDbDictionary>(), AcDbObjectId());
}
