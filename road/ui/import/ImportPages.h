#pragma once

#include "model/values/DataType.h"
#include "platform/window/controls/ReportList.h"
#include "platform/window/dialogs/Panel.h"

// What the wizards that import text files share.

// None when the user gives up.
std::optional<std::string> ChooseSurveyFile();

// Takes what an import gave. False, with the reason shown to the user, when that is an ImportFailure.
bool CheckImport(int result, const std::string& path);

// Asks for the file's name, and doesn't let the user on without one.
class ImportFilePage : public DialogPage {
public:
    ImportFilePage(int layout, std::string& path);
};

// Titles without rows, which stand for the columns of a file. The user drags them into the file's order, and
// clicks one to say what it holds.
class ColumnOrderList : public ReportList {
public:
    ColumnOrderList();

    // Begins with `columns`; `pool` is all that can be chosen. What the user has arranged stays as long as
    // the pool is the same.
    void offer(const c_DataDescArray& columns, const c_DataDescArray& pool);
    // From left to right, without those that hold nothing.
    c_DataDescArray columns() const;

    QSize sizeHint() const override;

private:
    c_DataDescArray shownTypes() const;
    void showTypes(c_DataDescArray types);
    void chooseType(int column);

    c_DataDescArray m_types;  // by column number
    c_DataDescArray m_pool;
};
