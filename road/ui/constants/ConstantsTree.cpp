/*
 * Turns an object's parameter folders into tree nodes that point straight at the folders,
 * stretches and values, and writes the user's edits back. Edits in the tree go through Change,
 * which hands out write access and schedules the redraw; the stretch dialog changes the road
 * itself, so its callers schedule the redraw on their own. Since nodes hold bare pointers, a node
 * must go before the data it points at. After an edit the tree tells the user about stretches that
 * keep another value or that no cross section shows.
 */
#include "road/ui/constants/ConstantsTree.h"

#include "host/prompts/Deletion.h"
#include "host/prompts/EditorInterface.h"
#include "host/ui/PaletteActions.h"
#include "model/application/DesignResources.h"
#include "platform/editor/view/View.h"
#include "platform/os/Format.h"
#include "platform/os/ShownNames.h"
#include "platform/window/dialogs/Templates.h"
#include "road/RoadObject.h"
#include "road/sections/BetweenSections.h"
#include "road/sections/LinesLeftBehind.h"
#include "road/sections/OtherBerms.h"
#include "road/ui/constants/ConstantsTexts.h"
#include "road/ui/constants/SlopeBreaksDialog.h"
#include "road/ui/constants/SlopeText.h"
#include "road/ui/constants/StretchDialog.h"
#include "road/ui/shared/ColumnTitles.h"
#include "terrain/application/TerrainApplication.h"

#include <utility>

namespace {

// The kind is stored as the node's image and read back by DataOf, so it is both picture and type
// tag.
enum NodeKind { FolderNode, StretchNode, ValueNode };
enum Column { NameColumn, ValueColumn };
enum MenuEntry { NewStretchEntry = 32900, EditStretchEntry = 32901, DeleteStretchEntry = 32902 };

// Null for no node, and for one of another kind.
template <typename T, NodeKind Kind>
const T* DataOf(const c_TreeListItemData* node) {
    // itemData carries no type. The cast holds because the Insert methods pair each kind with a
    // pointer of its own type.
    return node && node->image == Kind ? static_cast<const T*>(node->itemData) : nullptr;
}
constexpr auto FolderOf = DataOf<c_RuMnDataValFolder, FolderNode>;
constexpr auto StretchOf = DataOf<c_RuMnDataValOdsek, StretchNode>;
constexpr auto ValueOf = DataOf<c_RuMnDataVal, ValueNode>;

// From the top down, and into those that are open once they have been visited.
template <typename Visit>
void VisitSeenFolders(c_TreeListItemData* node, const Visit& visit) {
    // Ends the walk at stretches and values, and at once for an empty tree, whose root is null.
    if (!FolderOf(node)) return;
    visit(*node);
    // isExpanded is asked after the visit, so a visitor that opens or folds the node decides
    // whether its children follow. That lets OpenFolders walk in the same order as GetOpenFolders
    // did.
    for (int i = 0; node->isExpanded() && i < node->childCount(); ++i)
        VisitSeenFolders(node->GetChild(i), visit);
}

// What is measured from an edge may lie on either side of it. All else is a size.
constexpr ValueId Distances[] = {Parameter::BaseCourseBreakDistance, Parameter::TrackPlanumBreak,
                                 Parameter::DrainPipeDistance,       Parameter::MedianDrainPipeDistance,
                                 Parameter::KerbHeightAboveRoad,     Parameter::MedianKerbHeightAboveRoad};

// Writes the typed text into the value according to its type; `entry` counts for a choice alone.
// False means that the text was refused and the value is as before.
bool StoreCellText(c_RuMnDataVal& value, const std::string& text, int entry) {
    switch (value.GetType()) {
        case ValueType::Real: {
            const std::optional<double> real = ParseReal(text);
            // A real number below zero passes for the listed distances alone: -0.5 is taken for
            // the drain pipe distance and refused for a width.
            const bool mayBeNegative = std::ranges::find(Distances, value.GetId()) != std::end(Distances);
            if (!real || (*real < 0 && !mayBeNegative)) return false;
            value.SetDouble(*real);
            return true;
        }
        case ValueType::Integer: {
            // Text that is no number becomes -1 and is refused together with negative numbers. The
            // range check comes before the cast, so 3000000000 is refused where int has 32 bits,
            // instead of being cut to another number.
            const std::int64_t count = ParseInteger(text).value_or(-1);
            if (count < 0 || !std::in_range<int>(count)) return false;
            value.SetInt(static_cast<int>(count));
            return true;
        }
        case ValueType::Ratio: {
            const std::optional<SlopeRatio> slope = ParseSlopeRatio(text);
            if (slope) value.SetDoublePair(slope->rise, slope->run);
            return slope.has_value();
        }
        case ValueType::Choice:
            value.SetEnum(entry);
            return true;
        default:
            return false;
    }
}

}  // namespace

