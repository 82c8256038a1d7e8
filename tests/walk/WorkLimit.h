#pragma once

#include <sys/time.h>

// A step that works for longer than this, under the sanitizers, counts as a hang.
inline constexpr int MostSeconds = 120;

// Ends the program after so many seconds of work; 0 lifts the limit. Other programs that keep the machine
// busy don't count. Gives what was left before.
inline int LimitWork(int seconds) {
    const itimerval limit{{}, {seconds, 0}};
    itimerval before{};
    setitimer(ITIMER_PROF, &limit, &before);
    return static_cast<int>(before.it_value.tv_sec);
}
