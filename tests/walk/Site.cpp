/*
 * Builds a small design by driving the program mostly as a user would, through typed commands and
 * menu answers, and partly by direct calls on the model. The constructor sets the order: files and
 * ground first, then a project, then four objects, and last what the road gets on top, which needs
 * its axis, grade line and sections. Objects are found again by their place in a list, so the
 * order in which they are added matters. The destructor returns the process to its former working
 * folder.
 */
#include "tests/walk/Site.h"

#include "model/settings/DesignSettings.h"
#include "model/values/Parameter.h"
#include "platform/os/Files.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/lanes/AdditionalLane.h"
#include "road/traffic/TrafficEquipment.h"
#include "road/ui/commands/CommandObject.h"
#include "road/widening/Widening.h"
#include "tests/TestDrains.h"
#include "tests/TestRoad.h"
#include "xsection/elements/Element.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

Site::Site() {
    // m_folderBefore is filled by its initialiser before this body runs, so it still holds the
    // former folder.
    std::filesystem::current_path(folder.path());
    SaveFile("points.txt", "1 10 10 101\n2 60 15 102.5\n3 30 -20 99\n");
    SaveFile("levels.sdf",
             "BEGIN HEADER:\nEND HEADER:\nBEGIN CROSS-SECTIONS:\nCROSS-SECTION:\nSTATION:50\n"
             "WATER ELEVATION:102.5\nEND:\nEND CROSS-SECTIONS:\n");
    // The ground rises by 1 for each 100 in x and waves by 2 up and down along y; at (100, 0) it
    // is at 101.
    Survey({-40, -40}, {240, 240}, 20,
           [](double x, double y) { return 100 + x / 100 + 2 * std::sin(y / 30); });
    host.Type("pline", "0,-20", "100,-10", "200,-20", "");
    AddProject();
    double north = 0;
    for (const char* kind : {"road", "railway", "regulation", "sewer"}) {
        // The axes start 40 apart: road at 0, railway at 40, regulation at 80, sewer at 120.
        AddObject(kind, north);
        north += 40;
    }
    // The road was added first, so it is the head of the list.
    EquipRoad(*ToRoadObject(RootFolder().GetObjects().GetHead()));
    DrawEverything();
}

Site::~Site() {
    std::filesystem::current_path(m_folderBefore);
}

// Takes the tail of the root folder's list as the object that the menu command has just made. With
// north = 40 the vertices of the axis are (0, 40), (100, 70) and (200, 40).
c_RuMnDesignObject& Site::AddObject(const std::string& kind, double north) {
    host.Type("@select workspace #1 #1", "@menu 32772", "@set name " + kind, "@set " + kind + " on", "@ok");
    c_RuMnDesignObject& object = *RootFolder().GetObjects().GetTail();
    LayAxis(object.GetOs(), {{0, north}, {100, north + 30}, {200, north}}, 120, 20);
    LayGradeLine(object.GetNiveleta(), {{0, 101}, {90, 103}, {200, 101}}, 1000);
    if (c_RuRdRoadObject* const road = ToRoadObject(&object)) LayOutSections(*road);
    return object;
}

// Regular ones and, after an edit, those at the main points of curves, which get their cross-falls then.
void Site::LayOutSections(c_RuRdRoadObject& road) {
    road.GetPrProfilDefSeznam().SetInterval(50);
    for (int i = 0; i < road.GetOs().GetCount(); ++i) {
        // The cross-fall is emptied before the curve is edited, so that the edit starts from none.
        road.SetPrecniSklonKrivine(road.GetOs().GetKrivinaAt(i), {});
        EditCurve(road.GetOs(), i, [](c_RuMnKrivLokPreh& curve) { curve.SetModified(true); });
    }
}

