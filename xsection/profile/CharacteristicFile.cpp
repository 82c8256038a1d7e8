// A characteristic profile: a typical section in a file of its own, for use in other design objects. After
// its header the file holds the element types in use, the profiles that the saved one refers to, and that
// one.

#include "model/application/DesignResources.h"
#include "model/application/WorkspaceTexts.h"
#include "model/objects/IdRemap.h"
#include "platform/os/Backups.h"
#include "platform/os/Format.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/Quantities.h"
#include "xsection/elements/WrittenTypes.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/ProfileTexts.h"
#include "xsection/route/SectionedRoute.h"

#include <algorithm>
#include <unordered_set>

namespace {

constexpr std::string_view Header = "RUVI PRPROFIL File";
constexpr std::int32_t BodyVersion = 1;
constexpr std::size_t LeastRecordSize = 24;  // of a type, and of a profile

using TypeNumbers = std::unordered_set<std::int32_t>;

// The file doesn't say which of its types are those of areas and lengths; their elements show it.
TypeNumbers TypesOfQuantities(const c_RuMnPrProfilArray& profiles) {
    TypeNumbers numbers;
    for (const auto& profile : profiles)
        for (int i = 0; i < profile->GetTmplCount(); ++i)
            for (const c_RuMnPrElement& element : profile->GetTmpl(i)->GetElements().Items())
                if (dynamic_cast<const c_RuMnPrKolicina*>(&element))
                    numbers.insert(element.GetElemTipId().number);
    return numbers;
}

c_RuMnPrElemTipId MergeType(const c_RuMnPrElemTip& type, bool isQuantity, c_RuMnPrElemTipMap& map) {
    // Its name is only a running number: a description here that has it too is another one.
    if (type.IsUserDescription()) return map.AddUserDescriptionType();
    return isQuantity ? map.GetOrAddAreaType(type.name, type.layer, type.colour)
                      : map.GetOrAddType(type.name, type.layer, type.colour);
}

// Gives each type of the file its place among those of the design object, which may be null.
TypeNumberRemap::Table MergeTypes(RecordReader& in, SectionedRoute* object, const TypeNumbers& quantities) {
    TypeNumberRemap::Table newIds;
    const std::int32_t count = in.Int32();
    if (!in.HasRoomFor(count, LeastRecordSize)) return newIds;
    for (int i = 0; i < count && in.Ok(); ++i) {
        c_RuMnPrElemTip type;
        if (!type.Load(in) || !object) continue;
        newIds[type.id.number] =
            MergeType(type, quantities.contains(type.id.number), object->GetPrElemTipMap());
    }
    return newIds;
}

// An id of a profile that was gone when the file was written may be some other profile's here.
void DropReferencesToOthers(const c_RuMnPrProfilArray& profiles) {
    std::unordered_set<const c_RuMnPrProfil*> own;
    for (const auto& profile : profiles) own.insert(profile.get());
    for (const auto& profile : profiles)
        profile->RemoveReferencedProfilesIf(
            [&](const c_RuMnPrProfil* other) { return !own.contains(other); });
}

// The profiles of the file with new ids, the saved one last. Empty when the file is damaged.
c_RuMnPrProfilArray ReadProfiles(RecordReader& in, SectionedRoute* object, const TypeNumbers& quantities) {
    ObjectIdRemap ids;
    const TypeNumberRemap types(MergeTypes(in, object, quantities));
    const std::int64_t referencedCount = in.Int32();
    if (!in.HasRoomFor(referencedCount, LeastRecordSize)) return {};

    c_RuMnPrProfilArray profiles;
    while (std::ssize(profiles) <= referencedCount)
        if (!profiles.emplace_back(std::make_unique<c_RuMnPrProfil>(object))->ReadRecord(in, true)) return {};
    ids.Apply();
    DropReferencesToOthers(profiles);
    return profiles;
}

// False, for the caller to give back.
bool Refuse(std::string_view reason) {
    RuviMessageBoxText(reason, MessageButtons::Ok, MessageIcon::Error);
    return false;
}

bool Refuse(TextNumber auto reason) {
    return Refuse(LoadRuviString(reason));
}

}  // namespace

