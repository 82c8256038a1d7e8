/*
 * Puts the name into a translated question and shows it with OK and Cancel; any answer but OK
 * counts as no.
 */
#include "host/prompts/Deletion.h"

#include "platform/editor/input/UserDialogs.h"
#include "platform/os/Format.h"
#include "platform/os/Language.h"

bool MayDelete(std::string_view name) {
    const std::string question = FormatText(HostText("Delete %s? This can't be undone."), name);
    return GetUserDialogs().showMessage(question, HostText("Delete"), MessageButtons::OkCancel,
                                        MessageIcon::Question) == MessageAnswer::Ok;
}
