#pragma once

class c_RuMnAlignment;

// Each element of a grade line follows the axis alone. Where that is led another way, or ends before the last
// stretch of grade, they could change their order or come to stand side by side, and all heights between them
// would be wrong. Those that have strayed farthest from their places then make room for the others, beyond an
// end of the axis where need be, until the axis changes again. An edit of the grade line moves none of them.
void KeepBreaksInOrder(const c_RuMnAlignment& gradeLine);
