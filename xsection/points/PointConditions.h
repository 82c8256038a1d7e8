#pragma once

#include "xsection/points/PointReference.h"

#include <memory>

class c_RuMnPrProfil;
struct PointContext;

// Files store these numbers.
enum class ConditionKind : std::int32_t { ElementExistence = 1, PointDistance = 2, RelativeHeight = 3 };

// Decides whether an alternative of a conditional point may be taken. It looks at the profile's evaluated
// elements, not at those of the template that is being evaluated.
class c_RuMnPrElemPointIf_Condition {
public:
    virtual ~c_RuMnPrElemPointIf_Condition() = default;
    virtual ConditionKind GetKind() const = 0;
    // Without a profile all that it names is missing.
    virtual bool Evaluate(const c_RuMnPrProfil* profile) const = 0;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
    // One condition with its kind in front. Null, and the record failed, when it can't be read.
    static std::unique_ptr<c_RuMnPrElemPointIf_Condition> LoadCondition(RecordReader& in);

private:
    virtual void SaveFields(RecordWriter& out) const = 0;
    virtual void LoadFields(RecordReader& in) = 0;
};

// All the elements exist and are calculated, or none of them is. True for an empty list.
class c_RuMnPrElemPointIf_Condition_ElementExistance final : public c_RuMnPrElemPointIf_Condition {
public:
    c_RuMnPrElemPointIf_Condition_ElementExistance() = default;
    c_RuMnPrElemPointIf_Condition_ElementExistance(c_RuMnPrElemTipIdArray types, bool mustExist)
        : elementTypes(std::move(types)), mode(mustExist ? Mode::AllExist : Mode::NoneExists) {}
    ConditionKind GetKind() const override { return ConditionKind::ElementExistence; }
    bool Evaluate(const c_RuMnPrProfil* profile) const override;

    enum class Mode : std::int32_t { AllExist = 0, NoneExists = 1 };
    c_RuMnPrElemTipIdArray elementTypes;
    Mode mode = Mode::NoneExists;

private:
    void SaveFields(RecordWriter& out) const override;
    void LoadFields(RecordReader& in) override;
};

// On which side of its limit a measure must be. At the limit it is on neither.
enum class LimitSide : std::int32_t { Above = 0, Below = 1 };

// Measures the path through the points. False with fewer than two, or one that isn't calculated.
class c_RuMnPrElemPointIf_Condition_PointDistance final : public c_RuMnPrElemPointIf_Condition {
public:
    c_RuMnPrElemPointIf_Condition_PointDistance() = default;
    c_RuMnPrElemPointIf_Condition_PointDistance(c_RuMnPrPointReferenceArray points, bool longer, double limit)
        : points(std::move(points)), mode(longer ? LimitSide::Above : LimitSide::Below), limit(limit) {}
    ConditionKind GetKind() const override { return ConditionKind::PointDistance; }
    bool Evaluate(const c_RuMnPrProfil* profile) const override;

    c_RuMnPrPointReferenceArray points;
    LimitSide mode = LimitSide::Above;
    double limit = 0;

private:
    void SaveFields(RecordWriter& out) const override;
    void LoadFields(RecordReader& in) override;
};

// Measures how high the point is over the element, negative below it. Only pieces of the element that run
// from left to right count. False when none is over or under the point, or one is over it and another under.
class c_RuMnPrElemPointIf_Condition_RelHeight final : public c_RuMnPrElemPointIf_Condition {
public:
    c_RuMnPrElemPointIf_Condition_RelHeight() = default;
    c_RuMnPrElemPointIf_Condition_RelHeight(const c_RuMnPrPointReference& point,
                                            const c_RuMnPrElemTipId& type, bool higher, double limit)
        : point(point), elementType(type), mode(higher ? LimitSide::Above : LimitSide::Below), limit(limit) {}
    ConditionKind GetKind() const override { return ConditionKind::RelativeHeight; }
    bool Evaluate(const c_RuMnPrProfil* profile) const override;

    c_RuMnPrPointReference point;
    c_RuMnPrElemTipId elementType;
    LimitSide mode = LimitSide::Above;
    double limit = 0;

private:
    void SaveFields(RecordWriter& out) const override;
    void LoadFields(RecordReader& in) override;
};

// Conditions that must all hold. They can't be changed once they are in, so copies of the array share them.
class c_RuMnPrElemPointIf_ConditionArray
    : public std::vector<std::shared_ptr<const c_RuMnPrElemPointIf_Condition>> {
public:
    template <typename Condition>
    void Add(Condition condition) {
        push_back(std::make_shared<Condition>(std::move(condition)));
    }

    bool AllHold(const PointContext& context) const;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};
