#include "design/objects/DesignClipboard.h"

#include "design/workspace/Folder.h"
#include "model/application/DesignApplication.h"
#include "model/objects/IdRemap.h"
#include "platform/os/Clipboard.h"

namespace {

constexpr std::pair<DesignObjectKind, std::string_view> Formats[] = {
    {DesignObjectKind::Road, GetCestaClipboardFormat()},
    {DesignObjectKind::Railway, GetZelezClipboardFormat()},
    {DesignObjectKind::Regulation, GetRegulacijaClipboardFormat()},
    {DesignObjectKind::Sewer, GetKanalClipboardFormat()},
};

std::unique_ptr<c_RuMnDesignObject> ReadCopy(DesignObjectKind kind, std::string_view record,
                                             c_RuMnFolderOfObjects& folder) {
    ObjectIdRemap remap;
    RecordReader in(record);
    std::unique_ptr<c_RuMnDesignObject> object = ReadDesignObject(kind, &folder, in);
    if (object) remap.Apply();
    return object;
}

}  // namespace

std::string_view GetClipboardFormatOf(DesignObjectKind kind) {
    const auto found = std::ranges::find(Formats, kind, [](const auto& entry) { return entry.first; });
    return found == std::end(Formats) ? std::string_view() : found->second;
}

bool c_RuMnDesignObject::CopyToClipboard() const {
    const std::string_view format = GetClipboardFormatOf(GetObjectKind());
    RecordWriter out;
    return !format.empty() && Save(out) && GetClipboard().SetData(format, out.Data());
}

bool ClipboardHoldsDesignObject() {
    return std::ranges::any_of(
        Formats, [](const auto& entry) { return GetClipboard().Data(entry.second).has_value(); });
}

c_RuMnDesignObject* PasteDesignObject(c_RuMnFolderOfObjects& folder) {
    for (const auto& [kind, format] : Formats) {
        const std::optional<std::string> record = GetClipboard().Data(format);
        if (!record) continue;
        std::unique_ptr<c_RuMnDesignObject> object = ReadCopy(kind, *record, folder);
        if (!object) return nullptr;
        object->FinishLoading();
        object->SetName("Copy of " + object->GetName());
        return folder.AddObject(std::move(object));
    }
    return nullptr;
}
