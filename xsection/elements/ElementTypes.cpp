/*
 * Keeps the element types of a design object and finds them by number or by name. A new type takes
 * its number from NextNumber and passes through AddNew to Enter, which puts it in both indexes; a
 * loaded type goes straight to Enter. The index by number owns the types. The keys of the index by
 * name are views of the types' own strings, so a name must leave that index before its type is
 * renamed or destroyed. The owner has to be set before types are added, because AddNew copies it
 * into their ids.
 */
#include "xsection/elements/ElementTypes.h"

#include "model/records/RecordText.h"
#include "platform/os/ShownNames.h"
#include "xsection/elements/AreaTypes.h"
#include "xsection/elements/MeasuredTypes.h"
#include "xsection/route/SectionedRoute.h"

#include <limits>
#include <span>

namespace {

constexpr std::int32_t TypeVersion = 1;
// A lower bound for one stored type, against which a stored count is checked before the types are
// read.
constexpr std::size_t SmallestTypeRecord = 20;
constexpr std::string_view UserDescriptionPrefix = "__USER_OPIS_";

// Each value but the last is the first version whose record has that part. From Complete on, the
// map is taken as it was stored, with nothing kept from before or added.
enum MapVersion : std::int32_t { WithLastNumber = 2, WithAreaTypes = 4, WithOwner = 5, Complete = 6 };

enum Colour { ByBlock, Red, Yellow, Green, Cyan };

struct DefaultType {
    std::string_view name;
    Colour colour;
};

// They are numbered in this order from 1, and stored elements rely on it.
constexpr DefaultType DefaultTypes[] = {
    {"Zemin", Green},        {"Humus", Green},          {"Asfalt", Red},          {"AsfaltD1", Red},
    {"AsfaltD2", Red},       {"Tampon", Cyan},          {"TamponVmes", Cyan},     {"Koritnica", Yellow},
    {"Robnik", Yellow},      {"RobnikBeton", Yellow},   {"Plocnik", Yellow},      {"PlocnikKocka", Yellow},
    {"DebPlocnik", Yellow},  {"PlocnikTampon", Yellow}, {"Mulda", Yellow},        {"MuldaDno", Yellow},
    {"Bankina", Yellow},     {"Berma", Yellow},         {"BrezinaNasip", Yellow}, {"NasipPosteljica", Yellow},
    {"BrezinaVkop", Yellow}, {"Drenaza", Green},
};

// The same, from the number after this one.
constexpr std::int32_t NumberBeforeDescriptions = 1000;
// The type names are these with "__Opis_" in front. In an empty map BlockOpis gets 1001 and GRT
// 1002, so a new suffix belongs at the end: one put in between would shift the numbers after it
// and change which ones old maps are given.
constexpr std::string_view DescriptionSuffixes[] = {"BlockOpis",
                                                    "GRT",
                                                    "Tirnica",
                                                    "KotaPlanumDesno",
                                                    "KotaPlanumLevo",
                                                    "KotaPlanumNaklon",
                                                    "KotaTamponNaklon",
                                                    "PlanumVOsi",
                                                    "TamponVOsi",
                                                    "Tirnica_ObstTir",
                                                    "GRT_ObstTir_Levo",
                                                    "GRT_ObstTir_Desno",
                                                    "ObstTir_Zamik",
                                                    "ObstTir_Visinska_Razlika",
                                                    "DrogOddaljenost",
                                                    "KotaKavelj",
                                                    "KotaVkopLevoNaklon",
                                                    "KotaVkopDesnoNaklon",
                                                    "KotaNasipLevoNaklon",
                                                    "KotaNasipDesnoNaklon",
                                                    "KotaDnoJarkaLevo",
                                                    "KotaDnoJarkaDesno",
                                                    "DimenzijaPlanumLevo",
                                                    "DimenzijaPlanumDesno",
                                                    "DimenzijaJarekLevo",
                                                    "DimenzijaJarekDesno",
                                                    "DimenzijaBrezinaLevo",
                                                    "DimenzijaBrezinaDesno"};
// The first sixteen suffixes, up to KotaKavelj.
constexpr std::size_t DescriptionsOfOldMaps = 16;

// None for a name that is shown as it is stored.
std::optional<std::string> Translated(std::string_view name) {
    // Getting the same text back counts as having no translation, which lets the caller go on to
    // try a shorter form of the name.
    std::string shown = ShownName(name);
    return shown == name ? std::nullopt : std::optional(std::move(shown));
}

std::string DefaultLayerOf(std::string_view name) {
    return std::string("PR_").append(name);
}

}  // namespace

