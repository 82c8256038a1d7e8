/*
 * Writes profiles as versioned records and reads them back, older layouts included. Save writes
 * the current layout, while ReadRecord uses the version to decide which blocks to expect, in the
 * order in which they were stored. Areas, lengths and descriptions that older records keep in
 * lists of their own become elements on the way. OwnElements then ties the elements to the
 * profile. A change to the order in Save needs the same change in ReadRecord, and a new version
 * number.
 */
#include "model/records/RecordText.h"
#include "platform/os/Format.h"
#include "platform/os/System.h"
#include "xsection/descriptions/Description.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LabelElements.h"
#include "xsection/profile/Profile.h"

namespace {

constexpr std::int32_t ListVersion = 1;
constexpr std::size_t LeastRecordSize = 16;  // of a profile, and of a description

// The class versions of a profile, by what came or went with them.
struct ProfileVersion {
    enum : std::int32_t {
        NameAndOwner = 2,
        DescriptionList = 4,
        DeletedTypes = 5,
        AreaList = 6,
        NoDescriptionList = 7,
        LengthList = 8,
        OnlyElements = 9,
        Current = OnlyElements,
    };
};

void ReadOwner(RecordReader& in, bool keep, c_RuMnObjectRef& owner) {
    c_RuMnObjectRef stored;
    // Read even when the present owner is kept, because the reader has to move past it.
    stored.Load(in);
    if (!keep) owner = stored;
}

}  // namespace

bool c_RuMnPrProfil::Save(RecordWriter& out) const {
    out.Int32(ProfileVersion::Current);
    c_RuMnBaseObject::Save(out);
    m_designObject.Save(out);
    // What is calculated can be so again, and would make the file depend on what was looked at.
    c_RuMnObjectsRefList lasting = m_referenced;
    std::erase_if(lasting, [](const c_RuMnObjectRef& reference) {
        const auto* const profile = reference.GetObjectPtr<c_RuMnPrProfil>();
        return profile && profile->GetProfilDef();
    });
    lasting.Save(out);
    m_definition.Save(out);
    // An empty list stands where the calculated elements would be. ReadEvaluated expects a list at
    // this place, so it can't be left out.
    if (!m_templates.Save(out) || !c_RuMnPrElementArray().Save(out)) return false;
    WriteRecordText(out, m_name);
    return m_deletedTypes.Save(out);
}

bool c_RuMnPrProfil::ReadRecord(RecordReader& in, bool keepOwners) {
    const std::int32_t version = in.Int32();
    if (version > ProfileVersion::Current) {
        WriteDebugText("c_RuMnPrProfil: unknown version or kind\n");
        in.Fail();
    }
    if (!c_RuMnBaseObject::Load(in)) return false;
    // True from the version that brought a block up to, but not including, the one that dropped
    // it. Old areas are thus read for versions 6, 7 and 8, and old lengths for 8 alone.
    const auto has = [&](std::int32_t first, std::int32_t gone) {
        return version >= first && version < gone;
    };
    const bool hasNameAndOwner = version >= ProfileVersion::NameAndOwner;

    if (hasNameAndOwner) ReadOwner(in, keepOwners, m_designObject);
    m_referenced.Load(in);
    ReadOwner(in, keepOwners, m_definition);
    if (!m_templates.Load(in) || !ReadEvaluated(in)) return false;
    // The old areas go into a template, so the templates must have been loaded before.
    if (has(ProfileVersion::AreaList, ProfileVersion::OnlyElements) && !GetFirstTmpl().LoadOldAreas(in))
        return false;
    if (has(ProfileVersion::LengthList, ProfileVersion::OnlyElements) && !GetFirstTmpl().LoadOldLengths(in))
        return false;
    // The first version stored no name, so a profile with the id 12 becomes "Pr 12".
    m_name = hasNameAndOwner ? ReadRecordText(in) : FormatText("Pr %ld", GetId().GetId());
    if (has(ProfileVersion::DescriptionList, ProfileVersion::NoDescriptionList) && !ReadOldDescriptions(in))
        return false;
    // Cleared apart from loading, so that an older record doesn't leave the types of an earlier
    // reading behind.
    m_deletedTypes.clear();
    if (version >= ProfileVersion::DeletedTypes) m_deletedTypes.Load(in);
    // Comes after the old lists, so that the elements made from them get their owner too.
    OwnElements();
    return in.Ok();
}

bool c_RuMnPrProfil::ReadEvaluated(RecordReader& in) {
    // Has a name so that it lasts until the function returns and covers the loading. An unnamed
    // object would be gone after its own line.
    const WithoutIds withoutIds;
    m_elements.DeleteAll();
    return m_elements.Load(in);
}

// Each gets a holder, of a type of its own. Without a design object there is no such type, and they are
// dropped.
bool c_RuMnPrProfil::ReadOldDescriptions(RecordReader& in) {
    in.Int32();
    const std::int32_t count = in.Int32();
    // Checked before the loop, so that a damaged count is refused at once.
    if (!in.HasRoomFor(count, LeastRecordSize)) return false;
    c_RuMnPrElemTipMap* types = GetElemTipMap();
    for (int i = 0; i < count; ++i) {
        std::unique_ptr<c_RuMnPrOpis> owned = c_RuMnPrOpis::Create(DescriptionKind(in.Int32()));
        // The holder takes over `owned`, but the description is still needed for LoadOld.
        c_RuMnPrOpis* description = owned.get();
        if (!description) {
            in.Fail();
            return false;
        }
        const c_RuMnPrElemTipId type = types ? types->AddUserDescriptionType() : c_RuMnPrElemTipId();
        auto holder = std::make_unique<c_RuMnPrElementOpis>(type, std::move(owned));
        // Loaded even when there is no type for it, to bring the reader to the next description.
        if (!description->LoadOld(in, *holder)) return false;
        if (types) AddElement(std::move(holder));
    }
    return true;
}

void c_RuMnPrProfil::OwnElements() {
    for (const auto& tmpl : m_templates)
        for (c_RuMnPrElement& element : tmpl->GetElements().Items()) {
            element.SetOwnerProfile(this);
            // What is built on a slope's end in many sections is meant to stand there in each.
            if (!m_definition.GetId()) element.SetNamesSlopesInOrder(false);
        }
    for (c_RuMnPrElement& element : m_elements.Items()) element.SetOwnerProfile(this);
}

bool c_RuMnPrProfilArray::Save(RecordWriter& out) const {
    bool saved = true;
    out.Int32(ListVersion);
    // After a failure the remaining profiles are passed over, and the caller learns of it from the
    // result.
    out.List(*this, [&](const auto& profile) { saved = saved && profile->Save(out); });
    return saved;
}

bool c_RuMnPrProfilArray::Load(RecordReader& in) {
    in.Int32();
    const std::int32_t count = in.Int32();
    if (!in.HasRoomFor(count, LeastRecordSize)) return false;
    for (int i = 0; i < count; ++i) {
        auto profile = std::make_unique<c_RuMnPrProfil>();
        if (!profile->Load(in)) return false;
        // Added once it is complete. If a later one fails, those read before it stay in the array.
        push_back(std::move(profile));
    }
    return true;
}
