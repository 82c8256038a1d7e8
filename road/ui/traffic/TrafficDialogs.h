#pragma once

class c_RuRdRoadObject;

// Lists the road's signs and painted marks with their stations.
void OpenDlgPrometnaPregled(const c_RuRdRoadObject& road);
// What is changed shows when the equipment is drawn next.
void OpenDlgPrometneNastavitve(c_RuRdRoadObject& road);
