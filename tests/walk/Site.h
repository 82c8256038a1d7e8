#pragma once

#include "tests/design_app/DesignProgram.h"

// The whole program in a folder of its own, which is the working folder, with a small design of each kind in
// a valley. All of it is drawn.
class Site : public DesignProgram {
protected:
    Site();
    ~Site() override;

    // Recalculates every design object, and draws its plan, profile and sections.
    void DrawEverything();

private:
    c_RuMnDesignObject& AddObject(const std::string& kind, double north);
    void EquipRoad(c_RuRdRoadObject& road);

    std::filesystem::path m_folderBefore = std::filesystem::current_path();
};