c_TreeConsts::c_TreeConsts() {
    setColumns({{LoadRuviString(ColumnText::Name), 180}, {LoadRuviString(ConstantsText::ValueTitle), 100}});
    SetFixedColumn(ValueColumn);
    onMenu([this](const QPoint& place) { ShowMenu(place); });
    onDeleteKey([this] { DeleteStretch(); });
}

void c_TreeConsts::SetData(c_RuRdRoadObject* object) {
    // An open cell editor belongs to a row, so it goes before the rows do.
    DestroyInPlaceControls();
    DeleteAllItems();
    // Set before the folders are inserted, because IsShown asks the object which of them to show.
    m_object = object;
    if (object) InsertFolder(nullptr, object->GetParameters());
    setEnabled(object != nullptr);
}

std::vector<bool> c_TreeConsts::GetOpenFolders() const {
    std::vector<bool> open;
    VisitSeenFolders(GetRoot(0), [&](const Node& node) { open.push_back(node.isExpanded()); });
    return open;
}

void c_TreeConsts::OpenFolders(const std::vector<bool>& open) {
    auto next = open.begin();
    // The list is used up in the order of the walk: {true, false, true} opens the root, folds its
    // first folder and opens the second. Once it has run out, further folders are folded, so an
    // empty list folds the root and ends there.
    VisitSeenFolders(GetRoot(0), [&](Node& node) { Expand(&node, next != open.end() && *next++); });
}

void c_TreeConsts::InsertFolder(Node* parent, const c_RuMnDataValFolder& folder) {
    // A folder that isn't shown takes all below it along, as the recursion stops here.
    if (!IsShown(folder.GetId(), parent)) return;
    // The node keeps the address of the folder itself, not a copy, so edits made through the node
    // reach the object's own data.
    Node* const node = InsertItem(parent, -1, FolderNode, &folder);
    InsertValues(node, folder.GetValues().GetDefaults());
    for (const c_RuMnDataValOdsek& stretch : folder.GetValues().GetOdseki()) InsertSection(node, stretch);
    for (const c_RuMnDataValFolder& below : folder.GetFolders()) InsertFolder(node, below);
}

c_TreeListItemData* c_TreeConsts::InsertSection(Node* parent, const c_RuMnDataValOdsek& stretch) {
    Node* const node = InsertItem(parent, -1, StretchNode, &stretch);
    InsertValues(node, stretch.values);
    return node;
}

void c_TreeConsts::InsertValues(Node* parent, const c_RuMnDataValArray& values) {
    for (const c_RuMnDataVal& value : values) InsertItem(parent, -1, ValueNode, &value);
}

// Decides by the kind of object, the setting and the parent whether a folder gets a node. The
// parent is null for the root.
bool c_TreeConsts::IsShown(ParameterFolder folder, const Node* parent) const {
    using enum ParameterFolder;
    switch (folder) {
        case Road:
            // Road and Motorway exclude each other: a railway has Road whatever the setting, and a
            // road has one or the other by the setting.
            return IsRailway() || !m_object->IsSetting15007On();
        case Motorway:
            return !IsRailway() && m_object->IsSetting15007On();
        case Asphalt:
        case DrainageMode:
        case Sidewalk:
        case Gutter:
        case Kerb:
        case Swale:
        case Corridor:
            return !IsRailway();
        case BaseCourse:
        case Planum:
            // On a railway these two appear at the root or directly under General, and nowhere
            // else; on a road, wherever they occur.
            return !IsRailway() || !parent || FolderOf(parent)->GetId() == General;
        default:
            return true;
    }
}

bool c_TreeConsts::IsRailway() const {
    return m_object->GetObjectKind() == DesignObjectKind::Railway;
}

