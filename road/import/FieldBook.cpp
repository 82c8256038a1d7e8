// The import of cross sections from a field book.

#include "alignment/Alignment.h"
#include "alignment/ground/TerrainLine.h"
#include "design/objects/DesignObject.h"
#include "platform/os/Text.h"
#include "road/import/GroundOfCopies.h"
#include "road/import/SurveyedSections.h"
#include "road/import/TextImport.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <map>

namespace {

using Header = FieldBookForm::Header;
using Offsets = FieldBookForm::Offsets;
using Heights = FieldBookForm::Heights;

// Where a section stands, and the direction of the axis there.
struct Place {
    c_Point2d point;
    double direction = 0;
};

// Whether a section's header is one of its points.
enum class Doubt { None, Slight, Sure };

// A section as it is written, and what the road has there.
struct Page {
    std::string marker;  // its line
    std::string title;   // the header's line
    SurveyRecord header;
    SurveyRecord asPoint;       // what the same line says if it is read as a point
    SurveyRecord besideMarker;  // what the marker's line says if it is read as a header
    std::vector<SurveyRecord> points = {};
    std::optional<Place> place = {};
    std::optional<ImportText> fault = {};  // for which the section is left out
    Doubt doubt = Doubt::None;
    std::vector<SectionPoint> ground = {};
    const c_RuMnDesignObject* original = nullptr;  // whose terrain it is, when the road is a copy

    ProfileGround GetGround() const { return original ? ProfileGround::OfCopy : ProfileGround::OfTerrain; }
};

// Whether the header says what finds the place.
bool HasPlace(const SurveyRecord& header, Header kind) {
    if (kind == Header::Name) return header.name.has_value();
    return header.first && (kind == Header::Station || header.second);
}

std::vector<Page> ReadPages(SurveyFile& file, const FieldBookForm& form, const c_DataDescArray& headerColumns,
                            const c_DataDescArray& pointColumns) {
    // Without one of its points, all that follow it in such a section would be wrong.
    const bool isChain = form.offsets == Offsets::FromPrevious || form.heights == Heights::AbovePrevious;
    enum { Marker, HeaderLine, PointLine } awaited = Marker;
    std::string marker;
    std::vector<Page> pages;
    for (SurveyRecord record; file.ReadLine();) {
        const std::string line(Trim(file.GetLine()));
        if (line.starts_with(form.marker)) {
            awaited = HeaderLine;
            marker = line;
        } else if (marker.empty() && !line.empty()) {
            file.LeaveOut(ImportText::LinesBeforeMarker, line);
        } else if (awaited == HeaderLine) {
            awaited = PointLine;
            if (file.ParsePrecniLine(headerColumns, record) < 0) record = {};
            pages.push_back({marker, line, record, file.TryPrecniLine(line, pointColumns),
                             file.TryPrecniLine(marker.substr(form.marker.size()), headerColumns)});
        } else if (awaited == PointLine) {
            if (file.ParsePrecniLine(pointColumns, record) >= 0 && record.first)
                pages.back().points.push_back(record);
            else
                file.PassLineOver(record);
            if (isChain && record.isRefused) {
                file.LeaveOut(ImportText::SectionsMisread, pages.back().title);
                pages.pop_back();
                awaited = Marker;
            }
        }
    }
    return pages;
}

std::optional<Place> FindPlace(const c_RuMnDesignObject& object, Header kind, const SurveyRecord& header) {
    if (!HasPlace(header, kind)) return std::nullopt;
    const c_RuMnAlignment& axis = object.GetOs();
    Place place;
    bool isFound = false;
    if (kind == Header::Name) {
        const c_RuMnPrProfilDef* const named = object.GetPrProfilDefSeznam().FindByName(*header.name);
        isFound = named && named->GetPlanPoint(place.point) && named->GetPositionValue(place.direction);
    } else if (kind == Header::Station) {
        isFound =
            axis.GetPointAtStac(object.SubtractStacOffset(*header.first), place.point, &place.direction);
    } else {
        place.point = {*header.first, *header.second};
        c_Point2d foot;
        double stac = 0;
        isFound =
            axis.GetStacAtPoint(place.point, foot, stac) && axis.GetPointAtStac(stac, foot, &place.direction);
    }
    return isFound ? std::optional(place) : std::nullopt;
}

// How often the sections of a book have the same.
struct Repeated {
    explicit Repeated(const std::vector<Page>& pages) {
        for (const Page& page : pages) {
            ++markers[page.marker];
            ++namesBeside[page.besideMarker.name.value_or("")];
            ++names[page.header.name.value_or("")];
        }
    }

