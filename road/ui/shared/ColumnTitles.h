#pragma once

// Titles that the lists of several dialogs have.
enum class ColumnText {
    Name = 3977,
    Station = 3978,
    Height = 3983,
    Description = 3992,
    RowNumber = 4177,
};
