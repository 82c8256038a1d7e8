// The bands that show how the carriageway is tilted.

#include "alignment/Alignment.h"
#include "alignment/ground/GroundSampling.h"
#include "host/geometry/PolyLine2d.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "road/profile/bands/Band.h"
#include "xsection/calc/SectionInput.h"

namespace {

// The numbers by which LoadRuviString finds the texts of the legend.
enum class EdgeText {
    LeftEdge = 50520,
    RightEdge = 50521,
};

// What reaches the edge of the row in the diagram of the edges.
constexpr double FullHeight = 0.25;   // metres
constexpr double FullCrossFall = 10;  // percent

// Falls that differ by less count as unchanged in HasFallsOf.
constexpr double CrossFallTolerance = 0.00001;  // percent
// Handed to IsUsableStep together with the spacing. If the step is refused, FindMarks adds no
// marks between the points.
constexpr int MostMarks = 100000;

// The cross-falls at a station, in percent.
struct Mark {
    double stac = 0;
    double left = 0;
    double right = 0;

    // Leaves the station out of the comparison, so it can tell whether anything changed since the
    // last mark.
    bool HasFallsOf(const Mark& other) const {
        return std::abs(left - other.left) < CrossFallTolerance &&
               std::abs(right - other.right) < CrossFallTolerance;
    }
};

// Walks through the points of the left line and finds the right fall for each, first at the same
// index and otherwise by station. Points without a right fall are left out, and no left line means
// no marks.
std::vector<Mark> FindMarks(const c_RuRdRoadObject& road) {
    c_PolyLine2d left, right;
    road.GetPrecniSkloni(left, right);
    if (left.empty()) return {};
    const c_RuMnDesignNastavitve& settings = road.GetNastavitve();
    const bool atChangesOnly = settings.IsOn(Setting::CrossFallMarksAtChangesOnly);
    const double spacing = settings.GetDouble(Setting::CrossFallMarksMaxSpacing);
    const bool fillsGaps = settings.IsOn(Setting::CrossFallMarksBetween) &&
                           IsUsableStep(spacing, left.back().x - left.front().x, MostMarks);

    std::vector<Mark> marks;
    for (std::size_t i = 0; i < left.size(); ++i) {
        Mark mark{left[i].x, left[i].y};
        // At a step a station has two points, which only their places in the lines tell apart.
        if (i < right.size() && right[i].x == mark.stac) {
            mark.right = right[i].y;
        } else if (right.GetYAtX(mark.stac, mark.right) != 0) {
            continue;
        }
        // With marks up to 0, a spacing of 20 and the next point at 50, this adds 20 and 40. The
        // tolerance keeps it from adding one that all but coincides with the point. It happens
        // before the point itself is judged, so gaps are filled even where only changes are
        // marked.
        while (fillsGaps && !marks.empty() && mark.stac - marks.back().stac > spacing + StationTolerance) {
            Mark between{marks.back().stac + spacing};
            left.GetYAtX(between.stac, between.left);
            right.GetYAtX(between.stac, between.right);
            marks.push_back(between);
        }
        // Both points of a step are kept, since their falls differ although their station is the
        // same. A repeated point with equal falls is dropped.
        const bool isChange = marks.empty() || !mark.HasFallsOf(marks.back());
        if (isChange || (!atChangesOnly && mark.stac - marks.back().stac > StationTolerance))
            marks.push_back(mark);
    }
    return marks;
}

// The station to the left of a mark's line and the cross-falls to its right, each so far from it.
struct MarkTexts {
    std::string station;
    std::string falls;
    double leftGap = 0;
    double rightGap = 0;
};

std::string StationText(const Band& band, const Mark& mark) {
    return FormatText("%.2lf m", band.road.AddStacOffset(mark.stac));
}

// Without signs: the direction of a fall shows only in the slant of the mark's lines.
std::string FallsText(const Mark& mark) {
    return FormatText("%.1lf%%  %.1lf%%", std::abs(mark.left), std::abs(mark.right));
}

// They keep the distance of the settings, and more where the mark's slanting lines would cross them.
MarkTexts TextsOf(const Band& band, const ProfilePen& pen, const Mark& mark) {
    MarkTexts texts{StationText(band, mark), FallsText(mark)};
    // The text is centred on the middle, where the slanting lines meet, so its ends reach the same
    // share of each half as its length has of the whole row. A fall of 4 beside a text 8 long in a
    // row 16 high has moved 4 * 0.5 = 2 sideways there, and the gap is at least that plus the air.
    const auto gapFor = [&](const std::string& text, double slant, double air) {
        const double share = std::min(1.0, pen.LengthOf(text, band.ValueHeight()) / band.Height());
        return std::max(band.road.GetNastavitve().GetDouble(Setting::CrossFallMarkTextGap),
                        slant * share + air);
    };
    // A text that stands on its bottom has the room for descenders as its air.
    texts.leftGap = gapFor(texts.station, std::max({0.0, mark.left, -mark.right}), 0);
    // The upper line leans to the right with a negative left fall, the lower one with a positive
    // right fall. For the station, on the other side, the signs are the opposite.
    texts.rightGap = gapFor(texts.falls, std::max({0.0, -mark.left, mark.right}), band.ValueHeight() / 4);
    return texts;
}

}  // namespace

