#pragma once

class c_RuMnDesignObject;

// Lists the object's additional axes and grade lines with the points that follow them. True when it was
// accepted and has changed something.
bool ShowDlgDodatniPotek(c_RuMnDesignObject& object);
