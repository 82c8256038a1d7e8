#include "xsection/calc/building/EditedLines.h"

#include "xsection/calc/SectionTypes.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/elements/EditedElement.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"

namespace {

using Steps = std::vector<c_RuMnPrElemPointVector*>;

// From the crown to the edge of one half; none when any of them is defined in another way.
Steps FindSteps(const c_RuMnPrElement& surface, Side side) {
    Steps steps;
    for (const BySide<int>& edge :
         {PointId::LaneEdge, PointId::FirstWideningEdge, PointId::SecondWideningEdge}) {
        auto* const step = dynamic_cast<c_RuMnPrElemPointVector*>(surface.FindPointById(edge[side]));
        if (!step || step->direction.mode != c_RuMnPrPointDirection::Mode::Vector) return {};
        steps.push_back(step);
    }
    return steps;
}

// The user changes the fall of one step, mostly of that to the edge of the lane.
bool HaveOneFall(const Steps& steps) {
    constexpr double Rounding = 1e-6;
    return std::ranges::all_of(steps, [&](const c_RuMnPrElemPointVector* step) {
        return std::abs(step->direction.vector.cross(steps.front()->direction.vector)) < Rounding;
    });
}

// Calls `let` for each step whose fall the user hasn't changed, with the same one as it is laid.
template <typename Let>
void ForEachUnchanged(const c_RuMnPrElement& changed, const c_RuMnPrElement& laid, Let let) {
    const c_RuMnPrElemTip* const type = laid.GetElemTip();
    if (!type || !IsCarriageway(type->name)) return;
    for (const Side side : BothSides) {
        const Steps steps = FindSteps(changed, side), asLaid = FindSteps(laid, side);
        if (asLaid.empty() || !HaveOneFall(steps)) continue;
        for (std::size_t i = 0; i < steps.size(); ++i) let(*steps[i], *asLaid[i]);
    }
}

}  // namespace

std::unique_ptr<c_RuMnPrElement> CopyAsLaid(const c_RuMnPrElement& edited, const c_RuMnPrElement& laid) {
    auto copy = edited.Clone();
    if (auto* const line = dynamic_cast<EditedElement*>(copy.get()))
        line->Follow(laid);
    else
        ForEachUnchanged(*copy, laid,
                         [](auto& step, const auto& asLaid) { step.direction = asLaid.direction; });
    return copy;
}

EditedLinesAsLaid::EditedLinesAsLaid(c_RuMnPrProfil& section, const c_RuMnPrProfil& calculated) {
    for (int i = 0; i < section.GetTmplCount(); ++i)
        for (c_RuMnPrElement& edited : section.GetTmpl(i)->GetElements().Items()) {
            const c_RuMnPrElement* const laid = calculated.FindTmplElement(edited.GetElemTipId());
            if (!laid) continue;
            if (auto* const line = dynamic_cast<EditedElement*>(&edited)) {
                line->Follow(*laid);
                continue;
            }
            ForEachUnchanged(edited, *laid, [&](auto& step, const auto& asLaid) {
                m_steps.push_back({&step, step.direction, step.basePoint});
                step.direction = asLaid.direction;
            });
            LetBegin(edited, *laid, section);
        }
}

// Where the line is laid, if the section has nothing any more of what it was built on.
void EditedLinesAsLaid::LetBegin(c_RuMnPrElement& edited, const c_RuMnPrElement& laid,
                                 const c_RuMnPrProfil& section) {
    auto* const start = dynamic_cast<c_RuMnPrElemPointVector*>(edited.GetFirstPoint());
    const auto* const asLaid = dynamic_cast<const c_RuMnPrElemPointVector*>(laid.GetFirstPoint());
    if (!start || !asLaid || start->basePoint.IsEmpty()) return;
    c_RuMnPrElemTipIdArray types;
    section.CollectElemTipIds(types);
    if (types.Contains(start->basePoint.elementType)) return;
    m_steps.push_back({start, start->direction, start->basePoint});
    start->basePoint = asLaid->basePoint;
}

EditedLinesAsLaid::~EditedLinesAsLaid() {
    for (const auto& [point, direction, base] : m_steps) {
        point->direction = direction;
        point->basePoint = base;
    }
}
