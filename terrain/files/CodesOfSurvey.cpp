/*
 * Compares a survey that comes again with the former points, and lets its codes replace theirs.
 * AddFormer and Compare only collect: pure numbers used as descriptions, how many marks came
 * again, and the pairs whose texts differ. TakeOver reads all of this, so it has to come after the
 * last Compare. It writes names and descriptions into the database and returns what changed, which
 * Print reports. Typed texts are passed over.
 */
#include "terrain/files/CodesOfSurvey.h"

#include "terrain/application/TerrainPrompts.h"
#include "terrain/model/GroundMarks.h"

#include <algorithm>

namespace {

bool IsMark(const RareText& text) {
    return !text.empty() && MayBeGroundMark(c_RuTrTocka({}, true, text));
}

// Others are the numbers of points.
bool IsWord(const std::string& name) {
    return !name.empty() && name.find_first_of("0123456789") == std::string::npos;
}

bool HasLetters(const std::string& text) {
    return text.find_first_not_of("0123456789 .,:;/-") != std::string::npos;
}

// For one whose new texts tell no code.
bool HasNumberForMark(const c_RuTrTocka& former, const c_RuTrTocka& now) {
    return (IsMark(former.name) && !former.HasTypedName() && !now.name.empty()) ||
           (IsMark(former.opis) && !former.HasTypedOpis() && !now.opis.empty());
}

}  // namespace

// Dates and measured values have more than digits.
void CodesOfSurvey::AddFormer(const c_RuTrTocka& former) {
    const std::string& opis = former.opis;
    if (!opis.empty() && opis.find_first_not_of("0123456789") == std::string::npos) m_numbers.insert(opis);
}

void CodesOfSurvey::Compare(const c_RuTrTocka& former, const c_RuTrTocka& now) {
    if (MayBeGroundMark(former)) {
        ++m_marks;
        m_marksKept += MayBeGroundMark(now);
    }
    if (former.name == now.name && former.opis == now.opis)
        m_alike.push_back(former.id);
    else
        m_others.push_back({former, now});
}

// One that all points have is a remark, such as the year.
bool CodesOfSurvey::IsNumberOfCode(const std::string& opis) const {
    // With a single number among the former descriptions this is false even for that number. With
    // "11" and "12" it is true for either, but not for an unknown "13".
    return m_numbers.size() > 1 && m_numbers.contains(opis);
}

bool CodesOfSurvey::TellsCode(const c_RuTrTocka& now) const {
    // The last test speaks for the survey as a whole: with 5 former marks, 3 kept are enough and 2
    // are not. With no former marks it holds too, as 0 >= 0.
    return MayBeGroundMark(now) || HasLetters(now.opis) || IsNumberOfCode(now.opis) || IsWord(now.name) ||
           2 * m_marksKept >= m_marks;
}

// Other names only count the points, and stay.
bool CodesOfSurvey::TakeOver(c_RuTrDatabase& database, const Pair& pair) const {
    const auto& [former, now] = pair;
    const bool takesName =
        former.name != now.name && !former.HasTypedName() && (IsMark(former.name) || IsMark(now.name));
    const bool takesOpis =
        former.opis != now.opis && !former.HasTypedOpis() && (!now.opis.empty() || IsMark(former.opis));
    if (takesName) database.SetTockaName(former.id, now.name);
    if (takesOpis) database.SetTockaOpis(former.id, now.opis);
    // Filling an empty description with a text that is no mark is written, but doesn't count as
    // another code.
    return takesName || (takesOpis && (!former.opis.empty() || IsMark(now.opis)));
}

// Where the survey has several points at one place, as where two tracks part, the former one may be any of
// them.
auto CodesOfSurvey::TakeOver(c_RuTrDatabase& database) -> Recoded {
    // Starting with the points whose texts came again unchanged keeps another pair for the same id
    // from changing them.
    std::unordered_set<c_RuTrTockaId> done(m_alike.begin(), m_alike.end()), marks;
    // Has to be gathered before the loop below writes new texts, or the former state would be
    // lost.
    for (const Pair& pair : m_others)
        if (const c_RuTrTocka* const tocka = database.FindTocka(pair.former.id);
            tocka && IsGroundMark(*tocka))
            marks.insert(tocka->id);
    Recoded recoded;
    for (const Pair& pair : m_others) {
        const c_RuTrTocka* const tocka = database.FindTocka(pair.former.id);
        // The order matters: a pair that tells no code doesn't use up its point, so a later pair
        // for the same id can still give one. The first that tells a code settles it, even if
        // nothing is taken over.
        if (!tocka || !TellsCode(pair.now) || !done.insert(tocka->id).second || !TakeOver(database, pair))
            continue;
        recoded.points.push_back(tocka->id);
        if (marks.contains(tocka->id) && !MayBeGroundMark(*tocka) && recoded.nowGround++ == 0)
            recoded.firstNowGround = tocka->point.plan();
    }
    for (const auto& [former, now] : m_others)
        if (marks.contains(former.id) && HasNumberForMark(former, now) && done.insert(former.id).second &&
            recoded.numbered++ == 0)
            recoded.firstNumbered = now.point.plan();
    return recoded;
}

void CodesOfSurvey::Recoded::Print() const {
    if (!points.empty()) PrintZeminText(ZeminText::PointsRecoded, points.size());
    if (nowGround > 0)
        PrintZeminText(ZeminText::PointsNowGround, nowGround, firstNowGround.x, firstNowGround.y);
    if (numbered > 0) PrintZeminText(ZeminText::NumbersForCodes, numbered, firstNumbered.x, firstNumbered.y);
}
