#pragma once

#include <string>

class c_RuMnPrProfilDef;

enum class SectionText {
    OffAxis = 53300,
    GroundLeftBehind = 53301,
    WithoutWaterLevel = 53302,
    BedOverGround = 53303,
    BeyondDeleted = 53304,
    WorkCutShort = 53305,
    WorkReachesOn = 53306,
};

// The sections about which the user is told once all have their places.
class SectionsToName {
public:
    explicit SectionsToName(SectionText text) : m_text(text) {}
    void Add(const c_RuMnPrProfilDef& section, double stac);
    void Tell() const;

private:
    SectionText m_text;
    std::string m_object;
    int m_count = 0;
    std::string m_first;
};
