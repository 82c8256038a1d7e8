#pragma once

#include <string>
#include <string_view>

class c_DataDescArray;
class c_RuMnDesignObject;

// Surveyed ground from text files. Columns are parted by blanks, and `columns` says what each holds. Stations
// in a file are those that the user sees, with the station offset. New points go into the terrain's first
// surface.
//
// A line that doesn't fit the columns is passed over. So is one with a number that would be cut short, as by
// a decimal comma; the command line says how many of those there were. An import that fails changes nothing.

// What an import gives in place of a count.
namespace ImportFailure {
enum : int { CannotOpen = -1, NoColumns = -2, NoGroupColumns = -3 };
}

// Sections by name and station: "P5 1200.0", and for a railway also "P5 ( s = 1200.0 , h = 80 , e = 0.5 )"
// with the cant in millimetres and the track's offset. Gives the number of those on the axis.
int ImportPrecniSeznam(c_RuMnDesignObject& object, std::string_view path);

// Points with X, Y and Z; those of one name are a section, which stands where they cross the axis. Gives 0.
int ImportPrecniXYZ(c_RuMnDesignObject& object, std::string_view path, const c_DataDescArray& columns);

// How a field book is written. Each section is a marker line, a header line and lines of points.
struct FieldBookForm {
    // What the header says of the section's place. By its name it is one that exists, and gets new ground.
    enum class Header { PlanPoint = 0, Station = 1, Name = 2 };
    // Offsets are positive to the right.
    enum class Offsets { PlanPoint = 0, FromAxis = 1, FromPrevious = 2 };
    // All but absolute heights start from the header's. Staff readings are millimetres.
    enum class Heights { Absolute = 0, AboveAxis = 1, AbovePrevious = 2, StaffReading = 3 };
    enum class AxisPoint { Unused = 0, FromSurface = 1, IntoTerrainLine = 2 };

    Header header = Header::PlanPoint;
    Offsets offsets = Offsets::PlanPoint;
    Heights heights = Heights::Absolute;
    std::string marker = "*";  // the character that begins a marker line
    // Only IntoTerrainLine does anything: the header's height becomes a point of the longitudinal profile,
    // and of a section that has none at the axis. A levelled header has only the benchmark's height: there
    // the section's own reading at the axis counts.
    AxisPoint axisPoint = AxisPoint::Unused;
};

// Gives the number of new sections.
int ImportPrecniSkupine(c_RuMnDesignObject& object, std::string_view path, const FieldBookForm& form,
                        const c_DataDescArray& headerColumns, const c_DataDescArray& pointColumns);

// The ground along the axis, by station and height or by X, Y and Z, in place of the points that the user has
// put there; those stay when the file gives none. Both give the number of lines that had these values.
int ImportVpZemin(c_RuMnDesignObject& object, std::string_view path, const c_DataDescArray& columns);
int ImportVpZemin2(c_RuMnDesignObject& object, std::string_view path, const c_DataDescArray& columns);
