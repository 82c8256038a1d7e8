#include "host/geometry/Extents2d.h"

#include "platform/os/Record.h"

bool c_Extents2d::Read(RecordReader& in) {
    xmin = in.Real();
    ymin = in.Real();
    xmax = in.Real();
    ymax = in.Real();
    return in.Ok();
}

bool c_Extents2d::Write(RecordWriter& out) const {
    for (const double side : {xmin, ymin, xmax, ymax}) out.Real(side);
    return true;
}
