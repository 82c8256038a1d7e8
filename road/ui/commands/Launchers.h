#pragma once

#include <string_view>

class c_RuMnDesignObject;
class c_RuRdRoadObject;
struct AcGePoint2d;

// Palettes and dialogs start their work in the drawing as commands of the host. A launcher stores what the
// command is meant for and sends its name, which ends a command that still runs. It returns at once: commands
// run afterwards, in the order in which they were sent.

void SendDesignCommand(std::string_view command);

// Makes the object the command design object and sends the command: LaunchEditPlan(road).
struct Launcher {
    void operator()(c_RuMnDesignObject& object) const;

    const char* command;
};

constexpr Launcher LaunchAddVisSitTabela{"RuViAddVisSitTabela"};
constexpr Launcher LaunchAlgnFromPoly{"RuViAlgnFromPoly"};
constexpr Launcher LaunchDeleteDwg{"ruvideletedwg"};
constexpr Launcher LaunchDlgDodatniPotek{"RuViDlgDodatniPotek"};
constexpr Launcher LaunchDrawOpp{"ruvidrawopp"};
constexpr Launcher LaunchDrawVp{"ruvidrawvp"};
constexpr Launcher LaunchDtpps{"ruvidtpps"};
constexpr Launcher LaunchEditOs2{"ruos2"};
constexpr Launcher LaunchEditPlan{"ruviedplan"};
constexpr Launcher LaunchEditProfile{"ruviedprofile"};
constexpr Launcher LaunchEditVp2{"ruvp2"};
constexpr Launcher LaunchOsListKrivin{"RuViOsListKrivin"};
constexpr Launcher LaunchOsZakolidzba{"RuViOsZakolidzba"};
constexpr Launcher LaunchPisaniVzdolzni{"RuViPisaniVzdolzni"};
constexpr Launcher LaunchPpDraw{"RuViPpDraw"};
constexpr Launcher LaunchPpEditElemPoint{"RuViPpEditElemPoint"};
constexpr Launcher LaunchPpEditHecrasExportPoints{"RuViPpEditHecrasExportPoints"};
constexpr Launcher LaunchPrSklon{"ruviprsklon"};
constexpr Launcher LaunchProfiliMase{"RuViProfiliMase"};
constexpr Launcher LaunchProfiliMaseTotal{"RuViProfiliMaseTotal"};
constexpr Launcher LaunchProfiliPovrsine{"RuViProfiliPovrsine"};
constexpr Launcher LaunchRgHecExp{"RuViRgHecExp"};
constexpr Launcher LaunchRgHecWaterEl{"RuViRgHecWaterEl"};
constexpr Launcher LaunchRgVnosBrega{"RuViRgVnosBrega"};
constexpr Launcher LaunchSituInfo{"ruvisituinfo"};
constexpr Launcher LaunchVpInfo{"ruvivpinfo"};
constexpr Launcher LaunchVpListKrivin{"RuViVpListKrivin"};
constexpr Launcher LaunchZoomVp{"ruvizoomvp"};
constexpr Launcher LaunchZoomWindow{"RuViZoomWindow"};

void LaunchDrawOs(c_RuMnDesignObject& object, bool withTrup);
// The layout of the sheets, and then the view of them.
void LaunchDrawProfiliList(c_RuMnDesignObject& object);
// Without `always`, a view that shows a part of the axis stays.
void LaunchZoomOs(c_RuMnDesignObject& object, bool always);
// The terrain palette.
void LaunchZemin();
// These two leave the command design object as it is.
void LaunchNewDistPoint(c_RuRdRoadObject& road);
void LaunchOpisiObjektov(c_RuMnDesignObject& object);

// The part of the plan that "RuViZoomWindow" will show, once.
void SetPendingViewWindow(const AcGePoint2d& first, const AcGePoint2d& second);
// Lets it show the last such window once more.
void RaisePendingViewWindow();

// --- For the commands: each of these gives what was left for it, once.

// Null when nothing was, or the object is gone.
c_RuRdRoadObject* TakePendingDistancePoints();
c_RuMnDesignObject* TakePendingOpisiObjektov();
bool TakePendingViewWindow(AcGePoint2d& first, AcGePoint2d& second);
// True unless the launcher has said otherwise.
bool TakeZoomAlways();
