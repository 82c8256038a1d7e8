#pragma once

#include "host/ui/IndirectPage.h"
#include "model/settings/ProfileTableRows.h"
#include "road/ui/shared/TableRowList.h"

// Edits a row of the table under the longitudinal profile, or a new one for null. Only Accepted writes `out`.
int OpenDlgVpTableVrstica(QWidget* parent, const c_RuMnVpTableVrstica* row, c_RuMnVpTableVrstica& out);

// The rows of that table. While its check box is on, it changes the first list, at once; while it is off it
// only shows the second, if there is one.
class c_DlgRdNastavitvePageVpTabela : public c_DlgIndirectPage {
public:
    c_DlgRdNastavitvePageVpTabela(bool useFirst, c_RuMnVpTableVrsticaList& first,
                                  const c_RuMnVpTableVrsticaList* second);

private:
    TableRowList<c_RuMnVpTableVrstica> m_rows;
};