std::string c_RuMnPrElemTip::ShownName() const {
    // A name with a separator is shown in two parts, the second in brackets. With "A" before the
    // separator and "2" after it, and no translation for either, the result is "A (2)". The + 1
    // skips the separator itself.
    if (const std::size_t counted = CountedName(*this).size(); counted < name.size()) {
        c_RuMnPrElemTip line;
        line.name = name.substr(counted + 1);
        return ShownCountedName(*this) + " (" + line.ShownName() + ')';
    }
    if (const auto shown = Translated(name)) return *shown;
    std::string_view plain = name;
    // The whole name has been tried by now, so a translation of its own goes before one of the
    // part after the prefix.
    if (const std::size_t at = plain.find(MeasuredPrefix); at != plain.npos)
        plain.remove_prefix(at + MeasuredPrefix.size());
    if (const auto shown = Translated(plain)) return *shown;

    // The second object of a kind in one section has a type of its own, such as "SOSEDNJI_TIR_2", and so has
    // the second area of a name on a line, as "BREZINA_VKOP_LEVO, 2".
    const std::size_t number = plain.find_last_not_of("0123456789") + 1;
    // For "SOSEDNJI_TIR_2" the digits start at 13, so kind is "SOSEDNJI_TIR_" and "SOSEDNJI_TIR"
    // is looked up; the result is its translation, a space and "2". In a name of digits alone,
    // npos + 1 wraps to 0, kind is empty and neither separator fits.
    for (const auto& [stored, shown] : {std::pair("_", " "), {", ", ", "}})
        if (const std::string_view kind = plain.substr(0, number); kind.ends_with(stored))
            if (const auto name = Translated(kind.substr(0, kind.rfind(stored))))
                return *name + shown + std::string(plain.substr(number));
    return std::string(plain);
}

// Goes by the name alone, so a type that Rename gives a name without the prefix no longer counts.
bool c_RuMnPrElemTip::IsUserDescription() const {
    return name.starts_with(UserDescriptionPrefix);
}

// Whether it is an area type is not written here. The map stores that ahead of the type, since
// Load needs an object of the right class to read into.
bool c_RuMnPrElemTip::Save(RecordWriter& out) const {
    out.Int32(TypeVersion);
    id.Write(out);
    WriteRecordText(out, name);
    WriteRecordText(out, layer);
    out.Int32(colour);
    return true;
}

bool c_RuMnPrElemTip::Load(RecordReader& in) {
    in.Int32();  // version
    id.Read(in);
    name = ReadRecordText(in);
    layer = ReadRecordText(in);
    colour = in.Int32();
    return in.Ok();
}

void c_RuMnPrElemTipMap::InstallDefaultTypes(const c_RuMnBaseObject* designObject) {
    SetOwner(designObject);
    // Counting from 0 gives Zemin 1 and Drenaza 22 in an empty map. A type whose name is there
    // already keeps its number and uses none up.
    m_lastNumber = 0;
    for (const DefaultType& type : DefaultTypes)
        GetOrAddType(type.name, DefaultLayerOf(type.name), type.colour);
    // The gap up to 1000 keeps the descriptions' numbers fixed even if line types are added above.
    m_lastNumber = NumberBeforeDescriptions;
    AddDescriptionTypes(std::size(DescriptionSuffixes));
}

void c_RuMnPrElemTipMap::AddDescriptionTypes(std::size_t count) {
    for (const std::string_view suffix : std::span(DescriptionSuffixes).first(count)) {
        const std::string name = std::string("__Opis_").append(suffix);
        // Dimensions share one layer, while the others get one each: "__Opis_GRT" is put on
        // "PR___Opis_GRT".
        GetOrAddType(name, suffix.starts_with("Dimenzija") ? "RUVI_KOTA_HOR" : DefaultLayerOf(name), ByBlock);
    }
}

