/*
 * Turns the text of a HEC-RAS results file into cross section results and gives their water levels
 * to the sections of a river. Reading goes line by line: the outer loop finds where a section
 * begins and hands the same line reader to the function that reads one section up to its end.
 * Applying first settles which stream name stands for the river, then pairs results and sections
 * by nearest station, and only then changes levels. The pairs point into the caller's results and
 * the river's section list, so both must stay in place meanwhile.
 */
#include "river/exchange/ResultsFile.h"

#include "design/workspace/Workspace.h"
#include "platform/geometry/Curves.h"
#include "platform/os/Format.h"
#include "platform/os/Text.h"
#include "river/RegulationObject.h"
#include "river/WaterLevels.h"
#include "river/exchange/ExportedSection.h"
#include "river/exchange/GeometryFile.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <cmath>

namespace {

// The hydraulic program shortens stations; metres.
constexpr double StationMatch = 0.1;

// And the names of rivers.
constexpr std::size_t KeptOfName = 16;

constexpr std::string_view FloodNamesKey = "PROFILE NAMES:";  // each on a line of its own
constexpr std::string_view StreamKey = "STREAM ID:";
constexpr std::string_view StationKey = "STATION:";
constexpr std::string_view CutLineKey = "CUT LINE:";
constexpr std::string_view ElevationKey = "WATER ELEVATION:";

// Hands out views into the content without copying it, so the content must outlive both this and
// the lines taken from it.
class Lines {
public:
    explicit Lines(std::string_view content) : m_rest(content) {}

    // False at the end.
    bool Next() {
        if (m_rest.empty()) return false;
        // Without a further line break find gives npos, and the last character ends the line
        // instead. For "ab\ncd" the lengths are 3 and then 2. The check for empty above keeps
        // size() - 1 from wrapping round.
        const std::size_t length = std::min(m_rest.find('\n'), m_rest.size() - 1) + 1;
        m_line = Trim(m_rest.substr(0, length));
        m_rest.remove_prefix(length);
        ++m_number;
        return true;
    }