void DrawVpTabelaVijacenje(Band& band) {
    c_PolyLine2d left, right;
    band.road.GetRobAsfaltaVisine(left, right);
    if (left.empty() || right.empty()) return;
    const SuperelevationMode mode = band.road.GetPrecniMode();
    // In these modes the lines hold heights in metres, otherwise percent, and the scale below has
    // to match.
    const bool areHeights = mode == SuperelevationMode::Centre || mode == SuperelevationMode::InnerEdge;
    c_Transform2d diagram = band.view;
    // Puts zero on the middle line. In a row 20 high, a height of 0.05 m then lies 2 above it and
    // a fall of 5 percent lies 5 above it.
    diagram.originY = band.Middle();
    diagram.scaleY = band.Height() / 2 / (areHeights ? FullHeight : FullCrossFall);
    diagram.ApplyToPolyLine2d(left);
    diagram.ApplyToPolyLine2d(right);

    // From here on the points are in the drawing, so their x is used without the pen's conversion.
    const ProfilePen pen = band.Pen();
    pen.Polyline({{left.front().x, band.Middle()}, {left.back().x, band.Middle()}}, Colour::LightGrey);
    const auto legend = [&, x = left.front().x - band.Millimetres(30)](EdgeText text, double y, int colour) {
        pen.Text(LoadRuviString(text), {x, y}, {band.ValueHeight(), TextHorizontal::Left});
        pen.Polyline({{x - band.Millimetres(12), y}, {x - band.Millimetres(2), y}}, colour);
    };
    legend(EdgeText::LeftEdge, band.top - band.Height() / 4, Colour::Red);
    legend(EdgeText::RightEdge, band.bottom + band.Height() / 4, Colour::Blue);
    pen.Polyline(left, Colour::Red);
    pen.Polyline(right, Colour::Blue);
}

void DrawVpTabelaPrecniSkloni(Band& band) {
    const ProfilePen pen = band.Pen();
    const std::vector<Mark> marks = FindMarks(band.road);
    std::vector<std::string> longest;
    for (const Mark& mark : marks) longest.insert(longest.end(), {StationText(band, mark), FallsText(mark)});
    band.MakeRoom(band.LengthOfLongest(pen, longest));

    // Read after MakeRoom, which moves the bottom and with it the middle.
    const double height = band.ValueHeight(), middle = band.Middle();
    const double textWidth = 1.5 * height;  // with descenders and air
    std::vector<MarkTexts> texts;
    std::vector<LabelRoom> rooms;
    for (const Mark& mark : marks) {
        const double x = pen.X(mark.stac);
        // One percent is drawn as one unit of station: a left fall of 2.5 starts at the top 2.5
        // before the mark.
        pen.Line({pen.X(mark.stac - mark.left), band.top}, {x, middle});
        pen.Line({x, middle}, {pen.X(mark.stac + mark.right), band.bottom});
        pen.Line({x, band.top}, {x, band.bottom});

        const MarkTexts& pair = texts.emplace_back(TextsOf(band, pen, mark));
        // One room for both texts, off the line's centre where the gaps differ. Gaps of 1 and 3
        // with texts 3 wide give a room of 10 whose middle is 1 to the right; the reach below is
        // then 2, which puts the texts at 1 left and 3 right of the line.
        rooms.push_back(
            {x + (pair.rightGap - pair.leftGap) / 2, pair.leftGap + pair.rightGap + 2 * textWidth});
    }
    // Moves each pair as a whole; the lines of the marks are already drawn and stay at their
    // stations.
    band.Spread(rooms);
    for (std::size_t i = 0; i < texts.size(); ++i) {
        const double reach = rooms[i].width / 2 - textWidth;
        pen.TurnedText(texts[i].station, {rooms[i].middle - reach, middle},
                       {height, TextHorizontal::Centre, TextVertical::Bottom});
        pen.TurnedText(texts[i].falls, {rooms[i].middle + reach, middle},
                       {height, TextHorizontal::Centre, TextVertical::Top});
    }
}
