// The bands with a tick and a value at each cross section.

#include "host/geometry/PolyLine2d.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "road/profile/bands/Band.h"
#include "road/sections/RoadDefinition.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/stations/WaterLevel.h"

namespace {

// None leaves a section out; an empty text leaves its tick.
using Value = std::optional<std::string>;

// Across the row. Where its text had to give way, it bends to stay beside it.
void DrawTick(const Band& band, const ProfilePen& pen, double stac, double labelX) {
    // The comparison is exact, so even the smallest shift of the label bends the tick.
    const double x = pen.X(stac);
    if (labelX == x) return pen.Line({x, band.top}, {x, band.bottom});
    // In a row of 12 mm the bend takes 1.5 mm at each end, from 16 mm upwards it takes 2 mm.
    const double bend = std::min(band.Millimetres(2), band.Height() / 8);
    pen.Polyline({{x, band.top}, {labelX, band.top - bend}, {labelX, band.bottom + bend}, {x, band.bottom}});
}

// Collects all the values before it draws any, because the longest decides the height of the row
// and the ticks run from top to bottom. Values, texts and labels share the index of their section.
void DrawValues(Band& band, const std::function<Value(const BandSection&)>& valueAt) {
    const ProfilePen pen = band.Pen(), ticks = band.TickPen();
    std::vector<Value> values;
    std::vector<std::string> texts;
    for (const BandSection& section : band.sections) {
        values.push_back(valueAt(section));
        texts.push_back(values.back().value_or(""));
    }
    band.MakeRoom(band.LengthOfLongest(pen, texts));
    // Sections without a value keep their room here, so the labels stay in step with the sections.
    const std::vector<LabelRoom> labels = band.SpreadSections();
    for (std::size_t i = 0; i < labels.size(); ++i) {
        if (!values[i]) continue;
        DrawTick(band, ticks, band.sections[i].stac, labels[i].middle);
        pen.TurnedText(texts[i], {labels[i].middle - band.Millimetres(1), band.Middle()},
                       {band.ValueHeight()});
    }
}

// Of the sections that have heights.
void DrawCalculatedValues(Band& band, const std::function<Value(const c_RuRdPrProfilDef&)>& valueOf,
                          SectionDetail detail = SectionDetail::Surface) {
    // A section that isn't a road's, or whose calculation fails, gets neither value nor tick. The
    // detail says how far EnsurePrecni has to take the calculation before valueOf reads from it.
    DrawValues(band, [&](const BandSection& section) -> Value {
        c_RuRdPrProfilDef* const calculated = c_RuRdPrProfilDef::FromObject(section.definition);
        // While an edit is being followed, sections that have never been calculated are left out
        // instead of holding it up.
        if (!calculated || (band.road.IsFollowingEdit() && calculated->GetDetail() == SectionDetail::None))
            return {};
        return band.road.EnsurePrecni(*calculated, detail) ? valueOf(*calculated) : std::nullopt;
    });
}

// Gives nothing for a missing point as well as for one without a calculated position, so callers
// need no test of their own.
std::optional<double> HeightOf(const c_RuMnPrElemPoint* point) {
    return point && point->IsCalculated() ? std::optional(point->GetPositionRef().y) : std::nullopt;
}

// Under the ballast, or under a road's base course.
std::optional<double> PlanumHeightOf(const c_RuRdPrProfilDef& section) {
    // The calculation is asked only for railways. If it has no reference point, the height of the
    // base course is used as for a road.
    if (AcGePoint2d point;
        section.GetKind() == PrProfilDefKind::Railway && section.GetCalculation()->GetRefTocka(point))
        return point.y;
    return section.GetBaseCourseHeight();
}

}  // namespace

void DrawVpTabelaImena(Band& band) {
    band.Pen(Colour::Red);  // makes the layer, before DrawValues would make it white
    const ProfilePen ordinates = band.TickPen();
    DrawValues(band, [](const BandSection& section) { return section.definition->GetName(); });
    // Links the row with the drawing above it, from the top of the row to the ground, or to the
    // grade line where there is no ground. Sections with neither get no line.
    for (const BandSection& section : band.sections) {
        double height = 0;
        if (band.road.GetVisinaZemina(section.stac, height) ||
            band.road.GetVisinaNivelete(section.stac, height))
            ordinates.Line({ordinates.X(section.stac), band.top}, ordinates.At({section.stac, height}));
    }
}

