#pragma once

class c_RuMnDesignObject;

// Lets the user edit the rows of the table under the cross sections of a road or a river regulation. The
// object gets them after OK only. Other kinds have no such table to edit.
void EditPrTabelaForObject(c_RuMnDesignObject& object);
