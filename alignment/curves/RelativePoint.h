#pragma once

#include "alignment/curves/GradePoint.h"

// A plain point of a grade line, as old workspaces hold them; no command makes or changes one. It computes
// nothing, and keeps the station that it was read with.
class c_RuMnKrivRelativePoint : public GradePoint {
public:
    // To be loaded.
    explicit c_RuMnKrivRelativePoint(c_RuMnAlignment* alignment);

    CurveKind GetType() const override { return CurveKind::RelativePoint; }
    const c_RuMnAlgnPosDefinition& GetPosDefinition() const override { return m_position; }

    bool Calculate(c_RuMnKrivina*, c_RuMnKrivina*) override { return true; }
    bool GetTeme(c_Point2d& out) const override { return GetPointAtHeight(m_height, out); }

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    bool LoadOldPosition(RecordReader& in);

    c_RuMnAlgnPosDefinition m_position;
    double m_height = 0;
};
