// The frame of the table under the longitudinal profile, and which band fills each row.

#include "model/settings/DesignSettings.h"
#include "platform/os/ShownNames.h"
#include "road/RoadObject.h"
#include "road/profile/ProfileParts.h"
#include "road/profile/bands/Band.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

// Millimetres on paper.
constexpr double TitleColumn = 100;
// Kept on both sides of the longest title, so a title 95 mm long makes the title column 115 mm
// wide.
constexpr double TitleIndent = 10;
constexpr double RightMargin = 50;

// The layers of a band share the prefix from the road's settings. TickPen adds a "2" to this name,
// so a row's layerPart ending in 2 could meet the tick layer of another row.
std::string LayerOf(const Band& band) {
    return band.road.GetNastavitve().GetString(Setting::ProfileLayerPrefix) + band.row.layerPart;
}

// Keeps the order of the road's list, which the bands build on: distances run between neighbours,
// and EndOf takes the last entry as the furthest. The entries point into that list, so it must
// outlive them unchanged.
std::vector<BandSection> ShownSections(const c_RuRdRoadObject& road) {
    std::vector<BandSection> sections;
    for (c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items())
        if (!section.IsAutomatic() && section.GetPosition().IsValid())
            sections.push_back({&section, section.GetPosition().GetStac()});
    return sections;
}

void DrawBand(Band& band) {
    using enum ProfileBand;
    switch (band.row.field) {
        case SectionName:
            return DrawVpTabelaImena(band);
        case SectionSpacing:
            return DrawVpTabelaOddaljenosti(band);
        case SectionStation:
            return DrawVpTabelaStacionaze(band, 100);
        case SectionKilometres:
            // Marks 1000 m apart instead of 100: from a first mark at 0 the names run 0/0, 1/0,
            // 2/0.
            return DrawVpTabelaStacionaze(band, 1000);
        case SectionStation2:
            return DrawVpTabelaStacionaze2(band);
        case SectionTerrainHeight:
            return DrawVpTabelaZemin(band);
        case SectionGradeLineHeight:
            return DrawVpTabelaNiveleta(band);
        case SectionHeightDifference:
            return DrawVpTabelaRazlika(band);
        case WaterLevel:
            return DrawVpTabelaGladina(band);
        case PlanumHeight:
            return DrawVpTabelaPlanum(band);
        case LeftAsphaltEdge2:
            return DrawVpTabelaTockaAsfalta(band, Side::Left, PointId::LaneEdge.left);
        case LeftAsphaltEdge4:
            return DrawVpTabelaTockaAsfalta(band, Side::Left, PointId::FirstWideningEdge.left);
        case LeftAsphaltEdge6:
            return DrawVpTabelaRobAsfalta(band, Side::Left);
        case RightAsphaltEdge3:
            return DrawVpTabelaTockaAsfalta(band, Side::Right, PointId::LaneEdge.right);
        case RightAsphaltEdge5:
            return DrawVpTabelaTockaAsfalta(band, Side::Right, PointId::FirstWideningEdge.right);
        case RightAsphaltEdge7:
            return DrawVpTabelaRobAsfalta(band, Side::Right);
        case Directions:
            return DrawVpTabelaKrivine(band);
        case Grades:
            return DrawVpTabelaSkloni(band);
        case Twist:
            return DrawVpTabelaVijacenje(band);
        case CrossFalls:
            return DrawVpTabelaPrecniSkloni(band);
        // These fields draw nothing inside the row, which still gets its title and frame from
        // DrawVpTabela.
        case None:
        case Station:
        case TerrainHeight:
        case GradeLineHeight:
            return;
    }
}

}  // namespace

ProfilePen Band::Pen(int layerColour) const {
    return {road, view, LayerOf(*this), layerColour, row.textStyle};
}

// Takes neither the row's text style nor a colour from the caller, unlike Pen.
ProfilePen Band::TickPen() const {
    return {road, view, LayerOf(*this) + "2", Colour::White};
}

// Measures at the height in which the band writes its values. Texts 12 and 15 mm long give 16 mm,
// while no texts give 0, without the extra millimetre.
double Band::LengthOfLongest(const ProfilePen& pen, const std::vector<std::string>& texts) const {
    double longest = 0;
    for (const std::string& text : texts) longest = std::max(longest, pen.LengthOf(text, ValueHeight()));
    return texts.empty() ? 0 : longest + Millimetres(1);
}

// The label at an index belongs to the section at the same index. Callers pair the two lists that
// way, so nothing may be dropped or sorted here.
std::vector<LabelRoom> Band::SpreadSections() const {
    std::vector<LabelRoom> labels;
    for (const BandSection& section : sections) labels.push_back(RoomAt(view.GetX(section.stac)));
    Spread(labels);
    return labels;
}

void DrawVpTabela(c_RuRdRoadObject& road, const c_Transform2d& view) {
    double datum = 0, first = 0, last = 0;
    // Without extents the table is still drawn, from height 0 and with its first and last station
    // both at 0.
    if (!road.GetVpExtents(datum, first, last)) datum = first = last = 0;
    const std::vector<BandSection> sections = ShownSections(road);

    const ProfilePen frame(road, view, "VpTabela", Colour::White);
    double titles = frame.Millimetres(TitleColumn);
    // The width is settled over all rows before any is drawn, because they share one left edge.
    for (const c_RuMnVpTableVrstica& row : road.GetVpTabela())
        titles = std::max(titles, frame.LengthOf(ShownName(row.title), frame.Millimetres(row.titleHeight)) +
                                      2 * frame.Millimetres(TitleIndent));
    const double left = frame.X(first) - titles;
    const double right = frame.X(last) + frame.Millimetres(RightMargin);
    double top = view.GetY(datum);
    frame.Line({left, top}, {right, top});
    for (const c_RuMnVpTableVrstica& row : road.GetVpTabela()) {
        // The row height is in centimetres on paper: 1.5 gives 15 mm. A negative one counts by its
        // size, so the rows still run downwards.
        const double height = frame.Millimetres(std::abs(row.rowHeight) * 10);
        Band band{road, row, sections, view, frame.Millimetres(1), top, top - height};
        // The band is passed by reference and may change while it is drawn. Title and frame
        // therefore come afterwards and read its middle and bottom anew.
        DrawBand(band);
        ProfilePen(road, view, frame.GetLayer(), Colour::White, row.textStyle)
            .Text(ShownName(row.title), {left + frame.Millimetres(TitleIndent), band.Middle()},
                  {frame.Millimetres(row.titleHeight), TextHorizontal::Left, TextVertical::Middle});
        frame.Line({left, band.bottom}, {right, band.bottom});
        for (const double x : {left, right}) frame.Line({x, band.bottom}, {x, top});
        // The next row hangs from where this one really ended, which leaves no gap or overlap when
        // a band has changed its bottom.
        top = band.bottom;
    }
}
