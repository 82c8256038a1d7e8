#pragma once

#include "platform/database/tables/Dictionary.h"

// Base of the objects that this library keeps in drawings: it makes their class known to the host. The class
// names itself:
//
//     class Ruvi_AcListObjects : public StoredObject<Ruvi_AcListObjects> {
//     public:
//         static constexpr const char* ClassName = "Ruvi_AcListObjects";
//         static constexpr const char* DxfName = "RUVI_ACLISTOBJECTS";
//         static constexpr const char* Application = "sewer";
template <typename T>
class StoredObject : public AcDbObject {
public:
    // False, and nothing registered, when another module has a class of that name. After the last class was
    // registered or removed the host's class hierarchy has to be rebuilt.
    static bool rxInit() {
        if (s_description) return true;
        AcRxClass description;
        description.name = T::ClassName;
        description.dxfName = T::DxfName;
        description.application = T::Application;
        description.create = []() -> std::unique_ptr<AcDbObject> { return std::make_unique<T>(); };
        description.drawingVersion = 19;
        description.proxyFlags = NoProxyWarning;
        s_description = GetClassDictionary().add(std::move(description), "AcDbObject");
        return s_description != nullptr;
    }
    static void rxExit() {
        if (s_description) GetClassDictionary().remove(std::exchange(s_description, nullptr));
    }

    // Null while the class isn't registered: no object is of it then.
    static const AcRxClass* desc() { return s_description; }
    const AcRxClass* isA() const override { return s_description ? s_description : AcDbObject::desc(); }

private:
    static constexpr int NoProxyWarning = 1024;
    inline static const AcRxClass* s_description = nullptr;
};
