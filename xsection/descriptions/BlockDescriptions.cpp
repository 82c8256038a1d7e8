/*
 * Draws, saves and loads the blocks that describe a section in the drawing: a plain one, a height
 * mark, a slope and a list of quantities. Each Draw first finds its points through a HolderView,
 * and returns false before it inserts anything when one it needs is missing. Then it sets up the
 * block where its kind calls for that, lets a Label fill the attributes from the section, puts in
 * values of its own and inserts it. The records are nested: a height mark or a slope writes its
 * version, then the whole record of the plain block, then its own fields, and reading has to keep
 * to that order.
 */
#include "xsection/descriptions/BlockDescriptions.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Angles.h"
#include "model/settings/DesignSettings.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "xsection/descriptions/HolderView.h"
#include "xsection/descriptions/SlopeText.h"
#include "xsection/elements/AreaTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/Quantities.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/PaperFactor.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ProfileDefinition.h"

#include <algorithm>

namespace {

constexpr std::int32_t ClassVersion = 1;  // of each of the kinds

// A block that is about to be inserted: its attributes show the values of the section, unless they are told
// otherwise.
struct Label {
    Label(const c_BlockDesc& block, const c_RuMnPrProfil& profile);
    AcDbObjectId Insert(const HolderView& holder, const AcGePoint2d& anchor, double direction = 0) const;

