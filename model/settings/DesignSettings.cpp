/*
 * Files the settings of a design object under their keys. Each setter wraps its argument in a
 * c_RuMnDataVal and hands it to Store, the one place that decides whether a held value gives way.
 * The typed getters go through ValueOf, which answers for missing keys as well.
 */
#include "model/settings/DesignSettings.h"

std::string c_RuMnDesignNastavitve::GetPlanLayer(Setting layer) const {
    return GetString(Setting::PlanLayerPrefix) + GetString(layer);
}

std::string c_RuMnDesignNastavitve::GetProfileLayer(Setting layer) const {
    return GetString(Setting::ProfileLayerPrefix) + GetString(layer);
}

void c_RuMnDesignNastavitve::SetDouble(Setting key, double real, bool overwrite) {
    Store(key, {key, real}, overwrite);
}

void c_RuMnDesignNastavitve::SetInt(Setting key, int integer, bool overwrite) {
    Store(key, {key, integer}, overwrite);
}

void c_RuMnDesignNastavitve::SetString(Setting key, std::string text, bool overwrite) {
    Store(key, {key, std::move(text)}, overwrite);
}

void c_RuMnDesignNastavitve::SetBlockDesc(Setting key, const c_BlockDesc& block, bool overwrite) {
    c_RuMnDataVal value(key);
    value.SetBlockDesc(&block);
    Store(key, std::move(value), overwrite);
}

void c_RuMnDesignNastavitve::SetObjectsRefList(Setting key, const c_RuMnObjectsRefList& references,
                                               bool overwrite) {
    c_RuMnDataVal value(key);
    value.SetObjectsRefList(&references);
    Store(key, std::move(value), overwrite);
}

const c_RuMnDataVal& c_RuMnDesignNastavitve::ValueOf(Setting key) const {
    // Static, because callers get references into it that must outlive this call.
    static const c_RuMnDataVal none;
    const c_RuMnDataVal* value = Lookup(key);
    return value ? *value : none;
}

void c_RuMnDesignNastavitve::Store(Setting key, c_RuMnDataVal value, bool overwrite) {
    // Without `overwrite`, a value for a key that exists is dropped without notice.
    if (overwrite || !HasKey(key)) m_values.SetAt(key, std::move(value));
}
