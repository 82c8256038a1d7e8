#pragma once

#include "alignment/positions/PositionDefinition.h"
#include "model/values/BlockDescription.h"

class c_RuMnDataVal;
class c_RuMnUnits;

// A label for something at a place along the axis, a culvert or a junction: one block shows it in the plan
// and another in the longitudinal profile. A plain value.
class c_RuMnBlockObject {
public:
    // For loading: without a place and without blocks.
    c_RuMnBlockObject() = default;
    // With the usual blocks. It keeps its place in the plan when the alignment changes.
    c_RuMnBlockObject(const c_RuMnAlignment* alignment, double stac, std::string_view name,
                      std::string_view opis);

    const std::string& GetName() const { return m_name; }
    void SetName(std::string_view name) { m_name = name; }
    const std::string& GetOpis() const { return m_opis; }
    void SetOpis(std::string_view opis) { m_opis = opis; }

    const c_RuMnAlgnPosDefinition& GetPosition() const { return m_position; }
    // False when the place isn't on the alignment.
    bool GetStac(double& stac) const;
    // At a station that stays what it is when the alignment changes.
    bool IsDefinedByStac() const { return m_position.GetKind() == PositionKind::Station; }
    bool SetDefPoint(const c_Point2d& point) { return m_position.SetDefPoint(point); }
    bool SetDefStac(double stac) { return m_position.SetDefStac(stac, false); }
    bool SetDefStacFollowPoint(double stac) { return m_position.SetDefStac(stac, true); }

    c_BlockDesc& GetBlockOs() { return m_blockOs; }
    c_BlockDesc& GetBlockVp() { return m_blockVp; }
    const c_BlockDesc& GetBlockOs() const { return m_blockOs; }
    const c_BlockDesc& GetBlockVp() const { return m_blockVp; }

    // Appends what the blocks' attributes may show.
    static void GetAttributeTypes(c_DataDescArray& types);
    // False for other types than those. A station that isn't known is a value without a value; the heights
    // leave `value` as it was.
    bool GetValue(DataType type, c_RuMnDataVal& value) const;
    // `text` stays as it was when GetValue is false.
    void GetValueText(DataType type, std::string& text, const c_RuMnUnits& units) const;

    bool Save(RecordWriter& out) const;
    // An empty name or description in the record leaves the object's own.
    bool Load(RecordReader& in);

    // One label in a file of its own. Nothing is told to the user, and a failure changes neither the file nor
    // the label. A label that stands on an alignment stays on it, whichever the file names.
    bool SaveToFile(std::string_view path) const;
    bool LoadFromFile(std::string_view path);

    bool drawnInPlan = true;
    bool drawnInProfile = true;

private:
    c_RuMnAlgnPosDefinition m_position;
    std::string m_name;
    std::string m_opis;
    c_BlockDesc m_blockOs;
    c_BlockDesc m_blockVp;
};

class c_RuMnBlockObjectsList : public std::vector<c_RuMnBlockObject> {
public:
    bool Save(RecordWriter& out) const;
    // Appends.
    bool Load(RecordReader& in);
};
