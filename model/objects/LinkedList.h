#pragma once

#include <algorithm>
#include <memory>
#include <ranges>
#include <vector>

// Base of what stands in a c_DbList: it knows its neighbours there. They are null at the ends, outside a list
// and in a copy; assigning leaves them as they are.
template <typename T>
class c_DbListElement {
public:
    T* GetPrev() const { return m_previous; }
    T* GetNext() const { return m_next; }

protected:
    c_DbListElement() = default;
    c_DbListElement(const c_DbListElement&) {}
    c_DbListElement& operator=(const c_DbListElement&) { return *this; }
    ~c_DbListElement() = default;

private:
    template <typename>
    friend class c_DbList;

    T* m_previous = nullptr;
    T* m_next = nullptr;
};

// Owns objects in an order, and tells each its neighbours. Who gets a pointer may keep it until the object is
// removed. `for (T& one : list.Items())` walks it, and Items can be bisected.
template <typename T>
class c_DbList {
public:
    c_DbList() = default;
    c_DbList(c_DbList&&) = default;
    ~c_DbList() { DeleteAll(); }

    // These give the object that was inserted. A place that is null or not in the list is its end.
    T* AddTail(std::unique_ptr<T> object) { return Insert(m_objects.size(), std::move(object)); }
    T* InsertBefore(const T* place, std::unique_ptr<T> object) {
        return Insert(IndexOf(place), std::move(object));
    }
    T* InsertAfter(const T* place, std::unique_ptr<T> object) {
        return Insert(std::min(IndexOf(place) + 1, m_objects.size()), std::move(object));
    }

    // Hands the object over; null when it isn't in the list.
    std::unique_ptr<T> Remove(const T* object) {
        const std::size_t index = IndexOf(object);
        if (index == m_objects.size()) return nullptr;
        std::unique_ptr<T> removed = std::move(m_objects[index]);
        m_objects.erase(m_objects.begin() + index);
        Link(removed->m_previous, removed->m_next);
        removed->m_previous = removed->m_next = nullptr;
        return removed;
    }

    void Reverse() {
        std::ranges::reverse(m_objects);
        for (const std::unique_ptr<T>& object : m_objects) std::swap(object->m_previous, object->m_next);
    }

    // Each object has left the list when its destructor runs.
    void DeleteAll() {
        while (!IsEmpty()) Remove(GetTail());
    }

    // Null past the end.
    T* GetAt(std::size_t index) const { return index < m_objects.size() ? m_objects[index].get() : nullptr; }
    T* GetHead() const { return GetAt(0); }
    T* GetTail() const { return IsEmpty() ? nullptr : m_objects.back().get(); }
    std::size_t GetCount() const { return m_objects.size(); }
    bool IsEmpty() const { return m_objects.empty(); }

    auto Items() const {
        return m_objects |
               std::views::transform([](const std::unique_ptr<T>& object) -> T& { return *object; });
    }

private:
    // The count when it isn't there. From the end, where lists grow and shrink most.
    std::size_t IndexOf(const T* object) const {
        for (std::size_t i = object ? m_objects.size() : 0; i-- > 0;)
            if (m_objects[i].get() == object) return i;
        return m_objects.size();
    }

    T* Insert(std::size_t index, std::unique_ptr<T> object) {
        T* inserted = m_objects.insert(m_objects.begin() + index, std::move(object))->get();
        Link(index > 0 ? GetAt(index - 1) : nullptr, inserted);
        Link(inserted, GetAt(index + 1));
        return inserted;
    }

    static void Link(T* first, T* second) {
        if (first) first->m_next = second;
        if (second) second->m_previous = first;
    }

    std::vector<std::unique_ptr<T>> m_objects;
};
