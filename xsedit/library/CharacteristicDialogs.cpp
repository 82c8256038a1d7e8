/*
 * Saves, loads, adds and removes the characteristic profiles that a section is built on. The
 * dialog shows two lists, the profiles that the section refers to and those that its design object
 * keeps, and each row carries the profile's id, through which the buttons find the profile again.
 * Loading puts a file's profile into the design object and the second list; only adding then ties
 * it to the section. Saving works on a copy under the name that the user gives.
 */
#include "xsedit/library/CharacteristicDialogs.h"

#include "host/prompts/EditorInterface.h"
#include "model/application/DesignApplication.h"
#include "platform/os/Format.h"
#include "road/ui/shared/ColumnTitles.h"
#include "xsection/elements/SameDefinition.h"
#include "xsection/profile/FreeCorners.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/SectionedRoute.h"
#include "xsedit/elements/ElementStoring.h"
#include "xsedit/sections/SectionChanges.h"

namespace {

enum class CharacteristicText {
    Calculation = 50330,
    CalculationStays = 50331,
    LoadedAlready = 50332,
    HasOtherName = 50333,
};

class c_DlgMnPrKarakNaziv : public Dialog {
public:
    c_DlgMnPrKarakNaziv(std::string& name, QWidget* parent) : Dialog(212, parent) {
        bindText("name", name).notEmpty();
    }
};

std::optional<std::string> ChooseFile(bool save) {
    FileQuestion question;
    question.save = save;
    question.filter = "Characteristic profiles (*.prp)|*.prp|All files (*.*)|*.*||";
    question.defaultExtension = "prp";
    question.folder = GetRuviApp()->GetCharacteristicFolder();
    return GetUserDialogs().chooseFile(question);
}

// A section is also built on what the design object calculates for it, which has no name.
bool IsCalculation(const c_RuMnPrProfil& profile) {
    return profile.GetName().empty();
}

void AddRow(ReportList& list, const c_RuMnPrProfil& profile) {
    list.addRow(
        {IsCalculation(profile) ? LoadRuviString(CharacteristicText::Calculation) : profile.GetName()},
        profile.GetId());
}

void Tell(CharacteristicText text, const auto&... names) {
    GetEditorInterface().Prompt("\n" + FormatText(LoadRuviString(text), names...));
}

// The pointers lead into the profile's own templates, so they serve only while it lives unchanged.
// Elements come in template order, and AreSame relies on that when it compares them pair by pair.
std::vector<const c_RuMnPrElement*> ElementsOf(const c_RuMnPrProfil& profile) {
    std::vector<const c_RuMnPrElement*> elements;
    for (int i = 0; i < profile.GetTmplCount(); ++i)
        for (const c_RuMnPrElement& element : profile.GetTmpl(i)->GetElements().Items())
            elements.push_back(&element);
    return elements;
}

// Those that are built on further profiles count as different.
bool AreSame(const c_RuMnPrProfil& a, const c_RuMnPrProfil& b) {
    // Deleted types count too, since two profiles with equal elements may still take different
    // ones away. The order of the elements matters, and lists of different length are unequal.
    return a.GetReferencedProfilCount() == 0 && b.GetReferencedProfilCount() == 0 &&
           a.GetDeletedTypes() == b.GetDeletedTypes() &&
           std::ranges::equal(ElementsOf(a), ElementsOf(b), [](const auto* one, const auto* other) {
               return HaveSameDefinition(*one, *other);
           });
}

}  // namespace

std::optional<std::string> SaveAsCharacteristic(const c_RuMnPrProfil& profile, QWidget* parent) {
    std::string name;
    if (c_DlgMnPrKarakNaziv(name, parent).run() != QDialog::Accepted) return std::nullopt;
    const auto path = ChooseFile(true);
    if (!path) return name;
    // Other roads have other heights. The section itself stays as it is.
    c_RuMnPrProfil kept(profile);
    kept.SetName(name);
    for (int i = 0; i < kept.GetTmplCount(); ++i)
        for (c_RuMnPrElement& element : kept.GetTmpl(i)->GetElements().Items())
            TieToGradeLine(element, profile);
    // Only the copy is written and renamed. Giving the section the new name is left to the caller,
    // as the save button of the dialog does.
    kept.SavePrp(*path);
    return name;
}

