/*
 * Records the outcome of a cell edit as a property of the view, and shows a message when a refused
 * text calls for advice on its decimal comma.
 */
#include "platform/window/controls/CellEdit.h"

#include "platform/editor/input/UserDialogs.h"
#include "platform/os/DecimalComma.h"
#include "platform/window/controls/Columns.h"
#include "platform/window/dialogs/Form.h"

#include <QWidget>

void NoteCellEdit(QWidget& view, const std::string& typed, bool isTaken) {
    // Set at each call, so an accepted edit clears an earlier refusal.
    view.setProperty(EditRefused, !isTaken);
    const std::string advice = isTaken ? std::string() : DecimalCommaAdvice(typed);
    if (advice.empty()) return;
    // Later, since the view still closes the cell's editor.
    RunHandlerLater(view, [&view, advice] {
        GetUserDialogs().showMessage(advice, view.window()->windowTitle().toStdString(), MessageButtons::Ok,
                                     MessageIcon::Warning);
    });
}
