/*
 * Clears the road's list of automatic sections when the scope begins and again when it ends, so
 * the road must outlive the scope.
 */
#include "road/sections/AutomaticSectionsScope.h"

#include "road/RoadObject.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

AutomaticSectionsScope::AutomaticSectionsScope(c_RuRdRoadObject& road) : m_road(road) {
    m_road.GetPrProfilDefSeznam().RemoveByFlags(PrProfilDefFlag::Automatic);
}

AutomaticSectionsScope::~AutomaticSectionsScope() {
    m_road.GetPrProfilDefSeznam().RemoveByFlags(PrProfilDefFlag::Automatic);
}
