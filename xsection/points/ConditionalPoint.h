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
//
// Copies share the alternatives' definitions, since each calculation of a section makes copies by the
// thousand. What an evaluation finds of them is each copy's own.
class c_RuMnPrElemPointIf final : public c_RuMnPrElemPoint {
public:
    using SharedAlternatives = std::shared_ptr<const c_RuMnPrElemPointIf_AlternativeArray>;

    explicit c_RuMnPrElemPointIf(c_RuMnPrElemPointIf_AlternativeArray alternatives = {});
    // Never null, and such as may be shared.
    explicit c_RuMnPrElemPointIf(const SharedAlternatives& alternatives);
    static bool MayShare(const c_RuMnPrElemPointIf_AlternativeArray& alternatives);
    c_RuMnPrElemPointIf(const c_RuMnPrElemPointIf& other);
    c_RuMnPrElemPointIf& operator=(const c_RuMnPrElemPointIf&) = delete;
    std::unique_ptr<c_RuMnPrElemPoint> Clone() const override;

    // Their points are as they were defined.
    const c_RuMnPrElemPointIf_AlternativeArray& GetAlternatives() const { return *m_alternatives; }
    void SetAlternatives(c_RuMnPrElemPointIf_AlternativeArray alternatives);
    // The point of one of them, as the last evaluation has left it.
    std::unique_ptr<c_RuMnPrElemPoint> CopyAlternativePoint(int index) const;
    // The status, and all else that it had, come with the new point.
    void ReplaceAlternativePoint(int index, std::unique_ptr<c_RuMnPrElemPoint> point);
    // One that can't be found when the point is evaluated counts as none.
    const c_RuMnPrPointReference& GetReferencePoint() const { return m_referencePoint; }
    void SetReferencePoint(const c_RuMnPrPointReference& reference) { m_referencePoint = reference; }

    // The first alternative whose point the last evaluation calculated, and how that was defined; -1 and null
    // when there is none.
    int FindValidAlternative() const;
    const c_RuMnPrElemPoint* GetValidAlternativePoint() const;

    // Only a full calculation tries all alternatives; any other tries the last one alone. An element asks for
    // a full one when it is forced.
    void SetFullCalculation(bool full) override { m_isFullCalculation = full; }
    bool IsBasedOn(const c_RuMnPrPointReference& reference) const override;

private:
    struct Tried {
        int alternative;
        PointState state;
    };

    void Hold(SharedAlternatives alternatives);
    PointStatus Locate(const PointContext& context) override;
    bool Try(int index, const PointContext& context);
    PointStatus CalculateAlternative(int index, const PointContext& context);
    PointState StateOf(int index) const;
    void KeepState(int index, const PointState& state);
    std::int32_t GetClassVersion() const override;
    void SaveDefinition(RecordWriter& out) const override;
    void LoadDefinition(RecordReader& in, std::int32_t version) override;

    SharedAlternatives m_alternatives;
    std::vector<Tried> m_tried;
    c_RuMnPrPointReference m_referencePoint;
    bool m_isFullCalculation = true;
    bool m_isEvaluated = false;
    bool m_mayShare = true;  // the alternatives, with copies
};
