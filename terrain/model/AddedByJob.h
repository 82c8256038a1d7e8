#pragma once

#include "platform/os/JobMeter.h"
#include "terrain/model/GroundStamp.h"
#include "terrain/model/PointReferences.h"
#include "terrain/model/TerrainDatabase.h"

#include <ranges>

// The ground is again what it was at an earlier revision.
void ReturnToGroundRevision(std::uint64_t revision);

// Stands while a job adds points to one group of a surface, and strings to another. They go again when it is
// stopped, and the surface's former break lines are such again.
class AddedByJob {
public:
    AddedByJob(c_RuTrDatabase& database, const c_RuTrSkupTockId& points,
               const c_RuTrSkupNizovId& strings = {})
        : m_database(database),
          m_points(points),
          m_strings(strings),
          m_pointsBefore(Points().size()),
          m_stringsBefore(Strings().size()) {
        m_database.NoteChangedTocke(&m_changed);
        m_database.FindPovrsina(m_database.FindSkupTock(points)->povrsina)->GetNizIds(m_breakLines);
        std::erase_if(m_breakLines, [&](const c_RuTrNizId& id) {
            const c_RuTrNiz* const niz = m_database.FindNiz(id);
            return !niz || !niz->constraint;
        });
    }
    ~AddedByJob() { m_database.NoteChangedTocke(nullptr); }

private:
    void TakeBack() {
        // The groups list them in the order in which they were added.
        const std::vector<c_RuTrNizId> strings = Strings();
        for (std::size_t i = m_stringsBefore; i < strings.size(); ++i) m_database.RemoveNiz(strings[i]);
        const c_RuTrTockaIdArray points = Points();
        for (std::size_t i = m_pointsBefore; i < points.size(); ++i)
            m_database.RemoveTockaFromSkupTock(points[i], m_points);
        for (const c_RuTrTocka& before : m_changed | std::views::reverse) m_database.PutBack(before);
        for (const c_RuTrNizId& id : m_breakLines) m_database.SetNizConstraint(id, true);
        // Sections have lost calculated points whose places were measured meanwhile: they sample anew.
        if (CountListed() == m_listedBefore) ReturnToGroundRevision(m_revisionBefore);
    }
    static std::size_t CountListed() { return TockaReferences::Get().GetListed().size(); }
    c_RuTrTockaIdArray Points() const {
        const c_RuTrSkupTock* const group = m_database.FindSkupTock(m_points);
        return group ? group->GetTockaIds() : c_RuTrTockaIdArray();
    }
    std::vector<c_RuTrNizId> Strings() const {
        const c_RuTrSkupNizov* const group = m_database.FindSkupNizov(m_strings);
        return group ? group->GetNizIds() : std::vector<c_RuTrNizId>();
    }

    c_RuTrDatabase& m_database;
    c_RuTrSkupTockId m_points;
    c_RuTrSkupNizovId m_strings;
    std::size_t m_pointsBefore;
    std::size_t m_stringsBefore;
    std::vector<c_RuTrNizId> m_breakLines;
    std::size_t m_listedBefore = CountListed();
    std::uint64_t m_revisionBefore = GetGroundRevision();
    std::vector<c_RuTrTocka> m_changed;            // as they were
    PutBackByJob m_taken{[this] { TakeBack(); }};  // last, since it needs the others
};
