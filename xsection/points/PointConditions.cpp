/*
 * Decides whether conditions on a profile's elements and points hold, and stores such conditions
 * in records. Evaluation looks up what a condition names through CalculatedElement or
 * CalculatedPlace, so what is missing and what isn't calculated count alike. In a list, the kind
 * stands in front of each condition, and LoadCondition picks the class by it before that class
 * reads the rest. LoadFields must read in the order in which SaveFields wrote.
 */
#include "xsection/points/PointConditions.h"

#include "platform/os/System.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"

#include <algorithm>

namespace {

constexpr std::int32_t ConditionVersion = 1;
constexpr std::size_t SmallestConditionRecord = 24;

// The kind comes from a record and may be any number; null stands for one that has no class here.
std::unique_ptr<c_RuMnPrElemPointIf_Condition> NewConditionOfKind(ConditionKind kind) {
    switch (kind) {
        case ConditionKind::ElementExistence:
            return std::make_unique<c_RuMnPrElemPointIf_Condition_ElementExistance>();
        case ConditionKind::PointDistance:
            return std::make_unique<c_RuMnPrElemPointIf_Condition_PointDistance>();
        case ConditionKind::RelativeHeight:
            return std::make_unique<c_RuMnPrElemPointIf_Condition_RelHeight>();
    }
    return nullptr;
}

// Null without a profile, for an element that isn't found and for one that isn't calculated, so
// callers need a single test.
const c_RuMnPrElement* CalculatedElement(const c_RuMnPrProfil* profile, const c_RuMnPrElemTipId& type) {
    const c_RuMnPrElement* element = profile ? profile->GetElements().FindElement(type) : nullptr;
    return element && element->IsCalculated() ? element : nullptr;
}

// Gives the address of the position that the profile's point refers to, for use at once and not
// for keeping.
const AcGePoint2d* CalculatedPlace(const c_RuMnPrProfil* profile, const c_RuMnPrPointReference& reference) {
    const c_RuMnPrElemPoint* point = profile ? profile->GetElements().FindPoint(reference) : nullptr;
    return point && point->IsCalculated() ? &point->GetPositionRef() : nullptr;
}

// With a limit of 2.5, a measure of 2.5 is on neither side. The side may come unchecked from a
// record, and a number that is neither Above nor Below gives false.
bool IsOnSide(double measure, LimitSide side, double limit) {
    return (side == LimitSide::Above && measure > limit) || (side == LimitSide::Below && measure < limit);
}

}  // namespace

bool c_RuMnPrElemPointIf_Condition::Save(RecordWriter& out) const {
    out.Int32(ConditionVersion);
    out.Int32(static_cast<std::int32_t>(GetKind()));
    SaveFields(out);
    return true;
}

bool c_RuMnPrElemPointIf_Condition::Load(RecordReader& in) {
    in.Int32();  // version
    in.Int32();  // the kind, by which the reader has chosen this class
    LoadFields(in);
    return in.Ok();
}

std::unique_ptr<c_RuMnPrElemPointIf_Condition> c_RuMnPrElemPointIf_Condition::LoadCondition(
    RecordReader& in) {
    // This takes the kind in front of the condition. Load then finds the version and the kind once
    // more, and reads past both.
    auto condition = NewConditionOfKind(ConditionKind(in.Int32()));
    // A record that had already failed isn't reported as an unknown kind. For an unknown kind the
    // record must fail, since nothing written here tells how long its fields are.
    if (!condition && in.Ok()) {
        WriteDebugText("c_RuMnPrElemPointIf_Condition: unknown version or kind\n");
        in.Fail();
    }
    return condition && condition->Load(in) ? std::move(condition) : nullptr;
}

// --- Existence of elements

bool c_RuMnPrElemPointIf_Condition_ElementExistance::Evaluate(const c_RuMnPrProfil* profile) const {
    // Looks for the first element that refutes the mode: a calculated one refutes NoneExists, any
    // other refutes AllExist. With AllExist and two types, of which one isn't calculated, that one
    // makes the answer false.
    return std::ranges::none_of(elementTypes, [&](const c_RuMnPrElemTipId& type) {
        return mode == (CalculatedElement(profile, type) ? Mode::NoneExists : Mode::AllExist);
    });
}