    int GetNumber() const { return m_number; }
    std::string_view Get() const { return m_line; }
    bool Is(std::string_view key) const { return m_line.size() == key.size() && EqualsNoCase(m_line, key); }
    // What follows the key, in a line that begins with it.
    std::optional<std::string_view> After(std::string_view key) const {
        // Case matters here, unlike in Is. A key with nothing after it gives an empty text, not
        // none, which is how a section that wasn't calculated is told from one that lacks the
        // line.
        return m_line.starts_with(key) ? std::optional(Trim(m_line.substr(key.size()))) : std::nullopt;
    }

private:
    std::string_view m_rest;
    std::string_view m_line;
    int m_number = 0;
};

// An interpolated section has a star after its station.
std::optional<double> ReadStation(std::string_view text) {
    // It is enough that the text begins with a number, so the star does no harm. Infinite values
    // and NaN are refused, because stations are subtracted and compared later.
    double stac = 0;
    return ScanReal(text, stac) > 0 && std::isfinite(stac) ? std::optional(stac) : std::nullopt;
}

std::optional<double> ReadFirstElevation(std::string_view list) {
    // "12.5, 13.1" is cut to "12.5". Without a separator find_first_of gives npos and the whole
    // list is taken.
    const std::optional<double> height = ParseReal(list.substr(0, list.find_first_of(", \t")));
    return height && std::isfinite(*height) ? height : std::nullopt;
}

std::string_view WithoutQuotes(std::string_view name) {
    // The size is checked so that a lone quotation mark doesn't count as both the opening and the
    // closing one, which would make size() - 2 wrap round.
    const bool isQuoted = name.size() > 1 && name.starts_with('"') && name.ends_with('"');
    return isQuoted ? name.substr(1, name.size() - 2) : name;
}

std::optional<AcGePoint2d> ReadPoint(std::string_view text) {
    // Without a comma this is the size of the text, y stays empty and the line is no point. That
    // is also how the end of a cut line is recognised.
    const std::size_t comma = std::min(text.find(','), text.size());
    const auto x = ParseReal(Trim(text.substr(0, comma)));
    const auto y = comma < text.size() ? ParseReal(Trim(text.substr(comma + 1))) : std::nullopt;
    const bool isPoint = x && y && std::isfinite(*x) && std::isfinite(*y);
    return isPoint ? std::optional(AcGePoint2d(*x, *y)) : std::nullopt;
}

// None for a damaged one, with the lines at the damage. Other names and extents are passed over. One that
// wasn't calculated has no levels.
std::optional<c_RuRgHecRasCrossSect> ReadHecRasCrossSection(Lines& lines) {
    std::string stream;
    AcGePoint2dArray cutLine;
    bool isInCutLine = false;
    std::optional<double> stac;
    double height = 0;
    int levelCount = 0;
    // The start of another section or the end of them all, met before END:, ends the loop without
    // a result, so a section that was cut off counts as damaged.
    while (lines.Next() && !lines.Is("CROSS-SECTION:") && !lines.Is("END CROSS-SECTIONS:")) {
        const std::optional<AcGePoint2d> point = isInCutLine ? ReadPoint(lines.Get()) : std::nullopt;
        // The cut line lasts as long as lines can be read as points. The first that can't ends it,
        // and that same line is still compared with the keys below.
        isInCutLine = point || lines.Is(CutLineKey);
        if (point) {
            cutLine.push_back(*point);
        } else if (const auto name = lines.After(StreamKey)) {
            stream = ToUtf8(*name, CodePage::System);
        } else if (const auto text = lines.After(StationKey)) {
            // A second one belongs to the next section, whose beginning is lost.
            if (stac) break;
            stac = ReadStation(*text);
            if (!stac) break;
        } else if (const auto list = lines.After(ElevationKey); list && !list->empty()) {
            const std::optional<double> first = ReadFirstElevation(*list);
            if (!first) break;
            height = *first;
            // One more than the commas: "12.5, 13.1, 13.4" gives 3 levels, of which 12.5 is kept.
            // With an empty list the count stays 0, and the caller drops the section.
            levelCount = 1 + int(std::ranges::count(*list, ','));
        } else if (lines.Is("END:")) {
            if (!stac) break;
            return c_RuRgHecRasCrossSect{std::move(stream), *stac, height, levelCount, std::move(cutLine)};
        }
    }
    return {};
}

// A shortened name that ends in a blank has lost that too.
bool Names(std::string_view stream, const c_RuMnDesignObject& river) {
    const std::string own = HecRasStreamId(river);
    // A stream of up to 16 characters is compared with the first 16 of the river's name, a longer
    // one with as many as it has itself. So "Upper Long River" names "Upper Long River North", but
    // "Upper" doesn't.
    const std::size_t kept = std::max(stream.size(), KeptOfName);
    return EqualsNoCase(stream, Trim(std::string_view(own).substr(0, kept)));
}

// Both rivers must be named by the same result, which happens when their names differ only behind
// the part that is compared. The first such river is returned, or an empty text.
std::string FindAlike(std::span<const c_RuRgHecRasCrossSect> results, const c_RuMnDesignObject& river) {
    for (const c_RuMnDesignObject* const object : GetCurrentWorkspace()->GetAllObjects()) {
        const auto namesBoth = [&](const c_RuRgHecRasCrossSect& result) {
            return Names(result.stream, river) && Names(result.stream, *object);
        };
        if (object != &river && object->GetObjectKind() == DesignObjectKind::Regulation &&
            std::ranges::any_of(results, namesBoth))
            return object->GetName();
    }
    return {};
}

struct SectionLevel {
    c_RuMnPrProfilDef* section;
    double stac;
    const c_RuRgHecRasCrossSect* result = nullptr;
    // Begins as the greatest distance allowed and shrinks with each nearer result, so a single
    // comparison tests both the tolerance and the earlier match.
    double distance = StationMatch;  // from that
};

bool IsBeside(const AcGePoint2d& place, const AcGePoint2dArray& line) {
    constexpr double Worth = 1;  // metres
    return AcGePolyline2d(line).closestPoint(place).point.distanceTo(place) > Worth;
}

// The cut line of a section that bends on the land passes its place on the axis, also where nothing has
// changed. So it is compared with the one that would be exported now; either may be longer.
bool LiesBeside(c_RuRgRegulacijaObject& river, c_RuMnPrProfilDef& section, const AcGePoint2dArray& cutLine) {
    // A cut line of fewer than two points tells nothing, and one that passes within a metre of the
    // section's place on the axis is taken to be in place. Only the rest need the costlier export
    // below.
    if (cutLine.size() < 2 || !IsBeside(section.GetPosition().GetPoint(), cutLine)) return false;
    const std::optional<ExportedSection> exported = ExportSection(river, section);
    // With no ground line to compare, the distance from the axis decides alone.
    if (!exported || exported->surface.size() < 2) return true;
    const AcGePoint2dArray now{exported->surface.front().place.plan(), exported->surface.back().place.plan()};
    // Counts how many of the four ends lie off the other line. If one line runs from 0 to 20 and
    // the other from 5 to 15 along it, only the two ends of the longer are off, which is still in
    // place. Moved 5 metres sideways, all four are.
    const int endsBeside = IsBeside(now.front(), cutLine) + IsBeside(now.back(), cutLine) +
                           IsBeside(cutLine.front(), now) + IsBeside(cutLine.back(), now);
    return endsBeside > 2;
}

// The sections above and below a sill stand closer to each other than stations match.
void GiveToNearest(std::vector<SectionLevel>& sections, const c_RuRgHecRasCrossSect& result) {
    const auto distanceTo = [&](const SectionLevel& one) { return std::abs(result.stac - one.stac); };
    const auto nearest = std::ranges::min_element(sections, {}, distanceTo);
    // A result is never passed on to the second nearest section. With sections at 100.00 and
    // 100.04, a result at 100.04 goes to the second with distance 0, and a later one at 100.06 is
    // dropped, as 0.02 isn't nearer. At equal distance the earlier result stays.
    if (nearest == sections.end() || distanceTo(*nearest) >= nearest->distance) return;
    nearest->distance = distanceTo(*nearest);
    nearest->result = &result;
}

std::vector<SectionLevel> ListSections(c_RuRgRegulacijaObject& river) {
    std::vector<SectionLevel> sections;
    for (c_RuMnPrProfilDef& section : river.GetPrProfilDefSeznam().Items()) {
        const bool isOnAxis = section.GetPosition().IsValid();
        // An infinite station is never within reach of a result, so sections off the axis get
        // none, and their position isn't asked for a point later.
        sections.push_back({&section, isOnAxis ? section.GetPosition().GetStac() : INFINITY});
    }
    return sections;
}

// Whether all were calculated where this river's sections are.
bool LieHere(std::span<const c_RuRgHecRasCrossSect> results, std::string_view stream,
             c_RuRgRegulacijaObject& river) {
    std::vector<SectionLevel> sections = ListSections(river);
    for (const c_RuRgHecRasCrossSect& result : results)
        if (EqualsNoCase(result.stream, stream)) GiveToNearest(sections, result);
    std::erase_if(sections, [](const SectionLevel& one) { return !one.result; });
    // The check for empty is needed because all_of is true for an empty list, and a stream that
    // meets no section would seem to lie here. A missing cut line counts against the stream too,
    // since it proves nothing.
    return !sections.empty() && std::ranges::all_of(sections, [&](const SectionLevel& one) {
        return one.result->cutLine.size() > 1 && !LiesBeside(river, *one.section, one.result->cutLine);
    });
}

// The object may have been renamed, so a file that doesn't name it may have it under another name; but not
// under that of another river that lies here too, as a variant does. Of several, the cut lines tell which is
// meant.
std::optional<std::string> FindOtherName(std::span<const c_RuRgHecRasCrossSect> results,
                                         c_RuRgRegulacijaObject& river) {
    const std::vector<std::string> streams = GetStreams(results);
    std::vector<std::string> possible = streams;
    std::erase_if(possible, [&](const std::string& stream) {
        return std::ranges::any_of(
                   GetCurrentWorkspace()->GetAllObjects(),
                   [&](const c_RuMnDesignObject* object) { return Names(stream, *object); }) ||
               (streams.size() > 1 && !LieHere(results, stream, river));
    });
    // If several names remain the choice would be a guess, so none is made. A single stream in the
    // file isn't tested for its place, only for being the name of an object in the workspace.
    return possible.size() == 1 ? std::optional(possible.front()) : std::nullopt;
}

}  // namespace

