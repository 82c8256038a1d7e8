/*
 * Lets the user name a surface and pick its kind, and acts on it only when OK is pressed. The
 * constructors for an existing surface run the one for a new surface first, then fill in its
 * values and disable the kinds it can't become. accept() tells the cases apart by the two public
 * pointers: while both are null, a surface is still to be made. An early return there leaves the
 * dialog open with all input kept.
 */
#include "terrain/ui/SurfaceDialog.h"

#include "platform/os/ShownNames.h"
#include "terrain/application/TerrainResources.h"
#include "terrain/surfaces/CivilSurfaceBridge.h"
#include "terrain/surfaces/SurfaceList.h"
#include "terrain/surfaces/TinSurface.h"

#include <QComboBox>
#include <QLineEdit>
#include <QRadioButton>

namespace {

void Disable(QWidget* control, ZeminText reason) {
    if (!control) return;
    control->setEnabled(false);
    control->setToolTip(QString::fromStdString(LoadZeminString(reason)));
}

}  // namespace

c_DlgSurface::c_DlgSurface(QWidget* parent) : Dialog(214, parent) {
    m_database = control<QRadioButton>("database");
    m_civil = control<QRadioButton>("civil");
    m_tin = optionalControl<QRadioButton>("tin");
    m_name = control<QLineEdit>("name");
    m_civilSurface = control<QComboBox>("civilSurface");
    // Comes before ShowKind, because it may disable m_civil, and UpdateCivilList reads that state.
    FillCivilSurfaces();
    connect(m_civil, &QRadioButton::toggled, this, &c_DlgSurface::UpdateCivilList);
    // Roads take their ground from the first surface of the project.
    const bool needsFirst = GetZeminApp()->GetDatabase().GetPovrsine().empty();
    ShowKind(m_tin && !needsFirst ? m_tin : m_database);
    m_name->setFocus();
}

c_DlgSurface::c_DlgSurface(c_RuTrPovrsina* surface, QWidget* parent) : c_DlgSurface(parent) {
    povrsina = surface;
    m_name->setText(QString::fromStdString(ShownName(surface->GetName())));
    ShowKind(surface->IsCivil() ? m_civil : m_database);
    const QString civilName = QString::fromStdString(surface->GetCivilSurfaceName());
    // findText gives -1 when the linked name isn't in the list, and the box then shows nothing. OK
    // leaves the link as it was, since TakeKind ignores an empty choice.
    m_civilSurface->setCurrentIndex(m_civilSurface->findText(civilName, Qt::MatchFixedString));
    Disable(m_tin, ZeminText::SurfaceKeepsKind);
}

c_DlgSurface::c_DlgSurface(c_trPovrsina* surface, QWidget* parent) : c_DlgSurface(parent) {
    trPovrsina = surface;
    m_name->setText(QString::fromStdString(ShownName(surface->GetName())));
    Disable(m_database, ZeminText::SurfaceKeepsKind);
    Disable(m_civil, ZeminText::SurfaceKeepsKind);
}

void c_DlgSurface::ShowKind(QRadioButton* kind) {
    // A button that is already checked sends no toggled signal, so the list is updated by hand
    // afterwards.
    kind->setChecked(true);
    UpdateCivilList();
}

void c_DlgSurface::FillCivilSurfaces() {
    const c_CivSurfaceInterface& civil = GetCivSurfaceInterface();
    if (!civil.IsCivilTerrainAvailable()) return Disable(m_civil, ZeminText::NoCivilSurfaces);
    std::vector<std::string> names;
    civil.GetSurfaces(names);
    for (const std::string& name : names) m_civilSurface->addItem(QString::fromStdString(name));
    // A combo box selects the first item added to it. This undoes that, so that a civil surface is
    // taken only by choice.
    m_civilSurface->setCurrentIndex(-1);
}

void c_DlgSurface::UpdateCivilList() {
    const bool isCivil = m_civil->isEnabled() && m_civil->isChecked();
    m_civilSurface->setEnabled(isCivil);
    control<QWidget>("civilSurfaceLabel")->setEnabled(isCivil);
}

bool c_DlgSurface::HasName() const {
    if (!m_name->text().isEmpty() || m_civil->isChecked()) return true;
    ZeminMessageBoxText(LoadZeminString(ZeminText::SurfaceNameNeeded), MessageButtons::Ok);
    return false;
}

void c_DlgSurface::accept() {
    const bool isNew = !povrsina && !trPovrsina;
    // setText clears the modified mark, so an existing surface's name is checked and written back
    // only if the user typed in it. Otherwise the form made by ShownName would replace the stored
    // name.
    if ((isNew || m_name->isModified()) && !HasName()) return;
    const std::string name = m_name->text().toStdString();
    const std::string civilName =
        m_civilSurface->isEnabled() ? m_civilSurface->currentText().toStdString() : "";

    bool isChanged = isNew || m_name->isModified();
    if (isNew) {
        if (!MakeSurface(name, civilName)) return;
    } else if (trPovrsina) {
        if (m_name->isModified()) trPovrsina->SetName(name);
    } else {
        if (m_name->isModified()) povrsina->SetName(name);
        // This call makes the change of kind itself; its result only says whether there was one.
        if (TakeKind(*povrsina, civilName)) isChanged = true;
    }
    if (isChanged) GetZeminApp()->SetModified(true);
    Dialog::accept();
}

// False for the kind that it has.
bool c_DlgSurface::TakeKind(c_RuTrPovrsina& surface, const std::string& civilName) const {
    if (!m_civil->isChecked()) {
        if (!surface.IsCivil()) return false;
        surface.SetDatabaseSurface();
        return true;
    }
    if (civilName.empty() || (surface.IsCivil() && civilName == surface.GetCivilSurfaceName())) return false;
    surface.SetCivilSurface(civilName);
    return true;
}

bool c_DlgSurface::MakeSurface(const std::string& name, const std::string& civilName) {
    if (m_tin && m_tin->isChecked()) {
        trPovrsina = c_trPovrsinaList::Get()->AddCdt(name);
        return true;
    }
    // Checked before anything is added, so that a refusal leaves no unfinished surface in the
    // database.
    if (m_civil->isChecked() && civilName.empty()) {
        ZeminMessageBoxText(LoadZeminString(ZeminText::ChooseCivilSurface), MessageButtons::Ok);
        return false;
    }
    c_RuTrDatabase& database = GetZeminApp()->GetDatabase();
    // The database takes ownership, so the pointer is fetched back from it by what AddPovrsina
    // returns.
    povrsina = database.FindPovrsina(database.AddPovrsina(std::make_unique<c_RuTrPovrsina>(name)));
    if (!civilName.empty()) povrsina->SetCivilSurface(civilName);
    povrsina->InitNewSurfaceSettings();
    return true;
}
