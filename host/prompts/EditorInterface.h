#pragma once

#include "platform/database/objects/RxClass.h"
#include "platform/editor/input/Prompts.h"

// Questions to the user, as the modules ask them. Each gives the host's answer (RTNORM, RTNONE, RTCAN,
// RTKWORD ...) and writes its value on RTNORM alone. InitGet sets the rules of the next question; after
// RTKWORD, GetInput has the keyword. Points are in drawing units, angles in radians.
class c_EditorInterface {
public:
    virtual int InitGet(int flags, std::string_view keywords = {}) = 0;
    // With a base, a line runs from it to the cursor.
    virtual int GetPoint(const AcGePoint3d* base, std::string_view prompt, AcGePoint3d& point) = 0;
    virtual int GetReal(std::string_view prompt, double& value) = 0;
    virtual int GetDist(const AcGePoint3d* base, std::string_view prompt, double& distance) = 0;
    virtual int GetAngle(const AcGePoint3d* base, std::string_view prompt, double& angle) = 0;
    // Lengths count characters and one for the end: 133 where none is given.
    virtual int GetString(bool spacesAllowed, std::string_view prompt, std::string& text) = 0;
    virtual int GetStringLen(bool spacesAllowed, std::string_view prompt, std::string& text, int length) = 0;
    virtual int Prompt(std::string_view message) = 0;
    virtual int GetInput(std::string& text) = 0;
    virtual int GetInputLen(std::string& text, int length) = 0;
    virtual int GetKword(std::string_view prompt, std::string& keyword) = 0;
    virtual int GetKwordLen(std::string_view prompt, std::string& keyword, int length) = 0;
    // The text runs as if the user had typed it; it also answers a question that waits. 1, or 0 without a
    // drawing.
    virtual int SendCommandString(std::string_view text) = 0;

protected:
    ~c_EditorInterface() = default;
};

class c_AcadEditorInt final : public c_EditorInterface {
public:
    int InitGet(int flags, std::string_view keywords = {}) override;
    int GetPoint(const AcGePoint3d* base, std::string_view prompt, AcGePoint3d& point) override;
    int GetReal(std::string_view prompt, double& value) override;
    int GetDist(const AcGePoint3d* base, std::string_view prompt, double& distance) override;
    int GetAngle(const AcGePoint3d* base, std::string_view prompt, double& angle) override;
    int GetString(bool spacesAllowed, std::string_view prompt, std::string& text) override;
    int GetStringLen(bool spacesAllowed, std::string_view prompt, std::string& text, int length) override;
    int Prompt(std::string_view message) override;
    int GetInput(std::string& text) override;
    int GetInputLen(std::string& text, int length) override;
    int GetKword(std::string_view prompt, std::string& keyword) override;
    int GetKwordLen(std::string_view prompt, std::string& keyword, int length) override;
    int SendCommandString(std::string_view text) override;

    // Lets the user pick one entity, of exactly that class unless it is null; any text can be typed instead.
    // A null id for everything else, which `status` tells apart: RTNONE for Enter, RTCAN for Esc, RTKWORD for
    // a text (GetInput has it), RTERROR for a miss, RTNORM for an entity of another class.
    AcDbObjectId PickEntityOfClass(std::string_view prompt, const AcRxClass* requiredClass = nullptr,
                                   std::string_view keywords = {}, int* status = nullptr);

    // For buttons: queues a command, which a line feed at its end starts, and gives the command line the
    // focus. With cancelFirst it ends what runs. 0 when it is queued, else the host's error.
    int SendCommandToDocument(std::string_view command, bool cancelFirst);
};

// The one editor interface, the same for as long as the library is loaded.
c_AcadEditorInt& GetEditorInterface();
