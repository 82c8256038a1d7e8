#include "terrain/files/CodesOfSurvey.h"

#include "terrain/model/GroundMarks.h"

#include <algorithm>
#include <unordered_set>

namespace {

bool IsMark(const RareText& text) {
    return !text.empty() && MayBeGroundMark(c_RuTrTocka({}, true, text));
}

// Others are the numbers of points.
bool IsWord(const std::string& name) {
    return !name.empty() && name.find_first_of("0123456789") == std::string::npos;
}

}  // namespace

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

bool CodesOfSurvey::TellsCode(const c_RuTrTocka& now) const {
    return MayBeGroundMark(now) || !now.opis.empty() || IsWord(now.name) || 2 * m_marksKept >= m_marks;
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
    return takesName || (takesOpis && (!former.opis.empty() || IsMark(now.opis)));
}

// Where the survey has several points at one place, as where two tracks part, the former one may be any of
// them.
c_RuTrTockaIdArray CodesOfSurvey::TakeOver(c_RuTrDatabase& database) {
    std::unordered_set<c_RuTrTockaId> done(m_alike.begin(), m_alike.end());
    c_RuTrTockaIdArray recoded;
    for (const Pair& pair : m_others)
        if (database.FindTocka(pair.former.id) && TellsCode(pair.now) && done.insert(pair.former.id).second &&
            TakeOver(database, pair))
            recoded.push_back(pair.former.id);
    return recoded;
}
