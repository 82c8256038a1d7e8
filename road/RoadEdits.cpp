// How a road follows the edits of its alignments.

#include "alignment/Alignment.h"
#include "model/design/DistancePoints.h"
#include "model/links/DrawingGroups.h"
#include "road/RoadObject.h"
#include "road/sections/SectionRun.h"
#include "xsection/stations/SectionsToRedraw.h"
#include "xsection/stations/StationList.h"

void c_RuRdRoadObject::OnAlignmentChanged(c_RuMnAlignment& alignment, AlignmentChange change,
                                          c_RuMnKrivina* curve, const c_Extents2d& extents) {
    c_RuMnDesignObject::OnAlignmentChanged(alignment, change, curve, extents);
    if (alignment.IsUpdateSuspended()) return;
    if (&alignment == &GetOs()) {
        GetNiveleta().Recalc();
        GetPrProfilDefSeznam().UpdateAfterAlignmentChange(&alignment, change, curve);
        m_distancePoints->Recalculate();
    }
    DrawOs(false);
    DrawVp();
    RedrawQueuedPrecni();
}

void c_RuRdRoadObject::RedrawQueuedPrecni() {
    const DocumentLock lock;
    EraseDrawingGroup(*this, DrawingGroup::Sections);
    const SectionRun run(*this);
    for (const c_RuMnPrecniToRedraw& drawn : *m_precniToRedraw) {
        if (c_RuMnPrProfilDef* section = drawn.GetProfilDef(); GetPrProfilDefSeznam().Contains(section)) {
            DrawPrecniAt(*section, drawn.placement, false);
        } else {
            ShowTempPrecniAtPoint(drawn.point, drawn.placement, false);
        }
    }
}
