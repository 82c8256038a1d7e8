/*
 * Copies a road, railway, regulation or sewer to the clipboard and pastes it into a folder, also
 * in another workspace. CopyToClipboard saves the object, appends an Origin with the key of the
 * workspace and the ground points that the object refers to, and keeps the same bytes in a file.
 * PasteDesignObject takes the record from the clipboard or else from that file, and ReadCopy
 * separates the origin, brings the ground points into the present terrain and translates the ids
 * before the folder receives the object.
 */
#include "design/objects/DesignClipboard.h"

#include "design/workspace/Folder.h"
#include "model/application/DesignApplication.h"
#include "model/application/WorkspaceTexts.h"
#include "model/objects/IdRemap.h"
#include "model/records/ModelFile.h"
#include "model/records/RecordText.h"
#include "model/settings/DesignSettings.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Clipboard.h"
#include "platform/os/Format.h"
#include "platform/os/Language.h"
#include "platform/os/System.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/model/CarriedPoints.h"
#include "terrain/model/TockaIdFilter.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <algorithm>

namespace {

// The numbers of texts that are printed with a count, so each must have a place for one int.
enum class PasteText { SurveyedSections = 50567, NeighbouringTracks = 50568 };

// ReadLastCopy tries these from top to bottom, and the first format that the clipboard holds
// decides the kind of the object.
constexpr std::pair<DesignObjectKind, std::string_view> Formats[] = {
    {DesignObjectKind::Road, GetCestaClipboardFormat()},
    {DesignObjectKind::Railway, GetZelezClipboardFormat()},
    {DesignObjectKind::Regulation, GetRegulacijaClipboardFormat()},
    {DesignObjectKind::Sewer, GetKanalClipboardFormat()},
};

// A new one for each workspace that is opened or made.
const std::string& KeyOfWorkspace() {
    // A weak pointer doesn't keep a closed workspace alive. It also tells a new map from an old
    // one that happened to lie at the same address. The check for an empty key covers a first call
    // without a map.
    static std::weak_ptr<ObjectMap> ids;
    static std::string key;
    if (ids.lock() != CurrentObjectMap() || key.empty()) {
        ids = CurrentObjectMap();
        key = NewGuidText();
    }
    return key;
}

// What gives the ids in an object's record their meaning. It stands behind that record, and its length last.
struct Origin {
    std::string workspace;
    CarriedTocke ground;
    // All bytes that the origin takes up behind the object, with the four of its length. It stays
    // zero when there is no origin.
    std::size_t size = 0;
};

void Write(RecordWriter& out, const Origin& origin) {
    const std::size_t start = out.Size();
    WriteRecordText(out, origin.workspace);
    origin.ground.Write(out);
    out.UInt32(static_cast<std::uint32_t>(out.Size() - start));
}

// Empty for a record that has none, as older versions of the program copy it.
Origin ReadOrigin(std::string_view record) {
    constexpr std::size_t LengthSize = 4;
    if (record.size() < LengthSize) return {};
    // Read from the back: with 1000 bytes of object and 60 of origin the record has 1064. The end
    // is then 1060, the length 60, the origin starts at 1000, and its size becomes 64.
    const std::size_t end = record.size() - LengthSize;
    const std::size_t length = RecordReader(record.substr(end)).UInt32();
    // In a record without an origin these four bytes belong to the object and can be any number.
    // This keeps the subtraction below from going under zero.
    if (length > end) return {};
    RecordReader in(record.substr(end - length, length));
    Origin origin{ReadRecordText(in), {}, length + LengthSize};
    // A length that fits by chance is still refused unless the origin reads well and uses up
    // exactly its bytes.
    return origin.ground.Read(in) && in.Remaining() == 0 ? origin : Origin();
}

// A desktop forgets what a program has copied once that ends. So the last copy is also kept in a file of the
// user's, from where it comes when the clipboard holds no object.
constexpr std::string_view Magic = "RUVI Copied Object";

std::string KeptCopyPath() {
    return JoinPath(UserFolder(), "copied-object.ruc");
}

void KeepCopy(DesignObjectKind kind, std::string_view record) {
    RecordWriter out;
    // ReadKeptCopy expects this order: header, kind, and then the record up to the end of the
    // file.
    WriteModelFileHeader(out, Magic);
    out.UInt32(static_cast<std::uint32_t>(kind));
    out.Bytes(record);
    if (SaveFile(KeptCopyPath(), out.Data()) == FileCause::None) return;
    // The copy before would be pasted in its place.
    RemoveFile(KeptCopyPath());
    acutPrintf("\n" + LoadRuviString(WorkspaceText::CopyNotKept));
}

// Where they came from, a surface may have led the ground from one to the next.
void TellOfSurveyedSections(const c_RuMnDesignObject& object) {
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    const auto standsAlone = [&](const c_RuMnPrProfilDef& section) {
        return section.HasFlags(PrProfilDefFlag::TerrainFromPoints) &&
               std::ranges::any_of(section.GetAddedPoints(),
                                   [&](const c_RuTrTockaId& id) { return terrain.IsOwn(id); });
    };
    const auto count = std::ranges::count_if(object.GetPrProfilDefSeznam().Items(), standsAlone);
    if (count > 0) acutPrintf(LoadRuviString(PasteText::SurveyedSections), static_cast<int>(count));
}

// Before the references to them are emptied.
void TellOfNeighbouringTracks(const c_RuMnDesignObject& object) {
    const c_RuMnObjectsRefList* const tracks =
        object.GetNastavitve().GetObjectsRefList(Setting::NeighbouringTracks);
    if (!tracks) return;
    const auto count = std::ranges::count_if(*tracks, [](const auto& track) { return bool(track.GetId()); });
    if (count > 0) acutPrintf(LoadRuviString(PasteText::NeighbouringTracks), static_cast<int>(count));
}

std::unique_ptr<c_RuMnDesignObject> ReadCopy(DesignObjectKind kind, std::string_view record,
                                             c_RuMnFolderOfObjects& folder) {
    const Origin origin = ReadOrigin(record);
    // The points must be in the terrain before the object is read, since the map from their old
    // ids to the new ones is needed during the reading.
    const NewTockaIds newIds = origin.ground.PutInto(GetZeminApp()->GetDatabase());
    // Nothing calls the filter below: it works on the ids being read for as long as it exists, so
    // it has to be made before the object is read. An id that didn't come with the copy becomes an
    // empty one.
    const TockaIdFilter idsHere([&](const c_RuTrTockaId& id) {
        const auto found = newIds.find(id);
        return found == newIds.end() ? c_RuTrTockaId() : found->second;
    });
    ObjectIdRemap remap;
    RecordReader in(record);
    std::unique_ptr<c_RuMnDesignObject> object = ReadDesignObject(kind, &folder, in);
    // What the object leaves unread must be exactly its origin. Any other remainder means that the
    // record was misread, and nothing is pasted.
    if (!object || in.Remaining() != origin.size) return nullptr;
    // Within the same workspace the ids of other objects still mean the same, so there is nothing
    // to tell the user.
    const bool isFromHere = origin.workspace == KeyOfWorkspace();
    if (!isFromHere) TellOfNeighbouringTracks(*object);
    remap.Apply(isFromHere);
    if (!isFromHere) TellOfSurveyedSections(*object);
    return object;
}

std::unique_ptr<c_RuMnDesignObject> ReadKeptCopy(c_RuMnFolderOfObjects& folder) {
    std::string content;
    // A file that isn't there leaves the content empty, and then the header is missing too.
    ReadFile(KeptCopyPath(), content);
    RecordReader in(content);
    const std::optional<std::uint32_t> version = ReadModelFileHeader(in, Magic);
    // A file of a newer program may hold records that this one can't read.
    if (!version || *version > GetCurrentFileVersion()) return nullptr;
    // Has to last until ReadCopy returns, as the object is read in the file's version.
    const LoadingScope loading(*version);
    const auto kind = DesignObjectKind(in.UInt32());
    return ReadCopy(kind, in.Bytes(in.Remaining()), folder);
}

std::unique_ptr<c_RuMnDesignObject> ReadLastCopy(c_RuMnFolderOfObjects& folder) {
    for (const auto& [kind, format] : Formats)
        if (const std::optional<std::string> record = GetClipboard().Data(format))
            return ReadCopy(kind, *record, folder);
    // Reached only when the clipboard has none of the formats. A record that is there but can't be
    // read ends the paste without a look at the file.
    return ReadKeptCopy(folder);
}

}  // namespace

