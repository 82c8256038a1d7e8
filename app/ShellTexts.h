#pragma once

enum class ShellText {
    NameNeeded = 25,
    TerrainTip = 27,
    EditPlanTip = 28,
    EditProfileTip = 29,
    DrawPlanTip = 30,
    DrawProfileTip = 31,
    RecalculateTip = 32,
    ConstantsTip = 33,
    SettingsTip = 34,
    ResultantSlopesTip = 35,
    NewFolderName = 32990,
    NewProjectName = 50810,
    WithContents = 50813,  // the folder's name
    NeedsObject = 50814,
    NotForThisKind = 50815,
    PasteFailed = 50816,
    FoldersTooDeep = 50817,
    OnlyFromPalette = 50818,
    EntryNotForThisKind = 50819,  // the entry's text
    DrawingOf = 50820,            // the object's name
    NeighbourOf = 50821,          // what is deleted, and the tracks that lose it
};
