#pragma once

#include "alignment/route/Route.h"
#include "alignment/undo/UndoManager.h"
#include "host/geometry/Transform2d.h"
#include "model/settings/DesignSettings.h"
#include "terrain/application/TerrainApplication.h"
#include "tests/TestHost.h"

// The least that a kind of route can be, with the settings of a road. It remembers what its alignments tell.
template <typename Base>
class LeastRoute : public Base {
public:
    template <typename... Arguments>
    explicit LeastRoute(const Arguments&... arguments) : Base(arguments...) {
        this->ChangeNastavitve()->AddRoadDefaults();
    }

    void GetVpTransform(c_Transform2d& out) const override { out = vpTransform; }
    void OnAlignmentChanged(c_RuMnAlignment& alignment, AlignmentChange change, c_RuMnKrivina* curve,
                            const c_Extents2d& extents) override {
        changes.push_back(change);
        Base::OnAlignmentChanged(alignment, change, curve, extents);
    }

    c_Transform2d vpTransform{0, 0, 1, 1};
    std::vector<AlignmentChange> changes;  // all that its alignments have told it
};

// A host without a window, a terrain with one empty surface, and over it one empty route, all with new ids.
// One at a time.
template <typename Kind>
class TestSiteOf : public TestHost {
public:
    TestSiteOf() {
        c_RuUndoManager::GetInstance()->Clear();
        SetCurrentObjectMap(std::make_shared<ObjectMap>());
        GetZeminApp()->NewProject(true, false);
        AddObject("Cesta");
    }
    ~TestSiteOf() {
        c_RuUndoManager::GetInstance()->Clear();
        m_objects.clear();
        SetCurrentObjectMap(nullptr);
    }

    Kind& Object() const { return *m_objects.front(); }
    Kind& AddObject(std::string_view name) { return *m_objects.emplace_back(std::make_unique<Kind>(name)); }

private:
    std::vector<std::unique_ptr<Kind>> m_objects;
};

using TestRoute = LeastRoute<Route>;
using RouteSite = TestSiteOf<TestRoute>;