    std::map<std::string, int> markers, namesBeside, names;
};

// Where a header is missing, or stands beside its marker, the section's first point is taken for the header,
// and places the section elsewhere. But a header of numbers reads like a point too, and a marker may have a
// note beside it.
Doubt DoubtHeader(const Page& page, const Repeated& book, const c_RuMnDesignObject& object,
                  const FieldBookForm& form) {
    const SurveyRecord &point = page.asPoint, &beside = page.besideMarker;
    if (!point.first || (!point.height && !point.reading)) return Doubt::None;

    const std::string name = page.header.name.value_or("");
    const bool isOffsetToLeft = name.starts_with('-');
    const bool isNameOfOthers = !name.empty() && book.names.at(name) > 1;
    if (isOffsetToLeft && isNameOfOthers) return Doubt::Sure;

    const bool hasHeaderBeside =
        beside.name && HasPlace(beside, form.header) && beside.first != page.header.first;
    const bool hasNameBeside = hasHeaderBeside && book.namesBeside.at(*beside.name) == 1;
    const bool isNumberOfSection = beside.first == point.first;  // "* Profile 5 2026" over "5 100"
    const bool isDated = isNumberOfSection && form.offsets != Offsets::PlanPoint;
    if (hasHeaderBeside && beside.height && !isDated && book.markers.at(page.marker) == 1) return Doubt::Sure;
    if (isOffsetToLeft || isNameOfOthers) return Doubt::Slight;
    const bool isPlaceBeside =
        isNumberOfSection ? beside.height.has_value() : FindPlace(object, form.header, beside).has_value();
    return hasNameBeside && isPlaceBeside ? Doubt::Slight : Doubt::None;
}

// A slight doubt is only told, unless another section of the book has surely lost its header.
void RefusePointsForHeaders(std::vector<Page>& pages, const c_RuMnDesignObject& object,
                            const FieldBookForm& form) {
    const Repeated book(pages);
    for (Page& page : pages) page.doubt = DoubtHeader(page, book, object, form);
    if (std::ranges::find(pages, Doubt::Sure, &Page::doubt) == pages.end()) return;
    for (Page& page : pages)
        if (page.doubt != Doubt::None) page.fault = ImportText::PointsForHeaders;
}

void PlacePages(std::vector<Page>& pages, const c_RuMnDesignObject& object, Header kind) {
    std::vector<std::optional<c_Point2d>> places;
    for (Page& page : pages) {
        page.place = FindPlace(object, kind, page.header);
        places.push_back(page.place ? std::optional(page.place->point) : std::nullopt);
    }
    const auto originals = FindOriginals(object, places);
    for (std::size_t i = 0; i < pages.size(); ++i) pages[i].original = originals[i];
}

bool HasWhatHeightsNeed(const SurveyFile& file, const SurveyRecord& header, Heights heights) {
    return heights == Heights::Absolute || (header.height && !file.IsNotMeasured(*header.height) &&
                                            (heights != Heights::StaffReading || header.reading));
}

// A relative height that isn't written is 0. Without an absolute one or a reading there is none.
std::optional<double> HeightOf(const SurveyRecord& point, const SurveyRecord& header, Heights heights,
                               double previous) {
    switch (heights) {
        case Heights::Absolute:
            return point.height;
        case Heights::AboveAxis:
            return *header.height + point.height.value_or(0);
        case Heights::AbovePrevious:
            return previous + point.height.value_or(0);
        case Heights::StaffReading:
            if (point.reading) return *header.height + (*header.reading - *point.reading) / 1000;
    }
    return {};
}

// The first point that was measured where the section stands; null when there is none.
const SectionPoint* FindPointAt(const Place& place, const std::vector<SectionPoint>& points) {
    constexpr double Beside = 0.05;  // metres
    const auto there = std::ranges::find_if(points, [&](const SectionPoint& point) {
        return point.place.plan().distanceTo(place.point) <= Beside;
    });
    return there != points.end() ? &*there : nullptr;
}

// Many field books don't repeat the header's height in a line of its own. Only the user can tell whether it
// is the ground's: it may be a water level, a rail's top, or a number that nobody needs.
void AddHeadersPoint(SurveyFile& file, const Page& page, const FieldBookForm& form,
                     std::vector<SectionPoint>& points) {
    const std::optional<double>& height = page.header.height;
    if (form.heights == Heights::StaffReading || points.empty() || !height || file.IsNotMeasured(*height) ||
        FindPointAt(*page.place, points))
        return;
    if (form.axisPoint == FieldBookForm::AxisPoint::IntoTerrainLine)
        points.push_back({c_Point25d(page.place->point, *height), {}});
    else
        file.LeaveOut(ImportText::HeaderHeightsUnused, page.title);
}

std::vector<SectionPoint> FindPoints(SurveyFile& file, const Page& page, const FieldBookForm& form) {
    std::vector<SectionPoint> points;
    double offset = 0, previousHeight = page.header.height.value_or(0);
    for (const SurveyRecord& point : page.points) {
        offset = *point.first + (form.offsets == Offsets::FromPrevious ? offset : 0);
        const std::optional<double> height = HeightOf(point, page.header, form.heights, previousHeight);
        if (!height || (form.offsets == Offsets::PlanPoint && !point.second)) {
            file.LeaveOut(ImportText::PointsIncomplete, page.title);
            continue;
        }
        previousHeight = *height;
        if (form.heights == Heights::Absolute && file.IsNotMeasured(*height)) {
            file.LeaveOut(ImportText::HeightsNotMeasured, point.line);
            continue;
        }
        const c_Point2d plan = form.offsets == Offsets::PlanPoint
                                   ? c_Point2d(*point.first, *point.second)
                                   : PointBeside(page.place->point, page.place->direction, offset);
        points.push_back({c_Point25d(plan, *height), point});
    }
    AddHeadersPoint(file, page, form, points);
    return points;
}

// The point that a section has given to the terrain line: one of its own beside the axis, or right at its
// place. Others beside it were measured for themselves, as at a sill.
c_RuTrTockaIdArray FindOnAxisOf(const c_RuMnDesignObject& object, const c_RuMnPrProfilDef& section) {
    constexpr double Farthest = 0.5, SamePlace = 0.002;
    c_Point2d place;
    if (!section.GetPlanPoint(place)) return {};
    const c_RuTrTockaIdArray& own = section.GetAddedPoints();
    c_RuTrTockaIdArray ids;
    for (const c_RuTrTockaId& id : object.GetVpZemin().GetIncludedIds()) {
        const c_RuTrTocka* const tocka = GetZeminApp()->GetDatabase().FindTocka(id);
        const double reach = std::ranges::count(own, id) > 0 ? Farthest : SamePlace;
        if (tocka && tocka->point.plan().distanceTo(place) <= reach) ids.push_back(id);
    }
    return ids;
}

// Gives the terrain line a point on the axis, in place of that which the section had there before.
void PutOnAxis(c_RuMnDesignObject& object, const AcGePoint3d& point, const c_RuTrTockaIdArray& former,
               ProfileGround ground) {
    const bool isOfCopy = ground == ProfileGround::OfCopy;
    c_RuTrTockaIdArray added;
    (isOfCopy ? AddPointBesideTerrain : AddSurveyedPoint)(added, point, {});
    TakeOffTerrainLine(object, former);
    object.GetVpZemin().AddPoints(added);
    if (!isOfCopy) RemoveFormerSurvey(former);
}

// What the terrain line gets from a section; none when the file doesn't say how high the ground is there. A
// levelled header has the height of the benchmark, wherever that is.
std::optional<double> FindHeightOnAxis(SurveyFile& file, const Page& page, Heights heights) {
    if (heights == Heights::StaffReading) {
        const SectionPoint* const measured = FindPointAt(*page.place, page.ground);
        if (measured) return measured->place.z;
        file.LeaveOut(ImportText::BenchmarksUnused, page.title);
        return {};
    }
    if (!page.header.height || !file.IsNotMeasured(*page.header.height)) return page.header.height;
    file.LeaveOut(ImportText::HeightsNotMeasured, page.title);
    return {};
}

// Whether the section has ground on both sides of the axis.
bool LeadsOverAxis(const Page& page) {
    const auto wayTo = [&](const SectionPoint& point) { return point.place.plan() - page.place->point; };
    const AcGeVector2d farthest = wayTo(*std::ranges::max_element(
        page.ground, {}, [&](const SectionPoint& point) { return wayTo(point).length(); }));
    return std::ranges::any_of(page.ground,
                               [&](const SectionPoint& point) { return wayTo(point).dot(farthest) < 0; });
}

// Why a section can't be placed, or get heights.
std::optional<ImportText> FindFault(const SurveyFile& file, const Page& page, const FieldBookForm& form) {
    if (!HasPlace(page.header, form.header) || !HasWhatHeightsNeed(file, page.header, form.heights))
        return ImportText::HeadersIncomplete;
    if (!page.place)
        return form.header == Header::Name ? ImportText::SectionsUnknown : ImportText::SectionsOffAxis;
    return std::nullopt;
}

// Why a section is left out; none when the object has it now.
std::optional<ImportText> ImportPage(c_RuMnDesignObject& object, SurveyedSections& sections, SurveyFile& file,
                                     const Page& page, const FieldBookForm& form) {
    if (page.fault) return page.fault;
    const c_RuTrTockaIdArray ids = sections.AddPoints(page.header.name, page.ground, page.GetGround());
    if (ids.empty()) return ImportText::SectionsWithoutPoints;

    c_Point2d foot;
    double stac = 0;
    const c_RuMnPrProfilDef* const former =
        page.header.name && object.GetOs().GetStacAtPoint(page.place->point, foot, stac)
            ? FindByNameBeside(object, *page.header.name, stac, {})
            : nullptr;
    c_RuTrTockaIdArray onAxis, ownBefore;
    if (former) onAxis = FindOnAxisOf(object, *former), ownBefore = former->GetAddedPoints();
    if (const std::optional<ImportText> reason = sections.Add(page.header.name, &page.place->point, ids))
        return reason;
    if (page.doubt != Doubt::None) file.LeaveOut(ImportText::HeadersInDoubt, page.title);
    if (page.original && !HasSameProfile(*page.original, ids))
        file.LeaveOut(ImportText::TerrainKept, page.original->GetName());
    if (form.axisPoint != FieldBookForm::AxisPoint::IntoTerrainLine) return std::nullopt;
    if (const std::optional<double> height = FindHeightOnAxis(file, page, form.heights)) {
        PutOnAxis(object, c_Point25d(page.place->point, *height), onAxis, page.GetGround());
    } else if (LeadsOverAxis(page)) {
        const auto isLeft = [&](const c_RuTrTockaId& id) {
            return std::ranges::count(ownBefore, id) > 0 && std::ranges::count(ids, id) == 0;
        };
        std::erase_if(onAxis, std::not_fn(isLeft));
        PutBackLevelled(object, TakeOffTerrainLine(object, onAxis));
    }
    return std::nullopt;
}

}  // namespace

