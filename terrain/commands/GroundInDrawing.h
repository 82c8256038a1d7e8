#pragma once

#include "host/text/LeftOut.h"
#include "platform/database/objects/ObjectId.h"
#include "terrain/application/TextNumbers.h"
#include "terrain/model/TerrainRecords.h"

#include <functional>
#include <optional>
#include <unordered_set>

// What all imports of terrain from a drawing have in common.

// The heights that an import takes. What lies outside is left out, and its number told.
struct HeightWindow {
    double lowest;
    double highest;

    bool Contains(double z) const { return z >= lowest && z <= highest; }
};

// Both ask the user; false or none when there is no answer.
bool SelectInDrawing(ZeminText prompt, AcDbObjectIdArray& selection);
// Without what designs and the terrain have drawn into the drawing: a road's body is no ground under it, and
// the surveyed points may have other heights now. Says how many those are. In the order of the drawing.
bool SelectGroundInDrawing(ZeminText prompt, AcDbObjectIdArray& selection);
// What designs and the terrain have drawn.
std::unordered_set<AcDbObjectId> FindProgramPictures();
// Who knows the designs names here what they have drawn.
void SetDesignPictures(std::function<AcDbObjectIdArray()> find);
std::optional<HeightWindow> AskHeightWindow();

// Visits the entities in order and shows how far it is.
void VisitSelection(const AcDbObjectIdArray& selection,
                    const std::function<void(const AcDbObjectId&)>& visit);

// What an import left out: where it lies, and what is written there.
struct PlaceInDrawing {
    AcGePoint2d point;
    std::string text{};
};
using GroundLeftOut = LeftOut<ZeminText, PlaceInDrawing>;

struct GroundLine {
    AcGePoint3dArray vertices;  // with points along arcs
    AcGePoint3dArray chords{};  // of a line with arcs, the vertices that it has in the drawing
};

// A surface that takes ground from a drawing.
class GroundReceiver {
public:
    // Each gives the number of points, or of lines, that came of it. What it can't take goes into leftOut.
    virtual int AddPoint(c_RuTrTocka tocka) = 0;
    virtual int AddFace(const AcGePoint3dArray& corners) = 0;
    virtual int AddLine(GroundLine line) = 0;
    struct Refused {
        int points = 0;
        int lines = 0;
    };
    // At the end. Gives the numbers of those that were added, and only now turned out to have no room.
    virtual Refused Finish() { return {}; }

    GroundLeftOut leftOut;

protected:
    ~GroundReceiver() = default;
};

void PrintLeftOut(const GroundLeftOut& leftOut);

// Hands over the points, 3D faces, blocks, lines and polylines of a selection, those that lie in the window
// with all of their points. Tells what came of it, and gives the number of points and lines; if there are
// any, the project is modified.
int ReadGround(const AcDbObjectIdArray& selection, const HeightWindow& window, GroundReceiver& receiver);
