#pragma once

#include "alignment/positions/PositionDefinition.h"
#include "model/values/DataValue.h"

#include <list>

// The values that hold between two places of the axis.
struct c_RuMnDataValOdsek {
    // False when an end has no station.
    bool IsPlaced() const { return from.HasStac() && to.HasStac(); }

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
    void FinishLoading();

    c_RuMnAlgnPosDefinition from;
    c_RuMnAlgnPosDefinition to;
    c_RuMnDataValArray values;
};

// In the order in which they were made, not by station. A section stays where it is while others come and go.
using c_RuMnDataValOdsekiArray = std::list<c_RuMnDataValOdsek>;

// The parameters of one folder: their values along the whole axis, and the sections where they have others.
class c_RuMnDataValByOdseki {
public:
    c_RuMnDataValArray& GetDefaults() { return m_defaults; }
    const c_RuMnDataValArray& GetDefaults() const { return m_defaults; }
    c_RuMnDataValOdsekiArray& GetOdseki() { return m_sections; }
    const c_RuMnDataValOdsekiArray& GetOdseki() const { return m_sections; }

    // A section holds from its start up to, but not at, its end. Where sections overlap, the later one wins.
    void SelectAtStac(double station);
    // The value in force at the station that was selected last; the default before that, and after sections
    // were removed or split. Null for an id that the folder lacks.
    const c_RuMnDataVal* FindCurrent(ValueId id) const;

    // False when an end has no station, or the stretch overlaps a section other than `ignored`.
    bool CanAddOdsek(const c_RuMnAlgnPosDefinition& from, const c_RuMnAlgnPosDefinition& to,
                     const c_RuMnDataValOdsek* ignored = nullptr) const;
    // The new section has the defaults. Null when it can't be added.
    c_RuMnDataValOdsek* AddOdsek(const c_RuMnAlgnPosDefinition& from, const c_RuMnAlgnPosDefinition& to);
    bool RemoveOdsek(const c_RuMnDataValOdsek* section);

    // Splits the sections at the two places and fills the gaps between these with sections of the defaults.
    // No station gets other values by it, but all ends become plain stations.
    void InsertSectionBounds(const c_RuMnAlgnPosDefinition& from, const c_RuMnAlgnPosDefinition& to);
    // Gives the value to each section within the stretch that has its id, and tells how many those were.
    int SetInSections(const c_RuMnAlgnPosDefinition& from, const c_RuMnAlgnPosDefinition& to,
                      const c_RuMnDataVal& value);

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

private:
    c_RuMnDataValArray m_defaults;
    c_RuMnDataValOdsekiArray m_sections;
    std::vector<std::size_t> m_inForce;  // places in m_sections, the shortest last
};

// A folder in the tree of a cross section's parameters; ParameterFolder shows the tree. A calculation says
//
//     root.SelectAtStac(station);
//     const c_RuMnDataValFolder& edge = root[ParameterFolder::Road][ParameterFolder::Left];
//     const double width = edge[ParameterFolder::Shoulder].GetDouble(Parameter::ShoulderWidth);
class c_RuMnDataValFolder {
public:
    explicit c_RuMnDataValFolder(ParameterFolder id = ParameterFolder::Root) : m_id(id) {}

    ParameterFolder GetId() const { return m_id; }
    c_RuMnDataValByOdseki& GetValues() { return m_values; }
    const c_RuMnDataValByOdseki& GetValues() const { return m_values; }
    std::list<c_RuMnDataValFolder>& GetFolders() { return m_folders; }
    const std::list<c_RuMnDataValFolder>& GetFolders() const { return m_folders; }

    // A direct sub-folder, or the one at the end of a path of them. Null when it is missing.
    c_RuMnDataValFolder* FindFolder(ParameterFolder id);
    c_RuMnDataValFolder* FindFolder(const std::vector<ParameterFolder>& path);
    // An empty folder when it is missing.
    const c_RuMnDataValFolder& operator[](ParameterFolder id) const;
    c_RuMnDataValFolder& FindOrAddFolder(ParameterFolder id);

    // In this folder and all below it.
    void SelectAtStac(double station);

    // The values in force at the selected station. A parameter that the folder lacks answers with the value
    // that it has in a new road.
    const c_RuMnDataVal& GetCurrent(Parameter id) const;
    double GetDouble(Parameter id) const { return GetCurrent(id).GetDouble(); }
    SlopeRatio GetRatio(Parameter id) const { return GetCurrent(id).GetRatio(); }
    bool IsOn(Parameter id) const { return GetCurrent(id).GetInt() != 0; }
    // From a file it may be none of the enum's.
    template <typename Choice>
    Choice GetChoice(Parameter id) const {
        return static_cast<Choice>(GetCurrent(id).GetInt());
    }
    // Empty for a slope that isn't broken.
    const c_RuRdLomiBrezineList& GetSlopeBreaks(Parameter id) const;

    // For a root: add the folders and parameters that it lacks.
    void AddRoadDefaults(bool railway = false);
    void AddRailwayDefaults();

    // For an axis that runs the other way now: stretches end where they began, and the sides change places.
    void TurnRound();

    // For a root with the defaults: takes over the values and sections of a stored tree. What only old files
    // have is moved to its present place; what has no place is dropped.
    void MergeFrom(const c_RuMnDataValFolder& stored);
    // Reads a stored tree and merges it. Nothing changes when the record is damaged.
    bool LoadAndMerge(RecordReader& in);
    // Once the axis and its ids are known again.
    void FinishLoading();

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

private:
    ParameterFolder m_id;
    c_RuMnDataValByOdseki m_values;
    std::list<c_RuMnDataValFolder> m_folders;
};

// Exchanges the values that a folder has for both sides of the axis.
void TurnRound(c_RuMnDataValArray& values);

// The caption; "???" for a number that is no folder's.
std::string_view GetDataValFolderName(ParameterFolder id, bool railway);

// What a parameter is in a new road, or in the track of a new railway. No value for those of old files.
const c_RuMnDataVal& GetParameterDefault(Parameter id);
