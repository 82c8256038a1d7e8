/*
 * Turns the named entries of a drawing's tables (layers, linetypes, text and dimension styles,
 * applications and blocks) into numbered DXF items and back, and looks them up by name. On
 * reading, takeItem gets one item at a time, stores the codes its class knows and passes others up
 * to its base class. On writing, dxfOutFields runs the base class first, so that the name and
 * class markers come before the class's own fields. Dimension styles need a further step,
 * nameArrows, once all blocks are read. AcDbSymbolTable keeps two views of its entries, a list in
 * order of adding and a map by name, and both add and findOrMake fill them through insert.
 */
#include "platform/database/tables/SymbolTables.h"

#include "platform/database/Database.h"

#include <algorithm>
#include <cmath>

namespace {

// These names head the extended data of a layer. The setters write under them and takeItem looks
// the values up under the same ones, so a changed name would lose what existing drawings hold.
constexpr std::string_view DescriptionApplication = "AcAecLayerStandard";
constexpr std::string_view AlphaApplication = "AcCmTransparency";
constexpr std::string_view HiddenApplication = "CADHOST_HIDDEN";
constexpr std::int32_t AlphaMark = 0x02000000;  // above the alpha, 0 to 255

// Bits of group 70.
constexpr int Frozen = 1;
constexpr int FrozenInNewViewports = 2;
constexpr int Locked = 4;

// The widths that drawing files know.
int NearestLineweight(int lineweight) {
    // Must stay in ascending order for ties to go to the thinner width: min_element returns the
    // first of equal distances, so 65 becomes 60, not 70. 22 becomes 20, and anything above 211
    // becomes 211.
    static constexpr int Widths[] = {0,  5,  9,  13, 15, 18,  20,  25,  30,  35,  40,  50,
                                     53, 60, 70, 80, 90, 100, 106, 120, 140, 158, 200, 211};
    // All negative values fold into -1, which dxfOutFields writes as -3 and which comes back as -1
    // when read.
    if (lineweight < 0) return -1;
    return *std::min_element(std::begin(Widths), std::end(Widths), [&](int a, int b) {
        return std::abs(a - lineweight) < std::abs(b - lineweight);
    });
}

}  // namespace

const AcRxClass* AcDbSymbolTableRecord::desc() {
    // Built at the first call and shared from then on. The parent's desc() is called as an
    // argument, so a parent is described before its children, whatever order they are asked for.
    static const AcRxClass description =
        HostClass<AcDbSymbolTableRecord>("AcDbSymbolTableRecord", AcDbObject::desc(), "");
    return &description;
}

void AcDbSymbolTableRecord::setName(std::string_view name) {
    // Once the record is in a drawing the call does nothing and reports nothing, because the
    // table's map is keyed by the name. A name must therefore be set before addObject.
    if (!database()) m_name = name;
}

bool AcDbSymbolTableRecord::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    if (item.code != 2) return AcDbObject::takeItem(item, filer);
    // Set directly, not through setName, which would ignore the name if the record already has a
    // database.
    m_name = item.text;
    return true;
}

ErrorStatus AcDbSymbolTableRecord::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbObject::dxfOutFields(filer);
    filer.writeItem(100, "AcDbSymbolTableRecord");
    // The second marker comes from isA(), so each derived class gets its own name here and need
    // only add its fields after calling this method.
    filer.writeItem(100, isA()->name);
    filer.writeItem(2, m_name);
    return filer.filerStatus();
}

const AcRxClass* AcDbLayerTableRecord::desc() {
    static const AcRxClass description =
        HostClass<AcDbLayerTableRecord>("AcDbLayerTableRecord", AcDbSymbolTableRecord::desc(), "LAYER");
    return &description;
}

void AcDbLayerTableRecord::setColour(int colour) {
    assertWriteEnabled();
    // 0 is kept out as well as large numbers: dxfOutFields shows an off layer by a negative
    // colour, and 0 has no sign to carry that.
    m_colour = colour >= 1 && colour <= 255 ? colour : 7;
}

