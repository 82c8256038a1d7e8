#pragma once

#include "xsection/points/ElementPoint.h"
#include "xsection/points/PointConditions.h"

// One definition that a conditional point may take. It is valid when its pre-conditions hold, its point can
// be calculated, and then its post-conditions hold. No reference can name its point: a post-condition that
// names the conditional point sees the place of the evaluation before.
struct c_RuMnPrElemPointIf_Alternative {
    c_RuMnPrElemPointIf_Alternative() = default;
    explicit c_RuMnPrElemPointIf_Alternative(std::unique_ptr<c_RuMnPrElemPoint> point,
                                             c_RuMnPrElemPointIf_ConditionArray preConditions = {},
                                             c_RuMnPrElemPointIf_ConditionArray postConditions = {});

    CloningPtr<c_RuMnPrElemPoint> point;  // null only before it is read
    c_RuMnPrElemPointIf_ConditionArray preConditions;
    c_RuMnPrElemPointIf_ConditionArray postConditions;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};

class c_RuMnPrElemPointIf_AlternativeArray : public std::vector<c_RuMnPrElemPointIf_Alternative> {
public:
    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};

// Lies where the first valid alternative does or, with a reference point, the valid one nearest to that.
class c_RuMnPrElemPointIf final : public c_RuMnPrElemPoint {
public:
    explicit c_RuMnPrElemPointIf(c_RuMnPrElemPointIf_AlternativeArray alternatives = {})
        : c_RuMnPrElemPoint(PointKind::Conditional), m_alternatives(std::move(alternatives)) {}
    std::unique_ptr<c_RuMnPrElemPoint> Clone() const override;

    const c_RuMnPrElemPointIf_AlternativeArray& GetAlternatives() const { return m_alternatives; }
    void SetAlternatives(c_RuMnPrElemPointIf_AlternativeArray alternatives);
    // One that can't be found when the point is evaluated counts as none.
    const c_RuMnPrPointReference& GetReferencePoint() const { return m_referencePoint; }
    void SetReferencePoint(const c_RuMnPrPointReference& reference) { m_referencePoint = reference; }

    // The first alternative's point that the last evaluation calculated; null when there is none.
    c_RuMnPrElemPoint* GetValidAlternativePoint() const;

    // Only a full calculation tries all alternatives; any other tries the last one alone. An element asks for
    // a full one when it is forced.
    void SetFullCalculation(bool full) override { m_isFullCalculation = full; }
    bool IsBasedOn(const c_RuMnPrPointReference& reference) const override;

private:
    PointStatus Locate(const PointContext& context) override;
    bool Try(c_RuMnPrElemPointIf_Alternative& alternative, const PointContext& context);
    std::int32_t GetClassVersion() const override;
    void SaveDefinition(RecordWriter& out) const override;
    void LoadDefinition(RecordReader& in, std::int32_t version) override;

    c_RuMnPrElemPointIf_AlternativeArray m_alternatives;
    c_RuMnPrPointReference m_referencePoint;
    bool m_isFullCalculation = true;
};