    // Only referred to, so it must outlive the label. A change to it before Insert still reaches
    // the drawing, but the tags and values are those from when the label was made.
    const c_BlockDesc& block;
    const SectionedRoute* object;
    // Tags and values belong together by index: who adds a tag has to add its value at the same
    // place.
    std::vector<std::string> tags;
    std::vector<std::string> values;
};

Label::Label(const c_BlockDesc& block, const c_RuMnPrProfil& profile)
    : block(block), object(profile.GetDesignObject()) {
    block.GetAttributeTags(tags);
    values = block.GetAttributeValues([&](DataType kind) { return profile.GetDataValText(kind, object); });
}

AcDbObjectId Label::Insert(const HolderView& holder, const AcGePoint2d& anchor, double direction) const {
    const double scale = object ? object->GetNastavitve().GetDouble(Setting::SectionScale) : 0;
    return block.Insert(holder.InDrawing(anchor), scale, direction, {}, tags, values, holder.Link());
}

// Null unless the section is a railway's, and the first object that is linked to that is a railway too.
const SectionedRoute* FirstNeighbouringTrack(const c_RuMnPrProfil& profile) {
    const c_RuMnPrProfilDef* definition = profile.GetProfilDef();
    const bool isRailway = definition && definition->GetKind() == PrProfilDefKind::Railway;
    const SectionedRoute* railway = isRailway ? definition->GetDesignObject() : nullptr;
    if (!railway) return nullptr;
    const c_RuMnObjectsRefList* linked =
        railway->GetNastavitve().GetObjectsRefList(Setting::NeighbouringTracks);
    if (!linked || linked->empty()) return nullptr;
    const auto* track = linked->front().GetObjectPtr<SectionedRoute>();
    return track && track->GetObjectKind() == DesignObjectKind::Railway ? track : nullptr;
}

bool IsTrackStation(DataType kind) {
    // Holds as long as the station kinds of the tracks stand next to each other in the enum.
    return kind >= DataType::Track1Station && kind <= DataType::Track8Station;
}

constexpr double QuantityHeight = 0.2;  // at 1 : 100

// A line of the list of quantities.
struct QuantityLine {
    std::string name;  // padded
    std::string value;
};

// Measured at the height without the paper factor, since InColumns only compares the lengths with
// that of a blank.
double LengthOf(std::string_view text) {
    AcGePoint3d low, high;
    GetGraphicalInterface().GetTextBox(text, {}, {}, {}, QuantityHeight, 0, TextHorizontal::Left,
                                       TextVertical::Baseline, {}, low, high);
    return high.x - low.x;
}

// The lines' texts, with so many blanks that the values stand under each other: the letters differ in width.
std::vector<std::string> InColumns(const std::vector<QuantityLine>& lines) {
    // What a blank adds between two letters: if "i i" is 0.2 long and "ii" 0.1, it is 0.1 wide.
    const double blank = LengthOf("i i") - LengthOf("ii");
    std::vector<std::string> names;
    std::vector<double> lengths;
    for (const QuantityLine& line : lines) {
        // Takes off the padding. For a name of nothing but blanks the search gives npos, and npos
        // + 1 is 0, so an empty text is left.
        names.push_back(line.name.substr(0, line.name.find_last_not_of(' ') + 1));
        lengths.push_back(LengthOf(names.back()));
    }
    const double longest = lengths.empty() ? 0 : std::ranges::max(lengths);
    for (std::size_t i = 0; i < lines.size(); ++i) {
        // With a longest name of 3, one of 2.42 and a blank of 0.1 this is 5.8, so 6 blanks, and
        // two more part the name from the value. Rounding leaves the values up to half a blank out
        // of line. The check keeps a blank without width from being divided by.
        const double blanks = blank > 0 ? std::round((longest - lengths[i]) / blank) : 0;
        names[i] += std::string(2 + static_cast<std::size_t>(blanks), ' ') + lines[i].value;
    }
    return names;
}

// What the section has of one name.
struct Quantity {
    const c_RuMnPrElemTip* type;
    ElementKind kind;
    double value;
};

// None for what has no line in the list.
std::optional<Quantity> Measure(const c_RuMnPrElement& element) {
    const auto* const quantity = dynamic_cast<const c_RuMnPrKolicina*>(&element);
    const c_RuMnPrElemTip* const type = quantity ? quantity->GetElemTip() : nullptr;
    if (!type) return std::nullopt;
    double value = 0;
    const ElementKind kind = element.GetKind();
    // A length that can't be calculated still gets its line, with 0; an area without a positive
    // value is left out.
    if (kind == ElementKind::Length) return Quantity{type, kind, quantity->CalcLength(value) ? value : 0};
    if (kind != ElementKind::Area || !quantity->CalcArea(value) || value <= 0) return std::nullopt;
    return Quantity{type, kind, value};
}

// The padded name is handed on with the attribute, beside the text that InColumns makes of it.
// Areas have two decimals and lengths three: 3.14159 becomes 3.142 m.
QuantityLine LineOf(const Quantity& quantity) {
    const std::string name = ShownCountedName(*quantity.type);
    return quantity.kind == ElementKind::Area
               ? QuantityLine{FormatText("%-23s", name), FormatText("%.2lf m2", quantity.value)}
               : QuantityLine{FormatText("%-25s", name), FormatText("%.3lf m", quantity.value)};
}

// Elements of one kind and one counted name share a line, in the order in which they first occur:
// areas of 1.5 and 2.25 give 3.75 m2, while a length of that name has a line of its own. The name
// shown is that of the first element's type.
std::vector<QuantityLine> ListQuantities(const c_RuMnPrProfil& profile) {
    std::vector<Quantity> quantities;
    for (const c_RuMnPrElement& element : profile.GetElements().Items()) {
        const auto measured = Measure(element);
        if (!measured) continue;
        const auto same = std::ranges::find_if(quantities, [&](const Quantity& one) {
            return one.kind == measured->kind && CountedName(*one.type) == CountedName(*measured->type);
        });
        if (same == quantities.end())
            quantities.push_back(*measured);
        else
            same->value += measured->value;
    }
    std::vector<QuantityLine> lines;
    std::ranges::transform(quantities, std::back_inserter(lines), LineOf);
    return lines;
}

}  // namespace

std::unique_ptr<c_RuMnPrOpis> c_RuMnPrOpisBlock::Clone() const {
    return std::make_unique<c_RuMnPrOpisBlock>(*this);
}

bool c_RuMnPrOpisBlock::Draw(c_RuMnPrProfil& profile, const c_Transform2d& view) {
    const HolderView holder(*this, profile, view);
    const auto anchor = holder.Locate(m_anchor);
    if (!anchor) return false;

    // Its values stand in the order of the block's attributes, so one index finds both the value
    // and its kind below.
    Label label(m_block, profile);
    // Another track counts its stations in its own way.
    if (const SectionedRoute* track = FirstNeighbouringTrack(profile))
        for (std::size_t i = 0; i < label.values.size(); ++i)
            if (const DataType kind = m_block.attributes[i].kind; IsTrackStation(kind))
                label.values[i] = profile.GetDataValText(kind, track);
    label.Insert(holder, *anchor);
    return true;
}

bool c_RuMnPrOpisBlock::Save(RecordWriter& out) const {
    out.Int32(ClassVersion);
    return c_RuMnPrOpis::Save(out) && m_anchor.Save(out) && m_block.Save(out);
}

