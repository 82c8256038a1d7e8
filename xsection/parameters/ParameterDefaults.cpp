// The tree of parameters that a new road or railway has.

#include "xsection/parameters/ParameterTree.h"

#include <map>

namespace {

using enum Parameter;
using Folder = ParameterFolder;

// Keeps a slope as its two numbers and not as a quotient: 4 and 100 stand for a fall of 4 percent,
// 1 and 2 for a slope that rises 1 over a run of 2.
c_RuMnDataVal Ratio(Parameter id, double rise, double run) {
    return {id, SlopeRatio{rise, run}};
}

// Takes an enumerator or a bool, both stored as an integer: true becomes 1 and false 0.
c_RuMnDataVal Choice(Parameter id, auto choice) {
    c_RuMnDataVal value(id);
    value.SetEnum(static_cast<int>(choice));
    return value;
}

// A slope break value that has no list of breaks yet. It is still entered under its id, so the
// parameter exists in the folder.
c_RuMnDataVal Unbroken(Parameter id) {
    c_RuMnDataVal value(id);
    value.SetLomiBrezine(nullptr);
    return value;
}

// Gives a sub-folder the values that it lacks.
c_RuMnDataValFolder& Add(c_RuMnDataValFolder& parent, Folder id, const c_RuMnDataValArray& values = {}) {
    c_RuMnDataValFolder& folder = parent.FindOrAddFolder(id);
    c_RuMnDataValArray& defaults = folder.GetValues().GetDefaults();
    for (const c_RuMnDataVal& value : values)
        if (!defaults.FindById(value.GetId())) defaults.push_back(value);
    return folder;
}

// Layers below the carriageway. A railway gets the same folders and ids as a road, only with
// asphalt thicknesses of 0, so code that looks up a value finds it in both trees.
void AddCarriageway(c_RuMnDataValFolder& parent, bool railway) {
    c_RuMnDataValFolder& general = Add(parent, Folder::General);
    Add(general, Folder::Asphalt,
        {{AsphaltThickness1, railway ? 0 : 0.05},
         {AsphaltThickness2, railway ? 0 : 0.1},
         {AsphaltThickness3, 0.0}});
    Add(general, Folder::BaseCourse,
        {{BaseCourseMinThickness1, 0.5},
         {BaseCourseMinThickness2, 0.0},
         Ratio(BaseCourseFillSlope, 2, 3),
         Choice(BaseCourseBreakPlace, BaseCourseBreak::AtAsphaltEdge),
         {BaseCourseBreakDistance, 0.0},
         Ratio(BaseCourseFall, 4, 100)});
    Add(general, Folder::Planum, {Ratio(PlanumFall, 4, 100)});
    Add(general, Folder::Topsoil, {{TopsoilThickness, 0.1}});
}

// Everything outside the carriageway on one side. The railway flag changes values, not the set of
// folders: the cover and the shoulder width become 0, the cut drains by a ditch instead of a
// swale, and the sidewalk is switched off.
void AddEdge(c_RuMnDataValFolder& edge, bool railway) {
    // One thickness shared by slopes, berm and shoulder, so that the layer runs on evenly from one
    // to the next.
    const double cover = railway ? 0 : 0.2;
    Add(edge, Folder::DrainageMode,
        {Choice(CutDrainageKind, railway ? CutDrainage::Ditch : CutDrainage::Swale),
         Choice(HasSidewalk, !railway)});
    // The measures are entered even when HasSidewalk is off, so switching it on later finds a full
    // set.
    Add(edge, Folder::Sidewalk,
        {{SidewalkWidth, 1.5},
         {SidewalkThickness1, 0.05},
         {SidewalkThickness2, 0.0},
         Ratio(SidewalkFall, 2, 100),
         {SidewalkBaseMinThickness1, 0.25},
         {SidewalkBaseMinThickness2, 0.0},
         Ratio(SidewalkBaseFall, 3, 100),
         {SidewalkEdgingWidth, 0.1},
         {SidewalkEdgingHeight, 0.1}});
    Add(edge, Folder::Gutter, {{GutterWidth, 0.0}, {GutterThickness, 0.05}, Ratio(GutterFall, 10, 100)});
    // Of the height of 0.24, 0.12 stands above the road, which leaves 0.12 below it.
    Add(edge, Folder::Kerb,
        {{KerbWidth, 0.12}, {KerbHeight, 0.24}, {KerbHeightAboveRoad, 0.12}, {KerbChamferWidth, 0.03}});
    Add(edge, Folder::Swale, {{SwaleWidth, 1.0}, {SwaleThickness, 0.1}, {SwaleDepth, 0.1}});
    // The trench slope of 5 to 1 is steep: over the depth of 1.0 it runs out by only 0.2.
    Add(edge, Folder::DrainPipe,
        {{DrainPipeDiameter, 0.1},
         Ratio(DrainPipeTrenchSlope, 5, 1),
         {DrainPipeDistance, 1.0},
         {DrainPipeDepth, 1.0},
         Choice(DrainPipeDrawn, true)});
    // With a slope of 2 to 3, a side runs out 0.3 over the depth of 0.2.
    Add(edge, Folder::Ditch, {{DitchDepth, 0.2}, {DitchBottomWidth, 0.35}, Ratio(DitchSlope, 2, 3)});
    Add(edge, Folder::Slopes,
        {Ratio(CutSlope, 1, 2),
         Ratio(FillSlope, 1, 2),
         {SlopeThickness, cover},
         Unbroken(CutSlopeBreaks),
         Unbroken(FillSlopeBreaks)});
    Add(edge, Folder::Berm, {{BermWidth, 0.5}, Ratio(BermFall, 4, 100), {BermThickness, cover}});
    Add(edge, Folder::Shoulder,
        {{ShoulderWidth, railway ? 0 : 1.0}, {ShoulderThickness, cover}, Ratio(ShoulderMinFall, 4, 100)});
    Add(edge, Folder::Draining,
        {{DrainingLength, 12.0}, {DrainingBankHeight, 0.3}, Ratio(DrainingFall, 10, 100)});
    Add(edge, Folder::BaseCourse,
        {Ratio(BaseCourseWideningFall1, 4, 100), Ratio(BaseCourseWideningFall2, 4, 100)});
    Add(edge, Folder::Planum, {Ratio(PlanumWideningFall1, 4, 100), Ratio(PlanumWideningFall2, 4, 100)});
    Add(edge, Folder::Corridor, {{CorridorWidth, 50.0}});
}

// Uses the same folder ids as the outer edge but parameter ids of its own. These must stay
// distinct, because GetParameterDefault finds a value by its parameter id alone, without the
// folder.
void AddMedianSide(c_RuMnDataValFolder& side) {
    Add(side, Folder::Gutter,
        {{MedianGutterWidth, 0.0}, {MedianGutterThickness, 0.05}, Ratio(MedianGutterFall, 10, 100)});
    Add(side, Folder::Kerb,
        {{MedianKerbWidth, 0.12},
         {MedianKerbHeight, 0.24},
         {MedianKerbHeightAboveRoad, 0.12},
         {MedianKerbChamferWidth, 0.03}});
    Add(side, Folder::Shoulder,
        {{MedianShoulderWidth, 1.0}, {MedianShoulderThickness, 0.2}, Ratio(MedianShoulderFall, 4, 100)});
    Add(side, Folder::BaseCourse,
        {Ratio(MedianBaseCourseFall, 4, 100), Choice(MedianFollowsBaseCourse, false),
         Ratio(MedianBaseCourseFallBetween, 4, 100), Choice(MedianFollowsBaseCourseBetween, false)});
}

void AddMedian(c_RuMnDataValFolder& median) {
    c_RuMnDataValFolder& general =
        Add(median, Folder::General,
            {Choice(MedianKind, MedianEdge::ShoulderOnly), {MedianAsphaltThickness, 0.1}});
    // Pipe and ditch go below the median's general folder, so they exist once for the whole
    // median, while gutter, kerb and shoulder are entered for each side.
    Add(general, Folder::DrainPipe,
        {{MedianDrainPipeDiameter, 0.1},
         Ratio(MedianDrainPipeTrenchSlope, 5, 1),
         {MedianDrainPipeDistance, 1.0},
         {MedianDrainPipeDepth, 1.0},
         Choice(MedianDrainPipeDrawn, true)});
    Add(general, Folder::Ditch,
        {{MedianDitchDepth, 0.2}, {MedianDitchBottomWidth, 0.35}, Ratio(MedianDitchSlope, 2, 3)});
    // The two widths have separate ids and lie directly in the side's folder. Both start at 0.
    AddMedianSide(Add(median, Folder::MedianLeft, {{MedianWidthLeft, 0.0}}));
    AddMedianSide(Add(median, Folder::MedianRight, {{MedianWidthRight, 0.0}}));
}

// The edge folder is passed in because a motorway has different ids for its left and right outer
// edge, whereas a road uses Left and Right.
void AddMotorwaySide(c_RuMnDataValFolder& side, Folder edge, bool railway) {
    AddCarriageway(side, railway);
    AddEdge(Add(side, edge), railway);
}

// The track gets a single folder directly below the root, beside those of motorway and road, since
// it doesn't depend on their sides.
void AddTrack(c_RuMnDataValFolder& root) {
    Add(root, Folder::Track,
        {Choice(RailAndSleeperKind, RailAndSleeper::Uic60OnConcrete),
         {BallastShoulder, 0.3},
         {BallastWidth, 3.4},
         Ratio(BallastSlope, 2, 3),
         {TrackPlanumWidthLeft, 3.3},
         {TrackPlanumWidthRight, 3.3},
         Ratio(TrackPlanumFall, 5, 100),
         {TrackPlanumFollowsCant, 1},
         {TrackPlanumBreak, 2.5},
         {LimitCant, 0.04},
         {TrackShoulderWidening, 0.15}});
}

using ValuesById = std::map<ValueId, c_RuMnDataVal>;

void Collect(const c_RuMnDataValFolder& folder, ValuesById& values) {
    // The same id occurs in several folders, such as the left and the right edge, and emplace
    // keeps the first one met. For the tree from CollectDefaults it doesn't matter which, as all
    // folders there get equal values for an id.
    for (const c_RuMnDataVal& value : folder.GetValues().GetDefaults()) values.emplace(value.GetId(), value);
    for (const c_RuMnDataValFolder& child : folder.GetFolders()) Collect(child, values);
}

// Fills a tree of its own and flattens it, so the defaults are written down only once. The road
// variant is used, so AsphaltThickness1 comes out as 0.05 and not as the railway's 0; the track is
// added so that its ids are found too.
ValuesById CollectDefaults() {
    c_RuMnDataValFolder root;
    root.AddRoadDefaults();
    AddTrack(root);
    ValuesById values;
    Collect(root, values);
    return values;
}

}  // namespace

