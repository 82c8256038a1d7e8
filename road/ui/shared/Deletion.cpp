/*
 * Asks whether the named thing may be deleted, and takes OK as consent; another answer gives
 * false.
 */
#include "road/ui/shared/Deletion.h"

#include "model/application/DesignResources.h"
#include "platform/os/Format.h"

namespace {

enum class DeletionText { Question = 54161 };

}  // namespace

bool MayDelete(std::string_view name) {
    return RuviMessageBoxText(FormatText(LoadRuviString(DeletionText::Question), name),
                              MessageButtons::OkCancel, MessageIcon::Question) == MessageAnswer::Ok;
}
