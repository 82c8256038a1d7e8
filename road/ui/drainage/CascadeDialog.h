#pragma once

class c_RuMnDesignObject;
class c_RuMnKrivina;

// The station and the two heights of a cascade in the grade line of a drain or a river. True when the user
// has accepted it; false, with nothing shown, for an element that is no cascade.
bool OpenDlgRdOdvTeme(c_RuMnDesignObject& object, c_RuMnKrivina& element);
// A new one on the main grade line.
bool OpenDlgNewCascade(c_RuMnDesignObject& object);