void AcDbLayerTableRecord::setLinetype(const AcDbObjectId& linetype) {
    assertWriteEnabled();
    m_linetype = linetype;
}

void AcDbLayerTableRecord::setOff(bool off) {
    assertWriteEnabled();
    m_off = off;
}

void AcDbLayerTableRecord::setFrozen(bool frozen) {
    assertWriteEnabled();
    m_frozen = frozen;
}

void AcDbLayerTableRecord::setLocked(bool locked) {
    assertWriteEnabled();
    m_locked = locked;
}

void AcDbLayerTableRecord::setHidden(bool hidden) {
    m_hidden = hidden;
    // The application's name is always the first element, with the value after it. A layer that
    // isn't hidden gets the name alone.
    ResultBuffer data{{1001, std::string(HiddenApplication)}};
    if (hidden) data.add(1070, 1);
    setXData(data);
}

void AcDbLayerTableRecord::setPlottable(bool plottable) {
    assertWriteEnabled();
    m_plottable = plottable;
}

void AcDbLayerTableRecord::setLineweight(int lineweight) {
    assertWriteEnabled();
    m_lineweight = NearestLineweight(lineweight);
}

void AcDbLayerTableRecord::setAlpha(double alpha) {
    m_alpha = std::clamp(alpha, 0.0, 1.0);
    ResultBuffer data{{1001, std::string(AlphaApplication)}};
    // Opacity is stored as 0 to 255 in the low byte, with the mark above it. 0.5 gives
    // lround(127.5) = 128, stored as 0x02000080, and is read back as 128 / 255, about 0.502. A
    // fully opaque layer gets no value.
    if (m_alpha < 1) data.add(1071, AlphaMark + static_cast<std::int32_t>(std::lround(m_alpha * 255)));
    setXData(data);
}

void AcDbLayerTableRecord::setDescription(std::string_view description) {
    m_description = description;
    ResultBuffer data{{1001, std::string(DescriptionApplication)}};
    // The description is the second string, so it stands at index 2 after the application's name
    // and the first string. takeItem reads it from that index; the two must change together.
    if (!description.empty()) data.add(1000, "").add(1000, description);
    setXData(data);
}

bool AcDbLayerTableRecord::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    switch (item.code) {
        case 6:
            m_linetype = filer.readObjectId(item);
            return true;
        case 62:
            // The sign says whether the layer is off and the rest is its colour: -3 is an off
            // layer of colour 3.
            m_off = item.integer() < 0;
            // Clamping comes before abs, since the smallest int has no positive counterpart. 0
            // becomes 1 and 300 becomes 255, so the colour stays within 1 to 255.
            m_colour = std::max(std::abs(std::clamp(item.integer(), -255, 255)), 1);
            return true;
        case 70:
            // Each bit turns into a bool: 5 means frozen and locked. Frozen in new viewports has
            // no setter and is only carried from reading to writing.
            m_frozen = item.integer() & Frozen;
            m_frozenInNewViewports = item.integer() & FrozenInNewViewports;
            m_locked = item.integer() & Locked;
            return true;
        case 290:
            m_plottable = item.integer() != 0;
            return true;
        case 370:
            m_lineweight = NearestLineweight(item.integer());
            return true;
        case 390:
            m_plotStyle = filer.readObjectId(item);
            return true;
    }
    // The base class gets the item first, because the code below looks up the extended data as a
    // whole and the item just read must be part of it by then.
    if (!AcDbSymbolTableRecord::takeItem(item, filer)) return false;
    if (item.code == 1070) {
        // The presence of data under this application decides, not its number. Data of other
        // applications can also use code 1070, so a flag once set is kept.
        m_hidden = m_hidden || !xData(HiddenApplication).empty();
    } else if (item.code == 1000) {
        const ResultBuffer description = xData(DescriptionApplication);
        // Runs for strings of any application, hence the size check: the description is there only
        // once its second string has arrived.
        if (description.size() > 2) m_description = description[2].text();
    } else if (item.code == 1071) {
        const ResultBuffer alpha = xData(AlphaApplication);
        // Other values say "by layer" or "by block", which for a layer is opaque.
        if (alpha.size() > 1 && (alpha[1].integer() & AlphaMark))
            m_alpha = (alpha[1].integer() & 0xFF) / 255.0;
    }
    return true;
}

