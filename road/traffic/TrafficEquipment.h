#pragma once

#include "road/traffic/Crossing.h"
#include "road/traffic/Signs.h"
#include "road/traffic/TrafficSettings.h"

using c_RuRdListPrometnihOznakSteber = std::vector<std::unique_ptr<c_RuRdPrometnaOznakaSteber>>;
using c_RuRdListTalnihObelezb = std::vector<std::unique_ptr<c_RuRdTalnaObelezba>>;
using c_RuRdListPrehodov = std::vector<std::unique_ptr<c_RuRdPrehod>>;

// The sign posts, painted marks and crossings of one road, and how they are drawn. Crossings last only while
// the workspace is open. Who changes anything else marks the road as modified.
class c_RuRdPrometneOznake {
public:
    explicit c_RuRdPrometneOznake(const c_RuRdRoadObject& road) : m_road(road), m_settings(road) {}

    c_RuRdListPrometnihOznakSteber& GetStebri() { return m_posts; }
    c_RuRdListTalnihObelezb& GetTalneObelezbe() { return m_marks; }
    c_RuRdListPrehodov& GetPrehodi() { return m_crossings; }
    c_RuRdPrometneNastavitve& GetNastavitve() { return m_settings; }

    // At the end of their lists. False for null.
    bool AddSteber(std::unique_ptr<c_RuRdPrometnaOznakaSteber> post);
    bool AddTalnaObelezba(std::unique_ptr<c_RuRdTalnaObelezba> mark);
    bool AddPrehod(std::unique_ptr<c_RuRdPrehod> crossing);

    // By a post's axis point, a mark's placement point and a crossing's first point. The first of those that
    // are equally near; null when there is none at all.
    c_RuRdPrometnaOznakaSteber* FindNearestSteber(const c_Point2d& point) const;
    c_RuRdTalnaObelezba* FindNearestTalnaObelezba(const c_Point2d& point) const;
    c_RuRdPrehod* FindNearestPrehod(const c_Point2d& point) const;

    bool Save(RecordWriter& out) const;
    // After the road's axis, to which the items are bound.
    bool Load(RecordReader& in);
    // Gives ids to the items whose records have none.
    void FinishLoading();

private:
    const c_RuRdRoadObject& m_road;
    c_RuRdListPrometnihOznakSteber m_posts;
    c_RuRdListTalnihObelezb m_marks;
    c_RuRdListPrehodov m_crossings;
    c_RuRdPrometneNastavitve m_settings;
};

// For a road that has its design settings.
std::unique_ptr<c_RuRdPrometneOznake> CreatePrometneOznake(const c_RuRdRoadObject& road);
