// The imports that take one line at a time.

#include "road/import/TextImport.h"

#include "alignment/Alignment.h"
#include "alignment/ground/TerrainLine.h"
#include "alignment/positions/AxisCrossing.h"
#include "alignment/route/StationFormat.h"
#include "design/objects/DesignObject.h"
#include "host/prompts/EditorInterface.h"
#include "host/text/Characters.h"
#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "platform/os/Text.h"
#include "road/RoadObject.h"
#include "road/drawing/DrawnSections.h"
#include "road/import/GroundOfCopies.h"
#include "road/import/GroundOfOthers.h"
#include "road/import/NamedProfiles.h"
#include "road/sections/RoadDefinition.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/stations/AutomaticSections.h"
#include "xsection/stations/ListedMeasures.h"
#include "xsection/stations/StationList.h"

#include <map>
#include <set>

namespace {

constexpr std::size_t LongestListedName = 511;

// Tabs and other control characters count too. The parameter is unsigned so that bytes from 128
// up, as in accented letters, don't turn negative and pass for blanks.
bool IsBlank(unsigned char c) {
    return c <= ' ';
}

// Where the "(s=" stands that a railway's track begins with; npos without one.
std::size_t FindTrack(std::string_view line) {
    // The last bracket counts, so a name may have brackets of its own: "P (a) (s=1200" gives the
    // second one. When "s=" doesn't follow the last bracket there is no track, whatever an earlier
    // bracket holds.
    const std::size_t bracket = line.rfind('(');
    if (bracket == line.npos) return bracket;
    std::string_view rest = line.substr(bracket + 1);
    for (const char sign : {'s', '='}) {
        // Trimming before each sign lets "( s = " pass as well as "(s=".
        rest = Trim(rest);
        if (!rest.starts_with(sign)) return line.npos;
        rest.remove_prefix(1);
    }
    return bracket;
}

// How long the name in quotation marks is that a line begins with, and those with it; 0 without one.
std::size_t LengthOfQuotedName(std::string_view line) {
    if (line.empty() || !IsQuote(line[0])) return 0;
    // The name closes with the same mark that opened it, and a blank has to follow. `"P 5" 1200`
    // gives 5, both marks included. An empty pair of marks, or a closing mark that ends the line,
    // gives 0, and the line is then taken apart as one without quotation marks.
    const std::size_t end = line.find(line[0], 1);
    return end != line.npos && end > 1 && end + 1 < line.size() && IsBlank(line[end + 1]) ? end + 1 : 0;
}

// Takes a line of a list of sections apart. Blanks may stand before everything.
class ListedSection {
public:
    // Only a view of the line is kept in m_rest, so this object mustn't be used after the text it
    // was given has changed or gone. The constructor takes the name off the front and leaves the
    // numbers to ReadStation and Read.
    explicit ListedSection(std::string_view line) : m_rest(Trim(line)) {
        if (const std::size_t quoted = LengthOfQuotedName(m_rest); quoted > 0) {
            name = FirstCharacters(Trim(m_rest.substr(1, quoted - 2)), LongestListedName);
            m_rest.remove_prefix(quoted);
            // The marks leave no doubt where the name ends, so hasTwoNumbers stays false.
            return;
        }
        // Without a better sign the name is the first word. The tab may move this end further, and
        // the track is looked at last because it outranks both.
        std::size_t end = std::ranges::find_if(m_rest, IsBlank) - m_rest.begin();
        // A name of several words ends where its track begins, or at the tab before its station.
        const std::size_t track = FindTrack(m_rest);
        const std::size_t tab = m_rest.find('\t');
        if (tab != std::string_view::npos && IsWholeName(m_rest.substr(0, tab))) {
            const std::string_view behind = Trim(m_rest.substr(tab));
            double number = 0;
            // The tab parts the name only if a number stands behind it, so "Bridge north", a tab
            // and "1200.0" gives the name "Bridge north" rather than "Bridge".
            if (ScanReal(behind, number) > 0) end = tab;
        }
        if (track != std::string_view::npos && track > 0) end = track;
        name = FirstCharacters(Trim(m_rest.substr(0, end)), LongestListedName);
        m_rest.remove_prefix(end);
        // From "P 5 1200" the name is "P" and the rest " 5 1200". The station would be read as 5
        // although "P 5" at 1200 may be meant, and this flag lets the import tell the user.
        hasTwoNumbers = HasTwoNumbers(m_rest);
    }

