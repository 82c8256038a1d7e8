/*
 * Gives drawn areas types of their own by packing name, line and number into the type's name, and
 * takes the counted name out again. NameOnLine builds such names, CountedName cuts them at the
 * separator, and FindLineOf decides to which line an area belongs. TellAreasApart uses these to
 * sort areas that still share a type.
 */
#include "xsection/elements/AreaTypes.h"

#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/MeasuredTypes.h"
#include "xsection/elements/Quantities.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <algorithm>

namespace {

constexpr char Separator = '\x1f';  // which nobody types

// The type named must be in the map. "Concrete" on "Wall" gives both names with the separator
// between them, and the second such area gets ", 2" at the end. A line whose type isn't found is
// left out, separator and all.
std::string NameOnLine(const c_RuMnPrElemTipMap& types, const c_RuMnPrElemTipId& named,
                       const c_RuMnPrElemTipId& line, int number) {
    std::string name(CountedName(*types.FindById(named)));
    if (const c_RuMnPrElemTip* const found = types.FindById(line)) name += Separator + found->name;
    return number > 1 ? name + ", " + std::to_string(number) : name;
}

// Also one that was only numbered.
bool LacksLine(const c_RuMnPrElemTip& type) {
    // Starts behind the separator. A name without one has nothing there, and one with digits alone
    // counts as lacking a line too; the first letter of a line's name ends the search.
    return type.name.find_first_not_of("0123456789", CountedName(type).size() + 1) == std::string::npos;
}

bool IsOfOldType(const c_RuMnPrElement& element) {
    // An area whose points name no line stays as it is, since there would be nothing to tell it
    // apart by.
    return IsDrawnArea(element) && element.GetElemTip()->IsAreaType() && LacksLine(*element.GetElemTip()) &&
           FindLineOf(PointsOf(element)).number != 0;
}

// Takes over the two closings, the owner and clones of the points, nothing else. The area must be
// of the area kind, as IsDrawnArea makes sure, or the cast is wrong.
std::unique_ptr<c_RuMnPrElement> CopyAs(const c_RuMnPrElemTipId& type, const c_RuMnPrElement& area) {
    const auto& drawn = static_cast<const c_RuMnPrPovrsina&>(area);
    auto copy = std::make_unique<c_RuMnPrPovrsina>(type);
    copy->SetCloseWithTerrain(drawn.IsClosedWithTerrain());
    copy->SetCloseWithHumus(drawn.IsClosedWithHumus());
    copy->SetOwnerProfile(area.GetOwnerProfile());
    for (const auto& point : drawn.GetActivePointArray()) copy->AddPoint(point->Clone());
    return copy;
}

}  // namespace

c_RuMnPrElemTipId GetOrAddTypeOnLine(c_RuMnPrElemTipMap& types, const c_RuMnPrElemTipId& named,
                                     const c_RuMnPrElemTipId& line, int number) {
    // Copied before the map is added to; a new type gets the layer and colour of the named one.
    const c_RuMnPrElemTip look = *types.FindById(named);
    return types.GetOrAddAreaType(NameOnLine(types, named, line, number), look.layer, look.colour);
}

c_RuMnPrElemTipId FindLineOf(const c_RuMnPrPointReferenceArray& points) {
    // The maximum of an empty range isn't defined.
    if (points.empty()) return {};
    // Each point weighs as much as its line has points here, and of equals the first wins: lines
    // A, B, B give B, but A, B, B, A give A.
    return std::ranges::max(points, {},
                            [&](const c_RuMnPrPointReference& point) {
                                return std::ranges::count(points, point.elementType,
                                                          &c_RuMnPrPointReference::elementType);
                            })
        .elementType;
}

c_RuMnPrPointReferenceArray PointsOf(const c_RuMnPrElement& area) {
    c_RuMnPrPointReferenceArray points(area.GetPointCount());
    for (int i = 0; i < area.GetPointCount(); ++i)
        c_RuMnPrElemPoint::GetSourcePointReference(*area.GetPointAt(i), points[i]);
    return points;
}

bool IsDrawnArea(const c_RuMnPrElement& element) {
    const c_RuMnPrElemTip* const type = element.GetElemTip();
    return element.GetKind() == ElementKind::Area && type && !type->name.starts_with(MeasuredPrefix);
}

