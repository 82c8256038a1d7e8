#pragma once

class c_RuRdRoadObject;

// The modeless window that lists the drains of a road or railway. There is one, which turns to the road that
// it was last opened for, and is empty once that is gone.
void OpenDlgRdOdvodnja(c_RuRdRoadObject& road);
void DestroyDlgRdOdvodnja();