// A distance belongs to the gap before its section: texts[i] stands between labels i - 1 and i,
// and the first section has only its tick.
void DrawVpTabelaOddaljenosti(Band& band) {
    const ProfilePen pen = band.Pen(), ticks = band.TickPen();
    const double height = band.ValueHeight();
    std::vector<std::string> texts;  // each before its section
    for (std::size_t i = 0; i < band.sections.size(); ++i) {
        const double distance = i == 0 ? 0 : std::abs(band.sections[i].stac - band.sections[i - 1].stac);
        texts.push_back(i == 0 ? "" : band.road.GetUnits().Format(distance, UnitFor::Lengths));
    }
    // Measured as if all the distances were turned, since which of them will lie flat is known
    // only after the spreading.
    band.MakeRoom(band.LengthOfLongest(pen, texts));
    const std::vector<LabelRoom> labels = band.SpreadSections();
    for (std::size_t i = 0; i < labels.size(); ++i) {
        DrawTick(band, ticks, band.sections[i].stac, labels[i].middle);
        if (i == 0) continue;
        // The gap between the labels, not between the stations, because the bent ticks bound the
        // text in the middle of the row.
        const double from = labels[i - 1].middle, to = labels[i].middle;
        const c_Point2d place((from + to) / 2, band.Middle());
        // A text 9 mm long lies flat from a gap of 10 mm upwards; in a narrower one it is turned.
        if (pen.LengthOf(texts[i], height) + band.Millimetres(1) <= to - from) {
            pen.Text(texts[i], place, {height, TextHorizontal::Centre, TextVertical::Bottom});
        } else {
            pen.TurnedText(texts[i], place, {height, TextHorizontal::Centre, TextVertical::Middle});
        }
    }
}

void DrawVpTabelaZemin(Band& band) {
    DrawValues(band, [&](const BandSection& section) -> Value {
        double ground = 0;
        // Where there is no ground the section loses its tick too.
        if (!band.road.GetVisinaZemina(section.stac, ground)) return {};
        return band.road.GetUnits().Format(ground, UnitFor::ProfileValues);
    });
}

void DrawVpTabelaNiveleta(Band& band) {
    DrawValues(band, [&](const BandSection& section) -> Value {
        double grade = 0;
        if (!band.road.GetVisinaNivelete(section.stac, grade)) return {};
        return band.road.GetUnits().FormatKota(grade);
    });
}

void DrawVpTabelaRazlika(Band& band) {
    DrawValues(band, [&](const BandSection& section) -> Value {
        double grade = 0, ground = 0;
        // Needs both heights. The difference is positive where the grade line lies above the
        // ground: 102.5 over 100 gives 2.5.
        if (!band.road.GetVisinaNivelete(section.stac, grade) ||
            !band.road.GetVisinaZemina(section.stac, ground))
            return {};
        return band.road.GetUnits().FormatKota(grade - ground);
    });
}

void DrawVpTabelaGladina(Band& band) {
    DrawValues(band, [](const BandSection& section) {
        // Unlike the ground and the grade line, a missing level gives an empty text, so every
        // section keeps its tick.
        const std::optional<double> level = GetWaterLevel(*section.definition);
        return level ? FormatText("%.2lf", *level) : std::string();
    });
}

void DrawVpTabelaPlanum(Band& band) {
    const auto height = [&](const c_RuRdPrProfilDef& section) -> Value {
        const std::optional<double> planum = PlanumHeightOf(section);
        // Value is spelled out because a plain string and nullopt have no common type in a
        // conditional.
        return planum ? Value(band.road.GetUnits().FormatKota(*planum)) : std::nullopt;
    };
    DrawCalculatedValues(band, height, SectionDetail::Whole);  // the base course comes last
}

// Asks for the surface only, the default detail, which spares the rest of the calculation.
void DrawVpTabelaRobAsfalta(Band& band, Side side) {
    DrawCalculatedValues(band, [&](const c_RuRdPrProfilDef& section) -> Value {
        const std::optional<double> height = section.GetAsphaltEdgeHeight(side);
        return height ? Value(band.road.GetUnits().FormatKota(*height)) : std::nullopt;
    });
}

void DrawVpTabelaTockaAsfalta(Band& band, Side side, int pointId) {
    // The side matters for the choice of carriageway only when the setting is on; otherwise both
    // sides look in the single one.
    const Carriageway outer = !band.road.IsSetting15007On() ? Carriageway::Single
                              : side == Side::Left          ? Carriageway::Left
                                                            : Carriageway::Right;
    DrawCalculatedValues(band, [&](const c_RuRdPrProfilDef& section) -> Value {
        const c_RuMnPrElement* asphalt =
            section.GetProfil().FindElementByName(Type::Carriageways[std::size_t(outer)].surface.left);
        // Without the element, or with an empty one, the section is left out. If only the wanted
        // point is missing or not calculated, its tick stays and the text is empty.
        if (!asphalt || asphalt->GetPointCount() == 0) return {};
        const std::optional<double> height = HeightOf(asphalt->FindPointById(pointId));
        return height ? band.road.GetUnits().FormatKota(*height) : std::string();
    });
}
