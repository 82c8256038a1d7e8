#pragma once

#include "host/stored/StoredObject.h"

#include <string>
#include <string_view>
#include <vector>

// The projects that have drawn into a drawing. Each has an index, 1 for the first one, that is never given
// twice, and a key "RUVIP%d" of it, under which the drawing keeps the project's object groups. Names compare
// exactly; a project that was renamed is a new one.
class Ruvi_AcListProjects : public StoredObject<Ruvi_AcListProjects> {
public:
    static constexpr const char* ClassName = "Ruvi_AcListProjects";
    static constexpr const char* DxfName = "Ruvi_AcListProjects";
    static constexpr const char* Application = "sewer";

    // The registry of the current drawing; with `create` it is made when missing. Empty when there is none.
    static Opened<Ruvi_AcListProjects> OpenProjectRegistry(bool create);

    // False, with index 0 or the text untouched, when there is no such project.
    bool FindIndexByName(std::string_view name, int& index) const;
    bool GetNameByIndex(int index, std::string& name) const;
    bool FindProjectKey(std::string_view name, std::string& key) const;
    // Gives the new project's index.
    int AddProject(std::string_view name, std::string_view extraText, std::string& key);

    ErrorStatus dwgInFields(AcDbDwgFiler& filer) override;
    ErrorStatus dwgOutFields(AcDbDwgFiler& filer) const override;
    ErrorStatus dxfInFields(AcDbDxfFiler& filer) override;
    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

private:
    struct c_ProjectRecord {
        std::string key;
        std::string name;
        std::string extraText;  // unused until now

        int GetIndex() const;
    };
    const c_ProjectRecord* FindByName(std::string_view name) const;

    int m_counter = 0;  // the last index issued
    std::vector<c_ProjectRecord> m_projects;
};

// The index of a project in the current drawing, which is registered when it is missing; 0 without a drawing.
int GetProjectIndexOrAdd(std::string_view projectName);
// 0 for a project that never drew into the drawing.
int FindProjectIndex(std::string_view projectName);
bool GetProjectNameByIndex(int index, std::string& name);