// Both the motorway and the plain road are entered, whichever is used later. Each motorway side
// has its own carriageway and outer edge, with the median beside them; a road has one carriageway
// for both of its edges.
void c_RuMnDataValFolder::AddRoadDefaults(bool railway) {
    c_RuMnDataValFolder& motorway = Add(*this, Folder::Motorway);
    AddMotorwaySide(Add(motorway, Folder::MotorwayLeft), Folder::OuterEdgeLeft, railway);
    AddMotorwaySide(Add(motorway, Folder::MotorwayRight), Folder::OuterEdgeRight, railway);
    AddMedian(Add(motorway, Folder::Median));

    c_RuMnDataValFolder& road = Add(*this, Folder::Road);
    AddCarriageway(road, railway);
    AddEdge(Add(road, Folder::Left), railway);
    AddEdge(Add(road, Folder::Right), railway);
}

void c_RuMnDataValFolder::AddRailwayDefaults() {
    // Must find a tree without road defaults to give railway values: since existing values are
    // kept, a tree filled as a road before would keep its asphalt and its sidewalk.
    AddRoadDefaults(true);
    AddTrack(*this);
}

const c_RuMnDataVal& GetParameterDefault(Parameter id) {
    // Collected at the first call and kept to the end of the program, so the returned references
    // stay valid. An id that isn't in the tree yields the empty value, not an error.
    static const ValuesById defaults = CollectDefaults();
    static const c_RuMnDataVal none;
    const auto found = defaults.find(id);
    return found == defaults.end() ? none : found->second;
}

