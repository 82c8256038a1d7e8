#pragma once

class c_RuMnDesignObject;
class c_RuRdRoadObject;

// "ruvisituinfo" and "ruvivpinfo": tell what there is at stations picked in the plan, and in the profile.
void PlanInfoCommand(c_RuMnDesignObject& object);
void ProfileInfoCommand(c_RuMnDesignObject& object);

// "RuViPrProfilAdd": adds cross sections where the axis is nearest to picked points, or at typed stations.
void AddSectionsCommand(c_RuRdRoadObject& road);

// "RuViVpNovaTt" and "RuViVpBrisiTt": the terrain points of a longitudinal profile.
void AddProfileTerrainPointsCommand();
void RemoveProfileTerrainPointsCommand();

// "RuViNewDistPoint": adds a point to the pending list.
void NewDistancePointCommand();
