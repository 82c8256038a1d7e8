#pragma once

#include <cstdint>
#include <memory>

class c_RuTrPovrsina;
struct DmrHandle;

// The triangulation of a database surface.
class c_RuTrDmr {
public:
    explicit c_RuTrDmr(c_RuTrPovrsina& owner) : m_owner(owner) {}

    void Clear() {
        m_handle.reset();
        m_IntersConstraintCount = 0;
        m_AddedConstraintCount = 0;
    }

private:
    c_RuTrPovrsina& m_owner;
    std::unique_ptr<DmrHandle, void (*)(DmrHandle*)> m_handle{nullptr, nullptr};  // null until it is built
    std::uint32_t m_IntersConstraintCount = 0;
    std::uint32_t m_AddedConstraintCount = 0;  // break-line segments offered
};