// The names are literals, so the views never dangle. The railway flag matters only for the Road
// folder, which holds the track's body there.
std::string_view GetDataValFolderName(ParameterFolder id, bool railway) {
    switch (id) {
        case Folder::Root:
            return "Konstante";
        case Folder::Road:
            return railway ? "Proga trup" : "Cesta";
        case Folder::Motorway:
            return "Avtocesta";
        case Folder::MotorwayLeft:
            return "Avtocesta Levo";
        case Folder::MotorwayRight:
            return "Avtocesta Desno";
        case Folder::General:
            return "Generalno";
        case Folder::Left:
            return "Levo";
        case Folder::Right:
            return "Desno";
        case Folder::Asphalt:
            return "Asfalt";
        case Folder::BaseCourse:
            return "Tampon";
        case Folder::Planum:
            return "Planum";
        case Folder::Topsoil:
            return "Humus";
        case Folder::Median:
            return "Locilni Pas";
        case Folder::MedianGeneral:
            return "Locilni pas Generalno";
        case Folder::MedianLeft:
            return "Locilni pas Levo";
        case Folder::MedianRight:
            return "Locilni pas Desno";
        case Folder::OuterEdgeLeft:
            return "Zunanji zakljucek Levo";
        case Folder::OuterEdgeRight:
            return "Zunanji zakljucek Desno";
        case Folder::DrainageMode:
            return "Nacin Odvodnje";
        case Folder::Sidewalk:
            return "Plocnik";
        case Folder::Gutter:
            return "Koritnica";
        case Folder::Kerb:
            return "Robnik";
        case Folder::Swale:
            return "Mulda";
        case Folder::DrainPipe:
            return "Drenaza";
        case Folder::Ditch:
            return "Jarek";
        case Folder::Slopes:
            return "Brezine";
        case Folder::Berm:
            return "Berma";
        case Folder::Shoulder:
            return "Bankina";
        case Folder::Draining:
            return "Ocejanje";
        case Folder::Corridor:
            return "Koridor";
        case Folder::Superstructure:
            return "Zgoraj";
        case Folder::Track:
            return "Tiri-Greda";
    }
    // Reached only by an id without a case. With no default in the switch, compilers can warn when
    // a new folder lacks its name.
    return "???";
}
