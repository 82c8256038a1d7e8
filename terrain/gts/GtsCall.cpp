#include "terrain/gts/GtsCall.h"

#include <glib.h>

#include <csetjmp>
#include <cstdio>

namespace {

thread_local std::jmp_buf* t_wayOut = nullptr;

// GLib prints what failed right before it ends the process, and holds no lock meanwhile.
void LeaveFailedCall(const char* message) {
    if (t_wayOut) std::longjmp(*t_wayOut, 1);
    std::fputs(message, stderr);  // of another thread
}

// Refused arguments are logged, and the function returns without a result. GLib can't be left from here.
void NoteRefusal(const char*, GLogLevelFlags, const char*, void* isRefused) {
    *static_cast<volatile bool*>(isRefused) = true;
}

}  // namespace

bool CallGts(void (*call)(void* context), void* context) {
    std::jmp_buf wayOut;
    volatile bool isRefused = false;
    volatile bool isDone = false;
    const guint refusals =
        g_log_set_handler("Gts", G_LOG_LEVEL_MASK, NoteRefusal, const_cast<bool*>(&isRefused));
    const GPrintFunc printer = g_set_printerr_handler(LeaveFailedCall);
    if (setjmp(wayOut) == 0) {
        t_wayOut = &wayOut;
        call(context);
        isDone = true;
    }
    t_wayOut = nullptr;
    g_set_printerr_handler(printer);
    g_log_remove_handler("Gts", refusals);
    return isDone && !isRefused;
}
