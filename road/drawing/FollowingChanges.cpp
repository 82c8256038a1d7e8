// How the pictures that show the sections' heights follow the changes of a road.

#include "alignment/Alignment.h"
#include "design/objects/DrawingGroups.h"
#include "model/application/DesignResources.h"
#include "platform/editor/Jobs.h"
#include "road/RoadObject.h"
#include "road/drawing/DrawnSections.h"
#include "road/plan/BodyInPlan.h"
#include "road/sections/RoadDefinition.h"

void DrawnSections::NoteDrawn(DrawingGroup picture) {
    m_drawnRevisions[picture] = GetRevisionOnGround(*m_road);
    // Whoever draws the points ends their wait, also outside DrawWhatWaits.
    if (picture == DrawingGroup::StakeOut) m_stakeOutWaits = false;
}

bool DrawnSections::IsBehind(DrawingGroup picture) const {
    const auto drawn = m_drawnRevisions.find(picture);
    // A picture that nobody has noted counts as drawn at the first look, so FollowChanges must
    // have set that revision. With 7 at first and 9 now, such a picture is behind, while one noted
    // at 9 isn't.
    const std::uint64_t revision = drawn == m_drawnRevisions.end() ? *m_firstRevision : drawn->second;
    return revision != GetRevisionOnGround(*m_road) && IsDrawn(*m_road, picture);
}

void DrawnSections::LetSectionsFollow() {
    if (AreCurrent() || !IsDrawn(*m_road, DrawingGroup::Sections)) return;
    ListEarlier();
    for (c_RuMnPrecniToRedraw& drawn : m_list) drawn.isOld = true;
    // Nothing is drawn here, however few sections there are; DrawWhatWaits does it.
    m_sectionsWait = true;
}

bool DrawnSections::FollowChanges() {
    const std::uint64_t revision = GetRevisionOnGround(*m_road);
    if (std::exchange(m_followedRevision, revision) == revision) return false;
    const bool isFirstLook = !m_firstRevision;
    if (isFirstLook) {
        m_firstRevision = revision;
        ListEarlier();  // as long as the grade line has the heights at which they were drawn
    }
    // At the first look sections follow only if a revision has been noted for them already.
    if (!isFirstLook || m_currentRevision) LetSectionsFollow();
    if (m_road->GetOs().IsEmpty()) return false;

    if (IsBehind(DrawingGroup::StakeOut)) LetStakeOutWait();
    // All are asked before the job, since drawing notes new revisions.
    const bool plan = IsBehind(DrawingGroup::Plan), profile = IsBehind(DrawingGroup::Profile),
               slopes = IsBehind(DrawingGroup::ResultantSlopes);
    if (!plan && !profile && !slopes) return false;
    const bool planHasBody = plan && ShowsBody(*m_road, DrawingGroup::Plan),
               profileHasBody = profile && ShowsBody(*m_road, DrawingGroup::Profile);
    const auto draw = [&] {
        if (planHasBody || profileHasBody) m_road->EnsureBody();
        if (plan && !planHasBody) m_road->UpdateOsTrup(false);
        if (plan) {
            m_road->DrawOs(planHasBody);
        } else if (slopes) {
            m_road->CalcRezultirajociNakloni();
            m_road->DrawRezultirajociNakloni();
        }
        if (profile) m_road->DrawVp();
    };
    if (!RunJob(draw, LoadRuviString(DrawnSectionText::PutOff))) {
        const Route::Following nothingToSave(*m_road);
        // After a stop the road is treated as if its whole grade line had been edited.
        m_road->OnAlignmentChanged(m_road->GetNiveleta(), AlignmentChange::Whole, nullptr, {});
    }
    // Read again, so that a change made by the drawing itself isn't followed at the next call.
    m_followedRevision = GetRevisionOnGround(*m_road);
    return true;
}

void DrawnSections::TakeForOld() {
    m_currentRevision.reset();
    // With a first revision set, the next call is no first look, and pictures without a note count
    // as behind unless the road's revision is 0 too.
    m_firstRevision = m_followedRevision = 0;
    m_drawnRevisions.clear();
}
