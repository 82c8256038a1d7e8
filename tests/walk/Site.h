#pragma once

#include "tests/design_app/DesignProgram.h"

// The whole program in a folder of its own, which is the working folder, with a small design of each kind in
// a valley. The road has what an engineer can give it. All of it is drawn.
class Site : public DesignProgram {
protected:
    Site();
    ~Site() override;

    // Beside the railway, which shows it in its sections.
    void AddSecondTrack();
    // Recalculates every design object, and draws its plan, profile and sections.
    void DrawEverything();

private:
    c_RuMnDesignObject& AddObject(const std::string& kind, double north);
    static void LayOutSections(c_RuRdRoadObject& road);
    void EquipRoad(c_RuRdRoadObject& road);
    static void ShapeCarriageway(c_RuRdRoadObject& road);
    static void BuildWall(c_RuRdRoadObject& road);

    std::filesystem::path m_folderBefore = std::filesystem::current_path();
};