ErrorStatus AcDbLayerTableRecord::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbSymbolTableRecord::dxfOutFields(filer);
    filer.writeItem(70, (m_frozen ? Frozen : 0) | (m_frozenInNewViewports ? FrozenInNewViewports : 0) |
                            (m_locked ? Locked : 0));
    // Works because the colour is never 0; an off layer of colour 7 is written as -7.
    filer.writeItem(62, m_off ? -m_colour : m_colour);
    filer.writeItem(6, m_linetype);
    // Written only when it differs from the default, so a layer read without this item stays
    // plottable.
    if (!m_plottable) filer.writeItem(290, 0);
    filer.writeItem(370, m_lineweight < 0 ? -3 : m_lineweight);
    filer.writeItem(390, m_plotStyle);
    return filer.filerStatus();
}

const AcRxClass* AcDbLinetypeTableRecord::desc() {
    static const AcRxClass description =
        HostClass<AcDbLinetypeTableRecord>("AcDbLinetypeTableRecord", AcDbSymbolTableRecord::desc(), "LTYPE");
    return &description;
}

void AcDbLinetypeTableRecord::setDashes(std::vector<double> dashes, std::string_view description) {
    assertWriteEnabled();
    m_dashes = std::move(dashes);
    m_description = description;
    // The elements as read describe the old pattern. If they stayed, dxfOutFields would write them
    // instead of the new dashes.
    m_elements.clear();
}

bool AcDbLinetypeTableRecord::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    switch (item.code) {
        case 3:
            m_description = item.text;
            return true;
        case 40:
        case 70:
        case 72:
        case 73:
            return true;  // follow from the dashes
        case 49:
            m_dashes.push_back(item.real());
            // A dash goes into both lists: as a number for dashes() and as text among the
            // elements, where its place between letters and shapes is kept.
            [[fallthrough]];
        case 9:
        case 44:
        case 45:
        case 46:
        case 50:
        case 74:
        case 75:
        case 340:
            m_elements.emplace_back(item.code, item.text);
            return true;
    }
    return AcDbSymbolTableRecord::takeItem(item, filer);
}

ErrorStatus AcDbLinetypeTableRecord::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbSymbolTableRecord::dxfOutFields(filer);
    double length = 0;
    // The pattern's length counts gaps and dashes alike: 0.5, -0.25, 0, -0.25 gives 1. Nothing is
    // stored for it, which is why takeItem can skip code 40.
    for (const double dash : m_dashes) length += std::abs(dash);
    filer.writeItem(70, 0);
    filer.writeItem(3, m_description);
    filer.writeItem(72, 65);
    // Counts dashes, gaps and dots, not the elements, which hold several items for one dash.
    filer.writeItem(73, static_cast<std::int32_t>(m_dashes.size()));
    filer.writeItem(40, length);
    for (const auto& [code, text] : m_elements) filer.writeItem(code, text);
    // The elements already contain the dashes under code 49, so going on would write the pattern
    // twice. The loop below serves linetypes made by setDashes.
    if (!m_elements.empty()) return filer.filerStatus();
    for (const double dash : m_dashes) {
        filer.writeItem(49, dash);
        filer.writeItem(74, 0);
    }
    return filer.filerStatus();
}

const AcRxClass* AcDbTextStyleTableRecord::desc() {
    static const AcRxClass description = HostClass<AcDbTextStyleTableRecord>(
        "AcDbTextStyleTableRecord", AcDbSymbolTableRecord::desc(), "STYLE");
    return &description;
}

void AcDbTextStyleTableRecord::setXScale(double scale) {
    assertWriteEnabled();
    m_xScale = scale;
}