void c_RuMnPrElemPointIf_Condition_ElementExistance::SaveFields(RecordWriter& out) const {
    out.Int32(static_cast<std::int32_t>(mode));
    elementTypes.Save(out);
}

void c_RuMnPrElemPointIf_Condition_ElementExistance::LoadFields(RecordReader& in) {
    mode = Mode(in.Int32());
    elementTypes.Load(in);
}

// --- Distance of points

bool c_RuMnPrElemPointIf_Condition_PointDistance::Evaluate(const c_RuMnPrProfil* profile) const {
    double length = 0;
    const AcGePoint2d* previous = nullptr;
    for (const c_RuMnPrPointReference& reference : points) {
        const AcGePoint2d* place = CalculatedPlace(profile, reference);
        // A gap isn't bridged: one missing point makes the condition false, whichever side is
        // asked for.
        if (!place) return false;
        if (previous) length += previous->distanceTo(*place);
        previous = place;
    }
    // Points at (0,0), (3,4) and (3,10) give 5 + 6 = 11, which is above a limit of 10. The count
    // is tested because a single point has length 0 and would pass as below any positive limit.
    return points.size() >= 2 && IsOnSide(length, mode, limit);
}

void c_RuMnPrElemPointIf_Condition_PointDistance::SaveFields(RecordWriter& out) const {
    out.Int32(static_cast<std::int32_t>(mode));
    out.Real(limit);
    points.Save(out);
}

void c_RuMnPrElemPointIf_Condition_PointDistance::LoadFields(RecordReader& in) {
    mode = LimitSide(in.Int32());
    limit = in.Real();
    points.Load(in);
}

// --- Height over an element

bool c_RuMnPrElemPointIf_Condition_RelHeight::Evaluate(const c_RuMnPrProfil* profile) const {
    const AcGePoint2d* place = CalculatedPlace(profile, point);
    const c_RuMnPrElement* element = CalculatedElement(profile, elementType);
    if (!place || !element) return false;
    // The path may lie in the shared buffer, so it is measured in the same expression and not
    // kept.
    const auto height = HeightOverPath(element->GetPath(PathBuffer()), *place);
    return height && IsOnSide(*height, mode, limit);
}

void c_RuMnPrElemPointIf_Condition_RelHeight::SaveFields(RecordWriter& out) const {
    out.Int32(static_cast<std::int32_t>(mode));
    out.Real(limit);
    elementType.Write(out);
    point.Save(out);
}

void c_RuMnPrElemPointIf_Condition_RelHeight::LoadFields(RecordReader& in) {
    mode = LimitSide(in.Int32());
    limit = in.Real();
    elementType.Read(in);
    point.Load(in);
}

// --- Lists

bool c_RuMnPrElemPointIf_ConditionArray::AllHold(const PointContext& context) const {
    // Stops at the first condition that fails; an empty list holds.
    return std::ranges::all_of(
        *this, [&](const auto& condition) { return condition->Evaluate(context.GetProfile()); });
}

bool c_RuMnPrElemPointIf_ConditionArray::Save(RecordWriter& out) const {
    out.List(*this, [&](const auto& condition) {
        // The condition's own Save writes the kind again. Both are needed, as LoadCondition takes
        // this one and Load skips the other.
        out.Int32(static_cast<std::int32_t>(condition->GetKind()));
        condition->Save(out);
    });
    return true;
}

bool c_RuMnPrElemPointIf_ConditionArray::Load(RecordReader& in) {
    const auto loadOne = [&] { return c_RuMnPrElemPointIf_Condition::LoadCondition(in); };
    // A list that was read only in part would hold more easily than the stored one, so none of it
    // stays.
    if (!in.List(*this, SmallestConditionRecord, loadOne)) clear();
    return in.Ok();
}
