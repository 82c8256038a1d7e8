#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

class AcDbObject;

// What the host knows of a class of objects that drawings store. Two objects are of one class when their
// isA is the same address.
struct AcRxClass {
    std::string name;
    const AcRxClass* parent = nullptr;
    std::string dxfName;      // the record's name in a drawing file
    std::string application;  // whom to ask for when a drawing holds such objects and nobody knows the class
    std::unique_ptr<AcDbObject> (*create)() = nullptr;  // null for a class without objects of its own
    int drawingVersion = 0;
    int maintenanceVersion = 0;
    int proxyFlags = 0;

    bool isDerivedFrom(const AcRxClass* other) const;
};

// The description of a class that the host brings itself, for the class's desc():
//
//     static const AcRxClass description = HostClass<AcDbLine>("AcDbLine", AcDbEntity::desc(), "LINE");
//     return &description;
//
// Classes that came late to drawing files name an application, and are listed in the file's class section.
inline constexpr std::string_view LateClass = "ObjectDBX Classes";

template <typename T>
AcRxClass HostClass(std::string_view name, const AcRxClass* parent, std::string_view dxfName,
                    std::string_view application = {}, int proxyFlags = 0) {
    AcRxClass description;
    description.name = name;
    description.parent = parent;
    description.dxfName = dxfName;
    description.application = application;
    description.proxyFlags = proxyFlags;
    if constexpr (!std::is_abstract_v<T>)
        description.create = []() -> std::unique_ptr<AcDbObject> { return std::make_unique<T>(); };
    return description;
}

// Things that the host offers to modules by name: "ClassDictionary", "ACAD_REGISTERED_COMMANDS",
// "AcEditor", "DynamicLinker".
class AcRxObject {
public:
    virtual ~AcRxObject() = default;
};

// The classes known at this moment, the host's own and those of loaded modules.
class AcRxClassDictionary : public AcRxObject {
public:
    const AcRxClass* at(std::string_view name) const;
    const AcRxClass* atDxfName(std::string_view dxfName) const;

    // Null, and nothing added, when the name is taken. `parent` must be known.
    const AcRxClass* add(AcRxClass description, std::string_view parent);
    void remove(const AcRxClass* description);

    // To be called once after classes were added or removed. Objects of open drawings whose class was
    // missing until now come to life from the record that was kept for them; those whose class is gone go
    // back to it, so that a module can unload and a drawing still loses nothing.
    void rebuildHierarchy();

private:
    template <typename Matches>
    const AcRxClass* find(Matches matches) const;

    std::vector<std::unique_ptr<AcRxClass>> m_classes;  // of modules; the host's stand in RxClass.cpp
    std::vector<std::unique_ptr<AcRxClass>> m_removed;  // until no object is of them any more
};

class AcRxRegistry {
public:
    AcRxObject* at(std::string_view name) const;
    // The registry doesn't own the object; null takes the name out.
    void put(std::string_view name, AcRxObject* object);

private:
    std::vector<std::pair<std::string, AcRxObject*>> m_objects;
};

AcRxRegistry& acrxSysRegistry();
AcRxClassDictionary& GetClassDictionary();

// The service of that name when it is of the type asked for, else null.
template <typename Service>
Service* FindHostService(std::string_view name) {
    return dynamic_cast<Service*>(acrxSysRegistry().at(name));
}