    // Tries the next word as a station in the user's notation, then as a plain number. When a
    // bracket stands there instead, m_rest stays where it is, and the caller can go on with
    // Read("(s=").
    bool ReadStation(const c_RuMnUnits& units, double& station) {
        const std::string_view rest = Trim(m_rest);
        const std::string_view word(rest.begin(), std::ranges::find_if(rest, IsBlank));
        const std::optional<double> whole = ReadStationInMetres(units, word);
        if (whole) station = *whole;
        return whole || Read("", station);
    }

    // A number after those signs.
    bool Read(std::string_view signs, double& number) {
        // Blanks may stand before each sign. Signs that matched are gone from m_rest even if a
        // later one fails, so a failed Read can't be repeated from the same place.
        for (const char sign : signs) {
            m_rest = Trim(m_rest);
            if (!m_rest.starts_with(sign)) return false;
            m_rest.remove_prefix(1);
        }
        const std::size_t length = ScanReal(m_rest, number);
        if (length == 0) return false;
        m_rest.remove_prefix(length);
        // A decimal comma, or a station that can't be read.
        isCutShort = m_rest.size() > 1 && (m_rest[0] == ',' || m_rest[0] == '+') && m_rest[1] >= '0' &&
                     m_rest[1] <= '9';
        return !isCutShort && std::isfinite(number);
    }

    std::string name;
    bool isCutShort = false;
    // Only blanks part them from the name, whose last word the first of them may be.
    bool hasTwoNumbers = false;

private:
    // Looks ahead on its own copy of the view, so m_rest isn't used up. The gap before each number
    // has to begin with a space: a tab there parts the columns, and the name's end isn't in doubt.
    static bool HasTwoNumbers(std::string_view rest) {
        double number = 0;
        for (int i = 0; i < 2; ++i) {
            if (!rest.starts_with(' ')) return false;
            rest = Trim(rest);
            const std::size_t length = ScanReal(rest, number);
            if (length == 0) return false;
            rest.remove_prefix(length);
        }
        return true;
    }

