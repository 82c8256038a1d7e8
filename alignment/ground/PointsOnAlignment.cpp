#include "alignment/ground/PointsOnAlignment.h"

#include "alignment/Alignment.h"
#include "terrain/application/TerrainApplication.h"

c_RuMnTrTockeOnAlgn::c_RuMnTrTockeOnAlgn(const c_RuMnAlignment* alignment) : m_alignment(alignment) {}

void c_RuMnTrTockeOnAlgn::CalcStacs() {
    const c_RuMnAlignment* alignment = m_alignment.GetObjectPtr<c_RuMnAlignment>();
    if (!alignment) return;

    const c_RuTrTockaIdArray ids = GetIdArray();  // new stations change the order
    for (const c_RuTrTockaId& id : ids) {
        AcGePoint3d point;
        if (!GetZeminApp()->GetTockaPoint(id, point)) continue;
        c_Point2d foot;
        double stac = 0;
        SetParam(id, alignment->GetStacAtPoint(point.plan(), foot, stac) ? stac : 0);
    }
}

bool c_RuMnTrTockeOnAlgn::Save(RecordWriter& out) const {
    out.UInt32(1);
    return Write(out) && m_alignment.Save(out);
}

bool c_RuMnTrTockeOnAlgn::Load(RecordReader& in) {
    in.UInt32();  // the version
    return Read(in) && m_alignment.Load(in);
}