// A drain, a post with a sign, a lay-by in a widened curve, and a wall.
void Site::EquipRoad(c_RuRdRoadObject& road) {
    AddDrain(road, Side::Right, DrainageKind::Ditch, {{20, 100, 100}, {120, 99.5, 99.2}});
    // The answer has to wait ready before the command that asks for a file is typed.
    host.AnswerFile(road.GetPrometneOznake().GetNastavitve().blockFolder + "Znaki/Stop.dxf");
    host.Type("@select workspace #1 #1 #1 #4", "@menu 32826", "_Steber", "30,0", "30,-3", "50,3", "_Ne");
    ShapeCarriageway(road);
    BuildWall(road);
    road.GetPrProfilDefSeznam().GetAt(1)->SetName("Most");
    road.GetPrProfilDefSeznam().GetAt(1)->SetFlags(PrProfilDefFlag::NamedByUser);
}

void Site::ShapeCarriageway(c_RuRdRoadObject& road) {
    c_RuMnAlignment& axis = road.GetOs();
    // The curve is dereferenced below, so the axis must have one at index 1.
    const c_RuMnKrivina* const curve = axis.GetKrivinaAt(1);
    road.SetPrecniSklonKrivine(curve, TypedCrossFall(4.2));
    road.SetRazsiritev(*curve, {.inner = 0.8, .outer = 0.3});
    road.AddDodatniPas(Side::Left).SetParameters({&axis, 15.0, true}, {3, 10, 15, 10, {}, true, -1});
    c_RuRdPrSkloniOdsek typed;
    // The typed cross-falls follow from the station: -3 at 150 and -3.4 at 170.
    for (const double stac : {150, 170}) {
        c_RuMnKrivRelativePos place;
        axis.GetRelativePosAtStac(place, stac);
        typed.AddTocka({place, -stac / 50});
    }
    road.ChangePrSkloniOdseki()->AddOdsek(typed);
    road.ChangeParameters()
        ->FindFolder({ParameterFolder::Road, ParameterFolder::Left, ParameterFolder::Shoulder})
        ->GetValues()
        .AddOdsek({&axis, 20, true}, {&axis, 90, true})
        ->values.FindById(Parameter::ShoulderWidth)
        ->SetDouble(1.75);
    // The vertices lie 8 north of those of the road's own axis, which start at (0, 0).
    LayAxis(*road.AddDodatnaOs("Rob"), {{0, 8}, {100, 38}, {200, 8}}, 100);
    LayGradeLine(*road.AddDodatnaNiveleta("Jarek"), {{0, 99}, {200, 99.5}});
}

// In two sections, between which it goes on.
void Site::BuildWall(c_RuRdRoadObject& road) {
    road.RecalcPrecniAll();
    // The type is fetched once, so that the elements in both sections are of the same type. Each
    // section owns its element.
    const c_RuMnPrElemTipId wall = road.GetPrElemTipMap().GetOrAddType("Zid", "Zid", 1);
    for (const int section : {1, 2}) {
        auto element = std::make_unique<c_RuMnPrElement>(wall);
        element->AddFixedPoints(AcGePoint2dArray{{8, 100}, {8, 103}, {9, 103}, {9, 100}});
        road.GetPrProfilDefSeznam().GetAt(section)->GetProfil().AddElement(std::move(element));
    }
}

void Site::AddSecondTrack() {
    // Index 1 is the railway, the second object that the constructor added.
    c_RuMnDesignObject& first = *GetCurrentWorkspace()->GetAllObjects().at(1);
    // 5 north of the first track, which starts at 40.
    c_RuMnDesignObject& second = AddObject("railway", 45);
    // A copy of the list is extended and set again, so neighbours that were there already stay.
    c_RuMnObjectsRefList tracks = *first.GetNastavitve().GetObjectsRefList(Setting::NeighbouringTracks);
    tracks.emplace_back(&second);
    first.ChangeNastavitve()->SetObjectsRefList(Setting::NeighbouringTracks, tracks);
    first.ChangeNastavitve()->SetInt(Setting::UseNeighbouringTracks, 1);
}

void Site::DrawEverything() {
    for (c_RuMnDesignObject* object : GetCurrentWorkspace()->GetAllObjects()) {
        // The typed commands name no object, so the one they work on has to be set before them in
        // each pass.
        SetCommandDesignObject(object);
        host.Type("ruvidrawos", "ruvidrawvp");
        if (ToRoadObject(object)) host.Type("ruvios3d", "RuViDrawProfiliList", "@ok");
    }
}
