/*
 * Turns the number in a ValueId into the words a user knows it by. The number is first tried as a
 * datum, whose text number in the language library is worked out from a table of runs. Failing
 * that, it is tried as a parameter, whose name is a literal in a switch and goes through
 * ShownName. Data and parameters share one numbering, so the same number is cast to both enums
 * without knowing which it is, and the first lookup that knows it wins. Nothing here keeps state.
 */
#include "model/values/ValueId.h"

#include "model/application/DesignResources.h"
#include "platform/os/ShownNames.h"

namespace {

// A run of data whose names are a run of texts in the language library.
struct NamedRun {
    // Both ends belong to the run, so a run of one has the same type twice. Only the first text
    // number is stored, so the types in between must follow each other in the same order as their
    // texts.
    DataType first;
    DataType last;
    unsigned firstText;
};

// The runs are searched from the top and the first that holds a type wins. An enumerator put
// inside a run moves the names of all that follow it there by one text, so a new one needs either
// a text at the same place in the library or a run of its own. FirstValueA to FirstValueA + 3 take
// the texts 32941 to 32944, while LastValueA has a run of its own because its text, 32959, lies
// elsewhere.
constexpr NamedRun NamedRuns[] = {
    {DataType::Name, DataType::Height4, 32931},
    {DataType::Number1, DataType::Text2, 32960},
    {DataType::Angle1, DataType::Angle2, 32975},
    {DataType::Description, DataType::Description, 33109},
    {DataType::Z, DataType::Z, 33050},
    {DataType::FirstValueA, DataType::FirstValueA + 3, 32941},
    {DataType::LastValueA, DataType::LastValueA, 32959},
    {DataType::FirstValueB, DataType::LastValueB, 32945},
    {DataType::FirstValueC, DataType::FirstValueC + 3, 32949},
    {DataType::ApexLabel, DataType::ApexHeight, 33009},
    {DataType::StartStation, DataType::EndStation, 33038},
    {DataType::DistanceToNextApex, DataType::DistanceFromPreviousApex, 33112},
    {DataType::Superelevation, DataType::Superelevation, 33142},
    {DataType::RailCant, DataType::RailCant, 33031},
    {DataType::LeftAsphaltEdgeHeight, DataType::BaseCourseHeight, 33119},
    {DataType::TrackShift, DataType::PoleDistance, 33114},
    {DataType::GradeLineHeight, DataType::GradeLineAboveTerrain, 50580},
    {DataType::OffsetFromAxis, DataType::ReferenceLevelReading, 50582},
    {DataType::CutArea, DataType::Quantity5, 33122},
};

// 0 when the library has no name for it.
unsigned TextNumberOf(DataType type) {
    // The tracks' stations share one name, so the type is replaced before the search and the table
    // is asked for Station instead.
    if (IsBetween(type, DataType::Track1Station, DataType::Track8Station)) type = DataType::Station;
    // The type's distance from the start of its run is added to the first text: FirstValueA + 2
    // gives 32941 + 2 = 32943.
    for (const NamedRun& run : NamedRuns)
        if (IsBetween(type, run.first, run.last))
            return run.firstText + static_cast<unsigned>(type) - static_cast<unsigned>(run.first);
    // Zero is free to mean "no name" because each run starts at a far higher text number.
    return 0;
}

// Null for a number that is no parameter.
const char* FixedNameOf(Parameter parameter) {
    using enum Parameter;
    // Parameters of different parts of the road can share a text: nine of them are just
    // "Debelina". A name therefore can't be turned back into its parameter. The texts are
    // literals, so the returned pointer stays valid and nobody has to free it.
    switch (parameter) {
        case AsphaltThickness1:
            return "Debelina 1";
        case AsphaltThickness2:
        case SidewalkThickness2:
            return "Debelina 2";
        case AsphaltThickness3:
            return "Debelina 3";
        case TopsoilThickness:
        case MedianShoulderThickness:
        case MedianGutterThickness:
        case SidewalkThickness1:
        case GutterThickness:
        case SwaleThickness:
        case ShoulderThickness:
        case BermThickness:
        case SlopeThickness:
            return "Debelina";
        case BaseCourseMinThickness1:
            return "Min. Debelina 1";
        case BaseCourseMinThickness2:
            return "Min. Debelina 2";
        case SidewalkBaseMinThickness1:
            return "Min. Debelina Tampona 1";
        case SidewalkBaseMinThickness2:
            return "Min. Debelina Tampona 2";
        case PlanumFall:
        case BaseCourseFall:
            return "Naklon pod osnovnim asfaltom";
        case CutDrainageKind:
            return "Ukop";
        case HasSidewalk:
            return "Plocnik";
        case MedianWidthLeft:
            return "Sirina Levo";
        case MedianWidthRight:
            return "Sirina Desno";
        case OldMedianDitchDepth:
            return "Globina Jarka";
        case OldMedianDrainPipeDepth:
            return "Globina Drenaze";
        case OldSlopeThickness:
            return "Brezine";
        case OldShoulderThickness:
            return "Bankine";
        case OldBermThickness:
            return "Berma";
        case PlanumWideningFall1:
        case BaseCourseWideningFall1:
            return "Naklon razsiritve 1";
        case PlanumWideningFall2:
        case BaseCourseWideningFall2:
            return "Naklon razsiritve 2";
        case MedianKind:
            return "Tip Locilnega Pasu";
        case MedianShoulderWidth:
        case MedianGutterWidth:
        case MedianKerbWidth:
        case SidewalkWidth:
        case GutterWidth:
        case KerbWidth:
        case SwaleWidth:
        case BermWidth:
        case ShoulderWidth:
            return "Sirina";
        case MedianShoulderFall:
        case MedianGutterFall:
        case SidewalkFall:
        case GutterFall:
        case BermFall:
        case DrainingFall:
            return "Naklon";
        case MedianKerbHeight:
        case MedianDitchDepth:
        case KerbHeight:
        case DrainPipeDepth:
        case DitchDepth:
            return "Visina";
        case MedianKerbHeightAboveRoad:
        case KerbHeightAboveRoad:
            return "Visina Nad Cestiscem";
        case MedianKerbChamferWidth:
        case KerbChamferWidth:
            return "Sirina Posevnine";
        case MedianAsphaltThickness:
            return "Debelina asfalta centralnega pasu";
        case MedianDrainPipeTrenchSlope:
            return "Naklon Brezine Drenaze";
        case MedianDrainPipeDiameter:
            return "Fi Drenaze";
        case MedianDrainPipeDrawn:
            return "Risi Drenazo";
        case MedianDrainPipeDistance:
            return "Odaljen. Drenaze";
        case MedianDrainPipeDepth:
            return "Visina Drenaze";
        case MedianBaseCourseFall:
        case SidewalkBaseFall:
            return "Naklon Tampona";
        case MedianFollowsBaseCourse:
            return "Sledi Naklonu Tampona";
        case MedianBaseCourseFallBetween:
            return "Naklon Tampona Vmes";
        case MedianFollowsBaseCourseBetween:
            return "Sledi Naklonu Tampona Vmes";
        case MedianDitchBottomWidth:
        case DitchBottomWidth:
            return "Sirina Dna";
        case MedianDitchSlope:
        case DrainPipeTrenchSlope:
        case DitchSlope:
            return "Naklon Brezine";
        case SidewalkEdgingWidth:
            return "Zakljucna Kocka - sirina";
        case SidewalkEdgingHeight:
            return "Zakljucna Kocka - visina";
        case SwaleDepth:
            return "Globina";
        case DrainPipeDiameter:
            return "Fi";
        case DrainPipeDistance:
            return "Odaljen. Od Asfalta";
        case CutSlope:
            return "Naklon Vkopa";
        case FillSlope:
            return "Naklon Nasipa";
        case ShoulderMinFall:
            return "Min. Kot";
        case DrainingLength:
            return "Dolzina";
        case DrainingBankHeight:
            return "Visina Brega";
        case BaseCourseBreakPlace:
            return "Polozaj Loma Tampona";
        case BaseCourseBreakDistance:
            return "Lom Tampona Odaljenost";
        case BaseCourseFillSlope:
            return "Naklon Nasipa Tampona";
        case DrainPipeDrawn:
            return "Risi drenazo";
        case CutSlopeBreaks:
            return "Lomi brezine ukop";
        case FillSlopeBreaks:
            return "Lomi brezine nasip";
        case CorridorWidth:
            return "Sirina Koridorja";
        case RailAndSleeperKind:
            return "Tirnica-Prag";
        case BallastShoulder:
            return "Zavarovanje Grede";
        case BallastSlope:
            return "Naklon Grede";
        case BallastWidth:
            return "Sirina Grede";
        case TrackPlanumWidthLeft:
            return "Sirina Planuma Levo";
        case TrackPlanumWidthRight:
            return "Sirina Planuma Desno";
        case TrackPlanumFall:
            return "Naklon Planuma";
        case TrackPlanumFollowsCant:
            return "Planum Sledi Nadvisanje";
        case TrackPlanumBreak:
            return "Lom Planuma";
        case LimitCant:
            return "Mejno Nadvisanje";
        case TrackShoulderWidening:
            return "Razsiritev Bankine";
        // The caller casts whatever number it has, so values that are no enumerator at all also
        // end up here, not just parameters left out above.
        default:
            return nullptr;
    }
}

}  // namespace

// Fills in the name in each case, also when it returns false, so a caller that only wants
// something to show can ignore the result. What the string held before is lost.
bool c_DataDesc::GetTypeName(ValueId id, std::string& name) {
    const auto type = static_cast<DataType>(id.number);
    // Data come first: a number found in a run never reaches the switch of parameters. The switch
    // is only asked when the text number is 0.
    if (const unsigned text = TextNumberOf(type)) {
        name = LoadRuviString(text);
        return true;
    }
    // None is tested here by itself because "no value chosen" is shown as dots and counts as a
    // name: the function returns true for it, unlike for an unknown number.
    const char* const fixed = type == DataType::None ? "..." : FixedNameOf(static_cast<Parameter>(id.number));
    // The question mark is set as it is, without ShownName, and goes together with the result
    // false.
    name = fixed ? ShownName(fixed) : "?";
    return fixed != nullptr;
}

// Drops the result of the other overload. A caller that has to tell an unknown number from a named
// one should use that one instead of comparing with "?".
std::string c_DataDesc::GetTypeName(ValueId id) {
    std::string name;
    GetTypeName(id, name);
    return name;
}