void c_TreeConsts::ShowMenu(const QPoint& place) {
    const Node* const node = GetSelectedItemData();
    // A value has no menu, so below this line the node is a folder or a stretch.
    if (!node || ValueOf(node)) return;
    PopUpMenu(FolderOf(node) ? LoadMenu(2022, 0) : LoadMenu(2067, 0), *this, place, [this](int entry) {
        if (entry == NewStretchEntry) NewStretch();
        if (entry == EditStretchEntry) EditStretch();
        if (entry == DeleteStretchEntry) DeleteStretch();
    });
}

void c_TreeConsts::NewStretch() {
    Node* const node = GetSelectedItemData();
    if (!FolderOf(node)) return;
    c_DlgRdConstsOdsek dialog(*m_object, *FolderOf(node), nullptr);
    if (dialog.run() != QDialog::Accepted) return;
    // The dialog has changed the road without Change, so the redraw is asked for here.
    LetDrawingFollow();
    // After acceptance GetOdsek gives the stretch that now lies in the road's parameters, so the
    // new node may point at it.
    Node* const added = InsertSection(node, *dialog.GetOdsek());
    Expand(node, true);
    Expand(added, true);
}

void c_TreeConsts::EditStretch() {
    Node* const node = GetSelectedItemData();
    if (!StretchOf(node)) return;
    // The parent of a stretch node is its folder, as InsertFolder is where stretches are inserted
    // and NewStretch takes a folder alone.
    c_DlgRdConstsOdsek(*m_object, *FolderOf(node->GetParent()), StretchOf(node)).run();
    LetDrawingFollow();
    // The row is named after its stations, which the dialog may have moved.
    SetRowTexts(*node);
    TellIfUnseen(*node);
}

// Asks first, naming the folder and the stations, then removes the row and after it the data.
void c_TreeConsts::DeleteStretch() {
    Node* const node = GetSelectedItemData();
    if (!StretchOf(node) || !MayDelete(NameOf(*node->GetParent()) + " " + NameOf(*node))) return;
    // Folder and stretch are fetched now, because the node can't be asked once it is deleted.
    const c_RuMnDataValFolder& folder = *FolderOf(node->GetParent());
    const c_RuMnDataValOdsek* const stretch = StretchOf(node);
    DestroyInPlaceControls();
    DeleteItem(node);
    // Last, so that no row points at a stretch that is gone.
    Change()(folder).GetValues().RemoveOdsek(stretch);
}

// Gives write access to the object's parameters: Change()(x) turns a const reference from a node
// into one that can be changed. The redraw is scheduled beforehand but runs later, when the new
// value is in place.
Changing<c_RuMnDataValFolder> c_TreeConsts::Change() {
    LetDrawingFollow();
    return m_object->ChangeParameters();
}

// When the palette has done its work, or else at the end of the command that runs.
void c_TreeConsts::LetDrawingFollow() {
    RunHandlerLater(*this, [] {
        if (IsHostBusy()) return;
        TellPaletteListener();
        GetDisplay().update();
    });
}

void c_TreeConsts::TellWhatStretchesKeep(const Node& value) const {
    const Node& folder = *value.GetParent();
    // A value inside a stretch has the stretch as its parent, and then there is nothing to
    // compare.
    if (!FolderOf(&folder)) return;
    const ValueId id = ValueOf(&value)->GetId();
    for (int i = 0; i < folder.childCount(); ++i) {
        const c_RuMnDataValOdsek* const stretch = StretchOf(folder.GetChild(i));
        const c_RuMnDataVal* const kept = stretch ? stretch->values.FindById(id) : nullptr;
        // Compares the texts as shown, so a difference lost in rounding isn't reported. If the
        // folder's value goes from 3.50 to 3.75, a stretch still at 3.50 is named, and one at 3.75
        // isn't. Must run after the change, since it reads the new value through the node.
        if (kept && kept->GetValueText() != ValueOf(&value)->GetValueText())
            GetEditorInterface().Prompt("\n" + FormatText(LoadRuviString(ConstantsText::StretchKeepsValue),
                                                          NameOf(*folder.GetChild(i)), NameOf(value),
                                                          kept->GetValueText()));
    }
}

void c_TreeConsts::TellIfUnseen(const Node& node) const {
    // Callers pass the parent of an edited value, which may be a folder; then nothing is printed.
    if (const c_RuMnDataValOdsek* const stretch = StretchOf(&node))
        PrintIfUnseen(*m_object, stretch->from.GetStac(), stretch->to.GetStac());
}

