/*
 * Numbers the texts that the editing commands show and ask with, one enum for each kind of
 * dialogue. ElementTypeInput.cpp hands an enumerator to LoadRuviString, Tell or a prompt, so its
 * value must match the stored text, whatever its place in the list. No number occurs twice in
 * these enums, but their ranges interleave: 51550 belongs to trimming, 51551 to choosing sections
 * and 51552 to elements. A new text therefore needs a number checked against all the enums.
 */
#pragma once

enum class SectionChoiceText {
    PickOrName = 203,
    Name = 51500,
    UnknownName = 51501,
    Select = 51502,
    PickAxis = 51503,
    Targets = 51504,
    TargetKeywords = 51505,  // Oddo Razlicne Vse
    From = 51506,
    To = 51507,
    OtherAxis = 51508,
    SeveralOfName = 51551,
};

enum class StoringText {
    Where = 51510,
    WhereKeywords = 51511,  // Drugih
    NoTarget = 51512,
    Changed = 51513,
    IsMeasured = 51514,
    HasNoPoints = 51515,
    IsLaidAnew = 51516,
    NotCalculated = 51517,
    LeftAlone = 51518,
    NotShared = 51519,
    Overwritten = 51509,
    LeftOut = 51591,
    Replaced = 51592,
    LostWithLine = 51593,
    StaysAsDrawn = 51594,
    MovedWithLine = 51595,
    StaysDeleted = 51596,
    HasNoPlace = 51597,
    LacksLine = 51598,
    GoesWithGround = 51600,
    KeepsShape = 51601,
};

enum class ElementText {
    Made = 129,
    TypeName = 134,
    Layer = 138,
    TypeIsTaken = 146,
    Deleted = 176,
    NotDeleted = 177,
    // Formatted with the type's name before it is asked, so the text needs a place for one string.
    UseType = 199,
    Menu = 51520,
    MenuKeywords = 51521,   // Novi Popravi Brisi Razlicne Vrni Seznam
    // AskPrElemTip tests the answer against the literal Da, so the two must change together or a
    // yes is no longer recognised.
    YesNoKeywords = 51522,  // Da Ne
    ChooseStart = 51523,
    InheritedAgain = 51524,
    BadLayer = 51525,
    HowToRestore = 51526,
    NoneDeleted = 51527,
    WhichToRestore = 51528,
    Restored = 51529,
    // Told when the name given for an element already belongs to an area type;
    // AreaText::NameOfLine is its counterpart for areas.
    NameOfArea = 51538,
    NotOfSection = 51539,
    FromSections = 51552,
    WithBuiltOn = 51553,  // the names of what is deleted, and of what is built on that
};

enum class PointEditText {
    X = 143,
    Y = 144,
    Editing = 51530,
    EditingKeywords = 51531,
    Deleting = 51532,
    DeletingKeywords = 51533,
    Inserting = 51534,
    InsertingKeywords = 51535,
    NewPlace = 51536,
    NotEditable = 51537,
    BeyondOtherEnd = 51590,
};

enum class TrimText {
    Menu = 51540,
    MenuKeywords = 51541,  // Extend Trim Brisi Seznam
    ExtendTo = 51542,
    WhatToExtend = 51543,
    TrimAt = 51544,
    WhatToTrim = 51545,
    PickElement = 51546,
    Row = 51547,
    RowToDelete = 51548,
    NumberToDelete = 51549,
    NoCommands = 51550,
    Extended = 51650,
    Trimmed = 51651,
    MeetsNothing = 51652,  // the element's name
};

enum class ElementCopyText {
    TargetIsSource = 153,
    NoTarget = 51555,
    Copied = 51556,
    IsOfCalculation = 51557,
    IsOfCharacteristic = 51558,  // the element's name, and the characteristic profile's
};

enum class AreaText {
    TypeName = 171,
    // A notice, not a refusal: AskPrAreaTip goes on with the existing type.
    TypeIsUsed = 172,
    Layer = 173,
    Made = 174,
    PickKeywords = 220,  // Seznam
    Pick = 224,
    Menu = 51560,
    MenuKeywords = 51561,  // Nova Popravi Brisi Seznam
    Deleting = 51562,
    DeletingKeywords = 51563,
    Inserting = 51564,
    InsertingKeywords = 51565,
    TooFewPoints = 51566,
    PointsAdded = 51567,
    CloseAlongGround = 51568,
    EndsOffGround = 51569,
    ForeignPoint = 51570,
    Deleted = 51571,
    NotDrawn = 51573,
    NameOfLine = 51574,
    AddUp = 51575,
    CrossesItself = 51576,
    OnlyALine = 51577,
};

enum class PolylineText {
    PickPolyline = 51580,
    PickElement = 51581,
    TooFewVertices = 51583,
    NotJoined = 51584,
    PointKind = 51585,
    PointKindKeywords = 51586,  // Fiksna Vektor
    ChooseBase = 51587,
    CircularBase = 51588,
    NoPlace = 51589,
    FollowsGradeLine = 51599,
};