bool AcDbTextStyleTableRecord::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    switch (item.code) {
        case 3:
            m_font = item.text;
            return true;
        case 40:
            m_fixedHeight = item.real();
            return true;
        case 41:
            m_xScale = item.real();
            return true;
        case 70:
            // The whole number is kept and written back unchanged, so bits that nothing here
            // interprets survive.
            m_flags = item.integer();
            return true;
    }
    return AcDbSymbolTableRecord::takeItem(item, filer);
}

ErrorStatus AcDbTextStyleTableRecord::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbSymbolTableRecord::dxfOutFields(filer);
    filer.writeItem(70, m_flags);
    filer.writeItem(40, m_fixedHeight);
    filer.writeItem(41, m_xScale);
    filer.writeItem(3, m_font);
    return filer.filerStatus();
}

const AcRxClass* AcDbDimStyleTableRecord::desc() {
    static const AcRxClass description = HostClass<AcDbDimStyleTableRecord>(
        "AcDbDimStyleTableRecord", AcDbSymbolTableRecord::desc(), "DIMSTYLE");
    return &description;
}

void AcDbDimStyleTableRecord::setArrows(std::string_view first, std::string_view second) {
    assertWriteEnabled();
    m_firstArrow = first;
    m_secondArrow = second;
}

void AcDbDimStyleTableRecord::setTextHeight(double height) {
    assertWriteEnabled();
    m_textHeight = height;
}

void AcDbDimStyleTableRecord::setArrowSize(double size) {
    assertWriteEnabled();
    m_arrowSize = size;
}

void AcDbDimStyleTableRecord::setDecimals(int decimals) {
    assertWriteEnabled();
    m_decimals = decimals;
}

// A drawing file holds the arrows as block definitions, the oldest ones as their names.
bool AcDbDimStyleTableRecord::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    switch (item.code) {
        case 5:
        case 6:
        case 7:
            // Codes 5, 6 and 7 map to places 0, 1 and 2: for both ends, for the first and for the
            // second. Codes 342 to 344 below fill the same places, so an arrow can have a name, a
            // block or both until nameArrows chooses.
            m_readArrows[item.code - 5].name = item.text;
            return true;
        case 40:
            // Zero and negative scales count as 1, so that text and arrows keep a usable size.
            m_scale = item.real() > 0 ? item.real() : 1;
            return true;
        case 41:
            m_arrowSize = item.real();
            return true;
        case 70:
            return true;
        case 42:
        case 44:
        case 73:
        case 74:
        case 77:
        case 147:  // where lines and text stand: kept as it is
            // Remembered so that dxfOutFields doesn't add its own values for these codes beside
            // the ones read.
            m_hasLayout = true;
            return false;
        case 140:
            m_textHeight = item.real();
            return true;
        case 173:
            m_hasTwoArrows = item.integer() != 0;
            return true;
        case 271:
            m_decimals = item.integer();
            return true;
        case 342:
        case 343:
        case 344:
            m_readArrows[item.code - 342].block = filer.readObjectId(item);
            return true;
    }
    return AcDbSymbolTableRecord::takeItem(item, filer);
}

ErrorStatus AcDbDimStyleTableRecord::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbSymbolTableRecord::dxfOutFields(filer);
    filer.writeItem(70, 0);
    if (m_scale != 1) filer.writeItem(40, m_scale);
    filer.writeItem(41, m_arrowSize);
    filer.writeItem(140, m_textHeight);
    filer.writeItem(271, m_decimals);
    // For a text height of 2.5 this gives 0.625, 1.25 and 0.625 for codes 42, 44 and 147.
    if (!m_hasLayout) {
        // As the host draws it: the text along the dimension line and above it.
        filer.writeItem(42, m_textHeight / 4);
        filer.writeItem(44, m_textHeight / 2);
        filer.writeItem(73, 0);
        filer.writeItem(74, 0);
        filer.writeItem(77, 1);
        filer.writeItem(147, m_textHeight / 4);
    }
    const bool areEqual = EqualsNoCase(m_firstArrow, m_secondArrow);
    const auto writeArrow = [&](int code, const std::string& name) {
        // Needs a record that is in a drawing. A name without a block writes nothing; this covers
        // the empty name of the filled arrow too, as insert keeps empty names out of the map.
        if (const AcDbObjectId block = database()->blocks().find(name)) filer.writeItem(code, block);
    };
    // Equal arrows, compared without regard to case, are written once under 342. Otherwise 343 and
    // 344 hold one each, and 173 tells a reader which form to use.
    filer.writeItem(173, areEqual ? 0 : 1);
    writeArrow(areEqual ? 342 : 343, m_firstArrow);
    if (!areEqual) writeArrow(344, m_secondArrow);
    return filer.filerStatus();
}

