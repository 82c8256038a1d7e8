#include "design/objects/DesignObjectPointer.h"

#include <utility>

namespace {

// A chain and no container: a workspace may still be destroyed when the program ends.
DesignObjectPointer* first = nullptr;

}  // namespace

DesignObjectPointer::DesignObjectPointer(std::function<void()> onGone, std::function<void()> onRename)
    : m_onGone(std::move(onGone)), m_onRename(std::move(onRename)), m_next(std::exchange(first, this)) {}

DesignObjectPointer::~DesignObjectPointer() {
    DesignObjectPointer** link = &first;
    while (*link != this) link = &(*link)->m_next;
    *link = m_next;
}

DesignObjectPointer* DesignObjectPointer::Find(const c_RuMnDesignObject& object) {
    DesignObjectPointer* pointer = first;
    while (pointer && pointer->m_object != &object) pointer = pointer->m_next;
    return pointer;
}

// Searches anew each time, and calls a copy: a holder that is told may destroy its pointer or others.
void DesignObjectPointer::Release(const c_RuMnDesignObject& object) {
    while (DesignObjectPointer* const pointer = Find(object)) {
        pointer->m_object = nullptr;
        if (const std::function<void()> onGone = pointer->m_onGone) onGone();
    }
}

void DesignObjectPointer::TellRename(const c_RuMnDesignObject& object) {
    for (const DesignObjectPointer* pointer = first; pointer; pointer = pointer->m_next)
        if (pointer->m_object == &object && pointer->m_onRename) pointer->m_onRename();
}
