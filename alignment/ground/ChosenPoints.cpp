#include "alignment/ground/ChosenPoints.h"

namespace {

void Assign(c_RuTrRefListaTock& list, const c_RuTrTockaIdArray ids) {
    list.RemoveAll();
    for (const c_RuTrTockaId& id : ids) list.Insert(id, -1, true);
}

bool MoveOver(const c_RuTrTockaId& id, c_RuTrRefListaTock& from, c_RuTrRefListaTock& to) {
    if (!to.Insert(id, -1, true)) return false;
    if (from.Contains(id)) from.Remove(id);
    return true;
}

}  // namespace

bool ChosenPoints::Include(c_RuTrTockaId id) {
    return MoveOver(id, m_excluded, m_included);
}

bool ChosenPoints::Exclude(c_RuTrTockaId id) {
    return MoveOver(id, m_included, m_excluded);
}

void ChosenPoints::SetIncluded(const c_RuTrTockaIdArray& ids) {
    Assign(m_included, ids);
}

void ChosenPoints::Save(RecordWriter& out) const {
    Included().Write(out);
    Excluded().Write(out);
}

bool ChosenPoints::Load(RecordReader& in) {
    for (c_RuTrRefListaTock* list : {&m_included, &m_excluded}) {
        c_RuTrTockaIdArray ids;
        ids.Read(in);
        Assign(*list, ids);
    }
    return in.Ok();
}