void AcDbDimStyleTableRecord::nameArrows() {
    const AcDbSymbolTable& blocks = database()->blocks();
    const auto nameOf = [&](const ReadArrow& arrow) {
        // A block that opens wins over a name. Otherwise a name is used as it is if such a block
        // exists, and gets the underscore if not: "OBLIQUE" becomes "_OBLIQUE".
        if (const Opened<AcDbBlockTableRecord> block{arrow.block}) return block->name();
        // The names of common arrows lack the sign with which their blocks begin.
        return arrow.name.empty() || blocks.has(arrow.name) ? arrow.name : "_" + arrow.name;
    };
    const std::string both = nameOf(m_readArrows[0]), first = nameOf(m_readArrows[1]),
                      second = nameOf(m_readArrows[2]);
    // The names are already copied out, so the items read can go.
    m_readArrows = {};
    // Without any arrow in the file, the names stay as they were.
    if (both.empty() && first.empty() && second.empty()) return;
    // The flag decides alone: with two arrows the common one is ignored, even if the first or
    // second is empty and so means the filled arrow.
    m_firstArrow = m_hasTwoArrows ? first : both;
    m_secondArrow = m_hasTwoArrows ? second : both;
}

const AcRxClass* AcDbRegAppTableRecord::desc() {
    static const AcRxClass description =
        HostClass<AcDbRegAppTableRecord>("AcDbRegAppTableRecord", AcDbSymbolTableRecord::desc(), "APPID");
    return &description;
}

ErrorStatus AcDbRegAppTableRecord::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbSymbolTableRecord::dxfOutFields(filer);
    filer.writeItem(70, 0);
    return filer.filerStatus();
}

const AcRxClass* AcDbBlockTableRecord::desc() {
    static const AcRxClass description = HostClass<AcDbBlockTableRecord>(
        "AcDbBlockTableRecord", AcDbSymbolTableRecord::desc(), "BLOCK_RECORD");
    return &description;
}

AcDbObjectId AcDbBlockTableRecord::appendEntity(std::unique_ptr<AcDbEntity>& entity) {
    AcDbDatabase* const drawing = database();
    // Nothing has been moved at this point, so the caller still owns the entity when null comes
    // back.
    if (!drawing || !entity) return {};
    assertWriteEnabled();
    // Must come before addObject: the move below empties the caller's pointer.
    entity->adoptNames(*drawing);
    const AcDbObjectId id = drawing->addObject(std::move(entity), objectId());
    // The order of appending is the order of the definition's entities.
    m_entities.push_back(id);
    return id;
}

void AcDbBlockTableRecord::setOrigin(const AcGePoint2d& origin) {
    assertWriteEnabled();
    m_origin = origin;
}

bool AcDbBlockTableRecord::isAnonymous() const {
    // Layout blocks begin with a star too and must be ruled out: "*D1" is anonymous,
    // "*Model_Space" isn't.
    return name().starts_with('*') && !isLayout();
}

bool AcDbBlockTableRecord::isLayout() const {
    // Both prefixes are 12 characters long, so that much is enough to compare. Upper case makes
    // "*Model_Space" match, and numbered sheets such as "*Paper_Space0" match by their start.
    const std::string start = UpperCase(std::string_view(name()).substr(0, 12));
    return start.starts_with("*MODEL_SPACE") || start.starts_with("*PAPER_SPACE");
}

