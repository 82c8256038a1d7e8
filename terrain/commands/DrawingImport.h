#pragma once

#include "terrain/application/TerrainApplication.h"
#include "terrain/commands/GroundInDrawing.h"
#include "terrain/files/AmongFormer.h"

class c_RuTrPovrsina;
struct c_RuTrTockaNastavitve;

// Terrain from what lies in a drawing already. Each of these asks for entities and for what else it needs,
// tells on the command line what it found, and gives the number of objects that it added: 0 when the user
// gives up or stops it, and the terrain is then as it was.

// Points, 3D faces and blocks become points of the surface; lines and polylines become break lines.
int ImportTockeFromDwgEntities(c_RuTrPovrsina& povrsina);

// Block references become points of the group, with what their attributes say for height, name and
// description. The settings have the tags that these usually stand under.
int ImportTockeFromDwgBlocks(const c_RuTrTockaNastavitve& settings, const c_RuTrSkupTock& group);

// Polylines, lines and arcs become break lines of the terrain application, beside the database.
int Import3dBreakLines();

// Takes points into one group of the terrain database, and break lines into another.
class DatabaseReceiver final : public GroundReceiver {
public:
    explicit DatabaseReceiver(const c_RuTrSkupTockId& points, const c_RuTrSkupNizovId& strings = {})
        : m_group(points), m_strings(strings) {}

    int AddPoint(c_RuTrTocka tocka) override;
    int AddFace(const AcGePoint3dArray& corners) override;
    // A line that meets an existing point at another height is left out as a whole.
    int AddLine(GroundLine line) override;
    Refused Finish() override;
    // At the end, whether lines have taken the place of former ones, whose picture is old now.
    bool HasRenewedLines() const { return m_hasRenewedLines; }

private:
    int FinishPoints();
    int FinishLines();
    AmongFormer FindVerticesAmongFormer() const;
    c_RuTrNizId AddNiz(const AcGePoint3dArray& vertices);

    c_RuTrSkupTockId m_group;
    c_RuTrSkupNizovId m_strings;
    std::vector<c_RuTrTocka> m_points;
    int m_faces = 0;
    std::vector<GroundLine> m_lines;
    bool m_hasRenewedLines = false;
    c_RuTrTockaId m_lastBefore;
    bool m_isAmongFormerTold = false;
};
