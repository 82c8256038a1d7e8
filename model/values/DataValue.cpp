/*
 * Holds one value of changing type in a variant and moves it to and from records. The position in
 * the variant is the type, so a setter changes the type by assigning, and a getter looks for the
 * alternatives it can use and falls back to a neutral result. A record has the id, a type byte and
 * the content. Texts and objects take the room they need, while the rest is padded to one size
 * that a single function decodes.
 */
#include "model/values/DataValue.h"

#include "model/records/RecordList.h"
#include "model/records/RecordText.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <utility>

namespace {

// What a number, ratio or choice takes in a record.
constexpr std::size_t PlainBytes = 16;

// Null becomes an empty optional, which still gives the variant its type.
template <typename T>
std::optional<T> CopyOf(const T* object) {
    return object ? std::optional<T>(*object) : std::nullopt;
}

// Null for a value of another type and for the right type without an object. The pointer leads
// into the variant, so it holds only until the value is changed or destroyed.
template <typename T>
const T* ObjectIn(const auto& content) {
    const auto* held = std::get_if<std::optional<T>>(&content);
    return held && *held ? &**held : nullptr;
}

// The flag ahead of the object lets a type that holds none survive saving and loading.
template <typename T>
bool SaveObject(RecordWriter& out, const T* object) {
    out.Bool(object != nullptr);
    return !object || object->Save(out);
}

template <typename T>
std::optional<T> LoadObject(RecordReader& in) {
    std::optional<T> object;
    // The object's failure is passed on to the reader, because the optional that is returned can't
    // tell of it.
    if (in.Bool() && !object.emplace().Load(in)) in.Fail();
    return object;
}

}  // namespace

void c_RuMnDataVal::Clear() {
    m_content = std::monostate();
}

void c_RuMnDataVal::SetDouble(double real) {
    m_content = real;
}

void c_RuMnDataVal::SetInt(int integer) {
    m_content = integer;
}

void c_RuMnDataVal::SetEnum(int choice) {
    // A type of its own, so that the variant can tell a choice from an integer.
    m_content = static_cast<Choice>(choice);
}

void c_RuMnDataVal::SetDoublePair(double first, double second) {
    m_content = SlopeRatio{first, second};
}

void c_RuMnDataVal::SetString(std::string text) {
    m_content = std::move(text);
}

void c_RuMnDataVal::SetBlockDesc(const c_BlockDesc* block) {
    m_content = CopyOf(block);
}

void c_RuMnDataVal::SetObjectsRefList(const c_RuMnObjectsRefList* references) {
    m_content = CopyOf(references);
}

void c_RuMnDataVal::SetLomiBrezine(const c_RuRdLomiBrezineList* breaks) {
    m_content = CopyOf(breaks);
}

double c_RuMnDataVal::GetDouble() const {
    const double* real = std::get_if<double>(&m_content);
    return real ? *real : GetInt();
}

int c_RuMnDataVal::GetInt() const {
    if (const int* integer = std::get_if<int>(&m_content)) return *integer;
    if (const Choice* choice = std::get_if<Choice>(&m_content)) return static_cast<int>(*choice);
    const double* real = std::get_if<double>(&m_content);
    // Converting a real outside the range of int is undefined, so 3e9 gives 0, as does NaN, which
    // fails the comparison. Others are cut towards zero: 2.9 gives 2.
    return real && std::abs(*real) <= INT_MAX ? static_cast<int>(*real) : 0;
}

SlopeRatio c_RuMnDataVal::GetRatio() const {
    const SlopeRatio* ratio = std::get_if<SlopeRatio>(&m_content);
    return ratio ? *ratio : SlopeRatio();
}

double c_RuMnDataVal::GetPercentage() const {
    const Percentage* percentage = std::get_if<Percentage>(&m_content);
    return percentage ? percentage->percent : 0;
}

const std::string& c_RuMnDataVal::GetString() const {
    // Static, because the reference must outlive the call.
    static const std::string none;
    const std::string* text = std::get_if<std::string>(&m_content);
    return text ? *text : none;
}

