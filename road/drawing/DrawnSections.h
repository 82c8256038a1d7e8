#pragma once

#include "road/sections/SectionProblems.h"
#include "xsection/stations/SectionsToRedraw.h"

#include <map>

class c_RuRdRoadObject;
enum class DrawingGroup;

enum class DrawnSectionText {
    OffAxis = 50512,
    Old = 51111,
    PutOff = 51112,
    ChangedWhileClosed = 51117,
    NotDrawnHere = 51147,
};

// The cross sections of a road that stand in the drawing, and what waits to be drawn: after an edit a handful
// of sections is drawn again at once; more of them wait, as the stake-out points do, until the command that
// edits has ended. None of this is saved. A copy puts it back when a job is stopped.
class DrawnSections {
public:
    explicit DrawnSections(c_RuRdRoadObject& road) : m_road(&road) {}

    c_RuMnPrecniToRedrawList& GetList() { return m_list; }
    // Lists those too that stand in the drawing since an earlier session, so that drawing the sections again
    // doesn't merely erase them. Those leave the list that the user has erased or undone.
    void ListEarlier();
    // Once the sheets are drawn anew, what only another state of the road has there doesn't come back.
    void ForgetOtherStates();

    // Whether each of the list shows the road and the ground as they are. An edit of the grade line then
    // concerns only the sections whose height it changes.
    bool AreCurrent() const;
    // Also whether the picture of each can be replaced alone: not when it was drawn in an earlier sitting,
    // the user has erased some, or has another drawing open.
    bool AreEachCurrent() const;
    void NoteCurrent();

    // Erases them, and draws those of the list again.
    void Redraw();
    // The same when the drawing has sections that have just left the list.
    void RedrawOnlyListed();
    // The same after an edit of the axis, a grade line or the ground; with `atNewHeights` only of sections
    // for which the grade line has another height, if all were current before.
    void Follow(bool atNewHeights = false);

    // If the drawing has stake-out points.
    void LetStakeOutWait();
    // Is called when a command has ended. The user can put it off: the sections are then marked in the
    // drawing as out of date, and the stake-out points go on waiting. False when nothing has waited.
    bool DrawWhatWaits();

    // What else shows the sections' heights: profile, plan, resultant slopes and stake-out points. Who draws
    // one of them notes it here.
    void NoteDrawn(DrawingGroup picture);
    // Is called when a command has ended. Whatever has changed the road since this was last asked, be it a
    // constant, a setting or the list of sections: what was drawn before is drawn again. Sections and
    // stake-out points then wait; when the user stops the rest, it is left as an edit of the grade line
    // leaves it. False when there was nothing to draw at once. At first the drawing is taken as it is.
    bool FollowChanges();
    // When another drawing has been opened, in which other sections stand, or none.
    void Forget() { *this = DrawnSections(*m_road); }
    // What a command has told of the sections: the calculation that follows it doesn't say it again. As that
    // compares with most sections, and a copy with its source, they may find it in others.
    void NoteTold(SectionProblemRange range) { m_told.push_back(std::move(range)); }
    bool IsTold(const SectionProblemRange& range) const {
        return std::ranges::any_of(m_told, [&](const SectionProblemRange& told) {
            return told.problem == range.problem && told.element == range.element;
        });
    }
    // Once all has followed.
    void ForgetTold() { m_told.clear(); }
    // For a drawing that was saved before the road's last changes: the next call draws all of it again.
    void TakeForOld();

private:
    void ForgetErased();
    bool IsBehind(DrawingGroup picture) const;
    void LetSectionsFollow();
    // In another state of the workspace the road may have more sections, or a grade line where it has none
    // now. Of those that the list lacks a blank text stays on the sheet: by its link ListEarlier finds where
    // they stand, once that state is opened.
    void ErasePictures();
    void DrawOld();
    void MarkOld() const;

    c_RuRdRoadObject* m_road;
    c_RuMnPrecniToRedrawList m_list;
    std::optional<std::uint64_t> m_currentRevision;  // of road and ground, as long as they follow each edit
    bool m_sectionsWait = false;
    bool m_stakeOutWaits = false;
    // Of road and ground: when they were first and last looked at, and when each picture was drawn.
    std::optional<std::uint64_t> m_firstRevision, m_followedRevision;
    std::map<DrawingGroup, std::uint64_t> m_drawnRevisions;
    std::vector<SectionProblemRange> m_told;
};

// Over a picture that doesn't show the road as it is; the height is that at 1 : 100.
void WriteOutOfDate(const c_RuRdRoadObject& road, const AcGePoint2d& middle, double height);

enum class GroundLabels { None, Plain, Mirrored };

// Draws a calculated section into the current picture, with the labels of its terrain points. Their layer is
// made in any case.
void DrawSection(const c_RuRdRoadObject& road, c_RuMnPrProfilDef& section, const c_Transform2d& view,
                 GroundLabels labels);