std::string_view GetClipboardFormatOf(DesignObjectKind kind) {
    const auto found = std::ranges::find(Formats, kind, [](const auto& entry) { return entry.first; });
    return found == std::end(Formats) ? std::string_view() : found->second;
}

bool c_RuMnDesignObject::CopyToClipboard() const {
    const std::string_view format = GetClipboardFormatOf(GetObjectKind());
    if (format.empty()) return false;
    RecordWriter out;
    c_RuTrTockaIdArray ground;
    // Gathers the ids while Save writes them, and hands each back unchanged.
    const TockaIdFilter gather([&](const c_RuTrTockaId& id) { return ground.emplace_back(id); });
    if (!Save(out)) return false;
    // Only now is the list of ground points complete, and the origin has to be the last thing in
    // the record.
    Write(out, {KeyOfWorkspace(), CarriedTocke(GetZeminApp()->GetDatabase(), ground)});
    if (!GetClipboard().SetData(format, out.Data())) return false;
    // Comes after the clipboard has accepted the record. If the file can't be written, the user is
    // told, but the copy still counts as made.
    KeepCopy(GetObjectKind(), out.Data());
    return true;
}

// Only looks whether a copy is there and doesn't read it, so a paste can still return null after a
// true answer.
bool ClipboardHoldsDesignObject() {
    const auto isThere = [](const auto& entry) { return GetClipboard().Data(entry.second).has_value(); };
    return std::ranges::any_of(Formats, isThere) || FileExists(KeptCopyPath());
}

c_RuMnDesignObject* PasteDesignObject(c_RuMnFolderOfObjects& folder) {
    std::unique_ptr<c_RuMnDesignObject> object = ReadLastCopy(folder);
    if (!object) return nullptr;
    object->FinishLoading();
    object->SetName(FormatText(HostText("Copy of %s"), object->GetName()));
    object->ChangeNastavitve()->SetInt(Setting::ProfilePlace, 0);
    // The folder takes over the object once it is fully set up. The caller gets a pointer that it
    // doesn't own.
    return folder.AddObject(std::move(object));
}
