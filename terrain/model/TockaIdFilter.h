#pragma once

#include "terrain/model/TerrainIds.h"

// While it stands, each id that an array of point ids writes or reads is handed to the function, which gives
// the one to take: for records that go to another terrain, or come from one.
class TockaIdFilter {
public:
    using Pass = std::function<c_RuTrTockaId(const c_RuTrTockaId&)>;

    explicit TockaIdFilter(Pass pass);
    ~TockaIdFilter();
    TockaIdFilter(const TockaIdFilter&) = delete;
    TockaIdFilter& operator=(const TockaIdFilter&) = delete;

private:
    Pass m_before;
};