    std::string_view m_rest;
};

// As one that is added by hand, it has the terrain's ground until it gets a survey of its own.
c_RuMnPrProfilDef* AddOnTerrain(c_RuMnPrProfilDefSeznam& sections, const std::string& name, double stac) {
    c_RuMnPrProfilDef* const added = sections.GetAt(sections.AddNamedAtStac(name, stac));
    if (!added) return nullptr;
    added->SetTerrainFromSurface(true);
    added->SetTerrainFromNearPoints(true);
    return added;
}

// One of that name may stand beside: it goes there, unless its ground was surveyed where it is. A section
// that the program has made there gets the name. Null beyond the axis.
c_RuMnPrProfilDef* AddOrName(c_RuMnDesignObject& object, const std::string& name, double stac,
                             const DoneSections& listed) {
    c_RuMnPrProfilDefSeznam& sections = object.GetPrProfilDefSeznam();
    // The name is looked for first and the station only after that, so a list read again finds its
    // sections instead of adding them twice.
    if (c_RuMnPrProfilDef* const beside = FindByNameBeside(object, name, stac, listed)) {
        double there = 0;
        const bool isThere = beside->GetStac(there) && std::abs(there - stac) < sections.SameSurveyedStation;
        // A section that keeps its surveyed ground is returned with its old station, which then
        // differs from the one in the list.
        if (!isThere && !beside->HasFlags(PrProfilDefFlag::TerrainFromPoints))
            MoveToPlace(object, *beside, stac);
        return beside;
    }
    int next = -1;
    c_RuMnPrProfilDef* const there =
        sections.GetAt(sections.FindByStac(stac, next, sections.SameSurveyedStation));
    if (!there || there->IsAutomatic()) return AddOnTerrain(sections, name, stac);
    // A name given by the user stays, and the section comes back under it. The caller therefore
    // has to compare the names to learn whether the place was taken.
    if (!there->HasFlags(PrProfilDefFlag::NamedByUser)) {
        there->SetFlags(there->GetFlags() | PrProfilDefFlag::NamedByUser);
        there->SetName(name);
    }
    return there;
}

// In ascending order; of points beside the axis, those of their feet.
std::vector<double> StationsOf(const c_RuTrTockaIdArray& ids, const c_RuMnAlignment& axis) {
    AcGePoint2dArray places;
    GetZeminApp()->GetDatabase().GetTockePoints2d(ids, places);
    std::vector<double> stations;
    for (const AcGePoint2d& place : places) {
        // Points that have no station on the axis drop out, so the result may be shorter than
        // `ids` and its places don't match theirs.
        c_Point2d foot;
        double stac = 0;
        if (axis.GetStacAtPoint(place, foot, stac)) stations.push_back(stac);
    }
    std::ranges::sort(stations);
    return stations;
}

// Those of the former survey that lie where the new one was made. At its ends it counts for half of the way
// to its next point.
c_RuTrTockaIdArray FindReplaced(const c_RuTrTockaIdArray& former, const c_RuTrTockaIdArray& surveyed,
                                const c_RuMnAlignment& axis) {
    const std::vector<double> stations = StationsOf(surveyed, axis);
    // A single station gives no spacing to measure the ends by, so nothing is replaced then.
    if (stations.size() < 2) return {};
    // New points at 100, 120 and 160 reach from 90 to 180: half of 20 before the first and half of
    // 40 behind the last. A former point at 95 goes, and one exactly at 90 stays.
    const double first = stations[0] - (stations[1] - stations[0]) / 2,
                 last = stations.back() + (stations.back() - *(stations.end() - 2)) / 2;
    c_RuTrTockaIdArray replaced;
    for (const c_RuTrTockaId& id : former) {
        // Asked for one point at a time, because StationsOf sorts and drops and couldn't say which
        // id a station belongs to. A former point off the axis has no station and stays.
        const std::vector<double> place = StationsOf({id}, axis);
        if (!place.empty() && place[0] > first && place[0] < last) replaced.push_back(id);
    }
    return replaced;
}

// `placeOf` gives the point of a line that has the values, if it has one.
int ImportTerrainLine(c_RuMnDesignObject& object, std::string_view path, const c_DataDescArray& columns,
                      bool needsHeight,
                      const std::function<std::optional<AcGePoint3d>(const SurveyRecord&)>& placeOf) {
    // Both forms of the terrain line run through here. Without needsHeight a record's `first` is a
    // station and `second` its height; with it they are X and Y, and the height is a third value.
    // The object's terrain line is touched only once the file has given at least one point.
    SurveyFile file(path, object.GetUnits());
    if (!file.Open()) return ImportFailure::CannotOpen;
    if (columns.empty()) return ImportFailure::NoColumns;

    // All lines are parsed before the first is used, and what counts as not measured is asked in a
    // second pass.
    std::vector<SurveyRecord> records;
    for (SurveyRecord record; file.ReadLine();) {
        file.ParseVpZeminLine(columns, record);
        if (record.first && record.second && (!needsHeight || record.height))
            records.push_back(record);
        else
            file.PassLineOver(record);
    }
    // Made before any point is added and asked only after the last change, so that it spans the
    // whole import.
    const GroundOfOthers others(object);
    int count = 0;
    c_RuTrTockaIdArray ids;
    for (const SurveyRecord& record : records) {
        if (file.IsNotMeasured(needsHeight ? *record.height : *record.second)) {
            file.LeaveOut(ImportText::HeightsNotMeasured, record.line);
            continue;
        }
        // Counted before the place is known, so lines off the axis are in the result. Of ten lines
        // with one not measured and two off the axis, the count is 9 and seven points are added.
        ++count;
        const std::optional<AcGePoint3d> point = placeOf(record);
        if (!point) {
            file.LeaveOut(ImportText::PointsOffAxis, record.line);
            continue;
        }
        AddSurveyedPoint(ids, *point, record);
    }
    if (ids.empty()) return count;
    // Has to come before ClearPoints, after which the terrain line no longer knows its former
    // points.
    const c_RuTrTockaIdArray replaced =
        FindReplaced(object.GetVpZemin().GetIncludedIds(), ids, object.GetOs());
    object.GetVpZemin().ClearPoints();
    object.GetVpZemin().SetPoints(ids);
    // A point of the new line that a section also has among its added points is kept as levelled.
    // The lookup's result is used without a check, which relies on the ids just put into the line
    // being in the database.
    const std::set<c_RuTrTockaId> levelled(ids.begin(), ids.end());
    for (const c_RuMnPrProfilDef& section : object.GetPrProfilDefSeznam().Items())
        for (const c_RuTrTockaId& id : section.GetAddedPoints())
            if (levelled.contains(id))
                object.GetVpZemin().KeepLevelled(*GetZeminApp()->GetDatabase().FindTocka(id));
    // Uses the replaced points together with the new ones, so it runs before those are removed.
    RenewInFileSurvey(replaced, ids);
    RemoveFormerSurvey(replaced);
    object.MarkChanged();
    file.Tell(ImportText::TerrainChanged, others.FindChanged());
    return count;
}

// What the user has built beside the track. To be called before a list moves that aside.
void LetAllGoWithTrack(c_RuMnDesignObject& object) {
    for (c_RuMnPrProfilDef& section : object.GetPrProfilDefSeznam().Items())
        if (section.HoldsUserWork()) TieToGradeLine(section);
}

// The drawn sections of former lists. A picture whose section goes shows the one that has its name in the new
// list.
class PicturesOfFormer {
public:
    PicturesOfFormer(c_RuMnDesignObject& object, const std::vector<ListedPlace>& places) {
        auto* const road = places.empty() ? nullptr : dynamic_cast<c_RuRdRoadObject*>(&object);
        // For a list without former tracks, or an object that isn't a road, m_drawn stays null and
        // GoOn does nothing.
        if (!road) return;
        road->GetDrawnSections().ListEarlier();
        m_drawn = &road->GetPrecniToRedrawList();
        // The id is read while the section still exists. GoOn works from ids, names and stations
        // alone and doesn't follow place.section, which may have gone by then.
        for (const ListedPlace& place : places) m_places.emplace(place.section->GetId(), place);
    }

