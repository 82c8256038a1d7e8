#pragma once

class c_DataDescArray;
struct c_BlockDesc;

// Lets the user choose a label's block, and which of the offered data its attributes show. False after
// Cancel, which keeps changes to the attributes.
bool ShowDlgBlockDef(c_BlockDesc& block, const c_DataDescArray& offered);
