#pragma once

class c_RuMnDesignObject;

// "ruvisituinfo" and "ruvivpinfo": tell what there is at stations picked in the plan, and in the profile.
void PlanInfoCommand(c_RuMnDesignObject& object);
void ProfileInfoCommand(c_RuMnDesignObject& object);

// "RuViVpNovaTt" and "RuViVpBrisiTt": the terrain points of a longitudinal profile.
void AddProfileTerrainPointsCommand();
void RemoveProfileTerrainPointsCommand();

// "RuViNewDistPoint": adds a point to the pending list.
void NewDistancePointCommand();