    void GoOn(const ListedSections& listed) const {
        if (!m_drawn) return;
        for (c_RuMnPrecniToRedraw& drawn : *m_drawn) {
            const auto former = m_places.find(drawn.definition.GetId());
            // A picture whose section can still be found is left as it is.
            if (former == m_places.end() || drawn.GetProfilDef()) continue;
            const c_RuMnPrProfilDef* const successor = FindSuccessor(former->second, listed);
            // A successor that already has a picture is passed over, so that it isn't drawn twice.
            if (!successor || IsDrawn(*successor)) continue;
            drawn.definition.SetObject(successor);
            drawn.isOld = true;
        }
    }

private:
    // The names of main points come again in each curve.
    static const c_RuMnPrProfilDef* FindSuccessor(const ListedPlace& former, const ListedSections& listed) {
        // Takes the nearest section of the same name, regardless of case. With two of that name at
        // 100 and 900, a picture from 850 goes to the one at 900. Of two equally far away the
        // first met stays.
        const c_RuMnPrProfilDef* nearest = nullptr;
        double distance = INFINITY;
        for (const auto& [section, name] : listed) {
            double stac = 0;
            if (!EqualsNoCase(name, former.name) || !section->GetStac(stac)) continue;
            if (std::abs(stac - former.stac) >= distance) continue;
            distance = std::abs(stac - former.stac);
            nearest = section;
        }
        return nearest;
    }

