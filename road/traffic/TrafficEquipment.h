#pragma once

#include "road/traffic/Crossing.h"
#include "road/traffic/Signs.h"
#include "road/traffic/TrafficSettings.h"

using c_RuRdListPrometnihOznakSteber = std::vector<std::unique_ptr<c_RuRdPrometnaOznakaSteber>>;
using c_RuRdListTalnihObelezb = std::vector<std::unique_ptr<c_RuRdTalnaObelezba>>;
using c_RuRdListPrehodov = std::vector<std::unique_ptr<c_RuRdPrehod>>;

// The sign posts, painted marks and crossings of one road, and how they are drawn. Crossings last only while
// the workspace is open.
class c_RuRdPrometneOznake {
public:
    explicit c_RuRdPrometneOznake(const c_RuRdRoadObject& road) : m_road(road), m_settings(road) {}

    const c_RuRdListPrometnihOznakSteber& GetStebri() const { return m_posts; }
    const c_RuRdListTalnihObelezb& GetTalneObelezbe() const { return m_marks; }
    const c_RuRdListPrehodov& GetPrehodi() const { return m_crossings; }
    const c_RuRdPrometneNastavitve& GetNastavitve() const { return m_settings; }
    c_RuRdPrometneNastavitve& GetNastavitve() { return m_settings; }

    // At the end of their lists. False for null.
    bool AddSteber(std::unique_ptr<c_RuRdPrometnaOznakaSteber> post);
    bool AddTalnaObelezba(std::unique_ptr<c_RuRdTalnaObelezba> mark);
    bool AddPrehod(std::unique_ptr<c_RuRdPrehod> crossing);

    // These hand the item back and erase its picture. Null when it isn't in its list.
    std::unique_ptr<c_RuRdPrometnaOznakaSteber> RemoveSteber(const c_RuRdPrometnaOznakaSteber& post);
    std::unique_ptr<c_RuRdTalnaObelezba> RemoveTalnaObelezba(const c_RuRdTalnaObelezba& mark);
    std::unique_ptr<c_RuRdPrehod> RemovePrehod(const c_RuRdPrehod& crossing);

    // By a post's axis point, a mark's placement point and a crossing's first point. The first of those that
    // are equally near; null when there is none at all.
    c_RuRdPrometnaOznakaSteber* FindNearestSteber(const c_Point2d& point) const;
    c_RuRdTalnaObelezba* FindNearestTalnaObelezba(const c_Point2d& point) const;
    c_RuRdPrehod* FindNearestPrehod(const c_Point2d& point) const;

    // Each item has a picture of its own. Those of crossings of an earlier sitting are never erased: they are
    // all that is left of them.
    void Draw();
    void EraseDrawing() const;
    // Replace the picture of one item. False for a crossing without stripes.
    void Redraw(c_RuRdPrometnaOznakaSteber& post) const;
    void Redraw(const c_RuRdTalnaObelezba& mark) const;
    bool Redraw(c_RuRdPrehod& crossing) const;

    // These draw into the current object group. A sign or mark whose file can't be read is left out.
    //
    // A side view of the post with its signs, lying in the plan.
    void DrawSteber(c_RuRdPrometnaOznakaSteber& post) const;
    void DrawTalnaObelezba(const c_RuRdTalnaObelezba& mark) const;
    // False when no stripe fits; the crossing is no longer valid then.
    bool DrawPrehod(c_RuRdPrehod& crossing) const;

    bool Save(RecordWriter& out) const;
    // After the road's axis, to which the items are bound.
    bool Load(RecordReader& in);
    // Gives ids to the items whose records have none.
    void FinishLoading();

private:
    void ErasePicture(long item) const;

    const c_RuRdRoadObject& m_road;
    c_RuRdListPrometnihOznakSteber m_posts;
    c_RuRdListTalnihObelezb m_marks;
    c_RuRdListPrehodov m_crossings;
    c_RuRdPrometneNastavitve m_settings;
};

// Names the signs and marks that lie beside the road, the posts in its lanes, and the marks that have come to
// the other side of its axis, as after an edit of that: they keep their places.
void TellOfMisplacedTraffic(const c_RuRdRoadObject& road);

// An item's station as the user sees it, in a format for one real. Empty for one beyond the ends of the axis.
std::string FormatTrafficStation(const c_RuRdRoadObject& road, const c_RuMnAlgnPosDefinition& position,
                                 std::string_view format);

// For a road that has its design settings.
std::unique_ptr<c_RuRdPrometneOznake> CreatePrometneOznake(const c_RuRdRoadObject& road);