bool c_RuMnPrProfil::SavePrp(std::string_view path) const {
    RecordWriter out;
    out.Int32(Header.size());
    out.Bytes(Header);
    if (HoldsSomethingElse(path, out.Data())) return Refuse(SectionProfileText::NoCharacteristicProfile);
    const FileCause cause = WritePrpBody(out) ? SaveFile(path, out.Data()) : FileCause::Other;
    if (cause == FileCause::None) return true;
    Refuse(WorkspaceText::CannotOpenFile);
    return Refuse(cause);
}

bool c_RuMnPrProfil::WritePrpBody(RecordWriter& out) const {
    c_RuMnObjectsRefList referenced;
    CollectReferencedProfiles(referenced);
    // The types of the elements, and those that their points stand on: elsewhere they have other numbers too.
    WrittenTypes used;
    c_RuMnPrElemTipIdArray ofElements;
    CollectElemTipIds(ofElements);
    for (const c_RuMnPrElemTipId& id : ofElements) used.numbers.push_back(id.number);

    bool saved = true;
    RecordWriter profiles;
    profiles.List(referenced, [&](const c_RuMnObjectRef& profile) {
        saved = saved && profile.GetObjectPtr()->Save(profiles);
    });
    if (!saved || !Save(profiles)) return false;

    std::vector<const c_RuMnPrElemTip*> types;
    if (const c_RuMnPrElemTipMap* map = GetElemTipMap())
        for (const std::int32_t number : used.numbers)
            if (const c_RuMnPrElemTip* type = map->FindById({m_designObject, number})) types.push_back(type);
    out.Int32(BodyVersion);
    out.List(types, [&](const c_RuMnPrElemTip* type) { type->Save(out); });
    out.Bytes(profiles.Data());
    return true;
}

bool c_RuMnPrProfil::LoadPrp(std::string_view path) {
    std::string content;
    if (ReadFile(path, content) != FileCause::None)
        return Refuse(FormatText("%.30s\n%.80s", LoadRuviString(WorkspaceText::CannotOpenFile), path));
    RecordReader in(content);
    if (in.UInt32() != Header.size() || in.Bytes(Header.size()) != Header)
        return Refuse(SectionProfileText::NoCharacteristicProfile);
    return ReadPrpBody(in);
}

bool c_RuMnPrProfil::ReadPrpBody(RecordReader& in) {
    if (in.Int32() > BodyVersion) return Refuse(WorkspaceText::NewerVersion);
    // Reading adds types to the design object. A trial without it shows first that the file is whole.
    RecordReader trial = in;
    c_RuMnPrProfilArray profiles = ReadProfiles(trial, nullptr, {});
    if (profiles.empty()) {
        trial.Fail();
        return Refuse(trial.Cause());
    }

    SectionedRoute* object = GetDesignObject();
    const TypeNumbers quantities = TypesOfQuantities(profiles);
    profiles.clear();
    profiles = ReadProfiles(in, object, quantities);
    if (profiles.empty()) return false;
    TakeContentsOf(*profiles.back());
    profiles.pop_back();
    if (object)
        for (auto& referenced : profiles) object->AddPrProfil(std::move(referenced));
    return true;
}

// All that a record holds but the id and the owners.
void c_RuMnPrProfil::TakeContentsOf(c_RuMnPrProfil& other) {
    m_name = std::move(other.m_name);
    m_referenced = std::move(other.m_referenced);
    m_templates = std::move(other.m_templates);
    m_deletedTypes = std::move(other.m_deletedTypes);
    m_elements = std::move(other.m_elements);
    OwnElements();
}
