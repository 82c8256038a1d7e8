#pragma once

class c_RuMnAlignment;
class c_RuMnDesignObject;
class c_RuRdRoadObject;

// What a profile editor asks for. Keywords lead from one to the other.
enum class ProfileEditing { Add = 0, Edit = 1, Delete = 2 };

// Draws the road's longitudinal profile, and brings it into view unless some of it is there.
void ShowProfile(c_RuRdRoadObject& road);

// These let the user lay and change a grade line in the drawn profile, until he cancels. The keyword
// "Numericno" opens the dialog that the object's kind has registered, see CurveDialogs.h.

// Of breaks, for roads and railways.
void EditVp(c_RuRdRoadObject& object, c_RuMnAlignment& gradeLine, ProfileEditing start);
// Of cascades, for rivers, and for drains: these stand at stations of the road that they follow.
void EditVpRegulacija(c_RuRdRoadObject& river, c_RuMnAlignment& gradeLine, ProfileEditing start);
void EditVpOdvodnja(c_RuMnDesignObject& drain, c_RuMnAlignment& gradeLine);
