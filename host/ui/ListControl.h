#pragma once

#include "platform/os/Clipboard.h"
#include "platform/window/controls/ReportList.h"

// The list of the system's tables, which the user takes along into a spreadsheet.
class c_ListCtrlEx : public ReportList {
public:
    // Adds all rows, or the selected ones, to the text: a tab after every cell and CR LF after every row. 1,
    // or -1 with nothing added when the titles are asked for and the list has none.
    int WriteTabText(std::string& text, bool allRows, bool withHeader) const {
        if (withHeader && isHeaderHidden()) return -1;
        text += TabText(*this, allRows, withHeader);
        return 1;
    }

    // What the button "Copy" of a table does.
    bool CopyToClipboard(bool allRows = true) const {
        std::string text;
        return WriteTabText(text, allRows, !isHeaderHidden()) == 1 && GetClipboard().SetText(text);
    }
};
