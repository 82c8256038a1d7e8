/*
 * Keeps the elements and conditions of a template, and stores them as versioned records. An
 * element points back to its template, so copying, adding and loading set that pointer anew. Load
 * turns the separate areas and lengths of older records into elements, and the profile uses the
 * same two methods for its own old lists. The array finds a template by its id or by an element
 * type that it holds.
 */
#include "xsection/profile/ProfileTemplate.h"

#include "model/records/RecordList.h"
#include "xsection/descriptions/Description.h"
#include "xsection/elements/Quantities.h"
#include "xsection/profile/Profile.h"

namespace {

constexpr std::int32_t ConditionVersion = 1;
constexpr std::int32_t ListVersion = 1;
constexpr std::size_t LeastTemplateSize = 16;

// The class versions of a template, by what came or went with them.
struct TemplateVersion {
    enum : std::int32_t {
        AreaList = 2,
        DescriptionList = 3,
        LengthList = 4,
        NoDescriptionList = 5,
        OnlyElements = 6,
        Current = OnlyElements,
    };
};

template <typename Quantity>
bool LoadOldQuantities(RecordReader& in, c_RuMnPrProfilTmpl& tmpl) {
    c_RuMnPrElementArray old;
    if (!old.Load(in)) return false;
    for (const c_RuMnPrElement& element : old.Items()) tmpl.AddElement(std::make_unique<Quantity>(element));
    return true;
}

}  // namespace

bool c_RuMnPrPrTmplPogoj::Save(RecordWriter& out) const {
    out.Int32(ConditionVersion);
    point.Save(out);
    out.Int32(value);
    return true;
}

bool c_RuMnPrPrTmplPogoj::Load(RecordReader& in) {
    in.Int32();
    point.Load(in);
    value = in.Int32();
    return in.Ok();
}

bool c_RuMnPrPrTmplPogojArray::Save(RecordWriter& out) const {
    out.Int32(ListVersion);
    return SaveRecords(out, *this);
}

bool c_RuMnPrPrTmplPogojArray::Load(RecordReader& in) {
    in.Int32();
    return LoadRecords(in, *this);
}

c_RuMnPrProfilTmpl::c_RuMnPrProfilTmpl() : c_RuMnBaseObject(ObjectType::Template) {}

c_RuMnPrProfilTmpl::c_RuMnPrProfilTmpl(const c_RuMnPrProfilTmpl& other, const c_RuMnPrProfil* owner)
    : c_RuMnBaseObject(other), conditions(other.conditions) {
    // What the other template has set aside is not copied, so the copy starts with nothing there.
    m_elements.CopyElements(other.m_elements, owner);
    // Without this the copies could still point to the template they came from.
    for (c_RuMnPrElement& element : m_elements.Items()) element.SetTemplate(this);
}

// The base object's part, with the id, is left as it is.
void c_RuMnPrProfilTmpl::Clear() {
    m_elements = {};
    m_setAside = {};
    conditions.clear();
}

// The elements, those set aside and the conditions change places. The base object's part stays
// where it was, so a template keeps its id.
void c_RuMnPrProfilTmpl::SwapContents(c_RuMnPrProfilTmpl& other) {
    std::swap(m_elements, other.m_elements);
    std::swap(m_setAside, other.m_setAside);
    std::swap(conditions, other.conditions);
}

bool c_RuMnPrProfilTmpl::AddElement(std::unique_ptr<c_RuMnPrElement> element) {
    // Done before the move, after which `element` is empty. It must not be null.
    element->SetTemplate(this);
    return m_elements.AddElement(std::move(element));
}

bool c_RuMnPrProfilTmpl::SetAside(const c_RuMnPrElemTipId& type) {
    const c_RuMnPrElement* const element = FindElement(type);
    // Cloned before the removal, while the element is still there. If the type isn't found,
    // nothing is set aside, and the result is that of RemoveElement.
    if (element) m_setAside.AddElement(element->Clone());
    return RemoveElement(type);
}

bool c_RuMnPrProfilTmpl::Save(RecordWriter& out) const {
    out.Int32(TemplateVersion::Current);
    // Stops at the first part that fails. The elements set aside are not stored.
    return c_RuMnBaseObject::Save(out) && m_elements.Save(out) && conditions.Save(out);
}

bool c_RuMnPrProfilTmpl::Load(RecordReader& in) {
    const std::int32_t version = in.Int32();
    if (!c_RuMnBaseObject::Load(in) || !m_elements.Load(in) || !conditions.Load(in)) return false;
    for (c_RuMnPrElement& element : m_elements.Items()) element.SetTemplate(this);
    // From this version on there are no separate lists after the conditions.
    if (version >= TemplateVersion::OnlyElements) return true;

    // The lists follow in this order. Version 2 has areas, 3 areas and descriptions, 4 all three,
    // and 5 areas and lengths.
    if (version >= TemplateVersion::AreaList && !LoadOldAreas(in)) return false;
    if (version >= TemplateVersion::LengthList && !LoadOldLengths(in)) return false;
    // The old descriptions are read into a temporary array and dropped. Their loading still
    // decides whether the template counts as read.
    if (version >= TemplateVersion::DescriptionList && version < TemplateVersion::NoDescriptionList)
        return c_RuMnPrOpisArray().Load(in);
    return true;
}

bool c_RuMnPrProfilTmpl::LoadOldAreas(RecordReader& in) {
    return LoadOldQuantities<c_RuMnPrPovrsina>(in, *this);
}

bool c_RuMnPrProfilTmpl::LoadOldLengths(RecordReader& in) {
    return LoadOldQuantities<c_RuMnPrDolzina>(in, *this);
}

c_RuMnPrProfilTmpl* c_RuMnPrProfilTmplArray::FindTmpl(c_RuMnBaseObjectId id) const {
    for (const auto& tmpl : *this)
        if (tmpl->GetId() == id) return tmpl.get();
    return nullptr;
}

// If several templates hold the type, the first is given, and null if none does.
c_RuMnPrProfilTmpl* c_RuMnPrProfilTmplArray::FindHolderOf(const c_RuMnPrElemTipId& type) const {
    for (const auto& tmpl : *this)
        if (tmpl->FindElement(type)) return tmpl.get();
    return nullptr;
}

bool c_RuMnPrProfilTmplArray::Save(RecordWriter& out) const {
    bool saved = true;
    out.Int32(ListVersion);
    out.List(*this, [&](const auto& tmpl) { saved = saved && tmpl->Save(out); });
    return saved;
}

bool c_RuMnPrProfilTmplArray::Load(RecordReader& in) {
    in.Int32();
    return in.List(*this, LeastTemplateSize, [&] {
        auto tmpl = std::make_unique<c_RuMnPrProfilTmpl>();
        // The callback has to return a template in either case, so a failure is passed on through
        // the reader.
        if (!tmpl->Load(in)) in.Fail();
        return tmpl;
    });
}
