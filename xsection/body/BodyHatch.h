#pragma once

#include "xsection/points/PointReference.h"

// Says that the strip between two lines of the road body is hatched in the plan, as a slope is. A line is
// named by the point of the cross sections that it follows.
class c_RuMnOsTrupSrafura : public c_RuMnBaseObject {
public:
    explicit c_RuMnOsTrupSrafura(const c_RuMnPrPointReference& first = {},
                                 const c_RuMnPrPointReference& second = {})
        : c_RuMnBaseObject(ObjectType::BodyHatch), first(first), second(second) {}

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

    c_RuMnPrPointReference first;
    c_RuMnPrPointReference second;
};

// The hatches of a design object.
class c_RuMnOsTrupSrafuraArray : public std::vector<std::unique_ptr<c_RuMnOsTrupSrafura>> {
public:
    // Whether there is one between these lines, in this order.
    bool FindSrafura(const c_RuMnPrElemTipId& firstType, int firstPointId,
                     const c_RuMnPrElemTipId& secondType, int secondPointId) const;
    // Deletes it; false when it isn't listed.
    bool RemoveSrafura(const c_RuMnOsTrupSrafura* hatch);

    bool Save(RecordWriter& out) const;
    // Replaces the hatches.
    bool Load(RecordReader& in);
};
