/*
 * Gives a drawing what it can't do without: tables, the root dictionary, standard styles, layer 0,
 * and the model and paper spaces with their layouts. complete() and its two helpers add what is
 * missing and keep what they find, so they also suit a drawing that has part of it. The
 * constructor runs them on an empty drawing and then adds line patterns and units. Layouts and the
 * plot style placeholder are written as text of a drawing file and read in by addUnknown.
 */
#include "platform/database/Database.h"
#include "platform/database/dxf/DxfInFiler.h"
#include "platform/database/entities/BlockLimits.h"

namespace {

struct LinetypePattern {
    const char* name;
    const char* description;
    // Positive lengths are drawn, negative ones are gaps and 0 is a dot. DASHDOT draws 0.5, leaves
    // 0.25, sets a dot, leaves 0.25, and so repeats after 1 unit.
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

AcDbObjectId FindOrAddLinetype(AcDbSymbolTable& table, const LinetypePattern& pattern) {
    // A linetype that is there already keeps its own dashes, even if they differ from the pattern.
    if (const AcDbObjectId found = table.find(pattern.name)) return found;
    auto linetype = std::make_unique<AcDbLinetypeTableRecord>();
    linetype->setName(pattern.name);
    linetype->setDashes(pattern.dashes, pattern.description);
    return table.add(std::move(linetype));
}

// How a space is printed: on a sheet of 420 x 297 mm, scaled to fit.
std::string LayoutRecord(std::string_view name, bool isModel, AcDbHandle block) {
    struct Group {
        int code;
        std::string_view value;
    };
    // Codes 1, 70 and 76 occur in both subclasses of the record, so each list must stay behind its
    // own subclass mark.
    static constexpr Group Paper[] = {{1, ""},       {2, "none_device"}, {4, "ISO_A3_(420.00_x_297.00_MM)"},
                                      {6, ""},       {40, "7.5"},        {41, "20.0"},
                                      {42, "7.5"},   {43, "20.0"},       {44, "420.0"},
                                      {45, "297.0"}, {46, "0.0"},        {47, "0.0"},
                                      {48, "0.0"},   {49, "0.0"},        {140, "0.0"},
                                      {141, "0.0"},  {142, "1.0"},       {143, "1.0"}};
    static constexpr Group Print[] = {{72, "1"},    {73, "0"},    {74, "5"},   {7, ""},
                                      {75, "16"},   {76, "0"},    {77, "2"},   {78, "300"},
                                      {147, "1.0"}, {148, "0.0"}, {149, "0.0"}};
    // The extents, 14 to 35, start with the lowest corner at 1E+20 and the highest at -1E+20, and
    // so enclose nothing.
    static constexpr Group Space[] = {
        {10, "0.0"},    {20, "0.0"},   {11, "420.0"}, {21, "297.0"}, {12, "0.0"},    {22, "0.0"},
        {32, "0.0"},    {14, "1E+20"}, {24, "1E+20"}, {34, "1E+20"}, {15, "-1E+20"}, {25, "-1E+20"},
        {35, "-1E+20"}, {146, "0.0"},  {13, "0.0"},   {23, "0.0"},   {33, "0.0"},    {16, "1.0"},
        {26, "0.0"},    {36, "0.0"},   {17, "0.0"},   {27, "1.0"},   {37, "0.0"},    {76, "1"}};
    std::string record;
    // Generic because the three lists differ in length and hence in type.
    const auto append = [&](const auto& groups) {
        for (const Group& group : groups) AppendGroup(record, group.code, group.value);
    };
    AppendGroup(record, 0, "LAYOUT");
    AppendGroup(record, 100, "AcDbPlotSettings");
    append(Paper);
    AppendGroup(record, 70, isModel ? "1024" : "0");
    append(Print);
    AppendGroup(record, 100, "AcDbLayout");
    AppendGroup(record, 1, name);
    AppendGroup(record, 70, "1");
    AppendGroup(record, 71, isModel ? "0" : "1");
    append(Space);
    // The layout names its block here, and completeBlocks enters the layout's id in the block, so
    // that each leads to the other.
    AppendHandle(record, 330, block);
    return record;
}

}  // namespace

AcDbDatabase::AcDbDatabase() : AcDbDatabase(Empty()) {
    complete();
    // Not part of complete(), which therefore adds none of these patterns to a drawing that lacks
    // them.
    for (const LinetypePattern& pattern : Patterns) FindOrAddLinetype(m_linetypes, pattern);
    // Drawing units are metres.
    m_remainder.header = {{"$INSUNITS", "70\n6\n"}, {"$MEASUREMENT", "70\n1\n"}};
    // Must stay last: what was filled in above isn't a change that somebody has to save.
    m_modified = false;
}

void AcDbDatabase::complete() {
    // A plain object without an owner stands for the table, so that the table has an id.
    for (AcDbSymbolTable* const table : tables())
        if (!table->m_id) table->m_id = addObject(std::make_unique<AcDbObject>(), {});
    if (!m_namedObjects) m_namedObjects = addObject(std::make_unique<AcDbDictionary>(), {});
    dictionary("ACAD_GROUP");

    m_regApps.findOrMake("ACAD");
    // Made only when no style is current, so a drawing that has chosen one needn't contain
    // "Standard".
    if (!m_currentTextStyle) m_currentTextStyle = m_textStyles.findOrMake("Standard");
    if (!m_currentDimStyle) m_currentDimStyle = m_dimStyles.findOrMake("Standard");
    completeLayers();
    completeBlocks();
}

void AcDbDatabase::completeLayers() {
    // The id isn't needed here; the linetype only has to exist.
    FindOrAddLinetype(m_linetypes, {"ByBlock", "", {}});
    m_byLayerLinetype = FindOrAddLinetype(m_linetypes, {"ByLayer", "", {}});
    const AcDbObjectId continuous = FindOrAddLinetype(m_linetypes, {"Continuous", "Solid line", {}});
    // Comes before the loop over the layers below, so that a layer 0 made here gets its linetype
    // and plot style there too.
    const AcDbObjectId firstLayer = m_layers.findOrMake("0");
    if (!m_currentLayer) m_currentLayer = firstLayer;

    constexpr std::string_view PlotStyles = "ACAD_PLOTSTYLENAME", Normal = "Normal";
    // Relies on complete() having set m_namedObjects before.
    const Opened<AcDbDictionary> root(m_namedObjects);
    if (!root->getAt(PlotStyles)) {
        std::unique_ptr<AcDbObject> added = std::make_unique<AcDbDictionaryWithDefault>();
        const Opened<AcDbDictionaryWithDefault> styles(root->setAt(PlotStyles, added));
        // The entry is added first, because the default refers to it by its id.
        styles->setDefaultId(addUnknown(*styles, Normal, "0\nACDBPLACEHOLDER\n"));
    }
    // What stands under the key may be something other than a dictionary. Then `styles` is null,
    // and layers without a plot style stay without one.
    const Opened<AcDbDictionary> styles(root->getAt(PlotStyles));
    const AcDbObjectId plotStyle = styles ? styles->getAt(Normal) : AcDbObjectId();
    for (const AcDbObjectId& id : m_layers.ids()) {
        const Opened<AcDbLayerTableRecord> layer(id);
        if (!layer->m_linetype) layer->m_linetype = continuous;
        if (!layer->m_plotStyle) layer->m_plotStyle = plotStyle;
    }
}

void AcDbDatabase::completeBlocks() {
    m_modelSpace = m_blocks.findOrMake("*Model_Space");
    m_blocks.findOrMake("*Paper_Space");
    for (const AcDbObjectId& id : m_dimStyles.ids()) Opened<AcDbDimStyleTableRecord>(id)->nameArrows();

    const Opened<AcDbDictionary> layouts(dictionary("ACAD_LAYOUT"));
    // Includes the two spaces found or made above, which thus get their begin, end and layout
    // here.
    for (const AcDbObjectId& id : m_blocks.ids()) {
        const Opened<AcDbBlockTableRecord> block(id);
        // Opens the object instead of looking for a null id, so that one whose object was erased
        // is replaced as well.
        if (!Opened<AcDbObject>(block->m_begin))
            block->m_begin = addObject(std::make_unique<BlockBegin>(), id);
        if (!Opened<AcDbObject>(block->m_end)) block->m_end = addObject(std::make_unique<BlockEnd>(), id);
        if (!block->isLayout() || Opened<AcDbObject>(block->m_layout)) continue;
        const bool isModel = id == m_modelSpace;
        std::string name = "Model";
        // Doesn't run for the model, which is "Model" even if that key is taken; setAt then
        // replaces the entry. For others the first pass is forced, and the loop goes on while the
        // name is taken: with Layout1 present it gives Layout1, finds it, gives Layout2 and stops.
        for (int number = 1; !isModel && (number == 1 || layouts->getAt(name)); ++number)
            name = "Layout" + std::to_string(number);
        block->m_layout = addUnknown(*layouts, name, LayoutRecord(name, isModel, block->handle()));
    }
}

AcDbObjectId AcDbDatabase::addUnknown(AcDbDictionary& dictionary, std::string_view key,
                                      const std::string& record) {
    DxfInFiler filer(*this, record);
    // The record's name must be read first, since the object is made from it; readObject then
    // takes the groups that follow. The host's list of classes has neither LAYOUT nor
    // ACDBPLACEHOLDER, hence the object of unknown class.
    std::unique_ptr<AcDbObject> object = AcDbObject::makeUnknown(filer.nextRecord(), false);
    filer.readObject(*object);
    return dictionary.setAt(key, object);
}
