/*
 * Moves the point numbers in a section's own elements from the order along a slope to a scheme
 * where the end has a fixed number. Both entry points look up which number the end of each slope
 * with breaks had, and a shared step then rewrites the elements marked as naming slopes in order.
 * Changed slopes have to come first: the pass for built ones takes the marks away, and without
 * them neither finds anything to do.
 */
#include "xsection/calc/sides/SlopeNumbers.h"

#include "xsection/calc/SectionTypes.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/points/PointRenumbering.h"
#include "xsection/profile/Profile.h"

#include <unordered_map>

namespace {

// By the number of a slope's type, the number that its end had. Only for those that have breaks.
using OldEnds = std::unordered_map<std::int32_t, std::int32_t>;

template <typename Find>
OldEnds FindOldEnds(const c_RuMnPrProfil& section, Find oldEndOf) {
    OldEnds ends;
    const c_RuMnPrElemTipMap* const types = section.GetElemTipMap();
    for (const TypeName& name : {Type::CutSlope, Type::FillSlope})
        for (const Side side : BothSides)
            if (const c_RuMnPrElemTip* const type = types ? types->FindByName(name[side]) : nullptr)
                if (const std::int32_t end = oldEndOf(type->id); end > PointId::End)
                    ends[type->id.number] = end;
    return ends;
}

// With two breaks the old end is 4: that becomes 2, the breaks 2 and 3 become 3 and 4, and the
// start keeps 1.
std::int32_t NewNumber(const OldEnds& ends, const c_RuMnPrPointReference& old) {
    const auto end = ends.find(old.elementType.number);
    if (end == ends.end() || old.pointId < PointId::End) return old.pointId;
    return old.pointId == end->second ? PointId::End : old.pointId + 1;
}

c_RuMnPrElemTipIdArray TypesOfOldElements(const c_RuMnPrProfil& section) {
    c_RuMnPrElemTipIdArray types;
    for (int i = 0; i < section.GetTmplCount(); ++i)
        for (const c_RuMnPrElement& element : section.GetTmpl(i)->GetElements().Items())
            if (element.NamesSlopesInOrder()) types.push_back(element.GetElemTipId());
    return types;
}

void Renumber(c_RuMnPrProfil& section, const OldEnds& ends) {
    if (ends.empty()) return;
    c_RuMnPrElementArray old, renumbered;
    for (const c_RuMnPrElemTipId& type : TypesOfOldElements(section))
        old.AddElement(section.FindTmplElement(type)->Clone());
    // Written out and read back while the renumbering stands, so that the references inside the
    // elements change on the way in. Their own points follow after that.
    RecordWriter out;
    old.Save(out);

    const auto newNumber = [&](const c_RuMnPrPointReference& point) { return NewNumber(ends, point); };
    const LoadingScope loading;
    const PointRenumbering renumbering(newNumber);
    RecordReader in(out.Data());
    renumbered.Load(in);
    for (const c_RuMnPrElement& element : renumbered.Items()) {
        std::unique_ptr<c_RuMnPrElement> copy = element.Clone();
        for (const auto& point : copy->GetActivePointArray())
            point->SetId(newNumber(copy->GetPointReference(point->GetId())));
        section.PutElementInTmpl(copy);
    }
}

}  // namespace

void RenumberChangedSlopes(c_RuMnPrProfil& section) {
    Renumber(section, FindOldEnds(section, [&](const c_RuMnPrElemTipId& type) {
                 const c_RuMnPrElement* const slope = section.FindTmplElement(type);
                 return slope && slope->NamesSlopesInOrder() ? slope->GetLastPointReference().pointId : 0;
             }));
}

void RenumberBuiltSlopes(c_RuMnPrProfil& section, const c_RuMnPrProfil& calculated) {
    const c_RuMnPrElemTipIdArray types = TypesOfOldElements(section);
    if (types.empty()) return;
    // The section itself doesn't hold a built slope, so the calculated one tells its old end:
    // start, two breaks and end make 4 points, and the end was number 4. Changed slopes give 0, as
    // a second shift would spoil their numbers.
    Renumber(section, FindOldEnds(section, [&](const c_RuMnPrElemTipId& type) {
                 const c_RuMnPrElement* const slope = calculated.FindTmplElement(type);
                 return slope && !section.FindTmplElement(type) ? slope->GetPointCount() : 0;
             }));
    // Looked up anew, since Renumber may have put copies in their place.
    for (const c_RuMnPrElemTipId& type : types) section.FindTmplElement(type)->SetNamesSlopesInOrder(false);
}
