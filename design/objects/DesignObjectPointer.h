#pragma once

#include <functional>
#include <utility>

class c_RuMnDesignObject;

// Points to a design object for as long as that lives, and to none afterwards. For what outlives a command:
// palettes, modeless windows, and the object that the next command is meant for.
class DesignObjectPointer {
public:
    // `onGone` is called when the object is about to be destroyed, alone or with its folder or workspace. The
    // pointer is null by then. The holder lets go of what it has of the object, and calls nothing of it.
    // `onRename` is for holders that show the object's name; it destroys no pointer.
    explicit DesignObjectPointer(std::function<void()> onGone = {}, std::function<void()> onRename = {});
    ~DesignObjectPointer();
    DesignObjectPointer(const DesignObjectPointer&) = delete;
    DesignObjectPointer& operator=(const DesignObjectPointer&) = delete;

    c_RuMnDesignObject* Get() const { return m_object; }
    void Set(c_RuMnDesignObject* object) { m_object = object; }
    // Gives the object once: the pointer is null afterwards.
    c_RuMnDesignObject* Take() { return std::exchange(m_object, nullptr); }

    // For the destructors of design objects, before their members go.
    static void Release(const c_RuMnDesignObject& object);
    // For who has let the user rename the object.
    static void TellRename(const c_RuMnDesignObject& object);

private:
    static DesignObjectPointer* Find(const c_RuMnDesignObject& object);

    c_RuMnDesignObject* m_object = nullptr;
    std::function<void()> m_onGone;
    std::function<void()> m_onRename;
    DesignObjectPointer* m_next;
};
