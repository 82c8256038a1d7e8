/*
 * Handles the blocks of the current drawing: it finds, imports, makes and erases definitions, and
 * inserts, measures and changes references to them. New definitions go through DefineBlock, which
 * settles what happens when the name is taken. Insertions go through MakeReference, which also
 * fills in the attributes; the result then goes to Draw, or into another block through
 * AppendToBlock. Results come out through reference parameters, and the returned bool tells
 * whether the work was done.
 */
#include "host/drawing/HostGraphicalInterface.h"
#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/entities/Blocks.h"
#include "platform/editor/commands/Commands.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Files.h"
#include "platform/os/Format.h"

#include <algorithm>
#include <set>
#include <utility>

namespace {

// Empty when all are taken.
std::string FreeBlockName(const AcDbSymbolTable& blocks) {
    // Takes the first gap: with RUVIBL1 and RUVIBL3 in the drawing, the name is RUVIBL2.
    for (int number = 1; number <= 999; ++number) {
        std::string name = FormatText("RUVIBL%d", number);
        if (!blocks.has(name)) return name;
    }
    return {};
}

// Once for all the labels of a command that lack the same file.
void TellOnce(const std::string& fault) {
    static std::uint64_t run = 0;
    static std::set<std::string> told;
    // The exchange stores the present run and gives back the one before. When they differ a new
    // command has begun, and its faults are told afresh.
    if (std::exchange(run, GetCommandRun()) != GetCommandRun()) told.clear();
    if (told.insert(fault).second) acutPrintf("\n%s", fault);
}

// Makes a block definition with `make`, unless the block that has the name already does.
template <typename Make>
bool DefineBlock(std::string_view name, AcDbObjectId& id, bool rename, std::string* newName, Make make) {
    AcDbDatabase* const drawing = GetCurrentDatabase();
    if (!drawing) return false;
    std::string freeName(name);
    // With the name taken, `rename` decides: false gives the existing block and never calls
    // `make`, true makes a further block under a free name.
    if (const AcDbObjectId existing = drawing->blocks().find(name)) {
        if (!rename) {
            id = existing;
            return true;
        }
        freeName = FreeBlockName(drawing->blocks());
        if (freeName.empty()) return false;
    }
    const AcDbObjectId made = make(*drawing, freeName);
    // A null id from `make` means failure; `id` and `newName` then keep what the caller had in
    // them.
    if (!made) return false;
    id = made;
    // Written only when the name differs from the one asked for, so a caller that wants the final
    // name should put the wanted one in first.
    if (newName && freeName != name) *newName = freeName;
    return true;
}

void AddAttributes(AcDbBlockReference& reference, const std::vector<std::string>& tags,
                   const std::vector<std::string>& values) {
    const Opened<AcDbBlockTableRecord> block(reference.blockTableRecord());
    const AcGeMatrix2d placement = reference.blockTransform();
    // The block's definitions lead, not the tags handed in: a tag that the block lacks is ignored,
    // and a definition whose tag isn't handed in gets no attribute. Constant ones are skipped
    // because their text belongs to the block itself. Tags are compared without regard to case.
    for (const AcDbObjectId& id : block->entities()) {
        const Opened<AcDbAttributeDefinition> definition(id);
        if (!definition || definition->isConstant()) continue;
        const auto tag = std::find_if(tags.begin(), tags.end(), [&](const std::string& known) {
            return EqualsNoCase(known, definition->tag());
        });
        if (tag == tags.end()) continue;
        const std::size_t index = tag - tags.begin();
        auto attribute = std::make_unique<AcDbAttribute>();
        // Values belong to tags by position. With the tags A and B and the single value "x", A
        // gets "x" and B an empty text.
        attribute->setTextString(index < values.size() ? values[index] : std::string());
        // The definition lies in the block's own coordinates; the placement brings the attribute
        // to where the reference shows it.
        attribute->setPropertiesFrom(*definition, placement);
        reference.appendAttribute(std::move(attribute));
    }
}

// Null when there is no such block, or it is model space itself.
std::unique_ptr<AcDbBlockReference> MakeReference(const AcDbObjectId& block, const AcGePoint3d& position,
                                                  double rotation, double scale,
                                                  const std::vector<std::string>& tags,
                                                  const std::vector<std::string>& values) {
    const Opened<AcDbBlockTableRecord> shown(block);
    if (!shown || shown->isLayout()) return nullptr;
    // The height is dropped, so references lie in the plane z = 0.
    auto reference = std::make_unique<AcDbBlockReference>(AcGePoint3d{position.x, position.y, 0}, block);
    // Rotation and scale must be set before AddAttributes, which takes the reference's transform
    // to place the texts.
    reference->setRotation(rotation);
    reference->setScale(scale);
    AddAttributes(*reference, tags, values);
    return reference;
}

// Changes a reference and each of its attributes.
template <typename Change>
bool ChangeReference(const AcDbObjectId& id, Change change) {
    const Opened<AcDbBlockReference> reference(id, OpenMode::Write);
    // Nothing is changed when the id doesn't open as a block reference for writing.
    if (!reference) return false;
    change(*reference);
    for (const auto& attribute : reference->attributes()) change(*attribute);
    return true;
}

}  // namespace

