/*
 * Numbers the messages about workspace files; the values must match the resource library, where
 * LoadRuviString() looks texts up by number.
 */
#pragma once

enum class WorkspaceText {
    CannotOpenFile = 36,
    WritingFailed = 37,
    NoWorkspaceFile = 38,
    ReadingFailed = 39,
    SavingFailed = 40,
    SaveChangesQuestion = 33191,
    SaveBeforeOpening = 50560,
    NameOfNewWorkspace = 50561,
    Saved = 50562,
    NewerVersion = 50563,
    TooOldVersion = 50564,
    CopyNotKept = 50565,
    UnknownPictures = 50566,
};