c_RuMnPrElemTipId c_RuMnPrElemTipMap::GetOrAddType(std::string_view name, std::string_view layer,
                                                   int colour) {
    // The layer and colour passed in count only for a new type.
    if (const c_RuMnPrElemTip* type = FindByName(name)) return type->id;
    return AddNew(std::make_unique<c_RuMnPrElemTip>(), NextNumber(), name, layer, colour);
}

c_RuMnPrElemTipId c_RuMnPrElemTipMap::GetOrAddAreaType(std::string_view name, std::string_view layer,
                                                       int colour) {
    // A plain type that has the name is returned too, and does not become an area type.
    if (const c_RuMnPrElemTip* type = FindByName(name)) return type->id;
    return AddNew(std::make_unique<c_RuMnPrPovrsinaTip>(), NextNumber(), name, layer, colour);
}

c_RuMnPrElemTipId c_RuMnPrElemTipMap::AddUserDescriptionType() {
    // A profile from another design object may have brought the name along, under another number.
    std::string name;
    // The number in the name is also the type's number, which is why m_lastNumber is passed on
    // below and NextNumber is not called again. After 1028, with both free, the type is
    // "__USER_OPIS_1029" with number 1029; if only that name is taken, 1030 is tried.
    do {
        name = std::string(UserDescriptionPrefix) + std::to_string(NextNumber());
    } while (FindByName(name));
    return AddNew(std::make_unique<c_RuMnPrElemTip>(), m_lastNumber, name, "PR__USER_OPIS", ByBlock);
}

void c_RuMnPrElemTipMap::Rename(c_RuMnPrElemTip& type, std::string_view name) {
    // The key views type.name, so it has to go while that string is still unchanged.
    ForgetName(type);
    type.name = name;
    m_byName.emplace(type.name, &type);
}

// The counter comes from files, and may be behind the numbers in use or at its end.
std::int32_t c_RuMnPrElemTipMap::NextNumber() {
    // Numbers in use are passed over: from 22, with 23 taken, the result is 24. A negative
    // counter, or one at the largest value, starts again at 65536, which also avoids an overflow.
    do {
        const bool canGoOn = m_lastNumber >= 0 && m_lastNumber < std::numeric_limits<std::int32_t>::max();
        m_lastNumber = (canGoOn ? m_lastNumber : LastNumberOfOldMaps) + 1;
    } while (m_byNumber.contains(m_lastNumber));
    return m_lastNumber;
}

c_RuMnPrElemTipId c_RuMnPrElemTipMap::AddNew(std::unique_ptr<c_RuMnPrElemTip> type, std::int32_t number,
                                             std::string_view name, std::string_view layer, int colour) {
    // The id is kept apart because the type is moved away before it is returned.
    const c_RuMnPrElemTipId id(m_owner, number);
    type->id = id;
    type->name = name;
    type->layer = layer;
    type->colour = colour;
    Enter(std::move(type));
    return id;
}

// Where a file has a number or a name twice, the later type has it.
void c_RuMnPrElemTipMap::Enter(std::unique_ptr<c_RuMnPrElemTip> type) {
    std::unique_ptr<c_RuMnPrElemTip>& place = m_byNumber[type->id.number];
    // The type that has this number is destroyed by the next assignment, so its name must be
    // forgotten first.
    if (place) ForgetName(*place);
    place = std::move(type);
    // If another type has this name, the key views that type's string. emplace would leave such an
    // entry as it is, so it is erased to let the new key view the new type's string. The other
    // type stays under its number but is no longer found by name.
    m_byName.erase(place->name);
    m_byName.emplace(place->name, place.get());
}

void c_RuMnPrElemTipMap::ForgetName(const c_RuMnPrElemTip& type) {
    // The name may have passed to a later type, whose entry must stay.
    if (FindByName(type.name) == &type) m_byName.erase(type.name);
}

