#pragma once

#include "model/settings/Setting.h"
#include "model/values/DataValueMap.h"

// The drawing settings of a design object: layers, label blocks, scales and switches. A new set is empty; its
// owner adds the defaults of its kind before anything is loaded, so that readers find every key.
class c_RuMnDesignNastavitve {
public:
    // Null for a key that is missing.
    const c_RuMnDataVal* Lookup(Setting key) const { return m_values.Lookup(key); }
    bool HasKey(Setting key) const { return Lookup(key) != nullptr; }

    // A missing key gives 0, an empty text or null. Pointers hold until the key is set again.
    double GetDouble(Setting key) const { return ValueOf(key).GetDouble(); }
    int GetInt(Setting key) const { return ValueOf(key).GetInt(); }
    bool IsOn(Setting key) const { return GetInt(key) != 0; }
    const std::string& GetString(Setting key) const { return ValueOf(key).GetString(); }
    const c_BlockDesc* GetBlockDesc(Setting key) const { return ValueOf(key).GetBlockDesc(); }
    const c_RuMnObjectsRefList* GetObjectsRefList(Setting key) const {
        return ValueOf(key).GetObjectsRefList();
    }

    // The whole name of a layer, with the prefix of its view.
    std::string GetPlanLayer(Setting layer) const;
    std::string GetProfileLayer(Setting layer) const;

    // Without `overwrite` a key that is there keeps its value.
    void SetDouble(Setting key, double real, bool overwrite = true);
    void SetInt(Setting key, int integer, bool overwrite = true);
    void SetString(Setting key, std::string text, bool overwrite = true);
    void SetBlockDesc(Setting key, const c_BlockDesc& block, bool overwrite = true);
    void SetObjectsRefList(Setting key, const c_RuMnObjectsRefList& references, bool overwrite = true);

    void Clear() { m_values.RemoveAll(); }
    void CopyFrom(const c_RuMnDesignNastavitve& other) { *this = other; }

    // Add the keys that are missing, and reset the three switches that say so. The road's serve drainage and
    // sewers too, and are part of the other two.
    void AddRoadDefaults();
    void InitDefaults() { AddRoadDefaults(); }
    void AddRailwayDefaults();
    void AddRegulacijaDefaults();

    bool operator==(const c_RuMnDesignNastavitve&) const = default;
    bool Save(RecordWriter& out) const { return m_values.Save(out); }
    // Reads over the values that are there.
    bool Load(RecordReader& in) { return m_values.Load(in); }

private:
    const c_RuMnDataVal& ValueOf(Setting key) const;
    void Store(Setting key, c_RuMnDataVal value, bool overwrite);

    c_RuMnDataValMap m_values;
};
