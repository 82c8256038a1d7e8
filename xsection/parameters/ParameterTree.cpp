/*
 * Walks and changes the tree of parameter folders. For calculations, a missing folder reads as an
 * empty one and a missing value as the general default, so lookups can be chained without tests.
 * SelectAtStac has to run over the tree before GetCurrent, and what builds on it, can answer for a
 * station. Saving, loading and turning round deal with a folder's own values and go on into its
 * sub-folders.
 */
#include "xsection/parameters/ParameterTree.h"

#include "model/records/RecordList.h"

#include <algorithm>

namespace {

using enum ParameterFolder;

constexpr std::pair<ParameterFolder, ParameterFolder> Sides[] = {
    {Left, Right}, {MotorwayLeft, MotorwayRight}, {MedianLeft, MedianRight}, {OuterEdgeLeft, OuterEdgeRight}};

// Of what lies on the axis itself: a median, or a track's formation.
constexpr std::pair<Parameter, Parameter> Widths[] = {
    {Parameter::MedianWidthLeft, Parameter::MedianWidthRight},
    {Parameter::TrackPlanumWidthLeft, Parameter::TrackPlanumWidthRight}};

}  // namespace

void TurnRound(c_RuMnDataValArray& values) {
    for (c_RuMnDataVal& value : values) {
        const ValueId id = value.GetId();
        // The values trade ids and keep their contents: left 2 and right 3 become right 2 and left
        // 3. The tests use the id read beforehand, so a renamed value isn't turned back.
        for (const auto& [left, right] : Widths)
            if (id == left || id == right) value.SetId(id == left ? right : left);
        if (id == Parameter::MedianDrainPipeDistance) value.SetDouble(-value.GetDouble());
        // Only the rise changes sign: 1 over 40 becomes -1 over 40.
        if (id == Parameter::TrackPlanumFall)
            value.SetDoublePair(-value.GetRatio().rise, value.GetRatio().run);
    }
}

c_RuMnDataValFolder* c_RuMnDataValFolder::FindFolder(ParameterFolder id) {
    const auto found = std::ranges::find(m_folders, id, &c_RuMnDataValFolder::m_id);
    return found == m_folders.end() ? nullptr : &*found;
}

c_RuMnDataValFolder* c_RuMnDataValFolder::FindFolder(const std::vector<ParameterFolder>& path) {
    c_RuMnDataValFolder* folder = this;
    // Once a step is missing, the null stays to the end. An empty path gives this folder itself.
    for (const ParameterFolder id : path)
        if (folder) folder = folder->FindFolder(id);
    return folder;
}

const c_RuMnDataValFolder& c_RuMnDataValFolder::operator[](ParameterFolder id) const {
    static const c_RuMnDataValFolder empty;
    const auto found = std::ranges::find(m_folders, id, &c_RuMnDataValFolder::m_id);
    return found == m_folders.end() ? empty : *found;
}

c_RuMnDataValFolder& c_RuMnDataValFolder::FindOrAddFolder(ParameterFolder id) {
    c_RuMnDataValFolder* folder = FindFolder(id);
    // A list doesn't move its elements, so references to folders found earlier stay valid.
    return folder ? *folder : m_folders.emplace_back(id);
}

void c_RuMnDataValFolder::SelectAtStac(double station) {
    m_values.SelectAtStac(station);
    for (c_RuMnDataValFolder& folder : m_folders) folder.SelectAtStac(station);
}

const c_RuMnDataVal& c_RuMnDataValFolder::GetCurrent(Parameter id) const {
    const c_RuMnDataVal* value = m_values.FindCurrent(id);
    // A value that is present but empty counts as missing too.
    return value && value->HasValue() ? *value : GetParameterDefault(id);
}

const c_RuRdLomiBrezineList& c_RuMnDataValFolder::GetSlopeBreaks(Parameter id) const {
    static const c_RuRdLomiBrezineList none;
    const c_RuRdLomiBrezineList* breaks = GetCurrent(id).GetLomiBrezine();
    return breaks ? *breaks : none;
}

void c_RuMnDataValFolder::TurnRound() {
    ::TurnRound(m_values.GetDefaults());
    for (c_RuMnDataValOdsek& stretch : m_values.GetOdseki()) {
        // Turning alone would leave the ends in falling order, and a section whose from lies
        // behind its to holds nowhere.
        std::swap(stretch.from, stretch.to);
        stretch.from.TurnRound();
        stretch.to.TurnRound();
        ::TurnRound(stretch.values);
    }
    for (c_RuMnDataValFolder& folder : m_folders) folder.TurnRound();
    for (const auto& [leftId, rightId] : Sides) {
        // Both are looked up before either is renamed; otherwise the search for the right one
        // could find the left one under its new id.
        c_RuMnDataValFolder *const left = FindFolder(leftId), *const right = FindFolder(rightId);
        if (left) left->m_id = rightId;
        if (right) right->m_id = leftId;
        // The swap takes the ids along, so the first place has the left id again, now with what
        // stood on the right. With only one side present, the new id is all that changes.
        if (left && right) std::swap(*left, *right);  // the left one goes on standing first
    }
}

bool c_RuMnDataValFolder::Save(RecordWriter& out) const {
    out.UInt32(static_cast<std::uint32_t>(m_id));
    return m_values.Save(out) && SaveRecords(out, m_folders);
}

bool c_RuMnDataValFolder::Load(RecordReader& in) {
    // Lasts until the return, and so also while the sub-folders are read.
    const RecordNesting nesting(in);
    m_id = static_cast<ParameterFolder>(in.UInt32());
    return m_values.Load(in) && LoadRecords(in, m_folders);
}

bool c_RuMnDataValFolder::LoadAndMerge(RecordReader& in) {
    // Load writes straight into its object, so a half-read tree has to be one that can be thrown
    // away.
    c_RuMnDataValFolder stored;
    if (!stored.Load(in)) return false;
    MergeFrom(stored);
    return true;
}

void c_RuMnDataValFolder::FinishLoading() {
    for (c_RuMnDataValOdsek& stretch : m_values.GetOdseki()) stretch.FinishLoading();
    for (c_RuMnDataValFolder& folder : m_folders) folder.FinishLoading();
}
