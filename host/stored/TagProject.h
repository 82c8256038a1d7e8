#pragma once

#include "host/stored/StoredObject.h"
#include "host/stored/TagGroup.h"

// The tag groups that an application keeps in a drawing for one of its own projects, which for a terrain is a
// surface. Names compare exactly.
class c_DgroupProject {
public:
    c_DgroupProject() = default;
    c_DgroupProject(std::string_view appName, std::string_view projectKey)
        : m_appName(appName), m_projectKey(projectKey), m_live(true) {}

    bool IsOf(std::string_view appName, std::string_view projectKey) const {
        return m_appName == appName && m_projectKey == projectKey;
    }
    // Reads the groups, which a project from a drawing file holds as bytes until it is used. False when they
    // are damaged or of a newer release: the project stays the bytes that it came as, and is saved so.
    bool Activate(const AcDbDatabase& drawing);
    // Holds all groups of an active project.
    c_TagGroup& GetRoot() { return m_root; }

    void Read(RecordReader& in);
    void Write(RecordWriter& out) const;

private:
    std::string m_appName;
    std::string m_projectKey;
    std::string m_record;  // as it was read, while the project isn't live
    c_TagGroup m_root;
    bool m_live = false;
};

// The project of those names in a drawing (null: the current one), ready for use and made when it is missing.
// It lives as long as the drawing is open. Null without a drawing.
c_DgroupProject* FindOrCreateDgroupProject(std::string_view appName, std::string_view projectKey,
                                           AcDbDatabase* database);

namespace cc {

// Holds a project in the drawing's dictionary "VEXO_DGROUP_PROJECTS".
class c_DgroupProjectAcDbObject : public StoredObject<c_DgroupProjectAcDbObject> {
public:
    static constexpr const char* ClassName = "c_DgroupProjectAcDbObject";
    static constexpr const char* DxfName = "VEXO_DGROUP";
    static constexpr const char* Application = "VexoDesign";

    c_DgroupProjectAcDbObject() = default;
    explicit c_DgroupProjectAcDbObject(c_DgroupProject project) : project(std::move(project)) {}

    bool needsBinaryRecord() const override { return true; }
    ErrorStatus dwgInFields(AcDbDwgFiler& filer) override;
    ErrorStatus dwgOutFields(AcDbDwgFiler& filer) const override;

    c_DgroupProject project;
};

}  // namespace cc
