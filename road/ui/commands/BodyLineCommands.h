#pragma once

// Lets the user bind a line of the road's body to an additional axis (horizontal) or grade line.
void AddAlignmentToTrupLine(bool horizontal);
// After the command design object's bindings have changed.
void RedrawAfterTrupLineChange();