bool c_RuMnPrOpisBlock::Read(RecordReader& in, c_RuMnPrElement* oldHolder) {
    // The version is read only to get past it; the rest follows in the order in which Save writes
    // it.
    in.Int32();
    c_RuMnPrOpis::Read(in, oldHolder);
    ReadPoint(in, oldHolder, m_anchor);
    return m_block.Load(in);
}

std::unique_ptr<c_RuMnPrOpis> c_RuMnPrOpisBlockKota::Clone() const {
    return std::make_unique<c_RuMnPrOpisBlockKota>(*this);
}

c_BlockDesc HeightMark(c_RuMnPrOpisBlockKota::Variant variant) {
    // The variant's number picks the suffix: 0 gives RUVI_KotaLZ from RUVI_kotaLZ.dwg. A number
    // outside the table makes at() throw, so Draw checks the range first.
    constexpr std::array<const char*, HeightMarkVariants> Suffixes{"LZ", "LS", "DZ", "DS"};
    const char* const suffix = Suffixes.at(static_cast<std::size_t>(variant));
    return {.blockName = FormatText("RUVI_Kota%s", suffix),
            .fileName = FormatText("RUVI_kota%s.dwg", suffix)};
}

bool c_RuMnPrOpisBlockKota::Draw(c_RuMnPrProfil& profile, const c_Transform2d& view) {
    const HolderView holder(*this, profile, view);
    const auto anchor = holder.Locate(m_anchor);
    if (!anchor) return false;
    // Read takes the variant as a bare number. One out of range leaves the block with the names it
    // has.
    if (const auto variant = static_cast<std::int32_t>(m_variant);
        variant >= 0 && variant < HeightMarkVariants) {
        const c_BlockDesc mark = HeightMark(m_variant);
        m_block.blockName = mark.blockName;
        m_block.fileName = mark.fileName;
    }

    Label label(m_block, profile);
    const c_RuMnUnits units = label.object ? label.object->GetUnits() : c_RuMnUnits();
    // The elevation goes in front of both lists, which keeps them in step with each other; from
    // here on they are one place off the block's attributes.
    label.tags.insert(label.tags.begin(), "KOTA");
    // The anchor is still in the section's own coordinates, so its y is the elevation; Insert
    // turns it into a place in the drawing.
    label.values.insert(label.values.begin(), units.FormatKotaValue(anchor->y));
    label.Insert(holder, *anchor);
    return true;
}

bool c_RuMnPrOpisBlockKota::Save(RecordWriter& out) const {
    out.Int32(ClassVersion);
    if (!c_RuMnPrOpisBlock::Save(out)) return false;
    out.Int32(static_cast<std::int32_t>(m_variant));
    return true;
}

bool c_RuMnPrOpisBlockKota::Read(RecordReader& in, c_RuMnPrElement* oldHolder) {
    const bool hasVariant = LoadingHas(FileVersion::ElevationVariants);
    // Files from before the variants hold neither this version number nor the variant at the end,
    // but start right with the plain block's record. Their marks become RightAbove.
    if (hasVariant) in.Int32();
    c_RuMnPrOpisBlock::Read(in, oldHolder);
    m_variant = hasVariant ? Variant(in.Int32()) : Variant::RightAbove;
    return in.Ok();
}

std::unique_ptr<c_RuMnPrOpis> c_RuMnPrOpisBlockNaklon::Clone() const {
    return std::make_unique<c_RuMnPrOpisBlockNaklon>(*this);
}

void c_RuMnPrOpisBlockNaklon::SetPoints(const c_RuMnPrPointReference& first,
                                        const c_RuMnPrPointReference& second,
                                        const c_RuMnPrPointReference& anchor, Format format) {
    m_first = first;
    m_second = second;
    m_anchor = anchor;
    m_format = format;
}

// Compares the ends from left to right, whichever was named first: from (0, 5) to (4, 4.8) it
// falls to the right and gets NaklonP_LR. A level one gets NaklonP_RL. When the holder lacks one
// of the points, the block stays as it is.
void c_RuMnPrOpisBlockNaklon::ChooseArrow(const c_RuMnPrElement& holder) {
    const c_RuMnPrElemPoint* left = holder.FindPointById(m_second.pointId);
    const c_RuMnPrElemPoint* right = holder.FindPointById(m_first.pointId);
    // The block for ratios has no arrow.
    if (!left || !right || m_block.blockName == "NaklonR") return;
    if (right->GetPositionRef().x < left->GetPositionRef().x) std::swap(left, right);
    m_block.blockName = left->GetPositionRef().y > right->GetPositionRef().y ? "NaklonP_LR" : "NaklonP_RL";
    m_block.fileName = m_block.blockName + ".dwg";
}