bool c_ObjectArxGraphInt::GetBlockId(std::string_view name, AcDbObjectId& id) {
    AcDbDatabase* const drawing = GetCurrentDatabase();
    const AcDbObjectId found = drawing ? drawing->blocks().find(name) : AcDbObjectId();
    // Written only when the block is found. Callers in this class start with a null id, which thus
    // stays null for an unknown name.
    if (found) id = found;
    return bool(found);
}

bool c_ObjectArxGraphInt::BlockExists(std::string_view name) {
    AcDbObjectId id;
    return GetBlockId(name, id);
}

bool c_ObjectArxGraphInt::ImportBlockFromDwg(std::string_view path, std::string_view name, AcDbObjectId& id,
                                             bool rename, std::string* newName) {
    // The file is read only when DefineBlock needs a new definition. If the block is there and
    // `rename` is false, the path isn't even looked at.
    return DefineBlock(name, id, rename, newName, [&](AcDbDatabase& drawing, const std::string& blockName) {
        std::string error;
        const std::unique_ptr<AcDbDatabase> source = ReadDrawing(NativePath(DrawingPath(path)), error);
        // The null id returned below makes DefineBlock fail; the reason is told here, as the
        // caller only gets false.
        if (!source) TellOnce(error);
        return source ? drawing.insertAsBlock(blockName, *source) : AcDbObjectId();
    });
}

bool c_ObjectArxGraphInt::CreateBlockDefinition(std::string_view name, AcDbObjectId& id, bool rename,
                                                std::string* newName) {
    // The new definition is empty. InsertBlockRefIntoBlock can fill it when given its id as the
    // owner.
    return DefineBlock(name, id, rename, newName, [](AcDbDatabase& drawing, const std::string& blockName) {
        auto block = std::make_unique<AcDbBlockTableRecord>();
        block->setName(blockName);
        return drawing.blocks().add(std::move(block));
    });
}

bool c_ObjectArxGraphInt::EraseBlockDefinition(const AcDbObjectId& block) {
    const Opened<AcDbBlockTableRecord> record(block, OpenMode::Write);
    // Model space and the paper layouts are block records too, and are refused here.
    return record && !record->isLayout() && record->erase() == ErrorStatus::eOk;
}

bool c_ObjectArxGraphInt::GetBlockNames(std::vector<std::string>& names) {
    AcDbDatabase* const drawing = GetCurrentDatabase();
    if (!drawing) return false;
    for (const AcDbObjectId& id : drawing->blocks().ids()) {
        const Opened<AcDbBlockTableRecord> block(id);
        // Names with a star belong to the host's own records, such as *Model_Space and anonymous
        // blocks. The others are appended, and what the list held before stays.
        if (!block->name().starts_with('*')) names.push_back(block->name());
    }
    return true;
}

bool c_ObjectArxGraphInt::GetBlockAttributeTags(std::string_view block, std::vector<std::string>& tags) {
    AcDbObjectId id;
    // The result needn't be tested: for an unknown name the id stays null, no record opens, and
    // the method returns false.
    GetBlockId(block, id);
    const Opened<AcDbBlockTableRecord> record(id);
    if (!record) return false;
    for (const AcDbObjectId& entity : record->entities()) {
        const Opened<AcDbAttributeDefinition> definition(entity);
        // Constant definitions are left out as in AddAttributes, so these are the tags for which
        // an insertion can take values.
        if (definition && !definition->isConstant()) tags.push_back(definition->tag());
    }
    return true;
}