HecRasResults ReadHecRasCrossSections(std::string_view content) {
    HecRasResults results;
    bool isAmongSections = false, areNamesNext = false;
    for (Lines lines(content); lines.Next();) {
        // The flag set by one line is used up by the next, so only the line right after the key is
        // read as a name.
        if (std::exchange(areNamesNext, lines.Is(FloodNamesKey)))
            results.firstFlood = ToUtf8(WithoutQuotes(lines.Get()), CodePage::System);
        if (lines.Is("BEGIN CROSS-SECTIONS:")) isAmongSections = true;
        if (lines.Is("END CROSS-SECTIONS:")) isAmongSections = false;
        if (!isAmongSections) continue;

        // The reader below consumes a section's own elevation line, so one that turns up here
        // belongs to no section.
        if (lines.After(ElevationKey)) return {{}, lines.GetNumber()};  // of a section without a beginning
        if (!lines.Is("CROSS-SECTION:")) continue;
        const std::optional<c_RuRgHecRasCrossSect> section = ReadHecRasCrossSection(lines);
        // Drops the sections read so far as well, so that a damaged file can't be applied in part.
        if (!section) return {{}, lines.GetNumber()};
        if (section->levelCount > 0) results.sections.push_back(*section);
    }
    return results;
}

// Names that differ only in case count as one, in the spelling met first. Sections without a name
// add an empty one.
std::vector<std::string> GetStreams(std::span<const c_RuRgHecRasCrossSect> results) {
    std::vector<std::string> streams;
    for (const c_RuRgHecRasCrossSect& result : results)
        if (std::ranges::none_of(
                streams, [&](const std::string& known) { return EqualsNoCase(known, result.stream); }))
            streams.push_back(result.stream);
    return streams;
}

