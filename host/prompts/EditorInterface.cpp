/*
 * Passes the modules' questions to the host through the ResGuard functions, so that a language
 * library that changes during a question is put back. The forms without a length call those with
 * one, using TextLength. PickEntityOfClass joins the rules, the question and a class check in one
 * call. The two Send methods hand text to the current document, but report success differently:
 * one gives 1, the other 0.
 */
#include "host/prompts/EditorInterface.h"

#include "host/prompts/ResourceGuard.h"
#include "platform/database/objects/Object.h"
#include "platform/editor/Documents.h"
#include "platform/editor/view/View.h"

namespace {

constexpr int TextLength = 133;

// The host calls Enter at the question for an entity an error.
bool WasAnswerEmpty() {
    constexpr int EmptyAnswer = 52;
    ResultItem reason;
    // Where the variable can't be read, the answer counts as a miss and not as Enter.
    return acedGetVar("ERRNO", reason) && reason.integer() == EmptyAnswer;
}

}  // namespace

c_AcadEditorInt& GetEditorInterface() {
    static c_AcadEditorInt editor;
    return editor;
}

int c_AcadEditorInt::InitGet(int flags, std::string_view keywords) {
    return ResGuardInitGet(flags, keywords);
}

int c_AcadEditorInt::GetPoint(const AcGePoint3d* base, std::string_view prompt, AcGePoint3d& point) {
    return ResGuardGetPoint(base, prompt, point);
}

int c_AcadEditorInt::GetReal(std::string_view prompt, double& value) {
    return ResGuardGetReal(prompt, value);
}

int c_AcadEditorInt::GetDist(const AcGePoint3d* base, std::string_view prompt, double& distance) {
    return ResGuardGetDist(base, prompt, distance);
}

int c_AcadEditorInt::GetAngle(const AcGePoint3d* base, std::string_view prompt, double& angle) {
    return ResGuardGetAngle(base, prompt, angle);
}

int c_AcadEditorInt::GetString(bool spacesAllowed, std::string_view prompt, std::string& text) {
    return GetStringLen(spacesAllowed, prompt, text, TextLength);
}

int c_AcadEditorInt::GetStringLen(bool spacesAllowed, std::string_view prompt, std::string& text,
                                  int length) {
    return ResGuardGetStringLen(spacesAllowed, prompt, text, length);
}

int c_AcadEditorInt::Prompt(std::string_view message) {
    acedPrompt(message);
    return RTNORM;
}

int c_AcadEditorInt::GetInput(std::string& text) {
    return GetInputLen(text, TextLength);
}

int c_AcadEditorInt::GetInputLen(std::string& text, int length) {
    return ResGuardGetInput(text, length);
}

int c_AcadEditorInt::GetKword(std::string_view prompt, std::string& keyword) {
    return GetKwordLen(prompt, keyword, TextLength);
}

int c_AcadEditorInt::GetKwordLen(std::string_view prompt, std::string& keyword, int length) {
    return ResGuardGetKword(prompt, keyword, length);
}

int c_AcadEditorInt::SendCommandString(std::string_view text) {
    AcApDocumentManager& documents = GetDocumentManager();
    return documents.sendStringToExecute(documents.curDocument(), text) == ErrorStatus::eOk;
}

AcDbObjectId c_AcadEditorInt::PickEntityOfClass(std::string_view prompt, const AcRxClass* requiredClass,
                                                std::string_view keywords, int* status) {
    ResGuardInitGet(InitGetAnyText, keywords);
    AcDbObjectId picked;
    AcGePoint3d place;
    int answer = ResGuardEntSel(prompt, picked, place);
    // Only an error is looked into, and right after the question, before another call can set
    // ERRNO anew.
    if (answer == RTERROR && WasAnswerEmpty()) answer = RTNONE;
    // Written before the class is checked, so an entity of the wrong class gives a null id with
    // RTNORM.
    if (status) *status = answer;
    if (answer != RTNORM || !requiredClass) return picked;
    const Opened<AcDbObject> object(picked);
    // isA gives the class itself, so an entity of a derived class is turned down, as is one that
    // can't be opened.
    return object && object->isA() == requiredClass ? picked : AcDbObjectId();
}

int c_AcadEditorInt::SendCommandToDocument(std::string_view command, bool cancelFirst) {
    AcApDocumentManager& documents = GetDocumentManager();
    // Each \3 is a Ctrl+C, which cancels like Esc. There are two because the first may end only a
    // command that runs inside another. "LINE\n" becomes "\3\3LINE\n".
    const std::string text = (cancelFirst ? "\3\3" : "") + std::string(command);
    const ErrorStatus status = documents.sendStringToExecute(documents.curDocument(), text);
    GetDisplay().focusCommandLine();
    return static_cast<int>(status);
}