    bool IsDrawn(const c_RuMnPrProfilDef& section) const {
        // Needs m_drawn to be set, which GoOn has checked before it asks.
        return std::ranges::find(*m_drawn, &section, &c_RuMnPrecniToRedraw::GetProfilDef) != m_drawn->end();
    }

    c_RuMnPrecniToRedrawList* m_drawn = nullptr;
    std::map<c_RuMnBaseObjectId, ListedPlace> m_places;
};

// Of what the curves give as well, how much the list has more or less, in metres.
double DifferenceFromPlan(const ListedSections& listed) {
    double most = 0;
    for (const auto& [section, name] : listed) {
        const auto* const measured = dynamic_cast<const MeasuredSection*>(section);
        double stac = 0;
        if (!measured || !section->GetStac(stac)) continue;
        const OwnMeasures own = measured->GetOwnMeasures();
        const std::vector<double> planned = measured->GetPlannedMeasuresAt(stac);
        // A planned 0 is skipped, as there is nothing to compare with, and so is a measure the
        // section has none of its own for. An own 0.080 beside a planned 0.075 gives 0.005. Both
        // lists have to be in the same order, with `planned` at least as long as `own`.
        for (std::size_t i = 0; i < own.size(); ++i)
            if (own[i] && planned[i] != 0) most = std::max(most, std::abs(*own[i] - planned[i]));
    }
    return most;
}

std::vector<std::optional<c_Point2d>> FindCrossings(const c_RuMnAlignment& axis,
                                                    const std::vector<NamedProfiles::Profile>& profiles) {
    // One entry for each profile, in the same order, since the caller matches the results by
    // index.
    std::vector<std::optional<c_Point2d>> crossings;
    for (const NamedProfiles::Profile& profile : profiles) {
        AcGePoint2dArray points;
        for (const SectionPoint& point : profile.points) points.push_back(point.place.plan());
        crossings.push_back(FindCrossingWithAxis(axis, points));
    }
    return crossings;
}

void TellOfFormerList(const c_RuMnUnits& units, const ListedPlace& first, const ListedPlace& last) {
    GetEditorInterface().Prompt(FormatText(LoadRuviString(ImportText::TracksInDoubt), first.name,
                                           units.FormatStacValue(first.stac), last.name,
                                           units.FormatStacValue(last.stac)));
}

}  // namespace

