// How the tree of parameters shows a value.

#include "host/text/NumberText.h"
#include "model/values/DataValue.h"
#include "platform/os/ShownNames.h"

namespace {

constexpr const char* NoText = "???";

struct Option {
    // Takes a bool or one of the enums, so true is stored as 1. An option without a text of its
    // own for the tree shows the one from the list.
    Option(auto choice, std::string_view listed, std::string_view shown = {})
        : number(static_cast<int>(choice)), listed(listed), shown(shown.empty() ? listed : shown) {}

    int number;
    std::string_view listed;
    std::string_view shown;
};

bool IsYesOrNo(ValueId id) {
    using enum Parameter;
    return id == HasSidewalk || id == DrainPipeDrawn || id == MedianDrainPipeDrawn ||
           id == MedianFollowsBaseCourse || id == MedianFollowsBaseCourseBetween;
}

// Empty for a parameter without choices. ChoiceText then falls through to NoText, and FillListBox
// returns false.
std::vector<Option> OptionsOf(ValueId id) {
    if (IsYesOrNo(id)) return {{true, "Da"}, {false, "Ne"}};
    if (id == Parameter::CutDrainageKind)
        return {{CutDrainage::Ditch, "Jarek"}, {CutDrainage::Swale, "Mulda"}};
    if (id == Parameter::MedianKind)
        return {{MedianEdge::ShoulderOnly, "Samo bankina"},
                {MedianEdge::GutterAndKerb, "Koritnica + Robnik"}};
    if (id == Parameter::BaseCourseBreakPlace)
        return {{BaseCourseBreak::AtAsphaltEdge, "Rob Asfalta"}, {BaseCourseBreak::AtAxis, "Os"}};
    if (id == Parameter::RailAndSleeperKind)
        return {{RailAndSleeper::Uic60OnConcrete, "UIC60 - Bet", "UIC60 - Bet."},
                {RailAndSleeper::Uic60OnWood, "UIC60 - Les"},
                {RailAndSleeper::S49OnConcrete, "S49 - Bet", "S49 - Bet."},
                {RailAndSleeper::S49OnWood, "S49 - Les"}};
    return {};
}

// Any number but 0 is a yes.
bool IsChosen(const Option& option, const c_RuMnDataVal& value) {
    // A stored 5 counts as 1 for HasSidewalk and matches "Da", while for CutDrainageKind it equals
    // neither 1 nor 2 and matches nothing.
    return option.number == (IsYesOrNo(value.GetId()) ? value.GetInt() != 0 : value.GetInt());
}

std::string ChoiceText(const c_RuMnDataVal& value) {
    for (const Option& option : OptionsOf(value.GetId()))
        if (IsChosen(option, value)) return ShownName(option.shown);
    return NoText;
}

// The two flags are the same as trimZeros and trimPoint of c_RuMnUnit: zeros are trimmed, the
// point isn't.
std::string Trimmed(double real, int decimals = 6) {
    std::string text;
    return FormatDouble(real, decimals, true, false, text);
}

}  // namespace

std::string c_RuMnDataVal::GetValueText() const {
    switch (GetType()) {
        case ValueType::Real:
            return Trimmed(GetDouble());
        case ValueType::Integer:
            return std::to_string(GetInt());
        case ValueType::Ratio:
            // The run gets eight decimals, the rise the default six.
            return Trimmed(GetRatio().rise) + ':' + Trimmed(GetRatio().run, 8);
        case ValueType::Percentage:
            return Trimmed(GetPercentage()) + '%';
        case ValueType::Choice:
            return ChoiceText(*this);
        case ValueType::SlopeBreaks:
            return "...";
        default:
            return NoText;
    }
}

// Calls `add` with the text, the number to store and whether this value has it now. The list gets
// the listed text, such as "UIC60 - Bet", where the tree shows "UIC60 - Bet.". If the value
// matches no option, none is marked. False means that there was nothing to choose from.
bool c_RuMnDataVal::FillListBox(const std::function<void(std::string_view, int, bool)>& add) const {
    const std::vector<Option> options = OptionsOf(m_id);
    for (const Option& option : options)
        add(ShownName(option.listed), option.number, IsChosen(option, *this));
    return !options.empty();
}
