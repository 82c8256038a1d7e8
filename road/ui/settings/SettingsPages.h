#pragma once

#include "host/ui/IndirectPage.h"
#include "model/settings/Setting.h"

class c_RuMnDesignNastavitve;
class c_RuMnDesignObject;

// A page whose controls stand for a design object's settings. It writes them when it is left.
class SettingsPage : public c_DlgIndirectPage {
protected:
    // What the attributes of a block may show.
    enum class BlockData { OfCurve, OfStation };

    SettingsPage(int number, c_RuMnDesignNastavitve& settings)
        : c_DlgIndirectPage(number), m_settings(settings) {}

    NumberField& bindReal(const char* name, Setting key, NumberFormat format);
    // The field of a setting that is missing is empty.
    NumberField& bindWhole(const char* name, Setting key);
    void bindSwitch(const char* name, Setting key);
    TextField& bindLayerPrefix(const char* name, Setting key);
    void bindLayer(const char* name, Setting key);
    // The button opens the dialog of that block description.
    void bindBlock(const char* button, Setting key, BlockData data);
    // The fields "offset", "firstSection" and "firstCurve" of a sheet's first page.
    void bindNumbering(c_RuMnDesignObject& object);

private:
    c_RuMnDesignNastavitve& m_settings;
};

// The pages that roads and railways have in common.

class c_DlgRdNastavitvePageOs : public SettingsPage {
public:
    explicit c_DlgRdNastavitvePageOs(c_RuMnDesignNastavitve& settings);
};

class c_DlgRdNastavitvePageOsLayers : public SettingsPage {
public:
    explicit c_DlgRdNastavitvePageOsLayers(c_RuMnDesignNastavitve& settings);
};

class c_DlgRdNastavitvePageOsTrup : public SettingsPage {
public:
    explicit c_DlgRdNastavitvePageOsTrup(c_RuMnDesignNastavitve& settings);
};

class c_DlgRdNastavitvePageVp : public SettingsPage {
public:
    c_DlgRdNastavitvePageVp(c_RuMnDesignNastavitve& settings, bool withCrossFallBand);
};

class c_DlgRdNastavitvePageVpLayers : public SettingsPage {
public:
    explicit c_DlgRdNastavitvePageVpLayers(c_RuMnDesignNastavitve& settings);
};
