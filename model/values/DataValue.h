#pragma once

#include "model/objects/ObjectRef.h"
#include "model/values/BlockDescription.h"
#include "model/values/SlopeBreaks.h"
#include "model/values/ValueId.h"

#include <optional>
#include <variant>

// A slope as the user says it, rise : run. 1:2 is a bank, 4:100 a cross fall. The run may be 0.
struct SlopeRatio {
    double rise = 0;
    double run = 0;

    bool operator==(const SlopeRatio&) const = default;
};

enum class ValueType : std::uint8_t {
    None = 0,  // also says that a datum isn't available
    Real = 1,
    Integer = 2,
    Ratio = 3,
    Percentage = 4,
    Choice = 5,
    Text = 6,
    BlockDesc = 7,
    ObjectsRefList = 8,
    SlopeBreaks = 9,
};

// A number, ratio, choice, text or small object, with an id that says what it is. Copies share nothing.
class c_RuMnDataVal {
public:
    c_RuMnDataVal() = default;
    // So that a plain number can be given where a value is formatted.
    c_RuMnDataVal(double real) : m_content(real) {}
    explicit c_RuMnDataVal(ValueId id) : m_id(id) {}
    c_RuMnDataVal(ValueId id, int integer) : m_id(id), m_content(integer) {}
    c_RuMnDataVal(ValueId id, double real) : m_id(id), m_content(real) {}
    c_RuMnDataVal(ValueId id, SlopeRatio ratio) : m_id(id), m_content(ratio) {}
    c_RuMnDataVal(ValueId id, std::string text) : m_id(id), m_content(std::move(text)) {}

    ValueId GetId() const { return m_id; }
    void SetId(ValueId id) { m_id = id; }
    ValueType GetType() const { return static_cast<ValueType>(m_content.index()); }
    bool HasValue() const { return GetType() != ValueType::None; }

    // Each setter gives the value its type. The objects are copied; null sets the type and holds none.
    void Clear();
    void SetDouble(double real);
    void SetInt(int integer);
    void SetEnum(int choice);
    void SetDoublePair(double first, double second);  // rise and run
    void SetString(std::string text);
    void SetBlockDesc(const c_BlockDesc* block);
    void SetObjectsRefList(const c_RuMnObjectsRefList* references);
    void SetLomiBrezine(const c_RuRdLomiBrezineList* breaks);

    // Reals, integers and choices answer for each other; otherwise a value of another type gives 0, an empty
    // text or null.
    double GetDouble() const;
    int GetInt() const;
    SlopeRatio GetRatio() const;
    double GetPercentage() const;
    const std::string& GetString() const;
    const c_BlockDesc* GetBlockDesc() const;
    const c_RuMnObjectsRefList* GetObjectsRefList() const;
    const c_RuRdLomiBrezineList* GetLomiBrezine() const;

    // As the tree of parameters shows it: "0.05", "4.0:100.0", "Mulda". "???" for what it has no text for.
    std::string GetValueText() const;
    // Hands over the choices of a parameter in the order of their list. False for an id without choices.
    bool FillListBox(const std::function<void(std::string_view text, int choice, bool current)>& add) const;

    bool operator==(const c_RuMnDataVal&) const = default;
    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

private:
    struct Percentage {
        double percent;
        bool operator==(const Percentage&) const = default;
    };
    enum class Choice : int {};

    void SetPlain(ValueType type, std::string_view bytes);

    ValueId m_id;
    // In the order of ValueType.
    std::variant<std::monostate, double, int, SlopeRatio, Percentage, Choice, std::string,
                 std::optional<c_BlockDesc>, std::optional<c_RuMnObjectsRefList>,
                 std::optional<c_RuRdLomiBrezineList>>
        m_content;
};

// Values in an order. An id should occur once.
class c_RuMnDataValArray : public std::vector<c_RuMnDataVal> {
public:
    using vector::vector;

    // The first with that id, or null.
    c_RuMnDataVal* FindById(ValueId id);
    const c_RuMnDataVal* FindById(ValueId id) const;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};
