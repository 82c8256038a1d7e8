#pragma once

#include "xsection/calc/Side.h"

class c_RuMnDataValByOdseki;
class c_RuRdRoadObject;

// What the user has put on a berm belongs to its number, counted from the road. Names what so comes to stand
// on another one after a change of a side's slopes, though its own is still there: a berm was put in below
// it, or taken out. To be called before the sections follow the change.
void TellOfOtherBerms(const c_RuRdRoadObject& road, Side side, const c_RuMnDataValByOdseki& former,
                      const c_RuMnDataValByOdseki& slopes);
