#pragma once

#include "platform/database/objects/ObjectId.h"
#include "platform/database/objects/ResultBuffer.h"
#include "platform/editor/input/EntityPicking.h"
#include "platform/editor/input/InputSource.h"
#include "platform/os/Format.h"

#include <string>
#include <string_view>

// What a prompt answers with.
inline constexpr int RTNORM = 5100;    // the value was given
inline constexpr int RTNONE = 5000;    // Enter alone
inline constexpr int RTERROR = -5001;  // nothing usable; acedGetVar("ERRNO") says more
inline constexpr int RTCAN = -5002;    // Esc, or the input has ended
inline constexpr int RTREJ = -5003;
inline constexpr int RTKWORD = -5005;  // a keyword, or any text where that is allowed; acedGetInput has it

// For the flags of acedInitGet.
inline constexpr int InitGetNoEmpty = 1;
inline constexpr int InitGetNoZero = 2;
inline constexpr int InitGetNoNegative = 4;
inline constexpr int InitGetAnyText = 128;

// Rules for the next prompt only. Keywords are parted by blanks; after a lone or leading "_" come the same
// words as the program knows them. The capitals of a word are its shortest form. Always RTNORM.
int acedInitGet(int flags, std::string_view keywords = {});

// Prompts. The value is written on RTNORM alone, and keeps what it held otherwise. An answer that doesn't
// fit is explained and asked for again; Enter alone gives RTNONE unless it is refused. Points are typed
// "x,y", "x,y,z" or, from the last point, "@dx,dy" and "@length<degrees".
int acedGetPoint(const AcGePoint3d* base, std::string_view prompt, AcGePoint3d& point);
int GetPointWithPreview(std::string_view prompt, PointPreview preview, AcGePoint3d& point);
int acedGetCorner(const AcGePoint3d& base, std::string_view prompt, AcGePoint3d& point);
int acedGetDist(const AcGePoint3d* base, std::string_view prompt, double& distance);
// Radians, counter-clockwise from the x axis; typed in the drawing's unit, which is degrees.
int acedGetAngle(const AcGePoint3d* base, std::string_view prompt, double& angle);
int acedGetReal(std::string_view prompt, double& value);
int acedGetInt(std::string_view prompt, int& value);
// Without spaces a blank ends the answer. At most length - 1 characters are kept. Enter alone gives RTNORM
// and an empty text.
int acedGetString(bool spacesAllowed, std::string_view prompt, std::string& text, int length = 133);
int acedGetKword(std::string_view prompt, std::string& keyword, int length = 133);
// The keyword, whole and as the program knows it, or the text with which the last prompt ended.
int acedGetInput(std::string& text, int length = 133);

// One entity. Enter alone gives RTERROR with ERRNO 52, a point without an entity RTERROR with ERRNO 7.
int acedEntSel(std::string_view prompt, AcDbObjectId& entity, AcGePoint3d& point);

// The texts for adding to a selection and for taking out of it.
struct SelectionPrompts {
    std::string select;
    std::string remove;
    // What can be of use. Such an entity is picked also where another one covers it.
    EntityFilter wanted = {};
};
// Entities in the order in which they were chosen. The mode holds ":S" for one choice only and ":$" when
// the prompts replace the usual ones. Besides picking the user can type "w" or "c" and two corners, "all",
// "last", "r" to remove and "a" to add again; Enter ends. RTERROR when nothing was selected.
int acedSSGet(std::string_view mode, const SelectionPrompts* prompts, AcDbObjectIdArray& selection);

// What is selected while no command runs, shown with grips.
const AcDbObjectIdArray& GetPickFirst();
void SetPickFirst(AcDbObjectIdArray entities);

// Prints on the command line as it is; no line feed is added.
void acedPrompt(std::string_view text);
template <typename... Values>
void acutPrintf(std::string_view format, const Values&... values) {
    acedPrompt(FormatText(format, values...));
}

// Prints why something has failed, on a line of its own. A script ends there.
void ReportFailure(std::string_view reason);

// True after Esc since the last question; also lets the window repaint. Not cheap: long loops ask it every
// few thousand steps.
bool acedUsrBrk();

// Typed text as an angle in radians; false when it is none.
bool acdbAngToF(std::string_view text, double& angle);
