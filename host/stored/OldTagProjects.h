/*
 * Carries the records of two object classes through loading and saving without looking inside. On
 * a file filer dwgInFields takes every byte that the base class left in the record, and
 * dwgOutFields puts the same bytes back after the base class's own. StoredObject registers each
 * class from its ClassName and DxfName and from the Application inherited here.
 */
#pragma once

#include "host/stored/StoredObject.h"

// Projects of older releases. Nobody uses them any more; the drawing keeps them as they are.
template <typename T>
class OldTagProject : public StoredObject<T> {
public:
    static constexpr const char* Application = "VexoDesign";

    bool needsBinaryRecord() const override { return true; }
    ErrorStatus dwgInFields(AcDbDwgFiler& filer) override {
        AcDbObject::dwgInFields(filer);
        // The base class has to read first, since Remaining counts from where it stopped. Filers
        // of other types leave m_record as it is.
        if (filer.filerType() == AcDbDwgFiler::Type::File)
            m_record = filer.in().Bytes(filer.in().Remaining());
        return filer.filerStatus();
    }
    ErrorStatus dwgOutFields(AcDbDwgFiler& filer) const override {
        AcDbObject::dwgOutFields(filer);
        if (filer.filerType() == AcDbDwgFiler::Type::File) filer.out().Bytes(m_record);
        return filer.filerStatus();
    }

private:
    std::string m_record;
};

namespace VexoTag {
class c_TagProjectAcDbObject : public OldTagProject<c_TagProjectAcDbObject> {
public:
    static constexpr const char* ClassName = "c_TagProjectAcDbObject";
    static constexpr const char* DxfName = "VEXO_TAGAPP";
};
}  // namespace VexoTag

namespace VexoTag2 {
class c_TagProjectAcDbObject2 : public OldTagProject<c_TagProjectAcDbObject2> {
public:
    static constexpr const char* ClassName = "c_TagProjectAcDbObject2";
    static constexpr const char* DxfName = "VEXO_TAGAPP2";
};
}  // namespace VexoTag2