bool c_ObjectArxGraphInt::InsertBlockRef(const AcDbObjectId& block, const AcGePoint3d& position,
                                         double rotation, double scale, std::string_view layer,
                                         const std::vector<std::string>& tags,
                                         const std::vector<std::string>& values, const ResultBuffer& xdata) {
    AcDbObjectId id;
    // The -1 stands for the colour of the layer. The new reference's id is dropped; a caller that
    // needs it uses one of the other insertions.
    return InsertBlockRefWithAttributes(block, id, position, rotation, scale, layer, tags, values, xdata, -1);
}

bool c_ObjectArxGraphInt::InsertBlockRefByName(std::string_view block, AcDbObjectId& id,
                                               const AcGePoint3d& position, double rotation, double scale,
                                               std::string_view layer, const std::vector<std::string>& tags,
                                               const std::vector<std::string>& values,
                                               const ResultBuffer& xdata) {
    AcDbObjectId definition;
    // An unknown name leaves the definition null, for which MakeReference makes no reference.
    GetBlockId(block, definition);
    return InsertBlockRefWithAttributes(definition, id, position, rotation, scale, layer, tags, values, xdata,
                                        -1);
}

bool c_ObjectArxGraphInt::InsertBlockRefWithAttributes(const AcDbObjectId& block, AcDbObjectId& id,
                                                       const AcGePoint3d& position, double rotation,
                                                       double scale, std::string_view layer,
                                                       const std::vector<std::string>& tags,
                                                       const std::vector<std::string>& values,
                                                       const ResultBuffer& xdata, int colour) {
    // The caller's id is overwritten in any case, unlike in GetBlockId, where a failure leaves it
    // alone.
    id = Draw(MakeReference(block, WithOrigin(position), rotation, scale, tags, values), layer,
              colour == -1 ? ColourByLayer : colour, xdata);
    return bool(id);
}

bool c_ObjectArxGraphInt::InsertBlockRefIntoBlock(const AcDbObjectId& owner, const AcDbObjectId& block,
                                                  AcDbObjectId& id, const AcGePoint3d& position,
                                                  double rotation, double scale, std::string_view layer,
                                                  const std::vector<std::string>& tags,
                                                  const std::vector<std::string>& values,
                                                  const ResultBuffer& xdata) {
    // Without an owner the reference is drawn in the ordinary way, as by the other insertions.
    if (!owner)
        return InsertBlockRefWithAttributes(block, id, position, rotation, scale, layer, tags, values, xdata,
                                            -1);
    std::unique_ptr<AcDbEntity> reference =
        MakeReference(block, WithOrigin(position), rotation, scale, tags, values);
    id = {};
    // A block that held a reference to itself would nest without end. The id has been cleared by
    // now, so a caller doesn't go on with an old one.
    if (!reference || block == owner) return false;
    SetLook(*reference, layer, ColourByLayer, xdata);
    id = AppendToBlock(owner, reference);
    return bool(id);
}

bool c_ObjectArxGraphInt::GetBlockRefExtents(const AcDbObjectId& id, double& maxX, double& maxY, double& minX,
                                             double& minY) {
    const Opened<AcDbBlockReference> reference(id);
    // Empty both when the id is no block reference and when the reference has no extents. The four
    // results are written together or not at all, and the maxima come before the minima in the
    // parameters.
    const auto extents = reference ? reference->geometricExtents() : std::nullopt;
    if (!extents) return false;
    maxX = extents->max.x;
    maxY = extents->max.y;
    minX = extents->min.x;
    minY = extents->min.y;
    return true;
}

bool c_ObjectArxGraphInt::SetBlockRefPosition(const AcDbObjectId& id, const c_Point2d& position) {
    // The height becomes 0, as it does in MakeReference.
    return ChangeReference(id, [&](auto& entity) { entity.setPosition({position.x, position.y, 0}); });
}

bool c_ObjectArxGraphInt::SetBlockRefRotation(const AcDbObjectId& id, double angle) {
    // The angle, in radians, replaces the present rotation and is not added to it.
    return ChangeReference(id, [&](auto& entity) { entity.setRotation(angle); });
}
