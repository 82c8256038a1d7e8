/*
 * Fills the road's list of resultant slopes. The sections come first, with steps added if the
 * setting asks for them, and those whose surface can be had are collected. Then the profile lines
 * of the asphalt are built, and at each collected section the grade of a strip's inner edge is
 * joined with the strip's cross-fall to one slope and direction.
 */
#include "road/crossfall/ResultantSlopes.h"

#include "alignment/polylines/StationPolyline.h"
#include "model/settings/DesignSettings.h"
#include "road/RoadObject.h"
#include "road/sections/AutomaticSectionsScope.h"
#include "road/sections/RoadDefinition.h"
#include "road/sections/SectionMeter.h"
#include "xsection/body/BodyLines.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/stations/StationList.h"

namespace {

// The edges of the asphalt's strips, from the crown outwards.
constexpr BySide<int> StripEdges[] = {{PointId::Crown, PointId::Crown},
                                      PointId::LaneEdge,
                                      PointId::FirstWideningEdge,
                                      PointId::SecondWideningEdge};

// Percent, of the line that a point makes in the profile; 0 where it makes none.
double GradeOf(const c_RuMnOsTrupElementArray& stretches, int pointId, double stac) {
    // Stands in for a length of zero, so that an upright piece gives a huge but finite percentage.
    constexpr double Upright = 0.000001;
    // The first stretch whose line has a direction at the station decides; the others are not
    // asked.
    for (const c_RuMnOsTrupElement* stretch : stretches) {
        bool keepRadius = false;
        const c_RuMnAlgnPolyline* line = stretch->FindPolyline(pointId, keepRadius);
        if (double length = 0, rise = 0; line && line->GetDirectionAtStac(stac, length, rise))
            return 100 * rise / (length == 0 ? Upright : length);
    }
    return 0;
}

void AddStrips(const c_RuMnPrElement& surface, const c_RuMnAlgnPosition& place,
               const c_RuMnOsTrupElementArray& stretches, c_RuRdRezultirajociNaklonSeznam& slopes) {
    const double heading = place.GetAngle();
    // Each entry is paired with the one before it, so a section gives up to three strips on either
    // side.
    for (std::size_t strip = 1; strip < std::size(StripEdges); ++strip) {
        for (const Side side : BothSides) {
            const c_RuMnPrElemPoint* inner = surface.FindPointById(StripEdges[strip - 1][side]);
            const c_RuMnPrElemPoint* outer = surface.FindPointById(StripEdges[strip][side]);
            if (!inner || !outer || !inner->IsCalculated() || !outer->IsCalculated()) continue;
            const AcGeVector2d across = outer->GetPositionRef() - inner->GetPositionRef();
            // A strip without width has no cross-fall, and would divide by zero below.
            if (std::abs(across.x) < PointTolerance) continue;

            const double grade = GradeOf(stretches, inner->GetId(), place.GetStac());
            // Dividing by the signed x counts both sides from left to right: an edge 3 out and
            // 0.075 down gives 2.5 on the left and -2.5 on the right.
            const double fall = 100 * across.y / across.x;
            const c_Point2d middle =
                PointBeside(place.GetPoint(), heading, inner->GetPositionRef().x + across.x / 2);
            // Water runs against a rising grade, hence the minus. Grade 3 and fall 4 give 5
            // percent at about 127 degrees: backwards and to the left.
            slopes.push_back(
                {middle.x, middle.y, std::hypot(grade, fall), std::atan2(fall, -grade), heading});
        }
    }
}

}  // namespace

bool c_RuRdRoadObject::CalcRezultirajociNakloni() {
    // Emptied first, so a return of false leaves no slopes of an earlier run.
    m_resultantSlopes->RemoveAll();
    EnsureRazsiritveOsi();
    const AutomaticSectionsScope automatic(*this);
    // Must come before the sections are counted and gone through, so that those added by step are
    // included.
    if (GetNastavitve().IsOn(Setting::ResultantSlopesByStep))
        AddPrecniByInterval(GetNastavitve().GetDouble(Setting::ResultantSlopeStep), true);

    std::vector<const c_RuMnPrProfilDef*> withHeights;
    JobMeter meter = MeterOfSections(GetPrProfilDefSeznam().GetCount());
    for (c_RuMnPrProfilDef& section : GetPrProfilDefSeznam().Items()) {
        meter.next();
        if (!c_RuRdPrProfilDef::FromObject(&section)) return false;
        // One beyond a shortened axis waits for that to reach it again.
        if (section.GetPosition().IsValid() && EnsurePrecni(section, SectionDetail::Surface))
            withHeights.push_back(&section);
    }

    c_RuMnOsTrupElements body(this);
    body.BuildProfileOf(GetAsfaltTypes());
    for (const c_RuMnPrElemTipId& type : GetAsfaltTypes()) {
        c_RuMnOsTrupElementArray stretches;
        body.GetElementsOf(type, stretches, false);
        for (const c_RuMnPrProfilDef* section : withHeights)
            if (const c_RuMnPrElement* surface = section->GetProfil().FindElement(type))
                AddStrips(*surface, section->GetPosition().GetPosition(), stretches, *m_resultantSlopes);
    }
    return true;
}