std::string c_TreeConsts::NameOf(const Node& node) const {
    // Stations are named with the object's offset, while the stretch itself stores them without
    // it.
    const auto shown = [this](const c_RuMnAlgnPosDefinition& position) {
        return m_object->AddStacOffset(position.GetStac());
    };
    if (const c_RuMnDataValFolder* folder = FolderOf(&node))
        return ShownName(GetDataValFolderName(folder->GetId(), IsRailway()));
    if (const c_RuMnDataValOdsek* stretch = StretchOf(&node))
        return FormatText("%.1lf - %.1lf", shown(stretch->from), shown(stretch->to));
    return c_DataDesc::GetTypeName(ValueOf(&node)->GetId());
}

void c_TreeConsts::SetRowTexts(Node& node) {
    const c_RuMnDataVal* const value = ValueOf(&node);
    node.SetTexts({NameOf(node), value ? value->GetValueText() : ""});
}

c_TreeListEditColumns::CellEdit c_TreeConsts::GetCellEditKind(const Node& node, int column) const {
    // Folders, stretches and the name column fall to None and can't be edited. The cell handlers
    // below use ValueOf unchecked and depend on that.
    switch (column == ValueColumn && ValueOf(&node) ? ValueOf(&node)->GetType() : ValueType::None) {
        case ValueType::Real:
        case ValueType::Integer:
        case ValueType::Ratio:
            return CellEdit::Text;
        case ValueType::Choice:
            return CellEdit::Combo;
        case ValueType::SlopeBreaks:
            return CellEdit::Button;
        default:
            return CellEdit::None;
    }
}

bool c_TreeConsts::OnCellEdited(Node& node, int, const std::string& text, int entry) {
    const c_RuMnDataVal& value = *ValueOf(&node);
    // The text may be rounded: who only opens the cell keeps the value.
    if (text == value.GetValueText()) return true;
    // The text is tried on a copy, so a refused one neither touches the object nor schedules a
    // redraw.
    c_RuMnDataVal edited = value;
    if (!StoreCellText(edited, text, entry)) return false;
    // `value` lies in the object itself, so the node shows the new value from here on, and the
    // messages below can read it.
    Change()(value) = edited;
    if (edited.GetId() == Parameter::MedianWidthLeft) TellOfMedianLeftBehind(*m_object, Side::Left);
    if (edited.GetId() == Parameter::MedianWidthRight) TellOfMedianLeftBehind(*m_object, Side::Right);
    TellWhatStretchesKeep(node);
    TellIfUnseen(*node.GetParent());
    return true;
}

// Edits a copy of the slope's breaks in a dialog and stores it when accepted. Then it compares the
// folder before and after, to tell about other berms.
void c_TreeConsts::OnCellButton(Node& node, int) {
    const c_RuMnDataVal& value = *ValueOf(&node);
    // A value without a list starts with an empty table.
    c_RuRdLomiBrezineList breaks = value.GetLomiBrezine() ? *value.GetLomiBrezine() : c_RuRdLomiBrezineList();
    if (!ShowDlgRdLomiBrezin(window(), breaks)) return;
    const Node& parent = *node.GetParent();
    // The value sits either in the folder or in one of its stretches; both ways this ends at the
    // folder.
    const Node& slopes = FolderOf(&parent) ? parent : *parent.GetParent();
    // A copy, not a reference: it must hold the state before the next line changes it.
    const c_RuMnDataValByOdseki former = FolderOf(&slopes)->GetValues();
    Change()(value).SetLomiBrezine(&breaks);
    // The side is known from the folder above the slopes. Whatever isn't one of the two left ones
    // counts as right.
    const ParameterFolder side = FolderOf(slopes.GetParent())->GetId();
    const bool isLeft = side == ParameterFolder::Left || side == ParameterFolder::OuterEdgeLeft;
    TellOfOtherBerms(*m_object, isLeft ? Side::Left : Side::Right, former, FolderOf(&slopes)->GetValues());
    SetRowTexts(node);
    TellIfUnseen(*node.GetParent());
}

void c_TreeConsts::FillCellCombo(const Node& node, int, c_QelInPlaceComboBox& combo) {
    ValueOf(&node)->FillListBox(
        [&](std::string_view text, int choice, bool current) { combo.AddEntry(text, choice, current); });
}

void c_TreeConsts::SetupCellButton(const Node&, int, c_QelInPlaceButton& button) {
    button.setText(QString::fromStdString(LoadRuviString(ConstantsText::BreaksButton)));
}
