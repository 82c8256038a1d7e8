#pragma once

#include "xsection/descriptions/Description.h"

// A line of text, centred above a point.
class c_RuMnPrOpisText : public c_RuMnPrOpis {
public:
    explicit c_RuMnPrOpisText(int number = 0) : c_RuMnPrOpis(DescriptionKind::Text, number) {}
    std::unique_ptr<c_RuMnPrOpis> Clone() const override;

    // The rotation is in radians, the height in drawing units. Style and alignments are only stored.
    void SetText(const c_RuMnPrPointReference& anchor, std::string text, std::string style, double rotation,
                 double height, int horizontal, int vertical);

    bool Draw(c_RuMnPrProfil& profile, const c_Transform2d& view) override;
    bool Save(RecordWriter& out) const override;

private:
    bool Read(RecordReader& in, c_RuMnPrElement* oldHolder) override;

    c_RuMnPrPointReference m_anchor;
    std::string m_text;
    std::string m_style;
    double m_rotation = 0;
    double m_height = 0;
    int m_horizontal = 0;
    int m_vertical = 0;
};
