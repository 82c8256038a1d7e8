/*
 * Caches the cross-fall lines in the road for the length of a run, and clears automatic sections
 * by flag at both ends of a scope.
 */
#include "road/sections/SectionRun.h"

#include "road/RoadObject.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

std::uint64_t GetRevisionOnGround(const c_RuRdRoadObject& road) {
    return road.GetRevision() + GetGroundRevision();
}

SectionRun::SectionRun(c_RuRdRoadObject& road) : m_road(road), m_isOutermost(!road.m_crossFallsOfRun) {
    if (!m_isOutermost) return;
    // The road gets the lines only once they are filled. From then on the pointer tells inner runs
    // that they aren't the outermost.
    auto lines = std::make_unique<BySide<c_PolyLine2d>>();
    road.GetPrecniSkloni(lines->left, lines->right);
    road.m_crossFallsOfRun = std::move(lines);
}

SectionRun::~SectionRun() {
    if (m_isOutermost) m_road.m_crossFallsOfRun.reset();
}

AutomaticSectionsScope::AutomaticSectionsScope(c_RuRdRoadObject& road) : m_road(road) {
    m_road.GetPrProfilDefSeznam().RemoveByFlags(PrProfilDefFlag::Automatic);
}

AutomaticSectionsScope::~AutomaticSectionsScope() {
    m_road.GetPrProfilDefSeznam().RemoveByFlags(PrProfilDefFlag::Automatic);
}
