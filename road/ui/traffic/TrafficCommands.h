#pragma once

class c_RuMnDesignObject;
class c_RuRdRoadObject;

// The kind of equipment that a command is about.
enum class TrafficMode { Signs = 0, Marks = 1, Crossings = 3, Any = 4 };

enum class TrafficStep {
    None,
    Add,  // the mode, or else the user, says what
    AddSign,
    AddPost,
    Delete,  // likewise
    DeleteSign,
    DeletePost,
    AddMark,
    DeleteMark,
    Overview,
    Settings,
    AddCrossing,
    DeleteCrossing,
};

// Turns Add and Delete into the step that is meant; None when the user gives up. Other steps stay.
TrafficStep SelectPrometniKorak(TrafficStep step, TrafficMode mode);
// After a new post or painted mark it offers another.
void RunPrometneOznake(c_RuRdRoadObject& road, TrafficMode mode, TrafficStep firstStep);

// Sends "RuViPrometneOznake", which does the same again whenever it is typed.
void LaunchPrometneOznake(c_RuMnDesignObject& object, TrafficMode mode, TrafficStep firstStep);

// They go with the other commands of their group, "RUVI".
void RegisterPrometneCommands();
