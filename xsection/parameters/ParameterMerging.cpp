// A stored tree is laid over the defaults, so that an old file gets the parameters that came after it.

#include "xsection/parameters/ParameterTree.h"

namespace {

using Path = std::vector<ParameterFolder>;

// Where a parameter of old files stands now.
struct Relocation {
    Parameter oldId;
    Parameter newId;
    std::vector<Path> folders;
};

// One old value fans out to four folders: InEachEdge(Slopes) gives Road/Left/Slopes and
// Road/Right/Slopes, and the same for the outer edge on either side of the motorway.
std::vector<Path> InEachEdge(ParameterFolder folder) {
    using enum ParameterFolder;
    return {{Road, Left, folder},
            {Road, Right, folder},
            {Motorway, MotorwayLeft, OuterEdgeLeft, folder},
            {Motorway, MotorwayRight, OuterEdgeRight, folder}};
}

std::vector<Path> InMedian(Path path) {
    // The path is a copy, so the two folders can be put in front of it: {MedianLeft, Shoulder}
    // becomes Motorway, Median, MedianLeft, Shoulder.
    path.insert(path.begin(), {ParameterFolder::Motorway, ParameterFolder::Median});
    return {path};
}

const Relocation* FindRelocation(ValueId id) {
    using enum Parameter;
    using enum ParameterFolder;
    // Built at the first call and kept, so the pointers handed out stay valid. The two MedianWidth
    // rows keep their id and change only the folder. The old shoulder ids for left and right share
    // one new id, since the folder now tells the side.
    static const Relocation relocations[] = {
        {MedianWidthLeft, MedianWidthLeft, InMedian({MedianLeft})},
        {MedianWidthRight, MedianWidthRight, InMedian({MedianRight})},
        {OldMedianShoulderWidthLeft, MedianShoulderWidth, InMedian({MedianLeft, Shoulder})},
        {OldMedianShoulderWidthRight, MedianShoulderWidth, InMedian({MedianRight, Shoulder})},
        {OldMedianShoulderFallLeft, MedianShoulderFall, InMedian({MedianLeft, Shoulder})},
        {OldMedianShoulderFallRight, MedianShoulderFall, InMedian({MedianRight, Shoulder})},
        {OldMedianDitchDepth, MedianDitchDepth, InMedian({General, Ditch})},
        {OldMedianDrainPipeDepth, MedianDrainPipeDepth, InMedian({General, DrainPipe})},
        {OldSlopeThickness, SlopeThickness, InEachEdge(Slopes)},
        {OldShoulderThickness, ShoulderThickness, InEachEdge(Shoulder)},
        {OldBermThickness, BermThickness, InEachEdge(Berm)},
    };
    for (const Relocation& relocation : relocations)
        if (id == relocation.oldId) return &relocation;
    return nullptr;
}

c_RuMnDataVal Renamed(const c_RuMnDataVal& value, Parameter id) {
    // The type of the new id decides how the old value is read. Whatever isn't a ratio is taken as
    // a double, so a new row in the table has to lead to one of these two kinds.
    if (GetParameterDefault(id).GetType() == ValueType::Ratio) return {id, value.GetRatio()};
    return {id, value.GetDouble()};
}

// False when the array has no value of that id.
bool Replace(c_RuMnDataValArray& values, const c_RuMnDataVal& value) {
    // Overwrites only and adds nothing, so a folder keeps the set of ids that it has in the
    // defaults.
    c_RuMnDataVal* held = values.FindById(value.GetId());
    if (held) *held = value;
    return held != nullptr;
}

// Into the defaults of its present folders, or, when it comes from a section, into that stretch of them.
void MoveObsoleteValue(const c_RuMnDataVal& value, const c_RuMnDataValOdsek* section,
                       c_RuMnDataValFolder& root) {
    const Relocation* relocation = FindRelocation(value.GetId());
    if (!relocation) return;
    const c_RuMnDataVal moved = Renamed(value, relocation->newId);
    for (const Path& path : relocation->folders) {
        c_RuMnDataValFolder* folder = root.FindFolder(path);
        // A tree needn't have all of the folders; the value still goes to the others on the list.
        if (!folder) continue;
        c_RuMnDataValByOdseki& target = folder->GetValues();
        if (section) {
            // The cut has to come first, because SetInSections reaches only sections that lie
            // wholly within the stretch. With a section from 0 to 200 and a value for 100 to 300,
            // the cut gives 0-100, 100-200 and 200-300, and the last two take the value.
            target.InsertSectionBounds(section->from, section->to);
            target.SetInSections(section->from, section->to, moved);
        } else {
            Replace(target.GetDefaults(), moved);
        }
    }
}

void MergeValues(c_RuMnDataValByOdseki& values, const c_RuMnDataValByOdseki& stored,
                 c_RuMnDataValFolder& root) {
    // Defaults go before the sections, since each new section below starts as a copy of them. A
    // parameter that a stored section lacks thus gets the default of the file.
    for (const c_RuMnDataVal& value : stored.GetDefaults())
        if (!Replace(values.GetDefaults(), value)) MoveObsoleteValue(value, nullptr, root);

    for (const c_RuMnDataValOdsek& storedSection : stored.GetOdseki()) {
        c_RuMnDataValOdsek section{storedSection.from, storedSection.to, values.GetDefaults()};
        for (const c_RuMnDataVal& value : storedSection.values)
            if (!Replace(section.values, value)) MoveObsoleteValue(value, &storedSection, root);
        values.GetOdseki().push_back(std::move(section));
    }
}

// Some folders stood one level higher in old files.
c_RuMnDataValFolder* FindPlaceOf(ParameterFolder id, c_RuMnDataValFolder& parent) {
    // Looks at children and grandchildren, no deeper. A child comes before its own sub-folders,
    // and these come before the next child.
    for (c_RuMnDataValFolder& child : parent.GetFolders()) {
        if (child.GetId() == id) return &child;
        if (c_RuMnDataValFolder* folder = child.FindFolder(id)) return folder;
    }
    return nullptr;
}

void MergeFolder(c_RuMnDataValFolder& folder, const c_RuMnDataValFolder& stored, c_RuMnDataValFolder& root) {
    MergeValues(folder.GetValues(), stored.GetValues(), root);
    // A stored folder without a place is skipped with all that lies below it. The root goes along
    // because a moved value may belong in quite another branch.
    for (const c_RuMnDataValFolder& child : stored.GetFolders())
        if (c_RuMnDataValFolder* place = FindPlaceOf(child.GetId(), folder)) MergeFolder(*place, child, root);
}

}  // namespace

void c_RuMnDataValFolder::MergeFrom(const c_RuMnDataValFolder& stored) {
    // MergeFolder matches ids only below the top, so the top folder's own id is taken over here.
    m_id = stored.m_id;
    MergeFolder(*this, stored, *this);
}