c_RuMnPrElemTipIdArray FindAreasGoingWith(const c_RuMnPrElementArray& elements, const c_RuMnPrElemTipId& line,
                                          bool isOfUser) {
    c_RuMnPrElemTipIdArray types;
    for (const c_RuMnPrElement& element : elements.Items()) {
        if (!IsDrawnArea(element)) continue;
        const c_RuMnPrPointReferenceArray points = PointsOf(element);
        // With three corners on a wall and one on a kerb, the area goes with the kerb if the user
        // drew that, otherwise with the wall alone.
        if (isOfUser ? std::ranges::count(points, line, &c_RuMnPrPointReference::elementType) > 0
                     : FindLineOf(points) == line)
            types.push_back(element.GetElemTipId());
    }
    return types;
}

std::string_view CountedName(const c_RuMnPrElemTip& type) {
    // Without a separator this is the whole name. The view looks into the type's own string, so it
    // mustn't be kept past a renaming.
    return std::string_view(type.name).substr(0, type.name.find(Separator));
}

std::string ShownCountedName(const c_RuMnPrElemTip& type) {
    // A type with nothing but the counted name, so that ShownName treats it like any other.
    c_RuMnPrElemTip counted;
    counted.name = CountedName(type);
    return counted.ShownName();
}

void TellAreasApart(SectionedRoute& object) {
    // Clones, since the originals are taken out of their holders before the areas are put back.
    std::vector<std::pair<c_RuMnPrProfilTmpl*, std::unique_ptr<c_RuMnPrElement>>> areas;
    const auto take = [&](const c_RuMnPrProfil& profile) {
        for (int i = 0; i < profile.GetTmplCount(); ++i)
            for (const c_RuMnPrElement& element : profile.GetTmpl(i)->GetElements().Items())
                if (IsOfOldType(element)) areas.emplace_back(profile.GetTmpl(i), element.Clone());
    };
    for (const c_RuMnPrProfilDef& section : object.GetPrProfilDefSeznam().Items()) take(section.GetProfil());
    for (const auto& profile : object.GetPrProfilArray()) take(*profile);
    // All go before the first comes back. So FindElement below meets only types already given out
    // again, or ones that had a line before.
    for (const auto& [holder, area] : areas) holder->RemoveElement(area->GetElemTipId());

    c_RuMnPrElemTipMap& types = object.GetPrElemTipMap();
    for (auto& [holder, area] : areas) {
        const c_RuMnPrElemTipId old = area->GetElemTipId(), line = FindLineOf(PointsOf(*area));
        c_RuMnPrElemTip& oldType = *types.FindById(old);
        c_RuMnPrElemTipId type;
        // Number 1 is tried unconditionally, as there is no type to look for yet. Say a template
        // has "Concrete" and a merely numbered "Concrete", both on a wall. The first becomes
        // concrete on the wall; the second finds that type taken in its holder and becomes number
        // 2.
        for (int number = 1; number == 1 || holder->FindElement(type); ++number) {
            // The first line's keeps the old one's number, by which the drawn areas are found.
            const std::string name = NameOnLine(types, old, line, number);
            // Happens once for an old type, since afterwards it has a line. Its areas on other
            // lines then get types of their own. A name that is already in the map isn't given
            // twice.
            if (LacksLine(oldType) && !types.FindByName(name)) types.Rename(oldType, name);
            type = GetOrAddTypeOnLine(types, old, line, number);
        }
        // Under the renamed type the area goes back as it was; under another it must be built anew
        // for that type.
        holder->AddElement(type == old ? std::move(area) : CopyAs(type, *area));
        // The name can be chosen again.
        types.GetOrAddAreaType(CountedName(oldType), oldType.layer, oldType.colour);
    }
}

c_RuMnPrElement* FindAreaOfOldType(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const c_RuMnPrElemTipMap* const types = profile.GetElemTipMap();
    const c_RuMnPrElemTip* const old = types ? types->FindById(type) : nullptr;
    // A type that still lacks a line was never split up, so there is nothing to search for.
    if (!old || LacksLine(*old)) return nullptr;
    for (c_RuMnPrElement& element : profile.GetElements().Items())
        if (const c_RuMnPrElemTip* const own = element.GetElemTip();
            element.GetKind() == ElementKind::Area && own && CountedName(*own) == CountedName(*old))
            return &element;
    return nullptr;
}
