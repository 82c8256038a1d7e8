/*
 * Writes the river's axis and its exported sections as the text that a hydraulic program reads.
 * GeometryWriter adds line after line to one string, so WriteHecRasGeo must call its parts in the
 * order of the file: header, stream network, cross sections. The axis, the sections and the points
 * of each surface are all written from last to first, so the sections have to come in along the
 * axis.
 */
#include "river/exchange/GeometryFile.h"

#include "alignment/Alignment.h"
#include "design/objects/DesignObject.h"
#include "host/geometry/CurveUtilities.h"
#include "platform/os/Format.h"
#include "platform/os/Text.h"

namespace {

// Manning's n, which the engineer replaces in the hydraulic program.
constexpr double OverbankRoughness = 0.1;
constexpr double ChannelRoughness = 0.33;

// Metres between the axis's arcs and the centre line, which has straights alone.
constexpr double CentreLineDeviation = 0.01;

class GeometryWriter {
public:
    // The stream's name is taken from HecRasStreamId, so that others who ask for it there get the
    // name that is in the file.
    explicit GeometryWriter(const c_RuMnDesignObject& river)
        : m_stream(HecRasStreamId(river)), m_reach("REACH_" + river.GetName()) {}

    void Header(std::size_t sectionCount) {
        Line("BEGIN HEADER:");
        Line("DTM TYPE: TIN");
        Line("DTM: TIN");
        Line("STREAM LAYER: VexoHecRasRegulacije");
        Line("NUMBER OF REACHES: 1");
        Line("CROSS-SECTION LAYER: VexoHecRasPrecniLayer");
        Line("NUMBER OF CROSS-SECTIONS: %ld", sectionCount);
        Line("UNITS: METRIC");
        Line("END HEADER:");
    }

    void StreamNetwork(const AcGePoint2dArray& axis) {
        Line("BEGIN STREAM NETWORK:");
        if (!axis.empty()) {
            // Point 1 is the end of the axis and point 2 its beginning. The reach leads from 1 to
            // 2, against the axis, and the centre line below has to run the same way.
            Line("ENDPOINT: %.3lf , %.3lf , 1", axis.back().x, axis.back().y);
            Line("ENDPOINT: %.3lf , %.3lf , 2", axis.front().x, axis.front().y);
        }
        Line("REACH:");
        Names();
        Line("FROM POINT: 1");
        Line("TO POINT: 2");
        Line("CENTERLINE:");
        for (auto point = axis.rbegin(); point != axis.rend(); ++point)
            Line("%.3lf , %.3lf", point->x, point->y);
        Line("END:");
        Line("END STREAM NETWORK:");
    }

    void CrossSections(std::span<const ExportedSection> sections) {
        Line("BEGIN CROSS-SECTIONS:");
        // For sections at 100, 250 and 400 this writes 400 and 250 with a reach of 150 each, then
        // 100 with a reach of 100, down to the start of the axis.
        for (std::size_t i = sections.size(); i-- > 0;)
            CrossSection(sections[i], std::abs(sections[i].stac - (i > 0 ? sections[i - 1].stac : 0)));
        Line("END CROSS-SECTIONS:");
    }

    const std::string& GetText() const { return m_text; }

private:
    // The reach leads to the next section downstream.
    void CrossSection(const ExportedSection& section, double reach) {
        Line("CROSS-SECTION:");
        Names();
        Line("STATION: %.3lf", section.stac);
        if (section.banks) {
            Line("");
            // The fractions count from the right end, where the surface line starts too, so the
            // right bank goes first.
            Line("BANK POSITIONS: %.3lf , %.3lf ", section.banks->right, section.banks->left);
            Line("");
        }
        Line("");
        // One length serves for both overbanks and the channel, as it is measured along the axis.
        Line("REACH LENGTHS: %.3lf , %.3lf , %.3lf", reach, reach, reach);
        Line("NVALUES: %.3lf , %.3lf , %.3lf", OverbankRoughness, ChannelRoughness, OverbankRoughness);
        if (section.surface.size() > 1) Surface(section.surface);
        Line("END:");
    }

    // The cut line is the straight one between the two ends, even where the surface bends in the
    // plan. Both begin at the right.
    void Surface(const c_ListHecRasPoints& points) {
        Line("CUT LINE:");
        for (const c_HecRasPoint& end : {points.back(), points.front()})
            Line("%.3lf , %.3lf ", end.place.x, end.place.y);
        Line("SURFACE LINE:");
        for (auto point = points.rbegin(); point != points.rend(); ++point)
            Line("%.3lf , %.3lf, %.3lf ", point->place.x, point->place.y, point->place.z);
    }

    void Names() {
        Line("STREAM ID: %s", m_stream);
        Line("REACH ID: %s", m_reach);
    }

    template <typename... Values>
    void Line(std::string_view format, const Values&... values) {
        // The line end is always the pair of characters, whatever the platform's own is.
        m_text += FormatText(format, values...) + "\r\n";
    }

    std::string m_stream;
    std::string m_reach;
    std::string m_text;
};

}  // namespace

std::string HecRasStreamId(const c_RuMnDesignObject& river) {
    return "STREAM_" + river.GetName();
}

std::string WriteHecRasGeo(const c_RuMnDesignObject& river, std::span<const ExportedSection> sections) {
    AcDbPolyline axis;
    river.GetOs().AddToPolyline(axis);
    GeometryWriter file(river);
    file.Header(sections.size());
    // The file has no arcs, so they are broken into straights that keep within the deviation.
    file.StreamNetwork(ShapeOf(axis, CentreLineDeviation));
    file.CrossSections(sections);
    // Converted in one go at the end, since the river's name may hold letters that the two
    // encodings write differently.
    return FromUtf8(file.GetText(), CodePage::System);
}
