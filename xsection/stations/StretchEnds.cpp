/*
 * Compares a station with the x of a grade line's first and last points, within LostInShowing; an
 * empty line gives false.
 */
#include "xsection/stations/StretchEnds.h"

#include "alignment/Alignment.h"
#include "alignment/positions/AxisEnd.h"

bool BeginsOrEndsAt(const c_RuMnAlignment& gradeLine, double stac) {
    c_Point2d start, end;
    return !gradeLine.IsEmpty() && gradeLine.GetFirstKrivina()->GetZacetek(start) &&
           gradeLine.GetLastKrivina()->GetKonec(end) &&
           std::min(std::abs(start.x - stac), std::abs(end.x - stac)) < LostInShowing;
}