const c_BlockDesc* c_RuMnDataVal::GetBlockDesc() const {
    return ObjectIn<c_BlockDesc>(m_content);
}

const c_RuMnObjectsRefList* c_RuMnDataVal::GetObjectsRefList() const {
    return ObjectIn<c_RuMnObjectsRefList>(m_content);
}

const c_RuRdLomiBrezineList* c_RuMnDataVal::GetLomiBrezine() const {
    return ObjectIn<c_RuRdLomiBrezineList>(m_content);
}

bool c_RuMnDataVal::Save(RecordWriter& out) const {
    out.UInt32(m_id.number);
    out.UInt8(static_cast<std::uint8_t>(GetType()));

    // Taken after id and type, so that the padding counts the content alone: an integer's 4 bytes
    // are followed by 12 zeros.
    const std::size_t end = out.Size() + PlainBytes;
    switch (GetType()) {
        case ValueType::Text:
            WriteRecordText(out, GetString());
            return true;
        case ValueType::BlockDesc:
            return SaveObject(out, GetBlockDesc());
        case ValueType::ObjectsRefList:
            return SaveObject(out, GetObjectsRefList());
        case ValueType::SlopeBreaks:
            return SaveObject(out, GetLomiBrezine());
        case ValueType::None:
            break;
        case ValueType::Real:
            out.Real(GetDouble());
            break;
        case ValueType::Integer:
        case ValueType::Choice:
            out.Int32(GetInt());
            break;
        case ValueType::Ratio:
            // The run goes first: 1:2 is stored as 2, 1. SetPlain turns the two round again.
            out.Real(GetRatio().run);
            out.Real(GetRatio().rise);
            break;
        case ValueType::Percentage:
            // Fills the first half, as SetPlain takes the percentage from the second.
            out.Real(0);
            out.Real(GetPercentage());
            break;
    }
    while (out.Size() < end) out.UInt8(0);
    return true;
}

bool c_RuMnDataVal::Load(RecordReader& in) {
    m_id = ValueId(in.UInt32());
    switch (const auto type = static_cast<ValueType>(in.UInt8())) {
        case ValueType::Text:
            m_content = ReadRecordText(in);
            break;
        case ValueType::BlockDesc:
            m_content = LoadObject<c_BlockDesc>(in);
            break;
        case ValueType::ObjectsRefList:
            m_content = LoadObject<c_RuMnObjectsRefList>(in);
            break;
        case ValueType::SlopeBreaks:
            m_content = LoadObject<c_RuRdLomiBrezineList>(in);
            break;
        // Unknown types come here too. Their bytes are consumed like a number's, so the next
        // record starts in the right place, and the value is left empty.
        default:
            SetPlain(type, in.Bytes(PlainBytes));
    }
    return in.Ok();
}

void c_RuMnDataVal::SetPlain(ValueType type, std::string_view bytes) {
    // The integer and the first real are read from the same leading bytes; the type then says
    // which reading counts.
    const int integer = RecordReader(bytes).Int32();
    RecordReader reals(bytes);
    const double low = reals.Real();
    const double high = reals.Real();
    switch (type) {
        case ValueType::Real:
            return SetDouble(low);
        case ValueType::Integer:
            return SetInt(integer);
        case ValueType::Ratio:
            return SetDoublePair(high, low);
        case ValueType::Percentage:
            m_content = Percentage{high};
            return;
        case ValueType::Choice:
            return SetEnum(integer);
        default:
            return Clear();
    }
}

c_RuMnDataVal* c_RuMnDataValArray::FindById(ValueId id) {
    // Casting const away is allowed because the array itself isn't const here.
    return const_cast<c_RuMnDataVal*>(std::as_const(*this).FindById(id));
}

const c_RuMnDataVal* c_RuMnDataValArray::FindById(ValueId id) const {
    const auto found = std::ranges::find(*this, id, &c_RuMnDataVal::GetId);
    return found == end() ? nullptr : &*found;
}

bool c_RuMnDataValArray::Save(RecordWriter& out) const {
    return SaveRecords(out, *this);
}

bool c_RuMnDataValArray::Load(RecordReader& in) {
    return LoadRecords(in, *this);
}