bool c_RuMnPrOpisBlockNaklon::Draw(c_RuMnPrProfil& profile, const c_Transform2d& view) {
    const HolderView holder(*this, profile, view);
    const c_RuMnPrElemPoint* first = holder.Evaluate(m_first);
    const c_RuMnPrElemPoint* second = holder.Evaluate(m_second);
    const c_RuMnPrElemPoint* anchor = holder.Evaluate(m_anchor);
    if (!first || !first->IsCalculated() || !second || !second->IsCalculated() || !anchor) return false;

    // Percent and angle follow the line as it is drawn, with the view applied, while the ratio is
    // worked out from the section's points.
    const AcGeVector2d drawn =
        holder.InDrawing(second->GetPositionRef()).plan() - holder.InDrawing(first->GetPositionRef()).plan();
    std::string slope;
    if (m_format == Format::Percent) slope = PercentText(drawn);
    if (m_format == Format::Ratio) slope = RatioText(profile, *first, *second);

    // The section may have been mirrored since it was calculated.
    if (const c_RuMnPrElement* element = profile.FindElement(GetElemTipId());
        element && element->IsCalculated())
        ChooseArrow(*element);
    m_block.angleMode = BlockAngleMode::FromDirection;
    Label label(m_block, profile);
    // Stays 0 for a block without the NAKLON tag, as only that one sets it.
    double direction = 0;
    for (std::size_t i = 0; i < label.tags.size(); ++i) {
        if (label.tags[i] != "NAKLON") continue;
        label.values[i] = slope;
        direction = GetReadableTextAngle(drawn.angle());
    }
    label.Insert(holder, anchor->GetPositionRef(), direction);
    return true;
}

bool c_RuMnPrOpisBlockNaklon::Save(RecordWriter& out) const {
    out.Int32(ClassVersion);
    if (!c_RuMnPrOpisBlock::Save(out)) return false;
    m_first.Save(out);
    m_second.Save(out);
    out.Int32(static_cast<std::int32_t>(m_format));
    return true;
}

bool c_RuMnPrOpisBlockNaklon::Read(RecordReader& in, c_RuMnPrElement* oldHolder) {
    in.Int32();
    c_RuMnPrOpisBlock::Read(in, oldHolder);
    ReadPoint(in, oldHolder, m_first);
    ReadPoint(in, oldHolder, m_second);
    m_format = Format(in.Int32());
    return in.Ok();
}

std::unique_ptr<c_RuMnPrOpis> c_RuMnPrOpisBlockPovrsine::Clone() const {
    return std::make_unique<c_RuMnPrOpisBlockPovrsine>(*this);
}

bool c_RuMnPrOpisBlockPovrsine::Draw(c_RuMnPrProfil& profile, const c_Transform2d& view) {
    constexpr double LineSpacing = 0.5;

    const HolderView holder(*this, profile, view);
    const auto anchor = holder.Locate(m_anchor);
    if (!anchor) return false;
    Label label(m_block, profile);
    // The block is inserted with its tags but no values; its reference then takes the list, each
    // line as an attribute of its own.
    label.values.clear();
    const AcDbObjectId reference = label.Insert(holder, *anchor);

    const std::vector<QuantityLine> lines = ListQuantities(profile);
    const double paperFactor = GetPaperFactor(label.object);
    AcGePoint3d place = holder.InDrawing(*anchor);
    const std::vector<std::string> texts = InColumns(lines);
    for (std::size_t i = 0; i < lines.size(); ++i) {
        // Moved before each line, so the first stands one spacing under the anchor: at a factor of
        // 1 they lie 0.5, 1 and 1.5 below it. Spacing and text height grow by the same factor.
        place.y -= LineSpacing * paperFactor;
        GetGraphicalInterface().AddAttributeToBlockRefById(
            reference, texts[i], lines[i].name, place, m_block.layer, {}, QuantityHeight * paperFactor, 0,
            TextHorizontal::Left, TextVertical::Baseline, place);
    }
    return true;
}
