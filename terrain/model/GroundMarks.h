#pragma once

#include <string>
#include <string_view>

class c_RuTrDatabase;
class c_RuTrNiz;
struct c_RuTrTocka;

// The surveyor marks by a point's name, or by its description, that he measured it on something that stands
// on the ground, such as a rail. These points are no ground, and shape no surface unless they are vertices of
// its break lines.
enum class GroundMark {
    None,
    Certain,
    // Only where the point stands high over the ground beside it, as the hook on a pole: others may mean a
    // ditch's bottom by the same letter.
    WhereRaised,
};

// Who knows such marks registers here what a text says.
using KnowsGroundMark = GroundMark (*)(std::string_view text);
void RegisterGroundMarks(KnowsGroundMark knows);

// The name or the description that marks the point; empty for one on the ground.
std::string_view GetGroundMark(const c_RuTrTocka& tocka);
inline bool IsGroundMark(const c_RuTrTocka& tocka) {
    return !GetGroundMark(tocka).empty();
}
// Whether it is one only since it stands so high.
bool IsRaisedGroundMark(const c_RuTrTocka& tocka);
// Whether its texts can mark it, wherever it stands.
bool MayBeGroundMark(const c_RuTrTocka& tocka);
// Whether the string runs along such points, as a rail does. Of its other vertices none was surveyed: it was
// smoothed, or leads on for less than its length from the first mark to the last. A line that crosses a track
// leads farther. A mark that only counts where it is raised tells nothing here: the line may be a crest.
bool RunsAlongGroundMarks(const c_RuTrDatabase& database, const c_RuTrNiz& niz);
// The mark that a point which counts as ground would have if its texts were in capitals: some instruments
// only write small letters. Empty for any other point.
std::string GetGroundMarkInCapitals(const c_RuTrTocka& tocka);
