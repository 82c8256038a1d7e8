#pragma once

#include "host/geometry/Line2d.h"

#include <optional>

class EditedAlignment;
class c_RuMnAlignment;
class c_RuMnKrivina;

// The straight between two curves, in the direction of travel: from apex to apex where those define them.
struct PickedTangent {
    c_RuMnKrivina* first = nullptr;
    c_RuMnKrivina* second = nullptr;
    c_Line2d line;
    c_Point2d foot;  // of the picked point
};

// None, with a message, when the point lies beside no tangent.
std::optional<PickedTangent> FindTangent(const c_RuMnAlignment& axis, const c_Point2d& picked);

// The keyword "Tangente" of the plan editor: shifts and turns tangents until the user cancels.
void EditTangents(const EditedAlignment& axis);
