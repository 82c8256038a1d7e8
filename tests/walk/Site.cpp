#include "tests/walk/Site.h"

#include "platform/os/Files.h"
#include "road/traffic/TrafficEquipment.h"
#include "road/ui/commands/CommandObject.h"
#include "tests/TestDrains.h"
#include "xsection/elements/Element.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

Site::Site() {
    std::filesystem::current_path(folder.path());
    SaveFile("points.txt", "1 10 10 101\n2 60 15 102.5\n3 30 -20 99\n");
    SaveFile("levels.sdf",
             "BEGIN HEADER:\nEND HEADER:\nBEGIN CROSS-SECTIONS:\nCROSS-SECTION:\nSTATION:50\n"
             "WATER ELEVATION:102.5\nEND:\nEND CROSS-SECTIONS:\n");
    Survey({-40, -40}, {240, 240}, 20,
           [](double x, double y) { return 100 + x / 100 + 2 * std::sin(y / 30); });
    host.Type("pline", "0,-20", "100,-10", "200,-20", "");
    AddProject();
    double north = 0;
    for (const char* kind : {"road", "railway", "regulation", "sewer"}) {
        c_RuMnDesignObject& object = AddObject(kind, north);
        if (ToRoadObject(&object)) object.GetPrProfilDefSeznam().SetInterval(50);
        north += 40;
    }
    EquipRoad(*ToRoadObject(RootFolder().GetObjects().GetHead()));
    DrawEverything();
}

Site::~Site() {
    std::filesystem::current_path(m_folderBefore);
}

c_RuMnDesignObject& Site::AddObject(const std::string& kind, double north) {
    host.Type("@select workspace #1 #1", "@menu 32772", "@set name " + kind, "@set " + kind + " on", "@ok");
    c_RuMnDesignObject& object = *RootFolder().GetObjects().GetTail();
    LayAxis(object.GetOs(), {{0, north}, {100, north + 30}, {200, north}}, 120, 20);
    LayGradeLine(object.GetNiveleta(), {{0, 101}, {90, 103}, {200, 101}}, 1000);
    return object;
}

// A drain, a post with a sign, and a wall in two sections.
void Site::EquipRoad(c_RuRdRoadObject& road) {
    AddDrain(road, Side::Right, DrainageKind::Ditch, {{20, 100, 100}, {120, 99.5, 99.2}});
    host.AnswerFile(road.GetPrometneOznake().GetNastavitve().blockFolder + "Znaki/Stop.dxf");
    host.Type("@select workspace #1 #1 #1 #4", "@menu 32826", "_Steber", "30,0", "30,-3", "50,3", "_Ne");

    road.RecalcPrecniAll();
    const c_RuMnPrElemTipId wall = road.GetPrElemTipMap().GetOrAddType("Zid", "Zid", 1);
    for (const int section : {1, 2}) {
        auto element = std::make_unique<c_RuMnPrElement>(wall);
        element->AddFixedPoints(AcGePoint2dArray{{8, 100}, {8, 103}, {9, 103}, {9, 100}});
        road.GetPrProfilDefSeznam().GetAt(section)->GetProfil().AddElement(std::move(element));
    }
}

void Site::DrawEverything() {
    for (c_RuMnDesignObject* object : GetCurrentWorkspace()->GetAllObjects()) {
        SetCommandDesignObject(object);
        host.Type("ruvidrawos", "ruvidrawvp");
        if (ToRoadObject(object)) host.Type("ruvios3d", "RuViDrawProfiliList", "@ok");
    }
}
