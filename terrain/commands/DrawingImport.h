#pragma once

#include <string_view>

class c_RuTrPovrsina;
class c_RuTrSkupTock;
struct c_RuTrTockaNastavitve;

// Terrain from what lies in a drawing already. Each of these asks for entities and for what else it needs,
// tells on the command line what it found, and gives the number of objects that it added: 0 when the user
// gives up. Esc while it works ends it with what was read until then.

// Points, 3D faces and blocks become points of the surface; lines and polylines become break lines.
int ImportTockeFromDwgEntities(c_RuTrPovrsina& povrsina);

// Block references become points of the group, with what their attributes say for height, name and
// description. The settings have the tags that these usually stand under.
int ImportTockeFromDwgBlocks(const c_RuTrTockaNastavitve& settings, const c_RuTrSkupTock& group);

// Polylines, lines and arcs become break lines of the terrain application, beside the database.
int Import3dBreakLines();