c_RuMnPrElemTip* c_RuMnPrElemTipMap::FindById(const c_RuMnPrElemTipId& id) const {
    // The design object in the id is not compared, so an id from another one finds the type that
    // has the same number here.
    const auto found = m_byNumber.find(id.number);
    return found == m_byNumber.end() ? nullptr : found->second.get();
}

c_RuMnPrElemTip* c_RuMnPrElemTipMap::FindByName(std::string_view name) const {
    const auto found = m_byName.find(name);
    return found == m_byName.end() ? nullptr : found->second;
}

const c_RuMnPrElemTip* c_RuMnPrElemTipMap::FindFirstOnLayer(std::string_view layer) const {
    for (const auto& [number, type] : m_byNumber)
        if (type->layer == layer) return type.get();
    return nullptr;
}

void c_RuMnPrElemTipMap::GetAllIds(c_RuMnPrElemTipIdArray& ids) const {
    for (const auto& [number, type] : m_byNumber) ids.push_back(type->id);
}

void c_RuMnPrElemTipMap::DeleteAll() {
    // The names go first, as their keys view strings that the types own.
    m_byName.clear();
    m_byNumber.clear();
}

void c_RuMnPrElemTipMap::DeleteBelow(std::int32_t number) {
    // The map is sorted by number, so the lowest is at the front and the loop ends at the first
    // one to be kept.
    while (!m_byNumber.empty() && m_byNumber.begin()->first < number) {
        ForgetName(*m_byNumber.begin()->second);
        m_byNumber.erase(m_byNumber.begin());
    }
}

void c_RuMnPrElemTipMap::SetOwner(const c_RuMnBaseObject* designObject) {
    m_owner.SetObject(designObject);
    // Only the ids inside the types change here, not copies of them held elsewhere.
    for (const auto& [number, type] : m_byNumber) type->id.designObject = m_owner;
}

bool c_RuMnPrElemTipMap::Save(RecordWriter& out) const {
    out.Int32(MapVersion::Complete);
    m_owner.Save(out);
    out.List(m_byNumber, [&](const auto& entry) {
        out.Bool(entry.second->IsAreaType());
        entry.second->Save(out);
    });
    out.Int32(m_lastNumber);
    return true;
}

bool c_RuMnPrElemTipMap::Load(RecordReader& in) {
    const std::int32_t version = in.Int32();
    // Types numbered from FirstNumberWhileReading on were made during the reading of an old design
    // object and are in use already, so an old map is read in beside them.
    if (version >= MapVersion::Complete)
        DeleteAll();
    else
        DeleteBelow(FirstNumberWhileReading);
    if (version >= MapVersion::WithOwner)
        m_owner.Load(in);
    else
        m_owner.SetObject(RouteBeingLoaded::Get());

    const std::int32_t count = in.Int32();
    if (!in.HasRoomFor(count, SmallestTypeRecord)) return false;
    for (std::int32_t i = 0; i < count; ++i) {
        const bool isArea = version >= MapVersion::WithAreaTypes && in.Bool();
        auto type = isArea ? std::make_unique<c_RuMnPrPovrsinaTip>() : std::make_unique<c_RuMnPrElemTip>();
        // On failure the types entered so far stay in the map, and what it held before is not
        // brought back.
        if (!type->Load(in)) return false;
        Enter(std::move(type));
    }
    // Read even from versions whose counter is replaced below, so that the reader moves past it.
    if (version >= MapVersion::WithLastNumber) m_lastNumber = in.Int32();

    if (version < MapVersion::Complete) {
        // New types are thus numbered from 65536 on, clear of the numbers left to old files.
        // Descriptions that the file already had by name keep theirs.
        m_lastNumber = LastNumberOfOldMaps;
        AddDescriptionTypes(DescriptionsOfOldMaps);
    }
    return in.Ok();
}

bool c_RuMnPrPovrsinaTipMap_Obsolate::Load(RecordReader& in) {
    in.Int32();  // version
    const std::int32_t count = in.Int32();
    if (!in.HasRoomFor(count, SmallestTypeRecord)) return false;
    // Each type is read into a temporary and dropped, just to move the reader on.
    for (std::int32_t i = 0; i < count; ++i) c_RuMnPrPovrsinaTip().Load(in);
    in.Int32();  // next number
    return in.Ok();
}
