/*
 * Copies the plan coordinates of selected entities to the clipboard as text, and draws what such a
 * text describes. CopyCoordinatesCommand collects points with GetCoordinates and writes a line for
 * each; PasteCoordinatesCommand has ReadCoordinates turn text into points, and accepts more
 * layouts than the copying writes. The empty line between entities has no meaning when pasting:
 * all points of the text end up in one polyline, or in a circle when there is just one.
 */
#include "host/commands/CoordinateClipboard.h"

#include "host/drawing/DrawingUtilities.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/drawing/ModelSpaceWriter.h"
#include "host/modules/CommandTable.h"
#include "host/prompts/ResourceGuard.h"
#include "host/text/NumberScanner.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/os/Clipboard.h"
#include "platform/os/Language.h"

namespace {

constexpr std::string_view CommandGroup = "RUVI_CC";

// The vertices of a line or polyline, the place of a point or block; none for other entities.
c_PolyLine2d GetCoordinates(const AcDbObjectId& id) {
    c_PolyLine2d points;
    bool fromThreeD = false;
    if (GetGraphicalInterface().GetEntityPoints2d(id, points, fromThreeD) > 0) return points;
    if (const Opened<AcDbPoint> point{id}) points.AddPoint(point->position().plan());
    if (const Opened<AcDbBlockReference> block{id}) points.AddPoint(block->position().plan());
    return points;
}

// Where tabs part the cells of a spreadsheet, a comma belongs to its number.
void ReplaceDecimalCommas(std::string& text) {
    // Works line by line: "1,5", tab, "2,5" becomes "1.5", tab, "2.5", while a line without a tab
    // keeps its commas, which may part the numbers there. The last step stops at the end, since a
    // text without a final line feed has nothing to step over.
    for (auto line = text.begin(); line != text.end();) {
        const auto end = std::find(line, text.end(), '\n');
        if (std::find(line, end, '\t') != end) std::replace(line, end, ',', '.');
        line = end == text.end() ? end : end + 1;
    }
}

// Each line of a text gives the point of its first two numbers. A number alone in its line waits for the
// next.
c_PolyLine2d ReadCoordinates(std::string text) {
    c_PolyLine2d points;
    c_NumberScanner scanner;
    // Points are only taken at the end of a line, so without this the last line would be lost when
    // the text doesn't end with a line feed.
    text += '\n';
    ReplaceDecimalCommas(text);
    for (const char c : text) {
        scanner.Feed(c);
        // "10" and "20" in two lines give the point 10, 20, because the numbers are kept until
        // there are two. A line "1 2 3" gives 1, 2, and the 3 is dropped with the clearing. In a
        // "\r\n" the point is taken at the first character, and the second finds no numbers.
        if ((c != '\n' && c != '\r') || scanner.numbers.size() < 2) continue;
        points.AddXY(scanner.numbers[0], scanner.numbers[1]);
        scanner.numbers.clear();
    }
    return points;
}

}  // namespace

void RegisterClipboardCommands() {
    constexpr CommandEntry Commands[] = {
        {"vp", "vp", PasteCoordinatesCommand},
        {"vc", "vc", CopyCoordinatesCommand, CommandModal | CommandUsePickSet}};
    AddCommands(CommandGroup, Commands);
}

void RemoveClipboardCommands() {
    RemoveCommandGroup(CommandGroup);
}

void AppendCoordinatePair(std::string& text, double x, double y) {
    // Six decimals with a point, parted by a space: 12.5 and 3 give "12.500000 3.000000".
    text += FormatText("%.6lf %.6lf", x, y);
}

void CopyCoordinatesCommand() {
    const std::string prompt = HostText("\nSelect the objects whose coordinates are to be copied:");
    const SelectionPrompts prompts{prompt, prompt};
    AcDbObjectIdArray selection;
    // Giving up ends the command silently, whereas an empty selection is told to the user.
    if (ResGuardSSGet(":$", &prompts, selection) == RTCAN) return;
    if (selection.empty()) return acedPrompt(HostText("\nNo line is selected."));

    std::string text;
    int entities = 0;
    std::size_t count = 0;
    for (const AcDbObjectId& id : selection) {
        const c_PolyLine2d points = GetCoordinates(id);
        if (points.empty()) continue;
        // Each point already ends its own line, so one more line feed makes the empty line.
        // Entities without coordinates are neither counted nor leave a gap.
        if (entities++ > 0) text += '\n';
        for (const c_Point2d& point : points) {
            AppendCoordinatePair(text, point.x, point.y);
            text += '\n';
        }
        count += points.size();
    }
    // When nothing selected has coordinates, the clipboard keeps what it held.
    if (text.empty() || !GetClipboard().SetText(text)) return;
    acutPrintf(HostText("Objects copied: %d, with %d points"), entities, count);
}

void PasteCoordinatesCommand() {
    const std::optional<std::string> text = GetClipboard().Text();
    if (!text) return acedPrompt(HostText("\nThe clipboard holds no text."));
    const c_PolyLine2d points = ReadCoordinates(*text);
    if (points.empty()) return acedPrompt(HostText("\nThe clipboard holds no coordinates."));

    c_ModelSpaceWriter writer(GetCurrentDatabase());
    AcDbObjectId drawn;
    // One point makes no polyline, so a circle with a radius of 10 drawing units shows where it
    // lies.
    if (points.size() == 1) {
        constexpr double Radius = 10;
        drawn = writer.AddCircle(points[0], Radius);
        acedPrompt(HostText("\nThe clipboard holds one point: a circle marks it."));
    } else {
        drawn = writer.AddPolyline(points, false);
        acutPrintf(HostText("\nA polyline with %d points is drawn."), points.size());
    }
    SelectAsPickFirst({drawn});
    ZoomToEntities({drawn});
}
