/*
 * Takes lines along ground marks out of the break lines if they came since this object was made.
 * The constructor keeps the ids of those that were there already, and TakeOutOfGround runs the
 * same search again and skips them.
 */
#include "terrain/files/LinesAlongMarks.h"

#include "terrain/application/TerrainPrompts.h"
#include "terrain/model/GroundMarks.h"

LinesAlongMarks::LinesAlongMarks(c_RuTrDatabase& database, const c_RuTrPovrsina& surface)
    : m_database(database), m_surface(surface) {
    for (const c_RuTrNizId& id : Find()) m_before.insert(id);
}

std::vector<c_RuTrNizId> LinesAlongMarks::Find() const {
    std::vector<c_RuTrNizId> lines;
    m_surface.GetNizIds(lines);
    std::erase_if(lines, [&](const c_RuTrNizId& id) {
        const c_RuTrNiz* const niz = m_database.FindNiz(id);
        return !niz || !niz->constraint || !RunsAlongGroundMarks(m_database, *niz);
    });
    return lines;
}

auto LinesAlongMarks::TakeOutOfGround() -> LeftOut {
    LeftOut leftOut;
    for (const c_RuTrNizId& id : Find()) {
        if (m_before.contains(id)) continue;
        // Changing lines in this loop is possible because Find has returned a list of its own. A
        // line changed here is not found again.
        m_database.SetNizConstraint(id, false);
        if (leftOut.count++ == 0)
            leftOut.first = m_database.FindTocka(m_database.FindNiz(id)->GetTockaIds()[0])->point.plan();
    }
    return leftOut;
}

void LinesAlongMarks::LeftOut::Print() const {
    if (count > 0) PrintZeminText(ZeminText::LinesAlongRails, count, first.x, first.y);
}
