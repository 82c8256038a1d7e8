/*
 * Finds the descriptions of classes by class name or record name, first among the host's fixed
 * list and then among those that modules added. A removed description can't be found any more but
 * lives on in m_removed, because objects may still point to it; rebuildHierarchy has the open
 * drawings reclassified and only then destroys it. The registry, which offers the dictionary by
 * name, holds plain pointers.
 */
#include "platform/database/objects/RxClass.h"

#include "platform/database/Database.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/database/tables/Group.h"

#include <algorithm>
#include <utility>

namespace {

// What the host brings itself. A class that drawings store must stand here to be read.
const std::vector<const AcRxClass*>& HostClasses() {
    // Built at the first call, and each desc() makes its own description when asked, so nothing
    // here depends on the order in which source files are initialised.
    static const std::vector<const AcRxClass*> classes{
        AcDbObject::desc(),
        AcDbEntity::desc(),
        AcDbSymbolTableRecord::desc(),
        AcDbLayerTableRecord::desc(),
        AcDbLinetypeTableRecord::desc(),
        AcDbTextStyleTableRecord::desc(),
        AcDbDimStyleTableRecord::desc(),
        AcDbRegAppTableRecord::desc(),
        AcDbBlockTableRecord::desc(),
        AcDbDictionary::desc(),
        AcDbDictionaryWithDefault::desc(),
        AcDbGroup::desc(),
        AcDbPoint::desc(),
        AcDbLine::desc(),
        AcDbRay::desc(),
        AcDbXline::desc(),
        AcDbCircle::desc(),
        AcDbArc::desc(),
        AcDbEllipse::desc(),
        AcDbSolid::desc(),
        AcDbFace::desc(),
        AcDbPolyline::desc(),
        AcDb2dPolyline::desc(),
        AcDb3dPolyline::desc(),
        AcDbText::desc(),
        AcDbMText::desc(),
        AcDbAttributeDefinition::desc(),
        AcDbAttribute::desc(),
        AcDbBlockReference::desc(),
        AcDbAlignedDimension::desc(),
        AcDbRotatedDimension::desc(),
        AcDbHatch::desc(),
        AcDbTableStyle::desc(),
        AcDbTable::desc(),
    };
    return classes;
}

}  // namespace

bool AcRxClass::isDerivedFrom(const AcRxClass* other) const {
    // Begins with the class itself, so a class counts as derived from itself. A null `other` gives
    // false, since the loop ends before it would compare null.
    for (const AcRxClass* description = this; description; description = description->parent)
        if (description == other) return true;
    return false;
}

template <typename Matches>
const AcRxClass* AcRxClassDictionary::find(Matches matches) const {
    for (const AcRxClass* description : HostClasses())
        if (matches(*description)) return description;
    for (const auto& description : m_classes)
        if (matches(*description)) return description.get();
    return nullptr;
}

const AcRxClass* AcRxClassDictionary::at(std::string_view name) const {
    return find([&](const AcRxClass& description) { return description.name == name; });
}

const AcRxClass* AcRxClassDictionary::atDxfName(std::string_view dxfName) const {
    // An empty name would match the first class that was described without a record name.
    if (dxfName.empty()) return nullptr;
    return find([&](const AcRxClass& description) { return description.dxfName == dxfName; });
}

const AcRxClass* AcRxClassDictionary::add(AcRxClass description, std::string_view parent) {
    description.parent = at(parent);
    // Both checks come before anything is stored, so a refused class leaves the dictionary as it
    // was.
    if (!description.parent || at(description.name)) return nullptr;
    return m_classes.emplace_back(std::make_unique<AcRxClass>(std::move(description))).get();
}

void AcRxClassDictionary::remove(const AcRxClass* description) {
    const auto found = std::find_if(m_classes.begin(), m_classes.end(),
                                    [&](const auto& known) { return known.get() == description; });
    // Descriptions of the host aren't in m_classes, so asking to remove one does nothing.
    if (found == m_classes.end()) return;
    m_removed.push_back(std::move(*found));
    m_classes.erase(found);
}

AcRxObject* AcRxRegistry::at(std::string_view name) const {
    for (const auto& [known, object] : m_objects)
        if (known == name) return object;
    return nullptr;
}

void AcRxRegistry::put(std::string_view name, AcRxObject* object) {
    // Taking the old entry out first keeps names unique, and is all that a null object needs.
    std::erase_if(m_objects, [&](const auto& entry) { return entry.first == name; });
    if (object) m_objects.emplace_back(name, object);
}

AcRxRegistry& acrxSysRegistry() {
    static AcRxRegistry registry;
    // A static, so that the dictionary is entered once only; a later put under that name isn't
    // undone by the next call.
    static const bool hasClasses = (registry.put("ClassDictionary", &GetClassDictionary()), true);
    static_cast<void>(hasClasses);
    return registry;
}

AcRxClassDictionary& GetClassDictionary() {
    static AcRxClassDictionary dictionary;
    return dictionary;
}

void AcRxClassDictionary::rebuildHierarchy() {
    // The order matters: the removed descriptions must exist while objects are moved away from
    // them.
    AcDbDatabase::reclassifyAll(m_removed);
    m_removed.clear();
}
