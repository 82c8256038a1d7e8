#pragma once

#include "platform/editor/input/Prompts.h"
#include "platform/os/ResourceModule.h"

// While a question waits for its answer, other code may run and make another language library the current
// one. This puts back the library that was current when it was made, so that texts loaded after the question
// still come from the command's own. When there was none, it leaves what it finds.
class c_ResourceHandleGuard {
public:
    c_ResourceHandleGuard() : m_before(GetCurrentResources()) {}
    ~c_ResourceHandleGuard() {
        if (m_before && GetCurrentResources() != m_before) SetCurrentResources(m_before);
    }
    c_ResourceHandleGuard(const c_ResourceHandleGuard&) = delete;
    c_ResourceHandleGuard& operator=(const c_ResourceHandleGuard&) = delete;

private:
    const ResourceModule* m_before;
};

// The host's questions under such a guard. What each asks and answers stands at the host's function of the
// same name (acedGetPoint for ResGuardGetPoint).
inline int ResGuardInitGet(int flags, std::string_view keywords = {}) {
    const c_ResourceHandleGuard guard;
    return acedInitGet(flags, keywords);
}
inline int ResGuardGetPoint(const AcGePoint3d* base, std::string_view prompt, AcGePoint3d& point) {
    const c_ResourceHandleGuard guard;
    return acedGetPoint(base, prompt, point);
}
inline int ResGuardGetCorner(const AcGePoint3d& base, std::string_view prompt, AcGePoint3d& point) {
    const c_ResourceHandleGuard guard;
    return acedGetCorner(base, prompt, point);
}
inline int ResGuardGetDist(const AcGePoint3d* base, std::string_view prompt, double& distance) {
    const c_ResourceHandleGuard guard;
    return acedGetDist(base, prompt, distance);
}
inline int ResGuardGetAngle(const AcGePoint3d* base, std::string_view prompt, double& angle) {
    const c_ResourceHandleGuard guard;
    return acedGetAngle(base, prompt, angle);
}
inline int ResGuardGetReal(std::string_view prompt, double& value) {
    const c_ResourceHandleGuard guard;
    return acedGetReal(prompt, value);
}
inline int ResGuardGetInt(std::string_view prompt, int& value) {
    const c_ResourceHandleGuard guard;
    return acedGetInt(prompt, value);
}
inline int ResGuardGetStringLen(bool spacesAllowed, std::string_view prompt, std::string& text, int length) {
    const c_ResourceHandleGuard guard;
    return acedGetString(spacesAllowed, prompt, text, length);
}
inline int ResGuardGetString(bool spacesAllowed, std::string_view prompt, std::string& text) {
    return ResGuardGetStringLen(spacesAllowed, prompt, text, 128);
}
inline int ResGuardGetKword(std::string_view prompt, std::string& keyword, int length = 133) {
    const c_ResourceHandleGuard guard;
    return acedGetKword(prompt, keyword, length);
}
inline int ResGuardGetInput(std::string& text, int length = 133) {
    const c_ResourceHandleGuard guard;
    return acedGetInput(text, length);
}
inline int ResGuardEntSel(std::string_view prompt, AcDbObjectId& entity, AcGePoint3d& point) {
    const c_ResourceHandleGuard guard;
    return acedEntSel(prompt, entity, point);
}
inline int ResGuardSSGet(std::string_view mode, const SelectionPrompts* prompts,
                         AcDbObjectIdArray& selection) {
    const c_ResourceHandleGuard guard;
    return acedSSGet(mode, prompts, selection);
}
