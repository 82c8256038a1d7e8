#pragma once

#include "host/geometry/Point2d.h"
#include "platform/database/objects/ObjectId.h"

#include <string>
#include <string_view>

class AcDbDatabase;
class AcDbPolyline;

// Finds a layer or makes it; one that exists stays as it is. A null drawing is the current one, an empty
// linetype "CONTINUOUS". The lineweight is in hundredths of a millimetre, -1 for the host's; transparency in
// per cent, negative for none. The argument without a name has no effect. In the name, "_" stands for what a
// layer's can't have. False when there is no drawing or no name.
bool CreateLayerIfMissing(AcDbDatabase* database, AcDbObjectId& id, std::string_view name, int colour,
                          std::string_view linetype = {}, int lineweight = -1, double transparency = -1,
                          std::string_view description = {}, bool frozen = false, bool off = false, int = 0,
                          bool plottable = true, bool hidden = false);

// The name with "_" in place of what a drawing file can't hold in one.
std::string MakeNameOfRecord(std::string_view name);

// Appends the source's vertices with their bulges and gives their number.
int AppendPolylineVertices(const AcDbPolyline& source, AcDbPolyline& target);

// Selects those of the entities that exist, as if the user had; when none does, the selection stays.
void SelectAsPickFirst(const AcDbObjectIdArray& ids);

// Shows the entities, in a view at least 1 wide and high. False, with the view as it was, when none exists or
// one has no place.
bool ZoomToEntities(const AcDbObjectIdArray& ids);

inline double PlanDistance(const c_Point2d& a, const c_Point2d& b) {
    return a.GetDistanceTo(b);
}
