#pragma once

#include "host/geometry/Transform2d.h"
#include "model/settings/DesignSettings.h"
#include "model/workspace/Workspace.h"
#include "tests/TestHost.h"

// The least that a design object can be: it calculates and draws nothing. In files and on the clipboard it
// passes for a road.
class TestDesignObject : public c_RuMnDesignObject {
public:
    explicit TestDesignObject(c_RuMnFolderOfObjects* parent, std::string_view name = {})
        : c_RuMnDesignObject(parent, name) {
        GetNastavitve().AddRoadDefaults();
    }

    DesignObjectKind GetObjectKind() const override { return kind; }
    void GetVpTransform(c_Transform2d& out) const override { out = vpTransform; }
    bool CalcPrecni(c_RuMnPrProfilDef&, bool, bool) override { return false; }
    void DrawOs(bool) override {}
    void DrawOs3D() override {}
    void DrawVp() override {}
    void DrawOsPrecni() override {}
    void DrawVpZemin(bool) override {}
    bool ZoomOs(bool) override { return false; }
    bool ZoomVp() override { return false; }

    void OnAlignmentChanged(c_RuMnAlignment& alignment, AlignmentChange change, c_RuMnKrivina* curve,
                            const c_Extents2d& extents) override {
        changes.push_back(change);
        c_RuMnDesignObject::OnAlignmentChanged(alignment, change, curve, extents);
    }

    DesignObjectKind kind = DesignObjectKind::Road;
    c_Transform2d vpTransform{0, 0, 1, 1};
    std::vector<AlignmentChange> changes;  // all that its alignments have told it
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
