#include "platform/editor/input/Selection.h"

#include "platform/editor/EditorEvents.h"
#include "platform/editor/commands/CommandContext.h"
#include "platform/editor/input/InputQueue.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/input/TypedValues.h"
#include "platform/editor/view/Picking.h"
#include "platform/editor/view/View.h"
#include "platform/os/Language.h"

#include <unordered_set>

namespace {

AcDbObjectIdArray pickFirst;

// All but hidden entities and those on frozen layers.
AcDbObjectIdArray AllEntities() {
    AcDbObjectIdArray all;
    for (const AcDbObjectId& id : EntitiesInDrawingOrder()) {
        const Opened<AcDbEntity> entity(id);
        const Opened<AcDbLayerTableRecord> layer(entity ? entity->layerId() : AcDbObjectId());
        if (entity && !entity->isHidden() && !(layer && layer->isFrozen())) all.push_back(id);
    }
    return all;
}

// The dialogue in which entities are chosen one after the other.
class SelectionDialogue {
public:
    SelectionDialogue(SelectionPrompts prompts, bool single)
        : m_prompts(std::move(prompts)), m_single(single) {}

    // RTNORM when the user has ended it, whatever was chosen.
    int run() {
        for (;;) {
            InputRequest request;
            request.kind = InputRequest::Kind::Selection;
            request.prompt = m_removes ? m_prompts.remove : m_prompts.select;
            request.selected = m_chosen;
            const InputAnswer answer = GetInputQueue().ask(request);
            if (answer.kind == InputAnswer::Kind::Cancelled) return RTCAN;
            if (answer.kind == InputAnswer::Kind::Typed && answer.text.empty()) return RTNORM;
            if (const auto found = find(answer)) {
                take(*found);
                if (m_single) return RTNORM;
            }
        }
    }

    const AcDbObjectIdArray& chosen() const { return m_chosen; }

private:
    // The entities that an answer names; none when it only changes how the dialogue goes on.
    std::optional<AcDbObjectIdArray> find(const InputAnswer& answer) {
        if (answer.kind == InputAnswer::Kind::Window)
            return FindEntitiesIn({answer.point.plan(), answer.corner.plan()}, answer.crossing);
        if (const auto picked = PickOf(answer)) {
            const double reach = answer.kind == InputAnswer::Kind::Typed ? TypedReach() : PickReach();
            const AcDbObjectId meant = findMeant(*picked, reach);
            return meant ? AcDbObjectIdArray{meant} : AcDbObjectIdArray{};
        }

        static const KeywordList words("Window Crossing ALL Last Remove Add");
        const std::string word = words.match(answer.text).value_or("");
        if (word == "Window" || word == "Crossing") return findInWindow(word == "Crossing");
        if (word == "ALL") return AllEntities();
        if (word == "Last") {
            const AcDbObjectIdArray all = AllEntities();
            return all.empty() ? all : AcDbObjectIdArray{all.back()};
        }
        if (word == "Remove" || word == "Add")
            m_removes = word == "Remove";
        else if (!RunTransparentCommand(answer.text))
            ReportFailure(
                HostText("Pick entities, or type w, c, all, last, r to remove or a to add. Enter ends."));
        return std::nullopt;
    }

    AcDbObjectId findMeant(const PickedEntity& picked, double reach) const {
        const EntityFilter& wanted = m_prompts.wanted;
        if (!picked.entity || !wanted || wanted(picked.entity)) return picked.entity;
        const AcDbObjectId covered = FindEntityAt(picked.point.plan(), reach, wanted);
        return covered ? covered : picked.entity;
    }

    std::optional<AcDbObjectIdArray> findInWindow(bool crossing) {
        AcGePoint3d first, second;
        if (acedGetPoint(nullptr, HostText("\nFirst corner: "), first) != RTNORM) return std::nullopt;
        if (acedGetCorner(first, HostText("\nOpposite corner: "), second) != RTNORM) return std::nullopt;
        return FindEntitiesIn({first.plan(), second.plan()}, crossing);
    }

    void take(const AcDbObjectIdArray& found) {
        if (m_removes) {
            const std::size_t before = m_chosen.size();
            const std::unordered_set<AcDbObjectId> leaving(found.begin(), found.end());
            std::erase_if(m_chosen, [&](const AcDbObjectId& id) { return leaving.count(id) > 0; });
            acutPrintf(HostText("\n%d removed, %d selected"), before - m_chosen.size(), m_chosen.size());
        } else {
            std::unordered_set<AcDbObjectId> chosen(m_chosen.begin(), m_chosen.end());
            for (const AcDbObjectId& id : found)
                if (chosen.insert(id).second) m_chosen.push_back(id);
            acutPrintf(HostText("\n%d found, %d selected"), found.size(), m_chosen.size());
        }
    }

    SelectionPrompts m_prompts;
    bool m_single;
    bool m_removes = false;
    AcDbObjectIdArray m_chosen;
};

}  // namespace

double PickReach() {
    constexpr double Pixels = 5;
    return Pixels * GetView().height / GetView().pixelHeight;
}

double TypedReach() {
    constexpr double Rounding = 0.5;  // as read off a plan
    return std::min(PickReach(), Rounding);
}

std::optional<PickedEntity> PickOf(const InputAnswer& answer, const EntityFilter& accepts) {
    switch (answer.kind) {
        case InputAnswer::Kind::Entity:
            if (accepts && !accepts(answer.entity)) return PickedEntity{{}, answer.point};
            return PickedEntity{answer.entity, answer.point};
        case InputAnswer::Kind::Point:
            return PickedEntity{FindEntityAt(answer.point.plan(), PickReach(), accepts), answer.point};
        case InputAnswer::Kind::Typed:
            if (const auto point = ReadPoint(answer.text, {}))
                return PickedEntity{FindEntityAt(point->plan(), TypedReach(), accepts), *point};
            return std::nullopt;
        default:
            return std::nullopt;
    }
}

void LeaveOutLocked(AcDbObjectIdArray& entities) {
    const std::size_t locked = std::erase_if(entities, [](const AcDbObjectId& id) {
        const Opened<AcDbEntity> entity(id);
        return entity && entity->isLocked();
    });
    if (locked > 0) acutPrintf(HostText("\nEntities on locked layers stay as they are: %d."), locked);
}

int acedSSGet(std::string_view mode, const SelectionPrompts* prompts, AcDbObjectIdArray& selection) {
    CommandContext& context = GetCommandContext();
    context.takeRules();
    selection = std::exchange(context.selectedBefore, {});
    if (!selection.empty()) return RTNORM;

    const bool ownPrompts = prompts && mode.find(":$") != std::string_view::npos;
    SelectionDialogue dialogue(
        ownPrompts ? *prompts
                   : SelectionPrompts{HostText("\nSelect entities: "), HostText("\nRemove entities: ")},
        mode.find(":S") != std::string_view::npos);
    const int status = dialogue.run();
    GetCommandContext().cancelled = status == RTCAN;
    if (status != RTNORM) return status;
    selection = dialogue.chosen();
    return selection.empty() ? RTERROR : RTNORM;
}

const AcDbObjectIdArray& GetPickFirst() {
    return pickFirst;
}

void SetPickFirst(AcDbObjectIdArray entities) {
    if (entities == pickFirst) return;
    pickFirst = std::move(entities);
    TellReactors(&AcEditorReactor::pickFirstModified);
}