int ImportPrecniSeznam(c_RuMnDesignObject& object, std::string_view path) {
    SurveyFile file(path, object.GetUnits());
    if (!file.Open()) return ImportFailure::CannotOpen;

    // Taken before the first line is read, because the loop renames and moves sections and
    // overwrites tracks; later the former list couldn't be told from the new one.
    const std::vector<ListedPlace> formerTracks = FindListedPlaces(object.GetPrProfilDefSeznam());
    // `listed` has every section that a line was accepted for, `tracks` only those that got a
    // track, with the name from the list. The steps behind the loop go by `tracks`.
    DoneSections listed;
    ListedSections tracks;
    const bool isRailway = object.GetObjectKind() == DesignObjectKind::Railway;
    int count = 0;
    while (file.ReadLine()) {
        ListedSection line(file.GetLine());
        double stac = 0, cant = 0, offset = 0;
        const bool isPlain = line.ReadStation(object.GetUnits(), stac);
        // The three reads use up the line from left to right, so s, h and e have to come in this
        // order, and the first that fails ends the attempt.
        const bool hasTrack = !isPlain && isRailway && line.Read("(s=", stac) && line.Read(",h=", cant) &&
                              line.Read(",e=", offset);
        if (!isPlain && !hasTrack) {
            // With "h = 80,5" the cant stops at 80 before a decimal comma. Such a line is refused,
            // apart from those that merely have another form.
            if (line.isCutShort)
                file.RefuseLine();
            else
                file.PassLineOver({});
            continue;
        }
        c_RuMnPrProfilDef* const section =
            AddOrName(object, line.name, object.SubtractStacOffset(stac), listed);
        // One of another name that stands there has the track all the same, unless it's another line's.
        const bool isTaken = section && !EqualsNoCase(section->GetName(), line.name) &&
                             (!hasTrack || listed.contains(section));
        if (!section || isTaken) {
            file.LeaveOut(section ? ImportText::StationsTaken : ImportText::SectionsOffAxis,
                          Trim(file.GetLine()));
            continue;
        }
        ++count;
        // Only a notice: the section is entered all the same, with the first number as its
        // station.
        if (isPlain && line.hasTwoNumbers) file.LeaveOut(ImportText::NumbersInDoubt, Trim(file.GetLine()));
        listed.insert(section);
        if (c_RuRdPrProfilDef* ofRoad = c_RuRdPrProfilDef::FromObject(section); ofRoad && hasTrack) {
            // Done once, at the first track and before it is set, while the user's work still lies
            // where the old track had it. A list with stations alone doesn't come here.
            if (tracks.empty()) LetAllGoWithTrack(object);
            // The list has the cant in millimetres, so 80 becomes 0.08 m; the offset is in metres
            // already.
            ofRoad->SetImportedTrack(cant / 1000, offset);
            // The section keeps its own name, and the flag records that its measures were listed
            // under another.
            if (!EqualsNoCase(section->GetName(), line.name))
                section->SetFlags(section->GetFlags() | PrProfilDefFlag::HasMeasuresOfAnother);
            tracks.emplace(section, line.name);
        }
    }
    // The order counts: the pictures note their sections' ids before the former measures are
    // forgotten, and go over to successors only afterwards.
    const PicturesOfFormer pictures(object, formerTracks);
    for (const auto& former : ForgetFormerMeasures(object.GetPrProfilDefSeznam(), formerTracks, tracks))
        TellOfFormerList(object.GetUnits(), former.front(), former.back());
    pictures.GoOn(tracks);
    const auto different = RunListedMeasuresThrough(object.GetPrProfilDefSeznam(), tracks);
    if (!different.empty())
        GetEditorInterface().Prompt(FormatText(LoadRuviString(ImportText::TracksKept), std::ssize(different),
                                               different.front()->GetName(), different.back()->GetName()));
    // In metres. A difference of 0.0025 passes as rounding, while 0.005 is told to the user as 5
    // mm.
    constexpr double Noticeable = 0.003;  // lists are rounded
    if (const double difference = DifferenceFromPlan(tracks); difference > Noticeable)
        GetEditorInterface().Prompt(FormatText(LoadRuviString(ImportText::CantOfCurves), 1000 * difference));
    if (count > 0) object.MarkChanged();
    return count;
}

