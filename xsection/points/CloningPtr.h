#pragma once

#include <memory>

// An owner whose copy owns a Clone of the object, so that what holds one is copied member by member.
template <typename T>
class CloningPtr : public std::unique_ptr<T> {
public:
    CloningPtr() = default;
    template <typename Derived>
    CloningPtr(std::unique_ptr<Derived> object) : std::unique_ptr<T>(std::move(object)) {}
    CloningPtr(const CloningPtr& other)
        : std::unique_ptr<T>(other ? static_cast<T*>(other->Clone().release()) : nullptr) {}
    CloningPtr(CloningPtr&&) = default;
    CloningPtr& operator=(const CloningPtr& other) { return *this = CloningPtr(other); }
    CloningPtr& operator=(CloningPtr&&) = default;
};
