#pragma once

#include "design/objects/DesignObjectMakers.h"
#include "design/workspace/Workspace.h"
#include "tests/TestRoute.h"

// The least that a design object can be: it calculates and draws nothing. In files and on the clipboard it
// passes for a road.
class TestDesignObject : public LeastRoute<c_RuMnDesignObject> {
public:
    explicit TestDesignObject(c_RuMnFolderOfObjects* parent, std::string_view name = {})
        : LeastRoute(parent, name) {}

    DesignObjectKind GetObjectKind() const override { return kind; }
    bool CalcPrecni(c_RuMnPrProfilDef&, bool, bool) override { return false; }
    void DrawOs(bool) override {}
    void DrawOs3D() override {}
    void DrawVp() override {}
    void DrawOsPrecni() override {}
    void DrawVpZemin(bool) override {}
    bool ZoomOs(bool) override { return false; }
    bool ZoomVp() override { return false; }

    DesignObjectKind kind = DesignObjectKind::Road;
};

// A host without a window, and in it a new workspace: a terrain with one empty surface, one project, and in
// that one empty design object. One at a time.
class TestDesign : public TestHost {
public:
    TestDesign() {
        m_roadMaker = RegisterDesignObjectKind(
            DesignObjectKind::Road, [](c_RuMnFolderOfObjects* parent) -> std::unique_ptr<c_RuMnDesignObject> {
                return std::make_unique<TestDesignObject>(parent);
            });
        DeleteCurrentWorkspace();
        CreateNewWorkspace();
        Workspace().AddProject(std::make_unique<c_RuMnDesignProject>("Projekt"))->NewGuid();
        AddObject("Cesta");
    }
    ~TestDesign() {
        DeleteCurrentWorkspace();
        RegisterDesignObjectKind(DesignObjectKind::Road, m_roadMaker);
    }

    // The first of each in the current workspace, so also in one that was opened since.
    c_RuMnDesignWorkspace& Workspace() const { return *GetCurrentWorkspace(); }
    c_RuMnDesignProject& Project() const { return *Workspace().GetProjects().GetHead(); }
    c_RuMnFolderOfObjects& RootFolder() const { return Project().GetRootFolder(); }
    TestDesignObject& Object() const {
        return static_cast<TestDesignObject&>(*RootFolder().GetObjects().GetHead());
    }

    TestDesignObject& AddObject(std::string_view name) {
        return *RootFolder().AddObject(std::make_unique<TestDesignObject>(&RootFolder(), name));
    }

private:
    DesignObjectMaker m_roadMaker;
};