c_DlgMnPrKarakteristicni::c_DlgMnPrKarakteristicni(const c_RuMnPrProfil& profile, QWidget* parent)
    : Dialog(208, parent), m_profile(profile) {
    for (ReportList* list : {&m_referenced, &m_available}) {
        list->setColumns({{LoadRuviString(ColumnText::Name), 120}});
        list->allowMultiSelection();
    }
    onClick("add", [this] { addSelected(); });
    onClick("remove", [this] { removeSelected(); });
    onClick("load", [this] { load(); });
    onClick("save", [this] {
        const auto name = SaveAsCharacteristic(m_profile, this);
        // A name comes back even when the choice of a file was cancelled, so the section can be
        // renamed without a file being written. An unchanged name does not open the section for
        // change.
        if (name && *name != m_profile.GetName()) ChangeSection(m_profile)->SetName(*name);
    });

    const SectionedRoute* const object = profile.GetDesignObject();
    // Without a design object both lists stay empty, while the buttons are already connected; load
    // checks for the object itself.
    if (!object) return;
    for (int i = 0; i < profile.GetReferencedProfilCount(); ++i)
        if (const c_RuMnPrProfil* referenced = profile.GetReferencedProfil(i))
            AddRow(m_referenced, *referenced);
    // Profiles that the section already refers to are left out, so at the start none stands in
    // both lists.
    for (const auto& characteristic : object->GetPrProfilArray())
        if (!profile.RefersTo(*characteristic)) AddRow(m_available, *characteristic);
}

void c_DlgMnPrKarakteristicni::addSelected() {
    for (const int row : m_available.selectedRows()) {
        const auto* const added = FindObject<c_RuMnPrProfil>(m_available.rowData<c_RuMnBaseObjectId>(row));
        // A row whose profile is gone, or that the section does not take, is passed over, and the
        // remaining rows are still tried.
        if (!added || !AddCharacteristic(m_profile, *added)) continue;
        AddRow(m_referenced, *added);
        if (c_RuMnPrProfilDef* const section = m_profile.GetProfilDef()) NameWhatStays({section}, *added);
    }
}

void c_DlgMnPrKarakteristicni::removeSelected() {
    std::vector<int> rows = m_referenced.selectedRows();
    // Goes from the highest row down, because removing a row moves up those below it. With rows 1
    // and 3 chosen, 3 goes first and 1 keeps its number; the other way round, the old row 3 would
    // by then be row 2.
    std::ranges::sort(rows, std::greater());
    for (const int row : rows) {
        const auto id = m_referenced.rowData<c_RuMnBaseObjectId>(row);
        // The unnamed calculation of the design object is refused with a message, and the loop
        // goes on with the other rows. An id that finds no profile gets past this test and can
        // still be removed.
        if (const auto* const removed = FindObject<c_RuMnPrProfil>(id); removed && IsCalculation(*removed)) {
            RuviMessageBox(CharacteristicText::CalculationStays, MessageButtons::Ok);
            continue;
        }
        // The row goes only when the section has really given up the reference, so list and
        // section agree.
        if (ChangeSection(m_profile)->RemoveReferencedProfil(id)) m_referenced.removeRow(row);
    }
}

void c_DlgMnPrKarakteristicni::load() {
    SectionedRoute* const object = m_profile.GetDesignObject();
    const auto path = object ? ChooseFile(false) : std::nullopt;
    if (!path) return;
    auto loaded = std::make_unique<c_RuMnPrProfil>(object);
    if (!loaded->LoadPrp(*path)) return;
    // Copied now, because the profile is moved away below and may get another name in the design
    // object.
    const std::string name = loaded->GetName();
    // Both name and contents must agree. A profile of the same name with other elements is loaded
    // as a further one.
    const auto isThere = [&](const auto& one) { return one->GetName() == name && AreSame(*one, *loaded); };
    if (std::ranges::any_of(object->GetPrProfilArray(), isThere))
        return Tell(CharacteristicText::LoadedAlready, name);
    const c_RuMnPrProfil& added = *object->AddPrProfil(std::move(loaded));
    AddRow(m_available, added);
    // Tells the user under which name to look for it when the design object did not keep the name
    // from the file.
    if (added.GetName() != name) Tell(CharacteristicText::HasOtherName, name, added.GetName());
}
