#pragma once

#include <type_traits>

// GLib ends the process when an assertion of GTS fails. A call that is made through CallGts only ends itself
// then. It gives false, as it also does when GTS refused an argument; what it was working on is then good for
// nothing but to be destroyed.
//
// The way out skips destructors. So nothing in the call may own anything: what it needs of memory stands
// outside.
bool CallGts(void (*call)(void* context), void* context);

template <typename Call>
bool CallGts(Call call) {
    static_assert(std::is_trivially_destructible_v<Call>);
    return CallGts([](void* context) { (*static_cast<Call*>(context))(); }, &call);
}
