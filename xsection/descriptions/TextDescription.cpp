/*
 * Keeps a text with its anchor, draws it where the anchor lies in the profile, and stores it. Draw
 * looks the anchor up anew on each call, so the text goes where its point goes. Save and Read must
 * take the same values in the same order, since nothing but the order tells them apart.
 */
#include "xsection/descriptions/TextDescription.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "model/records/RecordText.h"
#include "xsection/descriptions/HolderView.h"

namespace {

// Stands first in the record. Read takes it off without looking at it, so a value added to Save
// needs a branch on it there.
constexpr std::int32_t ClassVersion = 1;

}  // namespace

std::unique_ptr<c_RuMnPrOpis> c_RuMnPrOpisText::Clone() const {
    return std::make_unique<c_RuMnPrOpisText>(*this);
}

void c_RuMnPrOpisText::SetText(const c_RuMnPrPointReference& anchor, std::string text, std::string style,
                               double rotation, double height, int horizontal, int vertical) {
    m_anchor = anchor;
    m_text = std::move(text);
    m_style = std::move(style);
    m_rotation = rotation;
    m_height = height;
    m_horizontal = horizontal;
    m_vertical = vertical;
}

bool c_RuMnPrOpisText::Draw(c_RuMnPrProfil& profile, const c_Transform2d& view) {
    const HolderView holder(*this, profile, view);
    const auto anchor = holder.Locate(m_anchor);
    if (!anchor) return false;
    const AcGePoint3d place = holder.InDrawing(*anchor);
    GetGraphicalInterface().AddText(m_text, place, "PROPIS", "STANDARD", m_height, m_rotation,
                                    TextHorizontal::Centre, TextVertical::Bottom, place, holder.Link());
    return true;
}

bool c_RuMnPrOpisText::Save(RecordWriter& out) const {
    out.Int32(ClassVersion);
    c_RuMnPrOpis::Save(out);
    m_anchor.Save(out);
    WriteRecordText(out, m_text);
    WriteRecordText(out, m_style);
    out.Real(m_rotation);
    out.Real(m_height);
    out.Int32(m_horizontal);
    out.Int32(m_vertical);
    return true;
}

bool c_RuMnPrOpisText::Read(RecordReader& in, c_RuMnPrElement* oldHolder) {
    in.Int32();
    c_RuMnPrOpis::Read(in, oldHolder);
    ReadPoint(in, oldHolder, m_anchor);
    m_text = ReadRecordText(in);
    m_style = ReadRecordText(in);
    m_rotation = in.Real();
    m_height = in.Real();
    m_horizontal = in.Int32();
    m_vertical = in.Int32();
    // Asked once at the end: after a bad record the members are already overwritten.
    return in.Ok();
}