bool AcDbBlockTableRecord::hasAttributeDefinitions() const {
    return std::any_of(m_entities.begin(), m_entities.end(), [](const AcDbObjectId& id) {
        const Opened<AcDbEntity> entity(id);
        // Erased entities don't open and are passed over. The search stops at the first match.
        return entity && entity->isA()->dxfName == "ATTDEF";
    });
}

bool AcDbBlockTableRecord::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    if (item.code != 340) return AcDbSymbolTableRecord::takeItem(item, filer);
    m_layout = filer.readObjectId(item);
    return true;
}

ErrorStatus AcDbBlockTableRecord::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbSymbolTableRecord::dxfOutFields(filer);
    // Only the layout is written here. The origin and the entities aren't among these fields.
    filer.writeItem(340, m_layout);
    return filer.filerStatus();
}

bool IsNameOfRecord(std::string_view name) {
    static constexpr auto isForbidden = [] {
        std::array<bool, 256> forbidden{};
        // Forbids the control characters 0 to 31; the space itself is allowed. The table is built
        // at compile time, so a check costs one lookup per byte.
        std::fill_n(forbidden.begin(), ' ', true);
        for (const char c : std::string_view("<>/\\\":;?*|,=`"))
            forbidden[static_cast<unsigned char>(c)] = true;
        return forbidden;
    }();
    // The limit counts bytes, not letters. The cast to unsigned char keeps bytes above 127 from
    // becoming negative indexes. "Wall 1" passes, "A|B" doesn't.
    return !name.empty() && name.size() <= 255 &&
           std::ranges::none_of(name, [](char c) { return isForbidden[static_cast<unsigned char>(c)]; });
}

AcDbObjectId AcDbSymbolTable::find(std::string_view name) const {
    const auto found = m_byName.find(name);
    // The map can still hold the id of an erased entry. That one doesn't open and counts as
    // missing, so its name is free to be used again.
    return found != m_byName.end() && Opened<AcDbObject>(found->second) ? found->second : AcDbObjectId();
}

AcDbObjectId AcDbSymbolTable::add(std::unique_ptr<AcDbSymbolTableRecord> record) {
    // The host's own blocks have a star in front.
    const std::string_view name = record->name();
    const bool isBlock = record->isKindOf(AcDbBlockTableRecord::desc());
    // The star is dropped for blocks only: "*T1" is checked as "T1", while a layer of that name is
    // refused. "*" alone leaves an empty name and is refused too. A refused record is destroyed,
    // as the table owns it by now.
    if (has(name) || !IsNameOfRecord(isBlock && name.starts_with('*') ? name.substr(1) : name)) return {};
    return insert(m_database.addObject(std::move(record), m_id));
}

AcDbObjectIdArray AcDbSymbolTable::ids() const {
    AcDbObjectIdArray present = m_ids;
    // Works on a copy; the table's own list keeps the erased entries and their places.
    std::erase_if(present, [](const AcDbObjectId& id) { return !Opened<AcDbObject>(id); });
    return present;
}

AcDbObjectId AcDbSymbolTable::findOrMake(std::string_view name) {
    if (name.empty()) return {};
    if (const AcDbObjectId found = find(name)) return found;
    std::unique_ptr<AcDbObject> record = m_entries->create();
    // The name must be set before addObject, as setName does nothing afterwards. It isn't checked
    // with IsNameOfRecord, unlike in add, so that an entry with a forbidden character can still be
    // read and referred to.
    static_cast<AcDbSymbolTableRecord&>(*record).setName(name);
    return insert(m_database.addObject(std::move(record), m_id));
}

AcDbObjectId AcDbSymbolTable::insert(const AcDbObjectId& id) {
    const Opened<AcDbSymbolTableRecord> record(id);
    // Each entry is listed, even one without a name, which ids() returns but find can't reach.
    m_ids.push_back(id);
    // The latest entry takes over a name. This lets a new entry replace an erased one, whose id
    // would otherwise stay in the map and hide it from find.
    if (!record->name().empty()) m_byName.insert_or_assign(record->name(), id);
    return id;
}