std::optional<AppliedLevels> ApplyHecRasWaterElevations(c_RuRgRegulacijaObject& river,
                                                        std::span<const c_RuRgHecRasCrossSect> results) {
    const auto isNamed = [&](const c_RuRgHecRasCrossSect& result) { return Names(result.stream, river); };
    // Another name is looked for only when no result names the river itself.
    const std::optional<std::string> otherName =
        std::ranges::any_of(results, isNamed) ? std::nullopt : FindOtherName(results, river);
    std::vector<SectionLevel> sections = ListSections(river);
    for (const c_RuRgHecRasCrossSect& result : results)
        if (otherName ? EqualsNoCase(result.stream, *otherName) : isNamed(result))
            GiveToNearest(sections, result);

    // Returns before any level is set, which keeps the old levels when nothing fits.
    if (std::ranges::none_of(sections, &SectionLevel::result)) return std::nullopt;
    AppliedLevels applied;
    applied.alike = FindAlike(results, river);
    for (const auto& [section, stac, result, distance] : sections) {
        if (!result) applied.without.push_back(section);
        if (result && LiesBeside(river, *section, result->cutLine)) applied.elsewhere.push_back(section);
        // A section without a result loses the level it had, and one that had none isn't touched.
        // Levels calculated elsewhere are set all the same and only reported.
        if (result || GetWaterLevel(*section))
            SetWaterLevel(river, *section, result ? std::optional(result->waterElevation) : std::nullopt);
    }
    return applied;
}
