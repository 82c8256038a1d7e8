/*
 * Makes descriptions from stored kind numbers and handles the part of the record that they share.
 * Loading a list reads a kind, has Create make an empty object of that class and lets that
 * object's Load read the rest. Read serves both today's records and old ones, which differ in how
 * ReadPoint takes a point.
 */
#include "xsection/descriptions/Description.h"

#include "platform/os/System.h"
#include "xsection/descriptions/BlockDescriptions.h"
#include "xsection/descriptions/DimensionDescription.h"
#include "xsection/descriptions/TextDescription.h"
#include "xsection/elements/Element.h"

namespace {

constexpr std::int32_t ClassVersion = 1;
constexpr std::int32_t ListVersion = 1;
constexpr std::size_t LeastRecordSize = 16;

}  // namespace

std::unique_ptr<c_RuMnPrOpis> c_RuMnPrOpis::Create(DescriptionKind kind) {
    switch (kind) {
        case DescriptionKind::Block:
            return std::make_unique<c_RuMnPrOpisBlock>();
        case DescriptionKind::Dimension:
            return std::make_unique<c_RuMnPrOpisDimension>();
        case DescriptionKind::Elevation:
            return std::make_unique<c_RuMnPrOpisBlockKota>();
        case DescriptionKind::Slope:
            return std::make_unique<c_RuMnPrOpisBlockNaklon>();
        case DescriptionKind::Areas:
            return std::make_unique<c_RuMnPrOpisBlockPovrsine>();
        case DescriptionKind::Text:
            return std::make_unique<c_RuMnPrOpisText>();
    }
    // Reached when a number cast from a file matches no enumerator; the list's Load then fails the
    // reader.
    return nullptr;
}

c_RuMnPrOpis::c_RuMnPrOpis(DescriptionKind kind, int number)
    : c_RuMnBaseObject(ObjectType::Description), m_kind(kind), m_number(number) {}

// Only kind and number are copied. The holder type starts empty, so the copy finds no points of
// its holder until SetElemTipId is called.
c_RuMnPrOpis::c_RuMnPrOpis(const c_RuMnPrOpis& other) : c_RuMnPrOpis(other.m_kind, other.m_number) {}

bool c_RuMnPrOpis::Save(RecordWriter& out) const {
    out.Int32(ClassVersion);
    c_RuMnBaseObject::Save(out);
    out.Int32(static_cast<std::int32_t>(m_kind));
    return true;
}

// The kind stays that of the class, by which the record is read and written.
bool c_RuMnPrOpis::Read(RecordReader& in, c_RuMnPrElement*) {
    in.Int32();
    c_RuMnBaseObject::Load(in);
    in.Int32();
    return in.Ok();
}

// An old record has a flag and, if that is set, the whole point, which is handed over to the
// holder. Without the flag or a readable point the reference keeps its value.
void c_RuMnPrOpis::ReadPoint(RecordReader& in, c_RuMnPrElement* oldHolder, c_RuMnPrPointReference& point) {
    if (!oldHolder) {
        point.Load(in);
    } else if (in.Bool()) {
        if (auto stored = c_RuMnPrPointArray::LoadPoint(in)) point = oldHolder->AddPoint(std::move(stored));
    }
}

bool c_RuMnPrOpisArray::Load(RecordReader& in) {
    if (in.Int32() > ListVersion) {
        WriteDebugText("c_RuMnPrOpisArray: unknown version or kind\n");
        in.Fail();
    }
    const std::int32_t count = in.Int32();
    in.HasRoomFor(count, LeastRecordSize);
    for (int i = 0; i < count && in.Ok(); ++i) {
        std::unique_ptr<c_RuMnPrOpis> description = c_RuMnPrOpis::Create(DescriptionKind(in.Int32()));
        // The length of a record of unknown kind can't be told, so loading ends there.
        // Descriptions read before it stay in the list.
        if (description && description->Load(in))
            push_back(std::move(description));
        else
            in.Fail();
    }
    return in.Ok();
}