int ImportPrecniSkupine(c_RuMnDesignObject& object, std::string_view path, const FieldBookForm& form,
                        const c_DataDescArray& headerColumns, const c_DataDescArray& pointColumns) {
    SurveyFile file(path, object.GetUnits());
    if (!file.Open()) return ImportFailure::CannotOpen;
    if (headerColumns.empty() || pointColumns.empty()) return ImportFailure::NoGroupColumns;

    int count = 0;
    std::vector<Page> pages = ReadPages(file, form, headerColumns, pointColumns);
    if (form.header != Header::Name) RefusePointsForHeaders(pages, object, form);
    PlacePages(pages, object, form.header);
    for (Page& page : pages) {
        if (!page.fault) page.fault = FindFault(file, page, form);
        if (page.fault) continue;
        page.ground = FindPoints(file, page, form);
        CompareWithTerrain(file, page.title, page.ground);
    }
    SurveyedSections sections(object);
    for (const Page& page : pages) {
        if (const std::optional<ImportText> reason = ImportPage(object, sections, file, page, form))
            file.LeaveOut(*reason, page.title);
        else
            ++count;
    }
    if (form.axisPoint != FieldBookForm::AxisPoint::IntoTerrainLine) sections.RenewOnAxis();
    file.ShowSectionsRead(count, sections.Finish(file));
    return form.header == Header::Name ? 0 : count;
}
