#pragma once

#include "terrain/application/TextNumbers.h"

#include <functional>
#include <optional>

class c_DlgTreeZemin;
class c_RuTrPovrsina;

// What the buttons and menus of the terrain palette do, with the numbers that the menus send.
enum class PaletteCommand {
    None = 0,
    EditPovrsina = 1,  // a double click
    EraseAll = 9,      // a button
    NewSurface = 32768,
    ImportFile = 32769,
    ImportBlocks = 32770,
    ImportEntities = 32771,
    ImportBreakLines = 32772,
    DrawPoints = 32773,
    ExportFile = 32774,
    NewPoint = 32775,
    DeletePoints = 32776,
    RefreshTree = 32777,
    DrawSkupTock = 32778,
    DeleteSkupTock = 32779,
    DrawSkupNizov = 32782,
    DeleteSkupNizov = 32783,
    ChangePoint = 32784,
    DrawTriangles = 32785,
    NewProject = 32786,
    OpenProject = 32787,
    SaveProject = 32788,
    SaveProjectAs = 32789,
    ShowHeight = 32790,
    EditSettings = 32791,
    ErasePoints = 32792,
    EraseTriangles = 32793,
    EraseSkupTock = 32794,
    EraseSkupNizov = 32795,
    ChooseBreakLines = 32798,
    DrawOverview = 32799,
    RemoveTrPovrsina = 32801,
    CopyAsTin = 32805,
    DeletePovrsina = 32809,
    DeleteAreas = 32812,
};

// Does it to what is selected in the tree, which then shows the change. Nothing when it doesn't fit the
// selection.
void RunPaletteCommand(PaletteCommand command, c_DlgTreeZemin& tree);

// Why a command of the selected item's menu can do nothing; none when it can.
std::optional<ZeminText> WhyNotInMenu(PaletteCommand command, const c_DlgTreeZemin& tree);
// The same for a button.
std::optional<ZeminText> WhyNotAsButton(PaletteCommand command, const c_DlgTreeZemin& tree);