int ImportPrecniXYZ(c_RuMnDesignObject& object, std::string_view path, const c_DataDescArray& columns) {
    SurveyFile file(path, object.GetUnits());
    if (!file.Open()) return ImportFailure::CannotOpen;
    if (columns.empty()) return ImportFailure::NoColumns;

    std::vector<SurveyRecord> records;
    for (SurveyRecord record; file.ReadLine();) {
        file.ParsePrecniLine(columns, record);
        // A point needs its name and all three coordinates, and the next loop reads these values
        // without asking again.
        if (record.name && record.first && record.second && record.height)
            records.push_back(record);
        else
            file.PassLineOver(record);
    }
    NamedProfiles profiles;
    for (SurveyRecord& record : records) {
        if (file.IsNotMeasured(*record.height)) {
            file.LeaveOut(ImportText::HeightsNotMeasured, record.line);
            continue;
        }
        // The name is the section's, not the point's.
        const std::string name = *std::exchange(record.name, std::nullopt);
        profiles.Add(name, {{*record.first, *record.second, *record.height}, record});
    }
    std::vector<NamedProfiles::Profile> parted = profiles.Part(object.GetOs());
    // Looked up before any new point is added. An original belongs to the profile with the same
    // index, so `parted` mustn't be reordered or shortened after this.
    const auto originals = FindOriginals(object, FindCrossings(object.GetOs(), parted));
    // A loop of its own, so that each profile is compared before the points of any of them go into
    // the surface.
    for (const NamedProfiles::Profile& profile : parted)
        CompareWithTerrain(file, profile.name, profile.points);
    int count = 0;
    SurveyedSections sections(object);
    for (std::size_t i = 0; i < parted.size(); ++i) {
        // These names refer into `parted`. The points are moved out by AddPoints, so only the name
        // and the two flags can be used after that.
        auto& [name, points, isRepeated, isScattered] = parted[i];
        const ProfileGround ground = originals[i] ? ProfileGround::OfCopy : ProfileGround::OfSection;
        const c_RuTrTockaIdArray ids = sections.AddPoints(name, std::move(points), ground);
        if (ids.empty()) continue;
        // The points of a copy stay out of the surface, which takes only those of a section with
        // ground of its own.
        if (ground == ProfileGround::OfSection)
            GetZeminApp()->AddNizToPovrsina(object.GetDefaultPovrsinaId(), SkupNizovType::FromCrossSections,
                                            ids);
        const std::optional<c_Point2d> place = object.GetPrProfilDefSeznam().FindAxisCrossing(ids);
        // A profile that doesn't cross the axis is passed with a null place. When a reason comes
        // back the profile isn't counted, though points of its own ground have joined the surface
        // by then.
        if (const std::optional<ImportText> reason = sections.Add(name, place ? &*place : nullptr, ids)) {
            file.LeaveOut(*reason, name);
            continue;
        }
        ++count;
        // A copy whose profile differs from the original's is reported under the original's name.
        if (originals[i] && !HasSameProfile(*originals[i], ids))
            file.LeaveOut(ImportText::TerrainKept, originals[i]->GetName());
        if (isRepeated) file.LeaveOut(ImportText::NamesRepeated, name);
        if (isScattered) file.LeaveOut(ImportText::PointsScattered, name);
    }
    sections.RenewOnAxis();
    // The user learns the number of sections here, since the caller only gets 0 or a negative
    // failure.
    file.ShowSectionsRead(count, sections.Finish(file));
    return 0;
}

int ImportVpZemin(c_RuMnDesignObject& object, std::string_view path, const c_DataDescArray& columns) {
    return ImportTerrainLine(
        object, path, columns, false, [&](const SurveyRecord& record) -> std::optional<AcGePoint3d> {
            c_Point2d point;
            // A station beyond the axis gives no point, and the line is then reported as off the
            // axis.
            if (!object.GetOs().GetPointAtStac(object.SubtractStacOffset(*record.first), point)) return {};
            return AcGePoint3d{point.x, point.y, *record.second};
        });
}

int ImportVpZemin2(c_RuMnDesignObject& object, std::string_view path, const c_DataDescArray& columns) {
    // Each record gives a point, so none is left out here for lying off the axis. Reading the
    // height unchecked relies on needsHeight being true.
    return ImportTerrainLine(object, path, columns, true, [](const SurveyRecord& record) {
        return AcGePoint3d{*record.first, *record.second, *record.height};
    });
}
